/*
 * Exports the prices of a tender to a CSV file, imports price lists in many states of repair and
 * checks the prices, sums and messages that result. Both directions share one file and one
 * settings object: the exporter writes the file, a test may overwrite it by hand, and the importer
 * reads it. Hints collect in the shared `errors` until it is cleared, while faults in a line stay
 * in the importer and make its run return false. A test that imports several times therefore
 * depends on the order of its steps.
 */
#include "lumo/boq/YLvPreisCsvDatenEinleser.h"
#include "lumo/boq/YLvPreisCsvDatenErsteller.h"
#include "lumo/boq/YLvTabEntryListe.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "support/TempFolder.h"
#include "support/TestLv.h"

namespace {
class LvPreisListe : public TestLv {
 protected:
  LvPreisListe() {
    settings.SetFile(folder.File("preise.csv"));
    settings.SetSkipLines(1);
  }
  // Fills the list anew on each call, because a test may divide an item or load the tender again
  // in between. The pointer is to a member, so the next call changes what it shows.
  Y_LvTabEntryListe* Alle() {
    m_alle.RemoveAll();
    for (ILvTabEntry* const entry : Tabelle()) m_alle.AddTail(entry);
    return &m_alle;
  }
  // Returns the lines of the file with the heading at index 0, so the first entry of the tender is
  // at index 1.
  Y_String_Array Exportiere() {
    Verlange(Y_LvPreisCsvDatenErsteller(Mandant).DoWork(Alle(), settings), "export");
    Y_UnicodeTextFile datei;
    datei.Open(settings.GetFile(), Y_UnicodeTextFile::Read, NoError());
    Y_String_Array inhalt;
    for (Y_LStringW zeile; datei.ReadLine(zeile);) inhalt.AddTail(zeile);
    return inhalt;
  }
  // Sets the columns up again before each run, since they depend on how the tender splits its unit
  // prices. Columns that a test has chosen itself would be lost here.
  bool Importiere() {
    return Y_LvPreisCsvDatenEinleser::InitCsvColumnList(settings, lv->GetEpSplitInfo()) &&
           einleser.DoWork(Alle(), settings);
  }

  TempFolder folder;
  Y_CsvImportSettings settings;
  Y_LvPreisCsvDatenEinleser einleser{Mandant};

 private:
  Y_LvTabEntryListe m_alle;
};

TEST_F(LvPreisListe, WhatIsWrittenIsReadBackWhateverTheTextsHold) {
  LiesBeispiel();
  // Holds what could break a line: a formula sign, the separator, a quote and a line break. In the
  // file they become a leading apostrophe, an underscore, a doubled quote and a space.
  Entry(L"1.1.20").SetKurzBez(L"=1+1; 3\" breit\nweiß");
  SetPreis(L"1.1.20", 80.125);
  SetRabatt(L"1.1.20", 10);
  Entry(L"1.1.30").SetLvNbr(Y_LStringW(L"1.1.10"));  // which a tender may have twice
  const Y_String_Array inhalt = Exportiere();
  ASSERT_EQ(inhalt.Anzahl(), 10);
  // 2.5 units at 80.125 are 200.3125, written as 200,31. Ten percent of it are 20.03, which leaves
  // 180.28.
  EXPECT_EQ(inhalt[4], L"1.1.20;\"'=1+1_ 3\"\" breit weiß\";80,125;2,500;200,31;10,00;20,03;180,28;");

  for (const wchar_t* const nummer : {L"1.1.10", L"1.1.20", L"2.10"}) SetPreis(Y_LStringW(std::wstring(nummer)), 1);
  ASSERT_TRUE(Importiere());
  EXPECT_EQ(Exportiere(), inhalt);
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(LvPreisListe, NeedsTheRegionWhoseAmountsItWrites) {
  LiesBeispiel();
  ASSERT_TRUE(YGetRegionalschemaServer().Delete(Stammdaten::Inland, NoError()));
  Y_LvPreisCsvDatenErsteller ersteller(Mandant);
  EXPECT_FALSE(ersteller.DoWork(Alle(), settings));
  ASSERT_FALSE(ersteller.GetError().ErrorItemListe().empty());
  EXPECT_EQ(ersteller.GetError().ErrorItemListe().back().GetKey(), L"ERR_BELEG_REGSCHEMA_MANDANT");
}

// A spreadsheet makes dates of some numbers, 1.1 of 1.10, and of all lines one field when it knows another separator.
TEST_F(LvPreisListe, PricesThatFindNoPositionAreNamed) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  LiesBeispiel();
  settings.SetSkipLines(0);
  ILvTabEntry& ohneNummer = Entry(L"2.10");
  ohneNummer.SetLvNbr(Y_LStringW());  // deleted by hand
  // The sum has an empty number, as the changed entry has, but must not become its price. Lines
  // without a readable price, such as the heading, give no message here.
  folder.Write("preise.csv", "Nr;Text;Preis\n1.1.20;;12,50\n;;\n;Summe;100\nStand März;;\n");
  EXPECT_TRUE(Importiere());
  EXPECT_EQ(ohneNummer.GetEinzelPreis(Mandant), Betrag(1000)) << "not the sum";
  EXPECT_EQ(GetMeldungen(), "");
  // Lines with a price but no entry are named in the order of the file. The second 1.1.20 is among
  // them because the first has used up that entry.
  folder.Write("preise.csv", "1.1;;\n01.01.2010;;5\n1.1.20;;12,50\n2.10,,7\n1.1.20;;9\n");
  EXPECT_TRUE(Importiere());
  EXPECT_NE(GetMeldungen().find("01.01.2010, 2.10,,7, 1.1.20"), std::string::npos) << GetMeldungen();

  errors.Clear();
  folder.Write("preise.csv", "Kunde;Name;Ort\nK-100;Berger;Ulm\n");  // another file
  EXPECT_TRUE(Importiere());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_CSV_LEER")) << GetMeldungen();
}

TEST_F(LvPreisListe, APositionThatTheListMakesFreeIsNamed) {
  Position(L"1", 10);
  Position(L"2", 5);
  Lies();
  // The first list leaves 2 without a price, as it was, so nothing is reported. The second takes
  // the 640 from 1 again, hence the hint, and 5 times 50 give the 250.
  for (const char* const haelfte : {"1;;640,00\n2;;0,00\n", "1;;0,00\n2;;50,00\n"}) {  // of two colleagues
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    folder.Write("preise.csv", std::string("LV-Nummer;Text;Einzelpreis\n") + haelfte);
    ASSERT_TRUE(Importiere());
  }
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(250));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_CSV_OHNE_PREIS")) << GetMeldungen();
}

