#pragma once
#include <algorithm>

// Whether a list has the value; with a member or a function, whether that of one of its elements is the value.
template <class List, class Value, class... Of>
bool YContains(const List& list, const Value& value, Of... of) {
  return std::ranges::find(list, value, of...) != std::ranges::end(list);
}
