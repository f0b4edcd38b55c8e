/*
 * Checks that an article quantity comes back unchanged from its binary archive and its exchange
 * item, that older records can still be read, and that damaged or incomplete ones are noticed. The
 * old records are written by hand, field by field, so the order of the Store calls is the format
 * itself. The last tests read the print fields and the report. The fixture's latte, 1.2 m shown as
 * 1200 mm, supplies the object or at least the measure that a test works with.
 */
#include "lumo/measures/YArtikelMenge.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YException.h"
#include "platform/core/YRecord.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
using namespace Stammdaten;
constexpr auto Original = Y_ArtikelMenge::OriginalEinheit;
constexpr auto Anzeige = Y_ArtikelMenge::AnzeigeEinheit;

// Holds the sample quantity and the writers for old records. A test picks a version, lets the
// fixture write it, and loads the bytes into a new quantity.
class YArtikelMengeStorage : public testing::Test {
 protected:
  // 1.2 m shown as 1200 mm, from a measure of 1200 mm
  YArtikelMengeStorage() {
    bool changed = false;
    // Makes the measure set next the source of the total; a new quantity would follow its hand
    // entry.
    latte.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
    latte.GetEinzelMengen().pElement(0)->SetMassDaten(1200, NoError());
    latte.ChangeAnzeigeEinheitTo(YGetEinheitenServer().GetEntry(Millimeter), nullptr, changed);
    // Carried along but not used: the basis stays with the partial quantities, so the total is 1.2
    // m and not 2.4 m.
    latte.SetMengenFormel(L"A1*2", nullptr);
  }
  static void Store(Y_Archive& archive, const Y_LStringW& text) { text.StoreToArchive(archive); }
  // A quantity is stored as unit id, short name and number, in this order. The name goes along
  // because the loader turns to it when it does not know the id.
  static void Store(Y_Archive& archive, double wert, const Y_ID& kid, const Y_LStringW& kurzBez) {
    kid.StoreToArchive(archive);
    kurzBez.StoreToArchive(archive);
    archive.StoreDouble(wert);
  }
  // The list of measures: their count, then for each one its class name and its own data. The name
  // in capitals is accepted on loading.
  void StoreMass(Y_Archive& archive) const {
    archive.StoreInt32(1);
    Store(archive, L"Y_EINZELMASSBREITE");
    latte.GetEinzelMengen().pElement(0)->StoreToArchive(archive);
  }
  // The record as each version wrote it.
  void StoreVersion(Y_Archive& archive, int version) const {
    archive.StoreUByte(std::uint8_t(version));
    archive.StoreBool(false);
    // One more switch stands here from each of these versions on. Version 8 thus writes one switch
    // in all, version 10 two and version 12 four.
    for (const int since : {9, 11, 12})
      if (version >= since) archive.StoreBool(true);
    // The shown total, the original total and the hand entry, in this order.
    Store(archive, 2000, Millimeter, L"mm");
    Store(archive, 2, Meter, L"m");
    Store(archive, 1500, Y_ID(77), L"mm");  // the id is gone, the short name is known
    // From version 7 on the minimum, the formula quantity, the formula and its separator are in
    // the record. For older ones the loader has to supply zero, zero, an empty text and a point.
    if (version >= 7) {
      Store(archive, 3, Meter, L"m");
      Store(archive, 4, Meter, L"m");
      archive.StoreBool(false);
      Store(archive, L"A1*1,5");
      Store(archive, L",");
    }
    Store(archive, L"MENGENBASIS_FORMEL");
    Store(archive, L"ARTMASSE_BREITE");
    // Stands in versions 6 and 7 alone. The loader has to read past it, or everything behind it
    // would be misread.
    if (version == 6 || version == 7) Y_MaterialListe().StoreToArchive(archive);
    // Versions 5 to 9 keep one quantity for each mode, later ones keep two, and version 4 has no
    // modes at all.
    if (version >= 5 && version <= 9) {
      Y_BerModiList modi{Y_BerModus(L"B4")};
      modi[0].SetMenge(Y_Menge(5, Meter));
      modi.StoreToArchive(archive);
    }
    if (version >= 10) {
      Y_TechnikBerModiList modi;
      modi.AddTail(Y_TechnikBerModus(L"B4", Y_Menge(5, Meter), Y_Menge(5.125, Meter)));
      modi.StoreToArchive(archive);
    }
    StoreMass(archive);
  }
  // Reads a switch by way of the exchange item. The key must be one that ToExchangeItem writes,
  // since the value is used without a check.
  static bool Schalter(const Y_ArtikelMenge& menge, const Y_LStringW& key) {
    Y_ExchangeItemClass item(L"artikelmenge");
    menge.ToExchangeItem(&item);
    return item.GetItemValue(key)->GetBoolValue();
  }

