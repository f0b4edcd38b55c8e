/*
 * Checks how an article quantity is set up from outside data: from an article, a surcharge, a
 * technique module, an accessory, a sum position, an import and a bill of quantities. The fixture
 * fills one record that serves most of these ways, and the tests change or remove entries before
 * they call an initialiser. Formulas find A1 through the server list, which holds the test window.
 * Trouble shows in two places, the Y_Error passed in and the recording error handler, and the
 * tests look at each separately.
 */
#include "lumo/measures/YArtikelMenge.h"
#include "platform/calc/YAtArtikelArt.h"
#include "platform/core/YArchive.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YGeldServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

#include "Masse.h"

namespace {
using namespace Stammdaten;
constexpr auto Original = Y_ArtikelMenge::OriginalEinheit;

// The numbers differ so that a total tells which source it came from: 0.8 m is the width of the
// dimension list, 0.9 m the width of the technique module, 2 m the start quantity and 1.8 m the
// quantity formula.
class YArtikelMengeInit : public testing::Test {
 protected:
  YArtikelMengeInit() {
    window.modi = {{L"A1", Y_Menge(1200, Millimeter)}};
    window.stueck = 3;
    // The list is given the address of window, so window is declared before it and is destroyed
    // after it.
    server.AddTail(&window);
    daten.AddItem(L"posaufmasstab", false);
    daten.AddItem(L"vermassungsart", L"ARTMASSE_BREITE");
    daten.AddItem(L"kid_einheit", Meter);
    daten.AddItem(L"id_einheit", Meter);
    daten.AddItem(L"mindestmenge", 3.0);
    daten.AddItem(L"startmenge", 2.0);
    daten.AddItem(L"zubformel", L"A1*1.5");
    auto& breite =
        daten.AddNew<Y_ExchangeItemSequence>(L"artikeldimliste").AddNew<Y_ExchangeItemClass>(L"y_artikeldimbreite");
    // No raster and no limits, so the 800 mm below count as they stand until a test sets another
    // access rule.
    FillArtikelDim(breite, L"MASSZUGRIFF_NONE", false, 0, 0, {});
    breite.AddItem(L"mass", 800.0);
    auto& formeln = daten.AddNew<Y_ExchangeItemSequence>(L"massformelliste");
    // Counts in metres: 1.2 m from A1 plus 0.3 gives the width of 1500 mm that the accessory test
    // expects.
    formeln.AddNew<Y_ExchangeItemClass>(L"y_artikeldimbreite").AddItem(L"formel", L"A1+0.3");
    daten.AddItem(L"posmengebilden", true);
    daten.AddItem(L"zubmengebilden", false);

    Y_TechnikBerModiList modi;
    // Two different quantities, so that a test sees which one comes back: FillBerModus called with
    // true answers the second, 5.125 m.
    modi.AddTail(Y_TechnikBerModus(L"B4", Y_Menge(5, Meter), Y_Menge(5.125, Meter)));
    Y_ExchangeItemSequence liste(L"technische_bermodi");
    modi.ToExchangeItem(&liste);
    // The record carries the modes as a blob. The list goes into an item, the item into an
    // archive, and the archive then moves into the blob, so it has to be filled before that.
    auto archive = std::make_unique<Y_Archive>();
    liste.StoreToArchive(*archive);
    daten.AddItem(L"bermodibin", X_Blob(Y_ArchiveRef(std::move(archive))));
    daten.AddItem(L"breite", 900.0);  // of the technique module
  }
  // Declared first, so it is built before the window and the quantity and destroyed after them.
  TestStammdaten stammdaten;
  RecordingErrorHandler errors;
  TestEntry window;
  Y_PosTabEntryListe server;
  Y_ExchangeItemClass daten{L"artikel"};
  Y_Error error;
  Y_ArtikelMenge menge;
};

// The start quantity becomes the hand entry and the minimum is kept beside it, but the total
// follows the width, 800 mm or 0.8 m. The minimum of 3 m does not raise it here.
TEST_F(YArtikelMengeInit, TakesAnArticle) {
  ASSERT_TRUE(menge.InitByArtikelData(&daten, error)) << error.ToString().ToUtf8();
  EXPECT_TRUE(menge.IsMengeBildenActive());
  EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(2, Meter));
  EXPECT_EQ(menge.GetMindestMenge(), Y_Menge(3, Meter));
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(0.8, Meter));
}

