#pragma once
#include "platform/core/YErrorLog.h"
#include "platform/core/YMakeString.h"
#include "platform/fwd.h"

// Takes the messages for which no collector is at hand. The host shows them; a cookie collects them for a while.
class IErrorHandler {
 public:
  virtual ~IErrorHandler() = default;
  void HandleErrors(const Y_Error& error);  // the three ignore an empty collector
  void HandleWarnings(const Y_Error& error);
  void HandleHints(const Y_Error& error);
  void HandleHint(const Y_LStringW& key, const Y_StringParam_List& params = {}, const Y_Error& details = {});
  void ShowMessage(const Y_LStringW& text);                                            // a single plain text, as a hint
  virtual void ShowStatusText(const Y_LStringW& text);                                 // default: nothing
  virtual void ShowErrorLogList(const Y_ErrorLogList& list, const Y_LStringW& title);  // default: HandleHints per log
 protected:
  virtual void Handle(AT_ErrorType type, const Y_Error& error) = 0;

 private:
  void Report(AT_ErrorType type, const Y_Error& error);
};
IErrorHandler& YGetActiveErrorHandler();  // of this thread
// Tell it the reason, answer false; beside YFail, where no collector is at hand.
bool YReportError(const Y_LStringW& key, const Y_StringParam_List& params = {});
bool YReportError(const Y_LStringW& key, const Y_StringParam_List& params, const Y_Error& details);
bool YReportError(const Y_Error& reasons);
unsigned YCountReports();                       // how often this thread has told a handler something
void YSetErrorHandler(IErrorHandler* handler);  // the host's, for all threads; not owned; null: texts go to stderr

class Y_ErrorHandlerCookie final : public IErrorHandler {  // while it lives, this thread's messages go into target
 public:
  explicit Y_ErrorHandlerCookie(Y_Error& target);
  ~Y_ErrorHandlerCookie() override;  // the handler before it is active again
  Y_ErrorHandlerCookie(const Y_ErrorHandlerCookie&) = delete;
  void ShowStatusText(const Y_LStringW& text) override;  // by the handler before it

 private:
  friend Y_Error& Error();
  void Handle(AT_ErrorType type, const Y_Error& error) override;
  Y_Error& m_target;
  Y_ErrorHandlerCookie* const m_outer;
};
