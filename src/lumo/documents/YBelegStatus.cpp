// The statuses of a document: what its kinds count them from, and how the pieces of all its positions change at once.
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/status/YBelegStatusManager.h"
#include "lumo/status/YPosTabActivityStatusAktualisierer.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/takeover/YUebernahmeLauf.h"
#include "lumo/totalstable/ISumTabEntry.h"
#include "lumo/totalstable/YSumTab.h"

namespace {
using Manager = Y_PositionsStatusManager;
using Zaehler = Y_StatusCounts;

// What is discarded stays so too.
std::unique_ptr<Y_PositionsStatus> ResetExceptHerkunft(const Y_PositionsStatus* status) {
  // Each step works on the status made by the one before it, and only the last one is handed out.
  // The origin has no step here, so it survives. The status must not be null; SwitchStatus passes
  // on only positions that have one.
  return status->CreateStateAfterResetBAState()
      ->CreateStateAfterResetVertragState()
      ->CreateStateAfterResetLieferState()
      ->CreateStateAfterResetAbrechnungsState()
      ->CreateStateAfterResetGutschriftsState()
      ->CreateStateAfterResetBeschaffungsState()
      ->CreateStateAfterResetUebergabeState();
}
}  // namespace

bool Y_Beleg::IsAktiv() const { return Y_UebernahmeStatusManager::IsAktiv(m_uebernahmeStatus); }
bool Y_Beleg::GetActivityStatus(int activity, Y_ActivityStatus& status) const {
  return m_activities.GetActivityStatus(activity, status);
}

// An activity for which no status is found counts as not outdated.
bool Y_Beleg::IsActivityOutdated(int activity) const {
  Y_ActivityStatus status;
  return GetActivityStatus(activity, status) && status.GetState() == Y_ActivityStatus::Veraltet;
}

// The settings are asked first, then the positions with their entries, then the lines of the
// totals; the first error found settles it. The test given to the visitor is true for a good
// entry, so a false from the visitor means an error.
bool Y_Beleg::HasError() const {
  const auto istGut = [](const IPosTabEntry& entry) { return !entry.GetCauseInValid().HasError(); };  // checks it anew
  if (GetEinstellungsDaten()->HasError() || !Y_LumoVisitorHelper::ForEachEntry(*GetPositionsDaten(), istGut))
    return true;
  for (const ISumTabEntry* zeile : *GetSummenDaten())
    if (zeile->HasError()) return true;
  return false;
}

// ---- Counting

int Y_Beleg::GetVerworfenePosStkZahl() const { return GetStkZahl(Zaehler::Verworfene); }
int Y_Beleg::GetReserviertePosStkZahl() const { return GetStkZahl(Zaehler::Reservierte); }
int Y_Beleg::GetBeschafftePosStkZahl() const { return GetStkZahl(Zaehler::Beschaffte); }
int Y_Beleg::GetInBeschaffungBefindlichePosStkZahl() const { return GetStkZahl(Zaehler::InBeschaffungBefindliche); }
int Y_Beleg::GetUebergebbarePosStkZahl() const { return GetStkZahl(Zaehler::Uebergebbare); }
int Y_Beleg::GetLieferbarePosStkZahl() const { return GetStkZahl(Zaehler::Lieferbare); }
int Y_Beleg::GetAbrechenbarePosStkZahl() const { return GetStkZahl(Zaehler::Abrechenbare); }
int Y_Beleg::GetGutschreibbarePosStkZahl() const { return GetStkZahl(Zaehler::Gutschreibbare); }
int Y_Beleg::GetAnBAUebergebbarePosStkZahl() const { return GetStkZahl(Zaehler::AnBAUebergebbare); }
int Y_Beleg::GetAnAuftragAusHAUebergebbarePosStkZahl() const { return GetStkZahl(Zaehler::AnAuftragAusHAUebergebbare); }
int Y_Beleg::GetAnRechnungAusHAUebergebbarePosStkZahl() const {
  return GetStkZahl(Zaehler::AnRechnungAusHAUebergebbare);
}
// Reads what the last count has added up, whereas the overload below goes through the positions at
// the time of the call.
int Y_Beleg::GetAusVorgaengerUebernommenePosStkZahl() const { return m_zaehler[Zaehler::AusVorgaengerUebernommene]; }

// Counts the pieces from one predecessor only. The return of all positions compares this with zero
// before and after the move, to see whether goods from there remain.
int Y_Beleg::GetAusVorgaengerUebernommenePosStkZahl(const Y_ID& vorgaenger) const {
  if (!m_vorgaengerIds.Contains(vorgaenger)) return 0;  // some kinds name only those of counted positions
  int stuecke = 0;
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->IsAusVorgBelegUebernommen() && position->GetVorgaengerBelegId() == vorgaenger)
      stuecke += position->GetAusVorgaengerUebernommeneStkZahl();
  return stuecke;
}

