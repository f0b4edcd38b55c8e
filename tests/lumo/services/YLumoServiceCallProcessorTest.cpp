#include "lumo/services/YLumoServiceCallProcessor.h"

#include <gtest/gtest.h>

#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/core/YExchangeItem.h"
#include "platform/link/YRemoteConnection.h"

namespace {
struct Modul : IForeignServiceProvider {
  bool Init(const Y_LStringW& modulId, Y_Error&) override { return modulId == L"lumo_da"; }
  bool ProcessService(const Y_LStringW&, const Y_ExchangeItemClass&, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult&, Y_Error&) override {
    return true;
  }
  bool GetReport(const Y_ExchangeItemClass&, IWorkSpace*, Y_Report&, Y_Error&) override { return true; }
};
struct Host : IRemoteServiceHost {
  Host() { YSetRemoteServiceHost(this); }
  ~Host() override { YSetRemoteServiceHost(nullptr); }
  bool RequestService(const Y_LStringW&, Y_Error&, IWorkSpace*) override { return ++anfragen > 0; }
  std::unique_ptr<IForeignServiceProvider> Connect(const Y_LStringW&, const Y_LStringW&, const Y_LStringW&,
                                                   Y_Error&) override {
    return laeuft ? std::make_unique<Modul>() : nullptr;
  }
  int anfragen = 0;
  bool laeuft = false;
};

TEST(YLumoServiceCallProcessor, InitialisesOrConnectsAModuleAtItsFirstUse) {
  auto& registry = Y_DynamicForeignServiceRegistry::GetInstance();
  registry.RegisterFactory(L"stocksvc", [] { return std::make_unique<Modul>(); });
  const Y_ExchangeItemClass anfrage(L"service_data");
  Y_LumoServiceCallProcessor service(nullptr);
  Host host;
  EXPECT_TRUE(service.ProcessStocksvcServiceCall(L"$preistab_preis", anfrage, nullptr));
  EXPECT_TRUE(service.ProcessOstraRemoteServiceCall(L"stocksvc", L"x", anfrage, nullptr));  // it is here already
  EXPECT_EQ(host.anfragen, 0);
  EXPECT_FALSE(service.ProcessOstraServiceCall(L"fern", L"x", anfrage, nullptr));
  EXPECT_FALSE(service.GetError().IsEmpty());
  EXPECT_FALSE(service.ProcessOstraRemoteServiceCall(L"fern", L"x", anfrage, nullptr));
  EXPECT_FALSE(service.GetError().IsEmpty());
  host.laeuft = true;  // the next call tries again, and the connection stays
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(service.ProcessOstraRemoteServiceCall(L"fern", L"x", anfrage, nullptr));
  EXPECT_EQ(host.anfragen, 2);
  registry.Clear();
}
}  // namespace
