/*
 * Checks what becomes of pieces, prices, VAT rates, discounts and accessories when positions move
 * between business documents, from a quote through orders, delivery notes and invoices, and back
 * again. A test builds its documents, moves pieces with the inherited helpers or the documents'
 * own takeover calls, and then compares line counts, totals, open pieces and messages. Many tests
 * change a price, rate or flag between two takeovers, so the order of the steps is what they test.
 * Documents live together in vorgang, and messages gather in errors, which is cleared wherever a
 * later check must not see earlier ones.
 */
#include "host/Artikel.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YPositionsUebernahmeInHauptAuftragManager.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YStammdaten.h"
#include "support/ArchiveBytes.h"
#include "support/TestUebernahme.h"

namespace {
using Zahlen = std::vector<int>;
// Nimm can be given the getter that says which pieces are on offer. Deliverable pieces are counted
// apart from those open for billing: further down, an order whose pieces are all billed still has
// five to deliver.
constexpr auto lieferbare = &IPositionEntry::GetLieferbareStk;

class Uebernahme : public TestUebernahme {
 protected:
  // Runs before each test, so angebot begins with five pieces at 100.00 net, which is 595.00 with
  // 19 % VAT. A line that a test adds to it comes after this one, at index 1.
  void SetUp() override { AddPosition(angebot, 5, 100); }
  // The handle for 12.50 stays below the window, the sealing for 18.00 is summed in a line of its own.
  void AddGriffUndAbdichtung(IPositionEntry& fenster) {
    // A window from AddKonstruktion costs 300.00 in these tests, so with both accessories one
    // piece makes 300.00 + 12.50 + 18.00 = 330.50. Many totals further down are multiples of that.
    Y_PosTab* const posTab = fenster.GetPosTab();
    Y_ErrorLog log;
    for (const Y_ID& artikel : {Artikel::Griff, Artikel::Abdichtung}) {
      auto zubehoer = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
      ASSERT_TRUE(zubehoer->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log));
      // A sum is made in both passes, but the one for the handle is neither linked nor appended
      // and is dropped when its pass ends. The link to the sealing has to be set while zubehoer
      // still holds the accessory, because the next assertion moves it away.
      auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
      const bool summiert = artikel == Artikel::Abdichtung && summe->SetRefZubehoerTo(zubehoer.get());
      // The left side of && runs first, so the accessory is below its window before the line that
      // sums it enters the table.
      ASSERT_TRUE(fenster.AppendZubehoer(std::move(zubehoer)) && (!summiert || posTab->AddTail(std::move(summe))));
    }
    // A failed ASSERT leaves this helper, not the test that called it. The test then goes on and
    // fails at its own totals.
    ASSERT_TRUE(fenster.GetBeleg()->AktualisiereAlles());
  }

  Y_Angebot& angebot = Neu<Y_Angebot>();
  Y_BelegListe geaendert;
};

// Two and then one of the five pieces end in a single line of three, 3 * 100.00 * 1.19 = 357.00.
// The quote keeps its full 595.00, since a takeover changes which pieces are open and not what the
// quote offers.
TEST_F(Uebernahme, LaterPiecesJoinThePositionThatTheFirstMade) {
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(angebot), 2);
  EXPECT_EQ(angebot.GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::TeilUebernommen());
  Nimm(auftrag, Pos(angebot), 1);
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{3});
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(357));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(595));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  bool changed = false;
  // The last two pieces are taken after the quote went up to 120.00. They join the line at its old
  // price, so the order makes 5 * 100.00 = 500.00 and not 540.00, and a hint tells the user.
  ASSERT_TRUE(Pos(angebot).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(120), changed, true));
  Nimm(auftrag, Pos(angebot), 2);
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(500));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"));
}

TEST_F(Uebernahme, AWindowThatAHostCopiesIntoAnotherDocumentBringsItsSealing) {
  auto& quelle = Neu<Y_Angebot>();
  AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 2));
  for (const bool mitSumme : {false, true}) {  // the line that sums the sealings
    auto& ziel = Neu<Y_Angebot>();
    Y_PosTab* const zeilen = ziel.GetPositionsDaten();
    for (int i = 0; i <= int(mitSumme); ++i) ASSERT_TRUE(zeilen->AddTail(Pos(quelle, i).CreateCopy(zeilen)));
    ASSERT_TRUE(ziel.AktualisiereAlles());
    EXPECT_EQ(ziel.GetBelegSumme(Mandant), quelle.GetBelegSumme(Mandant)) << GetMeldungen();
  }
}

TEST_F(Uebernahme, ASealingThatAHostCopiesBesideItselfIsSummedForTheSameWindows) {
  auto& auftrag = Neu<Y_Auftrag>();
  const Y_ID fenster = AddKonstruktion(auftrag, {}, 2).GetKid();
  Y_PosTab* const zeilen = auftrag.GetPositionsDaten();
  // This sum names its windows by id and has no accessory below them, unlike the one that
  // AddGriffUndAbdichtung makes.
  auto fuge = std::make_unique<Y_SumPosTabEntry>(Y_KidFactory::GetNewKid(), zeilen);
  Y_ErrorLog log;
  ASSERT_TRUE(fuge->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&
              fuge->SetPosBezugsListe({fenster}) && zeilen->AddTail(std::move(fuge)) &&
              zeilen->AddTail(Pos(auftrag, 1).CreateCopy(zeilen)) && auftrag.AktualisiereAlles());
  for (const int zeile : {1, 2}) EXPECT_EQ(Pos(auftrag, zeile).GetAuszuweisendenGesamtPreis(Mandant), Betrag(36));
}

// The windows were discounted, and are not any more, or their shutters are not. A discount of nothing changes no price.
TEST_F(Uebernahme, LaterPiecesThatGetNoCustomerDiscountAnyMoreHaveAnotherPrice) {
  // The first element names std::pair, from which the braced ones after it take their type. With a
  // discount of 0 the flags change but no price does, so that pass proves that the hints come from
  // the price and not from the flag.
  for (const auto& [rabatt, nurRollladen] : {std::pair(0, false), {10, false}, {10, true}}) {
    IBeleg &quelle = Neu<Y_Angebot>(), &auftrag = Neu<Y_Auftrag>(), &rechnung = Neu<Y_Rechnung>();
    IPositionEntry& fenster = AddKonstruktion(quelle, {.mitRollladen = true}, 4);
    // Takes the discount from the shutter alone or from the whole window. It is applied to the
    // quote before the order's third piece and to the order before the invoice's second one, so
    // that each of the two steps meets a price that differs from the pieces taken before.
    const auto nimmAus = [&](IPositionEntry& position) {
      if (nurRollladen) position.GetPosExtensionListe()->pFirst()->SetKundenRabattFaehig(false);
      else position.SetKundenRabattFaehig(false);
    };
    fenster.SetKundenRabattFaehig(true);
    AddProzentZeile<Y_KundenRabattEntry>(quelle, -rabatt);
    Nimm(auftrag, fenster, 2);
    // Pieces and the lines of the totals are taken over by separate calls. Without this one the
    // order would have its windows but not the discount line that the later pieces are compared
    // with.
    ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&quelle));
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    nimmAus(fenster);
    Nimm(auftrag, fenster, 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"), rabatt > 0) << GetMeldungen();
    nimmAus(Pos(auftrag));
    Nimm(rechnung, Pos(auftrag), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), rabatt > 0) << GetMeldungen();
    // The next pass expects other messages, so nothing of this one may remain.
    errors.Clear();
  }
}

// The customer has ordered some of ten windows, and wants others wider, and the last ones with a handle, with two or
// with three.
TEST_F(Uebernahme, LaterPiecesOfAnotherSizeOrMakeGetALineOfTheirOwn) {
  auto& quelle = Neu<Y_Angebot>();
  // The quote's window is altered in place between the takeovers. What is already in the order
  // must keep the size and make that it had when it was taken.
  Y_KonstruktionsEntry& fenster = AddKonstruktion(quelle, {}, 10);
  auto& auftrag = Neu<Y_Auftrag>();
  Y_PosTabAuswertungsAktualisierer technik(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
  Y_ErrorLog log;
  // The third pass goes back to 1000, and its two windows join the first line, because they are
  // built like those in it: 2 + 2 = 4, beside three at 1400.
  for (const auto& [breite, stueck] : {std::pair(1000.0, 2), {1400.0, 3}, {1000.0, 2}}) {
    ASSERT_TRUE(technik.DoWork(&fenster, breite, {}, log));
    Nimm(auftrag, fenster, stueck);
  }
  // Sets the article data before the move, since the pointer is empty afterwards. The result is
  // returned rather than asserted here, because ASSERT macros cannot be used in a function that
  // returns a value.
  const auto neuerGriff = [&] {
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    return griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
           fenster.AppendZubehoer(std::move(griff));
  };
  ASSERT_TRUE(neuerGriff());
  Nimm(auftrag, fenster, 1);
  ASSERT_TRUE(neuerGriff());  // as a line of its own
  Nimm(auftrag, fenster, 1);
  // The first handle now counts twice and the second once, which gives 300.00 + 3 * 12.50 = 337.50
  // for the last window.
  fenster.GetZubehoerListe()->pFirst()->SetStueck(2);
  Nimm(auftrag, fenster, 1);
  // All ten windows are placed: 4 + 3 + 1 + 1 + 1. The extra parentheses are needed because
  // EXPECT_EQ is a macro, and braces do not keep the commas between them from splitting its
  // arguments.
  EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{4, 3, 1, 1, 1}));
  // 1200.00 for the plain windows, 1200.00 for the wide ones, then 312.50, 325.00 and 337.50 with
  // one, two and three handles, together 3375.00.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(4 * 300 + 3 * 400 + 312.50 + 325 + 337.50));

  // The wider ones would be ordered again as they stand in the quote.
  for (const bool andere : {false, true}) {
    // A line that is given back whole leaves the order, so index 0 is the line of four in the
    // first pass and the wide windows in the second. Returning the four plain ones raises no hint,
    // returning the wide ones does.
    ASSERT_TRUE(auftrag.ReUebergebeEinzelPositionAnVorgBeleg(&quelle, Pos(auftrag).GetKid(), geaendert));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ZURUECK_ANDERS_GEBAUT"), andere) << GetMeldungen();
  }
  errors.Clear();  // that with a handle is delivered, and stays
  // Index 0 is now the window with one handle. Once it is delivered it cannot go back, yet the
  // call still succeeds, and it does so without a message.
  Nimm(Neu<Y_Lieferschein>(&auftrag), Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  ASSERT_TRUE(auftrag.ReUebergebeEinzelPositionAnVorgBeleg(&quelle, Pos(auftrag).GetKid(), geaendert));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Uebernahme, SoDoThoseOfAnotherLength) {  // three rolls of 10 m, of which two become 12 m
  auto& quelle = Neu<Y_Angebot>();
  auto neu = Y_PosTabEntryFactory::CreateArtikelEntry(quelle.GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log));
  neu->SetStueck(3);
  // The reference stays good after the move into the table, because what is moved is the ownership
  // and not the entry itself. The loop changes the length of the quote's rolls through it.
  IPositionEntry& rollen = *neu;
  ASSERT_TRUE(quelle.GetPositionsDaten()->AddTail(std::move(neu)));
  auto& auftrag = Neu<Y_Auftrag>();
  // One roll of 10 m and two of 12 m make 34 m, at 4.50 a metre 153.00. Had the later rolls joined
  // the first line at its length, it would be 30 m and 135.00.
  for (const auto& [meter, stueck] : {std::pair(10, 1), {12, 2}}) {
    rollen.CreateMengenBearbeiter(true)->SetGesamtMenge(meter);
    Nimm(auftrag, rollen, stueck);
  }
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag((10 + 2 * 12) * 4.5));
}

TEST_F(Uebernahme, SoDoThoseWithASecondOrALargerShutter) {
  auto& quelle = Neu<Y_Angebot>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(quelle, {.mitRollladen = true}, 5);
  IPosExtensionEntry& rollladen = *fenster.GetPosExtensionListe()->pFirst();
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, fenster, 2);
  rollladen.SetStueck(2);
  Nimm(auftrag, fenster, 1);
  // The expected sum splits into 2 * 400.00 for windows with one shutter, 500.00 with two, and 2 *
  // 800.00 where each of the two shutters costs 250.00 instead of 100.00. A larger number and a
  // larger size must each lead to a line of its own.
  rollladen.CreateMengenBearbeiter(true)->SetGesamtMenge(2.5);
  Nimm(auftrag, fenster, 2);
  EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{2, 1, 2}));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(2 * 400 + 500 + 2 * 800));
}

// The rate of five windows is corrected after the first two. Only what an earlier invoice has taxed stays so.
TEST_F(Uebernahme, OfPiecesWithTwoVatRatesTheUserHears) {
  // Takes pieces from the quote, compares the hint and clears the messages, so that a hint which
  // is expected once cannot satisfy the next call.
  const auto nimmNoch = [&](IBeleg& beleg, int stueck, bool andererSatz) {
    Nimm(beleg, Pos(angebot), stueck);
    EXPECT_EQ(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"), andererSatz) << GetMeldungen();
    errors.Clear();
  };
  auto& auftrag = Neu<Y_Auftrag>();
  nimmNoch(auftrag, 2, false);
  // Here the order's rate changes while the quote still has 19 %, so the next two pieces raise the
  // hint. After the quote is set to 7 % as well, the last piece comes without one, and all five
  // are taxed at 7 %: 5 * 107.00 = 535.00. Pieces that join a line are thus taxed as that line is.
  Pos(auftrag).SetMwst(Stammdaten::Mwst7);
  nimmNoch(auftrag, 2, true);
  Pos(angebot).SetMwst(Stammdaten::Mwst7);
  nimmNoch(auftrag, 1, false);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(5 * 107));

  Pos(auftrag).SetMwst(Stammdaten::Mwst19);
  // The partial invoice bills two pieces while the order stands at 19 %, and the final one bills
  // the rest at 7 %. The rate therefore has to change between the two takeovers, not before the
  // first.
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 2);
  Pos(auftrag).SetMwst(Stammdaten::Mwst7);
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  // The first piece at the new rate opens a second line and raises the hint. The other two join
  // that line and find nothing different in it, so they come without a word.
  for (const bool erstes : {true, false, false}) {
    Nimm(schluss, Pos(auftrag), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"), erstes) << GetMeldungen();
    errors.Clear();
  }
  EXPECT_EQ(StueckZahlen(schluss), (Zahlen{2, 3}));
  // The final invoice shows five pieces in two lines but amounts to three, 3 * 107.00 = 321.00, as
  // the two of the partial invoice are deducted with the 19 % at which they were billed.
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(3 * 107));

  // Where the customer owes the VAT himself, there is no other rate.
  GibAllesZurueck(schluss);
  // The final invoice was emptied first, because it continues this one. Afterwards the order has
  // open pieces again for the invoice below.
  GibAllesZurueck(teil);
  auto& ohne = Neu<Y_Rechnung>();
  // Has to be set before the first piece arrives. The rate then changes between the two takeovers,
  // just as above, but this time no hint may come.
  ASSERT_TRUE(ohne.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr));
  Nimm(ohne, Pos(auftrag), 1);
  Pos(auftrag).SetMwst(Stammdaten::Mwst19);
  Nimm(ohne, Pos(auftrag), 1);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// After the first of four windows was billed, the others go to a goods group without the discount, and then lose their
// cash discount.
TEST_F(Uebernahme, PiecesAreBilledOnTheTermsThatTheyHaveByThen) {
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddPosition(auftrag, 4, 1000).SetWarenGruppe(Stammdaten::Fenster);
  // The line is tied to the goods group before it gets its 10 %, so it reduces positions of that
  // group alone. The lambda returns whether the percentage was accepted.
  AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& rabatt) {
    rabatt.SetBezWarenGruppen(Y_Kid_Set(Y_Kid_Array{Stammdaten::Fenster}));
    return rabatt.SetZuschlagProzentTo(-10);
  });
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 1);
  EXPECT_EQ(teil.GetBelegNettoSumme(Mandant), Betrag(900));
  Pos(auftrag).SetWarenGruppe(Stammdaten::Zubehoer);
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  // Two steps instead of one, to show that the second piece and the third join the line that the
  // first opened. The line of one is what the partial invoice billed.
  for (const int stueck : {1, 2}) Nimm(schluss, Pos(auftrag), stueck);
  EXPECT_EQ(StueckZahlen(schluss), (Zahlen{1, 3}));
  // Three windows at 1000.00 without the discount, as their group is no longer one that the line
  // covers.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(3000));

  GibAllesZurueck(schluss);
  // Back in the discounted group, so that the loss of the cash discount is now the sole
  // difference: 3 * 900.00 = 2700.00, of which nothing counts towards a cash discount.
  Pos(auftrag).SetWarenGruppe(Stammdaten::Fenster);
  Pos(auftrag).SetSkontoFaehig(false);
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(2700));
  Y_SumTabSummenErsteller summen(0);
  ASSERT_TRUE(summen.DoWork(&schluss));
  EXPECT_EQ(summen.GetSkontofaehigerBetragBrutto(Mandant), Betrag(0));
}

