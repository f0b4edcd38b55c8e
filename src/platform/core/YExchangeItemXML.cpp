/*
 * Turns a tree of exchange items into XML text and builds such a tree again from parsed XML. The
 * writer goes down the tree and appends each element to one string; an item's name becomes the
 * tag, and short attributes hold what a tag cannot: the type, the key, an odd name, the null
 * state. That string is then parsed into an existing document, handed out as bytes behind a
 * declaration, or written to a file. The reader walks pugixml nodes the other way and chooses the
 * kind of item from the same attributes, or from the content where no type is marked. Both sides
 * share the mark tables, count levels down from the root and give up the whole tree at the first
 * error.
 */
#include <pugixml.hpp>

#include <charconv>

#include "platform/core/YArchive.h"
#include "platform/core/YBase64.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFileContent.h"
#include "platform/core/YNamePool.h"
#include "platform/core/YXMLDOM.h"

using namespace std::literals;

namespace {
// What attribute "t" says: of values in the order of Y_DataValue, of nodes in the order of their kinds.
struct ValueMark {
  std::string_view text;
  AT_DataType type;
};
// The writer picks an entry by the index of the variant in Y_DataValue, the reader by its text. An
// entry out of order would therefore write the mark of another type.
constexpr ValueMark s_valueMarks[] = {
    {"string", AT_DataType::String},     {"int", AT_DataType::Int32}, {"double", AT_DataType::Double},
    {"bool", AT_DataType::Bool},         {"id", AT_DataType::Id},     {"date", AT_DataType::Date},
    {"datetime", AT_DataType::DateTime}, {"blob", AT_DataType::Blob}, {"money", AT_DataType::Currency}};
constexpr std::string_view s_unmarked = "-";
// The position is the number of the AT_Kind: "keys" stands at 4, which is StringKeys. The two
// places of s_unmarked belong to Value and Unmarked, nodes of which get no mark; they must stay,
// or the later kinds would shift.
constexpr std::string_view s_nodeMarks[] = {s_unmarked, "list", "class", s_unmarked, "keys", "ids"};

// Other programs lay out a text on a line of its own, or fill it up with blanks.
std::string_view WithoutLayout(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  const std::size_t first = text.find_first_not_of(blanks);
  // Gives a view into the caller's text, no copy. For "\n 7 \n" the first other character is at 2
  // and so is the last, which leaves 2 + 1 - 2 = 1 character: "7". A text of blanks alone gives an
  // empty view.
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}
}  // namespace

// ---- Writing

static void AppendEscaped(std::string& xml, std::wstring_view text, bool isAttribute) {
  // Characters gather here so that the string grows in pieces, not one character at a time.
  char part[256];
  char* at = part;
  const auto put = [&](std::string_view entity) { at += entity.copy(at, entity.size()); };
  for (const wchar_t c : text) {
    if (at > part + sizeof part - 8) {  // room for the longest entity
      xml.append(part, at);
      at = part;
    }
    switch (c) {
      case L'&': put("&amp;"); break;
      case L'<': put("&lt;"); break;
      // Must stay escaped: WriteValue takes a bare '>' at the end of the string as the sign that
      // no text was written.
      case L'>': put("&gt;"); break;
      case L'"': isAttribute ? put("&quot;") : put("\""); break;
      // In an attribute an XML parser turns a bare tab or line feed into a blank, so only the
      // numeric form brings it back. In element text both survive as they are.
      case L'\t': isAttribute ? put("&#9;") : put("\t"); break;
      case L'\n': isAttribute ? put("&#10;") : put("\n"); break;
      case L'\r': put("&#13;"); break;  // a reader takes a bare one for a line feed
      default: at = YPutXmlCharacter(at, c);
    }
  }
  xml.append(part, at);
}

// Writes the text itself: pugixml parses a text in half the time that it takes to build the same nodes one by one, and
// a file needs no nodes at all.
class Y_ExchangeXmlWriter {
 public:
  Y_ExchangeXmlWriter(std::string& xml, Y_Error& error) : m_xml(xml), m_error(error) {}

