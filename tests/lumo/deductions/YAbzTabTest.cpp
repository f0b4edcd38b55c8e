/*
 * Checks the table in which a payment on account lists what an order comes to, what was billed
 * before, what is billed now and what remains. Amounts and shares of positions are entered as
 * rows, and the table keeps the sum rows between them up to date. After a change to a row, the
 * table's sums have to be renewed before the totals of the document, which are made from them.
 * Further tests cover copies held by editors, changes to the order behind a row, other VAT
 * settings and records from earlier versions.
 */
#include "host/Artikel.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/YServiceRecords.h"
#include "support/TestUebernahme.h"

namespace {

// The order in each test holds 4 pieces at 250 with 19 % and one at 200 with 7 %: 1200 net and
// 1190 + 214 = 1404 gross. Most of the expected amounts start from these.
class AbzTab : public TestUebernahme {
 protected:
  void SetUp() override {
    AddPosition(auftrag, 4, 250);
    AddPosition(auftrag, 1, 200, Stammdaten::Mwst7);
  }
  static std::string Zeilen(const Y_AbzTab& table) {
    std::string zeilen;
    for (const IAbzTabEntry* zeile : table)
      zeilen += zeile->ClassName().ToUtf8() + " " + zeile->GetNettoBetrag(Mandant).ToString().ToUtf8() + " " +
                zeile->GetBruttoBetrag(Mandant).ToString().ToUtf8() + "\n";
    return zeilen;
  }
  // Bills 100 in a first payment, then 50 and two of the four pieces in a second, and returns the
  // table of the second. The first has to come before it, as it appears there as an earlier
  // deduction.
  Y_AbzTab& MitAllenArten() {
    Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100);
    Y_AbschlagsZahlung& zweiter = NeuerAbschlag(auftrag);
    Fordere(zweiter, Stammdaten::Mwst7, 50);
    Nimm(zweiter, Pos(auftrag), 2);
    return *zweiter.GetAbschlagsZahlungsDaten();
  }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
};

// Each sum takes in what stands above it: 1200 - 100 = 1100 is open, less 50 and 500 leaves 550.
// The last row adds up only what is new, 50 + 500 net and 53.50 + 595 gross.
TEST_F(AbzTab, EachKindOfRowStandsAboveItsSum) {
  EXPECT_EQ(Zeilen(MitAllenArten()),
            "Y_AftTeilSummenEntry 1000 1190\n"
            "Y_AftTeilSummenEntry 200 214\n"
            "Y_AftSummeEntry 1200 1404\n"
            "Y_VorgAbzTeilSummenEntry 100 119\n"
            "Y_AftOffeneSummeEntry 1100 1285\n"
            "Y_NeueAbzTeilSummenEntry 50 53.5\n"
            "Y_AbzPosEntry 500 595\n"
            "Y_AftRestSummeEntry 550 636.5\n"
            "Y_AbzZuZahlendeSummeEntry 550 648.5\n");
}

TEST_F(AbzTab, CountsItsRowsWhileTheTotalsDeductNothing) {
  Y_AbzTab& table = *Neu<Y_AbschlagsZahlung>(&auftrag).GetAbschlagsZahlungsDaten();
  const auto add = [&](auto zeile, double netto, double brutto) {
    zeile->SetMwstId(Stammdaten::Mwst19);
    zeile->SetMwstPrz(19.0);
    zeile->SetNettoBetrag(Betrag(netto), Betrag(netto));
    zeile->SetBruttoBetrag(Betrag(brutto), Betrag(brutto));
    ASSERT_TRUE(table.AppendEntry(std::move(zeile)));
  };
  // The row of an earlier payment is put in by hand, so no document stands behind it. It lowers
  // the open sum to 900 but not the 200 payable.
  add(Y_AbzTabEntryFactory::CreateVorgAbzTeilSummenEntry(&table), 300, 357);
  add(Y_AbzTabEntryFactory::CreateNeueAbzTeilSummenEntry(&table), 200, 238);
  // Only the end is compared; the rows of the order stand above it.
  EXPECT_TRUE(
      Zeilen(table).ends_with("Y_VorgAbzTeilSummenEntry 300 357\n"
                              "Y_AftOffeneSummeEntry 900 1047\n"
                              "Y_NeueAbzTeilSummenEntry 200 238\n"
                              "Y_AftRestSummeEntry 700 809\n"
                              "Y_AbzZuZahlendeSummeEntry 200 238\n"))
      << Zeilen(table);
}

