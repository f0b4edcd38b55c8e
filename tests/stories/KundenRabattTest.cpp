// A customer discount is a line of the totals, or has gone into the prices. Each document gives it once.
#include "Buero.h"
#include "host/Artikel.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totalstable/YZahlung.h"
#include "stories/Abrechnung.h"

namespace {
struct KundenRabatt : Abrechnung {
  // For 1,000.00 less 10 %, which have gone into the price, or less 20 %, which are a line of the totals
  IBeleg& NeuerAuftrag(int prozent) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000).SetKundenRabattFaehig(true);
    AddProzentZeile<Y_KundenRabattEntry>(auftrag, -prozent);
    Verlange(prozent == 20 || auftrag.VerrechneKundenRabatt(inDiePreise, nullptr), "a discount in the price");
    return auftrag;
  }
  void AddGriffInSumme(IBeleg& beleg) {  // for the first window, in a line of its own
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &Pos(beleg));
    auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), beleg.GetPositionsDaten());
    Y_ErrorLog log;
    Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                 summe->SetRefZubehoerTo(griff.get()) && Pos(beleg).AppendZubehoer(std::move(griff)) &&
                 beleg.GetPositionsDaten()->AddTail(std::move(summe)),
             "a sum of handles");
  }
};

// Two windows less 10 %. After the first is billed, the discount of the order goes into its prices. The final invoice
// may have its goods before its totals.
TEST_F(KundenRabatt, ADiscountIsGivenOnceWhetherItIsALineOrInThePrice) {
  for (const bool warenZuerst : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    for (const double preis : {1000.0, 2000.0}) AddPosition(auftrag, 1, preis).SetKundenRabattFaehig(true);
    AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
    auto& erste = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(erste);
    Nimm(erste, Pos(auftrag, 0), 1);
    ASSERT_TRUE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    if (warenZuerst) NimmAlles(schluss, auftrag);
    SetzeFort(schluss);
    if (!warenZuerst) NimmAlles(schluss, auftrag);
    EXPECT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(900));
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(1800));
    AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);  // agreed on late, for all
    ASSERT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(2430 - 900));  // the first one stays deducted
    SetzeFort(schluss);
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(2430 - 900));
  }
}

// Two of three windows are billed at 90.00. Then they get no discount any more, and cost 300.00 in their order.
TEST_F(KundenRabatt, WhoTakesABilledWindowOutOfItHearsThatItsInvoiceStays) {
  for (const bool nachGruppen : {false, true})
    for (const bool inKette : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      IPositionEntry& fenster = AddPosition(auftrag, 3, 100);
      fenster.SetKundenRabattFaehig(true);
      fenster.SetWarenGruppe(Stammdaten::Fenster);
      if (nachGruppen) {
        ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
        AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& rabatt) {
          rabatt.SetBezWarenGruppen(Y_Kid_Set(std::array{Stammdaten::Fenster}));
          return rabatt.SetZuschlagProzentTo(-10);
        });
      } else AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
      auto* const rechnung = inKette ? nullptr : &Neu<Y_Rechnung>();
      if (inKette) BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
      else Nimm(*rechnung, fenster, 2);
      ASSERT_TRUE(inKette || rechnung->UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      EXPECT_EQ(GetMeldungen(), "");
      if (nachGruppen) fenster.SetWarenGruppe(Stammdaten::Tueren);
      else fenster.SetKundenRabattFaehig(false);
      ASSERT_TRUE(auftrag.AktualisiereAlles());
      EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(300));
      EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << nachGruppen << inKette;
      errors.Clear();
    }
}

TEST_F(KundenRabatt, SoDoesWhoTakesASumOfHandlesOutOfIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  AddGriffInSumme(auftrag);
  const auto setzeGruppe = [&](const Y_ID& gruppe) {
    Pos(auftrag, 1).SetWarenGruppe(gruppe);
    ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(1), &Pos(auftrag, 1)) && auftrag.AktualisiereAlles());
  };
  setzeGruppe(Stammdaten::Fenster);
  ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& rabatt) {
    rabatt.SetBezWarenGruppen(Y_Kid_Set(std::array{Stammdaten::Fenster}));
    return rabatt.SetZuschlagProzentTo(-10);
  });
  FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(GetMeldungen(), "");
  setzeGruppe(Stammdaten::Tueren);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
}

