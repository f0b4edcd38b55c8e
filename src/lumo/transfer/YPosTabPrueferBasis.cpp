/*
 * Turns imported entries into entries of their real kind, gets their master data from a service
 * and checks the result. Both DoWork forms lead to ProcessPositionen, which takes one position at
 * a time: rebuild it, append it, rebuild what is below it, then visit the whole with the Check of
 * the format. The Create methods do this for a single entry outside the lists. m_aufbauSchritte
 * carries assembly steps by entry id from the rebuild to the requests of the check, and is emptied
 * before the next position or single entry.
 */
#include "lumo/transfer/YPosTabPrueferBasis.h"

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/import/YImportedFolgeZubehoerEntry.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "lumo/transfer/YPosTabEinleserBasis.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YResource.h"

using Self = Y_PosTabPrueferBasis;

namespace {
constexpr Y_LStringW s_typen = L"y_inputsvcentry_for_transfer";
struct Art {
  Y_LStringW klasse, service;  // that knows its master data; empty: it has none
};
// ImportStammdaten looks up the class name of the rebuilt entry here and refuses a name that is
// missing. An entry with an empty service is finished at that point; s_typen sends the request to
// Inputsvc, any other name to Stocksvc.
constexpr Art s_arten[] = {{L"Y_TextEntry", {}},
                           {L"Y_ZwSumEntry", {}},
                           {L"Y_ArtikelEntry", L"$Y_ArtikelEntry"},
                           {L"Y_TechnikArtikelEntry", L"$Y_ArtikelEntry"},
                           {L"Y_FreeArtikelEntry", L"$Y_FreeArtikelEntry"},
                           {L"Y_KonstruktionsEntry", s_typen},
                           {L"Y_ZubehoerEntry", L"$Y_ZubehoerEntry"},
                           {L"Y_TechnikZubehoerEntry", L"$Y_ZubehoerEntry"},
                           {L"Y_FreeZubehoerEntry", L"$Y_FreeZubehoerEntry"},
                           {L"Y_ZuschlagFaktorEntry", {}},
                           {L"Y_AnbauEntry", s_typen},
                           {L"Y_StueckListEntry", L"$Y_StueckListEntry"},
                           {L"Y_TechnikStueckListEntry", L"$Y_StueckListEntry"}};
}  // namespace

// The source item is null because this pass works on entries that already stand in a table.
Self::Y_PosTabPrueferBasis(int mode, IWorkerThread* thread, const Y_LStringW& fortschrittsKey)
    : Y_TransferDatenEinleserBasis(nullptr, mode, thread) {
  m_fortschrittsText = YTextOf(fortschrittsKey);
}

// ---- The run

bool Self::DoWork(Y_PosTab* source, Y_PosTab* target) {
  if (!source || !target) return false;
  // These only point into the source table, which must keep its entries until the run is over.
  std::vector<IPositionEntry*> positionen;
  for (IPositionEntry* position : *source)
    if (position->IsImported()) positionen.push_back(position);
  return YImportiereInPosTab(*target, [&] { return ProcessPositionen(*target, positionen); });
}

bool Self::DoWork(Y_PosTab* table, const Y_Kid_Set& ids) {
  return table && YImportiereInPosTab(*table, [&] {
           // entnommen owns the extracted entries until the work ends, and positionen points to
           // them. After an abort, those not yet processed are destroyed with it, which is why the
           // table is then of no use.
           std::vector<Y_PosTab::Entry> entnommen;
           std::vector<IPositionEntry*> positionen;
           for (int i = table->Anzahl() - 1; i >= 0; --i)
             if (table->pElement(i)->IsImported() && ids.Contains(table->pElement(i)->GetKid()))
               positionen.push_back(entnommen.emplace_back(table->ExtractAliveAt(Y_ListPos(i))).get());
           std::ranges::reverse(positionen);
           return ProcessPositionen(*table, positionen);
         });
}

// False means an abort, and then m_geprueft stays empty. A position that fails its check does not
// end the run; its id is just not noted.
bool Self::ProcessPositionen(Y_PosTab& target, std::span<IPositionEntry* const> positionen) {
  m_geprueft.RemoveAll();
  std::vector<Y_ID> geprueft;
  for (IPositionEntry* position : positionen) {
    if (HasToAbort()) return false;
    ReportProgress({position->GetPosNbr().ToString()}, int(positionen.size()));
    m_aufbauSchritte.clear();
    if (ProcessPositionEntry(target, *position)) geprueft.push_back(target.pLast()->GetKid());
  }
  m_geprueft = Y_Kid_Set(geprueft);
  return true;
}

