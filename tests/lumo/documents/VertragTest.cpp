/*
 * Checks how a contract is billed period by period. The contract owns an account whose start date,
 * term, interval and billing in advance or in arrears yield the due dates, and a booking uses up
 * one period. Tests book directly on the account or through invoices made from the contract, then
 * change terms, delete bookings or restore the contract and look at what is due next. The tests
 * without the fixture try the date arithmetic of a booking, a billing interval and a term by
 * themselves. Start date and term can't be changed freely once periods are booked, so the tests
 * set them first.
 */
#include "Belege.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/process/YVorgangManager.h"

namespace {
using Intervall = Y_AtWiederholungsZeitraum;
Y_ZeitraumDef Monate(int anzahl) { return {anzahl, Y_AtZeitraum::Monat()}; }

class Vertrag : public Belege {
 protected:
  // Books whatever is due until the contract names no further due date, and returns the dates in
  // the order they were billed. The limit of 50 ends the loop if a booking fails and the date
  // stops moving. EXPECT is used because ASSERT can't return from a function with a result.
  std::vector<Y_Date> BucheAlles() {
    std::vector<Y_Date> faellig;
    while (!vertrag.GetFaelligkeitsDatum().IsNull() && faellig.size() < 50) {
      faellig.push_back(vertrag.GetFaelligkeitsDatum().GetValue());
      EXPECT_TRUE(konto.AddBuchung(Y_QuendObjInfo(Y_KidFactory::GetNewKid()), Betrag(1)));
    }
    return faellig;
  }
  Y_Vertrag& vertrag = Neu<Y_Vertrag>();
  // Bound to the account the contract holds at construction, so vertrag must be declared first.
  // After SetVertragsKontoDaten the account has to be fetched from the contract again.
  Y_VertragsKonto& konto = *vertrag.GetVertragsKontoDaten();
};

TEST_F(Vertrag, EveryPeriodOfTheTermFallsDueOnce) {
  // In arrears a period is due on its last day: from 15 January the first quarter ends on 14
  // April. In advance it is due on its first day. A start on the 31st falls back to 29 February
  // but returns to the 31st later, so the short month must not shift the rest.
  const struct {
    Y_Date start;
    Intervall intervall;
    bool vorschuessig;
    std::size_t anzahl;
    Y_Date erste, zweite, letzte;
  } faelle[] = {
      {{2024, 1, 1}, Intervall::Monatlich(), false, 12, {2024, 1, 31}, {2024, 2, 29}, {2024, 12, 31}},
      {{2024, 1, 1}, Intervall::Monatlich(), true, 12, {2024, 1, 1}, {2024, 2, 1}, {2024, 12, 1}},
      {{2024, 1, 15}, Intervall::JeQuartal(), false, 4, {2024, 4, 14}, {2024, 7, 14}, {2025, 1, 14}},
      {{2024, 1, 31}, Intervall::Monatlich(), true, 12, {2024, 1, 31}, {2024, 2, 29}, {2024, 12, 31}},
  };
  for (const auto& fall : faelle) {
    SCOPED_TRACE(testing::PrintToString(fall.erste));
    // The cases share one account, and a start date can't be moved while bookings of the previous
    // case remain.
    konto.GetBuchungsIterator().RemoveAll();
    ASSERT_TRUE(konto.ToggleHasVerlaengerungsZeit(false) && konto.ChangeStartDatum(fall.start) &&
                konto.ChangeAusfuehrungsArt(fall.intervall) && konto.ToggleIsVorSchuessig(fall.vorschuessig));
    const auto faellig = BucheAlles();
    ASSERT_EQ(faellig.size(), fall.anzahl);
    EXPECT_EQ(konto.GetAnzGeplanteAusfuehrungen(), int(fall.anzahl));
    EXPECT_EQ((std::vector{faellig[0], faellig[1], faellig.back()}),
              (std::vector{fall.erste, fall.zweite, fall.letzte}));
    // The term is used up, so one more booking is refused rather than opening a period beyond it.
    EXPECT_FALSE(konto.AddBuchung(Y_QuendObjInfo(Y_ID(5)), Betrag(1)));
  }
  konto.GetBuchungsIterator().RemoveAll();
  ASSERT_TRUE(konto.ChangeAusfuehrungsArt(Intervall()));
  EXPECT_EQ(BucheAlles().size(), 0u) << "no interval, no period";
}

TEST_F(Vertrag, EndedBillingGoesOnAfterADeletionOrALongerTerm) {
  Y_Error ohneStart;
  EXPECT_TRUE(konto.CanChangeStartDatum({2024, 1, 1}, ohneStart));
  EXPECT_FALSE(konto.CanChangeStartDatum({}, ohneStart)) << "it would never be due";
  EXPECT_FALSE(ohneStart.IsEmpty());
  ASSERT_TRUE(konto.ToggleHasVerlaengerungsZeit(false) && konto.ChangeStartDatum({2024, 1, 1}));
  BucheAlles();
  // Elements count from 0, so 11 is the twelfth booking, December. Its deletion makes that period
  // due again and no other.
  ASSERT_TRUE(konto.DelBuchung(konto.GetConstBuchungsIterator().pElement(11)->GetKid()));
  EXPECT_EQ(BucheAlles(), std::vector{Y_Date(2024, 12, 31)});
  // Deleted from the back, so that the indexes of the earlier months don't shift. The gaps are
  // then billed again in date order, before anything later.
  for (const int monat : {7, 3, 1})
    ASSERT_TRUE(konto.DelBuchung(konto.GetConstBuchungsIterator().pElement(monat - 1)->GetKid()));
  EXPECT_EQ(BucheAlles(), (std::vector{Y_Date(2024, 1, 31), Y_Date(2024, 3, 31), Y_Date(2024, 7, 31)}));
  Y_Error error;
  // Twelve months are billed already, so a term of 6 would cut off booked periods. Going to 14 is
  // allowed and leaves two more to bill.
  EXPECT_FALSE(konto.CanChangeLaufzeit(Monate(6), error));
  EXPECT_FALSE(konto.CanChangeStartDatum({2024, 2, 1}, error));
  ASSERT_TRUE(konto.ChangeLaufzeit(Monate(14)));
  EXPECT_EQ(BucheAlles().size(), 2u);

  ASSERT_TRUE(konto.ToggleHasVerlaengerungsZeit(true));  // and ended after three more months
  // With extension on, three periods can be booked past the term of 14 months: March, April and
  // May 2025.
  for (int i = 0; i < 3; ++i) ASSERT_TRUE(konto.AddBuchung(Y_QuendObjInfo(Y_ID(5)), Betrag(1)));
  // Index 15 is the sixteenth month, April 2025. It lies beyond the 14 months and extension is off
  // again, but the gap is still due because it was billed once.
  ASSERT_TRUE(konto.ToggleHasVerlaengerungsZeit(false) &&
              konto.DelBuchung(konto.GetConstBuchungsIterator().pElement(15)->GetKid()));
  EXPECT_EQ(BucheAlles(), std::vector{Y_Date(2025, 4, 30)});
}

// Their periods were completed without the day on which those of the contract begin.
TEST_F(Vertrag, BookingsOfTheFirstVersionLeaveNoDaysToBill) {
  ASSERT_TRUE(konto.ChangeStartDatum({2024, 1, 31}) && konto.ToggleIsVorSchuessig(true));
  for (int monat = 0; monat < 4; ++monat) ASSERT_TRUE(konto.AddBuchung(Y_QuendObjInfo(Y_ID(5)), Betrag(1)));
  for (Y_VertragsKontoBuchung* buchung : konto.GetBuchungsIterator()) {
    // Each end is worked out from the start's own day, as the old bookings had it. The period from
    // 29 February then ends on 28 March although the next begins on the 31st, and the one from 30
    // April ends on 29 May.
    const Y_Date start = buchung->GetAbrechnungsStartDatum();
    buchung->SetAbrechnungsZeitraum(start, start.AddMonths(1, start.GetDay()).AddDays(-1));
  }
  const auto gelesen = Lade(L"Y_Vertrag", Bytes(vertrag));
  Y_VertragsKonto& altes = *gelesen->GetVertrag()->GetVertragsKontoDaten();
  // Billing must go on with 31 May, the day given by the contract's start on the 31st, and not
  // with 30 May, the day after the last stored end.
  for (const Y_Date& faellig : {Y_Date(2024, 5, 31), {2024, 6, 30}, {2024, 7, 31}}) {
    EXPECT_EQ(altes.GetDatumNaechsteFaelligkeit(), X_Date(faellig));
    ASSERT_TRUE(altes.AddBuchung(Y_QuendObjInfo(Y_ID(5)), Betrag(1)));
    EXPECT_EQ(altes.GetConstBuchungsIterator().pLast()->GetAbrechnungsStartDatum(), faellig);
  }
}

TEST_F(Vertrag, ItemKeepsTheNumberRangeWhateverItIsCalled) {
  konto.SetNummernkreis(Stammdaten::Angebote);
  auto& kreise = YGetNummernkreisServer();
  auto kreis = *kreise.GetEntry(Stammdaten::Angebote);
  // The first round gives the range a new name, the second the name that another range already
  // has. A lookup by name could miss in the first and hit the invoice range in the second, both
  // for items written before and after the renaming.
  for (const Y_LStringW& name : {Y_LStringW(L"Wartung"), kreise.GetEntry(Stammdaten::Rechnungen)->GetKurzBez()}) {
    const Y_ExchangeItemClass vorher = Item(vertrag);
    kreis.SetKurzBez(name);
    ASSERT_TRUE(kreise.Save(kreis, NoError()));
    const Y_ExchangeItemClass nachher = Item(vertrag);
    for (const auto* item : {&vorher, &nachher}) {
      Y_Vertrag gelesen(vorgang);
      ASSERT_TRUE(gelesen.FromExchangeItem(item));
      EXPECT_EQ(gelesen.GetVertragsKontoDaten()->GetNummernkreis(), Stammdaten::Angebote);
    }
  }
}

TEST_F(Vertrag, IsBilledAgainAndAgain) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  ASSERT_TRUE(vertrag.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {}));
  EXPECT_TRUE(auftrag.GetVertragStatus().IsAnVertragUebergeben());
  for (int monat = 0; monat < 2; ++monat) {
    auto& rechnung = Folge<Y_Rechnung>(vertrag, &vertrag);
    // Positions that an invoice gets from its contract don't count as taken over, which leaves the
    // contract free to be billed again next month.
    EXPECT_FALSE(rechnung.ContainsUebernommenePositionen());
    AddPosition(rechnung, 1, 30);
    ASSERT_TRUE(vertrag.InsertRechnungsBuchung(&rechnung));
    // Position 1 is the added one of 30. Removing it brings the total from 130 * 1.19 = 154.70
    // down to 100 * 1.19 = 119, the amount the booking must show after the second call.
    ASSERT_TRUE(rechnung.GetPositionsDaten()->RemoveAt(Y_ListPos(1)) && rechnung.AktualisiereAlles());
    rechnung.SetBelegNummer(L"V-" + MakeString(monat));
    ASSERT_TRUE(vertrag.InsertRechnungsBuchung(&rechnung));  // again: its number and amount, and no second period
    const Y_VertragsKontoBuchung* buchung = konto.FindBelegBuchung(rechnung.GetKid());
    EXPECT_EQ(buchung->GetBuchungsNr(), rechnung.GetBelegNummer());
    EXPECT_EQ(buchung->GetBuchungsWert(), Betrag(119));
    Y_Error error;
    // A booking can't be deleted from the account while its invoice exists.
    EXPECT_FALSE(konto.CanDelBuchung(buchung->GetKid(), error));
    const Y_ExchangeItemClass item = Item(rechnung);
    ASSERT_TRUE(rechnung.FromExchangeItem(&item));
    EXPECT_EQ(rechnung.GetVorgaengerBelegIds(), Ids({&vertrag}));
    EXPECT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&vertrag, geaendert)) << "before it is deleted";
  }
  const X_Date faellig = vertrag.GetFaelligkeitsDatum();
  const Y_ExchangeItemClass item = Item(vertrag);
  Y_Vertrag gelesen(vorgang);
  ASSERT_TRUE(gelesen.FromExchangeItem(&item));
  const auto geladen = Lade(L"Y_Vertrag", Bytes(vertrag));
  Y_Vertrag editor(vorgang);
  ASSERT_TRUE(editor.CopyFrom(&vertrag));
  for (const Y_Vertrag* kopie : {&gelesen, geladen->GetVertrag(), &editor}) {
    // A restored or copied account must point to its own contract and not to the one it came from.
    EXPECT_EQ(kopie->GetVertragsKontoDaten()->GetOwner(), kopie);
    EXPECT_TRUE(kopie->GetAbrechnungsStatus().IsTeilberechnet());
    EXPECT_EQ(kopie->GetFaelligkeitsDatum(), faellig);
    EXPECT_EQ(kopie->GetVertragsKontoDaten()->GetConstBuchungsIterator().Anzahl(), 2);
  }
}

