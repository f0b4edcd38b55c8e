/*
 * Collects, for the positions of one document, what other documents have made of them or where
 * they came from. DoWork lets Begin prepare the run, then follows each position in turn: m_info is
 * the record being filled, m_followed the position whose lines are wanted. Follow picks the
 * documents to visit. Their Visit calls come back to this object, which finds the matching lines
 * and may go on to further documents with m_followed moved one step down. Purchase and production
 * only gather questions on the way and put them to their module in Finish.
 */
#include "lumo/status/YPosStatusInfoErmittler.h"

#include <unordered_set>

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryListe.h"
#include "lumo/checkers/YPosTabEntryByLvPosInfoFinder.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/IMandant.h"

constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();

// If the document has no process or Begin fails, the run ends without any record. After that a
// failure only turns the result false. All positions have to belong to the document of the first
// one, since the others are not compared with it.
template <class Info>
bool Y_PosStatusInfoErmittlerT<Info>::DoWork(const Y_PositionsListe& positionen, Infos& infos) {
  // The indexes are keyed by document pointer and hold what a table contained when they were
  // built, so they last for one run only.
  m_indexes.clear();
  if (!SetPositionen(positionen) || !Begin()) return false;
  bool ok = true;
  std::unordered_set<Y_ID> seen;
  for (IPositionEntry* position : positionen) {
    // A position that is listed twice gets one record, so its second appearance must not be
    // followed again.
    if (!seen.insert(position->GetKid()).second) continue;
    m_followed = position;
    m_info = CreateInfo();
    if (IsSelected(*position)) {
      ok &= m_info.Init(position);
      ok &= Follow(*position);
    }
    infos.try_emplace(position->GetKid(), m_info);
  }
  // Finish stands first in the condition because it has to run even after a position has failed:
  // the questions gathered for the others are answered there.
  return Finish(infos) && ok;
}

// Runs the list version with a map of its own. That map holds exactly one record when the call
// succeeds, so begin() is valid.
template <class Info>
bool Y_PosStatusInfoErmittlerT<Info>::DoWork(IPositionEntry* position, Info& info) {
  if (!position) return false;
  Y_PositionsListe positionen;
  positionen.AddTail(position);
  Infos infos;
  if (!DoWork(positionen, infos)) return false;
  info = infos.begin()->second;
  return true;
}

template <class Info>
bool Y_PosStatusInfoErmittlerT<Info>::IsSelected(const IPositionEntry& position) const {
  return position.SupportsPosUebernahme();
}

// Moves m_followed to each line that came from it while step runs, so a step that visits further
// documents looks for what came from that line. It is put back at the end, also after a step has
// answered false, because the caller goes on with the same position in the next document. A line
// from a twin is passed over and counts as success.
template <class Info>
bool Y_PosStatusInfoErmittlerT<Info>::ForEachUebernommene(IBeleg& beleg,
                                                          const std::function<bool(IPositionEntry&)>& step) {
  if (!m_followed) return false;
  const Y_PosTab* table = beleg.GetPositionsDaten();
  const IPositionEntry* const quelle = m_followed;
  // try_emplace builds the index only on the first visit to a document in this run. A nested step
  // may add other documents meanwhile; references to elements of an unordered_map survive that, so
  // this one stays usable.
  const Y_HerkunftsIndex& index = m_indexes.try_emplace(&beleg, *table).first->second;
  const bool ok = std::ranges::all_of(index.GetUebernommene(quelle->GetKid()), [&](const Y_ID& kid) {
    IPositionEntry* position = table->pFindPosition(kid);
    m_followed = position;
    return YIsFromTwin(*position, *quelle->GetBeleg()) || step(*position);
  });
  m_followed = quelle;
  return ok;
}

template <class Info>
bool Y_PosStatusInfoErmittlerT<Info>::VisitBeleg(IBeleg& beleg) {
  return ForEachUebernommene(beleg, [&](IPositionEntry& position) {
    // The instantiations at the end compile this for record types whose AddPosition needs more
    // arguments, too; for them the branch drops out. The result of AddPosition is not looked at,
    // so the walk reaches all lines.
    if constexpr (requires { m_info.AddPosition(&position); }) m_info.AddPosition(&position);
    return true;
  });
}

Y_PositionsAuftragsUebergabeStatusInfo Y_PosAuftragsUebergabeStatusInfoErmittler::CreateInfo() const {
  return Y_PositionsAuftragsUebergabeStatusInfo(m_beleg->SupportsVerwerfen());
}

