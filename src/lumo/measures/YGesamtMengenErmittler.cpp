#include "lumo/measures/YGesamtMengenErmittler.h"

#include <numeric>

#include "lumo/measures/YMassArten.h"
#include "platform/core/YError.h"
#include "platform/trade/YEinheitenUmrechner.h"

namespace {
// Row by row, up to the shorter end. False: the values have no base unit; the product stays without them.
bool Multipliziere(std::optional<Y_Real_Array<double>>& produkt, const Y_Mass& mass, Y_Real_Array<double> werte) {
  const IEinheit* basis = Y_Mass::FindeBasisEinheit(mass.GetEinheit(), NoError());
  if (!basis) return false;
  for (double& wert : werte)
    if (!Y_EinheitenUmrechner::ConvertDoubleValue(wert, mass.GetEinheit(), basis, NoError())) return false;
  if (produkt) {
    produkt->resize(std::min(produkt->size(), werte.size()));
    std::transform(produkt->begin(), produkt->end(), werte.begin(), produkt->begin(), std::multiplies());
  } else {
    produkt = std::move(werte);
  }
  return true;
}
}  // namespace

bool Y_GesamtMengenErmittler::VisitEinzelMass(Y_EinzelMass& mass) {
  return Multipliziere(m_einzel, mass, {mass.GetMenge().GetValue()});
}
bool Y_GesamtMengenErmittler::VisitFormelMass(Y_FormelMass& mass) {
  return Multipliziere(m_formel, mass, {mass.GetMenge().GetValue()});
}
bool Y_GesamtMengenErmittler::VisitAufmassListenMass(Y_AufmassListenMass& mass) {
  Y_Real_Array<double> werte;
  mass.GetMassWerte(werte);
  if (mass.IsAnzahl() && werte.IsEmpty()) return true;  // rows without counts count once
  return Multipliziere(m_zeilen, mass, std::move(werte));
}

Y_Menge Y_GesamtMengenErmittler::GetGesamtMenge() const {
  double summe = 0.0;
  for (const auto* produkt : {&m_einzel, &m_zeilen, &m_formel})
    if (*produkt) summe = std::accumulate((*produkt)->begin(), (*produkt)->end(), summe);
  Y_Menge menge(m_einheit);
  menge.SetValue(summe, Y_Mass::FindeBasisEinheit(m_einheit, NoError()));
  return menge;
}
void Y_GesamtMengenErmittler::Reset() {
  m_einzel.reset();
  m_formel.reset();
  m_zeilen.reset();
}
