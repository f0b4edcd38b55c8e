// All lines of one document get into another: by takeover, as copies, and from a file.
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/AlleArtenFixture.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"

namespace {
// The tests fill the quote in beleg through helpers that append to posTab, bring its lines into
// other documents, and compare sums and messages there. A test that wants the helpers to write
// elsewhere points posTab, and where needed beleg, at the other document first.
class PositionenAndererBelege : public AlleArtenFixture {
 protected:
  using AlleArtenFixture::AlleArtenFixture;
  // One text line for each position, with its class name and its total in the company's currency
  // to two decimals. Comparing two such texts checks number, order, kind and price of the lines at
  // once, but not their ids, which may differ between documents.
  static std::string Zeilen(const IBeleg& beleg) {
    std::string zeilen;
    for (const IPositionEntry* zeile : *beleg.GetPositionsDaten())
      zeilen += zeile->ClassName().ToUtf8() + " " +
                zeile->GetAuszuweisendenGesamtPreis(Mandant).ToString(L'.', 2).ToUtf8() + "\n";
    return zeilen;
  }
  // The quote is written anew at each call, so the target sees its present state. Positions are
  // all that is imported here; discounts and freight need ImportiereZuAbschlagAusXML as well.
  bool Lies(IBeleg& ziel) const {  // the quote's file
    Item datei(L"Y_Angebot");
    return beleg->ToExchangeItem(&datei) && ziel.ImportierePositionenAusXML(&datei, nullptr);
  }
  Y_BelegListe geaendert;
};

TEST_F(PositionenAndererBelege, AnOrderThatIsTakenAgainReadsAsItDid) {
  // Two groups, each with a heading, a window with a handle and its sum, and a subtotal, so that
  // lines in a wrong order or under the wrong window would change the text that is compared.
  for (const double hoehe : {1000.0, 1500.0}) {
    AddZeile(L"Y_TextEntry");
    AddSumme(AddZubehoer(AddFenster({.breite = 1000, .hoehe = hoehe}), Artikel::Schlossgriff));
    AddZeile(L"Y_ZwSumEntry");
  }
  IBeleg& auftrag = Folge(L"Y_Auftrag", *beleg);
  const std::string vorher = Zeilen(auftrag);
  // From here on the helpers add to the order. Its own text line does not come from the quote and
  // therefore has to survive when everything else goes back.
  posTab = auftrag.GetPositionsDaten();
  const IPositionEntry& eigener = AddZeile(L"Y_TextEntry");
  ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert)) << GetMeldungen();
  ASSERT_EQ(posTab->Anzahl(), 1) << "headings and subtotals go with the last window";
  EXPECT_EQ(posTab->pFirst(), &eigener);
  // The order's own line has to go before the second takeover, or it would stand in the text that
  // is compared with vorher, which was taken without it.
  ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(0)) && auftrag.UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert, {}));
  EXPECT_EQ(Zeilen(auftrag), vorher);
  // The same way back again, but line by line. Lines that do not support a takeover are skipped,
  // and the comparison after the next takeover shows whether the quote got everything back in its
  // old order.
  for (const IPositionEntry* zeile : *beleg->GetPositionsDaten())  // each by itself leaves the others
    ASSERT_TRUE(!zeile->SupportsPosUebernahme() ||
                auftrag.ReUebergebeEinzelPositionAnVorgBeleg(beleg, zeile->GetKid(), geaendert));
  ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert, {}));
  EXPECT_EQ(Zeilen(auftrag), vorher);
}

TEST_F(PositionenAndererBelege, WhatGoesBackToOneOfTwoQuotesTakesItsHeadingsAlong) {
  auto& zweites = Neu<Y_Angebot>();
  // Both quotes have the same structure and differ in the width of the window. The kinds of lines
  // alone could not tell whose group is left in the order; the text lines and subtotals look
  // alike.
  for (IBeleg* angebot : {beleg, static_cast<IBeleg*>(&zweites)}) {
    posTab = angebot->GetPositionsDaten();
    AddZeile(L"Y_TextEntry");
    AddSumme(AddZubehoer(AddFenster({.breite = angebot == beleg ? 1000.0 : 750.0}), Artikel::Schlossgriff));
    AddZeile(L"Y_ZwSumEntry");
  }
  const std::string allein = Zeilen(zweites);
  IBeleg& auftrag = Folge(L"Y_Auftrag", *beleg);
  ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&zweites, geaendert, {}));
  ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert));
  // What remains must read exactly like the second quote by itself: its heading and subtotal stay,
  // and those of the first quote have left with their window.
  EXPECT_EQ(Zeilen(auftrag), allein);
  IBeleg& lieferung = Folge(L"Y_Lieferschein", auftrag, &auftrag);  // it names its order also when it has nothing of it
  ASSERT_TRUE(lieferung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_EQ(Zeilen(lieferung), "");
  // Now the last window leaves the order as well, and the remaining heading and subtotal must go
  // with it, so the order ends up empty.
  ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(&zweites, geaendert));
  EXPECT_EQ(Zeilen(auftrag), "");
}

