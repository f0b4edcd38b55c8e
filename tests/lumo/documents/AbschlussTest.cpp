// Documents are closed, opened again, and cut off from one another: which pieces are left to whom.
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/subentries/YPositionsListe.h"
#include "support/TestUebernahme.h"

namespace {
using P = IPositionEntry;
using Zahlen = std::vector<int>;

// Follows the pieces of a position from document to document and checks who may still take them
// after a document was closed, reopened, returned or cut off from its predecessor. Tests pass
// pieces on with Nimm and Folge, often save and load everything, and then ask for counts, sums and
// successors. Delivering, billing, producing and crediting each have their own count of open
// pieces, so one piece can be used up for one step and open for another. Positions are mostly told
// apart by their number of pieces at 100.00, 119.00 with VAT.
class Abschluss : public TestUebernahme {
 protected:
  // A message left over fails the test, also one that nobody expected. Tests that provoke messages
  // therefore have to clear them after checking.
  void TearDown() override { EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen(); }

  // Makes a document with one position for each number and returns a Ref. The tests hold documents
  // this way across SpeichereUndLade, and use plain references only where nothing is loaded in
  // between.
  template <class Beleg>
  Ref<Beleg> Mit(const Zahlen& stuecke) {  // at 100.00 each
    auto& beleg = Neu<Beleg>();
    for (const int stueck : stuecke) AddPosition(beleg, stueck, 100);
    return Merke(beleg);
  }
  // Runs one of the document's searches, passed as a member pointer, and gives the full piece
  // count of each position found, not what is left of it. This tells positions apart only while
  // their counts differ.
  static Zahlen Welche(const IBeleg& beleg, bool (IBeleg::*suche)(Y_PositionsListe&) const) {
    Y_PositionsListe positionen;
    EXPECT_TRUE((beleg.*suche)(positionen));
    Zahlen stuecke;
    for (const P* position : positionen) stuecke.push_back(position->GetStueck());
    return stuecke;
  }
  // Numbers of the documents that follow, in the order of the Vorgang and with a space after each,
  // as in "B-3 B-4 ". Without a successor the text is empty.
  static std::string Nachfolger(const IBeleg& beleg) {
    Y_Kid_Set kids;
    EXPECT_TRUE(beleg.GetUebNachfolgerBelegeIds(kids));
    std::string nummern;
    for (const IBeleg* anderer : beleg.GetVorgang()->GetBelegIterator())
      if (kids.Contains(anderer->GetKid())) nummern += anderer->GetBelegNummer().ToUtf8() + " ";
    return nummern;
  }
  Y_BelegListe geaendert;
};

// One way to close one kind of document, and the kind that takes pieces from it.
struct Fall {
  const wchar_t *klasse, *nachfolger;
  bool (IBeleg::*schliesse)();
};
// googletest finds this by its name and the type of its argument, and shows the class instead of
// raw bytes when a case fails.
void PrintTo(const Fall& fall, std::ostream* out) { *out << Y_LStringW(std::wstring(fall.klasse)).ToUtf8(); }
class AbschlussJeArt : public Abschluss, public testing::WithParamInterface<Fall> {};

TEST_P(AbschlussJeArt, GivesUpWhatIsOpenUntilItIsReactivated) {
  const Y_LStringW nachfolger(std::wstring(GetParam().nachfolger));
  const auto beleg = Merke(Neu(Y_LStringW(std::wstring(GetParam().klasse))));
  AddPosition(*beleg, 5, 100);
  Nimm(Neu(nachfolger), Pos(*beleg), 2);
  // Two of five pieces are taken, and these are the three left. They are noted before closing, to
  // try afterwards whether someone who still holds the old list can use it.
  const Y_StkUebDataListe offene = Pos(*beleg).GetUebergebbareStk();

  ASSERT_TRUE(((*beleg).*GetParam().schliesse)());
  SpeichereUndLade();
  EXPECT_TRUE(beleg->IsInAktiv());
  EXPECT_EQ(beleg->GetVerworfenePosStkZahl(), 3);
  const auto rest = Merke(Neu(nachfolger));
  // The document has given up these three, so the old list must not get them any more.
  EXPECT_FALSE(Versuche(*rest, Pos(*beleg), offene));
  errors.Clear();

  ASSERT_TRUE(beleg->SetStateAfterReaktivierung());
  SpeichereUndLade();
  EXPECT_TRUE(beleg->GetUebernahmeStatus().IsTeilUebernommen());
  // After reopening, the three can be taken again, 3 * 119 = 357, and as nothing is left then, the
  // document closes by itself.
  NimmAlles(*rest, *beleg);
  EXPECT_EQ(rest->GetBelegSumme(Mandant), Betrag(357));
  EXPECT_TRUE(beleg->IsInAktiv());
}
// The main order appears twice, since cancelling it must give up its open pieces just as closing
// does.
INSTANTIATE_TEST_SUITE_P(Arten, AbschlussJeArt,
                         testing::Values(Fall{L"Y_Auftrag", L"Y_Rechnung", &IBeleg::SetStateAfterAbSchluss},
                                         Fall{L"Y_HauptAuftrag", L"Y_Auftrag", &IBeleg::SetStateAfterAbSchluss},
                                         Fall{L"Y_HauptAuftrag", L"Y_Auftrag", &IBeleg::SetStateAfterStornierung},
                                         Fall{L"Y_Lieferschein", L"Y_Rechnung", &IBeleg::SetStateAfterAbSchluss}));

TEST_F(Abschluss, WhatWasDeliveredOfAnOrderIsStillToBeBilled) {
  const auto auftrag = Mit<Y_Auftrag>({5});
  auto& schein = Neu<Y_Lieferschein>(&*auftrag);
  // Taken from the deliverable pieces, a count of its own: the two are delivered, but no one has
  // billed them yet.
  Nimm(schein, Pos(*auftrag), 2, &P::GetLieferbareStk);
  // Closing succeeds for both, but the two delivered pieces can't be given up before they are
  // billed. A hint says so, and both documents stay open.
  ASSERT_TRUE(auftrag->SetStateAfterAbSchluss() && schein.SetStateAfterAbSchluss());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_LIEFER"));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_AUFTRAG"));
  errors.Clear();
  EXPECT_TRUE(auftrag->IsAktiv() && schein.IsAktiv());

  // Billing the two, 238.00, settles the delivery note and with it the order, whose other three
  // pieces were given up on closing.
  EXPECT_EQ(Folge<Y_Rechnung>(schein).GetBelegSumme(Mandant), Betrag(238));
  EXPECT_TRUE(auftrag->IsInAktiv() && schein.IsInAktiv());
}

