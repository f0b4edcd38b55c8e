/*
 * Checks what a window from the drawing module costs with its surcharges, attachments and
 * accessories, and how its variants follow it. Technik::CreateDaten plays the answer of the
 * module; the tests alter it, pass it to a new entry or to one of the update methods, and read
 * prices from the entries or, after AktualisiereAlles, from the document. Unless shown apart,
 * colours are offset in the price of the window, while a shutter is priced by itself. A variant
 * holds a whole construction of its own and costs the difference to its window, whose changes
 * reach it for instance through DoAfterUpdate or the table's UpdateAt.
 */
#include "lumo/entries/YKonstruktionsEntry.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "support/ArchiveBytes.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

namespace {
using Konstruktion = TestTechnik;
// At 1.2 m by 1.5 m the window costs 500.00, its colour 50.00, the shutter 180.00 and the colour
// of that 20.00. Both colours are offset in the window, so its own price is 570.00 as long as
// nothing else is set.
constexpr Technik::Entwurf s_mitAllem{.breite = 1200, .hoehe = 1500, .farbig = true, .mitRollladen = true};

// One window makes 500 + 50 + 180 + 20 + 28.80 = 778.80, and two of them 1557.60. The sill is sold
// by the metre and follows the width, 1.2 m at 24.00. Both colours stand in the list before the
// shutter, that of the window first; other tests rely on this order when they take pFirst.
TEST_F(Konstruktion, AddsUpWithItsSurchargesAttachmentAndAccessories) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem, 2);
  const auto& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  ASSERT_TRUE(angebot.AktualisiereAlles());

  EXPECT_EQ(Extensions(fenster), "FARBE FARBE ROLL ");
  EXPECT_EQ(fenster.GetAnbauten().size(), 1u);
  EXPECT_DOUBLE_EQ(Preis(bank), 1.2 * 24);
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(2 * (500 + 50 + 180 + 20 + 28.8)));
  // This is the weight of one piece although two are ordered. 1.8 m2 give 54 here, just as 0.5 m2
  // give 15 and 2.25 m2 give 67.5 in the tests of the variants: 30 for each square metre.
  EXPECT_DOUBLE_EQ(fenster.GetGewicht().GetValue(), 54);
  Y_ArchiveRef text;
  EXPECT_TRUE(fenster.GetLangText(text, Mandant));
  EXPECT_EQ(Protokoll(), "");
}

TEST_F(Konstruktion, KeepsWhatCannotBeRenewed) {  // the unit of its surcharges is gone from the master data
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem, 2);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  const Y_Currency summe = angebot.GetBelegPositionsSumme(Mandant);
  const auto daten = Technik::CreateDaten(s_mitAllem);
  // The window and its shutter carry one colour each in the answer, so the loop spoils the first
  // surcharge of both.
  for (Y_ExchangeItemClass* teil : {daten.get(), daten->GetItemSequence(L"anbauten")->GetItemClassByIdx(0)})
    teil->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0)->SetItem(L"zuschlag_ideinheit", Y_ID(999));
  Y_ErrorLog log;
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(1, true, true, daten.get(), log) && angebot.AktualisiereAlles());
  // That is one error for each colour. The update succeeds nevertheless, because the former
  // surcharges stay with their former prices: the list and the sum are what they were.
  EXPECT_EQ(log.GetNbrOfErrors(), 2);
  EXPECT_EQ(Extensions(fenster), "FARBE FARBE ROLL ");
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), summe);

  // The measures stay the same. Just the attachment gets an unknown id, the given kind and no
  // price basis, so whatever changes afterwards comes from that exchange. The log is not emptied
  // between the calls and goes on counting.
  const auto tausche = [&](const Y_AtAnbauType& typ) {  // against one that has no price
    const auto neu = Technik::CreateDaten(s_mitAllem);
    Y_ExchangeItemClass& anbau = *neu->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
    anbau.SetItem(L"id", Y_ID(999));
    anbau.SetItem(L"anbautyp", typ.Get());
    anbau.ExtractItemAlive(L"preisbasis");
    return fenster.UpdateKonstruktionsDaten(1, true, true, neu.get(), log) && angebot.AktualisiereAlles();
  };
  // A shutter without a price comes in for a shutter. The former one is kept with its colour and
  // its price, and a third error joins the two from above.
  ASSERT_TRUE(tausche(Y_AtAnbauType::Rollladen()));
  EXPECT_EQ(log.GetNbrOfErrors(), 3);
  EXPECT_EQ(Extensions(fenster), "FARBE FARBE ROLL ");
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), summe);
  // An attachment of another kind cannot be represented by the old shutter. Hence the shutter
  // goes, and the colour that belonged to it goes too; what is left is the colour of the window.
  ASSERT_TRUE(tausche(Y_AtAnbauType(L"INSEKTENSCHUTZ")));
  EXPECT_EQ(Extensions(fenster), "FARBE ") << "nobody pays for a shutter that the window has no more";
}

// It was bought at 25.00 for 50.00. Where the module names no sales price, it costs 80.00 when it is bought at 40.00.
TEST_F(Konstruktion, SellsNoColourAtCost) {
  Y_KonstruktionsEntry& fenster = Fenster({.farbig = true}, 1);
  const auto daten = Technik::CreateDaten({.farbig = true});
  Y_ExchangeItemClass& farbe = *daten->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0);
  farbe.SetItem(L"ek_preis", Betrag(40));
  // An empty amount means that the module names no price, which is not the same as a price of
  // 0.00. The former ratio of sales to purchase price is applied then: 50 / 25 = 2, and 2 * 40.00
  // = 80.00.
  farbe.SetItem(L"vk_preis", X_Currency());
  Y_ErrorLog log;
  // The update works on a copy, since the same answer is needed again for the two new entries
  // below.
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(1, true, true, daten->CreateCopy()->GetExchangeItemClass(), log) &&
              angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(300 + 80));
  EXPECT_EQ(log.GetNbrOfErrors(), 0);

  // A new entry has no former colour from which a ratio could be taken. It leaves the colour out
  // and logs an error, but it is accepted.
  Y_KonstruktionsEntry neues(Y_KidFactory::GetNewKid(), angebot.GetPositionsDaten());
  EXPECT_TRUE(neues.SetPosTabEntryData(*daten, log));
  EXPECT_EQ(log.GetNbrOfErrors(), 1);
  EXPECT_EQ(Extensions(neues), "") << "it has no former price";

  // With a purchase price of zero there is nothing that could be sold at cost. The surcharge is
  // accepted without a sales price, and the count of errors stays at the one from above.
  farbe.SetItem(L"ek_preis", Betrag(0));
  Y_KonstruktionsEntry weisses(Y_KidFactory::GetNewKid(), angebot.GetPositionsDaten());
  EXPECT_TRUE(weisses.SetPosTabEntryData(*daten, log));
  EXPECT_EQ(log.GetNbrOfErrors(), 1);
  EXPECT_EQ(Extensions(weisses), "FARBE ") << "white is in the price of the window";
}

TEST_F(Konstruktion, KeepsItsTechniqueThroughArchiveAndExchangeItem) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem, 2);
  fenster.SetUseBelegAnforderungen(false);
  Y_ExchangeItemClass vorher(L"position"), gelesen(L"position"), geladen(L"position");
  ASSERT_TRUE(fenster.ToExchangeItem(&vorher));
  const Y_ID kid = fenster.GetKid();
  const Y_Currency summe = angebot.GetBelegSumme(Mandant);
  // The same checks are made for a copy from an exchange item and for one from a saved document,
  // so that neither way can lose something that the other keeps. The 570 are 500 + 50 + 20; the
  // shutter has its 180.00 apart.
  const auto pruefe = [&](const Y_KonstruktionsEntry& kopie) {
    EXPECT_EQ(Extensions(kopie), "FARBE FARBE ROLL ");
    EXPECT_EQ(Preis(kopie), 570);
    EXPECT_EQ(kopie.GetInputsvcEntryId(), Technik::Fenster);
    EXPECT_EQ(kopie.GetKeyPreisTab(), X_String(L"FENSTER"));
    EXPECT_EQ(kopie.GetMaterialListe().Anzahl(), 2);
    EXPECT_TRUE(kopie.GetTechnikInfos().ContainsTechnikUwWertInfo());
    EXPECT_FALSE(kopie.UseBelegAnforderungen());
    EXPECT_TRUE(kopie.GetAnbauten().at(0)->IsServiceBased());
    EXPECT_EQ(X_Blob(kopie.GetTechnikdaten()),
              Technik::CreateDaten(s_mitAllem)->GetItemValue(L"technikdaten")->GetBlobValue());
  };
  {
    // This entry is built without an id of its own and is not put into the table. It ends with its
    // block, before the document is saved.
    Y_KonstruktionsEntry ausItem(posTab);
    ASSERT_TRUE(ausItem.FromExchangeItem(&vorher)) << Protokoll();
    pruefe(ausItem);
  }
  IBeleg& beleg = SpeichereUndLade(angebot);
  // The loaded document has objects of its own. The position is found there by the id that was
  // noted before saving.
  pruefe(dynamic_cast<Y_KonstruktionsEntry&>(*beleg.GetPositionsDaten()->pFindPosition(kid)));
  EXPECT_EQ(beleg.GetBelegSumme(Mandant), summe);
}

TEST_F(Konstruktion, AnUpdateFollowsTheModuleAndKeepsWhatTheUserChoseForItsSurcharges) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem);
  const auto& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  const Y_ID rollladen = fenster.GetAnbauten().at(0)->GetKid();
  // The colour of the window is now shown with a price of its own and so leaves the price of the
  // window. This is a choice of the user, which the answer of the module must not undo.
  fenster.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());

  Technik::Entwurf entwurf = s_mitAllem;
  entwurf.breite = 1000;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten(entwurf).get(), log)) << Protokoll();
  // At 1.0 m by 1.5 m the window costs 380.00. Its colour would add 50.00 if the update had set
  // the display back. The shutter now costs 1.5 m2 at 100.00, and the sill 1.0 m at 24.00.
  EXPECT_EQ(Preis(fenster), 380 + 20);  // its own colour is shown, that of the shutter is still offset
  // The shutter keeps its id through the update, so whatever refers to it by that id still finds
  // it.
  EXPECT_EQ(fenster.GetAnbauten().at(0)->GetKid(), rollladen);
  EXPECT_EQ(Preis(*fenster.GetAnbauten().at(0)), 150);
  EXPECT_EQ(Preis(bank), 24);

  // The answer no longer has a shutter. Its colour has to go with it, otherwise its 20.00 would
  // stay hidden in the price of the window: 380.00 and not 400.00.
  entwurf.mitRollladen = false;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten(entwurf).get(), log));
  EXPECT_EQ(Extensions(fenster), "FARBE ");
  EXPECT_EQ(Preis(fenster), 380);
}

// Its colour becomes another one; what nobody has typed says so.
TEST_F(Konstruktion, ASurchargeKeepsItsTypedDataWhenItsWindowIsRenewed) {
  Y_KonstruktionsEntry& fenster = Fenster({.farbig = true});
  // The colour is looked up anew at each call, so no reference to it is held across an update.
  const auto farbe = [&]() -> IPosExtensionEntry& { return *fenster.GetPosExtensionListe()->pFirst(); };
  // The answer names the colour Eiche each time. Whether that name is taken depends on whether
  // somebody has typed one before: the first renewal takes it, the second finds Golden Oak and
  // leaves it.
  const auto erneuere = [&] {
    const auto daten = Technik::CreateDaten({.breite = 1200, .farbig = true});
    daten->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0)->SetItem(L"zuschlag_langbezeichnung", L"Eiche");
    ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten.get(), log)) << Protokoll();
  };
  farbe().SetArtikelNrIntern(L"F-7");
  farbe().SetPosNbr(L"1.1");
  farbe().GetDaten().m_lieferInfo.SetBestellCode(L"RAL 7016");
  farbe().CreateMengenBearbeiter(true)->SetGesamtMenge(2);        // both sides
  farbe().SetStueck(3);                                           // of three sashes
  farbe().SetPreisBasis(Y_AtArtikelPreisBasis::EKPreis().Get());  // at the 25.00 that they cost
  erneuere();
  EXPECT_EQ(farbe().GetKurzBez(), L"Eiche");
  farbe().SetKurzBez(L"Golden Oak");
  erneuere();
  EXPECT_EQ(farbe().GetKurzBez(), L"Golden Oak");
  EXPECT_EQ(farbe().GetArtikelNrIntern(), L"F-7");
  EXPECT_EQ(farbe().GetPosNbr().ToString(), L"1.1");
  EXPECT_EQ(farbe().GetLieferInfo().GetBestellCode(), L"RAL 7016");
  // The window costs 400.00 at a width of 1.2 m. Three pieces with a quantity of 2 each, at the
  // purchase price of 25.00, add 150.00, which makes 550.00.
  EXPECT_EQ(Preis(fenster), 400 + 3 * 2 * 25);

  Y_EinzelZeit streichen = fenster.GetArtikelZeit().GetEinzelZeiten().front();
  // Times that come from the technique belong to the module. This one is marked as not coming from
  // there, so the renewal has to keep it, and with it the calculated price of the colour.
  streichen.SetAusTechnik(false);
  ASSERT_TRUE(farbe().CreateZeitenBearbeiter()->AddTail(streichen) &&
              farbe().SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get()));
  const double preis = Preis(fenster);
  erneuere();
  EXPECT_EQ(farbe().GetArtikelZeit().Anzahl(), 1);
  EXPECT_EQ(Preis(fenster), preis);
}

