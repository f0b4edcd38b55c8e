/*
 * Checks that price validators write and read amounts with the symbol, separator and decimals of
 * the currency they were created for, also with a unit behind the price.
 */
#include "lumo/settlement/YValidatorFactory.h"

#include "platform/trade/YGeldServer.h"
#include "platform/trade/YWaehrung.h"
#include "support/TestStammdaten.h"

namespace {
TEST(YValidatorFactory, APriceIsShownAndReadInTheCurrencyAsItIsNow) {
  TestStammdaten stammdaten;
  const Y_PosTabValidatorFactory factory;
  const Y_Waehrung zwei({.IsoCode = L"CHF", .Symbol = L"Fr", .DezimalTrenner = L','});
  const Y_Waehrung drei({.IsoCode = L"CHF", .Symbol = L"Fr", .NkStellen = 3});
  const auto alt = factory.CreatePreisValidator(&zwei);
  const auto neu = factory.CreatePreisValidator(&drei);
  // zwei leaves NkStellen alone and gets two decimals, drei leaves DezimalTrenner alone and gets a
  // point, so 12.5 differs in both places.
  EXPECT_EQ(alt->ToString(12.5), L"12,50 Fr");
  EXPECT_EQ(neu->ToString(12.5), L"12.500 Fr");
  EXPECT_EQ(alt->Validate(L"zwölf"), Y_Validator::Invalid);

  const auto jeMeter = factory.CreateArtikelPreisValidator(YGetEinheitenServer().GetEntry(Stammdaten::Meter), &zwei);
  EXPECT_EQ(jeMeter->ToString(12.5), L"12,50 Fr/m");
  EXPECT_EQ(jeMeter->GetDoubleValue(L"12,50 Fr/m"), 12.5);
  EXPECT_FALSE(factory.CreatePreisValidator(nullptr));
  EXPECT_FALSE(factory.CreateArtikelPreisValidator(nullptr, &zwei));
}
}  // namespace
