// Which documents a process allows next, and what they refer to.
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/status/YPosUebData.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAtVkBelegKomponente.h"
#include "support/TestUebernahme.h"

namespace {
using Manager = Y_VorgangManager;

// Each test builds up one process through the inherited helpers and asks the static Manager
// functions what it allows next. Documents are numbered B-1, B-2 and so on as they are made, so
// the order of the Neu and Folge calls fixes the numbers in the expected strings. A document put
// in between shifts all later ones.
class Regeln : public TestUebernahme {
 protected:
  // The first letters of what may be made: Abschlag, Teilrechnung, Schlussrechnung, Rechnung, Hauptauftrag, Vertrag.
  std::string Erlaubt() const {
    // The letters are added in one fixed order, A T S R H V, so a single comparison covers what is
    // refused as well as what is allowed.
    std::string arten;
    if (Manager::CanEnableAbschlagsZahlungCreation(vorgang, false)) arten += 'A';
    if (Manager::CanEnableTeilRechnungCreation(vorgang)) arten += 'T';
    if (Manager::CanEnableSchlussRechnungCreation(vorgang)) arten += 'S';
    if (Manager::CanEnableRechnungCreation(vorgang)) arten += 'R';
    if (Manager::CanEnableHauptAuftragCreation(vorgang)) arten += 'H';
    if (Manager::CanEnableVertragCreation(vorgang)) arten += 'V';
    return arten;
  }
  // Each number is followed by a space, so an empty list gives an empty string and the texts of
  // two lists can simply be joined. The order of the list is kept, which means that the tests
  // check it too.
  static std::string Nummern(const auto& belege) {
    std::string text;
    for (const auto* beleg : belege) text += beleg->GetBelegNummer().ToUtf8() + " ";
    return text;
  }
};

TEST_F(Regeln, AnOrderIsBilledAlongItsChain) {
  // With no document yet there is nothing that a chain could bill, so A, T and S are missing.
  EXPECT_EQ(Erlaubt(), "RHV");
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  // The order opens the chain with A and T and rules out a main order. S has to wait until there
  // is something to conclude.
  EXPECT_EQ(Erlaubt(), "ATRV");

  Neu<Y_AbschlagsZahlung>(&auftrag);
  const auto& zweite = Neu<Y_AbschlagsZahlung>(&auftrag);
  EXPECT_EQ(Erlaubt(), "ATSRV");
  Y_ID letzte;
  // Both advance payments belong to the same order, so the search by the order's id has to choose
  // the later one.
  ASSERT_TRUE(Manager::ErmittleLetzteAbschlagsZahlung(vorgang, auftrag.GetKid(), letzte));
  EXPECT_EQ(letzte, zweite.GetKid());

  const auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  // A partial invoice ends the advance payments, so A goes while T and S stay.
  EXPECT_EQ(Erlaubt(), "TSRV");
  const auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  // The chain is now two advance payments, a partial invoice and the final one. The predecessor is
  // the nearest link, and it is the very same object, not a copy.
  EXPECT_EQ(Manager::ErmittleVorgaengerBelegFuerSchlussRechnung(vorgang, &schluss), &teil);
  EXPECT_EQ(Erlaubt(), "RV");
  // The same answer is expected after loading, so the rules must not depend on anything that is
  // held in memory alone.
  SpeichereUndLade();
  EXPECT_EQ(Erlaubt(), "RV");
}

TEST_F(Regeln, WhatWasDeliveredOnTopOfABilledCallOffCanBeBilled) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 2, 100);
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::MultiGp()));
  auto& lieferung = Folge<Y_Lieferschein>(Folge<Y_Auftrag>(hauptAuftrag));
  EXPECT_TRUE(Manager::CanEnableRechnungCreation(vorgang));
  Folge<Y_Rechnung>(lieferung);
  EXPECT_FALSE(Manager::CanEnableRechnungCreation(vorgang));
  AddPosition(lieferung, 1, 50);
  EXPECT_TRUE(Manager::CanEnableRechnungCreation(vorgang));
  // The delivery is now worth 2 x 100 + 1 x 50 = 250, but the first invoice has taken 200 of it.
  // The second one gets only the added position, hence 50.
  EXPECT_EQ(Folge<Y_Rechnung>(lieferung).GetBelegNettoSumme(Mandant), Betrag(50));
  EXPECT_FALSE(Manager::CanEnableRechnungCreation(vorgang));
}

