// The company changes what its prices follow from, and its customer comes with the new terms. Only a new quote has
// them: a stored one, and all that is ordered, billed and credited from it, costs what was agreed.
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/TestUebernahme.h"

namespace {
// Carries a quote through orders, invoices and a credit note, and compares its sums before and
// after a piece of master data changes. BieteAn builds the quote, Wickle drives it through the
// chain, and Notiere collects the sums in a fixed order, so that two runs can be compared entry by
// entry. Successors take currency and VAT system from their predecessor while they are still
// empty, then positions, then discounts. The test takes its expected sums from one quote, and
// stores a second, equal one that must still give them after the change.
class NeueStammdaten : public TestUebernahme {
 protected:
  using Betraege = std::vector<Y_Currency>;

  NeueStammdaten() : TestUebernahme(Ausland) {
    SetAntwort(L"partysvc", L"$ZuAbschlaegeForLumo", [](const auto&, Y_ExchangeItemClass& answer) {
      // The answer has the id and type of the discount but no value, so the test can change the
      // value in the server of customer discounts and leave this answer as it is.
      auto& rabatt =
          answer.AddNew<Y_ExchangeItemSequence>(L"zuabschlagsliste").AddNew<Y_ExchangeItemClass>(L"zuabschlag");
      rabatt.AddItem(L"id", Stammdaten::KundenRabatt);
      rabatt.AddItem(L"type", L"kundenrabatt");
      rabatt.AddItem(L"gpchanged", false);
    });
  }
  IBeleg& BieteAn() {
    auto& angebot = Neu<Y_Angebot>();
    AddKonstruktion(angebot, {.farbig = true, .mitRollladen = true}, 3);
    AddKonstruktion(angebot, {.typ = Technik::Festfeld}, 2);  // calculated
    AddPosition(angebot, 2, 99.99, Stammdaten::Mwst7);
    return angebot;
  }
  template <class Beleg>
  Beleg& Nach(IBeleg& vorgaenger, const IBeleg* referenz = nullptr) {
    auto& beleg = Neu<Beleg>(referenz);
    // By the second run the process has the customer's new terms, so a successor must get its rate
    // and VAT system from its predecessor.
    Verlange(beleg.UebernehmeWaehrungAusVorgBeleg(&vorgaenger) && beleg.UebernehmeMwstSystemAusVorgBeleg(&vorgaenger),
             "what was agreed");
    return beleg;
  }
  template <class Beleg>
  Beleg& Alles(IBeleg& vorgaenger, const IBeleg* referenz = nullptr) {
    auto& beleg = Nach<Beleg>(vorgaenger, referenz);
    NimmAlles(beleg, vorgaenger);
    Verlange(beleg.UebernehmeZuAbschlagAusVorgBeleg(&vorgaenger), "the discounts");
    return beleg;
  }
  // Adds four sums for a document, net and total in both views. The seven documents of Wickle make
  // 28, the first four of which are the quote's.
  static void Notiere(Betraege& betraege, IBeleg& beleg) {
    EXPECT_TRUE(beleg.GetPositionsDaten()->AktualisiereAlles() && beleg.AktualisiereAlles());
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      betraege.insert(betraege.end(), {beleg.GetBelegNettoSumme(ansicht), beleg.GetBelegSumme(ansicht)});
  }
  Betraege Wickle(IBeleg& angebot) {  // one order billed at once and credited, one in two steps
    Betraege betraege;
    Notiere(betraege, angebot);
    auto& erster = Nach<Y_Auftrag>(angebot);
    // One of the three windows goes into the first order. The second order takes what is left of
    // the quote.
    Nimm(erster, Pos(angebot), 1);
    Verlange(erster.UebernehmeZuAbschlagAusVorgBeleg(&angebot), "the discounts");
    auto& rechnung = Alles<Y_Rechnung>(erster);
    auto& zweiter = Alles<Y_Auftrag>(angebot);
    auto& teil = Nach<Y_TeilRechnung>(zweiter, &zweiter);
    // In the chain, SetzeFort stands where the other documents take over the discounts by a call
    // of their own.
    SetzeFort(teil);
    Nimm(teil, Pos(zweiter), 1);
    auto& schluss = Nach<Y_SchlussRechnung>(zweiter, &zweiter);
    SetzeFort(schluss);
    NimmAlles(schluss, zweiter);
    // The credit note is created within this list, before the first of these sums is read, so they
    // are taken when the whole chain stands.
    for (IBeleg* const beleg : std::initializer_list<IBeleg*>{
             &erster, &rechnung, &Alles<Y_Gutschrift>(rechnung, &rechnung), &zweiter, &teil, &schluss})
      Notiere(betraege, *beleg);
    return betraege;
  }
};

template <class Server>
bool Aendere(Server& server, const Y_ID& kid, const auto& aenderung) {
  // This is a copy, and the change reaches the server with Save. The entry must exist, since the
  // result is dereferenced at once.
  auto satz = *server.GetEntry(kid);
  aenderung(satz);
  return server.Save(satz, NoError());
}
template <class Server>
bool AendereWert(Server& server, const Y_ID& kid, const auto& aenderung) {
  return Aendere(server, kid, [&](auto& satz) {
    // The value is a copy as well, and without SetWert the change would be lost before the entry
    // is saved.
    auto wert = satz.GetWert();
    aenderung(wert);
    satz.SetWert(wert);
  });
}

TEST_F(NeueStammdaten, ReachOnlyWhatIsOfferedAnew) {
  using namespace Stammdaten;
  const std::pair<const char*, std::function<bool()>> aenderungen[] = {
      {"VAT",
       [] {
         return Aendere(YGetRegionalschemaServer(), Inland, [](IRegionalschema& region) {
           Y_MWSTSystem saetze = region.GetMWSTSystem();
           // The loop writes into the copy of the table, 19 % becoming 16 %, and the region gets
           // it back below.
           for (Y_MWSTTabellenEntry& satz : saetze.GetIterator()) satz.SetProzent(satz.GetProzent() - 3);
           region.SetMWSTSystem(saetze);
         });
       }},
      {"rate of exchange",
       [] { return AendereWert(YGetWaehrungsServer(), Dollar, [](auto& dollar) { dollar.SetUmrechnungswert(1.5); }); }},
      {"calculation",
       [] {
         return AendereWert(YGetKalkSchemaServer(), KalkSchema, [](auto& schema) { schema.SetMaterialGMKGesamt(50); });
       }},
      {"customer discount",
       [] { return Aendere(YGetKundenRabattServer(), KundenRabatt, [](auto& rabatt) { rabatt.SetValue(12); }); }},
  };
  for (const auto& [name, aendere] : aenderungen) {
    SCOPED_TRACE(name);
    // The changes are not undone between the passes, so the expected sums are taken anew in each.
    const Betraege vereinbart = Wickle(BieteAn());
    IBeleg& angebot = BieteAn();
    // The id outlasts saving and loading; the quote is looked up by it afterwards.
    const Y_ID kid = angebot.GetKid();
    SpeichereUndLade();
    ASSERT_TRUE(aendere());
    SpeichereUndLade();
    // The customer is set again so that the process meets the changed master data. The stored
    // quote must keep its sums even then.
    ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), NoError()));
    EXPECT_EQ(Wickle(GetBeleg(kid)), vereinbart);
    Betraege neue;
    Notiere(neue, BieteAn());
    // A new quote has four sums, which are held against the first four of the old run. One that
    // differs is enough: a new rate of exchange need not move the euros.
    EXPECT_NE(neue, Betraege(vereinbart.begin(), vereinbart.begin() + std::ssize(neue)));
  }
}
}  // namespace
