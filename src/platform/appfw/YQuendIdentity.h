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
  bool SetOwnObject(const Y_AtQuendIdentity& art, const Y_QuendObjInfo& info);  // of this program and company; true
  const Y_ID& GetKid() const { return m_ObjInfo.GetKid(); }
  const Y_LStringW& GetObjNr() const { return m_ObjInfo.GetNr(); }
};
class Y_QuendIdentityListe : public Y_ObjArray<Y_QuendIdentity> {
 public:
  bool ContainsIdentity(const Y_QuendIdentity& identity) const;  // the same kind and id
};

// What an object tells others about itself, made by its own GetObjInfo and GetQuendIdentity. The flags are those of its
// class, and ask for more; a class without flags has no more to tell.
template <class Object>
std::unique_ptr<Y_QuendObjInfo> YCreateObjInfo(const Object& object, int flags) {
  auto info = std::make_unique<Y_QuendObjInfo>();
  object.GetObjInfo(*info, flags);
  return info;
}
template <class Object>
std::unique_ptr<Y_QuendIdentity> YCreateQuendIdentity(const Object& object, int flags) {
  auto identity = std::make_unique<Y_QuendIdentity>();
  object.GetQuendIdentity(*identity, flags);
  return identity;
}
