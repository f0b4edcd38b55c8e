#include "platform/appfw/YViewContainer.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/ArchiveBytes.h"
#include "support/TestSummen.h"

namespace {
class YSumTabEntry : public TestSummen {
 protected:
  YSumTabEntry() : TestSummen(Ausland) { Add({.Preis = 1000}); }
};

TEST_F(YSumTabEntry, AmountAndPercentageFollowEachOtherInBothCurrencies) {
  Y_ZuAbschlagEntry zeile(Y_KidFactory::GetNewKid(), &Summen());
  ASSERT_TRUE(zeile.SetAusgangsBetragTo(Mandant, Betrag(200)) && zeile.SetZuschlagProzentTo(-5.0));
  EXPECT_EQ(zeile.GetEndBetrag(Mandant), Betrag(190));
  EXPECT_EQ(zeile.GetEndBetrag(Gp), Betrag(205.90));  // 216.74 - 10.84
  EXPECT_TRUE(zeile.GiltFuerAlleMwstKeys());

  ASSERT_TRUE(zeile.SetZuschlagBetragTo(Gp, Betrag(54.19)));
  EXPECT_EQ(zeile.GetZuschlagBetrag(Mandant), Betrag(50));
  EXPECT_TRUE(zeile.IsAbsolut() && !zeile.IsAbschlag());
  EXPECT_EQ(zeile.GetMwstId(), Mwst19);
  ASSERT_TRUE(zeile.SetAusgangsBetragTo(Betrag(500), Betrag(500)));
  EXPECT_EQ(zeile.GetEndBetrag(Mandant), Betrag(550));
  EXPECT_DOUBLE_EQ(zeile.GetZuschlagPrz().GetValue(), 10);
}

TEST_F(YSumTabEntry, AnAmountThatCannotBeConvertedChangesNothing) {
  Y_ZuAbschlagEntry zeile(Y_KidFactory::GetNewKid(), nullptr);
  EXPECT_FALSE(zeile.SetZuschlagBetragTo(Mandant, Betrag(-100)));
  EXPECT_TRUE(errors.Has(L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG"));
  EXPECT_TRUE(zeile.GetZuschlagBetrag(Mandant).IsZero() && !zeile.IsAbsolut());
  errors.Clear();
}

TEST_F(YSumTabEntry, RetentionsAndGoodsGroupDiscountsStayPercentagesThatAreDeducted) {
  for (Y_SumTabEntry* zeile : std::initializer_list<Y_SumTabEntry*>{&Add<Y_SicherheitsEinbEntry>(Prozent(-3)),
                                                                    &Add<Y_GewaehrleistungsEinbEntry>(Prozent(-3)),
                                                                    &AddGruppenRabatt(-3, {Fenster})}) {
    EXPECT_FALSE(zeile->SetZuschlagProzentTo(3.0));
    EXPECT_TRUE(errors.IsEmpty());
    EXPECT_FALSE(zeile->SetZuschlagBetragTo(Mandant, Betrag(-10)) || zeile->ResetZuschlagBetrag(Mandant, true));
    EXPECT_FALSE(errors.IsEmpty());
    EXPECT_EQ(zeile->GetZuschlagPrz().GetValue(), -3);
    errors.Clear();
  }
}

TEST_F(YSumTabEntry, ANetAmountAfterVatReadsBackUnderDoubleTaxation) {
  SetMwst(Y_AtMWSTBerechnungsArt::ViaMandant(), true);
  Y_ZuAbschlagNachMwstEntry& zeile = Add<Y_ZuAbschlagNachMwstEntry>(Absolut(1));
  ASSERT_TRUE(zeile.SetZuAbschlagsBetragNetto(Mandant, Betrag(100)));
  EXPECT_EQ(zeile.GetZuschlagBetrag(Mandant), Betrag(126));
  EXPECT_EQ(zeile.GetZuschlagBetragNetto(Mandant), Betrag(100));
}

// Behind a deposit of 100.00: 3 % of 1,190.00, also when the user was about to type an amount instead.
TEST_F(YSumTabEntry, APercentageOfTheGrossSumStaysOneUntilAnAmountIsTyped) {
  Add<Y_ZuAbschlagNachMwstEntry>(Absolut(100));
  Y_ZuAbschlagNachMwstEntry& zeile = Add<Y_ZuAbschlagNachMwstEntry>(Prozent(-3));
  ASSERT_TRUE(zeile.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::BruttoSummenBezug()));
  ASSERT_TRUE(zeile.ResetZuschlagBetrag(Mandant, true) && zeile.SetZuschlagProzentTo(-3.0));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(zeile.GetZuschlagBetrag(Mandant), Betrag(-35.70));
}

TEST_F(YSumTabEntry, ADownPaymentKeepsItsNetAmountInStepAlsoFromZero) {
  Y_AbschlagZahlungsEntry& zeile = AddAbschlag(500);
  for (const auto& [brutto, netto] : {std::pair(238., 200.), {0., 0.}, {0.01, 0.01}, {119., 100.}}) {
    ASSERT_TRUE(zeile.ChangeRechnungsBetragTo(Mandant, Betrag(-brutto)) && beleg->AktualisiereSummenUndZahlung());
    EXPECT_EQ(zeile.GetRechnungsBetragNetto(Mandant), Betrag(netto));
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1190 - brutto));
  }
  EXPECT_EQ(zeile.GetRechnungsBetragBrutto(Gp), Betrag(128.96));
}

