#pragma once
#include <variant>

#include "lumo/fwd.h"
#include "platform/core/YReport.h"
#include "platform/screen/YExcelWrapper.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YReporterBasis.h"

// A protocol of sums. It makes a section of each list; how a section looks is left to the two kinds below.
class Y_SummenLoggerImpBase : public Y_ReporterBasis {
  Y_CLASSNAME(Y_SummenLoggerImpBase)
  virtual void Close(const Y_LStringW& name) = 0;  // a failure goes to the active error handler
  virtual void LogBetrag(const Y_LStringW& text, const Y_Currency& betrag) = 0;
  void LogNettoSummen(const Y_LStringW& titel, const Y_NettoSummenListe& summen);
  void LogSummenJeMwst(const Y_LStringW& titel, const Y_SummenJeMwstListe& summen);
  void LogUmsatzSummen(const Y_LStringW& titel, const Y_AtUmsatzAnalyseArt& art, const Y_UmsatzSummenListe& summen);
  void LogVertreterSummen(const Y_LStringW& titel, const Y_VertreterSummenListe& summen);
  void LogFibuSummen(const Y_LStringW& titel, const Y_FibuSummenListe& summen);
  static X_String GetUmsatzTraegerKurzBez(const Y_AtUmsatzAnalyseArt& art, const Y_ID& kid);

  using Wert = std::variant<Y_Currency, Y_Prozent, bool, Y_LStringW>;
  struct Spalte {
    Y_LStringW Key;           // of its heading
    std::vector<Wert> Werte;  // one for each entry
  };

 protected:
  struct Abschnitt {
    std::vector<Spalte> Spalten;
    std::vector<std::pair<Y_LStringW, Y_Currency>> Summen;  // by the keys of their texts

    std::size_t GetAnzahlZeilen() const { return Spalten.front().Werte.size(); }
    Y_String_Array GetKopf() const;
  };
  explicit Y_SummenLoggerImpBase(const IBeleg* beleg);
  virtual void Write(const Y_LStringW& titel, Abschnitt abschnitt) = 0;
};

// Collects a page, which Close writes into the folder of protocols.
class Y_SummenLoggerReportImp : public Y_SummenLoggerImpBase {
  Y_CLASS(Y_SummenLoggerReportImp)
  explicit Y_SummenLoggerReportImp(const IBeleg* beleg);
  void Close(const Y_LStringW& name) override;
  void LogBetrag(const Y_LStringW& text, const Y_Currency& betrag) override;

 private:
  void Write(const Y_LStringW& titel, Abschnitt abschnitt) override;
  void WriteHeading(Y_ReportEntry::AT_Format format, const Y_LStringW& text);
  void WriteCell(const Wert& wert);

  Y_Report m_report;
};

// Fills a workbook, without goods groups and totals, which Close hands to the host to show.
class Y_SummenLoggerExcelImp : public Y_SummenLoggerImpBase {
  Y_CLASS(Y_SummenLoggerExcelImp)
  explicit Y_SummenLoggerExcelImp(const IBeleg* beleg);
  void Close(const Y_LStringW& name) override;  // the name is not used
  void LogBetrag(const Y_LStringW& text, const Y_Currency& betrag) override;

 private:
  void Write(const Y_LStringW& titel, Abschnitt abschnitt) override;
  void WriteCell(int spalte, const Wert& wert);

  Y_ExcelWrapper m_tabelle;
  int m_zeile = 0;  // where the next block begins; 0: not connected
};
