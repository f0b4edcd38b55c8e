// The records of the four levels and of the table in every version that is still read, written out field by field.
#include "lumo/postab/YPosTabArtSearchPattern.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YPosTabPosSearchPattern.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/core/YRecord.h"
#include "support/ArchiveBytes.h"
#include "support/TestBeleg.h"

namespace {

using Factory = Y_PosTabEntryFactory;
using Daten = Y_PosTabEntryDaten;

// Verworfen fills fields whose content is dropped on loading. BestellCode and Verrechnet stand in
// old fields whose content must reach the loaded entry.
const Y_LStringW Verworfen = L"no longer used", BestellCode = L"B-7", TarifNr = L"8302";
const Y_LStringW Verrechnet = L"PREISDARST_VERRECHNET";

// Writes one record: the version byte, then the fields in the order of the calls. A field states
// the versions that contain it, so a single writer function describes a whole range of versions.
// The order of calls is the order of bytes, so moving a call changes the record.
struct Record {
  explicit Record(int stand) : version(stand) { archive.StoreUByte(std::uint8_t(version)); }

  // Both bounds are included: In(3, 3, ...) writes in version 3 only. The fold stores the values
  // from left to right; the cast is needed because f takes references that are not const.
  template <class... T>
  void In(int since, int until, const T&... werte) {
    if (since <= version && version <= until) (f({}, const_cast<T&>(werte)), ...);  // only stores
  }
  // 255 is the largest version that the leading byte can hold, so it means no end.
  void Ab(int since, const auto&... werte) { In(since, 255, werte...); }
  void operator()(const auto&... werte) { Ab(1, werte...); }

  void Kopf(const Daten& d) { (*this)(d.m_fehler, 0, d.m_kid, d.m_posNbr, d.m_stueck, d.m_kurzBez, d.m_langText); }
  // From version stueckPreisSince on, both price sets begin with Stueck: a position in version 11
  // has Stueck, Einzel and Gesamt, in version 10 only Einzel and Gesamt. Levels that pass 255 do
  // not reach it in the tested versions, so Stueck is left out there.
  void BisZumPreis(const Daten& d, int stueckPreisSince) {
    Kopf(d);
    (*this)(d.m_artikelMenge);
    Preise(d, stueckPreisSince);
  }
  void Preise(const Daten& d, int stueckPreisSince) {
    (*this)(d.m_reserveText, d.m_artikelPreis);
    for (const Y_EntryPreise* preise : {&d.m_mandantPreise, &d.m_gpPreise}) {
      Ab(stueckPreisSince, preise->Stueck);
      (*this)(preise->Einzel, preise->Gesamt);
    }
    (*this)(d.m_preisSymbol.Get());
  }
  void Konten(const Daten& d) {
    (*this)(d.m_warenGruppe, d.m_provision, d.m_erloeskonto, d.m_fibuKostenStelle, d.m_mwstKey);
  }
  void PosArt(const Daten& d) { (*this)(true, d.m_posArt->ClassName(), *d.m_posArt); }

