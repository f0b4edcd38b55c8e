#pragma once
#include "lumo/entries/YArtikelPosition.h"

// A position that is one sales article of the master data.
class Y_ArtikelEntry : public Y_ArtikelPosition {
  Y_ENTRY_KIND(ArtikelEntry)
  explicit Y_ArtikelEntry(Y_PosTab* posTab) : Y_ArtikelPosition(posTab) {}  // to be loaded or copied into
  Y_ArtikelEntry(const Y_ID& kid, Y_PosTab* posTab);
  Y_ArtikelEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode);  // outside any document

  bool IsArtikelEntry() const override { return true; }
  bool IsAufmassBildenActive() const { return m_artikelMenge.IsAufmassBildenActive(); }

  // From master data. A new evaluation renews times, price and long text; an assignment update all but the long text.
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override;
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;

  // From entries of other kinds
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;
  bool CopyFromSumPosTabEntry(const IPosTabEntry* other);
  bool CopyFromSumZubehoerEntry(const IPosTabEntry* other);  // its summed parts list becomes the accessories

 protected:
  unsigned GetModes() const override { return ModeAlle & ~ModeMengenFormel; }
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  void ItemFields(Y_Fields& f) override { ArtikelItemFields(f); }
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;
  bool ReadStueck(const Y_StammdatenLeser& leser);
};
