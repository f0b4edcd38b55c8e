#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"

// GetPosTextSchema and the like: the answer of the document to the same question
#define Y_FRAGE(Antwort, Name) \
  Antwort Y_PosTab::Name() const { return GetOwner() ? GetOwner()->Name() : std::type_identity_t<Antwort>(); }
Y_FRAGE(const IPosTextSchema*, GetPosTextSchema)
Y_FRAGE(bool, CanAdjustGpWaehrung)
Y_FRAGE(bool, HasRabattSchema)
Y_FRAGE(bool, HasKalkulationsSchema)
Y_FRAGE(bool, HasObjektKalkulationSettings)
#undef Y_FRAGE

bool Y_PosTab::GetRabattSchema(Y_Rabattschema& schema) const {
  if (GetOwner()) schema = GetOwner()->GetRabattEinstellungen().GetRabattSchema();
  return GetOwner() != nullptr;
}

bool Y_PosTab::GetKalkulationsSchema(Y_KalkSchema& schema) const {
  if (GetOwner()) schema = GetOwner()->GetKalkulationsSchema();
  return GetOwner() != nullptr;
}

bool Y_PosTab::GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const {
  if (GetOwner()) settings = std::as_const(*GetOwner()).GetObjektKalkulationSettings();
  return GetOwner() != nullptr;
}

const Y_BelegEinstellung* Y_PosTab::GetBelegEinstForArtikel() const {
  return GetBelegEinstForKonstruktion(Y_BelegEinstellungen::GetTechnikKeyForArtikel());
}

const Y_BelegEinstellung* Y_PosTab::GetBelegEinstForKonstruktion(const Y_TechnikModulKey& key) const {
  return GetOwner() ? GetOwner()->GetEinstellungsDaten()->GetEinstellung(key) : nullptr;
}
