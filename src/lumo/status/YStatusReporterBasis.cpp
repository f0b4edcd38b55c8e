/*
 * Turns the progress of a document, its positions or entries of a bill of quantities into a tree
 * of items, and writes that tree out as tables with links. Init comes first: it derives a set of
 * area bits from the kind of document, and ForEachBereich later runs the finders of the selected
 * areas. A finder fills an info record, and the method for that area hands its texts and picture
 * name to AddStatus, which enters a row in a status list. The writing half reads the rows back by
 * the same keys, so both sides must change together.
 */
#include "lumo/status/YStatusReporterBasis.h"

#include "lumo/boq/YLvTabEntryListe.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPosStatusInfoErmittler.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using Basis = Y_StatusReporterBasis;
using UebergabeInfo = Y_PositionsAuftragsUebergabeStatusInfo;
using enum Y_ReportEntry::AT_Format;
constexpr Y_LStringW s_statusListe = L"statusliste", s_keinBild = L"LEER_BILD";

// Ties one area to its two finders and to the method that adds its row. Info comes from the
// position finder's result map, and the document finder has to fill the same type, since both
// results go through the one pointer add.
template <class BelegErmittler_, class PosErmittler_>
struct Bereich {
  using BelegErmittler = BelegErmittler_;
  using PosErmittler = PosErmittler_;
  using Info = typename PosErmittler::Infos::mapped_type;
  int bit;
  Y_LStringW key, css;
  bool (Basis::*add)(const Info&, bool, Y_ExchangeItemSequence*);
};

// ist is a text because the transfer state may pass a phrase that already holds two counts.
Y_LStringW XVonX(const Y_LStringW& ist, int soll) {
  return YTextOf(L"LUMO_REPORT_X_FROM_X", {ist, MakeString(soll), YTextOf(L"LUMO_REPORT_STK")});
}

Y_LStringW GetStufenText(const Y_ProdProgressInfo& stand) {
  return YTextOf(L"LUMO_REPORT_X_X_X", {MakeString(stand.GetLevelCount(1)), MakeString(stand.GetLevelCount(2)),
                                        MakeString(stand.GetLevelCount(3))});
}

Y_LStringW GetUebernahmeBild(const Y_AtPositionStatus& status) {
  if (status.IsUebernommen()) return L"LUMOINFO_UE.BMP";
  return status.IsTeilUebernommen() ? L"LUMOINFO_TU.BMP" : s_keinBild;
}

// The row of the table is 1 if IsAbgewickelt holds, else 0. The column is 0 with nothing rejected,
// 1 with rejections but nothing transferred, 2 with both. With 3 transferred, 2 rejected and
// IsAbgewickelt true, bilder[1][2] gives LUMOINFO_UE_RV.BMP.
Y_LStringW GetAbwicklungsBild(const Y_AtPositionStatus& status, const Y_StkProgressInfo& stand) {
  static constexpr Y_LStringW bilder[2][3] = {{L"LUMOINFO_TU.BMP", L"LUMOINFO_ER_TV.BMP", L"LUMOINFO_TU_RV.BMP"},
                                              {L"LUMOINFO_UE.BMP", L"LUMOINFO_ER_RV.BMP", L"LUMOINFO_UE_RV.BMP"}};
  if (status.IsNichtUebernommen()) return s_keinBild;
  return bilder[status.IsAbgewickelt()][stand.GetVerworfen() <= 0 ? 0 : stand.GetIst() <= 0 ? 1 : 2];
}
}  // namespace

// In a new reporter m_bereiche is 0 until this has run, so ForEachBereich would visit no area. The
// tax settings are kept for GetMwstText, which does not get the document.
bool Basis::Init(IBeleg* beleg) {
  if (!Y_LumoReportVisitor::Init(beleg)) return false;
  m_mwstSettings = beleg->GetMwstSettings();
  return DetermineAffectedBereiche(beleg);
}

