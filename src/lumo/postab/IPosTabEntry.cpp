#include "lumo/postab/IPosTabEntry.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YException.h"

namespace {
// After an editor has gone, which may be that of a step that has failed
template <class Step>
void TellNachBearbeitung(const IPosTabEntry& entry, Step step) {
  if (std::uncaught_exceptions() > 0) return;
  try {
    if (Y_EntrySteps::IsInTabelle(entry)) step();
  } catch (...) {  // a unit is gone, say
    Y_Error error;
    YCORE_ReportUncaughtException(error, entry.ClassName());
    YReportError(error);
  }
}

// Its price stands now, and the variants of a window and the accessories of a sum have theirs from it. A variant's own
// discount says how it takes in those of its parts.
void TellPreisfolger(IPositionEntry& position) {
  if (position.GetPosTab() &&  // outside a table there are none
      (position.HasRefToKonstruktionsVarEntry() || position.IsSumZubehoerEntry() || position.IsKonstruktionsVarEntry()))
    TellNachBearbeitung(position, [&] { position.DoAfterUpdate(); });
}
}  // namespace

void IPosTabEntry::AddObserver(IPosTabEntryAccess* observer) { m_observers.push_back(observer); }

void IPosTabEntry::RemoveObserver(IPosTabEntryAccess* observer) {
  const auto found = std::find(m_observers.begin(), m_observers.end(), observer);
  if (found != m_observers.end()) m_observers.erase(found);
  if (!m_observers.empty() || !std::exchange(m_bearbeitet, false)) return;
  if (IsSummiertesZubehoer())
    TellNachBearbeitung(*this, [&] { Y_SumZubehoerManager(GetPosTab()).KeepSummenPreise(*this); });
  // An editor of an entry above it may have more to change, and has heard of this.
  IPosTabEntry* oben = this;
  while (oben->m_observers.empty() && oben->GetOwner()) oben = oben->GetOwner();
  auto* const position = dynamic_cast<IPositionEntry*>(oben);
  if (position && oben->m_observers.empty()) TellPreisfolger(*position);
}

void IPosTabEntry::NotifyObservers() {
  for (IPosTabEntryAccess* observer : m_observers) observer->SetDirty(true);
  m_bearbeitet |= !m_observers.empty();
}

Y_LStringW IPosTabEntry::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenIsoSprachCode() : GetGpIsoSprachCode();
}
