/*
 * Keeps an archive as a zlib stream together with its unpacked length, because unpacking fills a
 * block of exactly that size. Storing, loading and exchanging pass both on without unpacking, so
 * damage inside a stream shows only when GetDataUncompressed is called.
 */
#include "platform/core/YCompressedArchive.h"

#include <zlib.h>

#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YItemParts.h"

Y_CompressedArchive::Y_CompressedArchive(const Y_ArchiveRef& data) { SetDataUncompressed(data); }

// The compressor takes a quarter of a megabyte, what unpacks again some kilobytes, and most texts a few hundred bytes:
// each thread keeps its own.
static std::unique_ptr<Y_Archive> Compress(const Y_Archive& data) {
  static thread_local struct Compressor : z_stream {
    ~Compressor() { deflateEnd(this); }
  } stream{};
  // The stream starts zeroed, and deflateReset refuses one that was never initialised: the first
  // call on a thread goes on to deflateInit, later ones only reset.
  if (deflateReset(&stream) != Z_OK && deflateInit(&stream, Z_DEFAULT_COMPRESSION) != Z_OK) throw std::bad_alloc();
  // Room for the worst case, so that a single deflate with Z_FINISH reaches the end and no loop is
  // needed.
  std::vector<std::uint8_t> bytes(compressBound(data.Bufsize()));
  // zlib declares its input without const but only reads it.
  stream.next_in = const_cast<Bytef*>(data.pBuffer());
  stream.avail_in = uInt(data.Bufsize());
  stream.next_out = bytes.data();
  stream.avail_out = uInt(bytes.size());
  if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw std::bad_alloc();
  // A copy of the actual length, so that the spare room of the worst case is not kept.
  auto compressed = std::make_unique<Y_Archive>(int(stream.total_out));
  compressed->StoreBytes(bytes.data(), int(stream.total_out));
  return compressed;
}

// False: damaged, or of another size.
static bool Uncompress(const Y_Archive& compressed, std::span<std::uint8_t> data) {
  static thread_local struct Decompressor : z_stream {
    ~Decompressor() { inflateEnd(this); }
  } stream{};
  if (inflateReset(&stream) != Z_OK && inflateInit(&stream) != Z_OK) throw std::bad_alloc();
  Bytef nowhere;  // no data need a place, too
  stream.next_in = const_cast<Bytef*>(compressed.pBuffer());
  stream.avail_in = uInt(compressed.Bufsize());
  stream.next_out = data.empty() ? &nowhere : data.data();
  stream.avail_out = uInt(data.size());
  // Z_STREAM_END means that the stream is complete and its checksum right; the comparison rejects
  // one that holds less than was stated. One that holds more runs out of room before its end.
  return inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.total_out == data.size();
}

void Y_CompressedArchive::SetDataUncompressed(const Y_ArchiveRef& data) {
  // No data and empty data stay different: a null reference clears the stream, while an empty
  // archive becomes a short stream that unpacks to nothing.
  m_compressed = data ? Y_ArchiveRef(Compress(*data)) : Y_ArchiveRef();
  m_size = data ? data->Bufsize() : 0;
}

void Y_CompressedArchive::SetDataCompressed(const Y_ArchiveRef& bytes, int uncompressedSize) {
  // The two are not compared here; a size that does not fit the stream is reported by
  // GetDataUncompressed.
  m_compressed = bytes;
  m_size = uncompressedSize;
}

Y_ArchiveRef Y_CompressedArchive::GetDataUncompressed() const {
  if (!m_compressed) return {};
  // No stream unpacks to more than 1032 times its length: a larger size is damage, and nothing is allocated for it.
  constexpr std::int64_t factor = 1032, rest = 64;
  // In 64 bits, since the product below exceeds an int from about 2 MB of stream. A stream of 100
  // bytes may claim at most 1032 * 100 + 64 = 103264.
  const std::int64_t length = m_compressed->Bufsize();
  if (m_size >= 0 && m_size <= factor * length + rest) {
    auto data = std::make_unique<Y_Archive>(m_size);
    // Room counts the bytes as stored before they are filled. If unpacking fails, the half-filled
    // archive is dropped with its pointer.
    if (Uncompress(*m_compressed, {data->Room(m_size), std::size_t(m_size)})) return Y_ArchiveRef(std::move(data));
  }
  YReportError(L"YCORE_ERR_ARCHIVE_DAMAGED");
  return {};
}

void Y_CompressedArchive::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  archive.StoreInt32(m_size);
  const int length = m_compressed ? m_compressed->Bufsize() : 0;
  archive.StoreInt32(length);
  if (length) archive.StoreBytes(m_compressed->pBuffer(), length);
}

void Y_CompressedArchive::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  if (!archive.LoadVersion(L"Y_CompressedArchive", 1)) return;
  m_size = archive.LoadInt32();
  const int length = archive.LoadCount();
  // Length 0 stands for no stream, as StoreToArchive writes it, and a damaged count ends here as
  // well.
  m_compressed = length ? archive.LoadBytes(length) : Y_ArchiveRef();
}

bool Y_CompressedArchive::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* target = YItemClass(item);
  return target && target->AddItem(L"groesse", m_size) && target->AddItem(L"daten", X_Blob(m_compressed));
}

bool Y_CompressedArchive::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeValue* size = YItemValue(item, L"groesse");
    const Y_ExchangeValue* data = YItemValue(item, L"daten");
    // Checked before anything is set, so an incomplete item leaves the object unchanged.
    if (!size || !data) return false;
    SetDataCompressed(data->GetBlobValue().ToKArchiveSC(), size->GetInt32Value());
    return true;
  });
}