// Two of three windows are billed at 300.00 when they get another price. The next invoice would tell, had it no line of
// its own for what is booked in another way.
TEST_F(KundenRabatt, WhoBooksTheRestInAnotherWayHearsThatTheFirstWindowsKeepTheirPrice) {
  for (const bool preisZuerst : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 300);
    BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
    for (const bool preis : {preisZuerst, !preisZuerst}) {
      EXPECT_EQ(GetMeldungen(), "") << preisZuerst;
      bool changed = false;
      if (preis) Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(250), changed);
      else Pos(auftrag).SetSkontoFaehig(!Pos(auftrag).IsSkontoFaehig());
      ASSERT_TRUE(auftrag.AktualisiereAlles());
    }
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << preisZuerst;
    errors.Clear();
  }
}

// 7 % in place of 19 % on a handle
TEST_F(KundenRabatt, WhoTaxesAnAccessoryOfABilledWindowInAnotherWayHearsThatItsInvoiceStays) {
  Buero buero(*vorgang);
  auto& auftrag = Neu<Y_Auftrag>();
  IPositionEntry& fenster = buero.AddFenster(auftrag, {}, 1);
  buero.AddZubehoer(fenster, Artikel::Schlossgriff);
  Folge<Y_Rechnung>(auftrag);
  errors.Clear();
  fenster.GetZubehoerListe()->pFirst()->SetMwst(Stammdaten::Mwst7);
  buero.Aktualisiere(auftrag);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
}

// One order has its discount in its prices, the other one as a line: 50.00 EUR, which were 75.00 USD there.
TEST_F(KundenRabatt, TheDiscountOfAnotherOrderCountsAtTheRateOfTheInvoice) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter})
    AddPosition(*auftrag, 1, 1000).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(erster, -10);
  ASSERT_TRUE(erster.VerrechneKundenRabatt(inDiePreise, nullptr) && zweiter.AktualisiereGpPreise(1.5, nullptr));
  AddBetragsZeile<Y_KundenRabattEntry>(zweiter, -50);
  auto& rechnung = Neu<Y_Rechnung>();
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter}) NimmAlles(rechnung, *auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 1000 - 50));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Gp), Betrag(975.33 + 1083.70 - 54.19));
  errors.Clear();
}

// The first has 10 % in its price, each of the others 50.00 as a line, maybe that of their quote. The invoice has one.
TEST_F(KundenRabatt, WhoBillsThreeOrdersHearsThatTheFixedDiscountOfOneIsMissing) {
  for (const bool ausEinemAngebot : {false, true}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 2, 1000).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_KundenRabattEntry>(angebot, -50);
    auto& rechnung = Neu<Y_Rechnung>();
    for (const int i : {0, 1, 2}) {
      IBeleg& auftrag = i == 0 ? NeuerAuftrag(10) : Neu<Y_Auftrag>();
      if (i > 0 && ausEinemAngebot) {
        Nimm(auftrag, Pos(angebot), 1);
        ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
        errors.Clear();  // the second one has it, too
      } else if (i > 0) {
        AddPosition(auftrag, 1, 1000).SetKundenRabattFaehig(true);
        AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -50);
      }
      NimmAlles(rechnung, auftrag);
      ASSERT_TRUE(i > 0 || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), i == 2) << i << GetMeldungen();
    }
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 950 + 1000));
    errors.Clear();
  }
}