bool Basis::DetermineAffectedBereiche(const IBeleg* beleg) {
  if (!beleg || !beleg->GetVorgang()) return false;
  // With the bits of AT_Bereich, betrieb is 0x31 and auftrag 0x3F; without Rechnung, auftrag
  // becomes 0x37.
  constexpr int betrieb = Herkunft | Produktion | Bestellung, auftrag = betrieb | Uebergabe | Lieferung | Rechnung;
  const Y_AtVKBelegArt art = beleg->GetBelegArt();
  const Y_AtVorgangAbrechnungsArt& abrechnung = beleg->GetVorgang()->GetAbrechnungsArt();
  // The first match wins, so the cases that narrow the areas of an order have to stand before the
  // general one. A kind that matches nothing leaves m_bereiche as it was, 0 in a new reporter, and
  // still counts as success.
  if (art.IstLv()) m_bereiche = Uebergabe;
  else if (art.IstAngebot() || (art.IstHauptAuftrag() && abrechnung.IstMultiGp())) m_bereiche = Herkunft | Uebergabe;
  else if (YIsUeberHauptAuftragBerechnet(*beleg)) m_bereiche = auftrag & ~Rechnung;
  else if (art.IstHauptAuftrag() && abrechnung.IstErwerber()) m_bereiche = auftrag & ~Rechnung;  // its orders have it
  else if (art.IstAuftrag() || art.IstHauptAuftrag()) m_bereiche = auftrag;
  else if (art.IstBetriebsAuftrag()) m_bereiche = betrieb;
  else if (art.IstAbZahlung()) m_bereiche = Zahlung | (beleg->GetAbschlagsZahlung()->IsPosModeSet() ? Herkunft : 0);
  else if (art.IsValidRechnung()) m_bereiche = Herkunft | Gutschrift | Zahlung;
  else if (art.IstLieferschein() || art.IstGutschrift()) m_bereiche = Herkunft;
  return true;
}

void Basis::ReportPositionProgress(const Y_PosNummer& nummer, int anzahl, int index) {
  if (!GetWorkerThread()) return;
  const Y_LStringW text = GetEvaluatedString(L"LUMO_PROCESS_POS", nummer.ToString());
  YReportProgressAndStatus(GetWorkerThread(), text, index, anzahl, false);
}

// ---- The areas, in the order shown

template <class Fn>
bool Basis::ForEachBereich(bool nurMitModul, Fn fn) {
  // Purchase and production drop out if the caller asks for the filter and the module is missing:
  // 0x3F then becomes 0x0F. The mask is local, so m_bereiche stays complete for other calls.
  const bool ohneModul = nurMitModul && !Y_YtradeModulHelper::IsBeschaffungAvailable();
  const int bereiche = m_bereiche & ~(ohneModul ? Bestellung | Produktion : 0);
  bool ok = true;
  // An area whose bit is not set counts as success without a call of fn. The &= does not
  // short-circuit, so after a failure the later areas are still visited.
  const auto besuche = [&](const auto& bereich) { ok &= !(bereiche & bereich.bit) || fn(bereich); };
  // The order of these calls is the order of the columns and of the rows in a status list. Each
  // Bereich is a type of its own, so fn has to be a generic lambda.
  besuche(Bereich<Y_BelegHerkunftsStatusInfoErmittler, Y_PosHerkunftsStatusInfoErmittler>{
      Herkunft, L"HERKUNFT", L"col-state1", &Basis::HerkunftsStatusDatenToExchangeItem});
  besuche(Bereich<Y_BelegAuftragsUebergabeStatusInfoErmittler, Y_PosAuftragsUebergabeStatusInfoErmittler>{
      Uebergabe, L"UEBERGABE", L"col-state2", &Basis::AddUebergabe});
  besuche(Bereich<Y_BelegBestellStatusInfoErmittler, Y_PosBestellStatusInfoErmittler>{
      Bestellung, L"WARENWIRTSCHAFT", L"col-state3", &Basis::BestellStatusDatenToExchangeItem});
  besuche(Bereich<Y_BelegProduktionsStatusInfoErmittler, Y_PosProduktionsStatusInfoErmittler>{
      Produktion, L"PRODUKTION", L"col-state4", &Basis::ProduktionsStatusDatenToExchangeItem});
  besuche(Bereich<Y_BelegLieferStatusInfoErmittler, Y_PosLieferStatusInfoErmittler>{
      Lieferung, L"LIEFERUNG", L"col-state6", &Basis::LieferStatusDatenToExchangeItem});
  besuche(Bereich<Y_BelegRechnungsUebergabeStatusInfoErmittler, Y_PosRechnungsUebergabeStatusInfoErmittler>{
      Rechnung, L"RECHNUNG", L"col-state7", &Basis::RechnungsUebergabeStatusDatenToExchangeItem});
  besuche(Bereich<Y_BelegGutschriftsUebergabeStatusInfoErmittler, Y_PosGutschriftsUebergabeStatusInfoErmittler>{
      Gutschrift, L"GUTSCHRIFT", L"col-state8", &Basis::GutschriftsUebergabeStatusDatenToExchangeItem});
  besuche(Bereich<Y_BelegZahlungsStatusInfoErmittler, Y_PosZahlungsStatusInfoErmittler>{
      Zahlung, L"ZAHLUNG", L"col-state9", &Basis::ZahlungsStatusDatenToExchangeItem});
  return ok;
}

