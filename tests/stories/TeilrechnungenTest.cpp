// Two partial invoices with a security and the final invoice with a warranty retention, for a customer who pays in
// dollars (1 EUR = 1.0837 USD). Between two steps the process is saved and read again.
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YUmsatzSummenErsteller.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"

namespace {
class Teilrechnungen : public TestUebernahme {
 protected:
  void TearDown() override { Buchpruefung::Pruefe(*vorgang); }

  Teilrechnungen() : TestUebernahme(Ausland) { inDiePreise.SetPercentageMode(); }

  static bool RundeAuf(double brutto, IBeleg& beleg) {
    return Y_BruttoSummenController(Mandant, beleg.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(brutto)) &&
           beleg.AktualisiereAlles();
  }
  Y_Auftrag& NeuerAuftragMitFracht() {  // 1,285.00 in place of 1,285.20
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    EXPECT_TRUE(RundeAuf(1285, auftrag));
    return auftrag;
  }
  Y_Auftrag& NeuerAuftragMitRabatt(int stueck) {  // at 100.00, with the 5 % of its quote
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, stueck, 100);
    AddProzentZeile<Y_ZuAbschlagEntry>(angebot, -5);
    auto& auftrag = Folge<Y_Auftrag>(angebot);
    EXPECT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
    return auftrag;
  }

  template <class Vorlage>
  static Vorlage Abzug(double prozent) {
    Vorlage vorlage;
    vorlage.SetAbschlag(true);
    vorlage.SetProzentWert(true);
    vorlage.SetValue(prozent);
    return vorlage;
  }

  Y_VerrechnungsSettings inDiePreise;
};

TEST_F(Teilrechnungen, TheSecurityComesBackAndTheWarrantyIsRetained) {
  // Ten windows at 1,000.00 EUR = 1,083.70 USD, two doors at 2,500.00 EUR = 2,709.25 USD
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 10, 1000);
  AddPosition(*auftrag, 2, 2500);
  SpeichereUndLade();
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(17850));
  EXPECT_EQ(auftrag->GetBelegSumme(Gp), Betrag(19344.05));  // 16,255.50 and 3,088.55

  const auto erste = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  Nimm(*erste, Pos(*auftrag, 0), 4);
  auto sicherheit = Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(erste->GetSummenDaten());
  const auto zehn = Abzug<Y_Sicherheit>(10);
  ASSERT_TRUE(sicherheit->CopyFrom(&zehn));
  ASSERT_TRUE(erste->GetSummenDaten()->AppendSicherheitsEinbehaltEntry(std::move(sicherheit)) &&
              erste->AktualisiereAlles());
  SpeichereUndLade();
  EXPECT_EQ(erste->GetBelegSumme(Mandant), Betrag(4284));  // 4,000.00 less 10 %, and 19 %
  EXPECT_EQ(erste->GetBelegSumme(Gp), Betrag(4642.57));    // 3,901.32 and 741.25
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::TeilUebernommen());

  const auto zweite = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*zweite);
  Nimm(*zweite, Pos(*auftrag, 0), 3);
  Nimm(*zweite, Pos(*auftrag, 1), 1);
  SpeichereUndLade();
  EXPECT_EQ(zweite->GetPosStkZahl(), 8);
  EXPECT_EQ(zweite->GetBelegSumme(Mandant), Betrag(5890.50));  // 9,500.00 less 10 %, less 3,600.00, and 19 %
  EXPECT_EQ(zweite->GetBelegSumme(Gp), Betrag(6383.53));  // 10,295.15 - 1,029.52 - 3,901.32 = 5,364.31, and 1,019.22
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 4);
  EXPECT_FALSE(zweite->GetSummenDaten()->AppendSicherheitsEinbehaltEntry(  // it has that of the first one
      Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(zweite->GetSummenDaten())));
  EXPECT_TRUE(errors.Has(L"STD_ERROR"));
  errors.Clear();

  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
  SetzeFort(*schluss);
  NimmAlles(*schluss, *auftrag);
  SpeichereUndLade();
  EXPECT_EQ(schluss->GetPosStkZahl(), 12);
  EXPECT_FALSE(schluss->GetSummenDaten()->ContainsSicherheitsEinbehalt());
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
    EXPECT_EQ(erste->GetBelegSumme(ansicht) + zweite->GetBelegSumme(ansicht) + schluss->GetBelegSumme(ansicht),
              auftrag->GetBelegSumme(ansicht));

  auto einbehalt = Y_SumTabEntryFactory::CreateGewaehrleistungsEinbEntry(schluss->GetSummenDaten());
  const auto fuenf = Abzug<Y_Einbehalt>(5);
  ASSERT_TRUE(einbehalt->CopyFrom(&fuenf));
  ASSERT_TRUE(schluss->GetSummenDaten()->AppendGewaehrleistungsEinbehaltEntry(std::move(einbehalt)) &&
              schluss->AktualisiereAlles());
  SpeichereUndLade();
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(7675.50 - 383.78));  // 6,450.00 and 19 %, less 5 %
  EXPECT_EQ(schluss->GetBelegSumme(Gp), Betrag(8317.95 - 415.90));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Teilrechnungen, EachDeductsAllEarlierOnesAlsoWhenItHasTakenTheTermsOfTheOrderFirst) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 10, 300);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -3);
  const auto rechne = [&](auto& rechnung, int stueck) {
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
  Nimm(*erste, Pos(*auftrag, 1), 9);

  const auto zweite = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*zweite);
  Nimm(*zweite, Pos(*auftrag, 0), 1);
  Nimm(*zweite, Pos(*auftrag, 1), 1);
  AddProzentZeile<Y_SicherheitsEinbEntry>(*zweite, -10);
  EXPECT_EQ(zweite->GetBelegSumme(Mandant), Betrag(1071 + 96.30));

  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
  SetzeFort(*schluss);
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(119 + 10.70));
}

// Each invoice adds a window at 1,000.00 and a call-out at 100.00, and ten per cent of both are kept back. So it stays
// when the user continues it again.
TEST_F(Teilrechnungen, ASecurityIsKeptBackOfWhatALaterInvoiceChargesBesideItsWindows) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 1000);
  for (const double summe : {990.0, 990.0}) {
    auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag), 1);
    if (!rechnung.GetSummenDaten()->ContainsSicherheitsEinbehalt())
      AddProzentZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
    AddBetragsZeile<Y_ZuAbschlagEntry>(rechnung, 100);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(summe));
    SetzeFort(rechnung);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(summe));
  }
}

// Windows at 1,000.00. Ten per cent are kept back from all invoices, from the second one on, or not from the second.
TEST_F(Teilrechnungen, TheRetentionIsTheSameWhenItOrTheDeductionIsEnteredAnew) {
  for (const std::array hat : {std::array{true, true, true}, {false, true, true}, {true, false, true}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 1000);
    double einbehalten = 0;
    for (int i = 0; i < 3; ++i) {
      auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
      SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag), 1);
      Y_SumTab& summen = *rechnung.GetSummenDaten();
      const double netto = hat[i] ? 900 : 1000 + einbehalten;  // it asks for what was kept back before
      einbehalten = hat[i] ? einbehalten + 100 : 0;
      ASSERT_TRUE(summen.EntferneAlle(&ISumTabEntry::IsSicherheitsEinbEntry));
      if (hat[i]) AddProzentZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(netto)) << i;
      Y_SumTabEntryListe abzuege;
      for (const ISumTabEntry* zeile : summen)
        if (zeile->IsTeilRechnungsEntry()) abzuege.AddTail(zeile->CreateCopy(&summen));
      ASSERT_TRUE(summen.RemoveAllTeilRechnungsEntrys() && summen.AppendTeilRechnungsEntry(abzuege) &&
                  rechnung.AktualisiereAlles());
      EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(netto)) << i;
    }
  }
}

