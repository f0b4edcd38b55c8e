// An order for windows with roller shutters, bought-in handles and a year of maintenance: the maintenance is billed by
// a contract, and the supplier gets a purchase order. Between two steps the process is saved and read again.
#include "../../examples/host/Artikel.h"
#include "Buero.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/printdata/YBelegBestellDruckDatenErsteller.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "lumo/takeover/YPositionsAktualisierer.h"
#include "lumo/totals/YBelegAuswertungsAktualisierer.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"

namespace {
using Zahlen = std::vector<int>;
using Stammdaten::Datengeber;

// Fixture around one order with three positions: 3 windows with two shutters each, 4 handles at
// 12.50 and 3 pieces of maintenance at 33.33. Shutters and handles carry the supplier's id, the
// windows and the maintenance do not. Documents that a test still needs after SpeichereUndLade are
// held as a Ref from Merke; plain references to documents or positions are used only until the
// next reload.
class VertragUndBestellung : public TestUebernahme {
 protected:
  // Indexes into the order's position list, in the sequence in which SetUp adds the positions. A
  // purchase order limited to the supplier has no line for the maintenance, and a split appends
  // its new position at the end.
  enum { Fenster, Griffe, Wartung };
  void SetUp() override {
    // Only the shutter is marked as the supplier's, not the window that carries it. That is what
    // makes a purchase order pick a part out of a position instead of taking the position itself.
    Y_AnbauEntry& rollladen = *AddKonstruktion(*auftrag, {.mitRollladen = true}, 3).GetAnbauten().at(0);
    rollladen.GetDaten().m_datengeber = Datengeber;
    // Two shutters per window make 3 x 2 = 6 pieces to buy, the 6 that many of the tests below
    // expect in the first purchase line.
    rollladen.SetStueck(2);
    AddPosition(*auftrag, 4, 12.50).GetDaten().m_datengeber = Datengeber;
    AddPosition(*auftrag, 3, 33.33);
    // From here on the reference to the shutter above must not be used; tests fetch positions anew
    // through Pos.
    SpeichereUndLade();
  }
  // The books are audited after each test, whatever it did. After that no message may be left, so
  // a test that provokes one has to check it and then call errors.Clear() itself.
  void TearDown() override {
    Buchpruefung::Pruefe(*vorgang);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

  // The partner record carries the same id_datengeber that SetUp puts into the positions. This
  // match decides which parts count as his when a takeover runs with NurDatengeber.
  static Y_ExchangeItemClass Lieferant() {
    Y_ExchangeItemClass lieferant = CreatePartnerDaten(Y_ID(9100), L"L-1", Stammdaten::Inland);
    lieferant.AddItem(L"id_datengeber", Datengeber);
    return lieferant;
  }
  // Buys everything the supplier delivers for the order. He is named before the takeover, because
  // the choice of parts depends on him. The process is reloaded at the end, so references to
  // positions fetched before this call are stale; the returned Ref can still be used.
  Ref<Y_AusgehendeBestellung> Bestelle() {
    const auto bestellung = Merke(Neu<Y_AusgehendeBestellung>(&*auftrag));
    Y_Error error;
    Verlange(bestellung->SetEmpfaengerData(Lieferant(), error), "naming the supplier");
    Buero(*vorgang).Uebernimm(*bestellung, *auftrag);
    SpeichereUndLade();
    return bestellung;
  }

  // Empties the origin in the state of each line. The state is changed on a copy and handed back
  // through SetState. Purchases then have to be recognised without that note, and the tests expect
  // the same result as with it.
  static void ForgetHerkunft(const IBeleg& bestellung) {  // as in an older one, whose lines do not note it
    for (IPositionEntry* zeile : *bestellung.GetPositionsDaten()) {
      auto status = zeile->GetPosState()->CreateCopy();
      status->SetHerkunft({});
      zeile->SetState(std::move(status));
    }
  }

  // Evaluates the positions in the mode that renews all prices, then brings the whole document up
  // to date. The second step runs only if the first succeeds. Tests call it to show that a
  // purchase price does not turn into a sales price on renewal.
  void Erneuere(IBeleg& bestellung) const {  // all prices
    Y_BelegAuswertungsAktualisierer aktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
    Verlange(aktualisierer.Aktualisiere(bestellung.GetPositionsDaten()) && bestellung.AktualisiereAlles(), "renewal");
  }

  // Created while the fixture is constructed, so it exists before SetUp fills it.
  const Ref<Y_Auftrag> auftrag = Merke(Neu<Y_Auftrag>());
};

TEST_F(VertragUndBestellung, MaintenanceIsBilledEveryQuarterOfItsYear) {
  // The contract takes only the maintenance. Windows and handles stay with the order, which is why
  // its contract status below is a partial one.
  const auto vertrag = Merke(Neu<Y_Vertrag>());
  Nimm(*vertrag, Pos(*auftrag, Wartung), 3, &IPositionEntry::GetAnVertragUebergebbareStk);
  // The account is fetched at each call, because the loop below reloads the process and a stored
  // pointer would not survive that.
  const auto konto = [&] { return vertrag->GetVertragsKontoDaten(); };
  // Without the extension period the account ends after one year, so that four quarters can be
  // billed and nothing is due afterwards.
  ASSERT_TRUE(konto()->ToggleHasVerlaengerungsZeit(false) && konto()->ChangeStartDatum({2024, 1, 15}) &&
              konto()->ChangeAusfuehrungsArt(Y_AtWiederholungsZeitraum::JeQuartal()));
  SpeichereUndLade();
  EXPECT_EQ(auftrag->GetVertragStatus(), Y_AtVertragStatus::TeilAnVertragUebergeben());
  EXPECT_EQ(vertrag->GetAbrechnungsStatus(), Y_AtAbrechnungStatus::NichtBerechnet());
  // The tax is rounded per quarter: 19 % of 99.99 is 19.00, and 4 x 118.99 = 475.96. Taxing the
  // year at once would give 399.96 + 75.99 = 475.95, a cent less.
  EXPECT_EQ(konto()->GetGesamtAbrechnungsBetrag(), Betrag(475.96));  // 4 times 99.99 and 19.00 of VAT

  // The contract starts on the 15th, so each quarter ends on the 14th three months later, the last
  // one in the following year.
  const Y_Date termine[] = {{2024, 4, 14}, {2024, 7, 14}, {2024, 10, 14}, {2025, 1, 14}};  // in arrears
  for (const Y_Date& termin : termine) {
    // The due date is the end of the oldest quarter not yet booked. Booking the invoice moves it
    // on by one quarter, which the next pass checks.
    ASSERT_EQ(vertrag->GetFaelligkeitsDatum(), X_Date(termin));
    const auto rechnung = Merke(Folge<Y_Rechnung>(*vertrag, &*vertrag));
    // Making the invoice does not settle the quarter; it has to be booked in the contract's
    // account as well.
    ASSERT_TRUE(vertrag->InsertRechnungsBuchung(&*rechnung));
    SpeichereUndLade();
    EXPECT_EQ(StueckZahlen(*rechnung), Zahlen{3});
    EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(118.99));
    // Looked up by the invoice's id after the reload, so the posting that is checked is the stored
    // one.
    const Y_VertragsKontoBuchung* buchung = konto()->FindBelegBuchung(rechnung->GetKid());
    ASSERT_TRUE(buchung);
    EXPECT_EQ(buchung->GetBuchungsWert(), Betrag(118.99));
    EXPECT_EQ(buchung->GetAbrechnungsEndDatum(), termin);
    // The loop variable refers into the array, so comparing addresses tells the last date from the
    // others. Only the fourth invoice completes the billing.
    EXPECT_EQ(vertrag->GetAbrechnungsStatus(),
              &termin == &termine[3] ? Y_AtAbrechnungStatus::Abgerechnet() : Y_AtAbrechnungStatus::Teilberechnet());
  }
  // A null date means that nothing is due any more. A fifth invoice can still be created, but
  // booking it is refused with an error.
  EXPECT_TRUE(vertrag->GetFaelligkeitsDatum().IsNull());
  EXPECT_FALSE(vertrag->InsertRechnungsBuchung(&Folge<Y_Rechnung>(*vertrag, &*vertrag)));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_VERTRAG_NICHTS_FAELLIG")) << GetMeldungen();
  errors.Clear();
}

// Its first invoice went to the wrong address.
TEST_F(VertragUndBestellung, AQuarterThatWasRefundedIsBilledAnewAndSoIsTheNext) {
  // The extension period is left as it is here, and the contract starts on the first of the month,
  // so that its quarters end on 31 March and 30 June.
  const auto vertrag = Merke(Folge<Y_Vertrag>(*auftrag));
  const auto konto = [&] { return vertrag->GetVertragsKontoDaten(); };
  ASSERT_TRUE(konto()->ChangeStartDatum({2024, 1, 1}) &&
              konto()->ChangeAusfuehrungsArt(Y_AtWiederholungsZeitraum::JeQuartal()));
  // The sequence matters: the invoice is booked, refunded by a credit note of the same total, and
  // then its posting is deleted. Only the last step frees the quarter for billing.
  const auto falsche = Merke(Folge<Y_Rechnung>(*vertrag, &*vertrag));
  ASSERT_TRUE(vertrag->InsertRechnungsBuchung(&*falsche));
  EXPECT_EQ(Folge<Y_Gutschrift>(*falsche, &*falsche).GetBelegSumme(Mandant), falsche->GetBelegSumme(Mandant));
  SpeichereUndLade();
  // Y_ID(...) makes a copy of the id, so the argument does not depend on the posting that the call
  // removes.
  ASSERT_TRUE(konto()->DelBuchung(Y_ID(konto()->FindBelegBuchung(falsche->GetKid())->GetKid())) && vorgang->Save());
  EXPECT_EQ(vertrag->GetAbrechnungsStatus(), Y_AtAbrechnungStatus::NichtBerechnet());
  // A second workspace reads the process from the database. Its contract must name the same due
  // date as the one in memory, which shows that the deleted posting is gone from the stored data,
  // too.
  IWorkSpace anderer(stammdaten.GetDatabase());
  const IBeleg* const gespeicherter = anderer.Get(Y_VkVorgang(vorgang->GetKid()))->GetBeleg(vertrag->GetKid());
  EXPECT_EQ(gespeicherter->GetVertrag()->GetFaelligkeitsDatum(), vertrag->GetFaelligkeitsDatum());
  // The refunded quarter comes first again, then the one after it. Had the deletion left a trace,
  // the first pass would end on 30 June.
  for (const Y_Date& ende : {Y_Date(2024, 3, 31), Y_Date(2024, 6, 30)}) {
    const auto rechnung = Merke(Folge<Y_Rechnung>(*vertrag, &*vertrag));
    ASSERT_TRUE(vertrag->InsertRechnungsBuchung(&*rechnung));
    SpeichereUndLade();
    EXPECT_EQ(konto()->FindBelegBuchung(rechnung->GetKid())->GetAbrechnungsEndDatum(), ende);
  }
  // The date before the third invoice is kept. The test first makes sure that booking moves it,
  // since otherwise finding the old date again after the deletion would prove nothing.
  const X_Date faellig = vertrag->GetFaelligkeitsDatum();
  auto& geloeschte = Folge<Y_Rechnung>(*vertrag, &*vertrag);
  ASSERT_TRUE(vertrag->InsertRechnungsBuchung(&geloeschte));
  EXPECT_NE(vertrag->GetFaelligkeitsDatum(), faellig);
  // Here the invoice itself is deleted and not its posting. The account must give the quarter back
  // all the same.
  Buero(*vorgang).Loesche(geloeschte);
  EXPECT_EQ(vertrag->GetFaelligkeitsDatum(), faellig);
}

// The contract has booked the invoice that is gone. It is in nobody's way.
TEST_F(VertragUndBestellung, WhatAContractHasCanBeBilledOnceThatIsGoneWithItsInvoice) {
  // Both ways of losing the documents are tried: discarding unsaved changes, and deleting one by
  // one. The second pass can take the same 3 pieces only because the first has released them.
  for (const bool verworfen : {true, false}) {
    auto& vertrag = Neu<Y_Vertrag>();
    Nimm(vertrag, Pos(*auftrag, Wartung), 3, &IPositionEntry::GetAnVertragUebergebbareStk);
    auto& rechnung = Folge<Y_Rechnung>(vertrag, &vertrag);
    ASSERT_TRUE(vertrag.InsertRechnungsBuchung(&rechnung));
    if (verworfen) {
      // Contract and invoice were never saved, so discarding the changes removes both at once. The
      // order was saved by SetUp and stays.
      ASSERT_TRUE(vorgang->RejectChangesBelege());
    } else {
      // The braced list holds copies of both ids, so the loop does not read from a document
      // already deleted. The invoice goes first, because it was made from the contract.
      for (const Y_ID& kid : {rechnung.GetKid(), vertrag.GetKid()}) ASSERT_TRUE(vorgang->DeleteBeleg(kid));
    }
    // The order has to offer its maintenance again as if there had never been a contract.
    EXPECT_EQ(auftrag->GetVertragStatus(), Y_AtVertragStatus::NichtAnVertragUebergeben());
  }
}

// Both see that the quarter is due. The second one's invoice is in no account.
TEST_F(VertragUndBestellung, TwoUsersCannotBillTheSameQuarter) {
  const auto vertrag = Merke(Neu<Y_Vertrag>());
  Nimm(*vertrag, Pos(*auftrag, Wartung), 3, &IPositionEntry::GetAnVertragUebergebbareStk);
  ASSERT_TRUE(vertrag->GetVertragsKontoDaten()->ChangeAusfuehrungsArt(Y_AtWiederholungsZeitraum::JeQuartal()));
  // The contract is saved before the second workspace loads it, so both users start from the same
  // account with the same quarter open.
  SpeichereUndLade();
  const Y_ID kid = vertrag->GetKid();
  // One workspace belongs to the other user. The second stays unused until both have tried to
  // save, so that it reads what is stored by then.
  IWorkSpace ihrer(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_VkVorgang* const meiner = vorgang;
  Y_VkVorgang* const anderer = ihrer.Get(Y_VkVorgang(vorgang->GetKid()));
  Y_ID rechnung;
  // The other user goes first and succeeds. The fixture's vorgang is switched to the copy in
  // question, so that the helpers work on it; after the loop it is the fixture's own again, which
  // TearDown audits.
  for (Y_VkVorgang* const von : {anderer, meiner}) {
    vorgang = von;
    IBeleg& neue = Folge<Y_Rechnung>(*vertrag, &*vertrag);
    // Overwritten in each pass, so that after the loop it holds the id of the second invoice, the
    // one that could not be saved.
    rechnung = neue.GetKid();
    // The booking changes the contract, so the contract is handed back to the process with
    // UpdateBeleg before saving.
    ASSERT_TRUE(vertrag->InsertRechnungsBuchung(&neue) && von->UpdateBeleg(kid, &*vertrag));
    EXPECT_EQ(von->Save(), von == anderer);
  }
  errors.Clear();
  const Y_VkVorgang* const stand = neuer.Get(Y_VkVorgang(vorgang->GetKid()));
  // The set names the documents whose own version is to survive the reload. Keeping the invoice
  // alone is refused, because the contract it refers to has changed in the meantime.
  EXPECT_FALSE(vorgang->ReloadByObject(stand, Y_Kid_Set(std::array{rechnung})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_GEAENDERT")) << GetMeldungen();
  errors.Clear();
}

// Alone, the contract would have billed the quarter, and nobody would pay it.
TEST_F(VertragUndBestellung, WhenAnotherUserWasFasterAContractStaysOnlyWithTheInvoiceInItsAccount) {
  const auto vertrag = Merke(Neu<Y_Vertrag>());
  Nimm(*vertrag, Pos(*auftrag, Wartung), 3, &IPositionEntry::GetAnVertragUebergebbareStk);
  ASSERT_TRUE(vertrag->GetVertragsKontoDaten()->ChangeAusfuehrungsArt(Y_AtWiederholungsZeitraum::JeQuartal()));
  SpeichereUndLade();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  // The other user saves without billing anything. This keeps the quarter itself free, so that the
  // only question left is whether contract and invoice stay together.
  ASSERT_TRUE(dort->Save());
  const Y_ID kid = vertrag->GetKid(), rechnung = Folge<Y_Rechnung>(*vertrag, &*vertrag).GetKid();
  // The new invoice is in the contract's account from here on. Each of the two would be incomplete
  // without the other.
  ASSERT_TRUE(vertrag->InsertRechnungsBuchung(&GetBeleg(rechnung)) && vorgang->UpdateBeleg(kid, &*vertrag));
  // Keeping only the contract is refused with a message. With both ids in the set the same reload
  // succeeds and the result can be saved.
  EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kid})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  errors.Clear();
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kid, rechnung})) && vorgang->Save());
}