TEST_F(Abschluss, ADeliveredWindowThatAnInvoiceLeftOutForGoodIsBilledAfterAll) {
  const auto auftrag = Mit<Y_Auftrag>({2});
  auto& schein = Folge<Y_Lieferschein>(*auftrag, &*auftrag);
  const Y_StkUebDataListe offene = Pos(schein).GetUebergebbareStk();
  Y_PosUebDataListe auftraege;
  // The invoice takes the first of two pieces and names the last as left out for good, so the
  // delivery note counts it as given up instead of open.
  auftraege.AddTail(Y_PosUebData(Pos(schein).GetKid(), offene.First(1)));
  auftraege.pFirst()->Verworfene.push_back(offene.back());
  ASSERT_TRUE(Neu<Y_Rechnung>().UebernehmePositionenAusBeleg(&schein, geaendert, auftraege));
  EXPECT_EQ(schein.GetVerworfenePosStkZahl(), 1);
  // Reopening brings that piece back, and a second invoice bills just this one.
  ASSERT_TRUE(schein.SetStateAfterReaktivierung());
  EXPECT_EQ(Folge<Y_Rechnung>(schein).GetBelegSumme(Mandant), Betrag(119));
}

// The positions are known by their piece counts.
TEST_F(Abschluss, EachStepIsOfferedThePositionsThatAreLeftForIt) {
  const auto angebot = Mit<Y_Angebot>({1, 2, 3});
  const auto auftrag = Merke(Folge<Y_Auftrag>(*angebot));
  // This position didn't come from the offer, so it is missing among those taken over and present
  // among those that can be passed on.
  AddPosition(*auftrag, 4, 100);
  // Each position is used by another step: the first goes into production, the second into a
  // contract, the third is billed in full and the fourth only with one of its four pieces.
  Nimm(Neu<Y_BetriebsAuftrag>(&*auftrag), Pos(*auftrag, 0), 1, &P::GetAnBAUebergebbareStk);
  Nimm(Neu<Y_Vertrag>(), Pos(*auftrag, 1), 2, &P::GetAnVertragUebergebbareStk);
  const auto rechnung = Merke(Neu<Y_Rechnung>());
  Nimm(*rechnung, Pos(*auftrag, 2), 3);
  Nimm(*rechnung, Pos(*auftrag, 3), 1);
  // The invoice's first position is credited in full, which leaves its second, of one piece, to be
  // credited.
  Nimm(Neu<Y_Gutschrift>(&*rechnung), Pos(*rechnung, 0), 3, &P::GetGutschreibbareStk);
  SpeichereUndLade();

  EXPECT_EQ(Welche(*angebot, &IBeleg::GetUebernehmbarePositionen), Zahlen{});
  EXPECT_EQ(Welche(*auftrag, &IBeleg::GetAusVorgBelegUebernommePositionen), (Zahlen{1, 2, 3}));
  // Only the position of three pieces is missing here. Production and contract use up nothing that
  // is to be billed, and the fourth position still has three pieces open.
  EXPECT_EQ(Welche(*auftrag, &IBeleg::GetUebernehmbarePositionen), (Zahlen{1, 2, 4}));
  EXPECT_EQ(Welche(*auftrag, &IBeleg::GetAnBaUebergebbarePositionen), (Zahlen{2, 3, 4}));
  EXPECT_EQ(Welche(*auftrag, &IBeleg::GetAnVertragUebergebbarePositionen), (Zahlen{1, 3, 4}));
  EXPECT_EQ(Welche(*auftrag, &IBeleg::GetBeschaffbarePositionen), (Zahlen{2, 3, 4}));
  EXPECT_EQ(Welche(*rechnung, &IBeleg::GetGutschreibbarePositionen), Zahlen{1});
}