// At first the start quantity makes the total, 2 m. Once the partial quantities are the basis, the
// width of the technique module counts, 900 mm, and not the 800 mm of the dimension list. A later
// change of that width comes in through UpdateVermassungsDaten.
TEST_F(YArtikelMengeInit, FollowsTechnicalData) {
  // Set before the initialiser runs, so that its notice reaches window.causes.
  menge.SetObserver(&window);
  ASSERT_TRUE(menge.InitByTechnikData(&daten, error)) << error.ToString().ToUtf8();
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(2, Meter));
  EXPECT_EQ(window.causes.back(), IPosTabEntry::CauseMenge);
  // The mode was stored as B4; the lookup does not mind the case.
  Y_BerModus modus(L"b4");
  EXPECT_TRUE(menge.FillBerModus(modus, true));
  EXPECT_EQ(modus.GetMenge(), Y_Menge(5.125, Meter));

  menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(0.9, Meter));
  daten.SetItem(L"breite", 1100.0);
  ASSERT_TRUE(menge.UpdateVermassungsDaten(&daten, error));
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.1, Meter));
}

// Each row of the table takes one key out of a copy of the record and names the message expected.
// An empty message means that the initialiser does without that key. After the table come an
// accessory without measure formulas, a null item, and values that are present but cannot be used.
TEST_F(YArtikelMengeInit, NamesWhatIsMissing) {
  using Init = std::function<bool(Y_ArtikelMenge&, Y_ExchangeItem*, Y_Error&)>;
  const Init artikel = &Y_ArtikelMenge::InitByArtikelData, zuschlag = &Y_ArtikelMenge::InitByZuschlagData,
             technik = &Y_ArtikelMenge::InitByTechnikData;
  // The accessory also needs the server list, so a lambda brings its call to the signature of the
  // others.
  const Init zubehoer = [&](auto& ziel, auto* item, auto& fehler) {
    return ziel.InitByZubehoerData(item, &server, fehler);
  };
  const struct {
    const Init& init;
    Y_LStringW key, meldung;
  } cases[] = {{artikel, L"posaufmasstab", L"YAPPFW_ERR_MISSING_XVALUE"},
               {artikel, L"startmenge", L"YAPPFW_ERR_MISSING_XVALUE"},
               {artikel, L"artikeldimliste", L"YAPPFW_ERR_MISSING_XITEM"},
               {artikel, L"posmengebilden", L"YAPPFW_ERR_MISSING_XVALUE"},
               {technik, L"startmenge", L"YAPPFW_ERR_MISSING_XITEM"},
               {technik, L"bermodibin", L"YAPPFW_ERR_MISSING_XVALUE"},
               {zuschlag, L"startmenge", L"YAPPFW_ERR_MISSING_XVALUE"},
               {zubehoer, L"zubformel", L"YAPPFW_ERR_MISSING_XVALUE"},
               {zubehoer, L"kid_einheit", L"YAPPFW_ERR_MISSING_XVALUE"},
               {zubehoer, L"zubmengebilden", L"YAPPFW_ERR_MISSING_XITEM"},
               {zubehoer, L"startmenge", {}},
               {zubehoer, L"massformelliste", {}}};
  for (const auto& c : cases) {
    // A fresh copy for each row, or the keys taken out earlier would be missing too.
    const auto item = daten.CreateCopy();
    item->GetExchangeItemClass()->ExtractItemAlive(c.key);
    Y_Error fehler;
    Y_ArtikelMenge ziel;
    EXPECT_EQ(c.init(ziel, item.get(), fehler), c.meldung.IsEmpty()) << c.key.ToUtf8();
    ASSERT_EQ(fehler.IsEmpty(), c.meldung.IsEmpty()) << c.key.ToUtf8();
    // Where no message is expected the error list is empty, and front() below needs an entry.
    if (fehler.IsEmpty()) continue;
    EXPECT_EQ(fehler.ErrorItemListe().front().GetKey(), c.meldung) << c.key.ToUtf8();
  }
  // The missing keys above were told through the Y_Error alone; nothing went to the error handler.
  EXPECT_TRUE(errors.IsEmpty());

  // An insect screen that a table prices would cost as much as the smallest one.
  const auto ohneFormeln = daten.CreateCopy();
  // The table above shows that the measure formulas may be absent. For an article of the price
  // table kind with formula support the call still succeeds, but the gap goes to the error
  // handler, while the Y_Error stays empty.
  ohneFormeln->GetExchangeItemClass()->ExtractItemAlive(L"massformelliste");
  ohneFormeln->GetExchangeItemClass()->SetItem(L"artikelart", Y_AtArtikelArt::Preistabelle().Get());
  Y_ArtikelMenge gitter;
  ASSERT_TRUE(gitter.SetFormelSupport(true));
  EXPECT_TRUE(gitter.InitByZubehoerData(ohneFormeln.get(), &server, error));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
  // A null item is refused without an entry in the error, so the return value is the one sign of
  // it.
  EXPECT_FALSE(menge.InitByArtikelData(nullptr, error));
  EXPECT_TRUE(error.IsEmpty());

  // A value that is there and says nothing. Measures that fit no raster would be paid as they are.
  const auto lies = [&](const Y_LStringW& key, const Y_LStringW& wert) {
    const auto item = daten.CreateCopy();
    Y_ExchangeItemClass& satz = *item->GetExchangeItemClass();
    // A key found in the record itself is changed there, any other in the width record: startmenge
    // goes to the first, masszugriff and minmass to the second.
    Y_ExchangeItemClass& breite = *satz.GetItemSequence(L"artikeldimliste")->GetItemClassByIdx(0);
    (satz.GetItem(key) ? satz : breite).SetItem(key, wert);
    Y_Error fehler;
    const bool ok = Y_ArtikelMenge().InitByArtikelData(item.get(), fehler);
    EXPECT_EQ(ok, fehler.IsEmpty());
    // An empty text stands for success, so each check below compares a single value.
    return fehler.IsEmpty() ? Y_LStringW() : fehler.ErrorItemListe().front().GetKey();
  };
  // The key needs its prefix; MASSZUGRIFF_NEXTRASTER is the form that is accepted further down.
  EXPECT_EQ(lies(L"masszugriff", L"NEXTRASTER"), L"YAPPFW_ERR_ENUM_KEY");
  EXPECT_EQ(lies(L"vermassungsart", L"BREITE"), L"YAPPFW_ERR_ENUM_KEY");
  EXPECT_EQ(lies(L"mincheck", L""), L"YAPPFW_ERR_MISSING_XVALUE");
  EXPECT_EQ(lies(L"minmass", L""), L"YAPPFW_ERR_MISSING_XVALUE");
  // A number too large to be a quantity is treated like a missing one, not cut down to fit.
  EXPECT_EQ(lies(L"startmenge", L"100000000000000000000"), L"YAPPFW_ERR_MISSING_XVALUE");
  EXPECT_EQ(lies(L"vermassungsart", L""), L"");  // an article that has none
}