// A window at 1,000.00, its installation at 500.00, and 100.00 off the window. The installation is billed first.
TEST_F(Teilrechnungen, AFixedDiscountIsTakenOffInTheInvoiceThatBillsWhatItIsFor) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 1, 1000).SetKundenRabattFaehig(true);
  AddPosition(*auftrag, 1, 500).SetKundenRabattFaehig(false);
  AddBetragsZeile<Y_KundenRabattEntry>(*auftrag, -100);

  const auto montage = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*montage);
  Nimm(*montage, Pos(*auftrag, 1), 1);
  SpeichereUndLade();
  EXPECT_EQ(montage->GetBelegSumme(Mandant), Betrag(595));
  EXPECT_EQ(montage->GetSummenDaten()->FindZahlBarSummenEntry()->GetEndBetrag(Mandant), Betrag(595));

  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
  SetzeFort(*schluss);
  Nimm(*schluss, Pos(*auftrag, 0), 1);
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(1071));  // 900.00 and 19 %

  const auto leer = Merke(Neu<Y_Auftrag>());  // neither its paper nor the statistics know what it cannot take off
  AddBetragsZeile<Y_ZuAbschlagEntry>(*leer, -100);
  EXPECT_EQ(leer->GetBelegSumme(Mandant), Betrag(0));
  AddPosition(*leer, 1, 0);  // a sample
  EXPECT_EQ(leer->GetBelegSumme(Mandant), Betrag(0));
  AddBetragsZeile<Y_LieferartEntry>(*leer, 50);
  EXPECT_EQ(leer->GetBelegSumme(Mandant), Betrag(59.50));
}

// Two windows less 10 %. After the first is billed, the discount of the order goes into its prices. The final invoice
// may have its goods before its totals.
TEST_F(Teilrechnungen, ADiscountIsGivenOnceWhetherItIsALineOrInThePrice) {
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

// Of 12.5 m at 20.00 the first invoice bills 5 m. The final one begins with these, and its writer hears that the order
// has more.
TEST_F(Teilrechnungen, WhatIsBilledByTheMetreStaysInOneLine) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 20).CreateMengenBearbeiter(true)->SetGesamtMenge(12.5);
  ASSERT_TRUE(auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles());
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  Pos(erste).CreateMengenBearbeiter(true)->SetGesamtMenge(5);
  ASSERT_TRUE(erste.GetPositionsDaten()->AktualisiereAlles() && erste.AktualisiereAlles());
  ASSERT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(100));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(StueckZahlen(schluss), std::vector{1});
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"));
  Pos(schluss).CreateMengenBearbeiter(true)->SetGesamtMenge(12.5);
  ASSERT_TRUE(schluss.GetPositionsDaten()->AktualisiereAlles() && schluss.AktualisiereAlles());
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(150));
}

// Of the first five windows three have a scratch, or the two others, and cost 90.00 in place of 100.00.
TEST_F(Teilrechnungen, APartOfAPositionKeepsThePriceThatAnEarlierInvoiceAskedForIt) {
  for (const int zerkratzte : {0, 1}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 7, 100);
    auto& erste = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(erste);
    Nimm(erste, Pos(auftrag), 5);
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
      EXPECT_EQ(naechste.GetBelegNettoSumme(Mandant), Y_Currency());
      Nimm(naechste, Pos(auftrag), 1);
      EXPECT_EQ(naechste.GetBelegNettoSumme(Mandant), Betrag(100));
    }
  }
}

// One order has its discount in its prices, the other one as a line: 50.00 EUR, which were 75.00 USD there.
TEST_F(Teilrechnungen, TheDiscountOfAnotherOrderCountsAtTheRateOfTheInvoice) {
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

// Without the second one, whose takeover has settled it, nobody would bill its window again.
TEST_F(Teilrechnungen, WhenAnotherUserWasFasterAPartialInvoiceStaysOnlyWithTheNext) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  std::vector<Y_ID> kids{auftrag.GetKid()};
  for (int fenster = 0; fenster < 2; ++fenster) {
    auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag), 1);
    kids.push_back(rechnung.GetKid());
    if (fenster == 0) Speichere();
  }
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  ASSERT_TRUE(dort->Save());
  for (const Y_ID& kid : {kids[0], kids[1]}) ASSERT_TRUE(vorgang->UpdateBeleg(kid, &GetBeleg(kid)));
  EXPECT_FALSE(vorgang->Save());
  errors.Clear();
  EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kids[1]})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(kids)) && vorgang->Save()) << GetMeldungen();

  auto& leere = Neu<Y_TeilRechnung>(&auftrag);  // which has no window of the order yet, and leaves that as it is
  SetzeFort(leere);
  ASSERT_TRUE(vorgang->UpdateBeleg(kids[2], &GetBeleg(kids[2])) && dort->Reload() && dort->Save());
  EXPECT_FALSE(vorgang->Save());
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kids[2], leere.GetKid()})) && vorgang->Save());
}

// The second link was saved empty, and deducts the freight of the first one now. That asks for nothing any more.
TEST_F(Teilrechnungen, OneThatWasSavedBeforeStaysOnlyWhenItDeductsWhatTheOneBeforeItAsksFor) {
  IBeleg& auftrag = NeuerAuftragMitFracht();
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  IBeleg* const seine = dort->GetBeleg(erste.GetKid());
  ASSERT_TRUE(seine->GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry) && seine->AktualisiereAlles() &&
              dort->UpdateBeleg(erste.GetKid(), seine) && dort->Save());
  SetzeFort(zweite);
  ASSERT_TRUE(vorgang->UpdateBeleg(zweite.GetKid(), &zweite));
  EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{zweite.GetKid()})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_GEAENDERT")) << GetMeldungen();
}

// An order is billed in a chain or in the others, or with another order that is delivered together with it: in both,
// its freight would be charged twice without a word.
TEST_F(Teilrechnungen, NoneStaysBesideWhatBillsTheOrderOtherwiseForTheOtherUser) {
  const Y_ID auftrag = NeuerAuftragMitFracht().GetKid(), zweiter = NeuerAuftragMitFracht().GetKid();
  Speichere();
  for (const auto& [kette, klasse] : {std::pair(true, Y_LStringW(L"Y_Rechnung")),
                                      {false, L"Y_Rechnung"},
                                      {true, L"Y_Vertrag"},
                                      {false, L"Y_Vertrag"},
                                      {true, L"Y_Lieferschein"},
                                      {false, L"Y_Lieferschein"}}) {
    IWorkSpace ihrer(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang *const seiner = vorgang, *const dort = ihrer.Get(Y_VkVorgang(vorgang->GetKid()));
    Y_ID letzte;
    for (Y_VkVorgang* const von : {seiner, dort}) {
      vorgang = von;
      IBeleg& quelle = GetBeleg(auftrag);
      if ((von == seiner) == kette) {
        auto& rechnung = Neu<Y_TeilRechnung>(&quelle);
        SetzeFort(rechnung);
        letzte = rechnung.GetKid();
      } else {
        IBeleg& rechnung = Folge(klasse, quelle);
        if (rechnung.IsLieferschein()) {
          NimmAlles(rechnung, GetBeleg(zweiter));
          ASSERT_TRUE(von->UpdateBeleg(zweiter, &GetBeleg(zweiter)));
        } else {
          ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&quelle));
        }
        ASSERT_TRUE(von->UpdateBeleg(auftrag, &quelle));
        letzte = rechnung.GetKid();
      }
      EXPECT_EQ(von->Save(), von == seiner);
    }
    errors.Clear();
    vorgang = seiner;
    EXPECT_FALSE(dort->ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())),
                                      Y_Kid_Set(std::array{auftrag, zweiter, letzte})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_BELEG_NICHT_DANEBEN")) << GetMeldungen();
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (beleg->GetKid() != auftrag && beleg->GetKid() != zweiter) {
        GibAllesZurueck(*beleg);
        ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(beleg->GetKid())));
        break;
      }
    Speichere();
  }
}

