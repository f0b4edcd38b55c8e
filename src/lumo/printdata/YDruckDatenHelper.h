#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YObject.h"

// Writes the VAT of a printed line: key, designation, rate and print text, and the same for a second key. They are null
// in a document without VAT, and so is a print text that the language of the view lacks.
class Y_DruckDatenHelper : public IObject {
  Y_CLASS(Y_DruckDatenHelper)
  explicit Y_DruckDatenHelper(const Y_LumoAnsicht& ansicht) : m_ansicht(ansicht) {}

  // False: something is null, or a key is unknown. The percentages of keys that are not printed stay as they are.
  bool MWSTDataToExchangeItem(const IPosTabEntry* entry, const Y_MwstSettings* settings, Y_ExchangeItem* item,
                              Y_Prozent& prozent, Y_Prozent& prozent2, Y_Error& error) const;
  // Of VAT and payable part sums, which have no marks of a second key, and of down payments, partial invoices and the
  // lines after VAT; false for another kind
  bool MWSTDataToExchangeItem(const ISumTabEntry* zeile, const Y_MwstSettings* settings, Y_ExchangeItem* item,
                              Y_Error& error) const;
  // With the rate that the row was billed at
  bool MWSTDataToExchangeItem(const IAbzTabEntry* zeile, const Y_MwstSettings* settings, Y_ExchangeItem* item,
                              Y_Error& error) const;

 private:
  const Y_LumoAnsicht m_ansicht;
};
