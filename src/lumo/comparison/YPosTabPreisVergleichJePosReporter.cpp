/*
 * Gives each position one line with its price. No calculation scheme is looked up, so InitZeilen
 * cannot fail, and the single line makes the base put all positions into one table.
 */
#include "lumo/comparison/YPosTabPreisVergleichJePosReporter.h"

#include "lumo/prices/YPosTabEntryPreis.h"

Y_PosTabPreisVergleichJePosReporter::Y_PosTabPreisVergleichJePosReporter(const Y_PreisVergleichReportSettings& settings,
                                                                         IWorkerThread* thread)
    : Y_PosTabPreisVergleichJePosReporterBasis(settings, thread, Y_PosTabEntryPreis::Default()) {}

bool Y_PosTabPreisVergleichJePosReporter::InitZeilen(const IBeleg*) {
  AddSchlichteZeile(y_derPreis);
  return true;
}
