/*
 * Renews priced positions by new measures, by scripts, by a switch to calculation or over the
 * whole document, and checks what changes and what stays. The fixture makes a window with a
 * coloured shutter and a sill; tests set through services what the modules answer, start a run and
 * compare prices, extensions and the log. The sums start from 1000 by 1000 mm: 300 for the window,
 * 50 for its colour and 20 for the shutter's, while the shutter's own 100 count apart. Later tests
 * let a module call or progress report change the document during a run.
 */
#include "lumo/checkers/YBelegPruefer.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/evaluation/YBelegAuswertungsWechsler.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measurement/YPosTabAufmassDatenErsteller.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/pricereports/YBelegPreisReporter.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/production/YBelegTechnikDatenAufteiler.h"
#include "lumo/production/YBelegTechnikDatenBearbeiter.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/transfer/YPosTabTransferDatenErsteller.h"
#include "lumo/transfer/YSumTabTransferDatenErsteller.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YReport.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YGeldServer.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

namespace {
using Item = Y_ExchangeItemClass;

class Erneuerung : public TestTechnik {
 protected:
  // Errors are collected in the shared log, which is not emptied between calls. A test that counts
  // them after several runs has to reset it first.
  bool Vermasse(double breite, double hoehe) { return aktualisierer.DoWork(&fenster, breite, hoehe, log); }
  bool Nennt(const IPosTabEntry& entry) const {
    return Protokoll().find(Y_LumoHelper::GetPosTabEntryIdentification(&entry, false).ToUtf8()) != std::string::npos;
  }
  // The long text and the total are asked for before archiving. Otherwise two archives of an
  // unchanged entry could differ merely because someone had asked for these values in between.
  static X_Blob Stand(const IPosTabEntry& entry) {
    IRTFStream text;  // what is worked out on demand
    entry.GetLangText(text, Mandant);
    entry.GetAuszuweisendenGesamtPreis(Mandant);
    const Y_ArchiveRef archive = std::make_unique<Y_Archive>();
    entry.StoreToArchive(*archive);
    return archive;
  }

  // Members are initialised in the order of their declaration, so the window has to stand before
  // the sill that is hung onto it.
  Y_KonstruktionsEntry& fenster = Fenster({.farbig = true, .mitRollladen = true});
  Y_ZubehoerEntry& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  Y_PosTabAuswertungsAktualisierer aktualisierer{Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr};
};

TEST_F(Erneuerung, OtherMeasuresReachPriceAttachmentAndAccessories) {
  const Y_TechnikPosStatus satz = fenster.GetAnbauten().at(0)->GetTechnikPosStatus();
  ASSERT_TRUE(Vermasse(1500, 2000)) << Protokoll();
  // The table gives 600 for 1500 by 2000, and the colours keep their 50 and 20. The shutter goes
  // by area, 1.5 x 2 x 100 = 300, and the sill by width, 1.5 x 24 = 36. The shutter also keeps the
  // status of its record, by which it is recognised in the module's answer.
  EXPECT_EQ(Preis(fenster), 600 + 50 + 20);
  EXPECT_EQ(Preis(*fenster.GetAnbauten().at(0)), 300);
  EXPECT_EQ(fenster.GetAnbauten().at(0)->GetTechnikPosStatus(), satz);
  EXPECT_EQ(Preis(bank), 36);

  // A run without measures must keep those set before and not fall back to the first ones, so the
  // price remains 670.
  EXPECT_TRUE(aktualisierer.DoWork(&fenster, log));
  EXPECT_EQ(Preis(fenster), 670);
  EXPECT_TRUE(Y_PosTabAuswertungsAktualisierer(0, nullptr).DoWork(&fenster, 1000.0, 2000.0, log));
  EXPECT_EQ(Protokoll() + GetMeldungen(), "");
}

// It may ask its user for the first one what holds for the others too.
TEST_F(Erneuerung, TheModuleHearsWhichWindowFollowsAnotherOfTheSameRun) {
  // One and the same updater object serves all three rounds, and that makes them one run: the
  // first request is no follower, the second and third are.
  for (const bool folgt : {false, true, true}) {
    ASSERT_TRUE(aktualisierer.DoWork(&fenster, log)) << Protokoll();
    const auto frage = std::ranges::find(services.calls, L"$renew_technik_pos", &TestServices::Call::service);
    // Starts with the opposite of what is expected, so a request that leaves the value untouched
    // cannot pass by chance.
    bool gesagt = !folgt;
    EXPECT_TRUE(YReadValue(*YItemClass(frage->request.get()), L"isfolgepos", gesagt) && gesagt == folgt);
    // The search above finds the first matching call. Without clearing the list, later rounds
    // would look at the request of the first one again.
    services.calls.clear();
  }
}

TEST_F(Erneuerung, AShutterOfAnOlderDocumentWithoutStoredTextsIsRenewedToo) {
  const Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  Item satz(rollladen.ClassName());
  ASSERT_TRUE(rollladen.ToExchangeItem(&satz));
  satz.SetItem(L"textbasisdata", X_Blob());
  auto alter = std::make_unique<Y_AnbauEntry>(&fenster);
  // The shutter is written out, robbed of its stored texts and put back under the same key. From
  // here on rollladen refers to the exchanged entry, so the test fetches the shutter from the
  // window again.
  ASSERT_TRUE(alter->FromExchangeItem(&satz) && fenster.ExchangePosExtension(rollladen.GetKid(), std::move(alter)));
  ASSERT_TRUE(Vermasse(1500, 2000)) << Protokoll();
  EXPECT_EQ(Preis(*fenster.GetAnbauten().at(0)), 300);
  EXPECT_EQ(Protokoll() + GetMeldungen(), "");
}

// 300.00 for the window, and 100.00 for each shutter with a colour for 20.00. The user takes one of them off in the
// drawing, where each has a record of its own. In older documents the colours do not say whose they are.
TEST_F(Erneuerung, OfTwoEqualShuttersTheOneThatStaysCostsWhatWasAgreedForIt) {
  const auto entwurf = [] { return Technik::CreateDaten({.farbig = true, .mitRollladen = true}); };
  // weg is the index of the shutter that is taken off. Only the first has agreed prices, 33 and 15
  // for its colour. If it goes, the other one costs its list price of 100 + 20; if it stays, 33 +
  // 15 have to stay with it.
  const struct {
    int weg;
    double preis;
    bool aelter = false;
  } faelle[] = {{0, 300 + 50 + 20 + 100}, {0, 300 + 50 + 20 + 100, true}, {1, 300 + 50 + 15 + 33}};
  for (const auto& [weg, preis, aelter] : faelle) {
    auto daten = entwurf();
    // The design has one shutter. A copy of that item in the same list makes two that differ in
    // nothing but the record they get later.
    daten->GetItemSequence(L"anbauten")
        ->AddItem(entwurf()->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
    ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, std::move(daten))));
    auto& zweifach = dynamic_cast<Y_KonstruktionsEntry&>(*posTab->pLast());
    Y_AnbauEntry& erster = *zweifach.GetAnbauten().at(0);
    bool changed = false;
    IPosTabEntry* const farbe = zweifach.GetPosExtensionListe()->GetZuschlaege(&erster).at(0);
    ASSERT_TRUE(erster.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(33), changed) &&
                farbe->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(15), changed));
    for (IPosExtensionEntry* extension : *zweifach.GetPosExtensionListe())
      if (auto* eine = extension->GetZuschlagFaktorEntry(); eine && aelter) eine->SetAnbau(eine->GetAnbauRef(), {});
    services.Set(L"inputsvc", L"$renew_technik_pos", [&, weg](const Item& anfrage, Y_ServiceResult& result, Y_Error&) {
      result.answer = entwurf();
      // The answer contains a single shutter and gives it the record status of the one that stays,
      // index 1 - weg of the request. Nothing else in the answer tells the two apart.
      const Item& bleibt = *anfrage.GetItemSequence(L"anbauten")->GetItemClassByIdx(1 - weg);
      result.answer->GetItemSequence(L"anbauten")
          ->GetItemClassByIdx(0)
          ->SetItem(bleibt.GetItem(L"technikposstatus")->CreateCopy());
      return true;
    });
    ASSERT_TRUE(aktualisierer.DoWork(&zweifach, 1000.0, 1000.0, log)) << Protokoll();
    EXPECT_EQ(Preis(zweifach) + Preis(*zweifach.GetAnbauten().at(0)), preis);
  }
}

