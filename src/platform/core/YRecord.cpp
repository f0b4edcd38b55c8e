/*
 * Sets up a walk over an object's fields for items, settles which version it reads, and keeps the
 * failure state that the field templates consult. A walk begins in a factory, passes through
 * Version, and then visits the fields; m_version and m_failed carry the outcome along. Y_Record
 * builds its archive form, item form and equality on that one walk.
 */
#include "platform/core/YRecord.h"

#include <typeinfo>

#include "platform/core/YErrorHandler.h"

Y_Fields Y_Fields::ToItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  Y_Fields fields(nullptr, false);
  fields.m_target = YItemClass(item);
  fields.m_info = info;
  if (!fields.m_target) fields.Fail();
  return fields;
}

// A null item fails without a report; one of another kind is reported first.
Y_Fields Y_Fields::FromItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  Y_Fields fields(nullptr, true);
  fields.m_source = YItemClass(item);
  fields.m_info = info;
  if (item && !fields.m_source) fields.ReportKind(*item);
  if (!fields.m_source) fields.Fail();
  return fields;
}

// Version 0 is below every since, so the fields that follow are skipped and keep their values.
void Y_Fields::Fail() {
  m_failed = true;
  m_version = 0;
  m_source = nullptr;
  if (m_archive) m_archive->SetDamaged();
}

void Y_Fields::Fail(const Y_LStringW& reason, const Y_StringParam_List& params) {
  YReportError(reason, params);
  Fail();
}

int Y_Fields::Version(const Y_LStringW& className, int current, Form form, int lowest) {
  // Storing leaves m_version at its maximum, so no field is held back by its since. The version
  // takes one byte, which limits it to 255.
  if (m_archive && !m_loading) {
    m_archive->StoreUByte(std::uint8_t(current));
    return current;
  }
  if (m_archive) {
    m_version = m_archive->LoadVersion(className, current);
    // A stored 2 with lowest 3 is reported and fails the walk; a 0 is passed on as unknown.
    if (m_version == 0 || m_version >= lowest) return m_version;
    m_archive->VersionError(className, m_version, lowest, current);
    Fail();
    return 0;
  }
  const Y_LStringW name = form & Plain ? Y_LStringW() : className;
  if (m_target) {
    m_target->GetExchangeItemClass()->AddVersionEntry(current, name.ToLower());
    return current;
  }
  if (!m_source) return 0;                      // there was no item to walk, or what stands before cannot be read
  m_version = std::numeric_limits<int>::max();  // an item shows itself which fields it has
  // An item without a version entry counts as current, so conversions of old versions do not run
  // on it.
  if (!(form & Required) && !m_source->GetItem(name.IsEmpty() ? Y_LStringW(L"version") : L"version_" + name))
    return current;
  const int version = m_source->CheckVersionRange(name, lowest, current);
  if (version > 0) return version;
  Fail();
  return 0;
}

bool Y_Fields::IsThere(const Y_LStringW& key, bool asValue, bool required) {
  const Y_ExchangeItem* item = Find(key);
  const Y_ExchangeValue* value = item ? item->GetExchangeValue() : nullptr;
  if (asValue ? value && !value->IsNull() : item != nullptr) return true;
  if (!required) return item && !value;  // of another kind, which the field reports
  // Only the flag is set, not Fail(), so the walk goes on and can report further missing fields.
  m_failed = true;
  return YReportError(asValue ? Y_LStringW(L"YAPPFW_ERR_MISSING_XVALUE") : L"YAPPFW_ERR_MISSING_XITEM", {key});
}

Y_LStringW Y_Fields::GetText(const Y_LStringW& key) {
  Y_LStringW text;
  // Without the guard a storing walk would write the empty text, and an archive would lose bytes
  // that belong to the next field.
  if (IsReading()) (*this)(key, text);
  return text;
}

const Y_ExchangeValue* Y_Fields::FindValue(const Y_LStringW& key) {
  const Y_ExchangeItem* item = Find(key);
  const Y_ExchangeValue* value = item ? item->GetExchangeValue() : nullptr;
  if (item && !value) ReportKind(*item);
  return value;
}

void Y_Fields::ReportKind(const Y_ExchangeItem& item) {
  m_failed = true;
  YGetActiveErrorHandler().HandleHint(L"YCORE_ERR_XITEM_KIND", {YExcerpt(item.GetName())});
}

// The rest of a stored record can be used, with what the field holds by default: an item is refused.
void Y_Fields::ReportKey(const Y_LStringW& key, const Y_LStringW& text) {
  // Fail() would also mark the archive as damaged and skip the remaining fields.
  m_failed = true;
  YGetActiveErrorHandler().HandleHint(L"YCORE_ERR_XVALUE_FORMAT", {key, YExcerpt(text)});
}

int Y_Record::ArchiveSize(Y_ArchiveInfo* info) const { return YArchiveSize(*this, info); }
void Y_Record::Fields(Y_Fields&) {}

// Fields is virtual, so the walk started here reaches the override of a derived class.
Y_ARCHIVE_OF_FIELDS(Y_Record, Fields)
Y_EXCHANGE_OF_FIELDS(Y_Record, Fields)

bool Y_Record::operator==(const Y_Record& other) const {
  if (this == &other) return true;
  // The bytes do not name the class: two classes with like fields could store the same.
  if (typeid(*this) != typeid(other)) return false;
  Y_Archive own, others;
  StoreToArchive(own);
  other.StoreToArchive(others);
  return own.IsEqualTo(others);
}
