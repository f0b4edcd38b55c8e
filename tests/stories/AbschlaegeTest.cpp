// Down payments on an order with two VAT rates and odd amounts, and its final invoice. Between two steps the process is
// saved and read again.
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "platform/trade/YServiceRecords.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"

namespace {
using Stammdaten::Mwst19, Stammdaten::Mwst7;

class Abschlaege : public TestUebernahme {
 protected:
  //          net       VAT      gross
  //  19 %    850.08    161.52   1,011.60   1,000.10 less 15 % (150.02)
  //   7 %    100.50      7.04     107.54   0.5 at 1.01 (0.51), and 3 at 33.33
  void SetUp() override {
    bool changed = false;
    ASSERT_TRUE(AddPosition(*auftrag, 1, 1000.10)
                    .CreatePreisBearbeiter(Mandant, 0)
                    ->ChangeRabattProzentExternTo(15.0, changed));
    AddPosition(*auftrag, 1, 1.01, Mwst7).CreateMengenBearbeiter(true)->SetGesamtMenge(0.5);
    AddPosition(*auftrag, 3, 33.33, Mwst7);
    SpeichereUndLade();
    ASSERT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(1119.14));
  }
  void TearDown() override {
    Buchpruefung::Pruefe(*vorgang);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

  Ref<Y_AbschlagsZahlung> Abschlag(double netto19, double brutto19, double netto7, double brutto7) {
    const auto abschlag = Merke(NeuerAbschlag(*auftrag));
    Fordere(*abschlag, Mwst19, netto19, brutto19);
    Fordere(*abschlag, Mwst7, netto7, brutto7);
    SpeichereUndLade();
    return abschlag;
  }
  Ref<Y_SchlussRechnung> Schlussrechnung() {
    const auto rechnung = Merke(Folge<Y_SchlussRechnung>(*auftrag, &*auftrag));
    SetzeFort(*rechnung);
    SpeichereUndLade();
    return rechnung;
  }
  void Zahle(const IBeleg& beleg, double betrag,
             double skonto) {  // into the account of the process, which the host keeps
    Y_ZahlungsEingang eingang;
    eingang.SetBeleg(beleg.GetKid());
    eingang.SetBetrag(Betrag(betrag));
    eingang.SetAbzug(Betrag(skonto));
    eingaenge.AddTail(eingang);
    SetAntwort(L"casesvc", L"$get_zahlungseingansdaten", [&](const Y_ExchangeItemClass&, Y_ExchangeItemClass& answer) {
      eingaenge.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"zahlungseingaenge"));
    });
  }
  static Y_Currency Skonto(const IBeleg& rechnung) {
    Y_Currency skonto;
    for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten())
      if (const auto* abzug = zeile->GetAbschlagZahlungsEntry())
        skonto += abzug->GetRechnungsAbzugsBetragBrutto(Mandant);
    return skonto;
  }
  static Y_Currency Rest(const Y_AbschlagsZahlung& abschlag) {
    Y_ListPos pos;
    return abschlag.GetAbschlagsZahlungsDaten()->FindAftRestSummeEntry(pos)->GetBruttoBetrag(Mandant);
  }

  const Ref<Y_Auftrag> auftrag = Merke(Neu<Y_Auftrag>());
  Y_ZahlungsEingangsListe eingaenge;
};

TEST_F(Abschlaege, WhatIsBilledAddsUpToTheOrder) {
  const auto erster = Abschlag(255.02, 303.47, 30.15, 32.26);  // 30 %
  EXPECT_EQ(erster->GetBelegSumme(Mandant), Betrag(335.73));
  EXPECT_EQ(Rest(*erster), Betrag(783.41));
  Zahle(*erster, 329.02, 6.71);  // less 2 %

  const auto zweiter = Abschlag(340.03, 404.64, 40.20, 43.01);  // 40 %
  EXPECT_EQ(zweiter->GetBelegSumme(Mandant), Betrag(447.65));
  EXPECT_EQ(Rest(*zweiter), Betrag(335.76));
  EXPECT_EQ(erster->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  Zahle(*zweiter, 400, 0);
  Zahle(*zweiter, 47.65, 0);

  const auto rechnung = Schlussrechnung();
  EXPECT_EQ(rechnung->GetBelegBruttoSumme(Mandant), Betrag(1119.14));
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(335.76));  // with 335.73 and 447.65, the order
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());

  // With the payments booked it deducts what came in, and shows the cash discount beside it.
  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  SpeichereUndLade();
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(342.47));  // with 329.02 and 447.65, the order
  EXPECT_EQ(Skonto(*rechnung), Betrag(6.71));
}

TEST_F(Abschlaege, FullyPrepaidEndsAtZero) {
  const auto erster = Abschlag(255.02, 303.47, 30.15, 32.26);
  const auto zweiter = Abschlag(340.03, 404.64, 40.20, 43.01);
  const auto dritter = Abschlag(255.03, 303.49, 30.15, 32.27);  // what is open
  EXPECT_EQ(Rest(*dritter), Y_Currency());
  EXPECT_EQ(erster->GetBelegSumme(Mandant) + zweiter->GetBelegSumme(Mandant) + dritter->GetBelegSumme(Mandant),
            Betrag(1119.14));
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Y_Currency());
}
}  // namespace
