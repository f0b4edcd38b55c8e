// Who bills or orders the rest is told what was agreed on, given up or charged since the document before.
#include "platform/trade/YZuAbschlag.h"
#include "stories/Abrechnung.h"

namespace {
class SpaetVereinbartes : public Abrechnung {};

// One of three windows is billed. The final invoice asks for the others as the chain began, for 2,380.00, whatever was
// agreed on before or after somebody has begun it: he hears that once.
TEST_F(SpaetVereinbartes, WhoFillsTheFinalInvoiceHearsWhatItsOrderHasAgreedOnSinceHeBeganIt) {
  const std::vector<std::pair<std::function<void(IBeleg&)>, Y_LStringW>> faelle = {
      {[&](IBeleg& auftrag) { AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -8); }, L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
      {[&](IBeleg& auftrag) { AddBetragsZeile<Y_LieferartEntry>(auftrag, 80); }, L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
      {[](IBeleg& auftrag) {
         EXPECT_TRUE(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr));
       },
       L"ERF_HINT_ANDERE_MWST"}};
  for (const auto& [vereinbare, hinweis] : faelle)
    for (const bool vorher : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 3, 1000);
      BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
      if (vorher) vereinbare(auftrag);
      SetzeFort(schluss);
      if (!vorher) vereinbare(auftrag);
      NimmAlles(schluss, auftrag);
      EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(2380));
      EXPECT_TRUE(errors.Has(hinweis) && errors.messages.size() == 1) << GetMeldungen();
      errors.Clear();
    }
}

TEST_F(SpaetVereinbartes, WhoBillsFreightForTheFourthTimeReadsItOnce) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 30);
  for (int i = 0; i < 4; ++i) {
    errors.Clear();
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  }
  ASSERT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 1u) << GetMeldungen();
}

// The chain has the terms of its first partial invoice. What was agreed on only there is no news.
TEST_F(SpaetVereinbartes, WhoGoesOnHearsOfADiscountThatTheOrderHasGotOrLostInBetween) {
  Y_Auftrag& auftrag = NeuerAuftragMitRabatt(2);
  auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  AddProzentZeile<Y_ZuAbschlagEntry>(erste, -3);
  for (const int rabatte : {1, 2, 0}) {
    if (rabatte == 2) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -5);
    if (rabatte == 0) {
      ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry));
    }
    auto& rechnung = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(rechnung);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), rabatte != 1) << GetMeldungen();
    errors.Clear();
    GibAllesZurueck(rechnung);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  }
}

// The customer gets 10 % off his windows instead of his usual discount, which was none. Both kinds of invoices that
// have begun bill the rest without it, and none follows where all is billed.
TEST_F(SpaetVereinbartes, WhoGoesOnHearsThatTheOrderHasGotTheDiscountsOfItsGoodsInBetween) {
  const auto neuerAuftrag = [&]() -> IBeleg& {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100).SetWarenGruppe(Stammdaten::Fenster);
    AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& rabatt) {
      rabatt.SetBezWarenGruppen(Y_Kid_Set(std::array{Stammdaten::Fenster}));
      return rabatt.SetZuschlagProzentTo(-10);
    });
    Verlange(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr),
             "the usual discount");
    return auftrag;
  };
  for (const bool inEinerKette : {true, false}) {
    IBeleg& auftrag = neuerAuftrag();
    IBeleg* rechnung = inEinerKette ? static_cast<IBeleg*>(&Neu<Y_TeilRechnung>(&auftrag)) : &Neu<Y_Rechnung>();
    ASSERT_TRUE(rechnung->UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Nimm(*rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
    EXPECT_EQ(GetMeldungen(), "");
    if (inEinerKette) SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
    else Nimm(*rechnung, Pos(auftrag), 1);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
    errors.Clear();
  }
  IBeleg& berechneter = neuerAuftrag();
  FolgeMitSummen<Y_Rechnung>(berechneter);
  EXPECT_EQ(GetMeldungen(), "");
  ASSERT_TRUE(berechneter.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr) &&
              berechneter.AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"));
  errors.Clear();
}

// The first invoice has the freight, a surcharge for express delivery and a voucher. Then a second drive is agreed on.
// Samples are delivered for nothing each time.
TEST_F(SpaetVereinbartes, WhoBillsTheRestHearsOnlyOfWhatWasCharged) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 0);
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  AddZeile<Y_LieferartEntry>(erste, [](Y_LieferartEntry& express) {
    express.SetKurzBez(L"Express");
    return express.SetZuschlagBetragTo(Mandant, Betrag(15));
  });
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(erste, -5);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 30);
  FolgeMitSummen<Y_Rechnung>(auftrag);
  ASSERT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 1u) << GetMeldungen();
  errors.Clear();

  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  SetzeFort(abschlag);
  EXPECT_EQ(GetMeldungen(), "") << "the final invoice deducts it";
}

