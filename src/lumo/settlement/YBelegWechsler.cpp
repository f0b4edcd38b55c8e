/*
 * Runs a change over a totals table with SwitchAll, supplying the texts for progress and for a
 * failed row.
 */
#include "lumo/settlement/YBelegWechsler.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_BelegWechsler::SwitchSummen(const Y_SumTab& sumTab, const std::function<bool(ISumTabEntry&)>& wechsle) {
  return SwitchAll(sumTab, std::mem_fn(&ISumTabEntry::GetKurzBez), wechsle,
                   &Y_LumoHelper::GetSumTabEntryIdentification);
}
