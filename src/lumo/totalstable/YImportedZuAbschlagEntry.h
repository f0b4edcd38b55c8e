#pragma once
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

// A line from transfer data that has not become one of its own kind. It is placed like that kind and answers its test
// (IsKundenRabattEntry), but not its accessor, and counts in no sum.
class Y_ImportedZuAbschlagEntry : public Y_ZuAbschlagVorMwstEntry {
  Y_SUMTAB_ZEILE(ImportedZuAbschlagEntry)
  using Y_ZuAbschlagVorMwstEntry::Y_ZuAbschlagVorMwstEntry;
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error);
  // The line that it stands for, not yet in the table; a null table: its own. Null: there is no such kind.
  std::unique_ptr<Y_ZuAbschlagVorMwstEntry> CreateZuAbschlagVorMwstEntry(Y_SumTab* table) const;

  const Y_LStringW& GetObjectName() const { return m_klasse; }
  bool IsKundenRabattEntry() const override { return StandsFor(L"Y_KundenRabattEntry"); }
  bool IsZuAbschlagEntry() const override { return StandsFor(L"Y_ZuAbschlagEntry"); }
  bool IsLieferartEntry() const override { return StandsFor(L"Y_LieferartEntry"); }

  bool HasError() const override { return Y_SumTabEntry::HasError() || m_importFehler.HasError(); }
  void GetCauseInValid(Y_Error& error) const override;
  void AddImportFehler(const Y_ErrorLog& log);  // both in the place of the earlier ones
  void SetImportFehler(const Y_Error& error);

  bool CopyFromImportedSumTabEntry(const ISumTabEntry* other) override { return CopyFrom(other); }
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;

 private:
  bool StandsFor(const Y_LStringW& klasse) const { return m_klasse.CompareNoCase(klasse) == 0; }

  Y_LStringW m_klasse;
  Y_PosTabEntryError m_importFehler;
};