TEST_F(Teilrechnungen, OneReplacesAPlainInvoiceWhileSomebodyElseSavesAQuote) {
  const Y_ID auftrag = NeuerAuftragMitFracht().GetKid(), rechnung = Folge(L"Y_Rechnung", GetBeleg(auftrag)).GetKid();
  ASSERT_TRUE(GetBeleg(rechnung).UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(auftrag)));
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  vorgang = dort;
  Neu(L"Y_Angebot");
  ASSERT_TRUE(dort->Save());
  vorgang = hier;
  GibAllesZurueck(GetBeleg(rechnung));
  ASSERT_TRUE(vorgang->UpdateBeleg(auftrag, &GetBeleg(auftrag)) && vorgang->DeleteBeleg(Y_ID(rechnung)));
  auto& glied = Neu<Y_TeilRechnung>(&GetBeleg(auftrag));
  SetzeFort(glied);
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{auftrag, rechnung, Y_ID(glied.GetKid())})) &&
              vorgang->Save())
      << GetMeldungen();
}

// The second link has handed a door back to the first one: without that, the door could be billed once more.
TEST_F(Teilrechnungen, ThenAFinalInvoiceStaysOnlyWithEachLinkWhoseWindowsItBills) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddPosition(auftrag, 1, 1000);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  for (const int index : {0, 1}) Nimm(erste, Pos(auftrag, index), 1);
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  Y_BelegListe geaendert;
  ASSERT_TRUE(zweite.ReUebergebeEinzelPositionAnVorgBeleg(&erste, Pos(zweite, 1).GetKid(), geaendert));
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  ASSERT_TRUE(dort->Save());

  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  ASSERT_EQ(schluss.GetPosStkZahl(), 2);
  for (IBeleg* beleg : vorgang->GetBelegIterator()) ASSERT_TRUE(vorgang->UpdateBeleg(beleg->GetKid(), beleg));
  Y_Kid_Set behalten(std::array{auftrag.GetKid(), zweite.GetKid(), schluss.GetKid()});
  EXPECT_FALSE(vorgang->ReloadByObject(dort, behalten));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  behalten.Add(erste.GetKid());
  EXPECT_TRUE(vorgang->ReloadByObject(dort, behalten)) << GetMeldungen();
}

// It names the first of them. Without the delivery note, or the call-off, nobody would bill that again.
TEST_F(Teilrechnungen, ThenAnInvoiceStaysOnlyWithAllThatItBills) {
  const Y_LStringW auftrag = L"Y_Auftrag", hauptAuftrag = L"Y_HauptAuftrag", lieferschein = L"Y_Lieferschein";
  for (const auto& weg : {std::vector{auftrag, lieferschein}, {hauptAuftrag, auftrag, lieferschein}}) {
    std::vector<IBeleg*> belege{&Neu(weg.front())};
    AddPosition(*belege.front(), 1, 100);
    for (std::size_t i = 1; i < weg.size(); ++i) belege.push_back(&Folge(weg[i], *belege.back(), belege.back()));
    Speichere();
    IWorkSpace seiner(stammdaten.GetDatabase());
    Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
    ASSERT_TRUE(dort->Save());

    IBeleg& rechnung = Neu(L"Y_TeilRechnung", belege.front());
    Nimm(rechnung, Pos(*belege.back()), 1);
    belege.push_back(&rechnung);
    Y_Kid_Set alle;
    for (IBeleg* beleg : belege) {
      alle.Add(beleg->GetKid());
      ASSERT_TRUE(vorgang->UpdateBeleg(beleg->GetKid(), beleg));
    }
    for (const Y_ID& einer : alle) {
      Y_Kid_Set andere = alle;
      andere.Remove(einer);
      for (const Y_Kid_Set& behalten : {Y_Kid_Set(std::array{einer}), andere}) {
        errors.Clear();
        EXPECT_FALSE(vorgang->ReloadByObject(dort, behalten)) << GetBeleg(einer).ClassName().ToUtf8();
        EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
      }
    }
    EXPECT_TRUE(vorgang->ReloadByObject(dort, alle)) << GetMeldungen();
    for (const Y_ID& kid : alle) ASSERT_TRUE(vorgang->DeleteBeleg(kid));
  }
}

// Two windows for 119.03, which takes a cent of VAT more than 19 %. By the time they come back, the order says 119.02.
TEST_F(Teilrechnungen, ARoundedSumComesBackInPartsAsItWasAskedFor) {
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
TEST_F(Teilrechnungen, TheNextInvoiceNamesTheRoundedSumThatWasAskedFor) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 50.01);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 2);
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
TEST_F(Teilrechnungen, ARoundedSumStaysToTheCentFromTheQuoteToTheRefund) {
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

// The last of 40 invoices lacks 13 cents of VAT, since the others have rounded theirs up.
TEST_F(Teilrechnungen, ACopyIsRoundedAsAWholeButNotForOtherParts) {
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

// Rounding moves 0.66 EUR from one VAT rate to the other, but 16 crowns or 106 yen. The last company counts in dinars.
TEST_F(Teilrechnungen, ARoundedSumStaysInCurrenciesWithOtherUnits) {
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
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
      EXPECT_EQ(erste.GetBelegSumme(ansicht) + zweite.GetBelegSumme(ansicht), auftrag.GetBelegSumme(ansicht));
  }
}

// The quote was in dollars. Here, too, a cent of VAT is more than 19 %.
TEST_F(Teilrechnungen, ARoundedSumStaysForACustomerWhoPaysInEurosByNow) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 50.01);
  ASSERT_TRUE(RundeAuf(119.03, angebot) &&
              vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  NimmAlles(auftrag, angebot);
  EXPECT_EQ(auftrag.GetBelegBruttoSumme(Gp), Betrag(119.03));
}

// The invoice for the goods, of either kind, gets the freight once more: its writer is told, and removes it. So also
// when the first one had the goods, and has given them back.
TEST_F(Teilrechnungen, AnInvoiceForFreightAloneTakesTheRoundingAlong) {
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
    EXPECT_EQ(fracht.GetBelegSumme(Mandant), Betrag(95));
    EXPECT_EQ(waren.GetBelegSumme(Mandant), Betrag(1190));
  }
}