TEST_F(Erneuerung, WhatTheUserWroteForAWindowItsShutterAndItsColourStays) {
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  const Y_LStringW hand = Y_AtTextBasis::Handeingabe().Get(), notiz = L"Farbe am Telefon bestätigt";
  IRTFStream eigener, text;
  eigener.SetText(L"Wie im Wohnzimmer");
  ASSERT_TRUE(fenster.SetTextBasis(hand) && fenster.SetLangText(eigener, Mandant));
  ASSERT_TRUE(rollladen.SetTextBasis(hand) && rollladen.SetLangText(eigener, Mandant));
  // Looks the colour up at each use, so the test also holds when a run puts another entry in its
  // place.
  const auto farbe = [&] { return fenster.GetPosExtensionListe()->pFirst(); };
  farbe()->SetNotiz(notiz, L"\n");
  ASSERT_TRUE(farbe()->SetLangText(eigener, Mandant));

  // The second round goes back to the old width, so the texts have to survive a run that changes
  // the price upwards as well as one that changes it downwards.
  for (const double breite : {1500, 1000}) {
    ASSERT_TRUE(Vermasse(breite, 2000)) << Protokoll();
    for (const IPosTabEntry* entry :
         {(const IPosTabEntry*)&fenster, (const IPosTabEntry*)&rollladen, (const IPosTabEntry*)farbe()}) {
      ASSERT_TRUE(entry->GetLangText(text, Mandant));
      EXPECT_EQ(text.GetText(L"\n"), L"Wie im Wohnzimmer");
    }
    EXPECT_EQ(farbe()->GetNotiz(L"\n"), notiz);
  }
}

// Also one that has followed a typed purchase price, which is half of it
TEST_F(Erneuerung, AnAgreedSalesPriceStaysWhileOtherMeasuresCostTheSame) {
  const auto farbe = [&] { return fenster.GetPosExtensionListe()->pFirst(); };
  farbe()->SetIntern(true);
  for (const bool gefolgt : {false, true}) {
    // Brings the window back to its list price. The second round would otherwise start from the
    // 1200 mm with which the first one ends.
    ASSERT_TRUE(Vermasse(1000, 1000)) << Protokoll();
    for (const auto& [entry, vk] : {std::pair((IPosTabEntry*)&fenster, 275), {farbe(), 45}}) {
      const auto preis = entry->CreatePreisBearbeiter(Mandant, 0);
      bool changed = false;
      // The two ways have to lead to the same agreed price: either it is typed in directly, or
      // half of it is typed as the purchase price and the sales price follows, as 137.50 gives
      // 275.
      ASSERT_TRUE(gefolgt ? preis->ChangeEkPreisTo(Betrag(vk / 2.0), false, false, changed, NoError())
                          : preis->ChangeVerkaufsPreisTo(Betrag(vk), changed));
    }
    // 999 mm cost the same in the table as 1000 mm, so there is no reason to give up what was
    // agreed: 275 + 45 + 20. The script below changes the width to 998 mm, and the same holds for
    // it.
    ASSERT_TRUE(Vermasse(999, 1000)) << Protokoll();
    EXPECT_EQ(Preis(fenster), 275 + 45 + 20);
    EXPECT_TRUE(farbe()->IsIntern());
    ASSERT_TRUE(
        Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(&fenster, Technik::CreateSkript({.breite = X_Double(998)})));
    EXPECT_EQ(Preis(fenster), 275 + 45 + 20);
    // At 1200 mm the table says 400 instead of 300. The agreement no longer fits, and both the
    // window and its colour return to their list prices.
    ASSERT_TRUE(Vermasse(1200, 1000)) << Protokoll();
    EXPECT_EQ(Preis(fenster), 400 + 50 + 20);
  }
}

TEST_F(Erneuerung, APriceByHandStaysForASurchargeToo) {
  const auto farbe = [&] { return fenster.GetPosExtensionListe()->pFirst(); };
  bool changed = false;
  // The price basis is switched to manual entry before the price is typed, since the price is to
  // stand as one made by hand and not as a change to a list price.
  ASSERT_TRUE(farbe()->SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get()) &&
              farbe()->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(77.77), changed));
  for (const Y_AtZubehoerPreisDarst& darstellung :
       {Y_AtZubehoerPreisDarst::Verrechnet(), Y_AtZubehoerPreisDarst::Verborgen()}) {
    farbe()->SetPreisDarstellung(darstellung.Get());
    ASSERT_TRUE(aktualisierer.DoWork(&fenster, log)) << Protokoll();
    EXPECT_EQ(farbe()->GetPreisDarst(), darstellung);
  }
  // The price can only be read as the colour's own once it is shown as a single price, so the way
  // of showing it is changed after the two rounds.
  farbe()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  EXPECT_EQ(Preis(*farbe()), 77.77);

  const Y_Rabattschema& rabatte = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
  // The document needs the discount scheme first, because the surcharge then picks its group from
  // it. 77.77 less 10 % is 69.993, rounded to 69.99.
  ASSERT_TRUE(
      angebot.ChangeRabattSchemaTo(rabatte, {}, nullptr) &&
      farbe()->CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(Stammdaten::RabattGruppe, changed));
  ASSERT_TRUE(aktualisierer.DoWork(&fenster, log)) << Protokoll();
  EXPECT_EQ(Preis(*farbe()), 69.99) << "nor is the discount group lost that was chosen for it";
}