// Uses the same module filter as the reports on a document and on a list of positions, so the
// columns match the areas that can add rows there.
std::vector<Basis::StatusSpalte> Basis::GetStatusSpalten() {
  std::vector<StatusSpalte> spalten;
  ForEachBereich(true, [&]<class B>(const B& bereich) {
    spalten.push_back({{bereich.key, bereich.css, L"colspan=2"}, B::Info::StaticLowerClassName()});
    return true;
  });
  return spalten;
}

Y_ExchangeItemSequence* Basis::GetPositionsStatusListe(Y_ExchangeItem* item) {
  return YItemClass(item) ? YItemClass(item)->GetItemSequence(s_statusListe) : nullptr;
}

// Returning true keeps a failed finder from turning the result of a report false; false is left
// for missing arguments and for rows that could not be added.
bool Basis::PassOver(const Y_Visitor& ermittler) {
  GetError().AddTailError(ermittler.GetError());
  return true;
}

bool Basis::ReportStatusDatenToExchangeItem(IBeleg* beleg, Item* item) {
  if (!beleg || !item) return false;
  Sequence* liste = &item->AddNew<Sequence>(s_statusListe);
  // AddUebergabe reads this flag later, as the signature of Bereich::add has no parameter for it.
  // For a whole document the transfer row goes without a progress picture.
  m_mitUebergabeBild = false;
  return ForEachBereich(true, [&]<class B>(const B& bereich) {
    typename B::BelegErmittler ermittler;
    typename B::Info info;
    if (!ermittler.DoWork(beleg, info)) return PassOver(ermittler);
    return (this->*bereich.add)(info, false, liste);
  });
}

bool Basis::ReportStatusDatenToExchangeItem(IPositionEntry* position, Item* item) {
  if (!position || !item) return false;
  Sequence* liste = &item->AddNew<Sequence>(s_statusListe);
  return ForEachBereich(false, [&]<class B>(const B& bereich) {
    typename B::PosErmittler ermittler;
    typename B::Info info;
    if (!ermittler.DoWork(position, info)) return PassOver(ermittler);
    return (this->*bereich.add)(info, bereich.bit != Zahlung, liste);  // a payment is no position of a document
  });
}

bool Basis::ReportStatusDatenToExchangeItem(ILvTabEntry* entry, Item* item) {
  if (!entry || !item) return false;
  // The list is added before the check, so without the transfer area the item ends with an empty
  // list, and that is a success.
  Sequence* liste = &item->AddNew<Sequence>(s_statusListe);
  if (!(m_bereiche & Uebergabe)) return true;
  Y_LvPosUebergabeStatusInfoErmittler ermittler;
  UebergabeInfo info;
  if (!ermittler.DoWorkForLvTab(entry, info)) return PassOver(ermittler);
  return UebergabeStatusDatenToExchangeItem(info, true, false, liste);
}