  // Appends the element with all that lies below it. The root has level 1, so level 101 is the
  // first one refused. After false the string ends in a torn element, and the caller must drop it.
  bool Write(const Y_ExchangeItem& item, const X_String& key, int level) {
    if (level > Y_ExchangeItem::s_deepest) return YFail(m_error, L"YCORE_ERR_XITEM_DEPTH", {item.GetName()});
    const Tags& tags = GetTags(item.GetName());
    m_xml += tags.open;
    if (!key.IsNull()) {
      // A key that lost a character could become that of another child, and the file could not be read any more.
      if (!std::ranges::all_of(std::wstring_view(key.GetValue()), IsLegal)) {
        return YFail(m_error, L"YCORE_ERR_XITEM_KEY", {key.GetValue(), item.GetName()});
      }
      m_xml += " k=\"";
      AppendEscaped(m_xml, key.GetValue(), true);
      m_xml += '"';
    }
    const Y_ExchangeValue* value = item.GetExchangeValue();
    if (!value) return WriteChildren(item, level);
    WriteValue(*value, item.m_kind != Y_ExchangeItem::AT_Kind::Value, tags.close);
    return true;
  }

 private:
  struct Tags {
    const wchar_t* name = nullptr;
    int length = 0;
    std::string open, close;
  };

  // A character is legal when YPutXmlCharacter moves its pointer on, that is, when it really
  // writes something. Vertical tab and form feed are refused here whatever that function answers.
  static bool IsLegal(wchar_t c) {
    char utf8[4];
    return c != L'\v' && c != L'\f' && YPutXmlCharacter(utf8, c) != utf8;
  }

  // The same names come again and again, most of them literals: their address tells them apart, since the tree keeps
  // them all while it is written.
  const Tags& GetTags(const Y_LStringW& name) {
    // Each address has just one slot among 128. With a wchar_t of two bytes, names that lie 256
    // bytes apart share a slot and drive each other out, so a returned reference holds only until
    // the next call with another name.
    Tags& tags = m_tags[reinterpret_cast<std::uintptr_t>(name.c_str()) / sizeof(wchar_t) % m_tags.size()];
    if (tags.name == name.c_str() && tags.length == name.Length()) return tags;
    // The opening tag is kept without its '>', as attributes may follow. A name that is no XML
    // name goes into attribute n of an element "_", where the reader looks for it.
    tags = {name.c_str(), name.Length(), "<_", "</_>"};
    if (YIsXmlName(name)) {
      const std::string utf8 = name.ToUtf8();
      tags.open = "<" + utf8;
      tags.close = "</" + utf8 + ">";
    } else {
      tags.open += " n=\"";
      AppendEscaped(tags.open, name, true);
      tags.open += '"';
    }
    return tags;
  }

  void WriteMark(std::string_view mark) { m_xml.append(" t=\"").append(mark).append("\""); }

  // Continues an opening tag that still lacks its '>'. A null Int32 becomes <a t="int" null="1"/>
  // and a null string <a null="1"/>, while an unmarked item without a value stays a plain <a/>.
  void WriteValue(const Y_ExchangeValue& value, bool isUnmarked, const std::string& close) {
    const ValueMark& mark = s_valueMarks[value.GetData().index()];
    if (value.IsNull()) {
      if (!isUnmarked && mark.type != AT_DataType::String) WriteMark(mark.text);
      m_xml += isUnmarked ? "/>" : " null=\"1\"/>";
      return;
    }
    // Remembers where the type mark belongs, since for strings the need for one shows only after
    // the text is written.
    const std::size_t start = m_xml.size();
    if (mark.type != AT_DataType::String) WriteMark(mark.text);
    m_xml += '>';
    const std::size_t first = m_xml.size();
    AppendValue(value);
    const std::string_view text = std::string_view(m_xml).substr(first);
    // The reader trims a text without a mark and takes an empty element without one for a node, so
    // such strings need the mark. The search for "&#13;" is needed because the text is already
    // escaped: "x\r" stands here as "x&#13;", in which WithoutLayout sees no blank at the end.
    if (mark.type == AT_DataType::String && !isUnmarked &&
        (text.empty() || WithoutLayout(text) != text || text.find("&#13;") != text.npos)) {
      m_xml.insert(start, " t=\"string\"");  // else blanks and returns would not come back
    }
    if (m_xml.back() == '>') m_xml.replace(m_xml.size() - 1, 1, "/>");  // an empty text
    else m_xml += close;
  }

