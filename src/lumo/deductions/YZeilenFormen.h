#pragma once
// The stored forms of a table's rows, which stand behind the names of their classes.
#include "lumo/documents/IBeleg.h"
#include "platform/core/YErrorHandler.h"

template <class Zeile>
void YStoreZeilen(Y_Archive& archive, const Y_PtrArray<Zeile>& zeilen) {
  archive.StoreInt32(zeilen.Anzahl());
  for (const Zeile* zeile : zeilen) {
    zeile->ClassName().StoreToArchive(archive);
    zeile->StoreToArchive(archive);
  }
}

// Appends. The record of an unknown class cannot be skipped: the archive is then damaged.
template <class Zeile, class Create>
void YLoadZeilen(Y_Archive& archive, Y_PtrArray<Zeile>& zeilen, Create createFromArchive) {
  for (int count = archive.LoadCount(); count > 0; --count) {
    std::unique_ptr<Zeile> zeile = createFromArchive();
    if (zeile) zeile->LoadFromArchive(archive);
    if (!zeile || archive.IsStopped()) return archive.SetDamaged();
    zeilen.AddTail(std::move(zeile));
  }
}

// Writes "parent_beleg" and the sequence, up to the first row that fails.
template <class Zeile>
bool YZeilenToItem(Y_ExchangeItem* item, const IBeleg* beleg, const Y_LStringW& key, const Y_PtrArray<Zeile>& zeilen,
                   Y_ExchangeContainerInfo* info) {
  Y_ExchangeItemClass* values = YItemClass(item);
  if (!values || !beleg) return false;
  auto& parent = values->AddNew<Y_ExchangeItemClass>(L"parent_beleg");
  parent.AddItem(L"belegid", beleg->GetKid());
  parent.AddItem(L"belegnr", beleg->GetBelegNummer());
  auto& sequence = values->AddNew<Y_ExchangeItemSequence>(key);
  for (const Zeile* zeile : zeilen) {
    auto child = std::make_unique<Y_ExchangeItemClass>(zeile->LowerClassName());
    if (!zeile->ToExchangeItem(child.get(), info)) return false;
    sequence.AddItem(std::move(child));
  }
  return true;
}

inline const Y_ExchangeItemSequence* YFindZeilen(const Y_ExchangeItem* item, const Y_LStringW& key) {  // null: none
  const Y_ExchangeItemClass* values = YItemClass(item);
  const Y_ExchangeItemSequence* sequence = values ? values->GetItemSequence(key) : nullptr;
  if (values && !sequence) YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
  return sequence;
}

// Appends, up to the first row that fails.
template <class Zeile, class Create>
bool YZeilenFromItem(const Y_ExchangeItemSequence& sequence, Y_PtrArray<Zeile>& zeilen, Y_ExchangeContainerInfo* info,
                     Create createFromItem) {
  for (const auto& child : sequence) {
    std::unique_ptr<Zeile> zeile = createFromItem(child.get());
    if (!zeile || !zeile->FromExchangeItem(child.get(), info)) return false;
    zeilen.AddTail(std::move(zeile));
  }
  return true;
}

// Of a list outside a table: all rows are written, whether one fails or not.
template <class Zeile>
bool YZeilenToSequence(const Y_PtrArray<Zeile>& zeilen, Y_ExchangeItemSequence& sequence,
                       Y_ExchangeContainerInfo* info) {
  bool geschrieben = true;
  for (const Zeile* zeile : zeilen)
    geschrieben &= zeile->ToExchangeItem(&sequence.AddNew<Y_ExchangeItemClass>(zeile->LowerClassName()), info);
  return geschrieben;
}

inline void YReportUnknownZeile(const Y_LStringW& text) {
  Y_Error error;
  error.AddTailError(text);
  YGetActiveErrorHandler().HandleErrors(error);
}