// The master data give the colour away. This customer pays for it, and had another price for his door.
TEST_F(Erneuerung, AColourIsChargedAsTheUserSaysAlsoWhenItsDoorIsPricedByHandNoMore) {
  // Makes a fresh set of data for each use, because filling an entry takes ownership of its set.
  // The colour is marked as suppressed in it, hence the 300 without the usual 50.
  const auto daten = [] {
    auto tuer = Technik::CreateDaten({.farbig = true});
    tuer->SetItem(L"preisdarstellung", Y_AtZubehoerPreisDarst::Unterdrueckt().Get());
    return tuer;
  };
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, daten())));
  IPositionEntry& tuer = *posTab->pLast();
  EXPECT_EQ(Preis(tuer), 300);
  tuer.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  ASSERT_TRUE(tuer.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get()));
  // The same master data come in again. They take the price basis back to the sales price of the
  // article, but the way of charging the colour was chosen on the entry and wins over the data:
  // 300 + 50.
  ASSERT_TRUE(tuer.UpdateAuswertungsDaten(daten().get(), log)) << Protokoll();
  EXPECT_TRUE(tuer.GetPreisBasis().IstArtikelVKPreis());
  EXPECT_EQ(Preis(tuer), 300 + 50);
}

TEST_F(Erneuerung, AShutterThatIsCalculatedStaysSo) {
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  ASSERT_EQ(Preis(rollladen), 100);
  ASSERT_TRUE(rollladen.SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get())) << Protokoll();
  // The calculated price is read and not written down as a number. The check that it differs from
  // 100 matters, because otherwise a fall back to the list price would go unnoticed.
  const double kalkuliert = Preis(rollladen);
  ASSERT_NE(kalkuliert, 100);
  ASSERT_TRUE(aktualisierer.DoWork(&fenster, log)) << Protokoll();
  EXPECT_EQ(Preis(rollladen), kalkuliert);
  // The script takes the shutter's colour away, which changes the surcharge but not the shutter
  // itself, so the calculated price has to stand.
  ASSERT_TRUE(Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(&fenster, Technik::CreateSkript({.farbig = false})));
  EXPECT_EQ(Preis(rollladen), kalkuliert);
}

TEST_F(Erneuerung, WhatWasTypedIntoThePriceOfASumOrASurchargeStaysToo) {
  auto neu = std::make_unique<Y_SumPosTabEntry>(Y_KidFactory::GetNewKid(), posTab);
  Y_SumPosTabEntry& fuge = *neu;
  ASSERT_TRUE(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&
              neu->SetPosBezugsListe({fenster.GetKid()}) && posTab->AddTail(std::move(neu)));
  const auto farbe = [&] { return fenster.GetPosExtensionListe()->pFirst(); };
  Y_Error error;
  bool changed = false;
  for (IPosTabEntry* entry : {(IPosTabEntry*)&fuge, (IPosTabEntry*)farbe()})
    ASSERT_TRUE(entry->CreatePreisBearbeiter(Mandant, 0)->ChangeEkPreisTo(Betrag(1.25), true, false, changed, error) &&
                entry->GetArtikelPreis().GetPreisBasis()->SetVerkaufsPreisFormel(L"VK * 2"));
  for (IPosTabEntry* position : {(IPosTabEntry*)&fuge, (IPosTabEntry*)&fenster})
    ASSERT_TRUE(aktualisierer.DoWork(position, log)) << Protokoll();
  for (const auto& [entry, vkPreis] : {std::pair((IPosTabEntry*)&fuge, 9.0), {farbe(), 100.0}}) {
    EXPECT_EQ(entry->GetArtikelPreis().GetEKPreis(Mandant), Betrag(1.25));
    EXPECT_EQ(entry->GetArtikelPreis().GetArtikelPreis(Mandant).GetValue(), Betrag(vkPreis));
  }

  // The sum now gets a price by hand in place of the formula. A run must not bring back the 9
  // calculated before.
  ASSERT_TRUE(fuge.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get()) &&
              fuge.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(7.77), changed));
  ASSERT_TRUE(aktualisierer.DoWork(&fuge, log)) << Protokoll();
  EXPECT_EQ(fuge.CreatePreisBearbeiter(Mandant, 0)->GetArtikelPreis().GetValue(), Betrag(7.77));
}

// Each case spoils a usable answer in one place: a price or a quantity is missing, empty or
// infinite, a value is of the wrong kind, or a whole part is left out. Whatever it is, the run has
// to refuse the answer as a whole.
TEST_F(Erneuerung, WithoutAUsableAnswerTheErrorNamesThePositionAndItsOldDataStand) {
  using Verderbe = std::function<void(std::unique_ptr<Item>&)>;
  const auto ohne = [](Y_LStringW key) -> Verderbe { return [key](auto& antwort) { antwort->ExtractItemAlive(key); }; };
  const auto mitUnsinn = [](Y_LStringW key) -> Verderbe {
    // The key is captured by value because the returned function lives longer than the call that
    // made it.
    return [key](auto& antwort) { antwort->SetItem(key, L"Unsinn"); };
  };
  const auto material = [](auto& antwort) { return antwort->GetItemSequence(L"materialliste")->GetItemClassByIdx(0); };
  const Verderbe faelle[] = {[&](auto& antwort) { material(antwort)->ExtractItemAlive(L"preis"); },
                             [&](auto& antwort) { material(antwort)->SetItem(L"preis", X_Currency()); },
                             [&](auto& antwort) { material(antwort)->SetItem(L"menge", L""); },
                             [&](auto& antwort) { material(antwort)->SetItem(L"menge", HUGE_VAL); },
                             [&](auto& antwort) { material(antwort)->SetItem(L"verschnittsatz", HUGE_VAL); },
                             [](auto& antwort) { antwort = nullptr; },
                             [](auto& antwort) { antwort = std::make_unique<Item>(L"service_data"); },
                             ohne(L"technikdaten"),
                             mitUnsinn(L"breite"),
                             mitUnsinn(L"gewicht"),
                             mitUnsinn(L"materialliste"),
                             ohne(L"zuschlaege"),
                             ohne(L"with_anbautenliste")};
  const X_Blob vorher = Stand(fenster);
  for (const Verderbe& verderbe : faelle) {
    // The distance from the start of the array is the number of the case, which a failure then
    // names.
    SCOPED_TRACE(&verderbe - faelle);
    // Before it is spoiled, the answer describes a window of another size. If it were taken over
    // in part, the price, the extensions or the archive would show it.
    services.Set(L"inputsvc", L"$renew_technik_pos", [&](const Item&, Y_ServiceResult& result, Y_Error&) {
      result.answer = Technik::CreateDaten({.breite = 1500, .hoehe = 2000, .farbig = true});
      verderbe(result.answer);
      return result.answer != nullptr;
    });
    // A fresh log for each case, so the errors counted and the position named come from this run
    // and not from an earlier one.
    log = {};
    EXPECT_FALSE(Vermasse(1500, 2000));
    EXPECT_GT(log.GetNbrOfErrors(), 0);
    EXPECT_TRUE(Nennt(fenster)) << Protokoll();
    EXPECT_EQ(Preis(fenster), 370);
    EXPECT_EQ(Extensions(fenster), "FARBE FARBE ROLL ");
    EXPECT_TRUE(Stand(fenster) == vorher);
  }
}

