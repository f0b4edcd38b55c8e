/*
 * Carries collected messages through an exception and turns a caught exception back into messages,
 * with its place or its own words.
 */
#include "platform/core/YException.h"

// The text for what() is made from m_error, not from the parameter, which has been moved from by
// then. This relies on m_error being declared before m_what.
Y_InfoException::Y_InfoException(Y_Error error, Y_SourceLocation where)
    : m_error(std::move(error)), m_where(where), m_what(m_error.ToString().ToUtf8()) {}

void YCORE_ReportInfoException(Y_Error& error, const Y_InfoException& exception) {
  const Y_SourceLocation& where = exception.GetLocation();
  error.AddTailError(exception.GetError());
  error.AddTailDetailError(Y_LStringW::FromUtf8(where.FileName()) + L":" + MakeString(where.line));
}

void YCORE_ReportUncaughtException(Y_Error& error, const Y_LStringW& text, Y_SourceLocation where) {
  error.AddTailErrKey(L"YCORE_ERR_EXCEPTION", {text, Y_LStringW::FromUtf8(where.FileName()), MakeString(where.line)});
  // Without a current exception, the rethrow below would end the process.
  if (!std::current_exception()) return;
  try {
    // Rethrown only to learn its type. Y_InfoException must be caught before its base
    // std::exception, or its separate items would shrink to one text.
    throw;
  } catch (const Y_InfoException& exception) {
    error.AddTailDetailError(exception.GetError());
  } catch (const std::exception& exception) {
    error.AddTailDetailError(Y_LStringW::FromUtf8(exception.what()));
  } catch (...) {
  }
}
