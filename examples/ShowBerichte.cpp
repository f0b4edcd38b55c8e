// The reports of the order, as pages for a browser
#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "lumo/pricereports/YBelegPreisReporter.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/pricereports/YBelegSummenReporter.h"
#include "lumo/production/YBelegGewichtReporter.h"
#include "lumo/reports/YBelegMaterialReporter.h"
#include "lumo/reports/YBelegZeitenReporter.h"

namespace {
// The two price reports share these settings and differ only in aufbau. Init runs before the
// setters so that it cannot undo them.
Y_PreisReportSettings Aufbau(const Y_AtPreisReportAufbau& aufbau) {
  Y_PreisReportSettings settings;
  settings.Init();
  settings.SetAufbau(aufbau);
  settings.SetWithSummen(true);
  return settings;
}
}  // namespace

void ShowBerichte(Buero& buero, const std::filesystem::path& folder) {
  Title(L"Berichte zum Auftrag");
  IBeleg& auftrag = buero.GetBeleg(Y_AtVKBelegArt::Auftrag());
  // Takes any reporter that has DoWork and GetError, whatever its type. The reporters are passed
  // as temporaries, which live until the call returns, and by then the page is written.
  const auto schreibe = [&](const Y_LStringW& titel, const std::string& name, auto&& reporter) {
    Y_Report report;
    // A reference to the reporter's own error, not a copy: DoWork and ToFile both report into it,
    // and Verlange shows whichever failed.
    Y_Error& error = reporter.GetError();
    Verlange(reporter.DoWork(&auftrag, report) && Y_HTMLReportFormater().ToFile(report, Datei(folder / name), error),
             "Bericht", error);
    Row(titel, Y_LStringW::FromUtf8(name));
  };
  // This report and the next use the same class; only the Aufbau value makes one detailed and the
  // other summarised.
  schreibe(L"Preise je Position", "preise.html",
           Y_BelegPreisReporter(Aufbau(Y_AtPreisReportAufbau::PositionDetailliert()), nullptr));
  schreibe(L"Kalkulation", "kalkulation.html",
           Y_BelegPreisReporter(Aufbau(Y_AtPreisReportAufbau::PositionZusammengefasst()), nullptr));
  schreibe(L"Summen", "summen.html", Y_BelegSummenReporter(nullptr));
  schreibe(L"Material", "material.html", Y_BelegMaterialReporter(nullptr));
  schreibe(L"Zeiten", "zeiten.html", Y_BelegZeitenReporter(nullptr));
  schreibe(L"Gewichte", "gewichte.html", Y_BelegGewichtReporter(nullptr));
  schreibe(L"Status", "status.html", Y_BelegStatusReporter());
}
