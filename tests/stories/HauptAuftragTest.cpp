// A main order and what is called off are billed by themselves or together.
#include "../../examples/host/Artikel.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "stories/Abrechnung.h"

namespace {
// The tests share a pattern: pieces are called off from a main order by
// GetAnAuftragAusHAUebergebbareStk, a chain of invoices is continued by SetzeFort before pieces go
// into it, and errors shows which hints that has brought. Errors pile up until they are cleared,
// so each check depends on where the last Clear() stands.
class HauptAuftrag : public Abrechnung {};

// A chain of invoices has the terms of the main order, and goes to its customer.
TEST_F(HauptAuftrag, WhoBillsAMainOrderHearsOfFreightOrABuyerThatOnlyACallOffHas) {
  auto& hauptAuftrag = Neu(L"Y_HauptAuftrag");
  AddPosition(hauptAuftrag, 5, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  // Each pass calls off two of the five windows and bills them one by one. The fifth is left for
  // the other buyer below.
  for (const bool mitFracht : {false, true}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    if (mitFracht) AddBetragsZeile<Y_LieferartEntry>(abruf, 80);
    for (const bool erstes : {true, false}) {
      Nimm(rechnung, Pos(abruf), 1);
      // The freight is reported with the first window of its call-off and not again with the
      // second.
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), mitFracht && erstes);
      errors.Clear();
    }
  }
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag) && abruf.SetGpAssignment(Y_ID(9002)));
  Nimm(rechnung, Pos(abruf), 1);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG"));
  // This is 5 times 100.00 less 10 %. The 80.00 of freight are not in it.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(450));
}

// 200.00 in place of 238.00, or what was typed in both. Another house for 200.00 was agreed on by itself.
TEST_F(HauptAuftrag, SoDoesWhoBillsItOfASumThatWasAgreedForACallOff) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 2, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(RundeAuf(200, abruf));
  // At first the call-off alone has the 200.00, so the invoice comes to 238.00 with a hint. Then
  // the main order has them as well, and the invoice comes to 200.00 without one.
  for (const bool inBeiden : {false, true}) {
    ASSERT_TRUE(!inBeiden || RundeAuf(200, hauptAuftrag));
    auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(abruf), 2);
    // Exactly one of the two has to be true: there is a hint, or the sum was agreed in both.
    EXPECT_NE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), inBeiden);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(inBeiden ? 200 : 238));
    errors.Clear();
    if (inBeiden) {
      auto& daneben = Neu<Y_Auftrag>();
      AddPosition(daneben, 2, 100);
      ASSERT_TRUE(RundeAuf(200, daneben));
      Nimm(rechnung, Pos(daneben), 2);
      EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
      // The 200.00 from before and 238.00 for two more windows: what was taken off the order
      // beside it is not taken off here.
      EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(438));
      errors.Clear();
    }
    // The next pass bills the same two windows of the call-off again, so they have to be free
    // before this invoice is deleted.
    GibAllesZurueck(rechnung);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  }
}

// Where each buyer pays for his own, an invoice of its own has given the 20 % of a call-off for its first window.
TEST_F(HauptAuftrag, SoDoesWhoBillsItOfTheRestOfACallOffThatHasAnotherDiscount) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(hauptAuftrag, 4, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  AddProzentZeile<Y_ZuAbschlagEntry>(abruf, -20);
  // Bills one of the four windows with the 20 % off, outside the chain that follows.
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(abruf), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&abruf));
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (const bool erstes : {true, false}) {
    // Also drops what the steps before the loop have reported, so that the first check sees just
    // what this window brings.
    errors.Clear();
    Nimm(rechnung, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), erstes);
  }
  // The chain has the terms of the main order, which has no discount: 2 times 100.00.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(200));
}

