/*
 * Wraps the takeover, hand-back, splitting and billing calls of the documents so that a test can
 * state them in one line. Most helpers turn a false result into an exception through Verlange;
 * Versuche and Teile return it instead, for tests that expect a refusal. Lists of changed
 * documents are collected because the calls ask for them and are then dropped. References to
 * documents end with a reload, so a test that saves and loads in between holds them through Merke.
 */
#pragma once
#include "../../examples/host/Belegkette.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/managers/YAbschlagZahlungsManager.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YPreis.h"
#include "support/Print.h"
#include "support/TestVorgang.h"

// Pieces on their way through the documents of a process, moved as the host's screens move them.
class TestUebernahme : public testing::Test, public TestVorgang {
 protected:
  using TestVorgang::TestVorgang;
  using Stuecke = Y_StkUebDataListe (IPositionEntry::*)() const;

  // Keeps the id instead of the object and looks the document up on each access, so it finds the
  // new object once SpeichereUndLade has replaced the workspace. It must not outlive the fixture
  // it points to.
  template <class Beleg>
  class Ref {  // outlives a reload
   public:
    Ref(TestVorgang* test, const Beleg& beleg) : m_test(test), m_kid(beleg.GetKid()) {}
    // Throws in two cases: GetBeleg does when the process has no such document, and the cast does
    // when it is of another class.
    Beleg& operator*() const { return dynamic_cast<Beleg&>(m_test->GetBeleg(m_kid)); }
    Beleg* operator->() const { return &**this; }

   private:
    TestVorgang* m_test;
    Y_ID m_kid;
  };
  template <class Beleg>
  Ref<Beleg> Merke(Beleg& beleg) {
    return {this, beleg};
  }