// Two formulas work side by side: the quantity formula makes the total, 1.2 m x 1.5 = 1.8 m, and
// the measure formula makes the width, 1.2 m + 0.3 m = 1500 mm. The test then adds a raster, reads
// the same record as a sum position, spoils the quantity formula and at last empties it.
TEST_F(YArtikelMengeInit, TakesTheFormulasOfAnAccessory) {
  menge.EnableFormelSupport();
  ASSERT_TRUE(menge.InitByZubehoerData(&daten, &server, error)) << error.ToString().ToUtf8();
  EXPECT_TRUE(menge.IsMengenFormelBenutzenActive());
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.8, Meter));
  EXPECT_EQ(menge.GetEinzelMengen().pElement(0)->GetMenge(), Y_Menge(1500, Millimeter));

  Y_ExchangeItemClass& breite = *daten.GetItemSequence(L"artikeldimliste")->GetItemClassByIdx(0);
  breite.SetItem(L"masszugriff", L"MASSZUGRIFF_NEXTRASTER");
  // The raster list has no steps, so the next one is the maximum itself and 1500 mm become 5000
  // mm.
  breite.SetItem(L"maxmass", 5000.0);
  ASSERT_TRUE(menge.InitByZubehoerData(&daten, &server, error));
  EXPECT_EQ(menge.GetEinzelMengen().pElement(0)->GetMenge(), Y_Menge(5000, Millimeter));
  Y_ArtikelMenge summe;  // counts each piece, and fits no raster
  summe.EnableFormelSupport();
  ASSERT_TRUE(summe.InitBySumPosData(&daten, &server, error));
  // The window has three pieces: 3 x 1.8 m in total and 3 x 1500 mm of width, which is not raised
  // to 5000 mm.
  EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(5.4, Meter));
  EXPECT_EQ(summe.GetEinzelMengen().pElement(0)->GetMenge(), Y_Menge(4500, Millimeter));

  daten.SetItem(L"zubformel", L"A1*1.5)");  // kept for the user, who is told
  // Cleared so that the message found below stems from this call.
  errors.Clear();
  ASSERT_TRUE(menge.InitByZubehoerData(&daten, &server, error));
  EXPECT_EQ(menge.GetFormel(), L"A1*1.5)");
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_FORMEL_SYNTAX"));
  // The unreadable formula does not fail the call, and the total remains at 1.8 m.
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.8, Meter));

  daten.SetItem(L"zubformel", L"");  // without one the start quantity counts
  ASSERT_TRUE(menge.InitByZubehoerData(&daten, &server, error));
  EXPECT_TRUE(menge.IsMengenHandeingabeActive());
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(2, Meter));

  ASSERT_TRUE(summe.InitBySumPosData(&daten, &server, error));  // waits for one that is typed for its document
  summe.SetMengenFormel(L"A1*1.5", &server);
  EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(5.4, Meter));
}

