#pragma once
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/YUnterEntryBasis.h"

extern template class Y_PosTabEntryBasis<IFolgeZubehoerEntry>;
extern template class Y_UnterEntryBasis<IFolgeZubehoerEntry, IZubehoerEntry>;

// The base of every line of the parts list of an accessory.
class Y_FolgeZubehoerEntry : public Y_UnterEntryBasis<IFolgeZubehoerEntry, IZubehoerEntry> {
  Y_CLASSNAME(Y_FolgeZubehoerEntry)

  bool IsFolgeZubehoer() const override { return true; }
  bool IsTechnikStueckListEntry() const override { return false; }
  bool IsInternesZubehoer() const override { return m_intern; }
  bool CanBeUsedForSummierteDarstellung() const override { return false; }
  void SetOwner(IZubehoerEntry* owner) override;
  const IZubehoerEntry* GetOwnerSubPosition() const override { return m_owner; }
  IZubehoerEntry* GetOwnerSubPosition() override { return m_owner; }
  const Y_PosTabEntryListe* GetMengenServer() const override { return &m_mengenServer; }
  virtual Y_Date GetLieferTermin() const { return m_lieferDatum; }
  int GetDrawModeStueck() const override { return DrawZweifachEingerueckt | GetDrawMode(); }

  // The line has no number of its own, and only master data give it an article number.
  void SetPosNbr(const Y_PosNummer&) override {}
  void SetPosNbr(const Y_LStringW&) override {}
  void SetArtikelNr(const Y_LStringW&) override {}
  void SetInternesZubhoer(bool intern) override;
  virtual void SetLieferTermin(const Y_Date& datum) { m_lieferDatum = datum; }
  bool ResetSummiertesZubehoer() override { return true; }

  // Editors
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_PosTabEntryMenge> CreateMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() override;
  std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() override;
  std::unique_ptr<Y_FolgeZubehoerPreis> CreateFolgeZubehoerPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_FolgeZubehoerMenge> CreateFolgeZubehoerMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_FolgeZubehoerZeit> CreateFolgeZubehoerZeitenBearbeiter() override;
  std::unique_ptr<Y_FolgeZubehoerGewicht> CreateFolgeZubehoerGewichtBearbeiter() override;

 protected:
  explicit Y_FolgeZubehoerEntry(IZubehoerEntry* owner);  // to be loaded or copied into
  Y_FolgeZubehoerEntry(const Y_ID& kid, IZubehoerEntry* owner);
  void SetEmpty();  // with a sales price that is shown

  void BaseFields(Y_Fields& f, Y_Archive& archive) override;  // from version 13; a kind reads older ones itself

  // Nothing is offset into an accessory that is hidden or suppressed.
  bool ChangePreisDarstellungTo(const Y_AtZubehoerPreisDarst& darstellung) override;
  Y_AtZubehoerPreisDarst GetInterneDarstellung() const override;
  bool ChangeInterneZubehoerDarstellungTo(bool intern) { return ChangeInternTo(intern); }
  Y_AtLumoSymbol GetPreisSymbol(bool verrechnet) const override;

 private:
  Y_PosTabEntryListe m_mengenServer;  // the accessory alone
};
