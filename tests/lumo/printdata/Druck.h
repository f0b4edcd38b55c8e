/*
 * Reads print data as a tree of places, so that a test can walk from the root to a value by dotted
 * path or by index. Von sends a document through Y_BelegDruckDatenErsteller and wraps a copy of
 * what comes out. Each place reached from there shares ownership of that copied tree and points at
 * one item in it, so a place stays valid when the creator and the root object are gone. Looking up
 * a missing path throws, while Has only asks.
 */
#pragma once
#include <algorithm>
#include <sstream>

#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YMenge.h"
#include "support/Print.h"
#include "support/TestVorgang.h"

// A place in printed data: druck["summen.summenliste"][0]["endbetrag"]. What is not there throws.
class Druck {
 public:
  explicit Druck(const Y_ExchangeItem& item) : m_baum(item.CreateCopy()), m_item(m_baum.get()) {}
  static Druck Von(IBeleg& beleg, Y_LumoAnsicht ansicht = Y_LumoAnsicht::Mandant(), X_Int32 nachtrag = {}) {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    Y_BelegDruckDatenErsteller druck(beleg.GetVorgang()->GetWorkSpace(), nullptr);
    if (!druck.DoWork(&beleg, ansicht, nachtrag, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer()))
      throw std::runtime_error("not printed: " + druck.GetError().ToString().ToUtf8());
    return Druck(druck.GetExchangeData());
  }

  bool Has(const std::string& pfad) const { return Find(pfad); }
  Druck operator[](const std::string& pfad) const { return {m_baum, Find(pfad), pfad}; }
  Druck operator[](int index) const { return {m_baum, m_item->GetExchangeNode()->GetItemByIdx(index), "a row"}; }
  // Empty for an item that is no node, which is what ends ForEach at the leaves.
  std::vector<Druck> Kinder() const {
    std::vector<Druck> kinder;
    if (const Y_ExchangeNode* node = m_item->GetExchangeNode())
      for (int i = 0; i < node->GetCount(); ++i) kinder.push_back((*this)[i]);
    return kinder;
  }
  Druck Positionen() const { return (*this)["belegpositionen.positionsliste"]; }
  Druck Summe(const std::string& name) const {
    for (const Druck& zeile : (*this)["summen.summenliste"].Kinder())
      if (zeile.Name() == name) return zeile;
    throw std::runtime_error("no line " + name);
  }

  std::string Name() const { return m_item->GetName().ToUtf8(); }
  std::string Namen() const {  // of its children: "a b c"
    std::string namen;
    for (const Druck& kind : Kinder()) namen += (namen.empty() ? "" : " ") + kind.Name();
    return namen;
  }
  // A null value is spelled out, so that it can be told from an empty text.
  std::string Text() const { return Wert().IsNull() ? "null" : Wert().GetStringValue().ToUtf8(); }
  // Keys are split at white space, and each may itself be a dotted path; a missing one throws.
  std::string Werte(const std::string& keys) const {  // "a b c" gives their texts in the same form
    std::istringstream liste(keys);
    std::string werte;
    for (std::string key; liste >> key;) werte += (werte.empty() ? "" : " ") + (*this)[key].Text();
    return werte;
  }
  // Casting to a reference throws std::bad_cast if the item holds no value.
  const Y_ExchangeValue& Wert() const { return dynamic_cast<const Y_ExchangeValue&>(*m_item); }
  Y_Currency Betrag() const { return Wert().GetCurrencyValue(); }
  Y_Menge Menge() const {
    Y_Menge menge;
    menge.FromExchangeItem(m_item);
    return menge;
  }
  void ForEach(const std::function<void(const Druck&)>& besuch) const {  // itself and all below it
    besuch(*this);
    for (const Druck& kind : Kinder()) kind.ForEach(besuch);
  }
  // Asks for a value first, because Wert throws on an item that is none.
  bool IsBetrag() const { return m_item->GetExchangeValue() && Wert().GetType() == AT_DataType::Currency; }

 private:
  Druck(std::shared_ptr<const Y_ExchangeItem> baum, const Y_ExchangeItem* item, const std::string& was)
      : m_baum(std::move(baum)), m_item(item) {
    if (!item) throw std::runtime_error("not in the print data: " + was);
  }
  const Y_ExchangeItem* Find(const std::string& pfad) const {
    const Y_ExchangeItemClass* item = m_item->GetExchangeItemClass();
    return item ? item->GetItem(Y_LStringW::FromUtf8(pfad)) : nullptr;
  }

  // Declared before m_item, because the public constructor takes m_item from m_baum.get() and
  // members are initialised in this order.
  std::shared_ptr<const Y_ExchangeItem> m_baum;
  const Y_ExchangeItem* m_item;
};

inline bool HasKey(const Y_Error& error, const Y_LStringW& key) {
  return std::ranges::any_of(error.ErrorItemListe(), [&](const Y_ErrorItem& item) { return item.GetKey() == key; });
}