// A call-off has the 20 % of its main order. What was ordered from a quote beside that for 400.00 gets them, too.
TEST_F(HauptAuftrag, SoDoesWhoBillsItOfGoodsThatWereSoldWithoutItsDiscount) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -20);
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  // Four more windows for the full 400.00, on the terms of the quote and not of the main order.
  auto& daneben = FolgeMitSummen<Y_Auftrag>(angebot);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&abruf, &daneben}) {
    errors.Clear();
    Nimm(rechnung, Pos(*auftrag), 4);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), auftrag == &daneben);
  }
  // The 20 % go off all eight windows: 800.00 less 160.00.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(640));
}

// Two trips, though the second freight is that of the same quote. A call-off has that of its main order.
TEST_F(HauptAuftrag, SoDoesWhoBillsItOfFreightThatAnOrderBesideItPaysOnceMore) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 100);
  AddBetragsZeile<Y_LieferartEntry>(angebot, 80);
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  auto& daneben = Neu<Y_Auftrag>();
  // The two pointers have different types, so the list has to name IBeleg* itself. Both orders
  // take half of the windows, and the totals with the freight.
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&hauptAuftrag, &daneben}) {
    Nimm(*auftrag, Pos(angebot), 2);
    ASSERT_TRUE(auftrag->UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  }
  auto& abruf = FolgeMitSummen<Y_Auftrag>(hauptAuftrag);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&abruf, &daneben}) {
    errors.Clear();
    Nimm(rechnung, Pos(*auftrag), 2);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), auftrag == &daneben);
  }
  // This is 4 times 100.00 and the freight once. The 80.00 of the order beside it are left out,
  // and that is what the hint is about.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(480));
}

// Where its buyers are billed, it may still bill some windows itself. They share the freight, and what makes 809.20 a
// round 800.00.
TEST_F(HauptAuftrag, WhoBillsAMainOrderBesideItsOrdersHearsOfFreightThatOneOfThemHasCharged) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(hauptAuftrag, 6, 100);
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  // A document that takes over the freight keeps the ID of this line, so streicheFracht finds it
  // by that in a call-off as well as in an invoice.
  const Y_ID fracht =
      (*std::ranges::find(*hauptAuftrag.GetSummenDaten(), L"Y_LieferartEntry", &ISumTabEntry::ClassName))->GetKid();
  ASSERT_TRUE(RundeAuf(800, hauptAuftrag));
  // Checks whether the freight was reported as charged once more. If so, it is struck as a user
  // would do it, otherwise the document stays as it is.
  const auto streicheFracht = [&](IBeleg& beleg, bool istDoppelt) {
    EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), istDoppelt) << GetMeldungen();
    errors.Clear();
    Y_ListPos pos;
    Verlange(!istDoppelt || (beleg.GetSummenDaten()->pFindKey(fracht, pos) &&
                             beleg.GetSummenDaten()->RemoveEntry(pos) && beleg.AktualisiereAlles()),
             "removing the freight");
  };
  // The hint has to come when the call-off takes over the totals, before there is an invoice for
  // it.
  const auto rufeAb = [&](bool istDoppelt) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    Verlange(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag), "totals");
    streicheFracht(abruf, istDoppelt);
    return FolgeMitSummen<Y_Rechnung>(abruf).GetBelegSumme(Mandant);
  };
  // 200.00 and 80.00 with VAT are 333.20, less the 9.20 that make 809.20 a round 800.00. The first
  // call-off has both in full, not a third of them.
  EXPECT_EQ(rufeAb(false), Betrag(324));
  auto& eigene = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(eigene);
  Nimm(eigene, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  streicheFracht(eigene, true);
  // Two windows with VAT and nothing else: the freight is struck, and the 9.20 were given to the
  // call-off.
  EXPECT_EQ(eigene.GetBelegSumme(Mandant), Betrag(238));
  EXPECT_EQ(rufeAb(true), Betrag(238));
}

