/*
 * Sends each visited construction through the base class's ProcessKonstruktion with the service
 * and script keys for exploding, and passes over attachments.
 */
#pragma once
#include "lumo/production/YTechnikDatenVisitorBasis.h"

// Has the technique module explode constructions. Attachments travel with theirs.
class Y_BelegTechnikDatenAufteiler : public Y_TechnikDatenVisitorBasis {
  Y_CLASS(Y_BelegTechnikDatenAufteiler)
  explicit Y_BelegTechnikDatenAufteiler(IWorkerThread* thread = nullptr)
      : Y_TechnikDatenVisitorBasis(L"LUMO_EXPLODETECDATA_POS", nullptr, thread) {}
  // The base keeps a pointer to the caller's log, so the log must outlive this object.
  Y_BelegTechnikDatenAufteiler(Y_ErrorLog& log, IWorkerThread* thread) : Y_BelegTechnikDatenAufteiler(thread) {
    m_pErrorLog = &log;
  }

  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override {
    return ProcessKonstruktion(entry, L"$explode_technikdaten", L"aufteil_skript");
  }
  // True, because a skipped attachment is no failure.
  bool VisitAnbauEntry(Y_AnbauEntry*) override { return true; }
};
