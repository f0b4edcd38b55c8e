#pragma once
#include "lumo/process/YDateiManager.h"
#include "platform/trade/YDataXmlWriter.h"

class Y_GaebX84DatenExportXmlTags final : public Y_XmlExportTags {  // the names of the format for the keys of a bid
  Y_CLASS(Y_GaebX84DatenExportXmlTags)
 protected:
  void InitTags(Y_StringKeyValueMap& tags) const override;
};

class Y_GaebX84DatenExportEnumValues final : public Y_XmlExportEnumValues {  // a bid has none to translate
  Y_CLASS(Y_GaebX84DatenExportEnumValues)
 protected:
  void InitEnumValues(Y_StringKeyValueMap&) const override {}
};

// Writes the bid for a priced bill of quantities as GAEB DA XML 3.1, phase 84.
class Y_GaebX84ExportManager : public Y_DateiManager {
  Y_CLASS(Y_GaebX84ExportManager)
  Y_GaebX84ExportManager(IWorkSpace*, IWorkerThread* thread) : Y_DateiManager(thread) {}
  // Into the directory of the settings, named after the document: A-17.X84. No file is touched until the bid stands.
  bool DoWork(IBeleg* beleg, const Y_GaebX84ExportSettings& settings);

 protected:
  static bool AdaptXMLData(Y_ExchangeItemClass& tree);
  static bool PrepareTargetFile(const IBeleg& beleg, const Y_GaebX84ExportSettings& settings, Y_FileName& file,
                                Y_Error& error);
  static bool ExportiereGaebX84Data(const Y_ExchangeItemClass& tree, const Y_FileName& file,
                                    const Y_XmlExportTags& tags, Y_Error& error);
  static const Y_XmlExportTags& GetXmlExportTags();
  static const Y_XmlExportEnumValues& GetXmlExportEnumValues();
};