TEST_F(Erneuerung, AWindowBeyondItsTableKeepsItsPriceShowsTheErrorAndIsListedByTheCheck) {
  Vermasse(1600, 1000);
  // The table ends before 1600 mm, so the window keeps its old 370 and is marked with the error.
  // The sill has no such limit and goes on to 1.6 x 24 = 38.40.
  EXPECT_EQ(Preis(fenster), 370);
  EXPECT_EQ(Preis(bank), 38.4);
  EXPECT_GT(fenster.GetCauseInValid().GetErrorLevel(), 0);
  // Both collections are emptied, so what is counted below was reported by the check and not by
  // the run before it.
  log = {};
  errors.Clear();
  ASSERT_TRUE(Y_BelegPruefer(nullptr).DoWork(&angebot, log));
  EXPECT_GT(log.GetNbrOfErrors(), 0);
  EXPECT_TRUE(Nennt(fenster)) << Protokoll();

  // Back within the table the window gets its price, 400 + 50 + 20, and loses the error mark
  // again.
  ASSERT_TRUE(Vermasse(1500, 1000));
  EXPECT_EQ(Preis(fenster), 470);
  EXPECT_TRUE(fenster.GetCauseInValid().HasNoError());
}

TEST_F(Erneuerung, AScriptChangesTheChosenPositionsAndOneThatFailsStopsNoOther) {
  Y_KonstruktionsEntry &fremd = Fenster(), &drittes = Fenster(), &nichtGewaehlt = Fenster();
  // Without construction data the script has nothing to change in this window. It stands in the
  // middle of the chosen ones to show that the run goes on to the third.
  fremd.GetTechnikWerte().m_technikdaten = {};
  Y_BelegTechnikDatenBearbeiter(log, nullptr)
      .DoWork(posTab, {fenster.GetKid(), fremd.GetKid(), drittes.GetKid()},
              Technik::CreateSkript({.hoehe = 1500.0, .mitRollladen = false}));
  // The higher window costs 380, and its own colour 50. With the shutter its colour goes as well,
  // so the 20 are missing.
  EXPECT_EQ(Preis(fenster), 380 + 50);
  EXPECT_EQ(Extensions(fenster), "FARBE ");
  EXPECT_EQ(Preis(fremd), 300);
  EXPECT_EQ(Preis(drittes), 380);
  EXPECT_EQ(Preis(nichtGewaehlt), 300);
  EXPECT_TRUE(Nennt(fremd) && !Nennt(drittes)) << Protokoll();
}

TEST_F(Erneuerung, SumsAndVariantsFollowTheWindowsThatARunHasChanged) {
  Y_KonstruktionsEntry& zweites = Fenster();
  auto neu = std::make_unique<Y_SumPosTabEntry>(Y_KidFactory::GetNewKid(), posTab);
  const Y_SumPosTabEntry& fuge = *neu;
  ASSERT_TRUE(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&
              neu->SetPosBezugsListe({fenster.GetKid(), zweites.GetKid()}) && posTab->AddTail(std::move(neu)));
  auto hoeher = CreateVariante(zweites);
  const Y_KonstruktionsVarEntry& variante = *hoeher;
  variante.GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = {};  // not in the same millisecond
  ASSERT_TRUE(posTab->AddTail(std::move(hoeher)));
  // The seal runs around each window: 2 x (1 + 1) = 4 m, and 8 m for two. At a height of 1500 it
  // is 5 m each, so 10. The variant costs the difference to its window, 380 - 300.
  ASSERT_EQ(fuge.GetMenge().GetValue(), 8);
  ASSERT_EQ(Preis(variante), 80);

  // Only the two windows are named. The sum and the variant are not, and have to follow by
  // themselves.
  ASSERT_TRUE(Y_BelegTechnikDatenBearbeiter(log, nullptr)
                  .DoWork(posTab, {fenster.GetKid(), zweites.GetKid()}, Technik::CreateSkript({.hoehe = 1500.0})))
      << Protokoll();
  EXPECT_EQ(fuge.GetMenge().GetValue(), 10);
  EXPECT_EQ(Preis(variante), 0) << "the window is as high now";

  // From now on the module answers with a height of 1000, so the renewal of the whole document has
  // to lead both values back to where they began, 8 m and 80.
  SetAntwort(L"inputsvc", L"$renew_technik_pos",
             [](const Item&, Item& antwort) { antwort.AdoptChildsFrom(*Technik::CreateDaten({.hoehe = 1000})); });
  variante.GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = {};
  ASSERT_TRUE(angebot.AktualisiereAuswertung(nullptr)) << Protokoll();
  EXPECT_EQ(fuge.GetMenge().GetValue(), 8);
  EXPECT_EQ(Preis(variante), 80);
}

// 900 mm cost what 1000 mm do in the table, but take less time.
TEST_F(Erneuerung, AVariantFollowsTheTimesOfItsCalculatedWindowAlsoAfterADiscount) {
  Y_KonstruktionsEntry& kalkuliert = Fenster();
  ASSERT_TRUE(kalkuliert.SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get()) &&
              posTab->AddTail(CreateVariante(kalkuliert, {.breite = 1400.0})) &&
              angebot.ChangeInternenRabattTo(10.0, nullptr));
  ASSERT_EQ(Preis(*posTab->pLast()), 95.61);
  ASSERT_TRUE(aktualisierer.DoWork(&kalkuliert, 900.0, 1000.0, log) && angebot.AktualisiereAlles()) << Protokoll();
  // The variant costs its difference to the window. The table sees none between 900 and 1000 mm,
  // so a variant that followed the table alone would stay at 95.61. With the shorter times of the
  // narrower window the difference grows to 103.10.
  EXPECT_EQ(Preis(*posTab->pLast()), 103.10);
}

TEST_F(Erneuerung, AVariantIsMadeInTheSeriesOfItsWindow) {
  SetzeSaegeInSerie();
  Y_KonstruktionsEntry& kalkuliert = Fenster({.typ = Technik::Festfeld}, 4);
  // A variant with the measures of its window has no difference to pay for. It can only come to 0
  // if both are calculated with the same number of pieces.
  ASSERT_TRUE(posTab->AddTail(CreateVariante(kalkuliert, {.hoehe = 1000.0})));  // as high as the window
  const double inSerie = Preis(kalkuliert);
  // A single piece carries the setup time alone and gets dearer than one of four. The variant has
  // to be calculated anew for one piece too, or a difference would appear out of nothing.
  kalkuliert.SetStueck(1);
  ASSERT_TRUE(kalkuliert.CreateZeitenBearbeiter()->SetRuestZeitMenge(1, NoError()));
  EXPECT_GT(Preis(kalkuliert), inSerie);
  EXPECT_EQ(Preis(*posTab->pLast()), 0);
}

