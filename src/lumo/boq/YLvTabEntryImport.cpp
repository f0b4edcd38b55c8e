// How the entries of a bill of quantities take the data of a tender.
#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YPerfDescEntry.h"
#include "lumo/boq/YSubItemEntry.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YProzent.h"

namespace {
// An unknown name leaves the key as it was.
void ReadMwstKey(const Y_ExchangeItemClass& record, const Y_LStringW& name, const Y_MwstSettings* mwst,
                 const Y_ID& standard, Y_ID& key, Y_ErrorLog& log) {
  // The document's own settings come before the keys of the system, so a name known to both means
  // the one of the document. Only a record without a name takes the standard key.
  if (Y_LStringW kurzBez; !YReadValue(record, name, kurzBez)) key = standard;
  else if (mwst && mwst->FindMwstKey(kurzBez, key)) return;
  else if (const IMWSTKey* const bekannt = YGetMWSTKeySystemServer().GetEntryByKurzBez(kurzBez))
    key = bekannt->GetKid();
  else YFail(log, L"ERF_ERR_MWST_NOT_FOUND_KEY", {kurzBez});
}
}  // namespace

// The common data come first, then what the kind reads for itself. If the first step fails, the
// second is not tried; an error of the second is carried over into the log.
bool Y_LvTabEntry::SetEntryData(const Y_ExchangeItemClass& record, const Y_MultiState& optionen, Y_ErrorLog& log) {
  if (!SetBaseEntryData(record, optionen, log)) return false;
  Y_Error error;
  return SetEigeneDaten(record, error) || YFail(log, error);
}

// The order matters. The quantity asks the entry whether it is a lump sum on demand, so TakeArt
// comes before it, and the price is multiplied by the quantity, so it is computed last.
bool Y_LvTabEntry::SetBaseEntryData(const Y_ExchangeItemClass& record, const Y_MultiState& optionen, Y_ErrorLog& log) {
  YReadValue(record, L"stk", m_stueck);
  YReadValue(record, L"gaebnr", m_gaebId);
  TakeArt(record);
  TakeCategory(record);
  TakeTexte(record);
  if (Y_Error error; SupportsMengen() && !m_menge.SetEntryData(record, optionen, error))
    return YFail(log, L"ERF_ERR_ARTIKELMENGE_INIT_FAILED", {}, error);
  if (!SupportsPreise()) return true;
  if (Y_Error error; !m_preis.SetEntryData(record, optionen, error))
    return YFail(log, L"ERF_ERR_ARTIKELPREIS_INIT_FAILED", {}, error);
  const Y_MwstSettings* const mwst = GetMwstSettings();
  // Without settings the present key is its own standard and stays. An unknown name is logged, but
  // the import of the entry goes on.
  ReadMwstKey(record, L"mwst_key", mwst, mwst ? mwst->GetDefaultMWSTKeyID() : m_mwstKey, m_mwstKey, log);
  ReadMwstKey(record, L"mwst2_key", mwst, mwst ? mwst->GetDefaultMWSTKey2ID() : m_mwst2Key, m_mwst2Key, log);
  return m_preis.AktualisierePreisDaten();
}

void Y_LvTabEntry::TakeArt(const Y_ExchangeItemClass& record) {
  ReadFlag(record, L"pauschal", Pauschal);
  ReadFlag(record, L"alternativ", Alternativ);
  // A 1 sets the first flag, a 2 the second, and another number clears both. Without the value the
  // flags stay as they were.
  if (int bedarf = 0; YReadValue(record, L"bedarf", bedarf)) {
    SetFlag(BedarfOhneGB, bedarf == 1);
    SetFlag(BedarfMitGB, bedarf == 2);
  }
  if (IsBedarfMitGB() && IsAlternativ()) SetFlag(BedarfOhneGB, true);  // an alternative has no total
}

