#pragma once
#include <cstring>
#include <limits>

#include "platform/core/YRefBasisSC.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

class Y_ArchiveInfo {};  // passed on by every record, read by none; always null

// Stored values one behind the other, little-endian, at most 2 GB. What is stored goes to the end; what is loaded is
// taken from a position of its own. Bytes once stored never change, so copies share them.
class Y_Archive {
 public:
  struct Counting {};
  explicit Y_Archive(int size = 0);   // room for size bytes; grows when more are stored
  explicit Y_Archive(Counting);       // only counts what is stored
  Y_Archive(const Y_Archive& other);  // shares the bytes until one of the two stores; stands at the first
  Y_Archive& operator=(const Y_Archive& other);
  ~Y_Archive();

  void StoreUByte(std::uint8_t value) { Put(value); }
  void StoreBool(bool value) { Put(std::uint8_t(value)); }
  void StoreInt32(std::int32_t value) { Put(value); }
  void StoreInt64(std::int64_t value) { Put(value); }
  void StoreDouble(double value) { Put(value); }
  void StoreBytes(const void* bytes, int count);
  void StoreText(std::string_view utf8);   // Int32 length, then the bytes
  void StoreText(const Y_LStringW& text);  // the same, converted in place
  std::uint8_t* Room(int count) {          // for the caller to fill; null while bytes are only counted
    if (count > m_room - m_size) [[unlikely]]
      Grow(count);
    std::uint8_t* room = m_bytes ? m_bytes + m_size : nullptr;
    m_size += count;
    return room;
  }

  std::uint8_t LoadUByte() { return Take<std::uint8_t>(); }
  bool LoadBool() { return Take<std::uint8_t>() != 0; }
  std::int32_t LoadInt32() { return Take<std::int32_t>(); }
  std::int64_t LoadInt64() { return Take<std::int64_t>(); }
  double LoadDouble() { return Take<double>(); }
  std::string LoadText() { return std::string(LoadTextView()); }
  std::string_view LoadTextView();    // the same bytes in place: valid while the archive is unchanged
  int LoadCount(int leastBytes = 1);  // a stored Int32 count that fits the bytes left, else 0 and damaged
  Y_ArchiveRef LoadBytes(int count);  // a new archive with the next bytes; empty when fewer are left

  void Reset();  // to the first byte; forgets earlier damage
  int CurrentPos() const { return m_pos == s_stopped ? m_stoppedAt : m_pos; }
  std::uint8_t PeekUByte() const { return m_pos < m_size ? m_bytes[m_pos] : 0; }  // the next byte, not consumed
  int Bufsize() const { return m_size; }
  const std::uint8_t* pBuffer() const { return m_bytes; }  // the bytes stored so far
  bool IsEqualTo(const Y_Archive& other) const;            // the same bytes
  bool IsCounting() const { return m_counting; }
  bool IsDamaged() const { return m_damaged; }
  bool IsStopped() const { return m_damaged && m_pos == s_stopped; }  // until Reset nothing more is loaded
  void SetDamaged();                                                  // stops it, for values that cannot be
  // The version byte of a class level: 0 when it is unknown. That is reported, and nothing more is loaded.
  int LoadVersion(const Y_LStringW& className, int current, Y_SourceLocation where = Y_SourceLocation::Current());
  void VersionError(const Y_LStringW& className, int version, int lowest, int highest,
                    Y_SourceLocation where = Y_SourceLocation::Current());

  std::vector<std::uint8_t> Pack() const;  // the form that leaves the process
  static Y_ArchiveRef Unpack(std::span<const std::uint8_t> bytes, Y_Error& error);

 private:
  friend class Y_Fields;
  static constexpr int s_stopped = std::numeric_limits<int>::max();

  template <class T>
  void Put(T value) {
    if (std::uint8_t* room = Room(sizeof value)) std::memcpy(room, &value, sizeof value);
  }
  template <class T>
  T Take() {
    T value{};
    if (const std::uint8_t* bytes = Next(sizeof value)) std::memcpy(&value, bytes, sizeof value);
    return value;
  }
  const std::uint8_t* Next(int count) {  // the next bytes, consumed; null and damaged when fewer are left
    if (m_size - m_pos < count) [[unlikely]] {
      SetDamaged();
      return nullptr;
    }
    const std::uint8_t* bytes = m_bytes + m_pos;
    m_pos += count;
    return bytes;
  }
  void Grow(int count);

  std::uint8_t* m_bytes = nullptr;  // a counted block; only its first owner has room behind them
  int m_size = 0;
  int m_room = 0;
  int m_pos = 0;  // s_stopped after a load past the end
  int m_stoppedAt = 0;
  bool m_counting = false;
  bool m_damaged = false;
};
