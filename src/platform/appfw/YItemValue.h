#pragma once
#include "platform/core/YExchangeItem.h"
#include "platform/fwd.h"

// An exchange item as part of a record: a tree of another module's data, kept whole, copied with the record.
class Y_ItemValue {
 public:
  Y_ItemValue() = default;  // none
  explicit Y_ItemValue(const Y_ExchangeItem* item) : m_item(item ? item->CreateCopy() : nullptr) {}
  Y_ItemValue(const Y_ItemValue& other) : Y_ItemValue(other.Get()) {}
  Y_ItemValue(Y_ItemValue&&) noexcept = default;
  Y_ItemValue& operator=(Y_ItemValue other) {
    m_item.swap(other.m_item);
    return *this;
  }

  const Y_ExchangeItem* Get() const { return m_item.get(); }
  Y_ExchangeItemClass& GetClass(const Y_LStringW& name);  // made when there is none
  void SetName(const Y_LStringW& name) {
    if (m_item) m_item->SetName(name);
  }
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS  // its children stand in the item given; no children: none
 private:
  std::unique_ptr<Y_ExchangeItem> m_item;
};