TEST_F(YSumTabEntry, TheGridShowsARowAndTakesTheValueThatWasEdited) {
  Y_ZuAbschlagEntry& zeile = Add<Y_ZuAbschlagEntry>(Prozent(-3));
  Y_ViewContainerSequenz zeilen(VcDataGp);
  ASSERT_TRUE(zeile.ToViewContainer(zeilen) && zeile.ToViewContainer(zeilen));
  EXPECT_TRUE(zeilen.pFirst()->ValueAt<bool>(0));
  EXPECT_FALSE(zeilen.pLast()->ValueAt<bool>(0)) << "it has not changed since it was shown";
  EXPECT_EQ(zeilen.pFirst()->ValueAt<double>(11), 3);
  EXPECT_TRUE(zeilen.pFirst()->ValueAt<bool>(13));
  EXPECT_EQ(zeilen.pFirst()->ValueAt<Y_Currency>(14), Betrag(-32.51));

  for (const double satz : {4.0, 4e17}) {  // the second is a barcode
    Y_ViewContainer eingabe({}, VcDataMandant);
    for (const Y_ViewValue& zelle :
         std::initializer_list<Y_ViewValue>{0, 0, 0, 0, 0, true, Y_LStringW(L"Winter"), false, Y_ArchiveRef(), true,
                                            satz, false, true, true, Betrag(-1)})
      eingabe.Add(zelle);
    ASSERT_TRUE(zeile.FromViewContainer(eingabe));
    EXPECT_EQ(zeile.GetKurzBez(), L"Winter");
    EXPECT_EQ(zeile.GetZuschlagBetrag(Mandant), Betrag(-40));
  }
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KEIN_BETRAG"));
  errors.Clear();
}

TEST_F(YSumTabEntry, TheGridPutsAnEditedTextBackIntoItsLanguage) {
  Y_ZuAbschlagEntry& zeile = Add<Y_ZuAbschlagEntry>(Prozent(-3));
  for (const At_KindOfVcData kind : {VcDataMandant, VcDataGpText, VcDataGp}) {
    IRTFStream text;
    text.SetText(L"Text " + MakeString(int(kind)));
    const Y_ArchiveRef getippt = std::make_unique<Y_Archive>();
    ASSERT_TRUE(text.StoreToArchive(*getippt, NoError()));
    Y_ViewContainer eingabe({}, kind);
    for (const Y_ViewValue& zelle : std::initializer_list<Y_ViewValue>{
             0, 0, 0, 0, 0, false, Y_LStringW(), true, getippt, false, 0.0, false, false, false, Betrag(0)})
      eingabe.Add(zelle);
    Y_ViewContainerSequenz zeilen(kind);
    ASSERT_TRUE(zeile.FromViewContainer(eingabe) && zeile.ToViewContainer(zeilen));
    EXPECT_TRUE(zeilen.pFirst()->ValueAt<Y_ArchiveRef>(9)->IsEqualTo(*getippt)) << kind;
  }
  IRTFStream englisch;
  ASSERT_TRUE(zeile.GetLangText(englisch, Gp));
  EXPECT_EQ(englisch.GetText(L"|"), L"Text 1") << "the customer's, though the company's was edited last";

  const Y_ArchiveRef ohneForm = std::make_unique<Y_Archive>(ArchiveOf("plain"));
  Y_ViewContainer eingabe({}, VcDataGp);
  for (const Y_ViewValue& zelle :
       std::initializer_list<Y_ViewValue>{0, 0, 0, 0, 0, false, Y_LStringW(), true, ohneForm})
    eingabe.Add(zelle);
  EXPECT_TRUE(zeile.FromViewContainer(eingabe));
  EXPECT_TRUE(GetMeldungen().ends_with("YAPPFW_ERR_NO_RICH_TEXT"));
  errors.Clear();
}