TEST_F(PositionenAndererBelege, SumsReadFromAFileFindWhatTheySum) {
  auto &links = AddFenster({.breite = 1000, .hoehe = 1000}), &rechts = AddFenster({.breite = 1000, .hoehe = 1000});
  auto fuge = Fill<Y_SumPosTabEntry>(posTab, Artikel::Abdichtung);  // 4.50 a metre
  // The joint sums the outlines of both windows, 4 m each. 8 m at 4.50 make 36.00, which comes out
  // right in the target if the ids in this list lead to the windows that were read along with it.
  fuge->SetPosBezugsListe({links.GetKid(), rechts.GetKid()});
  Add(std::move(fuge));
  AddSumme(AddZubehoer(links, Artikel::Schlossgriff));  // 37.60 with its parts
  ASSERT_TRUE(beleg->AktualisiereAlles());
  IBeleg& ziel = Neu(L"Y_Angebot");
  // Two windows at 300.00, the joint at 36.00 and the handle at 37.60 make 673.60. The file is
  // read twice into the same document, so the second set of sums has to find its own windows and
  // not those of the first; then the total doubles to 1347.20.
  for (const double summe : {673.60, 2 * 673.60}) {
    ASSERT_TRUE(Lies(ziel)) << GetMeldungen();
    EXPECT_EQ(ziel.GetBelegPositionsSumme(Mandant), Betrag(summe)) << Zeilen(ziel);
  }
}

TEST_F(PositionenAndererBelege, ASumThatHasNoAccessoriesLeftIsNotCopied) {
  IPositionEntry& fenster = AddFenster({.breite = 1000, .hoehe = 1000});
  const Y_ZubehoerEntry& griff = AddZubehoer(fenster);
  AddSumme(griff);
  // The handle was the one thing the sum was made from. After this the sum has nothing left to
  // refer to, and neither the copy nor the file may bring it into the target.
  ASSERT_TRUE(fenster.DeleteZubehoer(Y_ID(griff.GetKid())) && beleg->AktualisiereAlles());
  for (const bool ausDatei : {false, true}) {
    IBeleg& ziel = Neu(L"Y_Angebot");
    ASSERT_TRUE(ausDatei ? Lies(ziel) : ziel.KopiereAllePositionenAusVorgBeleg(beleg, {})) << GetMeldungen();
    EXPECT_EQ(Zeilen(ziel), "Y_KonstruktionsEntry 300.00\n") << ausDatei;
  }
}

TEST_F(PositionenAndererBelege, OnlyTheSubtotalIsLeftOutWhereADocumentHasNone) {
  AddFenster({.breite = 1000, .hoehe = 1000});
  AddZeile(L"Y_ZwSumEntry");
  IBeleg& ziel = Neu(L"Y_BetriebsAuftrag");
  // A line that the target does not support does not make the import fail: it still answers true,
  // the window arrives, and the hint tells of the subtotal.
  ASSERT_TRUE(Lies(ziel)) << GetMeldungen();
  EXPECT_EQ(ziel.GetPositionsDaten()->Anzahl(), 1);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG"));
}

// A window is offered, a handle on it sold: the quote asks for the handle, and the order has neither.
TEST_F(PositionenAndererBelege, WhatIsSoldOnAnOfferedPositionDoesNotStayBehindInSilence) {
  IPositionEntry& fenster = AddFenster({.breite = 1000, .hoehe = 1000});
  IZubehoerEntry& griff = AddZubehoer(fenster);
  // With the window on demand the handle on it is not charged either. The order stays at 0 and
  // there is no message, which also makes sure that the hint further down comes from the handle
  // alone.
  fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(Folge(L"Y_Auftrag", *beleg).GetBelegPositionsSumme(Mandant), Betrag(0));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  // The handle now counts by itself: the quote charges its 12.50 although the window is still an
  // offer. The order cannot take the handle without its window, so it stays at 0 and a hint has to
  // say so.
  griff.SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(12.50));
  EXPECT_EQ(Folge(L"Y_Auftrag", *beleg).GetBelegPositionsSumme(Mandant), Betrag(0));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_BLEIBT")) << GetMeldungen();
}

