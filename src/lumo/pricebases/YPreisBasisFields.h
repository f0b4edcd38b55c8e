#pragma once
#include "platform/core/YRecord.h"

// The walk over the fields of a price basis. In an archive each class has its own version, and its record may hold that
// of its base anywhere; in an exchange item they stand side by side, without these versions.
class Y_PreisBasisFields : public Y_Fields {
 public:
  explicit Y_PreisBasisFields(const Y_Fields& fields, const Y_Archive* archive = nullptr)
      : Y_Fields(fields), m_archive(archive) {}
  bool IsArchive() const { return m_archive != nullptr; }
  int Version(const Y_LStringW& className, int current) {  // 0: unknown, the fields of the class stay
    return m_archive ? Y_Fields::Version(className, current) : current;
  }
  template <class Walk>
  void Inner(Walk walk) {  // the record of the base
    Y_PreisBasisFields inner(*this);
    walk(inner);
    if (inner.HasFailed()) Fail();
  }

 private:
  const Y_Archive* m_archive;
};
