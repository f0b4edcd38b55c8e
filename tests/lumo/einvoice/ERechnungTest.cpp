// The same business in both countries. Every invoice made here is also checked for its sums: see Betrieb::Erstelle.
#include "Betrieb.h"
#include "host/Artikel.h"
#include "host/ERechnung.h"
#include "lumo/einvoice/YERechDeuDict.h"
#include "lumo/einvoice/YERechnungErstellerFactory.h"
#include "lumo/einvoice/YPosTabERechnungItaDatenErsteller.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/core/IWorkerThread.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "support/LogSettings.h"
#include "support/TempFolder.h"

namespace {
// Runs each test once for Germany and once for Italy on the same documents. The static helpers
// pick what differs, mostly the item name and the expected value, by the parameter of the running
// test, so they can be called only from within a TEST_P.
class ERechnungen : public testing::TestWithParam<Land> {
 protected:
  template <class T>
  static T Je(T deutsch, T italienisch) {
    return GetParam() == Deutschland ? deutsch : italienisch;
  }
  // Without this overload two literals would give a const char*, and comparing that with another
  // pointer would compare addresses instead of texts.
  static std::string Je(const char* deutsch, const char* italienisch) { return Je<std::string>(deutsch, italienisch); }
  static Y_LStringW Art() { return Je<Y_LStringW>(L"invoice_type_code", L"tipodocumento"); }

  //  19 %   3 x 100.00 = 300.00
  //   7 %   1 x 100.00 = 100.00
  template <class Beleg>
  static Beleg& ZweiSaetze(Betrieb& b) {
    Beleg& beleg = b.Beginne<Beleg>();
    b.AddPosition(beleg, 3, 100);
    b.AddPosition(beleg, 1, 100, Betrieb::Mwst7);
    return beleg;
  }
};
// The generator names the runs after the country, so a filter can select one of them.
INSTANTIATE_TEST_SUITE_P(, ERechnungen, testing::Values(Deutschland, Italien),
                         [](const auto& land) { return land.param == Deutschland ? "Deutschland" : "Italien"; });

// The discount of 25 % is split by rate into 75.00 and 25.00. With the delivery at 19 % that
// leaves 300 - 75 + 50 = 275.00 and 100 - 25 = 75.00. Germany shows a deduction as a quantity of
// -1 at a positive price and numbers totals lines S1, S2 and so on; Italy keeps the quantity at 1,
// makes the price negative and counts on from the positions.
TEST_P(ERechnungen, TwoRatesADiscountAndCashDiscount) {
  Betrieb b(GetParam());
  auto& beleg = ZweiSaetze<Y_Rechnung>(b);
  b.AddProzent<Y_KundenRabattEntry>(beleg, -25);
  b.AddBetrag<Y_LieferartEntry>(beleg, 50).SetSkontoFaehig(false);
  const Rechnung r = b.Erstelle(beleg, "plain");

  EXPECT_EQ(r.Wert(Art()), Je("380", "TD01"));
  EXPECT_EQ(
      r.Zeilen(),
      Je<Texte>({"1 H87 3 100.00 300.00 S 19.00", "2 H87 1 100.00 100.00 S 7.00", "S1 H87 -1 75.00 -75.00 S 19.00",
                 "S2 H87 -1 25.00 -25.00 S 7.00", "S3 H87 1 50.00 50.00 S 19.00"},
                {"1 3.000 Stck 100.00 300.00 19.00", "2 1.000 Stck 100.00 100.00 7.00", "3 1.000 -75.00 -75.00 19.00",
                 "4 1.000 -25.00 -25.00 7.00", "5 1.000 50.00 50.00 19.00"}));
  EXPECT_EQ(r.Steuern(),
            Je<Texte>({"S 19.00 275.00 52.25", "S 7.00 75.00 5.25"}, {"19.00 275.00 52.25", "7.00 75.00 5.25"}));
  // 407.50, of which the delivery of 59.50 is not open to cash discount
  EXPECT_EQ(r.Wert(Je<Y_LStringW>(L"payment_terms", L"datipagamento")),
            Je("#SKONTO#TAGE=14#PROZENT=2.00#BASISBETRAG=348.00#\nFällig am 2026-04-04",
               "TP02 MP05 2026-04-04 407.50 Musterbank DE02100100100006820101"));
  EXPECT_EQ(b.GetMeldungen(), "");
}

// Empties the totals table at a different moment in each round, to show that the creation holds no
// entry across a call to the worker. Nothing is expected of the result; the run only has to come
// to its end.
TEST_P(ERechnungen, TheTotalsMayGoWhileTheInvoiceIsWritten) {
  struct : IWorkerThread {
    bool HasToAbort() const override {
      // Removes the totals at the call where the countdown reaches zero. Later calls make it
      // negative, so this happens once in a round, and the work is never told to abort.
      if (--geduld == 0) summen->EntferneAlle([](const ISumTabEntry&) { return true; });
      return false;
    }
    void ReportProgress(const Y_LStringW&, int, int, bool) override {}
    mutable int geduld = 0;
    Y_SumTab* summen = nullptr;
  } user;
  // Each round waits for one call more. When the work ends before the countdown does, geduld is
  // still positive, all moments have been tried and the loop stops. It starts at 0, so the first
  // round runs.
  for (int geduld = 1; user.geduld <= 0; ++geduld) {
    Betrieb b(GetParam());
    auto& rechnung = ZweiSaetze<Y_Rechnung>(b);
    // The table belongs to the document of this round and is gone with it, so the pointer must be
    // renewed before the work starts.
    user.summen = rechnung.GetSummenDaten();
    user.geduld = geduld;
    Y_ExchangeItemClass root(L"erechnung");
    Y_ERechnungErstellerFactory::CreateERechnungDatenErsteller(Je<Y_LStringW>(L"DEU", L"ITA"), root, b.workSpace.get(),
                                                               &user)
        ->DoWork(&rechnung, b.ansicht, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer(), {});
  }
}

TEST_P(ERechnungen, ACreditNoteIsPositiveAndDueAtOnce) {
  Betrieb b(GetParam());
  auto& rechnung = ZweiSaetze<Y_Rechnung>(b);
  auto& gutschrift = b.Beginne<Y_Gutschrift>(&rechnung);
  // The quantity on offer is what can still be credited, not what can be delivered. One of the
  // three pieces is taken, hence 100.00 and 19.00, with 119.00 due on the date of the document
  // itself.
  b.Nimm(gutschrift, b.Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  const Rechnung r = b.Erstelle(gutschrift, "credit-note");

  EXPECT_EQ(r.Wert(Je<Y_LStringW>(L"creditnote_type_code", L"tipodocumento")), Je("381", "TD04"));
  EXPECT_EQ(r.Zeilen(), Texte{Je("1 H87 1 100.00 100.00 S 19.00", "1 1.000 Stck 100.00 100.00 19.00")});
  EXPECT_EQ(r.Wert(Je<Y_LStringW>(L"payment_terms", L"datipagamento")),
            Je("Fällig am 2026-03-05 2026-03-05", "TP02 MP05 2026-03-05 119.00"));
}

// An order of 1000.00 is billed in steps of 300.00, 400.00 and the rest. Germany states the whole
// amount reached so far and subtracts what was paid, while Italy taxes only what is new in the
// step.
TEST_P(ERechnungen, TwoDownPaymentsAndTheFinalInvoice) {
  Betrieb b(GetParam());
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 1000);
  const Rechnung erster = b.Erstelle(b.Abschlag(auftrag, {{Betrieb::Mwst19, 300}}), "down-payment-1");
  EXPECT_EQ(erster.Wert(Art()), Je("875", "TD02"));
  EXPECT_EQ(erster.Zeilen(), Texte{Je("A1 H87 1 300.00 300.00 S 19.00", "1 1.000 300.00 300.00 19.00")});

  // Germany counts the first as paid, Italy deducts it in a line.
  b.deutsch.SetKonstruktionsTypCodes(false);
  const Rechnung zweiter = b.Erstelle(b.Abschlag(auftrag, {{Betrieb::Mwst19, 400}}), "down-payment-2");
  EXPECT_EQ(zweiter.Wert(Art()), Je("386", "TD02"));
  EXPECT_EQ(zweiter.Steuern(), Texte{Je("S 19.00 700.00 133.00", "19.00 400.00 76.00")});
  // The German totals are 300.00 + 400.00 = 700.00 net and 833.00 gross, less the 357.00 of the
  // first down payment, which leaves 476.00.
  EXPECT_EQ(zweiter.Wert(Je<Y_LStringW>(L"document_totals", L"condizionipagamento")),
            Je("700.00 700.00 833.00 357.00 476.00", "TP03"));

  // In Germany the summary covers the full 1000.00. In Italy both down payments are deducted in
  // lines: 1000 - 300 - 400 = 300.00, with 57.00 of VAT.
  const Rechnung schluss = b.Erstelle(b.Schlussrechnung(auftrag), "final-after-down-payments");
  EXPECT_EQ(schluss.Steuern(), Texte{Je("S 19.00 1000.00 190.00", "19.00 300.00 57.00")});
}

TEST_P(ERechnungen, APartialAndTheFinalInvoice) {
  Betrieb b(GetParam());
  auto& auftrag = ZweiSaetze<Y_Auftrag>(b);
  auto& teil = b.Teilrechnung(auftrag);
  // Two of the three pieces at 19 % go into the partial invoice. The final one lists the whole
  // order and takes back 200.00 in a line, so 100.00 is left at each rate. Here both countries
  // deduct in a line.
  b.Nimm(teil, b.Pos(auftrag), 2);
  EXPECT_EQ(b.Erstelle(teil, "partial").Wert(Art()), Je("876", "TD01"));

  const Rechnung r = b.Erstelle(b.Schlussrechnung(auftrag), "final");
  EXPECT_EQ(r.Wert(Art()), Je("877", "TD01"));
  EXPECT_EQ(r.Zeilen().back(), Je("S1 H87 -1 200.00 -200.00 S 19.00", "3 1.000 -200.00 -200.00 19.00"));
  EXPECT_EQ(r.Steuern(),
            Je<Texte>({"S 19.00 100.00 19.00", "S 7.00 100.00 7.00"}, {"19.00 100.00 19.00", "7.00 100.00 7.00"}));
}

TEST_P(ERechnungen, ReverseChargeAndNoVat) {
  Betrieb b(GetParam());
  // Has to come before ZweiSaetze, because it applies to documents begun later. Both positions
  // then fall under one rate of zero, so the summary has a single entry of 400.00.
  b.SetMwstArt(Y_AtMWSTBerechnungsArt::NachParagraph13());
  const Rechnung r = b.Erstelle(ZweiSaetze<Y_Rechnung>(b), "reverse-charge");
  EXPECT_EQ(r.Zeilen().front(), Je("1 H87 3 100.00 300.00 AE 0.00", "1 3.000 Stck 100.00 300.00 0.00 N1"));
  EXPECT_EQ(r.Steuern(), Texte{Je("AE 0 400.00 0.00", "0.00 N1 400.00 0.00")});
  EXPECT_EQ(r.Wert(L"vat_exemption_reason"), Je("Reverse charge", ""));

  // Without VAT at all the German category changes from AE to Z, while Italy keeps N1.
  b.SetMwstArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  EXPECT_EQ(b.Erstelle(ZweiSaetze<Y_Rechnung>(b), "no-vat").Steuern(),
            Texte{Je("Z 0 400.00 0.00", "0.00 N1 400.00 0.00")});
}

// Down payments of 120.00 and 30.00 under two keys leave 400 - 150 = 250.00. Since no VAT is
// charged, both keys end up in the same summary entry. Germany still states 400.00 there, as it
// counts the down payments as paid.
TEST_P(ERechnungen, ReverseChargeAfterDownPaymentsOfTwoKeys) {
  Betrieb b(GetParam());
  b.SetMwstArt(Y_AtMWSTBerechnungsArt::NachParagraph13());
  auto& auftrag = ZweiSaetze<Y_Auftrag>(b);
  b.Erstelle(b.Abschlag(auftrag, {{Betrieb::Mwst19, 120}, {Betrieb::Mwst7, 30}}), "reverse-charge-down-payment");
  auto& schluss = b.Schlussrechnung(auftrag);
  EXPECT_EQ(schluss.GetBelegSumme(Betrieb::Gp), Betrieb::Betrag(250));
  // Settling discounts into the prices must not change what the down payments deduct, so both
  // settings give the same summary.
  for (const bool verrechnen : {false, true}) {
    b.italienisch.SetVerrechnen(verrechnen);
    EXPECT_EQ(b.Erstelle(schluss, "reverse-charge-final-" + std::to_string(verrechnen)).Steuern(),
              Texte{Je("AE 0 400.00 0.00", "0.00 N1 250.00 0.00")});
  }
}

TEST_P(ERechnungen, ReverseChargeAfterADownPaymentWithVat) {
  Betrieb b(GetParam());
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 1000);
  b.Abschlag(auftrag, {{Betrieb::Mwst19, 300}});
  // The settings are copied from the order, whose down payment was billed with VAT, and only the
  // final invoice gets the changed copy. So 1000.00 without VAT stands against 300.00 + 57.00
  // already billed.
  Y_MwstSettings settings = auftrag.GetMwstSettings();
  settings.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::NachParagraph13());
  auto& schluss = b.Schlussrechnung(auftrag);
  ASSERT_TRUE(schluss.ChangeMwstSettingsTo(settings, nullptr));
  EXPECT_EQ(schluss.GetBelegSumme(Betrieb::Gp), Betrieb::Betrag(643));  // 357.00 were paid
  // Italy deducts the gross 357.00 from the amount without VAT, which gives 643.00; Germany leaves
  // the 1000.00 in the summary and counts the 357.00 as paid.
  EXPECT_EQ(b.Erstelle(schluss, "reverse-charge-at-last").Steuern(),
            Texte{Je("AE 0 1000.00 0.00", "0.00 N1 643.00 0.00")});
}

