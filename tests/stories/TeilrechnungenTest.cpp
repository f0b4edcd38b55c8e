// Partial invoices and the final one: each shows what those before it have billed, and deducts it.
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"
#include "stories/Abrechnung.h"
#include "support/TestBuecher.h"

namespace {
// Builds orders with invoices that follow on from them and compares what each invoice asks for
// with amounts worked out by hand. An order gets positions and sum lines, an invoice is created
// with the order as its reference, SetzeFort links it to the invoices before it, and Nimm or
// NimmAlles moves pieces into it. A continued invoice holds the pieces of its predecessors as well
// and deducts what they came to, so its sum is what it adds. Messages gather in the shared errors,
// so a test that provokes one clears it before it checks for the next.
class Teilrechnungen : public Abrechnung {
 protected:
  // The percentage is given as a positive number, because SetAbschlag already makes it a
  // deduction: 10 stands for less 10 %. AddProzentZeile, used in the other tests, takes the sign
  // with the number and gets -10 for the same.
  template <class Vorlage>
  static Vorlage Abzug(double prozent) {
    Vorlage vorlage;
    vorlage.SetAbschlag(true);
    vorlage.SetProzentWert(true);
    vorlage.SetValue(prozent);
    return vorlage;
  }
};

// A window, or freight in one that had nothing to deduct yet. The user hears of the freight, since the order has none.
TEST_F(Teilrechnungen, WhatComesLateIntoTheFirstIsChargedOnce) {
  // Both rounds must come to 1,170.00: ten windows at 100.00 with 19 % are 1,190.00, and the 20.00
  // behind the VAT go off once although three invoices follow one another. The freight of 50.00 in
  // the second round does not raise that total, because the order does not know it.
  for (const bool warLeer : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 10, 100);
    auto& erste = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(erste);
    if (!warLeer) Nimm(erste, Pos(auftrag), 3);
    AddProzentZeile<Y_SicherheitsEinbEntry>(erste, -10);
    AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(erste, -20);
    auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(zweite);
    Nimm(zweite, Pos(auftrag), 2);
    // The first invoice changes after the second has been continued from it. The deduction must
    // follow that change, or the late window or the freight would be counted wrongly over the
    // whole chain.
    if (warLeer) AddBetragsZeile<Y_LieferartEntry>(erste, 50);
    else Nimm(erste, Pos(auftrag), 1);
    // Without freight the windows are spread as 3 + 1 in the first invoice, 2 in the second and
    // the remaining 4 here.
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, auftrag);
    EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant),
              Betrag(1190 - 20));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), warLeer) << GetMeldungen();
    errors.Clear();
  }
}

// Follows one order through two partial invoices and the final one, saving and loading after each
// step, so that the sums checked are those that survive storage. It ends with errors.IsEmpty(), so
// a message provoked on the way has to be cleared where it arises.
TEST_F(Teilrechnungen, TheSecurityComesBackAndTheWarrantyIsRetained) {
  // Ten windows at 1,000.00 EUR = 1,083.70 USD, two doors at 2,500.00 EUR = 2,709.25 USD
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 10, 1000);
  AddPosition(*auftrag, 2, 2500);
  // What is used after this call is held through Merke. The tests with plain references do not
  // touch them again once they have saved and loaded.
  SpeichereUndLade();
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(17850));
  // The unit prices are converted first and then multiplied: 10 x 1,083.70 + 2 x 2,709.25 =
  // 16,255.50. The VAT of 3,088.545 is rounded to 3,088.55.
  EXPECT_EQ(auftrag->GetBelegSumme(Gp), Betrag(19344.05));  // 16,255.50 and 3,088.55

  const auto erste = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  Nimm(*erste, Pos(*auftrag, 0), 4);
  // The line is created for the sum table that will take it, filled from the template and then
  // handed over by move, so the pointer must not be used after the append.
  auto sicherheit = Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(erste->GetSummenDaten());
  const auto zehn = Abzug<Y_Sicherheit>(10);
  ASSERT_TRUE(sicherheit->CopyFrom(&zehn));
  // Appending alone is not relied on for the totals; AktualisiereAlles works them out with the new
  // line. The && keeps it from running when the append is refused.
  ASSERT_TRUE(erste->GetSummenDaten()->AppendSicherheitsEinbehaltEntry(std::move(sicherheit)) &&
              erste->AktualisiereAlles());
  SpeichereUndLade();
  EXPECT_EQ(erste->GetBelegSumme(Mandant), Betrag(4284));  // 4,000.00 less 10 %, and 19 %
  // 4 x 1,083.70 = 4,334.80, less 433.48 for the security, leaves the 3,901.32 on which the VAT is
  // taken.
  EXPECT_EQ(erste->GetBelegSumme(Gp), Betrag(4642.57));    // 3,901.32 and 741.25
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::TeilUebernommen());

  const auto zweite = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*zweite);
  Nimm(*zweite, Pos(*auftrag, 0), 3);
  Nimm(*zweite, Pos(*auftrag, 1), 1);
  SpeichereUndLade();
  // Eight pieces, not four: the second invoice has the 4 windows of the first, its own 3 and a
  // door. Its sum stays small only because the first invoice is deducted again.
  EXPECT_EQ(zweite->GetPosStkZahl(), 8);
  EXPECT_EQ(zweite->GetBelegSumme(Mandant), Betrag(5890.50));  // 9,500.00 less 10 %, less 3,600.00, and 19 %
  EXPECT_EQ(zweite->GetBelegSumme(Gp), Betrag(6383.53));  // 10,295.15 - 1,029.52 - 3,901.32 = 5,364.31, and 1,019.22
  // Of the twelve pieces of the order 3 windows and 1 door are left. Pieces that the second
  // invoice took over from the first do not count twice.
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 4);
  // The security came along with SetzeFort, and a sum table takes only one. The second attempt has
  // to return false and report it, and must leave the invoice usable for the steps below.
  EXPECT_FALSE(zweite->GetSummenDaten()->AppendSicherheitsEinbehaltEntry(  // it has that of the first one
      Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(zweite->GetSummenDaten())));
  EXPECT_TRUE(errors.Has(L"STD_ERROR"));
  errors.Clear();

  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
  SetzeFort(*schluss);
  NimmAlles(*schluss, *auftrag);
  SpeichereUndLade();
  EXPECT_EQ(schluss->GetPosStkZahl(), 12);
  // With no security of its own the final invoice asks for the full value less what was billed,
  // and so the retained amounts come back: 15,000.00 - 3,600.00 - 4,950.00 = 6,450.00.
  EXPECT_FALSE(schluss->GetSummenDaten()->ContainsSicherheitsEinbehalt());
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  // Rounding may not leave a cent over in either currency. The final invoice takes up the rest,
  // 7,675.50 in euros and 8,317.95 in dollars. This has to be checked before the warranty
  // retention is added, as that lowers the final sum.
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
    EXPECT_EQ(erste->GetBelegSumme(ansicht) + zweite->GetBelegSumme(ansicht) + schluss->GetBelegSumme(ansicht),
              auftrag->GetBelegSumme(ansicht));

  auto einbehalt = Y_SumTabEntryFactory::CreateGewaehrleistungsEinbEntry(schluss->GetSummenDaten());
  const auto fuenf = Abzug<Y_Einbehalt>(5);
  ASSERT_TRUE(einbehalt->CopyFrom(&fuenf));
  ASSERT_TRUE(schluss->GetSummenDaten()->AppendGewaehrleistungsEinbehaltEntry(std::move(einbehalt)) &&
              schluss->AktualisiereAlles());
  SpeichereUndLade();
  // The warranty retention is taken of the amount with VAT, unlike the security, which goes off
  // before it: 5 % of 7,675.50 is 383.775, rounded to 383.78.
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(7675.50 - 383.78));  // 6,450.00 and 19 %, less 5 %
  // 5 % of 8,317.95 is 415.8975, rounded to 415.90.
  EXPECT_EQ(schluss->GetBelegSumme(Gp), Betrag(8317.95 - 415.90));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// Each window costs 300.00 less 3 %, so 291.00. The four invoices must come to 1,164.00, 873.00,
