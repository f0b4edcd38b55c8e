// The way of positions from the quote to the credit note, and back.
#include "Belege.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YEingehendeAnfrage.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YZahlung.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YKalkSchema.h"

namespace {
// Fixture for tests that pass positions along a chain of documents: quote, order, production
// order, delivery note, invoice, credit note, and back. Tests create documents with Neu, let Folge
// make the next one or Uebernehme take some pieces, then compare piece counts, status and sums on
// both sides. They share the process, the list geaendert of touched documents and the list errors
// of messages, so a test that expects a particular message clears or asks for the earlier ones
// first.
class BelegWeg : public Belege {
 protected:
  // Gives an order with a single line of the wanted number of pieces at 100 net each. At the usual
  // 19 % a piece comes to 119 gross, so 4 pieces make the 476 that several tests expect.
  Y_Auftrag& Auftrag(int stueck) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, stueck, 100);
    return auftrag;
  }
  // The freight entry is created for the totals of this very document, gets its amount and is then
  // moved into them. The chain of && matters: the entry is given away only after the amount was
  // accepted, and AktualisiereAlles comes last so that the sums include it.
  void TippeFracht(IBeleg& beleg, int betrag) {
    auto fracht = Y_SumTabEntryFactory::CreateLieferartEntry(beleg.GetSummenDaten());
    Verlange(fracht->SetZuschlagBetragTo(Mandant, Betrag(betrag)) &&
                 beleg.GetSummenDaten()->AppendEntry(std::move(fracht)) && beleg.AktualisiereAlles(),
             "freight");
  }
  // Redraws the first position at 1200 x 1000. The dynamic_cast gives a null pointer for a
  // position of another type, so callers fill the document with AddKonstruktion before they come
  // here; its window measures 1000 x 1000 until then.
  void MacheBreiter(IBeleg& beleg) {
    Y_PosTabAuswertungsAktualisierer zeichner(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
    Y_ErrorLog log;
    Verlange(zeichner.DoWork(dynamic_cast<Y_KonstruktionsEntry*>(&Position(beleg)), 1200, 1000, log), "a wider window");
  }
};

TEST_F(BelegWeg, QuoteIsTotalledStoredAndBecomesAnOrder) {
  // A pointer and not a reference, because SpeichereUndLade hands back the document to go on with,
  // and only a pointer can be set to it.
  auto* angebot = &Neu<Y_Angebot>();
  AddPosition(*angebot, 3, 100);
  AddPosition(*angebot, 1, 50, Stammdaten::Mwst7);
  angebot = &SpeichereUndLade(*angebot);
  // 3 x 100 and 1 x 50 are 350 net. Each line is taxed at its own rate: 300 at 19 % gives 357, 50
  // at 7 % gives 53.50, together 410.50.
  EXPECT_EQ(angebot->GetBelegNettoSumme(Mandant), Betrag(350));
  EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(410.5));

  auto& auftrag = SpeichereUndLade(Folge<Y_Auftrag>(*angebot));
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(410.5));
  EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 4);
  ASSERT_EQ(auftrag.GetVorgaengerBelegIds().Anzahl(), 1);
  // The quote is looked up by the id that the order keeps of its predecessor, so the checks below
  // run on the document this id leads to and not on the pointer from before the order was stored.
  const IBeleg& geladen = GetBeleg(auftrag.GetVorgaengerBelegIds()[0]);
  EXPECT_EQ(auftrag.GetAusVorgaengerUebernommenePosStkZahl(geladen.GetKid()), 4);
  EXPECT_TRUE(geladen.IsInAktiv());
  EXPECT_EQ(geladen.GetUebnahmeDatum(), X_Date(Y_Date::GetCurrentDate()));
  EXPECT_EQ(Nachfolger(geladen), Ids({&auftrag}));
}

TEST_F(BelegWeg, SecondOrderTakesTheRestAndGivesItBack) {
  auto& angebot = Neu<Y_Angebot>();
  // 5 pieces that count and 1 optional piece. The optional one is not taken along when a whole
  // quote is taken over, yet it counts among the pieces that can be handed on, which explains the
  // different numbers below.
  AddPosition(angebot, 5, 100);
  AddPosition(angebot, 1, 999)
      .SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_AlternativTextListe::GetIdDefaultAlternativenText()));
  EXPECT_TRUE(angebot.ContainsAlternativPositionen());
  ASSERT_TRUE(Uebernehme(Neu<Y_Auftrag>(), angebot, 2));
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsTeilUebernommen());

  // Takes what the first order has left: 5 - 2 = 3 pieces, without the optional one.
  auto& zweiter = Folge<Y_Auftrag>(angebot);
  EXPECT_EQ(zweiter.GetPosStkZahl(), 3);
  ASSERT_TRUE(zweiter.ReUebergebeAllePositionenAnVorgBeleg(&angebot, geaendert));
  EXPECT_FALSE(zweiter.ContainsPositionen());
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(0));
  // The 3 pieces that came back and the optional one. The 2 in the first order stay taken.
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 4);

  // Closing discards the 4 open pieces. Reactivation returns to partly taken over, since the first
  // order still has its 2, while a reset goes back to the state of a newly entered quote and
  // clears the date of the takeover too.
  ASSERT_TRUE(angebot.SetStateAfterAbSchluss());
  EXPECT_EQ(angebot.GetVerworfenePosStkZahl(), 4);
  EXPECT_TRUE(angebot.IsInAktiv());
  ASSERT_TRUE(angebot.SetStateAfterReaktivierung());
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsTeilUebernommen());
  ASSERT_TRUE(angebot.SetStateAfterReset());
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsErfasst());
  EXPECT_TRUE(angebot.GetUebnahmeDatum().IsNull());
}

TEST_F(BelegWeg, ASecondCreditNoteTakesWhatTheFirstHasLeft) {
  // 4 pieces are billed. The first credit note takes 1, so the second can get 3 at 119, and the
  // invoice counts as credited only by both together.
  auto& rechnung = Folge<Y_Rechnung>(Auftrag(4));
  ASSERT_TRUE(Uebernehme(Neu<Y_Gutschrift>(&rechnung), rechnung, 1));

  EXPECT_EQ(Folge<Y_Gutschrift>(rechnung, &rechnung).GetBelegSumme(Mandant), Betrag(3 * 119));
  EXPECT_TRUE(rechnung.GetGutschriftsStatus().IsGutgeschrieben());
  auto& dritte = Neu<Y_Gutschrift>(&rechnung);
  // With nothing left to credit, the takeover is refused outright instead of succeeding with no
  // positions, and the third note has to stay empty.
  EXPECT_TRUE(Verweigert(dritte.UebernehmeAllePositionenAusVorgBeleg(&rechnung, geaendert, {})));
  EXPECT_TRUE(dritte.GetPositionsDaten()->IsEmpty());
}

