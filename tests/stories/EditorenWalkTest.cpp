// Editors hold copies of lines and of whole tables while an order is billed, and put them back at any time. Whatever
// they bring, each window is billed once or can still be billed.

#include <map>

#include "lumo/status/YStueckStatus.h"
#include "lumo/subentries/YPositionsListe.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
// The order and its two invoices stay the same through a walk, while m_zeilen and m_tabellen
// gather copies that are never dropped. So a copy can come back several times, and long after the
// document it was taken from has moved on.
class EditorenWalk : public Walk<TestUebernahme> {
 protected:
  EditorenWalk() {
    // Position() draws a row of the order, so there have to be some before the first step.
    for (int i = 0; i < 3; ++i) NeuePosition();
  }

  // ---- The steps

  void NeuePosition() { AddPosition(auftrag, Zahl(1, 3), 100); }
  // Bills at least one of the open pieces of a row. A row with nothing left is skipped, as there
  // would be no number to draw.
  void Berechne() {
    IPositionEntry& position = Position(auftrag);
    const Y_StkUebDataListe offene = position.GetUebergebbareStk();
    IBeleg& rechnung = *Eines(rechnungen);
    if (!offene.IsEmpty()) Nimm(rechnung, position, Zahl(1, offene.Anzahl()));
  }
  void GibZurueck() { GibAllesZurueck(*Eines(rechnungen), auftrag); }
  // The step hides the inherited method of the same name, hence the qualified call. One piece is
  // split off, which takes a row of at least two.
  void Teile() {
    if (IPositionEntry& position = Position(auftrag); position.GetStueck() > 1) TestUebernahme::Teile(position, 1);
  }
  void KopiereZeile() {
    IBeleg& beleg = Beleg();
    if (!beleg.GetPositionsDaten()->Anzahl()) return;
    auto& kopie = *m_zeilen.emplace_back(&beleg, Position(beleg).CreateCopy(beleg.GetPositionsDaten())).second;
    // Only a row of the order gets another quantity, and that may be less than what is billed of
    // it by the time it returns.
    if (&beleg == &auftrag && Bis(2)) kopie.SetStueck(Zahl(1, 5));
  }
  void KopiereTabelle() {
    IBeleg& beleg = Beleg();
    Y_PosTab& kopie = *m_tabellen.emplace_back(&beleg, beleg.GetPositionsDaten()->CreateCopy(nullptr)).second;
    if (!kopie.Anzahl()) return;
    const Y_ListPos pos(Bis(kopie.Anzahl()));
    IPositionEntry& position = *kopie.pCurr(pos);
    // A draw of 3 leaves the copy as it is, and so does one whose condition fails.
    const int wahl = Bis(4);
    if (wahl == 0 && position.GetStueck() > 1) TestUebernahme::Teile(position, 1);
    if (&beleg != &auftrag) return;
    if (wahl == 1) position.SetStueck(Zahl(1, 5));
    // A row may go only if all its pieces are open when the copy is made. They can still be billed
    // before the table comes back.
    if (wahl == 2 && position.GetUebergebbareStk().Anzahl() == position.GetStueck()) kopie.RemoveAt(pos);
  }
  void ZeileZurueck() {
    if (m_zeilen.empty()) return;
    const auto& [beleg, kopie] = m_zeilen[std::size_t(Bis(m_zeilen.size()))];
    Y_PosTab* const tabelle = beleg->GetPositionsDaten();
    Y_ListPos pos;
    // The row is looked up by its id, as its index may have changed since. If it is gone, the step
    // does nothing.
    if (!tabelle->pFindPosition(kopie->GetKid(), pos)) return;
    Y_PositionsListe geaenderte;
    geaenderte.AddTail(kopie.get());
    // Two ways for a row to come back: through the document, or straight into the table, which
    // then needs the totals brought up to date. m_zeilen goes on owning the copy in both.
    ASSERT_TRUE(Bis(2) ? beleg->UpdatePositionen(geaenderte)
                       : tabelle->UpdateAt(pos, kopie->CreateCopy(tabelle)) && beleg->AktualisiereAlles());
  }
  void TabelleZurueck() {
    if (m_tabellen.empty()) return;
    const auto& [beleg, kopie] = m_tabellen[std::size_t(Bis(m_tabellen.size()))];
    // A copy of the copy is handed over, so that the kept one can be used again.
    ASSERT_TRUE(beleg->SetPositionen(kopie->CreateCopy(nullptr)));
  }

