/*
 * Prices twelve articles through the whole chain of costs and prices and compares the results with
 * amounts worked out beforehand. A fresh Werkstatt holds the entry and its price; a recipe from
 * s_artikel gives that price a basis and, where the case calls for it, a discount, a typed price
 * or another display. The test then reads eleven cost amounts in euros, five chain amounts in both
 * currencies and the price of one piece. A second test follows the material groups of the window
 * and the share of its installation. The dollar amounts fit 1.0837 dollars to the euro.
 */
#include "lumo/measures/Masse.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/measures/YEinzelMass.h"
#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/production/YArtikelZeit.h"
#include "platform/core/YMultiState.h"
#include "platform/trade/YKalkSchema.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestPreisEntry.h"
#include "support/TestServices.h"
#include "support/TestStammdaten.h"

// A dozen articles, calculated by hand: every link of the chain, in both currencies.
namespace {
constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant(), Gp = Y_LumoAnsicht::Gp();
using Darst = Y_AtZubehoerPreisDarst;
Y_Currency Geld(double betrag) { return Y_Currency::FromDouble(betrag); }

struct Werkstatt {
  TestStammdaten stammdaten;
  TestServices services;
  TestPreisEntry entry;
  // Refers into entry, which therefore has to be declared above it. Hand a Werkstatt on by
  // reference: the preis of a copy would still mean the entry of the first one.
  Y_ArtikelPreis& preis = entry.preis;
  bool changed = false;

  void Griff() {  // bought at 12.40, sold with 35 % surcharge
    preis.ChangePreisBasisTo(std::make_unique<Y_HandeingabePreisBasis>(&entry.euro, Darst::EinzelPreis(), X_Currency(),
                                                                       Geld(12.4), Geld(16.74)));
  }
  // Materials in nine groups for 379.55; 2.5 hours in the works at 48.00 and 0.9 at the site at 56.00
  void Fenster() {
    Y_MaterialPreise material;
    material.AddTail(Y_MaterialPreisProfil(Geld(84.2)));
    material.AddTail(Y_MaterialPreisHolz(Geld(46.3)));
    material.AddTail(Y_MaterialPreisGlas(Geld(118.75)));
    material.AddTail(Y_MaterialPreisFuellung(Geld(22.4)));
    material.AddTail(Y_MaterialPreisBeschlag(Geld(63.15), Geld(63.15)));  // for the installation
    material.AddTail(Y_MaterialPreisBeschichtung(Geld(9.85)));
    material.AddTail(Y_MaterialPreisAnstrich(Geld(14.6)));
    material.AddTail(Y_MaterialPreisSonstiges(Geld(7.9)));
    material.AddTail(Y_MaterialPreisArtikel(Geld(12.4)));
    preis.ChangePreisBasisTo(std::make_unique<Y_KonstruktionsKalkPreisBasis>(&entry.euro, Darst::EinzelPreis(),
                                                                             material, Zeiten(), Schema(150)));
  }
  static Y_ArtikelZeit Zeiten() {
    Y_ArtikelZeit zeiten;
    // Minutes and hourly rate: 150 minutes at 48.00 are 120.00, 54 minutes at 56.00 are 50.40. The
    // first element spells out std::tuple because the type of the list is deduced from it; the
    // second can then do with braces.
    for (const auto& [kostenStelle, minuten, stundenSatz] :
         {std::tuple(Stammdaten::Zuschnitt, 150, 48), {Stammdaten::Montagetrupp, 54, 56}})
      zeiten.AddTail({kostenStelle, Y_ArbeitsZeit(minuten), Geld(stundenSatz)});
    return zeiten;
  }
  // 5 % on material; on wages as given in the works, 80 % at the site; 10 %, then 20 %, then 3 % and 2 % of the price
  static Y_KalkSchema Schema(double gemeinKosten) {
    using Art = Y_AtKalkZuschlagArt;
    Y_KalkSchema schema;
    // Taken and rounded group by group: the nine overheads add up to 18.99 and make 398.54 of
    // 379.55. On the sum at once it would be 18.98, a cent less.
    schema.SetMaterialGMKGesamt(5);
    // The last two count from the price that contains them and are applied one after the other:
    // 1041.83 / 0.97 = 1074.05, then / 0.98 = 1095.97. Put together as 5 % they would give
    // 1096.66, so they must stay two entries.
    schema.GetKalkZuschlagIterator() = {{Art::HerstellKosten(), {}, 10},
                                        {Art::SelbstKosten(), {}, 20},
                                        {Art::VerkaufsPreis(), {}, 3},
                                        {Art::VerkaufsPreis(), {}, 2}};
    // Wages carry their overheads by cost centre: 150 % of 120.00 and 80 % of 50.40 are 180.00 +
    // 40.32 = 220.32.
    schema.GetFertZuschlagIterator() = {Y_FertZuschlag(Stammdaten::Zuschnitt, gemeinKosten),
                                        Y_FertZuschlag(Stammdaten::Montagetrupp, 80)};
    return schema;
  }
  // 600 x 400 mm, sold by the square metre and at least half of one, at the price of a table
  void Scheibe() {
    // Gives the same answer to whatever is asked. The three prices differ, so that the result
    // shows which of them was taken: 98.50 for sales and 62.40 for purchase, not the 90.00 of the
    // list.
    services.Set(L"stocksvc", L"$preistab_preis", [](const Y_ExchangeItemClass&, Y_ServiceResult& result, Y_Error&) {
      result.answer = std::make_unique<Y_ExchangeItemClass>(L"preis");
      result.answer->AddItem(L"lppreis", Geld(90));
      result.answer->AddItem(L"ekpreis", Geld(62.4));
      result.answer->AddItem(L"vkpreis", Geld(98.5));
      return true;
    });
    Y_ArtikelMenge menge(L"m²", L"ARTMASSE_BRE+HOE", false);
    menge.GetEinzelMengen().RemoveAll();
    // 0.6 m by 0.4 m are 0.24 square metres, less than the minimum of 0.5 that follows, so it is
    // the minimum that gets charged.
    menge.GetEinzelMengen().AddTail(NewMass<Y_EinzelMassBreite>(600));
    menge.GetEinzelMengen().AddTail(NewMass<Y_EinzelMassHoehe>(400));
    menge.SetMindestMengenSupport(true);
    menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
    Y_ExchangeItemClass artikel(L"artikel");
    artikel.AddItem(L"mindestmenge", 0.5);
    menge.UpdateZuordnungsDaten(&artikel, Y_MultiState(), NoError());
    menge.SetDirty(nullptr);
    entry.artikelMenge = &menge;
    // The quantity stays in the entry after the measures are gone. It is the 0.5 that turns 98.50
    // a square metre into 49.25 a pane.
    entry.menge = menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit);

