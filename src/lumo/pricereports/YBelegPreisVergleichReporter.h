#pragma once
#include "lumo/reports/YBelegReporterBasis.h"
#include "lumo/reports/YPreisVergleichReportSettings.h"

// The prices of a document beside those of a copy that is calculated by another scheme. The document stays as it is.
class Y_BelegPreisVergleichReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegPreisVergleichReporter)
  Y_BelegPreisVergleichReporter(const Y_PreisVergleichReportSettings& settings, IWorkerThread* thread)
      : Y_BelegReporterBasis(PreisVergleich, thread), m_settings(settings) {}

 protected:
  using Reporter = std::unique_ptr<Y_PosTabPreisVergleichJePosReporterBasis>;
  bool VisitBelegBasis(IBeleg* beleg) override;
  Reporter CreatePosTabReporter(const Y_PreisVergleichReportSettings& settings, IWorkerThread* thread);
  std::unique_ptr<IBeleg> CreateBelegForVergleichsKalkulation(const IBeleg* beleg, const Y_ID& kalkSchema);

 private:
  const Y_PreisVergleichReportSettings m_settings;
};
