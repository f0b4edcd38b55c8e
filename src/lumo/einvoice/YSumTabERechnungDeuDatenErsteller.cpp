#include "lumo/einvoice/YSumTabERechnungDeuDatenErsteller.h"

#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/screen/YResource.h"

bool Y_SumTabERechnungDeuDatenErsteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) {
  if (!line) return false;
  const Y_LStringW beschreibung =
      YTextOf(L"LUMO_REPORT_HEADER_BELEG", {Y_AtVKBelegArt::TeilRechnung().GetT(), line->GetKurzBez()});
  return AddZuschlagLine(*line, line->GetZuschlagBetrag(m_ansicht), line->GetEigenenMwstKey(), beschreibung);
}