bool Basis::ReportStatusDatenToExchangeItem(const Y_PositionsListe& positionen, Sequence* items) {
  // The pointer itself becomes the result: missing items are a failure, while an empty list of
  // positions is a success if items is given.
  if (!items || positionen.IsEmpty()) return items;
  // The first position speaks for the whole list. In a quotation the transfer row gets its
  // progress picture even if the record is invalid; otherwise it gets none.
  m_mitUebergabeBild = positionen.pFirst()->GetBeleg() && positionen.pFirst()->GetBeleg()->IsAngebot();
  return ForEachBereich(true, [&]<class B>(const B& bereich) {
    typename B::PosErmittler ermittler;
    typename B::PosErmittler::Infos infos;
    // One call covers all positions, and the map is then searched by id. Items are matched to
    // positions by index, so both have to be in the same order. A position that the map lacks gets
    // no row and is no failure.
    if (!ermittler.DoWork(positionen, infos)) return PassOver(ermittler);
    bool ok = true;
    for (int index = 0; index < positionen.Anzahl(); ++index)
      if (const auto info = infos.find(positionen.pElement(index)->GetKid()); info != infos.end())
        ok &= (this->*bereich.add)(info->second, true, GetPositionsStatusListe(items->GetItemByIdx(index)));
    return ok;
  });
}

bool Basis::ReportStatusDatenToExchangeItem(const Y_LvTabEntryListe& entries, Sequence* items) {
  if (!items || entries.IsEmpty()) return items;
  // Transfer is the one area here, so the finder is called without ForEachBereich, and the picture
  // flag is passed directly as true.
  Y_LvPosUebergabeStatusInfoErmittler ermittler;
  std::map<Y_ID, UebergabeInfo> infos;
  if (!ermittler.DoWork(entries, infos)) return PassOver(ermittler);
  bool ok = true;
  for (int index = 0; index < entries.Anzahl(); ++index)
    if (const auto info = infos.find(entries.pElement(index)->GetKid()); info != infos.end())
      ok &= UebergabeStatusDatenToExchangeItem(info->second, true, true,
                                               GetPositionsStatusListe(items->GetItemByIdx(index)));
  return ok;
}

// ---- One state

bool Basis::AddStatus(const Y_ProzessInfo& info, const Stand& stand, bool ownerLinks, Sequence* liste) const {
  if (!liste) return false;
  Item* row = &liste->AddNew<Item>(info.LowerClassName());
  // An invalid record still gets its row with process and state; the picture, the progress and the
  // percentage are then reported as empty.
  const bool leer = !info.IsValid();
  AddText(*row, L"process", {}, YTextOf(stand.ProzessKey));
  AddText(*row, L"state", {}, stand.Status);
  ReportValueToExchangeItem(L"picstate", {}, stand.Bild, leer, row);
  ReportValueToExchangeItem(L"progress", L"subcol-txt", stand.Fortschritt, leer, row);
  ReportValueToExchangeItem(L"przprogress", L"subcol-prz", Y_Prozent(info.GetProgressLevel()), leer, row, 0, true);
  // A state that leaves MitFortschrittsBild unset shows this picture exactly when the record is
  // valid. The transfer state sets it, and its value then outranks validity.
  ReportValueToExchangeItem(L"picprogress", L"subcol-pic", info.GetProgressStatus().Get(),
                            !stand.MitFortschrittsBild.value_or(!leer), row);
  return LinkListDatenToExchangeItem(info.GetRefs(), ownerLinks, row);
}

