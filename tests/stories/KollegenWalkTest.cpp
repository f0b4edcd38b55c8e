// Two colleagues work on one process. One saves first, the other takes that over with some of his own changes. Then all
// is as if one person had done the work of both, one after the other: no window is billed twice, or by nobody.

#include <set>
#include <sstream>

#include "lumo/process/YVorgangManager.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "platform/store/IWorkSpace.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
class Kollegen : public Walk<TestUebernahme> {
 protected:
  enum Art { Schreibe, Ergaenze, Loesche };
  struct Schritt {  // can be done again in another copy of the process, so it names documents by their numbers
    Art art;
    Y_LStringW beleg, klasse, quelle;
    int stueck;
  };
  using Arbeit = std::vector<Schritt>;
  using Bilder = std::map<Y_LStringW, std::string>;  // what can be seen of each document

  Kollegen() {
    AddPosition(Neu(L"Y_EingehendeBestellung"), 2, 100);
    for (const Y_LStringW& klasse : Y_String_Array{L"Y_Angebot", L"Y_Auftrag", L"Y_Auftrag"}) {
      IBeleg& beleg = Neu(klasse);
      AddPosition(beleg, Zahl(2, 4), 100);
      AddZeile<Y_LieferartEntry>(beleg, [](auto& fracht) { return fracht.SetZuschlagBetragTo(Mandant, Betrag(80)); });
    }
    for (Arbeit gestern; gestern.size() < 3;) Arbeite(gestern, L"G");
    SpeichereUndLade();
  }

  IBeleg* Suche(const Y_LStringW& nummer) const {
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (beleg->GetBelegNummer() == nummer) return beleg;
    return nullptr;
  }
  IBeleg& Finde(const Y_LStringW& nummer) const {
    IBeleg* const beleg = Suche(nummer);
    return beleg ? *beleg : throw std::runtime_error("no document " + nummer.ToUtf8());
  }
  static Stuecke Offene(const Y_LStringW& klasse, const IBeleg& quelle) {
    if (klasse == L"Y_Lieferschein") return &IPositionEntry::GetLieferbareStk;
    if (klasse == L"Y_Vertrag") return &IPositionEntry::GetAnVertragUebergebbareStk;
    if (klasse == L"Y_Gutschrift") return &IPositionEntry::GetGutschreibbareStk;
    return quelle.IsAuftrag() ? &IPositionEntry::GetAnRechnungUebergebbareStk : &IPositionEntry::GetUebergebbareStk;
  }

  // As a host does it: what has changed is marked.
  void Tu(const Schritt& schritt) {
    if (schritt.art == Loesche && !Suche(schritt.beleg)) return;  // the other has deleted it, too
    Y_BelegListe geaendert;
    if (schritt.art == Schreibe) {
      IBeleg& quelle = Finde(schritt.quelle);
      const bool istGlied = schritt.klasse == L"Y_TeilRechnung";
      IBeleg& neuer = Neu(schritt.klasse, istGlied ? &quelle : nullptr);
      neuer.SetBelegNummer(schritt.beleg);
      if (istGlied) Verlange(Belegkette::SetzeFort(dynamic_cast<Y_TeilRechnung&>(neuer), geaendert), "the chain");
      Nimm(neuer, Pos(quelle), schritt.stueck, Offene(schritt.klasse, quelle));
      if (!istGlied && neuer.SupportsBelegSummen())
        Verlange(neuer.UebernehmeZuAbschlagAusVorgBeleg(&quelle), "its totals");
      geaendert.AddIfNew(&quelle);
    } else {
      if (schritt.art == Loesche && !vorgang->GetStatusIterator().Find([&](const Y_Ref1To1Beleg& ref) {
            return ref.GetBelegNummer() == schritt.beleg;
          }))
        return;  // the other one has done it
      IBeleg& beleg = Finde(schritt.beleg);
      geaendert.AddIfNew(&beleg);
      if (schritt.art == Ergaenze) AddPosition(beleg, schritt.stueck, 10);
      else
        for (const Y_ID& kid : beleg.GetVorgaengerBelegIds()) {
          Verlange(beleg.ReUebergebeAllePositionenAnVorgBeleg(&GetBeleg(kid), geaendert), "hand-back");
          geaendert.AddIfNew(&GetBeleg(kid));
        }
    }
    for (IBeleg* beleg : geaendert) Verlange(vorgang->UpdateBeleg(beleg->GetKid(), beleg), "marking");
    if (schritt.art == Loesche) Verlange(vorgang->DeleteBeleg(Finde(schritt.beleg).GetKid()), "deletion");
  }

