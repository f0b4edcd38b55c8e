/*
 * Follows the pieces of a position through delivery, procurement, splitting, discarding,
 * measurement and storage. A status is not changed by a step: the CreateState methods are const
 * and hand back a new status, so several outcomes can be drawn from the same start. Methods of the
 * status put their complaints into the Y_Error they are given, while the manager's report to the
 * error handler, which is why the fixture keeps both. SetUp builds an order and its delivery note
 * from one list of pieces, and many tests start from that pair. The last tests go up one level, to
 * the state of a list of positions.
 */
#include "lumo/status/YPositionsStatus.h"

#include "lumo/process/YBaunummer.h"
#include "lumo/status/YBelegStatusManager.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/calc/YAufmassData.h"
#include "support/Print.h"
#include "support/RecordingErrorHandler.h"

namespace {
using Status = Y_PositionsStatus;
using Manager = Y_PositionsStatusManager;

class PositionsStatus : public testing::Test {
 protected:
  // Five pieces of an order, of which a delivery note has the first two
  void SetUp() override {
    const Status neu(5);
    // The same list feeds both sides below, so order and delivery note speak of the same two
    // pieces.
    geliefert = Offene(neu, &Status::GetLieferbareStk).First(2);
    auftrag = neu.CreateStateForSrcAfterUebergabeInLieferschein(geliefert, error);
    // The receiving side starts from an empty status, so its pieces come from the list alone.
    lieferung = Status().CreateStateForDestAfterUebernahmeInLieferschein(geliefert, Y_ID(11), Y_ID(12),
                                                                         Y_AtVKBelegArt::Auftrag(), error);
    ASSERT_TRUE(error.IsEmpty());
  }
  // Turns a getter that fills a list into one that returns it, so that a call can be chained with
  // First or compared directly.
  static Y_StkUebDataListe Offene(const Status& status, bool (Status::*get)(Y_StkUebDataListe&) const) {
    Y_StkUebDataListe stuecke;
    (status.*get)(stuecke);
    return stuecke;
  }

