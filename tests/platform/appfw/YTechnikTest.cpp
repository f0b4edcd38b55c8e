/*
 * Tests the small data classes around technique modules: keys and their translation, kinds of
 * evaluation, position status, basic data and the list of infos. Most of them are filled, sent
 * through an archive or exchange item, and compared with what comes back. Particular weight lies
 * on content the classes do not know themselves, which is kept in the position status but skipped
 * in the list of infos.
 */
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"

namespace {
TEST(YTechnikKey, ReadsItsText) {
  Y_TechnikModulKey key(L"fenster", L"holz", L"alt");
  // One part or four parts are refused, and the key keeps its old value. Two parts are accepted
  // and empty the third, so alt does not linger and the text ends in a separator.
  EXPECT_FALSE(key.FromString(L"nur"));
  EXPECT_FALSE(key.FromString(L"a|b|c|d"));
  EXPECT_EQ(key.ToString(), L"fenster|holz|alt");
  EXPECT_TRUE(key.FromString(L"tuer|alu"));
  EXPECT_EQ(key.ToString(), L"tuer|alu|");
}

TEST(YTechnikKeyTranslator, FailsOnlyForAnEmptyKey) {
  Y_TechnikKeyTranslator translator;
  translator.Add(Y_TechnikModulKey(L"neu"), Y_TechnikModulKey(L"alt"));
  Y_TechnikModulKey previous;
  EXPECT_TRUE(translator.ToPrevious(Y_TechnikModulKey(L"neu"), previous));
  EXPECT_EQ(previous.GetModulName(), L"alt");
  // A key without an entry is its own predecessor; success therefore does not mean that a
  // translation was found.
  EXPECT_TRUE(translator.ToPrevious(Y_TechnikModulKey(L"anders"), previous));
  EXPECT_EQ(previous.GetModulName(), L"anders");
  EXPECT_FALSE(translator.ToPrevious({}, previous));
}

TEST(YTechnikAuswertArt, UnderstandsOldKeys) {
  Y_TechnikAuswertArt art;
  // Old keys are matched without regard to case, as the mixed and the lower case spellings here
  // show.
  art.FromOldStringKey(L"PREIS_aus_PreisTabelle");
  EXPECT_TRUE(art.IsPreisAusPreistabellenAuswertung());
  art.FromOldStringKey(L"handelskalkulation");
  EXPECT_TRUE(art.IsPreisAusEinzelPreisAuswertung());
  art.FromOldStringKey(L"y_materialundzeitenauswertung");
  EXPECT_TRUE(art.IsMatUndZeitenAuswertung());
  // A text that matches no old key becomes a Preisfindung and is kept as its text.
  art.FromOldStringKey(L"Sonderpreis");
  EXPECT_TRUE(art.IsPreisfindung());
  EXPECT_EQ(art.GetText(), L"Sonderpreis");
  // The object is reused on purpose: an empty key must also clear the text left by the call
  // before.
  art.FromOldStringKey({});
  EXPECT_TRUE(art.IsEmpty());
  EXPECT_EQ(art.GetText(), L"");
}

TEST(YTechnikPosStatus, LosesNothingOfTheModulesData) {
  Y_ExchangeItemClass data(L"technikposstatus");
  data.AddItem(L"posid", Y_ID(4711));
  // A nested item stands for data of the module; it has to come through the archive and out again
  // unchanged.
  data.AddNew<Y_ExchangeItemClass>(L"modell").AddItem(L"typ", Y_LStringW(L"F2"));
  Y_TechnikPosStatus status;
  EXPECT_TRUE(status.IsEmptyIdentity());
  EXPECT_TRUE(status.FromExchangeItem(&data));
  status.SetServiceBased(true);
  // Of the two flags, the service flag is stored and the dirty flag is not, so a loaded status
  // starts unchanged.
  status.SetDirty(true);

  Y_Archive archive;
  status.StoreToArchive(archive);
  archive.Reset();
  Y_TechnikPosStatus loaded;
  loaded.LoadFromArchive(archive);
  EXPECT_FALSE(loaded.IsEmptyIdentity());
  EXPECT_TRUE(loaded.IsServiceBased());
  EXPECT_FALSE(loaded.IsDirty());
  Y_ExchangeItemClass written(L"technikposstatus");
  EXPECT_TRUE(loaded.ToExchangeItem(&written));
  EXPECT_EQ(written.GetItemValue(L"posid")->GetKidValue(), Y_ID(4711));
  EXPECT_EQ(written.GetItemClass(L"modell")->GetItemValue(L"typ")->GetStringValue(), L"F2");
  Y_TechnikPosStatus read;
  EXPECT_TRUE(read.FromExchangeItem(&written));
  EXPECT_EQ(read, loaded);
}

TEST(YTechnikGrunddaten, KeepsLinesAndFeatures) {
  Y_TechnikGrunddaten daten;
  // The second argument says where to split. The lines are kept apart, so reading may join them
  // with another separator.
  daten.SetBemerkungen(L"eins<br>zwei", L"<br>");
  EXPECT_EQ(daten.GetBemerkungen(L"; "), L"eins; zwei");
  // The item's own name does not survive: it is handed out as tec_merkmale.
  Y_ExchangeItemClass merkmale(L"anders");
  merkmale.AddItem(L"farbe", Y_LStringW(L"grau"));
  daten.SetMerkmale(&merkmale);
  // The copy needs features of its own, because the original drops its features in the next line.
  const Y_TechnikGrunddaten copy = daten;
  daten.SetMerkmale(nullptr);
  EXPECT_EQ(daten.GetMerkmale(), nullptr);
  EXPECT_EQ(copy.GetMerkmale()->GetName(), L"tec_merkmale");
}

TEST(YTechnikInfos, ReadsBackItsKindsAndSkipsUnknownOnes) {
  Y_TechnikInfos infos;
  auto uwWert = std::make_unique<Y_TechnikUwWertInfo>();
  uwWert->SetUwWert(0.95);
  infos.AddTail(std::move(uwWert));
  infos.UpdateTechnikIpsDataInfo(std::make_unique<Y_TechnikIpsDataInfo>(Y_ExchangeItemClass(L"ipsdaten")));
  // The second update replaces the first, so one Uw value and one ips info make 2.
  infos.UpdateTechnikIpsDataInfo(std::make_unique<Y_TechnikIpsDataInfo>(Y_ExchangeItemClass(L"ipsdaten")));
  EXPECT_EQ(infos.Anzahl(), 2);

  Y_Archive archive;
  infos.StoreToArchive(archive);
  archive.Reset();
  Y_TechnikInfos loaded;
  loaded.LoadFromArchive(archive);
  ASSERT_TRUE(loaded.ContainsTechnikUwWertInfo());
  EXPECT_DOUBLE_EQ(loaded.GetTechnikUwWertInfo()->GetUwWert(), 0.95);
  EXPECT_TRUE(loaded.ContainsTechnikIpsDataInfo());
  EXPECT_FALSE(loaded.ContainsTechnikMerkmalInfo());

  Y_ExchangeItemSequence item(L"technikinfos");
  // Put in ahead of the real infos, so reading must get past an unknown kind and go on. The count
  // of 2 also shows that reading replaces the two infos loaded already had.
  item.AddNew<Y_ExchangeItemClass>(L"y_techniklaserinfo").AddItem(L"watt", 5);
  EXPECT_TRUE(infos.ToExchangeItem(&item));
  EXPECT_TRUE(loaded.FromExchangeItem(&item));
  EXPECT_EQ(loaded.Anzahl(), 2);
}
}  // namespace
