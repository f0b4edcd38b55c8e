/*
 * Holds at most one exchange item and carries it through archives and exchange trees, copying
 * children whenever they pass to or from a foreign tree, so that each side owns its own.
 */
#include "platform/appfw/YItemValue.h"

#include "platform/core/YArchive.h"

// The name counts only when an item is made. An item held that is no class is replaced and
// destroyed.
Y_ExchangeItemClass& Y_ItemValue::GetClass(const Y_LStringW& name) {
  Y_ExchangeItemClass* item = YItemClass(m_item.get());
  if (!item) {
    auto made = std::make_unique<Y_ExchangeItemClass>(name);
    item = made.get();
    m_item = std::move(made);
  }
  return *item;
}

void Y_ItemValue::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreBool(m_item != nullptr);
  if (m_item) m_item->StoreToArchive(archive, info);
}
void Y_ItemValue::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  m_item = archive.LoadBool() ? Y_ExchangeItem::CreateFromArchive(archive, info) : nullptr;
}

bool Y_ItemValue::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeNode* target = YItemNode(item);
  const Y_ExchangeNode* source = YItemNode(m_item.get());
  if (target && source)
    for (const auto& child : *source) target->AddItem(child->CreateCopy());
  return target;
}
bool Y_ItemValue::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeNode* node = YItemNode(item);
    // The item held stays as it was when the given one is no node.
    if (!node) return false;
    m_item = node->GetCount() ? item->CreateCopy() : nullptr;
    return true;
  });
}
