#include "lumo/measures/YGesamtMengenErmittler.h"

#include <numeric>

#include "lumo/measures/YMassArten.h"
#include "platform/core/YError.h"
#include "platform/trade/IEinheit.h"

namespace {
// In base units; false: they have none.
bool ToBasis(std::span<double> werte, const Y_Mass& mass) {
  const IEinheit* einheit = mass.GetEinheit();
  if (!Y_Mass::FindeBasisEinheit(einheit, NoError())) return false;
  for (double& wert : werte) wert = einheit->ToBasis(wert);
  return true;
}
bool Multipliziere(std::optional<double>& produkt, const Y_Mass& mass) {
  double wert = mass.GetMenge().GetValue();
  if (!ToBasis({&wert, 1}, mass)) return false;
  produkt = produkt.value_or(1.0) * wert;
  return true;
}
}  // namespace

bool Y_GesamtMengenErmittler::VisitEinzelMass(Y_EinzelMass& mass) { return Multipliziere(m_einzel, mass); }
bool Y_GesamtMengenErmittler::VisitFormelMass(Y_FormelMass& mass) { return Multipliziere(m_formel, mass); }

// Row by row, up to the shorter end.
bool Y_GesamtMengenErmittler::VisitAufmassListenMass(Y_AufmassListenMass& mass) {
  Y_Real_Array<double> werte;
  mass.GetMassWerte(werte);
  if (mass.IsAnzahl() && werte.IsEmpty()) return true;  // rows without counts count once
  if (!ToBasis(werte, mass)) return false;
  if (m_zeilen) {
    m_zeilen->resize(std::min(m_zeilen->size(), werte.size()));
    std::transform(m_zeilen->begin(), m_zeilen->end(), werte.begin(), m_zeilen->begin(), std::multiplies());
  } else {
    m_zeilen = std::move(werte);
  }
  return true;
}

Y_Menge Y_GesamtMengenErmittler::GetGesamtMenge() const {
  double summe = m_einzel.value_or(0.0) + m_formel.value_or(0.0);
  if (m_zeilen) summe = std::accumulate(m_zeilen->begin(), m_zeilen->end(), summe);
  const bool umrechenbar = Y_Mass::FindeBasisEinheit(m_einheit, NoError());
  return Y_Menge(umrechenbar ? m_einheit->FromBasis(summe) : summe, m_einheit);
}
void Y_GesamtMengenErmittler::Reset() {
  m_einzel.reset();
  m_formel.reset();
  m_zeilen.reset();
}