  RecordingErrorHandler errors;
  Y_Error error;
  Y_StkUebDataListe geliefert;
  Status::Neu auftrag, lieferung;
};

TEST_F(PositionsStatus, BothSidesKnowTheSamePieces) {
  EXPECT_EQ(auftrag->GetLieferStatus(), Y_AtLieferStatus::TeilGeliefert());
  // 5 pieces less the 2 that were delivered.
  EXPECT_EQ(auftrag->GetLieferbareStkZahl(), 3);
  EXPECT_EQ(lieferung->GetAusVorgaengerUebernommeneStkZahl(), 2);
  Y_StkUebDataListe zurueck;
  // Asks the order which pieces it could take back from this delivery note; they must be the very
  // ones it gave, not just as many.
  auftrag->GetInAuftragReUebernehmbareStkFromLiefer(zurueck, lieferung.get());
  EXPECT_TRUE(zurueck == geliefert);
}

TEST_F(PositionsStatus, NoPieceIsDeliveredTwice) {
  // The piece comes from the list that is already delivered. The new status is dropped, as the
  // error is all that counts here.
  auftrag->CreateStateForSrcAfterUebergabeInLieferschein(geliefert.First(1), error);
  EXPECT_FALSE(error.IsEmpty());
}

TEST_F(PositionsStatus, DiscardedPiecesCannotBeDelivered) {
  // Discarding touches the 3 open pieces and leaves the 2 delivered ones alone, so reactivating
  // brings back 3 and not 5.
  const auto verworfen = auftrag->CreateStateAfterVerwerfenInAuftrag();
  EXPECT_EQ(verworfen->GetVerworfeneStkZahl(), 3);
  EXPECT_EQ(verworfen->GetLieferbareStkZahl(), 0);
  EXPECT_EQ(verworfen->CreateStateAfterReaktivierungInAuftrag()->GetLieferbareStkZahl(), 3);
}

TEST_F(PositionsStatus, ASplitMovesOnlyPiecesThatWentNowhere) {
  // Both halves are worked out from the same unchanged order: 5 pieces split by 3 leave 2, which
  // are the delivered ones, and the 3 free ones go.
  const auto bleibt = auftrag->CreateStateForSplittSrc(3, error), geht = auftrag->CreateStateForSplittDest(3, error);
  ASSERT_TRUE(error.IsEmpty());
  EXPECT_EQ(std::pair(bleibt->GetStueckZahl(), bleibt->GetGelieferteStkZahl()), std::pair(2, 2));
  EXPECT_EQ(std::pair(geht->GetStueckZahl(), geht->GetGelieferteStkZahl()), std::pair(3, 0));
  // Asked for 4 where 3 are free, the manager moves 3 and reports the shortfall as a hint instead
  // of failing.
  EXPECT_EQ(Manager::CreateStateForDestAfterSplit(auftrag.get(), 4)->GetStueckZahl(), 3);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_POS_SPLITT_INCOMPLETE"));
}

// A letter for each piece: reserved, in procurement, waiting, procured (b), or none of these
std::string Beschaffung(const Status& status) {
  std::string text;
  // The first match wins, so a piece that is in two of these states shows the letter that stands
  // higher up. Letters follow the order of the pieces, which lets the tests see which piece a step
  // has picked.
  for (const Y_StueckStatus& s : status.GetIterator())
    text += s.IsReserviert()             ? 'r'
            : s.IsInBeschaffung()        ? 'i'
            : s.IsWartendInBeschaffung() ? 'w'
            : s.IsBeschafft()            ? 'b'
                                         : '-';
  return text;
}

TEST_F(PositionsStatus, EachStepOfProcurementMovesOnlyThePiecesThatAreReadyForIt) {
  Status::Neu status = Status(5).CreateStateAfterUpdateReserviert();
  // Each step starts from the result of the one before, so rows cannot be swapped. A count below
  // zero moves nothing, and one that is too high moves what there is: 9 on "bwwir" takes out the
  // single i and gives "bww-r". Where more pieces are ready than asked for, the front ones go
  // first, as 4 on "rrrrr" gives "iiiir".
  const struct {
    Status::Neu (Status::*schritt)(int) const;
    int stueck;
    const char* danach;
  } schritte[] = {{&Status::CreateStateAfterMovingToBeschaffung, -1, "rrrrr"},
                  {&Status::CreateStateAfterMovingToBeschaffung, 4, "iiiir"},
                  {&Status::CreateStateAfterFinishedBeschaffung, 1, "biiir"},
                  {&Status::CreateStateAfterFreigabeInBeschaffung, 2, "bwwir"},
                  {&Status::CreateStateAfterHerausnahmeAusBeschaffung, 9, "bww-r"},
                  {&Status::CreateStateAfterAktualisierungInBeschaffung, 1, "biw-r"},
                  {&Status::CreateStateAfterReaktivierungInBeschaffung, 9, "iiw-r"}};
  for (const auto& [schritt, stueck, danach] : schritte) {
    status = (*status.*schritt)(stueck);
    EXPECT_EQ(Beschaffung(*status), danach);
  }
  // Reserves just the piece that has no state; those in procurement or waiting keep theirs.
  EXPECT_EQ(Beschaffung(*status->CreateStateAfterUpdateReserviert()), "iiwrr");

  // New pieces wait with the others, and those that wait are the last to go.
  EXPECT_EQ(Beschaffung(*status->CreateStateAfterIncreasingStkZahl(2, error)), "iiw-rww");
  // The number is how many pieces go, not how many stay: 5 less 2 leaves 3, and the free and the
  // reserved piece are the ones to go.
  EXPECT_EQ(Beschaffung(*status->CreateStateAfterDecreasingStkZahl(2, error)), "iiw");
  EXPECT_EQ(Beschaffung(*status->CreateStateAfterDecreasingStkZahl(0, error)), "iiw-r");
  // The free and the reserved piece move first. The third has to come from "iiw", and it arrives
  // with none of these states, since procurement stays with the source.
  EXPECT_EQ(Beschaffung(*status->CreateStateForSplittDest(3, error)), "-r-");
  EXPECT_TRUE(error.IsEmpty());

  Y_StkUebDataListe liste = Offene(*status, &Status::GetAnTransferBelegUebergebbareStk).First(1);
  // An id that no piece has. The known piece is still marked as procured, and the unknown one ends
  // up as an error rather than stopping the step.
  liste.emplace_back(Y_ID(4711));
  EXPECT_EQ(Beschaffung(*status->CreateStateAfterSetBeschafft(liste, error)), "biw-r");
  // The status has only filled the Y_Error; its entries must be handed on before the recording
  // handler can be asked for them.
  errors.HandleErrors(error);
  EXPECT_TRUE(errors.Has(L"ERF_ERR_POS_STK_NOT_FOUND_KEY"));
}

TEST_F(PositionsStatus, APieceThatIsKnownOnTheSiteGoesAfterThoseThatAreNot) {
  // Gives four pieces: EG 1, EG 2 and two without a number.
  Status::Neu status = Status().CreateStateAfterIncreasingStkZahl(X_String(L"EG 1"), error);
  status = status->CreateStateAfterIncreasingStkZahl(X_String(L"EG 2"), error);
  const auto vertippt = status->CreateStateAfterIncreasingStkZahl(2, error);
  const auto nummern = [](const Status& von) { return von.GetBaunummernAsString(L", "); };
  // Taking 2 removes both pieces without a number. Taking 3 has to touch the named ones too, and
  // there EG 1 goes before EG 2.
  EXPECT_EQ(nummern(*vertippt->CreateStateAfterDecreasingStkZahl(2, error)), L"EG 1, EG 2");
  EXPECT_EQ(nummern(*vertippt->CreateStateAfterDecreasingStkZahl(3, error)), L"EG 2");

  // Corrected in a copy, while the piece that goes there is delivered: the other one goes in its place.
  const auto korrigiert = vertippt->CreateStateAfterDecreasingStkZahl(1, error);
  Y_StkUebDataListe drittes = Offene(*vertippt, &Status::GetLieferbareStk);
  // Skips EG 1 and EG 2, so that First(1) below is the first piece without a number.
  drittes.erase(drittes.begin(), drittes.begin() + 2);
  const auto jetzt = vertippt->CreateStateForSrcAfterUebergabeInLieferschein(drittes.First(1), error);
  // Applies what changed between the two earlier states, one piece fewer, to the state of now.
  // Simply taking over the corrected copy would lose the delivery made in between. The result is 4
  // - 1 = 3 pieces, of which 1 is delivered.
  const auto danach = jetzt->CreateStateAfterBearbeitung(*vertippt, *korrigiert);
  EXPECT_EQ(nummern(*danach), L"EG 1, EG 2");
  EXPECT_EQ(std::pair(danach->GetStueckZahl(), danach->GetGelieferteStkZahl()), std::pair(3, 1));
  EXPECT_TRUE(error.IsEmpty());
}

TEST_F(PositionsStatus, AQuoteThatIsPassedOnAsAWholeKeepsItsDiscardedPieces) {
  // One piece is discarded before two more join, so the position holds both kinds when it is
  // passed on: the 2 open pieces are passed on and the discarded one stays as it is.
  const auto status = Status(1).CreateStateAfterVerwerfenInAngebot()->CreateStateAfterIncreasingStkZahl(2, error);
  const auto uebergeben = status->CreateStateAfterUebergabe();
  EXPECT_EQ(std::pair(uebergeben->GetVerworfeneStkZahl(), uebergeben->GetUebergebeneStkZahl()), std::pair(1, 2));
}

TEST_F(PositionsStatus, ADeliveryNoteDiscardsNothingThatAnOrderGaveIt) {
  // Both pieces came from the order, so there is nothing the note may discard. Once their origin
  // is reset they count as its own, and both can go.
  EXPECT_EQ(lieferung->CreateStateAfterVerwerfenInLieferschein()->GetVerworfeneStkZahl(), 0);
  EXPECT_EQ(lieferung->CreateStateAfterResetHerkunftState()
                ->CreateStateAfterVerwerfenInLieferschein()
                ->GetVerworfeneStkZahl(),
            2);
}

TEST_F(PositionsStatus, TheCountDoesNotFallBelowWhatIsDelivered) {
  // 2 pieces are delivered, so 2 is the lowest count allowed. The refusal of 1 is also reported to
  // the handler.
  EXPECT_TRUE(auftrag->CanChangeStkZahlTo(2));
  EXPECT_FALSE(auftrag->CanChangeStkZahlTo(1));
  EXPECT_FALSE(errors.IsEmpty());
  EXPECT_FALSE(Status(4).CreateStateAfterVerwerfenInAngebot()->CanChangeStkZahlTo(5)) << "the quote is closed";
}

TEST_F(PositionsStatus, SeparatedPiecesStayWithoutOrigin) {
  // With a list, the origin is cut for the listed pieces only: both pieces stay in the note, and
  // one still counts as taken over.
  const auto getrennt = lieferung->CreateStateAfterResetHerkunftState(geliefert.First(1), error);
  EXPECT_EQ(getrennt->GetStueckZahl(), 2);
  EXPECT_EQ(getrennt->GetAusVorgaengerUebernommeneStkZahl(), 1);
}

TEST_F(PositionsStatus, APieceKeepsTheNumbersThatALaterMeasurementDoesNotName) {
  Y_AufmassStkData gemessen;
  // The measurement names its piece by id, here the first of the five.
  gemessen.StueckId = X_Id(auftrag->GetConstIterator()[0].GetKid());
  gemessen.BauNummer = X_String(L"EG 3");
  gemessen.FremdSystemKey = X_String(L"A-17");
  auftrag = auftrag->CreateStateAfterAufmassImport(gemessen, error);
  // Empty fields mean that the measurement says nothing about them, not that the numbers are to be
  // deleted.
  gemessen.BauNummer = gemessen.FremdSystemKey = {};
  auftrag = auftrag->CreateStateAfterAufmassImport(gemessen, error);
  EXPECT_EQ(auftrag->GetConstIterator()[0].GetBaunummerAsString(), L"EG 3");
  EXPECT_EQ(auftrag->GetConstIterator()[0].GetExtSysKeyAsString(), L"A-17");
  EXPECT_TRUE(error.IsEmpty());
}

TEST_F(PositionsStatus, ComesBackFromAnArchiveAndFromATree) {
  // The delivery note is included because it has a predecessor and the order has none.
  for (const Status* status : {auftrag.get(), lieferung.get()}) {
    Y_Archive archive;
    status->StoreToArchive(archive);
    Y_Archive reader(archive);
    Y_ExchangeItemClass item(L"status");
    ASSERT_TRUE(status->ToExchangeItem(&item));
    // Both targets start with a piece of their own, so a load that added to it instead of
    // replacing it would show up in the comparison.
    Status geladen(1), gelesen(1);
    geladen.LoadFromArchive(reader);
    ASSERT_TRUE(gelesen.FromExchangeItem(&item));
    for (const Status* kopie : {&geladen, &gelesen}) {
      EXPECT_EQ(kopie->GetStatusInfoAsString(), status->GetStatusInfoAsString());
      EXPECT_EQ(kopie->GetVorgaengerPosId(), status->GetVorgaengerPosId());
      // Compares the pieces themselves, as equal counts could hide exchanged ones.
      EXPECT_TRUE(Offene(*kopie, &Status::GetAbrechenbareStk) == Offene(*status, &Status::GetAbrechenbareStk));
      EXPECT_EQ(kopie->GetGelieferteStkZahl(), status->GetGelieferteStkZahl());
    }
  }
}

TEST_F(PositionsStatus, ADamagedListOfPiecesIsRefused) {
  auto archive = std::make_unique<Y_Archive>();
  // Announces 3 pieces, but one follows, so the data ends too early.
  archive->StoreInt32(3);
  auftrag->GetIterator().front().StoreToArchive(*archive);
  Y_ExchangeItemClass item(L"status");
  item.AddItem(L"stueckstatusliste", X_Blob(Y_ArchiveRef(std::move(archive))));
  EXPECT_FALSE(auftrag->FromExchangeItem(&item));
  // A refused read must leave the status as it was, with its 5 pieces, and not half filled.
  EXPECT_EQ(auftrag->GetStueckZahl(), 5);
}

TEST_F(PositionsStatus, OldRecordsKeepOriginAndStates) {
  // Writes the same position by hand in the layout of each version listed, then loads it with the
  // present code. Bytes must go in exactly in the order in which that version is read, so a change
  // to one of these calls shifts all that follow.
  for (const int version : {1, 2, 4, 5, 6}) {
    SCOPED_TRACE(version);
    Y_Archive archive;
    archive.StoreUByte(std::uint8_t(version));
    if (version == 4) archive.StoreBool(true);
    // Version 1 has one number here, versions 2, 4 and 5 have two, and version 6 has none.
    for (int i = version == 6 ? 0 : std::min(version, 2); i > 0; --i) archive.StoreInt32(99);
    Y_ID(11).StoreToArchive(archive);
    Y_ID(12).StoreToArchive(archive);
    Y_AtVKBelegArt::Angebot().StoreToArchive(archive);
    archive.StoreInt32(1);  // one piece: passed on and delivered
    // The layouts tell the states of a piece differently: below version 4 by a class name and a
    // flag, in version 4 by a short code and a list of state names, and after that by ids and a
    // single number.
    if (version < 4) {
      Y_LStringW(L"Y_StueckStatusUebergeben").StoreToArchive(archive);
      archive.StoreUByte(2);
      archive.StoreBool(true);
      archive.StoreUByte(0);
    } else if (version == 4) {
      Y_LStringW(L"U").StoreToArchive(archive);
      archive.StoreUByte(4);
      Y_String_Array{L"StatusGeliefert"}.StoreToArchive(archive);
      Y_BauNummernListe().StoreToArchive(archive);
    } else {
      archive.StoreUByte(6);
      Y_ID(21).StoreToArchive(archive);
      X_Id().StoreToArchive(archive);
      archive.StoreInt32(0x0A);
      Y_LStringW().StoreToArchive(archive);
    }
    Y_Archive reader(archive);
    Status status;
    status.LoadFromArchive(reader);
    ASSERT_FALSE(reader.IsDamaged());
    // The reader must stop exactly at the end. A field read too much or too little could otherwise
    // go unnoticed if the values happened to fit.
    EXPECT_EQ(reader.CurrentPos(), reader.Bufsize());
    EXPECT_EQ(status.GetVorgaengerBelegId(), Y_ID(12));
    ASSERT_EQ(status.GetStueckZahl(), 1);
    // The layouts below version 5 store no id for the piece, so loading has to give it one.
    EXPECT_TRUE(status.GetIterator()[0].GetKid().IsValid());
    EXPECT_EQ(status.GetGelieferteStkZahl(), 1);
    EXPECT_TRUE(status.IsAbgewickelt());
  }
}

TEST_F(PositionsStatus, WhatJoinsAWaitingPositionWaitsWithItAndGoesLast) {
  // Made from the text of a state rather than by going through the steps of procurement.
  const auto wartend = Status::Create(1, {}, Y_AtBetriebsStatus::WartendInAufbereitung().Get(), {}, {}, {});
  const auto mehr = Manager::CreateStateAfterIncreasingStkZahl(wartend.get(), X_String(L"F-7"));
  // The joining piece takes over the waiting state, 1 + 1 = 2, though the call names just its
  // number.
  EXPECT_EQ(mehr->GetInBeschaffungWartendeStkZahl(), 2);
  EXPECT_EQ(mehr->GetBaunummernAsString(L","), L"F-7");
  // What is split off does not keep the waiting state and starts as not prepared.
  const auto abgeteilt = Manager::CreateStateForDestAfterSplit(mehr.get(), 1);
  EXPECT_EQ(abgeteilt->GetBetriebsStatus(), Y_AtBetriebsStatus::NichtAufbereitet());
}

TEST_F(PositionsStatus, PiecesThatAreMadeFromTextsAreToldApart) {
  // The texts hold for the position as a whole, so all 3 pieces get both states.
  const auto status =
      Status::Create(3, {}, {}, Y_AtLieferStatus::Geliefert().Get(), Y_AtBAStatus::AnBaUebergeben().Get(), {});
  EXPECT_EQ(std::pair(status->GetGelieferteStkZahl(), status->GetAnBAUebergebeneStkZahl()), std::pair(3, 3));
  // The invoice is given a list of pieces. If the three could not be told apart, the count of
  // those passed on would not reach 3.
  const auto berechnet = Manager::CreateStateForSrcAfterUebergabeInRechnung(
      status.get(), Y_PosUebData({}, Offene(*status, &Status::GetUebergebbareStk)), true);
  ASSERT_TRUE(berechnet);
  EXPECT_EQ(berechnet->GetUebergebeneStkZahl(), 3);
  EXPECT_TRUE(errors.IsEmpty());
  // A count this large is refused with a report and leaves an empty status, without creating
  // pieces.
  EXPECT_EQ(Status::Create(2000000000, {}, {}, {}, {}, {})->GetStueckZahl(), 0);
  EXPECT_TRUE(errors.Has(L"LUMO_ERR_KEINE_STUECKZAHL"));
}

TEST_F(PositionsStatus, AListIsAsFarAsAllItsPositions) {
  using Betrieb = Y_AtBetriebsStatus;
  // Furthest along in all four respects: prepared, delivered, handed to BA and passed on.
  const auto fertig = Status::Create(2, {}, Betrieb::Aufbereitet().Get(), Y_AtLieferStatus::Geliefert().Get(),
                                     Y_AtBAStatus::AnBaUebergeben().Get(), {})
                          ->CreateStateAfterUebergabe();
  const auto reserviert = Status::Create(1, {}, Betrieb::Reserviert().Get(), {}, {}, {});
  // Puts the four states of a list into one tuple, so that each expectation below shows all of
  // them side by side.
  const auto stand = [](std::initializer_list<const Status*> positionen) {
    Y_PositionsStatusListe liste;
    for (const Status* status : positionen) liste.AddTail(status);
    return std::tuple(Y_LieferStatusManager::GetLieferStatus(liste), Y_BAStatusManager::GetBAStatus(liste),
                      Y_BetriebsStatusManager::GetBetriebsStatus(liste),
                      Y_UebernahmeStatusManager::GetUebernahmeStatus(liste));
  };
  using Liefer = Y_AtLieferStatus;
  using BA = Y_AtBAStatus;
  using Weiter = Y_AtBelegUebernahmeStatus;
  // An empty list stands at the lowest stage, although one could say that all of its positions are
  // finished.
  EXPECT_EQ(stand({}), std::tuple(Liefer::NichtGeliefert(), BA::NichtAnBaUebergeben(), Betrieb::NichtAufbereitet(),
                                  Weiter::Erfasst()));
  EXPECT_EQ(stand({reserviert.get()}),
            std::tuple(Liefer::NichtGeliefert(), BA::NichtAnBaUebergeben(), Betrieb::Reserviert(), Weiter::Erfasst()));
  // The order is itself delivered in part, which is enough to make the list so. Reserved holds for
  // a list only if the other position is reserved too, and the order is not.
  EXPECT_EQ(stand({reserviert.get(), auftrag.get()}), std::tuple(Liefer::TeilGeliefert(), BA::NichtAnBaUebergeben(),
                                                                 Betrieb::NichtAufbereitet(), Weiter::Erfasst()));
  // One finished position beside an open one makes the list partial in all four respects.
  EXPECT_EQ(stand({reserviert.get(), fertig.get()}), std::tuple(Liefer::TeilGeliefert(), BA::TeilAnBaUebergeben(),
                                                                Betrieb::TeilAufbereitet(), Weiter::TeilUebernommen()));
  EXPECT_EQ(stand({fertig.get(), fertig.get()}),
            std::tuple(Liefer::Geliefert(), BA::AnBaUebergeben(), Betrieb::Aufbereitet(), Weiter::Abgewickelt()));

  const auto bestellt = Status::Create(1, {}, Betrieb::InAufbereitung().Get(), {}, {}, {});
  const auto wartend = Status::Create(1, {}, Betrieb::WartendInAufbereitung().Get(), {}, {}, {});
  // Beside a reserved position, one in procurement makes the list partly so. Beside a waiting one,
  // the waiting decides.
  EXPECT_EQ(std::get<Betrieb>(stand({bestellt.get(), reserviert.get()})), Betrieb::TeilweiseInAufbereitung());
  EXPECT_EQ(std::get<Betrieb>(stand({bestellt.get(), wartend.get()})), Betrieb::WartendInAufbereitung());
}
}  // namespace
