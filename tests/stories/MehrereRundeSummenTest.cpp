// Several documents, each with a gross sum that was made round, are as round together.
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/process/YVorgangManager.h"
#include "stories/Abrechnung.h"

namespace {
using MehrereRundeSummen = Abrechnung;

// The first order has the line that rounds their quote, but the invoice may have its terms from the second.
TEST_F(MehrereRundeSummen, AnInvoiceOfTwoOrdersIsRoundedAnewInOneLineWhicheverGaveItsTerms) {
  for (const bool vomZweiten : {false, true}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 4, 1000);
    ASSERT_TRUE(RundeAuf(4700, angebot));
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    for (IBeleg* const auftrag : {&erster, &zweiter}) {
      Nimm(*auftrag, Pos(angebot), 2);
      ASSERT_TRUE(auftrag->UebernehmeZuAbschlagAusVorgBeleg(&angebot));
    }
    IBeleg& terms = vomZweiten ? zweiter : erster;
    auto &rechnung = Neu<Y_Rechnung>(), &rest = Neu<Y_Rechnung>();
    for (IBeleg* const auftrag : {&erster, &zweiter}) Nimm(rechnung, Pos(*auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&terms) && RundeAuf(2300, rechnung));
    for (IBeleg* const auftrag : {&erster, &zweiter}) NimmAlles(rest, *auftrag);
    ASSERT_TRUE(rest.UebernehmeZuAbschlagAusVorgBeleg(&terms));
    EXPECT_EQ(rest.GetBelegSumme(Mandant), Betrag(2400));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_RUNDUNG_GEAENDERT"));
    errors.Clear();
  }
}

// The invoice keeps its windows and the line that makes the order round, and the order is billed once more.
TEST_F(MehrereRundeSummen, AnOrderIsAsRoundWhenItsCommonInvoiceWasSeparatedFromIt) {
  auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 84.34);  // 200.73
  AddPosition(anderer, 1, 100);
  ASSERT_TRUE(RundeAuf(200, auftrag));
  auto& gemeinsame = FolgeMitSummen<Y_Rechnung>(auftrag);
  NimmAlles(gemeinsame, anderer);
  Y_BelegListe geaendert;
  ASSERT_TRUE(gemeinsame.TrenneAllePositionenVomVorgaenger(&auftrag, geaendert, false, false));
  auto& neue = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(200));
}

// Two further quotes begin with the windows and the totals of the first one, which nobody has ordered.
TEST_F(MehrereRundeSummen, EachQuoteThatWasCopiedFromOneIsAsRound) {
  auto& erstes = Neu<Y_Angebot>();
  AddPosition(erstes, 4, 110);
  ASSERT_TRUE(RundeAuf(500, erstes));
  for (int i = 0; i < 2; ++i) {
    auto& weiteres = Neu<Y_Angebot>();
    ASSERT_TRUE(weiteres.KopiereAllePositionenAusVorgBeleg(&erstes, {}) &&
                weiteres.UebernehmeZuAbschlagAusVorgBeleg(&erstes));
    EXPECT_EQ(weiteres.GetBelegSumme(Mandant), Betrag(500));
  }
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// In the first order a fixed discount is all for goods at 19 %, in the invoice partly for those at 7 %.
TEST_F(MehrereRundeSummen, RoundOrdersAreAsRoundBesideOneWithAFixedDiscountOnOtherGoods) {
  struct Fall {
    double fest, prozent, summe, rund, rundDritter;
  };
  for (const auto& [fest, prozent, summe, rund, rundDritter] :
       std::initializer_list<Fall>{{-30, 0, 1154.30, 2700, 1189}, {-500, -5, 565.25, 2560, 1130}}) {
    auto &erster = Neu<Y_Auftrag>(), &runder = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
    AddPosition(erster, 2, 500);
    AddPosition(runder, 2, 1000);
    AddPosition(runder, 1, 300, Stammdaten::Mwst7);
    AddPosition(dritter, 1, 1000);
    AddBetragsZeile<Y_ZuAbschlagEntry>(erster, fest);
    for (IBeleg* const auftrag : {&erster, &runder, &dritter})
      if (prozent != 0) AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, prozent);
    ASSERT_TRUE(RundeAuf(rund, runder) && RundeAuf(rundDritter, dritter));
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(summe));
    NimmAlles(rechnung, runder);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(summe + rund));
    NimmAlles(rechnung, dritter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(summe + rund + rundDritter));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// A fixed discount of 500.00 reaches other goods with each order that joins, and is taxed as they are. So it is with
