/*
 * Checks eight ready-made price bases against worked chains of fourteen amounts, from the purchase
 * price to the sales surcharge, for the whole article and for its installation share. Beispiele()
 * pairs each basis with its expected chains, and GetKette() reads the actual ones through
 * IPreisBasis. The same examples then go through archive, exchange item and copy, and serve the
 * tests of single surcharges, material groups and the formula on the sales price. The fixture
 * builds them anew for each test, so a test may change them.
 */
#include "lumo/pricebases/YPreisBasis.h"

#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/production/YArtikelZeit.h"
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YWaehrung.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
Y_Currency Euro(double betrag) { return Y_Currency::FromDouble(betrag); }
const Y_Waehrung s_euro;
const auto s_einzelPreis = Y_AtZubehoerPreisDarst::EinzelPreis();

// Overheads on materials 5 %, wood 3 % and glass 1.5 % more; then 7 % and 5 %, 12 % and 8 %, 3 % and 2 % of the price.
Y_KalkSchema Schema() {
  using Art = Y_AtKalkZuschlagArt;
  // Wood thus carries 5 + 3 = 8 % and glass 5 + 1.5 = 6.5 %. The next two pairs add 12 % and 20 %
  // to the stage below them. The last pair is a share of the price that contains it, so 3 % of the
  // price is 3 / 97 of what stands below.
  Y_KalkSchema schema;
  schema.SetMaterialGMKGesamt(5);
  schema.GetKalkZuschlagIterator() = {{Art::MaterialGMK(), L"MGK_HOLZ", 3},     {Art::MaterialGMK(), L"MGK_GLAS", 1.5},
                                      {Art::HerstellKosten(), L"Planung", 7},   {Art::HerstellKosten(), L"Lager", 5},
                                      {Art::SelbstKosten(), L"Verwaltung", 12}, {Art::SelbstKosten(), L"Vertrieb", 8},
                                      {Art::VerkaufsPreis(), L"Provision", 3},  {Art::VerkaufsPreis(), L"Skonto", 2}};
  schema.GetFertZuschlagIterator() = {Y_FertZuschlag(Stammdaten::Zuschnitt, 150),
                                      Y_FertZuschlag(Stammdaten::Montagetrupp, 40)};
  return schema;
}
// 2.4 h in the works at 48.00, 1 h at the site at 52.50
Y_ArtikelZeit Zeiten() {
  Y_ArtikelZeit zeiten;
  // The first entry spells out std::tuple, and the braced one takes its type from it. 144 minutes
  // at 48.00 an hour make 115.20.
  for (const auto& [kostenStelle, minuten, satz] :
       {std::tuple(Stammdaten::Zuschnitt, 144, 48.0), {Stammdaten::Montagetrupp, 60, 52.5}})
    zeiten.AddTail({kostenStelle, Y_ArbeitsZeit(minuten), Euro(satz)});
  return zeiten;
}
// One price for each group, two for wood; the screws are for the installation.
Y_MaterialPreise Fenster() {
  Y_MaterialPreise material;
  using enum Y_MaterialPreis::Art;
  for (const auto& [art, preis] : {std::pair(Zubehoer, 25.0),
                                   {Holz, 80.0},
                                   {Kantel, 40.0},
                                   {Profil, 60.0},
                                   {Anstrich, 12.5},
                                   {Glas, 144.3},
                                   {Fuellung, 33.35},
                                   {Beschlag, 78.85},
                                   {Beschichtung, 18.0},
                                   {Sonstiges, 9.99}})
    material.AddTail(Y_MaterialPreis(art, Euro(preis), art == Sonstiges ? Euro(preis) : Y_Currency()));
  return material;
}
Y_MaterialPreise Griff(double montage = 0) {
  Y_MaterialPreise material;
  material.AddTail(Y_MaterialPreisArtikel(Euro(12.4), Euro(montage)));
  return material;
}
Y_FremdSystemPreise FremdPreise() {
  Y_FremdSystemPreise preise;
  preise.SetValueAt(20, Euro(3));  // wages, production overheads, sales price
  preise.SetValueAt(21, Euro(2));
  preise.SetValueAt(25, Euro(25));
  return preise;
}

