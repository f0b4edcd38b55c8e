#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YError.h"

// Finds out what is wrong with the one entry that it visits; a variant answers for its construction, which is no line
// of the table. False: the check itself failed, see the error.
class Y_PosTabErrorChecker : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabErrorChecker)
  explicit Y_PosTabErrorChecker(Y_PosTabEntryError* fehler);  // empties them, and puts its findings there
  const Y_Error& GetError() const { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool CheckPosNbr(const IPosTabEntry& position);  // false: it is in no document
  bool CheckPreis(const IPosTabEntry& entry);
  void CheckBezuege(const IPositionEntry& summe, const Y_LStringW& key);

  Y_PosTabEntryError& m_fehler;
  Y_Error m_error;
};
