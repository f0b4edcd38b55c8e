// From a priced bill of quantities to the bid and its preview
#include "lumo/boq/YItemEntry.h"
#include "lumo/gaeb/YBelegGaebX84PreviewReporter.h"
#include "lumo/gaeb/YGaebX84ExportManager.h"
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/trade/IMandant.h"
#include "support/TestGaeb.h"

using namespace X83;

namespace {
// Fixture for the way back to the client: a test imports a tender, puts prices into the entries of
// lv and compares pieces of the exported bid as text. GoogleTest builds a new fixture for each
// test, so document, messages and settings start afresh every time. Entries have to be looked up
// after the import, because the import is what creates them.
class Bids : public testing::Test, public TestGaeb {
 protected:
  // Each call exports again, so the result follows the entries as they stand at that moment. The
  // start is sought without the closing bracket, which lets elements with attributes match, but
  // also longer names that begin alike: "Total" would stop at "<Totals>". The end is the last
  // closing tag, so nested elements yield the outermost one, and lists side by side yield
  // everything from the first to the last. The tag has to occur in the bid.
  Xml Part(const std::string& tag) {  // what the outermost element of that name holds, with ' for "
    Xml bid = Export();
    std::ranges::replace(bid, '"', '\'');
    const std::size_t start = bid.find('>', bid.find("<" + tag)) + 1;
    return bid.substr(start, bid.rfind("</" + tag + ">") - start);
  }
  Y_LvTabEntryPreis& Preis(const Y_LStringW& number) { return Entry(number).GetArtikelPreis(); }
  // The setters for prices and quantities ask for this flag; no test here looks at it, since what
  // counts is the exported text.
  bool changed = false;
};

// One item of each kind shares a list, so the totals also prove which of them count: 3086.25 +
// 900.00 + 159.45 = 4145.70, and with 19 percent 4933.38. The alternative at 999 stays out of the
// sum.
TEST_F(Bids, CarryPricesAndWhatTheBidderFilledIn) {
  Import(Tender(List(Item("1", "<Qty>2.5</Qty>" + Description("K", Gap(31) + Gap(32))) + "<Remark ID='R'/>" +
                     Item("2", "<QtyTBD>Yes</QtyTBD><UPBkdn>No</UPBkdn>") +
                     Item("3", "<ALNSerNo>1</ALNSerNo><UPBkdn>No</UPBkdn><Qty>1</Qty>") + Markup("4", "AllInCat")),
                Level("Item") + "<NoUPComps>2</NoUPComps>"));
  // Only the first of the two gaps is filled, so the bid has to mark the other one with
  // Empty='Yes'. The ampersand shows that the answer is escaped on its way into the XML.
  Entry(L"1").GetTextErgaenzungen()[0].SetText(L"A & B");
  // The tender leaves this quantity to the bidder, which is why the bid names it for item 2 but
  // not for items 1 and 3, whose quantities the client knows already.
  Entry(L"2").GetArtikelMenge().ChangeArtikelMengeTo(10.0, changed);
  // Item 1 is split into two components and each gets 617.25, so its unit price is 1234.50 and its
  // total 2.5 * 1234.50 = 3086.25. Items 2 and 3 say no to the breakdown and take the price whole.
  SetPrice(Entry(L"1"), 617.25);
  SetPrice(Entry(L"2"), 100);
  SetPrice(Entry(L"3"), 999);
  // 10 * 100 would be 1000, so a lump sum of 900 appears in the bid as a discount of 10 percent.
  Preis(L"2").ChangePauschalPreisTo(Mandant, Betrag(900), changed);
  // A negative discount on a markup item is a markup: 4 percent of 3086.25 + 900.00 = 3986.25
  // gives 159.45.
  Preis(L"4").ChangeRabattProzentTo(Mandant, -4, changed);

  EXPECT_EQ(
      Part("Itemlist"),
      "<Item ID='ID1' RNoPart='1'><UP>1234.500</UP><UPComp1>617.250</UPComp1><UPComp2>617.250</UPComp2>"
      "<IT>3086.25</IT><Description><CompleteText><DetailTxt>"
      "<TextComplement MarkLbl='31' Kind='Bidder'><ComplBody><span>A &amp; B</span></ComplBody></TextComplement>"
      "<TextComplement Empty='Yes' MarkLbl='32' Kind='Bidder'><ComplBody><span></span></ComplBody></TextComplement>"
      "</DetailTxt></CompleteText></Description></Item>"
      "<Item ID='ID2' "
      "RNoPart='2'><Qty>10.000</Qty><UP>100.000</UP><DiscountPcnt>10.00</DiscountPcnt><IT>900.00</IT></Item>"
      "<Item ID='ID3' RNoPart='3'><UP>999.000</UP></Item>"
      "<MarkupItem ID='ID4' RNoPart='4'><ITMarkup>3986.25</ITMarkup><Markup>4.00</Markup><IT>159.45</IT></MarkupItem>");
  EXPECT_EQ(Part("Totals"), "<Total>4145.70</Total><VAT>19.00</VAT><TotalGross>4933.38</TotalGross>");
  // Export is searched directly here, without the exchange of quotes that Part makes, hence the
  // escaped ones. Namespace, version and date are checked in one string because they have to agree
  // with each other.
  EXPECT_NE(Export().find("<GAEB xmlns=\"http://www.gaeb.de/GAEB_DA_XML/200407\"><GAEBInfo><Version>3.1</Version>"
                          "<VersDate>2009-12<"),
            Xml::npos);
}

// A lump sum normally becomes a percentage on the price. Item 1 has no price to take it from, and
// item 2 costs 2 * 0.01 = 0.02, from which 900 would be a rise of 4,499,900 percent. In both cases
// the unit price itself is replaced: 900 / 4 = 225 and 900 / 2 = 450.
TEST_F(Bids, SpreadALumpSumThatNoPercentageLeadsTo) {
  Import(Tender(List(Item("1", "<Qty>4</Qty>") + Item("2", "<Qty>2</Qty>")), Level("Item")));
  SetPrice(Entry(L"2"), 0.01);
  for (const Y_LStringW& number : {Y_LStringW(L"1"), Y_LStringW(L"2")})
    ASSERT_TRUE(Preis(number).ChangePauschalPreisTo(Mandant, Betrag(900), changed));
  EXPECT_EQ(Part("Itemlist"),
            "<Item ID='ID1' RNoPart='1'><UP>225.000</UP><IT>900.00</IT></Item>"
            "<Item ID='ID2' RNoPart='2'><UP>450.000</UP><IT>900.00</IT></Item>");
}

TEST_F(Bids, TellWhoForgetsToRenewTheTotalsThatTheyAreThoseFromBefore) {
  Import(Tender(Category("01", List(Item("10", "<Qty>12</Qty>")))));
  SetPrice(Entry(L"01.10"), 100);
  Y_GaebX84ExportSettings ziel;
  ziel.SetDestDirectory(folder.Directory());
  // The order matters: once AktualisiereAlles has run, the totals are up to date and the hint
  // could no longer be provoked.
  for (const bool vergessen : {true, false}) {  // the first one names a total of 0.00
    // Without this the hint of the first round would still be found in the second.
    errors.Clear();
    // The short circuit skips the renewal when vergessen is set. The export has to succeed either
    // way, since old totals are worth a hint but no refusal.
    ASSERT_TRUE((vergessen || lv->AktualisiereAlles()) && Y_GaebX84ExportManager(nullptr, nullptr).DoWork(lv, ziel));
    EXPECT_EQ(errors.Has(L"LUMO_HINT_ALTE_SUMMEN"), vergessen);
  }
}

// The bid names a unit price with three decimals, so the total has to be built from that one:
// 12.346 * 1000 = 12346.00, where the price as entered would give 12345.60.
TEST_F(Bids, ComeToTheSameWhenTheClientAddsUpWhatTheyName) {
  Import(Tender(Category("01", List(Item("10", "<Qty>1000</Qty>")))));
  SetPrice(Entry(L"01.10"), 12.3456);
  ASSERT_TRUE(lv->AktualisiereAlles());
  // With two decimals the bid could only name 1.23 percent, which is 151.86. The true discount is
  // 152.35, so it is given as an amount.
  Preis(L"01").ChangeRabattProzentTo(Mandant, 1.234, changed);
  EXPECT_EQ(
      Part("BoQBody"),
      "<BoQCtgy ID='ID01' RNoPart='01'><BoQBody><Itemlist><Item ID='ID10' RNoPart='10'><UP>12.346</UP>"
      "<IT>12346.00</IT></Item></Itemlist></BoQBody><Totals><Total>12346.00</Total><DiscountAmt>152.35</DiscountAmt>"
      "<TotAfterDisc>12193.65</TotAfterDisc></Totals></BoQCtgy>");
}

TEST_F(Bids, NameWhatIsTakenOffAllOfIt) {
  Import(Tender(List(Item("1")), Level("Item")));
  SetPrice(Entry(L"1"), 1234.56);
  auto nachlass = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), lv->GetSummenDaten());
  // The reference is taken before the pointer is moved away. Moving hands over the same object, so
  // the row can still be changed below once the table of totals has it.
  Y_ZuAbschlagEntry& zeile = *nachlass;
  // 1234.56 less 3 percent is 1197.52, and the tax is reckoned on what remains: 1197.5232 * 1.19 =
  // 1425.05.
  ASSERT_TRUE(zeile.SetZuschlagProzentTo(-3) && lv->GetSummenDaten()->AppendEntry(std::move(nachlass)) &&
              lv->AktualisiereAlles());
  EXPECT_EQ(Part("Totals"),
            "<Total>1234.56</Total><DiscountPcnt>3.00</DiscountPcnt><TotAfterDisc>1197.52</TotAfterDisc>"
            "<VAT>19.00</VAT><TotalGross>1425.05</TotalGross>");
  // The same row now holds an amount, so the bid switches from DiscountPcnt to DiscountAmt:
  // 1234.56 - 34.56 = 1200.00, with tax 1428.00.
  ASSERT_TRUE(zeile.SetZuschlagBetragTo(Mandant, Betrag(-34.56)) && lv->AktualisiereAlles());
  EXPECT_EQ(Part("Totals"),
            "<Total>1234.56</Total><DiscountAmt>34.56</DiscountAmt><TotAfterDisc>1200.00</TotAfterDisc>"
            "<VAT>19.00</VAT><TotalGross>1428.00</TotalGross>");
}

