#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_AnschriftBase : public Y_Record {
  Y_RECORD(Y_AnschriftBase)
  Y_FIELD(Y_LStringW, Anrede)
  Y_FIELD(Y_LStringW, Vorname)
  Y_FIELD(Y_LStringW, Name)
  Y_FIELD(Y_LStringW, Zusatz)
  Y_FIELD(Y_LStringW, Zusatz2)
  Y_FIELD(Y_LStringW, Strasse)
  Y_FIELD(Y_LStringW, Postfach)
  Y_FIELD(Y_LStringW, PlzStrasse)
  Y_FIELD(Y_LStringW, PlzPostfach)
  Y_FIELD(Y_LStringW, Ort)
  Y_FIELD(Y_LStringW, Briefanrede)

 protected:
  struct Feld {
    Y_LStringW key;  // in exchange items; in capitals the print field
    Y_LStringW Y_AnschriftBase::* wert;
  };
  static std::span<const Feld> GetFelder();
};
// A postal address. A copy stands in every document, so that it stays as it was printed.
class Y_Anschrift : public Y_AnschriftBase {
  Y_RECORD(Y_Anschrift)
  const ILand* GetLand() const;       // from the server; may be null
  Y_LStringW GetLandIso2Key() const;  // empty without a country
  const Y_ID& GetLandId() const { return m_land; }
  void SetLand(const Y_ID& land) { m_land = land; }
  void SetLand(const IRegionalschema* region);                    // the region's country; null: none
  Y_LStringW GetPostText(const IRegionalschema& absender) const;  // its lines as on an envelope; the country if abroad
  Y_LStringW GetPostStrasse() const;                              // the street and postcode on it: where there is no
  Y_LStringW GetPostPlz() const;                                  // street, those of the post-office box
  void SetEmpty() { *this = Y_Anschrift(); }
  bool IsEmpty() const;  // the country does not count
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  // The country travels as "land", its short name, and "land_iso".
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  Y_LStringW GetLandKurzBez() const;
  bool HasOnlyPostfach() const;

  Y_ID m_land;
};
