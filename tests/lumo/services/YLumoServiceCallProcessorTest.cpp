// What the sibling modules are asked, to the letter, and what becomes of their answers.
#include "lumo/services/YLumoServiceCallProcessor.h"

#include <latch>
#include <thread>

#include "../../../examples/host/Artikel.h"
#include "../../../examples/host/Nebenmodule.h"
#include "../../../examples/host/Partner.h"
#include "../../../examples/host/Vorgaenge.h"
#include "lumo/documents/YAngebot.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/calc/YZuordnung.h"
#include "platform/core/YReport.h"
#include "platform/trade/YAtPresence.h"
#include "support/TestVorgang.h"

namespace {
using Gateway = Y_LumoServiceCallProcessor;
using Item = Y_ExchangeItemClass;

// Holds a table of questions to other modules, with the workspace and the variables that receive
// the answers. Two tests run through the whole table, one with modules that fail and one with the
// example host; the others put single answers under the gateway.
class Fragen : public testing::Test, public TestVorgang {
 protected:
  // The keys come in the order in which the request lists them. A request without keys ends at the
  // colon, as that of $get_ba_split_ruleset does.
  std::string Gefragt() const {  // module, service and the keys of the last request
    const TestServices::Call& call = services.calls.back();
    std::string text = call.modul.ToUtf8() + " " + call.service.ToUtf8() + ":";
    for (const auto& wert : *call.request->GetExchangeItemClass()) text += " " + wert->GetName().ToUtf8();
    return text;
  }
  // Belongs to the base class, which is built before these members and outlives them.
  IWorkSpace* const ws = workSpace.get();

