// The reference updaters of the three tables of a document
#include "lumo/deductions/YAbzTab.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/transfer/YAbzTabReferenzAktualisierer.h"
#include "lumo/transfer/YPosTabReferenzAktualisierer.h"
#include "lumo/transfer/YSumTabReferenzAktualisierer.h"
#include "lumo/transfer/YVerweise.h"

// "einheitenliste" replaces no id, here and below: its units are found by name, and an unknown one becomes an error.
bool Y_PosTabReferenzAktualisierer::PrepareErsetzungsMap() {
  // The base class fails if a requested list is missing, so lists that came with later header
  // versions are asked for only from those versions on. Version 3 asks for the 13 lists here plus
  // "typenliste" and "textliste"; "empfaengerliste" joins them from version 5. With an unknown
  // version, -1, it stays at the 13.
  Y_String_Array listen{L"dbschemaliste",    L"rabattgruppeliste", L"einheitenliste",         L"vkartikelliste",
                        L"anbautenliste",    L"erloeskontoliste",  L"fibukostenstellenliste", L"provisionsgruppeliste",
                        L"warengruppeliste", L"mwstkeyliste",      L"arbeitsplatzliste",      L"kostenstelleliste",
                        L"datengeberliste"};
  if (m_headerVersion > 1) listen.AddTail(L"typenliste");
  if (m_headerVersion > 2) listen.AddTail(L"textliste");
  if (m_headerVersion > 4) listen.AddTail(L"empfaengerliste");
  return Y_ReferenzAktualisiererBasis::PrepareErsetzungsMap(listen);
}

bool Y_PosTabReferenzAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & WithoutGoods) return true;
  Verweise().Von(entry);
  if (kind == KonstruktionsVarEntry) {
    auto& variante = static_cast<Y_KonstruktionsVarEntry&>(entry);
    Y_KonstruktionsEntry* const konstruktion = variante.GetVarKonstruktion();
    // The construction must be stored after the visit, or the variant would keep the ids of the
    // sender. If the visit fails, nothing is stored and the reset below is not reached.
    if (konstruktion && !(konstruktion->Visit(*this) && variante.StoreVarKonstruktion(konstruktion))) return false;
    variante.ResetVarKonstruktion();
  }
  return VisitChildren(entry, GetError());
}

bool Y_SumTabReferenzAktualisierer::DoWork() {
  // The map must be filled before the first Von, because the replacements are looked up in it. A
  // missing table or an abort ends the method before the map is built.
  if (!m_table || HasToAbort() ||
      !PrepareErsetzungsMap({L"einheitenliste", L"erloeskontoliste", L"fibukostenstellenliste",
                             L"provisionsgruppeliste", L"warengruppeliste", L"mwstkeyliste"}))
    return false;
  const Y_Verweise verweise = Verweise();
  verweise.Von(*m_table);
  for (ISumTabEntry* line : *m_table) verweise.Von(*line);
  // True does not promise that each reference got an own id: one without a counterpart keeps its
  // old id and is named in a hint.
  return true;
}

bool Y_AbzTabReferenzAktualisierer::DoWork() {
  if (!m_table || !PrepareErsetzungsMap({L"mwstkeyliste", L"warengruppeliste"})) return false;
  const Y_Verweise verweise = Verweise();
  for (IAbzTabEntry* row : *m_table) {
    // Rows handled before an abort already have their new ids; nothing here turns them back.
    if (HasToAbort()) return false;
    verweise.Von(*row);
  }
  return true;
}
