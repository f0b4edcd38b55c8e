#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"

#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YIntakt.h"
#include "lumo/provisioning/YPosTabBereitstellungsDatenErsteller.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_BelegBereitstellungsDatenErsteller;

namespace {
using Termine = Y_BelegTerminListe;

// Where a date comes from: the list as it was entered, or the document, for which that of the capacity planning goes
// first.
using TerminQuelle = Y_Termin (*)(const IBeleg&);
template <auto get>
Y_Termin AusListe(const IBeleg& beleg) {
  return (beleg.GetPlanungsDaten(false).GetTermine().*get)();
}
Y_Termin LieferungGeplant(const IBeleg& beleg) { return beleg.GetLieferTermin(); }
template <class Beleg>
Y_Termin BeginnGeplant(const IBeleg& beleg) {
  return static_cast<const Beleg&>(beleg).GetFertigungsBeginn();
}
constexpr TerminQuelle Lieferung = AusListe<&Termine::GetLieferTermin>,
                       Beginn = AusListe<&Termine::GetFertigungsBeginn>, Montage = AusListe<&Termine::GetMontageTermin>,
                       Glas = AusListe<&Termine::GetGlasLieferTermin>,
                       Rolladen = AusListe<&Termine::GetRolladenLieferTermin>, Ohne = nullptr;
constexpr Y_LStringW s_terminKeys[] = {L"liefertermin", L"fertigungsbeginn", L"montagetermin", L"liefertermin_glas",
                                       L"liefertermin_rolladen"};
}  // namespace

struct Ersteller::Art {
  bool (*Ist)(const IBeleg*);
  AtMode Mode;
  TerminQuelle Termine[std::size(s_terminKeys)];
};

const Ersteller::Art* Ersteller::FindArt(const IBeleg& beleg) {
  // A delivery note passes for a production order: both come from an order, whose positions theirs name.
  // clang-format off
  static constexpr Art arten[] = {
      {IsKindOf<Y_Angebot>,              Mode_Angebot,         {Lieferung, Ohne, Montage, Ohne, Ohne}},
      {IsKindOf<Y_Auftrag>,              Mode_Auftrag,         {LieferungGeplant, BeginnGeplant<Y_Auftrag>, Montage, Glas, Rolladen}},
      {IsKindOf<Y_HauptAuftrag>,         Mode_HauptAuftrag,    {Lieferung, Beginn, Montage, Glas, Rolladen}},
      {IsKindOf<Y_BetriebsAuftrag>,      Mode_BetriebsAuftrag, {LieferungGeplant, BeginnGeplant<Y_BetriebsAuftrag>, Montage, Glas, Rolladen}},
      {IsKindOf<Y_Lieferschein>,         Mode_BetriebsAuftrag, {LieferungGeplant, Beginn, Montage, Glas, Rolladen}},
      {IsKindOf<Y_AusgehendeBestellung>, Mode_Bestellung,      {LieferungGeplant, Ohne, Ohne, Ohne, Rolladen}},
  };
  // clang-format on
  for (const Art& art : arten)
    if (art.Ist(&beleg)) return &art;
  return nullptr;
}

Ersteller::Y_BelegBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, IWorkerThread* thread)
    : Y_BereitstellungsDatenErstellerBasis(workSpace, mode, nullptr, thread) {
  CreateEigenesZiel(L"service_data");
  AddVersion(1);
}

Ersteller::Y_BelegBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, Item& ziel, IWorkerThread* thread)
    : Y_BereitstellungsDatenErstellerBasis(workSpace, mode, &ziel, thread) {
  AddVersion(1);
}

bool Ersteller::DoWork(IBeleg* beleg, Y_LumoAnsicht ansicht, const Y_ID& position) {
  return DoWork(beleg, ansicht, Y_Kid_Array{position});
}

bool Ersteller::DoWork(IBeleg* beleg, Y_LumoAnsicht ansicht, const Y_Kid_Array& positionen) {
  m_allePositionen = false;
  m_positionen = positionen;
  return Write(beleg, ansicht);
}

bool Ersteller::DoWork(IBeleg* beleg, Y_LumoAnsicht ansicht, bool mitPositionen) {
  m_allePositionen = mitPositionen;
  m_positionen.RemoveAll();
  return Write(beleg, ansicht);
}

