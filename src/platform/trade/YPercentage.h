#pragma once
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

class Y_Percentage {  // tells whether all percentages collected are the same
 public:
  void Reset() { *this = Y_Percentage(); }
  void AddPrzToPercentage(double prozent);
  void AddPrzToPercentage(const X_Double& prozent);        // null adds nothing
  void AddPrzToPercentage(const Y_Percent& prozent);       // a state without value adds nothing
  const X_Double& GetValue() const { return m_wert; }      // the first one added; null while there is none
  bool AllValuesAreEqual() const { return m_alleGleich; }  // to the first, by AreDoublesEqual; true while empty

 private:
  X_Double m_wert;
  bool m_alleGleich = true;
};
