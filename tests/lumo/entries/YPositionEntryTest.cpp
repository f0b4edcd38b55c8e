/*
 * Checks entries of a position table on four levels: a window, its surcharge, its accessory and a
 * part of that accessory. GoogleTest builds the fixture anew for each test, so a test may change
 * or delete entries of this tree freely. Some tests change one level and look at what reaches the
 * others in count, price, VAT or kind; others send entries through copies, archives and exchange
 * items and expect the same values back, or a refusal. Refusals are collected in errors, which is
 * cleared wherever an earlier message could be mistaken for the expected one. PositionInDollar
 * repeats the setup for a region where the views Mandant and Gp differ in currency and language.
 */
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YPosTabZaehlVisitor.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMessage.h"
#include "support/TestBeleg.h"
#include "support/TestVariante.h"

namespace {

using Factory = Y_PosTabEntryFactory;
using Item = Y_ExchangeItemClass;

// Three windows at 300.00, each with a coloured surface at 50.00 that is offset, and a handle at 34.90 with parts for
// 2.70, which is shown.
class PositionEntryTest : public TestBeleg {
 protected:
  // The body runs after the member initialisers below, so farbe already refers to the surcharge of
  // the finished window here.
  explicit PositionEntryTest(const Y_ID& region = Stammdaten::Inland) : TestBeleg(region) {
    farbe.SetPreisDarstellung(L"PREISDARST_VERRECHNET");
  }

  // Goes from the window down to the part. Tests that loop over it change the same tree in each
  // round, so later rounds see what earlier ones did to the levels above.
  std::vector<IPosTabEntry*> Ebenen() { return {&fenster, &farbe, &griff, &schraube}; }

  static Y_LStringW Marke(const IPosTabEntry& entry, const Y_LStringW& key) {
    Y_FieldContainerItem feld(key);
    return entry.FillFieldContainer(key, feld, nullptr) ? feld.GetValue().ToString() : L"<none>";
  }

  // The order of these four members matters: C++ initialises them as declared, and farbe and griff
  // need fenster, while schraube needs griff. They are references into the tree, so they must not
  // be used once a test has removed the entry behind them.
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true}, 3);
  IPosExtensionEntry& farbe = *fenster.GetPosExtensionListe()->pFirst();
  Y_ZubehoerEntry& griff = AddZubehoer(fenster, Artikel::Schlossgriff);
  // The first part of the handle, whose parts together cost 2.70.
  IFolgeZubehoerEntry& schraube = *griff.GetFolgeZubehoerListe()->pFirst();
};

TEST_F(PositionEntryTest, ARecordThatClaimsBillionsOfPiecesIsRefused) {
  // Written straight into the data, because SetStueck would refuse such a number and the readers
  // could then not be tested.
  fenster.GetDaten().m_stueck = INT_MAX;
  Y_Archive archive;
  fenster.StoreToArchive(archive);
  Factory::CreateKonstruktionsEntry(posTab)->LoadFromArchive(archive);
  // A refused record shows in the archive itself, not in a return value.
  EXPECT_TRUE(archive.IsDamaged());

  Item item(L"fenster");
  ASSERT_TRUE(fenster.ToExchangeItem(&item));
  // Cleared so that the message found below can only come from reading the item.
  errors.Clear();
  EXPECT_FALSE(Factory::CreateKonstruktionsEntry(posTab)->FromExchangeItem(&item));
  EXPECT_FALSE(errors.IsEmpty());
}

// A bar code was scanned into the field for the pieces: each of them would get a status.
TEST_F(PositionEntryTest, AMistypedNumberOfPiecesIsRefused) {
  // The casts give both list elements one type, without which the type of the braced list could
  // not be deduced.
  for (IPosTabEntry* entry : {static_cast<IPosTabEntry*>(&fenster), static_cast<IPosTabEntry*>(&griff)}) {
    const int vorher = entry->GetStueck();
    // The refusal must leave the old count untouched, 3 for the window, and not cut the input down
    // to some limit.
    entry->SetStueck(40'123'455);
    EXPECT_EQ(entry->GetStueck(), vorher);
    EXPECT_TRUE(errors.Has(L"LUMO_ERR_KEINE_STUECKZAHL"));
    errors.Clear();
  }
}