TEST_F(PositionenAndererBelege, ADiscountThatIsInCopiedPricesIsNotGivenAgainInSilence) {
  AddFenster({.breite = 1000, .hoehe = 1000}).SetKundenRabattFaehig(true);
  // Appends a customer discount and recalculates, 5 % off if no other rate is given. A rate of 0
  // gives a document that has the discount line but takes nothing off, which must not cause the
  // hint.
  const auto rabattiere = [](IBeleg& rabattierter, double prozent = -5) {
    auto rabatt = std::make_unique<Y_KundenRabattEntry>(Y_KidFactory::GetNewKid(), rabattierter.GetSummenDaten());
    return rabatt->SetZuschlagProzentTo(prozent) && rabattierter.GetSummenDaten()->AppendEntry(std::move(rabatt)) &&
           rabattierter.AktualisiereAlles();
  };
  Y_VerrechnungsSettings inDiePreise;
  inDiePreise.SetPercentageMode();
  ASSERT_TRUE(rabattiere(*beleg));
  // The plain case has to come first, because VerrechneKundenRabatt works the discount into the
  // prices of the quote itself, and the second round builds on that.
  for (const bool verrechnet : {false, true}) {
    ASSERT_TRUE(!verrechnet || beleg->VerrechneKundenRabatt(inDiePreise, nullptr));
    IBeleg &ohneRabatt = Neu(L"Y_Angebot"), &mitRabatt = Neu(L"Y_Angebot");
    ASSERT_TRUE(rabattiere(mitRabatt) && rabattiere(ohneRabatt, 0) &&
                ohneRabatt.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    ASSERT_TRUE(mitRabatt.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    // Without netting, the window is copied at 300.00 and the target takes off 5 %, which leaves
    // 285.00. Once the discount is in the price, 285.00 is copied and reduced again to 270.75, and
    // this second reduction is what the hint is for.
    EXPECT_EQ(mitRabatt.GetBelegNettoSumme(Mandant), Betrag(verrechnet ? 270.75 : 285));
    EXPECT_EQ(errors.Has(L"ERF_HINT_KOPIE_MIT_KUNDENRABATT"), verrechnet) << GetMeldungen();
    errors.Clear();
    // Copying a single line must warn in the same way as copying the whole document. The messages
    // are not cleared between the two targets, so the one without a discount has to come first.
    for (IBeleg* ziel : {&ohneRabatt, &mitRabatt}) {
      ASSERT_TRUE(
          Y_BelegManager::CreatePositionsKopie(ziel->GetPositionsDaten(), beleg->GetPositionsDaten()->pFirst()));
      EXPECT_EQ(errors.Has(L"ERF_HINT_KOPIE_MIT_KUNDENRABATT"), verrechnet && ziel == &mitRabatt) << GetMeldungen();
    }
  }
}

TEST_F(PositionenAndererBelege, ADiscountOnGroupsOfGoodsCountsWhereItsFileIsRead) {
  using Art = Y_AtKdRabBerechnungsArt;
  AddFenster({.breite = 1000, .hoehe = 1000});
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Art::WarenGruppenRabatt(), nullptr));
  auto rabatt = std::make_unique<Y_WarenGruppenRabattEntry>(Y_KidFactory::GetNewKid(), beleg->GetSummenDaten());
  // The discount is tied to the goods group of the window itself, so it applies to the whole sum
  // of the quote.
  rabatt->SetBezWarenGruppen(Y_Kid_Set(std::vector{beleg->GetPositionsDaten()->pFirst()->GetWarenGruppe()}));
  ASSERT_TRUE(rabatt->SetZuschlagProzentTo(-10) && beleg->GetSummenDaten()->AppendEntry(std::move(rabatt)) &&
              beleg->AktualisiereAlles());
  const Y_Currency netto = beleg->GetBelegNettoSumme(Mandant);
  // Makes sure that the discount counts in the source, 270.00 out of 300.00. Otherwise the
  // comparison in the target could hold with no discount on either side.
  ASSERT_EQ(netto, Betrag(0.9 * beleg->GetBelegPositionsSumme(Mandant).ToDouble()));
  Item datei(L"Y_Angebot");
  ASSERT_TRUE(beleg->ToExchangeItem(&datei));
  IBeleg &ziel = Neu(L"Y_Auftrag"), &mitEigenem = Neu(L"Y_Auftrag");
  ASSERT_TRUE(ziel.ImportierePositionenAusXML(&datei, nullptr) && ziel.ImportiereZuAbschlagAusXML(&datei, nullptr));
  // The target was never switched to discounts by goods group. It reaches the same net sum because
  // it takes over the way of calculating along with the discount from the file.
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), netto);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  auto eigener = std::make_unique<Y_KundenRabattEntry>(Y_KidFactory::GetNewKid(), mitEigenem.GetSummenDaten());
  // This order already has a customer discount of its own. It keeps its way of calculating, and
  // the discount by goods group from the file is left out with a hint, though the import still
  // answers true.
  ASSERT_TRUE(eigener->SetZuschlagProzentTo(-5) && mitEigenem.GetSummenDaten()->AppendEntry(std::move(eigener)) &&
              mitEigenem.ImportiereZuAbschlagAusXML(&datei, nullptr));
  EXPECT_TRUE(mitEigenem.GetRabattEinstellungen().IsQuendKundenRabatt());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG"));

  auto ruhender = std::make_unique<Y_KundenRabattEntry>(Y_KidFactory::GetNewKid(), beleg->GetSummenDaten());
  // The quote now holds two discounts, but its way of calculating lets neither count. Its file
  // must not bring them to life in a reader.
  ASSERT_TRUE(ruhender->SetZuschlagProzentTo(-5) && beleg->GetSummenDaten()->AppendEntry(std::move(ruhender)) &&
              beleg->ChangeKdRabBerechnungsArtTo(Art::OhneBerechnung(), nullptr));
  Item ohneRabatt(L"Y_Angebot");
  IBeleg& voll = Neu(L"Y_Auftrag");
  ASSERT_TRUE(beleg->ToExchangeItem(&ohneRabatt) && voll.ImportierePositionenAusXML(&ohneRabatt, nullptr) &&
              voll.ImportiereZuAbschlagAusXML(&ohneRabatt, nullptr));
  // An order with no discount of its own charges the full 300.00 after reading that file.
  EXPECT_EQ(voll.GetBelegNettoSumme(Mandant), beleg->GetBelegPositionsSumme(Mandant));
  ASSERT_TRUE(mitEigenem.ImportierePositionenAusXML(&datei, nullptr) &&
              mitEigenem.ImportiereZuAbschlagAusXML(&ohneRabatt, nullptr));
  // The order with its own discount keeps it: 300.00 less 5 % is 285.00. Reading a file whose
  // discounts do not count must not switch off those of the reader.
  EXPECT_EQ(mitEigenem.GetBelegNettoSumme(Mandant), Betrag(0.95 * beleg->GetBelegPositionsSumme(Mandant).ToDouble()));
}

