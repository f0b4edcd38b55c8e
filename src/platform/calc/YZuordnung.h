#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_CETextZuordnung : public Y_Record {  // text of the conformity mark
  Y_RECORD(Y_CETextZuordnung)
  Y_LStringW GetCETextNr() const;                      // of the referenced text; empty without one
  Y_FIELD(X_Id, CETextRef)
};
using Y_CETextZuordnungListe = Y_ObjArray<Y_CETextZuordnung>;
class Y_MerkmalZuordnung : public Y_Record {
  Y_RECORD(Y_MerkmalZuordnung)
  Y_FIELD(X_Id, MerkmalId)  Y_FIELD(X_String, Text)  Y_FIELD(X_String, EnumText)  Y_FIELD(X_Bool, Bool)
};
class Y_MerkmalZuordnungListe : public Y_ObjArray<Y_MerkmalZuordnung> {
 public:
  explicit Y_MerkmalZuordnungListe(const Y_LStringW& modul);  // L"partysvc"
  Y_EXCHANGE_OPS                                       // "merkmalzuordnungliste"
};
