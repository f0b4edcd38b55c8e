/*
 * Builds small chains of trade documents, from a quote through orders, production and delivery to
 * invoices and credit notes, and checks how far each document and position is said to have come. A
 * test hands pieces on with the fixture's helpers, then looks at the result through an Ermittler
 * and its info, through the line that Weg writes, or through the report text that Zeigt searches.
 * Production, purchasing and payment data come from answers registered with SetAntwort before the
 * question is asked. Documents are numbered as they are created, so the order of creation decides
 * the numbers expected.
 */
#include "host/Artikel.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/status/YPosStatusInfoErmittler.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosTabStatusReporter.h"
#include "lumo/status/YPositionsInfoManager.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/status/YUebPosStatusInfoErmittler.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "platform/trade/YStammdaten.h"
#include "support/ReportZeilen.h"
#include "support/TestUebernahme.h"

namespace {
using Item = Y_ExchangeItemClass;

// Gives each test a quote with one position of 4 pieces at 250.00, which is 1,000.00 net and
// 1,190.00 with 19 % VAT. Many expected amounts derive from these: one piece is 250.00 net or
// 297.50 gross.
class StatusInfo : public TestUebernahme {
 protected:
  void SetUp() override { AddPosition(angebot, 4, 250); }
  // The info starts out empty and is returned even when DoWork fails. The failure is only
  // recorded, with the error text and the collected messages, so the caller's checks still run on
  // whatever was filled in.
  template <class Ermittler, class Info>
  Info Ermittle(auto& objekt) {
    Ermittler ermittler;
    Info info;
    EXPECT_TRUE(ermittler.DoWork(&objekt, info)) << ermittler.GetError().ToString().ToUtf8() << GetMeldungen();
    return info;
  }
  // Writes the way of a position as one line, in the order of the list: < for a predecessor, = for
  // the position's own document, > for a successor, then document number and pieces. For example
  // "<B-1:4 =B-2:1 " is one piece taken from a quote of four. A failed run puts "failed " in
  // front, so that it cannot match an expected way.
  static std::string Weg(IPositionEntry& position) {
    Y_UebPosStatusInfoErmittler ermittler(&position);
    std::string weg = ermittler.DoWork() ? "" : "failed ";
    for (const Y_UebPosStatusInfo* schritt : ermittler.GetPosStatusInfoListe())
      weg += (schritt->IsVorgaenger() ? "<"
              : schritt->IsCurrent()  ? "="
                                      : ">") +
             schritt->GetBelegNummer().ToUtf8() + ":" + std::to_string(schritt->GetStueck()) + " ";
    return weg;
  }
  // Each position gets a new state derived from its current one, so pieces added afterwards need
  // another call. The document is recalculated once, after all positions have changed.
  static void SetzeBeschafft(IBeleg& beleg) {
    for (IPositionEntry* position : *beleg.GetPositionsDaten())
      position->SetState(position->GetPosState()->CreateStateAfterSetBeschafft());
    beleg.AktualisiereAlles();
  }
  static Y_QorvPosProzessInfo Fertig(int stueck) {  // what the module answers
    Y_QorvPosProzessInfo info;
    info.SetValid(true);
    // All pieces go into the third level, which the tests read back with GetLevelCount(3); the
    // first two stay at zero.
    info.GetProgress().AddProcessLevels(0, 0, stueck);
    return info;
  }
  static void Zeigt(IBeleg& beleg, const std::string& zeile) {  // the report of the document
    // The German resources have to be loaded before the report is made, as the expected lines are
    // German texts.
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    Y_Report report;
    EXPECT_TRUE(Y_BelegStatusReporter().DoWork(&beleg, report));
    EXPECT_PRED_FORMAT2(testing::IsSubstring, zeile, ReportText(report));
  }
  // The handle gets its article data while griff still owns it. The right side of the && then
  // moves it into the position, so the two halves cannot be swapped.
  void AddGriff(IPositionEntry& position) {
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
    Y_ErrorLog log;
    Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                 position.AppendZubehoer(std::move(griff)),
             "a handle");
  }
  // Needs a handle on the first position, because the sum refers to the first accessory found
  // there. Call AddGriff before.
  IPositionEntry& SummiereGriffe(IBeleg& beleg) {  // in a line of their own
    auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), beleg.GetPositionsDaten());
    // Taken before the move empties summe. The returned reference relies on the table holding this
    // same object.
    IPositionEntry& neue = *summe;
    Verlange(summe->SetRefZubehoerTo(Pos(beleg).GetZubehoerListe()->pElement(0)) &&
                 beleg.GetPositionsDaten()->AddTail(std::move(summe)) && beleg.AktualisiereAlles(),
             "a sum of handles");
    return neue;
  }
  // Created together with the fixture, before SetUp and the test body, so the quote has the number
  // B-1 and the documents of a test count on from B-2.
  Y_Angebot& angebot = Neu<Y_Angebot>();
};

// In the host's grid: icons and texts, "in part" until no piece is left
TEST_F(StatusInfo, TheCellOfALineTellsHowFarItsPiecesAre) {
  using P = IPositionEntry;
  const auto zelle = [&](const IBeleg& beleg) {
    return Y_PositionsInfoManager::CreatePosTabEntryInfoCell(&Pos(beleg), 0, false, true).ToUtf8();
  };
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  IBeleg &produktion = Neu(L"Y_BetriebsAuftrag", &auftrag), &lieferung = Neu(L"Y_Lieferschein", &auftrag),
         &vertrag = Neu(L"Y_Vertrag"), &rechnung = Neu(L"Y_Rechnung");
  // The rows build on each other and cannot be reordered. One piece and then three more go to
  // production, which turns the partial text into the full one for all four; two delivered pieces
  // stay partial to the end. Offene names the getter for the pieces that may still go to that kind
  // of document.
  const struct {
    IBeleg& Ziel;
    int Anzahl;
    Stuecke Offene;
    std::string Zeigt;
  } schritte[] = {{produktion, 1, &P::GetAnBAUebergebbareStk, "ER.BMP|BASTATUS_TEILUEBERGEBEN"},
                  {produktion, 3, &P::GetAnBAUebergebbareStk, "ER.BMP|BASTATUS_UEBERGEBEN"},
                  {lieferung, 2, &P::GetLieferbareStk, "ER.BMP|BASTATUS_UEBERGEBEN|LIEFERSTATUS_TEILGELIEFERT"},
                  {vertrag, 1, &P::GetAnVertragUebergebbareStk,
                   "ER.BMP|BASTATUS_UEBERGEBEN|LIEFERSTATUS_TEILGELIEFERT|VERTRAGSTATUS_TEILUEBERGEBEN"},
                  {rechnung, 1, &P::GetAnRechnungUebergebbareStk,
                   "TU.BMP|BASTATUS_UEBERGEBEN|LIEFERSTATUS_TEILGELIEFERT|VERTRAGSTATUS_TEILUEBERGEBEN"}};
  for (const auto& schritt : schritte) {
    Nimm(schritt.Ziel, Pos(auftrag), schritt.Anzahl, schritt.Offene);
    EXPECT_EQ(zelle(auftrag), "LUMOINFO_V_" + schritt.Zeigt);
  }
  // The credit note takes the one piece that the invoice has, so the text is the full form and not
  // a partial one.
  Folge<Y_Gutschrift>(rechnung, &rechnung);
  EXPECT_EQ(zelle(rechnung), "LUMOINFO_V_ER.BMP|GUTSCHRIFTSSTATUS_GUTGESCHRIEBEN");
  // The second argument alone picks the second icon: 1 gives FI, 2 gives FA and 3 gives FB. The
  // cells above pass 0 and show none of these.
  for (const auto& [stufe, icon] : {std::pair(1, "FI"), {2, "FA"}, {3, "FB"}})  // with a hint and a note
    EXPECT_EQ(Y_PositionsInfoManager::CreatePosTabEntryInfoCell(&Pos(angebot), stufe, true, false).ToUtf8(),
              std::string("LUMOINFO_UE.BMP|LUMOINFO_") + icon + ".BMP|LUMOINFO_HI.BMP|LUMOINFO_NO.BMP");
}

TEST_F(StatusInfo, AllPartsOfASplitPositionCount) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  ASSERT_TRUE(Teile(Pos(auftrag), 2));
  const auto info =
      Ermittle<Y_PosAuftragsUebergabeStatusInfoErmittler, Y_PositionsAuftragsUebergabeStatusInfo>(Pos(angebot));
  // Both halves come from the same quote position, so 4 pieces are found through 2 references.
  // Looking at one half alone would miss pieces and leave the quote partly handled.
  EXPECT_EQ(info.GetProgress().GetIst(), 4);
  EXPECT_EQ(info.GetRefs().Anzahl(), 2);
  EXPECT_EQ(info.GetPositionsStatus(), Y_AtPositionStatus::Abgewickelt());
}

