/*
 * Works out the new statuses for both ends of a handover between a bill entry and a quote or main
 * order, and for the way back. For the entry it takes the current status, checks whether the step
 * is allowed and lets Y_LvPositionsStatus make the successor status. For the answering position it
 * passes the request on to Y_PositionsStatusManager, with the entry as origin. Nothing is changed
 * in place, so a result has no effect until the caller installs it.
 */
#include "lumo/boq/YLvPositionsStatusManager.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"
#include "platform/trade/YMenge.h"

using Manager = Y_LvPositionsStatusManager;

namespace {
// Folds a missing entry and an entry without status into one null, which the methods below test
// once.
const Y_LvPositionsStatus* GetStatus(const ILvTabEntry* entry) { return entry ? entry->GetPosState() : nullptr; }

// Reports the current status of the entry as the reason and appends which entry it is. The result
// serves callers as their "no".
bool FailByStatus(const ILvTabEntry* entry) {
  Y_Error welcher;
  welcher.AddTailError(Y_LumoHelper::GetLvTabEntryIdentification(entry));
  return YReportError(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get(), {Manager::GetPositionsStatus(entry).GetT()},
                      welcher);
}

// All of it, however many pieces are asked for. As long as nobody has said how many, a window is one all the same.
double GetUebergebene(const ILvTabEntry& entry, const Y_PosUebData& daten) {
  // An entry of 10 gives 10 even if 3 pieces are listed. An entry of 0 answered by a construction
  // with 3 pieces gives 3. Without a target entry the plain quantity counts.
  const double menge = entry.GetMenge().GetValue();
  const bool istFenster = daten.ZielEntry && daten.ZielEntry->IsKonstruktionsEntry();
  return istFenster && AreDoublesEqual(0, menge) ? daten.Stuecke.Anzahl() : menge;
}

Manager::LvStatus HandOver(const ILvTabEntry* entry, const Y_PosUebData& daten, const Y_ID& ziel,
                           const Y_AtVKBelegArt& art) {
  const Y_LvPositionsStatus* const status = GetStatus(entry);
  if (!status) return nullptr;
  // Comes before the check of the account, because discarding hands nothing over; ziel and art
  // play no part in it.
  if (daten.IsNurVerwerfen()) return status->CreateStateAfterVerwerfen();
  // The status has one account. A quantity in it would hide which pieces are still out.
  if (!status->GetNachfolgerBelegId().IsNull() && status->IsStkBasiert() && !daten.StkBasiert)
    return FailByStatus(entry), nullptr;
  // This amount replaces the one in the status and is not added to it, so handing the entry over
  // again does not count it twice.
  const double menge = GetUebergebene(*entry, daten);
  const auto handOver = [&](auto anzahl) {
    return status->CreateStateForSrcAfterUebergabe(anzahl, !daten.Verworfene.IsEmpty(), ziel, art, NoError());
  };
  // The argument type selects the constructor of the new status: an int makes it count pieces, a
  // double makes it hold a quantity. An entry of 4.5 is thus booked as 4 pieces or as 4.5. Merging
  // both branches into one double would lose the piece basis.
  return daten.StkBasiert ? handOver(Y_LvPositionsStatus::AlsStuecke(menge)) : handOver(menge);
}
}  // namespace

// Without an entry the answer is Erfasst, the status of something not yet handed over or
// discarded.
Y_AtPositionStatus Manager::GetPositionsStatus(const ILvTabEntry* entry) {
  return entry ? entry->GetPositionsStatus(true) : Y_AtPositionStatus::Erfasst();
}
bool Manager::IsUebergebbarInAngebot(const ILvTabEntry* entry, const Y_PosUebData&) {
  // A missing entry or status is a silent no. Only an entry that itself refuses the handover is
  // reported.
  return GetStatus(entry) && (entry->IsUebergebbar() || FailByStatus(entry));
}
bool Manager::IsReUebergebbarInLv(const Y_PositionsStatus* status, const Y_PosUebData& daten) {
  return Y_PositionsStatusManager::IsReUebergebbarInLv(status, daten);
}

// ---- Of the entry

