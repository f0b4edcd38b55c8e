/*
 * Keeps bytes in a block that copies share by a reference count; growing gives a writer a block of
 * its own if others hold the old one. Reading moves a position forward, which the first damage
 * sets to s_stopped. The damage flag stays until Reset, so a caller can load several values and
 * ask once at the end. Pack and Unpack put a head with length and checksum in front of the content
 * and check it.
 */
#include "platform/core/YArchive.h"

#include <zlib.h>

#include <atomic>
#include <bit>
#include <cstdlib>
#include <stdexcept>

#include "platform/core/YErrorHandler.h"

static_assert(std::endian::native == std::endian::little, "archives are little-endian and copied as they are");

namespace {
// Stands in front of the bytes. The block comes from malloc, because only realloc enlarges it without copying.
struct alignas(16) Head {
  std::atomic<std::int32_t> references;
};
// The alignment makes Head 16 bytes long, so the bytes start 16 behind the address that has to be
// freed.
Head* HeadOf(std::uint8_t* bytes) { return reinterpret_cast<Head*>(bytes) - 1; }

std::uint8_t* Share(std::uint8_t* bytes) {
  if (bytes) HeadOf(bytes)->references.fetch_add(1, std::memory_order_relaxed);
  return bytes;
}
void Release(std::uint8_t* bytes) {
  // fetch_sub returns the count before the subtraction, so 1 means the last owner. acq_rel makes
  // what the other owners did to the block visible before it is freed.
  if (bytes && HeadOf(bytes)->references.fetch_sub(1, std::memory_order_acq_rel) == 1) std::free(HeadOf(bytes));
}
}  // namespace

Y_Archive::Y_Archive(int size) {
  if (size > 0) Grow(size);
}

Y_Archive::Y_Archive(Counting) : m_room(std::numeric_limits<int>::max()), m_pos(s_stopped), m_counting(true) {}

// Copies no bytes, both share the block. The copy's room ends at its size, so it must grow before
// it stores more and does not write into the spare room that the other may still fill. Its reading
// starts at the front.
Y_Archive::Y_Archive(const Y_Archive& other)
    : m_bytes(Share(other.m_bytes)),
      m_size(other.m_size),
      m_room(other.m_counting ? other.m_room : other.m_size),
      m_pos(other.m_counting ? s_stopped : 0),
      m_counting(other.m_counting) {}

Y_Archive& Y_Archive::operator=(const Y_Archive& other) {
  // Without this, assigning to itself could free the block before it is shared again.
  if (this == &other) return *this;
  this->~Y_Archive();
  return *new (this) Y_Archive(other);
}

Y_Archive::~Y_Archive() { Release(m_bytes); }

void Y_Archive::Grow(int count) {
  constexpr std::int64_t largest = std::numeric_limits<int>::max();
  const std::int64_t needed = std::int64_t(m_size) + count;
  if (needed > largest) throw std::length_error("An archive holds at most 2 GB");
  // At least doubles the size, so that many small stores seldom move the block: size 100 plus 1
  // gives room for 200, size 0 plus 64 gives exactly 64.
  const std::int64_t room = std::min(std::max(needed, 2 * std::int64_t(m_size)), largest);
  const bool alone = m_bytes && HeadOf(m_bytes)->references.load(std::memory_order_acquire) == 1;
  // Only a sole owner may move the block; with a null pointer realloc allocates a new one. If it
  // fails, the old block still stands and the archive is unchanged.
  void* block = std::realloc(alone ? HeadOf(m_bytes) : nullptr, sizeof(Head) + room);
  if (!block) throw std::bad_alloc();
  auto* bytes = static_cast<std::uint8_t*>(block) + sizeof(Head);
  if (!alone) {
    new (block) Head{1};
    if (m_size) std::memcpy(bytes, m_bytes, m_size);
    Release(m_bytes);
  }
  m_bytes = bytes;
  m_room = int(room);
}

void Y_Archive::StoreBytes(const void* bytes, int count) {
  if (count <= 0) return;
  if (std::uint8_t* room = Room(count)) std::memcpy(room, bytes, count);
}

void Y_Archive::StoreText(std::string_view utf8) {
  if (utf8.size() > std::size_t(s_stopped)) throw std::length_error("An archive holds at most 2 GB");
  StoreInt32(int(utf8.size()));
  StoreBytes(utf8.data(), int(utf8.size()));
}

void Y_Archive::StoreText(const Y_LStringW& text) {
  const int length = text.Utf8Length();
  StoreInt32(length);
  if (std::uint8_t* room = Room(length)) text.WriteUtf8({reinterpret_cast<char*>(room), std::size_t(length)});
}