// The first of two windows is billed with the 80.00 that make their sum 2,300.00. Then another sum is agreed. The
// second one is billed by itself, or beside another order whose totals the invoice has.
TEST_F(Teilrechnungen, WhatIsStillToBeBilledFollowsANewRoundSum) {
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

// In the first invoice, the clerk asks for 1,100.00: he changes the line of 60.00, or removes it and rounds anew.
TEST_F(Teilrechnungen, WhatAnInvoiceIsRoundedByAnewIsBilledLaterHoweverItWasTyped) {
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

// The first order has the line that rounds their quote, but the invoice may have its terms from the second.
TEST_F(Teilrechnungen, AnInvoiceOfTwoOrdersIsRoundedAnewInOneLineWhicheverGaveItsTerms) {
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

// What was called off stands in its main order, too, and counts once.
TEST_F(Teilrechnungen, ACallOffThatWasRoundedIsAsRoundInTheInvoicesOfItsMainOrder) {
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

// That invoice comes back, and all is billed in one.
TEST_F(Teilrechnungen, FreightThatWasRefundedIsDueAgain) {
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
TEST_F(Teilrechnungen, AnEmptyInvoiceLeavesTheRoundingToTheNext) {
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

// 1,285.04 needs a cent of VAT by hand, also when the VAT is taken out and back beside another invoice for the freight.
TEST_F(Teilrechnungen, AnInvoiceForAllStaysRoundWhateverIsChargedBesideIt) {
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
TEST_F(Teilrechnungen, ARoundedSumOutlastsAChargeThatIsRemovedAfterwards) {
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
TEST_F(Teilrechnungen, ARoundedSumWithoutVatComesBackToTheCent) {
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
TEST_F(Teilrechnungen, ARoundedSumOutlastsADiscountThatIsSettledInBetween) {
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

TEST_F(Teilrechnungen, ARoundedContractIsBilledAtThatSumEachTime) {
  auto& vertrag = Neu<Y_Vertrag>();
  AddPosition(vertrag, 2, 220);
  ASSERT_TRUE(RundeAuf(523, vertrag));
  for (int monat = 0; monat < 2; ++monat) {
    auto& rechnung = Neu<Y_Rechnung>(&vertrag);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&vertrag));
    NimmAlles(rechnung, vertrag);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(523));
  }
}

// Two windows less 10 %, less 300.00, which the invoice of the first has taken off, and 10 % of what that leaves
TEST_F(Teilrechnungen, AFixedDiscountThatIsBilledKeepsAllOthersOutOfThePrices) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (const double preis : {1000.0, 2000.0}) AddPosition(auftrag, 1, preis).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  AddBetragsZeile<Y_KundenRabattEntry>(auftrag, -300);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag, 0), 1);
  EXPECT_FALSE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_VERRECHENBARE_KUNDENRABATTE_MISSING"));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(540));
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(1620));
}

// 300.00 off one window, and a second one is ordered after the final invoice. A contract gives them each time.
TEST_F(Teilrechnungen, AFixedDiscountOfTheFinalInvoiceIsInNoLaterPrice) {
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

// Of the first, 10 % have gone into the price; the second takes 20 % off its total. The totals come from either.
TEST_F(Teilrechnungen, AnInvoiceForTwoOrdersGivesEachItsOwnDiscount) {
  for (const bool bedingungenZuerst : {false, true}) {
    auto& rechnung = Neu<Y_Rechnung>();
    std::vector<IBeleg*> auftraege;
    for (const int prozent : {10, 20}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 1000).SetKundenRabattFaehig(true);
      AddProzentZeile<Y_KundenRabattEntry>(auftrag, -prozent);
      ASSERT_TRUE(prozent == 20 || auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
      if (!bedingungenZuerst) NimmAlles(rechnung, auftrag);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      if (bedingungenZuerst) NimmAlles(rechnung, auftrag);
      auftraege.push_back(&auftrag);
    }
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800));
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(900 + 800));
  }
}

// An order from that quote has only the prices, and so has a contract behind it. One that was made before that is as
// any other.
TEST_F(Teilrechnungen, SoDoesOneWhenTheQuoteHasTheDiscountInItsPrices) {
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

// A copy of a quote has its 10 % in the prices, and takes off 10 % more. The order had the first quote before.
TEST_F(Teilrechnungen, WhoOrdersAnotherQuoteAfterAllGetsItsOwnDiscount) {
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

// Both pay for their own freight: one invoice for them has only one of the two. The price of the first is less 10 %.
TEST_F(Teilrechnungen, WhoBillsTwoOrdersHearsThatTheFreightOfOneIsMissing) {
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

TEST_F(Teilrechnungen, ThenAlsoWhenTheGoodsOfTheOtherOneComeFirst) {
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

// A chain of invoices has the terms of the main order.
TEST_F(Teilrechnungen, WhoBillsAMainOrderHearsOfFreightThatOnlyACallOffHas) {
  auto& hauptAuftrag = Neu(L"Y_HauptAuftrag");
  AddPosition(hauptAuftrag, 4, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (const bool mitFracht : {false, true}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    if (mitFracht) AddBetragsZeile<Y_LieferartEntry>(abruf, 80);
    for (const bool erstes : {true, false}) {
      Nimm(rechnung, Pos(abruf), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), mitFracht && erstes);
      errors.Clear();
    }
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(360));
}

// Nor is a price that only the call-off has, also from its delivery note. The customer's 10 % are the same in the
// prices. A new price of the main order comes too late for a position that is billed already.
TEST_F(Teilrechnungen, WhoBillsAMainOrderHearsOfAPriceThatOnlyACallOffHas) {
  enum { Gleicher, Getippter, Rabattierter, Verrechneter };
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 10, 300).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (const int preis : {Gleicher, Getippter, Rabattierter, Verrechneter})
    for (const bool geliefert : {false, true}) {
      auto& abruf = Neu<Y_Auftrag>();
      Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
      ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
      bool geaendert = preis == Gleicher;
      const auto bearbeiter = Pos(abruf).CreatePositionsPreisBearbeiter(Mandant, Y_PositionsPreis::Default());
      if (preis == Getippter) bearbeiter->ChangeEinzelPreisTo(Betrag(250), geaendert, true);
      if (preis == Rabattierter) bearbeiter->ChangeRabattProzentExternTo(10, geaendert);
      if (preis == Verrechneter) geaendert = abruf.VerrechneKundenRabatt(inDiePreise, nullptr);
      ASSERT_TRUE(geaendert && abruf.AktualisiereAlles());
      IBeleg& quelle = geliefert ? Folge(L"Y_Lieferschein", abruf) : abruf;
      Nimm(rechnung, Pos(quelle), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), preis == Getippter || preis == Rabattierter)
          << preis << geliefert << GetMeldungen();
      errors.Clear();
    }
  auto &alter = Neu<Y_Auftrag>(), &neuer = Neu<Y_Auftrag>();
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
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(2700));
}

// A door and one of the windows were billed before they were delivered together.
TEST_F(Teilrechnungen, WhoBillsADeliveryBillsWhatIsStillOpenOfIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 900);
  AddPosition(auftrag, 4, 300);
  auto &vorher = Neu<Y_TeilRechnung>(&auftrag), &rechnung = Neu<Y_TeilRechnung>(&auftrag);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  for (const int zeile : {0, 1}) {
    Nimm(vorher, Pos(auftrag, zeile), 1);
    Nimm(lieferschein, Pos(auftrag, zeile), 1 + zeile, &IPositionEntry::GetLieferbareStk);
  }
  SetzeFort(rechnung);
  Y_BelegListe geaendert;
  Y_PosUebDataListe gelieferte = Nur(Pos(lieferschein).GetKid(), Pos(lieferschein).GetUebergebbareStk());
  EXPECT_FALSE(rechnung.UebernehmePositionenAusBeleg(&lieferschein, geaendert, gelieferte));
  errors.Clear();
  gelieferte.AddTail(Y_PosUebData(Pos(lieferschein, 1).GetKid(), Pos(lieferschein, 1).GetUebergebbareStk()));
  ASSERT_TRUE(rechnung.UebernehmePositionenAusBeleg(&lieferschein, geaendert, gelieferte)) << GetMeldungen();
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(300));
}

// So has a final invoice with windows of another order, which came with those of its own: its discount is missing,
// or the line that makes its sum round.
TEST_F(Teilrechnungen, WhoBillsACommonDeliveryHearsOfTheDiscountThatOnlyTheOtherOrderHas) {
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

// The chain has the terms of its first partial invoice. What was agreed on only there is no news.
TEST_F(Teilrechnungen, WhoGoesOnHearsOfADiscountThatTheOrderHasGotOrLostInBetween) {
  Y_Auftrag& auftrag = NeuerAuftragMitRabatt(2);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  AddProzentZeile<Y_ZuAbschlagEntry>(erste, -3);
  for (const int rabatte : {1, 2, 0}) {
    if (rabatte == 2) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -5);
    if (rabatte == 0) ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry));
    auto& rechnung = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(rechnung);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), rabatte != 1) << GetMeldungen();
    errors.Clear();
    GibAllesZurueck(rechnung);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  }
}

// What was typed into the invoice is not missed in the order.
TEST_F(Teilrechnungen, WhoAddsToAnInvoiceHearsThatItsOrderHasLostTheDiscountOfItsQuote) {
  Y_Auftrag& auftrag = NeuerAuftragMitRabatt(3);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -3);
  for (const bool entfernt : {false, true}) {
    if (entfernt)
      ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
                  auftrag.AktualisiereAlles());
    Nimm(rechnung, Pos(auftrag), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), entfernt) << GetMeldungen();
  }
  errors.Clear();
}