  void AppendValue(const Y_ExchangeValue& value) {
    const auto* text = std::get_if<X_String>(&value.GetData());
    const auto* number = std::get_if<X_Int32>(&value.GetData());
    const auto* id = std::get_if<X_Id>(&value.GetData());
    const auto* blob = std::get_if<X_Blob>(&value.GetData());
    if (text) AppendEscaped(m_xml, text->GetValue(), false);
    else if (blob) m_xml += YToBase64(blob->ToKArchiveSC()->Pack());
    else if (!number && !id) AppendEscaped(m_xml, value.GetStringValue(), false);
    else {
      // The longest 64-bit number has 20 characters with its sign, so to_chars cannot run out of
      // room.
      char digits[24];
      const std::int64_t whole = number ? number->GetValue() : id->GetValue().ToInt64();
      m_xml.append(digits, std::to_chars(digits, std::end(digits), whole).ptr);
    }
  }

  bool WriteChildren(const Y_ExchangeItem& item, int level) {
    const std::string_view mark = s_nodeMarks[int(item.m_kind)];
    if (mark != s_unmarked) WriteMark(mark);
    const Y_ExchangeNode& node = *item.GetExchangeNode();
    if (node.GetCount() == 0) {
      m_xml += "/>";
      return true;
    }
    m_xml += '>';
    // Runs parallel to the children, one text for each index. When it is empty, the children get a
    // null key and thus no attribute k.
    const std::vector<X_String> keys = node.GetKeyTexts();
    for (int i = 0; i < node.GetCount(); ++i) {
      if (!Write(*node.GetItemByIdx(i), keys.empty() ? X_String() : keys[i], level + 1)) return false;
    }
    // Looks the tags up again instead of keeping the reference from Write.
    m_xml += GetTags(item.GetName()).close;  // a child may have taken its place
    return true;
  }

  std::string& m_xml;
  Y_Error& m_error;
  std::vector<Tags> m_tags = std::vector<Tags>(128);
};

bool Y_ExchangeItem::ToXML(Y_XMLDOMNode& parent, Y_Error& error) const {
  std::string xml;
  if (!Y_ExchangeXmlWriter(xml, error).Write(*this, {}, 1)) return false;
  pugi::xml_node target(parent.m_node);
  // By default pugixml drops text that is only blanks. This flag keeps it where it is the only
  // child of its element, so a marked string of two blanks survives.
  constexpr unsigned flags = pugi::parse_default | pugi::parse_ws_pcdata_single;  // a value may be only blanks
  if (target && target.append_buffer(xml.data(), xml.size(), flags, pugi::encoding_utf8)) return true;
  return YFail(error, L"YCORE_ERR_XITEM_NO_ELEMENT");
}

bool Y_ExchangeItem::SaveXMLBytes(std::string& bytes, Y_Error& error) const {
  bytes = Y_XMLDOMDocument::s_declaration;
  if (Y_ExchangeXmlWriter(bytes, error).Write(*this, {}, 1)) return true;
  // Leaves no half-written tree to a caller that overlooks the answer.
  bytes.clear();
  return false;
}

bool Y_ExchangeItem::SaveXML(const Y_FileName& file, Y_Error& error) const {
  std::string bytes;
  Y_FileWriter writer;
  // The whole text is made before the file is opened, so a tree that cannot be written leaves an
  // existing file untouched.
  if (!SaveXMLBytes(bytes, error) || !writer.Open(file, error)) return false;
  writer.Write(bytes);
  return writer.Close(error);
}

// ---- Reading

class Y_ExchangeXmlReader {
 public:
  explicit Y_ExchangeXmlReader(Y_Error& error) : m_error(error) {}

