/*
 * Keeps the books of a main order whose pieces are called off into orders and billed step by step.
 * Taking over from a predecessor and syncing with a following document both build a list of
 * position tasks, let a takeover step move the pieces, and then settle what that leaves open, such
 * as hints or shared fixed amounts. AktualisiereStatusDaten derives the billing and takeover
 * states from piece counts, while discarding, cancelling and reactivating switch the states of the
 * positions.
 */
#include "lumo/documents/YHauptAuftrag.h"

#include <algorithm>

#include "lumo/agreements/YVergebeneFestbetraege.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/status/YBelegStatusManager.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/takeover/YPositionsUebernahmeInHauptAuftragManager.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

using namespace Y_PosUebAuftraege;
using Manager = Y_PositionsStatusManager;

bool Y_HauptAuftrag::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  return SearchNachfolger(belege, [](const Y_AtVKBelegArt& art) {
    return art.IstAuftrag() || art.IstAbZahlung() || art.IstTeilRechnung();
  });
}

bool Y_HauptAuftrag::SetStateAfterAbSchluss() {
  return SwitchStatus(Manager::IsVerwerfbar, Manager::CreateStateAfterVerwerfenInAuftrag);
}
bool Y_HauptAuftrag::SetStateAfterReaktivierung() {
  return SwitchStatus(Manager::IsReaktivierbar, Manager::CreateStateAfterReaktivierungInAuftrag);
}

bool Y_HauptAuftrag::SetStateAfterStornierung() {
  // Discarding comes first, so that the report covers what is still open after it. A position can
  // get both reasons at once. They do not alter the result, which is that of the discarding alone.
  const bool verworfen = SetStateAfterAbSchluss();
  ReportOffene(*this, [&](const Y_PositionsStatus& status) {
    Y_Error gruende;
    if (!Manager::GetLieferStatus(&status, GetBelegArt()).IsNichtGeliefert())
      gruende.AddTailErrKey(L"ERF_HINT_STORNIEREN_INCOMPLETE_IN_CASE_OF_LIEFER");
    if (!Manager::GetBetriebsStatus(&status, GetBelegArt()).IstNichtAufbereitet())
      gruende.AddTailErrKey(L"ERF_HINT_STORNIEREN_INCOMPLETE_IN_CASE_OF_BESCHAFF");
    return gruende;
  });
  return verworfen;
}

// All its positions name its predecessors, also those that are not counted.
bool Y_HauptAuftrag::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {
      Verworfene,   Abgerechnete,    Uebergebene,  AusVorgaengerUebernommene,  AusVorgaengerKopierte,
      Uebergebbare, ReUebernehmbare, Abrechenbare, AnAuftragAusHAUebergebbare, AnRechnungAusHAUebergebbare,
      Verwerfbare};
  // The predecessor list is rebuilt from nothing, so ids of positions that are gone do not linger.
  // The counts must be in before the billing and takeover states are derived from them; if
  // counting fails, neither is renewed.
  m_vorgaengerIds.RemoveAll();
  CollectLvIds();
  CollectVorgaengerIds(Umfang::Alle);
  if (!CountStuecke(zaehler, Umfang::Alle)) return false;
  CountHerkunftDerUebrigen();
  m_abrechnungsStatus = Y_BelegStatusManager::GetAbrechnungsStatus(m_stkZahl, m_zaehler);
  DetermineUebernahmeStatus();
  return true;
}

// It keeps the partner of its process.
bool Y_HauptAuftrag::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  return teil == Y_BelegKopfTeil::GpAssignment || teil == Y_BelegKopfTeil::Vertriebsgebiet ||
         Y_Beleg::TakeKopfTeil(teil, vorgaenger);
}

bool Y_HauptAuftrag::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                          const Y_MultiState& auswahl) {
  // The base class handles a missing predecessor and one that is still in state Erfasst. The code
  // below fetches the rest of one that has moved on.
  if (!vorgaenger || vorgaenger->GetUebernahmeStatus().IsErfasst())
    return Y_Beleg::UebernehmeAllePositionenAusVorgBeleg(vorgaenger, geaendert, auswahl);
  Y_MultiState mitBedarf = auswahl;
  mitBedarf.SetState(MitBedarf);  // the rest includes items on demand, with their accessories
  Y_PosUebDataListe rest = Rest(*vorgaenger, mitBedarf);
  // TakeWahl applies the caller's own selection, without the MitBedarf that was forced above.
  // Items on demand are spared this, so they come along even if the caller did not select them,
  // and are then reported after the takeover.
  for (Y_PosUebData* auftrag : rest)
    if (!vorgaenger->GetPositionsDaten()->pFindPosition(auftrag->PosId)->IsBedarf()) TakeWahl(*auftrag, auswahl);
  if (!TakeAlles(*vorgaenger, geaendert, rest)) return false;
  for (const Y_PosUebData* auftrag : rest) {
    const IPositionEntry& position = *vorgaenger->GetPositionsDaten()->pFindPosition(auftrag->PosId);
    if (position.IsBedarf() && !auswahl.IsStateSet(MitBedarf)) ReportVerkauft(position);
  }
  return true;
}

bool Y_HauptAuftrag::AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                                    Y_PosUebDatenListe& auftraege) const {
  if (!vorgaenger.IsLeistungsVerzeichnis())
    return Y_Beleg::AddUebPosDataForRueckUebergabe(position, vorgaenger, auftraege);
  AddRueckgabeAnLv(auftraege, position, vorgaenger);
  return true;
}

bool Y_HauptAuftrag::SynchePositionenMitFolgeBeleg(IBeleg* folgeBeleg, Y_BelegListe& geaendert, bool entferneLeere) {
  if (!folgeBeleg) return false;
  Y_PosUebDatenListe auftraege;
  // "Komplett" here: a position that has lost all its pieces stays.
  for (const IPositionEntry* position : *folgeBeleg->GetPositionsDaten())
    if (position->IsAusVorgBelegUebernommen()) Add(auftraege, position->GetKid(), {}).Komplett = !entferneLeere;
  // Read before the pieces move, because the comparison further down needs the old number: 10 open
  // before and 10 after means that no more was called off, and the totals stay as they are.
  const int bisherOffen = GetAnAuftragAusHAUebergebbarePosStkZahl();
  Y_PositionsUebernahmeInHauptAuftragManager manager(GetVorgang());
  if (!manager.SyncheMitBeleg(folgeBeleg, this, auftraege) || !NachBewegung(manager, geaendert)) return false;
  // What is called off again was copied with its totals: it shares the fixed amounts of this order as any other does.
  const auto istGeteilt = [&](const ISumTabEntry* zeile) {
    return YIsFestbetrag(*zeile) && GetSummenDaten()->pFindKey(zeile->GetKid());
  };
  if (GetAnAuftragAusHAUebergebbarePosStkZahl() == bisherOffen || YFindHerkunft(*folgeBeleg) != this ||
      std::ranges::none_of(*folgeBeleg->GetSummenDaten(), istGeteilt))
    return true;
  // The fixed amounts are checked in the totals of the following document, so its sums and payment
  // data are computed anew afterwards.
  YCheckVergebeneFestbetraege(*folgeBeleg->GetSummenDaten(), *folgeBeleg, *this);
  return folgeBeleg->AktualisiereSummenUndZahlung();
}

void Y_HauptAuftrag::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  if (f.Version(ClassName(), 2) == 1) CompleteTermin(AT_BelegTermin::RolladenLieferTermin);
}
