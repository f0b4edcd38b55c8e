/*
 * Checks the status reports of a bill of quantities and of a single item in it, on a small tender
 * of two items that the fixture imports.
 */
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/pricereports/YLvTabStatusReporter.h"
#include "platform/screen/YResource.h"
#include "support/ReportZeilen.h"
#include "support/TestGaeb.h"

namespace {
class LvStatusReport : public testing::Test, public TestGaeb {
 protected:
  LvStatusReport() {
    using namespace X83;
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    Import(Tender(Category("01", List(Item("0010", "<Qty>4</Qty>" + Description("Tür &amp; Tor")) + Item("0020")))));
    progress.clear();
  }
  bool Zeigt(const char* text) const { return ReportZeilen(report).html.find(text) != std::string::npos; }
  Y_Report report;
};

TEST_F(LvStatusReport, AnItemShowsItsPricesAndItsHandOver) {
  SetPrice(Entry(L"01.0010"), 250);
  ASSERT_TRUE(Y_LvTabStatusReporter().DoWork(&Entry(L"01.0010"), report));
  // 4 pieces at 250 make 1.000,00. The ampersand is escaped in the imported text and has to be
  // escaped again in the HTML.
  for (const char* text : {"Status von Position 01.0010", "Tür &amp; Tor", "Gesamtpreis: 1.000,00 €", ">Übergabe<"})
    EXPECT_TRUE(Zeigt(text)) << text;
}

TEST_F(LvStatusReport, CancelledItShowsTheItemsSoFar) {
  ASSERT_TRUE(Y_BelegStatusReporter().DoWork(lv, report));
  EXPECT_TRUE(Zeigt(">01.0020<"));
  report.RemoveAll();
  stepsUntilCancel = 1;
  // The fixture itself is passed in and cancels after one step. DoWork then returns false, but the
  // item already written stays in the report.
  EXPECT_FALSE(Y_BelegStatusReporter(this).DoWork(lv, report));
  EXPECT_TRUE(Zeigt(">01.0010<"));
  EXPECT_FALSE(Zeigt(">01.0020<"));
}
}  // namespace
