#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YStammdatenServer.h"

inline Y_LStringW YKey(Y_LumoAnsicht ansicht, const Y_LStringW& key) {
  return ansicht.IsMandantActive() ? key : L"gp" + key;
}

// One walk over the exchange item of a totals line, a totals table or payment data: it writes or reads each value that
// it is shown. Master data travel by their short names. After an error nothing more is read.
class Y_SumTabItem {
 public:
  using Walk = std::function<void(Y_SumTabItem& item)>;
  static bool Write(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info, const Walk& walk);
  static bool Read(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info, const Walk& walk);
  static constexpr std::array Ansichten{Y_LumoAnsicht::Gp(), Y_LumoAnsicht::Mandant()};  // in the order of the items
  static constexpr Y_LStringW Alle = L"ALLE";  // the short name of "all entries"

  bool IsLoading() const { return m_quelle; }
  bool Has(const Y_LStringW& key) const { return m_quelle && m_quelle->GetItem(key); }
  Y_LStringW GetText(const Y_LStringW& key) const;  // that is being read; else empty
  void Fail(const Y_LStringW& errorKey, const Y_LStringW& detail);
  int Version(const Y_LStringW& lowerClassName, int lowest, int current);  // that of the item; 0: unknown

  // A value that is missing or null leaves its field as it is. True: it was read.
  template <class T>
  bool operator()(const Y_LStringW& key, T& field) {
    if constexpr (std::same_as<T, Y_Prozent>) {
      double satz = field.GetValue();
      return (*this)(key, satz) && (field = satz, true);
    } else if constexpr (Y_KeyedField<T>) {
      WriteOnly(key, field.Get());
      return m_quelle && YReadValue(*m_quelle, key, field);
    } else if constexpr (requires { field.IsNull(); }) {
      auto wert = field.GetValue();
      WriteOnly(key, field);
      return m_quelle && YReadValue(*m_quelle, key, wert) && (field = wert, true);
    } else {
      WriteOnly(key, field);
      return m_quelle && YReadValue(*m_quelle, key, field);
    }
  }
  template <class T>
  bool Required(const Y_LStringW& key, T& field) {
    if (m_quelle && !YRequiredValue(*m_quelle, key)) Stop();
    return (*this)(key, field);
  }
  template <class T>
  void WriteOnly(const Y_LStringW& key, const T& value) {
    if (m_ziel) m_ziel->AddItem(key, value);
  }

  // A list or object with a form of its own. One that is missing or cannot be read fails the walk, which goes on.
  template <class Item = Y_ExchangeItemSequence, class T>
  void Child(const Y_LStringW& key, T& field) {
    if (m_ziel) m_failed |= !field.ToExchangeItem(&m_ziel->AddNew<Item>(key), m_info);
    if (!m_quelle) return;
    if (const Y_ExchangeItem* child = m_quelle->GetItem(key)) m_failed |= !field.FromExchangeItem(child, m_info);
    else m_failed = !YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
  }
  template <class Item = Y_ExchangeItemSequence, class T>
  void OptionalChild(const Y_LStringW& key, T& field) {
    if (m_ziel || Has(key)) Child<Item>(key, field);
  }

  // A record that this company does not know becomes "no entry", with the hint. "unbekannt" is written for one.
  template <class Satz>
  void Stammsatz(const Y_LStringW& key, const Y_StammdatenServer<Satz>& server, Y_ID& kid, const Y_LStringW& hint,
                 const X_String& unbekannt) {
    X_String name = IsLoading() ? X_String() : GetKurzBez(server.GetEntry(kid), unbekannt);
    if ((*this)(key, name)) kid = GetKid(server.GetEntryByKurzBez(name.GetValue()), name.GetValue(), hint);
  }
  // It is required, and must be one of the settings.
  void MwstKey(const Y_LStringW& key, Y_ID& kid, const Y_MwstSettings* settings, const X_String& unbekannt);
  static X_String GetKurzBez(const Y_Stammsatz* satz, const X_String& unbekannt);
  static Y_ID GetKid(const Y_Stammsatz* satz, const Y_LStringW& name, const Y_LStringW& hint);

 private:
  Y_SumTabItem(Y_ExchangeItemClass* ziel, const Y_ExchangeItemClass* quelle, Y_ExchangeContainerInfo* info)
      : m_ziel(ziel), m_quelle(quelle), m_info(info) {}
  void Stop();

  Y_ExchangeItemClass* m_ziel;
  const Y_ExchangeItemClass* m_quelle;
  Y_ExchangeContainerInfo* m_info;
  bool m_failed = false;
};
