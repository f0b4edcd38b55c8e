/*
 * Answers questions about the VAT rates of a region from a table of entries that are found by the
 * id of a VAT key. The lookups of rate and texts go through FindEntry and copy into the caller's
 * variable only on success. The default keys are kept as ids and resolved through the key server
 * at each call, whereas rates and texts come from the table itself.
 */
#include "platform/trade/YMWSTSystem.h"

#include "platform/core/YError.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YProzent.h"

void IMWSTKey::Fields(Y_Fields& f) { f.Version(L"IMWSTKey", 1); }

const IMWSTKey* Y_MWSTTabellenEntry::GetMWSTKey() const { return YGetMWSTKeySystemServer().GetEntry(m_MWSTKeyID); }
void Y_MWSTTabellenEntry::Fields(Y_Fields& f) {
  f.Version(L"Y_MWSTTabellenEntry", 1);
  f(L"mwstkeyid", m_MWSTKeyID);
  f(L"kurzbez", m_KurzBez);
  f(L"langbez", m_LangBez);
  f(L"prozent", m_Prozent);
  f(L"drucktext", m_DruckText);
}
void Y_MWSTTabelle::AddEntry(const Y_MWSTTabellenEntry& entry) { AddTail(entry); }

const Y_MWSTTabellenEntry* Y_MWSTSystem::FindEntry(const Y_ID& mwstKey) const {
  // The id is tested first: one that IsKidOfEntry rejects finds nothing, even if a row holds the
  // same id.
  return Y_KidFactory::IsKidOfEntry(mwstKey) ? m_tabelle.pFind(&Y_MWSTTabellenEntry::GetMWSTKeyID, mwstKey) : nullptr;
}
bool Y_MWSTSystem::GetMwstProzent(Y_Prozent& prozent, const Y_ID& mwstKey) const {
  const Y_MWSTTabellenEntry* const entry = FindEntry(mwstKey);
  // The 0.0 is only a filler for a missing entry and does not reach the caller, because the next
  // line returns first.
  const Y_Prozent satz = entry ? entry->GetProzent() : 0.0;
  if (!entry || satz.IsInfinite()) return false;  // one that was never computed would count as 0 %
  prozent = satz;
  return true;
}
bool Y_MWSTSystem::GetMwstKurzBez(Y_LStringW& text, const Y_ID& mwstKey) const {
  const Y_MWSTTabellenEntry* const entry = FindEntry(mwstKey);
  if (entry) text = entry->GetKurzBez();
  return entry;
}
bool Y_MWSTSystem::GetMwstLangBez(Y_LStringW& text, const Y_ID& mwstKey) const {
  const Y_MWSTTabellenEntry* const entry = FindEntry(mwstKey);
  if (entry) text = entry->GetLangBez();
  return entry;
}
bool Y_MWSTSystem::GetMwstDruckText(Y_LStringW& text, const Y_LStringW& isoSprache, const Y_ID& mwstKey) const {
  const Y_MWSTTabellenEntry* const entry = FindEntry(mwstKey);
  // A row alone is not enough: the result is then that of GetText for the requested language.
  return entry && entry->GetDruckText().GetText(isoSprache, text, NoError());
}
// The text is input and output: its language, which the caller sets beforehand, selects the
// version to copy. The first match wins, and without one the text stays as it was.
bool Y_MWSTSystem::GetMwstDruckText(Y_SingleLanguageRTFText& text, const Y_ID& mwstKey) const {
  const Y_MWSTTabellenEntry* const entry = FindEntry(mwstKey);
  if (!entry) return false;
  for (const Y_SingleLanguageRTFText& druckText : entry->GetDruckText().GetTexts()) {
    if (!druckText.HasLanguage(text.GetLanguage())) continue;
    text = druckText;
    return true;
  }
  return false;
}
bool Y_MWSTSystem::DoesReferenceMWSTKey(const Y_ID& mwstKey) const {
  // Without the validity test an empty id would equal a default that was never set and count as
  // referenced.
  return mwstKey.IsValid() && (SupportsMwstKey(mwstKey) || mwstKey == m_DefaultMWSTKeyID ||
                               mwstKey == m_DefaultMWSTKey2ID || mwstKey == m_Paragraph13MWSTKeyID);
}

const IMWSTKey* Y_MWSTSystem::GetDefaultMWSTKey() const {
  return YGetMWSTKeySystemServer().GetEntry(m_DefaultMWSTKeyID);
}
const IMWSTKey* Y_MWSTSystem::GetDefaultMWSTKey2() const {
  return YGetMWSTKeySystemServer().GetEntry(m_DefaultMWSTKey2ID);
}
const IMWSTKey* Y_MWSTSystem::GetParagraph13MWSTKey() const {
  return YGetMWSTKeySystemServer().GetEntry(m_Paragraph13MWSTKeyID);
}

bool Y_MWSTSystem::GetRegionalSchemaID(Y_ID& id) const {
  // No region recorded is a regular state, told apart by null; the caller's id is then left alone.
  if (m_regionalSchema.IsNull()) return false;
  id = m_regionalSchema.ToKid();
  return true;
}

void Y_MWSTSystem::Fields(Y_Fields& f) {
  f.Version(L"Y_MWSTSystem", 1);
  f(L"tabelle", m_tabelle);
  f(L"defaultmwstkeyid", m_DefaultMWSTKeyID);
  f(L"defaultmwstkey2id", m_DefaultMWSTKey2ID);
  f(L"paragraph13mwstkeyid", m_Paragraph13MWSTKeyID);
  f(L"regionalschemaid", m_regionalSchema);
  f(L"doppelberechnung", m_doppelBerechnung);
}
