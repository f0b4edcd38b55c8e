/*
 * Multiplies single values and formula results into one product and keeps the rows of measured
 * lists apart until GetGesamtMenge adds them up. Factors are converted to base units first, so the
 * visiting order does not change the total. Reset must come before the measures of another
 * quantity, because both parts accumulate.
 */
#include "lumo/measures/YGesamtMengenErmittler.h"

#include <numeric>

#include "lumo/measures/YMassArten.h"
#include "platform/core/YError.h"
#include "platform/trade/IEinheit.h"

namespace {
bool HasBasis(const IEinheit* einheit) { return einheit && einheit->GetBasisEinheit(); }
bool Multiply(std::optional<double>& produkt, const Y_Mass& mass) {
  const Y_Menge menge = mass.GetMenge();
  if (!HasBasis(menge.GetEinheit())) return false;
  produkt = produkt.value_or(1.0) * menge.GetEinheit()->ToBasis(menge.GetValue());
  return true;
}
}  // namespace

bool Y_GesamtMengenErmittler::VisitEinzelMass(Y_EinzelMass& mass) { return Multiply(m_produkt, mass); }
bool Y_GesamtMengenErmittler::VisitFormelMass(Y_FormelMass& mass) { return Multiply(m_produkt, mass); }

// Row by row, up to the shorter end.
bool Y_GesamtMengenErmittler::VisitAufmassListenMass(Y_AufmassListenMass& mass) {
  Y_Real_Array<double> werte;
  mass.GetMassWerte(werte);
  if (mass.IsAnzahl() && werte.IsEmpty()) return true;  // rows without counts count once
  const IEinheit* const einheit = mass.GetEinheit();
  if (!HasBasis(einheit)) return false;
  for (double& wert : werte) wert = einheit->ToBasis(wert);
  if (m_zeilen) {
    // Cut first, as transform reads as many values from werte as m_zeilen has.
    m_zeilen->resize(std::min(m_zeilen->size(), werte.size()));
    std::transform(m_zeilen->begin(), m_zeilen->end(), werte.begin(), m_zeilen->begin(), std::multiplies());
  } else {
    m_zeilen = std::move(werte);
  }
  return true;
}

Y_Menge Y_GesamtMengenErmittler::GetGesamtMenge() const {
  // A product of 3 with rows of 2 and 4 gives 3 * 6 = 18. Rows alone are just added, and without
  // any measure the total is 0.
  double summe = m_produkt.value_or(m_zeilen ? 1.0 : 0.0);
  if (m_zeilen) summe *= std::accumulate(m_zeilen->begin(), m_zeilen->end(), 0.0);
  return Y_Menge(HasBasis(m_einheit) ? m_einheit->FromBasis(summe) : summe, m_einheit);
}
void Y_GesamtMengenErmittler::Reset() {
  m_produkt.reset();
  m_zeilen.reset();
}
