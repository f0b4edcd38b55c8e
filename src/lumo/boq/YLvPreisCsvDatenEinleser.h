#pragma once
#include <deque>
#include <map>

#include "lumo/boq/YLvTabEpSplitInfo.h"
#include "lumo/fwd.h"
#include "lumo/import/YCsvDatenEinleserBasis.h"
#include "lumo/postab/YLumoAnsicht.h"

// Takes the unit prices of a price list, or their shares, into the items with the same numbers, and renews the sums of
// their table. False: see GetError; the lines that could be read count.
class Y_LvPreisCsvDatenEinleser final : public Y_CsvDatenEinleserBasis {
  Y_CLASS(Y_LvPreisCsvDatenEinleser)
  explicit Y_LvPreisCsvDatenEinleser(Y_LumoAnsicht ansicht, IWorkerThread* thread = nullptr)
      : Y_CsvDatenEinleserBasis(thread), m_ansicht(ansicht) {}
  bool DoWork(Y_LvTabEntryListe* entries, const Y_CsvImportSettings& settings);

  // The columns where the price list has them, for the user to confirm or to move: the number, the shares, and the unit
  // price for items without shares
  static bool InitCsvColumnList(Y_CsvImportSettings& settings, const Y_LvTabEpSplitInfo& splitInfo);
  static Y_LStringW GetPrimaryCsvColKey();
  static Y_LStringW GetEinzelPreisCsvColKey();

 private:
  // The lines of the list by their numbers; those with the same one: in their order.
  using Gelistete = std::map<Y_LStringW, std::deque<const Y_String_Array*>>;

  static Y_String_Array GetPreisSpalten(const Y_LvTabEpSplitInfo& splitInfo);
  Y_String_Array GetKopfZeile(const Y_String_Array& zeilen) const;
  bool CheckKopfZeile(const Y_String_Array& zeilen);
  bool ReadPositionsDaten(const Y_String_Array& zeilen, const Y_LvTabEntryListe& entries);
  std::optional<Y_Currency> ReadWert(const Y_String_Array& namen, const Y_String_Array& felder,
                                     const Y_LStringW& name) const;
  void ReportAndereRabatte(const Y_String_Array& namen, Gelistete gelistete, const Y_LvTabEntryListe& entries) const;
  bool HatPreis(const Y_String_Array& felder) const;
  bool NenntEinheitsPreis(const Y_String_Array& felder) const;
  bool UpdatePosition(ILvTabEntry& entry, const Y_String_Array& felder);

  const Y_LumoAnsicht m_ansicht;
  Y_LvTabEpSplitInfo m_splitInfo;
  Y_String_Array m_ohnePreis;    // positions that had one
  Y_String_Array m_ohneAnteile;  // positions with shares, for which the list names a unit price alone
};
