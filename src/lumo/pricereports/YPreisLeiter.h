#pragma once
#include "lumo/fwd.h"
#include "lumo/reports/YPreisSpalten.h"
#include "platform/core/YCurrency.h"

enum class Y_PreisBereich : std::uint8_t;

// One column of a calculation: a sum for each of its lines (Y_KalkStufe), and the sales costs between two of them.
class Y_PreisLeiter {
 public:
  // For one piece: the share of the entry's own article, and that of a scope below a position
  static Y_Currency GetAnteil(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe);
  static Y_Currency GetAnteil(const Y_PositionsPreis& preis, Y_PreisBereich bereich, Y_PreisStufe stufe);
  static Y_Currency GetEp(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe);         // with all below the entry
  static Y_Currency GetJeEinheit(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe);  // one unit, not one piece
  static Y_PreisStufe GetStufe(Y_PreisStufe stufe, Y_KostenAnteil anteil);  // itself, or its installation share

  // The same for all lines, times the pieces. The price needs MaterialLevel, and MontageAnteilLevel for that share.
  void AddArtikel(const Y_PosTabEntryPreis& preis, int stueck, Y_KostenAnteil anteil);
  void Add(const Y_PositionsPreis& preis, Y_PreisBereich bereich, int stueck, Y_KostenAnteil anteil);

  Y_Currency operator[](Y_PreisStufe stufe) const { return m_betraege[IndexOf(stufe)]; }
  Y_Currency GetSumme(std::span<const Y_KalkStufe> stufen) const;
  Y_Currency GetMaterial() const { return GetSumme(Y_KalkStufe::GetMaterialPreise()); }
  Y_Currency GetMaterialGMKosten() const { return GetSumme(Y_KalkStufe::GetMaterialGMKosten()); }
  Y_Currency GetFertigungsKosten() const { return GetSumme(Y_KalkStufe::GetFertigungsKosten()); }
  Y_Currency GetHandKorrektur() const;  // what these three leave unexplained of the manufacturing costs

 private:
  static constexpr std::size_t s_derPreis = std::size_t(Y_PreisKomponente::KundenRabattFaehig) + 1;
  static std::size_t IndexOf(Y_PreisStufe stufe) { return stufe ? std::size_t(*stufe) : s_derPreis; }
  template <class Quelle>
  void AddAlle(Quelle quelle, int stueck, Y_KostenAnteil anteil);

  std::array<Y_Currency, s_derPreis + 1> m_betraege{};
};
