/*
 * Gives a partial invoice in the totals a line of its own, described by document kind and short
 * designation.
 */
#include "lumo/einvoice/YSumTabERechnungDeuDatenErsteller.h"

#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"

bool Y_SumTabERechnungDeuDatenErsteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) {
  if (!line) return false;
  const Y_AtVKBelegArt art = Y_AtVKBelegArt::TeilRechnung();
  // Without a known language, GetT supplies the name of the kind.
  const ISprache* const sprache = YGetSpracheServer().GetSpracheByIsoCode(line->GetIsoSprachCode(m_ansicht));
  const Y_LStringW beschreibung =
      YTextOf(L"LUMO_REPORT_HEADER_BELEG", {sprache ? sprache->GetText(art.Get()) : art.GetT(), line->GetKurzBez()});
  // VisitLine skips an amount of zero; here it still gives a line.
  return AddZuschlagLine(*line, line->GetZuschlagBetrag(m_ansicht), line->GetEigenenMwstKey(), beschreibung);
}
