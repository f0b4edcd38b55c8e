#include <pugixml.hpp>

#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YNamePool.h"
#include "platform/core/YXMLDOM.h"

namespace {
// What attribute "t" says: of values in the order of Y_DataValue, of nodes in the order of their kinds.
struct ValueMark { std::string_view text; AT_DataType type; };
constexpr ValueMark s_valueMarks[] = {
    {"string", AT_DataType::String}, {"int", AT_DataType::Int32}, {"double", AT_DataType::Double},
    {"bool", AT_DataType::Bool},     {"id", AT_DataType::Id},     {"date", AT_DataType::Date},
    {"datetime", AT_DataType::DateTime}, {"blob", AT_DataType::Blob}, {"money", AT_DataType::Currency}};
constexpr std::string_view s_unmarked = "-";
constexpr std::string_view s_nodeMarks[] = {s_unmarked, "list", "class", s_unmarked, "keys", "ids"};
}  // namespace

class Y_ExchangeXmlWriter {
 public:
  explicit Y_ExchangeXmlWriter(Y_Error& error) : m_error(error) {}

  bool Write(const Y_ExchangeItem& item, pugi::xml_node parent, const X_String& key, int level) {
    if (level > Y_ExchangeItem::s_deepest) {
      m_error.AddTailErrKey(L"YCORE_ERR_XITEM_DEPTH", {item.GetName()});
      return false;
    }
    pugi::xml_node element = AddElement(item.GetName(), parent);
    if (!element) {
      m_error.AddTailErrKey(L"YCORE_ERR_XITEM_NO_ELEMENT");
      return false;
    }
    if (!key.IsNull() && !WriteKey(key.GetValue(), item, element)) return false;
    const std::string_view mark = s_nodeMarks[int(item.m_kind)];
    if (const Y_ExchangeValue* value = item.GetExchangeValue()) {
      WriteValue(*value, item.m_kind != Y_ExchangeItem::AT_Kind::Value, element);
      return true;
    }
    if (mark != s_unmarked) element.append_attribute("t").set_value(mark.data());
    const Y_ExchangeNode& node = *item.GetExchangeNode();
    const std::vector<X_String> keys = node.GetKeyTexts();
    for (int i = 0; i < node.GetCount(); ++i) {
      if (!Write(*node.GetItemByIdx(i), element, keys.empty() ? X_String() : keys[i], level + 1)) return false;
    }
    return true;
  }

 private:
  pugi::xml_node AddElement(const Y_LStringW& name, pugi::xml_node parent) {
    if (YIsXmlName(name)) return parent.append_child(YToXmlText(name, m_buffer));
    pugi::xml_node element = parent.append_child("_");
    element.append_attribute("n").set_value(YToXmlText(name, m_buffer));
    return element;
  }

  // A key that lost a character could become that of another child, and the file could not be read any more.
  bool WriteKey(const Y_LStringW& key, const Y_ExchangeItem& item, pugi::xml_node element) {
    const char* text = YToXmlText(key, m_buffer);
    element.append_attribute("k").set_value(text);
    if (Y_LStringW::FromUtf8(text) == key) return true;
    m_error.AddTailErrKey(L"YCORE_ERR_XITEM_KEY", {key, item.GetName()});
    return false;
  }

  void WriteValue(const Y_ExchangeValue& value, bool isUnmarked, pugi::xml_node element) {
    const char* text = value.IsNull() ? "" : YToXmlText(value.GetStringValue(), m_buffer);
    const ValueMark& mark = s_valueMarks[value.GetData().index()];
    const bool looksNull = !value.IsNull() && YIsXmlBlank(text);
    if (!isUnmarked) {
      if (mark.type != AT_DataType::String || looksNull) element.append_attribute("t").set_value(mark.text.data());
      if (value.IsNull()) element.append_attribute("null").set_value("1");
    }
    if (*text) element.append_child(pugi::node_pcdata).set_value(text);
  }

  Y_Error& m_error;
  std::string m_buffer;
};

bool Y_ExchangeItem::ToXML(Y_XMLDOMNode& parent, Y_Error& error) const {
  pugi::xml_node target(parent.m_node);
  const pugi::xml_node before = target.last_child();
  if (Y_ExchangeXmlWriter(error).Write(*this, target, {}, 1)) return true;
  if (target.last_child() != before) target.remove_child(target.last_child());  // nothing half written remains
  return false;
}

class Y_ExchangeXmlReader {
 public:
  explicit Y_ExchangeXmlReader(Y_Error& error) : m_error(error) {}