// quotes that are ordered together.
TEST_F(MehrereRundeSummen, AnOrderThatJoinsAnInvoiceAddsItsOwnSumAlsoToOneThatSomebodyHasChosen) {
  const auto pruefe = [&]<class Ganzer, class Gemeinsamer>(double nachlass) {
    auto &erster = Neu<Ganzer>(), &zweiter = Neu<Ganzer>(), &dritter = Neu<Ganzer>();
    AddPosition(erster, 2, 1000);
    AddBetragsZeile<Y_ZuAbschlagEntry>(erster, -500);  // 1785.00
    AddPosition(zweiter, 1, 1000, Stammdaten::Mwst7);
    AddPosition(dritter, 5, 1000);
    ASSERT_TRUE(zweiter.AktualisiereAlles() && RundeAuf(1060, zweiter) && RundeAuf(5900, dritter));
    auto& beide = FolgeMitSummen<Gemeinsamer>(erster);
    ASSERT_TRUE(nachlass == 0 || RundeAuf(1785 - nachlass, beide));
    NimmAlles(beide, zweiter);
    EXPECT_EQ(beide.GetBelegSumme(Mandant), Betrag(1785 + 1060 - nachlass));
    Nimm(beide, Pos(dritter), 2);  // and then the rest
    NimmAlles(beide, dritter);
    EXPECT_EQ(beide.GetBelegSumme(Mandant), Betrag(1785 + 1060 + 5900 - nachlass));
    GibAllesZurueck(beide, zweiter);
    EXPECT_EQ(beide.GetBelegSumme(Mandant), Betrag(1785 + 5900 - nachlass));
    errors.Clear();
  };
  for (const double nachlass : {0.0, 10.0}) {
    pruefe.operator()<Y_Auftrag, Y_Rechnung>(nachlass);
    pruefe.operator()<Y_Angebot, Y_Auftrag>(nachlass);
  }
}

// The clerk has taken 10.00 off the first order, and saves when one window of the second is there.
TEST_F(MehrereRundeSummen, AnOrderThatJoinsAnInvoiceInPartsAddsItsOwnSumWhoeverOpensThatInBetween) {
  const auto erster = Merke<IBeleg>(Neu<Y_Auftrag>()), zweiter = Merke<IBeleg>(Neu<Y_Auftrag>());
  AddPosition(*erster, 2, 1000);
  AddBetragsZeile<Y_ZuAbschlagEntry>(*erster, -500);  // 1785.00
  AddPosition(*zweiter, 2, 500, Stammdaten::Mwst7);
  ASSERT_TRUE(zweiter->AktualisiereAlles() && RundeAuf(1060, *zweiter));
  const auto rechnung = Merke<IBeleg>(FolgeMitSummen<Y_Rechnung>(*erster));
  ASSERT_TRUE(RundeAuf(1775, *rechnung));
  Nimm(*rechnung, Pos(*zweiter), 1);
  errors.Clear();
  SpeichereUndLade();
  NimmAlles(*rechnung, *zweiter);
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(1775 + 1060));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(MehrereRundeSummen, OrdersThatAreBilledThroughOneDeliveryNoteAddTheirOwnSums) {
  for (const bool gemeinsam : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
    AddPosition(erster, 2, 1000);
    AddBetragsZeile<Y_ZuAbschlagEntry>(erster, -500);  // 1785.00
    AddPosition(zweiter, 1, 1000, Stammdaten::Mwst7);
    AddPosition(dritter, 5, 1000);
    ASSERT_TRUE(zweiter.AktualisiereAlles() && RundeAuf(1060, zweiter) && RundeAuf(5900, dritter));
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    ASSERT_TRUE(RundeAuf(1775, rechnung));
    auto& lieferung = Folge<Y_Lieferschein>(zweiter, &zweiter);
    if (gemeinsam) NimmAlles(lieferung, dritter);
    NimmAlles(rechnung, lieferung);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1775 + 1060 + (gemeinsam ? 5900 : 0)));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// Its freight came with the first order, and stays in the invoice while that is away.
TEST_F(MehrereRundeSummen, AnOrderWithFreightThatGoesAndComesAgainCostsTheSame) {
  auto &mitFracht = Neu<Y_Auftrag>(), &runder = Neu<Y_Auftrag>();
  AddPosition(mitFracht, 1, 500);
  AddBetragsZeile<Y_LieferartEntry>(mitFracht, 35);  // 636.65
  AddPosition(runder, 1, 1000);
  ASSERT_TRUE(RundeAuf(1180, runder));
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(mitFracht);
  NimmAlles(rechnung, runder);
  GibAllesZurueck(rechnung, mitFracht);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1180 + 41.65));
  NimmAlles(rechnung, mitFracht);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(636.65 + 1180));
  errors.Clear();
}

