/*
 * Wraps a pugixml tree in small node handles and moves it from and to bytes. Loading finds the
 * encoding, brings the bytes to UTF-8 (UTF-16 is left to the parser), checks the size and parses
 * in place, so the tree points into m_bytes and both must live equally long. The walking methods
 * share SkipBlanks and NextOf, which pass over blank text and treat a run of text and CDATA as one
 * node. Names and texts are made legal on their way in, and both ways of saving run through
 * SaveWith. CreateInstance, which every load calls first, leaves older handles dangling.
 */
#include "platform/core/YXMLDOM.h"

#include <iconv.h>

#include <pugixml.hpp>

#include <cerrno>
#include <cstring>

#include "platform/core/YError.h"
#include "platform/core/YFileContent.h"
#include "platform/core/YUtf8.h"

// ---- Texts and names

char* YPutXmlCharacter(char* at, wchar_t character) {
  const auto c = char32_t(character);
  if (c < 0x80) {
    if (c >= 0x20 || c == '\t' || c == '\n' || c == '\r') *at++ = char(c);
    if (c == '\v' || c == '\f') *at++ = '\n';  // so a word processor ends a line or a page
    return at;
  }
  if ((c >= 0xD800 && c < 0xE000) || c == 0xFFFE || c == 0xFFFF || c > 0x10FFFF) return at;
  return YPutUtf8(at, c);
}

std::string YToXmlText(std::wstring_view text) {
  // Four bytes are the most one character takes, so the loop needs no check for room. "aé" gets 8
  // bytes, uses 3 and is cut to 3.
  std::string utf8(text.size() * 4, 0);
  char* at = utf8.data();
  for (const wchar_t c : text) at = YPutXmlCharacter(at, c);
  utf8.resize(at - utf8.data());
  return utf8;
}

// The span ends at the first other character or at the closing zero, so an empty text counts as
// blank, too.
bool YIsXmlBlank(const char* text) { return text[std::strspn(text, " \t\r\n")] == 0; }

// Digits, "-" and "." may stand anywhere but first. The colon is refused here; ToXmlName lets it
// through by itself.
static bool IsNameCharacter(char32_t c, bool isFirst) {
  if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_') return true;
  if (c < 0x80) return !isFirst && ((c >= '0' && c <= '9') || c == '-' || c == '.');
  // Both ends of a pair belong to it. The gaps matter: 0xD7 and 0xF7, the signs for times and
  // divided by, lie between letters and are none.
  static constexpr char32_t letters[][2] = {{0xC0, 0xD6},     {0xD8, 0xF6},     {0xF8, 0x2FF},    {0x370, 0x37D},
                                            {0x37F, 0x1FFF},  {0x200C, 0x200D}, {0x2070, 0x218F}, {0x2C00, 0x2FEF},
                                            {0x3001, 0xD7FF}, {0xF900, 0xFDCF}, {0xFDF0, 0xFFFD}, {0x10000, 0xEFFFF}};
  return std::ranges::any_of(letters, [&](const auto& range) { return c >= range[0] && c <= range[1]; });
}

bool YIsXmlName(std::wstring_view name) {
  for (std::size_t i = 0; i < name.size(); ++i) {
    if (!IsNameCharacter(name[i], i == 0)) return false;
  }
  return !name.empty();
}

// Replaces character by character, so "2 a:b" becomes "__a:b": the digit may not come first, the
// blank nowhere, and the colon stays because it is not at the start. Different names can end up
// the same.
static std::string ToXmlName(std::wstring_view name) {
  std::wstring legal(name);
  for (std::size_t i = 0; i < legal.size(); ++i) {
    if (!IsNameCharacter(legal[i], i == 0) && (legal[i] != L':' || i == 0)) legal[i] = L'_';
  }
  return legal.empty() ? "_" : YToXmlText(legal);
}

// ---- Nodes

bool YIsXmlText(const pugi::xml_node& node) {
  return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata;
}

