#pragma once
#include "lumo/postab/IPosTabEntry.h"

// An accessory under a position. It owns its follow-up accessories, the lines of its parts list.
class IZubehoerEntry : public IPosTabEntry {
 public:
  Y_CLASSNAME(IZubehoerEntry)
  virtual bool IsInternesZubehoer() const = 0;
  virtual bool IsTechnikZubehoerEntry() const = 0;
  virtual bool ContainsImportedEntrys() const = 0;
  virtual bool ContainsServiceBasedEntrys() const = 0;
  virtual bool ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const = 0;
  virtual bool CanBeUsedForSummierteDarstellung() const = 0;
  virtual Y_LStringW GetPosNbrOwner() const = 0;
  virtual const IPositionEntry* GetOwnerPosition() const = 0;
  virtual IPositionEntry* GetOwnerPosition() = 0;
  virtual const Y_FolgeZubehoerListe* GetFolgeZubehoerListe() const = 0;
  virtual Y_FolgeZubehoerListe* GetFolgeZubehoerListe() = 0;
  virtual Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const = 0;   // in the price of its position
  virtual Y_Currency GetAusgewiesenenPreisAnteil(Y_LumoAnsicht ansicht) const = 0;  // shown beside it

  virtual void SetPreisDarstellung(const Y_LStringW& key) = 0;
  virtual bool SetPreisBasis(const Y_LStringW& key) = 0;
  virtual bool SetTextBasis(const Y_LStringW& key) = 0;
  virtual void SetInternesZubhoer(bool intern) = 0;
  virtual bool ResetSummiertesZubehoer() = 0;

  virtual std::unique_ptr<Y_ZubehoerPreis> CreateZubehoerPreisBearbeiter(Y_LumoAnsicht ansicht, int level) = 0;
  virtual std::unique_ptr<Y_SubPositionMenge> CreateZubehoerMengenBearbeiter(bool withSubPositions) = 0;
  virtual std::unique_ptr<Y_SubPositionsZeit> CreateZubehoerZeitenBearbeiter() = 0;
  virtual std::unique_ptr<Y_SubPositionsGewicht> CreateZubehoerGewichtBearbeiter() = 0;

  // Follow-up accessories. An Update copies or reads into the one that is there, an Exchange replaces it.
  virtual bool AppendFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry> entry) = 0;
  virtual bool InsertFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry> entry, const Y_ID& before) = 0;
  virtual bool DeleteFolgeZubehoer(const Y_ID& kid) = 0;
  virtual bool UpdateFolgeZubehoer(const Y_ID& kid, const IFolgeZubehoerEntry* source) = 0;
  virtual bool UpdateFolgeZubehoer(const Y_ID& kid, Y_ViewContainer& row) = 0;
  virtual bool ExchangeFolgeZubehoer(const Y_ID& kid, std::unique_ptr<IFolgeZubehoerEntry> entry) = 0;
  virtual void RemoveAllFolgeZubehoere() = 0;
  virtual IFolgeZubehoerEntry* FindFolgeZubehoer(const Y_ID& kid) = 0;  // null: none
  virtual bool HandleMengenChangeEffectOnSubPositions() = 0;            // asked once, before the quantity changes

  virtual std::unique_ptr<IZubehoerEntry> CreateCopy(IPositionEntry* owner) const = 0;  // keeps the id
  virtual std::unique_ptr<IZubehoerEntry> CreateCopyExceptSubPos(IPositionEntry* owner) const = 0;
};
