#pragma once
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YMenge.h"
#include "platform/fwd.h"

class Y_BerModus : public Y_Record {  // "bermodus_name", "bermodus_wert"
  Y_RECORD(Y_BerModus)
  explicit Y_BerModus(const Y_LStringW& name = {});
  const Y_LStringW& GetName() const;
  Y_FIELD(Y_Menge, Menge)
  bool IsTechnikVar() const;                           // "B" or "b" and digits
  bool NichtBeantwortet = false;                       // neither stored nor exchanged
};
using Y_BerModiList = Y_ObjArray<Y_BerModus>;
class Y_TechnikBerModus : public Y_Record {
  Y_RECORD(Y_TechnikBerModus)
  Y_TechnikBerModus(const Y_LStringW& name = {}, const Y_Menge& menge = {}, const Y_Menge& exakt = {});
  const Y_LStringW& GetName() const;
  const Y_Menge&    GetMenge() const;
  const Y_Menge&    GetMengeExact() const;
};
class Y_TechnikBerModiList : public Y_ObjArray<Y_TechnikBerModus> {
 public:
  Y_TechnikBerModiList() = default;
  explicit Y_TechnikBerModiList(const Y_BerModiList& alt);  // from old records
};
