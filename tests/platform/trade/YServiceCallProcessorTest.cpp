/*
 * Runs service calls against handlers registered by module and name, and checks what the caller is
 * left with: a result, an answer that can be taken once, and an error when the call failed. One
 * processor is used for successive calls, so the tests also show that neither the answer nor the
 * error of an earlier call survives into the next. The second test has handlers throw and expects
 * ordinary failures with reasons.
 */
#include "platform/trade/YServiceCallProcessor.h"

#include "platform/core/YAnswerScope.h"
#include "platform/core/YReport.h"
#include "support/TestServices.h"

namespace {
TEST(YServiceCallProcessor, AnswersOrGivesAReason) {
  TestServices services;
  services.Set(L"casesvc", L"$still", [](const auto&, Y_ServiceResult&, Y_Error&) { return true; });
  services.Set(L"casesvc", L"$stumm", [](const auto&, Y_ServiceResult&, Y_Error&) { return false; });
  services.Set(L"inputsvc", L"$flagge", [](const auto&, Y_ServiceResult& result, Y_Error&) {
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"antwort");
    return result.flag = true;
  });
  services.Set(L"partysvc", L"$speichere", [](const auto&, Y_ServiceResult&, Y_Error&) { return true; });
  const Y_ExchangeItemClass request(L"service_data");
  Y_ExchangeContainerInfo info;
  TestServiceCallProcessor aufruf;

  EXPECT_TRUE(aufruf.ProcessCasesvcServiceCall(L"$still", request, &info));
  // A handler that succeeds without setting an answer still yields an item, an empty one.
  // Extracting hands it over, so the second attempt finds nothing.
  const auto leer = aufruf.ExtractAnswer();
  ASSERT_TRUE(leer);
  EXPECT_EQ(leer->GetCount(), 0);
  EXPECT_FALSE(aufruf.ExtractAnswer());

  bool flagge = false;
  EXPECT_TRUE(aufruf.ProcessInputsvcServiceCall(L"$flagge", request, &info, flagge));
  EXPECT_TRUE(flagge);
  EXPECT_FALSE(aufruf.ProcessCasesvcServiceCall(L"$stumm", request, &info));
  EXPECT_FALSE(aufruf.GetError().IsEmpty());
  EXPECT_FALSE(aufruf.ExtractAnswer());  // that of the call before is gone

  // An action call differs from the plain call above: success without an answer leaves nothing to
  // extract.
  EXPECT_TRUE(aufruf.ProcessPartysvcServiceActionCall(L"$speichere", request, &info));
  EXPECT_TRUE(aufruf.GetError().IsEmpty());
  EXPECT_FALSE(aufruf.ExtractAnswer());
  services.Set(L"partysvc", L"$speichere", [](const auto&, Y_ServiceResult& result, Y_Error&) {
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"antwort");
    return result.answer->AddItem(L"service_result", false);  // a colleague has locked the record, say
  });
  // What decides here is the service_result in the answer: an explicit false makes the action fail
  // and must leave an error.
  EXPECT_FALSE(aufruf.ProcessPartysvcServiceActionCall(L"$speichere", request, &info));
  EXPECT_FALSE(aufruf.GetError().IsEmpty());
  EXPECT_FALSE(aufruf.ProcessStocksvcServiceCall(L"$still", request, &info));  // no such module
  EXPECT_FALSE(aufruf.GetError().IsEmpty());
  Y_Report report;
  // No report handler is registered for this module, so asking for one fails like an unknown
  // service.
  EXPECT_FALSE(aufruf.GetCasesvcReport(request, report));
}

// The exception must not end the caller's job halfway.
TEST(YServiceCallProcessor, AModuleThatThrowsHasFailedToAnswer) {
  TestServices services;
  for (const Y_LStringW& service : Y_String_Array{L"$gp", L"report"})
    services.Set(L"casesvc", service,
                 [](const auto&, Y_ServiceResult&, Y_Error&) -> bool { throw std::runtime_error("connection lost"); });
  // An int carries no message as a std::exception does, so just the general key can be reported
  // for it.
  services.Set(L"inputsvc", L"$gp", [](const auto&, Y_ServiceResult&, Y_Error&) -> bool { throw 42; });
  const Y_ExchangeItemClass request(L"service_data");
  Y_ExchangeContainerInfo info;
  Y_Report report;
  TestServiceCallProcessor aufruf;
  // Opened before the calls, so that it notices their failures.
  const Y_AnswerScope answers;

  // Reduces the errors of the last call to comparable strings: the key where there is one,
  // otherwise the text. An exception's message has no key and therefore appears as its text.
  const auto gruende = [&](bool beantwortet) {
    EXPECT_FALSE(beantwortet);
    Y_String_Array keys;
    for (const Y_ErrorItem& grund : aufruf.GetError().ErrorItemListe())
      keys.AddTail(grund.GetKey().IsEmpty() ? grund.ErrorString() : grund.GetKey());
    return keys;
  };
  // The order matters in the comparison: first the cause, then the general error.
  const Y_String_Array beide{L"connection lost", L"YTRADE_ERR_SERVICE"};
  EXPECT_EQ(gruende(aufruf.ProcessCasesvcServiceCall(L"$gp", request, &info)), beide);
  EXPECT_EQ(gruende(aufruf.GetCasesvcReport(request, report)), beide);
  EXPECT_EQ(gruende(aufruf.ProcessInputsvcServiceCall(L"$gp", request, &info)), Y_String_Array{L"YTRADE_ERR_SERVICE"});
  EXPECT_FALSE(answers.AreComplete());
}
}  // namespace