// Positions keep their ids on their way, so two orders from one quote have the same.
TEST_F(Regeln, ADeliveryNoteBelongsToTheOrdersThatItDelivers) {
  auto& angebot = Neu<Y_Angebot>();
  for (int i = 0; i < 2; ++i) AddPosition(angebot, 2, 100);
  auto &einer = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  auto& lieferung = Neu<Y_Lieferschein>();
  // Hands over a single piece: the position's id is paired with the first of the pieces that the
  // source can still give away. A second call for the same position therefore gets the next piece.
  const auto nimm = [](IBeleg& ziel, const IBeleg& quelle, int position) {
    const IPositionEntry& eine = *quelle.GetPositionsDaten()->pElement(position);
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(eine.GetKid(), eine.GetUebergebbareStk().First(1)));
    Y_BelegListe geaendert;
    return ziel.UebernehmePositionenAusBeleg(const_cast<IBeleg*>(&quelle), geaendert, auftraege);
  };
  // The quote has two pieces in each of two positions, and each order takes one piece of each.
  // Afterwards both orders hold both position ids, and the quote has nothing left.
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&einer, &anderer})
    for (const int position : {0, 1}) ASSERT_TRUE(nimm(*auftrag, angebot, position)) << GetMeldungen();
  // The one delivery note takes position 0 from the one order and position 1 from the other. By
  // their ids alone, all four order positions would seem to be delivered by it.
  ASSERT_TRUE(nimm(lieferung, einer, 0) && nimm(lieferung, anderer, 1)) << GetMeldungen();
  // The call is expected to succeed even where it finds nothing, so a count of 0 means that there
  // is no delivery, not that the search failed.
  const auto lieferscheine = [&](const IBeleg& auftrag, int position) {
    Y_BelegListe belege;
    EXPECT_TRUE(Manager::ErmittleLieferscheineFuerAuftragsPosition(auftrag.GetPositionsDaten()->pElement(position),
                                                                   vorgang, belege));
    return belege.Anzahl();
  };
  EXPECT_EQ(lieferscheine(einer, 0), 1);
  EXPECT_EQ(lieferscheine(einer, 1), 0);
  EXPECT_EQ(lieferscheine(anderer, 0), 0);
  EXPECT_EQ(lieferscheine(anderer, 1), 1);

  Y_BelegListe geaendert;  // the rest of the one: there is none of what was delivered before
  ASSERT_TRUE(Neu<Y_Lieferschein>().UebernehmeAllePositionenAusVorgBeleg(&einer, geaendert, {})) << GetMeldungen();
  // Position 0 had only one piece, and that was already delivered, so the new note does not count
  // for it. Position 1 goes from 0 to 1.
  EXPECT_EQ(lieferscheine(einer, 0), 1);
  EXPECT_EQ(lieferscheine(einer, 1), 1);
}

