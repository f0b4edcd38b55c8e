#pragma once
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"

// The comparison in one table of sums: over all pieces of a document, or for one piece of a position. The rates in its
// labels are those of the reported document.
class Y_PosTabPreisVergleichReporter : public Y_PosTabPreisVergleichJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisVergleichReporter)
  explicit Y_PosTabPreisVergleichReporter(const Y_PreisVergleichReportSettings& settings,
                                          IWorkerThread* thread = nullptr);

  // GetSummeMatGMKZubehoerAnteil and so on, of the reported side; GetCorrSumme... of the comparison side
#define Y_SEITE(Summe, S) \
  Y_Currency Get##Summe##ArtikelPreis() const { return GetGesamt(S, y_derPreis); } \
  Y_Currency Get##Summe##Material() const { return GetGesamt(S, K::MaterialPreis) + GetGesamt(S, K::MaterialGMKosten); } \
  Y_Currency Get##Summe##FertigungsKosten() const { return GetGesamt(S, K::FertigungsKosten); } \
  Y_ANTEIL(Summe, S, Artikel) Y_ANTEIL(Summe, S, Zubehoer) Y_ANTEIL(Summe, S, Anbauten)
#define Y_ANTEIL(Summe, S, A) \
  Y_Currency Get##Summe##Mat##A##Anteil() const { return Get(S, A, K::MaterialPreis); } \
  Y_Currency Get##Summe##MatGMK##A##Anteil() const { return Get(S, A, K::MaterialGMKosten); } \
  Y_Currency Get##Summe##FertigungsKosten##A##Anteil() const { return Get(S, A, K::FertigungsKosten); } \
  Y_Currency Get##Summe##HandKorrektur##A##Anteil() const { return m_summen[S][A].Leiter.GetHandKorrektur(); }
  Y_SEITE(Summe, Eigene)
  Y_SEITE(CorrSumme, Vgl)
#undef Y_ANTEIL
#undef Y_SEITE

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
  using K = Y_PreisKomponente;
  Y_Currency Get(Seite seite, Anteil anteil, Y_PreisStufe stufe) const;  // a subtotal adds up its lines
  Y_Currency GetGesamt(Seite seite, Y_PreisStufe stufe) const;

  struct Summen {
    Y_PreisLeiter Leiter;  // of the side's own pieces
    Y_Currency Preis;      // of the pieces of the reported side
  };
  std::array<std::array<Summen, 3>, 2> m_summen;  // by Seite and Anteil
};