// 291.00 and 582.00, together the 2,910.00 of the order.
TEST_F(Teilrechnungen, EachDeductsAllEarlierOnesAlsoWhenItHasTakenTheTermsOfTheOrderFirst) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 300);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -3);
  // Generic because it serves partial and final invoices alike. It returns nothing, which
  // ASSERT_TRUE needs, and a failed assertion leaves only this lambda, not the test.
  const auto rechne = [&](auto& rechnung, int stueck) {
    // The discount is taken over before the invoice is linked to its predecessors. SetzeFort then
    // finds the line already there and must neither double it nor lose the deductions.
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag), stueck);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(stueck * 291));
  };
  for (const int stueck : {4, 3, 1}) rechne(Neu<Y_TeilRechnung>(&auftrag), stueck);
  rechne(Neu<Y_SchlussRechnung>(&auftrag), 2);
}

// The security is agreed on late, and so is taken of what the second invoice adds: 100.00 at 19 % and 10.00 at 7 %.
TEST_F(Teilrechnungen, ALateSecurityMovesNoVatBetweenTheRates) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 1, 1000);
  AddPosition(*auftrag, 10, 100, Stammdaten::Mwst7);
  const auto erste = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  // There is nothing before this invoice, so it is not continued. It bills 900.00 at 7 % only,
  // which leaves the 19 % untouched until the second invoice.
  Nimm(*erste, Pos(*auftrag, 1), 9);

  const auto zweite = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*zweite);
  Nimm(*zweite, Pos(*auftrag, 0), 1);
  Nimm(*zweite, Pos(*auftrag, 1), 1);
  AddProzentZeile<Y_SicherheitsEinbEntry>(*zweite, -10);
  // Of the new window at 1,000.00 remain 900.00, with 19 % 1,071.00. Of the new piece at 100.00
  // remain 90.00, with 7 % 96.30. The nine pieces billed before are not subject to the late
  // security.
  EXPECT_EQ(zweite->GetBelegSumme(Mandant), Betrag(1071 + 96.30));

  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
  SetzeFort(*schluss);
  // All pieces are already in the second invoice, so nothing is taken here. What is left is the
  // security itself, returned at the rate it was withheld from: 100.00 with 19 % and 10.00 with 7
  // %.
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(119 + 10.70));
}

// Each invoice adds a window at 1,000.00 and a call-out at 100.00, and ten per cent of both are kept back. So it stays
// when the user continues it again.
TEST_F(Teilrechnungen, ASecurityIsKeptBackOfWhatALaterInvoiceChargesBesideItsWindows) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 1000);
  for (const double summe : {990.0, 990.0}) {
    auto& rechnung = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    // Only the first invoice lacks a security. The second has it from its predecessor through
    // BerechneWeiter, and a sum table refuses another.
    if (!rechnung.GetSummenDaten()->ContainsSicherheitsEinbehalt())
      AddProzentZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
    AddBetragsZeile<Y_ZuAbschlagEntry>(rechnung, 100);
    // A window and a call-out make 1,100.00, less 110.00. Were the security taken of the windows
    // alone, it would be 1,000.00.
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(summe));
    // Continuing an invoice that is already continued must change nothing: neither the deduction
    // nor the call-out may appear a second time.
    SetzeFort(rechnung);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(summe));
  }
}

// Windows at 1,000.00. Ten per cent are kept back from all invoices, from the second one on, or not from the second.
TEST_F(Teilrechnungen, TheRetentionIsTheSameWhenItOrTheDeductionIsEnteredAnew) {
  // Each row says for the three invoices whether they hold back the security. In the last row they
  // ask for 900.00, 1,100.00 and 900.00. The third does not ask for 700.00, which 10 % of all
  // three windows would give, because a security that begins anew covers only what is added from
  // there on.
  for (const std::array hat : {std::array{true, true, true}, {false, true, true}, {true, false, true}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 1000);
    double einbehalten = 0;
    for (int i = 0; i < 3; ++i) {
      auto& rechnung = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      Y_SumTab& summen = *rechnung.GetSummenDaten();
      // This must be worked out before einbehalten is updated, since it needs what the earlier
      // invoices held back. Without a security the invoice asks for its window and returns all of
      // that, after which the count starts again at zero.
      const double netto = hat[i] ? 900 : 1000 + einbehalten;  // it asks for what was kept back before
      einbehalten = hat[i] ? einbehalten + 100 : 0;
      // The security that came from the predecessor is struck out first, so that the line below is
      // entered afresh in each round and is not refused as a second one.
      ASSERT_TRUE(summen.EntferneAlle(&ISumTabEntry::IsSicherheitsEinbEntry));
      if (hat[i]) AddProzentZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(netto)) << i;
      // The deductions are copied while the table still holds them, as the next step removes the
      // originals. The table is not changed during the loop.
      Y_SumTabEntryListe abzuege;
      for (const ISumTabEntry* zeile : summen)
        if (zeile->IsTeilRechnungsEntry()) abzuege.AddTail(zeile->CreateCopy(&summen));
      // Removes the deductions, puts the copies in and computes anew. Entered after the security
      // instead of before it, they must give the same net sum, so the result may not hang on the
      // order of entry.
      ASSERT_TRUE(summen.RemoveAllTeilRechnungsEntrys() && summen.AppendTeilRechnungsEntry(abzuege) &&
                  rechnung.AktualisiereAlles());
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(netto)) << i;
    }
  }
}

// A window at 1,000.00, its installation at 500.00, and 100.00 off the window. The installation is billed first.
TEST_F(Teilrechnungen, AFixedDiscountIsTakenOffInTheInvoiceThatBillsWhatItIsFor) {
  // Only the window is open to customer discounts, so the 100.00 belong to it. An invoice that
  // bills the installation alone must not take them off, nor a share of them.
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 1, 1000).SetKundenRabattFaehig(true);
  AddPosition(*auftrag, 1, 500).SetKundenRabattFaehig(false);
  AddBetragsZeile<Y_KundenRabattEntry>(*auftrag, -100);

  const auto montage = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*montage);
  Nimm(*montage, Pos(*auftrag, 1), 1);
  SpeichereUndLade();
  EXPECT_EQ(montage->GetBelegSumme(Mandant), Betrag(595));
  // The amount to pay is kept in a line of its own. It has to agree with the total of the invoice
  // after loading as well.
  EXPECT_EQ(montage->GetSummenDaten()->FindZahlBarSummenEntry()->GetEndBetrag(Mandant), Betrag(595));

  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
  SetzeFort(*schluss);
  Nimm(*schluss, Pos(*auftrag, 0), 1);
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(1071));  // 900.00 and 19 %

  const auto leer = Merke(Neu<Y_Auftrag>());  // neither its paper nor the statistics know what it cannot take off
  // A fixed discount cannot push an order below zero. Without positions, and with a position that
  // costs nothing, the sum stays at 0.00 and not at -119.00.
  AddBetragsZeile<Y_ZuAbschlagEntry>(*leer, -100);
  EXPECT_EQ(leer->GetBelegSumme(Mandant), Betrag(0));
  AddPosition(*leer, 1, 0);  // a sample
  EXPECT_EQ(leer->GetBelegSumme(Mandant), Betrag(0));
  AddBetragsZeile<Y_LieferartEntry>(*leer, 50);
  // The freight is charged in full, 50.00 and 19 %. The discount that found nothing to reduce does
  // not fall on it either.
  EXPECT_EQ(leer->GetBelegSumme(Mandant), Betrag(59.50));
}

