/*
 * Tests that a position can take over chosen components of another one, such as accessories,
 * price, measures, notes or technique, without losing what is its own. A test adds positions to
 * one or more documents, runs the fixture's updater from source to target, and reads back prices,
 * accessories and hints. New positions go into the table that posTab points to, so a test that
 * needs a second document redirects posTab before it adds there. After an update a document is
 * recalculated with AktualisiereAlles before its sums are compared. A surplus accessory or an
 * unfit measure gives a hint, while a failed update returns false.
 */
#include "lumo/takeover/YPositionsAktualisierer.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YRabattschema.h"
#include "support/Print.h"
#include "support/TestBeleg.h"
#include "support/TestTechnik.h"

namespace {
using K = Y_AtPositionsKomponente;

// gtest builds this fixture anew for each test, so the updater's error and hint do not pass from
// one test to the next. Within a test they belong to one object through all its calls, which is
// why the shutter test clears the error it provoked before it goes on.
class PositionsAktualisierer : public TestBeleg {
 protected:
  // The updater learns the components by name alone, and what a test leaves out of the braces must
  // stay as it was in the target. Source and target have the same type, so swapping them compiles
  // and merely updates the wrong position.
  bool Aktualisiere(IPositionEntry& source, IPositionEntry& target, std::initializer_list<K> komponenten) {
    Y_String_Set namen;
    for (const K& komponente : komponenten) namen.Add(komponente.Get());
    return aktualisierer.DoWork(&source, &target, Y_PosUpdateSettings(namen));
  }
  // A new price editor is created at each call, so the same expression can be compared before and
  // after an update.
  static Y_Currency Preis(IPositionEntry& position) {
    return position.CreatePreisBearbeiter(Mandant, 0)->GetArtikelPreis();
  }
  // Keeps list order and duplicates, so comparing two results also checks the sequence and the
  // count: two handles give the same number twice, not once.
  static std::vector<Y_LStringW> Zubehoere(const IPositionEntry& position) {
    std::vector<Y_LStringW> nummern;
    for (const IZubehoerEntry* zubehoer : *position.GetZubehoerListe()) nummern.push_back(zubehoer->GetArtikelNr());
    return nummern;
  }
  Y_PositionsAktualisierer aktualisierer;
};

// The first update names the notes alone, so the target must still cost 50 although the source
// costs 80. The second names the price and brings the 80.
TEST_F(PositionsAktualisierer, OnlyTheChosenComponentsChange) {
  IPositionEntry &source = AddPosition(*beleg, 1, 80), &target = AddPosition(*beleg, 1, 50);
  source.SetNotiz(L"links\nunten", L"\n");
  ASSERT_TRUE(Aktualisiere(source, target, {K::Notizen()}));
  EXPECT_EQ(target.GetNotiz(L"\n"), L"links\nunten");
  EXPECT_EQ(Preis(target), Betrag(50));
  ASSERT_TRUE(Aktualisiere(source, target, {K::Preis()}));
  EXPECT_EQ(Preis(target), Betrag(80));

  // The price component does not bring the quantity along, so both positions get the same 1000
  // pieces before their totals are compared.
  for (IPositionEntry* tausend : {&source, &target}) tausend->CreateMengenBearbeiter(true)->SetGesamtMenge(1000);
  ASSERT_TRUE(source.CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(75, false));  // 0.075 each
  ASSERT_TRUE(Aktualisiere(source, target, {K::Preis()}));
  // A unit price rounded to cents on the way would show here: 0.08 times 1000 is 80 and 0.07 times
  // 1000 is 70, while 0.075 gives the 75 that was agreed.
  EXPECT_EQ(target.GetAuszuweisendenGesamtPreis(Mandant), Betrag(75));
}

// Both accessories of the source carry the same article number, so the number alone does not say
// which is which. The target's sill has no counterpart in the source and must be gone afterwards.
TEST_F(PositionsAktualisierer, TwoAccessoriesOfOneNumberStayTwo) {
  IPositionEntry &source = AddArtikel(), &target = AddArtikel();
  AddZubehoer(source);
  AddZubehoer(source);
  AddZubehoer(target, Artikel::Fensterbank);
  // In the first round the target has neither handle and gets both. In the second they are there
  // already and must be found again, not appended as a third and fourth or merged into one.
  for (int runde = 0; runde < 2; ++runde) {
    ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
    EXPECT_EQ(Zubehoere(target), Zubehoere(source));
    // The last accessory has number 2 only if the numbering starts afresh without the sill that
    // was there before.
    EXPECT_EQ(target.GetZubehoerListe()->pLast()->GetPosNbr().ToString(), L"2");
  }
  // What is taken over is a copy with an id of its own; the same id in two positions would make
  // the accessories indistinguishable.
  EXPECT_NE(target.GetZubehoerListe()->pElement(0)->GetKid(), source.GetZubehoerListe()->pElement(0)->GetKid());
}

// A purchase order has the window's two handles, until the clerk takes the left one off there.
TEST_F(PositionsAktualisierer, OfTwoEqualAccessoriesEachIsFoundAgain) {
  IPositionEntry& fenster = AddFenster();
  // The two handles share their article number and differ in drilling, note and price. These are
  // what the updater can go by when it has to tell left from right.
  for (const auto& [seite, preis] : {std::pair<Y_LStringW, double>(L"links", 10), {L"rechts", 15}}) {
    Y_ZubehoerEntry& griff = AddZubehoer(fenster);
    Y_ArtikelBAnweisung bohrung;
    bohrung.SetBezeichnung(seite);
    griff.SetBearbeitungsListe({bohrung});
    griff.SetNotiz(seite, L"\n");
    bool changed = false;
    ASSERT_TRUE(griff.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(preis), changed));
  }
  const auto bestellt = fenster.CreateCopy(posTab);
  // The temporary id lives until the call has ended, whereas the entry it is read from is deleted
  // by that call.
  ASSERT_TRUE(bestellt->DeleteZubehoer(Y_ID(bestellt->GetZubehoerListe()->pFirst()->GetKid())));
  // The copy now has the right handle alone, while the window has left and right. Matching by list
  // position would pair it with the left one and overwrite that one's note and price.
  ASSERT_TRUE(Aktualisiere(*bestellt, fenster, {K::Zubehoere(), K::BAnweisungen()}));
  // Order, note, price and drilling of all handles go into one string, so a single comparison
  // shows a mix-up of any of them.
  std::string griffe;
  for (const IZubehoerEntry* griff : *fenster.GetZubehoerListe()) {
    griffe += (griff->GetNotiz(L"\n") + L" " + griff->GetAuszuweisendenEinzelPreis(Mandant).ToString()).ToUtf8();
    for (const Y_ArtikelBAnweisung& bohrung : dynamic_cast<const Y_ZubehoerEntry&>(*griff).GetBearbeitungsListe())
      griffe += " drilled " + bohrung.GetBezeichnung().ToUtf8();
    griffe += "; ";
  }
  // The left handle stays with its note and its price of 10, but loses its drilling, since the
  // instructions were chosen too and the source has none for it. The right one keeps all it had.
  EXPECT_EQ(griffe, "links 10; rechts 15 drilled rechts; ");
}

