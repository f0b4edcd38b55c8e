#pragma once
#include "lumo/fwd.h"
#include "lumo/status/YStkUebDataListe.h"
#include "platform/core/YPtrArray.h"

// What is to happen to one position in a takeover, a hand-back, a separation or a synchronisation.
class Y_PosUebData {
 public:
  Y_PosUebData() = default;
  Y_PosUebData(const Y_ID& posId, Y_StkUebDataListe stuecke, Y_StkUebDataListe verworfene = {},
               const X_Id& zielPosId = {})
      : PosId(posId), Stuecke(std::move(stuecke)), Verworfene(std::move(verworfene)), ZielPosId(zielPosId) {}
  bool IsNurVerwerfen() const { return Stuecke.IsEmpty() && !Verworfene.IsEmpty(); }

  Y_ID PosId;                    // of the source; in a hand-back, of the successor
  Y_StkUebDataListe Stuecke;     // that move. Always pieces of the predecessor, but for a hand-back into a bill of
                                 // quantities, which has none
  Y_StkUebDataListe Verworfene;  // pieces of the source that are discarded in the same step
  X_Id ZielPosId;                // the position that the pieces are to join; null: it is found or made

  bool PosUebernahme = true;           // false: the position is only copied, no piece changes its state
  bool MitAlternativen = false;        // alternative and demand accessories come along as standard ones
  std::optional<bool> MitBedarf = {};  // so those on demand alone; none: as the alternative ones
  bool Komplett = false;               // the whole document moves. A synchronisation keeps the piece count
  bool StkBasiert = false;             // the entry of a bill of quantities counts pieces, not a quantity

  // For an entry of a bill of quantities: the position that it becomes, or the accessory, whose owner is a summed
  // accessory position. They stay the caller's; the takeover inserts copies.
  IPosTabEntry* ZielEntry = nullptr;
  Y_Kid_Array ZielPosIds;  // the positions that get such an accessory
};

using Y_PosUebDataListe = Y_PtrArray<Y_PosUebData, Y_ListSingleTyp>;