TEST_F(Bids, GiveTheQuantityOfWhatTheBidderHasAddedAndANumberThatTheFormatHas) {
  Import(Tender(List(Item("1")), Level("Item")));
  auto eigene = std::make_unique<Y_ItemEntry>(Y_KidFactory::GetNewKid(), &Table());
  // Neither the blank nor the umlaut may stand in a number of the format; each becomes an
  // underscore, so "2 ä" is written as "2__".
  eigene->SetLvNbr(Y_LStringW(L"2 ä"));
  eigene->GetArtikelMenge().ChangeArtikelMengeTo(5.0, changed);
  SetPrice(*eigene, 20);
  ASSERT_TRUE(Table().AddTail(std::move(eigene)));
  // The client knows the quantity of item 1 but not that of the added one, so only the latter has
  // a Qty. Its ID is made up as well.
  EXPECT_EQ(Part("Itemlist"),
            "<Item ID='ID1' RNoPart='1'><UP>0.000</UP><IT>0.00</IT></Item>"
            "<Item ID='ID2' RNoPart='2__'><Qty>5.000</Qty><UP>20.000</UP><IT>100.00</IT></Item>");
  // With the client's only item gone, the added one stands alone; the bid then leaves out its
  // quantity and numbers the IDs from 1 again.
  ASSERT_TRUE(Table().RemoveAt(Y_ListPos(0)));
  EXPECT_EQ(Part("Itemlist"), "<Item ID='ID1' RNoPart='2__'><UP>20.000</UP><IT>100.00</IT></Item>")
      << "no client's tender";
}

