/*
 * Answers questions of the table about schemas, currency and settings by passing them on to its
 * owner. Nothing is kept here, so each call sees what the owner says at that moment. Without an
 * owner the answer is false or null.
 */
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"

const IPosTextSchema* Y_PosTab::GetPosTextSchema() const {
  return GetOwner() ? GetOwner()->GetPosTextSchema() : nullptr;
}
bool Y_PosTab::CanAdjustGpWaehrung() const { return GetOwner() && GetOwner()->CanAdjustGpWaehrung(); }
bool Y_PosTab::HasRabattSchema() const { return GetOwner() && GetOwner()->HasRabattSchema(); }
bool Y_PosTab::HasKalkulationsSchema() const { return GetOwner() && GetOwner()->HasKalkulationsSchema(); }
bool Y_PosTab::HasObjektKalkulationSettings() const { return GetOwner() && GetOwner()->HasObjektKalkulationSettings(); }

// Without an owner the schema stays as the caller passed it, so the result has to be looked at
// before the schema is read. True only says that there is an owner; whether it has such a schema
// is what HasRabattSchema tells.
bool Y_PosTab::GetRabattSchema(Y_Rabattschema& schema) const {
  if (GetOwner()) schema = GetOwner()->GetRabattEinstellungen().GetRabattSchema();
  return GetOwner() != nullptr;
}

bool Y_PosTab::GetKalkulationsSchema(Y_KalkSchema& schema) const {
  if (GetOwner()) schema = GetOwner()->GetKalkulationsSchema();
  return GetOwner() != nullptr;
}

bool Y_PosTab::GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const {
  if (GetOwner()) settings = GetOwner()->GetObjektKalkulationSettings();
  return GetOwner() != nullptr;
}

const Y_BelegEinstellung* Y_PosTab::GetBelegEinstForArtikel() const {
  return GetBelegEinstForKonstruktion(Y_BelegEinstellungen::GetTechnikKeyForArtikel());
}

const Y_BelegEinstellung* Y_PosTab::GetBelegEinstForKonstruktion(const Y_TechnikModulKey& key) const {
  return GetOwner() ? GetOwner()->GetEinstellungsDaten()->GetEinstellung(key) : nullptr;
}
