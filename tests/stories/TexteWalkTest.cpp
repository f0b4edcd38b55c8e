// A quote in two languages, typed into at random while its customer moves between countries: whatever was typed is
// there again as soon as somebody reads that language, and nobody reads the words of another.

#include "../lumo/entries/AlleArtenFixture.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/screen/IRTFStream.h"
#include "support/Walk.h"

namespace {
// Tippe writes a text and records it in m_worte; after each step of the walk, Pruefe reads every
// place in both views and compares it with that record. Only Tippe writes to m_worte, so whatever
// another step does to a text shows as a difference.
class Texte : public Walk<AlleArtenFixture> {
 protected:
  using Schritte = std::vector<std::pair<std::string, std::function<bool()>>>;
  struct Stelle {  // where a text stands
    std::string Name;
    std::function<bool(IRTFStream&, Y_LumoAnsicht)> Lies;
    std::function<bool(const IRTFStream&, Y_LumoAnsicht)> Schreibe;
  };

  // The closures refer to lines of the current document, so the list holds only until a step
  // replaces that document; Tippe and Pruefe therefore build it anew. The name is half of the key
  // in m_worte and has to be the same before and after loading.
  std::vector<Stelle> Stellen() {
    std::vector<Stelle> stellen;
    const auto add = [&](auto& zeile, const Y_LStringW& name, auto schreibe) {
      stellen.push_back({name.ToUtf8() + " " + zeile.GetKid().ToString().ToUtf8(),
                         [&](IRTFStream& text, Y_LumoAnsicht ansicht) { return zeile.GetLangText(text, ansicht); },
                         schreibe});
    };
    Y_LumoVisitorHelper::ForEachEntry(*posTab, [&](IPosTabEntry& entry) {
      add(entry, entry.ClassName(),
          [&](const IRTFStream& text, Y_LumoAnsicht a) { return entry.SetLangText(text, a); });
      return true;
    });
    for (ISumTabEntry* zeile : *beleg->GetSummenDaten())
      add(*zeile, zeile->ClassName(), [zeile](const IRTFStream& text, Y_LumoAnsicht ansicht) {
        // A sum line takes its text as an archive, so the stream is stored in one first; if either
        // part fails, so does the step.
        const Y_ArchiveRef archiv = std::make_unique<Y_Archive>();
        return text.StoreToArchive(*archiv, NoError()) && zeile->SetDruckTxt(ansicht, archiv, NoError());
      });
    Y_Zahlung& zahlung = *beleg->GetZahlungsDaten();
    // Copied into the closures, since this local variable is gone when they run.
    const Y_AtVKBelegArt art = beleg->GetBelegArt();
    stellen.push_back(
        {"terms of payment",
         [&, art](IRTFStream& text, Y_LumoAnsicht a) { return zahlung.GetZahlungsDruckText(art, a, text, NoError()); },
         [&, art](const IRTFStream& text, Y_LumoAnsicht a) {
           return zahlung.SetZahlungsDruckText(art, a, text, NoError());
         }});
    return stellen;
  }

  bool Tippe() {
    std::vector<Stelle> stellen = Stellen();
    const Stelle& stelle = stellen[Bis(stellen.size())];
    const Y_LumoAnsicht ansicht = Bis(2) ? Mandant : Gp;
    // The counter goes up with each call, so no two texts are alike: the third one typed is the
    // language code followed by 3.
    const Y_LStringW sprache = beleg->GetIsoSprachCode(ansicht), worte = sprache + MakeString(++m_getippte);
    // Kept by language and not by view: while both views have the same language, what was typed in
    // one is expected in the other.
    m_worte[{stelle.Name, sprache}] = worte;
    IRTFStream text;
    text.SetText(worte);
    return stelle.Schreibe(text, ansicht);
  }
  void Pruefe() {
    for (const Stelle& stelle : Stellen())
      for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
        IRTFStream text;
        ASSERT_TRUE(stelle.Lies(text, ansicht));
        const Y_LStringW worte = text.GetText(L"|");
        const auto getippt = m_worte.find({stelle.Name, beleg->GetIsoSprachCode(ansicht)});
        const auto istDavon = [&](const auto& eintrag) { return eintrag.second == worte; };
        // Where something was typed in this language, the latest of it must stand there. Otherwise
        // the words may be anything but those recorded for another language or another place.
        ASSERT_TRUE(getippt == m_worte.end() ? std::ranges::none_of(m_worte, istDavon) : istDavon(*getippt))
            << stelle.Name << " reads " << worte.ToUtf8();
      }
  }

  int m_getippte = 0;
  std::map<std::pair<std::string, Y_LStringW>, Y_LStringW> m_worte;
};
INSTANTIATE_TEST_SUITE_P(Walks, Texte, testing::Range(0u, 6u));

TEST_P(Texte, StayInTheirLanguage) {
  AddAlleArten();
  ASSERT_TRUE(posTab->AktualisiereAlles() && beleg->AktualisiereAlles());
  const auto zieheNach = [&](const Y_ID& region) {
    return vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", region), NoError());
  };
  const Schritte schritte = {
      {"types", [&] { return Tippe(); }},
      {"types again", [&] { return Tippe(); }},
      {"the customer moves abroad", [&] { return zieheNach(Ausland); }},
      {"he comes home", [&] { return zieheNach(Stammdaten::Inland); }},
      {"updates", [&] { return posTab->AktualisiereAlles() && beleg->AktualisiereAlles(); }},
      {"a new date", [&] { return beleg->ChangeBelegDatumTo(beleg->GetBelegDatum().GetValue().AddDays(1)); }},
      {"a discount", [&] { return beleg->ChangeInternenRabattTo(Bis(9), nullptr); }},
      {"new prices for him", [&] { return beleg->AktualisiereGpPreise(1.1, nullptr); }},
      {"saves",
       [&] {
         // The loaded document takes the place of the old one, so the position table has to be
         // fetched again before Pruefe runs.
         beleg = &SpeichereUndLade(*beleg);
         posTab = beleg->GetPositionsDaten();
         return true;
       }},
  };
  std::string verlauf;
  // A failed ASSERT in Pruefe leaves only Pruefe, so the loop has to ask for itself whether to go
  // on.
  for (int i = 0; i < 40 && !HasFatalFailure(); ++i) {
    const auto& [name, schritt] = schritte[Bis(schritte.size())];
    verlauf += "\n  " + name;
    SCOPED_TRACE(verlauf);
    ASSERT_TRUE(schritt()) << GetMeldungen();
    Pruefe();
  }
}
}  // namespace
