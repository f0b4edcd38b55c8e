#pragma once
#include "platform/core/YMap.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

// Nodes come twice: `enter` is true before their children and false after them; values come once. The first false ends
// the walk. Each default answers true.
class IExchangeItemVisitor : public IObject {
  Y_CLASS(IExchangeItemVisitor)
  virtual bool VisitValue(Y_ExchangeValue* value, bool enter, const Y_LStringW& name);
  virtual bool VisitItem(Y_ExchangeItemClass* item, bool enter, const Y_LStringW& name);
  virtual bool VisitSequence(Y_ExchangeItemSequence* item, bool enter, const Y_LStringW& name);
  virtual bool VisitStringKeySequence(Y_ExchangeStringKeySequence* item, bool enter, const Y_LStringW& name);
  virtual bool VisitKIDKeySequence(Y_ExchangeKIDKeySequence* item, bool enter, const Y_LStringW& name);
};

// Both reach the values of any depth whose key is in the set; an empty set changes nothing.
struct Y_XValueRenamer {  // replaces texts that the map knows as a whole
  static bool Rename(Y_ExchangeItem& tree, const Y_String_Set& keys, const Y_StringKeyValueMap& texts);
};
struct Y_XValueRemover {
  static bool Remove(Y_ExchangeItem& tree, const Y_String_Set& keys);
};
