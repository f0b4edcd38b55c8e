#pragma once
#include "lumo/crm/YCsvFormate.h"
#include "platform/trade/YVisitor.h"

// Finds the values of a row in the fields of a CSV file.
class Y_CsvDatenEinleserBasis : public Y_DataVisitor, public Y_CsvFormate {
  Y_CLASSNAME(Y_CsvDatenEinleserBasis)
  explicit Y_CsvDatenEinleserBasis(IWorkerThread* thread = nullptr) : Y_DataVisitor(thread) {}
  Y_CsvDatenEinleserBasis(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel) {}

 protected:
  bool InitColIdxList(const Y_CsvImportSettings& settings) {
    m_spalten.clear();
    for (const auto& [pos, spalte] : settings.GetColumns()) m_spalten.push_back(pos);
    return true;
  }
  // That of a column, by the order of their definitions; null: the line is shorter, or the column not defined.
  const Y_LStringW* GetFeld(const Y_String_Array& felder, std::size_t spalte) const {
    const std::size_t index = spalte < m_spalten.size() ? std::size_t(m_spalten[spalte] - 1) : felder.size();
    return index < felder.size() ? &felder[index] : nullptr;
  }
  std::optional<Y_Currency> ReadCurrencyValue(const Y_LStringW& text) const {  // none: no amount
    const auto& format = GetWaehrungsFormat();                                 // all places are read
    double wert = 0;
    if (!format || !format->FromString(text, wert)) return {};
    const Y_Currency betrag = format->ToCurrency(text);
    const bool zuGross = betrag.IsZero() && std::abs(wert) >= 1;
    return zuGross ? std::optional<Y_Currency>() : betrag;
  }
  Y_Currency GetCurrencyValue(const Y_LStringW& text, bool /*dreiStellen*/) const {
    return ReadCurrencyValue(text).value_or(Y_Currency());
  }

 private:
  std::vector<int> m_spalten;  // their positions, from 1
};
