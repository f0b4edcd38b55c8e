#pragma once
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/calc/YTransferBelegSettings.h"
#include "platform/core/YExchangeItem.h"

// The base of all that write transfer data. What a step has written stays in the item when another one fails.
class Y_TransferDatenErstellerBasis : public Y_TransferDatenBasis {
  Y_CLASSNAME(Y_TransferDatenErstellerBasis)
  Y_TransferDatenErstellerBasis(Y_ExchangeItemClass* root, IWorkerThread* thread)
      : Y_TransferDatenBasis(thread), m_root(root) {}
  explicit Y_TransferDatenErstellerBasis(IWorkerThread* thread)  // with an item of its own
      : Y_TransferDatenBasis(thread),
        m_eigene(std::make_unique<Y_ExchangeItemClass>(L"service_data")),
        m_root(m_eigene.get()) {}
  const Y_ExchangeItemClass* GetExchangeData() const { return m_root; }

 private:
  const std::unique_ptr<Y_ExchangeItemClass> m_eigene;

 protected:
  Y_ExchangeItemClass* const m_root;  // may be null
  Y_TransferBelegExportSettings m_settings;
};
