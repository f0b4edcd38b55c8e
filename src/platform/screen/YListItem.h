#pragma once
#include "platform/core/YLStringW.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

struct Y_ListItemData {  // what the choice stands for: a key text or an id
  Y_LStringW key;
  Y_ID kid;
};

class Y_ListItem {
 public:
  explicit Y_ListItem(const Y_ListItemData& data, const Y_LStringW& column0 = {}, const Y_LStringW& column1 = {})
      : m_data(data), m_texts{column0, column1} {}
  const Y_ListItemData& GetData() const { return m_data; }
  const Y_LStringW& GetText(int column) const { return m_texts[column == 1]; }  // any other than 1: the first

 private:
  Y_ListItemData m_data;
  std::array<Y_LStringW, 2> m_texts;
};

class Y_ListItemList : public Y_ObjArray<Y_ListItem> {
 public:
  void AddHead(const Y_ListItem& item) { insert(begin(), item); }
  void SortByColumn(int column);  // once, ignoring case; equal texts keep their order
};
