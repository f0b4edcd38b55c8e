/*
 * Works out how far a document has been ordered, delivered, billed, credited, paid, procured or
 * produced, and where it came from. Each DoWork stores the info to be filled, sets the document
 * and starts a visit; VisitBeleg then adds the documents that are reached to that info. What the
 * visits note in members, such as m_geteilt and m_rundung, is evaluated after them, so it must be
 * reset before each run. Where a following document also holds pieces of other origin, its totals
 * say too much, and the positions of the document are counted instead.
 */
#include "lumo/status/YBelegStatusInfoErmittler.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YKettenBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPosStatusInfoErmittler.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSicherheitsEinbEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "platform/trade/YPreis.h"

namespace {

constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

template <class Ermittler>
bool ErmittlePositionen(const IBeleg& beleg, typename Ermittler::Infos& infos) {
  Y_PositionsListe positionen;
  for (IPositionEntry* position : *beleg.GetPositionsDaten()) positionen.AddTail(position);
  // A document without positions is a success and leaves infos as it is.
  return positionen.IsEmpty() || Ermittler().DoWork(positionen, infos);
}

// One production order may make the windows of several orders. Then the positions tell how far those of this one are.
template <class Ermittler>
bool CountOnlyEigenes(const IBeleg& beleg, Y_BeschaffungsStatusInfo& info) {
  typename Ermittler::Infos infos;
  if (!ErmittlePositionen<Ermittler>(beleg, infos)) return false;
  info.CountOnly(infos);
  return true;
}

double GetBrutto(const Y_NettoSummenListe& summen, const Y_MwstSettings* mwst) {  // null: without VAT
  double brutto = 0;
  for (const Y_NettoSummenListEntry& summe : summen) {
    const auto satz = Y_MwstBerechner::GetGesamtSatz(mwst, summe.IdMwst, summe.IdMwst2);
    // 100 net at 19 % adds 119. Where no rate is found, the net sum goes in unchanged.
    brutto += summe.NettoSumme.ToDouble() * (1 + (satz ? satz->GetValue() / 100 : 0));
  }
  return brutto;
}

// What a position costs with its accessories, also those that a sum prices. Invoices count gross: a window at 19 % is
// more of them than one at 7 %.
double GetBetrag(IPositionEntry& position, const Y_MwstSettings* mwst) {
  Y_PosTabSummenErsteller summen(Y_PosTabSummenErsteller::MitSummiertemZubehoer);
  // The accessories that a sum prices are already in the amounts of their positions, so the entry
  // holding that sum counts nothing, or they would count twice. A position whose sums cannot be
  // made also counts as 0.
  if (position.IsSumZubehoerEntry() || !summen.DoWork(&position)) return 0;
  return GetBrutto(summen.GetPositionsNettoSummen(s_mandant), mwst);
}

// One invoice may bill several orders. Then the positions tell how much of its sum is for this one.
template <class Ermittler>
bool CountOnlyEigenes(const IBeleg& beleg, Y_BetragsUebergabeStatusInfo& info) {
  typename Ermittler::Infos infos;
  if (!ErmittlePositionen<Ermittler>(beleg, infos)) return false;
  constexpr bool rechnungen = std::same_as<Ermittler, Y_PosRechnungsUebergabeStatusInfoErmittler>;
  double soll = 0, ist = 0;
  for (IPositionEntry* position : *beleg.GetPositionsDaten()) {
    // Credit notes are weighed net, invoices gross.
    const double betrag = GetBetrag(*position, rechnungen ? &beleg.GetMwstSettings() : nullptr);
    if (betrag == 0) continue;
    soll += betrag;
    // Weighs the progress of each position by its amount: with 300 fully billed and 100 not at
    // all, the share is 300 / 400 = 0.75.
    ist += betrag * infos[position->GetKid()].GetAnteil();
  }
  const double anteil = AreDoublesEqual(soll, 0) ? 0 : ist / soll;
  // Only what has been reached is replaced. A target of 1000 with a share of 0.75 gives 750.
  info.GetProgress().SetIst(Y_Currency::FromDouble(info.GetProgress().GetSoll().ToDouble() * anteil));
  return true;
}

// Pieces of another order, or some that came on top on the way or in the document itself
bool ContainsAnderes(const IBeleg& beleg, const IBeleg& quelle) {
  // A line with 5 pieces of which 3 were taken over counts as other, even if its predecessor is
  // the right one.
  const auto isAnderes = [&](const auto* zeile) {
    return zeile->GetVorgaengerBelegId() != quelle.GetKid() ||
           zeile->GetAusVorgaengerUebernommeneStkZahl() < zeile->GetPosState()->GetStueckZahl();
  };
  // A document with such a table is judged by the table alone, and its positions are not looked
  // at.
  if (const Y_AbzTab* const abzTab = Y_AbzTab::Of(beleg))
    return std::ranges::any_of(*abzTab, [&](const auto* zeile) { return zeile->IsAbzPosEntry() && isAnderes(zeile); });
  return std::ranges::any_of(*beleg.GetPositionsDaten(), [&](const auto* position) {
    return position->SupportsPosUebernahme() && isAnderes(position);
  });
}

// An option that nobody has chosen leaves nothing to be billed.
bool HatOffene(const IBeleg& beleg, int (Y_PositionsStatus::*offene)() const) {
  // The caller chooses by the member function which pieces count as open. Positions without a
  // status are passed over.
  return std::ranges::any_of(*beleg.GetPositionsDaten(), [&](const IPositionEntry* position) {
    const Y_PositionsStatus* const status = position->GetPosState();
    return status && position->SupportsPosUebernahme() && YZaehlt(*position) && (status->*offene)() > 0;
  });
}

// Where several documents share a sum, each rounds its own discounts: what they may differ from it without being open
Y_Currency GetRundung(const IBeleg& beleg) {
  // Half of the smallest coin for each totals line: four lines at 0.01 allow 0.02.
  return beleg.GetMandantenWaehrung().GetKleinstenBetrag() * beleg.GetSummenDaten()->Anzahl() / 2;
}

}  // namespace

