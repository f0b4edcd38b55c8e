#pragma once
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"
namespace pugi {
class xml_document;
class xml_node;
struct xml_attribute_struct;
struct xml_node_struct;
}  // namespace pugi

// Refers into a document, 16 bytes; empty by default. Operations answer false only on an empty node; what is missing is
// an empty node and true. Neighbouring text and CDATA are one text node; text made of blanks only is no child.
class Y_XMLDOMNode {
 public:
  Y_XMLDOMNode() = default;
  bool IsNULL() const { return !m_node && !m_attribute; }
  Y_LStringW GetNodeName() const;
  Y_LStringW GetNodeValue() const;
  int GetNodeType() const;     // W3C number
  Y_LStringW GetText() const;  // an element's own text, blanks kept
  bool HasChilds() const;
  bool GetFirstChild(Y_XMLDOMNode& child) const;  // out-parameters may be the node itself
  bool GetNextSibling(Y_XMLDOMNode& next) const;
  bool GetChildNodes(Y_XMLDOMNodeList& list) const;
  bool GetAttributes(Y_XMLDOMNamedNodeMap& map) const;
  bool ToXMLDomNode(Y_XMLDOMNode& node) const;
  bool AppendChild(const Y_XMLDOMNode& node);       // adds a copy of node as last child
  Y_XMLDOMNode AddElement(const Y_LStringW& name);  // the new last child; "_" for what no name may hold
  void SetAttribute(const Y_LStringW& name, const Y_LStringW& value);
  void SetText(const Y_LStringW& text);
  bool IsElement() const { return GetNodeType() == 1; }
  bool IsDocument() const { return GetNodeType() == 9; }
  bool IsDocumentFragment() const { return GetNodeType() == 11; }
  bool IsDocumentType() const { return GetNodeType() == 10; }
  bool IsProcessingInstruction() const { return GetNodeType() == 7; }
  bool IsComment() const { return GetNodeType() == 8; }

 private:
  friend class Y_ExchangeItem;
  friend class Y_XMLDOMDocument;
  friend class Y_XMLDOMNamedNodeMap;
  explicit Y_XMLDOMNode(pugi::xml_node_struct* node) : m_node(node) {}
  explicit Y_XMLDOMNode(pugi::xml_attribute_struct* attribute) : m_attribute(attribute) {}

  pugi::xml_node_struct* m_node = nullptr;
  pugi::xml_attribute_struct* m_attribute = nullptr;  // instead of the node
};
using Y_XMLDOMElement = Y_XMLDOMNode;

class Y_XMLDOMNodeList {
 public:
  int GetLength() const { return int(m_nodes.size()); }
  bool GetItem(int index, Y_XMLDOMNode& node) const;  // past the end: an empty node

 protected:
  friend class Y_XMLDOMNode;
  std::vector<Y_XMLDOMNode> m_nodes;
};
class Y_XMLDOMNamedNodeMap : public Y_XMLDOMNodeList {
 public:
  bool GetNamedItem(const Y_LStringW& name, Y_XMLDOMNode& node) const;
};

// Owns the parsed tree. Reads any encoding that a file declares, plain or gzip, at most 256 MB and 10 million tags.
// Document types are skipped: no entity of the file's own is expanded, no outside file is opened.
class Y_XMLDOMDocument : public Y_XMLDOMNode {
 public:
  Y_XMLDOMDocument();
  ~Y_XMLDOMDocument();
  Y_XMLDOMDocument(const Y_XMLDOMDocument&) = delete;
  bool CreateInstance(Y_Error& error);  // an empty document
  bool Load(const Y_FileName& file, Y_Error& error);
  bool LoadBytes(std::string bytes, const Y_LStringW& source, Y_Error& error);  // source: named in messages
  void DropPrefixOfRoot();  // from every element that has it: "a:Item" is then found as "Item"
  bool Save(const Y_FileName& file, Y_Error& error) const;
  bool SaveBytes(std::string& bytes, Y_Error& error) const;
  static constexpr std::string_view s_declaration = "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\n";
  bool CreateProcessingInstruction(const Y_LStringW& target, const Y_LStringW& data, Y_XMLDOMNode& node);

 private:
  template <class Write>
  bool SaveWith(Write write, Y_Error& error) const;

  std::string m_bytes;  // the parsed texts stay where they were read
  std::unique_ptr<pugi::xml_document> m_document;
  std::unique_ptr<pugi::xml_document> m_loose;  // holds nodes that AppendChild has not copied yet
};

// For those who read or write XML themselves.
bool YIsXmlText(const pugi::xml_node& node);          // text or CDATA
char* YPutXmlCharacter(char* at, wchar_t character);  // as UTF-8, at most 4 bytes; nothing when XML forbids it
std::string YToXmlText(std::wstring_view text);       // the same for a whole text, nothing escaped
bool YIsXmlBlank(const char* text);
bool YIsXmlName(std::wstring_view name);  // usable for an element outside all namespaces