class BelegeImAusland : public PositionenAndererBelege {
 protected:
  BelegeImAusland() : PositionenAndererBelege(Ausland) {}  // at 1.0837, but the quote at 2.00
  // The window at 300.00 and the freight at 80.00 make 380.00, and 760.00 at the quote's rate of
  // 2.00. The check at the end gives every test the same known start.
  void SetUp() override {
    ASSERT_TRUE(beleg->AktualisiereGpPreise(2.0, nullptr));
    AddFenster();  // 300.00
    auto fracht = std::make_unique<Y_LieferartEntry>(Y_KidFactory::GetNewKid(), beleg->GetSummenDaten());
    ASSERT_TRUE(fracht->SetZuschlagBetragTo(Mandant, Betrag(80)) &&
                beleg->GetSummenDaten()->AppendEntry(std::move(fracht)) && beleg->AktualisiereAlles());
    ASSERT_EQ(beleg->GetBelegNettoSumme(Gp), Betrag(760));
  }
};

TEST_F(BelegeImAusland, AFileIsReadAtTheRateOfItsReader) {
  Item datei(L"Y_Angebot");
  ASSERT_TRUE(beleg->ToExchangeItem(&datei));
  IBeleg& ziel = Neu(L"Y_Angebot");
  ASSERT_TRUE(ziel.ImportierePositionenAusXML(&datei, nullptr) && ziel.ImportiereZuAbschlagAusXML(&datei, nullptr));
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(380));
  // The amounts in the company's currency stay as they are and are converted at 1.0837: 300.00
  // becomes 325.11 and 80.00 becomes 86.70. Had the rate come along from the file, this would be
  // 760.00.
  EXPECT_EQ(ziel.GetBelegNettoSumme(Gp), Betrag(325.11 + 86.70));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  // The file now claims that its amounts are in another company currency. The import still answers
  // true, so the message is what tells of the mismatch.
  datei.GetItemClass(L"mandantenwaehrung")->SetItem(L"isocode", Y_LStringW(L"CHF"));
  ASSERT_TRUE(ziel.ImportierePositionenAusXML(&datei, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_WAEHRUNG_MISMATCH")) << GetMeldungen();
}

TEST_F(BelegeImAusland, LinesGoBackToTheirBackupAtTheRateOfTheirDocument) {
  Y_PosTabBackup zeilen;
  zeilen.Backup(posTab);
  // The backup was made at 2.00 and the quote has moved on to 3.00, so prices restored as they
  // were saved would give 600.00.
  ASSERT_TRUE(beleg->AktualisiereGpPreise(3.0, nullptr));
  for (const auto& [ziel, summe] : {std::pair(beleg, 900.0), std::pair(&Neu(L"Y_Angebot"), 325.11)}) {
    // One backup serves two documents and is not used up by the first. The quote still holds its
    // window at this point, so 900.00 and not 1800.00 also shows that Restore replaces the lines
    // instead of adding to them.
    zeilen.Restore(ziel->GetPositionsDaten());
    ASSERT_TRUE(ziel->AktualisiereAlles());
    EXPECT_EQ(ziel->GetBelegPositionsSumme(Gp), Betrag(summe)) << GetMeldungen();
  }
}

TEST_F(BelegeImAusland, TotalsThatAreCopiedForAnotherDocumentAreAtItsRates) {
  IBeleg& ziel = Neu(L"Y_Angebot");
  Y_MwstSettings settings = ziel.GetMwstSettings();
  settings.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::ViaMandant());
  ASSERT_TRUE(ziel.ChangeMwstSettingsTo(settings, nullptr) && ziel.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  // The target already has its own copy of the settings, so this change reaches the quote alone. A
  // tax rate that came along with the copied totals would show in the gross sum of the target.
  settings.GetMwstIterator()[0].SetProzent(16);
  ASSERT_TRUE(beleg->ChangeMwstSettingsTo(settings, nullptr));
  ASSERT_TRUE(ziel.SetSummen(beleg->GetSummenDaten()->CreateCopy(&ziel)));
  // The freight was not among the copied positions and arrives with the totals. It has to be
  // converted at the target's 1.0837, not at the quote's 2.00.
  EXPECT_EQ(ziel.GetBelegNettoSumme(Gp), Betrag(325.11 + 86.70));
  EXPECT_EQ(ziel.GetBelegBruttoSumme(Mandant), Betrag(452.20));  // 380.00 and 19 %

  // A copy of the document itself is as that is, also with a key that the company does not have.
  const auto getFracht = [](const IBeleg& von) -> Y_LieferartEntry& {
    // The document must have a freight line, since the result of find is used as it is.
    return dynamic_cast<Y_LieferartEntry&>(
        **std::ranges::find(*von.GetSummenDaten(), L"Y_LieferartEntry", &ISumTabEntry::ClassName));
  };
  getFracht(ziel).SetMwst(Y_ID(4711));
  // Unlike totals that are made to fit another document, a copy of the whole document keeps even
  // this key unchanged.
  EXPECT_EQ(getFracht(*ziel.CreateCopy(vorgang)).GetMwstId(), Y_ID(4711));
}

TEST_F(BelegeImAusland, TheRateOfTheQuoteHoldsWheneverItIsTaken) {
  for (const Y_LStringW& art : Y_String_Array{L"Y_Auftrag", L"Y_Rechnung"})
    for (int mal = 0; mal < 3; ++mal) {
      IBeleg& folge = Neu(art);
      // The rate is taken in one of three places, before the lines, between lines and freight, or
      // after both, as mal says. In the other places the call does nothing and answers true, so
      // the chain goes on.
      const auto nimmKurs = [&](int wann) { return mal != wann || folge.UebernehmeWaehrungAusVorgBeleg(beleg); };
      ASSERT_TRUE(nimmKurs(0) && folge.KopiereAllePositionenAusVorgBeleg(beleg, {}) && nimmKurs(1) &&
                  folge.UebernehmeZuAbschlagAusVorgBeleg(beleg) && nimmKurs(2));
      // In every order of steps the result is 380.00 at 2.00. What was copied before the rate
      // arrived therefore has to be converted again.
      EXPECT_EQ(folge.GetBelegNettoSumme(Gp), Betrag(760)) << art.ToUtf8() << " " << mal;
    }

  Item datei(L"Y_Angebot");
  ASSERT_TRUE(beleg->ToExchangeItem(&datei));
  // A rate of 0 cannot be used for converting. The order keeps the currency it had and reports the
  // rate, although the call answers true.
  datei.GetItemClass(L"gpwaehrung")->SetItem(L"umrechnungswert", 0.0);
  Y_Angebot ohneKurs(vorgang);
  IBeleg& umrechenbar = Neu(L"Y_Auftrag");
  const Y_Waehrung eigene = umrechenbar.GetGpWaehrung();
  ASSERT_TRUE(ohneKurs.FromExchangeItem(&datei) && umrechenbar.UebernehmeWaehrungAusVorgBeleg(&ohneKurs));
  EXPECT_TRUE(umrechenbar.GetGpWaehrung().IsEqualTo(eigene) && errors.Has(L"YTRADE_ERR_UMRECHNUNGSWERT"));

  Y_Error error;  // his country joins the euro
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), error));
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  ASSERT_TRUE(auftrag.UebernehmeWaehrungAusVorgBeleg(beleg) && auftrag.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  // The order now belongs to a domestic customer, so the quote's rate of 2.00 must not come along:
  // the window costs 300.00 and not 600.00. The freight was not copied.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Gp), Betrag(300));
}

