/*
 * Builds trees of exchange items by hand and checks that looking up, changing, converting, copying
 * and walking them gives fixed results. Archive bytes serve as the yardstick of equality:
 * CreateOrder makes a tree with awkward content, Stored turns it into bytes, and a tree that came
 * back from a copy, an archive or XML must give the same bytes. FromXml is the short way from text
 * to tree for the reading tests. The order also feeds the mutation test, which hands damaged bytes
 * to two fuzz targets compiled into this program.
 */
#include "platform/core/YExchangeItem.h"

#include "platform/core/YArchive.h"
#include "platform/core/YExchangeVisitor.h"
#include "platform/core/YXMLDOM.h"
#include "support/Mutations.h"
#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"

// Both fuzz files define a function of this name, so each gets a name of its own while it is
// included; otherwise the second definition would clash with the first.
#define LLVMFuzzerTestOneInput FuzzExchangeArchive
#include "fuzz/ExchangeArchive.cpp"
#undef LLVMFuzzerTestOneInput
#define LLVMFuzzerTestOneInput FuzzExchangeXml
#include "fuzz/ExchangeXml.cpp"
#undef LLVMFuzzerTestOneInput

namespace {
// One item of each kind and type, nulls, keys and names as no XML element can have them.
std::unique_ptr<Y_ExchangeItemClass> CreateOrder() {
  auto order = std::make_unique<Y_ExchangeItemClass>(L"y_bestellung");
  order->AddVersionEntry(11, L"y_beleg");
  order->AddItem(L"beleg_nr", L"B-17 <&\"'> äß€\U0001F600");
  // An empty text, a blank one and a null one are different contents, and a round trip must not
  // blur them.
  order->AddItem(L"leer", L"");
  // By the XML standard a parser turns a raw \r\n into \n, so this text and the next one only come
  // back whole if the writer escapes the \r.
  order->AddItem(L"blank", L" \r\n");
  order->AddItem(L"notiz", L"erste Zeile\r\nzweite");
  order->AddItem(L"einschub", L"\n  neue Zeile ");
  order->AddItem(L"null_text", X_String());
  order->AddItem(L"gp_id", X_Id());
  // Spaces, commas and a leading digit, as in 2x below, cannot stand in an XML element name, so
  // the writer has to keep such names elsewhere.
  order->AddItem(L"zweiter Name, 1.5", Y_ID(-15));
  order->AddItem(L"2x", std::int32_t(-5));
  order->AddItem(L"faktor", 0.1);
  order->AddItem(L"preis", Y_Currency(12, 5000));
  order->AddItem(L"brutto", true);
  order->AddItem(L"datum", Y_Date(2024, 3, 5));
  order->AddItem(L"zeit", Y_DateTime(Y_Date(2024, 3, 5), Y_Time(9, 5, 7)));
  auto data = std::make_unique<Y_Archive>();
  data->StoreText("abc");
  order->AddItem(L"technik", X_Blob(Y_ArchiveRef(std::move(data))));
  auto& units = order->AddNew<Y_ExchangeStringKeySequence>(L"einheitenliste");
  units.AddItem(L"Stck\t1", std::make_unique<Y_ExchangeItemClass>(L"einheit"));
  units.AddItem(L"", std::make_unique<Y_ExchangeValue>(L"einheit", 3));
  auto& steps = order->AddNew<Y_ExchangeKIDKeySequence>(L"schritte");
  steps.AddItem(Y_ID(5000000001), std::make_unique<Y_ExchangeValue>(L"schritt", L"a"));
  auto& lines = order->AddNew<Y_ExchangeItemSequence>(L"positionsliste");
  lines.AddNew<Y_ExchangeItemClass>(L"position").AddItem(L"menge", 2.5);
  lines.AddNew<Y_ExchangeItemClass>(L"position").AddItem(L"menge", 3.0);
  return order;
}

Y_Archive Stored(const Y_ExchangeItem& item) {
  Y_Archive archive;
  item.StoreToArchive(archive);
  return archive;
}
std::string BytesOf(const Y_Archive& archive) {
  return std::string(reinterpret_cast<const char*>(archive.pBuffer()), archive.Bufsize());
}

std::unique_ptr<Y_ExchangeItem> FromXml(std::string xml, Y_Error& error) {
  Y_XMLDOMDocument document;
  return document.LoadBytes(std::move(xml), L"test", error) ? Y_ExchangeItem::CreateFromXML(document, error) : nullptr;
}
}  // namespace

