/*
 * Computes a width, height, depth, count, length, area or volume from the measures of a quantity
 * and puts it into the mode. FindSingle is the short way for one measure with one value, while
 * Ermittle sets up a Rechnung, lets Collect sort the measures into dimension columns and a count
 * column, and lets SumUp add the rows in base units. The mode's number decides between a single
 * dimension and an entry of s_kombinationen, which gives the number of dimensions needed and the
 * unit of the result. Collect has to run before SumUp, and both put their messages into m_error.
 */
#include "lumo/measures/YBerModusErmittler.h"

#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YPrefetch.h"
#include "platform/calc/YBerModus.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"

namespace {
// 5 and 8 are missing: the quantity itself answers them, without its measures.
enum AT_Modus { Keiner = 0, Breite = 1, Hoehe = 2, Flaeche = 3, Laenge = 4, Tiefe = 6, Volumen = 7, Anzahl = 9 };
// A number without a case, such as 5 or 8, gets neither a dimension nor a combination, so no
// measure matches and the mode is not answered here.
AT_Modus GetModus(const Y_BerModus& modus) { return AT_Modus(modus.GetANummer()); }
using Dimension = bool (IMass::*)() const;  // whether a measure is of it
Dimension GetDimension(AT_Modus modus) {    // null: the mode asks for more than one, or for none
  switch (modus) {
    case Breite: return &IMass::IsBreite;
    case Hoehe: return &IMass::IsHoehe;
    case Tiefe: return &IMass::IsTiefe;
    case Anzahl: return &IMass::IsAnzahl;
    default: return nullptr;
  }
}
bool IsDimension(const IMass& mass, AT_Modus modus) {
  const Dimension dimension = GetDimension(modus);
  return dimension && (mass.*dimension)();
}

// Modes of several dimensions: of a bar, a pane or a box, which has a surface and edges.
struct Kombination {
  AT_Modus modus;
  int wenigste;
  Y_ID einheit;
  Y_LStringW einheitKurzBez;
};
// The second value is the least number of dimensions: an area needs two and also takes three, a
// length takes one to three, and a volume needs all three that a Rechnung can hold.
const Kombination s_kombinationen[] = {{Flaeche, 2, Y_EinheitId::Quadratmeter, L"m²"},
                                       {Laenge, 1, Y_EinheitId::Meter, L"m"},
                                       {Volumen, 3, Y_EinheitId::Kubikmeter, L"m³"}};
const Kombination* FindKombination(AT_Modus modus) {
  for (const Kombination& kombination : s_kombinationen)
    if (kombination.modus == modus) return &kombination;
  return nullptr;
}
// For 2, 3 and 4 a volume is 24, an area is the surface 2 * (6 + 12 + 8) = 52 and a length is all
// twelve edges, 4 * 9 = 36. With 2 and 3 alone the area is 6 and the length is the perimeter 10.
// The minimum in s_kombinationen keeps the zeros of unused slots out of the products.
double Combine(AT_Modus modus, int dimensionen, const double (&werte)[3]) {
  const auto [a, b, c] = werte;
  if (modus == Volumen) return a * b * c;
  if (modus == Flaeche) return dimensionen == 2 ? a * b : 2 * (a * b + b * c + a * c);
  return dimensionen == 1 ? a : dimensionen == 2 ? 2 * (a + b) : 4 * (a + b + c);
}

struct Spalte {  // the values of one measure, in its base unit
  const IMass* mass = nullptr;
  const IEinheit* basis = nullptr;

  int GetZeilen() const { return mass->GetNbrOfValues(); }
  double Get(int zeile) const {
    const Y_AufmassListenMass* liste = mass->GetAufmassListenMass();
    // Without a list the measure has one value, and the row is ignored.
    return mass->GetEinheit()->ToBasis(liste ? liste->GetEintraege()[zeile].Wert : mass->GetMenge().GetValue());
  }
};
}  // namespace

struct Y_BerModusErmittler::Rechnung {
  explicit Rechnung(const Y_BerModus& ziel) : modus(GetModus(ziel)), kombination(FindKombination(modus)) {}
  bool Needs(const IMass& mass) const { return kombination ? !mass.IsAnzahl() : IsDimension(mass, modus); }
  int GetWenigste() const { return kombination ? kombination->wenigste : 1; }

  const AT_Modus modus;
  const Kombination* const kombination;  // null: a single dimension
  Spalte dimensionen[3];
  int n = 0;        // dimensions
  Spalte anzahlen;  // of measured rows; no measure: each counts once
};