// Packing is charged behind VAT, and stands only in the first of two partial invoices.
TEST_F(SpaetVereinbartes, WhoGoesOnHearsOfNewFreightAndWhoBillsTheRestBesideOfAllThatWasCharged) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 40);
  for (const bool erste : {true, false}) {
    BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !erste) << GetMeldungen();
    errors.Clear();
    Y_ListPos fracht;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, fracht));
    ASSERT_TRUE(auftrag.GetSummenDaten()->pElement(fracht.GetIndex())->SetZuschlagBetragTo(Mandant, Betrag(100)));
    ASSERT_TRUE(auftrag.AktualisiereAlles());
  }
  FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 2u) << GetMeldungen();
}

// That of a customer's record follows the size of a document, if it has steps. Another rate was agreed on.
TEST_F(SpaetVereinbartes, WhoGoesOnHearsOfAnotherRateForTheUsualDiscountOfTheCustomer) {
  for (const bool gestaffelt : {false, true}) {
    Y_ZuAbschlag ueblicher;
    ueblicher.SetAbschlag(true);
    ueblicher.SetProzentWert(true);
    ueblicher.SetValue(5);
    Y_StaffelRabatt staffel;
    for (const int ab : {0, 200}) {
      Y_RabattStufe stufe;
      stufe.SetAbBetrag(Betrag(ab));
      stufe.SetProzent(ab ? 10.0 : 5.0);
      staffel.AddStufe(stufe);
    }
    if (gestaffelt) ueblicher.SetStaffelRab(staffel);

    const auto bestelle = [&]() -> Y_Auftrag& {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 3, 100);
      AddZeile<Y_ZuAbschlagEntry>(auftrag, [&](auto& zeile) { return zeile.CopyFrom(&ueblicher); });
      return auftrag;
    };
    const auto berechneEines = [&](Y_Auftrag& auftrag) {
      auto& rechnung = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      return rechnung.GetBelegNettoSumme(Mandant);
    };
    const auto vereinbareZwanzig = [&](Y_Auftrag& auftrag) {
      ISumTabEntry* const rabatt = auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true);
      ASSERT_TRUE(rabatt->SetZuschlagProzentTo(-20) && auftrag.AktualisiereAlles());
    };
    auto &spaeter = bestelle(), &gleich = bestelle();
    berechneEines(spaeter);
    berechneEines(spaeter);
    vereinbareZwanzig(gleich);
    EXPECT_EQ(berechneEines(gleich), Betrag(80));
    EXPECT_EQ(GetMeldungen(), "");
    vereinbareZwanzig(spaeter);
    berechneEines(spaeter);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
    errors.Clear();
    ASSERT_TRUE(spaeter.AktualisiereAlles() && gleich.AktualisiereAlles());
  }
}

// What was typed into the invoice is not missed in the order.
TEST_F(SpaetVereinbartes, WhoAddsToAnInvoiceHearsThatItsOrderHasLostTheDiscountOfItsQuote) {
  Y_Auftrag& auftrag = NeuerAuftragMitRabatt(3);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -3);
  for (const bool entfernt : {false, true}) {
    if (entfernt) {
      ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
                  auftrag.AktualisiereAlles());
    }
    Nimm(rechnung, Pos(auftrag), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), entfernt) << GetMeldungen();
  }
  errors.Clear();
}

// Ten per cent are to be kept back until the end. The final invoice asks for all anyway.
TEST_F(SpaetVereinbartes, WhoMakesAnotherPartialInvoiceHearsOfASecurityThatTheOrderHasGotInBetween) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  auto &erste = Neu<Y_TeilRechnung>(&auftrag), &zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  AddProzentZeile<Y_SicherheitsEinbEntry>(auftrag, -10);
  SetzeFort(zweite);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
  Nimm(zweite, Pos(auftrag), 1);
  SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The customer gets 8 % in place of 5 %, a further 5 %, only the discounts of goods groups, a round sum, owes the VAT
