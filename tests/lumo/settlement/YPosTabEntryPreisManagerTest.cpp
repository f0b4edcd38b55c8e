/*
 * Checks what happens to the price of a quote or order line when its basis changes, its evaluation
 * is renewed, a discount is given and taken back, or it is saved and loaded. Many tests are about
 * variants, whose price is their difference from the window they refer to, and about the order
 * made from a chosen one. A test usually adds lines to posTab, types amounts through a price
 * editor, triggers a recalculation and reads a line or the document's sum. Service answers are
 * replaced where a list or module has to change. Expected amounts follow by hand from a few test
 * prices.
 */
#include "lumo/settlement/YPosTabEntryPreisManager.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "lumo/settlement/YKonstruktionsEntryPreisManager.h"
#include "lumo/settlement/YPosExtensionEntryPreisManager.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YRabattschema.h"
#include "support/ReportZeilen.h"
#include "support/TestBeleg.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"
#include "support/Walk.h"

namespace {
using Basis = Y_AtArtikelPreisBasis;

// Shared helpers for the tests below; the document, its posTab, the services and the logged errors
// come from TestBeleg. The helpers that must return a value check their steps with Verlange, since
// the ASSERT_ macros of GoogleTest can be used only in functions that return void.
class PreisManager : public TestBeleg {
 protected:
  // Creates a new editor on each call, so a test that types a price with one call and reads it
  // with the next sees what the line itself has kept, not what a single editor remembers. The
  // caller owns the editor; in most tests it lives for one expression, so amounts are taken out as
  // values.
  static std::unique_ptr<Y_PosTabEntryPreis> Preis(IPosTabEntry& entry) {
    return entry.CreatePreisBearbeiter(Mandant, Y_PosTabEntryPreis::MaterialLevel());
  }
  // This is the price of one piece before its discount. A variant 100.00 dearer than a window with
  // 10 % off therefore has 100 here, but 90.00 as its GetEinzelPreis.
  static double Grundpreis(IPosTabEntry& entry) { return Preis(entry)->GetEpGrundPreis().ToDouble(); }
  // Builds the record of an article on request: list, purchase and sales price are set to zero
  // while the basis is still named. What such a line costs can then come only from what a test
  // types.
  static std::unique_ptr<Y_ExchangeItemClass> AufAnfrage(const Basis& basis) {
    auto daten = Artikel::CreateDaten(Artikel::Griff);
    for (const Y_LStringW& key : Y_String_Array{L"listenpreis", L"ekpreis", L"vkpreis"})
      daten->GetItemClass(L"artikeleinzelpreis")->SetItem(key, Betrag(0));
    daten->SetItem(L"preisbasis", basis.Get());
    return daten;
  }
  // Works on a copy of the basis and hands it back through UpdatePreisBasis. A formula that is
  // refused ends the expression before anything is written to the line. In a formula, VK stands
  // for the sales price that the line would have without it: "VK * 2" makes 25.00 of 12.50.
  static bool ChangeFormelTo(IPosTabEntry& entry, const Y_LStringW& formel) {
    auto basis = Preis(entry)->GetPreisBasis()->CreateCopy(nullptr);
    return basis->SetVerkaufsPreisFormel(formel) && Preis(entry)->UpdatePreisBasis(std::move(basis));
  }
  // The variant is appended to the current posTab and returned from its end, so posTab has to be
  // the table that holds the base. Tests that work in a new quote switch posTab before they call
  // this.
  IPositionEntry& AddVariante(IPositionEntry& basis, const Technik::Aenderung& aenderung) {
    Verlange(posTab->AddTail(CreateVariante(basis, aenderung)), "variant");
    return *posTab->pLast();
  }
  // Plays the customer who takes a variant: it alone is copied into a new order, whose totals are
  // brought up to date before it is returned. The sum can be read at once, and is that of the
  // window with the variant's changes: 300.00 and 80.00 more give 380.00.
  IBeleg& Waehle(const IPositionEntry& variante) {
    IBeleg& auftrag = Neu(L"Y_Auftrag");
    Y_PositionsListe gewaehlt;
    // The list takes pointers to entries that are not const, though the variant is only the source
    // of the copy here.
    gewaehlt.AddTail(&const_cast<IPositionEntry&>(variante));
    Verlange(auftrag.KopierePositionen(gewaehlt, {}) && auftrag.AktualisiereAlles(), "choice");
    return auftrag;
  }
  // As a module answers that finds its prices by itself, and buys at half of them
  static void MitModulPreis(Y_ExchangeItemClass& daten, double preis) {
    // The record already says how its price is found. That item is taken out first, so that the
    // new one does not stand beside a second one with the same key.
    daten.ExtractItemAlive(L"technikauswertart");
    Y_TechnikAuswertArt::Preisfindung().ToExchangeItem(&daten.AddNew<Y_ExchangeItemClass>(L"technikauswertart"));
    daten.SetItem(L"preisbasis", Basis::VKPreis().Get());
    for (const Y_LStringW& key : Y_String_Array{L"l_preis", L"ek_preis"}) daten.SetItem(key, Betrag(preis / 2));
    daten.SetItem(L"vk_preis", Betrag(preis));
    for (const Y_LStringW& key : Y_String_Array{L"fixkostensatz", L"varkostensatz"}) daten.SetItem(key, 0.0);
    // A gain of 100 % on a purchase price of half the amount, with both overhead rates at zero,
    // leads back to the same sales price: 600 is bought for 300, and 300 plus 100 % is 600. One
    // test relies on this when it leaves out the sales price.
    daten.SetItem(L"gewinnsatz", 100.0);
    daten.SetItem(L"sk_rech", true);
    daten.SetItem(L"preisreport", Y_LStringW());
  }
  // The window is filled and discounted but not added to posTab; the caller owns it. Tests either
  // append it as a line or hand it over as the construction data of a variant, and for the latter
  // its discount must already be in place.
  std::unique_ptr<Y_KonstruktionsEntry> ModulFenster(double preis, bool farbig, double rabatt) {
    auto daten = Technik::CreateDaten({.farbig = farbig});
    MitModulPreis(*daten, preis);
    auto fenster = Y_PosTabEntryFactory::CreateKonstruktionsEntry(posTab);
    Fill(*fenster, std::move(daten));
    Verlange(Preis(*fenster)->ChangeRabattProzentExternTo(rabatt, changed), "discount");
    return fenster;
  }
  // For windows whose record a test has changed by hand. The entry is filled before it is
  // appended, and the reference stays that of the entry in posTab. The dynamic_cast to a reference
  // throws if the last entry is of another type, rather than giving a null pointer.
  Y_KonstruktionsEntry& AddMitDaten(std::unique_ptr<Y_ExchangeItemClass> daten) {
    auto neu = Y_PosTabEntryFactory::CreateKonstruktionsEntry(posTab);
    Fill(*neu, std::move(daten));
    Verlange(posTab->AddTail(std::move(neu)), "window");
    return dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
  }
  // What the module answers for a variant goes through this first.
  void NachModul(const std::function<void(Y_ExchangeItemClass&)>& aendere) {
    // Wraps the usual module instead of replacing it, so a variant is still built from its changes
    // and only the finished answer is altered. The shared_ptr keeps the module alive as long as
    // the closure and lets the closure be copied. The function passed in is copied too, but what
    // it captures by reference must outlive the calls.
    services.Set(L"inputsvc", L"$change_technikdaten",
                 [this, aendere, modul = std::shared_ptr(Technik::CreateModul())](
                     const Y_ExchangeItemClass& request, Y_ServiceResult& result, Y_Error& error) {
                   const bool ok =
                       modul->ProcessService(L"$change_technikdaten", request, nullptr, workSpace.get(), result, error);
                   // A request that failed is passed on as it is; its answer is not touched, as
                   // there may be nothing in it to change.
                   if (ok) aendere(*result.answer);
                   return ok;
                 });
  }
  // Receives the output argument of the editors' Change methods. No test here reads it; they look
  // at the resulting prices instead.
  bool changed = false;
};

// Covers one handle that moves between calculation, partial calculation, a price by hand and the
// list price. The order of the blocks matters, since each goes on with what was typed before:
// first nothing, then a purchase price, then a sales price, then a total.
TEST_F(PreisManager, SwitchesAnArticleAmongItsBases) {
  Y_ArtikelEntry& griff = AddArtikel();
  // Read while the handle is still sold by the list, so the comparison calculates a price that is
  // not yet in use. After the switch to calculation the line must cost exactly this.
  const Y_Currency kalkuliert = griff.CreateVglKalkPreisBearbeiter(Mandant, 0)->GetVkPreisBasis();
  EXPECT_GT(kalkuliert, Betrag(7));

  ASSERT_TRUE(griff.SetPreisBasis(Basis::Kalkulation().Get())) << GetMeldungen();
  EXPECT_EQ(Betrag(Grundpreis(griff)), kalkuliert) << "what the comparison has told";
  // Starts from the calculated price, so each of these bases has to bring back 12.50 and the
  // purchase price of 7.00, not take over the calculated amount.
  for (const Basis& basis : {Basis::VKPreisTeilKalk(), Basis::Handeingabe(), Basis::VKPreis()}) {
    SCOPED_TRACE(basis.Get().ToUtf8());
    ASSERT_TRUE(griff.SetPreisBasis(basis.Get())) << GetMeldungen();
    EXPECT_EQ(griff.GetArtikelPreis().GetPreisBasis()->GetAtPreisBasis(), basis);
    EXPECT_EQ(Grundpreis(griff), 12.50);
    EXPECT_EQ(Preis(griff)->GetEkPreis().GetValue(), Betrag(7));
  }

  Y_Error error;
  // From here the purchase price is typed. Changing between the bases must carry the 8.00 along
  // and leave the sales price at 12.50, as it does not follow from the costs in either of them.
  ASSERT_TRUE(Preis(griff)->ChangeEkPreisTo(Betrag(8), true, false, changed, error));
  for (const Basis& basis : {Basis::Handeingabe(), Basis::VKPreis()}) {
    ASSERT_TRUE(griff.SetPreisBasis(basis.Get())) << GetMeldungen();
    EXPECT_EQ(Preis(griff)->GetEkPreis().GetValue(), Betrag(8)) << "typed, " << basis.Get().ToUtf8();
    EXPECT_EQ(Grundpreis(griff), 12.50);
  }

  ASSERT_TRUE(griff.SetPreisBasis(Basis::Handeingabe().Get()));
  // 33.33 belongs to the price by hand. The loop leaves that basis for two others, in both orders,
  // and comes back; neither the list price nor the calculated one may replace what waits there.
  ASSERT_TRUE(Preis(griff)->ChangeVerkaufsPreisTo(Betrag(33.33), changed));
  for (const auto& [erst, dann] :
       {std::pair(Basis::VKPreis(), Basis::Kalkulation()), std::pair(Basis::Kalkulation(), Basis::VKPreis())}) {
    ASSERT_TRUE(griff.SetPreisBasis(erst.Get()) && griff.SetPreisBasis(dann.Get()) &&
                griff.SetPreisBasis(Basis::Handeingabe().Get()));
    EXPECT_EQ(Grundpreis(griff), 33.33) << "by hand again, after " << dann.Get().ToUtf8();
  }
  ASSERT_TRUE(griff.SetPreisBasis(Basis::VKPreis().Get()));
  // The total is agreed while the line is sold by the list, and 33.33 still waits under the price
  // by hand. The newer agreement has to win when that basis returns.
  ASSERT_TRUE(Preis(griff)->ChangeGesamtPreisTo(20, true));
  ASSERT_TRUE(griff.SetPreisBasis(Basis::Handeingabe().Get()));
  EXPECT_EQ(Grundpreis(griff), 20.00) << "what was agreed last, and no part of 33.33";

  Y_KonstruktionsEntry& fenster =
      AddFenster({.typ = Technik::Festfeld});  // by the list it has a price for each material
  ASSERT_TRUE(fenster.SetPreisBasis(Basis::Handeingabe().Get()) &&
              Preis(fenster)->ChangeEkPreisTo(Betrag(21), true, false, changed, NoError()));
  // The window is written to a record and read back while it is sold by the list. The typed
  // purchase price of 21.00 is not in use at that moment, so it is there afterwards only if the
  // record also carries what waits for another basis.
  Y_ExchangeItemClass datei(fenster.LowerClassName());
  ASSERT_TRUE(fenster.SetPreisBasis(Basis::VKPreis().Get()) && fenster.ToExchangeItem(&datei) &&
              fenster.FromExchangeItem(&datei) && fenster.SetPreisBasis(Basis::Handeingabe().Get()));
  EXPECT_EQ(Preis(fenster)->GetEkPreis().GetValue(), Betrag(21));
}

// A handle for 12.50 is sold at twice the price of the list, or calculated with half of its metal lost: 15.32
// for 10.21.
TEST_F(PreisManager, AFormulaAndARateOfWasteAreThereAgainWithTheirBasis) {
  AddArtikel();
  // Looks the handle up each time instead of keeping a reference. Saving and loading below
  // replaces both beleg and posTab, and a reference taken earlier would still mean the entry of
  // the former document.
  const auto griff = [&]() -> IPositionEntry& { return *posTab->pFirst(); };
  // The formula is set while the line is sold by the list, the rate of waste once it is
  // calculated. Each is therefore kept with its own basis, and the loop has to find both again
  // after the line has been away from them.
  ASSERT_TRUE(ChangeFormelTo(griff(), L"VK * 2") && griff().SetPreisBasis(Basis::Kalkulation().Get()));
  auto kalkulation = Preis(griff())->GetPreisBasis()->CreateCopy(nullptr);
  ASSERT_TRUE(kalkulation->SetVerschnittSatz(50) && Preis(griff())->UpdatePreisBasis(std::move(kalkulation)));
  // The first round sends the line alone through a record, the second the whole document through
  // saving and loading. Both happen under the list price, so the rate of waste has to be kept
  // while it is out of use: 10.21 with half as much again is 15.32.
  for (const bool alsDatei : {true, false}) {
    ASSERT_TRUE(griff().SetPreisBasis(Basis::VKPreis().Get())) << GetMeldungen();
    EXPECT_EQ(Grundpreis(griff()), 25.00);
    Y_ExchangeItemClass datei(griff().LowerClassName());
    if (alsDatei) {
      ASSERT_TRUE(griff().ToExchangeItem(&datei) && griff().FromExchangeItem(&datei)) << GetMeldungen();
    } else {
      beleg = &SpeichereUndLade(*beleg);
      posTab = beleg->GetPositionsDaten();
    }
    ASSERT_TRUE(griff().SetPreisBasis(Basis::Kalkulation().Get())) << GetMeldungen();
    EXPECT_EQ(Grundpreis(griff()), 15.32);
  }
  // A total of 20.00 is agreed by hand while the formula still waits under the list price. If it
  // were applied again on the way back, the line would cost 40.00.
  ASSERT_TRUE(griff().SetPreisBasis(Basis::Handeingabe().Get()) && Preis(griff())->ChangeGesamtPreisTo(20, true));
  ASSERT_TRUE(griff().SetPreisBasis(Basis::VKPreis().Get()));
  EXPECT_EQ(Preis(griff())->GetGesamtPreis().GetValue(), Betrag(20)) << "what was agreed last, and not twice as much";
}

// A handle is bought for 8.00 instead of 7.00. All its prices double while it is sold by the list or calculated.
TEST_F(PreisManager, WhatNobodyHasTypedFollowsTheListWhileTheLineHasAnotherBasis) {
  // Answers each renewal with doubled prices: 7.00 becomes 14.00, and 12.50 becomes 25.00. The
  // basis is taken out of the answer, because a record that names one would decide the basis of
  // the line too.
  SetAntwort(L"stocksvc", L"$renew_artikelentry", [](const auto&, Y_ExchangeItemClass& antwort) {
    auto daten = Artikel::CreateDaten(Artikel::Griff);
    for (const auto& [key, preis] : {std::pair(Y_LStringW(L"listenpreis"), 14), {L"ekpreis", 14}, {L"vkpreis", 25}})
      daten->GetItemClass(L"artikeleinzelpreis")->SetItem(key, Betrag(preis));
    daten->ExtractItemAlive(L"preisbasis");  // the line keeps its own
    antwort.AdoptChildsFrom(*daten);
  });
  // Each pair names the basis that is examined and the one the line has while its prices are
  // renewed. What waits must follow the list even so.
  for (const auto& [basis, inzwischen] :
       {std::pair(Basis::Handeingabe(), Basis::VKPreis()), std::pair(Basis::VKPreis(), Basis::Kalkulation())}) {
    SCOPED_TRACE(basis.Get().ToUtf8());
    Y_ArtikelEntry& griff = AddArtikel();
    ASSERT_TRUE(Preis(griff)->ChangeEkPreisTo(Betrag(8), true, false, changed, NoError()));
    ASSERT_TRUE(griff.SetPreisBasis(basis.Get()) && griff.SetPreisBasis(inzwischen.Get()));
    ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && griff.SetPreisBasis(basis.Get())) << GetMeldungen();
    EXPECT_EQ(Grundpreis(griff), 25.00);
    // The typed 8.00 moves in the same proportion as the price it had replaced: 8.00 × 14 / 7 =
    // 16.00. It neither stays at 8.00 nor falls back to the new 14.00.
    EXPECT_EQ(Preis(griff)->GetEkPreis().GetValue(), Betrag(16));
  }
  Y_ArtikelEntry& griff = AddArtikel();
  // The counterpart: a total agreed by hand is not tied to the list. It waits during the renewal
  // and comes back as 20.00, not as 40.00.
  ASSERT_TRUE(griff.SetPreisBasis(Basis::Handeingabe().Get()) && Preis(griff)->ChangeGesamtPreisTo(20, true));
  ASSERT_TRUE(griff.SetPreisBasis(Basis::Kalkulation().Get()) && beleg->AktualisiereAuswertung(nullptr));
  ASSERT_TRUE(griff.SetPreisBasis(Basis::Handeingabe().Get()));
  EXPECT_EQ(Grundpreis(griff), 20.00) << "agreed by hand";

