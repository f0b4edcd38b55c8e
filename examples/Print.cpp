#include "Print.h"

#include <iostream>

#include "platform/screen/YResource.h"

static std::string Column(const Y_LStringW& text, int width) {  // negative: to the right
  const std::string blanks(std::max(std::abs(width) - text.Length(), 0), ' ');
  return width < 0 ? blanks + text.ToUtf8() : text.ToUtf8() + blanks;
}

void Title(const Y_LStringW& text) { std::cout << '\n' << text.ToUtf8() << '\n'; }

void Row(const Y_LStringW& first, const Y_LStringW& second, const Y_LStringW& third) {
  std::cout << "  " << Column(first, 28) << Column(second, -16) << "   " << third.ToUtf8() << '\n';
}

Y_LStringW Text(const Y_LStringW& key) { return YGetResource()->GetText(key); }