TEST_F(Konstruktion, AnAgreedPriceHoldsWhenItIsRenewedAndNothingHasChanged) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem);  // 500.00, with 50.00 and 20.00 for the colour
  const auto preis = fenster.CreatePositionsPreisBearbeiter(Mandant, Y_PositionsPreis::Default());
  bool changed = false;
  // The agreed 456.00 stand against 570.00, which is a factor of 0.8. It reaches the offset
  // colours as well: 400 + 40 + 16.
  ASSERT_TRUE(preis->ChangeStueckPreisTo(Betrag(456), changed));
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten(s_mitAllem).get(), log)) << Protokoll();
  EXPECT_EQ(Preis(fenster), 456);

  Y_ArtikelPreis& farbe = fenster.GetPosExtensionListe()->pFirst()->GetDaten().m_artikelPreis;
  ASSERT_TRUE(farbe.ChangeRabattProzentExternTo(Mandant, 10, changed));
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten(s_mitAllem).get(), log)) << Protokoll();
  // Ten per cent of the colour are 4.00 and not 5.00, because the colour had already gone down
  // from 50.00 to 40.00 with the agreed price. Both reductions survive the renewal.
  EXPECT_EQ(Preis(fenster), 456 - 4);
}

TEST_F(Konstruktion, AColourThatIsChosenLaterHasTheDiscountThatWasTypedForItsWindow) {
  Y_KonstruktionsEntry& fenster = Fenster({});
  bool changed = false;
  // The discount is typed while there is no colour yet. When the colour arrives it is reduced like
  // the window: 300.00 become 270.00, and 50.00 become 45.00.
  ASSERT_TRUE(fenster.GetDaten().m_artikelPreis.ChangeRabattProzentExternTo(Mandant, 10, changed));
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.farbig = true}).get(), log)) << Protokoll();
  EXPECT_EQ(Preis(fenster), 270 + 45);
}

TEST_F(Konstruktion, OfTwoEqualSurchargesEachKeepsItsOwnDiscountAndOneMayBeAnOption) {
  // The only surcharge is copied within the answer. Both have the same number and the same price,
  // so the update can tell them apart just by their order.
  const auto daten = [] {
    auto neu = Technik::CreateDaten({.farbig = true});
    Y_ExchangeItemSequence& zuschlaege = *neu->GetItemSequence(L"zuschlaege");
    zuschlaege.AddItem(zuschlaege.GetItemByIdx(0)->CreateCopy());
    return neu;
  };
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten())));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
  const double preis = Preis(fenster);
  bool changed = false;
  Y_ArtikelPreis& erster = fenster.GetPosExtensionListe()->pFirst()->GetDaten().m_artikelPreis;  // 50.00, as the other
  ASSERT_TRUE(erster.ChangeRabattProzentExternTo(Mandant, 10, changed));
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten().get(), log)) << Protokoll();
  // Exactly one discount of 5.00 is left. Had it been lost the price would not have changed, and
  // had it spread to the twin it would have fallen by 10.00.
  EXPECT_EQ(Preis(fenster), preis - 5);

  // Each of the two is the option once: the first as an alternative, then the second on demand.
  // The kinds differ so that a mark which slipped from one to the other would be seen.
  for (const bool erster : {true, false}) {
    // The surcharge is taken from the list at each call, since the update runs between setting the
    // kind and checking it.
    const auto zuschlag = [&](bool vorn) {
      const Y_PosExtensionListe& liste = *fenster.GetPosExtensionListe();
      return vorn ? liste.pFirst() : liste.pLast();
    };
    if (erster) zuschlag(erster)->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
    else zuschlag(erster)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    // The other one is set back first, because it still has the kind that the round before gave
    // it.
    zuschlag(!erster)->ResetPosArt();
    ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten().get(), log)) << Protokoll();
    EXPECT_EQ(zuschlag(erster)->IsAlternativ(), erster);
    EXPECT_EQ(zuschlag(erster)->IsBedarf(), !erster);
    EXPECT_FALSE(zuschlag(!erster)->GetPosArt()->IsOption());
  }
}

// Two shutters at 100.00, each with a colour: the module names them by their type, so by one id.
TEST_F(Konstruktion, EachOfTwoEqualAttachmentsHasItsOwnSurcharges) {
  // The two numbers are the prices of the colours of the first and the second shutter. A 0 does
  // not mean free: it marks that shutter as unchanged, and then its colour has to keep the price
  // that it had.
  const auto daten = [](double farbe1, double farbe2) {
    auto neu = Technik::CreateDaten({.farbig = true, .mitRollladen = true});
    Y_ExchangeItemSequence& anbauten = *neu->GetItemSequence(L"anbauten");
    anbauten.AddItem(anbauten.GetItemByIdx(0)->CreateCopy());
    for (int i = 0; const double farbe : {farbe1, farbe2}) {
      Y_ExchangeItemClass& anbau = *anbauten.GetItemClassByIdx(i++);
      if (farbe == 0) anbau.AddItem(L"anbauchanged", false);
      else anbau.GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0)->SetItem(L"vk_preis", Betrag(farbe));
    }
    return neu;
  };
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten(20, 30))));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
  const auto summe = [&] {
    return Verlange(angebot.AktualisiereAlles(), "sums"), angebot.GetBelegPositionsSumme(Mandant);
  };
  // The window costs 300 + 50, the shutters 2 * 100, and their colours 20 and 30: together 600.00.
  EXPECT_EQ(summe(), Betrag(350 + 200 + 20 + 30));

  // The first colour rises to 25.00. The second shutter is reported as unchanged, so its 30.00
  // stay, although the copied item in the answer still says something else.
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten(25, 0).get(), log)) << Protokoll();
  EXPECT_EQ(summe(), Betrag(350 + 200 + 25 + 30));
  std::vector<double> farben;  // listed as before: that of the window, then those of the shutters
  for (const IPosExtensionEntry* extension : *fenster.GetPosExtensionListe())
    if (extension->IsZuschlagFaktorEntry()) farben.push_back(Preis(*extension));
  EXPECT_EQ(farben, (std::vector<double>{50, 25, 30}));

  // The first is only offered: the colour of the second is still sold.
  ASSERT_TRUE(fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten(25, 30).get(), log)) << Protokoll();
  // The colour of the first shutter is on demand together with it, which leaves 350 + 100 + 30. If
  // the colours were told apart by the type of their shutter alone, the one of the second could be
  // taken out as well.
  EXPECT_EQ(summe(), Betrag(350 + 100 + 30));
  const Y_ZuschlagFaktorEntry& farbe =
      *fenster.GetPosExtensionListe()->GetZuschlaege(fenster.GetAnbauten().at(1)).at(0);
  // A surcharge is exchanged for its own copy, which must still belong to the second shutter.
  // Deleting the first shutter afterwards does not change the sum either, because that one was not
  // counted.
  ASSERT_TRUE(fenster.ExchangePosExtension(Y_ID(farbe.GetKid()), farbe.CreateCopy(&fenster)));
  EXPECT_EQ(summe(), Betrag(350 + 100 + 30));
  ASSERT_TRUE(fenster.DeletePosExtension(Y_ID(fenster.GetAnbauten().at(0)->GetKid())));
  EXPECT_EQ(summe(), Betrag(350 + 100 + 30));

  // A copy visits what is left after one of them was dropped.
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten(25, 35).get(), log)) << Protokoll();
  EXPECT_EQ(summe(), Betrag(350 + 200 + 25 + 35));
  // The module now refuses to copy its records. A duplicate of the window then comes without the
  // two shutters and without their colours, and just the colour of the window is left.
  services.Set(L"inputsvc", L"copy_technik_pos",
               [](const Y_ExchangeItemClass&, Y_ServiceResult&, Y_Error&) { return false; });
  EXPECT_EQ(Extensions(*Y_BelegManager::CreatePositionsDuplikat(posTab, &fenster)), "FARBE ");

  // One of another type takes the place of the second, whose colour goes with it.
  Y_ExchangeItemClass anderer(L"anbau");
  const auto neu = fenster.GetAnbauten().at(1)->CreateCopy(&fenster);
  // The copy of the second shutter takes the way through an exchange item in order to get another
  // type. It keeps its id and therefore replaces the second one. The 35.00 for the old colour are
  // gone, while the 100.00 for the attachment itself stay.
  ASSERT_TRUE(neu->ToExchangeItem(&anderer) && anderer.SetItem(L"inputsvcentry_id", Technik::Fenster));
  ASSERT_TRUE(neu->FromExchangeItem(&anderer) && fenster.UpdatePosExtension(Y_ID(neu->GetKid()), neu.get()));
  EXPECT_EQ(summe(), Betrag(350 + 200 + 25));

  // The last answer knows no colours and a single shutter. What was there twice must not leave
  // anything behind: 300 + 100.
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.mitRollladen = true}).get(), log)) << Protokoll();
  EXPECT_EQ(summe(), Betrag(300 + 100));
}

TEST_F(Konstruktion, TheOnlyColouredOneOfTwoEqualAttachmentsKeepsItsColourAtItsPrice) {
  // The window and the first shutter are plain. The coloured shutter is taken from a second
  // answer, because CreateDaten gives a colour to the window and its shutter alike.
  const auto daten = [] {  // the second
    auto neu = Technik::CreateDaten({.mitRollladen = true});
    const auto farbig = Technik::CreateDaten({.farbig = true, .mitRollladen = true});
    neu->GetItemSequence(L"anbauten")->AddItem(farbig->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
    return neu;
  };
  for (const int modus : {Y_KonstruktivTeil::NachAuswertung, Y_KonstruktivTeil::VkPreisBleibt}) {
    ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten())));
    auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
    bool changed = false;
    Y_ZuschlagFaktorEntry& farbe = *fenster.GetPosExtensionListe()->pFirst()->GetZuschlagFaktorEntry();
    // The colour loses the id of its shutter and keeps the type, which fits both shutters. The
    // update has to find out by itself that it belongs to the second.
    farbe.SetAnbau(farbe.GetAnbauRef(), {});                                                  // as in an older record
    ASSERT_TRUE(farbe.GetDaten().m_artikelPreis.ChangeArtikelPreisTo(Mandant, 15, changed));  // for 20.00
    ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(modus, true, true, daten().get(), log)) << Protokoll();
    // The typed 15.00 stay in both modes: 300 + 15. If the colour were taken for a new one, the
    // 20.00 of the module would be back and the window would cost 320.00.
    EXPECT_EQ(Preis(fenster), 315) << modus;
  }
}

