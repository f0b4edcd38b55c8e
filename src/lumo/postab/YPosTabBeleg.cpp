#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"

// GetPosTextSchema and the like: the answer of the document to the same question
#define Y_FRAGE(Antwort, Name) \
  Antwort Y_PosTab::Name() const { return m_owner ? m_owner->Name() : std::type_identity_t<Antwort>(); }
Y_FRAGE(Y_LStringW, GetGpIsoSprachCode)
Y_FRAGE(Y_LStringW, GetMandantenIsoSprachCode)
Y_FRAGE(const IRegionalschema*, GetGpRegschema)
Y_FRAGE(const IRegionalschema*, GetMandantenRegschema)
Y_FRAGE(const IPosTextSchema*, GetPosTextSchema)
Y_FRAGE(bool, CanAdjustGpWaehrung)
Y_FRAGE(bool, HasRabattSchema)
Y_FRAGE(bool, HasKalkulationsSchema)
Y_FRAGE(bool, HasObjektKalkulationSettings)
#undef Y_FRAGE

const Y_Waehrung* Y_PosTab::GetGpWaehrung() const { return m_owner ? &m_owner->GetGpWaehrung() : nullptr; }
const Y_Waehrung* Y_PosTab::GetMandantenWaehrung() const {
  return m_owner ? &m_owner->GetMandantenWaehrung() : nullptr;
}
const Y_MwstSettings* Y_PosTab::GetMwstSettings() const {
  return m_owner ? &std::as_const(*m_owner).GetMwstSettings() : nullptr;
}

const Y_RabattEinstellungen* Y_PosTab::GetRabattEinstellungen() const {
  return m_owner ? &m_owner->GetRabattEinstellungen() : nullptr;
}

Y_LStringW Y_PosTab::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenIsoSprachCode() : GetGpIsoSprachCode();
}

const IRegionalschema* Y_PosTab::GetRegschema(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenRegschema() : GetGpRegschema();
}

const Y_Waehrung* Y_PosTab::GetWaehrung(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenWaehrung() : GetGpWaehrung();
}

Y_FormatContext Y_PosTab::GetFormatContext(Y_LumoAnsicht ansicht) const {
  return Y_FormatContext(GetRegschema(ansicht), GetIsoSprachCode(ansicht));
}

bool Y_PosTab::GetRabattSchema(Y_Rabattschema& schema) const {
  if (m_owner) schema = m_owner->GetRabattEinstellungen().GetRabattSchema();
  return m_owner != nullptr;
}

bool Y_PosTab::GetKalkulationsSchema(Y_KalkSchema& schema) const {
  if (m_owner) schema = m_owner->GetKalkulationsSchema();
  return m_owner != nullptr;
}

bool Y_PosTab::GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const {
  if (m_owner) settings = std::as_const(*m_owner).GetObjektKalkulationSettings();
  return m_owner != nullptr;
}

const Y_BelegEinstellung* Y_PosTab::GetBelegEinstForArtikel() const {
  return GetBelegEinstForKonstruktion(Y_BelegEinstellungen::GetTechnikKeyForArtikel());
}

const Y_BelegEinstellung* Y_PosTab::GetBelegEinstForKonstruktion(const Y_TechnikModulKey& key) const {
  const Y_BelegEinstellungen* const einstellungen = m_owner ? m_owner->GetEinstellungsDaten() : nullptr;
  return einstellungen ? einstellungen->GetEinstellung(key) : nullptr;
}
