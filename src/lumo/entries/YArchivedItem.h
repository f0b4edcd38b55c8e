#pragma once
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

// An exchange item that an entry keeps but seldom reads: the texts of its master data, foreign data. It is held as an
// archive, which copies share, and decoded when it is first asked for.
class Y_ArchivedItem {
 public:
  Y_ArchivedItem();
  Y_ArchivedItem(const Y_ArchivedItem& other);
  Y_ArchivedItem& operator=(const Y_ArchivedItem& other);
  ~Y_ArchivedItem();

  Y_ExchangeItem* Get() const;  // null: none. The same object until the data are replaced; who changes it calls Store
  const Y_ArchiveRef& GetArchive() const { return m_archive; }
  void Set(std::unique_ptr<Y_ExchangeItem> item);
  void SetArchive(const Y_ArchiveRef& archive);
  void Store();
  void Reset();  // forgets the decoded item; the archive stays

  void Field(Y_Fields& f, const Y_LStringW& key, int since = 1);  // stored as a blob

 private:
  Y_ArchiveRef m_archive;
  mutable std::unique_ptr<Y_ExchangeItem> m_item;
};