std::string_view Y_Archive::LoadTextView() {
  int length = LoadCount();
  if (length > std::numeric_limits<int>::max() / 4) {  // longer than any text can be
    SetDamaged();
    length = 0;
  }
  // The view points into the archive's own block, so it must not outlive that block.
  return length ? std::string_view(reinterpret_cast<const char*>(Next(length)), length) : std::string_view();
}

int Y_Archive::LoadCount(int leastBytes) {
  const int count = LoadInt32();
  // The bytes left limit the count before anyone allocates for it: with 20 left and at least 8 per
  // element, 2 pass and 3 are damage.
  if (count >= 0 && count <= (m_size - m_pos) / std::max(leastBytes, 1)) return count;
  SetDamaged();
  return 0;
}

Y_ArchiveRef Y_Archive::LoadBytes(int count) {
  const std::uint8_t* bytes = Next(std::max(count, 0));
  if (count < 0) SetDamaged();
  if (IsStopped()) return {};
  auto part = std::make_unique<Y_Archive>(count);
  part->StoreBytes(bytes, count);
  return Y_ArchiveRef(std::move(part));
}

void Y_Archive::Reset() {
  m_pos = m_counting ? s_stopped : 0;
  m_stoppedAt = 0;
  m_damaged = false;
}

void Y_Archive::SetDamaged() {
  m_damaged = true;
  // Keeps the place of the first damage; a second call would overwrite it with s_stopped.
  if (m_pos == s_stopped) return;
  m_stoppedAt = m_pos;
  m_pos = s_stopped;
}

bool Y_Archive::IsEqualTo(const Y_Archive& other) const {
  return m_size == other.m_size && (m_bytes == other.m_bytes || std::memcmp(m_bytes, other.m_bytes, m_size) == 0);
}

int Y_Archive::LoadVersion(const Y_LStringW& className, int current, Y_SourceLocation where) {
  const int version = LoadUByte();
  // A class written with version 3 is refused where current is 2; 0 tells the caller that there is
  // no usable version.
  if (version >= 1 && version <= current) return version;
  if (!IsStopped()) {  // else the damage before it is the reason
    VersionError(className, version, 1, current, where);
    SetDamaged();
  }
  return 0;
}

void Y_Archive::VersionError(const Y_LStringW& className, int version, int lowest, int highest,
                             Y_SourceLocation where) {
  m_damaged = true;
  YReportError(L"YCORE_ERR_ARCHIVE_VERSION", {className, MakeString(version), MakeString(lowest), MakeString(highest),
                                              Y_LStringW::FromUtf8(where.FileName())});
}

namespace {
// In front of the content when it leaves the process.
struct PackedHead {
  char mark[3];
  std::uint8_t format;
  std::uint32_t length, checksum;
};
constexpr int s_format = 1;
std::uint32_t Checksum(const std::uint8_t* bytes, std::size_t count) { return std::uint32_t(crc32_z(0, bytes, count)); }
}  // namespace

std::vector<std::uint8_t> Y_Archive::Pack() const {
  // The head takes 12 bytes, so 100 bytes of content become 112. It is copied as it lies in
  // memory, which fixes the byte order to little-endian.
  const PackedHead head{{'Y', 'A', 'R'}, s_format, std::uint32_t(m_size), Checksum(m_bytes, m_size)};
  std::vector<std::uint8_t> packed(sizeof head + m_size);
  std::memcpy(packed.data(), &head, sizeof head);
  if (m_size) std::memcpy(packed.data() + sizeof head, m_bytes, m_size);
  return packed;
}

Y_ArchiveRef Y_Archive::Unpack(std::span<const std::uint8_t> bytes, Y_Error& error) {
  PackedHead head{};
  const bool marked = bytes.size() >= sizeof head && std::memcmp(bytes.data(), "YAR", 3) == 0;
  if (marked) std::memcpy(&head, bytes.data(), sizeof head);
  // Comes before the checks of length and checksum, so a newer format is told as a version error
  // and not as damage.
  if (marked && head.format > s_format) {
    error.AddTailErrKey(L"YCORE_ERR_ARCHIVE_VERSION",
                        {L"YAR", MakeString(int(head.format)), L"1", MakeString(s_format), L"YArchive"});
    return {};
  }
  const auto content = marked ? bytes.subspan(sizeof head) : bytes;
  // Without the mark the head stays zero, and format 0 refuses the bytes. The comparison with
  // s_stopped keeps the casts to int below in range.
  if (head.format == 0 || content.size() != head.length || content.size() > std::size_t(s_stopped) ||
      Checksum(content.data(), content.size()) != head.checksum) {
    error.AddTailErrKey(L"YCORE_ERR_ARCHIVE_DAMAGED");
    return {};
  }
  auto archive = std::make_unique<Y_Archive>(int(content.size()));
  archive->StoreBytes(content.data(), int(content.size()));
  return Y_ArchiveRef(std::move(archive));
}