TEST_F(Erneuerung, AnExplosionRenewsFromTheModuleAndEndsAtWhatIsNoPosition) {
  Y_KonstruktionsEntry& zweites = Fenster();
  // The material lists are emptied to show afterwards which window was renewed: the list is filled
  // again only from the module's answer.
  for (Y_KonstruktionsEntry* position : {&fenster, &zweites}) position->GetTechnikWerte().m_materialListe.RemoveAll();
  // The sill is an accessory and no position, and stands between the two windows. The run stops
  // there with one error: the first window has its materials again and the second is not reached.
  // The script in the test above goes on after a failure instead.
  EXPECT_FALSE(Y_BelegTechnikDatenAufteiler(log, nullptr)
                   .DoWork(posTab, {fenster.GetKid(), bank.GetKid(), zweites.GetKid()}, Technik::CreateSkript({})));
  EXPECT_EQ(fenster.GetMaterialListe().Anzahl(), 2) << Protokoll();
  EXPECT_EQ(Extensions(fenster), "FARBE FARBE ROLL ");
  EXPECT_TRUE(zweites.GetMaterialListe().IsEmpty());
  EXPECT_EQ(log.GetNbrOfErrors(), 1);
}

TEST_F(Erneuerung, TheTotalsFollowARunThatOnlySomePositionsPassed) {
  // This window cannot be renewed without construction data, so each run below fails as a whole
  // although the other window passes.
  Fenster().GetTechnikWerte().m_technikdaten = {};
  Y_AuswertungsWechselSettings settings;
  settings.SetWithKonstruktionen(true);
  // Compares three totals. The one after the run has to differ from the one before, since one
  // position has changed, and must equal the one after a full refresh: a failed run may not leave
  // old totals beside new prices.
  const auto bleibtStimmig = [&](const auto& lauf) {
    ASSERT_TRUE(angebot.AktualisiereAlles());
    const Y_Currency vorher = angebot.GetBelegSumme(Mandant);
    EXPECT_FALSE(lauf());
    const Y_Currency nachher = angebot.GetBelegSumme(Mandant);
    ASSERT_TRUE(angebot.AktualisiereAlles());
    EXPECT_NE(angebot.GetBelegSumme(Mandant), vorher);
    EXPECT_EQ(angebot.GetBelegSumme(Mandant), nachher);
  };
  bleibtStimmig([&] { return angebot.ChangeBelegAuswertungTo(settings, nullptr); });
  // Gives the window the data of a higher one, so that the second run has something to change. The
  // helper adds that other window to the document too, but before the first total is taken.
  fenster.GetTechnikWerte().m_technikdaten = Fenster({.hoehe = 2000}).GetTechnikWerte().m_technikdaten;
  bleibtStimmig([&] { return angebot.AktualisiereAuswertung(nullptr); });
}

TEST_F(Erneuerung, TheSwitchToCalculationReachesTheChosenKindsAlone) {
  // Only constructions are chosen. The sill hangs on the window that is switched, but as an
  // accessory it belongs to another kind and keeps its sales price basis.
  Y_AuswertungsWechselSettings settings;
  settings.SetWithKonstruktionen(true);
  ASSERT_TRUE(Y_BelegAuswertungsWechsler(workSpace.get(), nullptr).WechsleAuswertung(posTab, settings)) << Protokoll();
  EXPECT_TRUE(fenster.GetAuswertBasis().IsMatUndZeitenAuswertung());
  EXPECT_EQ(fenster.GetPreisBasis(), Y_AtArtikelPreisBasis::Kalkulation());
  EXPECT_EQ(EkPreis(fenster), EkPreis(Fenster({.typ = Technik::Festfeld})));
  EXPECT_EQ(bank.GetPreisBasis(), Y_AtArtikelPreisBasis::VKPreis());
}

TEST_F(Erneuerung, AComparisonSwitchesAWindowAndItsVariantWithoutAWord) {
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)) && angebot.AktualisiereAlles());
  EXPECT_TRUE(Y_VorgangManager::CreateBelegForVergleichsKalkulation(vorgang, &angebot));
  EXPECT_EQ(GetMeldungen(), "");
}

// Whoever is called during a run may do something else first: a module, or a progress window in which the user clicks.
class Zwischenruf : public Erneuerung, public testing::WithParamInterface<bool> {
 protected:
  // Passes each progress report on to melde, which a test fills before its run. It never asks for
  // an abort, so a run can only end by itself.
  struct : IWorkerThread {
    bool HasToAbort() const override { return false; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override { melde(); }
    std::function<void()> melde;
  } fortschritt;
};
TEST_P(Zwischenruf, CanReplaceOrRemoveWhatTheRunIsAbout) {
  // The ways to pull the ground from under a run: restoring the backup, removing one row or all,
  // putting another object with the same key into its place, and deleting the document. Deleting
  // comes last, because angebot must not be used after it.
  const std::function<bool()> ersetze[] = {
      [&] { return angebot.Restore(); }, [&] { return angebot.GetPositionsDaten()->RemoveAt(Y_ListPos(0)); },
      [&] {
        angebot.GetPositionsDaten()->RemoveAll();
        return true;
      },
      [&] {
        Y_PosTab& tab = *angebot.GetPositionsDaten();
        const IPositionEntry& zeile = *tab.pElement(0);
        auto gleiche = std::make_unique<Y_KonstruktionsEntry>(zeile.GetKid(), &tab);
        return gleiche->CopyFrom(&zeile) && tab.UebernehmePosition(std::move(gleiche));
      },
      [&] { return vorgang->DeleteBeleg(angebot.GetKid()); }};
  bool gefragt = false;
  for (const auto& ersetzt : ersetze) {
    ASSERT_TRUE(angebot.Backup());
    gefragt = false;
    // Only the first call does the damage. The exchange sets the flag beforehand, so a call that
    // the replacement itself sets off does not start it again.
    fortschritt.melde = [&] {
      if (!std::exchange(gefragt, true)) {
        EXPECT_TRUE(ersetzt());
      }
    };
    // Runs at each module call and returns false, so the call goes on as usual. With the parameter
    // true this hook does nothing, and the progress report does the calling instead.
    services.fails = [&](const auto&) { return !GetParam() && (fortschritt.melde(), false); };
    angebot.AktualisiereAuswertung(GetParam() ? &fortschritt : nullptr);  // of what is gone: any answer will do
    EXPECT_TRUE(gefragt);
    // Only the second and the third way leave an empty table. They have to be restored so that the
    // next round finds a position to work on.
    if (&ersetzt == &ersetze[1] || &ersetzt == &ersetze[2]) {
      EXPECT_EQ(angebot.GetPositionsDaten()->Anzahl(), 0);
      ASSERT_TRUE(angebot.Restore());
    }
  }
}
TEST_P(Zwischenruf, CanTakeOutAnyRowWhileTheWholeDocumentIsChangedCheckedOrSent) {
  // A second position, so that rows are still waiting when the table is emptied.
  Fenster({.typ = Technik::Haustuer});
  Item datei(L"datei");
  Y_PreisReportSettings preise;
  preise.Init();
  const std::function<void()> laeufe[] = {
      [&] { angebot.ChangeMwstKeyTo(Stammdaten::Mwst7, &fortschritt); },
      [&] { angebot.AktualisiereGpPreise(1.5, &fortschritt); },
      [&] { angebot.PruefeBeleg(log, &fortschritt); },
      [&] { angebot.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), &fortschritt); },
      [&] {
        Y_PosTabTransferDatenErsteller(&datei, 0, &fortschritt).PosTabToExchangeItem(angebot.GetPositionsDaten(), {});
      },
      [&] { Y_SumTabTransferDatenErsteller(&datei, &fortschritt).VisitSumTab(angebot.GetSummenDaten()); },
      [&] {
        Y_PosTabAufmassDatenErsteller(workSpace.get(), &datei, &fortschritt).DoWork(angebot.GetPositionsDaten(), {});
      },
      [&] {
        Y_Report report;
        Y_BelegPreisReporter(preise, &fortschritt).DoWork(&angebot, report);
      }};
  for (const auto& laufe : laeufe) {
    ASSERT_TRUE(angebot.Backup());
    bool entfernt = false;
    fortschritt.melde = [&] {
      entfernt = true;
      // Here the parameter does not choose who calls but which table is emptied, the positions or
      // the totals. It is done at every report; after the first the table is already empty.
      if (GetParam()) angebot.GetPositionsDaten()->RemoveAll();
      else angebot.GetSummenDaten()->EntferneAlle([](const ISumTabEntry&) { return true; });
    };
    laufe();
    // Without this check a run that never reports progress would pass without having been
    // disturbed.
    EXPECT_TRUE(entfernt);
    ASSERT_TRUE(angebot.Restore());
    EXPECT_EQ(Preis(*angebot.GetPositionsDaten()->pElement(0)), 370);
  }
}
INSTANTIATE_TEST_SUITE_P(DerHost, Zwischenruf, testing::Bool());