TEST_F(PositionenAndererBelege, AVariantStaysBehindItsWindowAndTheUserHearsOfIt) {
  AddFenster({.breite = 1000, .hoehe = 1500});
  Add(CreateVariante(*posTab->pFirst(), {.breite = 1000, .hoehe = 1000}));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  // The variant carries just the difference to its window: the smaller size costs 300.00 instead
  // of 380.00, which is -80.00.
  ASSERT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(300));  // 380.00 and -80.00
  // Copy, file and takeover have to agree. The order gets the window at 380.00 without the
  // reduction, and since that is more than the quote asks for, the user has to be told.
  const std::function<bool(IBeleg & ziel)> wege[] = {
      [&](IBeleg& ziel) { return ziel.KopiereAllePositionenAusVorgBeleg(beleg, {}); },
      [&](IBeleg& ziel) { return Lies(ziel); },
      [&](IBeleg& ziel) { return ziel.UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert, {}); }};
  for (const auto& weg : wege) {
    IBeleg& auftrag = Neu(L"Y_Auftrag");
    errors.Clear();
    ASSERT_TRUE(weg(auftrag)) << GetMeldungen();
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(380));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG"));
  }
  // Documents that go out to a partner leave the variant out with the same hint, so one of the two
  // lines arrives.
  for (const Y_LStringW& anPartner : Y_String_Array{L"Y_AusgehendeAnfrage", L"Y_AusgehenderAustauschBeleg"}) {
    errors.Clear();
    EXPECT_EQ(Folge(anPartner, *beleg).GetCountPositionen(), 1);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG")) << anPartner.ToUtf8();
  }

  errors.Clear();
  Y_PositionsListe gewaehlt;
  // Here the variant is chosen without its window. It must come as a complete window at 300.00,
  // since a difference of -80.00 would have nothing to refer to.
  gewaehlt.AddTail(posTab->pLast());
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  ASSERT_TRUE(auftrag.KopierePositionen(gewaehlt, Y_LumoCopySettings(true)));
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(300)) << "chosen alone, it is the window";
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(PositionenAndererBelege, WhoChoosesAllLinesGetsNoLineWithoutPiecesForAVariant) {
  Add(CreateVariante(AddFenster()));
  Y_PosUebDataListe auftraege;
  // The variant is put on the list as well, just as if all lines had been marked. The order must
  // still get one line, and one message instead of one for each step that meets the variant.
  for (const IPositionEntry* const position : *posTab)
    auftraege.AddTail(Y_PosUebData(position->GetKid(), position->GetUebergebbareStk()));
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  errors.Clear();
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege));
  EXPECT_EQ(auftrag.GetPositionsDaten()->Anzahl(), 1);
  EXPECT_EQ(errors.messages.size(), 1u) << GetMeldungen();  // the hint
}

