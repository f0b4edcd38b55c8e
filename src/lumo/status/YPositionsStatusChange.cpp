// The transitions within one document: more and fewer pieces, split and merge, discarding, resets, measurement.
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YStueckIndex.h"

namespace {

using Stk = Y_StueckStatus;
using Places = std::vector<int>;
constexpr Y_LStringW s_deleteHint = L"ERF_HINT_POS_DELETE_INCOMPLETE";
constexpr Y_LStringW s_splittHint = L"ERF_HINT_POS_SPLITT_INCOMPLETE";

// Tells Choose which pieces qualify, which go last and which hint to give. With Loescht, pieces
// that pass IsBezeichnet are held back too; a split does not need that, as the piece lives on in
// another position.
struct Wahl {
  Stk::Test Moeglich;
  Stk::Test Zuletzt;  // these are spared as long as there are others
  Y_LStringW HintKey;
  bool Loescht = false;
};
constexpr Wahl s_splitt{&Stk::IsSplittbar, &Stk::IsWartendInBeschaffung, s_splittHint};

// Its number on the site, its key elsewhere and its photos would be lost with it.
bool IsBezeichnet(const Stk& stueck) {
  return stueck.HasBaunummer() || stueck.HasExtSysKey() || stueck.HasAddDataRefs();
}

// While a piece waits in procurement, the waiting ones are spared, otherwise the reserved ones.
Wahl GetLoeschWahl(const Y_PositionsStatus& status) {
  const bool wartet = status.GetInBeschaffungWartendeStkZahl() > 0;
  return {&Stk::IsLoeschbar, wartet ? &Stk::IsWartendInBeschaffung : &Stk::IsReserviert, s_deleteHint, true};
}

// Makes one pass per rank: plain pieces first, then those with a number, key or photos, then those
// of Zuletzt, and last those that are both. Say 2 are to be deleted of A, reserved, B, plain, and
// C, with a construction number, all deletable: B and C go, A stays. With too few candidates the
// hint is added, but the places found are still returned.
Places Choose(std::span<const Stk> stuecke, int anzahl, const Wahl& wahl, Y_Error& error) {
  Places places;
  for (const auto& rang : {std::pair(false, false), {false, true}, {true, false}, {true, true}})
    for (int place = 0; const Stk& stueck : stuecke) {
      if (int(places.size()) < anzahl && (stueck.*wahl.Moeglich)() &&
          rang == std::pair((stueck.*wahl.Zuletzt)(), wahl.Loescht && IsBezeichnet(stueck)))
        places.push_back(place);
      ++place;
    }
  // No position is split off without pieces.
  if (places.empty() || int(places.size()) != anzahl) error.AddTailErrKey(wahl.HintKey);
  return places;
}

// An id that is named twice is not found again: no piece may come to stand in two places.
Places Choose(std::span<const Stk> stuecke, const Y_Kid_Array& kids, Y_StueckFehler&& fehler) {
  Y_StueckIndex index(stuecke, Y_StueckIndex::ByKid);
  // The places follow the order of the ids, not that of the pieces. An id that is not found is
  // noted, and the others are still taken.
  Places places;
  for (const Y_ID& kid : kids) {
    const int place = index.Find(kid);
    index.Forget(kid);
    if (place < 0) fehler.NotFound(kid);
    else places.push_back(place);
  }
  return places;
}

void TakeTexts(Stk& stueck, const Y_AufmassStkData& aufmass) {
  // A null value was not given with the measurement and leaves what the piece has.
  if (!aufmass.BauNummer.IsNull()) stueck.SetBaunummer(aufmass.BauNummer.GetValue());
  if (!aufmass.FremdSystemKey.IsNull()) stueck.SetExtSysKey(aufmass.FremdSystemKey.GetValue());
}

}  // namespace

// Works on a copy of the list, from the front. Pieces that fail the test do not use up the limit:
// with atMost 2 and pass, fail, pass, pass, the first and the third change.
auto Y_PositionsStatus::Changed(Test test, Wechsel wechsel, int atMost) const -> Neu {
  Stuecke neu = m_stuecke;
  for (Stk& stueck : neu) {
    if (atMost <= 0) break;
    if (test && !(stueck.*test)()) continue;
    stueck = (stueck.*wechsel)();
    --atMost;
  }
  return Make(m_herkunft, std::move(neu));
}

