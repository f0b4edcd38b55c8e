/*
 * Sorts the items in place by the text of one column.
 */
#include "platform/screen/YListItem.h"

void Y_ListItemList::SortByColumn(int column) {
  std::stable_sort(begin(), end(), [column](const Y_ListItem& left, const Y_ListItem& right) {
    return left.GetText(column).CompareNoCase(right.GetText(column)) < 0;
  });
}
