#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

class Y_ArchiveInfo {};                                // passed on by every record, read by none; always null
class Y_Archive {
 public:
  struct Counting {};
  explicit Y_Archive(int size = 0);                    // room for size bytes; grows when more are stored
  explicit Y_Archive(Counting);                        // only counts what is stored
  Y_Archive(const Y_Archive& other);  // shares the bytes until one of the two stores; stands at the first
  void StoreUByte(std::uint8_t value);
  void StoreBool(bool value);
  void StoreInt32(std::int32_t value);
  void StoreInt64(std::int64_t value);
  void StoreDouble(double value);
  void StoreBytes(const void* bytes, int count);
  void StoreText(std::string_view utf8);               // Int32 length, then the bytes
  std::uint8_t LoadUByte();
  bool         LoadBool();
  std::int32_t LoadInt32();
  std::int64_t LoadInt64();
  double       LoadDouble();
  std::string  LoadText();
  int  LoadCount(int leastBytes = 1);  // a stored Int32 count that fits the bytes left, else 0 and damaged
  Y_ArchiveRef LoadBytes(int count);                   // a new archive with the next bytes; empty when fewer are left

  void Reset();                                        // to the first byte; forgets earlier damage
  int  CurrentPos() const;
  std::uint8_t PeekUByte() const;                      // the next byte, not consumed; 0 at the end
  int  Bufsize() const;
  const std::uint8_t* pBuffer() const;                 // the bytes stored so far
  bool IsEqualTo(const Y_Archive& other) const;        // the same bytes
  bool IsCounting() const;
  bool IsDamaged() const;
  void VersionError(const Y_LStringW& className, int version, int lowest, int highest,
                    Y_SourceLocation where = Y_SourceLocation::Current());

  std::vector<std::uint8_t> Pack() const;              // the form that leaves the process
  static Y_ArchiveRef Unpack(std::span<const std::uint8_t> bytes, Y_Error& error);
};
template <class T> int YArchiveSize(const T& object, Y_ArchiveInfo* info = nullptr);  // what StoreToArchive writes