TEST_F(BelegWeg, OrderIsProducedDeliveredBilledAndCredited) {
  auto& auftrag = Auftrag(4);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  EXPECT_TRUE(auftrag.GetBAStatus().IsAnBaUebergeben());
  // The note is created for the order but takes its positions from the production order. The
  // delivery status of the order must follow although the order is not the source that is passed
  // in.
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  ASSERT_TRUE(lieferschein.UebernehmeAllePositionenAusVorgBeleg(&fertigung, geaendert, {}));
  EXPECT_TRUE(auftrag.GetLieferStatus().IsGeliefert());
  // The order has to be listed, and once only, even though it was reached by way of the production
  // order.
  EXPECT_EQ(std::ranges::count(geaendert, &auftrag), 1);  // the host saves no others
  auto& rechnung = Folge<Y_Rechnung>(lieferschein);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(476));
  EXPECT_TRUE(lieferschein.IsInAktiv());
  // The invoice was made from the delivery note and still counts as a successor of the order, as
  // do the production order and the note.
  EXPECT_EQ(Nachfolger(auftrag), Ids({&fertigung, &lieferschein, &rechnung}));

  auto& gutschrift = Folge<Y_Gutschrift>(rechnung, &rechnung);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(476));
  EXPECT_TRUE(rechnung.GetGutschriftsStatus().IsGutgeschrieben());

  // The way back runs from the end of the chain to its start: credit note, invoice, delivery note,
  // production order. Each step must free the status that its counterpart above has set, so the
  // order ends up neither delivered nor handed to production.
  ASSERT_TRUE(gutschrift.ReUebergebeEinzelPositionAnVorgBeleg(&rechnung, Position(gutschrift).GetKid(), geaendert));
  EXPECT_TRUE(rechnung.GetGutschriftsStatus().IsNichtGutgeschrieben());
  // The invoice came from the note but gives its positions back to the order. The note still
  // notices it and becomes active again.
  ASSERT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_TRUE(lieferschein.IsAktiv());
  ASSERT_TRUE(lieferschein.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_TRUE(auftrag.GetLieferStatus().IsNichtGeliefert());
  ASSERT_TRUE(fertigung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_TRUE(auftrag.GetBAStatus().IsNichtAnBaUebergeben());
  EXPECT_TRUE(Verweigert(gutschrift.ReUebernehmePositionenAusBeleg(&rechnung, geaendert, {})));
}

TEST_F(BelegWeg, WhatProductionHasMadeIsDeliveredAlsoWhenAWindowWentAhead) {
  for (const bool einzeln : {false, true}) {  // also when somebody has chosen all that production offers
    // The order has 4 and 2 pieces, all of them in production. 1 of the first line is delivered
    // straight from the order, so the second note may take only 3 + 2 = 5 from production.
    auto& auftrag = Auftrag(4);
    AddPosition(auftrag, 2, 50);
    auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
    ASSERT_TRUE(Uebernehme(Neu<Y_Lieferschein>(&auftrag), auftrag, 1));
    auto& rest = Neu<Y_Lieferschein>(&auftrag);
    // The same wish spelled out: for each line, all pieces that production says it can hand on.
    // Choosing them one by one must lead to the same 5 pieces as taking everything.
    Y_PosUebDataListe gewaehlte;
    for (const IPositionEntry* position : *fertigung.GetPositionsDaten())
      gewaehlte.AddTail(Y_PosUebData(position->GetKid(), position->GetUebergebbareStk()));
    ASSERT_TRUE(einzeln ? rest.UebernehmePositionenAusBeleg(&fertigung, geaendert, gewaehlte)
                        : rest.UebernehmeAllePositionenAusVorgBeleg(&fertigung, geaendert, {}))
        << GetMeldungen();
    EXPECT_EQ(rest.GetPosStkZahl(), 3 + 2);
    EXPECT_TRUE(auftrag.GetLieferStatus().IsGeliefert());
  }
}

TEST_F(BelegWeg, WhatProductionHasMadeIsDeliveredInSteps) {
  auto& auftrag = Auftrag(5);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  // Kept over the whole loop, so each question for the deliverable pieces is answered by the state
  // that the last delivery has left.
  const IPositionEntry& gefertigte = Position(fertigung);
  ASSERT_TRUE(Uebernehme(Neu<Y_Lieferschein>(&auftrag), auftrag, 1));  // went ahead
  // 5 pieces less the 1 that went ahead leave 4. Two steps of 2 pieces follow, so production
  // offers 4, then 2, and nothing after the loop.
  for (const int offene : {4, 2}) {
    EXPECT_EQ(gefertigte.GetLieferbareStk().Anzahl(), offene);
    Y_PosUebDataListe zwei;
    zwei.AddTail(Y_PosUebData(gefertigte.GetKid(), gefertigte.GetLieferbareStk().First(2)));
    auto& lieferung = Neu<Y_Lieferschein>(&auftrag);
    ASSERT_TRUE(lieferung.UebernehmePositionenAusBeleg(&fertigung, geaendert, zwei)) << GetMeldungen();
    EXPECT_EQ(lieferung.GetPosStkZahl(), 2);
  }
  EXPECT_TRUE(gefertigte.GetLieferbareStk().IsEmpty() && auftrag.GetLieferStatus().IsGeliefert());
}

TEST_F(BelegWeg, ThePlannerHearsWhatWasDeliveredBeforeItIsMade) {
  auto& auftrag = Auftrag(4);
  ASSERT_TRUE(Uebernehme(Neu<Y_Lieferschein>(&auftrag), auftrag, 1));  // from the stock
  // Messages of the delivery must not count: the hint asked for below has to come from making the
  // production order.
  errors.Clear();
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  // Taking the whole order puts all 4 pieces into production, also the one already delivered. That
  // is allowed, but it comes with a hint.
  EXPECT_EQ(fertigung.GetPosStkZahl(), 4);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FERTIGUNG_GELIEFERTER"));
  ASSERT_TRUE(fertigung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  errors.Clear();
  Y_PosUebDataListe offene;
  // This time only the pieces not yet delivered are asked for, 4 - 1 = 3. Since none of them has
  // gone out, no hint may appear.
  offene.AddTail(Y_PosUebData(Position(auftrag).GetKid(), Position(auftrag).GetLieferbareStk()));
  ASSERT_TRUE(fertigung.UebernehmePositionenAusBeleg(&auftrag, geaendert, offene));
  EXPECT_EQ(fertigung.GetPosStkZahl(), 3);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// Else the orders could deliver and bill them once more. The spare window is known to production only.
TEST_F(BelegWeg, WhatProductionHasMadeForTwoOrdersIsDeliveredFromThem) {
  // One production order for two orders: its first line has the 3 pieces of the one, its second
  // the 2 pieces of the other.
  auto &auftrag = Auftrag(3), &zweiter = Auftrag(2);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  ASSERT_TRUE(fertigung.UebernehmeAllePositionenAusVorgBeleg(&zweiter, geaendert, {}));
  // Production makes 3 where 2 were ordered. The third piece is the spare that belongs to neither
  // order.
  fertigung.GetPositionsDaten()->pElement(1)->SetStueck(3);

  auto& einzeln = Neu<Y_Lieferschein>(&auftrag);
  ASSERT_TRUE(Uebernehme(einzeln, fertigung, 1));
  EXPECT_EQ(std::ranges::count(geaendert, &auftrag), 1);
  IPositionEntry& mitReserve = *fertigung.GetPositionsDaten()->pElement(1);
  Y_PosUebDataListe auftraege;
  // All that is deliverable of the second line: the 2 ordered pieces and the spare. With the 1
  // piece taken from the first line, the note comes to 4.
  auftraege.AddTail(Y_PosUebData(mitReserve.GetKid(), mitReserve.GetLieferbareStk()));
  ASSERT_TRUE(einzeln.UebernehmePositionenAusBeleg(&fertigung, geaendert, auftraege));
  EXPECT_EQ(einzeln.GetPosStkZahl(), 1 + 2 + 1);
  auto& rest = Neu<Y_Lieferschein>(&auftrag);
  ASSERT_TRUE(rest.UebernehmeAllePositionenAusVorgBeleg(&fertigung, geaendert, {}));
  EXPECT_EQ(rest.GetPosStkZahl(), 2);

  EXPECT_TRUE(auftrag.GetLieferStatus().IsGeliefert() && zweiter.GetLieferStatus().IsGeliefert());
  auto& rechnung = Folge<Y_Rechnung>(einzeln);
  ASSERT_TRUE(rechnung.UebernehmeAllePositionenAusVorgBeleg(&rest, geaendert, {}));
  // 6 pieces at 100: 3 of the first order, 2 of the second and the spare, which is billed like the
  // rest. Only 500 would mean that it got lost between note and invoice.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(600));
  // Although the notes were filled from production, both orders must know that their pieces are
  // billed and have none left to hand on.
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl() + zweiter.GetUebergebbarePosStkZahl(), 0);
}

// The customer wants it wider while it is made, or production has done so: it is not what is delivered and billed.
TEST_F(BelegWeg, WhoDeliversAWindowHearsThatItsLotSaysSomethingElse) {
  enum { Nichts, ImAuftrag, InDerFertigung };
  // Six cases: nothing changed, the order widened or production widened, each delivered once from
  // the order and once from production. The hint depends on whether the two differ, not on which
  // side was changed or which one is delivered from.
  for (const int breiter : {Nichts, ImAuftrag, InDerFertigung})
    for (const bool ausFertigung : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddKonstruktion(auftrag, {.mitRollladen = true}, 3);
      auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
      // The window is widened after the production order was made, so only one of the two has the
      // new size. The cast gives both branches of the conditional the common type IBeleg; without
      // it the two unrelated references would not go together.
      if (breiter != Nichts) MacheBreiter(breiter == ImAuftrag ? static_cast<IBeleg&>(auftrag) : fertigung);
      // Drops what the steps so far have reported, so that the check below sees only the messages
      // of the delivery.
      errors.Clear();
      IBeleg& quelle = ausFertigung ? static_cast<IBeleg&>(fertigung) : auftrag;
      ASSERT_TRUE(Neu<Y_Lieferschein>(&auftrag).UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, {}));
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERS_GEFERTIGT"), breiter != Nichts) << GetMeldungen();
      errors.Clear();
    }
}

TEST_F(BelegWeg, TheRestOfAnOrderIsMadeAndDeliveredAsTheOrderIsByNow) {
  for (const Y_LStringW& art : {Y_BetriebsAuftrag::StaticClassName(), Y_Lieferschein::StaticClassName()})
    for (const bool breiter : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddKonstruktion(auftrag, {.mitRollladen = true}, 4);
      // Created by class name, so the same steps run for a production order and for a delivery
      // note.
      IBeleg& folge = Neu(art, &auftrag);
      ASSERT_TRUE(Uebernehme(folge, auftrag, 1));
      if (breiter) MacheBreiter(auftrag);
      ASSERT_TRUE(folge.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {}));
      // 1 of 4 pieces is taken before the order is changed, 3 after it. If the window is still the
      // same, they join the first line and make 4. If it was widened, the 3 need a line of their
      // own, as the first piece keeps its old size.
      EXPECT_EQ(folge.GetCountPositionen(), breiter ? 2 : 1);
      const IPositionEntry& rest = Position(folge, breiter);
      EXPECT_EQ(rest.GetStueck(), breiter ? 3 : 4);
      EXPECT_EQ(rest.GetVermassungsDescription(), Position(auftrag).GetVermassungsDescription());
    }
}

