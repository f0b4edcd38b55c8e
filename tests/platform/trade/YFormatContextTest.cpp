// Values as people of a region read them: on prints, in reports.
#include "platform/trade/YFormatContext.h"

#include "platform/core/YExchangeItem.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YQuendPrinting.h"
#include "platform/trade/YReporterBasis.h"
#include "platform/trade/YXFieldValueFiller.h"
#include "support/TestStammdaten.h"

namespace {
const IRegionalschema* Inland() { return YGetRegionalschemaServer().GetEntry(Stammdaten::Inland); }
const IEinheit* Einheit(const Y_ID& kid) { return YGetEinheitenServer().GetEntry(kid); }

TEST(YFormatContext, WritesValuesAsTheRegionDoes) {
  const TestStammdaten stammdaten;
  const Y_FormatContext deutsch(Inland(), L"de"), neutral;
  const Y_Waehrung euro = *Inland()->GetStdWaehrung();
  const IEinheit* const meter = Einheit(Stammdaten::Meter);
  // Units and ten-thousandths both carry the sign: -1234 and -5000 make -1234.50.
  EXPECT_EQ(deutsch.GetValueFormattedAsPreis(Y_Currency(-1234, -5000), &euro), L"-1.234,50 €");
  // Without a region there is a decimal point and no grouping, and without a currency no symbol.
  EXPECT_EQ(neutral.GetValueFormattedAsPreis(Y_Currency(1234, 5000), nullptr), L"1234.50");
  EXPECT_EQ(deutsch.GetValueFormattedAsEinheit(1.2, meter), L"1,200 m");
  // The metre brings three decimal places; without a unit two are written.
  EXPECT_EQ(deutsch.GetValueFormattedAsEinheit(1.2, nullptr), L"1,20");
  EXPECT_EQ(deutsch.GetValueFormattedAsProzent(19, 2), L"19,00 %");
  // The half is rounded up at the one place asked for: ,25 becomes ,3.
  EXPECT_EQ(deutsch.GetValueFormattedAsMenge(1234567.25, 1), L"1.234.567,3");
  EXPECT_EQ(deutsch.GetValueFormattedAsTime(Y_Time(7, 5, 0)), L"07:05");

  Y_FieldValue wert;
  // The sum 0.1 + 0.2 is slightly more than 0.3 as a double, and the text must not show that tail.
  // Whole numbers get no decimal places.
  const std::pair<double, Y_LStringW> zahlen[] = {{0.1 + 0.2, L"0,3"}, {1500, L"1.500"}, {-0.25, L"-0,25"}, {0, L"0"}};
  for (const auto& [zahl, text] : zahlen) {
    wert.SetDoubleValue(zahl);
    EXPECT_EQ(deutsch.GetValueFormatted(wert), text);
  }
  wert.SetDateValue(Y_Date(2024, 5, 1));
  EXPECT_EQ(deutsch.GetValueFormatted(wert), L"01.05.2024");
}

TEST(YUnitValue, PrintsPartsOfAQuantity) {
  const TestStammdaten stammdaten;
  const Y_FormatContext deutsch(Inland(), L"de");
  Y_FieldContainerInfo info(&deutsch);
  Y_QuendPrinting::Y_UnitValue menge;
  menge.Set(Y_Menge(2.5, Einheit(Stammdaten::Quadratmeter)));
  // The table uses "?" for a key that is refused, so one column holds both the texts and the
  // failures. FARBE names no part of a quantity.
  for (const auto& [key, erwartet] :
       std::map<Y_LStringW, Y_LStringW>{{L"", L"2,50 m²"}, {L"wert", L"2,50"}, {L"EINHEIT", L"m²"}, {L"FARBE", L"?"}}) {
    Y_FieldContainerItem item(key);
    const bool gefuellt = menge.FillFieldContainer(key, item, &info);
    EXPECT_EQ(gefuellt ? item.GetValue().ToString() : Y_LStringW(L"?"), erwartet);
  }
}

TEST(YXFieldValueFiller, FollowsThePathIntoTheTree) {
  Y_ExchangeItemClass baum(L"root");
  auto& fluegel = baum.AddNew<Y_ExchangeItemClass>(L"fluegel");
  fluegel.AddItem(L"breite", 812.5);
  fluegel.AddItem(L"griff", X_String());
  const Y_XFieldValueFiller filler(baum);
  // A path may begin with the name of the root or directly below it, and upper and lower case do
  // not matter.
  for (const Y_LStringW& key : {Y_LStringW(L"root\\FLUEGEL\\Breite"), Y_LStringW(L"fluegel\\breite")}) {
    Y_FieldContainerItem item(key);
    EXPECT_TRUE(filler.FillItem(item, key));
    // The number goes in as a plain value, so its text has a decimal point and no regional format.
    EXPECT_EQ(item.GetValue().ToString(), L"812.5");
  }
  Y_FieldContainerItem item(L"");
  // The old text shows that an empty value in the tree counts as found and clears the target
  // instead of leaving it alone.
  item.GetValue().SetStringValue(L"alt");
  EXPECT_TRUE(filler.FillItem(item, L"fluegel\\griff"));
  EXPECT_TRUE(item.GetValue().IsEmpty());
  // No value is found when the path stops at a node with children, names a missing child or a
  // missing node, or goes on below a value.
  for (const Y_LStringW& key : {Y_LStringW(L"fluegel"), Y_LStringW(L"fluegel\\hoehe"), Y_LStringW(L"tuer\\breite"),
                                Y_LStringW(L"fluegel\\breite\\mm"), Y_LStringW()})
    EXPECT_FALSE(filler.FillItem(item, key)) << key.ToUtf8();
}

// Makes the inherited methods public that the test calls directly.
class Reporter : public Y_ReporterBasis {
 public:
  using Y_ReporterBasis::GetEvaluatedPercentString;
  using Y_ReporterBasis::GetValueFormattedAsPreis;
  using Y_ReporterBasis::StoreResourcePictureEmbeddedForReport;
  using Y_ReporterBasis::WriteTabHeaderToReport;
};

TEST(YReporterBasis, WritesWithCurrencyAndRegion) {
  const TestStammdaten stammdaten;
  Reporter reporter;
  // Before a region is set, amounts are written in the neutral form, without a symbol.
  EXPECT_EQ(reporter.GetValueFormattedAsPreis(Y_Currency(5, 0)), L"5.00");
  EXPECT_FALSE(reporter.InitFormatServer(nullptr, L"de"));
  EXPECT_FALSE(reporter.InitFormatServer(Inland(), L""));
  // Refused calls do no lasting harm: a complete one still works after them.
  ASSERT_TRUE(reporter.InitFormatServer(Inland(), L"de"));
  reporter.InitWaehrung(Inland()->GetStdWaehrung());
  EXPECT_EQ(reporter.GetValueFormattedAsPreis(Y_Currency(5, 0)), L"5,00 €");
  // The second argument leaves out the currency symbol but keeps the regional format.
  EXPECT_EQ(reporter.GetValueFormattedAsPreis(Y_Currency(5, 0), true), L"5,00");
  // The two placeholders touch each other, so the space before the percent sign has to come from
  // what is filled in.
  EXPECT_EQ(reporter.GetEvaluatedPercentString(L"Rabatt @(1)@(2)", 12.5), L"Rabatt 12,50 %");

  Y_Report report(false, false);
  report.AddFormat(Y_ReportEntry::Table, true);
  // Each column gives its heading, a class and further attributes. The class is wrapped in
  // class="...", while the third text goes into the tag as it is.
  reporter.WriteTabHeaderToReport(report, L"", {{L"Pos", L"nr", L""}, {L"Text", L"", L"colspan=\"2\""}});
  Y_LStringW html;
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, reporter.GetError()));
  EXPECT_NE(html.ToUtf8().find("<th class=\"nr\">Pos</th>"), std::string::npos) << html.ToUtf8();
  EXPECT_NE(html.ToUtf8().find("colspan=\"2\">Text</th>"), std::string::npos) << html.ToUtf8();

  Y_LStringW bild = L"alt";
  // A picture that does not exist is no failure: the call succeeds and empties the target, so no
  // older picture stays in it.
  EXPECT_TRUE(reporter.StoreResourcePictureEmbeddedForReport(L"GIBT_ES_NICHT.BMP", bild, reporter.GetError()));
  EXPECT_TRUE(bild.IsEmpty());
}
}  // namespace
