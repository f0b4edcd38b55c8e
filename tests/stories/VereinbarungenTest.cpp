// An invoice has one set of terms. Who adds an order that has agreed on something else is told.
#include "../../examples/Buero.h"
#include "lumo/totalstable/YZahlung.h"
#include "stories/Abrechnung.h"

namespace {
class Vereinbarungen : public Abrechnung {};

// Both pay for their own freight: one invoice for them has only one of the two. The price of the first is less 10 %.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsThatTheFreightOfOneIsMissing) {
  auto& rechnung = Neu<Y_Rechnung>();
  for (const bool zweiter : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    if (!zweiter) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
    ASSERT_TRUE(zweiter || auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
    NimmAlles(rechnung, auftrag);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), zweiter);
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(270));
  errors.Clear();
}

// Each order has 20 % off its goods. Where that is for windows in the first and for doors in the second, the invoice
// has it for windows only. Where the doors have none, their order was made round, from 119.00 to 117.81.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsThatTheirDiscountsAreForOtherGoods) {
  for (const auto& [fuerBeide, auchTueren] : {std::pair(true, true), {false, true}, {false, false}}) {
    auto& rechnung = Neu<Y_Rechnung>();
    for (const Y_ID& gruppe : {Stammdaten::Fenster, Stammdaten::Tueren}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 100).SetWarenGruppe(gruppe);
      ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
      const Y_Kid_Set gruppen =
          fuerBeide ? Y_Kid_Set(std::array{Stammdaten::Fenster, Stammdaten::Tueren}) : Y_Kid_Set(std::array{gruppe});
      if (auchTueren || gruppe == Stammdaten::Fenster)
        AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [&](auto& rabatt) {
          rabatt.SetBezWarenGruppen(gruppen);
          return rabatt.SetZuschlagProzentTo(-20);
        });
      else ASSERT_TRUE(RundeAuf(117.81, auftrag));
      NimmAlles(rechnung, auftrag);
      if (gruppe == Stammdaten::Fenster) {
        ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      }
    }
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(fuerBeide ? 160 : auchTueren ? 180 : 179));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !fuerBeide && auchTueren) << GetMeldungen();
    errors.Clear();
  }
}

// Both have a surcharge of 20 %. The invoice has it once, at the rate of the first.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsThatTheirSurchargesAreTaxedApart) {
  for (const Y_ID& key : {Stammdaten::Mwst19, Stammdaten::Mwst7}) {
    auto& rechnung = Neu<Y_Rechnung>();
    for (const Y_ID& eigener : {Stammdaten::Mwst19, key}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 100);
      AddZeile<Y_ZuAbschlagEntry>(auftrag, [&](auto& zuschlag) {
        zuschlag.SetMwst(eigener);
        return zuschlag.SetZuschlagProzentTo(20);
      });
      NimmAlles(rechnung, auftrag);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    }
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), key == Stammdaten::Mwst7) << GetMeldungen();
    errors.Clear();
  }
}

// An invoice for the whole month has a window of each, and may be billed anew. The second order pays for freight from
// then on.
TEST_F(Vereinbarungen, WhoAddsTheNextWindowsHearsWhatTheirOrderHasAgreedOnSince) {
  for (const bool neuGeschrieben : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 4, 100);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    Nimm(rechnung, Pos(zweiter), 1);
    EXPECT_EQ(GetMeldungen(), "");
    AddBetragsZeile<Y_LieferartEntry>(zweiter, 80);
    for (const bool erstes : {true, false}) {
      Nimm(rechnung, Pos(zweiter), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), erstes);
      errors.Clear();
    }
    if (neuGeschrieben) {
      auto& neue = Neu<Y_Rechnung>();
      ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung), {}) &&
                  neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
    }
    AddProzentZeile<Y_ZuAbschlagEntry>(zweiter, -10);
    errors.Clear();
    FolgeMitSummen<Y_Rechnung>(zweiter);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN")) << "three of its windows have no discount";
    errors.Clear();
  }
}

TEST_F(Vereinbarungen, ThenAlsoWhenTheGoodsOfTheOtherOneComeFirst) {
  IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
  for (IBeleg* const auftrag : auftraege) {
    AddPosition(*auftrag, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(*auftrag, 80);
  }
  auto& rechnung = Neu<Y_Rechnung>(auftraege[0]);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
  NimmAlles(rechnung, *auftraege[1]);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
  NimmAlles(rechnung, *auftraege[0]);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(280));
}

