/*
 * Exercises the byte archive and what is built on it: the packed form with its header, the
 * compressed archive and the container with keys. Values are stored at the end and loaded from a
 * separate read position, and a load that does not fit marks the archive as damaged until Reset.
 * The helpers BytesOf, Holding and Text turn archives into plain bytes and back, so that tests can
 * compare, cut and alter them. The last test feeds altered samples of all these forms to the fuzz
 * target.
 */
#include "platform/core/YArchive.h"

#include "platform/core/YArchiveContainer.h"
#include "platform/core/YCompressedArchive.h"
#include "platform/core/YExchangeItem.h"
#include "support/Mutations.h"
#include "support/RecordingErrorHandler.h"
#include "support/SampleRecord.h"

// The fuzz target is compiled into this test under another name, so that it can be called like a
// normal function and does not occupy the entry point's name.
#define LLVMFuzzerTestOneInput FuzzArchive
#include "fuzz/Archive.cpp"
#undef LLVMFuzzerTestOneInput

namespace {
using Bytes = std::vector<std::uint8_t>;

// Takes the whole content, wherever the read position stands.
Bytes BytesOf(const Y_Archive& archive) { return Bytes(archive.pBuffer(), archive.pBuffer() + archive.Bufsize()); }
Y_Archive Holding(const Bytes& bytes) {
  Y_Archive archive;
  archive.StoreBytes(bytes.data(), int(bytes.size()));
  return archive;
}
Y_ArchiveRef Text(const std::string& text) {
  auto archive = std::make_unique<Y_Archive>();
  archive->StoreText(text);
  return Y_ArchiveRef(std::move(archive));
}

TEST(YArchiveTest, StoresTheFixedByteForms) {
  // The counting archive gets the same calls and must arrive at the same size as the one that
  // holds the bytes.
  Y_Archive archive, counting{Y_Archive::Counting()};
  for (Y_Archive* target : {&archive, &counting}) {
    target->StoreBool(true);
    target->StoreUByte(200);
    target->StoreInt32(-2);
    target->StoreInt64(258);
    target->StoreDouble(1.0);
    target->StoreText(Y_LStringW(L"aß€"));  // one, two and three bytes
    Y_ID(3).StoreToArchive(*target);
    X_Int32(4).StoreToArchive(*target);
    X_Int32().StoreToArchive(*target);
  }
  // Numbers lie with the lowest byte first: 258 is 2, 1 and then zeros. The length of a text
  // counts bytes, not characters, so the three characters have a 6 in front. The null X_Int32 at
  // the end is a single 0.
  const Bytes expected = {1, 200, 0xFE, 0xFF, 0xFF, 0xFF, 2, 1, 0, 0, 0,   0,    0,    0,    0,    0,
                          0, 0,   0,    0,    0xF0, 0x3F, 6, 0, 0, 0, 'a', 0xC3, 0x9F, 0xE2, 0x82, 0xAC,
                          3, 0,   0,    0,    0,    0,    0, 0, 1, 4, 0,   0,    0,    0};
  EXPECT_EQ(BytesOf(archive), expected);
  EXPECT_EQ(counting.Bufsize(), int(expected.size()));

  EXPECT_TRUE(archive.LoadBool());
  EXPECT_EQ(archive.PeekUByte(), 200);
  EXPECT_EQ(archive.LoadUByte(), 200);
  EXPECT_EQ(archive.LoadInt32(), -2);
  EXPECT_EQ(archive.LoadInt64(), 258);
  EXPECT_EQ(archive.LoadDouble(), 1.0);
  EXPECT_EQ(archive.LoadText(), "aß€");
  // 1 + 1 + 4 + 8 + 8 and 4 + 6 for the text; the peek has not moved the position.
  EXPECT_EQ(archive.CurrentPos(), 32);
  EXPECT_FALSE(archive.IsDamaged());
}

TEST(YArchiveTest, ALoadThatDoesNotFitStopsUntilReset) {
  struct Case {
    const char* what;
    Bytes bytes;
    std::function<bool(Y_Archive&)> givesNothing;
    // Where reading stops: a number that does not fit consumes nothing, while for texts and counts
    // the four bytes of the length are already read. In the case "count", two elements of two
    // bytes need 4, but 3 are left.
    int pos;
  };
  const Case cases[] = {
      {"number", {1, 2, 3}, [](Y_Archive& a) { return a.LoadInt32() == 0; }, 0},
      {"text that claims more", {4, 0, 0, 0, 'a', 'b', 'c'}, [](Y_Archive& a) { return a.LoadText().empty(); }, 4},
      {"negative text", {0xFF, 0xFF, 0xFF, 0xFF, 'a'}, [](Y_Archive& a) { return a.LoadText().empty(); }, 4},
      {"count", {2, 0, 0, 0, 1, 1, 1}, [](Y_Archive& a) { return a.LoadCount(2) == 0; }, 4},
      {"bytes", {1, 2, 3}, [](Y_Archive& a) { return !a.LoadBytes(4); }, 0},
      {"fewer than no bytes", {1, 2, 3}, [](Y_Archive& a) { return !a.LoadBytes(-1); }, 0},
  };
  for (const Case& c : cases) {
    Y_Archive archive = Holding(c.bytes);
    EXPECT_TRUE(c.givesNothing(archive)) << c.what;
    EXPECT_TRUE(archive.IsDamaged()) << c.what;
    EXPECT_EQ(archive.LoadUByte(), 0) << c.what;  // although there are bytes
    EXPECT_EQ(archive.CurrentPos(), c.pos) << c.what;
    // Clears the mark and goes back to the start, so the first byte can be read again.
    archive.Reset();
    EXPECT_FALSE(archive.IsDamaged()) << c.what;
    EXPECT_EQ(archive.LoadUByte(), c.bytes[0]) << c.what;
  }
}

TEST(YArchiveTest, CopiesShareTheirBytesUntilOneStores) {
  Y_Archive first(100);
  first.StoreInt32(1);
  // Moves the read position of the first archive, so that the check below shows that a copy begins
  // at 0 and does not take the position over.
  first.LoadUByte();
  Y_Archive second(first);
  EXPECT_EQ(second.pBuffer(), first.pBuffer());
  EXPECT_EQ(second.CurrentPos(), 0);
  // Both store behind the same four shared bytes. Without a separation before writing, the 3 would
  // overwrite the 2 or follow it.
  first.StoreInt32(2);
  second.StoreInt32(3);
  EXPECT_EQ(BytesOf(first), (Bytes{1, 0, 0, 0, 2, 0, 0, 0}));
  EXPECT_EQ(BytesOf(second), (Bytes{1, 0, 0, 0, 3, 0, 0, 0}));
}

TEST(YArchiveTest, AVersionErrorIsReportedAndDoesNotStop) {
  RecordingErrorHandler handler;
  Y_Archive archive = Holding({9, 5});
  // Unlike a load that does not fit, a wrong version marks the archive but lets reading go on: the
  // 5 still arrives.
  archive.VersionError(L"Y_PosTab", archive.LoadUByte(), 2, 7);
  EXPECT_TRUE(handler.Has(L"YCORE_ERR_ARCHIVE_VERSION"));
  EXPECT_TRUE(archive.IsDamaged());
  EXPECT_EQ(archive.LoadUByte(), 5);
}

TEST(YArchiveTest, UnpackRefusesEveryDamage) {
  const Y_ArchiveRef archive = Text("Haustür");
  const Bytes packed = archive->Pack();
  // The header ends with the length of the content, lowest byte first: 4 bytes of text length and
  // 8 of UTF-8, as the ü takes two.
  EXPECT_EQ((Bytes(packed.begin(), packed.begin() + 8)), (Bytes{'Y', 'A', 'R', 1, 12, 0, 0, 0}));
  Y_Error error;
  const Y_ArchiveRef same = Y_Archive::Unpack(packed, error);
  ASSERT_TRUE(same && error.IsEmpty());
  EXPECT_TRUE(same->IsEqualTo(*archive));

  const auto isRefused = [](const Bytes& bytes) {
    Y_Error reason;
    return !Y_Archive::Unpack(bytes, reason) && !reason.IsEmpty();
  };
  // Tries all shorter lengths, from nothing at all to one byte too few, and flips all bits one at
  // a time, header included. Each attempt must also give a reason.
  for (std::size_t i = 0; i < packed.size(); ++i) {
    EXPECT_TRUE(isRefused(Bytes(packed.begin(), packed.begin() + i))) << "cut at " << i;
    for (int bit = 0; bit < 8; ++bit) {
      Bytes flipped = packed;
      flipped[i] ^= 1 << bit;
      EXPECT_TRUE(isRefused(flipped)) << "byte " << i << ", bit " << bit;
    }
  }
  Bytes longer = packed;
  longer.push_back(0);
  EXPECT_TRUE(isRefused(longer));
}

TEST(YArchiveTest, CompressedArchivesGiveBackTheirDataOrAReason) {
  RecordingErrorHandler handler;
  const Y_ArchiveRef data = Text(std::string(100000, 'x'));
  const Y_CompressedArchive compressed(data);
  Y_Archive stored;
  compressed.StoreToArchive(stored);
  EXPECT_LT(stored.Bufsize(), 1000);
  Y_CompressedArchive loaded, exchanged;
  loaded.LoadFromArchive(stored);
  Y_ExchangeItemClass item(L"technik");
  EXPECT_TRUE(compressed.ToExchangeItem(&item) && exchanged.FromExchangeItem(&item));
  EXPECT_TRUE(loaded.GetDataUncompressed()->IsEqualTo(*data));
  EXPECT_TRUE(exchanged.GetDataUncompressed()->IsEqualTo(*data));
  // An empty archive comes back as an empty archive; an object without data gives back no archive.
  // Neither is an error, as the handler stays empty.
  EXPECT_EQ(Y_CompressedArchive(Y_ArchiveRef(std::make_unique<Y_Archive>())).GetDataUncompressed()->Bufsize(), 0);
  EXPECT_FALSE(Y_CompressedArchive().GetDataUncompressed());
  EXPECT_TRUE(handler.IsEmpty());

  // The true size is 4 bytes of length and 100000 characters. One less and one more must be
  // noticed, and huge or negative claims must end in an error as well.
  for (const int size : {0, 100003, 100005, 1 << 30, std::numeric_limits<int>::max(), -1}) {
    handler.Clear();
    loaded.SetDataCompressed(compressed.GetDataCompressed(), size);  // holds 100004 bytes
    EXPECT_FALSE(loaded.GetDataUncompressed()) << size;
    EXPECT_TRUE(handler.Has(L"YCORE_ERR_ARCHIVE_DAMAGED")) << size;
    // The wrong size was set on another object with the same compressed data, which must remain
    // usable.
    EXPECT_TRUE(compressed.GetDataUncompressed()->IsEqualTo(*data)) << "after " << size;
  }
}

TEST(YArchiveTest, AContainerHoldsArchivesByKey) {
  Y_ArchiveContainer forms, loaded;
  forms.SetArchive(L"kurz", Text("a"));
  forms.SetArchive(L"lang", Text("b"));
  // Storing under an existing key replaces the archive: "kurz" must give "c" after loading.
  forms.SetArchive(L"kurz", Text("c"));
  Y_Archive stored;
  forms.StoreToArchive(stored);
  loaded.LoadFromArchive(stored);
  EXPECT_TRUE(loaded.GetArchive(L"kurz")->IsEqualTo(*Text("c")));
  EXPECT_TRUE(loaded.GetArchive(L"lang")->IsEqualTo(*Text("b")));
  EXPECT_FALSE(loaded.GetArchive(L"fehlt"));
}

TEST(YArchiveTest, DamagedArchivesAreRefusedOrReadAsSomethingSound) {
  sample::Position position;
  Fill(position);
  Y_Archive record, compressed, container;
  position.StoreToArchive(record);
  Y_CompressedArchive(Text("Haustür")).StoreToArchive(compressed);
  Y_ArchiveContainer forms;
  forms.SetArchive(L"kurz", Text("a"));
  forms.StoreToArchive(container);
  std::vector<std::string> samples;
  for (const Bytes& bytes : {BytesOf(record), record.Pack(), BytesOf(compressed), BytesOf(container)}) {
    samples.emplace_back(bytes.begin(), bytes.end());
  }
  // The samples cover the bare record, its packed form, a compressed archive and a container, so
  // that changes start from input that gets past the first checks.
  ForEachMutation(samples, 2000, [](const std::string& bytes) {
    FuzzArchive(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
  });
}
}  // namespace