  // Members are initialised in the order of declaration, and f is made from archive, so f has to
  // stay last.
  const int version;
  Y_Archive archive;
  Y_Fields f = Y_Fields::ToArchive(archive);
};

void Position(Record& r, const Daten& d) {
  r.BisZumPreis(d, 11);
  r(d.m_textBasis.Get(), d.m_preisBasis.Get());
  r.Ab(18, d.m_mietSatz);
  r(d.m_posNbrIntern);
  r.In(1, 11, d.m_posNbrArchitekt.ToString());
  r.Ab(12, d.m_posNbrArchitekt);
  r(d.m_skontoFaehig, d.m_kundenRabattFaehig);
  r.In(1, 2, Y_LStringW());
  r.Ab(3, d.m_picture);
  r(d.m_skizzeDrucken);
  r.Ab(13, d.m_dienstleistung);
  r.Ab(17, d.m_zukaufArtikel);
  r(d.m_artikelNr);
  r.Ab(8, d.m_artikelNrIntern);
  // The order code moved: versions 15 to 22 hold it as a field of its own, version 23 holds it
  // inside m_lieferInfo. The test expects it from the loaded entry either way.
  r.In(15, 22, BestellCode);
  r(d.m_sortKz);
  r.In(16, 22, TarifNr);
  r.Ab(23, d.m_lieferInfo);
  r.Ab(20, d.m_extSysKey);
  r.Ab(9, d.m_notiz);
  r.Ab(6, Y_Kid_Set());
  r.Ab(22, Y_Kid_Set());
  r.In(1, 1, Verworfen, Y_Date());
  r.Konten(d);
  r.Ab(19, d.m_mwst2Key);
  r.Ab(7, d.m_dbSchema);
  r.Ab(10, d.m_datengeber);
  r(d.m_artikelZeit);
  r.Ab(14, d.m_artikelGewicht);
  r(Y_SingleLanguageRTFText());
  r.Ab(2, Y_Termin(), Y_Termin());
  r(true, Y_PositionsStatus(d.m_stueck));
  r.PosArt(d);
  r.Ab(21, false);
  r.Ab(4, 0);
  r(0);
}

// MietSatzSince is a parameter because version 16 is tested in two forms, with and without
// m_mietSatz. The other versions from 1 to 20 come out the same for 16 and 17.
template <int MietSatzSince>
void Zubehoer(Record& r, const Daten& d) {
  const std::uint8_t art = 1;
  // Version 3 alone has extra values before and after the head, each behind a byte of 1. The
  // loaded entry must still get its ID from the head and not this 5.
  r.In(3, 3, art, Y_ID(5));
  r.Kopf(d);
  r.In(3, 3, art, 2, art, Y_ID(6), art, Y_ID(7));
  r.In(1, 4, std::uint8_t(4));  // the quantity that accessories had then: one piece, typed in
  // Together with the byte above and the line below, this takes the place that m_artikelMenge has
  // from version 5 on.
  for (int i = 0; i < 4; ++i) r.In(1, 4, Stammdaten::Stueck, Y_LStringW(), 1.0);
  r.In(1, 4, Y_AtMengenBasis::Handeingabe().Get(), Y_LStringW(), Y_LStringW(L","), 0);
  r.Ab(5, d.m_artikelMenge);
  r.Preise(d, 10);
  r.In(1, 11, Verrechnet);
  r(d.m_textBasis.Get(), d.m_preisBasis.Get(), d.m_skontoFaehig, d.m_kundenRabattFaehig, d.m_intern);
  r.Ab(MietSatzSince, d.m_mietSatz);
  r.In(1, 1, Y_LStringW());
  r.Ab(2, d.m_picture);
  r(d.m_skizzeDrucken);
  r.Ab(11, d.m_dienstleistung);
  r.Ab(16, d.m_zukaufArtikel);
  r(d.m_artikelNr);
  r.Ab(7, d.m_artikelNrIntern);
  r.In(14, 19, BestellCode);
  r(d.m_sortKz);
  r.In(15, 19, TarifNr);
  r.Ab(20, d.m_lieferInfo);
  r.Ab(8, d.m_notiz);
  r.In(1, 14, Verworfen);
  r(d.m_lieferDatum);
  r.Konten(d);
  r.Ab(18, d.m_mwst2Key);
  r.Ab(6, d.m_dbSchema);
  r.Ab(9, d.m_datengeber);
  r(d.m_artikelZeit);
  r.Ab(13, d.m_artikelGewicht);
  r.PosArt(d);
  r.Ab(19, false);
  r(0);
}

void FolgeZubehoer(Record& r, const Daten& d) {
  r.BisZumPreis(d, 255);
  r.In(13, 14, Verrechnet);
  r(d.m_textBasis.Get(), d.m_preisBasis.Get(), d.m_skontoFaehig, d.m_kundenRabattFaehig, d.m_intern);
  r.Ab(20, d.m_mietSatz);
  r(d.m_picture, d.m_skizzeDrucken);
  r.Ab(14, d.m_dienstleistung);
  r.Ab(19, d.m_zukaufArtikel);
  r(d.m_artikelNr, d.m_artikelNrIntern);
  r.In(17, 22, BestellCode);
  r(d.m_sortKz);
  r.In(18, 22, TarifNr);
  r.Ab(23, d.m_lieferInfo);
  r(d.m_notiz);
  r.In(13, 17, Verworfen);
  r(d.m_lieferDatum);
  r.Konten(d);
  r.Ab(21, d.m_mwst2Key);
  r(d.m_dbSchema, d.m_datengeber, d.m_artikelZeit);
  r.Ab(16, d.m_artikelGewicht);
  r.PosArt(d);
  r.Ab(22, false);
}

void Extension(Record& r, const Daten& d) {
  r.BisZumPreis(d, 255);
  r.In(4, 10, Verrechnet);
  r(d.m_textBasis.Get(), d.m_preisBasis.Get(), d.m_skontoFaehig, d.m_kundenRabattFaehig, d.m_intern);
  r.Ab(7, d.m_picture, d.m_artikelNr, d.m_artikelNrIntern);
  // Version 15 is an overlap: it holds the order code both here and in m_lieferInfo, while 13 and
  // 14 hold only this field.
  r.In(13, 15, BestellCode);
  r.In(7, 9, Verworfen);
  r.Ab(15, d.m_lieferInfo);
  r.Ab(8, d.m_notiz);
  r.In(4, 5, Y_ID(), Y_ID(), Y_ID(), Y_ID(), Y_ID());
  r.Ab(5, d.m_dbSchema);
  r.Ab(9, d.m_artikelZeit);
  r.Ab(12, d.m_artikelGewicht);
  r.PosArt(d);
  r.Ab(14, false);
}

class OldRecordsTest : public TestBeleg {
 protected:
  // Describes a level for Pruefe. The numbers must agree with the ranges in the writer: Position
  // writes the note with Ab(9, ...) and the order code with In(15, 22, ...), so its row reads 1,
  // 23, 9, 15. With darstellungUntil at 0, no version is expected to bring an old price display.
  struct Ebene {
    void (*schreibe)(Record&, const Daten&);
    int aelteste, neueste, notizSince, bestellCodeSince;
    int darstellungUntil = 0;
  };

