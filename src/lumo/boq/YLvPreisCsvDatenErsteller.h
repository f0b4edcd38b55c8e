#pragma once
#include "lumo/boq/YLvTabEpSplitInfo.h"
#include "lumo/crm/YCsvDatenErstellerBasis.h"
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"

// Writes entries of one bill of quantities into a price list, a line for each, to be priced outside. False: see
// GetError.
class Y_LvPreisCsvDatenErsteller final : public Y_CsvDatenErstellerBasis {
  Y_CLASS(Y_LvPreisCsvDatenErsteller)
  explicit Y_LvPreisCsvDatenErsteller(Y_LumoAnsicht ansicht, IWorkerThread* thread = nullptr)
      : Y_CsvDatenErstellerBasis(thread), m_ansicht(ansicht) {}
  bool DoWork(const Y_LvTabEntryListe* entries, const Y_CsvExportSettings& settings);  // of none no file is made

 private:
  bool Init(const Y_LvTab& table, const Y_CsvExportSettings& settings);
  bool Write(const Y_LvTabEntryListe& entries, Y_UnicodeTextFile& datei);
  Y_String_Array GetKopfZeile() const;
  Y_String_Array GetPositionsDaten(const ILvTabEntry& entry) const;

  const Y_LumoAnsicht m_ansicht;
  Y_LvTabEpSplitInfo m_splitInfo;
};
