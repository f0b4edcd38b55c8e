// The pieces of a down payment, which the rows of its table of deductions have in place of positions.
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/core/YErrorHandler.h"

namespace {
using namespace Y_PosUebAuftraege;
using Manager = Y_PositionsStatusManager;

// An invoice gives back all sums at once. The pieces that a final invoice shows come back one by one.
bool GivesBackOnlySummen(const IBeleg* beleg, const Y_AbschlagsZahlung& abschlag) {
  // A partial invoice qualifies whatever the down payment shows; a final invoice qualifies if the
  // down payment shows no positions. Null gives false, which sends both callers on to the method
  // of Y_Beleg.
  return beleg && (beleg->IsTeilRechnung() || (beleg->IsSchlussRechnung() && !abschlag.ShowsPositionen()));
}
}  // namespace

// Decides on RueckUebergabe itself and leaves the other features to Y_Beleg. Without positions, an
// earlier down payment must be there to take the sums back. With positions, one predecessor that
// can still be found is enough, even if others are gone.
bool Y_AbschlagsZahlung::Supports(Y_BelegFeature feature) const {
  if (feature != Y_BelegFeature::RueckUebergabe) return Y_Beleg::Supports(feature);
  if (!ShowsPositionen()) return HasVorgaengerAbschlagsZahlung();
  // Its order may have gone, and a delivery note whose windows it bills be left.
  return std::ranges::any_of(m_vorgaengerIds, [&](const Y_ID& kid) { return FindShortBeleg(X_Id(kid)) != nullptr; });
}

bool Y_AbschlagsZahlung::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  constexpr bool nurDenErsten = true;  // a chain goes on in one document
  return SearchNachfolger(belege, YIsInEinerKette, nurDenErsten);
}

// ---- Counting. Who asks for positions has taken it for another kind, and is told so.

int Y_AbschlagsZahlung::GetPosStkZahl() const {
  // The result is dropped on purpose of the return type: the caller is told, yet still gets a
  // number.
  Verboten();
  return GetCountPositionen();
}

int Y_AbschlagsZahlung::GetStkZahl(int zaehler) const {
  Verboten();
  return m_zaehler[zaehler];
}

bool Y_AbschlagsZahlung::SearchPositionen(int zaehler, Y_PositionsTest test, Y_PositionsListe& positionen) const {
  // Who asks for these two hears that there are none.
  const bool erlaubt = zaehler == Y_StatusCounts::AnBAUebergebbare || zaehler == Y_StatusCounts::AnVertragUebergebbare;
  // For another counter the search is not run, so positionen stays as the caller passed it and the
  // result is that of Verboten.
  return erlaubt ? Y_Beleg::SearchPositionen(zaehler, test, positionen) : Verboten();
}

bool Y_AbschlagsZahlung::ShowsPositionen() const {
  // Reads the table as it stands. Going through GetAbschlagsZahlungsDaten would renew the sums of
  // the order for a mere question. Outside position mode a single position row is enough for true.
  return m_posMode || (m_abzTab && std::ranges::any_of(*m_abzTab, &IAbzTabEntry::IsAbzPosEntry));
}

bool Y_AbschlagsZahlung::ContainsUebernommenePositionen() const {
  // The test on the left comes first, so a down payment of sums alone is answered without building
  // the list of rows.
  return ShowsPositionen() && std::ranges::any_of(GetZeilenMitStuecken(), &IAbzTabEntry::IsAusVorgBelegUebernommen);
}

int Y_AbschlagsZahlung::GetAusVorgaengerUebernommenePosStkZahl(const Y_ID& vorgaenger) const {
  // Relies on the ids that AktualisiereStatusDaten has gathered; an id not among them gives 0
  // without a look at the rows. With rows of 2 and 3 pieces taken from A and one of 4 from B,
  // asking for A gives 5. Rows for the sums of an earlier down payment don't count.
  if (!m_vorgaengerIds.Contains(vorgaenger)) return 0;
  int stuecke = 0;
  for (const IAbzTabEntry* zeile : GetZeilenMitStuecken())
    if (!zeile->IsVorgAbzTeilSummenEntry() && zeile->IsAusVorgBelegUebernommen() &&
        zeile->GetVorgaengerBelegId() == vorgaenger)
      stuecke += zeile->GetAusVorgaengerUebernommeneStkZahl();
  return stuecke;
}

const IAbzTabEntry* Y_AbschlagsZahlung::FindZeile(const Y_PosHerkunft& herkunft) const {
  return m_abzTab ? m_abzTab->pFindZeile(herkunft) : nullptr;
}