TEST_F(Vertrag, AnOrderThatIsBilledWithItCountsAsBilledAndCanComeBack) {
  AddPosition(vertrag, 1, 100);
  auto& reparatur = Neu<Y_Auftrag>();
  AddPosition(reparatur, 2, 70);
  auto& rechnung = Folge<Y_Rechnung>(vertrag, &vertrag);
  ASSERT_TRUE(rechnung.UebernehmeAllePositionenAusVorgBeleg(&reparatur, geaendert, {}));
  EXPECT_TRUE(Y_VorgangManager::IsBelegInRechnungUebergeben(vorgang, reparatur.GetKid()));
  // Positions of the order can be given back, those of the contract can't. After the order has its
  // 2 * 70 back, nothing returnable is left and the total is the contract's 100 * 1.19 = 119.
  EXPECT_TRUE(rechnung.SupportsRueckUebergabe());
  ASSERT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&reparatur, geaendert));
  EXPECT_FALSE(rechnung.SupportsRueckUebergabe());
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(119));
}

TEST_F(Vertrag, WhoBillsItBesideAnOrderHearsOfItsTermsOnceWhenItsPositionsCome) {
  AddPosition(vertrag, 1, 100);
  AddPosition(vertrag, 1, 50);
  AddKundenRabatt(vertrag);
  auto& reparatur = Neu<Y_Auftrag>();
  AddPosition(reparatur, 2, 70);
  // Created under the contract but still without positions. The discount of the contract must
  // therefore raise no hint while the order's positions and surcharges come in, and is reported
  // with the first contract position.
  auto& rechnung = Neu<Y_Rechnung>(&vertrag);
  ASSERT_TRUE(Uebernehme(rechnung, reparatur, 2) && rechnung.UebernehmeZuAbschlagAusVorgBeleg(&reparatur));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  ASSERT_TRUE(Uebernehme(rechnung, vertrag, 1));
  EXPECT_TRUE(Gemeldet(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  EXPECT_TRUE(Uebernehme(rechnung, vertrag, 1, 1));
}

TEST_F(Vertrag, BillsEachPeriodOnceAlsoWhileADialogEditsItsAccount) {
  AddPosition(vertrag, 1, 100);
  // The copy is made before the invoice is booked, so it knows nothing of that booking. Setting it
  // must bring in the 24 months and still keep the booked period, or the same month would be
  // billed twice.
  auto geplant = konto.CreateCopy(nullptr);
  ASSERT_TRUE(geplant->ChangeLaufzeit(Monate(24)) &&
              vertrag.InsertRechnungsBuchung(&Folge<Y_Rechnung>(vertrag, &vertrag)));
  const X_Date faellig = konto.GetDatumNaechsteFaelligkeit();
  ASSERT_TRUE(vertrag.SetVertragsKontoDaten(std::move(geplant)));
  EXPECT_EQ(vertrag.GetFaelligkeitsDatum(), faellig);
  Y_VertragsKonto& neues = *vertrag.GetVertragsKontoDaten();
  EXPECT_EQ(neues.GetAnzGeplanteAusfuehrungen(), 24);

  // This time the copy still contains a booking that the live account loses before the copy is
  // set. It must not come back with the copy: its period is due again and billing counts as not
  // begun.
  geplant = neues.CreateCopy(nullptr);  // and the invoice is withdrawn meanwhile
  const Y_Date gebucht = neues.GetDatumLetzteFaelligkeit().GetValue();
  ASSERT_TRUE(neues.DelBuchung(neues.GetConstBuchungsIterator().pLast()->GetKid()) &&
              vertrag.SetVertragsKontoDaten(std::move(geplant)));
  EXPECT_EQ(vertrag.GetFaelligkeitsDatum(), gebucht);
  EXPECT_FALSE(vertrag.GetVertragsKontoDaten()->IsAbrechnungBegonnen());
}

TEST_F(Vertrag, EachInvoicePrintsThePeriodThatItBills) {
  AddPosition(vertrag, 1, 100);
  auto geplant = konto.CreateCopy(nullptr);  // as a dialog edits it
  ASSERT_TRUE(geplant->ChangeStartDatum({2024, 1, 15}) && geplant->ChangeAusfuehrungsArt(Intervall::JeQuartal()) &&
              geplant->ToggleHasMindesLaufzeit(true) && geplant->ChangeMindestLaufzeit(Monate(18)));
  Y_Error error;
  // A term of 12 months is below the minimum of 18. With quarters, 18 months make 6 periods of 119
  // each.
  EXPECT_FALSE(geplant->CanChangeLaufzeit(Monate(12), error));
  EXPECT_EQ(geplant->GetGesamtAbrechnungsBetrag(), Betrag(6 * 119));
  ASSERT_TRUE(vertrag.SetVertragsKontoDaten(std::move(geplant)));
  ASSERT_TRUE(vertrag.InsertRechnungsBuchung(&Folge<Y_Rechnung>(vertrag, &vertrag)));
  // The first invoice covers 15 January to 14 April, so this second one must print 15 April to 14
  // July, also after saving and loading. The contract itself ends 18 months after its start, on 14
  // July 2025.
  auto& zweite = Folge<Y_Rechnung>(vertrag, &vertrag);
  ASSERT_TRUE(vertrag.InsertRechnungsBuchung(&zweite));

  const auto& rechnung = SpeichereUndLade(zweite);
  const std::pair<Y_LStringW, Y_Date> marken[] = {{L"VERTRAGSBEGINN", {2024, 1, 15}},
                                                  {L"VERTRAGSENDE", {2025, 7, 14}},
                                                  {L"ABRECHNUNGSINTERVALL\\TERMIN_NP_STARTDATUM", {2024, 4, 15}},
                                                  {L"ABRECHNUNGSINTERVALL\\TERMIN_NP_ENDDATUM", {2024, 7, 14}}};
  for (const auto& [marke, tag] : marken) {
    const Y_LStringW key = L"VERTRAGSKONTO\\" + marke + L"\\DATUM";
    Y_FieldContainerItem item(key);
    // The expected text goes through the same date value type as the printed one, so the
    // comparison doesn't depend on how dates are formatted.
    Y_FieldValue erwartet;
    erwartet.SetDateValue(tag);
    ASSERT_TRUE(rechnung.FillFieldContainer(key, item, nullptr)) << key.ToUtf8();
    EXPECT_EQ(item.GetValue().ToString(), erwartet.ToString());
  }
}

TEST(VertragsBuchung, OfTheFirstVersionGetsThePeriodOfItsDueDate) {
  for (const bool vorschuessig : {true, false}) {
    Y_VertragsAbrechnung abrechnung;
    abrechnung.SetVorschuessig(vorschuessig);
    abrechnung.SetAusfuehrungsArt(Intervall::JeQuartal());
    const Y_Date start(2024, 4, 1), ende(2024, 6, 30);
    // The stored data has a due date but no period. In advance that date is the first day and the
    // end follows from the quarter, in arrears it is the last day and the start is counted back.
    // Both must give 1 April to 30 June.
    const Y_DateTime faellig(vorschuessig ? start : ende);
    Y_Archive archive;
    archive.StoreUByte(1);
    // The comma fold stores the values from left to right, and loading depends on that order.
    const auto store = [&](const auto&... werte) { (werte.StoreToArchive(archive), ...); };
    store(Y_ID(5), faellig, faellig, Y_Currency(), Y_QuendObjInfo(Y_ID(6)), abrechnung);
    archive.Reset();
    Y_VertragsKontoBuchung buchung;
    buchung.LoadFromArchive(archive);
    EXPECT_EQ(buchung.GetAbrechnungsStartDatum(), start);
    EXPECT_EQ(buchung.GetAbrechnungsEndDatum(), ende);
  }
}

TEST(VertragsAbrechnung, CountsThePeriodsThatBeginBetweenTwoDates) {
  // Counted from 15 January 2024. A period that begins on the end date itself is included, so 15
  // January 2025 gives 13 months where the day before gives 12. Equal dates give 0.
  const std::tuple<Intervall, Y_Date, int> faelle[] = {{Intervall::Monatlich(), {2025, 1, 14}, 12},
                                                       {Intervall::Monatlich(), {2025, 1, 15}, 13},
                                                       {Intervall::JeQuartal(), {2025, 1, 14}, 4},
                                                       {Intervall::Jaehrlich(), {2025, 1, 14}, 1},
                                                       {Intervall::Monatlich(), {2024, 1, 15}, 0}};
  for (const auto& [intervall, bis, anzahl] : faelle) {
    Y_VertragsAbrechnung abrechnung;
    abrechnung.SetAusfuehrungsArt(intervall);
    EXPECT_EQ(abrechnung.GetAnzAusfuehrungen({2024, 1, 15}, bis), anzahl);
  }
}

TEST(VertragsLaufzeit, ExtendsUntilAfterTodayIfItExtendsAtAll) {
  Y_VertragsLaufzeit laufzeit;
  laufzeit.Init();
  laufzeit.SetAutoVerlaengern(true);
  ASSERT_TRUE(laufzeit.ChangeStart({2001, 1, 15}));
  EXPECT_GE(laufzeit.ErmittleLaufzeitEndeInclVerlaengerung(), Y_Date::GetCurrentDate());
  // With no extension time the automatic extension has nothing to add, and the end falls back to
  // the plain term of one year from 15 January 2001.
  laufzeit.SetVerlaengerungsZeit({});
  EXPECT_EQ(laufzeit.ErmittleLaufzeitEndeInclVerlaengerung(), Y_Date(2002, 1, 14));
  ASSERT_TRUE(laufzeit.ToggleHasMindesLaufzeit(true) && laufzeit.ChangeMindestLaufzeit(Monate(24)));
  EXPECT_EQ(laufzeit.GetEndDatumLaufzeitGeplant(), Y_Date(2003, 1, 14));
  // A minimum that is switched off can be changed without touching the term, which stays at 24
  // months. Switching it on again applies the 36 and moves the end to 14 January 2004.
  ASSERT_TRUE(laufzeit.ToggleHasMindesLaufzeit(false) && laufzeit.ChangeMindestLaufzeit(Monate(36)));
  EXPECT_EQ(laufzeit.GetEndDatumLaufzeitGeplant(), Y_Date(2003, 1, 14));
  ASSERT_TRUE(laufzeit.ToggleHasMindesLaufzeit(true));
  EXPECT_EQ(laufzeit.GetEndDatumLaufzeitGeplant(), Y_Date(2004, 1, 14));
  laufzeit.SetStartDatum(Y_Date(2011, 1, 15));
  ASSERT_TRUE(laufzeit.ChangeMindestLaufzeit(Monate(6)));  // shorter than the term, which stays
  EXPECT_EQ(laufzeit.GetEndDatumLaufzeitGeplant(), Y_Date(2014, 1, 14));
}

// 31 August and half a year: the term ends on 28 February, and so does the last period.
TEST_F(Vertrag, IsBilledOnceForEachPeriodWhateverDayItBeginsOn) {
  for (const Y_Date& start : {Y_Date(2025, 1, 1), Y_Date(2025, 8, 28), Y_Date(2025, 8, 30), Y_Date(2025, 8, 31)})
    for (const int monate : {6, 12, 18})
      for (const auto& [art, jeweils] : {std::pair(Intervall::Monatlich(), 1), {Intervall::Halbjaehrlich(), 6}})
        for (const bool vorschuessig : {false, true}) {
          // A fresh account for every combination, hiding the one of the fixture, so no booking
          // carries over.
          Y_VertragsKonto konto(nullptr);
          konto.Init();
          ASSERT_TRUE(konto.ChangeStartDatum(start) && konto.ChangeAusfuehrungsArt(art) &&
                      konto.ChangeLaufzeit(Monate(monate)) && konto.ToggleIsVorSchuessig(vorschuessig));
          int rechnungen = 0;
          while (rechnungen < 99 && konto.AddBuchung({}, Betrag(1))) ++rechnungen;
          // The number of bookings accepted before the first refusal must be the term divided by
          // the interval, such as 18 / 6 = 3, in advance as well as in arrears. The bound of 99
          // lies well above the largest expected count, 18.
          EXPECT_EQ(rechnungen, monate / jeweils) << start.ToString().ToUtf8() << " " << monate << vorschuessig;
        }
}
}  // namespace