TEST_F(Bids, AddUpWhenAnEntryWasCopiedAndStandsAboveItsSection) {
  Import(Tender(Category("01", List(Item("10", "<Qty>5</Qty>")))));
  SetPrice(Entry(L"01.10"), 20);
  auto kopie = std::make_unique<Y_ItemEntry>(Y_KidFactory::GetNewKid(), &Table());
  // The copy keeps number and price but lies at the head of the table, before any section. The bid
  // has to find its section by the number 01.10, not by its place, and gives it an ID of its own
  // because the original already has ID10.
  ASSERT_TRUE(kopie->CopyFrom(&Entry(L"01.10")) && Table().AddHead(std::move(kopie)));
  EXPECT_EQ(Part("BoQBody"),
            "<BoQCtgy ID='ID01' RNoPart='01'><BoQBody><Itemlist>"
            "<Item ID='ID10' RNoPart='10'><UP>20.000</UP><IT>100.00</IT></Item>"
            "<Item ID='ID1' RNoPart='10'><Qty>5.000</Qty><UP>20.000</UP><IT>100.00</IT></Item>"
            "</Itemlist></BoQBody><Totals><Total>200.00</Total></Totals></BoQCtgy>");
}

TEST_F(Bids, NestTheirCategoriesAgain) {
  const Xml perf = "<PerfDescr ID='D'><PerfNo>2</PerfNo></PerfDescr>";
  const Xml remark = "<Remark ID='R'>" + Description("K", Gap(1)) + "</Remark>";
  // Deeper than the breakdown says, and with an index that it does not name
  Import(Tender(perf +
                    Category("A", Category("a", List("<Item ID='X' RNoPart='10' RNoIndex='z'><Qty>1</Qty></Item>"))) +
                    Category("B", List(remark + Item("20"))),
                Level("BoQLevel") + Level("Item")));
  SetPrice(Entry(L"X"), 100);
  SetPrice(Entry(L"B.20"), 50);
  ASSERT_TRUE(lv->AktualisiereAlles());
  Preis(L"A.a").ChangePauschalPreisTo(Mandant, Betrag(80), changed);
  Preis(L"A").ChangeRabattProzentTo(Mandant, 10, changed);
  Preis(L"B").ChangeRabattBetragTo(Mandant, Betrag(5), changed);
  // A lump sum on a section is named beside the plain total as TotalLSUM. The pieces are kept
  // apart because the second comparison needs them again without the section A.
  const Xml inner =
      "<BoQCtgy ID='IDa' RNoPart='a'><BoQBody><Itemlist><Item ID='X' RNoPart='10' RNoIndex='z'><UP>100.000</UP>"
      "<IT>100.00</IT></Item></Itemlist></BoQBody><Totals><Total>100.00</Total><TotalLSUM>80.00</TotalLSUM></Totals></"
      "BoQCtgy>";
  const Xml second =
      "<BoQCtgy ID='IDB' RNoPart='B'><BoQBody><Itemlist><Remark ID='R'><Description><CompleteText><DetailTxt>"
      "<TextComplement Empty='Yes' MarkLbl='1' Kind='Bidder'><ComplBody><span></span></ComplBody></TextComplement>"
      "</DetailTxt></CompleteText></Description></Remark><Item ID='ID20' "
      "RNoPart='20'><UP>50.000</UP><IT>50.00</IT></Item>"
      "</Itemlist></BoQBody><Totals><Total>50.00</Total><DiscountAmt>5.00</DiscountAmt><TotAfterDisc>45.00</"
      "TotAfterDisc>"
      "</Totals></BoQCtgy>";
  EXPECT_EQ(Part("BoQBody"), perf + "<BoQCtgy ID='IDA' RNoPart='A'><BoQBody>" + inner +
                                 "</BoQBody><Totals><Total>80.00</Total><DiscountPcnt>10.00</DiscountPcnt>"
                                 "<TotAfterDisc>72.00</TotAfterDisc></Totals></BoQCtgy>" +
                                 second);

  // Position 0 is the PerfDescr and 1 the heading of A. Section a moves up to the outermost level
  // and keeps its own total of 80.
  ASSERT_TRUE(Table().RemoveAt(Y_ListPos(1)));  // the table now begins at the second level
  EXPECT_EQ(Part("BoQBody"), perf + inner + second);
}