TEST_F(PositionenAndererBelege, WhoBillsAWindowOfAMainOrderHearsOfItsVariant) {
  beleg = &Neu(L"Y_HauptAuftrag");
  posTab = beleg->GetPositionsDaten();
  // Five pieces are enough for the four documents below, which take one each.
  IPositionEntry& fenster = AddFenster({.breite = 1000, .hoehe = 1500}, 5);
  Add(CreateVariante(fenster, {.breite = 1000, .hoehe = 1000}));
  // A window without a variant, to show at the end that the hint does not come with every takeover
  // from a main order.
  const Y_ID andere = AddFenster().GetKid();
  ASSERT_TRUE(beleg->AktualisiereAlles());
  const auto nimm = [&](const Y_LStringW& art, const Y_ID& kid) -> IBeleg& {
    IBeleg& ziel = Neu(art, beleg);
    // A part payment has to be set to work by positions before it takes any; for the other kinds
    // there is nothing to set.
    if (Y_AbschlagsZahlung* const abschlag = ziel.GetAbschlagsZahlung()) abschlag->SetPosMode(true);
    // A main order keeps separate counts of what is still open for orders and for bills, so the
    // kind of target decides which one is asked.
    const auto offene = art == L"Y_Auftrag" ? &IPositionEntry::GetAnAuftragAusHAUebergebbareStk
                                            : &IPositionEntry::GetAnRechnungAusHAUebergebbareStk;
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(kid, (posTab->pFindPosition(kid)->*offene)().First(1)));
    errors.Clear();
    EXPECT_TRUE(ziel.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege)) << GetMeldungen();
    return ziel;
  };
  for (const Y_LStringW& art :
       Y_String_Array{L"Y_Auftrag", L"Y_AbschlagsZahlung", L"Y_TeilRechnung", L"Y_SchlussRechnung"}) {
    // Each document charges the window at its full 380.00, without the variant's -80.00.
    EXPECT_EQ(nimm(art, fenster.GetKid()).GetBelegNettoSumme(Mandant), Betrag(380)) << art.ToUtf8();
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG")) << art.ToUtf8();
  }
  nimm(L"Y_Auftrag", andere);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(PositionenAndererBelege, AnAlternativeInAFileStaysOneOrIsNamed) {
  AddFenster();  // 300.00
  auto& text = vorgang->GetAlternativenTexte().emplace_back();
  // The alternative refers to this text by its id, so the text needs one before the window is set
  // to it.
  text.SetKid(Y_KidFactory::GetNewKid());
  AddFenster().SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(text.GetKid()));
  ASSERT_TRUE(beleg->AktualisiereAlles() && beleg->GetBelegPositionsSumme(Mandant) == Betrag(300));
  // Another quote can keep the alternative, so its sum stays at 300.00 and no hint is due. An
  // order has no alternatives, charges both windows at 600.00 and has to say so.
  for (const auto& [art, summe] :
       {std::pair(Y_LStringW(L"Y_Angebot"), 300), std::pair(Y_LStringW(L"Y_Auftrag"), 600)}) {
    IBeleg& ziel = Neu(art);
    errors.Clear();
    ASSERT_TRUE(Lies(ziel)) << GetMeldungen();
    EXPECT_EQ(ziel.GetBelegPositionsSumme(Mandant), Betrag(summe));
    EXPECT_EQ(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"), summe == 600) << GetMeldungen();
  }

  const Y_AlternativTextListe texte = vorgang->GetAlternativenTexte();
  // The state asks for alternatives to be kept, but the name this one refers to is gone. The copy
  // then becomes an ordinary line, the sum rises to 600.00 and the hint is due again.
  vorgang->SetAlternativenTexte({});  // as in another process, which has none of that name
  IBeleg& ziel = Neu(L"Y_Angebot");
  Y_MultiState mitAlternativen;
  mitAlternativen.SetState(IBeleg::MitAlternativen);
  ASSERT_TRUE(ziel.KopiereAllePositionenAusVorgBeleg(beleg, mitAlternativen));
  EXPECT_EQ(ziel.GetBelegPositionsSumme(Mandant), Betrag(600));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"));
  // The named kind is kept as a copy, because the next line replaces it and the last part of the
  // test needs it back.
  const auto benannte = posTab->pLast()->GetPosArt()->CreateCopy();
  posTab->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());  // without a name, it lacks none there
  IBeleg& ohneNamen = Neu(L"Y_Angebot");
  ASSERT_TRUE(ohneNamen.KopiereAllePositionenAusVorgBeleg(beleg, mitAlternativen));
  EXPECT_EQ(ohneNamen.GetBelegPositionsSumme(Mandant), Betrag(300));
  IBeleg& ausDatei = Neu(L"Y_Angebot");
  EXPECT_TRUE(Lies(ausDatei));
  EXPECT_EQ(ausDatei.GetBelegPositionsSumme(Mandant), Betrag(300));
  posTab->pLast()->SetPosArt(benannte->CreateCopy());
  vorgang->SetAlternativenTexte(texte);

  // The window is an alternative again and the handle on it is on demand. Copying must not turn
  // the handle into a sold one while its window is still not charged; that would make 312.50.
  AddZubehoer(*posTab->pLast()).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  IBeleg& mitGriff = Neu(L"Y_Angebot");
  ASSERT_TRUE(mitGriff.KopiereAllePositionenAusVorgBeleg(beleg, mitAlternativen));
  EXPECT_EQ(mitGriff.GetBelegPositionsSumme(Mandant), Betrag(300)) << "a handle without its window";
}