// Fills the same text as XVonX, but with amounts, and with the currency code in place of the unit
// for pieces. Without a currency that part is empty.
Y_LStringW Basis::GetBetragsText(const Y_BetragProgressInfo& fortschritt) const {
  return YTextOf(L"LUMO_REPORT_X_FROM_X", {GetValueFormattedAsPreis(fortschritt.GetIst(), true),
                                           GetValueFormattedAsPreis(fortschritt.GetSoll(), true),
                                           GetWaehrung() ? GetWaehrung()->GetIsoCode() : Y_LStringW()});
}

bool Basis::HerkunftsStatusDatenToExchangeItem(const Y_PositionsHerkunftsStatusInfo& info, bool ownerLinks,
                                               Sequence* liste) {
  const Y_AtPositionStatus status = info.GetPositionsStatus();
  // The total here is the sum of both counts, whereas transfer and delivery pass soll unchanged:
  // an ist of 3 and a soll of 7 are shown as 3 and 10.
  const int ist = info.GetProgress().GetIst();
  return AddStatus(info,
                   {L"HERKUNFT", status.GetT(), GetUebernahmeBild(status),
                    XVonX(MakeString(ist), ist + info.GetProgress().GetSoll())},
                   ownerLinks, liste);
}

bool Basis::AddUebergabe(const UebergabeInfo& info, bool ownerLinks, Sequence* liste) {
  return UebergabeStatusDatenToExchangeItem(info, ownerLinks, m_mitUebergabeBild, liste);
}

bool Basis::UebergabeStatusDatenToExchangeItem(const UebergabeInfo& info, bool ownerLinks, bool mitBild,
                                               Sequence* liste) {
  const Y_AtPositionStatus status = info.GetPositionsStatus();
  const Y_StkProgressInfo& stand = info.GetProgress();
  Y_LStringW ist = MakeString(stand.GetIst());
  // Rejections go into the first part of the progress text: with 3 transferred, 2 rejected and a
  // soll of 10, a phrase made of 3 and 2 replaces the bare 3. The same test picks the picture
  // below, so both agree.
  if (stand.GetMitVerworfen())
    ist = GetEvaluatedString(L"LUMO_REPORT_X_UEB_X_VER", ist, MakeString(stand.GetVerworfen()));
  const Y_LStringW bild = stand.GetMitVerworfen() ? GetAbwicklungsBild(status, stand) : GetUebernahmeBild(status);
  return AddStatus(info, {L"UEBERGABE", status.GetT(), bild, XVonX(ist, stand.GetSoll()), mitBild}, ownerLinks, liste);
}

bool Basis::BestellStatusDatenToExchangeItem(const Y_PositionsBestellStatusInfo& info, bool ownerLinks,
                                             Sequence* liste) {
  // The raw value of the status doubles as the picture name, and GetT gives the text shown.
  // Progress is three counts by level, not a share of a total.
  const Y_AtBetriebsStatus status = info.GetBetriebsStatus();
  return AddStatus(info, {L"WARENWIRTSCHAFT", status.GetT(), status.Get(), GetStufenText(info.GetProgress())},
                   ownerLinks, liste);
}

bool Basis::ProduktionsStatusDatenToExchangeItem(const Y_PositionsProduktionsStatusInfo& info, bool ownerLinks,
                                                 Sequence* liste) {
  const Y_AtBetriebsStatus status = info.GetBetriebsStatus();
  return AddStatus(info, {L"PRODUKTION", status.GetT(), status.Get(), GetStufenText(info.GetProgress())}, ownerLinks,
                   liste);
}

bool Basis::LieferStatusDatenToExchangeItem(const Y_PositionsLieferStatusInfo& info, bool ownerLinks, Sequence* liste) {
  const Y_AtLieferStatus status = info.GetLieferStatus();
  const Y_LStringW fortschritt = XVonX(MakeString(info.GetProgress().GetIst()), info.GetProgress().GetSoll());
  return AddStatus(info, {L"LIEFERUNG", status.GetT(), status.Get(), fortschritt}, ownerLinks, liste);
}

