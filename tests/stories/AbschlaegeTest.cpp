// Down payments on an order with two VAT rates and odd amounts, and its final invoice. Between two steps the process is
// saved and read again.
#include <numeric>

#include "lumo/deductions/YAbzTabSummenErsteller.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/settlement/YBelegMwstWechsler.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YFibuSummenErsteller.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YServiceRecords.h"
#include "platform/trade/YWaehrung.h"
#include "support/ArchiveBytes.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"

namespace {
using Stammdaten::Mwst19, Stammdaten::Mwst7;

// One order and the chain of documents behind it. The helpers make a link, connect it with
// SetzeFort and fill it; Zahle records payments, which reach a document only when it calls
// AktualisiereAbschlagZahlungsEingaenge. Documents that are used after SpeichereUndLade are held
// as Ref from Merke, and the plain references are for use in between.
class AbschlagsKette : public TestUebernahme {
 protected:
  using TestUebernahme::TestUebernahme;
  // A message left in the log fails the test, so a test that expects a hint has to clear it after
  // checking.
  void TearDown() override {
    Buchpruefung::Pruefe(*vorgang);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

  // Gives a document the VAT settings that the order has at this moment. After a change of rate or
  // key, the tests use it for the links that shall follow the order.
  template <class Beleg>
  Beleg& WieDerAuftrag(Beleg& beleg) {
    Verlange(beleg.ChangeMwstSettingsTo(auftrag->GetMwstSettings(), nullptr), "VAT settings");
    return beleg;
  }
  // A finished down payment with a net amount for each of the two keys. SetzeFort comes before the
  // amounts, so the link knows the chain when they are entered. The process is saved and read
  // before the Ref is returned.
  Ref<Y_AbschlagsZahlung> Abschlag(double netto19, double netto7) {
    const auto abschlag = Merke(WieDerAuftrag(Neu<Y_AbschlagsZahlung>(&*auftrag)));
    SetzeFort(*abschlag);
    Fordere(*abschlag, Mwst19, netto19);
    Fordere(*abschlag, Mwst7, netto7);
    SpeichereUndLade();
    return abschlag;
  }
  // Bills the given number of pieces of the first position. Unlike the other helpers it copies no
  // VAT settings and does not save, and the caller gets a plain reference.
  Y_TeilRechnung& NeueTeilRechnung(int fenster) {
    auto& rechnung = Neu<Y_TeilRechnung>(&*auftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(*auftrag), fenster);
    return rechnung;
  }
  Ref<Y_SchlussRechnung> Schlussrechnung() {
    const auto rechnung = Merke(WieDerAuftrag(Folge<Y_SchlussRechnung>(*auftrag, &*auftrag)));
    SetzeFort(*rechnung);
    SpeichereUndLade();
    return rechnung;
  }
  void SetzeSatz(const Y_ID& key, double prozent) { SetzeSatz(*auftrag, key, prozent); }  // from now on
  // Works on a copy of the settings and hands it over as a whole. A key that the table lacks
  // changes nothing and is not reported. Only the given document gets the rate; links made earlier
  // keep theirs.
  void SetzeSatz(IBeleg& beleg, const Y_ID& key, double prozent) {
    Y_MwstSettings neue = beleg.GetMwstSettings();
    for (Y_MWSTTabellenEntry& satz : neue.GetMwstIterator())
      if (satz.GetMWSTKeyID() == key) satz.SetProzent(prozent);
    Verlange(beleg.ChangeMwstSettingsTo(neue, nullptr), "a new rate");
  }
  // Each call adds a line, so several payments for one document add up. The discount is recorded
  // beside the amount that came in: 329.02 and 6.71 settle 335.73.
  void Zahle(const IBeleg& beleg, double betrag,
             double skonto) {  // into the account of the process, which the host keeps
    Y_ZahlungsEingang eingang;
    eingang.SetBeleg(beleg.GetKid());
    eingang.SetBetrag(Betrag(betrag));
    eingang.SetAbzug(Betrag(skonto));
    eingaenge.AddTail(eingang);
    // The lambda refers to the member list and reads it when the host is asked. So later payments,
    // and also emptying the list, take effect without a new answer being set.
    SetAntwort(L"casesvc", L"$get_zahlungseingansdaten", [&](const Y_ExchangeItemClass&, Y_ExchangeItemClass& answer) {
      eingaenge.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"zahlungseingaenge"));
    });
  }
  using Abzug = Y_AbschlagZahlungsEntry;
  static Y_Currency GedruckterSkontofaehigerBetrag(IBeleg& rechnung) {  // in its head
    Y_SumTabSummenErsteller summen;
    EXPECT_TRUE(summen.DoWork(&rechnung));
    return summen.GetSkontofaehigerBetragBrutto(Mandant);
  }
  // Adds up the cash discount in all deductions of an invoice, in the company's view. The second
  // argument chooses the method, and so gross or net; gross is the default.
  static Y_Currency Skonto(const IBeleg& rechnung, decltype(&Abzug::GetRechnungsAbzugsBetragNetto) betrag =
                                                       &Abzug::GetRechnungsAbzugsBetragBrutto) {
    Y_Currency skonto;
    for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten())
      if (const auto* abzug = zeile->GetAbschlagZahlungsEntry()) skonto += (abzug->*betrag)(Mandant);
    return skonto;
  }
  // What stays open after this down payment, gross, from its own table. The row must be there, as
  // the pointer is not checked.
  static Y_Currency Rest(const Y_AbschlagsZahlung& abschlag) {
    Y_ListPos pos;
    return abschlag.GetAbschlagsZahlungsDaten()->FindAftRestSummeEntry(pos)->GetBruttoBetrag(Mandant);
  }

  const Ref<Y_Auftrag> auftrag = Merke(Neu<Y_Auftrag>());
  Y_ZahlungsEingangsListe eingaenge;
};

class Abschlaege : public AbschlagsKette {
 protected:
  //          net       VAT      gross
  //  19 %    850.08    161.52   1,011.60   1,000.10 less 15 % (150.02)
  //   7 %    100.50      7.04     107.54   0.5 at 1.01 (0.51), and 3 at 33.33
  void SetUp() override {
    bool changed = false;
    // 15 % of 1,000.10 are 150.015, and half of 1.01 in the next position is 0.505. Both fall on
    // half a cent, so this order shows at once if rounding changes.
    ASSERT_TRUE(AddPosition(*auftrag, 1, 1000.10)
                    .CreatePreisBearbeiter(Mandant, 0)
                    ->ChangeRabattProzentExternTo(15.0, changed));
    AddPosition(*auftrag, 1, 1.01, Mwst7).CreateMengenBearbeiter(true)->SetGesamtMenge(0.5);
    AddPosition(*auftrag, 3, 33.33, Mwst7);
    SpeichereUndLade();
    ASSERT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(1119.14));
  }
};

TEST_F(Abschlaege, WhatIsBilledAddsUpToTheOrder) {
  const auto erster = Abschlag(255.02, 30.15);  // 30 %
  // 255.02 and 48.45 of VAT are 303.47; 30.15 and 2.11 are 32.26.
  EXPECT_EQ(erster->GetBelegSumme(Mandant), Betrag(335.73));
  EXPECT_EQ(Rest(*erster), Betrag(783.41));
  Zahle(*erster, 329.02, 6.71);  // less 2 %

  const auto zweiter = Abschlag(340.03, 40.20);  // 40 %
  // 340.03 and 64.61 of VAT are 404.64; 40.20 and 2.81 are 43.01.
  EXPECT_EQ(zweiter->GetBelegSumme(Mandant), Betrag(447.65));
  EXPECT_EQ(Rest(*zweiter), Betrag(335.76));
  // The first one is settled as soon as the second has followed it, before any payment is booked.
  EXPECT_EQ(erster->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  // Paid in two instalments, which have to be added up for the one document.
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
  const auto erster = Abschlag(255.02, 30.15);
  const auto zweiter = Abschlag(340.03, 40.20);
  // Alone, 7 % of 30.15 would be 2.11. Of the order's 7.04 the first two have used 2.11 and 2.81,
  // which leaves 2.12. Only with that cent does this one ask for 335.76, and the three together
  // for the whole order.
  const auto dritter = Abschlag(255.03, 30.15);  // what is open
  EXPECT_EQ(Rest(*dritter), Y_Currency());
  EXPECT_EQ(erster->GetBelegSumme(Mandant) + zweiter->GetBelegSumme(Mandant) + dritter->GetBelegSumme(Mandant),
            Betrag(1119.14));
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Y_Currency());
}

// ---- The table of a down payment ends with what its totals ask for

class AbschlagsTabelle : public AbschlagsKette {
 protected:
  // The last row of the table, which has to agree with the totals of the same document. The second
  // argument switches from gross to net. The row must exist here too.
  static Y_Currency ZuZahlen(const Y_AbschlagsZahlung& abschlag,
                             decltype(&IAbzTabEntry::GetBruttoBetrag) betrag = &IAbzTabEntry::GetBruttoBetrag) {
    Y_ListPos pos;
    return (abschlag.GetAbschlagsZahlungsDaten()->FindAbzZuZahlendeSummeEntry(pos)->*betrag)(Mandant);
  }
};

TEST_F(AbschlagsTabelle, ShareByShare) {
  for (const bool doppelt : {false, true}) {
    // Each pass has an order of its own, since the first one is billed in full by its four shares.
    const auto order = Merke(Neu<Y_Auftrag>());
    AddPosition(*order, 1, 525.42).SetMwst2(Mwst7);
    AddPosition(*order, 1, 77.77, Mwst7).SetMwst2(Mwst7);
    Y_MwstSettings settings = order->GetMwstSettings();
    settings.SetDoppelBerechnung(doppelt);
    ASSERT_TRUE(order->ChangeMwstSettingsTo(settings, nullptr));
    Y_Currency gefordert;
    // The shares make 100 %. Of 525.42 and 77.77 they fall between cents, so the check after each
    // share finds a cent that table and totals round differently.
    for (const int prozent : {30, 20, 10, 40}) {
      auto& abschlag = Neu<Y_AbschlagsZahlung>(&*order);
      // The new document needs the same settings as the order; otherwise the pass with double VAT
      // would bill a single one.
      ASSERT_TRUE(abschlag.ChangeMwstSettingsTo(settings, nullptr));
      SetzeFort(abschlag);
      FordereProzent(abschlag, prozent);
      gefordert += abschlag.GetBelegSumme(Mandant);
      EXPECT_EQ(ZuZahlen(abschlag), abschlag.GetBelegSumme(Mandant)) << prozent << " %";
      EXPECT_EQ(Rest(abschlag), order->GetBelegSumme(Mandant) - gefordert) << prozent << " %";
    }
  }
}