auto Y_PositionsStatus::Without(const Places& places) const -> Neu {
  // Marked first and copied afterwards, so the places may come in any order. Each must lie within
  // the list.
  std::vector<bool> goes(m_stuecke.size());
  for (const int place : places) goes[std::size_t(place)] = true;
  Stuecke neu;
  for (std::size_t place = 0; place < m_stuecke.size(); ++place)
    if (!goes[place]) neu.push_back(m_stuecke[place]);
  Neu rest = Make(m_herkunft, std::move(neu));
  // The origin goes with the last piece that came from there. Else others from it would join what was added by hand,
  // at whatever price that has got since.
  if (IsAusVorgBelegUebernommen() && !rest->IsAusVorgBelegUebernommen()) rest->m_herkunft = {};
  return rest;
}

// What is split off waits in procurement no longer. A merge takes the pieces as they are.
auto Y_PositionsStatus::SplitOff(const Places& places) const -> Neu {
  Stuecke neu;
  for (const int place : places) neu.push_back(m_stuecke[std::size_t(place)].CreateStateForSplittDest());
  // One piece with a predecessor is enough to take the origin along. Since Without keeps it while
  // such a piece remains, both halves may have it after a split.
  const bool ausVorg = std::ranges::any_of(neu, [](const Stk& stueck) { return !stueck.GetVorgKid().IsNull(); });
  return Make(ausVorg ? m_herkunft : Y_PosHerkunft(), std::move(neu));
}

// ---- More and fewer pieces

// What joins a position that waits in procurement waits with it.
Y_StueckStatus Y_PositionsStatus::CreateWeiteresStueck(const X_String& baunummer) const {
  return GetInBeschaffungWartendeStkZahl() > 0 ? Stk::CreateStueckStatusWartendInBeschaffung({}, baunummer)
                                               : Stk::CreateStueckStatusErfasst(baunummer);
}

// CreateWeiteresStueck looks at this status and not at the growing list, so all new pieces get the
// same state.
auto Y_PositionsStatus::CreateStateAfterIncreasingStkZahl(int stueck, Y_Error&) const -> Neu {
  Stuecke neu = m_stuecke;
  for (int i = 0; i < stueck; ++i) neu.push_back(CreateWeiteresStueck({}));
  return Make(m_herkunft, std::move(neu));
}

auto Y_PositionsStatus::CreateStateAfterIncreasingStkZahl(const X_String& baunummer, Y_Error&) const -> Neu {
  Stuecke neu = m_stuecke;
  neu.push_back(CreateWeiteresStueck(baunummer));
  return Make(m_herkunft, std::move(neu));
}

auto Y_PositionsStatus::CreateStateAfterDecreasingStkZahl(int stueck, Y_Error& error) const -> Neu {
  // Choose takes an empty choice for an incomplete one and would add the hint, but removing
  // nothing is no failure here.
  if (stueck == 0) return CreateCopy();
  return Without(Choose(m_stuecke, stueck, GetLoeschWahl(*this), error));
}

auto Y_PositionsStatus::CreateStateAfterDecreasingStkZahl(const Y_Kid_Array& stuecke, Y_Error& error) const -> Neu {
  return Without(Choose(m_stuecke, stuecke, {error, s_deleteHint}));
}

auto Y_PositionsStatus::CreateStateForSplittSrc(int stueck, Y_Error& error) const -> Neu {
  return Without(Choose(m_stuecke, stueck, s_splitt, error));
}

auto Y_PositionsStatus::CreateStateForSplittSrc(const Y_Kid_Array& stuecke, Y_Error& error) const -> Neu {
  return Without(Choose(m_stuecke, stuecke, {error, s_splittHint}));
}

// Makes the same choice as CreateStateForSplittSrc. Both must be asked of the same status with the
// same number, so that the one holds just what the other leaves out.
auto Y_PositionsStatus::CreateStateForSplittDest(int stueck, Y_Error& error) const -> Neu {
  return SplitOff(Choose(m_stuecke, stueck, s_splitt, error));
}

auto Y_PositionsStatus::CreateStateForSplittDest(const Y_Kid_Array& stuecke, Y_Error& error) const -> Neu {
  return SplitOff(Choose(m_stuecke, stuecke, {error, s_splittHint}));
}

auto Y_PositionsStatus::CreateStateForMerge(const Y_Kid_Array& stuecke, const Y_PositionsStatus* other,
                                            Y_Error& error) const -> Neu {
  if (!other) return CreateCopy();
  Stuecke neu = m_stuecke;
  Y_PosHerkunft herkunft = m_herkunft;
  // The other status keeps its pieces; taking them out there is a step of its own.
  for (const int place : Choose(other->m_stuecke, stuecke, {error, s_splittHint})) {
    neu.push_back(other->m_stuecke[std::size_t(place)]);
    // The first piece that was taken over brings its origin along, but only if there is no valid
    // one yet. An existing origin is never replaced.
    if (neu.back().IsAusVorgUebernommen() && !herkunft.PosId.IsValid()) herkunft = other->m_herkunft;
  }
  return Make(herkunft, std::move(neu));
}