// Of 12.5 m at 20.00 the first invoice bills 5 m. The final one begins with these, and its writer hears that the order
// has more.
TEST_F(Teilrechnungen, WhatIsBilledByTheMetreStaysInOneLine) {
  auto& auftrag = Neu<Y_Auftrag>();
  // One piece of 12.5 m at 20.00, so 250.00 in all. The quantity lies inside the piece, which is
  // why the count of pieces stays 1 throughout the test.
  AddPosition(auftrag, 1, 20).CreateMengenBearbeiter(true)->SetGesamtMenge(12.5);
  // The positions are brought up to date before the order that sums them up. The same sequence
  // follows each change of a quantity below.
  ASSERT_TRUE(auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles());
  auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  Pos(erste).CreateMengenBearbeiter(true)->SetGesamtMenge(5);
  ASSERT_TRUE(erste.GetPositionsDaten()->AktualisiereAlles() && erste.AktualisiereAlles());
  ASSERT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(100));
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  // A single line with one piece, not one for the 5 m billed and another for the rest. The hint
  // below is that of a differing price, because the one piece was billed at 100.00 and costs
  // 250.00 in the order.
  EXPECT_EQ(StueckZahlen(schluss), std::vector{1});
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"));
  Pos(schluss).CreateMengenBearbeiter(true)->SetGesamtMenge(12.5);
  ASSERT_TRUE(schluss.GetPositionsDaten()->AktualisiereAlles() && schluss.AktualisiereAlles());
  // With the full length entered the line is worth 250.00, and the 100.00 of the first invoice go
  // off.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(150));
}

// A window was billed at 500.00 and 19 %, and the customer gets it for 420.00, or at 7 %. No further piece of it comes
// to tell that. A discount that goes into the prices changes nothing by itself.
TEST_F(Teilrechnungen, WhoGoesOnHearsOnceWhatIsAgreedSinceForAWindowThatIsBilled) {
  enum { Nichts, Preis, Satz, Rabatt, RabattUndPreis };
  Y_VerrechnungsSettings inProzent;
  inProzent.SetPercentageMode();
  // The billed window is fully used up, so taking everything and taking only the second position
  // must lead to the same messages and the same sum.
  for (const bool alles : {false, true})
    for (const int neu : {Nichts, Preis, Satz, Rabatt, RabattUndPreis}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 500);
      AddPosition(auftrag, 1, 300);
      const bool rabattiert = neu == Rabatt || neu == RabattUndPreis,
                 kostetAnders = neu == Preis || neu == RabattUndPreis;
      if (rabattiert) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
      BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      // The discount is moved into the prices only after the first invoice exists. The order then
      // has other unit prices than the invoice, though the customer pays the same, and that must
      // not count as a new agreement.
      ASSERT_TRUE(!rabattiert || auftrag.VerrechneKundenRabatt(inProzent, nullptr));
      // Starts as true where no price is to change, so that the assertion below demands a change
      // only from the cases that make one.
      bool changed = !kostetAnders;
      if (kostetAnders)
        Pos(auftrag).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(420), changed, true);
      if (neu == Satz) Pos(auftrag).SetMwst(Stammdaten::Mwst7);
      ASSERT_TRUE(changed && auftrag.AktualisiereAlles());
      auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
      SetzeFort(schluss);
      if (alles) NimmAlles(schluss, auftrag);
      else Nimm(schluss, Pos(auftrag, 1), 1);
      // Exactly one message, even where discount and price change together. The conditional
      // applies to the whole condition, so both kinds of change expect 1 and the others 0.
      EXPECT_EQ(errors.messages.size(), kostetAnders || neu == Satz ? 1 : 0) << GetMeldungen();
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), kostetAnders);
      EXPECT_EQ(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"), neu == Satz);
      // Only the second window is asked for, at 300.00 or with the discount 270.00. The new price
      // or rate of the first one is reported but not settled here.
      EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(rabattiert ? 270 : 300));
      errors.Clear();
    }
}

// A window billed at 500.00 costs 420.00 afterwards. The first invoice after the change reports
// it, the one after that keeps quiet, and the final invoice reports it again.
TEST_F(Teilrechnungen, WhoGoesOnForLongHearsThatInTheNextInvoiceAndInTheLast) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 500);
  AddPosition(auftrag, 3, 300);
  BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  bool changed = false;
  Pos(auftrag).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(420), changed, true);
  ASSERT_TRUE(changed && auftrag.AktualisiereAlles());
  std::string gehoert;
  for (const char* art : {"Y_TeilRechnung", "Y_TeilRechnung", "Y_SchlussRechnung"}) {
    // Created by class name and therefore returned as the common base. The cast to a reference
    // throws if the class is no invoice of a chain.
    auto& rechnung = dynamic_cast<Y_KettenRechnung&>(Neu(Y_LStringW::FromUtf8(art), &auftrag));
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag, 1), 1);
    gehoert += errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG") ? "1" : "0";
    errors.Clear();
  }
  // One digit for each invoice in the order of their creation, so a failure shows at once which of
  // them spoke or kept silent.
  EXPECT_EQ(gehoert, "101");
}

// The first window is billed, and so is one of the two others. The last one was called off at 300.00.
TEST_F(Teilrechnungen, SoDoesWhoGoesOnWithAMainOrderAlsoWhereTheRestOfAPositionWasCalledOff) {
  // Names the count that Nimm goes by: the pieces that may still go from the main order straight
  // into an invoice. The call-off has a count of its own, used a few lines below.
  constexpr auto offene = &IPositionEntry::GetAnRechnungAusHAUebergebbareStk;
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 1, 500);
  AddPosition(hauptAuftrag, 2, 300);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag, 1), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& erste = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(erste);
  // One piece of each position is billed from the main order itself. Of the second position the
  // other piece lies in the call-off, so the main order has nothing left of either.
  for (const int position : {0, 1}) Nimm(erste, Pos(hauptAuftrag, position), 1, offene);
  const auto setzePreis = [&](int position, double preis) {
    bool changed = false;
    Pos(hauptAuftrag, position)
        .CreatePositionsPreisBearbeiter(Mandant, 0)
        ->ChangeEinzelPreisTo(Betrag(preis), changed, true);
    Verlange(changed && hauptAuftrag.AktualisiereAlles(), "a price");
  };
  // Three rounds: the first position falls from 500.00 to 420.00, then the second from 300.00 to
  // 220.00, and then nothing changes. The last entry has the price 0, which switches off both the
  // change and the expected message.
  for (const auto& [position, preis] : {std::pair(0, 500), {1, 300}, {-1, 0}}) {
    if (preis) setzePreis(position, preis - 80);
    auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(schluss);
    Nimm(schluss, Pos(abruf), 1);
    // The piece comes from the call-off and keeps the price it was called off at, also in the
    // round where the main order sells that position for 220.00.
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(300));
    EXPECT_EQ(errors.messages.size(), preis ? 1 : 0) << GetMeldungen();
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), preis != 0);
    errors.Clear();
    // Restores the price, and the next line deletes the final invoice, which frees the called-off
    // piece. Each round thus starts from the same state.
    if (preis) setzePreis(position, preis);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(schluss.GetKid())));
  }
}

