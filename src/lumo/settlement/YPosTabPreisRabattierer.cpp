/*
 * Sets one internal discount on a list of entries, or on those found in a document, through a
 * price editor made for each entry. For a variant it calls itself again with the entries collected
 * from the chosen window. A change that fails is remembered while the loop goes on; a missing
 * price editor ends the work at once.
 */
#include "lumo/settlement/YPosTabPreisRabattierer.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YPreisArten.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YProzent.h"

bool Y_PosTabPreisRabattierer::ChangeRabattProzentInternTo(Y_PosTab* posTab, const Y_Prozent& prozent) {
  const auto entries = posTab ? posTab->FindPosTabEntrys(Y_MultiState(Y_PreisArten::Alle)) : nullptr;
  if (!entries) return false;
  // Must live until the call below has returned, since the mode is meant to cover the whole loop.
  const Y_PosTabModeScope ohneHooks(*posTab, Y_PosTab::OhneHooks);  // each variant gets it by itself
  return ChangeRabattProzentInternTo(*entries, prozent);
}

bool Y_PosTabPreisRabattierer::ChangeRabattProzentInternTo(const Y_PosTabEntryListe& entries,
                                                           const Y_Prozent& prozent) {
  bool erfolg = true;
  for (IPosTabEntry* const entry : entries) {
    const auto preis = entry->CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::Default());
    if (!preis) return YReportError(L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", {entry->GetKurzBez()});
    bool changed = false;
    erfolg &= preis->ChangeRabattProzentInternTo(prozent.GetValue(), changed);
    // A price that was typed to fractions of a cent may have this discount already.
    if (!changed) erfolg &= preis->ChangeArtikelPreisByFaktor(1, false);
    if (auto* const variante = dynamic_cast<Y_KonstruktionsVarEntry*>(entry))
      erfolg &= variante->ChangeVarPreise([&](Y_KonstruktionsEntry& gewaehlte) {
        Y_PosTabSubSetCreator teile{Y_MultiState(Y_PreisArten::Alle)};
        return teile.CreateSubSet(&gewaehlte) && ChangeRabattProzentInternTo(*teile.GetSubSet(), prozent);
      });
  }
  // A pass of its own, so that the order of the list does not matter: sharing starts only after
  // the loop above has dealt with each entry. It also runs if some change there failed.
  for (IPosTabEntry* const entry : entries)  // once all windows have it
    if (auto* const variante = dynamic_cast<Y_KonstruktionsVarEntry*>(entry); variante && variante->HasRabattDerBasis())
      variante->ShareRabattDerBasis();
  return erfolg;
}