TEST_F(VertragUndBestellung, TheSupplierIsAskedForHisPartsAndNothingElse) {
  // Noted before the purchase, to show at the end that buying parts leaves the customer's total
  // alone.
  const Y_Currency summe = auftrag->GetBelegSumme(Mandant);
  const auto bestellung = Bestelle();
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{6, 4}));  // two shutters on each of three windows, and the handles
  // The shutter is an attachment of a window in the order. In the purchase order it becomes a
  // position of its own.
  EXPECT_TRUE(Pos(*bestellung).IsTechnikArtikelEntry());
  // The state of the line keeps its own count of pieces, which has to agree with the quantity of
  // the line.
  EXPECT_EQ(Status(*bestellung).GetStueckZahl(), 6);
  // A purchase does not count as a takeover of the order, whose status stays at recorded.
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Erfasst());
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), summe);
}

TEST_F(VertragUndBestellung, SupplierAndInvoiceNameWhatTheBuildingAsksOfItsWindows) {
  // The requirements are set on the order as a whole and not on the window. They have to reach the
  // window first and then go along into each document made from it.
  Y_EinsatzEmpfehlung empfehlung(true);
  empfehlung.SetFenWindlastMitte(Y_AtWindlastWerte::WL_B4());
  ASSERT_TRUE(auftrag->SetEinsatzEmpfehlungsDaten(empfehlung) &&
              auftrag->SetWaermeschutzEmpfehlungsDaten({0.95, Y_KonstruktionsAnforderung::GetWaermeschutzEinheit()}));
  // The window is made the supplier's as well. Otherwise the purchase order would contain only its
  // shutters, and there would be no construction to compare.
  Pos(*auftrag, Fenster).GetDaten().m_datengeber = Datengeber;
  const auto bestellung = Bestelle();
  auto& rechnung = Neu<Y_Rechnung>();
  Buero(*vorgang).Uebernimm(rechnung, *auftrag);
  // The cast to a reference throws if the first position is not a construction, so a wrong line
  // cannot pass unnoticed.
  const auto verlangt = [&](const IBeleg& beleg) {
    return dynamic_cast<const Y_KonstruktionsEntry&>(Pos(beleg, Fenster)).GetAnforderungsDaten();
  };
  // Checked first, because two empty sets of requirements would be equal as well and the
  // comparisons below would show nothing.
  EXPECT_TRUE(verlangt(*auftrag).GetWindlastWert().IsWL_B4());
  EXPECT_EQ(verlangt(*bestellung), verlangt(*auftrag));
  EXPECT_EQ(verlangt(rechnung), verlangt(*auftrag));
}

