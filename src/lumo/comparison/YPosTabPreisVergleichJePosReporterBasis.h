#pragma once
#include "lumo/pricereports/YPosTabSpaltenReporter.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/reports/YPreisVergleichReportSettings.h"
#include "platform/trade/YKalkSchema.h"

// The base of the comparisons, which set the calculation of a document beside that of a copy calculated by another
// scheme. A layout is the choice of the lines that it shows. One reporter makes one report.
class Y_PosTabPreisVergleichJePosReporterBasis : public Y_PosTabSpaltenReporter {
  Y_CLASS(Y_PosTabPreisVergleichJePosReporterBasis)
  // Positions are paired by their ids; one without partner ends the walk. What was collected is written all the same.
  // Variants are not compared.
  bool DoWork(IBeleg* beleg, IBeleg* vglBeleg, Y_Report& report);
  bool DoWork(IPositionEntry* pos, IPositionEntry* vglPos, Y_Report& report);

 protected:
  // What is settled and what is shown separately count alike; surcharges count with the article.
  enum Anteil { Artikel, Anbauten, Zubehoer };
  enum Seite { Vgl, Eigene };
  struct BetragsSpalte {
    Y_LStringW Key, Css;
    Seite Von;
    Anteil Teil;
  };
  static constexpr BetragsSpalte s_betragsSpalten[] = {
      {L"vgl_posanteil", L"vgl_value", Vgl, Artikel},     {L"vgl_anbauanteil", L"vgl_value", Vgl, Anbauten},
      {L"vgl_zubehoeranteil", L"value_r", Vgl, Zubehoer}, {L"posanteil", L"value_l", Eigene, Artikel},
      {L"anbauanteil", L"value", Eigene, Anbauten},       {L"zubehoeranteil", L"value", Eigene, Zubehoer}};
  static std::array<Y_PreisBereich, 2> GetBereiche(Anteil anteil);
  static Y_Currency GetAnteil(const Y_PositionsPreis& preis, Anteil anteil, Y_PreisStufe stufe);  // of one piece

  struct Zeile : Y_KalkStufe {
    Y_LStringW Beschriftung;
    Y_LStringW Endung;  // of the classes of its cells
    bool Verborgen;     // from this user
  };
  void AddZeilen(std::span<const Y_KalkStufe> stufen);  // with the rates of m_kalkSchema
  void AddSchlichteZeile(Y_PreisStufe betrag);          // which is not the result of lines above it

  // level: of the prices, as the lines need it
  Y_PosTabPreisVergleichJePosReporterBasis(const Y_PreisVergleichReportSettings& settings, IWorkerThread* thread,
                                           int level);
  virtual bool Init(IBeleg* beleg, IBeleg* vglBeleg);
  virtual bool Init(IPositionEntry* pos, IPositionEntry* vglPos);
  virtual bool InitZeilen(const IBeleg* beleg) = 0;  // the reported one; may be null
  bool InitVglKalkSchema(const IBeleg* beleg);       // that of the settings

  // ---- The walk
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  virtual bool VisitPositionEntry(IPositionEntry* pos);
  virtual bool PositionDataToExchangeItem(IPositionEntry* pos, IPositionEntry* vglPos, Y_ExchangeItem* item);
  IPositionEntry* GetVglPosition(IPositionEntry* pos);              // null: none
  using Preise = std::array<std::unique_ptr<Y_PositionsPreis>, 2>;  // by Seite
  bool CreatePreise(IPositionEntry& pos, IPositionEntry& vglPos, Preise& preise);
  int GetFaktor(const IPositionEntry& pos) const;  // its pieces, or 1, by the mode
  static Sequence* GetPositionsPreisListe(Item* posItem);

  // ---- The page
  virtual bool GetReport(Y_Report& report, IBeleg* beleg);
  virtual bool GetReport(Y_Report& report, IPositionEntry* pos);
  virtual bool WritePositionenToReport(Y_Report& report, Item* root);
  bool WriteCSSToReport(Y_Report& report) const override;
  bool WriteHeaderToReport(Y_Report& report) const override;
  bool WritePosPreiseToReport(Y_Report& report, Item* posItem) const;
  bool WritePosPreisRowToReport(Y_Report& report, const Item* row) const { return WriteRowToReport(report, row); }

  const Y_PreisVergleichReportSettings m_settings;
  Y_KalkSchema m_kalkSchema;
  std::vector<Zeile> m_zeilen;

 private:
  bool IsEinzeilig() const { return m_zeilen.size() == 1; }  // then positions share a table, and losses are red
  void ZeileToExchangeItem(const Zeile& zeile, Text nummer, const Preise& preise, int faktor, Item& row) const;

  const int m_level;
  Y_PosTab* m_vglPosTab = nullptr;  // null: the comparison position is given
  IPositionEntry* m_vglPosition = nullptr;
};
