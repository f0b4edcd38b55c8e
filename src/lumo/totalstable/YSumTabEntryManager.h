#pragma once
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Works on one totals line; the caller reads why it failed.
class Y_SumTabEntryManager : public IObject {
  Y_CLASS(Y_SumTabEntryManager)
  Y_Error& GetError() { return m_error; }

 protected:
  mutable Y_Error m_error;
};