// Of the first five windows three have a scratch, or the two others, and cost 90.00 in place of 100.00.
TEST_F(Teilrechnungen, APartOfAPositionKeepsThePriceThatAnEarlierInvoiceAskedForIt) {
  // Serves as the index of the line that becomes cheaper. Teile splits the five windows into a
  // line of three and one of two, so index 0 gives 500.00 - 30.00 = 470.00 and index 1 gives
  // 500.00 - 20.00 = 480.00.
  for (const int zerkratzte : {0, 1}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 7, 100);
    auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 5);
    ASSERT_TRUE(Teile(Pos(erste), 2));
    bool changed = false;
    ASSERT_TRUE(Pos(erste, zerkratzte)
                    .CreatePositionsPreisBearbeiter(Mandant, 0)
                    ->ChangeEinzelPreisTo(Betrag(90), changed, true));
    ASSERT_TRUE(erste.GetPositionsDaten()->AktualisiereAlles() && erste.AktualisiereAlles());
    ASSERT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(zerkratzte == 0 ? 470 : 480));
    for (const Y_LStringW& art : {Y_TeilRechnung::StaticClassName(), Y_SchlussRechnung::StaticClassName()}) {
      auto& naechste = dynamic_cast<Y_KettenRechnung&>(Neu(art, &auftrag));
      SetzeFort(naechste);
      // With nothing added yet the sum must be zero. If the parts taken over went back to the
      // price of the order, the 30.00 or 20.00 would be asked for here.
      EXPECT_EQ(naechste.GetBelegNettoSumme(Mandant), Y_Currency());
      Nimm(naechste, Pos(auftrag), 1);
      // A further window has the full price of the order and not that of the scratched ones. One
      // goes into each of the two invoices, which uses up the seven.
      EXPECT_EQ(naechste.GetBelegNettoSumme(Mandant), Betrag(100));
    }
  }
}

// A door and one of the windows were billed before they were delivered together.
TEST_F(Teilrechnungen, WhoBillsADeliveryBillsWhatIsStillOpenOfIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 900);
  AddPosition(auftrag, 4, 300);
  auto &vorher = Neu<Y_TeilRechnung>(&auftrag), &rechnung = Neu<Y_TeilRechnung>(&auftrag);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  // The earlier invoice gets one door and one window, the delivery note one door and two windows.
  // Both draw on the same positions, but on different counts.
  for (const int zeile : {0, 1}) {
    Nimm(vorher, Pos(auftrag, zeile), 1);
    Nimm(lieferschein, Pos(auftrag, zeile), 1 + zeile, &IPositionEntry::GetLieferbareStk);
  }
  SetzeFort(rechnung);
  Y_BelegListe geaendert;
  // At first only the door is offered. It is already billed, so nothing remains to take over and
  // the call has to fail.
  Y_PosUebDataListe gelieferte = Nur(Pos(lieferschein).GetKid(), Pos(lieferschein).GetUebergebbareStk());
  EXPECT_FALSE(rechnung.UebernehmePositionenAusBeleg(&lieferschein, geaendert, gelieferte));
  errors.Clear();
  // Together with the windows the same call succeeds. The door is then passed over without a
  // message, and of the two delivered windows only the one not billed before is added, at 300.00.
  gelieferte.AddTail(Y_PosUebData(Pos(lieferschein, 1).GetKid(), Pos(lieferschein, 1).GetUebergebbareStk()));
  ASSERT_TRUE(rechnung.UebernehmePositionenAusBeleg(&lieferschein, geaendert, gelieferte)) << GetMeldungen();
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(300));
}

// A down payment has no discounts, and is booked elsewhere, as the next one is.
TEST_F(Teilrechnungen, AnInvoiceAfterADownPaymentHasTheConditionsOfTheOrder) {
  IErloesKonto anzahlungen;
  // The revenue account must exist under the fixed key before the first down payment is created,
  // since the accounts are compared further down.
  anzahlungen.SetKid(Y_AbschlagsZahlung::KontoFuerAnzahlungen);
  ASSERT_TRUE(YGetErloesKontenServer().Save(anzahlungen, NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  auto& abschlag = NeuerAbschlag(auftrag);
  FordereProzent(abschlag, 30);
  auto& zweiter = NeuerAbschlag(auftrag);
  // Between two down payments the conditions pass on as they are, and with them the account for
  // down payments.
  ASSERT_TRUE(zweiter.UebernehmeKonditionAusVorgBeleg(&abschlag));
  EXPECT_EQ(zweiter.GetDefaultErloesKonto(), YGetErloesKontenServer().GetEntry(anzahlungen.GetKid()));
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  // The same call from the same predecessor, but a final invoice must end up with the discount and
  // the account of the order. 90.00 are 100.00 less 10 %; the down payment does not lessen the net
  // sum.
  ASSERT_TRUE(schluss.UebernehmeKonditionAusVorgBeleg(&abschlag) && schluss.AktualisiereAlles());
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(90));
  EXPECT_EQ(schluss.GetDefaultErloesKonto(), auftrag.GetDefaultErloesKonto());
}

// The second one was emptied, so the final invoice has the first window straight from the first. Deleted before it is
// saved, it gives that back: else the next one would never ask for it.
TEST_F(Teilrechnungen, AFinalInvoiceBehindAnEmptyOneCanBeBegunAgain) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 3, 300);
  auto &erste = Neu<Y_TeilRechnung>(&*auftrag), &zweite = Neu<Y_TeilRechnung>(&*auftrag);
  Nimm(erste, Pos(*auftrag), 1);
  SetzeFort(zweite);
  // Afterwards the second invoice has no pieces but still deducts the first, which gives -357.00,
  // 300.00 with 19 % as a credit.
  GibAllesZurueck(zweite, erste);
  ASSERT_EQ(zweite.GetBelegSumme(Mandant), Betrag(-357));
  SpeichereUndLade();
  for (const bool wieder : {false, true}) {
    auto& schluss = Neu<Y_SchlussRechnung>(&*auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, *auftrag);
    // All three windows with 19 %. Together with 357.00 and -357.00 before it the chain comes to
    // 1,071.00, the value of the order.
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1071)) << wieder;
    // Only the first of the two rounds deletes its final invoice. The second round shows that the
    // window went back to where it came from.
    ASSERT_TRUE(wieder || vorgang->DeleteBeleg(Y_ID(schluss.GetKid())));
  }
}

