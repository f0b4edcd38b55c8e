/*
 * Checks the record that the calculation of totals can keep of its steps, as a page in the log
 * folder or as a workbook handed to the screen. Some tests let a totals calculation write it,
 * others drive the logger themselves: Create chooses the form, the Log calls add blocks, and the
 * result is looked at after Close. The fixture directs the settings to a temporary folder and
 * creates a document of 1200.00 with a discount of 5 %.
 */
#include "lumo/totals/YSummenLogger.h"

#include "lumo/totals/YFibuSummenListe.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "support/LogSettings.h"
#include "support/RecordingScreenHost.h"
#include "support/TempFolder.h"
#include "support/TestSummen.h"
#include "support/Workbook.h"

namespace {
class SummenLogger : public TestSummen {
 protected:
  SummenLogger() {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    YGetSettings().Install(std::make_unique<LogSettings>(ordner.Directory().GetFileName()));
    Add({.Preis = 1000});
    Add({.Preis = 200, .Montage = true});
    Add<Y_KundenRabattEntry>(Prozent(-5));
  }
  // The settings are shared by the whole process and name this test's folder, so they are taken
  // out while the folder member still exists.
  ~SummenLogger() override { YGetSettings().Install(std::unique_ptr<ISystemSettings>()); }
  // Finds the texts in the given order, each search starting where the last hit began. Two equal
  // texts in a row would thus match the same place; put another between them, as the commission
  // test does.
  testing::AssertionResult Zeigt(const std::string& protokoll, const Texte& nacheinander) const {
    const std::string seite = ordner.Read("log/" + protokoll + ".htm");
    for (std::size_t stelle = 0; const std::string& text : nacheinander)
      if ((stelle = seite.find(text, stelle)) == seite.npos) return testing::AssertionFailure() << text << seite;
    return testing::AssertionSuccess();
  }

  const TempFolder ordner;
};

TEST_F(SummenLogger, WritesNothingUnlessAsked) {
  ASSERT_TRUE(Y_SumTabSummenErsteller().DoWork(beleg));
  EXPECT_TRUE(std::filesystem::is_empty(ordner.Path()));
}

TEST_F(SummenLogger, ThePageShowsTheSumsAfterEachLine) {
  Y_SumTabSummenErsteller summen;
  summen.SetProtokollModus(Y_SummenLogger::AlsReport);
  ASSERT_TRUE(summen.DoWork(beleg));
  // The discount leaves out the 200.00 of assembly, so 1200.00 falls by 50.00. Gross is 1150.00 x
  // 1.19 = 1368.50, of which services are 200.00 x 1.19 = 238.00.
  EXPECT_TRUE(Zeigt("Protokoll_der_Summenerstellung_der_SumTab_B-1",
                    {"Start", "Gesamtsumme: 1.200,00", "Rabattfähig: 1.000,00", "After ", "Gesamtsumme: 1.150,00",
                     ">End<", "19,00 %", "Bruttobetrag: 1.368,50", "Dienstleistungsanteil: 238,00"}));
}

TEST_F(SummenLogger, TheSumsForCommissionsAreShownAfterPositionsAndLinesAndAtTheEnd) {
  Y_VertreterSummenErsteller summen;
  summen.SetProtokollModus(Y_SummenLogger::AlsReport);
  ASSERT_TRUE(summen.DoWork(beleg));
  EXPECT_TRUE(Zeigt("Protokoll_Vertretersummenermittlung_B-1",
                    {"nach den Positionen", "Gesamtsumme: 1.200,00", "Abschlägen", "Gesamtsumme: 1.150,00",
                     "Endergebnis", "Gesamtsumme: 1.150,00"}));
}

TEST_F(SummenLogger, AFailedWriteIsReportedWithItsReason) {
  // A file of this name keeps the log folder from being created, so the page cannot be written.
  ordner.Write("log", "a file in the place of the folder");
  Y_Error gruende;
  const Y_ErrorHandlerCookie sammler(gruende);
  Y_SummenLogger logger;
  logger.Create(Y_SummenLogger::AlsReport, nullptr);
  logger.Close(L"Protokoll");
  EXPECT_FALSE(gruende.ErrorItemListe().empty());

  RecordingScreenHost bildschirm;
  // Emptied, so that the failure of the page cannot pass for that of the workbook.
  gruende = {};
  setenv("TMPDIR", "/missing", 1);
  logger.Create(Y_SummenLogger::AlsTabelle, nullptr);
  logger.LogBetrag(L"Netto", {});
  logger.Close({});
  // The variable holds for the whole process; left in place, it would make later tests fail as
  // well.
  unsetenv("TMPDIR");
  EXPECT_TRUE(std::ranges::count(gruende.ErrorItemListe(), L"YSCREEN_ERR_WORKBOOK", &Y_ErrorItem::GetKey));
  EXPECT_TRUE(bildschirm.documents.empty());
}

TEST_F(SummenLogger, TheWorkbookHoldsTypedCellsBlockBelowBlock) {
  RecordingScreenHost bildschirm;
  Y_FibuSummenListe summen;
  Y_FibuSummenListEntry& summe = summen.emplace_back();
  summe.NettoSumme = Betrag(12.5);
  summe.IdMwst2 = Mwst7;
  summe.SkontoFaehig = true;
  Y_SummenLogger logger;
  logger.Create(Y_SummenLogger::AlsTabelle, beleg);
  logger.LogFibuSummen(L"Konten", summen);
  logger.LogBetrag(L"Differenz", Betrag(-1));
  logger.Close({});

  ASSERT_EQ(bildschirm.documents.size(), 1u);
  // Copied, since the workbook it comes from is gone after this statement.
  auto zellen = Workbook(bildschirm.documents[0]).sheets.begin()->second;
  // The workbook is not written to the fixture's folder, so the test removes it itself.
  std::filesystem::remove(bildschirm.documents[0].GetFileName().ToUtf8());
  const std::string zweiterKey = YGetMWSTKeySystemServer().GetEntry(Mwst7)->GetKurzBez().ToUtf8();
  // Title, headings and values stand in rows 1, 3 and 4, and the next block begins in row 8. The
  // amount has to arrive as a number, 12.5, not as formatted text.
  const std::pair<std::string, std::string> erwartet[] = {{"A1", "Konten"}, {"A3", "Nettosumme"}, {"A4", "12.5"},
                                                          {"B4", "-"},      {"E4", zweiterKey},   {"F4", "1"},
                                                          {"H3", ""},       {"A8", "Differenz"},  {"B8", "-1"}};
  for (const auto& [zelle, wert] : erwartet) EXPECT_EQ(zellen[zelle].value, wert) << zelle;
  EXPECT_FALSE(zellen["A4"].isText);
}
}  // namespace