TEST_F(PositionEntryTest, PiecesBelowAPositionAreCountedWithoutRunningOver) {
  // Notes for each entry the number of pieces that the visitor hands over, already multiplied by
  // the pieces of the levels above.
  struct Zaehler : Y_PosTabZaehlVisitor {
    Y_CLASS(Zaehler)
    Zaehler() : Y_PosTabZaehlVisitor(MitStueckzahl, nullptr) {}
    // emplace does not overwrite, so an entry that is visited twice makes this return false
    // instead of replacing its first number.
    bool Zaehle(IPosTabEntry& entry, int stueck) override { return stuecke.emplace(&entry, stueck).second; }
    std::map<const IPosTabEntry*, int> stuecke;
  } zaehler;
  // A million is still accepted by SetStueck, so the overflow can only arise from multiplying the
  // levels.
  griff.SetStueck(1'000'000);
  schraube.SetStueck(1'000'000);
  ASSERT_TRUE(zaehler.VisitPosTab(posTab));
  // 3 windows with 1,000,000 handles each.
  EXPECT_EQ(zaehler.stuecke[&griff], 3'000'000);
  // 3,000,000 handles with 1,000,000 screws each would be 3,000,000,000,000, far more than an int
  // holds. The count stops at INT_MAX instead of wrapping round to a wrong or negative number.
  EXPECT_EQ(zaehler.stuecke[&schraube], INT_MAX);
}

TEST_F(PositionEntryTest, PricesRollUpAndFollowAChangeBelow) {
  // The own share leaves out everything below the window, even the surcharge that is offset.
  EXPECT_EQ(fenster.GetEigenAnteilEinzelPreis(Gp), Betrag(300));
  // 300 + 50: the offset surcharge is part of the window's price, whereas the handle is shown with
  // a price of its own and does not count here.
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(350));
  EXPECT_EQ(fenster.GetAuszuweisendenGesamtPreis(Gp), Betrag(1050));
  // 34.90 for the handle itself and 2.70 for its parts.
  EXPECT_EQ(griff.GetAuszuweisendenEinzelPreis(Gp), Betrag(37.6));
  // The total of an entry below also covers the pieces of its window: 3 * 37.60.
  EXPECT_EQ(griff.GetAuszuweisendenGesamtPreis(Gp), Betrag(112.8));

  // From here on the handle is offset as well, so its 37.60 moves into the price of the window:
  // 350 + 37.60. The steps below build on each other, and each one must reach the window without
  // an explicit update.
  griff.SetPreisDarstellung(L"PREISDARST_VERRECHNET");
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(387.6));
  // Five screws cost 1.20 more than before, which takes the handle from 37.60 to 38.80 and the
  // window, two levels up, to 388.80.
  schraube.SetStueck(5);
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(388.8));
  griff.SetStueck(2);
  // Each of the 3 windows now has 2 handles: 3 * (350 + 77.60) = 1282.80.
  EXPECT_EQ(fenster.GetAuszuweisendenGesamtPreis(Gp), Betrag(3 * (350 + 2 * 38.8)));
  // The id passed is that of the screw, yet the window falls back to 350, so the whole share of
  // the handle goes and not just that of the part. Neither griff nor schraube is used after this.
  EXPECT_TRUE(fenster.DeleteZubehoer(schraube.GetKid()));
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(350));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(PositionEntryTest, ThePiecesAndTheirStatusStayInStep) {
  // Grows from 3 to 5, shrinks to 1 and grows again, so pieces have to be both added and dropped.
  for (const int stueck : {5, 1, 2}) {
    fenster.SetStueck(stueck);
    EXPECT_EQ(fenster.GetLoeschbareStk().Anzahl(), stueck);
    // The handle has one piece per window, so its total follows the window: 188.00, 37.60 and
    // 75.20.
    EXPECT_EQ(griff.GetAuszuweisendenGesamtPreis(Gp), Betrag(37.6 * stueck));
  }
  // The other direction: a status for 7 pieces sets the count to 7, and the total follows with 7 *
  // 350 = 2450.
  EXPECT_TRUE(fenster.SetState(std::make_unique<Y_PositionsStatus>(7)));
  EXPECT_EQ(fenster.GetStueck(), 7);
  EXPECT_EQ(fenster.GetAuszuweisendenGesamtPreis(Gp), Betrag(2450));

  Item item(L"fenster");  // from another program, which names them one by one
  ASSERT_TRUE(fenster.ToExchangeItem(&item));
  // Without the plain count, the reader has to take the number of pieces from the statuses in the
  // item.
  item.ExtractItemAlive(L"posanzahl");
  const auto gelesen = Factory::CreateKonstruktionsEntry(posTab);
  ASSERT_TRUE(gelesen->FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_EQ(gelesen->GetStueck(), 7);
}

TEST_F(PositionEntryTest, PiecesThatWerePassedOnStay) {
  // Makes an order that follows from the document, after which pieces have been passed on.
  Folge(L"Y_Auftrag", *beleg);
  IPositionEntry& position = *posTab->pFirst();
  position.SetStueck(1);
  // Going down from 3 to 1 would drop pieces that were passed on. The count stays as a whole, and
  // the refusal is reported.
  EXPECT_EQ(position.GetStueck(), 3);
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(PositionEntryTest, KindAndVatReachTheEntriesBelow) {
  fenster.SetMwst(Stammdaten::Mwst7);
  // The surcharge is offset and so takes the VAT of the window. The handle is shown with its own
  // price and keeps its own rate, and with it the screw below.
  EXPECT_EQ(farbe.GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(schraube.GetIdMwstKey(), Stammdaten::Mwst19);
  griff.SetPreisDarstellung(L"PREISDARST_VERRECHNET");
  // As soon as the handle is offset, its price is part of the window's, and the rate of the window
  // reaches down to the screw.
  EXPECT_EQ(schraube.GetIdMwstKey(), Stammdaten::Mwst7);

  EXPECT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  for (const IPosTabEntry* entry : Ebenen()) {
    EXPECT_TRUE(entry->IsBedarf());
    // Each entry needs a kind object of its own: one object shared by the tree could name only one
    // owner.
    EXPECT_EQ(entry->GetPosArt()->GetOwner(), entry);
  }
  // The new kind must not undo the price display that was set above.
  EXPECT_TRUE(griff.IsVerrechnet());
}

// Also when the window was copied or stored while it was on demand
TEST_F(PositionEntryTest, AnOptionBelowStaysOneWhenItsWindowIsSoldAgain) {
  // SetPosArt takes ownership of the object, so each call needs a new one.
  const auto bedarf = [] { return std::make_unique<Y_PosTabEntryArtBedarf>(); };
  const auto neu = [&] { return Factory::CreateKonstruktionsEntry(posTab); };
  const Y_ID alternative = Y_AlternativTextListe::GetIdDefaultAlternativenText();
  // The handle is put on demand by itself, before the window is. That is what later tells it from
  // entries that are on demand only because of the window.
  griff.SetPosArt(bedarf());
  farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(alternative));
  // The window changes its kind twice. The surcharge has to remember its own text through both
  // changes, not the id 77 that the window had in between.
  fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_ID(77)));
  fenster.SetPosArt(bedarf());
  EXPECT_TRUE(farbe.IsBedarf());
  EXPECT_TRUE(farbe.GetPosArt()->Remembers(alternative));

  // Collects the same window after a copy, an archive and an exchange item. The loop below asks
  // the same of each.
  std::vector<std::unique_ptr<IPositionEntry>> wege;
  wege.push_back(fenster.CreateCopy(posTab));
  Y_Archive archive;
  fenster.StoreToArchive(archive);
  wege.emplace_back(neu())->LoadFromArchive(archive);
  ASSERT_FALSE(archive.IsDamaged());
  Item item(L"fenster");
  ASSERT_TRUE(fenster.ToExchangeItem(&item) && wege.emplace_back(neu())->FromExchangeItem(&item)) << GetMeldungen();
  for (const auto& weg : wege) {
    // Sells the window again. The surcharge returns to the option it was before, while the handle
    // stays on demand, since that was its own setting.
    ASSERT_TRUE(weg->ResetPosArt());
    EXPECT_EQ(weg->GetPosExtensionListe()->pFirst()->GetPosArt()->GetPosArtBeschreibungKey(), alternative);
    IZubehoerEntry& zubehoer = *weg->GetZubehoerListe()->pFirst();
    EXPECT_TRUE(zubehoer.IsBedarf());
    // The part was on demand only through the levels above it, so nothing is left of that once the
    // handle is reset too.
    ASSERT_TRUE(zubehoer.ResetPosArt());
    const IFolgeZubehoerEntry& teil = *zubehoer.GetFolgeZubehoerListe()->pFirst();
    EXPECT_FALSE(teil.IsBedarf() || teil.IsAlternativ());
  }
}