// The chain in the order of Y_Kosten.
using Kette = std::vector<double>;
Kette GetKette(const IPreisBasis& basis, Y_KostenAnteil anteil) {
  Kette kette;
  // Walks the enum by number. A link inserted before VerkaufsZuschlag shifts the columns in
  // Beispiele() and changes the length 14; one appended after it is not looked at.
  for (int kosten = 0; kosten <= int(Y_Kosten::VerkaufsZuschlag); ++kosten)
    kette.push_back(basis.GetKosten(Y_Kosten(kosten), anteil).ToDouble());
  return kette;
}
struct Beispiel {
  const char* was;
  std::unique_ptr<IPreisBasis> basis;
  Kette artikel, montage;
};

// Tests pick examples by position (1, 2, 3, 6 and 7), so new ones belong at the end.
std::vector<Beispiel> Beispiele() {
  const Kette null(14, 0.0);
  const Y_MaterialPreisArtikel griff(Euro(12.4));
  auto hand = std::make_unique<Y_HandeingabePreisBasis>(&s_euro, s_einzelPreis, Euro(20), Griff());
  hand->ChangeVkZuschlagProzentTo(Y_Prozent(35), false);

  std::vector<Beispiel> b;
  const auto add = [&](const char* was, std::unique_ptr<IPreisBasis> basis, Kette artikel, Kette montage) {
    b.push_back({was, std::move(basis), std::move(artikel), std::move(montage)});
  };
  //   EK     VK     Lohn   Versch MGK    Mater. FGK    Fertig Herst. +      Selbst +      Verk.  +
  add("a handle at its purchase price",
      std::make_unique<Y_EinkaufsPreisBasis>(&s_euro, s_einzelPreis, Euro(20), Griff()),
      {12.40, 12.40, 0, 0, 0, 12.40, 0, 0, 12.40, 0, 12.40, 0, 12.40, 0}, null);
  add("with 35 % surcharge, typed", std::move(hand),
      {12.40, 16.74, 0, 0, 0, 12.40, 0, 0, 12.40, 0, 12.40, 0, 12.40, 4.34}, null);
  // 10 + 5 = 15 % of 12.40 are 1.86, and 16.74 - 14.26 leaves a profit of 2.48. Half of the
  // material is for the installation, which halves every link of its chain.
  add("the same price over 10 % variable and 5 % fixed costs, half of it for the installation",
      std::make_unique<Y_VerkaufsPreisBasis>(&s_euro, s_einzelPreis, X_Currency(), Griff(6.2), 10.0, 5.0, Euro(16.74)),
      {12.40, 16.74, 0, 0, 0, 12.40, 0, 0, 12.40, 1.86, 14.26, 2.48, 16.74, 0},
      {6.20, 8.37, 0, 0, 0, 6.20, 0, 0, 6.20, 0.93, 7.13, 1.24, 8.37, 0});
  // Worked in cents: 3 % of 12.40 are 0.37, 5 % of 12.77 are 0.64, 12 % of 13.41 are 1.61 and 20 %
  // of 15.02 are 3.00. Then 18.02 x 3 / 97 = 0.56 and 18.58 x 2 / 98 = 0.38 make 0.94.
  add("calculated with 3 % waste",
      std::make_unique<Y_ArtikelKalkPreisBasis>(&s_euro, s_einzelPreis, griff, 3.0, Y_ArtikelZeit(), Schema()),
      {12.40, 18.96, 0, 0.37, 0.64, 13.41, 0, 0, 13.41, 1.61, 15.02, 3.00, 18.02, 0.94}, null);
  add("calculated by another system",
      std::make_unique<Y_ArtikelKalkPreisBasis>(&s_euro, s_einzelPreis, griff, FremdPreise(), 0.0),
      {12.40, 25.00, 3.00, 0, 0, 12.40, 2.00, 5.00, 17.40, 0, 17.40, 0, 17.40, 7.60}, null);
  // Up to the cost price of 15.02 this equals the calculation with 3 % waste. Then the profit of
  // 25 % takes the place of the scheme's remaining surcharges, and the last link is 0.
  add("partially calculated, 25 % profit",
      std::make_unique<Y_ArtikelTeilKalkPreisBasis>(&s_euro, s_einzelPreis, griff, 3.0, Y_ArtikelZeit(), Schema(),
                                                    25.0),
      {12.40, 18.78, 0, 0.37, 0.64, 13.41, 0, 0, 13.41, 1.61, 15.02, 3.76, 18.78, 0}, null);
  // Material overheads are rounded by group: 9.60 for wood, 9.38 for glass and 11.89 for the other
  // seven make 30.87, where the unrounded sum would give 30.86. The last installation link is a
  // share of the whole, 62.47 x 112.88 / 1202.02 = 5.87; applying both rates to 112.88 would give
  // 5.86.
  add("a window of nine groups of material and 3.4 hours at two workplaces",
      std::make_unique<Y_KonstruktionsKalkPreisBasis>(&s_euro, s_einzelPreis, Fenster(), Zeiten(), Schema()),
      {501.99, 1264.49, 167.70, 0, 30.87, 532.86, 193.80, 361.50, 894.36, 107.32, 1001.68, 200.34, 1202.02, 62.47},
      {9.99, 118.75, 52.50, 0, 0.50, 10.49, 21.00, 73.50, 83.99, 10.08, 94.07, 18.81, 112.88, 5.87});
  // The profit is what the fixed price leaves, 1200.00 - 1001.68 = 198.32. The installation gets
  // its share by cost price, 198.32 x 94.07 / 1001.68 = 18.62.
  add("the same for 1200.00",
      std::make_unique<Y_KonstruktionsTeilKalkPreisBasis>(&s_euro, s_einzelPreis, Fenster(), Zeiten(), Schema(),
                                                          Euro(1200)),
      {501.99, 1200.00, 167.70, 0, 30.87, 532.86, 193.80, 361.50, 894.36, 107.32, 1001.68, 198.32, 1200.00, 0},
      {9.99, 112.69, 52.50, 0, 0.50, 10.49, 21.00, 73.50, 83.99, 10.08, 94.07, 18.62, 112.69, 0});
  return b;
}