  void Arbeite(Arbeit& arbeit, const Y_LStringW& wer) {
    std::vector<IBeleg*> belege;
    for (IBeleg* beleg : vorgang->GetBelegIterator()) belege.push_back(beleg);
    const IBeleg& beleg = *Eines(belege);
    Schritt schritt{Eines({Schreibe, Schreibe, Schreibe, Ergaenze, Loesche}), beleg.GetBelegNummer(), {}, {}, 1};
    Y_Kid_Set nachfolger;
    for (const IBeleg* anderer : belege)  // credit notes, too
      if (anderer->GetVorgaengerBelegIds().Contains(beleg.GetKid())) nachfolger.Add(anderer->GetKid());
    if (schritt.art == Schreibe) {
      if (beleg.GetPosStkZahl() == 0) return;
      if (beleg.IsAngebot() || beleg.IsInTransferBeleg()) schritt.klasse = L"Y_Auftrag";
      else if (beleg.IsRechnung()) schritt.klasse = L"Y_Gutschrift";
      else if (beleg.IsAuftrag())
        schritt.klasse = Eines<Y_LStringW>({L"Y_Lieferschein", L"Y_Rechnung", L"Y_TeilRechnung", L"Y_Vertrag"});
      else return;
      const int offene = (Pos(beleg).*Offene(schritt.klasse, beleg))().Anzahl();
      if (offene == 0) return;
      if (schritt.klasse == L"Y_Vertrag" && !beleg.GetUebernahmeStatus().IsErfasst()) return;  // it has an invoice
      schritt.quelle = beleg.GetBelegNummer();
      schritt.beleg = wer + MakeString(++m_geschriebene);
      schritt.stueck = Zahl(1, offene);
    } else if (schritt.art == Ergaenze ? !beleg.IsAngebot() && !beleg.IsAuftrag()
                                       : beleg.GetVorgaengerBelegIds().IsEmpty() || beleg.IsInAktiv() ||
                                             !beleg.GetUebNachfolgerBelegeIds(nachfolger) || !nachfolger.IsEmpty() ||
                                             Y_VorgangManager::IsBelegInGutschriftUebergeben(vorgang, beleg.GetKid())) {
      return;
    }
    Tu(schritt);
    const auto istDerselbe = [&](const Schritt& frueherer) { return frueherer.beleg == schritt.beleg; };
    const auto erster = std::ranges::find_if(arbeit, istDerselbe);
    if (schritt.art == Loesche && erster != arbeit.end() && erster->art == Schreibe)
      std::erase_if(arbeit, istDerselbe);  // as if it had never been written
    else arbeit.push_back(schritt);
  }