// ---- Edited in a copy

bool Y_PositionsStatus::operator==(const Y_PositionsStatus& other) const {
  return m_herkunft == other.m_herkunft &&
         std::ranges::equal(m_stuecke, other.m_stuecke, [](const Stk& a, const Stk& b) {
           // Compared place by place, so the same pieces in another order are not equal.
           return a.GetKid() == b.GetKid() && a.GetVorgKid() == b.GetVorgKid() && a.GetStates() == b.GetStates();
         });
}

// Merges three versions, matched by the ids of the pieces. The editor's list comes first, in its
// order and brought up to date; then pieces that it lacks but that are no longer free here are put
// back.
auto Y_PositionsStatus::CreateStateAfterBearbeitung(const Y_PositionsStatus& vorher,
                                                    const Y_PositionsStatus& bearbeitet,
                                                    const std::function<bool(const Y_ID&)>& istAnderswo) const -> Neu {
  const auto find = [](const Y_PositionsStatus& status) {
    // The index is built once and kept in the lambda. For a piece that is not found, the lookup
    // gives null.
    return [&status, index = Y_StueckIndex(status.m_stuecke, Y_StueckIndex::ByKid)](const Stk& stueck) {
      return status.GetStueckStatus(Y_ListPos(index.Find(stueck.GetKid())));
    };
  };
  const auto findVorher = find(vorher), findJetzt = find(*this), findBearbeitet = find(bearbeitet);
  Stuecke neu;
  // A piece that is gone from here by now is kept only if the editor added it or it was free in
  // the old status, and if it stands nowhere else. One that was bound then does not come back.
  for (const Stk& stueck : bearbeitet.m_stuecke) {
    const Stk *const alt = findVorher(stueck), *const jetzt = findJetzt(stueck);
    if (jetzt) neu.push_back(jetzt->CreateStateAfterBearbeitung(alt ? *alt : stueck, stueck));
    else if ((!alt || alt->IsLoeschbar()) && !istAnderswo(stueck.GetKid())) neu.push_back(stueck);
  }
  // What has been sold since stays. The count that was typed holds while free pieces can go in its place.
  Y_Error keines;
  // No more places can be needed than there are pieces here. Fewer are no error, so the hint ends
  // in a local object. The places stay valid, as the list is only overwritten or extended from
  // here on.
  const Places freie = Choose(neu, GetStueckZahl(), GetLoeschWahl(bearbeitet), keines);
  auto freies = freie.begin();
  for (const Stk& stueck : m_stuecke) {
    if (findBearbeitet(stueck) || stueck.IsLoeschbar()) continue;
    const Stk* const entfernt = findVorher(stueck);
    // It was bound in the same way when the editor removed it, so the removal holds.
    if (entfernt && stueck.GetStates() == entfernt->GetStates()) continue;
    // Say 5 free pieces were cut to 3 in the editor, and one of the 2 removed was sold meanwhile:
    // it takes the place of a free one and the count stays 3. A piece that the old status did not
    // know is added on top.
    if (entfernt && freies != freie.end()) neu[std::size_t(*freies++)] = stueck;
    else neu.push_back(stueck);
  }
  // The editor's origin counts only if it was changed there; otherwise the present one stays.
  return Make(bearbeitet.m_herkunft == vorher.m_herkunft ? m_herkunft : bearbeitet.m_herkunft, std::move(neu));
}

void Y_PositionsStatus::PlaceStuecke(Zeilen& vorher, Zeilen& jetzt, Zeilen& bearbeitet) {
  std::unordered_map<Y_ID, Y_ID> ziele;
  const auto findZiele = [&](const Zeilen& zeilen, bool auchFreie) {
    for (const auto& [zeile, status] : zeilen) {
      // A line that is new gets an empty status here, so all its pieces count as changed. This may
      // add to the old lines, which is why they are never the ones being walked through.
      const Y_PositionsStatus& bisher = vorher[zeile];
      const Y_StueckIndex index(bisher.m_stuecke, Y_StueckIndex::ByKid);
      for (const Stk& stueck : status.m_stuecke) {
        const Stk* const alt = bisher.GetStueckStatus(Y_ListPos(index.Find(stueck.GetKid())));
        const bool geaendert = !alt || alt->GetStates() != stueck.GetStates();
        // A free piece in the document sets no target, which leaves its line to the editor.
        if (geaendert && (auchFreie || !stueck.IsLoeschbar())) ziele[stueck.GetKid()] = zeile;
      }
    }
  };
  findZiele(bearbeitet, true);
  // Must run second, as it overwrites the targets of the first run: a piece that the editor moved
  // to line B but the document sold in line C goes to C.
  findZiele(jetzt, false);
  for (Zeilen* const zeilen : {&vorher, &jetzt, &bearbeitet}) {
    // The moves are collected first, because the insertion below may add a line, and that could
    // invalidate the iterators of the loop over the lines.
    std::vector<std::pair<Y_ID, Stk>> umzuege;
    for (auto& [zeile, status] : *zeilen)
      std::erase_if(status.m_stuecke, [&, zeile = zeile](const Stk& stueck) {
        const auto ziel = ziele.find(stueck.GetKid());
        const bool zieht = ziel != ziele.end() && ziel->second != zeile;
        if (zieht) umzuege.emplace_back(ziel->second, stueck);
        return zieht;
      });
    for (auto& [ziel, stueck] : umzuege) (*zeilen)[ziel].m_stuecke.push_back(std::move(stueck));
    // The lists were changed directly and not through Make, so the counts must be renewed, also
    // for lines that only lost pieces.
    for (auto& [zeile, status] : *zeilen) status.UpdateStatusCounts();
  }
}