TEST_F(LvPreisListe, AnAnswerToTheTenderFromBeforeItWasNumberedAnewNamesWhatItMisprices) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  for (const wchar_t* const nummer : {L"1", L"2", L"3", L"4"}) Position(Y_LStringW(std::wstring(nummer)), 10);
  Lies();
  Entry(L"2").SetKurzBez(L"Text 1");  // as ordinary as two equal windows
  for (const wchar_t* const nummer : {L"1", L"2", L"3", L"4"}) SetPreis(Y_LStringW(std::wstring(nummer)), 100);
  // This file stays as it is to the end, while the entries change. Entry 4 gets no hint for its
  // new wording as long as its quantity is still that of the file.
  Exportiere();
  ASSERT_TRUE(Importiere());
  Entry(L"3").SetKurzBez(L"Text 3, weiß");
  ASSERT_TRUE(Importiere());
  EXPECT_EQ(GetMeldungen(), "");
  Entry(L"4").SetKurzBez(L"Haustür");  // worded anew, or in the place of another one
  ASSERT_TRUE(Importiere());
  EXPECT_EQ(GetMeldungen(), "");
  Entry(L"4").GetArtikelMenge().ChangeArtikelMengeTo(1.0, changed);
  ASSERT_TRUE(Importiere());
  EXPECT_NE(GetMeldungen().find("Preise: 4"), std::string::npos) << GetMeldungen();
  errors.Clear();
  Entry(L"3").SetKurzBez(L"Haustür");  // a new one, and what was the third is the fourth
  Entry(L"4").SetKurzBez(L"Text 3");
  ASSERT_TRUE(Importiere());
  EXPECT_NE(GetMeldungen().find("Preise: 3"), std::string::npos) << GetMeldungen();
  EXPECT_EQ(errors.messages.size(), 1u);
}

// Then their quantities tell them apart. Another quantity is no reason to ask, nor is an entry that was added at the
// end.
TEST_F(LvPreisListe, SoDoesOneWhoseEntriesHaveEqualTexts) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  for (const auto& [nummer, menge] : {std::pair(L"1", 10), {L"2", 3}, {L"3", 5}, {L"4", 7}})
    Position(Y_LStringW(std::wstring(nummer)), menge);
  Lies();
  for (ILvTabEntry* const entry : Tabelle()) entry->SetKurzBez(L"Fenster");
  const std::string kopf = (L"Nr;Text;Preis;" + YTextOf(L"MENGE") + L"\n").ToUtf8();
  for (const char* const mengen :
       {"1;Fenster;100;10\n2;Fenster;30;3\n3;Fenster;50;10\n", "1;Fenster;100;10\n2;Fenster;50;5\n3;Fenster;70;7\n"}) {
    EXPECT_EQ(GetMeldungen(), "");
    folder.Write("preise.csv", kopf + mengen);
    ASSERT_TRUE(Importiere());
  }
  EXPECT_NE(GetMeldungen().find("Preise: 2, 3"), std::string::npos) << GetMeldungen();
}

