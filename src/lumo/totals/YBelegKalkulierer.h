/*
 * Calculates one position table with a scheme, with or without the settings of a building project.
 * Both forms of DoWork end in Calculate, which stores its arguments as members because VisitEntry
 * is not given them.
 */
#pragma once
#include "lumo/totals/YEintragsAktualisierer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YVisitor.h"

// Applies a calculation scheme to all entries and renews the subtotals; the caller renews the totals.
class Y_BelegKalkulierer : public Y_Visitor, public Y_EintragsAktualisierer {
  Y_CLASS(Y_BelegKalkulierer)
  Y_BelegKalkulierer(Y_PosTab* posTab, IWorkerThread* thread) : Y_Visitor(thread), m_posTab(posTab) {}
  bool DoWork(const Y_KalkSchema& schema) { return Calculate(schema, nullptr); }
  bool DoWork(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt);

 private:
  bool Calculate(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings* objekt);
  bool VisitPosTab(Y_PosTab* posTab) override;
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  Y_PosTab* const m_posTab;
  Y_KalkSchema m_schema;
  // Empty in a run without a project; Calculate sets it anew each time.
  std::optional<Y_ObjektKalkulationSettings> m_objekt;
};