  // ---- What always holds

  void Pruefe() const {
    // Counts by the id of the order's piece that an invoiced one came from, over both invoices
    // together.
    std::map<Y_ID, int> berechnet;
    for (const IBeleg* const rechnung : rechnungen)
      for (const IPositionEntry* const position : *rechnung->GetPositionsDaten())
        for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
          if (!stueck.GetVorgKid().IsNull()) ++berechnet[stueck.GetVorgKid().ToKid()];
    std::map<Y_ID, int> vorhanden;
    for (const IPositionEntry* const position : *auftrag.GetPositionsDaten()) {
      const Y_StkUebDataListe offene = position->GetUebergebbareStk();
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator()) {
        const Y_ID kid = stueck.GetKid();
        const bool offen = std::ranges::any_of(offene, [&](const auto& eines) { return eines.Kid == kid; });
        EXPECT_EQ(++vorhanden[kid], 1) << "a window that the order has twice";
        // Billed and no longer open gives 1 + 0, open and not billed 0 + 1. A sum of 0 is a lost
        // piece, 2 one that is billed twice or offered although it is billed.
        EXPECT_EQ(berechnet[kid] + offen, 1) << "one that is billed by nobody, or twice";
      }
    }
    // The loop above sees only what the order still has, so billed pieces that vanished from it
    // need this one.
    for (const auto& [kid, mal] : berechnet) EXPECT_TRUE(vorhanden.contains(kid)) << "one that the order has lost";
  }

  IPositionEntry& Position(const IBeleg& beleg) { return Pos(beleg, Bis(beleg.GetPositionsDaten()->Anzahl())); }
  IBeleg& Beleg() { return Bis(3) ? auftrag : *Eines(rechnungen); }

  // Has to stand before the invoices, which are made from it: members are initialised in the order
  // of their declaration.
  IBeleg& auftrag = Neu<Y_Auftrag>();
  const std::vector<IBeleg*> rechnungen = {&Neu<Y_Rechnung>(&auftrag), &Neu<Y_Rechnung>(&auftrag)};

 private:
  std::vector<std::pair<IBeleg*, std::unique_ptr<IPositionEntry>>> m_zeilen;
  std::vector<std::pair<IBeleg*, std::unique_ptr<Y_PosTab>>> m_tabellen;
};

TEST_P(EditorenWalk, NeitherLoseNorDoubleAWindow) {
// Pairs each step with its name as text, for the trace.
#define SCHRITT(Name) {#Name, [this] { Name(); }}
  const std::pair<const char*, std::function<void()>> schritte[] = {
      SCHRITT(NeuePosition),   SCHRITT(Berechne),     SCHRITT(Berechne),     SCHRITT(GibZurueck),    SCHRITT(Teile),
      SCHRITT(KopiereTabelle), SCHRITT(KopiereZeile), SCHRITT(ZeileZurueck), SCHRITT(TabelleZurueck)};
#undef SCHRITT
  std::string weg;
  // The checks are not fatal, so the loop itself has to stop at the first failure. The trace then
  // holds the whole path up to it.
  for (int i = 0; i < 30 && !HasFailure(); ++i) {
    const auto& [name, schritt] = schritte[Bis(std::size(schritte))];
    SCOPED_TRACE(weg += std::string(name) + " ");
    schritt();
    Pruefe();
  }
  errors.Clear();  // that a row has fewer pieces than the editor wanted, say
}

INSTANTIATE_TEST_SUITE_P(Seeds, EditorenWalk, testing::Range(1u, 61u));
}  // namespace