// Each is coloured or not, before and after, for 20.00. The module says that one of them has not changed.
TEST_F(Konstruktion, OfTwoEqualAttachmentsTheUnchangedOneKeepsWhatItHas) {
  using Farben = std::array<bool, 2>;
  // The first flag colours the window too, the second flag just its shutter. That is why the
  // window's own colour has to be left out when the colours are counted below.
  const auto daten = [](const Farben& farbig) {
    auto neu = Technik::CreateDaten({.farbig = farbig[0], .mitRollladen = true});
    const auto zweites = Technik::CreateDaten({.farbig = farbig[1], .mitRollladen = true});
    neu->GetItemSequence(L"anbauten")->AddItem(zweites->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
    return neu;
  };
  // The number gleich is the index of the shutter that is reported as unchanged. In the last case
  // its surcharges are not sent at all, and it must keep its colour nevertheless.
  const struct {
    Farben vorher, nachher;
    int gleich;
    bool genannt = true;  // with its surcharges
  } faelle[] = {{{false, true}, {false, false}, 0},
                {{false, true}, {true, true}, 1},
                {{false, true}, {false, true}, 0},
                {{false, true}, {false, true}, 1},
                {{true, false}, {true, true}, 0, false}};
  // In the second case the first shutter gets a colour while the second is unchanged, so two are
  // expected. In the first case the coloured shutter loses its own, and the unchanged one must not
  // inherit it: none is left.
  for (const auto& [vorher, nachher, gleich, genannt] : faelle) {
    ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten(vorher))));
    auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
    const auto neu = daten(nachher);
    Y_ExchangeItemClass& unveraenderter = *neu->GetItemSequence(L"anbauten")->GetItemClassByIdx(gleich);
    unveraenderter.AddItem(L"anbauchanged", false);
    if (!genannt) unveraenderter.ExtractItemAlive(L"zuschlaege");
    ASSERT_TRUE(fenster.UpdateAuswertungsDaten(neu.get(), log)) << Protokoll();
    // Only colours that refer to an attachment count; the reference of a colour of the window is
    // null.
    const auto farben = std::ranges::count_if(*fenster.GetPosExtensionListe(), [](const IPosExtensionEntry* extension) {
      return extension->IsZuschlagFaktorEntry() && !extension->GetZuschlagFaktorEntry()->GetAnbauRef().IsNull();
    });
    EXPECT_EQ(farben, nachher[0] + nachher[1]) << vorher[0] << vorher[1] << " " << nachher[0] << nachher[1] << gleich;
  }
}

// Two shutters at 100.00, of which only the second has a colour, at 20.00
TEST_F(Konstruktion, WhatOneOfTwoEqualAttachmentsHasIsSoldWithItWhereverTheirWindowGoes) {
  auto daten = Technik::CreateDaten({.mitRollladen = true});
  const auto farbig = Technik::CreateDaten({.farbig = true, .mitRollladen = true});
  daten->GetItemSequence(L"anbauten")->AddItem(farbig->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, std::move(daten))));
  // The document is recalculated before each reading, since the sum would otherwise be that of the
  // state before.
  const auto summe = [&](IBeleg& beleg) {
    return Verlange(beleg.AktualisiereAlles(), "sums"), beleg.GetBelegPositionsSumme(Mandant);
  };
  ASSERT_EQ(summe(angebot), Betrag(300 + 200 + 20));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
  ASSERT_TRUE(fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  // Just the 100.00 of the first shutter drop out. Its equal twin keeps the 20.00 for the colour,
  // so the colour must know which of the two it belongs to and not merely their type.
  EXPECT_EQ(summe(angebot), Betrag(300 + 100 + 20));
  // The same 420.00 are asked of a duplicate and of the saved and loaded document. The link
  // between colour and shutter has to survive both ways.
  EXPECT_EQ(summe(*Y_VorgangManager::CreateBelegDuplikat(vorgang, &angebot)), Betrag(300 + 100 + 20));
  EXPECT_EQ(summe(SpeichereUndLade(angebot)), Betrag(300 + 100 + 20));
}

// The colour costs 20.00 for each. That of the first is on demand too, that of the second goes into the window's price.
TEST_F(Konstruktion, ANewColourIsOfferedLikeItsOwnOneOfTwoEqualAttachments) {
  const auto daten = [](bool farbig) {
    auto neu = Technik::CreateDaten({.mitRollladen = true});
    const auto eines = Technik::CreateDaten({.farbig = farbig, .mitRollladen = true});
    // The attachments are taken from the coloured answer and the rest from the plain one, so the
    // window itself has no colour in either case.
    neu->SetItem(eines->GetItem(L"anbauten")->CreateCopy());
    neu->GetItemSequence(L"anbauten")->AddItem(eines->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
    return neu;
  };
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten(false))));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
  ASSERT_TRUE(fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten(true).get(), log)) << Protokoll();
  // Both shutters get a colour, but the one of the first is as much on demand as its shutter. Were
  // both counted, the window would cost 340.00.
  EXPECT_EQ(Preis(fenster), 300 + 20);
}

// There the colours only name the type of their attachment: 20.00 each, on two shutters at 100.00. Then the first is on
// demand, with its colour.
TEST_F(Konstruktion, InAnOlderRecordTheColourOfTheSecondEqualAttachmentStaysWithItWhatBecomesOfTheFirst) {
  const auto daten = [] {
    auto neu = Technik::CreateDaten({.farbig = true, .mitRollladen = true});
    const auto zweites = Technik::CreateDaten({.farbig = true, .mitRollladen = true});
    neu->GetItemSequence(L"anbauten")->AddItem(zweites->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
    return neu;
  };
  // The first shutter is changed, with or without its colour, while the second is reported as
  // unchanged. The second must come through both updates with what it has.
  const auto aktualisiere = [&](Y_KonstruktionsEntry& fenster, bool farbig) {  // the first alone
    const auto neu = daten();
    Y_ExchangeItemSequence& anbauten = *neu->GetItemSequence(L"anbauten");
    anbauten.GetItemClassByIdx(0)->SetItem(L"with_zuschlagsliste", farbig);
    anbauten.GetItemClassByIdx(1)->AddItem(L"anbauchanged", false);
    return fenster.UpdateAuswertungsDaten(neu.get(), log);
  };
  // Each step changes something about the first shutter or its colour. The number beside it tells
  // how many colours the first has afterwards; the second must have its own in every case.
  const std::pair<std::function<bool(Y_KonstruktionsEntry&, const Y_ID&)>, std::size_t> schritte[] = {
      {[](auto& fenster, const Y_ID& farbe) { return fenster.DeletePosExtension(farbe); }, 0},
      {[&](auto& fenster, const Y_ID& farbe) {  // by another one
         // The item is moved out of an answer that lives until the end of the statement. Nothing
         // refers to that answer later.
         auto neue = Fuelle<Y_ZuschlagFaktorEntry>(
             &fenster, std::make_unique<Y_ExchangeItemClass>(
                           std::move(*daten()->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0))));
         neue->GetDaten().m_artikelNr = L"RAL 7016";
         // The new colour names the type of the shutter and no id. It has to take over the place
         // of the one that it replaces, otherwise it could just as well belong to the second
         // shutter.
         neue->SetAnbauRef(fenster.FindPosExtension(farbe)->GetZuschlagFaktorEntry()->GetAnbauRef());
         return fenster.ExchangePosExtension(farbe, std::move(neue));
       },
       1},
      {[&](auto& fenster, const Y_ID&) { return aktualisiere(fenster, true); }, 1},
      {[&](auto& fenster, const Y_ID&) { return aktualisiere(fenster, false); }, 0},
      {[&](auto& fenster, const Y_ID&) {  // told of the first alone, which has lost it
         // The answer is the shutter itself and not the window. It has no colour, and nothing in
         // it says expressly which of the two equal shutters is meant.
         const auto neu = Technik::CreateDaten({.mitRollladen = true});
         Y_ExchangeItemClass& erster = *neu->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
         erster.SetItem(L"only_anbaudata_changed", true);
         return fenster.UpdateAuswertungsDaten(&erster, log);
       },
       0},
      {[&](auto& fenster, const Y_ID& farbe) {  // after the first was exchanged
         auto neuer = Fuelle<Y_AnbauEntry>(
             &fenster, std::make_unique<Y_ExchangeItemClass>(
                           std::move(*daten()->GetItemSequence(L"anbauten")->GetItemClassByIdx(0))));
         // The exchange comes first. The old colour must have gone over to the new shutter, since
         // it is deleted by its own id right after that.
         return fenster.ExchangePosExtension(fenster.GetAnbauten().at(0)->GetKid(), std::move(neuer)) &&
                fenster.DeletePosExtension(farbe);
       },
       0}};
  for (const auto& [schritt, anzahl] : schritte) {
    ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten())));
    auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
    const auto farben = [&] { return fenster.GetPosExtensionListe()->GetZuschlaege(fenster.GetAnbauten().at(0)); };
    // All colours lose the id of their shutter here, after the position was built. This makes the
    // state of the older record in which just the type is known.
    for (IPosExtensionEntry* extension : *fenster.GetPosExtensionListe())
      if (Y_ZuschlagFaktorEntry* farbe = extension->GetZuschlagFaktorEntry()) farbe->SetAnbau(farbe->GetAnbauRef(), {});
    ASSERT_TRUE(schritt(fenster, farben().at(0)->GetKid())) << Protokoll();
    EXPECT_EQ(farben().size(), anzahl);
    ASSERT_TRUE(fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    // The first shutter is on demand with whatever colour it still has. The price of the window
    // then shows whether the second kept its own: 350 + 20. A lost colour would give 350.00, a
    // wrongly counted one 390.00.
    EXPECT_EQ(Preis(fenster), 350 + 20);
  }
}

// The colour of the window was agreed at 40.00, that of its shutter at 33.00; the module asks for 50.00 and 20.00.
TEST_F(Konstruktion, InTheOldestRecordsTheColoursOfWindowAndShutterKeepTheirPricesToo) {
  // The record is cut as bytes. The reference and the id of the shutter are stored once more by
  // themselves just to learn how many bytes they take at the end. This holds as long as they are
  // the last things that a colour stores; whoever appends a field must adapt it.
  const auto alsAlterSatz = [](Y_ZuschlagFaktorEntry& farbe) {  // which does not tell whether it is the shutter's
    Y_Archive archive, anbau;
    farbe.StoreToArchive(archive);
    farbe.GetAnbauRef().StoreToArchive(anbau);
    farbe.GetAnbauKid().StoreToArchive(anbau);
    std::string bytes = BytesOf(archive);
    bytes.resize(bytes.size() - std::size_t(anbau.Bufsize()));
    // The byte to be changed is found from the text of the kind of mounting, the last place where
    // it occurs: it lies five bytes before that, ahead of a four-byte integer.
    bytes[bytes.rfind(farbe.GetMontageArt().Get().ToUtf8()) - sizeof(std::int32_t) - 1] = 4;
    Y_Archive alter = ArchiveOf(bytes);
    // Both references are emptied before loading. The shortened record does not supply them, and
    // otherwise the old values would stay and the case would test nothing.
    farbe.SetAnbau({}, {});
    farbe.LoadFromArchive(alter);
    // An archive that was cut at the wrong place would be damaged after reading, and the test
    // would stop there.
    return !alter.IsDamaged();
  };
  constexpr Technik::Entwurf bunt{.farbig = true, .mitRollladen = true};
  enum class Antwort { Ganz, RollladenGleich, NurRollladen, FensterWirdWeiss };  // the last with an equal shutter
  // Without a colour of the shutter, the one that is left was agreed at 40.00. When the module
  // then names a colour for both, the window keeps 40.00 and the shutter gets a new one for 20.00.
  // When both were there, their 40.00 and 33.00 hold in whichever form the answer comes.
  const struct {
    bool mitFarbeDesRollladens;
    Antwort antwort;
    double preis;
  } faelle[] = {{true, Antwort::Ganz, 300 + 40 + 33},          {true, Antwort::RollladenGleich, 300 + 40 + 33},
                {true, Antwort::NurRollladen, 300 + 40 + 33},  {false, Antwort::Ganz, 300 + 40 + 20},
                {false, Antwort::NurRollladen, 300 + 40 + 20}, {true, Antwort::FensterWirdWeiss, 300 + 33},
                {false, Antwort::FensterWirdWeiss, 300 + 40}};  // whose it was cannot be known, and the user is told
  for (const auto& [mitFarbe, antwort, preis] : faelle) {
    Y_KonstruktionsEntry& fenster = Fenster(bunt);
    if (!mitFarbe) {
      const auto farben = fenster.GetPosExtensionListe()->GetZuschlaege(fenster.GetAnbauten().at(0));
      ASSERT_TRUE(fenster.DeletePosExtension(farben.at(0)->GetKid()));
    }
    // The first colour in the list gets 40.00 and the next one 33.00. This relies on the window's
    // own colour standing before that of its shutter.
    double vereinbart = 40;
    for (IPosExtensionEntry* extension : *fenster.GetPosExtensionListe())
      if (Y_ZuschlagFaktorEntry* farbe = extension->GetZuschlagFaktorEntry()) {
        bool changed = false;
        const double betrag = std::exchange(vereinbart, 33);
        // The price is typed before the record is made old, because the bytes are taken from the
        // entry as it is at that moment.
        ASSERT_TRUE(farbe->GetDaten().m_artikelPreis.ChangeArtikelPreisTo(Mandant, betrag, changed));
        ASSERT_TRUE(alsAlterSatz(*farbe)) << Protokoll();
      }
    const bool wirdWeiss = antwort == Antwort::FensterWirdWeiss;
    const auto daten = Technik::CreateDaten({.farbig = !wirdWeiss, .mitRollladen = true});
    Y_ExchangeItemClass& rollladen = *daten->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
    // An unchanged shutter is sent without its surcharges. The update cannot learn from the answer
    // whether the shutter had a colour and has to decide by what the position holds.
    if (wirdWeiss || antwort == Antwort::RollladenGleich) {
      rollladen.AddItem(L"anbauchanged", false);
      rollladen.ExtractItemAlive(L"zuschlaege");
    }
    rollladen.SetItem(L"only_anbaudata_changed", antwort == Antwort::NurRollladen);
    ASSERT_TRUE(fenster.UpdateAuswertungsDaten(antwort == Antwort::NurRollladen ? &rollladen : daten.get(), log))
        << Protokoll();
    EXPECT_EQ(Preis(fenster), preis) << mitFarbe << int(antwort);
    // The user is told in just one case: the window becomes white, and a single colour is there of
    // which the record does not say whose it is.
    EXPECT_EQ(Protokoll().find("Der ältere Beleg") != std::string::npos, wirdWeiss && !mitFarbe) << Protokoll();
    // The shutter has one colour in all the cases. In the last of them that is the doubtful one
    // for 40.00, which stays with the shutter and is not dropped.
    EXPECT_EQ(fenster.GetPosExtensionListe()->GetZuschlaege(fenster.GetAnbauten().at(0)).size(), 1u);
  }
}