// Else the second one would look billed, or credited.
TEST_F(StatusInfo, ADeliveryIsFollowedByItsOwnInvoiceAndNotByThatOfAnother) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto &erste = Neu<Y_Lieferschein>(&auftrag), &zweite = Neu<Y_Lieferschein>(&auftrag);
  Nimm(erste, Pos(auftrag), 3, &IPositionEntry::GetLieferbareStk);
  Nimm(zweite, Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  auto& rechnung = Folge<Y_Rechnung>(erste);
  EXPECT_EQ(Weg(Pos(erste)), "<B-1:4 <B-2:3 =B-3:3 >B-5:3 ");
  EXPECT_EQ(Weg(Pos(zweite)), "<B-1:4 <B-2:3 =B-4:1 ");
  // From here on the invoice also has the piece of the second delivery, so B-5 joins that way too.
  // The two credited pieces are those of the first delivery, and B-6 may appear only there.
  NimmAlles(rechnung, zweite);
  Nimm(Neu<Y_Gutschrift>(&rechnung), Pos(rechnung), 2, &IPositionEntry::GetGutschreibbareStk);
  EXPECT_EQ(Weg(Pos(erste)), "<B-1:4 <B-2:4 =B-3:3 >B-5:4 >B-6:2 ");
  EXPECT_EQ(Weg(Pos(zweite)), "<B-1:4 <B-2:4 =B-4:1 >B-5:4 ");

  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();  // B-7; nor is a call-off
  AddPosition(hauptAuftrag, 4, 250);
  auto &einer = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  for (auto* abruf : {&einer, &anderer})
    Nimm(*abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  // B-8 now has two lines with one piece each, both from the same line of the main order. Only the
  // second is billed, so B-10 belongs to the way of Pos(einer, 1) and must be absent from that of
  // Pos(einer).
  ASSERT_TRUE(Teile(Pos(einer), 1));
  Nimm(Neu<Y_TeilRechnung>(&hauptAuftrag), Pos(einer, 1), 1);
  EXPECT_EQ(Weg(Pos(einer)), "<B-7:4 =B-8:1 ");
  EXPECT_EQ(Weg(Pos(einer, 1)), "<B-7:4 =B-8:1 >B-10:1 ");
  EXPECT_EQ(Weg(Pos(anderer)), "<B-7:4 =B-9:2 ");
  auto& naechste = Neu<Y_TeilRechnung>(&hauptAuftrag);  // shows the billed one again, but not in both of its parts
  SetzeFort(naechste);
  Nimm(naechste, Pos(anderer), 2);
  ASSERT_TRUE(Teile(Pos(naechste), 1));
  EXPECT_EQ(Weg(Pos(einer, 1)), "<B-7:4 =B-8:1 >B-10:1 >B-11:2 ");
}

TEST_F(StatusInfo, WhatADeliveryHasOnTopIsFollowedByItsInvoice) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& lieferung = Folge<Y_Lieferschein>(auftrag, &auftrag);
  Folge<Y_Rechnung>(lieferung);
  // The fifth piece has no counterpart in the order, and the position added to the order is not
  // delivered yet. That leaves one piece for B-5 to bill and only the new position for B-6 to
  // deliver.
  Pos(lieferung).SetStueck(5);
  AddPosition(auftrag, 1, 100);
  ASSERT_TRUE(lieferung.AktualisiereAlles());
  Folge<Y_Rechnung>(lieferung);              // B-5
  Folge<Y_Lieferschein>(auftrag, &auftrag);  // B-6, which has none of the first four
  EXPECT_EQ(Weg(Pos(lieferung)), "<B-1:4 <B-2:4 =B-3:5 >B-4:4 >B-5:1 ");
  // B-5 is missing here on purpose: it bills only the fifth piece, which did not come from this
  // position of the order.
  EXPECT_EQ(Weg(Pos(auftrag)), "<B-1:4 =B-2:4 >B-3:4 >B-4:4 ");
}

TEST_F(StatusInfo, AProductionOrderFollowsEachOrderWhoseWindowsItMakes) {
  auto &auftrag = Folge<Y_Auftrag>(angebot), &anderer = Neu<Y_Auftrag>();
  AddPosition(anderer, 2, 100);
  // Created with the first order as its reference only. The second order has to find the
  // production order through the pieces that were taken from it.
  auto& fertigung = Neu<Y_BetriebsAuftrag>(&auftrag);
  for (IBeleg* einer : std::initializer_list<IBeleg*>{&auftrag, &anderer}) {
    Nimm(fertigung, Pos(*einer), 2, &IPositionEntry::GetAnBAUebergebbareStk);
    const auto info = Ermittle<Y_PosProduktionsStatusInfoErmittler, Y_PositionsProduktionsStatusInfo>(Pos(*einer));
    EXPECT_EQ(info.GetRefs().Anzahl(), 1);
  }
}

TEST_F(StatusInfo, WhatProductionMakesOnTopIsNotDeliveredFromTheOrder) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  Pos(fertigung).SetStueck(7);  // three for the stock
  Y_StkUebDataListe stuecke = Pos(fertigung).GetLieferbareStk();
  // Seven pieces can be delivered, those of the order first. Dropping three leaves one of the
  // order's four and the three for the stock, so the delivery note has four pieces but the order
  // may count only 1.
  stuecke.erase(stuecke.begin(), stuecke.begin() + 3);
  ASSERT_TRUE(fertigung.AktualisiereAlles() && Versuche(Neu<Y_Lieferschein>(&auftrag), Pos(fertigung), stuecke));
  const auto info = Ermittle<Y_PosLieferStatusInfoErmittler, Y_PositionsLieferStatusInfo>(Pos(auftrag));
  EXPECT_EQ(info.GetProgress().GetIst(), 1);
}

// Their pieces do not name those that they come from.
TEST_F(StatusInfo, AnOrderOfTheOldestRecordsIsFollowedByItsProductionAndItsInvoice) {
  auto& auftrag = Neu<Y_Auftrag>();  // B-2
  for (const double preis : {100, 200}) AddPosition(auftrag, 1, preis);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);                    // B-3
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);  // B-4
  // Collects the positions of both documents that follow the order. The pointers stay usable in
  // the loop because only the state inside each position is replaced.
  std::vector<IPositionEntry*> alte(rechnung.GetPositionsDaten()->begin(), rechnung.GetPositionsDaten()->end());
  alte.insert(alte.end(), fertigung.GetPositionsDaten()->begin(), fertigung.GetPositionsDaten()->end());
  for (IPositionEntry* position : alte) {
    // Writes a state field by field and lets LoadFromArchive read it back. The order and width of
    // the Store calls must match what is read; the check on IsDamaged and on one piece below
    // catches a mismatch.
    Y_Archive archive;
    archive.StoreUByte(1);
    archive.StoreInt32(1);
    position->GetVorgaengerPosId().StoreToArchive(archive);
    position->GetVorgaengerBelegId().StoreToArchive(archive);
    Y_AtVKBelegArt::Auftrag().StoreToArchive(archive);
    archive.StoreInt32(1);
    Y_LStringW(L"Y_StueckStatusErfasst").StoreToArchive(archive);
    archive.StoreUByte(1);
    archive.StoreUByte(0);
    Y_Archive leser(archive);
    auto status = std::make_unique<Y_PositionsStatus>();
    status->LoadFromArchive(leser);
    ASSERT_TRUE(!leser.IsDamaged() && status->GetStueckZahl() == 1 && position->SetState(std::move(status)));
  }
  // Both followers are still found, but with 0 pieces, as none of their pieces can be matched to
  // one of the order.
  EXPECT_EQ(Weg(Pos(auftrag)), "=B-2:1 >B-4:0 >B-3:0 ");
  SetzeBeschafft(fertigung);
  SetAntwort(L"qorvsvc", L"$get_pos_produktions_info", [](const Item&, Item& answer) {
    // An empty map: the module knows none of the positions, so the status has to come from the
    // states that SetzeBeschafft has just set.
    Y_QorvPosProzessInfoMap().ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  const auto info = Ermittle<Y_PosProduktionsStatusInfoErmittler, Y_PositionsProduktionsStatusInfo>(Pos(auftrag));
  EXPECT_EQ(info.GetBetriebsStatus(), Y_AtBetriebsStatus::Aufbereitet());
}

TEST_F(StatusInfo, TwoOrdersFromOnePositionAreNotMixedUp) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  Nimm(erster, Pos(angebot), 1);
  Nimm(zweiter, Pos(angebot), 3);
  auto& rechnung = Folge<Y_Rechnung>(erster);
  NimmAlles(rechnung, zweiter);
  const auto info =
      Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(Pos(erster));
  EXPECT_EQ(info.GetProgress().GetIst(), Betrag(250));
  // The invoice B-4 is listed twice, once behind each order with that order's own pieces, 1 and 3.
  // Merging the two entries would lose which order was billed with how many.
  EXPECT_EQ(Weg(Pos(angebot)), "=B-1:4 >B-2:1 >B-4:1 >B-3:3 >B-4:3 ");
  // Pos(rechnung, 1) is the line of the second order, so the credit note B-5 may follow that order
  // but not the first.
  Nimm(Neu<Y_Gutschrift>(&rechnung), Pos(rechnung, 1), 2, &IPositionEntry::GetGutschreibbareStk);
  EXPECT_EQ(Weg(Pos(erster)), "<B-1:4 =B-2:1 >B-4:1 ");
  EXPECT_EQ(Weg(Pos(zweiter)), "<B-1:4 =B-3:3 >B-4:3 >B-5:2 ");
}