  // Has to stand before latte: members are built in this order, and latte is made from the short
  // name of a unit.
  TestStammdaten stammdaten;
  RecordingErrorHandler errors;
  Y_ArtikelMenge latte{L"m", L"ARTMASSE_BREITE", false};
};

// Goes out and back on two ways, through the archive into geladen and through the item into
// gelesen. Both must agree with latte, and storing geladen once more must give the same bytes.
TEST_F(YArtikelMengeStorage, ComesBackFromItsArchiveAndItsItem) {
  Y_Archive archive;
  latte.StoreToArchive(archive);
  // The announced size has to match what was written, so a new field must be counted as well as
  // stored.
  EXPECT_EQ(latte.ArchiveSize(), archive.Bufsize());
  Y_ArtikelMenge geladen, gelesen;
  geladen.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  Y_ExchangeItemClass item(L"artikelmenge");
  ASSERT_TRUE(latte.ToExchangeItem(&item));
  ASSERT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(errors.IsEmpty());
  for (const Y_ArtikelMenge* menge : {&geladen, &gelesen}) {
    EXPECT_EQ(menge->GetGesamtMenge(Anzeige), Y_Menge(1200, Millimeter));
    EXPECT_EQ(menge->GetGesamtMenge(Original), Y_Menge(1.2, Meter));
    EXPECT_TRUE(menge->IsMengeBildenActive());
    EXPECT_EQ(menge->GetVermassungsArt().Get(), L"ARTMASSE_BREITE");
    EXPECT_EQ(menge->GetFormel(), L"A1*2");
    EXPECT_EQ(menge->GetVermassungsDescription(), latte.GetVermassungsDescription());
  }
  Y_Archive nochmals;
  geladen.StoreToArchive(nochmals);
  EXPECT_TRUE(nochmals.IsEqualTo(archive));
}

// Loads each version from 4 to 12. The expected values change where a field enters the record: the
// modes at 5, minimum and formula at 7, the second quantity of a mode at 10, and one switch each
// at 9, 11 and 12.
TEST_F(YArtikelMengeStorage, ReadsEveryOlderVersion) {
  for (int version = 4; version <= 12; ++version) {
    SCOPED_TRACE(version);
    Y_Archive archive;
    StoreVersion(archive, version);
    archive.StoreUByte(42);  // what follows the record
    Y_ArtikelMenge menge;
    menge.LoadFromArchive(archive);
    // Finding the 42 proves that the loader took the record exactly, not a byte more or less.
    EXPECT_EQ(archive.LoadUByte(), 42);
    EXPECT_FALSE(archive.IsDamaged());
    EXPECT_EQ(menge.GetGesamtMenge(Anzeige), Y_Menge(2000, Millimeter));
    EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(2, Meter));
    EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(1500, Millimeter));
    EXPECT_EQ(menge.GetMindestMenge(), Y_Menge(version < 7 ? 0 : 3, Meter));
    EXPECT_EQ(menge.GetFormelMenge(), Y_Menge(version < 7 ? 0 : 4, Meter));
    EXPECT_EQ(menge.GetFormel(), version < 7 ? L"" : L"A1*1,5");
    EXPECT_EQ(menge.GetDecimalSeparator(), version < 7 ? L'.' : L',');
    EXPECT_TRUE(menge.IsMengenFormelBenutzenActive());
    EXPECT_EQ(Schalter(menge, L"enablestkzahlberuecksichtigung"), version >= 9);
    EXPECT_EQ(Schalter(menge, L"enablemindestmenge"), version >= 11);
    EXPECT_EQ(menge.HasMindestMengenKorrektur(), version >= 12);
    Y_BerModus modus(L"b4");
    EXPECT_TRUE(menge.FillBerModus(modus, true));
    // Version 4 has no modes. The call answers true all the same, but the quantity stays empty.
    EXPECT_EQ(modus.GetMenge(), version < 5 ? Y_Menge() : Y_Menge(version < 10 ? 5 : 5.125, Meter));
    ASSERT_EQ(menge.GetNbrOfDimensions(), 1);
    // The measure says 1200 mm and the stored total 2000 mm: loading does not compute one from the
    // other.
    EXPECT_EQ(menge.GetEinzelMengen().pElement(0)->GetMenge(), Y_Menge(1200, Millimeter));
  }
}

