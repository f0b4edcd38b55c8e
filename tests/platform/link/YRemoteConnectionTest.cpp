/*
 * Checks that a service provider hands its calls to whatever the registered host connects it with.
 * Y_IPCServiceProviderImp gets its partner from Host::Connect and then passes Init and
 * ProcessService on to it, while RequestRemoteService asks the host directly. Without a host each
 * of these calls fails and leaves an error.
 */
#include "platform/link/YRemoteConnection.h"

#include "platform/core/YError.h"

namespace {
// Says yes to one name per call and writes the answer into the result as well, so the test sees
// that arguments and result pass through.
struct Provider : IForeignServiceProvider {
  bool Init(const Y_LStringW& modulId, Y_Error&) override { return modulId == L"modul"; }
  bool ProcessService(const Y_LStringW& service, const Y_ExchangeItemClass&, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult& result, Y_Error&) override {
    result.flag = service == L"service";
    return result.flag;
  }
  bool GetReport(const Y_ExchangeItemClass&, IWorkSpace*, Y_Report&, Y_Error&) override { return true; }
};
// Registers itself for as long as it lives. The destructor takes the pointer back, or later calls
// would reach a destroyed host.
struct Host : IRemoteServiceHost {
  Host() { YSetRemoteServiceHost(this); }
  ~Host() override { YSetRemoteServiceHost(nullptr); }
  bool RequestService(const Y_LStringW& name, Y_Error&, IWorkSpace*) override { return name == L"svc"; }
  std::unique_ptr<IForeignServiceProvider> Connect(const Y_LStringW& name, const Y_LStringW& address, const Y_LStringW&,
                                                   Y_Error&) override {
    return name == L"svc" && address == L"here" ? std::make_unique<Provider>() : nullptr;
  }
};

TEST(YRemoteConnection, PassesCallsToTheConnectedProvider) {
  const Y_ExchangeItemClass request(L"request");
  Y_ServiceResult result;
  Y_Error error;
  Y_IPCServiceProviderImp service(L"svc", L"here");
  EXPECT_FALSE(Y_RemoteConnection::RequestRemoteService(L"svc", error, nullptr));
  // The same object is initialised again once a host is there, so a failed Init must not spoil it.
  EXPECT_FALSE(service.Init(L"modul", error));  // nobody connects it
  EXPECT_FALSE(service.ProcessService(L"service", request, nullptr, nullptr, result, error));
  EXPECT_EQ(error.ErrorItemListe().size(), 3u);

  const Host host;
  EXPECT_TRUE(Y_RemoteConnection::RequestRemoteService(L"svc", error, nullptr));
  EXPECT_TRUE(service.Init(L"modul", error));
  EXPECT_TRUE(service.ProcessService(L"service", request, nullptr, nullptr, result, error));
  EXPECT_TRUE(result.flag);
}
}  // namespace