// The chain has the freight as it stands in the main order. With 50.00 in the call-off it still
// bills 80.00, together 1080.00. With 0.00 in the main order it bills 1000.00, though the call-off
// still has its 80.00. The two differ in both cases, so there is a hint in both.
TEST_F(HauptAuftrag, WhoBillsACallOffThroughItsMainOrderHearsThatTheFreightOfThatCounts) {
  for (const bool imAbruf : {true, false}) {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    AddPosition(hauptAuftrag, 4, 500);
    AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    IBeleg& geaenderter = imAbruf ? static_cast<IBeleg&>(abruf) : hauptAuftrag;
    const auto fracht = std::ranges::find_if(*geaenderter.GetSummenDaten(), &ISumTabEntry::IsLieferartEntry);
    // Changed after the call-off has taken over the 80.00, so that the other document keeps them.
    ASSERT_TRUE((*fracht)->SetZuschlagBetragTo(Mandant, Betrag(imAbruf ? 50 : 0)) && geaenderter.AktualisiereAlles());
    auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, abruf);
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(imAbruf ? 1080 : 1000));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << GetMeldungen();
    // The invoice goes first, then the call-off, then the main order: what follows is deleted
    // before what it came from. The list holds copies of the IDs, as their documents disappear on
    // the way.
    for (const Y_ID& kid : {Y_ID(schluss.GetKid()), Y_ID(abruf.GetKid()), Y_ID(hauptAuftrag.GetKid())})
      ASSERT_TRUE(vorgang->DeleteBeleg(kid));  // a process has one main order
    errors.Clear();
  }
}

// The first invoice has the deposit, and no later one. The discount comes after that, which he hears when he begins the
// next one.
TEST_F(HauptAuftrag, WhoBillsACallOffHearsNothingOfWhatItHasFromItsMainOrder) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 500);
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(hauptAuftrag, 30);
  // Calls off two windows with the totals of the main order and bills them by the given invoice,
  // which must not report anything.
  const auto berechneAbruf = [&](IBeleg& rechnung) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    EXPECT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    errors.Clear();  // each has the deposit
    Nimm(rechnung, Pos(abruf), 2);
    EXPECT_EQ(GetMeldungen(), "");
    return rechnung.GetBelegSumme(Mandant);
  };
  auto& teil = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(teil);
  // 1000.00 with VAT are 1190.00, and the deposit adds its 30.00 without VAT.
  EXPECT_EQ(berechneAbruf(teil), Betrag(1220));
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -4);
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << GetMeldungen();
  // Neither the 30.00 nor the 4 % are in it. The deposit was billed before, and the chain goes on
  // with the terms it began with.
  EXPECT_EQ(berechneAbruf(schluss), Betrag(1190));
}

// The chain and its call-off have it.
TEST_F(HauptAuftrag, WhoBillsACallOffHearsNothingOfADiscountThatItsMainOrderHasGivenUpSince) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 500);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -4);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  auto& teil = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(teil);
  // Two windows of the main order itself are billed while it still has its discount, so the chain
  // begins with the 4 %.
  Nimm(teil, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  Y_ListPos pos;
  ASSERT_TRUE(hauptAuftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
              hauptAuftrag.GetSummenDaten()->RemoveEntry(pos) && hauptAuftrag.AktualisiereAlles());
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  errors.Clear();  // he has heard that it is billed, and goes on
  Nimm(schluss, Pos(abruf), 2);
  // 1000.00 less 4 %, though the main order has no discount any more.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(960));
  EXPECT_EQ(GetMeldungen(), "");
}

// The first invoice has taken over the freight without any window, and that is enough for it to
// count as charged. The message for the chain may list it just once.
TEST_F(HauptAuftrag, WhoBillsAMainOrderHearsOnceOfFreightThatAnInvoiceOfItsOwnHasCharged) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 6, 100);
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  ASSERT_TRUE(Neu<Y_Rechnung>(&hauptAuftrag).UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  EXPECT_EQ(GetMeldungen(), "");
  SetzeFort(Neu<Y_TeilRechnung>(&hauptAuftrag));
  ASSERT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 1u) << GetMeldungen();
  errors.Clear();
  ASSERT_TRUE(Neu<Y_Auftrag>().UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  EXPECT_EQ(GetMeldungen(), "") << "what is called off is billed by way of the main order";
}

