// The records that the technique module keeps of service-based entries.
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegEinstellungAnbautenEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// The number goes to the service as "copymode": 1 for Duplizieren, 2 for Exportieren, 3 for
// Importieren. The order of the names must therefore stay, with Loeschen in front, which is not
// sent as a number.
enum Auftrag { Loeschen, Duplizieren, Exportieren, Importieren };  // the last three are values of "copymode"

// One name for getters that are spelled differently, so that the templates below work with each
// kind of entry.
const Y_TechnikModulKey& KeyVon(const Y_TechnikTeil& entry) { return entry.GetTechnicKey(); }
const Y_TechnikModulKey& KeyVon(const Y_BelegEinstellungAnbautenEntry& entry) { return entry.GetTechnikKey(); }

// Holds its own key and status, so a record can still be deleted when its entry has changed or is
// gone. GetTechnikPosStatus is called as in the entries because AskModule reads it from both. The
// work space is not owned and must outlive the Satz.
struct Satz {  // what the module knows a record by
  IWorkSpace* workSpace;
  Y_TechnikModulKey key;
  Y_TechnikPosStatus status;
  const Y_TechnikPosStatus& GetTechnikPosStatus() const { return status; }
};
const Y_TechnikModulKey& KeyVon(const Satz& satz) { return satz.key; }
// Null outside of YOhneVerwaisteSaetze; then Copy notes nothing and nobody takes its records back.
thread_local std::vector<Satz>* s_neueSaetze = nullptr;  // of the innermost YOhneVerwaisteSaetze

// Null for a null entry, without asking the service and without touching error. The IPosTabEntry
// overloads rely on this: a failed cast ends here, and the caller gets a plain false.
template <class Entry>
std::unique_ptr<Y_ExchangeItemClass> AskModule(IWorkSpace* workSpace, const Entry* entry, Auftrag auftrag,
                                               Y_Error& error) {
  if (!entry) return nullptr;
  Y_ServiceCall call(workSpace, &error);
  if (auftrag != Loeschen) call.With(L"copymode", int(auftrag));
  call.WithModulKey(KeyVon(*entry)).WithItem(L"technikposstatus", entry->GetTechnikPosStatus());
  std::vector<Satz>* const neue = std::exchange(s_neueSaetze, nullptr);  // what its user copies meanwhile stays
  auto antwort =
      call.Ask(Y_ServiceCall::Inputsvc, auftrag == Loeschen ? Y_LStringW(L"del_technik_pos") : L"copy_technik_pos");
  s_neueSaetze = neue;
  return antwort;
}

// A missing answer gives false with whatever the call left in error; only an answer that is not OK
// gets the message about the service.
template <class Entry>
bool Delete(IWorkSpace* workSpace, const Entry* entry, Y_Error& error) {
  const auto antwort = AskModule(workSpace, entry, Loeschen, error);
  return antwort && (Y_YtradeModulHelper::IsServiceResultOK(antwort.get(), error) ||
                     YFail(error, L"YTRADE_ERR_SERVICE", {L"inputsvc", L"del_technik_pos"}));
}

// Asks for a copy and lets the entry take over the status in the answer. An entry that got a
// record of its own is noted for YOhneVerwaisteSaetze, which can then take the record back.
template <class Entry>
bool Copy(IWorkSpace* workSpace, Entry* entry, Auftrag auftrag, Y_Error& error) {
  if constexpr (std::same_as<Entry, Y_AnbauEntry>)
    if (entry && !entry->GetOwnerPosition()) return false;  // the copy is for a document, and it is in none
  const auto antwort = AskModule(workSpace, entry, auftrag, error);
  if (!antwort) return false;
  // By value and before the update, which overwrites the status that the next lines compare with.
  const Y_TechnikPosStatus vorlage = entry->GetTechnikPosStatus();
  if (!entry->UpdateServiceStateDaten(antwort.get(), error)) return false;
  const bool derselbe = entry->GetTechnikPosStatus() == vorlage;  // it is still somebody else's
  // Example: with status A before and A after, a duplicate fails, as two entries would share one
  // record. An import may keep A, and so may an entry whose identity was empty.
  if (derselbe && auftrag == Duplizieren && !vorlage.IsEmptyIdentity())
    return YFail(error, L"LUMO_ERR_TECHNIK_KEINE_KOPIE");
  // The key and status are read after the update, so they name the new record. An unchanged one is
  // not noted: taking it back would delete the record of somebody else.
  if (s_neueSaetze && !derselbe) s_neueSaetze->push_back({workSpace, KeyVon(*entry), entry->GetTechnikPosStatus()});
  return true;
}

// The entry stays as it is; the new status goes to the caller alone. Nor is the record noted, so a
// failure in YOhneVerwaisteSaetze does not delete it.
template <class Entry>
bool Export(IWorkSpace* workSpace, const Entry* entry, Y_TechnikPosStatus& status, Y_Error& error) {
  const auto antwort = AskModule(workSpace, entry, Exportieren, error);
  return antwort && Y_TechnikTeil::ReadServiceStatus(antwort.get(), status, error);
}
}  // namespace

