/*
 * Gives each kind of entry in a position table a number and a key, so that an entry can be told by
 * the name of its class. The kinds range from texts, subtotals and breaks over constructions,
 * articles and accessories to parts lists, surcharges and imported entries.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// The kinds of entries in a position table. A kind's key is the LowerClassName of its entries.
#define Y_AT_POSITIONSART(V) \
  V(TextEntry, IsTextEntry, L"y_textentry", 1) \
  V(ZwSumEntry, IsZwSumEntry, L"y_zwsumentry", 2) \
  V(UmbruchEntry, IsUmbruchEntry, L"y_umbruchentry", 3) \
  V(KonstruktionsEntry, IsKonstruktionsEntry, L"y_konstruktionsentry", 4) \
  V(KonstruktionsVarEntry, IsKonstruktionsVarEntry, L"y_konstruktionsvarentry", 5) \
  V(FreePositionEntry, IsFreePositionEntry, L"y_freepositionentry", 6) \
  V(ArtikelEntry, IsArtikelEntry, L"y_artikelentry", 7) \
  V(FreeArtikelEntry, IsFreeArtikelEntry, L"y_freeartikelentry", 8) \
  V(TechnikArtikelEntry, IsTechnikArtikelEntry, L"y_technikartikelentry", 9) \
  V(SumZubehoerEntry, IsSumZubehoerEntry, L"y_sumzubehoerentry", 10) \
  V(SumPosTabEntry, IsSumPosTabEntry, L"y_sumpostabentry", 11) \
  V(ImportedPositionEntry, IsImportedPositionEntry, L"y_importedpositionentry", 12) \
  V(ZubehoerEntry, IsZubehoerEntry, L"y_zubehoerentry", 13) \
  V(TechnikZubehoerEntry, IsTechnikZubehoerEntry, L"y_technikzubehoerentry", 14) \
  V(FreeZubehoerEntry, IsFreeZubehoerEntry, L"y_freezubehoerentry", 15) \
  V(SumFolgeZubehoerEntry, IsSumFolgeZubehoerEntry, L"y_sumfolgezubehoerentry", 16) \
  V(ImportedSubPositionEntry, IsImportedSubPositionEntry, L"y_importedsubpositionentry", 17) \
  V(StueckListEntry, IsStueckListEntry, L"y_stuecklistentry", 18) \
  V(TechnikStueckListEntry, IsTechnikStueckListEntry, L"y_technikstuecklistentry", 19) \
  V(ImportedFolgeZubehoerEntry, IsImportedFolgeZubehoerEntry, L"y_importedfolgezubehoerentry", 20) \
  V(AnbauEntry, IsAnbauEntry, L"y_anbauentry", 21) \
  V(ZuschlagFaktorEntry, IsZuschlagFaktorEntry, L"y_zuschlagfaktorentry", 22) \
  V(ImportedPosExtensionEntry, IsImportedPosExtensionEntry, L"y_importedposextensionentry", 23)
// Since a key repeats a class name, renaming an entry class means changing its key here too. The
// Free, Technik and Imported variants are kinds of their own: a FreeArtikelEntry is not an
// ArtikelEntry, so code that means all articles has to ask for each variant.
Y_ENUM(Y_AtPositionsArt, Y_AT_POSITIONSART)