// What makes the first order round is taxed otherwise beside the goods of the second, and again beside some of them.
TEST_F(MehrereRundeSummen, ALineOfAFurtherOrderThatGoesAndComesAgainCostsTheSame) {
  for (const bool mitRabatt : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    AddPosition(erster, 1, 400);
    AddPosition(erster, 1, 1500, mitRabatt ? Stammdaten::Mwst19 : Stammdaten::Mwst7);
    if (mitRabatt) AddBetragsZeile<Y_ZuAbschlagEntry>(erster, -500);
    AddPosition(zweiter, 1, 1000, mitRabatt ? Stammdaten::Mwst7 : Stammdaten::Mwst19);
    AddPosition(zweiter, 1, 3000);
    const double summe = mitRabatt ? 1660 : 2050, weitere = mitRabatt ? 4600 : 4750;
    ASSERT_TRUE(erster.AktualisiereAlles() && RundeAuf(summe, erster));
    ASSERT_TRUE(zweiter.AktualisiereAlles() && RundeAuf(weitere, zweiter));
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    NimmAlles(rechnung, zweiter);
    Y_BelegListe geaendert;
    ASSERT_TRUE(rechnung.ReUebergebeEinzelPositionAnVorgBeleg(&zweiter, Pos(rechnung, 2).GetKid(), geaendert));
    NimmAlles(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(summe + weitere));
    GibAllesZurueck(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(summe));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// The invoice lacks the retention of the second order, and the user hears of it. But what both come to is as round.
TEST_F(MehrereRundeSummen, ARoundOrderWithARetentionIsAsRoundBesideOneWithout) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddPosition(erster, 5, 500);
  AddBetragsZeile<Y_ZuAbschlagEntry>(erster, -500);  // 2380.00
  AddPosition(zweiter, 3, 100, Stammdaten::Mwst7);
  ASSERT_TRUE(zweiter.AktualisiereAlles() && RundeAuf(320, zweiter));
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(zweiter, -5);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  for (int i = 0; i < 2; ++i) {
    NimmAlles(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(2380 + 320));
    GibAllesZurueck(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(2380));
  }
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// The first of two parts had the line that makes the whole round. Who has removed that line does without it.
TEST_F(MehrereRundeSummen, WhoTakesWhatAnotherPartHasGivenBackHasTheSumOfTheWhole) {
  using Arten = std::pair<Y_LStringW, Y_LStringW>;
  for (const auto& [ganze, teile] : {Arten(L"Y_Angebot", L"Y_Auftrag"), {L"Y_Auftrag", L"Y_Rechnung"}})
    for (const bool istGestrichen : {false, true}) {
      IBeleg &ganzer = Neu(ganze), &erster = Neu(teile), &zweiter = Neu(teile);
      AddPosition(ganzer, 4, 1000);
      ASSERT_TRUE(RundeAuf(4700, ganzer));
      const Y_ID rundung = ganzer.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry()->GetKid();
      for (IBeleg* const teil : {&erster, &zweiter}) {
        Nimm(*teil, Pos(ganzer), 1);
        ASSERT_TRUE(teil->UebernehmeZuAbschlagAusVorgBeleg(&ganzer));
      }
      IBeleg &bleibender = istGestrichen ? erster : zweiter, &anderer = istGestrichen ? zweiter : erster;
      if (istGestrichen) {
        ASSERT_TRUE(erster.GetSummenDaten()->EntferneAlle([&](auto& zeile) { return zeile.GetKid() == rundung; }));
      }
      GibAllesZurueck(anderer, ganzer);
      NimmAlles(bleibender, ganzer);
      EXPECT_EQ(bleibender.GetBelegSumme(Mandant), Betrag(istGestrichen ? 4760 : 4700));
      errors.Clear();
    }
}

// The 200.00 less are taxed at 7 % in the first part alone, and at both rates in the whole: the second part makes up
// for that, or has a round sum of its own.
TEST_F(MehrereRundeSummen, WhoTakesAllOfTheOtherPartHasTheSumOfTheWholeAndNothingOfHisOwn) {
  for (const bool istGetippt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000, Stammdaten::Mwst7);
    AddPosition(auftrag, 1, 1000);
    ASSERT_TRUE(auftrag.AktualisiereAlles() && RundeAuf(2060, auftrag));
    auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
    Nimm(erste, Pos(auftrag), 1);
    ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Nimm(zweite, Pos(auftrag, 1), 1);
    ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant), Betrag(2060));
    ASSERT_TRUE(!istGetippt || RundeAuf(1150, zweite));
    GibAllesZurueck(erste, auftrag);
    NimmAlles(zweite, auftrag);
    EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(2060));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_RUNDUNG_DES_GANZEN"));
    errors.Clear();
  }
}

// 1,500.00 for a window and work that nobody ordered, and 1,120.00 for a second window: two of three are not the whole.
TEST_F(MehrereRundeSummen, WhoHasWorkOfHisOwnKeepsHisRoundSumWhenTheOtherPartGoes) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (int fenster = 0; fenster < 3; ++fenster) AddPosition(auftrag, 1, 1000);
  ASSERT_TRUE(auftrag.AktualisiereAlles() && RundeAuf(3500, auftrag));
  auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  Nimm(zweite, Pos(auftrag, 1), 1);
  AddPosition(zweite, 1, 300);
  ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) && RundeAuf(1500, zweite));
  GibAllesZurueck(erste, auftrag);
  Nimm(zweite, Pos(auftrag, 2), 1);
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(2620));
  EXPECT_FALSE(errors.Has(L"ERF_HINT_RUNDUNG_DES_GANZEN"));
}

TEST_F(MehrereRundeSummen, AContractIsChargedInTheInvoiceOfARoundOrder) {
  for (const bool istReferenz : {true, false}) {
    auto &auftrag = Neu<Y_Auftrag>(), &wartung = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000);
    AddPosition(wartung, 1, 300);
    AddPosition(wartung, 1, 200);
    AddBetragsZeile<Y_LieferartEntry>(wartung, 35);
    ASSERT_TRUE(RundeAuf(1180, auftrag));
    auto& vertrag = FolgeMitSummen<Y_Vertrag>(wartung);
    auto& rechnung = Neu<Y_Rechnung>(istReferenz ? &vertrag : nullptr);
    NimmAlles(rechnung, auftrag);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    errors.Clear();
    for (const int zeile : {0, 1}) {
      Nimm(rechnung, Pos(vertrag, zeile), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), zeile == 0) << "the freight stays in the contract";
      errors.Clear();
    }
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1180 + 595));
  }
}