  // Gives the sample a note, a kind and an order code, then writes its record in each version,
  // loads it into a fresh entry and compares. ID and price must stay the same throughout; note and
  // order code must appear from their first version on and be absent before it.
  void Pruefe(const Ebene& ebene, IPosTabEntry& vorlage, const std::function<std::unique_ptr<IPosTabEntry>()>& leer) {
    vorlage.SetNotiz(L"links", L"\n");
    vorlage.SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>());
    vorlage.GetDaten().m_lieferInfo.SetBestellCode(BestellCode);
    const Y_Currency preis = vorlage.GetEigenAnteilEinzelPreis(Gp);
    // Measures the level's part of the current record. If that were 400 bytes and the complete
    // entry 420, the last 20 would belong to the kind and be appended to each old record. This
    // needs neueste and the writer to match what StoreToArchive writes now; otherwise the cut
    // falls in the wrong place.
    Record heute(ebene.neueste);
    ebene.schreibe(heute, vorlage.GetDaten());

    for (int version = ebene.aelteste; version <= ebene.neueste; ++version) {
      SCOPED_TRACE(version);
      Record r(version);
      ebene.schreibe(r, vorlage.GetDaten());
      Y_Archive ganz;  // what follows the record of the level is that of the kind
      vorlage.StoreToArchive(ganz);
      // LoadUByte has to run for every index because it also moves the read position; only the
      // storing is conditional.
      for (int i = 0; i < int(ganz.Bufsize()); ++i)
        if (const auto byte = ganz.LoadUByte(); i >= int(heute.archive.Bufsize())) r.archive.StoreUByte(byte);

      const std::unique_ptr<IPosTabEntry> entry = leer();
      entry->LoadFromArchive(r.archive);
      ASSERT_FALSE(r.archive.IsDamaged()) << GetMeldungen();
      EXPECT_EQ(r.archive.CurrentPos(), r.archive.Bufsize());
      EXPECT_EQ(entry->GetKid(), vorlage.GetKid());
      EXPECT_EQ(entry->GetEigenAnteilEinzelPreis(Gp), preis);
      EXPECT_TRUE(entry->IsNachtrag());
      EXPECT_EQ(entry->GetNotiz(L"\n") == L"links", version >= ebene.notizSince);
      EXPECT_EQ(entry->GetLieferInfo().GetBestellCode() == BestellCode, version >= ebene.bestellCodeSince);
      EXPECT_EQ(entry->IsVerrechnet(), version <= ebene.darstellungUntil || vorlage.IsVerrechnet());
    }
  }