TEST_F(Regeln, AMainOrderIsBilledAsAWholeAndComesBackWithItsBillingKind) {
  // Only the id is kept, because the main order is deleted further down and then brought back.
  const Y_ID haupt = Neu<Y_HauptAuftrag>().GetKid();
  Neu<Y_Auftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::SingleGp()));
  // Settled with a single partner, the process offers the chain but no plain invoice, even though
  // there is an order.
  EXPECT_EQ(Erlaubt(), "ATS");
  Y_Kid_Set bezug;
  // The process has an order as well, but a partial invoice is to refer to the main order alone.
  ASSERT_TRUE(Manager::ErmittleBezugsAuftraegeFuerTeilRechnung(vorgang, bezug));
  EXPECT_EQ(bezug, Y_Kid_Set(std::array{haupt}));
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  EXPECT_EQ(Erlaubt(), "ATSR");  // and its buyers pay for what they have called off
  ASSERT_TRUE(Manager::ErmittleBezugsAuftraegeFuerTeilRechnung(vorgang, bezug));
  EXPECT_EQ(bezug, Y_Kid_Set(std::array{haupt}));

  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::MultiGp()));
  // With several partners there is no final invoice for the whole, so S goes, while R stays.
  EXPECT_EQ(Erlaubt(), "ATR");
  // Saving comes before the deletion, so that rejecting the changes has a state with the main
  // order and its MultiGp to return to.
  Speichere();
  ASSERT_TRUE(vorgang->DeleteBeleg(haupt));
  // Without its main order the process falls back to SingleGp. Rejecting the changes has to
  // restore the billing kind along with the document.
  EXPECT_TRUE(!vorgang->ContainsHauptAuftrag() && vorgang->GetAbrechnungsArt().IstSingleGp());
  ASSERT_TRUE(vorgang->RejectChangesBelege());
  EXPECT_TRUE(vorgang->ContainsHauptAuftrag() && vorgang->GetAbrechnungsArt().IstMultiGp());
}

TEST_F(Regeln, ABillOfQuantitiesIsSettledOnceUnlessAnInvoiceHasBilledIt) {
  // Asks anew at every call, since each step below changes the answer for the same process.
  const auto erlaubt = [&] { return Manager::CanEnableLvAbrechnungCreation(vorgang); };
  const auto& haupt = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::SingleGp()));
  EXPECT_FALSE(erlaubt());
  Neu(L"Y_LeistungsVerzeichnis");
  EXPECT_TRUE(erlaubt());
  const Y_ID abrechnung = Neu(L"Y_LvAbrechnung").GetKid();
  EXPECT_FALSE(erlaubt());
  // Deleting the settlement opens the way for another one, so the rule looks at the documents that
  // are there now, not at whether there has ever been one.
  ASSERT_TRUE(vorgang->DeleteBeleg(abrechnung));
  EXPECT_TRUE(erlaubt());
  // From here on it is the partial invoice that blocks the settlement, as the earlier one has been
  // deleted.
  Neu<Y_TeilRechnung>(&haupt);
  EXPECT_FALSE(erlaubt());
}

TEST_F(Regeln, AMainOrderIsBilledAsTheCompanyUsuallyDoes) {
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber());
  // The company has to be saved before the main order is made, because the process gets its
  // billing kind from there: the test never calls SetAbrechnungsArt itself.
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  Neu<Y_HauptAuftrag>();
  EXPECT_TRUE(vorgang->GetAbrechnungsArt().IstErwerber());
}

// Beside a main order too, where an invoice has to come from one of its orders
TEST_F(Regeln, AnOrderCanBeBilledUntilNothingIsLeft) {
  Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::MultiGp()));
  auto& auftrag = Neu<Y_Auftrag>();
  const IPositionEntry& fenster = AddPosition(auftrag, 2, 100);
  // Two pieces, one for each round: after the first invoice one is left and R stays, after the
  // second nothing is left and R goes too. A and T are already gone after the first.
  for (const std::string erlaubt : {"R", ""}) {
    Y_PosUebDataListe eines;
    // The available pieces are read again in each round, so the second round gets the piece that
    // the first has left over.
    eines.AddTail(Y_PosUebData(fenster.GetKid(), fenster.GetUebergebbareStk().First(1)));
    Y_BelegListe geaendert;
    ASSERT_TRUE(Neu<Y_Rechnung>().UebernehmePositionenAusBeleg(&auftrag, geaendert, eines)) << GetMeldungen();
    EXPECT_EQ(Erlaubt(), erlaubt);
  }
}

