// Copies of documents, the transfer id and the project folder.
#include "lumo/process/YVorgangManager.h"

#include "lumo/agreements/YRundungAnderer.h"
#include "lumo/checkers/YBelegCopySettingsChecker.h"
#include "lumo/checkers/YBelegNachtragSettingsChecker.h"
#include "lumo/checkers/YBelegVglKalkSettingsChecker.h"
#include "lumo/checkers/YBelegWithoutSichEinbSettingsChecker.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YGuarded.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YPosArtTexte.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YFSSession.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using Nachtrag = Y_BelegNachtragSettingsChecker;

// Makes a new document in vorgang from beleg: an empty one of the same class is filled by
// CopyFrom, then the checker adapts it as mode says. The answer is null if an argument is missing,
// the source is not intact, the class yields no document, CopyFrom fails or the technique data
// would be shared.
std::unique_ptr<IBeleg> CreateNeueKopie(Y_VkVorgang* vorgang, const IBeleg* beleg, int mode) {
  auto kopie =
      vorgang && beleg && YIsIntakt(*beleg) ? Y_BelegFactory::CreateBelegByClassName(beleg->ClassName()) : nullptr;
  if (!kopie) return nullptr;
  // The owner comes first, so that CopyFrom and the checker already work on a document that
  // belongs to the target process.
  kopie->SetOwner(vorgang);
  if (!kopie->CopyFrom(beleg)) return nullptr;
  Y_BelegCopySettingsChecker checker(mode);
  // Whether the copy can be used depends on SharesTechnikDaten alone. A failed visit is only
  // reported, and the copy goes on with what could be prepared.
  const bool brauchbar = YOhneVerwaisteSaetze([&] {
    if (!kopie->Visit(checker)) YReportError(checker.GetError());
    // Deleting a position that names the technique data of its source would delete those.
    return !checker.SharesTechnikDaten();
  });
  if (!brauchbar) return nullptr;
  // Within one process both sides would be the same texts, and a source without a process has none
  // to give.
  if (const Y_VkVorgang* const herkunft = beleg->GetVorgang(); herkunft && herkunft != vorgang)
    YTakePosArtTexte(*beleg, herkunft->GetAlternativenTexte(), vorgang->GetAlternativenTexte());
  // The roundings need the filled copy beside its source, and must be settled before the totals
  // are worked out.
  YVereinigeRundungen(*kopie, *beleg);
  YVergissRundungDerAnderen(*kopie, *beleg);
  // It lacks the add-ons whose data could not be copied, and must not cost them.
  if (Y_PosTab* const posTab = kopie->GetPositionsDaten()) posTab->AktualisiereAlles();
  // Last, because the totals have to reflect the positions and roundings as the steps above left
  // them.
  kopie->AktualisiereSummenUndZahlung();
  return kopie;
}

// What becomes of a variant whose checker failed: Keep hands out the copy in the state the checker
// left it, Drop gives null. The error is reported either way.
enum class IfUnprepared { Keep, Drop };

// Copies the document and lets one checker cut the copy down. The extra arguments go on to DoWork,
// so a checker that needs a supplement number gets it there and the others are called with the
// copy alone. Unlike CreateNeueKopie this sets no owner and recalculates nothing; vorgang is only
// tested for null.
template <class Checker, class... Arguments>
std::unique_ptr<IBeleg> CreateVariante(const Y_VkVorgang* vorgang, const IBeleg* beleg, IfUnprepared ifUnprepared,
                                       Checker checker, Arguments... arguments) {
  auto kopie = vorgang && beleg && YIsIntakt(*beleg) ? beleg->CreateCopy(nullptr) : nullptr;
  // A missing copy leaves here as null, before the checker could be handed a null pointer.
  if (!kopie || checker.DoWork(kopie.get(), arguments...)) return kopie;
  YReportError(checker.GetError());
  // The move must be written out: inside a conditional expression a local is not moved by itself,
  // and a unique_ptr cannot be copied.
  return ifUnprepared == IfUnprepared::Keep ? std::move(kopie) : nullptr;
}

// With a blank or a point at its end, as without a title or with "Meier & Co.", Windows could not open a folder.
Y_LStringW GetOrdnerName(const Y_LStringW& name) { return Y_FileName::MakeCorrectFileName(YTrim(name, L" .")); }

// Makes one folder below verzeichnis for each name between semicolons: "Plans;Photos" gives two.
// It stops at the first failure and leaves the folders made so far. Empty names are skipped, and
// an empty list counts as success.
bool CreateUnterVerzeichnisse(const Y_FileName& verzeichnis, const Y_LStringW& namen, Y_Error& error) {
  return std::ranges::all_of(StringToTokenList(namen, L';'), [&](const Y_LStringW& name) {
    const Y_FileName unten(verzeichnis.GetDir() + GetOrdnerName(name), true);
    return name.IsEmpty() || Y_FS_Session::MakeDirIfNotExist(unten, error);
  });
}
}  // namespace

// This and the next two differ only in the mode for the checker; all else is in CreateNeueKopie.
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegKopie(Y_VkVorgang* vorgang, const IBeleg* beleg) {
  return CreateNeueKopie(vorgang, beleg, Y_BelegCopySettingsChecker::Kopie);
}
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegDuplikat(Y_VkVorgang* vorgang, const IBeleg* beleg) {
  return CreateNeueKopie(vorgang, beleg, Y_BelegCopySettingsChecker::Duplikat);
}
std::unique_ptr<IBeleg> Y_VorgangManager::CreateTeilAuftragsKopie(Y_VkVorgang* vorgang, const IBeleg* beleg) {
  return CreateNeueKopie(vorgang, beleg, Y_BelegCopySettingsChecker::TeilAuftrag);
}