// So it is when they are left out of the customer's discount, or have another revenue account.
TEST_F(Uebernahme, PiecesThatLoseTheCustomersDiscountAreBilledWithoutIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 1000).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 1);
  EXPECT_EQ(teil.GetBelegNettoSumme(Mandant), Betrag(900));
  Pos(auftrag).SetKundenRabattFaehig(false);
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(3000));
  // Unlike a changed price within one line, this difference is not announced: the order itself
  // says that the later pieces have no discount.
  EXPECT_EQ(GetMeldungen(), "");

  GibAllesZurueck(schluss);
  Pos(auftrag).SetKundenRabattFaehig(true);
  // With the discount restored, the revenue account alone differs now. That is enough for a line
  // of its own, since one line can be booked to one account.
  Pos(auftrag).SetErloeskonto(Y_ID(8401));
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(StueckZahlen(schluss), (Zahlen{1, 3}));
  EXPECT_EQ(Pos(schluss, 1).GetErloeskonto(), Y_ID(8401));
}

// Six windows with a shutter for 100.00, a lock, whose rose for 50.00 is shown by itself, and a sealing for 18.00,
// which is summed in a line of its own: after the first two were billed, the rate of one of them is corrected, or it
// loses its cash discount. A shutter in the price of its window can have another rate, but follows the window in that.
TEST_F(Uebernahme, WhatStandsBelowAPositionHasAVatRateAndTermsOfItsOwn) {
  const auto getRollladen = [](IPositionEntry& fenster) -> IPosTabEntry* {
    return fenster.GetPosExtensionListe()->pFirst();
  };
  // The lock is found with pFirst because it is appended before AddGriffUndAbdichtung adds the
  // handle and the sealing. Among the lock's own parts the screws stand at 0 and the rose at 1.
  const auto getRosette = [](IPositionEntry& fenster) -> IPosTabEntry* {
    return fenster.GetZubehoerListe()->pFirst()->GetFolgeZubehoerListe()->pElement(1);
  };
  // For the sealing the line that sums it is changed, which stands after the window in the table,
  // and not the accessory below the window.
  const auto getAbdichtung = [](IPositionEntry& fenster) -> IPosTabEntry* { return fenster.GetPosTab()->pElement(1); };
  // Runs one case: getTeil finds the part that is changed, preis is its net price for one window,
  // and verrechnet puts the shutter into the price of its window.
  const auto pruefe = [&](const auto& getTeil, double preis, bool verrechnet = false) {
    auto& auftrag = Neu<Y_Auftrag>();
    IPositionEntry& fenster = AddKonstruktion(auftrag, {.mitRollladen = true}, 6);
    if (verrechnet)
      fenster.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
    auto schloss = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    Y_ErrorLog log;
    ASSERT_TRUE(schloss->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Schlossgriff), log) &&
                fenster.AppendZubehoer(std::move(schloss)));
    // A null pointer or an entry of another kind becomes null here, and the assertion below stops
    // at that before a price is set.
    auto* const rosette = dynamic_cast<IFolgeZubehoerEntry*>(getRosette(fenster));
    bool changed = false;
    ASSERT_TRUE(rosette && rosette->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(50), changed));
    rosette->SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
    AddGriffUndAbdichtung(fenster);
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, fenster, 2);
    errors.Clear();
    getTeil(fenster)->SetMwst(Stammdaten::Mwst7);
    // Writes the sum line back over itself after the change. The call is the same for the shutter
    // and the rose, where that line has not been altered.
    ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &Pos(auftrag, 1)));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(schluss);
    Nimm(schluss, fenster, 4);
    // One window makes 300.00 + 100.00 shutter + 34.90 lock + 0.30 for two screws + 50.00 rose +
    // 12.50 handle + 18.00 sealing = 515.70. Four of them cost 2062.80, or 2454.73 with 19 %. A
    // part at 7 % takes 12 points off its share: for the shutter 4 * 100.00 * 0.12 = 48.00.
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(2454.73 - 4 * preis * 0.12));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE")) << GetMeldungen();

    GibAllesZurueck(schluss, auftrag);
    // The rate goes back first, so that the second half measures the cash discount alone.
    getTeil(fenster)->SetMwst(Stammdaten::Mwst19);
    getTeil(fenster)->SetSkontoFaehig(false);
    ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &Pos(auftrag, 1)));
    Nimm(schluss, fenster, 4);
    Y_SumTabSummenErsteller summen(0);
    ASSERT_TRUE(summen.DoWork(&schluss));
    // A part without cash discount leaves the amount with its VAT, the rose for example with 4 *
    // 50.00 * 1.19 = 238.00. A shutter that is offset into its window follows the window, so
    // nothing is taken off there.
    EXPECT_EQ(summen.GetSkontofaehigerBetragBrutto(Mandant), Betrag(2454.73 - (verrechnet ? 0 : 4 * preis * 1.19)));
  };
  pruefe(getRollladen, 100);
  pruefe(getRollladen, 100, true);
  pruefe(getRosette, 50);
  pruefe(getAbdichtung, 18);
}

TEST_F(Uebernahme, OnlyPositionsThatWentNowhereShareASumOfAccessories) {
  // Gives 1 or 0 for each line in the order of the table, so one comparison shows which lines
  // could share a sum.
  const auto summierbar = [](const IBeleg& beleg) {
    Zahlen zahlen;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      zahlen.push_back(Y_BelegManager::CanPosBeUsedForSummierteDarstellung(position));
    return zahlen;
  };
  EXPECT_EQ(summierbar(angebot), Zahlen{1});
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(angebot), 1);
  EXPECT_EQ(summierbar(angebot), Zahlen{0});

  for (int i = 0; i < 3; ++i) AddPosition(auftrag, 2, 100);
  // The first line came from the quote and can still be summed: what counts in an order is where
  // its pieces have gone, not where they came from.
  EXPECT_EQ(summierbar(auftrag), (Zahlen{1, 1, 1, 1}));
  auto& schein = Neu<Y_Lieferschein>(&auftrag);
  Nimm(schein, Pos(auftrag), 1, lieferbare);
  AddPosition(schein, 1, 10);
  // After this and the next step the first three lines are used in three ways, by a delivery note,
  // by production and by procurement. Only the fourth remains free.
  Nimm(Neu<Y_BetriebsAuftrag>(&auftrag), Pos(auftrag, 1), 1, &IPositionEntry::GetAnBAUebergebbareStk);
  ASSERT_TRUE(Pos(auftrag, 2).SetState(Status(auftrag, 2).CreateStateAfterSetBeschafft()));
  EXPECT_EQ(summierbar(auftrag), (Zahlen{0, 0, 0, 1}));
  // In a delivery note the line that came from the order is excluded, while the one entered there
  // by hand is not.
  EXPECT_EQ(summierbar(schein), (Zahlen{0, 1}));

  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag, 3), 1);
  EXPECT_EQ(summierbar(erste), Zahlen{1});
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  // The second invoice merely continues the first and shows its line, which cannot be summed. The
  // final invoice has both kinds: a continued line and one that it took from the order itself.
  EXPECT_EQ(summierbar(zweite), Zahlen{0});
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  Nimm(schluss, Pos(auftrag, 2), 1);
  EXPECT_EQ(summierbar(schluss), (Zahlen{0, 1}));
}

TEST_F(Uebernahme, ADeliveryThatNamesItselfAsItsOrderIsRefused) {  // by a damaged record, or one from elsewhere
  // Folge makes the next document and hands it what is open, so the note holds the five pieces of
  // the quote by way of an order.
  auto& schein = Folge<Y_Lieferschein>(Folge<Y_Auftrag>(angebot));
  Y_Archive archive;
  Status(schein).StoreToArchive(archive);
  std::string bytes = BytesOf(archive);
  // Overwrites the id of each predecessor piece in the stored bytes with the piece's own id. Both
  // have the same size, so the rest of the archive stays in place. If an id is not found, find
  // returns npos and replace throws, so the test cannot pass on undamaged data.
  for (const Y_StueckStatus& stueck : Status(schein).GetConstIterator()) {
    const std::int64_t dort = stueck.GetVorgKid().ToKid().ToInt64(), hier = stueck.GetKid().ToInt64();
    bytes.replace(bytes.find(std::string(reinterpret_cast<const char*>(&dort), sizeof dort)), sizeof hier,
                  reinterpret_cast<const char*>(&hier), sizeof hier);
  }
  Y_Archive beschaedigt = ArchiveOf(bytes);
  auto status = std::make_unique<Y_PositionsStatus>();
  status->LoadFromArchive(beschaedigt);
  // The origin has to name the note as well, otherwise the position would still point to its order
  // while its pieces point to themselves.
  status->SetHerkunft({Pos(schein).GetKid(), schein.GetKid(), Y_AtVKBelegArt::Lieferschein()});
  ASSERT_TRUE(Pos(schein).SetState(std::move(status)));
  EXPECT_FALSE(Neu<Y_Rechnung>().UebernehmeAllePositionenAusVorgBeleg(&schein, geaendert, {}));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT")) << GetMeldungen();
}

TEST_F(Uebernahme, PiecesJoinTheLineThatIsNamedUnlessItsOwnCameFromAnother) {
  AddPosition(angebot, 2, 200);
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  // Takes one piece of the quote's line index and names the order's line zeile as its target.
  const auto nimmIn = [&](int zeile, int index) {
    Y_PosUebDataListe auftraege = Nur(Pos(angebot, index).GetKid(), Pos(angebot, index).GetUebergebbareStk().First(1));
    auftraege.pElement(0)->ZielPosId = Pos(auftrag, zeile).GetKid();
    ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&angebot, geaendert, auftraege)) << GetMeldungen();
  };
  nimmIn(0, 0);
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{2});
  // The named line already holds a piece from the quote's first position, so one from the second
  // gets a line of its own, and 2 and 1 are left standing.
  nimmIn(0, 1);
  EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{2, 1}));
  GibAllesZurueck(auftrag);
  // The piece that was entered in the order by hand stays, and the quote has its 5 + 2 = 7 back.
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{1});
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 7);

  // It holds nothing from the quote any more, so a new price is for what was entered here alone.
  bool changed = false;
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(60), changed) &&
              auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(auftrag)));
  Nimm(auftrag, Pos(angebot), 1);
  // The line at 60.00 does not take in the piece at 100.00, though the two shared a line before:
  // 60.00 + 100.00 = 160.00.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(160));
}

TEST_F(Uebernahme, PiecesNeverJoinATextOrASubtotal) {  // where the user stands in the host's grid, say
  for (const Y_LStringW& art : Y_String_Array{L"Y_TextEntry", L"Y_ZwSumEntry", L"Y_SumZubehoerEntry"}) {
    auto& auftrag = Neu<Y_Auftrag>();
    Y_PosTab& table = *auftrag.GetPositionsDaten();
    ASSERT_TRUE(table.AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(&table, art)));
    Y_PosUebDataListe auftraege = Nur(Pos(angebot).GetKid(), Pos(angebot).GetUebergebbareStk().First(1));
    // ZielPosId names a line that cannot hold pieces. The takeover succeeds all the same and puts
    // the window at 100.00 elsewhere in the order.
    auftraege.pElement(0)->ZielPosId = Pos(auftrag).GetKid();
    ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&angebot, geaendert, auftraege)) << GetMeldungen();
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(100)) << art.ToUtf8();
  }
}

// What nobody had matched stayed behind the first time, or the clerk was interrupted.
TEST_F(Uebernahme, TheRestOfAnInquiryComesWithItsTextAndWithoutLinesOfNoWindows) {
  IBeleg& anfrage = Neu(L"Y_EingehendeAnfrage");
  for (const int stueck : {2, 3}) AddPosition(anfrage, stueck, 100);
  Y_PosTab* const gefragte = anfrage.GetPositionsDaten();
  ASSERT_TRUE(gefragte->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(gefragte, L"Y_TextEntry")));
  // Hides the fixture's quote of the same name. The one used here starts empty.
  auto& angebot = Neu<Y_Angebot>();
  Nimm(angebot, Pos(anfrage), 2);
  // The first pass brings the three pieces and the text that were left, the second must add
  // nothing: neither a second text nor lines for positions that have gone already.
  for (int i = 0; i < 2; ++i) {
    NimmAlles(angebot, anfrage);
    EXPECT_EQ(StueckZahlen(angebot), (std::vector{2, 3, 1}));
  }
}

TEST_F(Uebernahme, TheRestIsDiscardedInTheSameStep) {
  auto& auftrag = Neu<Y_Auftrag>();
  // The open pieces are split in two: the first two are taken over, and what remains of the list
  // after the erase is discarded in the same call. With 2 taken and 3 discarded nothing is open,
  // so the quote counts as settled.
  Y_StkUebDataListe rest = Pos(angebot).GetUebergebbareStk();
  Y_PosUebDataListe auftraege = Nur(Pos(angebot).GetKid(), rest.First(2));
  rest.erase(rest.begin(), rest.begin() + 2);
  auftraege.pElement(0)->Verworfene = rest;
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&angebot, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{2});
  EXPECT_EQ(angebot.GetVerworfenePosStkZahl(), 3);
  EXPECT_EQ(angebot.GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
}

TEST_F(Uebernahme, ACopyLeavesThePiecesAlone) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_PosUebDataListe auftraege = Nur(Pos(angebot).GetKid(), Pos(angebot).GetUebergebbareStk());
  // With PosUebernahme off the position is copied. The order then has five pieces that know no
  // predecessor, and the quote stands as if nothing had happened.
  auftraege.pElement(0)->PosUebernahme = false;
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&angebot, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{5});
  EXPECT_FALSE(Pos(auftrag).IsAusVorgBelegUebernommen());
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsErfasst());
}

TEST_F(Uebernahme, PiecesThatAreSplitOffCostWhatTheyWereSoldFor) {  // though the customer has got a discount since
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  Y_ErrorLog log;
  // The lambda hands the entry back, so it checks with Verlange; an ASSERT can leave only
  // functions without a result.
  const auto fuelle = [&](auto entry) {
    Verlange(entry->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log), "a handle");
    return entry;
  };
  auto griffe = fuelle(Y_PosTabEntryFactory::CreateArtikelEntry(angebot.GetPositionsDaten()));
  griffe->SetStueck(4);
  ASSERT_TRUE(angebot.GetPositionsDaten()->AddTail(std::move(griffe)));
  // Makes an order whose conditions take 10 % off the handle. Both orders get them before any
  // position arrives, which is why prices from the quote and prices worked out anew can be told
  // apart.
  const auto neuMitRabatt = [&]() -> IBeleg& {
    auto& auftrag = Neu<Y_Auftrag>();
    const Y_Rabattschema& schema = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
    Verlange(auftrag.ChangeRabattSchemaTo(schema, {}, nullptr), "conditions");
    return auftrag;
  };
  IBeleg &auftrag = neuMitRabatt(), &kopie = neuMitRabatt();
  ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert, {}));
  // 5 * 100.00 + 4 * 12.50 = 550.00. The handles keep the price at which they were offered, and
  // neither the split nor the duplicate may work it out afresh.
  ASSERT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(550));
  ASSERT_TRUE(Teile(Pos(auftrag, 1), 1));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(550));

  auto duplikat = Y_VorgangManager::CreateBelegDuplikat(vorgang, &auftrag);
  IBeleg& doppelter = *duplikat;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(duplikat), true) && Teile(Pos(doppelter, 1), 1));
  EXPECT_EQ(doppelter.GetBelegNettoSumme(Mandant), Betrag(550));

  // What is new has the discount of 10 %: a copy, and an accessory that is added, also one that another document sells.
  ASSERT_TRUE(kopie.KopiereAllePositionenAusVorgBeleg(&auftrag, {}));
  // In the copy the handles are priced by the order's own conditions: 500.00 + 4 * 11.25 = 545.00.
  EXPECT_EQ(kopie.GetBelegNettoSumme(Mandant), Betrag(545));
  const auto griff = fuelle(Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(angebot, 1)));
  for (int i = 1; i <= 2; ++i)
    ASSERT_TRUE(Pos(auftrag, i).AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&Pos(auftrag, i), griff.get())));
  ASSERT_TRUE(auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(595));
}

TEST_F(Uebernahme, PiecesThatAreSplitOffAreTaxedAsBefore) {  // also what is offset, and has got a VAT key since
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  Y_ErrorLog log;
  auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(angebot));
  Verlange(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Schlossgriff), log), "a handle of several parts");
  IZubehoerEntry& griff = *neu;
  ASSERT_TRUE(Pos(angebot).AppendZubehoer(std::move(neu)));
  // The handle goes into the price of its window but has 7 %, and its first part is set back to 19
  // %. The split must carry over these rates although the accessory is not shown by itself, or the
  // gross total would move.
  griff.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  griff.SetMwst(Stammdaten::Mwst7);
  griff.GetFolgeZubehoerListe()->pFirst()->SetMwst(Stammdaten::Mwst19);
  ASSERT_TRUE(angebot.GetPositionsDaten()->AktualisiereAlles() && angebot.AktualisiereAlles());
  const Y_Currency brutto = angebot.GetBelegSumme(Mandant);
  ASSERT_TRUE(Teile(Pos(angebot), 1));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), brutto);
}

