/*
 * Shows all calculation steps, with prices taken at material level. If no scheme is found, the
 * lines are still added and only the result is false, so the page can be written.
 */
#include "lumo/comparison/YPosTabPreisVergleichJePosDetailliertReporter.h"

#include "lumo/prices/YPosTabEntryPreis.h"

Y_PosTabPreisVergleichJePosDetailliertReporter::Y_PosTabPreisVergleichJePosDetailliertReporter(
    const Y_PreisVergleichReportSettings& settings, IWorkerThread* thread)
    : Y_PosTabPreisVergleichJePosReporterBasis(settings, thread, Y_PosTabEntryPreis::MaterialLevel()) {}

bool Y_PosTabPreisVergleichJePosDetailliertReporter::InitZeilen(const IBeleg* beleg) {
  const bool gefunden = InitVglKalkSchema(beleg);
  AddZeilen(Y_KalkStufe::GetAlle());
  return gefunden;
}
