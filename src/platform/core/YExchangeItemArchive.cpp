#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YNamePool.h"

// The record of an item: a byte for its kind, its name, then the value, or the count of the children and the children,
// in key sequences each behind its key. The byte of a value is its data type.
static constexpr int s_firstNode = 16;

int Y_ExchangeItem::ArchiveSize(Y_ArchiveInfo* info) const { return YArchiveSize(*this, info); }

void Y_ExchangeItem::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  const auto storeValue = [&](const Y_ExchangeValue& value) {
    std::visit([&](const auto& data) { data.StoreToArchive(archive, info); }, value.GetData());
  };
  if (m_kind == AT_Kind::Value) {
    const auto& value = static_cast<const Y_ExchangeValue&>(*this);
    archive.StoreUByte(std::uint8_t(value.GetType()));
    archive.StoreText(m_name);
    return storeValue(value);
  }
  archive.StoreUByte(std::uint8_t(s_firstNode + int(m_kind)));
  archive.StoreText(m_name);
  if (m_kind == AT_Kind::Unmarked) storeValue(static_cast<const Y_ExchangeUnmarkedItem*>(this)->m_value);
  const Y_ExchangeNode& node = *GetExchangeNode();
  archive.StoreInt32(node.GetCount());
  const std::vector<X_String> keys = node.GetKeyTexts();
  for (int i = 0; i < node.GetCount(); ++i) {
    if (!keys.empty()) keys[i].StoreToArchive(archive, info);
    node.GetItemByIdx(i)->StoreToArchive(archive, info);
  }
}

class Y_ExchangeArchiveReader {
 public:
  Y_ExchangeArchiveReader(Y_Archive& archive, Y_ArchiveInfo* info) : m_archive(archive), m_info(info) {}

  std::unique_ptr<Y_ExchangeItem> Read(int level) {  // null: the archive is damaged
    const int kind = m_archive.LoadUByte();
    const Y_LStringW name = m_names.Get(m_archive.LoadTextView());
    if (level > Y_ExchangeItem::s_deepest) m_archive.SetDamaged();
    if (kind < s_firstNode) {
      auto value = std::make_unique<Y_ExchangeValue>(name, AT_DataType(kind));
      if (int(value->GetType()) != kind) m_archive.SetDamaged();
      Load(*value);
      return m_archive.IsStopped() ? nullptr : std::move(value);
    }
    if (kind > s_firstNode + int(AT_Kind::KIDKeys)) m_archive.SetDamaged();
    if (m_archive.IsStopped()) return nullptr;
    auto node = Y_ExchangeItem::CreateNode(name, AT_Kind(kind - s_firstNode));
    return node && ReadChildren(*node, level) ? std::move(node) : nullptr;
  }

 private:
  using AT_Kind = Y_ExchangeItem::AT_Kind;

  void Load(Y_ExchangeValue& value) {
    std::visit([&](auto& data) { data.LoadFromArchive(m_archive, m_info); }, value.m_value);
  }

  bool ReadChildren(Y_ExchangeNode& node, int level) {
    if (node.m_kind == AT_Kind::Unmarked) Load(static_cast<Y_ExchangeUnmarkedItem&>(node).m_value);
    constexpr int leastBytes = 6;  // kind, length of the name, null flag
    const int count = m_archive.LoadCount(leastBytes);
    const bool hasKeys = node.m_kind == AT_Kind::StringKeys || node.m_kind == AT_Kind::KIDKeys;
    node.m_children.reserve(std::min(count, 1000));  // a damaged count may be as large as all that follows
    for (int i = 0; i < count; ++i) {
      X_String key;
      if (hasKeys) key.LoadFromArchive(m_archive, m_info);
      auto child = Read(level + 1);
      if (!child) return false;
      if (!node.AddItemWithKeyText(key, std::move(child))) m_archive.SetDamaged();  // a key that stands twice
    }
    return !m_archive.IsStopped();
  }

  Y_Archive& m_archive;
  Y_ArchiveInfo* m_info;
  Y_NamePool m_names;
};

std::unique_ptr<Y_ExchangeItem> Y_ExchangeItem::CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  auto tree = Y_ExchangeArchiveReader(archive, info).Read(1);
  if (tree) return tree;
  archive.SetDamaged();
  YReportError(L"YCORE_ERR_ARCHIVE_DAMAGED");
  return nullptr;
}
