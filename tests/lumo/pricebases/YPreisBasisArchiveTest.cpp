/*
 * Writes by hand the records of each stored version of the price bases, loads them and checks the
 * prices that come out. Rekord builds a record piece by piece and adds or leaves out fields by
 * version, so the order of its writes is the layout itself. Lade then reads the record and insists
 * that it is used up to the last byte without a message. The amounts stay the same across
 * versions, so a different result comes from the fields and rules of that version. Two further
 * tests cover unknown versions and the same data as exchange items.
 */
#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YWaehrung.h"
#include "support/RecordingErrorHandler.h"

// Records as each version wrote them: purchase price 100 with 20 for the installation, wages 30, overheads 15 on them.
namespace {
Y_Currency Euro(double betrag) { return Y_Currency::FromDouble(betrag); }
// The bases are given the address of this object, so it has to outlive them.
const Y_Waehrung s_euro;

class Rekord : public Y_Archive {
 public:
  // The fold over the comma writes the values from left to right, so the order of the arguments is
  // their order in the record.
  template <class... Werte>
  void Store(const Werte&... werte) {
    (werte.StoreToArchive(*this), ...);
  }
  void StoreSaetze(double satz) { Store(Y_Real_Array<>{satz}); }
  // One overhead of 5 % on the given amount, which makes 5 on 100.
  void StoreGemeinKosten(double preis) {
    Y_KalkMaterialGemeinKostenListe liste;
    liste.AddTail({Euro(preis), {}, 5});
    Store(liste);
  }
  void StoreMaterial() {
    Y_MaterialPreise material;
    material.AddTail(Y_MaterialPreisGlas(Euro(100), Euro(20)));
    Store(material);
  }
  // Without an argument it writes the newest common part, so a test can vary the version of its
  // own class alone. Version 1 has a formula that later ones dropped, the amount of -1 goes after
  // version 2, and versions 5, 6 and 7 each add a field at the end.
  void StoreBasis(int version = 7) {
    StoreUByte(std::uint8_t(version));
    if (version == 1) Store(Y_Formel(L"1 + 1"));
    Store(Y_VkPreisFormel(L"VK * 2"));
    if (version <= 2) Store(Euro(-1));
    if (version >= 5) Store(Y_PosTabEntryError());
    if (version >= 6) StoreBool(true);
    if (version >= 7) StoreText(Y_LStringW(L"PREISDARST_VERRECHNET"));
  }
  void StoreKette(int version, bool teilKalk) {  // as the calculation of that version; what it had not is zero
    // Partial calculations count their versions on their own. Their first version already has the
    // fields of calculation version 11, apart from those asked for by version below.
    const int v = teilKalk ? 11 : version;
    Store(Euro(100));
    if (teilKalk) Store(Euro(300));
    Store(Euro(30), Euro(15));
    if (v >= 5) Store(X_Double(50));
    StoreDouble(10);
    if (v <= 2) StoreDouble(-1);
    // Up to version 7 the surcharges are single rates, from version 8 on they are lists with one
    // entry. Both say 10 and 20 %, so versions 7 and 8 must come to the same price.
    if (v <= 7)
      for (const double satz : {10.0, 20.0, -1.0}) StoreDouble(satz);
    // Four different numbers in a row: the last one is expected back as 4, which a reader that is
    // off by one field would miss.
    for (const double anteil : {1, 2, 3, 4}) StoreDouble(anteil);
    if (teilKalk ? version >= 4 : v >= 11) StoreBool(false);
    if (teilKalk ? version >= 2 : v >= 9) StoreBool(true);  // overheads without waste
    StoreDouble(90);
    if (v >= 3) StoreGemeinKosten(100);
    if (v >= 8) StoreSaetze(10);
    // A partial calculation has its sales price of 300 stored, so it carries the first surcharge
    // but neither the 20 % nor the 3 %.
    if (v >= 8 && !teilKalk) StoreSaetze(20);
    if (v >= 4 && !teilKalk) StoreSaetze(3);
    if (v >= 6) {
      StoreDouble(30);
      // These are parts of the totals above and not additions to them: 20 of the 100, 6 of the 30
      // and 3 of the 15. That is why version 6 keeps the price of version 5.
      Store(Euro(20), Euro(6), Euro(3), X_Double(50));
      StoreGemeinKosten(20);
    }
    if (teilKalk ? version >= 3 : v >= 10) Store(Y_ArtikelKalkulierer(), Y_ArtikelKalkulierer());
  }
};

template <class Basis>
void Lade(Basis& basis, Rekord& rekord) {
  RecordingErrorHandler errors;
  basis.LoadFromArchive(rekord);
  EXPECT_TRUE(errors.IsEmpty());
  EXPECT_FALSE(rekord.IsDamaged());
  // A reader that skips a field or reads one too many need not report anything, but it does not
  // stop exactly at the end.
  EXPECT_EQ(rekord.CurrentPos(), rekord.Bufsize());
  EXPECT_EQ(basis.GetEkPreis(), Euro(100));
}

TEST(YPreisBasisArchive, TheCommonPartOfAllVersions) {
  for (int version = 1; version <= 7; ++version) {
    SCOPED_TRACE(version);
    Rekord rekord;
    // Version 2 of this class is the common part and one price, so what changes from round to
    // round lies in the common part alone.
    rekord.StoreUByte(2);
    rekord.StoreBasis(version);
    rekord.Store(Euro(100));
    Y_HandeingabePreisBasis basis(&s_euro);
    Lade(basis, rekord);
    EXPECT_EQ(basis.GetVkPreisFormelErgebnis(), Euro(200));
    EXPECT_EQ(basis.ContainsEkAnpassung(nullptr), version >= 6);
    EXPECT_EQ(basis.IsVerrechnet(), version >= 7);
  }
}

TEST(YPreisBasisArchive, SimplePricesOfAllVersions) {
  // Only the sales price has five versions. The other two classes end at version 3, hence the
  // conditions around their blocks.
  for (int version = 1; version <= 5; ++version) {
    SCOPED_TRACE(version);
    Rekord einkauf, hand, verkauf;
    for (Rekord* rekord : {&einkauf, &hand, &verkauf}) rekord->StoreUByte(std::uint8_t(version));

    if (version <= 3) {
      einkauf.StoreBasis();
      if (version >= 3) einkauf.Store(X_Currency(Euro(150)));
      einkauf.Store(Euro(100));
      if (version >= 2) einkauf.Store(Euro(20));
      einkauf.StoreMaterial();
      Y_EinkaufsPreisBasis basis(&s_euro);
      Lade(basis, einkauf);
      EXPECT_EQ(basis.HasLPreis(), version >= 3);
      EXPECT_EQ(basis.GetEkPreisMontageAnteil(), Euro(version >= 2 ? 20 : 0));
      EXPECT_TRUE(basis.CanToggleMontagePart());
    }
    if (version <= 3) {
      if (version >= 2) hand.StoreBasis();
      if (version >= 3) hand.Store(X_Currency(Euro(150)));
      hand.Store(Euro(100));
      if (version >= 3) hand.Store(Euro(20), Euro(300));
      Y_HandeingabePreisBasis basis(&s_euro);
      Lade(basis, hand);
      // Before version 3 no sales price is stored, and the purchase price of 100 stands in for it.
      EXPECT_EQ(basis.GetVkPreis(), Euro(version >= 3 ? 300 : 100));
    }
    if (version >= 2) verkauf.StoreBasis();
    if (version >= 5) verkauf.Store(X_Currency(Euro(150)));
    verkauf.Store(Euro(100));
    if (version >= 4) verkauf.Store(Euro(20));
    for (const double satz : {5, 10, 20}) verkauf.StoreDouble(satz);  // fixed, variable, profit
    if (version >= 3) verkauf.StoreMaterial();
    Y_VerkaufsPreisBasis basis(&s_euro);
    Lade(basis, verkauf);
    // The record holds rates and no sales price: 100 with 5 and 10 % on it is 115, and 20 % profit
    // on that gives 138.
    EXPECT_EQ(basis.GetVkPreis(), Euro(138));
    EXPECT_EQ(basis.GetVarKosten(), Euro(10));
    // The list that names the material as glass exists since version 3. Before that the whole 100
    // counts as material of the article.
    EXPECT_EQ(basis.GetGlasMaterialKosten(), Euro(version >= 3 ? 100 : 0));
    EXPECT_EQ(basis.GetArtikelMaterialKosten(), Euro(version >= 3 ? 0 : 100));
  }
}

TEST(YPreisBasisArchive, CalculationsOfAllVersionsAreCalculatedAnew) {
  // 10 % waste; overheads of 5 % on the material with it, later without; 10 %, 20 % and since version 4 3 % surcharge
  const double preise[] = {204.60, 204.60, 211.86, 218.41, 218.41, 218.41, 218.41, 218.41, 217.73, 217.73, 217.73};
  // Version 1 goes from 110 with waste and 45 for wages and their overheads to 155, then by 10 and
  // 20 % to 204.60. Version 3 adds 5.50 for overheads and gets 211.86. Version 4 takes the 3 %
  // from the final price, so it divides by 0.97: 218.41. From version 9 the overheads are 5.00,
  // which leads to 211.20 and 217.73.
  for (int version = 1; version <= 11; ++version) {
    SCOPED_TRACE(version);
    Rekord rekord, konstruktion;
    rekord.StoreUByte(3);
    for (Rekord* r : {&rekord, &konstruktion}) {
      r->StoreUByte(std::uint8_t(version));
      if (version >= 2) r->StoreBasis();
      r->StoreKette(version, false);
    }
    Y_ArtikelKalkPreisBasis basis(&s_euro);
    Lade(basis, rekord);
    EXPECT_EQ(basis.GetVkPreis(), Euro(preise[version - 1]));
    EXPECT_EQ(basis.GetEkPreisMontageAnteil(), Euro(version >= 6 ? 20 : 0));
    EXPECT_EQ(basis.GetFixAnteilHSK(), 4);

    // A construction has its own fields behind the calculation, whereas an article has its version
    // byte in front. The 3 has to match the number of letters that follow.
    konstruktion.StoreUByte(1);
    konstruktion.StoreBool(true);
    konstruktion.StoreInt32(3);
    for (const char* c = "abc"; *c; ++c) konstruktion.StoreUByte(std::uint8_t(*c));
    Y_KonstruktionsKalkPreisBasis zweite(&s_euro);
    Lade(zweite, konstruktion);
    EXPECT_EQ(zweite.GetVkPreis(), basis.GetVkPreis());
  }
  Rekord erster;
  // In the first version of the article class the calculation follows at once, without a version
  // byte of its own and without the common part.
  erster.StoreUByte(1);
  erster.StoreKette(1, false);
  Y_ArtikelKalkPreisBasis basis(&s_euro);
  Lade(basis, erster);
  EXPECT_EQ(basis.GetVkPreis(), Euro(204.60));
}

TEST(YPreisBasisArchive, PartialCalculationsOfAllVersions) {
  for (int version = 1; version <= 4; ++version) {
    SCOPED_TRACE(version);
    Rekord rekord;
    rekord.StoreUByte(1);
    rekord.StoreUByte(std::uint8_t(version));
    rekord.StoreBasis();
    rekord.StoreKette(version, true);
    Y_ArtikelTeilKalkPreisBasis basis(&s_euro);
    Lade(basis, rekord);
    EXPECT_EQ(basis.GetVkPreis(), Euro(300));
    // Material with waste, wages and overheads come to 160.50 in version 1, where the 5 % include
    // the waste, and to 160.00 later. With 10 % on top that is 176.55 or 176.00.
    EXPECT_EQ(basis.GetSelbstKosten(), Euro(version >= 2 ? 176.00 : 176.55));
  }
}

TEST(YPreisBasisArchive, AnUnknownVersionChangesNothing) {
  // The two numbers just outside the known versions 1 to 5.
  for (const int version : {0, 6}) {
    RecordingErrorHandler errors;
    Rekord rekord;
    rekord.StoreUByte(std::uint8_t(version));
    // Enough data for a reader that carries on in spite of the version. It would then find 77
    // everywhere, and the price would no longer be 50.
    for (int i = 0; i < 50; ++i) rekord.StoreDouble(77);
    Y_VerkaufsPreisBasis basis(&s_euro);
    basis.SetVkPreis(Euro(50));
    basis.LoadFromArchive(rekord);
    EXPECT_EQ(basis.GetVkPreis(), Euro(50));
    EXPECT_TRUE(errors.Has(L"YCORE_ERR_ARCHIVE_VERSION"));
  }
}

TEST(YPreisBasisArchive, ItemsOfTheFirstVersionsAndIncompleteOnes) {
  Rekord rekord;
  rekord.StoreUByte(3);
  rekord.StoreUByte(11);
  rekord.StoreBasis();
  rekord.StoreKette(11, false);
  Y_ArtikelKalkPreisBasis basis(&s_euro);
  Lade(basis, rekord);
  Y_ExchangeItemClass item(L"preisbasis");
  ASSERT_TRUE(basis.ToExchangeItem(&item));
  // These three came after version 1, so an item that claims version 11 is incomplete without
  // them.
  for (const Y_LStringW& key : Y_String_Array{L"montagematerialgemeinkostenliste", L"selbstkostenzuschlagsaetze",
                                              L"herstellkostenzuschlagsaetze"})
    item.ExtractItemAlive(key);
  RecordingErrorHandler errors;
  Y_ArtikelKalkPreisBasis unvollstaendig(&s_euro), erste(&s_euro);
  EXPECT_FALSE(unvollstaendig.FromExchangeItem(&item));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));

  // The same item now passes as version 1, which has single rates in place of the two surcharge
  // lists. The 3 % and the overheads without waste are still in it, so the price is that of
  // version 11.
  item.SetItem(L"version_y_artikelkalkpreisbasis", 1);
  item.AddItem(L"herstellzuschlagsatz", 10.0);
  item.AddItem(L"selbstkostenzuschlagsatz", 20.0);
  EXPECT_TRUE(erste.FromExchangeItem(&item));
  EXPECT_EQ(erste.GetVkPreis(), Euro(217.73));

  Y_EinkaufsPreisBasis ohneMaterial(&s_euro);
  // The same key is expected again, so the message from above has to go first.
  errors.Clear();
  EXPECT_FALSE(ohneMaterial.FromExchangeItem(&item));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
}
}  // namespace
