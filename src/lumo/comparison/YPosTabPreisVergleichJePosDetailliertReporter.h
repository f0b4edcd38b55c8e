#pragma once
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"

// The comparison with the whole calculation of each position, its material by groups.
class Y_PosTabPreisVergleichJePosDetailliertReporter : public Y_PosTabPreisVergleichJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisVergleichJePosDetailliertReporter)
  explicit Y_PosTabPreisVergleichJePosDetailliertReporter(const Y_PreisVergleichReportSettings& settings,
                                                          IWorkerThread* thread = nullptr);

 protected:
  bool InitZeilen(const IBeleg* beleg) override;
};
