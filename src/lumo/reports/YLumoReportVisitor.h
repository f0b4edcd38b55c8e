#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/reports/YKalkStufen.h"
#include "lumo/reports/YReportSeite.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YReporterBasis.h"

// The base of the HTML reports. A report first collects its rows in an exchange item, each cell an item with the text
// to show ("value"), the value as it was ("orivalue"), "css", "align" and "empty". Then it writes style sheet, header,
// its tables and the footer. Currency and formats are always the company's.
class Y_LumoReportVisitor : public Y_ReporterBasis, protected Y_ReportSeite {
  Y_CLASSNAME(Y_LumoReportVisitor)
  enum AT_Mode {
    GanzerBeleg = 0x1,  // all pieces of a position count
    MitAlternativen = 0x2,
    MitBedarf = 0x4,
    Summiert = 0x8,         // accessories that are summed appear through their sums
    EinzelPosition = 0x100  // the header shows the position
  };
  explicit Y_LumoReportVisitor(int mode = 0, IWorkerThread* thread = nullptr) : Y_ReporterBasis(thread, mode) {}
  explicit Y_LumoReportVisitor(IWorkerThread* thread) : Y_ReporterBasis(thread) {}

  // For the item that holds the cells of a row; a cell has an "empty" of its own.
  static bool IgnoreRow(const Y_ExchangeItemClass* row) { return row && row->GetItemValue(s_empty); }
  static bool SetIgnoreRow(Y_ExchangeItemClass* row) { return row && row->SetItem(s_empty, true); }

  // That of the process, that of the document, or one of the master data. False: none, the result stays.
  static bool GetKalkSchema(const IBeleg* beleg, const Y_ID& kid, Y_KalkSchema& schema);

 protected:
  using Item = Y_ExchangeItemClass;
  using Schritt = std::function<bool()>;
  struct Spalte {
    Y_LStringW Key, Css, Attribute = {};
  };
  static constexpr Y_LStringW s_oriValue = L"orivalue", s_empty = L"empty", s_value = L"value", s_align = L"align",
                              s_css = L"css";
  bool IsModeSet(int mode) const { return m_mode & mode; }

  // Currency and formats. False: no object, an entry outside a table, or a document that could be read only in part.
  bool Init(const IBeleg* beleg);
  bool Init(const IPosTabEntry* entry);
  bool Init(const ILvTabEntry* entry);
  bool Init(const Y_VkVorgang* vorgang);

  // A user without the right to see purchase prices gets a placeholder for every amount or rate that betrays them.
  bool IsVerborgen(Y_KalkStufe::Betrag betrag) const { return m_hideEkPreise && Y_KalkStufe::RevealsEinkauf(betrag); }
  Y_LStringW GetEkPreisAsString(Y_Currency betrag) const;
  Y_LStringW GetKalkSatzAsString(double satz) const;  // of a surcharge on costs

  static bool GetKalkSchema(const IPosTabEntry* entry, const Y_ID& kid, Y_KalkSchema& schema);

  // Cells, added to the parent. empty: nothing is shown; mark: "_neg" is put behind the class of a negative value.
  bool ReportValueToExchangeItem(Text key, Text css, Text text, bool empty, Item* parent) const;
  // A literal, which would else become a bool
  bool ReportValueToExchangeItem(Text key, Text css, const wchar_t* text, bool empty, Item* parent) const {
    return ReportValueToExchangeItem(key, css, Y_LStringW(text), empty, parent);
  }
  bool ReportValueToExchangeItem(Text key, Text css, const Y_ArchiveRef& rtf, Item* parent) const;
  bool ReportValueToExchangeItem(Text key, Text css, const Y_PictureHolder& picture, Item* parent) const;
  bool ReportValueToExchangeItem(Text key, Text css, Y_Currency betrag, bool empty, Item* parent,
                                 bool mark = false) const;
  bool ReportValueToExchangeItem(Text key, Text css, const Y_Preis& preis, bool empty, Item* parent,
                                 bool mark = false) const;
  bool ReportValueToExchangeItem(Text key, Text css, const Y_Prozent& satz, bool empty, Item* parent, int decimals,
                                 bool mark = false) const;
  bool ReportValueToExchangeItem(Text key, Text css, const Y_Menge& menge, bool empty, Item* parent) const;
  bool ReportValueToExchangeItem(Text key, Text css, int stueck, bool empty, Item* parent) const;
  bool ReportValueToExchangeItem(Text key, Text css, double zahl, int decimals, bool empty, Item* parent) const;
  bool ReportValueToExchangeItem(Text key, Text css, bool ja, bool empty, Item* parent) const;
  bool ReportValueToExchangeItem(Text key, Text css, std::unique_ptr<Y_ExchangeItem> nested, bool empty,
                                 Item* parent) const;
  void VerborgenToExchangeItem(Text key, Text css, bool empty, Item& parent) const;  // the placeholder

