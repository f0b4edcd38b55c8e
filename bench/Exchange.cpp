/*
 * Measures building, writing and reading an exchange tree, with pugixml doing the same on an equal
 * document. BuildTree and BuildDocument create the two by hand, so names, types and values have to
 * be kept alike in both. The readers on both sides get the same bytes, which Xml() makes from the
 * exchange tree. Freeing is done with the timer paused, and the build also reports the memory for
 * each value. The checks at the end combine these results.
 */
#include <malloc.h>

#include <pugixml.hpp>

#include "Ratio.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YXMLDOM.h"

// A million values in 20,000 lines of an order, against the same document in plain pugixml.
static constexpr int s_lines = 20000, s_groups = 10;  // each group: five values

// 20,000 lines with ten groups of five values make the million. The names repeat within a line, so
// the groups are plain repetitions of the same five items.
static std::unique_ptr<Y_ExchangeItemClass> BuildTree() {
  static const Y_LStringW text(std::wstring_view(L"Fenster"));  // as it comes from an entry: made at run time
  auto order = std::make_unique<Y_ExchangeItemClass>(L"bestellung");
  auto& lines = order->AddNew<Y_ExchangeItemSequence>(L"positionsliste");
  for (int i = 0; i < s_lines; ++i) {
    auto& line = lines.AddNew<Y_ExchangeItemClass>(L"position");
    for (int group = 0; group < s_groups; ++group) {
      line.AddItem(L"bezeichnung", text);
      line.AddItem(L"lfd_nr", i);
      line.AddItem(L"menge", i * 0.5);
      line.AddItem(L"brutto", true);
      line.AddItem(L"artikel_id", Y_ID(i));
    }
  }
  return order;
}

// Spells out what the exchange tree stands for in XML: the attribute t holds the type, and a text
// goes without one, which is why the lambda accepts a null type.
static void BuildDocument(pugi::xml_document& document) {
  pugi::xml_node order = document.append_child("bestellung"), lines = order.append_child("positionsliste");
  order.append_attribute("t") = "class";
  lines.append_attribute("t") = "list";
  const auto add = [](pugi::xml_node line, const char* name, const char* type, auto value) {
    pugi::xml_node element = line.append_child(name);
    if (type) element.append_attribute("t") = type;
    element.text() = value;
  };
  for (int i = 0; i < s_lines; ++i) {
    pugi::xml_node line = lines.append_child("position");
    line.append_attribute("t") = "class";
    for (int group = 0; group < s_groups; ++group) {
      add(line, "bezeichnung", nullptr, "Fenster");
      add(line, "lfd_nr", "int", i);
      add(line, "menge", "double", i * 0.5);
      add(line, "brutto", "bool", true);
      add(line, "artikel_id", "id", i);
    }
  }
}

// Made on the first call and then kept, so later calls cost only a look at a static variable.
static const std::string& Xml() {
  static const std::string xml = [] {
    Y_Error error;
    std::string bytes;
    BuildTree()->SaveXMLBytes(bytes, error);
    return bytes;
  }();
  return xml;
}

// Freeing is not measured on either side.
template <class Object>
static void Free(benchmark::State& state, std::unique_ptr<Object> object) {
  // The caller moves its pointer in, so the object dies here, while the clock stands still, and
  // not at the end of the loop body.
  state.PauseTiming();
  object.reset();
  state.ResumeTiming();
}

static void ExchangeBuild(benchmark::State& state) {
  for (auto _ : state) {
    const std::size_t before = mallinfo2().uordblks;
    auto tree = BuildTree();
    // Read while the tree is still alive. The whole growth of the heap is spread over the million
    // values, names and nodes included: 120 million bytes would be 120 for each. Each round
    // overwrites the figure, so the last one stays.
    state.counters["bytes_a_value"] = double(mallinfo2().uordblks - before) / (s_lines * s_groups * 5);
    Free(state, std::move(tree));
  }
}
BENCHMARK(ExchangeBuild)->Unit(benchmark::kMillisecond);