  // Attributes decide first: a null state wins over everything, even over a node mark, then comes
  // a value type, then a node kind. Without a known mark the content decides: text and no child
  // elements give a string value, anything else an unmarked item.
  std::unique_ptr<Y_ExchangeItem> Read(pugi::xml_node element, int level) {  // null: see the error
    std::string_view name = element.name(), mark;
    bool isNull = false;
    for (pugi::xml_attribute attribute = element.first_attribute(); attribute; attribute = attribute.next_attribute()) {
      const char* const which = attribute.name();
      // Compared by hand, as this attribute stands on most typed elements.
      if (which[0] == 't' && !which[1]) mark = attribute.value();
      else if (which == "null"sv) isNull = attribute.as_bool();
      else if (which == "n"sv && name == "_") name = attribute.value();
    }
    const Y_LStringW& itemName = m_names.Get(name);  // until the next element is read
    if (level > Y_ExchangeItem::s_deepest) {
      m_error.AddTailErrKey(L"YCORE_ERR_XITEM_DEPTH", {itemName});
      return nullptr;
    }
    const auto valueMark = std::ranges::find(s_valueMarks, mark, &ValueMark::text);
    const bool isValue = valueMark != std::end(s_valueMarks);
    const AT_DataType type = isValue ? valueMark->type : AT_DataType::String;
    if (isNull) return std::make_unique<Y_ExchangeValue>(itemName, type);
    if (isValue) return ReadValue(TextOf(element), itemName, type);
    const auto nodeMark = std::ranges::find(s_nodeMarks, mark);
    // An unknown mark counts as none, and so does "-", which would otherwise be found at the place
    // of Value.
    const bool isMarked = nodeMark != std::end(s_nodeMarks) && mark != s_unmarked;
    if (!isMarked && !HasElements(element)) {
      if (const std::string_view text = WithoutLayout(TextOf(element)); !text.empty())
        return std::make_unique<Y_ExchangeValue>(itemName, Y_LStringW::FromUtf8(text));
    }
    return ReadNode(element, itemName, isMarked ? AT_Kind(nodeMark - s_nodeMarks) : AT_Kind::Unmarked, level);
  }

 private:
  using AT_Kind = Y_ExchangeItem::AT_Kind;

  static bool HasElements(pugi::xml_node element) {
    pugi::xml_node child = element.first_child();
    while (child && child.type() != pugi::node_element) child = child.next_sibling();
    return !child.empty();
  }

  const char* TextOf(pugi::xml_node element) {  // until the next element is read
    const pugi::xml_node first = element.first_child();
    // A single text is returned straight from the document without a copy. Several pieces, such as
    // text split by child elements, are joined in m_buffer, which the next such call overwrites.
    if (!first.next_sibling()) return YIsXmlText(first) ? first.value() : "";
    m_buffer.clear();
    for (const pugi::xml_node child : element) {
      if (YIsXmlText(child)) m_buffer += child.value();
    }
    return m_buffer.c_str();
  }

  // Values as nearly all files hold them, without a text in between; null: not that plain.
  static std::unique_ptr<Y_ExchangeItem> ReadPlain(std::string_view text, const Y_LStringW& name, AT_DataType type) {
    const auto isNumber = [&](auto& number) {
      // The last character must be a digit and from_chars must use up the whole text. "+5", "12 "
      // and an Int32 of "3000000000" all fail here and are left to FromString.
      if (text.empty() || text.back() < '0' || text.back() > '9') return false;  // nor "inf"
      const auto end = std::from_chars(text.begin(), text.end(), number);
      return end.ec == std::errc() && end.ptr == text.end();
    };
    std::int32_t whole = 0;
    std::int64_t id = 0;
    double number = 0;
    if (type == AT_DataType::Int32 && isNumber(whole)) return std::make_unique<Y_ExchangeValue>(name, whole);
    if (type == AT_DataType::Id && isNumber(id)) return std::make_unique<Y_ExchangeValue>(name, Y_ID(id));
    if (type == AT_DataType::Double && isNumber(number)) return std::make_unique<Y_ExchangeValue>(name, number);
    if (type == AT_DataType::Bool && (text == "true" || text == "false")) {
      return std::make_unique<Y_ExchangeValue>(name, text == "true");
    }
    if (type == AT_DataType::Blob) {
      const auto packed = YFromBase64(text);
      // Errors do not go to m_error, because ReadValue tries FromString next and reports a failure
      // itself.
      Y_ArchiveRef archive = packed ? Y_Archive::Unpack(*packed, NoError()) : Y_ArchiveRef();
      if (archive) return std::make_unique<Y_ExchangeValue>(name, X_Blob(archive));
    }
    return nullptr;
  }

