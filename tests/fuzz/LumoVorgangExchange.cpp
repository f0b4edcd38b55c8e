// A process with its documents from a damaged exchange item: refused with a reason, or one that can be worked with.
#include "Benutze.h"
#include "Muster.h"
#include "Seed.h"
#include "XmlMutation.h"
#include "platform/core/YXMLDOM.h"

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  Muster::ForEach([&](const std::string& name, Y_VkVorgang& vorgang) {
    Y_ExchangeItemClass item(L"vorgang");
    std::string xml;
    Require(vorgang.ToExchangeItem(&item) && item.SaveXMLBytes(xml, NoError()), "a sample is written");
    WriteSeed(*argv, name, xml);
  });
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static TestVorgang& test = *new TestVorgang;
  test.errors.Clear();
  test.services.calls.clear();
  Y_XMLDOMDocument xml;
  if (!xml.LoadBytes({reinterpret_cast<const char*>(data), size}, L"fuzz", NoError())) return 0;
  const auto item = Y_ExchangeItem::CreateFromXML(xml, NoError());
  if (!item) return 0;
  if (Y_VkVorgang vorgang(test.workSpace.get()); vorgang.FromExchangeItem(item.get())) Benutze(vorgang);
  else RequireGrund(test, {});
  return 0;
}
