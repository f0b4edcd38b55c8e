/*
 * Collects the messages about something faulty, each with its type, and keeps one level for all of
 * them. Adding a message raises the level if needed, and RemoveAll resets both. Data in the
 * current layouts bring their level along, so loading does not work it out from the messages. The
 * list can be passed on to a Y_Error or a Y_ErrorLog, or stored in an archive or an exchange item;
 * both readers also take older layouts.
 */
#include "lumo/postab/YPosTabEntryError.h"

#include "platform/appfw/YSubItem.h"
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YRecord.h"

namespace {
// The levels rise with the weight of a message, from 1 for a hint to 3 for an error, so std::max
// finds the worst. What is neither error nor warning ranks as a hint.
int LevelOf(AT_ErrorType type) {
  return type == AT_Error     ? Y_PosTabEntryError::LevelError
         : type == AT_Warning ? Y_PosTabEntryError::LevelWarning
                              : Y_PosTabEntryError::LevelHint;
}

// The number is checked before the cast, so no value outside the known types gets into the list.
AT_ErrorType TypeOf(int stored) {  // one that nobody knows is taken seriously
  return stored == AT_Warning || stored == AT_Hint || stored == AT_Heading ? AT_ErrorType(stored) : AT_Error;
}
}  // namespace

// The level never falls here: a hint added after an error leaves it at 3.
void Y_PosTabEntryError::Add(AT_ErrorType type, const Y_ErrorItem& message) {
  m_items.push_back({type, message});
  m_level = std::max(m_level, LevelOf(type));
}

void Y_PosTabEntryError::AddErrKey(const Y_LStringW& key, const Y_StringParam_List& params) {
  Add(AT_Error, Y_ErrorItemKey(key, params));
}

void Y_PosTabEntryError::AddError(const Y_Error& error) {
  for (const Y_ErrorItem& message : error.ErrorItemListe()) Add(AT_Error, message);
}

void Y_PosTabEntryError::AddError(const Y_ErrorLog& log) {
  for (const Y_ErrorLogEntry& entry : log) {
    // Must be skipped, as LevelOf would count a heading as a hint.
    if (entry.Type == AT_Heading) continue;
    for (const Y_ErrorItem& message : entry.Message.ErrorItemListe()) Add(entry.Type, message);
  }
}

void Y_PosTabEntryError::AddError(const Y_PosTabEntryError& other) {
  // A vector must not insert a range of its own, because growing makes the iterators invalid.
  // Added to itself, the list is doubled and the level stays.
  const auto items = other.m_items;  // other may be this one
  m_items.insert(m_items.end(), items.begin(), items.end());
  m_level = std::max(m_level, other.m_level);
}

void Y_PosTabEntryError::RemoveAll() {
  m_items.clear();
  m_level = LevelOhne;
}

bool Y_PosTabEntryError::ToError(Y_Error& error) const {
  // The type is lost on this way: a hint arrives like an error. What error held before stays in
  // front.
  for (const Y_PosTabEntryErrorItem& item : m_items) error.AddTailError(item.message.ErrorString());
  return true;
}

bool Y_PosTabEntryError::ToErrorLog(Y_ErrorLog& log) const {
  for (const Y_PosTabEntryErrorItem& item : m_items) {
    // One Y_Error for each message, so that each can go into the log under its own type. A heading
    // ends up as a hint.
    Y_Error error;
    error.AddTailError(item.message.ErrorString());
    if (item.IsError()) log.AddError(error);
    else if (item.IsWarning()) log.AddWarning(error);
    else log.AddHint(error);
  }
  return true;
}

// ---- Archive

void Y_PosTabEntryError::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  // The order is a contract with LoadFromArchive: version, level, count, then for each message its
  // own version, type, class name and data. A change needs a higher number here and a branch
  // there.
  archive.StoreUByte(5);
  archive.StoreInt32(m_level);
  archive.StoreInt32(int(m_items.size()));
  for (const Y_PosTabEntryErrorItem& item : m_items) {
    archive.StoreUByte(1);
    archive.StoreInt32(item.type);
    // In front of the data, since the loader must know the class before it can create the message
    // that reads them.
    archive.StoreText(item.message.ClassName());
    item.message.StoreToArchive(archive, info);
  }
}

void Y_PosTabEntryError::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  const int version = archive.LoadVersion(StaticClassName(), 5);
  // Nothing to read, so the object stays as it is.
  if (version == 0) return;
  if (version < 5) return LoadOldVersion(archive, version);
  m_level = archive.LoadInt32();
  m_items.clear();
  for (int count = archive.LoadCount(10); count > 0; --count) {  // each has 10 bytes at least
    if (!archive.LoadVersion(Y_PosTabEntryErrorItem::StaticClassName(), 1)) break;
    const auto type = TypeOf(archive.LoadInt32());
    auto message = Y_ErrorItem::CreateFromArchive(archive, info);
    if (!message) {  // of an unknown class: nobody knows where it ends
      archive.SetDamaged();
      break;
    }
    message->LoadFromArchive(archive, info);
    m_items.push_back({type, *message});
  }
}