    auto tabelle = std::make_unique<Y_PreisAusPreisTabellenAuswertung>(&entry.euro);
    Y_PreisTabelle isolierglas(&entry.euro);
    isolierglas.SetKurzBez(L"ISOLIERGLAS");
    tabelle->SetPreisTabelle(&isolierglas);
    tabelle->SetPreisTabFormelUntranslated(L"KLAR");
    // Starts without amounts, as does the evaluation after it. What the price shows in the end can
    // thus only come from the table that is put in last.
    preis.ChangePreisBasisTo(std::make_unique<Y_HandeingabePreisBasis>(&entry.euro));
    preis.SetAuswerteBasis(std::make_unique<Y_PreisAusPreisTabellenAuswertung>(&entry.euro));
    preis.ChangeAuswerteBasisTo(std::move(tabelle), true);  // at its sales price
    // menge ends with this function while the entry lives on, so the pointer to it must not stay
    // behind.
    entry.artikelMenge = nullptr;
  }
};

// Purchase, material, wages, production overheads, manufacturing and its surcharge, cost price and its surcharge, sales
// costs and surcharge, sales price
struct Kosten {
  // How they hang together: mat is ek plus its overheads, hk = mat + lohn + fgk, sk = hk + hkz,
  // vkk = sk + skz and vk = vkk + vkz. A new row has to add up like this to the cent.
  double ek, mat, lohn, fgk, hk, hkz, sk, skz, vkk, vkz, vk;
};
struct Preise {
  // grund = basis + korrektur and artikel = grund - rabatt, in each currency with its own
  // rounding.
  double basis, korrektur, grund, rabatt, artikel;
};
// The surcharge of 4.34 is 35 % of 12.40. A basis entered by hand has no wages or overheads, so
// the steps between stay at 12.40.
constexpr Kosten GriffKosten{12.4, 12.4, 0, 0, 12.4, 0, 12.4, 0, 12.4, 4.34, 16.74};
// 398.54 + 170.40 + 220.32 = 789.26; 10 % are 78.93; 20 % of 868.19 are 173.64; the two surcharges
// on the price add 54.14.
constexpr Kosten FensterKosten{379.55, 398.54, 170.4, 220.32, 789.26, 78.93, 868.19, 173.64, 1041.83, 54.14, 1095.97};