  // A record that names its basis ends a formula, also one that waits for it.
  SetAntwort(L"stocksvc", L"$renew_artikelentry", [](const auto&, Y_ExchangeItemClass& antwort) {
    antwort.AdoptChildsFrom(*Artikel::CreateDaten(Artikel::Griff));
  });
  // The formula is in use in the first round and waits behind the calculation in the second. The
  // answer now names a basis, so in both the line is sold at 12.50 again and not at 25.00.
  for (const Basis& basis : {Basis::VKPreis(), Basis::Kalkulation()}) {
    Y_ArtikelEntry& einer = AddArtikel();
    ASSERT_TRUE(ChangeFormelTo(einer, L"VK * 2") && einer.SetPreisBasis(basis.Get()));
    ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr)) << GetMeldungen();
    EXPECT_EQ(Grundpreis(einer), 12.50) << basis.Get().ToUtf8();
  }
}

// A thousand screws are sold for a round sum, and bought at another price than the list says.
TEST_F(PreisManager, WhatWasTypedIsThereAgainOnceAllElseIsTakenBack) {
  // With 1000 pieces a total rarely makes whole cents for one of them. 123.45 is 0.12345 each; a
  // total formed anew from a price rounded to cents would be 120.00. The typed sum must therefore
  // survive as a sum.
  AddArtikel(Artikel::Schraube).CreateMengenBearbeiter(true)->SetGesamtMenge(1000);
  const auto schrauben = [&]() -> IPositionEntry& { return *posTab->pFirst(); };
  Wuerfel zufall(1);
  // Each round types a new purchase price and a new total, does a few random steps and then takes
  // back basis and discount. It ends in the state the next round starts from, so all rounds can
  // share one line.
  for (int i = 0; i < 200; ++i) {
    const Y_Currency ek = Betrag(zufall.Zahl(1, 20) / 100.0), summe = Betrag(zufall.Zahl(1, 30000) / 100.0);
    ASSERT_TRUE(Preis(schrauben())->ChangeEkPreisTo(ek, true, false, changed, NoError()));
    ASSERT_TRUE(Preis(schrauben())->ChangeGesamtPreisTo(summe.ToDouble(), true));
    // Collects the names of the steps drawn so far. As the sequence is random, the failure message
    // needs them to show which one led there.
    std::string schritte;
    for (int n = zufall.Zahl(1, 5); n > 0; --n) {
      const double prozent = zufall.Eines({10.0, 12.5, 20.0, 100.0, -5.0});
      const Basis basis = zufall.Eines({Basis::Kalkulation(), Basis::VKPreisTeilKalk(), Basis::Handeingabe()});
      // The steps capture the percentage and the basis by reference. That holds because the one
      // drawn is run before this pass of the loop ends. The array is built anew in each pass, so
      // the names carry the values drawn in it.
      const std::pair<std::string, std::function<bool()>> moegliche[] = {
          {std::to_string(prozent) + " %",
           [&] { return Preis(schrauben())->ChangeRabattProzentExternTo(prozent, changed); }},
          {"a cent each", [&] { return Preis(schrauben())->ChangeRabattBetragExternTo(Betrag(0.01), changed); }},
          {basis.Get().ToUtf8(), [&] { return schrauben().SetPreisBasis(basis.Get()); }},
          {"renewed", [&] { return beleg->AktualisiereAuswertung(nullptr); }},
          {"saved", [&] {
             // Both pointers have to change together. The steps that follow reach the screws
             // through posTab and the document through beleg, and would otherwise work on two
             // different documents.
             beleg = &SpeichereUndLade(*beleg);
             posTab = beleg->GetPositionsDaten();
             return true;
           }}};
      const auto& [name, schritt] = moegliche[zufall.Bis(std::size(moegliche))];
      schritte += ", " + name;
      ASSERT_TRUE(schritt()) << schritte << GetMeldungen();
    }
    // The basis goes back before the discount is set to zero. After that nothing but the typed sum
    // and the typed purchase price is left, and both must be exact to the cent whatever was done
    // in between.
    ASSERT_TRUE(schrauben().SetPreisBasis(Basis::VKPreis().Get()));
    ASSERT_TRUE(Preis(schrauben())->ChangeRabattProzentExternTo(0.0, changed));
    EXPECT_EQ(Preis(schrauben())->GetGesamtPreis().GetValue(), summe) << schritte;
    EXPECT_EQ(Preis(schrauben())->GetEkPreis().GetValue(), ek) << schritte;
  }
}

