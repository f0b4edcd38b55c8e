#pragma once
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"

// The comparison in one table of sums: over all pieces of a document, or for one piece of a position. The rates in its
// labels are those of the reported document.
class Y_PosTabPreisVergleichReporter : public Y_PosTabPreisVergleichJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisVergleichReporter)
  explicit Y_PosTabPreisVergleichReporter(const Y_PreisVergleichReportSettings& settings,
                                          IWorkerThread* thread = nullptr);

  // Amounts of the reported side, and of the comparison side
  Y_Currency GetSummeArtikelPreis() const { return GetGesamt(Eigene, y_derPreis); }
  Y_Currency GetSummeMaterial() const {
    return GetGesamt(Eigene, K::MaterialPreis) + GetGesamt(Eigene, K::MaterialGMKosten);
  }
  Y_Currency GetSummeFertigungsKosten() const { return GetGesamt(Eigene, K::FertigungsKosten); }
  Y_Currency GetSummeMatArtikelAnteil() const { return Get(Eigene, Artikel, K::MaterialPreis); }
  Y_Currency GetSummeMatGMKArtikelAnteil() const { return Get(Eigene, Artikel, K::MaterialGMKosten); }
  Y_Currency GetSummeFertigungsKostenArtikelAnteil() const { return Get(Eigene, Artikel, K::FertigungsKosten); }
  Y_Currency GetSummeHandKorrekturArtikelAnteil() const { return GetHandKorrektur(Eigene, Artikel); }
  Y_Currency GetSummeMatZubehoerAnteil() const { return Get(Eigene, Zubehoer, K::MaterialPreis); }
  Y_Currency GetSummeMatGMKZubehoerAnteil() const { return Get(Eigene, Zubehoer, K::MaterialGMKosten); }
  Y_Currency GetSummeFertigungsKostenZubehoerAnteil() const { return Get(Eigene, Zubehoer, K::FertigungsKosten); }
  Y_Currency GetSummeHandKorrekturZubehoerAnteil() const { return GetHandKorrektur(Eigene, Zubehoer); }
  Y_Currency GetSummeMatAnbautenAnteil() const { return Get(Eigene, Anbauten, K::MaterialPreis); }
  Y_Currency GetSummeMatGMKAnbautenAnteil() const { return Get(Eigene, Anbauten, K::MaterialGMKosten); }
  Y_Currency GetSummeFertigungsKostenAnbautenAnteil() const { return Get(Eigene, Anbauten, K::FertigungsKosten); }
  Y_Currency GetSummeHandKorrekturAnbautenAnteil() const { return GetHandKorrektur(Eigene, Anbauten); }
  Y_Currency GetCorrSummeArtikelPreis() const { return GetGesamt(Vgl, y_derPreis); }
  Y_Currency GetCorrSummeMaterial() const {
    return GetGesamt(Vgl, K::MaterialPreis) + GetGesamt(Vgl, K::MaterialGMKosten);
  }
  Y_Currency GetCorrSummeFertigungsKosten() const { return GetGesamt(Vgl, K::FertigungsKosten); }
  Y_Currency GetCorrSummeMatArtikelAnteil() const { return Get(Vgl, Artikel, K::MaterialPreis); }
  Y_Currency GetCorrSummeMatGMKArtikelAnteil() const { return Get(Vgl, Artikel, K::MaterialGMKosten); }
  Y_Currency GetCorrSummeFertigungsKostenArtikelAnteil() const { return Get(Vgl, Artikel, K::FertigungsKosten); }
  Y_Currency GetCorrSummeHandKorrekturArtikelAnteil() const { return GetHandKorrektur(Vgl, Artikel); }
  Y_Currency GetCorrSummeMatZubehoerAnteil() const { return Get(Vgl, Zubehoer, K::MaterialPreis); }
  Y_Currency GetCorrSummeMatGMKZubehoerAnteil() const { return Get(Vgl, Zubehoer, K::MaterialGMKosten); }
  Y_Currency GetCorrSummeFertigungsKostenZubehoerAnteil() const { return Get(Vgl, Zubehoer, K::FertigungsKosten); }
  Y_Currency GetCorrSummeHandKorrekturZubehoerAnteil() const { return GetHandKorrektur(Vgl, Zubehoer); }
  Y_Currency GetCorrSummeMatAnbautenAnteil() const { return Get(Vgl, Anbauten, K::MaterialPreis); }
  Y_Currency GetCorrSummeMatGMKAnbautenAnteil() const { return Get(Vgl, Anbauten, K::MaterialGMKosten); }
  Y_Currency GetCorrSummeFertigungsKostenAnbautenAnteil() const { return Get(Vgl, Anbauten, K::FertigungsKosten); }
  Y_Currency GetCorrSummeHandKorrekturAnbautenAnteil() const { return GetHandKorrektur(Vgl, Anbauten); }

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
  Y_Currency GetHandKorrektur(Seite seite, Anteil anteil) const {
    return m_summen[seite][anteil].Leiter.GetHandKorrektur();
  }

  struct Summen {
    Y_PreisLeiter Leiter;  // of the side's own pieces
    Y_Currency Preis;      // of the pieces of the reported side
  };
  std::array<std::array<Summen, 3>, 2> m_summen;  // by Seite and Anteil
};