TEST_F(Abschluss, APositionAddedToAReservedOrderIsReservedByAnUpdate) {
  const auto auftrag = Mit<Y_Auftrag>({2});
  ASSERT_TRUE(auftrag->SetStateAfterKapaReservierung());
  AddPosition(*auftrag, 3, 100);
  // Adding a position reserves nothing by itself. The update below must bring the count from 2 to
  // 5.
  EXPECT_EQ(auftrag->GetReserviertePosStkZahl(), 2);
  ASSERT_TRUE(auftrag->SetStateAfterUpdateKapaReservierung());
  SpeichereUndLade();
  EXPECT_EQ(auftrag->GetReserviertePosStkZahl(), 5);
  EXPECT_TRUE(auftrag->GetBetriebsStatus().IstReserviert());
}

TEST_F(Abschluss, AMainOrderKeepsItsPartnerAndGivesBackWhatNoOrderHas) {
  const auto angebot = Mit<Y_Angebot>({5, 2});
  angebot->SetGpAssignment(Y_ID(9002));
  angebot->SetBezeichnung(L"Haus Nord", L"|");
  const auto haupt = Merke(Folge<Y_HauptAuftrag>(*angebot));
  // Partner and description are taken over by calls of their own, apart from the positions that
  // Folge has passed on.
  ASSERT_TRUE(haupt->UebernehmeGpAssignmentAusVorgBeleg(&*angebot) &&
              haupt->UebernehmeBezeichnungAusVorgBeleg(&*angebot));
  EXPECT_EQ(haupt->GetGpId(), X_Id(Kunde));
  EXPECT_EQ(haupt->GetBezeichnung(L"|"), L"Haus Nord");

  // An order takes two of the first five pieces. The main order can then return the other three
  // and the whole second position, so the offer has 3 + 2 = 5 open again and one position of two
  // pieces stays here.
  Nimm(Neu<Y_Auftrag>(), Pos(*haupt), 2, &P::GetAnAuftragAusHAUebergebbareStk);
  GibAllesZurueck(*haupt, *angebot);
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*haupt), Zahlen{2});
  EXPECT_EQ(haupt->GetBelegSumme(Mandant), Betrag(238));
  EXPECT_EQ(Welche(*haupt, &IBeleg::GetAbrechenbarePositionen), Zahlen{2});
  EXPECT_EQ(angebot->GetUebergebbarePosStkZahl(), 5);
}