// Each down payment rounds its own VAT: what is left for the final invoice is 0.02 beside its rate. After a new rate, a
// down payment that was paid in part leaves euros. The summary has to come to the total all the same.
TEST(ItalienischeERechnung, ManyDownPayments) {
  // At one rate, each down payment of 100.02 has 19.00 of VAT, together 95.00. Of the 190.00 on
  // 1000.02 that leaves 95.00, while 19 % of the remaining 499.92 would be 94.98. No figures are
  // expected here; the check of the sums in Erstelle does the work.
  for (const bool neuerSatz : {false, true}) {
    Betrieb b(Italien);
    auto& auftrag = b.Beginne<Y_Auftrag>();
    b.AddPosition(auftrag, 1, 1000.02);
    Y_ZahlungsEingangsListe eingaenge;
    for (int i = 0; i < 5; ++i) {
      // From the third down payment on the rate is 22 %. Both the vorgang and the order have to be
      // changed, as the order has its own settings since it was begun.
      if (i == 2 && neuerSatz) {
        Y_MwstSettings settings = b.vorgang->GetMwstSettings();
        settings.GetMwstIterator().front().SetProzent(22);
        b.vorgang->SetMwstSettings(settings);
        ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(settings, nullptr));
      }
      const IBeleg& abschlag = b.Abschlag(auftrag, {{Betrieb::Mwst19, 100.02}});
      eingaenge.emplace_back().SetBeleg(abschlag.GetKid());
      // With the new rate the first two are paid with only 50.00 of 119.02 each; otherwise each is
      // paid in full.
      eingaenge.back().SetBetrag(neuerSatz && i < 2 ? Betrieb::Betrag(50) : abschlag.GetBelegSumme(Betrieb::Mandant));
    }
    IBeleg& schluss = b.Schlussrechnung(auftrag);
    ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(schluss.GetSummenDaten(), eingaenge, false));
    b.Erstelle(schluss, neuerSatz ? "many-down-payments-new-rate" : "many-down-payments");
  }
}

// Two keys share the rate of 19 %. Germany adds them up to 1200.00, Italy keeps an entry for each
// key. A position that costs nothing still brings its rate into the summary, with zero amounts.
TEST_P(ERechnungen, KeysOfTheSameRateAndOfNone) {
  Betrieb b(GetParam());
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 1, 1000);
  b.AddPosition(beleg, 1, 200, Betrieb::Montage19);
  b.AddPosition(beleg, 1, 50, Betrieb::Steuerfrei);
  b.AddPosition(beleg, 1, 0, Betrieb::Mwst7);
  Texte steuern = b.Erstelle(beleg, "keys").Steuern();
  // The order of the entries is not what is tested here, so both sides are compared in sorted
  // order.
  std::ranges::sort(steuern);
  EXPECT_EQ(steuern,
            Je<Texte>({"S 19.00 1200.00 228.00", "S 7.00 0.00 0.00", "Z 0.00 50.00 0.00"},
                      {"0.00 N3.2 50.00 0.00", "19.00 1000.00 190.00", "19.00 200.00 38.00", "7.00 0.00 0.00"}));
}

