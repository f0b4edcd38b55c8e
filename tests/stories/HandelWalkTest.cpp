// The same trade, done in other ways: with its positions in another order, from a quote, through production and
// delivery notes, piece by piece, as a main order with or without call-offs, and with everything saved, or the order
// cancelled and opened again, between two steps. Every document comes to the same, line by line and account by account.

#include "host/Artikel.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
using Darst = Y_AtZubehoerPreisDarst;
// The order of the values counts. Gerade is 0 and the way that the others are compared with, the
// loop in the test runs from 1 to UeberAbrufe, and from HauptAuftrag on a way starts from a main
// order (see m_istHauptAuftrag). A new way with an ordinary order has to stand before
// HauptAuftrag.
enum class Weg {
  Gerade,
  Umgekehrt,
  AusAngebot,
  UeberLieferscheine,
  UeberFertigung,
  StueckFuerStueck,
  Gespeichert,
  Unterbrochen,
  HauptAuftrag,
  UeberAbrufe
};

// One run through the trade, for a seed and a way. Two runs with the same seed sell the same goods
// as long as they draw equally often and in the same order. A draw that just one way makes would
// shift those after it, and the sums would differ for no good reason.
class Handel : public TestUebernahme, public Wuerfel {
 public:
  // The number of positions is the first draw. Bases are constructed before members, so Wuerfel
  // has its seed by then.
  Handel(unsigned saat, Weg weg)
      : TestUebernahme(GetRegion(saat)), Wuerfel(saat), m_saat(saat), m_weg(weg), m_kids(3 + Bis(4)) {}
  void TestBody() override {}

  // The order is kept by its ID and looked up anew for each step, so that no reference has to
  // outlast saving and loading.
  std::string Abwickeln() {  // empty: not in this way
    const bool kette = Bis(2);
    if (m_istHauptAuftrag && !kette) return {};  // it is billed by a chain
    Y_ID auftrag = Bestellen().GetKid();
    if (m_weg == Weg::AusAngebot) auftrag = Beauftragen(GetBeleg(auftrag)).GetKid();
    Y_ID letzte;
    // A draw of 0 gives two invoices, with offen at 1 and at 0. The one at 0 takes all that is
    // left.
    for (int offen = 1 + Bis(3); offen >= 0; --offen) {
      if (m_weg == Weg::Gespeichert) SpeichereUndLade();
      if (m_weg == Weg::Unterbrochen) Unterbrechen(GetBeleg(auftrag));
      letzte = Berechnen(GetBeleg(auftrag), kette, offen == 0).GetKid();
    }
    Erstatten(GetBeleg(letzte));
    return Betraege();
  }

 private:
  // Static, because the constructor needs it for a base, when there are no members yet.
  static Y_ID GetRegion(unsigned saat) { return saat % 2 ? Ausland : Stammdaten::Inland; }
  // What both ways have in common is drawn in the same order, whichever position comes first.
  std::vector<std::size_t> Reihenfolge() const {
    // These are indices into the drawn goods, not places in the document: for four positions 0, 1,
    // 2, 3, or 3, 2, 1, 0 for Umgekehrt.
    std::vector<std::size_t> reihe(m_kids.size());
    std::iota(reihe.begin(), reihe.end(), std::size_t(0));
    if (m_weg == Weg::Umgekehrt) std::ranges::reverse(reihe);
    return reihe;
  }

