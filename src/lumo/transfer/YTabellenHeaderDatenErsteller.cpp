// The header creators of the three tables of a document
#include "lumo/deductions/YAbzTab.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/transfer/YAbzTabHeaderDatenErsteller.h"
#include "lumo/transfer/YPosTabHeaderDatenErsteller.h"
#include "lumo/transfer/YSumTabHeaderDatenErsteller.h"
#include "lumo/transfer/YVerweise.h"
#include "platform/core/YEntlasse.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YGeldServer.h"

// Collects what the entry itself refers to and then goes down into a variant's construction and
// the children. Entries without goods end at once with success, and this call does not go on to
// their children.
bool Y_PosTabHeaderDatenErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & WithoutGoods) return true;
  if (!AddEinheiten(entry)) return false;
  Verweise().Von(entry);
  // Von hands back no result that is used here, so a reference that could not be added shows only
  // in IsComplete.
  if (!IsComplete()) return false;
  if (kind == KonstruktionsVarEntry) {
    const auto konstruktion = static_cast<Y_KonstruktionsVarEntry&>(entry).LoadVarKonstruktion();
    // The construction is visited by this same visitor, so its entries add to the same header. An
    // entry that yields no construction is no failure.
    if (konstruktion && !konstruktion->Visit(*this)) return false;
  }
  return VisitChildren(entry, GetError());
}

bool Y_PosTabHeaderDatenErsteller::AddEinheiten(IPosTabEntry& entry) {
  const auto menge = entry.CreateMengenBearbeiter(true);
  Y_String_Set keys;
  const auto fail = [&](const Y_LStringW& key) {
    return YFail(GetError(), key, {Y_LumoHelper::GetPosTabEntryIdentification(&entry, true)});
  };
  if (!menge) return fail(L"ERF_ERR_MENGENBEARBEITER_CREATION_FAILED");
  if (!menge->GetEinheitenRefs(keys)) return fail(L"ERF_ERR_MENGENEINHEITEN_FAILED");
  bool ok = true;
  // An unknown unit is recorded as an error but leaves ok true. With the keys "m" and "x", of
  // which only "m" is known, "m" gets its reference, "x" its error, and the result is true.
  for (const Y_LStringW& key : keys) {
    if (const IEinheit* einheit = YGetEinheitenServer().GetEntryByKurzBez(key))
      ok &= AddEinheitenRef(key, einheit->GetKid());
    else GetError().AddTailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {key});  // and the header does without it
  }
  return ok;
}

bool Y_SumTabHeaderDatenErsteller::DoWork() {
  // An abort is asked for only here, before the first line; the deduction table below asks before
  // each row.
  if (!m_table || HasToAbort()) return false;
  const Y_Verweise verweise = Verweise();
  for (ISumTabEntry* line : *m_table) verweise.Von(*line);
  verweise.Von(*m_table);
  return IsComplete();
}

bool Y_AbzTabHeaderDatenErsteller::DoWork() {
  if (!m_table) return false;
  const Y_Verweise verweise = Verweise();
  for (IAbzTabEntry* row : YHoldZeilen(*m_table)) {
    if (HasToAbort()) return false;
    verweise.Von(*row);
  }
  // Tells whether the references of all rows were added, since the loop itself checks no result.
  return IsComplete();
}