// Both orders have 10 % off. It was deleted from the invoice for the first one.
TEST_F(Vereinbarungen, WhoBillsAnotherOrderWithoutItsDiscountHearsOfIt) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* const auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 1000);
    AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
  }
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  ASSERT_TRUE(rechnung.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
              rechnung.AktualisiereAlles());
  EXPECT_EQ(GetMeldungen(), "");
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(2000));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// Both have 5 % off. He gives 3 % more on the invoice for the first one, which hold for the second one, too. That was
// made round, from 1,130.50 to 1,120.00, and stays so.
TEST_F(Vereinbarungen, WhoHasGivenADiscountOnTheInvoiceItselfBillsAnotherOrderWithItWithoutAWord) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* const auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 1000);
    AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -5);
  }
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -3);
  ASSERT_TRUE(RundeAuf(1120, zweiter));
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1843 - 8.82));
  EXPECT_EQ(GetMeldungen(), "");
}

// A final invoice may get windows of another order with those of its own: the discount of that one is missing, or the
// line that makes its sum round.
TEST_F(Vereinbarungen, WhoBillsACommonDeliveryHearsOfTheDiscountThatOnlyTheOtherOrderHas) {
  for (const bool gerundet : {false, true}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    AddPosition(anderer, 1, 200);
    if (!gerundet) AddProzentZeile<Y_ZuAbschlagEntry>(anderer, -10);
    ASSERT_TRUE(!gerundet || RundeAuf(237, anderer));
    auto& lieferung = Neu<Y_Lieferschein>(&auftrag);
    for (Y_Auftrag* von : {&auftrag, &anderer}) Nimm(lieferung, Pos(*von), 1, &IPositionEntry::GetLieferbareStk);
    auto& rechnung = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(rechnung);
    for (const int fremde : {0, 1}) {
      Nimm(rechnung, Pos(lieferung, fremde), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), fremde == 1);
    }
    errors.Clear();
  }
}

// 100.00 off a window has come along to the order for its installation, and would be taken off the window of another
// one.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsOfADiscountThatOneOfThemCouldNotTakeUp) {
  auto &montage = Neu<Y_Auftrag>(), &fenster = Neu<Y_Auftrag>();
  AddPosition(montage, 1, 500).SetKundenRabattFaehig(false);
  AddPosition(fenster, 1, 1000).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(montage, -100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(montage);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  NimmAlles(rechnung, fenster);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1400));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// Also when both are delivered together.
TEST_F(Vereinbarungen, ButNothingWhereTheirQuoteGaveItForThatWindow) {
  for (const bool geliefert : {false, true}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 1, 500).SetKundenRabattFaehig(false);
    AddPosition(angebot, 1, 1000).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_KundenRabattEntry>(angebot, -100);
    auto &montage = Neu<Y_Auftrag>(), &fenster = Neu<Y_Auftrag>();
    auto& lieferung = Neu<Y_Lieferschein>();
    for (IBeleg* const auftrag : {&montage, &fenster}) {
      Nimm(*auftrag, Pos(angebot, auftrag == &fenster), 1);
      ASSERT_TRUE(auftrag->UebernehmeZuAbschlagAusVorgBeleg(&angebot));
      if (geliefert) Nimm(lieferung, Pos(*auftrag), 1, &IPositionEntry::GetLieferbareStk);
    }
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(montage);
    auto& abfuhr = Neu<Y_Auftrag>();  // which gets none either, and stays as round
    AddPosition(abfuhr, 1, 100).SetKundenRabattFaehig(false);
    ASSERT_TRUE(RundeAuf(110, abfuhr));
    NimmAlles(rechnung, abfuhr);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(595 + 110));
    NimmAlles(rechnung, geliefert ? static_cast<IBeleg&>(lieferung) : fenster);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(595 + 110 + 1071));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// One order has 10 % off its total, the other nothing or the same.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsWhenTheyHaveAgreedOnOtherDiscounts) {
  for (const int prozent : {0, 10}) {
    std::vector<IBeleg*> auftraege;
    for (const int rabatt : {10, prozent}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 1000).SetKundenRabattFaehig(true);
      if (rabatt > 0) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -rabatt);
      auftraege.push_back(&auftrag);
    }
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(*auftraege[0]), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    for (int stueck = 0; stueck < 2; ++stueck) {
      Nimm(rechnung, Pos(*auftraege[1]), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), prozent == 0 && stueck == 0);
      errors.Clear();
    }
    for (const bool wieder : {false, true}) {  // a host may take them with each position
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[1]));
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), prozent == 0 && !wieder);
      errors.Clear();
    }
  }
}

