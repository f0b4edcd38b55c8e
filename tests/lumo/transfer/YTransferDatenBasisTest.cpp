/*
 * Sends addresses and long texts through exchange items and reads them back, changing or removing
 * single entries in between to see how the import copes. The fixture gives each test a fresh item,
 * error and set of master data.
 */
#include "lumo/transfer/YTransferDatenBasis.h"

#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YAnschrift.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
using Basis = Y_TransferDatenBasis;

class TransferDaten : public testing::Test {
 protected:
  RecordingErrorHandler errors;
  TestStammdaten stammdaten;
  Y_ExchangeItemClass item{L"daten"};
  Y_Error error;
};

TEST_F(TransferDaten, AnAddressFindsItsCountryByNameOrCodeAndKeepsWhatDoesNotCome) {
  Y_Anschrift gesendet, empfangen;
  gesendet.SetName(L"Huber");
  gesendet.SetLand(Stammdaten::Oesterreich);
  ASSERT_TRUE(Basis::AnschriftToExchangeItem(&item, gesendet));
  // Replaces the exported country with a plain name; the import must still resolve it to the same
  // country as the one sent.
  item.SetItem(L"land", Y_LStringW(L"Austria"));
  // With the town gone from the item, the receiver's own "Wien" has to survive the import.
  item.ExtractItemAlive(L"ort");
  empfangen.SetOrt(L"Wien");

  ASSERT_TRUE(Basis::ImportiereAnschrift(empfangen, &item, error));
  EXPECT_EQ(empfangen.GetName(), L"Huber");
  EXPECT_EQ(empfangen.GetOrt(), L"Wien");
  EXPECT_EQ(empfangen.GetLand(), gesendet.GetLand());
  EXPECT_FALSE(Basis::ImportiereAnschrift(empfangen, nullptr, error));
}

TEST_F(TransferDaten, ALongTextIsPlainUnlessItSaysOtherwise) {
  const Y_LStringW inhalt = L"{\\rtf1 Größe}";
  const auto lies = [&](const Y_ExchangeItem& quelle) {
    IRTFStream stream;
    EXPECT_TRUE(Basis::ImportiereLangText(stream, &quelle, error));
    return stream.GetText(L"\n");
  };
  // An item without a long text is no failure: the import succeeds and yields an empty text.
  EXPECT_EQ(lies(item), L"");
  item.AddItem(L"langtext", inhalt);
  // The content starts like RTF, yet comes back literally because nothing in the item declares it
  // as such.
  EXPECT_EQ(lies(item), inhalt);

  Y_MultiLanguageRTFText text;
  Y_ExchangeItemClass weiter(L"daten");
  ASSERT_TRUE(Basis::ImportiereLangText(text, L"en", &item, error));
  // After the detour through a multilingual text, the exported item must again read as the same
  // characters, braces and backslash included.
  ASSERT_TRUE(Basis::LangTextToExchangeItem(text, L"en", &weiter, error));
  EXPECT_EQ(lies(weiter), inhalt);
}
}  // namespace