TEST_F(Abschluss, CopiesOfAPartialOrderGetWhatTheMainOrderHasLeft) {
  const auto haupt = Mit<Y_HauptAuftrag>({5});
  const auto erster = Merke(Neu<Y_Auftrag>());
  Nimm(*erster, Pos(*haupt), 2, &P::GetAnAuftragAusHAUebergebbareStk);
  Folge<Y_Lieferschein>(*erster, &*erster);

  std::vector<Ref<IBeleg>> kopien;
  // What each copy should get. The first order took two of five, so the first copy finds its two,
  // the second only one and the third none.
  for (const int stueck : {2, 1, 0}) {
    auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &*erster);
    // The reference is taken from *neu before the pointer is moved into the Vorgang, as neu is
    // empty afterwards.
    const auto kopie = kopien.emplace_back(Merke(*neu));
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), false) &&
                haupt->SynchePositionenMitFolgeBeleg(&*kopie, geaendert, true));
    SpeichereUndLade();
    EXPECT_EQ(kopie->GetLieferbarePosStkZahl(), stueck);
    EXPECT_EQ(kopie->GetBelegSumme(Mandant), Betrag(119) * stueck);
  }
  Y_BelegListe teilAuftraege;
  ASSERT_TRUE(Y_VorgangManager::ErmittleTeilAuftraegeFuerHauptAuftragsPosition(&Pos(*haupt), vorgang, teilAuftraege));
  // The first order and two copies. The third copy got no pieces and isn't counted, although it is
  // in the Vorgang.
  EXPECT_EQ(teilAuftraege.Anzahl(), 3);
  EXPECT_TRUE(haupt->IsInAktiv());

  GibAllesZurueck(*kopien[0], *haupt);
  EXPECT_EQ(haupt->GetAnAuftragAusHAUebergebbarePosStkZahl(), 2);
}

TEST_F(Abschluss, AFinalInvoiceThatIsCutOffKeepsItsAmountAndFreesItsSources) {
  for (const bool mitHauptAuftrag : {false, true}) {
    SCOPED_TRACE(mitHauptAuftrag);
    const auto auftrag = Merke(mitHauptAuftrag ? Neu(L"Y_HauptAuftrag") : Neu(L"Y_Auftrag"));
    // A main order keeps the pieces for its own invoices in a separate count. The member pointer
    // lets the same steps run against either kind.
    const Stuecke offene = mitHauptAuftrag ? &P::GetAnRechnungAusHAUebergebbareStk : &P::GetUebergebbareStk;
    AddPosition(*auftrag, 2, 100);
    AddPosition(*auftrag, 3, 100);
    const auto teil = Merke(Neu<Y_TeilRechnung>(&*auftrag));
    Nimm(*teil, Pos(*auftrag, 0), 2, offene);
    Nimm(*teil, Pos(*auftrag, 1), 1, offene);
    const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*auftrag));
    SetzeFort(*schluss);
    // The final invoice has the three pieces of the partial invoice already, through SetzeFort,
    // and adds the last two of the order.
    Nimm(*schluss, Pos(*auftrag, 1), 2, offene);
    EXPECT_TRUE(schluss->HasVorgaengerTeilRechnung());
    EXPECT_EQ(Nachfolger(*teil), schluss->GetBelegNummer().ToUtf8() + " ");

    // Cuts the final invoice off from its predecessors one by one. Its pieces and its deduction
    // have to stay as they are, while the sources get back what it had taken from them.
    for (const Y_ID& kid : schluss->GetVorgaengerBelegIds())
      EXPECT_TRUE(schluss->TrenneAllePositionenVomVorgaenger(&GetBeleg(kid), geaendert, false, false));
    SpeichereUndLade();
    // 2 and 1 + 2 pieces. Five would cost 595.00, less 357.00 for the partial invoice, so 238.00
    // remain.
    EXPECT_EQ(StueckZahlen(*schluss), (Zahlen{2, 3}));
    EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(238));
    EXPECT_EQ(teil->GetUebergebbarePosStkZahl(), 3);
    // The first position is still held by the partial invoice. Of the second, the two pieces that
    // the final invoice took directly are free again.
    EXPECT_EQ((Pos(*auftrag, 0).*offene)().Anzahl(), 0);
    EXPECT_EQ((Pos(*auftrag, 1).*offene)().Anzahl(), 2);
  }
}