TEST_F(Uebernahme, ACopyDoesNotReplaceAPositionThatHasGotPieces) {
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(angebot), 2);
  // An empty list of pieces together with PosUebernahme off asks for a copy of the whole position.
  // It comes with five pieces in a line of its own, because the two in the first line belong to
  // the quote and must not be overwritten.
  Y_PosUebDataListe auftraege = Nur(Pos(angebot).GetKid(), {});
  auftraege.pElement(0)->PosUebernahme = false;
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&angebot, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{2, 5}));
  GibAllesZurueck(auftrag, angebot);
  // The copied five were never the quote's, so giving back returns just the two that were taken,
  // and the quote is untouched again.
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsErfasst());
}

TEST_F(Uebernahme, ACopyMayReplaceALineWithoutPiecesThatTheSameListHasMade) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_PosUebDataListe auftraege;
  // The first two entries name the position without any piece and the third copies it. The result
  // is one line of five: what the earlier entries made holds no pieces and can be replaced.
  for (int i = 0; i < 3; ++i) auftraege.AddTail(Y_PosUebData(Pos(angebot).GetKid(), {}));
  auftraege.pElement(2)->PosUebernahme = false;
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&angebot, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{5});
}

// The second key of a window was not stored at first, and is unused while there is one rate.
TEST_F(Uebernahme, AShutterKeepsItsRateOfVatWhenItsWindowComesFromAnOlderDocument) {
  auto& angebot = Neu<Y_Angebot>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(angebot, {.mitRollladen = true});
  fenster.GetPosExtensionListe()->pFirst()->SetMwst(Stammdaten::Mwst7);
  // Puts the window into the state of such a record: the shutter has 7 %, while the window's
  // second key names no entry. The takeover must go by the shutter's own key, or the order's total
  // would differ from the quote's.
  fenster.GetDaten().m_mwst2Key = Y_KidFactory::GetKidKeinenEintrag();
  ASSERT_TRUE(angebot.AktualisiereAlles());
  const auto& auftrag = Folge<Y_Auftrag>(angebot);
  EXPECT_EQ(Pos(auftrag).GetPosExtensionListe()->pFirst()->GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), angebot.GetBelegSumme(Mandant));
}

TEST_F(Uebernahme, EachShutterInAnInvoiceOfTwoOrdersHasAnIdOfItsOwn) {
  IPositionEntry& fenster = AddKonstruktion(Neu<Y_Angebot>(), {.mitRollladen = true}, 2);
  auto& rechnung = Neu<Y_Rechnung>();
  // Both orders take one window each of the same quote position, so their shutters have a common
  // origin. In the one invoice they must still be told apart by id.
  for (int i = 0; i < 2; ++i) {
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, fenster, 1);
    NimmAlles(rechnung, auftrag);
  }
  const auto rollladen = [&](int index) { return Pos(rechnung, index).GetPosExtensionListe()->pFirst()->GetKid(); };
  EXPECT_NE(rollladen(0), rollladen(1));
}

TEST_F(Uebernahme, WhatIsOrderedLaterGetsADiscountThatIsInThePricesOfTheOrder) {
  AddPosition(angebot, 1, 200);
  AddPosition(angebot, 1, 100);
  for (IPositionEntry* position : *angebot.GetPositionsDaten()) position->SetKundenRabattFaehig(true);
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &Pos(angebot, 1));
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log));
  griff->SetKundenRabattFaehig(false);  // 12.50 net
  ASSERT_TRUE(Pos(angebot, 1).AppendZubehoer(std::move(griff)));
  AddProzentZeile<Y_KundenRabattEntry>(angebot, -10);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(angebot, 0), 5);
  // The order takes the quote's 10 % line and then works it into its prices: 500.00 becomes
  // 450.00, and no discount line remains for what comes later.
  Y_VerrechnungsSettings inDiePreise;
  inDiePreise.SetPercentageMode();
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot) &&
              auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  Nimm(auftrag, Pos(angebot, 1), 1);
  // The window at 200.00 comes in at 180.00, the handle keeps its 12.50: 450.00 + 180.00 + 12.50 =
  // 642.50. Taking the quote's terms once more must leave that as it is, or the discount would
  // count twice.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(642.50));
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(642.50));

  // From here on the quote has the discount in its own prices. The window arrives at 90.00 and is
  // not reduced again: 642.50 + 90.00 = 732.50.
  ASSERT_TRUE(angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
  Nimm(auftrag, Pos(angebot, 2), 1);  // its price has it already
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(732.50));
}

// The first window has 10 % in its price and 5 % in a line; its handle, at 12.50, is sold net.
TEST_F(Uebernahme, WhoTakesTheTermsOfAnotherOrderAfterAllDiscountsOnlyWhatThatDid) {
  IBeleg &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>(), &rechnung = Neu<Y_Rechnung>();
  for (IBeleg* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 1, 100).SetKundenRabattFaehig(true);
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &Pos(erster));
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log));
  griff->SetKundenRabattFaehig(false);
  ASSERT_TRUE(Pos(erster).AppendZubehoer(std::move(griff)));
  for (IBeleg* auftrag : {&erster, &zweiter}) AddProzentZeile<Y_KundenRabattEntry>(*auftrag, -10);
  Y_VerrechnungsSettings inDiePreise;
  inDiePreise.SetPercentageMode();
  // The order of the two steps matters: the 10 % are in the price before the line with 5 % is
  // added, so that line stays open and applies to the 90.00.
  ASSERT_TRUE(erster.VerrechneKundenRabatt(inDiePreise, nullptr));
  AddProzentZeile<Y_KundenRabattEntry>(erster, -5);

  for (IBeleg* auftrag : {&erster, &zweiter}) Nimm(rechnung, Pos(*auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  // With the terms of the second order its 10 % reach its own window, 90.00, but not the first
  // one, which has them in its price already: 90.00 + 12.50 = 102.50.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(102.50 + 90));
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  // Now the 5 % of the first order apply to both windows: 90.00 * 0.95 + 12.50 = 98.00, and 100.00
  // * 0.95 = 95.00. The 10 % line from the other order no longer counts.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(98 + 95));
}

TEST_F(Uebernahme, PiecesThatThePredecessorRefusesStayWhereTheyAre) {
  auto &auftrag = Neu<Y_Auftrag>(), &zwilling = Neu<Y_Auftrag>();  // their positions have the same id
  Nimm(auftrag, Pos(angebot), 2);
  Nimm(zwilling, Pos(angebot), 3);
  // The list has to be built before the invoice takes these pieces, since nothing would be open
  // afterwards. It is then used against the twin, whose position has the same id but other pieces.
  const Y_PosUebDataListe auftraege = Nur(Pos(auftrag).GetKid(), Pos(auftrag).GetUebergebbareStk());
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  EXPECT_FALSE(zwilling.ReUebernehmePositionenAusBeleg(&rechnung, geaendert, auftraege));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_STATUS_CHANGE_ERROR_KEY"));
  // A refusal must leave the pieces in the invoice, neither lost nor moved to the wrong order.
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{2});
}

TEST_F(Uebernahme, AnEditorDecidesHowManyPiecesThereAreButNotWhereTheyHaveGoneMeanwhile) {
  for (const bool inDerTabelle : {false, true})
    for (const int stueck : {2, 4}) {
      auto& auftrag = Neu<Y_Auftrag>();
      Y_PosTab* const posTab = auftrag.GetPositionsDaten();
      AddPosition(auftrag, 3, 100);
      auto& zurueck = Neu<Y_Rechnung>();
      // The copy below is made while this invoice holds a piece. That piece then goes back and
      // another invoice takes two, so what the copy knows about the pieces is out of date in both
      // directions.
      Nimm(zurueck, Pos(auftrag), 1);
      const auto tabelle = posTab->CreateCopy(nullptr);  // a dialog for many lines gives back only the changed ones
      // With 2 pieces the copy is made from the line itself, with 4 from a copy of the whole
      // table. Both ways have to lead to the same result.
      auto kopie = (stueck == 2 ? Pos(auftrag) : *tabelle->pFirst()).CreateCopy(posTab);
      kopie->SetStueck(stueck);
      GibAllesZurueck(zurueck, auftrag);
      Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 2);
      Y_PositionsListe geaenderte;
      geaenderte.AddTail(kopie.get());
      // The table takes the copy over, while UpdatePositionen gets a list of pointers to entries
      // that the test still owns. Hence kopie must live until after this call.
      ASSERT_TRUE(inDerTabelle ? posTab->UpdateAt(Y_ListPos(0), std::move(kopie))
                               : auftrag.UpdatePositionen(geaenderte));
      EXPECT_EQ(auftrag.GetPositionsDaten(), posTab) << "of which other editors hold copies";
      EXPECT_EQ(Pos(auftrag).GetStueck(), stueck);
      // Two pieces are in the second invoice, so 2 - 2 = 0 or 4 - 2 = 2 remain open, whatever the
      // copy said about it.
      EXPECT_EQ(Status(auftrag).GetUebergebbareStkZahl(), stueck - 2);
    }
}

TEST_F(Uebernahme, TheCopyOfAWholeTableKeepsWhatHasHappenedMeanwhileToo) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (const int preis : {100, 200, 400}) AddPosition(auftrag, 2, preis);
  auto& erste = Neu<Y_Rechnung>();
  auto& zweite = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag, 2), 1);
  // The three copies are taken at the same moment, with one piece of the third line billed by the
  // first invoice. The editor then raises the first line to 3 and deletes the second.
  const auto editor = auftrag.GetPositionsDaten()->CreateCopy(nullptr);
  auto ersteVorher = erste.GetPositionsDaten()->CreateCopy(nullptr);
  auto zweiteVorher = zweite.GetPositionsDaten()->CreateCopy(nullptr);
  editor->pElement(0)->SetStueck(3);
  ASSERT_TRUE(editor->RemoveAt(Y_ListPos(1)));

  GibAllesZurueck(erste, auftrag);
  for (const int zeile : {0, 1}) Nimm(zweite, Pos(auftrag, zeile), 1);
  for (int mal = 0; mal < 2; ++mal) {
    ASSERT_TRUE(auftrag.SetPositionen(editor->CreateCopy(nullptr)));
    // The deleted line returns with one piece, because the second invoice has billed it meanwhile;
    // its other piece is gone. Open are 3 - 1, 1 - 1 and 2, which makes 4. The second pass shows
    // that applying the same copy again changes nothing.
    EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{3, 1, 2})) << "the removed line has the piece that is billed";
    EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 4);
  }
  auto& andere = Neu<Y_Auftrag>();
  AddPosition(andere, 1, 10);
  ASSERT_TRUE(andere.SetPositionen(auftrag.GetPositionsDaten()->CreateCopy(nullptr)));
  EXPECT_EQ(StueckZahlen(andere), (Zahlen{3, 1, 2})) << "nothing of it was sold meanwhile";
  // The invoices are set back to their older tables too. The first does not regain the piece that
  // it gave back, and the second keeps the two that it got since: (100.00 + 200.00) * 1.19 =
  // 357.00.
  ASSERT_TRUE(erste.SetPositionen(std::move(ersteVorher)) && zweite.SetPositionen(std::move(zweiteVorher)));
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(0));
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(357));
}

TEST_F(Uebernahme, TotalsAndTermsThatWereEditedInACopyHoldWhatTheInvoiceHasGotMeanwhile) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& rechnung = Neu<Y_Rechnung>();
  // Both copies are taken from an empty invoice. Setting them after two pieces have come must keep
  // the new amount, 2 * 119.00 = 238.00, not the zero that they were made with.
  auto summen = rechnung.GetSummenDaten()->CreateCopy(&rechnung);
  auto zahlung = rechnung.GetZahlungsDaten()->CreateCopy(&rechnung);
  Nimm(rechnung, Pos(auftrag), 2);
  ASSERT_TRUE(rechnung.SetSummen(std::move(summen)));
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(238));
  ASSERT_TRUE(rechnung.SetZahlungsDaten(std::move(zahlung)));
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(238));
}

TEST_F(Uebernahme, TermsThatWereCopiedFromAnotherDocumentCountFromTheDateOfTheirNewOne) {
  auto& rechnung = Neu<Y_Rechnung>();
  angebot.SetBelegDatum(Y_Date(2024, 3, 20));
  rechnung.SetBelegDatum(Y_Date(2025, 3, 20));
  ASSERT_TRUE(rechnung.SetZahlungsDaten(angebot.GetZahlungsDaten()->CreateCopy(nullptr)));
  // The reference is kept while the date of the invoice changes, which shows that the due day is
  // worked out anew: 30 days from 20 March are 19 April, 30 days from 1 April are 1 May. The date
  // of the quote plays no part.
  const Y_SkontoZahlungsBedingung& zahlung = *rechnung.GetZahlungsDaten()->GetSkontoZahlungsBedingung();
  EXPECT_EQ(zahlung.GetNettoFaelligkeitsDatum(), Y_Date(2025, 4, 19));
  rechnung.SetBelegDatum(Y_Date(2025, 4, 1));
  EXPECT_EQ(zahlung.GetNettoFaelligkeitsDatum(), Y_Date(2025, 5, 1));
}

TEST_F(Uebernahme, TotalsThatAreOlderThanADeductionKeepIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 100);
  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 2);
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  // Taken before SetzeFort, this copy knows of no deduction. Setting it must keep the deductions
  // that have come since: 4 * 119.00 = 476.00 less the 238.00 already asked for leaves 238.00,
  // also the second time.
  const auto davor = schluss.GetSummenDaten()->CreateCopy(nullptr);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  for (int mal = 0; mal < 2; ++mal) {
    ASSERT_TRUE(schluss.SetSummen(davor->CreateCopy(nullptr)));
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(238));
  }
  // This copy was made when the deductions were there, so their absence is a decision of the user.
  // The same call now gives the full 476.00.
  auto ohne = schluss.GetSummenDaten()->CreateCopy(nullptr);
  ASSERT_TRUE(ohne->RemoveAllTeilRechnungsEntrys() && schluss.SetSummen(std::move(ohne)));
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(476)) << "the user has removed it";
}

TEST_F(Uebernahme, AnEditorCanBeAppliedAgainAndTakenBack) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_PosTab* const posTab = auftrag.GetPositionsDaten();
  AddPosition(auftrag, 2, 100);
  // The state with two pieces, to which the test returns after each group of steps.
  const auto vorher = Pos(auftrag).CreateCopy(posTab);
  for (const bool inDerTabelle : {false, true}) {
    const auto editor = Pos(auftrag).CreateCopy(posTab);
    // Applies a copy in one of two ways: written into the existing line, which is then updated
    // with itself, or handed to the table as a new entry. The steps below must come out alike.
    const auto wendeAn = [&](const IPositionEntry& kopie) {
      return inDerTabelle ? Pos(auftrag).CopyFrom(&kopie) && posTab->UpdateAt(Y_ListPos(0), &Pos(auftrag))
                          : posTab->UpdateAt(Y_ListPos(0), kopie.CreateCopy(posTab));
    };
    for (const int stueck : {5, 2, 3, 1}) {
      editor->SetStueck(stueck);
      ASSERT_TRUE(wendeAn(*editor));
      EXPECT_EQ(StueckZahlen(auftrag), Zahlen{stueck});
    }
    ASSERT_TRUE(wendeAn(*vorher));
    EXPECT_EQ(StueckZahlen(auftrag), Zahlen{2});
    // One of the two pieces now stands in a second line. The older copy knows both, but may not
    // bring back into the first line the one that is in the other.
    ASSERT_TRUE(Teile(Pos(auftrag), 1) && wendeAn(*vorher));
    EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{1, 1})) << "no piece is there twice";
    editor->SetStueck(4);
    // The four pieces of the editor are applied, three of them are split off, and the same editor
    // is applied again. The first line must stay at one, or the three would be there twice.
    ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(1)) && wendeAn(*editor) && Teile(Pos(auftrag), 3) && wendeAn(*editor));
    EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{1, 3})) << "nor one that the editor had added";
    ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(1)) && wendeAn(*vorher));
    Pos(auftrag).SetStueck(1);
    // This copy knows a single piece. Two are added after it was made, and the split moves the
    // known one into the new line, so the first line keeps the two that the copy has not heard of.
    const auto eines = Pos(auftrag).CreateCopy(posTab);
    Pos(auftrag).SetStueck(3);
    ASSERT_TRUE(Teile(Pos(auftrag), 1) && wendeAn(*eines));
    EXPECT_EQ(StueckZahlen(auftrag), (Zahlen{2, 1})) << "the one piece that it knows is in the other line";
    // Brings the order back to one line of two pieces, from which the next pass starts.
    ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(1)) && wendeAn(*vorher));
  }
}