TEST_F(PositionenAndererBelege, ACopyThatIsTaxedOtherwiseIsNamed) {
  AddPosition(*beleg, 1, 100, Stammdaten::Mwst7);
  AddZeile(L"Y_TextEntry").SetMwst(Stammdaten::Mwst7);
  // The messages are not cleared between the rounds, so the one that expects none has to come
  // first.
  for (const bool bekannt : {true, false}) {
    IBeleg& ziel = Neu(L"Y_Angebot");
    Y_MwstSettings settings = ziel.GetMwstSettings();
    Y_MWSTSystem system = settings.GetMwstSystem();
    // The second target does not know the 7 % key, so its lines fall back to the standard rate.
    if (!bekannt)
      std::erase_if(system.GetIterator(), [](auto& mwst) { return mwst.GetMWSTKeyID() == Stammdaten::Mwst7; });
    settings.SetMwstSystem(system);
    ASSERT_TRUE(ziel.ChangeMwstSettingsTo(settings, nullptr) && ziel.KopiereAllePositionenAusVorgBeleg(beleg, {}) &&
                Lies(ziel));
    // The position of 100 arrives twice, as a copy and from the file. 200 net make 214 at 7 % and
    // 238 at 19 %.
    EXPECT_EQ(ziel.GetBelegSumme(Mandant), Betrag(bekannt ? 214 : 238));
    EXPECT_EQ(errors.messages.size(), bekannt ? 0u : 2u) << GetMeldungen();
  }
  // The text line has the missing key too, yet each of the two ways gives one message that names
  // the change once, not once for each line.
  for (const Y_ErrorLogEntry& meldung : errors.messages)
    EXPECT_EQ(
        std::ranges::count(meldung.Message.ErrorItemListe(), L"ERF_HINT_MWSTKEY_SET_TO_STANDARD", &Y_ErrorItem::GetKey),
        1)
        << GetMeldungen();
}

