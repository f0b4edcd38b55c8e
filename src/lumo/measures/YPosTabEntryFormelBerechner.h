#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Evaluates a formula for each entry of a list, with the entry's own quantities as variables, and adds the results up.
class Y_PosTabEntryFormelBerechner : public IObject {
  Y_CLASS(Y_PosTabEntryFormelBerechner)
  // Converted into the unit of menge; mitStueck: each result times the entry's pieces. False: see the error, and menge
  // is unchanged.
  bool BerechneFormelMenge(Y_Menge& menge, Y_MengenFormel& formel, const Y_PosTabEntryListe* entries, bool mitStueck);
  const IEinheit* FindeBasisEinheit(const Y_Menge& menge);  // null: see the error
  const Y_Error& GetError() const { return m_error; }

 private:
  Y_Error m_error;
};
