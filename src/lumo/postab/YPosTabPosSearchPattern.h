#pragma once
#include "lumo/postab/YPosTabSearchPattern.h"

// A search by the technique module that positions come from.
class Y_PosTabPosSearchPattern : public Y_PosTabSearchPattern {
  Y_RECORD(Y_PosTabPosSearchPattern)
  Y_FIELD(X_String, Section)
  Y_FIELD(X_String, ModulName)

  void Reset() override;  // the name stays
  void CopyFrom(const ISearchPattern& other) override;
  std::unique_ptr<ISearchPattern> CreateCopy() const override;

 private:
  void AddKriterien(Kriterien& kriterien) const override;
};

class Y_PosTabPosSearchPatternListe : public Y_PosTabSearchPatternListe<Y_PosTabPosSearchPattern> {
  Y_CLASSNAME(Y_PosTabPosSearchPatternListe)
};
