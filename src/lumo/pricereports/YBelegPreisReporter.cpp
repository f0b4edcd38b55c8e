/*
 * Prints the prices of a document by handing it to a table reporter that fits the layout in the
 * settings. The visit asks a virtual factory for that reporter, so the installation prices reuse
 * the visit and replace just the choice. A layout that a class does not offer ends the visit
 * without a table.
 */
#include "lumo/pricereports/YBelegPreisReporter.h"

#include "lumo/pricereports/YBelegMontagePreisReporter.h"
#include "lumo/pricereports/YPosTabPreisJePosDetailliertReporter.h"
#include "lumo/pricereports/YPosTabPreisJePosGruppiertReporter.h"
#include "lumo/pricereports/YPosTabPreisJePosReporter.h"
#include "lumo/pricereports/YPosTabPreisReporter.h"
#include "lumo/reports/YPosTabMontagePreisReporter.h"
#include "lumo/reports/YPosTabPreisJePosStueckBezogenReporter.h"

bool Y_BelegPreisReporter::VisitBelegBasis(IBeleg* beleg) {
  const Reporter reporter = CreatePosTabReporter(m_settings, GetWorkerThread());
  // A null reporter gives false at once, with no inner error to fetch. A failed run hands its
  // error on here, before the inner reporter is destroyed with this function.
  return reporter && (reporter->DoWork(beleg, *m_report) || YFail(GetError(), reporter->GetError()));
}

auto Y_BelegPreisReporter::CreatePosTabReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread)
    -> Reporter {
  const Y_AtPreisReportAufbau& aufbau = settings.GetAufbau();
  if (aufbau.IsPositionZusammengefasst()) return std::make_unique<Y_PosTabPreisReporter>(settings, thread);
  if (aufbau.IsPositionInZeile()) return std::make_unique<Y_PosTabPreisJePosReporter>(settings, thread);
  if (aufbau.IsPositionGruppiert()) return std::make_unique<Y_PosTabPreisJePosGruppiertReporter>(settings, thread);
  if (aufbau.IsPositionStueckBezogen())
    return std::make_unique<Y_PosTabPreisJePosStueckBezogenReporter>(settings, thread);
  if (aufbau.IsPositionDetailliert()) return std::make_unique<Y_PosTabPreisJePosDetailliertReporter>(settings, thread);
  return ReportUnbekanntenAufbau(aufbau);
}

// ---- The installation prices differ only in their layouts
auto Y_BelegMontagePreisReporter::CreatePosTabReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread)
    -> Reporter {
  // Layouts that the base class can print are refused here too.
  if (!settings.GetAufbau().IsPositionZusammengefasst()) return ReportUnbekanntenAufbau(settings.GetAufbau());
  return std::make_unique<Y_PosTabMontagePreisReporter>(settings, thread);
}