TEST_F(StatusInfo, OriginIsPartialUntilThePredecessorHasNothingLeft) {
  auto& auftrag = Neu<Y_Auftrag>();
  const auto herkunft = [&] {
    return Ermittle<Y_BelegHerkunftsStatusInfoErmittler, Y_PositionsHerkunftsStatusInfo>(auftrag);
  };
  // An order without any position has no origin, and the info says so by being invalid instead of
  // showing 0 %.
  EXPECT_FALSE(herkunft().IsValid());
  Nimm(auftrag, Pos(angebot), 1);
  EXPECT_EQ(herkunft().GetPositionsStatus(), Y_AtPositionStatus::TeilUebernommen());
  // One of the quote's 4 pieces is taken over, so 25 %. The level measures against what the
  // predecessor has, not against the order's own pieces, which all come from the quote.
  EXPECT_EQ(herkunft().GetProgressLevel(), 25);
  Nimm(auftrag, Pos(angebot), 3);
  EXPECT_EQ(herkunft().GetPositionsStatus(), Y_AtPositionStatus::Uebernommen());
  EXPECT_EQ(
      (Ermittle<Y_PosHerkunftsStatusInfoErmittler, Y_PositionsHerkunftsStatusInfo>(Pos(auftrag)).GetProgressLevel()),
      100);
}

TEST_F(StatusInfo, AMainOrderIsDeliveredThroughItsOrders) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(hauptAuftrag), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  Pos(auftrag).SetStueck(5);    // two that the main order does not have
  AddPosition(auftrag, 7, 10);  // nor these
  Folge<Y_Lieferschein>(auftrag, &auftrag);
  const auto beleg = Ermittle<Y_BelegLieferStatusInfoErmittler, Y_PositionsLieferStatusInfo>(hauptAuftrag);
  const auto position = Ermittle<Y_PosLieferStatusInfoErmittler, Y_PositionsLieferStatusInfo>(Pos(hauptAuftrag));
  // The delivery note has 5 + 7 = 12 pieces, but only 3 of them came from the main order's 4. The
  // document and its position must agree on that, and 3 of 4 is a partial delivery.
  for (const auto& info : {beleg, position}) {
    EXPECT_EQ(info.GetProgress().GetIst(), 3);
    EXPECT_EQ(info.GetLieferStatus(), Y_AtLieferStatus::TeilGeliefert());
  }
}

TEST_F(StatusInfo, AnOrderBesideTheMainOrderIsNoneOfItsOwn) {
  auto& daneben = Neu<Y_Auftrag>();
  Nimm(daneben, Pos(angebot), 1);
  Folge<Y_Lieferschein>(daneben, &daneben);
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  ASSERT_TRUE(daneben.AktualisiereAlles());
  const auto auftrag =
      Ermittle<Y_PosAuftragsUebergabeStatusInfoErmittler, Y_PositionsAuftragsUebergabeStatusInfo>(Pos(hauptAuftrag));
  const auto lieferung = Ermittle<Y_PosLieferStatusInfoErmittler, Y_PositionsLieferStatusInfo>(Pos(hauptAuftrag));
  // Both orders have the same quote position as predecessor. Counting everything that descends
  // from the quote would give the main order the one piece that was ordered and delivered beside
  // it.
  EXPECT_EQ(auftrag.GetProgress().GetIst(), 0);
  EXPECT_EQ(lieferung.GetProgress().GetIst(), 0);
}

TEST_F(StatusInfo, AnOrderIsBilledThroughItsDeliveryNotes) {
  using Info = Y_PositionsRechnungsUebergabeStatusInfo;
  const auto berechnet = [&](IBeleg& auftrag) {  // the document with VAT, its position without
    return std::pair(Ermittle<Y_BelegRechnungsUebergabeStatusInfoErmittler, Info>(auftrag).GetProgress().GetIst(),
                     Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Info>(Pos(auftrag)).GetProgress().GetIst());
  };
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto &erster = Neu<Y_Lieferschein>(&auftrag), &zweiter = Neu<Y_Lieferschein>(&auftrag);
  Nimm(erster, Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  Nimm(zweiter, Pos(auftrag), 2, &IPositionEntry::GetLieferbareStk);
  // Three pieces are delivered by now, but a delivery note alone bills nothing.
  EXPECT_EQ(berechnet(auftrag), std::pair(Betrag(0), Betrag(0)));
  auto& rechnung = Folge<Y_Rechnung>(erster);
  // The invoice names only the delivery note, so the order finds it one step further on: one piece
  // at 250.00, with VAT 297.50. Three pieces make 750.00 and 892.50.
  EXPECT_EQ(berechnet(auftrag), std::pair(Betrag(297.50), Betrag(250)));
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(berechnet(auftrag), std::pair(Betrag(892.50), Betrag(750)));
  // Takes what is left directly from the order, so one invoice now reaches the order both through
  // delivery notes and without one. Each piece must still count once, giving 1,000.00 and not
  // more.
  NimmAlles(rechnung, auftrag);  // the piece that was not delivered
  EXPECT_EQ(berechnet(auftrag), std::pair(Betrag(1190), Betrag(1000)));
}

// From a delivery note for both orders, after an invoice for a part of the first one alone
TEST_F(StatusInfo, TheChainOfAnotherOrderBillsWhatWasDeliveredTogether) {
  // The same story runs twice, with partial invoices and with down payments that list positions,
  // and must give the same report both times.
  for (const bool abschlaege : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    AddPosition(erster, 2, 100);
    AddPosition(zweiter, 4, 50);
    const auto berechne = [&](IPositionEntry& position, int stueck) {
      if (!abschlaege) {
        auto& rechnung = Neu<Y_TeilRechnung>(&erster);
        SetzeFort(rechnung);
        return Nimm(rechnung, position, stueck);
      }
      auto& abschlag = Neu<Y_AbschlagsZahlung>(&erster);
      abschlag.SetPosMode(true);
      SetzeFort(abschlag);
      Nimm(abschlag, position, stueck);
    };
    berechne(Pos(erster), 1);
    auto& gemeinsamer = Neu<Y_Lieferschein>();
    for (IBeleg* auftrag : {&erster, &zweiter}) NimmAlles(gemeinsamer, *auftrag);
    berechne(Pos(gemeinsamer, 1), 3);
    Zeigt(erster, "Rechnung|Teilweise berechnet|119,00 von 238,00 EUR|50 %|");
    Zeigt(zweiter, "Rechnung|Teilweise berechnet|178,50 von 238,00 EUR|75 %|");
  }
}

TEST_F(StatusInfo, WhatTheChainsOfTwoOrdersBillOfOneCountsOnce) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddPosition(erster, 5, 100);
  const auto berechne = [&](IBeleg& auftrag, IBeleg& quelle) {
    auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(quelle), 1);
  };
  auto& lieferung = Neu<Y_Lieferschein>(&zweiter);
  Nimm(lieferung, Pos(erster), 1, &IPositionEntry::GetLieferbareStk);
  // This bills a piece of the first order through the chain of the second, by way of the delivery
  // note. The next call bills another piece in the first order's own chain, so each chain adds
  // 119.00 and together they make 238.00, 40 % of 595.00.
  berechne(zweiter, lieferung);
  berechne(erster, erster);
  Zeigt(erster, "Rechnung|Teilweise berechnet|238,00 von 595,00 EUR|40 %|");
}

// 300.00 each for a window, its handle, which a sum prices, and an article. Another order is billed with that.
TEST_F(StatusInfo, AnInvoiceForTwoOrdersLeavesTheSummedAccessoriesOfOpenWindowsOpen) {
  auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  AddGriff(AddKonstruktion(auftrag));
  bool changed = false;
  ASSERT_TRUE(SummiereGriffe(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(300), changed));
  IPositionEntry& artikel = AddPosition(auftrag, 1, 300);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, AddPosition(anderer, 1, 100), 1);
  Nimm(rechnung, artikel, 1);
  // 357.00 is the article alone, 300.00 with VAT. The handle's 300.00 stand in the sum line and
  // stay open together with their window, and the line for the other order adds nothing here.
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|357,00 von 1.071,00 EUR|33 %|");
}