TEST_F(Abschluss, AFinalInvoiceBillsOfAWholeOrderWhatItsMainOrderHasNotBilledItself) {
  const auto haupt = Merke(Neu<Y_HauptAuftrag>());
  AddPosition(*haupt, 3, 100);
  AddPosition(*haupt, 1, 50);
  const auto teil = Merke(Neu<Y_TeilRechnung>(&*haupt));
  Nimm(*teil, Pos(*haupt, 0), 1, &P::GetAnRechnungAusHAUebergebbareStk);
  Nimm(*teil, Pos(*haupt, 1), 1, &P::GetAnRechnungAusHAUebergebbareStk);
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  // The order gets all pieces of the main order, also the two that the partial invoice has billed,
  // since passing them to an order is counted apart from billing.
  NimmAlles(*auftrag, *haupt);
  const auto schluss = Merke(Neu<Y_SchlussRechnung>(&*haupt));
  SetzeFort(*schluss);
  SpeichereUndLade();
  NimmAlles(*schluss, *auftrag);
  // Three and one are shown, but one of each was billed with the partial invoice: 350.00 less
  // 150.00 leaves 200.00, 238.00 with VAT. Adding the order's pieces to those already taken over
  // would give five positions' worth too many.
  EXPECT_EQ(StueckZahlen(*schluss), (Zahlen{3, 1}));
  EXPECT_EQ(schluss->GetBelegSumme(Mandant), Betrag(238));
}

TEST_F(Abschluss, ADeliveryNoteIsFollowedByTheInvoiceOfItsOrderOrByItsOwn) {
  const auto auftrag = Mit<Y_Auftrag>({2});
  auto& schein = Folge<Y_Lieferschein>(*auftrag, &*auftrag);
  EXPECT_EQ(Nachfolger(schein), "");
  // Numbers are given in the order of creation: the order is B-1, the delivery note B-2, this
  // invoice B-3 and the next B-4. The delivery note is followed by the first invoice of its order,
  // although that has taken nothing from it.
  Neu<Y_TeilRechnung>(&*auftrag);
  Neu<Y_SchlussRechnung>(&*auftrag);
  EXPECT_EQ(Nachfolger(schein), "B-3 ");

  const auto ohneAuftrag = Mit<Y_Lieferschein>({1});
  Folge<Y_Rechnung>(*ohneAuftrag);
  EXPECT_EQ(Nachfolger(*ohneAuftrag), "B-6 ");

  const auto zusatz = Mit<Y_Lieferschein>({1});
  const auto zweiter = Mit<Y_Auftrag>({1});
  // This delivery note has no order. What follows it is the invoice that took its piece, even
  // though that belongs to another order.
  Nimm(Neu<Y_SchlussRechnung>(&*zweiter), Pos(*zusatz), 1);
  EXPECT_EQ(Nachfolger(*zusatz), "B-9 ");

  NimmAlles(schein, *zweiter);
  EXPECT_EQ(Nachfolger(schein), "B-3 ") << "also with a window of another order";
  // A heading stays behind when the pieces go back to the order. It must not make B-3 count as a
  // successor still.
  auto ueberschrift = std::make_unique<Y_TextEntry>(Y_KidFactory::GetNewKid(), schein.GetPositionsDaten());
  ASSERT_TRUE(schein.GetPositionsDaten()->AddTail(std::move(ueberschrift)));
  GibAllesZurueck(schein, *auftrag);
  EXPECT_EQ(Nachfolger(schein), "") << "it can be deleted, once the other window is back";
}