// The first payment asked for 100 without VAT. The second owes 19 on its own 100 and another 19 on
// the earlier one, so 138 are payable for a net of 100, and the rest falls from 1304 to 1166.
TEST_F(AbzTab, EndsWithWhatIsPayableAlsoAfterAPaymentWithoutVat) {
  Y_AbschlagsZahlung& erster = NeuerAbschlag(auftrag);
  Y_MwstSettings ohne = erster.GetMwstSettings();
  ohne.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  // The settings have to change before the amount is entered below, so that it is billed without
  // VAT.
  ASSERT_TRUE(erster.ChangeMwstSettingsTo(ohne, nullptr));
  Fordere(erster, Stammdaten::Mwst19, 100);
  Y_AbschlagsZahlung& zweiter = NeuerAbschlag(auftrag);
  Fordere(zweiter, Stammdaten::Mwst19, 100);
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(138));  // 19 % of both
  const std::string zeilen = Zeilen(*zweiter.GetAbschlagsZahlungsDaten());
  EXPECT_TRUE(
      zeilen.ends_with("Y_AftOffeneSummeEntry 1100 1304\n"
                       "Y_NeueAbzTeilSummenEntry 100 119\n"
                       "Y_AftRestSummeEntry 1000 1166\n"
                       "Y_AbzZuZahlendeSummeEntry 100 138\n"))
      << zeilen;
}

TEST_F(AbzTab, WhatWasPaidBackIsDeductedAsSuch) {
  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 1000);
  Y_AbschlagsZahlung& zweiter = NeuerAbschlag(auftrag);
  Y_MwstSettings ohne = zweiter.GetMwstSettings();
  ohne.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  ASSERT_TRUE(zweiter.ChangeMwstSettingsTo(ohne, nullptr));
  Fordere(zweiter, Stammdaten::Mwst19, 60);
  Fordere(zweiter, Stammdaten::Mwst7, 50);
  // 1190 were paid and only 1110 are owed without VAT, so the second document pays 80 back. The
  // final invoice below depends on this sign.
  ASSERT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(-80));  // 1,110 without VAT
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  SetzeFort(schluss);
  Y_ZahlungsEingangsListe eingaenge;
  // The type is written out because the two pointers differ in type and the list could not be
  // deduced from them.
  for (const IBeleg* abschlag : std::initializer_list<const IBeleg*>{zweiter.GetVorgaengerBeleg(), &zweiter}) {
    eingaenge.emplace_back().SetBeleg(abschlag->GetKid());
    eingaenge.back().SetBetrag(abschlag->GetBelegSumme(Mandant));
  }
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(schluss.GetSummenDaten(), eingaenge, false) &&
              schluss.AktualisiereAlles());
  // The repayment raises what is still owed: 1404 - 1190 + 80 = 294.
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1404 - 1190 + 80));
}

TEST_F(AbzTab, ARowIsEditedAsACopyAndTheSumsFollow) {
  Y_AbzTab& table = MitAllenArten();
  Y_ListPos neue;
  // The search also sets the position, which is used below to exchange the row with the next one.
  auto kopie = table.FindFirstNeueAbzTeilSummenEntry(neue)->CreateCopy(&table);
  kopie->SetNettoBetrag(Betrag(100), Betrag(100));
  kopie->SetBruttoBetrag(Betrag(107), Betrag(107));
  // The copy has the id of its row and replaces it, then the row changes places with the position
  // below it. The sums stay where they are and follow: 1285 - 595 - 107 = 583.
  ASSERT_TRUE(table.UebernehmeEntry(std::move(kopie)) && table.SwapEntrys(neue, Y_ListPos(neue.GetIndex() + 1)));
  EXPECT_TRUE(
      Zeilen(table).ends_with("Y_AftOffeneSummeEntry 1100 1285\n"
                              "Y_AbzPosEntry 500 595\n"
                              "Y_NeueAbzTeilSummenEntry 100 107\n"
                              "Y_AftRestSummeEntry 500 583\n"
                              "Y_AbzZuZahlendeSummeEntry 600 702\n"))
      << Zeilen(table);
}

