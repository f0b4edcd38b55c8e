#pragma once
#include <string>
#include <utility>

#include "platform/core/YArchive.h"

// An archive as plain bytes, to damage them, and back.
inline std::string BytesOf(Y_Archive archive) {
  std::string bytes;
  while (archive.CurrentPos() < archive.Bufsize()) bytes += char(archive.LoadUByte());
  return bytes;
}
inline Y_Archive ArchiveOf(const std::string& bytes) {
  Y_Archive archive;
  archive.StoreBytes(bytes.data(), int(bytes.size()));
  return Y_Archive(std::as_const(archive));
}