TEST_F(PositionenAndererBelege, WhatWasOnDemandIsNamedOnceWhenItsCopyIsSold) {
  AddFenster().SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());  // 300.00
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Y_PositionsListe gewaehlt;
  gewaehlt.AddTail(posTab->pLast());
  Y_LumoCopySettings settings;
  // This setting keeps alternatives but not lines on demand. The window is charged in the copy at
  // 300.00, and exactly one message tells of it.
  settings.SetKeepAlternativ(true);
  const std::function<bool(IBeleg & ziel)> wege[] = {
      [&](IBeleg& ziel) { return ziel.KopierePositionen(gewaehlt, settings); },
      [&](IBeleg& ziel) { return Lies(ziel); }};
  for (const auto& weg : wege) {
    IBeleg& ziel = Neu(L"Y_Angebot");
    errors.Clear();
    ASSERT_TRUE(weg(ziel)) << GetMeldungen();
    EXPECT_EQ(ziel.GetBelegPositionsSumme(Mandant), Betrag(300));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET") && errors.messages.size() == 1) << GetMeldungen();
  }
}

TEST_F(PositionenAndererBelege, WhatWasOnlyOfferedIsNamedWhenItBecomesPartOfTheSale) {
  IPositionEntry& fenster = AddFenster();  // 300.00
  AddZubehoer(fenster).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Update(fenster);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  ASSERT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(300));
  const std::function<bool(IBeleg & ziel)> wege[] = {
      [&](IBeleg& ziel) { return ziel.KopiereAllePositionenAusVorgBeleg(beleg, {}); },
      [&](IBeleg& ziel) { return ziel.UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert, {}); }};
  for (const auto& weg : wege) {
    IBeleg& auftrag = Neu(L"Y_Auftrag");
    errors.Clear();
    ASSERT_TRUE(weg(auftrag)) << GetMeldungen();
    // The handle was an offer in the quote and is sold in the order, so its 12.50 comes on top of
    // the 300.00. The hint explains why the order costs more than the quote did.
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(312.50));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET")) << GetMeldungen();

    errors.Clear();
    Folge(L"Y_Rechnung", auftrag);
    EXPECT_TRUE(errors.IsEmpty()) << "the order has sold it: " << GetMeldungen();
  }

  AddZubehoer(AddFenster());  // 312.50
  posTab->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Update(*posTab->pLast());
  errors.Clear();
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, beleg);
  // The second window was on demand with its handle and is now charged at 312.50, on top of the
  // first at 300.00. The handle on the first would add another 12.50 if it were sold too.
  EXPECT_EQ(kopie->GetBelegPositionsSumme(Mandant), Betrag(612.50)) << "the first handle is still an offer";
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET")) << GetMeldungen();

  IPositionEntry& summe = AddSumme(AddZubehoer(AddFenster(), Artikel::Schlossgriff));  // 37.60
  summe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Update(summe);
  // The third window adds 300.00 and its sum, on demand in the quote, is charged at 37.60: 612.50
  // and 337.60 make 950.10.
  EXPECT_EQ(Y_VorgangManager::CreateBelegKopie(vorgang, beleg)->GetBelegPositionsSumme(Mandant), Betrag(950.10));
}
}  // namespace