// The node itself, or what follows it when it begins a text made of blanks only.
static pugi::xml_node SkipBlanks(pugi::xml_node node) {
  // One piece that is not blank saves the whole run, and the answer is then its first piece. After
  // a blank run comes something other than text, so the call to itself returns at once.
  for (pugi::xml_node next = node; YIsXmlText(next); next = next.next_sibling()) {
    if (!YIsXmlBlank(next.value())) return node;
    if (!YIsXmlText(next.next_sibling())) return SkipBlanks(next.next_sibling());
  }
  return node;
}
static pugi::xml_node NextOf(pugi::xml_node node) {
  // The rest of the current run belongs to the node just visited. With the text "a", a CDATA "b"
  // and an element, the step from "a" leads to the element.
  if (YIsXmlText(node)) {
    while (YIsXmlText(node.next_sibling())) node = node.next_sibling();
  }
  return SkipBlanks(node.next_sibling());
}

Y_LStringW Y_XMLDOMNode::GetNodeName() const {
  if (m_attribute) return Y_LStringW::FromUtf8(pugi::xml_attribute(m_attribute).name());
  switch (GetNodeType()) {
    case 3: return L"#text";
    case 8: return L"#comment";
    case 9: return L"#document";
    default: return Y_LStringW::FromUtf8(pugi::xml_node(m_node).name());
  }
}

// Joins from this piece onward. The walking methods hand out the first piece of a run, so their
// callers get the text complete.
Y_LStringW Y_XMLDOMNode::GetNodeValue() const {
  if (m_attribute) return Y_LStringW::FromUtf8(pugi::xml_attribute(m_attribute).value());
  const pugi::xml_node node(m_node);
  if (!YIsXmlText(node)) return Y_LStringW::FromUtf8(node.value());
  std::string text;
  for (pugi::xml_node part = node; YIsXmlText(part); part = part.next_sibling()) text += part.value();
  return Y_LStringW::FromUtf8(text);
}

// CDATA answers 3 and not the 4 of the W3C, because it is merged with the text beside it. An XML
// declaration counts as a processing instruction, and an empty node gives 0.
int Y_XMLDOMNode::GetNodeType() const {
  if (m_attribute) return 2;
  switch (pugi::xml_node(m_node).type()) {
    case pugi::node_null: return 0;
    case pugi::node_document: return 9;
    case pugi::node_element: return 1;
    case pugi::node_pcdata:
    case pugi::node_cdata: return 3;
    case pugi::node_comment: return 8;
    case pugi::node_pi:
    case pugi::node_declaration: return 7;
    case pugi::node_doctype: return 10;
  }
  return 0;
}

// Takes the direct texts only: for an element holding "a", a child element with "x", and "c", the
// answer is "ac". Anything but an element gives its value.
Y_LStringW Y_XMLDOMNode::GetText() const {
  if (!IsElement()) return GetNodeValue();
  std::string text;
  for (pugi::xml_node child : pugi::xml_node(m_node)) {
    if (YIsXmlText(child)) text += child.value();
  }
  return Y_LStringW::FromUtf8(text);
}

bool Y_XMLDOMNode::HasChilds() const { return !SkipBlanks(pugi::xml_node(m_node).first_child()).empty(); }

bool Y_XMLDOMNode::GetFirstChild(Y_XMLDOMNode& child) const {
  // Asked before the assignment, since child may be this very node and would then answer for the
  // result.
  const bool isNode = !IsNULL();
  child = Y_XMLDOMNode(SkipBlanks(pugi::xml_node(m_node).first_child()).internal_object());
  return isNode;
}

bool Y_XMLDOMNode::GetNextSibling(Y_XMLDOMNode& next) const {
  const bool isNode = !IsNULL();
  next = Y_XMLDOMNode(NextOf(pugi::xml_node(m_node)).internal_object());
  return isNode;
}

