// A workshop makes the windows of an order, some at once and some in lots, while the clerk adds, divides, cancels and
// delivers them, and deletes lots and delivery notes again. Each window is made once and delivered once, and at the end
// none is missing.

#include "lumo/status/YPositionsStatusManager.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
using Manager = Y_PositionsStatusManager;
using Stk = Y_StueckStatus;
using Belege = std::vector<IBeleg*>;

// The fixture keeps one order for the whole walk. The clerk's and the workshop's methods change it
// and its lots and delivery notes by random choices, and Pruefe compares the documents after each
// step. Mache, which applies the workshop's steps, notes in gemachte which pieces were newly made,
// so a window made again is caught even if its first lot has been deleted since.
class FertigungWalk : public Walk<TestUebernahme> {
 protected:
  // The list is a snapshot of borrowed pointers. It goes stale as soon as a document is deleted,
  // so the callers fetch it anew instead of keeping it.
  Belege Alle(bool (IBeleg::*art)() const) {
    Belege belege;
    for (IBeleg* const beleg : vorgang->GetBelegIterator())
      if ((beleg->*art)()) belege.push_back(beleg);
    return belege;
  }
  Belege GetWerkstatt() {  // where windows are made
    Belege belege = Alle(&IBeleg::IsBetriebsAuftrag);
    // The order stands in its own workshop, as pieces can also be made without a lot. It also
    // keeps the list from being empty, so that Arbeite can pick one from it.
    belege.push_back(&*auftrag);
    return belege;
  }
  // By the piece of the order that each one is
  static std::multiset<Y_ID> GetFenster(const Belege& belege, bool (Stk::*test)() const = nullptr) {
    // A multiset, since a piece that stands in two lots or two delivery notes must count twice for
    // Pruefe to notice it.
    std::multiset<Y_ID> fenster;
    // In the order a piece is known by its own Kid, in the other documents by that of its
    // predecessor. Only so can the results of different documents be compared.
    for (const IBeleg* const beleg : belege)
      for (const IPositionEntry* const position : *beleg->GetPositionsDaten())
        for (const Stk& stueck : position->GetPosState()->GetConstIterator())
          if (!test || (stueck.*test)())
            fenster.insert(beleg->IsAuftrag() ? stueck.GetKid() : stueck.GetVorgKid().ToKid());
    return fenster;
  }

  // ---- The clerk

  void Aendere() {
    // This needs at least one position, which the test adds before the walk begins.
    IPositionEntry& position = Pos(*auftrag, Bis(auftrag->GetPositionsDaten()->Anzahl()));
    switch (Bis(5)) {
      case 0: return void(AddPosition(*auftrag, Zahl(1, 4), 100));
      case 1: return position.SetStueck(position.GetStueck() + 1);
      // Splitting one piece off must leave another behind, hence at least two that can be split.
      case 2: return void(position.GetSplittbareStk().Anzahl() > 1 && Teile(position, 1));
      case 3: return void(auftrag->SetStateAfterStornierung());
      default: return void(auftrag->SetStateAfterReaktivierung());
    }
  }
  void Beauftrage(bool alles = false) {  // what was delivered from the stock is not made
    auto& los = Neu<Y_BetriebsAuftrag>(&*auftrag);
    for (IPositionEntry* const position : *auftrag->GetPositionsDaten()) {
      Y_StkUebDataListe offene = position->GetAnBAUebergebbareStk();
      // Normally about half of the open pieces are left out by chance, so that lots are partial
      // and a later lot can take the rest. With alles only the delivered ones are dropped.
      std::erase_if(offene, [&](const auto& stueck) {
        return position->GetPosState()->FindStueck(stueck.Kid)->IsGeliefert() || (!alles && Bis(2));
      });
      if (!offene.IsEmpty()) Verlange(Versuche(los, *position, offene), "a lot");
    }
  }
  void Liefere() {
    auto& schein = Neu<Y_Lieferschein>(&*auftrag);
    if (const Belege lose = Alle(&IBeleg::IsBetriebsAuftrag); Bis(2) && !lose.empty())
      return NimmAlles(schein, *Eines(lose));
    // Bis(n + 1) can also give 0, which skips the position; with three deliverable pieces 0 to 3
    // are taken.
    for (IPositionEntry* const position : *auftrag->GetPositionsDaten())
      if (const int anzahl = Bis(position->GetLieferbareStk().Anzahl() + 1))
        Nimm(schein, *position, anzahl, &IPositionEntry::GetLieferbareStk);
  }
  void Loesche() {
    const Belege belege = Alle(Bis(2) ? &IBeleg::IsBetriebsAuftrag : &IBeleg::IsLieferschein);
    if (!belege.empty()) Verlange(vorgang->DeleteBeleg(Y_ID(Eines(belege)->GetKid())), "a deletion");
  }

  // ---- The workshop