TEST_F(PositionEntryTest, AsksWhetherQuantitiesBelowShallFollow) {
  int fragen = 0, antwort = Y_Message::AntwortJa;
  // Stands in for the user: it counts the questions and gives the answer that is set at that
  // moment. It holds references to local variables, so the table must not ask anything after this
  // test has ended.
  posTab->SetMessageOutput([&](Y_Message& frage) {
    ++fragen;
    frage.SetAntwort(antwort);
    return true;
  });
  IZubehoerEntry& bank = AddZubehoer(fenster, Artikel::Fensterbank);
  auto kappe = Factory::CreateStueckListEntry(&bank);
  // Taken before the move below. Moving the unique_ptr hands over ownership but leaves the entry
  // at its address, so the reference stays valid.
  const IFolgeZubehoerEntry& teil = *kappe;
  Fill(*kappe, Artikel::CreateDaten(Artikel::Fensterbank));
  ASSERT_TRUE(bank.AppendFolgeZubehoer(std::move(kappe)));
  fenster.HandleMengenChangeEffectOnSubPositions();
  // After a yes the quantity goes on being calculated; after the no below it counts as entered by
  // hand.
  EXPECT_FALSE(bank.GetMengenBasis().IsHandEingabe());
  antwort = Y_Message::AntwortNein;
  fenster.HandleMengenChangeEffectOnSubPositions();
  EXPECT_TRUE(bank.GetMengenBasis().IsHandEingabe());
  EXPECT_EQ(bank.GetAuszuweisendenEinzelPreis(Gp), Betrag(24));
  // With the quantity fixed by hand, a wider window leaves the part at 24.
  ASSERT_TRUE(Artikel::SetzeMasse(fenster, {.breite = 1500.0}));
  EXPECT_EQ(teil.GetAuszuweisendenEinzelPreis(Gp), Betrag(24));
  // One question for each of the two calls above; the new width must not ask a third time.
  EXPECT_EQ(fragen, 2);
}