// 650.00 for 714.00, billed to several buyers: the first order that is called off has the 64.00. If it is billed first,
// if only by a chain of its own, the main order's invoice for its own windows leaves them to it.
class HauptAuftragMitKaeufern : public HauptAuftrag {
 protected:
  // Six windows come to 714.00, so 64.00 are taken off. RufeAb() and BerechneEigene() take two
  // windows each, which is enough for three calls of them in a test.
  HauptAuftragMitKaeufern() : hauptAuftrag(Neu<Y_HauptAuftrag>()) {
    Verlange(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()), "billing the buyers");
    AddPosition(hauptAuftrag, 6, 100);
    Verlange(RundeAuf(650, hauptAuftrag), "a round sum");
  }
  // What a call-off has off is settled when it takes over the totals, by what was agreed and given
  // until then. So the order of the calls matters in the tests below.
  IBeleg& RufeAb() {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    Verlange(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag), "totals");
    return abruf;
  }
  // Comes to 238.00 for two windows, less what no order that was billed so far has given off.
  Y_Currency BerechneEigene() {
    auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
    return rechnung.GetBelegSumme(Mandant);
  }
  // The call-off is passed twice: as what is billed, and as the order to which the chain belongs.
  Y_Currency Berechne(IBeleg& abruf) { return FolgeMitSummen<Y_SchlussRechnung>(abruf, &abruf).GetBelegSumme(Mandant); }

  Y_HauptAuftrag& hauptAuftrag;
};

// The call-off uses up the 64.00 and comes to 174.00. So the main order's own two windows cost the
// full 238.00, and there is nothing to report.
TEST_F(HauptAuftragMitKaeufern, GivesNothingOffThatACallOffHasGot) {
  EXPECT_EQ(Berechne(RufeAb()), Betrag(238 - 64));
  EXPECT_EQ(BerechneEigene(), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(HauptAuftragMitKaeufern, GivesNothingOffAgainForTheSameHouseOnceMore) {
  IBeleg& erstes = RufeAb();
  auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &erstes);
  // Taken before the pointer is moved into the process. The document itself stays where it is, so
  // the reference remains good.
  IBeleg& zweites = *neu;
  Y_BelegListe geaendert;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true) &&
              hauptAuftrag.SynchePositionenMitFolgeBeleg(&zweites, geaendert, true));
  EXPECT_EQ(zweites.GetBelegSumme(Mandant), Betrag(238));
  ASSERT_TRUE(RundeAuf(230, zweites));  // by itself
  EXPECT_EQ(Berechne(erstes), Betrag(238 - 64));
  EXPECT_EQ(Berechne(zweites), Betrag(230));
  EXPECT_EQ(BerechneEigene(), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// The first one has 64.00 off, the second one the 20.00 agreed since. Each link of a chain shows what those before it
// have given off.
TEST_F(HauptAuftragMitKaeufern, CountsOnceWhatAChainGivesOffWhileAnotherOneGoesOn) {
  IBeleg& erster = RufeAb();
  // This makes 84.00 off in all, of which the first call-off has 64.00 already.
  ASSERT_TRUE(RundeAuf(630, hauptAuftrag));
  IBeleg& zweiter = RufeAb();
  // The first chain gets its second link after the other chain has begun. The 64.00 and the 20.00
  // have to count once each, so that nothing is left for the main order's own invoice.
  for (IBeleg* const abruf : {&erster, &zweiter, &erster}) {
    auto& rechnung = Neu<Y_TeilRechnung>(abruf);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(*abruf), 1, &IPositionEntry::GetUebergebbareStk);
  }
  EXPECT_EQ(BerechneEigene(), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// So does who puts it under a contract, of the freight, too.
TEST_F(HauptAuftragMitKaeufern, WhoBillsTheCallOffLastHearsOfWhatBothGiveOff) {
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 30);
  IBeleg &abruf = RufeAb(), &zweiter = RufeAb();
  // Two call-offs are waiting, but neither is billed. So this invoice gives the 64.00 off and
  // charges the freight, 30.00 with VAT: 209.70.
  EXPECT_EQ(BerechneEigene(), Betrag(238 - 64 + 35.70));
  errors.Clear();
  Berechne(abruf);
  // One message has two entries, the round sum and the freight.
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 2u) << GetMeldungen();
  errors.Clear();
  auto& vertrag = Neu<Y_Vertrag>();
  Nimm(vertrag, Pos(zweiter), 2, &IPositionEntry::GetAnVertragUebergebbareStk);
  ASSERT_TRUE(vertrag.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << GetMeldungen();
}

// The 64.00 went off the main order's own invoice, so the later call-off has just the 20.00 that
// came after it. The empty order between them has taken over the totals as well, but must not use
// them up.
TEST_F(HauptAuftragMitKaeufern, ALaterCallOffHasWhatWasAgreedSinceAndNobodyIsToldToStrikeIt) {
  EXPECT_EQ(BerechneEigene(), Betrag(238 - 64));
  ASSERT_TRUE(RundeAuf(630, hauptAuftrag));
  ASSERT_TRUE(Neu<Y_Auftrag>().UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));  // nothing is called off by it yet
  EXPECT_EQ(Berechne(RufeAb()), Betrag(238 - 20));
  EXPECT_FALSE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << GetMeldungen();
}