// The driver goes to one of them.
TEST_F(BelegWeg, WhoDeliversToTwoSitesWithOneNoteHearsOfIt) {
  // Copies the address of the order and changes nothing but the town, so the town alone decides
  // whether the two sites differ.
  const auto site = [](const Y_Auftrag& auftrag, const Y_LStringW& ort) {
    Y_Anschrift anschrift = auftrag.GetAnschrift();
    anschrift.SetOrt(ort);
    return anschrift;
  };
  for (const Y_LStringW& ort : {Y_LStringW(L"Ulm"), Y_LStringW(L"Neu-Ulm")}) {
    auto &auftrag = Auftrag(2), &zweiter = Auftrag(1);
    auftrag.SetLieferAnschrift(site(auftrag, L"Ulm"));
    zweiter.SetLieferAnschrift(site(zweiter, ort));
    auto& lieferung = Folge<Y_Lieferschein>(auftrag);
    // The note for the first order must not have reported anything. Only then does the hint below
    // surely come from adding the second order.
    ASSERT_TRUE(errors.IsEmpty() && lieferung.UebernehmeAllePositionenAusVorgBeleg(&zweiter, geaendert, {}));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG"), ort != L"Ulm");
    errors.Clear();
  }
}

TEST_F(BelegWeg, SeparatedInvoiceKeepsItsPositionsAndFreesTheOrder) {
  auto& auftrag = Auftrag(2);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  // Unlike a return, separating leaves the 2 pieces in the invoice and only cuts the link. The
  // order forgets that they were billed and can hand on both once more.
  ASSERT_TRUE(rechnung.TrenneAllePositionenVomVorgaenger(&auftrag, geaendert, false, false));
  EXPECT_EQ(rechnung.GetPosStkZahl(), 2);
  EXPECT_TRUE(rechnung.GetVorgaengerBelegIds().IsEmpty());
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 2);
}

TEST_F(BelegWeg, AnInvoiceForADeliveryGoesBackToTheOrderAndNotToTheNote) {
  auto& auftrag = Auftrag(2);
  auto& schein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  auto& rechnung = Folge<Y_Rechnung>(schein);
  // The pieces belong to the order, and the note was only on the way. Giving them back to the note
  // fails with a message, for the whole invoice and for a single position alike, and leaves them
  // in the invoice for the return to the order below.
  EXPECT_FALSE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&schein, geaendert));
  EXPECT_TRUE(Gemeldet(L"ERR_LUMO_RUECKGABE_AN_HERKUNFT"));
  EXPECT_FALSE(rechnung.ReUebergebeEinzelPositionAnVorgBeleg(&schein, Position(rechnung).GetKid(), geaendert));
  EXPECT_TRUE(Gemeldet(L"ERR_LUMO_RUECKGABE_AN_HERKUNFT"));
  EXPECT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&schein, geaendert));  // nothing is left
  // The note is not left behind: once the order has its pieces back, the note can be billed again
  // with both.
  EXPECT_EQ(schein.GetUebergebbarePosStkZahl(), 2);
}

TEST_F(BelegWeg, CancelledOrderTellsWhatKeepsAPositionOpen) {
  auto& auftrag = Auftrag(3);
  ASSERT_TRUE(Uebernehme(Neu<Y_Lieferschein>(&auftrag), auftrag, 1));
  EXPECT_TRUE(auftrag.GetLieferStatus().IsTeilGeliefert());
  Y_PositionsListe lieferbare;
  ASSERT_TRUE(auftrag.GetLieferbarePositionen(lieferbare));
  // Counts positions, not pieces: the one line still has 2 of its 3 pieces to deliver.
  EXPECT_EQ(lieferbare.Anzahl(), 1);

  // Cancelling succeeds although 1 piece is already out. Only the 2 open ones are discarded, and a
  // hint tells of the delivery.
  EXPECT_TRUE(auftrag.SetStateAfterStornierung());
  EXPECT_TRUE(Gemeldet(L"ERF_HINT_STORNIEREN_INCOMPLETE_IN_CASE_OF_LIEFER"));
  EXPECT_EQ(auftrag.GetVerworfenePosStkZahl(), 2);
  // The list still has its entry from above. That it is empty afterwards shows that the call fills
  // it anew instead of adding to it.
  ASSERT_TRUE(auftrag.GetLieferbarePositionen(lieferbare));
  EXPECT_TRUE(lieferbare.IsEmpty());
}

TEST_F(BelegWeg, OrderIsReservedEvenWithoutPieces) {
  auto* auftrag = &Neu<Y_Auftrag>();
  // An order without positions can be reserved, and the state survives storing and loading. A line
  // added later does not become reserved by that: the order says yes, its pieces say no, until the
  // reservation is made again for the 2 pieces.
  ASSERT_TRUE(auftrag->SetStateAfterKapaReservierung());
  auftrag = &SpeichereUndLade(*auftrag);
  AddPosition(*auftrag, 2, 100);
  EXPECT_TRUE(auftrag->GetBetriebsStatus().IstReserviert());
  EXPECT_FALSE(auftrag->ContainsReserviertePositionen());
  ASSERT_TRUE(auftrag->SetStateAfterKapaReservierung());
  EXPECT_EQ(auftrag->GetReserviertePosStkZahl(), 2);
  ASSERT_TRUE(auftrag->SetStateAfterResetKapaReservierung());
  EXPECT_TRUE(auftrag->GetBetriebsStatus().IstNichtAufbereitet());
}

TEST_F(BelegWeg, MainOrderHandsItsPiecesToOrders) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 5, 100);
  auto& haupt = Folge<Y_HauptAuftrag>(angebot);
  auto& auftrag = Neu<Y_Auftrag>();
  // Taking pieces also makes the main order the reference document of the order, which was created
  // without one. 5 - 2 = 3 pieces stay there for further orders.
  ASSERT_TRUE(Uebernehme(auftrag, haupt, 2));
  EXPECT_EQ(auftrag.GetReferenzBeleg(), &haupt);
  EXPECT_EQ(haupt.GetAnAuftragAusHAUebergebbarePosStkZahl(), 3);
  EXPECT_EQ(Nachfolger(haupt), Ids({&auftrag}));
}

TEST_F(BelegWeg, BillOfQuantitiesIsThePredecessorOfItsQuote) {
  auto& angebot = Neu<Y_Angebot>();
  // The position names an entry, 77, and the document it belongs to, 78. Refreshing the status
  // data is what puts the owner among the predecessors of the quote, though no position was taken
  // over from it.
  auto info = std::make_unique<Y_QuendObjInfo>(Y_ID(77));
  info->SetOwnerKid(Y_ID(78));
  AddPosition(angebot, 1, 100).SetLvPosInfo(std::move(info));
  ASSERT_TRUE(angebot.AktualisiereStatusDaten());
  EXPECT_TRUE(angebot.GetVorgaengerBelegIds().Contains(Y_ID(78)));
}

// ---- The head

TEST_F(BelegWeg, OpenDiscountsGoAlongAndSettledOnesDoNot) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 1000);
  AddKundenRabatt(angebot);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  // The discount of 5 % is still open and comes along as a line of its own: 1000 becomes 950.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(950));

  Y_VerrechnungsSettings settings;
  settings.SetPercentageMode();
  // Settling moves the discount into the prices, so the positions themselves now add up to 950.
  // Were it taken along to the invoice once more, that would come to 902.50.
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(settings, nullptr));
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(950));
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_FALSE(rechnung.GetSummenDaten()->ContainsKundenRabatte());
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(950));
}

// Two pieces less 5 %: one is billed before the discount goes into the price of the order, the other one after it.
TEST_F(BelegWeg, ADiscountStaysOpenForWhatWasTakenBeforeItWasSettled) {
  auto& auftrag = Auftrag(2);
  AddKundenRabatt(auftrag);
  // Noted before the discount is settled: 200 less 5 % is 190. The invoice must reach the same in
  // the end, though its two pieces arrive at different prices.
  const Y_Currency netto = auftrag.GetBelegNettoSumme(Mandant);
  auto& rechnung = Neu<Y_Rechnung>(&auftrag);
  ASSERT_TRUE(Uebernehme(rechnung, auftrag, 1) && rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  Y_VerrechnungsSettings settings;
  settings.SetPercentageMode();
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(settings, nullptr) && Uebernehme(rechnung, auftrag, 1) &&
              rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  // The first piece came at 100 with its discount still open, the second at 95 with the discount
  // in its price. The 5 % may reach the first only: 195 - 5 = 190, whereas 5 % off both would give
  // 185.25.
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), netto);
}