TEST_F(Uebernahme, ACopiedOrderGetsWhatItsMainOrderHasLeft) {
  for (const bool kuerzen : {false, true}) {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    AddPosition(hauptAuftrag, 5, 100);
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(hauptAuftrag), 3);
    // After the reset the main order no longer knows that three of its pieces were taken, so the
    // order's three can still be matched. Once another order has taken three there are only 5 - 3
    // = 2 left, and the check fails.
    Pos(hauptAuftrag).SetState(Status(hauptAuftrag).CreateStateAfterReset());
    EXPECT_TRUE(Y_PositionsUebernahmeInHauptAuftragManager::CheckSynchbareStk(&auftrag, &hauptAuftrag));
    Nimm(anderer, Pos(hauptAuftrag), 3);
    EXPECT_FALSE(Y_PositionsUebernahmeInHauptAuftragManager::CheckSynchbareStk(&auftrag, &hauptAuftrag));
    for (int mal = 0; mal < 2; ++mal) {  // what is in step stays so
      // kuerzen decides about the piece for which nothing is left: with it the order is cut to 2,
      // without it the order keeps 3, of which 2 come from the main order. The second run must
      // change nothing.
      ASSERT_TRUE(hauptAuftrag.SynchePositionenMitFolgeBeleg(&auftrag, geaendert, kuerzen)) << GetMeldungen();
      EXPECT_EQ(StueckZahlen(auftrag), Zahlen{kuerzen ? 2 : 3});
      EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(kuerzen ? 200 : 300));
      EXPECT_EQ(Pos(auftrag).GetAusVorgaengerUebernommeneStkZahl(), 2);
      EXPECT_EQ(hauptAuftrag.GetUebergebbarePosStkZahl(), 0);
    }
    auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &anderer);
    IBeleg& kopie = *neu;  // for which nothing is left
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    ASSERT_TRUE(hauptAuftrag.SynchePositionenMitFolgeBeleg(&kopie, geaendert, kuerzen)) << GetMeldungen();
    // The copy would need three pieces and gets none. When it may be shortened, its line
    // disappears altogether.
    EXPECT_EQ(StueckZahlen(kopie), kuerzen ? Zahlen{} : Zahlen{3});
  }
}

// It has those of a quote as its own, and none is cancelled that was so in the first one.
TEST_F(Uebernahme, ACopiedCallOffAsksOnlyItsMainOrderForMore) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 5, 100);
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 3, 50);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(hauptAuftrag), 2);
  // The third piece is entered on top and is not one of the main order's, so a copy may ask the
  // main order for two at the most.
  Pos(auftrag).SetStueck(3);
  Nimm(auftrag, Pos(angebot), 2);
  AddPosition(auftrag, 1, 10);
  ASSERT_TRUE(auftrag.SetStateAfterStornierung());
  auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &auftrag);
  IBeleg& kopie = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  ASSERT_TRUE(hauptAuftrag.SynchePositionenMitFolgeBeleg(&kopie, geaendert, true)) << GetMeldungen();
  // 3 * 100.00 + 2 * 50.00 + 10.00 = 410.00. That the invoice reaches the same sum shows that the
  // cancellation of the original was not copied.
  EXPECT_EQ(kopie.GetBelegNettoSumme(Mandant), Betrag(410));
  EXPECT_EQ(Folge<Y_Rechnung>(kopie).GetBelegNettoSumme(Mandant), Betrag(410));
  // The quote has 3 - 2 = 1 open and was not asked again for the copy. The main order gave two
  // pieces to each of the two orders, 5 - 2 - 2 = 1.
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 1);
  EXPECT_EQ(hauptAuftrag.GetUebergebbarePosStkZahl(), 1);
}

// Of four windows the main order bills one itself. An order with invoices of its own would bill it once more; one that
// is billed through the main order still has to deliver it.
TEST_F(Uebernahme, AnOrderGetsWhatItsMainOrderHasBilledOnlyToDeliverIt) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 100);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  // Chosen before the main order bills it, and tried again later as an outdated choice.
  const Y_StkUebDataListe berechnete = Pos(hauptAuftrag).GetAnRechnungAusHAUebergebbareStk().First(1);
  ASSERT_TRUE(Versuche(Neu<Y_TeilRechnung>(&hauptAuftrag), Pos(hauptAuftrag), berechnete));
  // Two pieces are not called off, and one of them is billed by the main order. With separate
  // billing the copy can have the other one alone, with billing through the main order it gets
  // both.
  for (const auto& [art, stueck] :
       {std::pair(Y_AtVorgangAbrechnungsArt::MultiGp(), 1), std::pair(Y_AtVorgangAbrechnungsArt::SingleGp(), 2)}) {
    vorgang->SetAbrechnungsArt(art);
    auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &auftrag);
    auto& kopie = dynamic_cast<Y_Auftrag&>(*neu);
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    EXPECT_EQ(Y_PositionsUebernahmeInHauptAuftragManager::CheckSynchbareStk(&kopie, &hauptAuftrag), stueck == 2);
    ASSERT_TRUE(hauptAuftrag.SynchePositionenMitFolgeBeleg(&kopie, geaendert, true));
    EXPECT_EQ(StueckZahlen(kopie), Zahlen{stueck});
    // The pieces are freed again, so that a fresh order for the rest meets the same situation as
    // the copy did.
    GibAllesZurueck(kopie, hauptAuftrag);
    auto& rest = Folge<Y_Auftrag>(hauptAuftrag);
    EXPECT_EQ(StueckZahlen(rest), Zahlen{stueck});
    GibAllesZurueck(rest, hauptAuftrag);
    EXPECT_EQ(Versuche(rest, Pos(hauptAuftrag), berechnete), stueck == 2) << "chosen before it was billed";
    if (stueck == 2) {
      // The window may be delivered through this order, but the main order has billed it, so an
      // invoice from here is refused.
      EXPECT_FALSE(Versuche(Neu<Y_Rechnung>(), Pos(rest), Pos(rest).GetUebergebbareStk())) << "billed twice";
    }
  }
}

TEST_F(Uebernahme, AMainOrderBillsNoWindowThatWasCalledOffAfterItWasChosen) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  // All five were free when they were chosen. One is called off before the invoice asks for them,
  // and then the whole request is refused instead of being cut to four.
  const Y_StkUebDataListe gewaehlte = Pos(hauptAuftrag).GetAnRechnungAusHAUebergebbareStk();
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  Nimm(Neu<Y_Auftrag>(), Pos(hauptAuftrag), 1);
  EXPECT_FALSE(Versuche(rechnung, Pos(hauptAuftrag), gewaehlte));
  EXPECT_TRUE(errors.Has(L"WORKFLOWFAULT_UEBSTKGROESSERABGERECHNETESTK"));
  EXPECT_EQ(rechnung.GetPosStkZahl(), 0);
}

TEST_F(Uebernahme, AContractGetsNoWindowThatWasBilledAfterItWasChosen) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // Two pieces are chosen for the contract, and then an invoice takes one. The contract gets
  // neither of the two, so an outdated choice is not fulfilled in part.
  const Y_StkUebDataListe gewaehlte = Pos(auftrag).GetAnVertragUebergebbareStk().First(2);
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  auto& vertrag = Neu<Y_Vertrag>();
  EXPECT_FALSE(Versuche(vertrag, Pos(auftrag), gewaehlte));
  EXPECT_TRUE(errors.Has(L"WORKFLOWFAULT_UEBSTKGROESSERABGERECHNETESTK"));
  EXPECT_EQ(vertrag.GetPosStkZahl(), 0);
}

TEST_F(Uebernahme, WhatCameBeforeARefusedPositionIsAddedUpAndSaved) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  auto& rechnung = Neu<Y_Rechnung>();
  Y_PosUebDataListe zweimal = Nur(Pos(lieferschein).GetKid(), Pos(lieferschein).GetUebergebbareStk().First(2));
  // The second entry asks for the same two pieces again, which are gone by then. The call returns
  // false, but the first entry stands: two pieces, 238.00, and the order behind the note is listed
  // as changed, so that it is saved too.
  zweimal.AddTail(Y_PosUebData(*zweimal.pFirst()));
  EXPECT_FALSE(rechnung.UebernehmePositionenAusBeleg(&lieferschein, geaendert, zweimal));
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{2});
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(238));
  EXPECT_TRUE(std::ranges::count(geaendert, &auftrag));
}

// The technique module keeps a record for each shutter. Deleting one must not delete that of another document.
TEST_F(Uebernahme, AWindowWhoseShutterGetsNoRecordStaysWhereItIs) {
  auto& quelle = Neu<Y_Angebot>();
  auto& auftrag = Neu<Y_Auftrag>();
  AddKonstruktion(quelle, {.mitRollladen = true}, 2);
  // Makes the service refuse to copy the record. The takeover must fail as a whole and leave both
  // windows open in the quote.
  services.Set(L"inputsvc", L"copy_technik_pos", [](const auto&, Y_ServiceResult&, Y_Error&) { return false; });
  EXPECT_FALSE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, {}));
  EXPECT_EQ(auftrag.GetCountPositionen(), 0);
  EXPECT_EQ(quelle.GetUebergebbarePosStkZahl(), 2);

  services.Set(L"inputsvc", L"copy_technik_pos", nullptr);
  NimmAlles(auftrag, quelle);
  const auto satz = [](const IPositionEntry& fenster) {
    return dynamic_cast<const Y_KonstruktionsEntry&>(fenster).GetAnbauten().at(0)->GetTechnikPosStatus();
  };
  // Copy and original must not share a record, since deleting the window in one document would
  // otherwise take the record from the other.
  EXPECT_FALSE(satz(Pos(auftrag)) == satz(Pos(quelle)));
}

TEST_F(Uebernahme, AQuoteIsNotBilled) {
  auto& rechnung = Neu<Y_Rechnung>();
  // The pieces are open and the request is well formed; it is refused because an invoice does not
  // take from a quote. Neither document may show a trace of the attempt.
  EXPECT_FALSE(Versuche(rechnung, Pos(angebot), Pos(angebot).GetUebergebbareStk()));
  EXPECT_TRUE(errors.Has(L"ERR_POSITIONSUEBERNAHME_RECHNUNG"));
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{});
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsErfasst());
}

// It would not know of the delivery, and its call-offs would bring the windows once more.
TEST_F(Uebernahme, AMainOrderIsDeliveredThroughItsCallOffs) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  IPositionEntry& position = AddPosition(hauptAuftrag, 3, 100);
  auto& schein = Neu<Y_Lieferschein>();
  // The pieces themselves count as deliverable, so the refusal comes from the kind of document
  // they are taken from, as the message says.
  EXPECT_FALSE(Versuche(schein, position, position.GetLieferbareStk().First(2)));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_LIEFERSCHEINUEBERNAHME_SRCBELEG"));
  EXPECT_FALSE(schein.ContainsPositionen());
}

TEST_F(Uebernahme, DeliveredPiecesDoNotGoBack) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  Nimm(lieferschein, Pos(auftrag), 2, lieferbare);
  // Of five pieces two are delivered. Giving everything back succeeds for the other three and
  // leaves the two in the order.
  GibAllesZurueck(auftrag, angebot);
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{2});
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 3);

  // The way back has to follow the chain from its end: once the note has given its pieces to the
  // order, the order can give them to the quote.
  GibAllesZurueck(lieferschein, auftrag);
  GibAllesZurueck(auftrag, angebot);
  EXPECT_EQ(StueckZahlen(auftrag), Zahlen{});
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Y_Currency());
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsErfasst());
}

TEST_F(Uebernahme, ASeparatedInvoiceKeepsItsPiecesAndTheOrderIsOpenAgain) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  // The invoice keeps its five pieces but forgets where they came from, so the order can be billed
  // again. The two billed next may not join the separated line, though it has the same id.
  ASSERT_TRUE(rechnung.TrenneAllePositionenVomVorgaenger(&auftrag, geaendert, false, false)) << GetMeldungen();
  EXPECT_FALSE(Pos(rechnung).IsAusVorgBelegUebernommen());
  Nimm(rechnung, Pos(auftrag), 2);  // beside the separated position, which has the same id
  EXPECT_EQ(StueckZahlen(rechnung), (Zahlen{5, 2}));
}

// It would count as billed in the note, and the order could deliver it once more.
TEST_F(Uebernahme, WhatWasBilledFromADeliveryNoteIsNotSeparatedFromItsOrder) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag);
  // Five pieces are the order's and the sixth was added in the note. The invoice then takes the
  // first one.
  Pos(lieferschein).SetStueck(6);
  Nimm(Neu<Y_Rechnung>(), Pos(lieferschein), 1);
  // Builds a request for a single piece, named by its id in the order, so that a billed piece and
  // an unbilled one can be tried in turn.
  const auto trenne = [&](int stueck) {
    Y_StkUebDataListe eines;
    eines.emplace_back(Status(auftrag).GetStueckStatus(Y_ListPos(stueck))->GetKid());
    return auftrag.TrennePositionenVomNachfolger(&lieferschein, geaendert, Nur(Pos(lieferschein).GetKid(), eines));
  };
  EXPECT_FALSE(trenne(0));
  EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 0);
  EXPECT_TRUE(trenne(1)) << GetMeldungen();
  // The separated piece can be delivered again by the order, yet it stays in the note: of its six
  // pieces one is billed, and five are open.
  EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 1);
  EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 5);
}

TEST_F(Uebernahme, WhatAnInvoiceHandsBackIsOpenInEveryPartOfASplitDelivery) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  // The five pieces are now in two lines of the note. The invoice gives them back to the order
  // directly, past the note, and both of these lines have to learn of it.
  ASSERT_TRUE(Teile(Pos(lieferschein), 2));
  auto& rechnung = Folge<Y_Rechnung>(lieferschein);
  EXPECT_EQ(rechnung.GetPosStkZahl(), 5);
  ASSERT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert)) << GetMeldungen();
  EXPECT_EQ(auftrag.GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Erfasst());
  EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 5);
  // The note must be reported as changed although the call names only the order, or its state
  // would not be saved.
  EXPECT_TRUE(std::ranges::count(geaendert, &lieferschein));

  auto& anderer = Neu<Y_Auftrag>();  // delivered along, though the note names the first one
  AddPosition(anderer, 1, 10);
  NimmAlles(lieferschein, anderer);
  GibAllesZurueck(Folge<Y_Rechnung>(lieferschein));
  EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 6);
}

TEST_F(Uebernahme, WhatWasDeliveredOnTopIsOpenAgainOnceItsInvoiceGivesItBack) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag);
  // The sixth piece has no counterpart in the order. That is the one whose way back is tested
  // here.
  Pos(lieferschein).SetStueck(6);
  lieferschein.AktualisiereAlles();
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  // The four invoices are made before the loop begins, and they use the same note in turn. This
  // works because each pass gives back everything that it took.
  for (IBeleg* rechnung : std::initializer_list<IBeleg*>{&Neu<Y_Rechnung>(), &Neu<Y_TeilRechnung>(&auftrag),
                                                         &Neu<Y_SchlussRechnung>(&auftrag), &abschlag}) {
    SCOPED_TRACE(rechnung->ClassName().ToUtf8());
    Nimm(*rechnung, Pos(lieferschein), 6);
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(600));
    GibAllesZurueck(*rechnung, lieferschein);
    // Giving back to the note frees the piece that was delivered on top, as the other five belong
    // to the order. They follow with the next call, which makes six.
    EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 1);
    GibAllesZurueck(*rechnung, auftrag);
    EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 6);
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Y_Currency());
  }
}

TEST_F(Uebernahme, SoIsWhatALotHasMadeOnTop) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& los = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  Pos(los).SetStueck(6);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  // The lot made five pieces for the order and one more. In the note they stand in two lines,
  // which the loop below bills one after the other.
  ASSERT_TRUE(los.AktualisiereAlles() && Versuche(lieferschein, Pos(los), Pos(los).GetLieferbareStk()));
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  for (IBeleg* rechnung : std::initializer_list<IBeleg*>{&Neu<Y_Rechnung>(), &Neu<Y_TeilRechnung>(&auftrag),
                                                         &Neu<Y_SchlussRechnung>(&auftrag), &abschlag}) {
    SCOPED_TRACE(rechnung->ClassName().ToUtf8());
    for (const int zeile : {0, 1}) Nimm(*rechnung, Pos(lieferschein, zeile), Pos(lieferschein, zeile).GetStueck());
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(600));
    GibAllesZurueck(*rechnung);
    EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 6);
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Y_Currency());
  }
  GibAllesZurueck(lieferschein);
  EXPECT_EQ(Pos(los).GetLieferbareStk().Anzahl(), 6) << "nor is it lost with its delivery note";
}