TEST_F(VertragUndBestellung, WhoBuysIsToldOfWhatItsSupplierIsNotAskedForBelowThePositionsOfOthers) {
  for (const Y_ID& artikel :
       {Artikel::Griff, Artikel::Schlossgriff}) {  // the handle is his; of the other one the screws
    // Two accessories are hung on a window that comes from others. In the first pass the handle is
    // the supplier's, in the second only an accessory that follows from the lock handle.
    auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(*auftrag, Fenster));
    Y_ErrorLog log;
    ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log));
    // The supplier is entered while the accessory is still held here. The pointer stays good after
    // the move below, since only the ownership changes hands.
    IPosTabEntry* seines = griff.get();
    if (artikel == Artikel::Schlossgriff) seines = griff->GetFolgeZubehoerListe()->pFirst();
    seines->GetDaten().m_datengeber = Datengeber;
    ASSERT_TRUE(Pos(*auftrag, Fenster).AppendZubehoer(std::move(griff)) && auftrag->AktualisiereAlles());
  }
  EXPECT_EQ(StueckZahlen(*Bestelle()), (Zahlen{6, 4}));  // both come with their owner only, which others deliver
  // One hint for each of the two parts left out; the purchase order itself looks as it does
  // without them.
  EXPECT_EQ(errors.Count(AT_Hint), 2) << GetMeldungen();
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ZUBEHOER_NICHT_BESTELLT"));
  errors.Clear();
}