TEST_F(PositionsAktualisierer, AnAccessoryOfWhichTheOtherPositionHasFewerStaysAndTheUserIsTold) {
  IPositionEntry &source = AddArtikel(), &target = AddArtikel();
  // The target is listed twice, so it gets two handles and the source one.
  for (IPositionEntry* position : {&source, &target, &target}) AddZubehoer(*position);
  // A surplus accessory is no failure: the call returns true, both handles remain, and the hint is
  // what tells the user.
  ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
  EXPECT_EQ(Zubehoere(target).size(), 2u);
  ASSERT_FALSE(aktualisierer.GetHint().IsEmpty());
  EXPECT_EQ(aktualisierer.GetHint().ErrorItemListe().back().GetKey(), L"USER_HINT_ZUBEHOER_UPDATE_UEBERZAEHLIG");
}

// Widths are given in millimetres and the sill's quantity comes out in metres, so 1500 must give
// 1.5. The source has two sills and the target one, which covers both a sill that is found and one
// that is newly copied; a copied 0.75 would be the width of the wrong window.
TEST_F(PositionsAktualisierer, ASillIsAsWideAsItsOwnWindow) {
  IPositionEntry &source = AddFenster({.breite = 750}), &target = AddFenster({.breite = 1500});
  for (IPositionEntry* position : {&source, &source, &target}) AddZubehoer(*position, Artikel::Fensterbank);
  ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
  ASSERT_EQ(target.GetZubehoerListe()->Anzahl(), 2);
  for (const IZubehoerEntry* bank : *target.GetZubehoerListe()) EXPECT_EQ(bank->GetMenge().GetValue(), 1.5);
}

// The same colour is an extension with its own price on one kind of window and part of the price
// on the other. The updater must therefore move the amount between the two forms without losing it
// or counting it twice.
TEST_F(PositionsAktualisierer, AColourThatIsASurchargeOfOneWindowIsInThePriceOfACalculatedOne) {
  auto &kalkuliert = AddFenster({.typ = Technik::Festfeld}), &nachTabelle = AddFenster({.farbig = true});
  auto& source = AddFenster({.farbig = true});  // 300.00, and 50.00 for the colour
  ASSERT_TRUE(Aktualisiere(source, kalkuliert, {K::TechnikDaten(), K::Preis()}));
  // The calculated window gets no extension for the colour, so its own price has to hold the whole
  // 300 + 50 = 350.
  EXPECT_TRUE(kalkuliert.GetPosExtensionListe()->IsEmpty());
  EXPECT_EQ(Preis(kalkuliert), Betrag(350));

  // With the extension removed, this window could hold a colour surcharge but has none. Its price
  // must then become 300 and not 350, as the 50 does not belong to the window itself.
  ASSERT_TRUE(nachTabelle.DeletePosExtension(Y_ID(nachTabelle.GetPosExtensionListe()->pFirst()->GetKid())));
  ASSERT_TRUE(Aktualisiere(source, nachTabelle, {K::Preis()}));
  EXPECT_EQ(Preis(nachTabelle), Betrag(300)) << "its colour was given away";

  // An extension that is offered on demand is not part of what is paid, so the calculated window
  // now takes 300 where it took 350 before.
  source.GetPosExtensionListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(Aktualisiere(source, kalkuliert, {K::Preis()}));
  EXPECT_EQ(Preis(kalkuliert), Betrag(300)) << "the colour was only offered";
}