// The first order has its 64.00, and the main order's own invoice the 20.00 since: the second order has them, too.
TEST_F(HauptAuftragMitKaeufern, WhoBillsALaterCallOffLastHearsOfWhatWasGivenOffSince) {
  Berechne(RufeAb());
  ASSERT_TRUE(RundeAuf(630, hauptAuftrag));
  IBeleg& zweiter = RufeAb();
  // The second call-off is not billed yet, so this invoice still gives the 20.00 off.
  EXPECT_EQ(BerechneEigene(), Betrag(238 - 20));
  errors.Clear();
  // With this one, 64.00, 20.00 and 20.00 have been given off, 104.00 where 84.00 were agreed. So
  // whoever bills last is told.
  EXPECT_EQ(Berechne(zweiter), Betrag(238 - 20));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
}

// 650.00 for 714.00. The totals of the invoice come first, and then two of six windows from an order that was called
// off.
TEST_F(HauptAuftrag, WhoBillsAMainOrderWithItsCallOffsAsksForItsRoundSum) {
  // The sum has to be the same whether one customer is billed or several buyers.
  for (const auto& abrechnung : {Y_AtVorgangAbrechnungsArt::SingleGp(), Y_AtVorgangAbrechnungsArt::Erwerber()}) {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    ASSERT_TRUE(vorgang->SetAbrechnungsArt(abrechnung));
    AddPosition(hauptAuftrag, 6, 100);
    ASSERT_TRUE(RundeAuf(650, hauptAuftrag));
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    // Two windows from the call-off and four from the main order make up all six, so the whole
    // 64.00 are due, and once. That the call-off has taken over the round sum as well must bring
    // no hint.
    Nimm(rechnung, Pos(abruf), 2);
    Nimm(rechnung, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(650));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }
}

// The first main order stays empty. It is there so that the freight has to be looked for among the
// call-offs of the order that is billed, and not of the first one in the process.
TEST_F(HauptAuftrag, SoDoesWhoBillsASecondMainOrder) {
  Neu<Y_HauptAuftrag>();
  auto& zweiter = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(zweiter, 2, 100);
  AddBetragsZeile<Y_LieferartEntry>(zweiter, 30);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(zweiter), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  FolgeMitSummen<Y_Rechnung>(abruf);
  errors.Clear();
  SetzeFort(Neu<Y_TeilRechnung>(&zweiter));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
}

