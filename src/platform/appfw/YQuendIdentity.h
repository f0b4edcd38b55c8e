#pragma once
#include "platform/appfw/YAtQuendIdentity.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// An object as messages and other companies name it.
class Y_QuendIdentity : public Y_Record {
  Y_RECORD(Y_QuendIdentity)
  Y_FIELD(Y_AtQuendIdentity, Art)
  Y_FIELD(Y_QuendObjInfo, ObjInfo)
  Y_FIELD(Y_LStringW, VersionIdent)
  Y_FIELD(Y_LStringW, MandatorIdent)
  const Y_ID& GetKid() const { return m_ObjInfo.GetKid(); }
  const Y_LStringW& GetObjNr() const { return m_ObjInfo.GetNr(); }
};
class Y_QuendIdentityListe : public Y_ObjArray<Y_QuendIdentity> {
 public:
  bool ContainsIdentity(const Y_QuendIdentity& identity) const;  // the same kind and id
};