TEST_F(YSumTabEntry, TheGridChangesTheTextOfADownPaymentButNeverItsAmount) {
  Y_AbschlagZahlungsEntry& zeile = AddAbschlag(500);
  IRTFStream text;
  text.SetText(L"Paid in May");
  const Y_ArchiveRef getippt = std::make_unique<Y_Archive>();
  ASSERT_TRUE(text.StoreToArchive(*getippt, NoError()));
  Y_ViewContainer eingabe({}, VcDataGp);
  for (const Y_ViewValue& zelle : std::initializer_list<Y_ViewValue>{0, 0, 0, 0, 0, false, Y_LStringW(), true, getippt,
                                                                     false, 0.0, false, false, true, Betrag(-128.96)})
    eingabe.Add(zelle);
  ASSERT_TRUE(zeile.FromViewContainer(eingabe) && beleg->AktualisiereSummenUndZahlung());
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1190 - 595));
  IRTFStream gezeigt;
  ASSERT_TRUE(zeile.GetLangText(gezeigt, Gp));
  EXPECT_EQ(gezeigt.GetText(L"|"), L"Paid in May");
}

TEST_F(YSumTabEntry, ALineIsEditedAsACopyAndCountsWhereItIsMoved) {
  Add<Y_ZuAbschlagEntry>(Absolut(100));
  const Y_ZuAbschlagEntry& nachlass = Add<Y_ZuAbschlagEntry>(Prozent(-10));
  EXPECT_EQ(Zeilen()[2], "ZuAbschlag 1100.00 -110.00");
  Y_ListPos pos;
  auto kopie = Summen().pFindKey(nachlass.GetKid(), pos)->CreateCopy(&Summen());
  ASSERT_TRUE(kopie->SetZuschlagProzentTo(-20.0));
  EXPECT_EQ(Zeilen()[2], "ZuAbschlag 1100.00 -110.00");
  ASSERT_TRUE(Summen().UpdateEntry(pos, std::move(kopie)));
  EXPECT_EQ(Zeilen()[3], "NettoSummen 880.00");

  const Y_ListPos davor(pos.GetIndex() - 1);
  ASSERT_TRUE(Summen().SwapElements(pos, davor));
  EXPECT_EQ(Zeilen()[3], "NettoSummen 900.00");
  ASSERT_TRUE(Summen().pCurr(davor)->ResetZuschlagProzent(true) && Summen().UpdateEntry(davor, Summen().pCurr(davor)));
  EXPECT_EQ(Zeilen()[3], "NettoSummen 1100.00");
}

TEST_F(YSumTabEntry, ALineInThePlaceOfAnotherIsTaxedAndBookedLikeANewOne) {
  const auto booked = [](const Y_ZuAbschlagNachMwstEntry& zeile) {
    return std::tuple(zeile.GetMwstId(), zeile.GetErloesKontoID(), zeile.GetFibuKostenStelleID());
  };
  const Y_ZuAbschlagNachMwstEntry& alte = Add<Y_ZuAbschlagNachMwstEntry>(Absolut(5));
  const auto soll = booked(alte);
  Y_ListPos pos;
  ASSERT_TRUE(Summen().pFindKey(alte.GetKid(), pos));
  auto neue = std::make_unique<Y_ZuAbschlagNachMwstEntry>(Y_KidFactory::GetNewKid(), &Summen());
  ASSERT_TRUE(neue->SetZuschlagBetragTo(Mandant, Betrag(7)) && Summen().UpdateEntry(pos, std::move(neue)));
  EXPECT_EQ(booked(dynamic_cast<const Y_ZuAbschlagNachMwstEntry&>(*Summen().pCurr(pos))), soll);
}

TEST_F(YSumTabEntry, MasterDataOfAnotherCompanyAreFoundByTheirShortNames) {
  Y_LieferartEntry& zeile = Add<Y_LieferartEntry>(Absolut(80));
  const auto lies = [&](const Y_LStringW& key, const Y_LStringW& name) {
    Y_ExchangeItemClass item(L"zeile");
    zeile.ToExchangeItem(&item);
    item.SetItem(key, name);
    errors.Clear();
    return zeile.FromExchangeItem(&item);
  };
  EXPECT_TRUE(lies(L"mwstkey", L"7") && lies(L"warengruppe", L"Türen"));
  EXPECT_EQ(zeile.GetMwstId(), Mwst7);
  EXPECT_EQ(zeile.GetWarengruppeID(), Tueren);
  EXPECT_TRUE(lies(L"warengruppe", L"Tore") && errors.Has(L"ERF_HINT_WARENGRUPPE_SET_TO_NULL"));
  EXPECT_EQ(zeile.GetWarengruppeID(), Y_KidFactory::GetKidKeinenEintrag());
  EXPECT_FALSE(lies(L"mwstkey", L"20"));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_MWST_NOT_FOUND_KEY"));
  errors.Clear();
}