TEST_F(AbzTab, AnAmountWithoutVatIsTaxedAsItsDocument) {
  Y_AbzTab& table = *NeuerAbschlag(auftrag).GetAbschlagsZahlungsDaten();
  // The row comes without a gross amount; appending it works out 238 from the net at the
  // document's rate.
  auto zeile = Y_AbschlagZahlungsManager::CreateAbschlagsPosition(&table);
  zeile->SetNettoBetrag(Betrag(200), Betrag(200));
  ASSERT_TRUE(table.AppendEntry(std::move(zeile)));
  EXPECT_TRUE(
      Zeilen(table).ends_with("Y_NeueAbzTeilSummenEntry 200 238\n"
                              "Y_AftRestSummeEntry 1000 1166\n"
                              "Y_AbzZuZahlendeSummeEntry 200 238\n"))
      << Zeilen(table);

  Y_ListPos pos;  // so is one that is typed later, into the row or into a copy of it
  IAbzTabEntry* stehend = table.FindFirstNeueAbzTeilSummenEntry(pos);
  stehend->SetNettoBetrag(Betrag(300), Betrag(300));
  // Copied after the net was changed but before the table has worked out the gross, so the copy
  // still holds the old one. Taking it over has to renew it as well.
  auto kopie = stehend->CreateCopy(&table);
  EXPECT_TRUE(table.UpdateEntry(pos, stehend));
  EXPECT_EQ(stehend->GetBruttoBetrag(Mandant), Betrag(357));
  ASSERT_TRUE(table.UebernehmeEntry(std::move(kopie)));
  EXPECT_EQ(table.pCurr(pos)->GetBruttoBetrag(Gp), Betrag(357));

  auto ohneSatz = table.pCurr(pos)->CreateCopy(&table);
  // A key that the document does not know makes the update fail. The row in the table keeps its
  // old key, and the failure is reported.
  ohneSatz->SetMwstId(Y_ID(4711));
  EXPECT_FALSE(table.UpdateEntry(pos, std::move(ohneSatz)));
  EXPECT_EQ(table.pCurr(pos)->GetMwstId(), Stammdaten::Mwst19);
  EXPECT_FALSE(errors.IsEmpty());
}

// Three ways out of the table and back have to give the same rows. The sums are then renewed and
// compared again, which shows that the rows carry what the sums are made from and not only their
// printed amounts.
TEST_F(AbzTab, ComesBackFromAnArchiveATreeAndACopy) {
  const Y_AbzTab& table = MitAllenArten();
  Y_Archive archive;
  table.StoreToArchive(archive);
  Y_Archive reader(archive);
  Y_AbzTab geladen(table.GetOwner()), gelesen(table.GetOwner());
  geladen.LoadFromArchive(reader);
  Y_ExchangeItemClass item(L"abschlaege");
  Y_ExchangeContainerInfo info;
  ASSERT_TRUE(table.ToExchangeItem(&item, &info) && gelesen.FromExchangeItem(&item, &info)) << GetMeldungen();
  const auto kopie = table.CreateCopy(nullptr);
  for (Y_AbzTab* andere : {&geladen, &gelesen, kopie.get()}) {
    EXPECT_EQ(Zeilen(*andere), Zeilen(table));
    ASSERT_TRUE(andere->AktualisiereSummen());
    EXPECT_EQ(Zeilen(*andere), Zeilen(table));
    // Index 6 is the row of the position, after two parts of the order, two sums, the earlier
    // payment and the new amount.
    EXPECT_EQ(andere->pElement(6)->GetVorgaengerPosId(), Pos(auftrag).GetKid());
  }

  // Gives the second row the id of the first. Reading accepts the tree, keeps the amounts and
  // gives one of the rows another id.
  item.GetItemSequence(L"abschlagsliste")->GetItemClassByIdx(1)->SetItem(L"id", table.pFirst()->GetKid());
  Y_AbzTab doppelt(table.GetOwner());
  ASSERT_TRUE(doppelt.FromExchangeItem(&item, &info));
  EXPECT_EQ(Zeilen(doppelt), Zeilen(table));
  EXPECT_NE(doppelt.pElement(1)->GetKid(), table.pFirst()->GetKid()) << "no id stands there twice";

  Y_AbzPosEntry& position = *gelesen.pElement(6)->GetAbzPosEntry();
  ASSERT_TRUE(position.HasPositionRef());
  Y_ExchangeItemClass ohne(L"zeile");
  // A newly created row has no position behind it. Reading its tree into a row that has one must
  // clear the old reference and not leave it standing.
  ASSERT_TRUE(Y_AbzTabEntryFactory::CreateEntryByClassName(&gelesen, position.ClassName())->ToExchangeItem(&ohne) &&
              position.FromExchangeItem(&ohne));
  EXPECT_FALSE(position.HasPositionRef()) << "the one that it had before";

  // The amount is required: without it reading fails as a whole.
  item.GetItemSequence(L"abschlagsliste")->GetItemClassByIdx(0)->ExtractItemAlive(L"gpnettopreis");
  EXPECT_FALSE(doppelt.FromExchangeItem(&item, &info)) << "a row without its amount";
  errors.Clear();
}

