// The books agree with the papers: whatever is exported of a document adds up to its own sums, to the cent.
#include "host/Artikel.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/Buchpruefung.h"
#include "support/TestBuecher.h"
#include "support/TestUebernahme.h"

namespace {
using Item = Y_ExchangeItemClass;
using Buchpruefung::Buchung, Buchpruefung::Fibu, Stammdaten::Mwst19, Stammdaten::Mwst7;
// Checks the exported bookings against amounts worked out by hand. Each test starts from the same
// order, derives invoices, credit notes, deliveries or down payments from it, and reads the export
// back as text or sums. TearDown then audits the whole Vorgang and demands an empty log, so a test
// that provokes a message has to clear it. SummiereGriffe extends the order by a sum line for
// tests on accessories, which must be billed once however the pieces travel.
constexpr auto Summe = TestBuecher::Summe;

// The key must exist in the item, as the value found is dereferenced at once.
Y_Currency Wert(const Item& item, const Y_LStringW& key) { return item.GetItemValue(key)->GetCurrencyValue(); }

class Buecher : public TestUebernahme {
 protected:
  // 10 * 100.01 = 1000.10 and 3 * 33.33 = 99.99.
  Buecher() : TestUebernahme(Ausland) {  // 1,100.09 net
    AddPosition(auftrag, 10, 100.01);
    AddPosition(auftrag, 3, 33.33, Mwst7).SetErloeskonto(Stammdaten::ErloesInland);
  }
  void TearDown() override {
    Buchpruefung::Pruefe(*vorgang);
    EXPECT_EQ(GetMeldungen(), "");
  }
  // Adds 10 * 12.50 = 125.00, which brings the order to 1225.09 net. The sum line becomes the
  // third position, index 2.
  void SummiereGriffe() {
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &Pos(auftrag));
    auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), auftrag.GetPositionsDaten());
    Y_ErrorLog log;
    // The order of the chain matters: the sum line must get its pointer to the handle before the
    // handle is moved into the window.
    ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&  // ten at 12.50
                summe->SetRefZubehoerTo(griff.get()) && Pos(auftrag).AppendZubehoer(std::move(griff)) &&
                auftrag.GetPositionsDaten()->AddTail(std::move(summe)) && auftrag.AktualisiereAlles());
  }

  // Initialised before the constructor body runs, which already adds positions to it.
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
};

TEST_F(Buecher, ACreditNoteIsBookedAgainstItsInvoice) {
  // VAT is rounded per rate: 1000.10 at 19 % gives 1190.12, 99.99 at 7 % gives 106.99, together
  // 1297.11.
  EXPECT_EQ(TestBuecher::Werte(Buchung(auftrag), {L"buchungclass", L"umsatz", L"buchwert", L"forderung"}),
            "auftragsbuchung 1100.09 1297.11 -");
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
  Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  const Item buchung = Buchung(gutschrift);
  // The turnover stands here without a minus sign; the class of the booking marks it as a credit.
  // One piece at 100.01 is 119.01 with VAT.
  EXPECT_EQ(TestBuecher::Werte(buchung, {L"buchungclass", L"umsatz"}), "gutschriftsbuchung 100.01");
  EXPECT_EQ(TestBuecher::Werte(buchung, L"belegbezugliste", {L"buchungnr", L"betrag"}), Texte{"B-2 119.01"});
}

// Each position less 2 % of cash discount; the customer has got 100.00 off as well.
TEST_F(Buecher, ACreditNoteTakesBackTheCommissionOfItsInvoice) {
  AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  // 1000.10 less 2 % is 980.10 and 99.99 less 2 % is 97.99. From these 1078.09 go the 100.00 off,
  // also less 2 %, which leaves 980.09.
  const auto pruefe = [](IBeleg& beleg, double umsatz = 980.09) {
    Item daten(L"vertreter");
    ASSERT_TRUE(Y_BelegVertreterUmsatzDatenErsteller(&daten).DoWork(&beleg, {}));
    EXPECT_EQ(Summe(daten, L"teilbelegsummen", L"summe_umsatz_ohneskonto"), Betrag(umsatz));
  };
  pruefe(rechnung);
  // The commission has to be the same whether or not the credit note refers to the invoice. The
  // casts give both elements one type, which the list needs.
  for (const IBeleg* const referenz : {static_cast<IBeleg*>(&rechnung), static_cast<IBeleg*>(nullptr)}) {
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, referenz);
    pruefe(gutschrift);
    // The pieces go back and the note is deleted, so that the second round can credit the whole
    // invoice again.
    GibAllesZurueck(gutschrift, rechnung);
    ASSERT_TRUE(vorgang->DeleteBeleg(gutschrift.GetKid()));
  }
  auto& kulanz = Neu<Y_Gutschrift>(&rechnung);
  // A position of its own that was never on the invoice: 50 less 2 % is 49.
  AddPosition(kulanz, 1, 50);
  pruefe(kulanz, 49);
}