// Two shutters at 100.00, each with a colour for 20.00, on a window for 350.00
TEST_F(Konstruktion, AColourGoesWithItsAttachmentAlsoWhenThatIsEditedInACopyOrExchanged) {
  const auto anbau = [] { return Technik::CreateDaten({.farbig = true, .mitRollladen = true}); };
  auto daten = anbau();
  daten->GetItemSequence(L"anbauten")->AddItem(anbau()->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, std::move(daten))));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
  const auto summe = [&] {
    return Verlange(angebot.AktualisiereAlles(), "sums"), angebot.GetBelegPositionsSumme(Mandant);
  };
  const auto rollladen = [&](int i) { return fenster.GetAnbauten().at(std::size_t(i)); };
  // The shutter is exchanged for a fresh one with another id and the same type. Colours that are
  // bound to the old id have to move to the new one.
  const auto tausche = [&](int i) {
    const auto neu = anbau();
    return fenster.ExchangePosExtension(
        rollladen(i)->GetKid(),
        Fuelle<Y_AnbauEntry>(&fenster, std::make_unique<Y_ExchangeItemClass>(
                                           std::move(*neu->GetItemSequence(L"anbauten")->GetItemClassByIdx(0)))));
  };
  // The window with its colour costs 350.00, and each shutter 100.00 with 20.00 for its colour:
  // 590.00.
  ASSERT_EQ(summe(), Betrag(350 + 120 + 120));
  const auto farben = [&](int i) { return fenster.GetPosExtensionListe()->GetZuschlaege(rollladen(i)); };
  // The copy has no window as its owner, like one that is edited by itself. It goes back into the
  // window under its own id.
  const auto bearbeiteter = rollladen(1)->CreateCopy(nullptr);
  // A copy that has not been edited must not pass its kind on to the colour, for this would wipe
  // out what was set for the colour alone. The next update differs in the kind, and then the
  // colour follows: 350 + 120.
  ASSERT_TRUE(farben(1).at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>()) &&
              fenster.UpdatePosExtension(bearbeiteter->GetKid(), bearbeiteter.get()));
  EXPECT_TRUE(farben(1).at(0)->GetPosArt()->IsNachtrag()) << "nothing has changed";
  ASSERT_TRUE(bearbeiteter->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) &&
              fenster.UpdatePosExtension(bearbeiteter->GetKid(), bearbeiteter.get()));
  EXPECT_EQ(summe(), Betrag(350 + 120)) << "the second is on demand";
  ASSERT_TRUE(tausche(1));
  EXPECT_EQ(summe(), Betrag(350 + 120 + 120)) << "another one is sold";
  for (const bool zweite : {false, true}) {  // the second gets one more for 50.00, and then another for its first
    auto neue = Fuelle<Y_ZuschlagFaktorEntry>(
        &fenster, std::make_unique<Y_ExchangeItemClass>(
                      std::move(*anbau()->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0))));
    // The first round names the shutter by type and id, the second by type alone. The appended
    // colour makes two. The exchanged one has no id and still belongs to the second shutter,
    // because it takes the place of one that did.
    neue->SetAnbau(rollladen(1)->GetInputsvcEntryId(), zweite ? X_Id() : X_Id(rollladen(1)->GetKid()));
    ASSERT_TRUE(zweite ? fenster.ExchangePosExtension(farben(1).at(0)->GetKid(), std::move(neue))
                       : fenster.AppendPosExtension(std::move(neue)));
    EXPECT_EQ(farben(1).size(), 2u);
  }
  // One colour for 50.00 is left at the second shutter and none at the first. After one more
  // exchange and with the first on demand, 350 + 100 + 50 remain.
  fenster.DeletePosExtension(farben(1).at(0)->GetKid());
  fenster.DeletePosExtension(farben(0).at(0)->GetKid());
  ASSERT_TRUE(tausche(1) && rollladen(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  EXPECT_EQ(summe(), Betrag(350 + 150)) << "the first, which has no colour, is on demand";
  // The colours of the shutters go together with them. The window keeps its own colour: 300 + 50.
  fenster.RemoveAllAnbauEintraege();
  EXPECT_EQ(summe(), Betrag(350));
}

TEST_F(Konstruktion, ThePriceModeOfAnUpdateSaysWhatBecomesOfThePrice) {
  // The new measures raise the sales price from 300.00 to 500.00. The purchase price follows them
  // to 250.00 in either mode; the mode decides about the sales price alone.
  const std::pair<X_Int32, std::pair<double, double>> faelle[] = {// sales price, purchase price
                                                                  {Y_KonstruktivTeil::NachAenderung, {500, 250}},
                                                                  {Y_KonstruktivTeil::VkPreisBleibt, {300, 250}}};
  for (const auto& [modus, preise] : faelle) {
    Y_KonstruktionsEntry& fenster = Fenster();
    ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(modus, true, true,
                                                 Technik::CreateDaten({.breite = 1200, .hoehe = 1500}).get(), log));
    EXPECT_EQ(std::pair(Preis(fenster), EkPreis(fenster)), preise) << modus.GetValue();
  }
}

TEST_F(Konstruktion, WhatWasAgreedForACalculatedOneGrowsWithItsMaterialsAndTimes) {
  constexpr Technik::Entwurf schmal{.typ = Technik::Festfeld}, breit{.typ = Technik::Festfeld, .breite = 2000};
  Y_KonstruktionsEntry& fenster = Fenster(schmal);
  bool changed = false;
  // A fixed window is priced by its materials and times. The agreement is typed as twice that
  // price, and after the change of width the factor must hold and not the amount.
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(2 * Preis(fenster)), changed));
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(Y_KonstruktivTeil::NachAenderung, true, true,
                                               Technik::CreateDaten(breit).get(), log));
  // The comparison is twice the price of a new window with the same width. The tolerance allows
  // for the one cent that doubling a rounded price can bring.
  EXPECT_NEAR(Preis(fenster), 2 * Preis(Fenster(breit)), 0.011);
}

TEST_F(Konstruktion, AShutterThatIsDrawnLaterIsTaxedLikeItsWindow) {
  Y_KonstruktionsEntry& fenster = Fenster();
  // The tax rate of the window is changed before there is a shutter. The shutter that comes with
  // the update has to take the rate from the window and not from the answer.
  fenster.SetMwst(Stammdaten::Mwst7);
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten({}, {}, true, Technik::CreateDaten({.mitRollladen = true}).get(), log));
  EXPECT_EQ(fenster.GetPosExtensionListe()->pLast()->GetIdMwstKey(), Stammdaten::Mwst7);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(428));  // 300.00 and 100.00, and 7 %
}

// Else the next update would find the kind unchanged and refresh the table for good.
TEST_F(Konstruktion, TakesAnotherKindOfEvaluationOnlyTogetherWithItsPrice) {
  Y_KonstruktionsEntry& fenster = Fenster();
  // No price mode is given, so the price is not taken over. The kind of evaluation has to wait as
  // well: the window is still priced from the table, at 300.00.
  ASSERT_TRUE(
      fenster.UpdateKonstruktionsDaten({}, {}, true, Technik::CreateDaten({.typ = Technik::Festfeld}).get(), log));
  EXPECT_TRUE(fenster.GetAuswertBasis().IsPreisAusPreistabellenAuswertung());
  EXPECT_EQ(Preis(fenster), 300);

  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.typ = Technik::Festfeld}).get(), log))
      << Protokoll();
  EXPECT_TRUE(fenster.GetAuswertBasis().IsMatUndZeitenAuswertung());
  EXPECT_EQ(Preis(fenster), Preis(Fenster({.typ = Technik::Festfeld})));
  // This makes sure that the two kinds differ in price at all. Otherwise an update that left
  // everything as it was would pass the line above.
  EXPECT_NE(Preis(fenster), 300);
}

TEST_F(Konstruktion, AnAnswerWithoutItsMaterialListCostsNoMaterials) {
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
  const auto antwort = Technik::CreateDaten({.typ = Technik::Haustuer});
  // An absent list is not an empty one. The update is refused, and the three materials of the door
  // stay; with an empty list it would be calculated without any.
  antwort->ExtractItemAlive(L"materialliste");
  EXPECT_FALSE(tuer.UpdateAuswertungsDaten(antwort.get(), log));
  EXPECT_EQ(tuer.GetMaterialListe().Anzahl(), 3);
}

TEST_F(Konstruktion, ATimeAtAnUnknownWorkplaceIsReported) {
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
  const auto antwort = Technik::CreateDaten({.typ = Technik::Haustuer});
  // The return value is not looked at here. What counts is that the log names the number of the
  // workplace, so that it can be found in the module.
  antwort->GetItemSequence(L"kalkzeitliste")->GetItemClassByIdx(0)->SetItem(L"platznr", 4711);
  tuer.UpdateAuswertungsDaten(antwort.get(), log);
  EXPECT_NE(Protokoll().find("4711"), std::string::npos);
}

TEST_F(Konstruktion, AnAssignmentUpdateTakesTheNewTypeAndLeavesTheMeasures) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem);
  // This answer is for a plain window of one metre by one metre. The price of 570.00 below shows
  // that neither its measures nor its lack of a colour and a shutter is taken over; just the type
  // and the group of goods are.
  const auto typ = Technik::CreateDaten({});
  typ->SetItem(L"id", Y_ID(2999));
  typ->SetItem(L"id_warengruppe", Stammdaten::Tueren);
  ASSERT_TRUE(fenster.UpdateZuordnungsDaten(typ.get(), {}, {}, log)) << Protokoll();
  EXPECT_EQ(fenster.GetInputsvcEntryId(), Y_ID(2999));
  EXPECT_EQ(fenster.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_EQ(Preis(fenster), 570);
}

