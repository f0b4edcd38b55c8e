#pragma once
#include "platform/core/YMap.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class IExchangeItemVisitor : public IObject {  // in this order; each default answers true
  Y_CLASS(IExchangeItemVisitor)
  virtual bool VisitValue(Y_ExchangeValue* value, bool enter, const Y_LStringW& name);
  virtual bool VisitItem(Y_ExchangeItemClass* item, bool enter, const Y_LStringW& name);
  virtual bool VisitSequence(Y_ExchangeItemSequence* item, bool enter, const Y_LStringW& name);
  virtual bool VisitStringKeySequence(Y_ExchangeStringKeySequence* item, bool enter, const Y_LStringW& name);
  virtual bool VisitKIDKeySequence(Y_ExchangeKIDKeySequence* item, bool enter, const Y_LStringW& name);
};
struct Y_XValueRenamer {
  static bool Rename(Y_ExchangeItem& tree, const Y_String_Set& keys, const Y_StringKeyValueMap& texts);
};
struct Y_XValueRemover {
  static bool Remove(Y_ExchangeItem& tree, const Y_String_Set& keys);
};