// The window that is renewed lies in a loose copy of the table. While the module is asked,
// ownership of that copy passes to the document. The entry must stay the same object at the same
// address, since the run still works on it.
TEST_F(Erneuerung, WhoEditsACopyOfTheDocumentCanPutItsTableBackWhileAModuleIsAskedAboutIt) {
  const auto kopie = angebot.CreateCopy(vorgang);
  auto tabelle = kopie->GetPositionsDaten()->CreateCopy(nullptr);
  auto& konstruktion = dynamic_cast<Y_KonstruktionsEntry&>(*tabelle->pElement(0));
  services.fails = [&](const auto&) {
    // The hook may be called more than once, and after the move the pointer is empty, so only the
    // first call hands the table over.
    if (tabelle) {
      EXPECT_TRUE(angebot.SetPositionen(std::move(tabelle)));
    }
    return false;
  };
  EXPECT_TRUE(aktualisierer.DoWork(&konstruktion, log)) << Protokoll();
  EXPECT_EQ(angebot.GetPositionsDaten()->pElement(0), &konstruktion);                     // and has the answer
  EXPECT_TRUE(angebot.SetPositionen(angebot.GetPositionsDaten()->CreateCopy(&angebot)));  // the other document goes
}

TEST_F(Erneuerung, AModuleCanTakeOffTheAccessoriesAndPartsOfWhatItIsAskedAbout) {
  for (int teil = 0; teil < 2; ++teil)
    ASSERT_TRUE(bank.AppendFolgeZubehoer(
        Fuelle<Y_StueckListEntry>(static_cast<IZubehoerEntry*>(&bank), Artikel::CreateDaten(Artikel::Griff))));
  // Both copies are made after the parts have been hung onto the sill: the first to put the window
  // back before each round, the second to replace the sill by one without parts.
  const auto vorher = fenster.CreateCopy(posTab);
  const auto ohneTeile = bank.CreateCopy(&fenster);
  ohneTeile->RemoveAllFolgeZubehoere();
  const std::function<void()> schritte[] = {
      [&] { fenster.GetZubehoerListe()->pFirst()->RemoveAllFolgeZubehoere(); },
      [&] { fenster.UpdateZubehoer(ohneTeile->GetKid(), ohneTeile.get()); },  // as its editor does
      [&] { fenster.RemoveAllZubehoerEintraege(); }, [&] { fenster.RemoveAllPosExtensionEintraege(); }};
  for (const auto& nimmAb : schritte)
    for (int frage = 0, fragen = 1; frage < fragen; ++frage) {
      ASSERT_TRUE(fenster.CopyFrom(vorher.get()));
      fragen = 0;
      services.fails = [&](const auto&) {
        if (fragen++ == frage) nimmAb();
        return false;
      };
      aktualisierer.DoWork(&fenster, log);
      // A run with a single call would test one moment only, so at least two are required.
      EXPECT_GT(fragen, 1);
    }
}

TEST_F(Erneuerung, AModuleCanPutOtherDataIntoTheWindowThatItIsAskedAbout) {
  const auto anderes = fenster.CreateCopy(posTab);
  bool gefragt = false;
  services.fails = [&](const auto&) {
    if (!std::exchange(gefragt, true)) {
      // Happens while the entry is taking in its new data. The run has to finish on the replaced
      // contents without an error or a message.
      EXPECT_TRUE(fenster.CopyFrom(anderes.get()));
    }
    return false;
  };
  EXPECT_TRUE(fenster.SetPosTabEntryData(*Technik::CreateDaten({.hoehe = 2000}), log)) << Protokoll();
  EXPECT_TRUE(gefragt);
  EXPECT_EQ(Protokoll() + GetMeldungen(), "");
}

TEST_F(Erneuerung, ALineThatAModuleRemovesDoesNotKeepTheNextOneFromItsNewPrice) {
  SetAntwort(L"inputsvc", L"$renew_technik_pos",
             [](const Item&, Item& antwort) { antwort.AdoptChildsFrom(*Technik::CreateDaten({.hoehe = 2000})); });
  Y_AuswertungsWechselSettings settings;
  settings.SetWithKonstruktionen(true);
  const std::function<bool()> laeufe[] = {[&] { return angebot.AktualisiereAuswertung(nullptr); },
                                          [&] { return angebot.ChangeBelegAuswertungTo(settings, nullptr); }};
  for (const auto& lauf : laeufe) {
    // The new window comes behind the one that is already there. When the module call removes row
    // 0, it moves up from row 1 to row 0. A run that simply counted on would skip it.
    const Y_KonstruktionsEntry& naechstes = Fenster();
    const double vorher = EkPreis(naechstes);
    services.fails = [&, gefragt = false](const auto&) mutable {
      if (!std::exchange(gefragt, true)) posTab->RemoveAt(Y_ListPos(0));
      return false;
    };
    lauf();
    // The removed row is really gone, so the price checked next belongs to the only one left.
    ASSERT_EQ(posTab->Anzahl(), 1);
    EXPECT_NE(EkPreis(naechstes), vorher);
  }
}