TEST_F(VertragUndBestellung, MoreShuttersThanCanBeCountedAreNotOrdered) {
  Y_AnbauEntry& rollladen = *dynamic_cast<Y_KonstruktionsEntry&>(Pos(*auftrag, Fenster)).GetAnbauten().at(0);
  // Three windows with 400,000 shutters each would make 1,200,000 pieces, which is refused. Two
  // windows make 800,000, which is accepted, so the limit lies between these numbers.
  rollladen.SetStueck(400'000);
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&*auftrag);
  Y_Error error;
  ASSERT_TRUE(bestellung.SetEmpfaengerData(Lieferant(), error));
  const Y_StkUebDataListe stuecke = Pos(*auftrag, Fenster).GetAnTransferBelegUebergebbareStk();
  // The refusal must leave nothing behind, neither a shortened line nor an empty one.
  EXPECT_FALSE(Versuche(bestellung, Pos(*auftrag, Fenster), stuecke));
  EXPECT_TRUE(errors.Has(L"LUMO_ERR_KEINE_STUECKZAHL"));
  EXPECT_EQ(bestellung.GetCountPositionen(), 0);
  errors.Clear();
  Nimm(bestellung, Pos(*auftrag, Fenster), 2);
  EXPECT_EQ(StueckZahlen(bestellung), Zahlen{800'000});
  // Back to the quantity from SetUp before TearDown audits the process.
  rollladen.SetStueck(2);
}

TEST_F(VertragUndBestellung, WhatIsPurchasedInPartsIsPurchasedOnce) {
  Zahlen rollladen;
  // One window first and the other two afterwards, in two purchase orders: 1 x 2 and 2 x 2
  // shutters. No piece is bought twice, so no message may appear.
  for (const int stueck : {1, 2}) {
    const auto bestellung = Merke(Neu<Y_AusgehendeBestellung>(&*auftrag));
    Y_Error error;
    ASSERT_TRUE(bestellung->SetEmpfaengerData(Lieferant(), error));
    Nimm(*bestellung, Pos(*auftrag, Fenster), stueck);
    rollladen.push_back(Pos(*bestellung).GetStueck());
  }
  EXPECT_EQ(rollladen, (Zahlen{2, 4}));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  // The whole order is purchased again, first with the origin noted in the earlier lines and then
  // without it. In the second pass the handles are on an earlier purchase order as well, and there
  // is still just one message.
  for (const bool aelter : {false, true}) {
    for (IBeleg* frueher : vorgang->GetBelegIterator())
      if (aelter && frueher->IsTransferBeleg()) ForgetHerkunft(*frueher);
    Bestelle();  // a colleague did not know
    EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHRFACH_BESTELLT") && errors.messages.size() == 1) << GetMeldungen();
    errors.Clear();
  }

  // A window that is split off afterwards looks like a new one.
  ASSERT_TRUE(Teile(Pos(*auftrag, Fenster), 1));
  auto& fuerNeues = Neu<Y_AusgehendeBestellung>(&*auftrag);
  Y_Error error;
  ASSERT_TRUE(fuerNeues.SetEmpfaengerData(Lieferant(), error));
  // The split-off window is the last position of the order. Its shutters are on the earlier
  // purchase orders already, and this has to be noticed although the position is new.
  Nimm(fuerNeues, *auftrag->GetPositionsDaten()->pLast(), 1);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHRFACH_BESTELLT")) << GetMeldungen();
  errors.Clear();
}

// Each has two shutters from the supplier.
TEST_F(VertragUndBestellung, WindowsThatAreSplitOffBetweenTwoPurchasesAreBoughtOnce) {
  // The three pieces are chosen before anything is bought or split: one for the first purchase,
  // the remaining two for the second. The first is copied out before it is erased from the list.
  Y_StkUebDataListe stuecke = Pos(*auftrag, Fenster).GetAnTransferBelegUebergebbareStk();
  const Y_StkUebDataListe erstes = stuecke.First(1);
  stuecke.erase(stuecke.begin());
  // The list of pointers lets the loop tell the first purchase by its address. The split happens
  // right after it, so the second purchase works with a choice made before the split.
  for (const Y_StkUebDataListe* gekaufte : std::array<const Y_StkUebDataListe*, 2>{&erstes, &stuecke}) {
    auto& bestellung = Neu<Y_AusgehendeBestellung>(&*auftrag);
    Y_Error error;
    ASSERT_TRUE(bestellung.SetEmpfaengerData(Lieferant(), error) &&
                Versuche(bestellung, Pos(*auftrag, Fenster), *gekaufte));
    // Two shutters per chosen window: 2 in the first purchase and 4 in the second.
    EXPECT_EQ(StueckZahlen(bestellung), Zahlen{2 * int(gekaufte->Anzahl())});
    if (gekaufte == &erstes) {
      ASSERT_TRUE(Teile(Pos(*auftrag, Fenster), 1));
    }
  }
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(VertragUndBestellung, WhatHasGoneFromTheOrderSinceItWasChosenIsNotBought) {
  IPositionEntry& griffe = Pos(*auftrag, Griffe);
  // Four handles are chosen, then the position shrinks to three. The takeover has to go by what
  // the position still has and not by the older list.
  const Y_StkUebDataListe gewaehlte = griffe.GetAnTransferBelegUebergebbareStk();
  griffe.SetStueck(3);
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&*auftrag);
  ASSERT_TRUE(auftrag->AktualisiereAlles() && Versuche(bestellung, griffe, gewaehlte)) << GetMeldungen();
  EXPECT_EQ(StueckZahlen(bestellung), Zahlen{3});
}

// Both orders have a position 1. The supplier reads each number once.
TEST_F(VertragUndBestellung, LinesOfTwoOrdersKeepTheirNumbersWhenTheyAreBroughtUpToDate) {
  for (const bool ausEinemAngebot : {false, true}) {  // whose positions then have the same ids
    // Plain references are enough here, as nothing is reloaded in this test.
    IBeleg &einer = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>(), &bestellung = Neu<Y_AusgehendeBestellung>();
    for (IBeleg* beleg : {&einer, &anderer, &bestellung}) beleg->GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
    // The offer has 6 pieces, 2 for one order and 4 for the other. It is used only in the second
    // pass, where both orders get their position from it.
    IBeleg& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 6, 12.50);
    // The name auftrag hides the fixture's order inside this loop; here it means one of the two
    // new ones.
    for (const auto& [auftrag, stueck] : {std::pair(&einer, 2), {&anderer, 4}})
      if (ausEinemAngebot) Nimm(*auftrag, Pos(angebot), stueck);
      else AddPosition(*auftrag, stueck, 12.50);
    // Each order is taken over twice, the second time in reverse sequence. The repeats must update
    // the existing lines and neither add new ones nor swap their numbers.
    for (IBeleg* quelle : {&einer, &anderer, &anderer, &einer}) NimmAlles(bestellung, *quelle);
    EXPECT_EQ(StueckZahlen(bestellung), (Zahlen{2, 4}));
    EXPECT_EQ(Pos(bestellung, 0).GetPosNbr().ToString(), L"1");
    EXPECT_EQ(Pos(bestellung, 1).GetPosNbr().ToString(), L"2");
  }
}

TEST_F(VertragUndBestellung, ALineThatWasSplitIsBoughtUnderTheNumbersOfItsOrder) {
  // Source and purchase order number their positions in the same mode, so that equal numbers can
  // be expected in both.
  IBeleg &bestellter = Neu<Y_Auftrag>(), &bestellung = Neu<Y_AusgehendeBestellung>();
  for (IBeleg* beleg : {&bestellter, &bestellung}) beleg->GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
  AddPosition(bestellter, 3, 12.50);
  AddPosition(bestellter, 1, 30);
  NimmAlles(bestellung, bestellter);
  ASSERT_TRUE(Teile(Pos(bestellter), 1));
  // After the split the order has positions of 2, 1 and 1 pieces. Taking it over again has to turn
  // two purchase lines into three.
  NimmAlles(bestellung, bestellter);
  ASSERT_EQ(bestellung.GetCountPositionen(), 3);
  // Each line is matched with its source through the id of the preceding position and not by its
  // place in the list, since the sequence may differ.
  for (const IPositionEntry* zeile : *bestellung.GetPositionsDaten())
    EXPECT_EQ(zeile->GetPosNbr().ToString(),
              bestellter.GetPositionsDaten()->pFindPosition(zeile->GetVorgaengerPosId())->GetPosNbr().ToString());

  // Where a deleted one still stands, the supplier reads no number twice.
  ASSERT_TRUE(bestellter.GetPositionsDaten()->RemoveAt(Y_ListPos(0)) && bestellter.AktualisiereAlles());
  // The remaining positions move up to 1 and 2, while the purchase order still has the line of the
  // deleted one. A plain copy of the numbers could therefore meet a number that is in use.
  for (int i = 0; i < 2; ++i) Pos(bestellter, i).SetPosNbr(MakeString(i + 1));
  NimmAlles(bestellung, bestellter);
  std::set<Y_LStringW> nummern;
  // insert returns false in second when the number is in the set already, so each repeated number
  // fails here.
  for (const IPositionEntry* zeile : *bestellung.GetPositionsDaten())
    EXPECT_TRUE(nummern.insert(zeile->GetPosNbr().ToString()).second);
  errors.Clear();
}

TEST_F(VertragUndBestellung, LinesThatAreBroughtUpToDateOneByOneExchangeTheirNumbers) {
  IBeleg &bestellter = Neu<Y_Auftrag>(), &bestellung = Neu<Y_AusgehendeBestellung>();
  for (IBeleg* beleg : {&bestellter, &bestellung}) beleg->GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
  // Three lines with the numbers 1 to 3. The fourth position is added last but gets number 2, and
  // the former 2 and 3 become 3 and 4.
  for (const double preis : {10, 20, 30}) AddPosition(bestellter, 1, preis);
  NimmAlles(bestellung, bestellter);
  AddPosition(bestellter, 1, 15);
  for (const auto& [stelle, nummer] : {std::pair(3, 2), {1, 3}, {2, 4}})
    Pos(bestellter, stelle).SetPosNbr(MakeString(nummer));  // it stands before the second one there
  // The first position brought up to date wants number 3 while the line of the next one still has
  // it. Such a clash must be resolved at once, so the numbers are checked after each step and not
  // only at the end.
  for (const int stelle : {1, 3, 2, 0}) {
    Nimm(bestellung, Pos(bestellter, stelle), 1, &IPositionEntry::GetAnTransferBelegUebergebbareStk);
    std::set<Y_LStringW> nummern;
    for (const IPositionEntry* zeile : *bestellung.GetPositionsDaten())
      EXPECT_TRUE(nummern.insert(zeile->GetPosNbr().ToString()).second) << stelle;
  }
  // Once all have been brought up to date, each line has the number of its source again, whatever
  // interim numbers were needed.
  for (const IPositionEntry* zeile : *bestellung.GetPositionsDaten())
    EXPECT_EQ(zeile->GetPosNbr().ToString(),
              bestellter.GetPositionsDaten()->pFindPosition(zeile->GetVorgaengerPosId())->GetPosNbr().ToString());
}

// The order does not note what was purchased, so all pieces are offered again. Asked for twice, a piece is bought once.
TEST_F(VertragUndBestellung, APurchaseOrderKeepsWhatItHasWhenItGetsMore) {
  const auto quelle = Merke(Neu<Y_Angebot>());
  AddKonstruktion(*quelle, {.mitRollladen = true}, 4).GetAnbauten().at(0)->GetDaten().m_datengeber = Datengeber;
  AddPosition(*quelle, 4, 12.50).GetDaten().m_datengeber = Datengeber;
  const auto bestellung = Merke(Neu<Y_AusgehendeBestellung>());
  Y_Error error;
  ASSERT_TRUE(bestellung->SetEmpfaengerData(Lieferant(), error));
  // Buys from each position of an order a range of its pieces: the first ones are skipped, then up
  // to anzahl are taken. erstes must not exceed the number of pieces on offer. ASSERT_TRUE leaves
  // only this lambda on failure, not the test.
  const auto bestelle = [&](IBeleg& von, int erstes, int anzahl) {
    for (int i = 0; i < von.GetPositionsDaten()->Anzahl(); ++i) {
      Y_StkUebDataListe stuecke = Pos(von, i).GetAnTransferBelegUebergebbareStk();
      stuecke.erase(stuecke.begin(), stuecke.begin() + erstes);
      ASSERT_TRUE(Versuche(*bestellung, Pos(von, i), stuecke.First(anzahl))) << GetMeldungen();
    }
  };
  // Both orders take 2 windows and 2 handles from the same offer, so their positions share ids
  // although the pieces are different ones.
  const auto einer = Merke(Neu<Y_Auftrag>()), anderer = Merke(Neu<Y_Auftrag>());
  for (const auto& neuer : {einer, anderer})
    for (int i = 0; i < 2; ++i) Nimm(*neuer, Pos(*quelle, i), 2);
  bestelle(*einer, 0, 1);
  SpeichereUndLade();
  bool changed = false;
  // Prices as agreed with the supplier. The next purchase rebuilds both lines, so these changes
  // are lost, and one hint per line has to say so.
  for (const int zeile : {0, 1})
    ASSERT_TRUE(Pos(*bestellung, zeile).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(3.33), changed));
  // The second piece of each position joins the first: 1 + 1 = 2, in the same lines.
  bestelle(*einer, 1, 1);
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{2, 2}));
  const auto& fenster = dynamic_cast<const Y_KonstruktionsEntry&>(Pos(*einer));
  // The purchase line needs its own technical data record. If it shared the one of the shutter in
  // the order, both would depend on the same data.
  EXPECT_NE(dynamic_cast<const Y_TechnikArtikelEntry&>(Pos(*bestellung)).GetTechnikPosStatus(),
            fenster.GetAnbauten().at(0)->GetTechnikPosStatus())
      << "who deletes the line would delete the shutter's data";
  EXPECT_TRUE(errors.Has(L"ERF_HINT_POSITION_ERSETZT") && errors.messages.size() == 2) << GetMeldungen();
  errors.Clear();
  // Both pieces are asked for again although the lines have them. The quantities stay at 2, and no
  // message remains for TearDown to find.
  bestelle(*einer, 0, 2);
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{2, 2}));
  bestelle(*anderer, 0, 2);  // its positions have the same ids
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{2, 2, 2, 2}));
}

