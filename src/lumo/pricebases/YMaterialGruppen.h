#pragma once
#include "lumo/pricebases/YKosten.h"
#include "platform/calc/YMaterialPreis.h"

// Which materials count for each group of Y_MATERIALGRUPPEN, in its order.
struct Y_MaterialGruppe {
  using Art = Y_MaterialPreis::Art;
  constexpr Y_MaterialGruppe(std::initializer_list<Art> gewaehlte, bool summe = false) : summe(summe) {
    for (const Art art : gewaehlte) arten |= 1u << int(art);
  }
  constexpr bool Holds(Art art) const { return arten >> int(art) & 1; }

  std::uint32_t arten = 0;
  bool summe;  // of all of them, else only the first one counts
};
inline constexpr Y_MaterialGruppe y_materialGruppen[] = {
    {{Y_MaterialGruppe::Art::Konstruktion, Y_MaterialGruppe::Art::Zubehoer, Y_MaterialGruppe::Art::Artikel}},
    {{Y_MaterialGruppe::Art::Holz, Y_MaterialGruppe::Art::Kantel}, true},
    {{Y_MaterialGruppe::Art::Profil, Y_MaterialGruppe::Art::AluProfil}, true},
    {Y_MaterialGruppe::Art::Anstrich},
    {Y_MaterialGruppe::Art::Glas},
    {Y_MaterialGruppe::Art::Fuellung},
    {Y_MaterialGruppe::Art::Beschlag},
    {Y_MaterialGruppe::Art::Beschichtung},
    {Y_MaterialGruppe::Art::Sonstiges}};

// An amount of a material group: its number in Y_MATERIALGRUPPEN, and which of the two amounts.
struct Y_GruppenKosten {
  static constexpr int s_erste = int(Y_Kosten::ArtikelMaterialGMKosten);
  static constexpr bool Holds(Y_Kosten kosten) { return int(kosten) >= s_erste; }
  explicit constexpr Y_GruppenKosten(Y_Kosten kosten)
      : gruppe((int(kosten) - s_erste) / 2), gemeinKosten((int(kosten) - s_erste) % 2 == 0) {}
  int gruppe;
  bool gemeinKosten;
};

// Shows take the index of each price of the group until it took one, or all of them where they are summed up.
template <class Take>
void YBesucheGruppe(const Y_MaterialPreise& preise, int gruppe, Take take) {
  const Y_MaterialGruppe& gesucht = y_materialGruppen[gruppe];
  for (int i = 0; i < preise.Anzahl(); ++i)
    if (gesucht.Holds(preise[std::size_t(i)].GetArt()) && take(i) && !gesucht.summe) return;
}
