#pragma once
#include "lumo/postab/YSumZubehoerVisitorBasis.h"
#include "platform/core/YObjArray.h"

// Finds the accessories that a sum-accessory position covers: those of its article above it, up to the previous sum of
// that article.
class Y_SumZubehoerFinder : public Y_SumZubehoerVisitorBasis {
  Y_CLASS(Y_SumZubehoerFinder)
  enum AT_Mode {
    Summierbare = 0,  // those that could be summed
    Summierte = 1     // those that say they are, and name no other sum; they are marked as summed into this position
  };
  Y_SumZubehoerFinder(AT_Mode mode, Y_PosTab* posTab) : Y_SumZubehoerVisitorBasis(posTab), m_mode(mode) {}
  bool DoWork(const Y_ID& summe);
  bool GetZubehoerIds(Y_Kid_Array& ids) const;  // the nearest position first
  bool DoesZubehoerMatch(const Y_ZubehoerEntry* zubehoer) const;

  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;
  bool VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) override;

 private:
  bool CanProcessPosition(const Y_PositionEntry* position) const override;

  const AT_Mode m_mode;
  Y_ID m_start;
  const Y_SumZubehoerEntry* m_summe = nullptr;
  Y_Kid_Array m_ids;
};