TEST_F(KundenRabatt, AFixedOneOfAnotherOrderComesAlongOnlyUntilItIsBilled) {
  IBeleg &erster = NeuerAuftrag(10), &zweiter = Neu<Y_Auftrag>();
  AddPosition(zweiter, 2, 1000).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(zweiter, -50);
  auto &erste = Neu<Y_Rechnung>(), &gemeinsame = Neu<Y_Rechnung>();
  Nimm(erste, Pos(zweiter), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  for (IBeleg* const auftrag : {&erster, &zweiter}) NimmAlles(gemeinsame, *auftrag);
  ASSERT_TRUE(gemeinsame.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  EXPECT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(950));
  EXPECT_EQ(gemeinsame.GetBelegNettoSumme(Mandant), Betrag(900 + 1000));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// Two windows less 10 %, less 300.00, which the invoice of the first has taken off, and 10 % of what that leaves
TEST_F(KundenRabatt, AFixedDiscountThatIsBilledKeepsAllOthersOutOfThePrices) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (const double preis : {1000.0, 2000.0}) AddPosition(auftrag, 1, preis).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -300);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag, 0), 1);
  EXPECT_FALSE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KUNDENRABATT_BLEIBT_ZEILE"));
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  EXPECT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(540));
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(1620));
}

// The first has 10 % in its prices, the second none, and the third as a line: the invoice takes them off the second,
// too, but for what nobody gets a discount on.
TEST_F(KundenRabatt, WhoBillsThreeOrdersHearsThatOneGetsTheDiscountOfAnother) {
  for (const auto& [rabattFaehig, summenZuerst, alleMitRabatt] :
       {std::tuple(true, false, false), {false, false, false}, {true, true, false}, {true, false, true}}) {
    IBeleg* auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
    auto& rechnung = Neu<Y_Rechnung>();
    errors.Clear();
    for (IBeleg* const auftrag : auftraege) {
      AddPosition(*auftrag, 1, 1000).SetKundenRabattFaehig(rabattFaehig || auftrag != auftraege[1]);
      if (alleMitRabatt || auftrag != auftraege[1]) AddProzentZeile<Y_KundenRabattEntry>(*auftrag, -10);
      ASSERT_TRUE(auftrag != auftraege[0] || auftrag->VerrechneKundenRabatt(inDiePreise, nullptr));
      NimmAlles(rechnung, *auftrag);
      const bool mitSummen = summenZuerst && auftrag == auftraege[0];
      ASSERT_TRUE(!mitSummen || rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftrag));
    }
    ASSERT_TRUE(summenZuerst || rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(rabattFaehig ? 2700 : 2800));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), rabattFaehig && !alleMitRabatt);
    errors.Clear();
  }
}

// The invoice for one of its windows has the 10 %, the order has them in its prices since.
TEST_F(KundenRabatt, SoDoesWhoAddsAnOrderWithoutDiscountToSuchAnInvoice) {
  for (const bool imPreis : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 2, 1000).SetKundenRabattFaehig(true);
    AddProzentZeile<Y_KundenRabattEntry>(erster, -10);
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(erster), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&erster));
    ASSERT_TRUE(!imPreis || erster.VerrechneKundenRabatt(inDiePreise, nullptr));
    errors.Clear();
    NimmAlles(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(2700));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << imPreis;
    errors.Clear();
  }
}

// The second order would have it in its prices, too.
TEST_F(KundenRabatt, AFixedDiscountThatAnOrderHasStaysALineOfItsQuote) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 250).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(angebot, -100);
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  Nimm(erster, Pos(angebot), 2);
  ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  EXPECT_FALSE(angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KUNDENRABATT_BLEIBT_ZEILE")) << "and which order has it";
  ASSERT_TRUE(erster.VerrechneKundenRabatt(inDiePreise, nullptr));
  EXPECT_FALSE(angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
  Nimm(zweiter, Pos(angebot), 2);
  EXPECT_EQ(erster.GetBelegNettoSumme(Mandant) + zweiter.GetBelegNettoSumme(Mandant), Betrag(1000 - 100));
}

// Five of ten windows are billed when 100.00 are agreed: in the prices, half of that would be off what is paid already.
TEST_F(KundenRabatt, AFixedDiscountThatIsAgreedAfterTheFirstInvoiceIsGivenInFull) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 100).SetKundenRabattFaehig(true);
  auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 5);
  AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -100);
  EXPECT_FALSE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  NimmAlles(zweite, auftrag);
  ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(erste.GetBelegNettoSumme(Mandant) + zweite.GetBelegNettoSumme(Mandant), Betrag(900));
}

