#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "platform/core/YError.h"

// Net sums of entries of a bill of quantities, for the company and, where his currency is another, for the partner.
class Y_LvSummen {
 public:
  bool Beginne(const Y_LvTab& table, Y_Error& error);  // empty; false: the table has no currencies
  Y_LvSummen CreateLeere() const;                      // in the same currencies
  const Y_NettoSummenListe& Get(Y_LumoAnsicht ansicht) const { return m_summen[m_gpEigene && !ansicht.IsMandantActive()]; }
  const Y_NettoSummenListe& GetEigeneGpSummen() const { return m_summen[1]; }  // empty while the company's serve

  void AddPosition(const ILvTabEntry& entry);                        // if it is one that counts
  bool AddCategory(const Y_CategoryEntry& category, Y_Error& error);  // its sums less its discount

 private:
  std::span<const Y_LumoAnsicht> GetAnsichten() const;

  const Y_LvTab* m_table = nullptr;
  bool m_gpEigene = false;
  std::array<Y_NettoSummenListe, 2> m_summen;  // the company's, the partner's
};
