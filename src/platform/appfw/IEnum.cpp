/*
 * Keeps a value as its row in the constant table of the class, with -1 for no value, and
 * translates between row, key and display text. Archives hold the key and not the row, so rows can
 * change places without spoiling stored data.
 */
#include "platform/appfw/IEnum.h"

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

Y_LStringW IEnum::Get() const { return m_row < 0 ? Y_LStringW() : GetEnumData().values[m_row].key; }

bool IEnum::Set(const Y_LStringW& key, Y_Error* error) {
  const auto values = GetEnumData().values;
  const auto found = std::ranges::find(values, key, &Y_EnumValue::key);
  // The table is searched before the test for an empty text, so a class that has a row with an
  // empty key gets that row and not -1.
  if (found != values.end()) {
    m_row = std::int16_t(found - values.begin());
    return true;
  }
  if (key.IsEmpty()) {
    m_row = -1;
    return true;
  }
  if (error) error->AddTailErrKey(L"YAPPFW_ERR_ENUM_KEY", {ClassName(), key});
  return false;
}

Y_LStringW IEnum::GetT(const Y_LStringW& key) const { return key.IsEmpty() ? Y_LStringW() : YTextOf(key); }

bool IEnum::GetEnumValues(Y_String_Array& keys) const {
  keys.clear();
  for (const Y_EnumValue& value : GetEnumData().values)
    if (value.dbKey >= 0) keys.push_back(value.key);
  return true;
}

bool IEnum::GetTEnumValuesForChooser(Y_String_Array& texts, bool withEmpty) const {
  if (!GetEnumData().forChooser) return false;
  GetEnumValues(texts);
  for (Y_LStringW& text : texts) text = GetT(text);
  if (withEmpty) texts.insert(texts.begin(), Y_LStringW());
  return true;
}

void IEnum::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const { Get().StoreToArchive(archive, info); }
void IEnum::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_LStringW key;
  key.LoadFromArchive(archive, info);
  Y_Error error;
  // An unknown key is reported, and the object keeps the value it had before loading.
  Set(key, &error);
  YReportError(error);
}
