/*
 * Checks free fields, which are set by type and index, on their way into an exchange item and
 * back. Reading has to pick them out among other values, and a definition passed when writing
 * supplies their designations.
 */
#include "platform/trade/YFreieFelder.h"

#include "platform/core/YArchive.h"

namespace {
TEST(YFreieBoFelder, TakesTheFieldsOfAServiceAnswer) {
  Y_FreieBoFelder felder;
  EXPECT_TRUE(felder.SetFreiesTextFeld(1, Y_LStringW(L"rot")));
  EXPECT_TRUE(felder.SetFreiesWaehrungFeld(0, Y_Currency(12, 5000)));
  // Indexes run from 0 to 99: 99 is still taken, while 100 and -1 are refused.
  EXPECT_TRUE(felder.SetFreiesDatumFeld(99, Y_Date(2024, 5, 1)));
  EXPECT_FALSE(felder.SetFreiesBoolFeld(100, true));
  EXPECT_FALSE(felder.SetFreiesZahlFeld(-1, 1.0));

  Y_ExchangeItemClass beleg(L"beleg");  // the fields stand among other values
  beleg.AddItem(L"belegid", Y_ID(4));
  ASSERT_TRUE(felder.ToExchangeItem(&beleg));
  Y_FreieBoFelder gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&beleg));
  EXPECT_TRUE(gelesen == felder);

  auto& feld = beleg.AddNew<Y_ExchangeItemClass>(L"irgendeins");
  feld.AddItem(L"feld_datentyp", L"FREIESFELD_ZAHL");
  // An index far outside the range makes the whole read fail, and the target keeps what it held
  // before.
  feld.AddItem(L"feld_typidx", std::int32_t(2'000'000'000));
  feld.AddItem(L"feld_wert", 1.5);
  EXPECT_FALSE(gelesen.FromExchangeItem(&beleg));
  EXPECT_TRUE(gelesen == felder);  // not half of the new ones
}

TEST(YFreieBoFelder, WritesDesignationsOfTheDefinedFields) {
  Y_FreieBoFeldDef def;
  def.resize(3);
  def[0].SetTyp(Y_AtFreiesFeldTyp::Text());
  def[1].SetTyp(Y_AtFreiesFeldTyp::Zahl());
  def[2].SetTyp(Y_AtFreiesFeldTyp::Text());
  def[2].SetBezeichnung(L"Farbe");
  Y_FreieBoFelder felder;
  // The index counts within one type: text field 1 is the second text definition, def[2], and so
  // gets the designation "Farbe".
  felder.SetFreiesTextFeld(1, Y_LStringW(L"rot"));
  felder.SetFreiesBoolFeld(0, true);  // nobody defined it
  Y_ExchangeItemClass item(L"vorgang");
  ASSERT_TRUE(felder.ToExchangeItem(&item, def));
  ASSERT_EQ(item.GetCount(), 2);
  EXPECT_EQ(item.GetItemClassByIdx(1)->GetItemValue(L"feld_bezeichnung")->GetStringValue(), L"Farbe");
}
}  // namespace
