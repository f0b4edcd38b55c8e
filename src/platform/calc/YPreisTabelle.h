#pragma once
#include "platform/appfw/YFormel.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/calc/YBetragsRunder.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YPreisDBSchema.h"

struct Y_TabellenPreisValue {
  Y_Currency ListenPreis, EkPreis, VkPreis;
};

// The prices of an article by width and height, for each of its marks: the variants that it comes in.
class Y_PreisTabelle : public Y_Record {
  Y_RECORD(Y_PreisTabelle)
  explicit Y_PreisTabelle(const Y_Waehrung* waehrung = nullptr) : m_runder(waehrung) {}
  Y_FIELD(Y_LStringW, KurzBez)
  Y_FIELD(Y_PreisDBSchema, Schema)
  // The cell of the next width and height in the raster. False, and no valid result: beyond the table, or no length.
  bool LookUp(const Y_Menge& breite, const Y_Menge& hoehe, Y_PreisTabellenLookUpResult& result) const;
  // The texts of the marks used, in formula order, one paragraph each. An empty formula has an empty text.
  bool GetPreisTabellenMarkenText(const Y_LStringW& formel, Y_MultiLanguageRTFText& text) const;
  Y_String_Array GetMarken() const;

  bool LoadFromStammdaten(const Y_ExchangeItemClass& daten, Y_Error& error);        // false: missing or damaged
  void CopyFrom(const Y_PreisTabelle& other);                                       // the own currency stays
  bool SetRaster(const Y_Real_Array<>& breitenMm, const Y_Real_Array<>& hoehenMm);  // ascending; empties all cells
  int AddMarke(const Y_LStringW& name, const Y_MultiLanguageRTFText& text);         // its index; -1: no name, or taken
  void SetPreis(int marke, int breite, int hoehe, const Y_TabellenPreisValue& preis);

 private:
  friend class Y_PreisTabellenLookUpResult;
  struct Zelle {
    Y_TabellenPreisValue Preis;
    bool IstGesetzt = false;
    void Fields(Y_Fields& f);
  };
  struct Marke {
    Y_LStringW Name;
    Y_MultiLanguageRTFText Text;
    std::vector<Zelle> Zellen;  // width by width for each height
    void Fields(Y_Fields& f);
  };
  const Marke* FindMarke(const Y_LStringW& name) const;  // ignores case
  std::size_t GetZellenZahl() const { return m_breiten.size() * m_hoehen.size(); }

  Y_Real_Array<> m_breiten, m_hoehen;  // mm
  std::vector<Marke> m_marken;
  Y_BetragsRunder m_runder;
};

// How an entry takes its price from a table: arithmetic over marks and numbers, "A + 0.5 * B". With a table it refuses
// names that are no marks there, without one only the syntax is checked. An empty text is no formula.
class Y_PreisTabellenFormel : public Y_Formel {
  Y_CLASS(Y_PreisTabellenFormel)
  explicit Y_PreisTabellenFormel(const Y_PreisTabelle* tabelle = nullptr) : m_tabelle(tabelle) {}

 protected:
  NameTest GetVariablenTest() const override;
  bool TakesEmptyText() const override { return false; }

 private:
  const Y_PreisTabelle* m_tabelle;
};

class Y_PreisTabellenLookUpResult {  // of a table that stays as it is meanwhile
 public:
  bool IsValid() const { return m_tabelle != nullptr; }
  // Each of the three prices is computed from its own kind and rounded once. False: no formula for this table, a mark
  // without a price for these measures, or no number as result.
  bool GetFormelResult(const Y_PreisTabellenFormel& formel, Y_TabellenPreisValue& preis) const;

 private:
  friend class Y_PreisTabelle;
  const Y_PreisTabelle* m_tabelle = nullptr;
  std::size_t m_zelle = 0;
};

struct Y_PreisTabellenAusfuehrungsChooser {  // asks the user; false: cancelled
  static bool ChooseAusfuehrungen(const Y_PreisTabelle& tabelle, Y_LStringW& formel);
};