// Else the order would be offered to partial invoices, which bill it once more.
TEST_F(Abschluss, AnInvoiceOfTheSecondDeliveryStaysWithItsOrderWhenTheFirstItBeganWithIsDeleted) {
  const auto auftrag = Mit<Y_Auftrag>({2});
  const auto erste = Merke(Neu<Y_Lieferschein>(&*auftrag)), zweite = Merke(Neu<Y_Lieferschein>(&*auftrag));
  for (const auto& schein : {erste, zweite}) Nimm(*schein, Pos(*auftrag), 1, &P::GetLieferbareStk);
  // Begins with the first delivery note but bills the second, so what it follows and what it bills
  // are different documents.
  const auto rechnung = Merke(Neu<Y_Rechnung>(&*erste));
  NimmAlles(*rechnung, *zweite);
  GibAllesZurueck(*erste);
  // The id is copied, so that it doesn't depend on the document that is being deleted.
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erste->GetKid())) && rechnung->AktualisiereAlles());
  // B-3 is the second delivery note and B-4 the invoice, which must still be found from the order
  // after B-2, where it began, is gone.
  EXPECT_EQ(Nachfolger(*auftrag), "B-3 B-4 ");
  EXPECT_TRUE(rechnung->SupportsRueckUebergabe());
  GibAllesZurueck(*rechnung);
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 2);
}

TEST_F(Abschluss, ADownPaymentByPositionsCountsItsRowsAndAsksItsOrderForTheRest) {
  const auto auftrag = Mit<Y_Auftrag>({2, 3});
  AddKonstruktion(*auftrag);
  // The data source is set in the order's position alone, so the down payment can know of it only
  // by asking its order.
  Pos(*auftrag).GetDaten().m_datengeber = Stammdaten::Datengeber;
  const auto abschlag = Merke(Neu<Y_AbschlagsZahlung>(&*auftrag));
  // Position mode comes first, as the down payment is to take pieces and not a mere amount.
  abschlag->SetPosMode(true);
  Nimm(*abschlag, Pos(*auftrag, 0), 2);
  Nimm(*abschlag, Pos(*auftrag, 1), 1);
  SpeichereUndLade();
  EXPECT_TRUE(abschlag->ContainsUebernommenePositionen());
  // Two pieces of the first position and one of the second.
  EXPECT_EQ(abschlag->GetAusVorgaengerUebernommenePosStkZahl(auftrag->GetKid()), 3);
  Y_Kid_Set datengeber;
  Y_String_Set module;
  ASSERT_TRUE(abschlag->GetContainedDatengeber(datengeber) && abschlag->GetTechnikPosInfos(module));
  EXPECT_TRUE(datengeber.Contains(Stammdaten::Datengeber));
  EXPECT_EQ(module.Anzahl(), 2);

  // The reset cuts the link to the order's pieces but not the amount billed: 3 * 119 = 357 stays.
  ASSERT_TRUE(abschlag->SetStateAfterReset());
  EXPECT_FALSE(abschlag->ContainsUebernommenePositionen());
  EXPECT_EQ(abschlag->GetBelegSumme(Mandant), Betrag(357));
}

// The order may be gone, or locked.
TEST_F(Abschluss, NoFurtherInvoiceFollowsTheFinalOneAlsoWithoutTheirOrder) {
  const IBeleg& auftrag = Neu<Y_Auftrag>();
  // A copy of the id, because the order is deleted before it is used again.
  const Y_ID bezug = auftrag.GetKid();
  Neu<Y_TeilRechnung>(&auftrag);
  Neu<Y_SchlussRechnung>(&auftrag);
  ASSERT_TRUE(vorgang->DeleteBeleg(bezug));
  auto weitere = std::make_unique<Y_SchlussRechnung>(Y_KidFactory::GetNewKid());
  // Still names the deleted order. The final invoice before it has the same reference, and by that
  // the new one must be refused, since the order can no longer be asked.
  weitere->SetReferenzBelegId(bezug);
  EXPECT_FALSE(vorgang->InsertBeleg(std::move(weitere), true));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_RECHNUNG_NACH_SCHLUSSRECHNUNG")) << GetMeldungen();
  errors.Clear();
}
}  // namespace
