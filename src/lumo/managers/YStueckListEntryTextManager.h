#pragma once
#include "lumo/entries/YFolgeZubehoerEntryTextManager.h"

// The long text of plain and technical lines of a parts list.
class Y_StueckListEntryTextManager : public Y_FolgeZubehoerEntryTextManager {
  Y_CLASS(Y_StueckListEntryTextManager)
  using Y_FolgeZubehoerEntryTextManager::Y_FolgeZubehoerEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
  std::optional<Technik> GetTechnik() const override;
};