TEST_P(ERechnungen, ADownPaymentHasALineForWhatIsFreeButNoneForWhatIsOptional) {
  Betrieb b(GetParam());
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 1000);
  b.AddPosition(auftrag, 1, 0, Betrieb::Mwst7);
  IPositionEntry& bedarf = b.AddPosition(auftrag, 1, 50, Betrieb::Steuerfrei);
  // The position is in the document already when its kind changes, so Aktualisiere has to follow,
  // or it would still count in the totals.
  bedarf.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  b.Aktualisiere(bedarf);
  // A share of 50 % claims 500.00 of the first position. The free one stays as a line of zero, and
  // the optional one gives neither a line nor an entry for its key, so two lines remain.
  const Rechnung r = b.Erstelle(b.AbschlagNachPositionen(auftrag, 50), "free-and-optional");
  EXPECT_EQ(r.Zeilen().size(), 2u);
  EXPECT_EQ(r.Steuern(),
            Je<Texte>({"S 19.00 500.00 95.00", "S 7.00 0.00 0.00"}, {"19.00 500.00 95.00", "7.00 0.00 0.00"}));
}

TEST_P(ERechnungen, AForeignCurrency) {
  Betrieb b(GetParam(), Betrieb::Ausland);
  // The customer's region gets Austria as its country, which is where AT in the address comes from
  // once the address itself names none.
  IRegionalschema region = *YGetRegionalschemaServer().GetEntry(Betrieb::Ausland);
  region.SetLandId(Stammdaten::Oesterreich);
  ASSERT_TRUE(YGetRegionalschemaServer().Save(region, NoError()));
  b.anschrift.SetLand(Y_ID());  // his region says it
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 1, 1000);
  const Y_LStringW waehrung = Je<Y_LStringW>(L"invoice_currency_code", L"divisa");
  const Rechnung dollar = b.Erstelle(beleg, "dollars");
  EXPECT_EQ(dollar.Wert(waehrung), "USD");
  EXPECT_EQ(dollar.Alle(Je<Y_LStringW>(L"postaladdress", L"sede")).back(),
            Je("Am Markt 1 Ulm 89073 AT", "Am Markt 1 38122 Trento AT"));
  // 1000.00 euros are 1083.70 dollars, and 19 % of them 205.90. Germany also states the VAT in
  // euros, as the last value of the breakdown: 190.00.
  EXPECT_EQ(dollar.Steuern(), Texte{Je("S 19.00 1083.70 205.90", "19.00 1083.70 205.90")});
  if (GetParam() == Deutschland) {
    EXPECT_EQ(dollar.Alle(L"vat_breakdown", {L"att_value"}).back(), "190.00");
  }

  // The two countries switch to euros in different ways: Germany by the view that is passed in,
  // Italy by its own setting. The document is the same as before and is not changed.
  if (GetParam() == Deutschland) b.ansicht = Betrieb::Mandant;
  b.italienisch.SetKundenAnsicht(false);
  const Rechnung euro = b.Erstelle(beleg, "dollar-customer-in-euro");
  EXPECT_EQ(euro.Wert(waehrung), "EUR");
  EXPECT_EQ(euro.Steuern(), Texte{Je("S 19.00 1000.00 190.00", "19.00 1000.00 190.00")});
}

// Quantities keep four places, as 1.82 m² at 400.00 would be 728.00 and not 728.16. Where a total
// was agreed or an accessory is settled into the price, the unit price follows from the total:
// 417.10 / 100 = 4.171, and (420.00 + 12.50) / 100 = 4.325.
TEST_P(ERechnungen, SquareMetresWithFourPlacesACreditAndAnAgreedTotal) {
  Betrieb b(GetParam());
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddFlaeche(beleg, 1, 1.8204, 400);
  b.AddFlaeche(beleg, 1, -0.5, 100);
  IPositionEntry& vereinbart = b.AddFlaeche(beleg, 1, 100, 4.2);
  ASSERT_TRUE(vereinbart.CreatePreisBearbeiter(Betrieb::Mandant, 0)->ChangeGesamtPreisTo(417.1, false));
  b.Aktualisiere(vereinbart);
  b.AddZubehoer(b.AddFlaeche(beleg, 1, 100, 4.2), Artikel::Griff, false);
  EXPECT_EQ(b.Erstelle(beleg, "square-metres").Zeilen(),
            Je<Texte>({"1 MTK 1.8204 400.00 728.16 S 19.00", "2 MTK -0.50 100.00 -50.00 S 19.00",
                       "3 MTK 100.00 4.17100000 417.10 S 19.00", "4 MTK 100.00 4.32500000 432.50 S 19.00"},
                      {"1 1.82040000 m2 400.00 728.16 19.00", "2 0.500 m2 -100.00 -50.00 19.00",
                       "3 100.00000000 m2 4.17100000 417.10 19.00", "4 100.00000000 m2 4.32500000 432.50 19.00"}));
}

// The currency has to be set before the document is begun, since it belongs to the customer and
// the document starts from his data.
IBeleg& BeginneIn(Betrieb& b, const Y_LStringW& isoCode, int nkStellen, double kurs) {
  b.SetKundenWaehrung(isoCode, nkStellen, kurs);
  return b.Beginne<Y_Rechnung>();
}

// 1.8204 m² at 19,831 yen are 36,100.35, and 36,100 are billed.
TEST_P(ERechnungen, SquareMetresInACurrencyWithoutDecimals) {
  Betrieb b(GetParam());
  IBeleg& beleg = BeginneIn(b, L"JPY", 0, 161.23);
  // 123 euros at 161.23 are 19,831 yen after rounding. As the billed amount is a whole 36,100, the
  // unit price is worked back from it: 36100 / 1.8204 = 19830.80641617, so that quantity times
  // price fits the line again.
  b.AddFlaeche(beleg, 1, 1.8204, 123);
  EXPECT_EQ(b.Erstelle(beleg, "yen").Zeilen(),
            Texte{Je("1 MTK 1.8204 19830.80641617 36100.00 S 19.00", "1 1.82040000 m2 19830.80641617 36100.00 19.00")});
}

// The cent by which the VAT in euros is adjusted would be four forints.
TEST_P(ERechnungen, ATotalMadeRoundInEurosLeavesTheVatInForintsAtItsRate) {
  Betrieb b(GetParam());
  IBeleg& beleg = BeginneIn(b, L"HUF", 2, 400);
  b.AddPosition(beleg, 1, 1000);
  ASSERT_TRUE(Y_BruttoSummenController(Betrieb::Mandant, beleg.GetSummenDaten())
                  .ChangeBruttoSummeTo(Betrieb::Betrag(1190.03)));  // 1000.02 and 190.01
  // 1000.02 euros at 400 are 400,008 forints, and 19 % of these are 76,001.52. The VAT is taken
  // from the forints and not converted from the 190.01 euros, which would give 76,004.00.
  EXPECT_EQ(b.Erstelle(beleg, "forints").Steuern(),
            Texte{Je("S 19.00 400008.00 76001.52", "19.00 400008.00 76001.52")});
}

TEST_P(ERechnungen, AmountsWithThreeDecimalsAreRefusedAndNotCut) {
  Betrieb b(GetParam());
  IBeleg& beleg = BeginneIn(b, L"TND", 3, 3.379);
  // 10.01 euros at 3.379 need three decimals. Rounding them to two would bill another amount than
  // the document states, so there is an error and no tree.
  b.AddPosition(beleg, 1, 10.01);  // 33.824
  EXPECT_EQ(b.Fehler(beleg), "ERF_ERR_ERECHNUNG_NKSTELLEN");
}

// The second would be in the amount payable, and nowhere else.
TEST_P(ERechnungen, ASecondVatOnTheSameAmountsIsRefused) {
  Betrieb b(GetParam());
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 1, 100);
  Y_MwstSettings settings = beleg.GetMwstSettings();
  settings.SetDoppelBerechnung(true);
  ASSERT_TRUE(beleg.ChangeMwstSettingsTo(settings, nullptr));
  // 100.00 with 19.00 and the second VAT of 7.00. The invoice could show only the first, and its
  // parts would not come to the 126.00 payable.
  EXPECT_EQ(beleg.GetBelegSumme(Betrieb::Mandant), Betrieb::Betrag(126));
  EXPECT_EQ(b.Fehler(beleg), "ERF_ERR_ERECHNUNG_ZWEI_STEUERN");
}