TEST_F(Bids, KeepASectionWhoseHeadingIsGone) {  // the format has no items beside sections
  // Both sections of the second level have an item 10, so items that lose their heading must not
  // slip into the neighbour. Item 20 is optional without total: it gets a price but no IT, and the
  // section stays at 30.00.
  Import(Tender(Category("01", Category("01", List(Item("10") + Item("20", "<Provis>WithoutTotal</Provis>")), "A") +
                                   Category("02", List(Item("10", {}, "X")), "C")),
                Level("BoQLevel") + Level("BoQLevel") + Level("Item")));
  for (const Y_LStringW& number : {Y_LStringW(L"01.01.10"), Y_LStringW(L"01.01.20")}) SetPrice(Entry(number), 30);
  // Position 1 is the heading 01.01. The bid makes a section again from the number that its items
  // still have, with the new ID1 in place of A.
  ASSERT_TRUE(Table().RemoveAt(Y_ListPos(1)));
  EXPECT_EQ(Part("BoQBody"),
            "<BoQCtgy ID='ID01' RNoPart='01'><BoQBody>"
            "<BoQCtgy ID='ID1' RNoPart='01'><BoQBody><Itemlist><Item ID='ID10' RNoPart='10'><UP>30.000</UP>"
            "<IT>30.00</IT></Item><Item ID='ID20' RNoPart='20'><UP>30.000</UP></Item></Itemlist></BoQBody>"
            "<Totals><Total>30.00</Total></Totals></BoQCtgy>"
            "<BoQCtgy ID='C' RNoPart='02'><BoQBody><Itemlist><Item ID='X' RNoPart='10'><UP>0.000</UP><IT>0.00</IT>"
            "</Item></Itemlist></BoQBody><Totals><Total>0.00</Total></Totals></BoQCtgy>"
            "</BoQBody><Totals><Total>30.00</Total></Totals></BoQCtgy>");

  // Deeper than the breakdown says: what follows the heading's number is no index, which has one character.
  const Xml indexed = "<Item ID='X' RNoPart='0020' RNoIndex='z'/>";
  Import(Tender(Category("01", Category("02", List(Item("0010") + indexed)))));
  ASSERT_TRUE(Table().RemoveAt(Y_ListPos(1)));
  // If the leftover "02" were taken for the number of an item, "0010" would end up as its index.
  // Only the single character z is one.
  EXPECT_EQ(Part("Itemlist"),
            "<Item ID='ID0010' RNoPart='0010'><UP>0.000</UP><IT>0.00</IT></Item>"
            "<Item ID='X' RNoPart='0020' RNoIndex='z'><UP>0.000</UP><IT>0.00</IT></Item>");
}