// himself, or pays at another rate of exchange.
TEST_F(SpaetVereinbartes, WhoOrdersTheRestHearsWhatTheQuoteHasAgreedOnSince) {
  using Aenderung = std::function<bool(IBeleg & quelle)>;
  for (const auto& [aendere, hinweis] : std::initializer_list<std::pair<Aenderung, Y_LStringW>>{
           {[](IBeleg&) { return true; }, L""},
           {[](IBeleg& quelle) {
              Y_SumTab& summen = *quelle.GetSummenDaten();
              return (*std::ranges::find_if(summen, &ISumTabEntry::IsKundenRabattEntry))
                  ->SetZuschlagProzentTo(Y_Prozent(-8.0));
            },
            L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
           {[](IBeleg& quelle) {
              return quelle.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr);
            },
            L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
           {[this](IBeleg& quelle) {
              AddProzentZeile<Y_KundenRabattEntry>(quelle, -5);
              return true;
            },
            L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
           {[](IBeleg& quelle) { return RundeAuf(3300, quelle); }, L"ERF_HINT_RUNDUNG_DES_GANZEN"},
           {[](IBeleg& quelle) {
              return quelle.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr);
            },
            L"ERF_HINT_ANDERE_MWST"},
           {[](IBeleg& quelle) { return quelle.AktualisiereGpPreise(1.5, nullptr); }, L"ERF_HINT_ANDERER_KURS"}}) {
    auto& quelle = Neu<Y_Angebot>();
    AddPosition(quelle, 10, 300);
    AddProzentZeile<Y_KundenRabattEntry>(quelle, -5);
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(quelle), 5);
    ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&quelle));
    Nimm(auftrag, Pos(quelle), 1);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    ASSERT_TRUE(aendere(quelle) && quelle.AktualisiereAlles());
    NimmAlles(auftrag, quelle);
    const bool istRund = hinweis == L"ERF_HINT_RUNDUNG_DES_GANZEN";
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(istRund ? 3300 : 2850 * 1.19));
    EXPECT_EQ(errors.IsEmpty(), hinweis.IsEmpty()) << GetMeldungen();
    EXPECT_TRUE(hinweis.IsEmpty() || errors.Has(hinweis)) << GetMeldungen();
    errors.Clear();
    NimmAlles(auftrag, quelle);  // there is nothing left, and no news
    EXPECT_EQ(GetMeldungen(), "");
  }
}

TEST_F(SpaetVereinbartes, WhoPaysInEurosByNowIsBilledWindowByWindowWithoutAHintOfHisDollars) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  Nimm(rechnung, Pos(auftrag), 1);
  EXPECT_EQ(rechnung.GetBelegSumme(Gp), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// The customer gets 10 % after all. His invoice, plain or final, was emptied for that, and goes on charging the
// freight.
TEST_F(SpaetVereinbartes, WhoFillsAnInvoiceAgainHearsWhatItsOrderHasAgreedOnSince) {
  for (const bool istSchluss : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    IBeleg& rechnung = istSchluss ? static_cast<IBeleg&>(BerechneWeiter<Y_SchlussRechnung>(auftrag))
                                  : FolgeMitSummen<Y_Rechnung>(auftrag);
    for (const bool neu : {false, true}) {
      GibAllesZurueck(rechnung, auftrag);
      if (neu) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      NimmAlles(rechnung, auftrag);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), neu) << GetMeldungen();
    }
    errors.Clear();
  }
}

// The order costs 200.00 less 10 %, its invoices 100.00 and 90.00. A third one has no news, and neither has one behind
// an invoice with the customer's discount in its prices.
TEST_F(SpaetVereinbartes, WhoWritesPlainInvoicesHearsOfAPercentageThatTheOneBeforeHadNotYet) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 100).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -5);
  for (const int nummer : {1, 2, 3, 4}) {
    if (nummer == 3) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    auto& rechnung = Neu<Y_Rechnung>();
    const bool summenZuerst = nummer == 3;
    ASSERT_TRUE(!summenZuerst || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(summenZuerst || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), nummer == 3) << GetMeldungen();
    EXPECT_LE(errors.messages.size(), 1u) << GetMeldungen();
    errors.Clear();
    ASSERT_TRUE(nummer != 1 || rechnung.VerrechneKundenRabatt(inDiePreise, nullptr));
  }
}

// A window is ordered behind the final invoice, maybe with 10 % off all. That has asked for the security anyway.
TEST_F(SpaetVereinbartes, OrThatTheFinalOneHadNotYet) {
  for (const bool mitRabatt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    AddProzentZeile<Y_SicherheitsEinbEntry>(auftrag, -5);
    BerechneWeiter<Y_SchlussRechnung>(auftrag);
    AddPosition(auftrag, 1, 100);
    if (mitRabatt) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    FolgeMitSummen<Y_Rechnung>(auftrag);
    EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), mitRabatt) << GetMeldungen();
    errors.Clear();
  }
}

