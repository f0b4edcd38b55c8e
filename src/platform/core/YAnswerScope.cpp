/*
 * Keeps the scopes of a thread as a stack linked through m_outer, with s_innermost on top. A
 * missing answer is noted in all of them, a report only in those that began under the same
 * handler. Scopes must end in reverse order of their start and on their own thread, or the stack
 * breaks.
 */
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"

#include "platform/core/YErrorHandler.h"

namespace {
thread_local Y_AnswerScope* s_innermost = nullptr;

bool Holds(const Y_Error& error, const Y_ErrorItem& item) {
  // Errors are compared by the text of their messages, so two that read the same count as one.
  return YContains(error.ErrorItemListe(), item.ErrorString(), &Y_ErrorItem::ErrorString);
}
bool Holds(const Y_Error& error, const Y_Error& reasons) {
  return std::ranges::all_of(reasons.ErrorItemListe(), [&](const Y_ErrorItem& item) { return Holds(error, item); });
}
}  // namespace

// The begin comes from the outer scope if that has one; otherwise a job takes the present time and
// a step has none. A job inside a lone step thus starts its own clock.
Y_AnswerScope::Y_AnswerScope(Extent extent)
    : m_outer(s_innermost),
      m_handler(YGetActiveErrorHandler()),
      m_begin(m_outer && m_outer->m_begin ? m_outer->m_begin
              : extent == Job             ? Time(std::chrono::steady_clock::now())
                                          : Time()) {
  s_innermost = this;
}
Y_AnswerScope::~Y_AnswerScope() { s_innermost = m_outer; }

bool Y_AnswerScope::AreComplete(Y_Error& error) const {
  for (const Y_Error& reasons : m_missing)
    if (!Holds(error, reasons)) error.AddTailError(reasons);
  return AreComplete();
}

bool Y_AnswerScope::AreCompleteOrReport() const {
  Y_Error untold;
  for (const Y_Error& reasons : m_missing)
    if (!Holds(m_reported, reasons) && !Holds(untold, reasons)) untold.AddTailError(reasons);
  YGetActiveErrorHandler().HandleErrors(untold);
  return AreComplete();
}

Y_AnswerScope::Time Y_AnswerScope::GetBegin() { return s_innermost ? s_innermost->m_begin : Time(); }

bool YMissAnswer(const Y_Error& reasons) {
  // Reasons that one noted error already contains are not noted again. An error without items
  // still makes a scope incomplete.
  for (Y_AnswerScope* scope = s_innermost; scope; scope = scope->m_outer)
    if (std::ranges::none_of(scope->m_missing, [&](const Y_Error& noted) { return Holds(noted, reasons); }))
      scope->m_missing.push_back(reasons);
  return false;
}

void YNoteReport(const IErrorHandler& handler, const Y_Error& messages) {
  for (Y_AnswerScope* scope = s_innermost; scope; scope = scope->m_outer)
    if (&scope->m_handler == &handler) scope->m_reported.AddTailError(messages);
}