TEST_F(VertragUndBestellung, WhoOrdersAgainIsToldThatWhatHeHasChangedIsGone) {
  using Aenderung = void (*)(IPositionEntry& zeile, IZubehoerEntry& schild);
  // Five kinds of change, each made to a different part of the line: its text, its quantity, its
  // list of accessories, and the note and the price of an accessory. They are plain function
  // pointers, so none of them can capture anything.
  static constexpr Aenderung aenderungen[] = {
      [](IPositionEntry& zeile, IZubehoerEntry&) {
        IRTFStream text;
        text.SetText(L"verchromt, Stift 7 mm");
        zeile.SetLangText(text, Mandant);
      },
      [](IPositionEntry& zeile, IZubehoerEntry&) { zeile.SetStueck(zeile.GetStueck() + 1); },
      [](IPositionEntry& zeile, IZubehoerEntry&) {
        zeile.AppendZubehoer(Y_PosTabEntryFactory::CreateZubehoerEntry(&zeile));
      },
      [](IPositionEntry&, IZubehoerEntry& schild) { schild.SetNotiz(L"Gravur links", L"\n"); },
      [](IPositionEntry&, IZubehoerEntry& schild) {  // as the supplier has confirmed it
        bool changed = false;
        schild.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(8.15), changed);
      }};
  IPositionEntry& griffe = Pos(*auftrag, Griffe);
  // The handles get an accessory from the same supplier, so that the purchase line has one that
  // the changes can act on.
  auto schild = Y_PosTabEntryFactory::CreateZubehoerEntry(&griffe);
  Y_ErrorLog log;
  ASSERT_TRUE(schild->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Rosette), log));
  schild->GetDaten().m_datengeber = Datengeber;
  ASSERT_TRUE(griffe.AppendZubehoer(std::move(schild)) && auftrag->AktualisiereAlles());
  const auto bestellung = Bestelle();
  // The position is fetched anew at each call, because Bestelle has reloaded the process since the
  // reference above was taken.
  const auto bestelleErneut = [&] {
    IPositionEntry& position = Pos(*auftrag, Griffe);
    return Versuche(*bestellung, position, position.GetAnTransferBelegUebergebbareStk());
  };
  // Ordering again without a change must stay silent. Only then does the hint in the loop below
  // prove that the change was noticed.
  ASSERT_TRUE(bestelleErneut() && errors.IsEmpty()) << GetMeldungen();
  for (const Aenderung& aendere : aenderungen) {
    // Each repeated order replaces the line, so it is fetched again in each pass and the next
    // change starts from a fresh one.
    IPositionEntry& zeile = Pos(*bestellung, 1);
    aendere(zeile, *zeile.GetZubehoerListe()->pElement(0));
    ASSERT_TRUE(bestelleErneut());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_POSITION_ERSETZT")) << &aendere - aenderungen << GetMeldungen();
    errors.Clear();
  }

  for (int mal = 0; mal < 2; ++mal) {  // each handle is a line of its own by now
    Y_Error error;
    // One piece is split off and the new position appended, twice over, so a single purchase line
    // now belongs to three positions of the order.
    ASSERT_TRUE(auftrag->GetPositionsDaten()->AddTail(
        Y_BelegManager::SplittPosition(auftrag->GetPositionsDaten(), &Pos(*auftrag, Griffe), 1, error)));
  }
  bool changed = false;
  ASSERT_TRUE(Pos(*bestellung, 1).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(3.33), changed));
  Y_BelegListe geaendert;
  ASSERT_TRUE(
      bestellung->UebernehmeAllePositionenAusVorgBeleg(&*auftrag, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  // One changed line gives one hint, although several positions take its place.
  EXPECT_TRUE(errors.Has(L"ERF_HINT_POSITION_ERSETZT") && errors.messages.size() == 1) << GetMeldungen();
  errors.Clear();
}

// A shutter of one square metre is bought at 50.00, and 10.00 more in colour; the window at 150.00 and 25.00.
TEST_F(VertragUndBestellung, EachSupplierIsAskedForTheColourOfHisPart) {
  // The extension list of the window holds the colour of the shutter at index 1 and the shutter
  // itself at the end. The cases below change the quantities of these two.
  auto& farbiges = Neu<Y_Auftrag>();
  auto& fenster = AddKonstruktion(farbiges, {.farbig = true, .mitRollladen = true});
  // The flag says whether the window or the shutter is the supplier's. The sums are 50 + 10 = 60
  // for the shutter, 150 + 25 = 175 for the window, 2 x 50 + 2 x 10 = 120 for two shutters, and 2
  // x 50 + 3 x 10 = 130 when the colour counts three times.
  for (const auto& [vomHersteller, ek] : {std::pair(false, 60), {true, 175}, {false, 120}, {false, 130}}) {
    if (ek == 120)  // two of them, in colour
      for (IPosTabEntry* teil : {fenster.GetPosExtensionListe()->pElement(1), fenster.GetPosExtensionListe()->pLast()})
        teil->SetStueck(2);
    if (ek == 130) fenster.GetPosExtensionListe()->pElement(1)->SetStueck(3);  // one has it inside, too
    ASSERT_TRUE(farbiges.AktualisiereAlles());
    // In each case exactly one of the two parts carries the supplier's id and the other an empty
    // one, so nothing is left over from the previous case.
    fenster.GetAnbauten().at(0)->GetDaten().m_datengeber = vomHersteller ? X_Id() : X_Id(Datengeber);
    fenster.GetDaten().m_datengeber = vomHersteller ? X_Id(Datengeber) : X_Id();
    auto& bestellung = Neu<Y_AusgehendeBestellung>(&farbiges);
    Y_Error error;
    Y_BelegListe geaendert;
    ASSERT_TRUE(
        bestellung.SetEmpfaengerData(Lieferant(), error) &&
        bestellung.UebernehmeAllePositionenAusVorgBeleg(&farbiges, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
    EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(ek));
    // Renewing looks the prices up again. The surcharge has to find its basis in the purchase
    // price once more, without the window or shutter that was left in the order.
    Erneuere(bestellung);
    EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(ek)) << "at renewed prices";
    errors.Clear();  // it is bought more than once
  }
}

TEST_F(VertragUndBestellung, WhatASupplierWasNotAskedForStaysWithItsWindow) {
  const auto verkauf = Merke(Neu<Y_Auftrag>());
  // The window is the supplier's, its shutter is not. Of the two accessories added below, the
  // window sill is not his either, but the lock handle is.
  AddKonstruktion(*verkauf, {.farbig = true, .mitRollladen = true}).GetDaten().m_datengeber = Datengeber;
  for (const auto& [artikel, datengeber] :
       {std::pair(Artikel::Fensterbank, X_Id()), {Artikel::Schlossgriff, Datengeber}}) {
    auto zubehoer = Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(*verkauf));
    Y_ErrorLog log;
    ASSERT_TRUE(zubehoer->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log));
    zubehoer->GetDaten().m_datengeber = datengeber;
    ASSERT_TRUE(Pos(*verkauf).AppendZubehoer(std::move(zubehoer)) && verkauf->AktualisiereAlles());
  }
  const auto bestellung = Merke(Neu<Y_AusgehendeBestellung>(&*verkauf));
  Y_Error error;
  Y_BelegListe geaendert;
  ASSERT_TRUE(
      bestellung->SetEmpfaengerData(Lieferant(), error) &&
      bestellung->UebernehmeAllePositionenAusVorgBeleg(&*verkauf, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  // Brings the first position of one document up to date from the other, limited to technical data
  // and accessories, and returns the new net total after a reload. It must manage without a hint.
  const auto aktualisiere = [&](const auto& beleg, const auto& aus) {
    Y_String_Set komponenten;
    for (const auto& teil : {Y_AtPositionsKomponente::TechnikDaten(), Y_AtPositionsKomponente::Zubehoere()})
      komponenten.Add(teil.Get());
    Y_PositionsAktualisierer aktualisierer;
    EXPECT_TRUE(aktualisierer.DoWork(&Pos(*aus), &Pos(*beleg), Y_PosUpdateSettings(komponenten)));
    EXPECT_TRUE(aktualisierer.GetHint().IsEmpty()) << aktualisierer.GetHint().ToString().ToUtf8();
    EXPECT_TRUE(beleg->AktualisiereAlles());
    SpeichereUndLade();
    return beleg->GetBelegNettoSumme(Mandant);
  };
  // Both totals are noted before the first update, so that the round trips can be measured against
  // them.
  const Y_Currency summe = verkauf->GetBelegNettoSumme(Mandant), einkauf = bestellung->GetBelegNettoSumme(Mandant);
  // Updated in both directions, twice. The order must not lose the parts the supplier was not
  // asked for, and the purchase order must not gain them. A second round would show a drift that
  // the first one hides.
  for (int mal = 0; mal < 2; ++mal) {
    EXPECT_EQ(aktualisiere(verkauf, bestellung), summe);
    EXPECT_EQ(aktualisiere(bestellung, verkauf), einkauf) << "nor is he asked for it then";
  }
  // Only the lock handle went to the supplier, so it is the only accessory he can take away.
  ASSERT_EQ(Pos(*bestellung).GetZubehoerListe()->Anzahl(), 1);
  // Once he no longer lists his handle, the update removes it from the order as well. The sill is
  // missing from his document in the same way but stays, because he was never asked for it.
  Pos(*bestellung).DeleteZubehoer(Y_ID(Pos(*bestellung).GetZubehoerListe()->pFirst()->GetKid()));
  EXPECT_EQ(aktualisiere(verkauf, bestellung), summe - Betrag(37.60)) << "the handle was his";
}

TEST_F(VertragUndBestellung, AShutterOnDemandIsBoughtWithItsColour) {
  auto& quelle = Neu<Y_Auftrag>();
  auto& fenster = AddKonstruktion(quelle, {.farbig = true, .mitRollladen = true});
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  // The colour of the shutter is a surcharge of its own in the extension list, found by the part
  // it belongs to.
  Y_ZuschlagFaktorEntry& farbe = *fenster.GetPosExtensionListe()->GetZuschlaege(&rollladen).at(0);
  // Each case names the part on demand, the part from the supplier, the purchase sum and whether a
  // hint is due. A shutter costs 50 + 10 = 60 even if it or its colour is on demand, and then the
  // buyer is told. The window costs 150 + 25 = 175, without the shutter that is on demand.
  const struct {
    IPosTabEntry &Option, &VomLieferanten;
    int Ek;
    bool MitHinweis;
  } faelle[] = {{fenster, rollladen, 60, false},
                {rollladen, rollladen, 60, true},
                {rollladen, fenster, 175, false},
                {farbe, rollladen, 60, true}};
  for (const auto& fall : faelle) {
    // Both suppliers are cleared before one is set, since the parts are shared by all cases. For
    // the same reason the part on demand is set back to standard at the end.
    fenster.GetDaten().m_datengeber = rollladen.GetDaten().m_datengeber = X_Id();
    fall.VomLieferanten.GetDaten().m_datengeber = Datengeber;
    fall.Option.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
    Y_Error error;
    ASSERT_TRUE(quelle.AktualisiereAlles() && bestellung.SetEmpfaengerData(Lieferant(), error));
    Nimm(bestellung, fenster, 1, &IPositionEntry::GetAnTransferBelegUebergebbareStk);
    EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(fall.Ek));
    EXPECT_EQ(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"), fall.MitHinweis) << GetMeldungen();
    errors.Clear();
    fall.Option.SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
    ASSERT_TRUE(quelle.AktualisiereAlles());
  }
}

TEST_F(VertragUndBestellung, AnotherColourOfAShutterIsNotBoughtBesideItsOwn) {
  auto& quelle = Neu<Y_Auftrag>();
  auto& fenster = AddKonstruktion(quelle, {.farbig = true, .mitRollladen = true});
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  rollladen.GetDaten().m_datengeber = Datengeber;
  Y_ZuschlagFaktorEntry& andere = *fenster.GetPosExtensionListe()->GetZuschlaege(&rollladen).at(0);
  // The group of alternatives has to exist in the process before the colour can refer to it by its
  // id.
  vorgang->GetAlternativenTexte().emplace_back().SetKid(Y_ID(77));
  // As an alternative the colour is no longer part of the shutter, unlike one on demand in the
  // test before. So 50.00 remains, without the 10.00 for colour.
  andere.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_ID(77)));
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
  Y_Error error;
  ASSERT_TRUE(quelle.AktualisiereAlles() && bestellung.SetEmpfaengerData(Lieferant(), error));
  Nimm(bestellung, fenster, 1, &IPositionEntry::GetAnTransferBelegUebergebbareStk);
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(50));
}

