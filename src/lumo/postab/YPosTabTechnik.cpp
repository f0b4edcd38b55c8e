/*
 * Lists the technique keys that the constructions of a position table use, for forms and for
 * modules. Both methods share CollectKeys() and differ in the getter that they pass to it.
 */
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"

namespace {

// Each key once, whatever the class of the module
template <class Key, class GetKey>
bool CollectKeys(const Y_PosTab& posTab, Y_ObjArray<Key>& keys, GetKey getKey) {
  keys.RemoveAll();
  for (const IPositionEntry* zeile : posTab) {
    const auto* const konstruktion = dynamic_cast<const Y_KonstruktionsEntry*>(zeile);
    if (!konstruktion) continue;
    Key key = (konstruktion->*getKey)();
    // Cleared before the comparison, so that two keys which differ in nothing but the class become
    // one. The keys handed out therefore carry no class.
    key.SetModulClass({});
    keys.AddIfNew(std::move(key));
  }
  return true;
}

}  // namespace

bool Y_PosTab::GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const {
  return CollectKeys(*this, keys, &Y_KonstruktionsEntry::GetFormKey);
}

bool Y_PosTab::GetContainedTechnikModulKeys(Y_TechnikModulKeyList& keys) const {
  return CollectKeys(*this, keys, &Y_KonstruktionsEntry::GetTechnicKey);
}