bool Y_BelegAuftragsUebergabeStatusInfoErmittler::DoWork(IBeleg* beleg, Y_PositionsAuftragsUebergabeStatusInfo& info) {
  if (!SetBeleg(beleg)) return false;
  m_info = &info;
  info.GetProgress().SetMitVerworfen(beleg->SupportsVerwerfen());
  if (!info.Init(beleg)) return false;
  if (!beleg->IsLeistungsVerzeichnis()) return VisitAuftragsNachfolger();
  Y_Kid_Set nachfolger;
  // Stops at the first successor that cannot be loaded or visited, and the whole answer is then
  // false.
  return beleg->GetUebNachfolgerBelegeIds(nachfolger) && std::ranges::all_of(nachfolger, [&](const Y_ID& kid) {
           IBeleg* ziel = GetBeleg(kid);
           return ziel && ziel->Visit(*this);
         });
}

bool Y_BelegAuftragsUebergabeStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  // Other kinds of documents are passed over without making the visit fail.
  if (m_info && (beleg.IsAngebot() || beleg.IsAuftrag() || beleg.IsHauptAuftrag())) m_info->AddBeleg(&beleg);
  return m_info;
}

bool Y_BelegHerkunftsStatusInfoErmittler::DoWork(IBeleg* beleg, Y_PositionsHerkunftsStatusInfo& info) {
  if (!SetBeleg(beleg)) return false;
  m_info = &info;
  // Stays invalid for a document without predecessors, which is still a success.
  info.SetValid(false);
  if (beleg->GetVorgaengerBelegIds().Anzahl() == 0) return true;
  if (!info.Init(beleg)) return false;
  bool ok = true;
  const bool hatUebernommene = beleg->GetAusVorgaengerUebernommenePosStkZahl() > 0;
  for (const Y_ID& kid : beleg->GetVorgaengerBelegIds()) {
    // If pieces were taken over from some predecessor, those that gave none are left out. If none
    // gave any, all of them are visited.
    if (hatUebernommene && beleg->GetAusVorgaengerUebernommenePosStkZahl(kid) == 0) continue;  // only its reference
    if (IBeleg* davor = GetBeleg(kid)) ok &= davor->Visit(*this);                              // null: deleted since
  }
  // A predecessor that fails does not stop the others, but it makes the result false.
  return ok;
}

