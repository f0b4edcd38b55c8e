/*
 * Creates folders and copies, moves, deletes and compares files, taking back its own steps when a
 * later one fails. Copying and moving both end in Rename, which leaves an existing target alone. A
 * move is a mere rename within one file system and becomes a copy with a deletion only across two.
 */
#include "platform/core/YFSSession.h"

#include <fcntl.h>
#include <stdio.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/core/YGuid.h"

namespace fs = std::filesystem;

namespace {
std::string PathOf(const Y_FileName& file) { return file.GetFileName().ToUtf8(); }

bool Rename(const std::string& from, const std::string& to) {  // replaces nothing
  if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) == 0) return true;
  // Other failures, such as EEXIST or EXDEV, return at once with errno untouched, because MoveRen
  // reads it.
  if (errno != EINVAL && errno != ENOSYS) return false;  // some network folders do not know the flag
  return access(to.c_str(), F_OK) != 0 && rename(from.c_str(), to.c_str()) == 0;
}
}  // namespace

bool Y_FS_Session::MakeDirIfNotExist(const Y_FileName& directory, Y_Error& error) {
  std::error_code reason;
  std::vector<fs::path> made;
  fs::path path;
  // "a/b/c" is tried as "a", "a/b" and "a/b/c". Only folders created here are noted, so a failure
  // never removes one that was there before.
  for (const fs::path& part : fs::path(PathOf(directory))) {
    path /= part;
    if (std::error_code unknown; fs::is_directory(path, unknown)) continue;
    if (fs::create_directory(path, reason)) made.push_back(path);
    if (reason) break;
  }
  // An empty path has no parts, so the loop found nothing to fail at.
  if (path.empty()) reason = std::make_error_code(std::errc::invalid_argument);
  if (!reason) return true;
  // From the deepest up, because rmdir takes only empty folders.
  for (; !made.empty(); made.pop_back()) rmdir(made.back().c_str());
  return YFail(error, L"YCORE_ERR_FOLDER", {directory.GetFileName(), Y_LStringW::FromUtf8(reason.message())});
}

bool Y_FS_Session::DeleteFileW(const Y_FileName& file) { return unlink(PathOf(file).c_str()) == 0; }

// Under another name first, so that nobody meets half a file.
bool Y_FS_Session::CopyRen(const Y_FileName& source, const Y_FileName& target) {
  // In the target's own folder, since a rename cannot cross file systems.
  const std::string unfinished = (target.GetDir() + L"~" + Y_Guid().ToKString()).ToUtf8();
  std::error_code error;
  if (fs::copy_file(PathOf(source), unfinished, error) && Rename(unfinished, PathOf(target))) return true;
  unlink(unfinished.c_str());
  return false;
}

bool Y_FS_Session::MoveRen(const Y_FileName& source, const Y_FileName& target) {
  if (Rename(PathOf(source), PathOf(target))) return true;
  if (errno != EXDEV || !CopyRen(source, target)) return false;  // on another disk
  if (DeleteFileW(source)) return true;
  // The source could not be removed, so the new copy goes again instead of leaving the file in
  // both places.
  DeleteFileW(target);
  return false;
}

bool Y_FS_Session::HaveSameContent(const Y_FileName& one, const Y_FileName& other) {
  std::error_code error;
  const fs::path paths[] = {PathOf(one), PathOf(other)};
  if (!fs::exists(paths[0], error) || !fs::exists(paths[1], error)) return false;
  // Two paths to the same file, for instance through a link, need no reading.
  if (fs::equivalent(paths[0], paths[1], error)) return true;
  if (fs::file_size(paths[0], error) != fs::file_size(paths[1], error) || error) return false;
  std::ifstream files[] = {std::ifstream(paths[0], std::ios::binary), std::ifstream(paths[1], std::ios::binary)};
  char mine = 0, theirs = 0;
  // The first file is read first, so reaching its end means that every byte before had its equal
  // in the other.
  while (files[0].get(mine) && files[1].get(theirs) && mine == theirs) {
  }
  return files[0].eof();  // neither a difference nor a failure before it
}