bool Y_XMLDOMNode::GetChildNodes(Y_XMLDOMNodeList& list) const {
  list.m_nodes.clear();
  // Steps exactly as GetFirstChild and GetNextSibling do, so the list and a walk by hand agree.
  for (auto child = SkipBlanks(pugi::xml_node(m_node).first_child()); child; child = NextOf(child)) {
    list.m_nodes.push_back(Y_XMLDOMNode(child.internal_object()));
  }
  return !IsNULL();
}

bool Y_XMLDOMNode::GetAttributes(Y_XMLDOMNamedNodeMap& map) const {
  map.m_nodes.clear();
  for (const pugi::xml_attribute attribute : pugi::xml_node(m_node).attributes()) {
    map.m_nodes.push_back(Y_XMLDOMNode(attribute.internal_object()));
  }
  return !IsNULL();
}

bool Y_XMLDOMNode::ToXMLDomNode(Y_XMLDOMNode& node) const {
  node = *this;
  return !IsNULL();
}

// The copy includes everything below the node, so the source may belong to another document and
// later changes to it do not show here.
bool Y_XMLDOMNode::AppendChild(const Y_XMLDOMNode& node) {
  return !pugi::xml_node(m_node).append_copy(pugi::xml_node(node.m_node)).empty();
}

Y_XMLDOMNode Y_XMLDOMNode::AddElement(const Y_LStringW& name) {
  return Y_XMLDOMNode(pugi::xml_node(m_node).append_child(ToXmlName(name).c_str()).internal_object());
}

void Y_XMLDOMNode::SetAttribute(const Y_LStringW& name, const Y_LStringW& value) {
  pugi::xml_node node(m_node);
  // The legal spelling serves both for the search and for a new attribute. A second call with the
  // same name overwrites the value instead of adding a duplicate, which XML forbids.
  const std::string key = ToXmlName(name);
  pugi::xml_attribute attribute = node.attribute(key.c_str());
  if (!attribute) attribute = node.append_attribute(key.c_str());
  attribute.set_value(YToXmlText(value).c_str());
}

// pugixml changes the first text child or appends one; child elements stay as they are.
void Y_XMLDOMNode::SetText(const Y_LStringW& text) { pugi::xml_node(m_node).text().set(YToXmlText(text).c_str()); }

bool Y_XMLDOMNodeList::GetItem(int index, Y_XMLDOMNode& node) const {
  node = index >= 0 && index < GetLength() ? m_nodes[index] : Y_XMLDOMNode();
  return true;
}

bool Y_XMLDOMNamedNodeMap::GetNamedItem(const Y_LStringW& name, Y_XMLDOMNode& node) const {
  // Compared byte by byte: case counts, and a prefix is part of the name.
  const std::string key = name.ToUtf8();
  const auto found = std::ranges::find_if(
      m_nodes, [&](const Y_XMLDOMNode& attribute) { return key == pugi::xml_attribute(attribute.m_attribute).name(); });
  node = found == m_nodes.end() ? Y_XMLDOMNode() : *found;
  return true;
}

// ---- Documents

Y_XMLDOMDocument::Y_XMLDOMDocument() = default;
// Defined here, where pugi::xml_document is complete; the header only declares it, and unique_ptr
// must know the class to delete it.
Y_XMLDOMDocument::~Y_XMLDOMDocument() = default;

// The old tree is replaced before the bytes its texts lie in are dropped. The document is itself a
// node, so its handle has to be set to the new root.
bool Y_XMLDOMDocument::CreateInstance(Y_Error&) {
  m_document = std::make_unique<pugi::xml_document>();
  m_loose = std::make_unique<pugi::xml_document>();
  m_bytes = {};
  Y_XMLDOMNode::operator=(Y_XMLDOMNode(m_document->internal_object()));
  return true;
}

bool Y_XMLDOMDocument::Load(const Y_FileName& file, Y_Error& error) {
  std::string bytes;
  return YReadFile(file, bytes, error) && LoadBytes(std::move(bytes), file.GetFileName(), error);
}

