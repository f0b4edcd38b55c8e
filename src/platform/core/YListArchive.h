/*
 * Writes containers of numbers, pairs and records to a Y_Archive and reads them back. YStoreList
 * writes the count and passes each element to YStoreValue, which picks the archive call from the
 * element's type at compile time. The YLoadList overloads clear or replace their target, read the
 * count and let YLoadElements build the elements one by one for a callback that adds them. This
 * code writes no type marks, so loading must name the same types in the same order as storing did.
 */
#pragma once
// The archive form of every container: an Int32 count, then the elements. YArchive.h includes it.
#include "platform/core/YArchive.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YPtrArray.h"

// One value of any kind: a number, a pair, or whatever has the archive operations.
template <class T> void YStoreValue(Y_Archive& archive, const T& value, Y_ArchiveInfo* info = nullptr) {
  // The types must match exactly. A float, say, falls through to the last branch and does not
  // compile. A pointer is followed to its object, so it must not be null.
  if constexpr (std::same_as<T, bool>) archive.StoreBool(value);
  else if constexpr (std::same_as<T, std::uint8_t>) archive.StoreUByte(value);
  else if constexpr (std::same_as<T, std::int32_t>) archive.StoreInt32(value);
  else if constexpr (std::same_as<T, std::int64_t>) archive.StoreInt64(value);
  else if constexpr (std::same_as<T, double>) archive.StoreDouble(value);
  else if constexpr (std::is_pointer_v<T>) value->StoreToArchive(archive, info);
  else value.StoreToArchive(archive, info);
}
template <class K, class V>
void YStoreValue(Y_Archive& archive, const std::pair<K, V>& pair, Y_ArchiveInfo* info = nullptr) {
  // The key goes before the value, and the loading overload for pairs relies on that order.
  YStoreValue(archive, pair.first, info);
  YStoreValue(archive, pair.second, info);
}
template <class T> void YLoadValue(Y_Archive& archive, T& value, Y_ArchiveInfo* info = nullptr) {
  // There is no pointer branch as in YStoreValue: a container of pointers has its elements loaded
  // as T values.
  if constexpr (std::same_as<T, bool>) value = archive.LoadBool();
  else if constexpr (std::same_as<T, std::uint8_t>) value = archive.LoadUByte();
  else if constexpr (std::same_as<T, std::int32_t>) value = archive.LoadInt32();
  else if constexpr (std::same_as<T, std::int64_t>) value = archive.LoadInt64();
  else if constexpr (std::same_as<T, double>) value = archive.LoadDouble();
  else value.LoadFromArchive(archive, info);
}
template <class K, class V>
void YLoadValue(Y_Archive& archive, std::pair<K, V>& pair, Y_ArchiveInfo* info = nullptr) {
  YLoadValue(archive, pair.first, info);
  YLoadValue(archive, pair.second, info);
}

template <class List> void YStoreList(Y_Archive& archive, const List& list, Y_ArchiveInfo* info) {
  archive.StoreInt32(std::int32_t(std::ranges::distance(list)));
  for (const auto& element : list) YStoreValue(archive, element, info);
}

// Hands each stored element to add. It ends at the first that finds no bytes, so that a damaged count costs nothing.
template <class T, class Add> void YLoadElements(Y_Archive& archive, int count, Y_ArchiveInfo* info, Add add) {
  // An element that leaves the position unchanged is dropped and ends the loop. With a count of
  // 1000 and bytes for three numbers, add runs three times. It follows that an element type must
  // take at least one byte in the archive, or nothing of it would be loaded.
  for (int pos = archive.CurrentPos(); count > 0; --count) {
    T element{};
    YLoadValue(archive, element, info);
    if (archive.CurrentPos() == pos) return;
    pos = archive.CurrentPos();
    add(std::move(element));
  }
}
template <class T> void YLoadList(Y_Archive& archive, Y_ObjArray<T>& list, Y_ArchiveInfo* info) {
  list.RemoveAll();
  const int count = archive.LoadCount(std::is_arithmetic_v<T> ? int(sizeof(T)) : 1);
  const int bytesLeft = archive.Bufsize() - archive.CurrentPos();
  // This limits only the memory reserved ahead, not the elements read: with 240 bytes left and
  // elements of 24 bytes, at most 10 places are reserved, and AddTail grows the list if more
  // arrive.
  list.SetMemoryTo(std::min(count, bytesLeft / int(sizeof(T))));  // never more than the archive could fill
  YLoadElements<T>(archive, count, info, [&](T&& element) { list.AddTail(std::move(element)); });
}
template <class T> void YLoadList(Y_Archive& archive, Y_ObjSet<T>& set, Y_ArchiveInfo* info) {
  Y_ObjArray<T> values;
  // Going through an array lets the set's constructor sort once, instead of moving elements at
  // each Add.
  YLoadList(archive, values, info);
  set = Y_ObjSet<T>(values);
}
template <class K, class V> void YLoadList(Y_Archive& archive, Y_Map<K, V>& map, Y_ArchiveInfo* info) {
  map.clear();
  // A pair is two stored values, hence the 2. If a key comes twice, the later value replaces the
  // earlier one.
  YLoadElements<std::pair<K, V>>(archive, archive.LoadCount(2), info, [&](std::pair<K, V>&& pair) {
    map.SetValueAt(pair.first, std::move(pair.second));
  });
}
template <class T> void YLoadList(Y_Archive& archive, Y_PtrArray<T, Y_ListSingleTyp>& list, Y_ArchiveInfo* info) {
  list.RemoveAll();
  YLoadElements<T>(archive, archive.LoadCount(), info, [&](T&& element) { list.AddTail(std::move(element)); });
}