// The window was given away, and a down payment bills 40 % of it and of what was delivered with it for another order.
TEST_F(StatusInfo, AShareOfAFreeWindowIsThatOfItsSummedAccessories) {
  auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  IPositionEntry& fenster = AddPosition(auftrag, 1, 0);
  AddPosition(anderer, 1, 100);
  AddGriff(fenster);
  SummiereGriffe(auftrag);
  auto& gemeinsamer = Neu<Y_Lieferschein>();
  // Both orders are delivered together, so the down payment can reach the other order's position
  // through the delivery note, while the free window is taken from the order itself.
  for (IBeleg* const beleg : {&auftrag, &anderer}) Nimm(gemeinsamer, Pos(*beleg), 1, &IPositionEntry::GetLieferbareStk);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  SetzeFort(abschlag);
  for (IPositionEntry* const position : {&fenster, &Pos(gemeinsamer, 1)}) Nimm(abschlag, *position, 1);
  // The share is set on position lines only; other kinds of lines in the list are passed over. The
  // recalculation afterwards brings the amounts in line with it.
  for (IAbzTabEntry* zeile : *abschlag.GetAbschlagsZahlungsDaten())
    if (zeile->IsAbzPosEntry()) zeile->GetAbzPosEntry()->SetAbrechnungsAnteil(40.0);
  ASSERT_TRUE(abschlag.AktualisiereAlles());
  // The window costs nothing, so the order is worth one handle: 12.50 net, 14.88 gross. The share
  // of 40 % is 5.00 net and 5.95 gross, which must be found although the window's own amount is
  // zero.
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|5,95 von 14,88 EUR|40 %|");
}

// Until the final invoice pays it back, the down payment bills 30 % of the cancelled windows.
TEST_F(StatusInfo, TheFinalInvoiceLeavesNoShareOfADownPaymentToWhatItLacks) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 100);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  SetzeFort(abschlag);
  FordereProzent(abschlag, 30);
  ASSERT_TRUE(auftrag.SetStateAfterStornierung());
  const auto anteil = [&] {
    Y_PositionsRechnungsUebergabeStatusInfo info;
    EXPECT_TRUE(Y_PosRechnungsUebergabeStatusInfoErmittler().DoWork(&Pos(auftrag), info));
    return info.GetAnteil();
  };
  // GetAnteil gives a fraction, here 0.3 for 30 %, while GetProgressLevel gives whole percent.
  EXPECT_DOUBLE_EQ(anteil(), 0.3);
  SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
  EXPECT_DOUBLE_EQ(anteil(), 0);
}

// A repair under warranty: its amounts cannot tell that the invoice has it.
TEST_F(StatusInfo, WhatCostsNothingIsBilledAndRefundedWithItsPieces) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 0);
  Zeigt(auftrag, "Rechnung|Nicht berechnet|0,00 von 0,00 EUR|0 %|");
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  // The percentage comes from the pieces here, 1 of 4, since 0.00 of 0.00 would say nothing.
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|0,00 von 0,00 EUR|25 %|");
  NimmAlles(rechnung, auftrag);
  Zeigt(auftrag, "Rechnung|Abgerechnet|0,00 von 0,00 EUR|100 %|");
  // An invoice over nothing counts as settled at 100 %, not as waiting for a payment.
  Zeigt(rechnung, "Zahlung|Ausgeglichen|0,00 von 0,00 EUR|100 %|");
  NimmAlles(Neu<Y_Gutschrift>(&rechnung), rechnung);
  Zeigt(rechnung, "Gutschrift|Gutgeschrieben|0,00 von 0,00 EUR|100 %|");
}

// The first of two orders has the line of the handles. Their invoice has all handles there.
TEST_F(StatusInfo, AHandleBelowItsWindowIsBilledAlsoInTheSumOfAnotherOrder) {
  AddGriff(Pos(angebot));
  SummiereGriffe(angebot);
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  Nimm(erster, Pos(angebot), 1);
  // The sum line goes to the first order with an empty list of pieces. The second order does not
  // get it and keeps its handles below the windows.
  ASSERT_TRUE(Versuche(erster, Pos(angebot, 1), {}));
  Nimm(zweiter, Pos(angebot), 3);
  auto& rechnung = Neu<Y_Rechnung>();
  for (IBeleg* const auftrag : {&zweiter, &erster}) NimmAlles(rechnung, *auftrag);
  // Makes sure of the setup: four handles at 12.50 are summed in the invoice, so those of the
  // second order are priced there and no longer below their windows.
  ASSERT_EQ(Pos(rechnung, 2).GetAuszuweisendenGesamtPreis(Mandant), Betrag(50));
  // Three windows and three handles are 750.00 + 37.50 = 787.50 net, 937.13 gross. Without the
  // handles found in the sum line, the order would look partly open.
  Zeigt(zweiter, "Rechnung|Abgerechnet|937,13 von 937,13 EUR|100 %|");
}

TEST_F(StatusInfo, WhatIsOrderedFromAQuoteBesideAMainOrderIsPartOfTheQuoteAlone) {
  AddPosition(Neu<Y_HauptAuftrag>(), 10, 100);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(angebot), 3);
  // The text is compared as one run, so nothing may stand between B-1 and the next heading. The
  // main order B-2 would break it if it were taken for an origin.
  Zeigt(auftrag, "|Herkunft|Teilweise übernommen|3 von 4 Stück|B-1|Übergabe|");
  Zeigt(angebot, "|Übergabe|Teilweise abgewickelt|3 übergeben und 0 verworfen von 4 Stück|B-3|Positionen|");
}

TEST_F(StatusInfo, AHigherPriceInTheInvoiceDoesNotBillOpenPieces) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 2);
  bool changed = false;
  ASSERT_TRUE(Pos(rechnung).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(500), changed) &&
              rechnung.AktualisiereAlles());
  // The invoice's net sum now equals that of the whole order, 1,000.00, though it has only two of
  // the four pieces. Comparing the two sums would report 100 % instead of 50 %.
  ASSERT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1000));
  const auto info =
      Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(Pos(auftrag));
  EXPECT_EQ(info.GetProgressLevel(), 50);
}

TEST_F(StatusInfo, NorDoesADiscountThatTheInvoiceLeavesOut) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 900, Stammdaten::Mwst7);
  AddPosition(auftrag, 1, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);  // 900.00 together
  // Takes the first line without the discount: 900.00 at 7 % are 963.00. The order is worth 810.00
  // at 7 % and 90.00 at 19 %, together 973.80. The second line is still open, so the state must
  // stay partial even at 99 %.
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|963,00 von 973,80 EUR|99 %|");
}

TEST_F(StatusInfo, APositionIsBilledWithoutWhatIsOnlyOfferedBelowIt) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &Pos(auftrag));
  Y_ErrorLog log;
  // griff is empty once the handle is in the position, so its kind is set through the accessory
  // list. The && chain keeps this order and stops at the first step that fails.
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              Pos(auftrag).AppendZubehoer(std::move(griff)) &&
              Pos(auftrag).GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) &&
              auftrag.AktualisiereAlles());
  Nimm(Neu<Y_TeilRechnung>(&auftrag), Pos(auftrag), 4);
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Y_Report report;
  EXPECT_TRUE(Y_PosTabStatusReporter().DoWork(&Pos(auftrag), report));
  // The handle is only offered, so neither the price nor the open amount may include it: four
  // windows at 250.00 are all there is to bill.
  for (const char* text : {"|Gesamtpreis: 1.000,00 €|", "|Abgerechnet|1.000,00 von 1.000,00 EUR|100 %|"})
    EXPECT_PRED_FORMAT2(testing::IsSubstring, text, ReportText(report));
}

TEST_F(StatusInfo, AnOrderIsNotBilledUntilTheFinalInvoiceAsksForWhatWasHeldBack) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  AddProzentZeile<Y_SicherheitsEinbEntry>(auftrag, -5);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 4);
  // All four pieces are invoiced, but 5 % is held back: 1,190.00 less 59.50 is 1,130.50. No piece
  // is open any more, yet the order may not count as billed.
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|1.130,50 von 1.190,00 EUR|95 %|");
  // The final invoice takes no further pieces. What it adds is the amount held back, which brings
  // the order to its full 1,190.00.
  SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
  Zeigt(auftrag, "Rechnung|Abgerechnet|1.190,00 von 1.190,00 EUR|100 %|");
}