// The first one has charged the freight.
TEST_F(Teilrechnungen, AnInvoiceThatIsEmptiedOrDeletedAndBegunAgainAsksForTheSame) {
  // The type is passed as an empty tag, since a lambda with a template parameter cannot be called
  // with the type written out as simply as a function. The filling is passed in, so one piece and
  // all pieces run through the same checks.
  const auto pruefe = [&]<class Rechnung>(std::type_identity<Rechnung>, const auto& fuelle) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 4, 300);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 50);
    BerechneWeiter<Y_TeilRechnung>(auftrag, 3);
    // An invoice without any pieces of its own stands between. The invoices below must reach
    // through it to the first one to get its pieces and its deduction.
    SetzeFort(Neu<Y_TeilRechnung>(&auftrag));  // of a month without deliveries
    for (const bool geloescht : {false, true}) {
      auto& rechnung = Neu<Rechnung>(&auftrag);
      SetzeFort(rechnung);
      AddPosition(rechnung, 1, 20);  // a call-out, which stays
      for (const bool geleert : {false, true}) {
        if (geleert) {
          // Gives back all pieces that came from other documents, while the call-out entered by
          // hand remains.
          GibAllesZurueck(rechnung);
          const Y_Currency leer = rechnung.GetBelegSumme(Mandant);
          // Tries one of the pieces billed by the first invoice, straight from the order. It must
          // be refused, and the refusal may not alter the sum.
          EXPECT_FALSE(Versuche(rechnung, Pos(auftrag), Pos(auftrag).GetAnTransferBelegUebergebbareStk().First(1)));
          EXPECT_EQ(rechnung.GetBelegSumme(Mandant), leer);  // somebody has billed that window
          errors.Clear();
        }
        fuelle(rechnung, auftrag);
        // One window with 19 % is 357.00, the call-out 23.80. The freight is not in it, because
        // the first invoice has charged it, and it must not come back after emptying or deleting.
        EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(357 + 23.80)) << geleert << geloescht;
      }
      if (!geloescht) {
        ASSERT_TRUE(vorgang->DeleteBeleg(rechnung.GetKid()));
      }
    }
  };
  const auto einzeln = [&](IBeleg& rechnung, IBeleg& auftrag) { Nimm(rechnung, Pos(auftrag), 1); };
  pruefe(std::type_identity<Y_TeilRechnung>(), einzeln);
  pruefe(std::type_identity<Y_SchlussRechnung>(), einzeln);
  pruefe(std::type_identity<Y_SchlussRechnung>(),
         [&](IBeleg& schluss, IBeleg& auftrag) { NimmAlles(schluss, auftrag); });
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Teilrechnungen, WhatStandsBehindTheVatIsDueOnceOrInPerCentOfEach) {
  // Fixed amounts behind the VAT are due once for the chain, percentages with each invoice. The
  // tests below run both, the two together, and a warranty retention, which is a percentage as
  // well.
  const auto pfand = [&](IBeleg& auftrag) { AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 10); };
  const auto prozent = [&](IBeleg& auftrag) { AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 10); };
  const std::function<void(IBeleg & auftrag)> zeilen[] = {
      pfand, prozent,
      [&](IBeleg& auftrag) {  // of both
        pfand(auftrag);
        prozent(auftrag);
      },
      [&](IBeleg& auftrag) { AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -5); }};
  const auto pruefe = [&](const auto& ergaenze, int zuerst, bool neu) {  // pieces in the first invoice, or none
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    ergaenze(auftrag);
    // Begins with the sum of the order, from which each invoice takes its own. Zero at the end
    // means that nothing was charged twice or forgotten, whichever invoice carried the fixed
    // amount.
    Y_Currency offen = auftrag.GetBelegSumme(Mandant);
    const auto berechne = [&](auto& rechnung, int stueck) {
      SetzeFort(rechnung);
      if (neu) {
        // The lines came along with SetzeFort already. Fetching them again from the order must
        // replace them and not add to them.
        ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));  // as it has agreed on others since
      }
      if (stueck > 0) Nimm(rechnung, Pos(auftrag), stueck);
      offen -= rechnung.GetBelegSumme(Mandant);
    };
    berechne(Neu<Y_TeilRechnung>(&auftrag), zuerst);
    berechne(Neu<Y_TeilRechnung>(&auftrag), 1);
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    // The three calls take zuerst, 1 and 2 - zuerst pieces, which is always 3. With zuerst at 0
    // the chain begins with an invoice that has no pieces.
    berechne(schluss, 2 - zuerst);
    EXPECT_EQ(offen, Y_Currency());

    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(schluss, &schluss);
    // The credit note starts from the final invoice alone and still refunds the whole order, with
    // what the partial invoices have charged.
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), auftrag.GetBelegSumme(Mandant));
  };
  for (const auto& ergaenze : zeilen)
    for (const int zuerst : {1, 0})
      for (const bool neu : {false, true}) pruefe(ergaenze, zuerst, neu);
}

// The first has charged 40.00 for packing when the order agrees on another amount or on none.
TEST_F(Teilrechnungen, TheLastOneSettlesWhatWasAgreedOnAnewBehindTheVat) {
  // With 25.00 agreed in the end the two invoices come to 382.00, so 15.00 of the 40.00 already
  // charged go back. With 0 all of it does.
  for (const int neu : {60, 25, 0}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 40);
    // Kept as an amount, before the order changes. The later change must not be settled in the
    // first invoice but in the final one.
    const Y_Currency erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1).GetBelegSumme(Mandant);
    ISumTabEntry* const verpackung = auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagNachMwstEntry, true);
    ASSERT_TRUE(verpackung->SetZuschlagBetragTo(Mandant, Betrag(neu)) && auftrag.AktualisiereAlles());
    auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
    ASSERT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(erste + schluss.GetBelegSumme(Mandant), Betrag(357 + neu));
  }
}

// 10.07 each at 19 % and at 7 %, and 7 % more on both: those are 1.41, not twice 0.70.
TEST_F(Teilrechnungen, TheNextInvoiceNamesWhatAnEarlierOneCameToWithTwoVats) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (const Y_ID& key : {Stammdaten::Mwst19, Stammdaten::Mwst7}) AddPosition(auftrag, 2, 10.07, key);
  Y_MwstSettings doppelt = auftrag.GetMwstSettings();
  doppelt.SetDoppelBerechnung(true);
  doppelt.SetDefaultMWSTKey2ID(Stammdaten::Mwst7);
  ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(doppelt, nullptr));
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  // The first invoice gets the two rates itself, the second one is left as it is. What it deducts
  // must still show the VAT as the first one charged it.
  ASSERT_TRUE(erste.ChangeMwstSettingsTo(doppelt, nullptr));
  SetzeFort(erste);
  for (const int zeile : {0, 1}) Nimm(erste, Pos(auftrag, zeile), 1);
  // 20.14 net, 1.91 and 0.70 for the first rates, and 1.41 for the second rate on both positions
  // together. Rounded by position it would be 0.70 twice and a cent less.
  EXPECT_EQ(erste.GetBelegBruttoSumme(Mandant), Betrag(24.16));
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
    // Summed over the deduction lines, however many there are, since only their total has to match
    // the first invoice. Gross and VAT are checked apart, because a cent could move between net
    // and VAT without showing in the gross sum.
    Y_Currency abgezogen, steuer;
    for (const ISumTabEntry* zeile : *zweite.GetSummenDaten())
      if (const auto* teil = zeile->GetTeilRechnungsEntry()) {
        abgezogen += teil->GetRechnungsBetragBrutto(ansicht);
        steuer += teil->GetRechnungsBetragMwst(ansicht);
        EXPECT_EQ(teil->GetMwst2().Anzahl(), 1);
      }
    EXPECT_EQ(abgezogen, erste.GetBelegBruttoSumme(ansicht));
    EXPECT_EQ(steuer, abgezogen - erste.GetBelegNettoSumme(ansicht));
  }
}

// 2 %, from 500.00 on 5 %: the second invoice makes up for the first window, which was billed at 2 %.
TEST_F(Teilrechnungen, AGraduatedDiscountGrowsWithWhatIsBilled) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 400);
  Y_StaffelRabatt staffel;
  // The steps take the discount as a positive percentage, while the sum line itself is entered as
  // -2 below.
  for (const auto& [ab, satz] : {std::pair(0, 2), {500, 5}}) {
    Y_RabattStufe stufe;
    stufe.SetAbBetrag(Betrag(ab));
    stufe.SetProzent(satz);
    staffel.AddStufe(stufe);
  }
  AddZeile<Y_ZuAbschlagEntry>(auftrag, [&](auto& zeile) {
    return zeile.SetZuschlagProzentTo(-2) && zeile.SetStaffelRabatt(staffel) && zeile.SetVariabel(true);
  });
  // 1,200.00 lies above 500.00, so 5 % apply to the order as a whole.
  ASSERT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1140));
  // The first window gives 400.00 less 2 %. With the second one 800.00 are billed, less 5 %
  // 760.00, and after the 392.00 already asked for 368.00 remain.
  for (const double netto : {392, 368}) {
    auto& teil = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    EXPECT_EQ(teil.GetBelegNettoSumme(Mandant), Betrag(netto));
  }
}