// Those of another main order from the same quote are none of them, though their invoice has a part of the same round
// sum. 680.00 were agreed since for the 700.00.
TEST_F(HauptAuftrag, AMainOrderIsBilledAsAgreedWhateverAnotherOneHasCharged) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 6, 100);
  // The return type is spelled out, as the lambda would otherwise return by value. Each call
  // rounds the quote anew, from 714.00 to 700.00 and later to 680.00, before half of the windows
  // are ordered.
  const auto bestelle = [&](double summe) -> IBeleg& {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    Verlange(RundeAuf(summe, angebot), "the round sum");
    Nimm(hauptAuftrag, Pos(angebot), 3);
    Verlange(hauptAuftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot), "totals");
    return hauptAuftrag;
  };
  IBeleg& erster = bestelle(700);
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(erster), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  FolgeMitSummen<Y_Rechnung>(abruf);
  IBeleg& zweiter = bestelle(680);
  auto& rechnung = Neu<Y_TeilRechnung>(&zweiter);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(zweiter), 3, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  // Compared with the order itself instead of a fixed sum: the invoice for all three of its
  // windows has to have the same part of the round sum as the order.
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), zweiter.GetBelegSumme(Mandant));
}

// Nor is a price or a rate of VAT that only the call-off has, also from its delivery note. The customer's 10 % are the
// same in the prices. A new price of the main order comes too late for a position that is billed already.
TEST_F(HauptAuftrag, WhoBillsAMainOrderHearsOfAPriceThatOnlyACallOffHas) {
  enum { Gleicher, Getippter, Rabattierter, Versteuerter, Verrechneter };
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 12, 300).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  // Five kinds of call-off, each billed directly and by a delivery note, use ten of the twelve
  // windows. The last two are for the new price below.
  for (const int preis : {Gleicher, Getippter, Rabattierter, Versteuerter, Verrechneter})
    for (const bool geliefert : {false, true}) {
      auto& abruf = Neu<Y_Auftrag>();
      Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
      ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
      // Starts as true in the two cases where no call tells whether something was changed.
      bool geaendert = preis == Gleicher || preis == Versteuerter;
      const auto bearbeiter = Pos(abruf).CreatePositionsPreisBearbeiter(Mandant, Y_PositionsPreis::Default());
      if (preis == Getippter) bearbeiter->ChangeEinzelPreisTo(Betrag(250), geaendert, true);
      if (preis == Rabattierter) bearbeiter->ChangeRabattProzentExternTo(10, geaendert);
      if (preis == Versteuerter) Pos(abruf).SetMwst(Stammdaten::Mwst7);
      if (preis == Verrechneter) geaendert = abruf.VerrechneKundenRabatt(inDiePreise, nullptr);
      ASSERT_TRUE(geaendert && abruf.AktualisiereAlles());
      IBeleg& quelle = geliefert ? Folge(L"Y_Lieferschein", abruf) : abruf;
      Nimm(rechnung, Pos(quelle), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), preis == Getippter || preis == Rabattierter)
          << preis << geliefert << GetMeldungen();
      EXPECT_EQ(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"), preis == Versteuerter) << GetMeldungen();
      errors.Clear();
    }
  auto &alter = Neu<Y_Auftrag>(), &neuer = Neu<Y_Auftrag>();
  // The price is changed after each call-off, so alter has 300.00 and neuer 310.00. Here geaendert
  // is not checked, since the second pass finds the 310.00 already there.
  for (IBeleg* const abruf : {&alter, &neuer}) {
    Nimm(*abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    bool geaendert = false;
    Pos(hauptAuftrag).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(310), geaendert, true);
    ASSERT_TRUE(hauptAuftrag.AktualisiereAlles());
  }
  for (IBeleg* const abruf : {&alter, &neuer}) {
    Nimm(rechnung, Pos(*abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), abruf == &neuer) << GetMeldungen();
    errors.Clear();
  }
  // This is 12 times 300.00 less 10 %. Neither the 250.00 nor the second discount nor the 310.00
  // have come into the chain.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(3240));
}

