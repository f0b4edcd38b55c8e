#pragma once
#include "platform/fwd.h"

class Y_FS_Session {  // false: it failed, nothing half done remains
 public:
  static bool MakeDirIfNotExist(const Y_FileName& directory, Y_Error& error);  // and its parents
  static bool DeleteFileW(const Y_FileName& file);
  static bool CopyRen(const Y_FileName& source, const Y_FileName& target);      // the target must not exist
  static bool MoveRen(const Y_FileName& source, const Y_FileName& target);      // the same
  static bool HaveSameContent(const Y_FileName& one, const Y_FileName& other);  // false also when one is missing
};

// A number of an INI file, read afresh at each call. Section and key ignore case.
int GetPrivateProfileIntW(const Y_LStringW& section, const Y_LStringW& key, int defaultValue, const Y_FileName& file);