// A format of its own, with its own version byte and its own loader. Versions 3 to 6 differ in
// three places: the formula quantity is there from 6 on, the kind of measures from 5 on, and the
// separator is a single byte in 3 and a text afterwards.
TEST_F(YArtikelMengeStorage, ReadsTheQuantitiesThatAccessoriesHadOnce) {
  for (int version = 3; version <= 6; ++version) {
    SCOPED_TRACE(version);
    Y_Archive archive;
    archive.StoreUByte(std::uint8_t(version));
    Store(archive, 2000, Millimeter, L"mm");
    // Here the minimum comes second, before the original total; in the other format it comes
    // fourth.
    Store(archive, 3, Meter, L"m");
    Store(archive, 2, Meter, L"m");
    Store(archive, 1500, Millimeter, L"mm");
    if (version > 5) Store(archive, 4, Meter, L"m");
    if (version > 4) Store(archive, L"ARTMASSE_BREITE");
    Store(archive, L"MENGENBASIS_HANDEINGABE");
    Store(archive, L"A1*1,5");
    if (version == 3) archive.StoreUByte(',');
    else Store(archive, L",");
    StoreMass(archive);
    Y_ArtikelMenge menge;
    menge.LoadFromZubehoerMengenArchive(archive);
    EXPECT_FALSE(archive.IsDamaged());
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
    EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(2, Meter));
    EXPECT_EQ(menge.GetMindestMenge(), Y_Menge(3, Meter));
    EXPECT_EQ(menge.GetFormelMenge(), Y_Menge(version > 5 ? 4 : 0, Meter));
    // Before version 5 the record names no kind, so that of a new quantity remains, though a width
    // is loaded.
    EXPECT_EQ(menge.GetVermassungsArt().Get(), version > 4 ? L"ARTMASSE_BREITE" : L"ARTMASSE_ANZAHL");
    EXPECT_EQ(menge.GetDecimalSeparator(), L',');
    // The record has no such switches; the loader turns them on itself.
    EXPECT_TRUE(Schalter(menge, L"enableformelsupport") && Schalter(menge, L"enablemindestmenge"));
    EXPECT_EQ(menge.GetNbrOfDimensions(), 1);
  }
}