// Ten per cent are to be kept back until the end. The final invoice asks for all anyway.
TEST_F(Teilrechnungen, WhoMakesAnotherPartialInvoiceHearsOfASecurityThatTheOrderHasGotInBetween) {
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

// 100.00 off a window has come along to the order for its installation, and would be taken off the window of another
// one.
TEST_F(Teilrechnungen, WhoBillsTwoOrdersHearsOfADiscountThatOneOfThemCouldNotTakeUp) {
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

// One order has 10 % off its total, the other nothing or the same.
TEST_F(Teilrechnungen, WhoBillsTwoOrdersHearsWhenTheyHaveAgreedOnOtherDiscounts) {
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

// The customer gets 8 % in place of 5 %, a further 5 %, only the discounts of goods groups, a round sum, owes the VAT
// himself, or pays at another rate of exchange.
TEST_F(Teilrechnungen, WhoOrdersTheRestHearsWhatTheQuoteHasAgreedOnSince) {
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
           {[](IBeleg& quelle) { return RundeAuf(3300, quelle); }, L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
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
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(2850 * 1.19));
    EXPECT_EQ(errors.IsEmpty(), hinweis.IsEmpty()) << GetMeldungen();
    EXPECT_TRUE(hinweis.IsEmpty() || errors.Has(hinweis)) << GetMeldungen();
    errors.Clear();
  }
}

// The customer owes the VAT of one himself, or pays it at an older rate of exchange, or another one has ordered it.
TEST_F(Teilrechnungen, WhoBillsTwoOrdersHearsWhatTheyComputeInAnotherWay) {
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

// The totals came with the first one, and so did the freight that is left.
TEST_F(Teilrechnungen, WhoHandsOneOfTwoOrdersBackHearsOnlyOfWhatIsWrongForTheOther) {
  for (const double fracht : {80, 70}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(erster, 80);
    AddBetragsZeile<Y_LieferartEntry>(zweiter, fracht);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    NimmAlles(rechnung, zweiter);
    errors.Clear();
    GibAllesZurueck(rechnung, erster);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(180));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), fracht == 70);
    errors.Clear();
  }
}

// A delivery note has no discounts, and one for several orders does not name any of them.
TEST_F(Teilrechnungen, WhatIsBilledThroughADeliveryHasTheDiscountOfItsOrder) {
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
TEST_F(Teilrechnungen, WhatIsBilledThroughAnotherDocumentHasTheVatAndTheRateOfItsOrder) {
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
TEST_F(Teilrechnungen, WhatIsBilledThroughACommonDeliveryIsOwedByTheCustomerOfItsOrders) {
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

TEST_F(Teilrechnungen, AnOrderKeepsItsDiscountWhenThePartnersDocumentHasNoTotals) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
  IBeleg& bestellung = Neu(L"Y_EingehendeBestellung");
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&bestellung));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(90));

  // Nor has it VAT or terms of payment.
  ASSERT_TRUE(auftrag.UebernehmeMwstSystemAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeKonditionAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeZahlungsBedAusVorgBeleg(&bestellung) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(107.10));
  EXPECT_EQ(auftrag.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz().GetValue(), 2);
}

// A down payment has no discounts, and is booked elsewhere, as the next one is.
TEST_F(Teilrechnungen, AnInvoiceAfterADownPaymentHasTheConditionsOfTheOrder) {
  IErloesKonto anzahlungen;
  anzahlungen.SetKid(Y_AbschlagsZahlung::KontoFuerAnzahlungen);
  ASSERT_TRUE(YGetErloesKontenServer().Save(anzahlungen, NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  auto& abschlag = NeuerAbschlag(auftrag);
  FordereProzent(abschlag, 30);
  auto& zweiter = NeuerAbschlag(auftrag);
  ASSERT_TRUE(zweiter.UebernehmeKonditionAusVorgBeleg(&abschlag));
  EXPECT_EQ(zweiter.GetDefaultErloesKonto(), YGetErloesKontenServer().GetEntry(anzahlungen.GetKid()));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  ASSERT_TRUE(schluss.UebernehmeKonditionAusVorgBeleg(&abschlag) && schluss.AktualisiereAlles());
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(90));
  EXPECT_EQ(schluss.GetDefaultErloesKonto(), auftrag.GetDefaultErloesKonto());
}

// The invoice keeps its windows and the line that makes the order round, and the order is billed once more.
TEST_F(Teilrechnungen, AnOrderIsAsRoundWhenItsCommonInvoiceWasSeparatedFromIt) {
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

// The order that the totals came from was cancelled.
TEST_F(Teilrechnungen, WhoAddsAnOrderHearsOfItsDiscountAlsoWhenTheFirstOneIsDeleted) {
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

// First an invoice has a window of each, and the next one the rest; then this one has all, and only those of one order.
TEST_F(Teilrechnungen, TwoRoundedOrdersAreAsRoundInTheirCommonInvoices) {
  auto &klein = Neu<Y_Auftrag>(), &gross = Neu<Y_Auftrag>();
  AddPosition(klein, 2, 84.34);
  AddPosition(gross, 2, 168.50);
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
TEST_F(Teilrechnungen, TwoOrdersThatAreRoundInEurosAreTaxedAtTheirRatesInForints) {
  Y_Waehrung forint({.IsoCode = L"HUF", .NkStellen = 2});
  forint.SetUmrechnungswert(400);
  auto satz = *YGetWaehrungsServer().GetEntry(Stammdaten::Dollar);
  satz.SetWert(forint);
  ASSERT_TRUE(YGetWaehrungsServer().Save(satz, NoError()) &&
              vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), NoError()));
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
TEST_F(Teilrechnungen, TheLastInvoiceOfAnOrderMakesUpForARoundedOneThatWasBilledWithIt) {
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

TEST_F(Teilrechnungen, AnOrderFromTwoRoundedQuotesStaysRoundInItsInvoices) {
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

TEST_F(Teilrechnungen, AFinalInvoiceThatIsEmptiedAndFilledAgainAsksForTheSame) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 300);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 2);
  SetzeFort(Neu<Y_TeilRechnung>(&auftrag));  // of a month without deliveries
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  for (const bool wieder : {false, true}) {
    if (wieder) GibAllesZurueck(schluss);
    NimmAlles(schluss, auftrag);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(357)) << wieder;
  }
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The second partial invoice was begun, and nothing was put into it.
TEST_F(Teilrechnungen, ARoundedOrderIsBilledToTheCentAcrossAnEmptyPartialInvoice) {
  for (const int brutto : {900, 908, 917}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, brutto / 3.57 + 4);
    ASSERT_TRUE(RundeAuf(brutto, auftrag));
    Y_Currency summe;
    const auto berechne = [&](auto& rechnung, int stueck) {
      SetzeFort(rechnung);
      if (stueck > 0) Nimm(rechnung, Pos(auftrag), stueck);
      if (summe.IsZero()) ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      summe += rechnung.GetBelegSumme(Mandant);
    };
    berechne(Neu<Y_TeilRechnung>(&auftrag), 1);
    berechne(Neu<Y_TeilRechnung>(&auftrag), 0);
    berechne(Neu<Y_SchlussRechnung>(&auftrag), 2);
    EXPECT_EQ(summe, Betrag(brutto));
  }
}

// What makes the sums round is taxed in the first invoice at the rate of its window alone. In a chain, all further
// links have three equal windows: the last one looks complete before it deducts the one before it.
TEST_F(Teilrechnungen, AnOrderFromRoundedQuotesAtTwoVatRatesIsBilledInPartsToItsSum) {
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
      if (!inEinerKette || summe.IsZero()) ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      summe += rechnung.GetBelegSumme(Mandant);
    }
    EXPECT_EQ(summe, Betrag(200 + 4800));
  };
  berechne(std::type_identity<Y_Rechnung>());
  berechne(std::type_identity<Y_TeilRechnung>());
}

