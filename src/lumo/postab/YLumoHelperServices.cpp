/*
 * Asks the sibling modules for keys, directories, abilities and texts, and loads price tables. A
 * lookup usually sends its parameters through Y_ServiceCall, gets an exchange item or null, and
 * has a helper take the value or object out of it. No workspace means no call and no message; an
 * item or value missing from an answer is reported by the helper that looked for it, so callers
 * get only null or false. The price tables differ: they use the default workspace and leave their
 * reasons in the caller's error.
 */
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/core/YFileName.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {

using Antwort = std::unique_ptr<Y_ExchangeItemClass>;

Antwort AskFor(IWorkSpace* workSpace, const Y_ID& kid, Y_ServiceCall::Modul modul, const Y_LStringW& service) {
  // Without a workspace the result is null, just as for a call without an answer, so the functions
  // built on this need no check of their own.
  return workSpace ? Y_ServiceCall(workSpace).With(L"id", kid).Ask(modul, service) : nullptr;
}

// A key, a number or a directory. An empty one is none, and is missing like one that is not there.
X_String Wert(const Antwort& antwort, const Y_LStringW& key) {
  // Nothing is reported for a missing answer; the message below is only for an answer that lacks
  // the value.
  if (!antwort) return {};
  Y_LStringW text;
  YReadValue(*antwort, key, text);
  if (!text.IsEmpty()) return text;
  Y_Error fehlt;
  fehlt.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {key});
  Y_ServiceCall::Reject(fehlt);
  return {};
}

bool AskForVerzeichnis(IWorkSpace* workSpace, const Y_LStringW& service, const Y_LStringW& key, Y_FileName& directory) {
  const X_String pfad = Wert(workSpace ? Y_ServiceCall(workSpace).Ask(Y_ServiceCall::Casesvc, service) : nullptr, key);
  // The caller's directory is overwritten only when there is a path; after false it still has its
  // old value.
  if (!pfad.IsNull()) directory = Y_FileName(pfad.GetValue(), true);
  return !pfad.IsNull();
}

Antwort AskForText(IWorkSpace* workSpace, const Y_ID& kid, std::span<const Y_LStringW> sprachen) {
  if (!workSpace) return nullptr;
  // The same service serves one language and several. Which items the answer must have is decided
  // by each caller.
  return Y_ServiceCall(workSpace)
      .With(L"id", kid)
      .WithLanguages(Y_String_Set(sprachen))
      .Ask(Y_ServiceCall::Phrasesvc, L"BelegtextForLumo");
}

template <class Text>
bool Lies(const Y_ExchangeItem* item, const Y_LStringW& name, Text& text) {
  // The name is used only for this message; the caller has already picked the item, and null means
  // that the answer did not have it.
  if (!item) return YReportError(L"YAPPFW_ERR_MISSING_XITEM", {name});
  return YReadItem(item, [&] { return text.FromExchangeItem(item); });
}

bool ReadInSprache(const Y_ExchangeItem* item, const Y_LStringW& sprache, Y_ArchiveRef& text) {
  Y_MultiLanguageRTFText texte;
  if (!Lies(item, L"YX_SEQ_TXT_MULTILANGUAGE_RTF", texte)) return false;
  // The callers pass no error object, so the reasons are collected here and reported at once.
  Y_Error error;
  return texte.GetText(sprache, text, error) || YReportError(error);
}

// One that nobody has translated yet is missing on paper, and must not keep the document from being printed.
bool ReadCEText(const Y_ExchangeItem* item, const Y_LStringW& sprache, Y_ArchiveRef& text) {
  Y_MultiLanguageRTFText texte;
  if (!Lies(item, L"YX_SEQ_TXT_MULTILANGUAGE_RTF", texte)) return false;
  Y_Error error;
  if (texte.IsLanguageAvailable(sprache)) return texte.GetText(sprache, text, error) || YReportError(error);
  // The text is left untouched although the answer is true. If it exists only in German and French
  // is asked for, the hint names French and the caller's reference keeps what it had.
  YGetActiveErrorHandler().HandleHint(L"YAPPFW_ERR_LANGUAGE_MISSING", {sprache});
  return true;
}