// Before the last invoice, or before the second one, which holds back 10 %. The position may have its second key
// already.
TEST_F(Teilrechnungen, ASecondRateThatComesLateIsDueOfTheWholeOrder) {
  const auto pruefe = [&](int einzeln, bool mitKey) {  // invoices with one rate
    auto& auftrag = Neu<Y_Auftrag>();
    IPositionEntry& position = AddPosition(auftrag, 3, 100);
    if (mitKey) position.SetMwst2(Stammdaten::Mwst7);
    Y_Currency summe;
    const auto berechne = [&](auto& rechnung) {
      // Counts down with each invoice and switches the order to two rates when it reaches 0.
      // Afterwards einzeln is -1 in that one invoice only, and the check below uses this to give
      // it the security. For the final invoice the security is left out.
      if (einzeln-- == 0) {
        Y_MwstSettings settings = auftrag.GetMwstSettings();
        settings.SetDoppelBerechnung(true);
        ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(settings, nullptr));
      }
      // Takes the VAT system from the order before the invoice is continued, so that the deduction
      // is worked out by the rates that apply now.
      ASSERT_TRUE(rechnung.UebernehmeMwstSystemAusVorgBeleg(&auftrag));
      SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag), 1);
      if (einzeln == -1 && rechnung.IsTeilRechnung()) AddProzentZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
      summe += rechnung.GetBelegSumme(Mandant);
    };
    berechne(Neu<Y_TeilRechnung>(&auftrag));
    berechne(Neu<Y_TeilRechnung>(&auftrag));
    berechne(Neu<Y_SchlussRechnung>(&auftrag));
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(378));  // 19 % and 7 %
    // With two invoices at one rate, 119.00 each, the last one asks for 140.00: 126.00 for its own
    // window and twice 7.00 for the rate that the others lacked.
    EXPECT_EQ(summe, Betrag(378));
    EXPECT_EQ(GetMeldungen(), "");
  };
  for (const int einzeln : {2, 1})
    for (const bool mitKey : {false, true}) pruefe(einzeln, mitKey);
}

// It would deduct the window that is paid, and bill the other one: 119.00 for 238.00. The same after one that asks for
// another 10 % of the order.
TEST_F(Teilrechnungen, NoneFollowsADownPaymentByPositions) {
  for (const bool prozente : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    // A pointer, because the second round moves it on to the later down payment, which is then the
    // one handed to the refused call below.
    Y_AbschlagsZahlung* abschlag = &Neu<Y_AbschlagsZahlung>(&auftrag);
    abschlag->SetPosMode(true);
    SetzeFort(*abschlag);
    Nimm(*abschlag, Pos(auftrag), 1);
    if (prozente) {
      abschlag = &NeuerAbschlag(auftrag);
      FordereProzent(*abschlag, 10);
      EXPECT_EQ(abschlag->GetBelegSumme(Mandant), Betrag(23.80));
    }
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    Y_BelegListe geaendert;
    // Belegkette is called directly here, since the refusal itself is the expected result. The
    // takeover of the sums must refuse as well when it is called alone.
    EXPECT_FALSE(Belegkette::SetzeFort(teil, geaendert));
    EXPECT_FALSE(teil.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(abschlag));
    EXPECT_TRUE(errors.Has(L"ERF_ERR_TEILRECHNUNG_NACH_POS_ABSCHLAG")) << GetMeldungen();
    errors.Clear();
    // The refused invoice is removed, so that the final invoice follows the down payments
    // directly.
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(teil.GetKid())));
    auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
    // 238.00 less the paid window of 119.00, and in the second round also less the 23.80.
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(prozente ? 95.20 : 119));
  }
}

// It would deduct once more what the partial invoice has deducted. Nor does a plain invoice deduct it.
TEST_F(Teilrechnungen, ADownPaymentIsDeductedOnceOrItsUserHearsThatItIsNot) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  FordereProzent(NeuerAbschlag(auftrag), 30);
  const auto hoertDavon = [&](const IBeleg* referenz) {
    auto& rechnung = Neu<Y_Rechnung>(referenz);
    Y_PosTab* const zeilen = rechnung.GetPositionsDaten();
    // A text line comes first, so the invoice is not empty and does not start with a piece of the
    // order. The hint must come all the same when the window is taken.
    Verlange(zeilen->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(zeilen, L"Y_TextEntry")), "a heading");
    errors.Clear();
    Nimm(rechnung, Pos(auftrag), 1);
    return errors.Has(L"ERF_HINT_ABSCHLAG_BLEIBT_OFFEN");
  };
  // Without a reference the invoice learns only from the window which order it belongs to.
  EXPECT_TRUE(hoertDavon(nullptr));
  EXPECT_TRUE(hoertDavon(&auftrag));
  SetzeFort(Neu<Y_TeilRechnung>(&auftrag));
  // The partial invoice has deducted the down payment, so nothing of it is open and the plain
  // invoice has nothing to report.
  EXPECT_FALSE(hoertDavon(&auftrag)) << GetMeldungen();
  const auto istAbgelehnt = [&](std::unique_ptr<IBeleg> weiterer, const Y_LStringW& grund) {
    weiterer->SetReferenzBelegId(auftrag.GetKid());
    // The id is copied before the move, as the pointer is empty afterwards. A refusal counts only
    // if the insert fails, the given reason is reported and the document can then be deleted by
    // this id.
    const Y_ID kid = weiterer->GetKid();
    errors.Clear();
    return !vorgang->InsertBeleg(std::move(weiterer), true) && errors.Has(grund) && vorgang->DeleteBeleg(kid);
  };
  const auto neue = [](const Y_LStringW& klasse) { return Y_BelegFactory::CreateBelegByClassName(klasse); };
  EXPECT_TRUE(istAbgelehnt(neue(L"Y_AbschlagsZahlung"), L"ERF_ERR_ABSCHLAG_NACH_TEILRECHNUNG")) << GetMeldungen();
  SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
  // After the final invoice the chain is closed, for partial invoices and for another final one.
  for (const Y_LStringW& klasse : Y_String_Array{L"Y_TeilRechnung", L"Y_SchlussRechnung"}) {
    EXPECT_TRUE(istAbgelehnt(neue(klasse), L"ERF_ERR_RECHNUNG_NACH_SCHLUSSRECHNUNG")) << GetMeldungen();
  }
}

// Nor that of the main order, whose final invoice gives the 23.80 back.
TEST_F(Teilrechnungen, WhoBillsACallOffHearsOfTheDownPaymentOnItsMainOrder) {
  auto& haupt = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(haupt, 2, 100);
  FordereProzent(NeuerAbschlag(haupt), 10);
  auto& abruf = Neu<Y_Auftrag>();
  // Both windows go into the call-off, which has no down payment of its own. The hint needs the
  // way from the call-off back to its main order.
  Nimm(abruf, Pos(haupt), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  errors.Clear();
  NimmAlles(Neu<Y_Rechnung>(&abruf), abruf);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ABSCHLAG_BLEIBT_OFFEN")) << GetMeldungen();
  errors.Clear();
  auto& schluss = Neu<Y_SchlussRechnung>(&haupt);
  SetzeFort(schluss);
  // The final invoice has no pieces, as all were billed through the call-off. What remains is the
  // deduction of 10 % of 238.00.
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(-23.80));
}

