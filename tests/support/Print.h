#pragma once
#include <ostream>

// Shows texts, and values with a text form, in the messages of failed tests. Precompiled, so it includes no header of
// the platform: ccache shares what is precompiled among worktrees, where "#pragma once" would not know it again.
template <class T>
  requires requires(const T& text) { text.ToUtf8(); }
void PrintTo(const T& text, std::ostream* out) {
  *out << '"' << text.ToUtf8() << '"';
}
template <class T>
  requires requires(const T& value) { value.ToString().ToUtf8(); }
void PrintTo(const T& value, std::ostream* out) {
  *out << value.ToString().ToUtf8();
}
