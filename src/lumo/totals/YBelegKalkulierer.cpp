/*
 * Walks a position table and applies the scheme entry by entry, descending into the children of an
 * entry only once it has been calculated itself. The subtotals follow when the whole visit has
 * succeeded.
 */
#include "lumo/totals/YBelegKalkulierer.h"

#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YLumoHelper.h"

bool Y_BelegKalkulierer::DoWork(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) {
  return Calculate(schema, &objekt);
}

bool Y_BelegKalkulierer::Calculate(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings* objekt) {
  m_schema = schema;
  m_objekt = objekt ? std::optional(*objekt) : std::nullopt;
  Y_LumoHelper::ReloadKostenstellen();
  Y_LumoHelper::ReloadArbeitsplaetze();
  Y_LumoHelper::ReloadRuestZeiten();
  Y_LumoHelper::ReloadKalkulationsschema();
  return VisitPosTab(m_posTab) && UpdateZwischenSummen(m_posTab, GetError());
}

bool Y_BelegKalkulierer::VisitPosTab(Y_PosTab* posTab) {
  return VisitMitFortschritt(posTab, GetError(), GetWorkerThread(), L"LUMO_KALKULIERE_POS");
}

bool Y_BelegKalkulierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // These kinds count as done, and their children are not visited from here either.
  if (kind & (Unberuehrt | FreePositionEntry)) return true;
  // A surcharge factor is calculated without the special prices of a building project.
  bool kalkuliert = m_objekt && kind != ZuschlagFaktorEntry ? entry.ApplyKalkSchema(m_schema, *m_objekt)
                                                            : entry.ApplyKalkSchema(m_schema);
  if (kind == KonstruktionsVarEntry) {
    auto& variante = static_cast<Y_KonstruktionsVarEntry&>(entry);
    // Project settings go through ApplyKalkSchema alone; only without them are the parts
    // calculated here. With &= they are calculated even if the variant itself has failed.
    if (!m_objekt) kalkuliert &= variante.CalculateTeile(m_schema);
    variante.FollowBasis(true);
  }
  return kalkuliert && VisitEigeneKinder(entry, kind, GetError());
}
