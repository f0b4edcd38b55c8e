/*
 * Checks that settings keep their values when they are stored in an archive or written to an
 * exchange item, and that the VAT settings find, create and print their rates. The archive tests
 * go through two helpers, one that reads the object back and one that returns the raw bytes to pin
 * the layout. The VAT tests start from one common table with a single rate in two languages. Each
 * test builds its own objects, so none depends on the order in which they run.
 */
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/checkers/YRegionSettings.h"
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YProzent.h"
#include "support/ArchiveBytes.h"
#include "support/RecordingErrorHandler.h"

namespace {
// Writes the object and reads it back into a default-constructed one, so a field that is not
// stored shows up with its default. A damaged archive fails the test, but the object is returned
// all the same.
template <class T>
T Stored(const T& object) {
  Y_Archive archive;
  object.StoreToArchive(archive);
  T loaded;
  loaded.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  return loaded;
}

std::string StoredBytes(const Y_Record& record) {
  Y_Archive archive;
  record.StoreToArchive(archive);
  return BytesOf(archive);
}

Y_MwstSettings Mwst() {  // 19 % under the id 1, computed
  Y_MWSTTabellenEntry entry;
  entry.SetMWSTKeyID(Y_ID(1));
  entry.SetKurzBez(L"VOLL");
  entry.SetProzent(19);
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", L"Umsatzsteuer", NoError());
  text.SetText(L"en", L"VAT", NoError());
  entry.SetDruckText(text);
  Y_MwstSettings settings;
  // Clears the table first, so that the entry added next is the only one. The count of 2 in the
  // test of the rates depends on it.
  settings.SetEmpty();
  settings.GetMwstIterator().AddEntry(entry);
  settings.SetDoppelSupport(true);
  return settings;
}

TEST(YMwstSettings, FindsOrMakesTheKeyOfARate) {
  Y_MwstSettings settings = Mwst();
  Y_ID key(99);
  // Rates are compared with a tolerance: a difference of 0.0000000000001 is still the same rate,
  // while 0.0001 is another one. The key starts as 99, so finding 1 shows that it was written.
  EXPECT_TRUE(settings.CheckForMwstProzent(19.0000000000001, key, false) && key == Y_ID(1));
  EXPECT_FALSE(settings.CheckForMwstProzent(19.0001, key, false));
  // A rate that is not found and may not be made leaves the key as it was.
  EXPECT_EQ(key, Y_ID(1));
  Y_ID made, found;
  // The first call creates the key for 7 %, and the second has to find it although it may create
  // one too. The table then holds 19 % and 7 %, not a third entry.
  EXPECT_TRUE(settings.CheckForMwstProzent(7, made, true) && settings.CheckForMwstProzent(7, found, true));
  EXPECT_EQ(made, found);
  EXPECT_EQ(settings.GetConstMwstIterator().Anzahl(), 2);
}

TEST(YMwstSettings, IsStoredAndExchanged) {
  const Y_MwstSettings settings = Mwst();
  Y_ExchangeItemClass item(L"mwst");
  Y_MwstSettings read;
  ASSERT_TRUE(settings.ToExchangeItem(&item) && read.FromExchangeItem(&item));
  for (const Y_MwstSettings& copy : {Stored(settings), read}) {
    Y_Prozent prozent;
    EXPECT_TRUE(copy.GetMwstProzent(prozent, Y_ID(1)) && prozent.GetValue() == 19);
    EXPECT_TRUE(copy.IsMwstBerechnungAktiv() && copy.CanEnableDoppelBerechnung());
  }

  // Takes one required key at a time out of a copy, so the item stays complete for the next round.
  // The VAT system is a nested item and the other two are plain values, hence the two different
  // errors.
  for (const Y_LStringW& key : Y_String_Array{L"mwstsytem", L"berechnungsart", L"doppelsupport"}) {
    const auto copy = item.CreateCopy();
    copy->GetExchangeItemClass()->ExtractItemAlive(key);
    Y_Error errors;
    // Collects the errors while it is in scope, so it is declared after the object it writes to.
    Y_ErrorHandlerCookie cookie(errors);
    EXPECT_FALSE(read.FromExchangeItem(copy.get()));
    ASSERT_EQ(errors.ErrorItemListe().size(), 1u);
    EXPECT_EQ(errors.ErrorItemListe()[0].GetKey(),
              key == L"mwstsytem" ? L"YAPPFW_ERR_MISSING_XITEM" : L"YAPPFW_ERR_MISSING_XVALUE");
  }
}

TEST(YMwstSettings, PrintsTheFieldsOfItsKey) {
  Y_MwstSettings settings = Mwst();
  // True only if the field is known for this key and also gets a value.
  const auto field = [&](const Y_LStringW& key, std::int64_t kid) {
    Y_MwstSettingsFieldContainerInfo info(nullptr);
    info.SetMwstKey(Y_ID(kid));
    Y_FieldContainerItem item(key);
    return settings.FillFieldContainer(key, item, &info) && !item.GetValue().IsEmpty();
  };
  EXPECT_TRUE(field(L"NP_MWST_KEY", 1) && field(L"NP_MWST_PERCENT\\WERT", 1));
  EXPECT_FALSE(field(L"NP_MWST_KEY", 2) || field(L"NP_MWST_PERCENT\\WERT", 2) || field(L"NP_ANDERES", 1));
  settings.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  EXPECT_TRUE(field(L"NP_MWST_PERCENT\\WERT", 2)) << "without VAT every key has 0 %";
}

TEST(YMwstSettings, PrintsTheTextOfOtherSettingsInTheLanguageOfThePrint) {
  struct Englisch : IFormatContext {
    Y_LStringW GetISOLanguageCode() const override { return L"en"; }
    Y_LStringW GetValueFormatted(const Y_FieldValue& value) const override { return value.ToString(); }
  } const englisch;
  const Y_MwstSettings andere = Mwst();
  Y_MwstSettingsFieldContainerInfo info(&englisch);
  info.SetMwstKey(Y_ID(1));
  // The info gets pointers to the language context and to these settings, so both have to outlive
  // it.
  info.SetMwstSettingsRef(&andere);
  const Y_LStringW key = L"NP_MWST_DRUCKTEXT\\TEXT";
  Y_FieldContainerItem item(key);
  // The settings that are asked are empty, so the text can only come from the referenced ones.
  // These hold a German and an English text, and the context picks the English one.
  ASSERT_TRUE(Y_MwstSettings().FillFieldContainer(key, item, &info));
  EXPECT_EQ(item.GetValue().ToString(), L"VAT");
}

TEST(YRabattEinstellungen, AreStoredAndExchanged) {
  Y_RabattEinstellungen settings, read;
  settings.SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt());
  settings.SetWgRabSupport(true);
  settings.GetRabattSchema().AddEintrag(Y_Rabatteintrag::FuerArtikel(Y_ID(7), L"A7", -10));
  Y_ExchangeItemClass item(L"rabatt");
  ASSERT_TRUE(settings.ToExchangeItem(&item) && read.FromExchangeItem(&item));
  for (const Y_RabattEinstellungen& copy : {Stored(settings), read})
    EXPECT_TRUE(copy.IsWarenGruppenRabatt() && copy.CanEnableWarenGruppenRabattierung() && copy.HasValidRabattschema());
  read.SetEmpty();
  EXPECT_TRUE(read.IsOhneRabattierung() && !read.HasValidRabattschema());
}