TEST_F(AbzTab, AShareOfAPositionKeepsItsPriceUntilItIsRenewed) {
  // Kept in a handle that is asked again at each use, as saving and loading the order comes in
  // between.
  const auto abschlag = Merke(Neu<Y_AbschlagsZahlung>(&auftrag));
  abschlag->SetPosMode(true);
  Nimm(*abschlag, Pos(auftrag), 3);
  // Looks the row up anew at each call instead of keeping a pointer to it. The id is copied at the
  // start, so the order's old object is not needed later.
  const auto zeile = [&, kid = Pos(auftrag).GetKid()] {
    return Y_AbzTab::Of(*abschlag)->pFindKey(kid)->GetAbzPosEntry();
  };
  const auto summe = [&] {
    // The table's sums come first, the document's totals are made from them.
    Verlange(Y_AbzTab::Of(*abschlag)->AktualisiereSummen() && abschlag->AktualisiereAlles(), "adding up");
    return abschlag->GetBelegSumme(Mandant);
  };
  zeile()->SetAbrechnungsAnteil(40.0);
  EXPECT_EQ(summe(), Betrag(357));  // three times 100.00, and 19 %

  IBeleg& geladen = SpeichereUndLade(auftrag);
  EXPECT_FALSE(zeile()->IsDifferentFromVorgPos());
  bool changed = false;
  ASSERT_TRUE(Pos(geladen).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(300), changed));
  EXPECT_TRUE(zeile()->IsDifferentFromVorgPos());
  // The order's price is now 300, but the row goes on billing 3 * 250 * 40 % = 300 net. It only
  // reports that it differs.
  EXPECT_EQ(summe(), Betrag(357));
  Y_Error error;
  ASSERT_TRUE(zeile()->UpdatePositionRef(error));
  EXPECT_FALSE(zeile()->IsDifferentFromVorgPos());
  // Renewed, the row takes the new price and keeps its pieces and its share: 3 * 300 * 40 % = 360
  // net, 428.40 gross.
  EXPECT_EQ(summe(), Betrag(428.40));
}

// The discount is 10 % on 1200, so 120, and the service is the first position with 1190 - 119 =
// 1071. Both have to shrink with the share: at 40 % they are 48 and 428.40.
TEST_F(AbzTab, AllPositionsHaveTheDiscountsAndServicesOfTheirOrderAndAShareOfThemItsShare) {
  bool changed = false;
  for (IPositionEntry* position : *auftrag.GetPositionsDaten()) {
    position->SetDienstleistung(position == &Pos(auftrag));  // 1,190.00 before its discount
    ASSERT_TRUE(position->CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(10, changed));
  }
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, Pos(auftrag), 4);
  Nimm(abschlag, Pos(auftrag, 1), 1);
  // The second share replaces the first and is again a share of the whole position.
  for (const double anteil : {100.0, 40.0}) {
    for (IAbzTabEntry* zeile : *Y_AbzTab::Of(abschlag))
      if (zeile->IsAbzPosEntry()) zeile->GetAbzPosEntry()->SetAbrechnungsAnteil(anteil);
    ASSERT_TRUE(Y_AbzTab::Of(abschlag)->AktualisiereSummen() && abschlag.AktualisiereAlles());
    const double teil = anteil / 100;
    const auto vorRabatt = std::ranges::find_if(*abschlag.GetSummenDaten(), &ISumTabEntry::IsRabattSummenEntry);
    EXPECT_EQ((*vorRabatt)->GetAusgangsBetrag(Mandant), Betrag(1200 * teil));
    EXPECT_EQ((*vorRabatt)->GetZuschlagBetrag(Mandant), Betrag(-120 * teil));
    EXPECT_EQ(abschlag.GetZahlungsDaten()->GetDienstleistungsAnteil(Mandant), Betrag(1071 * teil));
  }
}

