// A million mixed values into an archive and out again, against the same fields of a plain struct, put by hand into a
// buffer that is large enough.
#include <cstring>

#include "Ratio.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YRecord.h"

namespace {
// 125,000 records of eight fields make the million values. PlainStructs uses the same number, so
// both sides move the same amount.
constexpr int s_records = 125000;  // of eight values each

struct Zeile : Y_Record {
  Y_RECORD(Zeile)
  Y_ID id;
  int anzahl = 0;
  double breite = 0, hoehe = 0;
  bool technik = false;
  Y_Currency preis;
  Y_LStringW nummer, text;
};
// The version comes first, then the eight fields. A field added here needs its counterpart in
// PlainZeile and in the Put and Take calls of PlainStructs, or the two sides no longer do the same
// work.
void Zeile::Fields(Y_Fields& f) {
  f.Version(L"Zeile", 1);
  f(L"id", id);
  f(L"anzahl", anzahl);
  f(L"breite", breite);
  f(L"hoehe", hoehe);
  f(L"technik", technik);
  f(L"preis", preis);
  f(L"nummer", nummer);
  f(L"text", text);
}

struct PlainZeile {
  std::int64_t id;
  int anzahl;
  double breite, hoehe;
  bool technik;
  std::int64_t preis;
  std::wstring nummer, text;
};

void ArchiveOfRecords(benchmark::State& state) {
  std::vector<Zeile> records(s_records);
  for (int i = 0; i < s_records; ++i) {
    Zeile& record = records[i];
    record.id = Y_ID(i);
    record.anzahl = i;
    record.breite = record.hoehe = i * 0.5;
    record.preis = Y_Currency(i, 0);
    record.nummer = MakeString(i);
    record.text = Y_LStringW(L"Fenster, zweiflügelig, weiß");
  }
  for (auto _ : state) {
    // Each round starts with an archive of its own and reads from that same object what it has
    // just stored, in the same order. Creating the loaded records is inside the measured time, as
    // it is in PlainStructs.
    Y_Archive archive;
    for (const Zeile& record : records) record.StoreToArchive(archive);
    std::vector<Zeile> loaded(s_records);
    for (Zeile& record : loaded) record.LoadFromArchive(archive);
    benchmark::DoNotOptimize(loaded.data());
  }
}
BENCHMARK(ArchiveOfRecords)->Unit(benchmark::kMillisecond);

// Copies the raw bytes and moves the cursor behind them. memcpy is needed because the cursor is no
// longer aligned after a bool or a text. The room left is not looked at, so the caller must
// provide a buffer that is large enough.
template <class T>
void Put(char*& at, T value) {
  std::memcpy(at, &value, sizeof value);
  at += sizeof value;
}
// Writes the text as UTF-8 with its length in bytes in front. The length is known only after
// encoding, so its place is skipped first and filled in at the end. Up to three bytes are written
// for a character, which covers code points up to U+FFFF. Example: ß is 0xDF and becomes 0xC3
// 0x9F.
void Put(char*& at, const std::wstring& text) {
  char* length = at;
  at += sizeof(int);
  for (wchar_t c : text) {
    if (c < 0x80) *at++ = char(c);
    else if (c < 0x800) *at++ = char(0xC0 | c >> 6), *at++ = char(0x80 | (c & 0x3F));
    else *at++ = char(0xE0 | c >> 12), *at++ = char(0x80 | (c >> 6 & 0x3F)), *at++ = char(0x80 | (c & 0x3F));
  }
  // The distance from length to at includes the skipped int itself, which therefore has to come
  // off.
  const int count = int(at - length - sizeof(int));
  std::memcpy(length, &count, sizeof count);
}
template <class T>
void Take(const char*& at, T& value) {
  std::memcpy(&value, at, sizeof value);
  at += sizeof value;
}
// The reverse of Put for texts: count is in bytes, so the reserved room is enough or more than
// enough for the characters.
void Take(const char*& at, std::wstring& text) {
  int count;
  Take(at, count);
  text.clear();
  text.reserve(count);
  // The end is fixed after the length was taken, when at stands on the first byte of the text. The
  // lead byte decides how many bytes follow: 0xC3 is below 0xE0, so one more is read, and 0xC3
  // 0x9F gives 3 << 6 | 0x1F = 0xDF again.
  for (const char* end = at + count; at < end;) {
    const auto c = std::uint8_t(*at++);
    if (c < 0x80) text += wchar_t(c);
    else if (c < 0xE0) text += wchar_t((c & 0x1F) << 6 | (*at++ & 0x3F));
    else text += wchar_t((c & 0x0F) << 12 | (at[0] & 0x3F) << 6 | (at[1] & 0x3F)), at += 2;
  }
}

void PlainStructs(benchmark::State& state) {
  std::vector<PlainZeile> records(s_records);
  for (int i = 0; i < s_records; ++i) {
    records[i] = {i, i, i * 0.5, i * 0.5, false, i * 10000ll, std::to_wstring(i), L"Fenster, zweiflügelig, weiß"};
  }
  // A record needs at most 80 of the 120 bytes: 37 for the numbers and the bool, 4 + 6 for the
  // longest number as text, and 4 + 29 for the description, whose ü and ß take two bytes each. A
  // longer text or more fields must be checked against this.
  std::vector<char> buffer(s_records * 120);
  for (auto _ : state) {
    char* end = buffer.data();
    for (const PlainZeile& r : records) {
      Put(end, r.id);
      Put(end, r.anzahl);
      Put(end, r.breite);
      Put(end, r.hoehe);
      Put(end, r.technik);
      Put(end, r.preis);
      Put(end, r.nummer);
      Put(end, r.text);
    }
    // Reading has to follow the order of the Put calls exactly, since nothing in the buffer tells
    // where a field begins.
    const char* at = buffer.data();
    std::vector<PlainZeile> loaded(s_records);
    for (PlainZeile& r : loaded) {
      Take(at, r.id);
      Take(at, r.anzahl);
      Take(at, r.breite);
      Take(at, r.hoehe);
      Take(at, r.technik);
      Take(at, r.preis);
      Take(at, r.nummer);
      Take(at, r.text);
    }
    benchmark::DoNotOptimize(loaded.data());
  }
}
BENCHMARK(PlainStructs)->Unit(benchmark::kMillisecond);

Ratio archive("store and load a million values, against plain structs", "ArchiveOfRecords", "PlainStructs", 2.0);
}  // namespace
