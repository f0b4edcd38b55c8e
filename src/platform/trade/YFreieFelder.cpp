/*
 * Keeps the values of the free fields in one array per type and carries them to and from exchange
 * items. A field is addressed by its type and its index within that type, and the setters all go
 * through Put, which checks the index and grows the array. Both ways of writing run over ForEach
 * and AddFeld; the one with definitions leaves out undefined fields and adds the designation.
 * Reading uses the same setters, so an imported index obeys the same limits.
 */
#include "platform/trade/YFreieFelder.h"

#include "platform/core/YItemParts.h"

void Y_FreieFeldDefinition::Fields(Y_Fields& f) {
  f.Version(L"Y_FreieFeldDefinition", 1);
  f(L"id", m_Kid);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"typ", m_Typ);
  f(L"auswahl", m_Auswahl);
}
// The index is counted down only at definitions of the wanted type, because the && skips the
// decrement for the others. For the types text, number, text and a search for text 1, the first
// text lowers the index to 0, the number leaves it alone and the third entry matches. The order of
// the definitions therefore decides which value belongs to which field. The pointer leads into def
// and lives no longer than it.
const Y_FreieFeldDefinition* YFindeFreiesFeld(const Y_FreieBoFeldDef& def, const Y_AtFreiesFeldTyp& typ, int index) {
  for (const Y_FreieFeldDefinition& feld : def)
    if (feld.GetTyp() == typ && index-- == 0) return &feld;
  return nullptr;
}

namespace {
template <class X>
bool Put(Y_ObjArray<X>& werte, int index, const X& wert) {
  if (index < 0 || index >= Y_FreieBoFelder::s_hoechsteAnzahl) return false;
  // Growing fills the gap with null values: index 3 in an empty array makes four entries, of which
  // 0 to 2 are null. The array never shrinks here, even when a null is set at its end.
  if (index >= werte.Anzahl()) werte.resize(std::size_t(index) + 1);
  werte[std::size_t(index)] = wert;
  return true;
}
template <class X>
void VisitAll(const Y_ObjArray<X>& werte, const Y_AtFreiesFeldTyp& typ, const Y_FreieBoFelder::Besuch& besuch) {
  // Texts and choices are both X_String, so the visitor can tell them apart only by the type
  // passed along.
  for (int index = 0; index < werte.Anzahl(); ++index) besuch(typ, index, Y_DataValue(werte[std::size_t(index)]));
}

// A "freiesfeld"; null: the target is no node.
Y_ExchangeItemClass* AddFeld(Y_ExchangeItem* item, const Y_AtFreiesFeldTyp& typ, int index, const Y_DataValue& wert) {
  Y_ExchangeNode* const ziel = YItemNode(item);
  if (!ziel) return nullptr;
  auto& feld = ziel->AddNew<Y_ExchangeItemClass>(L"freiesfeld");
  feld.AddItem(L"feld_datentyp", typ.Get());
  feld.AddItem(L"feld_typidx", std::int32_t(index));
  // The visit hands AddItem the concrete type inside the variant, which is the one that reading
  // asks for again with Get.
  std::visit([&](const auto& einer) { feld.AddItem(L"feld_wert", einer); }, wert);
  return &feld;
}
}  // namespace

