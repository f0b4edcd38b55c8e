// Down payments on an order with two VAT rates and odd amounts, and its final invoice. Between two steps the process is
// saved and read again.
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/trade/YServiceRecords.h"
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
  void TearDown() override { EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen(); }

  Ref<Y_AbschlagsZahlung> Abschlag(double netto19, double brutto19, double netto7, double brutto7) {
    const auto abschlag = Merke(NeuerAbschlag(*auftrag));
    Fordere(*abschlag, Mwst19, netto19, brutto19);
    Fordere(*abschlag, Mwst7, netto7, brutto7);
    SpeichereUndLade();
    return abschlag;
  }
  Ref<Y_SchlussRechnung> Schlussrechnung(IBeleg& letzter) {
    const auto rechnung = Merke(Folge<Y_SchlussRechnung>(*auftrag, &*auftrag));
    Verlange(rechnung->GetVorgaengerBeleg() == &letzter, "finding the last down payment");
    NimmAlles(*rechnung, letzter);
    Verlange(rechnung->UebernehmeAbschlagZahlungsSummenAusVorgBeleg(&letzter), "deducting the down payments");
    SpeichereUndLade();
    return rechnung;
  }
  static Y_ZahlungsEingang Eingang(const IBeleg& beleg, double betrag, double skonto) {
    Y_ZahlungsEingang eingang;
    eingang.SetBeleg(beleg.GetKid());
    eingang.SetBetrag(Betrag(betrag));
    eingang.SetAbzug(Betrag(skonto));
    return eingang;
  }
  static Y_Currency Rest(const Y_AbschlagsZahlung& abschlag) {
    Y_ListPos pos;
    return abschlag.GetAbschlagsZahlungsDaten()->FindAftRestSummeEntry(pos)->GetBruttoBetrag(Mandant);
  }

  const Ref<Y_Auftrag> auftrag = Merke(Neu<Y_Auftrag>());
};

TEST_F(Abschlaege, WhatIsBilledAddsUpToTheOrder) {
  const auto erster = Abschlag(255.02, 303.47, 30.15, 32.26);  // 30 %
  EXPECT_EQ(erster->GetBelegSumme(Mandant), Betrag(335.73));
  EXPECT_EQ(Rest(*erster), Betrag(783.41));

  const auto zweiter = Abschlag(340.03, 404.64, 40.20, 43.01);  // 40 %
  EXPECT_EQ(zweiter->GetBelegSumme(Mandant), Betrag(447.65));
  EXPECT_EQ(Rest(*zweiter), Betrag(335.76));
  EXPECT_EQ(erster->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());

  const auto rechnung = Schlussrechnung(*zweiter);
  EXPECT_EQ(rechnung->GetBelegBruttoSumme(Mandant), Betrag(1119.14));
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(335.76));
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());

  // The first was paid less 2 %, the second in full. Once payments are booked, only what came in is deducted: the
  // 6.71 are shown beside it and are open again, 335.76 + 6.71.
  Y_ZahlungsEingangsListe eingaenge;
  eingaenge.AddTail(Eingang(*erster, 329.02, 6.71));
  eingaenge.AddTail(Eingang(*zweiter, 447.65, 0));
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(rechnung->GetSummenDaten(), eingaenge, true));
  ASSERT_TRUE(rechnung->AktualisiereAlles());
  SpeichereUndLade();
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(342.47));
}

TEST_F(Abschlaege, FullyPrepaidEndsAtZero) {
  const auto erster = Abschlag(255.02, 303.47, 30.15, 32.26);
  const auto zweiter = Abschlag(340.03, 404.64, 40.20, 43.01);
  const auto dritter = Abschlag(255.03, 303.49, 30.15, 32.27);  // what is open
  EXPECT_EQ(Rest(*dritter), Y_Currency());
  EXPECT_EQ(erster->GetBelegSumme(Mandant) + zweiter->GetBelegSumme(Mandant) + dritter->GetBelegSumme(Mandant),
            Betrag(1119.14));
  EXPECT_EQ(Schlussrechnung(*dritter)->GetBelegSumme(Mandant), Y_Currency());
}
}  // namespace
