#pragma once
#include "lumo/entries/YArtikelPosition.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YZubehoerSumme.h"

// A position that stands for the accessories of one article under the positions above it: all handles in one line.
// It carries their quantity and their price; its own accessories are the summed lines of their parts lists. It has no
// extensions, and no pieces that could be passed on.
class Y_SumZubehoerEntry : public Y_ZubehoerSumme<Y_ArtikelPosition> {
  Y_ENTRY_KIND(SumZubehoerEntry)
  explicit Y_SumZubehoerEntry(Y_PosTab* posTab);  // to be loaded or copied into
  Y_SumZubehoerEntry(const Y_ID& kid, Y_PosTab* posTab);
  Y_SumZubehoerEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode);  // outside any document

  bool IsSumZubehoerEntry() const override { return true; }
  bool SupportsSplitting() const override { return false; }
  bool SupportsPosUebernahme() const override { return false; }
  bool SupportsPositionsBezug() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return false; }
  bool IsAnTransferBelegUebergebbar() const override { return false; }
  bool IsAnBAUebergebbar() const override { return false; }
  bool IsUebergebbar() const override { return false; }
  bool IsBeschaffbar() const override { return false; }
  bool IsLieferbar() const override { return false; }
  bool IsSplittbar() const override { return false; }
  bool IsAusRefBelegUebernommen() const { return false; }
  bool IsInBeschaffungAktualisierbar() const override { return false; }
  int GetUebernehmbareStueckZahl() const override { return 0; }
  bool HasExtension() const override { return false; }
  void SetStueck(int stueck) override {  // its quantity has all that it sums: two pieces would be that twice
    Y_ZubehoerSumme::SetStueck(m_bezug.IsEmpty() ? stueck : std::min(stueck, 1));
  }
  IPosExtensionEntry* FindPosExtension(const Y_ID&) override { return nullptr; }
  bool UpdatePosExtension(const Y_ID&, const IPosExtensionEntry*) override { return false; }
  bool UpdatePosExtension(const Y_ID&, Y_ViewContainer&) override { return false; }

  // The accessories that it sums
  bool SetRefZubehoerTo(const IZubehoerEntry* zubehoer);  // it becomes like that one, and so do they all
  bool GetPosBezugsListe(Y_Kid_Array& ids) const override;
  bool GetPosBezugsListe(Y_PositionsListe& positionen) const override;  // the position of each
  // Whether its quantity, and that of each line of its parts list, can be added to the others: not in another unit
  bool CanSum(const Y_ZubehoerEntry& zubehoer, Y_Error& error) const;
  bool AddRefToZubehoer(const Y_ZubehoerEntry* zubehoer);  // false: it is listed already
  bool RemoveRefToZubehoer(const Y_ZubehoerEntry* zubehoer);
  bool AktualisiereMengen() override;
  void HoleMengenNach() override;  // also those of its parts

  bool DoAfterUpdate() override;
  bool DoAfterDelete() override;
  bool DoAfterUebernahme() override;
  // As if inserted, but it sums nothing.
  bool PrepareUebernahmeFromLv() { return Y_ArtikelPosition::AfterInsert(nullptr); }
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override { return Y_EntrySteps::TakeLvBezug(*this, entry); }
  bool ChangeIdTo(const Y_ID& kid) override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override {
    return RenewSumme(data, log, true);
  }

 protected:
  unsigned GetEditCells() const override { return EditAlle & ~(EditStueck | EditMenge); }
  void ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) override;  // its accessories follow
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void ArchiveFields(Y_Fields& f, Y_Archive&) override { SummenFields(f); }
  void ItemFields(Y_Fields& f) override { ArtikelItemFields(f); }
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;

 private:
  bool RunManager(bool (Y_SumZubehoerManager::*step)(Y_SumZubehoerEntry*));  // false: reported
  bool CollectZubehoer();
  bool AktualisiereSumZubehoerReferenzen();  // finds them anew when it has none
};
