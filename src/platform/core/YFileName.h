#pragma once
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

class Y_FileName {                                     // 16 bytes: one text
 public:
  Y_FileName() = default;
  explicit Y_FileName(const Y_LStringW& path, bool isDirectory = false);
  bool IsEmpty() const;
  bool Exists() const;
  Y_LStringW GetFileName() const;                      // the whole path
  Y_LStringW GetDir() const;                           // with the closing separator
  Y_LStringW GetName() const;                          // without extension
  Y_LStringW GetExtenstion() const;                    // with the point; spelled as in the Parts
  void ChangeDir(const Y_LStringW& directory);
  void ChangeName(const Y_LStringW& name);
  void ChangeExtension(const Y_LStringW& extension);
  static Y_LStringW MakeCorrectFileName(const Y_LStringW& name);
  auto operator<=>(const Y_FileName&) const = default;
  Y_ARCHIVE_OPS
};
using Y_FSPathName   = Y_FileName;
using Y_FileNameList = Y_ObjArray<Y_FileName>;
