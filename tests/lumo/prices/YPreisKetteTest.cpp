/*
 * Checks a chain of prices that leads from the sales price over the internal discount to the basic
 * price, and from there over the external discount to the article price. A change enters at one
 * link, and the tests fix which other links follow and which are held. Discounts are rounded to
 * the currency before they are subtracted, while the article price is also kept unrounded.
 */
#include "lumo/prices/YPreisKette.h"

#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

namespace {
Y_Currency Geld(double betrag) { return Y_Currency::FromDouble(betrag); }

struct Erwartet {
  // extern is a keyword, hence the underscore. korr is the article price before rounding.
  double vkBasis, intern, prozentIntern, grund, extern_, prozentExtern, artikel, korr;
};

void Pruefe(const Y_PreisKette& kette, const Erwartet& soll) {
  EXPECT_EQ(kette.VkBasisPreis, Geld(soll.vkBasis));
  EXPECT_EQ(kette.RabattBetragIntern, Geld(soll.intern));
  // A percentage derived from rounded amounts, such as 0.74 of 16.74, has no short decimal form
  // and needs a tolerance.
  EXPECT_NEAR(kette.RabattProzentIntern, soll.prozentIntern, 1e-6);
  EXPECT_EQ(kette.GrundPreis, Geld(soll.grund));
  EXPECT_EQ(kette.RabattBetragExtern, Geld(soll.extern_));
  EXPECT_NEAR(kette.RabattProzentExtern, soll.prozentExtern, 1e-6);
  EXPECT_EQ(kette.ArtikelPreis, Geld(soll.artikel));
  EXPECT_NEAR(kette.KorrArtikelPreis, soll.korr, 1e-9);
  EXPECT_TRUE(kette.CheckRechenKette());
}

// Each change starts from a handle at 16.74 with 7.5 % discount: 1.2555 is 1.26, so it costs 15.48.
TEST(PreisKette, EachChangeMovesTheRest) {
  using Kette = Y_PreisKette;
  struct Fall {
    const char* name;
    void (*aendere)(Kette&);
    Erwartet soll;
  };
  // A new sales price keeps the percentages, unless the price behind it is to stay constant: then
  // the internal discount is the difference, 18.00 - 16.74 = 1.26. A new article price is worked
  // out backwards with the external percentage kept: 15.00 / 0.925 is 16.22, and the internal
  // discount becomes the remaining 0.52, or negative above the sales price.
  const Fall faelle[] = {
      {"as it is", [](Kette&) {}, {16.74, 0, 0, 16.74, 1.26, 7.5, 15.48, 15.48}},
      {"sales price", [](Kette& k) { k.ChangeVerkaufsPreisTo(Geld(20), false); }, {20, 0, 0, 20, 1.5, 7.5, 18.5, 18.5}},
      {"sales price below a constant price",
       [](Kette& k) { k.ChangeVerkaufsPreisTo(Geld(18), true); },
       {18, 1.26, 7, 16.74, 1.26, 7.5, 15.48, 15.48}},
      {"internal percentage",
       [](Kette& k) { k.ChangeRabattProzentInternTo(10); },
       {16.74, 1.67, 10, 15.07, 1.13, 7.5, 13.94, 13.94}},
      {"internal amount",
       [](Kette& k) { k.ChangeRabattBetragInternTo(Geld(0.74)); },
       {16.74, 0.74, 4.420550, 16, 1.2, 7.5, 14.8, 14.8}},
      {"external percentage",
       [](Kette& k) { k.ChangeRabattProzentExternTo(-5); },
       {16.74, 0, 0, 16.74, -0.84, -5, 17.58, 17.58}},
      {"external amount",
       [](Kette& k) { k.ChangeRabattBetragExternTo(Geld(2)); },
       {16.74, 0, 0, 16.74, 2, 11.947431, 14.74, 14.74}},
      {"basic price",
       [](Kette& k) { k.ChangeGrundPreisTo(Geld(16)); },
       {16.74, 0.74, 4.420550, 16, 1.2, 7.5, 14.8, 14.8}},
      {"article price, unrounded",
       [](Kette& k) { k.ChangeArtikelPreisTo(15.004); },
       {16.74, 0.52, 3.106332, 16.22, 1.22, 7.5, 15, 15.004}},
      {"article price above the sales price",
       [](Kette& k) { k.ChangeArtikelPreisTo(18.5); },
       {16.74, -3.26, -19.474313, 20, 1.5, 7.5, 18.5, 18.5}},
      {"article price where all was discount",
       [](Kette& k) {
         // With 100 % the way back would divide by zero. So the basic price stays, and the
         // external discount becomes the difference of 10.00.
         k.ChangeRabattProzentExternTo(100);
         k.ChangeArtikelPreisTo(6.74);
       },
       {16.74, 0, 0, 16.74, 10, 59.737157, 6.74, 6.74}},
      {"article price where there was none",
       [](Kette& k) {
         k = Kette{{}, k.Waehrung};
         k.ChangeArtikelPreisTo(50);
       },
       {50, 0, 0, 50, 0, 0, 50, 50}},
      {"article price where there was none but all discount",
       [](Kette& k) {
         k = Kette{{}, k.Waehrung};
         // No basic price could give 50.00 at this percentage, so it has to fall to 0.
         k.RabattProzentExtern = 100;
         k.ChangeArtikelPreisTo(50);
       },
       {50, 0, 0, 50, 0, 0, 50, 50}},
      {"discounts of nothing",
       [](Kette& k) {
         k = Kette{{}, k.Waehrung};
         // An amount taken off a price of zero has no percentage, so both discounts stay 0.
         k.ChangeRabattBetragInternTo(Geld(1));
         k.ChangeRabattBetragExternTo(Geld(1));
       },
       {0, 0, 0, 0, 0, 0, 0, 0}},
  };
  const Y_Waehrung euro({.IsoCode = L"EUR"});
  for (const Fall& fall : faelle) {
    SCOPED_TRACE(fall.name);
    Kette kette{{}, &euro};
    // Has to be set first, because the change of the sales price computes the rest of the chain
    // with it.
    kette.RabattProzentExtern = 7.5;
    kette.ChangeVerkaufsPreisTo(Geld(16.74), false);
    fall.aendere(kette);
    Pruefe(kette, fall.soll);
  }
}

TEST(PreisKette, RoundsAsItsCurrencyDoes) {
  const Y_Waehrung yen({.IsoCode = L"JPY", .NkStellen = 0});
  Y_PreisKette kette{{}, &yen};
  // The 32 is rounded before it is subtracted, so the 5 % are taken from 1018 and not from 1018.5.
  kette.RabattProzentIntern = 3;  // 31.5
  kette.RabattProzentExtern = 5;  // 50.9
  kette.ChangeVerkaufsPreisTo(Geld(1050), false);
  Pruefe(kette, {1050, 32, 3, 1018, 51, 5, 967, 967});
}
}  // namespace
