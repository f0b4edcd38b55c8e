/*
 * Holds what the workers for transfer data share: the mode that belongs to a kind of document,
 * formats for numbers and pictures, progress and the reporting of failures. A worker sets
 * m_fortschrittsText and then calls ReportProgress for each element; m_fortschritt counts the
 * calls. Errors of a helper worker come into m_error through TakeOver, while ReportFailure passes
 * a failure of a single position straight on to the user's error handling.
 */
#include "lumo/transfer/YTransferDatenBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YItemParts.h"
#include "platform/core/YStepLog.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YEinheitenUmrechner.h"

using Basis = Y_TransferDatenBasis;

// The direction does not matter: an incoming and an outgoing inquiry give the same mode. Other
// kinds of document give ModeNone.
Basis::At_Mode Basis::GetModeForBeleg(const Y_AtVKBelegArt& art) {
  if (art.IstEingehendeAnfrage() || art.IstAusgehendeAnfrage()) return ModeAnfrage;
  if (art.IstEingehendeBestellung() || art.IstAusgehendeBestellung()) return ModeBestellung;
  return art.IstEingehenderAustauschBeleg() || art.IstAusgehenderAustauschBeleg() ? ModeAustauschBeleg : ModeNone;
}
// The same assignment by class name, for when only the name is at hand; a new kind must be added
// in both. Case is ignored, so "y_eingehendeanfrage" also gives ModeAnfrage.
Basis::At_Mode Basis::GetModeForBeleg(const Y_LStringW& className) {
  const auto ist = [&](const Y_LStringW& name) { return className.CompareNoCase(name) == 0; };
  if (ist(L"Y_EingehendeAnfrage") || ist(L"Y_AusgehendeAnfrage")) return ModeAnfrage;
  if (ist(L"Y_EingehendeBestellung") || ist(L"Y_AusgehendeBestellung")) return ModeBestellung;
  return ist(L"Y_EingehenderAustauschBeleg") || ist(L"Y_AusgehenderAustauschBeleg") ? ModeAustauschBeleg : ModeNone;
}
Basis::At_Mode Basis::GetModeForBeleg(const IBeleg* beleg) {
  return beleg ? GetModeForBeleg(beleg->GetBelegArt()) : ModeNone;
}

Y_DrawOptions Basis::GetPictureDrawOptions() { return Y_DatenExportHelper::GetPictureDrawOptions(); }
Y_Size Basis::GetPictureSize() { return Y_GUIUnitConverter::GetSquare(40); }

wchar_t Basis::GetDecimalSeparatorIntern() {
  const auto format =
      YGetFormatServer().GetFormat<Y_NumberBaseFormat>(YGetSettings().GetStdFormatServer().GetFormatName());
  // Falls back to the point if the standard format of the settings is not found as a number
  // format.
  return format ? format->GetDecimalSeparator() : L'.';
}

bool Basis::PruefeAuswertbasis(IPosTabEntry* entry, Y_Error& error) {
  if (!entry) return false;
  const auto preis = entry->CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::Default());
  if (!preis)
    return YFail(error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED",
                 {Y_LumoHelper::GetPosTabEntryIdentification(entry, true)});
  Y_Error grund;
  if (!Y_PosTabEntryManager::ValidateAuswertBasis(preis->GetAuswerteBasis(), grund)) return true;
  if (preis->GetPreisBasis()) preis->GetPreisBasis()->AddError(grund);
  return false;
}

// An object counts as available only if the presence value exists and is not the one for deleted;
// an item without the value is thus not available.
bool Basis::IsObjectAvailable(const Y_ExchangeItemClass* item, const Y_LStringW& presenceKey) {
  const Y_ExchangeValue* const presence = YItemValue(item, presenceKey);
  return presence && presence->GetStringValue() != Y_AtPresence::Deleted().Get();
}

// The errors are taken over even if ok is true, so that notes from a successful run are not lost.
// In a call such as TakeOver(worker.DoWork(), worker) the work is done before this body starts, so
// its errors are already there.
bool Basis::TakeOver(bool ok, Y_TransferDatenBasis& worker) {
  m_error.AddTailError(worker.GetError());
  return ok;
}

void Basis::ReportProgress(const Y_StringParam_List& params, int anzahl) {
  if (!m_thread) return;
  const Y_LStringW text = EvaluateString(m_fortschrittsText, params);
  // The count is passed on before it is raised: starting from 0, three lines report 0, 1 and 2 of
  // 3. It is not set back here, so a worker used for a second table goes on counting.
  YReportProgressAndStatus(m_thread, text, m_fortschritt++, anzahl, false);
}

void Basis::ReportPositionProgress(const IPosTabEntry* entry) {
  // The total comes from the table of the entry, so an entry that belongs to none reports no
  // progress.
  if (m_thread && entry && entry->GetPosTab())
    ReportProgress({entry->GetPosNbr().ToString()}, entry->GetPosTab()->Anzahl());
}

// Builds one error with the position's name at its head and the details below it. asError selects
// both the text and the way: true reports an error, false only gives hints. Without an entry
// nothing is reported, and the details are dropped.
void Basis::ReportFailure(const IPosTabEntry* entry, const Y_Error& details, bool asError) const {
  if (!entry) return;
  Y_Error error;
  error.AddTailErrKey(
      asError ? Y_LStringW(L"ERF_ERR_VALIDATE_IMPORTED_POSTABENTRY") : L"ERF_HINT_VALIDATE_IMPORTED_POSTABENTRY",
      {Y_LumoHelper::GetPosTabEntryIdentification(entry, true)});
  error.AddTailDetailError(details);
  if (asError) YReportError(error);
  else YGetActiveErrorHandler().HandleHints(error);
}
// Turns the log into an error first, so that both overloads follow the same rules.
void Basis::ReportFailure(const IPosTabEntry* entry, const Y_ErrorLog& details, bool asError) const {
  ReportFailure(entry, YAsError(details), asError);
}