// Two windows at 300.00, each with a shutter, an offset handle at 7 %, and a lockable handle whose rose is shown.
TEST_P(ERechnungen, WhatAPositionShowsAndWhatItHolds) {
  Betrieb b(GetParam());
  // Used for an invoice and for an order, so the down payment below is claimed on the same goods
  // as are billed above.
  const auto fuelle = [&](IBeleg& beleg) {
    IPositionEntry& fenster = b.AddKonstruktion(beleg, {.mitRollladen = true}, 2);
    b.AddZubehoer(fenster, Artikel::Griff, false, Betrieb::Mwst7);
    b.AddZubehoer(fenster, Artikel::Schlossgriff, true)
        .GetFolgeZubehoerListe()
        ->pLast()
        ->SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
    b.Aktualisiere(fenster);
  };
  auto& beleg = b.Beginne<Y_Rechnung>();
  fuelle(beleg);
  const Rechnung r = b.Erstelle(beleg, "accessories");
  // The shutter, the lockable handle and its rose are shown with prices and get lines of their
  // own. The offset handle has none, but its rate differs from that of the window: 2 x 12.50 =
  // 25.00 must therefore be split off as "1-2", or it would be taxed at 19 %.
  EXPECT_EQ(
      r.Zeilen(),
      Je<Texte>({"1 H87 2 300.00 600.00 S 19.00", "1-2 H87 1 25.00 25.00 S 7.00", "1.0 H87 2 100.00 200.00 S 19.00",
                 "1.Z0 H87 2 35.20 70.40 S 19.00", "1.Z0.0 H87 2 2.40 4.80 S 19.00"},
                {"1 2.000 Stck 300.00 600.00 19.00", "2 1.000 25.00 25.00 7.00", "3 2.000 Stck 100.00 200.00 19.00",
                 "4 2.000 Stck 35.20 70.40 19.00", "5 2.000 Stck 2.40 4.80 19.00"}));

  auto& auftrag = b.Beginne<Y_Auftrag>();
  fuelle(auftrag);
  // Half of all that is taxed at 19 %: 600.00 + 200.00 + 70.40 + 4.80 = 875.20 gives 437.60. Half
  // of the 25.00 at 7 % is 12.50.
  EXPECT_EQ(b.Erstelle(b.AbschlagNachPositionen(auftrag, 50), "down-payment-by-positions").Zeilen(),
            Je<Texte>({"1 H87 1 437.60 437.60 S 19.00", "1-2 H87 1 12.50 12.50 S 7.00"},
                      {"1 1.000 437.60 437.60 19.00", "2 1.000 12.50 12.50 7.00"}));
}

// Two doors at 100.00, each with a handle at 12.50
TEST_P(ERechnungen, SummedAccessoriesAreBilledOnce) {
  Betrieb b(GetParam());
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.Summiere(auftrag, b.AddZubehoer(b.AddPosition(auftrag, 2, 100), Artikel::Griff, true));
  // 200.00 for the doors and 25.00 for the handles. If the handles were counted both at the door
  // and in the summed position, it would be 250.00.
  const Texte steuern{Je("S 19.00 225.00 42.75", "19.00 225.00 42.75")};
  EXPECT_EQ(b.Erstelle(b.AbschlagNachPositionen(auftrag, 100), "summed-down-payment").Steuern(), steuern);

  auto& beleg = b.Beginne<Y_Rechnung>();
  b.Summiere(beleg, b.AddZubehoer(b.AddPosition(beleg, 2, 100), Artikel::Griff, true));
  const Rechnung r = b.Erstelle(beleg, "summed");
  EXPECT_EQ(r.Steuern(), steuern);
  EXPECT_EQ(r.Zeilen(), Je<Texte>({"1 H87 2 100.00 200.00 S 19.00", "2 H87 2 12.50 25.00 S 19.00"},
                                  {"1 2.000 Stck 100.00 200.00 19.00", "2 2.000 Stck 12.50 25.00 19.00"}));
  // Without its only accessory the summed position has nothing to add up. It stays in the document
  // but must not become a line.
  ASSERT_TRUE(b.Pos(beleg).DeleteZubehoer(b.Pos(beleg).GetZubehoerListe()->pFirst()->GetKid()));
  b.Aktualisiere(b.Pos(beleg));
  EXPECT_EQ(b.Erstelle(beleg, "summed-none").Zeilen().size(), 1) << "none is left to pay";

  // With parts that are settled into their price, one of them at 7 %
  auto& mitTeilen = b.Beginne<Y_Rechnung>();
  b.Summiere(mitTeilen, b.AddZubehoer(b.AddPosition(mitTeilen, 2, 100), Artikel::Schlossgriff, true));
  // Position 1 is the summed one, counted from 0. Its last accessory gets the other rate, and so 2
  // x 2.40 = 4.80 leaves the settled price and becomes a line at 7 %.
  b.Pos(mitTeilen, 1).GetZubehoerListe()->pLast()->SetMwst(Betrieb::Mwst7);
  b.Aktualisiere(b.Pos(mitTeilen, 1));
  const Texte zeilen = b.Erstelle(mitTeilen, "summed-parts").Zeilen();
  // The first line is that of the doors, which is the same as above and therefore skipped.
  EXPECT_EQ(Texte(zeilen.begin() + 1, zeilen.end()),
            Je<Texte>({"2 H87 2 35.20 70.40 S 19.00", "2-2 H87 1 4.80 4.80 S 7.00"},
                      {"2 2.000 Stck 35.20 70.40 19.00", "3 1.000 4.80 4.80 7.00"}));
}

