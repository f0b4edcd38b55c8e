#pragma once
#include "platform/fwd.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YVisitor.h"
#include "platform/trade/YWaehrung.h"

class Y_ReporterBasis : public Y_Visitor {  // base of the HTML reports
  Y_CLASS(Y_ReporterBasis)
  using Y_Visitor::Y_Visitor;
  void InitWaehrung(const Y_Waehrung* waehrung);
  bool InitFormatServer(const IRegionalschema* region, const Y_LStringW& isoSprache);  // false: null or empty
 protected:
  Y_LStringW GetValueFormattedAsPreis(const Y_Currency& betrag, bool ohneSymbol = false) const;
  Y_LStringW GetValueFormattedAsHiddenPreis() const { return L"***"; }
  Y_LStringW GetValueFormattedAsEinheit(double wert, const IEinheit* einheit) const;  // these as in Y_FormatContext
  Y_LStringW GetValueFormattedAsProzent(double satz, int nkStellen) const;
  Y_LStringW GetValueFormattedAsMenge(double wert, int nkStellen) const;
  Y_LStringW GetValueFormattedAsDate(const Y_Date& datum) const { return m_format.GetValueFormattedAsDate(datum); }
  Y_LStringW GetValueFormattedAsTime(const Y_Time& zeit) const { return m_format.GetValueFormattedAsTime(zeit); }
  Y_LStringW GetEvaluatedString(const Y_LStringW& key, const Y_LStringW& wert1, const Y_LStringW& wert2 = {}) const;
  Y_LStringW GetEvaluatedCurrencyString(const Y_LStringW& key, const Y_Currency& betrag) const;
  Y_LStringW GetEvaluatedPercentString(const Y_LStringW& key, double satz) const;  // two places
  Y_LStringW GetEvaluatedEinheitenString(const Y_LStringW& key, double wert, const IEinheit* einheit) const;
  const IEinheit* GetEinheit(const Y_ID& id) const;  // null when unknown
  const Y_Waehrung* GetWaehrung() const { return m_waehrung ? &*m_waehrung : nullptr; }
  void WriteTabHeaderToReport(Y_Report& report, const Y_LStringW& cssClass,
                              const std::vector<Y_ReportTableHeadDef>& head) const;
  bool WriteDrawingToReport(Y_Report& report, const Y_PictureHolder& bild, const Y_PictureSettings& settings);
  // A picture that the resources do not have gives true and an empty result. A file ending in the key does not count.
  bool StoreResourcePictureForReport(const Y_LStringW& key, Y_FileName& file, Y_Error& error);
  bool StoreResourcePictureEmbeddedForReport(const Y_LStringW& key, Y_LStringW& base64, Y_Error& error);
  Y_LStringW GetReportTimeStamp() const;
  Y_CurrencyFormat CreateCurrencyFormat() const;  // of the currency, for workbook cells
  Y_NumberBaseFormat CreateNumberFormat(int nkStellen) const { return m_format.CreateNumberFormat(nkStellen); }

 private:
  std::optional<Y_Waehrung> m_waehrung;
  Y_FormatContext m_format;
};
