#pragma once
#include "lumo/import/YImportedEntry.h"

// A foreign add-on or surcharge. It has no accounts and groups, and is taxed like its position.
class Y_ImportedPosExtensionEntry : public Y_ImportedEntry<Y_PosExtensionEntry> {
  Y_ENTRY_KIND(ImportedPosExtensionEntry)
  explicit Y_ImportedPosExtensionEntry(IPositionEntry* owner)
      : Y_ImportedEntry(owner) {}  // to be loaded or copied into
  Y_ImportedPosExtensionEntry(const Y_ID& kid, IPositionEntry* owner) : Y_ImportedEntry(kid, owner) {}

  bool IsTechnikEntry() const override { return IsAnbauEntry(); }
  bool IsAnbauEntry() const override { return StandsFor(L"Y_AnbauEntry"); }
  bool IsZuschlagFaktorEntry() const override { return StandsFor(L"Y_ZuschlagFaktorEntry"); }
  bool UseFensterRabattierung() const override { return false; }
  int GetRang() const override;  // that of the class it stands for; 0 and reported for another
  X_Id GetAnbauId() const;       // by which an attachment and its surcharges know each other: YAnbauZuschlaege.h
  void SetAnbauId(const X_Id& anbau);

  Y_LStringW GetSortKz() const override { return {}; }
  Y_ID GetWarenGruppe() const override { return Y_KidFactory::GetKidKeinenEintrag(); }
  Y_ID GetProvision() const override { return Y_KidFactory::GetKidKeinenEintrag(); }
  Y_ID GetErloeskonto() const override { return Y_KidFactory::GetKidKeinenEintrag(); }
  Y_ID GetFibuKostenStelle() const override { return Y_KidFactory::GetKidKeinenEintrag(); }
  Y_ID GetIdMwstKey() const override;
  Y_ID GetIdMwst2Key() const override;
  void SetSortKz(const Y_LStringW&) override {}
  void SetWarenGruppe(const Y_ID&) override {}
  void SetProvision(const Y_ID&) override {}
  void SetErloeskonto(const Y_ID&) override {}
  void SetFibuKostenStelle(const Y_ID&) override {}
  void SetMwst(const Y_ID&) override {}
  void SetMwst2(const Y_ID&) override {}

 protected:
  unsigned GetEditCells() const override { return EditLangText | EditPreis; }
  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;
};
