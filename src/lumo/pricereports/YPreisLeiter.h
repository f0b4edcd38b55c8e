#pragma once
#include "lumo/fwd.h"
#include "lumo/reports/YPreisSpalten.h"
#include "platform/core/YCurrency.h"

enum class Y_PreisBereich : std::uint8_t;

// The rungs of the way from the material to the article price, as all price reports and comparisons name them.
enum class Y_Sprosse : std::uint8_t {
  // clang-format off
  Holz, Profil, Anstrich, Glas, Fuellung, Beschlag, Beschichtung, Zubehoer, ZusatzTeile,
  GmkHolz, GmkProfil, GmkAnstrich, GmkGlas, GmkFuellung, GmkBeschlag, GmkBeschichtung, GmkZubehoer, GmkZusatzTeile,
  Lohn, FertigungsGmk,
  Material, MaterialGmk, FertigungsKosten, HandKorrektur,  // these four follow from the others
  HerstellKosten, HerstellZuschlag, SelbstKosten, SelbstKostenZuschlag, VerkaufsKosten, VerkaufsZuschlag,
  VerkaufsPreis, FormelKorrektur, BasisPreis, Korrektur, GrundPreis, Rabatt, ArtikelPreis
  // clang-format on
};

// One column of amounts, one for each rung. A report keeps as many as it shows, and adds to each what belongs there.
class Y_PreisLeiter {
 public:
  enum AT_Zeichen { Ohne, Plus, Minus, Summe, IstGleich };
  static Y_LStringW GetZeichenText(AT_Zeichen zeichen);  // stands before a label

  static std::vector<Y_Sprosse> GetSprossen(Y_Sprosse von, Y_Sprosse bis);  // with both
  static Y_LStringW GetKey(Y_Sprosse sprosse);                              // of its label
  static AT_Zeichen GetZeichen(Y_Sprosse sprosse);                          // on the way down
  static bool IsEinkauf(Y_Sprosse sprosse);                                 // it tells what material costs
  static std::optional<double> GetGmkSatz(Y_Sprosse sprosse, const Y_KalkSchema& schema);  // a group's; for its label

  // For one piece: the share of the entry's own article, and that of a scope below a position
  static Y_Currency GetAnteil(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe);
  static Y_Currency GetAnteil(const Y_PositionsPreis& preis, Y_PreisBereich bereich, Y_PreisStufe stufe);

  // The same for all rungs, times the pieces. The price needs MaterialLevel, and MontageAnteilLevel for that share.
  void AddArtikel(const Y_PosTabEntryPreis& preis, int stueck, Y_KostenAnteil anteil = Y_KostenAnteil::Artikel);
  void Add(const Y_PositionsPreis& preis, Y_PreisBereich bereich, int stueck,
           Y_KostenAnteil anteil = Y_KostenAnteil::Artikel);
  Y_PreisLeiter& operator+=(const Y_PreisLeiter& other);

  Y_Currency operator[](Y_Sprosse sprosse) const;

 private:
  template <class Quelle>
  void AddAlle(Quelle quelle, int stueck, Y_KostenAnteil anteil);
  Y_Currency GetSumme(Y_Sprosse von, Y_Sprosse bis) const;

  std::array<Y_Currency, std::size_t(Y_Sprosse::ArtikelPreis) + 1> m_betraege{};
};