bool Self::ProcessPositionEntry(Y_PosTab& target, IPositionEntry& source) {
  // Null comes back here only in strict mode, with the failure already reported. Otherwise an
  // entry that cannot be rebuilt goes on as an imported copy.
  auto neu = RebuildOrKeep<Y_ImportedPositionEntry>(target, source);
  if (!neu) return false;
  IPositionEntry& position = *neu;
  target.AddTail(std::move(neu));
  ProcessUnterEntries(position, source);

  // The earlier errors are set aside so that m_error holds the reasons of this position alone, for
  // the report and for the copy that may replace it. They are put back at the end, followed by the
  // notes of a position that has passed.
  Y_Error bisher = std::exchange(m_error, {});
  bool bestanden = false;
  // The lambda says whether the position stays, and bestanden whether it has passed. In strict
  // mode a position that fails its check stays in the table, but is not counted as checked.
  const bool bleibt = YOhneVerwaisteSaetze([&] { return (bestanden = position.Visit(*this)) || IsStreng(); });
  if (!bestanden) ReportFailure(&source, m_error, IsStreng());
  if (!bleibt) {
    // The failed position is replaced by a full copy of the source, including what is below it,
    // which drops the sub-entries rebuilt so far. The cast relies on both DoWork forms choosing
    // only imported positions.
    auto kopie = source.CreateCopy(&target);
    static_cast<Y_ImportedPositionEntry&>(*kopie).AddImportFehler(m_error);
    target.RemoveAt(target.GetLastPos());
    target.AddTail(std::move(kopie));  // as a new line, which looks its VAT keys up
  }
  if (bestanden) bisher.AddTailError(std::move(m_error));  // the user has heard of what failed
  m_error = std::move(bisher);
  return bestanden;
}

// A surcharge names its attachment as the file did. Several of one number may share that name, and then its surcharges.
void Self::ProcessExtensions(IPositionEntry& position, IPositionEntry& source) {
  std::vector<std::pair<X_Id, IPosExtensionEntry*>> anbauten, zuschlaege;
  for (IPosExtensionEntry* extension : *source.GetPosExtensionListe()) {
    // Only an imported extension still has the name from the file. One that was matched before
    // gets a null id and so stays out of the linking below.
    const X_Id anbau = extension->IsImported() ? YGetAnbauId(*extension) : X_Id();
    auto neu = RebuildOrKeep<Y_ImportedPosExtensionEntry>(position, *extension);
    if (!neu) continue;
    if (!anbau.IsNull()) (neu->IsAnbauEntry() ? anbauten : zuschlaege).emplace_back(anbau, neu.get());
    position.AppendPosExtension(std::move(neu));
  }
  // The linking waits until all extensions are rebuilt, since a surcharge may stand before its
  // attachment.
  for (const auto& [name, zuschlag] : zuschlaege) {
    std::vector<const IPosExtensionEntry*> gemeinte;
    for (const auto& [eigener, anbau] : anbauten)
      if (eigener == name) gemeinte.push_back(anbau);
    // With exactly one attachment of that name, the surcharge is given to it. With two or more,
    // one with a factor entry gets the id of the first and others are left as they are; with none,
    // nothing happens.
    if (gemeinte.size() == 1) YGiveZuschlaege({zuschlag}, *gemeinte.front());
    else if (!gemeinte.empty() && zuschlag->GetZuschlagFaktorEntry())
      YSetAnbauId(*zuschlag, YGetAnbauId(*gemeinte.front()));
  }
}

void Self::ProcessUnterEntries(IPositionEntry& position, IPositionEntry& source) {
  ProcessExtensions(position, source);
  for (IZubehoerEntry* quelle : *source.GetZubehoerListe()) {
    auto neu = RebuildOrKeep<Y_ImportedSubPositionEntry>(position, *quelle);
    // Taken before the move, as the parts need their new owner afterwards. If the accessory is
    // left out or not accepted, its parts are skipped with it.
    IZubehoerEntry* const zubehoer = neu.get();
    if (!neu || !position.AppendZubehoer(std::move(neu))) continue;
    for (IFolgeZubehoerEntry* teil : *quelle->GetFolgeZubehoerListe())
      if (auto neuesTeil = RebuildOrKeep<Y_ImportedFolgeZubehoerEntry>(*zubehoer, *teil))
        zubehoer->AppendFolgeZubehoer(std::move(neuesTeil));
  }
}