bool Basis::RechnungsUebergabeStatusDatenToExchangeItem(const Y_PositionsRechnungsUebergabeStatusInfo& info,
                                                        bool ownerLinks, Sequence* liste) {
  const Y_AtPositionStatus status = info.GetAbrechnungsStatus();
  // Here the picture name is chosen by hand, not taken from the status value; a status that is
  // neither fully nor partly invoiced gets the placeholder.
  const Y_LStringW bild = status.IsAbgerechnet()     ? L"ABRECHNUNGSSTATUS_ABGERECHNET"
                          : status.IsTeilberechnet() ? L"ABRECHNUNGSSTATUS_TEILABGERECHNET"
                                                     : s_keinBild;
  return AddStatus(info, {L"RECHNUNG", status.GetT(), bild, GetBetragsText(info.GetProgress())}, ownerLinks, liste);
}

bool Basis::GutschriftsUebergabeStatusDatenToExchangeItem(const Y_PositionsGutschriftsUebergabeStatusInfo& info,
                                                          bool ownerLinks, Sequence* liste) {
  const Y_AtGutschriftsStatus status = info.GetGutschriftsStatus();
  return AddStatus(info, {L"GUTSCHRIFT", status.GetT(), status.Get(), GetBetragsText(info.GetProgress())}, ownerLinks,
                   liste);
}

bool Basis::ZahlungsStatusDatenToExchangeItem(const Y_PositionsZahlungsStatusInfo& info, bool ownerLinks,
                                              Sequence* liste) {
  const Y_AtBelegKontoZahlung status = info.GetZahlungsStatus();
  return AddStatus(info, {L"ZAHLUNG", status.GetT(), status.Get(), GetBetragsText(info.GetProgress())}, ownerLinks,
                   liste);
}

// ---- Links, which the host follows

std::unique_ptr<Y_ExchangeItemClass> Basis::CreateLink(const Y_AtQuendIdentity& art, const Y_String_Array& ziel,
                                                       Text name, const X_String& bild) {
  auto link = std::make_unique<Item>(L"link");
  // The art and the tokens are joined by backslashes: art X with the tokens A and B gives
  // action:X\A\B.
  link->AddItem(L"link_url", L"action:" + art.Get() + L"\\" + TokenListToString(ziel, L"\\"));
  link->AddItem(L"link_pic", bild);
  link->AddItem(L"link_name", name);
  return link;
}

bool Basis::LinkListDatenToExchangeItem(const Y_ProzessObjRefListe& refs, bool ownerLinks, Item* row) const {
  auto links = std::make_unique<Sequence>(L"linkliste");
  Y_QuendIdentityListe verlinkt;
  for (const Y_ProzessObjRef& ref : refs) {
    const Y_QuendIdentity& ziel = ownerLinks ? ref.GetOwnerIdentity() : ref.GetIdentity();
    // Several objects may have the same owner, and each target is linked once: three refs, two of
    // them with one owner, give two links when ownerLinks is set.
    if (verlinkt.ContainsIdentity(ziel)) continue;
    verlinkt.AddTail(ziel);
    Y_String_Array tokens{ziel.GetKid().ToString(), ziel.GetObjNr()};
    // The third token names the object within its owner. If refs share an owner, it is the id of
    // the first, since the later ones are skipped above.
    if (ownerLinks) tokens.AddTail(ref.GetIdentity().GetKid().ToString());
    links->AddItem(CreateLink(ziel.GetArt(), tokens, ziel.GetObjNr(), ziel.GetObjInfo().GetTyp()));
  }
  // links is given away in this call, so emptiness is read from refs. That is equivalent, because
  // the first ref always gets a link.
  return ReportValueToExchangeItem(L"links", {}, std::move(links), refs.IsEmpty(), row);
}

Y_LStringW Basis::GetMwstText(const Y_ID& key) const {
  // Without an active tax calculation the text names the kind of calculation instead of a rate,
  // and key is not used.
  if (!m_mwstSettings.IsMwstBerechnungAktiv())
    return GetEvaluatedString(L"LUMO_REPORT_MWST", m_mwstSettings.GetMwstBerechnungsArt().GetT());
  Y_LStringW name;
  Y_Prozent satz;
  m_mwstSettings.GetMwstKurzBez(name, key);
  m_mwstSettings.GetMwstProzent(satz, key);
  return GetEvaluatedString(L"LUMO_REPORT_MWST", name, GetValueFormattedAsProzent(satz.GetValue(), 2));
}