TEST_F(YSumTabEntry, WhatAnotherProgramLeavesOutOfALineFollowsFromTheRest) {
  const auto werte = [](const ISumTabEntry& zeile) {
    Texte texte{std::to_string(zeile.GetZuschlagPrz().GetValue())};
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      for (const Y_Currency betrag : {zeile.GetZuschlagBetrag(ansicht), zeile.GetEndBetrag(ansicht)})
        texte.push_back(Text(betrag));
    return texte;
  };
  const auto lies = [](const ISumTabEntry& zeile, const Y_String_Array& ohne) {
    Y_ExchangeItemClass item(zeile.LowerClassName());
    EXPECT_TRUE(zeile.ToExchangeItem(&item));
    for (const Y_LStringW& key : ohne) item.ExtractItemAlive(key);
    auto gelesen = zeile.Clone();
    return gelesen->FromExchangeItem(&item) ? std::move(gelesen) : nullptr;
  };
  const Y_LieferartEntry& fracht = Add<Y_LieferartEntry>(Absolut(80));
  Y_KundenRabattEntry& rabatt = Add<Y_KundenRabattEntry>(Prozent(-10));
  for (const ISumTabEntry* const zeile : std::initializer_list<const ISumTabEntry*>{&fracht, &rabatt})
    for (const Y_String_Array& ohne :
         std::initializer_list<Y_String_Array>{{L"zuschlagsbetrag"},
                                               {L"gpzuschlagsbetrag"},
                                               {L"endbetrag"},
                                               {L"zuschlagprozent"},
                                               {L"gpausgangsbetrag", L"gpendbetrag", L"gpzuschlagsbetrag"}}) {
      const auto gelesen = lies(*zeile, ohne);
      ASSERT_TRUE(gelesen);
      EXPECT_EQ(werte(*gelesen), werte(*zeile)) << ohne.back().ToUtf8();
    }

  ASSERT_TRUE(rabatt.SetVerrechnet(true));  // from what would it follow? The goods cost less already.
  EXPECT_TRUE(lies(rabatt, {L"zuschlagsbetrag"}));
  EXPECT_FALSE(lies(rabatt, {L"zuschlagprozent"}));
  EXPECT_FALSE(lies(AddAbschlag(100), {L"betragbrutto"}));  // it would be asked for again
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XVALUE")) << GetMeldungen();
  errors.Clear();
}

TEST_F(YSumTabEntry, ATableIsReadBackAfterItsMasterDataWereRenamedOrDeleted) {
  Add({.Preis = 800, .Mwst = Mwst7, .Gruppe = Tueren});
  Y_ExchangeItemClass item(L"summen");
  ASSERT_TRUE(Summen().ToExchangeItem(&item));
  auto& gruppen = YGetWarenGruppenServer();
  auto fenster = *gruppen.GetEntry(Fenster);
  fenster.SetKurzBez(L"Fenster und Fassaden");
  ASSERT_TRUE(gruppen.Save(fenster, NoError()) && gruppen.Delete(Tueren, NoError()));
  auto& keys = YGetMWSTKeySystemServer();
  auto ermaessigt = *keys.GetEntry(Mwst7);
  ermaessigt.SetKurzBez(L"ermäßigt");
  ASSERT_TRUE(keys.Save(ermaessigt, NoError()));
  ASSERT_TRUE(Summen().FromExchangeItem(&item) && beleg->AktualisiereAlles()) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(1800));
}

TEST_F(YSumTabEntry, AGoodsGroupDiscountOfTheMasterDataReachesItsGroupsOnly) {
  Add({.Preis = 500, .Gruppe = Tueren});
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  Y_WarenGruppenRab vorlage;
  vorlage.SetAbschlag(true);
  vorlage.SetProzentWert(true);
  vorlage.SetStaffelRab(Staffel({{0, 8}}));
  vorlage.SetWarenGruppen({Tueren});
  auto& rabatt = Add<Y_WarenGruppenRabattEntry>([&](auto& zeile) { return zeile.CopyFrom(&vorlage); });
  EXPECT_EQ(Zeilen()[1], "WarenGruppenRabatt 500.00 -40.00");
  EXPECT_FALSE(rabatt.SetStaffelRabatt(Staffel({{0, -8}}))) << "which would be a surcharge";
  EXPECT_EQ(rabatt.GetZuschlagBetrag(Mandant), Betrag(-40));
}

