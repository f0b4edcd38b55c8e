#pragma once
#include "lumo/postab/IPosTabEntry.h"

// A follow-up accessory: a line of the parts list that an accessory brings with it.
class IFolgeZubehoerEntry : public IPosTabEntry {
 public:
  Y_CLASSNAME(IFolgeZubehoerEntry)
  virtual bool IsInternesZubehoer() const = 0;
  virtual bool IsTechnikStueckListEntry() const = 0;
  virtual bool CanBeUsedForSummierteDarstellung() const = 0;
  virtual Y_LStringW GetPosNbrOwner() const = 0;
  virtual const IZubehoerEntry* GetOwnerSubPosition() const = 0;
  virtual IZubehoerEntry* GetOwnerSubPosition() = 0;
  virtual Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const = 0;   // in the price of its accessory
  virtual Y_Currency GetAusgewiesenenPreisAnteil(Y_LumoAnsicht ansicht) const = 0;  // shown beside it

  virtual void SetPreisDarstellung(const Y_LStringW& key) = 0;
  virtual bool SetPreisBasis(const Y_LStringW& key) = 0;
  virtual bool SetTextBasis(const Y_LStringW& key) = 0;
  virtual void SetInternesZubhoer(bool intern) = 0;
  virtual bool ResetSummiertesZubehoer() = 0;

  virtual std::unique_ptr<Y_FolgeZubehoerPreis> CreateFolgeZubehoerPreisBearbeiter(Y_LumoAnsicht ansicht,
                                                                                   int level) = 0;
  virtual std::unique_ptr<Y_FolgeZubehoerMenge> CreateFolgeZubehoerMengenBearbeiter(bool withSubPositions) = 0;
  virtual std::unique_ptr<Y_FolgeZubehoerZeit> CreateFolgeZubehoerZeitenBearbeiter() = 0;
  virtual std::unique_ptr<Y_FolgeZubehoerGewicht> CreateFolgeZubehoerGewichtBearbeiter() = 0;

  virtual std::unique_ptr<IFolgeZubehoerEntry> CreateCopy(IZubehoerEntry* owner) const = 0;  // keeps the id
  // The same: nothing is below it
  virtual std::unique_ptr<IFolgeZubehoerEntry> CreateCopyExceptSubPos(IZubehoerEntry* owner) const = 0;
};
