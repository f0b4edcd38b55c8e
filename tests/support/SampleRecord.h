/*
 * Declares records that nest, inherit and list their members in Fields, one call for each, under a
 * name. Position takes in Teil both as its base and as a member, by pointer and in an array. Fill
 * gives it values that differ from the defaults, so that a field lost on the way shows.
 */
#pragma once
#include "platform/core/YMap.h"
#include "platform/core/YPercent.h"
#include "platform/core/YRecord.h"

// Records with every kind of field, for the tests of the field walk and of damaged archives.
namespace sample {
enum class Art { Fenster = 1, Tuer = 2 };

class Farbe {  // as the enumerations of the floors above
 public:
  Y_LStringW Get() const { return m_key; }
  // An empty key is allowed and clears the colour. An unknown one such as L"GELB" returns false
  // and leaves the former key in place.
  bool Set(const Y_LStringW& key) {
    const bool known = key.IsEmpty() || key == L"ROT" || key == L"BLAU";
    if (known) m_key = key;
    return known;
  }

 private:
  Y_LStringW m_key;
};

struct Mass {  // names its fields to everybody
  double wert = 0;
  Y_ID einheit;
  void Fields(Y_Fields& f) {
    f(L"wert", wert);
    f(L"einheit", einheit);
  }
};

class Teil : public Y_Record {
  Y_RECORD(Teil)
  int nummer = 0;
  Mass mass;
};
inline void Teil::Fields(Y_Fields& f) {
  f.Version(L"Teil", 1);
  f(L"nummer", nummer);
  f(L"mass", mass);
}

class Position : public Teil {
  Y_RECORD(Position)
  bool technik = false;
  std::uint8_t stufe = 0;
  std::int64_t zaehler = 0;
  double breite = 0;
  Art art = Art::Fenster;
  Farbe farbe;
  Y_LStringW text;
  Y_Currency preis;
  Y_Percent rabatt, gewinn;
  Y_Date termin;
  X_Int32 anzahl, leer;
  Teil teil;
  std::unique_ptr<Teil> vorhanden, fehlt;
  Y_ObjArray<int> zahlen;
  Y_ObjArray<Teil> teile;
  Y_ObjArray<Mass> masse;
  Y_Kid_Set kids;
  Y_Map<Y_LStringW, Mass> texte;
  int neu = 7;
};
inline void Position::Fields(Y_Fields& f) {
  // The fields of the base come first, under their own version, before those of Position begin.
  Teil::Fields(f);
  f.Version(L"Position", 2);
  f(L"technik", technik);
  f(L"stufe", stufe);
  f(L"zaehler", zaehler);
  f(L"breite", breite);
  f(L"art", art);
  f(L"farbe", farbe);
  f(L"text", text);
  f(L"preis", preis);
  f(L"rabatt", rabatt);
  f(L"gewinn", gewinn);
  f(L"termin", termin);
  f(L"anzahl", anzahl);
  f(L"leer", leer);
  f(L"teil", teil);
  f(L"vorhanden", vorhanden);
  f(L"fehlt", fehlt);
  f(L"zahlen", zahlen);
  f(L"teile", teile);
  f(L"masse", masse);
  f(L"kids", kids);
  f(L"texte", texte);
  // The only field with a third argument, the same 2 as in the version above. Its default 7 and
  // the 8 from Fill tell an untouched field from one that was read.
  f(L"neu", neu, 2);
}

// leer and fehlt are left out on purpose of the values below, so that an empty number and a null
// pointer occur beside their filled twins anzahl and vorhanden.
inline void Fill(Position& position) {
  position.nummer = -3;
  position.mass = {1.25, Y_ID(10101)};
  position.technik = true;
  // Above 127, so it would turn negative in a signed byte; the next value needs more than 32 bits.
  position.stufe = 200;
  position.zaehler = std::int64_t(1) << 60;
  position.breite = 1230.5;
  position.art = Art::Tuer;
  position.farbe.Set(L"ROT");
  position.text = L"Haustür";
  position.preis = Y_Currency(1099, 5000);
  position.rabatt = Y_Percent(12.5);
  position.gewinn = Y_Percent(Y_Percent::Infinite);
  position.termin = Y_Date(2024, 2, 29);
  position.anzahl = 4;
  position.teil.nummer = 5;
  position.vorhanden = std::make_unique<Teil>();
  position.vorhanden->nummer = 6;
  position.zahlen = {1, -2, 3};
  position.teile.resize(2);
  // 0.1 has no exact binary form, so rounding on the way would show. teile[0] keeps its defaults.
  position.teile[1].mass.wert = 0.1;
  position.masse = {{2.5, Y_ID(10102)}};
  position.kids.Add(Y_ID(17));
  position.kids.Add(Y_ID(4));
  position.texte[L"de"] = {3.5, Y_ID(1)};
  position.neu = 8;
}
}  // namespace sample
