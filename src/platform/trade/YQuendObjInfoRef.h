#pragma once
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

class Y_QuendObjInfoRef {
 public:
  const X_Id& GetKid() const;
  void SetKid(const X_Id& kid);                        // another id drops the info
  void SetObjInfo(const Y_QuendObjInfo& info);         // sets the id too
  const Y_QuendObjInfo& GetObjInfo(const Y_LStringW& modulName, const Y_LStringW& className,
                                   Y_ServiceCallProcessor& gateway, bool reload) const;
};