// Covers two kinds of agreement: a discount on the window, which reaches some of what belongs to
// it, and a price for the whole position, which includes colour and shutter.
TEST_F(PositionsAktualisierer, WhatWasAgreedForAWindowWasAgreedForItsColourAndShutter) {
  auto &source = AddFenster({.farbig = true, .mitRollladen = true}),
       &target = AddFenster({.farbig = true, .mitRollladen = true});
  // Unlike Preis, this editor covers the position together with its extensions; the totals below
  // include the shutter's 100.
  const auto preis = [](IPositionEntry& fenster) { return fenster.CreatePositionsPreisBearbeiter(Mandant, 0); };
  bool changed = false;
  ASSERT_TRUE(source.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(10, changed));
  ASSERT_TRUE(Aktualisiere(source, target, {K::Preis()}));
  // 370 less 37 is 333, and the shutter's 100 is added without a discount, which makes 433.
  EXPECT_EQ(preis(target)->GetGesamtPreis().GetValue(), Betrag(433));  // 370.00 less 10 %, and 100.00
  // The 200 is set for the whole position. If it arrived in the target as the price of the window
  // alone, colour and shutter would be added on top.
  ASSERT_TRUE(preis(source)->ChangeEinzelPreisTo(Betrag(200), changed, true));
  ASSERT_TRUE(Aktualisiere(source, target, {K::Preis()}));
  EXPECT_EQ(preis(target)->GetGesamtPreis().GetValue(), Betrag(200));
}

// The target hides or suppresses the price of its colour. An update of the price must leave that
// decision alone and must not put the colour's 50 into the window's price either, so 300 arrives
// and not 350.
TEST_F(PositionsAktualisierer, AColourThatIsGivenAwayStaysSo) {
  IPositionEntry &source = AddFenster({.breite = 1000, .hoehe = 1000, .farbig = true}),
                 &target = AddFenster({.breite = 1000, .hoehe = 1500, .farbig = true});
  bool changed = false;
  for (const auto& darstellung : {Y_AtZubehoerPreisDarst::Verborgen(), Y_AtZubehoerPreisDarst::Unterdrueckt()}) {
    // Each turn starts from 380 again, because the turn before left 300 and an update that does
    // nothing would otherwise pass.
    ASSERT_TRUE(target.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(380), changed));
    target.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(darstellung.Get());
    ASSERT_TRUE(Aktualisiere(source, target, {K::Preis()})) << darstellung.Get().ToUtf8();
    EXPECT_EQ(target.GetAuszuweisendenEinzelPreis(Mandant), Betrag(300));  // the source has it for 350.00
  }
}

// The source's document has no discount scheme set here, the target's has one. The target starts
// with one handle and receives a second, so both the matched and the newly copied one must follow
// the scheme of the document they are in.
TEST_F(PositionsAktualisierer, AHandleHasTheDiscountOfItsOwnCustomer) {
  IPositionEntry& source = AddFenster();
  for (int i = 0; i < 2; ++i) AddZubehoer(source);
  IBeleg& haendler = Neu<Y_Angebot>();
  // From here on the fixture adds to the dealer's document, so the next window belongs to that
  // one.
  posTab = haendler.GetPositionsDaten();
  IPositionEntry& target = AddFenster();
  ASSERT_TRUE(haendler.ChangeRabattSchemaTo(YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert(), {},
                                            nullptr));
  AddZubehoer(target);
  ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
  ASSERT_EQ(target.GetZubehoerListe()->Anzahl(), 2);
  // 11.25 is 12.50 less 10 %; a price carried over unchanged from the source would read 12.50.
  for (const IZubehoerEntry* griff : *target.GetZubehoerListe())
    EXPECT_EQ(griff->GetEigenAnteilEinzelPreis(Mandant), Betrag(11.25));
}

// What an accessory is by itself, included or on demand, comes over from the source. What it has
// from its position, such as the tax, must follow the target, whose tax differs from the 7 % set
// on the source.
TEST_F(PositionsAktualisierer, WhatBelongsToAPositionIsSoldAndTaxedWithIt) {
  IPositionEntry &source = AddArtikel(), &target = AddArtikel();
  AddZubehoer(source, Artikel::Rosette).SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  AddZubehoer(source, Artikel::Schlossgriff).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  source.SetMwst(Stammdaten::Mwst7);
  for (int mal = 0; mal < 3; ++mal) {  // they are new, are there, and come from what is only offered
    SCOPED_TRACE(mal);
    // Now the source position is itself only offered. That must not rub off on the rosette, since
    // the target that receives it is sold.
    if (mal == 2) source.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
    const IZubehoerEntry &rosette = *target.GetZubehoerListe()->pFirst(), &griff = *target.GetZubehoerListe()->pLast();
    EXPECT_FALSE(rosette.IsBedarf());
    EXPECT_EQ(rosette.GetIdMwstKey(), target.GetIdMwstKey());
    // The parts that follow from the handle must be on demand with it, or they would be paid for
    // without the handle.
    EXPECT_TRUE(griff.IsBedarf() && griff.GetFolgeZubehoerListe()->pFirst()->IsBedarf());
  }

  // The same holds for an extension: a shutter that is only offered arrives through the technique
  // data and must still be only offered.
  IPositionEntry &mitRollladen = AddFenster({.mitRollladen = true}), &ohne = AddFenster();
  mitRollladen.GetPosExtensionListe()->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(Aktualisiere(mitRollladen, ohne, {K::TechnikDaten()}));
  EXPECT_TRUE(ohne.GetPosExtensionListe()->pLast()->IsBedarf());
}