TEST_F(Regeln, EachKindIsOfferedItsSourcesWhileTheyHavePiecesForIt) {
  // Keeps two results apart: "none" means that the call returned false, an empty text that it
  // succeeded but had nothing to offer.
  const auto quellen = [&](const IBeleg& ziel) {
    Y_BelegListe belege;
    return Manager::ErmittleInZielBelegUebernehmbareBelege(&ziel, vorgang, false, belege) ? Nummern(belege) : "none";
  };
  // Does the same for the functions that offer documents only as a whole. They share one
  // signature, so the function itself is passed in.
  const auto ganze = [&](auto ermittle, const auto& ziel) {
    Y_BelegListe belege;
    return ermittle(&ziel, vorgang, belege) ? Nummern(belege) : "none";
  };
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddPosition(erster, 2, 100);
  AddPosition(zweiter, 2, 100);
  auto &schein = Neu<Y_Lieferschein>(), &zumErsten = Neu<Y_Lieferschein>(&erster);
  auto& fertigung = Neu<Y_BetriebsAuftrag>(&erster);
  auto& vertrag = Neu<Y_Vertrag>();
  EXPECT_EQ(quellen(schein), "B-1 B-2 ");
  EXPECT_EQ(quellen(vertrag), "B-1 B-2 ");
  EXPECT_EQ(quellen(Neu<Y_Gutschrift>()), "none");
  // The production order was made for the first order, so it is not offered B-2, although that is
  // open as well.
  EXPECT_EQ(ganze(Manager::ErmittleInBetriebsAuftragKomplettUebernehmbareBelege, fertigung), "B-1 ");

  Y_BelegListe geaendert;
  ASSERT_TRUE(fertigung.UebernehmeAllePositionenAusVorgBeleg(&erster, geaendert, {}));
  EXPECT_EQ(ganze(Manager::ErmittleInBetriebsAuftragKomplettUebernehmbareBelege, fertigung), "");
  // Going into production uses up none of the pieces that can be delivered. The order B-1 is still
  // offered, and so is its production order B-5.
  EXPECT_EQ(ganze(Manager::ErmittleInLieferscheinKomplettUebernehmbareBelege, zumErsten), "B-1 B-5 ");

  ASSERT_TRUE(zumErsten.UebernehmeAllePositionenAusVorgBeleg(&erster, geaendert, {}));
  // All of B-1 is now in the other delivery note, so only B-2 is left for this one.
  EXPECT_EQ(quellen(schein), "B-2 ");
  // B-5 goes together with B-1: they stand for the same pieces, and those have been delivered.
  EXPECT_EQ(ganze(Manager::ErmittleInLieferscheinKomplettUebernehmbareBelege, zumErsten), "");
  const auto& abschlag = Neu<Y_AbschlagsZahlung>(&erster);
  EXPECT_EQ(quellen(abschlag), "B-1 B-4 ");
  // As a whole the contract is offered only B-2, since B-1 has already been delivered.
  EXPECT_EQ(ganze(Manager::ErmittleInVertragKomplettUebernehmbareBelege, vertrag), "B-2 ");
  const auto& teil = Neu<Y_TeilRechnung>(&erster);
  // A later link closes the one before it: once there is a partial invoice, the advance payment is
  // offered nothing more. The final invoice does the same to the partial one below.
  EXPECT_EQ(quellen(abschlag), "");
  EXPECT_EQ(quellen(teil), "B-1 B-4 ");
  EXPECT_EQ(quellen(Neu<Y_SchlussRechnung>(&erster)), "B-1 B-4 ");
  EXPECT_EQ(quellen(teil), "");
}

TEST_F(Regeln, AsAWholeAQuoteIsOfferedUntilItIsSettledAndAnOrderUntilItIsDelivered) {
  const auto ganze = [&](auto ermittle, const auto& ziel) {
    Y_BelegListe belege;
    return ermittle(&ziel, vorgang, belege) ? Nummern(belege) : "none";
  };
  auto &erstes = Neu<Y_Angebot>(), &zweites = Neu<Y_Angebot>();
  AddPosition(erstes, 2, 100);
  AddPosition(zweites, 2, 100);
  auto& auftrag = Folge<Y_Auftrag>(erstes);  // B-3
  // All of B-1 went into B-3, so only the second quote can still be taken over whole.
  EXPECT_EQ(ganze(Manager::ErmittleInAuftragKomplettUebernehmbareBelege, auftrag), "B-2 ");
  Folge<Y_Auftrag>(zweites);  // B-4
  EXPECT_EQ(ganze(Manager::ErmittleInAuftragKomplettUebernehmbareBelege, auftrag), "");

  const auto& schein = Neu<Y_Lieferschein>();
  EXPECT_EQ(ganze(Manager::ErmittleInLieferscheinKomplettUebernehmbareBelege, schein), "B-3 B-4 ");
  Folge<Y_Lieferschein>(auftrag);
  // The empty note that asks is B-5, but the delivery was made by B-6. What counts is that B-3 has
  // been delivered at all, not by which note.
  EXPECT_EQ(ganze(Manager::ErmittleInLieferscheinKomplettUebernehmbareBelege, schein), "B-4 ");
}

