// A gross sum that was made round stays so to the cent, from the quote to the refund, in whatever parts it is ordered,
// billed and refunded.
#include "../../examples/host/Artikel.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YGeldServer.h"
#include "stories/Abrechnung.h"

namespace {
using RundeSummen = Abrechnung;

// Two windows for 119.03, which takes a cent of VAT more than 19 %. By the time they come back, the order says 119.02.
TEST_F(RundeSummen, ARoundedSumComesBackInPartsAsItWasAskedFor) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 50.01);
  ASSERT_TRUE(RundeAuf(119.03, auftrag));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  auto summen = schluss.GetSummenDaten()->CreateCopy(nullptr);  // which an editor puts back when the windows are there
  NimmAlles(schluss, auftrag);
  ASSERT_TRUE(schluss.SetSummen(std::move(summen)));
  ASSERT_TRUE(RundeAuf(119.02, auftrag) && schluss.AktualisiereAlles());
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(119.03));

  Y_Currency zurueck;
  for (int fenster = 0; fenster < 2; ++fenster) {
    auto& gutschrift = Neu<Y_Gutschrift>(fenster == 0 ? &schluss : nullptr);
    Nimm(gutschrift, Pos(schluss), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&schluss));
    zurueck += gutschrift.GetBelegSumme(Mandant);
  }
  EXPECT_EQ(zurueck, Betrag(119.03));
}

// 100.02 and 19 % are 119.02, and 100.03 are 119.04: the cent between them is in the VAT.
TEST_F(RundeSummen, TheNextInvoiceNamesTheRoundedSumThatWasAskedFor) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 50.01);
  auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
  ASSERT_TRUE(RundeAuf(119.03, erste));
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  for (const ISumTabEntry* zeile : *zweite.GetSummenDaten())
    if (const auto* teil = zeile->GetTeilRechnungsEntry()) {
      EXPECT_EQ(teil->GetRechnungsBetragBrutto(Mandant), Betrag(119.03));
      EXPECT_EQ(teil->GetRechnungsBetragMwst(Mandant), Betrag(119.03) - teil->GetRechnungsBetragNetto(Mandant));
    }
  Nimm(zweite, Pos(auftrag), 2);
  EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant), auftrag.GetBelegSumme(Mandant));
}

// Everything in two parts, and the order grows before the second invoice comes back
TEST_F(RundeSummen, ARoundedSumStaysToTheCentFromTheQuoteToTheRefund) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 110.07);
  AddPosition(angebot, 4, 17.33, Stammdaten::Mwst7);
  ASSERT_TRUE(RundeAuf(597, angebot));
  const auto teile = [&](IBeleg& ganzer, const Y_LStringW& art, Stuecke offene) {
    std::vector<IBeleg*> belege;
    for (const int geteilt : {2, 1}) {
      IBeleg& beleg = *belege.emplace_back(&Neu(art));
      if (geteilt == 1) {
        EXPECT_TRUE(beleg.UebernehmeZuAbschlagAusVorgBeleg(&ganzer));
      }
      for (const int zeile : {0, 1})
        Nimm(beleg, Pos(ganzer, zeile), (Pos(ganzer, zeile).*offene)().Anzahl() / geteilt, offene);
      if (geteilt == 2) {
        EXPECT_TRUE(beleg.UebernehmeZuAbschlagAusVorgBeleg(&ganzer));
      }
    }
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
      EXPECT_EQ(belege[0]->GetBelegSumme(ansicht) + belege[1]->GetBelegSumme(ansicht), ganzer.GetBelegSumme(ansicht))
          << art.ToUtf8();
    return belege;
  };
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  NimmAlles(auftrag, angebot);
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(597));
  IBeleg& rechnung = *teile(auftrag, L"Y_Rechnung", &IPositionEntry::GetUebergebbareStk)[1];
  AddPosition(auftrag, 1, 77.77);
  teile(rechnung, L"Y_Gutschrift", &IPositionEntry::GetGutschreibbareStk);
}

// The quote has goods at both rates. The clerk corrects that of a part in the order, which costs less VAT by that.
TEST_F(RundeSummen, AnOrderIsTaxedAsItsGoodsAreHoweverRoundItsQuoteWas) {
  for (const bool geteilt : {false, true}) {  // into two orders, of which this is the last
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 1, 30);
    AddPosition(angebot, 2, 500);
    AddPosition(angebot, 2, 50, Stammdaten::Mwst7);
    ASSERT_TRUE(RundeAuf(1297, angebot));  // 30.27 less
    if (geteilt) {
      auto& erster = Neu<Y_Auftrag>();
      for (const int zeile : {1, 2}) Nimm(erster, Pos(angebot, zeile), 1);
      ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
      EXPECT_EQ(erster.GetBelegSumme(Mandant), Betrag(612.81));
    }
    auto& auftrag = FolgeMitSummen<Y_Auftrag>(angebot);
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(geteilt ? 684.19 : 1297));
    Pos(auftrag).SetMwst(Stammdaten::Mwst7);
    ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(auftrag)) && auftrag.AktualisiereAlles());
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(geteilt ? 580 : 1099.73));
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(geteilt ? 680.60 : 1293.50));  // 12 % of 30.00 or 29.20 less
  }
}

// The last of 40 invoices lacks 13 cents of VAT, since the others have rounded theirs up.
TEST_F(RundeSummen, ACopyIsRoundedAsAWholeButNotForOtherParts) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 40, 33.35);
  ASSERT_TRUE(RundeAuf(1586.99, auftrag));
  const auto kopiert = [&](const IBeleg& beleg) {
    return Y_VorgangManager::CreateBelegKopie(vorgang, &beleg)->GetBelegBruttoSumme(Mandant);
  };
  auto& ganze = Neu<Y_Rechnung>();
  ASSERT_TRUE(ganze.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  NimmAlles(ganze, auftrag);
  EXPECT_EQ(kopiert(ganze), Betrag(1586.99));
  GibAllesZurueck(ganze, auftrag);

  const IBeleg* letzte = nullptr;
  for (int fenster = 0; fenster < 40; ++fenster) {
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    letzte = &rechnung;
  }
  EXPECT_EQ(letzte->GetBelegBruttoSumme(Mandant), Betrag(39.56));
  EXPECT_EQ(kopiert(*letzte), Betrag(39.69));
}

