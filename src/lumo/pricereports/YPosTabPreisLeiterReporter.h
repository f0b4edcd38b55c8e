#pragma once
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/pricereports/YPreisLeiterSummenNames.h"
#include "platform/trade/YKalkSchema.h"

// The way from the material to the article price, summed over all positions, in columns by where an amount comes
// from. It shows either the whole amounts with their installation share, or that share alone.
class Y_PosTabPreisLeiterReporter : public Y_PosTabPreisJePosReporterBasis,
                                    public Y_PreisLeiterSummenNames<Y_PosTabPreisLeiterReporter> {
  Y_CLASSNAME(Y_PosTabPreisLeiterReporter)
  Y_Currency GetSummeMaterial() const;  // with its overheads
  Y_Currency GetSummeFertigungsKosten() const;
  Y_Currency GetSummeArtikelPreis() const;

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
  friend Y_PreisLeiterSummenNames<Y_PosTabPreisLeiterReporter>;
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