// A handle with a lock is bought at 20.20, its screws and rose included, and sold at 37.60; a plain one at 7.00.
TEST_F(PositionsAktualisierer, ASupplierReadsNoSalesPrice) {
  IPositionEntry& verkauft = AddArtikel();
  IZubehoerEntry& griff = AddZubehoer(verkauft, Artikel::Schlossgriff);
  IBeleg& bestellung = Neu(L"Y_AusgehendeBestellung");
  posTab = bestellung.GetPositionsDaten();
  IPositionEntry& bestellt = AddArtikel();
  // The first round adds the handle to the order and the second finds it there; both must end at
  // the cost price.
  for (int mal = 0; mal < 2; ++mal) {
    ASSERT_TRUE(Aktualisiere(verkauft, bestellt, {K::Zubehoere(), K::Preis()}));
    ASSERT_TRUE(bestellung.AktualisiereAlles());
    // 7.00 for the article itself and 20.20 for the handle with its parts make 27.20. Any sales
    // price that slipped through would raise the sum.
    EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(7 + 20.20));
  }
  // The same rule is checked for a copy that is made directly, without the updater: 7 + 2 * 20.20
  // is 47.40.
  ASSERT_TRUE(bestellt.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&bestellt, &griff)));
  ASSERT_TRUE(bestellung.AktualisiereAlles());
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(7 + 2 * 20.20));

  posTab = beleg->GetPositionsDaten();
  IPositionEntry& fenster = AddFenster();
  auto summe = std::make_unique<Y_SumPosTabEntry>(Y_KidFactory::GetNewKid(), posTab);
  // The reference is taken while summe still owns the entry. It stays valid after the move, since
  // a unique_ptr hands over the object without relocating it.
  IPositionEntry& fugen = *summe;  // 4 m, sold at 4.50 and bought at 2.00
  Fill(fugen, Artikel::CreateDaten(Artikel::Abdichtung));
  Y_Kid_Array bezug;
  bezug.AddTail(fenster.GetKid());
  // The operator && evaluates from left to right, so the list of references is set before summe is
  // moved away and becomes null.
  ASSERT_TRUE(summe->SetPosBezugsListe(bezug) && posTab->AddTail(std::move(summe)));
  posTab = bestellung.GetPositionsDaten();
  IPositionEntry& bestellteFuge = AddArtikel(Artikel::Abdichtung);
  // The source is an entry that sums up joints and is no ordinary article, yet the order must
  // receive the cost of 2.00 and not the sales price of 4.50.
  ASSERT_TRUE(Aktualisiere(fugen, bestellteFuge, {K::Preis()}));
  EXPECT_EQ(Preis(bestellteFuge), Betrag(2));

  posTab = beleg->GetPositionsDaten();
  const IZubehoerEntry& einer = AddZubehoer(fenster);
  Update(fenster);
  auto griffe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(griffe->SetRefZubehoerTo(&einer) && posTab->AddTail(std::move(griffe)));
  posTab = bestellung.GetPositionsDaten();
  IPositionEntry& bestellterGriff = AddArtikel();
  // The pointer was moved into the table, so the entry that sums the handles is read back as the
  // last one there.
  ASSERT_TRUE(Aktualisiere(*beleg->GetPositionsDaten()->pLast(), bestellterGriff, {K::Preis()}));
  EXPECT_EQ(Preis(bestellterGriff), Betrag(7));
}