TEST(YRegionSettings, ComparesLanguagesAndCurrencies) {
  Y_WaehrungsDaten daten{L"EUR", L"€", L"Euro"};
  const Y_Waehrung euro(daten);
  // The second currency differs from the first in its decimal places alone, which is enough to
  // make two settings unequal.
  daten.NkStellen = 3;
  const Y_Waehrung euro3(daten);
  const Y_RegionSettings settings(euro, euro, L"de", L"DE");
  // The language codes are given as de and DE, so case makes no difference.
  EXPECT_FALSE(settings.IsGpIsoSprachCodeDifferent() || settings.IsGpWaehrungDifferent());
  EXPECT_TRUE(Stored(settings) == settings);
  EXPECT_FALSE(settings == Y_RegionSettings(euro, euro3, L"de", L"de"));
  EXPECT_FALSE(settings == Y_RegionSettings(euro, euro, L"de", L"fr"));
}

TEST(SmallSettings, KeepTheirRecords) {
  Y_RundungsSettings rundung;
  rundung.SetArtikelRundung(Y_AtRundung::Zehntel());
  rundung.SetAnsicht(Y_LumoAnsicht::Gp());
  const Y_RundungsSettings loaded = Stored(rundung);
  EXPECT_TRUE(loaded.HasArtikelRundung() && loaded.GetArtikelRundung().IsZehntel());
  EXPECT_FALSE(loaded.HasKonstruktionsRundung());
  // The view was set to Gp before storing and comes back as Mandant: it is not part of the record.
  EXPECT_EQ(loaded.GetAnsicht(), Y_LumoAnsicht::Mandant());

  EXPECT_EQ(Y_LumoCopySettings(true).GetArchiveSize(), 6);
  EXPECT_TRUE(Stored(Y_LumoCopySettings(true)).KeepAlternativ());

  Y_AuswertungsWechselSettings wechsel;
  wechsel.SetWithAnbauten(true);
  wechsel.SetCheckRenew(true);
  // The length has to be given, because the text contains zero bytes and would otherwise end after
  // the first byte.
  EXPECT_EQ(StoredBytes(wechsel), std::string("\1\0\1\0\0\0\1", 7));
  Y_LumoRabattierungsSettings rabattierung;
  rabattierung.SetUseInitialRG(true);
  EXPECT_EQ(StoredBytes(rabattierung), "\1\1");

  Y_Archive old;  // version 1: no recalculation, no scheme
  old.StoreUByte(1);
  old.StoreBool(false);
  Y_FileName(L"a.xlsx").StoreToArchive(old);
  Y_FileName(L"out", true).StoreToArchive(old);
  Y_ErpDatenExportSettings erp;
  erp.Init();
  // Init sets a scheme, and it has to be noted before loading. An archive of version 1 holds none,
  // so the one from Init must still be there afterwards.
  const Y_ID schema = erp.GetKalkschema();
  erp.LoadFromArchive(old);
  EXPECT_TRUE(!erp.WithOpenDoc() && erp.GetKalkschema() == schema && erp.GetSrcFileName() == Y_FileName(L"a.xlsx"));
}
}  // namespace
