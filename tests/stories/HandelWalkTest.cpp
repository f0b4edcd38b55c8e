// The same trade, done in other ways: with its positions in another order, from a quote, through delivery notes, piece
// by piece, and with everything saved between two steps. Every document comes to the same, line by line and account by
// account.

#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
enum class Weg { Gerade, Umgekehrt, AusAngebot, UeberLieferscheine, StueckFuerStueck, Gespeichert };

class Handel : public TestUebernahme, public Wuerfel {
 public:
  Handel(unsigned saat, Weg weg)
      : TestUebernahme(saat % 2 ? Ausland : Stammdaten::Inland), Wuerfel(saat), m_weg(weg), m_kids(3 + Bis(4)) {}
  void TestBody() override {}

  std::string Abwickeln() {
    Y_ID auftrag = Bestellen().GetKid();
    if (m_weg == Weg::AusAngebot) auftrag = Beauftragen(GetBeleg(auftrag)).GetKid();
    const bool kette = Bis(2);
    Y_ID letzte;
    for (int offen = 1 + Bis(3); offen >= 0; --offen) {
      if (m_weg == Weg::Gespeichert) SpeichereUndLade();
      letzte = Berechnen(GetBeleg(auftrag), kette, offen == 0).GetKid();
    }
    Erstatten(GetBeleg(letzte));
    return Betraege();
  }

 private:
  // What both ways have in common is drawn in the same order, whichever position comes first.
  std::vector<std::size_t> Reihenfolge() const {
    std::vector<std::size_t> reihe(m_kids.size());
    std::iota(reihe.begin(), reihe.end(), std::size_t(0));
    if (m_weg == Weg::Umgekehrt) std::ranges::reverse(reihe);
    return reihe;
  }

