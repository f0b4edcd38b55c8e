/*
 * Copies, stores and exchanges queries that are filed under a key, singly and as a list. A query
 * is written in two forms, a binary archive and a tree of exchange items; both carry a version,
 * the key and, if there is a query, its class name ahead of its data, from which
 * Y_QuendQueryFactory makes the object on the way back. In the archive the list puts a version of
 * its own before its entries.
 */
#include "lumo/services/YLumoAbfrage.h"

#include "platform/appfw/YSubItem.h"
#include "platform/core/YRecord.h"

Y_LumoAbfrage::Y_LumoAbfrage(const Y_LumoAbfrage& other) : IObject(other) { *this = other; }

Y_LumoAbfrage& Y_LumoAbfrage::operator=(const Y_LumoAbfrage& other) {
  m_Key = other.m_Key;
  // A deep copy, so each object owns its query. It is finished before the old one is released,
  // which lets an object be assigned to itself.
  m_daten = other.m_daten ? other.m_daten->CreateCopy() : nullptr;
  return *this;
}

void Y_LumoAbfrage::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  m_Key.StoreToArchive(archive);
  // Tells the loader whether a class name and data follow; without it the reading would run into
  // the next object.
  archive.StoreBool(m_daten != nullptr);
  if (!m_daten) return;
  m_daten->ClassName().StoreToArchive(archive);
  m_daten->StoreToArchive(archive, info);
}

void Y_LumoAbfrage::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  m_Key.LoadFromArchive(archive);
  m_daten = archive.LoadBool() ? Y_QuendQueryFactory::CreateFromArchive(archive, info) : nullptr;
}

bool Y_LumoAbfrage::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const target = YItemClass(item);
  if (!target) return false;
  target->AddVersionEntry(1);
  target->AddItem(L"key", m_Key);
  if (!m_daten) return true;
  target->AddItem(L"query_classname", m_daten->LowerClassName());
  return YAddObject(*target, L"query_data", *m_daten, info);
}

bool Y_LumoAbfrage::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const source = YItemClass(item);
    if (!source || source->CheckVersionRange(1, 1) < 0 || !source->GetItemValue(L"key")) return false;
    m_Key = source->GetItemValue(L"key")->GetStringValue();
    m_daten = Y_QuendQueryFactory::CreateFromXCont(*source);  // null: it had none, or of a class unknown here
    return true;
  });
}

// ---- The list

Y_LumoAbfrage* Y_LumoAbfragenListe::pFindKey(const Y_LStringW& key) const {
  // The first match wins, so of two entries whose keys differ only in case the later is not found.
  for (Y_LumoAbfrage* abfrage : *this)
    if (abfrage->GetKey().CompareNoCase(key) == 0) return abfrage;
  return nullptr;
}

void Y_LumoAbfragenListe::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  Y_PtrArray::StoreToArchive(archive, info);
}

void Y_LumoAbfragenListe::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  if (archive.LoadVersion(StaticClassName(), 1)) Y_PtrArray::LoadFromArchive(archive, info);
}

bool Y_LumoAbfragenListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* const sequence = YItemSequence(item);
  if (!sequence) return false;
  // Entries after a failed one are still written; the answer is false if one of them failed.
  bool ok = true;
  for (const Y_LumoAbfrage* abfrage : *this)  // in this format each has the name of the list
    ok &= YAddObject(*sequence, StaticLowerClassName(), *abfrage, info);
  return ok;
}

bool Y_LumoAbfragenListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YListFromItem(item, *this, info);
}