  void Arbeite() {
    using Status = const Y_PositionsStatus*;
    // A question whether a step is possible stands beside the step itself. The first pair is there
    // twice, so that more work is begun than any other single step would get.
    static constexpr std::pair<bool (*)(Status), std::unique_ptr<Y_PositionsStatus> (*)(Status, int)> schritte[] = {
        {Manager::IsBeschaffbar, Manager::CreateStateAfterMovingToBeschaffung},
        {Manager::IsBeschaffbar, Manager::CreateStateAfterMovingToBeschaffung},
        {Manager::IsWartendInBeschaffungSetzbar, Manager::CreateStateAfterFreigabeInBeschaffung},
        {Manager::IsInBeschaffungAktualisierbar, Manager::CreateStateAfterAktualisierungInBeschaffung},
        {Manager::IsAusBeschaffungHerausnehmbar, Manager::CreateStateAfterHerausnahmeAusBeschaffung},
        {Manager::IsBeschafftSetzbar, Manager::CreateStateAfterFinishedBeschaffung}};
    IBeleg& beleg = *Eines(GetWerkstatt());
    const auto& [kann, schritt] = schritte[Bis(std::size(schritte))];
    for (IPositionEntry* const position : *beleg.GetPositionsDaten())
      if (Bis(2) && kann(position->GetPosState())) Mache(*position, schritt(position->GetPosState(), Zahl(1, 3)));
  }
  void Mache(IPositionEntry& position, std::unique_ptr<Y_PositionsStatus> status) {
    const Belege hier{position.GetBeleg()};
    // The state before the step must be read first: only what is IsBeschafft afterwards and was
    // not before counts as made by this step.
    const auto vorher = GetFenster(hier, &Stk::IsBeschafft);
    Verlange(position.SetState(std::move(status)), "a step");
    for (const Y_ID& fenster : GetFenster(hier, &Stk::IsBeschafft))
      if (!vorher.contains(fenster)) {
        EXPECT_TRUE(gemachte.insert(fenster).second) << "made twice";
      }
  }
  void MacheFertig() {
    // Cancelled pieces must be active again before the lots are formed, or they would be missing
    // at the end.
    Verlange(auftrag->SetStateAfterReaktivierung(), "reactivation");
    Beauftrage(true);
    // More than a position can hold here: it starts with a few pieces and gains at most one in
    // each of the 40 steps.
    constexpr int alle = 1000;
    for (IBeleg* const beleg : GetWerkstatt())
      for (IPositionEntry* const position : *beleg->GetPositionsDaten()) {
        Mache(*position, Manager::CreateStateAfterAktualisierungInBeschaffung(position->GetPosState(), alle));
        // Pieces in a lot may not have been started yet and must be moved before they can be
        // finished. In the order itself only what is already under way is finished, since the rest
        // has just gone into lots.
        if (beleg->IsBetriebsAuftrag())
          Mache(*position, Manager::CreateStateAfterMovingToBeschaffung(position->GetPosState(), alle));
        Mache(*position, Manager::CreateStateAfterFinishedBeschaffung(position->GetPosState(), alle));
      }
  }

  void Pruefe() {
    const auto geliefert = GetFenster(Alle(&IBeleg::IsLieferschein)),
               inLosen = GetFenster(Alle(&IBeleg::IsBetriebsAuftrag));
    // A piece on two delivery notes appears twice on the left and once on the right, so the
    // comparison also finds double deliveries.
    EXPECT_EQ(geliefert, GetFenster({&*auftrag}, &Stk::IsGeliefert));
    for (const Y_ID& fenster : GetFenster({&*auftrag}, &Stk::IsAnBAUebergeben)) {
      const std::size_t lose = inLosen.count(fenster);  // one that was made stays so without its lot
      EXPECT_TRUE(lose == 1 || (lose == 0 && gemachte.contains(fenster))) << lose << " lots";
    }
  }

  const Ref<Y_Auftrag> auftrag = Merke(Neu<Y_Auftrag>());
  // Nothing is taken out again, whatever is deleted or loaded anew.
  std::set<Y_ID> gemachte;
};

TEST_P(FertigungWalk, MakesAndDeliversEachWindowOnce) {
  for (int i = 0; i < 3; ++i) AddPosition(*auftrag, Zahl(1, 4), 100);
  // Arbeite stands here three times, so about three of eight steps are work; otherwise little
  // would be finished between the clerk's changes.
  const std::function<void()> schritte[] = {[&] { Aendere(); }, [&] { Beauftrage(); },      [&] { Arbeite(); },
                                            [&] { Arbeite(); }, [&] { Arbeite(); },         [&] { Liefere(); },
                                            [&] { Loesche(); }, [&] { SpeichereUndLade(); }};
  for (int i = 0; i < 40 && !HasFailure(); ++i) {
    SCOPED_TRACE(i);
    schritte[Bis(std::size(schritte))]();
    Pruefe();
  }
  // This must be read before MacheFertig and the last delivery. Afterwards all pieces are
  // delivered, and the check that each was made or came from the stock could no longer fail.
  const auto ausDemLager = GetFenster({&*auftrag}, &Stk::IsGeliefert);
  MacheFertig();
  NimmAlles(Neu<Y_Lieferschein>(&*auftrag), *auftrag);
  Pruefe();
  for (const Y_ID& fenster : GetFenster({&*auftrag}))
    EXPECT_TRUE(gemachte.contains(fenster) || ausDemLager.contains(fenster)) << "never made";
  EXPECT_EQ(GetFenster({&*auftrag}, &Stk::IsGeliefert), GetFenster({&*auftrag}));
}
INSTANTIATE_TEST_SUITE_P(, FertigungWalk, testing::Range(0u, 40u));
}  // namespace
