#pragma once
#include "platform/core/YRecord.h"

// The formulas by which the entries of a bill of quantities are priced: one for each component of the unit price.
class Y_LvPreisKalkSettings : public Y_Record {
  Y_RECORD(Y_LvPreisKalkSettings)
  void Init(int anzahl);     // so many empty ones
  void Enhance(int anzahl);  // at least so many
  int Anzahl() const { return m_formeln.Anzahl(); }
  bool IsValidIdx(int index) const { return index >= 0 && index < Anzahl(); }
  bool IsInValidIdx(int index) const { return !IsValidIdx(index); }
  bool GetAt(int index, Y_LStringW& formel) const;
  bool SetAt(int index, const Y_LStringW& formel);
  bool RemoveAt(int index) { return SetAt(index, {}); }  // its place stays

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  Y_String_Array m_formeln;
};