// The customer owes the VAT of one himself, or pays it at an older rate of exchange, or another one has ordered it.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsWhatTheyComputeInAnotherWay) {
  using Aenderung = std::function<bool(IBeleg & auftrag)>;
  for (const Aenderung& aendere : std::initializer_list<Aenderung>{
           [](IBeleg&) { return true; },
           [](IBeleg& a) { return a.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr); },
           [](IBeleg& a) { return a.AktualisiereGpPreise(1.5, nullptr); },
           [](IBeleg& a) { return a.SetGpAssignment(Y_ID(9002)); }}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    for (IBeleg* einer : {&auftrag, &anderer}) AddPosition(*einer, 1, 100);
    ASSERT_TRUE(aendere(anderer));
    auto& rechnung = Folge<Y_Rechnung>(auftrag);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    NimmAlles(rechnung, anderer);
    const bool gleich = anderer.GetBelegSumme(Gp) == auftrag.GetBelegSumme(Gp) && !anderer.HasDifferentGpAssignment();
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG"), !gleich);
    errors.Clear();

    auto& lieferung = Neu<Y_Lieferschein>();  // both in one stroke, and a third one like the second
    GibAllesZurueck(rechnung);
    auto& dritter = Neu<Y_Auftrag>();
    AddPosition(dritter, 1, 100);
    ASSERT_TRUE(aendere(dritter));
    for (IBeleg* einer : {&auftrag, &anderer, &dritter}) NimmAlles(lieferung, *einer);
    errors.Clear();
    NimmAlles(rechnung, lieferung);
    EXPECT_EQ(errors.messages.size(), gleich ? 0 : 1) << GetMeldungen();
    errors.Clear();
  }
}

// He was asked for its freight again, also where nothing else was in the invoice.
TEST_F(Vereinbarungen, WhoBillsAnOrderThatIsBilledAlreadyPaysForNothingAlsoBesideAnotherOne) {
  auto &berechnet = Neu<Y_Auftrag>(), &offen = Neu<Y_Auftrag>();
  AddPosition(berechnet, 1, 100);
  AddBetragsZeile<Y_LieferartEntry>(berechnet, 80);
  AddPosition(offen, 1, 200);
  AddProzentZeile<Y_ZuAbschlagEntry>(offen, -5);
  Buero buero(*vorgang);
  buero.Uebernimm(Neu<Y_Rechnung>(), berechnet);
  auto& rechnung = Neu<Y_Rechnung>();
  buero.Uebernimm(rechnung, berechnet);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(0));
  AddPosition(rechnung, 1, 50);
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&berechnet, &offen}) buero.Uebernimm(rechnung, *auftrag);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(237.50));

  IBeleg &nurFracht = Neu<Y_Auftrag>(), &ihre = Neu<Y_Rechnung>();
  AddBetragsZeile<Y_LieferartEntry>(nurFracht, 80);
  buero.Uebernimm(ihre, nurFracht);
  EXPECT_EQ(ihre.GetBelegNettoSumme(Mandant), Betrag(80));
  EXPECT_EQ(GetMeldungen(), "");
}

// The delivery note names one of them. A new invoice has the customer's usual discount, which nobody has typed there.
TEST_F(Vereinbarungen, WhoBillsACommonDeliveryOfTwoOrdersHasTheFreightOfTheFirst) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddBetragsZeile<Y_LieferartEntry>(erster, 80);
  Buero buero(*vorgang);
  auto& lieferung = Neu<Y_Lieferschein>(&erster);
  for (Y_Auftrag* auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 100);
    buero.Uebernimm(lieferung, *auftrag);
  }
  auto& rechnung = Neu<Y_Rechnung>(&lieferung);
  AddProzentZeile<Y_KundenRabattEntry>(rechnung, -5);
  buero.Uebernimm(rechnung, lieferung);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(280));
  EXPECT_EQ(GetMeldungen(), "");
}

// Behind a line that was typed there. An order that has given up the usual discount gets it, and he hears that.
TEST_F(Vereinbarungen, TheUsualDiscountOfANewInvoiceKeepsNoFreightAway) {
  for (const bool hatRabatt : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    auto& rechnung = Neu<Y_Rechnung>();
    AddPosition(auftrag, 1, 100);
    AddPosition(rechnung, 1, 20);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    AddProzentZeile<Y_KundenRabattEntry>(rechnung, -5);
    if (hatRabatt) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -5);
    Buero(*vorgang).Uebernimm(rechnung, auftrag);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(hatRabatt ? 114 + 80 : 114));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !hatRabatt) << GetMeldungen();
  }
  errors.Clear();
}

