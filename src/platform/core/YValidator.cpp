/*
 * Checks typed text step by step and collects the reasons for a refusal in m_error. The base class
 * checks for emptiness and length, the number validator adds the format and the limits. Validate
 * runs these in a fixed order and stops at the first that does not accept. Numbers are read and
 * written by the loaded format, or by a default when there is none. The report describes the rules
 * themselves, not a text.
 */
#include "platform/core/YValidator.h"

#include <cmath>

#include "platform/core/XDataType.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YRecord.h"
#include "platform/core/YReport.h"

void Y_Validator::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f({}, m_emptyIsLegal);
  f({}, m_maximumLength);
}
Y_ARCHIVE_OF_FIELDS(Y_Validator, Fields)

Y_Validator::AT_State Y_Validator::Refuse(const Y_LStringW& key, const Y_StringParam_List& params) {
  // Appends to m_error without clearing it, which Validate does at its start.
  m_error.AddTailErrKey(key, params);
  return Invalid;
}
// Answers Intermediate and not Invalid for a forbidden empty text, though the error is recorded
// all the same.
Y_Validator::AT_State Y_Validator::CheckTextForEmptyness(const Y_LStringW& text) {
  if (m_emptyIsLegal || !text.IsEmpty()) return Acceptable;
  Refuse(L"YCORE_ERR_INPUT_EMPTY", {});
  return Intermediate;
}
Y_Validator::AT_State Y_Validator::CheckTextForLength(const Y_LStringW& text) {
  // Zero or less means no limit. With 5, a text of five characters passes and one of six is
  // refused.
  if (m_maximumLength <= 0 || text.Length() <= m_maximumLength) return Acceptable;
  return Refuse(L"YCORE_ERR_INPUT_LENGTH", {YExcerpt(text), MakeString(m_maximumLength)});
}

// ------------------------------------------------------------------------------------------------ numbers

bool Y_NumberValidator::LoadFormat(const Y_LStringW& name) {
  const auto format = YGetFormatServer().GetFormat<Y_NumberBaseFormat>(name);
  // An unknown name leaves the earlier format in use.
  if (format) m_format = format;
  return format != nullptr;
}

bool Y_NumberValidator::Read(const Y_LStringW& text, double& value) const {
  return m_format ? m_format->FromString(text, value) : Y_NumberBaseFormat().FromString(text, value);
}
Y_LStringW Y_NumberValidator::ToString(double value) const {
  return m_format ? m_format->ToString(value) : X_Double(value).ToString();
}
// Unreadable text counts as 0.0, which cannot be told from a real zero here.
double Y_NumberValidator::GetDoubleValue(const Y_LStringW& text) const {
  double value = 0.0;
  return Read(text, value) ? value : 0.0;
}

Y_Validator::AT_State Y_NumberValidator::Validate(const Y_LStringW& text) {
  m_error.ClearErrors();
  // A legal empty text is accepted at once. It must not reach CheckFormat, as it holds no number
  // to read.
  if (const AT_State state = CheckTextForEmptyness(text); state != Acceptable || text.IsEmpty()) return state;
  if (const AT_State state = CheckTextForLength(text); state != Acceptable) return state;
  // Has to come before CheckValue, which would otherwise compare unreadable text with the limits
  // as 0.0.
  if (const AT_State state = CheckFormat(text); state != Acceptable) return state;
  return CheckValue(text);
}

Y_Validator::AT_State Y_NumberValidator::CheckFormat(const Y_LStringW& text) {
  double value;
  // Read stands first, because value is not initialized. Without m_isDouble "2.0" passes as a
  // whole number and "2.5" is refused.
  if (Read(text, value) && (m_isDouble || value == std::trunc(value))) return Acceptable;
  ErrorBadFormat(text);
  return Invalid;
}
void Y_NumberValidator::ErrorBadFormat(const Y_LStringW& text) {
  Refuse(m_isDouble ? Y_LStringW(L"YCORE_ERR_INPUT_NUMBER") : L"YCORE_ERR_INPUT_INTEGER", {YExcerpt(text)});
}

Y_Validator::AT_State Y_NumberValidator::CheckValue(const Y_LStringW& text) {
  const double value = GetDoubleValue(text);
  // Equality within the tolerance of AreDoublesEqual is decided before the plain comparison. With
  // a bottom of 10, the value 10 passes only if the limit is Inclusive, 9 fails and 11 passes. A
  // value that a rounding error has put just beside the limit is treated as the limit.
  const auto isInside = [&](const Limit& limit, bool strictly) {
    return limit.mode == NoLimit || (AreDoublesEqual(value, limit.value) ? limit.mode == Inclusive : strictly);
  };
  if (!isInside(m_bottom, value > m_bottom.value))
    return Refuse(m_bottom.mode == Inclusive ? Y_LStringW(L"YCORE_ERR_INPUT_LEAST") : L"YCORE_ERR_INPUT_ABOVE",
                  {ToString(m_bottom.value)});
  if (!isInside(m_top, value < m_top.value))
    return Refuse(m_top.mode == Inclusive ? Y_LStringW(L"YCORE_ERR_INPUT_MOST") : L"YCORE_ERR_INPUT_BELOW",
                  {ToString(m_top.value)});
  return Acceptable;
}

// Takes over only the kind of number. Limits, format and the other settings come along only with
// CreateCopy.
std::unique_ptr<Y_Validator> Y_NumberValidator::Clone() const {
  return std::make_unique<Y_NumberValidator>(m_isDouble);
}
std::unique_ptr<Y_Validator> Y_NumberValidator::CreateCopy() const {
  return std::make_unique<Y_NumberValidator>(*this);
}

// Leaves the node open, so that the caller can add more inside it and must then close it under the
// same name.
void Y_NumberValidator::BeginReport(Y_Report& report, const Y_LStringW& node) const {
  const auto add = [&](const Y_LStringW& name, const Y_LStringW& text) {
    report.AddNode(name, true);
    report.AddString(text);
    report.AddNode(name, false);
  };
  report.AddNode(node, true).AddCSSAttribute(m_isDouble ? Y_LStringW(L"Type=\"Double\"") : L"Type=\"Int\"");
  add(L"EmptyTextsLegal", AreEmptyValuesLegal() ? Y_LStringW(L"Yes") : L"No");
  const Y_LStringW equal[] = {{}, {}, L"="};  // by AT_Limit
  // A limit whose mode is zero does not appear in the report.
  if (m_bottom.mode) add(L"BottomLimit", L">" + equal[m_bottom.mode] + X_Double(m_bottom.value).ToString());
  if (m_top.mode) add(L"TopLimit", L"<" + equal[m_top.mode] + X_Double(m_top.value).ToString());
}
void Y_NumberValidator::GetReport(Y_Report& report) const {
  BeginReport(report, L"NumberValidator");
  // The format reports itself inside the node, hence before the closing call.
  if (m_format) m_format->GetReport(report);
  report.AddNode(L"NumberValidator", false);
}
