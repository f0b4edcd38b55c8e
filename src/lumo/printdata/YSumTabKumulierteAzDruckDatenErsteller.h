#pragma once
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

// Prints the down payments of a totals table once more, added up by VAT key.
class Y_SumTabKumulierteAzDruckDatenErsteller : public ISumTabEntryVisitor {
  Y_CLASS(Y_SumTabKumulierteAzDruckDatenErsteller)
  explicit Y_SumTabKumulierteAzDruckDatenErsteller(Y_ExchangeItem* liste)  // gets an item for each key
      : m_liste(YItemNode(liste)) {}

  bool DoWork(Y_SumTab* table, const Y_LumoAnsicht& ansicht);
  bool VisitSumTab(Y_SumTab* table) override;
  bool VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) override;
  const Y_Error& GetError() const { return m_error; }

  // The amounts of one down payment, negative as they are deducted
  static void BetraegeToExchangeItem(const Y_AbschlagZahlungsEntry& zeile, Y_LumoAnsicht ansicht,
                                     Y_ExchangeItemClass& item);

 private:
  Y_ExchangeNode* const m_liste;
  std::unordered_map<Y_ID, Y_ExchangeItemClass*> m_gruppen;
  Y_LumoAnsicht m_ansicht = Y_LumoAnsicht::Mandant();
  const Y_MwstSettings* m_mwstSettings = nullptr;
  Y_Error m_error;
};