// The link is kept on both sides: the entry notes the id of its category, the category that of the
// entry. The category must be in the table by now, otherwise the entry stays without this link.
void Y_LvTabEntry::TakeCategory(const Y_ExchangeItemClass& record) {
  Y_LStringW gaebId;
  if (!m_table || !YReadValue(record, L"gaebparentnr", gaebId) || gaebId.IsEmpty() || gaebId == L"root") return;
  ILvTabEntry* const entry = m_table->pFindGaebKey(gaebId);
  if (!entry || !entry->IsCategoryEntry()) return;
  m_idCat = entry->GetKid();
  entry->GetCategoryEntry()->AddRefToPosition(m_kid);
}

void Y_LvTabEntry::TakeTexte(const Y_ExchangeItemClass& record) {
  Y_Error error;
  YReadValue(record, L"kurzbez", m_kurzBez);
  // A tender's number is a name: with more digits than can be counted it is still kept as written.
  if (Y_LStringW nummer; YReadValue(record, L"pos_lv", nummer)) m_nummer.FromString(nummer, NoError());
  // The long text starts afresh in the client's language, so nothing of an earlier text remains if
  // the record has none.
  m_langText = Y_SingleLanguageRTFText(GetMandantenIsoSprachCode());
  Y_TransferDatenBasis::ImportiereLangText(m_langText, &record, error);
  YReadObject(record, L"postextergaenzungen", m_ergaenzungen, nullptr, Y_IfMissing::Skip);
  // A failed long text is reported, but does not stop the import.
  YReportError(error);
}

bool Y_LvTabEntry::AdaptMwstKeys() {
  // The cause of a failure is dropped here; the caller learns only that it failed.
  return Y_BelegManager::GetResultingMwstSettings(GetMwstSettings(), m_mwstKey, m_mwst2Key, NoError());
}

// ---- The kinds

bool Y_ItemEntry::SetEigeneDaten(const Y_ExchangeItemClass& record, Y_Error& error) {
  // This runs after the keys were read by name, so a percentage in the record can still replace
  // the first key. The second key is not part of that call.
  double prozent = 0;
  if (!YReadValue(record, L"mwst_prz", prozent)) return AdaptMwstKeys();
  Y_MwstSettings* const mwst = GetBeleg() ? &GetBeleg()->GetMwstSettings() : nullptr;
  return Y_BelegManager::GetResultingMwstSettings(mwst, Y_Prozent(prozent), m_mwstKey, error);
}

// A part takes no record of a tender. Its base data come from an item, by CopyFromItemEntry.
bool Y_SubItemEntry::SetEntryData(const Y_ExchangeItemClass&, const Y_MultiState&, Y_ErrorLog&) {
  return YForbiddenCall();
}
// The same holds for a main item.
bool Y_MainItemEntry::SetEntryData(const Y_ExchangeItemClass&, const Y_MultiState&, Y_ErrorLog&) {
  return YForbiddenCall();
}

bool Y_PerfDescEntry::SetEigeneDaten(const Y_ExchangeItemClass& record, Y_Error&) {
  // A missing number is no error and leaves the old one.
  YReadValue(record, L"perfnr", m_PerfNo);
  return true;
}

bool Y_MarkupItemEntry::SetEigeneDaten(const Y_ExchangeItemClass& record, Y_Error& error) {
  TurnIntoSumme();
  // Without the list the error is set and nothing more is done. The tax keys are adapted only when
  // the references are in.
  return YRequiredSequence(record, L"posliste", &error) && AddRefsByEntryData(record) && AdaptMwstKeys();
}

// The tender names positions by their ids there, the entry keeps those of the table. So the
// positions must have been inserted before. Empty and unknown ids are passed over, and the result
// is true as soon as the list exists, even if nothing was added.
bool Y_MarkupItemEntry::AddRefsByEntryData(const Y_ExchangeItemClass& record) {
  const Y_ExchangeItemSequence* const liste = record.GetItemSequence(L"posliste");
  for (int i = 0; liste && GetLvTab() && i < liste->GetCount(); ++i) {
    const Y_ExchangeValue* const gaebId = liste->GetItemValueByIdx(i);
    if (!gaebId || gaebId->GetStringValue().IsEmpty()) continue;
    if (const ILvTabEntry* const entry = GetLvTab()->pFindGaebKey(gaebId->GetStringValue()))
      AddRefToPosition(entry->GetKid());
  }
  return liste;
}