  // The entry's editors in the report's view, that of a position without options: the sums are those of the document.
  // Null: it has none, which is in the errors.
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreis(IPosTabEntry& entry, int level);
  std::unique_ptr<Y_PositionsPreis> CreatePositionsPreis(IPositionEntry& position, int level);
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeit(IPosTabEntry& entry);

  // A whole page: style sheet, header, content, footer. Every step runs, whatever the others answer.
  bool WritePage(Y_Report& report, const Schritt& kopf, const Schritt& inhalt);
  bool WritePage(Y_Report& report, const IBeleg* beleg, Text title, const Schritt& inhalt);  // the extended header

  // Its pieces. The extended header and that of a position entry leave their info block open.
  virtual bool WriteCSSToReport(Y_Report& report) const { return AddStyleSheet(report, L"report"); }
  static bool WriteKopfdatenToReport(const IBeleg* beleg, Y_Report& report, Text title);
  static bool WriteKopfdatenExtToReport(const IBeleg* beleg, Y_Report& report, Text title);  // with the customer
  static bool WriteKopfdatenToReport(const IPosTabEntry* entry, Y_Report& report, Text title);
  static bool WriteKopfdatenToReport(const ILvTabEntry* entry, Y_Report& report, Text title);
  bool WriteFussdatenToReport(Y_Report& report) const;
  void BeginTable(Y_Report& report, const std::vector<Spalte>& spalten, Text headCss = L"table", Text css = {}) const;

  // Cells into the open row. False: the item is no cell and nothing is written, or its content cannot be read and the
  // cell stays empty.
  static bool WriteRowValueToReport(Y_Report& report, const Item* cell);
  bool WriteRTFValueToReport(Y_Report& report, const Item* cell);
  bool WritePICValueToReport(Y_Report& report, const Item* cell);
  bool WriteResourcePICValueToReport(Y_Report& report, const Item* cell);  // its text names the picture
  static bool WriteInCell(Y_Report& report, const Item* cell, const std::function<bool()>& content);
  static bool WriteEmptyTableRowToReport(Y_Report& report, int cells);
  const Y_LStringW& GetEmbeddedPicture(Text name);  // of the resources; empty: none

  // In the place of a report that has nothing to show
  static bool WriteHint(Y_Report* report, Text key);
  static bool ReportNoGewichtDetails(Y_Report* report) {
    return WriteHint(report, L"ERF_HINT_BELEG_REPORT_NO_GEWICHTDETAILS");
  }
  static bool ReportNoKalkDetails(Y_Report* report) { return WriteHint(report, L"LUMO_KEINE_KALKDETAILS"); }
  static bool ReportNoMaterialDetails(Y_Report* report) {
    return WriteHint(report, L"ERF_HINT_BELEG_REPORT_NO_MATERIALDETAILS");
  }
  static bool ReportNoPreisDetails(Y_Report* report) {
    return WriteHint(report, L"ERF_HINT_BELEG_REPORT_NO_PREISDETAILS");
  }
  static bool ReportNoZeitenDetails(Y_Report* report) {
    return WriteHint(report, L"ERF_HINT_BELEG_REPORT_NO_ZEITENDETAILS");
  }

  static Y_PictureSettings GetSkizzenSettings(int millimeter);  // on white, with the main dimensions

  Y_LumoAnsicht m_ansicht = Y_LumoAnsicht::Mandant();
  bool m_embedPictures = false;  // every picture is rendered small, and not only drawings
  const bool m_hideEkPreise = !MaySeeEkPreise();

 private:
  static bool MaySeeEkPreise();
  template <class Quelle>
  bool InitFrom(const Quelle* quelle);
  template <class Wert>
  static bool AddCell(Text key, Text css, const Wert& wert, Text text, bool empty, Y_ReportEntry::AT_Align align,
                      Item* parent);
  bool WritePicture(Y_Report& report, const Y_PictureHolder& picture);
  template <class Editor>
  Editor Require(Editor editor, const IPosTabEntry& entry, Text errorKey);

  std::unordered_map<Y_LStringW, Y_LStringW> m_bilder;  // a symbol stands in every row
};
