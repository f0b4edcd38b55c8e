/*
 * Checks two reports that lead from the sum of the positions to the amount payable, one as an
 * overview and one as a table of totals. Entries are booked first, then the document is
 * recalculated, and only then are its totals reported and compared as text.
 */
#include "lumo/pricereports/YBelegSummenReporter.h"
#include "lumo/pricereports/YSumTabReporter.h"
#include "platform/screen/YResource.h"
#include "support/ReportZeilen.h"
#include "support/TestBuecher.h"

namespace {
using SummenUebersicht = TestBuecher;

TEST_F(SummenUebersicht, AddsUpFromThePositionsToTheAmountPayableAsTheTableOfTotalsDoes) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  beleg = &Neu(L"Y_SchlussRechnung", &Neu(L"Y_Auftrag"));
  Buche({.Preis = 1000});
  AddZeile({.Betrag = 50});
  AddZeile({.Betrag = -100});
  AddTeilRechnung(400, 0);
  AddAbschlag(100);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Y_Report report;
  ASSERT_TRUE(Y_BelegSummenReporter(nullptr).DoWork(beleg, report));
  const std::string seite = ReportText(report);
  // The part invoice counts among the net deductions, -100.00 - 400.00 = -500.00. The down payment
  // comes off after tax, with its own tax: 119.00.
  EXPECT_NE(seite.find("|Summe der Positionen|1.000,00 €|Kundenrabatt|0,00 €|Sonstige Zuschläge|50,00 €"
                       "|Sonstige Abschläge|-500,00 €|Nettosumme|550,00 €|Mehrwertsteuer|104,50 €|Bruttosumme|654,50 €"
                       "|Zu- und Abschläge nach Mehrwertsteuer|-119,00 €|Zu zahlender Betrag|535,50 €|"),
            seite.npos)
      << seite;

  // Though added last, the 10 % are taken from 950.00, before the part invoice. The 5 % are taken
  // from the gross sum of 541.45, before the down payment, and give 27.07.
  AddZeile({.Prozent = -10});
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Y_Report tabelle;
  ASSERT_TRUE(Y_SumTabReporter(0).DoWork(beleg->GetSummenDaten(), tabelle));
  EXPECT_EQ(
      ReportText(tabelle),
      "|Summen, Zu- und Abschläge|Bezeichnung|Netto|MwSt.|%|Summe|Summe der Positionen|1.000,00 €|50,00 €|-100,00 €"
      "|-10,00 %|-95,00 €|Teilrechnung  vom |855,00 €|-400,00 €|Nettosumme|455,00 €"
      "|zzgl. 19 % MwSt.|455,00 €|19,00 %|86,45 €|Bruttosumme|541,45 €|Abschlagszahlung  vom |541,45 €|-119,00 €"
      "|-5,00 %|-27,07 €|Zu zahlender Betrag|395,38 €|davon mit Steuerschlüssel 19 (Regelsteuersatz)|395,38 €");
}

TEST_F(SummenUebersicht, ADiscountThatTakesNothingOffIsInNoTotals) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  const auto zeigtRabatt = [&] {
    Y_Report report;
    EXPECT_TRUE(Y_SumTabReporter(0).DoWork(beleg->GetSummenDaten(), report));
    return ReportText(report).find("|-7,77 €|") != std::string::npos;
  };
  AddZeile({.Betrag = -7.77});
  // Nothing is booked yet, so there is no amount the discount could reduce. With a position of
  // 1000.00 the same entry appears.
  EXPECT_FALSE(zeigtRabatt());
  Buche({.Preis = 1000});
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_TRUE(zeigtRabatt());
}
}  // namespace