  IPositionEntry& Pos(const IBeleg& beleg, int index = 0) const {
    // The index counts from 0, so with two positions 1 is the last that passes.
    Verlange(index < beleg.GetPositionsDaten()->Anzahl(), "finding position " + std::to_string(index));
    return *beleg.GetPositionsDaten()->pElement(index);
  }
  const Y_PositionsStatus& Status(const IBeleg& beleg, int index = 0) const { return *Pos(beleg, index).GetPosState(); }
  static std::vector<int> StueckZahlen(const IBeleg& beleg) {
    std::vector<int> zahlen;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten()) zahlen.push_back(position->GetStueck());
    return zahlen;
  }

  static Y_PosUebDataListe Nur(const Y_ID& position, Y_StkUebDataListe stuecke) {
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(position, std::move(stuecke)));
    return auftraege;
  }
  // The source document is not a parameter but the one that the position belongs to. A refusal
  // comes back as false.
  static bool Versuche(IBeleg& ziel, IPositionEntry& position, Y_StkUebDataListe stuecke) {
    Y_BelegListe geaendert;
    return ziel.UebernehmePositionenAusBeleg(position.GetBeleg(), geaendert,
                                             Nur(position.GetKid(), std::move(stuecke)));
  }
  void Nimm(IBeleg& ziel, IPositionEntry& position, int anzahl, Stuecke offene = &IPositionEntry::GetUebergebbareStk) {
    // With 2 open pieces and anzahl 3 the list is shorter than asked for, and the count check
    // throws before the target is touched. The member pointer decides which pieces count as open.
    const Y_StkUebDataListe stuecke = (position.*offene)().First(anzahl);
    Verlange(stuecke.Anzahl() == anzahl && Versuche(ziel, position, stuecke), "takeover");
  }
  void NimmAlles(IBeleg& ziel, IBeleg& quelle) {
    Y_BelegListe geaendert;
    Verlange(ziel.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, {}), "takeover of all");
  }
  template <class Beleg>
  Beleg& FolgeMitSummen(IBeleg& vorgaenger, const IBeleg* referenz = nullptr) {
    // Positions first, then the totals: Folge has already taken over all positions when the totals
    // are asked for.
    auto& beleg = Folge<Beleg>(vorgaenger, referenz);
    Verlange(beleg.UebernehmeZuAbschlagAusVorgBeleg(&vorgaenger), "the totals of the predecessor");
    return beleg;
  }
  void GibAllesZurueck(IBeleg& beleg, IBeleg& vorgaenger) {
    Y_BelegListe geaendert;
    Verlange(beleg.ReUebergebeAllePositionenAnVorgBeleg(&vorgaenger, geaendert), "hand-back");
  }
  void GibAllesZurueck(IBeleg& beleg) {
    // Every predecessor is fetched by its id, so one that cannot be loaded throws. A document
    // without predecessors is left as it is.
    for (const Y_ID& kid : beleg.GetVorgaengerBelegIds()) GibAllesZurueck(beleg, GetBeleg(kid));
  }
  bool Teile(IPositionEntry& position, int stueck) {  // the new position comes last
    Y_PosTab* table = position.GetPosTab();
    Y_Error error;
    auto neue = Y_BelegManager::SplittPosition(table, &position, stueck, error);
    // A refused split gives null and ends here, with the table unchanged and the reason in error
    // dropped. The refresh comes after the new position is in the table, so that it covers both
    // parts.
    return neue && table->AddTail(std::move(neue)) && position.GetBeleg()->AktualisiereAlles();
  }

  // A new link of the chain shows what the one before it has billed, and deducts it.
  void SetzeFort(auto& glied) {
    Y_BelegListe geaendert;
    Verlange(Belegkette::SetzeFort(glied, geaendert), "continuing the chain");
  }
  Y_AbschlagsZahlung& NeuerAbschlag(IBeleg& auftrag) {
    // The order is only the reference here. Neu takes over no positions, unlike Folge; what was
    // billed before comes in through SetzeFort.
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    SetzeFort(abschlag);
    return abschlag;
  }

  // A line of the totals, at the place of its kind
  template <class Zeile>
  void AddZeile(IBeleg& beleg, const auto& fuelle) {
    auto zeile = std::make_unique<Zeile>(Y_KidFactory::GetNewKid(), beleg.GetSummenDaten());
    // The line is filled before it is appended, so a refused value never reaches the totals. The
    // refresh comes last because it has to see the new line.
    Verlange(fuelle(*zeile) && beleg.GetSummenDaten()->AppendEntry(std::move(zeile)) && beleg.AktualisiereAlles(),
             "a line of the totals");
  }
  template <class Zeile>
  void AddProzentZeile(IBeleg& beleg, double satz) {
    AddZeile<Zeile>(beleg, [&](Zeile& zeile) { return zeile.SetZuschlagProzentTo(satz); });
  }
  template <class Zeile>
  void AddBetragsZeile(IBeleg& beleg, double betrag) {  // in the company's currency
    AddZeile<Zeile>(beleg, [&](Zeile& zeile) { return zeile.SetZuschlagBetragTo(Mandant, Betrag(betrag)); });
  }

  // Who knows the gross amount can have it checked.
  void Fordere(Y_AbschlagsZahlung& abschlag, const Y_ID& mwstKey, double netto, std::optional<double> brutto = {}) {
    // Read before the row is added, so that the check below sees this row alone. With 357 demanded
    // so far and a new row of 119 gross, the sum becomes 476, and 476 - 357 = 119 is compared.
    const Y_Currency vorher = abschlag.GetBelegSumme(Mandant);
    Verlange(Belegkette::Fordere(abschlag, mwstKey, {Betrag(netto), Betrag(netto)}), "a row of a down payment");
    // A wrong gross amount marks the test as failed but lets it run on, whereas a refused row
    // throws.
    if (brutto) {
      EXPECT_EQ(abschlag.GetBelegSumme(Mandant) - vorher, Betrag(*brutto));
    }
  }
  void FordereProzent(Y_AbschlagsZahlung& abschlag, int prozent) {
    Verlange(Belegkette::FordereProzent(abschlag, prozent), "a share of the order");
  }
};
