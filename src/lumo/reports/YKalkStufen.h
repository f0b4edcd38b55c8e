#pragma once
#include <optional>
#include <span>

#include "lumo/pricebases/YKosten.h"
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

// A line of a calculation that is written downwards, from the material to the price of the article.
struct Y_KalkStufe {
  enum AT_Zeichen { Ohne, Plus, Minus, Summe, Gleich };  // stands before the label
  enum AT_Merkmal {
    MitNull = 1,  // shown also where amounts of zero are left blank
    Ergebnis = 2  // stands out
  };
  using Betrag = std::optional<Y_PreisKomponente>;  // none: the price itself

  Y_LStringW Key;  // of its label
  Betrag Komponente;
  AT_Zeichen Zeichen = Ohne;
  int Merkmale = 0;
  double (*GetSatz)(const Y_KalkSchema&) = nullptr;  // the rate that its label names, if any

  bool Is(AT_Merkmal merkmal) const { return Merkmale & merkmal; }
  Y_LStringW GetZeichenText() const;

  // A purchase price, or what it can be worked out from: list prices, costs with material in them, the surcharges on
  // these, and margins. What remains is wages, and the way from the sales price on.
  static bool RevealsEinkauf(Betrag betrag);

  // Material prices by group, their overheads, wages and their overhead; the three subtotals; all that follows.
  static std::span<const Y_KalkStufe> GetAlle();
  static std::span<const Y_KalkStufe> GetMaterialPreise() { return GetAlle().subspan(0, s_gruppen); }
  static std::span<const Y_KalkStufe> GetMaterialGMKosten() { return GetAlle().subspan(s_gruppen, s_gruppen); }
  static std::span<const Y_KalkStufe> GetFertigungsKosten() { return GetAlle().subspan(2 * s_gruppen, 2); }
  static std::span<const Y_KalkStufe> GetAb(Betrag komponente);  // from that line to the end
  static const Y_KalkStufe& Get(Betrag komponente) { return GetAb(komponente).front(); }

 private:
  static constexpr int s_gruppen = 9;
};
