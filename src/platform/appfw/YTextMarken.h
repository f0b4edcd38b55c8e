#pragma once
#include "platform/fwd.h"

struct Y_TextMarkenFueller {  // mode 0 leaves a mark that the object does not answer, mode 1 removes it
  static bool GetTextMitGefuelltenMarken(IRTFStream& text, const IExportable& object, const Y_FieldContainerDef& def,
                                         Y_FieldContainerInfo* info, int mode, Y_Error& error);
};
struct Y_SumTabEntryDruckTextMarken {
  static bool CreateFieldContainerDef(Y_FieldContainerDef& def);
};
struct Y_VKBelegMarken {
  bool Init(IWorkSpace* workSpace, Y_Error& error);  // false: null workspace
  bool CreateVariablenDef(Y_FieldContainerDef& def) const;
};
struct Y_PositionsTextMarken {  // names of the forms in a text schema
  static Y_LStringW GetKeyForArtikelForm();
  static Y_LStringW GetKeyForVermassungsArtikelForm();
  static Y_LStringW GetKeyForZubehoerForm();
  static Y_LStringW GetKeyForSumZubehoerForm();
};
struct Y_BelegTextMarken {
  static Y_LStringW GetKeyForVortextForm(const Y_TechnikFormKey& key);
  static Y_LStringW GetKeyForNachtextForm(const Y_TechnikFormKey& key);
};
