// From a tender file to a bill of quantities
#include <regex>

#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/gaeb/YGaebX83Reader.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"
#include "support/TestGaeb.h"

using namespace X83;

namespace {
// Fixture for the way in: a test composes a tender from small pieces of XML, imports it and looks
// at the entries, texts and messages that come out. Import is for tenders that have to succeed;
// TryImport returns whether it worked and leaves the reasons in failure. Messages in errors pile
// up over several imports of one test, so counts are compared with those before, or Clear is
// called first.
class Tenders : public testing::Test, public TestGaeb {
 protected:
  // The items get a section 01 around them, so a test finds item 10 as 01.10.
  void ImportItems(const Xml& items, const Xml& info = {}) { Import(Tender(Category("01", List(items)), info)); }
  // Every entry adds a pair of brackets, headings and remarks too, so an entry without a number
  // shows up as [] instead of being missed.
  std::string Numbers() const {
    std::string numbers;
    for (const ILvTabEntry* entry : Table()) numbers += "[" + entry->GetLvNbr().ToString().ToUtf8() + "]";
    return numbers;
  }
  // The opening text is kept per language and read in that of the document. A bar stands for each
  // line break, so that expected texts fit on one line.
  std::string Vortext() const {
    IRTFStream text;
    lv->GetMultiLanguageVortext().GetText(lv->GetIsoSprachCode(Mandant), text, NoError());
    return text.GetText(L"|").ToUtf8();
  }
  // Looks for the key among all reasons, because a refusal may give more than one.
  bool HasReason(const Y_LStringW& key) const {
    return std::ranges::count(failure.ErrorItemListe(), key, &Y_ErrorItem::GetKey) > 0;
  }
};

Xml Text(const Xml& content) { return "<Text>" + content + "</Text>"; }
Xml Span(const std::string& text) { return "<span>" + text + "</span>"; }
Xml Repeat(const Xml& piece, int times) {
  Xml all;
  while (times-- > 0) all += piece;
  return all;
}

// A tender may have odd or unknown parts in its head without being refused: BoQID is not supported
// and "bald" is no date, yet neither may count as an error. The empty OpenDate and Phone are there
// to be passed over.
TEST_F(Tenders, HeadAndOwnerReachTheDocument) {
  Import(Tender(List(Item("10")), {},
                "<AwardInfo><OpenDate/><BoQID>x</BoQID><EvalEnd>bald</EvalEnd></AwardInfo>"
                "<OWN><Address><Name1>Stadt</Name1><Name2>\n  "
                "Ulm\n</Name2><PCode>89073</PCode><Phone/><Fax>12</Fax></Address></OWN>"
                "<AddText><OutlineAddText>" +
                    Span("Frist") + "</OutlineAddText><DetailAddText>" + Paragraph("Mai") +
                    "</DetailAddText></AddText><CTR/><AddText><DetailAddText>" + Paragraph("Ort") +
                    "</DetailAddText></AddText>"));
  // The four fields are joined, so a value that lands in the wrong one breaks the comparison as
  // well.
  EXPECT_EQ(lv->GetProjektNr() + lv->GetProjektDesc() + lv->GetGaebNr() + lv->GetGaebId(), L"P-7SchuleLos 3B");
  EXPECT_EQ(lv->GetAnschrift().GetName(), L"Ulm");
  // The address names no country, and Germany is assumed.
  EXPECT_EQ(lv->GetAnschrift().GetLandIso2Key(), L"DE");
  // Outline and detail of the first AddText come one after the other, and the second AddText still
  // joins them although CTR stands in between.
  EXPECT_EQ(Vortext(), "Frist|Mai|Ort");
  EXPECT_TRUE(errors.Has(L"ERR_XMLREAD_NODE_UNSUPPORTED") && errors.Has(L"ERR_XMLREAD_VALUE_FORMAT"));
  EXPECT_EQ(errors.Count(AT_Error), 0);
}

TEST_F(Tenders, NumbersFollowTheCategories) {
  const Xml withoutLabel = "<BoQCtgy ID='C2' RNoPart='02'><BoQBody>" +
                           Category("a", List("<Item ID='X' RNoPart='0020' RNoIndex='B'/>")) + "</BoQBody></BoQCtgy>";
  // Item 0010 lies directly below 1.01 although the breakdown has a third level of sections. That
  // level stays empty in the number, hence the two dots in 1.01..0010. The last level has an
  // unknown type, which is reported but does not disturb the numbers.
  Import(Tender(Category("1", Category("01", List(Item("0010"))) + withoutLabel),
                Level("Lot") + Level("BoQLevel") + Level("BoQLevel") + Level("Item") + Level("Stufe")));
  EXPECT_EQ(Numbers(), "[1][1.01][1.01..0010][1.02][1.02.a][1.02.a.0020.B]");
  EXPECT_EQ(Entry(L"1.01").GetKurzBez(), L"Titel 01");
  // An item is tied to its section by key, not just by a number that begins alike.
  EXPECT_EQ(Entry(L"1.01..0010").GetIdCat().GetValue(), Entry(L"1.01").GetKid());
  EXPECT_TRUE(errors.Has(L"ERR_XMLREAD_VALUE_ENUM_UNKNOWN"));
}

// Each row is a tender of one item. A number may have a sign, a bare decimal point, leading zeros
// or blanks around it; what is no finite number, such as INF, counts as 0. A lump sum without a
// quantity is 1.
TEST_F(Tenders, QuantitiesAndUnits) {
  const struct {
    Xml content;
    double menge;
    Y_LStringW einheit;
    // QtyTBD makes the quantity free for the bidder, even where the client suggests one, as with
    // the 40.
    bool frei;
    // A unit that the company lacks falls back to Stck. So that 5 t are not priced as 5 pieces,
    // the long text then begins with the unit that the tender named.
    std::string text;
  } cases[] = {{"<Qty>12.5</Qty><QU>m2</QU>", 12.5, L"m²", false, ""},
               {"<Qty>+.5</Qty>", 0.5, L"Stck", false, ""},
               {"<Qty>-007.</Qty>", -7, L"Stck", false, ""},
               {"<Qty> 3 </Qty><QU> kg </QU>", 3, L"Kg", false, ""},
               {"<Qty>8</Qty><QU>h</QU>", 8, L"Std", false, ""},
               {"<QtyTBD>Yes</QtyTBD><QU>Stk</QU>", 0, L"Stck", true, ""},
               {"<QtyTBD>Yes</QtyTBD><Qty>40</Qty><QU/>", 40, L"Stck", true, ""},
               {"<Qty/><Description/>", 0, L"Stck", false, ""},
               {"<Qty>INF</Qty>", 0, L"Stck", false, ""},
               {"<LumpSumItem>Yes</LumpSumItem>", 1, L"Stck", false, ""},
               {"<Qty>5</Qty><QU>t</QU>" + Description("Stahl"), 5, L"Stck", false, "*** Einheit t|Stahl"},
               {"<Qty>5</Qty><QU>\n  km\n</QU>", 5, L"Stck", false, "*** Einheit km"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.content);
    ImportItems(Item("10", c.content));
    const Y_LvTabEntryMenge& menge = Entry(L"01.10").GetArtikelMenge();
    EXPECT_EQ(menge.GetArtikelMenge().GetValue(), c.menge);
    EXPECT_EQ(menge.GetEinheit()->GetKurzBez(), c.einheit);
    EXPECT_EQ(menge.IsFreieMenge(), c.frei);
    EXPECT_EQ(LongText(L"01.10"), c.text);
  }
}

// The company calls its unit "qm", so a search by the short name m² would find nothing. The key of
// the unit is compared because it stays the same when the name changes.
TEST_F(Tenders, SquareMetresAreReadUnderTheNameThatTheCompanyGivesThem) {
  IEinheit quadratmeter = *YGetEinheitenServer().GetEntry(Y_EinheitId::Quadratmeter);
  quadratmeter.SetKurzBez(L"qm");
  ASSERT_TRUE(YGetEinheitenServer().Save(quadratmeter, NoError()));
  ImportItems(Item("10", "<Qty>5</Qty><QU>m2</QU>"));
  EXPECT_EQ(Entry(L"01.10").GetMenge().GetEinheit()->GetKid(), Y_EinheitId::Quadratmeter);
}

// What the document has no field for is written as lines above the long text, so that the bidder
// sees it. Several marks on one item give several lines. A dropped item has just the one line,
// without its description or its mark as an alternative.
TEST_F(Tenders, SpecialPositionsAreAnnounced) {
  const std::pair<Xml, std::string> cases[] = {
      {"<ALNGroupNo>1</ALNGroupNo><ALNSerNo>00</ALNSerNo>", "*** Grundposition 1.00|K"},
      {"<ALNGroupNo>1</ALNGroupNo><ALNSerNo>2</ALNSerNo><Provis>\n WithTotal\n</Provis>",
       "*** Wahlposition 1.2 zu 1.0|*** Bedarfsposition mit GB|K"},
      {"<Provis>WithoutTotal</Provis>", "*** Bedarfsposition ohne GB|K"},
      {"<HourIt> yes </HourIt><LumpSumItem>Yes</LumpSumItem>", "*** Regieposition|*** Pauschalposition|K"},
      {"<NotAppl>Yes</NotAppl><ALNSerNo>1</ALNSerNo>", "*** Position entfällt"},
      {"<RefRNo IDRef='ID20'/>", "gemäß Position 01.20|K"},  // both follow it
      {"<RefPerfNo IDRef='D'/>", "gemäß Ausführungsbeschreibung 2|K"},
      {"<CtlgAssign><CtlgID>c</CtlgID><CtlgCode>334</CtlgCode></CtlgAssign>", "DIN 276: 334|K"}};
  for (const auto& [content, text] : cases) {
    // The item is imported along with everything that the rows refer to: item 20, the PerfDescr D
    // and the catalogue c, whose name is looked up by its ID. References are resolved although
    // their targets come later.
    ImportItems(
        Item("10", content + Description("K")) + Item("20") + "<PerfDescr ID='D'><PerfNo>\n2\n</PerfNo></PerfDescr>",
        Level("BoQLevel") + "<Ctlg><CtlgID>c</CtlgID><CtlgName>DIN 276</CtlgName></Ctlg>");
    EXPECT_EQ(LongText(L"01.10"), text);
  }
  // Twelve digits are grouped as 2.3/3.2.2: 012345678901 becomes 01.234/567.89.01. Any gap in that
  // pattern would mislead, so the nine digits below stay as they are.
  EXPECT_EQ(Y_GaebX83Reader::FormatStLNo(L"012345678901"), L"StL-Nr. 01.234/567.89.01");
  EXPECT_EQ(Y_GaebX83Reader::FormatStLNo(L"012345678"), L"StL-Nr. 012345678");
}

// An item without a description of its own says where to find it and nothing else; even the lump
// sum is not announced here. The markup likewise has no short text to put above its list of items.
TEST_F(Tenders, APositionMaySayOnlyWhichOneDescribesIt) {
  ImportItems(Item("10", "<LumpSumItem>Yes</LumpSumItem><RefRNo IDRef='ID20'/>") + Item("20", Description("Fenster")) +
              "<MarkupItem ID='Z' RNoPart='30'><MarkupType>AllInCat</MarkupType></MarkupItem>");
  EXPECT_EQ(LongText(L"01.10"), "gemäß Position 01.20");
  EXPECT_EQ(LongText(L"01.30"), "Zuschlag auf die Position(en) 01.10, 01.20");
}

TEST_F(Tenders, AnAlternativeKeepsItsSubDescriptions) {
  const auto sub = [](const std::string& no, int gap) {
    return "<SubDescr><SubDNo>" + no + "</SubDNo>" + Description("U" + no, Gap(gap)) + "<Qty>1</Qty></SubDescr>";
  };
  // The gaps 7, 8 and 9 are spread over the lead description and its two parts. They end up in one
  // list of the item in reading order, so the third has the label 9.
  ImportItems(Item("10", "<ALNSerNo>1</ALNSerNo>" + Description("K", Gap(7)) + "<SumDescr>Yes</SumDescr>" +
                             sub("1", 8) + sub("2", 9)));
  const ILvTabEntry& item = Entry(L"01.10");
  EXPECT_TRUE(item.IsAlternativ());
  EXPECT_EQ(item.GetKurzBez(), L"K");
  EXPECT_EQ(LongText(L"01.10"),
            "*** Leitbeschreibung|K|Fabrikat||*** Unterbeschreibung 1|U1|Fabrikat|*** Unterbeschreibung 2|U2|Fabrikat");
  ASSERT_EQ(item.GetTextErgaenzungen().Anzahl(), 3);
  EXPECT_EQ(item.GetTextErgaenzungen()[2].GetLbl(), L"9");
}

TEST_F(Tenders, FormattedTextsKeepTheirLines) {
  // Without the outline the short text is not put before the long one, so the rows below show the
  // formatted text alone.
  settings.SetWithOutline(false);
  // Blanks inside a span are part of the text, even two in a row, while a line break at the end is
  // dropped. An empty paragraph makes an empty line, but one with only a br does not make two.
  // Lists, pictures and tables end the line. Each cell starts with a tab, an empty one too, so the
  // columns stay in place: an empty cell and then 2 give "\t\t2".
  const std::pair<Xml, std::string> cases[] = {
      {"<p>" + Span("a") + Span(" ") + Span("b<!-- x -->c") + "<br/>" + Span("d") + "</p><p/>" + Paragraph("e"),
       "a bc|d||e"},
      {Span("a") + "<p><br/></p>" + Span("b") + "<div/>" + Span("c"), "a|b|c"},
      {Span("a") + "<ul/>" + Span("b") + "<ol><li/></ol>" + Span("c") + "<table/>" + Span("d"), "a|b|c|d"},
      {"<ul><li>" + Span("a") + "</li><li>" + Paragraph("b") + "</li></ul><ol/><page/>" + Span("c"), "a|b|c"},
      {"<ul><li>" + Span("a") + "</li><ol><li>" + Span("b") + "</li><ul><li>" + Span("c") + "</li></ul></ol></ul>",
       "a|b|c"},
      {"<p>" + Span("a") + Span("  ") + Span("b") + Span("\t") + Span("c") + Span("\n  ") + "</p>", "a  b\tc"},
      {Span("a") + "<Image Type='image/jpeg'>R0lGODlhAQABAIAAAAAAAP///yw\n AAAAAAQABAAACAUwAOw==</Image>" + Span("b"),
       "a|b"},
      {"<table><thead><tr><th>" + Span("B") + "</th><th>" + Span("H") + "</th></tr></thead><tbody/><tr><td/><td>" +
           Paragraph("2") + "</td></tr></table>",
       "\tB\tH|\t\t2"},
      {"<p>" + Span("a") + "<image Type='image/gif'>R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==</image>" +
           Span("b") + "</p>",
       "a|b"},
      {"\n  ohne Absatz\n", "ohne Absatz"},  // as some programs write it
      {"<p>a</p><ul><li>b</li></ul><table><tr><td>c</td></tr></table>", "a|b|\tc"},
      {"<p>a <b>b</b> c</p>", "a b c"},
      {"<h2>a</h2><p><a href='x'>b</a>" + Span(" ") + "<font size='2'>c</font></p>", "a|b c"}};
  for (const auto& [content, text] : cases) {
    ImportItems(Item("10", Description("K", Text(content))));
    EXPECT_EQ(LongText(L"01.10"), text);
    EXPECT_EQ(Entry(L"01.10").GetKurzBez(), L"K");
  }
  // The short text is found whether it has an element of its own or stands directly in OutlTxt.
  for (const char* text : {"<TextOutlTxt>Tür</TextOutlTxt>", "Tür"}) {
    ImportItems(
        Item("10", Xml("<Description><OutlineText><OutlTxt>") + text + "</OutlTxt></OutlineText></Description>"));
    EXPECT_EQ(Entry(L"01.10").GetKurzBez(), L"Tür");
  }
  // None of the forms above may raise a message; this has to be checked before the imports below,
  // which do raise some.
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  ImportItems(Item("10", Description("K", Text("<p>" + Span("a") + "<br/>outside of a span</p>of a paragraph"))));
  EXPECT_EQ(LongText(L"01.10"), "a|outside of a span|of a paragraph");
  // Markup inside a span is read through for its text: b vanishes, br breaks the line and sup
  // leaves a plain 2, so that "m2" remains.
  ImportItems(Item("10", Description("K", Text("<p>" + Span("1200<br/><b>1400</b> mm ") + Span("innen") +
                                               "</p><p>2 m<sup>2</sup> weiß " + Span("<b>matt</b>") +
                                               "</p><div><p>a</p><ul><li>b</li></ul></div>"))));
  EXPECT_EQ(LongText(L"01.10"), "1200|1400 mm innen|2 m2 weiß matt|a|b");
  // Line breaks with indentation come from the layout of the file. They count as one blank between
  // words and as nothing at the edges of the paragraph.
  ImportItems(
      Item("10", Description("K", Text("<p>\n  Fenster " + Span("weiß") + "\n  innen, " + Span("2") + "-fach\n</p>"))));
  EXPECT_EQ(LongText(L"01.10"), "Fenster weiß innen, 2-fach");
  EXPECT_TRUE(errors.Has(L"ERR_XMLREAD_NODE_UNKNOWN"));
}

// Gaps are found at any depth: in a paragraph, a list, a cell of a table and beside the text.
// Their order has to follow the text, because the bid returns the answers by label.
TEST_F(Tenders, GapsInsideATextAreTheBiddersToo) {
  const Xml text = "<p>" + Span("a") + Gap(1) + Span("b") + "</p><ul><li>" + Gap(2) + "</li></ul><table><tr><td><div>" +
                   Gap(3) + "</div></td></tr></table>";
  ImportItems(Item("10", Description("K", Text(text) + Gap(4))));
  EXPECT_EQ(LongText(L"01.10"), "K|a|Fabrikat|b|Fabrikat|\tFabrikat|Fabrikat");
  Y_LStringW labels;
  for (const Y_LvTabEntryTsbInfo& gap : Entry(L"01.10").GetTextErgaenzungen()) labels += gap.GetLbl();
  EXPECT_EQ(labels, L"1234");

  std::string heading = Tender(Category("01", List(Item("10"))));
  // A heading has nothing for the bidder to fill in, so a gap in its label leaves no entry to
  // answer.
  heading.insert(heading.find("</LblTx>"), Gap(5));
  Import(heading);
  EXPECT_FALSE(Entry(L"01").HasTextErgaenzungen());
}

// The reference takes the place of the missing lead description. The empty line sets off the first
// sub-description just as it does below a full text.
TEST_F(Tenders, SubDescriptionsNeedNoDescriptionAboveThem) {
  ImportItems(Item("10", "<SumDescr>Yes</SumDescr><RefRNo IDRef='ID20'/><SubDescr><SubDNo>1</SubDNo>" +
                             Description("U") + "</SubDescr>") +
              Item("20"));
  EXPECT_EQ(LongText(L"01.10"), "gemäß Position 01.20||*** Unterbeschreibung 1|U");
}

TEST_F(Tenders, WhatTheSchemasAllowIsRead) {
  // Neither the predicted quantity nor prices in the tender may disturb the import: the quantity
  // stays 2 and does not become 3.
  const Xml item = Item("10", "<Qty>2</Qty><PredQty>3</PredQty><UP>1</UP><UPComp1>1</UPComp1><TimeQu>1</TimeQu>");
  const Xml plain =
      Tender(List(item + Markup("20", "AllInCat", "<Markup>5</Markup><IT>0</IT>")), {},
             "<AwardInfo><OpenDate>2026-03-05+01:00</OpenDate><EvalEnd>2026-04-01Z</EvalEnd></AwardInfo>");
  // Puts a prefix before each element name, opening and closing, and leaves attributes alone.
  // Elements have to be known by their local name, so both forms must give the same entries.
  const Xml prefixed = std::regex_replace(plain, std::regex("(</?)([A-Za-z])"), "$1gaeb:$2");
  for (const Xml& tender : {plain, prefixed}) {
    Import(tender);
    // The items lie outside any section while the breakdown expects one, so their number begins
    // with an empty part.
    EXPECT_EQ(Numbers(), "[.10][.20]");
    EXPECT_EQ(Entry(L".10").GetMenge().GetValue(), 2);
    EXPECT_EQ(Entry(L".20").GetKurzBez(), L"Zuschlag");
  }
  // Covers both imports: dates with a time zone, as +01:00 or Z, are valid.
  EXPECT_FALSE(errors.Has(L"ERR_XMLREAD_VALUE_FORMAT"));
}

TEST(TenderStyles, AreReadWithTheirBlanks) {
  Y_XMLDOMDocument document;
  Y_XMLDOMNode span;
  ASSERT_TRUE(document.LoadBytes(
      "<span style='font-weight: bold; text-align: center;x;color: rgb(255, 300,7);font-size:9.0pt;font-size:-1pt'/>",
      {}, NoError()));
  document.GetFirstChild(span);
  Y_GaebTextFormat format;
  // The style is read piece by piece, and a bad piece does not spoil the rest: "x" has no value
  // and is skipped, and -1pt does not replace the 9 that was set before. Of the colour, only the
  // part that is out of range is lost: 300 becomes 0, not 255.
  ASSERT_TRUE(Y_GaebX83Reader().ReadStyleAttribute(span, format));
  EXPECT_EQ(format.Font, (Y_FontInfo{.pointSize = 9, .color = {255, 0, 7}, .effects = Y_FontInfo::Bold}));
  EXPECT_EQ(format.Paragraph.GetAlignment(), 2);
}

// A markup on the items before it reaches back to the last group of markups. So 3 and 4 both cover
// 1 and 2, as no item stands between them, while 6 covers 5 alone. Markup 7 picks the marked items
// 1 and 5 across those borders, and 8 follows its list, even to item 9 further down.
TEST_F(Tenders, MarkupItemsFindTheirItems) {
  const Xml marked = "<MarkupIt>Yes</MarkupIt><Qty>1</Qty>";
  const Xml list =
      List(Item("1", marked) + "<PerfDescr ID='D'/>" + Item("2") + Markup("3", "AllInCat") + Markup("4", "AllInCat") +
           Item("5", marked) + Markup("6", "AllInCat") + Markup("7", "IdentAsMark") +
           Markup("8", "ListInSubQty", "<MarkupSubQty><RefItem IDRef='ID2'/><RefItem IDRef='ID9'/></MarkupSubQty>") +
           Item("9"));
  // The same list runs once without sections and once in a section with a level left empty, so the
  // references have to use full numbers such as 01..1.
  const std::pair<Xml, std::string> areas[] = {{Tender(list, Level("Item")), ""},
                                               {Tender(Category("01", list), Repeat(Level("BoQLevel"), 2)), "01.."}};
  for (const auto& [tender, area] : areas) {
    Import(tender);
    // Each character of the second string is the number of one item: "12" means items 1 and 2.
    const std::pair<Y_LStringW, std::string> markups[] = {
        {L"ID3", "12"}, {L"ID4", "12"}, {L"ID6", "5"}, {L"ID7", "15"}, {L"ID8", "29"}};
    for (const auto& [id, items] : markups) {
      // The first "Zuschlag" is the short text of the entry; the line after it lists the items
      // that it applies to.
      std::string line = "Zuschlag|Zuschlag auf die Position(en) " + area + items[0];
      if (items.size() > 1) line += ", " + area + items[1];
      EXPECT_EQ(LongText(id), line);
      EXPECT_EQ(Entry(id).GetMarkupItemEntry()->GetAnzRefPos(), int(items.size()));
    }
  }
}

// All five items count for markup 6, 5 * 100 = 500, though some share an ID or have none, so they
// cannot be collected by ID. In markup 7, "A" is both the section and item 1; the item is meant,
// which gives 100.
TEST_F(Tenders, MarkupsFindTheirItemsWithoutIdsOfTheirOwn) {
  // A section and an item with one id, two items with one, and two with none
  Import(Tender(Category(
      "1",
      List(Item("1", "<Qty>1</Qty>", "A") + Item("2", "<Qty>1</Qty>", "B") + Item("3", "<Qty>1</Qty>", "B") +
           "<Item RNoPart='4'><Qty>1</Qty></Item>" + "<Item RNoPart='5'><Qty>1</Qty></Item>" + Markup("6", "AllInCat") +
           Markup("7", "ListInSubQty", "<MarkupSubQty><RefItem IDRef='A'/></MarkupSubQty>") +
           Markup("8", "ListInSubQty", "<MarkupSubQty><RefItem IDRef='X'/></MarkupSubQty>") +
           Markup("9", "AllInCat", "<NotAppl>Yes</NotAppl>")),
      "A")));
  for (const Y_LStringW& number : Y_String_Array{L"1.1", L"1.2", L"1.3", L"1.4", L"1.5"}) SetPrice(Entry(number), 100);
  ASSERT_TRUE(lv->AktualisiereAlles());
  EXPECT_EQ(Entry(L"1.6").GetMarkupItemEntry()->GetRefPosSumme(Mandant), Betrag(500));
  EXPECT_EQ(Entry(L"1.7").GetMarkupItemEntry()->GetRefPosSumme(Mandant), Betrag(100));
  EXPECT_EQ(Entry(L"1.9").GetMarkupItemEntry()->GetAnzRefPos(), 0);  // it is dropped
  EXPECT_TRUE(errors.Has(L"ERR_GAEB_ID_TWICE") && errors.Has(L"ERR_GAEB_MARKUP_REF"));
  // Has to stand before the second import, which does raise this message. The dropped markup 9
  // covers nothing either, but nobody needs to be told about that.
  EXPECT_FALSE(errors.Has(L"ERR_GAEB_MARKUP_EMPTY"));

  Import(Tender(List(Markup("1", "AllInCat") + Item("2") +
                     Markup("3", "", "<MarkupSubQty><RefItem IDRef='ID2'/></MarkupSubQty>"))));
  EXPECT_EQ(Entry(L"ID3").GetMarkupItemEntry()->GetAnzRefPos(), 1) << "the list tells, without a type";
  EXPECT_TRUE(errors.Has(L"ERR_GAEB_MARKUP_EMPTY")) << "the items follow it";
}

// An empty rate means the 19 percent of the document and is no fault, while 0 is a rate of its
// own. Text, negative numbers, 1000 and NaN fall back to 19 with one warning each. A comma is read
// like a point.
TEST_F(Tenders, WithoutARateOfItsOwnAnItemHasTheDocuments) {
  const std::tuple<Xml, double, int> cases[] = {{"7.00", 7, 0},  {"7,0", 7, 0}, {"0", 0, 0},     {"", 19, 0},
                                                {"voll", 19, 1}, {"-3", 19, 1}, {"1000", 19, 1}, {"NaN", 19, 1}};
  for (const auto& [text, rate, warnings] : cases) {
    SCOPED_TRACE(text);
    // Messages pile up over the rows, so just the increase is compared.
    const int before = errors.Count(AT_Warning);
    ImportItems(Item("10", "<Qty>1</Qty><VAT>" + text + "</VAT>"));
    SetPrice(Entry(L"01.10"), 100);
    ASSERT_TRUE(lv->AktualisiereAlles());
    EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(100 + rate));
    EXPECT_EQ(errors.Count(AT_Warning), before + warnings);
  }
}