// The second one asks for 928.00, less 24.00 of VAT that the first had too much.
TEST_F(AbschlagsTabelle, NamesWhatEarlierOnesAskedForAlsoAfterANewRateOfVat) {
  AddPosition(*auftrag, 1, 2000);
  // WieDerAuftrag is what brings the new rate into the second and third down payment.
  const auto fordere = [&](double netto) {
    auto& abschlag = WieDerAuftrag(NeuerAbschlag(*auftrag));
    Fordere(abschlag, Mwst19, netto);
    return &abschlag;
  };
  fordere(800);
  SetzeSatz(Mwst19, 16);
  fordere(800);
  std::vector<Y_Currency> gefordert;
  // The third one is made only for its table, which lists the two before it. They must appear with
  // what they really asked for: 952.00, and 928.00 less 24.00, which is 904.00.
  for (const IAbzTabEntry* zeile : *fordere(200)->GetAbschlagsZahlungsDaten())
    if (zeile->IsVorgAbzTeilSummenEntry()) gefordert.push_back(zeile->GetBruttoBetrag(Mandant));
  EXPECT_EQ(gefordert, (std::vector{Betrag(952), Betrag(904)}));
}

TEST_F(AbschlagsTabelle, PieceByPiece) {
  // A single piece costs 2.3919 with VAT. Rounded piece by piece, 500 of them would be 1,195.00
  // instead of 1,195.95.
  AddPosition(*auftrag, 500, 2.01);  // 1,005.00 and 19 %
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&*auftrag);
  abschlag.SetPosMode(true);
  SetzeFort(abschlag);
  Nimm(abschlag, Pos(*auftrag), 500);
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(1195.95));
  EXPECT_EQ(ZuZahlen(abschlag), Betrag(1195.95));
  EXPECT_EQ(Rest(abschlag), Y_Currency());

  // 119.00 on account come on top of the 1,195.95.
  Fordere(abschlag, Mwst19, 100);  // beside its positions; its totals end with both
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(1314.95));
}

// A customer's discount of 10 % and 50.00 for the delivery, before, between and after what is paid on account
TEST_F(AbschlagsTabelle, PiecesHaveTheTermsOfTheOrderAlsoBesideOnesOnAccount) {
  AddPosition(*auftrag, 10, 100);
  AddZeile<Y_KundenRabattEntry>(*auftrag, [](auto& zeile) { return zeile.SetZuschlagProzentTo(-10); });
  AddBetragsZeile<Y_LieferartEntry>(*auftrag, 50);
  // Five of the ten pieces, in a link that bills by positions. It returns what is payable, which
  // is after the deduction of amounts on account.
  const auto nimmFuenf = [&] {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&*auftrag);
    abschlag.SetPosMode(true);
    SetzeFort(abschlag);
    Nimm(abschlag, Pos(*auftrag), 5);
    EXPECT_EQ(ZuZahlen(abschlag), abschlag.GetBelegSumme(Mandant));
    return abschlag.GetBelegSumme(Mandant);
  };
  const auto nimmZehnProzent = [&] {
    auto& abschlag = NeuerAbschlag(*auftrag);
    FordereProzent(abschlag, 10);
    return abschlag.GetBelegSumme(Mandant);
  };
  // The order is 900.00 and 50.00 net, or 1,130.50 with VAT, and a tenth of that is 113.05.
  EXPECT_EQ(nimmZehnProzent(), Betrag(113.05));
  // The first five pieces bear the whole delivery charge and use up the amount on account before
  // them.
  EXPECT_EQ(nimmFuenf(), Betrag(1.19 * (450 + 50) - 113.05));
  EXPECT_EQ(nimmZehnProzent(), Betrag(113.05));
  EXPECT_EQ(nimmZehnProzent(), Betrag(113.05));
  // No delivery charge this time, and just the two amounts since the last pieces are deducted. All
  // five links together are 113.05 + 481.95 + 226.10 + 309.40 = 1,130.50, so the final invoice has
  // nothing left.
  EXPECT_EQ(nimmFuenf(), Betrag(535.50 - 2 * 113.05));
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Y_Currency());
}

// A host may let the clerk choose it in the new document.
TEST_F(AbschlagsTabelle, PiecesHaveTheDiscountOfTheOrderAlsoWhenTheModeIsSetAfterTheTotals) {
  AddPosition(*auftrag, 10, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
  for (const int stueck : {5, 3}) {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&*auftrag);
    // The totals are taken over while the document still has its initial mode. The switch further
    // down must not lose the discount: five pieces are 535.50 and three are 321.30.
    ASSERT_TRUE(abschlag.UebernehmeZuAbschlagAusVorgBeleg(&*auftrag));
    SetzeFort(abschlag);
    abschlag.SetPosMode(true);
    Nimm(abschlag, Pos(*auftrag), stueck);
    EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(1.19 * 90 * stueck));
  }
}

// What that changes for the pieces before it is for the next pieces, or the final invoice.
TEST_F(AbschlagsTabelle, AShareIsWhatItsRowSaysAlsoAfterTheOrderGotADiscount) {
  AddPosition(*auftrag, 10, 100);
  auto& stuecke = Neu<Y_AbschlagsZahlung>(&*auftrag);
  stuecke.SetPosMode(true);
  SetzeFort(stuecke);
  Nimm(stuecke, Pos(*auftrag), 5);
  // The discount is added at the end of a pass. So the first share is a tenth of 1,190.00, and the
  // second a tenth of 1,071.00. The 59.50 by which the five billed pieces became cheaper are not
  // taken off here.
  for (const double soll : {119.00, 107.10}) {
    auto& abschlag = NeuerAbschlag(*auftrag);
    FordereProzent(abschlag, 10);
    EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(soll));
    AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
  }
}

// The second one asks again for what the first gave as a discount or held back, as the final invoice would.
TEST_F(AbschlagsTabelle, EndsWithWhatIsPayableAlsoWhenAnEarlierOneHadTermsOfItsOwn) {
  // The first link asks for 119.00 before its own terms, and both together for 357.00. Whatever
  // the first one gave or held back comes on top of the second: 357.00 less 107.10 are 249.90, and
  // less 113.05 they are 243.95.
  const auto pruefe = [&](double erste, const auto& vereinbare) {
    IBeleg& order = Neu<Y_Auftrag>();
    AddPosition(order, 1, 1000);
    auto& erster = NeuerAbschlag(order);
    Fordere(erster, Mwst19, 100);
    vereinbare(erster);
    ASSERT_EQ(erster.GetBelegSumme(Mandant), Betrag(erste));
    auto& zweiter = NeuerAbschlag(order);
    Fordere(zweiter, Mwst19, 200);
    EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(357 - erste));
    EXPECT_EQ(ZuZahlen(zweiter), Betrag(357 - erste));
    // The open rest does not depend on the terms of the first one: 1,190.00 less 357.00.
    EXPECT_EQ(Rest(zweiter), Betrag(1190 - 357));
  };
  pruefe(107.10, [&](IBeleg& abschlag) { AddProzentZeile<Y_ZuAbschlagEntry>(abschlag, -10); });
  pruefe(113.05, [&](IBeleg& abschlag) { AddProzentZeile<Y_GewaehrleistungsEinbEntry>(abschlag, -5); });
}

// The second one asks again for the 100.00 that did not come in for the first. The final invoice deducts both.
TEST_F(AbschlagsTabelle, EndsWithWhatIsOpenOnceThePaymentsAreBooked) {
  AddPosition(*auftrag, 1, 1000);
  auto& erster = NeuerAbschlag(*auftrag);
  Fordere(erster, Mwst19, 100);
  auto& zweiter = NeuerAbschlag(*auftrag);
  Fordere(zweiter, Mwst19, 200);
  Zahle(erster, 19, 0);
  // Before this the second one asks for its 238.00. Booking shows that 19.00 of 119.00 came in, so
  // the missing 100.00 are added.
  ASSERT_TRUE(zweiter.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(338));
  EXPECT_EQ(ZuZahlen(zweiter), Betrag(338));
  // The 19.00 paid contain VAT and are 15.97 net at 19 %. The table must take off this amount, not
  // 19.00.
  EXPECT_EQ(ZuZahlen(zweiter, &IAbzTabEntry::GetNettoBetrag), Betrag(300 - 15.97));
  // The final invoice deducts the 19.00 that were paid for the first and the 338.00 that the
  // second asks for, although nothing has been paid for the second.
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(1190 - 19 - 338));
}

// The pieces of earlier down payments stand among its own, and are not asked for again.
TEST_F(AbschlagsTabelle, EndsWithWhatIsPayableForPiecesAlsoOnceTheirPaymentsAreBooked) {
  AddPosition(*auftrag, 10, 100);
  Y_AbschlagsZahlung* letzter = nullptr;
  for (const int stueck : {2, 3}) {
    letzter = &Neu<Y_AbschlagsZahlung>(&*auftrag);
    letzter->SetPosMode(true);
    SetzeFort(*letzter);
    Nimm(*letzter, Pos(*auftrag), stueck);
  }
  // The same amounts are expected before and after booking, because the first one was paid in full
  // with 238.00. Three pieces at 119.00 remain.
  for (const bool gebucht : {false, true}) {
    if (gebucht) {
      Zahle(*letzter->GetVorgaengerBeleg(), 238, 0);
      ASSERT_TRUE(letzter->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    }
    EXPECT_EQ(letzter->GetBelegSumme(Mandant), Betrag(357));
    EXPECT_EQ(ZuZahlen(*letzter, &IAbzTabEntry::GetNettoBetrag), Betrag(300));
    EXPECT_EQ(ZuZahlen(*letzter), Betrag(357));
  }
}

// The company has a further VAT key here, which takes the place of another one in a document's
// table. Documents made before still use the old key, and their positions have to find a key when
// they are taken over into a table that lacks it. The tests check that the amounts survive this.
class NeuerMwstKey : public AbschlagsKette {  // in place of another one, in the company's table
 protected:
  static constexpr Y_ID Neuer{203};
  // The new key is a copy of the record for 19 % under another id and short name. It must be saved
  // before a document uses it.
  void SetUp() override {
    IMWSTKey neuer = *YGetMWSTKeySystemServer().GetEntry(Mwst19);
    neuer.SetKid(Neuer);
    neuer.SetKurzBez(L"neu");
    ASSERT_TRUE(YGetMWSTKeySystemServer().Save(neuer, NoError()));
  }
  // Each of these tests has to replace a key somewhere, and at least one of the two hints must
  // tell so. They are checked and cleared first, because the base class accepts no messages at
  // all.
  void TearDown() override {
    EXPECT_TRUE(errors.Has(L"ERF_HINT_MWSTKEY_SET_TO_STANDARD") || errors.Has(L"ERF_HINT_MWSTKEY2_SET_TO_STANDARD"));
    EXPECT_EQ(errors.Count(AT_Error), 0) << GetMeldungen();
    errors.Clear();
    AbschlagsKette::TearDown();
  }
  // Replaces a key in a document's own table, in the same entry. The defaults move along, or they
  // would name a key that the table no longer has. The old key must be present, as the result of
  // pFind is not checked.
  static bool Ersetze(IBeleg& beleg, const Y_ID& alter, const Y_ID& neuer, double prozent) {
    Y_MwstSettings neue = beleg.GetMwstSettings();
    Y_MWSTTabellenEntry& satz = *neue.GetMwstIterator().pFind(&Y_MWSTTabellenEntry::GetMWSTKeyID, alter);
    satz.SetMWSTKeyID(neuer);
    satz.SetProzent(prozent);
    if (neue.GetDefaultMWSTKeyID() == alter) neue.SetDefaultMWSTKeyID(neuer);
    if (neue.GetDefaultMWSTKey2ID() == alter) neue.SetDefaultMWSTKey2ID(neuer);
    return beleg.ChangeMwstSettingsTo(neue, nullptr);
  }
};

// 119.00, 116.00 less 3.00 of VAT that the first had too much, 464.00 less both, and six windows at 119.00
TEST_F(NeuerMwstKey, LeavesWhatEarlierInvoicesHaveBilledUnderTheOldOne) {
  AddPosition(*auftrag, 10, 100);
  EXPECT_EQ(Abschlag(100, 0)->GetBelegSumme(Mandant), Betrag(119));
  ASSERT_TRUE(Ersetze(*auftrag, Mwst19, Neuer, 16));
  // Without the order's settings the new document would not have the new key that the next line
  // asks for.
  auto& zweiter = WieDerAuftrag(NeuerAbschlag(*auftrag));
  Fordere(zweiter, Neuer, 100);
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(113));
  auto& teil = WieDerAuftrag(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(teil);
  Nimm(teil, Pos(*auftrag), 4);
  // Four windows at 116.00 are 464.00, less 119.00 and 113.00.
  EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(232));
  ASSERT_TRUE(Ersetze(*auftrag, Neuer, Mwst19, 19));
  const auto schluss = Schlussrechnung();
  // The rate is 19 % again, but the four windows stay as they were billed at 16 %. Only the
  // remaining six are charged.
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(714));
  Folge<Y_Gutschrift>(*schluss, &*schluss);  // at 19 %, also of what was billed at 16 %
  EXPECT_TRUE(errors.Has(L"ERF_HINT_TEILRECHNUNG_ANDERER_MWSTSATZ"));
}