class YPreisBasis : public testing::Test {
 protected:
  TestStammdaten stammdaten;
  RecordingErrorHandler errors;
  // The const ends at the pointers: a test can still change the prices behind them.
  const std::vector<Beispiel> beispiele = Beispiele();

  // Expects a basis restored from b after the formula of b was set to VK + 1. Formula, list price
  // and wood overheads are compared too, because the chain does not show them.
  static void ExpectPreise(const IPreisBasis& basis, const Beispiel& b) {
    EXPECT_EQ(GetKette(basis, Y_KostenAnteil::Artikel), b.artikel);
    EXPECT_EQ(GetKette(basis, Y_KostenAnteil::Montage), b.montage);
    EXPECT_EQ(basis.GetVkPreisFormel(), L"VK + 1");
    EXPECT_EQ(basis.HasLPreis(), b.basis->HasLPreis());
    EXPECT_EQ(basis.GetHolzMaterialGMKosten(), b.basis->GetHolzMaterialGMKosten());
  }
};

TEST_F(YPreisBasis, EveryLinkOfTheChainIsThatOfThePaper) {
  for (const Beispiel& b : beispiele) {
    SCOPED_TRACE(b.was);
    EXPECT_EQ(GetKette(*b.basis, Y_KostenAnteil::Artikel), b.artikel);
    EXPECT_EQ(GetKette(*b.basis, Y_KostenAnteil::Montage), b.montage);
  }
  EXPECT_TRUE(errors.IsEmpty());
}

TEST_F(YPreisBasis, TheRatesOfACalculationAreThoseOfItsAmounts) {
  const Y_KonstruktionsKalkPreisBasis fenster(&s_euro, s_einzelPreis, Fenster(), Zeiten(), Schema());
  EXPECT_NEAR(fenster.GetMaterialGMKSatz(), 30.87 / 5.0199, 1e-6);
  EXPECT_NEAR(fenster.GetFertigungsGMKSatz(), 193.80 / 1.6770, 1e-6);
  EXPECT_EQ(fenster.GetHerstellKostenZuschlagSatz(), 12);
  // Each share of the price is turned into a rate on the costs, about 3.09 % and 2.04 %, and the
  // two are simply added. The amounts are worked out one upon the other instead, so 62.47 is
  // slightly more than this rate gives.
  EXPECT_NEAR(fenster.GetEVPZuschlagsSatz(), 3 / 0.97 + 2 / 0.98, 1e-6);
}

TEST_F(YPreisBasis, AnImportBringsWasteAndFormulaOfACalculation) {
  Y_ArtikelKalkPreisBasis griff(&s_euro);
  Y_ExchangeItemClass item(L"preis");
  item.AddItem(L"vk_formel", Y_LStringW(L"VK * 2"));
  Y_Error error;
  EXPECT_FALSE(griff.SetPreisBasisDatenByImported(&item, error));
  item.AddItem(L"verschnittsatz", 3.0);
  EXPECT_TRUE(griff.SetPreisBasisDatenByImported(&item, error));
  EXPECT_EQ(griff.GetVerschnittSatz(), 3);
  EXPECT_EQ(griff.GetVkPreisFormel(), L"VK * 2");
}