bool Y_BelegHerkunftsStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!m_info) return false;
  switch (GetHerkunft(beleg)) {
    case Herkunft::Keine: break;
    case Herkunft::Uebergabe: return m_info->AddBeleg(&beleg, false);
    case Herkunft::AusHauptAuftrag: return m_info->AddBeleg(&beleg, true);
    case Herkunft::Rechnung: return m_info->AddBelegFuerRechnung(&beleg);
    case Herkunft::BetriebsAuftrag: return m_info->AddBelegFuerBetriebsAuftrag(&beleg);
    case Herkunft::Gutschrift: return m_info->AddBelegFuerGutschrift(&beleg);
    case Herkunft::Lieferschein: return m_info->AddBelegFuerLieferschein(&beleg);
  }
  return true;
}

bool Y_BelegLieferStatusInfoErmittler::DoWork(IBeleg* beleg, Y_PositionsLieferStatusInfo& info) {
  m_info = &info;
  // VisitBeleg takes a value left here as the order whose delivery notes are being visited, so it
  // must be empty at the start.
  m_teilAuftrag = nullptr;
  return SetBeleg(beleg) && info.Init(beleg) && VisitLieferNachfolger();
}

bool Y_BelegLieferStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!m_info) return false;
  if (beleg.IsAuftrag()) {
    // Has to be set before the delivery notes are visited: their pieces are traced through the
    // positions of this order.
    m_teilAuftrag = beleg.GetPositionsDaten();
    return m_teilAuftrag && VisitLieferscheine(beleg.GetKid());
  }
  if (m_teilAuftrag) m_info->AddBeleg(&beleg, CountStueckeAusHauptAuftrag(beleg));
  else m_info->AddBeleg(&beleg);
  return true;
}

int Y_BelegLieferStatusInfoErmittler::CountStueckeAusHauptAuftrag(const IBeleg& lieferschein) const {
  int stueck = 0;
  for (const IPositionEntry* position : *lieferschein.GetPositionsDaten()) {
    const IPositionEntry* quelle = m_teilAuftrag->pFindPosition(position->GetVorgaengerPosId());
    // Follows a delivered position back two steps, to the partial order and from there to the
    // document asked about. Pieces whose source is not found, or comes from another document, do
    // not count.
    if (quelle && quelle->GetVorgaengerBelegId() == m_beleg->GetKid())
      stueck += YCountDurchgereichte(*position, *quelle);
  }
  return stueck;
}

bool Y_BelegGutschriftsUebergabeStatusInfoErmittler::DoWork(IBeleg* beleg,
                                                            Y_PositionsGutschriftsUebergabeStatusInfo& info) {
  m_info = &info;
  m_geteilt = false;
  m_rundung = {};
  if (!SetBeleg(beleg) || !info.Init(beleg)) return false;
  // It has the positions of the partial invoices, too, while it asks only for the rest.
  for (const ISumTabEntry* zeile : *beleg->GetSummenDaten())
    if (const Y_TeilRechnungsEntry* abzug = zeile->GetTeilRechnungsEntry())
      info.GetProgress().SetSoll(info.GetProgress().GetSoll() + abzug->GetRechnungsBetragNetto(s_mandant));
  if (!VisitGutschriften(beleg->GetKid())) return false;
  Y_BetragProgressInfo& progress = info.GetProgress();
  const bool offen = HatOffene(*beleg, &Y_PositionsStatus::GetGutschreibbareStkZahl);
  // Open pieces contradict a sum that looks complete, so the positions decide then, too.
  if (m_geteilt || (offen && progress.IsComplete()))
    return CountOnlyEigenes<Y_PosGutschriftsUebergabeStatusInfoErmittler>(*beleg, info);
  // With nothing open, a target of 1000.00 and 999.98 reached counts as complete if the roundings
  // allow 0.02.
  if (!offen && (progress.GetSoll() - progress.GetIst()).Abs() <= m_rundung) progress.SetIst(progress.GetSoll());
  return true;
}

bool Y_BelegGutschriftsUebergabeStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!m_info) return false;
  m_geteilt |= ContainsAnderes(beleg, *m_beleg);
  m_info->AddBeleg(&beleg);
  // Each credit note widens the tolerance by its own roundings.
  m_rundung += GetRundung(beleg);
  return true;
}