TEST_F(Konstruktion, AnAssignmentUpdateOfAnAttachmentLeavesItsPriceAndItsRecord) {
  Y_AnbauEntry& rollladen = *Fenster(s_mitAllem).GetAnbauten().at(0);
  const Y_TechnikPosStatus satz = rollladen.GetTechnikPosStatus();
  // The shutter in this answer is smaller and would cost 100.00. Its price of 180.00 stays, and so
  // do the record in the module and the way in which the price is shown, although the answer wants
  // it hidden.
  const auto daten = Technik::CreateDaten({.mitRollladen = true});
  Y_ExchangeItemClass* typ = daten->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
  typ->SetItem(L"id", Y_ID(2199));
  typ->SetItem(L"id_warengruppe", Stammdaten::Tueren);
  typ->SetItem(L"preisdarstellung", Y_AtZubehoerPreisDarst::Verborgen().Get());
  const Y_AtZubehoerPreisDarst darstellung = rollladen.GetPreisDarst();
  ASSERT_TRUE(rollladen.UpdateZuordnungsDaten(typ, {}, {}, log)) << Protokoll();
  EXPECT_EQ(rollladen.GetInputsvcEntryId(), Y_ID(2199));
  EXPECT_EQ(rollladen.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_EQ(rollladen.GetTechnikPosStatus(), satz);
  EXPECT_EQ(rollladen.GetPreisDarst(), darstellung);
  EXPECT_EQ(Preis(rollladen), 180);
}

TEST_F(Konstruktion, ANewSketchTakesItsNameAndLeavesWhatTheUserChoseToShow) {
  Y_KonstruktionsEntry& fenster = Fenster();
  // The name bild is a reference into the window, so each update can be seen through it at once.
  // The sketch has its own holder and is put into the answers from there.
  Y_PictureHolder skizze, &bild = fenster.GetDaten().m_picture;
  skizze.ChangeEmbeddedPictureArchive(Technik::CreateSkript({}));  // any bytes
  // Each call is one answer of the module, with or without a sketch. What comes back is the name
  // of the picture that is shown afterwards.
  const auto erneuere = [&](bool mitSkizze = true) {
    const auto antwort = Technik::CreateDaten({});
    antwort->ExtractItemAlive(L"picture");
    if (mitSkizze) skizze.ToExchangeItem(&antwort->AddNew<Y_ExchangeItemClass>(L"picture"));
    Verlange(fenster.UpdateAuswertungsDaten(antwort.get(), log), Protokoll());
    return bild.GetActivePictureName().ToString();
  };
  const Y_LStringW eigenes = Y_UniversalPictureName(L"EMBEDDED", fenster.GetKid().ToString()).ToString();
  const Y_UniversalPictureName katalog(L"KATALOG", L"DK");

  // The user has removed the picture. A new sketch arrives but is not shown.
  bild.Empty();
  EXPECT_EQ(erneuere(), Y_UniversalPictureName().ToString());
  bild.SetPicture(katalog);
  EXPECT_EQ(erneuere(), katalog.ToString());
  // The sketch is stored in the window under the id of the window although the picture from the
  // catalogue is still shown. The user can change to it later.
  EXPECT_EQ(bild.GetEmbeddedPictureName().ToString(), eigenes);
  EXPECT_EQ(erneuere(false), katalog.ToString());
  EXPECT_EQ(erneuere(), katalog.ToString());
  // The holder is copied as a whole, with the sketch as the shown picture. The next update gives
  // it the name that is made from the id of this window.
  bild = skizze;
  EXPECT_EQ(erneuere(), eigenes);
  // Without a sketch there is nothing left to show, so the name becomes empty. Unlike after Empty
  // above, this was not a choice of the user: the next sketch is shown again.
  EXPECT_EQ(erneuere(false), Y_UniversalPictureName().ToString());
  EXPECT_EQ(erneuere(), eigenes);
}

TEST_F(Konstruktion, RefusesACountThatIsNoneAndADeletedType) {
  // The count comes as text, so it can be negative, too large or no number at all. The last case
  // has a good count but a type that is marked as deleted. Each of the four is refused with a
  // reason in a fresh log.
  for (const auto& [key, wert] : {std::pair<Y_LStringW, Y_LStringW>{L"stueck", L"-1"},
                                  {L"stueck", L"2000000000"},
                                  {L"stueck", L"viele"},
                                  {L"inputsvc_presence", Y_AtPresence::Deleted().Get()}}) {
    Y_KonstruktionsEntry fenster(Y_KidFactory::GetNewKid(), posTab);
    const auto daten = Technik::CreateDaten({});
    daten->SetItem(key, wert);
    Y_ErrorLog gruende;
    EXPECT_FALSE(fenster.SetPosTabEntryData(*daten, gruende)) << wert.ToUtf8();
    EXPECT_GT(gruende.GetNbrOfErrors(), 0);
  }
  const auto daten = Technik::CreateDaten({});
  // Here the item is absent altogether. That is refused like a deleted type, and the message has
  // to contain the key.
  daten->ExtractItemAlive(L"inputsvc_presence");
  EXPECT_FALSE(Y_KonstruktionsEntry(Y_KidFactory::GetNewKid(), posTab).SetPosTabEntryData(*daten, log));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "inputsvc_presence", Protokoll());  // whoever wrote the module can see it
}

TEST_F(Konstruktion, ATakenOverAttachmentGetsARecordOfItsOwnInTheModule) {
  // The status of the shutter is noted before the order is made from the offer. The order must not
  // share the record, else a change in one document would show in the other.
  const Y_TechnikPosStatus satz = Fenster(s_mitAllem).GetAnbauten().at(0)->GetTechnikPosStatus();
  const auto& kopie = dynamic_cast<Y_KonstruktionsEntry&>(*Folge<Y_Auftrag>(angebot).GetPositionsDaten()->pFirst());
  EXPECT_TRUE(kopie.GetAnbauten().at(0)->IsServiceBased());
  EXPECT_NE(kopie.GetAnbauten().at(0)->GetTechnikPosStatus(), satz);
}

TEST_F(Konstruktion, AnUpdateMayConcernItsAttachmentAlone) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem);
  const auto daten = Technik::CreateDaten({.mitRollladen = true});
  Y_ExchangeItemClass* rollladen = daten->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
  // The answer is the shutter itself, marked as the only thing that has changed. The window keeps
  // its 500.00 and its colour. The shutter comes with smaller measures and without a colour:
  // 100.00 in place of 180 + 20.
  rollladen->SetItem(L"only_anbaudata_changed", true);
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(rollladen, log) && angebot.AktualisiereAlles()) << Protokoll();
  EXPECT_EQ(Extensions(fenster), "FARBE ROLL ");
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(500 + 50 + 100));

  // Of two equal ones, the second: its record is named. It is 2 m high now.
  const auto alte = Technik::CreateDaten({.mitRollladen = true}),
             neue = Technik::CreateDaten({.hoehe = 2000, .mitRollladen = true});
  Y_ExchangeItemClass &zweiter = *alte->GetItemSequence(L"anbauten")->GetItemClassByIdx(0),
                      &hoeher = *neue->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
  // The status is copied before the second shutter is moved into its entry below, because the item
  // is empty afterwards. It is the only thing that tells the update which of the two equal
  // shutters is meant.
  hoeher.SetItem(zweiter.GetItem(L"technikposstatus")->CreateCopy());
  ASSERT_TRUE(fenster.AppendPosExtension(
      Fuelle<Y_AnbauEntry>(&fenster, std::make_unique<Y_ExchangeItemClass>(std::move(zweiter)))));
  hoeher.SetItem(L"only_anbaudata_changed", true);
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(&hoeher, log)) << Protokoll();
  // The first shutter keeps 1 m2 at 100.00. The second is 1 m wide and 2 m high and costs 200.00.
  EXPECT_EQ(Preis(*fenster.GetAnbauten().at(0)), 100);
  EXPECT_EQ(Preis(*fenster.GetAnbauten().at(1)), 200);

  // No shutter of this type is in the window, so the update has nothing to work on and is refused.
  hoeher.SetItem(L"id", Y_ID(2199));
  EXPECT_FALSE(fenster.UpdateAuswertungsDaten(&hoeher, log));
}

TEST_F(Konstruktion, ItsAccessoriesMayKeepTheirQuantitiesWhenItsMeasuresChange) {
  Y_KonstruktionsEntry& fenster = Fenster({.breite = 1200});
  const auto& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  // The third argument keeps the accessories out of it. The window shrinks from 1.2 m to 1.0 m and
  // from 400.00 to 300.00, while the sill stays at 1.2 m and 28.80; else it would cost 24.00.
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(Y_KonstruktivTeil::NachAenderung, true, false,
                                               Technik::CreateDaten({}).get(), log));
  EXPECT_EQ(Preis(fenster), 300);
  EXPECT_DOUBLE_EQ(Preis(bank), 1.2 * 24);
}

TEST_F(Konstruktion, ANewOneTakesNoteAndAccessoriesOfTheOneBefore) {
  Y_KonstruktionsEntry& erstes = Fenster({.breite = 1200});
  AddZubehoer<Y_ZubehoerEntry>(erstes, Artikel::CreateDaten(Artikel::Fensterbank));
  erstes.SetNotiz(L"Kran", L"\n");
  auto daten = Technik::CreateDaten({}, 2);
  daten->SetItem(L"notiz", L"Bad");
  // Note and accessories are taken from the last position in the table. Its own note comes first
  // and the former one after it.
  daten->SetItem(L"use_former_notiz", true);
  daten->SetItem(L"use_former_zubehoer", true);
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, std::move(daten))) && angebot.AktualisiereAlles());
  EXPECT_EQ(posTab->pLast()->GetNotiz(L"|"), L"Bad|Kran");
  // The sill that was taken over is measured again: the new window is 1.0 m wide, so it costs
  // 24.00 there and still 28.80 in the first. 428.80 and 2 * 324.00 make 1076.80.
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(400 + 28.8 + 2 * (300 + 24)));
  EXPECT_EQ(Protokoll(), "");

  // The sill of the second window goes on demand and drops out there. In the third it is a fixed
  // part with 24.00. The message tells the user, since something that was merely offered is now
  // charged.
  posTab->pLast()->GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  daten = Technik::CreateDaten({});
  daten->SetItem(L"use_former_notiz", false);
  daten->SetItem(L"use_former_zubehoer", true);
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, std::move(daten))) && angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(400 + 28.8 + 2 * 300 + 300 + 24));
  EXPECT_EQ(Protokoll(),
            "Bisher nur auf Wunsch angeboten, jetzt fest enthalten und mitberechnet: Zubehör BANK zu Position 2 (DK).");
}

TEST_F(Konstruktion, MadeAnewItKeepsItsPiecesAndOnRequestItsAccessories) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem, 2);
  // The reference is used again after the window was made anew. In the mode that keeps the
  // accessories the entry has to stay the same object and must not be replaced by a copy.
  auto& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  bank.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  fenster.SetMwst(Stammdaten::Mwst7);
  fenster.GetDaten().m_artikelZeit.AddTail({});
  const auto erneuere = [&] {
    // The answer names no count, and still two pieces have to remain. It has a shutter but no
    // colours, and the measures are those of 300.00 and 100.00.
    const auto daten = Technik::CreateDaten({.mitRollladen = true});
    daten->SetItem(L"recreate", true);
    daten->SetItem(L"use_former_zubehoer", true);  // it is the latest one itself
    // The answer sends no times. Those that came from the module before must go nevertheless, and
    // the one added by hand above must stay.
    daten->SetItem(L"with_zeitenliste", false);
    Verlange(fenster.SetPosTabEntryData(*daten, log) && angebot.AktualisiereAlles(), Protokoll());
    return angebot.GetBelegPositionsSumme(Mandant);
  };
  posTab->SetMode(Y_PosTab::KeepZubehoer);
  EXPECT_EQ(erneuere(), Betrag(2 * (300 + 100 + 24)));
  EXPECT_EQ(bank.GetIdMwstKey(), Stammdaten::Mwst19) << "as its window has from the module";
  fenster.SetMwst(Stammdaten::Mwst7);
  // Asked by itself, the sill takes the tax rate of its window, which is 7 % at that moment. When
  // the window gets its type anew, and with it 19 %, the sill follows.
  ASSERT_TRUE(bank.UpdateZuordnungsDaten(Artikel::CreateDaten(Artikel::Fensterbank).get(), {}, {}, log));
  EXPECT_EQ(bank.GetIdMwstKey(), Stammdaten::Mwst7);
  ASSERT_TRUE(fenster.UpdateZuordnungsDaten(Technik::CreateDaten({}).get(), {}, {}, log)) << Protokoll();
  EXPECT_EQ(bank.GetIdMwstKey(), Stammdaten::Mwst19);
  // Without the mode the sill is dropped, even though the answer asks for the former accessories:
  // that former position would be the window itself. Two windows with a shutter each make 800.00.
  posTab->ResetMode(Y_PosTab::KeepZubehoer);
  EXPECT_EQ(erneuere(), Betrag(2 * (300 + 100)));
  EXPECT_EQ(Extensions(fenster), "ROLL ");
  EXPECT_EQ(fenster.GetArtikelZeit().Anzahl(), 1) << "that of the clerk, and none of the one before";
}

