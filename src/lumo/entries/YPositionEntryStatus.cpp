/*
 * Keeps the status of a position and its piece count in step and answers questions about
 * deliverable, billable or taken-over pieces. Changes of state end in ChangeStateTo, which sets
 * m_status and m_stueck together; SetState and SetStueck also mark the position dirty, ResetState
 * and ChangeStueckTo do not. The questions go to the status, and without one they get an empty or
 * default answer. The piece lists for delivery and billing are further cut by what other documents
 * have already done.
 */
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/status/YStkUebDataListe.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// ---- Changes

bool Y_PositionEntry::ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status) {
  // A null status is refused and the old one stays, so m_status never turns null here.
  if (!status) return false;
  m_status = std::move(status);
  PutStueck(m_status->GetStueckZahl());
  return true;
}

// Combines three states: the one noted at copying, the own one and that of the original. The
// original must stand in a table, because its other lines are searched for pieces that have moved.
// The result may be null.
auto Y_PositionEntry::CreateStateSeither(const Y_PositionEntry& original) const -> std::unique_ptr<Y_PositionsStatus> {
  // A free piece that was split off since stands in another line.
  const auto istAnderswo = [&](const Y_ID& kid) {
    return std::ranges::any_of(*original.m_posTab, [&](const IPositionEntry* zeile) {
      const Y_PositionsStatus* const status = zeile == &original ? nullptr : zeile->GetPosState();
      return status &&
             std::ranges::any_of(status->GetConstIterator(), [&](auto& stueck) { return stueck.GetKid() == kid; });
    });
  };
  auto status = m_statusBeiKopie.PutBack(m_status.get(), original.m_status.get(), istAnderswo);
  // When none of its pieces is left here, the copy cannot tell how many there are.
  return status && status->IsLeer() && !m_status->IsLeer() ? original.m_status->CreateCopy() : std::move(status);
}

void Y_PositionEntry::TakeSeither(const Y_PositionEntry& original) {
  // With null the current status stays. SetState also brings the piece count along and marks the
  // position dirty.
  if (auto status = CreateStateSeither(original)) SetState(std::move(status));
  BecomeZeile();
  m_sumPosRefs = original.m_sumPosRefs;
  m_variantenRefs = original.m_variantenRefs;
}

Y_ID Y_PositionEntry::GetKopierterBelegId() const {
  // The origin counts only while it names this very line; otherwise the id is empty.
  const auto herkunft = m_statusBeiKopie.GetHerkunft();
  return herkunft.Zeile == m_kid ? herkunft.Beleg : Y_ID();
}

bool Y_PositionEntry::SetState(std::unique_ptr<Y_PositionsStatus> status) {
  // Marks the position even when a null status is then refused.
  SetDirty(CauseBaseData);
  return ChangeStateTo(std::move(status));
}

// The piece count becomes that of a default status.
bool Y_PositionEntry::ResetState() { return ChangeStateTo(std::make_unique<Y_PositionsStatus>()); }

void Y_PositionEntry::ChangeStueckTo(int stueck, bool& changed) {
  using Manager = Y_PositionsStatusManager;
  const int bisher = m_stueck;
  // The manager gets the difference, not the new count: from 5 to 3 it decreases by 2, from 5 to 8
  // it increases by 3. A count that it does not allow leaves everything as it was.
  if (stueck != bisher && Manager::CanChangeStkZahlTo(m_status.get(), stueck))
    ChangeStateTo(stueck < bisher ? Manager::CreateStateAfterDecreasingStkZahl(m_status.get(), bisher - stueck)
                                  : Manager::CreateStateAfterIncreasingStkZahl(m_status.get(), stueck - bisher));
  changed = m_stueck != bisher;
}

void Y_PositionEntry::SetStueck(int stueck) {
  SetDirty(CauseBaseData);
  bool changed = false;
  ChangeStueckTo(stueck, changed);
}

// ---- What the status tells

// IsLieferbar and the like: the answer of the status to the same question, or without a status the empty one
#define Y_FRAGE(Antwort, Name) Antwort Y_PositionEntry::Name() const { return m_status ? m_status->Name() : Antwort(); }
Y_FRAGE(Y_ID, GetVorgaengerPosId)
Y_FRAGE(Y_ID, GetVorgaengerBelegId)
Y_FRAGE(Y_AtVKBelegArt, GetVorgaengerBelegArt)
Y_FRAGE(bool, IsAnBAUebergebbar)
Y_FRAGE(bool, IsUebergebbar)
Y_FRAGE(bool, IsBeschaffbar)
Y_FRAGE(bool, IsAbrechenbar)
Y_FRAGE(bool, IsLieferbar)
Y_FRAGE(bool, IsSplittbar)
Y_FRAGE(bool, IsAusVorgBelegKopiert)
Y_FRAGE(bool, IsAusVorgBelegUebernommen)
Y_FRAGE(bool, IsInBeschaffungAktualisierbar)
Y_FRAGE(int, GetAusVorgaengerUebernommeneStkZahl)
#undef Y_FRAGE

int Y_PositionEntry::GetVerworfeneStueckZahl() const { return m_status ? m_status->GetVerworfeneStkZahl() : 0; }
int Y_PositionEntry::GetUebernehmbareStueckZahl() const { return m_status ? m_status->GetUebergebbareStkZahl() : 0; }

