/*
 * Answers the keys of print fields from a text, a quantity, a date or a percentage. The owner
 * calls Set first; FillFieldContainer then compares the key, writes the matching form into the
 * item and returns true. False means that the key is unknown, not that the value is missing: a
 * date or percentage without value is still answered.
 */
#include "platform/trade/YQuendPrinting.h"

#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/trade/YFormatContext.h"

namespace Y_QuendPrinting {
static bool Is(const Y_LStringW& key, const Y_LStringW& mark) { return Y_FieldContainerItem::CompareKeys(key, mark); }
static const Y_FormatContext& GetContext(const Y_FieldContainerInfo* info) {
  static const Y_FormatContext neutral;
  // Both a missing info and a context of another kind end in null here, and the shared neutral
  // context steps in. Callers can therefore use the reference without a test.
  const auto* context = info ? dynamic_cast<const Y_FormatContext*>(info->GetFormatContext()) : nullptr;
  return context ? *context : neutral;
}

bool Y_RTFText::Set(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoSprache, Y_Error& error) {
  return text.GetText(isoSprache, m_text, error);
}
bool Y_RTFText::Set(const Y_SingleLanguageRTFText& text, Y_Error& error) { return text.GetText(m_text, error); }

bool Y_RTFText::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo*) const {
  // Never answers false, as each key other than "TEXT", even an unknown one, gets the rich text.
  if (Is(key, L"TEXT")) item.GetValue().SetStringValue(m_text.GetText(IRTFStream::GetNewLineText()));
  else item.GetValue().SetRTFTextValue(m_text);
  return true;
}

bool Y_UnitValue::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                     Y_FieldContainerInfo* info) const {
  const Y_FormatContext& context = GetContext(info);
  const IEinheit* const einheit = m_menge.GetEinheit();
  // An empty key is treated like "WERT_EINHEIT"; an unknown one returns false before the item is
  // touched.
  if (Is(key, L"WERT"))
    item.GetValue().SetStringValue(context.GetValueFormattedAsEinheit(m_menge.GetValue(), einheit, true));
  else if (Is(key, L"EINHEIT")) item.GetValue().SetStringValue(context.GetEinheitText(einheit));
  else if (key.IsEmpty() || Is(key, L"WERT_EINHEIT"))
    item.GetValue().SetStringValue(context.GetValueFormattedAsEinheit(m_menge.GetValue(), einheit));
  else return false;
  return true;
}

bool Y_DateValue::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo*) const {
  // The order counts: unknown keys are refused before the date is looked at, and a null date is
  // caught before GetValue. For "DATUM" a null date is handed on as it is.
  if (key.IsEmpty() || Is(key, L"DATUM")) item.GetValue().SetDateValue(m_datum);
  else if (!Is(key, L"KW")) return false;
  else if (m_datum.IsNull()) item.GetValue().SetStringValue({});
  else item.GetValue().SetInt32Value(m_datum.GetValue().GetKW());
  return true;
}

bool Y_PercentValue::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                        Y_FieldContainerInfo*) const {
  if (!key.IsEmpty() && !Is(key, L"WERT")) return false;
  // A missing percentage becomes empty text and not 0, which would print like a real rate.
  if (m_prozent.IsNormal()) item.GetValue().SetDoubleValue(m_prozent.GetValue());
  else item.GetValue().SetStringValue({});
  return true;
}
}  // namespace Y_QuendPrinting
