// Days of a clerk who does only what the program offers him: orders, from quotes or from a main order that is billed in
// one of three ways, lots for production, deliveries that they share, with a window on top of either now and then,
// contracts, invoices of all kinds, what goes back and what he rejects. No window is ever billed twice, nor by a
// contract and an invoice, and in the end he can bill all that was ordered or delivered, less the 10 % that were
// agreed.

#include <set>

#include "Buero.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
using Manager = Y_VorgangManager;

class Buero : public Walk<TestUebernahme> {
 protected:
  std::vector<IBeleg*> Alle(const std::function<bool(const IBeleg&)>& test) {
    std::vector<IBeleg*> belege;
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (test(*beleg)) belege.push_back(beleg);
    return belege;
  }
  static void FuerJedes(const IBeleg& beleg, const auto& tu) {
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator()) tu(stueck);
  }
  static bool IsRechnung(const IBeleg& beleg) { return beleg.GetBelegArt().IsValidRechnung(); }

  static Stuecke Offene(const IBeleg& ziel, const IBeleg& quelle) {
    if (ziel.IsVertrag()) return &IPositionEntry::GetAnVertragUebergebbareStk;
    if (ziel.IsLieferschein()) return &IPositionEntry::GetLieferbareStk;
    if (quelle.IsHauptAuftrag())
      return ziel.IsAuftrag() ? &IPositionEntry::GetAnAuftragAusHAUebergebbareStk
                              : &IPositionEntry::GetAnRechnungAusHAUebergebbareStk;
    return &IPositionEntry::GetAnRechnungUebergebbareStk;
  }
  // From what is offered to it. False: it gets nothing.
  bool Fuelle(IBeleg& ziel, bool alles) {
    const int vorher = ziel.GetPosStkZahl();
    Y_BelegListe belege;
    Manager::ErmittleInZielBelegUebernehmbareBelege(&ziel, vorgang, false, belege);
    const bool istGlied = ziel.IsTeilRechnung() || ziel.IsSchlussRechnung() || ziel.IsAbschlagsZahlung();
    if (!alles && !istGlied && !belege.IsEmpty() && Bis(2) == 0) {  // one of them, with all that it has left
      Y_BelegListe geaendert;
      IBeleg* const quelle = belege.pElement(Bis(std::size_t(belege.Anzahl())));
      Verlange(ziel.UebernehmeAllePositionenAusVorgBeleg(quelle, geaendert, {}), "taking all that is left");
      m_quelle = quelle;
      return ziel.GetPosStkZahl() > vorher;
    }
    for (IBeleg* quelle : belege) {
      if (ziel.GetPosStkZahl() == vorher) m_quelle = quelle;
      for (int index = 0; index < quelle->GetPositionsDaten()->Anzahl(); ++index) {
        const Y_StkUebDataListe offene = (Pos(*quelle, index).*Offene(ziel, *quelle))();
        const int anzahl = alles ? offene.Anzahl() : Bis(offene.Anzahl() + 1);
        Verlange(anzahl == 0 || Versuche(ziel, Pos(*quelle, index), offene.First(anzahl)), "taking what is offered");
      }
    }
    errors.Clear();
    return ziel.GetPosStkZahl() > vorher;
  }
  template <class Beleg>
  bool Mache(bool alles = false) {
    if (std::same_as<Beleg, Y_Vertrag> && !Manager::CanEnableVertragCreation(vorgang)) return false;
    auto& beleg = Neu<Beleg>();
    if (Fuelle(beleg, alles)) {
      Verlange(
          beleg.IsLieferschein() || (beleg.UebernehmeZuAbschlagAusVorgBeleg(m_quelle) && beleg.AktualisiereAlles()),
          "the discount");
      return true;
    }
    Verlange(vorgang->DeleteBeleg(Y_ID(beleg.GetKid())), "deletion");
    return false;
  }
  template <class Glied>
  bool SetzeKetteFort(bool (*ermittle)(Manager::Vorgang, Y_Kid_Set&), bool alles = false) {
    Y_Kid_Set auftraege;
    if (!ermittle(vorgang, auftraege) || auftraege.IsEmpty()) return false;
    auto& glied = Neu<Glied>(&GetBeleg(*std::next(auftraege.begin(), Bis(std::size_t(auftraege.Anzahl())))));
    if constexpr (std::same_as<Glied, Y_AbschlagsZahlung>) glied.SetPosMode(true);
    SetzeFort(glied);
    Fuelle(glied, alles);
    return true;
  }

  static bool NachPositionen(Manager::Vorgang vorgang, Y_Kid_Set& auftraege) {
    return Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(vorgang, true, auftraege);
  }

  void Fertige() {  // now and then together with the windows of another order, and one for the stock
    Y_Kid_Set auftraege;
    if (!Manager::ErmittleBezugsAuftraegeFuerBetriebsAuftrag(vorgang, auftraege) || auftraege.IsEmpty()) return;
    auto& los = Neu<Y_BetriebsAuftrag>(&GetBeleg(auftraege[0]));
    for (IBeleg* auftrag : Alle(&IBeleg::IsAuftrag))
      if (auftrag->GetKid() == auftraege[0] || Bis(4) == 0) NimmAlles(los, *auftrag);
    if (Bis(4) == 0) AddPosition(los, 1, 100);
  }
  void LiefereAusFertigung() {
    const auto lose = Alle(&IBeleg::IsBetriebsAuftrag);
    Y_Kid_Set auftraege;
    Manager::ErmittleBezugsAuftraegeFuerLieferschein(vorgang, auftraege);
    IBeleg* const los = lose.empty() ? nullptr : Eines(lose);
    if (!los || !auftraege.Contains(los->GetReferenzBelegId().ToKid())) return;
    auto& schein = Neu<Y_Lieferschein>(los->GetReferenzBeleg());
    if (Bis(3) == 0) return NimmAlles(schein, *los);
    for (IPositionEntry* position : *los->GetPositionsDaten())
      if (Bis(3)) Versuche(schein, *position, position->GetLieferbareStk());  // refused: it was delivered
    errors.Clear();
  }

  void Bestelle(IBeleg& auftrag) {  // also from a quote, of which some is left, and beside a main order
    const bool mitAngebot = Bis(2);
    IBeleg& erster = mitAngebot ? static_cast<IBeleg&>(Neu<Y_Angebot>()) : auftrag;
    for (int i = Bis(2); i >= 0; --i) AddPosition(erster, 1 + Bis(4), 100);
    AddProzentZeile<Y_ZuAbschlagEntry>(erster, -10);
    if (!mitAngebot) return;
    for (IPositionEntry* position : *erster.GetPositionsDaten())
      Nimm(auftrag, *position, 1 + Bis(position->GetStueck()));
    Verlange(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&erster) && auftrag.AktualisiereAlles(), "the discount");
  }
  void Bestelle() { vorgang->ContainsHauptAuftrag() && Bis(3) ? void(Mache<Y_Auftrag>()) : Bestelle(Neu<Y_Auftrag>()); }
  void FuegeHinzu(bool (IBeleg::*art)() const) {
    const auto belege = Alle([&](auto& beleg) { return (beleg.*art)() && beleg.GetPosStkZahl() > 0; });
    if (belege.empty()) return;
    IBeleg& beleg = *Eines(belege);
    Bis(3) ? Pos(beleg).SetStueck(Pos(beleg).GetStueck() + 1) : void(AddPosition(beleg, 1, 100));
    Verlange(beleg.AktualisiereAlles(), "a window on top");
  }
  void GibZurueck() {  // what nothing rests on; seldom an order
    ::Buero tisch(*vorgang);
    const auto belege =
        Alle([&](auto& beleg) { return tisch.IsLoeschbar(beleg) && (Bis(4) == 0 || !beleg.IsAuftrag()); });
    if (belege.empty()) return;
    IBeleg& beleg = *Eines(belege);
    const bool erstLeeren = beleg.ContainsUebernommenePositionen() && Bis(2);  // a deletion does it, too
    if (erstLeeren) GibAllesZurueck(beleg);
    if (!erstLeeren || Bis(3) || beleg.IsLieferschein()) tisch.Loesche(beleg);
  }
  void Verwirf() {  // all that has not been saved: each piece is where the database has it
    const auto wege = [](const Y_VkVorgang& von) {
      std::map<Y_ID, std::pair<std::uint32_t, X_Id>> alle;
      for (const IBeleg* beleg : von.GetBelegIterator())
        FuerJedes(*beleg, [&](const Y_StueckStatus& stueck) {
          if (stueck.GetStates()) alle[stueck.GetKid()] = {stueck.GetStates(), stueck.GetVorgKid()};
        });
      return alle;
    };
    Verlange(vorgang->RejectChangesBelege(), "rejecting");
    IWorkSpace anderer(stammdaten.GetDatabase());
    ASSERT_TRUE(wege(*vorgang) == wege(*anderer.Get(Y_VkVorgang(vorgang->GetKid()))));
  }

  // Each piece that was ordered, or delivered on top, also from production, is in one invoice or contract: at most, and
  // at the end exactly.
  void Pruefe(bool ende) {
    std::map<Y_ID, int> vergeben;
    int verkauft = 0, imVertrag = 0;
    std::set<Y_ID> angebotene;
    std::map<Y_ID, Y_ID> herkunft;
    for (const IBeleg* beleg : Alle(&IBeleg::IsAngebot))
      FuerJedes(*beleg, [&](const Y_StueckStatus& stueck) { angebotene.insert(stueck.GetKid()); });
    for (const IBeleg* beleg : vorgang->GetBelegIterator())
      FuerJedes(*beleg, [&](const Y_StueckStatus& stueck) {
        const Y_ID davor = stueck.IsAusVorgUebernommen() ? stueck.GetVorgKid().ToKid() : Y_ID();
        if (davor.IsValid() && !angebotene.contains(davor)) herkunft[stueck.GetKid()] = davor;
      });
    const auto ursprung = [&](Y_ID kid) {
      while (herkunft.contains(kid)) kid = herkunft[kid];
      return kid;
    };
    // A down payment bills rows, and no positions: then the amounts tell.
    const bool angezahlt = !Alle([](auto& beleg) { return beleg.IsAbschlagsZahlung(); }).empty();
    for (const IBeleg* beleg : Alle([](auto& beleg) { return beleg.IsVertrag() || IsRechnung(beleg); }))
      FuerJedes(*beleg, [&](const Y_StueckStatus& stueck) {
        if (stueck.IsAusTRKopiert()) return;  // shown again
        ++vergeben[ursprung(stueck.GetKid())];
        imVertrag += beleg->IsVertrag();
      });
    for (const IBeleg* beleg : Alle([](auto& beleg) {
           return beleg.IsAuftrag() || beleg.IsHauptAuftrag() || beleg.IsLieferschein() || beleg.IsBetriebsAuftrag();
         }))
      FuerJedes(*beleg, [&](const Y_StueckStatus& stueck) {
        const bool aufLager = beleg->IsBetriebsAuftrag() && !stueck.IsGeliefert();
        if (herkunft.contains(stueck.GetKid()) || aufLager) return;
        ++verkauft;
        ASSERT_LE(vergeben[stueck.GetKid()], 1) << beleg->GetBelegNummer().ToUtf8();
        ASSERT_TRUE(!ende || angezahlt || vergeben[stueck.GetKid()] == 1) << beleg->GetBelegNummer().ToUtf8();
      });
    Y_Currency berechnet;
    for (const IBeleg* beleg : Alle(IsRechnung)) berechnet += beleg->GetBelegSumme(Mandant);
    ASSERT_LE(berechnet, Betrag(107.1) * (verkauft - imVertrag));
    ASSERT_TRUE(!ende || berechnet == Betrag(107.1) * (verkauft - imVertrag));
  }

 private:
  IBeleg* m_quelle = nullptr;  // the first that a document was filled from
};