TEST_F(MehrereRundeSummen, AnOrderThatGoesFromAnInvoiceLeavesTheSumThatSomebodyHasChosenThere) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddPosition(erster, 2, 1000);
  AddBetragsZeile<Y_ZuAbschlagEntry>(erster, -500);  // 1785.00
  AddPosition(zweiter, 1, 1000, Stammdaten::Mwst7);
  ASSERT_TRUE(zweiter.AktualisiereAlles());
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  ASSERT_TRUE(RundeAuf(1775, rechnung));
  for (int i = 0; i < 2; ++i) {
    NimmAlles(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1775 + 1070));
    GibAllesZurueck(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1775));
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// The clerk has given 2 % on the invoice, or charged a window there that nobody has ordered: it is no sum of its
// orders.
TEST_F(MehrereRundeSummen, AnOrderThatGoesFromAnInvoiceWithTermsOfItsOwnLeavesItAsItWas) {
  for (const bool mitProzent : {true, false}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    AddPosition(erster, 2, 1000);
    AddBetragsZeile<Y_ZuAbschlagEntry>(erster, -500);
    AddPosition(zweiter, 1, 1000, Stammdaten::Mwst7);
    ASSERT_TRUE(RundeAuf(1780, erster) && zweiter.AktualisiereAlles() && RundeAuf(1060, zweiter));
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    if (mitProzent) AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -2);
    else AddPosition(rechnung, 1, 100);
    ASSERT_TRUE(rechnung.AktualisiereAlles());
    const Y_Currency vorher = rechnung.GetBelegSumme(Mandant);
    NimmAlles(rechnung, zweiter);
    const Y_Currency beide = rechnung.GetBelegSumme(Mandant);
    GibAllesZurueck(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), vorher);
    NimmAlles(rechnung, zweiter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), beide);
    errors.Clear();
  }
}

// What a partial invoice took off all at 19 %, the final one takes off partly at 7 %. One between them may bill
// nothing.
TEST_F(MehrereRundeSummen, ARoundOrderIsAsRoundInAChainThatBillsOtherGoodsLater) {
  for (const bool mitLeerer : {false, true}) {
    auto &runder = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    AddPosition(runder, 2, 1000);
    AddPosition(anderer, 2, 1000, Stammdaten::Mwst7);
    ASSERT_TRUE(RundeAuf(2350, runder));  // 25.21 less
    Y_Currency summe = BerechneWeiter<Y_TeilRechnung>(runder, 1).GetBelegSumme(Mandant);
    if (mitLeerer) SetzeFort(Neu<Y_TeilRechnung>(&runder));
    auto& schluss = BerechneWeiter<Y_SchlussRechnung>(runder);
    NimmAlles(schluss, anderer);
    EXPECT_EQ(summe + schluss.GetBelegSumme(Mandant), Betrag(2350 + 2140)) << mitLeerer;
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// The clerk has heard that the second order gets the 10 % of the first one, and has taken 5.50 off the sum of both.
TEST_F(MehrereRundeSummen, AnOrderTakesAlongWhatItsGoodsCostInTheInvoice) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddPosition(erster, 1, 1000);
  AddProzentZeile<Y_ZuAbschlagEntry>(erster, -10);
  ASSERT_TRUE(RundeAuf(1070, erster));
  AddPosition(zweiter, 1, 500);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  NimmAlles(rechnung, zweiter);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
  ASSERT_TRUE(RundeAuf(1600, rechnung));
  GibAllesZurueck(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1600 - 535.50));
}

