/*
 * Checks the static helpers that put entries, processes and ids into words, ask other modules for
 * data and open dialogs. The module calls run against canned answers: SetAntwort ties a function
 * to a module and a command, the helper sends its question there, and the test looks at what is
 * made of the answer and at the messages collected in errors. RecordingScreenHost stands in for
 * the user, so dialogs and message boxes need no screen. Since errors keeps collecting, a test
 * that expects the same message twice has to clear it in between.
 */
#include "lumo/postab/YLumoHelper.h"

#include "Tabelle.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "support/RecordingScreenHost.h"

namespace {

using Helper = Y_LumoHelper;
using Item = Y_ExchangeItemClass;
using LumoHelperTest = Tabelle;

TEST_F(LumoHelperTest, NamesAnEntryWithItsOwners) {
  // This handle brings a part of its own, which gives a chain of three levels: part, accessory,
  // position.
  const IPosTabEntry* teil = AddZubehoer(AddArtikel(), Artikel::Schlossgriff).GetFolgeZubehoerListe()->pFirst();
  // The name climbs from the entry to its owners, joined by "zu", and ends at the position with
  // its number and short name.
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(teil),
            L"Folgezubehör SCHRAUBE zu Zubehör GRIFF-S zu Position 1 (GRIFF)");
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(teil, true), L"Folgezubehör SCHRAUBE");
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(posTab->pFirst(), true), L"Position 1");
  posTab->pFirst()->GetDaten().m_posNbr = {};  // as in one that is just being entered
  // Without a number the short name takes its place, also when the position is only the end of a
  // chain.
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(posTab->pFirst(), true), L"Position GRIFF");
  EXPECT_EQ(Helper::GetPosTabEntryIdentification(teil), L"Folgezubehör SCHRAUBE zu Zubehör GRIFF-S zu Position GRIFF");
}

TEST_F(LumoHelperTest, NamesEveryKindOfLineInTheTotals) {
// Turns every kind in the list into its class name, so a new kind without a resource text fails
// here: a text equal to its key counts as missing.
#define Y_KLASSE(Kind) Y_LStringW(L"Y_" #Kind),
  for (const Y_LStringW& klasse : Y_String_Array { Y_SUMTABENTRY_ARTEN(Y_KLASSE) })
    EXPECT_NE(YGetResource()->GetText(klasse), klasse);
#undef Y_KLASSE
  const ISumTabEntry* zeile = beleg->GetSummenDaten()->FindNettoSummenEntry();
  EXPECT_TRUE(Helper::GetSumTabEntryIdentification(zeile).ToUtf8().starts_with("Nettosumme"));
  const auto rabatt = Y_SumTabEntryFactory::CreateZuAbschlagEntry(beleg->GetSummenDaten());
  EXPECT_EQ(Helper::GetSumTabEntryIdentification(rabatt.get()), L"Zu-/Abschlag");
  IRTFStream text;
  text.SetText(L"Treue");
  ASSERT_TRUE(rabatt->SetDruckTxt(Y_LumoAnsicht::Mandant(), text, NoError()));  // without a short name
  EXPECT_EQ(Helper::GetSumTabEntryIdentification(rabatt.get()), L"Zu-/Abschlag „Treue“");
}

TEST_F(LumoHelperTest, NamesTheProcessAndItsCustomerForTheJournal) {
  EXPECT_EQ(Helper::GetJournalVorgangDescription(vorgang),
            L"Vorgang " + vorgang->GetVorgangsNummer() + L": " + vorgang->GetBezeichnung(L" "));
  const std::string kunde = Helper::GetJournalKundenDescription(vorgang).ToUtf8();
  EXPECT_TRUE(kunde.starts_with("Kunde: K-100") && kunde.find("Berger") != kunde.npos) << kunde;
}

TEST_F(LumoHelperTest, TranslatesIdsAndShortNames) {
  // Goes from id to short name and back; the two ids that stand for no entry and for all entries
  // must survive this too.
  for (const Y_ID kid : {Stammdaten::Tueren, Y_KidFactory::GetKidKeinenEintrag(), Y_KidFactory::GetKidAlleEintraege()})
    EXPECT_EQ(Helper::GetWarenGruppeByKurzBez(Helper::GetWarenGruppeKurzBez(kid).GetValue()), X_Id(kid));
  EXPECT_TRUE(Helper::GetRabattGruppeKurzBez(Stammdaten::Tueren).IsNull());
  EXPECT_TRUE(Helper::GetWarenGruppeByKurzBez(L"?").IsNull());
}

