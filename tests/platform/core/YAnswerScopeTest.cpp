/*
 * Checks how answers that could not be given are remembered for the scopes open on the same
 * thread. YMissAnswer records a reason, and a scope then tells whether anything was missed since
 * it began, either into an error or to the user. Reasons already told are not repeated.
 */
#include "platform/core/YAnswerScope.h"

#include <thread>

#include "platform/core/YErrorHandler.h"

namespace {
Y_Error Reason(const Y_LStringW& text) {
  Y_Error error;
  error.AddTailError(text);
  return error;
}

TEST(YAnswerScope, LearnsWhatWasMissedWithinIt) {
  EXPECT_FALSE(YMissAnswer(Reason(L"before")));
  const Y_AnswerScope outer;
  {
    const Y_AnswerScope inner;
    YMissAnswer(Reason(L"no connection"));
    YMissAnswer(Reason(L"no connection"));
    EXPECT_FALSE(inner.AreComplete());
  }
  std::thread([] { YMissAnswer(Reason(L"elsewhere")); }).join();
  const Y_AnswerScope later;
  EXPECT_TRUE(later.AreComplete());
  YMissAnswer(Reason(L"table locked"));

  // The outer scope knows both reasons, the inner one's twice; it adds just the one that the error
  // lacks.
  Y_Error error = Reason(L"table locked");  // told already
  EXPECT_FALSE(outer.AreComplete(error));
  EXPECT_EQ(error.ToString(), L"table locked\nno connection");
}

TEST(YAnswerScope, ReportsOnlyWhatTheUserHasNotHeard) {
  Y_Error heard;
  const Y_ErrorHandlerCookie user(heard);
  const Y_AnswerScope answers;
  EXPECT_TRUE(answers.AreCompleteOrReport());
  YMissAnswer(Reason(L"record damaged"));  // told when the program began
  YReportError(Reason(L"table locked"));
  YMissAnswer(Reason(L"table locked"));
  {
    // What goes to NoError or into a collector has not reached the user, so both reasons are still
    // reported at the end.
    const Y_ErrorHandlerCookie nobody(NoError());
    YReportError(Reason(L"no connection"));
  }
  YMissAnswer(Reason(L"no connection"));
  Y_Error kept;
  {
    const Y_ErrorHandlerCookie collector(kept);
    YReportError(Reason(L"half an answer"));
  }
  YMissAnswer(kept);
  EXPECT_FALSE(answers.AreCompleteOrReport());
  EXPECT_EQ(heard.ToString(), L"table locked\nrecord damaged\nno connection\nhalf an answer");
}
}  // namespace