// First an invoice has a window of each, and the next one the rest; then this one has all, and only those of one order.
// Free delivery and a discount of 0 % are nothing that only one of them has agreed on.
TEST_F(MehrereRundeSummen, TwoRoundedOrdersAreAsRoundInTheirCommonInvoices) {
  auto &klein = Neu<Y_Auftrag>(), &gross = Neu<Y_Auftrag>();
  AddPosition(klein, 2, 84.34);
  AddPosition(gross, 2, 168.50);
  AddBetragsZeile<Y_LieferartEntry>(klein, 0);
  AddProzentZeile<Y_ZuAbschlagEntry>(gross, 0);
  ASSERT_TRUE(RundeAuf(200, klein) && RundeAuf(400, gross));  // from 200.73 and 401.03
  auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
  for (Y_Auftrag* auftrag : {&klein, &gross}) {
    Nimm(erste, Pos(*auftrag), 1);
    ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(auftrag));
  }
  NimmAlles(zweite, klein);
  ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&klein));
  NimmAlles(zweite, gross);
  EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant), Betrag(600));

  GibAllesZurueck(erste);
  NimmAlles(zweite, klein);
  NimmAlles(zweite, gross);
  ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&gross));
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(600));
  GibAllesZurueck(zweite, gross);
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(200));

  // Who removes the line that rounds the large one does not get it back with a third order.
  NimmAlles(zweite, gross);
  Y_ListPos pos;
  const Y_ID rundung = gross.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry()->GetKid();
  ASSERT_TRUE(zweite.GetSummenDaten()->pFindKey(rundung, pos) && zweite.GetSummenDaten()->RemoveEntry(pos));
  auto& dritter = Neu<Y_Auftrag>();
  AddPosition(dritter, 1, 100);
  NimmAlles(zweite, dritter);
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(200 + 401.03 + 119));

  // The totals have come with the small one, and only the large one is left.
  GibAllesZurueck(zweite);
  auto& dritte = Neu<Y_Rechnung>();
  NimmAlles(dritte, klein);
  ASSERT_TRUE(dritte.UebernehmeZuAbschlagAusVorgBeleg(&klein));
  NimmAlles(dritte, gross);
  GibAllesZurueck(dritte, klein);
  EXPECT_EQ(dritte.GetBelegSumme(Mandant), Betrag(400));

  // Both get a discount on top of that.
  GibAllesZurueck(dritte);
  for (Y_Auftrag* auftrag : {&klein, &gross}) AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
  auto& vierte = Neu<Y_Rechnung>();
  NimmAlles(vierte, gross);
  ASSERT_TRUE(vierte.UebernehmeZuAbschlagAusVorgBeleg(&gross));
  NimmAlles(vierte, klein);
  EXPECT_EQ(vierte.GetBelegSumme(Mandant), Betrag(180 + 360));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// What makes them round moves 0.27 EUR from one VAT rate to the other. The VAT of that, 13 forints, is no fault of
// rounding to anybody who checks the invoice.
TEST_F(MehrereRundeSummen, TwoOrdersThatAreRoundInEurosAreTaxedAtTheirRatesInForints) {
  SetKundenWaehrung(L"HUF", 2, 400);
  auto &fenster = Neu<Y_Auftrag>(), &montage = Neu<Y_Auftrag>();
  AddPosition(fenster, 1, 751.20, Stammdaten::Mwst7);
  AddPosition(montage, 1, 125.90);
  ASSERT_TRUE(RundeAuf(803, fenster) && RundeAuf(149, montage));
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(fenster);
  NimmAlles(rechnung, montage);
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
    EXPECT_EQ(rechnung.GetBelegSumme(ansicht), fenster.GetBelegSumme(ansicht) + montage.GetBelegSumme(ansicht));
  for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten())
    if (const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry()) {
      EXPECT_NEAR(mwst->GetZuschlagBetrag(Gp).ToDouble(),
                  mwst->GetAusgangsBetrag(Gp).ToDouble() * mwst->GetZuschlagPrz().GetValue() / 100, 0.99);
    }
  GibAllesZurueck(rechnung, montage);
  EXPECT_EQ(rechnung.GetBelegSumme(Gp), fenster.GetBelegSumme(Gp));
}

// What makes the one round takes 5 cents of VAT less off windows at 7 %, with which it is billed.
TEST_F(MehrereRundeSummen, TheLastInvoiceOfAnOrderMakesUpForARoundedOneThatWasBilledWithIt) {
  auto &auftrag = Neu<Y_Auftrag>(), &gerundeter = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 385.89, Stammdaten::Mwst7);
  AddPosition(gerundeter, 1, 543.62);
  ASSERT_TRUE(RundeAuf(646, gerundeter));
  auto &gemeinsame = Neu<Y_Rechnung>(), &letzte = Neu<Y_Rechnung>();
  Nimm(gemeinsame, Pos(auftrag), 2);
  ASSERT_TRUE(gemeinsame.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  NimmAlles(gemeinsame, gerundeter);
  NimmAlles(letzte, auftrag);
  ASSERT_TRUE(letzte.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(gemeinsame.GetBelegSumme(Mandant) + letzte.GetBelegSumme(Mandant), Betrag(1238.71 + 646));
}

TEST_F(MehrereRundeSummen, AnOrderFromTwoRoundedQuotesStaysRoundInItsInvoices) {
  auto &klein = Neu<Y_Angebot>(), &gross = Neu<Y_Angebot>();
  AddPosition(klein, 2, 84.34);
  AddPosition(gross, 2, 168.50);
  ASSERT_TRUE(RundeAuf(200, klein) && RundeAuf(400, gross));
  auto& auftrag = FolgeMitSummen<Y_Auftrag>(klein);
  NimmAlles(auftrag, gross);
  auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  NimmAlles(zweite, auftrag);
  ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant), Betrag(600));

  GibAllesZurueck(erste);  // and so does its copy, by itself and beside it
  GibAllesZurueck(zweite);
  auto neue = Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag);
  IBeleg& kopie = *neue;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neue), true));
  EXPECT_EQ(kopie.GetBelegSumme(Mandant), Betrag(600));
  auto& beide = FolgeMitSummen<Y_Rechnung>(auftrag);
  NimmAlles(beide, kopie);
  EXPECT_EQ(beide.GetBelegSumme(Mandant), Betrag(1200));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// What makes the sums round is taxed in the first invoice at the rate of its window alone. In a chain, all further
