/*
 * Takes an article position through insertion into a table, deletion and takeover, and fills it
 * from an Lv entry or with accessories from its parts list. The position's own steps come first
 * and its accessories follow; on insertion and takeover, a failed step of the position keeps the
 * accessories from being handled.
 */
#include "lumo/entries/YArtikelPosition.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YPositionEntryManager.h"
#include "lumo/postab/YPosTab.h"

const Y_BelegEinstellung* Y_ArtikelPosition::GetBelegEinstellung() const {
  // Null for an entry outside a table, so callers must be ready for that.
  return m_posTab ? m_posTab->GetBelegEinstForArtikel() : nullptr;
}

bool Y_ArtikelPosition::EnterTable(const Y_LumoCopySettings* copy) {
  // Numbering, schemas and m_mwst keys run in this order, and a failure skips the rest.
  return Y_EntrySteps::NumberPositionThreefold(*this, copy) && Y_EntrySteps::ApplySchemata(*this, copy) &&
         Y_EntrySteps::ResolveMwst(*this);
}

bool Y_ArtikelPosition::AfterInsert(const Y_LumoCopySettings* copy) {
  // The sums are joined before the position is numbered and priced by EnterTable; DoAfterDelete
  // undoes this with LeaveSumPositionen.
  Y_EntrySteps::JoinSumPositionen(*this);
  return EnterTable(copy) && Y_EntrySteps::AfterInsert(m_zubehoere, copy);
}

bool Y_ArtikelPosition::DoAfterDelete() {
  Y_EntrySteps::LeaveSumPositionen(*this);
  return Y_EntrySteps::AfterDelete(m_zubehoere);
}

bool Y_ArtikelPosition::DoAfterUebernahme() {
  return Y_EntrySteps::NumberPosition(*this, true) && Y_EntrySteps::CheckMwstAfterUebernahme(*this) &&
         Y_EntrySteps::AfterUebernahme(m_zubehoere);
}

bool Y_ArtikelPosition::CopyFromLvTabEntry(const ILvTabEntry* entry) {
  if (!entry) return false;
  Y_EntrySteps::TakeLvBezug(*this, *entry, true);
  return Y_EntrySteps::TakeLvMenge(*this, *entry, false);  // in any unit
}

bool Y_ArtikelPosition::CreateZubehoer(const Y_StammdatenLeser& leser) {
  Y_PositionEntryManager manager(this);
  // Check receives the manager's error along with the result, so a failure ends the reading chain
  // that called this step.
  return leser.Check(manager.CreateSubPositionsFromStueckliste(&leser.Data(), leser.Log()), manager.GetError());
}