// The article has no price in the list, so the typed 44.00 is the only one there is. It has to
// stay under each basis, also under the calculation, which finds no costs, and it must not turn
// into a purchase price.
TEST_F(PreisManager, WhatIsTypedForAnArticleWithoutAnyPriceStaysWithEachBasis) {
  // Makes such a record with a chosen basis. The sales price can be given alone, while list and
  // purchase price stay at zero, for an article that can be sold by the list but not calculated.
  const auto ohnePreis = [](const Basis& basis, bool ekUpdate, double vkPreis = 0) {
    auto daten = Artikel::CreateDaten(Artikel::Griff);
    for (const Y_LStringW& key : Y_String_Array{L"listenpreis", L"ekpreis", L"vkpreis"})
      daten->GetItemClass(L"artikeleinzelpreis")->SetItem(key, Betrag(key == L"vkpreis" ? vkPreis : 0));
    daten->SetItem(L"preisbasis", basis.Get());
    daten->SetItem(L"ekupdate", ekUpdate);
    return daten;
  };
  const auto addGriff = [&](bool ekUpdate) -> IPositionEntry& {
    auto neu = Y_PosTabEntryFactory::CreateArtikelEntry(posTab);
    Fill(*neu, ohnePreis(Basis::VKPreis(), ekUpdate));
    Verlange(posTab->AddTail(std::move(neu)), "an article");
    Verlange(Preis(*posTab->pLast())->ChangeVerkaufsPreisTo(Betrag(44), changed), "a price");
    return *posTab->pLast();
  };
  IPositionEntry& griff = addGriff(true);
  for (const Basis& basis : {Basis::Handeingabe(), Basis::VKPreis(), Basis::Kalkulation()}) {
    ASSERT_TRUE(griff.SetPreisBasis(basis.Get())) << GetMeldungen();
    EXPECT_EQ(Preis(griff)->GetEinzelPreis().GetValue(), Betrag(44)) << basis.Get().ToUtf8();
  }
  // Passes through each basis named by a renewed record, for both values of ekupdate. The list
  // still has no price, so the record has nothing that could take the place of 44.00. The line is
  // removed after each check.
  for (const bool ekUpdate : {true, false})  // when its module names the basis, also one that it had
    for (const Basis& basis : {Basis::VKPreis(), Basis::Handeingabe(), Basis::Kalkulation()}) {
      IPositionEntry& neuer = addGriff(ekUpdate);
      Y_ErrorLog log;
      ASSERT_TRUE(neuer.UpdateAuswertungsDaten(ohnePreis(basis, ekUpdate).get(), log));
      EXPECT_EQ(Preis(neuer)->GetEinzelPreis().GetValue(), Betrag(44)) << basis.Get().ToUtf8() << " renewed";
      ASSERT_TRUE(posTab->RemoveAt(posTab->GetLastPos()));
    }
  IPositionEntry& verkauft = addGriff(true);  // by now it has a sales price, but is to be calculated from no costs
  Y_ErrorLog log;
  // The new record offers 50.00 as sales price but names the calculation, and that has no costs to
  // start from. The 50.00 is not what the named basis asks for, so the typed price stays.
  ASSERT_TRUE(verkauft.UpdateAuswertungsDaten(ohnePreis(Basis::Kalkulation(), true, 50).get(), log));
  EXPECT_EQ(Preis(verkauft)->GetEinzelPreis().GetValue(), Betrag(44));
  // Leaves the first handle as the only line. The purchase order below is made from the whole
  // document, and its sum has to be that of one article bought for nothing.
  ASSERT_TRUE(posTab->RemoveAt(posTab->GetLastPos()));
  IBeleg& bestellung = Folge(L"Y_AusgehendeBestellung", Folge(L"Y_Auftrag", *beleg));
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(0)) << "what the customer pays";
}

// It is bought for nothing, for 300.00 before the basis is another one, or after: that does not become its price.
TEST_F(PreisManager, AnArticleOnRequestKeepsThePriceThatWasTypedLastHoweverOftenItsBasisChanges) {
  enum class Kauf { Nie, Vorher, Danach };
  // Runs through pairs of bases, also those where both are the same, and through three moments for
  // typing the purchase price. The scoped trace names the combination, since the expectations
  // inside are the same for them.
  for (const Basis& bisher : {Basis::VKPreis(), Basis::Handeingabe()})
    for (const Basis& basis : {Basis::Handeingabe(), Basis::VKPreis(), Basis::VKPreisTeilKalk()})
      for (const Kauf kauf : {Kauf::Nie, Kauf::Vorher, Kauf::Danach}) {
        SCOPED_TRACE((bisher.Get() + L" " + basis.Get()).ToUtf8() + " " + std::to_string(int(kauf)));
        auto neu = Y_PosTabEntryFactory::CreateArtikelEntry(posTab);
        Fill(*neu, AufAnfrage(bisher));
        ASSERT_TRUE(posTab->AddTail(std::move(neu)));
        IPositionEntry& griff = *posTab->pLast();
        const auto kaufe = [&] { return Preis(griff)->ChangeEkPreisTo(Betrag(300), false, false, changed, NoError()); };
        if (kauf == Kauf::Vorher) {
          ASSERT_TRUE(kaufe());
        }
        // 1500 is typed twice in a row, so that entering a price that already stands is covered as
        // well. 872 and 600 then replace it, and each must push out what an earlier pass may have
        // left waiting under either basis.
        for (const double preis : {1500, 1500, 872, 600}) {
          ASSERT_TRUE(Preis(griff)->ChangeVerkaufsPreisTo(Betrag(preis), changed));
          for (const Basis& neue : {basis, bisher, basis, bisher}) {
            ASSERT_TRUE(griff.SetPreisBasis(neue.Get())) << GetMeldungen();
            // Types the purchase price again after the change of basis. Partial calculation is
            // passed over, because there the purchase side is counted from the materials and not
            // typed.
            if (kauf == Kauf::Danach && !neue.IstVKPreisTeilKalk()) {
              ASSERT_TRUE(kaufe());
            }
            EXPECT_EQ(Preis(griff)->GetEinzelPreis().GetValue(), Betrag(preis)) << neue.Get().ToUtf8();
          }
        }
        // Looks at the other side once the sales prices are through: 300.00 where it was bought
        // before or after the change, and nothing otherwise. The typed 1500.00 or 600.00 must not
        // have become its costs.
        EXPECT_EQ(Preis(griff)->GetEkPreis().GetValue(), Betrag(kauf == Kauf::Nie ? 0 : 300));
      }
}

// The accessory hangs on a line of 80.00 and costs 600.00. While it is hidden its price is not
// shown, and the basis changes twice in that time. Once it is shown as a price of its own again,
// the document must come to 80 + 600 = 680.00.
TEST_F(PreisManager, AnAccessoryOnRequestKeepsItsPriceWhenItsBasisChangesWhileItIsHidden) {
  IPositionEntry& position = AddPosition(*beleg, 1, 80);
  auto neu = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
  Fill(*neu, AufAnfrage(Basis::VKPreis()));
  Y_ZubehoerEntry& griff = *neu;
  ASSERT_TRUE(position.AppendZubehoer(std::move(neu)));
  ASSERT_TRUE(Preis(griff)->ChangeEkPreisTo(Betrag(300), true, false, changed, NoError()) &&
              Preis(griff)->ChangeArtikelPreisTo(Betrag(600), changed));
  griff.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
  for (const Basis& basis : {Basis::Handeingabe(), Basis::VKPreis()}) ASSERT_TRUE(griff.SetPreisBasis(basis.Get()));
  griff.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(680));
}

// 600.00 are typed for it, and bought for 300.00; then the price is put right. One day the list has 1,000.00.
TEST_F(PreisManager, AnArticleOnRequestKeepsThePriceThatWasTypedLastUntilTheListHasOne) {
  // The answer below reads both variables by reference, so a test round can change what the list
  // has, or whether the record names a basis, without setting the service again.
  double liste = 0;
  bool mitBasis = false;
  const auto daten = [&] {
    auto griff = Artikel::CreateDaten(Artikel::Griff);
    for (const Y_LStringW& key : Y_String_Array{L"listenpreis", L"ekpreis", L"vkpreis"})
      griff->GetItemClass(L"artikeleinzelpreis")->SetItem(key, Betrag(liste));
    return griff;
  };
  SetAntwort(L"stocksvc", L"$renew_artikelentry", [&](const auto&, Y_ExchangeItemClass& antwort) {
    auto neue = daten();
    if (!mitBasis) neue->ExtractItemAlive(L"preisbasis");
    antwort.AdoptChildsFrom(*neue);
  });
  // Three ways to put the price right: as a sales price, as the price of the article, and as the
  // total of the line. There is one piece, so each of them means 872.00, and each has to replace
  // the 600.00 typed before.
  const std::function<bool(IPositionEntry&)> preise[] = {
      [&](auto& griff) { return Preis(griff)->ChangeVerkaufsPreisTo(Betrag(872), changed); },
      [&](auto& griff) { return Preis(griff)->ChangeArtikelPreisTo(Betrag(872), changed); },
      [&](auto& griff) { return Preis(griff)->ChangeGesamtPreisTo(872, true); }};
  for (const auto& tippe : preise)
    for (const bool genannte : {false, true}) {
      SCOPED_TRACE(testing::Message() << "price " << &tippe - preise << ", module names the basis " << genannte);
      // Keeps a single article in the document, because the expectations below are about the
      // document's sum.
      if (!posTab->IsEmpty()) posTab->RemoveAt(posTab->GetLastPos());
      liste = 0;
      mitBasis = genannte;
      auto neu = Y_PosTabEntryFactory::CreateArtikelEntry(posTab);
      Fill(*neu, daten());
      ASSERT_TRUE(posTab->AddTail(std::move(neu)));
      IPositionEntry& griff = *posTab->pLast();
      ASSERT_TRUE(Preis(griff)->ChangeVerkaufsPreisTo(Betrag(600), changed) &&
                  Preis(griff)->ChangeEkPreisTo(Betrag(300), true, false, changed, NoError()) && tippe(griff));
      // Renews the prices twice and gives a discount of 5 % that is then taken back. As the list
      // still has nothing, the sum has to return to 872.00, neither to 600.00 nor to zero.
      for (const double rabatt : {5.0, 0.0})
        ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && beleg->ChangeInternenRabattTo(rabatt, nullptr));
      EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(872));
      // Now the list has a price. That ends the typed one, which stood only for want of it, so one
      // renewal leads to 1000.00.
      liste = 1000;
      ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr));
      EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(1000));
    }
}

// 400.00, bought at 200.00, and sold for 350.00. Later its module names what it is bought for alone: 300.00.
TEST_F(PreisManager, ATypedSalesPriceEndsAlsoWhereTheNewOneFollowsFromTheCosts) {
  ASSERT_TRUE(posTab->AddTail(ModulFenster(400, false, 0)));
  ASSERT_TRUE(Preis(*posTab->pLast())->ChangeVerkaufsPreisTo(Betrag(350), changed));
  SetAntwort(L"inputsvc", L"$renew_technik_pos", [](const auto&, Y_ExchangeItemClass& antwort) {
    auto daten = Technik::CreateDaten({});
    MitModulPreis(*daten, 600);
    // An empty amount, not zero: the module says nothing about the sales price. It follows from
    // the new purchase price of 300.00 and the gain of 100 %, which makes 600.00. The typed 350.00
    // ends just as it would for a named price.
    daten->SetItem(L"vk_preis", X_Currency());
    antwort.AdoptChildsFrom(*daten);
  });
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(600));
}

TEST_F(PreisManager, WithoutASchemeACalculationFallsBackToAPriceByHand) {
  Y_ArtikelEntry& griff = AddArtikel();
  // Puts an empty scheme in place directly, without ChangeKalkulationsSchemaTo, so that the two
  // manager calls below are the first to meet it.
  const_cast<Y_KalkSchema&>(beleg->GetKalkulationsSchema()) = {};
  Y_ArtikelPreis& preis = griff.GetDaten().m_artikelPreis;
  Basis art = Basis::Kalkulation();
  // The change is refused as a whole: false comes back and the handle keeps its list price.
  EXPECT_FALSE(Y_ArtikelEntryPreisManager(&griff).ChangePreisBasisTo(preis, art, griff.GetArtikelZeit()));
  EXPECT_EQ(preis.GetPreisBasis()->GetAtPreisBasis(), Basis::VKPreis());

  // This call succeeds although the calculation is impossible. It writes the basis it has really
  // used back into art, so a caller has to read art afterwards and not rely on what it asked for.
  // The missing scheme is reported as well.
  ASSERT_TRUE(Y_ArtikelEntryPreisManager(&griff).CreatePreisBasis(preis, art, griff.GetArtikelZeit()));
  EXPECT_EQ(art, Basis::Handeingabe());
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KALKSCHEMA_MISSING"));
}

