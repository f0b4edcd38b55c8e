#pragma once
#include <unordered_set>

#include "lumo/reports/YPosTabPosReporter.h"
#include "lumo/reports/YPreisReportTextMarken.h"

// What price reports and comparisons share: rows whose columns the user has chosen, collected position by position, and
// a header of its own above each position if he asks for it.
class Y_PosTabSpaltenReporter : public Y_PosTabPosReporter {
 protected:
  using Sequence = Y_ExchangeItemSequence;
  // klasse: of all cells that are made here, in the place of their own
  template <class Settings>
  Y_PosTabSpaltenReporter(const Settings& settings, IWorkerThread* thread, Text klasse = {})
      : Y_PosTabPosReporter(GanzerBeleg | (settings.WithAlt() ? MitAlternativen : 0), thread),
        m_spalten(settings.GetUsedTM()),
        m_kopfSpalten(settings.GetUsedHeaderTM()),
        m_mitKopf(settings.WithPosHeader()),
        m_klasse(klasse) {
    InitSpalten();
  }

  static Sequence* GetPositionsListe(Item* root);  // null: none
  Sequence* GetPositionsListe() { return GetPositionsListe(&m_reportData); }
  static bool ForEachRow(Sequence* liste, const std::function<bool(Item&)>& write);  // all, also after a failure

  // ---- Cells; only those of the chosen columns are added
  bool IsUsed(Text key) const { return m_usedTMKeys.contains(key); }
  template <class Wert>
  void AngabeToExchangeItem(Text key, const Wert& wert, Item& row, Text css = L"value_bb", bool empty = false) const {
    if (IsUsed(key)) ReportValueToExchangeItem(key, css, wert, empty, &row);
  }
  bool PosHeaderToExchangeItem(IPositionEntry* position, Y_PositionsPreis* preis, Item* row);

  // ---- The block of positions: one table, or with position headers two for each. The last step ends the one table, or
  // has a table of its own; it may be null.
  bool WritePositionsTabellen(Y_Report& report, Item* root, const std::function<bool(Item& position)>& rows,
                              const Schritt& abschluss);
  static void AddSpaltenRegeln(Y_Report& report, const Y_PreisReportTextMarken& marken);
  virtual bool WriteHeaderToReport(Y_Report& report) const;
  bool WritePosHeaderToReport(Y_Report& report) const;
  bool WritePosHeaderRowToReport(Y_Report& report, const Item* position);
  bool WriteRowToReport(Y_Report& report, const Item* row, Text css = {}, Text attribute = {}) const;
  bool WriteEmptyRowToReport(Y_Report& report, bool bb) const;  // bb: its cells are of the class "value_bb"
  static bool WriteEmptyRowValueToReport(Y_Report& report, bool bb);

  Item m_reportData{L"preisreportdata"};

 private:
  void InitSpalten();
  Y_LStringW GetKlasse(Text eigene) const { return m_klasse.IsEmpty() ? eigene : m_klasse; }

  const Y_PreisReportTextMarken m_spalten, m_kopfSpalten;
  const bool m_mitKopf;
  const Y_LStringW m_klasse;
  std::unordered_set<Y_LStringW> m_usedTMKeys;
};