  std::unique_ptr<Y_ExchangeItem> Read(pugi::xml_node element, int level) {  // null: see the error
    std::string_view name = element.name(), mark;
    bool isNull = false;
    for (const pugi::xml_attribute attribute : element.attributes()) {
      const std::string_view which = attribute.name();
      if (which == "t") mark = attribute.value();
      else if (which == "null") isNull = attribute.as_bool();
      else if (which == "n" && name == "_") name = attribute.value();
    }
    const Y_LStringW itemName = m_names.Get(name);
    if (level > Y_ExchangeItem::s_deepest) {
      m_error.AddTailErrKey(L"YCORE_ERR_XITEM_DEPTH", {itemName});
      return nullptr;
    }
    const auto valueMark = std::ranges::find(s_valueMarks, mark, &ValueMark::text);
    if (valueMark != std::end(s_valueMarks)) return ReadValue(element, itemName, valueMark->type, isNull);
    if (isNull) return ReadValue(element, itemName, AT_DataType::String, true);
    const auto nodeMark = std::ranges::find(s_nodeMarks, mark);
    const bool isMarked = nodeMark != std::end(s_nodeMarks) && mark != s_unmarked;
    if (!isMarked && HasOnlyText(element)) return ReadValue(element, itemName, AT_DataType::String, false);
    return ReadNode(element, itemName, isMarked ? AT_Kind(nodeMark - s_nodeMarks) : AT_Kind::Unmarked, level);
  }

 private:
  using AT_Kind = Y_ExchangeItem::AT_Kind;

  static bool IsText(pugi::xml_node node) {
    return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata;
  }

  static bool HasOnlyText(pugi::xml_node element) {    // and more than blanks
    bool hasText = false;
    for (const pugi::xml_node child : element) {
      if (child.type() == pugi::node_element) return false;
      hasText = hasText || (IsText(child) && !YIsXmlBlank(child.value()));
    }
    return hasText;
  }

  Y_LStringW TextOf(pugi::xml_node element) {
    const pugi::xml_node first = element.first_child();
    if (!first.next_sibling()) return Y_LStringW::FromUtf8(IsText(first) ? first.value() : "");
    m_buffer.clear();
    for (const pugi::xml_node child : element) {
      if (IsText(child)) m_buffer += child.value();
    }
    return Y_LStringW::FromUtf8(m_buffer);
  }

  std::unique_ptr<Y_ExchangeItem> ReadValue(pugi::xml_node element, const Y_LStringW& name, AT_DataType type,
                                            bool isNull) {
    if (isNull) return std::make_unique<Y_ExchangeValue>(name, type);
    const Y_LStringW text = TextOf(element);
    if (type == AT_DataType::String) return std::make_unique<Y_ExchangeValue>(name, text);
    auto value = std::make_unique<Y_ExchangeValue>(name, type);
    if (value->FromString(text)) return value;
    m_error.AddTailErrKey(L"YCORE_ERR_XVALUE_FORMAT", {name, text});
    return nullptr;
  }

  std::unique_ptr<Y_ExchangeItem> ReadNode(pugi::xml_node element, const Y_LStringW& name, AT_Kind kind, int level) {
    const bool hasKeys = kind == AT_Kind::StringKeys || kind == AT_Kind::KIDKeys;
    auto node = Y_ExchangeItem::CreateNode(name, kind);
    for (const pugi::xml_node child : element) {
      if (child.type() != pugi::node_element) continue;
      auto item = Read(child, level + 1);
      if (!item) return nullptr;
      const pugi::xml_attribute key = hasKeys ? child.attribute("k") : pugi::xml_attribute();
      const X_String keyText = key ? X_String(Y_LStringW::FromUtf8(key.value())) : X_String();
      if (node->AddItemWithKeyText(keyText, std::move(item))) continue;
      m_error.AddTailErrKey(L"YCORE_ERR_XITEM_KEY", {keyText.GetValue(), name});
      return nullptr;
    }
    return node;
  }

  Y_Error& m_error;
  Y_NamePool m_names;
  std::string m_buffer;
};

std::unique_ptr<Y_ExchangeItem> Y_ExchangeItem::CreateFromXML(const Y_XMLDOMNode& element, Y_Error& error) {
  pugi::xml_node node(element.m_node);
  if (element.IsDocument()) node = node.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
  if (node.type() == pugi::node_element) return Y_ExchangeXmlReader(error).Read(node, 1);
  error.AddTailErrKey(L"YCORE_ERR_XITEM_NO_ELEMENT");
  return nullptr;
}
