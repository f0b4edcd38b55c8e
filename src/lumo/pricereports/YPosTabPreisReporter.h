/*
 * Fixes the ladder report to whole amounts by passing Y_KostenAnteil::Artikel, which also turns on
 * the installation column, and gives names to the sums of that column.
 */
#pragma once
#include "lumo/pricereports/YPosTabPreisLeiterReporter.h"

// How the prices of all positions together are built up, with their installation share beside them.
class Y_PosTabPreisReporter : public Y_PosTabPreisLeiterReporter {
  Y_CLASS(Y_PosTabPreisReporter)
  explicit Y_PosTabPreisReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread = nullptr)
      : Y_PosTabPreisLeiterReporter(settings, thread, Y_KostenAnteil::Artikel) {}

  Y_Currency GetSummeMontageArtikelPreis() const { return GetMontage()[y_derPreis]; }
  Y_Currency GetSummeMontageFertigungsKosten() const { return GetMontage().GetFertigungsKosten(); }
  Y_Currency GetSummeMontageMatGesamt() const { return GetMontage().GetMaterial(); }
  Y_Currency GetSummeMontageMatGMKGesamt() const { return GetMontage().GetMaterialGMKosten(); }
  // Includes the overheads, like GetSummeMaterial for the whole amounts, whereas
  // GetSummeMontageMatGesamt leaves them out.
  Y_Currency GetSummeMontageMaterial() const { return GetSummeMontageMatGesamt() + GetSummeMontageMatGMKGesamt(); }

 protected:
  Y_LStringW GetTitelKey() const override { return L"REPORT_PREIS_UEBERSICHT"; }
};