// From a main order the orders come first: each of their lines is m_followed while the delivery
// notes of that order are visited, and those come back to this method. From an order the notes
// come directly and go to the base version.
bool Y_PosLieferStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsAuftrag())
    return ForEachUebernommene(beleg, [&](IPositionEntry&) { return VisitLieferscheine(beleg.GetKid()); });
  if (!m_beleg->IsHauptAuftrag()) return Y_PosStatusInfoErmittlerT::VisitBeleg(beleg);
  // imAuftrag is taken before the walk moves m_followed on to the line of the note. If an order
  // line has 10 pieces, 6 of them from the main order, a note with all 10 adds 6.
  return ForEachUebernommene(beleg, [&, imAuftrag = m_followed](IPositionEntry& position) {
    return m_info.AddPosition(&position, YCountDurchgereichte(position, *imAuftrag));
  });
}

bool Y_PosGutschriftsUebergabeStatusInfoErmittler::Follow(IPositionEntry&) {
  return VisitGutschriften(m_beleg->GetKid());
}

bool Y_PosRechnungsUebergabeStatusInfoErmittler::Begin() {
  // The entries hold bare pointers to deduction tables, so none is carried over into another run.
  m_abschlaege.clear();
  if (YIsUeberHauptAuftragBerechnet(*m_beleg))
    YForbiddenCall(L"Abrechungsmodell Single-Gp für einen Teilauftrag - not implemented");
  return true;
}

// A partial or final invoice shows all that the invoices before it have billed. Behind a partial one the down payments
// count for a position that it does not have. The final one has set them off.
bool Y_PosRechnungsUebergabeStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!Y_PosStatusInfoErmittlerT::VisitBeleg(beleg)) return false;
  if (!beleg.IsTeilRechnung() || !m_info.GetRefs().empty()) return true;
  // The nearest comes first, so back() is the earliest partial invoice, and its predecessor is
  // what stood before them all. With a down payment A and partial invoices T1 and T2 after it, a
  // visit to T2 gets T1 in the list and goes on to A; a visit to T1 gets an empty list and uses
  // its own predecessor.
  const std::vector<IBeleg*> fruehere = YGetGliederVor(beleg, Y_AtVKBelegArt::TeilRechnung());
  IBeleg* const davor = (fruehere.empty() ? &beleg : fruehere.back())->GetVorgaengerBeleg();
  return !davor || !davor->IsAbschlagsZahlung() || davor->Visit(*this);
}

bool Y_PosRechnungsUebergabeStatusInfoErmittler::VisitAbschlagsZahlung(Y_AbschlagsZahlung* beleg) {
  if (!beleg || !m_followed) return false;
  auto abschlag = m_abschlaege.find(beleg);
  if (abschlag == m_abschlaege.end()) {
    const Y_AbzTab* const table = beleg->GetAbschlagsZahlungsDaten();  // which renews its sums: not for each position
    if (!table) return false;                                          // an old record may lack it
    abschlag = m_abschlaege.try_emplace(beleg, Abschlag{table, Y_HerkunftsIndex(*table)}).first;
  }
  // With the position mode set, the lines that came from the followed position are added one by
  // one. Without it the down payment applies to all positions alike, and one that refers to
  // another document adds nothing, which is no failure.
  if (beleg->IsPosModeSet()) {
    const auto& [table, index] = abschlag->second;
    for (const Y_ID& kid : index.GetUebernommene(m_followed->GetKid()))
      if (const IAbzTabEntry* zeile = table->pFindKey(kid); !YIsFromTwin(*zeile, *m_beleg))
        m_info.AddAbzTabEntry(zeile);
  } else if (beleg->GetReferenzBelegId() == X_Id(m_beleg->GetKid())) {
    // A down payment of 300 net on a document of 1200 net gives each position 25 percent.
    m_info.AddBeleg(
        beleg, Y_Percent::CalcPercent(beleg->GetBelegNettoSumme(s_ansicht), m_beleg->GetBelegNettoSumme(s_ansicht)));
  }
  return true;
}

bool Y_PosHerkunftsStatusInfoErmittler::IsSelected(const IPositionEntry& position) const {
  return position.IsAusVorgBelegUebernommen() || position.IsAusVorgBelegKopiert();
}

