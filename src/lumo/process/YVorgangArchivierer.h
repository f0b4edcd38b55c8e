#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/core/YArchive.h"
#include "platform/core/YObjArray.h"
#include "platform/trade/YVisitor.h"

// Writes a process with its documents into one archive, which Y_VkVorgang::ImportFromArchive reads.
class Y_VorgangArchivierer : public Y_Visitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_VorgangArchivierer)
  explicit Y_VorgangArchivierer(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}
  // With ids: only these documents, as copies that begin anew. After a failure there is no archive.
  bool DoWork(Y_VkVorgang* vorgang, const Y_Kid_Array& belege = {});
  Y_ArchiveRef GetVorgangsArchiv() const { return m_result; }
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;  // only during DoWork

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  std::unique_ptr<Y_VkVorgang> CreateVorgangsKopie(const Y_VkVorgang& vorgang, const Y_Kid_Array& belege);
  std::unique_ptr<Y_Archive> m_archive;
  Y_ArchiveRef m_result;
};
