// Addresses, contacts and the company: what documents print and what travels to other systems.
#include "platform/trade/YAnschrift.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YArchive.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YWaehrung.h"
#include "support/TempFolder.h"
#include "support/TestStammdaten.h"

namespace {
// Answers "?" when the object doesn't know the field, which keeps that case apart from a known
// field with empty text.
template <class T>
Y_LStringW Druck(const T& object, const Y_LStringW& key) {
  Y_FieldContainerItem item(key);
  return object.FillFieldContainer(key, item, nullptr) ? item.GetValue().ToString() : Y_LStringW(L"?");
}

TEST(YAnschrift, TheCountryTravelsByNameAndCode) {
  const TestStammdaten stammdaten;
  struct Fall {
    X_String land, isoCode;
    Y_ID erwartet;
  };
  // The name decides first. The code helps only when the name is unknown, and its case doesn't
  // matter. If neither is known, or both are null, the country that was set before remains.
  const Fall faelle[] = {{X_String(L"Österreich"), X_String(L"DE"), Stammdaten::Oesterreich},  // the name wins
                         {X_String(L"Utopia"), X_String(L"at"), Stammdaten::Oesterreich},
                         {X_String(L"Utopia"), X_String(L"XX"), Stammdaten::Deutschland},  // stays as it was
                         {X_String(), X_String(), Stammdaten::Deutschland}};
  for (const Fall& fall : faelle) {
    Y_ExchangeItemClass item(L"anschrift");  // as a partner writes it: without a version
    item.AddItem(L"name", L"Maier");
    item.AddItem(L"plzpostfach", L"1010");
    item.AddItem(L"land", fall.land);
    item.AddItem(L"land_iso", fall.isoCode);
    Y_Anschrift anschrift;
    // Set before reading, so that the last two cases can show that the country wasn't cleared.
    anschrift.SetLand(Stammdaten::Deutschland);
    EXPECT_TRUE(anschrift.FromExchangeItem(&item));
    EXPECT_EQ(anschrift.GetPlzPostfach(), L"1010");
    EXPECT_EQ(anschrift.GetLand(), YGetLandServer().GetEntry(fall.erwartet));
    // The second trip uses what the address writes itself, and everything has to come back equal.
    Y_ExchangeItemClass kopie(L"anschrift");
    Y_Anschrift gelesen;
    EXPECT_TRUE(anschrift.ToExchangeItem(&kopie) && gelesen.FromExchangeItem(&kopie));
    EXPECT_TRUE(gelesen == anschrift);
  }
  Y_Anschrift anschrift;
  // The country is taken from the region here. It alone doesn't make an address, so the address
  // still counts as empty, until a salutation is set.
  anschrift.SetLand(YGetRegionalschemaServer().GetEntry(Stammdaten::Inland));
  EXPECT_EQ(anschrift.GetLandIso2Key(), L"DE");
  EXPECT_TRUE(anschrift.IsEmpty());
  anschrift.SetBriefanrede(L"Hallo");
  EXPECT_FALSE(anschrift.IsEmpty());
}

TEST(IMandant, AnswersItsPrintFields) {
  const TestStammdaten stammdaten;
  const IMandant& mandant = *YGetMandantenServer().GetMandant();
  // A backslash leads into a part of the company, and bank accounts are numbered from 1, so with
  // one account both 0 and 2 are unknown. An empty fax number is an answer, an unknown kind of
  // contact is not. NAME has no parts, so a path below it must fail instead of printing the name.
  const std::pair<Y_LStringW, Y_LStringW> felder[] = {{L"NAME", L"Fensterbau Beispiel GmbH"},
                                                      {L"UMSTID", L"DE123456789"},
                                                      {L"ANSCHRIFT\\PLZ", L"70173"},
                                                      {L"ANSCHRIFT\\LAND_ISO", L"DE"},
                                                      {L"KONTAKT\\PHONE", L"+49 711 123456"},
                                                      {L"KONTAKT\\FAX", L""},
                                                      {L"BANK_1_BIC", L"PBNKDEFF"},
                                                      {L"bank_1_name", L"Musterbank"},
                                                      {L"BANK_0_BIC", L"?"},
                                                      {L"BANK_2_BIC", L"?"},
                                                      {L"KONTAKT\\PIGEON", L"?"},
                                                      {L"NAME\\X", L"?"}};
  for (const auto& [key, erwartet] : felder) EXPECT_EQ(Druck(mandant, key), erwartet) << key.ToUtf8();
}

TEST(IMandant, FindsAWorkingDayWhateverTheCalendarSays) {
  const TestStammdaten stammdaten;
  const Y_Date freitag(2024, 5, 31), samstag(2024, 6, 1);
  // A copy, so that the changes below don't reach the company that the server hands out.
  IMandant mandant = *YGetMandantenServer().GetMandant();
  EXPECT_TRUE(mandant.IsArbeitsTag(freitag));
  EXPECT_FALSE(mandant.IsArbeitsTag(samstag));
  // A missing date counts as a working day.
  EXPECT_TRUE(mandant.IsArbeitsTag({}));
  mandant.SetFreieTage({freitag});
  EXPECT_FALSE(mandant.IsArbeitsTag(freitag));
  // Without weekdays no day would be a working day, and a search for the next one could not end.
  // Each day then counts, even the Friday that was just declared free.
  mandant.SetArbeitsWochenTage(L"");
  EXPECT_TRUE(mandant.IsArbeitsTag(freitag) && mandant.IsArbeitsTag(samstag));
}

TEST(IRegionalschema, ComesBackFromTheDatabaseWhole) {
  const TestStammdaten stammdaten;
  // Reloading both servers makes sure that the answers below come from the database and not from
  // the objects that the test data created. The region is looked up only afterwards.
  ASSERT_TRUE(YGetRegionalschemaServer().Reload() && YGetSpracheServer().Reload());
  const IRegionalschema& region = *YGetRegionalschemaServer().GetEntryByKurzBez(L"INLAND");
  EXPECT_EQ(region.GetStdWaehrung()->GetIsoCode(), L"EUR");
  EXPECT_EQ(region.GetSprache(), YGetSpracheServer().GetSpracheByIsoCode(L"DE"));
  EXPECT_EQ(region.GetErloesKonto()->GetKurzBez(), L"8400");
  // The VAT system refers back to its region. After loading, this has to be the very object that
  // the server holds, so the addresses are compared.
  EXPECT_EQ(region.GetMWSTSystem().GetRegionalSchema(), &region);
  EXPECT_EQ(region.GetDecimalSeparator(), L',');
  // An empty code must not match a language that has no code.
  EXPECT_EQ(YGetSpracheServer().GetSpracheByIsoCode(L""), nullptr);
}

TEST(ISprache, KeepsTheWordsOfEachModule) {
  ISprache sprache;
  sprache.SetModulTexte(L"Holz", {{L"FARBE", L"colour"}});
  Y_Archive archive;
  sprache.StoreToArchive(archive);
  archive.Reset();
  ISprache kopie;
  kopie.LoadFromArchive(archive);
  // Filled beforehand to show both outcomes: a module without words leaves the map alone, while a
  // module that is found replaces its content and adds nothing to it. Module names are found
  // whatever their case.
  Y_StringKeyValueMap texte{{L"ALT", L"old"}};
  EXPECT_FALSE(kopie.GetModulTexte(L"Alu", texte));
  EXPECT_TRUE(texte.contains(L"ALT"));
  EXPECT_TRUE(kopie.GetModulTexte(L"HOLZ", texte));
  EXPECT_EQ(texte, (Y_StringKeyValueMap{{L"FARBE", L"colour"}}));
}

// Else an English customer would get German papers until the program ends.
TEST(ISprache, ReadsACatalogueAgainThatCouldNotBeReadBefore) {
  const TempFolder folder;
  folder.Write("texts/de/a.txt", "GRUSS=Guten Tag");
  folder.Write("texts/fr/a.txt", "nothing");  // which is no catalogue, today or later
  const std::filesystem::path katalog = folder.Path() / "print/texts/en/a.txt";
  // A folder takes the place of the catalogue, so the name exists but can't be read as a file.
  // This stands for a failure that may pass.
  std::filesystem::create_directories(katalog);  // no file for a moment
  // The resource is shared by the whole program, so its state is kept here and put back at the
  // end.
  const Y_Resource before = *YGetResource();
  ASSERT_TRUE(YGetResource()->Load(folder.Directory(), L"de", NoError()));
  ISprache englisch, keine;
  englisch.SetIsoCode(L"EN");
  keine.SetIsoCode(L"FR");
  // Notes whether an answer given from here on had to do without something that may be readable
  // later.
  const Y_AnswerScope answers;
  // The French file has no line with a key, which is final. The German text is then the right
  // answer, and the answers still count as complete.
  EXPECT_EQ(keine.GetText(L"GRUSS"), L"Guten Tag");
  EXPECT_TRUE(answers.AreComplete());
  // The English text falls back to German as well, but only for now, so the answers are no longer
  // complete and a caller knows not to keep them.
  EXPECT_EQ(englisch.GetText(L"GRUSS"), L"Guten Tag");
  EXPECT_FALSE(answers.AreComplete());
  std::filesystem::remove(katalog);
  folder.Write("print/texts/en/a.txt", "GRUSS=Good morning");
  // The same language object is asked again, so it must not have remembered the failed attempt.
  EXPECT_EQ(englisch.GetText(L"GRUSS"), L"Good morning");
  *YGetResource() = before;
}

TEST(YAtVerbindungsArt, GroupsWhatReachesTheSameDevice) {
  using Art = Y_AtVerbindungsArt;
  // Delivery and invoice variants belong to the group of their device, and a mobile phone counts
  // as a phone.
  EXPECT_TRUE(Art::Phone().IsSameVerbindungsGruppe(Art::Mobil_Liefer()));
  EXPECT_TRUE(Art::EMail_Rechnung().IsSameVerbindungsGruppe(Art::EMail()));
  EXPECT_FALSE(Art::Fax().IsSameVerbindungsGruppe(Art::Phone()));
  // Telex forms a group of its own, so it matches itself but not the fax.
  EXPECT_TRUE(Art::Telex().IsSameVerbindungsGruppe(Art::Telex()));
  EXPECT_FALSE(Art::Telex().IsSameVerbindungsGruppe(Art::Fax()));
}
}  // namespace