// Goes back to the one document that the position names. If the process no longer has it, the
// origin is unknown but the run has not failed, hence an invalid record together with true.
bool Y_PosHerkunftsStatusInfoErmittler::Follow(IPositionEntry& position) {
  if (IBeleg* vorgaenger = GetBeleg(position.GetVorgaengerBelegId())) return vorgaenger->Visit(*this);
  m_info.SetValid(false);
  return true;
}

bool Y_PosHerkunftsStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (!m_followed) return false;
  const IPositionEntry* position = beleg.GetPositionsDaten()->pFindPosition(m_followed->GetVorgaengerPosId());
  // The kind depends on both documents: a position from an order is Uebergabe in an invoice, but
  // Lieferschein in a delivery note. A position that is gone from the predecessor adds nothing and
  // still counts as success.
  switch (position ? GetHerkunft(beleg) : Herkunft::Keine) {
    case Herkunft::Keine: break;
    case Herkunft::Uebergabe: return m_info.AddPosition(position, false);
    case Herkunft::AusHauptAuftrag: return m_info.AddPosition(position, true);
    case Herkunft::Rechnung: return m_info.AddPositionFuerRechnung(position);
    case Herkunft::BetriebsAuftrag: return m_info.AddPositionFuerBetriebsAuftrag(position);
    case Herkunft::Gutschrift: return m_info.AddPositionFuerGutschrift(position);
    case Herkunft::Lieferschein: return m_info.AddPositionFuerLieferschein(position);
  }
  return true;
}

// A bill of quantities has entries of its own type, so the predecessor id is looked up in its own
// table and not among positions.
bool Y_PosHerkunftsStatusInfoErmittler::VisitLeistungsVerzeichnis(Y_LeistungsVerzeichnis* beleg) {
  if (!beleg || !m_followed) return false;
  const ILvTabEntry* entry = beleg->GetLeistungsVerzeichnisDaten()->pFindKey(m_followed->GetVorgaengerPosId());
  return !entry || m_info.AddLvTabEntry(entry);
}

bool Y_PosZahlungsStatusInfoErmittler::DoWork(IPositionEntry* position, Y_ZahlungProzessInfo& info) {
  Y_PositionsZahlungsStatusInfo record;
  if (!Y_PosStatusInfoErmittlerT::DoWork(position, record)) return false;
  info = record;
  return true;
}

// The payment is read once for the document, and Follow hands the same one to each position. A
// document that is neither an invoice nor in a chain keeps the empty m_zahlung, for which Follow
// answers false.
bool Y_PosZahlungsStatusInfoErmittler::Begin() {
  m_zahlung = {};
  const bool inKette = YIsInEinerKette(*m_beleg);
  if (!inKette && !m_beleg->IsRechnung()) return true;
  if (!GetZahlungProzessInfo(*m_beleg, m_zahlung)) return false;
  if (m_zahlung.IsValid()) return true;
  // No payment is known: if the company wants it, what a link of a chain deducts counts as paid.
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  // For a chain document of 1190 gross with 690 left to pay, Soll is 1190, and Ist is 500 if the
  // company wants it, otherwise 0. A plain invoice has Soll equal to the amount to pay, so its Ist
  // is 0 either way.
  const Y_Currency zuZahlen = m_beleg->GetBelegSumme(s_ansicht);
  const Y_Currency soll = inKette ? m_beleg->GetBelegBruttoSumme(s_ansicht) : zuZahlen;
  m_zahlung.SetValid(true);
  m_zahlung.SetSoll(soll);
  m_zahlung.SetIst(mandant && mandant->GetRestGiltAlsBezahlt() ? soll - zuZahlen : Y_Currency());
  return true;
}

bool Y_PosZahlungsStatusInfoErmittler::Follow(IPositionEntry&) {
  m_info.AddZahlungsInfo(m_zahlung, false);
  return m_zahlung.IsValid();
}

// Of 10 pieces with 4 given to production orders and 1 without procurement, 5 count. If 3 of those
// 5 came from the predecessor, nurUebernommene makes it 3. No status means 0.
int YCountSelbstBeschaffte(const IPositionEntry& position, bool nurUebernommene) {
  const Y_PositionsStatus* const status = position.GetPosState();
  if (!status) return 0;
  return int(std::ranges::count_if(status->GetConstIterator(), [&](const Y_StueckStatus& stueck) {
    return !stueck.IsAnBAUebergeben() && !stueck.IsOhneBeschaffung() &&
           (!nurUebernommene || stueck.IsAusVorgUebernommen());
  }));
}