// The recipes capture nothing, which lets them convert to plain function pointers. stueckPreis
// equals the article price in euros except for the pane, whose quantity is half a square metre.
const struct {
  const char* name;
  void (*rechne)(Werkstatt&);
  Kosten kosten;
  Preise euro, dollar;
  double stueckPreis;
} s_artikel[] = {
    {"handle, 7.5 % discount",
     [](Werkstatt& w) {
       w.Griff();
       w.preis.ChangeRabattProzentExternTo(Mandant, 7.5, w.changed);
     },
     GriffKosten,
     {16.74, 0, 16.74, 1.26, 15.48},
     {18.14, 0, 18.14, 1.36, 16.78},
     15.48},
    {"the same for 15.00 EUR",
     [](Werkstatt& w) {
       w.Griff();
       w.preis.ChangeRabattProzentExternTo(Mandant, 7.5, w.changed);
       // The discount keeps its 7.5 %, so the basic price has to give way: 15.00 / 0.925 = 16.22,
       // which is 0.52 below the basis. In dollars 16.26 leads back to 17.58.
       w.preis.ChangeArtikelPreisTo(Mandant, 15, w.changed);
     },
     GriffKosten,
     {16.74, -0.52, 16.22, 1.22, 15},
     {18.14, -0.56, 17.58, 1.32, 16.26},
     15},
    {"the same for 16.00 USD",
     [](Werkstatt& w) {
       w.Griff();
       w.preis.ChangeRabattProzentExternTo(Gp, 7.5, w.changed);
       // Worked back from the dollars: 16.00 / 0.925 = 17.30. The euros follow from the converted
       // 14.76, which gives 15.96 before the discount.
       w.preis.ChangeArtikelPreisTo(Gp, 16, w.changed);
     },
     GriffKosten,
     {16.74, -0.78, 15.96, 1.2, 14.76},
     {18.14, -0.84, 17.3, 1.3, 16},
     14.76},
    {"handle at 14.00 with a constant price",
     [](Werkstatt& w) {
       w.Griff();
       // Must come before the new basis. The costs then follow the 14.00, while the correction of
       // -2.16 holds the price at 16.74 against the new 18.90.
       w.preis.EnablePreisKonstanz();
       w.preis.ChangePreisBasisTo(std::make_unique<Y_HandeingabePreisBasis>(&w.entry.euro, Darst::EinzelPreis(),
                                                                            X_Currency(), Geld(14), Geld(18.9)));
     },
     {14, 14, 0, 0, 14, 0, 14, 0, 14, 4.9, 18.9},
     {18.9, -2.16, 16.74, 0, 16.74},
     {20.48, -2.34, 18.14, 0, 18.14},
     16.74},
    {"handle at its purchase price",
     [](Werkstatt& w) {
       Y_MaterialPreise material;
       material.AddTail(Y_MaterialPreisArtikel(Geld(12.4)));
       w.preis.ChangePreisBasisTo(
           std::make_unique<Y_EinkaufsPreisBasis>(&w.entry.euro, Darst::EinzelPreis(), X_Currency(), material));
     },
     {12.4, 12.4, 0, 0, 12.4, 0, 12.4, 0, 12.4, 0, 12.4},
     {12.4, 0, 12.4, 0, 12.4},
     {13.44, 0, 13.44, 0, 13.44},
     12.4},
    {"handle by margin: 10 % variable and 5 % fixed costs",
     [](Werkstatt& w) {
       Y_MaterialPreise material;
       material.AddTail(Y_MaterialPreisArtikel(Geld(12.4)));
       // 10 % and 5 % of 12.40 are 1.24 + 0.62 = 1.86 of costs; what is left up to the given 16.74
       // is a profit of 2.48. The sales price is the input here and the profit the result.
       w.preis.ChangePreisBasisTo(std::make_unique<Y_VerkaufsPreisBasis>(
           &w.entry.euro, Darst::EinzelPreis(), X_Currency(), material, 10.0, 5.0, Geld(16.74)));
     },
     {12.4, 12.4, 0, 0, 12.4, 1.86, 14.26, 2.48, 16.74, 0, 16.74},
     {16.74, 0, 16.74, 0, 16.74},
     {18.14, 0, 18.14, 0, 18.14},
     16.74},
    {"pane from a price table, at least half a square metre",
     [](Werkstatt& w) { w.Scheibe(); },
     {62.4, 62.4, 0, 0, 62.4, 0, 62.4, 0, 62.4, 36.1, 98.5},
     {98.5, 0, 98.5, 0, 98.5},
     {106.74, 0, 106.74, 0, 106.74},
     49.25},
    {"window, 7.5 % discount",
     [](Werkstatt& w) {
       w.Fenster();
       w.preis.ChangeRabattProzentExternTo(Gp, 7.5, w.changed);
     },
     FensterKosten,
     {1095.97, 0, 1095.97, 82.2, 1013.77},
     {1187.7, 0, 1187.7, 89.08, 1098.62},
     1013.77},
    {"the same for 1000.00 EUR",
     [](Werkstatt& w) {
       w.Fenster();
       w.preis.ChangeRabattProzentExternTo(Gp, 7.5, w.changed);
       // 1000.00 / 0.925 = 1081.08, so the correction is -14.89 although the discount was entered
       // in the other currency.
       w.preis.ChangeArtikelPreisTo(Mandant, 1000, w.changed);
     },
     FensterKosten,
     {1095.97, -14.89, 1081.08, 81.08, 1000},
     {1187.7, -16.13, 1171.57, 87.87, 1083.7},
     1000},
    {"window with a formula",
     [](Werkstatt& w) {
       w.Fenster();
       auto basis = w.preis.GetPreisBasis()->CreateCopy(nullptr);
       // 1095.97 * 1.05 + 10 = 1160.77. The formula works behind the costs: these still end at
       // 1095.97, and the difference is no correction.
       basis->SetVerkaufsPreisFormel(L"VK*1.05+10");
       w.preis.ChangePreisBasisTo(std::move(basis));
     },
     FensterKosten,
     {1160.77, 0, 1160.77, 0, 1160.77},
     {1257.93, 0, 1257.93, 0, 1257.93},
     1160.77},
    {"window by another scheme: 100 % on wages in the works",
     [](Werkstatt& w) {
       w.Fenster();
       // Only the works' overheads change, from 180.00 to 120.00. The 60.00 less run through the
       // surcharges above and take 83.31 off the price.
       w.preis.ApplyKalkSchema(w.Zeiten(), w.Schema(100));
     },
     {379.55, 398.54, 170.4, 160.32, 729.26, 72.93, 802.19, 160.44, 962.63, 50.03, 1012.66},
     {1012.66, 0, 1012.66, 0, 1012.66},
     {1097.42, 0, 1097.42, 0, 1097.42},
     1012.66},
    {"hidden window",
     [](Werkstatt& w) {
       w.Fenster();
       // The costs stay readable up to the cost price. Its surcharge then becomes -868.19 and
       // cancels them, so that the sales side is zero.
       w.preis.ChangePreisDarstTo(Darst::Verborgen());
     },
     {379.55, 398.54, 170.4, 220.32, 789.26, 78.93, 868.19, -868.19, 0, 0, 0},
     {},
     {},
     0},
};