TEST_F(RundeSummen, AnOrderThatIsReadFromAFileIsBilledToItsRoundSum) {
  auto &quelle = Neu<Y_Auftrag>(), &auftrag = Neu<Y_Auftrag>();
  AddPosition(quelle, 4, 333.33);
  AddPosition(quelle, 3, 77.77);
  ASSERT_TRUE(RundeAuf(1860, quelle));  // no net amount has this sum with VAT
  Y_ExchangeItemClass datei(L"Y_Auftrag");
  ASSERT_TRUE(quelle.ToExchangeItem(&datei) && auftrag.ImportierePositionenAusXML(&datei, nullptr) &&
              auftrag.ImportiereZuAbschlagAusXML(&datei, nullptr));
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1860));
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 2);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  const IBeleg& zweite = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant), Betrag(1860));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  const auto istRundInDatei = [&] {
    Y_ExchangeItemClass summe(L"Y_BruttoSummenEntry");
    return quelle.GetSummenDaten()->FindBruttoSummenEntry()->ToExchangeItem(&summe) &&
           !summe.GetItem(L"rundungsbetrag")->GetExchangeValue()->IsNull();
  };
  EXPECT_TRUE(istRundInDatei());
  AddPosition(quelle, 1, 100);
  EXPECT_FALSE(istRundInDatei()) << "it costs 1,979.00, and whoever reads 1,860.00 may ask for that";
}

// Rounding moves 0.66 EUR from one VAT rate to the other, but 16 crowns or 106 yen. The last company counts in dinars.
TEST_F(RundeSummen, ARoundedSumStaysInCurrenciesWithOtherUnits) {
  for (const auto& [id, stellen, kurs] :
       {std::tuple(Stammdaten::Dollar, 2, 24.61), {Stammdaten::Dollar, 0, 161.23}, {Stammdaten::Euro, 3, 1.0}}) {
    SCOPED_TRACE(kurs);
    Y_Waehrung waehrung({.IsoCode = L"XXX", .NkStellen = stellen});
    waehrung.SetUmrechnungswert(kurs);
    auto satz = *YGetWaehrungsServer().GetEntry(id);
    satz.SetWert(waehrung);
    Y_Error error;
    ASSERT_TRUE(YGetWaehrungsServer().Save(satz, error) &&
                vorgang->SetMandantenData(YGetMandantenServer().GetMandant(), error) &&
                vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), error));
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 462);
    AddPosition(auftrag, 1, 3, Stammdaten::Mwst7);
    ASSERT_TRUE(RundeAuf(552, auftrag));
    auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
    Nimm(erste, Pos(auftrag, 1), 1);
    ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Nimm(zweite, Pos(auftrag, 0), 1);
    ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    const double derKurs = auftrag.GetGpWaehrung().GetUmrechnungswert();
    for (const double anderer : {derKurs, 2 * derKurs}) {  // there and back
      for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
        EXPECT_EQ(erste.GetBelegSumme(ansicht) + zweite.GetBelegSumme(ansicht), auftrag.GetBelegSumme(ansicht));
      for (IBeleg* const rechnung : {&erste, &zweite})
        ASSERT_TRUE(rechnung->AktualisiereGpPreise(anderer, nullptr) &&
                    rechnung->AktualisiereGpPreise(derKurs, nullptr));
    }
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
      EXPECT_EQ(erste.GetBelegSumme(ansicht) + zweite.GetBelegSumme(ansicht), auftrag.GetBelegSumme(ansicht));
  }
}

class RundeSummenInYen : public RundeSummen {
 protected:
  RundeSummenInYen() { SetKundenWaehrung(L"JPY", 0, 157.31); }
};

// The line that makes it round is 2 or 3 yen, as VAT is rounded. Nobody owes that yen once all is billed.
TEST_F(RundeSummenInYen, AFinalInvoiceForNoMoreWindowsAsksForNothing) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 7, 173.10, Stammdaten::Mwst7);
  ASSERT_TRUE(Y_BruttoSummenController(Gp, auftrag.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(203950)) &&
              auftrag.AktualisiereAlles());
  EXPECT_EQ(BerechneWeiter<Y_TeilRechnung>(auftrag, 7).GetBelegSumme(Gp), Betrag(203950));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) EXPECT_EQ(schluss.GetBelegSumme(ansicht), Betrag(0));
}

// That line is 0.00 EUR in the second invoice, but some yen, at both rates. Each rate is refunded by itself.
TEST_F(RundeSummenInYen, WhatIsRefundedRateByRateIsWhatWasBilled) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 110.07);
  AddPosition(auftrag, 2, 531.86, Stammdaten::Mwst7);
  ASSERT_TRUE(RundeAuf(1400, auftrag));
  IBeleg* rechnung = nullptr;
  for (int teil = 0; teil < 2; ++teil) {
    rechnung = &Neu<Y_Rechnung>();
    for (const int zeile : {0, 1}) Nimm(*rechnung, Pos(auftrag, zeile), 1);
    ASSERT_TRUE(rechnung->UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  }
  Y_Currency zurueck;
  for (const int zeile : {0, 1}) {
    auto& gutschrift = Neu<Y_Gutschrift>(rechnung);
    Nimm(gutschrift, Pos(*rechnung, zeile), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(rechnung));
    zurueck += gutschrift.GetBelegSumme(Gp);
  }
  EXPECT_EQ(zurueck, rechnung->GetBelegSumme(Gp));
}

// The quote was in dollars. Here, too, a cent of VAT is more than 19 %.
TEST_F(RundeSummen, ARoundedSumStaysForACustomerWhoPaysInEurosByNow) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 50.01);
  ASSERT_TRUE(RundeAuf(119.03, angebot) &&
              vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  NimmAlles(auftrag, angebot);
  EXPECT_EQ(auftrag.GetBelegBruttoSumme(Gp), Betrag(119.03));
}

