/*
 * Keeps the pieces of a position and answers questions about them. m_stuecke holds the state of
 * the single pieces; m_counts is derived from it, so code that adds or replaces pieces has to call
 * UpdateStatusCounts afterwards. The statuses of the position and the test for a new piece count
 * rest on those counters. The candidate searches read the pieces themselves and link them to
 * another document by the id of the preceding piece.
 */
#include "lumo/status/YPositionsStatus.h"

#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YBelegStatusManager.h"
#include "lumo/status/YStueckIndex.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"

namespace {

using Text = const Y_LStringW& (Y_StueckStatus::*)() const;

// Pieces without a text are skipped, so an index in the result is not the index of a piece.
// Example: keys A, none, C give A, C; handed to SetExtSysKeys, C would land on the second piece.
Y_String_Array CollectTexts(std::span<const Y_StueckStatus> stuecke, Text text) {
  Y_String_Array texts;
  for (const Y_StueckStatus& stueck : stuecke)
    if (!(stueck.*text)().IsEmpty()) texts.AddTail((stueck.*text)());
  return texts;
}

// A null test lets each piece through.
bool Passes(const Y_StueckStatus& stueck, Y_StueckStatus::Test test) { return !test || (stueck.*test)(); }

Y_PosStkUebData Name(const Y_StueckStatus& stueck) {
  return stueck.HasBaunummer() ? Y_PosStkUebData(stueck.GetKid(), stueck.GetBaunummerAsString())
                               : Y_PosStkUebData(stueck.GetKid());
}

// What keeps a position from getting fewer pieces, in the order in which the user hears of it.
struct Bindung {
  // Index into m_counts; a new piece count below that counter is refused with the fault beside it.
  Y_StatusCounts::AT_Count Count;
  Y_AtWorkFlowFault (*Fault)();
};
constexpr Bindung s_bindungen[] = {
    {Y_StatusCounts::Uebergebene, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerNachfStk},
    {Y_StatusCounts::AusVorgaengerUebernommene, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerVorgStk},
    {Y_StatusCounts::Gelieferte, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerLieferStk},
    {Y_StatusCounts::Beschaffte, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerBetriebsStk},
    {Y_StatusCounts::InBeschaffungBefindliche, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerBetriebsStk},
    {Y_StatusCounts::AnBAUebergebene, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerBetriebsAuftragStk},
    {Y_StatusCounts::AnVertragUebergebene, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerVertragStk},
    {Y_StatusCounts::Abgerechnete, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerAbgerechneteStk},
    {Y_StatusCounts::Gutgeschriebene, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerGutgeschriebeneStk},
    {Y_StatusCounts::AusVorgaengerKopierte, Y_AtWorkFlowFault::WorkFlowFaultStkKleinerRefBelegStk}};

}  // namespace

bool YReportWorkFlowFault(const Y_AtWorkFlowFault& fault) { return YReportError(L"STD_ERROR", {fault.GetT()}); }

// ---- Construction

auto Y_PositionsStatus::Make(const Y_PosHerkunft& herkunft, Stuecke stuecke) -> Neu {
  auto status = std::make_unique<Y_PositionsStatus>();
  status->m_herkunft = herkunft;
  status->m_stuecke = std::move(stuecke);
  // The counters start without these pieces; leaving this out would make the statuses contradict
  // the list.
  status->UpdateStatusCounts();
  return status;
}

auto Y_PositionsStatus::Create(int stueck, const X_String& positionsStatus, const X_String& betriebsStatus,
                               const X_String& lieferStatus, const X_String& baStatus, const X_String& vertragStatus)
    -> Neu {
  Stuecke stuecke;
  // An invalid count is reported, but the caller still gets an object, with no pieces in it.
  if (!YIsStueckZahl(stueck)) {
    YReportError(L"LUMO_ERR_KEINE_STUECKZAHL", {MakeString(stueck)});
    stueck = 0;
  }
  for (int i = 0; i < stueck; ++i)
    stuecke.push_back(Y_StueckStatus::Create(positionsStatus, betriebsStatus, lieferStatus, baStatus, vertragStatus));
  return Make({}, std::move(stuecke));
}

bool Y_PositionsStatus::CopyFrom(const Y_PositionsStatus* other) {
  if (other) *this = *other;
  return other != nullptr;
}

// ---- Pieces

const Y_StueckStatus* Y_PositionsStatus::GetStueckStatus(Y_ListPos pos) const {
  // The cast turns a negative index into a huge one, so a single comparison rejects both ends. The
  // searches below count on null for a position that was not found.
  const auto index = std::size_t(pos.GetIndex());
  return index < m_stuecke.size() ? &m_stuecke[index] : nullptr;
}

// The pointer leads into the vector, so it must not be kept across a call that adds or replaces
// pieces.
const Y_StueckStatus* Y_PositionsStatus::FindStueck(const Y_ID& kid) const {
  const auto found = std::ranges::find(m_stuecke, kid, &Y_StueckStatus::GetKid);
  return found == m_stuecke.end() ? nullptr : &*found;
}

