/*
 * Warns the user when a document's stored totals no longer match its positions. YTellAlteSummen
 * clones the totals table, has AddierePositionen fill the clone from the positions, and compares
 * the two in both views. The document and its stored totals are only read. If the new sums cannot
 * be formed, nothing is said.
 */
#include "lumo/totals/YAlteSummen.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YFormatServer.h"

namespace {
// As AktualisiereSummenDaten would add them up now, in a table of their own. False: there are none, or they fail.
bool AddierePositionen(const IBeleg& beleg, Y_SumTab& summen) {
  summen.SetMode(Y_SumTab::OhneSummenAktualisierung);
  if (const Y_LeistungsVerzeichnis* const lv = beleg.GetLeistungsVerzeichnis()) {
    // AktualisiereAlles would change the bill of quantities itself, so it runs on a copy that ends
    // with this function.
    const auto zeilen = lv->GetLeistungsVerzeichnisDaten()->CreateCopy(nullptr);
    return zeilen->AktualisiereAlles() && summen.UpdatePositionsSummen(zeilen.get(), NoError());
  }
  if (beleg.IsAbschlagsZahlung()) return summen.UpdatePositionsSummen(Y_AbzTab::Of(beleg), NoError());
  return summen.UpdatePositionsSummen(beleg.GetPositionsDaten(), NoError());
}

// Under which VAT key the positions come to something else now; null: under none
X_Id FindAndererMwstKey(const Y_NettoSummenListe& alte, const Y_NettoSummenListe& neue) {
  // Both lists are gone through, since a key may occur in only one of them.
  for (const Y_NettoSummenListe* summen : {&alte, &neue})
    for (const Y_NettoSummenListEntry& summe : *summen)
      if (alte.GetMwstFaehigeNettoSumme(summe.IdMwst, false) != neue.GetMwstFaehigeNettoSumme(summe.IdMwst, false))
        return X_Id(summe.IdMwst);
  return {};
}
}  // namespace

void YTellAlteSummen(const IBeleg& beleg) {
  if (!beleg.Supports(Y_BelegFeature::BelegSummen)) return;
  const Y_SumTab& summen = *beleg.GetSummenDaten();
  const std::unique_ptr<Y_SumTab> neue = summen.Clone();
  if (!AddierePositionen(beleg, *neue)) return;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    const Y_NettoSummenListe &alte = summen.GetPositionsNettoSummen(ansicht),
                             &jetzige = neue->GetPositionsNettoSummen(ansicht);
    Y_Currency alt = alte.GetNettoSumme(), neu = jetzige.GetNettoSumme();
    Y_LStringW satz;
    if (alt == neu) {  // but perhaps at another VAT
      // With 500 each under two keys before and 600 and 400 now, the net stays 1000. The hint then
      // gives the sums of the first key that differs, here 500 and 600.
      const X_Id mwstKey = FindAndererMwstKey(alte, jetzige);
      if (mwstKey.IsNull()) continue;
      alt = alte.GetMwstFaehigeNettoSumme(mwstKey.ToKid(), false);
      neu = jetzige.GetMwstFaehigeNettoSumme(mwstKey.ToKid(), false);
      if (beleg.GetMwstSettings().GetMwstSystem().GetMwstLangBez(satz, mwstKey.ToKid())) satz = L" (" + satz + L")";
    }
    const Y_CurrencyFormat format = beleg.GetWaehrung(ansicht).CreateFormat();
    // One hint is enough: the first view that differs ends the loop.
    return YGetActiveErrorHandler().HandleHint(
        L"LUMO_HINT_ALTE_SUMMEN", {beleg.GetBelegNummer(), format.ToString(alt) + satz, format.ToString(neu) + satz});
  }
}