  // Amounts, states, and of each piece what has happened to it and in which document it was before
  Bilder Bild() {
    std::map<Y_ID, Y_LStringW> wo;
    const auto fuerJedes = [](const IBeleg& beleg, const auto& tu) {
      for (const IPositionEntry* position : *beleg.GetPositionsDaten())
        for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator()) tu(stueck);
    };
    for (const IBeleg* beleg : vorgang->GetBelegIterator())
      fuerJedes(*beleg, [&](const Y_StueckStatus& stueck) { wo[stueck.GetKid()] = beleg->GetBelegNummer(); });
    Bilder bild;
    for (const IBeleg* beleg : vorgang->GetBelegIterator()) {
      std::multiset<std::string> stuecke;
      fuerJedes(*beleg, [&](const Y_StueckStatus& stueck) {
        const X_Id& vorher = stueck.GetVorgKid();
        stuecke.insert(std::to_string(stueck.GetStates()) + (vorher.IsNull() ? "" : wo[vorher.ToKid()].ToUtf8()));
      });
      std::ostringstream text;
      text << beleg->GetBelegSumme(Mandant).ToDouble() << beleg->IsInAktiv();
      for (const std::string& stueck : stuecke) text << ' ' << stueck;
      bild[beleg->GetBelegNummer()] = text.str();
    }
    return bild;
  }

  void Oeffne() {  // a new copy, for whoever works next
    m_kopien.push_back(std::make_unique<IWorkSpace>(stammdaten.GetDatabase()));
    vorgang = m_kopien.back()->Get(Y_VkVorgang(m_vorgang));
  }
  // In copies of their own, which nobody else ever sees. Empty: the one has left nothing for the other.
  Bilder Nacheinander(const Arbeit& erste, const Arbeit& zweite) {
    const Y_Transaction nie(*stammdaten.GetDatabase());
    try {
      for (const Arbeit* arbeit : {&erste, &zweite}) {
        Oeffne();
        for (const Schritt& schritt : *arbeit) Tu(schritt);
        Verlange(vorgang->Save(), "saving");
      }
    } catch (const std::runtime_error&) {
      return {};
    }
    Oeffne();
    return Bild();
  }

  const Y_ID m_vorgang = vorgang->GetKid();
  std::vector<std::unique_ptr<IWorkSpace>> m_kopien;  // outlive each transaction that is undone
  int m_geschriebene = 0;
};

TEST_P(Kollegen, WorkAsOnePersonWould) {
  Arbeit ihre, seine, behaltene;
  Bilder zusammen;
  {
    const Y_Transaction nie(*stammdaten.GetDatabase());
    Oeffne();
    Y_VkVorgang& bert = *vorgang;
    std::map<Y_LStringW, Y_ID> belege;
    const auto kenne = [&] {
      for (const Y_Ref1To1Beleg* ref : bert.GetStatusIterator()) belege[ref->GetBelegNummer()] = ref->GetKid();
    };
    for (int i = 0; i < 4; ++i) {
      kenne();  // also what he deletes next
      Arbeite(seine, L"B");
    }
    kenne();
    Oeffne();
    for (int i = 0; i < 4; ++i) Arbeite(ihre, L"A");
    ASSERT_TRUE(vorgang->Save()) << GetMeldungen();
    if (seine.empty() || ihre.empty()) return;
    EXPECT_FALSE(bert.Save());

    Oeffne();
    Y_Kid_Set behalten;
    for (int versuch = 0;; ++versuch) {  // all, then some, in the end nothing
      behalten.RemoveAll();
      for (const auto& [nummer, kid] : belege)
        if (versuch == 0 || (versuch < 8 && Bis(3))) behalten.Add(kid);
      errors.Clear();
      if (bert.ReloadByObject(vorgang, behalten)) break;
      ASSERT_FALSE(errors.IsEmpty() || versuch == 8);
    }
    for (int mal = 0; mal < 2; ++mal) {  // and then with all that he has there
      ASSERT_TRUE(bert.Save()) << GetMeldungen();
      for (IBeleg* beleg : bert.GetBelegIterator()) ASSERT_TRUE(bert.UpdateBeleg(beleg->GetKid(), beleg));
    }
    std::ranges::copy_if(seine, std::back_inserter(behaltene),
                         [&](const Schritt& schritt) { return behalten.Contains(belege[schritt.beleg]); });
    Oeffne();
    zusammen = Bild();
  }
  if (zusammen != Nacheinander(ihre, behaltene)) {
    EXPECT_EQ(zusammen, Nacheinander(behaltene, ihre));
  }
  errors.Clear();
}
INSTANTIATE_TEST_SUITE_P(Tage, Kollegen, testing::Range(1U, 61U));
}  // namespace
