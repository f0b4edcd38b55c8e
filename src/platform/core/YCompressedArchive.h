#pragma once
#include "platform/core/YClass.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

// Large data that are rarely read: compressed all the time. Each GetDataUncompressed unpacks them anew, so keep its
// result while you need it. Copies share the compressed bytes.
class Y_CompressedArchive {
 public:
  Y_CompressedArchive() = default;
  explicit Y_CompressedArchive(const Y_ArchiveRef& data);  // compresses
  void SetDataUncompressed(const Y_ArchiveRef& data);      // compresses
  void SetDataCompressed(const Y_ArchiveRef& bytes, int uncompressedSize);
  Y_ArchiveRef GetDataUncompressed() const;  // a new archive at its start; empty when there is none
  Y_ArchiveRef GetDataCompressed() const { return m_compressed; }
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS  // "groesse" (int), "daten" (blob)

 private:
  Y_ArchiveRef m_compressed;  // a zlib stream
  int m_size = 0;             // of what it holds
};