TEST_F(Regeln, AnInvoiceIsOfferedWhatIsOpenAndKnowsWhatItBills) {
  auto& geliefert = Neu<Y_Auftrag>();  // B-1
  AddPosition(geliefert, 2, 100);
  Folge<Y_Lieferschein>(geliefert);       // B-2
  AddPosition(Neu<Y_Auftrag>(), 1, 100);  // B-3
  // The class names let one loop build both chains: B-4 to B-6 with an advance payment, B-7 to B-9
  // with a partial invoice. None of these may turn up in the offers below.
  for (const Y_LStringW& kette : {Y_LStringW(L"Y_AbschlagsZahlung"), Y_LStringW(L"Y_TeilRechnung")}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    AddPosition(Folge<Y_Lieferschein>(auftrag, &auftrag), 1, 50);  // on top of it: the chain bills that, too
    Neu(kette, &auftrag);
  }

  const auto& leer = Neu<Y_Rechnung>();
  Y_BelegListe offen, ganz, berechnet;
  ASSERT_TRUE(Manager::ErmittleInZielBelegUebernehmbareBelege(&leer, vorgang, false, offen));
  ASSERT_TRUE(Manager::ErmittleInRechnungKomplettUebernehmbareBelege(&leer, vorgang, ganz));
  EXPECT_EQ(Nummern(offen), "B-1 B-2 B-3 ");
  // As a whole, B-1 gives way to its delivery note B-2, which holds the same two pieces. B-3 has
  // no delivery, so it is offered itself.
  EXPECT_EQ(Nummern(ganz), "B-2 B-3 ");

  const auto& rechnung = Folge<Y_Rechnung>(geliefert);
  ASSERT_TRUE(Manager::ErmittleInRechnungUebernommeneAuftraege(&rechnung, vorgang, berechnet));
  // This call adds to the list that the one before has filled, which is why both numbers are
  // expected. The invoice was made from the order, yet it names the delivery too.
  ASSERT_TRUE(Manager::ErmittleInRechnungUebernommeneLieferscheine(&rechnung, vorgang, berechnet));
  EXPECT_EQ(Nummern(berechnet), "B-1 B-2 ");
}

