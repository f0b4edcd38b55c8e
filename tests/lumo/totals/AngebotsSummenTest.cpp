// One quote, line by line against a calculation on paper, in euros and in dollars at 1.0837.
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/TestSummen.h"

namespace {
class AngebotsSummen : public TestSummen {
 protected:
  // The dollar amounts beside the positions are unit prices: the rate is applied to one piece and
  // rounded before the quantity counts. So 3 x 446.81 + 2057.95 + 7 x 25.41 + 8 x 52.56 gives
  // 3996.73, where 3688.05 x 1.0837 would give 3996.74.
  AngebotsSummen() : TestSummen(Ausland) {
    Add({.Preis = 412.30, .Stueck = 3});                                      // 446.81 $
    Add({.Preis = 1899, .Gruppe = Tueren});                                   // 2057.95 $
    Add({.Preis = 23.45, .Stueck = 7, .Mwst = Mwst7, .Gruppe = Zubehoer});    // 25.41 $
    Add({.Preis = 48.50, .Stueck = 8, .Gruppe = Zubehoer, .Montage = true});  // 52.56 $
    // Entered first, yet totalled after discount and freight: the expected lists follow the kind
    // of a line, not the order of entry here.
    Add<Y_SicherheitsEinbEntry>(Prozent(-5));
    Add<Y_LieferartEntry>(
        [](auto& zeile) { return zeile.CopyFrom(YGetLieferartServer().GetEntry(Stammdaten::Spedition)); });
    Add<Y_KundenRabattEntry>(
        [](auto& zeile) { return zeile.CopyFrom(YGetKundenRabattServer().GetEntry(Stammdaten::KundenRabatt)); });
    // Both discounts are in the quote; the calculation kind decides which of them the totals show.
    AddGruppenRabatt(-10, {Fenster, Zubehoer});
    auto zahlung = std::make_unique<Y_SkontoZahlungsBedingung>(beleg);
    zahlung->SetSkontoZahlung(YGetSkontoZahlungServer().GetEntry(Stammdaten::Zahlung)->GetWert());
    // The due dates in Zahlen count from this day: 14 days to 3 April, 30 days to 19 April.
    beleg->SetBelegDatum(Y_Date(2025, 3, 20));
    EXPECT_TRUE(beleg->SetZahlungsDaten(std::move(zahlung)));
  }

  std::string Zahlen(Y_LumoAnsicht ansicht) const {
    const Y_SkontoZahlungsBedingung& zahlung = *beleg->GetZahlungsDaten()->GetSkontoZahlungsBedingung();
    // GetSkontoEintrage takes no view, so the entries have to be worked out for the wanted one
    // before they are read.
    EXPECT_TRUE(zahlung.InitSkontoZahlungsData(ansicht));
    const Y_Skontoeintrag& skonto = zahlung.GetSkontoEintrage().front();
    EXPECT_EQ(skonto.GetFaelligkeitsDatum(), Y_Date(2025, 4, 3));
    EXPECT_EQ(zahlung.GetNettoFaelligkeitsDatum(), Y_Date(2025, 4, 19));
    return Text(zahlung.GetEndBetrag(ansicht)) + ", services " + Text(zahlung.GetDienstleistungsAnteil(ansicht)) +
           ", 2 % of " + Text(zahlung.GetSkontoFaehigeSumme(ansicht)) + " = " + Text(skonto.GetSkontoBetrag()) +
           ", leaves " + Text(skonto.GetSummeBrutto());
  }