// 100.00 off ten windows are in their prices, and five are billed. Then it is a line again, for the next five, too. A
// down payment has sold none of them.
TEST_F(KundenRabatt, WhoTakesAFixedDiscountOutOfThePricesHearsWhichInvoiceHasAPartOfIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 100).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -100);
  FordereProzent(NeuerAbschlag(auftrag), 30);
  for (const bool istBerechnet : {false, true}) {
    ASSERT_TRUE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
    if (istBerechnet) Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 5);
    ASSERT_TRUE(auftrag.ChangeInternenRabattTo(Y_Prozent(0.0), nullptr));
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(900));
    EXPECT_EQ(errors.Has(L"ERF_HINT_KUNDENRABATT_WIEDER_GANZ"), istBerechnet) << GetMeldungen();
  }
}

TEST_F(KundenRabatt, WhoHasSentAPartnerTheQuoteCanStillSettleIts) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 250).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(angebot, -100);
  FolgeMitSummen<Y_AusgehenderAustauschBeleg>(angebot, &angebot);
  EXPECT_TRUE(angebot.VerrechneKundenRabatt(inDiePreise, nullptr)) << GetMeldungen();
}

// 300.00 off one window, and a second one is ordered after the final invoice. A contract gives them each time.
TEST_F(KundenRabatt, AFixedDiscountOfTheFinalInvoiceIsInNoLaterPrice) {
  for (const Y_LStringW& art : Y_String_Array{L"Y_Auftrag", L"Y_Vertrag"}) {
    IBeleg& beleg = Neu(art);
    const bool vertrag = beleg.IsVertrag();
    AddPosition(beleg, 1, 1000).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_KundenRabattEntry>(beleg, -300);
    IBeleg& rechnung = Neu(Y_LStringW(vertrag ? L"Y_Rechnung" : L"Y_SchlussRechnung"), &beleg);
    NimmAlles(rechnung, beleg);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&beleg));
    ASSERT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(700));
    AddPosition(beleg, 1, 1000).SetKundenRabattFaehig(true);
    EXPECT_EQ(beleg.VerrechneKundenRabatt(inDiePreise, nullptr), vertrag);
    EXPECT_EQ(errors.IsEmpty(), vertrag) << GetMeldungen();
    errors.Clear();
  }
}

// The totals come from either.
TEST_F(KundenRabatt, AnInvoiceForTwoOrdersGivesEachItsOwnDiscount) {
  for (const bool bedingungenZuerst : {false, true}) {
    auto& rechnung = Neu<Y_Rechnung>();
    std::vector<IBeleg*> auftraege;
    for (const int prozent : {10, 20}) {
      IBeleg& auftrag = NeuerAuftrag(prozent);
      if (!bedingungenZuerst) NimmAlles(rechnung, auftrag);
      if (prozent == 20 && !bedingungenZuerst) {  // a host may leave it at those of the first order
        EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800)) << GetMeldungen();
      }
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      if (bedingungenZuerst) NimmAlles(rechnung, auftrag);
      auftraege.push_back(&auftrag);
    }
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800));
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800));
  }
}

// Both have 10 % in their price. One has also a round sum of 1,050.00, and the other a further 10 % as a line. They may
// come in any order, and go back and come again.
TEST_F(KundenRabatt, AFurtherOneHoldsForItsOwnOrderBesideARoundSum) {
  auto &runder = NeuerAuftrag(10), &weiterer = NeuerAuftrag(10);
  ASSERT_TRUE(RundeAuf(1050, runder));
  AddProzentZeile<Y_KundenRabattEntry>(weiterer, -10);
  for (const auto& [erster, zweiter] : {std::pair(&runder, &weiterer), std::pair(&weiterer, &runder)}) {
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(*erster);
    NimmAlles(rechnung, *zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1050 + 963.90));
    GibAllesZurueck(rechnung, *erster);
    NimmAlles(rechnung, *erster);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1050 + 963.90));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    GibAllesZurueck(rechnung);
  }
}

