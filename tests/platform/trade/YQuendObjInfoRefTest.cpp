/*
 * Pins down when a reference to another module's record calls that module's service, and what
 * counts as a refusal in an answer. The first test steers one service through a captured flag and
 * counts its calls: the reference asks once it has an id, keeps a good answer while the id stays
 * the same, and asks again after a failure. The second test checks the two helpers that judge an
 * answer by its service_result.
 */
#include "platform/trade/YQuendObjInfoRef.h"

#include "platform/trade/YYtradeModulHelper.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestServices.h"

namespace {
TEST(YQuendObjInfoRef, AsksOnceAndAgainAfterAFailure) {
  RecordingErrorHandler fehler;
  TestServices services;
  bool geht = false;
  services.Set(L"partysvc", L"$trv_fill_objinfo", [&](const auto& request, Y_ServiceResult& result, Y_Error&) {
    Y_QuendObjInfo info(request.GetItemValue(L"id")->GetKidValue());
    info.SetNr(L"10023");
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"info");
    return geht && info.ToExchangeItem(result.answer.get());
  });
  TestServiceCallProcessor gateway;
  Y_QuendObjInfoRef partner;
  const auto nummer = [&](bool reload) { return partner.GetObjInfo(L"partysvc", L"Y_Gp", gateway, reload).GetNr(); };
  EXPECT_EQ(nummer(true), L"");
  EXPECT_TRUE(services.calls.empty());
  partner.SetKid(Y_ID(7));
  EXPECT_EQ(nummer(false), L"");
  EXPECT_EQ(fehler.messages.size(), 1u);
  geht = true;
  EXPECT_EQ(nummer(false), L"10023");
  EXPECT_EQ(nummer(false), L"10023");
  // Setting the id it already has must not discard the kept answer, or the count below would be 3.
  partner.SetKid(Y_ID(7));
  EXPECT_EQ(nummer(false), L"10023");
  EXPECT_EQ(services.calls.size(), 2u);
  nummer(true);
  geht = false;
  EXPECT_EQ(nummer(true), L"");
  EXPECT_EQ(nummer(false), L"10023") << "known since the last answer";
  partner.SetKid(Y_ID(8));
  nummer(false);
  // Two calls so far, two forced reloads and one for id 8 make 5; the read after the failed reload
  // was served from the kept answer.
  EXPECT_EQ(services.calls.size(), 5u);
  services.Set(L"partysvc", L"$trv_fill_objinfo", [](const auto&, Y_ServiceResult& result, Y_Error&) {
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"info");
    return true;
  });
  EXPECT_EQ(nummer(false), L"");
  EXPECT_TRUE(fehler.Has(L"YAPPFW_ERR_MISSING_XVALUE")) << "a module's author reads what his answer lacks";
}

TEST(YYtradeModulHelper, OnlyAnExplicitNoIsANo) {
  using Helper = Y_YtradeModulHelper;
  Y_ExchangeItemClass antwort(L"antwort");
  Y_Error error;
  // A null answer is neither a yes nor a no, whereas an answer without service_result passes as a
  // yes.
  EXPECT_FALSE(Helper::IsServiceResultOK(nullptr, error));
  EXPECT_FALSE(Helper::IsServiceResultFalse(nullptr));
  EXPECT_TRUE(Helper::IsServiceResultOK(&antwort, error));
  antwort.AddItem(L"service_result", false);
  Y_Error grund;
  grund.AddTailError(L"Gesperrt");
  grund.ErrorItemListe()[0].ToExchangeItem(
      &antwort.AddNew<Y_ExchangeItemSequence>(L"service_errors").AddNew<Y_ExchangeItemClass>(L"error"));
  EXPECT_TRUE(Helper::IsServiceResultFalse(&antwort));
  EXPECT_FALSE(Helper::IsServiceResultOK(&antwort, error));
  EXPECT_EQ(error.ToString(), grund.ToString());
}
}  // namespace
