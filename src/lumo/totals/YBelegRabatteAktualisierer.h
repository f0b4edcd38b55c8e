/*
 * Lets a caller discount a document, a table or one entry by the scheme given at construction.
 */
#pragma once
#include "lumo/totals/YEintragsAktualisierer.h"
#include "platform/trade/YVisitor.h"

// Applies a discount scheme, which must outlive it.
class Y_BelegRabatteAktualisierer : public Y_Visitor, public Y_EintragsAktualisierer {
  Y_CLASS(Y_BelegRabatteAktualisierer)
  explicit Y_BelegRabatteAktualisierer(const Y_Rabattschema& schema, IWorkerThread* thread = nullptr)
      : Y_Visitor(thread), m_schema(schema) {}
  bool DoWork(IBeleg* beleg, const Y_LumoRabattierungsSettings& settings);            // renews the subtotals too
  bool VisitEntry(IPosTabEntry* entry, const Y_LumoRabattierungsSettings& settings);  // with its children
  // Takes no settings: it works with the flag that the last call with settings has left.
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  void Begin(const Y_LumoRabattierungsSettings& settings);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  const Y_Rabattschema& m_schema;
  // Set by Begin, and false until one of the calls with settings has run.
  bool m_useInitialRG = false;
};