// ---- One entry

template <class Imported, class Face, class Owner>
std::unique_ptr<Face> Self::Rebuild(Owner* owner, const Y_LStringW& key, Face* source, Y_ErrorLog& log) {
  // Null for a source that is not of the class Imported, and then the log gets no reason from
  // here. The key is separate from the source, so a caller can have the entry rebuilt as another
  // article than the line names.
  const auto* const imported = dynamic_cast<const Imported*>(source);
  std::unique_ptr<Face> entry = imported ? imported->CreateOriginalEntry(owner) : nullptr;
  return entry && ImportStammdaten(key, *entry, imported->GetImportDataClass(), log) ? std::move(entry) : nullptr;
}

// An entry below an imported position that the user has matched already stays as it is.
template <class Imported, class Face, class Owner>
std::unique_ptr<Face> Self::RebuildOrKeep(Owner& owner, Face& source) {
  // Copied without sub-entries, here and below, because ProcessUnterEntries goes through those
  // itself and would otherwise add them twice.
  if (!source.IsImported()) return source.CreateCopyExceptSubPos(&owner);
  Y_ErrorLog log;
  if (auto entry = Rebuild<Imported>(&owner, source.GetArtikelNr(), &source, log)) return entry;
  // The failure is reported in both modes. Strict mode then drops the entry; otherwise a copy that
  // carries the errors takes its place.
  ReportFailure(&source, log, IsStreng());
  if (IsStreng()) return nullptr;
  auto kopie = source.CreateCopyExceptSubPos(&owner);
  static_cast<Imported&>(*kopie).AddImportFehler(log);
  return kopie;
}

template <class Imported, class Face>
std::unique_ptr<Face> Self::RebuildAndCheck(const Y_LStringW& key, Face* source, Y_ErrorLog& log) {
  m_aufbauSchritte.clear();
  // The cast gives the template its Owner type, which a bare nullptr could not.
  auto entry = Rebuild<Imported>(static_cast<typename Imported::Owner*>(nullptr), key, source, log);
  // The copies from below the source are added after the visit, so they are not checked here, and
  // a failed check saves making them.
  const auto pruefe = [&] { return entry->Visit(*this) && entry->CopySubPosFrom(source); };
  return entry && YOhneVerwaisteSaetze(pruefe) ? std::move(entry) : nullptr;
}

// This and the three methods below differ only in the imported class. They neither report a hint
// nor keep a marked copy as the table runs do: the caller gets null and decides what becomes of
// the source.
std::unique_ptr<IPositionEntry> Self::CreatePositionEntry(const Y_LStringW& key, IPositionEntry* source,
                                                          Y_ErrorLog& log) {
  return RebuildAndCheck<Y_ImportedPositionEntry>(key, source, log);
}
std::unique_ptr<IZubehoerEntry> Self::CreateSubPositionEntry(const Y_LStringW& key, IZubehoerEntry* source,
                                                             Y_ErrorLog& log) {
  return RebuildAndCheck<Y_ImportedSubPositionEntry>(key, source, log);
}
std::unique_ptr<IPosExtensionEntry> Self::CreatePosExtensionEntry(const Y_LStringW& key, IPosExtensionEntry* source,
                                                                  Y_ErrorLog& log) {
  return RebuildAndCheck<Y_ImportedPosExtensionEntry>(key, source, log);
}
std::unique_ptr<IFolgeZubehoerEntry> Self::CreateFolgeZubehoerEntry(const Y_LStringW& key, IFolgeZubehoerEntry* source,
                                                                    Y_ErrorLog& log) {
  return RebuildAndCheck<Y_ImportedFolgeZubehoerEntry>(key, source, log);
}

// ---- Its master data

