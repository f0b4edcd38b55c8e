/*
 * Checks how entries of a position table are selected, by kind, by ID and by search pattern, and
 * what can be done with a selection. The fixture builds a window with an extension, an accessory
 * and that accessory's follow-up parts, then a handle as second position. Results come in table
 * order, so the tests join the article numbers and compare text: DK FARBE GRIFF-S SCHRAUBE ROSETTE
 * GRIFF is position, extension, accessory, its two parts, next position.
 */
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "lumo/postab/YPosTabArtSearchPattern.h"
#include "lumo/postab/YPosTabEntryDarstellungsManager.h"
#include "lumo/postab/YPosTabPosSearchPattern.h"
#include "lumo/postab/YPosTabSubSetAnalyzer.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YSubPositionsListe.h"
#include "support/TestBeleg.h"

namespace {

using Art = Y_PosTabSubSetCreator;

class AuswahlTest : public TestBeleg {
 protected:
  static Y_LStringW Artikel(const Y_PosTabEntryListe& liste) {
    Y_LStringW text;
    // The blank depends on the text so far being non-empty, so the first number has none before it
    // and an empty list gives an empty text.
    for (const IPosTabEntry* entry : liste) text += (text.IsEmpty() ? Y_LStringW() : L" ") + entry->GetArtikelNr();
    return text;
  }
  Y_LStringW Suche(const Y_PosTabSearchPattern& pattern) {
    // The query object is a temporary that lives until the end of the full expression, so the raw
    // pointer stays valid during the search.
    return Artikel(*posTab->FindPosTabEntrys(Y_MultiState(Art::Alle), pattern.CreateQueryObject().get()));
  }

  // These members are built after TestBeleg and in this order: the accessory needs its window, and
  // the window must come before the handle to be position 1.
  IPositionEntry& fenster = AddFenster({.farbig = true, .mitRollladen = false});
  IZubehoerEntry& schloss = AddZubehoer(fenster, Artikel::Schlossgriff);
  IPositionEntry& griff = AddArtikel(Artikel::Griff);
};

TEST_F(AuswahlTest, ListsTheKindsAskedForOnAllLevels) {
  // Kinds are bits that can be combined: StueckListen with Artikel yields the two follow-up parts
  // and the handle, but not the accessory.
  const std::pair<std::uint32_t, Y_LStringW> faelle[] = {{Art::Alle, L"DK FARBE GRIFF-S SCHRAUBE ROSETTE GRIFF"},
                                                         {Art::StueckListen | Art::Artikel, L"SCHRAUBE ROSETTE GRIFF"},
                                                         {Art::Zubehoere, L"GRIFF-S"},
                                                         {Art::Texte, L""}};
  for (const auto& [arten, artikel] : faelle)
    EXPECT_EQ(Artikel(*posTab->FindPosTabEntrys(Y_MultiState(arten))), artikel);

  Y_PosTabSubSetCreator creator{Y_MultiState(Art::Alle)};
  // The IDs come in reverse table order with an unknown 5 between them; the subset is still in
  // table order, holds nothing for the 5, and the call returns true.
  EXPECT_TRUE(creator.CreateSubSet(posTab, Y_Kid_Array{griff.GetKid(), Y_ID(5), schloss.GetKid()}));
  EXPECT_EQ(Artikel(*creator.GetSubSet()), L"GRIFF-S GRIFF");
}

TEST_F(AuswahlTest, SortsASelectionByLevels) {
  Y_PosTabSubSetAnalyzer analyzer;
  EXPECT_TRUE(analyzer.AnalyzeSubSet(posTab, Y_Kid_Array{griff.GetKid(), schloss.GetKid()}));
  EXPECT_TRUE(analyzer.IsPositionLevel() && analyzer.IsZubehoerLevel());
  EXPECT_FALSE(analyzer.IsPosExtensionLevel() || analyzer.IsFolgeZubehoerLevel());

  const Y_Kid_Array teil{schloss.GetFolgeZubehoerListe()->pLast()->GetKid()};
  // The analyzer is used again, so this call has to replace the levels found by the first one.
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
  // No query object comes out for this ID, so the result is checked directly and not through
  // Suche.
  artikel.SetWarenGruppe(Y_ID(5));
  EXPECT_EQ(artikel.CreateQueryObject(), nullptr);

  Y_PosTabPosSearchPattern position;
  position.SetArtikelNr(Y_LStringW(L"GRIFF"));
  position.SetPosNbr(Y_LStringW(L"2"));
  Y_Archive archive;
  position.StoreToArchive(archive);
  // Without the reset, the search below would succeed even if loading did nothing.
  position.Reset();
  EXPECT_TRUE(position.GetPosNbr().IsNull());
  position.LoadFromArchive(archive);
  EXPECT_EQ(Suche(position), L"GRIFF");
}

TEST_F(AuswahlTest, EachCriterionFindsItsEntries) {
  using Pattern = Y_PosTabArtSearchPattern;
  using Typ = Y_AtPosTabEntryArt;
  const Y_LStringW vk = Y_AtArtikelPreisBasis::VKPreis().Get();
  // Each of the next statements makes one property differ, and the cases below ask for it: with
  // this price basis, CompareNotEqual against vk leaves only GRIFF-S. The cost centre removed from
  // the window is gone for its extension too, hence DK FARBE, while the accessory and its parts
  // keep theirs.
  ASSERT_TRUE(schloss.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get()));
  schloss.SetErloeskonto(Y_KidFactory::GetKidKeinenEintrag());
  schloss.SetSkontoFaehig(false);
  fenster.SetFibuKostenStelle(Y_KidFactory::GetKidKeinenEintrag());
  griff.SetKundenRabattFaehig(false);
  griff.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  griff.GetDaten().m_datengeber = Stammdaten::Datengeber;
  const std::pair<std::function<void(Pattern&)>, Y_LStringW> faelle[] = {
      {[](Pattern& p) { p.SetPosTyp(Typ::Artikel().Get()); }, L"GRIFF"},
      {[](Pattern& p) { p.SetPosTyp(Typ::Zubehoer().Get()); }, L"GRIFF-S SCHRAUBE ROSETTE"},
      {[](Pattern& p) { p.SetPosTyp(Typ::ZuschlagFaktor().Get()); }, L"FARBE"},
      {[](Pattern& p) { p.SetPosArt(Y_LStringW(L"STANDARDPOSITION")); }, L"DK FARBE GRIFF-S SCHRAUBE ROSETTE"},
      {[&](Pattern& p) { p.SetPreisBasis(vk, Y_Query::CompareNotEqual); }, L"GRIFF-S"},
      {[](Pattern& p) { p.SetErloeskonto(Stammdaten::ErloesInland); }, L"DK FARBE SCHRAUBE ROSETTE GRIFF"},
      {[](Pattern& p) { p.SetKostenstelle(Stammdaten::Verwaltung); }, L"GRIFF-S SCHRAUBE ROSETTE GRIFF"},
      {[](Pattern& p) { p.SetKostenstelle(Y_KidFactory::GetKidKeinenEintrag()); }, L"DK FARBE"},
      {[](Pattern& p) { p.SetRabattGruppe(Stammdaten::RabattGruppe); }, L"GRIFF"},
      {[](Pattern& p) { p.SetRabattGruppe(Y_KidFactory::GetKidKeinenEintrag()); },
       L"DK FARBE GRIFF-S SCHRAUBE ROSETTE"},
      {[](Pattern& p) { p.SetDatengeber(Stammdaten::Datengeber); }, L"GRIFF"},
      {[](Pattern& p) { p.SetDatengeber(Y_KidFactory::GetKidKeinenEintrag()); }, L"DK FARBE GRIFF-S SCHRAUBE ROSETTE"},
      {[](Pattern& p) { p.SetRabattFaehig(false); }, L"GRIFF"},
      {[](Pattern& p) { p.SetSkontoFaehig(false); }, L"GRIFF-S"}};
  for (const auto& fall : faelle) {
    // A fresh pattern per case keeps criteria from adding up; the pointer difference below prints
    // the index of a failing case.
    Pattern pattern;
    fall.first(pattern);
    EXPECT_EQ(Suche(pattern), fall.second) << &fall - faelle;
  }
}