TEST_F(Konstruktion, MadeAnewItHasTheSamePartsAsANewOne) {
  const auto daten = [](bool erneut) {
    auto neue = Technik::CreateDaten({});
    neue->SetItem(L"recreate", erneut);
    auto griff = Artikel::CreateDaten(Artikel::Griff);
    griff->SetItem(L"kid_mwst", Y_KidFactory::GetKidKeinenEintrag());  // that of the document
    // The handle comes as a part from the module and not from the user. When the window is made
    // anew it is there once, with the same number and the tax rate of the document: 312.50 and 19
    // % are 371.875.
    neue->AddNew<Y_ExchangeItemSequence>(L"stueckliste").AddItem(std::move(griff));
    return neue;
  };
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten(false))));
  IPositionEntry& fenster = *posTab->pLast();
  for (const bool erneut : {false, true}) {
    if (erneut) {
      ASSERT_TRUE(fenster.SetPosTabEntryData(*daten(true), log)) << Protokoll();
    }
    ASSERT_TRUE(angebot.AktualisiereAlles());
    EXPECT_EQ(fenster.GetZubehoerListe()->pFirst()->GetPosNbr().ToString(), L"1");
    EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(371.88)) << erneut;  // 300.00 and 12.50, and their VAT
  }
}

// 4 m of frame and 1 m2 of glass; an hour at the saw and one at the site
TEST_F(Konstruktion, TellsWhatItWouldCostByCalculation) {
  // One type is priced from a table and the other by calculation. The comparison has to give the
  // same costs for both.
  for (const Y_ID typ : {Technik::Fenster, Technik::Festfeld}) {
    Y_KonstruktionsEntry& fenster = Fenster({.typ = typ}, 2);
    const double preis = Preis(fenster);
    const auto vergleich = fenster.CreateVglKalkPreisBearbeiter(Mandant, 0);
    ASSERT_TRUE(vergleich) << Protokoll();
    // The material counts for both pieces: 4 m of frame cost 40.00 and the glass 50.00, which
    // makes 180.00 for two. The wages are expected without that factor, 48.00 for the saw and
    // 52.00 for the site.
    EXPECT_EQ(vergleich->GetGpMaterialPreisAnteilArtikel().GetValue(), Betrag(2 * (40 + 50)));
    EXPECT_EQ(vergleich->GetLohnKosten().GetValue(), Betrag(48 + 52));
    // The comparison is just looked at. It must not turn a window with a table price into a
    // calculated one.
    EXPECT_EQ(Preis(fenster), preis);
  }
}

TEST_F(Konstruktion, PiecesThatAreSplitOffStayInItsSummedPosition) {
  Y_KonstruktionsEntry& fenster = Fenster({}, 3);
  auto fuge = Fuelle<Y_SumPosTabEntry>(posTab, Artikel::CreateDaten(Artikel::Abdichtung));
  ASSERT_TRUE(fuge->SetPosBezugsListe({fenster.GetKid()}) && posTab->AddTail(std::move(fuge)));
  // Two of the three windows become a position of their own at the head of the table. The joint
  // refers to the window by its id and has to cover the new position too: 3 windows with 4 m
  // around each at 4.50 make 54.00.
  ASSERT_TRUE(posTab->AddHead(Y_BelegManager::SplittPosition(posTab, &fenster, 2, NoError())));
  EXPECT_DOUBLE_EQ(Preis(*posTab->pLast()), 3 * 4 * 4.50);
}

TEST_F(Konstruktion, ACopyKeepsBuildingNumbersAndAlternativeOnlyOnRequest) {
  Y_KonstruktionsEntry& fenster = Fenster({}, 3);
  Y_PositionsBauNummer nummern;
  ASSERT_TRUE(fenster.GetPosBauNummer(nummern));
  // The three pieces have a numbered range from 2 to 3.
  nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerBereichEintrag>(L"EG", 2, 3));
  ASSERT_TRUE(fenster.SetPosBauNummer(nummern));
  Y_AlternativText eiche;
  eiche.SetKid(Y_ID(77));
  // The alternative has to be known to the business case before the window can refer to it by its
  // id.
  vorgang->GetAlternativenTexte().AddTail(eiche);
  fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(eiche.GetKid()));
  ASSERT_TRUE(fenster.ContainsBaunummern());
  // One setting decides about both. Without it the copy has no building numbers and is an ordinary
  // position; with it both are as in the window.
  for (const bool behalten : {false, true}) {
    const auto kopie = Y_BelegManager::CreatePositionsKopie(posTab, &fenster, Y_LumoCopySettings(behalten));
    EXPECT_EQ(dynamic_cast<Y_KonstruktionsEntry&>(*kopie).GetBaunummernAsString(L","),
              behalten ? fenster.GetBaunummernAsString(L",") : L"");
    EXPECT_EQ(kopie->IsAlternativ(), behalten);
  }
}

// ---- Variants

class Variante : public TestTechnik {
 protected:
  Y_KonstruktionsVarEntry* AddVariante(const IPositionEntry& von,
                                       const Technik::Aenderung& aenderung = {.hoehe = 1500.0}) {
    auto neu = CreateVariante(von, aenderung);
    // The pointer is taken before the table becomes the owner. It is valid as long as the table
    // keeps this very object.
    Y_KonstruktionsVarEntry* const hoeher = neu.get();
    Verlange(posTab->AddTail(std::move(neu)), "variant");
    return hoeher;
  }
  // A copy of a variant is a whole window, so its price is that of the window plus the difference.
  // It stays in the table, and later sums contain it.
  double PreisDerKopie(const IPositionEntry& position) {
    Verlange(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, &position), {}), "copy");
    return Preis(*posTab->pLast());
  }
  // The order of these two members matters: the variant is built from the window, and members are
  // initialised as they are declared. So the window stands at place 0 and the variant at 1. At 1.0
  // m by 1.5 m the variant would cost 380.00 by itself and costs 80.00 more than its window.
  Y_KonstruktionsEntry& basis = Fenster();
  Y_KonstruktionsVarEntry* const variante = AddVariante(basis);
};

TEST_F(Variante, CountsAgainWhenItsWindowIsPutBack) {
  // The window is taken out alive and put behind its variant. The variant has to find the same
  // object again, although for a moment there was none in the table.
  ASSERT_TRUE(posTab->AddTail(posTab->ExtractAliveAt(Y_ListPos(0))) && angebot.AktualisiereAlles());
  EXPECT_EQ(variante->GetRefKonstruktion(), posTab->pLast());
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(380));
}

TEST_F(Variante, FollowsItsWindowAlsoWhenAnEditorHeldAnOlderCopyOfThat) {
  // The copy is taken before the second variant exists and does not know of it. When it replaces
  // the window, that variant must still be found and follow: at a width of 1.5 m the difference is
  // 100.00.
  auto kopie = basis.CreateCopy(posTab);
  Y_KonstruktionsVarEntry& neue = *AddVariante(basis);
  ASSERT_TRUE(posTab->UpdateAt(Y_ListPos(0), std::move(kopie)));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pFirst());
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.breite = 1500}).get(), log));
  ASSERT_TRUE(fenster.DoAfterUpdate()) << Protokoll();
  EXPECT_EQ(Preis(neue), 500 - 400);
}

TEST_F(Variante, FollowsItsWindowAlsoBackToFormerMeasures) {
  // The former measures come back in two ways: the old copy replaces the window in the table, or
  // its contents are copied into the window and the table is told.
  for (const bool inDerTabelle : {false, true}) {
    auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pFirst());
    // Window and variant get the same time stamp, so the times alone cannot tell that the variant
    // is out of date. Set to tomorrow, they are even later than any real change.
    const auto beideVon = [&](const Y_DateTime& stand) {
      for (Y_KonstruktionsEntry* konstruktion : {&fenster, variante->GetVarKonstruktion()})
        konstruktion->GetKonstruktionsWerte().m_technikStand = stand;
    };
    beideVon({});
    auto kopie = fenster.CreateCopy(posTab);
    ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.breite = 1500}).get(), log));
    ASSERT_TRUE(posTab->UpdateAt(Y_ListPos(0), &fenster)) << Protokoll();
    EXPECT_EQ(Preis(*variante), 500 - 400);
    beideVon(Y_DateTime(Y_Date::GetCurrentDate().AddDays(1)));  // the clock of another computer is ahead
    ASSERT_TRUE(inDerTabelle ? fenster.CopyFrom(kopie.get()) && posTab->UpdateAt(Y_ListPos(0), &fenster)
                             : posTab->UpdateAt(Y_ListPos(0), std::move(kopie)));
    EXPECT_EQ(Preis(*variante), 380 - 300);
  }
}

TEST_F(Variante, CostsAndWeighsWhatItHasBeyondItsBaseAndFollowsThat) {
  EXPECT_EQ(Preis(*variante), 380 - 300);
  EXPECT_DOUBLE_EQ(variante->GetGewicht().GetValue(), 15);

  // A variant that is younger than the change of its window would be taken for up to date if just
  // the times were compared. It has to follow nevertheless.
  const Y_DateTime morgen(Y_Date::GetCurrentDate().AddDays(1));  // built on a computer whose clock is ahead
  variante->GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = morgen;
  ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({.breite = 1500}).get(), log));
  ASSERT_TRUE(basis.DoAfterUpdate()) << Protokoll();
  EXPECT_EQ(Preis(*variante), 500 - 400);

  const Y_ID kid = variante->GetKid();
  // After loading, the variant needs both its link to the window and its own construction. That
  // one measures 1.5 m by 1.5 m by now and weighs 67.5.
  const auto& geladen =
      dynamic_cast<Y_KonstruktionsVarEntry&>(*SpeichereUndLade(angebot).GetPositionsDaten()->pFindPosition(kid));
  EXPECT_EQ(Preis(geladen), 100);
  ASSERT_TRUE(geladen.GetRefKonstruktion() && geladen.GetVarKonstruktion());
  EXPECT_DOUBLE_EQ(geladen.GetVarKonstruktion()->GetGewicht().GetValue(), 67.5);
}

TEST_F(Variante, CountsBesideAWindowThatCountsAndIsFaultyWithoutOne) {
  const auto erwarte = [&](double summe, bool fehlerhaft) {
    ASSERT_TRUE(angebot.AktualisiereAlles());
    EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(summe));
    EXPECT_EQ(variante->GetCauseInValid().GetErrorLevel() > 0, fehlerhaft);
  };
  erwarte(380, false);
  // A window on demand takes its variant out of the sum: a difference cannot be sold by itself.
  // The variant says so as a fault until the window counts again. When the window is deleted, the
  // fault comes back.
  ASSERT_TRUE(basis.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && basis.DoAfterUpdate());
  erwarte(0, true);
  ASSERT_TRUE(basis.ResetPosArt() && basis.DoAfterUpdate());
  erwarte(380, false);
  ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(0)));
  erwarte(0, true);
}

TEST_F(Variante, IsNotSoldByACopyOfAllLinesWhileItsWindowIsAnOptionOrGone) {
  // An ordinary position for 50.00 shows that the copy is made at all. The variant must not get
  // into it, neither as the difference of 80.00 nor as a whole window.
  AddPosition(angebot, 1, 50);
  const auto erwarte = [&] {
    auto& kopie = Neu<Y_Angebot>();
    ASSERT_TRUE(kopie.KopiereAllePositionenAusVorgBeleg(&angebot, {}) && kopie.AktualisiereAlles());
    EXPECT_EQ(kopie.GetBelegPositionsSumme(Mandant), Betrag(50));
  };
  ASSERT_TRUE(basis.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && basis.DoAfterUpdate());
  erwarte();
  ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(0)));
  erwarte();
}

TEST_F(Variante, WhoeverSellsItHearsWhichAccessoriesItsWindowHad) {
  PreisDerKopie(*variante);
  EXPECT_EQ(GetMeldungen(), "");
  // The handle is a fixed part of the window and the sill is on demand. Whoever sells the variant
  // is told of the handle alone, for the sill was not part of the price before.
  AddZubehoer<Y_ZubehoerEntry>(basis, Artikel::CreateDaten(Artikel::Griff));
  AddZubehoer<Y_ZubehoerEntry>(basis, Artikel::CreateDaten(Artikel::Fensterbank))
      .SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  PreisDerKopie(*variante);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Bitte ergänzen Sie: Fenstergriff weiß.", GetMeldungen());
}

TEST_F(Variante, OfAWindowThatWasAnOptionIsSoldWithItsSurcharges) {
  Y_KonstruktionsEntry& fenster = Fenster({.farbig = true});
  // The variant is made while its window is on demand, and its parts must not keep that state. The
  // sum has to grow by the whole price of the copy, with nothing left out as an option.
  fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  const Y_KonstruktionsVarEntry& damalige = *AddVariante(fenster);
  ASSERT_TRUE(fenster.ResetPosArt() && angebot.AktualisiereAlles());
  const Y_Currency bisher = angebot.GetBelegPositionsSumme(Mandant);
  const double preis = PreisDerKopie(damalige);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), bisher + Betrag(preis));
}