TEST(YExchangeItemTest, FindsItemsByNameKindAndPath) {
  Y_ExchangeItemClass root(L"root");
  // A value and a class share a name but for case. GetItem gives the first of them, the value,
  // while GetItemClass passes over it to the class.
  root.AddItem(L"Summen", L"ein Wert");
  auto& sums = root.AddNew<Y_ExchangeItemClass>(L"summen");
  sums.AddItem(L"Übertrag", 1);
  sums.AddItem(L"übertrag", 2);
  sums.AddNew<Y_ExchangeItemSequence>(L"summenliste");
  root.AddItem(L"a.b", L"ganzer Name");

  EXPECT_EQ(root.GetItem(L"SUMMEN")->GetExchangeValue()->GetStringValue(), L"ein Wert");
  EXPECT_EQ(root.GetItemClass(L"SUMMEN"), &sums);
  // The step to summen has to pass over the value of that name to reach the class. Of its two
  // children that differ only in case, the first one added wins, so the answer is 1.
  EXPECT_EQ(root.GetItemValue(L"summen.ÜBERTRAG")->GetInt32Value(), 1);
  EXPECT_NE(root.GetItemSequence(L"summen.summenliste"), nullptr);
  EXPECT_EQ(root.GetItemValue(L"a.b")->GetStringValue(), L"ganzer Name");
  for (const auto* missing : {root.GetItem(L"summe"), root.GetItem(L"summen.x"), root.GetItem(L"x.summen"),
                              root.GetItem(L"."), root.GetItem(L"")}) {
    EXPECT_EQ(missing, nullptr);
  }
}

TEST(YExchangeItemTest, ChangesAndMovesChildren) {
  Y_ExchangeItemClass source(L"a"), target(L"b");
  source.AddItem(L"x", 1);
  source.AddItem(L"y", 2);
  EXPECT_FALSE(source.AddItemIfNew(L"X", 3));
  EXPECT_TRUE(source.SetItem(L"X", L"neu"));
  EXPECT_EQ(source.GetItemValueByIdx(0)->GetStringValue(), L"neu");

  auto taken = source.ExtractItemAlive(L"x");
  taken->SetName(L"z");
  EXPECT_TRUE(target.AddItem(std::move(taken)));
  EXPECT_EQ(source.ExtractItemAlive(L"x"), nullptr);
  EXPECT_FALSE(target.AddItem(nullptr));
  target.AdoptChildsFrom(source);
  EXPECT_EQ(source.GetCount(), 0);
  ASSERT_EQ(target.GetCount(), 2);
  EXPECT_EQ(target.GetItem(L"z"), target.GetItemByIdx(0));
  EXPECT_EQ(target.GetItemByIdx(2), nullptr);
}

TEST(YExchangeItemTest, KeySequencesFindByKeyAndKeepTheOrder) {
  Y_ExchangeKIDKeySequence steps(L"schritte");
  for (int id : {3, 1, 2}) steps.AddItem(Y_ID(id), std::make_unique<Y_ExchangeValue>(L"schritt", id));
  EXPECT_FALSE(steps.AddItem(Y_ID(1), std::make_unique<Y_ExchangeValue>(L"schritt", 9)));
  EXPECT_EQ(steps.GetItemByKey(Y_ID(1))->GetExchangeValue()->GetInt32Value(), 1);
  EXPECT_EQ(steps.GetItemValueByIdx(0)->GetInt32Value(), 3);
  EXPECT_EQ(steps.GetItemByKey(Y_ID(4)), nullptr);

  steps.SetItem(L"schritt", 7);  // takes the place of the first one, which had a key
  // The item now at the first place has no key, so key 3 must be gone from the lookup along with
  // the item that it led to.
  EXPECT_EQ(steps.GetItemByKey(Y_ID(3)), nullptr);
  const auto copy = steps.CreateCopy();
  EXPECT_EQ(copy->GetExchangeKIDKeySequence()->GetItemByKey(Y_ID(2))->GetExchangeValue()->GetInt32Value(), 2);
  Y_ExchangeItemClass other(L"x");
  // The children change owner, so steps must drop their keys too; a key left behind would lead to
  // an item that now belongs to other.
  other.AdoptChildsFrom(steps);
  EXPECT_EQ(steps.GetItemByKey(Y_ID(2)), nullptr);
}

