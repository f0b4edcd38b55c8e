/*
 * Checks the weight reports of a document and of a single position by rendering them to HTML and
 * searching that for keys and numbers. The fixture builds the windows and one report object; a
 * test hands both to a reporter's DoWork and reads the outcome through Zeigt. Optional parts stay
 * out of a document's total but belong to the report of a position.
 */
#include "lumo/documents/YGutschrift.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/production/YBelegGewichtReporter.h"
#include "lumo/reports/YPosTabGewichtJePosReporter.h"
#include "lumo/reports/YPosTabGewichtReporter.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/screen/YResource.h"
#include "support/TestTechnik.h"

namespace {
// Three windows of 30 kg, each with two handles of 0.2 kg and an alternative shutter of 5 kg
class GewichtReport : public TestTechnik {
 protected:
  GewichtReport() {
    AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Griff)).SetStueck(2);
    fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  }
  // Joins the number and the total weight of the listed rows, each followed by a blank, so an
  // expected text ends in a blank too.
  static std::string Gewichte(Y_PosTabGewichtJePosReporterBasis& reporter) {
    std::string text;
    for (const auto& row : *reporter.GetPositionsListe())
      for (const Y_LStringW& cell : Y_String_Array{L"nummer", L"ges_gewicht"})
        text +=
            YItemClass(row.get())->GetItemClass(cell)->GetItemValue(L"orivalue")->Get<X_String>().GetValue().ToUtf8() +
            " ";
    return text;
  }
  // Searches the whole HTML. With its brackets a key has to be the full text of an element:
  // >GRIFF< is not found in >GRIFF-S<. A failed conversion counts as not shown.
  bool Zeigt(const Y_LStringW& text) const {
    Y_LStringW html;
    return Y_HTMLReportFormater().ToString(report, html, NoError()) &&
           html.ToUtf8().find(text.ToUtf8()) != std::string::npos;
  }

  // Initialised before the constructor body runs, which already adds the handles to it. The 3 is
  // the number of pieces.
  Y_KonstruktionsEntry& fenster = Fenster({.mitRollladen = true}, 3);
  Y_Report report;
};

TEST_F(GewichtReport, OfADocumentBothReportsComeToTheSameTotalUnderItsHeader) {
  AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Griff))
      .SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(Y_BelegGewichtReporter(nullptr).DoWork(&angebot, report));
  // 3 * (30 + 2 * 0.2) = 91.2: neither the shutter's 5 kg nor the handle added above counts.
  for (const Y_LStringW& text : Y_String_Array{L"V-1", L"B-1", L"K-100", L"Anna Berger", L">GRIFF<", L"91,2"})
    EXPECT_TRUE(Zeigt(text)) << text.ToUtf8();
  EXPECT_FALSE(Zeigt(L">ROLL<"));

  // Keeps hits from the first report out of the checks on the second.
  report.RemoveAll();
  ASSERT_TRUE(Y_PosTabGewichtJePosReporter().DoWork(&angebot, report));
  EXPECT_TRUE(Zeigt(L"91,2"));
  EXPECT_FALSE(Zeigt(L">GRIFF<"));
}

// Screws and a rose, which come with the lock and are only offered
TEST_F(GewichtReport, OptionalPartsOfASummedAccessoryWeighNothing) {
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(
      summe->SetRefZubehoerTo(&AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Schlossgriff))) &&
      posTab->AddTail(std::move(summe)));
  // summe was moved into posTab and is empty now, so its parts are reached through the last entry.
  for (IZubehoerEntry* const teil : *posTab->pLast()->GetZubehoerListe())
    teil->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(angebot.AktualisiereAlles() && Y_BelegGewichtReporter(nullptr).DoWork(&angebot, report));
  EXPECT_TRUE(Zeigt(L">GRIFF-S<"));
  EXPECT_FALSE(Zeigt(L">ROSETTE<"));
}

TEST_F(GewichtReport, OfAPositionItShowsOnePieceWithItsAlternatives) {
  Y_PosTabGewichtReporter reporter;
  ASSERT_TRUE(reporter.DoWork(&fenster, report));
  // One piece with its alternative: 30 + 5 + 2 * 0.2 = 35.4, whatever the quantity of 3.
  EXPECT_EQ(Gewichte(reporter), "DK 30 ROLL 5 GRIFF 0.4 ");
  EXPECT_TRUE(Zeigt(L"35,4"));
}

// Having no weights to show is not a failure: DoWork still returns true.
TEST_F(GewichtReport, ACreditNoteGetsTheHintAlone) {
  ASSERT_TRUE(Y_BelegGewichtReporter(nullptr).DoWork(&Neu<Y_Gutschrift>(), report));
  EXPECT_TRUE(Zeigt(YGetResource()->GetText(L"ERF_HINT_BELEG_REPORT_NO_GEWICHTDETAILS")));
  EXPECT_FALSE(Zeigt(L"<table"));
}
}  // namespace
