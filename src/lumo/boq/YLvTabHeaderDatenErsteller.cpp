/*
 * Walks the rows of the table and registers the unit and up to two VAT keys of each, by short name
 * and id. It ends early on an abort or at the first row with a reference that cannot be added.
 */
#include "lumo/boq/YLvTabHeaderDatenErsteller.h"

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/core/YEntlasse.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"

bool Y_LvTabHeaderDatenErsteller::VisitLvTab(const Y_LvTab* table) {
  if (!table) return false;
  for (const ILvTabEntry* const entry : YHoldZeilen(*table)) {
    if (HasToAbort()) return false;
    if (!YNamed(AddRefs(*entry), GetError(), entry)) return false;
  }
  return true;
}

bool Y_LvTabHeaderDatenErsteller::AddRefs(const ILvTabEntry& entry) {
  const IEinheit* const einheit = entry.GetArtikelMenge().GetEinheit();
  // No unit counts as success.
  bool erfolg = !einheit || AddEinheitenRef(einheit->GetKurzBez(), einheit->GetKid());
  // An id that the key server does not know is passed over without failing; after a failed first
  // key the second is still tried.
  for (const Y_ID& kid : {entry.GetIdMwstKey(), entry.GetIdMwst2Key()})
    if (const IMWSTKey* const key = YGetMWSTKeySystemServer().GetEntry(kid))
      erfolg &= AddMwstKeyRef(key->GetKurzBez(), kid);
  return erfolg;
}
