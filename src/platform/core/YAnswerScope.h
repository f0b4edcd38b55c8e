#pragma once
#include <chrono>

#include "platform/core/YError.h"
#include "platform/fwd.h"

// "Could not be read" is not "is not there". While it lives, it notes each question of its thread that got no answer: a
// module that is down, a table or a record that cannot be read. Whoever stores or sends what follows from answers asks
// it at the end, and refuses when one is missing:
//   const Y_AnswerScope answers;
//   return work() && answers.AreComplete(error);
class Y_AnswerScope final {
 public:
  enum Extent { Job, Step };  // a step alone is no job: the next one follows at once
  explicit Y_AnswerScope(Extent extent = Job);
  ~Y_AnswerScope();
  Y_AnswerScope(const Y_AnswerScope&) = delete;
  bool AreComplete() const { return m_missing.empty(); }
  bool AreComplete(Y_Error& error) const;  // false: with the reasons that it does not hold yet
  bool AreCompleteOrReport() const;        // false: the active error handler has the reasons, each once

  // Of this thread's job; none: it has none. Who could not read tries again with the next one.
  using Time = std::optional<std::chrono::steady_clock::time_point>;
  static Time GetBegin();

 private:
  friend bool YMissAnswer(const Y_Error& reasons);
  friend void YNoteReport(const IErrorHandler& handler, const Y_Error& messages);
  Y_AnswerScope* const m_outer;
  const IErrorHandler& m_handler;  // active when it began: what a collector inside keeps to itself, nobody has read
  const Time m_begin;              // of the job
  std::vector<Y_Error> m_missing;  // each once
  Y_Error m_reported;              // to that handler, since it began
};
bool YMissAnswer(const Y_Error& reasons);  // by who asked: noted in all scopes of this thread; false
void YNoteReport(const IErrorHandler& handler, const Y_Error& messages);  // by an error handler that was told them