Y_ExchangeItemClass& Basis::AddPosItem(const IBeleg& beleg, const Y_PosNummer& nummer, const Y_PosNummer& lvNummer,
                                       const Y_ID& mwstKey) {
  // The first call creates posliste under the root and later calls append to it, so the positions
  // are written in the order of the calls.
  Item& item = (GetPositionsListe() ? *GetPositionsListe() : m_root.AddNew<Sequence>(L"posliste")).AddNew<Item>(L"pos");
  AddText(item, L"posnr", L"col1", GetEvaluatedString(L"LUMO_REPORT_POSNR", nummer.ToString()));
  AddText(item, L"lvnr", L"col1", GetEvaluatedString(L"LUMO_REPORT_LVNR", lvNummer.ToString()));
  AddText(item, L"mwst", L"col3", GetMwstText(mwstKey));
  ReportValueToExchangeItem(L"gstate", L"col4_b",
                            CreateLink(Y_AtQuendIdentity::Beleg(), {beleg.GetKid().ToString()}, beleg.GetBelegNummer(),
                                       beleg.GetBelegArt().Get()),
                            false, &item);
  return item;
}

// ---- Writing

bool Basis::WriteCSSToReport(Y_Report& report) const {
  return AddStyleSheet(report, L"report") && AddStyleSheet(report, L"grid");
}

bool Basis::WriteZeile(Y_Report& report, const Item& item, const Y_String_Array& keys) {
  bool ok = true;
  // The row is opened here but not closed, because WriteStatesToReport and WritePosToReport go on
  // adding cells to it.
  report.AddFormat(Row, true);
  for (Text key : keys) {
    // The key decides the writer: gstate holds a link, picture a picture, and other keys are
    // written as plain values. A failed cell lowers the result, but the remaining cells are still
    // written.
    if (key.IsEmpty()) WriteCell(report, {});
    else if (key == L"gstate") ok &= WriteLinkValueToReport(report, item.GetItemClass(key));
    else if (key == L"picture") ok &= WritePICValueToReport(report, item.GetItemClass(key));
    else ok &= WriteRowValueToReport(report, item.GetItemClass(key));
  }
  return ok;
}

bool Basis::IsStatus(const Item& state, AT_Bereich bereich) {
  // A bereich other than Herkunft is compared as Uebergabe, so this cannot be asked about further
  // areas.
  return state.Equals(bereich == Herkunft ? Y_PositionsHerkunftsStatusInfo::StaticClassName()
                                          : UebergabeInfo::StaticClassName());
}

bool Basis::WriteStatesToReport(Y_Report& report, const Sequence* states, AT_Fortschritt fortschritt) {
  if (!states) return false;
  // The head fixes seven cells for each row: four simple columns, and one that spans the three for
  // progress, percentage and progress picture.
  BeginTable(report,
             {{L"PROZESS", L"col-prozess"},
              {L"ICON", L"col-icon"},
              {L"CURRENT_STATE", L"col-status"},
              {L"ANTEIL_FERTIGSTELLUNG", L"col-fertig", L"colspan=3"},
              {L"BELEGNUMMER", L"col-belegnummer"}},
             {}, L"prozesse");
  for (const auto& item : *states) {
    const Item& state = *item->GetExchangeItemClass();
    // Immer shows the percentage and its picture for each state. The other two values take both
    // from origin and transfer, and NurProzent also takes the picture from the remaining states.
    const bool mitProzent = fortschritt == Immer || !(IsStatus(state, Herkunft) || IsStatus(state, Uebergabe));
    WriteZeile(report, state, {L"process"});
    WriteResourcePICValueToReport(report, state.GetItemClass(L"picstate"));
    WriteRowValueToReport(report, state.GetItemClass(L"state"));
    WriteRowValueToReport(report, state.GetItemClass(L"progress"));
    (mitProzent ? WriteRowValueToReport : WriteEmptyValueToReport)(report, state.GetItemClass(L"przprogress"));
    // A suppressed value is replaced by an empty cell, not left out, so that the links stay under
    // their heading.
    if (mitProzent && fortschritt != NurProzent)
      WriteResourcePICValueToReport(report, state.GetItemClass(L"picprogress"));
    else WriteEmptyValueToReport(report, state.GetItemClass(L"picprogress"));
    WriteLinkListValueToReport(report, state.GetItemClass(L"links"));
  }
  report.AddFormat(Table, false);
  return true;
}

