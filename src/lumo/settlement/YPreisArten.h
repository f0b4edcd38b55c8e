#pragma once
#include "lumo/postab/YPosTabSubSetCreator.h"

// The kinds of entries whose prices a settlement or a discount changes, for Y_PosTab::FindPosTabEntrys.
struct Y_PreisArten {
  using A = Y_PosTabSubSetCreator;
  static constexpr std::uint32_t Positionen = A::Artikel | A::TechnikArtikel | A::Konstruktionen |
                                              A::KonstruktionsVarianten | A::SumZubehoere | A::SumPositionen |
                                              A::FreiePositionen;
  static constexpr std::uint32_t Alle = Positionen | A::ZuschlagFaktoren | A::Anbauten | A::Zubehoere |
                                        A::TechnikZubehoere | A::SumFolgeZubehoere | A::StueckListen |
                                        A::TechnikStueckListen;
};