TEST_F(BelegWeg, WhoBillsAFixedAmountAgainIsToldUnlessItWasCredited) {
  // One piece for each of the four invoices below, so a takeover never fails for lack of pieces.
  auto& auftrag = Auftrag(4);
  TippeFracht(auftrag, 80);
  // Bills one more piece together with the surcharges and gives the net sum. It uses EXPECT_TRUE
  // because the ASSERT macros of GoogleTest return without a value and do not compile in a
  // function that has to give one.
  const auto netto = [&](IBeleg& rechnung) {
    EXPECT_TRUE(Uebernehme(rechnung, auftrag, 1) && rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    return rechnung.GetBelegNettoSumme(Mandant);
  };
  auto& erste = Neu<Y_Rechnung>();
  EXPECT_EQ(netto(erste), Betrag(180));
  // The credit note takes back the piece and the freight of the first invoice. That is why the
  // second invoice may charge the 80 without a word, while the third, with the second still in
  // force, is told. The amount is charged all the same: 100 + 80.
  ASSERT_TRUE(Folge<Y_Gutschrift>(erste, &erste).UebernehmeZuAbschlagAusVorgBeleg(&erste));
  EXPECT_EQ(netto(Neu<Y_Rechnung>()), Betrag(180));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  EXPECT_EQ(netto(Neu<Y_Rechnung>()), Betrag(180));
  EXPECT_TRUE(Gemeldet(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  // The freight line is replaced by a new one with another amount. The hint must come
  // nevertheless, since freight of this order has been billed before.
  ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry));
  TippeFracht(auftrag, 90);
  EXPECT_EQ(netto(Neu<Y_Rechnung>()), Betrag(190));
  EXPECT_TRUE(Gemeldet(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << "typed anew";
  for (int mal = 0; mal < 2; ++mal) {  // what charges nothing says nothing
    auto& lieferung = Neu<Y_Lieferschein>(&auftrag);
    EXPECT_TRUE(Uebernehme(lieferung, auftrag, 1) && lieferung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  }
}

// Piece by piece, and once more for nothing
TEST_F(BelegWeg, CreditNotesRefundAFixedAmountOnce) {
  auto& auftrag = Auftrag(2);
  TippeFracht(auftrag, 80);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(280));
  // The invoice has 2 pieces and 80 freight. The first credit note gets a piece and all the
  // freight, 180, the second only its piece, 100, and the third finds neither pieces nor freight
  // left.
  for (const int erstattet : {180, 100, 0}) {
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    if (erstattet > 0) {
      ASSERT_TRUE(Uebernehme(gutschrift, rechnung, 1));
    }
    // Taking the surcharges a second time must change nothing: the freight in this very note must
    // neither be added twice nor count as refunded by somebody else.
    for (int mal = 0; mal < 2; ++mal) {
      ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      EXPECT_EQ(gutschrift.GetBelegNettoSumme(Mandant), Betrag(erstattet));
    }
    EXPECT_EQ(bool(Gemeldet(L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET")), erstattet != 180);
  }
}

// The first invoice has both orders, and the freight of the second.
TEST_F(BelegWeg, TheFreightOfAnotherOrderIsNotChargedAgain) {
  IBeleg &erster = Auftrag(2), &zweiter = Auftrag(1);
  for (IBeleg* auftrag : {&erster, &zweiter}) TippeFracht(*auftrag, 80);
  // The first order has 2 pieces, one for each invoice. The joint invoice takes surcharges from
  // the second order only, so the freight of the first is still unbilled when the other invoice
  // asks for it.
  auto &beide = Neu<Y_Rechnung>(), &rest = Neu<Y_Rechnung>();
  ASSERT_TRUE(Uebernehme(beide, zweiter, 1) && beide.UebernehmeZuAbschlagAusVorgBeleg(&zweiter) &&
              Uebernehme(beide, erster, 1));
  // The answer is not looked at. This hint is expected here and must not stand in the way of the
  // check for an empty list below.
  Gemeldet(L"ERF_HINT_ANDERE_ZUABSCHLAEGE");  // the freight of the first is missing there
  ASSERT_TRUE(Uebernehme(rest, erster, 1) && rest.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The first one has not taken it from the invoice.
TEST_F(BelegWeg, WhoRefundsFreightHearsThatACreditNoteHasSomeThatWasTyped) {
  auto& rechnung = Folge<Y_Rechnung>(Auftrag(2));
  TippeFracht(rechnung, 80);
  auto &erste = Neu<Y_Gutschrift>(&rechnung), &zweite = Neu<Y_Gutschrift>(&rechnung);
  ASSERT_TRUE(Uebernehme(erste, rechnung, 1));
  // This freight was typed into the credit note and not taken from the invoice. So it is not
  // deducted from what the second note may refund, which still gets 100 + 80, but a hint points to
  // it.
  TippeFracht(erste, 80);
  ASSERT_TRUE(Uebernehme(zweite, rechnung, 1) && zweite.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  EXPECT_EQ(zweite.GetBelegNettoSumme(Mandant), Betrag(180));
  EXPECT_TRUE(Gemeldet(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
}

// The second one finds the first by its totals, whether that has been read or not. A copy of it is no refund.
TEST_F(BelegWeg, CreditNotesForFreightAloneRefundItOnce) {
  auto& auftrag = Auftrag(1);
  TippeFracht(auftrag, 80);
  auto* rechnung = &Folge<Y_Rechnung>(auftrag);
  ASSERT_TRUE(rechnung->UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  for (const int erstattet : {80, 0, 0}) {
    // No positions are taken, so no piece links the credit note to the invoice. What was refunded
    // can be found only by the origin that the totals remember.
    auto& gutschrift = Neu<Y_Gutschrift>();
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(rechnung));
    EXPECT_EQ(gutschrift.GetBelegNettoSumme(Mandant), Betrag(erstattet));
    EXPECT_EQ(bool(Gemeldet(L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET")), erstattet == 0);
    // After the first refund the invoice is stored and loaded, and the rest of the loop goes on
    // with the loaded one. The 80 must count as refunded there too.
    if (erstattet > 0) rechnung = &SpeichereUndLade(*rechnung);
  }
  // A copy has the same lines but must not remember an origin in its totals, or it would pass for
  // one more takeover.
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, rechnung);
  EXPECT_TRUE(kopie->GetSummenDaten()->GetHerkunftsBelegId().IsNull());
}

TEST_F(BelegWeg, WhatIsTakenOverIsTaxedAndConvertedAsTheDocumentItself) {
  auto& alter = Neu<Y_Auftrag>();  // of the time when VAT was 16 %
  Y_MwstSettings settings = alter.GetMwstSettings();
  // A reference into the local settings. Rate and print text are changed there first and reach the
  // order only through ChangeMwstSettingsTo.
  Y_MWSTTabellenEntry& mwst = settings.GetMwstIterator().front();
  mwst.SetProzent(16);
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", L"zzgl. 16 % MwSt.", NoError());
  mwst.SetDruckText(text);
  ASSERT_TRUE(alter.ChangeMwstSettingsTo(settings, nullptr));
  AddPosition(alter, 1, 100);
  auto& rechnung = Folge<Y_Rechnung>(alter);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&alter));
  // The invoice taxes by its own settings: 100 at 19 % is 119, not the 116 of the old order.
  EXPECT_EQ(rechnung.GetBelegBruttoSumme(Mandant), Betrag(119));
  ISumTabEntry& zeile = *rechnung.GetSummenDaten()->pFind(&ISumTabEntry::IsMwstSummenEntry, true);
  // Reads the printed text of the VAT line anew at each call, so the same line can be compared
  // after each change of the settings.
  const auto druckText = [&] {
    IRTFStream rtf;
    EXPECT_TRUE(zeile.GetLangText(rtf, Gp));
    return rtf.GetText(L"|");
  };
  // The text must not come along from the order either, or 19 % would be charged under the words
  // for 16 %.
  EXPECT_EQ(druckText(), L"zzgl. 19 % MwSt.");

  settings = rechnung.GetMwstSettings();
  const auto nenne = [&](const Y_LStringW& neuer) {
    text.SetText(L"de", neuer, NoError());
    settings.GetMwstIterator().front().SetDruckText(text);
    return rechnung.ChangeMwstSettingsTo(settings, nullptr);
  };
  ASSERT_TRUE(nenne(L"19 % Umsatzsteuer"));
  EXPECT_EQ(druckText(), L"19 % Umsatzsteuer");
  text.SetText(L"de", L"getippt", NoError());
  // From here on the line has a text typed for itself, and a later change of the settings must not
  // replace it. The order within the && counts, because nenne writes its own words into the same
  // variable text.
  ASSERT_TRUE(zeile.SetMultiLanguageDruckTxt(text) && nenne(L"plus 19 %"));
  EXPECT_EQ(druckText(), L"getippt");
}

TEST_F(BelegWeg, ASecondVatReachesWhatCameBeforeItAndWhatComesLater) {
  auto& auftrag = Auftrag(1);  // with one rate, 19 %
  TippeFracht(auftrag, 50);
  // Exported while the order has one rate only, so the file knows nothing of a second one.
  Y_ExchangeItemClass datei(auftrag.LowerClassName());
  ASSERT_TRUE(auftrag.ToExchangeItem(&datei));
  // Three ways to fill a document: copied from the order, imported from the file, or copied with
  // freight made from the stored delivery type. They are held as std::function because each lambda
  // has a type of its own and the list below needs a common one.
  const std::function<bool(IBeleg & ziel)> kopie = [&](IBeleg& ziel) {
    return ziel.KopiereAllePositionenAusVorgBeleg(&auftrag, {}) && ziel.UebernehmeZuAbschlagAusVorgBeleg(&auftrag);
  };
  const std::function<bool(IBeleg & ziel)> ausDerDatei = [&](IBeleg& ziel) {
    return ziel.ImportierePositionenAusXML(&datei, nullptr) && ziel.ImportiereZuAbschlagAusXML(&datei, nullptr);
  };
  const std::function<bool(IBeleg & ziel)> mitStandardFracht = [&](IBeleg& ziel) {
    // A copy of the stored record, so setting its value to 50 leaves the record itself alone.
    Y_Lieferart satz = *YGetLieferartServer().GetEntry(Stammdaten::Spedition);
    satz.SetValue(50);
    auto fracht = Y_SumTabEntryFactory::CreateLieferartEntry(ziel.GetSummenDaten());
    return ziel.KopiereAllePositionenAusVorgBeleg(&auftrag, {}) && fracht->CopyFrom(&satz) &&
           ziel.GetSummenDaten()->AppendEntry(std::move(fracht)) && ziel.AktualisiereAlles();
  };
  for (const auto& [vorher, nimm] :
       {std::pair(false, kopie), std::pair(true, kopie), std::pair(false, ausDerDatei), std::pair(true, ausDerDatei),
        std::pair(false, mitStandardFracht), std::pair(true, mitStandardFracht)}) {
    IBeleg& ziel = Neu(L"Y_Angebot");
    const auto berechneZwei = [&] {
      Y_MwstSettings settings = ziel.GetMwstSettings();
      settings.SetDoppelBerechnung(true);  // 7 % as a second one
      return ziel.ChangeMwstSettingsTo(settings, nullptr);
    };
    // Exactly one of the two calls of berechneZwei runs: before the document is filled if vorher
    // is set, else after it. The result must not depend on this order.
    ASSERT_TRUE((!vorher || berechneZwei()) && nimm(ziel) && (vorher || berechneZwei()));
    errors.Clear();  // the freight is charged in all of them
    // 100 for the window and 50 freight are 150. The second rate is charged beside the first and
    // not instead of it: 19 % is 28.50, 7 % is 10.50, in all 189.
    EXPECT_EQ(ziel.GetBelegBruttoSumme(Mandant), Betrag(150 + 28.50 + 10.50)) << vorher;
  }
}

TEST_F(BelegWeg, ASecondVatThatWasChosenForAPositionStaysWithIt) {
  auto& auftrag = Auftrag(1);
  Y_MwstSettings doppelt = auftrag.GetMwstSettings();
  doppelt.SetDoppelBerechnung(true);  // 7 % as a second one
  ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(doppelt, nullptr));
  // Here the position departs from the second rate that the document would give it, 19 % in place
  // of 7 %. The targets below have the same settings with 7 %, so a position that fell back to
  // them would show up as 126 instead of 138.
  Position(auftrag).SetMwst2(Stammdaten::Mwst19);
  Y_ExchangeItemClass datei(auftrag.LowerClassName());
  // The position was changed directly, so the order is refreshed before it is exported.
  ASSERT_TRUE(auftrag.AktualisiereAlles() && auftrag.ToExchangeItem(&datei));
  IBeleg &kopie = Neu(L"Y_Angebot"), &ausDerDatei = Neu(L"Y_Angebot");
  for (IBeleg* ziel : {&kopie, &ausDerDatei}) ASSERT_TRUE(ziel->ChangeMwstSettingsTo(doppelt, nullptr));
  ASSERT_TRUE(kopie.KopiereAllePositionenAusVorgBeleg(&auftrag, {}) &&
              ausDerDatei.ImportierePositionenAusXML(&datei, nullptr));
  for (const IBeleg* beleg : {static_cast<const IBeleg*>(&auftrag), static_cast<const IBeleg*>(&kopie),
                              static_cast<const IBeleg*>(&ausDerDatei)})
    EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(100 + 19 + 19));
}

TEST_F(BelegWeg, ARoundedSumStaysRoundInTheInvoice) {
  auto& auftrag = Auftrag(10);
  // A gross sum of 1190.03 cannot be reached by calculation: 1000.02 net gives 190.00 VAT and
  // 1190.02. The missing cent is kept as a correction of the VAT.
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, auftrag.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(1190.03)));
  // Applying the settings the order already has recalculates it and must not lose that cent.
  ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(auftrag.GetMwstSettings(), nullptr));
  EXPECT_EQ(auftrag.GetBelegBruttoSumme(Mandant), Betrag(1190.03));  // 1,000.02 and 190.01, a cent of it by hand
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  EXPECT_EQ(rechnung.GetBelegBruttoSumme(Mandant), Betrag(1190.03));

  const Y_MwstSettings heutige = rechnung.GetMwstSettings();
  Y_MwstSettings alte = heutige;
  alte.GetMwstIterator().front().SetProzent(16);
  // Three ways to change the VAT and return: another rate, another key, no calculation at all.
  // After each the invoice must be back at 1190.03, so the cent has to outlast the time when it
  // does not fit.
  const std::function<bool()> hinUndHer[] = {
      [&] { return rechnung.ChangeMwstSettingsTo(alte, nullptr) && rechnung.ChangeMwstSettingsTo(heutige, nullptr); },
      [&] {
        return rechnung.ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr) &&
               rechnung.ChangeMwstKeyTo(Stammdaten::Mwst19, nullptr);
      },
      [&] {
        return rechnung.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr) &&
               rechnung.ChangeMwstBerechnungTo(heutige.GetMwstBerechnungsArt(), nullptr);
      }};
  for (const auto& wechsle : hinUndHer) {
    ASSERT_TRUE(wechsle());
    // wechsle is a reference into the array, so the difference of the addresses is the index of
    // the case that failed.
    EXPECT_EQ(rechnung.GetBelegBruttoSumme(Mandant), Betrag(1190.03)) << &wechsle - hinUndHer;
  }
}

TEST_F(BelegWeg, CreditNoteRefundsNoMoreThanWasBilled) {
  auto& rechnung = Folge<Y_Rechnung>(Auftrag(10));
  AddKundenRabatt(rechnung);
  auto& gutschrift = Folge<Y_Gutschrift>(rechnung, &rechnung);
  ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  // 10 x 100 less 5 % is 950, with 19 % VAT 1130.50. Without the discount the note would refund
  // 1190, more than was paid.
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(1130.5));
  const auto text = [](const IBeleg& beleg) {
    IRTFStream rtf;
    beleg.GetSummenDaten()->FindZahlBarSummenEntry()->GetMultiLanguageDruckTxt().GetText(L"de", rtf, NoError());
    return rtf.GetText(L" ");
  };
  // The line with the amount to pay keeps the wording of the credit note and does not take over
  // that of the invoice.
  EXPECT_NE(text(gutschrift), text(rechnung));
  EXPECT_TRUE(Verweigert(gutschrift.UebernehmeZahlungsBedAusVorgBeleg(&rechnung)));
  auto& neue = Neu<Y_Rechnung>();  // Who bills its windows anew pays by his own terms.
  // The call succeeds for an invoice made from a credit note, and its own terms with 2 % cash
  // discount stay in force.
  ASSERT_TRUE(neue.UebernehmeZahlungsBedAusVorgBeleg(&gutschrift));
  EXPECT_EQ(neue.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz().GetValue(), 2);
}

TEST_F(BelegWeg, APieceIsCreditedAtTheDiscountThatAllOfThemHad) {
  auto& rechnung = Folge<Y_Rechnung>(Auftrag(10));
  Y_StaffelRabatt staffel;  // 2 %, from 500.00 on 5 %
  for (const auto& [ab, satz] : {std::pair(0, 2), {500, 5}}) {
    Y_RabattStufe stufe;
    stufe.SetAbBetrag(Betrag(ab));
    stufe.SetProzent(satz);
    staffel.AddStufe(stufe);
  }
  auto zeile = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), rechnung.GetSummenDaten());
  // The line starts with 2 %. Being variable, it follows the steps: 1000 is above 500, so 5 %
  // apply and 950 remain. All this is set before the line is moved into the totals, as the pointer
  // is empty afterwards.
  ASSERT_TRUE(zeile->SetZuschlagProzentTo(-2) && zeile->SetStaffelRabatt(staffel) && zeile->SetVariabel(true));
  ASSERT_TRUE(rechnung.GetSummenDaten()->AppendEntry(std::move(zeile)) && rechnung.AktualisiereAlles());
  ASSERT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(950));

  auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
  Y_PosUebDataListe eines;
  eines.AddTail(Y_PosUebData(Position(rechnung).GetKid(), Position(rechnung).GetGutschreibbareStk().First(1)));
  ASSERT_TRUE(gutschrift.UebernehmePositionenAusBeleg(&rechnung, geaendert, eines));
  ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  // A single piece of 100 would on its own fall into the step of 2 % and be credited with 98. What
  // counts is the rate at which it was billed, so 95 it is.
  EXPECT_EQ(gutschrift.GetBelegNettoSumme(Mandant), Betrag(95));
}

