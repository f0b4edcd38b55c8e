#pragma once
#include "lumo/crm/YCsvFormate.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YVisitor.h"

// Turns the values of a row into the texts of a CSV file. All numbers have the decimal separator of the currency.
class Y_CsvDatenErstellerBasis : public Y_DataVisitor, public Y_CsvFormate {
  Y_CLASSNAME(Y_CsvDatenErstellerBasis)
  explicit Y_CsvDatenErstellerBasis(IWorkerThread* thread = nullptr) : Y_DataVisitor(thread) {}
  Y_CsvDatenErstellerBasis(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel) {}

 protected:
  template <Y_OneOf<double, Y_Currency> Betrag>
  Y_LStringW GetValueFormattedAsPreis(Betrag betrag, bool dreiStellen) const {
    return ToText(betrag, dreiStellen ? 3 : 2);
  }
  Y_LStringW GetValueFormattedAsProzent(const Y_Prozent& prozent, int nkStellen) const {
    return ToText(prozent.GetValue(), nkStellen);
  }
  Y_LStringW GetValueFormattedAsUnit(double menge, int nkStellen) const { return ToText(menge, nkStellen); }
  Y_LStringW GetValueFormattedAsUnit(const Y_Menge& menge, int nkStellen) const {
    return ToText(menge.GetValue(), nkStellen);
  }
  Y_LStringW GetValueFormattedAsDate(const Y_Date& datum) const {
    return HasZeitFormate() ? Y_DateFormat(L"yyyy-MM-dd").ToString(datum) : Y_LStringW();
  }
  Y_LStringW GetValueFormattedAsTime(const Y_Time& zeit) const {
    return HasZeitFormate() ? Y_TimeFormat(L"HH:mm:ss").ToString(zeit) : Y_LStringW();
  }

 private:
  Y_LStringW ToText(auto zahl, int nkStellen) const {
    const auto format = GetZahlenFormat(nkStellen);
    return format ? format->ToString(zahl) : Y_LStringW();
  }
};
