#include "lumo/postab/IPosTabEntry.h"

void IPosTabEntry::AddObserver(IPosTabEntryAccess* observer) { m_observers.push_back(observer); }

void IPosTabEntry::RemoveObserver(IPosTabEntryAccess* observer) {
  const auto found = std::find(m_observers.begin(), m_observers.end(), observer);
  if (found != m_observers.end()) m_observers.erase(found);
}

void IPosTabEntry::NotifyObservers() {
  for (IPosTabEntryAccess* observer : m_observers) observer->SetDirty(true);
}

Y_LStringW IPosTabEntry::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenIsoSprachCode() : GetGpIsoSprachCode();
}