// Sends an article with an accessory, a window and a calculated technical article from sale to
// purchase and back. The cost must appear in the order alone; each way back, by copy, update or
// exchange item, must end at the sales price again.
TEST_F(PositionsAktualisierer, WhatWasBoughtIsNotSoldAtCost) {
  IPositionEntry &griff = AddArtikel(), &fenster = AddFenster();
  AddZubehoer(griff, Artikel::Schlossgriff);
  auto antrieb = std::make_unique<Y_TechnikArtikelEntry>(Y_KidFactory::GetNewKid(), posTab);
  Fill(*antrieb, TechnikArtikel());
  IPositionEntry& kalkuliert = *antrieb;
  ASSERT_TRUE(posTab->AddTail(std::move(antrieb)));
  IBeleg &bestellung = Neu(L"Y_AusgehendeBestellung"), &angebot = Neu(L"Y_Angebot"), &ausDatei = Neu(L"Y_Angebot");
  const Y_Rabattschema& schema = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
  // All three sales documents get the same discount scheme, since their prices and sums are later
  // compared for equality.
  for (IBeleg* verkauf : {beleg, &angebot, &ausDatei}) ASSERT_TRUE(verkauf->ChangeRabattSchemaTo(schema, {}, nullptr));
  // The return type is spelled out because a lambda would otherwise deduce a value. The entry
  // belongs to the target's table after the move, and the returned reference points to it there.
  const auto kopiere = [](const IPositionEntry& quelle, IBeleg& ziel) -> IPositionEntry& {
    auto neu = Y_BelegManager::CreatePositionsKopie(ziel.GetPositionsDaten(), &quelle);
    IPositionEntry& kopie = *neu;
    EXPECT_TRUE(ziel.GetPositionsDaten()->AddTail(std::move(neu)) && ziel.AktualisiereAlles());
    return kopie;
  };
  for (IPositionEntry* verkauft : {&griff, &fenster, &kalkuliert}) {
    const Y_Currency preis = Preis(*verkauft);
    IPositionEntry& bestellt = kopiere(*verkauft, bestellung);
    // Proves that the order really holds a lower price; without this the two comparisons that
    // follow would show nothing.
    EXPECT_LT(Preis(bestellt), preis);
    EXPECT_EQ(Preis(kopiere(bestellt, angebot)), preis);
    ASSERT_TRUE(Aktualisiere(bestellt, *verkauft, {K::Preis()}));
    EXPECT_EQ(Preis(*verkauft), preis);
  }
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Y_ExchangeItemClass datei(bestellung.ClassName());
  // The other way back: the order is written to an exchange item and its positions are imported
  // into an empty quote, which must reach the same sum as the original.
  ASSERT_TRUE(bestellung.ToExchangeItem(&datei) && ausDatei.ImportierePositionenAusXML(&datei, nullptr));
  const Y_Currency summe = beleg->GetBelegPositionsSumme(Mandant);
  for (const IBeleg* neu : {&angebot, &ausDatei}) EXPECT_EQ(neu->GetBelegPositionsSumme(Mandant), summe);

  // What the customer gets for nothing, at an agreed price, and only if he wants it
  const Y_LStringW verborgen = Y_AtZubehoerPreisDarst::Verborgen().Get();
  AddZubehoer(griff, Artikel::Schlossgriff).SetPreisDarstellung(verborgen);
  IZubehoerEntry& vereinbarter = *griff.GetZubehoerListe()->pFirst();
  for (IFolgeZubehoerEntry* teil : *vereinbarter.GetFolgeZubehoerListe()) teil->SetPreisDarstellung(verborgen);
  AddZubehoer(griff, Artikel::Griff).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  bool changed = false;
  ASSERT_TRUE(vereinbarter.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(80), changed) &&
              beleg->AktualisiereAlles());
  const Y_Currency neue = beleg->GetBelegPositionsSumme(Mandant);
  // Only the first handle changes the sum, by 80.00 in place of 37.60. The hidden second one, the
  // hidden parts and the handle on demand add nothing.
  ASSERT_EQ(neue, summe - Betrag(37.60) + Betrag(80));
  IPositionEntry& bestellt = kopiere(griff, bestellung);
  bestellt.GetZubehoerListe()->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());  // bought all the same
  griff.GetZubehoerListe()->pFirst()->SetMwst(Stammdaten::Mwst7);  // after it was ordered
  ASSERT_TRUE(beleg->AktualisiereAlles());
  const Y_Currency brutto = beleg->GetBelegSumme(Mandant);
  Y_Error error;  // the supplier has become dearer
  ASSERT_TRUE(bestellt.GetZubehoerListe()
                  ->pFirst()
                  ->CreatePreisBearbeiter(Mandant, 0)
                  ->ChangeAuswertBasisPreisTo(Betrag(30), false, false, changed, error));
  // The order now differs in three ways: one part is dearer, one is no longer on demand, and the
  // tax is the one from before the change. None of this may reach the sale, so net and gross sums
  // must both stay.
  ASSERT_TRUE(Aktualisiere(bestellt, griff, {K::Zubehoere()}) && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), neue);
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), brutto);
}

TEST_F(PositionsAktualisierer, EachPartKeepsItsPriceWhateverOrderTheSupplierListsThemIn) {
  IPositionEntry& verkauft = AddArtikel();
  // The map is keyed by article number, so the comparison does not depend on list order. It needs
  // parts with different numbers, as a second one of the same number would overwrite the first.
  const auto preise = [&] {
    std::map<Y_LStringW, Y_Currency> preise;
    for (IZubehoerEntry* zubehoer : *verkauft.GetZubehoerListe())
      preise[zubehoer->GetArtikelNr()] = zubehoer->CreatePreisBearbeiter(Mandant, 0)->GetArtikelPreis();
    return preise;
  };
  for (const Y_ID& artikel : {Artikel::Schlossgriff, Artikel::Griff}) AddZubehoer(verkauft, artikel);
  const auto vorher = preise();
  // If both parts cost the same, swapped prices would go unnoticed.
  ASSERT_NE(vorher.begin()->second, vorher.rbegin()->second);
  posTab = Neu(L"Y_AusgehendeBestellung").GetPositionsDaten();
  IPositionEntry& bestellt = AddArtikel();
  // The order lists the same two parts in reverse, so matching by place instead of by number would
  // swap their prices.
  for (const Y_ID& artikel : {Artikel::Griff, Artikel::Schlossgriff}) AddZubehoer(bestellt, artikel);
  ASSERT_TRUE(Aktualisiere(bestellt, verkauft, {K::Zubehoere()}));
  EXPECT_EQ(preise(), vorher);
}