TEST_F(LumoHelperTest, ALocalWorkSpaceWorksOnTheSameDatabaseAsTheSameUser) {
  workSpace->SetUser(Y_ID(7));
  IWorkSpace lokal;
  Helper::InitLokalWorkSpace(lokal);
  EXPECT_EQ(lokal.GetDatabase(), workSpace->GetDatabase());
  EXPECT_EQ(lokal.GetUser(), X_Id(Y_ID(7)));
}

TEST_F(LumoHelperTest, AsksTheModulesForKeysAndAbilities) {
  IWorkSpace* const ws = workSpace.get();
  // Echoes the id from the question, so the expected key also proves that the right id was asked
  // for.
  SetAntwort(L"phrasesvc", L"$text_key",
             [](const Item& frage, Item& a) { a.AddItem(L"key", frage.GetItemValue(L"id")->Get<X_Id>().ToString()); });
  EXPECT_EQ(Helper::GetCETextKey(ws, Y_ID(7)), X_String(Y_ID(7).ToString()));
  EXPECT_EQ(Helper::GetArtikelKey(ws, Artikel::Rosette), X_String(L"ROSETTE"));
  EXPECT_EQ(Helper::GetInputsvcEntryKey(ws, Technik::Haustuer), X_String(L"TUER"));

  const Y_TechnikModulKey rollladen(L"fensterbau", L"kunststoff", L"ROLL");
  EXPECT_TRUE(Helper::SupportsAuswertArt(ws, rollladen, Y_TechnikAuswertArt::Preisfindung()));
  EXPECT_FALSE(Helper::SupportsAuswertArt(ws, rollladen, Y_TechnikAuswertArt::MatUndZeitenAuswertung()));
  // Both answers are tried, since a helper that ignored the module would still match one of them.
  for (const bool kann : {true, false}) {
    SetAntwort(L"inputsvc", L"$datengeber_supports_bestellung",
               [=](const Item&, Item& a) { a.AddItem(L"service_result", kann); });
    EXPECT_EQ(Helper::SupportsDatengeberBestellung(ws, Stammdaten::Datengeber), kann);
  }
  // Nothing may have been reported up to here; otherwise the error below could not be put down to
  // the unknown id 5.
  EXPECT_EQ(GetMeldungen(), "");
  EXPECT_TRUE(Helper::GetArtikelKey(ws, Y_ID(5)).IsNull());
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XVALUE"));
}

TEST_F(LumoHelperTest, AsksForATextInTheLanguagesThatItNeeds) {
  Y_MultiLanguageRTFText vorlage, alle;
  vorlage.SetText(L"de", L"Danke", NoError());
  // The answer carries the text in both forms, for several languages and for one, so that each
  // GetText overload finds the one it reads.
  SetAntwort(L"phrasesvc", L"BelegtextForLumo", [&](const Item&, Item& answer) {
    vorlage.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"multilanguage_rtf"));
    vorlage.GetTexts().front().ToExchangeItem(&answer.AddNew<Item>(L"singlelanguage_rtf"));
  });
  Y_SingleLanguageRTFText einer;
  Y_ArchiveRef gepackt, erwartet;
  Y_LStringW ausAllen, ausEinem;
  ASSERT_TRUE(Helper::GetText(workSpace.get(), Y_ID(1), Y_String_Set(Y_String_Array{L"de"}), alle) &&
              Helper::GetText(workSpace.get(), Y_ID(1), L"de", einer) &&
              Helper::GetText(workSpace.get(), Y_ID(1), L"de", gepackt));
  ASSERT_TRUE(alle.GetText(L"de", ausAllen, NoError()) && einer.GetText(ausEinem, NoError()) &&
              vorlage.GetText(L"de", erwartet, NoError()));
  EXPECT_EQ(ausAllen + ausEinem, L"DankeDanke");
  EXPECT_TRUE(gepackt->IsEqualTo(*erwartet));
}