TEST(YExchangeItemTest, ConvertsValuesThroughTheirText) {
  RecordingErrorHandler handler;
  EXPECT_EQ(Y_ExchangeValue(L"a", L"12.5").GetCurrencyValue(), Y_Currency(12, 5000));
  EXPECT_EQ(Y_ExchangeValue(L"a", L"true").GetBoolValue(), true);
  EXPECT_EQ(Y_ExchangeValue(L"a", 17).GetKidValue(), Y_ID(17));
  EXPECT_EQ(Y_ExchangeValue(L"a", 17).GetStringValue(), L"17");
  EXPECT_EQ(Y_ExchangeValue(L"a", Y_Currency(2, 5000)).GetDoubleValue(), 2.5);
  EXPECT_EQ(Y_ExchangeValue(L"a", Y_DateTime(Y_Date(2024, 3, 5), Y_Time(9, 0, 0))).GetDateValue(), Y_Date(2024, 3, 5));
  EXPECT_EQ(Y_ExchangeValue(L"a", L" 17.00 ").GetInt32Value(), 17);
  EXPECT_TRUE(Y_ExchangeValue(L"a", L"True").GetBoolValue());
  EXPECT_EQ(Y_ExchangeValue(L"a", L"4.8E+2").GetCurrencyValue(), Y_Currency(480, 0));
  // The zone is not applied: midnight at +01:00 is still 4 March in UTC, and yet the date as
  // written, 5 March, comes out.
  for (const wchar_t* const date : {L"2024-03-05T00:00:00+01:00", L"2024-03-05 00:00:00", L"2024-03-05Z"})
    EXPECT_EQ(Y_ExchangeValue(L"a", Y_LStringW(std::wstring_view(date))).GetDateValue(), Y_Date(2024, 3, 5));
  EXPECT_TRUE(Y_ExchangeValue(L"a", X_Int32()).Get<X_Id>().IsNull());
  EXPECT_TRUE(Y_ExchangeValue(L"a", L"").Convert<X_Blob>().has_value());
  // In binary doubles this leaves about 5.6e-17 and not 0; a rest that small still has to pass as
  // an amount.
  EXPECT_TRUE(Y_ExchangeValue(L"a", 0.1 + 0.2 - 0.3).Convert<X_Currency>().has_value());
  EXPECT_TRUE(handler.IsEmpty());

  EXPECT_EQ(Y_ExchangeValue(L"menge", L"zwei").GetInt32Value(), 0);
  EXPECT_EQ(handler.Count(AT_Hint), 1);
  EXPECT_TRUE(handler.Has(L"YCORE_ERR_XVALUE_FORMAT"));
  for (const double none : {HUGE_VAL, -9.3e61}) {  // divided by zero, and never set
    // Convert refuses the number as well as the text made from it, whereas GetDoubleValue passes
    // it through unchanged. Two refusals in each of the two rounds and the one hint from zwei make
    // the 5 counted below.
    EXPECT_FALSE(Y_ExchangeValue(L"menge", none).Convert<X_Double>());
    EXPECT_FALSE(Y_ExchangeValue(L"menge", X_Double(none).ToString()).Convert<X_Double>());
    EXPECT_EQ(Y_ExchangeValue(L"satz", none).GetDoubleValue(), none);
  }
  EXPECT_EQ(handler.Count(AT_Hint), 5);
  EXPECT_EQ(Y_ExchangeValue(L"a", Y_Currency()).GetType(), AT_DataType::Currency);
  EXPECT_EQ(Y_ExchangeValue(L"a", X_Blob()).GetType(), AT_DataType::Blob);
}