// It was billed from there before it was called off. The order and its delivery note bill the others.
TEST_F(Teilrechnungen, AWindowThatItsMainOrderHasBilledIsLeftOutWhenItsCallOffIsBilled) {
  auto& haupt = Neu<Y_HauptAuftrag>();
  auto& erste = Neu<Y_TeilRechnung>(&haupt);
  // Of each of the two positions one piece is billed from the main order before the call-off
  // exists.
  for (const int index : {0, 1}) {
    AddPosition(haupt, 3, 100);
    Nimm(erste, Pos(haupt, index), 1, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  }
  auto& abruf = Folge<Y_Auftrag>(haupt);
  auto& lieferschein = Neu<Y_Lieferschein>(&abruf);
  Nimm(lieferschein, Pos(abruf), 3, &IPositionEntry::GetLieferbareStk);
  auto& schluss = Neu<Y_SchlussRechnung>(&haupt);
  SetzeFort(schluss);
  // Three were delivered, but one of them was billed from the main order. The delivery note has to
  // know this, although that invoice never touched it.
  EXPECT_EQ(Pos(lieferschein).GetAnRechnungUebergebbareStk().Anzahl(), 2);
  Nimm(schluss, Pos(lieferschein), 3);
  Nimm(schluss, Pos(abruf, 1), 2, &IPositionEntry::GetAnRechnungUebergebbareStk);
  // Two windows from the delivery note, where three were asked for, and two from the order: 400.00
  // with 19 %.
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(476));
}

// Two windows at 10.00 of the first link are handed back by the second one: nobody would ever pay them.
TEST_F(Teilrechnungen, TheFinalInvoiceBillsWhatALaterLinkHasHandedBack) {
  // Runs for partial invoices and for down payments by positions. They keep their pieces in
  // different tables, so the caller supplies the way to find the line that is handed back.
  const auto pruefe = [&]<class Glied>(std::type_identity<Glied>, auto&& findZeile) {
    SCOPED_TRACE(typeid(Glied).name());
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 10, 100);
    AddPosition(auftrag, 5, 10);
    std::array<Glied*, 3> glieder;
    for (Glied*& glied : glieder) {
      glied = &Neu<Glied>(&auftrag);
      SetzeFort(*glied);
      Nimm(*glied, Pos(auftrag), 2);
      if (glied == glieder[0]) Nimm(*glied, Pos(auftrag, 1), 2);
      if (glied != glieder[1]) continue;
      Y_BelegListe geaendert;
      // The second link returns the line straight to the first one. The third link is continued
      // only after that and does not have these two pieces.
      ASSERT_TRUE(glied->ReUebergebeEinzelPositionAnVorgBeleg(glieder[0], findZeile(*glied), geaendert));
    }
    for (const bool nochmal : {false, true}) {  // after the first one has gone again
      auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
      Y_BelegListe geaendert, wiederGeaendert;  // the host saves no others
      ASSERT_TRUE(Belegkette::SetzeFort(schluss, geaendert));
      // Taking back the pieces changes the first link, though the predecessor of the final invoice
      // is the third. It has to be in the list once, or the change would not be saved.
      EXPECT_TRUE(std::ranges::count(geaendert, glieder[0]) == 1);
      NimmAlles(schluss, auftrag);
      EXPECT_EQ(StueckZahlen(schluss), StueckZahlen(auftrag));
      Y_Currency gefordert = schluss.GetBelegNettoSumme(Mandant);
      // Partial invoices lower the net sum of the final one, so theirs are added to reach 10 x
      // 100.00 + 5 x 10.00. Down payments leave it as it is, and adding them would count the
      // windows twice.
      if (schluss.GetVorgaengerBeleg()->IsTeilRechnung())
        for (const Glied* glied : glieder) gefordert += glied->GetBelegNettoSumme(Mandant);
      EXPECT_EQ(gefordert, Betrag(1050));
      if (nochmal) continue;
      // Handing the pieces back changes the first link again, since its two go there and not to
      // the third. The list must name it here, too.
      ASSERT_TRUE(schluss.ReUebergebeAllePositionenAnVorgBeleg(glieder[2], wiederGeaendert));
      EXPECT_TRUE(std::ranges::count(wiederGeaendert, glieder[0]) == 1);
      GibAllesZurueck(schluss);
      EXPECT_TRUE(schluss.GetPositionsDaten()->IsEmpty());
      ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(schluss.GetKid())));
    }
  };
  pruefe(std::type_identity<Y_TeilRechnung>(), [&](Y_TeilRechnung& rechnung) { return Pos(rechnung, 1).GetKid(); });
  pruefe(std::type_identity<Y_AbschlagsZahlung>(), [](Y_AbschlagsZahlung& abschlag) {
    // Down payments hold their pieces in a table of their own, so the line is looked up by its
    // count of two.
    return (*std::ranges::find_if(*abschlag.GetAbschlagsZahlungsDaten(),
                                  [](const IAbzTabEntry* zeile) { return zeile->GetUebergebbareStk().Anzahl() == 2; }))
        ->GetKid();
  });
}

// One of two windows is paid for before both are delivered.
TEST_F(Teilrechnungen, ADeliveryOffersOnlyWhatWasNotBilledBefore) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  // This invoice names no order as its reference. The piece it has billed must nevertheless be
  // missing from what the delivery offers.
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  auto& schein = Neu<Y_Lieferschein>(&auftrag);
  Nimm(schein, Pos(auftrag), 2, &IPositionEntry::GetLieferbareStk);
  EXPECT_EQ(Pos(schein).GetAnRechnungUebergebbareStk().Anzahl(), 1);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(teil, Pos(schein), 1, &IPositionEntry::GetAnRechnungUebergebbareStk);
  EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(119));
  // The one open piece is used up now, although two were delivered and only one was billed from
  // here.
  EXPECT_TRUE(Pos(schein).GetAnRechnungUebergebbareStk().IsEmpty());
}

// The first order has billed a window of the second, from the delivery that they share.
TEST_F(Teilrechnungen, EachOrderHasAChainOfItsOwn) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  auto& schein = Neu<Y_Lieferschein>();
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter}) {
    AddPosition(*auftrag, 3, 100);
    Nimm(schein, Pos(*auftrag), 1, &IPositionEntry::GetLieferbareStk);
  }
  // The source is passed apart from the order, because the first down payment is filled from the
  // shared delivery note. The member to count by depends on the source, so it is passed, too.
  const auto bezahleAn = [&](Y_Auftrag& auftrag, IBeleg& quelle, Stuecke offene) {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    abschlag.SetPosMode(true);
    SetzeFort(abschlag);
    for (int i = 0; i < quelle.GetPositionsDaten()->Anzahl(); ++i) Nimm(abschlag, Pos(quelle, i), 1, offene);
    return abschlag.GetBelegSumme(Mandant);
  };
  // The delivery note has a line from each order, so the first order pays for two windows, one of
  // them from the second order.
  EXPECT_EQ(bezahleAn(erster, schein, &IPositionEntry::GetUebergebbareStk), Betrag(238));
  EXPECT_EQ(bezahleAn(zweiter, zweiter, &IPositionEntry::GetAnRechnungUebergebbareStk), Betrag(119));
  // The first order owes its three windows and the foreign one, 476.00, less 238.00. The second
  // has only two left to bill, 238.00, less 119.00 of its own down payment.
  for (const auto& [auftrag, offen] : {std::pair<IBeleg*, int>(&erster, 238), {&zweiter, 119}}) {
    auto& schluss = Neu<Y_SchlussRechnung>(auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, *auftrag);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(offen));
  }
}