// The window costs 80.00 more, and its shutter 50.00.
TEST_F(Variante, FollowsWhatWasChangedWithoutAWordToTheTable) {
  Y_KonstruktionsEntry& fenster = Fenster({.mitRollladen = true});
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  bool changed = false;
  // The shutter costs 50.00 in place of 100.00. In the variant it is 1.5 m high and would cost
  // 75.00 with that discount, so the difference is 80 + 25.
  ASSERT_TRUE(rollladen.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(50, changed));
  Y_KonstruktionsVarEntry& hoehere = *AddVariante(fenster);
  EXPECT_EQ(Preis(hoehere), 80 + 25);
  // With a discount of its own the variant no longer uses that of the shutter. Its 20 % go off the
  // difference of the list prices: 0.8 * 130 = 104.00.
  ASSERT_TRUE(hoehere.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(20, changed));
  EXPECT_EQ(Preis(hoehere), 0.8 * (80 + 50));
  // The shutter of the window no longer counts, so the one of the variant is charged in full: 0.8
  // * (80 + 150) = 184.00.
  rollladen.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  EXPECT_EQ(Preis(hoehere), 0.8 * (80 + 150)) << "which has one, and its window has none";
  fenster.SetWarenGruppe(Stammdaten::Tueren);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_EQ(hoehere.GetWarenGruppe(), Stammdaten::Tueren);
}

TEST_F(Variante, CostsTheSameWhateverUnitItsShutterIsShownIn) {
  IEinheit paar = *YGetEinheitenServer().GetEntry(Stammdaten::Stueck);
  paar.SetKid(Y_KidFactory::GetNewKid());
  paar.SetKurzBez(L"Paar");
  // One of these units stands for two pieces. Shown in pairs, the quantity of the shutter is
  // another number, and the comparison with the variant must not use it as it stands.
  paar.SetZaehler(2);
  ASSERT_TRUE(YGetEinheitenServer().Save(paar, NoError()));
  Y_KonstruktionsEntry& fenster = Fenster({.mitRollladen = true});
  bool changed = false;
  const auto menge = fenster.GetAnbauten().at(0)->CreateMengenBearbeiter(true);
  ASSERT_TRUE(menge->ChangeAnzeigeEinheitTo(YGetEinheitenServer().GetEntry(paar.GetKid()), changed));
  EXPECT_EQ(Preis(*AddVariante(fenster)), 80 + 50);
}

TEST_F(Variante, GoesAlongWithItsWindowToEveryPriceBasis) {
  using Basis = Y_AtArtikelPreisBasis;
  for (const Y_ID& typ : {Technik::Festfeld, Technik::Fenster}) {
    // The second window has the measures of the variant and serves as the measure for it. For each
    // price basis the variant must cost what the two windows differ by.
    Y_KonstruktionsEntry &fenster = Fenster({.typ = typ}), &hoch = Fenster({.typ = typ, .hoehe = 1500});
    const Y_KonstruktionsVarEntry& variante = *AddVariante(fenster);
    for (const Basis& basis : {Basis::VKPreis(), Basis::Kalkulation(), Basis::EKPreis(), Basis::VKPreisTeilKalk()}) {
      ASSERT_TRUE(fenster.SetPreisBasis(basis.Get()) && hoch.SetPreisBasis(basis.Get()));
      EXPECT_DOUBLE_EQ(Preis(variante), Preis(hoch) - Preis(fenster)) << basis.Get().ToUtf8();
      // A variant that is added after the basis was changed has to cost as much as one that has
      // followed the change.
      EXPECT_DOUBLE_EQ(Preis(*AddVariante(fenster)), Preis(variante)) << "a new one, " << basis.Get().ToUtf8();
    }
    ASSERT_TRUE(fenster.ChangeAuswertungToKalkulation() && hoch.ChangeAuswertungToKalkulation() &&
                fenster.DoAfterUpdate());
    EXPECT_NEAR(Preis(variante), Preis(hoch) - Preis(fenster), 0.05) << "by materials and times";
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// An earlier program left it calculated when its window was no longer.
TEST_F(Variante, ThatWasLeftCalculatedIsPricedLikeItsWindowWhenItIsRenewed) {
  // The field is set directly so that the window does not hear of it. Renewing the evaluation has
  // to bring the variant back to the basis of its window, and with it to 80.00.
  variante->GetDaten().m_preisBasis = Y_AtArtikelPreisBasis::Kalkulation();
  ASSERT_TRUE(angebot.AktualisiereAuswertung(nullptr)) << Protokoll();
  EXPECT_EQ(variante->GetPreisBasis(), basis.GetPreisBasis());
  EXPECT_EQ(Preis(*variante), 80);
}

// With the same shutter it costs what the colour of that does, and without any as much less as that costs.
TEST_F(Variante, FollowsAShutterThatIsCalculated) {
  Y_KonstruktionsEntry& fest = Fenster({.typ = Technik::Festfeld, .mitRollladen = true});
  const Y_KonstruktionsVarEntry& farbig = *AddVariante(fest, {.farbig = true});
  const Y_KonstruktionsVarEntry& ohne = *AddVariante(fest, {.mitRollladen = false});
  Y_AnbauEntry& rollladen = *fest.GetAnbauten().at(0);
  bool changed = false;
  // A typed price stands on the shutter before it is calculated. The calculation must not carry it
  // into the variants: the one with the same shutter still differs by the 20.00 for the colour.
  ASSERT_TRUE(rollladen.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(250), changed));
  ASSERT_TRUE(rollladen.SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get()));
  EXPECT_EQ(Preis(farbig), 20);
  Y_KalkSchema teurer = angebot.GetKalkulationsSchema();
  teurer.SetMaterialGMKGesamt(33);
  // The higher surcharge on materials changes the shutter, but it does so on both sides. What the
  // variant has in common with its window cancels out.
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(teurer, nullptr));
  EXPECT_EQ(Preis(farbig), 20);
  EXPECT_EQ(std::pair(Preis(rollladen), Preis(ohne)), std::pair(92.34, -92.34));
}

// The window is built piece by piece then: its colour is hidden again before its shutter is there.
TEST_F(Variante, KeepsATypedPriceWhenItsWindowIsMeasuredAnewAndItCostsTheSame) {
  const Technik::Entwurf entwurf{.farbig = true, .mitRollladen = true};
  Y_KonstruktionsEntry& fenster = Fenster(entwurf);
  Y_KonstruktionsVarEntry& gleiche = *AddVariante(fenster, {.mitRollladen = true});
  // All parts are hidden and so offset in the window. While the window is built anew, it passes
  // through states in which it really differs from the variant, and none of them may replace the
  // typed price.
  for (IPosExtensionEntry* const teil : *fenster.GetPosExtensionListe())
    teil->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
  bool changed = false;
  ASSERT_TRUE(gleiche.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(50), changed));
  Y_ErrorLog log;
  auto breiter = entwurf;
  breiter.breite = 1500;
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(2, true, true, Technik::CreateDaten(breiter).get(), log));
  ASSERT_TRUE(fenster.DoAfterUpdate());
  // The variant is made from the same parts and goes to the same width, so the difference did not
  // change. The typed 50.00 hold.
  EXPECT_EQ(Preis(gleiche), 50);
}

// Only the difference of its purchase prices is known anew.
TEST_F(Variante, KeepsThePriceThatHasFollowedATypedPurchasePriceWhenItsWindowIsDrawnAnew) {
  bool changed = false;
  ASSERT_TRUE(
      variante->CreatePreisBearbeiter(Mandant, 0)->ChangeEkPreisTo(Betrag(50), false, false, changed, NoError()));
  const double gefolgt = Preis(*variante);
  // This checks that the purchase price has moved the sales price at all. Otherwise the last line
  // would prove nothing.
  EXPECT_NE(gefolgt, 80);
  // With an empty time stamp the construction of the variant counts as out of date, so the update
  // really goes through it although the measures are the same.
  variante->GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = {};
  ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({}).get(), log) && basis.DoAfterUpdate());
  EXPECT_EQ(Preis(*variante), gefolgt);
}

// The colour of its shutter has the number of the window's.
TEST_F(Variante, WithAShutterLeavesThatWhatTheColourOfTheWindowGets) {
  Y_KonstruktionsEntry& fenster = Fenster({.farbig = true});
  const Y_KonstruktionsVarEntry& mitRollladen = *AddVariante(fenster, {.mitRollladen = true});
  // First the colour of the window gets a typed price and then the window itself. The variant adds
  // a shutter with a colour, 100 + 20. If the colours were matched by number, the 250.00 would get
  // into this difference.
  for (IPosTabEntry* entry :
       {static_cast<IPosTabEntry*>(fenster.GetPosExtensionListe()->pFirst()), static_cast<IPosTabEntry*>(&fenster)}) {
    bool changed = false;
    ASSERT_TRUE(entry->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(250), changed));
    EXPECT_EQ(Preis(mitRollladen), 100 + 20);
  }
}

TEST_F(Variante, WithNewMeasuresHasTheDiscountOfItsWindowInPlaceOfATypedPrice) {
  bool changed = false;
  ASSERT_TRUE(variante->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(50), changed));
  ASSERT_TRUE(basis.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(10, changed));
  // The discount of the window does not touch a price that was typed for the variant. That changes
  // when the measures do: the difference is 100.00 then, and the 10 % of the window make it 90.00.
  EXPECT_EQ(Preis(*variante), 50);
  variante->GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = {};  // not in the same millisecond
  ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({.breite = 1500}).get(), log) && basis.DoAfterUpdate());
  EXPECT_EQ(Preis(*variante), 90);

  // What was typed as a discount on the list price is one on the new list price, too.
  ASSERT_TRUE(variante->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(50), changed));
  variante->GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = {};
  ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({}).get(), log) && basis.DoAfterUpdate());
  EXPECT_EQ(Preis(*variante), 40);
}

TEST_F(Variante, FollowsAPriceThatIsTypedForItsWindow) {
  bool changed = false;
  // The variant follows at once, without DoAfterUpdate: 80.00 less 10 %.
  ASSERT_TRUE(basis.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(10, changed));
  EXPECT_EQ(Preis(*variante), 72);
  // Unless it gets one of its own, be it that of the list
  ASSERT_TRUE(variante->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(80), changed));
  ASSERT_TRUE(posTab->UpdateAt(posTab->GetLastPos(), variante) && posTab->AktualisiereAlles());
  EXPECT_EQ(Preis(*variante), 80);

  // It may name a unit that somebody has deleted meanwhile.
  const Y_ID fenster = basis.GetKid();
  Y_PosTab& geladene = *SpeichereUndLade(angebot).GetPositionsDaten();
  // The loaded document refers to a unit that is no longer there. The variant cannot follow the
  // new discount then, and this has to be reported and not passed over.
  ASSERT_TRUE(YGetEinheitenServer().Delete(Stammdaten::Stueck, NoError()));
  geladene.pFindPosition(fenster)->CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(20, changed);
  EXPECT_TRUE(errors.Has(L"LUMO_ERR_VARIANTE_BESCHAEDIGT")) << Protokoll();
}

TEST_F(Variante, FollowsTheDiscountsOfAWindowThatIsGivenAway) {
  const auto preis = [&] { return basis.CreatePreisBearbeiter(Mandant, 0); };
  bool changed = false;
  // The window costs nothing by a typed price and not by a discount. Taken as a ratio, the zero
  // would make the variant free as well, but it keeps its 80.00. Discounts that are typed
  // afterwards do reach it: 64.00, and then half of that.
  ASSERT_TRUE(preis()->ChangeVerkaufsPreisTo(Betrag(0), changed));
  EXPECT_EQ(Preis(*variante), 80);
  ASSERT_TRUE(preis()->ChangeRabattProzentInternTo(20, changed) && basis.DoAfterUpdate());
  EXPECT_EQ(Preis(*variante), 64);
  ASSERT_TRUE(preis()->ChangeRabattProzentExternTo(50, changed) && basis.DoAfterUpdate());
  EXPECT_EQ(Preis(*variante), 32);
}

