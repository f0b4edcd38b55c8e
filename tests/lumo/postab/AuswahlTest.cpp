#include "lumo/postab/YPosTabArtSearchPattern.h"
#include "lumo/postab/YPosTabEntryDarstellungsManager.h"
#include "lumo/postab/YPosTabPosSearchPattern.h"
#include "lumo/postab/YPosTabSubSetAnalyzer.h"
#include "support/TestBeleg.h"

namespace {

using Art = Y_PosTabSubSetCreator;

class AuswahlTest : public TestBeleg {
 protected:
  static Y_LStringW Artikel(const Y_PosTabEntryListe& liste) {
    Y_LStringW text;
    for (const IPosTabEntry* entry : liste) text += (text.IsEmpty() ? Y_LStringW() : L" ") + entry->GetArtikelNr();
    return text;
  }
  Y_LStringW Suche(const Y_PosTabSearchPattern& pattern) {
    return Artikel(*posTab->FindPosTabEntrys(Y_MultiState(Art::Alle), pattern.CreateQueryObject().get()));
  }

  IPositionEntry& fenster = AddFenster({.farbig = true, .mitRollladen = false});
  IZubehoerEntry& schloss = AddZubehoer(fenster, Artikel::Schlossgriff);
  IPositionEntry& griff = AddArtikel(Artikel::Griff);
};

TEST_F(AuswahlTest, ListsTheKindsAskedForOnAllLevels) {
  const std::pair<std::uint32_t, Y_LStringW> faelle[] = {{Art::Alle, L"DK FARBE GRIFF-S SCHRAUBE ROSETTE GRIFF"},
                                                         {Art::StueckListen | Art::Artikel, L"SCHRAUBE ROSETTE GRIFF"},
                                                         {Art::Zubehoere, L"GRIFF-S"},
                                                         {Art::Texte, L""}};
  for (const auto& [arten, artikel] : faelle)
    EXPECT_EQ(Artikel(*posTab->FindPosTabEntrys(Y_MultiState(arten))), artikel);

  Y_PosTabSubSetCreator creator{Y_MultiState(Art::Alle)};
  EXPECT_TRUE(creator.CreateSubSet(posTab, Y_Kid_Array{griff.GetKid(), Y_ID(5), schloss.GetKid()}));
  EXPECT_EQ(Artikel(*creator.GetSubSet()), L"GRIFF-S GRIFF");
}

TEST_F(AuswahlTest, SortsASelectionByLevels) {
  Y_PosTabSubSetAnalyzer analyzer;
  EXPECT_TRUE(analyzer.AnalyzeSubSet(posTab, Y_Kid_Array{griff.GetKid(), schloss.GetKid()}));
  EXPECT_TRUE(analyzer.IsPositionLevel() && analyzer.IsZubehoerLevel());
  EXPECT_FALSE(analyzer.IsPosExtensionLevel() || analyzer.IsFolgeZubehoerLevel());

  const Y_Kid_Array teil{schloss.GetFolgeZubehoerListe()->pLast()->GetKid()};
  EXPECT_TRUE(analyzer.AnalyzeSubSet(posTab, teil));
  EXPECT_FALSE(analyzer.IsPositionLevel() || analyzer.IsZubehoerLevel());
  Y_Kid_Array gefunden;
  analyzer.GetFolgeZubehoere(gefunden);
  EXPECT_EQ(gefunden, teil);
}

TEST_F(AuswahlTest, SearchesByPatterns) {
  Y_PosTabArtSearchPattern artikel;
  EXPECT_EQ(Suche(artikel), L"DK FARBE GRIFF-S SCHRAUBE ROSETTE GRIFF");
  artikel.SetPosNbr(Y_LStringW(L"1"));
  EXPECT_EQ(Suche(artikel), L"DK FARBE GRIFF-S SCHRAUBE ROSETTE");
  schloss.SetWarenGruppe(Stammdaten::Tueren);
  artikel.SetWarenGruppe(Stammdaten::Tueren);
  EXPECT_EQ(Suche(artikel), L"GRIFF-S");
  artikel.SetWarenGruppe(Y_ID(5));
  EXPECT_EQ(artikel.CreateQueryObject(), nullptr);

  Y_PosTabPosSearchPattern position;
  position.SetArtikelNr(Y_LStringW(L"GRIFF"));
  position.SetPosNbr(Y_LStringW(L"2"));
  Y_Archive archive;
  position.StoreToArchive(archive);
  position.Reset();
  EXPECT_TRUE(position.GetPosNbr().IsNull());
  position.LoadFromArchive(archive);
  EXPECT_EQ(Suche(position), L"GRIFF");
}

TEST_F(AuswahlTest, ChangesTheDisplayLevelByLevel) {
  Y_DarstellungsParam param;
  param[0] = {.changeIntern = true, .intern = true};
  param[1] = {.changePreisDarstellung = true, .preisDarstellung = L"PREISDARST_UNTERDRUECKT"};
  Y_PosTabEntryDarstellungsManager manager(param);
  EXPECT_TRUE(fenster.Visit(manager));
  EXPECT_TRUE(schloss.IsInternesZubehoer());
  EXPECT_TRUE(fenster.GetPosExtensionListe()->pFirst()->IsUnterdrueckt());
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(300 + 37.6));
}

}  // namespace
