/*
 * Writes parts list records field by field in the layouts of versions 5 to 12 and has
 * Y_StueckListEntry load each. Every record starts with its version number, which decides which
 * fields follow it. The values come from a filled rosette line, so the loaded line can be compared
 * with known data.
 */
#include "lumo/subentries/YStueckListEntry.h"

#include "EntryFixture.h"
#include "lumo/status/YPosTabEntryArt.h"

namespace {
using PartsList = EntryFixture;

// The one record that base and line had until version 12
void StoreOldRecord(Y_Archive& archive, int version, Y_StueckListEntry& line, const Y_ID& summe) {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const auto put = [&](auto... value) { (f({}, value), ...); };
  // Writes a field from the given version on; an earlier record has no placeholder for it, so the
  // following fields move up.
  const auto since = [&](int first, auto value) {
    if (version >= first) put(value);
  };
  const Y_LStringW none;
  Y_PosTabEntryDaten& d = line.GetDaten();
  put(std::uint8_t(version), d.m_fehler, 0, d.m_kid, d.m_posNbr, 2, d.m_kurzBez, d.m_langText);
  f({}, d.m_artikelMenge);
  put(none);
  f({}, d.m_artikelPreis);
  for (int i = 0; i < 4; ++i) f({}, d.m_mandantPreise.Einzel);
  put(Y_LStringW(L"LEERTEXT"), Y_AtZubehoerPreisDarst::Verrechnet().Get(), d.m_textBasis.Get(), d.m_preisBasis.Get());
  put(line.GetArtikelId(), d.m_artikelNr);
  since(10, none);
  put(true, false, false);
  since(6, true);
  // The id is wrapped and followed by a text from version 8, plain in 6 and 7, absent in 5.
  if (version >= 8) put(X_Id(summe), none);
  else since(6, summe);
  put(d.m_picture, false, Y_LStringW(L"S"));
  since(11, Y_LStringW(L"Notiz"));
  put(none, Y_Date(), d.m_warenGruppe, d.m_provision, d.m_erloeskonto, d.m_fibuKostenStelle, d.m_mwstKey);
  since(9, d.m_dbSchema);
  since(12, X_Double(6000));
  f({}, d.m_artikelZeit);
  put(false, X_Blob(line.GetAdditionalArtikelData()));
}

TEST_F(PartsList, ReadsTheRecordsOfOldVersions) {
  Y_ZubehoerEntry& griff = AddZubehoer(AddArtikel());
  const auto rosette = Fill<Y_StueckListEntry>(&griff, Artikel::Rosette);
  for (int version = 5; version <= 12; ++version) {
    SCOPED_TRACE(version);
    Y_Archive archive;
    StoreOldRecord(archive, version, *rosette, Y_ID(77));
    // A marker behind the record: reading back 4711 proves that loading consumed exactly the
    // fields written, neither more nor fewer.
    archive.StoreInt32(4711);
    archive.Reset();
    Y_StueckListEntry line(&griff);
    line.LoadFromArchive(archive);
    ASSERT_EQ(archive.LoadInt32(), 4711) << GetMeldungen();
    EXPECT_EQ(line.GetArtikelId(), Artikel::Rosette);
    EXPECT_EQ(line.GetIdMwstKey(), Stammdaten::Mwst19);
    EXPECT_EQ(line.GetSumFolgeZubId(), version >= 6 ? X_Id(Y_ID(77)) : X_Id());
    EXPECT_EQ(line.GetNotiz(L"\n").IsEmpty(), version < 11);
    EXPECT_TRUE(line.IsVerrechnet() && line.IsZukaufArtikel() && line.IsSkontoFaehig() && line.GetVkArtikelData());
  }
}
}  // namespace
