/*
 * Sets the prices of a document beside those of a copy calculated by another scheme. The visit
 * picks the table reporter first, then makes and calculates the copy, then prints both. Each step
 * needs the one before it, so an unknown layout costs no calculation.
 */
#include "lumo/pricereports/YBelegPreisVergleichReporter.h"

#include "lumo/comparison/YPosTabPreisVergleichJePosDetailliertReporter.h"
#include "lumo/comparison/YPosTabPreisVergleichJePosGruppiertReporter.h"
#include "lumo/comparison/YPosTabPreisVergleichJePosReporter.h"
#include "lumo/comparison/YPosTabPreisVergleichReporter.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVorgangManager.h"

bool Y_BelegPreisVergleichReporter::VisitBelegBasis(IBeleg* beleg) {
  const Reporter reporter = CreatePosTabReporter(m_settings, GetWorkerThread());
  const auto kopie = reporter ? CreateBelegForVergleichsKalkulation(beleg, m_settings.GetKalkschema()) : nullptr;
  // A copy exists only if there is a reporter, so testing the copy covers both. This function owns
  // the copy, which must outlive DoWork because that gets a plain pointer.
  return kopie && (reporter->DoWork(beleg, kopie.get(), *m_report) || YFail(GetError(), reporter->GetError()));
}

std::unique_ptr<IBeleg> Y_BelegPreisVergleichReporter::CreateBelegForVergleichsKalkulation(const IBeleg* beleg,
                                                                                           const Y_ID& kalkSchema) {
  Y_KalkSchema schema;
  if (!GetKalkSchema(beleg, kalkSchema, schema)) {
    GetError().AddTailErrKey(L"REPORT_ERR_VERGLEICHSSCHEMA");
    return nullptr;
  }
  auto kopie = Y_VorgangManager::CreateBelegForVergleichsKalkulation(beleg->GetVorgang(), beleg);
  // A copy whose calculation failed is destroyed, not returned. The move is needed because the
  // conditional would otherwise have to copy a unique_ptr, which does not compile.
  return kopie && Y_VorgangManager::KalkuliereVergleich(*kopie, schema, GetWorkerThread()) ? std::move(kopie) : nullptr;
}

auto Y_BelegPreisVergleichReporter::CreatePosTabReporter(const Y_PreisVergleichReportSettings& settings,
                                                         IWorkerThread* thread) -> Reporter {
  // IsPositionStueckBezogen is not asked here, unlike in the plain price report.
  const Y_AtPreisReportAufbau& aufbau = settings.GetAufbau();
  if (aufbau.IsPositionZusammengefasst()) return std::make_unique<Y_PosTabPreisVergleichReporter>(settings, thread);
  if (aufbau.IsPositionInZeile()) return std::make_unique<Y_PosTabPreisVergleichJePosReporter>(settings, thread);
  if (aufbau.IsPositionGruppiert())
    return std::make_unique<Y_PosTabPreisVergleichJePosGruppiertReporter>(settings, thread);
  if (aufbau.IsPositionDetailliert())
    return std::make_unique<Y_PosTabPreisVergleichJePosDetailliertReporter>(settings, thread);
  return ReportUnbekanntenAufbau(aufbau);
}