  IPositionEntry& position = AddArtikel(Artikel::Griff, 2);
};

TEST_F(OldRecordsTest, OfAPosition) {
  Pruefe({Position, 1, 23, 9, 15}, position,
         [&] { return Factory::CreatePositionByClassNameIntern(posTab, position.ClassName()); });
}

TEST_F(OldRecordsTest, OfAnAccessory) {
  IZubehoerEntry& zubehoer = AddZubehoer(position);
  // Differs from the display that old records carry, so up to version 11 the loaded entry must
  // take Verrechnet from the record.
  zubehoer.SetPreisDarstellung(L"PREISDARST_EINZELPREIS");
  for (const auto schreibe : {Zubehoer<16>, Zubehoer<17>})
    Pruefe({schreibe, 1, 20, 8, 14, 11}, zubehoer,
           [&] { return Factory::CreateZubehoerByClassNameIntern(&position, zubehoer.ClassName()); });
}

TEST_F(OldRecordsTest, OfAFollowUpAccessory) {
  IZubehoerEntry& zubehoer = AddZubehoer(position, Artikel::Schlossgriff);
  IFolgeZubehoerEntry& teil = *zubehoer.GetFolgeZubehoerListe()->pLast();
  teil.SetPreisDarstellung(L"PREISDARST_EINZELPREIS");
  Pruefe({FolgeZubehoer, 13, 23, 13, 17, 14}, teil,
         [&] { return Factory::CreateFolgeZubehoerByClassNameIntern(&zubehoer, teil.ClassName()); });
}

TEST_F(OldRecordsTest, OfAnExtension) {
  const auto faktor = Factory::CreateZuschlagFaktorEntry(&position);
  Pruefe({Extension, 4, 16, 8, 13, 10}, *faktor,
         [&] { return Factory::CreatePosErgaenzungByClassNameIntern(&position, faktor->ClassName()); });
}

TEST_F(OldRecordsTest, OfASurcharge) {
  const auto faktor = Factory::CreateZuschlagFaktorEntry(&position);
  const auto montage = Y_AtMontageArt::Eigenmontage();
  for (int version = 1; version <= 5; ++version) {
    SCOPED_TRACE(version);
    // The level's part stays at version 16; what varies is the version byte of the kind, stored
    // after it. Plain ifs are used below because In and Ab would compare with 16.
    Record r(16);
    Extension(r, faktor->GetDaten());
    r(std::uint8_t(version));
    if (version >= 2) r(montage.Get());
    // The first ID has to come back from GetWarenGruppe and the third from GetErloeskonto. Before
    // version 3 the group is that of the position.
    if (version >= 3) r(X_Id(Stammdaten::Tueren), X_Id(), X_Id(Y_ID(7)), X_Id());
    if (version >= 4) r(false);
    if (version >= 5) r(X_Id(Technik::Rollladen));

    Y_ZuschlagFaktorEntry geladen(&position);
    geladen.LoadFromArchive(r.archive);
    ASSERT_TRUE(!r.archive.IsDamaged() && r.archive.CurrentPos() == r.archive.Bufsize()) << GetMeldungen();
    EXPECT_EQ(geladen.IsMontageArtikel(), version >= 2);
    EXPECT_EQ(geladen.GetWarenGruppe(), version >= 3 ? Stammdaten::Tueren : position.GetWarenGruppe());
    EXPECT_EQ(geladen.GetErloeskonto() == Y_ID(7), version >= 3);
    EXPECT_EQ(geladen.UseFensterRabattierung(), version < 4);
    EXPECT_EQ(geladen.HasAnbauRef(), version >= 5);
  }
}

