/*
 * Checks amounts while a down-payment invoice is edited, and creates its new lines. The three
 * range checks share one helper, which shows their message and reports whether the value is within
 * the limits. The two factory methods fill a line completely before they hand it over; the caller
 * owns it and has to add it to the table, and null means that there is none.
 */
#include "lumo/managers/YAbschlagZahlungsManager.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "platform/appfw/YMessage.h"
#include "platform/screen/YDialog.h"

namespace {
bool CheckRange(const Y_Currency& wert, const Y_Currency& von, const Y_Currency& bis, const Y_LStringW& textKey) {
  // Both limits belong to the range: from 0 to 100, the value 100 passes and 101 brings the
  // message.
  if (von <= wert && wert <= bis) return true;
  Y_Message message(L"CAPTION_LUMO_MSG", Y_Message::ArtHinweis, Y_Message::ButtonsOk);
  message.SetMessageText(textKey);
  Y_Model_Basis::ShowMessage(message);
  return false;
}
}  // namespace

bool Y_AbschlagZahlungsManager::CheckRangeAbschlagsBetrag(const Y_Currency& wert, const Y_Currency& von,
                                                          const Y_Currency& bis) {
  // The result is ignored, so here the message is a mere hint and the value is accepted.
  CheckRange(wert, von, bis, L"ERF_HINT_ABZSUMME_GROESSER_AFTSUMME");
  return true;
}

bool Y_AbschlagZahlungsManager::CheckRangeDienstleistungsAnteil(const Y_Currency& wert, const Y_Currency& von,
                                                                const Y_Currency& bis) {
  return CheckRange(wert, von, bis, L"ERF_ERR_ABZSUMME_SKONTO_GROESSER_AFTSUMME_DL");
}

bool Y_AbschlagZahlungsManager::CheckRangeSkontoBetrag(const Y_Currency& wert, const Y_Currency& von,
                                                       const Y_Currency& bis) {
  return CheckRange(wert, von, bis, L"ERF_ERR_ABZSUMME_SKONTO_GROESSER_AFTSUMME_SKONTO");
}

std::unique_ptr<IAbzTabEntry> Y_AbschlagZahlungsManager::CreateAbschlagsPosition(Y_AbzTab* abzTab) {
  const Y_MwstSettings* const mwst = abzTab ? abzTab->GetMwstSettings() : nullptr;
  Y_ID key, key2;
  Y_Error hints;
  if (!Y_BelegManager::GetResultingMwstSettings(mwst, key, key2, hints)) return nullptr;
  // Hints do not stop the work; they are passed on even if a rate is then missing.
  YGetActiveErrorHandler().HandleHints(hints);
  Y_Prozent prozent, prozent2;
  // Both rates are looked up before the line is created, so no line comes out with one of them
  // missing.
  if (!Y_BelegManager::GetResultingMwstProzent(mwst, key, prozent) ||
      !Y_BelegManager::GetResultingMwstProzent(mwst, key2, prozent2))
    return nullptr;

  auto zeile = Y_AbzTabEntryFactory::CreateNeueAbzTeilSummenEntry(abzTab);
  zeile->SetDoppel(mwst->IsDoppelBerechnungAktiv());
  zeile->SetMwstId(key);
  zeile->SetMwst2Id(key2);
  zeile->SetMwstPrz(prozent);
  zeile->SetMwst2Prz(prozent2);
  return zeile;
}

std::unique_ptr<IAbzTabEntry> Y_AbschlagZahlungsManager::CreateAbschlagsPosition(Y_AbzTab* abzTab,
                                                                                 IPositionEntry* position) {
  // Ends without a message, unlike a position that the line refuses below.
  if (!abzTab || !position) return nullptr;
  Y_Error reasons;
  auto zeile = Y_AbzTabEntryFactory::CreateAbzPosEntry(abzTab, position->GetKid());
  // SetPositionRef gives its reasons if it refuses; they go into the report, and the line is
  // destroyed on return.
  if (zeile->SetPositionRef(position, reasons)) return zeile;
  YReportError(L"ERR_CREATE_POS_FOR_UEBERNAHME", {}, reasons);
  return nullptr;
}
