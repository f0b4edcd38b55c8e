#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"

// Gives an entry that came from another document, and those below it, VAT keys that the new document knows.
class Y_PosTabMwstSettingsChecker : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabMwstSettingsChecker)
  explicit Y_PosTabMwstSettingsChecker(const Y_MwstSettings* settings) : m_settings(settings) {}
  static void Tell(const IPosTabEntry& entry, Y_Error& hinweise);  // the user, which of its keys were replaced, if any

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool CheckMwstKeys(IPosTabEntry& entry) const;

  const Y_MwstSettings* const m_settings;  // null: every check fails
};