  // The discount leaves out the 388.00 of assembly: 5 % of 3300.05. The security deduction does
  // reach it, so services are 388.00 x 0.95 x 1.19 = 438.63, and cash discount is granted on the
  // rest, 4055.47 - 438.63 = 3616.84.
  void ErwarteKundenRabatt() {
    EXPECT_EQ(Zeilen(Mandant),
              (Texte{"PositionsSummen 3688.05", "KundenRabatt 3300.05 -165.00", "Lieferart 3523.05 80.00",
                     "SicherheitsEinb 3603.05 -180.15", "NettoSummen 3422.90", "MwstSummen 3274.76 622.20",
                     "MwstSummen 148.14 10.37", "BruttoSummen 4055.47", "ZahlBarSummen 4055.47"}));
    EXPECT_EQ(Zeilen(Gp), (Texte{"PositionsSummen 3996.73", "KundenRabatt 3576.25 -178.81", "Lieferart 3817.92 86.70",
                                 "SicherheitsEinb 3904.62 -195.23", "NettoSummen 3709.39", "MwstSummen 3548.86 674.28",
                                 "MwstSummen 160.53 11.24", "BruttoSummen 4394.91", "ZahlBarSummen 4394.91"}));
    EXPECT_EQ(Zahlen(Mandant), "4055.47, services 438.63, 2 % of 3616.84 = 72.34, leaves 3983.13");
    EXPECT_EQ(Zahlen(Gp), "4394.91, services 475.36, 2 % of 3919.56 = 78.39, leaves 4316.52");
  }
};

TEST_F(AngebotsSummen, WithTheCustomerDiscount) { ErwarteKundenRabatt(); }

TEST_F(AngebotsSummen, WithTheGoodsGroupDiscount) {
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  // This discount does include assembly, but not the doors: 1236.90 + 164.15 + 388.00 = 1789.05.
  // Its 178.905 is rounded up to 178.91, and services fall to 388.00 x 0.90 x 0.95 x 1.19 =
  // 394.77.
  EXPECT_EQ(Zeilen(Mandant),
            (Texte{"PositionsSummen 3688.05", "WarenGruppenRabatt 1789.05 -178.91", "Lieferart 3509.14 80.00",
                   "SicherheitsEinb 3589.14 -179.46", "NettoSummen 3409.68", "MwstSummen 3269.34 621.17",
                   "MwstSummen 140.34 9.82", "BruttoSummen 4040.67", "ZahlBarSummen 4040.67"}));
  EXPECT_EQ(Zeilen(Gp),
            (Texte{"PositionsSummen 3996.73", "WarenGruppenRabatt 1938.78 -193.88", "Lieferart 3802.85 86.70",
                   "SicherheitsEinb 3889.55 -194.48", "NettoSummen 3695.07", "MwstSummen 3542.99 673.17",
                   "MwstSummen 152.08 10.65", "BruttoSummen 4378.89", "ZahlBarSummen 4378.89"}));
  EXPECT_EQ(Zahlen(Mandant), "4040.67, services 394.77, 2 % of 3645.90 = 72.92, leaves 3967.75");
  EXPECT_EQ(Zahlen(Gp), "4378.89, services 427.82, 2 % of 3951.07 = 79.02, leaves 4299.87");
}

TEST_F(AngebotsSummen, StayAsTheyAreWhenSavedAndLoadedAndTotalledAgain) {
  LadeNeu();
  ErwarteKundenRabatt();
  // Totals the loaded quote afresh, which fails if an input was lost that the stored sums had
  // hidden.
  ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
  ErwarteKundenRabatt();
}

TEST_F(AngebotsSummen, ANewRateOfExchangeConvertsPositionsAndEnteredAmounts) {
  ASSERT_TRUE(beleg->AktualisiereGpPreise(2, nullptr));
  EXPECT_EQ(Zeilen(Gp)[0], "PositionsSummen 7376.10");
  // A cent less than twice 3523.05, because the discount is rounded in each currency: 5 % of
  // 6600.10 is 330.005, so 7376.10 - 330.01 remains.
  EXPECT_EQ(Zeilen(Gp)[2], "Lieferart 7046.09 160.00");
  EXPECT_EQ(Zeilen(Mandant)[2], "Lieferart 3523.05 80.00");
}

TEST_F(AngebotsSummen, ANewRateReachesTheLinesBeforeAndAfterVatOfEveryKindThatTakesIt) {
  for (const Y_LStringW& art : Y_String_Array{L"Y_Auftrag", L"Y_HauptAuftrag", L"Y_Rechnung", L"Y_Vertrag"}) {
    SCOPED_TRACE(art.ToUtf8());
    beleg = &Neu(art);
    Add({.Preis = 1000});
    Add<Y_ZuAbschlagEntry>(Absolut(50));
    Add<Y_ZuAbschlagNachMwstEntry>(Absolut(11.90));
    // The percentage does not reach the line after VAT: 4 % of 1249.50 is 49.98, of 1261.40 it
    // would be 50.46.
    Add<Y_GewaehrleistungsEinbEntry>(Prozent(-4));
    ASSERT_TRUE(beleg->AktualisiereGpPreise(2, nullptr));
    LadeNeu();
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1211.42));  // 1249.50 + 11.90 - 49.98
    EXPECT_EQ(beleg->GetBelegSumme(Gp), Betrag(2422.84));
  }
}
}  // namespace