TEST_F(Bids, GiveBackEveryNumberThatTheFormatAllows) {
  // Leading zeros and letters have to survive, so numbers are text and not integers; 4000000000
  // would not fit into a signed 32-bit integer, nor 9000000000 into an unsigned one.
  const std::string numbers[] = {"0", "000", "A01", "1a", "_", "4000000000", "00000000000012"};
  Xml items;
  for (const std::string& number : numbers) items += Item(number);
  Import(Tender(Category("9000000000", List(items))));
  // From here on lv is the document that was stored and loaded, so the bid below shows what the
  // database gives back and not what the import left in memory.
  lv = &SpeichereUndLade(*lv);
  const Xml list = Part("Itemlist");
  EXPECT_EQ(GetMeldungen(), "");
  for (const std::string& number : numbers) EXPECT_NE(list.find("RNoPart='" + number + "'"), Xml::npos) << number;
}

TEST_F(Bids, GiveBackNumberAndIndexWhateverTheBreakdownSays) {
  const Xml items = List("<Item ID='X' RNoPart='10' RNoIndex='z'><Qty>1</Qty></Item>");
  // One breakdown has no level for items, one has two of them, and one has only levels for
  // indexes. The number comes from the item itself in each case.
  for (const Xml& levels : {Level("Lot") + Level("BoQLevel"), Level("Lot") + Level("Item") + Level("Item"),
                            Level("Lot") + Level("BoQLevel") + Level("Index") + Level("Index")}) {
    Import(Tender(Category("1", items), levels));
    EXPECT_NE(Part("Itemlist").find("RNoPart='10' RNoIndex='z'"), Xml::npos) << levels;
  }
}