TEST_F(PreisManager, ASchemeWithoutAPriceIsToldAndMakesNothingFree) {
  // Loads the German texts, because the test compares the message itself and not just its key.
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Y_ArtikelEntry& griff = AddArtikel();
  AddFenster({.typ = Technik::Haustuer});
  AddFenster({.farbig = true});  // by its price table
  AddArtikel();
  // The first handle is the line that is calculated by the test's own choice; the last one stays
  // on its list price, so that a later switch to the calculation can be refused. The sum taken
  // afterwards is the one that must survive the bad scheme.
  ASSERT_TRUE(griff.SetPreisBasis(Basis::Kalkulation().Get()) && beleg->AktualisiereAlles());
  const Y_Currency summe = beleg->GetBelegPositionsSumme(Mandant);
  const Y_KalkSchema bisher = beleg->GetKalkulationsSchema();
  Y_KalkSchema schema = bisher;  // a gain of 120 % of the price that contains it
  // The share refers to the price that already contains it, so with costs of 100 the price would
  // have to satisfy P = 100 + 1.2 P. That gives -500: from 100 % upwards no usable price exists.
  schema.GetKalkZuschlagIterator().emplace_back(Y_AtKalkZuschlagArt::VerkaufsPreis(), L"Gewinn", 120);
  // False is the answer, yet the lines below are priced with the new scheme: the last handle
  // cannot be switched to calculation, nor the windows' evaluation changed. That lasts until the
  // former scheme is set again at the end.
  EXPECT_FALSE(beleg->ChangeKalkulationsSchemaTo(schema, nullptr));
  EXPECT_TRUE(errors.Has(L"Mit dem Kalkulationsschema „STANDARD“ lässt sich kein Preis berechnen.")) << GetMeldungen();
  EXPECT_FALSE(posTab->pLast()->SetPreisBasis(Basis::Kalkulation().Get()));
  Y_AuswertungsWechselSettings fenster;
  fenster.SetWithKonstruktionen(true);
  EXPECT_FALSE(beleg->ChangeBelegAuswertungTo(fenster, nullptr));
  // Renewing still succeeds here. The lines keep the amounts they had, so the sum is the old one
  // and nothing becomes free, while the calculated handle is marked with an error.
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), summe);
  EXPECT_TRUE(griff.GetArtikelPreis().GetPreisBasis()->HasError());
  // Setting the former scheme and renewing is enough to clear the mark; the line needs no repair
  // by hand.
  ASSERT_TRUE(beleg->ChangeKalkulationsSchemaTo(bisher, nullptr) && beleg->AktualisiereAuswertung(nullptr));
  EXPECT_FALSE(griff.GetArtikelPreis().GetPreisBasis()->HasError());
}

// The two calls to RenewPreisBasis differ in their fourth argument alone. With false the typed
// 9.00 outlives the renewal, with true the 7.00 of the list takes its place.
TEST_F(PreisManager, ARenewalKeepsATypedPurchasePriceUnlessItIsNew) {
  Y_ArtikelEntry& griff = AddArtikel();
  Y_ArtikelPreis& preis = griff.GetDaten().m_artikelPreis;
  ASSERT_TRUE(preis.ChangeEkPreisTo(Betrag(9), true, false, changed, NoError()));
  Y_ArtikelEntryPreisManager manager(&griff);
  ASSERT_TRUE(manager.RenewPreisBasis(preis, Basis::VKPreis(), false, false, griff.GetArtikelZeit()));
  EXPECT_EQ(preis.GetEKPreis(Mandant), Betrag(9));
  ASSERT_TRUE(manager.RenewPreisBasis(preis, Basis::VKPreis(), false, true, griff.GetArtikelZeit()));
  EXPECT_EQ(preis.GetEKPreis(Mandant), Betrag(7));
}

// Two ways to a price. The first window is found in the table at 500. The second is built up from
// its materials: 4 m of frame for 40.00 and 1 m² of glass for 50.00 make the 90.00, and working
// time comes on top.
TEST_F(PreisManager, AWindowIsLookedUpOrCalculatedFromItsMaterials) {
  EXPECT_EQ(Grundpreis(AddFenster({.breite = 1200, .hoehe = 1400})), 500);
  const auto fest = Preis(AddFenster({.typ = Technik::Festfeld}));
  EXPECT_EQ(fest->GetEpEinkaufsPreis().GetValue(), Betrag(90));
  EXPECT_EQ(fest->GetEpGlasMaterialPreis().GetValue(), Betrag(50));
  EXPECT_GT(fest->GetEpLohnKosten().GetValue(), Betrag(0));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(PreisManager, WhatWasPartlyCalculatedIsSoldAtWhatItIsBoughtFor) {
  IPosExtensionEntry& farbe = *AddFenster({.farbig = true}).GetPosExtensionListe()->pFirst();
  IPositionEntry& fenster = AddFenster();
  // Both go through the partial calculation first, which counts materials. Afterwards the price
  // has to be the purchase price of the table, half of the sales price: 25 of 50 for the colour
  // and 150 of 300 for the window.
  for (const Basis& basis : {Basis::VKPreisTeilKalk(), Basis::EKPreis()})
    ASSERT_TRUE(farbe.SetPreisBasis(basis.Get()) && fenster.SetPreisBasis(basis.Get())) << GetMeldungen();
  EXPECT_EQ(Grundpreis(farbe), 25);
  EXPECT_EQ(Grundpreis(fenster), 150);  // its material costs 90.00
}

TEST_F(PreisManager, ASurchargeWithoutASalesPriceIsFreeInAPartialCalculation) {
  const Y_KonstruktionsEntry& kalkuliert = AddFenster({.typ = Technik::Festfeld});
  // Borrowed from the first window, which stays in posTab and so outlives the manager. The colour
  // is of another window, and both calls get the same materials.
  IAuswerteBasis* const material = kalkuliert.GetArtikelPreis().GetAuswerteBasis();
  Y_PosExtensionEntryPreisManager manager(AddFenster({.farbig = true}).GetPosExtensionListe()->pFirst());
  // The second argument is left empty, so no sales price is given. The full calculation then finds
  // one from the costs, while the partial one has none to keep and ends at zero.
  EXPECT_GT(manager.CreateKalkPreisBasis(material, {})->GetVkPreis(), Betrag(0));
  EXPECT_EQ(manager.CreateTeilKalkPreisBasis(material, {})->GetVkPreis(), Betrag(0));
}

// A variant is priced as its own window minus its base, part by part, and takes over the base's
// discounts. Being 1500 wide instead of 1000 costs 100 more, and 90.00 after the 10 % of the base.
TEST_F(PreisManager, AVariantCostsWhatItHasBeyondItsBase) {
  IPositionEntry& fenster = AddFenster();
  ASSERT_TRUE(Preis(fenster)->ChangeRabattProzentExternTo(10.0, changed));
  IPositionEntry& breiter = AddVariante(fenster, {.breite = 1500.0});
  EXPECT_EQ(Grundpreis(breiter), 100);
  EXPECT_EQ(Preis(breiter)->GetEinzelPreis().GetValue(), Betrag(90)) << "with the discount of the base";

  // Three more bases: one with a shutter, one given away at 100 % discount, and a high one with a
  // shutter and 10 % off the window itself.
  IPositionEntry &mitRollladen = AddFenster({.mitRollladen = true}), &geschenkt = AddFenster(),
                 &hoch = AddFenster({.hoehe = 1750, .mitRollladen = true});
  ASSERT_TRUE(Preis(geschenkt)->ChangeRabattProzentExternTo(100.0, changed) &&
              Preis(hoch)->ChangeRabattProzentExternTo(10.0, changed));
  // Colour and shutter together bring a further 20.00, which is discounted like the colour: (50 +
  // 20) × 0.9 + 100 = 163. In the high window 140 × 0.9 = 126 is the window's share, and the
  // shutter grows from 175 to 218.75 at 100.00 a square metre. For the free window the 80.00 more
  // vanish, and 1.5 m² of shutter remain.
  const struct {
    IPositionEntry& basis;
    Technik::Aenderung aenderung;
    double mehr;
  } faelle[] = {{fenster, {.farbig = true}, 45},
                {fenster, {.hoehe = 1500.0, .farbig = true}, 117},
                {fenster, {.farbig = true, .mitRollladen = true}, 163},  // the shutter has no discount
                {mitRollladen, {.hoehe = 1500.0}, 130},
                {mitRollladen, {.mitRollladen = false}, -100},
                {hoch, {.breite = 1250.0}, 126 + 218.75 - 175},
                {geschenkt, {.hoehe = 1500.0, .mitRollladen = true}, 150}};
  for (const auto& [basis, aenderung, mehr] : faelle)
    EXPECT_EQ(Preis(AddVariante(basis, aenderung))->GetEinzelPreis().GetValue(), Betrag(mehr));

  IPositionEntry &fest = AddFenster({.typ = Technik::Festfeld}),
                 &hohes = AddFenster({.typ = Technik::Festfeld, .hoehe = 2000});
  // These windows are calculated from materials and working time, so there is no table price to
  // expect. The difference is compared with that of two separate windows. Rounded steps may differ
  // by a few cents, hence the tolerance.
  EXPECT_NEAR(Grundpreis(AddVariante(fest, {.hoehe = 2000.0})), Grundpreis(hohes) - Grundpreis(fest), 0.05);
}

// Compares a quote, which contains the window and its variant, with the order in which the variant
// is chosen. Both must come to the same sum, as the window plus its difference is what the
// customer takes.
TEST_F(PreisManager, WhoChoosesAVariantPaysWhatItWasOfferedAt) {
  const auto summe = [&](IBeleg& einer) {
    Verlange(einer.AktualisiereAlles(), "totals");
    return einer.GetBelegPositionsSumme(Mandant);
  };
  using Schritt = std::function<void(Y_KonstruktionsEntry&)>;
  // What may happen to the window: nothing, another basis, a typed price, a discount, or its
  // shutter hidden. Each is done once before the variant exists and once after, for a window
  // priced by table and for a calculated one.
  const Schritt schritte[] = {
      [](auto&) {},
      [](auto& fenster) { fenster.SetPreisBasis(Basis::Handeingabe().Get()); },
      [](auto& fenster) { fenster.SetPreisBasis(Basis::Kalkulation().Get()); },
      [this](auto& fenster) { Preis(fenster)->ChangeArtikelPreisTo(Betrag(250), changed); },
      [this](auto& fenster) { Preis(fenster)->ChangeRabattProzentExternTo(33.0, changed); },
      [](auto& fenster) {
        fenster.GetPosExtensionListe()->pLast()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
      }};
  for (const Y_ID& typ : {Technik::Fenster, Technik::Festfeld})
    for (const Schritt& schritt : schritte)
      for (const bool vorher : {true, false}) {
        SCOPED_TRACE(typ.ToString().ToUtf8() + " " + std::to_string(&schritt - schritte) + (vorher ? "" : " later"));
        IBeleg &angebot = Neu(L"Y_Angebot"), &auftrag = Neu(L"Y_Auftrag");
        // The helpers append to posTab, so it has to point to the new quote before the window is
        // added.
        posTab = angebot.GetPositionsDaten();
        Y_KonstruktionsEntry& fenster = AddFenster({.typ = typ, .mitRollladen = true});
        if (vorher) schritt(fenster);
        IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0, .farbig = true});
        if (!vorher) schritt(fenster);
        Y_PositionsListe gewaehlt;
        gewaehlt.AddTail(&variante);
        ASSERT_TRUE(auftrag.KopierePositionen(gewaehlt, {})) << GetMeldungen();
        EXPECT_EQ(summe(auftrag), summe(angebot));

        const Y_Currency erste = summe(auftrag);
        // Copies the variant into the same order a second time, now with an agreed 60.00. The
        // order then holds two lines, so the sum of the first is subtracted before comparing.
        ASSERT_TRUE(Preis(variante)->ChangeArtikelPreisTo(Betrag(60), changed) &&
                    auftrag.KopierePositionen(gewaehlt, {}));
        EXPECT_EQ(summe(auftrag) - erste, summe(angebot)) << "the variant has an agreed price";
        // Setting the internal discount to zero ends agreed prices in both documents. The two
        // lines of the order are then equal again, and each costs as much as the whole quote.
        for (IBeleg* einer : {&angebot, &auftrag}) ASSERT_TRUE(einer->ChangeInternenRabattTo(0.0, nullptr));
        EXPECT_EQ(summe(auftrag), summe(angebot) + summe(angebot)) << "it has ended";
      }
}