// The first one was refunded. It is billed anew with the second one, whose discount is a line.
TEST_F(KundenRabatt, WhatIsBilledAnewKeepsItsOwnBesideAnotherOrder) {
  auto &rechnung = FolgeMitSummen<Y_Rechnung>(NeuerAuftrag(10)), &neue = Neu<Y_Rechnung>();
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung), {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  NimmAlles(neue, NeuerAuftrag(20));
  EXPECT_EQ(neue.GetBelegNettoSumme(Mandant), Betrag(900 + 800));
  EXPECT_EQ(GetMeldungen(), "");
}

// The refunded invoice had windows of both. One more of the second order is billed with them.
TEST_F(KundenRabatt, SoDoesEachOrderOfACommonInvoice) {
  IBeleg &erster = NeuerAuftrag(10), &zweiter = NeuerAuftrag(20);
  AddPosition(zweiter, 1, 500).SetKundenRabattFaehig(true);
  auto &rechnung = FolgeMitSummen<Y_Rechnung>(erster), &neue = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(zweiter), 1);
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung), {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  Nimm(neue, Pos(zweiter, 1), 1);
  EXPECT_EQ(neue.GetBelegNettoSumme(Mandant), Betrag(900 + 800 + 400));
  EXPECT_EQ(GetMeldungen(), "");
  auto& dritter = Neu<Y_Auftrag>();  // without any: it gets the 20 % of the second one
  AddPosition(dritter, 1, 100).SetKundenRabattFaehig(true);
  NimmAlles(neue, dritter);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// One of two windows is billed when their 10 % go into the prices. Then that of another order joins it, with its
// totals.
TEST_F(KundenRabatt, AWindowThatIsBilledAtTheFullPriceKeepsItsDiscountBesideAnotherOrder) {
  auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(auftrag, 2, 1000).SetKundenRabattFaehig(true);
  AddPosition(anderer, 1, 1000).SetKundenRabattFaehig(true);
  for (IBeleg* const einer : std::initializer_list<IBeleg*>{&auftrag, &anderer})
    AddProzentZeile<Y_KundenRabattEntry>(*einer, -10);
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) &&
              auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  NimmAlles(rechnung, anderer);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 900));
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&anderer));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 900));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The first window of an order that has its 10 % in the prices is billed with another order, whose 10 % are a line.
// That one gets its window back, before the second window of the first comes, and one of an order without any discount.
TEST_F(KundenRabatt, ADiscountThatCameWithAnotherOrderGoesBackWithIt) {
  auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
  for (IBeleg* const einer : std::initializer_list<IBeleg*>{&auftrag, &auftrag, &anderer, &dritter})
    AddPosition(*einer, 1, 1000).SetKundenRabattFaehig(true);
  for (IBeleg* const einer : std::initializer_list<IBeleg*>{&auftrag, &anderer})
    AddProzentZeile<Y_KundenRabattEntry>(*einer, -10);
  auto& rechnung = Neu<Y_Rechnung>();
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  NimmAlles(rechnung, anderer);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 900));
  GibAllesZurueck(rechnung, anderer);
  for (IBeleg* const einer : std::initializer_list<IBeleg*>{&auftrag, &dritter}) NimmAlles(rechnung, *einer);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 900 + 1000));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The first has 10 % in its price. The line of the second stood for that of the third.