bool Y_BelegRechnungsUebergabeStatusInfoErmittler::DoWork(IBeleg* beleg,
                                                          Y_PositionsRechnungsUebergabeStatusInfo& info) {
  m_info = &info;
  m_geteilt = m_mitKetten = m_hatEinbehalt = false;
  m_netto = m_rundung = {};
  if (!SetBeleg(beleg) || !info.Init(beleg)) return false;
  if (YIsUeberHauptAuftragBerechnet(*beleg)) {  // only the main order has this status; the reports don't ask here
    YForbiddenCall(L"not implemented");
    return true;
  }
  // Fills m_geteilt, m_netto, m_rundung and m_hatEinbehalt, which the rest of the method reads.
  if (!VisitRechnungsNachfolger()) return false;
  const bool offen = HatOffene(*beleg, beleg->IsHauptAuftrag() ? &Y_PositionsStatus::GetAbrechenbareStkZahl
                                                               : &Y_PositionsStatus::GetUebergebbareStkZahl);
  if (m_geteilt || (offen && info.GetProgress().IsComplete()))  // freight that an invoice adds bills no open piece
    return CountOnlyEigenes<Y_PosRechnungsUebergabeStatusInfoErmittler>(*beleg, info);
  if (offen) return true;  // and the net sum, which a discount that is not passed on may reach, tells nothing
  Y_Currency netto = beleg->GetBelegNettoSumme(s_mandant);
  const Y_SicherheitsEinbEntry* const sicherheit = beleg->GetSummenDaten()->FindSicherheitsEinbEntry();
  if (sicherheit && m_hatEinbehalt) {  // the order is billed once the final invoice has asked for that, too
    const auto einbehalt = Y_SumTabSummenErsteller::GetAnteile(*sicherheit, GetError());
    if (!einbehalt) return false;
    // The progress counts gross and netto does not. The same retention is therefore subtracted
    // with VAT from the one and without it from the other: 100 at 19 % is 119 there and 100 here.
    const Y_Preis brutto(GetBrutto(einbehalt->Mandant, &beleg->GetMwstSettings()), &beleg->GetMandantenWaehrung());
    info.GetProgress().SetSoll(info.GetProgress().GetSoll() - brutto.GetValue());
    netto -= einbehalt->Mandant.GetNettoSumme();
  }
  // A difference within the tolerance is reported as none: 999.99 of 1000.00 becomes 1000.00 if
  // 0.02 is allowed.
  info.SetNetto(netto, (netto - m_netto).Abs() <= m_rundung ? netto : m_netto);
  return true;
}

// Each link of a chain asks for its own share, so the last one brings all: those of other orders' chains, too.
bool Y_BelegRechnungsUebergabeStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!m_info) return false;
  if (!beleg.IsTeilRechnung() && !beleg.IsSchlussRechnung()) {
    Add(beleg);
    return true;
  }
  // The first link that is visited brings in all links, so later ones must add nothing, or they
  // would count twice.
  if (std::exchange(m_mitKetten, true)) return true;
  m_hatEinbehalt = true;
  for (const IBeleg* const glied : YGetKettenRechnungen(*m_vorgang, m_beleg->GetKid())) {
    Add(*glied);
    // Stays true only if no final invoice among the links contains a retention itself. Partial
    // invoices have no say in it.
    m_hatEinbehalt &= !glied->IsSchlussRechnung() || !glied->GetSummenDaten()->ContainsSicherheitsEinbehalt();
  }
  return true;
}

void Y_BelegRechnungsUebergabeStatusInfoErmittler::Add(const IBeleg& rechnung) {
  m_geteilt |= ContainsAnderes(rechnung, *m_beleg);
  // Sharing is noted before this, so it counts even when the invoice is not added. Net sum and
  // tolerance are left out together.
  if (!m_info->AddBeleg(&rechnung)) return;
  m_netto += rechnung.GetBelegNettoSumme(s_mandant);
  m_rundung += GetRundung(rechnung);
}

bool Y_BelegZahlungsStatusInfoErmittler::DoWork(IBeleg* beleg, Y_PositionsZahlungsStatusInfo& info) {
  m_info = &info;
  // Only the document itself is visited, not its successors.
  return SetBeleg(beleg) && beleg->Visit(*this);
}