// The 20.00 are no more than what the VAT on both roundings may lack, which an order makes up for.
TEST_F(Teilrechnungen, AnOrderOfTwoRoundedQuotesHasEachRoundingOnce) {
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
TEST_F(Teilrechnungen, AnOrderOfThreeRoundedQuotesAtTwoVatRatesCostsWhatTheyDo) {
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
TEST_F(Teilrechnungen, WhoChoosesFromTwoRoundedQuotesHasTheRoundingOfOne) {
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
TEST_F(Teilrechnungen, ARoundedQuoteThatIsOrderedWindowByWindowCostsWhatWasAgreed) {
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

// Ten windows for 3,570.00 were agreed at 3,000.00: at once, or when nine were ordered. Who then asks 300.00 for the
// first one leaves the rest of the discount to the others.
TEST_F(Teilrechnungen, WhoOrdersLessThanWasTakenOffHearsThatTheSumIsNegative) {
  for (const int zuerst : {1, 9}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 10, 300);
    Y_Currency summe;
    for (const int stueck : {zuerst, 10 - zuerst}) {
      if (stueck == 1) ASSERT_TRUE(RundeAuf(3000, angebot));
      auto& auftrag = Neu<Y_Auftrag>();
      Nimm(auftrag, Pos(angebot), stueck);
      ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
      EXPECT_EQ(errors.Has(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE"), stueck == 1) << GetMeldungen();
      errors.Clear();
      if (summe.IsZero() && stueck == 1) ASSERT_TRUE(RundeAuf(300, auftrag));
      summe += auftrag.GetBelegSumme(Mandant);
    }
    EXPECT_EQ(summe, Betrag(3000));
  }
}

// Two handles at 12.50 come back, of an invoice less 60.00: before VAT, or as a voucher behind it.
TEST_F(Teilrechnungen, WhoRefundsLessThanWasTakenOffHearsThatTheCustomerWouldPayForHisReturn) {
  for (const bool gutschein : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 20, 12.50);
    const auto sechzig = [](auto& zeile) { return zeile.SetZuschlagBetragTo(Mandant, Betrag(-60)); };
    if (gutschein) AddZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, sechzig);
    else AddZeile<Y_ZuAbschlagEntry>(auftrag, sechzig);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Nimm(gutschrift, Pos(rechnung), 2, &IPositionEntry::GetGutschreibbareStk);
    EXPECT_EQ(GetMeldungen(), "");
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(gutschein ? -30.25 : -41.65));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE"));
    errors.Clear();
  }
}

TEST_F(Teilrechnungen, AnOrderAndItsCopyAreAsRoundTogetherAndApart) {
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
TEST_F(Teilrechnungen, WhoBillsTwoOrdersHearsThatTheirQuoteWasRoundedAnewInBetween) {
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
TEST_F(Teilrechnungen, AnOrderWithAPartOfARoundingIsBilledToItsSum) {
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

TEST_F(Teilrechnungen, ANewRoundSumOfTheFirstOrderIsNotChargedToTheSecond) {
  for (const auto& [erster, zweiter] : {std::pair(1000, 1190), {1055, 1190}, {1300, 1071}}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 2, 1000);
    ASSERT_TRUE(RundeAuf(2261, angebot));
    for (const int brutto : {erster, zweiter}) {
      auto& auftrag = Neu<Y_Auftrag>();
      Nimm(auftrag, Pos(angebot), 1);
      ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
      if (brutto == erster) ASSERT_TRUE(RundeAuf(brutto, auftrag));
      EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(brutto));
    }
  }
}

TEST_F(Teilrechnungen, ALooseCopyOfAnInvoiceTakesTheTotalsOfItsOrder) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
  Y_Rechnung lose(Y_KidFactory::GetNewKid());
  ASSERT_TRUE(lose.CopyFrom(&Folge<Y_Rechnung>(auftrag)) && lose.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(lose.GetBelegSumme(Mandant), Betrag(214.20));
}

TEST_F(Teilrechnungen, WhatStandsBehindTheVatIsDueOnceOrInPerCentOfEach) {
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
    Y_Currency offen = auftrag.GetBelegSumme(Mandant);
    const auto berechne = [&](auto& rechnung, int stueck) {
      SetzeFort(rechnung);
      if (neu) ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));  // as it has agreed on others since
      if (stueck > 0) Nimm(rechnung, Pos(auftrag), stueck);
      offen -= rechnung.GetBelegSumme(Mandant);
    };
    berechne(Neu<Y_TeilRechnung>(&auftrag), zuerst);
    berechne(Neu<Y_TeilRechnung>(&auftrag), 1);
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    berechne(schluss, 2 - zuerst);
    EXPECT_EQ(offen, Y_Currency());

    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(schluss, &schluss);
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), auftrag.GetBelegSumme(Mandant));
  };
  for (const auto& ergaenze : zeilen)
    for (const int zuerst : {1, 0})
      for (const bool neu : {false, true}) pruefe(ergaenze, zuerst, neu);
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
  ASSERT_TRUE(erste.ChangeMwstSettingsTo(doppelt, nullptr));
  SetzeFort(erste);
  for (const int zeile : {0, 1}) Nimm(erste, Pos(auftrag, zeile), 1);
  EXPECT_EQ(erste.GetBelegBruttoSumme(Mandant), Betrag(24.16));
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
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
  for (const auto& [ab, satz] : {std::pair(0, 2), {500, 5}}) {
    Y_RabattStufe stufe;
    stufe.SetAbBetrag(Betrag(ab));
    stufe.SetProzent(satz);
    staffel.AddStufe(stufe);
  }
  AddZeile<Y_ZuAbschlagEntry>(auftrag, [&](auto& zeile) {
    return zeile.SetZuschlagProzentTo(-2) && zeile.SetStaffelRabatt(staffel) && zeile.SetVariabel(true);
  });
  ASSERT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1140));
  for (const double netto : {392, 368}) {
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, Pos(auftrag), 1);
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
      if (einzeln-- == 0) {
        Y_MwstSettings settings = auftrag.GetMwstSettings();
        settings.SetDoppelBerechnung(true);
        ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(settings, nullptr));
      }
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
    EXPECT_EQ(summe, Betrag(378));
    EXPECT_EQ(GetMeldungen(), "");
  };
  for (const int einzeln : {2, 1})
    for (const bool mitKey : {false, true}) pruefe(einzeln, mitKey);
}

// Of three invoices for 119.00 each, the last ones hold back 5 %, or only the first one does, or the last one agrees on
// 10 % anew.
TEST_F(Teilrechnungen, ARetentionOfSomeInvoicesIsCreditedAsItWas) {
  for (const int fall : {0, 1, 2, 3}) {
    const int ab = fall % 3;
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    Y_Currency bezahlt;
    IBeleg* letzte = nullptr;
    for (int i = 0; i < 3; ++i) {
      auto& rechnung =
          i < 2 ? static_cast<Y_KettenRechnung&>(Neu<Y_TeilRechnung>(&auftrag)) : Neu<Y_SchlussRechnung>(&auftrag);
      SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag), 1);
      Y_SumTab& summen = *rechnung.GetSummenDaten();
      if (i == ab) AddProzentZeile<Y_GewaehrleistungsEinbEntry>(rechnung, -5);
      if (Y_ListPos pos; ab == 0 && i == 1 && summen.FindGewaehrleistungsEinbEntry(pos)) summen.RemoveEntry(pos);
      if (fall == 3 && i == 2) AddProzentZeile<Y_GewaehrleistungsEinbEntry>(rechnung, -10);
      ASSERT_TRUE(rechnung.AktualisiereAlles());
      bezahlt += rechnung.GetBelegSumme(Mandant);
      letzte = &rechnung;
    }
    EXPECT_EQ(bezahlt, Betrag(357 - std::array{1, 2, 1, 3}[fall] * 5.95));
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(*letzte, letzte);
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), bezahlt);
  }
}

// 339 and 163 yen are 502, though 9 % of 5,579 are 502.11.
TEST_F(Teilrechnungen, ARetentionInYenIsCreditedAtItsPercentage) {
  auto satz = *YGetWaehrungsServer().GetEntry(Stammdaten::Euro);
  satz.SetWert(Y_Waehrung({.IsoCode = L"JPY", .NkStellen = 0}));
  ASSERT_TRUE(YGetWaehrungsServer().Save(satz, NoError()) &&
              vorgang->SetMandantenData(YGetMandantenServer().GetMandant(), NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  for (const double preis : {3168, 1520}) AddPosition(auftrag, 1, preis);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -9);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  auto& letzte = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(letzte);
  NimmAlles(letzte, auftrag);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(letzte, &letzte);
  EXPECT_EQ(gutschrift.GetSummenDaten()->FindGewaehrleistungsEinbEntry()->GetZuschlagPrz().GetValue(), -9);
}

// Both retain 5 % of 119.00. Only the last one charges 10 % of the rest.
TEST_F(Teilrechnungen, APercentageOfOneInvoiceIsCreditedAsItWas) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -5);
  const auto berechne = [&](auto& rechnung) -> auto& {
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag), 1);
    return rechnung;
  };
  const IBeleg& erste = berechne(Neu<Y_TeilRechnung>(&auftrag));
  Y_SchlussRechnung& letzte = berechne(Neu<Y_SchlussRechnung>(&auftrag));
  AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(letzte, 10);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(letzte, &letzte);
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(113.05));
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(113.05) + letzte.GetBelegSumme(Mandant));
}

