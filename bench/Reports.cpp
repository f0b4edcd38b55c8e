// The print data and the reports of a large order of windows with an accessory each.
#include "Fenster.h"
#include "Growth.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/pricereports/YBelegMontagePreisReporter.h"
#include "lumo/pricereports/YBelegPreisVergleichReporter.h"
#include "lumo/pricereports/YBelegSummenReporter.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/production/YBelegGewichtReporter.h"
#include "lumo/reports/YBelegMaterialReporter.h"
#include "lumo/reports/YBelegVertreterSummenReporter.h"
#include "lumo/reports/YBelegZeitenReporter.h"

namespace {
using Aufbau = Y_AtPreisReportAufbau;

struct Auftrag : FensterBeleg {
  explicit Auftrag(int anzahl) : FensterBeleg(L"Y_Auftrag", anzahl, 1) {}

  // A job measures both steps, the report and its conversion to HTML. If the reporter fails,
  // nothing is converted and the round fails. The reporter is taken by forwarding reference
  // because the callers pass temporaries.
  template <class Reporter>
  bool Schreibe(Reporter&& reporter) const {
    Y_Report report;
    Y_LStringW html;
    return reporter.DoWork(beleg, report) && Y_HTMLReportFormater().ToString(report, html, NoError());
  }
};

// For the reporters that are made from a single pointer and need no settings. An instance such as
// Report<Y_BelegSummenReporter> can be named directly as the work of a job.
template <class Reporter>
bool Report(Auftrag& auftrag) {
  return auftrag.Schreibe(Reporter(nullptr));
}

// Returns the work of a job for one layout of a price report. The layout comes as a function and
// is called only when the job runs, not while the tables of jobs below are built during static
// initialisation. The settings are made anew in each round, so they are measured too.
template <class Reporter = Y_BelegPreisReporter>
auto Preise(Aufbau (*aufbau)()) {
  return [aufbau](Auftrag& auftrag) {
    Y_PreisReportSettings settings;
    settings.Init();
    settings.SetAufbau(aufbau());
    return auftrag.Schreibe(Reporter(settings, nullptr));
  };
}

// Like Preise, but the comparison has a settings type of its own and is also given a calculation
// scheme.
auto Vergleich(Aufbau (*aufbau)()) {
  return [aufbau](Auftrag& auftrag) {
    Y_PreisVergleichReportSettings settings;
    settings.Init();
    settings.SetAufbau(aufbau());
    settings.SetKalkschema(Stammdaten::KalkSchema);
    return auftrag.Schreibe(Y_BelegPreisVergleichReporter(settings, nullptr));
  };
}

// The base class is asked for 0 windows, so the order holds nothing but the articles added here.
struct Sonderteile : Auftrag {  // each with a number of its own
  explicit Sonderteile(int anzahl) : Auftrag(0) {
    // One set of data serves for all entries: only the number in it is replaced before the next
    // entry takes it.
    const auto daten = Artikel::CreateDaten(Artikel::Sonderteil);
    const Y_PosTabModeScope ohneSummen(PosTab(), Y_PosTab::OhneBelegUpdate);
    Y_ErrorLog log;
    // The countdown supplies the numbers as well: for 1,000 they run from 1000 down to 1, and none
    // comes twice.
    for (; anzahl > 0; --anzahl) {
      auto neu = Y_PosTabEntryFactory::CreateFreeArtikelEntry(&PosTab());
      daten->SetItem(L"vk_artikelnummer", MakeString(anzahl));
      Verlange(neu->SetPosTabEntryData(*daten, log) && PosTab().AddTail(std::move(neu)), "filling");
    }
  }
};

// Makes the print data directly from the document; no Y_Report and no HTML are involved, so this
// does not go through Schreibe.
bool Drucke(Auftrag& auftrag) {
  return Y_BelegDruckDatenErsteller(auftrag.workSpace.get(), nullptr)
      .DoWork(auftrag.beleg, auftrag.Gp, {}, Y_AtLangtextExportFormat::RTFString(), Y_AtPictureExportFormat::Binaer());
}

// No job here has a prepare step, so each round finds the order as the one before left it, and one
// order serves all jobs of a size. A job that changes it would need a prepare step that restores
// it.
const Growth<Auftrag> s_reports{
    {"PrintData", "print data", Drucke},
    {"SumReport", "report of sums", Report<Y_BelegSummenReporter>},
    {"MaterialReport", "report of materials", Report<Y_BelegMaterialReporter>},
    {"TimeReport", "report of times", Report<Y_BelegZeitenReporter>},
    {"WeightReport", "report of weights", Report<Y_BelegGewichtReporter>},
    {"CommissionReport", "report of commissions", Report<Y_BelegVertreterSummenReporter>},
    {"FittingReport", "prices of installation", Preise<Y_BelegMontagePreisReporter>(Aufbau::PositionZusammengefasst)},
    {"PriceReport", "prices in sum", Preise(Aufbau::PositionZusammengefasst)},
    {"LinePriceReport", "prices in one line", Preise(Aufbau::PositionInZeile)},
    {"PiecePriceReport", "prices by the piece", Preise(Aufbau::PositionStueckBezogen)},
    {"DetailedPriceReport", "prices in detail", Preise(Aufbau::PositionDetailliert)},
    {"PriceComparison", "comparison in sum", Vergleich(Aufbau::PositionZusammengefasst)},
    {"GroupedPriceComparison", "grouped comparison", Vergleich(Aufbau::PositionGruppiert)}};

// The same report as MaterialReport. It takes an Auftrag&, to which a Sonderteile binds as a
// derived class.
const Growth<Sonderteile> s_sonderteile{
    {"DifferentMaterials", "report of different materials", Report<Y_BelegMaterialReporter>}};
}  // namespace