TEST_F(Buecher, DownPaymentsAreNoTurnoverAndLeaveTheTemporaryAccountAgain) {
  Y_Currency zwischenkonto;
  Y_AbschlagsZahlung* letzter = nullptr;
  for (int i = 0; i < 2; ++i) {
    letzter = &NeuerAbschlag(auftrag);
    Fordere(*letzter, Mwst19, 300.10);
    Fordere(*letzter, Mwst7, 30);
    // 300.10 with 19 % is 357.12 and 30 with 7 % is 32.10, together 389.22. All of it is claimed,
    // none of it is turnover.
    EXPECT_EQ(TestBuecher::Werte(Buchung(*letzter), {L"umsatz", L"forderung", L"zuzahlenderbetrag"}),
              "0.00 389.22 389.22");
    const Item fibu = Fibu(*letzter);
    EXPECT_EQ(TestBuecher::Werte(fibu, {L"erloeskontoid", L"beleg_zahlbetrag"}), "1710 389.22");
    zwischenkonto += Summe(fibu, L"tempkontosummen", L"summe_brutto");
  }
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  NimmAlles(schluss, *letzter);
  // Only the last down payment is handed over, yet both are expected in the final invoice's
  // booking below.
  ASSERT_TRUE(schluss.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(letzter) && schluss.AktualisiereAlles());
  EXPECT_EQ(Summe(Fibu(schluss), L"tempkontosummen", L"summe_brutto"), zwischenkonto);
  EXPECT_EQ(TestBuecher::Werte(Buchung(schluss), L"abschlagszahlungen", {L"beleg_brutto"}),
            (Texte{"389.22", "389.22"}));
}

TEST_F(Buecher, ADownPaymentLeavesTheTemporaryAccountAtTheRateAtWhichItWasBilled) {
  auto& abschlag = NeuerAbschlag(auftrag);
  Fordere(abschlag, Mwst19, 100);
  // A copy: the new rate reaches the order only through ChangeMwstSettingsTo. The down payment has
  // been billed by then.
  Y_MwstSettings neue = auftrag.GetMwstSettings();
  for (Y_MWSTTabellenEntry& key : neue.GetMwstIterator())
    if (key.GetMWSTKeyID() == Mwst19) key.SetProzent(16);
  ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(neue, nullptr) && auftrag.AktualisiereAlles());
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  ASSERT_TRUE(schluss.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(&abschlag) && schluss.AktualisiereAlles());
  const Y_String_Array felder{L"mwststeuerprozent", L"summe_netto", L"summe_mwst"};
  // Both papers must show 19.00 of VAT on 100.00. At the new rate the final invoice would take out
  // 16.00 and leave 3.00 on the account.
  for (IBeleg* const beleg : {static_cast<IBeleg*>(&abschlag), static_cast<IBeleg*>(&schluss)})
    EXPECT_EQ(TestBuecher::Werte(Fibu(*beleg), L"tempkontosummen", felder), Texte{"19 100.00 19.00"});
}

TEST_F(Buecher, SummedAccessoriesAreBilledOnceAfterAPartialInvoice) {
  SummiereGriffe();
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(teil, Pos(auftrag), 4);
  auto& schluss = Folge<Y_SchlussRechnung>(teil, &auftrag);
  NimmAlles(schluss, auftrag);
  // 1100.09 for the positions and 125.00 for all ten handles, although four windows were already
  // on the partial invoice.
  EXPECT_EQ(schluss.GetBelegPositionsSumme(Mandant), Betrag(1225.09));
  EXPECT_EQ(Pos(schluss, 2).GetAuszuweisendenGesamtPreis(Mandant), Betrag(125));
}