TEST(YExchangeItemTest, ChecksVersions) {
  RecordingErrorHandler handler;
  Y_ExchangeItemClass item(L"y_beleg");
  item.AddVersionEntry(3);
  // The same entry again replaces the 3 by 4; the named entry is a child of its own, which makes 2
  // in all.
  item.AddVersionEntry(4);
  item.AddVersionEntry(7, L"y_postab");
  EXPECT_EQ(item.GetCount(), 2);
  EXPECT_EQ(item.GetItemValue(L"version_y_postab")->GetInt32Value(), 7);
  EXPECT_EQ(item.CheckVersionRange(1, 4), 4);
  EXPECT_EQ(item.CheckVersionRange(L"version", 1, 4), 4);
  EXPECT_TRUE(handler.IsEmpty());
  EXPECT_EQ(item.CheckVersionRange(L"Y_PosTab", 1, 6), -1);
  EXPECT_EQ(item.CheckVersionRange(L"fehlt", 0, 6), -1);
  EXPECT_EQ(handler.Count(AT_Error), 2);
}

TEST(YExchangeItemTest, ComesBackTheSameFromCopyArchiveAndXml) {
  const auto order = CreateOrder();
  Y_Archive archive = Stored(*order);
  EXPECT_EQ(order->GetArchiveSize(), archive.Bufsize());
  EXPECT_TRUE(Stored(*order->CreateCopy()).IsEqualTo(archive));
  EXPECT_TRUE(Stored(*Y_ExchangeItem::CreateFromArchive(archive)).IsEqualTo(archive));
  RecordingErrorHandler handler;
  // The first reading used the archive up. Reset takes it back to the start and must keep the
  // bytes, since they are compared once more at the end.
  archive.Reset();
  archive.VersionError(L"Owner", 9, 1, 2);  // a record that goes on reading all the same
  EXPECT_TRUE(Y_ExchangeItem::CreateFromArchive(archive));

  const TempFolder folder;
  Y_Error error;
  Y_XMLDOMDocument read;
  ASSERT_TRUE(order->SaveXML(folder.File("order.xml"), error));
  ASSERT_TRUE(read.Load(folder.File("order.xml"), error)) << error.ToString().ToUtf8();
  const auto same = Y_ExchangeItem::CreateFromXML(read, error);
  ASSERT_TRUE(same) << error.ToString().ToUtf8();
  EXPECT_TRUE(Stored(*same).IsEqualTo(archive)) << folder.Read("order.xml");
}

TEST(YExchangeItemTest, WritesItsXmlForm) {
  Y_ExchangeItemClass order(L"bestellung");
  order.AddVersionEntry(11);
  order.AddItem(L"nr", L"B\x01-17\xFFFE\v8");  // what XML forbids is left out, but for a line's end
  order.AddItem(L"gp_id", X_Id());
  order.AddItem(L"ein Name", L"");
  auto& units = order.AddNew<Y_ExchangeStringKeySequence>(L"einheiten");
  units.AddItem(L"Stck", std::make_unique<Y_ExchangeItemClass>(L"einheit"));
  order.AddNew<Y_ExchangeItemSequence>(L"positionen").AddItem(L"preis", Y_Currency(12, 5000));

  Y_Error error;
  Y_XMLDOMDocument document;
  std::string xml, throughDocument;
  ASSERT_TRUE(order.SaveXMLBytes(xml, error) && document.CreateInstance(error) && order.ToXML(document, error));
  ASSERT_TRUE(document.SaveBytes(throughDocument, error));
  // Writing directly and writing by way of a document are two paths that have to agree byte for
  // byte.
  EXPECT_EQ(throughDocument, xml);
  // The U+0001 and U+FFFE in nr are gone, and its vertical tab has become the line break inside
  // the literal. Filled text carries no type mark but empty text does, because an empty element
  // without a mark reads as null. A name with a space moves to the attribute n of an element
  // called _.
  EXPECT_EQ(xml, R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>
<bestellung t="class"><version t="int">11</version><nr>B-17
8</nr><gp_id t="id" null="1"/><_ n="ein Name" t="string"/>)"
                 R"(<einheiten t="keys"><einheit k="Stck" t="class"/></einheiten>)"
                 R"(<positionen t="list"><preis t="money">12.5</preis></positionen></bestellung>)");
}