bool Self::ImportStammdaten(const Y_LStringW& key, IPosTabEntry& entry, const Class* importDaten, Y_ErrorLog& log) {
  // Besides the table of kinds, the format has its say through Knows; both refusals give the same
  // message.
  const Art* const art = std::ranges::find(s_arten, entry.ClassName(), &Art::klasse);
  if (art == std::end(s_arten) || !Knows(entry))
    return YFail(log, L"STD_ERROR", {Y_PosTabEntryFactory::DescribeUnknown(entry.ClassName())});
  if (art->service.IsEmpty()) return true;
  // Without a table nobody says which languages to ask for.
  if (!entry.GetPosTab() || (entry.IsTechnikEntry() && !RegisterAssemblySteps(entry.GetKid(), importDaten, log)))
    return false;

  const bool istTyp = art->service == s_typen;
  Y_Error error;
  Y_ServiceCall anfrage(Y_LumoHelper::GetDefaultWorkSpace(), &error);
  anfrage.With(L"key", key).WithLanguages(entry.GetGpIsoSprachCode(), entry.GetMandantenIsoSprachCode());
  if (istTyp) ExtendAnfrage(entry, anfrage);
  const auto stammdaten = anfrage.Ask(istTyp ? Y_ServiceCall::Inputsvc : Y_ServiceCall::Stocksvc, art->service);
  if (!stammdaten) return YFail(log, error);
  // An answer can arrive and still say that the key is unknown. The two services name the element
  // for this differently.
  if (!IsObjectAvailable(stammdaten.get(), istTyp ? Y_LStringW(L"inputsvc_presence") : Y_LStringW(L"vk_presence"))) {
    error.AddTailErrKey(
        istTyp ? Y_LStringW(L"ERF_ERR_INPUTSVCENTRY_NOT_FOUND_KEY") : Y_LStringW(L"ERR_INPUTSVC_FIND_ARTIKEL"), {key});
    return YFail(log, error);
  }
  // What it costs depends on how it is built, and a plain line does not tell that.
  if (bool technisch = false; !entry.IsTechnikEntry() && YReadValue(*stammdaten, L"technik", technisch) && technisch)
    return YFail(log, L"ERF_ERR_IMPORT_OHNE_TECHNIK", {key});
  // The result is kept instead of returned at once, so that the update below still runs and adds
  // its own reasons to the log. The assembly data are taken out of stammdaten here, so that update
  // no longer finds them there.
  const bool ok = RegisterTechnikData(entry, *stammdaten, log);
  const Y_MultiState optionen(m_settings.HasToKeepBAnweisungen() ? 1 : 0);
  // A supplier knows it by the own number. All but attachments take that from their record.
  if (entry.IsAnbauEntry()) YReadValue(*stammdaten, L"nr", entry.GetDaten().m_artikelNr);
  // Where the data come from decides which of them the master data replace.
  if (entry.UpdateZuordnungsDaten(stammdaten.get(), m_mode, optionen, log) && ok) {
    Y_BestellungsPosTabEntrySettingsChecker einkauf;  // it was sold there, perhaps at a discount, or hidden
    einkauf.SetAusVerkauf(true);
    // Only an entry in order mode needs the purchase check, and its reasons then go into the log.
    return !entry.UseBestellMode() || einkauf.DoWork(&entry) || YFail(log, einkauf.GetError());
  }
  // Makes sure that a failure does not go without a reason when neither step has logged one.
  if (log.GetNbrOfErrors() == 0) YFail(log, L"LUMO_ERR_ANTWORT_UNBRAUCHBAR");  // its reason marks it
  return false;
}

bool Self::RegisterAssemblySteps(const Y_ID& kid, const Class* importDaten, Y_ErrorLog&) {
  // Without technik_update nothing is stored, GetAssemblySteps gives null, and RegisterTechnikData
  // has nothing to add to. With it, a copy goes into a new item under the entry id, so the import
  // data stay unchanged.
  if (const Y_ExchangeItem* const update = importDaten ? importDaten->GetItem(L"technik_update") : nullptr) {
    m_aufbauSchritte[kid] = std::make_unique<Class>(L"paramentry");
    m_aufbauSchritte[kid]->AddItem(update->CreateCopy());
  }
  return true;
}

Y_String_Array Self::GetAufbauKeys(const IPosTabEntry& entry) const {
  if (entry.IsAnbauEntry()) return {L"grunddaten", L"grunddaten_kurzbez"};
  return {L"grunddaten", L"grunddaten_kurzbez", L"technikdaten"};
}

// All keys are checked before the first is taken out, so an incomplete answer does not leave the
// steps half filled. The elements are moved, not copied.
bool Self::RegisterTechnikData(const IPosTabEntry& entry, Class& stammdaten, Y_ErrorLog& log) {
  Class* const schritte = GetAssemblySteps(entry);
  if (!schritte) return true;
  const Y_String_Array keys = GetAufbauKeys(entry);
  if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, &stammdaten, log)) return false;
  for (const Y_LStringW& key : keys) schritte->AddItem(stammdaten.ExtractItemAlive(key));
  return true;
}

