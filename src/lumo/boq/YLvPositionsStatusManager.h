#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvPositionsStatus.h"

// Decides the status of an entry of a bill of quantities after a handover, a take-back or discarding, and that of the
// position that answers it. The caller installs what he gets. Null or false: no entry, or one without status.
class Y_LvPositionsStatusManager {
  Y_CLASSNAME(Y_LvPositionsStatusManager)
  using LvStatus = std::unique_ptr<Y_LvPositionsStatus>;
  using Status = std::unique_ptr<Y_PositionsStatus>;

#define Y_FRAGE(Frage) static bool Frage(const ILvTabEntry* entry) { return entry && entry->Frage(); }
  Y_FRAGE(IsErfasst)
  Y_FRAGE(IsTeilAbgewickelt)
  Y_FRAGE(IsAbgewickelt)
  Y_FRAGE(IsUebergebbar)
  Y_FRAGE(IsVerwerfbar)
  Y_FRAGE(IsReaktivierbar)
#undef Y_FRAGE
  static Y_AtPositionStatus GetPositionsStatus(const ILvTabEntry* entry);
  static bool IsUebergebbarInAngebot(const ILvTabEntry* entry, const Y_PosUebData& daten);  // no: reported
  static bool IsUebergebbarInHauptAuftrag(const ILvTabEntry* entry, const Y_PosUebData& daten) {
    return IsUebergebbarInAngebot(entry, daten);
  }
  static bool IsReUebergebbarInLv(const Y_PositionsStatus* status, const Y_PosUebData& daten);

  // Of the entry. A handover takes its whole quantity, however many pieces it lists; a take-back the listed pieces.
  static LvStatus CreateStateAfterVerwerfen(const ILvTabEntry* entry);
  static LvStatus CreateStateAfterReaktivierung(const ILvTabEntry* entry);
  static LvStatus CreateStateAfterReset(const ILvTabEntry* entry);
  static LvStatus CreateStateAfterResetUebergabeState(const ILvTabEntry* entry) { return CreateStateAfterReset(entry); }
  static LvStatus CreateStateForSrcAfterUebergabeInAngebot(const ILvTabEntry* entry, const Y_PosUebData& daten,
                                                           const Y_ID& ziel);
  static LvStatus CreateStateForSrcAfterUebergabeInHauptAuftrag(const ILvTabEntry* entry, const Y_PosUebData& daten,
                                                                const Y_ID& ziel);
  static LvStatus CreateStateForDestAfterReUebernahmeAusBeleg(const ILvTabEntry* entry, const Y_PosUebData& daten);

  // Of the position in the quote or the main order, new or with the status that it has
  static Status CreateStateForDestAfterUebernahmeInAngebot(const Y_PosUebData& daten, const Y_ID& entry,
                                                           const Y_ID& lv);
  static Status CreateStateForDestAfterUebernahmeInAngebot(const Y_PositionsStatus* status, const Y_PosUebData& daten,
                                                           const Y_ID& entry, const Y_ID& lv);
  static Status CreateStateForDestAfterUebernahmeInHauptAuftrag(const Y_PosUebData& daten, const Y_ID& entry,
                                                                const Y_ID& lv);
  static Status CreateStateForDestAfterUebernahmeInHauptAuftrag(const Y_PositionsStatus* status,
                                                                const Y_PosUebData& daten, const Y_ID& entry,
                                                                const Y_ID& lv);
  static Status CreateStateForSrcAfterReUebergabeInLv(const Y_PositionsStatus* status, const Y_PosUebData& daten);
};
