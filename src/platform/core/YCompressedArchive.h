#pragma once
#include "platform/core/YClass.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

class Y_CompressedArchive {                            // a value; copies share the compressed bytes
 public:
  Y_CompressedArchive() = default;
  explicit Y_CompressedArchive(const Y_ArchiveRef& data);  // compresses
  void SetDataUncompressed(const Y_ArchiveRef& data);  // compresses
  void SetDataCompressed(const Y_ArchiveRef& bytes, int uncompressedSize);
  Y_ArchiveRef GetDataUncompressed() const;            // a new archive at its start; empty when there is none
  Y_ArchiveRef GetDataCompressed() const;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS                                       // "groesse" (int), "daten" (blob)

 private:
  Y_ArchiveRef m_compressed;                           // a zlib stream
  int m_size = 0;                                      // of what it holds
};