TEST_F(PositionEntryTest, TakesBackAnEditedCopy) {
  const auto kopie = fenster.CreateCopy(posTab);
  // The copied handle is found by the id of the original, so a copy keeps the ids of its children.
  // CopyFrom below can match them by that.
  kopie->FindZubehoer(griff.GetKid())->SetStueck(2);
  kopie->RemoveAllPosExtensionEintraege();
  auto neu = Factory::CreateZubehoerEntry(kopie.get());
  Fill(*neu, Artikel::CreateDaten(Artikel::Rosette));
  EXPECT_TRUE(kopie->InsertZubehoer(std::move(neu), Y_ID(5)));
  EXPECT_EQ(kopie->GetZubehoerListe()->pFirst()->GetArtikelNr(), L"ROSETTE");
  // The copy owns its children: its 2 handles leave the original at 1.
  EXPECT_EQ(griff.GetStueck(), 1);

  // The second round copies the window from itself, which must neither lose entries nor add them
  // twice.
  for (const IPositionEntry* quelle : {kopie.get(), static_cast<IPositionEntry*>(&fenster)}) {
    EXPECT_TRUE(fenster.CopyFrom(quelle));
    ASSERT_EQ(fenster.GetZubehoerListe()->Anzahl(), 2);
    // Compares addresses: the handle is updated in place and not replaced, so references to it
    // stay valid. It also stays first, although the new accessory stands before it in the copy.
    EXPECT_EQ(fenster.GetZubehoerListe()->pFirst(), &griff);
    // The accessory that was added must belong to this window and not to the copy it came from.
    EXPECT_EQ(fenster.GetZubehoerListe()->pLast()->GetOwner(), &fenster);
    EXPECT_EQ(griff.GetStueck(), 2);
    // The surcharge was removed in the copy and so vanishes here with its 50. The two handles are
    // shown separately and add nothing.
    EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(300));
  }
}

TEST_F(PositionEntryTest, ACopyWithoutItsChildrenLosesTheirShares) {
  // Asked before copying, so the window has already worked out its price with the surcharge when
  // the copy is made. The copy must not carry on with those 350.
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Gp), Betrag(350));
  const auto kopie = fenster.CreateCopyExceptSubPos(posTab);
  EXPECT_EQ(kopie->GetAuszuweisendenEinzelPreis(Gp), Betrag(300));
  EXPECT_TRUE(kopie->CopySubPosFrom(&fenster));
  EXPECT_EQ(kopie->GetAuszuweisendenEinzelPreis(Gp), Betrag(350));
}

