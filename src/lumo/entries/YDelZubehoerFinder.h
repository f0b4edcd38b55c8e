#pragma once
#include "lumo/postab/YSumZubehoerVisitorBasis.h"
#include "platform/core/YObjArray.h"

// Finds all accessories of one sales article in a table, so that they can be deleted together.
class Y_DelZubehoerFinder : public Y_SumZubehoerVisitorBasis {
  Y_CLASS(Y_DelZubehoerFinder)
  using Y_SumZubehoerVisitorBasis::Y_SumZubehoerVisitorBasis;
  bool DoWork(const Y_ID& artikel);
  bool GetZubehoerListe(Y_Kid_Array& ids) const;  // in table order

  bool VisitSumPosTabEntry(Y_SumPosTabEntry* entry) override;
  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;

 private:
  bool CanProcessPosition(const Y_PositionEntry*) const override { return true; }

  Y_ID m_artikel;
  Y_Kid_Array m_ids;
};