// They took it from the lot, not from the delivery note.
TEST_F(Uebernahme, AndWhatEarlierVersionsHaveBilledOfIt) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& los = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  Pos(los).SetStueck(6);
  const Y_StkUebDataListe alle = Pos(los).GetLieferbareStk();
  Y_StkUebDataListe zusatz;
  // The last piece of the lot is the one made on top, for which the order has no counterpart.
  zusatz.AddTail(alle.back());
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  ASSERT_TRUE(los.AktualisiereAlles() && Versuche(lieferschein, Pos(los), alle));
  for (IBeleg* rechnung : std::initializer_list<IBeleg*>{&Neu<Y_Rechnung>(), &Neu<Y_SchlussRechnung>(&auftrag)}) {
    Nimm(*rechnung, Pos(lieferschein, 1), 1);
    // Rebuilds the state of such an invoice: its position names the lot as its origin, and the lot
    // is marked as having given the piece to an invoice. Nimm has made the line first, so that
    // only its state has to be exchanged.
    auto damals = std::make_unique<Y_PositionsStatus>();
    damals->SetStueckZahl(zusatz, false);
    damals->SetHerkunft({Pos(los).GetKid(), los.GetKid(), los.GetBelegArt()});
    Pos(*rechnung).SetState(std::move(damals));
    Pos(los).SetState(Y_PositionsStatusManager::CreateStateForSrcAfterUebergabeInRechnung(
        &Status(los), Y_PosUebData(Pos(los).GetKid(), zusatz), false));
    Y_BelegListe gedruckte;
    EXPECT_TRUE(rechnung->AktualisiereAlles() &&
                Y_VorgangManager::ErmittleLieferscheineFuerRechnungsPosition(&Pos(*rechnung), vorgang, gedruckte));
    // Though the invoice names the lot, the note that brought the piece is still found. Deleting
    // the invoice then opens the piece in that note, and it counts six again.
    EXPECT_EQ(gedruckte.pFirst(), &lieferschein);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung->GetKid())));
    EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 6);
  }
}

TEST_F(Uebernahme, ADeliveredPositionIsBilledAsAskedOrNotAtAll) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag);
  Pos(lieferschein).SetStueck(6);
  auto& rechnung = Neu<Y_Rechnung>();
  const Y_StkUebDataListe alle = Pos(lieferschein).GetUebergebbareStk();
  Y_StkUebDataListe zusatz;
  zusatz.push_back(alle.back());
  // The piece on top is billed first. The second request asks for all six, one of which is gone,
  // and is refused whole: the invoice stays at one and five remain open.
  ASSERT_TRUE(Versuche(rechnung, Pos(lieferschein), zusatz));
  EXPECT_FALSE(Versuche(rechnung, Pos(lieferschein), alle));
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{1});
  EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 5);
}

TEST_F(Uebernahme, SoIsWhatALotHasMadeDelivered) {  // for an order, and one on top
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& los = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  Pos(los).SetStueck(6);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  const Y_StkUebDataListe alle = Pos(los).GetLieferbareStk();
  Y_StkUebDataListe zusatz;
  zusatz.push_back(alle.back());
  // The same rule for a delivery out of a lot: after the sixth piece has been delivered alone, the
  // request for all six brings nothing, and the order still has its five to deliver.
  ASSERT_TRUE(los.AktualisiereAlles() && Versuche(lieferschein, Pos(los), zusatz));
  EXPECT_FALSE(Versuche(lieferschein, Pos(los), alle));
  EXPECT_EQ(StueckZahlen(lieferschein), Zahlen{1});
  EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 5);
}

// Five windows, three of them delivered together with one of another order; one of the three is in a contract.
TEST_F(Uebernahme, AWindowOfASharedDeliveryIsBilledByItsContractOrByAnInvoice) {
  auto &auftrag = Folge<Y_Auftrag>(angebot), &anderer = Neu<Y_Auftrag>();
  AddPosition(anderer, 1, 100);
  auto& lieferschein = Neu<Y_Lieferschein>();
  Nimm(lieferschein, Pos(auftrag), 3, lieferbare);
  Nimm(lieferschein, Pos(anderer), 1, lieferbare);
  Nimm(Neu<Y_Vertrag>(), Pos(auftrag), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
  // Asks which documents a new invoice could bill from. It makes an empty invoice for each
  // question, which takes no pieces and so does not change the answer.
  const auto angebotene = [&] {
    Y_BelegListe belege;
    EXPECT_TRUE(Y_VorgangManager::ErmittleInRechnungUebernehmbareBelege(&Neu<Y_Rechnung>(), vorgang, belege));
    return std::vector<IBeleg*>(belege.begin(), belege.end());
  };
  EXPECT_EQ(angebotene(), (std::vector<IBeleg*>{&anderer, &lieferschein}));
  // Of the three delivered windows one belongs to the contract, so two are billed here together
  // with the one of the other order: 3 * 100.00. The hint tells the user why a window is missing.
  EXPECT_EQ(Folge<Y_Rechnung>(lieferschein).GetBelegNettoSumme(Mandant), Betrag(300));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_STUECKE_IM_VERTRAG"));
  EXPECT_EQ(angebotene(), (std::vector<IBeleg*>{&auftrag, &lieferschein}));
  // The two windows that were not delivered can be billed from the order itself. After that
  // nothing is left to offer.
  EXPECT_EQ(Folge<Y_Rechnung>(auftrag).GetBelegNettoSumme(Mandant), Betrag(200));
  EXPECT_EQ(angebotene(), std::vector<IBeleg*>());
}

TEST_F(Uebernahme, TheRestIsDiscardedThoughAContractKeepsWhatWasToBeBilled) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  Nimm(Neu<Y_Vertrag>(), Pos(auftrag), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
  Y_PosUebDataListe auftraege = Nur(Pos(auftrag).GetKid(), Pos(auftrag).GetUebergebbareStk().First(1));
  // The piece to be billed turns out to be the one in the contract, so the invoice stays empty.
  // The call still succeeds and discards what it was asked to, 5 - 1 = 4.
  auftraege.pElement(0)->Verworfene = Pos(auftrag).GetVerwerfbareStk();
  auto& rechnung = Neu<Y_Rechnung>();
  EXPECT_TRUE(rechnung.UebernehmePositionenAusBeleg(&auftrag, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(rechnung.GetPositionsDaten()->Anzahl(), 0);
  EXPECT_EQ(auftrag.GetVerworfenePosStkZahl(), 4);
}

TEST_F(Uebernahme, WhatTheDownPaymentOfAnotherOrderHasBilledGetsNoContract) {
  auto &auftrag = Folge<Y_Auftrag>(angebot), &anderer = Neu<Y_Auftrag>();
  AddPosition(anderer, 1, 100);
  auto& lieferschein = Neu<Y_Lieferschein>();
  Nimm(lieferschein, Pos(auftrag), 1, lieferbare);
  Nimm(lieferschein, Pos(anderer), 1, lieferbare);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&anderer);
  abschlag.SetPosMode(true);
  // The down payment belongs to the second order, but it bills the piece that the first order has
  // in the shared note.
  Nimm(abschlag, Pos(lieferschein, 0), 1);
  Y_BelegListe belege;
  EXPECT_TRUE(Y_VorgangManager::ErmittleInVertragUebernehmbareBelege(&Neu<Y_Vertrag>(), vorgang, belege));
  EXPECT_EQ(belege.Anzahl(), 0);
}

TEST_F(Uebernahme, AllOfADeliveryIsWhatIsNotBilledStraightFromItsOrder) {
  AddPosition(angebot, 1, 100);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag);
  auto& rechnung = Neu<Y_Rechnung>();
  // These three pieces are billed past the delivery note. The invoice for the note gets 5 - 2 = 3
  // of the first position and no line at all for the second.
  Nimm(rechnung, Pos(auftrag, 1), 1);
  Nimm(rechnung, Pos(auftrag), 2);
  EXPECT_EQ(StueckZahlen(Folge<Y_Rechnung>(lieferschein)), Zahlen{3});
}

TEST_F(Uebernahme, TheRestOfAnOrderHasNoLineForWhatHasGoneAlready) {  // "0 windows" on the paper
  AddPosition(angebot, 3, 100);
  // The type of erster also decides the type of the document that follows. Each call works on a
  // fresh copy of the quote, from which one document takes the first position whole; the next must
  // then show nothing but the line of three.
  const auto teile = [&]<class Ziel>(Ziel& erster) {
    auto& auftrag = Neu<Y_Auftrag>();
    Verlange(auftrag.KopiereAllePositionenAusVorgBeleg(&angebot, {}), "an order");
    Nimm(erster, Pos(auftrag), 5);
    return StueckZahlen(Folge<Ziel>(auftrag, &auftrag));
  };
  EXPECT_EQ(teile(Neu<Y_Lieferschein>()), Zahlen{3});
  EXPECT_EQ(teile(Neu<Y_Rechnung>()), Zahlen{3});
  EXPECT_EQ(teile(Neu<Y_Vertrag>()), Zahlen{3});

  // Nor for another order of the same quote, whose windows have the same ids.
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  Nimm(erster, Pos(angebot), 2);
  Nimm(zweiter, Pos(angebot), 3);
  Folge<Y_Rechnung>(erster);
  auto& rechnung = Folge<Y_Rechnung>(zweiter);
  // Everything of the first order is billed already. Since both orders come from one quote
  // position their ids agree, and the call must not take the line of the second order for it.
  NimmAlles(rechnung, erster);
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{3});
}

// Five were ordered and six delivered, with a text. Once the five are billed, their order is settled.
TEST_F(Uebernahme, AWindowDeliveredOnTopIsOfferedUntilItIsBilled) {
  for (const bool mitHauptAuftrag : {false, true}) {
    SCOPED_TRACE(mitHauptAuftrag);
    // Billing through a main order and billing the order directly are both tried, as the delivery
    // note has to be found in both.
    IBeleg& quelle = mitHauptAuftrag ? Neu(L"Y_HauptAuftrag") : Neu(L"Y_Angebot");
    AddPosition(quelle, 5, 100);
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(quelle), 5);
    auto& lieferschein = Folge<Y_Lieferschein>(auftrag);
    Pos(lieferschein).SetStueck(6);
    Y_PosTab* const geliefertes = lieferschein.GetPositionsDaten();
    ASSERT_TRUE(geliefertes->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(geliefertes, L"Y_TextEntry")) &&
                lieferschein.AktualisiereAlles());
    IBeleg& rechnung = mitHauptAuftrag ? Neu(L"Y_SchlussRechnung", &quelle) : Neu(L"Y_Rechnung");
    const auto wirdAngeboten = [&] {
      Y_BelegListe belege;
      EXPECT_TRUE(Y_VorgangManager::ErmittleInZielBelegUebernehmbareBelege(&rechnung, vorgang, false, belege));
      return belege.pFindKey(lieferschein.GetKid()) != nullptr;
    };
    Nimm(rechnung, Pos(lieferschein), 5);
    // Five billed pieces settle the order, but the note still has the sixth and must remain on
    // offer.
    EXPECT_TRUE(auftrag.IsInAktiv() && wirdAngeboten());
    Nimm(rechnung, Pos(lieferschein), 1);
    // The text in the note holds no piece to be billed, so it must not keep the note on offer by
    // itself.
    EXPECT_FALSE(wirdAngeboten());
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(600));
  }
}

TEST_F(Uebernahme, WhatIsBilledThroughAnOrderIsBilledInItsMainOrder) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(hauptAuftrag), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  Nimm(rechnung, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  ASSERT_TRUE(rechnung.UebernehmePositionenAusBeleg(
      &auftrag, geaendert, Nur(Pos(auftrag).GetKid(), Pos(auftrag).GetUebergebbareStk().First(2))));
  EXPECT_TRUE(std::ranges::count(geaendert, &hauptAuftrag));
  // One window billed from the main order itself and two by way of its call-off end in the same
  // line.
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{3});
  // The main order counts all three as billed. For further call-offs 5 - 3 - 1 = 1 remains.
  EXPECT_EQ(Status(hauptAuftrag).GetAbgerechneteStkZahl(), 3);
  EXPECT_EQ(hauptAuftrag.GetAnAuftragAusHAUebergebbarePosStkZahl(), 1);

  GibAllesZurueck(rechnung, hauptAuftrag);
  // Giving back to the main order also has to free the two pieces in the call-off, through which
  // they were billed.
  EXPECT_EQ(Status(hauptAuftrag).GetAbgerechneteStkZahl(), 0);
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 3);
}

TEST_F(Uebernahme, ALaterPartialInvoiceGivesBackWhatItOnlyShowed) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(erste, Pos(auftrag), 2);
  // The second invoice shows the two pieces of the first and bills one more. Giving back to the
  // first returns the two shown ones and leaves the one that came from the order, which still has
  // 5 - 2 - 1 = 2 open.
  auto& zweite = Folge<Y_TeilRechnung>(erste, &auftrag);
  Nimm(zweite, Pos(auftrag), 1);
  GibAllesZurueck(zweite, erste);
  EXPECT_EQ(StueckZahlen(zweite), Zahlen{1});
  EXPECT_TRUE(erste.GetUebernahmeStatus().IsErfasst());
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 2);
}

TEST_F(Uebernahme, BothPartsOfASplitPartialInvoiceGetTheirPiecesBack) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(erste, Pos(auftrag), 3);
  // The three pieces stand in lines of 2 and 1 before the final invoice follows, and the way back
  // has to find both of them.
  ASSERT_TRUE(Teile(Pos(erste), 1));
  auto& schluss = Folge<Y_SchlussRechnung>(erste, &auftrag);
  EXPECT_EQ(StueckZahlen(schluss), (Zahlen{2, 1}));
  GibAllesZurueck(schluss, erste);
  EXPECT_EQ(StueckZahlen(schluss), Zahlen{});
  EXPECT_TRUE(erste.GetUebernahmeStatus().IsErfasst());
}

TEST_F(Uebernahme, AFinalInvoiceGivesBackWhatItOnlyShowedUnlessThatIsCredited) {
  for (const bool abschlag : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 5, 100);
    IBeleg& erste = Neu(abschlag ? Y_AbschlagsZahlung::StaticClassName() : Y_TeilRechnung::StaticClassName(), &auftrag);
    if (abschlag) erste.GetAbschlagsZahlung()->SetPosMode(true);
    Nimm(erste, Pos(auftrag), 3);
    auto& schluss = Folge<Y_SchlussRechnung>(erste, &auftrag);
    // The credited piece can no longer leave the final invoice. Two of three go back, and when
    // they are taken again, they join it in one line.
    Nimm(Neu<Y_Gutschrift>(&schluss), Pos(schluss), 1, &IPositionEntry::GetGutschreibbareStk);
    GibAllesZurueck(schluss, erste);
    EXPECT_EQ(StueckZahlen(schluss), Zahlen{1});
    NimmAlles(schluss, erste);
    EXPECT_EQ(StueckZahlen(schluss), Zahlen{3});
    // Taking the pieces again does not undo the credit: one of three is credited, two can still
    // be.
    EXPECT_EQ(schluss.GetGutschreibbarePosStkZahl(), 2);
  }
}

// It goes with a word only where the user has to hear of one.
TEST_F(Uebernahme, ADeletedCopyLeavesThePiecesWithItsOriginalUntilThatGoesToo) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  for (const bool istKopieDieErste : {true, false}) {
    IBeleg& original = Neu<Y_Lieferschein>(&auftrag);
    Nimm(original, Pos(auftrag), 2, &IPositionEntry::GetLieferbareStk);
    // Saved before the copy is made, so that the copying itself has to do without a change to the
    // order.
    Speichere();  // the order does not change with a copy of what came from it
    auto neu = Y_VorgangManager::CreateBelegKopie(vorgang, &original);
    IBeleg& kopie = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    // Both orders of deletion are tried. Where the copy goes first, it has also taken the third
    // piece, which is its alone.
    IBeleg &erste = istKopieDieErste ? kopie : original, &zweite = istKopieDieErste ? original : kopie;
    if (istKopieDieErste) Nimm(kopie, Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);  // which only the copy has
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erste.GetKid())));
    // In both passes one piece is free here. Either it was the copy's own, or it was never
    // delivered; the other two are still held by the document that remains.
    EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 1);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(zweite.GetKid())));
    EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 3);
  }
  errors.Clear();
}

TEST_F(Uebernahme, WhatADeletedDocumentHadCancelledOrInProcurementCanBeOrderedAndMadeAgain) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& los = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  // The second SetState reads the state that this one has set, so the two steps cannot be drawn
  // together: first four go into procurement and one is released, then one is finished.
  Pos(los).SetState(Status(los).CreateStateAfterMovingToBeschaffung(4)->CreateStateAfterFreigabeInBeschaffung(1));
  Pos(los).SetState(Status(los).CreateStateAfterFinishedBeschaffung(1));
  ASSERT_TRUE(los.AktualisiereAlles() && vorgang->DeleteBeleg(Y_ID(los.GetKid())));
  // The piece that is finished stays made even if its lot is deleted, so four of five can be made
  // again. The same number returns to the quote when the cancelled order goes.
  EXPECT_EQ(auftrag.GetAnBAUebergebbarePosStkZahl(), 4);  // one was made
  ASSERT_TRUE(auftrag.SetStateAfterStornierung() && vorgang->DeleteBeleg(Y_ID(auftrag.GetKid())));
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 4);
}

TEST_F(Uebernahme, ADeletedOrderGivesTheQuoteItsWindowsBackAlsoBesideAMainOrder) {
  Nimm(Neu<Y_HauptAuftrag>(), Pos(angebot), 1);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(angebot), 3);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(auftrag.GetKid())));
  // One piece stays with the main order, 5 - 1 = 4. The deletion must free the pieces of the
  // deleted order and no others.
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 4);
}