TEST_F(PositionEntryTest, EntriesBelowAreUpdatedInsertedAndExchanged) {
  // Brings the document up to date before it reads the sum. Handles shown with their own price
  // count here too, unlike in the price of the window.
  const auto gesamt = [&] {
    beleg->AktualisiereAlles();
    return beleg->GetBelegPositionsSumme(Mandant);
  };
  const auto bearbeitet = griff.CreateCopy(&fenster);
  bearbeitet->SetStueck(2);
  // Only reads from the edited copy, which still belongs to the test. The sum becomes 3 * 425.20 =
  // 1275.60.
  ASSERT_TRUE(fenster.UpdateZubehoer(griff.GetKid(), bearbeitet.get()));
  EXPECT_EQ(gesamt(), Betrag(3 * (300 + 50 + 2 * 37.60)));

  auto einfach = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  Fill(*einfach, Artikel::CreateDaten(Artikel::Griff));
  // Kept as a text, because the exchange below removes the handle from the window and griff must
  // not be used after it.
  const Y_LStringW nummer = griff.GetPosNbr().ToString();
  fenster.SetPosNbr(L"7");
  ASSERT_TRUE(fenster.ExchangeZubehoer(griff.GetKid(), std::move(einfach)));
  // The replacement takes over the number of the entry it replaces, as it was before the window
  // was renumbered.
  EXPECT_EQ(fenster.GetZubehoerListe()->pFirst()->GetPosNbr().ToString(), nummer);
  EXPECT_EQ(gesamt(), Betrag(3 * (300 + 50 + 12.50)));

  // Makes a surcharge like the first one, at another price. It needs a new id, since it will stand
  // in the same list as the entry it was copied from.
  const auto zuschlag = [&](double preis) {
    auto neu = farbe.CreateCopy(&fenster);
    bool changed = false;
    neu->ChangeIdTo(Y_KidFactory::GetNewKid());
    neu->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(preis), changed);
    return neu;
  };
  // The id names the surcharge before which the new one goes. The exchange below relies on this:
  // it replaces the first entry, and the sum shows that the 7 goes and the 50 stays, 3 * 371.50 =
  // 1114.50.
  ASSERT_TRUE(fenster.InsertPosExtension(zuschlag(7), farbe.GetKid()));
  EXPECT_EQ(gesamt(), Betrag(3 * (300 + 7 + 50 + 12.50)));
  ASSERT_TRUE(fenster.ExchangePosExtension(fenster.GetPosExtensionListe()->pFirst()->GetKid(), zuschlag(9)));
  EXPECT_EQ(gesamt(), Betrag(3 * (300 + 9 + 50 + 12.50)));
}

TEST_F(PositionEntryTest, KeepsSurchargesBeforeAttachments) {
  fenster.RemoveAllPosExtensionEintraege();
  // The templates belong to a second window in the same table, so the list stays alive while
  // copies of it are appended.
  const auto& vorlagen = *AddFenster({.farbig = true, .mitRollladen = true}).GetPosExtensionListe();
  // Starts behind the last entry and walks to the front, so the entries are appended in reverse
  // order. Only a list that sorts them on its own can pass the checks below.
  for (Y_ListPos pos; const IPosExtensionEntry* extension = vorlagen.pPrev(pos);)
    EXPECT_TRUE(fenster.AppendPosExtension(extension->CreateCopy(&fenster)));
  EXPECT_TRUE(fenster.GetPosExtensionListe()->pFirst()->IsZuschlagFaktorEntry());
  // Equal ranks may stand side by side; a rank lower than the one before it may not.
  EXPECT_TRUE(std::ranges::is_sorted(*fenster.GetPosExtensionListe(), {}, &IPosExtensionEntry::GetRang));
}

// ---- What all four levels do alike

TEST_F(PositionEntryTest, EveryLevelIsStoredAndExchanged) {
  for (IPosTabEntry* entry : Ebenen()) {
    SCOPED_TRACE(entry->ClassName().ToUtf8());
    entry->SetStueck(4);
    // The second argument is the separator: the note becomes two lines, which are read back below
    // joined by a line break.
    entry->SetNotiz(L"a|b", L"|");
    entry->SetSortKz(L"S7");
    entry->SetWarenGruppe(Stammdaten::Tueren);
    entry->SetMwst2(Stammdaten::Mwst7);
    entry->GetDaten().m_lieferInfo.SetBestellCode(L"B9");
    // The surcharge is left out, so the comparison of the rates below uses what the entry itself
    // returns and not a fixed 1.5.
    if (entry != &farbe) entry->GetDaten().m_mietSatz = Y_Prozent(1.5);

    Y_Archive archive;
    Item item(entry->LowerClassName());
    entry->StoreToArchive(archive);
    // The size given in advance must match the bytes written, so a field added to one of the two
    // functions but not to the other shows up here.
    EXPECT_EQ(entry->ArchiveSize(), archive.Bufsize());
    ASSERT_TRUE(entry->ToExchangeItem(&item));
    const auto geladen = entry->Clone(), gelesen = entry->Clone();
    geladen->LoadFromArchive(archive);
    ASSERT_TRUE(gelesen->FromExchangeItem(&item)) << GetMeldungen();
    for (const IPosTabEntry* kopie : {geladen.get(), gelesen.get()}) {
      EXPECT_EQ(kopie->GetKid(), entry->GetKid());
      EXPECT_EQ(kopie->GetStueck(), 4);
      EXPECT_EQ(kopie->GetArtikelNr(), entry->GetArtikelNr());
      EXPECT_EQ(kopie->GetNotiz(L"\r\n"), L"a\r\nb");
      EXPECT_EQ(kopie->GetSortKz(), L"S7");
      EXPECT_EQ(kopie->GetWarenGruppe(), Stammdaten::Tueren);
      EXPECT_EQ(kopie->GetIdMwst2Key(), Stammdaten::Mwst7);
      EXPECT_EQ(kopie->GetLieferInfo().GetBestellCode(), L"B9");
      EXPECT_EQ(kopie->GetMietSatzPrz().GetValue(), entry->GetMietSatzPrz().GetValue());
      EXPECT_EQ(kopie->GetAuszuweisendenGesamtPreis(Gp), entry->GetAuszuweisendenGesamtPreis(Gp));
    }

    // Takes out an item that the current version requires. Reading must then fail with a message
    // instead of going on without it.
    item.RemoveItemsIf([](const Y_ExchangeItem& teil) { return teil.Equals(L"picture"); });
    errors.Clear();
    EXPECT_FALSE(gelesen->FromExchangeItem(&item));
    EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
  }
}

