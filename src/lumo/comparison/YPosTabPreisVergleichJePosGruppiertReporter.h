#pragma once
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"

// The comparison with the calculation of each position, its material in one sum.
class Y_PosTabPreisVergleichJePosGruppiertReporter : public Y_PosTabPreisVergleichJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisVergleichJePosGruppiertReporter)
  explicit Y_PosTabPreisVergleichJePosGruppiertReporter(const Y_PreisVergleichReportSettings& settings,
                                                        IWorkerThread* thread = nullptr);

 protected:
  bool InitZeilen(const IBeleg* beleg) override;
};