TEST_F(Uebernahme, WhatADeletedDeliveryNoteHadBroughtIsDeliveredAgainAndBilledOnce) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& schein = Folge<Y_Lieferschein>(auftrag);
  auto& rechnung = Folge<Y_Rechnung>(schein);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(schein.GetKid())));
  // Without its note the order can deliver all five again, but the invoice still stands, so
  // nothing may be billed a second time until that is deleted too.
  EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 5);
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 0);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 5);
}

TEST_F(Uebernahme, ADeletedInvoiceOfACallOffIsGoneWithoutAWordAlsoWhereThatWasThereBeforeItsMainOrder) {
  // The call-off is made before the main order that it takes from, which is the order of documents
  // that this test is about.
  auto& abruf = Neu<Y_Auftrag>();
  auto& haupt = Neu<Y_HauptAuftrag>();
  AddPosition(haupt, 3, 100);
  Nimm(abruf, Pos(haupt), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& teil = Neu<Y_TeilRechnung>(&abruf);
  SetzeFort(teil);
  Nimm(teil, Pos(abruf), 2, &IPositionEntry::GetAnRechnungUebergebbareStk);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(teil.GetKid())));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  EXPECT_EQ(Pos(abruf).GetAnRechnungUebergebbareStk().Anzahl(), 3);
}

TEST_F(Uebernahme, ADeletedDownPaymentGivesADeliveryNoteBackWhatItHadBilledAlsoWithoutItsOrder) {
  for (const bool ohneAuftrag : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& schein = Neu<Y_Lieferschein>();
    // The piece was entered in the note itself and belongs to no order, though the down payment is
    // made for one. The way back must therefore work from the note alone, also when the order is
    // gone.
    AddPosition(schein, 1, 50);  // brought along
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    abschlag.SetPosMode(true);
    Nimm(abschlag, Pos(schein), 1);
    EXPECT_EQ(schein.GetUebergebbarePosStkZahl(), 0);
    if (ohneAuftrag) {
      ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(auftrag.GetKid())));
    }
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(abschlag.GetKid())));
    EXPECT_EQ(schein.GetUebergebbarePosStkZahl(), 1) << ohneAuftrag;
  }
}

// Else the next one would deduct that again.
TEST_F(Uebernahme, ADeletedCopyOfAPartialInvoiceLeavesTheDownPaymentDeducted) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  auto& abschlag = NeuerAbschlag(auftrag);
  Fordere(abschlag, Stammdaten::Mwst19, 100);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  auto neu = Y_VorgangManager::CreateBelegKopie(vorgang, &teil);
  // The ids are read before the copy is moved into the case. The copy is deleted first, and the
  // down payment must stay settled until the partial invoice has gone as well.
  const std::array kids{neu->GetKid(), teil.GetKid()};
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  for (const Y_ID& kid : kids) {
    EXPECT_TRUE(abschlag.IsInAktiv());
    ASSERT_TRUE(vorgang->DeleteBeleg(kid));
  }
  EXPECT_FALSE(abschlag.IsInAktiv());
  errors.Clear();
}

TEST_F(Uebernahme, ADeletedInvoiceGivesItsOrdersBackWhatItBilledUntilTheUserThinksBetterOfIt) {
  // The documents are loaded anew below. What Merke returns is used in place of plain references,
  // so that the test reaches them before and after that.
  const std::array auftraege{Merke(Folge<Y_Auftrag>(angebot)), Merke(Neu<Y_Auftrag>())};
  AddPosition(*auftraege[1], 2, 50);
  AddProzentZeile<Y_ZuAbschlagEntry>(*auftraege[0], -10);
  const auto rechnung = Merke(FolgeMitSummen<Y_Rechnung>(*auftraege[0]));
  NimmAlles(*rechnung, *auftraege[1]);
  SpeichereUndLade();
  errors.Clear();
  const auto offene = [&] {
    return Zahlen{auftraege[0]->GetUebergebbarePosStkZahl(), auftraege[1]->GetUebergebbarePosStkZahl()};
  };
  // Once the pieces are given back and once the invoice is deleted, each time followed by a
  // rejection. Both must restore the saved state: nothing open, and (500.00 + 100.00) less 10 % =
  // 540.00 in the invoice.
  for (const bool loesche : {false, true}) {
    if (loesche) ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung->GetKid())));
    else GibAllesZurueck(*rechnung);
    EXPECT_EQ(offene(), Zahlen({5, 2}));
    ASSERT_TRUE(vorgang->RejectChangesBelege());
    EXPECT_EQ(offene(), Zahlen({0, 0}));
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(540));
  }
  errors.Clear();
  // This time the deletion is saved, so the freed pieces become the state to which the rejection
  // below returns.
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung->GetKid())) && vorgang->Save());
  SpeichereUndLade();
  EXPECT_EQ(offene(), Zahlen({5, 2}));
  const IPositionEntry* const geoeffnete = &Pos(*auftraege[0]);
  auftraege[0]->SetBezeichnung(L"Haus Berger", L"|");
  auto& begonnener = Folge<Y_Lieferschein>(*auftraege[0], &*auftraege[0]);
  Folge<Y_Rechnung>(begonnener);
  // The new note and its invoice go, and the order's pieces are open again. The order object
  // itself stays the same: an open editor's pointer to its position remains good, and the new name
  // is kept although it was not saved.
  ASSERT_TRUE(vorgang->RejectChangesBelege());  // who goes without them loses nothing else that he has changed
  EXPECT_EQ(offene(), Zahlen({5, 2}));
  EXPECT_EQ(geoeffnete, &Pos(*auftraege[0]));
  EXPECT_EQ(auftraege[0]->GetBezeichnung(L"|"), L"Haus Berger");
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// It has no windows of its own, but shows and deducts those of the one before it.
TEST_F(Uebernahme, APartialInvoiceThatWasHandedBackFollowsTheOneBeforeItAgainWhenThatIsRejected) {
  const auto auftrag = Merke(Folge<Y_Auftrag>(angebot));
  const std::array kette{Merke(Neu<Y_TeilRechnung>(&*auftrag)), Merke(Neu<Y_TeilRechnung>(&*auftrag))};
  SetzeFort(*kette[0]);
  // The first invoice bills all five pieces, so the second one has none to take and is tied to the
  // first by the continuation alone.
  Nimm(*kette[0], Pos(*auftrag), 5);
  SetzeFort(*kette[1]);
  SpeichereUndLade();
  ASSERT_TRUE(kette[0]->IsInAktiv());
  GibAllesZurueck(*kette[1]);
  EXPECT_FALSE(kette[0]->IsInAktiv());
  ASSERT_TRUE(vorgang->RejectChangesBelege());
  // The link has to come back with the rejection, although no piece of the second invoice could
  // tell of it.
  EXPECT_TRUE(kette[0]->IsInAktiv());
  EXPECT_EQ(kette[1]->GetBelegSumme(Mandant), Y_Currency());
}

// No document says that it has the windows of a partner's, nor has one any of a down payment that it deducts.
TEST_F(Uebernahme, SoIsADownPaymentDeductedAgainAndWhatAPartnerHasOrderedOpen) {
  const auto eingang = Merke(Neu(L"Y_EingehendeBestellung"));
  AddPosition(*eingang, 2, 100);
  const auto auftrag = Merke(Folge<Y_Auftrag>(angebot));
  const auto abschlag = Merke(NeuerAbschlag(*auftrag));
  Fordere(*abschlag, Stammdaten::Mwst19, 100);
  const auto teil = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*teil);
  SpeichereUndLade();
  GibAllesZurueck(*teil);
  // Giving back releases the down payment that the partial invoice deducted. After the rejection
  // it must count as deducted again, or the next invoice would subtract it once more.
  EXPECT_FALSE(abschlag->IsInAktiv());
  EXPECT_TRUE(vorgang->RejectChangesBelege() && abschlag->IsInAktiv());
  Folge<Y_Auftrag>(*eingang);
  EXPECT_TRUE(eingang->IsInAktiv());
  EXPECT_TRUE(vorgang->RejectChangesBelege() && !eingang->IsInAktiv());
}

TEST_F(Uebernahme, ADownPaymentBillsPositions) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  const auto abschlag = Merke(NeuerAbschlag(auftrag));
  abschlag->SetPosMode(true);
  Nimm(*abschlag, Pos(auftrag), 2);
  Nimm(*abschlag, Pos(auftrag), 1);
  // From here on the loaded order is used, which SpeichereUndLade returns, and not the reference
  // from before. The down payment was noted with Merke and is reached as it was.
  IBeleg& geladen = SpeichereUndLade(auftrag);
  EXPECT_EQ(abschlag->GetBelegSumme(Mandant), Betrag(357));
  EXPECT_EQ(geladen.GetUebergebbarePosStkZahl(), 2);
  GibAllesZurueck(*abschlag, geladen);
  EXPECT_EQ(abschlag->GetBelegSumme(Mandant), Y_Currency());
  EXPECT_EQ(geladen.GetUebergebbarePosStkZahl(), 5);
}

TEST_F(Uebernahme, APieceDeliveredOnTopDoesNotCutADownPaymentOffItsOrder) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  Pos(lieferschein).SetStueck(6);
  auto& abschlag = NeuerAbschlag(auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, Pos(lieferschein), 6);
  // Six pieces at 119.00 make 714.00. Five go back to the order, and the sixth, which the order
  // does not know, remains in the down payment with 119.00.
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(714));
  GibAllesZurueck(abschlag, auftrag);
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 5);
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(119));
}

TEST_F(Uebernahme, ADownPaymentBillsTwinOrdersAtTheirOwnPricesAndGivesEachItsPiecesBack) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();  // their positions have the same id
  Nimm(erster, Pos(angebot), 2);
  Nimm(zweiter, Pos(angebot), 3);
  bool changed = false;
  // Gives the second order a price of its own, so that a mix-up between the two positions with the
  // same id shows in the sum: 2 * 100.00 + 3 * 200.00 = 800.00.
  ASSERT_TRUE(Pos(zweiter).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(200), changed) &&
              zweiter.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(zweiter)) && zweiter.AktualisiereAlles());
  auto& lieferschein = Neu<Y_Lieferschein>();
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter}) NimmAlles(lieferschein, *auftrag);

  auto& abschlag = NeuerAbschlag(erster);
  abschlag.SetPosMode(true);
  for (IPositionEntry* position : *lieferschein.GetPositionsDaten()) Nimm(abschlag, *position, position->GetStueck());
  EXPECT_EQ(abschlag.GetBelegPositionsSumme(Mandant), Betrag(800));
  auto& naechster = Neu<Y_AbschlagsZahlung>(&erster);
  naechster.SetPosMode(true);
  SetzeFort(naechster);
  Zahlen bestellte;
  // The next down payment lists the positions of the one before. Each must be matched with the
  // line of its own order: 2 pieces for the first, 3 for the second, and without a difference to
  // its predecessor.
  for (const IAbzTabEntry* zeile : *naechster.GetAbschlagsZahlungsDaten())
    if (const Y_AbzPosEntry* position = zeile->GetAbzPosEntry()) {
      bestellte.push_back(position->GetLvStueck());
      ASSERT_TRUE(position->GetVorgAbzPosition());
      EXPECT_EQ(position->GetVorgAbzPosition()->GetBvStueck(), position->GetBvStueck());
      EXPECT_FALSE(position->IsDifferentFromVorgPos());
    }
  EXPECT_EQ(bestellte, (Zahlen{2, 3}));

  // The later down payment has to give back first, because it continues the other. Then each order
  // gets its own pieces from the first one.
  GibAllesZurueck(naechster, abschlag);
  EXPECT_TRUE(abschlag.GetUebernahmeStatus().IsErfasst());
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter}) {
    GibAllesZurueck(abschlag, *auftrag);
    EXPECT_TRUE(auftrag->GetUebernahmeStatus().IsErfasst());
  }
}

TEST_F(Uebernahme, MergedPartSumsAllComeBack) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& erster = NeuerAbschlag(auftrag);
  Fordere(erster, Stammdaten::Mwst19, 100);
  Fordere(erster, Stammdaten::Mwst19, 50);
  auto& zweiter = NeuerAbschlag(auftrag);
  std::vector<Y_Currency> gezeigte;
  for (const IAbzTabEntry* zeile : *zweiter.GetAbschlagsZahlungsDaten())
    if (zeile->IsVorgAbzTeilSummenEntry()) gezeigte.push_back(zeile->GetBruttoBetrag(Mandant));
  // Two demands of 100.00 and 50.00 at the same rate appear as one line, 150.00 * 1.19 = 178.50.
  // Of the order's 595.00 that leaves 416.50.
  EXPECT_EQ(gezeigte, std::vector{Betrag(178.50)});
  Y_ListPos pos;
  EXPECT_EQ(zweiter.GetAbschlagsZahlungsDaten()->FindAftOffeneSummeEntry(pos)->GetBruttoBetrag(Mandant), Betrag(416.5));
  GibAllesZurueck(zweiter, erster);
  // The one merged line has to release both demands, or the first down payment would stay partly
  // used.
  EXPECT_TRUE(erster.GetUebernahmeStatus().IsErfasst());
  EXPECT_EQ(zweiter.GetAbschlagsZahlungsDaten()->FindAftOffeneSummeEntry(pos)->GetBruttoBetrag(Mandant), Betrag(595));
}

TEST_F(Uebernahme, AnOrderDecidesTheAlternativesOfItsQuote) {
  AddPosition(angebot, 2, 70).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  ASSERT_TRUE(angebot.AktualisiereAlles());
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // The optional position does not come along by itself. Once it is chosen expressly, its 2 *
  // 70.00 are added, while in the quote it stays an alternative.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(500));
  Nimm(auftrag, Pos(angebot, 1), 2);
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(640));
  EXPECT_TRUE(Pos(angebot, 1).IsAlternativ());
}

TEST_F(Uebernahme, AColourThatTheOrderHasChosenIsNoOtherPrice) {
  for (const bool auchFenster : {false, true}) {  // who orders a window on demand has not asked for its colour
    errors.Clear();
    auto& quelle = Neu<Y_Angebot>();
    Y_KonstruktionsEntry& fenster = AddKonstruktion(quelle, {.farbig = true}, 3);
    fenster.GetPosExtensionListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
    if (auchFenster) fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    auto& auftrag = Neu<Y_Auftrag>();
    for (int i = 0; i < 2; ++i) Nimm(auftrag, fenster, 1);
    // The colour is optional in the quote, yet it is charged with the window: 2 * 350.00. The
    // second piece must be compared with a window that includes the colour, or it would raise the
    // price hint without cause.
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(700));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"));
    EXPECT_FALSE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE")) << GetMeldungen();

    bool changed = false;
    ASSERT_TRUE(fenster.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(320), changed, true));
    Nimm(auftrag, fenster, 1);
    // A real change of price after that does raise the hint, and the third piece joins at the
    // earlier price, 3 * 350.00 = 1050.00.
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1050));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"));
  }
}

TEST_F(Uebernahme, WhatWasDeliveredOnTopGoesBackToItsDeliveryNote) {
  auto& lieferschein = Folge<Y_Lieferschein>(Folge<Y_Auftrag>(angebot));
  AddPosition(lieferschein, 2, 30);
  auto& rechnung = Folge<Y_Rechnung>(lieferschein);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(560));
  GibAllesZurueck(rechnung, lieferschein);
  // The two pieces that were entered in the note go back to it. The other five belong to the order
  // and stay in the invoice, 560.00 - 60.00 = 500.00.
  EXPECT_EQ(StueckZahlen(rechnung), Zahlen{5}) << "these are the order's";
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(500));
  EXPECT_EQ(lieferschein.GetUebergebbarePosStkZahl(), 2);
}

TEST_F(Uebernahme, ConstructionNumbersTravelWithTheirPieces) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag, {}, 3);
  Y_PositionsBauNummer nummern;
  ASSERT_TRUE(fenster.GetPosBauNummer(nummern));
  ASSERT_EQ(nummern.GetAnzahl(), 3);
  for (Y_BauNummerEintrag* eintrag : nummern.GetIterator())
    eintrag->SetBauNummer(L"F" + MakeString(eintrag->GetStkNr()));
  // The numbers are edited in nummern and reach the window with this call. It has to come before
  // the first delivery, since the pieces carry their numbers along.
  ASSERT_TRUE(fenster.SetPosBauNummer(nummern));
  Nimm(Neu<Y_Lieferschein>(&auftrag), fenster, 1, lieferbare);
  auto& zweiter = Neu<Y_Lieferschein>(&auftrag);
  Nimm(zweiter, fenster, 2, lieferbare);
  // The first note took the piece with F1. The invoice of the second, once saved and loaded, must
  // name F2 and F3 and not count from the start.
  EXPECT_EQ(Status(SpeichereUndLade(Folge<Y_Rechnung>(zweiter))).GetBaunummernAsString(L" "), L"F2 F3");
}

