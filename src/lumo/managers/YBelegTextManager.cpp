#include "lumo/managers/YBelegTextManager.h"

#include "lumo/documents/YBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YStored.h"
#include "platform/rich/YRTFTextForm.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YXFieldValueFiller.h"

const Y_FieldContainerDef* Y_BelegTextManager::GetDef() {
  const Y_FieldContainerDef* def = Y_Beleg::GetFieldContainerDefVorNachtext(m_workSpace);
  if (!def) YFail(m_error, L"STD_ERROR", {L"Y_Beleg::GetFieldContainerDefVorNachtext() == NULL"});
  return def;
}

bool Y_BelegTextManager::CreateText(const IBeleg* beleg, IRTFStream& text, const IFormatContext* context) {
  m_beleg = beleg;
  if (!beleg) return false;
  if (!beleg->GetContainedTechnikFormKeys(m_formKeys))
    return YFail(m_error, L"STD_ERROR", {L"Y_Beleg::GetContainedTechnikFormKeys() == False"});
  const Y_FieldContainerDef* def = GetDef();
  Y_FieldContainer felder;
  if (!def || !Y_RTFTextHelper::EnumContainedUserFieldsByKey(text, *def, felder, m_error)) return false;
  Y_FieldContainerInfo info(context);
  for (Y_FieldContainerItem& feld : felder)
    if (!FillModulField(feld, info)) return false;
  return Y_RTFTextHelper::InsertFieldsByKey(text, felder, context, m_error);
}

bool Y_BelegTextManager::FillTextMarken(const IBeleg* beleg, IRTFStream& text, const IFormatContext* context) {
  constexpr int entferneUnbekannte = 1;
  const Y_FieldContainerDef* def = GetDef();
  Y_FieldContainerInfo info(context);
  return beleg && def &&
         Y_TextMarkenFueller::GetTextMitGefuelltenMarken(text, *beleg, *def, &info, entferneUnbekannte, m_error);
}

Y_LStringW Y_BelegTextManager::GetLastKeyPart(const Y_LStringW& key) {
  Y_LStringW head, rest = key;
  while (Y_FieldContainerItem::SplitKey(rest, head, rest)) continue;
  return rest;
}

bool Y_BelegTextManager::FillModulField(Y_FieldContainerItem& item, Y_FieldContainerInfo& info) {
  // The document fills more marks than its definition offers: those of the clerk, say.
  if (m_beleg->FillFieldContainer(item.GetKeyPath(), item, &info)) return true;
  const IBelegTextSchema* schema = m_beleg->GetBelegTextSchema();
  if (!schema) return YFail(m_error, L"ERF_ERR_BELEGTEXTSCHEMA_MISSING");
  m_modulName = GetLastKeyPart(item.GetKeyPath());
  const Y_ArchiveRef stored = schema->GetFormulare().GetArchive(GetFormularKey(m_modulName));
  if (!stored) return YFail(m_error, L"ERF_ERR_BELEGTEXTFORMULAR_NOT_FOUND", {m_modulName});

  m_textMarkenBaum.reset();
  m_modulFormKeys = m_formKeys;
  std::erase_if(m_modulFormKeys,
                [&](const Y_TechnikFormKey& key) { return key.GetModulName().CompareNoCase(m_modulName) != 0; });
  if (m_modulFormKeys.IsEmpty()) return true;  // nothing in the document comes from that module

  Y_Archive form(*stored);
  IRTFStream text;
  if (!Process(form, info.GetFormatContext(), text) || (m_textMarkenBaum && !*m_textMarkenBaum)) return false;
  item.GetValue().SetRTFTextValue(text);
  return true;
}

bool Y_BelegTextManager::FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo*) {
  if (!GetFormatContext()) return false;
  if (!m_textMarkenBaum) m_textMarkenBaum = FetchTextMarkenBaum(GetFormatContext()->GetISOLanguageCode());
  return *m_textMarkenBaum && Y_XFieldValueFiller(**m_textMarkenBaum).FillItem(item, item.GetKeyPath());
}

bool Y_BelegTextManager::AddModulTexte(Y_ExchangeItemClass& anfrage, const Y_LStringW& modul, const Y_LStringW& isoCode,
                                       Y_Error& error) {
  const ISprache* const sprache = YGetSpracheServer().GetSpracheByIsoCode(isoCode);
  Y_StringKeyValueMap texte;
  if (!sprache) return YFail(error, L"YSCREEN_ERR_LANG_NOT_AVAILABLE", {isoCode});
  if (!sprache->GetModulTexte(modul, texte)) return YFail(error, L"ERF_ERR_MODUL_SPRACHTEXT_MISSING", {modul, isoCode});
  anfrage.AddItem(L"modulname", modul);
  anfrage.AddItem(L"gp_sprachcode", isoCode);
  anfrage.AddItem(L"gp_sprachtexte", X_Blob(YStored(texte)));
  return true;
}

std::unique_ptr<Y_ExchangeItemClass> Y_BelegTextManager::FetchTextMarkenBaum(const Y_LStringW& isoSprache) {
  Y_ExchangeItemClass request(L"service_data");
  if (!AddModulTexte(request, m_modulName, isoSprache, m_error)) return nullptr;
  AddModulSektionen(request);
  Y_String_Set benutzte;
  GetForm()->EnumUsedFields(benutzte);
  auto& felder = request.AddNew<Y_ExchangeItemSequence>(L"usedfields");
  for (const Y_LStringW& key : benutzte) felder.AddItem(L"field", key);

  Y_LumoServiceCallProcessor gateway(Y_LumoHelper::GetDefaultWorkSpace());
  Y_ExchangeContainerInfo info;
  if (!gateway.ProcessInputsvcServiceCall(GetServiceName(), request, &info)) YReportError(gateway.GetError());
  return gateway.ExtractAnswer();
}

void Y_BelegTextManager::AddModulSektionen(Y_ExchangeItemClass& request) const {
  auto& sektionen = request.AddNew<Y_ExchangeItemSequence>(L"modulsektion_liste");
  for (const Y_TechnikFormKey& key : m_modulFormKeys) {
    const Y_BelegEinstellung* einstellung = m_beleg->GetEinstellungsDaten()->GetEinstellung(key);
    if (!einstellung) continue;
    auto& sektion = sektionen.AddNew<Y_ExchangeItemClass>(L"modulsektion_class");
    sektion.AddItem(L"modulsektion", key.GetSection());
    sektion.AddItem(L"modulclass", key.GetModulClass());
    sektion.AddItem(L"grunddaten", X_Blob(einstellung->GetGrunddaten().GetDatenBlob()));
  }
}

Y_LStringW Y_BelegVorTextManager::GetFormularKey(const Y_LStringW& modulName) const {
  return Y_BelegTextMarken::GetKeyForVortextForm(Y_TechnikFormKey(modulName));
}

Y_LStringW Y_BelegNachTextManager::GetFormularKey(const Y_LStringW& modulName) const {
  return Y_BelegTextMarken::GetKeyForNachtextForm(Y_TechnikFormKey(modulName));
}