// Unlike the two counts above, this is 0 where the position supports no takeover.
int Y_PositionEntry::GetInNachfolgerUebernommeneStkZahl() const {
  return m_status && SupportsPosUebernahme() ? m_status->GetUebergebeneStkZahl() : 0;
}

// Without what the order behind it has done already: only that knows
static void LasseErledigte(Y_StkUebDataListe& stuecke, const IPositionEntry& position, Y_StueckStatus::Test erledigt) {
  // Pieces are matched by their Kid. With pieces 1, 2 and 3 in the list and 2 done in the order, 1
  // and 3 remain; without a preceding position the list stays whole.
  const IPositionEntry* const bestellte = Y_PositionsUebernahmeManager::GetVorgaengerPosition(&position);
  if (!bestellte) return;
  const auto erledigte = Y_PosUebAuftraege::GetStueckeAus(*bestellte, erledigt, position);
  std::erase_if(stuecke, [&](const Y_PosStkUebData& stueck) { return erledigte.contains(stueck.Kid); });
}

// What production has made is delivered by the order.
Y_StkUebDataListe Y_PositionEntry::GetLieferbareStk() const {
  Y_StkUebDataListe stuecke;
  if (m_status && SupportsPosUebernahme()) m_status->GetLieferbareStk(stuecke);
  if (GetBeleg() && GetBeleg()->IsBetriebsAuftrag()) LasseErledigte(stuecke, *this, &Y_StueckStatus::IsGeliefert);
  return stuecke;
}

// What was delivered may have been billed before, and so may what was called off.
Y_StkUebDataListe Y_PositionEntry::GetAnRechnungUebergebbareStk() const {
  Y_StkUebDataListe stuecke;
  if (m_status && SupportsPosUebernahme()) m_status->GetAnRechnungUebergebbareStk(stuecke);
  if (GetBeleg() && GetBeleg()->IsLieferschein() && YIsBestellt(*this))
    LasseErledigte(stuecke, *this, &Y_StueckStatus::IsUebergeben);
  // Applies to every kind of document, unlike the step before, which is for delivery notes of
  // ordered positions.
  const auto berechnete = Y_PosUebAuftraege::GetVorAbrufBerechnete(*this);
  std::erase_if(stuecke, [&](const Y_PosStkUebData& stueck) { return berechnete.contains(stueck.Kid); });
  return stuecke;
}

// GetAbrechenbareStk and the like
#define Y_GETTER(Name, Immer) \
  Y_StkUebDataListe Y_PositionEntry::Name() const { \
    Y_StkUebDataListe stuecke; \
    if (m_status && (Immer || SupportsPosUebernahme())) m_status->Name(stuecke); \
    return stuecke; \
  }
// Immer lets a list skip the question for SupportsPosUebernahme; a missing status gives an empty
// list in either case.
Y_POSITION_STUECKLISTEN(Y_GETTER)
#undef Y_GETTER

// The pieces that it shares with a position of another document
template <auto GetStk>
static Y_StkUebDataListe GetGemeinsameStk(const IPositionEntry& position, const IPositionEntry* other) {
  // GetStk names the member of the status to ask, so the three callers share the tests. The list
  // stays empty if either side has no status.
  Y_StkUebDataListe stuecke;
  if (position.GetPosState() && position.SupportsPosUebernahme() && other && other->GetPosState())
    (position.GetPosState()->*GetStk)(stuecke, other->GetPosState());
  return stuecke;
}
Y_StkUebDataListe Y_PositionEntry::GetVorgaengerStkFrom(const IPositionEntry* other) const {
  return GetGemeinsameStk<&Y_PositionsStatus::GetVorgaengerStkFrom>(*this, other);
}
Y_StkUebDataListe Y_PositionEntry::GetReUebernehmbareStkFrom(const IPositionEntry* other) const {
  return GetGemeinsameStk<&Y_PositionsStatus::GetReUebernehmbareStkFrom>(*this, other);
}
Y_StkUebDataListe Y_PositionEntry::GetInVorgBelegReKopierbareStkFrom(const IPositionEntry* other) const {
  return GetGemeinsameStk<&Y_PositionsStatus::GetInVorgBelegReKopierbareStkFrom>(*this, other);
}

// GetLieferStatus and the like, for the kind of its document, and what they are outside one
#define Y_GETTER(Name, Status, Ohne) \
  Status Y_PositionEntry::Name() const { \
    if (!m_status || !GetBeleg()) return Status::Ohne(); \
    return Y_PositionsStatusManager::Name(m_status.get(), GetBeleg()->GetBelegArt()); \
  }
// The third name is also the answer for a position in a document that has no status yet.
Y_GETTER(GetBAStatus, Y_AtBAStatus, NichtAnBaUebergeben)
Y_GETTER(GetLieferStatus, Y_AtLieferStatus, NichtGeliefert)
Y_GETTER(GetVertragStatus, Y_AtVertragStatus, NichtAnVertragUebergeben)
Y_GETTER(GetBetriebsStatus, Y_AtBetriebsStatus, NichtAufbereitet)
Y_GETTER(GetPositionsStatus, Y_AtPositionStatus, Erfasst)
Y_GETTER(GetAbrechnungsStatus, Y_AtAbrechnungStatus, NichtBerechnet)
Y_GETTER(GetGutschriftsStatus, Y_AtGutschriftsStatus, NichtGutgeschrieben)
#undef Y_GETTER