TEST_F(NeuerMwstKey, LeavesWhatWasAgreedForTheOrder) {
  AddPosition(*auftrag, 10, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(*auftrag, -5);
  auto& rechnung = Neu<Y_Rechnung>();
  // Here the invoice has the new key and the order keeps the old one. So the positions arrive with
  // a key that is missing in the invoice, and the discount and the retention must come through
  // that unharmed.
  ASSERT_TRUE(Ersetze(rechnung, Mwst19, Neuer, 16));
  NimmAlles(rechnung, *auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&*auftrag));
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(991.8));  // 900.00 and 16 %, less 5 %
}

// A fifth of 1,260.00 was paid down.
TEST_F(NeuerMwstKey, MayBeTheSecondOfTwoOnOneAmount) {
  Y_MwstSettings doppelt = auftrag->GetMwstSettings();
  doppelt.SetDoppelBerechnung(true);
  // Both the default and the position name Mwst7 as the second key, and both have to be led to the
  // new one later.
  doppelt.SetDefaultMWSTKey2ID(Mwst7);
  ASSERT_TRUE(auftrag->ChangeMwstSettingsTo(doppelt, nullptr));
  AddPosition(*auftrag, 10, 100).SetMwst2(Mwst7);
  // The second key was set after the position had been added, so positions and totals are brought
  // up to date before the down payment takes its share.
  ASSERT_TRUE(auftrag->GetPositionsDaten()->AktualisiereAlles() && auftrag->AktualisiereAlles());
  auto& abschlag = WieDerAuftrag(NeuerAbschlag(*auftrag));
  FordereProzent(abschlag, 30);  // a slip
  // The second percentage replaces the first one and does not add to it: 252.00 are 20 % of
  // 1,260.00, where both together would be 630.00.
  FordereProzent(abschlag, 20);
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(252));
  // The rate stays at 7 %, so the change of key alone must not move a cent: 1,260.00 less 252.00
  // are 1,008.00.
  ASSERT_TRUE(Ersetze(*auftrag, Mwst7, Neuer, 7));
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(1008));
}

// Two windows at 7 % were billed. All five come under the usual key, until the user chooses the new one for 8 %.
TEST_F(NeuerMwstKey, StandsForTheOneWithTheNearestRate) {
  AddPosition(*auftrag, 5, 100, Mwst7);
  NeueTeilRechnung(2);
  ASSERT_TRUE(Ersetze(*auftrag, Mwst7, Neuer, 8));
  const auto rechnung = Schlussrechnung();
  // The choice of the user needs a fresh addition of positions and totals. Then three windows at
  // 108.00 are charged, and the two billed at 7 % are not charged again.
  Pos(*rechnung).SetMwst(Neuer);
  ASSERT_TRUE(rechnung->GetPositionsDaten()->AktualisiereAlles() && rechnung->AktualisiereAlles());
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(324));
}

TEST_F(AbschlagsKette, ACashDiscountIsOnWhatIsPayableAlsoAfterANewRateOfVat) {
  AddPosition(*auftrag, 1, 1000);
  Fordere(NeuerAbschlag(*auftrag), Mwst19, 500);
  SetzeSatz(Mwst19, 16);
  const auto rechnung = Schlussrechnung();
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(565));  // 1,160.00 less 595.00
  // The discount may be taken on the 565.00 that are payable. Calculating with the new rate for
  // the paid half would give 580.00.
  EXPECT_EQ(rechnung->GetZahlungsDaten()->GetSkontoFaehigeSumme(Mandant), Betrag(565));
}

// Ten windows for a round 1,190.00, which are 1,000.00 net. The first five cost 499.50 and 19 %, the others 500.50.
TEST_F(AbschlagsKette, ARoundSumMakesUpForNoNewRateOfVat) {
  AddPosition(*auftrag, 10, 100.10);
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, auftrag->GetSummenDaten()).ChangeBruttoSummeTo(Betrag(1190)) &&
              auftrag->AktualisiereAlles());
  // The first invoice takes the whole reduction of 1.00 net: 500.50 become 499.50, and with 19 %
  // 594.41.
  EXPECT_EQ(NeueTeilRechnung(5).GetBelegSumme(Mandant), Betrag(594.41));
  SetzeSatz(Mwst19, 16);
  // 500.50 and 16 %. With the first invoice this makes 1,174.99 and not the round 1,190.00,
  // because the lower rate is meant to reach the customer. The hint tells of it, and is cleared
  // for TearDown.
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(580.58));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_MWST"));
  errors.Clear();
}

// The first five windows have come with all of the freight. The last ones cost 500.50 and 7 %, and three cents more, as
// the discount of 5.81 is taxed at both rates by then.
TEST_F(AbschlagsKette, ARoundSumMakesUpForNoNewRateOfVatOnFreight) {
  AddPosition(*auftrag, 10, 100.10, Mwst7);
  AddBetragsZeile<Y_LieferartEntry>(*auftrag, 80);
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, auftrag->GetSummenDaten()).ChangeBruttoSummeTo(Betrag(1160)) &&
              auftrag->AktualisiereAlles());
  // Five windows and the freight would be 630.74 with VAT, and the reduction for the round sum
  // brings them to 624.42.
  EXPECT_EQ(NeueTeilRechnung(5).GetBelegSumme(Mandant), Betrag(624.42));
  SetzeSatz(Mwst19, 16);
  // 500.50 and 7 % are 535.54, and the three cents come on top.
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(535.57));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_MWST"));
  errors.Clear();
}

TEST_F(AbschlagsKette, WhatWasPaidIsTaxedAsItWasBilledAlsoAfterANewRateOfVat) {
  AddPosition(*auftrag, 1, 1000).SetDienstleistung(true);
  AddPosition(*auftrag, 1, 1000, Mwst7);
  auto& abschlag = NeuerAbschlag(*auftrag);
  Fordere(abschlag, Mwst19, 100);
  Fordere(abschlag, Mwst7, 200);
  // 119.00 and 214.00 were asked for, 333.00 in all. Two percent are 6.66, spread over both keys.
  Zahle(abschlag, 326.34, 6.66);  // less 2 %
  SetzeSatz(Mwst19, 16);
  const auto rechnung = Schlussrechnung();
  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  // A reference into the invoice's payment data, read again further down after the second booking,
  // so it shows the new state then.
  const auto& offen = rechnung->GetZahlungsDaten()->GetZuZahlendeBetraegeJeMwst(Mandant);
  EXPECT_EQ(offen.Find(Mwst19, false)->NettoSumme, Betrag(1000 - 98));
  // What was paid at 19 % stays at 19 %: 98.00 net with VAT are 116.62, although the goods have 16
  // % by now.
  EXPECT_EQ(offen.Find(Mwst19, false)->BruttoSumme, Betrag(1160 - 116.62));
  EXPECT_EQ(offen.Find(Mwst19, false)->DienstleistungsAnteilBruttoSumme, Betrag(1160 - 116.62));
  EXPECT_EQ(offen.Find(Mwst7, false)->BruttoSumme, Betrag(1070 - 209.72));
  // 2.00 of 100.00 and 4.00 of 200.00.
  EXPECT_EQ(Skonto(*rechnung, &Abzug::GetRechnungsAbzugsBetragNetto), Betrag(6));

  eingaenge.RemoveAll();  // the payment bounced: all is open again, and nothing was deducted from it
  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  // 1,160.00 and 1,070.00, with no deduction left. Booking therefore has to replace the earlier
  // result, not add to it.
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(2230));
  EXPECT_EQ(offen.Find(Mwst19, false)->NettoSumme, Betrag(1000));
  EXPECT_EQ(offen.Find(Mwst19, false)->DienstleistungsAnteilBruttoSumme, Betrag(1160));
  EXPECT_EQ(offen.Find(Mwst7, false)->BruttoSumme, Betrag(1070));
  EXPECT_EQ(Skonto(*rechnung), Y_Currency());
}

// The second one asks for 100.00 and 16 %, less 3 % of the first: 101.00, and half of that is deducted.
TEST_F(AbschlagsKette, APartOfADownPaymentHasItsPartOfTheVatThatItCorrects) {
  AddPosition(*auftrag, 1, 1000).SetSkontoFaehig(false);
  AddPosition(*auftrag, 1, 1000).SetDienstleistung(true);
  // The flags for cash discount and service were set after the positions had been added. Adding up
  // again brings them into the totals on which the shares below are based.
  ASSERT_TRUE(auftrag->GetPositionsDaten()->AktualisiereAlles() && auftrag->AktualisiereAlles());
  const auto erster = Merke(NeuerAbschlag(*auftrag));
  Fordere(*erster, Mwst19, 500);
  SetzeSatz(Mwst19, 16);
  const auto zweiter = Merke(WieDerAuftrag(Neu<Y_AbschlagsZahlung>(&*auftrag)));
  SetzeFort(*zweiter);
  Fordere(*zweiter, Mwst19, 100);
  // 116.00 less 15.00, the three percent of VAT that 500.00 had too much.
  ASSERT_EQ(zweiter->GetBelegSumme(Mandant), Betrag(101));

  const auto rechnung = Schlussrechnung();
  // Each position is half of the order and so has half of every deduction: 297.50 of 595.00 and
  // 25.25 of 50.50. The same amounts must hold after typing them in and after booking them.
  const auto pruefe = [&] {
    EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(2320 - 595 - 50.50));
    EXPECT_EQ(rechnung->GetZahlungsDaten()->GetSkontoFaehigeSumme(Mandant), Betrag(1160 - 297.50 - 25.25));
    EXPECT_EQ(rechnung->GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), Betrag(1160 - 297.50 - 25.25));
  };
  for (ISumTabEntry* zeile : *rechnung->GetSummenDaten())
    if (Abzug* abzug = zeile->GetAbschlagZahlungsEntry(); abzug && abzug->GetBelegId() == zweiter->GetKid()) {
      // Deductions are negative in the totals, hence the sign.
      ASSERT_TRUE(abzug->ChangeRechnungsBetragTo(Mandant, Betrag(-50.50)) && rechnung->AktualisiereAlles());
    }
  pruefe();
  // The payments match what the invoice deducts already, so booking must leave all three amounts
  // alone.
  Zahle(*erster, 595, 0);
  Zahle(*zweiter, 50.50, 0);
  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  pruefe();
}