TEST_P(ERechnungen, WhatIsOnlyOfferedIsNotBilled) {
  Betrieb b(GetParam());
  auto& beleg = ZweiSaetze<Y_Rechnung>(b);
  ASSERT_TRUE(
      b.AddZubehoer(b.Pos(beleg), Artikel::Griff, true).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  ASSERT_TRUE(b.Pos(beleg, 1).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  b.Aktualisiere(b.Pos(beleg, 1));
  // Neither the optional handle on the first position nor the whole second one appears, so only
  // the three pieces are left, and the rate of 7 % goes with the second position.
  EXPECT_EQ(b.Erstelle(beleg, "options").Zeilen(),
            Texte{Je("1 H87 3 100.00 300.00 S 19.00", "1 3.000 Stck 100.00 300.00 19.00")});
}

// Letters go to his post-office box, and he has typed his VAT number as people do.
TEST_P(ERechnungen, TheBuyerIsNamedAsThePostAndTheTaxOfficeKnowHim) {
  Betrieb b(GetParam());
  b.umstId = Je<Y_LStringW>(L"de 811.111-111", L"it 09876 543210");
  // Without a street the post-office box takes its place, and the postcode must then be the one of
  // the box: 89070 and not 89073.
  b.anschrift.SetStrasse({});
  b.anschrift.SetPostfach(L"Postfach 10 20 30");
  b.anschrift.SetPlzPostfach(Je<Y_LStringW>(L"89070", L"38121"));
  const Rechnung r = b.Erstelle(ZweiSaetze<Y_Rechnung>(b), "post-office-box");
  const Texte adressen = r.Alle(Je<Y_LStringW>(L"postaladdress", L"sede"));
  EXPECT_EQ(adressen.back(), Je("Postfach 10 20 30 Ulm 89070 DE", "Postfach 10 20 30 38121 Trento IT"));
  // Blanks, dots and hyphens are dropped and small letters raised. Italy also takes off the
  // country prefix here.
  EXPECT_EQ(r.Alle(Je<Y_LStringW>(L"partytaxscheme", L"codicefiscale")).back(), Je("DE811111111 VAT", "09876543210"));
}

TEST_P(ERechnungen, TheUserHearsWhatIsMissingOfHisOwnCompany) {
  Betrieb b(GetParam());
  auto& beleg = ZweiSaetze<Y_Rechnung>(b);
  const IMandant ganzer = *YGetMandantenServer().GetMandant();
  // Takes one thing away from the company, creates an invoice and puts the complete company back,
  // so the cases don't affect each other. The messages are cleared right before the creation, and
  // the result says whether the hint came. The invoice itself must still be created.
  const auto fehltEtwas = [&](const std::function<void(IMandant&)>& aendere) {
    b.AendereMandant(aendere);
    b.errors.Clear();
    EXPECT_EQ(b.Fehler(beleg), "none");
    b.AendereMandant([&](IMandant& mandant) { mandant = ganzer; });
    return b.errors.Has(L"ERF_HINT_ERECHNUNG_FIRMA");
  };
  // The unchanged company comes first, to show that the hint is not simply always there.
  EXPECT_FALSE(fehltEtwas([](IMandant&) {}));
  EXPECT_TRUE(fehltEtwas([](IMandant& mandant) { mandant.SetUmstId({}); }));
  EXPECT_TRUE(fehltEtwas([](IMandant& mandant) { mandant.SetAnschrift({}); }));
  const bool deutsch = b.land == Deutschland;  // the Italian format needs neither
  EXPECT_EQ(fehltEtwas([](IMandant& mandant) { mandant.SetItKontakte({}); }), deutsch);
  EXPECT_EQ(fehltEtwas([](IMandant& mandant) { mandant.SetBankVerbindungen({}); }), deutsch);
}

TEST_P(ERechnungen, TheUserHearsWhatIsMissingOfTheBuyer) {
  Betrieb b(GetParam());
  EXPECT_EQ(b.Fehler(ZweiSaetze<Y_Rechnung>(b)), "none");
  EXPECT_EQ(b.GetMeldungen(), "");
  const auto fehltEtwas = [&] {
    // A new document is begun on each call, because address and conditions are copied into it at
    // the start; an older one would not see the changes made below.
    EXPECT_EQ(b.Fehler(ZweiSaetze<Y_Rechnung>(b)), "none");  // it can still be looked at
    const bool gesagt = b.errors.Has(L"ERF_HINT_ERECHNUNG_KAEUFER");
    b.errors.Clear();
    return gesagt;
  };
  const Y_Anschrift ganze = b.anschrift;
  // A blank counts as missing, just like an empty text.
  b.anschrift.SetOrt(L" ");
  EXPECT_TRUE(fehltEtwas());
  b.anschrift = ganze;
  b.anschrift.SetPlzStrasse({});
  EXPECT_TRUE(fehltEtwas());
  b.anschrift = ganze;
  b.umstId = L"99/123/45678";  // his tax number, which is none for an invoice
  EXPECT_TRUE(fehltEtwas());
  b.umstId = {};
  EXPECT_EQ(fehltEtwas(), b.land == Italien) << "where also a person is known by a number";
  // Italy accepts its own number without the prefix IT as well.
  b.umstId = Je<Y_LStringW>(L"DE811111111", L"09876543210");
  EXPECT_FALSE(fehltEtwas());
  // Replaces the answer set in the constructor by one without a customer number, which only
  // Germany asks for. The VAT number has to stay in the answer, or Italy would give its hint for
  // that reason.
  b.SetAntwort(L"partysvc", L"$trv_fill_objinfo", [&](const auto&, auto& answer) {
    Y_QuendObjInfo ohneNummer(Betrieb::Kunde);
    ohneNummer.AddAdditionalData(std::make_unique<Y_ExchangeValue>(L"umstid", b.umstId));
    ohneNummer.ToExchangeItem(&answer);
  });
  EXPECT_EQ(fehltEtwas(), b.land == Deutschland);
}

TEST_P(ERechnungen, WhatIsWrongIsNotSent) {
  Betrieb b(GetParam());
  EXPECT_EQ(b.Fehler(b.Beginne<Y_Rechnung>()), "ERF_ERR_ERECHNUNG_OHNE_ZEILEN");  // no receiver takes one without
  // From here on one document is spoilt in one way at a time and repaired before the next, so the
  // expected key can only come from the last change.
  auto& beleg = ZweiSaetze<Y_Rechnung>(b);
  b.Pos(beleg, 1).SetMwst(Y_ID(999));
  EXPECT_EQ(b.Fehler(beleg), "ERF_ERR_CALCULATING_MWSTSATZ");
  b.Pos(beleg, 1).SetMwst(Betrieb::Mwst7);
  beleg.SetBelegNummer(Y_LStringW());
  EXPECT_EQ(b.Fehler(beleg), b.land == Deutschland ? "ERF_ERR_ERECHNUNG_OHNE_NUMMER" : "ERF_ERR_ERECHNUNG_ITA_NUMMER");
  beleg.SetBelegNummer(Y_LStringW(L"7"));
  ASSERT_TRUE(beleg.ChangeBelegDatumTo({}));  // which the user has cleared
  EXPECT_EQ(b.Fehler(beleg), "ERF_ERR_ERECHNUNG_OHNE_DATUM");
  ASSERT_TRUE(beleg.ChangeBelegDatumTo(Y_Date(2026, 3, 5)));
  // Comes last, since the company is not put back and no later step could create an invoice.
  YGetMandantenServer().SetMandant({});
  EXPECT_EQ(b.Fehler(beleg), "ERF_ERR_ERECHNUNG_MANDANT");
}

TEST(ERechnung, OtherCountriesAndOtherDocumentsHaveNone) {
  Betrieb b(Deutschland);
  Y_ExchangeItemClass root(L"root");
  // The factory knows countries by their three-letter codes; for "DE" it gives no object and
  // reports the country.
  EXPECT_FALSE(Y_ERechnungErstellerFactory::CreateERechnungDatenErsteller(L"DE", root, b.workSpace.get(), nullptr));
  EXPECT_NE(b.GetMeldungen().find("unbekanntes Land: DE"), std::string::npos);
  const auto ersteller =
      Y_ERechnungErstellerFactory::CreateERechnungDatenErsteller(L"DEU", root, b.workSpace.get(), nullptr);
  // An offer is no error: the work succeeds and leaves the tree empty, so a caller has to look at
  // the tree as well as at the result.
  EXPECT_TRUE(ersteller->DoWork(&b.Beginne<Y_Angebot>(), Betrieb::Gp, {}, {}, {}));
  EXPECT_EQ(root.GetCount(), 0);
}

// ---- What only one country has

TEST(DeutscheERechnung, ASellerWithATaxNumberOnlyAndNoTerms) {
  Betrieb b(Deutschland);
  // Without a VAT number the tax number stands both as the identification and in the tax scheme,
  // there marked FC instead of VAT.
  b.AendereMandant([](IMandant& mandant) {
    mandant.SetUmstId({});
    mandant.SetSteuerNummer(L"99/123/45678");
  });
  b.anschrift.SetVorname(L"Anna");
  auto& beleg = b.Beginne<Y_Rechnung>();
  beleg.GetPositionsDaten()->SetPosNrInkrMode(InkrAus);
  b.AddPosition(beleg, 1, 100).SetArtikelNr({});
  b.Pos(beleg).SetKurzBez(L"Glasbruch");
  // Payment data without any terms makes the amount due on the date of the document.
  ASSERT_TRUE(beleg.SetZahlungsDaten(std::make_unique<Y_Zahlung>(&beleg)));
  const Rechnung r = b.Erstelle(beleg, "tax-number");

  EXPECT_EQ(r.Alle(L"party", {L"partyidentification", L"tradingname", L"partytaxscheme"}),
            (Texte{"99/123/45678 Fensterbau Beispiel GmbH 99/123/45678 FC", "K-100 Anna Berger Bau DE811111111 VAT"}));
  EXPECT_EQ(r.Wert(L"payment_terms"), "Fällig am 2026-03-05 2026-03-05");
  // The positions are not numbered and this one has no article number, yet the line needs an
  // identifier and gets "1".
  EXPECT_EQ(r.Alle(L"invoice_line", {L"invoice_line_identifier", L"item_name"}), Texte{"1 Glasbruch"});
}

// 119.00 less 238.00, which are not open to cash discount
TEST(DeutscheERechnung, WhoGetsMoneyTakesNoCashDiscount) {
  Betrieb b(Deutschland);
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 1, 100);
  IPositionEntry& zurueck = b.AddPosition(beleg, 1, -200);
  zurueck.SetSkontoFaehig(false);
  b.Aktualisiere(zurueck);
  // What is open to cash discount is positive, 119.00, but the total is -119.00. So the terms give
  // the due date only, without the coded discount.
  EXPECT_EQ(b.Erstelle(beleg, "refund").Wert(L"payment_terms"), "Fällig am 2026-04-04 2026-04-04");
}

TEST(DeutscheERechnung, NoTwoLinesShareANameAndNoNoteSeemsCoded) {
  Betrieb b(Deutschland);
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddKonstruktion(beleg, {.mitRollladen = true});
  // The shutter of the window is already "1.0" and the delivery is going to be "S1", so the
  // numbers typed by the user collide with both. A name that is taken gets a suffix that counts
  // up, 1.0/2 and then 1.0/3, and the first to use a name keeps it.
  for (const Y_LStringW& nummer : Y_String_Array{L"1.0", L"1.0", L"S1"}) b.AddPosition(beleg, 1, 10).SetPosNbr(nummer);
  b.AddBetrag<Y_LieferartEntry>(beleg, 50);
  EXPECT_EQ(b.Erstelle(beleg, "names").Alle(L"invoice_line_identifier"),
            (Texte{"1", "1.0", "1.0/2", "1.0/3", "S1", "S1/2"}));
  // A text between two # could be read as a code, as in the terms with #SKONTO#. A further blank
  // before the second # prevents that. A control character is dropped first; the vertical tab is
  // kept and, together with the blank after it, needs no addition.
  for (const auto& [bezeichnung, note] :
       std::initializer_list<std::pair<Y_LStringW, const char*>>{{L"Haus #12 #13", "Haus #12  #13"},
                                                                 {L"#NEU# Haus", "#NEU # Haus"},
                                                                 {L"#12\x1 #13", "#12  #13"},
                                                                 {L"#12\v #13", "#12\v #13"}}) {
    beleg.SetBezeichnung(bezeichnung, L"");
    EXPECT_EQ(b.Erstelle(beleg, "note").Wert(L"invoice_note"), note);
  }
}

TEST(DeutscheERechnung, WhoReadsItKnowsWhatWasDeducted) {
  Betrieb b(Deutschland, Betrieb::Ausland);
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 3, 100);
  // The order is B-1 and the partial invoice B-2, which is the number named in the deduction.
  b.Nimm(b.Teilrechnung(auftrag), b.Pos(auftrag), 1);
  IBeleg& schluss = b.Schlussrechnung(auftrag);
  for (const auto& [ansicht, text] :
       {std::pair(b.Gp, "Partial invoice B-2"), std::pair(b.Mandant, "Teilrechnung B-2")}) {
    b.ansicht = ansicht;
    // The text of the deduction follows the view: English for this foreign customer, German for
    // the company itself. It is in the last line, since deductions come after the positions.
    EXPECT_EQ(b.Erstelle(schluss, "deducted").Alle(L"item_description").back(), text);
  }
}

