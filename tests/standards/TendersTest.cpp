// Real tenders are imported, priced, stored and answered.
#include <regex>

#include "Standards.h"
#include "lumo/gaeb/YBelegGaebX84PreviewReporter.h"
#include "platform/core/YXMLDOM.h"
#include "support/TestGaeb.h"

namespace {
// One row of the table of expected values, and also the form in which the test collects what it
// has found. The first and last numbers are those of items, not of categories.
struct Facts {  // counted without the library
  std::string file, version;
  int categories = 0, items = 0, markups = 0;
  double quantities = 0;
  std::string first, last;
};

// Turns a file of phase 81 into a tender of phase 83 by dropping its estimated quantities and
// changing the phase; others are returned byte for byte.
std::string ReadAsTender(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  const std::string xml{std::istreambuf_iterator<char>(in), {}};
  if (file.extension() != ".x81") return xml;
  const std::string withoutEstimates = std::regex_replace(xml, std::regex("<PredQty>[^<]*</PredQty>"), "");
  return std::regex_replace(withoutEstimates, std::regex("<DP>81</DP>"), "<DP>83</DP>");
}

// Of each item of a file: its id, and its number by the categories around it
void CollectNumbers(const Y_XMLDOMNode& node, Y_LStringW number, std::vector<std::string>& numbers) {
  // Gives an empty string for a missing attribute, which the caller takes as "no number part
  // here".
  const auto attribute = [&](const Y_LStringW& name) {
    Y_XMLDOMNamedNodeMap all;
    Y_XMLDOMNode one;
    return node.GetAttributes(all) && all.GetNamedItem(name, one) ? one.GetNodeValue() : Y_LStringW();
  };
  // The number is passed by value, so each branch extends its own copy and siblings do not see
  // each other's parts. An item 0010 with the id A in category 01 becomes "A/01/0010".
  if (!attribute(L"RNoPart").IsEmpty()) number += L"/" + attribute(L"RNoPart") + attribute(L"RNoIndex");
  if (node.GetNodeName() == L"Item" || node.GetNodeName() == L"MarkupItem")
    numbers.push_back((attribute(L"ID") + number).ToUtf8());
  Y_XMLDOMNode child;
  for (node.GetFirstChild(child); !child.IsNULL(); child.GetNextSibling(child)) CollectNumbers(child, number, numbers);
}

std::vector<std::string> NumbersOf(const std::string& xml) {
  Y_XMLDOMDocument document;
  std::vector<std::string> numbers;
  if (document.LoadBytes(xml, {}, NoError())) CollectNumbers(document, {}, numbers);
  return numbers;
}

// They have the quantity 1, which the file does not say.
int CountLumpSumsWithoutQuantity(const std::string& xml) {
  int count = 0;
  // A quantity that begins after the item's end belongs to a later one. If none follows at all,
  // find returns npos, which is greater than any position, so that case counts too.
  for (std::size_t at = 0; (at = xml.find("<LumpSumItem>Yes", at)) != xml.npos; ++at)
    count += xml.find("<Qty>", at) > xml.find("</Item>", at);
  return count;
}

void ExpectFacts(const Y_LvTab& table, const Facts& facts) {
  Facts found;
  for (const ILvTabEntry* const entry : table) {
    found.categories += entry->IsCategoryEntry();
    found.markups += entry->IsMarkupItemEntry();
    if (!entry->IsItemEntry()) continue;
    // Runs of dots, left by empty levels, shrink to one, so "01..0010" compares as "01.0010".
    found.last = std::regex_replace(entry->GetLvNbr().ToString().ToUtf8(), std::regex("\\.+"), ".");
    // The count is still 0 at the first item, so its number is kept as the first one, while the
    // last is overwritten by each item.
    if (found.items++ == 0) found.first = found.last;
    found.quantities += entry->GetMenge().GetValue();
  }
  EXPECT_EQ(std::tie(found.categories, found.items, found.markups, found.first, found.last),
            std::tie(facts.categories, facts.items, facts.markups, facts.first, facts.last));
  EXPECT_NEAR(found.quantities, facts.quantities, 0.0005);
}

// With every way of changing a price, so that the schema sees them all
void Price(TestGaeb& test) {
  // Counts on through both loops, so that the kinds of price change spread over the entries
  // instead of restarting.
  int line = 0;
  bool changed = false;
  for (ILvTabEntry* const entry : test.Table())
    if (entry->IsItemEntry()) test.SetPrice(*entry, 1.23 + ++line % 17);
  // The second loop takes a tenth of base prices, those of categories included, so the prices just
  // set must be calculated through first.
  ASSERT_TRUE(test.lv->AktualisiereAlles());
  for (ILvTabEntry* const entry : test.Table()) {
    Y_LvTabEntryPreis& preis = entry->GetArtikelPreis();
    const Y_Currency tenth = Y_Currency::FromDouble(preis.GetGrundPreis(test.Mandant).ToDouble() / 10).Round(2);
    // Markup items alternate between discount and surcharge. Items and categories go by the
    // remainder of five: 0 a percentage, 1 an amount, 2 a lump price, 3 and 4 no change. A base
    // price of 12.30 gives a tenth of 1.23 and so a lump price of 11.07.
    if (entry->IsMarkupItemEntry()) preis.ChangeRabattProzentTo(test.Mandant, ++line % 2 ? 3 : -5, changed);
    else if (!entry->IsItemEntry() && !entry->IsCategoryEntry()) continue;
    else if (++line % 5 == 0) preis.ChangeRabattProzentTo(test.Mandant, 2.5, changed);
    else if (line % 5 == 1) preis.ChangeRabattBetragTo(test.Mandant, tenth, changed);
    else if (line % 5 == 2)
      preis.ChangePauschalPreisTo(test.Mandant, preis.GetGrundPreis(test.Mandant) - tenth, changed);
    // Umlauts and the characters &, < and > show whether the export encodes and escapes text that
    // a bidder enters.
    if (entry->HasTextErgaenzungen()) entry->GetTextErgaenzungen().front().SetText(L"Müller & Söhne <Typ 3>");
  }
  ASSERT_TRUE(test.lv->AktualisiereAlles());
}

TEST_F(Standards, TendersAreReadAndAnswered) {
  std::ifstream table(GetFolder() / "gaeb/facts.tsv");
  std::string heading;
  ASSERT_TRUE(std::getline(table, heading));
  // Reading stops at the first row that does not fit, so the check for the end of the table after
  // the loop is needed to notice a malformed row that would cut the test short.
  for (Facts facts; table >> facts.file >> facts.version >> facts.categories >> facts.items >> facts.markups >>
                    facts.quantities >> facts.first >> facts.last;) {
    SCOPED_TRACE(facts.file);
    TestGaeb test;
    const std::string tender = ReadAsTender(GetFolder() / "gaeb/tenders" / facts.file);
    // A file without items is expected to be refused, and there is nothing further to check in it.
    const bool hasBill = facts.items > 0;
    EXPECT_EQ(test.TryImport(tender), hasBill) << test.failure.ToString().ToUtf8();
    if (!test.lv) continue;
    EXPECT_EQ(test.errors.Count(AT_Error), 0) << test.GetMeldungen();
    Price(test);
    // Taken before storing and loading, whereas the bid is exported afterwards, so the comparison
    // also covers the stored form.
    const Y_Currency summe = test.lv->GetBelegSumme(test.Mandant);
    test.lv = &test.SpeichereUndLade(*test.lv);
    // The table holds the quantities as the file states them, while the import gives 1 to each
    // lump sum without one. A file with 12.5 and two such items must therefore add up to 14.5.
    facts.quantities += CountLumpSumsWithoutQuantity(tender);
    ExpectFacts(test.Table(), facts);

    const std::string bid = test.Export();
    EXPECT_NE(bid.find("<TotalGross>" + summe.ToString(L'.', 2).ToUtf8() + "<"), bid.npos);
    // The bid must name the same items in the same order and under the same ids, or it could not
    // be matched to the tender.
    EXPECT_EQ(NumbersOf(bid), NumbersOf(tender));
    std::ofstream(GetOutput("gaeb") / (facts.file + ".X84")) << bid;
    Y_Report preview;
    EXPECT_TRUE(Y_BelegGaebX84PreviewReporter().DoWork(test.lv, preview));
  }
  EXPECT_TRUE(table.eof());
}
}  // namespace