// The second one asks for 100.00 and 19 %, less 2 % of the first: 109.00, and half of that is paid. Of the goods at 7
// %, which alone are services and open to cash discount, it has nothing but the VAT.
TEST_F(AbschlagsKette, SoDoesOneThatOnlyCorrectsTheVatOfSomeGoods) {
  AddPosition(*auftrag, 1, 1000).SetSkontoFaehig(false);
  AddPosition(*auftrag, 1, 1000, Mwst7).SetDienstleistung(true);
  ASSERT_TRUE(auftrag->GetPositionsDaten()->AktualisiereAlles() && auftrag->AktualisiereAlles());
  const auto erster = Merke(NeuerAbschlag(*auftrag));
  Fordere(*erster, Mwst7, 500);
  SetzeSatz(Mwst7, 5);
  const auto zweiter = Merke(WieDerAuftrag(Neu<Y_AbschlagsZahlung>(&*auftrag)));
  SetzeFort(*zweiter);
  Fordere(*zweiter, Mwst19, 100);
  // 119.00 less 10.00, the two percent of VAT on 500.00.
  ASSERT_EQ(zweiter->GetBelegSumme(Mandant), Betrag(109));
  Zahle(*erster, 535, 0);
  // Half of 109.00 is made up of 59.50 for the goods at 19 % and -5.00 for the VAT at 7 %.
  Zahle(*zweiter, 54.50, 0);
  const auto rechnung = Schlussrechnung();
  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(2240 - 535 - 54.50));
  // The goods at 7 % cost 1,050.00 by now. The first payment takes off 535.00, and the second
  // gives 5.00 back, as its part for them is negative.
  EXPECT_EQ(rechnung->GetZahlungsDaten()->GetSkontoFaehigeSumme(Mandant), Betrag(1050 - 535 + 5));
  EXPECT_EQ(rechnung->GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), Betrag(1050 - 535 + 5));
}

// It asks for 300.00 without VAT, less the 26.00 of VAT that the first one had. Half of that is paid.
TEST_F(AbschlagsKette, SoItDoesWhenTheCustomerOwesTheVatFromThenOn) {
  AddPosition(*auftrag, 1, 1000).SetDienstleistung(true);
  AddPosition(*auftrag, 1, 1000, Mwst7).SetSkontoFaehig(false);
  ASSERT_TRUE(auftrag->GetPositionsDaten()->AktualisiereAlles() && auftrag->AktualisiereAlles());
  const auto erster = Abschlag(100, 100);
  Y_MwstSettings neue = auftrag->GetMwstSettings();
  // From here on the customer owes the VAT, and the documents charge none. Abschlag copies this
  // setting into the second link.
  neue.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::NachParagraph13());
  neue.SetParagraph13MWSTKeyID(Mwst19);
  ASSERT_TRUE(auftrag->ChangeMwstSettingsTo(neue, nullptr));
  const auto zweiter = Abschlag(200, 100);
  // 300.00 less 19.00 and 7.00, the VAT of the first one.
  ASSERT_EQ(zweiter->GetBelegSumme(Mandant), Betrag(274));
  ASSERT_EQ(zweiter->GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), Betrag(181));  // 300.00 less 119.00
  Zahle(*erster, 226, 0);
  Zahle(*zweiter, 137, 0);
  const auto rechnung = Schlussrechnung();
  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(2000 - 226 - 137));
  // Only the first position is a service. It bears 119.00 of the first payment and half of 181.00,
  // or 90.50, of the second. The same position is the one open to cash discount, so the next line
  // expects the same amount.
  EXPECT_EQ(rechnung->GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), Betrag(1000 - 119 - 90.50));
  EXPECT_EQ(rechnung->GetZahlungsDaten()->GetSkontoFaehigeSumme(Mandant), Betrag(1000 - 119 - 90.50));
}

// Windows at 1,000.00, and their installation at 500.00 without cash discount. A fifth of both is paid down.
TEST_F(AbschlagsKette, WhoPaysEarlyNeverPaysMore) {
  AddPosition(*auftrag, 1, 1000);
  AddPosition(*auftrag, 1, 500).SetSkontoFaehig(false);
  ASSERT_TRUE(auftrag->GetPositionsDaten()->AktualisiereAlles() && auftrag->AktualisiereAlles());
  Y_AbschlagsZahlung& abschlag = NeuerAbschlag(*auftrag);
  FordereProzent(abschlag, 20);
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(357));
  // 20 % of the windows' 1,190.00. The installation's 119.00 allow no cash discount.
  EXPECT_EQ(abschlag.GetZahlungsDaten()->GetSkontoFaehigeSumme(Mandant), Betrag(238));

  auto& montage = Neu<Y_TeilRechnung>(&*auftrag);  // it deducts the windows' share, too
  SetzeFort(montage);
  Nimm(montage, Pos(*auftrag, 1), 1);
  // The installation costs 595.00, less the whole 357.00. Of those, 238.00 belong to the windows,
  // so the part open to cash discount would be negative here, and a discount on it would raise the
  // price.
  EXPECT_EQ(montage.GetBelegSumme(Mandant), Betrag(238));
  const auto* const bedingung = montage.GetZahlungsDaten()->GetSkontoZahlungsBedingung();
  // The entries have to be prepared for a view before they are read.
  ASSERT_TRUE(bedingung && bedingung->InitSkontoZahlungsData(Mandant));
  // The sum for paying early is the full 238.00, and the printed amount open to discount is zero
  // instead of negative.
  EXPECT_EQ(bedingung->GetSkontoEintrage().front().GetSummeBrutto(), Betrag(238));
  EXPECT_EQ(GedruckterSkontofaehigerBetrag(montage), Y_Currency());
}

// Half of both is paid down, which is all that the windows cost.
TEST_F(AbschlagsKette, NobodyIsPaidForPayingEarly) {
  AddPosition(*auftrag, 1, 1000);
  AddPosition(*auftrag, 1, 1000).SetSkontoFaehig(false);
  ASSERT_TRUE(auftrag->GetPositionsDaten()->AktualisiereAlles() && auftrag->AktualisiereAlles());
  FordereProzent(NeuerAbschlag(*auftrag), 50);
  auto& fenster = Neu<Y_TeilRechnung>(&*auftrag);
  SetzeFort(fenster);
  Nimm(fenster, Pos(*auftrag, 0), 1);
  const auto* const bedingung = fenster.GetZahlungsDaten()->GetSkontoZahlungsBedingung();
  ASSERT_TRUE(bedingung && bedingung->InitSkontoZahlungsData(Mandant));
  // The window costs 1,190.00, and exactly that was paid down. Only half of it belongs to the
  // window, though, so 595.00 would still seem open to a cash discount.
  EXPECT_EQ(bedingung->GetEndBetrag(Mandant), Y_Currency());
  EXPECT_EQ(bedingung->GetSkontoEintrage().front().GetSummeBrutto(), Y_Currency());
  EXPECT_EQ(GedruckterSkontofaehigerBetrag(fenster), Y_Currency());
  // The record for the books must say zero as well, not just the document.
  EXPECT_EQ(Buchpruefung::Buchung(fenster).GetItemValue(L"skontofaehigesumme")->GetCurrencyValue(), Y_Currency());
}

// 1,904.00 are paid down for two windows, and the first one costs 1,190.00.
TEST_F(AbschlagsKette, WhoGetsMoneyBackGetsAllOfIt) {
  AddPosition(*auftrag, 2, 1000);
  FordereProzent(NeuerAbschlag(*auftrag), 80);
  auto& fenster = Neu<Y_TeilRechnung>(&*auftrag);
  SetzeFort(fenster);
  Nimm(fenster, Pos(*auftrag), 1);
  const auto* const bedingung = fenster.GetZahlungsDaten()->GetSkontoZahlungsBedingung();
  ASSERT_TRUE(bedingung && bedingung->InitSkontoZahlungsData(Mandant));
  // 1,190.00 less 1,904.00. A cash discount on a negative sum would cut what the customer gets
  // back, so the sum stays whole.
  EXPECT_EQ(bedingung->GetSkontoEintrage().front().GetSummeBrutto(), Betrag(-714));
  EXPECT_EQ(GedruckterSkontofaehigerBetrag(fenster), Y_Currency());
}

// Who pays 100 euro is booked with 39,137.42 forints, of which no invoice knows the hundredths.
TEST_F(AbschlagsKette, APaymentIsDeductedInTheMoneyThatIsBilled) {
  auto satz = *YGetWaehrungsServer().GetEntry(Stammdaten::Euro);
  // The entry for the euro gets a currency without decimal places. The process holds data of the
  // company from before, so they are set again after the change is saved.
  satz.SetWert(Y_Waehrung({.IsoCode = L"HUF", .NkStellen = 0}));
  ASSERT_TRUE(YGetWaehrungsServer().Save(satz, NoError()) &&
              vorgang->SetMandantenData(YGetMandantenServer().GetMandant(), NoError()));
  // A new order, because the one of the fixture was made before the currency changed.
  auto& inForint = Neu<Y_Auftrag>();
  AddPosition(inForint, 1, 200000);
  auto& abschlag = NeuerAbschlag(inForint);
  // 32,888 and 19 % are 39,136.72, which is 39,137 in a currency without hundredths.
  Fordere(abschlag, Mwst19, 32888, 39137);
  Zahle(abschlag, 39137.42, 0);
  auto& rechnung = Folge<Y_SchlussRechnung>(inForint, &inForint);
  SetzeFort(rechnung);
  ASSERT_TRUE(rechnung.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(238000 - 39137));  // and so say the books and the e-invoice
}

// The customer is abroad, so a document has a second amount in his currency. The tests check that
// what was billed or paid at one rate keeps it, whatever rate the order gets later.
class AbschlaegeInDollar : public AbschlagsKette {
 protected:
  AbschlaegeInDollar() : AbschlagsKette(Ausland) {}
};

