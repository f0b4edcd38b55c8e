#pragma once
#include "lumo/measures/YMass.h"
#include "platform/core/YError.h"

// Answers calculation modes from the measures of a quantity, in base units: count A9, width A1, height A2, depth A6,
// area A3, length A4, volume A7. Measured lists answer the sum over their rows, each times its count.
class Y_BerModusErmittler {
  Y_CLASSNAME(Y_BerModusErmittler)
  explicit Y_BerModusErmittler(const Y_MassListe& masse) : m_masse(masse) {}  // refers to them
  bool IsErmittelbar(const Y_BerModus& modus) const;                          // whether there are measures for it
  bool Ermittle(Y_BerModus& modus);  // false: see the error; the mode is unchanged
  // One dimension of one value, as most formulas ask for it. False: it takes more than that, and the two above.
  static bool FindSingle(Y_BerModus& modus, const Y_MassListe& masse);
  const Y_Error& GetError() const { return m_error; }

 private:
  struct Rechnung;
  bool Collect(Rechnung& rechnung);  // the measures that a mode needs
  bool SumUp(double& summe, const Rechnung& rechnung);

  const Y_MassListe& m_masse;
  Y_Error m_error;
};