TEST_F(StatusInfo, PartialInvoicesAndTheFinalOneAddUp) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // The value is the number of pieces billed after the turn, not the number taken in it: the first
  // turn takes 1, the second 2 more, and the amounts grow from 297.50 to 892.50.
  for (const int berechnet : {1, 3}) {
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, Pos(auftrag), berechnet == 1 ? 1 : 2);
    EXPECT_EQ((Ermittle<Y_BelegRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(auftrag)
                   .GetProgress()
                   .GetIst()),
              Betrag(297.50) * berechnet);
  }
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  Zeigt(auftrag, "Rechnung|Abgerechnet|1.190,00 von 1.190,00 EUR|100 %|");
  Nimm(Neu<Y_Gutschrift>(&schluss), Pos(schluss), 2, &IPositionEntry::GetGutschreibbareStk);
  // The final invoice counts with all four pieces, 1,000.00, and not just with the last one it
  // took from the order. Credits are compared net, while the billing line above is gross.
  Zeigt(schluss, "Gutschrift|Teilweise gutgeschrieben|500,00 von 1.000,00 EUR|50 %|");
}

TEST_F(StatusInfo, PlainAndPartialInvoicesAddUp) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(auftrag), 3);
  // This plain invoice stands outside the chain of partial invoices, so the order has to add both
  // kinds: 3 pieces from the chain and 1 from here.
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  Zeigt(auftrag, "Rechnung|Abgerechnet|1.190,00 von 1.190,00 EUR|100 %|");
  EXPECT_EQ((Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(Pos(auftrag))
                 .GetProgressLevel()),
            100);
}

TEST_F(StatusInfo, CentsOfVatThatInvoicesRoundApartAreNotOpen) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 0.12);                                                       // 0.1428 each, 0.4284 together
  AddPosition(auftrag, 1, 100).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());  // that nobody asks for
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|0,28 von 0,43 EUR|65 %|");
  Nimm(Neu<Y_Rechnung>(), Pos(auftrag), 1);
  // Each invoice rounds its 0.1428 to 0.14, and three of them make 0.42, one cent short of the
  // order's 0.43. With no piece left open, the missing cent must not keep the order partial.
  Zeigt(auftrag, "Rechnung|Abgerechnet|0,42 von 0,43 EUR|100 %|");
}

TEST_F(StatusInfo, CentsOfADiscountThatInvoicesRoundApartAreNotOpen) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 0.50);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -3);  // 0.015 each, 0.045 together
  // A piece at 0.50 less its rounded discount of 0.02 is 0.48, with VAT 0.57, so three invoices
  // reach 1.71. The last entry ends before the order's total, which is left out of the comparison.
  for (const char* const stand : {"Teilweise berechnet", "Teilweise berechnet", "Abgerechnet|1,71 von "}) {
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    // The discount does not come along with the position; each invoice takes it from the order in
    // a second step.
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Zeigt(auftrag, std::string("Rechnung|") + stand);
  }
}

// Two of four pieces are delivered, and two more that nobody had ordered.
TEST_F(StatusInfo, WhatCameOnTopOfAnOrderDoesNotBillItsOpenPieces) {
  for (const Y_LStringW& art : Y_String_Array{L"Y_Rechnung", L"Y_TeilRechnung"}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 4, 250);
    auto& lieferung = Neu<Y_Lieferschein>(&auftrag);
    Nimm(lieferung, Pos(auftrag), 2, &IPositionEntry::GetLieferbareStk);
    Pos(lieferung).SetStueck(4);
    Nimm(Neu(art, &auftrag), Pos(lieferung), 4);
    // Only the two pieces that came from the order count, 2 x 250.00 x 1.19 = 595.00. The invoice
    // itself is over 1,000.00 net, exactly the order's sum, so the amounts alone would look like a
    // billed order.
    Zeigt(auftrag, "Rechnung|Teilweise berechnet|595,00 von 1.190,00 EUR|50 %|");
  }
  // The same in the invoice itself: as pieces, as a line of its own, and as freight
  const std::function<void(IBeleg&)> dazu[] = {
      [this](IBeleg& rechnung) { Pos(rechnung).SetStueck(4); },
      [this](IBeleg& rechnung) { AddPosition(rechnung, 2, 250); },
      [this](IBeleg& rechnung) { AddBetragsZeile<Y_LieferartEntry>(rechnung, 500); }};
  for (const auto& art : dazu) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 4, 250);
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 2);
    // Each of the three changes lifts the invoice from 500.00 to 1,000.00 net, the sum of the
    // order. None of it was ordered, so the order must still show half.
    art(rechnung);
    ASSERT_TRUE(rechnung.AktualisiereAlles());
    Zeigt(auftrag, "Rechnung|Teilweise berechnet|595,00 von 1.190,00 EUR|50 %|");
  }
  // The next partial invoice shows what came on top in the one before as if it were of the order.
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(erste, Pos(auftrag), 2);
  Pos(erste).SetStueck(4);
  ASSERT_TRUE(erste.AktualisiereAlles());
  SetzeFort(Neu<Y_TeilRechnung>(&auftrag));
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|595,00 von 1.190,00 EUR|50 %|");
}

TEST_F(StatusInfo, PartialInvoicesCountAlsoWhenOneBetweenThemIsGone) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  std::vector<Y_ID> teile;
  for (int i = 0; i < 4; ++i) {
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, Pos(auftrag), 1);
    teile.push_back(teil.GetKid());
  }
  // Takes a link out of the middle of the chain. Following the chain back from the last invoice
  // and stopping at the gap would miss the first one; the three that remain bill 892.50.
  ASSERT_TRUE(vorgang->DeleteBeleg(teile[1]));
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|892,50 von 1.190,00 EUR|75 %|");
}

TEST_F(StatusInfo, OnlyTheOwnPartOfACollectiveInvoiceOrCreditNoteCounts) {
  auto &kleiner = Folge<Y_Auftrag>(angebot), &grosser = Neu<Y_Auftrag>();  // 4 pieces of 250
  AddPosition(grosser, 1, 9000);
  AddPosition(kleiner, 1, 5000)  // offered, and in no sum
      .SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_AlternativTextListe::GetIdDefaultAlternativenText()));
  ASSERT_TRUE(kleiner.AktualisiereAlles());
  auto& rechnung = Folge<Y_Rechnung>(grosser);
  const auto berechnet = [&](IBeleg& auftrag) {
    return Ermittle<Y_BelegRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(auftrag);
  };
  Nimm(rechnung, Pos(kleiner), 1);
  // The invoice also has the other order's 9,000.00, of which nothing may show here. Only one
  // piece of this order counts, 250.00 with VAT.
  EXPECT_EQ(berechnet(kleiner).GetProgress().GetIst(), Betrag(297.50));
  EXPECT_EQ(berechnet(kleiner).GetAbrechnungsStatus(), Y_AtPositionStatus::Teilberechnet());
  EXPECT_EQ(berechnet(grosser).GetProgressLevel(), 100);

  auto& zweite = Folge<Y_Rechnung>(kleiner);
  EXPECT_EQ(berechnet(kleiner).GetProgressLevel(), 100);
  auto& gutschrift = Folge<Y_Gutschrift>(zweite);
  // The first line of the first invoice is the other order's 9,000.00. The credit note thus covers
  // two invoices, and each may count only its own part: 750.00 for the second, 9,000.00 for the
  // first.
  Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  for (IBeleg* beleg : {&rechnung, &zweite})
    EXPECT_EQ(
        (Ermittle<Y_BelegGutschriftsUebergabeStatusInfoErmittler, Y_PositionsGutschriftsUebergabeStatusInfo>(*beleg)
             .GetProgress()
             .GetIst()),
        Betrag(beleg == &zweite ? 750 : 9000));
  // An order without positions has nothing to bill and shows 0 %, not 100 %.
  grosser.GetPositionsDaten()->RemoveAll();
  EXPECT_EQ(berechnet(grosser).GetProgressLevel(), 0);
}

TEST_F(StatusInfo, OfACollectiveInvoiceAWindowCountsWithItsOwnVat) {
  auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  AddPosition(auftrag, 1, 1000, Stammdaten::Mwst7);
  AddPosition(anderer, 1, 500);
  Nimm(Folge<Y_Rechnung>(anderer), Pos(auftrag), 1);
  // The order is worth 1,190.00 at 19 % plus 1,070.00 at 7 %. Only the first line is invoiced, so
  // it counts with its own rate, and the 500.00 of the other order in the same invoice are left
  // out.
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|1.190,00 von 2.260,00 EUR|");
}

TEST_F(StatusInfo, TheReportsOfAnOrderLeaveItsBillingToTheMainOrder) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(hauptAuftrag), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Y_Report beleg, position;
  EXPECT_TRUE(Y_BelegStatusReporter().DoWork(&auftrag, beleg) &&
              Y_PosTabStatusReporter().DoWork(&Pos(auftrag), position));
  // A return value of true is not enough: no message may have been raised on the way either.
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(StatusInfo, ThatOfAMainOrderLeavesTheBillingOfItsBuyersToTheirOrders) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  auto& auftrag = Folge<Y_Auftrag>(hauptAuftrag);
  auto& lieferung = Folge<Y_Lieferschein>(auftrag, &auftrag);
  // The partial invoice is created for the main order but takes its pieces from the order's
  // delivery note. As the buyers are billed here, it counts for the order.
  Nimm(Neu<Y_TeilRechnung>(&hauptAuftrag), Pos(lieferung), 4);
  Zeigt(auftrag, "Rechnung|Abgerechnet|1.190,00 von 1.190,00 EUR|100 %|");
  Zeigt(hauptAuftrag, "Lieferung|Geliefert|4 von 4 Stück|100 %|B-4|Positionen|");  // and not "Nicht berechnet"
}