TEST_F(AbschlaegeInDollar, WhatWasPaidInFullIsDeductedAsItWasBilled) {
  AddPosition(*auftrag, 1, 1000);
  auto& abschlag = NeuerAbschlag(*auftrag);
  FordereProzent(abschlag, 10);
  ASSERT_EQ(abschlag.GetBelegSumme(Gp), Betrag(128.96));  // 119.00 euro at 1.0837
  Zahle(abschlag, 119, 0);
  ASSERT_TRUE(auftrag->AktualisiereGpPreise(1.25, nullptr));

  auto& rechnung = Neu<Y_SchlussRechnung>(&*auftrag);
  // The rate of the order must be in the invoice before the positions and the chain come in.
  ASSERT_TRUE(rechnung.UebernehmeWaehrungAusVorgBeleg(&*auftrag));
  NimmAlles(rechnung, *auftrag);
  SetzeFort(rechnung);
  // The invoice is at 1.25 and the down payment stays at its old rate. Converting its 119.00 euros
  // anew would deduct 148.75.
  EXPECT_EQ(rechnung.GetBelegSumme(Gp), Betrag(1487.50 - 128.96));
  ASSERT_TRUE(rechnung.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  EXPECT_EQ(rechnung.GetBelegSumme(Gp), Betrag(1487.50 - 128.96));
}

TEST_F(AbschlaegeInDollar, TheNextOneShowsWhatIsOpenOfTheOrderAtTheRateOfTheFirst) {
  AddPosition(*auftrag, 1, 1000);
  FordereProzent(NeuerAbschlag(*auftrag), 10);
  // At the new rate the order would be 1,785.00. The next down payment still shows 1,289.60 less
  // 128.96, as the chain has begun at 1.0837.
  ASSERT_TRUE(auftrag->AktualisiereGpPreise(1.5, nullptr));
  Y_ListPos pos;
  const auto* const offen = NeuerAbschlag(*auftrag).GetAbschlagsZahlungsDaten()->FindAftOffeneSummeEntry(pos);
  ASSERT_TRUE(offen);
  EXPECT_EQ(offen->GetBruttoBetrag(Gp), Betrag(1289.60 - 128.96));
}

// A cent is missing in the first payment. The second one is too much.
TEST_F(AbschlaegeInDollar, WhatIsPaidLateIsConvertedAsTheDownPaymentWas) {
  AddPosition(*auftrag, 10, 100);
  auto& abschlag = NeuerAbschlag(*auftrag);
  FordereProzent(abschlag, 10);
  Y_Currency gezahlt;
  // The second pass adds 100.00 to the 118.99, which makes more than the 119.00 that were asked
  // for. Each invoice may deduct only what came in since the one before it.
  for (const double betrag : {118.99, 100.}) {
    Zahle(abschlag, betrag, 0);
    auto& teil = NeueTeilRechnung(3);
    ASSERT_TRUE(teil.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    // The difference between the gross sum and what is payable is the deduction, here in the
    // customer's currency: 118.99 and 100.00, both at 1.0837.
    gezahlt += teil.GetBelegBruttoSumme(Gp) - teil.GetBelegSumme(Gp);
  }
  EXPECT_EQ(gezahlt, Betrag(128.95 + 108.37));
}

// Billed on account, a window has no discount yet. The next one shows it with that of the order.
TEST_F(AbschlaegeInDollar, ANewRateOfTheOrderLeavesItsDiscountInBothCurrencies) {
  AddPosition(*auftrag, 4, 500).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(*auftrag, -10);
  FordereProzent(NeuerAbschlag(*auftrag), 10);
  ASSERT_TRUE(auftrag->AktualisiereGpPreise(1.5, nullptr));
  Nimm(NeuerAbschlag(*auftrag), Pos(*auftrag), 1);
  auto& letzter = Neu<Y_AbschlagsZahlung>(&*auftrag);
  // This link takes no piece itself. The window in its sum comes over from the one before.
  letzter.SetPosMode(true);
  SetzeFort(letzter);
  EXPECT_EQ(letzter.GetBelegNettoSumme(Mandant), Betrag(450));
  // 541.85 less a discount of 54.19, which is rounded by itself in this currency. At 1.5 it would
  // be 675.00.
  EXPECT_EQ(letzter.GetBelegNettoSumme(Gp), Betrag(487.66));  // still at 1.0837
}

TEST_F(AbschlagsKette, WhatMayStillComeInIsDeductedNextAndNamesAllThatWasBilled) {
  AddPosition(*auftrag, 10, 100);
  auto& abschlag = NeuerAbschlag(*auftrag);
  FordereProzent(abschlag, 10);
  Zahle(abschlag, 50, 0);
  // The first invoice books the 50.00 and so uses up that part of the 119.00. The second one is
  // not booked, and therefore counts on the rest still coming in.
  ASSERT_TRUE(NeueTeilRechnung(3).AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  Y_SumTabEntryListe abzuege;
  ASSERT_TRUE(NeueTeilRechnung(3).GetSummenDaten()->FindAbschlagZahlungsEntrys(abzuege, abschlag.GetKid()));
  const Y_AbschlagZahlungsEntry& abzug = *abzuege.pFirst()->GetAbschlagZahlungsEntry();
  EXPECT_EQ(abzug.GetRechnungsBetragBrutto(Mandant), Betrag(119 - 50));
  // The deduction keeps the full amount beside the rest, so that the document can name what was
  // billed at first.
  EXPECT_EQ(abzug.GetOriginalRechnungsBetragBrutto(Mandant), Betrag(119));
}

TEST_F(AbschlagsKette, OneThatAsksOnlyForAChargeAfterVatIsDeductedToo) {
  AddPosition(*auftrag, 1, 1000);
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(*auftrag, 11.90);
  const auto abschlag = Merke(Neu<Y_AbschlagsZahlung>(&*auftrag));
  abschlag->SetPosMode(true);
  SetzeFort(*abschlag);  // it takes the charge over, and has no position yet
  ASSERT_EQ(abschlag->GetBelegSumme(Mandant), Betrag(11.90));
  // The order is 1,201.90 with the charge. The down payment has no net goods at all, and its 11.90
  // must come off nevertheless.
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(1190));
}

TEST_F(AbschlagsKette, WhatIsChargedAndRetainedAfterVatIsDeductedWithItsVat) {
  AddPosition(*auftrag, 2, 250);
  AddPosition(*auftrag, 2, 250).SetDienstleistung(true);
  AddZeile<Y_ZuAbschlagNachMwstEntry>(*auftrag, [](auto& zeile) {
    // The charge counts as a service too, so 10.00 net and 1.90 of VAT belong to the share that is
    // checked below. The retention of 5 % is on the goods alone: 25.00 of 500.00, not of 510.00.
    zeile.SetDienstleistung(true);
    return zeile.SetZuschlagBetragTo(Mandant, Betrag(11.90));
  });
  AddZeile<Y_GewaehrleistungsEinbEntry>(*auftrag, [](auto& zeile) { return zeile.SetZuschlagProzentTo(-5); });
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&*auftrag);
  abschlag.SetPosMode(true);
  SetzeFort(abschlag);
  for (const int index : {0, 1}) Nimm(abschlag, Pos(*auftrag, index), 1);
  ASSERT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(577.15));                                 // 500 + 10 - 25, and 19 %
  EXPECT_EQ(abschlag.GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), Betrag(294.52));  // 250 + 10 - 12.50

  const auto rechnung = Schlussrechnung();
  const Y_Zahlung& rest = *rechnung->GetZahlungsDaten();  // 1000 + 10 - 50, less those 485
  // 475.00 and 19 %. The charge was billed with the down payment and does not come again.
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(565.25));
  EXPECT_EQ(rest.GetZuZahlendeBetraegeJeMwst(Mandant).GetNettoSumme(), Betrag(475));
  // The service part is 485.00 net for the whole order, or 577.15 with VAT. Taking off the share
  // already billed, and not rounding anew, keeps the two parts equal to the whole.
  EXPECT_EQ(rest.GetDienstleistungsAnteil(Mandant), Betrag(577.15 - 294.52));  // 500 + 10 - 25, less those
}

// 5 % of 1,190.00 are retained, and 2 % of the rest are given.
TEST_F(AbschlagsKette, ADiscountBehindARetentionIsNotOnlyOnWhatADownPaymentLeaves) {
  AddPosition(*auftrag, 1, 1000);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(*auftrag, -5);
  AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(*auftrag, -2);
  // 1,190.00 less 59.50 are 1,130.50, and 2 % of that are 22.61.
  ASSERT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(1107.89));
  for (int i = 0; i < 2; ++i) Fordere(NeuerAbschlag(*auftrag), Mwst19, 250, 297.50);
  // The discount stays at 22.61: 1,107.89 less twice 297.50. Taken on what the down payments
  // leave, it would be 10.71, and the sum 524.79.
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(512.89));
}

// While there was a second VAT rate, a down payment for windows took back what was paid on account, and had none yet.
// The books have each amount under the key that it was asked for.
TEST_F(AbschlagsKette, WhatIsTakenBackBesideASecondVatRateStaysUnderItsKeys) {
  AddPosition(*auftrag, 1, 700);
  AddPosition(*auftrag, 1, 1600, Mwst7);
  Abschlag(135, 315);
  // Kept for later, as the order returns to a single VAT before the final invoice.
  const Y_MwstSettings einfach = auftrag->GetMwstSettings();
  Y_MwstSettings doppelt = einfach;
  doppelt.SetDoppelBerechnung(true);
  ASSERT_TRUE(auftrag->ChangeMwstSettingsTo(doppelt, nullptr));
  auto& leerer = WieDerAuftrag(Neu<Y_AbschlagsZahlung>(&*auftrag));
  leerer.SetPosMode(true);
  SetzeFort(leerer);
  // 160.65 under 19 % and 337.05 under 7 % were asked for, and all of it is taken back.
  EXPECT_EQ(leerer.GetBelegSumme(Mandant), Betrag(-497.70));
  ASSERT_TRUE(auftrag->ChangeMwstSettingsTo(einfach, nullptr));
  std::map<Y_ID, Y_Currency> jeKey;
  for (const ISumTabEntry* zeile : *Schlussrechnung()->GetSummenDaten())
    if (const auto* abzug = zeile->GetAbschlagZahlungsEntry())
      jeKey[abzug->GetEigenenMwstKey()] += abzug->GetRechnungsBetragBrutto(Mandant);
  // The first link and the one that took it back must cancel out under either key. Comparing whole
  // maps also fails if a deduction stands under a third key or one of the two is missing.
  EXPECT_EQ(jeKey, (std::map<Y_ID, Y_Currency>{{Mwst19, {}}, {Mwst7, {}}}));
}

// ---- Two taxes on each position

class DoppelteSteuer : public AbschlagsKette {
 protected:
  //   net        first VAT     second VAT
  //   1,000.00   19 % 190.00   7 % 70.00
  //     200.00    7 %  14.00   7 % 14.00
  void SetUp() override {
    // The positions come in before the order gets its second VAT, and ChangeMwstSettingsTo has to
    // apply it to them. The sum check proves it: 1,260.00 and 228.00.
    Y_MwstSettings settings = auftrag->GetMwstSettings();
    settings.SetDoppelBerechnung(true);
    AddPosition(*auftrag, 4, 250).SetMwst2(Mwst7);
    AddPosition(*auftrag, 1, 200, Mwst7).SetMwst2(Mwst7);
    ASSERT_TRUE(auftrag->ChangeMwstSettingsTo(settings, nullptr));
    SpeichereUndLade();
    ASSERT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(1488));
  }
  // Net and VAT at 19 %, at 7 %, and at the second 7 %
  static std::string JeKey(const Y_SummenJeMwstListe& summen) {
    // Writes the sums in a fixed order of keys, so that a test can compare one short text. If
    // there are not exactly three entries, their number is added, which makes a surplus or missing
    // entry visible.
    std::string text;
    for (const auto& [key, doppel] : {std::pair(Mwst19, false), {Mwst7, false}, {Mwst7, true}})
      if (const Y_SummeJeMwstEntry* summe = summen.Find(key, doppel))
        text += "[" + summe->NettoSumme.ToString().ToUtf8() + " " + summe->GetMwstSumme().ToString().ToUtf8() + "]";
    return summen.Anzahl() == 3 ? text : text + " of " + std::to_string(summen.Anzahl());
  }
  // What is payable, split by tax. It also checks that the split adds up to the sum that the
  // document itself shows.
  static std::string Zahlbar(IBeleg& beleg) {
    Y_SumTabSummenErsteller summen;
    EXPECT_TRUE(summen.DoWork(&beleg));
    EXPECT_EQ(summen.GetZuZahlenderBetragBrutto(Mandant), beleg.GetBelegSumme(Mandant));
    return JeKey(summen.GetZuZahlendeBetraegeJeMwst(Mandant));
  }
};