void ErwarteKette(const Y_ArtikelPreis& preis, Y_LumoAnsicht ansicht, const Preise& soll) {
  EXPECT_EQ(preis.GetVkBasisPreis(ansicht), Geld(soll.basis));
  EXPECT_EQ(preis.GetKosten(ansicht, Y_PreisKomponente::Korrektur), Geld(soll.korrektur));
  EXPECT_EQ(preis.GetGrundPreis(ansicht), Geld(soll.grund));
  EXPECT_EQ(preis.GetRabattBetragExtern(ansicht), Geld(soll.rabatt));
  EXPECT_EQ(preis.GetArtikelPreis(ansicht), Geld(soll.artikel));
}

TEST(ArtikelPreisKosten, AsOnPaper) {
  RecordingErrorHandler fehler;
  for (const auto& artikel : s_artikel) {
    SCOPED_TRACE(artikel.name);
    // A new one for each article, so that no discount or constant price reaches the next.
    Werkstatt werkstatt;
    artikel.rechne(werkstatt);
    const Y_ArtikelPreis& preis = werkstatt.preis;
    const Kosten& soll = artikel.kosten;
    EXPECT_EQ(preis.GetEKPreis(Mandant), Geld(soll.ek));
    EXPECT_EQ(preis.GetMaterialKosten(Mandant), Geld(soll.mat));
    EXPECT_EQ(preis.GetLohnKosten(Mandant), Geld(soll.lohn));
    EXPECT_EQ(preis.GetFertigungsGMKosten(Mandant), Geld(soll.fgk));
    EXPECT_EQ(preis.GetHerstellKosten(Mandant), Geld(soll.hk));
    EXPECT_EQ(preis.GetHerstellZuschlag(Mandant), Geld(soll.hkz));
    EXPECT_EQ(preis.GetSelbstKosten(Mandant), Geld(soll.sk));
    EXPECT_EQ(preis.GetSelbstKostenZuschlag(Mandant), Geld(soll.skz));
    EXPECT_EQ(preis.GetVerkaufsKosten(Mandant), Geld(soll.vkk));
    EXPECT_EQ(preis.GetVerkaufsZuschlag(Mandant), Geld(soll.vkz));
    EXPECT_EQ(preis.GetVkPreisBasis(Mandant), Geld(soll.vk));
    ErwarteKette(preis, Mandant, artikel.euro);
    ErwarteKette(preis, Gp, artikel.dollar);
    const TestPreis stueck(&werkstatt.entry, werkstatt.preis, Mandant);
    EXPECT_EQ(stueck.GetEinzelPreis(), Geld(artikel.stueckPreis));
  }
  EXPECT_TRUE(fehler.IsEmpty());
}

