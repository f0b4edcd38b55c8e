#pragma once
#include "lumo/pricereports/YPosTabPreisLeiterReporter.h"

// How the installation share of the prices is built up, for a document or for one piece of a position.
class Y_PosTabMontagePreisReporter : public Y_PosTabPreisLeiterReporter {
  Y_CLASS(Y_PosTabMontagePreisReporter)
  explicit Y_PosTabMontagePreisReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread = nullptr)
      : Y_PosTabPreisLeiterReporter(settings, thread, Y_KostenAnteil::Montage) {}

 protected:
  Y_LStringW GetTitelKey() const override { return L"REPORT_MONTAGEPREIS_UEBERSICHT"; }
};