static void PlainXmlBuild(benchmark::State& state) {
  for (auto _ : state) {
    auto document = std::make_unique<pugi::xml_document>();
    BuildDocument(*document);
    Free(state, std::move(document));
  }
}
BENCHMARK(PlainXmlBuild)->Unit(benchmark::kMillisecond);

static void ExchangeWrite(benchmark::State& state) {
  const auto tree = BuildTree();
  // Outlives the rounds, as the writer's string does in PlainXmlSave, so neither side starts each
  // round with a new string object.
  std::string bytes;
  for (auto _ : state) {
    Y_Error error;
    if (!tree->SaveXMLBytes(bytes, error)) state.SkipWithError("not written");
  }
}
BENCHMARK(ExchangeWrite)->Unit(benchmark::kMillisecond);

// Only the way from the tree into a DOM document, without turning it into bytes. It helps to see
// which part of the writing a change in time comes from.
static void ExchangeToDocument(benchmark::State& state) {
  const auto tree = BuildTree();
  for (auto _ : state) {
    Y_Error error;
    auto document = std::make_unique<Y_XMLDOMDocument>();
    if (!document->CreateInstance(error) || !tree->ToXML(*document, error)) state.SkipWithError("not written");
    Free(state, std::move(document));
  }
}
BENCHMARK(ExchangeToDocument)->Unit(benchmark::kMillisecond);

static void PlainXmlSave(benchmark::State& state) {
  // pugixml hands over its output in pieces, which are appended to one string. That string is
  // emptied before each save, as the rounds would otherwise pile up in it.
  struct Writer final : pugi::xml_writer {
    void write(const void* data, std::size_t size) override { bytes.append(static_cast<const char*>(data), size); }
    std::string bytes;
  } writer;
  pugi::xml_document document;
  BuildDocument(document);
  for (auto _ : state) {
    writer.bytes.clear();
    // Raw format leaves out indentation and line breaks, and the empty indent string changes
    // nothing then.
    document.save(writer, "", pugi::format_raw);
  }
}
BENCHMARK(PlainXmlSave)->Unit(benchmark::kMillisecond);

static void ExchangeRead(benchmark::State& state) {
  for (auto _ : state) {
    Y_Error error;
    auto document = std::make_unique<Y_XMLDOMDocument>();
    // Reading takes two steps, parsing the bytes into a document and building the tree from it,
    // and both are measured. PlainXmlParse has only the first, which is why the limit below is
    // wider than for building.
    document->LoadBytes(Xml(), L"bench", error);
    auto tree = Y_ExchangeItem::CreateFromXML(*document, error);
    if (!tree) state.SkipWithError("not read");
    // Document and tree are separate objects and are freed one after the other, both off the
    // clock.
    Free(state, std::move(document));
    Free(state, std::move(tree));
  }
}
BENCHMARK(ExchangeRead)->Unit(benchmark::kMillisecond);

static void PlainXmlParse(benchmark::State& state) {
  for (auto _ : state) {
    auto document = std::make_unique<pugi::xml_document>();
    // load_buffer works on a copy of its own, so the shared bytes stay as they are for the next
    // round.
    document->load_buffer(Xml().data(), Xml().size());
    Free(state, std::move(document));
  }
}
BENCHMARK(PlainXmlParse)->Unit(benchmark::kMillisecond);

static Ratio exchangeBuild("build an exchange tree, against pugixml's document", "ExchangeBuild", "PlainXmlBuild", 1.0);
static Ratio exchangeWrite("write it as XML, against pugixml's save", "ExchangeWrite", "PlainXmlSave", 2.0);
static Ratio exchangeRead("read it from XML, against pugixml's parse", "ExchangeRead", "PlainXmlParse", 5.0);
static Count exchangeMemory("bytes of memory for each value of an exchange tree", "ExchangeBuild", "bytes_a_value",
                            120);
