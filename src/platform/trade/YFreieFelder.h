#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtFreiesFeldTyp.h"

// A field that the company has added to its partners, articles or documents.
class Y_FreieFeldDefinition : public Y_Record {
  Y_RECORD(Y_FreieFeldDefinition)
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, Bezeichnung)
  Y_FIELD(Y_AtFreiesFeldTyp, Typ)
  Y_FIELD(Y_String_Array, Auswahl)
};
using Y_FreieBoFeldDef = Y_ObjArray<Y_FreieFeldDefinition>;  // the whole service answer
// The values. The index counts per type, from 0 to 99; outside a field cannot be set. In an item each value is a class
// "freiesfeld" with "feld_datentyp", "feld_typidx" and "feld_wert"; reading accepts any names for these classes.
class Y_FreieBoFelder : public Y_Record {
  Y_RECORD(Y_FreieBoFelder)
  static constexpr int s_hoechsteAnzahl = 100;  // of each type
  void SetEmpty() { *this = Y_FreieBoFelder(); }
  bool SetFreiesTextFeld(int index, const X_String& wert);
  bool SetFreiesZahlFeld(int index, const X_Double& wert);
  bool SetFreiesBoolFeld(int index, const X_Bool& wert);
  bool SetFreiesDatumFeld(int index, const X_Date& wert);
  bool SetFreiesAuswahlFeld(int index, const X_String& wert);
  bool SetFreiesWaehrungFeld(int index, const X_Currency& wert);
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool ToExchangeItem(Y_ExchangeItem* item, const Y_FreieBoFeldDef& def) const;  // defined fields, with designations
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  // Visits the values of all fields up to the last one set of each type; what was not set is null.
  using Besuch = std::function<void(const Y_AtFreiesFeldTyp& typ, int index, const Y_DataValue& wert)>;
  void ForEach(const Besuch& besuch) const;

 private:
  Y_ObjArray<X_String> m_texte, m_auswahlen;
  Y_ObjArray<X_Double> m_zahlen;
  Y_ObjArray<X_Bool> m_schalter;
  Y_ObjArray<X_Date> m_daten;
  Y_ObjArray<X_Currency> m_betraege;
};
// The definition of the field that has this index among those of its type; null: none.
const Y_FreieFeldDefinition* YFindeFreiesFeld(const Y_FreieBoFeldDef& def, const Y_AtFreiesFeldTyp& typ, int index);
class Y_FreieFelderManager : public IObject {
  Y_CLASS(Y_FreieFelderManager)
};  // base of the library's manager
