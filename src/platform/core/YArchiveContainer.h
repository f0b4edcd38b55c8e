#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YMap.h"
#include "platform/fwd.h"

class Y_ArchiveContainer {  // the forms of a text schema, by form key
 public:
  Y_ArchiveRef GetArchive(const Y_LStringW& key) const;  // empty for an unknown key
  void SetArchive(const Y_LStringW& key, const Y_ArchiveRef& archive);
  Y_ARCHIVE_OPS

 private:
  Y_Map<Y_LStringW, X_Blob> m_archives;
};