TEST_F(YPreisBasis, StoredExchangedAndCopiedPricesAreTheSame) {
  for (const Beispiel& b : beispiele) {
    SCOPED_TRACE(b.was);
    EXPECT_TRUE(b.basis->SetVerkaufsPreisFormel(L"VK + 1"));
    // A new target each time, made from the class name alone, so no old value can hide one that
    // reading left out.
    const auto neu = [&] { return Y_PreisBasis::CreatePreisBasisByClassName(b.basis->ClassName(), &s_euro); };
    Y_Archive archive;
    b.basis->StoreToArchive(archive);
    EXPECT_EQ(b.basis->ArchiveSize(), archive.Bufsize());
    const auto geladen = neu();
    geladen->LoadFromArchive(archive);
    EXPECT_FALSE(archive.IsDamaged());
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
    ExpectPreise(*geladen, b);

    Y_ExchangeItemClass item(L"preisbasis");
    EXPECT_TRUE(b.basis->ToExchangeItem(&item));
    const auto gelesen = neu();
    EXPECT_TRUE(gelesen->FromExchangeItem(&item));
    ExpectPreise(*gelesen, b);

    ExpectPreise(*b.basis->CreateCopy(nullptr), b);
    EXPECT_TRUE(b.basis->Clone(&s_euro)->IsZeroValuePrice());
    // CopyFrom() accepts its own class only. The two Y_ArtikelKalkPreisBasis examples therefore
    // take each other's prices.
    for (const Beispiel& andere : beispiele)
      EXPECT_EQ(neu()->CopyFrom(andere.basis.get()), andere.basis->ClassName() == b.basis->ClassName());
    // Comes last because it wipes the amounts the checks above need. Later rounds still copy from
    // b, but there its class alone counts.
    b.basis->SetToZeroValue();
    EXPECT_EQ(GetKette(*b.basis, Y_KostenAnteil::Artikel), Kette(14, 0.0));
  }
  EXPECT_TRUE(errors.IsEmpty());
}

