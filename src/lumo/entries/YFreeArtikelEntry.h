#pragma once
#include "lumo/entries/YFreeKind.h"

// A position whose article the user describes and prices himself.
class Y_FreeArtikelEntry : public Y_FreeKind<Y_ArtikelPosition> {
  Y_ENTRY_KIND(FreeArtikelEntry)
  explicit Y_FreeArtikelEntry(Y_PosTab* posTab) : Y_FreeKind(posTab) {}  // to be loaded or copied into
  Y_FreeArtikelEntry(const Y_ID& kid, Y_PosTab* posTab);
  Y_FreeArtikelEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode);  // outside any document

  bool IsFreeArtikelEntry() const override { return true; }
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;

 protected:
  unsigned GetModes() const override {
    return (ModeAlle & ~(ModeFormular | ModeMengenFormel | ModeTeilMengen)) | ModeMasseMitAnzahl;
  }
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
};
