#pragma once
// What split quantities and split prices share: a count, and as many shares. Null and below zero are none.
#include "platform/appfw/YRequired.h"
#include "platform/core/YRecord.h"

// The count that imported data ask for by "<was>_split" and "<was>_anz_split". False: beyond all reason.
inline bool YReadSplit(const Y_ExchangeItemClass& daten, const Y_LStringW& was, X_Int32& anzahl, Y_Error& error) {
  constexpr int s_meiste = 1000;
  bool geteilt = false;
  int teile = 0;
  anzahl = {};
  if (!YReadValue(daten, was + L"_split", geteilt) || !geteilt || !YReadValue(daten, was + L"_anz_split", teile))
    return true;
  if (teile <= s_meiste) anzahl = teile;
  else error.AddTailErrKey(L"YCORE_ERR_XVALUE_FORMAT", {was + L"_anz_split", MakeString(teile)});
  return teile <= s_meiste;
}

// The values "anteil" of a sequence. False: it is missing, or has not so many.
template <class T>
bool YReadAnteile(const Y_ExchangeItemClass& item, const Y_LStringW& key, int anzahl, std::vector<T>& anteile) {
  const Y_ExchangeItemSequence* const liste = YRequiredSequence(item, key);
  if (!liste || liste->GetCount() != std::max(anzahl, 0)) return false;
  for (const auto& anteil : *liste) {
    if (!anteil->GetExchangeValue()) return false;
    anteile.push_back(anteil->GetExchangeValue()->Get<X_DataType<T>>().GetValue());
  }
  return true;
}

// In an archive the shares follow without a count of their own.
template <class T>
void YAnteilFields(Y_Fields& f, const X_Int32& anzahl, std::vector<T>& anteile, const T& leer) {
  if (f.IsLoading()) anteile.clear();
  for (int i = 0; i < anzahl.GetValue() && !f.HasFailed(); ++i) {
    T& anteil = f.IsLoading() ? anteile.emplace_back(leer) : anteile[std::size_t(i)];
    if constexpr (std::same_as<T, Y_Currency>) {
      f({}, anteil);
    } else {
      double wert = anteil.GetValue();
      f({}, wert);
      anteil.SetValue(wert);
    }
  }
}