// The first ID1 is kept and its double becomes ID2. Item 3 has no ID and gets ID4, because ID3 is
// taken by item 5 further down. "77" becomes ID5, as an XML ID may not begin with a digit. New IDs
// must therefore avoid those of the whole tender, not just those already written.
TEST_F(Bids, HaveUniqueIdsAndABreakdownWhateverTheTenderHad) {
  Import(Tender(List(Item("1", "", "ID1") + Item("2", "", "ID1") + "<Item RNoPart='3'/>" + Item("4", "", "77") +
                     Item("5", "", "ID3")),
                "<OutlCompl/>"));
  const Xml boq = Part("Award");
  for (const char* id :
       {"'ID1' RNoPart='1'", "'ID2' RNoPart='2'", "'ID4' RNoPart='3'", "'ID5' RNoPart='4'", "'ID3' RNoPart='5'"})
    EXPECT_NE(boq.find(id), boq.npos) << id << " in " << boq;
  EXPECT_NE(boq.find("<BoQBkdn><Type>Item</Type>"), boq.npos);
}

TEST_F(Bids, FitTheBiddersAddressIntoTheFormat) {
  IMandant firma = *YGetMandantenServer().GetMandant();
  Y_Anschrift anschrift = firma.GetAnschrift();
  // One character more than the bid names. In UTF-8 these are 82 bytes, so the length is checked
  // after decoding: a cut by bytes would leave half as many letters.
  anschrift.SetName(Y_LStringW(std::wstring(41, L'ü')));
  firma.SetAnschrift(anschrift);
  Y_ItKontaktListe kontakte;
  kontakte.AddTail({Y_AtVerbindungsArt::Phone(), L"+49 (0) 1234 / 56789-10"});
  firma.SetItKontakte(kontakte);
  ASSERT_TRUE(YGetMandantenServer().Save(firma, NoError()));
  Import(Tender({}));
  EXPECT_EQ(Y_LStringW::FromUtf8(Part("Name1")).Length(), 40);
  EXPECT_EQ(Part("Phone"), "+49(0)1234/56789-10");
}

