#include "lumo/postab/YLumoHelper.h"

#include "Tabelle.h"
#include "support/RecordingScreenHost.h"

namespace {

using Helper = Y_LumoHelper;
using Item = Y_ExchangeItemClass;
using LumoHelperTest = Tabelle;

TEST_F(LumoHelperTest, NamesAnEntryWithItsOwners) {
  const IPosTabEntry* teil = AddZubehoer(AddArtikel(), Artikel::Schlossgriff).GetFolgeZubehoerListe()->pFirst();
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(teil),
            L"Folgezubehör SCHRAUBE zu Zubehör GRIFF-S zu Position 1 (GRIFF)");
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(teil, true), L"Folgezubehör SCHRAUBE");
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(posTab->pFirst(), true), L"Position 1");
}

TEST_F(LumoHelperTest, TranslatesIdsAndShortNames) {
  for (const Y_ID kid : {Stammdaten::Tueren, Y_KidFactory::GetKidKeinenEintrag(), Y_KidFactory::GetKidAlleEintraege()})
    EXPECT_EQ(Helper::GetWarenGruppeByKurzBez(Helper::GetWarenGruppeKurzBez(kid).GetValue()), X_Id(kid));
  EXPECT_TRUE(Helper::GetRabattGruppeKurzBez(Stammdaten::Tueren).IsNull());
  EXPECT_TRUE(Helper::GetWarenGruppeByKurzBez(L"?").IsNull());
}

TEST_F(LumoHelperTest, AsksForADirectory) {
  Y_FileName ordner(L"/alt", true);
  SetAntwort(L"casesvc", L"$get_aufmass_export_dir");
  EXPECT_FALSE(Helper::GetAufmassExportDir(workSpace.get(), ordner));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XVALUE"));
  EXPECT_EQ(ordner, Y_FileName(L"/alt", true));

  SetAntwort(L"casesvc", L"$get_aufmass_export_dir", [](const Item&, Item& a) { a.AddItem(L"aufmassdir", L"/neu"); });
  EXPECT_FALSE(Helper::GetAufmassExportDir(nullptr, ordner));
  EXPECT_TRUE(Helper::GetAufmassExportDir(workSpace.get(), ordner));
  EXPECT_EQ(ordner, Y_FileName(L"/neu", true));
}

TEST_F(LumoHelperTest, AsksForTextsOfOneOrTwoParts) {
  Y_MultiLanguageRTFText texte[2];
  Y_ArchiveRef erwartet[2], erster, zweiter;
  for (const int i : {0, 1}) {
    texte[i].SetText(L"de", Y_LStringW(i ? L"unten" : L"oben"), NoError());
    texte[i].GetText(L"de", erwartet[i], NoError());
  }
  SetAntwort(L"phrasesvc", L"BelegtextForLumo", [&](const Item&, Item& answer) {
    auto& beide = answer.AddNew<Y_ExchangeItemSequence>(L"double_multilanguage_rtf");
    for (const auto& text : texte) text.ToExchangeItem(&beide.AddNew<Y_ExchangeItemSequence>(L"multilanguage_rtf"));
  });
  ASSERT_TRUE(Helper::GetCEText(workSpace.get(), Y_ID(1), L"de", erster, zweiter));
  EXPECT_TRUE(erster->IsEqualTo(*erwartet[0]));
  EXPECT_TRUE(zweiter->IsEqualTo(*erwartet[1]));
  EXPECT_TRUE(errors.IsEmpty());
  EXPECT_FALSE(Helper::GetText(workSpace.get(), Y_ID(1), L"de", erster));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
}

TEST_F(LumoHelperTest, ShowsALogOnlyWhenItSaysSomething) {
  RecordingScreenHost user;
  Y_ErrorLog log;
  Helper::ReportPositionsErfassungsLog(log, false);
  EXPECT_TRUE(user.messages.empty());

  Y_Error error;
  error.AddTailError(L"zu breit");
  log.AddError(error);
  Helper::ReportPositionsErfassungsLog(log, false);
  Helper::ReportPositionsErfassungsLog(log, true);
  EXPECT_EQ(user.messages.at(0).GetArt(), Y_Message::ArtFehler);
  EXPECT_EQ(user.messages.at(1).GetArt(), Y_Message::ArtHinweis);
}

}  // namespace