// The table keeps the rows; the list just points to them. Fetching the table may renew the order's
// lines, and that is done before the first pointer is taken. Still, use the list at once and don't
// keep it across a change of the order. Without a table it is empty.
std::vector<IAbzTabEntry*> Y_AbschlagsZahlung::GetZeilenMitStuecken() const {
  std::vector<IAbzTabEntry*> zeilen;
  if (const Y_AbzTab* abzTab = GetAbschlagsZahlungsDaten())
    for (IAbzTabEntry* zeile : *abzTab)
      if (zeile->SupportsUebernahme()) zeilen.push_back(zeile);
  return zeilen;
}

bool Y_AbschlagsZahlung::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene,           Verworfene,   AusVorgaengerUebernommene,
                                    AusVorgaengerKopierte, Uebergebbare, Verwerfbare,
                                    ReUebernehmbare};
  // Counts and predecessors are built up by adding, so they must start from nothing. Rows of 3 and
  // 2 pieces give 5, and without the reset a second run would give 10.
  m_stkZahl = 0;
  m_zaehler.Reset();
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(m_vorgaengerId);
  for (const IAbzTabEntry* zeile : GetZeilenMitStuecken()) {
    // Stands before the skip below: a row with the sums of an earlier down payment still names its
    // predecessor, though its pieces are not counted.
    if (zeile->IsAusVorgBelegUebernommen()) m_vorgaengerIds.Add(zeile->GetVorgaengerBelegId());
    if (zeile->IsVorgAbzTeilSummenEntry()) continue;
    // A row without a status ends the count with false; the totals then reach only as far as the
    // rows before it, and the transfer status is not determined anew.
    if (!zeile->GetPosState()) return false;
    m_stkZahl += zeile->GetPosState()->GetStueckZahl();
    AddZaehler(*zeile->GetPosState(), zaehler);
  }
  DetermineUebernahmeStatus();
  return true;
}

// ---- Changes of state

bool Y_AbschlagsZahlung::SwitchZeilenStatus(Y_ZeilenTest betrifft, Y_ZeilenWechsel wechsel) {
  if (!m_abzTab) return false;
  bool alle = true;
  for (IAbzTabEntry* zeile : *GetAbschlagsZahlungsDaten())
    if (zeile->GetPosState() && (!betrifft || (zeile->*betrifft)())) alle &= zeile->SetState(wechsel(*zeile));
  if (GetVorgang()) GetVorgang()->MarkGeaendert(*this);  // stored as it was, it would be deducted again, or never
  // The recount stands on the left so that it runs even when a row has failed; the other way
  // round, the counters would still show the old states.
  return AktualisiereStatusDaten() && alle;
}

bool Y_AbschlagsZahlung::SetStateAfterReset() {
  // The null test reaches every row with a status, including those that take no part in a
  // transfer.
  return SwitchZeilenStatus(
      nullptr, [](const IAbzTabEntry& zeile) { return Manager::CreateStateAfterReset(zeile.GetPosState()); });
}

bool Y_AbschlagsZahlung::SetStateAfterRueckuebergabe() {
  return SwitchZeilenStatus(&IAbzTabEntry::SupportsUebernahme, [](const IAbzTabEntry& zeile) {
    return Manager::CreateStateAfterResetUebergabeState(zeile.GetPosState());
  });
}

bool Y_AbschlagsZahlung::SetStateAfterUebernahme() {
  static constexpr bool nurWeitergegebene = false;
  // Touches just the new sums, and passes on as many pieces of each as it can still give.
  return SwitchZeilenStatus(&IAbzTabEntry::IsNeueAbzTeilSummenEntry, [](const IAbzTabEntry& zeile) {
    return Manager::CreateStateForSrcAfterUebergabeInRechnung(
        zeile.GetPosState(), Y_PosUebData(zeile.GetKid(), zeile.GetUebergebbareStk()), nurWeitergegebene);
  });
}

// ---- From and to other documents

bool Y_AbschlagsZahlung::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                              const Y_MultiState&) {
  // The selection is ignored: whatever the earlier down payment can still pass on is taken.
  // Another kind of document is reported as an error, since its positions have to be picked
  // singly. Both sides need a table.
  if (!vorgaenger) return false;
  const Y_AbschlagsZahlung* fruehere = vorgaenger->GetAbschlagsZahlung();
  if (!fruehere) return YReportError(L"ERR_LUMO_NUR_EINZELNE_POSITIONEN", {vorgaenger->GetBelegNummer()});
  if (!fruehere->m_abzTab || !m_abzTab) return false;
  Y_PosUebDatenListe auftraege;
  // If the earlier one bills by position, its rows for still earlier sums stay behind; otherwise
  // they come along. Each chosen row is ordered with its full remaining number of pieces.
  for (const IAbzTabEntry* zeile : fruehere->GetZeilenMitStuecken())
    if (Manager::IsUebergebbar(zeile->GetPosState()) && !(fruehere->m_posMode && zeile->IsVorgAbzTeilSummenEntry()))
      Add(auftraege, zeile->GetKid(), zeile->GetUebergebbareStk()).Komplett = true;
  return UebernehmePositionenAusBeleg(vorgaenger, geaendert, auftraege);
}

