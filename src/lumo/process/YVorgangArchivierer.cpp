/*
 * Writes a process, whole or cut down to chosen documents, into an archive that is handed out only
 * when everything has succeeded. DoWork picks the process or a temporary copy of it,
 * VisitVkVorgang writes its data, and VisitBeleg adds the documents. They share m_archive, which
 * exists only while DoWork runs.
 */
#include "lumo/process/YVorgangArchivierer.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YGuarded.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"

bool Y_VorgangArchivierer::DoWork(Y_VkVorgang* vorgang, const Y_Kid_Array& belege) {
  // A failed run thus leaves no earlier result behind.
  m_result = {};
  if (!vorgang || !YIsIntakt(*vorgang, GetError())) return false;
  // An empty list means the whole process. The copy lives until VisitVkVorgang has returned; if
  // none could be made, that gets null and fails.
  m_archive = std::make_unique<Y_Archive>();
  // The copies have technique records of their own, which only the archive names.
  const bool ok = YOhneVerwaisteSaetze(
      [&] { return VisitVkVorgang(belege.IsEmpty() ? vorgang : CreateVorgangsKopie(*vorgang, belege).get()); });
  if (ok) m_result = Y_ArchiveRef(std::move(m_archive));
  // After a failure this drops what was half written.
  m_archive.reset();
  return ok;
}

std::unique_ptr<Y_VkVorgang> Y_VorgangArchivierer::CreateVorgangsKopie(const Y_VkVorgang& vorgang,
                                                                       const Y_Kid_Array& belege) {
  auto kopie = vorgang.CreateCopyExceptBelege();
  if (!kopie) return nullptr;
  for (const Y_ID kid : belege) {
    const Y_Ref1To1Beleg* const ref = vorgang.m_belege.pFindStatus(kid);
    // Of three ids with one deleted, the copy gets two documents.
    if (!ref || ref->IsDeleted()) continue;  // nothing to archive. One that cannot be read is not left out
    const IBeleg* const beleg = vorgang.GetIntactBeleg(kid, GetError());
    if (!beleg) return nullptr;
    auto neu = Y_VorgangManager::CreateBelegKopie(kopie.get(), beleg);
    if (!neu) {
      GetError().AddTailError(L"Error storing Beleg: " + beleg->GetBelegNummer());
      return nullptr;
    }
    kopie->m_belege.AddTail(std::move(neu));
  }
  kopie->AktualisiereVorgangStatus();
  return kopie;
}

bool Y_VorgangArchivierer::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang || !m_archive) return false;
  const Y_LStringW nummer = vorgang->GetVorgangsNummer();
  return YGuarded(GetError(), Y_ErrorItem(L"Error storing Vorgang: " + nummer), [&] {
    nummer.StoreToArchive(*m_archive);
    vorgang->StoreToArchive(*m_archive, false, nullptr);  // without its documents, which follow
    // The count precedes the documents, so one that fails below ends the run instead of being
    // skipped.
    m_archive->StoreInt32(vorgang->GetCountBelege());
    for (const Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator()) {
      // An abort leaves by the same exit as an unreadable document.
      IBeleg* const beleg = HasToAbort() ? nullptr : vorgang->GetIntactBeleg(ref->GetKid(), GetError());
      if (!beleg) return false;
      if (!YNamed(VisitBeleg(*beleg), GetError(), beleg)) return false;
    }
    return true;
  });
}

bool Y_VorgangArchivierer::VisitBeleg(IBeleg& beleg) {
  return m_archive && YGuarded(GetError(), Y_ErrorItem(L"Error storing Beleg: " + beleg.GetBelegNummer()), [&] {
           beleg.GetBelegNummer().StoreToArchive(*m_archive);
           // A reader learns the class before it meets the content.
           beleg.ClassName().StoreToArchive(*m_archive);
           beleg.StoreToArchive(*m_archive);
           return true;
         });
}
