#pragma once
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"
#include "lumo/comparison/YPreisVergleichSummenNames.h"

// The comparison in one table of sums: over all pieces of a document, or for one piece of a position. The rates in its
// labels are those of the reported document.
class Y_PosTabPreisVergleichReporter : public Y_PosTabPreisVergleichJePosReporterBasis,
                                       public Y_PreisVergleichSummenNames<Y_PosTabPreisVergleichReporter> {
  Y_CLASS(Y_PosTabPreisVergleichReporter)
  explicit Y_PosTabPreisVergleichReporter(const Y_PreisVergleichReportSettings& settings,
                                          IWorkerThread* thread = nullptr);

 protected:
  bool Init(IBeleg* beleg, IBeleg* vglBeleg) override;
  bool Init(IPositionEntry* pos, IPositionEntry* vglPos) override;
  void InitTransientValues() { m_summen = {}; }
  bool InitZeilen(const IBeleg* beleg) override;
  bool VisitPositionEntry(IPositionEntry* pos) override;

  bool WritePositionenToReport(Y_Report& report, Item*) override { return WritePosTabToReport(report); }
  bool WritePosTabToReport(Y_Report& report) const;
  bool WriteHeaderToReport(Y_Report& report) const override;
  void WriteRowToReport(Y_Report& report, const Zeile& zeile) const;
  Y_LStringW GetPreisAsString(const Y_Currency& value, bool leerBeiNull) const;

 private:
  friend Y_PreisVergleichSummenNames<Y_PosTabPreisVergleichReporter>;
  using K = Y_PreisKomponente;
  Y_Currency Get(Seite seite, Anteil anteil, Y_PreisStufe stufe) const;  // a subtotal adds up its lines
  Y_Currency GetGesamt(Seite seite, Y_PreisStufe stufe) const;
  Y_Currency GetHandKorrektur(Seite seite, Anteil anteil) const {
    return m_summen[seite][anteil].Leiter.GetHandKorrektur();
  }

  struct Summen {
    Y_PreisLeiter Leiter;  // of the side's own pieces
    Y_Currency Preis;      // of the pieces of the reported side
  };
  std::array<std::array<Summen, 3>, 2> m_summen;  // by Seite and Anteil
};
