#pragma once
#include "lumo/einvoice/IBelegERechnungDatenErsteller.h"

// Where the host begins an electronic invoice:
//   Y_ExchangeItemClass root(L"fatturaelettronica");
//   using Factory = Y_ERechnungErstellerFactory;
//   const auto ersteller = Factory::CreateERechnungDatenErsteller(L"ITA", root, workSpace, nullptr);
//   if (ersteller->DoWork(beleg, ansicht, {}, {}, {})) ...  // write the tree with a Y_GaebDataXmlWriter
class Y_ERechnungErstellerFactory {
 public:
  // For "DEU" and "ITA"; any other country is reported and gives null. The root must outlive the creator.
  static std::unique_ptr<IBelegERechnungDatenErsteller> CreateERechnungDatenErsteller(const Y_LStringW& land,
                                                                                      Y_ExchangeItemClass& root,
                                                                                      IWorkSpace* workSpace,
                                                                                      IWorkerThread* thread);
};
