#include "lumo/entries/YLayoutEntry.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/entries/YUmbruchEntry.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YReport.h"

Y_LayoutEntry::Y_LayoutEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_EntryKind(kid, posTab) {
  InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
}

bool Y_LayoutEntry::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                       Y_FieldContainerInfo* info) const {
  if (!item.CompareKeys(key, L"POSITIONSTYP")) return Y_EntryKind::FillFieldContainer(key, item, info);
  item.GetValue().SetStringValue(GetEntryArt().Get());
  return true;
}

void Y_LayoutEntry::GetReport(Y_Report& report) const {
  report.AddElement(Y_ReportEntry::Heading1,
                    IsUmbruchEntry() ? ClassName() : GetPosNbr().ToString() + L" ; " + ClassName());
  report.AddNewLine();
}

bool Y_LayoutEntry::AfterInsert(const Y_LumoCopySettings* copy) { return Y_EntrySteps::EnterTable(*this, copy); }

bool Y_LayoutEntry::DoAfterUebernahme() { return Y_EntrySteps::NumberPosition(*this, true); }

bool Y_LayoutEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  return CopyBaseDataFrom(dynamic_cast<const Y_ImportedPositionEntry*>(other), IsZwSumEntry());
}

bool Y_LayoutEntry::CopyFromLvTabEntry(const ILvTabEntry* entry) {
  if (!entry) return false;
  m_posNbr = entry->GetLvNbr();
  m_kurzBez = entry->GetKurzBez();
  Y_EntrySteps::TakeLvText(*this, *entry);
  return true;
}

void Y_LayoutEntry::FillRow(Y_EntryRow& row, Y_LumoAnsicht) const {
  row.ArtKey = Y_PosTabEntryArtStandard().GetPosArtBeschreibungKey();
  row.PosNbr = {row.Normal, GetPosNbr().ToString()};
  row.Bezeichnung = {row.Normal, m_kurzBez};
  row.LangTextArt.Value = row.ArtText;
}

// ---- Text

Y_AtPosTabEntryArt Y_TextEntry::GetEntryArt() const { return Y_AtPosTabEntryArt::Text(); }

// ---- Page break

Y_AtPosTabEntryArt Y_UmbruchEntry::GetEntryArt() const { return Y_AtPosTabEntryArt::Umbruch(); }

bool Y_UmbruchEntry::AfterInsert(const Y_LumoCopySettings*) {
  return Y_BelegManager::GetSeitenUmbruchText(m_langText, GetGpIsoSprachCode(), GetMandantenIsoSprachCode()) &&
         Y_EntrySteps::ResolveMwst(*this);
}

// Past Y_LayoutEntry, whose steps would give it a number and texts: both are refused.
bool Y_UmbruchEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  return Y_EntryKind::CopyFromImportedPosTabEntry(other);
}
bool Y_UmbruchEntry::CopyFromLvTabEntry(const ILvTabEntry* entry) { return Y_EntryKind::CopyFromLvTabEntry(entry); }

void Y_UmbruchEntry::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Y_LayoutEntry::FillRow(row, ansicht);
  row.PosNbr = {};
}

// ---- Subtotal

Y_ZwSumEntry::Y_ZwSumEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_LayoutEntry(kid, posTab) {
  m_artikelMenge.SetHandeingabeMenge(1.0);
}

Y_AtPosTabEntryArt Y_ZwSumEntry::GetEntryArt() const { return Y_AtPosTabEntryArt::ZwSum(); }

bool Y_ZwSumEntry::AktualisiereArtikelPreis(const Y_Currency& gp, const Y_Currency& mandant) {
  return m_artikelPreis.SetArtikelPreisTo(gp, mandant);
}

bool Y_ZwSumEntry::CopyFromLvTabEntry(const ILvTabEntry* entry) {
  return m_posTab && Y_LayoutEntry::CopyFromLvTabEntry(entry);  // without a table there is nothing to sum
}

void Y_ZwSumEntry::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Y_LayoutEntry::FillRow(row, ansicht);
  row.ArtKey = m_posArt->GetPosArtBeschreibungKey();
  row.LangTextArt.Value = row.ArtZwischensumme;
  row.GesamtPreis = {GetAuszuweisendenGesamtPreis(ansicht), row.Normal, GetGesamtPreisValidatorIntern(ansicht)};
}
