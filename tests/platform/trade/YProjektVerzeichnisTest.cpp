/*
 * Checks project folders, made of a root and a name below it, and the moving of their files. A
 * name must not lead out of the root, and a move either ends in the new folder or leaves the old
 * one as it was. The moves work on real files in a temporary folder, and one needs a second file
 * system.
 */
#include "platform/trade/YProjektVerzeichnis.h"

#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"

namespace fs = std::filesystem;

namespace {
Y_ProjektVerzeichnis Create(const Y_FileName& stamm, const Y_LStringW& name) {
  Y_ProjektVerzeichnis verzeichnis;
  verzeichnis.SetRootFolder(stamm);
  verzeichnis.SetFolderVorgPart(name);
  return verzeichnis;
}

TEST(YProjektVerzeichnis, StaysInItsRootFolder) {
  for (const Y_LStringW& name : {Y_LStringW(L"../../etc"), Y_LStringW(L".."), Y_LStringW(L"a\\b")}) {
    const Y_LStringW ordner = Create(Y_FileName(L"/daten"), name).GetFolder().GetFileName();
    // The folder ends in a slash, so the first parent_path drops just that and the second goes one
    // level up: /daten/x/ becomes /daten/x and then /daten. Normalizing comes first, so that ".."
    // parts take effect.
    EXPECT_EQ(fs::path(ordner.ToUtf8()).lexically_normal().parent_path().parent_path(), "/daten") << ordner.ToUtf8();
  }
  // The old form is a single path; its last folder becomes the name and the rest the root.
  const Y_ProjektVerzeichnis alt = Y_ProjektVerzeichnisManager::CreateFromLegacy(Y_FileName(L"/daten/2019/4711", true));
  EXPECT_TRUE(alt == Create(Y_FileName(L"/daten/2019", true), L"4711"));
  EXPECT_EQ(alt.GetFolder().GetFileName(), L"/daten/2019/4711/");
}

TEST(YProjektVerzeichnisManager, MovesTheFilesOrLeavesThem) {
  const TempFolder temp;
  const Y_FileName stamm = temp.Directory();
  const Y_ProjektVerzeichnis alt = Create(stamm, L"alt"), neu = Create(stamm, L"neu");
  const Y_ProjektVerzeichnis belegt = Create(stamm, L"belegt");
  temp.Write("alt/Plaene/1.txt", "Fenster");
  temp.Write("belegt/fremd.txt", "x");
  temp.Write("datei", "");

  using Manager = Y_ProjektVerzeichnisManager;
  // A target is refused if it already holds files, if it is a file itself, or if it lies inside
  // the folder to be moved.
  EXPECT_FALSE(Manager::CanChangeProjectDir(alt, {belegt}));
  EXPECT_FALSE(Manager::CanChangeProjectDir(alt, {Create(stamm, L"datei")}));
  EXPECT_FALSE(Manager::CanChangeProjectDir(alt, {Create(alt.GetFolder(), L"innen")}));
  EXPECT_FALSE(Manager::CanChangeProjectDir(Create(stamm, L""), {neu}));  // would move every project
  RecordingErrorHandler fehler;
  // A refused move reports an error and returns the old folder, so callers must go on with the
  // returned one and not with the one they asked for.
  EXPECT_TRUE(Manager::ChangeProjectDir(alt, {belegt}) == alt);
  EXPECT_FALSE(fehler.IsEmpty());
  EXPECT_EQ(temp.Read("alt/Plaene/1.txt"), "Fenster");
  // The link leads to an empty folder, so no files speak against this target. The move has to fail
  // without losing the project's files or the link.
  fs::create_directory(temp.Path() / "leer");
  fs::create_directory_symlink(temp.Path() / "leer", temp.Path() / "verweis");  // cannot be replaced by a folder
  EXPECT_TRUE(Manager::ChangeProjectDir(alt, {Create(stamm, L"verweis")}) == alt);
  EXPECT_TRUE(fs::exists(temp.Path() / "verweis"));
  EXPECT_EQ(temp.Read("alt/Plaene/1.txt"), "Fenster");

  // The failed attempts before have left the project in a state that can still be moved.
  ASSERT_TRUE(Manager::CanChangeProjectDir(alt, {neu}));
  EXPECT_TRUE(Manager::ChangeProjectDir(alt, {neu}) == neu);
  EXPECT_EQ(temp.Read("neu/Plaene/1.txt"), "Fenster");
  EXPECT_FALSE(fs::exists(temp.Path() / "alt"));
}

TEST(YProjektVerzeichnisManager, FilesKeepTheirDatesOnAnotherDisk) {
  const TempFolder temp;
  // On Linux this folder lies in memory, usually a different file system from the temporary
  // folder. A rename cannot cross that border, so the files have to be copied and the old ones
  // deleted. The temporary folder's name keeps parallel runs apart.
  const fs::path andere = "/dev/shm/lumo-" + temp.Path().filename().string();
  // With an error code the call returns false instead of throwing, and the test is skipped.
  if (std::error_code egal; !fs::create_directory(andere, egal)) GTEST_SKIP() << "no second disk";
  temp.Write("alt/Plaene/1.txt", "Fenster");
  const auto damals = fs::file_time_type::clock::now() - std::chrono::hours(1000);
  // Set after writing, which would renew the date. A copy that did not carry the date over would
  // show the present time, 1000 hours later.
  fs::last_write_time(temp.Path() / "alt/Plaene/1.txt", damals);
  const Y_ProjektVerzeichnis neu = Create(Y_FileName(Y_LStringW::FromUtf8(andere.string()), true), L"neu");
  EXPECT_TRUE(Y_ProjektVerzeichnisManager::ChangeProjectDir(Create(temp.Directory(), L"alt"), {neu}) == neu);
  EXPECT_EQ(fs::last_write_time(andere / "neu/Plaene/1.txt"), damals);
  EXPECT_FALSE(fs::exists(temp.Path() / "alt"));
  // This folder does not lie below temp, so the test removes it itself.
  fs::remove_all(andere);
}
}  // namespace
