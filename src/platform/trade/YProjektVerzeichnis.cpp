/*
 * Keeps the project folder of a process as a root and one name, and moves it on request.
 * ChangeProjectDir asks CanChangeProjectDir first, then creates the target and, if the files are
 * to come along, lets Shift rename the old folder or copy it across file systems. It changes
 * neither of its arguments, so the caller has to store the folder that it returns. The list of
 * files is exchanged separately, through the item of the process.
 */
#include "platform/trade/YProjektVerzeichnis.h"

#include <filesystem>

#include "platform/core/YErrorHandler.h"
#include "platform/core/YFSSession.h"

namespace fs = std::filesystem;

namespace {
// Without the separator at the end, which would be a name of its own.
fs::path PathOf(const Y_FileName& verzeichnis) {
  // "/a/b/" has an empty last name, so parent_path makes "/a/b" of it. Shift relies on this:
  // ".neu" added to "/a/b/" would name something inside the folder, not beside it.
  const fs::path path = fs::path(verzeichnis.GetFileName().ToUtf8()).lexically_normal();
  return path.has_filename() ? path : path.parent_path();
}

bool IsWithin(const fs::path& path, const fs::path& verzeichnis) {
  std::error_code egal;  // a path that cannot be followed is empty, and so within none
  const fs::path innen = fs::weakly_canonical(path, egal), aussen = fs::weakly_canonical(verzeichnis, egal);
  // Compares whole names, not characters: /a/bc is not within /a/b, but /a/b/c is, and so is /a/b
  // itself.
  return !aussen.empty() &&
         std::mismatch(aussen.begin(), aussen.end(), innen.begin(), innen.end()).first == aussen.end();
}

void KeepZeiten(const fs::path& von, const fs::path& nach) {  // else nobody could tell the newest plan by its date
  std::error_code fehler, egal;
  for (fs::recursive_directory_iterator datei(von, fehler), ende; !fehler && datei != ende; datei.increment(fehler)) {
    // Links are left out, since last_write_time follows them and would change the file that they
    // point to.
    if (datei->is_symlink(egal) || !datei->is_regular_file(egal)) continue;
    const fs::file_time_type zeit = datei->last_write_time(egal);
    // Every call overwrites the code, so here it tells whether the time could be read. A time that
    // cannot be set is passed over.
    if (!egal) fs::last_write_time(nach / datei->path().lexically_relative(von), zeit, egal);
  }
}

// Into an empty folder. On failure both are as they were: a colleague may just have put a file into the new one.
std::error_code Shift(const fs::path& alt, const fs::path& neu) {
  std::error_code fehler, egal;
  fs::rename(alt, neu, fehler);
  // Success ends here too, as an empty code is not cross_device_link. On POSIX a rename replaces
  // an empty folder but fails on a filled one, which protects files that came in after the check.
  if (fehler != std::errc::cross_device_link) return fehler;
  const fs::path kopie = neu.string() + ".neu";
  // For a folder that already exists create_directory returns false without an error, so a code is
  // made for it. Going on would mix the copy with foreign files, and remove_all below could delete
  // them.
  if (!fs::create_directory(kopie, fehler)) return fehler ? fehler : std::make_error_code(std::errc::file_exists);
  fs::copy(alt, kopie, fs::copy_options::recursive | fs::copy_options::copy_symlinks, fehler);
  if (!fehler) {
    KeepZeiten(alt, kopie);
    // The copy takes the place of the target only when it is complete, so nobody finds half of the
    // files there.
    fs::rename(kopie, neu, fehler);
  }
  // The old folder is removed only once the rename has succeeded; after a failure the unfinished
  // copy goes instead.
  fs::remove_all(fehler ? kopie : alt, egal);  // leftovers of the old one do no harm
  return fehler;
}
}  // namespace

void Y_ProjektVerzeichnis::SetRootFolder(const Y_FileName& root) { m_stamm = Y_FileName(root.GetFileName(), true); }
void Y_ProjektVerzeichnis::SetFolderVorgPart(const Y_LStringW& name) {
  m_vorgang = name.IsEmpty() ? name : Y_FileName::MakeCorrectFileName(name);  // which makes "_" of no name
}
Y_FileName Y_ProjektVerzeichnis::GetFolder() const {
  return IsEmpty() ? Y_FileName() : Y_FileName(m_stamm.GetFileName() + m_vorgang, true);
}
void Y_ProjektVerzeichnis::Fields(Y_Fields& f) {
  f.Version(L"Y_ProjektVerzeichnis", 1);
  f(L"stammverzeichnis", m_stamm);
  f(L"vorgangsverzeichnis", m_vorgang);
  // Loaded parts pass through the setters again, so a stored name is corrected like one that is
  // entered.
  if (f.IsLoading()) {
    SetRootFolder(m_stamm);
    SetFolderVorgPart(m_vorgang);
  }
}

