#pragma once
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRowFactory.h"
#include "platform/fwd.h"

// Both stored forms of a list whose records have different classes. In an archive the class name and the length stand
// in front of each record, in an item each is a class item named by its class. A class that is not among the kinds is
// skipped: a newer program may have written it.
template <class T>
struct Y_RecordKind {
  Y_LStringW (*lowerClassName)();
  std::unique_ptr<T> (*create)();
};
template <class T, class... Kinds>
constexpr std::array<Y_RecordKind<T>, sizeof...(Kinds)> y_recordKinds{
    Y_RecordKind<T>{&Kinds::StaticLowerClassName, [] { return std::unique_ptr<T>(new Kinds); }}...};

template <class T>
std::unique_ptr<T> YCreateRecord(std::span<const Y_RecordKind<T>> kinds, const Y_LStringW& name) {
  for (const Y_RecordKind<T>& kind : kinds)
    if (kind.lowerClassName().CompareNoCase(name) == 0) return kind.create();
  return nullptr;
}

template <class T>
void YStoreRecords(const Y_PtrArray<T>& list, Y_Archive& archive) {
  archive.StoreInt32(list.Anzahl());
  for (const T* record : list) {  // stored once: a record may hold such a list itself
    Y_Archive bytes = archive.IsCounting() ? Y_Archive(Y_Archive::Counting()) : Y_Archive();
    record->StoreToArchive(bytes);
    record->LowerClassName().StoreToArchive(archive);
    archive.StoreInt32(bytes.Bufsize());
    if (std::uint8_t* room = archive.Room(bytes.Bufsize())) std::copy_n(bytes.pBuffer(), bytes.Bufsize(), room);
  }
}
struct Y_RecordNesting {  // a damaged archive could nest lists without end
  static constexpr int Most = 20;
  static inline thread_local int depth = 0;
  Y_RecordNesting() { ++depth; }
  ~Y_RecordNesting() { --depth; }
};
template <class T>
void YLoadRecords(Y_PtrArray<T>& list, std::span<const Y_RecordKind<T>> kinds, Y_Archive& archive) {
  const Y_RecordNesting nesting;
  list.RemoveAll();
  int count = archive.LoadCount(8);                                     // the lengths of a name and of a record
  if (count > 0 && nesting.depth > nesting.Most) archive.SetDamaged();  // an empty one may end the deepest records
  for (; count > 0 && !archive.IsStopped(); --count) {
    Y_LStringW name;
    name.LoadFromArchive(archive);
    const int length = archive.LoadInt32();
    if (std::unique_ptr<T> record = YCreateRecord(kinds, name)) {
      record->LoadFromArchive(archive);
      list.AddTail(std::move(record));
    } else {
      archive.LoadBytes(length);
    }
  }
}

template <class T>
bool YRecordsToItem(const Y_PtrArray<T>& list, Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  Y_ExchangeNode* const node = YItemNode(item);
  return node && YListToItem(list, *node, info);
}
template <class T>
bool YRecordsFromItem(Y_PtrArray<T>& list, std::span<const Y_RecordKind<T>> kinds, const Y_ExchangeItem* item,
                      Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeNode* node = YItemNode(item);
    if (!node) return false;
    Y_PtrArray<T> records;
    for (const auto& child : *node) {
      std::unique_ptr<T> record = YCreateRecord(kinds, child->GetName());
      if (record && !record->FromExchangeItem(child.get(), info)) return false;
      records.AddTail(std::move(record));
    }
    list = std::move(records);
    return true;
  });
}