// The totals came with the first one, and so did the freight that is left.
TEST_F(Vereinbarungen, WhoHandsOneOfTwoOrdersBackHearsOnlyOfWhatIsWrongForTheOther) {
  for (const auto& [fracht, stueckweise] : {std::pair(80, false), {70, false}, {80, true}, {70, true}}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(erster, 80);
    AddBetragsZeile<Y_LieferartEntry>(zweiter, fracht);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    NimmAlles(rechnung, zweiter);
    errors.Clear();
    if (stueckweise) {
      Y_BelegListe geaendert;
      Y_StkUebDataListe stuecke;
      Pos(erster).GetPosState()->GetInAuftragReUebernehmbareStkFromRechnung(stuecke, Pos(rechnung).GetPosState());
      ASSERT_TRUE(erster.ReUebernehmePositionenAusBeleg(&rechnung, geaendert, Nur(Pos(rechnung).GetKid(), stuecke)));
    } else GibAllesZurueck(rechnung, erster);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(180));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), fracht == 70);
    errors.Clear();
  }
}

// A delivery note has no discounts, and one for several orders does not name any of them.
TEST_F(Vereinbarungen, WhatIsBilledThroughADeliveryHasTheDiscountOfItsOrder) {
  for (const Y_LStringW& art : {Y_LStringW(L"Y_Rechnung"), Y_LStringW(L"Y_TeilRechnung")}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    auto& lieferung = Neu<Y_Lieferschein>();
    for (IBeleg* einer : {&auftrag, &anderer}) {
      AddPosition(*einer, 2, 100);
      AddProzentZeile<Y_ZuAbschlagEntry>(*einer, -10);
      Nimm(lieferung, Pos(*einer), 1, &IPositionEntry::GetLieferbareStk);
    }
    IBeleg& rechnung = Neu(art, art == L"Y_Rechnung" ? nullptr : &auftrag);
    for (const int stueck : {0, 1}) Nimm(rechnung, Pos(lieferung, stueck), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&lieferung));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(180));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

  auto &ohneRabatt = Neu<Y_Auftrag>(), &mitRabatt = Neu<Y_Auftrag>();  // only the second one is billed, or left
  auto& gemeinsame = Neu<Y_Lieferschein>();
  for (IBeleg* einer : {&ohneRabatt, &mitRabatt}) {
    AddPosition(*einer, 2, 100);
    if (einer == &mitRabatt) AddProzentZeile<Y_ZuAbschlagEntry>(*einer, -10);
    NimmAlles(gemeinsame, *einer);
  }
  auto &eine = Neu<Y_Rechnung>(), &andere = Neu<Y_Rechnung>();
  Nimm(eine, Pos(gemeinsame, 1), 1);
  ASSERT_TRUE(eine.UebernehmeZuAbschlagAusVorgBeleg(&gemeinsame));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  NimmAlles(andere, gemeinsame);
  ASSERT_TRUE(andere.UebernehmeZuAbschlagAusVorgBeleg(&gemeinsame));
  GibAllesZurueck(andere, ohneRabatt);
  ASSERT_TRUE(andere.UebernehmeZuAbschlagAusVorgBeleg(&gemeinsame));
  for (const IBeleg* rechnung : {&eine, &andere}) EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(90));
  errors.Clear();

  auto &auftrag = Neu<Y_Auftrag>(), &geloeschter = Neu<Y_Auftrag>();  // it speaks for itself when they are gone
  for (IBeleg* einer : {&auftrag, &geloeschter}) AddPosition(*einer, 1, 100);
  auto &leere = Folge<Y_Lieferschein>(auftrag), &verwaiste = Folge<Y_Lieferschein>(geloeschter);
  ASSERT_TRUE(leere.GetPositionsDaten()->RemoveAt(Y_ListPos(0)) && vorgang->DeleteBeleg(Y_ID(geloeschter.GetKid())));
  for (IBeleg* lieferung : {&leere, &verwaiste})
    EXPECT_TRUE(Neu<Y_Rechnung>().UebernehmeZuAbschlagAusVorgBeleg(lieferung)) << GetMeldungen();
  errors.Clear();
}