Y_ProjektVerzeichnis Y_ProjektVerzeichnisManager::CreateFromLegacy(const Y_FileName& folder) {
  Y_ProjektVerzeichnis verzeichnis;
  const Y_LStringW ganz = folder.GetFileName();
  std::wstring_view pfad = ganz;
  while (pfad.size() > 1 && pfad.ends_with(L'/')) pfad.remove_suffix(1);
  // Without a slash rfind gives npos, and npos + 1 is 0: the whole text is the name and the root
  // stays empty. For "/p/x/" the loop leaves "/p/x", the last slash is at 2, and so the root is
  // "/p/" and the name "x".
  const std::size_t name = pfad.rfind(L'/') + 1;
  if (name > 0) verzeichnis.SetRootFolder(Y_FileName(Y_LStringW(pfad.substr(0, name))));
  verzeichnis.SetFolderVorgPart(Y_LStringW(pfad.substr(name)));
  return verzeichnis;
}

bool Y_ProjektVerzeichnisManager::CanChangeProjectDir(const Y_ProjektVerzeichnis& alt,
                                                      const Y_ChangeVorgangProjectDirSettings& settings) {
  if (settings.Neu.m_vorgang.IsEmpty()) return false;
  const fs::path neu = PathOf(settings.Neu.GetFolder());
  std::error_code fehler;
  // A target that does not exist is no error for exists and passes. Whatever else keeps the folder
  // from being examined is caught by the next test.
  if (fs::exists(neu, fehler) && !(fs::is_directory(neu, fehler) && fs::is_empty(neu, fehler))) return false;
  if (fehler) return false;
  // Without an old folder there is nothing to move, so any target that got this far will do.
  // Otherwise the old folder itself is refused as well, because IsWithin counts a folder as within
  // itself.
  return alt.IsEmpty() || (!alt.m_vorgang.IsEmpty() && !IsWithin(neu, PathOf(alt.GetFolder())));
}

Y_ProjektVerzeichnis Y_ProjektVerzeichnisManager::ChangeProjectDir(const Y_ProjektVerzeichnis& alt,
                                                                   const Y_ChangeVorgangProjectDirSettings& settings) {
  const Y_FileName ziel = settings.Neu.GetFolder();
  Y_Error error;
  if (!CanChangeProjectDir(alt, settings)) error.AddTailErrKey(L"YTRADE_ERR_PROJEKTVERZEICHNIS", {ziel.GetFileName()});
  else if (Y_FS_Session::MakeDirIfNotExist(ziel, error) && settings.DateienMitnehmen && !alt.IsEmpty() &&
           alt.GetFolder().Exists()) {
    if (const std::error_code fehler = Shift(PathOf(alt.GetFolder()), PathOf(ziel))) {
      error.AddTailErrKey(L"YTRADE_ERR_PROJEKTVERZEICHNIS", {ziel.GetFileName()});
      error.AddTailDetailError(Y_LStringW::FromUtf8(fehler.message()));
    }
  }
  if (error.IsEmpty()) return settings.Neu;
  YReportError(error);
  return alt;
}

bool Y_DateiAblage::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* const vorgang = YItemClass(item);
  if (!vorgang) return false;
  auto& dateien = vorgang->AddNew<Y_ExchangeItemSequence>(L"dateiablage");
  for (const Y_FileName& datei : *this) dateien.AddItem(L"datei", datei.GetFileName());
  return true;
}
bool Y_DateiAblage::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const vorgang = YItemClass(item);
    if (!vorgang) return false;
    // The old entries go only once the item has proved to be a class item. One without the
    // sequence leaves the list empty and still counts as read.
    RemoveAll();
    const Y_ExchangeItemSequence* const dateien = vorgang->GetItemSequence(L"dateiablage");
    for (int i = 0; dateien && i < dateien->GetCount(); ++i)
      if (const Y_ExchangeValue* const datei = dateien->GetItemValueByIdx(i))
        AddTail(Y_FileName(datei->GetStringValue()));
    return true;
  });
}