// Runs the work and, if it returns false or throws, deletes the records copied on this thread
// meanwhile. Only the records go: entries keep the status they were given, so the caller should
// drop them after a failure.
bool YOhneVerwaisteSaetze(const std::function<bool()>& arbeit) {
  std::vector<Satz> neue, *const aeussere = std::exchange(s_neueSaetze, &neue);
  const auto beende = [&](bool gelungen) {
    // First of all, since the pointer must not outlive the local list it points to.
    s_neueSaetze = aeussere;
    // An error of its own: a record that can't be deleted is reported, but doesn't change the
    // result of the work.
    Y_Error error;
    for (const Satz& satz : neue) {
      if (!gelungen) Delete(satz.workSpace, &satz, error);
      else if (aeussere) aeussere->push_back(satz);
    }
    YReportError(error);
    return gelungen;
  };
  bool gelungen = false;
  try {
    gelungen = arbeit();
  } catch (...) {
    beende(false);
    throw;
  }
  return beende(gelungen);
}

// Gives the service-based entries of neue records of their own, unless the entry with the same kid
// in bisherige already has that very record. If one copy fails, those made before it are deleted
// again.
bool YGiveEigeneSaetze(IPositionEntry& neue, IPositionEntry& bisherige) {
  Y_Error error;
  const auto gib = [&](IPosTabEntry& entry) {
    const auto* const teil = dynamic_cast<const Y_TechnikTeil*>(&entry);
    // True, as there is nothing to do for such an entry and that is no failure.
    if (!teil || !entry.IsServiceBased() || !(entry.IsAnbauEntry() || entry.IsTechnikArtikelEntry())) return true;
    // Stays null without a counterpart; the cast then gives null too, and the entry is duplicated.
    IPosTabEntry* dort = nullptr;
    bisherige.ElementKid(entry.GetKid(), dort);
    const auto* const bisheriger = dynamic_cast<const Y_TechnikTeil*>(dort);
    return (bisheriger && bisheriger->GetTechnikPosStatus() == teil->GetTechnikPosStatus()) ||
           Y_BelegManager::DuplicateServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &entry, error);
  };
  return YOhneVerwaisteSaetze([&] { return Y_LumoVisitorHelper::ForEachEntry(neue, gib); }) || YReportError(error);
}

bool Y_BelegManager::DeleteServiceBasedEntry(IWorkSpace* workSpace, Y_AnbauEntry* entry, Y_Error& error) {
  return Delete(workSpace, entry, error);
}
bool Y_BelegManager::DeleteServiceBasedEntry(IWorkSpace* workSpace, Y_TechnikArtikelEntry* entry, Y_Error& error) {
  return Delete(workSpace, entry, error);
}
// The dynamic type decides here. An entry of neither type becomes null in the second cast, which
// gives false without a message.
bool Y_BelegManager::DeleteServiceBasedEntry(IWorkSpace* workSpace, IPosTabEntry* entry, Y_Error& error) {
  if (auto* anbau = dynamic_cast<Y_AnbauEntry*>(entry)) return Delete(workSpace, anbau, error);
  return Delete(workSpace, dynamic_cast<Y_TechnikArtikelEntry*>(entry), error);
}

bool Y_BelegManager::DuplicateServiceBasedEntry(IWorkSpace* workSpace, Y_AnbauEntry* entry, Y_Error& error) {
  return Copy(workSpace, entry, Duplizieren, error);
}
bool Y_BelegManager::DuplicateServiceBasedEntry(IWorkSpace* workSpace, Y_TechnikArtikelEntry* entry, Y_Error& error) {
  return Copy(workSpace, entry, Duplizieren, error);
}
// The check for an owner position in Copy is compiled for Y_AnbauEntry only, so it doesn't apply
// here.
bool Y_BelegManager::DuplicateServiceBasedEntry(IWorkSpace* workSpace, Y_BelegEinstellungAnbautenEntry* entry,
                                                Y_Error& error) {
  return Copy(workSpace, entry, Duplizieren, error);
}
bool Y_BelegManager::DuplicateServiceBasedEntry(IWorkSpace* workSpace, IPosTabEntry* entry, Y_Error& error) {
  if (auto* anbau = dynamic_cast<Y_AnbauEntry*>(entry)) return Copy(workSpace, anbau, Duplizieren, error);
  return Copy(workSpace, dynamic_cast<Y_TechnikArtikelEntry*>(entry), Duplizieren, error);
}

bool Y_BelegManager::ExportServiceBasedEntry(IWorkSpace* workSpace, const Y_AnbauEntry* entry,
                                             Y_TechnikPosStatus& status, Y_Error& error) {
  return Export(workSpace, entry, status, error);
}
bool Y_BelegManager::ExportServiceBasedEntry(IWorkSpace* workSpace, const Y_TechnikArtikelEntry* entry,
                                             Y_TechnikPosStatus& status, Y_Error& error) {
  return Export(workSpace, entry, status, error);
}
bool Y_BelegManager::ExportServiceBasedEntry(IWorkSpace* workSpace, const Y_BelegEinstellungAnbautenEntry* entry,
                                             Y_TechnikPosStatus& status, Y_Error& error) {
  return Export(workSpace, entry, status, error);
}

bool Y_BelegManager::ImportServiceBasedEntry(IWorkSpace* workSpace, Y_AnbauEntry* entry, Y_Error& error) {
  return Copy(workSpace, entry, Importieren, error);
}
bool Y_BelegManager::ImportServiceBasedEntry(IWorkSpace* workSpace, Y_TechnikArtikelEntry* entry, Y_Error& error) {
  return Copy(workSpace, entry, Importieren, error);
}
bool Y_BelegManager::ImportServiceBasedEntry(IWorkSpace* workSpace, Y_BelegEinstellungAnbautenEntry* entry,
                                             Y_Error& error) {
  return Copy(workSpace, entry, Importieren, error);
}
