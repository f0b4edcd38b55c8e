/*
 * Moves documents from one VAT key to another and checks that net amounts stay while the tax
 * follows. Orders, quotes and invoices are changed through their own methods, which carry the key
 * to each line; a down payment refuses that way and is changed by the class itself. A key that the
 * document does not know is refused and leaves the amounts as they were.
 */
#include "lumo/settlement/YBelegMwstWechsler.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"
#include "support/TestVariante.h"

namespace {
using MwstWechsler = TestUebernahme;
using Stammdaten::Mwst19, Stammdaten::Mwst7;

// Net 1000.00 + 10 percent + 100.00 freight is 1200.00, which makes 1428.00 at 19 percent and
// 1284.00 at 7. A single line left at the old key would spoil the second figure.
TEST_F(MwstWechsler, ASurchargeAndTheFreightGetTheKeyOfThePositions) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  AddZeile<Y_ZuAbschlagEntry>(auftrag, [](Y_ZuAbschlagEntry& zeile) {
    zeile.SetMwst(Mwst19);
    return zeile.SetZuschlagProzentTo(10);
  });
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 100);
  ASSERT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1428));
  ASSERT_TRUE(auftrag.ChangeMwstKeyTo(Mwst7, nullptr)) << GetMeldungen();
  // Neither the marker for all entries nor an unknown key can be calculated with. Both are
  // refused, and the sum below shows that the 7 percent stand.
  for (const Y_ID& key : {Y_KidFactory::GetKidAlleEintraege(), Y_ID(4040)})  // the order is older than that one
    EXPECT_FALSE(auftrag.ChangeMwstKeyTo(key, nullptr));
  // Read back from storage, so the new key must have reached the saved lines and not just the
  // totals in memory.
  EXPECT_EQ(SpeichereUndLade(auftrag).GetBelegSumme(Mandant), Betrag(1284));
}

// A variant normally goes by its window. Here the window is removed, so the variant has to take
// the key itself.
TEST_F(MwstWechsler, AVariantWhoseWindowIsGoneIsTaxedAsTheOthers) {
  auto& angebot = Neu<Y_Angebot>();
  ASSERT_TRUE(angebot.GetPositionsDaten()->AddTail(CreateVariante(AddKonstruktion(angebot))) &&
              angebot.GetPositionsDaten()->RemoveAt(Y_ListPos(0)));
  AddPosition(angebot, 1, 1000);
  ASSERT_TRUE(angebot.ChangeMwstKeyTo(Mwst7, nullptr)) << GetMeldungen();
  EXPECT_EQ(Pos(angebot).GetIdMwstKey(), Mwst7);
  Y_MwstSettings ohneSieben = angebot.GetMwstSettings();
  // With the key gone from the settings, the line cannot keep it and falls back to 19 percent.
  std::erase_if(ohneSieben.GetMwstIterator(), [](const auto& eintrag) { return eintrag.GetMWSTKeyID() == Mwst7; });
  ASSERT_TRUE(angebot.ChangeMwstSettingsTo(ohneSieben, nullptr)) << GetMeldungen();
  EXPECT_EQ(Pos(angebot).GetIdMwstKey(), Mwst19);
}

// Under reverse charge the invoice bears no tax, so gross equals net, and the books must still
// balance.
TEST_F(MwstWechsler, AnInvoiceIsPrintedAlsoWhereTheCompanyHasNoKeyForReverseCharge) {
  auto& rechnung = Neu<Y_Rechnung>();
  ASSERT_TRUE(rechnung.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr));
  AddPosition(rechnung, 1, 1000);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1000));
  Buchpruefung::Pruefe(*vorgang);
}

// The net of 100.10 is fixed: 119.119 is rounded to 119.12 at 19 percent, 107.107 to 107.11 at 7.
TEST_F(MwstWechsler, ADownPaymentKeepsItsNetAmount) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  Y_AbschlagsZahlung& abschlag = NeuerAbschlag(auftrag);
  Fordere(abschlag, Mwst19, 100.10);
  EXPECT_FALSE(abschlag.ChangeMwstKeyTo(Mwst7, nullptr)) << "not through the document";

  EXPECT_FALSE(Y_BelegMwstWechsler().DoWork(&abschlag, Y_ID(4040)));
  EXPECT_EQ(abschlag.GetBelegBruttoSumme(Mandant), Betrag(119.12));
  ASSERT_TRUE(Y_BelegMwstWechsler().DoWork(&abschlag, Mwst7)) << GetMeldungen();
  EXPECT_EQ(abschlag.GetBelegNettoSumme(Mandant), Betrag(100.10));
  EXPECT_EQ(abschlag.GetBelegBruttoSumme(Mandant), Betrag(107.11));
}
}  // namespace