// The colour and the shutter of the window cost 50.00 and 100.00 more, and 20.00 for both. All are offered as options,
// at another price, free with the window, or there are two of each; then also with its variant.
TEST_F(PreisManager, AVariantIsComparedWithWhatItsWindowCostsNow) {
  // The window has three parts: the colour for 50.00, the shutter for 100.00, and one for 20.00
  // that exists only where both are present. Each step below is applied to all three.
  const auto alsOption = [](auto& teil) { teil.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()); };
  const auto umsonst = [](auto& teil) { teil.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get()); };
  const auto getippt = [this](auto& teil) { Preis(teil)->ChangeVerkaufsPreisTo(Betrag(30), changed); };
  // Types a price of zero and brings the line up to date before the part is hidden. Hidden parts
  // that had a price and those that already had none must give the same result.
  const auto erstGratis = [this, umsonst](auto& teil) {
    Preis(teil)->ChangeVerkaufsPreisTo(Betrag(0), changed);
    Update(*posTab->pFirst());
    umsonst(teil);
  };
  const auto rabattiert = [this](auto& teil) { Preis(teil)->ChangeRabattProzentExternTo(10, changed); };
  // Two ways to have two of a part: by its number of pieces, or by its total quantity. For the
  // same change, a window 2 m high, both lead to 360.
  const auto doppelt = [](auto& teil) { teil.SetStueck(2); };
  const auto beidseitig = [](auto& teil) { teil.CreateMengenBearbeiter(true)->SetGesamtMenge(2); };
  // Without its colour the variant also loses the part for both: typed at 30.00 each that is -60,
  // with 10 % off it is -(50 + 20) × 0.9 = -63, and with two of each -140. As options the parts do
  // not count in the window, so a variant that has the shutter pays 100 for it. At 2 m the window
  // costs 160 more, and two shutters 2 × 100.
  const struct {
    std::function<void(IPosExtensionEntry&)> schritt;
    Technik::Aenderung aenderung;
    double mehr;
  } faelle[] = {{alsOption, {.farbig = false}, 100},
                {alsOption, {.mitRollladen = false}, 50},
                {alsOption, {.farbig = false, .mitRollladen = false}, 0},
                {getippt, {.farbig = false}, -60},
                {rabattiert, {.farbig = false}, -63},
                {umsonst, {.mitRollladen = false}, 0},
                {umsonst, {.hoehe = 2000.0}, 160},
                {erstGratis, {.hoehe = 2000.0}, 160},
                {doppelt, {.mitRollladen = false}, -240},
                {doppelt, {.hoehe = 2000.0}, 360},
                {beidseitig, {.hoehe = 2000.0}, 360},
                {beidseitig, {.farbig = false}, -140}};
  for (const auto& basis : {Basis::VKPreis(), Basis::Handeingabe(), Basis::Kalkulation()})
    for (const auto& [schritt, aenderung, mehr] : faelle)
      for (const bool vorher : {true, false}) {
        // The expected amounts for another height come from the price table, which a calculation
        // by materials does not use.
        if (basis == Basis::Kalkulation() && !aenderung.hoehe.IsNull()) continue;  // by its materials
        SCOPED_TRACE(basis.Get().ToUtf8() + " " + std::to_string(&mehr - &faelle[0].mehr) + (vorher ? "" : " later"));
        IBeleg& angebot = Neu(L"Y_Angebot");
        posTab = angebot.GetPositionsDaten();
        Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true});
        fenster.SetPreisBasis(basis.Get());
        // Either the variant exists first and has to follow each change of its window, or it is
        // created from a window that is already changed. Both orders have to end at the same
        // price.
        IPositionEntry* variante = vorher ? nullptr : &AddVariante(fenster, aenderung);
        for (IPosExtensionEntry* teil : *fenster.GetPosExtensionListe()) schritt(*teil);
        Update(fenster);
        if (vorher) variante = &AddVariante(fenster, aenderung);
        Update(*variante);
        EXPECT_EQ(Preis(*variante)->GetEinzelPreis().GetValue(), Betrag(mehr));
        ASSERT_TRUE(angebot.AktualisiereAlles());
        EXPECT_EQ(Waehle(*variante).GetBelegPositionsSumme(Mandant), angebot.GetBelegPositionsSumme(Mandant));
      }
}

TEST_F(PreisManager, AWorkingTimeTypedForAWindowIsAlsoThatOfItsVariant) {
  Y_KonstruktionsEntry& fenster = AddFenster();
  ASSERT_TRUE(fenster.SetPreisBasis(Basis::Kalkulation().Get()));
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 2000.0});
  // Both prices are kept from before the change: the window's must grow, the variant's difference
  // must not.
  const Y_Currency mehr = Preis(variante)->GetEinzelPreis().GetValue(), vorher = Preis(fenster)->GetEinzelPreis();
  Y_EinzelZeit einpassen = fenster.GetArtikelZeit().GetEinzelZeiten().front();
  // A copy of a time the window already has, marked as not coming from its technical data. Added
  // as a second entry it raises the window's costs. The variant is charged with the same extra
  // time, so it cancels out in the difference.
  einpassen.SetAusTechnik(false);
  ASSERT_TRUE(fenster.CreateZeitenBearbeiter()->AddTail(einpassen));
  Update(fenster);
  EXPECT_GT(Preis(fenster)->GetEinzelPreis().GetValue(), vorher);
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), mehr);
}

TEST_F(PreisManager, AnAgreedPriceOfAVariantHoldsWhenItIsRenewedAndWhenItIsChosen) {
  // The second change is chosen because it costs nothing more: a width of 900 has the same price
  // as 1000. The typed 120.00 must hold even where the calculated difference is zero.
  const Technik::Aenderung andere{.hoehe = 1500.0, .farbig = true}, gleichTeure{.breite = 900.0};
  for (const auto& [typ, aenderung, basis, alsFormel] :
       {std::tuple(Technik::Fenster, andere, Basis::Handeingabe(), false),
        {Technik::Fenster, andere, Basis(), false},
        {Technik::Fenster, andere, Basis(), true},
        {Technik::Fenster, gleichTeure, Basis(), false},
        {Technik::Festfeld, andere, Basis(), false},
        {Technik::Festfeld, andere, Basis(), true}}) {
    Y_KonstruktionsEntry& fenster = AddFenster({.typ = typ, .mitRollladen = true});
    // A default Basis in the table of cases means that the window keeps the one it was created
    // with.
    if (basis.IstHandEingabe()) fenster.SetPreisBasis(basis.Get());
    IPositionEntry& variante = AddVariante(fenster, aenderung);
    // "VK * 0 + 120" gives 120 whatever the difference is. So the formula can be compared with a
    // typed price by the same expectation, although it is worked out anew each time.
    ASSERT_TRUE(alsFormel ? ChangeFormelTo(variante, L"VK * 0 + 120")
                          : Preis(variante)->ChangeVerkaufsPreisTo(Betrag(120), changed));
    ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr)) << GetMeldungen();
    // Renewing came first; now the window itself becomes cheaper, as its shutter is hidden. A
    // price that is only a difference would move here, an agreed one stays at 120.00.
    fenster.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
    Update(fenster);
    EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(120));

    IBeleg& auftrag = Waehle(variante);
    const Y_Currency summe = auftrag.GetBelegPositionsSumme(Mandant);
    ASSERT_TRUE(auftrag.ChangeInternenRabattTo(12.0, nullptr) && auftrag.ChangeInternenRabattTo(0.0, nullptr));
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), summe) << "a discount that is given and taken back";
  }
}

// It is 80.00 dearer without the colour for 50.00 and with a shutter for 93.75, and has 10 % for itself.
TEST_F(PreisManager, WhatWasAgreedForAWindowOrItsQuoteEndsForAVariantToo) {
  // Four things that can be agreed for the window, its colour or the whole quote, or end again.
  // They are run in pairs, the first before the variant is created and the second after, so an
  // agreement may already be there when the base prices are recorded.
  const std::function<bool(Y_KonstruktionsEntry&)> schritte[] = {
      [this](auto& fenster) { return Preis(fenster)->ChangeArtikelPreisTo(Betrag(1000), changed); },
      [this](auto& fenster) {
        return Preis(*fenster.GetPosExtensionListe()->pFirst())->ChangeArtikelPreisTo(Betrag(20), changed);
      },
      [this](auto&) { return beleg->ChangeInternenRabattTo(12.0, nullptr); },
      [this](auto&) { return beleg->AktualisiereAuswertung(nullptr); }};
  for (const auto& erster : schritte)
    for (const auto& zweiter : schritte) {
      // The two digits are the indexes of the first and the second step.
      SCOPED_TRACE(std::to_string(&erster - schritte) + std::to_string(&zweiter - schritte));
      beleg = &Neu(L"Y_Angebot");
      posTab = beleg->GetPositionsDaten();
      Y_KonstruktionsEntry& fenster = AddFenster({.breite = 750, .farbig = true});
      ASSERT_TRUE(erster(fenster));
      IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1250.0, .farbig = false, .mitRollladen = true});
      ASSERT_TRUE(zweiter(fenster) && Preis(variante)->ChangeRabattProzentExternTo(10, changed));
      Update(fenster);
      // Ends what was agreed for the window, its colour and the quote, while the variant keeps its
      // own 10 %: (80 - 50 + 93.75) × 0.9 = 111.375, which appears as 111.37. The shutter's 93.75
      // are 0.75 m × 1.25 m at 100.00.
      ASSERT_TRUE(beleg->ChangeInternenRabattTo(0.0, nullptr)) << GetMeldungen();
      EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(111.37));
      IBeleg& auftrag = Waehle(variante);
      for (const double rabatt : {5.0, 0.0}) ASSERT_TRUE(auftrag.ChangeInternenRabattTo(rabatt, nullptr));
      // The window with its colour is 350.00 again, and the variant adds its 111.37. A discount
      // that comes and goes in the order may not move this by a cent.
      EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(461.37));
    }
}

TEST_F(PreisManager, AnAgreedPriceOfAWindowEndsForItsVariantToo) {
  IPositionEntry& fenster = AddFenster();
  ASSERT_TRUE(Preis(fenster)->ChangeArtikelPreisTo(Betrag(1000), changed));
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 2000.0});
  // The window is back at its table price of 300.00, so the variant must no longer be measured
  // against the agreed 1000.00.
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && beleg->ChangeInternenRabattTo(0.0, nullptr)) << GetMeldungen();
  IBeleg& auftrag = Waehle(variante);
  for (const double rabatt : {0.0, 5.0, 0.0}) {
    ASSERT_TRUE(auftrag.ChangeInternenRabattTo(rabatt, nullptr));
    // A chosen window of 2 m costs 460.00 by the table, thus 4.6 for each percent: 460.00, 437.00
    // with 5 % off, and 460.00 again.
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(4.6 * (100 - rabatt)));
  }
}

