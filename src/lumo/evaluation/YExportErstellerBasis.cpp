#include "lumo/evaluation/YExportErstellerBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/measures/IMass.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YHostCall.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YPicture.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YGpToGpRelation.h"
#include "platform/trade/YYtradeModulHelper.h"

using Basis = Y_ExportErstellerBasis;

// ---- The run

void Basis::AddVersion(int version) const {
  if (GetZiel()) GetZiel()->AddVersionEntry(version, LowerClassName());
}

void Basis::ReportPositionProgress(const IPosTabEntry& position) {
  if (!GetWorkerThread() || !position.GetPosTab()) return;
  const Y_LStringW text = YTextOf(L"LUMO_PROCESS_POS", {position.GetPosNbr().ToString()});
  YReportProgressAndStatus(GetWorkerThread(), text, m_fortschritt++, position.GetPosTab()->Anzahl(), true);
}

bool Basis::VisitAndLog(IBeleg& beleg, IBelegVisitor& visitor, const Y_LStringW& logName, const Y_LStringW& logKey) {
  if (HasToAbort()) return false;
  const bool ok = YExport(beleg, GetError(), [&] { return beleg.Visit(visitor); });
  if (HasToAbort()) return false;
  Y_YappfwModulHelper::LogXMLData(logName, logKey, GetZiel());
  return ok;
}

// ---- Texts

std::optional<Y_LStringW> Basis::GetKlartext(const IRTFStream& text, const Y_LStringW& newLine) {
  Y_LStringW klartext;
  if (!Y_YappfwModulHelper::ConvertRTFToString(text, newLine, {}, klartext, GetError())) return std::nullopt;
  return klartext;
}

std::optional<Y_LStringW> Basis::GetKlartext(const Y_SingleLanguageRTFText& text, const Y_LStringW& newLine) {
  IRTFStream stream;
  if (!text.GetText(stream, GetError())) return std::nullopt;
  return GetKlartext(stream, newLine);
}

// The stored text may be stale, or lack the language: the entry renews it, and has an empty one then.
std::optional<Y_LStringW> Basis::GetKlartext(const IPosTabEntry& entry, Y_LumoAnsicht ansicht,
                                             const Y_LStringW& newLine) {
  IRTFStream stream;
  if (!entry.GetLangText(stream, ansicht)) return std::nullopt;
  return GetKlartext(stream, newLine);
}

// ---- Blocks

void Basis::AddStammsatz(Item& item, const Y_LStringW& kurzKey, const Y_LStringW& langKey, const Y_Stammsatz* satz) {
  Y_DruckItem::AddStammsatz(item, {kurzKey, langKey}, satz);
}

void Basis::AddUser(Item& item, const Y_LStringW& kurzKey, const Y_LStringW& nameKey, const IUser* user) {
  item.AddItem(kurzKey, YGetKurzBez(user).GetValue());
  item.AddItem(nameKey, YGetName(user).GetValue());
}

void Basis::AddBelegDaten(Item& item, const IBeleg& beleg) {
  item.AddItem(L"aenderungsdatum", beleg.GetAenderungsDatum());
  item.AddItem(L"belegdatum", beleg.GetBelegDatum());
  item.AddItem(L"erfassungsdatum", beleg.GetErfassungsDatum());
}

void Basis::AddGpNummern(Item& item, const Y_LStringW& nummer, const Y_LStringW& nummerIntern) {
  item.AddItem(L"gp_nr", nummer);
  item.AddItem(L"gp_nr_intern", nummerIntern);
}

void Basis::AddGpListe(Item& item, const Y_LStringW& key, const Y_VkVorgang& vorgang,
                       bool (Y_GpToGpRelation::*gehoertDazu)() const) {
  auto& liste = item.AddNew<Liste>(key);
  for (const Y_GpToGpRelation& gp : vorgang.GetGpRelationen())
    if ((gp.*gehoertDazu)())
      AddGpNummern(liste.AddNew<Item>(L"gp"), gp.GetGpIdentnummer(), gp.GetGpIdentnummerIntern());
}

void Basis::AddAnschrift(Item& item, const Y_Anschrift& anschrift, Adresse umfang) {
  using A = Y_AnschriftBase;
  static constexpr struct {
    Y_LStringW key;
    const Y_LStringW& (A::*get)() const;
    bool nurPost = false;
  } felder[] = {{L"anrede", &A::GetAnrede},
                {L"vorname", &A::GetVorname},
                {L"name", &A::GetName},
                {L"zusatz", &A::GetZusatz},
                {L"zusatz2", &A::GetZusatz2},
                {L"strasse", &A::GetStrasse},
                {L"postfach", &A::GetPostfach, true},
                {L"plz", &A::GetPlzStrasse},
                {L"plzpostfach", &A::GetPlzPostfach, true},
                {L"ort", &A::GetOrt},
                {L"briefanrede", &A::GetBriefanrede, true}};
  const bool post = umfang == Adresse::Post;
  for (const auto& feld : felder)
    if (post || !feld.nurPost) item.AddItem(feld.key, (anschrift.*feld.get)());
  item.AddItem(post ? Y_LStringW(L"land") : L"land_key", YGetKurzBez(anschrift.GetLand()).GetValue());
  item.AddItem(L"land_iso", anschrift.GetLandIso2Key());
}

// ---- Entries

Y_LStringW Basis::GetMassKey(const IMass& mass) {
  if (mass.IsAnzahl()) return L"anzahl";
  if (mass.IsBreite()) return L"breite";
  if (mass.IsHoehe()) return L"hoehe";
  return mass.IsTiefe() ? L"tiefe" : Y_LStringW();
}

bool Basis::IsIntern(const IPosTabEntry& entry) { return entry.GetDaten().m_intern; }

bool Basis::HasRabattGruppe(const IPosTabEntry& entry) { return entry.GetArtikelPreis().GetRabattBasis().HasGruppe(); }

Y_DrawOptions Basis::GetPictureDrawOptions() { return Y_DatenExportHelper::GetPictureDrawOptions(); }
