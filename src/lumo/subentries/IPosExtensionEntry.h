#pragma once
#include "lumo/postab/IPosTabEntry.h"

// An extension of a position: an attachment or a surcharge factor.
class IPosExtensionEntry : public IPosTabEntry {
 public:
  Y_CLASSNAME(IPosExtensionEntry)
  virtual bool IsIntern() const = 0;
  virtual bool UseFensterRabattierung() const = 0;        // follows the discount of its position
  virtual const Y_AnbauEntry* GetAnbauEntry() const = 0;  // null for another kind
  virtual Y_AnbauEntry* GetAnbauEntry() = 0;
  virtual const Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() const = 0;
  virtual Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() = 0;
  virtual int GetRang() const = 0;  // its place among the extensions of the position
  virtual Y_LStringW GetPosNbrOwner() const = 0;
  virtual const IPositionEntry* GetOwnerPosition() const = 0;
  virtual IPositionEntry* GetOwnerPosition() = 0;
  virtual Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const = 0;   // in the price of its position
  virtual Y_Currency GetAusgewiesenenPreisAnteil(Y_LumoAnsicht ansicht) const = 0;  // shown beside it

  virtual void SetPreisDarstellung(const Y_LStringW& key) = 0;
  virtual bool SetPreisBasis(const Y_LStringW& key) = 0;
  virtual bool SetTextBasis(const Y_LStringW& key) = 0;
  virtual void SetIntern(bool intern) = 0;

  virtual std::unique_ptr<Y_PosExtensionPreis> CreatePosExtensionPreisBearbeiter(Y_LumoAnsicht ansicht, int level) = 0;
  virtual std::unique_ptr<Y_PosExtensionMenge> CreatePosExtensionMengenBearbeiter() = 0;

  virtual std::unique_ptr<IPosExtensionEntry> CreateCopy(IPositionEntry* owner) const = 0;  // keeps the id
  // The same: nothing is below it
  virtual std::unique_ptr<IPosExtensionEntry> CreateCopyExceptSubPos(IPositionEntry* owner) const = 0;
};