  IBeleg& Bestellen() {
    struct Ware {
      int stueck;
      double preis, rabatt;
      Y_ID mwst;
      bool fenster, rabattierbar;
    };
    std::vector<Ware> waren(m_kids.size());
    for (Ware& ware : waren) {
      ware.stueck = Zahl(1, 7);
      ware.preis = Zahl(1, 99999) / 100.0;
      ware.rabatt = Eines({0.0, 0.0, 7.5, 33.33});
      ware.mwst = Eines({Stammdaten::Mwst19, Stammdaten::Mwst7});
      ware.fenster = Bis(4) == 0;
      ware.rabattierbar = Bis(5) > 0;
    }
    IBeleg& beleg = Neu(m_weg == Weg::AusAngebot ? Y_LStringW(L"Y_Angebot") : Y_LStringW(L"Y_Auftrag"));
    for (const std::size_t i : Reihenfolge()) {
      const Ware& ware = waren[i];
      if (ware.fenster) AddKonstruktion(beleg, {.farbig = true, .mitRollladen = true}, ware.stueck);
      else AddPosition(beleg, ware.stueck, ware.preis, ware.mwst);
      IPositionEntry& position = Pos(beleg, beleg.GetPositionsDaten()->Anzahl() - 1);
      m_kids[i] = position.GetKid();
      position.SetKundenRabattFaehig(ware.rabattierbar);
      bool changed = false;
      Verlange(position.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(ware.rabatt, changed),
               "a discount");
      Y_ListPos pos;
      beleg.GetPositionsDaten()->pFindKey(position.GetKid(), pos);
      Verlange(beleg.GetPositionsDaten()->UpdateAt(pos, &position), "a position");
    }
    Verlange(beleg.AktualisiereAlles(), "the totals");
    for (int i = Zahl(1, 3); i > 0; --i) Vereinbaren(beleg);
    return beleg;
  }
  void Vereinbaren(IBeleg& beleg) {
    const Y_Currency betrag = Betrag(Zahl(10, 99));
    const auto setze = [&](Y_Currency wert) {
      return [=](auto& zeile) { return zeile.SetZuschlagBetragTo(Mandant, wert); };
    };
    switch (Bis(5)) {
      case 0: return AddProzentZeile<Y_KundenRabattEntry>(beleg, -5);
      case 1: return AddProzentZeile<Y_ZuAbschlagEntry>(beleg, -2.5);
      case 2: return AddZeile<Y_ZuAbschlagEntry>(beleg, setze(-betrag));
      case 3: return AddZeile<Y_LieferartEntry>(beleg, setze(betrag));
      default: {
        const double rund = std::floor(beleg.GetBelegSumme(Mandant).ToDouble());
        Y_BruttoSummenController(Mandant, beleg.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(rund));
        Verlange(beleg.AktualisiereAlles(), "a round sum");
      }
    }
  }
  IBeleg& Beauftragen(IBeleg& angebot) {
    auto& auftrag = Neu<Y_Auftrag>();
    NimmAlles(auftrag, angebot);
    Verlange(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot) && auftrag.AktualisiereAlles(), "what was agreed");
    for (const IPositionEntry* position : *auftrag.GetPositionsDaten())
      *std::ranges::find(m_kids, position->GetVorgaengerPosId()) = position->GetKid();
    return auftrag;
  }

  IBeleg& Berechnen(IBeleg& auftrag, bool kette, bool alles) {
    IBeleg& rechnung = !kette  ? static_cast<IBeleg&>(Neu<Y_Rechnung>())
                       : alles ? static_cast<IBeleg&>(Neu<Y_SchlussRechnung>(&auftrag))
                               : Neu<Y_TeilRechnung>(&auftrag);
    if (kette) SetzeFort(dynamic_cast<Y_KettenRechnung&>(rechnung));
    std::vector<int> anzahl;
    for (const Y_ID& kid : m_kids) {
      const int offene = auftrag.GetPositionsDaten()->pFindPosition(kid)->GetAnRechnungUebergebbareStk().Anzahl();
      anzahl.push_back(alles ? offene : Bis(std::size_t(offene) + 1));
    }
    IBeleg* const schein = m_weg == Weg::UeberLieferscheine ? &Neu<Y_Lieferschein>(&auftrag) : nullptr;
    for (const std::size_t i : Reihenfolge()) {
      IPositionEntry& position = *auftrag.GetPositionsDaten()->pFindPosition(m_kids[i]);
      if (schein && anzahl[i] > 0) Nimm(*schein, position, anzahl[i], &IPositionEntry::GetLieferbareStk);
      for (int auf = m_weg == Weg::StueckFuerStueck ? 1 : anzahl[i]; !schein && anzahl[i] > 0; anzahl[i] -= auf)
        Nimm(rechnung, position, auf, &IPositionEntry::GetAnRechnungUebergebbareStk);
    }
    for (int i = 0; schein && i < schein->GetPositionsDaten()->Anzahl(); ++i)
      Nimm(rechnung, Pos(*schein, i), Pos(*schein, i).GetStueck());
    Verlange((kette || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag)) && rechnung.AktualisiereAlles(),
             "an invoice");
    return rechnung;
  }
  void Erstatten(IBeleg& rechnung) {
    if (rechnung.GetGutschreibbarePosStkZahl() == 0) return;
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    NimmAlles(gutschrift, rechnung);
    Verlange(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung) && gutschrift.AktualisiereAlles(), "a credit note");
  }

  std::string Betraege() const {
    std::string text;
    for (IBeleg* beleg : vorgang->GetBelegIterator()) {
      if (beleg->IsAngebot() || beleg->IsLieferschein()) continue;
      std::multiset<std::string> zeilen;
      for (const ISumTabEntry* zeile : *beleg->GetSummenDaten())
        for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
          zeilen.insert((ansicht.IsMandantActive() ? "  ours " : "  theirs ") + zeile->ClassName().ToUtf8() + " " +
                        zeile->GetZuschlagBetrag(ansicht).ToString(L'.').ToUtf8() + " " +
                        zeile->GetEndBetrag(ansicht).ToString(L'.').ToUtf8());
      if (!beleg->IsAuftrag()) {
        const Y_ExchangeItemClass fibu = Buchpruefung::Fibu(*beleg);
        if (const auto* konten = fibu.GetItemSequence(L"teilbelegsummen"))
          for (const auto& konto : *konten) {
            std::string zeile = "  books";
            for (const auto& wert : *konto->GetExchangeItemClass())
              if (const auto* zahl = wert->GetExchangeValue()) zeile += " " + zahl->GetStringValue().ToUtf8();
            zeilen.insert(zeile);
          }
      }
      text += beleg->ClassName().ToUtf8() + "\n";
      for (const std::string& zeile : zeilen) text += zeile + "\n";
    }
    return text;
  }

  const Weg m_weg;
  std::vector<Y_ID> m_kids;  // of the order's positions
};

class HandelWalk : public testing::TestWithParam<unsigned> {};

TEST_P(HandelWalk, ComesToTheSameInEveryWay) {
  const std::string gerade = Handel(GetParam(), Weg::Gerade).Abwickeln();
  for (const Weg weg :
       {Weg::Umgekehrt, Weg::AusAngebot, Weg::UeberLieferscheine, Weg::StueckFuerStueck, Weg::Gespeichert})
    EXPECT_EQ(Handel(GetParam(), weg).Abwickeln(), gerade) << "way " << int(weg);
}
INSTANTIATE_TEST_SUITE_P(, HandelWalk, testing::Range(0u, 8u));
}  // namespace