// An order or production order starts with its own line and no limit on the pieces. A main order
// counts through its orders. Other documents have nothing to count and give true.
template <class Info>
bool Y_PosBeschaffungsStatusInfoErmittler<Info>::Follow(IPositionEntry& position) {
  const IBeleg& beleg = *this->m_beleg;
  if (beleg.IsHauptAuftrag()) return this->VisitAuftraege(beleg.GetKid());
  return !(beleg.IsAuftrag() || beleg.IsBetriebsAuftrag()) || AddPosition(position, std::numeric_limits<int>::max());
}

// A later document may make others in the same line: for another order, or for the stock.
template <class Info>
bool Y_PosBeschaffungsStatusInfoErmittler<Info>::VisitBeleg(IBeleg& beleg) {
  // Read before the walk, which moves m_followed on.
  const IPositionEntry* const quelle = this->m_followed;
  const bool durchgereicht =
      this->m_beleg->IsHauptAuftrag() && beleg.IsBetriebsAuftrag() && quelle && quelle->IsAusVorgBelegUebernommen();
  return this->ForEachUebernommene(beleg, [&](IPositionEntry& position) {
    if (!position.IsAusVorgBelegUebernommen())  // the pieces of the oldest records do not name theirs
      return AddPosition(position, position.GetStueck());
    // Only pieces that go back to the examined position count. From a main order through an order
    // to a production order that takes two steps: of 10 pieces made there, 6 count if the order
    // had taken 6 of them from the main order.
    return AddPosition(position, durchgereicht ? YCountDurchgereichte(position, *quelle)
                                               : position.GetAusVorgaengerUebernommeneStkZahl());
  });
}

// The module is not asked for a position that is not in procurement yet: one of a later document counts by its own
// statuses.
template <class Info>
bool Y_PosBeschaffungsStatusInfoErmittler<Info>::AddPosition(const IPositionEntry& position, int stueck) {
  const IBeleg* beleg = position.GetBeleg();
  if (!beleg) return false;
  const Y_AtBAStatus uebergabe = position.GetBAStatus();
  if (beleg->IsAuftrag() && (uebergabe.IsTeilAnBaUebergeben() || uebergabe.IsAnBaUebergeben())) {
    // In the examined order all pieces that it procures itself count, in an order below a main
    // order only those taken over.
    const int eigene = YCountSelbstBeschaffte(position, beleg != this->m_beleg);
    // On both ways here m_followed is this very position, so the visit finds the lines that
    // production orders took from it.
    if (!this->VisitBetriebsAuftraege(beleg->GetKid())) return false;
    if (eigene == 0) return true;
    // With 6 pieces from the main order, 2 of them given to production orders, eigene is 4 and so
    // is the limit.
    stueck = std::min(stueck, eigene);
  }
  const Y_AtBetriebsStatus status = position.GetBetriebsStatus();
  if (status.IstNichtAufbereitet() || status.IstReserviert()) {
    if (beleg != this->m_beleg) this->m_info.AddPosition(&position, {}, stueck);
    return true;
  }
  auto fragen = std::ranges::find(m_fragen, beleg, [](const auto& anBeleg) { return anBeleg.first; });
  if (fragen == m_fragen.end()) fragen = m_fragen.insert(fragen, {beleg, {}});
  // The position may be a line of a later document, so the record is named by the id that m_info
  // was initialised with. Finish needs that id to find the record, as m_info serves other
  // positions by then.
  fragen->second.push_back({this->m_info.GetObjRef().GetIdentity().GetKid(), &position, stueck});
  return true;
}

// The records are in the map by now, so the answers go there and not into m_info. The exchange
// leaves m_fragen empty for the next run. If one document fails, the others are still asked.
template <class Info>
bool Y_PosBeschaffungsStatusInfoErmittler<Info>::Finish(std::map<Y_ID, Info>& infos) {
  bool ok = true;
  for (const auto& [beleg, fragen] : std::exchange(m_fragen, {}))
    ok &= ErmittleStatusInfosFuerBeleg(*beleg, fragen, infos);
  return ok;
}

