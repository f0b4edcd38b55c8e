// The records that the kinds wrote behind that of their base, in every version
#include "EntryFixture.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "support/ArchiveBytes.h"

namespace {
// Writes the own record of a kind as a given version stored it: a byte with the version, then the
// fields in the order of the calls. Put, Since and Only return the record, so one chain describes
// all versions, and a field that the version lacks leaves no bytes.
struct Record {
  explicit Record(int version) : version(version) { Put(std::uint8_t(version)); }
  Record& Put(auto... value) {
    Y_Fields f = Y_Fields::ToArchive(archive);
    (f({}, value), ...);
    return *this;
  }
  Record& Since(int first, auto value) { return version >= first ? Put(value) : *this; }
  Record& Only(int one, auto value) { return version == one ? Put(value) : *this; }

  int version;
  Y_Archive archive;
};

// Check runs a kind through its versions. It keeps the bytes that today's code writes for the base
// and puts a record from fill behind them, so only the part of the kind itself is built by hand.
class OldRecords : public EntryFixture {
 protected:
  // The latest version is what is written today, and each one is read to its end.
  template <class Kind, class Owner>
  void Check(Owner* owner, int oldest, int latest, int montageSince, const std::function<void(Record&)>& fill) {
    SCOPED_TRACE(Kind::StaticClassName().ToUtf8());
    const auto own = [&](int version) {
      Record record(version);
      fill(record);
      return BytesOf(record.archive);
    };
    const auto entry = Make<Kind>(owner);
    entry->GetArtikelDaten() = {artikel, basisNr, kennung, laenge, montage};
    Y_Archive stored;
    entry->StoreToArchive(stored);
    std::string base = BytesOf(stored);
    // Ties the chain in fill to the code: its latest version has to match byte for byte what is
    // stored now. The same length is then cut off, which leaves the base alone.
    ASSERT_TRUE(base.ends_with(own(latest)));
    base.resize(base.size() - own(latest).size());

    for (int version = oldest; version <= latest; ++version) {
      SCOPED_TRACE(version);
      Y_Archive archive = ArchiveOf(base + own(version));
      Kind loaded(owner);
      loaded.LoadFromArchive(archive);
      // Reading must stop exactly at the end, so a field too few or too many shows even if the
      // values compared below are right.
      EXPECT_TRUE(!archive.IsDamaged() && archive.CurrentPos() == archive.Bufsize()) << GetMeldungen();
      EXPECT_EQ(loaded.GetArtikelId(), artikel);
      // Versions without the field give InFertigung: for Y_ArtikelEntry these are 5 to 8, while 9
      // and 10 give back montage.
      EXPECT_EQ(loaded.GetMontageArt(), version >= montageSince ? montage : Y_AtMontageArt::InFertigung());
    }
  }

  const Y_ID artikel{77};
  const Y_LStringW basisNr = L"BASIS", kennung = L"E1";
  const X_Double laenge = 6000.0;
  const Y_AtMontageArt montage = Y_AtMontageArt::Eigenmontage();
  const X_Blob ohneDaten;
};

TEST_F(OldRecords, OfPositionsAreRead) {
  Check<Y_ArtikelEntry>(posTab, 5, 10, 9, [&](Record& r) {
    // The chain follows the place in the stream, not the age. Version 5 has artikel, true and the
    // empty blob; version 10 has artikel, basisNr, kennung, laenge, montage and the blob.
    r.Put(artikel).Since(8, basisNr).Since(10, kennung).Since(7, laenge).Since(9, montage.Get());
    r.Only(5, true).Put(ohneDaten);
  });
  Check<Y_FreeArtikelEntry>(posTab, 2, 7, 5, [&](Record& r) {
    r.Put(artikel).Since(7, kennung).Since(5, montage.Get()).Since(6, false);
    r.Only(3, true).Only(3, 4).Only(3, 4711);  // a block of four bytes
  });
  Check<Y_SumPosTabEntry>(posTab, 1, 6, 5, [&](Record& r) {
    r.Since(2, Y_Kid_Array()).Put(artikel).Since(4, basisNr).Since(6, kennung).Since(3, laenge);
    r.Since(5, montage.Get()).Put(ohneDaten);
  });
  Check<Y_SumZubehoerEntry>(posTab, 1, 4, 4, [&](Record& r) {
    r.Put(artikel).Since(3, basisNr).Since(2, laenge).Since(4, montage.Get()).Put(ohneDaten, Y_Kid_Array());
  });
}

TEST_F(OldRecords, OfAccessoriesAndTheirLinesAreRead) {
  Y_ArtikelEntry& position = AddArtikel();
  Check<Y_ZubehoerEntry>(&position, 1, 8, 7, [&](Record& r) {
    // Version 2 alone carries an id after the flag, which has to be read past to reach artikel.
    r.Since(2, false).Only(2, Y_ID(5)).Since(3, X_Id()).Since(4, Y_LStringW()).Put(artikel).Since(6, basisNr);
    r.Since(5, laenge).Since(7, montage.Get()).Since(8, Y_ArtikelBAnweisungListe()).Put(ohneDaten);
  });
  Check<Y_FreeZubehoerEntry>(&position, 1, 5, 4, [&](Record& r) {
    r.Put(artikel).Since(4, montage.Get()).Since(5, false).Only(2, ohneDaten);
  });
  Check<Y_SumFolgeZubehoerEntry>(&position, 1, 4, 4, [&](Record& r) {
    r.Put(artikel).Since(3, basisNr).Since(2, laenge).Since(4, montage.Get()).Put(ohneDaten, ohneDaten, Y_Kid_Array());
  });
  Check<Y_StueckListEntry>(&AddZubehoer(position), 1, 4, 3, [&](Record& r) {
    r.Put(false, X_Id(), Y_LStringW(), artikel).Since(2, basisNr).Put(laenge).Since(3, montage.Get());
    r.Since(4, Y_ArtikelBAnweisungListe()).Put(ohneDaten);
  });
}
}  // namespace