// 300.00 for the window; 80.00 more for the variant and 50.00 for its colour; all less 12 %. Then 240.00 are agreed for
// the window.
TEST_F(PreisManager, AVariantGivesUpTheDiscountOfItsQuoteWithItsWindow) {
  IPositionEntry &fenster = AddFenster(), &variante = AddVariante(fenster, {.hoehe = 1500.0, .farbig = true});
  ASSERT_TRUE(beleg->ChangeInternenRabattTo(12.0, nullptr) && beleg->AktualisiereAuswertung(nullptr));
  // (80 + 50) × 0.88 = 114.40: the discount of the quote is on the window's difference and on the
  // colour alike.
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(114.40));
  ASSERT_TRUE(Preis(fenster)->ChangeArtikelPreisTo(Betrag(240), changed));
  Update(fenster);
  // 240.00 instead of 300.00 is a discount of 20 % on the window, and it replaces the 12 % there:
  // 80 × 0.8 = 64. The colour belongs to the variant alone and keeps the 12 % of the quote: 50 ×
  // 0.88 = 44.
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(64 + 44));
}

// 80.00 more for the window, and 50.00 for its shutter, which has a discount of 20 %
TEST_F(PreisManager, AVariantKeepsTheDiscountsOfItsPartsWhenWhatWasAgreedForItsWindowEnds) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true});
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
  for (IPosExtensionEntry* const teil : *fenster.GetPosExtensionListe())
    ASSERT_TRUE(Preis(*teil)->ChangeRabattProzentExternTo(20, changed));
  ASSERT_TRUE(Preis(fenster)->ChangeArtikelPreisTo(Betrag(250), changed));
  Update(fenster);
  // Ends the 250.00 agreed for the window, but not the discounts typed for its parts. The
  // difference is therefore 80.00 in full and 80 % of the 50.00 for half a square metre more of
  // shutter.
  ASSERT_TRUE(beleg->ChangeInternenRabattTo(0.0, nullptr));
  Update(fenster);
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(80 + 40));
}

// 80.00 more for the window. Its colour costs 50.00, or has no price, until one is typed.
TEST_F(PreisManager, AVariantHasThePriceThatIsTypedForTheColourOfItsWindow) {
  for (const double farbPreis : {50.0, 0.0}) {
    // Changes the colour's price both in the window's own record and in what the module answers
    // for the variant. They have to agree, otherwise the variant would differ in its colour as
    // well.
    const auto mitFarbe = [&](Y_ExchangeItemClass& daten) {
      Y_ExchangeItemClass& farbe = *daten.GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0);
      for (const Y_LStringW& key : Y_String_Array{L"l_preis", L"ek_preis", L"vk_preis"})
        farbe.SetItem(key, Betrag(farbPreis));
    };
    NachModul(mitFarbe);
    auto daten = Technik::CreateDaten({.farbig = true});
    mitFarbe(*daten);
    Y_KonstruktionsEntry& fenster = AddMitDaten(std::move(daten));
    IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
    // Whatever is typed for the colour, zero included, holds for window and variant alike and
    // cancels out. What remains is the 80.00 for the height.
    for (const double preis : {0.0, 60.0}) {
      ASSERT_TRUE(Preis(*fenster.GetPosExtensionListe()->pFirst())->ChangeVerkaufsPreisTo(Betrag(preis), changed));
      Update(fenster);
      EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(80));
    }
  }
}

// 80.00 more for the window, 50.00 less for its colour
TEST_F(PreisManager, AColourThatOnlyTheVariantHasForNothingStaysFree) {
  // Only the module's answers are altered, so the window keeps its colour at 50.00 while the
  // variant has it for nothing. The difference must not be filled up with the window's price: 80 -
  // 50 = 30.
  NachModul([](Y_ExchangeItemClass& daten) {
    for (const Y_LStringW& key : Y_String_Array{L"l_preis", L"ek_preis", L"vk_preis"})
      daten.GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0)->SetItem(key, Betrag(0));
  });
  IPositionEntry& variante = AddVariante(AddFenster({.farbig = true}), {.hoehe = 1500.0});
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(30));
}

// 80.00 more for the window, for which a group with 10 % was chosen
TEST_F(PreisManager, AColourWithoutADiscountHasNoneInAVariantEither) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  const Y_Rabattschema& rabatte = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
  // The scheme has to be set first, since the discount group chosen for the window belongs to it.
  // The last call, which names no percentage, leaves the colour without a discount, so 10 % comes
  // off the 80.00 alone.
  ASSERT_TRUE(beleg->ChangeRabattSchemaTo(rabatte, {}, nullptr) &&
              Preis(fenster)->ChangeRabattProzentExternTo(Stammdaten::RabattGruppe, changed) &&
              Preis(*fenster.GetPosExtensionListe()->pFirst())->ChangeRabattProzentExternTo(changed));
  EXPECT_EQ(Preis(AddVariante(fenster, {.hoehe = 1500.0}))->GetEinzelPreis().GetValue(), Betrag(72));
}

// 80.00 more for the window, and 50.00 for its shutter
TEST_F(PreisManager, TheFormulasOfAWindowAndItsShutterHoldForAVariantToo) {
  Y_KonstruktionsEntry& fenster = AddFenster({.mitRollladen = true});
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
  const auto kostet = [&](IPosTabEntry& entry, const Y_LStringW& formel) {
    Verlange(ChangeFormelTo(entry, formel), "a formula");
    Update(fenster);
    return Preis(variante)->GetEinzelPreis().GetValue();
  };
  // Taken before the window gets its formula and written back afterwards, unchanged. That must not
  // count as a formula typed for the variant, or it would stop following its window.
  auto unveraendert = Preis(variante)->GetPreisBasis()->CreateCopy(nullptr);  // a dialog has both open
  // The formula is applied to both sides of the difference: (2 × 380 - 7) - (2 × 300 - 7) = 160.
  // The fixed 7 cancels out, and the shutter adds its 50.00 untouched.
  EXPECT_EQ(kostet(fenster, L"VK*2-7"), Betrag(2 * 80 + 50));
  ASSERT_TRUE(unveraendert->SetVerkaufsPreisFormel(unveraendert->GetVkPreisFormel()) &&
              Preis(variante)->UpdatePreisBasis(std::move(unveraendert)));
  EXPECT_EQ(kostet(*fenster.GetAnbauten().at(0), L"VK*3"), Betrag(2 * 80 + 3 * 50));
  IBeleg& auftrag = Waehle(variante);
  ASSERT_TRUE(auftrag.AktualisiereAuswertung(nullptr) && auftrag.AktualisiereAlles()) << GetMeldungen();
  // In the order there is no difference any more, so the 7 counts: 753.00 for the window and three
  // times 150.00 for the shutter make 1203.00.
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(2 * 380 - 7 + 3 * 150));
}

TEST_F(PreisManager, AVariantFollowsADiscountOfItsWindowAndLosesNoCentWhenItIsChosen) {
  IPositionEntry &fenster = AddFenster(), &variante = AddVariante(fenster, {.hoehe = 1500.0, .farbig = true});
  // The typed 107.50 does not change what the variant costs beyond its base, but the discount
  // does: (80 + 50) × 0.67 = 87.10.
  ASSERT_TRUE(Preis(fenster)->ChangeVerkaufsPreisTo(Betrag(107.50), changed) &&
              Preis(fenster)->ChangeRabattProzentExternTo(33, changed));
  Update(fenster);
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(87.10));
  // With the 33 % of the window, 44.78 comes to 30.0026, so 30.00. The window's 107.50 comes to
  // 72.025 and is shown as 72.02. Rounding the sum of both only once would risk a cent.
  ASSERT_TRUE(Preis(variante)->ChangeVerkaufsPreisTo(Betrag(44.78), changed));
  IBeleg& auftrag = Waehle(variante);
  for (const double rabatt : {5.0, 0.0}) ASSERT_TRUE(auftrag.ChangeInternenRabattTo(rabatt, nullptr));
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(72.02 + 30));
}

TEST_F(PreisManager, WhatWasAgreedForTheInstallationOfAColourStaysThatWhenAVariantIsChosen) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
  Y_Error error;
  // Here the third argument is true, unlike in the other calls of ChangeEkPreisTo in these tests.
  // The amount then counts as the purchase price and also as that of the installation, and the
  // colour of the chosen variant must show 42.00 under both components.
  ASSERT_TRUE(
      Preis(*fenster.GetPosExtensionListe()->pFirst())->ChangeEkPreisTo(Betrag(42), true, true, changed, error));
  Update(fenster);
  const IPosTabEntry& farbe = *Waehle(variante).GetPositionsDaten()->pFirst()->GetPosExtensionListe()->pFirst();
  for (const auto komponente : {Y_PreisKomponente::EinkaufsPreis, Y_PreisKomponente::MontageEinkaufsPreis})
    EXPECT_EQ(farbe.GetArtikelPreis().GetKosten(Mandant, komponente), Betrag(42));
}

// The window costs 300.00, its shutter 100.00, and the variant half of that shutter and 80.00 more.
TEST_F(PreisManager, TheShutterOfAChosenVariantIsTaxedAndDiscountedAsThatOfItsWindow) {
  Y_KonstruktionsEntry& fenster = AddFenster({.mitRollladen = true});
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
  // These settings are made after the variant was created, and on the window and its shutter only.
  // The variant has to find them when it is chosen.
  fenster.SetMwst(Stammdaten::Mwst7);
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  rollladen.SetKundenRabattFaehig(false);
  Y_Error error;  // its supplier asks for 42.00 a square metre, not 50.00
  ASSERT_TRUE(Preis(rollladen)->ChangeEkPreisTo(Betrag(42), true, false, changed, error));
  IRTFStream text;
  text.SetText(L"Motor links");
  ASSERT_TRUE(rollladen.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()) && rollladen.SetLangText(text, Mandant));
  Update(fenster);
  IBeleg& auftrag = Waehle(variante);
  // 300 + 80 for the window and 1.5 m² × 100 for the shutter make 530.00, all with the 7 % of the
  // window.
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1.07 * 530)) << "not 19 % on its shutter";
  IPosTabEntry& gewaehlter = *auftrag.GetPositionsDaten()->pFirst()->GetPosExtensionListe()->pFirst();
  // The typed purchase price is one for a square metre, not a fixed sum: the larger shutter costs
  // 1.5 × 42 = 63.00.
  EXPECT_EQ(Preis(gewaehlter)->GetEkPreis().GetValue(), Betrag(1.5 * 42));
  EXPECT_FALSE(gewaehlter.IsKundenRabattFaehig());
  EXPECT_TRUE(gewaehlter.GetLangText(text, Mandant));
  EXPECT_EQ(text.GetText(L" "), L"Motor links");
}

// A shutter that is offset takes the tax of its window, 7 %, although 19 % was set for it. Its own
// rate has to be kept beside that and copied into the order, or showing its price again could not
// bring it back.
TEST_F(PreisManager, AnOffsetShutterOfAChosenVariantGetsItsOwnVatBackWhenItIsShownAgain) {
  Y_KonstruktionsEntry& fenster = AddFenster({.mitRollladen = true});
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
  fenster.SetMwst(Stammdaten::Mwst7);
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  rollladen.SetMwst(Stammdaten::Mwst19);
  rollladen.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  Update(fenster);
  const IPositionEntry& gewaehlte = *Waehle(variante).GetPositionsDaten()->pFirst();
  Y_AnbauEntry& gewaehlter = *dynamic_cast<const Y_KonstruktionsEntry&>(gewaehlte).GetAnbauten().at(0);
  EXPECT_EQ(gewaehlter.GetIdMwstKey(), Stammdaten::Mwst7);
  gewaehlter.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  EXPECT_EQ(gewaehlter.GetIdMwstKey(), Stammdaten::Mwst19);
}