// A spare window in the line of an order is billed at 50.00, then one of the main order's at 250.00.
TEST_F(StatusInfo, WhatAnOrderHasOnTopBillsNothingOfItsMainOrder) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  auto& auftrag = Neu<Y_Auftrag>(&hauptAuftrag);
  Nimm(auftrag, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  Y_PosTab& table = *auftrag.GetPositionsDaten();
  // The line is changed on a copy, which then replaces the one at the same place. Of its three
  // pieces two come from the main order, and the third is the spare.
  auto mitErsatz = Pos(auftrag).CreateCopy(&table);
  mitErsatz->SetStueck(3);
  ASSERT_TRUE(table.UpdateAt(Y_ListPos(0), std::move(mitErsatz)) && auftrag.AktualisiereAlles());

  auto& erste = Neu<Y_TeilRechnung>(&hauptAuftrag);
  Y_StkUebDataListe ersatz;
  // The added piece stands at the end of the list, so back() picks the spare one and none of the
  // main order's.
  ersatz.push_back(Pos(auftrag).GetUebergebbareStk().back());
  bool changed = false;
  ASSERT_TRUE(Versuche(erste, Pos(auftrag), std::move(ersatz)) &&
              Pos(erste).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(50), changed) &&
              erste.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(erste)));
  // Continues the first partial invoice, so the spare window is in the chain, and adds one piece
  // that does come from the main order.
  Nimm(Folge<Y_TeilRechnung>(erste, &hauptAuftrag), Pos(auftrag), 1);
  const auto berechnet =
      Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(Pos(hauptAuftrag));
  // Only the second invoice bills a piece of the main order. With the spare window counted as well
  // it would be 300.00.
  EXPECT_EQ(berechnet.GetProgress().GetIst(), Betrag(250));
}

TEST_F(StatusInfo, CreditNotesAddUp) {
  auto& rechnung = Folge<Y_Rechnung>(Folge<Y_Auftrag>(angebot));
  for (const int stueck : {1, 2})
    Nimm(Neu<Y_Gutschrift>(&rechnung), Pos(rechnung), stueck, &IPositionEntry::GetGutschreibbareStk);
  using Info = Y_PositionsGutschriftsUebergabeStatusInfo;
  const auto beleg = Ermittle<Y_BelegGutschriftsUebergabeStatusInfoErmittler, Info>(rechnung);
  const auto position = Ermittle<Y_PosGutschriftsUebergabeStatusInfoErmittler, Info>(Pos(rechnung));
  // One and two credited pieces make 750.00 of 1,000.00. The document counts net here, just as its
  // position does, so both infos can be held to the same amount.
  for (const Info& info : {beleg, position}) {
    EXPECT_EQ(info.GetProgress().GetIst(), Betrag(750));
    EXPECT_EQ(info.GetGutschriftsStatus(), Y_AtGutschriftsStatus::TeilweiseGutgeschrieben());
  }
}

// 19.73 comes back as 9.86 and 9.86.
TEST_F(StatusInfo, WhatCreditNotesRoundedIsNotOpen) {
  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(rechnung, 2, 10.17);
  // Two pieces at 10.17 less 3 % are 19.7298, rounded to 19.73. A single piece is 9.8649 and comes
  // back as 9.86, so the two credit notes leave one cent that must not count as open.
  AddZeile<Y_KundenRabattEntry>(rechnung, [](auto& zeile) { return zeile.SetZuschlagProzentTo(-3); });
  for (int fenster = 0; fenster < 2; ++fenster) {
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  }
  const auto info =
      Ermittle<Y_BelegGutschriftsUebergabeStatusInfoErmittler, Y_PositionsGutschriftsUebergabeStatusInfo>(rechnung);
  EXPECT_EQ(info.GetGutschriftsStatus(), Y_AtGutschriftsStatus::Gutgeschrieben());
}

TEST_F(StatusInfo, BillingFollowsTheChainOfInvoices) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  const auto berechnet = [&] {
    return Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(Pos(auftrag))
        .GetProgress()
        .GetIst();
  };
  EXPECT_EQ(berechnet(), Y_Currency());
  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100);
  EXPECT_EQ(berechnet(), Betrag(100));  // a tenth of the order

  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(erste, Pos(auftrag), 1);
  auto& zweite = Folge<Y_TeilRechnung>(erste, &auftrag);
  Nimm(zweite, Pos(auftrag), 2);
  // One piece and two more make 750.00. The 100.00 of the down payment are no longer added once
  // partial invoices bill the position.
  EXPECT_EQ(berechnet(), Betrag(750));
}