// 1,190.00 are 1,180.00, and the first half of that is billed. The dollar goes from 1.0837 to 1.20.
TEST_F(RundeSummen, ARoundedSumMakesUpForNoNewRateOfExchange) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 100);
  ASSERT_TRUE(RundeAuf(1180, auftrag));
  const auto berechneFuenf = [&] {
    auto& rechnung = Neu<Y_Rechnung>();
    EXPECT_TRUE(rechnung.UebernehmeWaehrungAusVorgBeleg(&auftrag));
    Nimm(rechnung, Pos(auftrag), 5);
    EXPECT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    return std::pair(rechnung.GetBelegSumme(Mandant), rechnung.GetBelegSumme(Gp));
  };
  EXPECT_EQ(berechneFuenf().first, Betrag(585));
  ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.2, nullptr));
  EXPECT_EQ(berechneFuenf(), std::pair(Betrag(595), Betrag(714)));
}

// The invoice for the goods, of either kind, gets the freight once more: its writer is told, and removes it. So also
// when the first one had the goods, and has given them back.
TEST_F(RundeSummen, AnInvoiceForFreightAloneLeavesTheRoundingToTheGoods) {
  for (const auto& [art, geleert] :
       {std::pair(Y_LStringW(L"Y_Rechnung"), false), {L"Y_TeilRechnung", false}, {L"Y_Rechnung", true}}) {
    auto& auftrag = NeuerAuftragMitFracht();
    auto& fracht = Neu<Y_Rechnung>();
    if (geleert) NimmAlles(fracht, auftrag);
    ASSERT_TRUE(fracht.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    if (geleert) GibAllesZurueck(fracht, auftrag);
    errors.Clear();
    IBeleg& waren = Neu(art, art == L"Y_Rechnung" ? nullptr : &auftrag);
    Nimm(waren, Pos(auftrag), 1);
    ASSERT_TRUE(waren.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) &&
                waren.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry) && waren.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
    EXPECT_EQ(fracht.GetBelegSumme(Mandant), Betrag(95.20));
    EXPECT_EQ(waren.GetBelegSumme(Mandant), Betrag(1189.80));
  }
}

// An order gives its windows back, and keeps its freight and what the customer gets for free.
TEST_F(RundeSummen, WithoutAnythingThatCostsMoneyAnOrderLeavesTheRoundingToTheNextOne) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 3, 105);
  AddBetragsZeile<Y_LieferartEntry>(angebot, 50);
  ASSERT_TRUE(RundeAuf(350, angebot));
  auto& erster = FolgeMitSummen<Y_Auftrag>(angebot);
  AddPosition(erster, 1, 0);
  GibAllesZurueck(erster, angebot);
  ASSERT_TRUE(erster.AktualisiereAlles());
  EXPECT_EQ(erster.GetBelegSumme(Mandant), Betrag(59.50));
  EXPECT_EQ(FolgeMitSummen<Y_Auftrag>(angebot).GetBelegSumme(Mandant), Betrag(350));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << GetMeldungen();
}

// 1,000.00 net were offered for 1,180.00. At 1,000.02 net no rate of VAT gives 1,190.03.
TEST_F(RundeSummen, ASumThatWasTypedInAnOrderComesBackToTheCentWhateverWasOffered) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 1000);
  ASSERT_TRUE(RundeAuf(1180, angebot));
  const auto auftrag = Merke(FolgeMitSummen<Y_Auftrag>(angebot));
  ASSERT_TRUE(RundeAuf(1190.03, *auftrag));
  for (const int stueck : {2, 1}) {
    Pos(*auftrag).SetStueck(stueck);
    ASSERT_TRUE(auftrag->AktualisiereAlles());
    SpeichereUndLade();
  }
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(1190.03));
}

TEST_F(RundeSummen, APriceThatIsACentLowerLowersATypedSum) {
  for (const auto& [getippt, danach] : {std::pair(1190.0, 1189.99), {1180.0, 1179.99}, {1190.03, 1190.01}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000);
    ASSERT_TRUE(RundeAuf(getippt, auftrag));
    bool changed = false;
    ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(999.99), changed) &&
                auftrag.AktualisiereAlles());
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(danach));
  }
}

// Two windows at 285.00 were made 670.00, then there were three. An invoice for two asks for what the other one leaves.
TEST_F(RundeSummen, ASumThatWasTypedBeforeAnOrderGrewIsNoneOfItsInvoices) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 285);
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) && RundeAuf(670, auftrag));
  Pos(auftrag).SetStueck(3);
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1009.14));
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(339.15));
  EXPECT_EQ(FolgeMitSummen<Y_Rechnung>(auftrag).GetBelegSumme(Mandant), Betrag(669.99));
}

// Each order has the freight, and so both together are no longer what was offered. One invoice has it once.
TEST_F(RundeSummen, WhatIsOrderedInTwoPartsAndBilledTogetherCostsWhatWasOffered) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 460);
  AddBetragsZeile<Y_LieferartEntry>(angebot, 80);
  ASSERT_TRUE(RundeAuf(1190.03, angebot));
  auto& erster = FolgeMitSummen<Y_Auftrag>(angebot);
  Pos(erster).SetStueck(1);
  ASSERT_TRUE(erster.AktualisiereAlles());
  auto& zweiter = FolgeMitSummen<Y_Auftrag>(angebot);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1190.03));
}

