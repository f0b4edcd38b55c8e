/*
 * Keeps an exchange item as an archive and decodes it on demand into a cached object. The archive
 * is what copies and Field pass on; the cache is rebuilt from it by Get, dropped when the archive
 * is replaced, and written back by Store.
 */
#include "lumo/entries/YArchivedItem.h"

#include "platform/core/YEntlasse.h"
#include "platform/core/YRecord.h"

Y_ArchivedItem::Y_ArchivedItem() = default;
// The decoded item is not copied, so a change to it reaches a copy only if Store was called
// before.
Y_ArchivedItem::Y_ArchivedItem(const Y_ArchivedItem& other) : m_archive(other.m_archive) {}
Y_ArchivedItem::~Y_ArchivedItem() = default;

Y_ArchivedItem& Y_ArchivedItem::operator=(const Y_ArchivedItem& other) {
  SetArchive(other.m_archive);
  return *this;
}

Y_ExchangeItem* Y_ArchivedItem::Get() const {
  if (!m_item && m_archive) {
    Y_Archive reader(*m_archive);
    m_item = Y_ExchangeItem::CreateFromArchive(reader);
  }
  return m_item.get();
}

void Y_ArchivedItem::Set(std::unique_ptr<Y_ExchangeItem> item) {
  YEntlasse(std::exchange(m_item, std::move(item)));
  // Cleared first because Store returns early without an item: Set with null must leave no old
  // archive that Get would decode again.
  m_archive = {};
  Store();
}

void Y_ArchivedItem::SetArchive(const Y_ArchiveRef& archive) {
  m_archive = archive;
  Reset();
}

void Y_ArchivedItem::Store() {
  if (!m_item) return;
  m_archive = std::make_unique<Y_Archive>(m_item->GetArchiveSize());
  m_item->StoreToArchive(*m_archive);
}

void Y_ArchivedItem::Reset() { YEntlasse(std::move(m_item)); }

void Y_ArchivedItem::Field(Y_Fields& f, const Y_LStringW& key, int since) {
  X_Blob blob(m_archive);
  f(key, blob, since);
  // On loading, SetArchive also drops the decoded item, so Get cannot return the data from before.
  if (f.IsLoading()) SetArchive(blob.ToKArchiveSC());
}