// The gross total is compared after the process was written and read into a second one: 116 shows
// that the rate went along, where a fallback to the usual one would give 119.
TEST_F(Tenders, ARateThatTheCompanyDoesNotHaveIsReadBackWithItsProcess) {
  ImportItems(Item("10", "<Qty>1</Qty><VAT>16</VAT>"));
  SetPrice(Entry(L"01.10"), 100);
  ASSERT_TRUE(lv->AktualisiereAlles());
  Y_ExchangeItemClass item(L"vorgang");
  Y_VkVorgang gelesen(workSpace.get());
  ASSERT_TRUE(vorgang->ToExchangeItem(&item) && gelesen.FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_EQ(gelesen.GetBeleg(lv->GetKid())->GetBelegBruttoSumme(Mandant), Betrag(116));
}

// A part quantity of a markup, a second bill and a foreign currency are not taken over but would
// alter the price, so each of them has to be reported.
TEST_F(Tenders, WhatWouldChangeTheTotalIsNotPassedOverInSilence) {
  Import(Tender(List(Item("1") + Markup("2", "ListInSubQty",
                                        "<MarkupSubQty><RefItem IDRef='ID1'/><SubQty>0.5</SubQty></MarkupSubQty>"))));
  EXPECT_EQ(errors.Count(AT_Warning), 1);
  Xml twoBills = Tender({});
  // The blank after BoQ keeps the search from stopping at longer names such as BoQInfo; 6 is the
  // length of the closing tag, which belongs to the copied piece.
  const std::size_t bill = twoBills.find("<BoQ "), end = twoBills.find("</BoQ>") + 6;
  twoBills.insert(end, twoBills.substr(bill, end - bill));
  Import(twoBills);
  EXPECT_EQ(errors.Count(AT_Warning), 2);
  // The currency of the award decides, and that of the project counts only where the award has
  // none. So CHF in the project is no matter when the award says EUR.
  const std::tuple<Xml, Xml, bool> currencies[] = {
      {"", "EUR", false}, {"", "CHF", true}, {"CHF", "", true}, {"CHF", "EUR", false}};
  for (const auto& [project, award, warned] : currencies) {
    errors.Clear();
    const auto currency = [](const Xml& code) { return code.empty() ? code : "<Cur>" + code + "</Cur>"; };
    Xml tender = Tender({}, {}, "<AwardInfo>" + currency(award) + "</AwardInfo>");
    Import(tender.insert(tender.find("</PrjInfo>"), currency(project)));
    EXPECT_EQ(errors.Has(L"ERF_ERR_WAEHRUNG_MISMATCH"), warned) << project << " " << award;
  }
}

// Dropping a section drops everything below it, even an item that says No for itself. All three
// items get a price of 100, but the net total is that of 2.20 alone.
TEST_F(Tenders, WhatTheClientHasDroppedCostsNothing) {
  Import(Tender("<BoQCtgy ID='C' RNoPart='1'><NotApplBoQ>Yes</NotApplBoQ><BoQBody>" +
                Category("1", List(Item("10", "<NotAppl>No</NotAppl><Qty>1</Qty>"))) + "</BoQBody></BoQCtgy>" +
                Category("2", List(Item("20") + Item("30", "<NotAppl>Yes</NotAppl><Qty>5</Qty>")))));
  for (const Y_LStringW& number : Y_String_Array{L"1.1.10", L"2.20", L"2.30"}) SetPrice(Entry(number), 100);
  ASSERT_TRUE(lv->AktualisiereAlles());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(100));
  for (const Y_LStringW& number : Y_String_Array{L"1.1.10", L"2.30"})
    EXPECT_TRUE(Entry(number).IsPreisDarstNEP()) << "nor does the window that answers it";
}