TEST(ItalienischeERechnung, RetentionsAndAmountsAfterVatAreRefusedWithTheReason) {
  Betrieb b(Italien);
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 100);
  IBeleg &teil = b.Teilrechnung(auftrag), &eine = b.Beginne<Y_Rechnung>(), &andere = b.Beginne<Y_Rechnung>();
  // The partial invoice gets its goods from the order, the other two need a position of their own.
  // Without one the refusal would be for having no lines.
  for (IBeleg* const beleg : {&eine, &andere}) b.AddPosition(*beleg, 1, 100);
  b.Nimm(teil, b.Pos(auftrag), 1);
  b.AddProzent<Y_SicherheitsEinbEntry>(teil, -5);
  b.AddProzent<Y_GewaehrleistungsEinbEntry>(eine, -5);
  b.AddBetrag<Y_ZuAbschlagNachMwstEntry>(andere, 5);
  // Two kinds of retention and an amount added after VAT would each make the amount payable differ
  // from taxable amounts plus taxes, so all three give the same error.
  for (IBeleg* const beleg : {&teil, &eine, &andere}) EXPECT_EQ(b.Fehler(*beleg), "ERF_ERR_ERECHNUNG_ITA_EINBEHALT");
}

TEST(ItalienischeERechnung, LineNumbersBeginAgainWhereTheFormatEnds) {
  Betrieb b(Italien);
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 1, 100);
  Y_ExchangeItemClass body(L"fatturaelettronicabody");
  // The body already holds 9998 lines when the position is added, so the first run writes number
  // 9999 and the second has to start again at 1. The class for the positions is called directly,
  // as a document of that size would be slow to build.
  auto& lines = body.AddNew<Y_ExchangeItemSequence>(L"datibeniservizi");
  while (lines.GetCount() < 9998) lines.AddNew<Y_ExchangeItemClass>(L"dettagliolinee");
  for (const Y_LStringW& nummer : Y_String_Array{L"9999", L"1"}) {
    ASSERT_TRUE(Y_PosTabERechnungItaDatenErsteller(body, nullptr).DoWork(beleg.GetPositionsDaten(), b.Gp, {}, {}, {}));
    EXPECT_EQ(YItemClass(lines.GetItemByIdx(lines.GetCount() - 1))->GetItemValue(L"numerolinea")->GetStringValue(),
              nummer);
  }
}

TEST(ItalienischeERechnung, WhoTheBuyerIs) {
  Betrieb b(Italien);
  // Bills a new document with the current address, number and characteristics, and returns the
  // receiver code, the certified mail address and the buyer's data as one text. As the address is
  // copied when the document is begun, changes to b take effect with the next call.
  const auto kaeufer = [&](const std::string& name) {
    auto& beleg = b.Beginne<Y_Rechnung>();
    Y_ItKontaktListe kontakte;
    kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::EMail_Rechnung(), L"rossi@pec.example"));
    beleg.SetItKontakte(kontakte);
    b.AddPosition(beleg, 1, 100);
    const Rechnung r = b.Erstelle(beleg, name);
    return r.Alle(L"fatturaelettronicaheader", {L"codicedestinatario", L"pecdestinatario", L"cessionariocommittente"})
        .front();
  };
  // Without a code for the receiver seven zeros stand in its place, and the mail address says
  // where the invoice goes.
  EXPECT_EQ(kaeufer("firm-without-characteristics"),
            "0000000 rossi@pec.example 09876543210 Rossi Costruzioni Am Markt 1 38122 Trento IT");
  b.anschrift.SetVorname(L"Comune di Trento");  // as the address of a tender may have it
  b.anschrift.SetName({});
  EXPECT_EQ(kaeufer("one-line"), "0000000 rossi@pec.example 09876543210 Comune di Trento Am Markt 1 38122 Trento IT");

  // A number of this form belongs to a person, so first name and name are both given, in that
  // order.
  b.umstId = L"RSSMRA80A01L378X";
  b.anschrift.SetVorname(L"Mario");
  b.anschrift.SetName(L"Rossi");
  EXPECT_EQ(kaeufer("person"), "0000000 rossi@pec.example RSSMRA80A01L378X Mario Rossi Am Markt 1 38122 Trento IT");

  b.anschrift.SetLand(Stammdaten::Oesterreich);
  b.anschrift.SetPlzStrasse(L"6020");
  b.umstId = L"CHE-123.456.789 MWST";  // as long as the number of an Italian person
  // Without its punctuation the Swiss number has 16 characters, like that of an Italian person,
  // but must not be taken for one. The country of the address goes before it, and a postcode that
  // has not five digits becomes 00000.
  EXPECT_EQ(kaeufer("swiss-number"),
            "0000000 rossi@pec.example AT CHE123456789MWST Mario Rossi Am Markt 1 00000 Trento AT");
  // Here the number begins with a country code of its own, which is split off: AT and U12345678.
  b.umstId = L"ATU12345678";
  EXPECT_EQ(kaeufer("foreign-person"), "0000000 rossi@pec.example AT U12345678 Mario Rossi Am Markt 1 00000 Trento AT");

  b.merkmale.resize(2);
  b.merkmale[0].SetMerkmalId(Y_ID(1));
  // Marked as not private, the buyer is a firm, and the first name is left out although the
  // address has one.
  b.merkmale[0].SetBool(false);
  b.merkmale[1].SetMerkmalId(Y_ID(2));
  b.merkmale[1].SetText(Y_LStringW(L"abc1234 "));
  b.italienisch.SetMerkmalForKundePrivato(Y_ID(1));
  b.italienisch.SetMerkmalForCodiceDestinario(Y_ID(2));
  // The code of the receiver is trimmed and written in capitals, and since there is one the mail
  // address is left out.
  EXPECT_EQ(kaeufer("foreign-firm"), "ABC1234 AT U12345678 Rossi Am Markt 1 00000 Trento AT");

  b.umstId = {};  // neither a person nor a firm, as the owners of a house
  b.anschrift.SetLand(Stammdaten::Deutschland);
  b.anschrift.SetPlzStrasse(L"89073");
  b.merkmale[1].SetText(Y_LStringW(L"80012345678"));
  // The second characteristic now means the fiscal code instead of the receiver's code. The first
  // setting must be cleared, or the same text would be used for both.
  b.italienisch.SetMerkmalForCodiceDestinario({});
  b.italienisch.SetMerkmalForCodiceFiscale(Y_ID(2));
  // Without a VAT number only the characteristic decides whether the buyer is a person, and so
  // whether the first name is shown. The foreign postcode stays, as it has five digits.
  for (const bool privat : {false, true}) {
    b.merkmale[0].SetBool(privat);
    EXPECT_EQ(kaeufer("fiscal-code-" + std::to_string(privat)), "0000000 rossi@pec.example 80012345678 " +
                                                                    std::string(privat ? "Mario " : "") +
                                                                    "Rossi Am Markt 1 89073 Trento DE");
  }
}