// A technical accessory and a plain one can share an article number. The target's entry must then
// be replaced by one of the source's class, with the source's count, and not be kept or joined by
// a second.
TEST_F(PositionsAktualisierer, AnAccessoryOfAnotherKindTakesThePlaceOfItsNumber) {
  IPositionEntry &mitTechnik = AddArtikel(), &ohne = AddArtikel(), &dritte = AddArtikel();
  auto griff = Y_PosTabEntryFactory::CreateTechnikZubehoerEntry(&mitTechnik);
  Fill(*griff, TechnikArtikel());
  ASSERT_TRUE(mitTechnik.AppendZubehoer(std::move(griff)));
  AddZubehoer(ohne).SetStueck(3);
  AddZubehoer(dritte);
  // The order of the pairs matters: mitTechnik first serves as the source and is then overwritten
  // itself by the plain handle of three pieces.
  for (const auto& [source, target] : {std::pair(&mitTechnik, &dritte), std::pair(&ohne, &mitTechnik)}) {
    const IZubehoerEntry& dort = *source->GetZubehoerListe()->pFirst();
    ASSERT_TRUE(Aktualisiere(*source, *target, {K::Zubehoere()}));
    ASSERT_EQ(target->GetZubehoerListe()->Anzahl(), 1);
    EXPECT_EQ(target->GetZubehoerListe()->pFirst()->ClassName(), dort.ClassName());
    EXPECT_EQ(target->GetZubehoerListe()->pFirst()->GetStueck(), dort.GetStueck());
  }
}

// A handle whose price is included in its position can also be counted by an entry that sums such
// handles. Whichever way the accessories travel, each must be paid for once, and the 900 set below
// must not turn up anywhere.
TEST_F(PositionsAktualisierer, EachAccessoryIsPaidForOnceThoughSomeAreSummed) {
  IPositionEntry &erste = AddArtikel(), &zweite = AddArtikel();
  IZubehoerEntry &griff = AddZubehoer(erste), &zweiter = AddZubehoer(zweite);
  for (IZubehoerEntry* einer : {&griff, &zweiter})
    einer->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  IPositionEntry& griffe = *summe;
  ASSERT_TRUE(summe->SetRefZubehoerTo(&zweiter) && posTab->AddTail(std::move(summe)));
  IPositionEntry& danach = AddArtikel();
  AddZubehoer(danach);
  const Y_Currency preis = Preis(erste);
  bool changed = false;  // counts nowhere, as it is summed
  ASSERT_TRUE(griff.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(900), changed));
  // Articles and handles cost the same, so the expected net sum is preis times both counts: 3 and
  // 3 at 12.50 make 75.00. The member beleg is read when the lambda runs, so it follows the change
  // of document further down.
  const auto pruefe = [&](IPositionEntry& source, IPositionEntry& target, int positionen, int griffe) {
    ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
    Update(target);
    ASSERT_TRUE(beleg->AktualisiereAlles());
    EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), preis * positionen + preis * griffe) << GetMeldungen();
  };
  pruefe(erste, danach, 3, 3);
  pruefe(danach, erste, 3, 3);

  // Elsewhere there is no sum to tax it otherwise
  griffe.SetMwst(Stammdaten::Mwst7);
  Update(griffe);
  beleg = &Neu<Y_Angebot>();
  posTab = beleg->GetPositionsDaten();
  IPositionEntry& anderswo = AddArtikel();
  // The new document has no summing entry, so the handle must be charged at its position: 12.50 +
  // 12.50. The second run finds the handle already there and must come to the same.
  pruefe(erste, anderswo, 1, 1);
  pruefe(erste, anderswo, 1, 1);
  // 2.38 is 19 % of 12.50 and 0.88 is 7 % of it, each rounded to cents. The handle thus keeps the
  // 7 % of the entry that summed it.
  EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(12.5 + 2.38 + 12.5 + 0.88));
}

// The source is no construction and has no technique to give, so the call reports false with an
// error. The components are handled separately nonetheless: the price of 80 has arrived.
TEST_F(PositionsAktualisierer, AConstructionTakesOnlyThePriceOfAnArticle) {
  IPositionEntry &source = AddPosition(*beleg, 1, 80), &target = AddFenster();
  EXPECT_FALSE(Aktualisiere(source, target, {K::TechnikDaten(), K::Preis()}));
  EXPECT_FALSE(aktualisierer.GetError().IsEmpty());
  EXPECT_EQ(Preis(target), Betrag(80));
}

TEST_F(PositionsAktualisierer, AConstructionIsEvaluatedFromTheOthersTechnique) {
  IPositionEntry &source = AddFenster({.breite = 1200}), &target = AddFenster({.breite = 900});
  // The windows must differ in price beforehand, or the equality at the end would prove nothing.
  // The price component is not chosen, so the target's new price comes from evaluating the
  // technique it took over.
  ASSERT_NE(Preis(target), Preis(source));
  ASSERT_TRUE(Aktualisiere(source, target, {K::TechnikDaten(), K::BAnweisungen()}))
      << aktualisierer.GetError().ToString().ToUtf8();
  EXPECT_EQ(Preis(target), Preis(source));
}

TEST_F(PositionsAktualisierer, AnInstructionStaysWithItsHandle) {
  const auto bohrungen = [](const IPositionEntry& fenster) {
    std::vector<int> anzahlen;
    for (const IZubehoerEntry* griff : *fenster.GetZubehoerListe())
      anzahlen.push_back(dynamic_cast<const Y_ZubehoerEntry&>(*griff).GetBearbeitungsListe().Anzahl());
    return anzahlen;
  };
  IPositionEntry &source = AddFenster(), &target = AddFenster();
  Y_ArtikelBAnweisungListe bohrung;
  // One empty instruction is enough, since only the number of instructions per handle is compared.
  bohrung.AddTail({});
  AddZubehoer(source);
  AddZubehoer(source).SetBearbeitungsListe(bohrung);
  ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere(), K::BAnweisungen()}));
  // The target had no handles. Both are created in the source's order, and the instruction must
  // land on the second, not on the first of the same number.
  EXPECT_EQ(bohrungen(target), (std::vector{0, 1}));
}

