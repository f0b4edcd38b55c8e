/*
 * Serves runs over the positions of a document with progress, messages and the taking over of
 * module answers. A message goes into the caller's log, if there is one, and then to Show, which
 * decides whether the active error handler gets it too. TakeAntwort copies an entry before an
 * update changes it, and restores it when the update or the reading of the answer fails. Progress
 * is reported only with a worker thread.
 */
#include "lumo/production/YLaufBericht.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YResource.h"

namespace {
// All that an answer can change: the entry itself, the accessories that follow its measures and, of a construction, its
// extensions.
class Sicherung {
 public:
  explicit Sicherung(IPosTabEntry& entry) : m_entry(entry) {
    // The copies leave out sub-positions, as each entry that the walk reaches gets its own copy,
    // filed under its Kid so that Restore can find it.
    Y_LumoVisitorHelper::ForEachEntry(entry, [&](IPosTabEntry& teil) {
      auto kopie = teil.Clone();
      kopie->CopyFromExceptSubPos(&teil);
      m_kopien.emplace(teil.GetKid(), std::move(kopie));
      return true;
    });
    if (IPositionEntry* konstruktion = GetKonstruktion())
      for (const IPosExtensionEntry* extension : *konstruktion->GetPosExtensionListe())
        m_extensions.push_back(extension->CreateCopy(konstruktion));
  }
  // The order matters: first the entry and its extensions, then SetDirty, which passes the old
  // quantity down, and last the accessories, so that their copies overwrite whatever that
  // recalculation did to them. It can run only once, since the extensions are moved out of the
  // backup.
  void Restore() {
    Restore(m_entry);
    if (IPositionEntry* konstruktion = GetKonstruktion()) {
      konstruktion->RemoveAllPosExtensionEintraege();
      for (auto& extension : m_extensions) konstruktion->GetPosExtensionListe()->AddTail(std::move(extension));
    }
    m_entry.SetDirty(IPosTabEntry::CauseMenge);  // the entries below follow the old quantity again
    // Their prices do not, when the module that knows them has no answer any more.
    Y_LumoVisitorHelper::ForEachZubehoer(m_entry, [&](IPosTabEntry& zubehoer) {
      return Y_LumoVisitorHelper::ForEachEntry(zubehoer, [&](IPosTabEntry& teil) { return Restore(teil); });
    });
  }

 private:
  // An entry without a copy was not there at the time of the backup; it is left alone and counts
  // as success, so the walk goes on.
  bool Restore(IPosTabEntry& teil) {
    const auto kopie = m_kopien.find(teil.GetKid());
    return kopie == m_kopien.end() || teil.CopyFromExceptSubPos(kopie->second.get());
  }
  // The cast holds only for constructions; for other entries null makes the callers skip the
  // extensions.
  IPositionEntry* GetKonstruktion() const {
    return m_entry.IsKonstruktionsEntry() ? static_cast<IPositionEntry*>(&m_entry) : nullptr;
  }

  IPosTabEntry& m_entry;
  std::map<Y_ID, std::unique_ptr<IPosTabEntry>> m_kopien;
  std::vector<std::unique_ptr<IPosExtensionEntry>> m_extensions;
};
}  // namespace

Y_LaufBericht::Y_LaufBericht(const Y_LStringW& progressKey, Y_ErrorLog* log, IWorkerThread* thread)
    : m_pErrorLog(log), m_pWorkerThread(thread), m_sProgressText(YTextOf(progressKey)) {}

bool Y_LaufBericht::AktualisiereStdData() {
  Y_LumoHelper::ReloadKostenstellen();
  Y_LumoHelper::ReloadArbeitsplaetze();
  Y_LumoHelper::ReloadRuestZeiten();
  Y_LumoHelper::ReloadDbSchema();
  return true;
}

