#pragma once
#include "platform/fwd.h"

class Y_DBPreisBerechner {
 public:
  explicit Y_DBPreisBerechner(const Y_Waehrung* waehrung);
  // with rates
  Y_Currency GetVarKosten(Y_Currency ek, double var) const;
  Y_Currency GetFixKosten(Y_Currency ek, double fix) const;
  Y_Currency GetSelbstKosten(Y_Currency ek, double var, double fix) const;
  Y_Currency GetVKPreis(Y_Currency ek, double var, double fix, double gewinnSatz) const;
  double     GetVKGewinnSatz(Y_Currency ek, double var, double fix, Y_Currency vk) const;
  Y_Currency GetVKGewinn(Y_Currency ek, double var, double fix, Y_Currency vk) const;
  // with amounts; vk is the unrounded corrected price
  Y_Currency GetDB(Y_Currency ek, Y_Currency var, double vk) const;
  Y_Currency GetVKGewinn(Y_Currency ek, Y_Currency var, Y_Currency fix, double vk) const;
  double     GetVKGewinnSatz(Y_Currency ek, Y_Currency var, Y_Currency fix, double vk) const;
};