  std::unique_ptr<Y_ExchangeItem> ReadValue(const char* utf8, const Y_LStringW& name, AT_DataType type) {
    if (type != AT_DataType::String)
      if (auto value = ReadPlain(utf8, name, type)) return value;
    const Y_LStringW text = Y_LStringW::FromUtf8(utf8);
    // A marked string is taken as it stands, blanks included; only unmarked text is trimmed.
    if (type == AT_DataType::String) return std::make_unique<Y_ExchangeValue>(name, text);
    auto value = std::make_unique<Y_ExchangeValue>(name, type);
    if (value->FromString(text)) return value;
    m_error.AddTailErrKey(L"YCORE_ERR_XVALUE_FORMAT", {name, YExcerpt(text)});
    return nullptr;
  }

  std::unique_ptr<Y_ExchangeItem> ReadNode(pugi::xml_node element, const Y_LStringW& name, AT_Kind kind, int level) {
    const bool hasKeys = kind == AT_Kind::StringKeys || kind == AT_Kind::KIDKeys;
    // Created before any child is read, because the name is a reference that the next element may
    // overwrite. From here on the node's own name is used.
    auto node = Y_ExchangeItem::CreateNode(name, kind);
    // All levels share m_open as a stack, and each remembers its start as an index, since
    // push_back may move the storage. Say two children are waiting and the third has four of its
    // own: its start is 2, the stack grows to 6, the four move into their node, and the stack is
    // back at 2 before the third is pushed.
    const std::size_t first = m_open.size();
    for (pugi::xml_node child = element.first_child(); child; child = child.next_sibling()) {
      if (child.type() != pugi::node_element) continue;
      auto item = Read(child, level + 1);
      // Items left on the stack do no harm here: null goes up through every level and ends the
      // whole reading.
      if (!item) return nullptr;
      if (!hasKeys) m_open.push_back(std::move(item));
      else if (!AddWithKey(*node, child.attribute("k"), std::move(item))) return nullptr;
    }
    const auto children = m_open.begin() + std::ptrdiff_t(first);
    node->m_children.insert(node->m_children.end(), std::move_iterator(children), std::move_iterator(m_open.end()));
    m_open.erase(children, m_open.end());
    return node;
  }

  bool AddWithKey(Y_ExchangeNode& node, pugi::xml_attribute key, std::unique_ptr<Y_ExchangeItem> item) {
    // An absent attribute gives a null text, not an empty one, so that the two cases stay apart
    // for the node.
    const X_String text = key ? X_String(Y_LStringW::FromUtf8(key.value())) : X_String();
    return node.AddItemWithKeyText(text, std::move(item)) ||
           YFail(m_error, L"YCORE_ERR_XITEM_KEY", {text.GetValue(), node.GetName()});
  }

  Y_Error& m_error;
  Y_NamePool m_names;
  std::string m_buffer;
  std::vector<std::unique_ptr<Y_ExchangeItem>> m_open;  // children of the nodes that are being read
};

std::unique_ptr<Y_ExchangeItem> Y_ExchangeItem::CreateFromXML(const Y_XMLDOMNode& element, Y_Error& error) {
  pugi::xml_node node(element.m_node);
  if (element.IsDocument()) {
    // Skips a declaration, comments and the like ahead of the root. If there is no element, the
    // node is null, its type does not match below, and the error is reported.
    node = node.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
  }
  if (node.type() == pugi::node_element) return Y_ExchangeXmlReader(error).Read(node, 1);
  error.AddTailErrKey(L"YCORE_ERR_XITEM_NO_ELEMENT");
  return nullptr;
}