// Without VAT, at 1.50 dollars: neither stands on the delivery note or the production order, which keep their defaults.
TEST_F(Vereinbarungen, WhatIsBilledThroughAnotherDocumentHasTheVatAndTheRateOfItsOrder) {
  using Arten = std::pair<Y_LStringW, Y_LStringW>;
  for (const auto& [zwischen, art] :
       {Arten(L"Y_Lieferschein", L"Y_Rechnung"), Arten(L"Y_Lieferschein", L"Y_SchlussRechnung"),
        Arten(L"Y_BetriebsAuftrag", L"Y_AusgehenderAustauschBeleg")}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    ASSERT_TRUE(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr) &&
                auftrag.AktualisiereGpPreise(1.5, nullptr));
    IBeleg& davor = Folge(zwischen, auftrag, &auftrag);
    IBeleg& beleg = Neu(art, art == L"Y_SchlussRechnung" ? &auftrag : nullptr);
    ASSERT_TRUE(beleg.UebernehmeWaehrungAusVorgBeleg(&davor) && beleg.UebernehmeMwstSystemAusVorgBeleg(&davor));
    Nimm(beleg, Pos(davor), 1);
    EXPECT_EQ(beleg.GetBelegSumme(Mandant), Betrag(100)) << art.ToUtf8();
    EXPECT_EQ(beleg.GetBelegSumme(Gp), Betrag(150)) << art.ToUtf8();
  }
}

// The builder's two orders in the process of the owner: one delivery for both stands under the owner.
TEST_F(Vereinbarungen, WhatIsBilledThroughACommonDeliveryIsOwedByTheCustomerOfItsOrders) {
  const Y_ID bauherr(9002);
  auto& lieferung = Neu<Y_Lieferschein>();
  for (int mal = 0; mal < 2; ++mal) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    ASSERT_TRUE(auftrag.SetGpAssignment(bauherr));
    NimmAlles(lieferung, auftrag);
  }
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  ASSERT_TRUE(rechnung.UebernehmeGpAssignmentAusVorgBeleg(&lieferung));
  EXPECT_EQ(rechnung.GetGpId(), X_Id(bauherr));
}

TEST_F(Vereinbarungen, WhatProductionHasMadeOnTopHasTheDiscountOfItsOrderAlsoInACommonDelivery) {
  auto& auftrag = NeuerAuftragMitRabatt(1);
  auto& los = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  AddPosition(los, 1, 100);
  auto& lieferung = Neu<Y_Lieferschein>();
  Nimm(lieferung, Pos(los, 1), 1, &IPositionEntry::GetLieferbareStk);
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&lieferung));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(95));
}

TEST_F(Vereinbarungen, WhatWasMadeForTheStockIsBilledToWhomItWasDelivered) {
  auto& los = Neu<Y_BetriebsAuftrag>();
  AddPosition(los, 1, 100);
  auto& lieferung = Neu<Y_Lieferschein>();
  Nimm(lieferung, Pos(los), 1, &IPositionEntry::GetLieferbareStk);
  const Y_ID kunde(9002);
  ASSERT_TRUE(lieferung.SetGpAssignment(kunde));
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  EXPECT_TRUE(rechnung.UebernehmeGpAssignmentAusVorgBeleg(&lieferung) &&
              rechnung.UebernehmeZuAbschlagAusVorgBeleg(&lieferung));
  EXPECT_EQ(rechnung.GetGpId(), X_Id(kunde));
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(119));
}

TEST_F(Vereinbarungen, AnOrderKeepsItsDiscountWhenThePartnersDocumentHasNoTotals) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
  IBeleg& bestellung = Neu(L"Y_EingehendeBestellung");
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&bestellung));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(90));

  // Nor has it VAT, terms of payment or an address for invoices.
  Y_Anschrift buchhaltung;
  buchhaltung.SetName(L"Buchhaltung");
  auftrag.SetRechnungsAnschrift(buchhaltung);
  ASSERT_TRUE(auftrag.UebernehmeMwstSystemAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeKonditionAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeRechnungsAnschriftAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeZahlungsBedAusVorgBeleg(&bestellung) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(107.10));
  EXPECT_EQ(auftrag.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz().GetValue(), 2);
  EXPECT_EQ(auftrag.GetRechnungsAnschrift().GetName(), L"Buchhaltung");
}

// The order that the totals came from was cancelled.
TEST_F(Vereinbarungen, WhoAddsAnOrderHearsOfItsDiscountAlsoWhenTheFirstOneIsDeleted) {
  for (const bool gerundet : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
    for (IBeleg* auftrag : {&erster, &zweiter, &dritter}) AddPosition(*auftrag, 1, 168.50);  // 200.52
    if (!gerundet) AddProzentZeile<Y_ZuAbschlagEntry>(dritter, -10);
    ASSERT_TRUE(!gerundet || RundeAuf(200, dritter));
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    NimmAlles(rechnung, zweiter);
    GibAllesZurueck(rechnung, erster);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erster.GetKid())));
    NimmAlles(rechnung, dritter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(gerundet ? 400.52 : 401.03));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !gerundet);
    errors.Clear();
  }
}
}  // namespace
