#pragma once
#include "lumo/fwd.h"
#include "platform/core/YListPos.h"
#include "platform/core/YObject.h"

// Which level a new highest number counts up. Others may be stored: -2 to -5 name the level, the rest mean the deepest.
enum At_PosNrInkrMode : std::int32_t { InkrAus = 0, InkrErsteEbene = 1, InkrTiefsteEbene = 2 };

// Gives the entries of one numbering scheme their numbers.
class IPosNummerAgent : public IObject {
  Y_CLASSNAME(IPosNummerAgent)
  virtual bool IsLastPosNbr(Y_ListPos pos) const = 0;  // no position of the scheme follows
  virtual Y_PosNummer GetInitialPosNbr() = 0;
  // A number between those of the entry's neighbours in the list where it stands. While numbering is off: unchanged.
  virtual bool CreatePosNbr(IPosTabEntry* entry, Y_PosNummer& nummer) = 0;
  virtual At_PosNrInkrMode GetInkrMode() const = 0;
  virtual void SetInkrMode(At_PosNrInkrMode mode) = 0;
  virtual bool ValidatePosNbr(const Y_LStringW& text) const = 0;  // neither empty nor too long for the document
  virtual bool CheckForUniquePosNbr(const IPosTabEntry* entry, const Y_LStringW& text) const = 0;  // no other has it
  virtual std::unique_ptr<IPosNummerAgent> Clone() const = 0;
};