// links have three equal windows: the last one looks complete before it deducts the one before it.
TEST_F(MehrereRundeSummen, AnOrderFromRoundedQuotesAtTwoVatRatesIsBilledInPartsToItsSum) {
  const auto berechne = [&]<class Rechnung>(std::type_identity<Rechnung>) {
    auto &montage = Neu<Y_Angebot>(), &fenster = Neu<Y_Angebot>();
    AddPosition(montage, 1, 190);
    AddPosition(fenster, 9, 505, Stammdaten::Mwst7);
    ASSERT_TRUE(RundeAuf(200, montage) && RundeAuf(4800, fenster));
    auto& auftrag = FolgeMitSummen<Y_Auftrag>(fenster);
    NimmAlles(auftrag, montage);
    Y_Currency summe;
    for (const auto& [position, stueck] : {std::pair(1, 1), {0, 3}, {0, 3}, {0, 3}}) {
      auto& rechnung = Neu<Rechnung>(&auftrag);
      constexpr bool inEinerKette = std::is_same_v<Rechnung, Y_TeilRechnung>;
      if constexpr (inEinerKette) SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag, position), stueck);
      if (!inEinerKette || summe.IsZero()) {
        ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      }
      summe += rechnung.GetBelegSumme(Mandant);
    }
    EXPECT_EQ(summe, Betrag(200 + 4800));
  };
  berechne(std::type_identity<Y_Rechnung>());
  berechne(std::type_identity<Y_TeilRechnung>());
}

// The 20.00 are no more than what the VAT on both roundings may lack, which an order makes up for.
TEST_F(MehrereRundeSummen, AnOrderOfTwoRoundedQuotesHasEachRoundingOnce) {
  auto &erstes = Neu<Y_Angebot>(), &zweites = Neu<Y_Angebot>();
  AddPosition(erstes, 1, 1100);
  AddPosition(zweites, 2, 1010);
  ASSERT_TRUE(RundeAuf(1190, erstes) && RundeAuf(2380, zweites));  // less 100.00, and less 20.00
  auto& auftrag = FolgeMitSummen<Y_Auftrag>(erstes);
  NimmAlles(auftrag, zweites);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1190 + 2380));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// With the second one, the line of the first makes up for VAT of the other rate, and is no longer what it was.
TEST_F(MehrereRundeSummen, AnOrderOfThreeRoundedQuotesAtTwoVatRatesCostsWhatTheyDo) {
  auto &erstes = Neu<Y_Angebot>(), &zweites = Neu<Y_Angebot>(), &drittes = Neu<Y_Angebot>();
  AddPosition(erstes, 1, 1900, Stammdaten::Mwst7);
  AddPosition(erstes, 1, 110);
  AddPosition(zweites, 1, 640);
  AddPosition(drittes, 1, 2202.27);
  ASSERT_TRUE(RundeAuf(2100, erstes) && RundeAuf(700, zweites) && RundeAuf(2620, drittes));
  auto& auftrag = FolgeMitSummen<Y_Auftrag>(erstes);
  NimmAlles(auftrag, zweites);
  NimmAlles(auftrag, drittes);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(2100 + 700 + 2620));
}

// The kitchen was offered twice. The customer takes the two windows of the one, and the larger third one of the other.
TEST_F(MehrereRundeSummen, WhoChoosesFromTwoRoundedQuotesHasTheRoundingOfOne) {
  auto &erstes = Neu<Y_Angebot>(), &zweites = Neu<Y_Angebot>();
  for (const auto& [angebot, preis, summe] : {std::tuple(&erstes, 500, 1290), {&zweites, 600, 1400}}) {
    AddPosition(*angebot, 2, 300);
    AddPosition(*angebot, 1, preis);
    ASSERT_TRUE(RundeAuf(summe, *angebot));
  }
  auto &auftrag = Neu<Y_Auftrag>(), &rest = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(erstes), 2);
  Nimm(auftrag, Pos(zweites, 1), 1);
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&erstes));
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1409));  // 1,428.00 less 19.00, and not less 28.00 as well
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();

  NimmAlles(rest, erstes);  // then he wants all of it
  NimmAlles(rest, zweites);
  ASSERT_TRUE(rest.UebernehmeZuAbschlagAusVorgBeleg(&erstes));
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant) + rest.GetBelegSumme(Mandant), Betrag(1290 + 1400));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// With its first window, that quote looks like one of two to choose from.
TEST_F(MehrereRundeSummen, ARoundedQuoteThatIsOrderedWindowByWindowCostsWhatWasAgreed) {
  auto &erstes = Neu<Y_Angebot>(), &zweites = Neu<Y_Angebot>();
  AddPosition(erstes, 1, 1000);
  AddPosition(zweites, 2, 1010);
  ASSERT_TRUE(RundeAuf(1185, erstes) && RundeAuf(2300, zweites));
  auto& auftrag = FolgeMitSummen<Y_Auftrag>(erstes);
  Nimm(auftrag, Pos(zweites), 1);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1185 + 1201.90));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  Nimm(auftrag, Pos(zweites), 1);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1185 + 2300));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_RUNDUNG_DES_GANZEN"));
  errors.Clear();
}

