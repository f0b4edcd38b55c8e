#pragma once
#include "platform/fwd.h"

class Y_XMLDOMNode {                                   // refers into a document, 16 bytes; empty by default
 public:
  bool IsNULL() const;
  Y_LStringW GetNodeName() const;
  Y_LStringW GetNodeValue() const;
  int  GetNodeType() const;                            // W3C number
  Y_LStringW GetText() const;                          // an element's own text, blanks kept
  bool HasChilds() const;
  bool GetFirstChild(Y_XMLDOMNode& child) const;       // out-parameters may be the node itself
  bool GetNextSibling(Y_XMLDOMNode& next) const;
  bool GetChildNodes(Y_XMLDOMNodeList& list) const;
  bool GetAttributes(Y_XMLDOMNamedNodeMap& map) const;
  bool ToXMLDomNode(Y_XMLDOMNode& node) const;
  bool AppendChild(const Y_XMLDOMNode& node);          // adds a copy of node as last child
  Y_XMLDOMNode AddElement(const Y_LStringW& name);     // the new last child
  void SetAttribute(const Y_LStringW& name, const Y_LStringW& value);
  void SetText(const Y_LStringW& text);
  bool IsElement() const;
  bool IsDocument() const;
  bool IsDocumentFragment() const;
  bool IsDocumentType() const;
  bool IsProcessingInstruction() const;
  bool IsComment() const;
};
using Y_XMLDOMElement = Y_XMLDOMNode;
class Y_XMLDOMNodeList {
 public:
  int  GetLength() const;
  bool GetItem(int index, Y_XMLDOMNode& node) const;
};
class Y_XMLDOMNamedNodeMap : public Y_XMLDOMNodeList {
 public:
  bool GetNamedItem(const Y_LStringW& name, Y_XMLDOMNode& node) const;
};
class Y_XMLDOMDocument : public Y_XMLDOMNode {         // owns the parsed tree; not copyable
 public:
  bool CreateInstance(Y_Error& error);                 // an empty document
  bool Load(const Y_FileName& file, Y_Error& error);
  bool Save(const Y_FileName& file, Y_Error& error) const;
  bool CreateProcessingInstruction(const Y_LStringW& target, const Y_LStringW& data, Y_XMLDOMNode& node);
};
