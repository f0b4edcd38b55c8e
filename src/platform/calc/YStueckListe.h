#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_StcklistenArtikel : public Y_Record {  // parts-list line of a technique setting
  Y_RECORD(Y_StcklistenArtikel)
  Y_FIELD(Y_ID, Id)
  Y_FIELD(X_Id, IdVKArtikel)
  Y_FIELD(Y_LStringW, VKArtikelNr)
};
class Y_StueckListe : public Y_ObjArray<Y_StcklistenArtikel> {
 public:
  const Y_StcklistenArtikel* pFindKey(const Y_ID& id) const { return pFind(&Y_StcklistenArtikel::GetId, id); }
  // The sequence "stueckliste" in the class item of the setting. A setting without it has no parts list.
  Y_EXCHANGE_OPS
};