// True only if the update succeeded and the answer was readable; otherwise the entry is restored
// and the log holds at least one error.
bool Y_LaufBericht::TakeAntwort(IPosTabEntry& entry, const Y_ExchangeItem* antwort, Y_ErrorLog& log,
                                const std::function<bool()>& update) {
  // Must be made before the update runs, as it copies the present state.
  Sicherung sicherung(entry);
  bool uebernommen = false;
  // The callback returns true even if the update fails, so that lesbar speaks for the reading
  // alone and uebernommen for the update. If the callback is not run, uebernommen stays false and
  // the entry is restored.
  const bool lesbar = YReadItem(antwort, [&] {
    uebernommen = update();
    return true;
  });
  if (uebernommen && lesbar) return true;
  sicherung.Restore();
  // The general message is added only when the update has left no error of its own; warnings do
  // not count as one.
  if (log.GetNbrOfErrors() == 0) YFail(log, L"LUMO_ERR_ANTWORT_UNBRAUCHBAR");
  return false;
}

void Y_LaufBericht::ReportProgress(const IPosTabEntry* position) {
  if (!m_pWorkerThread || !position) return;
  ReportProgress(EvaluateString(m_sProgressText, {position->GetPosNbr().ToString()}));
  // Counted after the report, so the progress shown covers the positions before this one.
  ++m_nProgressPos;
}

// Changes the text without advancing the count; accessories are reported this way, within the step
// of their position.
void Y_LaufBericht::ReportProgress(const Y_LStringW& text) const {
  if (!m_pWorkerThread) return;
  YReportProgressAndStatus(m_pWorkerThread, text, m_nProgressPos, m_nProgressCount, false);
}

// Condenses the log into one error, while ReportLog copies its messages into the caller's log.
void Y_LaufBericht::ReportError(const IPosTabEntry* entry, const Y_ErrorLog& log) const {
  ReportError(entry, YAsError(log));
}
void Y_LaufBericht::ReportHint(const IPosTabEntry* entry, const Y_ErrorLog& log) const {
  ReportHint(entry, YAsError(log));
}

// An empty error leaves no trace, not even a heading for its entry.
void Y_LaufBericht::Report(const IPosTabEntry* entry, AT_ErrorType type, const Y_Error& error) const {
  if (error.IsEmpty()) return;
  if (m_pErrorLog) {
    if (entry) m_pErrorLog->AddHeading(Y_LumoHelper::GetPosTabEntryIdentification(entry));
    m_pErrorLog->AddTail({type, error});
  }
  Show(entry, type, error);
}

void Y_LaufBericht::ReportLog(const IPosTabEntry* entry, const Y_ErrorLog& log) const {
  if (log.IsEmpty()) return;
  if (m_pErrorLog) {
    if (entry) m_pErrorLog->AddHeading(Y_LumoHelper::GetPosTabEntryIdentification(entry));
    log.CopyToErrorLog(*m_pErrorLog);
  }
  // The gravest message sets the type for the handler: one error among five hints makes it an
  // error, two warnings without an error a warning.
  Show(entry, log.GetNbrOfErrors() ? AT_Error : log.GetNbrOfWarnings() ? AT_Warning : AT_Hint, YAsError(log));
}

// Takes the error by value, because the entry's name is appended for the handler; in the log, the
// heading names the entry.
void Y_LaufBericht::Show(const IPosTabEntry* entry, AT_ErrorType type, Y_Error error) const {
  // A log without a worker thread is enough by itself. With both, the message goes to the log and
  // the handler; without a log, to the handler alone.
  if (m_pErrorLog && !m_pWorkerThread) return;
  if (entry) error.AddTailDetailError(Y_LumoHelper::GetPosTabEntryIdentification(entry));
  IErrorHandler& handler = YGetActiveErrorHandler();
  if (type == AT_Error) handler.HandleErrors(error);
  else if (type == AT_Warning) handler.HandleWarnings(error);
  else handler.HandleHints(error);
}

// Visits the accessories to the end even if one fails, and returns false if any did. A null entry
// gives false as well.
bool Y_LaufBericht::VisitZubehoere(IPosTabEntry* entry, IPosTabEntryVisitor& visitor) const {
  if (!entry) return false;
  bool ok = true;
  Y_LumoVisitorHelper::ForEachZubehoer(*entry, [&](IPosTabEntry& zubehoer) {
    if (m_pWorkerThread) ReportProgress(Y_LumoHelper::GetPosTabEntryIdentification(&zubehoer));
    // &= does not short-circuit, so the visit takes place even when ok is already false.
    ok &= zubehoer.Visit(visitor);
    return true;
  });
  return ok;
}