// The serial 0 marks the section that counts and 1 the one offered instead. Everything inside the
// second is out, also where a section or item in it has the serial 0 again. Three windows at 300
// therefore add up to 300.
TEST_F(Tenders, OfTwoSectionsToChooseFromOnlyTheFirstCounts) {
  const auto section = [](const std::string& number, const std::string& serial, const Xml& body) {
    return "<BoQCtgy ID='C" + number + "' RNoPart='" + number + "'><ALNBGroupNo>7</ALNBGroupNo><ALNBSerNo>" + serial +
           "</ALNBSerNo><BoQBody>" + body + "</BoQBody></BoQCtgy>";
  };
  const auto window = [](const Xml& id, const Xml& group = {}) {
    return List(Item("10", group + "<Qty>1</Qty>" + Description("Fenster"), id));
  };
  Import(Tender(
      section("1", "0", window("PVC")) +
      section("2", "1", Category("1", window("Oak")) + section("2", "0", window("Larch", "<ALNSerNo>0</ALNSerNo>")))));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  for (const Y_LStringW& id : Y_String_Array{L"PVC", L"Oak", L"Larch"}) SetPrice(Entry(id), 300);
  ASSERT_TRUE(lv->AktualisiereAlles());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(300));
  // The item takes over the mark of its section, although another section lies between them.
  EXPECT_TRUE(LongText(L"Oak").starts_with("*** Wahlposition 7.1 zu 7.0|")) << LongText(L"Oak");
}