// It is typed into the spreadsheet, or was agreed in the round of the tender that the list comes from.
TEST_F(LvPreisListe, ADiscountOrLumpSumThatIsNotReadIsNamed) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  for (const wchar_t* const nummer : {L"1", L"2", L"3", L"4"}) Position(Y_LStringW(std::wstring(nummer)), 10);
  Lies();
  SetPreis(L"3", 100);
  SetRabatt(L"3", 2.5);
  folder.Write("preise.csv",
               "LV-Nummer;Text;Einzelpreis;Menge;Grundpreis;Rabattsatz;Rabattbetrag;Gesamtpreis\n"
               "1;;100,00;10,000;1000,00;3%;0,00;1000,00\n2;;0,00;10,000;0,00;0,00;-900,00;900,00\n"
               "3;;200,00;10,000;1000,00;2,50;25,00;975,00\n4;;50,00;10,000;500,00;0,00;0,00;500,00\n");
  for (const int skipLines : {1, 0}) {  // which takes the heading for a line without a position
    settings.SetSkipLines(skipLines);
    ASSERT_TRUE(Importiere());
    EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(1000 + 1950 + 500));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_CSV_ANDERER_RABATT"));
    EXPECT_NE(GetMeldungen().find("als hier: 1, 2"), std::string::npos) << GetMeldungen();
    EXPECT_EQ(GetMeldungen().find(", 3"), std::string::npos);
    errors.Clear();
  }
}

// A colleague had the list while the item was divided into a window and its shutter.
TEST_F(LvPreisListe, AListFromBeforeAnItemWasDividedPricesItsFirstPart) {
  Position(L"1", 12);
  Position(L"2", 3);
  Lies();
  Zerlege(L"1", 2);
  // 1.b has no price yet, so 1.a takes the 640: 12 times 640 and 3 times 50 are 7830. The 100 for
  // 1.b add 1200 later, and from then on a price for the undivided 1 is not applied.
  folder.Write("preise.csv", "LV-Nummer;Text;Einzelpreis\n1;;640,00\n2;;50,00\n");
  ASSERT_TRUE(Importiere());
  EXPECT_EQ(Entry(L"1.a").GetEinzelPreis(Mandant), Betrag(640));
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(7830));
  SetPreis(L"1.b", 100);
  Exportiere();
  ASSERT_TRUE(Importiere());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(9030));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  folder.Write("preise.csv", "LV-Nummer;Text;Einzelpreis\n1;;700,00\n");  // of both, or of the window?
  ASSERT_TRUE(Importiere());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(9030));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_CSV_OHNE_POSITION"));
}

TEST_F(LvPreisListe, AFaultyLineIsNamedAndLeavesItsPrice) {
  LiesBeispiel();
  // In turn: no number, an unknown item, a blank line, a title, a missing column, a good price
  // between spaces and an amount too large. The good one is taken although the run fails.
  folder.Write(
      "preise.csv",
      "Nr;Text;Preis\n1.1.10;;teuer\n9.99;;5\n\n1.1;;7\n1.1.30\n 1.1.20 ;; 12,50 \n2.10;;9999999999999999,00\n");
  EXPECT_FALSE(Importiere());
  errors.HandleErrors(einleser.GetError());
  EXPECT_TRUE(errors.Has(L"ERR_CSV_IMP_NO_PRICE") && errors.Has(L"ERR_CSV_IMP_COLPOS_MISSING")) << GetMeldungen();
  EXPECT_EQ(Entry(L"1.1.30").GetEinzelPreis(Mandant), Betrag(999));
  EXPECT_EQ(Entry(L"2.10").GetEinzelPreis(Mandant), Betrag(1000));
  // 1.1.10 keeps its 400, and 2.5 units at 12.50 give 31.25. The 999 of 1.1.30 are not in this
  // sum.
  EXPECT_EQ(Gesamt(L"1.1"), Betrag(400 + 31.25));
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Gesamt(L"1") + Gesamt(L"2"));
}

// The quote before a text without end is a letter.
TEST_F(LvPreisListe, ATextMayHaveSeveralLines) {
  for (const wchar_t* const nummer : {L"1", L"2", L"3", L"4"}) Position(Y_LStringW(std::wstring(nummer)), 1);
  Lies();
  // The heading spans two lines of the file but counts as one skipped line. The quote that 2 opens
  // and does not close costs that line its price, yet 3 and 4 are still read.
  folder.Write("preise.csv",
               "Nr;\"Text\nund Farbe\";Preis\n1;\"Text 1,\r\n\r\n3\"\" breit\";\"10\n\"\n2;\"Text 2;20\n3;\"Text\" "
               "3;30\n4;\"\";40\n");
  EXPECT_FALSE(Importiere());
  EXPECT_EQ(einleser.GetError().ErrorItemListe().size(), 1u) << einleser.GetError().ToString().ToUtf8();
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(10 + 30 + 40));
}