// A copy of a row is taken, another piece is billed, then the copy comes back. Its share is taken
// over, but the number of pieces stays that of the table, otherwise the piece billed in between
// would be lost.
TEST_F(AbzTab, AnEditorChangesTheShareOfAPositionButNotWhichOfItsPiecesAreBilledMeanwhile) {
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, Pos(auftrag), 2);
  Y_AbzTab& table = *Y_AbzTab::Of(abschlag);
  // Taken while two pieces are billed and given back at the end, when there are four.
  auto alle = table.CreateCopy(nullptr);
  const Y_ID kid = Pos(auftrag).GetKid();
  // The first round hands the copy over, the second copies it into the row that stands in the
  // table. Each round bills one more piece.
  for (const bool inDerTabelle : {false, true}) {
    auto kopie = table.pFindKey(kid)->CreateCopy(&table);
    kopie->GetAbzPosEntry()->SetAbrechnungsAnteil(inDerTabelle ? 20.0 : 40.0);
    Nimm(abschlag, Pos(auftrag), 1);
    Y_ListPos pos;
    IAbzTabEntry* const zeile = table.pFindKey(kid, pos);
    ASSERT_TRUE(inDerTabelle ? zeile->CopyFrom(kopie.get()) && table.UpdateEntry(pos, zeile)
                             : table.UpdateEntry(pos, std::move(kopie)));
    ASSERT_TRUE(abschlag.AktualisiereAlles());
    EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(inDerTabelle ? 238 : 357));  // 4 times 50.00, 3 times 100.00
  }
  alle->pFindKey(kid)->GetAbzPosEntry()->SetAbrechnungsAnteil(10.0);
  const auto editor = table.pFindKey(kid)->CreateCopy(&table);
  ASSERT_TRUE(abschlag.SetAbschlagsZahlungsDaten(std::move(alle)));
  // 4 pieces at 25 are 100 net. With the two pieces of the old copy it would be 59.50 gross.
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(119));

  // The document has a new table now, so the reference to the former one must not be used any
  // more. The editor's copy is copied once more with the new table as its owner.
  Y_AbzTab& neue = *Y_AbzTab::Of(abschlag);  // the editor holds a copy of a row from the one before
  editor->GetAbzPosEntry()->SetAbrechnungsAnteil(20.0);
  Y_ListPos pos;
  ASSERT_TRUE(neue.pFindKey(kid, pos) && neue.UpdateEntry(pos, editor->CreateCopy(&neue)) &&
              abschlag.AktualisiereAlles());
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(238));
}

// The accessory costs -900 at another rate than its window, so it makes a negative part of its
// own. The share of 10 % has to apply to both parts: 100 with 19 % and -90 with 7 %.
TEST_F(AbzTab, AShareOfAPositionHoldsTheSameShareOfWhatIsTakenBackInIt) {
  IPositionEntry& fenster = AddPosition(auftrag, 1, 1000);
  auto neu = std::make_unique<Y_FreeZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  Y_ErrorLog log;
  bool changed = false;
  ASSERT_TRUE(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Sonderteil), log));
  ASSERT_TRUE(neu->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(-900), changed));
  neu->SetMwst(Stammdaten::Mwst7);
  ASSERT_TRUE(fenster.AppendZubehoer(std::move(neu)) && auftrag.AktualisiereAlles());

  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, fenster, 1);
  Y_AbzTab& table = *Y_AbzTab::Of(abschlag);
  Y_AbzPosEntry& zeile = *table.pFindKey(fenster.GetKid())->GetAbzPosEntry();
  zeile.SetAbrechnungsAnteil(10.0);
  ASSERT_TRUE(table.AktualisiereSummen() && abschlag.AktualisiereAlles());
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(119 - 96.30));

  EXPECT_FALSE(zeile.IsDifferentFromVorgPos());
  // The accessory is now only offered as needed and no longer counts in the order. The row keeps
  // its amounts until it is renewed and then bills the window alone.
  ASSERT_TRUE(fenster.GetZubehoerListe()->pElement(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  EXPECT_TRUE(zeile.IsDifferentFromVorgPos()) << "nothing is taken back any more";
  Y_Error error;
  ASSERT_TRUE(zeile.UpdatePositionRef(error) && table.AktualisiereSummen() && abschlag.AktualisiereAlles());
  EXPECT_FALSE(zeile.IsDifferentFromVorgPos());
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(119));
  // The same for the window itself: once it is optional, the row has nothing in the order to agree
  // with.
  ASSERT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  EXPECT_TRUE(zeile.IsDifferentFromVorgPos()) << "the order does not hold it any more";
}