TEST_F(Buecher, SummedAccessoriesStayALineOfTheirOwnWhenTheRestOfTheirWindowsIsCancelled) {
  SummiereGriffe();
  // Only four windows are delivered and none of the second position, so that position disappears
  // with the cancellation.
  Nimm(Neu<Y_Lieferschein>(&auftrag), Pos(auftrag), 4, &IPositionEntry::GetLieferbareStk);
  ASSERT_TRUE(auftrag.SetStateAfterStornierung());
  // TearDown would otherwise fail on the messages of the cancellation.
  errors.Clear();  // the four stay
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  ASSERT_EQ(schluss.GetCountPositionen(), 2);
  // Four handles at 12.50; the sum line has moved up to index 1.
  EXPECT_EQ(Pos(schluss, 1).GetAuszuweisendenGesamtPreis(Mandant), Betrag(50));
}

// The parameter says which delivery note the invoice starts from: true for the rest, false for the
// windows.
struct BuecherInJederFolge : Buecher, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(RestZuerst, BuecherInJederFolge, testing::Bool());

TEST_P(BuecherInJederFolge, SummedAccessoriesAreBilledOnceFromTwoDeliveries) {
  SummiereGriffe();
  auto& fenster = Neu<Y_Lieferschein>(&auftrag);  // without the sum: the handles stand in it with their own price
  Nimm(fenster, Pos(auftrag), 10, &IPositionEntry::GetLieferbareStk);
  auto& rest = Folge<Y_Lieferschein>(auftrag, &auftrag);  // it lists them again, with no pieces
  auto& rechnung = Folge<Y_Rechnung>(GetParam() ? rest : fenster);
  NimmAlles(rechnung, GetParam() ? fenster : rest);
  // Were the handles billed both by themselves and in the sum line, this would be 1350.09.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1225.09));
}

// As windows do. What is billed from the delivery note costs what the customer was promised after it was written.
TEST_F(Buecher, SummedAccessoriesOfADeliveryAreBilledAtThePriceThatTheirOrderHasByNow) {
  SummiereGriffe();
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  bool changed = false;
  // The sum line rises from 125 to 400, so the order goes from 1225.09 to 1500.09. The delivery
  // note already exists and is not touched.
  ASSERT_TRUE(Pos(auftrag, 2).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(400, changed) &&
              auftrag.AktualisiereAlles());
  ASSERT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1500.09));
  EXPECT_EQ(Folge<Y_Rechnung>(lieferschein).GetBelegNettoSumme(Mandant), Betrag(1500.09));
}

// Each invoice first takes over its predecessor and deducts that one's total, so its turnover is
// only what it adds: 200.02, 66.66, 200.02 and 633.39, together 1100.09.
TEST_F(Buecher, ThePartialInvoicesAndTheFinalOneAreTheOrderOnce) {
  Y_Currency umsatz;
  IBeleg* vorige = nullptr;
  for (int i = 0; i < 4; ++i) {
    auto& rechnung =
        i < 3 ? static_cast<Y_KettenRechnung&>(Neu<Y_TeilRechnung>(&auftrag)) : Neu<Y_SchlussRechnung>(&auftrag);
    if (vorige) {
      NimmAlles(rechnung, *vorige);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(vorige) &&
                  rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(vorige));
    }
    Y_SumTab& summen = *rechnung.GetSummenDaten();
    // Two pieces of the first, the second and again the first position, which leaves six and one
    // for the final invoice.
    if (i < 3) Nimm(rechnung, Pos(auftrag, i % 2), 2);
    // The retentions on the first and the last invoice hold back payment only; the turnover
    // expected at the end is not reduced by them.
    if (i == 0) {
      auto sicherheit = Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(&summen);
      ASSERT_TRUE(sicherheit->SetZuschlagProzentTo(-10) &&
                  summen.AppendSicherheitsEinbehaltEntry(std::move(sicherheit)));
    } else if (i == 3) {
      NimmAlles(rechnung, auftrag);
      auto einbehalt = Y_SumTabEntryFactory::CreateGewaehrleistungsEinbEntry(&summen);
      ASSERT_TRUE(einbehalt->SetZuschlagProzentTo(-5) &&
                  summen.AppendGewaehrleistungsEinbehaltEntry(std::move(einbehalt)));
    }
    ASSERT_TRUE(rechnung.AktualisiereAlles());
    umsatz += Wert(Buchung(rechnung), L"umsatz");
    vorige = &rechnung;
  }
  EXPECT_EQ(umsatz, Betrag(1100.09));
}
}  // namespace