TEST_P(Buero, BillsEachWindowOnce) {
  const std::function<void()> schritte[] = {
      [&] { Bestelle(); },
      [&] { Mache<Y_Lieferschein>(); },
      [&] { Mache<Y_Lieferschein>(); },
      [&] { FuegeHinzu(&IBeleg::IsLieferschein); },
      [&] { FuegeHinzu(&IBeleg::IsAuftrag); },
      [&] { FuegeHinzu(&IBeleg::IsBetriebsAuftrag); },
      [&] { FuegeHinzu(&IBeleg::IsBetriebsAuftrag); },
      [&] { Mache<Y_Vertrag>(); },
      [&] { Mache<Y_Rechnung>(); },
      [&] { Mache<Y_Rechnung>(); },
      [&] { SetzeKetteFort<Y_TeilRechnung>(Manager::ErmittleBezugsAuftraegeFuerTeilRechnung); },
      [&] { SetzeKetteFort<Y_AbschlagsZahlung>(NachPositionen); },
      [&] { GibZurueck(); },
      [&] { GibZurueck(); },
      [&] { Verwirf(); },
      [&] { Fertige(); },
      [&] { Fertige(); },
      [&] { LiefereAusFertigung(); },
      [&] { LiefereAusFertigung(); },
      [&] { SpeichereUndLade(); }};
  using Art = Y_AtVorgangAbrechnungsArt;
  if (GetParam() % 2) {
    Bestelle(Neu<Y_HauptAuftrag>());
    ASSERT_TRUE(
        vorgang->SetAbrechnungsArt(std::array{Art::SingleGp(), Art::MultiGp(), Art::Erwerber()}[std::size_t(Bis(3))]));
  }
  Bestelle();
  Bestelle();
  for (int i = 0; i < 20; ++i) {
    schritte[Bis(std::size(schritte))]();
    ASSERT_NO_FATAL_FAILURE(Pruefe(false)) << "after step " << i;
  }
  while (vorgang->ContainsHauptAuftrag() && Mache<Y_Auftrag>(true)) continue;
  while (SetzeKetteFort<Y_SchlussRechnung>(Manager::ErmittleBezugsAuftraegeFuerSchlussRechnung, true)) continue;
  while (Mache<Y_Rechnung>(true) || Mache<Y_Vertrag>(true)) continue;
  Pruefe(true);
}
INSTANTIATE_TEST_SUITE_P(Tage, Buero, testing::Range(1U, 81U));
}  // namespace
