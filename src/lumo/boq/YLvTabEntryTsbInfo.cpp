/*
 * Reads and writes the text supplement of an entry and the list of such supplements, both as an
 * archive and as an exchange item.
 */
#include "lumo/boq/YLvTabEntryTsbInfo.h"

void Y_LvTabEntryTsbInfo::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"lbl", m_Lbl);
  f(L"text", m_Text);
}

void Y_LvTabEntryTsbInfoListe::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  // This byte is the version that LoadFromArchive asks for before it reads any element, so the two
  // must change together.
  archive.StoreUByte(1);
  Y_ObjArray::StoreToArchive(archive, info);
}
void Y_LvTabEntryTsbInfoListe::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  if (archive.LoadVersion(StaticClassName(), 1)) Y_ObjArray::LoadFromArchive(archive, info);
}

bool Y_LvTabEntryTsbInfoListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Y_ObjArray::ToExchangeItem(item, info);
}
bool Y_LvTabEntryTsbInfoListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* const liste = YItemSequence(item);
    if (!liste) return false;
    // The old elements go only once the item has proved to be a sequence. Each new one is appended
    // before it is read, and reading stops at the first that fails.
    RemoveAll();
    return std::ranges::all_of(  // whatever their names
        *liste, [&](const auto& element) { return emplace_back().FromExchangeItem(element.get(), info); });
  });
}