TEST_F(Uebernahme, TheAgreedDaysOfAPositionGoAlongToProductionButNotToItsDelivery) {
  const Y_Date lieferung(2027, 3, 1), montage(2027, 3, 2);
  Y_Termin termin;
  termin.MoveStartTo(lieferung);
  Pos(angebot).SetLieferTermin(termin);
  termin.MoveStartTo(montage);
  Pos(angebot).SetMontageTermin(termin);
  auto& haupt = Neu<Y_HauptAuftrag>();
  // Two pieces go to the main order and the remaining three to the order, so both ways out of the
  // quote are covered.
  Nimm(haupt, Pos(angebot), 2);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  for (IBeleg* const beleg : {static_cast<IBeleg*>(&haupt), static_cast<IBeleg*>(&auftrag),
                              static_cast<IBeleg*>(&Folge<Y_BetriebsAuftrag>(auftrag, &auftrag))}) {
    EXPECT_EQ(Pos(*beleg).GetLieferTermin().GetStart(), lieferung) << beleg->ClassName().ToUtf8();
    EXPECT_EQ(Pos(*beleg).GetMontageTermin().GetStart(), montage) << beleg->ClassName().ToUtf8();
  }
  EXPECT_FALSE(Pos(Folge<Y_Lieferschein>(auftrag, &auftrag)).GetLieferTermin().IsSet());
}

TEST_F(Uebernahme, WhatIsDueWithItsQuoteIsDueWithItsOrderWhereThatHasADay) {
  const auto plane = [](IBeleg& beleg, int monat) {
    Y_Termin termin;
    termin.MoveStartTo(Y_Date(2027, monat, 5));
    beleg.GetPlanungsDaten(false).GetTermine().SetLieferTermin(termin);
  };
  const auto getMonat = [&](const IBeleg& beleg) { return Pos(beleg).GetLieferTermin().GetStart().GetMonth(); };
  plane(angebot, 3);
  // One order has no day of its own and takes March from the quote, the other one keeps its April.
  auto &ohneTag = Neu<Y_Auftrag>(), &auftrag = Neu<Y_Auftrag>();
  plane(auftrag, 4);  // the customer has taken his time
  for (IBeleg* beleg : {&ohneTag, &auftrag}) Nimm(*beleg, Pos(angebot), 2);
  EXPECT_EQ(getMonat(ohneTag), 3);
  EXPECT_EQ(getMonat(auftrag), 4);
  // as_const chooses the reading access, and planung is a copy of what it returns. The order thus
  // learns of the new day through SetPlanungsDaten, which has to pass it on to the position that
  // is there already.
  Y_BelegPlanung planung = std::as_const(ohneTag).GetPlanungsDaten(false);  // its day is agreed when it has its windows
  planung.GetTermine().SetLieferTermin(Y_Termin(auftrag.GetLieferTermin()));
  ASSERT_TRUE(ohneTag.SetPlanungsDaten(planung));
  EXPECT_EQ(getMonat(ohneTag), 4);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  plane(fertigung, 5);
  EXPECT_EQ(getMonat(fertigung), 5);
}

TEST_F(Uebernahme, AnInvoiceDescribesItsPositionsInItsOwnForm) {
  const Y_ID rechnungsForm(777);
  IPosTextSchema form = *YGetStdPosTextSchemaServer().GetEntry(Stammdaten::PosTexte);
  form.SetKid(rechnungsForm);
  form.SetKurzBez(L"short");
  ASSERT_TRUE(YGetStdPosTextSchemaServer().Save(form, NoError()));
  const Y_LStringW text(L"POSTEXT_VKARTIKELLANGTEXT\\RTF");  // the others show it twice
  // The form shows the text twice, while the invoice's own form is marked as short. The length of
  // the text therefore tells which form was used.
  ASSERT_TRUE(Stammdaten::SavePosTextFormular(Y_PositionsTextMarken::GetKeyForArtikelForm(), {text, text}, NoError()));

  auto& auftrag = Neu<Y_Auftrag>();
  auto griff = Y_PosTabEntryFactory::CreateArtikelEntry(auftrag.GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              auftrag.GetPositionsDaten()->AddTail(std::move(griff)));
  // The answer is set after the order's handle got its data, so it concerns the invoice. The
  // lambda refers to rechnungsForm, which lives until the end of the test.
  SetAntwort(L"casesvc", L"$get_beleg_formular_id", [&](const Y_ExchangeItemClass&, Y_ExchangeItemClass& antwort) {
    antwort.AddItem(L"use_beleg_formular", X_Bool(true));
    antwort.AddItem(L"id_beleg_formular", X_Id(rechnungsForm));
  });
  const auto getText = [&](IBeleg& beleg) {
    Y_LStringW langText;
    EXPECT_TRUE(Pos(beleg).GetMultiLanguageLangText().GetText(L"de", langText, NoError()));
    return langText;
  };
  const Y_LStringW kurz = getText(Folge<Y_Rechnung>(auftrag, &auftrag));
  EXPECT_FALSE(kurz.IsEmpty());
  // The order's text is still the doubled one after the invoice was made, so the invoice has not
  // changed the position it came from.
  EXPECT_EQ(getText(auftrag), kurz + kurz);
}

TEST_F(Uebernahme, AnOptionThatIsSummedUpIsOrderedOnlyOnRequest) {
  const struct {
    bool bedarf;
    int auswahl;
    bool gewaehlt;
    Y_LStringW art = L"Y_Auftrag";
  } faelle[] = {{false, 0, false},
                {false, IBeleg::MitAlternativen, true},
                {false, IBeleg::MitBedarf, false},
                {true, IBeleg::MitAlternativen, false},
                {true, IBeleg::MitBedarf, true},
                {true, 0, false, L"Y_HauptAuftrag"},
                {true, IBeleg::MitBedarf, true, L"Y_HauptAuftrag"}};
  for (const auto& [bedarf, auswahl, gewaehlt, art] : faelle) {
    SCOPED_TRACE(std::to_string(bedarf) + " " + std::to_string(auswahl));
    // With the handle chosen, five windows cost 5 * 112.50 = 562.50, else 500.00.
    const double netto = gewaehlt ? 562.50 : 500;
    auto& quelle = Neu<Y_Angebot>();
    IPositionEntry& position = AddPosition(quelle, 5, 100);
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
    auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), quelle.GetPositionsDaten());
    Y_ErrorLog log;
    ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                summe->SetRefZubehoerTo(griff.get()) && position.AppendZubehoer(std::move(griff)) &&
                quelle.GetPositionsDaten()->AddTail(std::move(summe)));
    // The kind is set on the line that sums the handle, at index 1, not on the handle below the
    // position. The update after it writes that line back into the table.
    if (bedarf) Pos(quelle, 1).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    else Pos(quelle, 1).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
    ASSERT_TRUE(quelle.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &Pos(quelle, 1)) && quelle.AktualisiereAlles());
    ASSERT_EQ(quelle.GetBelegNettoSumme(Mandant), Betrag(500));

    IBeleg& auftrag = Neu(art);
    ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, Y_MultiState(auswahl)))
        << GetMeldungen();
    // What was not chosen must not come along unpriced either: the accessory has to be missing
    // from the order.
    EXPECT_EQ(Pos(auftrag).GetZubehoerListe()->Anzahl(), gewaehlt ? 1 : 0);
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(netto));
    if (auftrag.IsHauptAuftrag()) continue;
    EXPECT_EQ(Folge<Y_Rechnung>(auftrag).GetBelegNettoSumme(Mandant), Betrag(netto));
  }
}

TEST_F(Uebernahme, WhoTakesTheRestOfAQuoteIntoAMainOrderHearsWhatNobodyHasChosen) {
  for (const int auswahl : {0, int(IBeleg::MitBedarf)}) {
    auto& quelle = Neu<Y_Angebot>();
    AddPosition(quelle, 5, 100).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    IPositionEntry& gewaehlte = AddPosition(quelle, 2, 10);
    Y_PosUebDataListe eines;
    // One piece goes to another order first, so that the main order takes a rest and not an
    // untouched quote: 5 * 100.00 + 1 * 10.00 = 510.00.
    eines.AddTail(Y_PosUebData(gewaehlte.GetKid(), gewaehlte.GetUebergebbareStk().First(1)));
    ASSERT_TRUE(Neu<Y_Auftrag>().UebernehmePositionenAusBeleg(&quelle, geaendert, eines)) << GetMeldungen();
    errors.Clear();
    auto& auftrag = Neu<Y_HauptAuftrag>();
    ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, Y_MultiState(auswahl)));
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(510));
    // The position on demand is charged in both passes. The hint is needed where nobody has asked
    // for it, and left out where MitBedarf did.
    EXPECT_EQ(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"), !auswahl);
  }
}

// The order, or the main order behind it, only offers it; the invoice has it, also for the next piece. What a line of
// its own offers for all stays with that.
TEST_F(Uebernahme, WhatTheCustomerHasChosenOrLeftIsNoOtherPrice) {
  for (const auto& [summiert, abgerufen] : {std::pair(false, false), {true, false}, {false, true}}) {
    IBeleg& angeboten = Neu(Y_LStringW(abgerufen ? L"Y_HauptAuftrag" : L"Y_Auftrag"));
    IPositionEntry& position = AddPosition(angeboten, 2, 100);
    Y_PosTab& posTab = *angeboten.GetPositionsDaten();
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
    auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), &posTab);
    // The option is either the sum line or the handle itself. The reference is bound before the
    // entries are moved into their lists and stays good, as the objects remain where they are.
    IPosTabEntry& option = summiert ? static_cast<IPosTabEntry&>(*summe) : *griff;
    Y_ErrorLog log;
    ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                summe->SetRefZubehoerTo(griff.get()) && position.AppendZubehoer(std::move(griff)) &&
                (!summiert || posTab.AddTail(std::move(summe))) &&
                option.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && angeboten.AktualisiereAlles());
    EXPECT_EQ(angeboten.GetBelegNettoSumme(Mandant), Betrag(200));
    IBeleg& auftrag = abgerufen ? Neu(L"Y_Auftrag") : angeboten;
    if (abgerufen) Nimm(auftrag, position, 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    auto& rechnung = Neu<Y_SchlussRechnung>(&angeboten);
    for (const int stueck : {1, 2}) {
      Nimm(rechnung, Pos(auftrag), 1);
      // A handle below its window is charged with it, 112.50 for one piece. One that is offered in
      // a line of its own stays there, so the windows cost 100.00 each.
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(summiert ? 100 : 112.50) * stueck);
      // The hint comes when the handle begins to be charged. It never comes for a summed one, nor
      // for the second piece of a call-off.
      EXPECT_EQ(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"), !summiert && !(abgerufen && stueck == 2));
      EXPECT_FALSE(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG")) << GetMeldungen();
      errors.Clear();
    }
  }
}

// The order has its sealing in a line of its own, an invoice for some of its windows has that below these.
TEST_F(Uebernahme, ANewPriceIsToldAlsoBesideASummedAccessory) {
  enum { Fenster, Griff, Abdichtung };
  for (const int teil : {Fenster, Griff, Abdichtung}) {
    auto& auftrag = Neu<Y_Auftrag>();
    Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag, {}, 5);
    AddGriffUndAbdichtung(fenster);
    auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(rechnung);
    for (const bool teurer : {false, true}) {
      // Nothing is raised in the first pass, so changed starts as true there and the shared
      // assertion holds. In the second pass the call that raises the price has to set it.
      bool changed = !teurer;
      if (teurer && teil == Griff)
        changed =
            fenster.GetZubehoerListe()->pFirst()->CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(15, true);
      else if (teurer)
        Pos(auftrag, teil == Fenster ? 0 : 1)
            .CreatePositionsPreisBearbeiter(Mandant, 0)
            ->ChangeEinzelPreisTo(Betrag(320), changed, true);
      ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &Pos(auftrag, 1)));
      ASSERT_TRUE(changed && auftrag.AktualisiereAlles());
      for (int i = 0; i < 2; ++i) Nimm(rechnung, fenster, 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), teurer) << GetMeldungen();
    }
    // The two later pieces cost more in the order but are billed at the price of the first two, 4
    // * 330.50 = 1322.00, whichever of the three parts went up.
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(4 * 330.50));
    errors.Clear();
  }
}

// Two suppliers make windows of one order, which have the same line there. Only the first one has agreed on 100.00.
TEST_F(Uebernahme, AFileOfAnotherSupplierBringsNoneOfHisPrices) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddKonstruktion(auftrag, {}, 4);
  auto &erste = Neu<Y_AusgehendeBestellung>(), &zweite = Neu<Y_AusgehendeBestellung>();
  for (IBeleg* bestellung : std::initializer_list<IBeleg*>{&erste, &zweite}) Nimm(*bestellung, Pos(auftrag), 2);
  ASSERT_TRUE(Pos(erste).CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(100, false));
  Y_ExchangeItemClass datei(erste.ClassName());
  ASSERT_TRUE(erste.ToExchangeItem(&datei) && zweite.ImportierePositionenAusXML(&datei, nullptr)) << GetMeldungen();
  // Both the second supplier's own two windows and the two from the file count at 150.00. The
  // 100.00 agreed with the first one must not come in with the file, though the lines have the
  // same origin.
  EXPECT_EQ(zweite.GetBelegPositionsSumme(Mandant), Betrag(4 * 150));
}

// Of two windows with a sealing for 18.00, the second is ordered when that costs 36.00, with the line that sums it or
// without. Billed without that line, they cost the same.
TEST_F(Uebernahme, ANewPriceOfASumReachesTheWindowsThatItComesWith) {
  for (const bool mitSumme : {false, true}) {
    auto& quelle = Neu<Y_Angebot>();
    AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 2));
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(quelle), 1);
    // A sum has no pieces, so it is requested with an empty list.
    ASSERT_TRUE(Versuche(auftrag, Pos(quelle, 1), {}) && errors.IsEmpty()) << GetMeldungen();
    bool changed = false;
    ASSERT_TRUE(Pos(quelle, 1).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
                quelle.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &Pos(quelle, 1)));
    Y_PosUebDataListe zweites = Nur(Pos(quelle).GetKid(), Pos(quelle).GetUebergebbareStk().First(1));
    if (mitSumme) zweites.AddTail(Y_PosUebData(Pos(quelle, 1).GetKid(), {}));
    ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&quelle, geaendert, zweites)) << GetMeldungen();
    // With its sum the new price applies to both windows, 2 * 348.50 = 697.00, and there is
    // nothing to point out. Without it the second window joins at the old price, 2 * 330.50 =
    // 661.00, and the hint says so.
    EXPECT_EQ(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"), !mitSumme) << GetMeldungen();
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 2);
    for (const IBeleg* beleg : std::initializer_list<IBeleg*>{&auftrag, &rechnung})
      EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(mitSumme ? 697 : 661));
    errors.Clear();
  }
}

// The sum was ordered first, and has its window all the same. The user moves it above that. The quote has no sealing
// there any more, and another price.
TEST_F(Uebernahme, ASumThatStandsAboveItsWindowsGivesAllOfThemItsPrice) {
  auto& quelle = Neu<Y_Angebot>();
  AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 1));
  Y_PosTab* const zeilen = quelle.GetPositionsDaten();
  auto& auftrag = Neu<Y_Auftrag>();
  // The sum is taken before there is a window for it to count. It must find the one that follows
  // and then show 18.00.
  ASSERT_TRUE(Versuche(auftrag, Pos(quelle, 1), {}));
  Nimm(auftrag, Pos(quelle), 1);
  EXPECT_EQ(Pos(auftrag, 1).GetAuszuweisendenGesamtPreis(Mandant), Betrag(18));
  Y_ObjArray<Y_ListPos> summe;
  summe.AddTail(Y_ListPos(1));
  auftrag.GetPositionsDaten()->MoveElementsTo(summe, Y_ListPos(0));
  auto ohne = Pos(quelle).CreateCopy(zeilen);
  bool changed = false;
  // The accessory at index 1 is the sealing, after the handle. With it gone from the quote's
  // window, the new price can reach the order through the sum alone.
  ASSERT_TRUE(ohne->DeleteZubehoer(ohne->GetZubehoerListe()->pElement(1)->GetKid()) &&
              zeilen->ExchangeAt(Y_ListPos(0), std::move(ohne)) &&
              Pos(quelle, 1).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
              zeilen->UpdateAt(Y_ListPos(1), &Pos(quelle, 1)) && Versuche(auftrag, Pos(quelle, 1), {}));
  auto& rechnung = Neu<Y_Rechnung>();
  // After the move the window stands at index 1. Its price includes the sealing at the new 36.00,
  // 300.00 + 12.50 + 36.00 = 348.50, in the order as well as in the invoice.
  Nimm(rechnung, Pos(auftrag, 1), 1);
  for (const IBeleg* beleg : std::initializer_list<IBeleg*>{&auftrag, &rechnung})
    EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(348.50)) << GetMeldungen();
}

