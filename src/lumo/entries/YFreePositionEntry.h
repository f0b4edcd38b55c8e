#pragma once
#include "lumo/entries/YEntryKind.h"

// A position that is nothing but what the user types: text, pieces, quantity and price. Credit notes have them.
class Y_FreePositionEntry : public Y_EntryKind<Y_PositionEntry> {
  Y_ENTRY_KIND(FreePositionEntry)
  explicit Y_FreePositionEntry(Y_PosTab* posTab) : Y_EntryKind(posTab) {}  // to be loaded or copied into
  Y_FreePositionEntry(const Y_ID& kid, Y_PosTab* posTab);
  Y_FreePositionEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode);  // outside any document

  bool SupportsMietPreise() const override { return false; }
  bool SupportsDienstleistung() const override { return false; }
  bool SupportsSplitting() const override { return false; }
  bool SupportsPosUebernahme() const override { return false; }
  bool SupportsKomplettUebernahme() const override { return false; }
  bool SupportsPositionsBezug() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return false; }

  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  bool ChangePreisBasisTo(const Y_LStringW& key) { return SetPreisBasis(key); }  // it stays as it is
  bool CopyFromExceptSubPos(const IPosTabEntry* other) override { return CopyFrom(other); }
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;

 protected:
  unsigned GetModes() const override { return ModeHandPreis | ModeFormular | ModeHandText; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
  void SetPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis) override {
    SetVerkaufsPreisIntern(ansicht, preis);
  }

 private:
  void InitOnePiece();
};