TEST_F(PositionEntryTest, EveryLevelReadsAnItemOfTheFirstVersion) {
  for (IPosTabEntry* entry : Ebenen()) {
    SCOPED_TRACE(entry->ClassName().ToUtf8());
    Item item(entry->LowerClassName());
    ASSERT_TRUE(entry->ToExchangeItem(&item));
    // Marks all four level names as version 1, so the item counts as old whichever level it
    // belongs to.
    for (const wchar_t* ebene :
         {L"y_positionentry", L"y_subpositionentry", L"y_folgezubehoerentry", L"y_posextensionentry"})
      item.AddVersionEntry(1, Y_LStringW(std::wstring(ebene)));
    // Takes out items that a first version does not have. Unlike in the test above, their absence
    // must not be an error here.
    for (const wchar_t* neuer : {L"lieferinfo", L"artikelgewicht", L"posergaenzungsliste", L"refstosumpostabentry",
                                 L"refstokonstruktionsvarentry"})
      item.ExtractItemAlive(Y_LStringW(std::wstring(neuer)));
    // In the old form the order code stands directly in the item; it has to end up in the delivery
    // data.
    item.SetItem(L"bestellcode", Y_LStringW(L"B9"));
    item.SetItem(L"preisdarstellung", Y_LStringW(L"PREISDARST_VERBORGEN"));

    const auto gelesen = entry->Clone();
    EXPECT_TRUE(gelesen->FromExchangeItem(&item));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    EXPECT_EQ(gelesen->GetLieferInfo().GetBestellCode(), L"B9");
    // The stored price display applies to the three lower levels; a window is never hidden by it.
    EXPECT_EQ(gelesen->IsVerborgen(), entry != &fenster);
    EXPECT_EQ(gelesen->GetPosNbr().IsEmpty(), entry->GetPosNbr().IsEmpty());
  }
}

TEST_F(PositionEntryTest, EveryLevelAnswersItsPrintMarks) {
  griff.SetWarenGruppe(Y_KidFactory::GetKidKeinenEintrag());
  schraube.SetWarenGruppe(Y_ID(5));
  const struct {
    const IPosTabEntry& entry;
    Y_LStringW marke, text;
  } faelle[] = {{fenster, L"erf_stueck", L"3"},
                {griff, L"ERF_STUECK", L"<none>"},
                {schraube, L"POSNUMMER", L"1"},
                {schraube, L"VKX_VKARTIKELNR", L"SCHRAUBE"},
                {farbe, L"EXX_IDENTNUMMER", L"FARBE"},
                {farbe, L"PREISDARSTELLUNG", L"PREISDARST_VERRECHNET"},
                {griff, L"WARENGRUPPEKEY", L""},
                {schraube, L"WARENGRUPPEKEY", L"<none>"},
                {griff, L"POSITIONSART\\POSITIONSARTKEY", L"STANDARDPOSITION"}};
  // The mark goes into the failure message, because the line number is the same for all cases.
  for (const auto& fall : faelle) EXPECT_EQ(Marke(fall.entry, fall.marke), fall.text) << fall.marke.ToUtf8();
}

TEST_F(PositionEntryTest, LinesWithoutAnArticlePrintTheirOwnType) {
  using Art = Y_AtPosTabEntryArt;
  // Pairs a class name with the type that such a line must print. The short text is checked too,
  // with an umlaut that has to come through unchanged.
  for (const auto& [klasse, art] : {std::pair<Y_LStringW, Art>(L"Y_TextEntry", Art::Text()),
                                    {L"Y_UmbruchEntry", Art::Umbruch()},
                                    {L"Y_ZwSumEntry", Art::ZwSum()},
                                    {L"Y_FreePositionEntry", Art::FreiePos()}}) {
    IPositionEntry& zeile = AddZeile(klasse);
    zeile.SetKurzBez(L"Küche");
    EXPECT_EQ(Marke(zeile, L"POSITIONSTYP"), art.Get());
    EXPECT_EQ(Marke(zeile, L"KURZBEZ"), L"Küche");
  }
}

