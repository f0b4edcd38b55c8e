#include "platform/trade/YServiceCallProcessor.h"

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

  EXPECT_TRUE(aufruf.ProcessPartysvcServiceActionCall(L"$speichere", request, &info));
  EXPECT_TRUE(aufruf.GetError().IsEmpty());
  EXPECT_FALSE(aufruf.ExtractAnswer());
  EXPECT_FALSE(aufruf.ProcessStocksvcServiceCall(L"$still", request, &info));  // no such module
  EXPECT_FALSE(aufruf.GetError().IsEmpty());
  Y_Report report;
  EXPECT_FALSE(aufruf.GetCasesvcReport(request, report));
}
}  // namespace