bool Y_AbschlagsZahlung::ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                                        const Y_PosUebDatenListe& auftraege) {
  // With sums alone, the list of orders is not looked at: the rows that support a transfer are all
  // reset in one go.
  return GivesBackOnlySummen(quelle, *this) ? SetStateAfterRueckuebergabe()
                                            : Y_Beleg::ReUebernehmePositionenAusBeleg(quelle, geaendert, auftraege);
}

bool Y_AbschlagsZahlung::TrennePositionenVomNachfolger(IBeleg* nachfolger, Y_BelegListe& geaendert,
                                                       const Y_PosUebDatenListe& auftraege) {
  return GivesBackOnlySummen(nachfolger, *this)
             ? SetStateAfterRueckuebergabe()
             : Y_Beleg::TrennePositionenVomNachfolger(nachfolger, geaendert, auftraege);
}

bool Y_AbschlagsZahlung::ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) {
  if (!vorgaenger || !m_abzTab) return false;
  Y_PosUebDatenListe auftraege;
  // The orders are first gathered for the whole table and carried out after the loop, so a row
  // that fails here ends the call before a piece has moved.
  for (const IAbzTabEntry* zeile : *m_abzTab)  // not renewed: the sums of the order have no pieces
    if (!AddRueckgabe(*zeile, *vorgaenger, auftraege)) return false;
  return ReUebergebePositionenAnBeleg(vorgaenger, geaendert, auftraege);
}

bool Y_AbschlagsZahlung::ReUebergebeEinzelPositionAnVorgBeleg(IBeleg* vorgaenger, const Y_ID& kid,
                                                              Y_BelegListe& geaendert) {
  const IAbzTabEntry* zeile = m_abzTab ? GetAbschlagsZahlungsDaten()->pFindKey(kid) : nullptr;
  Y_PosUebDatenListe auftraege;
  return vorgaenger && zeile && AddRueckgabe(*zeile, *vorgaenger, auftraege) &&
         ReUebergebePositionenAnBeleg(vorgaenger, geaendert, auftraege);
}

// True means that nothing went wrong, not that an order was added: a row with nothing to return to
// this predecessor is passed over with true. That lets the caller walk the whole table and stop at
// real errors.
bool Y_AbschlagsZahlung::AddRueckgabe(const IAbzTabEntry& zeile, const IBeleg& vorgaenger,
                                      Y_PosUebDatenListe& auftraege) const {
  if (vorgaenger.IsAuftrag() || vorgaenger.IsHauptAuftrag() || vorgaenger.IsLieferschein() ||
      vorgaenger.IsBetriebsAuftrag()) {
    // A main order counts what it can take back from an invoice by a method of its own.
    const Kandidaten kandidaten = vorgaenger.IsHauptAuftrag()
                                      ? &Y_PositionsStatus::GetInHauptAuftragReUebernehmbareStkFromRechnung
                                      : &Y_PositionsStatus::GetReUebernehmbareStkFrom;
    return !zeile.SupportsUebernahme() || !ComesFrom(zeile, vorgaenger) ||
           AddVonHerkunft(auftraege, zeile, vorgaenger, kandidaten);
  }
  const Y_AbschlagsZahlung* fruehere = vorgaenger.GetAbschlagsZahlung();
  if (!fruehere) return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERGABE_ABSCHLAG");
  if (!fruehere->m_abzTab) return false;
  // Between two down payments the rows are copied, not taken over, so the copied ones are what
  // goes back.
  if (!zeile.SupportsUebernahme() || !zeile.IsAusVorgBelegKopiert()) return true;
  const IAbzTabEntry* vorige = fruehere->FindZeile(zeile.GetPosState()->GetHerkunft());
  if (!vorige) return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
  // The order carries the id of the row here and, as its target, that of the earlier row; the
  // number of pieces is asked of the earlier row.
  Add(auftraege, zeile.GetKid(), vorige->GetInVorgBelegReKopierbareStkFrom(&zeile)).ZielPosId = vorige->GetKid();
  return true;
}