// Four windows of one position, each delivered and billed by itself
TEST_F(Regeln, AnInvoiceNamesTheDeliveryThatItBillsAndNoOther) {
  auto& auftrag = Neu<Y_Auftrag>();  // B-1
  AddPosition(auftrag, 4, 100);
  // The invoice is made by the caller before the delivery note, so it has the lower number of the
  // two. Each call delivers one more of the four pieces and bills just that one.
  const auto liefereUndBerechne = [&]<class Rechnung>(Rechnung& rechnung) -> Rechnung& {
    auto& lieferung = Neu<Y_Lieferschein>(&auftrag);
    Nimm(lieferung, Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
    // Only an invoice of a chain has earlier ones to carry on from, and it does so before it takes
    // its new piece.
    if constexpr (std::derived_from<Rechnung, Y_KettenRechnung>) SetzeFort(rechnung);
    Nimm(rechnung, Pos(lieferung), 1);
    return rechnung;
  };
  const auto& einzelne = liefereUndBerechne(Neu<Y_Rechnung>());               // B-2 for B-3
  const auto& erste = liefereUndBerechne(Neu<Y_TeilRechnung>(&auftrag));      // B-4 for B-5
  const auto& zweite = liefereUndBerechne(Neu<Y_TeilRechnung>(&auftrag));     // B-6 for B-7, and shows the first again
  const auto& letzte = liefereUndBerechne(Neu<Y_SchlussRechnung>(&auftrag));  // B-8 for B-9
  const auto lieferungen = [&](auto ermittle, const auto& rechnung) {
    Y_BelegListe belege;
    return ermittle(&rechnung, vorgang, belege) ? Nummern(belege) : "none";
  };
  EXPECT_EQ(lieferungen(Manager::ErmittleInRechnungUebernommeneLieferscheine, einzelne), "B-3 ");
  EXPECT_EQ(lieferungen(Manager::ErmittleInTeilRechnungUebernommeneLieferscheine, erste), "B-5 ");
  // The second partial invoice also shows what the first has billed, but B-5 belongs to the first
  // and must not be named again.
  EXPECT_EQ(lieferungen(Manager::ErmittleInTeilRechnungUebernommeneLieferscheine, zweite), "B-7 ");
  EXPECT_EQ(lieferungen(Manager::ErmittleInSchlussRechnungUebernommeneLieferscheine, letzte), "B-9 ");

  auto& gemeinsame = Neu<Y_Rechnung>();  // B-10 for B-14 and B-12, in the order of its positions
  std::vector<IBeleg*> scheine;
  for (int i = 0; i < 2; ++i) {
    auto& weiterer = Neu<Y_Auftrag>();
    AddPosition(weiterer, 1, 100);
    scheine.push_back(&Folge<Y_Lieferschein>(weiterer));
  }
  // The notes are taken in reverse, so that the order of the positions can be told from the order
  // in which the notes were made.
  for (IBeleg* schein : {scheine[1], scheine[0]}) NimmAlles(gemeinsame, *schein);
  EXPECT_EQ(lieferungen(Manager::ErmittleInRechnungUebernommeneLieferscheine, gemeinsame), "B-14 B-12 ");

  AddPosition(*scheine[0], 1, 50);  // delivered on top
  auto& zugabe = Neu<Y_Rechnung>();
  // Position 1 was added to the delivery note itself and has no order behind it, so the note has
  // to be found without going through one.
  Nimm(zugabe, Pos(*scheine[0], 1), 1);
  EXPECT_EQ(lieferungen(Manager::ErmittleInRechnungUebernommeneLieferscheine, zugabe), "B-12 ");
}

// The windows of a copy have the ids of the original's.
TEST_F(Regeln, AnInvoiceDoesNotNameTheDeliveryOfTheSameWindowsOfACopy) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  auto neu = Manager::CreateBelegKopie(vorgang, &auftrag);
  // The reference is taken before the move, as neu gives up the document when it is inserted.
  IBeleg& kopie = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  auto& schein = Neu<Y_Lieferschein>();  // the first window of the order, and both of its copy
  Nimm(schein, Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  NimmAlles(schein, kopie);
  auto& rechnung = Neu<Y_Rechnung>();  // the second one
  Nimm(rechnung, Pos(auftrag), 1, &IPositionEntry::GetAnRechnungUebergebbareStk);
  Y_BelegListe belege;
  ASSERT_TRUE(Manager::ErmittleInRechnungUebernommeneLieferscheine(&rechnung, vorgang, belege));
  // The note does hold a second window with this id, but it is the copy's. The order's own second
  // window is billed without having been delivered, so no note may be named.
  EXPECT_EQ(Nummern(belege), "");
}

TEST_F(Regeln, ANewDocumentIsOfferedThoseThatItCanReferTo) {
  Neu<Y_Angebot>();  // B-1
  auto& berechnet = Neu<Y_Auftrag>();
  AddPosition(berechnet, 1, 100);
  Folge<Y_Rechnung>(berechnet);
  auto& angezahlt = Neu<Y_Auftrag>();  // B-4
  Neu<Y_AbschlagsZahlung>(&angezahlt).SetPosMode(true);
  auto& erledigt = Neu<Y_Auftrag>();  // B-6
  AddPosition(erledigt, 1, 100);
  Folge<Y_BetriebsAuftrag>(erledigt, &erledigt);
  Neu<Y_SchlussRechnung>(&erledigt);  // B-8
  Neu<Y_Auftrag>();
  auto& geliefert = Neu<Y_Auftrag>();  // B-10
  AddPosition(geliefert, 2, 100);
  Nimm(Neu<Y_Lieferschein>(), Pos(geliefert), 1, &IPositionEntry::GetLieferbareStk);
  auto& gemeinsamer = Neu<Y_Lieferschein>();  // B-12 for B-13 and B-14
  for (int i = 0; i < 2; ++i) {
    auto& einer = Neu<Y_Auftrag>();
    AddPosition(einer, 2, 100);
    Nimm(gemeinsamer, Pos(einer), 1, &IPositionEntry::GetLieferbareStk);
  }
  // All the cases below run on the loaded process. The references from above are not used again.
  SpeichereUndLade();

  using Liste = Y_ShortBelegListe;
  // Each row pairs a function with the numbers it must offer, in that order. The pointer type
  // selects the variants that fill a list rather than a set of ids, and the lambdas fit functions
  // with an extra flag into the same table. For example, a production order is not offered B-6,
  // which already has one, and a final invoice is offered only B-4, whose chain has begun but is
  // not concluded.
  const std::pair<bool (*)(Manager::Vorgang, Liste&), const char*> faelle[] = {
      {Manager::ErmittleBezugsAngeboteFuerAusgehendeAnfrage, "B-1 "},
      {Manager::ErmittleUebergabeZielBelegeFuerLv, "B-1 "},
      {Manager::ErmittleBezugsAuftraegeFuerTransferBeleg, "B-1 B-2 B-4 B-6 B-9 B-10 B-13 B-14 "},
      {Manager::ErmittleBezugsAuftraegeFuerBetriebsAuftrag, "B-10 B-13 B-14 B-2 B-4 B-9 "},
      {Manager::ErmittleBezugsAuftraegeFuerLieferschein, "B-10 B-4 B-9 "},
      {[](auto v, Liste& l) { return Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(v, true, l); },
       "B-10 B-13 B-14 B-4 B-9 "},
      {[](auto v, Liste& l) { return Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(v, false, l); }, "B-10 B-9 "},
      {Manager::ErmittleBezugsAuftraegeFuerTeilRechnung, "B-10 B-9 "},
      {Manager::ErmittleBezugsAuftraegeFuerSchlussRechnung, "B-4 "},
      {Manager::ErmittleBezugsRechnungenFuerGutschrift, "B-3 B-8 "},
      {Manager::ErmittleBezugsRechnungenFuerBuergschaft, "B-8 "}};
  for (const auto& fall : faelle) {
    Liste belege;
    EXPECT_TRUE(fall.first(vorgang, belege));
    // The difference of the pointers is the index of the row, so a failure tells which case it
    // was.
    EXPECT_EQ(Nummern(belege), fall.second) << &fall - faelle;
  }
}

TEST_F(Regeln, OrdersOfAnObjectProcessComeFromItsMainOrderAlone) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  Neu<Y_Angebot>();
  auto& haupt = Folge<Y_HauptAuftrag>(angebot);  // B-3
  auto& auftrag = Neu<Y_Auftrag>();
  Y_BelegListe belege, herkunft;
  ASSERT_TRUE(Manager::ErmittleInZielBelegUebernehmbareBelege(&haupt, vorgang, true, belege) &&
              Manager::ErmittleInHauptAuftragUebernommeneAngebote(&haupt, vorgang, herkunft));
  // B-1 has gone into the main order, so it is no longer on offer but is named as its origin. The
  // joined text shows both at once.
  EXPECT_EQ(Nummern(belege) + Nummern(herkunft), "B-2 B-1 ");
  ASSERT_TRUE(Manager::ErmittleInAuftragKomplettUebernehmbareBelege(&auftrag, vorgang, belege));
  // B-2 is still open, but beside a main order an order is offered only that. The list is used
  // again, and the call replaces what was in it.
  EXPECT_EQ(Nummern(belege), "B-3 ");

  ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&haupt, belege, {}));
  ASSERT_TRUE(Manager::ErmittleInAuftragKomplettUebernehmbareBelege(&auftrag, vorgang, belege));
  EXPECT_EQ(Nummern(belege), "");
  Folge<Y_Lieferschein>(auftrag, &auftrag);
  ASSERT_TRUE(Manager::ErmittleInZielBelegUebernehmbareBelege(&Neu<Y_TeilRechnung>(&haupt), vorgang, false, belege));
  // A partial invoice for the main order may draw on the whole line below it: the main order, the
  // order called off from it and that order's delivery.
  EXPECT_EQ(Nummern(belege), "B-3 B-4 B-5 ");
}