// Only counts the matching measures. Ermittle can still fail over a missing unit or over lists of
// unequal length.
bool Y_BerModusErmittler::IsErmittelbar(const Y_BerModus& modus) const {
  const Rechnung rechnung(modus);
  const auto needs = [&](const IMass* mass) { return rechnung.Needs(*mass); };
  return std::ranges::count_if(m_masse, needs) >= rechnung.GetWenigste();
}

// Decides on the first measure of the dimension and looks no further. If that one is a list or has
// no base unit, the mode stays untouched and the caller can go on with Ermittle.
bool Y_BerModusErmittler::FindSingle(Y_BerModus& modus, const Y_MassListe& masse) {
  const Dimension dimension = GetDimension(GetModus(modus));
  if (!dimension) return false;
  YPrefetch(masse, 1);
  for (const IMass* mass : masse) {
    if (!(mass->*dimension)()) continue;
    const Y_Menge menge = mass->GetMenge();
    const IEinheit* const basis = menge.GetEinheit() ? menge.GetEinheit()->GetBasisEinheit() : nullptr;
    if (!basis || mass->IsAufmassListenMass()) return false;
    modus.SetMenge(Y_Menge(menge.GetEinheit()->ToBasis(menge.GetValue()), basis));
    return true;
  }
  return false;
}

bool Y_BerModusErmittler::Ermittle(Y_BerModus& modus) {
  Rechnung rechnung(modus);
  if (!Collect(rechnung)) return false;
  if (rechnung.n < rechnung.GetWenigste()) {
    if (rechnung.kombination)
      m_error.AddTailError(L"Falsche Anzahl Dimensionen um BerModus " + modus.GetName() + L" auszurechnen");
    return false;
  }
  double summe;
  if (!SumUp(summe, rechnung)) return false;
  const Kombination* kombination = rechnung.kombination;
  // Without a combination this unit is not null, since Collect stops at a measure that has no base
  // unit. The branch that reports a missing unit therefore has a combination to take the short
  // name from.
  const IEinheit* einheit =
      kombination ? YGetEinheitenServer().GetEntry(kombination->einheit) : rechnung.dimensionen[0].basis;
  if (einheit) modus.SetMenge(Y_Menge(summe, einheit));
  else m_error.AddTailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {kombination->einheitKurzBez});
  return einheit != nullptr;
}

bool Y_BerModusErmittler::Collect(Rechnung& rechnung) {
  for (const IMass* mass : m_masse) {
    const bool braucht = rechnung.Needs(*mass) && rechnung.n < 3;
    // Unless the mode asks for the count itself, a count takes part only as a measured list with
    // rows. A single count or an empty list is passed over, and each row then counts once.
    if (!braucht && !(mass->IsAnzahl() && mass->IsAufmassListenMass() && mass->GetNbrOfValues() > 0)) continue;
    Spalte& spalte = braucht ? rechnung.dimensionen[rechnung.n++] : rechnung.anzahlen;
    spalte = {mass, Y_Mass::FindeBasisEinheit(mass->GetEinheit(), m_error)};
    if (!spalte.basis) return false;
  }
  return true;
}

bool Y_BerModusErmittler::SumUp(double& summe, const Rechnung& rechnung) {
  const int zeilen = rechnung.dimensionen[0].GetZeilen();
  // All columns are read with the same row index, so their lengths must agree before the loop
  // starts.
  bool gleichLang = !rechnung.anzahlen.mass || rechnung.anzahlen.GetZeilen() == zeilen;
  for (int i = 1; i < rechnung.n; ++i) gleichLang &= rechnung.dimensionen[i].GetZeilen() == zeilen;
  if (!gleichLang) return YFail(m_error, L"ERR_WERTE_DIM");
  summe = 0.0;
  for (int zeile = 0; zeile < zeilen; ++zeile) {
    double werte[3] = {};
    for (int i = 0; i < rechnung.n; ++i) werte[i] = rechnung.dimensionen[i].Get(zeile);
    const double anzahl = rechnung.anzahlen.mass ? rechnung.anzahlen.Get(zeile) : 1.0;
    // Rows of 2 by 3 and 1 by 4 with the counts 2 and 5 give an area of 2 * 6 + 5 * 4 = 32.
    summe += anzahl * (rechnung.kombination ? Combine(rechnung.modus, rechnung.n, werte) : werte[0]);
  }
  return true;
}