// Both retain 5 % of 119.00 and charge 10 %, but only the first one takes these of what is left.
TEST_F(Teilrechnungen, PercentagesInAnotherOrderAreCreditedAsTheyWere) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -5);
  AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 10);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  auto& letzte = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(letzte);
  Nimm(letzte, Pos(auftrag), 1);
  Y_ListPos pos;
  ASSERT_TRUE(letzte.GetSummenDaten()->FindGewaehrleistungsEinbEntry(pos));
  letzte.GetSummenDaten()->RemoveEntry(pos);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(letzte, -5);  // agreed on anew, it stands last
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(letzte, &letzte);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(124.36 + 124.95));
}

// It would deduct the window that is paid, and bill the other one: 119.00 for 238.00. The same after one that asks for
// another 10 % of the order.
TEST_F(Teilrechnungen, NoneFollowsADownPaymentByPositions) {
  for (const bool prozente : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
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
    EXPECT_FALSE(Belegkette::SetzeFort(teil, geaendert));
    EXPECT_FALSE(teil.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(abschlag));
    EXPECT_TRUE(errors.Has(L"ERF_ERR_TEILRECHNUNG_NACH_POS_ABSCHLAG")) << GetMeldungen();
    errors.Clear();
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(teil.GetKid())));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, auftrag);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(prozente ? 95.20 : 119));
  }
}

// Two windows at 10.00 of the first link are handed back by the second one: nobody would ever pay them.
TEST_F(Teilrechnungen, TheFinalInvoiceBillsWhatALaterLinkHasHandedBack) {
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
      ASSERT_TRUE(glied->ReUebergebeEinzelPositionAnVorgBeleg(glieder[0], findZeile(*glied), geaendert));
    }
    for (const bool nochmal : {false, true}) {  // after the first one has gone again
      auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
      Y_BelegListe geaendert, wiederGeaendert;  // the host saves no others
      ASSERT_TRUE(Belegkette::SetzeFort(schluss, geaendert));
      EXPECT_TRUE(std::ranges::count(geaendert, glieder[0]) == 1);
      NimmAlles(schluss, auftrag);
      EXPECT_EQ(StueckZahlen(schluss), StueckZahlen(auftrag));
      Y_Currency gefordert = schluss.GetBelegNettoSumme(Mandant);
      if (schluss.GetVorgaengerBeleg()->IsTeilRechnung())
        for (const Glied* glied : glieder) gefordert += glied->GetBelegNettoSumme(Mandant);
      EXPECT_EQ(gefordert, Betrag(1050));
      if (nochmal) continue;
      ASSERT_TRUE(schluss.ReUebergebeAllePositionenAnVorgBeleg(glieder[2], wiederGeaendert));
      EXPECT_TRUE(std::ranges::count(wiederGeaendert, glieder[0]) == 1);
      GibAllesZurueck(schluss);
      EXPECT_TRUE(schluss.GetPositionsDaten()->IsEmpty());
      ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(schluss.GetKid())));
    }
  };
  pruefe(std::type_identity<Y_TeilRechnung>(), [&](Y_TeilRechnung& rechnung) { return Pos(rechnung, 1).GetKid(); });
  pruefe(std::type_identity<Y_AbschlagsZahlung>(), [](Y_AbschlagsZahlung& abschlag) {
    return (*std::ranges::find_if(*abschlag.GetAbschlagsZahlungsDaten(),
                                  [](const IAbzTabEntry* zeile) { return zeile->GetUebergebbareStk().Anzahl() == 2; }))
        ->GetKid();
  });
}

// The first order has billed a window of the second, from the delivery that they share.
TEST_F(Teilrechnungen, EachOrderHasAChainOfItsOwn) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  auto& schein = Neu<Y_Lieferschein>();
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter}) {
    AddPosition(*auftrag, 3, 100);
    Nimm(schein, Pos(*auftrag), 1, &IPositionEntry::GetLieferbareStk);
  }
  const auto bezahleAn = [&](Y_Auftrag& auftrag, IBeleg& quelle, Stuecke offene) {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    abschlag.SetPosMode(true);
    SetzeFort(abschlag);
    for (int i = 0; i < quelle.GetPositionsDaten()->Anzahl(); ++i) Nimm(abschlag, Pos(quelle, i), 1, offene);
    return abschlag.GetBelegSumme(Mandant);
  };
  EXPECT_EQ(bezahleAn(erster, schein, &IPositionEntry::GetUebergebbareStk), Betrag(238));
  EXPECT_EQ(bezahleAn(zweiter, zweiter, &IPositionEntry::GetAnRechnungUebergebbareStk), Betrag(119));
  for (const auto& [auftrag, offen] : {std::pair<IBeleg*, int>(&erster, 238), {&zweiter, 119}}) {
    auto& schluss = Neu<Y_SchlussRechnung>(auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, *auftrag);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(offen));
  }
}

// One window is billed at 19 %, the other at 16 %: 235.00, and a credit note knows one rate. So it is with a second VAT
// of 7 % that only the first invoice had: 245.00.
TEST_F(Teilrechnungen, WhoRefundsThemIsToldOfARateThatHasChangedInBetween) {
  for (const auto& [doppelt, zuletzt, erstattet] : {std::tuple(false, 16, 232), {true, 19, 238}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    const auto stelle = [&](auto& rechnung, double satz, bool zweiter) -> IBeleg& {
      Y_MwstSettings settings = rechnung.GetMwstSettings();
      settings.GetMwstIterator()[0].SetProzent(satz);
      settings.SetDoppelBerechnung(zweiter);
      Verlange(rechnung.ChangeMwstSettingsTo(settings, nullptr), "the rate");
      SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag), 1);
      return rechnung;
    };
    stelle(Neu<Y_TeilRechnung>(&auftrag), 19, doppelt);
    IBeleg& schluss = stelle(Neu<Y_SchlussRechnung>(&auftrag), zuletzt, false);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_MWST"), !doppelt) << "the one who bills the rest";
    EXPECT_EQ(Folge<Y_Gutschrift>(schluss, &schluss).GetBelegSumme(Mandant), Betrag(erstattet));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_TEILRECHNUNG_ANDERER_MWSTSATZ")) << GetMeldungen();
    errors.Clear();
  }
}

// Position by position; 10 % go into the prices of the order behind the first of two.
TEST_F(Teilrechnungen, ADownPaymentAsksForAPriceThatHasItsDiscount) {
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

// The order alone was switched to discounts on goods groups: 10 % on two windows at 1,000.00.
TEST_F(Teilrechnungen, ADiscountOnAGoodsGroupGoesAlongUpToTheCreditNote) {
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddPosition(auftrag, 2, 1000).SetWarenGruppe(Stammdaten::Fenster);
  AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& zeile) {
    zeile.SetBezWarenGruppen(Y_Kid_Set(std::vector<Y_ID>{Stammdaten::Fenster}));
    return zeile.SetZuschlagProzentTo(-10);
  });
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(1071));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1071));
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(schluss, &schluss);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(2142));
}

// An order at a rate of its own, which only its first invoice takes over. Then the customer moves to where he pays in
// euros.
TEST_F(Teilrechnungen, EachWindowCostsTheSameThoughTheCurrencyOfTheCustomerChanges) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 3, 1000);
  ASSERT_TRUE(auftrag->AktualisiereGpPreise(-0.8, nullptr));  // so many euros for a dollar
  auto& erste = Neu<Y_TeilRechnung>(&*auftrag);
  ASSERT_TRUE(erste.UebernehmeWaehrungAusVorgBeleg(&*auftrag));
  auto& zweite = Neu<Y_TeilRechnung>(&*auftrag);
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  auto& schluss = Neu<Y_SchlussRechnung>(&*auftrag);
  for (Y_KettenRechnung* rechnung : std::initializer_list<Y_KettenRechnung*>{&erste, &zweite, &schluss}) {
    SetzeFort(*rechnung);
    Nimm(*rechnung, Pos(*auftrag), 1);
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(1000));
    EXPECT_EQ(rechnung->GetBelegNettoSumme(Gp), Betrag(1250));
  }
  EXPECT_EQ(Folge<Y_Gutschrift>(schluss, &schluss).GetBelegNettoSumme(Gp), Betrag(3750));
  EXPECT_EQ(Neu<Y_BuergschaftsRechnung>(&schluss).GetGpWaehrung(), schluss.GetGpWaehrung());
}