// The first of two windows is billed with the 80.00 that make their sum 2,300.00. Then another sum is agreed. The
// second one is billed by itself, or beside another order whose totals the invoice has.
TEST_F(RundeSummen, WhatIsStillToBeBilledFollowsANewRoundSum) {
  for (const double summe : {2200.0, 2299.0, 2320.0, 2380.0})
    for (const double daneben : {0.0, 1190.0}) {
      IBeleg &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 1000);
      AddPosition(anderer, 1, 1000);
      ASSERT_TRUE(RundeAuf(2300, auftrag));
      auto &erste = Neu<Y_Rechnung>(), &zweite = Neu<Y_Rechnung>();
      Nimm(erste, Pos(auftrag), 1);
      ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      if (daneben) {  // and the clerk looks at the whole sum first
        ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry));
        ASSERT_TRUE(auftrag.AktualisiereAlles());
        NimmAlles(zweite, anderer);
      }
      ASSERT_TRUE(RundeAuf(summe, auftrag));
      Nimm(zweite, Pos(auftrag), 1);
      ASSERT_TRUE(zweite.UebernehmeZuAbschlagAusVorgBeleg(daneben ? &anderer : &auftrag));
      EXPECT_EQ(erste.GetBelegSumme(Mandant) + zweite.GetBelegSumme(Mandant), Betrag(summe + daneben));
      EXPECT_TRUE(errors.Has(L"ERF_HINT_RUNDUNG_GEAENDERT")) << "it may have been meant for the first one only";
      errors.Clear();
    }
}

// A chain goes on with the sum that it began with, and the user hears that it is another one by now. One that has
// charged nothing yet asks for the new one, and a discount that waits there for goods is not lost.
TEST_F(RundeSummen, AFinalInvoiceAsksForTheSumThatItsFirstPartWasRoundedBy) {
  for (const bool leer : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 1000).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -20);
    ASSERT_TRUE(RundeAuf(2300, auftrag));
    auto& erste = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(erste);
    if (!leer) Nimm(erste, Pos(auftrag), 1);
    ASSERT_TRUE(RundeAuf(2200, auftrag));
    auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
    EXPECT_EQ(erste.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant), Betrag(leer ? 2200 : 2300));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !leer) << GetMeldungen();
    errors.Clear();
  }
}

// In the first invoice, the clerk asks for 1,100.00: he changes the line of 60.00, or removes it and rounds anew.
TEST_F(RundeSummen, WhatAnInvoiceIsRoundedByAnewIsBilledLaterHoweverItWasTyped) {
  for (const bool entfernt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 4, 1000);
    ASSERT_TRUE(RundeAuf(4700, auftrag));
    auto &erste = Neu<Y_Rechnung>(), &rest = Neu<Y_Rechnung>();
    Nimm(erste, Pos(auftrag), 1);
    ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    if (entfernt) {
      ASSERT_TRUE(erste.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) && erste.AktualisiereAlles());
    }
    ASSERT_TRUE(RundeAuf(1100, erste));
    NimmAlles(rest, auftrag);
    ASSERT_TRUE(rest.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(erste.GetBelegSumme(Mandant) + rest.GetBelegSumme(Mandant), Betrag(4700));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_RUNDUNG_GEAENDERT"));
    errors.Clear();
  }
}

// What was called off stands in its main order, too, and counts once.
TEST_F(RundeSummen, ACallOffThatWasRoundedIsAsRoundInTheInvoicesOfItsMainOrder) {
  auto& haupt = Neu<Y_HauptAuftrag>();
  AddPosition(haupt, 3, 103.37);
  auto& abruf = Folge<Y_Auftrag>(haupt);
  ASSERT_TRUE(RundeAuf(369, abruf));
  auto naechster = Y_VorgangManager::CreateBelegKopie(vorgang, &abruf);  // nobody bills it yet
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(naechster), false));
  Y_Currency summe;
  const auto berechne = [&](auto& rechnung) {
    if (!summe.IsZero()) SetzeFort(rechnung);
    Nimm(rechnung, Pos(abruf), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&abruf));
    summe += rechnung.GetBelegSumme(Mandant);
  };
  berechne(Neu<Y_TeilRechnung>(&haupt));
  berechne(Neu<Y_TeilRechnung>(&haupt));
  berechne(Neu<Y_SchlussRechnung>(&haupt));
  EXPECT_EQ(summe, Betrag(369));
}

// Only the window was called off. 29,840.54 were rounded down, and 6 cents too few were billed.
TEST_F(RundeSummen, AMainOrderThatIsCalledOffInPartIsAsRoundInItsInvoices) {
  constexpr auto direkt = &IPositionEntry::GetAnRechnungAusHAUebergebbareStk;
  auto& haupt = Neu<Y_HauptAuftrag>();
  AddPosition(haupt, 1, 4.03);
  AddPosition(haupt, 1, 27851.80, Stammdaten::Mwst7);
  AddPosition(haupt, 1, 28.84);
  ASSERT_TRUE(RundeAuf(29840, haupt));
  Y_Currency summe;
  const auto berechne = [&](auto& rechnung, IPositionEntry& position, Stuecke offene) {
    SetzeFort(rechnung);
    Nimm(rechnung, position, 1, offene);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&haupt));
    summe += rechnung.GetBelegSumme(Mandant);
  };
  berechne(Neu<Y_TeilRechnung>(&haupt), Pos(haupt), direkt);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(haupt, 1), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&haupt));
  berechne(Neu<Y_TeilRechnung>(&haupt), Pos(abruf), &IPositionEntry::GetAnRechnungUebergebbareStk);
  berechne(Neu<Y_SchlussRechnung>(&haupt), Pos(haupt, 2), direkt);
  EXPECT_EQ(summe, Betrag(29840));
}

// A house with several owners: each call-off has its discount of 9.20.
TEST_F(RundeSummen, AMainOrderWithADiscountIsAsRoundWhenAllOfItWasCalledOff) {
  auto& haupt = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(haupt, 4, 280.23, Stammdaten::Mwst7);
  AddBetragsZeile<Y_ZuAbschlagEntry>(haupt, -9.20);
  ASSERT_TRUE(RundeAuf(1189, haupt));
  std::vector<IPositionEntry*> abgerufen;
  for (const int fenster : {3, 1}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(haupt), fenster, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&haupt));
    abgerufen.push_back(&Pos(abruf));
  }
  auto& teil = Neu<Y_TeilRechnung>(&haupt);
  for (IPositionEntry* position : abgerufen) Nimm(teil, *position, 1);
  ASSERT_TRUE(teil.UebernehmeZuAbschlagAusVorgBeleg(&haupt));
  auto& schluss = Neu<Y_SchlussRechnung>(&haupt);
  SetzeFort(schluss);
  Nimm(schluss, *abgerufen[0], 2);
  ASSERT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(&haupt));
  EXPECT_EQ(teil.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant), Betrag(1189));
}