// Looks only inside a declaration at the very start. The name runs to the next quote of the same
// kind as the opening one, so encoding='ISO-8859-2' gives "iso-8859-2". Without the word
// "encoding" the search for a quote starts past the end and finds nothing.
static std::string GetDeclaredEncoding(std::string_view bytes) {  // as "windows-1250"; empty: none
  const std::string_view declaration = bytes.starts_with("<?xml") ? bytes.substr(0, bytes.find("?>")) : "";
  const std::size_t quote = declaration.find_first_of("\"'", declaration.find("encoding"));
  if (quote == declaration.npos) return {};
  std::string name(declaration.substr(quote + 1, declaration.find(declaration[quote], quote + 1) - quote - 1));
  for (char& c : name) c = c >= 'A' && c <= 'Z' ? char(c + 32) : c;
  return name == "iso-8859-1" ? "windows-1252" : name;  // which has the quotes and dashes, too
}

// False: the encoding is unknown, or not that of the bytes.
static bool ConvertToUtf8(std::string_view bytes, const std::string& encoding, std::string& text) {
  const iconv_t converter = iconv_open("UTF-8", encoding.c_str());
  if (converter == iconv_t(-1)) return false;
  text.resize(bytes.size() * 3);  // the most that a character of one byte takes
  char *from = const_cast<char*>(bytes.data()), *to = text.data();
  std::size_t fromLeft = bytes.size(), toLeft = text.size();
  const bool isWhole = iconv(converter, &from, &fromLeft, &to, &toLeft) != std::size_t(-1);
  iconv_close(converter);
  text.resize(text.size() - toLeft);
  text.shrink_to_fit();
  // 0xC2 followed by 0x80 to 0x9F is a control character in UTF-8. It turns up when bytes of a
  // Windows code page are read as an ISO one, and shows that the declared encoding is wrong.
  const auto isControl = [](char c, char next) { return c == '\xC2' && std::uint8_t(next) < 0xA0; };  // in no text
  return isWhole && text.starts_with("<?xml") && std::ranges::adjacent_find(text, isControl) == text.end();
}

static bool IsTooLarge(std::string_view bytes) {
  constexpr std::ptrdiff_t mostBytes = 1 << 28, mostTags = 10'000'000;  // four bytes of a file are some hundred here
  // The shortest tag has four bytes, so up to 40,000,000 bytes cannot hold more than 10 million
  // tags and need no counting.
  const std::ptrdiff_t size = std::ssize(bytes);
  return size > mostBytes || (size > 4 * mostTags && std::ranges::count(bytes, '<') > mostTags);
}

bool Y_XMLDOMDocument::LoadBytes(std::string bytes, const Y_LStringW& source, Y_Error& error) {
  CreateInstance(error);
  const std::string encoding = GetDeclaredEncoding(bytes);
  const bool isUtf16 = std::string_view(bytes).substr(0, 4).find('\0') != std::string_view::npos;  // half of each "<"
  // UTF-8 is tried before the declared encoding because it is strict: text of another encoding
  // with letters beyond ASCII seldom passes for it, while a one-byte encoding accepts nearly any
  // bytes.
  const bool saysOther = !encoding.empty() && encoding != "utf-8";  // and yet some write UTF-8
  if (isUtf16) m_bytes = std::move(bytes);
  else if (!saysOther || !(ConvertToUtf8(bytes, "utf-8", m_bytes) || ConvertToUtf8(bytes, encoding, m_bytes)))
    m_bytes = YTextToUtf8(std::move(bytes));  // some forget to declare 1252
  if (IsTooLarge(m_bytes)) {
    error.AddTailErrKey(L"YCORE_ERR_FILE", {source, Y_LStringW::FromUtf8(std::strerror(EFBIG))});
    CreateInstance(error);  // nothing of it stays
    return false;
  }
  // Blanks survive only as the sole content of an element, so GetText can still return them. The
  // XML declaration is not kept in the tree, which is why SaveWith writes one.
  constexpr unsigned flags = pugi::parse_default | pugi::parse_comments | pugi::parse_pi | pugi::parse_ws_pcdata_single;
  const pugi::xml_parse_result result = m_document->load_buffer_inplace(
      m_bytes.data(), m_bytes.size(), flags, isUtf16 ? pugi::encoding_auto : pugi::encoding_utf8);
  if (result) return true;
  error.AddTailErrKey(L"YCORE_ERR_XML",
                      {source, MakeString(std::int64_t(result.offset)), Y_LStringW::FromUtf8(result.description())});
  CreateInstance(error);
  return false;
}

