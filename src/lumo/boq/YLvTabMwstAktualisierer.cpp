/*
 * Determines the VAT keys of each priced entry anew from the settings given to Begin, then renews
 * the sums that depend on them. Replaced keys are collected on the way and shown at the end, if
 * nothing failed or was aborted.
 */
#include "lumo/boq/YLvTabMwstAktualisierer.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YEntlasse.h"

bool Y_LvTabMwstAktualisierer::DoWork(Y_LeistungsVerzeichnis* beleg) {
  if (!beleg) return false;
  Y_LvTab* const table = beleg->GetLeistungsVerzeichnisDaten();
  Begin(beleg->GetMwstSettings());
  for (ILvTabEntry* const entry : YHoldZeilen(*table))
    if (HasToAbort() || (entry->SupportsPreise() && !Aktualisiere(*entry))) return false;
  Y_SumTab& summen = *beleg->GetSummenDaten();
  // The order matters: the table renews its own sums before the totals are updated from it.
  if (!table->AktualisiereAlles() || !UpdateZeilen(summen) || !summen.UpdatePositionsSummen(table, GetError()))
    return false;
  ShowErsetzungen();
  return true;
}

bool Y_LvTabMwstAktualisierer::Aktualisiere(ILvTabEntry& entry) {
  // Worked on as copies, so an entry whose keys cannot be determined keeps both old ones.
  Y_ID key = entry.GetIdMwstKey(), key2 = entry.GetIdMwst2Key();
  Y_Error ersetzt;
  if (!YNamed(DetermineKeys(key, key2, ersetzt), GetError(), &entry)) return false;
  NoteErsetzungen(ersetzt, [&] { return Y_LumoHelper::GetLvTabEntryIdentification(&entry); });
  entry.SetIdMwstKey(key);
  entry.SetIdMwst2Key(key2);
  return true;
}