// 2 * 100.002 is 200.00 at 19 percent and 1000.00 is at 7 percent: 238.00 + 1070.00 = 1308.00. No
// single rate leads from 1200.00 to that, so the bid leaves out VAT and names just the gross
// total.
TEST_F(Bids, OfTwoRatesShowBothInThePreviewOnly) {
  Import(Tender(Category(
      "01", List(Item("10", "<Qty>2</Qty>" + Description("K", Gap(31))) + Item("20", "<Qty>1</Qty><VAT>7</VAT>")))));
  SetPrice(Entry(L"01.10"), 100.002);
  SetPrice(Entry(L"01.20"), 1000);
  Entry(L"01.10").GetTextErgaenzungen()[0].SetText(L"<Eiche>");
  EXPECT_NE(Part("BoQInfo").find("<Totals><Total>1200.00</Total><TotalGross>1308.00</TotalGross></Totals>"), Xml::npos);

  auto eigene = std::make_unique<Y_ItemEntry>(Y_KidFactory::GetNewKid(), &Table());  // without a number
  eigene->GetArtikelMenge().ChangeArtikelMengeTo(1.0, changed);
  SetPrice(*eigene, 50);
  // The new item raises the part at 19 percent to 250.00, which makes the 297,50 in the preview.
  // The totals are renewed before the report reads them.
  ASSERT_TRUE(Table().AddTail(std::move(eigene)) && lv->AktualisiereAlles());
  Y_Report report;
  Y_LStringW html;
  ASSERT_TRUE(Y_BelegGaebX84PreviewReporter().DoWork(lv, report));
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, NoError()));
  const std::string page = html.ToUtf8();
  // Each search starts where the last one ended, so the texts have to appear in this order.
  std::size_t at = 0;
  for (const char* text : {"2009-12", "P-7", "Los 3", "Titel 01", "01.10", "2,000", "Stck", "100,002", "200,00",
                           "[TB] 31", "&lt;Eiche&gt;", "01.20", "50,00", "297,50", "1.070,00"})
    ASSERT_NE(at = page.find(text, at), page.npos) << text;
}

// The report asks the worker thread between its steps, and the second question empties the table
// under it. It has to cope with entries that vanish while it runs, and still succeed. The empty
// table at the end proves that the second question was asked.
TEST_F(Bids, CanBeLookedAtWhileTheUserTakesEntriesOut) {
  struct : IWorkerThread {
    bool HasToAbort() const override {
      // The counter is mutable because HasToAbort is const; returning false keeps this apart from
      // cancelling.
      if (++questions == 2) table->RemoveAll();
      return false;
    }
    void ReportProgress(const Y_LStringW&, int, int, bool) override {}
    mutable int questions = 0;
    Y_LvTab* table = nullptr;
  } user;
  Import(Tender(List(Item("10") + Item("20"))));
  user.table = &Table();
  Y_Report report;
  EXPECT_TRUE(Y_BelegGaebX84PreviewReporter(&user).DoWork(lv, report));
  EXPECT_TRUE(Table().IsEmpty());
}

TEST_F(Bids, AreNotWrittenForOtherDocumentsOrAfterCancelling) {
  Import(Tender(List(Item("10"))));
  Y_GaebX84ExportSettings target;
  target.SetDestDirectory(Y_FileName(Y_LStringW::FromUtf8((folder.Path() / "bids").string()), true));
  // The fixture itself serves as the worker thread, which is how stepsUntilCancel reaches the
  // export.
  Y_GaebX84ExportManager manager(nullptr, this);
  EXPECT_FALSE(manager.DoWork(&Neu(L"Y_Angebot"), target));
  stepsUntilCancel = 0;
  EXPECT_FALSE(manager.DoWork(lv, target));
  // The manager collects over both runs: one reason for the wrong kind of document and one for the
  // cancelling.
  EXPECT_EQ(manager.GetError().ErrorItemListe().size(), 2u);
  // The target directory may not even be created when nothing is written.
  EXPECT_FALSE(std::filesystem::exists(folder.Path() / "bids"));
}

TEST(BidSettings, ComeBackFromTheirArchive) {
  Y_GaebX84ExportSettings settings, geladen;
  settings.SetLanguage(L"en");
  Y_Archive archive;
  settings.StoreToArchive(archive);
  // Storing and loading use the same archive, with Reset in between so that reading starts at the
  // beginning.
  archive.Reset();
  geladen.LoadFromArchive(archive);
  EXPECT_EQ(geladen.GetLanguage(), L"en");
}
}  // namespace
