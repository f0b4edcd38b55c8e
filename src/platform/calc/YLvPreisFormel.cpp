/*
 * Evaluates a price formula with the values from a caller's list, to which a short-lived
 * calculation object turns for each variable.
 */
#include "platform/calc/YLvPreisFormel.h"

#include "platform/calc/YAtPreisPart.h"
#include "platform/core/YError.h"
#include "platform/trade/YPreis.h"

namespace {
class Rechnung : public Y_LvPreisFormel {
 public:
  Rechnung(const Y_LvPreisFormel& formel, const Y_PreisVarList& variablen)
      : Y_LvPreisFormel(formel), m_variablen(variablen) {}

 protected:
  bool FillVariable(int index, double& value) const override {
    for (const Y_PreisVar& variable : m_variablen) {
      if (variable.Name.CompareNoCase(GetVariablen()[index].GetName()) != 0) continue;
      value = variable.Wert.ToDouble();
      return true;
    }
    // A name missing from the list leaves value unset and is reported as not filled.
    return false;
  }

 private:
  // Only a reference, so the list must outlive the object.
  const Y_PreisVarList& m_variablen;
};
}  // namespace

Y_Formel::NameTest Y_LvPreisFormel::GetVariablenTest() const {
  return [](const Y_LStringW& name) { return Y_AtPreisPart().Set(name.ToUpper()); };
}

bool Y_FormelBerechner::GetFormelErgebnis(const Y_LvPreisFormel& formel, const Y_PreisVarList& variablen,
                                          Y_Preis& ergebnis, Y_Error& error) {
  // Collected apart, because messages already in error would make this evaluation look failed. On
  // failure, ergebnis keeps its old value.
  Y_Error gruende;
  const double wert = Rechnung(formel, variablen).Evaluate(&gruende);
  if (gruende.IsEmpty()) ergebnis.SetValue(wert);
  error.AddTailError(gruende);
  return gruende.IsEmpty();
}