// The order alone was switched to discounts on goods groups: 10 % on two windows at 1,000.00,
// and 20 % on a door at 500.00.
TEST_F(Teilrechnungen, DiscountsOnGoodsGroupsGoAlongUpToTheCreditNote) {
  auto& auftrag = Neu<Y_Auftrag>();
  // Only the order is switched, and no invoice is told. They have to learn the way of discounting
  // along with its lines.
  ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddPosition(auftrag, 2, 1000).SetWarenGruppe(Stammdaten::Fenster);
  AddPosition(auftrag, 1, 500).SetWarenGruppe(Stammdaten::Tueren);
  // Each line names the goods group it applies to. Without that a door would get the discount of
  // the windows.
  for (const auto& [gruppe, prozent] : {std::pair(Stammdaten::Fenster, 10), {Stammdaten::Tueren, 20}})
    AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [&](auto& zeile) {
      zeile.SetBezWarenGruppen(Y_Kid_Set(std::vector<Y_ID>{gruppe}));
      return zeile.SetZuschlagProzentTo(-prozent);
    });
  auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  Nimm(erste, Pos(auftrag, 1), 1);
  // One window at 900.00 and the door at 400.00, each with 19 %. The final invoice then has only
  // the second window.
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(1071 + 476));
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1071));
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(schluss, &schluss);
  // Two windows with 19 % and the door: the credit note also covers what the first invoice billed.
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(2142 + 476));
}

// An order at a rate of its own, which only its first invoice takes over. Then the customer moves to where he pays in
// euros.
TEST_F(Teilrechnungen, EachWindowCostsTheSameThoughTheCurrencyOfTheCustomerChanges) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 3, 1000);
  ASSERT_TRUE(auftrag->AktualisiereGpPreise(-0.8, nullptr));  // so many euros for a dollar
  auto& erste = Neu<Y_TeilRechnung>(&*auftrag);
  // Only this invoice fetches the rate from the order. The other two must get it from their
  // predecessor when they are continued.
  ASSERT_TRUE(erste.UebernehmeWaehrungAusVorgBeleg(&*auftrag));
  auto& zweite = Neu<Y_TeilRechnung>(&*auftrag);
  // The partner changes after the second invoice was created and before the final one is. Neither
  // may fall back to the currency that the new data would give.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  auto& schluss = Neu<Y_SchlussRechnung>(&*auftrag);
  for (Y_KettenRechnung* rechnung : std::initializer_list<Y_KettenRechnung*>{&erste, &zweite, &schluss}) {
    SetzeFort(*rechnung);
    Nimm(*rechnung, Pos(*auftrag), 1);
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(1000));
    // 1,000.00 divided by 0.8 gives 1,250.00 in each of the three invoices.
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Gp), Betrag(1250));
  }
  EXPECT_EQ(Folge<Y_Gutschrift>(schluss, &schluss).GetBelegNettoSumme(Gp), Betrag(3750));
  // The guarantee invoice refers to the final one and has to keep its currency, not that of the
  // moved customer.
  EXPECT_EQ(Neu<Y_BuergschaftsRechnung>(&schluss).GetGpWaehrung(), schluss.GetGpWaehrung());
}

TEST_F(Teilrechnungen, WhatWasRetainedIsPaidAndBookedWithItsGuaranteeInvoice) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 1000.05);
  AddPosition(auftrag, 2, 333.33, Stammdaten::Mwst7);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -5);
  auto& teil = BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  // 4,760.24 and 713.33 with VAT make 5,473.57, less 5 %, rounded to 273.68. The prices are chosen
  // so that cents arise, and two invoices must still share them without a difference.
  EXPECT_EQ(teil.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant), Betrag(5199.89));

  auto& buergschaft = Neu<Y_BuergschaftsRechnung>(&schluss);
  // The retention is listed as negative net sums for each VAT rate, in both invoices. Turned
  // positive they become the positions of the guarantee invoice, each at the rate it was withheld
  // from.
  for (const IBeleg* const rechnung : std::initializer_list<const IBeleg*>{&teil, &schluss})
    for (const ISumTabEntry* const zeile : *rechnung->GetSummenDaten())
      if (const Y_GewaehrleistungsEinbEntry* const einbehalt = zeile->GetGewaehrleistungsEinbEntry())
        for (const auto& summe : einbehalt->GetNettoSummen(Mandant))
          AddPosition(buergschaft, 1, -summe.NettoSumme.ToDouble(), summe.IdMwst);
  EXPECT_EQ(buergschaft.GetBelegSumme(Mandant), Betrag(273.68));  // 5 % of 4,760.24 and 713.33
  Y_Currency gebucht;
  for (IBeleg* const rechnung : std::initializer_list<IBeleg*>{&teil, &schluss, &buergschaft})
    gebucht += TestBuecher::Summe(Buchpruefung::Fibu(*rechnung), L"belegsummen", L"summe_netto");
  // The net value of the order, 4,000.20 and 666.66. The retained part is booked once, with the
  // guarantee invoice, and not already with the two others.
  EXPECT_EQ(gebucht, Betrag(4666.86));

  // All of it is refunded once the retention is struck out.
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(schluss, &schluss);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_EINBEHALT_BEZAHLT")) << GetMeldungen();
  errors.Clear();
  // The credit note takes over the retention line and so would refund too little. Once it is
  // struck out, the refund is the sum of both invoices and the guarantee invoice, 5,473.57.
  ASSERT_TRUE(gutschrift.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsGewaehrleistungsEinbEntry) &&
              gutschrift.AktualisiereAlles());
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(5199.89 + 273.68));
  EXPECT_EQ(GetMeldungen(), "") << "it is what he has paid";
}

// Three windows at 1,000.00, less 10 %, and freight. The credit note pays back the first invoice, too.
TEST_F(Teilrechnungen, WhatWasRefundedWithTheFinalInvoiceIsBilledAnewAsAWhole) {
  // One round bills a window before the final invoice, the other asks for a down payment of 30 %.
  // Credit note and new invoice must come to the same in both.
  for (const bool nachAbschlag : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 1000);
    AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    if (nachAbschlag) {
      FordereProzent(NeuerAbschlag(auftrag), 30);
    } else {
      BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    }
    auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
    EXPECT_EQ(FolgeMitSummen<Y_Gutschrift>(schluss, &schluss).GetBelegSumme(Mandant), Betrag(3308.2));
    auto& neue = Neu<Y_Rechnung>(&auftrag);
    // The final invoice holds the pieces of its predecessors too, so copying its positions brings
    // all three windows. The discount and the freight come from the order.
    ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&schluss, {}) &&
                neue.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(3308.2));  // 2,780.00 and 19 %
  }
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Teilrechnungen, FreightIsConvertedAtTheRateOfTheInvoice) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 100);
  ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.5, nullptr));
  auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(rechnung);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(100));
  // The 1.5 set in the order stays there, as the invoice has not taken over its currency. 100.00
  // are converted at the rate that makes 1,083.70 of 1,000.00.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Gp), Betrag(108.37));
}

// In dollars the parts of a window differ by a cent from what the next invoice makes of it. Each invoice handed on all
// that those before it had left, and the fiftieth took half a minute.
TEST_F(Teilrechnungen, ALongChainHandsOnNoMoreThanAShortOne) {
  auto& auftrag = Neu<Y_Auftrag>();
  // Eight positions at 10.00 to 17.00 with the two rates in turn, so that cents of rounding arise
  // at both.
  for (int i = 0; i < 8; ++i) AddPosition(auftrag, 60, 10 + i, i % 2 ? Stammdaten::Mwst7 : Stammdaten::Mwst19);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -3);
  for (int i = 0; i < 24; ++i) {
    auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag, (i + 1) % 8), 1);
    for (const ISumTabEntry* const zeile : *rechnung.GetSummenDaten())
      if (const Y_TeilRechnungsEntry* const abzug = zeile->GetTeilRechnungsEntry()) {
        // There are two VAT rates, so a deduction line needs at most two net sums. The limit stays
        // the same for the last of the 24 invoices; a growing number would mean that leftovers
        // pass from link to link.
        ASSERT_LE(abzug->GetNettoSummen(Gp).Anzahl(), 2) << i;
      }
  }
}
}  // namespace