TEST_F(Variante, IsNamedByItsOwnNumberWhenItHasNoPrice) {
  // At 2.5 m the variant is beyond the end of the price table. The message must name the variant
  // and not the window in the first position from which it was built.
  Y_KonstruktionsVarEntry& zuHoch = *AddVariante(basis, {.hoehe = 2500.0});
  EXPECT_EQ(GetMeldungen().find("Position 1"), std::string::npos) << GetMeldungen();
  // The number is changed between the rounds and has to be the current one each time. The
  // construction within the variant gets it too, since the messages of the evaluation come from
  // there.
  for (const char* nummer : {"3", "7"}) {
    errors.Clear();
    zuHoch.SetPosNbr(Y_LStringW::FromUtf8(nummer));
    ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({.breite = 1200}).get(), log));
    ASSERT_TRUE(posTab->UpdateAt(Y_ListPos(0), &basis));
    EXPECT_NE(GetMeldungen().find("Position " + std::string(nummer) + " (DK)"), std::string::npos) << GetMeldungen();
    EXPECT_EQ(zuHoch.GetVarKonstruktion(true)->GetPosNbr(), zuHoch.GetPosNbr());
  }
}

// A lower one was offered for 0.00, as if it cost the same.
TEST_F(Variante, SaysWhenItsWindowHasNoPriceToCompareItWith) {
  // At 1.0 m the window has a price, and the variant costs 80.00. At 2.5 m it has none: the
  // variant shows 0.00, and the log has to name the window as the cause.
  for (const double hoehe : {1000.0, 2500.0}) {  // the table ends at 2 m
    ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({.hoehe = hoehe}).get(), log));
    Y_ErrorLog gesagt;
    ASSERT_TRUE(variante->UpdateChangeSkript(Technik::CreateSkript({.hoehe = 1500.0}), gesagt));
    EXPECT_EQ(Preis(*variante), hoehe > 2000 ? 0 : 380 - 300);
    EXPECT_EQ(YAsError(gesagt).ToString().ToUtf8().find("Position 1 (DK)") != std::string::npos, hoehe > 2000);
  }
}

TEST_F(Variante, StaysAsItWasWhenTheModuleCannotBuildTheChange) {
  const X_Blob skript(variante->GetChangeSkript());
  // The module cannot build a height of 10 mm. The variant must be left entirely as it was, with
  // its old script and its price, and not half changed.
  EXPECT_FALSE(variante->UpdateChangeSkript(Technik::CreateSkript({.hoehe = 10.0}), log));
  EXPECT_GT(log.GetNbrOfErrors(), 0);
  EXPECT_EQ(X_Blob(variante->GetChangeSkript()), skript);
  EXPECT_EQ(Preis(*variante), 80);
  // Nor can it be changed without its window.
  variante->ResetRefKonstruktion();
  Y_ErrorLog ohneFenster;
  EXPECT_FALSE(variante->UpdateChangeSkript(Technik::CreateSkript({.breite = 1500.0}), ohneFenster));
  // There is exactly one reason, the window that is gone. No errors may follow from trying to
  // build it nevertheless.
  EXPECT_EQ(ohneFenster.GetNbrOfErrors(), 1);
}

TEST_F(Variante, GetsTheDiscountOfItsBaseUnlessItHasOneOfItsOwn) {
  auto typ = Technik::CreateDaten({});
  // Only this window has a group of discounts, which gives 10 % with the schema. Its variant gets
  // the same: 300.00 become 270.00, and 80.00 become 72.00. The window of the fixture has no such
  // group, and its variant stays at 80.00.
  typ->SetItem(L"id_rabattgruppe", Stammdaten::RabattGruppe);
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, std::move(typ))));
  const Y_KonstruktionsVarEntry& hoeher = *AddVariante(*posTab->pLast());
  const Y_Rabattschema& schema = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
  Y_LumoRabattierungsSettings settings;
  settings.SetUseInitialRG(true);
  ASSERT_TRUE(angebot.ChangeRabattSchemaTo(schema, settings, nullptr)) << Protokoll();
  EXPECT_EQ(Preis(*hoeher.GetRefKonstruktion()), 270);
  EXPECT_EQ(Preis(hoeher), 72);
  EXPECT_EQ(PreisDerKopie(hoeher), 270 + 72);
  EXPECT_EQ(Preis(*variante), 80);

  bool changed = false;
  ASSERT_TRUE(variante->CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(25, changed));
  // Without the setting, the typed 25 % survive the change of the schema. With it, the discount is
  // set back to that of the group, and as there is none the variant costs 80.00 again.
  ASSERT_TRUE(angebot.ChangeRabattSchemaTo(schema, {}, nullptr));
  EXPECT_EQ(Preis(*variante), 60);
  ASSERT_TRUE(angebot.ChangeRabattSchemaTo(schema, settings, nullptr));
  EXPECT_EQ(Preis(*variante), 80);
}

// It has 1 m of frame, 0.5 m2 of glass and a quarter of an hour at the saw more than its base.
TEST_F(Variante, IsCalculatedLikeItsBase) {
  ASSERT_TRUE(basis.ChangeAuswertungToKalkulation() && variante->ChangeAuswertungToKalkulation()) << Protokoll();
  EXPECT_NEAR(Preis(*variante), Preis(Fenster({.typ = Technik::Festfeld, .hoehe = 1500})) - Preis(basis), 0.05);

  Y_KalkSchema schema;
  schema.SetKurzBez(L"KNAPP");
  // The schema has a single surcharge of 10 %. The window needs 40 + 50 for materials and 48 + 52
  // for work, so 190.00 become 209.00. The variant has its own additional needs of 47.00, which
  // become 51.70. Sold as a whole both add up to 260.70.
  schema.GetKalkZuschlagIterator() = {{Y_AtKalkZuschlagArt::HerstellKosten(), L"Arbeitsvorbereitung", 10}};
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(schema, nullptr)) << Protokoll();
  EXPECT_DOUBLE_EQ(Preis(basis), 209);
  EXPECT_DOUBLE_EQ(Preis(*variante), 51.70);  // 10 + 25 + 12, and 10 %
  EXPECT_DOUBLE_EQ(PreisDerKopie(*variante), 260.70);
  ASSERT_TRUE(variante->ApplyKalkSchema(schema, Y_ObjektKalkulationSettings(), Y_OptimierteKalkulationSettings()));
  EXPECT_DOUBLE_EQ(Preis(*variante), 51.70);  // nothing was optimised
}

// All need more of the bars than was reckoned; the shutter, which comes as a whole, is not cut from any. A higher one
// is free like its window.
TEST_F(Variante, IsCutFromTheSameBarsAsItsWindow) {
  Y_KonstruktionsEntry& fenster = Fenster({.typ = Technik::Festfeld, .mitRollladen = true});
  Y_KonstruktionsVarEntry& gleiche = *AddVariante(fenster, {.mitRollladen = true});
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  Y_KonstruktionsEntry& geschenkt = Fenster({.typ = Technik::Festfeld});
  Y_KonstruktionsVarEntry& hoehere = *AddVariante(geschenkt, {.hoehe = 1500.0});
  bool changed = false;
  ASSERT_TRUE(geschenkt.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(100, changed));
  Y_OptKalkSettingsEntry verschnitt;
  verschnitt.SetAnpassung(60);
  // An adjustment is set just for materials that can be optimised. The keys are taken from the
  // window, and its variants have to find their own bars under the same ones.
  Y_OptimierteKalkulationSettings stangen;
  for (const Y_Material* material : fenster.GetMaterialListe())
    if (material->IsOptimierbar()) stangen.SetAdjustment(material->GetOptKalkKey(1), verschnitt);
  IPosTabEntry* const alle[] = {&fenster, &rollladen, &gleiche, &geschenkt, &hoehere};
  // All five are turned to calculation before the adjustments are applied to any of them. So no
  // variant is compared with a window that is still in the former state.
  for (IPosTabEntry* entry : alle) ASSERT_TRUE(entry->ChangeAuswertungToKalkulation()) << Protokoll();
  for (IPosTabEntry* entry : alle)
    ASSERT_TRUE(entry->ApplyKalkSchema(angebot.GetKalkulationsSchema(), Y_ObjektKalkulationSettings(), stangen));
  ASSERT_TRUE(angebot.AktualisiereAlles());
  // The variant equals its window, so it must cost nothing more, to the cent. If the adjustment
  // reached just one of the two, the difference would show here.
  EXPECT_EQ(std::tuple(Preis(fenster), Preis(rollladen), Preis(gleiche)), std::tuple(406.10, 72.90, 0.0));
  // The window has a discount of 100 %, and its variant has it as well, so its additional height
  // is free.
  EXPECT_EQ(Preis(hoehere), 0);
}

TEST_F(Variante, AndItsBaseKnowEachOtherUnderNewIdsUntilItIsDeleted) {
  // Both ids are changed, first that of the variant and then that of the window. The link must
  // still lead to the same object afterwards, and changes must still arrive, as the tax rate
  // shows.
  ASSERT_TRUE(variante->ChangeIdTo(Y_KidFactory::GetNewKid()) && basis.ChangeIdTo(Y_KidFactory::GetNewKid()));
  EXPECT_EQ(variante->GetRefKonstruktion(), &basis);
  basis.SetMwst(Stammdaten::Mwst7);
  ASSERT_TRUE(basis.DoAfterUpdate());
  EXPECT_EQ(variante->GetIdMwstKey(), Stammdaten::Mwst7);

  // The variant is the last line. Once it is deleted the window must not refer to it any longer.
  ASSERT_TRUE(posTab->RemoveAt(posTab->GetLastPos()));
  EXPECT_FALSE(basis.HasRefToKonstruktionsVarEntry());
}

TEST_F(Variante, ThatWasOnlyOfferedIsSoldWithAllItsParts) {
  Y_KonstruktionsVarEntry& angeboten = *AddVariante(AddKonstruktion(angebot, {.mitRollladen = true}));
  ASSERT_TRUE(angeboten.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  Y_KonstruktionsEntry gewaehlt(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(gewaehlt.CopyFromKonstruktionsVarEntry(&angeboten));
  // The shutter comes over from the variant on demand as well. This is checked first, because the
  // loop below would otherwise pass without having tested anything.
  ASSERT_TRUE(gewaehlt.HasExtension() && gewaehlt.GetPosExtensionListe()->pFirst()->IsBedarf());
  ASSERT_TRUE(gewaehlt.ResetPosArt());
  for (const IPosExtensionEntry* teil : *gewaehlt.GetPosExtensionListe()) EXPECT_FALSE(teil->IsBedarf());
}

TEST_F(Variante, BecomesTheWholeConstructionAndOutlivesItsBase) {
  // Both are set on the window after its variant was made. The whole construction has to take them
  // from there, as they do not come from the change that makes the variant.
  Y_ArtikelBAnweisungListe bohrungen;
  bohrungen.emplace_back().SetKey(L"ENTWÄSSERUNG");
  basis.SetBearbeitungsListe(bohrungen);
  basis.SetUseBelegAnforderungen(false);
  Y_KonstruktionsEntry ganz(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(ganz.CopyFromKonstruktionsVarEntry(variante));
  EXPECT_EQ(Preis(ganz), 380);
  EXPECT_EQ(ganz.GetBearbeitungsListe().Anzahl(), 1);
  EXPECT_FALSE(ganz.UseBelegAnforderungen());

  ASSERT_TRUE(angebot.ChangeInternenRabattTo(10.0, nullptr));
  Y_ListPos pos;
  ASSERT_TRUE(posTab->pFindKey(basis.GetKid(), pos) && posTab->RemoveAt(pos));
  EXPECT_EQ(variante->GetRefKonstruktion(), nullptr);
  // The variant has lost its window but still holds the whole construction, so a copy costs 380.00
  // less the 10 % of the document. When that discount is taken back, the copy costs the full
  // 380.00 again.
  EXPECT_EQ(PreisDerKopie(*variante), 342);
  ASSERT_TRUE(angebot.ChangeInternenRabattTo(0.0, nullptr));
  EXPECT_EQ(PreisDerKopie(*variante), 380);

  AddPosition(angebot, 1, 100);
  const Y_Rabattschema& schema = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
  // A variant without its window must not make the change fail for the whole document.
  EXPECT_TRUE(angebot.ChangeRabattSchemaTo(schema, {}, nullptr)) << Protokoll();
  // For a calculation the variant would need the materials and times of its window. It is refused
  // with an error, and the price stays as it was.
  EXPECT_FALSE(variante->ChangeAuswertungToKalkulation());
  EXPECT_TRUE(errors.Has(L"ERF_ERR_CHANGE_AUSWERTBASIS"));
  EXPECT_EQ(Preis(*variante), 80);
}
}  // namespace
