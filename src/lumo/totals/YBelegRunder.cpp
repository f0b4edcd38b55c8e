/*
 * Rounds the shown unit price of articles and constructions by moving the piece price by the
 * rounding difference. DoWork stores the settings, walks the table and then renews the subtotals;
 * VisitEntry picks the rounding by kind, and RundePosition does the sum.
 */
#include "lumo/totals/YBelegRunder.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"

bool Y_BelegRunder::DoWork(const Y_RundungsSettings& settings) {
  m_settings = settings;
  return VisitMitFortschritt(m_posTab, GetError(), GetWorkerThread(), L"LUMO_RUNDE_POS") &&
         UpdateZwischenSummen(m_posTab, GetError());
}

bool Y_BelegRunder::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if ((kind & (AnyArtikel | SumPosTabEntry)) && m_settings.HasArtikelRundung())
    return RundePosition(static_cast<IPositionEntry*>(&entry), m_settings.GetArtikelRundung());
  auto* const variante = kind == KonstruktionsVarEntry ? &static_cast<Y_KonstruktionsVarEntry&>(entry) : nullptr;
  // Comes before the check of the construction rounding, so a variant follows its basis even where
  // constructions are not rounded.
  if (variante) variante->FollowBasis();  // it has been rounded
  if (!(kind & (KonstruktionsEntry | KonstruktionsVarEntry)) || !m_settings.HasKonstruktionsRundung()) return true;
  // Asked before the rounding, since that may give the variant a price of its own.
  const bool folgt = variante && !variante->HasEigenenPreis();
  const bool gerundet = RundePosition(static_cast<IPositionEntry*>(&entry), m_settings.GetKonstruktionsRundung());
  if (folgt) variante->ShareRabattDerBasis();  // the rounding is no agreement: it ends with that of the window
  return gerundet;
}

bool Y_BelegRunder::RundePosition(IPositionEntry* position, const Y_AtRundung& rundung) {
  if (!position) return false;
  const auto fehlt = [&](const Y_LStringW& key, const Y_LStringW& detail) {
    GetError().AddTailErrKey(key);
    GetError().AddTailDetailError(detail);
    return false;
  };
  const auto preis = position->CreatePositionsPreisBearbeiter(m_settings.GetAnsicht(), Y_PosTabEntryPreis::Default());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", *position);
  const Y_Waehrung* waehrung = preis->GetWaehrung();
  if (!waehrung) return fehlt(L"YTRADE_ERR_KEINE_WAEHRUNG", L"Y_BelegRunder - Währung ist NULL");
  const IRunder* runder = waehrung->GetRunder(rundung.Get());
  if (!runder) return fehlt(L"YTRADE_ERR_KEIN_RUNDER", L"Y_BelegRunder - Runder ist NULL");

  const Y_Currency gezeigt = preis->GetAuszuweisendenEinzelPreis();
  // A shown price of 10.03 that is rounded to 10.05 gives a difference of -0.02. Taking this off
  // raises the piece price by 0.02, whatever else the shown price contains.
  const Y_Currency differenz = gezeigt - Y_Preis(gezeigt, waehrung, runder).GetValue();
  bool changed = false;
  if (!differenz.IsZero())
    preis->ChangeArtikelStueckPreisTo(preis->GetAuszuweisendenStueckPreis() - differenz, changed);
  return true;
}
