#pragma once
#include "../../examples/host/Artikel.h"
#include "../../examples/host/Technik.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "support/TestVorgang.h"

// A test on real entries: an empty quote that numbers its lines, and the example host's articles and windows to fill
// it.
class TestBeleg : public testing::Test, public TestVorgang {
 protected:
  explicit TestBeleg(const Y_ID& regionalschemaDesKunden = Stammdaten::Inland);

  // Lines at the end of the table, filled from master data as the entry screens do
  Y_ArtikelEntry& AddArtikel(const Y_ID& artikel = Artikel::Griff, int stueck = 1);
  Y_KonstruktionsEntry& AddFenster(const Technik::Entwurf& entwurf = {}, int stueck = 1);
  IPositionEntry& AddZeile(const Y_LStringW& className);  // unfilled: L"Y_TextEntry"
  Y_ZubehoerEntry& AddZubehoer(IPositionEntry& position, const Y_ID& artikel = Artikel::Griff);
  void Fill(IPosTabEntry& entry, std::unique_ptr<Y_ExchangeItemClass> daten);
  void Update(IPositionEntry& position);  // after a change

  IBeleg* beleg;
  Y_PosTab* posTab;  // the helpers fill this one: that of the quote, until a test sets another
};