// That invoice comes back, and all is billed in one.
TEST_F(RundeSummen, FreightThatWasRefundedIsDueAgain) {
  auto& auftrag = NeuerAuftragMitFracht();
  auto& fracht = Neu<Y_Rechnung>();
  ASSERT_TRUE(fracht.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) &&
              Neu<Y_Gutschrift>(&fracht).UebernehmeZuAbschlagAusVorgBeleg(&fracht));
  auto& alles = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(alles.GetBelegSumme(Mandant), Betrag(1285));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// 1,190.00 rounded down to 1,189.00: a fixed discount waits for goods. The first invoice never had any, the second one
// has given them back, and keeps a charge of its own.
TEST_F(RundeSummen, AnEmptyInvoiceLeavesTheRoundingToTheNext) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  ASSERT_TRUE(RundeAuf(1189, auftrag));
  ASSERT_TRUE(Neu<Y_Rechnung>().UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  auto& geleerte = FolgeMitSummen<Y_Rechnung>(auftrag);
  AddBetragsZeile<Y_LieferartEntry>(geleerte, 80);
  GibAllesZurueck(geleerte);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1189));
}

// 1,200.00 were agreed for 1,190.00. Who hands the windows back owes nothing, and that again when he takes them anew.
// So does the next link of a chain whose first one is left empty.
TEST_F(RundeSummen, AnAgreedSumAboveTheListPricesOutlastsAHandBack) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  ASSERT_TRUE(RundeAuf(1200, auftrag));
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  GibAllesZurueck(rechnung);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(0));
  NimmAlles(rechnung, auftrag);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1200));
  GibAllesZurueck(rechnung);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  auto& leere = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  GibAllesZurueck(leere);
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  EXPECT_EQ(leere.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant), Betrag(1200));
}

TEST_F(RundeSummen, AnOrderForOneCentStillCostsItWhenItWasWithoutVatForAWhile) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 0.01);
  for (const auto& art : {Y_AtMWSTBerechnungsArt::OhneBerechnung(), Y_AtMWSTBerechnungsArt::ViaMandant()})
    ASSERT_TRUE(auftrag.ChangeMwstBerechnungTo(art, nullptr));
  EXPECT_EQ(auftrag.GetBelegBruttoSumme(Mandant), Betrag(0.01));
}

// By itself, a screw for two cents is too cheap for a cent of VAT. Beside the window it has one.
TEST_F(RundeSummen, ARoundOrderIsBilledToItsSumWhenItsLastPieceCostsTwoCents) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 69.69);
  AddPosition(auftrag, 1, 0.02);
  ASSERT_TRUE(RundeAuf(81.90, auftrag));
  const IBeleg &fenster = BerechneWeiter<Y_TeilRechnung>(auftrag, 1),
               &rest = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    EXPECT_EQ(fenster.GetBelegSumme(ansicht) + rest.GetBelegSumme(ansicht), auftrag.GetBelegSumme(ansicht));
}

// The window alone comes to the round 192.00, so nothing is left to pay for the screw. Its cent needs no VAT below
// zero, and a customer who pays in forints owes nothing either, not 4.76.
TEST_F(RundeSummen, AScrewForOneCentIsFreeBesideAWindowThatCostsTheWholeRoundSum) {
  SetKundenWaehrung(L"HUF", 2, 400);
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 161.35);
  AddPosition(auftrag, 1, 0.01);
  ASSERT_TRUE(RundeAuf(192, auftrag));
  for (const double bleibt : {192, 0}) {
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag, bleibt > 0 ? 0 : 1), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(bleibt));
    EXPECT_EQ(rechnung.GetBelegSumme(Gp), bleibt > 0 ? auftrag.GetBelegSumme(Gp) : Betrag(0));
    for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten())
      EXPECT_TRUE(!zeile->GetMwstSummenEntry() || zeile->GetZuschlagBetrag(Mandant) >= Betrag(0));
  }
}

// 1,285.04 needs a cent of VAT by hand, also when the VAT is taken out and back beside another invoice for the freight.
TEST_F(RundeSummen, AnInvoiceForAllStaysRoundWhateverIsChargedBesideIt) {
  auto& auftrag = NeuerAuftragMitFracht();
  ASSERT_TRUE(RundeAuf(1285.04, auftrag));
  auto& alles = Folge<Y_Rechnung>(auftrag);
  ASSERT_TRUE(alles.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) &&
              Neu<Y_Rechnung>().UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  errors.Clear();  // the freight is charged twice
  const auto berechnung = alles.GetMwstSettings().GetMwstBerechnungsArt();
  ASSERT_TRUE(alles.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr) &&
              alles.ChangeMwstBerechnungTo(berechnung, nullptr));
  EXPECT_EQ(alles.GetBelegSumme(Mandant), Betrag(1285.04));
}

// In three invoices, whose writer removes the freight from all but the first when they are done: there, or on a copy
// that takes the place of the invoice. Two cents of freight look like rounding; the customer owes the VAT on them.
TEST_F(RundeSummen, ARoundedSumOutlastsAChargeThatIsRemovedAfterwards) {
  for (const auto& [fracht, summe, aufKopie] :
       {std::tuple(80.33, 1948, false), std::tuple(80.33, 1948, true), std::tuple(0.02, 1557, false)}) {
    SCOPED_TRACE(testing::Message() << fracht << (aufKopie ? " on a copy" : ""));
    auto& auftrag = Neu<Y_Auftrag>();
    Y_MwstSettings mwst = auftrag.GetMwstSettings();
    if (fracht < 1) mwst.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::NachParagraph13());
    ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(mwst, nullptr));
    AddPosition(auftrag, 5, 311.45);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, fracht);
    ASSERT_TRUE(RundeAuf(summe, auftrag));
    Y_Currency berechnet;
    for (const int stueck : {1, 2, 2}) {
      auto& rechnung = Neu<Y_Rechnung>();
      ASSERT_TRUE(rechnung.ChangeMwstSettingsTo(mwst, nullptr));
      Nimm(rechnung, Pos(auftrag), stueck);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      const auto kopie = rechnung.CreateCopy(nullptr);
      IBeleg& bearbeitete = aufKopie ? *kopie : rechnung;
      if (!berechnet.IsZero()) {
        ASSERT_TRUE(bearbeitete.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry));
      }
      ASSERT_TRUE(bearbeitete.AktualisiereAlles() && rechnung.CopyFrom(&bearbeitete));
      berechnet += rechnung.GetBelegSumme(Mandant);
    }
    EXPECT_EQ(berechnet, Betrag(summe));
  }
}

