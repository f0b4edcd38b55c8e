#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_ModulHelper {  // base of the library's Y_LumoHelper
 public:
  // Writes a gzip file beside the source, with ".gz" behind its name, and puts that name into file.
  static bool CompressFile(Y_FileName& file, bool deleteSource, Y_Error& error);
  static bool IsValidPreisTabellenFormel(const Y_PreisTabelle& tabelle, const Y_LStringW& formel, Y_Error& error);
  // From the article module, by id or short name; null: reported.
  static std::unique_ptr<Y_PreisTabelle> LoadPreisTabelle(Y_ServiceCallProcessor& service, const X_Id& id,
                                                          Y_Error& error);
  static std::unique_ptr<Y_PreisTabelle> LoadPreisTabelle(Y_ServiceCallProcessor& service, const X_String& kurzBez,
                                                          Y_Error& error);
};
struct Y_AuswertBasisManager {
  static Y_AtArtikelPreisBasis GetCorrespondingPreisBasis(const Y_TechnikAuswertArt& art);
};
struct Y_ArtikelMehrfachpreis {
  Y_CLASSNAME(Y_ArtikelMehrfachpreis)
};  // only the lower-case name is used
