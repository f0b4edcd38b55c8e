/*
 * Computes cost price, sales price, profit and margin, with one group of methods taking percentage
 * rates and another finished amounts. GetVKGewinnSatz and GetVKPreis are inverse to each other and
 * must share the same limit and factor.
 */
#include "platform/calc/YDBPreisBerechner.h"

#include <cmath>

#include "platform/core/YDouble.h"

namespace {
constexpr double s_ersterPreisSatz = 1e15;  // rates of this size and more carry a price,
constexpr double s_preisFaktor = 1e20;      // multiplied by this
}  // namespace

// Both rates count on ek, and each share is rounded before the sum: 100 with 10 and 5 percent
// gives 115.
Y_Currency Y_DBPreisBerechner::GetSelbstKosten(Y_Currency ek, double var, double fix) const {
  return ek + GetVarKosten(ek, var) + GetFixKosten(ek, fix);
}

Y_Currency Y_DBPreisBerechner::GetVKPreis(Y_Currency ek, double var, double fix, double gewinnSatz) const {
  const Y_Currency selbstKosten = GetSelbstKosten(ek, var, fix);
  if (!std::isfinite(gewinnSatz)) return selbstKosten;  // read from a record or an item
  // A price of 50 without costs is carried as 5e21, and the division brings back 50.
  if (std::abs(gewinnSatz) >= s_ersterPreisSatz) return Y_Currency::FromDouble(gewinnSatz / s_preisFaktor);
  return Y_Currency::FromDouble(selbstKosten.ToDouble() * (100 + gewinnSatz) / 100);
}

double Y_DBPreisBerechner::GetVKGewinnSatz(Y_Currency ek, double var, double fix, Y_Currency vk) const {
  const Y_Currency selbstKosten = GetSelbstKosten(ek, var, fix);
  const double satz = (vk - selbstKosten).ToDouble() * 100 / selbstKosten.ToDouble();
  return std::abs(satz) < s_ersterPreisSatz ? satz : vk.ToDouble() * s_preisFaktor;  // the latter for 0 / 0 as well
}

Y_Currency Y_DBPreisBerechner::GetVKGewinn(Y_Currency ek, double var, double fix, Y_Currency vk) const {
  return vk - GetSelbstKosten(ek, var, fix);
}

Y_Currency Y_DBPreisBerechner::GetDB(Y_Currency ek, Y_Currency var, double vk) const {
  return m_runder.Runde(vk - (ek + var).ToDouble());
}
Y_Currency Y_DBPreisBerechner::GetVKGewinn(Y_Currency ek, Y_Currency var, Y_Currency fix, double vk) const {
  return m_runder.Runde(vk - (ek + var + fix).ToDouble());
}
double Y_DBPreisBerechner::GetVKGewinnSatz(Y_Currency ek, Y_Currency var, Y_Currency fix, double vk) const {
  const double kosten = (ek + var + fix).ToDouble();
  // This infinity carries no price: given to GetVKPreis, it would yield the bare cost price.
  if (kosten == 0) return vk == 0 ? 0 : Y_Double_Limits::GetInfinity();
  return (vk - kosten) * 100 / kosten;
}