// The customer owes the VAT; each of two windows less 4.9 % comes back on its own.
TEST_F(RundeSummen, ARoundedSumWithoutVatComesBackToTheCent) {
  auto& rechnung = Neu<Y_Rechnung>();
  Y_MwstSettings mwst = rechnung.GetMwstSettings();
  mwst.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::NachParagraph13());
  ASSERT_TRUE(rechnung.ChangeMwstSettingsTo(mwst, nullptr));
  AddPosition(rechnung, 2, 456.99);
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -4.9);
  ASSERT_TRUE(RundeAuf(869, rechnung));
  Y_Currency erstattet, inDollar;
  for (int mal = 0; mal < 2; ++mal) {
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
    erstattet += gutschrift.GetBelegSumme(Mandant);
    inDollar += gutschrift.GetBelegSumme(Gp);
  }
  EXPECT_EQ(erstattet, Betrag(869));
  EXPECT_EQ(inDollar, rechnung.GetBelegSumme(Gp));
}

// One window is billed less 18.7 % and 3 %, the others when that has gone into the prices, which may cost a cent.
TEST_F(RundeSummen, ARoundedSumOutlastsADiscountThatIsSettledInBetween) {
  for (const double preis : {471.7, 376.71, 112.83, 530.81}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, preis).SetKundenRabattFaehig(true);
    AddProzentZeile<Y_KundenRabattEntry>(auftrag, -18.7);
    AddProzentZeile<Y_KundenRabattEntry>(auftrag, -3);
    ASSERT_TRUE(RundeAuf(std::floor(auftrag.GetBelegBruttoSumme(Mandant).ToDouble()), auftrag));
    Y_Currency berechnet;
    for (const int stueck : {1, 2}) {
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(auftrag), stueck);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      berechnet += rechnung.GetBelegSumme(Mandant);
      Y_VerrechnungsSettings genau;
      genau.SetAbsolutMode();
      ASSERT_TRUE(stueck == 2 || auftrag.VerrechneKundenRabatt(genau, nullptr));
    }
    EXPECT_EQ(berechnet, auftrag.GetBelegSumme(Mandant)) << preis;
  }
}

TEST_F(RundeSummen, ARoundedContractIsBilledAtThatSumEachTime) {
  auto& vertrag = Neu<Y_Vertrag>();
  AddPosition(vertrag, 2, 220);
  ASSERT_TRUE(RundeAuf(523, vertrag));
  for (int monat = 0; monat < 2; ++monat) {
    auto& rechnung = Neu<Y_Rechnung>(&vertrag);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&vertrag));
    NimmAlles(rechnung, vertrag);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(523));
  }
  errors.Clear();
  // The next months are billed beside an order, whose terms these invoices have: of the freight the user hears.
  for (const bool mitFracht : {false, true}) {
    if (mitFracht) AddBetragsZeile<Y_LieferartEntry>(vertrag, 80);
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag, &vertrag);
    NimmAlles(rechnung, vertrag);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(mitFracht ? 523.60 + 119 : 523 + 119));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), mitFracht);
    errors.Clear();
  }
}

// The sum of its handles is no piece of its own that an invoice could still bill. Freight is a part of what was agreed.
TEST_F(RundeSummen, AContractForAllOfAnOrderIsAsRoundAlsoWithSummedAccessories) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_PosTab& positionen = *auftrag.GetPositionsDaten();
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&AddPosition(auftrag, 4, 300));
  auto griffe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(&positionen);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              griffe->SetRefZubehoerTo(griff.get()) && Pos(auftrag).AppendZubehoer(std::move(griff)) &&
              positionen.AddTail(std::move(griffe)) && auftrag.AktualisiereAlles());
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  ASSERT_TRUE(RundeAuf(1400, auftrag));
  EXPECT_EQ(FolgeMitSummen<Y_Vertrag>(auftrag).GetBelegSumme(Mandant), Betrag(1400));
  EXPECT_EQ(GetMeldungen(), "");
}

// The windows are billed, and one of two years of maintenance.
TEST_F(RundeSummen, AContractForAllOfAnOrderTakesWhatIsNotBilledYet) {
  auto& auftrag = Neu<Y_Auftrag>();
  auto& vertrag = Neu<Y_Vertrag>();
  for (const double preis : {1000, 100}) AddPosition(auftrag, 2, preis);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 2);
  Nimm(rechnung, Pos(auftrag, 1), 1);
  Y_BelegListe geaendert;
  EXPECT_TRUE(vertrag.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {})) << GetMeldungen();
  EXPECT_EQ(vertrag.GetBelegSumme(Mandant), Betrag(119));
  EXPECT_FALSE(Neu<Y_Vertrag>().UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {}));  // nothing is left
  EXPECT_NE(GetMeldungen(), "");
  errors.Clear();
}