bool Basis::WritePosToReport(Y_Report& report, Item& pos, const std::vector<Y_String_Array>& zeilen,
                             AT_Fortschritt fortschritt) {
  bool ok = true;
  report.AddFormat(Table, true).SetCSSClassID(L"position");
  for (const Y_String_Array& zeile : zeilen) ok &= WriteZeile(report, pos, zeile);
  // WriteZeile has left the last row open, so this cell lands in it and the table of states is
  // nested inside. Without a status list the result is false, but the outer table is still closed.
  report.AddFormat(Cell, true).AddCSSAttribute(L"colspan=3");
  ok &= WriteStatesToReport(report, GetPositionsStatusListe(&pos), fortschritt);
  report.AddFormat(Table, false);
  return ok;
}

bool Basis::WritePosTabToReport(Y_Report& report, const std::vector<Y_String_Array>& zeilen,
                                AT_Fortschritt fortschritt) {
  bool ok = true;
  report.AddFormat(Block, true).SetCSSClassID(L"main");
  // Without a posliste the block stays empty, and that is a success.
  if (const Sequence* liste = GetPositionsListe())
    for (const auto& pos : *liste) ok &= WritePosToReport(report, *pos->GetExchangeItemClass(), zeilen, fortschritt);
  report.AddFormat(Block, false);
  return ok;
}

// Takes over the css class of the value that it replaces, so the column keeps its style. If that
// class cannot be read, no cell is written.
bool Basis::WriteEmptyValueToReport(Y_Report& report, const Item* cell) {
  Y_LStringW css;
  if (!cell || !YReadValue(*cell, s_css, css)) return false;
  WriteCell(report, {}, css, Y_ReportEntry::Center);
  return true;
}

bool Basis::WriteLink(Y_Report& report, const Item* link) {
  Y_LStringW url, name;
  // Both parts are read before anything is written, so a link that lacks one leaves no trace in
  // the report.
  if (!link || !YReadValue(*link, L"link_url", url) || !YReadValue(*link, L"link_name", name)) return false;
  if (const Y_ExchangeValue* bild = link->GetItemValue(L"link_pic"); bild && !bild->IsNull()) {
    if (Text daten = GetEmbeddedPicture(bild->GetStringValue()); !daten.IsEmpty())
      report.AddEmbeddedImage(daten, L".jpg");
    report.AddString(L" ");
  }
  report.AddLink(url, true);
  report.AddString(name);
  report.AddLink({}, false);
  return true;
}

bool Basis::WriteLinkValueToReport(Y_Report& report, const Item* cell) {
  return WriteInCell(report, cell, [&] { return WriteLink(report, cell->GetItemClass(s_oriValue)); });
}

bool Basis::WriteLinkListValueToReport(Y_Report& report, const Item* cell) {
  const Sequence* links = YItemSequence(cell, s_oriValue);
  // Without a list no cell is written and the result is false. The separator goes before each link
  // but the first, and a link that fails does not fail the cell.
  return links && WriteInCell(report, cell, [&] {
           for (int index = 0; index < links->GetCount(); ++index) {
             if (index > 0) report.AddString(L", ");
             WriteLink(report, links->GetItemClassByIdx(index));
           }
           return true;
         });
}