// A handle for 34.90 with a rose for 2.40. Its two screws for 0.15 were deleted below the window, not in the sum.
TEST_F(Uebernahme, AHandleComesBackToItsSumWithoutTheScrewsThatItHadLost) {
  auto& quelle = Neu<Y_Angebot>();
  Y_PosTab* const zeilen = quelle.GetPositionsDaten();
  IPositionEntry& fenster = AddKonstruktion(quelle, {}, 2);
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  const Y_ZubehoerEntry& summierter = *griff;
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), zeilen);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Schlossgriff), log) &&
              fenster.AppendZubehoer(std::move(griff)) && summe->SetRefZubehoerTo(&summierter) &&
              zeilen->AddTail(std::move(summe)));
  // The window is changed as a copy and then put in place of the original. From there on the test
  // reads Pos(quelle), since fenster refers to the entry that was exchanged.
  auto ohne = fenster.CreateCopy(zeilen);
  ASSERT_TRUE(ohne->GetZubehoerListe()->pFirst()->GetFolgeZubehoerListe()->RemoveAt(Y_ListPos(0)) &&
              zeilen->ExchangeAt(Y_ListPos(0), std::move(ohne)) && quelle.AktualisiereAlles());
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(quelle), 1);
  ASSERT_TRUE(Versuche(auftrag, Pos(quelle, 1), {}));
  EXPECT_EQ(quelle.GetBelegNettoSumme(Mandant), Betrag(674.60));
  // 300.00 + 34.90 + 2.40 = 337.30. Had the sum brought its screws back, it would be 337.60.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(337.30));
}

// Two orders for two windows each come from one quote. The sealing costs 4.50 a metre in the one, in the
// other 9.00, taxed at 7 %, which may be agreed after they were delivered together. The first one may show it below its
// windows. Who takes line by line may begin with the sealing of both.
TEST_F(Uebernahme, AnInvoiceForTwoOrdersChargesWhatEachHasAgreedForItsSummedAccessories) {
  struct {
    bool andersherum = false, geliefert = false, spaeter = false, ohneSumme = false, summenZuerst = false;
  } faelle[] = {{},
                {.andersherum = true},
                {.geliefert = true},
                {.geliefert = true, .spaeter = true},
                {.ohneSumme = true},
                {.summenZuerst = true}};
  for (const auto& [andersherum, geliefert, spaeter, ohneSumme, summenZuerst] : faelle) {
    auto& quelle = Neu<Y_Angebot>();
    AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 4));
    IBeleg* auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
    for (IBeleg* const auftrag : auftraege) {
      Nimm(*auftrag, Pos(quelle), 2);
      // Each order gets its own sum line, except the first one in the ohneSumme case, where the
      // sealing stays below its windows. The price is 2 * 330.50 = 661.00 either way.
      ASSERT_TRUE((ohneSumme && auftrag == auftraege[0]) || Versuche(*auftrag, Pos(quelle, 1), {}));
      EXPECT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(661));
    }
    const auto verteuere = [this](IBeleg& auftrag) {
      bool changed = false;
      Pos(auftrag, 1).SetMwst(Stammdaten::Mwst7);
      ASSERT_TRUE(Pos(auftrag, 1).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
                  auftrag.AktualisiereAlles());
    };
    // Bound to the document, not to the place in the array, so it still means the same order after
    // the reversal below.
    IBeleg& zweiter = *auftraege[1];
    if (!spaeter) verteuere(zweiter);
    if (andersherum) std::ranges::reverse(auftraege);
    auto& rechnung = Neu<Y_Rechnung>();
    // Where nothing is delivered, erster is the invoice itself. Otherwise the note collects both
    // orders first, and the invoice takes everything from there.
    IBeleg& erster = geliefert ? static_cast<IBeleg&>(Neu<Y_Lieferschein>()) : rechnung;
    for (IBeleg* const auftrag : auftraege) ASSERT_TRUE(!summenZuerst || Versuche(erster, Pos(*auftrag, 1), {}));
    for (IBeleg* const auftrag : auftraege) {
      if (summenZuerst) Nimm(erster, Pos(*auftrag), 2);
      else NimmAlles(erster, *auftrag);
    }
    // Here the second order is changed after its windows have reached the note, so the invoice has
    // to ask the order and not the note for the price.
    if (spaeter) verteuere(zweiter);
    if (geliefert) NimmAlles(rechnung, erster);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(661 + 697));
    // First order: 661.00 * 1.19 = 786.59. Second one: windows and handles 625.00 * 1.19 = 743.75,
    // sealing 2 * 36.00 * 1.07 = 77.04, together 820.79.
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(786.59 + 820.79));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// A main order has agreed on 9.00 a metre for the sealing of its two windows. An order takes these, and before or after
// them the other two, with the sealing that their quote sums for 4.50.
TEST_F(Uebernahme, AnOrderOfAMainOrderAndItsQuoteCostsWhatEachHasAgreedForItsSummedAccessories) {
  auto& quelle = Neu<Y_Angebot>();
  AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 4));
  auto& haupt = Neu<Y_HauptAuftrag>();
  Nimm(haupt, Pos(quelle), 2);
  bool changed = false;
  ASSERT_TRUE(Versuche(haupt, Pos(quelle, 1), {}) &&
              Pos(haupt, 1).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
              haupt.AktualisiereAlles());
  for (const bool zuerstHaupt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    // The quote has two windows left, so both takeovers bring two: 661.00 with its sealing at
    // 18.00 and 697.00 with that of the main order at 36.00, in either order.
    NimmAlles(auftrag, zuerstHaupt ? static_cast<IBeleg&>(haupt) : quelle);
    NimmAlles(auftrag, zuerstHaupt ? static_cast<IBeleg&>(quelle) : haupt);
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(661 + 697));

    // So does the final invoice, where the sum has come from the main order before its windows.
    auto& rechnung = Neu<Y_SchlussRechnung>(&haupt);
    SetzeFort(rechnung);
    // The sum from the main order is there before any window. It may not spread its price to the
    // windows that came from the quote.
    ASSERT_TRUE(Versuche(rechnung, Pos(haupt, 1), {}));
    for (IPositionEntry* position : *auftrag.GetPositionsDaten())
      ASSERT_TRUE(Versuche(rechnung, *position, position->GetAnRechnungUebergebbareStk()));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(661 + 697));
    // Deleted from the end of the chain, so that main order and quote have their windows back for
    // the second pass.
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())) && vorgang->DeleteBeleg(Y_ID(auftrag.GetKid())));
  }
}

// The first is in a contract, of which each invoice has a copy.
TEST_F(Uebernahme, SoDoesAnInvoiceForAContractAndAnOrder) {
  // Once the contract and once the plain order has the dearer sealing, so neither of the two
  // prices can win by its place.
  for (const int teurer : {0, 1}) {
    auto& quelle = Neu<Y_Angebot>();
    AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 4));
    IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
    for (IBeleg* const auftrag : auftraege) {
      Nimm(*auftrag, Pos(quelle), 2);
      ASSERT_TRUE(Versuche(*auftrag, Pos(quelle, 1), {}));
    }
    bool changed = false;
    ASSERT_TRUE(
        Pos(*auftraege[teurer], 1).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
        auftraege[teurer]->AktualisiereAlles());
    auto& vertrag = Folge<Y_Vertrag>(*auftraege[0]);
    auto& rechnung = Neu<Y_Rechnung>(&vertrag);
    for (IBeleg* const eine : std::initializer_list<IBeleg*>{&vertrag, auftraege[1]}) NimmAlles(rechnung, *eine);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(661 + 697));
  }
}

// One of them has its 10 % in its prices, the other one as a line of its totals.
TEST_F(Uebernahme, SoDoesOneForOrdersThatGiveTheirDiscountInTwoWays) {
  Y_VerrechnungsSettings inDiePreise;
  inDiePreise.SetPercentageMode();
  for (const int verrechneter : {0, 1}) {
    auto& quelle = Neu<Y_Angebot>();
    AddGriffUndAbdichtung(AddKonstruktion(quelle, {}, 4));
    AddProzentZeile<Y_KundenRabattEntry>(quelle, -10);
    IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
    for (IBeleg* const auftrag : auftraege) {
      Nimm(*auftrag, Pos(quelle), 2);
      ASSERT_TRUE(Versuche(*auftrag, Pos(quelle, 1), {}) && auftrag->UebernehmeZuAbschlagAusVorgBeleg(&quelle));
    }
    ASSERT_TRUE(auftraege[verrechneter]->VerrechneKundenRabatt(inDiePreise, nullptr));
    auto& rechnung = Neu<Y_Rechnung>();
    for (IBeleg* const auftrag : auftraege) NimmAlles(rechnung, *auftrag);
    for (IBeleg* const auftrag : auftraege) {
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftrag));
      // Each order makes 661.00 less 10 % = 594.90, whether the discount is in its prices or in a
      // line. The invoice is checked after each set of terms is taken, so the second set may not
      // apply the 10 % again.
      EXPECT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(594.90));
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(2 * 594.90));
    }
  }
}

// Two windows of three are billed with their sealing, or all. It costs 9.00 a metre by now, or is taxed at 7 %. The
// line that sums it comes with the rest, and may be in the first invoice already.
TEST_F(Uebernahme, ANewPriceOrRateOfASumReachesNothingThatIsBilled) {
  struct {
    int erste;
    bool mitSumme, neuerSatz;
    double brutto;
  } faelle[] = {{2, false, false, 393.295}, {2, true, false, 393.295}, {3, true, false, 393.295},
                {2, false, true, 391.135},  {2, true, true, 391.135},  {3, true, true, 393.295}};
  for (const auto& [erste, mitSumme, neuerSatz, brutto] : faelle) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddGriffUndAbdichtung(AddKonstruktion(auftrag, {}, 3));
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, Pos(auftrag), erste);
    ASSERT_TRUE(!mitSumme || Versuche(teil, Pos(auftrag, 1), {}));
    EXPECT_EQ(teil.GetBelegNettoSumme(Mandant), Betrag(erste * 330.50));
    // With all three windows billed, the final invoice would have nothing of its own. This line
    // gives it the same net amount and, standing last, leaves the sum at index 1.
    if (erste == 3) AddPosition(auftrag, 1, 330.50);
    IPositionEntry& summe = Pos(auftrag, 1);
    bool changed = neuerSatz;
    if (neuerSatz) summe.SetMwst(Stammdaten::Mwst7);
    else summe.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed);
    ASSERT_TRUE(changed && auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &summe) && errors.IsEmpty());
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, auftrag);
    // The remaining window is billed with its sealing at 18.00, not 36.00, although the order's
    // sum has changed.
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(330.50)) << GetMeldungen();
    // A changed rate does reach the window still to be billed: 312.50 * 1.19 + 18.00 * 1.07 =
    // 391.135, against 393.295 at 19 % throughout. The margin is there because these amounts end
    // in half a cent.
    EXPECT_NEAR(schluss.GetBelegSumme(Mandant).ToDouble(), brutto, 0.011);
    EXPECT_TRUE(errors.Has(
        Y_LStringW(neuerSatz ? L"ERF_HINT_MWST_FRUEHERER_STUECKE" : L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG")));
    EXPECT_EQ(errors.messages.size(), 1) << GetMeldungen();
    errors.Clear();
  }
}

// Two orders have another price for their sealing than what they come from: the main order that bills them, or a quote
// beside that.
TEST_F(Uebernahme, ASumOfACallOffCostsWhatItsMainOrderSaysAsTheWindowsDo) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  std::vector<IBeleg*> auftraege;
  // One order calls off from the main order that bills it, the other comes from a quote. Both have
  // raised their sealing to 36.00 a window.
  for (IBeleg* quelle : std::initializer_list<IBeleg*>{&hauptAuftrag, &Neu<Y_Angebot>()}) {
    AddGriffUndAbdichtung(AddKonstruktion(*quelle, {}, 2));
    auftraege.push_back(&Folge<Y_Auftrag>(*quelle));
    Y_PosTab& posTab = *auftraege.back()->GetPositionsDaten();
    bool changed = false;
    ASSERT_TRUE(posTab.pElement(1)->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
                posTab.UpdateAt(Y_ListPos(1), posTab.pElement(1)) && auftraege.back()->AktualisiereAlles());
  }
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  auto& schein = Folge<Y_Lieferschein>(*auftraege[0]);  // also where that was delivered
  for (IPositionEntry* position : *schein.GetPositionsDaten())
    ASSERT_TRUE(Versuche(schluss, *position, position->GetAnRechnungUebergebbareStk()));
  // Through the delivery note of the call-off, the main order's 18.00 counts and the hint reports
  // the difference. The order that came from the quote is billed as it stands, with its 36.00.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(2 * 330.50));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG")) << GetMeldungen();
  NimmAlles(schluss, *auftraege[1]);
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(2 * 330.50) + auftraege[1]->GetBelegNettoSumme(Mandant));
}

// It is offset into its window, which is taxed at 19 %.
TEST_F(Uebernahme, ASealingThatWasBilledAtTheRateOfItsSumKeepsThatWhenItLeavesIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag, {}, 2);
  AddGriffUndAbdichtung(fenster);
  // The sealing, second after the handle, now goes into the price of a window taxed at 19 %, while
  // its sum has 7 %. So a sealing that lost track of its sum would be taxed at the wrong rate.
  dynamic_cast<Y_ZubehoerEntry&>(*fenster.GetZubehoerListe()->pElement(1))
      .SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  IPositionEntry& summe = Pos(auftrag, 1);
  summe.SetMwst(Stammdaten::Mwst7);
  ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &summe));
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, fenster, 1);
  ASSERT_TRUE(Versuche(teil, summe, {}));
  bool changed = false;
  ASSERT_TRUE(summe.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(9), changed) &&
              auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &summe));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(391.14));  // 312.50 at 19 %, 18.00 at 7 %
  // The second window is billed exactly as the first: 312.50 * 1.19 + 18.00 * 1.07 = 391.135,
  // rounded 391.14. Neither the new price nor the window's rate may reach its sealing.
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), teil.GetBelegSumme(Mandant));
}

TEST_F(Uebernahme, WindowsThatHaveLostTheirHandleSinceTheFirstWereBilledCostWhatTheirOrderSays) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag, {}, 5);
  AddGriffUndAbdichtung(fenster);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, fenster, 2);
  EXPECT_EQ(teil.GetBelegNettoSumme(Mandant), Betrag(2 * 330.50));
  // The handle goes after two windows were billed with it, and the order itself warns of that. The
  // message is cleared, as the final invoice has nothing to add to it.
  ASSERT_TRUE(fenster.GetZubehoerListe()->RemoveAt(Y_ListPos(0)) && auftrag.AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  for (const int stueck : {1, 2}) Nimm(schluss, fenster, stueck);
  EXPECT_EQ(StueckZahlen(schluss), (Zahlen{2, 3}));
  // The three windows left cost 300.00 + 18.00 = 318.00 each, and they stand in a line of their
  // own beside the two with a handle.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(3 * 318));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The driver takes half of 100 m along, or a sill that nobody has ordered, and says so on his note. Or the order
// changes after its delivery.
TEST_F(Uebernahme, WhoBillsADeliveryHearsWhereItsNoteSaysSomethingElseThanTheOrder) {
  enum { Nichts, MengeImSchein, ZubehoerImSchein, MengeImAuftrag };
  // Hides the fixture's list of changed documents. Here the name stands for the one deviation that
  // the pass tries out, with Nichts as the counter-check.
  for (const int geaendert : {Nichts, MengeImSchein, ZubehoerImSchein, MengeImAuftrag}) {
    Y_ErrorLog log;
    const auto fuelle = [&](auto neu, const Y_ID& artikel) {
      Verlange(neu->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log), "an article");
      return neu;
    };
    // Changes the length and then brings the document's totals up to date, so that the order or
    // the note is complete before the next one takes from it.
    const auto setzeMenge = [&](IBeleg& beleg, int meter) {
      Pos(beleg).CreateMengenBearbeiter(true)->SetGesamtMenge(meter);
      Verlange(beleg.AktualisiereAlles(), "the totals");
    };
    IBeleg& auftrag = Neu(L"Y_Auftrag");
    auftrag.GetPositionsDaten()->AddTail(
        fuelle(Y_PosTabEntryFactory::CreateArtikelEntry(auftrag.GetPositionsDaten()), Artikel::Abdichtung));
    setzeMenge(auftrag, 100);
    auto& schein = Folge<Y_Lieferschein>(auftrag, &auftrag);
    if (geaendert == MengeImSchein) setzeMenge(schein, 50);
    if (geaendert == MengeImAuftrag) setzeMenge(auftrag, 50);
    if (geaendert == ZubehoerImSchein)
      Pos(schein).AppendZubehoer(fuelle(Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(schein)), Artikel::Fensterbank));
    errors.Clear();
    // The invoice goes by the order: 100 m * 4.50 = 450.00, even where the note says 50 m or has a
    // sill. Only where the order itself was changed to 50 m does it make 225.00. The hint comes in
    // each case where note and order differ.
    EXPECT_EQ(Folge<Y_Rechnung>(schein).GetBelegNettoSumme(Mandant), Betrag(geaendert == MengeImAuftrag ? 225 : 450));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERS_GELIEFERT"), geaendert != Nichts) << GetMeldungen();
  }
}
}  // namespace
