#include "lumo/process/YBaunummer.h"

#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

void Y_Baunummer::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  m_Kid.StoreToArchive(archive);
  m_Nr.StoreToArchive(archive);
}

void Y_Baunummer::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  m_Kid.LoadFromArchive(archive);
  m_Nr.LoadFromArchive(archive);
}

bool Y_Baunummer::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* const target = YItemClass(item);
  return target && target->AddItem(L"id", m_Kid) && target->AddItem(L"nr", m_Nr);
}

bool Y_Baunummer::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const source = YItemClass(item);
    if (!source) return false;
    YReadValue(*source, L"id", m_Kid);
    YReadValue(*source, L"nr", m_Nr);
    return true;
  });
}

bool Y_BauNummernListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* const target = YItemSequence(item);
  if (!target) return false;
  for (const Y_Baunummer* nummer : *this) YAddObject(*target, L"baunummer", *nummer, info);
  return true;
}

bool Y_BauNummernListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* const source = YItemSequence(item);
    if (!source) return false;
    RemoveAll();
    return std::ranges::all_of(*source, [&](const auto& child) {
      Y_Baunummer nummer;
      return nummer.FromExchangeItem(child.get(), info) && AddTail(nummer);
    });
  });
}
