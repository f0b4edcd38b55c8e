// The way of positions from the quote to the credit note, and back.
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/postab/YPosTab.h"
#include "support/TestVorgang.h"

namespace {
class BelegWeg : public testing::Test, public TestVorgang {};

TEST_F(BelegWeg, DISABLED_NewQuoteHasTheDefaultsOfItsProcess) {
  auto& angebot = Neu<Y_Angebot>();
  EXPECT_EQ(angebot.GetGpId(), X_Id(Kunde));
  EXPECT_EQ(angebot.GetAnschrift().GetName(), L"Berger");
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(BelegWeg, DISABLED_QuoteIsTotalled) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 3, 100);
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(357));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}
}  // namespace