TEST_F(VertragUndBestellung, TheSupplierReadsWhatWasTypedForTheShutter) {
  auto& quelle = Neu<Y_Auftrag>();
  Y_AnbauEntry& rollladen = *AddKonstruktion(quelle, {.mitRollladen = true}).GetAnbauten().at(0);
  rollladen.GetDaten().m_datengeber = Datengeber;
  IRTFStream getippt;
  getippt.SetText(L"Motor links");
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
  Y_Error error;
  ASSERT_TRUE(rollladen.SetLangText(getippt, Mandant) && bestellung.SetEmpfaengerData(Lieferant(), error));
  // The German resources are loaded before the takeover, and the text is read back in the same
  // language.
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", error));
  Y_PosNummer drei;
  drei.Restore(L"3");
  // The window gets number 3, so that the number of its part can be told from one that is merely
  // counted up.
  Pos(quelle).SetPosNbr(drei);
  Nimm(bestellung, Pos(quelle), 1);
  Y_LStringW text;
  EXPECT_TRUE(Pos(bestellung).GetMultiLanguageLangText().GetText(L"de", text, error));
  EXPECT_EQ(text, L"Motor links");
  EXPECT_EQ(Pos(bestellung).GetPosNbr().ToString(), L"3.1") << "the first part of the third window";
}

// A handle is bought at 7.00 and sold at 12.50, a coloured window at 175.00 and 350.00.
TEST_F(VertragUndBestellung, NoSupplierReadsASalesPrice) {
  // Three ways into a purchase order are combined: a handle entered directly, a coloured window
  // from an order, and a handle whose sales price was changed by hand. The sum is 7 + 175 + 7 =
  // 189.
  const auto bestellung = Merke(Neu<Y_AusgehendeBestellung>());
  auto griff = std::make_unique<Y_ArtikelEntry>(Y_KidFactory::GetNewKid(), bestellung->GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              bestellung->GetPositionsDaten()->AddTail(std::move(griff)));
  auto& farbiges = Neu<Y_Auftrag>();
  AddKonstruktion(farbiges, {.farbig = true});
  const auto zumEinkaufsPreis = Artikel::CreateDaten(Artikel::Griff);
  // With the purchase price as its basis, the handle gets a sales price of 99.00 below. Of that
  // the supplier must see nothing; his line stays at 7.00.
  zumEinkaufsPreis->SetItem(L"preisbasis", Y_AtArtikelPreisBasis::EKPreis().Get());
  auto teurer = std::make_unique<Y_ArtikelEntry>(Y_KidFactory::GetNewKid(), farbiges.GetPositionsDaten());
  bool changed = false;
  ASSERT_TRUE(teurer->SetPosTabEntryData(*zumEinkaufsPreis, log) &&
              teurer->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(99), changed) &&
              farbiges.GetPositionsDaten()->AddTail(std::move(teurer)) && farbiges.AktualisiereAlles());
  NimmAlles(*bestellung, farbiges);
  EXPECT_EQ(bestellung->GetBelegPositionsSumme(Mandant), Betrag(189));

  // A renewal must not bring back the sales prices either, so the sum is expected to be the same.
  Erneuere(*bestellung);
  EXPECT_EQ(bestellung->GetBelegPositionsSumme(Mandant), Betrag(189));
}

// A window is bought at 150.00, its colour at 25.00, and a handle at 7.00.
TEST_F(VertragUndBestellung, WhatASupplierOffersStaysAtRenewedPrices) {
  auto& quelle = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& farbiges = AddKonstruktion(quelle, {.farbig = true});
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&farbiges);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              farbiges.AppendZubehoer(std::move(griff)) && quelle.AktualisiereAlles());
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
  // 150 + 25 + 7 = 182, with the handle as an accessory of the window.
  NimmAlles(bestellung, quelle);
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(182));

  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(Pos(bestellung));
  // Fetches the colour at each call, so that it also works after the window has been drawn anew.
  const auto farbe = [&] { return fenster.GetPosExtensionListe()->pFirst()->CreatePreisBearbeiter(Mandant, 0); };
  bool changed = false;
  // 140.00 less 10 % is 126.00, and 20.00 for the colour makes 146. The handle adds nothing once
  // its price is hidden.
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(140), changed) &&
              fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(10, changed) &&
              farbe()->ChangeArtikelPreisTo(Betrag(20), changed));
  fenster.GetZubehoerListe()->pFirst()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
  ASSERT_TRUE(bestellung.AktualisiereAlles());
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(146));
  Erneuere(bestellung);
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(146));
  // Drawing the same window again renews its technical data. The prices, the discount and the
  // hidden handle have to survive that.
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(Y_KonstruktivTeil::NachAenderung, true, true,
                                               Technik::CreateDaten({.farbig = true}).get(), log) &&
              bestellung.AktualisiereAlles());
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(146)) << "as drawn anew";

  // The overload without a percentage takes the discount off again. The colour's 20.00 was a price
  // after 10 %, so it rises to 20 / 0.9 = 22.22, and 40 % off that leaves 13.33.
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(changed) &&
              farbe()->ChangeRabattProzentExternTo(40, changed));
  Erneuere(bestellung);
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(140 + 13.33)) << "less 40 % of 22.22";
}