// Who orders the window alone pays what the sum says.
TEST_F(Erneuerung, ASummedAccessoryCostsWhatItsSumDoesWhicheverOfThemIsRenewed) {
  auto neu = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  const Y_SumZubehoerEntry& summe = *neu;
  ASSERT_TRUE(neu->SetRefZubehoerTo(&bank) && posTab->AddTail(std::move(neu)));
  const auto preis = [](const IPosTabEntry& entry) { return entry.GetArtikelPreis().GetKorrArtikelPreis(Mandant); };
  // The price that the sum and the sill share at first. Each step below is measured against it.
  const double listenPreis = preis(summe);

  // The module now answers with a handle for any accessory, at another price. The sill must not
  // take that price for itself as long as a sum speaks for it.
  SetAntwort(L"stocksvc", L"$renew_zubehoerentry",
             [](const Item&, Item& antwort) { antwort.AdoptChildsFrom(*Artikel::CreateDaten(Artikel::Griff)); });
  ASSERT_TRUE(aktualisierer.DoWork(&fenster, log)) << Protokoll();
  EXPECT_EQ(preis(bank), listenPreis);

  Y_AuswertungsWechselSettings settings;
  settings.SetWithZubehoere(true);
  ASSERT_TRUE(angebot.ChangeBelegAuswertungTo(settings, nullptr)) << Protokoll();
  EXPECT_EQ(preis(summe), listenPreis);
  EXPECT_EQ(preis(bank), listenPreis);
  EXPECT_EQ(GetMeldungen(), "") << "nobody had agreed another price";
  // The sum counts as an article and not as an accessory. Only this switch reaches it, and the
  // sill then has to take over the new price.
  settings.SetWithZubehoere(false);
  settings.SetWithArtikel(true);
  ASSERT_TRUE(angebot.ChangeBelegAuswertungTo(settings, nullptr)) << Protokoll();
  EXPECT_NE(preis(summe), listenPreis);
  EXPECT_EQ(preis(bank), preis(summe));
}

// The shutter costs 100.00 and 20.00 for its colour; calculated, its materials have the colour in them.
TEST_F(Erneuerung, TheSwitchOfAttachmentsAloneLeavesTheWindowAndDropsTheirSurcharges) {
  // The module has to say that it supports the kind of evaluation before it is asked for
  // calculated data.
  SetAntwort(L"inputsvc", L"$y_inputsvcentry_supports_auswertart",
             [](const Item&, Item& antwort) { antwort.AddItem(L"service_result", true); });
  SetAntwort(L"inputsvc", L"$renew_technik_pos", [](const Item&, Item& antwort) {
    // The answer describes a higher window too. If more than the attachment were taken from it,
    // the window would no longer cost 300 + 50.
    antwort.AdoptChildsFrom(*Technik::CreateDaten({.hoehe = 2000, .mitRollladen = true}));
    KalkuliereRollladen(antwort, 70);
  });
  Y_AuswertungsWechselSettings settings;
  settings.SetWithAnbauten(true);
  ASSERT_TRUE(angebot.ChangeBelegAuswertungTo(settings, nullptr)) << Protokoll();
  const Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  EXPECT_EQ(rollladen.GetPreisBasis(), Y_AtArtikelPreisBasis::Kalkulation());
  EXPECT_EQ(EkPreis(rollladen), 70);
  // The window's own colour stays. The one of the shutter is gone, because the 70 of calculated
  // materials already include it and it would be charged twice.
  EXPECT_EQ(Extensions(fenster), "FARBE ROLL ");
  EXPECT_EQ(Preis(fenster), 300 + 50);
}

TEST_F(Erneuerung, AScriptForAnAttachmentChangesItAlone) {
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  const auto aendere = [&](const Technik::Aenderung& aenderung) {
    ASSERT_TRUE(Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(&rollladen, Technik::CreateSkript(aenderung)))
        << Protokoll();
  };
  bool changed = false;
  ASSERT_TRUE(rollladen.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(85), changed));
  // Taking the colour away does not change what the shutter costs by its list, so the agreed 85
  // stand. The new height does: 1 x 1.5 x 100 = 150 replaces them, while the window keeps its 370.
  aendere({.farbig = false});
  EXPECT_EQ(Preis(rollladen), 85);
  aendere({.hoehe = 1500.0});
  EXPECT_EQ(Preis(rollladen), 150);
  EXPECT_EQ(Preis(fenster), 370);
}

using ArtikelErneuerung = TestTechnik;

// This fixture is TestTechnik itself, without the window and the sill made in advance, so the
// article is the only position.
TEST_F(ArtikelErneuerung, TheSwitchToCalculationLeavesThePriceThatTheModuleCannotSay) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_ArtikelEntry>(posTab, Artikel::CreateDaten(Artikel::Insektenschutz))));
  const IPositionEntry& gitter = *posTab->pLast();
  ASSERT_EQ(Preis(gitter), 80);
  Y_AuswertungsWechselSettings settings;
  settings.SetWithArtikel(true);
  // The module refuses the price only after the article has been created with it. The switch then
  // has to fail as a whole: neither the price nor the basis may be left half changed.
  services.Set(L"stocksvc", L"$preistab_preis", [](const Item&, Y_ServiceResult&, Y_Error&) { return false; });
  EXPECT_FALSE(angebot.ChangeBelegAuswertungTo(settings, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_PREISBASIS_UPDATE_FAILED")) << Protokoll();
  EXPECT_EQ(Preis(gitter), 80);
  EXPECT_EQ(gitter.GetPreisBasis(), Y_AtArtikelPreisBasis::VKPreis());
}

TEST_F(ArtikelErneuerung, TechnicalArticlesOfEveryLevelAreAskedWithTheirOwnDataAndFollowTheirMaterial) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  Y_PosTabAuswertungsAktualisierer aktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
  auto neu = Fuelle<Y_TechnikArtikelEntry>(posTab, TechnikArtikel());
  Y_TechnikArtikelEntry& artikel = *neu;
  ASSERT_TRUE(posTab->AddTail(std::move(neu)));
  auto& zubehoer = AddZubehoer<Y_TechnikZubehoerEntry>(artikel, TechnikArtikel());
  // Three levels, each with construction data: the article, its accessory, and a part in the parts
  // list of the accessory.
  ASSERT_TRUE(zubehoer.AppendFolgeZubehoer(Fuelle<Y_TechnikStueckListEntry>(&zubehoer, TechnikArtikel())));
  const auto preise = [&] {
    return std::vector{EkPreis(artikel), EkPreis(zubehoer), EkPreis(*zubehoer.GetFolgeZubehoerListe()->pFirst())};
  };
  X_Blob gefragt;
  const auto liefere = [&](const Y_LStringW& service, double preis) {
    // The price is captured by value because the handler is called long after liefere has
    // returned. gefragt is captured by reference and keeps the data of the latest request.
    SetAntwort(L"stocksvc", service, [&gefragt, preis](const Item& anfrage, Item& antwort) {
      EXPECT_EQ(anfrage.GetItemValue(L"key")->GetStringValue(), L"GRIFF");
      gefragt = anfrage.GetItemValue(L"technikdaten")->GetBlobValue();
      antwort.AdoptChildsFrom(*TechnikArtikel(preis));
    });
  };
  liefere(L"$renew_artikelentry", 55);
  liefere(L"$renew_zubehoerentry", 44);
  ASSERT_TRUE(aktualisierer.DoWork(&artikel, log)) << Protokoll();
  // The accessory and its part are renewed by the same service, so both get 44. The article has a
  // service of its own and gets 55.
  EXPECT_EQ(preise(), (std::vector<double>{55, 44, 44}));
  EXPECT_TRUE(gefragt == X_Blob(artikel.GetTechnikdaten()));

  liefere(L"$renew_artikelentry", 66);
  liefere(L"$renew_zubehoerentry", 1);
  const Y_ArchiveRef andere = Technik::CreateSkript({.farbig = true});
  ASSERT_TRUE(aktualisierer.DoWork(&artikel, andere, log)) << Protokoll();
  // The other construction data are meant for the article alone. Had the accessories been asked as
  // well, they would show the 1 that their service now gives.
  EXPECT_EQ(preise(), (std::vector<double>{66, 44, 44}));
  EXPECT_TRUE(gefragt == X_Blob(andere));

  auto& griff = AddZubehoer<Y_ZubehoerEntry>(artikel, Artikel::CreateDaten(Artikel::Griff));
  ASSERT_TRUE(griff.AppendFolgeZubehoer(Fuelle<Y_TechnikStueckListEntry>(&griff, TechnikArtikel())));
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(summe->SetRefZubehoerTo(&griff) && posTab->AddTail(std::move(summe)));
  IZubehoerEntry& teile = *posTab->pLast()->GetZubehoerListe()->pFirst();
  liefere(L"$renew_zubehoerentry", 77);
  ASSERT_TRUE(aktualisierer.DoWork(&teile, log)) << Protokoll();
  EXPECT_EQ(EkPreis(teile), 77) << "as the lines that it sums are configured";
}

