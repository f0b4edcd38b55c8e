/*
 * Puts test doubles behind the program-wide registry of foreign services. The first Set for a
 * module registers a factory for a Provider, which leads each request back to the TestServices
 * that made it. There the call is noted, then may be made to fail, then goes to the answer set for
 * module and service, and failing that to the provider given for the whole module. The call
 * processor at the end finds its providers in the same registry.
 */
#pragma once
#include <map>
#include <vector>

#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/core/YError.h"
#include "platform/trade/YServiceCallProcessor.h"

// The sibling modules of a test while it lives: each service answers what the test has set, and every call is noted.
//   TestServices services;
//   services.Set(L"partysvc", L"gp_exists", [](const Y_ExchangeItemClass& request, Y_ServiceResult& result, Y_Error&) {
//     result.answer = ...;
//     return true;
//   });
// A service that is not set fails. Reports answer as the service "report".
class TestServices {
 public:
  using Answer = std::function<bool(const Y_ExchangeItemClass& request, Y_ServiceResult& result, Y_Error& error)>;
  // Owns a copy of the request, so a test can still look at it after the service has returned.
  struct Call {
    Y_LStringW modul, service;
    std::unique_ptr<Y_ExchangeItem> request;
  };

  // The factories and providers in the registry refer to this object, so they must go before it
  // does.
  ~TestServices() { Y_DynamicForeignServiceRegistry::GetInstance().Clear(); }
  void Set(const Y_LStringW& modul, const Y_LStringW& service, Answer answer) {
    auto& registry = Y_DynamicForeignServiceRegistry::GetInstance();
    // A module is registered once; further services of it only add to m_answers.
    if (!registry.IsServiceRegistered(modul)) {
      // modul is captured by value because the factory is kept beyond this call.
      registry.RegisterFactory(modul, [this, modul] { return std::make_unique<Provider>(*this, modul); });
      registry.InitService(modul, L"test", NoError());
    }
    m_answers[{modul, service}] = std::move(answer);
  }
  void SetModul(const Y_LStringW& modul,
                std::unique_ptr<IForeignServiceProvider> provider) {  // answers what is not set
    // Called for the registration alone: ProcessService passes over an answer that is null.
    Set(modul, {}, nullptr);
    m_module[modul] = std::move(provider);
  }
  std::vector<Call> calls;
  std::function<bool(const Call&)> fails;  // asked before each answer; true: "Keine Verbindung."

 private:
  class Provider final : public IForeignServiceProvider {
   public:
    Provider(TestServices& owner, const Y_LStringW& modul) : m_owner(owner), m_modul(modul) {}
    bool Init(const Y_LStringW&, Y_Error&) override { return true; }
    bool ProcessService(const Y_LStringW& service, const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info,
                        IWorkSpace* workSpace, Y_ServiceResult& result, Y_Error& error) override {
      // Noted before anything can fail, so failed calls are in the list too.
      m_owner.calls.push_back({m_modul, service, request.CreateCopy()});
      // The current call is already counted here: a fails that returns calls.size() == 2 lets the
      // first call through and breaks the second.
      if (m_owner.fails && m_owner.fails(m_owner.calls.back())) {
        error.AddTailError(L"Keine Verbindung.");
        return false;
      }
      const auto answer = m_owner.m_answers.find({m_modul, service});
      // An answer that is set has the last word, even when it returns false; the module's provider
      // is then not tried.
      if (answer != m_owner.m_answers.end() && answer->second) return answer->second(request, result, error);
      const auto modul = m_owner.m_module.find(m_modul);
      return modul != m_owner.m_module.end() &&
             modul->second->ProcessService(service, request, info, workSpace, result, error);
    }
    // Takes the same path as a service, so it is noted and can fail; the Y_Report is left as it
    // came.
    bool GetReport(const Y_ExchangeItemClass& request, IWorkSpace* workSpace, Y_Report&, Y_Error& error) override {
      Y_ServiceResult result;
      return ProcessService(L"report", request, nullptr, workSpace, result, error);
    }

   private:
    TestServices& m_owner;
    const Y_LStringW m_modul;
  };
  std::map<std::pair<Y_LStringW, Y_LStringW>, Answer> m_answers;
  std::map<Y_LStringW, std::unique_ptr<IForeignServiceProvider>> m_module;
};

class TestServiceCallProcessor final : public Y_ServiceCallProcessor {  // asks the registered modules
 public:
  explicit TestServiceCallProcessor(IWorkSpace* workSpace = nullptr) : Y_ServiceCallProcessor(workSpace) {}

 private:
  IForeignServiceProvider* GetOstraModulServiceProvider(IWorkSpace*, const Y_LStringW& modul, Y_Error& error) override {
    return Y_DynamicForeignServiceRegistry::GetInstance().GetServiceProvider(modul, error);
  }
  // Remote modules are looked up like local ones, so one registration serves both.
  IForeignServiceProvider* GetOstraRemoteServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                         Y_Error& error) override {
    return GetOstraModulServiceProvider(workSpace, modul, error);
  }
};
