#pragma once
#include "lumo/measures/YMass.h"

// Multiplies the measures that it visits to the total of their quantity; measured lists row by row, and then adds up.
// A quantity has single measures, formulas or lists. Only an imported one can mix them.
class Y_GesamtMengenErmittler : public IMassVisitor {
  Y_CLASS(Y_GesamtMengenErmittler)
  explicit Y_GesamtMengenErmittler(const IEinheit* einheit) : m_einheit(einheit) {}  // of the total
  Y_Menge GetGesamtMenge() const;
  void Reset();
  bool VisitEinzelMass(Y_EinzelMass& mass) override;
  bool VisitFormelMass(Y_FormelMass& mass) override;
  bool VisitAufmassListenMass(Y_AufmassListenMass& mass) override;

 private:
  const IEinheit* m_einheit;
  std::optional<double> m_produkt;  // of the measures with one value, in base units; none: there are none
  std::optional<Y_Real_Array<double>> m_zeilen;
};
