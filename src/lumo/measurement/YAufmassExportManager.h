#pragma once
#include "lumo/measurement/YAufmassManager.h"

// Writes a quote or an order as the file that a measuring tool takes to the building site.
class Y_AufmassExportManager : public Y_AufmassManager {
  Y_CLASS(Y_AufmassExportManager)
  using Y_AufmassManager::Y_AufmassManager;

  // Into the folder of the settings, named after the document; pictures as files go into "Images" below it.
  bool DoWork(IBeleg* beleg, const Y_AufmassExportSettings& settings);

 protected:
  static bool PrepareTargetFile(const IBeleg& beleg, const Y_AufmassExportSettings& settings, Y_FileName& datei,
                                Y_Error& error);
  static bool AdaptXMLData(Y_ExchangeItemClass& root);  // to the words of the file
  static bool ExportiereAufmassData(const Y_ExchangeItemClass& root, const Y_FileName& datei,
                                    const Y_XmlExportTags& tags, Y_Error& error);
  static const Y_XmlExportTags& GetXmlExportTags();
  static const Y_XmlExportEnumValues& GetXmlExportEnumValues();
};