TEST_F(MehrereRundeSummen, AnOrderAndItsCopyAreAsRoundTogetherAndApart) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 84.34);
  ASSERT_TRUE(RundeAuf(200, auftrag));
  auto neue = Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag);
  IBeleg& kopie = *neue;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neue), true));
  auto& rechnung = Neu<Y_Rechnung>();
  NimmAlles(rechnung, auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  NimmAlles(rechnung, kopie);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(400));
  GibAllesZurueck(rechnung, kopie);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(200));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The second order has what the new sum of the quote differs by. One invoice for both has that line only once.
TEST_F(MehrereRundeSummen, WhoBillsTwoOrdersHearsThatTheirQuoteWasRoundedAnewInBetween) {
  for (const bool neu : {false, true}) {
    auto& quelle = Neu<Y_Angebot>();
    AddPosition(quelle, 4, 1000);
    ASSERT_TRUE(RundeAuf(4700, quelle));
    std::vector<Y_Auftrag*> auftraege;
    for (const int brutto : {4700, neu ? 4600 : 4700}) {
      ASSERT_TRUE(RundeAuf(brutto, quelle));
      Y_Auftrag& auftrag = *auftraege.emplace_back(&Neu<Y_Auftrag>());
      Nimm(auftrag, Pos(quelle), 2);
      ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&quelle));
    }
    EXPECT_EQ(auftraege[0]->GetBelegSumme(Mandant) + auftraege[1]->GetBelegSumme(Mandant),
              quelle.GetBelegSumme(Mandant));
    auto& rechnung = Neu<Y_Rechnung>();
    for (Y_Auftrag* auftrag : auftraege) NimmAlles(rechnung, *auftrag);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(4700));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), neu) << GetMeldungen();
    errors.Clear();
  }
}