bool Y_BelegZahlungsStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  const auto* const glied = dynamic_cast<const Y_KettenBeleg*>(&beleg);
  // A document that is neither a link of a chain nor an invoice is a success, and the info is not
  // even initialised.
  if (!glied && !beleg.IsRechnung()) return true;
  if (!m_info || !m_info->Init(&beleg)) return false;
  // An invoice that has not been printed is not asked for payments and keeps the info as Init left
  // it.
  if (!glied && beleg.GetDruckStatus().IstBelegNichtGedruckt()) return true;
  Y_ZahlungProzessInfo zahlung;
  if (!GetZahlungProzessInfo(beleg, zahlung)) return false;
  if (!glied) {
    m_info->AddZahlungsInfo(zahlung, true);
  } else if (zahlung.IsValid()) {
    m_info->AddRef(zahlung.GetObjRef());
    // Replaces the progress of the info instead of adding to it.
    m_info->GetProgress() = zahlung.GetProgress();
  } else if (glied->DeductsAbschlaege()) {  // which are paid
    const Y_Currency brutto = beleg.GetBelegBruttoSumme(s_mandant);
    // What the document no longer asks for counts as paid: 1190 gross with a sum of 700 gives 490
    // of 1190.
    m_info->SetIst(brutto - beleg.GetBelegSumme(s_mandant));
    m_info->SetSoll(brutto);
  }
  return true;
}

bool Y_BelegBeschaffungsStatusInfoErmittler::Ermittle(IBeleg* beleg, Y_BeschaffungsStatusInfo& info,
                                                      const Y_LStringW& service) {
  m_info = &info;
  m_service = service;
  // The document from which the next one visited must have its pieces. VisitBeleg changes it on
  // the way down.
  m_quelle = beleg;
  m_geteilt = false;
  if (!SetBeleg(beleg) || !info.Init(beleg)) return false;
  if (beleg->IsHauptAuftrag()) return VisitAuftraege(beleg->GetKid());
  return VisitBeleg(*beleg);
}

bool Y_BelegBeschaffungsStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!beleg.IsAuftrag() && !beleg.IsBetriebsAuftrag()) return true;
  // The document asked about cannot be foreign to itself. Others are compared with the one they
  // were reached from.
  m_geteilt |= &beleg != m_beleg && ContainsAnderes(beleg, *m_quelle);
  const Y_AtBAStatus status = beleg.GetBAStatus();
  if (beleg.IsAuftrag() && (status.IsTeilAnBaUebergeben() || status.IsAnBaUebergeben())) {
    // The production orders come from this order and not from the main order, so they are compared
    // with it. Restoring the old value lets the next order be compared with the main order again.
    const IBeleg* const davor = std::exchange(m_quelle, &beleg);
    const bool ok = VisitBetriebsAuftraege(beleg.GetKid());
    m_quelle = davor;
    const auto beschafft = [](const IPositionEntry* position) { return YCountSelbstBeschaffte(*position) > 0; };
    // If the order procures nothing itself, its production orders have said everything. Otherwise
    // it is added beside them below, and only the positions can tell the two apart.
    if (!ok || std::ranges::none_of(*beleg.GetPositionsDaten(), beschafft)) return ok;
    m_geteilt = true;
  }
  return m_info && AddBeleg(beleg, &beleg != m_beleg);
}

bool Y_BelegBeschaffungsStatusInfoErmittler::AddBeleg(const IBeleg& beleg, bool always) {
  const Y_AtBetriebsStatus status = beleg.GetBetriebsStatus();
  Y_QorvPosProzessInfo answer;
  // Documents that are not prepared or only reserved are not asked about. Their answer stays
  // invalid, which is no failure.
  if (!status.IstNichtAufbereitet() && !status.IstReserviert() &&
      !AskQorv(m_service, beleg, nullptr, [&](const Y_ExchangeItem* item) { return answer.FromExchangeItem(item); }))
    return false;
  // Documents reached from the one asked about are added even without an answer, but that one
  // itself only with a valid one.
  if (answer.IsValid() || always) m_info->AddBeleg(&beleg, answer);
  return true;
}

bool Y_BelegBestellStatusInfoErmittler::DoWork(IBeleg* beleg, Y_PositionsBestellStatusInfo& info) {
  // The positions are counted only after a successful visit that met pieces of other origin, and
  // the result then corrects the info already filled.
  return Ermittle(beleg, info, L"$get_beleg_bestell_info") &&
         (!m_geteilt || CountOnlyEigenes<Y_PosBestellStatusInfoErmittler>(*beleg, info));
}

bool Y_BelegProduktionsStatusInfoErmittler::DoWork(IBeleg* beleg, Y_PositionsProduktionsStatusInfo& info) {
  return Ermittle(beleg, info, L"$get_beleg_produktions_info") &&
         (!m_geteilt || CountOnlyEigenes<Y_PosProduktionsStatusInfoErmittler>(*beleg, info));
}