// Counts anew from zero. Only positions that support the takeover contribute, but with
// Umfang::Alle the others must have a status as well. A missing one stops the count with false and
// leaves the counters partly filled. With a window of 3 pieces and a text without status, Alle
// fails, while the other scope gives 3.
bool Y_Beleg::CountStuecke(std::span<const int> zaehler, Umfang mitStatus) {
  m_stkZahl = 0;
  m_zaehler.Reset();
  for (const IPositionEntry* position : *GetPositionsDaten()) {
    const bool gezaehlt = position->SupportsPosUebernahme();
    if (!position->GetPosState() && (gezaehlt || mitStatus == Umfang::Alle)) return false;
    if (!gezaehlt) continue;
    m_stkZahl += position->GetStueck();
    AddZaehler(*position->GetPosState(), zaehler);
  }
  return true;
}

// Only the listed counters grow; the others keep their value, which is zero after the reset in
// CountStuecke. Two positions with 2 and 3 pieces in a listed counter give 5.
void Y_Beleg::AddZaehler(const Y_PositionsStatus& status, std::span<const int> zaehler) {
  for (const int index : zaehler) m_zaehler[index] += status.GetStatusCounts()[index];
}

// Adds the origin of the positions that CountStuecke passes over, without touching the number of
// pieces. It has to run after that method, whose reset would wipe out these counts.
void Y_Beleg::CountHerkunftDerUebrigen() {
  static constexpr int herkunft[] = {Zaehler::AusVorgaengerUebernommene, Zaehler::AusVorgaengerKopierte};
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (!position->SupportsPosUebernahme() && position->GetPosState()) AddZaehler(*position->GetPosState(), herkunft);
}

// Only adds to the predecessors and clears nothing. With Umfang::Alle, positions that do not
// support the takeover name theirs too.
void Y_Beleg::CollectVorgaengerIds(Umfang umfang) {
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->IsAusVorgBelegUebernommen() && (umfang == Umfang::Alle || position->SupportsPosUebernahme()))
      m_vorgaengerIds.Add(position->GetVorgaengerBelegId());
}

// The owner named in the position's own info takes precedence over the predecessor.
void Y_Beleg::CollectLvIds() {
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->HasLvPosInfo()) m_vorgaengerIds.Add(position->GetLvPosInfo()->GetOwnerKid());
    else if (position->GetVorgaengerBelegArt().IstLv())
      m_vorgaengerIds.Add(position->GetVorgaengerBelegId());  // a text
}

bool Y_Beleg::DetermineActivities() {
  return Y_PosTabActivityStatusAktualisierer().DoWork(GetPositionsDaten(), m_activities);
}

// Needs the finished counts. The old status is kept by the exchange, because the date follows from
// the change between old and new as well as from the date so far.
void Y_Beleg::DetermineUebernahmeStatus() {
  const Y_AtBelegUebernahmeStatus alt =
      std::exchange(m_uebernahmeStatus, Y_BelegStatusManager::GetUebernahmeStatus(m_stkZahl, m_zaehler));
  m_uebernahmeDatum = Y_BelegStatusManager::GetUebernahmeDatum(alt, m_uebernahmeStatus, m_uebernahmeDatum);
}

// ---- Changes of all pieces

bool Y_Beleg::SwitchStatus(Y_StatusTest betrifft, Y_StatusWechsel wechsel) {
  // The needs must be noted before the first status changes, as they cannot be had afterwards. A
  // sum that needed 10 and then needs 7 is checked below; one that needs as much as before, or
  // more, is left alone.
  std::map<const IPositionEntry*, double> summen;  // of an order: they need less for what is discarded
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->IsSumPosTabEntry()) summen[position] = YGetBedarf(*position);
  // Without a test, each position that has a status is switched. A refusal does not end the loop:
  // the rest still change, and the result tells of it at the end.
  bool alle = true;
  for (IPositionEntry* position : *GetPositionsDaten())
    if (const Y_PositionsStatus* status = position->GetPosState(); status && (!betrifft || betrifft(status)))
      alle &= position->SetState(wechsel(status));
  for (const auto& [summe, bedarf] : summen)
    if (YGetBedarf(*summe) < bedarf) YCheckBerechneteSumme(*summe);
  // The refresh stands first, so that it also runs when a position has refused: the others have
  // changed by then.
  return AktualisiereStatusDaten() && alle;
}

// Beyond the statuses, this cuts the ties to where the document came from: the info of the
// positions and the origin of the totals. The switch stands before "alle" so that it runs even if
// a position could not drop its info.
bool Y_Beleg::SetStateAfterReset() {
  bool alle = true;
  for (IPositionEntry* position : *GetPositionsDaten()) alle &= position->ResetLvPosInfo();
  GetSummenDaten()->SetHerkunftsBelegId({});
  return SwitchStatus(nullptr, Manager::CreateStateAfterReset) && alle;
}

// Leaves the info of the positions and the origin of the totals alone, unlike the full reset
// above.
bool Y_Beleg::SetStateAfterResetExceptHerkunft() { return SwitchStatus(nullptr, ResetExceptHerkunft); }