TEST_F(PositionsAktualisierer, MeasuresPassOnlyBetweenArticlesThatAreMeasuredAlike) {
  IPositionEntry &source = AddArtikel(Artikel::Fensterbank), &target = AddArtikel(Artikel::Fensterbank),
                 &griff = AddArtikel();
  AddZubehoer(target, Artikel::Fensterbank);  // as wide as its position
  Y_Error error;
  const auto menge = source.CreateMengenBearbeiter(true);
  // The width is set to 1250 mm and any other dimension to 1, so that the quantity equals the
  // width of 1.25 m.
  for (IMass* mass : menge->GetEinzelMengen()) ASSERT_TRUE(mass->SetMassDaten(mass->IsBreite() ? 1250 : 1, error));
  ASSERT_TRUE(Aktualisiere(source, target, {K::Vermassung()}));
  EXPECT_EQ(target.GetMenge().GetValue(), 1.25);
  // 1.25 m at 24.00 is 30.00, once for the sill and once for its accessory, which has to take the
  // new width as well.
  EXPECT_EQ(target.CreatePreisBearbeiter(Mandant, 0)->GetEpGrundPreis().GetValue(), Betrag(60))
      << "two sills at 24.00 a metre";
  EXPECT_EQ(target.GetZubehoerListe()->pFirst()->GetMenge().GetValue(), 1.25);
  EXPECT_TRUE(aktualisierer.GetHint().IsEmpty());

  auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
  // Changes the unit of the width in the article data before the entry is filled with it, so this
  // sill measures in metres. The 1250 mm must arrive as 1.25 and not as 1250.
  for (const auto& mass : *daten->GetItemSequence(L"artikeldimliste"))
    if (mass->Equals(L"y_artikeldimbreite")) mass->GetExchangeItemClass()->SetItem(L"kid_einheit", Stammdaten::Meter);
  IPositionEntry& inMetern = AddZeile(L"Y_ArtikelEntry");
  Fill(inMetern, std::move(daten));
  ASSERT_TRUE(Aktualisiere(source, inMetern, {K::Vermassung()}));
  EXPECT_EQ(inMetern.GetMenge().GetValue(), 1.25);

  // A handle is counted and has no width. The update still returns true, leaves the quantity at 1
  // and tells the user by a hint.
  ASSERT_TRUE(Aktualisiere(source, griff, {K::Vermassung()}));
  EXPECT_EQ(griff.GetMenge().GetValue(), 1);
  EXPECT_FALSE(aktualisierer.GetHint().IsEmpty());
}

