#pragma once
#include "lumo/entries/YArtikelKind.h"

// The base of the positions that stand for a sales article: plain, technical, free and summed ones.
class Y_ArtikelPosition : public Y_ArtikelKind<Y_PositionEntry> {
 public:
  const Y_BelegEinstellung* GetBelegEinstellung() const override;  // that for articles
  bool DoAfterDelete() override;
  bool DoAfterUebernahme() override;
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;  // its short text, its long text and its quantity

 protected:
  using Y_ArtikelKind::Y_ArtikelKind;
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  bool EnterTable(const Y_LumoCopySettings* copy);      // numbers, schemes and VAT keys of the position alone
  bool CreateZubehoer(const Y_StammdatenLeser& leser);  // from the parts list
};
