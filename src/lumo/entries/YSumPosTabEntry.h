#pragma once
#include "lumo/entries/YArtikelPosition.h"
#include "lumo/entries/YSummenBezug.h"
#include "lumo/status/YStatusBeiKopie.h"

// An article position whose quantity follows from other positions: its formula for each of them, times their pieces.
// The sealing of all windows of a floor is one. Those positions know its id, and tell it when they go.
class Y_SumPosTabEntry : public Y_ArtikelPosition {
  Y_ENTRY_KIND(SumPosTabEntry)
  explicit Y_SumPosTabEntry(Y_PosTab* posTab) : Y_ArtikelPosition(posTab) {}  // to be loaded or copied into
  Y_SumPosTabEntry(const Y_ID& kid, Y_PosTab* posTab);

  bool IsSumPosTabEntry() const override { return true; }
  bool SupportsPositionsBezug() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return false; }

  // The positions that it sums. They learn of a new list with the next hook.
  bool GetPosBezugsListe(Y_Kid_Array& ids) const override;
  bool GetPosBezugsListe(Y_PositionsListe& positionen) const override;
  int GetCountBezugPos() const { return m_bezug.Anzahl(); }
  int GetCountActiveBezugPos() const { return GetMengenServer()->Anzahl(); }
  // Those that the table has; without options, unless the sum is one itself. Valid until the table changes.
  const Y_PosTabEntryListe* GetMengenServer() const override;
  bool SetPosBezugsListe(const Y_Kid_Array& ids);
  bool ResetPosBezugsListe() { return SetPosBezugsListe({}); }
  bool AktualisiereMengen();
  void HoleMengenNach();  // before it is priced or copied in a bulk change
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  bool TakeSchwund();  // has it come to less since this was asked last? A copy answers for its original, too.

  // Called by these positions; the quantity follows with the next update of the document.
  bool AddPosBezug(const Y_ID& kid);
  bool RemovePosBezug(const Y_ID& kid);
  bool ChangePosBezug(const Y_ID& newId, const Y_ID& oldId);
  bool UpdatePosBezug(const Y_ID&) { return true; }

  void TakeSeither(const Y_PositionEntry& original) override;
  bool DoAfterUpdate() override { return SetSumPosTabEntryRefInPositionen(); }
  bool DoAfterDelete() override;
  bool ChangeIdTo(const Y_ID& kid) override;
  void MapIds(const IdMapping& map) override;

  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  unsigned GetModes() const override { return ModeAlle; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  void ItemFields(Y_Fields& f) override { ArtikelItemFields(f); }
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;

 private:
  bool SetSumPosTabEntryRefInPositionen() const { return TellPositionen(&IPositionEntry::AddRefToSumPosTabEntry); }
  bool RemoveSumPosTabEntryRefInPositionen() const {
    return TellPositionen(&IPositionEntry::RemoveRefToSumPosTabEntry);
  }
  bool TellPositionen(bool (IPositionEntry::*tell)(const Y_ID&)) const;
  void TakeBezug(const Y_SumPosTabEntry& kopie, const Y_SumPosTabEntry& original);

  Y_SummenBezug m_bezug;
  Y_StatusBeiKopie<Y_SummenBezug> m_bezugBeiKopie;
  std::optional<double> m_vorher;
  mutable Y_PosTabEntryListe m_mengenServer;  // found anew at each use: a position may be gone by then
};
