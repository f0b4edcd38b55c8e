#pragma once
#include "platform/appfw/IEnum.h"

// The kinds of entries of a bill of quantities; the keys are the lower-case names of their classes.
#define Y_AT_LVTABENTRYART(V) \
  V(Remark,     IsRemark,     L"y_remarkentry", 1) \
  V(Item,       IsItem,       L"y_itementry", 2) \
  V(SubItem,    IsSubItem,    L"y_subitementry", 3) \
  V(MainItem,   IsMainItem,   L"y_mainitementry", 4) \
  V(MarkupItem, IsMarkupItem, L"y_markupitementry", 5) \
  V(PerfDesc,   IsPerfDesc,   L"y_perfdescentry", 6) \
  V(Category,   IsCategory,   L"y_categoryentry", 7)
class Y_AtLvTabEntryArt final : public IEnum {
  Y_ENUM_BODY(Y_AtLvTabEntryArt, Y_AT_LVTABENTRYART, false)
  // The same questions to a key, whose case does not count.
  static bool IsRemark(const Y_LStringW& key) { return Self(key.ToLower()).IsRemark(); }
  static bool IsItem(const Y_LStringW& key) { return Self(key.ToLower()).IsItem(); }
  static bool IsSubItem(const Y_LStringW& key) { return Self(key.ToLower()).IsSubItem(); }
  static bool IsMainItem(const Y_LStringW& key) { return Self(key.ToLower()).IsMainItem(); }
  static bool IsMarkupItem(const Y_LStringW& key) { return Self(key.ToLower()).IsMarkupItem(); }
  static bool IsPerfDesc(const Y_LStringW& key) { return Self(key.ToLower()).IsPerfDesc(); }
  static bool IsCategory(const Y_LStringW& key) { return Self(key.ToLower()).IsCategory(); }
};
