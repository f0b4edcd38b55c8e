/*
 * Holds what the entry screens of the host show: the choice of a file, the editing of a formula,
 * the messages after an entry, and the decision which updates are offered. The report functions
 * differ only in their text keys and share one helper that builds the message. The two dialogs
 * hand their result back through a reference and say by their answer whether there is one.
 */
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YSettings.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/core/YReport.h"
#include "platform/screen/IScreenHost.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

namespace {

void ShowLog(const Y_ErrorLog& log, bool erfasst, const Y_LStringW& hinweisKey, const Y_LStringW& fehlerKey) {
  // An empty log shows no message, even for an entry that was not made.
  if (log.IsEmpty()) return;
  Y_Report report;
  log.ToReport(report);
  // The same flag picks the kind of message here and its text below, so the two cannot contradict
  // each other.
  Y_Message message(L"CAPTION_LUMO_MSG", erfasst ? Y_Message::ArtHinweis : Y_Message::ArtFehler, Y_Message::ButtonsOk);
  message.SetMessageText(erfasst ? hinweisKey : fehlerKey);
  Y_Model_Basis::ShowMessageExt(message, report);
}

}  // namespace

bool Y_LumoHelper::ChooseGaebX83File(Y_FileName& file) {
  const Y_FileFilter filter{YTextOf(L"YCALC_GAEB_DOKUMENTE"), {L".x83"}};
  // Only a file without a directory starts in the base directory; one that the caller has set is
  // kept as the starting point.
  if (file.GetDir().IsEmpty()) file.ChangeDir(YGetSettings().GetSystemSetting().GetBaseDir());
  // The result replaces the caller's file before it is tested, so after the answer false the file
  // is empty and the earlier name is gone.
  file = Y_FileDialog::GetOpenFileName(file, filter, YTextOf(L"ERF_CHOOSE_GAEB_DOC"));
  return !file.IsEmpty();
}

bool Y_LumoHelper::EditMengenFormel(Y_LStringW& formel, wchar_t decSeparator, const Y_LStringW& dialogText) {
  Y_MengenFormel pruefer;
  pruefer.SetFormelByTranslation({}, decSeparator);  // only for the separator
  Y_Pac_Model_FormelEdit model(GetModulName(), L"MENGENFORMEL", pruefer, formel);
  // Leaves before the assignment, so the caller's formula is unchanged after a cancelled dialog.
  if (!Y_Pac_FormelEdit({dialogText}, model).Run()) return false;
  formel = model.GetNewFormelInOneLine();
  return true;
}

void Y_LumoHelper::ReportPositionsErfassungsLog(const Y_ErrorLog& log, bool erfasst) {
  ShowLog(log, erfasst, L"ERF_ERR_POSITIONSERFASSUNG", L"ERF_ERR_POS_CREATION");
}

void Y_LumoHelper::ReportZubehoerErfassungsLog(const Y_ErrorLog& log, bool erfasst) {
  ShowLog(log, erfasst, L"ERF_ERR_ZUBEHOERERFASSUNG", L"ERF_ERR_SUBPOS_CREATION");
}

void Y_LumoHelper::ReportFolgeZubehoerErfassungsLog(const Y_ErrorLog& log, bool erfasst) {
  ShowLog(log, erfasst, L"ERF_ERR_FOLGEZUBEHOERERFASSUNG", L"ERF_ERR_FOLGEZUB_CREATION");
}

void Y_LumoHelper::ReportZuschlagsFaktorErfassungsLog(const Y_ErrorLog& log, bool erfasst) {
  ShowLog(log, erfasst, L"ERF_ERR_POSEXTENSIONERFASSUNG", L"ERF_ERR_POSEXT_CREATION");
}

void Y_LumoHelper::ReportKonstruktionsAnpassungsLog(const Y_ErrorLog& log, bool erfasst) {
  // Both cases have the same text; only the kind of message tells them apart.
  ShowLog(log, erfasst, L"ERF_ERR_KONSTRUKTIONSANPASSUNG", L"ERF_ERR_KONSTRUKTIONSANPASSUNG");
}

void Y_LumoHelper::ReportNeuAuswertungsLog(const Y_ErrorLog& log, bool erfasst) {
  ShowLog(log, erfasst, L"ERF_ERR_NEUAUSWERTUNG", L"ERF_ERR_NEUAUSWERTUNG");
}

bool Y_LumoHelper::ShowUpdateMenge(const IPosTabEntry* entry) {
  const auto* const position = dynamic_cast<const IPositionEntry*>(entry);
  return position && position->HasZubehoer();  // whose quantities may follow its own
}

bool Y_LumoHelper::ShowUpdateText(const IPosTabEntry* entry) {
  if (entry && entry->GetTextBasis().IstFormular()) return true;
  const auto* const position = dynamic_cast<const IPositionEntry*>(entry);
  // A null entry also ends here: its cast gives null, and the list is not touched. For a position
  // whose own text is no form, one extension is enough if it is an Anbau entry and its text is a
  // form.
  return position && std::ranges::any_of(*position->GetPosExtensionListe(), [](const IPosTabEntry* extension) {
           return extension->IsAnbauEntry() && extension->GetTextBasis().IstFormular();
         });
}
