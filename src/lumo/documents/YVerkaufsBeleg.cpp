/*
 * Notes the number of another document and takes it along in copies; null keeps the old note.
 */
#include "lumo/documents/YVerkaufsBeleg.h"

bool Y_VerkaufsBeleg::AddTransferBelegNote(const IBeleg* beleg) {
  if (beleg) m_transferNote = beleg->GetBelegNummer();
  return beleg;
}

void Y_VerkaufsBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_Beleg::CopyBaseDataFrom(other);
  m_transferNote = other.GetTransferBelegNote();
}
