#pragma once
#include "platform/core/YCurrency.h"
#include "platform/appfw/YFormel.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/fwd.h"

struct Y_TabellenPreisValue { Y_Currency ListenPreis, EkPreis, VkPreis; };
class Y_PreisTabelle : public Y_Record {
  Y_RECORD(Y_PreisTabelle)
  explicit Y_PreisTabelle(const Y_Waehrung* waehrung = nullptr);
  Y_FIELD(Y_LStringW, KurzBez)  Y_FIELD(Y_PreisDBSchema, Schema)
  bool LookUp(const Y_Menge& breite, const Y_Menge& hoehe, Y_PreisTabellenLookUpResult& result) const;
  bool GetPreisTabellenMarkenText(const Y_LStringW& formel, Y_MultiLanguageRTFText& text) const;
  void CopyFrom(const Y_PreisTabelle& other);          // the own currency stays
  // filled by the article master data, so by host and tests
  bool SetRaster(const Y_Real_Array<>& breitenMm, const Y_Real_Array<>& hoehenMm);  // ascending; empties all cells
  int  AddMarke(const Y_LStringW& name, const Y_MultiLanguageRTFText& text);  // a mark is a variant
  void SetPreis(int marke, int breite, int hoehe, const Y_TabellenPreisValue& preis);
};
class Y_PreisTabellenFormel : public Y_Formel {
  Y_CLASS(Y_PreisTabellenFormel)
  explicit Y_PreisTabellenFormel(const Y_PreisTabelle* tabelle = nullptr);
};
class Y_PreisTabellenLookUpResult {
 public:
  bool IsValid() const;
  bool GetFormelResult(const Y_PreisTabellenFormel& formel, Y_TabellenPreisValue& preis) const;
};
struct Y_PreisTabellenAusfuehrungsChooser {            // asks IScreenHost::ChooseAusfuehrungen
  static bool ChooseAusfuehrungen(const Y_PreisTabelle& tabelle, Y_LStringW& formel);
};