TEST_F(LumoHelperTest, ADialogThatIsCancelledAnswersFalse) {
  RecordingScreenHost user;
  Y_LStringW formel = L"A1";
  Y_FileName datei;
  // No formula and no file are set in the host yet, which makes both dialogs count as cancelled.
  // Both calls run, because || goes on after a false.
  EXPECT_FALSE(Helper::EditMengenFormel(formel, L',', L"Menge") || Helper::ChooseGaebX83File(datei));
  EXPECT_EQ(formel, L"A1");
  user.formel = L"A1*1,5";
  user.fileToOpen = Y_FileName(L"/lv/schule.x83");
  EXPECT_TRUE(Helper::EditMengenFormel(formel, L',', L"Menge") && Helper::ChooseGaebX83File(datei));
  EXPECT_EQ(formel, L"A1*1,5");
  EXPECT_EQ(datei, user.fileToOpen);
}

TEST_F(LumoHelperTest, OffersToUpdateWhatFollowsFromAnEntry) {
  IPositionEntry &mitRollladen = AddFenster({.mitRollladen = true}), &ohne = AddFenster();
  const IPosTabEntry& griff = AddZubehoer(ohne);
  // With both texts typed by hand, what differs is what hangs on the window: the roller shutter on
  // one calls for the text question, the accessory on the other for the quantity question.
  for (IPositionEntry* fenster : {&mitRollladen, &ohne}) fenster->GetDaten().m_textBasis = Y_AtTextBasis::Handeingabe();
  EXPECT_TRUE(Helper::ShowUpdateText(&griff) && Helper::ShowUpdateText(&mitRollladen) &&
              !Helper::ShowUpdateText(&ohne));
  EXPECT_TRUE(Helper::ShowUpdateMenge(&ohne) && !Helper::ShowUpdateMenge(&mitRollladen) &&
              !Helper::ShowUpdateMenge(&griff));
}

TEST_F(LumoHelperTest, AsksForADirectory) {
  Y_FileName ordner(L"/alt", true);
  // The empty optional leaves the item out altogether; the other two add it with the given value.
  // Each must fail alike and leave the directory as it was.
  for (const std::optional<X_String>& antwort : {std::optional<X_String>(), {X_String()}, {X_String(L"")}}) {
    errors.Clear();
    SetAntwort(L"casesvc", L"$get_aufmass_export_dir", [&](const Item&, Item& a) {
      if (antwort) a.AddItem(L"aufmassdir", *antwort);
    });
    EXPECT_FALSE(Helper::GetAufmassExportDir(workSpace.get(), ordner));
    EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XVALUE"));
    EXPECT_EQ(ordner, Y_FileName(L"/alt", true));
  }

  SetAntwort(L"casesvc", L"$get_aufmass_export_dir", [](const Item&, Item& a) { a.AddItem(L"aufmassdir", L"/neu"); });
  // A good answer is already in place, so this failure comes from the null work space alone.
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
    // Both parts go in under one name, so their order alone tells the first from the second.
    for (const auto& text : texte) text.ToExchangeItem(&beide.AddNew<Y_ExchangeItemSequence>(L"multilanguage_rtf"));
  });
  ASSERT_TRUE(Helper::GetCEText(workSpace.get(), Y_ID(1), L"de", erster, zweiter));
  EXPECT_TRUE(erster->IsEqualTo(*erwartet[0]));
  EXPECT_TRUE(zweiter->IsEqualTo(*erwartet[1]));
  EXPECT_TRUE(errors.IsEmpty());
  EXPECT_FALSE(Helper::GetText(workSpace.get(), Y_ID(1), L"de", erster));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));

  errors.Clear();
  SetAntwort(L"phrasesvc", L"BelegtextForLumo");
  EXPECT_FALSE(Helper::GetCEText(workSpace.get(), Y_ID(1), L"de", erster, zweiter));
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
  // The flag changes the kind of message box, not whether it appears: the same log is shown as an
  // error with false and as a hint with true.
  Helper::ReportPositionsErfassungsLog(log, true);
  EXPECT_EQ(user.messages.at(0).GetArt(), Y_Message::ArtFehler);
  EXPECT_EQ(user.messages.at(1).GetArt(), Y_Message::ArtHinweis);
}

}  // namespace
