#pragma once
#include "lumo/entries/YArtikelKind.h"
#include "lumo/entries/YZubehoerSumme.h"

// Under a sum-accessory position: one line of the parts lists of all the accessories that it sums.
class Y_SumFolgeZubehoerEntry : public Y_ZubehoerSumme<Y_ArtikelKind<Y_SubPositionEntry>> {
  Y_ENTRY_KIND(SumFolgeZubehoerEntry)
  explicit Y_SumFolgeZubehoerEntry(IPositionEntry* owner);  // to be loaded or copied into
  Y_SumFolgeZubehoerEntry(const Y_ID& kid, IPositionEntry* owner);

  bool IsSumFolgeZubehoerEntry() const override { return true; }
  void SetStueck(int) override {}
  bool FillBerModus(Y_BerModus&) const override { return true; }  // in formulas it counts as zero

  // The lines that it sums
  bool SetRefFolgeZubehoerTo(const IFolgeZubehoerEntry* line);  // it becomes like that one, and so do they all
  // For the accessories that join; null: it was deleted below all that it had
  const Y_ArchiveRef& GetOriginalMenge() const { return m_originalMenge.ToKArchiveSC(); }
  bool GetPosBezugsListe(Y_Kid_Array& ids) const;
  std::unique_ptr<Y_ZubehoerEntry> CreateZubehoer(IPositionEntry* owner) const;  // for a copy of the sum; null
  Y_StueckListEntry* FindZeile() const;  // one of them, or while there are none, one that could join; null
  int GetCountBezugPos() const { return m_bezug.Anzahl(); }
  bool AddRefToFolgeZubehoer(const Y_StueckListEntry* line);  // false: it is listed already
  bool RemoveRefToFolgeZubehoer(const Y_StueckListEntry* line);
  bool AktualisiereMengen() override;

  bool DoAfterUebernahme() override;  // finds its lines anew
  bool DoAfterDelete() override;      // they go, too
  bool ChangeIdTo(const Y_ID& kid) override;
  bool CopyFromExceptSubPos(const IPosTabEntry* other) override { return CopyFrom(other); }

  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override {
    return RenewSumme(data, log, false);
  }

 protected:
  unsigned GetEditCells() const override { return EditAlle & ~EditStueck; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive&) override { SummenFields(f, m_originalMenge); }
  void ItemFields(Y_Fields& f) override;
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;

 private:
  void NoteGeloeschte();
  X_Blob m_originalMenge;
};