TEST_F(PositionEntryTest, MasterDataNeedAnArticleNumberAndGetTheDefaultAccount) {
  auto daten = Artikel::CreateDaten(Artikel::Rosette);
  // The data name no revenue account. The entry then gets the default one, which is that for
  // inland in this fixture.
  daten->SetItem(L"kid_erloeskonto", Y_KidFactory::GetKidKeinenEintrag());
  // A rental rate in the master data is what makes the entry fit for a rental price.
  daten->SetItem(L"monatlichermietsatz", 2.5);
  const auto zubehoer = Factory::CreateZubehoerEntry(&fenster);
  Y_ErrorLog log;
  EXPECT_TRUE(zubehoer->SetPosTabEntryData(*daten, log));
  EXPECT_EQ(zubehoer->GetErloeskonto(), Stammdaten::ErloesInland);
  EXPECT_TRUE(zubehoer->IsMietPreisFaehig());

  daten->RemoveItemsIf([](const Y_ExchangeItem& wert) { return wert.Equals(L"vk_artikelnummer"); });
  // A fresh entry, so that the empty short text shows that refused data were not partly taken
  // over.
  const auto ohneNummer = Factory::CreateZubehoerEntry(&fenster);
  EXPECT_FALSE(ohneNummer->SetPosTabEntryData(*daten, log));
  EXPECT_EQ(ohneNummer->GetKurzBez(), L"");
}

TEST_F(PositionEntryTest, ReadsAVersion10Record) {
  // Supplies plausible values for the record. The expected price of 12.50 below comes from this
  // article.
  const Y_PosTabEntryDaten& daten = AddArtikel(Artikel::Griff).GetDaten();
  Y_Archive archive;
  Y_Fields f = Y_Fields::ToArchive(archive);
  // Writes its arguments from left to right. The type of each one decides what is written, so an
  // int must not be swapped for a bool or a string here even if the value looks the same.
  const auto schreibe = [&](auto... werte) { (f({}, werte), ...); };
  const Y_LStringW leer;
  // The version comes first, since it decides how the reader takes the fields that follow. Their
  // order below is fixed by that version and must not follow later changes to the data class.
  archive.StoreUByte(10);
  schreibe(Y_PosTabEntryError(), 0, Y_ID(77), daten.m_posNbr, 2, Y_LStringW(L"alt"), daten.m_langText);
  daten.m_artikelMenge.StoreToArchive(archive);
  schreibe(leer);
  daten.m_artikelPreis.StoreToArchive(archive);
  for (int preis = 0; preis < 4; ++preis) daten.m_gpPreise.Einzel.StoreToArchive(archive);
  schreibe(Y_LStringW(L"LEERTEXT"), daten.m_textBasis.Get(), daten.m_preisBasis.Get(), daten.m_posNbrIntern);
  schreibe(Y_LStringW(L"01.20"), true, false, Y_PictureHolder(), true, Y_LStringW(L"NR"), leer, leer, leer,
           Y_Kid_Set());
  schreibe(Stammdaten::Tueren, Y_ID(), Y_ID(), Y_ID(), Stammdaten::Mwst7, Y_ID(), X_Id(Stammdaten::Datengeber));
  daten.m_artikelZeit.StoreToArchive(archive);
  schreibe(Y_SingleLanguageRTFText(), Y_Termin(), Y_Termin(), false, false, 0, 0);

  const auto position = Factory::CreatePositionByClassNameIntern(posTab, L"Y_FreePositionEntry");
  position->LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged()) << GetMeldungen();
  // The reader must use up the record exactly. A field too many or too few would shift all that
  // follow it, which the single values below might not reveal.
  EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
  EXPECT_EQ(position->GetKid(), Y_ID(77));
  EXPECT_EQ(position->GetPosNbrArchitekt().ToString(), L"01.20");
  EXPECT_EQ(position->GetEigenAnteilEinzelPreis(Gp), Betrag(12.5));
  EXPECT_TRUE(position->IsZukaufArtikel());
  EXPECT_EQ(position->GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(position->GetIdDatengeber(), X_Id(Stammdaten::Datengeber));
}

class PositionInDollar : public PositionEntryTest {
 protected:
  // The region is all that differs; the entries and the prices in Mandant are the same as above.
  PositionInDollar() : PositionEntryTest(Ausland) {}
};