TEST_F(Regeln, AFinalInvoiceGetsOneGuaranteeWhichLeadsBackToTheOrder) {
  auto& haupt = Neu<Y_HauptAuftrag>();
  EXPECT_FALSE(Manager::CanEnableBuergschaftsRechnungCreation(vorgang));
  auto& schluss = Neu<Y_SchlussRechnung>(&haupt);
  EXPECT_TRUE(Manager::CanEnableBuergschaftsRechnungCreation(vorgang));
  // The guarantee is taken from the loaded process, so its way back to the order has to survive
  // saving.
  const auto& buergschaft = SpeichereUndLade(Neu<Y_BuergschaftsRechnung>(&schluss));
  EXPECT_FALSE(Manager::CanEnableBuergschaftsRechnungCreation(vorgang));

  Y_BelegListe verbuergt, gutgeschrieben;
  ASSERT_TRUE(Manager::ErmittleInBuergschaftsRechnungUebernommeneAuftraege(&buergschaft, vorgang, verbuergt));
  // The credit note refers to the same final invoice as the guarantee, B-2. Both therefore have to
  // reach the main order B-1 through it, which gives the number twice.
  ASSERT_TRUE(Manager::ErmittleInGutschriftUebernommeneAuftraege(&Neu<Y_Gutschrift>(buergschaft.GetReferenzBeleg()),
                                                                 vorgang, gutgeschrieben));
  EXPECT_EQ(Nummern(verbuergt) + Nummern(gutgeschrieben), "B-1 B-1 ");
}

