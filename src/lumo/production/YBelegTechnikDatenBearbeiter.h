#pragma once
#include "lumo/production/YTechnikDatenVisitorBasis.h"

// Has the technique module change constructions, or a single attachment, by a change script.
class Y_BelegTechnikDatenBearbeiter : public Y_TechnikDatenVisitorBasis {
  Y_CLASS(Y_BelegTechnikDatenBearbeiter)
  explicit Y_BelegTechnikDatenBearbeiter(IWorkerThread* thread = nullptr)
      : Y_TechnikDatenVisitorBasis(L"LUMO_CHANGETECDATA_POS", nullptr, thread) {}
  Y_BelegTechnikDatenBearbeiter(Y_ErrorLog& log, IWorkerThread* thread) : Y_BelegTechnikDatenBearbeiter(thread) {
    m_pErrorLog = &log;
  }

  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;
  bool VisitAnbauEntry(Y_AnbauEntry* entry) override;  // false without a message when the module declines
};