// The pointer is good until m_aufbauSchritte is cleared for the next position, so it must not be
// kept beyond a check.
Y_ExchangeItemClass* Self::GetAssemblySteps(const IPosTabEntry& entry) {
  const auto schritte = m_aufbauSchritte.find(entry.GetKid());
  return schritte == m_aufbauSchritte.end() ? nullptr : schritte->second.get();
}

// ---- Its check

bool Self::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // An entry that is still imported skips Check, as its errors were dealt with at the rebuild. ok
  // stands behind the children so that they are visited even when their owner has failed, and one
  // run collects the reasons of all levels.
  const bool ok = kind & AnyImported || Check(entry, kind);
  return VisitChildren(entry, m_error) && ok;
}

bool Self::PruefeArtikelDaten(IPosTabEntry& entry) {
  PruefeAuswertbasis(&entry, m_error);  // the price shows what is wrong with it
  return true;
}

bool Self::PruefeTechnikDaten(IPosTabEntry& artikel) {
  // Where the evaluation basis is unusable the service is not asked and the result is true, as
  // with PruefeArtikelDaten. Of the answer, only whether one came counts.
  if (!IsAuswertbar(artikel)) return true;
  Y_ServiceCall frage = MakeCall();
  AddTechnikArtikel(artikel, frage.GetRequest());
  return frage.Ask(Y_ServiceCall::Inputsvc, L"$check_technik_art") != nullptr;
}

bool Self::IsAuswertbar(IPosTabEntry& entry) {
  const auto auswertbar = [&](IPosTabEntry* teil) { return PruefeAuswertbasis(teil, m_error); };
  // The entry itself comes first, and its extensions only for a construction. all_of stops at the
  // first unusable one, so those behind it are not looked at.
  return auswertbar(&entry) &&
         (!entry.IsKonstruktionsEntry() ||
          std::ranges::all_of(*static_cast<IPositionEntry&>(entry).GetPosExtensionListe(), auswertbar));
}

bool Self::ImportServiceSatz(IPosTabEntry& entry, Kinds kind) {
  // Kinds other than these two, and entries not based on a service, have nothing to fetch and
  // pass. The casts below trust kind, so it must be the one that belongs to the entry.
  if (!(kind & (AnbauEntry | TechnikArtikelEntry)) || !entry.IsServiceBased()) return true;
  IWorkSpace* const workSpace = Y_LumoHelper::GetDefaultWorkSpace();
  if (kind == AnbauEntry)
    return Y_BelegManager::ImportServiceBasedEntry(workSpace, &static_cast<Y_AnbauEntry&>(entry), m_error);
  return Y_BelegManager::ImportServiceBasedEntry(workSpace, &static_cast<Y_TechnikArtikelEntry&>(entry), m_error);
}

// The call writes its reasons into m_error, so it must not outlive this object.
Y_ServiceCall Self::MakeCall() { return Y_ServiceCall(Y_LumoHelper::GetDefaultWorkSpace(), &m_error); }

void Self::AddKonstruktion(const Y_KonstruktionsEntry& konstruktion, Class& anfrage) {
  const Y_TechnikAnfrage werte(anfrage, konstruktion);
  werte.Modul().PreisTabelle().PreisTabellenFormel().GpSprache().Sprache().AuswertArt();
  // The children move into the request and are gone from the stored steps, so a second request for
  // the same construction would go out without them.
  if (Class* schritte = GetAssemblySteps(konstruktion)) anfrage.AdoptChildsFrom(*schritte);
}

void Self::AddAnbau(const Y_AnbauEntry& anbau, Class& anfrage) {
  Y_TechnikAnfrage(anfrage, anbau).Id().Nr().PreisTabelle().PreisTabellenFormel().Modul().AuswertArt();
  if (Class* schritte = GetAssemblySteps(anbau)) anfrage.AdoptChildsFrom(*schritte);
}

void Self::AddTechnikArtikel(const IPosTabEntry& entry, Class& anfrage) {
  // Only for entries where Y_TechnikTeil::Von finds a part, as its result is dereferenced at once.
  const Y_TechnikTeil& teil = *Y_TechnikTeil::Von(&entry);
  anfrage.AddItem(L"technikdaten", X_Blob(teil.GetTechnikdaten()));
  Y_TechnikAnfrage::AddModul(anfrage, teil.GetTechnicKey());
  // Copied as one item, unlike in AddKonstruktion and AddAnbau, so the stored steps remain for a
  // further request about the same entry.
  if (const Class* schritte = GetAssemblySteps(entry)) anfrage.AddItem(schritte->CreateCopy());
}