// Spoils records in several ways. One that is cut short, has a version out of range or announces a
// measure that cannot be read leaves the archive marked as damaged. An unknown unit throws
// instead.
TEST_F(YArtikelMengeStorage, RefusesWhatIsDamaged) {
  Y_Archive ganz;
  StoreVersion(ganz, 12);
  // Tries each length from nothing up to one byte less than the whole, so that a cut inside or
  // between fields is noticed wherever it falls.
  for (int length = 0; length < ganz.Bufsize(); ++length) {
    Y_Archive archive;
    archive.StoreBytes(ganz.pBuffer(), length);
    Y_ArtikelMenge menge;
    menge.LoadFromArchive(archive);
    EXPECT_TRUE(archive.IsDamaged()) << length;
  }
  // 3 and 13 lie just outside the versions 4 to 12 that can be read.
  for (const int version : {1, 3, 13}) {
    Y_Archive archive;
    archive.StoreUByte(std::uint8_t(version));
    // The rest of the record stays valid, so the version byte alone can be the cause.
    archive.StoreBytes(ganz.pBuffer() + 1, ganz.Bufsize() - 1);
    errors.Clear();
    latte.LoadFromArchive(archive);
    EXPECT_TRUE(archive.IsDamaged());
    EXPECT_TRUE(errors.Has(L"YCORE_ERR_ARCHIVE_VERSION"));
    // A refused version must leave the object as it was, here with its 1.2 m.
    EXPECT_EQ(latte.GetGesamtMenge(Original), Y_Menge(1.2, Meter));
  }

  Y_Archive fremdesMass;
  // This kind has no measures, so its record ends with a count of zero, four bytes long. Setting
  // the lowest of them to 1 announces a measure that was never stored.
  Y_ArtikelMenge(L"m", L"ARTMASSE_OHNE", false).StoreToArchive(fremdesMass);
  std::vector<std::uint8_t> bytes(fremdesMass.pBuffer(), fremdesMass.pBuffer() + fremdesMass.Bufsize());
  bytes[bytes.size() - 4] = 1;  // the count of measures
  Y_Archive archive;
  archive.StoreBytes(bytes.data(), int(bytes.size()));
  // The announced measure is just the name of another class, with no data behind it.
  Store(archive, L"Y_FormelListenMassBreite");
  Y_ArtikelMenge menge;
  menge.LoadFromArchive(archive);
  EXPECT_TRUE(archive.IsDamaged());

  Y_Archive fremdeEinheit;  // nobody knows how much 5 of it are
  fremdeEinheit.StoreUByte(4);
  fremdeEinheit.StoreBool(false);
  // Neither the id nor the short name is known here. Loading stops at this first quantity, so the
  // record needs no more fields.
  Store(fremdeEinheit, 5, Y_ID(77), L"Elle");
  EXPECT_THROW(menge.LoadFromArchive(fremdeEinheit), Y_InfoException);
}

// Takes single entries out of a complete item. A row with an empty message marks an entry that may
// be absent. After the table come entries that are present but have no value.
TEST_F(YArtikelMengeStorage, SaysWhatAnItemLacks) {
  const struct {
    Y_LStringW key, meldung;
  } cases[] = {{L"anzeigemenge", L"YAPPFW_ERR_MISSING_XITEM"},
               {L"mindestmenge", L"YAPPFW_ERR_MISSING_XITEM"},
               {L"einzelmengen", L"YAPPFW_ERR_MISSING_XITEM"},
               {L"formelmenge", {}},
               {L"technische_bermodi", {}},
               {L"vermassungsart", {}}};
  for (const auto& c : cases) {
    errors.Clear();
    Y_ExchangeItemClass item(L"artikelmenge");
    latte.ToExchangeItem(&item);
    item.ExtractItemAlive(c.key);
    EXPECT_EQ(Y_ArtikelMenge().FromExchangeItem(&item), c.meldung.IsEmpty()) << c.key.ToUtf8();
    EXPECT_EQ(errors.Has(c.meldung), !c.meldung.IsEmpty());
  }
  Y_ExchangeItemClass item(L"artikelmenge");
  latte.ToExchangeItem(&item);
  item.SetItem(L"mengenformeldecsep", L"");  // an empty text names no separator
  EXPECT_TRUE(latte.FromExchangeItem(&item));
  EXPECT_EQ(latte.GetDecimalSeparator(), L'.');
  item.GetItemClass(L"mindestmenge")->SetItem(L"wert", X_Double());
  EXPECT_TRUE(latte.FromExchangeItem(&item)) << "there is none";
  Y_ExchangeItemClass kostenlos(L"artikelmenge");
  latte.ToExchangeItem(&kostenlos);
  // A total without a value is refused while the shown quantity is still 1200 mm, and accepted
  // once the shown quantity and the hand entry are both zero.
  kostenlos.GetItemClass(L"gesamtmenge")->SetItem(L"wert", X_Double());
  EXPECT_FALSE(latte.FromExchangeItem(&kostenlos));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XVALUE"));
  for (const Y_LStringW& key : Y_String_Array{L"anzeigemenge", L"handeingabemenge"})
    kostenlos.GetItemClass(key)->SetItem(L"wert", 0.0);
  EXPECT_TRUE(latte.FromExchangeItem(&kostenlos)) << "that of a text";
  // One entry that cannot be created fails the whole item; it is not passed over.
  item.GetItemSequence(L"einzelmengen")->AddNew<Y_ExchangeItemClass>(L"y_mass");
  EXPECT_FALSE(latte.FromExchangeItem(&item));
  EXPECT_TRUE(errors.Has(L"Can't create Mass-Entry: y_mass"));
}