TEST_F(LvPreisListe, AmountsAreReadAsASpreadsheetSavesThem) {
  for (const Y_LStringW& nummer : {Y_LStringW(L"1"), Y_LStringW(L"2"), Y_LStringW(L"3")}) Position(nummer, 1);
  Lies();
  // A dot before three digits groups thousands, so 12.000 is twelve thousand. In 100.50 two digits
  // follow, which is refused.
  folder.Write("preise.csv", "Nr;Text;Preis\n1;;1.234,50 €\n2;;12.000\n3;;100.50\n");
  EXPECT_FALSE(Importiere());  // the last one is from a program that speaks English
  EXPECT_EQ(einleser.GetError().ErrorItemListe().size(), 1u) << einleser.GetError().ToString().ToUtf8();
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(1234.5 + 12000));
}

TEST_F(LvPreisListe, ASplitPriceGoesByItsSharesAndAPlainOneByItself) {
  NachLohnUndStoffen(Position(L"10", 2));
  Position(L"20", 4);
  Lies();

  // For 10 the shares count, 30 and 70.5, and the 1 in the price column is ignored. For 20 it is
  // the other way round.
  folder.Write("preise.csv", "Kopf\n10;;30;70,5;1\n20;;0;0;12,5004\n");
  ASSERT_TRUE(Importiere()) << einleser.GetError().ToString().ToUtf8();
  EXPECT_EQ(Entry(L"20").GetEinzelPreis(Mandant), Betrag(12.50));
  lv = &SpeichereUndLade(*lv);
  EXPECT_EQ(Exportiere()[1], L"10;Text 10;30,00;70,50;100,50;2,000;201,00;0,00;0,00;201,00;");
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  SetPreis(L"20", 0);
  ASSERT_TRUE(Entry(L"10").GetArtikelPreis().ChangePreisAnteilTo(Mandant, {}, 0, changed) &&
              Entry(L"10").GetArtikelPreis().ChangePreisAnteilTo(Mandant, {}, 1, changed));
  folder.Write("preise.csv", "Kopf\n10;;0;0;100,50\n20;;0;0;12,5\n");  // from who has overlooked the shares
  ASSERT_TRUE(Importiere());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_CSV_OHNE_ANTEILE"));
  EXPECT_EQ(errors.messages.size(), 1u);
  folder.Write("preise.csv", "Kopf\n10;;30;70,5;0\n20;;0;0;12,5\n");
  ASSERT_TRUE(Importiere());
  // The wages fall from 30 to 0 here, which is reported as a lost price although the materials
  // still have one.
  folder.Write("preise.csv", "Kopf\n10;;0;75;0\n20;;0;0;12,5\n");  // from who knows the materials only
  ASSERT_TRUE(Importiere());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_CSV_OHNE_PREIS"));
  EXPECT_FALSE(Entry(L"10").GetArtikelPreis().ChangeArtikelPreisTo(Mandant, Betrag(5), changed));
}

// As the list of a tender with shares, whose wages would be the unit price here. Without the texts the quantity would.
TEST_F(LvPreisListe, AListWithOtherColumnsIsRefusedUntilTheUserShowsThePrice) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Position(L"10", 2);
  Lies();
  SetPreis(L"10", 100);
  // The price is expected in the third column. The first list has the quantity there and the
  // second the wages, so both are refused and the 100 stay.
  for (const char* const liste : {"LV-Nummer;Einzelpreis;Menge;\n10;100,50;2,000;\n",
                                  "LV-Nummer;Text;Lohn;Stoffe;Einzelpreis;\n10;;30,00;70,50;100,50;\n"}) {
    folder.Write("preise.csv", liste);
    EXPECT_FALSE(Importiere());
    EXPECT_EQ(Entry(L"10").GetEinzelPreis(Mandant), Betrag(100));
  }
  EXPECT_NE(einleser.GetError().ToString().ToUtf8().find("Spalte 5"), std::string::npos);

  Y_LvPreisCsvDatenEinleser::InitCsvColumnList(settings, lv->GetEpSplitInfo());
  // These are copies, since the reset below empties the list they come from.
  const Y_ColumnDef nummer = settings.GetColumns().front().second, preis = settings.GetColumns().back().second;
  settings.ResetColPosList();
  settings.AddColumn(nummer);
  settings.AddColumn(preis, 5);  // the user shows where it is
  // Calls the importer itself, because the helper would set up the usual columns again and forget
  // the fifth.
  EXPECT_TRUE(einleser.DoWork(Alle(), settings));
  EXPECT_EQ(Entry(L"10").GetEinzelPreis(Mandant), Betrag(100.50));
}
}  // namespace
