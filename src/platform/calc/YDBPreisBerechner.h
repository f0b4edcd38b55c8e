#pragma once
#include "platform/calc/YBetragsRunder.h"
#include "platform/fwd.h"

// Contribution margin and profit. Costs are rates on the purchase price, the profit rate counts on the cost price.
//
// An article without costs can have a sales price, which no profit rate reaches. Its rate then carries the price
// itself: it has a size of 10^15 or more, and whoever shows it shows it as infinite.
class Y_DBPreisBerechner {
 public:
  explicit Y_DBPreisBerechner(const Y_Waehrung* waehrung) : m_runder(waehrung) {}
  Y_Currency GetVarKosten(Y_Currency ek, double var) const { return m_runder.GetAnteil(ek, var); }
  Y_Currency GetFixKosten(Y_Currency ek, double fix) const { return m_runder.GetAnteil(ek, fix); }
  Y_Currency GetSelbstKosten(Y_Currency ek, double var, double fix) const;
  Y_Currency GetVKPreis(Y_Currency ek, double var, double fix, double gewinnSatz) const;  // four places
  double GetVKGewinnSatz(Y_Currency ek, double var, double fix, Y_Currency vk) const;     // GetVKPreis gives vk again
  Y_Currency GetVKGewinn(Y_Currency ek, double var, double fix, Y_Currency vk) const;
  // With amounts in place of rates; vk is the unrounded corrected price.
  Y_Currency GetDB(Y_Currency ek, Y_Currency var, double vk) const;
  Y_Currency GetVKGewinn(Y_Currency ek, Y_Currency var, Y_Currency fix, double vk) const;
  double GetVKGewinnSatz(Y_Currency ek, Y_Currency var, Y_Currency fix, double vk) const;  // infinite without costs

 private:
  Y_BetragsRunder m_runder;
};