// The large quote is lowered by 30.00 after its first order. The second one has these, and the 90.00 of the small one:
// each invoice has a window, and then one has those of both orders, where the 30.00 are missing.
TEST_F(MehrereRundeSummen, AnOrderWithAPartOfARoundingIsBilledToItsSum) {
  auto &klein = Neu<Y_Angebot>(), &gross = Neu<Y_Angebot>();
  AddPosition(klein, 1, 1000);
  AddPosition(gross, 4, 1000);
  ASSERT_TRUE(RundeAuf(1100, klein) && RundeAuf(4710, gross));
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  Nimm(erster, Pos(gross), 2);
  ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&gross) && RundeAuf(4680, gross));
  NimmAlles(zweiter, klein);
  ASSERT_TRUE(zweiter.UebernehmeZuAbschlagAusVorgBeleg(&klein));
  NimmAlles(zweiter, gross);
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(1100 + 2350));
  Y_Currency summe;
  std::vector<Y_Rechnung*> rechnungen;
  for (const int position : {0, 1}) {
    Y_Rechnung& rechnung = *rechnungen.emplace_back(&Neu<Y_Rechnung>());
    Nimm(rechnung, Pos(zweiter, position), position + 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
    summe += rechnung.GetBelegSumme(Mandant);
  }
  EXPECT_EQ(summe, zweiter.GetBelegSumme(Mandant));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  for (Y_Rechnung* rechnung : rechnungen) GibAllesZurueck(*rechnung);
  auto& gemeinsame = FolgeMitSummen<Y_Rechnung>(erster);
  NimmAlles(gemeinsame, zweiter);
  EXPECT_EQ(gemeinsame.GetBelegSumme(Mandant), Betrag(2330 + 3450 + 30));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

TEST_F(MehrereRundeSummen, AMainOrderAndAQuoteBesideItAreEachAsRoundInTheirOrders) {
  IBeleg &hauptAuftrag = Neu<Y_HauptAuftrag>(), &angebot = Neu<Y_Angebot>();
  for (IBeleg* const ganzer : {&hauptAuftrag, &angebot}) {
    AddPosition(*ganzer, 3, 54.44);
    ASSERT_TRUE(RundeAuf(194, *ganzer));
  }
  std::map<IBeleg*, Y_Currency> summen;
  const auto bestelle = [&](IBeleg& ganzer, Stuecke offene) {
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(ganzer), 1, offene);
    Verlange(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&ganzer), "totals");
    summen[&ganzer] += auftrag.GetBelegSumme(Mandant);
  };
  bestelle(hauptAuftrag, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  for (int i = 0; i < 3; ++i) bestelle(angebot, &IPositionEntry::GetUebergebbareStk);
  EXPECT_EQ(summen[&angebot], Betrag(194));
  for (int i = 0; i < 2; ++i) bestelle(hauptAuftrag, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  EXPECT_EQ(summen[&hauptAuftrag], Betrag(194));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(MehrereRundeSummen, AQuoteThatHasGoneIntoAMainOrderAndAnOrderIsRoundedOnce) {
  IBeleg &angebot = Neu<Y_Angebot>(), &hauptAuftrag = Neu<Y_HauptAuftrag>(), &auftrag = Neu<Y_Auftrag>();
  AddPosition(angebot, 3, 1000.01);
  ASSERT_TRUE(RundeAuf(3500, angebot));
  Nimm(hauptAuftrag, Pos(angebot), 1);
  ASSERT_TRUE(hauptAuftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  Nimm(auftrag, Pos(angebot), 2);
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  EXPECT_EQ(hauptAuftrag.GetBelegSumme(Mandant) + auftrag.GetBelegSumme(Mandant), Betrag(3500));
  // Another order has what was called off from the main order, too.
  GibAllesZurueck(auftrag, angebot);
  IBeleg& alles = Neu<Y_Auftrag>();
  Nimm(alles, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  Nimm(alles, Pos(angebot), 2);
  ASSERT_TRUE(alles.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  EXPECT_EQ(alles.GetBelegSumme(Mandant), Betrag(3500));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(MehrereRundeSummen, AMainOrderAndAnOrderOfTheSameTwoQuotesAreAsRoundTogether) {
  IBeleg &eines = Neu<Y_Angebot>(), &anderes = Neu<Y_Angebot>();
  AddPosition(eines, 2, 1000.01);
  AddPosition(anderes, 2, 500.01);
  ASSERT_TRUE(RundeAuf(2360, eines) && RundeAuf(1170, anderes));
  IBeleg &hauptAuftrag = Neu<Y_HauptAuftrag>(), &auftrag = Neu<Y_Auftrag>();
  const auto nimmVonBeiden = [&](IBeleg& ziel) {
    for (IBeleg* const angebot : {&eines, &anderes}) {
      Nimm(ziel, Pos(*angebot), 1);
      ASSERT_TRUE(ziel.UebernehmeZuAbschlagAusVorgBeleg(angebot));
    }
  };
  nimmVonBeiden(hauptAuftrag);
  nimmVonBeiden(auftrag);
  GibAllesZurueck(hauptAuftrag);
  nimmVonBeiden(hauptAuftrag);
  EXPECT_EQ(hauptAuftrag.GetBelegSumme(Mandant) + auftrag.GetBelegSumme(Mandant), Betrag(3530));
  errors.Clear();

  // The rest of the main order goes into the order, too, and keeps what makes it round there.
  Nimm(auftrag, Pos(hauptAuftrag, 0), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  Nimm(auftrag, Pos(hauptAuftrag, 1), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(3530));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(MehrereRundeSummen, ACallOffCostsWhatItsMainOrderDoesWhateverIsOrderedBesideIt) {
  IBeleg &angebot = Neu<Y_Angebot>(), &hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(angebot, 2, 1000.01);
  ASSERT_TRUE(RundeAuf(2360, angebot));
  for (IBeleg* const ziel : {&hauptAuftrag, &Neu(L"Y_Auftrag")}) {
    Nimm(*ziel, Pos(angebot), 1);
    ASSERT_TRUE(ziel->UebernehmeZuAbschlagAusVorgBeleg(&angebot) && RundeAuf(1180, *ziel));
  }
  IBeleg& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  EXPECT_EQ(abruf.GetBelegSumme(Mandant), Betrag(1180));
}

TEST_F(MehrereRundeSummen, WhoOrdersFromAMainOrderAndAQuoteHearsWhereTheyDiffer) {
  IBeleg &hauptAuftrag = Neu<Y_HauptAuftrag>(), &angebot = Neu<Y_Angebot>(), &auftrag = Neu<Y_Auftrag>();
  for (IBeleg* const ganzer : {&hauptAuftrag, &angebot}) {
    AddPosition(*ganzer, 1, 1000.01);
    ASSERT_TRUE(RundeAuf(1170, *ganzer));
  }
  Nimm(auftrag, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  NimmAlles(auftrag, angebot);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(2340));
  GibAllesZurueck(auftrag, hauptAuftrag);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1170));
  Nimm(auftrag, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(2340));
  EXPECT_EQ(GetMeldungen(), "");

  GibAllesZurueck(auftrag, angebot);
  AddProzentZeile<Y_ZuAbschlagEntry>(angebot, -5);
  NimmAlles(auftrag, angebot);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// Each of two orders has a part of two quotes, and what makes one of them round.
TEST_F(MehrereRundeSummen, AnOrderAddsItsSumToAnInvoiceBesideAnotherOneFromItsQuotes) {
  auto &eines = Neu<Y_Angebot>(), &anderes = Neu<Y_Angebot>();
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
  AddPosition(eines, 8, 12.5);
  AddPosition(anderes, 9, 12.5);
  AddPosition(dritter, 6, 37.6);
  ASSERT_TRUE(RundeAuf(100, eines) && RundeAuf(100, anderes) && RundeAuf(200, dritter));
  Nimm(erster, Pos(eines), 3);
  Nimm(zweiter, Pos(anderes), 1);
  ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&eines) && zweiter.UebernehmeZuAbschlagAusVorgBeleg(&anderes));
  NimmAlles(erster, anderes);
  NimmAlles(zweiter, eines);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(dritter), 2, &IPositionEntry::GetAnRechnungUebergebbareStk);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&dritter));
  Nimm(rechnung, Pos(zweiter), 1, &IPositionEntry::GetAnRechnungUebergebbareStk);
  for (IBeleg* const auftrag : {&dritter, &erster, &zweiter}) NimmAlles(rechnung, *auftrag);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(400));
  errors.Clear();
}
}  // namespace