// The accessory belongs to the window, but its price is held by a sum row elsewhere in the order.
// A change there has to be noticed by the window's row: 300 + 12.50 becomes 300 + 20.
TEST_F(AbzTab, AnotherPriceForASumOfAccessoriesMakesTheRowsOfItsWindowsDiffer) {
  Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag);
  auto neu = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  Y_ErrorLog log;
  ASSERT_TRUE(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log));
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), auftrag.GetPositionsDaten());
  // The order of these steps matters: the sum can only refer to the accessory once the window has
  // it, and the sum goes to the end of the table, where it is looked up below.
  ASSERT_TRUE(fenster.AppendZubehoer(std::move(neu)) &&
              summe->SetRefZubehoerTo(fenster.GetZubehoerListe()->pElement(0)) &&
              auftrag.GetPositionsDaten()->AddTail(std::move(summe)) && auftrag.AktualisiereAlles());
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, fenster, 1);
  Y_AbzPosEntry& zeile = *Y_AbzTab::Of(abschlag)->pFindKey(fenster.GetKid())->GetAbzPosEntry();
  EXPECT_FALSE(zeile.IsDifferentFromVorgPos());

  bool changed = false;
  IPositionEntry& griffe = *auftrag.GetPositionsDaten()->pLast();
  ASSERT_TRUE(griffe.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(20), changed) &&
              auftrag.AktualisiereAlles());
  EXPECT_TRUE(zeile.IsDifferentFromVorgPos());
  Y_Error error;
  ASSERT_TRUE(zeile.UpdatePositionRef(error));
  EXPECT_FALSE(zeile.IsDifferentFromVorgPos());
  EXPECT_EQ(zeile.GetNettoBetrag(Mandant), Betrag(320));  // it was 312.50
  ASSERT_TRUE(zeile.SetAbrechnungsAnteil(40.0));
  // Without what the sum row holds, the window is 300, and 40 % of it is 120.
  EXPECT_EQ(zeile.GetAntPosGesamtPreisOhneSummierte(), Betrag(120));
}

// VAT is worked out on 330 for all pieces, which gives 392.70. Rounded for each piece, 0.33 would
// become 0.39 and the sum 390.
TEST_F(AbzTab, SeveralPiecesHaveTheVatOfTheirSum) {
  IPositionEntry& schrauben = AddPosition(auftrag, 1000, 0.33);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, schrauben, 1000);
  ASSERT_TRUE(abschlag.AktualisiereAlles());
  EXPECT_EQ(Y_AbzTab::Of(abschlag)->pFindKey(schrauben.GetKid())->GetBruttoBetrag(Mandant), Betrag(392.70));
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(392.70));
}

// The second rate is 7 % on the whole net of 1200, not on an amount that already holds the first
// VAT. The net stays as it is and the gross rises by 84.
TEST_F(AbzTab, ASecondVatIsOwedOnTheSameNet) {
  Y_MwstSettings settings = auftrag.GetMwstSettings();
  settings.SetDoppelBerechnung(true);
  for (IPositionEntry* position : *auftrag.GetPositionsDaten()) position->SetMwst2(Stammdaten::Mwst7);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(settings, nullptr) && abschlag.ChangeMwstSettingsTo(settings, nullptr));
  Y_AbzTab& table = *Y_AbzTab::Of(abschlag);
  Y_ListPos pos;
  EXPECT_EQ(table.FindAftSummeEntry(pos)->GetNettoBetrag(Mandant), Betrag(1200));
  EXPECT_EQ(table.FindAftSummeEntry(pos)->GetBruttoBetrag(Mandant), Betrag(1404 + 84));
}

