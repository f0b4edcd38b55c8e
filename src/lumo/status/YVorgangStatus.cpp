/*
 * Carries the two words of rights in and out of storage. The archive holds them as raw numbers
 * behind a version and replaces what was there on loading, while the exchange item holds them
 * under two keys and adds to it.
 */
#include "lumo/status/YVorgangStatus.h"

#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"

namespace {
constexpr Y_LStringW s_keys[] = {L"belegcreationstate", L"belegcreationstateii"};
}

void Y_VorgangStatus::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(3);
  // The cast to a signed number only carries the 32 bits; loading casts them back.
  for (const Y_MultiState& states : m_states) archive.StoreInt32(std::int32_t(states.GetStates()));
}

void Y_VorgangStatus::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  const int version = archive.LoadVersion(ClassName(), 3);
  if (version == 0) return;
  // Version 2 ends after this word, so the second one then keeps what it held.
  m_states[0] = std::uint32_t(archive.LoadInt32());
  if (version == 3) m_states[1] = std::uint32_t(archive.LoadInt32());
  // Must follow the load of word 0, which would overwrite the bit set here.
  if (version == 1) {  // ends with a text that has no use, and always allows production orders
    Y_LStringW().LoadFromArchive(archive);
    SetEnableBetriebsAuftragCreation(true);
  }
}

bool Y_VorgangStatus::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  for (const int word : {0, 1}) values->AddItem(s_keys[word], std::int32_t(m_states[word].GetStates()));
  return true;
}

bool Y_VorgangStatus::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  const Y_ExchangeItemClass* values = YItemClass(item);
  return values && YReadItem(item, [&] {
           // A key that is absent leaves its word as it is.
           for (const int word : {0, 1})
             if (const Y_ExchangeValue* value = values->GetItemValue(s_keys[word]))
               m_states[word].SetState(std::uint32_t(value->GetInt32Value()));
           return true;
         });
}
