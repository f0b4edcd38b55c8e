#pragma once
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"

// The price report with four rows for each position: its article with all that is settled into it, and then the
// surcharges, attachments and accessories that are shown separately. A group without any shows its name alone.
class Y_PosTabPreisJePosGruppiertReporter : public Y_PosTabPreisJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisJePosGruppiertReporter)
  using Y_PosTabPreisJePosReporterBasis::Y_PosTabPreisJePosReporterBasis;

 protected:
  struct Quellen {  // of the four rows
    IPositionEntry& Position;
    Y_PositionsPreis& Preis;
    const Y_PosTabEntryZeit& Zeit;
  };
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* liste) override;
  bool PosRowToExchangeItem(const Quellen& quellen, Item& row);
  void ZuschlaegeRowToExchangeItem(const Quellen& quellen, Item& position) const;
  void AnbautenRowToExchangeItem(const Quellen& quellen, Item& position) const;
  void ZubehoerRowToExchangeItem(const Quellen& quellen, Item& position) const;

  // Whether any entry adds to that share of the position's price
  static bool HasAuszuweisendeZuschlaege(const IPositionEntry* position);
  static bool HasAuszuweisendeAnbauten(const IPositionEntry* position);
  static bool HasAuszuweisendesZubehoer(const IPositionEntry* position);

  Y_LStringW GetTitelKey() const override { return L"REPORT_PREIS_UEBERSICHT_GRUPPIERT"; }
  bool WritePositionenToReport(Y_Report& report, Item* root) override { return WriteMitSummenToReport(report, root); }

 private:
  struct Gruppe;
  void GruppeToExchangeItem(const Quellen& quellen, const Gruppe& gruppe, Item& row) const;
};