// Only the payment gets the changed settings, so the row of the order stays at 1404 while the rows
// billed here change their gross.
TEST_F(AbzTab, RowsFollowTheVatOfTheirDocument) {
  Pos(auftrag).SetMwst2(Stammdaten::Mwst7);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, Pos(auftrag), 3);
  Fordere(abschlag, Stammdaten::Mwst19, 100);
  const auto brutto = [&](const auto& aendere) {
    // Starts from the order's settings each time, so the changes of the three calls do not add up.
    Y_MwstSettings settings = auftrag.GetMwstSettings();
    aendere(settings);
    Verlange(abschlag.ChangeMwstSettingsTo(settings, nullptr) && auftrag.AktualisiereAlles(), "VAT settings");
    std::vector<double> zeilen;
    for (const IAbzTabEntry* zeile : *abschlag.GetAbschlagsZahlungsDaten())
      if (zeile->IsAbzPosEntry() || zeile->IsNeueAbzTeilSummenEntry() || zeile->IsAftSummeEntry())
        zeilen.push_back(zeile->GetBruttoBetrag(Mandant).ToDouble());
    return zeilen;
  };
  using Zeilen = std::vector<double>;  // the order, three of four pieces at 250.00, and 100.00 on account
  EXPECT_EQ(brutto([](auto& mwst) { mwst.GetMwstIterator()[0].SetProzent(16); }), (Zeilen{1404, 870, 116}));
  EXPECT_EQ(brutto([](auto& mwst) { mwst.SetDoppelBerechnung(true); }), (Zeilen{1404, 945, 126}));
  EXPECT_EQ(brutto([](auto& mwst) { mwst.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::NachParagraph13()); }),
            (Zeilen{1404, 750, 100}));
}

// The first payment bills 100 at 19 % and 200 at 7 %. The second has other settings and has to tax
// the earlier amounts by them: 126 + 228 = 354 with a second rate of 7 %, or 300 * 1.19 = 357 when
// only 19 % is left. Billing by position and by amount must agree.
TEST_F(AbzTab, WhatWasBilledUnderOtherKeysIsTaxedByThoseOfTheNext) {
  using Aenderung = void (*)(Y_MwstSettings&);
  const Aenderung zweiterSatz = [](auto& mwst) { mwst.SetDoppelBerechnung(true); };  // 19 and 7, or 7 and 7 %
  const Aenderung nur19 = [](auto& mwst) {
    std::erase_if(mwst.GetMwstIterator(), [](auto& satz) { return satz.GetMWSTKeyID() == Stammdaten::Mwst7; });
  };
  const struct {
    Aenderung Aendere;
    bool Positionen;
    double Brutto;
  } faelle[] = {{zweiterSatz, false, 354}, {zweiterSatz, true, 354}, {nur19, false, 357}, {nur19, true, 357}};
  for (const auto& [aendere, positionen, brutto] : faelle) {
    // Each case needs an order of its own, as the first payment bills it completely.
    auto& neuer = Neu<Y_Auftrag>();
    AddPosition(neuer, 1, 100);
    AddPosition(neuer, 1, 200, Stammdaten::Mwst7);
    // Makes the next payment of this order. Called twice, it gives a second one that follows the
    // first.
    const auto naechster = [&]() -> Y_AbschlagsZahlung& {
      auto& abschlag = Neu<Y_AbschlagsZahlung>(&neuer);
      abschlag.SetPosMode(positionen);
      SetzeFort(abschlag);
      return abschlag;
    };
    auto& erster = naechster();
    if (positionen) Nimm(erster, Pos(neuer), 1), Nimm(erster, Pos(neuer, 1), 1);
    else FordereProzent(erster, 100);
    auto& zweiter = naechster();
    Y_MwstSettings settings = zweiter.GetMwstSettings();
    aendere(settings);
    ASSERT_TRUE(zweiter.ChangeMwstSettingsTo(settings, nullptr)) << GetMeldungen();
    EXPECT_EQ(zweiter.GetBelegBruttoSumme(Mandant), Betrag(brutto)) << positionen;
  }
}