const Y_StueckStatus* Y_PositionsStatus::FindStueckByVorgaenger(const Y_ID& vorgKid, Y_ListPos& pos) const {
  const auto found = std::ranges::find(m_stuecke, X_Id(vorgKid), &Y_StueckStatus::GetVorgKid);
  pos = found == m_stuecke.end() ? Y_ListPos() : Y_ListPos(int(found - m_stuecke.begin()));
  return GetStueckStatus(pos);
}

// Throws away the old pieces with their states and starts with new ones; to keep them, use
// AddStueckZahl.
void Y_PositionsStatus::SetStueckZahl(int stueck) {
  m_stuecke.clear();
  AddStueckZahl(stueck);
}

// The new pieces are created from the ids and construction numbers of the preceding ones, in the
// order of the list. `kopie` is handed on to their creation and tells a copy from a takeover.
void Y_PositionsStatus::SetStueckZahl(const Liste& stuecke, bool kopie) {
  m_stuecke.clear();
  m_stuecke.reserve(stuecke.size());
  for (const Y_PosStkUebData& stueck : stuecke)
    m_stuecke.push_back(Y_StueckStatus::CreateStueckStatusAusVorgUebernommen(stueck.Kid, stueck.Baunummer, kopie));
  UpdateStatusCounts();
}

// Zero or a negative number adds nothing.
void Y_PositionsStatus::AddStueckZahl(int stueck) {
  for (int i = 0; i < stueck; ++i) m_stuecke.push_back(Y_StueckStatus::CreateStueckStatusErfasst());
  UpdateStatusCounts();
}

bool Y_PositionsStatus::CanChangeStkZahlTo(int stueck) const {
  if (!YIsStueckZahl(stueck)) return YReportError(L"LUMO_ERR_KEINE_STUECKZAHL", {MakeString(stueck)});
  // Once a piece is discarded, the count can't change in either direction; the same count is still
  // accepted.
  if (stueck != GetStueckZahl() && GetVerworfeneStkZahl() > 0)
    return YReportWorkFlowFault(Y_AtWorkFlowFault::WorkFlowFaultContainsVerworfeneStk());
  // Example: with 4 of 10 pieces passed on, 4 is accepted here and 3 is refused. If several
  // counters are too high, the first in the table gives the message.
  for (const Bindung& bindung : s_bindungen)
    if (stueck < m_counts[bindung.Count]) return YReportWorkFlowFault(bindung.Fault());
  // Each counter fits, but they may count different pieces.
  if (GetStueckZahl() - stueck <= Count(&Y_StueckStatus::IsLoeschbar)) return true;
  // No single counter is to blame here, so the first one that is above zero names the reason.
  for (const Bindung& bindung : s_bindungen)
    if (m_counts[bindung.Count] > 0) return YReportWorkFlowFault(bindung.Fault());
  return true;  // not reached: one of them counts each piece that has to stay
}

// Counts the pieces afresh and doesn't use m_counts.
int Y_PositionsStatus::Count(Test test) const { return int(std::ranges::count_if(m_stuecke, test)); }
bool Y_PositionsStatus::Any(Test test) const { return std::ranges::any_of(m_stuecke, test); }

// ---- Construction numbers and keys

bool Y_PositionsStatus::GetBaunummern(Y_String_Array& nummern) const {
  nummern = CollectTexts(m_stuecke, &Y_StueckStatus::GetBaunummerAsString);
  return true;
}

bool Y_PositionsStatus::GetExtSysKeys(Y_String_Array& keys) const {
  keys = CollectTexts(m_stuecke, &Y_StueckStatus::GetExtSysKeyAsString);
  return true;
}

Y_LStringW Y_PositionsStatus::GetBaunummernAsString(const Y_LStringW& separator, const X_Int32&) const {
  return TokenListToString(CollectTexts(m_stuecke, &Y_StueckStatus::GetBaunummerAsString), separator);
}

Y_LStringW Y_PositionsStatus::GetExtSysKeysAsString(const Y_LStringW& separator, const X_Int32&) const {
  return TokenListToString(CollectTexts(m_stuecke, &Y_StueckStatus::GetExtSysKeyAsString), separator);
}

void Y_PositionsStatus::SetExtSysKeys(const Y_String_Array& keys) {
  // Keys go to pieces by index. With 2 keys for 3 pieces the third keeps its own; surplus keys are
  // ignored.
  for (std::size_t i = 0; i < std::min(keys.size(), m_stuecke.size()); ++i) m_stuecke[i].SetExtSysKey(keys[i]);
}

// ---- Statuses that follow from the counts