  // Stands for a document, a case, a partner or an order alike, as the table compares the names of
  // the keys and not their values.
  const Y_ID id = Partner::Berger;
  Y_ID gp;
  Y_LStringW text;
  Y_Report report;
  Y_KundenBonitaet bonitaet;
  Y_MerkmalZuordnungListe merkmale{L"partysvc"};
  Y_MultiLanguageRTFText druckText;
  Y_BelegAufteilungsVorschrift vorschrift;
  Y_QuendObjInfoListe infos;
  Y_ZahlungsEingangsListe eingaenge;
  // Each entry pairs the expected request, written as Gefragt writes it, with the call that should
  // cause it. The text is also taken apart to find module and service, so the first blank must
  // follow the module and the first colon the service. The calls write into the members above; a
  // new question needs its target there.
  const std::vector<std::pair<std::string, std::function<bool()>>> fragen{
      {"casesvc $beleg_exists: id remove_obj_from_ws", [&] { return Gateway::ExistsBeleg(ws, id); }},
      {"casesvc $getgpbonitaet: id", [&] { return Gateway::GetKundenBonitaet(ws, id, bonitaet); }},
      {"casesvc $get_zahlungseingansdaten: vorgangid",
       [&] { return Gateway::GetZahlungsEingaengeZumVorgang(ws, id, eingaenge); }},
      {"casesvc report: remove_obj_from_ws classservice reportservice vorgangnr vorgangid beleganschrift",
       [&] { return Gateway::GetVorgangsKontoReport(ws, vorgang, report); }},
      {"partysvc gp_exists: key remove_obj_from_ws", [&] { return Gateway::ExistsGp(ws, L"K", gp, true); }},
      {"partysvc gp_exists: key vertreter remove_obj_from_ws",
       [&] { return Gateway::ExistsVertreter(ws, L"K", gp, true); }},
      {"partysvc $GpMerkmaleForLumo: id", [&] { return Gateway::GetKundenMerkmale(ws, id, merkmale); }},
      {"inputsvc $get_bem_beleggrunddaten: modulname modulsektion modulclass grunddaten_kurzbez grunddaten_bemerkung "
       "grunddaten",
       [&] { return Gateway::GetGrunddatenBemerkungen(ws, {}, {}, text); }},
      {"stocksvc $preistab_text: key preistabformel",
       [&] { return Gateway::GetPreisTabellenText(ws, L"GITTER", L"GEWEBE", druckText); }},
      {"jobsvc $get_ba_split_ruleset:",
       [&] { return Gateway::GetBetriebsAuftragsAufteilungsVorschrift(ws, vorschrift); }},
      {"jobsvc servicename_get_fauftraege_vorgang: key",
       [&] { return Gateway::GetFertigungsAuftraegeZumVorgang(ws, L"V-1", infos); }},
      {"jobsvc report: remove_obj_from_ws classservice key id",
       [&] { return Gateway::GetFertigungsAuftragsReport(ws, id, L"F", report); }},
      {"phrasesvc DokAblageForLumo: id options", [&] { return Gateway::GetBriefeZumVorgang(ws, id, infos); }},
      {"quendkapa report: remove_obj_from_ws reportname key id",
       [&] { return Gateway::GetKapaAuftragsReport(ws, id, L"F", report); }},
      {"quendmawi report: remove_obj_from_ws reportname key id",
       [&] { return Gateway::GetMawiAuftragsReport(ws, id, L"F", report); }}};
};

TEST_F(Fragen, EachHasItsKeysAndTellsWhenItsModuleFails) {
  for (const auto& [erwartet, frage] : fragen) {
    // For "casesvc $beleg_exists: id" the blank is at 7 and the colon at 21, which leaves 21 - 7 -
    // 1 = 13 characters for the service.
    const std::size_t leer = erwartet.find(' '), ende = erwartet.find(':');
    services.Set(Y_LStringW::FromUtf8(erwartet.substr(0, leer)),
                 Y_LStringW::FromUtf8(erwartet.substr(leer + 1, ende - leer - 1)),
                 [](const Item&, Y_ServiceResult&, Y_Error& error) {
                   error.AddTailErrKey(L"AUSSER_BETRIEB");
                   return false;
                 });
    // Otherwise the error of the question before would satisfy the check below.
    errors.Clear();
    EXPECT_FALSE(frage()) << erwartet;
    EXPECT_EQ(Gefragt(), erwartet);
    EXPECT_TRUE(errors.Has(L"AUSSER_BETRIEB")) << erwartet;
  }
}

// Price comparisons run in threads of their own: the first questions of the day may come all at once.
TEST(Module, EachThreadIsAnsweredByTheOneThatIsReadyFirst) {
  // A provider whose Init returns only when three threads are inside it at once. This forces the
  // case in which each thread has built an instance of its own before any of them is ready.
  struct Langsam final : IForeignServiceProvider {
    explicit Langsam(std::latch& alle) : m_alle(alle) {}
    bool Init(const Y_LStringW&, Y_Error&) override {
      m_alle.arrive_and_wait();
      return true;
    }
    bool ProcessService(const Y_LStringW&, const Item&, Y_ExchangeContainerInfo*, IWorkSpace*, Y_ServiceResult&,
                        Y_Error&) override {
      return true;
    }
    bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error&) override { return true; }
    std::latch& m_alle;
  };
  // Matches the number of threads. With fewer arrivals Init would wait forever, as it would if the
  // registry let one thread at a time through Init. A latch cannot be used again, so no further
  // instance may be initialised in this test.
  std::latch alle(3);
  auto& registry = Y_DynamicForeignServiceRegistry::GetInstance();
  registry.RegisterFactory(L"inputsvc", [&] { return std::make_unique<Langsam>(alle); });
  std::array<IForeignServiceProvider*, 3> gefunden{};
  std::array<Y_Error, 3> gruende;
  std::vector<std::thread> threads;
  // i is captured by value because the loop moves on while the threads run. Each thread writes to
  // its own slot, so the arrays need no lock; they are read after the join.
  for (std::size_t i = 0; i < 3; ++i)
    threads.emplace_back([&, i] { gefunden[i] = GetForeignServiceProvider(L"inputsvc", gruende[i]); });
  for (std::thread& thread : threads) thread.join();
  for (std::size_t i = 0; i < 3; ++i) {
    // All threads have to end up with the one instance that the registry kept, whichever of them
    // built it, and coming too late must not leave an error.
    EXPECT_EQ(gefunden[i], registry.GetServiceProvider(L"inputsvc", NoError()));
    EXPECT_TRUE(gruende[i].IsEmpty()) << gruende[i].ToString().ToUtf8();
  }
  // The factory refers to alle, a local variable, while the registry lives on. It has to be
  // emptied before this test returns.
  registry.Clear();
}

TEST_F(Fragen, EachIsAnsweredByTheExampleHost) {
  // Starts from an empty registry, so that the modules of the example host are the ones to answer.
  Y_DynamicForeignServiceRegistry::GetInstance().Clear();
  Artikel::Register();
  Technik::Register();
  Partner::Register();
  Vorgaenge::Register();
  Nebenmodule::Register();
  for (const auto& [name, frage] : fragen) {
    // Questions for a whole report are left out here.
    if (name.find(" report:") != std::string::npos) continue;
    // The result is ignored on purpose: "no" is a proper answer. What counts is that no message is
    // left behind.
    frage();
    EXPECT_EQ(GetMeldungen(), "") << name;
  }
}