TEST_F(StatusInfo, ProductionIsAskedOnceForEachDocumentAndOwnCountsStandIn) {
  AddPosition(angebot, 2, 100);
  AddPosition(angebot, 1, 50);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  SetzeBeschafft(fertigung);
  int fragen = 0;
  // Counts the questions, and checks that the one question names all three positions. Asking for
  // each position by itself would fail both checks.
  SetAntwort(L"qorvsvc", L"$get_pos_produktions_info", [&](const Item& request, Item& answer) {
    ++fragen;
    EXPECT_EQ(request.GetItemSequence(L"kidliste")->GetCount(), 3);
    Y_QorvPosProzessInfoMap infos;
    // Only the first position gets a valid info, with one of four pieces finished, hence partly
    // done. The other two fall back on their own states, which SetzeBeschafft has set to finished.
    infos[Pos(fertigung, 0).GetKid()].SetValid(true);
    infos[Pos(fertigung, 0).GetKid()].GetProgress().AddProcessLevels(0, 3, 1);
    infos[Pos(fertigung, 1).GetKid()];  // it knows nothing of this one, and does not even list the third
    infos.ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  Y_PositionsListe positionen;
  for (IPositionEntry* position : *auftrag.GetPositionsDaten()) positionen.AddTail(position);
  std::map<Y_ID, Y_PositionsProduktionsStatusInfo> infos;
  ASSERT_TRUE(Y_PosProduktionsStatusInfoErmittler().DoWork(positionen, infos));
  EXPECT_EQ(fragen, 1);
  EXPECT_EQ(infos[Pos(auftrag, 0).GetKid()].GetBetriebsStatus(), Y_AtBetriebsStatus::TeilAufbereitet());
  for (const int ohneDaten : {1, 2})
    EXPECT_EQ(infos[Pos(auftrag, ohneDaten).GetKid()].GetBetriebsStatus(), Y_AtBetriebsStatus::Aufbereitet());

  // An answer without its data has to end in a failure with an error text, and not in an empty
  // info that looks like a result.
  SetAntwort(L"qorvsvc", L"$get_beleg_bestell_info");  // without its data
  Y_BelegBestellStatusInfoErmittler ermittler;
  Y_PositionsBestellStatusInfo info;
  EXPECT_FALSE(ermittler.DoWork(&auftrag, info));
  EXPECT_FALSE(ermittler.GetError().IsEmpty());

  // Here the service refuses: the result is false, and the reason travels as a list of errors. It
  // has to reach the caller word for word.
  SetAntwort(L"qorvsvc", L"$get_beleg_bestell_info", [](const Item&, Item& answer) {
    Y_Error grund;
    grund.AddTailError(L"Bestellung gesperrt");
    answer.AddItem(L"service_result", false);
    grund.ErrorItemListe()[0].ToExchangeItem(
        &answer.AddNew<Y_ExchangeItemSequence>(L"service_errors").AddNew<Item>(L"error"));
  });
  // A new object, as the errors of the failed run before would otherwise be able to mix with the
  // text compared below.
  Y_BelegBestellStatusInfoErmittler abgelehnt;
  EXPECT_FALSE(abgelehnt.DoWork(&auftrag, info));
  EXPECT_EQ(abgelehnt.GetError().ToString(), L"Bestellung gesperrt");
}

TEST_F(StatusInfo, WindowsThatProductionMakesForAnotherOrderOrTheStockDoNotCount) {
  auto &auftrag = Folge<Y_Auftrag>(angebot), &anderer = Neu<Y_Auftrag>();
  AddPosition(anderer, 2, 100);
  auto& fertigung = Neu<Y_BetriebsAuftrag>(&auftrag);
  Nimm(fertigung, Pos(auftrag), 2, &IPositionEntry::GetAnBAUebergebbareStk);
  Nimm(fertigung, Pos(anderer), 2, &IPositionEntry::GetAnBAUebergebbareStk);
  SetzeBeschafft(fertigung);
  // The answers are built when they are asked for, so they follow the production order as it grows
  // below. This one counts all its finished pieces, also those for others.
  SetAntwort(L"qorvsvc", L"$get_beleg_produktions_info", [&](const Item&, Item& answer) {
    Fertig(fertigung.GetPosStkZahl()).ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  SetAntwort(L"qorvsvc", L"$get_pos_produktions_info", [&](const Item&, Item& answer) {
    Y_QorvPosProzessInfoMap infos;
    for (const IPositionEntry* position : *fertigung.GetPositionsDaten())
      infos[position->GetKid()] = Fertig(position->GetStueck());
    infos.ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  const auto pruefe = [&](int gemachte, const Y_AtBetriebsStatus& status) {
    const auto info = Ermittle<Y_BelegProduktionsStatusInfoErmittler, Y_PositionsProduktionsStatusInfo>(auftrag);
    EXPECT_EQ(info.GetProgress().GetLevelCount(3), gemachte);
    EXPECT_EQ(info.GetBetriebsStatus(), status);
  };
  // The module reports 4 finished pieces for the whole production order, but two of them are for
  // the other order. So 2 of the order's 4 are made.
  pruefe(2, Y_AtBetriebsStatus::TeilAufbereitet());

  Pos(fertigung).SetStueck(5);  // three are for the stock
  // The three new pieces have no finished state yet, so it is set again for the whole document.
  // The count must stay at 2, because none of the three is the order's.
  SetzeBeschafft(fertigung);
  pruefe(2, Y_AtBetriebsStatus::TeilAufbereitet());
  // Takes the last two pieces of the order into production. Now all four are made, and only now
  // may the order be called finished.
  Nimm(fertigung, Pos(auftrag), 2, &IPositionEntry::GetAnBAUebergebbareStk);
  SetzeBeschafft(fertigung);
  pruefe(4, Y_AtBetriebsStatus::Aufbereitet());
}

// Of four windows, two are made in a lot and two without one, and a door is bought for the order.
TEST_F(StatusInfo, WhatAnOrderMakesOrBuysItselfCountsBesideItsLots) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  AddPosition(auftrag, 1, 900);
  auto& fertigung = Neu<Y_BetriebsAuftrag>(&auftrag);
  Nimm(fertigung, Pos(auftrag), 2, &IPositionEntry::GetAnBAUebergebbareStk);
  SetzeBeschafft(fertigung);
  // Moves what the order makes or buys itself to procurement and then finishes it. The second step
  // starts from the state that the first has set, so their order matters.
  for (IPositionEntry* const position : *auftrag.GetPositionsDaten())
    for (const auto schritt : {Y_PositionsStatusManager::CreateStateAfterMovingToBeschaffung,
                               Y_PositionsStatusManager::CreateStateAfterFinishedBeschaffung})
      ASSERT_TRUE(position->SetState(schritt(position->GetPosState(), 2)));
  auftrag.AktualisiereAlles();
  SetAntwort(L"qorvsvc", L"$get_beleg_produktions_info",
             [&](const Item&, Item& answer) { Fertig(3).ToExchangeItem(&answer.AddNew<Item>(L"process_data")); });
  SetAntwort(L"qorvsvc", L"$get_pos_produktions_info", [&](const Item&, Item& answer) {
    Y_QorvPosProzessInfoMap infos;
    // Two windows in the production order, two in the order itself and one door add up to the 5
    // pieces expected below. The order's own entries must be added to those of the production
    // order and not replaced by them.
    infos[Pos(fertigung).GetKid()] = infos[Pos(auftrag).GetKid()] = Fertig(2);
    infos[Pos(auftrag, 1).GetKid()] = Fertig(1);
    infos.ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  const auto beleg = Ermittle<Y_BelegProduktionsStatusInfoErmittler, Y_PositionsProduktionsStatusInfo>(auftrag);
  EXPECT_EQ(beleg.GetProgress().GetLevelCount(3), 5);
  EXPECT_EQ(beleg.GetBetriebsStatus(), Y_AtBetriebsStatus::Aufbereitet());
}

// Four of the main order, and a fifth that its order has on top
TEST_F(StatusInfo, AMainOrderIsMadeWhenAllItsWindowsAreWhateverItsOrderHasBeside) {
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  auto& auftrag = Neu<Y_Auftrag>();
  Nimm(auftrag, Pos(hauptAuftrag), 4);
  Pos(auftrag).SetStueck(5);
  SetzeBeschafft(Folge<Y_BetriebsAuftrag>(auftrag, &auftrag));
  // The infos answered here are left as created, so the module knows of nothing and the pieces'
  // own states have to decide.
  SetAntwort(L"qorvsvc", L"$get_beleg_produktions_info", [](const Item&, Item& answer) {
    Y_QorvPosProzessInfo().ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  SetAntwort(L"qorvsvc", L"$get_pos_produktions_info", [](const Item&, Item& answer) {
    Y_QorvPosProzessInfoMap().ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
  });
  using Art = Y_AtVorgangAbrechnungsArt;
  for (const Art& art : {Art::SingleGp(), Art::Erwerber()}) {  // whoever is billed
    ASSERT_TRUE(vorgang->SetAbrechnungsArt(art));
    const auto beleg = Ermittle<Y_BelegProduktionsStatusInfoErmittler, Y_PositionsProduktionsStatusInfo>(hauptAuftrag);
    const auto position =
        Ermittle<Y_PosProduktionsStatusInfoErmittler, Y_PositionsProduktionsStatusInfo>(Pos(hauptAuftrag));
    // Five windows are finished, but the fifth is not one of the main order's. It must count 4 and
    // be complete, in the document as well as in the position.
    for (const auto& info : {beleg, position}) {
      EXPECT_EQ(info.GetProgress().GetLevelCount(3), 4);
      EXPECT_EQ(info.GetBetriebsStatus(), Y_AtBetriebsStatus::Aufbereitet());
    }
  }
}

TEST_F(StatusInfo, EachPositionShowsThePaidShareOfItsInvoice) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  // Payment data is written straight into the answer, while the production answers have theirs in
  // an item called process_data.
  SetAntwort(L"casesvc", L"$get_beleg_zahlung_info", [](const Item&, Item& answer) {
    Y_ZahlungProzessInfo zahlung;
    zahlung.SetValid(true);
    zahlung.SetSoll(Betrag(1190));
    zahlung.SetIst(Betrag(476));
    zahlung.ToExchangeItem(&answer);
  });
  const auto info = Ermittle<Y_PosZahlungsStatusInfoErmittler, Y_PositionsZahlungsStatusInfo>(Pos(rechnung));
  // 476.00 of 1,190.00 is 40 %, and the position shows that share of its own net 1,000.00.
  EXPECT_EQ(info.GetProgress().GetIst(), Betrag(400));
  EXPECT_EQ(info.GetZahlungsStatus(), Y_AtBelegKontoZahlung::Teilgezahlt());
  // Nobody pays an invoice that was not printed.
  EXPECT_EQ((Ermittle<Y_BelegZahlungsStatusInfoErmittler, Y_PositionsZahlungsStatusInfo>(rechnung).GetZahlungsStatus()),
            Y_AtBelegKontoZahlung::OhneZahlung());
}

TEST_F(StatusInfo, DownPaymentsCountAsPaidWhereTheHostKnowsOfNoPayment) {
  SetAntwort(L"casesvc", L"$get_beleg_zahlung_info",
             [](const Item&, Item& answer) { Y_ZahlungProzessInfo().ToExchangeItem(&answer); });
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 200);
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  // Makes sure of the setup: the down payment of 200.00 net, 238.00 gross, is already deducted
  // from the final invoice, which asks for the remaining 952.00.
  ASSERT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1190 - 238));

  const auto beleg = Ermittle<Y_BelegZahlungsStatusInfoErmittler, Y_PositionsZahlungsStatusInfo>(schluss);
  // The target is the full 1,190.00 and not the 952.00 that are left to pay, so the deducted down
  // payment has to appear as paid.
  EXPECT_EQ(beleg.GetProgress().GetIst(), Betrag(238));
  EXPECT_EQ(beleg.GetProgress().GetSoll(), Betrag(1190));
  for (const bool giltAlsBezahlt : {false, true}) {  // for a position the company decides
    // The setting is changed on a copy and saved, so that it is found by whoever asks the server
    // for the company afterwards.
    IMandant mandant = *YGetMandantenServer().GetMandant();
    mandant.SetRestGiltAlsBezahlt(giltAlsBezahlt);
    ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
    const auto position = Ermittle<Y_PosZahlungsStatusInfoErmittler, Y_ZahlungProzessInfo>(Pos(schluss));
    EXPECT_EQ(position.GetProgress().GetIst(), Betrag(giltAlsBezahlt ? 200 : 0));
    EXPECT_EQ(position.GetProgress().GetSoll(), Betrag(1000));
  }
}

TEST_F(StatusInfo, ADownPaymentBillsItsShareOfEachPositionThatNoInvoiceHas) {
  AddPosition(angebot, 1, 1000);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  const auto berechnet = [&](int index) {
    return Ermittle<Y_PosRechnungsUebergabeStatusInfoErmittler, Y_PositionsRechnungsUebergabeStatusInfo>(
               Pos(auftrag, index))
        .GetProgress()
        .GetIst();
  };
  AddZeile<Y_ZuAbschlagEntry>(auftrag, [](auto& zeile) { return zeile.SetZuschlagProzentTo(-10); });
  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 450);  // a quarter of the order
  // The order is 2,000.00 less 10 %, so 1,800.00, and 450.00 is a quarter of that. The position
  // gets a quarter of its own 1,000.00, before the discount.
  EXPECT_EQ(berechnet(0), Betrag(250));
  for (const int stueck : {2, 1}) {
    auto& teil = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(teil);
    Nimm(teil, Pos(auftrag), stueck);
  }
  // Three of four pieces are now in partial invoices, so the first position counts 750.00 and no
  // longer its share of the down payment. The second is in no invoice and keeps its quarter of
  // 1,000.00.
  EXPECT_EQ(berechnet(0), Betrag(750));
  EXPECT_EQ(berechnet(1), Betrag(250));
}

TEST_F(StatusInfo, OfADownPaymentForTwinOrdersOnlyTheOwnPiecesCount) {
  auto &auftrag = Neu<Y_Auftrag>(), &zwilling = Neu<Y_Auftrag>();  // their positions have the same id
  for (IBeleg* beleg : std::initializer_list<IBeleg*>{&auftrag, &zwilling}) Nimm(*beleg, Pos(angebot), 2);
  auto& lieferung = Neu<Y_Lieferschein>();
  Nimm(lieferung, Pos(zwilling), 2, &IPositionEntry::GetLieferbareStk);
  Nimm(lieferung, Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  auto& abschlag = NeuerAbschlag(auftrag);
  abschlag.SetPosMode(true);
  // Takes the twin's two pieces and the order's one into the same down payment. As the ids of the
  // positions cannot tell them apart, only the origin of the pieces shows that 1 of the order's 2
  // is billed.
  for (IPositionEntry* position : *lieferung.GetPositionsDaten()) Nimm(abschlag, *position, position->GetStueck());
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|297,50 von 595,00 EUR|50 %|");

  bool changed = false;  // to half of what the down payment has asked for a piece
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(125), changed));
  ASSERT_TRUE(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(auftrag)) && auftrag.AktualisiereAlles());
  // One of two pieces at the new price is 125.00, with VAT 148.75. The down payment had asked
  // 250.00 for that piece, which would now look like the whole order.
  Zeigt(auftrag, "Rechnung|Teilweise berechnet|148,75 von 297,50 EUR|50 %|");
}

TEST_F(StatusInfo, TheWayOfAPositionListsEachStepOnce) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);    // B-2
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);  // B-3
  Nimm(erste, Pos(auftrag), 1);
  auto& zweite = Folge<Y_TeilRechnung>(erste, &auftrag);        // B-4
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);  // B-5
  // B-4 shows the piece of B-3 again, and both are listed with 1. The final invoice is listed with
  // the three pieces that were still open, and no document appears twice.
  EXPECT_EQ(Weg(Pos(angebot)), "=B-1:4 >B-2:4 >B-3:1 >B-4:1 >B-5:3 ");
  // B-3 is not listed although B-4 was made from it: the way back leads through the order and the
  // quote, not through earlier invoices.
  EXPECT_EQ(Weg(Pos(zweite)), "<B-1:4 <B-2:4 =B-4:1 >B-5:3 ");
  EXPECT_EQ(Weg(Pos(schluss)), "<B-1:4 <B-2:4 =B-5:3 ");
}

