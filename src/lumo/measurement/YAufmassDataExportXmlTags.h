#pragma once
#include "platform/trade/YDataXmlWriter.h"

// The English vocabulary of a measurement file: its tags for the German keys of construction data,
class Y_AufmassDataExportXmlTags : public Y_XmlExportTags {
  Y_CLASS(Y_AufmassDataExportXmlTags)
 protected:
  void InitTags(Y_StringKeyValueMap& tags) const override;
};

// and its words for the values of enumerations.
class Y_AufmassDataExportEnumValues : public Y_XmlExportEnumValues {
  Y_CLASS(Y_AufmassDataExportEnumValues)
 protected:
  void InitEnumValues(Y_StringKeyValueMap& values) const override;
};