TEST_F(BelegWeg, ACustomerWhoHasMovedCanReadWhatHeGivesBack) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddKonstruktion(auftrag);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  // The partner changes after the invoice was made. The position of the credit note must
  // nevertheless have a text in the new language, with the measurements in it.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), NoError()));
  Y_LStringW text;
  EXPECT_TRUE(Position(Folge<Y_Gutschrift>(rechnung)).GetMultiLanguageLangText().GetText(L"en", text, NoError()));
  EXPECT_EQ(text, L"Tilt and turn window\nSize: 1000 x 1000 mm");
}

TEST_F(BelegWeg, ACustomerWhoHasMovedIsGreetedInHisLanguage) {
  const auto schreibe = [](IBeleg& beleg, const std::map<Y_LStringW, Y_LStringW>& texte) {
    Y_MultiLanguageRTFText text;
    for (const auto& [sprache, worte] : texte) text.SetText(sprache, worte, NoError());
    return beleg.SetMultiLanguageVortext(text) && beleg.SetMultiLanguageNachtext(text);
  };
  // Joins both texts with a comma, so one comparison covers the opening and the closing text. Two
  // empty texts read as the comma alone.
  const auto lies = [](const IBeleg& beleg, const Y_LStringW& sprache) {
    Y_LStringW vortext, nachtext;
    beleg.GetMultiLanguageVortext().GetText(sprache, vortext, NoError());
    beleg.GetMultiLanguageNachtext().GetText(sprache, nachtext, NoError());
    return vortext + L", " + nachtext;
  };
  auto &auftrag = Neu<Y_Auftrag>(), &stummer = Neu<Y_Auftrag>();
  auto& rechnung = Neu<Y_Rechnung>();
  ASSERT_TRUE(schreibe(auftrag, {{L"de", L"Danke"}}) &&
              schreibe(rechnung, {{L"de", L"Wir berechnen"}, {L"en", L"We bill"}}));
  // An order with text replaces only the languages it has: German becomes its own, English stays
  // that of the invoice. An order without any text empties both. It has to come second, as nothing
  // is left to compare after it.
  for (const auto& [vorgaenger, deutsch, englisch] :
       {std::tuple(&auftrag, L"Danke, Danke", L"We bill, We bill"), std::tuple(&stummer, L", ", L", ")}) {
    ASSERT_TRUE(rechnung.UebernehmeVortextAusVorgBeleg(vorgaenger));
    ASSERT_TRUE(rechnung.UebernehmeNachtextAusVorgBeleg(vorgaenger));
    EXPECT_EQ(lies(rechnung, L"de"), deutsch);
    EXPECT_EQ(lies(rechnung, L"en"), englisch);
  }
  // The round with the empty order has cleared the texts, so they are written again. The import
  // from a file must then treat the languages just as the takeover does.
  ASSERT_TRUE(schreibe(rechnung, {{L"de", L"Wir berechnen"}, {L"en", L"We bill"}}));
  Y_ExchangeItemClass datei(L"beleg");
  ASSERT_TRUE(auftrag.ToExchangeItem(&datei) && rechnung.ImportiereVortextAusXML(&datei, nullptr) &&
              rechnung.ImportiereNachtextAusXML(&datei, nullptr));
  EXPECT_EQ(lies(rechnung, L"de"), L"Danke, Danke");
  EXPECT_EQ(lies(rechnung, L"en"), L"We bill, We bill");
}

