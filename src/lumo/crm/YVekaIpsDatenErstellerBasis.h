#pragma once
#include "lumo/evaluation/YExportErstellerBasis.h"
#include "platform/calc/YExportSettings.h"
#include "platform/core/YFormatServer.h"

// The base of the creators of IPS order data, in which prices and dates are texts of a fixed form: "1234.50",
// "20241230", and "202501" for the week. They are empty until Init has found a document to take them from.
class Y_VekaIpsDatenErstellerBasis : public Y_ExportErstellerBasis {
 public:
  Y_CLASSNAME(Y_VekaIpsDatenErstellerBasis)
  Y_VekaIpsDatenErstellerBasis(IWorkSpace* workSpace, IWorkerThread* thread)
      : Y_VekaIpsDatenErstellerBasis(workSpace, nullptr, thread) {}
  Y_VekaIpsDatenErstellerBasis(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, IWorkerThread* thread)
      : Y_ExportErstellerBasis(thread, ziel), m_workSpace(workSpace) {}
  int GetIpsDataVersionNbr() const { return 1; }

 protected:
  bool Init(const IBeleg* beleg, const Y_VekaIpsExportSettings& settings);  // false: no document, region or language
  Y_LStringW GetValueFormattedAsPreis(Y_Currency betrag) const;
  Y_LStringW GetValueFormattedAsDate(const Y_Date& datum) const;
  Y_LStringW GetValueFormattedAsKW(const Y_Date& datum) const;

  struct TerminKeys {
    Y_LStringW Datum, Woche, Bemerkung;
  };
  void AddTermin(Item& item, const TerminKeys& keys, const Y_Termin& termin) const;
  static void ItKontakteToExchangeItem(const Y_ItKontaktListe& kontakte, Item& item);
  static void LieferItKontakteToExchangeItem(const Y_ItKontaktListe& kontakte, Item& item);

  // Texts stand in one line, as "content" of an item of their own. False, and no item: there is none to be had.
  static bool AddContent(Item& item, const Y_LStringW& key, const std::optional<Y_LStringW>& text);
  static bool BemerkungToExchangeItem(const Y_BelegEinstellungen* einstellungen, const Y_LStringW& key, Item& item);
  bool LangTextToExchangeItem(const Y_SingleLanguageRTFText& text, const Y_LStringW& key, Item& item);
  // In the partner's language
  bool LangTextToExchangeItem(const IPosTabEntry& entry, const Y_LStringW& key, Item& item);

  IWorkSpace* const m_workSpace;
  Y_VekaIpsExportSettings m_settings;

 private:
  std::optional<Y_CurrencyFormat> m_preisFormat;
  std::optional<Y_DateFormat> m_datumsFormat, m_wochenFormat;
};
