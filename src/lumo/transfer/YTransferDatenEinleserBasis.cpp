/*
 * Checks received transfer data before it is taken over: its version, the lists it must contain,
 * currency, language and partner, and whether its technique keys are supported. Faults are
 * collected in m_error, while the return value says whether the import may go on. The two can
 * differ, because the user may accept a deviating currency or language. CheckVersion reads from
 * m_quelle and leaves the version in m_datenVersion; answers about technique keys are kept in
 * m_technikKeys.
 */
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/calc/YTransferBelegHeader.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

using Basis = Y_TransferDatenEinleserBasis;

bool Basis::ValidateTransferData(const Y_ExchangeItemClass* daten, const Y_PositionsImportValidationContext& context) {
  if (!daten) return false;
  // All three values are fetched before the first is judged, so every missing one is reported in a
  // single run.
  const Y_ExchangeValue* const sprache = YRequiredValue(*daten, L"ma_isosprachcode", &m_error);
  const Y_ExchangeValue* const waehrung = YRequiredValue(*daten, L"ma_isocode", &m_error);
  const Y_ExchangeValue* const stellen = YRequiredValue(*daten, L"ma_nachkommastellen", &m_error);
  if (!sprache || !waehrung || !stellen) return false;

  // Deviations are gathered apart from m_error, which may hold older entries; only so can the end
  // tell whether this check found one.
  Y_Error anders;
  const Y_Waehrung& eigene = context.MandantenWaehrung;
  if (eigene.GetIsoCode() != waehrung->GetStringValue())
    anders.AddTailErrKey(L"ERF_ERR_WAEHRUNG_MISMATCH", {eigene.GetIsoCode(), waehrung->GetStringValue()});
  if (eigene.GetNkStellen() != stellen->GetInt32Value())
    anders.AddTailErrKey(L"ERF_ERR_WAEHRUNG_NK_MISMATCH",
                         {MakeString(eigene.GetNkStellen()), stellen->GetStringValue()});
  // The language code is compared without regard to case, so "de" and "DE" agree.
  if (context.MandantenIsoSprachCode.CompareNoCase(sprache->GetStringValue()) != 0)
    anders.AddTailErrKey(L"ERF_ERR_SPRACHCODE_MISMATCH", {context.MandantenIsoSprachCode, sprache->GetStringValue()});
  // Noted before the user is asked, and kept if he agrees. After a true answer m_error may
  // therefore hold entries.
  m_error.AddTailError(anders);
  return anders.IsEmpty() || HandleValidationFault(L"ERF_ERR_TRANSFERBELEG_MISMATCH", L"USER_QUESTION_DO_IMPORT_BELEG");
}

bool Basis::ValidateTransferData(const Y_ExchangeItemClass* daten, const Y_TransferBelegHeader& header,
                                 const Y_BelegImportValidationContext& context) {
  if (!ValidateTransferData(daten, context.Positionen)) return false;
  // The partner counts only if the header asks for it. A wrong one ends the import without a
  // question, unlike a deviating currency.
  if (!header.PartnerPruefen || context.KundenNummer.CompareNoCase(header.GetGpNummer()) == 0) return true;
  return YFail(m_error, L"ERF_ERR_GP_MISMATCH", {context.KundenNummer, header.GetGpNummer()});
}

bool Basis::CheckVersion(const Y_LStringW& key, int neueste) {
  const Y_ErrorHandlerCookie cookie(m_error);
  // Without a source the version is -1. The member is overwritten on failure too, so it is usable
  // only after a true answer.
  m_datenVersion = m_quelle ? m_quelle->CheckVersionRange(key, 1, neueste) : -1;
  return m_datenVersion > 0;
}

const Y_ExchangeItemSequence* Basis::RequireZeilen(const Y_ExchangeItemClass& item, const Y_LStringW& name) {
  const Y_ExchangeItemSequence* const liste = YRequiredSequence(item, name, &m_error);
  if (!liste) return nullptr;
  const auto istWeitere = [&](const auto& teil) {
    const Y_ExchangeNode* const node = teil->GetExchangeNode();
    // A second list of the same name makes the data ambiguous and is refused, but an empty one
    // does no harm and is let through.
    return node && node != liste && node->Equals(name) && node->GetCount() > 0;
  };
  if (std::ranges::any_of(item, istWeitere)) {
    m_error.AddTailErrKey(L"YCORE_ERR_XITEM_KEY", {name, item.GetName()});
    return nullptr;
  }
  // Callers may treat each row as a class item, because one row of another kind rejects the whole
  // list. Only the first such row is reported; an empty list passes.
  const auto text = std::ranges::find_if(*liste, [](const auto& zeile) { return !YItemClass(zeile.get()); });
  if (text == liste->end()) return liste;
  m_error.AddTailErrKey(L"YCORE_ERR_XITEM_INCOMPLETE", {YExcerpt((*text)->GetName())});
  return nullptr;
}

bool Basis::HandleValidationFault(const Y_LStringW& errorKey, const Y_LStringW& questionKey) {
  const Y_Resource& texte = *YGetResource();
  Y_Message frage = Y_Message::Frage(L"CAPTION_LUMO_MSG", texte.GetText(errorKey) + L"\n" + texte.GetText(questionKey));
  // Waits for the user; any answer but yes counts as a refusal.
  return Y_Model_Basis::ShowMessage(frage) == Y_Message::AntwortJa;
}

bool Basis::IsTechnikKeySupported(const Y_TechnikModulKey& key) {
  // A new key is entered as false and then gets the answer of the service. Refusals are kept as
  // well, so the service is asked once for each key.
  const auto [antwort, neu] = m_technikKeys.try_emplace(key.ToString());
  if (neu)
    antwort->second = Y_LumoServiceCallProcessor::IsTechnikKeySupported(Y_LumoHelper::GetDefaultWorkSpace(), key);
  return antwort->second;
}
bool Basis::IsTechnikKeySupported(const Y_ExchangeItemClass* item) {
  if (!item) return false;
  Y_TechnikModulKey key;
  // This overload demands no keys, so the answer rests on whatever parts of the key the item
  // brought.
  ImportiereTechnikKey(key, item, m_error);
  return IsTechnikKeySupported(key);
}
