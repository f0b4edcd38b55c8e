#include "lumo/boq/YLvPreisCsvDatenEinleser.h"

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryPreis.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/process/YIntakt.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/screen/YResource.h"

using Einleser = Y_LvPreisCsvDatenEinleser;

namespace {
constexpr Y_LStringW s_spalteFehlt = L"ERR_CSV_IMP_COLPOS_MISSING";
}

Y_LStringW Einleser::GetPrimaryCsvColKey() { return YGetResource()->GetText(L"LUMO_LVNR"); }
Y_LStringW Einleser::GetEinzelPreisCsvColKey() { return YGetResource()->GetText(L"LUMO_EINZELPREIS"); }

Y_String_Array Einleser::GetPreisSpalten(const Y_LvTabEpSplitInfo& splitInfo) {
  Y_String_Array namen;
  for (const Y_EpSplitEntry& teil : splitInfo) namen.AddTail(teil.GetText());
  return namen.IsEmpty() ? Y_String_Array{GetEinzelPreisCsvColKey()} : namen;
}

bool Einleser::InitCsvColumnList(Y_CsvImportSettings& settings, const Y_LvTabEpSplitInfo& splitInfo) {
  Y_ColumnDef nummer(GetPrimaryCsvColKey(), AT_DataType::String, 50);
  nummer.SetIsPrimaryKey();
  settings.ResetColPosList();
  settings.AddColumn(nummer);
  for (int pos = 3; const Y_LStringW& name : GetPreisSpalten(splitInfo))
    settings.AddColumn({name, AT_DataType::Currency}, pos++);
  return true;
}

bool Einleser::DoWork(Y_LvTabEntryListe* entries, const Y_CsvImportSettings& settings) {
  if (!entries || entries->IsEmpty()) return entries;
  Y_LvTab* const table = entries->pFirst()->GetLvTab();
  m_settings = settings;
  Y_UnicodeTextFile datei;
  if (!table || !table->GetOwner() || !YIsIntakt(*table->GetOwner(), GetError())) return false;
  if (!table->GetEpSplitInfo(m_splitInfo) || !InitWaehrung(table->GetWaehrung(m_ansicht)) ||
      !InitColIdxList(settings) || HasToAbort() || !datei.Open(settings.GetFile(), Y_UnicodeTextFile::Read, GetError()))
    return false;
  Y_String_Array zeilen;
  for (Y_LStringW zeile; datei.ReadLine(zeile);) zeilen.AddTail(zeile);
  const bool gelesen = ReadPositionsDaten(zeilen, *entries);
  return table->AktualisiereAlles() && gelesen;
}

bool Einleser::ReadPositionsDaten(const Y_String_Array& zeilen, const Y_LvTabEntryListe& entries) {
  std::map<Y_LStringW, ILvTabEntry*> nachNummer;  // as written, whatever the case
  for (ILvTabEntry* const entry : entries)
    if ((entry->IsItemEntry() || entry->IsSubItemEntry()) && !entry->GetLvNbr().IsEmpty())
      nachNummer.emplace(Entschaerfe(entry->GetLvNbr().ToString()).ToLower(), entry);

  bool erfolg = true;
  for (int i = std::max(m_settings.GetSkipLines(), 0); i < zeilen.Anzahl(); ++i) {
    if (HasToAbort()) return false;
    const Y_String_Array felder = ToFelder(zeilen[std::size_t(i)], GetSeparator());
    if (felder.IsEmpty()) continue;
    const Y_LStringW* const nummer = GetFeld(felder, 0);
    if (!nummer) return YFail(GetError(), s_spalteFehlt, {GetPrimaryCsvColKey()});
    const auto fund = nachNummer.find(Entschaerfe(*nummer).ToLower());
    if (fund == nachNummer.end()) continue;
    Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), *nummer, i + 1, zeilen.Anzahl(), true);
    erfolg &= UpdatePosition(*fund->second, felder);
  }
  return erfolg;
}

bool Einleser::UpdatePosition(ILvTabEntry& entry, const Y_String_Array& felder) {
  std::vector<Y_Currency> betraege;
  for (const Y_LStringW& spalte : GetPreisSpalten(m_splitInfo)) {
    const Y_LStringW* const feld = GetFeld(felder, betraege.size() + 1);
    if (!feld) return YFail(GetError(), s_spalteFehlt, {spalte});
    const auto betrag = ReadCurrencyValue(*feld, false);
    if (!betrag)
      return YFail(GetError(), L"ERR_CSV_IMP_NO_PRICE", {entry.GetLvNbr().ToString(), spalte, YExcerpt(*feld)});
    betraege.push_back(*betrag);
  }

  Y_LvTabEntryPreis& preis = entry.GetArtikelPreis();
  bool changed = false, erfolg = true;
  if (m_splitInfo.IsEmpty()) erfolg = preis.ChangeArtikelPreisTo(m_ansicht, betraege.front(), changed);
  for (int i = 0; i < m_splitInfo.Anzahl(); ++i) {
    const Y_Currency anteil = betraege[std::size_t(i)];  // an item without shares is listed with zeros
    if (preis.IsSplit() || !anteil.IsZero()) erfolg &= preis.ChangePreisAnteilTo(m_ansicht, anteil, i, changed);
  }
  return erfolg || YFail(GetError(), L"ERR_CSV_IMP_PRICE_REFUSED", {entry.GetLvNbr().ToString()});
}