bool Ersteller::Write(IBeleg* beleg, Y_LumoAnsicht ansicht) {
  if (!beleg) return false;
  m_ansicht = ansicht;
  AktualisiereStdData();  // else the ones that were read before do
  return VisitAndLog(*beleg, *this, L"Bereistellungsdata", L"LOG_BEREISTELLUNGSDATA");  // as the log setting is spelled
}

bool Ersteller::VisitBeleg(IBeleg& beleg) {
  const Art* const art = FindArt(beleg);
  if (!art) return true;
  Item& item = *GetZiel();
  const auto* const bestellung = dynamic_cast<const Y_AusgehendeBestellung*>(&beleg);
  bool ok = bestellung ? BestellKopfToExchangeItem(*bestellung, item) : KopfToExchangeItem(beleg, item);
  if (!ok || HasToAbort()) return false;
  if (HasMode(Mode_NurKopf)) return true;

  if (bestellung) {
    item.AddItem(L"id", bestellung->GetIdDatengeber());
    item.AddItem(L"transfernummer", bestellung->GetTransferNummer());
  }
  // Asked for before the positions, since those without a date of their own take the document's.
  beleg.GetPlanungsDaten(true);
  if (m_allePositionen || !m_positionen.IsEmpty())
    ok = PositionenToExchangeItem(*beleg.GetPositionsDaten(), art->Mode, item);
  ok &= TermineToExchangeItem(beleg, *art, item);
  return ReferenzenToExchangeItem(beleg, item) && ok;
}

bool Ersteller::PositionenToExchangeItem(Y_PosTab& posTab, AtMode art, Item& item) {
  Y_PosTabBereitstellungsDatenErsteller positionen(m_workSpace, AtMode(m_mode) | art, item, GetWorkerThread());
  positionen.SetAnsicht(m_ansicht);
  if (art != Mode_Bestellung) positionen.SetBeschaffungsFormular(m_beschaffungsFormular);
  const bool ok = m_allePositionen || art == Mode_Bestellung ? positionen.DoWork(&posTab)
                                                             : positionen.DoWork(&posTab, m_positionen);
  return ok || YFail(GetError(), positionen.GetError());
}

bool Ersteller::TermineToExchangeItem(const IBeleg& beleg, const Art& art, Item& item) {
  const Y_BelegPlanung& planung = beleg.GetPlanungsDaten(false);
  if (beleg.IsAuftrag() || beleg.IsBetriebsAuftrag()) {  // only the latter chooses its modules
    const auto module = beleg.IsAuftrag() ? Y_AtQorvModulKombination::FertKapaMawi() : planung.GetQorvDirection();
    item.AddItem(L"qorv_sector", module.Get());
    item.AddItem(L"qorv_sector_code", module.GetDBKey());
  }
  for (std::size_t i = 0; i < std::size(s_terminKeys); ++i)
    if (art.Termine[i]) TerminToExchangeItem(art.Termine[i](beleg), s_terminKeys[i], item);
  return art.Mode == Mode_Bestellung || BelegPlanungsDatenToExchangeItem(planung, item);
}

bool Ersteller::ReferenzenToExchangeItem(const IBeleg& beleg, Item& item) {
  const bool amAnfang = beleg.IsAngebot() || beleg.IsHauptAuftrag();
  const auto referenz = amAnfang ? nullptr : beleg.GetShortReferenzBelegRef();
  // A production order always has one; an order or a delivery note can stand alone.
  if (!referenz && (beleg.IsBetriebsAuftrag() || (beleg.IsAuftrag() && beleg.HasReferenzBeleg())))
    return YFail(GetError(), L"ERF_ERR_REFBELEG_NULL_KEY");
  // The positions name those that they come from.
  if (!amAnfang && !YHatIntakteBezuege(beleg, GetError())) return false;
  const X_String referenzNummer = YGetBelegNummer(referenz);

  X_String hauptAuftrag;
  if (beleg.IsHauptAuftrag()) hauptAuftrag = beleg.GetBelegNummer();
  else if (beleg.IsAuftrag()) hauptAuftrag = referenzNummer;
  else if (beleg.IsBetriebsAuftrag() || beleg.IsLieferschein())
    if (const Y_HauptAuftrag* const auftrag = beleg.GetRefHauptAuftrag()) hauptAuftrag = auftrag->GetBelegNummer();

  item.AddItem(L"urbelegid", YGetKid(referenz));
  item.AddItem(L"urbelegnr", referenzNummer);
  item.AddItem(L"hauptaftnr", hauptAuftrag);
  return true;
}