// Its buyer takes a window without the handle, which the main order has sold with it: 112.50 for 100.00.
TEST_F(HauptAuftrag, WhoBillsAMainOrderHearsOfAnAccessoryThatACallOffOnlyOffers) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  IPositionEntry& fenster = AddPosition(hauptAuftrag, 2, 100);
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              fenster.AppendZubehoer(std::move(griff)) && hauptAuftrag.AktualisiereAlles());
  for (const bool bietetAn : {true, false}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, fenster, 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    // The handle becomes an option in the call-off alone. The window of the main order still has
    // it as sold.
    if (bietetAn) Pos(abruf).GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    ASSERT_TRUE(abruf.AktualisiereAlles());
    auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(abruf), 1);
    // The handle is billed at 12.50 in both passes, as the main order has it. The hint is what
    // tells the user that the call-off sees it differently.
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(112.50));
    EXPECT_EQ(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"), bietetAn) << GetMeldungen();
    errors.Clear();
  }
}

// One of three windows is billed when they get 10 % off. The final invoice has the terms of the main order: none.
TEST_F(HauptAuftrag, WhoBillsTheRestOfACallOffHearsOfADiscountThatItHasGotSince) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& erste = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(abruf), 1);
  // The discount comes after the first window was billed, so it is left to the next invoice to
  // report it, and just with its first window.
  AddProzentZeile<Y_ZuAbschlagEntry>(abruf, -10);
  EXPECT_EQ(GetMeldungen(), "");
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  for (const bool erstes : {true, false}) {
    Nimm(schluss, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), erstes);
    errors.Clear();
  }
}

// It is not billed, and the user has heard that with the first one. A new charge or another percentage is news.
TEST_F(HauptAuftrag, WhoBillsACallOffInPartsHearsOnceOfItsFreight) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -10);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  AddBetragsZeile<Y_LieferartEntry>(abruf, 80);
  // Each pass bills one of the four windows by a new invoice. The first reports the 80.00, the
  // second finds nothing new, the third reports the 30.00 and the fourth the 20 % in place of 10
  // %.
  for (const int nummer : {1, 2, 3, 4}) {
    if (nummer == 3) AddBetragsZeile<Y_ZuAbschlagEntry>(abruf, 30);
    if (nummer == 4) {
      ASSERT_TRUE(abruf.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true)->SetZuschlagProzentTo(-20) &&
                  abruf.AktualisiereAlles());
    }
    // Stands after the changes, so that just what this invoice reports is checked.
    errors.Clear();
    auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), nummer != 2) << nummer << GetMeldungen();
  }
}

// Its main order has 10 % off, and so has the invoice. Who has never taken that over has struck nothing.
TEST_F(HauptAuftrag, WhoBillsACallOffHearsOfADiscountThatWasStruckThere) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  enum { Ohne, Mit, Gestrichen };
  // Ohne does not take over the totals, Mit does, and Gestrichen takes them over and then removes
  // the discount. Ohne and Gestrichen both end up without it, but the second one alone brings the
  // hint.
  for (const int rabatt : {Ohne, Mit, Gestrichen}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(rabatt == Ohne || abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    ASSERT_TRUE(rabatt != Gestrichen || abruf.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry));
    ASSERT_TRUE(abruf.AktualisiereAlles());
    Nimm(rechnung, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), rabatt == Gestrichen) << rabatt;
    if (rabatt != Mit) continue;
    Y_ListPos pos;
    ASSERT_TRUE(abruf.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
                abruf.GetSummenDaten()->RemoveEntry(pos) && abruf.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << "it is billed by now";
  }
  // The 10 % go off all three windows, also off the two whose call-offs were without the discount
  // when they were billed.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(270));
  errors.Clear();
}

// The 10 % of security do not lower the net sum, which is 2 times 100.00. The call-off has them
// from its main order, so billing it has nothing to report.
TEST_F(HauptAuftrag, WhoBillsCallOffsLastHearsNothingOfTheirSecurity) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  AddProzentZeile<Y_SicherheitsEinbEntry>(hauptAuftrag, -10);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 2);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(200));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}
}  // namespace