TEST_F(DoppelteSteuer, EachTaxIsBilledOnceAlongTheChain) {
  const auto erster = Abschlag(300, 50);
  // The second tax is on both net amounts, 350.00. All in all the link asks for 435.00, which
  // leaves 1,053.00 of 1,488.00.
  EXPECT_EQ(Zahlbar(*erster), "[300 57][50 3.5][350 24.5]");
  EXPECT_EQ(Rest(*erster), Betrag(1053));
  Zahle(*erster, 426.30, 8.70);  // less 2 %

  const auto zweiter = Abschlag(400, 100);
  EXPECT_EQ(Zahlbar(*zweiter), "[400 76][100 7][500 35]");
  Y_AbzTabSummenErsteller offen(zweiter->GetAbschlagsZahlungsDaten());
  ASSERT_TRUE(offen.DoWork());
  // The same split must come out of the down payment's table, before a final invoice exists.
  EXPECT_EQ(JeKey(offen.GetAftRestBetraegeJeMwst(Mandant)), "[300 57][50 3.5][350 24.5]");
  Zahle(*zweiter, 618, 0);

  const auto rechnung = Schlussrechnung();
  EXPECT_EQ(Zahlbar(*rechnung), "[300 57][50 3.5][350 24.5]");
  // The totals own the new entry from the moment it is appended, so it gets its percentage before.
  auto einbehalt = std::make_unique<Y_GewaehrleistungsEinbEntry>(Y_KidFactory::GetNewKid(), rechnung->GetSummenDaten());
  ASSERT_TRUE(einbehalt->SetZuschlagProzentTo(-5.0) &&
              rechnung->GetSummenDaten()->AppendGewaehrleistungsEinbehaltEntry(std::move(einbehalt)) &&
              rechnung->AktualisiereAlles());
  // The 5 % are taken from the whole order and not from the open rest: 50.00 of 1,000.00, 10.00 of
  // 200.00, and 60.00 under the second tax.
  EXPECT_EQ(Zahlbar(*rechnung), "[250 47.5][40 2.8][290 20.3]");

  ASSERT_TRUE(rechnung->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  SpeichereUndLade();
  // The discount of 8.70 is open again: 6.00 and 1.00 net, each with its taxes, and 7.00 under the
  // second one.
  EXPECT_EQ(Zahlbar(*rechnung), "[256 48.64][41 2.87][297 20.79]");
  EXPECT_EQ(Skonto(*rechnung), Betrag(8.70));
  EXPECT_EQ(Skonto(*rechnung, &Abzug::GetRechnungsAbzugsBetragNetto), Betrag(7));
}

TEST_F(DoppelteSteuer, WindowsThatAreBilledInAdvanceHaveBothTaxes) {
  auto& abschlag = WieDerAuftrag(Neu<Y_AbschlagsZahlung>(&*auftrag));
  SetzeFort(abschlag);
  Nimm(abschlag, Pos(*auftrag), 2);
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(500 + 95 + 35));
  // Two of four windows are left, and the other position in full. The 630.00 that were paid down
  // contain both taxes of the first two.
  EXPECT_EQ(Zahlbar(*Schlussrechnung()), "[500 95][200 14][700 49]");
}

TEST_F(DoppelteSteuer, ADeductionThatIsTypedAnewKeepsBothTaxes) {
  Abschlag(300, 50);
  const auto rechnung = Schlussrechnung();
  // Types a new gross amount into the deduction under 19 % and returns what is payable then. The
  // deduction under 7 % keeps its 50.00 net.
  const auto tippe = [&](double betrag) {
    for (ISumTabEntry* zeile : *rechnung->GetSummenDaten())
      if (Abzug* abzug = zeile->GetAbschlagZahlungsEntry(); abzug && abzug->GetIdMwstKey() == Mwst19)
        Verlange(abzug->ChangeRechnungsBetragTo(Mandant, Betrag(-betrag)), "a new amount");
    Verlange(rechnung->AktualisiereAlles(), "adding up");
    return Zahlbar(*rechnung);
  };
  // 126.00 are 100.00 net, 19.00 and 7.00.
  EXPECT_EQ(tippe(126), "[900 171][150 10.5][1050 73.5]");
  // After a zero the entry must still know its two taxes, because the next line divides 252.00 by
  // them again.
  EXPECT_EQ(tippe(0), "[1000 190][150 10.5][1150 80.5]");
  EXPECT_EQ(tippe(252), "[800 152][150 10.5][950 66.5]");
}

TEST_F(DoppelteSteuer, AnotherFirstKeyLeavesTheSecondTax) {
  const auto abschlag = Abschlag(300, 50);
  ASSERT_TRUE(Y_BelegMwstWechsler(nullptr).DoWork(&*abschlag, Mwst7) && abschlag->AktualisiereAlles());
  // Both net amounts now have 7 % twice. The rest of the order follows: 1,488.00 less 399.00.
  EXPECT_EQ(abschlag->GetBelegSumme(Mandant), Betrag(399));  // 350.00 and 14 %
  EXPECT_EQ(Rest(*abschlag), Betrag(1089));
}
// A colleague has begun a down payment and left it empty. The next one was made behind it, and then it is deleted.
TEST_F(AbschlagsKette, WithoutAnEmptyOneTheNextOneIsStillDeducted) {
  AddPosition(*auftrag, 4, 300);
  // The id is copied, since the document itself is deleted further down.
  const Y_ID leerer = NeuerAbschlag(*auftrag).GetKid();
  SpeichereUndLade();
  const auto abschlag = Merke(NeuerAbschlag(*auftrag));
  FordereProzent(*abschlag, 30);
  SpeichereUndLade();
  ASSERT_TRUE(vorgang->DeleteBeleg(leerer));
  SpeichereUndLade();
  // Deleting the link in the middle must tie the next one to the order. Otherwise the chain would
  // be broken, and the final invoice would miss the 428.40.
  EXPECT_EQ(abschlag->GetVorgaengerBelegId(), X_Id(auftrag->GetKid()));
  EXPECT_EQ(Schlussrechnung()->GetBelegSumme(Mandant), Betrag(999.60));  // 1,428.00 less 428.40
}

// 595.00 are asked for in advance, and the first two windows cost 238.00. Their invoice takes off no more than that, or
// what has come in until then.
TEST_F(AbschlagsKette, WhatAPartialInvoiceLeavesOfADownPaymentComesOffTheNextOnes) {
  for (const bool gebucht : {false, true}) {
    IBeleg& order = Neu<Y_Auftrag>();
    AddPosition(order, 10, 100);
    auto& abschlag = NeuerAbschlag(order);
    Fordere(abschlag, Mwst19, 500, 595);
    // Does nothing in the pass without booking. In the other pass it books even if no new payment
    // came in, which shows that an old one is not deducted again.
    const auto bucheZahlung = [&](IBeleg& rechnung, double betrag, double skonto) {
      if (gebucht && betrag > 0) Zahle(abschlag, betrag, skonto);
      ASSERT_TRUE(!gebucht || rechnung.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    };
    auto& erste = Neu<Y_TeilRechnung>(&order);
    SetzeFort(erste);
    Nimm(erste, Pos(order), 2);
    for (ISumTabEntry* zeile : *erste.GetSummenDaten())
      if (Abzug* const abzug = zeile->GetAbschlagZahlungsEntry(); abzug && !gebucht) {
        // Without booking, the invoice is set by hand to deduct no more than it costs. Of the
        // 595.00 this leaves 357.00 for the next one.
        ASSERT_TRUE(abzug->ChangeRechnungsBetragTo(Mandant, Betrag(-238)) && erste.AktualisiereAlles());
      }
    bucheZahlung(erste, 100, 0);
    EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(gebucht ? 138 : 0));

    auto& zweite = Neu<Y_TeilRechnung>(&order);
    SetzeFort(zweite);
    Nimm(zweite, Pos(order), 4);
    bucheZahlung(zweite, 0, 0);
    // With booking, the 100.00 that came in are used up and the four windows are charged in full.
    // Without it, the remaining 357.00 come off.
    EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(gebucht ? 476 : 476 - 357));

    auto& schluss = Neu<Y_SchlussRechnung>(&order);
    SetzeFort(schluss);
    NimmAlles(schluss, order);
    bucheZahlung(schluss, 485.10, 9.90);  // less 2 %
    // 485.10 and 9.90 settle the 495.00 still asked for. With booking the customer gets 9.10 back;
    // without it the down payment was used up before, and the last four windows cost 476.00.
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(gebucht ? 476 - 485.10 : 476));
  }
}

// Whichever link was written since: 238.00, or nothing yet, become 119.00, then 59.50, and the other has 16 % VAT.
TEST_F(AbschlagsKette, ADownPaymentIsDeductedWithWhatItAsksForByNow) {
  for (const int anfangs : {20, 0}) {
    // This order hides the one of the fixture. Helpers such as Schlussrechnung would take the
    // other one, so the links are made by hand here.
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 10, 100);
    auto& erster = NeuerAbschlag(auftrag);
    if (anfangs > 0) FordereProzent(erster, anfangs);
    auto& zweiter = NeuerAbschlag(auftrag);
    FordereProzent(zweiter, 10);
    // The first down payment changes after the second has been linked behind it. The partial
    // invoice has to deduct its present 119.00, not what the second one saw.
    FordereProzent(erster, 10);
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, Pos(auftrag), 4);
    EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(476 - 238));
    FordereProzent(erster, 5);
    SetzeSatz(zweiter, Mwst19, 16);
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, auftrag);
    EXPECT_EQ(erster.GetBelegSumme(Mandant), Betrag(59.50));
    // The partial invoice asked for 238.00 and keeps that. The final one makes up for both
    // changes, so that the links together are 1,190.00 again.
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1190 - 238 - 59.50) - zweiter.GetBelegSumme(Mandant));
  }
}

