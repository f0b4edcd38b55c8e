/*
 * Brings messages that have no collector at hand to whoever listens on the current thread. While a
 * Y_ErrorHandlerCookie lives, it heads a thread-local chain and collects into its target; without
 * one, the host's handler, shared by the threads, or else stderr gets the messages. The Handle...
 * methods and ShowMessage meet in Report, which counts, notes and delivers. Cookies must end in
 * the reverse order of their construction, on the thread that made them, since each puts back the
 * one before it.
 */
#include "platform/core/YErrorHandler.h"

#include <atomic>
#include <cstdio>

#include "platform/core/YAnswerScope.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YStepLog.h"

namespace {
void WriteToStderr(const Y_Error& error) { std::fprintf(stderr, "%s\n", error.ToString().ToUtf8().c_str()); }
class StderrHandler final : public IErrorHandler {
  void Handle(AT_ErrorType, const Y_Error& error) override { WriteToStderr(error); }
};

std::atomic<IErrorHandler*> s_hostHandler = nullptr;
thread_local Y_ErrorHandlerCookie* s_innermost = nullptr;
thread_local unsigned s_reports = 0;

IErrorHandler& HostHandler() {
  static StderrHandler toStderr;
  // Read once, so that a handler reset by another thread between the test and the use cannot turn
  // into a null reference.
  IErrorHandler* handler = s_hostHandler;
  return handler ? *handler : toStderr;
}
}  // namespace

void YSetErrorHandler(IErrorHandler* handler) { s_hostHandler = handler; }
IErrorHandler& YGetActiveErrorHandler() { return s_innermost ? *s_innermost : HostHandler(); }
Y_Error& Error() { return s_innermost ? s_innermost->m_target : NoError(); }

unsigned YCountReports() { return s_reports; }

void IErrorHandler::Report(AT_ErrorType type, const Y_Error& error) {
  // An empty error neither reaches the handler nor raises the count, so a changed count means that
  // something was really said.
  if (error.IsEmpty()) return;
  ++s_reports;
  YNoteReport(*this, error);
  // If YTellHost answers false, the message goes to stderr instead.
  if (!YTellHost([&] { Handle(type, error); })) WriteToStderr(error);
}
void IErrorHandler::HandleErrors(const Y_Error& error) { Report(AT_Error, error); }
void IErrorHandler::HandleWarnings(const Y_Error& error) { Report(AT_Warning, error); }
void IErrorHandler::HandleHints(const Y_Error& error) { Report(AT_Hint, error); }
void IErrorHandler::HandleHint(const Y_LStringW& key, const Y_StringParam_List& params, const Y_Error& details) {
  Y_Error hint;
  YFail(hint, key, params, details);
  Report(AT_Hint, hint);
}
void IErrorHandler::ShowMessage(const Y_LStringW& text) {
  Y_Error message;
  message.AddTailError(text);
  Report(AT_Hint, message);
}

void IErrorHandler::ShowStatusText(const Y_LStringW&) {}

void IErrorHandler::ShowErrorLogList(const Y_ErrorLogList& list, const Y_LStringW&) {
  for (const Y_TitledErrorLog& entry : list) HandleHints(YAsError(entry.Log));
}

bool YReportError(const Y_LStringW& key, const Y_StringParam_List& params) {
  Y_Error error;
  YFail(error, key, params);
  return YReportError(error);
}
bool YReportError(const Y_LStringW& key, const Y_StringParam_List& params, const Y_Error& details) {
  Y_Error error;
  YFail(error, key, params, details);
  return YReportError(error);
}
bool YReportError(const Y_Error& reasons) {
  YGetActiveErrorHandler().HandleErrors(reasons);
  return false;
}

Y_ErrorHandlerCookie::Y_ErrorHandlerCookie(Y_Error& target) : m_target(target), m_outer(s_innermost) {
  s_innermost = this;
}
Y_ErrorHandlerCookie::~Y_ErrorHandlerCookie() { s_innermost = m_outer; }

void Y_ErrorHandlerCookie::Handle(AT_ErrorType, const Y_Error& error) {
  // The test compares addresses: without it, reporting Error() itself would append a copy of the
  // target's items to the target.
  if (&error != &m_target) m_target.AddTailError(error);  // else it has them already
}

void Y_ErrorHandlerCookie::ShowStatusText(const Y_LStringW& text) {
  (m_outer ? *m_outer : HostHandler()).ShowStatusText(text);
}