// ---- Discarding and resets

auto Y_PositionsStatus::CreateStateAfterVerwerfenInAngebot() const -> Neu {
  return Changed(&Stk::IsVerwerfbar, &Stk::CreateStateAfterVerwerfen);
}

auto Y_PositionsStatus::CreateStateAfterVerwerfenInLieferschein() const -> Neu {
  // One piece taken over is enough to leave the whole note alone, with any pieces that were
  // entered by hand beside it.
  return IsAusVorgBelegUebernommen() ? CreateCopy() : CreateStateAfterVerwerfenInAngebot();
}

auto Y_PositionsStatus::CreateStateAfterReaktivierungInAngebot() const -> Neu {
  return Changed(&Stk::IsReaktivierbar, &Stk::CreateStateAfterReaktivierung);
}

// Closing the note discards none of its order's pieces, but an invoice may leave some out for good.
auto Y_PositionsStatus::CreateStateAfterReaktivierungInLieferschein() const -> Neu {
  return CreateStateAfterReaktivierungInAngebot();
}

auto Y_PositionsStatus::CreateStateAfterReset() const -> Neu {
  Neu status = Changed(nullptr, &Stk::CreateStateAfterReset);
  // Changed hands the origin on, so it has to be cleared separately.
  status->m_herkunft = {};
  return status;
}

auto Y_PositionsStatus::CreateStateAfterResetHerkunftState() const -> Neu {
  Neu status = Changed(nullptr, &Stk::CreateStateAfterResetHerkunftState);
  status->m_herkunft = {};
  return status;
}

auto Y_PositionsStatus::CreateStateAfterUebergabe() const -> Neu {
  return Changed(&Stk::IsUebergebbar, &Stk::CreateStateAfterUebergabe);
}

// ---- Measurement

auto Y_PositionsStatus::CreateStateAfterAufmassImport(const Y_AufmassPosData& aufmass, Y_Error& error) const -> Neu {
  Neu status = CreateCopy();
  // Pieces and measurements are matched by place alone, so with unequal numbers nothing is taken
  // over at all. The loop below relies on this test to stay within the list.
  if (aufmass.GetAufmassAnzahl() != GetStueckZahl()) {
    error.AddTailErrKey(L"ERFASSUNG_STATUS_FAULT_IMP_STK_MISMATCH");
    return status;
  }
  for (auto stueck = status->m_stuecke.begin(); const Y_AufmassStkData& gemessen : aufmass.Stuecke) {
    TakeTexts(*stueck, gemessen);
    if (gemessen.HasAddDataRefs()) stueck->SetAddDataRefs(gemessen.Refs.CreateCopy());  // a new position has none yet
    ++stueck;
  }
  return status;
}

auto Y_PositionsStatus::CreateStateAfterAufmassImport(const Y_AufmassStkData& aufmass, Y_Error& error) const -> Neu {
  Neu status = CreateCopy();
  const auto stueck = std::ranges::find(status->m_stuecke, aufmass.StueckId.ToKid(), &Stk::GetKid);
  if (stueck == status->m_stuecke.end()) {
    error.AddTailErrKey(L"ERF_ERR_POS_STK_NOT_FOUND_KEY", {aufmass.StueckId.ToString()});
    return status;
  }
  TakeTexts(*stueck, aufmass);
  // A single piece may have references already, so the new ones join them, whereas the import for
  // a whole position sets them.
  if (aufmass.HasAddDataRefs()) stueck->MergeAddDataRefs(aufmass.Refs.CreateCopy());
  return status;
}
