#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YVisitor.h"

// Reads a GAEB X83 tender file into a tree of transfer data. False: see GetError.
class Y_GaebX83BelegReader : public Y_DataVisitor {
  Y_CLASS(Y_GaebX83BelegReader)
  Y_GaebX83BelegReader(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel) {}
  bool DoWork(const Y_FileName& file, const Y_BelegImportValidationContext& context,
              const Y_GaebX83ImportSettings& settings);
};
