#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YError.h"

namespace {
TEST(IEnum, TakesOnlyItsOwnKeys) {
  Y_AtMontageArt art = Y_AtMontageArt::Eigenmontage();
  Y_Error error;
  EXPECT_FALSE(art.Set(L"montageart_fremdmontage", &error));
  EXPECT_TRUE(art.IsEigenmontage());
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_TRUE(art.Set(L"MONTAGEART_FREMDMONTAGE"));
  EXPECT_TRUE(art == Y_AtMontageArt::Fremdmontage());
  EXPECT_EQ(art.GetDBKey(), 3);
  EXPECT_TRUE(art.Set({}));
  EXPECT_TRUE(art.IsEmpty());
  EXPECT_EQ(Y_AtMontageArt().GetDBKey(), 0);
}

TEST(IEnum, ListsNoValueWithNegativeDatabaseKey) {
  Y_String_Array keys;
  Y_AtVKBelegArt().GetEnumValues(keys);
  EXPECT_EQ(keys.size(), 20u);
  EXPECT_EQ(keys.front(), L"VKBELEGART_10_ANGEBOT");
  EXPECT_TRUE(Y_AtVKBelegArt(L"VKBELEGART_00_VORGANG").IstVorgang());
}

TEST(YAtVKBelegArt, KnowsInvoicesAndTransfers) {
  EXPECT_TRUE(Y_AtVKBelegArt::TeilRechnung().IsValidRechnung());
  EXPECT_FALSE(Y_AtVKBelegArt::Gutschrift().IsValidRechnung());
  EXPECT_FALSE(Y_AtVKBelegArt().IsValidRechnung());
  EXPECT_TRUE(Y_AtVKBelegArt::AusgehendeAnfrage().IsValidTransferBeleg());
  EXPECT_FALSE(Y_AtVKBelegArt::AusgehendeAnfrage().IsValidInTransferBeleg());
}
}  // namespace
