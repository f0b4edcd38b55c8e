#pragma once
#include "platform/core/YMap.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_XmlExportTags : public IObject {  // keys of a tree into foreign tag names
  Y_CLASS(Y_XmlExportTags)
  const Y_StringKeyValueMap& GetTTags() const;
 protected:
  virtual void InitTags(Y_StringKeyValueMap& tags) const = 0;
};
class Y_XmlExportEnumValues : public IObject {
  Y_CLASS(Y_XmlExportEnumValues)
  const Y_StringKeyValueMap& GetTEnumValues() const;
 protected:
  virtual void InitEnumValues(Y_StringKeyValueMap& values) const = 0;
};
class Y_DataXmlWriter : public IObject {
  Y_CLASS(Y_DataXmlWriter)
  explicit Y_DataXmlWriter(const Y_LStringW& namespaceUri = {});
  virtual bool DoWork(const Y_FileName& file, const Y_ExchangeItem& tree, const Y_XmlExportTags& tags);
  Y_Error& GetError();
};
using Y_DataExportXmlWriter = Y_DataXmlWriter;
class Y_GaebDataXmlWriter : public Y_DataXmlWriter {
  Y_CLASS(Y_GaebDataXmlWriter)
  Y_GaebDataXmlWriter(const Y_LStringW& namespaceUri, const Y_LStringW& attributeListTag);
};