TEST_F(KundenRabatt, WhereOneGoesBackTheNextOrderBringsItsOwn) {
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(NeuerAuftrag(10));
  IBeleg &zweiter = NeuerAuftrag(20), &dritter = NeuerAuftrag(20);
  for (IBeleg* const einer : {&zweiter, &dritter}) NimmAlles(rechnung, *einer);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800 + 800));
  GibAllesZurueck(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(KundenRabatt, WhoHandsTheFirstOfThreeOrdersBackHearsNothingWhenTheOthersGetTheirs) {
  auto& erster = NeuerAuftrag(20);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  for (const int prozent : {20, 10}) NimmAlles(rechnung, NeuerAuftrag(prozent));
  GibAllesZurueck(rechnung, erster);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(800 + 900));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The totals of the first come before the goods of both.
TEST_F(KundenRabatt, SoDoesOneForADeliveryOfBoth) {
  auto& lieferschein = Neu<Y_Lieferschein>();
  std::vector<IBeleg*> auftraege;
  for (const int prozent : {10, 20}) {
    IBeleg& auftrag = NeuerAuftrag(prozent);
    NimmAlles(lieferschein, auftrag);
    auftraege.push_back(&auftrag);
  }
  auto& rechnung = Neu<Y_Rechnung>();
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
  NimmAlles(rechnung, lieferschein);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800)) << GetMeldungen();
}

// The first gets its window back, or the invoice has a line and a discount of its own.
TEST_F(KundenRabatt, AnInvoiceThatWasForAnotherOrderHasTheTermsOfWhatWasDelivered) {
  Buero buero(*vorgang);
  for (const bool mitEigenem : {false, true}) {
    auto& zweiter = Neu<Y_Auftrag>();
    AddPosition(zweiter, 1, 1000).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_LieferartEntry>(zweiter, 80);
    auto& rechnung = Neu<Y_Rechnung>();
    if (mitEigenem) {
      AddPosition(rechnung, 1, 100);
      AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -10);
    } else {
      IBeleg& erster = NeuerAuftrag(20);
      buero.Uebernimm(rechnung, erster);
      GibAllesZurueck(rechnung, erster);
    }
    auto& lieferschein = Folge<Y_Lieferschein>(zweiter, mitEigenem ? &zweiter : nullptr);
    errors.Clear();
    buero.Uebernimm(rechnung, lieferschein);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(mitEigenem ? 990 : 1080));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), mitEigenem) << "for the freight";
    errors.Clear();
  }
}

// A new invoice has his usual discount. The contract charges the full price, and freight.
TEST_F(KundenRabatt, AnInvoiceForAContractHasTheTermsOfThat) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 500).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  auto& vertrag = FolgeMitSummen<Y_Vertrag>(auftrag);
  auto& rechnung = Neu<Y_Rechnung>(&vertrag);
  AddProzentZeile<Y_KundenRabattEntry>(rechnung, -5);
  Buero(*vorgang).Uebernimm(rechnung, vertrag);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1000 + 80));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// An order from that quote has only the prices, and so has a contract behind it. One that was made before that is as
// any other.
TEST_F(KundenRabatt, SoDoesOneWhenTheQuoteHasTheDiscountInItsPrices) {
  enum Fall { Auftrag, Vertrag, FruehererAuftrag };
  for (const Fall fall : {Auftrag, Vertrag, FruehererAuftrag}) {
    SCOPED_TRACE(fall);
    IBeleg *erster = &Neu<Y_Angebot>(), &angebot = *erster, &zweiter = Neu<Y_Auftrag>();
    for (IBeleg* const beleg : {&angebot, &zweiter}) {
      AddPosition(*beleg, 1, 1000).SetKundenRabattFaehig(true);
      AddProzentZeile<Y_KundenRabattEntry>(*beleg, -10);
    }
    ASSERT_TRUE(fall == FruehererAuftrag || angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
    for (int i = 0; i < (fall == Vertrag ? 2 : 1); ++i) {
      IBeleg& naechster = Folge(Y_LStringW(i == 0 ? L"Y_Auftrag" : L"Y_Vertrag"), *erster);
      ASSERT_TRUE(naechster.UebernehmeZuAbschlagAusVorgBeleg(erster));
      erster = &naechster;
    }
    ASSERT_TRUE(fall != FruehererAuftrag || angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
    auto& rechnung = Neu<Y_Rechnung>(fall == Vertrag ? erster : nullptr);
    for (IBeleg* const auftrag : {erster, &zweiter}) NimmAlles(rechnung, *auftrag);
    for (IBeleg* const auftrag : {&zweiter, erster}) {
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftrag));
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 900));
    }
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }
}

