#pragma once
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

// The id of another module's object, and what that module told about it when it was first asked.
class Y_QuendObjInfoRef {
 public:
  const X_Id& GetKid() const { return m_kid; }
  void SetKid(const X_Id& kid);                 // another id drops the info
  void SetObjInfo(const Y_QuendObjInfo& info);  // sets the id too
  const Y_QuendObjInfo& GetObjInfo(const Y_LStringW& modulName, const Y_LStringW& className,
                                   Y_ServiceCallProcessor& gateway, bool reload) const;  // empty: null id or a failure

 private:
  X_Id m_kid;
  mutable std::optional<Y_QuendObjInfo> m_info;
};