// Dropped on failure, since the copy could still hold more than the one supplement that was asked
// for.
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegForNachtrag(Vorgang vorgang, const IBeleg* beleg, int nachtrag) {
  return CreateVariante(vorgang, beleg, IfUnprepared::Drop, Nachtrag(Nachtrag::NurEiner), nachtrag);
}
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegForNachtragsDruck(Vorgang vorgang, const IBeleg* beleg) {
  return CreateVariante(vorgang, beleg, IfUnprepared::Drop, Nachtrag(Nachtrag::NurLetzter));
}
// With Keep, null only means that an argument was missing, the source was not intact or no copy
// came about.
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegOhneLetztenNachtrag(Vorgang vorgang, const IBeleg* beleg) {
  return CreateVariante(vorgang, beleg, IfUnprepared::Keep, Nachtrag(Nachtrag::OhneLetzten));
}
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegOhneNachtrag(Vorgang vorgang, const IBeleg* beleg) {
  return CreateVariante(vorgang, beleg, IfUnprepared::Keep, Nachtrag(Nachtrag::OhneAlle));
}
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegForVergleichsKalkulation(Vorgang vorgang, const IBeleg* beleg) {
  return CreateVariante(vorgang, beleg, IfUnprepared::Keep, Y_BelegVglKalkSettingsChecker());
}
// The cast is unchecked, so kopie must really be a Y_Beleg. The calculation changes it in place:
// pass a variant, not the stored document.
bool Y_VorgangManager::KalkuliereVergleich(IBeleg& kopie, const Y_KalkSchema& schema, IWorkerThread* thread) {
  return static_cast<Y_Beleg&>(kopie).Calculate(schema, thread);
}
std::unique_ptr<IBeleg> Y_VorgangManager::CreateBelegWithoutSicherheitsEinbehalt(Vorgang vorgang, const IBeleg* beleg) {
  return CreateVariante(vorgang, beleg, IfUnprepared::Keep, Y_BelegWithoutSichEinbSettingsChecker());
}

// Number and short name of the company, parted by a tab: "V-12" and "Nord" give "V-12", tab,
// "Nord". Without a process the id is empty.
Y_LStringW Y_VorgangManager::CreateVorgangTransferId(Vorgang vorgang) {
  if (!vorgang) return {};
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  return vorgang->GetVorgangsNummer() + L"\t" + YGetKurzBez(mandant).GetValue();
}

// ---- The project folder

bool Y_VorgangManager::GetVorgangProjectDirName(Vorgang vorgang, Y_ProjektVerzeichnis& verzeichnis) {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!vorgang || !mandant) return false;
  // True with verzeichnis unchanged, so a caller cannot conclude from true that a name was set.
  if (mandant->GetProjektStammVerzeichnis().GetDir().IsEmpty()) return true;  // the company keeps no folders
  const Y_Anschrift& anschrift = vorgang->GetAnschrift();
  // The values go in as a list, so their order must stay as the stored patterns expect it.
  const Y_LStringW name = EvaluateString(mandant->GetProjektVerzeichnisMuster(),
                                         {vorgang->GetVorgangsNummer(), vorgang->GetKundenNummer(), anschrift.GetName(),
                                          anschrift.GetVorname(), vorgang->GetBezeichnung(L" ")});
  verzeichnis.SetRootFolder(mandant->GetProjektStammVerzeichnis());
  verzeichnis.SetFolderVorgPart(GetOrdnerName(name));
  return true;
}

bool Y_VorgangManager::CreateVorgangProjectDir(Y_VkVorgang* vorgang, Y_Error& error) {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!vorgang || !mandant) return false;
  // A company that wants no folders is a success, not an error.
  if (!mandant->GetMitProjektVerzeichnis()) return true;
  const Y_FileName& stamm = mandant->GetProjektStammVerzeichnis();
  // The root itself is not created here; if it is missing, that is reported and nothing is
  // changed.
  if (!stamm.Exists()) return YFail(error, L"STD_FILEERROR_10", {stamm.GetDir()});
  return YGuarded(error, Y_ErrorItemKey(L"STD_FILEERROR_15", {stamm.GetDir()}), [&] {
    Y_ProjektVerzeichnis verzeichnis;
    if (!GetVorgangProjectDirName(vorgang, verzeichnis) ||
        !Y_FS_Session::MakeDirIfNotExist(verzeichnis.GetFolder(), error))
      return false;
    // The process learns of its folder only once that exists. If a subfolder fails afterwards, the
    // answer is false but the folder stays, on disk and in the process.
    vorgang->SetProjektVerzeichnis(verzeichnis);
    return !mandant->GetMitStdUnterVerzeichnissen() ||
           CreateUnterVerzeichnisse(verzeichnis.GetFolder(), mandant->GetStdUnterVerzeichnisse(), error);
  });
}

bool Y_VorgangManager::ChangeVorgangsProjectDir(Y_VkVorgang* vorgang, const Y_ChangeVorgangProjectDirSettings& settings,
                                                Y_Error& error) {
  if (!vorgang) return false;
  if (!Y_ProjektVerzeichnisManager::CanChangeProjectDir(vorgang->GetProjektVerzeichnis(), settings))
    return YFail(error, L"YTRADE_ERR_PROJEKTVERZEICHNIS", {settings.Neu.GetFolder().GetFileName()});
  const Y_ErrorHandlerCookie cookie(error);
  // The process takes whatever directory the manager hands back, also after a failure. Success is
  // therefore read from the result: only if it equals settings.Neu did the change go through.
  vorgang->SetProjektVerzeichnis(
      Y_ProjektVerzeichnisManager::ChangeProjectDir(vorgang->GetProjektVerzeichnis(), settings));
  return vorgang->GetProjektVerzeichnis() == settings.Neu;
}
