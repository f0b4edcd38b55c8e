#pragma once
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"

// The comparison with one line for each position: its price.
class Y_PosTabPreisVergleichJePosReporter : public Y_PosTabPreisVergleichJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisVergleichJePosReporter)
  explicit Y_PosTabPreisVergleichJePosReporter(const Y_PreisVergleichReportSettings& settings,
                                               IWorkerThread* thread = nullptr);

 protected:
  bool InitZeilen(const IBeleg* beleg) override;
};
