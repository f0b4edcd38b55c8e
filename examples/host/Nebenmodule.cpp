/*
 * Registers three service modules that are one class with three different answer functions.
 * Register hands each name and its function to Registriere, whose factory builds a LeeresModul
 * around that function when it is called. ProcessService then makes the answer item and lets the
 * function fill it; a module keeps nothing from one request to the next.
 */
#include "host/Nebenmodule.h"

#include "platform/appfw/IForeignServiceProvider.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YProzessInfo.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

namespace {
using Item = Y_ExchangeItemClass;
using Sequence = Y_ExchangeItemSequence;
using Antworte = void (*)(const Y_LStringW& service, Item& antwort);

class LeeresModul : public IForeignServiceProvider {
  Y_CLASS(LeeresModul)
  explicit LeeresModul(Antworte antworte) : m_antworte(antworte) {}
  bool Init(const Y_LStringW&, Y_Error&) override { return true; }

  bool ProcessService(const Y_LStringW& service, const Item&, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult& result, Y_Error&) override {
    result.answer = std::make_unique<Item>(L"service_answer");
    m_antworte(service, *result.answer);
    return true;
  }

  bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error& error) override {
    error.AddTailError(L"Dieses Modul hat keine Berichte.");
    return false;
  }

 private:
  // A plain function pointer is enough because the lambdas in Register capture nothing; one with a
  // capture would not convert to it.
  const Antworte m_antworte;
};

// The factory captures the pointer by value, so it can run long after this call has returned.
void Registriere(const Y_LStringW& name, Antworte antworte) {
  Y_DynamicForeignServiceRegistry::GetInstance().RegisterFactory(
      name, [antworte] { return std::make_unique<LeeresModul>(antworte); });
}
}  // namespace

void Nebenmodule::Register() {
  // No jobs, and no rules by which an order is split into some
  Registriere(L"jobsvc", [](const Y_LStringW&, Item& antwort) { antwort.AddNew<Sequence>(L"objinfos"); });
  // No letters; every text is empty
  Registriere(L"phrasesvc", [](const Y_LStringW&, Item& antwort) {
    antwort.AddNew<Sequence>(L"objinfos");
    antwort.AddItem(L"key", Y_LStringW());
    Y_MultiLanguageRTFText().ToExchangeItem(&antwort.AddNew<Sequence>(L"multilanguage_rtf"));
  });
  // Nothing is planned, of a document or of each of its positions
  Registriere(L"qorvsvc", [](const Y_LStringW& service, Item& antwort) {
    Item& stand = antwort.AddNew<Item>(L"process_data");
    // These two services get a single info under process_data, any other name a
    // default-constructed map. A further service that expects a single info has to be added here.
    if (service == L"$get_beleg_produktions_info" || service == L"$get_beleg_bestell_info")
      Y_QorvPosProzessInfo().ToExchangeItem(&stand);
    else Y_QorvPosProzessInfoMap().ToExchangeItem(&stand);
  });
}
