/*
 * Sends the discount and surcharge lines of a document's totals through an exchange item and
 * checks which of them count for the receiver. The creator writes the lines, the reader turns them
 * into entries in a copy of the totals, and the checker takes that copy over into a second one,
 * which then replaces the totals of the document. Reader and checker must run in this order. Lines
 * that cannot be matched stay in the totals as imported entries with a reason, but do not change
 * the sums.
 */
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/transfer/YSumTabTransferDatenEinleser.h"
#include "lumo/transfer/YSumTabTransferDatenErsteller.h"
#include "lumo/transfer/YSumTabTransferDatenPruefer.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/Print.h"
#include "support/TestSummen.h"

namespace {
using TransferSummen = TestSummen;

TEST_F(TransferSummen, LinesThatTheReceiverKnowsCountAndTheOthersStayImported) {
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()));
  Add({.Preis = 1000});
  Add<Y_KundenRabattEntry>(Prozent(-5))
      .SetKurzBez(YGetKundenRabattServer().GetEntry(Stammdaten::KundenRabatt)->GetKurzBez());
  Add<Y_ZuAbschlagEntry>(Absolut(40)).SetKurzBez(L"KRAN");
  Y_ExchangeItemClass daten(L"daten");
  Y_SumTabTransferDatenErsteller ersteller(&daten, nullptr);
  ASSERT_TRUE(Summen().Visit(ersteller));
  Y_ExchangeItemSequence& zeilen = *daten.GetItemSequence(L"sumliste");
  // The price of 1000 is no line of its own here; discount and surcharge are.
  ASSERT_EQ(zeilen.GetCount(), 2);
  auto bonus = zeilen.GetItemClassByIdx(1)->CreateCopy();  // a kind that only its sender has
  bonus->SetName(L"y_bonusentry");
  bonus->GetExchangeItemClass()->SetItem(L"kurzbez", L"BONUS");
  zeilen.AddItem(std::move(bonus));

  BeginneAngebot();
  Add({.Preis = 1000});
  Add({.Preis = 200, .Mwst = Mwst7});
  const auto gelesen = Summen().CreateCopy(nullptr);
  auto geprueft = Summen().CreateCopyExeptPos(nullptr);
  auto& rabatt = *zeilen.GetItemClassByIdx(0);
  const X_Currency betrag(rabatt.GetItemValue(L"zusch_betr")->GetCurrencyValue());
  rabatt.SetItem(L"zusch_betr", X_Currency());  // it would take nothing off
  // One unusable discount makes the whole reading fail, so the amount is put back before the real
  // run.
  EXPECT_FALSE(Y_SumTabTransferDatenEinleser(&daten, 0, nullptr).DoWork(Summen().CreateCopy(nullptr).get(), {}));
  rabatt.SetItem(L"zusch_betr", betrag);
  zeilen.GetItemClassByIdx(1)->GetExchangeItemClass()->SetItem(L"aus_betr", X_Currency());  // 40.00 are 40.00
  ASSERT_TRUE(Y_SumTabTransferDatenEinleser(&daten, 0, nullptr).DoWork(gelesen.get(), {}));
  ASSERT_TRUE(Y_SumTabTransferDatenPruefer(0, nullptr).DoWork(gelesen.get(), geprueft.get(), {}));
  ASSERT_TRUE(beleg->SetSummen(std::move(geprueft)) && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(950 + 190));
  // 950 x 1.19 is 1,130.50 and 190 x 1.07 is 203.30, together 1,333.80. The 40.00 of the unmatched
  // surcharge are not in it.
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(950 * 1.19 + 190 * 1.07)) << "the discount lowers both VAT sums";
  Y_LStringW gruende;
  for (const ISumTabEntry* zeile : Summen()) {
    if (!zeile->IsImportedZuAbschlagEntry()) continue;
    EXPECT_TRUE(zeile->HasError()) << zeile->GetKurzBez().ToUtf8();
    Y_Error grund;
    zeile->GetCauseInValid(grund);
    gruende += grund.ToString();
  }
  EXPECT_NE(gruende.ToUtf8().find("KRAN"), std::string::npos);
  EXPECT_NE(gruende.ToUtf8().find("bonusentry"), std::string::npos) << gruende.ToUtf8();
}
}  // namespace