// The second down payment asks again for the 119.00 of the first. Both come in only behind a partial invoice, each
// under its own number, and later 60.00 more than was asked for.
TEST_F(AbschlagsKette, SoDoesWhatWasPaidLateForADownPaymentBeforeTheLast) {
  AddPosition(*auftrag, 10, 100);
  const auto buche = [](IBeleg& glied) { return glied.AktualisiereAbschlagZahlungsEingaenge(true, nullptr); };
  auto& erster = NeuerAbschlag(*auftrag);
  Fordere(erster, Mwst19, 100, 119);
  auto& zweiter = NeuerAbschlag(*auftrag);
  Fordere(zweiter, Mwst19, 200);
  // A line with zero says that the account is kept and nothing has come in. So the second one asks
  // for 238.00 and again for 119.00.
  Zahle(erster, 0, 0);
  ASSERT_TRUE(buche(zweiter));
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(357));
  for (const int stueck : {2, 4}) {
    // The payments bear two numbers, though the second link had asked for both amounts. Together
    // they must take off 357.00, no more.
    if (stueck == 4) Zahle(erster, 119, 0), Zahle(zweiter, 238, 0);
    auto& teil = NeueTeilRechnung(stueck);
    ASSERT_TRUE(buche(teil));
    EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(stueck == 2 ? 238 : 476 - 357));
    if (stueck == 2) continue;
    IBeleg& erste = *teil.GetVorgaengerBeleg();  // brought up to date again, it takes off nothing that the next one has
    // Booking the earlier invoice now finds the same payments in the account. They belong to the
    // invoice behind it, so it stays at 238.00.
    ASSERT_TRUE(buche(erste));
    EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(238));
  }
  Zahle(zweiter, 60, 0);
  const auto schluss = Schlussrechnung();
  auto kopie = schluss->GetSummenDaten()->CreateCopy(nullptr);  // in which a screen may book, too
  // The booked copy replaces the totals of the invoice. Booking once more below must recognise the
  // 60.00 as already deducted.
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(kopie.get(), eingaenge, true) &&
              schluss->SetSummen(std::move(kopie)));
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(476 - 60));
  ASSERT_TRUE(buche(*schluss));
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(476 - 60));
}

