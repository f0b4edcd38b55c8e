/*
 * Gathers net sums together with their tax keys, separately for company and partner where their
 * currencies differ, else once for both. Begin has to come first, as the adding methods rely on
 * the table and the currency flag that it sets. Positions and discounted categories are then
 * added, and TakeOut hands over an interim result.
 */
#include "lumo/boq/YLvSummen.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/settlement/YZielwertController.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YWaehrung.h"

bool Y_LvSummen::Begin(const Y_LvTab& table, Y_Error& error) {
  *this = {};
  if (!table.GetMandantenWaehrung() || !table.GetGpWaehrung())
    return YFail(error, L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG");
  m_table = &table;
  m_gpEigene = !table.GetGpWaehrung()->IsEqualTo(*table.GetMandantenWaehrung());
  return true;
}

// Table and currency flag stay, so adding can go on without another Begin.
Y_LvSummen Y_LvSummen::TakeOut() {
  Y_LvSummen bisher = *this;
  m_summen = {};
  return bisher;
}

void Y_LvSummen::AddPosition(const ILvTabEntry& entry) {
  if (!entry.SupportsPreise() || entry.IsSubItemEntry() || entry.IsPreisDarstNEP()) return;
  // Local copies, so that the keys worked out from the table's settings go into the sum and the
  // entry stays unchanged.
  Y_ID mwst = entry.GetIdMwstKey(), mwst2 = entry.GetIdMwst2Key();
  if (mwst == Y_KidFactory::GetKidKeinenEintrag())  // made by the host, who has not given it any
    Y_BelegManager::GetResultingMwstSettings(m_table->GetMwstSettings(), mwst, mwst2, NoError());
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    if (HasEigene(ansicht))
      m_summen[ansicht].AddCondensed({.NettoSumme = entry.GetGesamtPreis(ansicht), .IdMwst = mwst, .IdMwst2 = mwst2});
}

bool Y_LvSummen::AddCategory(const Y_CategoryEntry& category, Y_Error& error) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    if (!HasEigene(ansicht)) continue;
    // The discount is taken off this list, which joins m_summen only when that has succeeded.
    Y_NettoSummenListe summen = category.GetPositionsNettoSummen(ansicht);
    Y_ZielwertController controller(m_table->GetWaehrung(ansicht));
    const Y_Currency rabatt = category.GetRabattBetrag(ansicht);
    // An amount is the same part of each rate as well. Where charges and deductions nearly cancel out, it is no part.
    const double prozent = category.GetRabattProzent(ansicht);
    // A discount of 10 on a net 200 is 5 percent, so -5 is set. If 100 and -99 leave a net 1, the
    // same 10 would be 1000 percent, and no rate is set unless the discount is an article
    // discount.
    if (category.GetArtikelPreis().GetRabattBasis().IsArtikelRabatt() || std::abs(prozent) <= 100)
      controller.SetProzent(-prozent);
    if (!rabatt.IsZero() && !summen.VerrechneInNettoSumme(controller, -rabatt)) {
      error.AddTailError(controller.GetError());
      error.AddHeadError(Y_LumoHelper::GetLvTabEntryIdentification(&category));
      return false;
    }
    m_summen[ansicht].AddCondensed(summen);
  }
  return true;
}
