/*
 * Gives the order its states by passing each change to SwitchStatus as a pair: an optional
 * condition and a function that creates the new state of a position. AktualisiereStatusDaten works
 * the other way round and condenses the counted pieces into the states of the whole order.
 * m_reserviertInKapa links the two: the reservation methods set or clear it before they switch,
 * and the recount reads it for the Betriebsstatus. The flag is stored, exchanged and copied along
 * with the order.
 */
#include "lumo/documents/YAuftrag.h"

#include <algorithm>

#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/status/YBelegStatusManager.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YErrorHandler.h"

using Manager = Y_PositionsStatusManager;

namespace {
// Merges the ids over all positions into a set of its own, so the result no longer depends on the
// states it was read from.
std::set<Y_ID> GetVerwerfbare(const IBeleg& auftrag) {
  std::set<Y_ID> verwerfbare;
  for (const IPositionEntry* position : *auftrag.GetPositionsDaten())
    verwerfbare.merge(Y_PosUebAuftraege::GetStuecke(*position, &Y_StueckStatus::IsVerwerfbar));
  return verwerfbare;
}

// The order does not note what was bought: a supplier would go on making that.
void ReportBestellte(const IBeleg& auftrag, const std::set<Y_ID>& verworfene) {
  // Without discarded pieces no line can match, and without a process there are no purchase orders
  // to search.
  if (verworfene.empty() || !auftrag.GetVorgang()) return;
  const auto hatVerworfene = [&](const IPositionEntry* zeile) {
    // A line matches as soon as one of its pieces carries a discarded id. Lines without a position
    // state have no pieces to compare.
    return zeile->GetPosState() &&
           std::ranges::any_of(zeile->GetPosState()->GetConstIterator(), [&](const Y_StueckStatus& stueck) {
             return verworfene.contains(stueck.GetVorgKid().ToKid());
           });
  };
  // One error object gathers the numbers of all purchase orders concerned. An order with five
  // matching lines is still named once, since any_of stops at the first.
  Y_Error hinweis;
  for (const IBeleg* bestellung : YGetBelege(*auftrag.GetVorgang(), Y_AtVKBelegArt::AusgehendeBestellung()))
    if (std::ranges::any_of(*bestellung->GetPositionsDaten(), hatVerworfene))
      hinweis.AddTailErrKey(L"ERF_HINT_BESTELLTES_VERWORFEN", {bestellung->GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
}
}  // namespace

// A position that does not support the takeover is passed over before its state is asked for.
bool Y_Auftrag::ContainsReserviertePositionen() const {
  return ContainsPosition([](const IPositionEntry& position) {
    return position.SupportsPosUebernahme() && position.GetPosState() &&
           position.GetPosState()->GetReservierteStkZahl() > 0;
  });
}

// Collects successors of the remaining kinds. The answer false means that the order has no
// process, not that nothing was found.
bool Y_Auftrag::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  return SearchNachfolger(belege, [](const Y_AtVKBelegArt& art) {
    return !art.IsValidTransferBeleg() && !art.IstAngebot() && !art.IstAuftrag() && !art.IstSchlussRechnung() &&
           !art.IstGutschrift();
  });
}

// ---- States

bool Y_Auftrag::SetStateAfterAbSchluss() {
  // The three keys fill Hinweise by position: geliefert, beschafft, imBetrieb. All are strings, so
  // a swapped order would still compile and show the wrong hint.
  return Discard({L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_LIEFER",
                  L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_BESCHAFF",
                  L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_BETRIEB"});
}

bool Y_Auftrag::SetStateAfterStornierung() {
  return Discard({L"ERF_HINT_STORNIEREN_INCOMPLETE_IN_CASE_OF_LIEFER",
                  L"ERF_HINT_STORNIEREN_INCOMPLETE_IN_CASE_OF_BESCHAFF",
                  L"ERF_HINT_STORNIEREN_INCOMPLETE_IN_CASE_OF_BETRIEB"});
}

bool Y_Auftrag::Discard(const Hinweise& hinweise) {
  // This has to come before SwitchStatus, which changes the very states that decide what can be
  // discarded.
  const std::set<Y_ID> verwerfbare = GetVerwerfbare(*this);
  const bool verworfen = SwitchStatus(Manager::IsVerwerfbar, Manager::CreateStateAfterVerwerfenInAuftrag);
  if (verworfen) ReportBestellte(*this, verwerfbare);
  const Y_AtVKBelegArt art = GetBelegArt();
  // Whether or not the switch succeeded, each position is asked why something stays open. The
  // reasons add up: one that is both delivered and handed to a contract gets two keys, and one to
  // which none of the four checks applies gets an empty error.
  Y_PosUebAuftraege::ReportOffene(*this, [&](const Y_PositionsStatus& status) {
    Y_Error gruende;
    if (!Manager::GetVertragStatus(&status, art).IsNichtAnVertragUebergeben())
      gruende.AddTailErrKey(L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_VERTRAG");
    if (!Manager::GetLieferStatus(&status, art).IsNichtGeliefert()) gruende.AddTailErrKey(hinweise.geliefert);
    if (!Manager::GetBetriebsStatus(&status, art).IstNichtAufbereitet()) gruende.AddTailErrKey(hinweise.beschafft);
    if (!Manager::GetBAStatus(&status, art).IsNichtAnBaUebergeben()) gruende.AddTailErrKey(hinweise.imBetrieb);
    return gruende;
  });
  // The reasons reported above do not alter the answer, which is that of the switch alone.
  return verworfen;
}

bool Y_Auftrag::SetStateAfterReaktivierung() {
  return SwitchStatus(Manager::IsReaktivierbar, Manager::CreateStateAfterReaktivierungInAuftrag);
}
// Leaves m_reserviertInKapa as it is, unlike the next two methods.
bool Y_Auftrag::SetStateAfterUpdateKapaReservierung() {
  return SwitchStatus(nullptr, Manager::CreateStateAfterUpdateReserviert);
}

bool Y_Auftrag::SetStateAfterKapaReservierung() {
  // The flag comes first so that a recount after the switch already finds it. The reset methods
  // below keep the same order.
  m_reserviertInKapa = true;
  return SwitchStatus(nullptr, Manager::CreateStateAfterSetReserviert);
}

bool Y_Auftrag::SetStateAfterResetKapaReservierung() {
  m_reserviertInKapa = false;
  return SwitchStatus(nullptr, Manager::CreateStateAfterResetBeschaffungsState);
}

bool Y_Auftrag::SetStateAfterReset() {
  m_reserviertInKapa = false;
  return Y_Beleg::SetStateAfterReset();
}

bool Y_Auftrag::ResetPlanungsTermine() { return RemoveGeplanteTermine(); }

bool Y_Auftrag::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene,
                                    Verworfene,
                                    Gelieferte,
                                    Reservierte,
                                    Beschaffte,
                                    InBeschaffungWartende,
                                    InBeschaffungBefindliche,
                                    AnBAUebergebene,
                                    AnVertragUebergebene,
                                    AusVorgaengerUebernommene,
                                    Uebergebbare,
                                    ReUebernehmbare,
                                    Lieferbare,
                                    AnBAUebergebbare,
                                    AnVertragUebergebbare,
                                    Reservierbare,
                                    NeuReservierbare,
                                    Beschaffbare,
                                    Verwerfbare};
  // The ids are built anew on each count. A missing main order adds nothing, as AddVorgaengerId
  // drops null ids.
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(GetRefHauptAuftragId());
  CollectVorgaengerIds(Umfang::Gezaehlte);  // it may have windows of a quote beside those of its main order
  // On failure the four states below keep their former values, although the predecessor ids are
  // already renewed.
  if (!CountStuecke(zaehler) || !DetermineActivities()) return false;
  m_baStatus = Y_BelegStatusManager::GetBAStatus(m_stkZahl, m_zaehler);
  m_lieferStatus = Y_BelegStatusManager::GetLieferStatus(m_stkZahl, m_zaehler);
  m_vertragStatus = Y_BelegStatusManager::GetVertragStatus(m_stkZahl, m_zaehler);
  // Of the four, this is the one state that needs the flag beside the counts.
  m_betriebsStatus = Y_BelegStatusManager::GetBetriebsStatus(m_stkZahl, m_reserviertInKapa, m_zaehler);
  DetermineUebernahmeStatus();
  return true;
}

bool Y_Auftrag::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                     const Y_MultiState& auswahl) {
  using namespace Y_PosUebAuftraege;
  if (!vorgaenger) return false;
  // A predecessor that is still in the state IsErfasst gives the selection itself, any other gives
  // what Rest leaves of it.
  Y_PosUebDatenListe auftraege =
      vorgaenger->GetUebernahmeStatus().IsErfasst() ? Gewaehlte(*vorgaenger, auswahl) : Rest(*vorgaenger, auswahl);
  // What a main order has billed itself is not billed again. Where it bills its orders, too, they still deliver that.
  if (!YIsUeberHauptAuftragBerechnet(*this))
    Lasse(auftraege, *vorgaenger,
          [](const auto& position) { return GetStuecke(position, &Y_StueckStatus::IsAbgerechnet); });
  return TakeAlles(*vorgaenger, geaendert, auftraege);
}

// ---- Storage, exchange and copies

void Y_Auftrag::Fields(Y_Fields& f) {
  // The base goes first: the steps for older records below use values that it has read, such as
  // m_betriebsStatus.
  Y_Beleg::Fields(f);
  if (f.IsLoading()) CollectVorgaengerIds(Umfang::Gezaehlte);  // older records name only the main order
  const int version = f.Version(ClassName(), 9);
  if (version == 0) return;
  if (version < 2) SetStatusVeraltet();
  // Records before version 3 have no flag of their own, so it is derived from the stored
  // Betriebsstatus.
  if (version < 3) m_reserviertInKapa = m_betriebsStatus.IstReserviert();
  f({}, m_reserviertInKapa, 3);
  f({}, m_transferNote, 5);
  if (version == 6) f({}, m_zweiteReferenzId);  // a second time, after that of the base
  if (version < 4) CompleteTermin(AT_BelegTermin::FertigungsBeginn);
  // The oldest ones are planned without these two.
  if (version >= 5 && version < 8) CompleteTermin(AT_BelegTermin::GlasLieferTermin);
  // The ranges differ by one version. A record of version 7 gets both delivery dates completed,
  // one of version 8 just this one, and one of version 3 neither, but the FertigungsBeginn
  // instead.
  if (version >= 5 && version < 9) CompleteTermin(AT_BelegTermin::RolladenLieferTermin);
}

bool Y_Auftrag::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Beleg::BaseDataToExchangeItem(item, info)) return false;
  // BaseDataFromExchangeItem reads both values by the same keys, so a key has to be changed in
  // both places.
  item.AddItem(L"reserviertinkapa", X_Bool(m_reserviertInKapa));
  item.AddItem(L"transferbelegnote", m_transferNote);
  return true;
}

bool Y_Auftrag::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  YReadValue(item, L"reserviertinkapa", m_reserviertInKapa);  // before the base, which may have to count anew
  YReadValue(item, L"transferbelegnote", m_transferNote);
  return Y_Beleg::BaseDataFromExchangeItem(item, info);
}

void Y_Auftrag::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_VerkaufsBeleg::CopyBaseDataFrom(other);
  // The other document must be an order, as the result of GetAuftrag is used unchecked. CopyFrom
  // compares the kinds beforehand, and CreateCopy creates an object of the same class.
  m_reserviertInKapa = other.GetAuftrag()->m_reserviertInKapa;
}
