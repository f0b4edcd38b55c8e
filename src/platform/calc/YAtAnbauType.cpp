/*
 * Gives the text for an add-on's key, changes the key and archives it as text. Set refuses an
 * empty key, keeps the old one and reports it if an error object is given.
 */
#include "platform/calc/YAtAnbauType.h"

#include "platform/core/YError.h"
#include "platform/screen/YResource.h"

// An empty key is returned as it is, without a lookup.
Y_LStringW Y_AtAnbauType::GetT() const { return m_key.IsEmpty() ? m_key : YTextOf(m_key); }

bool Y_AtAnbauType::Set(const Y_LStringW& key, Y_Error* error) {
  if (key.IsEmpty()) {
    if (error) error->AddTailErrKey(L"YAPPFW_ERR_ENUM_KEY", {L"Y_AtAnbauType", key});
    return false;
  }
  m_key = key;
  return true;
}

void Y_AtAnbauType::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  m_key.StoreToArchive(archive, info);
}
void Y_AtAnbauType::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) { m_key.LoadFromArchive(archive, info); }
