#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YVisitor.h"

// Base of the visitors that write what is printed for a supplier: always in the company's view, with purchase prices,
// and with the texts of the positions formatted by a schema, without which none can be written.
class Y_BestellDruckDatenErstellerBasis : public Y_DataVisitor {
  Y_CLASS(Y_BestellDruckDatenErstellerBasis)
  Y_ExchangeItemClass& GetExchangeData() const { return *GetZiel(); }

 protected:
  // Without a target it makes and owns a tree of that name.
  Y_BestellDruckDatenErstellerBasis(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, const Y_LStringW& wurzel,
                                    const IPosTextSchema* schema, IWorkerThread* thread)
      : Y_DataVisitor(thread, ziel), m_workSpace(workSpace), m_schema(schema) {
    (ziel ? *ziel : CreateEigenesZiel(wurzel)).AddVersionEntry(1);
  }

  IWorkSpace* const m_workSpace;
  const IPosTextSchema* const m_schema;
};