// Asks for fields by name and compares kind and text of the answer. An absent depth is answered
// with false, but the text of an absent height gets no answer at all. The brackets ask for the
// number of measures, and the backslash leads into the first of them.
TEST_F(YArtikelMengeStorage, AnswersPrintFields) {
  const struct {
    Y_LStringW key;
    Y_FieldValue::Value wert;
  } cases[] = {{L"DIM_VERMASSUNGART", Y_LStringW(L"ARTMASSE_BREITE")},
               {L"DIM_ARTIKELMASS_BREITE_VORHANDEN", true},
               {L"dim_artikelmass_tiefe_vorhanden", false},
               {L"DIM_ARTIKELMASS_BREITE_TEXT", latte.GetEinzelMengen().pElement(0)->GetMassText()},
               {L"DIM_ARTIKELMASS_HOEHE_TEXT", std::monostate()},
               {L"DIM_MASSE[]", 1},
               {L"DIM_MASSE\\DIM_ARTIKELMASS_BREITE_EINHEIT", Y_LStringW(L"mm")},
               {L"DIM_UNBEKANNT", std::monostate()}};
  for (const auto& c : cases) {
    Y_FieldContainerItem item(c.key);
    // An empty expectation stands for a field that is not answered, where the call has to return
    // false.
    EXPECT_EQ(latte.FillFieldContainer(c.key, item, nullptr), !std::holds_alternative<std::monostate>(c.wert));
    // Compares the kind apart from the text, so that a number cannot pass for a text that reads
    // the same.
    EXPECT_EQ(item.GetValue().Get().index(), c.wert.index()) << c.key.ToUtf8();
    Y_FieldValue erwartet;
    if (const auto* text = std::get_if<Y_LStringW>(&c.wert)) erwartet.SetStringValue(*text);
    if (const auto* wert = std::get_if<bool>(&c.wert)) erwartet.SetBoolValue(*wert);
    if (const auto* wert = std::get_if<int>(&c.wert)) erwartet.SetInt32Value(*wert);
    EXPECT_EQ(item.GetValue().ToString(), erwartet.ToString()) << c.key.ToUtf8();
  }
}

TEST_F(YArtikelMengeStorage, ReportsAllItKnows) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Y_Report report(false, false);
  ASSERT_TRUE(latte.GetReport(report));
  Y_LStringW html;
  Y_Error error;
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, error));
  const std::string text = html.ToUtf8();
  std::size_t at = 0;
  for (const char* teil : {"Y_ArtikelMenge", "MengenFormel: A1*2", "Y_EinzelMassBreite", "AnzeigeMenge", "1200",
                           "GesamtMenge", "HandeingabeMenge", "FormelMenge", "MindestMenge", "Breite", "1.200000"}) {
    // Each search starts at the last hit, so the parts have to appear in this order and not just
    // somewhere.
    at = text.find(teil, at);
    ASSERT_NE(at, text.npos) << teil << "\n" << text;
  }
}
}  // namespace
