#pragma once
#include "platform/core/YExchangeItem.h"
#include "platform/store/YDataContainerDef.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YProzent.h"

// What a cell of a workbook can hold beside a plain value. Those that are missing leave a number without value.
struct Y_ErpZelle {
  struct Zahl {
    double wert;
    int nkStellen;
  };
  static Y_Menge Stueck(int anzahl) { return Y_Menge(anzahl, Y_EinheitId::Stueck); }

  static bool Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const Zahl& zahl);
  static bool Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const std::optional<Y_Menge>& menge);
  static bool Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const std::optional<Y_Prozent>& prozent);
};

// A sheet of a workbook. Each column names its key and how to get its value from the source of a row; the type of that
// value is the column's. So the declaration and the rows cannot disagree. The keys of a row are in lower case,
// also where the column is not: the measures A1 to A9.
template <class Quelle>
class Y_ErpTabelle {
 public:
  class Spalte {
   public:
    Spalte(const Y_LStringW& name, int breite) : m_def(name, AT_DataType::String, breite) {}  // the caller fills it
    template <std::invocable<const Quelle&> Getter>
    Spalte(const Y_LStringW& name, Getter getter) : Spalte(name, 0, getter) {}
    template <std::invocable<const Quelle&> Getter>
    Spalte(const Y_LStringW& name, int breite, Getter getter)
        : m_def(name, GetTyp<std::decay_t<std::invoke_result_t<Getter, const Quelle&>>>(), breite),
          m_schreibe([key = name.ToLower(), getter](Y_ExchangeItemClass& zeile, const Quelle& quelle) {
            return Add(zeile, key, std::invoke(getter, quelle));
          }) {}

   private:
    friend class Y_ErpTabelle;
    template <class Wert>
    static constexpr AT_DataType GetTyp() {
      if (std::same_as<Wert, Y_LStringW>) return AT_DataType::String;
      if (Y_OneOf<Wert, int, X_Int32>) return AT_DataType::Int32;
      if (Y_OneOf<Wert, Y_Currency, Y_Preis>) return AT_DataType::Currency;
      return Y_OneOf<Wert, Y_Date, X_Date> ? AT_DataType::Date : AT_DataType::Double;
    }
    template <class Wert>
    static bool Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const Wert& wert) {
      if constexpr (GetTyp<Wert>() == AT_DataType::Double) return Y_ErpZelle::Add(zeile, key, wert);
      else if constexpr (std::same_as<Wert, Y_Preis>) return zeile.AddItem(key, wert.GetValue());
      else return zeile.AddItem(key, wert);
    }
    Y_ColumnDef m_def;
    std::function<bool(Y_ExchangeItemClass&, const Quelle&)> m_schreibe;
  };
  using Spalten = std::vector<Spalte>;

  Y_ErpTabelle(const Y_LStringW& name, int version, Spalten spalten)
      : m_name(name), m_version(version), m_spalten(std::move(spalten)) {}
  const Y_LStringW& GetName() const { return m_name; }

  Y_DataContainerDef GetDef() const {
    Y_DataContainerDef def(m_name);
    for (const Spalte& spalte : m_spalten) def.AddColumn(spalte.m_def);
    def.SetVersionNumber(m_version);
    return def;
  }
  bool Fill(Y_ExchangeItemClass* zeile, const Quelle& quelle) const {  // false: no row, or a cell failed
    if (!zeile) return false;
    bool ok = true;
    for (const Spalte& spalte : m_spalten) ok &= !spalte.m_schreibe || spalte.m_schreibe(*zeile, quelle);
    return ok;
  }

 private:
  Y_LStringW m_name;
  int m_version;
  Spalten m_spalten;
};