// An item wants a breakdown only if the bill names components: without NoUPComps even an explicit
// Yes has no effect. With three of them, item 10 is split without asking for it, and only the No
// of item 20 prevents that.
TEST_F(Tenders, PricesAreSplitOnlyIntoComponentsThatExist) {
  const Xml items = Item("10") + Item("20", "<UPBkdn>No</UPBkdn>") + Item("30", "<UPBkdn>Yes</UPBkdn>");
  ImportItems(items);
  EXPECT_FALSE(Entry(L"01.30").GetArtikelPreis().IsSplit());
  ImportItems(items,
              Level("BoQLevel") + "<NoUPComps>3</NoUPComps><LblUPComp2>Stoffe</LblUPComp2><LblUPComp6>x</LblUPComp6>");
  EXPECT_EQ(Entry(L"01.10").GetArtikelPreis().GetAnzEpSplit().GetValue(), 3);
  EXPECT_FALSE(Entry(L"01.20").GetArtikelPreis().IsSplit());
  // The list counts from 0, so label 2 is found at 1.
  EXPECT_EQ(lv->GetEpSplitInfo()[1].GetText(), L"Stoffe");
}

TEST_F(Tenders, TheHeadOfTheBillCanJoinTheOpeningText) {
  const Xml conditions = "<AddText><DetailAddText>" + Paragraph("VOB") + "</DetailAddText></AddText>";
  const Xml remark = "<Remark ID='R'>" + Description("K", Text(Paragraph("Zufahrt"))) + "</Remark>";
  const Xml perf =
      "<PerfDescr ID='D'><PerfNo>2</PerfNo><PerfLbl>\n Glas\n</PerfLbl>" + Description("ESG") + "</PerfDescr>";
  // With this setting, remarks and descriptions above the first section go into the opening text,
  // after the conditions and in their own order. The remark inside section 01 stays an entry, the
  // [] below.
  settings.SetVortextFromLvBereich(true);
  Import(Tender(remark + perf + Category("01", List(remark)), {}, conditions));
  EXPECT_EQ(Vortext(), "VOB|Zufahrt|*** Ausführungsbeschreibung 2|Glas|ESG");
  EXPECT_EQ(Numbers(), "[01][]");
  const Xml gap = "<Remark ID='G'>" + Description("K", Gap(7)) + "</Remark>";
  // The empty remark leaves no trace in the opening text. The one with a gap stays in the table,
  // because only an entry can hold the answer.
  Import(Tender("<Remark ID='L'/>" + gap + Category("01", {}), {}, conditions));
  EXPECT_EQ(Vortext(), "VOB");
  EXPECT_EQ(Entry(L"G").GetTextErgaenzungen().Anzahl(), 1) << "an opening text has nothing to fill in";
}