// An invoice had the 10 % of the quote. Who has only typed them anew hears nothing.
TEST_F(SpaetVereinbartes, OrThatItsOrderHasGivenUpSince) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(angebot, -10);
  for (const bool neuGetippt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(angebot), 2);
    ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
    for (const bool weitere : {false, true}) {
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(auftrag), 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), weitere && !neuGetippt) << GetMeldungen();
      errors.Clear();
      ASSERT_TRUE(weitere || (auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
                              auftrag.AktualisiereAlles()));
      if (!weitere && neuGetippt) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    }
  }
}

// One of its two windows is billed. Then two orders get 10 % off, and share an invoice with the terms of the other one.
TEST_F(SpaetVereinbartes, OrThatItsOrderHasGotSinceLikeAnotherOne) {
  for (const bool wareZuerst : {false, true}) {
    Y_Auftrag &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddPosition(anderer, 1, 100);
    auto& erste = Neu<Y_Rechnung>();
    Nimm(erste, Pos(auftrag), 1);
    ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    for (IBeleg* beleg : {&auftrag, &anderer}) AddProzentZeile<Y_ZuAbschlagEntry>(*beleg, -10);
    errors.Clear();
    auto& gemeinsame = wareZuerst ? Folge<Y_Rechnung>(anderer) : FolgeMitSummen<Y_Rechnung>(anderer);
    NimmAlles(gemeinsame, auftrag);
    ASSERT_TRUE(!wareZuerst || gemeinsame.UebernehmeZuAbschlagAusVorgBeleg(&anderer));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN") && errors.messages.size() == 1) << GetMeldungen();
    errors.Clear();
  }
}

// Their common invoice has the 10 % of the other order. The next one would not tell that the first window had these,
// unless nobody has given any on it.
TEST_F(SpaetVereinbartes, WhoChangesAPercentageThatTwoOrdersHadHearsWhichInvoiceHasIt) {
  for (const bool rabattfaehig : {true, false}) {
    Y_Auftrag &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    for (IBeleg* beleg : {&auftrag, &anderer}) {
      AddPosition(*beleg, 2, 100).SetKundenRabattFaehig(rabattfaehig || beleg == &anderer);
      AddProzentZeile<Y_KundenRabattEntry>(*beleg, -10);
    }
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(anderer), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&anderer));
    Nimm(rechnung, Pos(auftrag), 1);
    for (IBeleg* beleg : {&anderer, &auftrag}) {
      Y_ListPos pos;
      ASSERT_TRUE(beleg->GetSummenDaten()->pFind(&ISumTabEntry::IsKundenRabattEntry, true, pos) &&
                  beleg->GetSummenDaten()->pElement(pos.GetIndex())->SetZuschlagProzentTo(-2) &&
                  beleg->AktualisiereAlles());
      EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT"), beleg == &auftrag && rabattfaehig) << GetMeldungen();
    }
    errors.Clear();
  }
}

// 1.50 dollars for a euro instead of 1.0837: the last two windows cost what the first one did, unless the clerk, who is
// told, takes the new rate over.
TEST_F(SpaetVereinbartes, WhoBillsTheRestHearsThatTheOrderHasGotAnotherRate) {
  for (const auto& [neuerKurs, rest] : {std::pair(false, 216.74), {true, 450 - 108.37}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.5, nullptr));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    ASSERT_TRUE(!neuerKurs || schluss.UebernehmeWaehrungAusVorgBeleg(&auftrag));
    EXPECT_FALSE(errors.Has(L"ERF_HINT_ANDERER_KURS"));
    SetzeFort(schluss);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_KURS"), !neuerKurs);
    errors.Clear();
    Nimm(schluss, Pos(auftrag), 2);
    EXPECT_EQ(schluss.GetBelegNettoSumme(Gp), Betrag(rest));
  }
}

// The next invoice is taxed as the one before, unless the clerk, who is told either way, takes that over from the
// order.
TEST_F(SpaetVereinbartes, WhoBillsTheRestHearsThatTheCustomerOwesTheVatHimselfByNow) {
  for (const auto& [ausAuftrag, mitMuster, rest] :
       {std::tuple(false, false, 119), {true, false, 100}, {true, true, 100}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddPosition(auftrag, 1, 0);
    auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    if (mitMuster) {  // a free sample is billed in between
      auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
      SetzeFort(zweite);
      Nimm(zweite, Pos(auftrag, 1), 1);
    }
    EXPECT_EQ(GetMeldungen(), "");
    ASSERT_TRUE(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    ASSERT_TRUE(schluss.UebernehmeMwstSystemAusVorgBeleg(ausAuftrag ? static_cast<IBeleg*>(&auftrag) : &erste));
    SetzeFort(schluss);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_MWST"));
    errors.Clear();
    Nimm(schluss, Pos(auftrag), 1);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(rest));
  }
}
}  // namespace
