#include "lumo/measures/YFormelText.h"

#include "lumo/measures/YPosTabEntryFormelBerechner.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YRecord.h"

Y_FormelText& Y_FormelText::operator=(const Y_FormelText& other) {
  m_text = other.m_text;
  m_decSeparator = other.m_decSeparator;
  m_formel.reset();
  return *this;
}

void Y_FormelText::Set(const Y_LStringW& text) {
  m_text = text;
  m_formel.reset();
}

void Y_FormelText::SetDecimalSeparator(wchar_t separator) {
  m_decSeparator = separator;
  m_formel.reset();
}

void Y_FormelText::ChangeDecSep(wchar_t separator) {
  m_text.Replace(std::wstring_view(&m_decSeparator, 1), std::wstring_view(&separator, 1));
  SetDecimalSeparator(separator);
}

bool Y_FormelText::Berechne(Y_Menge& menge, const Y_PosTabEntryListe* entries, bool mitStueck, Y_Error& error) const {
  if (!m_formel) {
    auto formel = std::make_unique<Y_MengenFormel>();
    if (!formel->SetFormelByTranslation(m_text, m_decSeparator, &error)) return false;
    m_formel = std::move(formel);
  }
  Y_PosTabEntryFormelBerechner berechner;
  if (berechner.BerechneFormelMenge(menge, *m_formel, entries, mitStueck)) return true;
  error.AddTailError(berechner.GetError());
  return false;
}

void Y_FormelText::TextFields(Y_Fields& f) {
  Y_LStringW text = m_text;
  f({}, text);
  if (f.IsLoading()) Set(text);
}
void Y_FormelText::DecSepFields(Y_Fields& f, bool alsByte) {
  Y_LStringW text(std::wstring_view(&m_decSeparator, 1));
  std::uint8_t zeichen = std::uint8_t(m_decSeparator);
  if (alsByte) f({}, zeichen);
  else f({}, text);
  if (!f.IsLoading()) return;
  if (alsByte) SetDecimalSeparator(zeichen);
  else if (!text.IsEmpty()) SetDecimalSeparator(*text.c_str());
}

void Y_FormelText::ToItem(Y_ExchangeItemClass& item, const Y_LStringW& decSepKey) const {
  item.AddItem(L"mengenformel", m_text);
  item.AddItem(decSepKey, Y_LStringW(std::wstring_view(&m_decSeparator, 1)));
}
void Y_FormelText::FromItem(const Y_ExchangeItemClass& item, const Y_LStringW& decSepKey) {
  Y_LStringW text;
  if (YReadValue(item, L"mengenformel", text)) Set(text);
  if (YReadValue(item, decSepKey, text) && !text.IsEmpty()) SetDecimalSeparator(*text.c_str());
}

wchar_t Y_FormelText::GetStdDecimalSeparator() {
  const auto format = YGetFormatServer().GetFormat<Y_NumberBaseFormat>(YGetSettings().GetStdFormatServer().GetFormatName());
  return format ? format->GetDecimalSeparator() : L'.';
}
