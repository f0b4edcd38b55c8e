#pragma once
#include "lumo/pricereports/YBelegPreisReporter.h"

// The installation prices of a document. They have only the summarised layout.
class Y_BelegMontagePreisReporter : public Y_BelegPreisReporter {
  Y_CLASS(Y_BelegMontagePreisReporter)
  using Y_BelegPreisReporter::Y_BelegPreisReporter;

 protected:
  Reporter CreatePosTabReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread) override;
};
