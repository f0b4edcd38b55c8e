#pragma once
#include "lumo/postab/YSumZubehoerVisitorBasis.h"

// Lists the accessories that occur in a table, one for each article number: the choice of what to delete everywhere.
class Y_ZubehoerForDelZubehoerFinder : public Y_SumZubehoerVisitorBasis {
  Y_CLASS(Y_ZubehoerForDelZubehoerFinder)
  using Y_SumZubehoerVisitorBasis::Y_SumZubehoerVisitorBasis;
  bool DoWork();
  bool GetZubehoerListe(Y_ListItemList& liste) const;  // each stands for the id of its sales article

  bool VisitSumPosTabEntry(Y_SumPosTabEntry* entry) override;
  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;

 private:
  bool CanProcessPosition(const Y_PositionEntry*) const override { return true; }

  ByArtikel m_found;
};