TEST_F(Fragen, APartnerWhoIsNotAvailableStillGivesHisId) {
  // Plays four partners: da is available, weg is deleted, keiner does not exist, and halb comes
  // with an id but without its presence.
  SetAntwort(L"partysvc", L"gp_exists", [](const Item& request, Item& answer) {
    const Y_LStringW key = request.GetItemValue(L"key")->GetStringValue();
    if (key == L"keiner") return void(answer.AddItem(L"service_result", false));
    answer.AddItem(L"id", Kunde);
    if (key != L"halb")
      answer.AddItem(L"presence", (key == L"da" ? Y_AtPresence::Available() : Y_AtPresence::Deleted()).Get());
  });
  const auto suche = [&](const Y_LStringW& key, bool verfuegbar) {
    // A fresh variable for each search, hiding the member of the same name, so an id from an
    // earlier search cannot pass for a result.
    Y_ID gp;
    const bool gefunden = Gateway::ExistsKunde(ws, key, gp, verfuegbar);
    return std::pair(gefunden, gp);
  };
  EXPECT_EQ(suche(L"da", true), std::pair(true, Kunde));
  // The id is handed back even though the search fails for want of availability.
  EXPECT_EQ(suche(L"weg", true), std::pair(false, Kunde));
  EXPECT_EQ(suche(L"weg", false), std::pair(true, Kunde));
  EXPECT_EQ(suche(L"keiner", false), std::pair(false, Y_ID()));
  // Placed before the last search, whose messages are therefore not covered.
  EXPECT_EQ(GetMeldungen(), "") << "that there is no such partner is an answer";
  // Without its presence the answer is incomplete, and the id that it did contain is not passed
  // on.
  EXPECT_EQ(suche(L"halb", false), std::pair(false, Y_ID()));
}

TEST_F(Fragen, APaymentWithoutItsAmountIsNoAnswer) {
  // The first element spells out the pair, because the type of the list is deduced from it. It is
  // also the good case and has to come first, since errors is not cleared between the rounds.
  for (const auto& [betrag, gegeben] :
       {std::pair(X_String(L"700"), true), {X_String(), false}, {X_String(L""), false}}) {
    // The handler is stored in the fixture and gets its own copy of the amount.
    SetAntwort(L"casesvc", L"$get_zahlungseingansdaten", [wert = betrag](const Item&, Item& answer) {
      Y_ZahlungsEingangsListe liste;
      liste.emplace_back();
      auto& zahlungen = answer.AddNew<Y_ExchangeItemSequence>(L"zahlungseingaenge");
      liste.ToExchangeItem(&zahlungen);
      // The payment is written by its own class and then changed in one field, so nothing but the
      // amount can make the answer fail. Null and an empty text are both refused.
      zahlungen.GetItemClassByIdx(0)->SetItem(L"betrag", wert);
    });
    EXPECT_EQ(Gateway::GetZahlungsEingaengeZumVorgang(ws, id, eingaenge), gegeben);
    EXPECT_EQ(errors.IsEmpty(), gegeben);
  }
}

TEST_F(Fragen, AFreeFieldThatCannotBeReadIsReportedAndTheOthersCome) {
  SetAntwort(L"casesvc", L"$get_belegfreiefelder", [](const Item&, Item& answer) {
    Y_FreieBoFelder felder;
    felder.SetFreiesTextFeld(0, Y_LStringW(L"Altbau"));
    felder.SetFreiesWaehrungFeld(0, Betrag(12.5));
    auto& liste = answer.AddNew<Y_ExchangeItemSequence>(L"belegfreiefelder");
    felder.ToExchangeItem(&liste);
    // A field with a type but no value: the one that cannot be read.
    liste.AddNew<Item>(L"ohne_wert").AddItem(L"feld_typidx", 1);
  });
  Y_FreieBoFelder felder, erwartet;
  // Filled beforehand to show that the answer replaces the old content instead of adding to it.
  felder.SetFreiesZahlFeld(0, 1.0);
  erwartet.SetFreiesTextFeld(0, Y_LStringW(L"Altbau"));
  erwartet.SetFreiesWaehrungFeld(0, Betrag(12.5));
  Y_Error error;
  // Success and an error at once: the readable fields arrive, and the broken one is still
  // reported.
  ASSERT_TRUE(Gateway::GetFreieFeldDatenZumBeleg(ws, Y_ID(7), felder, error));
  EXPECT_TRUE(felder == erwartet);
  EXPECT_FALSE(error.IsEmpty());

  Y_QuendObjInfo info;  // hands them on as they are
  ASSERT_TRUE(Neu<Y_Angebot>().GetObjInfo(info, Y_Beleg::MitFreienFeldern));
  // The two good fields and the unreadable one.
  EXPECT_EQ(info.GetAdditionalData().GetItemSequence(L"freie_felder")->GetCount(), 3);
}
}  // namespace