TEST_F(OldRecordsTest, OfTheTable) {
  // Fields that an old table lacks get fixed values: version 3, for example, loads both increment
  // modes as InkrTiefsteEbene and a threshold of 1, and has no latest position.
  for (int version = 2; version <= 7; ++version) {
    SCOPED_TRACE(version);
    Record r(version);
    r(int(Y_PosTab::ShowZubehoer), int(Y_PosTab::MitAlternativen));
    r.Ab(6, int(InkrAus));
    r.Ab(4, int(InkrErsteEbene));
    r.Ab(5, X_Id(position.GetKid()));
    r.Ab(7, Betrag(5));
    r(1, position.ClassName(), position);

    Y_PosTab geladen(beleg);
    geladen.LoadFromArchive(r.archive);
    ASSERT_EQ(geladen.Anzahl(), 1) << GetMeldungen();
    EXPECT_TRUE(geladen.IsModeSet(Y_PosTab::ShowZubehoer) && geladen.SupportsAlternativen());
    EXPECT_EQ(geladen.GetLvNrInkrMode(), version < 6 ? InkrTiefsteEbene : InkrAus);
    EXPECT_EQ(geladen.GetPosNrInkrMode(), version < 4 ? InkrTiefsteEbene : InkrErsteEbene);
    EXPECT_EQ(geladen.HasLatestPosition(), version >= 5);
    EXPECT_EQ(geladen.GetPriceThreshold(), Betrag(version < 7 ? 1 : 5));
  }
}

TEST_F(OldRecordsTest, OfASearchByArticles) {
  const X_String nummer(L"1"), art(L"Art"), typ(L"Typ"), basis(L"Basis"), artikel(L"GRIFF");
  const X_Id gruppe(Y_ID(1)), konto(Y_ID(2)), stelle(Y_ID(3)), provision(Y_ID(4)), rabatt(Y_ID(5)), geber(Y_ID(6));
  for (int version = 4; version <= 9; ++version) {
    SCOPED_TRACE(version);
    // The name has a record and a version byte of its own ahead of the pattern's, so the two are
    // written apart and joined as bytes.
    Record name(1), r(version);
    name(Y_LStringW(L"Griffe"));
    r(nummer, art);
    r.Ab(7, typ);
    r.Ab(8, basis);
    r(artikel, gruppe, konto);
    r.Ab(5, stelle);
    r.Ab(6, provision);
    r(rabatt);
    r.Ab(9, geber);
    r(X_Bool(true));
    r.Ab(5, X_Bool(false));
    r.Ab(8, int(Y_Query::CompareNotEqual));

    const std::string bytes = BytesOf(name.archive) + BytesOf(r.archive);
    Y_Archive archive = ArchiveOf(bytes), neu;
    Y_PosTabArtSearchPattern pattern;
    pattern.LoadFromArchive(archive);
    ASSERT_TRUE(!archive.IsDamaged() && archive.CurrentPos() == archive.Bufsize()) << GetMeldungen();
    EXPECT_TRUE(pattern.GetArtikelNr() == artikel && pattern.GetErloeskonto() == konto &&
                pattern.GetRabattGruppe() == rabatt);
    EXPECT_EQ(pattern.GetKostenstelle(), version >= 5 ? stelle : X_Id());
    EXPECT_EQ(pattern.GetPreisBasis(), version >= 8 ? basis : X_String());
    pattern.CreateCopy()->StoreToArchive(neu);
    // Storing uses the newest format, so the bytes match only for version 9. There the match also
    // covers the copying and the fields that are not compared one by one above.
    EXPECT_EQ(BytesOf(neu) == bytes, version == 9);
  }
}

TEST_F(OldRecordsTest, ASearchPatternThatIsTooOldIsReported) {
  Y_PosTabPosSearchPattern pattern;
  Record r(1);
  r(Y_LStringW(L"its name"));
  // The name comes first in a record of its own, so it is loaded before version 3 of the pattern's
  // record is refused.
  r.archive.StoreUByte(3);
  pattern.LoadFromArchive(r.archive);
  EXPECT_EQ(pattern.GetName(), L"its name");
  EXPECT_TRUE(r.archive.IsDamaged());
  EXPECT_FALSE(errors.IsEmpty());
}

}  // namespace