TEST_F(PositionInDollar, EachViewHasItsCurrencyAndItsLanguage) {
  IPositionEntry& position = AddArtikel(Artikel::Griff, 2);
  // 2 * 12.50. The same two pieces cost 27.10 in the other view, a factor of 1.084.
  EXPECT_EQ(position.GetAuszuweisendenGesamtPreis(Mandant), Betrag(25));
  EXPECT_EQ(position.GetAuszuweisendenGesamtPreis(Gp), Betrag(27.10));
  EXPECT_NE(fenster.GetEinzelPreisValidatorIntern(Mandant), fenster.GetEinzelPreisValidatorIntern(Gp));

  Y_ArchiveRef deutsch, englisch;
  ASSERT_TRUE(position.GetLangText(deutsch, Mandant) && position.GetLangText(englisch, Gp));
  // The two views start with different texts. Once the text of one is set in the other, reading it
  // back must give the same content.
  EXPECT_FALSE(deutsch->IsEqualTo(*englisch));
  EXPECT_TRUE(position.SetLangText(deutsch, Gp) && position.GetLangText(englisch, Gp));
  EXPECT_TRUE(deutsch->IsEqualTo(*englisch));
}

TEST_F(PositionInDollar, AVariantIsSoldAtTheRateOfItsQuote) {
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  Y_PositionsListe gewaehlt;
  // The list receives the pointer to the entry just added, so only the variant is passed on and
  // not the window of the fixture.
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.farbig = true})));
  gewaehlt.AddTail(posTab->pLast());
  // The quote gets a rate of its own, and the order takes it over before the positions are copied.
  ASSERT_TRUE(beleg->AktualisiereGpPreise(1.5, nullptr) && auftrag.UebernehmeWaehrungAusVorgBeleg(beleg));
  ASSERT_TRUE(auftrag.KopierePositionen(gewaehlt, {}) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(350));
  // 350 * 1.5: the rate of the quote holds, not the usual one of the region.
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Gp), Betrag(525));
}

TEST_F(PositionInDollar, APriceTypedForASurchargeHoldsToTheCentWhenItIsRenewed) {
  // Hides the window of the fixture, whose surcharge is offset. This one has a single piece and
  // the settings it was created with.
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  // Looks the surcharge up on each call, because renewing the data may put another entry in its
  // place and a kept pointer could dangle.
  const auto farbe = [&] { return fenster.GetPosExtensionListe()->pFirst(); };
  for (const double rabatt : {0, -150})  // no percentage leads to each cent above a surcharge
    for (int cents = 100; cents < 60000; cents += cents / 14) {
      // Runs from 1.00 to just below 600.00 in steps of about 7 percent: 100, 107, 114, 122 cents
      // and so on. The division by 14 gives at least 7, so the loop moves on each time.
      const double dollar = cents / 100.0;
      bool changed = false;
      Y_ErrorLog log;
      // The discount is set first, so that the price typed after it is the last word.
      farbe()->CreatePreisBearbeiter(Gp, 0)->ChangeRabattProzentExternTo(rabatt, changed);
      ASSERT_TRUE(farbe()->CreatePreisBearbeiter(Gp, 0)->ChangeArtikelPreisTo(Betrag(dollar), changed));
      // Renews the surcharge from the same technical data. The typed price must come out exactly,
      // with no cent lost in converting between currencies or percentages.
      ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.farbig = true}).get(), log));
      EXPECT_EQ(farbe()->GetAuszuweisendenEinzelPreis(Gp), Betrag(dollar));
    }
}

TEST_F(PositionInDollar, ATextTypedForASurchargeStaysAndTheOtherLanguageFollowsTheModule) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  IRTFStream text;
  text.SetText(L"Like the door");
  // Typed in the view Gp only, so the text of the other language still comes from the data.
  ASSERT_TRUE(fenster.GetPosExtensionListe()->pFirst()->SetLangText(text, Gp));
  const auto daten = Technik::CreateDaten({.farbig = true});
  Y_MultiLanguageRTFText weiss;
  for (const Y_LStringW& sprache : Y_String_Array{L"de", L"en"}) weiss.SetText(sprache, Y_LStringW(L"Weiß"), NoError());
  Y_ExchangeItemClass& farbe = *daten->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0);
  // The old list of texts has to go first, as the new one is added under the same name.
  farbe.ExtractItemAlive(L"zuschlag_drucktextliste");
  weiss.ToExchangeItem(&farbe.AddNew<Y_ExchangeItemSequence>(L"zuschlag_drucktextliste"));
  Y_ErrorLog log;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(daten.get(), log));
  // The Mandant view follows the new data, while the typed text survives the renewal in Gp,
  // although the data bring a text for that language as well.
  for (const auto& [ansicht, erwartet] : {std::pair(Mandant, L"Weiß"), {Gp, L"Like the door"}}) {
    ASSERT_TRUE(fenster.GetPosExtensionListe()->pFirst()->GetLangText(text, ansicht));
    EXPECT_EQ(text.GetText(L"|"), Y_LStringW(std::wstring(erwartet)));
  }
}

}  // namespace
