#pragma once
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/trade/YVisitor.h"

// The base of those who collect a GAEB X84 bid in a tree. Its values are texts, in one form whatever the region.
class Y_GaebX84DatenErstellerBasis : public Y_DataVisitor {
  Y_CLASSNAME(Y_GaebX84DatenErstellerBasis)
  static Y_LStringW GetGaebVersion() { return L"3.1"; }
  static Y_LStringW GetGaebVersionDate() { return L"2009-12"; }
  static Y_LStringW GetProgName() { return L"GAEB X84 Export"; }
  static Y_LStringW GetProgSystem();
  static Y_LStringW GetAttributListTag() { return L"attribute_list"; }  // the child that holds its parent's attributes
  int GetBelegDataVersionNbr() const { return 1; }
  int GetPosTabDataVersionNbr() const { return 1; }
  int GetSumTabDataVersionNbr() const { return 1; }

 protected:
  using Item = Y_ExchangeItemClass;
  using Sequence = Y_ExchangeItemSequence;
  using Text = const Y_LStringW&;
  Y_GaebX84DatenErstellerBasis(Item* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel) {}

  // Their arguments must only be there. Until they have succeeded, prices, dates and times are empty texts.
  bool InitWaehrung(const Y_Waehrung* waehrung) { return m_hasWaehrung = waehrung; }
  bool InitFormatServer(const IRegionalschema* region, Text isoSprache);
  Y_LStringW GetValueFormattedAsPreis(const Y_Currency& betrag, bool threeDecimals = false) const;  // 1234.50
  static Y_LStringW GetValueFormattedAsProzent(double satz, int decimals) { return MakeString(satz, decimals); }
  static Y_LStringW GetValueFormattedAsUnit(const Y_Menge& menge, int decimals);
  Y_LStringW GetValueFormattedAsDate(const Y_Date& date) const;    // 2024-03-05
  Y_LStringW GetValueFormattedAsTime(const Y_Time& time) const;    // 09:05:07
  static bool AddAttributData(Item* item, Text name, Text value);  // under its key: all keys are in lower case

  static constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();
  Y_GaebX84ExportSettings m_settings;

 private:
  bool m_hasWaehrung = false, m_hasFormats = false;
};
