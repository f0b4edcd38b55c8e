#pragma once
#include <ostream>

#include "platform/core/YLStringW.h"

// Shows texts, and values with a text form, in the messages of failed tests.
inline void PrintTo(const Y_LStringW& text, std::ostream* out) { *out << '"' << text.ToUtf8() << '"'; }
template <class T>
  requires requires(const T& value) { { value.ToString() } -> std::same_as<Y_LStringW>; }
void PrintTo(const T& value, std::ostream* out) { *out << value.ToString().ToUtf8(); }
