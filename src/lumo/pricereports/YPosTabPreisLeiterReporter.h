#pragma once
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "platform/trade/YKalkSchema.h"

// The way from the material to the article price, summed over all positions, in columns by where an amount comes
// from. It shows either the whole amounts with their installation share, or that share alone.
class Y_PosTabPreisLeiterReporter : public Y_PosTabPreisJePosReporterBasis {
  Y_CLASSNAME(Y_PosTabPreisLeiterReporter)
  Y_Currency GetSummeMaterial() const;  // with its overheads
  Y_Currency GetSummeFertigungsKosten() const;
  Y_Currency GetSummeArtikelPreis() const;
  Y_Currency GetSummeMatArtikelAnteil() const { return m_spalten[Artikel].Leiter.GetMaterial(); }
  Y_Currency GetSummeMatGMKArtikelAnteil() const { return m_spalten[Artikel].Leiter.GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenArtikelAnteil() const { return m_spalten[Artikel].Leiter.GetFertigungsKosten(); }
  Y_Currency GetSummeHandKorrekturArtikelAnteil() const { return m_spalten[Artikel].Leiter.GetHandKorrektur(); }
  Y_Currency GetSummeMatZuschlagAnteil() const { return m_spalten[Zuschlag].Leiter.GetMaterial(); }
  Y_Currency GetSummeMatGMKZuschlagAnteil() const { return m_spalten[Zuschlag].Leiter.GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenZuschlagAnteil() const { return m_spalten[Zuschlag].Leiter.GetFertigungsKosten(); }
  Y_Currency GetSummeHandKorrekturZuschlagAnteil() const { return m_spalten[Zuschlag].Leiter.GetHandKorrektur(); }
  Y_Currency GetSummeMatZubehoerAnteil() const { return m_spalten[Zubehoer].Leiter.GetMaterial(); }
  Y_Currency GetSummeMatGMKZubehoerAnteil() const { return m_spalten[Zubehoer].Leiter.GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenZubehoerAnteil() const { return m_spalten[Zubehoer].Leiter.GetFertigungsKosten(); }
  Y_Currency GetSummeHandKorrekturZubehoerAnteil() const { return m_spalten[Zubehoer].Leiter.GetHandKorrektur(); }
  Y_Currency GetSummeMatEinzelZuschlagAnteil() const { return m_spalten[EinzelZuschlag].Leiter.GetMaterial(); }
  Y_Currency GetSummeMatGMKEinzelZuschlagAnteil() const {
    return m_spalten[EinzelZuschlag].Leiter.GetMaterialGMKosten();
  }
  Y_Currency GetSummeFertigungsKostenEinzelZuschlagAnteil() const {
    return m_spalten[EinzelZuschlag].Leiter.GetFertigungsKosten();
  }
  Y_Currency GetSummeHandKorrekturEinzelZuschlagAnteil() const {
    return m_spalten[EinzelZuschlag].Leiter.GetHandKorrektur();
  }
  Y_Currency GetSummeMatEinzelZubehoerAnteil() const { return m_spalten[EinzelZubehoer].Leiter.GetMaterial(); }
  Y_Currency GetSummeMatGMKEinzelZubehoerAnteil() const {
    return m_spalten[EinzelZubehoer].Leiter.GetMaterialGMKosten();
  }
  Y_Currency GetSummeFertigungsKostenEinzelZubehoerAnteil() const {
    return m_spalten[EinzelZubehoer].Leiter.GetFertigungsKosten();
  }
  Y_Currency GetSummeHandKorrekturEinzelZubehoerAnteil() const {
    return m_spalten[EinzelZubehoer].Leiter.GetHandKorrektur();
  }

 protected:
  Y_PosTabPreisLeiterReporter(const Y_PreisReportSettings& settings, IWorkerThread* thread, Y_KostenAnteil anteil)
      : Y_PosTabPreisJePosReporterBasis(settings, thread), m_anteil(anteil) {}
  bool Init(IBeleg* beleg) override;
  bool Init(IPositionEntry* position) override;
  bool CheckKalkZuschlaege(const IBeleg* beleg) const;
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  const Y_PreisLeiter& GetMontage() const { return m_spalten[DavonMontage].Leiter; }

  bool WritePositionenToReport(Y_Report& report, Item*) override { return WritePosTabToReport(report); }
  bool WriteSumTabToReport(Y_Report&, IBeleg*) override { return true; }
  bool WritePosTabToReport(Y_Report& report);

 private:
  enum AT_Spalte { Artikel, Zuschlag, Zubehoer, EinzelZuschlag, EinzelZubehoer, DavonMontage };
  struct Stufe {  // one on which the scheme has a list of surcharges
    Y_PreisKomponente Von, Zuschlag, Bis;
    Y_LStringW Key;
    Y_String_Array Texte = {};
    Y_Real_Array<> Saetze = {};
  };
  struct Betraege {
    Y_PreisLeiter Leiter;
    std::array<std::vector<Y_Currency>, 3> Zuschlaege;  // by stage and line of the scheme
  };
  using Wert = std::function<Y_Currency(const Betraege&)>;
  class Tabelle;

  bool MitMontageSpalte() const { return m_anteil == Y_KostenAnteil::Artikel; }
  void SetSchema(const Y_KalkSchema& schema, bool zuschlaegePassen);
  void AddPreis(const Y_PositionsPreis& preis, int stueck);
  bool AddZuschlaegeDerKinder(IPositionEntry& position, int stueck);
  bool AddZuschlaege(IPosTabEntry& entry, AT_Spalte spalte, int stueck);
  bool ErmittleEpZuschlaege(const Y_PosTabEntryPreis& preis, int stufe, Y_KostenAnteil anteil,
                            std::vector<Y_Currency>& teile) const;
  Y_Currency GetGesamt(const Wert& wert) const;
  void WriteMaterialToReport(Y_Report& report);
  void WriteFertigungToReport(Y_Report& report);
  void WriteArtikelPreisToReport(Y_Report& report);

  const Y_KostenAnteil m_anteil;
  Y_KalkSchema m_kalkSchema;
  bool m_zuschlaegePassen = false;  // those of the prices to those of the scheme
  std::array<Stufe, 3> m_stufen{};
  std::array<Betraege, DavonMontage + 1> m_spalten;
};