// The first has its 10 % in the prices, also in that of the line for its handles, which the driver's papers show
// without their window.
TEST_F(KundenRabatt, ASumOfHandlesGetsItOnceAlsoWhenADeliveryNoteHasNoneOfThem) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* const auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 1000).SetKundenRabattFaehig(true);
    if (auftrag == &erster) AddGriffInSumme(erster);
    AddProzentZeile<Y_KundenRabattEntry>(*auftrag, -10);
  }
  ASSERT_TRUE(erster.VerrechneKundenRabatt(inDiePreise, nullptr));
  auto& lieferschein = Neu<Y_Lieferschein>();
  auto& rechnung = Neu<Y_Rechnung>();
  NimmAlles(rechnung, erster);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  NimmAlles(rechnung, zweiter);
  ASSERT_TRUE(Versuche(lieferschein, Pos(erster, 1), {}) && Versuche(rechnung, Pos(lieferschein), {}));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 11.25 + 900)) << GetMeldungen();
}

// Two orders of a quote that has 10 % in its prices. The second one takes off 10 % more, which the line for the handles
// of both cannot do for one of them.
TEST_F(KundenRabatt, WhoBillsTwoOrdersHearsThatTheirCommonSumOfHandlesHasNoFurtherOne) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 1000).SetKundenRabattFaehig(true);
  AddGriffInSumme(angebot);
  AddProzentZeile<Y_KundenRabattEntry>(angebot, -10);
  ASSERT_TRUE(angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* const auftrag : {&erster, &zweiter}) {
    Nimm(*auftrag, Pos(angebot), 1);
    ASSERT_TRUE(Versuche(*auftrag, Pos(angebot, 1), {}) && auftrag->UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  }
  AddProzentZeile<Y_KundenRabattEntry>(zweiter, -10);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  EXPECT_EQ(GetMeldungen(), "");
  NimmAlles(rechnung, zweiter);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// A copy of a quote has its 10 % in the prices, and takes off 10 % more. The order had the first quote before.
TEST_F(KundenRabatt, WhoOrdersAnotherQuoteAfterAllGetsItsOwnDiscount) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 1000).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(angebot, -10);
  auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &angebot);
  IBeleg& zweites = *kopie;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(kopie), true) && zweites.VerrechneKundenRabatt(inDiePreise, nullptr));
  AddProzentZeile<Y_KundenRabattEntry>(zweites, -10);
  auto& auftrag = Neu<Y_Auftrag>();
  for (IBeleg* const quelle : std::initializer_list<IBeleg*>{&angebot, &zweites}) {
    GibAllesZurueck(auftrag);
    NimmAlles(auftrag, *quelle);
    ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(quelle));
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), quelle->GetBelegNettoSumme(Mandant));
  }
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(810));
}

TEST_F(KundenRabatt, ALooseCopyOfAnInvoiceTakesTheTotalsOfItsOrder) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  Y_Rechnung lose(Y_KidFactory::GetNewKid());
  ASSERT_TRUE(lose.CopyFrom(&Folge<Y_Rechnung>(auftrag)) && lose.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(lose.GetBelegSumme(Mandant), Betrag(214.20));
}

// Position by position; 10 % go into the prices of the order behind the first of two.
TEST_F(KundenRabatt, ADownPaymentAsksForAPriceThatHasItsDiscount) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (const double preis : {1000.0, 2000.0}) {
    IPositionEntry& montage = AddPosition(auftrag, 1, preis);
    montage.SetKundenRabattFaehig(true);
    montage.SetDienstleistung(true);
  }
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  for (const int zeile : {0, 1}) {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    abschlag.SetPosMode(true);
    SetzeFort(abschlag);
    Nimm(abschlag, Pos(auftrag, zeile), 1);
    EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(zeile == 0 ? 1071 : 2142));
    EXPECT_EQ(abschlag.GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), abschlag.GetBelegSumme(Mandant));
    ASSERT_TRUE(zeile == 1 || auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  }
}
}  // namespace