TEST_F(PreisManager, AVariantFromAnOlderProgramStaysAsItWasOffered) {
  IPositionEntry& fenster = AddFenster();
  AddVariante(fenster, {.hoehe = 2000.0});
  Y_ExchangeItemClass item(L"postab");
  // The table is written to a record, changed there and read back. Reading replaces the entries,
  // so references taken before are not used afterwards.
  ASSERT_TRUE(posTab->ToExchangeItem(&item));
  // Without this item the variant does not know what its base cost when it was offered. It then
  // cannot follow the window, and the 50 % given below must leave its price alone.
  ASSERT_TRUE(item.GetItemSequence(L"positionsliste")->GetItemClassByIdx(1)->ExtractItemAlive(L"basispreise"));
  ASSERT_TRUE(posTab->FromExchangeItem(&item));
  ASSERT_TRUE(Preis(*posTab->pFirst())->ChangeRabattProzentExternTo(50, changed));
  const Y_Currency angeboten = Preis(*posTab->pLast())->GetEinzelPreis().GetValue();
  for (IPositionEntry* position : *posTab) Update(*position);
  EXPECT_EQ(Preis(*posTab->pLast())->GetEinzelPreis().GetValue(), angeboten);
}

// It counted one of the two shutters.
TEST_F(PreisManager, AVariantWhoseRecordNamesNoPiecesStaysAsItWasOffered) {
  const double angeboten = Grundpreis(AddVariante(AddFenster({.mitRollladen = true}), {.hoehe = 2000.0}));
  Y_ExchangeItemClass item(L"postab");
  ASSERT_TRUE(posTab->ToExchangeItem(&item));
  Y_ExchangeItemSequence& positionen = *item.GetItemSequence(L"positionsliste");
  // The window in the record gets a second shutter, while the variant's record was written with
  // one.
  positionen.GetItemClassByIdx(0)
      ->GetItemSequence(L"posergaenzungsliste")
      ->GetItemClassByIdx(0)
      ->SetItem(L"posanzahl", 2);
  Y_LStringW preise;
  ASSERT_TRUE(YReadValue(*positionen.GetItemClassByIdx(1), L"basispreise", preise));
  // Works on the stored text itself. If its format changes, Replace may find nothing, and the test
  // would then no longer examine a record without pieces.
  preise.Replace(L"X1X1.000000", L"");
  positionen.GetItemClassByIdx(1)->SetItem(L"basispreise", preise);
  ASSERT_TRUE(posTab->FromExchangeItem(&item) && beleg->AktualisiereAlles());
  Update(*posTab->pFirst());
  // The number of shutters at the time of the offer cannot be told from the record, so the variant
  // keeps its price rather than being compared with two.
  EXPECT_EQ(Grundpreis(*posTab->pLast()), angeboten);
}

TEST_F(PreisManager, AVariantKeepsItsPriceWhenTheRecordOfItsWindowOrOfItsColourHasLostItsEvaluation) {
  const double angeboten = Grundpreis(AddVariante(AddFenster({.farbig = true}), {.hoehe = 2000.0}));
  Y_ExchangeItemClass item(L"postab");
  ASSERT_TRUE(posTab->ToExchangeItem(&item));
  Y_ExchangeItemClass& fenster = *item.GetItemSequence(L"positionsliste")->GetItemClassByIdx(0);
  // The losses add up: the first pass takes the evaluation from the colour, the second from the
  // window as well, since the same record goes on being used. The variant is looked up anew each
  // time because reading the record replaces the entries.
  for (Y_ExchangeItemClass* teil : {fenster.GetItemSequence(L"posergaenzungsliste")->GetItemClassByIdx(0), &fenster}) {
    ASSERT_TRUE(teil->GetItemClass(L"artikelpreis")->ExtractItemAlive(L"auswertbasistyp"));
    ASSERT_TRUE(posTab->FromExchangeItem(&item));
    Update(*posTab->pLast());
    EXPECT_EQ(Grundpreis(*posTab->pLast()), angeboten);
  }
}

TEST_F(PreisManager, AVariantThatIsExchangedBeforeItIsBuiltHasNoPriceOfItsOwnYet) {
  IPositionEntry& fenster = AddFenster();
  ASSERT_TRUE(Preis(fenster)->ChangeVerkaufsPreisTo(Betrag(1000), changed));
  const auto variante = Y_PosTabEntryFactory::CreateKonstruktionsVarEntry(posTab);
  Y_ExchangeItemClass item(L"position");
  // Exchanged while it refers to its window but has no construction yet. The absence of a price
  // must not be read back as an agreed price of zero.
  ASSERT_TRUE(variante->SetRefKonstruktion(fenster.GetKid()) && variante->ToExchangeItem(&item) &&
              variante->FromExchangeItem(&item));
  Y_ErrorLog log;
  ASSERT_TRUE(variante->UpdateChangeSkript(Technik::CreateSkript({.breite = 1500.0}), log)) << GetMeldungen();
  // The difference comes from the table, 400 against 300 for the greater width, not from the
  // 1000.00 typed for the window.
  EXPECT_EQ(Grundpreis(*variante), 100);
}

TEST_F(PreisManager, AVariantCostsNothingWhileItOrItsBaseHasNoPrice) {
  IPositionEntry &fenster = AddFenster({.hoehe = 2000}), &zuHoch = AddFenster({.hoehe = 2500});  // than the table
  // The base has a price, the variant does not. Counting the missing price as zero would give
  // -460.00.
  EXPECT_EQ(Grundpreis(AddVariante(fenster, {.hoehe = 2500.0})), 0);
  EXPECT_GT(posTab->pLast()->GetCauseInValid().GetErrorLevel(), 0) << "the check lists it";
  // The other way round: the variant's own height is in the table at 460.00, but there is nothing
  // to compare it with. Its difference is zero until it is chosen and stands by itself.
  IPositionEntry& niedriger = AddVariante(zuHoch, {.hoehe = 2000.0});
  EXPECT_EQ(Grundpreis(niedriger), 0);
  EXPECT_EQ(Waehle(niedriger).GetBelegPositionsSumme(Mandant), Betrag(460)) << "what it costs by itself";
}

// The window was 1 m wide, at 300.00. Now the table has no price for it.
TEST_F(PreisManager, WhatIsTypedForWantOfAPriceStaysWhenPricesAreRenewed) {
  Y_KonstruktionsEntry& fenster = AddFenster();
  Y_ErrorLog log;
  // Makes the existing window 1600 wide at a height of 1000. It had a price before, which must not
  // come back as a substitute in the steps below.
  ASSERT_TRUE(Y_PosTabAuswertungsAktualisierer(0, nullptr).DoWork(&fenster, X_Double(1600), X_Double(1000), log));
  ASSERT_TRUE(Preis(fenster)->ChangeVerkaufsPreisTo(Betrag(700), changed));
  // The result is not asserted, since the table has no price for this width; what counts is that
  // the typed 700.00 is still there.
  beleg->AktualisiereAuswertung(nullptr);
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(700));

  // Nor does a discount on all prices go back to that of the narrow one.
  ASSERT_TRUE(Preis(fenster)->ChangeArtikelPreisTo(Betrag(800), changed));
  // 5 % off 800.00 is 760.00, and taking it back leads to the typed 800.00, not to the 300.00 of
  // the former width.
  for (const auto& [rabatt, summe] : {std::pair(5.0, 760.0), {0.0, 800.0}}) {
    ASSERT_TRUE(beleg->ChangeInternenRabattTo(rabatt, nullptr));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(summe));
  }
}

// What it costs to buy is then nothing, or what one of its former width cost.
TEST_F(PreisManager, AWindowThatItsTableDoesNotHaveIsMarkedInThePurchaseOrderToo) {
  AddFenster({.breite = 1600});
  Y_ErrorLog log;
  // The second window gets too wide only after it had a price; the first was so from the start,
  // and the third fits the table. The expected marks follow in that order through two further
  // documents.
  Y_PosTabAuswertungsAktualisierer(0, nullptr).DoWork(&AddFenster(), X_Double(1600), X_Double(1000), log);
  AddFenster();
  IBeleg& bestellung = Folge(L"Y_AusgehendeBestellung", Folge(L"Y_Auftrag", *beleg));
  std::vector<bool> fehlerhaft;
  for (const IPositionEntry* const fenster : *bestellung.GetPositionsDaten())
    fehlerhaft.push_back(fenster->GetCauseInValid().GetErrorLevel() == Y_PosTabEntryError::LevelError);
  EXPECT_EQ(fehlerhaft, (std::vector{true, true, false}));
}

TEST_F(PreisManager, ATotalThatIsTypedForAWindowBeyondItsTableAndItsShutterIsADiscountOnBoth) {
  // The window has either the price from before it grew to 2.5 m, or a typed 800.00, as the table
  // has none. A total of 500.00 for window and shutter has to be kept as a discount, so that
  // setting the discount to zero restores the former sum.
  for (const bool getippt : {false, true}) {  // its former price, or one of its own
    Y_KonstruktionsEntry& fenster = AddFenster({.hoehe = getippt ? 2500.0 : 1000.0, .mitRollladen = true});
    Y_ErrorLog log;
    if (getippt) Preis(fenster)->ChangeVerkaufsPreisTo(Betrag(800), changed);
    else Y_PosTabAuswertungsAktualisierer(0, nullptr).DoWork(&fenster, X_Double(1000), X_Double(2500), log);
    ASSERT_TRUE(beleg->AktualisiereAlles());
    const Y_Currency preis = beleg->GetBelegPositionsSumme(Mandant);
    ASSERT_TRUE(Preis(fenster)->ChangeGesamtPreisTo(500, false) && beleg->ChangeInternenRabattTo(0, nullptr));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), preis);
    // Clears the table for the next round, as the sums are those of the whole document.
    posTab->RemoveAll();
  }
}

TEST_F(PreisManager, ThePriceOfAWindowComesBackWhenTheSumThatWasAgreedForTheQuoteNoLongerHolds) {
  // The case of a window that was too high from the start and has no typed price is left out: it
  // would have no price that could come back.
  for (const auto& [nachher, getippt] : {std::pair(true, false), {true, true}, {false, true}}) {  // too high, typed
    SCOPED_TRACE(testing::Message() << "higher than the table later " << nachher << ", typed " << getippt);
    if (!posTab->IsEmpty()) posTab->RemoveAt(posTab->GetLastPos());
    Y_KonstruktionsEntry& fenster = AddFenster({.hoehe = nachher ? 1000.0 : 2500.0});
    Y_ErrorLog log;
    if (nachher) Y_PosTabAuswertungsAktualisierer(0, nullptr).DoWork(&fenster, X_Double(1000), X_Double(2500), log);
    if (getippt) {
      ASSERT_TRUE(Preis(fenster)->ChangeArtikelPreisTo(Betrag(800), changed));
    }
    ASSERT_TRUE(beleg->AktualisiereAlles());
    const Y_Currency preis = beleg->GetBelegPositionsSumme(Mandant), vereinbart = preis - Betrag(35);
    // 35.00 less than the present sum is agreed for the positions of the quote. The window has to
    // bear it as something that can be undone, or its price could not be restored without a table
    // entry.
    ASSERT_TRUE(beleg->ChangePositionsSummeTo(vereinbart, Mandant, nullptr));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), vereinbart);
    ASSERT_TRUE(beleg->ChangeInternenRabattTo(0, nullptr));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), preis);
  }

  // The last round leaves a window that never had a table price. The messages gathered so far are
  // cleared, so that the two counted below come from this one refused change.
  IPositionEntry& fenster = *posTab->pLast();
  errors.Clear();
  EXPECT_FALSE(fenster.SetPreisBasis(Basis::Handeingabe().Get()));
  EXPECT_EQ(errors.messages.size(), 2) << "that the table has no price, and the refusal: " << GetMeldungen();
}

