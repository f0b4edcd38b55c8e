#include "lumo/boq/YLvSummen.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/settlement/YZielwertController.h"
#include "platform/trade/YWaehrung.h"

bool Y_LvSummen::Begin(const Y_LvTab& table, Y_Error& error) {
  *this = {};
  if (!table.GetMandantenWaehrung() || !table.GetGpWaehrung())
    return YFail(error, L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG");
  m_table = &table;
  m_gpEigene = !table.GetGpWaehrung()->IsEqualTo(*table.GetMandantenWaehrung());
  return true;
}

Y_LvSummen Y_LvSummen::TakeOut() {
  Y_LvSummen bisher = *this;
  m_summen = {};
  return bisher;
}

void Y_LvSummen::AddPosition(const ILvTabEntry& entry) {
  if (!entry.SupportsPreise() || entry.IsSubItemEntry() || entry.IsPreisDarstNEP()) return;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    if (HasEigene(ansicht))
      m_summen[ansicht].AddCondensed({.NettoSumme = entry.GetGesamtPreis(ansicht),
                                      .IdMwst = entry.GetIdMwstKey(),
                                      .IdMwst2 = entry.GetIdMwst2Key()});
}

bool Y_LvSummen::AddCategory(const Y_CategoryEntry& category, Y_Error& error) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    if (!HasEigene(ansicht)) continue;
    Y_NettoSummenListe summen = category.GetPositionsNettoSummen(ansicht);
    Y_ZielwertController controller(m_table->GetWaehrung(ansicht));
    const Y_Currency rabatt = category.GetRabattBetrag(ansicht);
    // An amount is the same part of each rate as well. Where charges and deductions nearly cancel out, it is no part.
    const double prozent = category.GetRabattProzent(ansicht);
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