// 2,400.00 in place of 2,499.00 for two windows and a year of maintenance, and 80.00 of freight. What is due once is no
// matter of the maintenance, whoever bills first.
TEST_F(RundeSummen, AnOrderThatAContractBillsInPartIsRoundedByItsInvoiceAndTheUserHearsOfItsFreight) {
  for (const int fall : {0, 1, 2, 3}) {
    const bool vertragZuerst = fall % 2, inKette = fall / 2;
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 1000);
    AddPosition(auftrag, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    ASSERT_TRUE(RundeAuf(2400 + 95.20, auftrag));
    IBeleg& vertrag = Neu<Y_Vertrag>();
    IBeleg& rechnung = Neu(Y_LStringW(inKette ? L"Y_SchlussRechnung" : L"Y_Rechnung"), inKette ? &auftrag : nullptr);
    Nimm(vertrag, Pos(auftrag, 1), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
    Nimm(rechnung, Pos(auftrag), 2);
    IBeleg& erster = vertragZuerst ? vertrag : rechnung;
    IBeleg& zweiter = vertragZuerst ? rechnung : vertrag;
    errors.Clear();
    ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_JEDES_MAL"), vertragZuerst) << GetMeldungen();
    ASSERT_TRUE(zweiter.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
    EXPECT_EQ(vertrag.GetBelegSumme(Mandant), Betrag(119 + 95.20));
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(2400 - 119 + 95.20));
    errors.Clear();
  }
}

// 20.00 less are agreed when the first window is billed. The invoice for another one gives them off, if there is one.
TEST_F(RundeSummen, WhoBillsTheRestByAContractHearsThatItHasNoPartOfANewRoundSum) {
  for (const int fenster : {1, 2}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, fenster, 1000);
    AddPosition(auftrag, 1, 100);
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    ASSERT_TRUE(RundeAuf(auftrag.GetBelegBruttoSumme(Mandant).ToDouble() - 20, auftrag));
    errors.Clear();
    auto& vertrag = Neu<Y_Vertrag>();
    Nimm(vertrag, Pos(auftrag, 1), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
    ASSERT_TRUE(vertrag.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(vertrag.GetBelegSumme(Mandant), Betrag(119));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), fenster == 1) << GetMeldungen();
    errors.Clear();
  }
}

// 350.00 were agreed for three windows, and 340.00 once a plain invoice and a partial one have billed them: the final
// one begins with the terms of the partial one.
TEST_F(RundeSummen, WhoEndsAChainBesideAPlainInvoiceHearsThatAnotherSumWasAgreedSince) {
  for (const double summe : {350, 340}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    ASSERT_TRUE(RundeAuf(350, auftrag));
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    IBeleg& teil = BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant) + teil.GetBelegSumme(Mandant), Betrag(350));
    ASSERT_TRUE(RundeAuf(summe, auftrag));
    errors.Clear();
    SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), summe == 340) << GetMeldungen();
    errors.Clear();
  }
}

// 350.00 for 357.00. The final invoice has all goods again, and deducts what is billed.
TEST_F(RundeSummen, WhoGivesUpARoundSumWithinAChainPaysNothingTwice) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  ASSERT_TRUE(RundeAuf(350, auftrag));
  IBeleg& teil = BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
  Y_ListPos pos;
  ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
              auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles());
  IBeleg& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  EXPECT_EQ(teil.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant), Betrag(350));
}

// 300.00 in place of 357.00 for three kinds of maintenance. The contract may have its totals before its positions.
TEST_F(RundeSummen, ContractsForAllOfAnOrderAreAsRoundInEachPeriod) {
  for (const int summenNach : {0, 1, 3})
    for (const bool zweiVertraege : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      for (int zeile = 0; zeile < 3; ++zeile) AddPosition(auftrag, 1, 100);
      ASSERT_TRUE(RundeAuf(300, auftrag));
      auto &vertrag = Neu<Y_Vertrag>(), &zweiter = Neu<Y_Vertrag>();
      if (zweiVertraege) {
        Nimm(zweiter, Pos(auftrag, 2), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
        ASSERT_TRUE(zweiter.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      }
      for (int zeile = 0; zeile <= 3 - zweiVertraege; ++zeile) {
        if (zeile == summenNach - (zweiVertraege && summenNach == 3)) {
          ASSERT_TRUE(vertrag.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
        }
        if (zeile < 3 - zweiVertraege)
          Nimm(vertrag, Pos(auftrag, zeile), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
      }
      EXPECT_EQ(vertrag.GetBelegSumme(Mandant) + zweiter.GetBelegSumme(Mandant), Betrag(300));
      AddPosition(auftrag, 1, 1000);  // later
      ASSERT_TRUE(vertrag.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      EXPECT_EQ(vertrag.GetBelegSumme(Mandant) + zweiter.GetBelegSumme(Mandant), Betrag(300));
      EXPECT_TRUE(errors.IsEmpty()) << "that is how it was agreed" << GetMeldungen();
    }
}

// 2,300.00 for 2,380.00. The first partial invoice stays empty, and a plain one is written instead.
TEST_F(RundeSummen, WhatAnEmptyPartialInvoiceHasNotChargedComesOnceBesideIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 1000);
  ASSERT_TRUE(RundeAuf(2300, auftrag));
  SetzeFort(Neu<Y_TeilRechnung>(&auftrag));
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag, 1);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant), Betrag(2300));
}

// 3,600.00 for 3,665.20, with 80.00 of freight. A plain invoice bills the rest. The second partial one may have given
// back what the first one had charged.
TEST_F(RundeSummen, WhatAPartialInvoiceHasChargedIsNotChargedAgainBesideItWithoutAWord) {
  for (const bool gibtZurueck : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 1000);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    ASSERT_TRUE(RundeAuf(3600, auftrag));
    Y_Currency summe;
    for (const bool erste : {true, false}) {
      auto& teil = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      for (Y_ListPos pos; gibtZurueck && !erste && teil.GetSummenDaten()->pFind(&YIsFestbetrag, true, pos);)
        ASSERT_TRUE(teil.GetSummenDaten()->RemoveEntry(pos) && teil.AktualisiereAlles());
      summe += teil.GetBelegSumme(Mandant);
    }
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    EXPECT_EQ(GetMeldungen(), "");
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), !gibtZurueck);
    EXPECT_EQ(summe + rechnung.GetBelegSumme(Mandant), Betrag(gibtZurueck ? 3600 : 3600 + 95.20));
    errors.Clear();
  }
}