TEST_F(VertragUndBestellung, NorDoesOneWhoseOrderGetsACopyOfSummedHandles) {
  const auto zumEinkaufsPreis = Artikel::CreateDaten(Artikel::Griff);
  zumEinkaufsPreis->SetItem(L"preisbasis", Y_AtArtikelPreisBasis::EKPreis().Get());
  // The summed entry refers to this handle by a plain pointer. The handle is declared first and is
  // therefore destroyed last.
  const auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(*auftrag));
  Y_SumZubehoerEntry griffe(Y_KidFactory::GetNewKid(), auftrag->GetPositionsDaten());
  Y_ErrorLog log;
  bool changed = false;
  ASSERT_TRUE(griff->SetPosTabEntryData(*zumEinkaufsPreis, log) && griffe.SetRefZubehoerTo(griff.get()) &&
              griffe.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(99), changed));
  Y_PosTab* const bestellung = Neu<Y_AusgehendeBestellung>().GetPositionsDaten();
  // The copy is made for the table of the purchase order. Its sales price field then has to hold
  // the purchase price of 7.00 and not the 99.00 set above.
  const auto kopie = Y_BelegManager::CreatePositionsKopie(bestellung, &griffe);
  ASSERT_TRUE(kopie);
  EXPECT_EQ(kopie->GetArtikelPreis().GetVkBasisPreis(Mandant), Betrag(7));
}

// A shutter is bought at 50.00 and sold at 100.00. Documents did not always store the texts of its type.
TEST_F(VertragUndBestellung, NorDoesOneWhoDeliversTheShutterOfAnOlderOrder) {
  auto& quelle = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(quelle, {.mitRollladen = true});
  const Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  // The shutter is written to an exchange record, its stored texts are emptied there, and a new
  // shutter is read from it. This gives the state of an older document without needing one.
  Y_ExchangeItemClass satz(rollladen.ClassName());
  ASSERT_TRUE(rollladen.ToExchangeItem(&satz));
  satz.SetItem(L"textbasisdata", X_Blob());
  auto alter = std::make_unique<Y_AnbauEntry>(&fenster);
  ASSERT_TRUE(alter->FromExchangeItem(&satz));
  alter->GetDaten().m_datengeber = Datengeber;
  // The new shutter takes the place of the old one under the old one's id. The reference rollladen
  // is not used after this.
  ASSERT_TRUE(fenster.ExchangePosExtension(rollladen.GetKid(), std::move(alter)) && quelle.AktualisiereAlles());
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
  Y_Error error;
  Y_BelegListe geaendert;
  ASSERT_TRUE(bestellung.SetEmpfaengerData(Lieferant(), error) &&
              bestellung.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  // 50.00 is the purchase price; 100.00 would be the sales price. Without the stored texts the
  // evaluation must not fall back on the latter, neither now nor after a renewal.
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(50));
  Erneuere(bestellung);
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(50)) << "at renewed prices";
}

// It was calculated without material, and its price table is gone.
TEST_F(VertragUndBestellung, NorDoesOneWhosePriceNobodyCanTell) {
  auto& quelle = Neu<Y_Auftrag>();
  IPositionEntry& montage = AddPosition(quelle, 1, 50);
  Y_ArtikelPreis& preis = montage.GetDaten().m_artikelPreis;
  const Y_Waehrung* const waehrung = quelle.GetPositionsDaten()->GetMandantenWaehrung();
  // The original purchase price is emptied and the basis changed while the first evaluation is
  // still in place; after that the evaluation is replaced by one for price tables that has no
  // table.
  ASSERT_TRUE(preis.GetAuswerteBasis()->SetUrEkPreis({}, {}) &&
              montage.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreisTeilKalk().Get()));
  preis.SetAuswerteBasis(std::make_unique<Y_PreisAusPreisTabellenAuswertung>(waehrung));
  ASSERT_TRUE(quelle.AktualisiereAlles());
  // The customer's price does not suffer from this. The order still comes to 50.00, so that a
  // sales price carried over would show up in the purchase order.
  ASSERT_EQ(quelle.GetBelegPositionsSumme(Mandant), Betrag(50));
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
  NimmAlles(bestellung, quelle);
  // An unknown purchase price becomes zero together with an error, rather than the 50.00 the
  // customer pays.
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(0));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_PREISTAB_VALUE_INVALID")) << GetMeldungen();
  EXPECT_FALSE(errors.Has(L"ERF_ERR_CHANGE_PREISBASIS")) << "it was changed";
  errors.Clear();
}

// A window is bought at 150.00, its shutter at 50.00, and the handle at 7.00.
TEST_F(VertragUndBestellung, WhatTheCustomerGetsForNothingIsPaidToTheSupplier) {
  auto& quelle = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(quelle, {.mitRollladen = true});
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              fenster.AppendZubehoer(std::move(griff)) && auftrag->AktualisiereAlles());
  const Y_LStringW verborgen = Y_AtZubehoerPreisDarst::Verborgen().Get();
  // Handle and shutter are both hidden, so the customer pays only the 300.00 of the window.
  fenster.GetZubehoerListe()->pFirst()->SetPreisDarstellung(verborgen);
  fenster.GetAnbauten().at(0)->SetPreisDarstellung(verborgen);
  fenster.GetAnbauten().at(0)->GetDaten().m_datengeber = Datengeber;
  ASSERT_TRUE(quelle.AktualisiereAlles());
  EXPECT_EQ(quelle.GetBelegPositionsSumme(Mandant), Betrag(300));
  // The whole window is purchased with all that belongs to it: 150 + 50 + 7 = 207. What is hidden
  // from the customer still costs money here.
  EXPECT_EQ(Folge<Y_AusgehendeBestellung>(quelle).GetBelegPositionsSumme(Mandant), Betrag(207));

  // The same source again, now limited to the supplier. Only the shutter remains, at its 50.00.
  auto& vomLieferanten = Neu<Y_AusgehendeBestellung>(&quelle);
  Y_Error error;
  Y_BelegListe geaendert;
  ASSERT_TRUE(
      vomLieferanten.SetEmpfaengerData(Lieferant(), error) &&
      vomLieferanten.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  EXPECT_EQ(vomLieferanten.GetBelegPositionsSumme(Mandant), Betrag(50));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHRFACH_BESTELLT"));  // the first one has the shutter, too, but names no order
  errors.Clear();
}

// Two shutters on each of three windows, and four handles: one of each is split off, and asked for by itself.
TEST_F(VertragUndBestellung, WhatHasMovedIntoAnotherPositionSinceItWasBoughtIsNotBoughtAgain) {
  const auto bestellung = Bestelle();
  for (const int zeile : {Fenster, Griffe}) {
    // The handles are done without their noted origin, so that both ways of recognising a piece
    // that has moved are covered.
    if (zeile == Griffe) ForgetHerkunft(*bestellung);
    ASSERT_TRUE(Teile(Pos(*auftrag, zeile), 1));
    IPositionEntry& teil = *auftrag->GetPositionsDaten()->pLast();
    // Only the split-off part is asked for. Its pieces leave the old line and form a new one: 6
    // shutters become 4 and 2, then 4 handles become 3 and 1.
    ASSERT_TRUE(Versuche(*bestellung, teil, teil.GetAnTransferBelegUebergebbareStk())) << GetMeldungen();
  }
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{4, 3, 2, 1}));

  auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &*auftrag);  // it has the same pieces, and wants its own
  // Taken before the copy is moved into the process, because the pointer is empty afterwards while
  // the document lives on.
  IBeleg& weiterer = *kopie;
  weiterer.SetBelegNummer(Y_LStringW(L"K-1"));
  Y_BelegListe geaendert;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(kopie), true));
  // The copy comes first and adds four lines of its own. The original follows and must find its
  // own lines again, without touching those of the copy. The cast gives both list elements the
  // same type.
  for (IBeleg* von : {&weiterer, static_cast<IBeleg*>(&*auftrag)})
    ASSERT_TRUE(bestellung->UebernehmeAllePositionenAusVorgBeleg(von, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{4, 3, 2, 1, 4, 3, 2, 1}));
}

// Its shutters are gone, its handles only on demand, from somebody else, or deleted: they would be bought all the same.
TEST_F(VertragUndBestellung, WhoTakesAnOrderOverAgainHearsWhatIsOrderedButNoLongerWanted) {
  const auto bestellung = Bestelle();
  // Takes an order over into the same purchase order again and returns the number of messages,
  // leaving none behind. If there are any, the hint about lines nobody asks for must be among
  // them. EXPECT is used because ASSERT cannot leave a function that returns a value.
  const auto hinweise = [&](IBeleg& von) {
    Y_BelegListe geaendert;
    EXPECT_TRUE(von.AktualisiereAlles());
    EXPECT_TRUE(bestellung->UebernehmeAllePositionenAusVorgBeleg(&von, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
    const auto anzahl = std::ssize(errors.messages);
    EXPECT_EQ(errors.Has(L"ERF_HINT_POSITION_UNGEFRAGT"), anzahl > 0) << GetMeldungen();
    errors.Clear();
    return anzahl;
  };
  // The reference case: nothing has changed, so nothing is reported.
  EXPECT_EQ(hinweise(*auftrag), 0);
  // From here on the reasons add up. The shutters are reported for the rest of the test, and the
  // handles join them for a different reason each time.
  Buero(*vorgang).Zeichne(Pos(*auftrag, Fenster), {.mitRollladen = false});
  EXPECT_EQ(hinweise(*auftrag), 1);
  Pos(*auftrag, Griffe).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  EXPECT_EQ(hinweise(*auftrag), 2);
  Pos(*auftrag, Griffe).SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
  // The handles are wanted again, but no longer from this supplier. For him this is the same as
  // not being wanted.
  Pos(*auftrag, Griffe).GetDaten().m_datengeber = {};
  EXPECT_EQ(hinweise(*auftrag), 2);
  auftrag->GetPositionsDaten()->RemoveAt(Y_ListPos(Griffe));
  EXPECT_EQ(hinweise(*auftrag), 2);
  ASSERT_TRUE(vorgang->DeleteBeleg(auftrag->GetKid()));
  // The order is gone altogether. Taking over an empty new one must still report both lines,
  // although their source cannot be looked up any more.
  EXPECT_EQ(hinweise(Neu<Y_Auftrag>()), 2);
  // A line without a source must not be counted, even after the origin has been removed from all
  // lines. The number stays at 2.
  AddPosition(*bestellung, 1, 100);  // typed in: nobody has asked for it
  ForgetHerkunft(*bestellung);
  EXPECT_EQ(hinweise(Neu<Y_Auftrag>()), 2);
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{6, 4, 1})) << "the supplier may be building them";
}

