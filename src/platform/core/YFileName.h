#pragma once
#include "platform/core/YObjArray.h"

// A path. "\\" and "/" both separate, and texts come back with "/". A directory ends with its separator, so that a name
// can be appended to its text.
class Y_FileName {  // 16 bytes: one text
 public:
  Y_FileName() = default;
  explicit Y_FileName(const Y_LStringW& path, bool isDirectory = false);
  bool IsEmpty() const { return m_path.IsEmpty(); }
  bool Exists() const;
  Y_LStringW GetFileName() const { return m_path; }  // the whole path
  Y_LStringW GetDir() const;                         // with the closing separator
  Y_LStringW GetName() const;                        // without extension
  Y_LStringW GetExtenstion() const;                  // with the point; the spelling is the one that callers use
  void ChangeDir(const Y_LStringW& directory);
  void ChangeName(const Y_LStringW& name);                        // corrected, so that it never leaves the directory
  void ChangeExtension(const Y_LStringW& extension);              // with or without the point; empty: none
  static Y_LStringW MakeCorrectFileName(const Y_LStringW& name);  // for every name that is built from data
  bool operator==(const Y_FileName& other) const { return m_path == other.m_path; }
  auto operator<=>(const Y_FileName& other) const { return m_path <=> other.m_path; }
  Y_ARCHIVE_OPS

 private:
  std::size_t NameStart() const;
  std::size_t ExtensionStart() const;  // the length of the path when it has none

  [[no_unique_address]] Y_LStringW m_path;
  bool m_endsWithName = false;  // the points in "Angebot Nr.17" begin no extension
};
using Y_FSPathName = Y_FileName;
using Y_FileNameList = Y_ObjArray<Y_FileName>;