  IBeleg& Bestellen() {
    // All goods are drawn before the first one is added. If they were drawn while adding,
    // Umgekehrt would add them in the same order as Gerade, just under other indices.
    struct Ware {
      int stueck;
      double preis, rabatt, menge;
      Y_ID mwst, mwst2, zubehoer;
      bool fenster, rabattierbar, istGetippt;
      Y_LumoAnsicht ansicht = Mandant;  // in which its price was typed
      Y_LStringW darstellung;
    };
    std::vector<Ware> waren(m_kids.size());
    for (Ware& ware : waren) {
      // The values are drawn whether the position needs them or not: a window has no use for
      // menge, another position none for zubehoer.
      ware.stueck = Zahl(1, 7);
      ware.preis = Zahl(1, 99999) / 100.0;
      ware.rabatt = Eines({0.0, 0.0, 7.5, 33.33});
      ware.mwst = Eines({Stammdaten::Mwst19, Stammdaten::Mwst7});
      ware.fenster = Bis(4) == 0;
      ware.rabattierbar = Bis(5) > 0;
      ware.menge = Bis(3) ? 1 : Zahl(1, 9999) / 1000.0;
      ware.mwst2 = Eines({Stammdaten::Mwst19, Stammdaten::Mwst7});
      ware.zubehoer = Eines({Artikel::Griff, Artikel::Schlossgriff, Artikel::Fensterbank});
      ware.darstellung = Eines({Darst::Verrechnet(), Darst::EinzelPreis(), Darst::Verborgen()}).Get();
      ware.istGetippt = Bis(3) == 0;
      ware.ansicht = Eines({Mandant, Gp});
    }
    IBeleg& beleg = m_istHauptAuftrag          ? Neu<Y_HauptAuftrag>()
                    : m_weg == Weg::AusAngebot ? static_cast<IBeleg&>(Neu<Y_Angebot>())
                                               : Neu<Y_Auftrag>();
    Y_MwstSettings steuer = beleg.GetMwstSettings();
    steuer.SetDoppelBerechnung(Bis(4) == 0);
    Verlange(beleg.ChangeMwstSettingsTo(steuer, nullptr), "VAT");
    for (const std::size_t i : Reihenfolge()) {
      const Ware& ware = waren[i];
      if (ware.fenster) AddKonstruktion(beleg, {.farbig = true, .mitRollladen = true}, ware.stueck);
      else AddPosition(beleg, ware.stueck, ware.preis, ware.mwst);
      IPositionEntry& position = Pos(beleg, beleg.GetPositionsDaten()->Anzahl() - 1);
      // Filed under the index of the goods, so that Berechnen() draws the number of pieces for the
      // same goods in each way.
      m_kids[i] = position.GetKid();
      position.SetKundenRabattFaehig(ware.rabattierbar);
      position.SetMwst2(ware.mwst2);
      if (ware.fenster) AddZubehoer(position, ware.zubehoer, ware.darstellung);
      else position.CreateMengenBearbeiter(true)->SetGesamtMenge(ware.menge);
      bool changed = false;
      Verlange(!ware.istGetippt || position.CreatePositionsPreisBearbeiter(ware.ansicht, 0)
                                       ->ChangeEinzelPreisTo(Betrag(ware.preis), changed, true),
               "a price");
      Verlange(position.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(ware.rabatt, changed),
               "a discount");
      Y_ListPos pos;
      beleg.GetPositionsDaten()->pFindKey(position.GetKid(), pos);
      Verlange(beleg.GetPositionsDaten()->UpdateAt(pos, &position), "a position");
    }
    // Has to come before Vereinbaren(), which may round the sum that is calculated here.
    Verlange(beleg.AktualisiereAlles(), "the totals");
    for (int i = Zahl(1, 3); i > 0; --i) Vereinbaren(beleg);
    return beleg;
  }
  void AddZubehoer(IPositionEntry& position, const Y_ID& artikel, const Y_LStringW& darstellung) {
    auto zubehoer = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
    Y_ErrorLog log;
    const bool gefuellt = zubehoer->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log);
    // Has to be set before the accessory is handed over below, since the pointer is empty after
    // the move.
    zubehoer->SetPreisDarstellung(darstellung);
    Verlange(gefuellt && position.AppendZubehoer(std::move(zubehoer)), "an accessory");
  }
  void Vereinbaren(IBeleg& beleg) {
    const Y_Currency betrag = Betrag(Zahl(10, 99));
    // The inner lambda copies wert, as it is called after setze has returned. Its auto& fits the
    // different kinds of lines.
    const auto setze = [&](Y_Currency wert) {
      return [=](auto& zeile) { return zeile.SetZuschlagBetragTo(Mandant, wert); };
    };
    const bool hatNachMwst = std::ranges::any_of(*beleg.GetSummenDaten(), [](const ISumTabEntry* zeile) {
      return dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(zeile) != nullptr;
    });
    // Bis(7) allows the cases 0 to 6, Bis(5) just 0 to 4. So once there is a line after VAT,
    // neither case 5 nor case 6 can follow. Case 4 falls to default, which rounds down: 809.20
    // becomes 809.00.
    switch (Bis(hatNachMwst ? 5 : 7)) {
      case 0: return AddProzentZeile<Y_KundenRabattEntry>(beleg, -5);
      case 1: return AddProzentZeile<Y_ZuAbschlagEntry>(beleg, -2.5);
      case 2: return AddZeile<Y_ZuAbschlagEntry>(beleg, setze(-betrag));
      case 3: return AddZeile<Y_LieferartEntry>(beleg, setze(betrag));
      case 5: return AddZeile<Y_ZuAbschlagNachMwstEntry>(beleg, setze(betrag));
      case 6: return AddProzentZeile<Y_GewaehrleistungsEinbEntry>(beleg, -5);
      default: {
        const double rund = std::floor(beleg.GetBelegSumme(Mandant).ToDouble());
        Y_BruttoSummenController(Mandant, beleg.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(rund));
        Verlange(beleg.AktualisiereAlles(), "a round sum");
      }
    }
  }
  // Orders the whole quote. From here on m_kids has to name the positions of the order, so each ID
  // is replaced by that of its follower. The search finds it because Bestellen() has put the IDs
  // of the quote's positions there.
  IBeleg& Beauftragen(IBeleg& angebot) {
    auto& auftrag = Neu<Y_Auftrag>();
    Verlange(auftrag.UebernehmeMwstSystemAusVorgBeleg(&angebot), "VAT");
    NimmAlles(auftrag, angebot);
    Verlange(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot) && auftrag.AktualisiereAlles(), "what was agreed");
    for (const IPositionEntry* position : *auftrag.GetPositionsDaten())
      *std::ranges::find(m_kids, position->GetVorgaengerPosId()) = position->GetKid();
    return auftrag;
  }

  // The customer cancels what is left, thinks better of it, and is read anew, as the price list is.
  void Unterbrechen(IBeleg& auftrag) {
    // The && keep the steps in this order and stop at the first one that fails. The customer is
    // set again with the region of the seed, since another region could bring another VAT.
    Verlange(auftrag.SetStateAfterStornierung() && auftrag.AktualisiereAlles() &&
                 auftrag.SetStateAfterReaktivierung() &&
                 vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", GetRegion(m_saat)), NoError()) &&
                 auftrag.AktualisiereAuswertung(nullptr) && auftrag.AktualisiereAlles(),
             "an interruption");
  }
  // Bills a drawn part of the order, or the rest if alles is set. The pieces go from the order
  // into the first station, from each station into the next one, and end in the invoice.
  IBeleg& Berechnen(IBeleg& auftrag, bool kette, bool alles) {
    IBeleg& rechnung = !kette  ? static_cast<IBeleg&>(Neu<Y_Rechnung>())
                       : alles ? static_cast<IBeleg&>(Neu<Y_SchlussRechnung>(&auftrag))
                               : Neu<Y_TeilRechnung>(&auftrag);
    Verlange(rechnung.UebernehmeMwstSystemAusVorgBeleg(&auftrag), "VAT");
    // A chain is continued here, before it has pieces. A single invoice takes over its surcharges
    // and discounts at the end instead.
    if (kette) SetzeFort(dynamic_cast<Y_KettenRechnung&>(rechnung));
    const Stuecke offene = m_istHauptAuftrag ? &IPositionEntry::GetAnRechnungAusHAUebergebbareStk
                                             : &IPositionEntry::GetAnRechnungUebergebbareStk;
    std::vector<int> anzahl;
    for (const Y_ID& kid : m_kids) {
      const int offen = (auftrag.GetPositionsDaten()->pFindPosition(kid)->*offene)().Anzahl();
      // With 5 pieces open, 0 to 5 are billed, and 0 leaves the position out. This is drawn in the
      // order of m_kids, not of Reihenfolge(), and before the first piece moves.
      anzahl.push_back(alles ? offen : Bis(std::size_t(offen) + 1));
    }
    // What the pieces go through before they are billed
    struct Station {
      IBeleg* beleg;
      Stuecke offene;
    };
    std::vector<Station> stationen;
    if (m_weg == Weg::UeberAbrufe)
      stationen.push_back({&Neu<Y_Auftrag>(), &IPositionEntry::GetAnAuftragAusHAUebergebbareStk});
    if (m_weg == Weg::UeberFertigung)
      stationen.push_back({&Neu<Y_BetriebsAuftrag>(&auftrag), &IPositionEntry::GetAnBAUebergebbareStk});
    // UeberFertigung meets both conditions, so its pieces pass through production, then a delivery
    // note, then the invoice.
    if (m_weg == Weg::UeberFertigung || m_weg == Weg::UeberLieferscheine)
      stationen.push_back({&Neu<Y_Lieferschein>(&auftrag), &IPositionEntry::GetLieferbareStk});
    stationen.push_back({&rechnung, offene});
    // For 3 pieces, StueckFuerStueck calls Nimm three times with 1, and the other ways call it
    // once with 3. For 0 pieces the inner loop is not entered.
    for (const std::size_t i : Reihenfolge())
      for (int auf = m_weg == Weg::StueckFuerStueck ? 1 : anzahl[i]; anzahl[i] > 0; anzahl[i] -= auf)
        Nimm(*stationen[0].beleg, *auftrag.GetPositionsDaten()->pFindPosition(m_kids[i]), auf, stationen[0].offene);
    for (std::size_t i = 1; i < stationen.size(); ++i)
      for (IPositionEntry* const position : *stationen[i - 1].beleg->GetPositionsDaten())
        Nimm(*stationen[i].beleg, *position, position->GetStueck());
    Verlange((kette || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag)) && rechnung.AktualisiereAlles(),
             "an invoice");
    return rechnung;
  }
  void Erstatten(IBeleg& rechnung) {
    // The last invoice may be empty, if those before it happened to draw all the pieces. Then
    // there is nothing to credit.
    if (rechnung.GetGutschreibbarePosStkZahl() == 0) return;
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Verlange(gutschrift.UebernehmeMwstSystemAusVorgBeleg(&rechnung), "VAT");
    NimmAlles(gutschrift, rechnung);
    Verlange(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung) && gutschrift.AktualisiereAlles(), "a credit note");
  }

  // Quotes, delivery notes, production orders and call-offs are passed over, since they exist in
  // some ways and not in others.
  std::string Betraege() const {
    std::string text;
    for (IBeleg* beleg : vorgang->GetBelegIterator()) {
      const bool istAuftrag = m_istHauptAuftrag ? beleg->IsHauptAuftrag() : beleg->IsAuftrag();
      if (!istAuftrag && !beleg->GetBelegArt().IsValidRechnung() && !beleg->IsGutschrift()) continue;
      // Sorted, because the order of the lines may differ between the ways, and a multiset,
      // because two equal lines still have to count as two.
      std::multiset<std::string> zeilen;
      for (const ISumTabEntry* zeile : *beleg->GetSummenDaten())
        for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
          zeilen.insert((ansicht.IsMandantActive() ? "  ours " : "  theirs ") + zeile->ClassName().ToUtf8() + " " +
                        zeile->GetZuschlagBetrag(ansicht).ToString(L'.').ToUtf8() + " " +
                        zeile->GetEndBetrag(ansicht).ToString(L'.').ToUtf8());
      // Of an order just the totals are compared. Invoices and credit notes add a line for each
      // entry in the books, with its values joined so that an amount stays with its account.
      if (!istAuftrag) {
        const Y_ExchangeItemClass fibu = Buchpruefung::Fibu(*beleg);
        if (const auto* konten = fibu.GetItemSequence(L"teilbelegsummen"))
          for (const auto& konto : *konten) {
            std::string zeile = "  books";
            for (const auto& wert : *konto->GetExchangeItemClass())
              if (const auto* zahl = wert->GetExchangeValue()) zeile += " " + zahl->GetStringValue().ToUtf8();
            zeilen.insert(zeile);
          }
      }
      // A main order and an ordinary one have different class names, which must not count as a
      // difference.
      text += (istAuftrag ? "order" : beleg->ClassName().ToUtf8()) + "\n";
      for (const std::string& zeile : zeilen) text += zeile + "\n";
    }
    return text;
  }

  const unsigned m_saat;
  const Weg m_weg;
  // Has to stand after m_weg, as members are initialised in the order in which they are declared.
  const bool m_istHauptAuftrag = m_weg >= Weg::HauptAuftrag;
  std::vector<Y_ID> m_kids;  // of the order's positions
};

class HandelWalk : public testing::TestWithParam<unsigned> {};

// The expected text comes from Gerade, which has no main order and so does not leave early. Ways 8
// and 9 are skipped for a seed that draws no chain. In a failure, way 6 means Gespeichert.
TEST_P(HandelWalk, ComesToTheSameInEveryWay) {
  const std::string gerade = Handel(GetParam(), Weg::Gerade).Abwickeln();
  for (int weg = 1; weg <= int(Weg::UeberAbrufe); ++weg) {
    const std::string anders = Handel(GetParam(), Weg(weg)).Abwickeln();
    if (anders.empty()) continue;
    EXPECT_EQ(anders, gerade) << "way " << weg;
  }
}
INSTANTIATE_TEST_SUITE_P(, HandelWalk, testing::Range(0u, 8u));
}  // namespace
