#include "platform/core/YCharacters.h"
#include "platform/core/YError.h"
#include "platform/core/YFSSession.h"
#include "platform/core/YFileName.h"
#include "platform/core/YUnicodeTextFile.h"

namespace {
std::wstring_view Trimmed(std::wstring_view text) {
  const std::size_t first = std::min(text.find_first_not_of(L" \t"), text.size());
  return text.substr(first, text.find_last_not_of(L" \t") + 1 - first);
}
bool IsSame(std::wstring_view found, const Y_LStringW& name) {
  return name.CompareNoCase(Y_LStringW(Trimmed(found))) == 0;
}
}  // namespace

int GetPrivateProfileIntW(const Y_LStringW& section, const Y_LStringW& key, int defaultValue, const Y_FileName& file) {
  Y_UnicodeTextFile ini;
  if (!ini.Open(file, Y_UnicodeTextFile::Read, NoError())) return defaultValue;
  bool isInSection = false;
  for (Y_LStringW text; ini.ReadLine(text);) {
    const std::wstring_view line = Trimmed(text);
    if (line.starts_with(L'[')) isInSection = IsSame(line.substr(1, line.find(L']') - 1), section);
    const std::size_t equals = line.find(L'=');
    if (!isInSection || equals == line.npos || !IsSame(line.substr(0, equals), key)) continue;
    const std::wstring_view value = Trimmed(line.substr(equals + 1));  // a remark may follow the number
    std::int64_t number = 0;
    const bool isNumber = Y_LStringW(value.substr(0, value.find_first_not_of(L"+-0123456789"))).ToInt64(number);
    return isNumber && number == int(number) ? int(number) : defaultValue;
  }
  return defaultValue;
}