// Only the second of two windows has a handle with a motor; in their sum both have one. Sold or only offered
TEST_F(ArtikelErneuerung, ASumOfConfiguredPartsCostsWhatTheirModuleSays) {
  // A second instance of the same module, to which the handler passes the requests that it does
  // not answer itself. Only those with construction data are about the motor.
  const std::shared_ptr<IForeignServiceProvider> artikel = Artikel::CreateModul();
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  double preis = 40;
  const Y_LStringW erneuere = L"$renew_zubehoerentry";
  services.Set(L"stocksvc", erneuere, [&](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
    if (!anfrage.GetItem(L"technikdaten"))
      return artikel->ProcessService(erneuere, anfrage, nullptr, nullptr, result, error);
    result.answer = TechnikArtikel(preis);
    return true;
  });
  IPositionEntry* const fenster[] = {&Fenster(), &Fenster()};
  Y_ZubehoerEntry* griff = nullptr;
  for (IPositionEntry* eines : fenster)
    griff = &AddZubehoer<Y_ZubehoerEntry>(*eines, Artikel::CreateDaten(Artikel::Griff));
  // After the loop griff points to the handle of the second window, so the motor is hung onto that
  // one alone. The sum made from this handle still counts two.
  ASSERT_TRUE(griff->AppendFolgeZubehoer(Fuelle<Y_TechnikStueckListEntry>(griff, TechnikArtikel(preis))));
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(summe->SetRefZubehoerTo(griff) && posTab->AddTail(std::move(summe)));
  const IZubehoerEntry& motoren = *posTab->pLast()->GetZubehoerListe()->pFirst();
  EXPECT_EQ(motoren.GetMenge().GetValue(), 2);
  // A copy of the sum in the same document. It refers to the same lines and has to follow the
  // module's price just like the first one.
  ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, posTab->pLast()), {}));
  const IZubehoerEntry& kopierte = *posTab->pLast()->GetZubehoerListe()->pFirst();
  for (const bool angeboten : {false, true}) {
    if (angeboten)
      for (int i = 0; i < 2; ++i) {
        fenster[i]->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
        // The changed kind is handed to the table as an update, so that the sum takes notice that
        // the windows are only offered now.
        ASSERT_TRUE(posTab->UpdateAt(Y_ListPos(i), fenster[i]));
      }
    const double vorher = motoren.GetArtikelPreis().GetKorrArtikelPreis(Mandant);
    // The handler reads this variable by reference, so doubling it changes the module's next
    // answer without registering it again. The small tolerance is for rounding.
    preis *= 2;
    ASSERT_TRUE(angebot.AktualisiereAuswertung(nullptr)) << Protokoll();
    for (const IZubehoerEntry* teile : {&motoren, &kopierte})
      EXPECT_NEAR(teile->GetArtikelPreis().GetKorrArtikelPreis(Mandant), 2 * vorher, 0.01);
  }
}

// A handle is bought at 7.00 and sold at 12.50; the insect screen costs 80.00 by its table.
TEST_F(Erneuerung, AnArticleThatMasterDataPriceInAnotherWayCostsWhatANewOneDoes) {
  const auto zumEinkaufsPreis = [](std::unique_ptr<Item> daten) {
    daten->SetItem(L"preisbasis", Y_AtArtikelPreisBasis::EKPreis().Get());
    return daten;
  };
  auto& neuer = AddZubehoer<Y_ZubehoerEntry>(fenster, zumEinkaufsPreis(Artikel::CreateDaten(Artikel::Griff)));
  EXPECT_EQ(Preis(neuer), 7);
  auto& gitter = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Insektenschutz));
  EXPECT_EQ(Preis(gitter), 80);
  // The screen becomes another article. It must drop its table price and follow the basis of the
  // new data, the sales price of 12.50.
  ASSERT_TRUE(gitter.UpdateAuswertungsDaten(Artikel::CreateDaten(Artikel::Griff).get(), log)) << Protokoll();
  EXPECT_EQ(Preis(gitter), 12.5);
  // Now the basis changes as well: priced by purchase, the entry has to cost exactly that price,
  // as an entry newly made from such data does.
  ASSERT_TRUE(gitter.UpdateAuswertungsDaten(zumEinkaufsPreis(Artikel::CreateDaten(Artikel::Schlossgriff)).get(), log));
  EXPECT_EQ(Preis(gitter), 19);

  auto& motor = AddZubehoer<Y_TechnikZubehoerEntry>(fenster, TechnikArtikel(40));
  ASSERT_TRUE(motor.UpdateAuswertungsDaten(zumEinkaufsPreis(TechnikArtikel(50)).get(), log)) << Protokoll();
  EXPECT_EQ(Preis(motor), 50);
}
}  // namespace
