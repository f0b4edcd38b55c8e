/*
 * Holds the texts of one language and finds the pictures beside them. Load reads the text files of
 * a language folder into a fresh table and puts it in place only when all went well; from then on
 * lookups, including those for error messages, go through the one shared object. Lookups take no
 * lock, so loading has to be finished before other threads ask.
 */
#include "platform/screen/YResource.h"

#include <dlfcn.h>

#include <filesystem>

#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/screen/YPicture.h"

namespace {
using Texts = std::unordered_map<Y_LStringW, Y_LStringW>;

std::vector<std::string> TextFiles(const Y_LStringW& folder, std::error_code& failure) {
  std::vector<std::string> files;
  // The failure is tested before the entry is touched; the caller sees it in the same variable,
  // along with the files found so far.
  for (std::filesystem::directory_iterator entry(folder.ToUtf8(), failure), end; !failure && entry != end;
       entry.increment(failure)) {
    if (entry->path().extension() == ".txt") files.push_back(entry->path().string());
  }
  std::sort(files.begin(), files.end());  // the same text wins on every machine
  return files;
}

// Reads from left to right, so an escaped backslash followed by n stays a backslash and an n.
// Unknown escapes and a backslash at the end are kept as they are.
Y_LStringW Unescape(std::wstring_view text) {
  std::wstring plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const wchar_t next = text[i] == L'\\' && i + 1 < text.size() ? text[i + 1] : 0;
    const bool escape = next == L'n' || next == L't' || next == L'\\';
    plain += !escape ? text[i] : next == L'n' ? L'\n' : next == L't' ? L'\t' : L'\\';
    i += escape;
  }
  return Y_LStringW(plain);
}

// Expects lines of the form key=text. A bad line or a repeated key is noted in error but doesn't
// fail the file, so error may hold entries although the answer is true.
bool ReadTexts(const Y_FileName& name, Texts& texts, Y_Error& error) {
  Y_UnicodeTextFile file;
  if (!file.Open(name, Y_UnicodeTextFile::Read, error)) return false;
  for (Y_LStringW line; file.ReadLine(line);) {
    const std::wstring_view text = line;
    if (text.empty() || text[0] == L'#') continue;
    const std::size_t sign = text.find(L'=');
    if (sign == text.npos) {
      error.AddTailErrKey(L"YSCREEN_ERR_TEXT_LINE", {line, name.GetFileName()});
      continue;
    }
    // Split at the first sign: "A=b=c" gives key A and text "b=c". Blanks around the sign are
    // kept.
    const Y_LStringW key(text.substr(0, sign));
    // The table is shared by all files of the folder, and emplace keeps the earlier text.
    const bool isNew = texts.emplace(key, Unescape(text.substr(sign + 1))).second;
    if (!isNew) error.AddTailErrKey(L"YSCREEN_ERR_TEXT_TWICE", {key, name.GetFileName()});
  }
  return true;
}
}  // namespace

Y_Resource* YGetResource() {
  static Y_Resource resource;
  return &resource;
}

Y_LStringW YTextOf(const Y_LStringW& key) { return YGetResource()->GetText(key); }
Y_LStringW YTextOf(const Y_LStringW& key, const Y_StringParam_List& params) {
  return EvaluateString(YTextOf(key), params);
}

Y_FileName Y_Resource::GetInstalledDirectory() {
  Dl_info library{};
  // Asks the loader which file contains this very function, so the result doesn't depend on the
  // working directory.
  dladdr(reinterpret_cast<void*>(&YGetResource), &library);
  std::error_code ignored;
  const auto lib = std::filesystem::canonical(library.dli_fname ? library.dli_fname : "", ignored).parent_path();
  // Both /usr/lib/x.so and /usr/lib/x86_64-linux-gnu/x.so lead to /usr, hence to /usr/share/lumo.
  const auto prefix = lib.parent_path().filename() == "lib" ? lib.parent_path().parent_path()  // lib/x86_64-linux-gnu
                                                            : lib.parent_path();
  return Y_FileName(Y_LStringW::FromUtf8((prefix / "share/lumo").string()), true);
}

bool Y_Resource::Load(const Y_FileName& directory, const Y_LStringW& isoLanguageCode, Y_Error& error) {
  const Y_LStringW path = Y_FileName(directory.GetFileName(), true).GetFileName();
  const Y_LStringW folder = path + L"texts/" + isoLanguageCode;
  std::error_code failure;
  const std::vector<std::string> files = TextFiles(folder, failure);
  // Filled apart from m_texts, so a failed load leaves the earlier texts and path in use.
  Texts texts;
  const auto fail = [&error](const Y_LStringW& where) {  // nothing can be looked up yet, so this is a detail
    error.AddTailDetailError(where);
    return false;
  };
  // A missing folder is no file error here; it yields no files and ends below as a language
  // without texts.
  if (failure && failure != std::errc::no_such_file_or_directory) {
    error.AddTailErrKey(L"YCORE_ERR_FILE", {folder, Y_LStringW::FromUtf8(failure.message())});
    return fail(folder);
  }
  for (const std::string& file : files) {
    const Y_LStringW name = Y_LStringW::FromUtf8(file);
    if (!ReadTexts(Y_FileName(name), texts, error)) return fail(name);
  }
  if (texts.empty()) {
    error.AddTailErrKey(L"YSCREEN_ERR_NO_TEXTS");
    return fail(folder);
  }
  m_texts = std::move(texts);
  m_path = path;
  // Set only now that keys can be resolved. It asks the shared object, not this one.
  YSetErrorTextSource([](const Y_LStringW& key) { return YTextOf(key); });
  return true;
}

Y_LStringW Y_Resource::GetText(const Y_LStringW& key) const {
  const auto found = m_texts.find(key);
  return found == m_texts.end() ? key : found->second;
}

Y_FileName Y_Resource::GetPictureFile(const Y_ResourceKey& name) const {
  constexpr std::wstring_view allowed = L"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";
  const std::wstring_view text = name;
  // With neither dots nor slashes allowed, a name can't lead out of the pictures folder.
  if (text.empty() || text.find_first_not_of(allowed) != text.npos) return {};
  // The order decides when a picture exists in several formats: .png wins over .jpg, and .jpg over
  // .gif.
  for (const Y_LStringW& extension : {Y_LStringW(L".png"), Y_LStringW(L".jpg"), Y_LStringW(L".gif")}) {
    const Y_FileName file(m_path + L"pictures/" + name + extension);
    if (file.Exists()) return file;
  }
  return {};
}

std::unique_ptr<Y_Picture> Y_Resource::GetPicture(const Y_ResourceKey& name) const {
  const Y_FileName file = GetPictureFile(name);
  if (file.IsEmpty()) return nullptr;
  Y_Error error;
  std::unique_ptr<Y_Picture> picture = Y_Picture::CreateFromFile(file, error);
  // The caller gets no error object, so a file that exists but can't be read is reported here.
  YReportError(error);
  return picture;
}
