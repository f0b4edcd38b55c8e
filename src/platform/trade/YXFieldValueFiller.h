#pragma once
#include "platform/fwd.h"

class Y_XFieldValueFiller {  // a print field from an exchange tree; the path's "\" steps into items
 public:
  explicit Y_XFieldValueFiller(const Y_ExchangeItemClass& tree) : m_tree(tree) {}
  bool FillItem(Y_FieldContainerItem& item, const Y_LStringW& key) const;  // false: no such value

 private:
  const Y_ExchangeItemClass& m_tree;
};