TEST_F(BelegWeg, NothingGoesBackToADeletedPosition) {
  auto& auftrag = Auftrag(1);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  Y_ListPos erste(0);
  ASSERT_TRUE(auftrag.GetPositionsDaten()->RemoveAt(erste));
  // The line the pieces came from is gone, so there is no place to count them back to. The return
  // fails with a message.
  EXPECT_FALSE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_TRUE(Gemeldet(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT"));
}

TEST_F(BelegWeg, ADeliveryOfADeletedPositionIsNotBilled) {
  auto& auftrag = Auftrag(1);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  Y_ListPos erste(0);
  ASSERT_TRUE(auftrag.GetPositionsDaten()->RemoveAt(erste));
  // The note still has its line, but the order line behind it is gone, and the order could no
  // longer keep count of what is billed. So the takeover fails although the direct source is
  // intact.
  EXPECT_FALSE(Neu<Y_Rechnung>().UebernehmeAllePositionenAusVorgBeleg(&lieferschein, geaendert, {}));
  EXPECT_TRUE(Gemeldet(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT"));
}

TEST_F(BelegWeg, FollowUpDateStaysWithTheQuote) {
  auto& angebot = Neu<Y_Angebot>();
  Y_Termin termin;
  termin.MoveStartTo(Y_Date(2025, 3, 3));
  // Both dates are set to the same day, so the difference in the result can only come from their
  // kind: the delivery date goes along, the follow-up date stays behind.
  angebot.GetPlanungsDaten(false).GetTermine().SetNachfassTermin(termin);
  angebot.GetPlanungsDaten(false).GetTermine().SetLieferTermin(termin);
  Speichere();
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeTermineAusVorgBeleg(&angebot));
  EXPECT_EQ(auftrag.GetLieferTermin().GetStart(), Y_Date(2025, 3, 3));
  EXPECT_FALSE(auftrag.GetPlanungsDaten(false).GetTermine().ContainsNachfassTermin());
  EXPECT_EQ(angebot.GetNachfassTermin().GetStart(), Y_Date(2025, 3, 3));
}

TEST_F(BelegWeg, AQuoteForAnInquiryKeepsItsValidityFollowUpDateAndTour) {
  const auto am = [](int tag) {
    Y_Termin termin;
    termin.MoveStartTo(Y_Date(2025, 3, tag));
    return termin;
  };
  auto& anfrage = Neu<Y_EingehendeAnfrage>();
  anfrage.GetPlanungsDaten(false).GetTermine().SetLieferTermin(am(31));
  Speichere();
  auto& angebot = Neu<Y_Angebot>();
  // This reference is used again after the takeover below, so dates and tour are checked in the
  // very data they were written to.
  Y_BelegPlanung& planung = angebot.GetPlanungsDaten(false);
  planung.GetTermine().SetNachfassTermin(am(3));
  planung.GetTermine().SetGueltigkeitsTermin(am(17));
  Y_Tour tour;
  tour.SetKid(Y_ID(7));
  planung.SetTourInfos(tour);
  // Only the delivery date comes from the inquiry. What the quote has of its own must survive, and
  // its price date is today although nobody has set one.
  ASSERT_TRUE(angebot.UebernehmeTermineAusVorgBeleg(&anfrage));
  EXPECT_EQ(angebot.GetLieferTermin().GetStart(), Y_Date(2025, 3, 31));
  EXPECT_EQ(angebot.GetNachfassTermin().GetStart(), Y_Date(2025, 3, 3));
  EXPECT_EQ(planung.GetTermine().GetGueltigkeitsTermin().GetStart(), Y_Date(2025, 3, 17));
  EXPECT_EQ(angebot.GetVerkaufsPreisTermin().GetStart(), Y_Date::GetCurrentDate());
  EXPECT_EQ(planung.GetTourInfos().GetKid(), Y_ID(7));
}

TEST_F(BelegWeg, ADateThatTheHostHasNotBeenToldOfOutlastsEachLookAtItsList) {
  // Types a delivery date into the planning data without telling the host; gedruckt below reads it
  // by way of GetPlanungsDaten(true).
  const auto tippe = [](IBeleg& beleg, const Y_Date& datum) {
    Y_Termin termin;
    termin.MoveStartTo(datum);
    beleg.GetPlanungsDaten(false).GetTermine().SetLieferTermin(termin);
  };
  const auto gedruckt = [](const IBeleg& beleg) { return beleg.GetPlanungsDaten(true).GetTermine().GetLieferTermin(); };
  auto& neuer = Neu<Y_Auftrag>();
  tippe(neuer, {2027, 3, 1});
  EXPECT_EQ(gedruckt(neuer).GetStart(), Y_Date(2027, 3, 1));
  auto& auftrag = SpeichereUndLade(neuer);
  EXPECT_EQ(gedruckt(auftrag).GetStart(), Y_Date(2027, 3, 1));
  tippe(auftrag, {2027, 3, 8});
  EXPECT_EQ(gedruckt(auftrag).GetStart(), Y_Date(2027, 3, 8));
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  ASSERT_TRUE(lieferschein.UebernehmeTermineAusVorgBeleg(&auftrag));
  EXPECT_EQ(lieferschein.GetLieferTermin().GetStart(), Y_Date(2027, 3, 8));

  Speichere();  // into the list, where the planners move it
  auftrag.ResetGpChanged();
  Y_BelegTerminListe termine;
  bool lesbar = true;
  // Plays the host. The lambda holds termine and lesbar by reference, so what the test does to
  // them later shows in the next answer. With lesbar off, a number stands where the list should
  // be, which cannot be read as one.
  SetAntwort(L"casesvc", L"$get_belegtermine", [&](const Y_ExchangeItemClass&, Y_ExchangeItemClass& answer) {
    if (lesbar) termine.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine"));
    else answer.AddItem(L"belegtermine", 5);
    answer.AddNew<Y_ExchangeItemClass>(L"tourinfo");
  });
  const auto plane = [&](AT_BelegTermin art, const Y_Date& datum) {
    termine.AddTail(Y_BelegTermin(art));
    termine.back().MoveStartTo(datum);
  };
  plane(AT_BelegTermin::LieferTermin, {2027, 3, 15});
  // Nothing is waiting to be told, so the date that the planners have moved in the list wins over
  // the typed 8 March.
  EXPECT_EQ(gedruckt(auftrag).GetStart(), Y_Date(2027, 3, 15));
  tippe(auftrag, {2027, 3, 22});
  plane(AT_BelegTermin::UserTermin, {2027, 3, 16});
  plane(AT_BelegTermin::UserTermin, {2027, 3, 17});
  // Now 22 March was typed, and the list still says 15 March. The typed date wins, but the two
  // user dates of the list are taken in. There must be 3 entries: the delivery date replaces the
  // one from the list and does not stand beside it.
  EXPECT_EQ(gedruckt(auftrag).GetStart(), Y_Date(2027, 3, 22));
  EXPECT_EQ(auftrag.GetPlanungsDaten(false).GetTermine().Anzahl(), 3);
  // First an answer that cannot be read, then a readable one that still has 15 March. Neither may
  // cost the order its typed date or its other entries, and repeated looks must not add any.
  for (const bool gelesen : {false, true}) {
    lesbar = gelesen;
    EXPECT_EQ(gedruckt(auftrag).GetStart(), Y_Date(2027, 3, 22));
    EXPECT_EQ(auftrag.GetPlanungsDaten(false).GetTermine().Anzahl(), 3);
    auftrag.ResetGpChanged();  // the list is told, and refuses it
  }
  termine.SetLieferTermin(auftrag.GetLieferTermin());  // now it takes it
  tippe(auftrag, {2027, 3, 29});
  EXPECT_EQ(gedruckt(auftrag).GetStart(), Y_Date(2027, 3, 29));
  termine.RemoveBelegTermin(AT_BelegTermin::LieferTermin);
  // A delivery date that has vanished from the list is gone in the order as well, even though 29
  // March had been typed.
  EXPECT_FALSE(gedruckt(auftrag).IsSet());

  termine.SetLieferTermin(auftrag.GetLieferTermin());
  auto& geladener = SpeichereUndLade(auftrag);  // which the list cannot tell of when it is first looked at
  // The date is typed while the list is unreadable. When the answer becomes readable again, it
  // must neither overwrite 5 April nor change the number of entries.
  lesbar = false;
  tippe(geladener, {2027, 4, 5});
  lesbar = true;
  EXPECT_EQ(gedruckt(geladener).GetStart(), Y_Date(2027, 4, 5));
  EXPECT_EQ(geladener.GetPlanungsDaten(false).GetTermine().Anzahl(), 3);

  termine.RemoveAll();
  auto& ungespeicherter = Neu<Y_Angebot>();
  // Even with an empty list, a look at the dates of a new quote must leave its price date at
  // today.
  ungespeicherter.GetPlanungsDaten(true);
  EXPECT_EQ(ungespeicherter.GetVerkaufsPreisTermin().GetStart(), Y_Date::GetCurrentDate());
}

TEST_F(BelegWeg, InvoiceForADeliveryNoteIsAddressedAsTheOrderSays) {
  // A copy of the client's data, so the switch takes effect only when it is saved below.
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetRechnungAnRechnungsAnschrift(true);
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  auto& auftrag = Auftrag(1);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  Y_Anschrift buchhaltung;
  buchhaltung.SetName(L"Buchhaltung");
  auftrag.SetRechnungsAnschrift(buchhaltung);

  auto& rechnung = Neu<Y_Rechnung>();
  EXPECT_EQ(rechnung.GetAnschrift().GetName(), L"Berger");
  // The note is addressed to the customer, yet the invoice gets the accounts department. The
  // billing address is taken from the order that the note refers to.
  ASSERT_TRUE(rechnung.UebernehmeAnschriftAusVorgBeleg(&lieferschein) &&
              rechnung.UebernehmeRechnungsAnschriftAusVorgBeleg(&lieferschein));
  EXPECT_EQ(rechnung.GetAnschrift().GetName(), L"Buchhaltung");
  EXPECT_EQ(rechnung.GetRechnungsAnschrift().GetName(), L"Buchhaltung");  // texts name it by a mark
  // A note without an order has no billing address to offer, so the invoice returns to the
  // customer's address and does not keep the one from before.
  ASSERT_TRUE(rechnung.UebernehmeAnschriftAusVorgBeleg(&Neu<Y_Lieferschein>()));
  EXPECT_EQ(rechnung.GetAnschrift().GetName(), L"Berger");
  // A production order that belongs to no order. Neither its note nor its positions can be taken
  // over, whether by a delivery note or by an outgoing purchase order.
  auto& ohneAuftrag = Neu<Y_BetriebsAuftrag>();
  EXPECT_FALSE(lieferschein.UebernehmeNotizAusVorgBeleg(&ohneAuftrag));
  EXPECT_FALSE(lieferschein.UebernehmeAllePositionenAusVorgBeleg(&ohneAuftrag, geaendert, {}));
  EXPECT_FALSE(Neu(L"Y_AusgehendeBestellung").UebernehmeAllePositionenAusVorgBeleg(&ohneAuftrag, geaendert, {}));
}

TEST_F(BelegWeg, OrderTakesEveryPartOfTheHead) {
  auto& angebot = Neu<Y_Angebot>();
  angebot.SetBezeichnung(L"Haus\nBerger", L"\n");
  angebot.SetGpAssignment(Y_ID(9002));
  ASSERT_TRUE(angebot.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr));
  auto& auftrag = Auftrag(1);
  // Runs through the parts by number up to ZahlungsBed. A part added to the enum behind it would
  // not be covered here. Without a predecessor each part must be refused, with one each must
  // succeed.
  for (int teil = 0; teil <= int(Y_BelegKopfTeil::ZahlungsBed); ++teil) {
    EXPECT_FALSE(auftrag.UebernehmeAusVorgBeleg(Y_BelegKopfTeil(teil), nullptr));
    EXPECT_TRUE(auftrag.UebernehmeAusVorgBeleg(Y_BelegKopfTeil(teil), &angebot)) << teil;
  }
  EXPECT_EQ(auftrag.GetBezeichnung(L" "), L"Haus Berger");
  ASSERT_TRUE(auftrag.SetGpAssignment(Y_ID(9002)));  // once more: the host has not heard of it yet
  EXPECT_TRUE(auftrag.HasGpChanged() && auftrag.HasDifferentGpAssignment());
  Y_Angebot ohneSummen(vorgang);  // it was never inserted
  EXPECT_TRUE(Verweigert(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&ohneSummen)));
  // 100 and not 119, because the order has taken over from the quote that no VAT is calculated.
  // The refused takeover just before has changed nothing.
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(100));
}

