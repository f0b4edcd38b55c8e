#pragma once
#include "lumo/services/YLumoAbfrage.h"

// The queries that the host can offer for a document and for a process.
class Y_LumoAbfragenManager : public IObject {
  Y_CLASS(Y_LumoAbfragenManager)
  Y_LumoAbfragenManager();
  const Y_LumoAbfragenListe& GetAvailableBelegQueries() const { return m_belegQueries; }
  const Y_LumoAbfragenListe& GetAvailableVorgangQueries() const { return m_vorgangQueries; }
  Y_LumoAbfrage* GetAbfrage(const Y_LStringW& key) const;  // ignores case; null: none

 private:
  Y_LumoAbfragenListe m_belegQueries, m_vorgangQueries;
};
Y_LumoAbfragenManager& YGetLumoAbfragenManager();