// Its module knows neither materials nor times that cost anything.
TEST_F(PreisManager, WhatIsTypedForATechnicalArticleWithoutCostsStaysWhenItIsCalculatedAnew) {
  auto neu = std::make_unique<Y_TechnikArtikelEntry>(Y_KidFactory::GetNewKid(), posTab);
  Fill(*neu, TechnikArtikel(0));
  ASSERT_TRUE(posTab->AddTail(std::move(neu)));
  ASSERT_TRUE(Preis(*posTab->pLast())->ChangeVerkaufsPreisTo(Betrag(222), changed));
  SetAntwort(L"stocksvc", L"$renew_artikelentry",
             [](const auto&, Y_ExchangeItemClass& antwort) { antwort.AdoptChildsFrom(*TechnikArtikel(0)); });
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(222));
  Y_KalkSchema schema = beleg->GetKalkulationsSchema();
  // A surcharge on the material changes nothing where no material costs anything. The new scheme
  // calculates the article again, finds zero and must leave the typed 222.00.
  schema.SetMaterialGMKGesamt(33);
  ASSERT_TRUE(beleg->ChangeKalkulationsSchemaTo(schema, nullptr)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(222));
}

// Both are priced by the table of the window, which ends before a shutter of 2.5 m. Somebody types 300.00 for that.
TEST_F(PreisManager, AVariantCostsItsDifferenceAlsoBesideAPartWhosePriceWasTypedForWantOfOne) {
  // Gives the shutter the window's way of finding its price, as copies, so the window keeps its
  // own items. The width stands in two places of the record, and both are set so that they agree.
  const auto mitRollladen = [](Y_ExchangeItemClass& daten, double breite) {
    Y_ExchangeItemClass& rollladen = *daten.GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
    for (const Y_LStringW& key :
         Y_String_Array{L"technikauswertart", L"preistabelle_preistab_as_blob", L"preistabellenformel"})
      rollladen.SetItem(daten.GetItem(key)->CreateCopy());
    for (Y_ExchangeItemClass* masse :
         {&rollladen, rollladen.GetItemSequence(L"konstruktionsmasse")->GetItemClassByIdx(0)})
      masse->SetItem(L"breite", breite);
  };
  NachModul([&](Y_ExchangeItemClass& daten) { mitRollladen(daten, 2500); });
  const auto addFenster = [&](double breite) -> Y_KonstruktionsEntry& {
    auto daten = Technik::CreateDaten({.mitRollladen = true});
    mitRollladen(*daten, breite);
    return AddMitDaten(std::move(daten));
  };
  // The window's shutter is 1 m wide and has a price, but the module answers with one of 2.5 m for
  // the variant, which has none. The variant must show zero rather than borrow the price of the
  // narrow one.
  EXPECT_EQ(Preis(AddVariante(addFenster(1000), {.hoehe = 1500.0}))->GetEinzelPreis().GetValue(), Betrag(0))
      << "that of a narrow one is not the price of a wide one";
  Y_KonstruktionsEntry& fenster = addFenster(2500);
  IPositionEntry& variante = AddVariante(fenster, {.hoehe = 1500.0});
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(0)) << "nobody knows";
  // The typed price counts for the same shutter in window and variant, so it cancels out and the
  // 80.00 for the height become known.
  ASSERT_TRUE(Preis(*fenster.GetPosExtensionListe()->pFirst())->ChangeArtikelPreisTo(Betrag(300), changed));
  Update(fenster);
  EXPECT_EQ(Preis(variante)->GetEinzelPreis().GetValue(), Betrag(80));
}

// 460.00 for the window, 2 m high. The table ends there.
TEST_F(PreisManager, WhoChoosesAVariantThatNoTablePricesPaysWhatWasTypedForIt) {
  IPositionEntry& hoeher = AddVariante(AddFenster({.hoehe = 2000}), {.hoehe = 2500.0});
  ASSERT_TRUE(Preis(hoeher)->ChangeArtikelPreisTo(Betrag(400), changed));
  IBeleg& auftrag = Waehle(hoeher);
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(860));
  auftrag.AktualisiereAuswertung(nullptr);
  // Renewing finds no price for 2.5 m, and saving and loading follows. The 460 + 400 = 860.00 must
  // outlast both.
  EXPECT_EQ(SpeichereUndLade(auftrag).GetBelegPositionsSumme(Mandant), Betrag(860));
}

TEST_F(PreisManager, AVariantOfAWindowThatItsModulePricesIncludesTheSurcharges) {
  ASSERT_TRUE(posTab->AddTail(ModulFenster(400, false, 10)));
  // The variant refers to its base by this key and not by a pointer.
  const Y_ID basis = posTab->pLast()->GetKid();
  const struct {
    double preis;
    bool farbig;  // 50.00 more
    double grundPreis, ekPreis, einzelPreis;
  } faelle[] = {
      {460, false, 60, 30, 54}, {460, true, 110, 55, 99}, {400, true, 50, 25, 45}, {380, false, -20, -10, -18}};
  // Here the price of the variant includes its surcharge, unlike where a table prices the window.
  // 460 and 50 for the colour against 400 make 110, bought at half, 55, and 99 with 10 % off. A
  // cheaper window gives negative amounts: 380 against 400 is -20.
  for (const auto& fall : faelle) {
    auto variante = Y_PosTabEntryFactory::CreateKonstruktionsVarEntry(posTab);
    Y_ErrorLog log;
    ASSERT_TRUE(variante->SetRefKonstruktion(basis) &&
                variante->SetKonstruktionsDaten(ModulFenster(fall.preis, fall.farbig, 10), log))
        << GetMeldungen();
    EXPECT_EQ(Grundpreis(*variante), fall.grundPreis);
    EXPECT_EQ(Preis(*variante)->GetEkPreis().GetValue(), Betrag(fall.ekPreis));
    EXPECT_EQ(Preis(*variante)->GetEinzelPreis().GetValue(), Betrag(fall.einzelPreis));
  }
}

TEST_F(PreisManager, APartialCalculationKeepsTheSalesPriceAndCountsTheMaterials) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  IPositionEntry& hoeher = AddVariante(fenster, {.hoehe = 1500.0});  // costs 80.00 more
  // The colour is checked for the basis that was set for its window only, so it has to follow. In
  // each case the window stays at 350.00 and the variant at 80.00; what differs is the purchase
  // side.
  const auto pruefe = [&](const Basis& basis, double einkauf, double mehr) {
    EXPECT_EQ(fenster.GetPosExtensionListe()->pFirst()->GetPreisBasis(), basis);
    EXPECT_EQ(Preis(fenster)->GetEinzelPreis().GetValue(), Betrag(350));
    EXPECT_EQ(Preis(fenster)->GetEpEinkaufsPreis().GetValue(), Betrag(einkauf));
    Update(fenster);
    EXPECT_EQ(Preis(hoeher)->GetEinzelPreis().GetValue(), Betrag(80));
    EXPECT_EQ(Preis(hoeher)->GetEpEinkaufsPreis().GetValue(), Betrag(mehr));
  };
  ASSERT_TRUE(fenster.SetPreisBasis(Basis::VKPreisTeilKalk().Get())) << GetMeldungen();
  // The extra half metre of height takes 1 m more of frame for 10.00 and 0.5 m² more glass for
  // 25.00, hence 35.
  pruefe(Basis::VKPreisTeilKalk(), 90, 35);  // 4 m of frame and 1 m² of glass; a surcharge has no material
  ASSERT_TRUE(Y_KonstruktionsEntryPreisManager(&fenster).RenewPreisBasis(
      fenster.GetDaten().m_artikelPreis, Basis::VKPreisTeilKalk(), false, false, fenster.GetArtikelZeit()));
  pruefe(Basis::VKPreisTeilKalk(), 90, 35);
  ASSERT_TRUE(fenster.SetPreisBasis(Basis::VKPreis().Get())) << GetMeldungen();
  // By the list the purchase prices are half of the sales prices: 175 of 350 and 40 of 80.
  pruefe(Basis::VKPreis(), 175, 40);
  // The second pass starts from a window that is already evaluated by its materials. Both have to
  // end at 90 for the materials and 25 for the colour, without counting anything twice.
  for (int mal = 0; mal < 2; ++mal) {  // from the table, and by its materials
    ASSERT_TRUE(fenster.SetPreisBasis(Basis::VKPreisTeilKalk().Get()) && fenster.ChangeAuswertungToKalkulation());
    EXPECT_EQ(Preis(fenster)->GetEpEinkaufsPreis().GetValue(), Betrag(90 + 25)) << "its colour is bought again";
  }
}

TEST_F(PreisManager, ATechnicalArticleThatItsModulePricedIsCalculatedFromItsMaterial) {
  auto daten = TechnikArtikel(40);
  // The module's purchase price is 100, half of 200, while the material costs 40. After the change
  // to a calculation the 40 has to count, and the price must equal that of an article that was
  // calculated from the start.
  MitModulPreis(*daten, 200);
  const auto antrieb = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(posTab);
  const auto kalkuliert = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(posTab);
  Fill(*antrieb, std::move(daten));
  Fill(*kalkuliert, TechnikArtikel(40));
  EXPECT_EQ(Grundpreis(*antrieb), 200);
  ASSERT_TRUE(antrieb->ChangeAuswertungToKalkulation()) << GetMeldungen();
  EXPECT_EQ(Preis(*antrieb)->GetEkPreis().GetValue(), Betrag(40));
  EXPECT_EQ(Grundpreis(*antrieb), Grundpreis(*kalkuliert));
}

TEST_F(PreisManager, ATableAnswersTheSameFromMemoryAndFromItsModule) {
  Y_KonstruktionsEntryPreisManager manager(&AddFenster({.breite = 1200, .hoehe = 1400}));
  const Y_PreisTabelle tabelle = Artikel::CreateFensterTabelle();
  Y_Currency liste, ek[2], vk[2];
  // The first way reads a table held in memory, the second asks for it by name through the
  // service. Each writes into its own element, and the window of 1200 by 1400 must get the same
  // pair from both.
  ASSERT_TRUE(manager.ErmittlePreisTabellenPreis(&tabelle, Artikel::FensterAusfuehrung, liste, ek[0], vk[0]));
  ASSERT_TRUE(
      manager.ErmittlePreisTabellenPreisPerService(L"FENSTER", Artikel::FensterAusfuehrung, liste, ek[1], vk[1]));
  for (const int weg : {0, 1}) EXPECT_EQ(std::pair(ek[weg], vk[weg]), std::pair(Betrag(250), Betrag(500)));
}

// Uses a document made with Ausland, so that the comparison can be asked for in a second currency
// beside that of the Mandant.
class Vergleich : public TestBeleg {
 protected:
  Vergleich() : TestBeleg(Ausland) {}
};
TEST_F(Vergleich, IsConvertedForOnePieceAndThenMultiplied) {
  Y_ArtikelEntry& griffe = AddArtikel(Artikel::Griff, 30);  // bought at 7.00, with 5 % of overhead
  // 30 pieces with two handles each make 60. For one handle 7.00 and 5 % are 7.35, and 60 × 7.35 =
  // 441.00.
  griffe.CreateMengenBearbeiter(true)->SetGesamtMenge(2);
  const auto euro = griffe.CreateVglKalkPreisBearbeiter(Mandant, 0),
             dollar = griffe.CreateVglKalkPreisBearbeiter(Gp, 0);
  EXPECT_EQ(euro->GetMaterialKosten().GetValue(), Betrag(7.35));
  EXPECT_EQ(euro->GetGpMaterialKostenAnteilArtikel().GetValue(), Betrag(441));
  EXPECT_EQ(dollar->GetEpEinkaufsPreisAnteilArtikel().GetValue(), Betrag(15.17));  // 15.1718
  // Rounding comes before multiplying: the two handles of one piece are 15.1718, rounded to 15.17,
  // and 30 × 15.17 = 455.10. Multiplying first would give 455.15, and the total would no longer
  // match the price shown for a piece.
  EXPECT_EQ(dollar->GetGpEinkaufsPreisAnteilArtikel().GetValue(), Betrag(455.10));

  Y_Report report;
  euro->GetReport(report);
  // The report shows the purchase price without the overhead: 60 × 7.00 = 420.00, written with a
  // decimal comma.
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "|Einkaufspreis Artikel|420,00", ReportText(report));
}
}  // namespace