Manager::LvStatus Manager::CreateStateAfterVerwerfen(const ILvTabEntry* entry) {
  return GetStatus(entry) ? GetStatus(entry)->CreateStateAfterVerwerfen() : nullptr;
}
Manager::LvStatus Manager::CreateStateAfterReaktivierung(const ILvTabEntry* entry) {
  return GetStatus(entry) ? GetStatus(entry)->CreateStateAfterReaktivierung() : nullptr;
}
Manager::LvStatus Manager::CreateStateAfterReset(const ILvTabEntry* entry) {
  return GetStatus(entry) ? GetStatus(entry)->CreateStateAfterReset() : nullptr;
}
Manager::LvStatus Manager::CreateStateForSrcAfterUebergabeInAngebot(const ILvTabEntry* entry, const Y_PosUebData& daten,
                                                                    const Y_ID& ziel) {
  // The kind given here is stored as that of the successor document; otherwise quote and main
  // order share the same path.
  return HandOver(entry, daten, ziel, Y_AtVKBelegArt::Angebot());
}
Manager::LvStatus Manager::CreateStateForSrcAfterUebergabeInHauptAuftrag(const ILvTabEntry* entry,
                                                                         const Y_PosUebData& daten, const Y_ID& ziel) {
  return HandOver(entry, daten, ziel, Y_AtVKBelegArt::HauptAuftrag());
}
Manager::LvStatus Manager::CreateStateForDestAfterReUebernahmeAusBeleg(const ILvTabEntry* entry,
                                                                       const Y_PosUebData& daten) {
  // May be null: the reset below looks the status up again and then returns null itself.
  const Y_LvPositionsStatus* const status = GetStatus(entry);
  // A quantity comes back as a whole. Of pieces, some may be ordered or stand in another part of a split position.
  if (!status || (daten.Komplett && !status->IsStkBasiert())) return CreateStateAfterResetUebergabeState(entry);
  // Four windows answer 4.5 pieces. With the last of them, the half one is back too.
  const double uebergeben = status->GetUebergebeneMenge(), zurueck = daten.Stuecke.Anzahl();
  // With 4.5 out and 4 back, 0.5 is left, which is no whole piece, so everything counts as
  // returned. With 3 back, 1.5 is left, and just the 3 are booked back. More back than out also
  // counts as all.
  const bool alles = Y_LvPositionsStatus::AlsStuecke(uebergeben - zurueck) <= 0;
  // Passing the full amount brings the rest to exactly 0, which also clears the successor. A
  // remaining 0.5 would keep the entry tied to a document that no longer answers it.
  return status->CreateStateForDestAfterReUebernahme(alles ? uebergeben : zurueck, NoError());
}

// ---- Of the position that answers it

Manager::Status Manager::CreateStateForDestAfterUebernahmeInAngebot(const Y_PosUebData& daten, const Y_ID& entry,
                                                                    const Y_ID& lv) {
  // The braces name the origin of the position: the entry, its bill, and the bill as the kind of
  // document.
  return Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(Y_Uebergabe::Angebot, daten,
                                                                     {entry, lv, Y_AtVKBelegArt::Lv()});
}
Manager::Status Manager::CreateStateForDestAfterUebernahmeInAngebot(const Y_PositionsStatus* status,
                                                                    const Y_PosUebData& daten, const Y_ID& entry,
                                                                    const Y_ID& lv) {
  // Here the position already has a status, which is passed along so that the new one can build on
  // it.
  return Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(Y_Uebergabe::Angebot, status, daten,
                                                                     {entry, lv, Y_AtVKBelegArt::Lv()});
}
Manager::Status Manager::CreateStateForDestAfterUebernahmeInHauptAuftrag(const Y_PosUebData& daten, const Y_ID& entry,
                                                                         const Y_ID& lv) {
  // Differs from the quote only in the kind of handover; the origin is still the bill, not a quote
  // in between.
  return Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(Y_Uebergabe::HauptAuftrag, daten,
                                                                     {entry, lv, Y_AtVKBelegArt::Lv()});
}
Manager::Status Manager::CreateStateForDestAfterUebernahmeInHauptAuftrag(const Y_PositionsStatus* status,
                                                                         const Y_PosUebData& daten, const Y_ID& entry,
                                                                         const Y_ID& lv) {
  return Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(Y_Uebergabe::HauptAuftrag, status, daten,
                                                                     {entry, lv, Y_AtVKBelegArt::Lv()});
}

Manager::Status Manager::CreateStateForSrcAfterReUebergabeInLv(const Y_PositionsStatus* status,
                                                               const Y_PosUebData& daten) {
  // The position's side of a take-back. CreateStateForDestAfterReUebernahmeAusBeleg is the entry's
  // side, and both need the same daten, or the two accounts would drift apart.
  return Y_PositionsStatusManager::CreateStateForSrcAfterReUebergabeInLv(status, daten);
}