template <class Key>
std::unique_ptr<Y_PreisTabelle> FetchPreisTabelle(const Key& key, Y_Error& error) {
  // A null key is no failure: the result is null and nothing is added to the error, so a caller
  // must look at the error to tell this from a failed load.
  if (key.IsNull()) return nullptr;
  // The processor is a local object, so it lasts only for this one load.
  Y_LumoServiceCallProcessor service(Y_LumoHelper::GetDefaultWorkSpace());
  return Y_ModulHelper::LoadPreisTabelle(service, key, error);
}

}  // namespace

// ---- Keys and directories

X_String Y_LumoHelper::GetArtikelKey(IWorkSpace* workSpace, const Y_ID& kid) {
  // In spite of its name the service is not asked for a yes or no here: the key is read from its
  // answer.
  return Wert(AskFor(workSpace, kid, Y_ServiceCall::Stocksvc, L"$vkartikel_exist"), L"key");
}

X_String Y_LumoHelper::GetCETextKey(IWorkSpace* workSpace, const Y_ID& kid) {
  return Wert(AskFor(workSpace, kid, Y_ServiceCall::Phrasesvc, L"$text_key"), L"key");
}

X_String Y_LumoHelper::GetInputsvcEntryKey(IWorkSpace* workSpace, const Y_ID& kid) {
  // This service gives its key under another name than the two above.
  return Wert(AskFor(workSpace, kid, Y_ServiceCall::Inputsvc, L"y_inputsvcentry_key"), L"nr");
}

X_String Y_LumoHelper::GetGpKey(IWorkSpace* workSpace, const Y_ID& kid) {
  constexpr int ohneOptionen = 0;
  Y_QuendObjInfo info;
  // This lookup does not go through Wert, so an empty number is not reported here but passed on as
  // it is.
  if (!workSpace || !Y_LumoServiceCallProcessor::GetGpObjInfo(workSpace, kid, ohneOptionen, info)) return {};
  return info.GetNr();
}

bool Y_LumoHelper::GetAufmassExportDir(IWorkSpace* workSpace, Y_FileName& directory) {
  return AskForVerzeichnis(workSpace, L"$get_aufmass_export_dir", L"aufmassdir", directory);
}

bool Y_LumoHelper::GetAufmassImportDir(IWorkSpace* workSpace, Y_FileName& directory) {
  // Import and export read the same value name; only the service tells the two directories apart.
  return AskForVerzeichnis(workSpace, L"$get_aufmass_import_dir", L"aufmassdir", directory);
}

bool Y_LumoHelper::GetTransferImportDir(IWorkSpace* workSpace, Y_FileName& directory) {
  return AskForVerzeichnis(workSpace, L"$get_transfer_import_dir", L"transferdir", directory);
}

// ---- The external data entry

bool Y_LumoHelper::GetTechnikKey(IWorkSpace* workSpace, const X_Id& kid, const X_String& key,
                                 Y_TechnikModulKey& modulKey) {
  if (!workSpace) return false;
  // Id and key are both sent, and their types allow either to be null. The choice between them is
  // not made here.
  const Antwort antwort = Y_ServiceCall(workSpace)
                              .With(L"id", kid)
                              .With(L"key", key)
                              .Ask(Y_ServiceCall::Inputsvc, L"get_technikentry_info");
  return antwort && Lies(antwort->GetItemClass(L"technikmodulkey"), L"technikmodulkey", modulKey);
}

bool Y_LumoHelper::SupportsAuswertArt(IWorkSpace* workSpace, const Y_TechnikModulKey& modulKey,
                                      const Y_TechnikAuswertArt& art) {
  if (!workSpace) return false;
  const Antwort antwort = Y_ServiceCall(workSpace)
                              .WithItem(L"technikmodulkey", modulKey)
                              .WithItem(L"technikauswertart", art)
                              .Ask(Y_ServiceCall::Inputsvc, L"$y_inputsvcentry_supports_auswertart");
  // False has two meanings here, that the module does not support it and that no answer came; the
  // caller cannot tell them apart.
  return antwort && Y_YtradeModulHelper::IsServiceResultOK(antwort.get());
}

bool Y_LumoHelper::SupportsDatengeberBestellung(IWorkSpace* workSpace, const Y_ID& datengeber) {
  const Antwort antwort = AskFor(workSpace, datengeber, Y_ServiceCall::Inputsvc, L"$datengeber_supports_bestellung");
  // A null workspace is already covered by AskFor, which then gives no answer.
  return antwort && Y_YtradeModulHelper::IsServiceResultOK(antwort.get());
}