// The total that was sent wins over what the rest of the record might yield. 7 m² stay 7 m² beside
// a width of 900 mm, and again when a formula basis comes without its formula.
TEST_F(YArtikelMengeInit, TakesImportedTotalsAsTheyCome) {
  Y_ExchangeItemClass import(L"menge");
  import.AddItem(L"aufmass", false);
  import.AddItem(L"menge", 7.0);
  import.AddItem(L"einheit", L"m²");
  import.AddItem(L"vermassung", L"ARTMASSE_BREITE");
  import.AddItem(L"mengenbasis", L"MENGENBASIS_HANDEINGABE");
  import.AddItem(L"mindestmenge", 1.0);
  import.AddItem(L"handmenge", 700.0);  // dm², as the sender saw it
  auto& breite = import.AddNew<Y_ExchangeItemSequence>(L"masse").AddNew<Y_ExchangeItemClass>(L"y_einzelmassbreite");
  breite.AddItem(L"mass_text", L"Breite");
  breite.AddItem(L"einheit", L"mm");
  breite.AddItem(L"mass", 900.0);
  menge.EnableFormelSupport();
  ASSERT_TRUE(menge.InitByImportedData(&import, error)) << error.ToString().ToUtf8();
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(7, Quadratmeter));
  // The hand entry follows the total and its unit. Taken by itself, the 700 would have become 700
  // m².
  EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(7, Quadratmeter));
  EXPECT_EQ(menge.GetNbrOfDimensions(), 1);

  import.SetItem(L"mengenbasis", Y_AtMengenBasis::MengenFormel().Get());
  // A formula without a value and an empty one have to behave alike.
  for (const X_String& keine : {X_String(), X_String(L"")}) {
    import.SetItem(L"mass_formel", keine);
    ASSERT_TRUE(menge.InitByImportedData(&import, error));
    // Asks for a recalculation, which must not replace the imported total when there is no formula
    // to compute.
    menge.SetDirty(nullptr);
    EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(7, Quadratmeter)) << "the formula did not come along";
  }
  import.SetItem(L"mass_formel", L"A1");
  import.ExtractItemAlive(L"handmenge");  // which no order has
  ASSERT_TRUE(menge.InitByImportedData(&import, error));
  // The record no longer has a hand quantity, so the change of basis must fall back on the
  // imported 7 m² and not on zero.
  menge.SetMengenBasis(Y_AtMengenBasis::Handeingabe());
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(7, Quadratmeter)) << "until another one is typed";

  auto kaputt = std::make_unique<Y_Archive>();
  // An archive with a single integer in it cannot be read as a list of modes, so the whole import
  // is refused.
  kaputt->StoreInt32(1000);
  import.AddItem(L"bermodi", X_Blob(Y_ArchiveRef(std::move(kaputt))));
  EXPECT_FALSE(menge.InitByImportedData(&import, error));
  import.SetItem(L"einheit", L"Elle");
  // The error object was already passed to the refused call before, so the newest entry is looked
  // for at the back.
  EXPECT_FALSE(menge.InitByImportedData(&import, error));
  EXPECT_EQ(error.ErrorItemListe().back().GetKey(), L"ERF_ERR_EINHEIT_NOT_FOUND_KEY");
}

// With true the call refuses a unit that does not fit, here square metres for a quantity in
// pieces, and leaves the 4 pieces alone. With false it takes over number and unit together, as
// hand entry and as total.
TEST_F(YArtikelMengeInit, TakesAQuantityOfABillOfQuantities) {
  menge.SetHandeingabeMenge(4);
  EXPECT_FALSE(menge.InitByLvTabEntryMenge(Y_Menge(12.5, Quadratmeter), true, error));
  EXPECT_EQ(error.ErrorItemListe().front().GetKey(), L"ERR_EINHEITEN_NICHT_KOMPATIBEL");
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(4, Stueck));
  EXPECT_TRUE(menge.InitByLvTabEntryMenge(Y_Menge(12.5, Quadratmeter), false, error));
  EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(12.5, Quadratmeter));
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(12.5, Quadratmeter));
}
}  // namespace
