#pragma once
#include <mutex>

#include "platform/core/YError.h"
#include "platform/core/YMap.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_XmlExportTags : public IObject {  // keys of a tree into foreign tag names
  Y_CLASS(Y_XmlExportTags)
  const Y_StringKeyValueMap& GetTTags() const;

 protected:
  virtual void InitTags(Y_StringKeyValueMap& tags) const = 0;

 private:
  mutable std::once_flag m_made;
  mutable Y_StringKeyValueMap m_tags;
};
class Y_XmlExportEnumValues : public IObject {
  Y_CLASS(Y_XmlExportEnumValues)
  const Y_StringKeyValueMap& GetTEnumValues() const;

 protected:
  virtual void InitEnumValues(Y_StringKeyValueMap& values) const = 0;

 private:
  mutable std::once_flag m_made;
  mutable Y_StringKeyValueMap m_values;
};
// Writes a tree as the XML of another system: the keys that the table knows get its tags, the others stay.
class Y_DataXmlWriter : public IObject {
  Y_CLASS(Y_DataXmlWriter)
  explicit Y_DataXmlWriter(const Y_LStringW& namespaceUri = {}) : m_namespace(namespaceUri) {}
  virtual bool DoWork(const Y_FileName& file, const Y_ExchangeItem& tree, const Y_XmlExportTags& tags);
  Y_Error& GetError() { return m_error; }

 protected:
  Y_DataXmlWriter(const Y_LStringW& namespaceUri, const Y_LStringW& attributeListTag)
      : m_namespace(namespaceUri), m_attributeListTag(attributeListTag) {}

 private:
  void Write(const Y_ExchangeItem& item, const Y_StringKeyValueMap& tags, Y_XMLDOMNode& element) const;

  const Y_LStringW m_namespace, m_attributeListTag;
  Y_Error m_error;
};
using Y_DataExportXmlWriter = Y_DataXmlWriter;
// The values of a child with the given tag become attributes of its parent, and "att_value" the parent's own text. The
// version entry of a tree is left out: no published format has a place for it.
class Y_GaebDataXmlWriter : public Y_DataXmlWriter {
  Y_CLASS(Y_GaebDataXmlWriter)
  Y_GaebDataXmlWriter(const Y_LStringW& namespaceUri, const Y_LStringW& attributeListTag)
      : Y_DataXmlWriter(namespaceUri, attributeListTag) {}
};
