/*
 * Warns when a deleted credit note, or goods given back from one, leaves something charged in two
 * invoices. Each entry point starts from the refunded invoice, sets what credit notes still refund
 * against what newer invoices bill again, and gathers the findings in one Y_Error that goes to the
 * active error handler as hints. Nothing is changed or refused here.
 */
#include "lumo/documents/YEntfalleneErstattung.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YVergebeneFestbetraege.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YErrorHandler.h"

namespace {
// What was refunded is billed anew in copies. There may be more of them than is refunded by now, without a credit note
// that goes.
void CheckNeuBerechnete(const IBeleg& rechnung, const IBeleg* gutschrift, Y_Error& hinweis) {
  const auto getTeile = [&](const Y_AtVKBelegArt& art) {
    return YGetTeile(*rechnung.GetVorgang(), art, rechnung.GetKid());
  };
  // Starts below zero by the pieces that the remaining credit notes refund and rises with the
  // copies in each newer invoice. With 3 pieces still refunded and two invoices of 2 copies each
  // it runs -3, -1, 1, so the hint names the second invoice and the search ends.
  int ueberzaehlige = 0;
  for (const IBeleg* andere : getTeile(Y_AtVKBelegArt::Gutschrift()))
    if (andere != gutschrift) ueberzaehlige -= andere->GetPosStkZahl();
  for (const IBeleg* neue : getTeile(Y_AtVKBelegArt::Rechnung())) {
    for (const IPositionEntry* position : *neue->GetPositionsDaten())
      if (!position->IsAusVorgBelegUebernommen()) ueberzaehlige += position->GetGutschreibbareStk().Anzahl();
    if (ueberzaehlige > 0)
      return hinweis.AddTailErrKey(L"ERF_HINT_ERSTATTETE_WARE_IN_BEIDEN",
                                   {rechnung.GetBelegNummer(), neue->GetBelegNummer()});
  }
}

void CheckNeueFestbetraege(const IBeleg& gutschrift, const IBeleg& rechnung, const IBeleg& ganzer, Y_Error& hinweis) {
  for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten()) {
    const bool istInBeiden =  // the goods of the credit note may have gone back before
        YIsBerechnetIn(rechnung, zeile->GetKid()) && gutschrift.GetSummenDaten()->pFindKey(zeile->GetKid());
    const bool gleichtSichAus = YIsRundung(*zeile, rechnung) && YFolgtEineRechnung(ganzer);  // which gets the rest
    if (!YIsFestbetrag(*zeile) || !istInBeiden || gleichtSichAus) continue;
    for (const IBeleg* andere : YGetAndereBerechnende(*zeile, ganzer, rechnung))
      hinweis.AddTailErrKey(L"ERF_HINT_ERSTATTETES_IN_BEIDEN", {Y_LumoHelper::GetSumTabEntryIdentification(zeile),
                                                                rechnung.GetBelegNummer(), andere->GetBelegNummer()});
  }
}
}  // namespace

void YCheckErstattungGeloescht(const IBeleg& gutschrift) {
  const IBeleg* const rechnung = gutschrift.IsGutschrift() ? YFindHerkunft(gutschrift) : nullptr;
  if (!rechnung) return;
  Y_Error hinweis;
  // A credit note without pieces refunded amounts alone, so the goods need no check.
  if (gutschrift.GetPosStkZahl() > 0) CheckNeuBerechnete(*rechnung, &gutschrift, hinweis);
  if (const IBeleg* const ganzer = YFindHerkunft(*rechnung))
    CheckNeueFestbetraege(gutschrift, *rechnung, *ganzer, hinweis);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

void YCheckErstattungZurueckgenommen(const IBeleg& rechnung) {
  Y_Error hinweis;
  // With nullptr no credit note is left out of the count, so the pieces given back must already be
  // gone from theirs.
  CheckNeuBerechnete(rechnung, nullptr, hinweis);
  YGetActiveErrorHandler().HandleHints(hinweis);
}