TEST(YExchangeItemTest, ReadsFilesWithoutTypeMarks) {
  Y_Error error;
  const auto order = FromXml(R"(<Order xmlns="urn:x" t="foreign">
      <Menge unit="mm"> 12 </Menge><posliste>
      </posliste><liste><pos><nr>1</nr></pos></liste></Order>)",
                             error);
  ASSERT_TRUE(order) << error.ToString().ToUtf8();
  Y_ExchangeItemClass& root = *order->GetExchangeItemClass();
  EXPECT_EQ(root.GetItemValue(L"menge")->GetStringValue(), L"12");
  // Without a mark, an element with nothing but white space could be an empty list or an empty
  // value, so it answers to both questions.
  ASSERT_TRUE(root.GetItemSequence(L"posliste"));
  EXPECT_EQ(root.GetItemSequence(L"posliste")->GetCount(), 0);
  EXPECT_TRUE(root.GetItemValue(L"posliste")->IsNull());
  EXPECT_EQ(root.GetItemSequence(L"liste")->GetItemClassByIdx(0)->GetItemValue(L"nr")->GetInt32Value(), 1);
  EXPECT_EQ(root.GetItemValue(L"liste"), nullptr);
}

TEST(YExchangeItemTest, RefusesBadXmlWithAReason) {
  const auto nested = [](int levels) {
    std::string text;
    for (int i = 0; i < levels; ++i) text += "<a>";
    for (int i = 0; i < levels; ++i) text += "</a>";
    return text;
  };
  // Doubling starts at 4 bytes and ends at the first size that is not below 41,000,000: 67,108,864
  // bytes, or 16,777,216 elements.
  std::string manyTags = "<b/>";
  while (manyTags.size() < 41'000'000) manyTags += manyTags;
  // Each bad text is paired with the key of the first error it must leave. 101 levels are just one
  // too many, as the check after the loop shows with 100; 200000 levels must end at the same limit
  // before recursion can use up the stack.
  const struct {
    std::string xml;
    Y_LStringW reason;
  } cases[] = {
      {"", L"YCORE_ERR_XML"},
      {"<a><b></a>", L"YCORE_ERR_XML"},
      {"<a t='int'>1x</a>", L"YCORE_ERR_XVALUE_FORMAT"},
      {"<a t='blob'>AAAA</a>", L"YCORE_ERR_XVALUE_FORMAT"},
      {"<a t='keys'><b k='1'/><b k='1'/></a>", L"YCORE_ERR_XITEM_KEY"},
      {"<a t='ids'><b k='x'/></a>", L"YCORE_ERR_XITEM_KEY"},
      {nested(101), L"YCORE_ERR_XITEM_DEPTH"},
      {nested(200000), L"YCORE_ERR_XITEM_DEPTH"},
      {"<a>" + manyTags + "</a>", L"YCORE_ERR_FILE"},
  };
  for (const auto& c : cases) {
    Y_Error error;
    EXPECT_EQ(FromXml(c.xml, error), nullptr) << c.xml.substr(0, 100);
    ASSERT_FALSE(error.IsEmpty());
    EXPECT_EQ(error.ErrorItemListe()[0].GetKey(), c.reason) << c.xml.substr(0, 100);
  }
  Y_Error error;
  EXPECT_TRUE(FromXml(nested(100), error));
}

TEST(YExchangeItemTest, RefusesTreesThatAreTooDeep) {
  RecordingErrorHandler handler;
  std::unique_ptr<Y_ExchangeItem> tree = std::make_unique<Y_ExchangeItemClass>(L"a");
  // The loop wraps the first item 100 times, which makes 101 levels, one above the limit. Storing
  // takes such a tree; reading it back and turning it into XML do not.
  for (int level = 1; level < 101; ++level) {
    auto outer = std::make_unique<Y_ExchangeItemClass>(L"a");
    outer->AddItem(std::move(tree));
    tree = std::move(outer);
  }
  Y_Archive archive = Stored(*tree);
  EXPECT_EQ(Y_ExchangeItem::CreateFromArchive(archive), nullptr);
  EXPECT_TRUE(archive.IsDamaged());
  Y_Error error;
  Y_XMLDOMDocument document;
  document.CreateInstance(error);
  EXPECT_FALSE(tree->ToXML(document, error));
  EXPECT_FALSE(document.HasChilds());
}