// The second partial invoice was begun, and nothing was put into it.
TEST_F(RundeSummen, ARoundedOrderIsBilledToTheCentAcrossAnEmptyPartialInvoice) {
  for (const int brutto : {900, 908, 917}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, brutto / 3.57 + 4);
    ASSERT_TRUE(RundeAuf(brutto, auftrag));
    Y_Currency summe;
    const auto berechne = [&](auto& rechnung, int stueck) {
      SetzeFort(rechnung);
      if (stueck > 0) Nimm(rechnung, Pos(auftrag), stueck);
      if (summe.IsZero()) {
        ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      }
      summe += rechnung.GetBelegSumme(Mandant);
    };
    berechne(Neu<Y_TeilRechnung>(&auftrag), 1);
    berechne(Neu<Y_TeilRechnung>(&auftrag), 0);
    berechne(Neu<Y_SchlussRechnung>(&auftrag), 2);
    EXPECT_EQ(summe, Betrag(brutto));
  }
}

// Ten windows for 3,570.00 were agreed at 3,000.00: at once, or when nine were ordered. Who then asks 300.00 for the
// first one leaves the rest of the discount to the others.
// What is billed behind a final invoice deducts nothing of that.
TEST_F(RundeSummen, AnOrderIsAsRoundBehindAFinalInvoiceAndItsFreightIsNotChargedTwiceWithoutAWord) {
  for (const bool mitFracht : {false, true})
    for (const bool inTeilen : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 4, 380);
      if (mitFracht) AddBetragsZeile<Y_LieferartEntry>(auftrag, 50);
      else ASSERT_TRUE(RundeAuf(1800, auftrag));
      const auto berechne = [&](auto& rechnung) {
        SetzeFort(rechnung);
        Nimm(rechnung, Pos(auftrag), 2);
        return rechnung.GetBelegSumme(Mandant);
      };
      Y_Currency berechnet = berechne(Neu<Y_SchlussRechnung>(&auftrag));
      berechnet += inTeilen ? berechne(Neu<Y_TeilRechnung>(&auftrag)) : berechne(Neu<Y_SchlussRechnung>(&auftrag));
      EXPECT_EQ(berechnet, Betrag(mitFracht ? 1927.8 : 1800));
      EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), mitFracht) << GetMeldungen();
      errors.Clear();
    }
}

TEST_F(RundeSummen, WhoOrdersLessThanWasTakenOffHearsThatTheSumIsNegative) {
  for (const int zuerst : {1, 9}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 10, 300);
    Y_Currency summe;
    for (const int stueck : {zuerst, 10 - zuerst}) {
      if (stueck == 1) {
        ASSERT_TRUE(RundeAuf(3000, angebot));
      }
      auto& auftrag = Neu<Y_Auftrag>();
      Nimm(auftrag, Pos(angebot), stueck);
      ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
      EXPECT_EQ(errors.Has(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE"), stueck == 1) << GetMeldungen();
      errors.Clear();
      if (summe.IsZero() && stueck == 1) {
        ASSERT_TRUE(RundeAuf(300, auftrag));
      }
      summe += auftrag.GetBelegSumme(Mandant);
    }
    EXPECT_EQ(summe, Betrag(3000));
  }
}

// Its own window costs less than the discount, which the nine of the invoice before it bear.
TEST_F(RundeSummen, WhoAddsWhatWasBilledBeforeLastHearsOfNoNegativeSum) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 40);
  AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -50);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  auto& letzte = Neu<Y_SchlussRechnung>(&auftrag);
  Nimm(erste, Pos(auftrag), 9);
  Verlange(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag), "the totals");
  Nimm(letzte, Pos(auftrag), 1);
  Y_BelegListe geaendert;
  Verlange(letzte.UebernehmeTeilRechnungsSummeAusVorgBeleg(&erste) && letzte.UebernehmeZuAbschlagAusVorgBeleg(&erste) &&
               letzte.UebernehmeAllePositionenAusVorgBeleg(&erste, geaendert, {}),
           "what was billed before");
  EXPECT_EQ(letzte.GetBelegSumme(Mandant), Betrag(47.60));
  EXPECT_EQ(GetMeldungen(), "");
}

// It has the discounts of its goods instead of 50.00. Its down payment is more than the first window costs.
TEST_F(RundeSummen, ADiscountThatAnOrderDoesNotUseIsNoneThatMakesASumNegative) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 40);
  AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -50);
  ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  FordereProzent(NeuerAbschlag(auftrag), 20);
  auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(auftrag), 1);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(-47.60));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(RundeSummen, ANewRoundSumOfTheFirstOrderIsNotChargedToTheSecond) {
  for (const Y_LStringW& klasse : {Y_Auftrag::StaticClassName(), Y_HauptAuftrag::StaticClassName()})
    for (const auto& [erster, zweiter] : {std::pair(1000, 1190), {1055, 1190}, {1300, 1071}}) {
      auto& angebot = Neu<Y_Angebot>();
      AddPosition(angebot, 2, 1000);
      ASSERT_TRUE(RundeAuf(2261, angebot));
      for (const int brutto : {erster, zweiter}) {
        IBeleg& auftrag = brutto == erster ? Neu<Y_Auftrag>() : Neu(klasse);
        Nimm(auftrag, Pos(angebot), 1);
        ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
        if (brutto == erster) {
          ASSERT_TRUE(RundeAuf(brutto, auftrag));
        }
        EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(brutto));
      }
    }
}

TEST_F(RundeSummen, WhoPaysNoVatPaysForAWindowThatComesIntoHisRoundOrder) {
  auto& angebot = Neu<Y_Angebot>();
  ASSERT_TRUE(angebot.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr));
  AddPosition(angebot, 1, 1010);
  ASSERT_TRUE(RundeAuf(1000, angebot));
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeMwstSystemAusVorgBeleg(&angebot));
  NimmAlles(auftrag, angebot);
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  AddPosition(auftrag, 1, 300);
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1300));
}
}  // namespace