TEST_F(Regeln, OnlyThePartsOfAHeadThatADocumentHasComeFromAStranger) {
  using Teil = Y_AtVkBelegKomponente;
  // Takes the parts on offer away from all the parts there are, so the expectations name only what
  // is left out. A new part that is not offered would show up here.
  const auto fehlende = [](auto get, const IBeleg& beleg) {
    Y_String_Array alle, angebotene;
    EXPECT_TRUE(Teil().GetEnumValues(alle) && get(&beleg, angebotene));
    std::erase_if(alle, [&](const Y_LStringW& key) { return angebotene.pFind(key) != nullptr; });
    return alle;
  };
  const auto& schein = Neu<Y_Lieferschein>();
  EXPECT_EQ(fehlende(Manager::GetUebernehmbareBelegKomponenten, schein), Y_String_Array{});
  // From a document of another process, three parts are held back that one of its own would hand
  // over.
  EXPECT_EQ(fehlende(Manager::GetUebernehmbareBelegKomponentenAusFremdBeleg, schein),
            (Y_String_Array{Teil::Einstellung().Get(), Teil::ZuAbschlag().Get(), Teil::Zahlungsbedingung().Get()}));
  EXPECT_TRUE(
      fehlende(Manager::GetUebernehmbareBelegKomponenten, Neu<Y_Gutschrift>()).pFind(Teil::Zahlungsbedingung().Get()));
}

TEST(InfoSymbole, StandInTheirOwnOrder) {
  Y_LStringW text;
  // The symbols are joined with a bar in a fixed order, and flags that are not set leave no gap or
  // extra bar.
  EXPECT_EQ(Y_ZuAbschlagInfoManager::GetInfoSymboleFull(text, false, true, false, true, false),
            L"STABINFO_RB.GIF|STABINFO_VR.GIF");
  EXPECT_EQ(Y_ZuAbschlagInfoManager::GetInfoSymbole(text, false), L"");
}
}  // namespace