// Each row breaks one thing in a tender that is otherwise accepted, and the key tells at which
// stage it was refused. The two pictures fail differently: one as a value that cannot be read, the
// other when the text is built.
TEST_F(Tenders, BadOnesAreRefusedWithTheReason) {
  const Xml good = Tender(List(Item("10")));
  const auto withText = [](const Xml& text) { return Tender(List(Item("10", Description("K", Text(text))))); };
  Xml bid = good;
  // Changes the data phase from 83 to 84, which makes a bid of it; a bid may not be imported as a
  // tender.
  bid.replace(bid.find(">83<"), 4, ">84<");
  const std::pair<Xml, Y_LStringW> cases[] = {
      {good.substr(0, good.size() - 30), L"YCORE_ERR_XML"},
      {"Sehr geehrte Damen und Herren", L"YCORE_ERR_XML"},
      {"<Invoice/>", L"ERR_XMLREAD_ROOT_MISSING"},
      {bid, L"ERR_GAEB_DATA_PHASE"},
      {"<GAEB><Award><DP>83</DP></Award></GAEB>", L"ERR_GAEB_NO_BOQ"},
      {Tender(List(Item("10", "<gaeb2000info/>"))), L"ERR_XMLREAD_NODE_UNKNOWN"},
      {Tender("<Remark/>"), L"ERR_XMLREAD_ATTRIB_MISSING"},
      {Tender({}, "<NoUPComps>2000000000</NoUPComps>"), L"ERR_XMLREAD_VALUE_RANGE"},
      {withText("<image>AAAA</image>"), L"ERR_RTFGENERATION"},
      {withText("<image>?</image>"), L"ERR_XMLREAD_VALUE_FORMAT"},
      {withText(Repeat("<ul><li>", 50000) + Repeat("</li></ul>", 50000)), L"ERR_XMLREAD_DEPTH"},
      {Tender(Repeat("<BoQCtgy><BoQBody>", 50000) + Repeat("</BoQBody></BoQCtgy>", 50000)), L"ERR_XMLREAD_DEPTH"}};
  for (const auto& [tender, reason] : cases) {
    EXPECT_FALSE(TryImport(tender));
    EXPECT_TRUE(HasReason(reason)) << reason.ToUtf8() << " is not in " << failure.ToString().ToUtf8();
  }
  // The counterpart to the refused gaeb2000info: in this spelling the element is accepted, and so
  // is one with a foreign prefix.
  EXPECT_TRUE(TryImport(Tender(List(Item("10", "<GAEB2000Info/><BP:x/>")))));
  // A good tender is refused as well when there is no process to take the document.
  vorgang = nullptr;
  EXPECT_FALSE(TryImport(good));
  EXPECT_TRUE(HasReason(L"LUMO_ERR_REF_VORGANG_NULL_KEY"));
}

