#pragma once
#include "lumo/entries/YEntryKind.h"

// The base of the lines that arrange a document and sell nothing: texts, page breaks and subtotals. They have no
// article, and no pieces that could be passed on.
class Y_LayoutEntry : public Y_EntryKind<Y_PositionEntry> {
 public:
  bool SupportsMietPreise() const override { return false; }
  bool SupportsDienstleistung() const override { return false; }
  bool SupportsSplitting() const override { return false; }
  bool SupportsPosUebernahme() const override { return false; }
  bool SupportsTextUebernahme() const override { return true; }
  bool SupportsPositionsBezug() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return false; }
  bool IsAnBAUebergebbar() const override { return false; }
  bool IsUebergebbar() const override { return false; }
  bool IsBeschaffbar() const override { return false; }
  bool IsLieferbar() const override { return false; }
  bool IsSplittbar() const override { return false; }
  bool IsAusVorgBelegUebernommen() const override { return false; }
  bool IsAusRefBelegUebernommen() const { return false; }
  bool IsInBeschaffungAktualisierbar() const override { return false; }
  int GetUebernehmbareStueckZahl() const override { return 0; }
  Y_LStringW GetAuswertBasisBez() const override { return {}; }
  bool FillBerModus(Y_BerModus&) const override { return true; }  // in formulas it counts as zero

  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  void GetReport(Y_Report& report) const;

  bool ChangePreisBasisTo(const Y_LStringW& key) { return SetPreisBasis(key); }  // it stays as it is
  bool DoAfterUebernahme() override;
  bool CopyFromExceptSubPos(const IPosTabEntry* other) override { return CopyFrom(other); }
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;  // its number and its texts

 protected:
  explicit Y_LayoutEntry(Y_PosTab* posTab) : Y_EntryKind(posTab) {}
  Y_LayoutEntry(const Y_ID& kid, Y_PosTab* posTab);

  virtual Y_AtPosTabEntryArt GetEntryArt() const = 0;
  unsigned GetModes() const override { return 0; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
  unsigned GetEditCells() const override { return EditPosNbr | EditLangText; }
};