// Version 1 was a set of texts. They are dropped: the next check finds again what is wrong.
void Y_PosTabEntryError::LoadOldVersion(Y_Archive& archive, int version) {
  if (version == 1) {
    // Read into a temporary only to bring the archive past it; the messages of this object stay.
    Y_String_Set().LoadFromArchive(archive);
    return;
  }
  const auto loadText = [&] { return Y_LStringW::FromUtf8(archive.LoadTextView()); };
  RemoveAll();
  for (int count = archive.LoadCount(8); count > 0 && !archive.IsStopped(); --count) {
    // Version 2 knew only messages with a key and stored no kind; later ones put the class name
    // first.
    const Y_LStringW kind = version == 2 ? Y_LStringW(L"Y_ErrorItemKey") : loadText();
    if (kind.CompareNoCase(L"Y_ErrorItem") == 0) AddError(loadText());
    else if (kind.CompareNoCase(L"Y_ErrorItemKey") == 0) {
      const Y_LStringW key = loadText();
      Y_StringParam_List params;
      // Parameters count from 1, not from 0.
      for (int i = 1, n = archive.LoadCount(4); i <= n; ++i) params.SetParam(i, loadText());
      AddErrKey(key, params);
    } else {
      archive.SetDamaged();  // as above
    }
  }
  // Adding has raised the level to error by now. Version 2 takes that back, version 4 has its
  // level behind the list, and version 3 keeps what adding gave.
  if (version == 2) m_level = LevelOhne;  // its messages give no level
  else if (version == 4) m_level = archive.LoadInt32();
}

// ---- Exchange

bool Y_PosTabEntryError::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* target = YItemClass(item);
  if (!target) return false;
  target->AddVersionEntry(2);
  target->AddItem(L"error_level", m_level);
  auto& list = target->AddNew<Y_ExchangeItemSequence>(L"error_liste");
  bool success = true;
  for (const Y_PosTabEntryErrorItem& error : m_items) {
    auto& entry = list.AddNew<Y_ExchangeItemClass>(Y_PosTabEntryErrorItem::StaticLowerClassName());
    entry.AddItem(L"error_type", int(error.type));
    // Goes on after a failure, so one bad message does not cost the others; the result still
    // tells.
    success &= YAddObject(entry, error.message.ClassName().ToLower(), error.message, info);
  }
  return success;
}

// What an entry of the list, old or new, holds; a message that cannot be read is left out.
static bool ReadMessage(const Y_ExchangeItem* item, Y_ErrorItem& message) {
  return item && message.FromExchangeItem(item);
}

bool Y_PosTabEntryError::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  // A class is the present form, a bare sequence the old one. Nothing changes before version and
  // list are found, so an item refused up to there leaves the messages alone.
  return YReadItem(item, [&] {
    if (!item) return false;
    const Y_ExchangeItemClass* source = item->GetExchangeItemClass();
    if (!source) return item->GetExchangeItemSequence() && ReadOldItem(*item->GetExchangeItemSequence());
    if (source->CheckVersionRange(1, 2) < 0) return false;
    const Y_ExchangeItemSequence* list = source->GetItemSequence(L"error_liste");
    if (!list) return false;

    const Y_ExchangeValue* level = source->GetItemValue(L"error_level");
    if (level && !level->IsNull()) m_level = level->GetInt32Value();
    m_items.clear();
    bool success = true;
    for (const auto& child : *list) {
      const Y_ExchangeItemClass* entry = child->GetExchangeItemClass();
      if (!entry) continue;
      const Y_ExchangeValue* type = entry->GetItemValue(L"error_type");
      const Y_ExchangeItem* plain = entry->GetItem(L"Y_ErrorItem");
      Y_ErrorItem message;
      // A plain text goes before a key. With neither, the message is left out and the result is
      // false, but the rest is still read.
      if (ReadMessage(plain ? plain : entry->GetItem(L"Y_ErrorItemKey"), message))
        m_items.push_back({TypeOf(type ? type->GetInt32Value() : 0), message});
      else success = false;
    }
    return success;
  });
}

bool Y_PosTabEntryError::ReadOldItem(const Y_ExchangeItemSequence& sequence) {
  RemoveAll();
  // Stands in when the sequence does not begin with a level: any content then means error, 3, and
  // an empty one 0.
  int level = sequence.GetCount() > 0 ? LevelError : LevelOhne;
  const Y_ExchangeValue* first = sequence.GetItemValueByIdx(0);
  if (first && !first->IsNull()) level = first->GetInt32Value();
  bool success = true;
  for (const auto& child : sequence) {
    // Also passes over the level in front, which is a value and no class.
    if (!child->GetExchangeItemClass() || !(child->Equals(L"Y_ErrorItem") || child->Equals(L"Y_ErrorItemKey")))
      continue;
    Y_ErrorItem message;
    // Old messages carry no type and count as errors. They bypass Add, so the level read above is
    // not raised by them.
    if (ReadMessage(child.get(), message)) m_items.push_back({AT_Error, message});
    else success = false;
  }
  m_level = level;
  return success;
}