TEST_F(BelegWeg, ADocumentThatIsGivenItsOwnHeadStaysAsItIs) {
  auto& auftrag = Auftrag(1);
  auto rabatt = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), auftrag.GetSummenDaten());
  // 100 less 10 % is 90, with 19 % VAT 107.10. If the document took its own discount a second time
  // or cleared it before reading it, this sum would change.
  ASSERT_TRUE(rabatt->SetZuschlagProzentTo(-10) && auftrag.GetSummenDaten()->AppendEntry(std::move(rabatt)));
  for (int teil = 0; teil <= int(Y_BelegKopfTeil::ZahlungsBed); ++teil) {
    EXPECT_TRUE(auftrag.UebernehmeAusVorgBeleg(Y_BelegKopfTeil(teil), &auftrag) && auftrag.AktualisiereAlles()) << teil;
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(107.10)) << teil;
  }
}

// ---- Copies

TEST_F(BelegWeg, CopiedPositionsLeaveTheirSourceAlone) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  AddPosition(angebot, 1, 999)
      .SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_AlternativTextListe::GetIdDefaultAlternativenText()));
  auto& zweites = Neu<Y_Angebot>();
  // Only the regular line is copied, the optional one stays out. The copy gets an id of its own,
  // and the source does not count as taken over, as its status shows at the end.
  ASSERT_TRUE(zweites.KopiereAllePositionenAusVorgBeleg(&angebot, {}));
  EXPECT_EQ(zweites.GetCountPositionen(), 1);
  EXPECT_NE(Position(zweites).GetKid(), Position(angebot).GetKid());
  EXPECT_EQ(zweites.GetBelegSumme(Mandant), Betrag(238));
  EXPECT_TRUE(angebot.GetUebernahmeStatus().IsErfasst());

  // A copy outside the table: the new VAT key has no effect on the quote until UpdatePositionen
  // brings it in.
  const auto geaenderte = Position(zweites).CreateCopy(zweites.GetPositionsDaten());
  geaenderte->SetMwst(Stammdaten::Mwst7);
  Y_PositionsListe liste;
  liste.AddTail(geaenderte.get());
  // This line belongs to the other quote, so the whole update is refused. The valid change beside
  // it is not made either, and the sum stays at 238.
  liste.AddTail(&Position(angebot));
  EXPECT_FALSE(zweites.UpdatePositionen(liste));
  EXPECT_EQ(zweites.GetBelegSumme(Mandant), Betrag(238));
  liste.RemoveAll();
  liste.AddTail(geaenderte.get());
  ASSERT_TRUE(zweites.UpdatePositionen(liste));
  // The same change by itself is accepted: 200 at 7 % is 214.
  EXPECT_EQ(zweites.GetBelegSumme(Mandant), Betrag(214));
}