TEST_F(YPreisBasis, EachKindKnowsItself) {
  for (const Beispiel& b : beispiele) {
    SCOPED_TRACE(b.was);
    const IPreisBasis& basis = *b.basis;
    int arten = 0;
#define Y_ART(Art)                                           \
    EXPECT_EQ(basis.Is##Art(), basis.Get##Art() != nullptr); \
    EXPECT_EQ(basis.Is##Art(), IsKindOf<Y_##Art>(&basis));   \
    arten += basis.Is##Art();
    // A calculation, full or partial, answers to two kinds of the list, every other basis to one.
    Y_PREISBASIS_ARTEN(Y_ART)
#undef Y_ART
    EXPECT_EQ(arten, basis.IsKalkPreisBasis() || basis.IsTeilKalkPreisBasis() ? 2 : 1);
  }
}

TEST_F(YPreisBasis, SingleSurchargesAddUpToTheirStage) {
  const IPreisBasis& fenster = *beispiele[6].basis;
  IPreisBasis::Betraege betraege;
  EXPECT_TRUE(fenster.GetEinzelHerstellKostenZuschlaege(betraege));  // 62.61 and 44.72 make one cent too much
  // Here a cent is missing: 120.20 + 80.13 falls short of 200.34, so the first becomes 120.21. In
  // both stages the first amount takes the difference.
  EXPECT_TRUE(fenster.GetEinzelSelbstKostenZuschlaege(betraege));
  EXPECT_TRUE(fenster.GetEinzelVerkaufsZuschlaege(betraege));
  EXPECT_EQ(betraege,
            (IPreisBasis::Betraege{Euro(62.60), Euro(44.72), Euro(120.21), Euro(80.13), Euro(37.18), Euro(25.29)}));
  betraege.clear();
  beispiele[7].basis->GetEinzelSelbstKostenZuschlaege(betraege);
  EXPECT_EQ(betraege, IPreisBasis::Betraege{Euro(198.32)});

  // Away with the price: what is left of the cost price is a loss.
  beispiele[6].basis->SetPreisDarstTo(Y_AtZubehoerPreisDarst::Verborgen());
  // fenster is the same object and sees the change. The loss of 1001.68 is split evenly, not 12 :
  // 8, which would give -601.01 and -400.67.
  betraege.clear();
  fenster.GetEinzelSelbstKostenZuschlaege(betraege);
  EXPECT_EQ(betraege, (IPreisBasis::Betraege{Euro(-500.84), Euro(-500.84)}));
  EXPECT_EQ(fenster.GetKalkPreisBasis()->GetSelbstKostenZuschlagSatz(), -100);
}

TEST_F(YPreisBasis, MaterialsCountForTheirGroup) {
  const IPreisBasis& fenster = *beispiele[6].basis;
  EXPECT_EQ(fenster.GetHolzMaterialKosten(), Euro(120));
  EXPECT_EQ(fenster.GetHolzMaterialGMKosten(), Euro(9.60));
  EXPECT_EQ(fenster.GetGlasMaterialGMKosten(), Euro(9.38));
  EXPECT_EQ(fenster.GetArtikelMaterialKosten(), Euro(25));
  EXPECT_EQ(fenster.GetZusatzTeileMontageMaterialKosten(), Euro(9.99));
  EXPECT_EQ(beispiele[3].basis->GetArtikelMaterialGMKosten(), Euro(0.64));
  EXPECT_EQ(beispiele[3].basis->GetHolzMaterialKosten(), Euro(0));

  Y_MaterialPreise glas;
  glas.AddTail(Y_MaterialPreis(Y_MaterialPreis::Art::Glas, Euro(10.1234)));  // only the sum of all is rounded
  const Y_KonstruktionsKalkPreisBasis festfeld(&s_euro, s_einzelPreis, glas, Zeiten(), Schema());
  EXPECT_EQ(festfeld.GetGlasMaterialKosten(), Euro(10.1234));
  EXPECT_EQ(festfeld.GetEkPreis(), Euro(10.12));
}

// ---- The formula on the sales price

TEST_F(YPreisBasis, AFormulaCorrectsThePriceAndNotAnInstallationThatIsNone) {
  IPreisBasis& basis = *beispiele[1].basis;  // 16.74
  // 18.414 + 0.011 = 18.425 gives 18.43. Rounding the product first would end at 18.42, so only
  // the result may be rounded.
  EXPECT_TRUE(basis.SetVerkaufsPreisFormel(L"VK * 1.1 + 0.011"));
  EXPECT_EQ(basis.GetVkPreisFormelErgebnis(), Euro(18.43));
  EXPECT_EQ(basis.GetVkPreisFormelKorrektur(), Euro(1.69));
  // An installation of 0 is left out of the formula, whose fixed 0.011 alone would come to 0.01.
  EXPECT_EQ(basis.GetVkPreisFormelErgebnisMontageAnteil(), Euro(0));
  EXPECT_EQ(basis.GetVkPreisFormelKorrekturMontageAnteil(), Euro(0));
  EXPECT_FALSE(basis.SetVerkaufsPreisFormel(L"EK * 2"));
  EXPECT_EQ(basis.GetVkPreisFormel(), L"VK * 1.1 + 0.011");
  // Accepted because it is well formed; it fails only when computed, and then the uncorrected
  // price counts.
  EXPECT_TRUE(basis.SetVerkaufsPreisFormel(L"100 / (VK - VK)"));
  EXPECT_EQ(basis.GetVkPreisFormelErgebnis(), Euro(16.74));  // not 0.00
  EXPECT_FALSE(basis.SetVerkaufsPreisFormel(L" "));          // nor here

  Y_VerkaufsPreisBasis& verkauf = *beispiele[2].basis->GetVerkaufsPreisBasis();
  verkauf.SetGewinnSatz(25);  // 17.825
  // The second formula cannot be computed. Its fallback has to be rounded like a valid result,
  // hence 17.83 for both.
  for (const Y_LStringW& formel : Y_String_Array{L"VK", L"1 / (VK - VK)"}) {
    EXPECT_TRUE(verkauf.SetVerkaufsPreisFormel(formel));
    EXPECT_EQ(verkauf.GetVkPreisFormelErgebnis(), Euro(17.83));
  }
}

TEST_F(YPreisBasis, UnknownKindsAreReported) {
  for (const Y_LStringW& name : Y_String_Array{L"", L"Y_KalkPreisBasis", L"y_verkaufspreisbasis"}) {
    errors.Clear();
    EXPECT_EQ(Y_PreisBasis::CreatePreisBasisByClassName(name, &s_euro), nullptr);
    EXPECT_TRUE(errors.Has(L"ERF_ERR_PREISBASIS_UNKNOWN"));
  }
}
}  // namespace
