/*
 * Gives a unit the format in which its quantities are shown and a validator that takes its format
 * from the same method, so display and input agree.
 */
#include "platform/trade/IEinheit.h"

#include "platform/core/YFormatServer.h"
#include "platform/core/YValidator.h"

bool IEinheit::IsStueckKompatibel() const { return m_BasisEinheitKey == L"IENUM_BASISEINHEIT_STUECK"; }

std::shared_ptr<const Y_NumberBaseFormat> IEinheit::GetFormat() const {
  if (!m_FormatName.IsEmpty())
    if (auto format = YGetFormatServer().GetFormat<Y_NumberBaseFormat>(m_FormatName)) return format;
  // Reached without a format name and also when the server finds none under it, so callers need no
  // null check.
  auto format = std::make_shared<Y_NumberBaseFormat>();
  format->SetNbrOfDecimals(m_NkStellen);
  return format;
}

std::unique_ptr<Y_Validator> IEinheit::CreateValidator() const {
  auto validator = std::make_unique<Y_NumberValidator>(true);  // fractions, too
  validator->SetFormat(GetFormat());
  return validator;
}

// The pointer m_basis stays out, as the server sets it anew whenever units change.
void IEinheit::Fields(Y_Fields& f) {
  f.Version(L"IEinheit", 1);
  f(L"basiseinheit", m_BasisEinheitKey);
  f(L"zaehler", m_Zaehler);
  f(L"nenner", m_Nenner);
  f(L"nachkommastellen", m_NkStellen);
  f(L"format", m_FormatName);
  f(L"text", m_Text);
}