TEST_F(YSumTabEntry, FreightOfTheMasterDataFallsInStepsAsTheOrderGrows) {
  Y_StaffelRabatt staffel;
  for (const auto& [ab, betrag] : {std::pair(0, 80), {2000, 40}, {5000, 0}}) {
    Y_RabattStufe stufe;
    stufe.SetAbBetrag(Betrag(ab));
    stufe.SetBetrag(Betrag(betrag));
    staffel.AddStufe(stufe);
  }
  Y_Lieferart vorlage;
  vorlage.SetStaffelRab(staffel);
  const auto& fracht = Add<Y_LieferartEntry>([&](auto& zeile) { return zeile.CopyFrom(&vorlage); });
  EXPECT_EQ(fracht.GetZuschlagBetrag(Mandant), Betrag(80));
  EXPECT_EQ(fracht.GetZuschlagBetrag(Gp), Betrag(86.70));
  EXPECT_EQ(fracht.GetProvisionsGruppeID(), Y_KidFactory::GetKidKeinenEintrag())
      << "as the record, which names none: its agents share it";
  Add({.Preis = 1000});
  EXPECT_EQ(fracht.GetZuschlagBetrag(Mandant), Betrag(40));
  Add({.Preis = 3000});
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(5000));
}

TEST_F(YSumTabEntry, AnAmountTypedOverADiscountInStepsOfPercentStaysWhenTheOrderGrows) {
  auto& rabatt = Add<Y_ZuAbschlagEntry>(
      [](auto& zeile) { return zeile.SetStaffelRabatt(Staffel({{0, 5}, {1500, 10}})) && zeile.SetVariabel(true); });
  ASSERT_TRUE(rabatt.SetZuschlagBetragTo(Mandant, Betrag(-70)));
  Add({.Preis = 1000});
  EXPECT_EQ(Zeilen()[1], "ZuAbschlag 2000.00 -70.00");
  ASSERT_TRUE(rabatt.ResetZuschlagProzent(true) && rabatt.RecalcStaffelRabatt());
  EXPECT_EQ(rabatt.GetZuschlagBetrag(Mandant), Betrag(-200));
}

TEST_F(YSumTabEntry, TheWarrantyRetentionTellsItsNetAmountForEachVatKey) {
  Add({.Preis = 200, .Mwst = Mwst7});
  const auto& zeile = Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));
  ASSERT_EQ(zeile.GetZuschlagBetrag(Mandant), Betrag(-70.20));
  const Y_NettoSummenListe netto = zeile.GetNettoSummen(Mandant);
  EXPECT_EQ(netto.GetMwstFaehigeNettoSumme(Mwst19, false), Betrag(-50));
  EXPECT_EQ(netto.GetMwstFaehigeNettoSumme(Mwst7, false), Betrag(-10));
}

TEST_F(YSumTabEntry, AnImportedLineKeepsItsKindAndItsErrorsUntilItBecomesThatKindAtTheRateOfTheDay) {
  Y_ExchangeItemClass daten(L"y_kundenrabattentry");
  daten.AddItem(L"kurzbez", L"Aktion");
  daten.AddItem(L"is_absolut", true);
  daten.AddItem(L"is_abschlag", true);
  daten.AddItem(L"aus_betr", Betrag(1000));
  daten.AddItem(L"zusch_betr", Betrag(-30));
  daten.AddItem(L"end_betr", Betrag(970));
  Y_Error fehler;
  fehler.AddTailErrKey(L"STD_ERROR");
  const Y_ID kid = Add<Y_ImportedZuAbschlagEntry>([&](auto& zeile) {
                     zeile.SetImportFehler(fehler);
                     return zeile.InitByImportedData(&daten, NoError());
                   }).GetKid();
  LadeNeu();
  ASSERT_TRUE(beleg->AktualisiereGpPreise(2, nullptr));
  Y_ListPos pos;
  Y_ExchangeItemClass item(L"zeile");
  Y_ImportedZuAbschlagEntry gelesen(&Summen());
  ASSERT_TRUE(Summen().pFindKey(kid, pos)->ToExchangeItem(&item) && gelesen.FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_TRUE(gelesen.IsKundenRabattEntry() && gelesen.HasError());
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(1000));

  ASSERT_TRUE(Summen().UpdateEntry(pos, gelesen.CreateZuAbschlagVorMwstEntry(nullptr)));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(970));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Gp), Betrag(1940));
}
}  // namespace