// The host copies it by itself, beside the line or into another document.
TEST_F(BelegWeg, ACopyOfABilledLineIsSoldAnew) {
  for (const bool mitCopyTail : {false, true}) {
    auto &auftrag = Auftrag(2), &zweiter = Neu<Y_Auftrag>();
    Folge<Y_Rechnung>(auftrag);
    // The copy goes once beside its billed original and once into an empty order. Both times just
    // its own 2 pieces are open and can be billed for 238, so it must not inherit that the
    // original has been billed.
    for (Y_Auftrag* const ziel : {&auftrag, &zweiter}) {
      Y_PosTab* const posTab = ziel->GetPositionsDaten();
      auto kopie = Position(auftrag).CreateCopy(posTab);
      ASSERT_TRUE(mitCopyTail ? posTab->CopyTail(std::move(kopie), {}) : posTab->AddTail(std::move(kopie)));
      ASSERT_TRUE(ziel->AktualisiereAlles());
      EXPECT_EQ(ziel->GetUebergebbarePosStkZahl(), 2);
      EXPECT_EQ(Folge<Y_Rechnung>(*ziel).GetBelegSumme(Mandant), Betrag(238));
    }
    EXPECT_NE(Position(auftrag, 0).GetKid(), Position(auftrag, 1).GetKid());
  }
}

TEST_F(BelegWeg, ALineThatIsTakenOutAndPutBackElsewhereIsTheSame) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  Folge<Y_Rechnung>(auftrag);
  AddPosition(auftrag, 1, 50);
  Y_PosTab& zeilen = *auftrag.GetPositionsDaten();
  // The line is taken out alive and put back at the end, so the new line is now first. The moved
  // one keeps its history: its 2 pieces stay billed, only the 1 new piece is open, and it still
  // knows the quote it came from.
  ASSERT_TRUE(zeilen.AddTail(zeilen.ExtractAliveAt(Y_ListPos(0))));
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 1);
  EXPECT_EQ(Position(auftrag, 1).GetVorgaengerBelegId(), angebot.GetKid());

  auto& guenstiges = Neu<Y_Angebot>();  // with a calculation of its own, which its order has not
  Y_KalkSchema schema = guenstiges.GetKalkulationsSchema();
  schema.SetMaterialGMKGesamt(0);
  ASSERT_TRUE(AddKonstruktion(guenstiges).ChangeAuswertungToKalkulation() &&
              guenstiges.ChangeKalkulationsSchemaTo(schema, nullptr));
  auto& bestellt = Folge<Y_Auftrag>(guenstiges);
  Y_PosTab& fenster = *bestellt.GetPositionsDaten();
  // The price of this window rests on the calculation of the quote. It must keep it when it is
  // moved and refreshed, or the order would cost something else than the quote.
  ASSERT_TRUE(fenster.AddTail(fenster.ExtractAliveAt(Y_ListPos(0))) && bestellt.AktualisiereAlles());
  EXPECT_EQ(bestellt.GetBelegSumme(Mandant), guenstiges.GetBelegSumme(Mandant));
}

TEST_F(BelegWeg, TakesBackWhatWasMadeForItsLinesBeforeTheyWereReplaced) {
  for (const bool vomHost : {false, true}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 2, 100);
    Y_PosTab* const posTab = angebot.GetPositionsDaten();
    // Both copies are made for the line before the positions are replaced, and they are put into
    // the table only afterwards.
    auto editor = posTab->pFirst()->CreateCopy(posTab), neue = posTab->pFirst()->CreateCopy(posTab);
    // The host brings a new table, which takes the place of the old one, so from here on posTab is
    // only compared and no longer used. Copying the quote into itself keeps the table and adds 2
    // pieces.
    ASSERT_TRUE(vomHost ? angebot.SetPositionen(posTab->CreateCopy(nullptr))
                        : angebot.KopiereAllePositionenAusVorgBeleg(&angebot, {}));
    EXPECT_EQ(angebot.GetPositionsDaten() == posTab, !vomHost) << "a host goes on with the table that it has given";
    editor->SetStueck(5);
    // The edited copy replaces the first line. The other has the same id as the line it was copied
    // from and needs a new one before it may stand beside it.
    ASSERT_TRUE(angebot.GetPositionsDaten()->UpdateAt(Y_ListPos(0), std::move(editor)) &&
                neue->ChangeIdTo(Y_KidFactory::GetNewKid()) && angebot.GetPositionsDaten()->AddTail(std::move(neue)) &&
                angebot.AktualisiereAlles());
    // The first line now has 5 pieces and the added one 2, which makes 7. Copying the quote into
    // itself has added 2 more, so 9 there.
    EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag((vomHost ? 7 : 9) * 119));
    // Lines made for the old table must have been taken over by the current one, or they would
    // point to a table they are not in.
    for (const IPositionEntry* zeile : *angebot.GetPositionsDaten())
      EXPECT_EQ(zeile->GetPosTab(), angebot.GetPositionsDaten());
  }
}

TEST_F(BelegWeg, LatestSupplementIsOneThatTheProcessHas) {
  auto& auftrag = Auftrag(1);
  Y_NachtragsText erster;
  erster.SetKid(Y_ID(4241));
  vorgang->GetNachtragsTexte().AddTail(erster);
  int rang = 0;
  const Y_NachtragsText* text = nullptr;
  // This supplement is not among the texts of the process, so the line alone yields no result,
  // although it is marked as a supplement.
  Position(auftrag).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(Y_ID(4242)));
  EXPECT_FALSE(auftrag.GetLatestNachtragInfos(rang, text));
  AddPosition(auftrag, 1, 10).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(erster.GetKid()));
  ASSERT_TRUE(auftrag.GetLatestNachtragInfos(rang, text));
  // The pointer leads to the entry in the list of the process and not to the local erster, which
  // was only the pattern for it.
  EXPECT_EQ(text, &vorgang->GetNachtragsTexte()[0]);
  // Afterwards no line counts as a supplement, not even the one whose text the process does not
  // know.
  ASSERT_TRUE(auftrag.ResetNachtragsPositionen(0));
  EXPECT_FALSE(auftrag.ContainsNachtragsPositionen());
}
}  // namespace