TEST_F(AuswahlTest, AUserKeepsHisPatternsByName) {
  Y_PosTabArtSearchPatternListe liste, geladen;
  auto& pattern = static_cast<Y_PosTabArtSearchPattern&>(*liste.AddTail(liste.CreatePattern()));
  pattern.SetName(L"Schrauben");
  pattern.SetArtikelNr(Y_LStringW(L"SCHRAUBE"));
  Y_Archive archive;
  liste.StoreToArchive(archive);
  geladen.LoadFromArchive(archive);
  ASSERT_TRUE(geladen.GetAt(L"Schrauben"));
  pattern.Reset();
  pattern.CopyFrom(*geladen.GetAt(L"Schrauben"));
  // Copying from another kind of pattern must leave this one as it is, so the article number
  // survives.
  pattern.CopyFrom(Y_PosTabPosSearchPattern());
  EXPECT_EQ(Suche(pattern), L"SCHRAUBE");
}

TEST_F(AuswahlTest, ASelectionIsHandedToOtherModulesAndCopiedOnEveryLevel) {
  Y_PositionsListe positionen;
  Y_SubPositionsListe zubehoere;
  positionen.AddTail(&griff);
  zubehoere.AddTail(&schloss);
  Y_ExchangeItemClass item(L"auswahl");
  ASSERT_TRUE(positionen.ToExchangeItem(&item) && zubehoere.ToExchangeItem(&item));
  EXPECT_TRUE(item.GetItemSequence(L"positionsliste")->GetItemByIdx(0)->Equals(L"y_artikelentry"));
  EXPECT_TRUE(item.GetItemSequence(L"subpositionsliste")->GetItemByIdx(0)->Equals(L"y_zubehoerentry"));

  const auto alle = posTab->FindPosTabEntrys(Y_MultiState(Art::Alle));
  for (const IPosTabEntry* entry : *alle) {
    const std::unique_ptr<IPosTabEntry> kopie = pCreateElementCopy(*entry);
    EXPECT_TRUE(kopie->ClassName() == entry->ClassName() && kopie->GetKid() == entry->GetKid());
  }
}

TEST_F(AuswahlTest, ChangesTheDisplayLevelByLevel) {
  Y_DarstellungsParam param;
  // Both elements set one value and its change flag; the first takes effect on the accessory, the
  // second on the extension, in a single visit that starts at the window.
  param[0] = {.changeIntern = true, .intern = true};
  param[1] = {.changePreisDarstellung = true, .preisDarstellung = L"PREISDARST_UNTERDRUECKT"};
  Y_PosTabEntryDarstellungsManager manager(param);
  EXPECT_TRUE(fenster.Visit(manager));
  EXPECT_TRUE(schloss.IsInternesZubehoer());
  EXPECT_TRUE(fenster.GetPosExtensionListe()->pFirst()->IsUnterdrueckt());
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(300 + 37.6));
}

}  // namespace