// What a window earns and what of it is installation: fittings for 63.15 and 0.9 hours at the site
TEST(ArtikelPreisKosten, GroupsAndSharesOfAWindow) {
  Werkstatt werkstatt;
  werkstatt.Fenster();
  Y_ArtikelPreis& preis = werkstatt.preis;
  EXPECT_EQ(preis.GetGlasMaterialKosten(Mandant), Geld(118.75));
  EXPECT_EQ(preis.GetGlasMaterialGMKosten(Mandant), Geld(5.94));
  EXPECT_EQ(preis.GetHolzMaterialKosten(Gp), Geld(50.18));  // 46.30 EUR
  // The second amount given to the fittings is their installation part; here it is the whole
  // 63.15.
  EXPECT_EQ(preis.GetBeschlagMontageMaterialKosten(Mandant), Geld(63.15));
  EXPECT_EQ(preis.GetMontageLohnKosten(Mandant), Geld(50.4));
  EXPECT_EQ(preis.GetMontageFertigungsGMKosten(Mandant), Geld(40.32));
  // 63.15 + 3.16 + 50.40 + 40.32 = 157.03; 15.70; 172.73; 34.55; 207.28; 10.77
  EXPECT_EQ(preis.GetMontageVkPreisBasis(Mandant), Geld(218.05));
  // The internal discount leads from the sales price to the basic price, and the external one
  // counts from there: 5 % of 196.24, not of 218.05.
  preis.ChangeRabattProzentInternTo(Mandant, 10, werkstatt.changed);
  preis.ChangeRabattProzentExternTo(Mandant, 5, werkstatt.changed);
  EXPECT_EQ(preis.GetMontageGrundPreis(Mandant), Geld(196.24));    // less 21.81
  EXPECT_EQ(preis.GetMontageArtikelPreis(Mandant), Geld(186.43));  // less 9.81
  // Holds an entry beforehand to show that the call replaces the list and does not append to it.
  Y_ArtikelPreis::Betraege zuschlaege{Geld(1)};
  EXPECT_TRUE(preis.GetEinzelVerkaufsZuschlaege(zuschlaege, Mandant));
  // 1041.83 / 0.97 is 32.22 more, and that / 0.98 another 21.92
  EXPECT_EQ(zuschlaege, (Y_ArtikelPreis::Betraege{Geld(32.22), Geld(21.92)}));
  EXPECT_TRUE(preis.GetEinzelVerkaufsZuschlaege(zuschlaege, Gp));
  EXPECT_EQ(zuschlaege, (Y_ArtikelPreis::Betraege{Geld(34.92), Geld(23.75)}));
}
}  // namespace