TEST_F(AbzTab, ARowWithoutItsSumIsRefused) {
  // A table made directly has no sum rows, unlike that of the document, so there is no place above
  // a sum where the row could go.
  Y_AbzTab leer(&NeuerAbschlag(auftrag));
  EXPECT_FALSE(leer.AppendEntry(Y_AbschlagZahlungsManager::CreateAbschlagsPosition(&leer)));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_ABZTAB_SUMME_MISSING"));
}

// Writes records by hand as they were laid out in several versions. Before version 4 no share was
// stored and the whole counts; versions 4 and 5 use the 40 %; from version 6 the quantity of 1 out
// of 4 decides, which is 25 %.
TEST_F(AbzTab, OldRecordsOfAPositionKeepTheirShare) {
  Y_AbzTab* table = NeuerAbschlag(auftrag).GetAbschlagsZahlungsDaten();
  const struct {
    int version;
    double anteil;
  } faelle[] = {{1, 100}, {3, 100}, {4, 40}, {5, 40}, {6, 25}, {7, 25}, {8, 25}};  // stored: 40 %, and 1 of 4
  for (const auto& [version, anteil] : faelle) {
    SCOPED_TRACE(version);
    Y_Archive summe, archive;  // a sum row is the common record and one byte
    table->pLast()->StoreToArchive(summe);
    archive.StoreBytes(summe.pBuffer(), summe.Bufsize() - 1);
    archive.StoreUByte(std::uint8_t(version));
    archive.StoreInt32(2);
    if (version < 4) archive.StoreInt32(0);
    // Writes a field only if the version already had it, as often as it occurs. The calls below
    // must stay in the order of the record, as nothing in it names the fields.
    const auto store = [&](int seit, int anzahl, const auto& value) {
      for (int i = 0; version >= seit && i < anzahl; ++i) value.StoreToArchive(archive);
    };
    store(1, 4, Y_LStringW(L"1"));
    store(1, 2, X_Double());
    store(3, 1, Y_KidFactory::GetKidKeinenEintrag());
    store(3, 1, Y_LStringW());
    store(1, 1, Y_Menge(4, nullptr));
    store(6, 1, Y_Menge(1, nullptr));
    store(4, 1, Y_Prozent(40.0));
    store(1, 2, Y_NettoSummenListe::CreateFromBetrag(Stammdaten::Mwst19, Betrag(200), Betrag(200)));
    store(7, 2, Y_NettoSummenListe());
    store(2, 2, Y_RabattSummenListe());
    store(5, 2, Y_NettoSummenListe());
    store(7, 2, Y_NettoSummenListe());
    store(5, 2, Y_RabattSummenListe());
    if (version >= 8) archive.StoreBool(false);

    Y_Archive reader(archive);
    Y_AbzPosEntry zeile(table);
    zeile.LoadFromArchive(reader);
    ASSERT_FALSE(reader.IsDamaged());
    // Reading has to end exactly at the last byte; a field too many or too few would shift
    // whatever follows the row.
    EXPECT_EQ(reader.CurrentPos(), reader.Bufsize());
    EXPECT_EQ(zeile.GetAbrechnungsAnteil().GetValue(), anteil);
    // The whole is 2 * 238 = 476, so each percent of the share is worth 4.76.
    EXPECT_EQ(zeile.GetBruttoBetrag(Mandant), Betrag(4.76 * anteil));  // of two pieces at 238.00
    if (version < 3 || version > 5) continue;

    Y_ExchangeItemClass item(L"y_abzposentry");
    ASSERT_TRUE(zeile.ToExchangeItem(&item));
    item.SetItem(L"version_y_abzposentry", version);
    // In a tree, a quantity counts for the older versions as well: 1 of 4 is 25 % of 476, whatever
    // share the archive gave before.
    Y_Menge(1, nullptr).ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"abrechnungsmenge"));
    ASSERT_TRUE(zeile.FromExchangeItem(&item)) << GetMeldungen();
    EXPECT_EQ(zeile.GetBruttoBetrag(Mandant), Betrag(119));
  }
}
}  // namespace