TEST_F(Tenders, CancellingStopsAtOnce) {
  const Xml tender = Tender(Category("01", List(Repeat(Item("10"), 5))));
  // The undisturbed run comes first, as it shows how many steps there are to cancel at.
  Import(tender);
  // Goes back from the last step to the first, so that each place where the import asks is tried
  // once. As many reports as allowed steps means that nothing more was done after the cancelling.
  for (stepsUntilCancel = int(progress.size()); stepsUntilCancel > 0; --stepsUntilCancel) {  // reading and building
    progress.clear();
    EXPECT_FALSE(TryImport(tender));
    EXPECT_EQ(std::ssize(progress), stepsUntilCancel);
  }
}

TEST_F(Tenders, TheRestOfTheHeadAndTheCatalogueOfAnItemAreRead) {
  const Xml katalog =
      "<Description><STLBBau><STLBBauCtlg><CtlgName>STLB-Bau</CtlgName><VersDate>2024-04</VersDate><WCtg>026</WCtg>"
      "</STLBBauCtlg><STLBBauID><ArtChrIdent>7</ArtChrIdent></STLBBauID></STLBBau></Description>";
  // Blanks around the unit of the warranty and a comma in its percentage are accepted, as the
  // check for messages below confirms.
  Xml tender =
      Tender(Category("01", List(Item("10", katalog))), {},
             "<AwardInfo><WarrDur>4</WarrDur><WarrUnit>\nYears </WarrUnit><WarrantPcnt>3,5</WarrantPcnt></AwardInfo>"
             "<OWN><Address><Name1>Stadt</Name1><Country>D</Country></Address></OWN>");
  tender.insert(tender.find("</PrjInfo>"), "<Descrip>" + Paragraph("Turnhalle") + "</Descrip><Cur>EUR</Cur>");
  // This AddText stands at the end of the file, behind the award, and so becomes the closing text
  // instead of the opening one.
  tender.insert(tender.find("</GAEB>"), "<AddText><DetailAddText>" + Paragraph("Ende") + "</DetailAddText></AddText>");
  Import(tender);
  IRTFStream nachtext;
  lv->GetMultiLanguageNachtext().GetText(lv->GetIsoSprachCode(Mandant), nachtext, NoError());
  EXPECT_EQ(nachtext.GetText(L"|"), L"Ende");
  EXPECT_EQ(lv->GetProjektDesc(), L"Turnhalle");
  EXPECT_EQ(lv->GetAnschrift().GetLandIso2Key(), L"DE");
  // The item has no text, so the catalogue with its date and section is named in its place.
  EXPECT_EQ(LongText(L"01.10"), "STLB-Bau: 2024-04 026");
  EXPECT_EQ(GetMeldungen(), "");
  // The country may be given as a code, as the D above, or by its German name; both lead to the
  // two letters of ISO.
  Import(Tender({}, {}, "<OWN><Address><City>Wien</City><Country>Österreich</Country></Address></OWN>"));
  EXPECT_EQ(lv->GetAnschrift().GetLandIso2Key(), L"AT");
}

TEST(TenderSettings, ComeBackFromTheirArchive) {
  Y_GaebX83ImportSettings settings, geladen;
  settings.SetBelegNummer(Y_LStringW(L"LV-7"));
  // The two flags get different values, so that a mix-up in the order of storing and loading would
  // show.
  settings.SetWithOutline(false);
  settings.SetLessCrLf(true);
  Y_Archive archive;
  settings.StoreToArchive(archive);
  archive.Reset();
  geladen.LoadFromArchive(archive);
  EXPECT_EQ(geladen.GetBelegNummer(), settings.GetBelegNummer());
  EXPECT_TRUE(geladen.LessCrLf() && !geladen.WithOutline());
}
}  // namespace