TEST(ItalienischeERechnung, TextsFitTheFormat) {
  Betrieb b(Italien);
  b.AendereMandant([](IMandant& mandant) {
    Y_ItKontaktListe kontakte;
    kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Phone(), L"(0471)\u00A012\u201334"));
    mandant.SetItKontakte(kontakte);
    mandant.SetEoriNummer(L"it 01234567890 1234");
    mandant.SetSteuerNummer(L"IT 01234567890");
  });
  b.anschrift.SetPlzStrasse(L"I-38122 ");
  auto& beleg = b.Beginne<Y_Rechnung>();
  beleg.SetBelegNummer(L"RE-2026-00017");
  // 200 characters fit into one causale. The euro sign becomes "EUR", so the text grows to 202:
  // the E is the 200th and "UR" goes into a second item.
  beleg.SetBezeichnung(Y_LStringW(std::wstring(199, L'x') + L"€"), L"");
  IRTFStream text;
  // Characters that the format lacks are replaced by similar ones, or by a question mark. The
  // first part then has 35 characters, so 965 of the 1000 letters fit until the limit of 1000 is
  // reached.
  text.SetText(L"„Tür“ – ≤ 5 € ✓ Kovač, Șerban…" + Y_LStringW(std::wstring(1000, L'y')));
  ASSERT_TRUE(b.AddPosition(beleg, 1, 100).SetLangText(text, Betrieb::Gp));
  const Rechnung r = b.Erstelle(beleg, "texts");

  // Ten characters are allowed here, and the last ten are kept, as the end of a number tells the
  // documents apart.
  EXPECT_EQ(r.Wert(L"progressivoinvio"), "2026-00017");
  EXPECT_EQ(r.Wert(L"contatti"), "04711234");
  EXPECT_EQ(r.Wert(L"codeori"), "IT012345678901234");
  EXPECT_EQ(r.Alle(L"codicefiscale").front(), "01234567890");
  EXPECT_EQ(r.Alle(L"cap").back(), "38122");
  EXPECT_EQ(r.Alle(L"causale"), (Texte{std::string(199, 'x') + "E", "UR"}));
  EXPECT_EQ(r.Wert(L"descrizione"), "\"Tür\" - <= 5 EUR ? Kovac, Serban..." + std::string(965, 'y'));

  // The first has 21 characters, the second a dash outside ASCII and the third no digit. Unlike
  // other texts a document number is not adapted but refused, because it must be the same as on
  // the document.
  for (const Y_LStringW& nummer : Y_String_Array{L"RE-2026-00017-Bau-Ulm", L"2026–17", L"Storno"}) {
    beleg.SetBelegNummer(nummer);
    EXPECT_EQ(b.Fehler(beleg), "ERF_ERR_ERECHNUNG_ITA_NUMMER");
  }
}

// The schema would refuse the whole invoice for any of them, and needs none.
TEST(ItalienischeERechnung, ValuesThatTheFormatDoesNotKnowAreLeftOut) {
  Betrieb b(Italien);
  const auto kontakte = [](const Y_LStringW& telefon, const Y_LStringW& mail) {
    Y_ItKontaktListe liste;
    liste.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Phone(), telefon));
    liste.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::EMail(), mail));
    liste.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::EMail_Rechnung(), mail));
    return liste;
  };
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 1, 100);
  // Puts the values into the company and the buyer's contacts, bills the same document again and
  // reads back the items they belong to. An item that was left out gives an empty text.
  const auto optionale = [&](const Y_LStringW& telefon, const Y_LStringW& mail, const Y_LStringW& eori,
                             const Y_LStringW& steuerNummer, const Y_LStringW& konto) {
    b.AendereMandant([&](IMandant& mandant) {
      mandant.SetItKontakte(kontakte(telefon, mail));
      mandant.SetEoriNummer(eori);
      mandant.SetSteuerNummer(steuerNummer);
      Y_BankVerbindungsListe banken = mandant.GetBankVerbindungen();
      banken.front().SetKontoNummer(konto);
      mandant.SetBankVerbindungen(banken);
    });
    beleg.SetItKontakte(kontakte(telefon, mail));
    const Rechnung r = b.Erstelle(beleg, "optional-" + eori.ToUtf8());
    // The seller's number comes first in the tree. If it is left out, the first one found is the
    // buyer's, which is why that is expected in the second call.
    return Texte{r.Wert(L"contatti"), r.Wert(L"pecdestinatario"), r.Wert(L"codeori"), r.Alle(L"codicefiscale").front(),
                 r.Wert(L"iban")};
  };
  EXPECT_EQ(
      optionale(L"0471 1234", L" a.b@pec.it ", L"IT01234567890", L"01234567890", L"IT60X0542811101000000123456"),
      (Texte{"04711234 a.b@pec.it", "a.b@pec.it", "IT01234567890", "01234567890", "IT60X0542811101000000123456"}));
  const std::string kaeufer = "09876543210";
  EXPECT_EQ(optionale(L"112\x01\x01", L"Rossi, Bau@it", L"DE123", L"93815/08152", L"68 201 01"),
            (Texte{"", "", "", kaeufer, ""}));

  // Values that may be missing are left out silently. The postcode below can't be, so the user
  // gets a hint, though the invoice can still be looked at.
  EXPECT_FALSE(b.errors.Has(L"ERF_HINT_ERECHNUNG_KAEUFER"));
  b.anschrift.SetPlzStrasse(L"118");  // which it does need
  // The document has its own copy of the address, so a change has to be set there too.
  beleg.SetAnschrift(b.anschrift);
  EXPECT_EQ(b.Fehler(beleg), "none");
  EXPECT_TRUE(b.errors.Has(L"ERF_HINT_ERECHNUNG_KAEUFER"));

  b.anschrift.SetPlzStrasse(L"38122");
  beleg.SetAnschrift(b.anschrift);
  b.merkmale.emplace_back().SetMerkmalId(Y_ID(1));
  b.italienisch.SetMerkmalForCodiceDestinario(Y_ID(1));
  for (const Y_LStringW& code : Y_String_Array{L"ABC1234", L"ABC123"}) {
    b.merkmale.back().SetText(code);
    b.errors.Clear();
    EXPECT_EQ(b.Fehler(beleg), "none");
    // A code needs seven characters: ABC1234 passes without a word, ABC123 brings the hint.
    EXPECT_EQ(b.errors.Has(L"ERF_HINT_ERECHNUNG_KAEUFER"), code.Length() != 7);
  }
}

// The 10 % go into the unit price, 500.00 to 450.00, and the discount has no line any more. The
// delivery is an amount and not part of the goods, so it keeps its line.
TEST(ItalienischeERechnung, DiscountsSettledIntoThePositions) {
  Betrieb b(Italien);
  b.italienisch.SetVerrechnen(true);
  auto& beleg = b.Beginne<Y_Rechnung>();
  b.AddPosition(beleg, 2, 500);
  b.AddProzent<Y_KundenRabattEntry>(beleg, -10);
  b.AddBetrag<Y_LieferartEntry>(beleg, 50);
  EXPECT_EQ(b.Erstelle(beleg, "settled").Zeilen(),
            (Texte{"1 2.000 Stck 450.00 900.00 19.00", "2 1.000 50.00 50.00 19.00"}));
  // The settling is done in the tree only; the positions of the document must still come to
  // 1000.00 afterwards.
  EXPECT_EQ(beleg.GetBelegPositionsSumme(Betrieb::Gp), Betrieb::Betrag(1000));

  beleg.GetZahlungsDaten()->GetZuZahlendeBetraegeJeMwst(Betrieb::Gp).RemoveAll();  // as in an old record
  // The amounts payable for each rate are missing, yet the summary is right: 1000 - 100 + 50 =
  // 950.00, with 180.50 of VAT.
  EXPECT_EQ(b.Erstelle(beleg, "old-terms").Steuern(), Texte{"19.00 950.00 180.50"});

  // 10 % of 0.14 are one cent, which 1,000 pieces make 10.00 instead of 14.00: such a discount keeps its line.
  auto& schrauben = b.Beginne<Y_Rechnung>();
  b.AddPosition(schrauben, 1000, 0.14);
  b.AddProzent<Y_KundenRabattEntry>(schrauben, -10);
  EXPECT_EQ(b.Erstelle(schrauben, "not-settled").Zeilen(),
            (Texte{"1 1000.000 Stck 0.14 140.00 19.00", "2 1.000 -14.00 -14.00 19.00"}));
}

// 3,000.03 at 19 % are 570.01; of that five down payments of 500.03 have taken 95.01 each, which leaves 94.96.
TEST(ItalienischeERechnung, RoundingsOfDownPaymentsDoNotAddUpInTheTax) {
  Betrieb b(Italien);
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 3000.03);
  for (int i = 0; i < 5; ++i) b.Abschlag(auftrag, {{Betrieb::Mwst19, 500.03}});
  // The net amount left is 3000.03 - 2500.15 = 499.88, and 19 % of it are 94.98. The tax follows
  // this rate rather than the 94.96 that remain by subtraction, which differ only by the
  // roundings.
  EXPECT_EQ(b.Erstelle(b.Schlussrechnung(auftrag), "five-down-payments").Steuern(), Texte{"19.00 499.88 94.98"});
}