// A root "a:Order" gives the prefix "a:". Without a colon, npos + 1 is 0, the prefix is empty and
// nothing is done. Attributes keep their names.
void Y_XMLDOMDocument::DropPrefixOfRoot() {
  const std::string_view root = m_document ? m_document->document_element().name() : "";
  const std::string prefix(root.substr(0, root.find(':') + 1));
  if (prefix.empty()) return;
  m_document->find_node([&](pugi::xml_node node) {  // walks without recursion
    // A copy, since set_name may write over the memory the old name stands in.
    const std::string name = node.name();
    if (name.starts_with(prefix)) node.set_name(name.c_str() + prefix.size());
    return false;
  });
}

template <class Write>
bool Y_XMLDOMDocument::SaveWith(Write write, Y_Error& error) const {
  struct Writer final : pugi::xml_writer {
    explicit Writer(Write& w) : m_write(w) {}
    void write(const void* data, std::size_t size) override { m_write({static_cast<const char*>(data), size}); }
    Write& m_write;
  } writer(write);
  if (!m_document || !m_document->document_element()) return YFail(error, L"YCORE_ERR_XITEM_NO_ELEMENT");
  // A declaration is in the tree only if someone has appended one; it is then saved as a node, and
  // a second one would make the XML invalid.
  if (m_document->first_child().type() != pugi::node_declaration) {
    write(s_declaration);
  }
  // Raw output adds no line breaks or indents that would become text on the next load.
  m_document->save(writer, "", pugi::format_raw | pugi::format_no_declaration, pugi::encoding_utf8);
  return true;
}

bool Y_XMLDOMDocument::Save(const Y_FileName& file, Y_Error& error) const {
  Y_FileWriter writer;
  return writer.Open(file, error) && SaveWith([&](std::string_view part) { writer.Write(part); }, error) &&
         writer.Close(error);
}

bool Y_XMLDOMDocument::SaveBytes(std::string& bytes, Y_Error& error) const {
  bytes.clear();
  return SaveWith([&](std::string_view part) { bytes += part; }, error);
}

// Lets pugixml parse the finished text, so its own rules decide what is one instruction. Data such
// as "x?>y" leaves something behind the first node and is refused. Before CreateInstance or a load
// there is no m_loose, and the answer is false.
bool Y_XMLDOMDocument::CreateProcessingInstruction(const Y_LStringW& target, const Y_LStringW& data,
                                                   Y_XMLDOMNode& node) {
  node = {};
  const std::string text = "<?" + ToXmlName(target) + " " + YToXmlText(data) + "?>";
  pugi::xml_document parsed;
  constexpr unsigned flags = pugi::parse_default | pugi::parse_pi | pugi::parse_declaration | pugi::parse_fragment;
  // Data with a "?>" would end it early and begin other nodes.
  const bool isOne = m_loose && parsed.load_buffer(text.data(), text.size(), flags, pugi::encoding_utf8) &&
                     parsed.first_child() && parsed.first_child() == parsed.last_child();
  // The parsed document ends with this method, so the node moves into m_loose and lives there
  // until the next CreateInstance.
  if (isOne) node = Y_XMLDOMNode(m_loose->append_copy(parsed.first_child()).internal_object());
  return isOne;
}