// 15 % are 1.42 under 19 % and 158.57 under 7 %. Two percent of that are held back since, and the rest is paid.
TEST_F(AbschlagsKette, WhatADownPaymentAsksForByNowIsPaidUnderItsOwnVat) {
  AddPosition(*auftrag, 4, 247, Mwst7);
  AddBetragsZeile<Y_LieferartEntry>(*auftrag, 7.95);
  auto& abschlag = NeuerAbschlag(*auftrag);
  FordereProzent(abschlag, 15);
  Zahle(*auftrag, 0, 0);  // nothing yet
  // This invoice books before anything was paid, and before the down payment gets its retention.
  // The final one must therefore go by the present terms, not by what stands in the chain.
  ASSERT_TRUE(NeueTeilRechnung(2).AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(abschlag, -2);
  ASSERT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(156.79));
  Zahle(abschlag, 156.79, 0);
  const auto schluss = Schlussrechnung();
  ASSERT_TRUE(schluss->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  for (const ISumTabEntry* zeile : *schluss->GetSummenDaten())
    if (const auto* const abzug = zeile->GetAbschlagZahlungsEntry()) {
      // The payment is divided as the down payment asks by now, and the two parts make exactly
      // 156.79.
      EXPECT_EQ(abzug->GetRechnungsBetragBrutto(Mandant), Betrag(abzug->GetIdMwstKey() == Mwst19 ? 1.40 : 155.39));
    }
}

// Each one asks again for what nobody has paid of those before it. The books have each amount once, as it was billed.
TEST_F(AbschlagsKette, WhatDownPaymentsAskForAgainIsInTheBooksOnce) {
  AddPosition(*auftrag, 4, 100);
  Y_Currency gefordert;
  for (const auto& [prozent, gezahlt] : {std::pair(50, 190.40), {20, 0}, {10, 59.50}, {5, 0}}) {
    auto& abschlag = NeuerAbschlag(*auftrag);
    FordereProzent(abschlag, prozent);
    // The first one has nothing before it that could be booked.
    if (!gefordert.IsZero()) {
      ASSERT_TRUE(abschlag.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    }
    // The open sum grows within this check: 238.00; 47.60 and 95.20; 142.80 and 47.60; 130.90 and
    // 23.80. The last one asks for 154.70.
    EXPECT_EQ(abschlag.GetBelegSumme(Mandant), gefordert += Betrag(4.76 * prozent));
    // The books get the new share alone: 4.76 for each percent of 476.00.
    EXPECT_EQ(Buchpruefung::Zwischenkonto(Buchpruefung::Fibu(abschlag)).brutto, Betrag(4.76 * prozent));
    Zahle(abschlag, gezahlt, 0);
    gefordert -= Betrag(gezahlt);
  }
  const auto schluss = Schlussrechnung();
  // The amounts as billed must be the same before and after the payments are entered in the final
  // invoice. The 85 % are 340.00 net and 404.60 gross, however often they were asked for.
  for (const bool eingetragen : {false, true}) {
    if (eingetragen) {
      ASSERT_TRUE(schluss->AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    }
    Y_FibuSummenErsteller wieBerechnet;
    ASSERT_TRUE(wieBerechnet.DoWork(&*schluss, true, false));
    EXPECT_EQ(wieBerechnet.GetAbschlagsNettoSummen().GetNettoSumme(), Betrag(200 + 80 + 40 + 20));
    EXPECT_EQ(wieBerechnet.GetAbschlagsNettoSummen().Anzahl(), 4);  // a row for each
    const auto& brutto = wieBerechnet.GetAbschlagsBruttoSummen();
    EXPECT_EQ(std::accumulate(brutto.begin(), brutto.end(), Y_Currency()), Betrag(404.60));
  }
}

// Both instalments of 119.00 came in under the number of the first one, so the second one asks for nothing.
TEST_F(AbschlagsKette, WhatIsPaidWithTheOneBeforeLeavesTheTemporaryAccountToo) {
  AddPosition(*auftrag, 4, 100);
  auto& erster = NeuerAbschlag(*auftrag);
  Fordere(erster, Mwst19, 100, 119);
  Zahle(erster, 238, 0);
  auto& zweiter = NeuerAbschlag(*auftrag);
  Fordere(zweiter, Mwst19, 100, 119);
  ASSERT_TRUE(zweiter.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(0));
  // Nothing is payable, yet the second instalment was billed and has to be booked with its 119.00.
  // The final invoice then clears both, 200.00 net.
  EXPECT_EQ(Buchpruefung::Zwischenkonto(Buchpruefung::Fibu(zweiter)).brutto, Betrag(119));
  Y_FibuSummenErsteller wieBerechnet;
  ASSERT_TRUE(wieBerechnet.DoWork(&*Schlussrechnung(), true, false));
  EXPECT_EQ(wieBerechnet.GetAbschlagsNettoSummen().GetNettoSumme(), Betrag(200));
}

// A quarter is asked for, 357.00 of it under 19 % and 85.07 under 7 %. He pays 60.00 too much, gets them back, and pays
// them again: each time 40.72 and 19 %, and the rest under 7 %.
TEST_F(AbschlagsKette, WhatIsPaidLateHasTheVatOfItsDownPayment) {
  AddPosition(*auftrag, 3, 400);
  AddPosition(*auftrag, 3, 106, Mwst7);
  auto& abschlag = NeuerAbschlag(*auftrag);
  FordereProzent(abschlag, 25);
  ASSERT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(442.07));
  // Each pass bills one of the three pieces, at 476.00. The first payment is 60.00 more than the
  // 442.07 asked for, so that a surplus has to be divided between the two rates.
  for (const double betrag : {502.07, -60., 60.}) {
    Zahle(abschlag, betrag, 0);
    auto& teil = NeueTeilRechnung(1);
    ASSERT_TRUE(teil.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    const auto pruefe = [&] {
      EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(476 - betrag));
      for (const ISumTabEntry* zeile : *teil.GetSummenDaten())
        if (const auto* const abzug = zeile->GetAbschlagZahlungsEntry(); abzug && abzug->GetIdMwstKey() == Mwst19) {
          // The first pass has the 357.00 and the share of the surplus. The others have that share
          // alone, with the sign of the payment.
          EXPECT_EQ(abzug->GetRechnungsBetragBrutto(Mandant), Betrag(betrag > 60 ? 357 + 48.46 : betrag / 60 * 48.46));
        }
    };
    pruefe();
    Y_FibuSummenErsteller wieBerechnet;  // the books may take it off as it was billed: once
    ASSERT_TRUE(wieBerechnet.DoWork(&teil, true, false));
    // As billed, the down payment is 300.00 and 79.50 net, and the first invoice clears it. Later
    // payments were never billed, so they add nothing here.
    EXPECT_EQ(wieBerechnet.GetAbschlagsNettoSummen().GetNettoSumme(), Betrag(betrag > 60 ? 300 + 79.5 : 0));
    if (betrag > 60) continue;
    for (ISumTabEntry* zeile : *teil.GetSummenDaten())  // an old record knows only the cents that were left for it
      if (auto* const abzug = zeile->GetAbschlagZahlungsEntry()) {
        // The two cents cancel out, as rounding differences between the keys would.
        const Y_Currency cent = Betrag(abzug->GetIdMwstKey() == Mwst19 ? -0.01 : 0.01);
        const auto netto = Y_NettoSummenListe::CreateFromBetrag(abzug->GetIdMwstKey(), cent, cent);
        abzug->SetZEMode(false);
        abzug->SetNettoSummen(netto, netto);
        abzug->SetRechnungsBetragBrutto(cent, cent);
      }
    // Booking again must rebuild the proper division from the account and not rely on what the old
    // entries say.
    ASSERT_TRUE(teil.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    pruefe();
    if (betrag < 0) continue;
    const auto istMwst7 = [](const ISumTabEntry& zeile) {  // or has no line for some of them
      const auto* const abzug = zeile.GetAbschlagZahlungsEntry();
      return abzug && abzug->GetIdMwstKey() == Mwst7;
    };
    // With the entries for 7 % gone, the payment must still be deducted in full.
    ASSERT_TRUE(teil.GetSummenDaten()->EntferneAlle(istMwst7) &&
                teil.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    EXPECT_EQ(teil.GetBelegSumme(Mandant), Betrag(476 - betrag));
  }
}

// 100.00 came in before the first invoice, and 200.00 before the second one. One of them can
// be read no more.
class BeschaedigtesGlied : public AbschlagsKette, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(DesErstenUndDesZweiten, BeschaedigtesGlied, testing::Values(0, 1));
// The parameter says which of the two partial invoices is damaged, and the other one is then
// booked again. It cannot learn what the damaged one has deducted, so it must fail and keep its
// amounts.
TEST_P(BeschaedigtesGlied, LeavesNoPaymentToBeDeductedTwice) {
  AddPosition(*auftrag, 5, 400);
  auto& abschlag = NeuerAbschlag(*auftrag);
  Fordere(abschlag, Mwst19, 500);
  std::vector<Y_ID> teile;
  for (const double betrag : {100., 200.}) {
    Zahle(abschlag, betrag, 0);
    auto& teil = NeueTeilRechnung(1);
    ASSERT_TRUE(teil.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    teile.push_back(teil.GetKid());
  }
  Speichere();
  // One workspace changes the stored record, and the other reads the process afresh. The documents
  // in memory are intact and would hide the damage.
  IWorkSpace raw(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_StorableBeleg& satz = *raw.Get(Y_StorableBeleg(teile[GetParam()]));
  std::string bytes = BytesOf(*satz.GetBelegData());
  // Half of the bytes are cut off, so the record is there but cannot be read to its end.
  bytes.resize(bytes.size() / 2);
  satz.SetBelegData(Y_ArchiveRef(std::make_unique<Y_Archive>(ArchiveOf(bytes))));
  ASSERT_TRUE(raw.Update(satz));

  IBeleg& andere = *neuer.Get(Y_VkVorgang(vorgang->GetKid()))->GetBeleg(teile[1 - GetParam()]);
  for (int i = 0; i < 2; ++i) {  // the damage is reported each time
    EXPECT_FALSE(andere.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    EXPECT_TRUE(errors.Has(L"ERF_ERR_BELEGDATA_CORRUPT")) << GetMeldungen();
    errors.Clear();
    // Behind a damaged first invoice the second keeps its 200.00, and before a damaged second one
    // the first keeps its 100.00. 300.00 in either would be a payment deducted twice.
    EXPECT_EQ(andere.GetBelegSumme(Mandant), Betrag(GetParam() == 0 ? 476 - 200 : 476 - 100));
  }
}

// Nor does who looks how far it is billed. A process may have hundreds, and the user would hear of each that is
// damaged.
TEST_F(AbschlagsKette, WhoGoesOnReadsNoInvoiceOfAnotherOrder) {
  const auto berechne = [&](Y_Auftrag& order) {
    auto& teil = Neu<Y_TeilRechnung>(&order);
    SetzeFort(teil);
    Nimm(teil, Pos(order), 1);
    EXPECT_TRUE(teil.AktualisiereAbschlagZahlungsEingaenge(true, nullptr));
    return teil.GetKid();
  };
  auto& anderer = Neu<Y_Auftrag>();
  Y_ID andere;
  // The pass for the other order comes last, so andere ends up as the id of its invoice.
  for (Y_Auftrag* const order : {&*auftrag, &anderer}) {
    AddPosition(*order, 4, 300);
    Zahle(NeuerAbschlag(*order), 0, 0);
    andere = berechne(*order);
  }
  // After reading again, documents are loaded when they are needed. That lets the end of the test
  // see which ones were touched.
  SpeichereUndLade();
  berechne(*auftrag);
  Y_PositionsRechnungsUebergabeStatusInfo status;
  EXPECT_TRUE(Y_BelegRechnungsUebergabeStatusInfoErmittler().DoWork(&*auftrag, status));
  for (const Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator())
    if (ref->GetKid() == andere) {
      // Neither the next invoice of the first order nor the status of its billing may have loaded
      // the other order's invoice.
      EXPECT_FALSE(ref->IsRefObjectPresent());
    }
}

// Two colleagues bill one order, and fill what the one has begun only after the other has made the next link.
TEST_F(AbschlagsKette, TheFinalInvoiceDeductsWhatCameLateIntoAnEarlierLink) {
  AddPosition(*auftrag, 4, 300);
  // The chain is made in this order: an empty down payment, one of 142.80, and two partial
  // invoices, of which the first is filled last.
  const auto spaeter = Merke(NeuerAbschlag(*auftrag)), abschlag = Merke(NeuerAbschlag(*auftrag));
  FordereProzent(*abschlag, 10);
  const auto spaetere = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*spaetere);
  const auto teil = Merke(Neu<Y_TeilRechnung>(&*auftrag));
  SetzeFort(*teil);
  SpeichereUndLade();
  Nimm(*teil, Pos(*auftrag), 1);
  Nimm(*spaetere, Pos(*auftrag), 1);
  FordereProzent(*spaeter, 20);
  // The partial invoice made first deducts the 142.80. The one behind it has nothing left to
  // deduct and asks for the full 357.00.
  EXPECT_EQ(spaetere->GetBelegSumme(Mandant), Betrag(357 - 142.80));
  EXPECT_EQ(teil->GetBelegSumme(Mandant), Betrag(357));
  for (int i = 0; i < 2; ++i) {  // the first one is withdrawn
    const auto schluss = Schlussrechnung();
    // Two windows are left, and the 285.60 that came into the first down payment afterwards have
    // not been deducted by anyone yet.
    EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(2 * 357 - 285.60));
    // The second final invoice stays, and must be the same as the withdrawn one.
    if (i > 0) continue;
    GibAllesZurueck(*schluss);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(schluss->GetKid())));
  }
}

// Each time the process is saved, and nobody has said what has changed.
TEST_F(AbschlagsKette, ADownPaymentIsStoredAsDeductedWithItsInvoiceAndAsOpenWithoutIt) {
  const Y_ID abschlag = Abschlag(1000, 0)->GetKid();
  // Saves and compares the state in memory with the one that a second workspace reads from the
  // database. Both must say whether the down payment is used up.
  const auto pruefe = [&](bool abgezogen) {
    ASSERT_TRUE(vorgang->Save());
    IWorkSpace anderer(stammdaten.GetDatabase());
    const Y_VkVorgang* const dort = anderer.Get(Y_VkVorgang(vorgang->GetKid()));
    EXPECT_TRUE(GetBeleg(abschlag).IsInAktiv() == abgezogen && dort->GetBeleg(abschlag)->IsInAktiv() == abgezogen);
  };
  auto& rechnung = Neu<Y_TeilRechnung>(&*auftrag);
  SetzeFort(rechnung);
  pruefe(true);
  // Hands back the down payment alone; the invoice itself stays and can deduct it again.
  GibAllesZurueck(rechnung, GetBeleg(abschlag));
  pruefe(false);
  SetzeFort(rechnung);
  pruefe(true);
  // Here the invoice still has the down payment when it is deleted. Deleting must set it free,
  // too.
  ASSERT_TRUE(vorgang->DeleteBeleg(rechnung.GetKid()));
  pruefe(false);
}

// One user writes the final invoice; another one asks for more in the down payment that it deducts, or deletes it.
TEST_F(AbschlagsKette, OfTwoUsersNoneKeepsAnInvoiceOrADownPaymentThatTheOtherDoesNotKnow) {
  const Y_ID abschlag = Abschlag(1000, 0)->GetKid();
  // The invoice or the down payment is saved first, and the other user changes or deletes the down
  // payment. The last case really removes it from the database, so it has to stay at the end.
  for (const auto& [erstDieRechnung, loescht] : {std::pair(true, false), {true, true}, {false, false}, {false, true}}) {
    const Y_ID schluss = Neu<Y_SchlussRechnung>(&*auftrag).GetKid();
    SetzeFort(dynamic_cast<Y_SchlussRechnung&>(GetBeleg(schluss)));
    IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    // The other user's process is read before either of them saves, so he does not know the new
    // invoice.
    Y_VkVorgang& dort = *seiner.Get(Y_VkVorgang(vorgang->GetKid()));
    auto& anderer = dynamic_cast<Y_AbschlagsZahlung&>(*dort.GetBeleg(abschlag));
    Fordere(anderer, Mwst19, 2000);
    ASSERT_TRUE(loescht ? dort.DeleteBeleg(abschlag) : dort.UpdateBeleg(abschlag, &anderer));

    Y_VkVorgang &erster = erstDieRechnung ? *vorgang : dort, &zweiter = erstDieRechnung ? dort : *vorgang;
    ASSERT_TRUE(erster.Save());
    // Whoever comes second must not save over the other's work, whichever side that is.
    EXPECT_FALSE(zweiter.Save());
    errors.Clear();
    const Y_VkVorgang* const stand = neuer.Get(Y_VkVorgang(vorgang->GetKid()));
    // He reads the newer state and wants to keep his own document. That is refused, as it no
    // longer fits the other one, and the message tells which side he is on.
    EXPECT_FALSE(zweiter.ReloadByObject(stand, Y_Kid_Set(std::array{erstDieRechnung ? abschlag : schluss})));
    EXPECT_TRUE(errors.Has(erstDieRechnung ? L"ERR_LUMO_BEZUG_VERWENDET" : L"ERR_LUMO_BEZUG_GEAENDERT"))
        << GetMeldungen();
    errors.Clear();
    // Prepares the next case: the newer state is taken over without keeping anything, and the
    // invoice is deleted if it was the one that got saved.
    ASSERT_TRUE(vorgang->ReloadByObject(stand, {}) && (!erstDieRechnung || vorgang->DeleteBeleg(schluss)) &&
                vorgang->Save())
        << GetMeldungen();
  }
}

// Without the invoice, the down payment could be changed or deleted, and would still be deducted.
TEST_F(AbschlagsKette, ThenADownPaymentThatWasHandedBackStaysOnlyWithItsInvoice) {
  const Y_ID abschlag = Abschlag(1000, 0)->GetKid(), schluss = Schlussrechnung()->GetKid();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  // The other user saves, so that his state can be taken over below.
  ASSERT_TRUE(dort->Save());
  // Handing back changes both documents, the invoice and the down payment. Each has to be reported
  // as changed before the reload.
  GibAllesZurueck(GetBeleg(schluss), GetBeleg(abschlag));
  EXPECT_FALSE(GetBeleg(abschlag).IsInAktiv());
  for (const Y_ID& seite : {abschlag, schluss}) ASSERT_TRUE(vorgang->UpdateBeleg(seite, &GetBeleg(seite)));
  // Keeping just one side would leave a deduction without its counterpart, so either one alone is
  // refused.
  for (const Y_ID& seite : {abschlag, schluss}) {
    EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{seite})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
    errors.Clear();
  }
  // Together the two still agree, and may be kept.
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{abschlag, schluss})));
}

// She reads the down payment after he has deducted it, but does not know his invoice yet. Hers comes and goes.
TEST_F(AbschlagsKette, NorDoesItCountAsOpenBesideTheInvoiceOfTheOtherUser) {
  const Y_ID abschlag = Abschlag(1000, 0)->GetKid();
  IWorkSpace ihrer(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_VkVorgang *const seiner = vorgang, *const dort = ihrer.Get(Y_VkVorgang(vorgang->GetKid()));
  for (Y_VkVorgang* const von : {seiner, dort}) {
    // The helpers work on the process that this pointer names, so changing it lets them act for
    // the other user.
    vorgang = von;
    auto& rechnung = Neu<Y_TeilRechnung>(&*auftrag);
    SetzeFort(rechnung);
    ASSERT_TRUE(von->UpdateBeleg(abschlag, &GetBeleg(abschlag)));
    if (von == seiner) {
      ASSERT_TRUE(von->Save());
    } else {
      // In her process nothing deducts the down payment any more, since she cannot see his invoice
      // there.
      GibAllesZurueck(rechnung, GetBeleg(abschlag));
      ASSERT_TRUE(von->DeleteBeleg(rechnung.GetKid()));
    }
  }
  EXPECT_FALSE(GetBeleg(abschlag).IsInAktiv());
  // TearDown uses this pointer after the workspaces of the test are gone, so it must not go on
  // pointing into hers.
  vorgang = seiner;
  // Her down payment counts as open, but his saved invoice deducts it. Keeping hers would free it
  // for a second deduction.
  EXPECT_FALSE(dort->ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())), Y_Kid_Set(std::array{abschlag})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_VERWENDET")) << GetMeldungen();
  errors.Clear();
}
}  // namespace
