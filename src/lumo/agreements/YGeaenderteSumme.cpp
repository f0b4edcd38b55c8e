/*
 * Notices when an order that is billed in full comes to a gross sum that its invoices do not ask
 * for. The sum is noted in the totals of the order while no further invoice follows, and a check
 * replaces that note by the present sum and compares the two. YReportBerechnetes clears the note
 * along with its hint, so a check of the sum that comes after it has nothing to compare and stays
 * silent.
 */
#include "lumo/agreements/YGeaenderteSumme.h"

#include <algorithm>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YTeilung.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

namespace {
// Nothing of it is refunded, and what shares it with others is billed, too.
bool IstAllesBerechnet(const IBeleg* rechnung) {
  return !rechnung->IsVertrag() && YGetGutschriften(*rechnung).empty() &&
         std::ranges::none_of(Y_Teilung::GetGanze(*rechnung), [](const IBeleg* ganzer) {
           // While an order still gets an invoice, or has discarded pieces, a gap between it and
           // its invoices does not come from the change alone.
           return (ganzer->IsAuftrag() || ganzer->IsHauptAuftrag()) &&
                  (YFolgtEineRechnung(*ganzer) || ganzer->GetVerworfenePosStkZahl() > 0);
         });
}

// Do its invoices ask for something else by now, and did they not before it came to so much more? Who puts an order
// right brings it nearer to them.
bool WeichtAb(const IBeleg& auftrag, const Y_JeAnsicht<Y_Currency>& mehr) {
  const auto zaehlt = [&](const Y_Currency& betrag) { return !YSindNurCents(betrag, *auftrag.GetSummenDaten()); };
  if (!zaehlt(mehr.Mandant) && !zaehlt(mehr.Gp)) return false;  // without reading any other document
  const std::vector<const IBeleg*> rechnungen = Y_BerechneteZeilen::GetRechnungenMitWare(auftrag);
  if (rechnungen.empty() || !std::ranges::all_of(rechnungen, IstAllesBerechnet)) return false;
  // The final invoice says so, but not to whom its main order has billed everything.
  if (rechnungen.back()->IsTeilRechnung() && !YIsUeberHauptAuftragBerechnet(auftrag)) return false;
  const Y_JeAnsicht<Y_Currency> fehlt = Y_Teilung(*rechnungen.back()).Bilanziere().fehlt;
  // What is missing now, less what the change added, is the gap before it. If the order rises by
  // 100 and 100 are missing, the gap was 0 and has grown: a hint. If it falls by 60 and 40 are
  // missing, the gap was 100 and has shrunk: none.
  return std::ranges::any_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
    return zaehlt(mehr[ansicht]) && zaehlt(fehlt[ansicht]) &&
           fehlt[ansicht].Abs() > (fehlt[ansicht] - mehr[ansicht]).Abs();
  });
}
}  // namespace

static Y_JeAnsicht<Y_Currency> GetSumme(const IBeleg& beleg) {
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return beleg.GetBelegBruttoSumme(ansicht); });
}

bool YHatNochBerechneteSumme(const IBeleg& auftrag) {
  return auftrag.GetSummenDaten()->GetBerechneteSumme() == GetSumme(auftrag);
}

void YNoteBerechneteSumme(const IBeleg& beleg) {
  if (!beleg.IsAuftrag() && !beleg.IsHauptAuftrag()) return;
  Y_SumTab& summen = *beleg.GetSummenDaten();
  if (YFolgtEineRechnung(beleg)) {
    summen.SetBerechneteSumme({});
    summen.GetBekannteSummen().clear();
  } else if (!summen.GetBerechneteSumme()) {
    summen.SetBerechneteSumme(GetSumme(beleg));
    if (!YContains(summen.GetBekannteSummen(), GetSumme(beleg))) summen.GetBekannteSummen().push_back(GetSumme(beleg));
  }
}

void YCheckGeaenderteSumme(const IBeleg& auftrag) {
  Y_SumTab& summen = *auftrag.GetSummenDaten();
  // The old note and the known sums are read before the note is renewed, since
  // YNoteBerechneteSumme adds the present sum to the known ones and no change would look new. An
  // order that goes from 1000 to 1200 and back gives no hint on its way back, as 1000 is known.
  const Y_SumTab::Summe vorher = summen.GetBerechneteSumme();
  const bool istBekannt = YContains(summen.GetBekannteSummen(), GetSumme(auftrag));
  summen.SetBerechneteSumme({});
  YNoteBerechneteSumme(auftrag);
  const Y_SumTab::Summe& jetzt = summen.GetBerechneteSumme();
  if (vorher && jetzt && !istBekannt &&
      WeichtAb(auftrag, YJeAnsicht([&](Y_LumoAnsicht ansicht) { return (*jetzt)[ansicht] - (*vorher)[ansicht]; })))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_BERECHNETES_GEAENDERT", {YGetNameAllerPositionen(auftrag)});
}

void YReportBerechnetes(const IBeleg& auftrag, const Y_LStringW& hinweis, const Y_StringParam_List& params) {
  auftrag.GetSummenDaten()->SetBerechneteSumme({});
  YGetActiveErrorHandler().HandleHint(hinweis, params);
}

Y_LStringW YGetNameAllerPositionen(const IBeleg& auftrag) {
  return YTextOf(L"LUMO_ALLE_POSITIONEN", {Y_LumoHelper::GetBelegIdentification(&auftrag)});
}
