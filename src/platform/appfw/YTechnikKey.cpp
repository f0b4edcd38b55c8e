/*
 * Converts a key of three text parts to one string and back, and translates module keys to their
 * previous ones. The translator files its pairs under the string form, so keys with equal strings
 * share one entry. A mutex guards the map, because the one translator is shared by the whole
 * process.
 */
#include "platform/appfw/YTechnikKey.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YMakeString.h"

void Y_TechnikKey::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikKey", 1);
  f(L"modulname", m_ModulName);
  f(L"modulsektion", m_Section);
  f(L"modulclass", m_ModulClass);
}

bool Y_TechnikKey::IsEmpty() const { return m_ModulName.IsEmpty() && m_Section.IsEmpty() && m_ModulClass.IsEmpty(); }
Y_LStringW Y_TechnikKey::ToString() const {
  const Y_LStringW parts[] = {m_ModulName, m_Section, m_ModulClass};
  return TokenListToString(parts, L"|");
}
// "fenster|rund" sets name and section and clears the class; "fenster" alone is refused before a
// member is touched.
bool Y_TechnikKey::FromString(const Y_LStringW& text) {
  const Y_String_Array parts = StringToTokenList(text, L'|');
  if (parts.size() != 2 && parts.size() != 3) return false;
  m_ModulName = parts[0];
  m_Section = parts[1];
  m_ModulClass = parts.size() == 3 ? parts[2] : Y_LStringW();
  return true;
}
bool Y_TechnikKey::operator==(const Y_TechnikKey& other) const {
  return m_ModulName == other.m_ModulName && m_Section == other.m_Section && m_ModulClass == other.m_ModulClass;
}

bool Y_TechnikKey::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo*) const {
  if (Y_FieldContainerItem::CompareKeys(key, L"TECKEY_MODULSECTION")) item.GetValue().SetStringValue(m_ModulName);
  else if (Y_FieldContainerItem::CompareKeys(key, L"TECKEY_MODUL")) item.GetValue().SetStringValue(m_Section);
  else return false;
  return true;
}

// Uses the setters because a constructor cannot initialise members of its base class in its own
// initialiser list.
Y_TechnikModulKey::Y_TechnikModulKey(const Y_LStringW& modulName, const Y_LStringW& section,
                                     const Y_LStringW& modulClass) {
  SetModulName(modulName);
  SetSection(section);
  SetModulClass(modulClass);
}

void Y_TechnikKeyTranslator::Add(const Y_TechnikModulKey& key, const Y_TechnikModulKey& previous) {
  const std::lock_guard guard(m_lock);
  // A second pair for the same key replaces the first.
  m_previous.insert_or_assign(key.ToString(), previous);
}
bool Y_TechnikKeyTranslator::ToPrevious(const Y_TechnikModulKey& key, Y_TechnikModulKey& previous) const {
  if (key.IsEmpty()) return false;
  const std::lock_guard guard(m_lock);
  const auto found = m_previous.find(key.ToString());
  // A key without an entry counts as its own previous key. The result is copied while the lock is
  // held, so the caller keeps no reference into the map.
  previous = found == m_previous.end() ? Y_TechnikModulKey(key) : found->second;
  return true;
}
Y_TechnikKeyTranslator& YGetTechnikKeyTranslator() {
  static Y_TechnikKeyTranslator translator;
  return translator;
}