template <class Info>
bool Y_PosBeschaffungsStatusInfoErmittler<Info>::ErmittleStatusInfosFuerBeleg(const IBeleg& beleg,
                                                                              std::span<const Frage> fragen,
                                                                              std::map<Y_ID, Info>& infos) {
  Y_Kid_Set positionen;
  for (const Frage& frage : fragen) positionen.Add(frage.position->GetKid());
  Y_QorvPosProzessInfoMap answers;
  const auto read = [&](const Y_ExchangeItem* item) { return answers.FromExchangeItem(item); };
  // One request covers all positions asked about in the document. If it fails, none of these
  // questions changes a record.
  if (!this->AskQorv(m_service, beleg, &positionen, read)) return false;
  for (const Frage& frage : fragen) {
    const auto info = infos.find(frage.record);
    const Y_QorvPosProzessInfo* const answer = answers.pFindValueAt(frage.position->GetKid());
    if (info == infos.end()) continue;
    // One that the module knows nothing of counts like one that it is not asked for.
    if (answer && answer->IsValid()) info->second.AddPosition(frage.position, *answer, frage.stueck);
    else if (&beleg != this->m_beleg) info->second.AddPosition(frage.position, {}, frage.stueck);
  }
  return true;
}

struct Y_LvPosUebergabeStatusInfoErmittler::Nachfolger
    : std::map<const IBeleg*, Y_PosTabEntryByLvPosInfoFinder::Index> {};

// The entries have to be from one document, as the first one sets it. The whole loop shares
// nachfolger, so many entries that went into one quote cost a single pass through its lines.
bool Y_LvPosUebergabeStatusInfoErmittler::DoWork(const Y_LvTabEntryListe& entries,
                                                 std::map<Y_ID, Y_PositionsAuftragsUebergabeStatusInfo>& infos) {
  if (!SetLvTabEntries(entries)) return false;
  bool ok = true;
  Nachfolger nachfolger;
  for (const ILvTabEntry* entry : entries) {
    if (!entry->GetPosState()) continue;
    Y_PositionsAuftragsUebergabeStatusInfo info(m_beleg->SupportsVerwerfen());
    ok &= Follow(*entry, info, nachfolger);
    infos.try_emplace(entry->GetKid(), info);
  }
  return ok;
}

// An entry without a status gives true and leaves info untouched, so true alone does not tell that
// info was filled.
bool Y_LvPosUebergabeStatusInfoErmittler::DoWorkForLvTab(ILvTabEntry* entry,
                                                         Y_PositionsAuftragsUebergabeStatusInfo& info) {
  if (!SetLvTabEntry(entry)) return false;
  if (!entry->GetPosState()) return true;
  Y_PositionsAuftragsUebergabeStatusInfo record(m_beleg->SupportsVerwerfen());
  if (Nachfolger nachfolger; !Follow(*entry, record, nachfolger)) return false;
  info = record;
  return true;
}

bool Y_LvPosUebergabeStatusInfoErmittler::Follow(const ILvTabEntry& entry, Y_PositionsAuftragsUebergabeStatusInfo& info,
                                                 Nachfolger& bekannte) {
  if (!info.Init(&entry)) return false;
  // The status names the successor, so no search through the process is needed. Only a quote or a
  // main order counts; a document that is gone or of another kind leaves the record as Init made
  // it.
  const X_Id& nachfolger = entry.GetPosState()->GetNachfolgerBelegId();
  const IBeleg* ziel = nachfolger.IsNull() ? nullptr : GetBeleg(nachfolger.ToKid());
  if (!ziel || !(ziel->IsAngebot() || ziel->IsHauptAuftrag())) return true;
  if (!bekannte.contains(ziel)) bekannte[ziel] = Y_PosTabEntryByLvPosInfoFinder::FindAll(ziel->GetPositionsDaten());
  for (const IPosTabEntry* zeile : bekannte[ziel][entry.GetKid()])
    info.AddPosition(dynamic_cast<const IPositionEntry*>(zeile));
  return true;
}

// The template bodies stand in this file, so other files can link only to the instances listed
// here. A finder with a new record type needs its own line.
template class Y_PosStatusInfoErmittlerT<Y_PositionsAuftragsUebergabeStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsLieferStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsGutschriftsUebergabeStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsRechnungsUebergabeStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsHerkunftsStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsZahlungsStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsBestellStatusInfo>;
template class Y_PosStatusInfoErmittlerT<Y_PositionsProduktionsStatusInfo>;
template class Y_PosBeschaffungsStatusInfoErmittler<Y_PositionsBestellStatusInfo>;
template class Y_PosBeschaffungsStatusInfoErmittler<Y_PositionsProduktionsStatusInfo>;