// 1.50 dollars for a euro instead of 1.0837: the last two windows cost what the first one did, unless the clerk, who is
// told, takes the new rate over.
TEST_F(Teilrechnungen, WhoBillsTheRestHearsThatTheOrderHasGotAnotherRate) {
  for (const auto& [neuerKurs, rest] : {std::pair(false, 216.74), {true, 450 - 108.37}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    auto& erste = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(erste);
    Nimm(erste, Pos(auftrag), 1);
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

// 100.00 off goods at 19 % and at 7 %, which come back one after the other. The first refund takes all of it, half of
// it off goods that it does not have.
TEST_F(Teilrechnungen, AFixedDiscountIsRefundedAtTheVatRatesThatItWasBilledAt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  AddPosition(auftrag, 1, 1000, Stammdaten::Mwst7);
  AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(2147));
  auto &erste = Neu<Y_Gutschrift>(&rechnung), &zweite = Neu<Y_Gutschrift>(&rechnung);
  for (auto [gutschrift, zurueck] : {std::pair(&erste, 0), {&zweite, 1}}) {
    Nimm(*gutschrift, Pos(rechnung, zurueck), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift->UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  }
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(1070));
  auto& gelesene = SpeichereUndLade(erste);
  EXPECT_TRUE(gelesene.AktualisiereAlles());
  EXPECT_EQ(gelesene.GetBelegSumme(Mandant), Betrag(1077));  // 950.00 and 19 %, less 50.00 and 7 %
  Buchpruefung::Pruefe(*vorgang);
  AddBetragsZeile<Y_ZuAbschlagEntry>(gelesene, -50);
  EXPECT_EQ(gelesene.GetBelegSumme(Mandant), Betrag(1077 - 59.50));  // a fee on the window
  EXPECT_TRUE(gelesene.ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr));
  EXPECT_EQ(gelesene.GetBelegSumme(Mandant), Betrag(963 - 53.50));
}

// Nor does the first refund take the freight and the discount off the turnover, or the commission, of its own goods
// alone.
class ErstattungInTeilen : public Teilrechnungen {
 protected:
  IPositionEntry& Add(const Y_ID& gruppe, const Y_ID& mwst = Stammdaten::Mwst19) {
    IPositionEntry& position = AddPosition(rechnung, 1, 1000, mwst);
    position.SetWarenGruppe(gruppe);
    position.SetProvision(gruppe);
    return position;
  }
  void Zaehle(IBeleg& beleg, int vorzeichen) {
    Y_UmsatzSummenErsteller summen(Y_AtUmsatzAnalyseArt::JeWarengruppe());
    Y_VertreterSummenErsteller vertreter;
    EXPECT_TRUE(summen.DoWork(&beleg) && vertreter.DoWork(&beleg));
    for (const auto& summe : summen.GetUmsatzSummen()) umsatz[summe.IdUmsatzTraeger] += summe.NettoSumme * vorzeichen;
    for (const auto& summe : vertreter.GetSummenJeProvisionsGruppe())
      provision[summe.IdUmsatzTraeger] += summe.NettoSumme * vorzeichen;
  }
  Y_Gutschrift& Erstatte(const std::vector<int>& positionen) {
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    for (const int index : positionen) Nimm(gutschrift, Pos(rechnung, index), 1, &IPositionEntry::GetGutschreibbareStk);
    Verlange(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung), "the totals of the invoice");
    return gutschrift;
  }
  void ExpectJeGruppe(double rest) const {
    for (const auto& summen : {umsatz, provision})
      for (const auto& [gruppe, summe] : summen) EXPECT_EQ(summe, Betrag(rest)) << gruppe.ToString().ToUtf8();
  }

  Y_Rechnung& rechnung = Neu<Y_Rechnung>();
  std::map<Y_ID, Y_Currency> umsatz, provision;  // by goods group, and by commission group
};

TEST_F(ErstattungInTeilen, LeavesNothingInAnyGroup) {
  Add(Stammdaten::Fenster);
  Add(Stammdaten::Tueren);
  Add(Stammdaten::Tueren, Stammdaten::Mwst7);
  AddBetragsZeile<Y_LieferartEntry>(rechnung, 60);
  AddBetragsZeile<Y_ZuAbschlagEntry>(rechnung, -306);
  Zaehle(rechnung, 1);
  EXPECT_EQ(umsatz[Stammdaten::Fenster], Betrag(927));     // and 30.00 of the freight, less 103.00
  EXPECT_EQ(provision[Stammdaten::Fenster], Betrag(918));  // and 20.00, less 102.00
  for (const int zurueck : {0, 1, 2}) {
    Y_Gutschrift& gutschrift = Erstatte({zurueck});
    if (zurueck < 2)  // a fee that only this window, or this door, is charged with, and what is given back on top
      for (const int betrag : {-10, 30}) AddBetragsZeile<Y_ZuAbschlagEntry>(gutschrift, betrag);
    Zaehle(gutschrift, -1);
  }
  ExpectJeGruppe(-20);
}

// A window of 500.00 was exchanged for one of 499.90. The surcharge was a cent on both, and is 50.00 on one of them.
TEST_F(ErstattungInTeilen, NorDoesOneOfTwoThatCancelledOutMoveMillions) {
  Add(Stammdaten::Tueren);
  for (const auto& [preis, gruppe] : {std::pair(500.0, Stammdaten::Fenster), {-499.9, Stammdaten::Zubehoer}})
    AddPosition(rechnung, 1, preis, Stammdaten::Mwst7).SetWarenGruppe(gruppe);
  AddPosition(rechnung, 1, -1000).SetWarenGruppe(Stammdaten::Tueren);
  AddZeile<Y_ZuAbschlagEntry>(rechnung, [](auto& zeile) {
    zeile.SetMwst(Stammdaten::Mwst7);
    return zeile.SetZuschlagProzentTo(10);
  });
  Zaehle(Erstatte({1}), 1);
  EXPECT_EQ(umsatz[Stammdaten::Fenster] + umsatz[Stammdaten::Zubehoer], Betrag(550));
  EXPECT_EQ(umsatz[Stammdaten::Zubehoer], Betrag(-25));  // not -249,950.00
}

// The discounts are on one of the windows and on the door. The surcharge is on all goods, but taxed as those at 19 %.
TEST_F(ErstattungInTeilen, NorDoLinesThatConcernOnlySomeGoods) {
  Add(Stammdaten::Fenster).SetKundenRabattFaehig(false);
  Add(Stammdaten::Fenster).SetKundenRabattFaehig(true);
  Add(Stammdaten::Tueren).SetKundenRabattFaehig(true);
  Add(Stammdaten::Tueren, Stammdaten::Mwst7).SetKundenRabattFaehig(false);
  ASSERT_TRUE(rechnung.GetPositionsDaten()->AktualisiereAlles() && rechnung.AktualisiereAlles());
  AddBetragsZeile<Y_KundenRabattEntry>(rechnung, -60);
  Zaehle(rechnung, 1);
  EXPECT_EQ(umsatz[Stammdaten::Fenster], Betrag(1970));
  Zaehle(rechnung, -1);
  AddProzentZeile<Y_KundenRabattEntry>(rechnung, -10);
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, 10);
  Zaehle(rechnung, 1);
  for (const auto& positionen : {std::vector{1, 2}, {0, 3}}) Zaehle(Erstatte(positionen), -1);
  ExpectJeGruppe(0);
}

TEST_F(Teilrechnungen, FreightIsConvertedAtTheRateOfTheInvoice) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 100);
  ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.5, nullptr));
  auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(rechnung);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(100));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Gp), Betrag(108.37));
}
}  // namespace