TEST_F(StatusInfo, TheReportsTellHowFarEachDocumentHasCome) {
  SetAntwort(L"casesvc", L"$get_beleg_zahlung_info", [](const Item&, Item& answer) {
    Y_ZahlungProzessInfo zahlung;
    zahlung.SetValid(true);
    zahlung.SetSoll(Betrag(892.50));
    zahlung.SetIst(Betrag(357));
    zahlung.ToExchangeItem(&answer);
  });
  // The invoice has to count as printed, otherwise its report would show no payment.
  SetAntwort(L"casesvc", L"$get_belegdruckstatus",
             [](const Item&, Item& answer) { answer.AddItem(L"druckstatus", Y_AtBelegDruckStatus::Gedruckt().Get()); });
  auto& auftrag = Folge<Y_Auftrag>(angebot);           // B-2
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);  // B-3
  Nimm(lieferschein, Pos(auftrag), 3, &IPositionEntry::GetLieferbareStk);
  auto& rechnung = Folge<Y_Rechnung>(lieferschein);  // B-4
  auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);   // B-5
  Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);

  // Delivery and billing stand next to each other: 3 of 4 pieces are delivered, and the same three
  // are billed through the delivery note, 892.50 gross.
  Zeigt(auftrag, "|3 von 4 Stück|75 %|B-3|Rechnung|Teilweise berechnet|892,50 von 1.190,00 EUR|75 %|B-4|");
  Zeigt(lieferschein, "|Herkunft|Teilweise übernommen|3 von 4 Stück|B-2|");
  Zeigt(rechnung, "|Gutschrift|Teilweise gutgeschrieben|250,00 von 750,00 EUR|33 %|B-5|");
  Zeigt(rechnung, "|357,00 von 892,50 EUR|40 %");
  // The line of the position puts three measures side by side: its origin, 3 of 4 pieces; the
  // credit, 250.00 of 750.00; and the payment, 357.00 of 892.50.
  Zeigt(rechnung, "|SONDER|3 von 4 Stück|33 %|40 %|");
  Zeigt(gutschrift, "|Herkunft|Teilweise übernommen|1 von 3 Stück|B-4|");

  Y_Report stuecke;
  // The order's own pieces, without any service: three are delivered and one is still as it was
  // entered, which makes the four in total.
  Status(auftrag).GetReport(stuecke);
  for (const char* zeile : {"|Insgesamt: |4|Erfasst: |1|", "|Geliefert: |3|", "|Vorgängerbeleg: Angebot|"})
    EXPECT_PRED_FORMAT2(testing::IsSubstring, zeile, ReportText(stuecke));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(StatusInfo, AnOrderShowsTheStagesOfItsProductionOrders) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto &erster = Neu<Y_BetriebsAuftrag>(&auftrag), &zweiter = Neu<Y_BetriebsAuftrag>(&auftrag);
  Nimm(erster, Pos(auftrag), 3, &IPositionEntry::GetAnBAUebergebbareStk);
  Nimm(zweiter, Pos(auftrag), 1, &IPositionEntry::GetAnBAUebergebbareStk);
  SetzeBeschafft(erster);
  SetzeBeschafft(zweiter);
  SetAntwort(L"quendmawi", {});
  for (const bool produktion : {false, true}) {
    const Y_LStringW bereich = produktion ? Y_LStringW(L"produktions") : Y_LStringW(L"bestell");
    // Registered once for purchasing and once for production. The flag is captured by value
    // because the answer is given after the loop, when the loop variable is gone.
    SetAntwort(L"qorvsvc", L"$get_beleg_" + bereich + L"_info", [&, produktion](const Item& request, Item& answer) {
      Y_QorvPosProzessInfo info;  // production knows the first one; the rest counts by its pieces
      info.SetValid(produktion && request.GetItemValue(L"belegid")->Get<X_Id>() == X_Id(erster.GetKid()));
      info.GetProgress().AddProcessLevels(1, 2, 0);
      info.ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
    });
    SetAntwort(L"qorvsvc", L"$get_pos_" + bereich + L"_info", [](const Item&, Item& answer) {
      Y_QorvPosProzessInfoMap().ToExchangeItem(&answer.AddNew<Item>(L"process_data"));
    });
  }
  // Purchasing has no valid data for either production order, so all four pieces count by their
  // own finished states.
  Zeigt(auftrag, "|Einkauf|Aufbereitet|0 / 0 / 4|100 %|");
  // The module's 1 and 2 pieces of the first production order are joined by the one finished piece
  // of the second, giving 1 / 2 / 1. One finished piece of four is 25 %.
  Zeigt(auftrag, "|Produktion|Teilweise aufbereitet|1 / 2 / 1|25 %|");
  // Doubles the order without ordering any more. The four finished pieces stay, but are now
  // measured against eight.
  Pos(auftrag).SetStueck(8);
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  Zeigt(auftrag, "|Einkauf|Teilweise aufbereitet|0 / 0 / 4|50 %|");
}
}  // namespace
