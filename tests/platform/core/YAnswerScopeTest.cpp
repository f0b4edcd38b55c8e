#include "platform/core/YAnswerScope.h"

#include <thread>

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

  Y_Error error = Reason(L"table locked");  // told already
  EXPECT_FALSE(outer.AreComplete(error));
  EXPECT_EQ(error.ToString(), L"table locked\nno connection");
}
}  // namespace
