/*
 * Checks the settings that a document keeps for each technique module: base data, prescribed
 * add-ons and accessories, and price basis. The fixture fills them from an answer of the
 * data-entry service and holds a pointer to the window's setting. The tests change that setting,
 * renew it from another answer, or send it through an archive and an exchange item. The rest
 * builds records of former versions byte by byte and checks that each is read to its end.
 */
#include "lumo/managers/YBelegEinstellungen.h"

#include <gtest/gtest.h>

#include "support/RecordingErrorHandler.h"

namespace {
using Item = Y_ExchangeItemClass;
const Y_TechnikModulKey Fenster(L"quendft", L"Fenster");

// Any content will do, as long as the blob is not empty; no test looks at the number.
Y_ArchiveRef Daten() {
  auto archive = std::make_unique<Y_Archive>();
  archive->StoreInt32(7);
  return Y_ArchiveRef(std::move(archive));
}

// Builds the service's answer for a single module. The maximum may be null, which is how a test
// leaves out a value that add-ons need.
Item ModulListe(bool anbauten, const X_Int32& maximum) {
  Item answer(L"answer");
  Item& modul = answer.AddNew<Y_ExchangeItemSequence>(L"technikmodule").AddNew<Item>(L"modul");
  Fenster.ToExchangeItem(&modul.AddNew<Item>(L"technikmodulkey"));
  Y_TechnikFormKey(L"quendft").ToExchangeItem(&modul.AddNew<Item>(L"technikformkey"));
  modul.AddItem(L"modulname_translated", L"Technik");
  modul.AddItem(L"modulsektion_translated", L"Fenster");
  modul.AddItem(L"grunddaten_support", true);
  modul.AddItem(L"grunddaten_bem_support", true);
  modul.AddItem(L"anbauten_support", anbauten);
  modul.AddItem(L"anbauten_maxanz", maximum);
  return answer;
}

class Einstellungen : public testing::Test {
 protected:
  void SetUp() override {
    const Item module = ModulListe(true, 2);
    ASSERT_TRUE(alle.InitInputsvcEinstellungen(&module));
    // The key is written in other cases than in the answer, so this also checks that the lookup
    // ignores them.
    fenster = alle.GetEinstellung(Y_TechnikModulKey(L"QUENDFT", L"fenster"));
    ASSERT_TRUE(fenster);
  }
  void SetGrunddaten() {
    Y_TechnikGrunddaten grunddaten;
    grunddaten.SetDatenBlob(Daten());
    fenster->SetGrunddaten(grunddaten);
  }
  // The status is set before the insertion, since the entry then belongs to the setting. The
  // returned reference is to the entry in the list, not to a copy.
  Y_BelegEinstellungAnbautenEntry& AddAnbaute(bool serviceBased) {
    auto anbaute = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
    Y_TechnikPosStatus status;
    status.SetServiceBased(serviceBased);
    anbaute->SetTechnikPosStatus(status);
    fenster->InsertAnbaute(std::move(anbaute));
    return *fenster->GetAnbautenListe().pLast();
  }
  RecordingErrorHandler errors;
  Y_BelegEinstellungen alle{nullptr};
  // Points into alle. It stays usable after a renewal only because the existing entry is updated
  // and not replaced.
  Y_BelegEinstellung* fenster = nullptr;
};

TEST_F(Einstellungen, AddOnsNeedBaseDataAndOnlyThoseWithoutOwnDataCount) {
  // Without base data an add-on can be neither inserted nor deleted. Asked with true, the methods
  // refuse without a message; the refusal further down, asked with false, is reported.
  EXPECT_FALSE(fenster->CanInsertAnbaute(true) || fenster->CanDeleteAnbaute(true));
  EXPECT_TRUE(errors.IsEmpty());
  SetGrunddaten();
  AddAnbaute(true);
  // An add-on that the service keeps does not depend on the base data, so they may still be
  // switched off. The next one, without a record there, forbids it.
  EXPECT_TRUE(fenster->CanDisableGrunddaten(true));
  AddAnbaute(false);
  EXPECT_TRUE(fenster->CanInsertAnbaute(false));
  EXPECT_FALSE(fenster->CanDisableGrunddaten(true));
  // This is the third add-on but only the second that counts, so the maximum of 2 from SetUp is
  // reached now.
  AddAnbaute(false);
  EXPECT_FALSE(fenster->CanInsertAnbaute(false));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_BELEGEINST_ANBAU_MAX"));
}

TEST_F(Einstellungen, AModuleIsRenewedInPlaceOrNotAtAll) {
  AddAnbaute(false);
  // The first answer allows add-ons but lacks their maximum and must change nothing. The second
  // forbids them, so its 5 is ignored and the maximum becomes null.
  const Item ohneMaximum = ModulListe(true, {}), ohneAnbauten = ModulListe(false, 5);
  EXPECT_FALSE(alle.AktualisiereInputsvcEinstellungen(&ohneMaximum));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XVALUE") && fenster->HasAnbauten());
  ASSERT_TRUE(alle.AktualisiereInputsvcEinstellungen(&ohneAnbauten));
  EXPECT_EQ(alle.GetAnzEinstellungen(), 2);
  EXPECT_EQ(fenster->GetAnzeigeText(), L"Technik Fenster");
  EXPECT_TRUE(fenster->GetMaxAnzAnbauten().IsNull());
  EXPECT_FALSE(fenster->HasAnbauten());
}

TEST_F(Einstellungen, BothStoredFormsKeepEverythingAndTheErrorsOfAnAddOn) {
  SetGrunddaten();
  fenster->SetPosPreisBasis(Y_AtArtikelPreisBasis::EKPreis().Get());
  fenster->InsertZubehoer({});
  Y_BelegEinstellungAnbautenEntry& anbaute = AddAnbaute(true);
  anbaute.SetAnbauTyp(Y_AtAnbauType(L"MARKISE"));
  anbaute.SetGrunddaten(X_Blob(Daten()));
  Y_Error error;
  error.AddTailError(L"unbekannt");
  // The error sits on the add-on only, and later the settings as a whole must report it.
  anbaute.SetError(error);
  alle.SetGpVorlage(true);

  // The way is alle, archive, geladen, item, gelesen and a second archive. What either form loses
  // on the way would make the second archive differ in size; the bytes themselves are not
  // compared.
  Y_Archive stored, again;
  alle.StoreToArchive(stored);
  Y_BelegEinstellungen geladen(nullptr), gelesen(nullptr);
  geladen.LoadFromArchive(stored);
  Item item(L"einstellungen");
  ASSERT_TRUE(geladen.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(gelesen.HasError() && gelesen.IsGpVorlage());
  EXPECT_TRUE(gelesen.GetEinstellung(Fenster)->CanEditAnbauteTechnikData(anbaute.GetKid()));
  EXPECT_EQ(gelesen.GetEinstellung(Fenster)->FindAnbaute(anbaute.GetKid())->GetAnbauTyp().Get(), L"MARKISE");
  gelesen.StoreToArchive(again);
  EXPECT_EQ(again.Bufsize(), stored.Bufsize());
  EXPECT_TRUE(errors.IsEmpty());
}

// A setting of version 7, up to the number of groups in its block of accessories.
Y_Archive Version7(int gruppen) {
  // The order of the calls is the format: the reader has no names to go by, so a value added,
  // dropped or moved shifts all that follow.
  Y_Archive archive;
  archive.StoreUByte(7);
  archive.StoreInt32(2);
  Fenster.StoreToArchive(archive);
  Y_LStringW(L"Fenster").StoreToArchive(archive);
  for (int i = 0; i < 4; ++i) X_String().StoreToArchive(archive);
  Y_LStringW(L"Holz").StoreToArchive(archive);
  X_Blob(Daten()).StoreToArchive(archive);
  archive.StoreBool(true);
  archive.StoreBool(true);
  X_Int32(3).StoreToArchive(archive);
  // The block of accessories begins with three bytes, followed by the number of groups and two
  // more bytes. The groups themselves are added by the caller.
  for (int i = 0; i < 3; ++i) archive.StoreUByte(1);
  archive.StoreInt32(gruppen);
  for (int i = 0; i < 2; ++i) archive.StoreUByte(0);
  return archive;
}

TEST_F(Einstellungen, AnOldRecordLosesItsAccessoriesAndKeepsItsAddOns) {
  Y_Archive archive = Version7(1);
  // The one group that was announced: a byte, two ids and two texts. They have to be read although
  // they are thrown away, or the add-ons behind them would be read from the wrong place.
  archive.StoreUByte(1);
  for (int i = 0; i < 2; ++i) Y_ID(5).StoreToArchive(archive);
  for (int i = 0; i < 2; ++i) Y_LStringW(L"Griff").StoreToArchive(archive);
  archive.StoreInt32(1);
  archive.StoreUByte(1);  // an add-on of the first version
  for (int i = 0; i < 2; ++i) Y_ID(6).StoreToArchive(archive);
  for (int i = 0; i < 2; ++i) Y_LStringW(L"R").StoreToArchive(archive);

  Y_BelegEinstellung alt;
  alt.LoadFromArchive(archive);
  ASSERT_FALSE(archive.IsDamaged());
  // The record holds no form key, so it is derived from the module key.
  EXPECT_EQ(alt.GetFormKey().GetSection(), L"Fenster");
  EXPECT_EQ(alt.GetMaxAnzAnbauten(), X_Int32(3));
  EXPECT_TRUE(alt.SupportsGrunddatenBemerkungen());
  EXPECT_FALSE(alt.SindBemerkungenKonvertiert() || alt.HasZubehoere());
  ASSERT_TRUE(alt.FindAnbaute(Y_ID(6)));
  // An add-on of the first version has no type stored and is taken for a shutter.
  EXPECT_EQ(alt.FindAnbaute(Y_ID(6))->GetAnbauTyp(), Y_AtAnbauType::Rollladen());

  // Promises the largest possible number of groups and ends there. Loading has to stop at the end
  // of the data and mark the archive as damaged.
  Y_Archive damaged = Version7(std::numeric_limits<int>::max());
  alt.LoadFromArchive(damaged);
  EXPECT_TRUE(damaged.IsDamaged());
}

// A setting with one add-on, as each version has stored them. Both grew together, the add-ons up to version 12.
Y_Archive MitAnbauteVon(int version) {
  Y_Archive archive;
  // Writes a value only for the versions from seit to bis, both included: store(4, 12, daten)
  // writes nothing for 3 and 13.
  const auto store = [&](int seit, int bis, const auto& value) {
    if (version >= seit && version <= bis) value.StoreToArchive(archive);
  };
  const X_String key(L"alt");
  const X_Blob daten(Daten());
  constexpr int heute = 14;
  archive.StoreUByte(std::uint8_t(version));
  archive.StoreInt32(2);
  store(1, heute, Fenster);
  store(11, heute, Y_TechnikFormKey(L"quendft"));
  store(1, heute, Y_LStringW(L"Technik"));
  // One round for each field, with the version that brought it: version 8 writes two keys here,
  // version 9 three.
  for (const int seit : {1, 1, 9}) store(seit, heute, key);
  store(1, 4, key);
  store(3, heute, key);
  store(2, 11, X_String(L"handelskalkulation"));
  store(12, heute, Y_TechnikAuswertArt());
  store(9, heute, key);
  store(4, 12, Y_LStringW(L"Alu"));
  store(4, 12, daten);
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetKurzBez(L"Alu");
  store(13, heute, grunddaten);
  for (const int seit : {4, 4, 14})
    if (version >= seit) archive.StoreBool(true);
  // Version 6 has the maximum as a plain number; from 7 on it can be null and is stored in another
  // form.
  if (version == 6) archive.StoreInt32(3);
  store(7, heute, X_Int32(3));
  store(8, heute, Y_StueckListe());
  // Nine zero bytes are the empty old block: 3 + 4 for the count + 2. From version 8 on the list
  // above takes its place.
  for (int i = 0; version < 8 && i < 9; ++i) archive.StoreUByte(0);  // three, a count and two more
  if (version == 1) return archive;

  archive.StoreInt32(1);
  // The add-on has its own version, which stops at 12: settings of 13 and 14 both contain add-ons
  // of version 12.
  archive.StoreUByte(std::uint8_t(std::min(version, 12)));
  store(2, heute, Y_ID(77));
  if (version >= 7) archive.StoreBool(true);
  store(2, heute, Y_ID(78));
  for (const Y_LStringW& text : Y_String_Array{L"R-1", L"Rollladen"}) store(2, heute, text);
  store(2, 8, Y_LStringW(L"handelskalkulation"));
  store(4, 8, Y_LStringW(L"Handel"));
  store(9, heute, Y_TechnikAuswertArt());
  // The later field stands before the older one, so the loop has to run in this order.
  for (const int seit : {6, 3}) store(seit, heute, X_Id(Y_ID(79)));
  for (const int seit : {3, 3}) store(seit, heute, key);
  store(8, heute, Y_LStringW(Y_AtArtikelPreisBasis::VKPreis().Get()));
  store(2, heute, Y_LStringW(L"Alu"));
  for (const int seit : {2, 10}) store(seit, heute, daten);
  store(5, heute, Fenster);
  store(7, heute, Y_PosTabEntryError());
  store(12, heute, Y_AtAnbauType::Rollladen());
  store(10, heute, Y_TechnikPosStatus());
  store(11, heute, Y_AnbauMassVorgaben());
  if (version >= 10 && version <= 12) archive.StoreBool(false);
  return archive;
}

TEST_F(Einstellungen, ASettingOfEveryVersionIsReadToItsEnd) {
  for (int version = 1; version <= 14; ++version) {
    SCOPED_TRACE(version);
    Y_Archive archive = MitAnbauteVon(version);
    Y_BelegEinstellung gelesen;
    gelesen.LoadFromArchive(archive);
    ASSERT_FALSE(archive.IsDamaged());
    // Position and size must agree, which finds a field that was left unread as well as one read
    // too many.
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
    EXPECT_TRUE(gelesen.SupportsGrunddaten());
    EXPECT_EQ(gelesen.GetGrunddatenKurzBez(), version < 4 ? L"" : L"Alu");
    // Before version 6 no maximum was stored, and 1 is assumed.
    EXPECT_EQ(gelesen.GetMaxAnzAnbauten(), X_Int32(version < 6 ? 1 : 3));
    if (version == 1) continue;
    const Y_BelegEinstellungAnbautenEntry* const anbaute = gelesen.FindAnbaute(Y_ID(77));
    ASSERT_TRUE(anbaute);
    EXPECT_EQ(anbaute->GetInputsvcEntryNr(), L"R-1");
    // Unlike the setting, the add-on has had this text since version 2, so no exception is needed
    // here.
    EXPECT_EQ(anbaute->GetGrunddatenKurzBez(), L"Alu");
  }
}
}  // namespace