TEST(YExchangeItemTest, SurvivesDamagedInput) {
  const auto handTo = [](int (*target)(const std::uint8_t*, std::size_t)) {
    // The inner lambda outlives the call of handTo, so it has to hold target by value.
    return [=](const std::string& input) { target(reinterpret_cast<const std::uint8_t*>(input.data()), input.size()); };
  };
  const auto order = CreateOrder();
  // Nothing is compared here: the test passes when the fuzz targets come back from the mutated
  // inputs without a crash.
  ForEachMutation({BytesOf(Stored(*order))}, 3000, handTo(FuzzExchangeArchive));
  Y_Error error;
  std::string xml;
  ASSERT_TRUE(order->SaveXMLBytes(xml, error));
  ForEachMutation({xml}, 3000, handTo(FuzzExchangeXml));
}

TEST(YExchangeItemTest, VisitsInOrderUntilAVisitAnswersFalse) {
  struct Trace final : IExchangeItemVisitor {
    Y_CLASS(Trace)
    bool Note(const wchar_t* kind, bool enter, const Y_LStringW& name) {
      text += std::wstring(enter ? L"+" : L"-") + kind + std::wstring(name) + L" ";
      return name != stop;
    }
    bool VisitValue(Y_ExchangeValue*, bool enter, const Y_LStringW& name) override { return Note(L"v:", enter, name); }
    bool VisitItem(Y_ExchangeItemClass*, bool enter, const Y_LStringW& name) override {
      return Note(L"c:", enter, name);
    }
    bool VisitSequence(Y_ExchangeItemSequence*, bool enter, const Y_LStringW& name) override {
      return Note(L"s:", enter, name);
    }
    Y_LStringW stop;
    std::wstring text;
  } trace;
  Y_ExchangeItemClass root(L"root");
  root.AddNew<Y_ExchangeItemSequence>(L"liste").AddNew<Y_ExchangeItemClass>(L"pos").AddItem(L"nr", 1);
  root.AddItem(L"ende", 1);
  // The root itself is not visited. A value gets a single visit, while a class or a sequence gets
  // one before its children and one after them.
  EXPECT_TRUE(root.AcceptForAllChildren(trace));
  EXPECT_EQ(trace.text, L"+s:liste +c:pos +v:nr -c:pos -s:liste +v:ende ");
  trace.text.clear();
  trace.stop = L"nr";
  EXPECT_FALSE(root.AcceptForAllChildren(trace));
  // After a false there are no closing visits either: -c:pos and -s:liste are missing, and ende is
  // not reached.
  EXPECT_EQ(trace.text, L"+s:liste +c:pos +v:nr ");
}

TEST(YExchangeItemTest, RenamesAndRemovesValuesOfAnyDepth) {
  Y_ExchangeItemClass root(L"root");
  auto& position = root.AddNew<Y_ExchangeItemSequence>(L"liste").AddNew<Y_ExchangeItemClass>(L"pos");
  position.AddItem(L"art", L"A");
  position.AddItem(L"text", L"A");
  root.AddItem(L"art", L"A B");
  Y_String_Set keys;
  keys.Add(L"art");
  Y_StringKeyValueMap words;
  words.SetValueAt(L"A", L"Angebot");
  Y_XValueRenamer::Rename(root, Y_String_Set(), words);
  EXPECT_EQ(position.GetItemValue(L"art")->GetStringValue(), L"A");
  // A value changes only if its name is among the keys and its whole text is a word of the map:
  // the item text fails the first condition, the content A B the second.
  Y_XValueRenamer::Rename(root, keys, words);
  EXPECT_EQ(position.GetItemValue(L"art")->GetStringValue(), L"Angebot");
  EXPECT_EQ(position.GetItemValue(L"text")->GetStringValue(), L"A");
  EXPECT_EQ(root.GetItemValue(L"art")->GetStringValue(), L"A B");
  Y_XValueRemover::Remove(root, keys);
  EXPECT_EQ(position.GetCount(), 1);
  EXPECT_EQ(root.GetCount(), 1);
}
