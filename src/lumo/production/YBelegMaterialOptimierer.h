#pragma once
#include "lumo/fwd.h"
#include "platform/core/YErrorLog.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YVisitor.h"

// Lets the cutting optimiser plan the bars for the profiles of a material list, and turns each plan into the waste that
// the calculation reckons with. One object serves one run.
class Y_BelegMaterialOptimierer : public Y_VisitorBasis {
  Y_CLASS(Y_BelegMaterialOptimierer)
  Y_BelegMaterialOptimierer(IWorkSpace* workSpace, IWorkerThread* thread) : Y_VisitorBasis(workSpace, thread) {}

  // False: cancelled, or the log names materials that failed; the others are optimised all the same.
  bool DoWork(const Y_MaterialListe& materialien, const Y_OptimierungSettings& settings);
  Y_ErrorLog& GetErrorLog() { return m_log; }
  const Y_OptimierteKalkulationSettings& GetOptimierungen() const { return m_optimierungen; }

 protected:
  bool ProcessOptimization(const Y_MaterialPrfBase* profil, const Y_OptimierungSettings& settings);
  bool DetermineOptimization(const Y_MaterialPrfBase* profil, const Y_ExchangeItemSequence* stangen,
                             Y_OptKalkSettingsEntry& eintrag);
  void ReportProgress(const Y_Material* material);

 private:
  void FillAnfrage(Y_ExchangeItemClass& anfrage, const Y_MaterialPrfBase& profil,
                   const Y_OptimierungSettings& settings);

  int m_demandId = 0;  // of the last cut: -1, -2 and so on through all materials of a run
  int m_done = 0, m_total = 0;
  Y_ErrorLog m_log;
  Y_OptimierteKalkulationSettings m_optimierungen;
};
