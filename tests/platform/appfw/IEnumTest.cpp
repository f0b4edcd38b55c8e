/*
 * Exercises the enum classes through their common interface: setting by key, database keys, lists
 * of values and translated texts. The text check runs over many enum types and needs the German
 * resources loaded first, while the other tests work on keys alone.
 */
#include "platform/appfw/YAt3rdPartyServiceProvider.h"
#include "platform/appfw/YAtEinsatzBereich.h"
#include "platform/appfw/YAtLuftdurchlaessigkeitsWerte.h"
#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YAtProgressStatus.h"
#include "platform/appfw/YAtQuendIdentity.h"
#include "platform/appfw/YAtSchlagregenDichtheitWerte.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YAtWindlastWerte.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"

namespace {
TEST(IEnum, TakesOnlyItsOwnKeys) {
  Y_AtMontageArt art = Y_AtMontageArt::Eigenmontage();
  Y_Error error;
  // Keys are case-sensitive: the lower-case spelling is refused with an error, and the old value
  // stays in place.
  EXPECT_FALSE(art.Set(L"montageart_fremdmontage", &error));
  EXPECT_TRUE(art.IsEigenmontage());
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_TRUE(art.Set(L"MONTAGEART_FREMDMONTAGE"));
  EXPECT_TRUE(art == Y_AtMontageArt::Fremdmontage());
  EXPECT_EQ(art.GetDBKey(), 3);
  // An empty key is accepted and clears the value; an empty enum has the database key 0.
  EXPECT_TRUE(art.Set({}));
  EXPECT_TRUE(art.IsEmpty());
  EXPECT_EQ(Y_AtMontageArt().GetDBKey(), 0);
}

TEST(IEnum, ListsNoValueWithNegativeDatabaseKey) {
  Y_String_Array keys;
  Y_AtVKBelegArt().GetEnumValues(keys);
  EXPECT_EQ(keys.size(), 20u);
  EXPECT_EQ(keys.front(), L"VKBELEGART_10_ANGEBOT");
  // The value for the whole process is missing from the list, which starts with the offer, but can
  // still be set by its key.
  EXPECT_TRUE(Y_AtVKBelegArt(L"VKBELEGART_00_VORGANG").IstVorgang());
}

// Keys and texts are read in parallel by index, so both lists must have the same order. A text
// equal to its key counts as untranslated. The fold expression runs the check on a
// default-constructed object of each type, as listing the values needs no particular value.
template <class... Enums>
void ExpectTexts() {
  const auto check = [](const IEnum& value) {
    Y_String_Array keys, texts;
    value.GetEnumValues(keys);
    EXPECT_TRUE(value.GetTEnumValuesForChooser(texts, false));
    for (std::size_t i = 0; i < keys.size(); ++i) EXPECT_NE(texts[i], keys[i]);
  };
  (check(Enums()), ...);
}
TEST(IEnum, EveryValueHasAGermanText) {
  Y_Error error;
  YGetResource()->Load(Y_FileName(L"res", true), L"de", error);
  ExpectTexts<Y_At3rdPartyServiceProvider, Y_AtEinsatzBereich, Y_AtLuftdurchlaessigkeitsWerte, Y_AtMontageArt,
              Y_AtProgressStatus, Y_AtQuendIdentity, Y_AtSchlagregenDichtheitWerte, Y_AtVKBelegArt,
              Y_AtWindlastWerte>();
}

TEST(YAtVKBelegArt, KnowsInvoicesAndTransfers) {
  EXPECT_TRUE(Y_AtVKBelegArt::TeilRechnung().IsValidRechnung());
  EXPECT_FALSE(Y_AtVKBelegArt::Gutschrift().IsValidRechnung());
  // An empty document type must not pass as an invoice.
  EXPECT_FALSE(Y_AtVKBelegArt().IsValidRechnung());
  EXPECT_TRUE(Y_AtVKBelegArt::AusgehendeAnfrage().IsValidTransferBeleg());
  // An outgoing request can be transferred, but is not valid as an incoming transfer.
  EXPECT_FALSE(Y_AtVKBelegArt::AusgehendeAnfrage().IsValidInTransferBeleg());
}
}  // namespace