bool Y_FreieBoFelder::SetFreiesTextFeld(int index, const X_String& wert) { return Put(m_texte, index, wert); }
bool Y_FreieBoFelder::SetFreiesZahlFeld(int index, const X_Double& wert) { return Put(m_zahlen, index, wert); }
bool Y_FreieBoFelder::SetFreiesBoolFeld(int index, const X_Bool& wert) { return Put(m_schalter, index, wert); }
bool Y_FreieBoFelder::SetFreiesDatumFeld(int index, const X_Date& wert) { return Put(m_daten, index, wert); }
bool Y_FreieBoFelder::SetFreiesAuswahlFeld(int index, const X_String& wert) { return Put(m_auswahlen, index, wert); }
bool Y_FreieBoFelder::SetFreiesWaehrungFeld(int index, const X_Currency& wert) { return Put(m_betraege, index, wert); }
void Y_FreieBoFelder::ForEach(const Besuch& besuch) const {
  VisitAll(m_texte, Y_AtFreiesFeldTyp::Text(), besuch);
  VisitAll(m_zahlen, Y_AtFreiesFeldTyp::Zahl(), besuch);
  VisitAll(m_schalter, Y_AtFreiesFeldTyp::Bool(), besuch);
  VisitAll(m_daten, Y_AtFreiesFeldTyp::Datum(), besuch);
  VisitAll(m_auswahlen, Y_AtFreiesFeldTyp::Auswahl(), besuch);
  VisitAll(m_betraege, Y_AtFreiesFeldTyp::Waehrung(), besuch);
}
void Y_FreieBoFelder::Fields(Y_Fields& f) {  // for archives
  f.Version(L"Y_FreieBoFelder", 1);
  f({}, m_texte);
  f({}, m_zahlen);
  f({}, m_schalter);
  f({}, m_daten);
  f({}, m_auswahlen);
  f({}, m_betraege);
}

bool Y_FreieBoFelder::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  // Null values in front of the last one set are written too, so a reader gets back arrays of the
  // same length.
  ForEach([&](const auto& typ, int index, const auto& wert) { AddFeld(item, typ, index, wert); });
  return item && item->GetExchangeNode();
}
bool Y_FreieBoFelder::ToExchangeItem(Y_ExchangeItem* item, const Y_FreieBoFeldDef& def) const {
  ForEach([&](const auto& typ, int index, const auto& wert) {
    // A value without a definition is dropped. A defined field behind the last value set of its
    // type is not visited and so does not appear either.
    const Y_FreieFeldDefinition* const definition = YFindeFreiesFeld(def, typ, index);
    Y_ExchangeItemClass* const feld = definition ? AddFeld(item, typ, index, wert) : nullptr;
    if (feld) feld->AddItem(L"feld_bezeichnung", definition->GetBezeichnung());
  });
  return item && item->GetExchangeNode();
}

bool Y_FreieBoFelder::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeNode* const quelle = YItemNode(item);
    if (!quelle) return false;
    // Everything is collected in a local object first, so a bad field leaves the present values
    // untouched. An item without any fields succeeds and empties them.
    Y_FreieBoFelder felder;
    for (const auto& feld : *quelle) {
      const Y_ExchangeValue* const typText = YItemValue(feld, L"feld_datentyp");
      const Y_ExchangeValue* const typIndex = YItemValue(feld, L"feld_typidx");
      const Y_ExchangeValue* const wert = YItemValue(feld, L"feld_wert");
      if (!typText || !typIndex || !wert) continue;  // something else of the object that the fields belong to
      const Y_AtFreiesFeldTyp typ(typText->GetStringValue());
      const int index = typIndex->GetInt32Value();
      // If type and index occur twice, the later value wins, since the setter overwrites.
      const bool gesetzt = typ.IsText()       ? felder.SetFreiesTextFeld(index, wert->Get<X_String>())
                           : typ.IsZahl()     ? felder.SetFreiesZahlFeld(index, wert->Get<X_Double>())
                           : typ.IsBool()     ? felder.SetFreiesBoolFeld(index, wert->Get<X_Bool>())
                           : typ.IsDatum()    ? felder.SetFreiesDatumFeld(index, wert->Get<X_Date>())
                           : typ.IsAuswahl()  ? felder.SetFreiesAuswahlFeld(index, wert->Get<X_String>())
                           : typ.IsWaehrung() ? felder.SetFreiesWaehrungFeld(index, wert->Get<X_Currency>())
                                              : false;
      // A type that none of the checks accepts, or an index outside 0 to 99, rejects the whole
      // item and not just this field.
      if (!gesetzt) return false;
    }
    *this = std::move(felder);
    return true;
  });
}