// The second down payment has taxed the first once more, at its own rate.
TEST(ItalienischeERechnung, DownPaymentsKeepTheRateAtWhichTheLastOneWasBilled) {
  Betrieb b(Italien);
  // Changes the rate of one key in the settings of a single document, so that order, down payments
  // and final invoice can differ in it. The key stays the same.
  const auto mitSatz = [](IBeleg& beleg, double satz, const Y_ID& mwst = Betrieb::Mwst19) -> IBeleg& {
    Y_MwstSettings neue = beleg.GetMwstSettings();
    for (Y_MWSTTabellenEntry& key : neue.GetMwstIterator())
      if (key.GetMWSTKeyID() == mwst) key.SetProzent(satz);
    EXPECT_TRUE(beleg.ChangeMwstSettingsTo(neue, nullptr));
    return beleg;
  };
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 1000);
  b.Abschlag(auftrag, {{Betrieb::Mwst19, 400}});
  mitSatz(b.Abschlag(auftrag, {{Betrieb::Mwst19, 100}}), 20);
  const Rechnung r = b.Erstelle(mitSatz(b.Schlussrechnung(auftrag), 22), "final-after-new-rates");
  // The goods have the 22 % of the final invoice, but both down payments are deducted at 20 %. The
  // first was billed at 19 %, and the second took it into account once more at its own rate.
  EXPECT_EQ(r.Zeilen(), (Texte{"1 1.000 Stck 1000.00 1000.00 22.00", "2 1.000 -400.00 -400.00 20.00",
                               "3 1.000 -100.00 -100.00 20.00"}));
  EXPECT_EQ(r.Steuern(), (Texte{"22.00 1000.00 220.00", "20.00 -500.00 -100.00"}));

  // One for goods that the order does not have any more
  auto& anderer = b.Beginne<Y_Auftrag>();
  // The goods are all at 19 %, so the final invoice has a 7 % key only through the down payment.
  // Setting that key to 5 % must not change the deduction, which stays at 7.00.
  b.AddPosition(anderer, 1, 1000);
  b.Abschlag(anderer, {{Betrieb::Mwst7, 100}});
  EXPECT_EQ(b.Erstelle(mitSatz(b.Schlussrechnung(anderer), 5, Betrieb::Mwst7), "final-without-goods-at-7").Steuern(),
            (Texte{"19.00 1000.00 190.00", "7.00 -100.00 -7.00"}));

  // A company that has replaced the key since, and has another one of the old rate
  IMWSTKey neuer = *YGetMWSTKeySystemServer().GetEntry(Betrieb::Mwst19);
  neuer.SetKid(Y_ID(205));
  ASSERT_TRUE(YGetMWSTKeySystemServer().Save(neuer, NoError()));
  auto& dritter = b.Beginne<Y_Auftrag>();
  b.AddPosition(dritter, 1, 1000);
  b.Abschlag(dritter, {{Betrieb::Mwst19, 100}});
  Y_MwstSettings neue = dritter.GetMwstSettings();
  Y_MWSTTabellenEntry& ersetzt = *neue.GetMwstIterator().pFind(&Y_MWSTTabellenEntry::GetMWSTKeyID, Betrieb::Mwst19);
  // The entry in the table changes its key and its rate together, so the old key is no longer
  // found there. Montage19 still has 19 %, and must not be mistaken for the key of the first down
  // payment.
  ersetzt.SetMWSTKeyID(neuer.GetKid());
  ersetzt.SetProzent(22);
  neue.SetDefaultMWSTKeyID(neuer.GetKid());
  ASSERT_TRUE(dritter.ChangeMwstSettingsTo(neue, nullptr));
  // Claims nothing itself. It only makes the last down payment one that has the new settings,
  // while the 100.00 before it were billed under the old key and are still deducted at 19 %.
  IBeleg& abschlag = b.Abschlag(dritter, {});
  ASSERT_TRUE(abschlag.ChangeMwstSettingsTo(neue, nullptr));
  IBeleg& schluss = b.Schlussrechnung(dritter);
  ASSERT_TRUE(schluss.ChangeMwstSettingsTo(neue, nullptr));
  EXPECT_EQ(b.Erstelle(schluss, "final-after-new-key").Steuern(),
            (Texte{"22.00 1000.00 220.00", "19.00 -100.00 -19.00"}));
  b.errors.Clear();  // the position has got the new key
}

TEST(DeutscheERechnung, TheUserHearsOfAUnitWithoutACode) {
  Betrieb b(Deutschland);
  // Both the sign m² and the code itself are recognised, "qm" is not. The invoice is created all
  // the same, so only the hint tells the user of the unit.
  for (const auto& [kurzBez, meldung] : {std::pair(L"m²", false), {L"MTK", false}, {L"qm", true}}) {
    IEinheit einheit = *YGetEinheitenServer().GetEntry(Stammdaten::Quadratmeter);
    einheit.SetKurzBez(Y_LStringW(kurzBez));
    ASSERT_TRUE(YGetEinheitenServer().Save(einheit, NoError()));
    auto& rechnung = b.Beginne<Y_Rechnung>();
    b.AddFlaeche(rechnung, 1, 2.5, 100);
    EXPECT_EQ(b.Fehler(rechnung), "none");
    EXPECT_EQ(b.errors.Has(L"ERF_HINT_ERECHNUNG_EINHEIT"), meldung) << b.GetMeldungen();
  }
  auto& rechnung = b.Beginne<Y_Rechnung>();
  b.AddPosition(rechnung, 1, 100);
  b.AddBetrag<Y_LieferartEntry>(rechnung, 50);
  ASSERT_TRUE(YGetEinheitenServer().Delete(Stammdaten::Stueck, NoError()));
  EXPECT_EQ(b.Fehler(rechnung), "ERF_ERR_EINHEIT_NOT_FOUND_KEY");  // and no invoice without quantities
  b.errors.Clear();
}

TEST(DeutscheERechnung, TheHostsFilesGiveUnitCodesAndTypeCodes) {
  Betrieb b(Deutschland);
  const TempFolder ordner;
  // The first entry for a unit counts, so Stck stays C62. The line with a third field is not taken
  // over, and names are matched with their case: "KG" does not find "kg" and is returned as it is.
  ordner.Write("erechdeuunit.ini", "Stck|C62\nStck|XX\nRolle|XRO|1\n\nkg|KGM\n");
  ordner.Write("system.ini", "[ERECHNUNG_DE]\nUSE_STANDARD_RECHNUNGSARTEN=1\n");
  // Has to be installed before the codes are read in the next line. They are kept from then on, so
  // they can be checked below although the file is gone by then.
  YGetSettings().Install(std::make_unique<LogSettings>(ordner.Directory().GetDir()));
  const Y_ERechDeuDict codes;
  auto& auftrag = b.Beginne<Y_Auftrag>();
  b.AddPosition(auftrag, 1, 100);
  IBeleg& rechnung = b.Teilrechnung(auftrag);
  b.Nimm(rechnung, b.Pos(auftrag), 1);
  // Goes past Betrieb, so no settings are passed and the type comes from the host's file: 326
  // instead of the 876 used for a partial invoice elsewhere.
  const Rechnung r(ERechnung::Erstelle(rechnung, *b.workSpace, {L"DEU"}, NoError()));
  std::filesystem::remove(ordner.Path() / "erechdeuunit.ini");
  std::filesystem::create_directory(ordner.Path() / "erechdeuunit.ini");  // it is there, and cannot be read
  // Created after the first reading, so the file error that it records can only come from the
  // second.
  RecordingErrorHandler handler;
  const Y_ERechDeuDict ohneDatei;
  // Takes the settings out again before anything is checked, as they point to a folder that is
  // deleted at the end of the test.
  YGetSettings().Install(std::unique_ptr<ISystemSettings>());

  EXPECT_TRUE(handler.Has(L"YCORE_ERR_FILE"));
  EXPECT_EQ(r.Wert(L"invoice_type_code"), "326");
  // MTK and HUR are not in the file above, so codes that are built in remain beside those of the
  // host.
  for (const auto& [einheit, code] :
       Y_StringKeyValueMap{{L"Stck", L"C62"}, {L"m²", L"MTK"}, {L"Std", L"HUR"}, {L"Rolle", L"Rolle"}, {L"KG", L"KG"}})
    EXPECT_EQ(codes.GetCode(einheit), code);
}
}  // namespace
