/*
 * Splits a path into folder, name and extension, and exchanges one of them at a time while keeping
 * a new name within the length that file systems allow. The path is stored as one text, and
 * NameStart and ExtensionStart find the cuts afresh at each call. A flag overrules the search for
 * a point once a change has left the name without extension.
 */
#include "platform/core/YFileName.h"

#include <filesystem>

#include "platform/core/YUtf8.h"

namespace {
constexpr int s_mostBytes = 255;  // of one name, in UTF-8

// The two together, the name shortened until they fit.
Y_LStringW Fitting(std::wstring_view name, std::wstring_view extension) {
  // The extension is counted first, so only the name gives way. With ".pdf" 251 bytes remain,
  // enough for 125 letters "ä" of two bytes each.
  int bytes = 0;
  for (wchar_t c : extension) bytes += YUtf8Size(c);
  std::size_t kept = 0;
  while (kept < name.size() && (bytes += YUtf8Size(name[kept])) <= s_mostBytes) ++kept;
  Y_LStringW fitting(name.substr(0, kept));
  fitting += extension;
  return fitting;
}

std::size_t FindExtension(std::wstring_view path, std::size_t nameStart) {
  const std::size_t point = path.rfind(L'.');
  // A point at the start, as in ".profile", begins no extension, and one in a folder's name lies
  // before nameStart.
  const bool isExtension = point != path.npos && point > nameStart && path.substr(nameStart) != L"..";
  return isExtension ? point : path.size();
}
}  // namespace

Y_FileName::Y_FileName(const Y_LStringW& path, bool isDirectory) : m_path(path) {
  m_path.Replace(L"\\", L"/");
  // An empty path gets no separator, which would make it the root.
  if (isDirectory && !IsEmpty() && !std::wstring_view(m_path).ends_with(L'/')) m_path += L"/";
}

bool Y_FileName::Exists() const {
  std::error_code error;
  return std::filesystem::exists(m_path.ToUtf8(), error);
}

std::size_t Y_FileName::NameStart() const { return std::wstring_view(m_path).rfind(L'/') + 1; }  // npos + 1 is 0
std::size_t Y_FileName::ExtensionStart() const {
  return m_endsWithName ? m_path.Length() : FindExtension(m_path, NameStart());
}

Y_LStringW Y_FileName::GetDir() const { return Y_LStringW(std::wstring_view(m_path).substr(0, NameStart())); }
Y_LStringW Y_FileName::GetName() const {
  return Y_LStringW(std::wstring_view(m_path).substr(NameStart(), ExtensionStart() - NameStart()));
}
Y_LStringW Y_FileName::GetExtenstion() const { return Y_LStringW(std::wstring_view(m_path).substr(ExtensionStart())); }

void Y_FileName::ChangeDir(const Y_LStringW& directory) {
  m_path = Y_FileName(directory, true).m_path + Y_LStringW(std::wstring_view(m_path).substr(NameStart()));
}

void Y_FileName::ChangeName(const Y_LStringW& name) {
  // Read before the path changes. "a/old.pdf" renamed to "Angebot Nr.17" becomes "a/Angebot
  // Nr.17.pdf"; without an extension the flag keeps ".17" in the name.
  const Y_LStringW extension = GetExtenstion();
  m_path = GetDir() + Fitting(MakeCorrectFileName(name), extension);
  m_endsWithName = extension.IsEmpty();
}

void Y_FileName::ChangeExtension(const Y_LStringW& extension) {
  const bool hasPoint = extension.IsEmpty() || std::wstring_view(extension).starts_with(L'.');
  m_path = GetDir() + Fitting(GetName(), hasPoint ? extension : L"." + extension);
  // Set only now, because GetName above still needs the old flag to find where the name ends.
  m_endsWithName = extension.IsEmpty();
}

Y_LStringW Y_FileName::MakeCorrectFileName(const Y_LStringW& name) {
  std::wstring correct(name);
  for (wchar_t& c : correct) {
    if (c < 0x20 || c == 0x7F || std::wstring_view(L"/\\<>:\"|?*").find(c) != std::wstring_view::npos) c = L'_';
  }
  // "." and ".." would lead to a folder instead of a file.
  if (correct.empty() || correct == L"." || correct == L"..") return L"_";
  const std::size_t extension = FindExtension(correct, 0);
  // Length with the point: ".pdf" has 4 and survives the shortening, while in "Offer No. 5 for the
  // kitchen" the 19 characters from the point on count as part of the name.
  const bool isShort = correct.size() - extension <= 10;  // else the point stands within a sentence
  const std::size_t end = isShort ? extension : correct.size();
  return Fitting(std::wstring_view(correct).substr(0, end), std::wstring_view(correct).substr(end));
}
