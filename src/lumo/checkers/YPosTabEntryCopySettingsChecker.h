#pragma once
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"

// A copy, maybe from another document, gets the languages and accounts of its table and keeps what the settings say.
class Y_PosTabEntryCopySettingsChecker : public Y_PosTabEntryBaseSettingsChecker {
  Y_CLASS(Y_PosTabEntryCopySettingsChecker)
  explicit Y_PosTabEntryCopySettingsChecker(Y_PosTab* ziel) : Y_PosTabEntryBaseSettingsChecker(0, ziel) {}
  bool DoWork(IPosTabEntry* entry, const Y_LumoCopySettings& settings, const Y_PosTab* herkunft = nullptr);

 private:
  Kinds GetForbiddenKinds() const override { return SumZubehoerEntry | SumFolgeZubehoerEntry | KonstruktionsVarEntry; }
  bool Prepare(IPosTabEntry& entry, Kinds kind) override;
  void PreparePosition(IPositionEntry& position, Kinds kind) const;
  void AdaptLangText(IPosTabEntry& entry) const;
  void RenewAccounts(IPosTabEntry& entry) const;
  bool StaysAlternativ(const IPosTabEntry& entry, Kinds kind) const;
  Y_LumoCopySettings m_settings;
  const Y_PosTab* m_herkunft = nullptr;
};