Y_AtPositionStatus Y_PositionsStatus::GetPositionsStatus() const {
  // After the error message a damaged record counts as merely entered, so callers get a valid
  // status in any case.
  if (IsErfasst()) return Y_AtPositionStatus::Erfasst();
  if (IsTeilAbgewickelt()) return Y_AtPositionStatus::TeilAbgewickelt();
  if (IsAbgewickelt()) return Y_AtPositionStatus::Abgewickelt();
  // Only in a damaged record is a piece both passed on and discarded.
  YReportError(L"STD_ERROR", {L"Y_PositionsStatus::GetPositionsStatus - unbekannter Positionsstatus"});
  return Y_AtPositionStatus::Erfasst();
}

// This status and the five after it are not stored but worked out at each call from the piece
// count and m_counts, so they are only as current as the last UpdateStatusCounts.
Y_AtAbrechnungStatus Y_PositionsStatus::GetAbrechnungsStatus() const {
  return Y_BelegStatusManager::GetAbrechnungsStatus(GetStueckZahl(), m_counts);
}
Y_AtLieferStatus Y_PositionsStatus::GetLieferStatus() const {
  return Y_BelegStatusManager::GetLieferStatus(GetStueckZahl(), m_counts);
}
Y_AtGutschriftsStatus Y_PositionsStatus::GetGutschriftsStatus() const {
  return Y_BelegStatusManager::GetGutschriftsStatus(GetStueckZahl(), m_counts);
}
Y_AtBAStatus Y_PositionsStatus::GetBAStatus() const {
  return Y_BelegStatusManager::GetBAStatus(GetStueckZahl(), m_counts);
}
Y_AtVertragStatus Y_PositionsStatus::GetVertragStatus() const {
  return Y_BelegStatusManager::GetVertragStatus(GetStueckZahl(), m_counts);
}
Y_AtBetriebsStatus Y_PositionsStatus::GetBetriebsStatus() const {
  bool reserviert = GetReservierteStkZahl() > 0;  // for a position, one reserved piece is enough
  return Y_BelegStatusManager::GetBetriebsStatus(GetStueckZahl(), reserviert, m_counts);
}

// ---- Candidates

bool Y_PositionsStatus::Append(Liste& stuecke, Test test) const {
  // Adds to the list without clearing it, so a caller can gather the pieces of several positions
  // in one list.
  for (const Y_StueckStatus& stueck : m_stuecke)
    if (Passes(stueck, test)) stuecke.AddTail(Name(stueck));
  return true;
}

bool Y_PositionsStatus::Append(Liste& stuecke, Test hier, const Y_PositionsStatus* nachfolger, Test dort) const {
  if (!nachfolger) return true;
  // Links by the preceding id that the successor's pieces carry. The index is built once, which
  // avoids a search through all of them for each piece here.
  const Y_StueckIndex index(nachfolger->m_stuecke, Y_StueckIndex::ByVorgaenger);
  for (const Y_StueckStatus& stueck : m_stuecke) {
    const Y_StueckStatus* folge = nachfolger->GetStueckStatus(Y_ListPos(index.Find(stueck.GetKid())));
    // A piece must have a counterpart, and both must pass their own test. The list gets the piece
    // of this position, not the one of the successor.
    if (folge && Passes(stueck, hier) && Passes(*folge, dort)) stuecke.AddTail(Name(stueck));
  }
  return true;
}

bool Y_PositionsStatus::GetSpezielleVorgaengerStkFrom(Liste& stuecke, const Liste& auswahl,
                                                      const Y_PositionsStatus* nachfolger) const {
  if (!nachfolger) return true;
  const Y_StueckIndex index(nachfolger->m_stuecke, Y_StueckIndex::ByKid);
  // A temporary status that holds just the chosen pieces of the successor, so that the general
  // search can do the rest. Its counters are not updated; it is fit for piece by piece lookups
  // only. Ids that the successor doesn't have are skipped.
  Y_PositionsStatus gewaehlt;
  for (const Y_PosStkUebData& wahl : auswahl)
    if (const Y_StueckStatus* folge = nachfolger->GetStueckStatus(Y_ListPos(index.Find(wahl.Kid))))
      gewaehlt.m_stuecke.push_back(*folge);
  return GetVorgaengerStkFrom(stuecke, &gewaehlt);
}

Y_StkUebDataListe Y_PositionsStatus::GetWeitergegebeneStk(const Liste& vorgaengerStuecke) const {
  const Y_StueckIndex index(m_stuecke, Y_StueckIndex::ByVorgaenger);
  Liste stuecke;
  // The input names pieces of the predecessor, the result pieces of this position, in the order of
  // the input. Example: 11 and 12 came here as 21 and 22, and only 21 was passed on; the result is
  // 21, which can in turn be looked up in the next document.
  for (const Y_PosStkUebData& vorgaenger : vorgaengerStuecke) {
    const Y_StueckStatus* stueck = GetStueckStatus(Y_ListPos(index.Find(vorgaenger.Kid)));
    if (stueck && stueck->IsUebergeben()) stuecke.AddTail(Name(*stueck));
  }
  return stuecke;
}
