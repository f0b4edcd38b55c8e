#pragma once
#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "platform/core/YError.h"

// Net sums of entries of a bill of quantities, for the company and, where his currency is another, for the partner.
class Y_LvSummen {
 public:
  bool Begin(const Y_LvTab& table, Y_Error& error);  // empty; false: the table has no currencies
  Y_LvSummen TakeOut();                              // what it holds; it begins anew
  const Y_NettoSummenListe& Get(Y_LumoAnsicht ansicht) const {
    return m_gpEigene ? m_summen[ansicht] : m_summen.Mandant;
  }
  const Y_NettoSummenListe& GetEigeneGpSummen() const { return m_summen.Gp; }  // empty while the company's serve

  void AddPosition(const ILvTabEntry& entry);                         // if it is one that counts
  bool AddCategory(const Y_CategoryEntry& category, Y_Error& error);  // its sums less its discount

 private:
  bool HasEigene(Y_LumoAnsicht ansicht) const { return m_gpEigene || ansicht.IsMandantActive(); }

  const Y_LvTab* m_table = nullptr;
  bool m_gpEigene = false;
  Y_JeAnsicht<Y_NettoSummenListe> m_summen;
};
