#pragma once
#include "lumo/reports/YBelegReporterBasis.h"
#include "lumo/reports/YPreisReportSettings.h"

// The price report of a document in the layout of the settings.
class Y_BelegPreisReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegPreisReporter)
  Y_BelegPreisReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread)
      : Y_BelegReporterBasis(Preise, thread), m_settings(settings) {}

 protected:
  using Reporter = std::unique_ptr<Y_PosTabPreisJePosReporterBasis>;
  bool VisitBelegBasis(IBeleg* beleg) override;
  // Null: no such layout
  virtual Reporter CreatePosTabReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread);

 private:
  const Y_PreisReportSettings m_settings;
};
