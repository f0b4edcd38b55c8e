/*
 * Decides whether an object fits a query: each entry asks the object for one field and compares
 * the texts, and the object fits when no entry refuses it.
 */
#include "platform/appfw/YQueryObject.h"

#include "platform/core/YError.h"
#include "platform/screen/YResource.h"
#include "platform/store/IExportable.h"

Y_LStringW Y_QueryObjectEntry::GetCombinationTranslatedText() const { return YTextOf(L"YAPPFW_QUERY_AND"); }

bool Y_QueryObjectEntry::Matches(const IExportable& object) const {
  if (m_CompareOperation == Y_Query::CompareAny) return true;
  Y_FieldContainerItem item(m_fieldKey);
  if (!object.FillFieldContainer(m_fieldKey, item, nullptr))
    return m_CompareOperation == Y_Query::CompareEqual && m_Value.ToString().IsEmpty();
  const bool equal = m_Value.ToString().CompareNoCase(item.GetValue().ToString()) == 0;
  // Value "Abc" and field "abc" are equal: CompareEqual gives true == true, CompareNotEqual true
  // == false.
  return equal == (m_CompareOperation != Y_Query::CompareNotEqual);
}

bool Y_QueryObject::Matches(const IExportable& object) const {
  return std::ranges::all_of(m_entries, [&](const Y_QueryObjectEntry& entry) { return entry.Matches(object); });
}
// Needed before Matches, since all_of over no entries is true and would find each object.
bool Y_QueryObject::CheckEntries(Y_Error& error) const {
  if (m_entries.IsEmpty()) error.AddTailErrKey(L"YAPPFW_ERR_QUERY_EMPTY");
  return !m_entries.IsEmpty();
}