TEST_F(PositionsAktualisierer, EachRowOfAMeasuredListPasses) {
  // An ASSERT macro returns without a value and so cannot stand in a lambda that returns a
  // reference; Verlange takes its place.
  const auto add = [&]() -> IPositionEntry& {
    auto bank = std::make_unique<Y_ArtikelEntry>(Y_KidFactory::GetNewKid(), beleg->GetPositionsDaten());
    auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
    // This flag makes the quantity of the sill a list of measured rows, which the loop below
    // relies on.
    daten->SetItem(L"posaufmasstab", true);
    Y_ErrorLog log;
    Verlange(bank->SetPosTabEntryData(*daten, log) && beleg->GetPositionsDaten()->AddTail(std::move(bank)), "a sill");
    return *beleg->GetPositionsDaten()->pLast();
  };
  IPositionEntry &source = add(), &target = add();
  {
    const auto menge = source.CreateMengenBearbeiter(true);
    for (IMass* mass : menge->GetEinzelMengen())
      for (const double wert : {800.0, 1250.0}) {
        bool changed = false;
        Y_ViewContainer neu, wertZeile;
        neu.Add(int(Y_AufmassListenMass::ZeileNeu));
        // The row is created first, and the second container then writes into it. Its items are
        // told apart by their order: command, flag, row index, value. The index is the number of
        // values less one, hence the row just added.
        ASSERT_TRUE(mass->SetVermassungsDaten(neu, changed));
        wertZeile.Add(int(Y_AufmassListenMass::ZeileAendern));
        wertZeile.Add(true);
        wertZeile.Add(mass->GetNbrOfValues() - 1);
        wertZeile.Add(mass->IsBreite() ? wert : 1.0);
        ASSERT_TRUE(mass->SetVermassungsDaten(wertZeile, changed));
      }
  }
  // 800 mm and 1250 mm make 2.05 m. A sum of floating-point numbers is compared with a tolerance.
  ASSERT_NEAR(source.GetMenge().GetValue(), 2.05, 1e-9);
  ASSERT_TRUE(Aktualisiere(source, target, {K::Vermassung()}));
  EXPECT_EQ(target.GetMenge(), source.GetMenge());
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(PositionsAktualisierer, AQuantityThatWasTypedPassesToo) {
  IPositionEntry &source = AddPosition(*beleg, 1, 80), &target = AddPosition(*beleg, 1, 50);
  source.CreateMengenBearbeiter(true)->SetGesamtMenge(3);
  ASSERT_TRUE(Aktualisiere(source, target, {K::Vermassung()}));
  // Three pieces at the target's own 50 are 150; the source's 80 must not come along with the
  // quantity.
  EXPECT_EQ(target.CreatePreisBearbeiter(Mandant, 0)->GetGesamtPreis().GetValue(), Betrag(150));

  bool changed = false;  // shown in another unit, it is still so many pieces
  ASSERT_TRUE(target.CreateMengenBearbeiter(true)->ChangeAnzeigeEinheitTo(
      YGetEinheitenServer().GetEntry(Stammdaten::Millimeter), changed));
  source.CreateMengenBearbeiter(true)->SetGesamtMenge(5);
  ASSERT_TRUE(Aktualisiere(source, target, {K::Vermassung()}));
  EXPECT_EQ(target.CreatePreisBearbeiter(Mandant, 0)->GetGesamtPreis().GetValue(), Betrag(250));

  IPositionEntry& fuge = AddArtikel(Artikel::Abdichtung);  // by the metre: three pieces are not three of these
  fuge.CreateMengenBearbeiter(true)->SetGesamtMenge(4);
  ASSERT_TRUE(Aktualisiere(source, fuge, {K::Vermassung()}));
  // The joint keeps its 4 m, and the hint says that the quantity was not taken over.
  EXPECT_EQ(fuge.GetMenge().GetValue(), 4);
  EXPECT_FALSE(aktualisierer.GetHint().IsEmpty());
}

// 4 m become 4000 mm, so the price per unit has to shrink a thousandfold, from 4.50 to 0.0045.
// Rounded to cents it would be nothing, which the total of 18.00 would show.
TEST_F(PositionsAktualisierer, WhatCountsInMillimetresCostsTheSame) {
  IPositionEntry &inMetern = AddArtikel(Artikel::Abdichtung), &inMillimetern = AddArtikel(Artikel::Abdichtung);
  bool changed = false;
  ASSERT_TRUE(inMillimetern.CreateMengenBearbeiter(true)->ChangeEinheitTo(
      YGetEinheitenServer().GetEntry(Stammdaten::Millimeter), changed));
  inMetern.CreateMengenBearbeiter(true)->SetGesamtMenge(4);
  ASSERT_TRUE(Aktualisiere(inMetern, inMillimetern, {K::Vermassung(), K::Preis()}));
  // The metre price is spoiled on purpose, so that the way back from millimetres has to restore
  // the 4.50.
  ASSERT_TRUE(inMetern.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(1), changed));
  ASSERT_TRUE(Aktualisiere(inMillimetern, inMetern, {K::Preis()}));
  for (const IPositionEntry* fuge : {&inMetern, &inMillimetern})
    EXPECT_EQ(fuge->GetAuszuweisendenGesamtPreis(Mandant), Betrag(4 * 4.50));
}

TEST_F(PositionsAktualisierer, AShutterComesAndGoesWithTheTechnique) {
  Y_KonstruktionsEntry &mit = AddFenster({.mitRollladen = true}), &ohne = AddFenster(), &target = AddFenster();
  // Makes the named service fail, so that the updates below break off at this step.
  services.fails = [](const TestServices::Call& call) { return call.service == L"$renew_technik_pos"; };
  // One pair would add a shutter and the other would remove one; after the failure, both targets
  // must have as many as before.
  for (const auto& [von, nach] : {std::pair(&mit, &target), {&ohne, &mit}}) {
    const std::size_t anbauten = nach->GetAnbauten().size();
    EXPECT_FALSE(Aktualisiere(*von, *nach, {K::TechnikDaten()}));
    EXPECT_EQ(nach->GetAnbauten().size(), anbauten) << "it would be paid for, but not drawn";
  }
  services.fails = nullptr;
  // The updater still holds the error of the refused calls, so it is emptied for the messages that
  // follow.
  aktualisierer.GetError() = {};
  ASSERT_TRUE(Aktualisiere(mit, target, {K::TechnikDaten()})) << aktualisierer.GetError().ToString().ToUtf8();
  ASSERT_EQ(target.GetAnbauten().size(), 1u);
  EXPECT_NE(target.GetAnbauten()[0]->GetKid(), mit.GetAnbauten()[0]->GetKid());
  EXPECT_FALSE(target.GetAnbauten()[0]->GetTechnikPosStatus() == mit.GetAnbauten()[0]->GetTechnikPosStatus())
      << "each has its record in the module";
  Update(target);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  // The window with a shutter costs 400, the plain one 300, and the target now 400 as well, with
  // its new shutter.
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(400 + 300 + 400));

  ASSERT_TRUE(Aktualisiere(ohne, target, {K::TechnikDaten()})) << aktualisierer.GetError().ToString().ToUtf8();
  EXPECT_TRUE(target.GetAnbauten().empty());

  Y_KonstruktionsEntry& mitGitter = AddFenster({.mitRollladen = true});
  EXPECT_TRUE(aktualisierer.GetHint().IsEmpty());
  // Both windows have a shutter, but of different article numbers. The update succeeds and the
  // difference is reported as a hint.
  mitGitter.GetAnbauten()[0]->GetDaten().m_artikelNr = L"GITTER";
  ASSERT_TRUE(Aktualisiere(mit, mitGitter, {K::TechnikDaten()})) << aktualisierer.GetError().ToString().ToUtf8();
  EXPECT_EQ(aktualisierer.GetHint().ErrorItemListe().back().GetKey(), L"USER_HINT_UPDATE_ANBAUTEN");
}
}  // namespace
