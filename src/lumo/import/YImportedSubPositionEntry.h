/*
 * Lets a foreign accessory answer kind questions by the class name from its line, and adds the
 * keys, reading and insertion steps of its level.
 */
#pragma once
#include "lumo/import/YImportedEntry.h"

// A foreign accessory.
class Y_ImportedSubPositionEntry : public Y_ImportedEntry<Y_SubPositionEntry> {
  Y_ENTRY_KIND(ImportedSubPositionEntry)
  explicit Y_ImportedSubPositionEntry(IPositionEntry* owner) : Y_ImportedEntry(owner) {}  // to be loaded or copied into
  Y_ImportedSubPositionEntry(const Y_ID& kid, IPositionEntry* owner) : Y_ImportedEntry(kid, owner) {}

  bool IsTechnikEntry() const override { return IsTechnikZubehoerEntry(); }
  bool IsFreeZubehoerEntry() const override { return StandsFor(L"Y_FreeZubehoerEntry"); }
  bool IsTechnikZubehoerEntry() const override { return StandsFor(L"Y_TechnikZubehoerEntry"); }
  bool DoAfterDelete() override { return GetPosTab() != nullptr; }  // false: it was in no table

 protected:
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  // Replaces the list of the base class, hence the repeated keys. A line without zub is turned
  // down before its quantity or price is read.
  Y_String_Array GetRequiredKeys() const override { return {L"stk", L"nr", L"zub", L"intern"}; }
  bool ReadLevelData(const Y_StammdatenLeser& leser, Y_Error& error) override;
};
