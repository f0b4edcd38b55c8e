/*
 * Looks up one whole number in an INI file, reading it line by line anew at each call. The first
 * line with the key inside the section decides, and the default answers for every failure.
 */
#include "platform/core/YCharacters.h"
#include "platform/core/YError.h"
#include "platform/core/YFSSession.h"
#include "platform/core/YFileName.h"
#include "platform/core/YUnicodeTextFile.h"

namespace {
bool IsSame(std::wstring_view found, const Y_LStringW& name) { return name.CompareNoCase(YTrim(found)) == 0; }
}  // namespace

int GetPrivateProfileIntW(const Y_LStringW& section, const Y_LStringW& key, int defaultValue, const Y_FileName& file) {
  Y_UnicodeTextFile ini;
  if (!ini.Open(file, Y_UnicodeTextFile::Read, NoError())) return defaultValue;
  bool isInSection = false;
  for (Y_LStringW text; ini.ReadLine(text);) {
    text = YTrim(text);
    const std::wstring_view line = text;
    // For "[Main]" the bracket is found at 5, which leaves 4 characters from position 1. Without a
    // closing bracket the rest of the line counts as the name.
    if (line.starts_with(L'[')) isInSection = IsSame(line.substr(1, line.find(L']') - 1), section);
    const std::size_t equals = line.find(L'=');
    if (!isInSection || equals == line.npos || !IsSame(line.substr(0, equals), key)) continue;
    const Y_LStringW value = YTrim(line.substr(equals + 1));
    // "12 ; remark" is cut at the blank, leaving "12".
    const std::size_t end = std::wstring_view(value).find_first_not_of(L"+-0123456789");  // a remark may follow
    std::int64_t number = 0;
    const bool isNumber = Y_LStringW(std::wstring_view(value).substr(0, end)).ToInt64(number);
    // Comparing with the int cast turns away numbers beyond the int range; the default is returned
    // instead.
    return isNumber && number == int(number) ? int(number) : defaultValue;
  }
  return defaultValue;
}