// ---- Texts

bool Y_LumoHelper::GetText(IWorkSpace* workSpace, const Y_ID& kid, const Y_String_Set& sprachen,
                           Y_MultiLanguageRTFText& text) {
  const Antwort antwort = AskForText(workSpace, kid, sprachen);
  // The set may name several languages, so only the multilingual item is accepted.
  return antwort && Lies(antwort->GetItem(L"multilanguage_rtf"), L"YX_SEQ_TXT_MULTILANGUAGE_RTF", text);
}

bool Y_LumoHelper::GetText(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& sprache,
                           Y_SingleLanguageRTFText& text) {
  // Views the one string as a list of length one, without a copy; it has to live only until the
  // call returns.
  const Antwort antwort = AskForText(workSpace, kid, {&sprache, 1});
  // There is no way round through the multilingual item: an answer with only that one is reported
  // as incomplete.
  return antwort && Lies(antwort->GetItem(L"singlelanguage_rtf"), L"YX_SEQ_TXT_SINGLELANGUAGE_RTF", text);
}

bool Y_LumoHelper::GetText(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& sprache, Y_ArchiveRef& text) {
  const Antwort antwort = AskForText(workSpace, kid, {&sprache, 1});
  if (!antwort) return false;
  const Y_ExchangeItem* const item = antwort->GetItem(L"singlelanguage_rtf");
  // Unlike the overload above, this one takes either form. The single text is preferred; without
  // it the language is picked from the multilingual one, and if that is missing too, the helper
  // reports it.
  if (!item) return ReadInSprache(antwort->GetItem(L"multilanguage_rtf"), sprache, text);

  Y_SingleLanguageRTFText einzeln;
  if (!Lies(item, L"YX_SEQ_TXT_SINGLELANGUAGE_RTF", einzeln)) return false;
  Y_Error error;
  return einzeln.GetText(text, error) || YReportError(error);
}

bool Y_LumoHelper::GetCEText(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& sprache, Y_ArchiveRef& erster,
                             Y_ArchiveRef& zweiter) {
  const Antwort antwort = AskForText(workSpace, kid, {&sprache, 1});
  if (!antwort) return false;
  const Y_ExchangeItem* const einer = antwort->GetItem(L"multilanguage_rtf");
  const Y_ExchangeItemSequence* const beide = antwort->GetItemSequence(L"double_multilanguage_rtf");
  // The text in one part wins if both items are there, and the second reference then stays
  // untouched. If neither is there, null goes into ReadCEText on purpose, because that reports the
  // missing item and answers false.
  if (einer || !beide) return ReadCEText(einer, sprache, erster);
  // The order of the sequence decides which part is which. The second is read only after the first
  // succeeded, and a missing translation counts as success, so it does not hold up the second. If
  // the second fails, the first reference may already be filled.
  return ReadCEText(beide->GetItemByIdx(0), sprache, erster) && ReadCEText(beide->GetItemByIdx(1), sprache, zweiter);
}

bool Y_LumoHelper::GetEmptyMultiLanguageText(const IPosTabEntry* entry, Y_MultiLanguageRTFText& text) {
  if (!entry) return false;
  // Emptied first, so that no language of an earlier content remains beside the two set below.
  text.SetEmpty();
  // The partner's language comes first, then the company's. If both are the same, the second call
  // sets the same empty text again.
  return text.SetText(entry->GetGpIsoSprachCode(), Y_LStringW(), NoError()) &&
         text.SetText(entry->GetMandantenIsoSprachCode(), Y_LStringW(), NoError());
}

// ---- Price tables

std::unique_ptr<Y_PreisTabelle> Y_LumoHelper::LoadPreisTabelle(const X_Id& kid, Y_Error& error) {
  return FetchPreisTabelle(kid, error);
}

std::unique_ptr<Y_PreisTabelle> Y_LumoHelper::LoadPreisTabelle(const X_String& kurzBez, Y_Error& error) {
  // Runs through the same template as the lookup by id, so both treat a null key alike; the type
  // of the key selects the overload that loads.
  return FetchPreisTabelle(kurzBez, error);
}