TEST_F(VertragUndBestellung, SoHeDoesWhenOnlyAPartIsNoLongerWanted) {  // which was split off for that
  const auto bestellung = Bestelle();
  ASSERT_TRUE(Teile(Pos(*auftrag, Griffe), 1));
  // The split-off handle is the last position. On demand it is no longer asked for, while the
  // other three still are.
  auftrag->GetPositionsDaten()->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag->AktualisiereAlles() && bestellung->UebernehmeAllePositionenAusVorgBeleg(
                                                  &*auftrag, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  // The four handles now stand in two lines of 1 and 3. The unwanted one is kept and reported, not
  // dropped.
  EXPECT_EQ(StueckZahlen(*bestellung), (Zahlen{6, 1, 3}));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_POSITION_UNGEFRAGT") && errors.messages.size() == 1) << GetMeldungen();
  errors.Clear();
}

TEST_F(VertragUndBestellung, WhoBuysForACancelledOrderIsToldOfEachPosition) {
  // Buying for a cancelled order is possible and gives the usual quantities. The buyer gets a hint
  // for each line bought, two in all.
  ASSERT_TRUE(auftrag->SetStateAfterStornierung());
  EXPECT_EQ(StueckZahlen(*Bestelle()), (Zahlen{6, 4}));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VERWORFENE_BESTELLT") && errors.messages.size() == 2) << GetMeldungen();
  errors.Clear();
  Y_BelegBestellDruckDatenErsteller druck(workSpace.get(), auftrag->GetPosTextSchema(), nullptr);  // of all suppliers
  // The print data cover the whole order, maintenance included, so there are three hints and not
  // two.
  ASSERT_TRUE(auftrag->Visit(druck)) << druck.GetError().ToString().ToUtf8();
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VERWORFENE_BESTELLT") && errors.messages.size() == 3) << GetMeldungen();
  errors.Clear();
}

// Each time only of what is cancelled by it.
TEST_F(VertragUndBestellung, WhoCancelsAnOrderHearsWhichPurchaseOrderHasItsGoods) {
  const auto bestellung = Bestelle();
  // The second cancellation finds nothing left to cancel, so the hint appears only the first time.
  for (const bool wieder : {false, true}) {
    ASSERT_TRUE(auftrag->SetStateAfterStornierung());
    EXPECT_EQ(errors.Has(L"ERF_HINT_BESTELLTES_VERWORFEN"), !wieder) << GetMeldungen();
    errors.Clear();
  }
  // With the purchase order deleted, nobody has the goods any more. Completing the reactivated
  // order must then raise no message.
  ASSERT_TRUE(auftrag->SetStateAfterReaktivierung() && vorgang->DeleteBeleg(Y_ID(bestellung->GetKid())) &&
              auftrag->SetStateAfterAbSchluss());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(VertragUndBestellung, WhoBuysForALotHearsOfThePartsForTheStock) {
  // The lot is made from the order and at first asks for the same quantities.
  auto& los = Folge<Y_BetriebsAuftrag>(*auftrag, &*auftrag);
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&*auftrag);
  // The order needs 4 handles. When the lot asks for 6, the two for the stock are not purchased,
  // and the hint appears only then. All three positions are taken, as there is no limit to a
  // supplier.
  for (const int griffe : {4, 6}) {
    Pos(los, Griffe).SetStueck(griffe);
    ASSERT_TRUE(los.AktualisiereAlles());
    NimmAlles(bestellung, los);
    EXPECT_EQ(StueckZahlen(bestellung), (Zahlen{3, 4, 3}));
    EXPECT_EQ(errors.Has(L"ERF_HINT_NUR_FUER_AUFTRAEGE_BESTELLT"), griffe > 4) << GetMeldungen();
    errors.Clear();
  }
}

TEST_F(VertragUndBestellung, WhoOrdersASubtotalAgainHasChangedNothing) {
  auto& quelle = Neu<Y_Auftrag>();
  AddPosition(quelle, 2, 100);
  Y_PosTab& tabelle = *quelle.GetPositionsDaten();
  // A subtotal is not an article with pieces of its own. The second takeover must not treat it as
  // a line that was changed and replaced.
  ASSERT_TRUE(tabelle.AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(&tabelle, L"Y_ZwSumEntry")) &&
              quelle.AktualisiereAlles());
  auto& bestellung = Neu<Y_AusgehendeBestellung>(&quelle);
  for (int mal = 0; mal < 2; ++mal) NimmAlles(bestellung, quelle);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(VertragUndBestellung, ALineThatClaimsMorePiecesThanItListsGivesUpOnlyThose) {  // a damaged one
  const auto bestellung = Bestelle();
  Y_ExchangeItemClass item(L"postab");
  // The positions are written out, altered and read back in, because the damage to be tested can
  // only come from stored data.
  ASSERT_TRUE(bestellung->GetPositionsDaten()->ToExchangeItem(&item));
  // Index 1 is the line of the handles. Its quantity is set to 90,000, while its list of pieces
  // still names four.
  item.GetItemSequence(L"positionsliste")->GetItemClassByIdx(1)->SetItem(L"posanzahl", 90'000);
  ASSERT_TRUE(bestellung->GetPositionsDaten()->FromExchangeItem(&item) && Teile(Pos(*auftrag, Griffe), 1));
  IPositionEntry& teil = *auftrag->GetPositionsDaten()->pLast();
  ASSERT_TRUE(Versuche(*bestellung, teil, teil.GetAnTransferBelegUebergebbareStk())) << GetMeldungen();
  // One handle was split off, so 4 - 1 = 3 pieces remain in the state. The count goes by the
  // listed pieces and not by the claimed quantity.
  EXPECT_EQ(Status(*bestellung, 1).GetStueckZahl(), 3);
}

// A window is bought at 150.00, each of its two shutters at 50.00, and a handle at 30.00.
TEST_F(VertragUndBestellung, ShuttersAreBoughtWithTheirWindowsOrAloneButNotBoth) {
  const auto bestellung = Bestelle();
  Y_BelegListe geaendert;
  // With everything taken, the sum is 3 x 250 + 4 x 30 + 3 x 30 = 960. Limited to the supplier,
  // six shutters at 50.00 replace the windows: 300 + 120 + 90 = 510. The 90 for the maintenance
  // stays, since a line that is no longer asked for is not removed.
  for (const auto& [nurDatengeber, aelter, summe] : {std::tuple(false, false, 3 * 250 + 4 * 30 + 3 * 30),
                                                     {true, false, 300 + 120 + 90},
                                                     {false, true, 960},
                                                     {true, true, 510}}) {
    // Each case runs twice. The first pass changes from windows to shutters or back, the second
    // has to leave the sum as it is.
    for (int mal = 0; mal < 2; ++mal) {
      // The origin is removed before each takeover, as the one before has noted it again.
      if (aelter) ForgetHerkunft(*bestellung);
      Y_Error error;
      ASSERT_TRUE(bestellung->SetEmpfaengerData(Lieferant(), error) &&
                  bestellung->UebernehmeAllePositionenAusVorgBeleg(
                      &*auftrag, geaendert, Y_MultiState(nurDatengeber ? IBeleg::NurDatengeber : 0)));
      EXPECT_EQ(bestellung->GetBelegPositionsSumme(Mandant), Betrag(summe)) << GetMeldungen();
    }
    EXPECT_TRUE(errors.Has(L"ERF_HINT_POSITION_ERSETZT"));
    errors.Clear();
  }
}

TEST_F(VertragUndBestellung, BothPartsOfASplitPositionGetTheirShutters) {
  // Split before anything is bought: two windows stay and one becomes the last position. That
  // gives 4 shutters, 4 handles and 2 shutters, in the sequence of the order.
  ASSERT_TRUE(Teile(Pos(*auftrag, Fenster), 1));
  EXPECT_EQ(StueckZahlen(*Bestelle()), (Zahlen{4, 4, 2}));
}
}  // namespace
