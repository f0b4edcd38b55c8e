/*
 * Collects failure messages as a flat list of items, in which the level alone tells a message (0)
 * from a detail of the message before it. YFail and the AddTail methods end in Add, which settles
 * the place of a new item. ToString turns the list into indented text, and HandleErrors passes it
 * to the thread's active handler. Items with a key become text only when shown, through a function
 * set for the whole process. Threads share NoError(), which must stay empty, so changes to a
 * collector are dropped when it is that one.
 */
#include "platform/core/YError.h"

#include <atomic>

#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"

namespace {
// Atomic because one thread may set the source while others resolve keys; null means that keys are
// shown as they are.
std::atomic<Y_LStringW (*)(const Y_LStringW& key)> s_textOfKey = nullptr;
}  // namespace

void YSetErrorTextSource(Y_LStringW (*textOfKey)(const Y_LStringW& key)) { s_textOfKey = textOfKey; }

// ---- Y_ErrorItem

Y_ErrorItemKey::Y_ErrorItemKey(const Y_LStringW& key, const Y_StringParam_List& params) {
  m_key = key;
  m_params = params;
}

// A plain text is returned untouched, without filling in parameters. With a key, the key itself
// stands in when no source is set or the source answers an empty text, so the message still shows
// which one it was.
Y_LStringW Y_ErrorItem::ErrorString() const {
  if (m_key.IsEmpty()) return m_text;
  const auto textOfKey = s_textOfKey.load();
  const Y_LStringW text = textOfKey ? textOfKey(m_key) : Y_LStringW();
  return EvaluateString(text.IsEmpty() ? m_key : text, m_params);
}

Y_LStringW Y_ErrorItem::ClassName() const { return m_key.IsEmpty() ? Y_LStringW(L"Y_ErrorItem") : L"Y_ErrorItemKey"; }

void Y_ErrorItem::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  // The level has one byte in the record, so a level of 300 is stored, and comes back, as 255.
  archive.StoreUByte(std::uint8_t(std::min(m_level, 255)));
  archive.StoreText(m_text);
  archive.StoreText(m_key);
  archive.StoreInt32(m_params.Anzahl());
  for (int i = 1; i <= m_params.Anzahl(); ++i) archive.StoreText(m_params.GetParam(i));
}

void Y_ErrorItem::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // A record of a version that is not accepted leaves the item as it was.
  if (!archive.LoadVersion(L"Y_ErrorItem", 1)) return;
  m_level = archive.LoadUByte();
  m_text = Y_LStringW::FromUtf8(archive.LoadTextView());
  m_key = Y_LStringW::FromUtf8(archive.LoadTextView());
  m_params = {};
  const int params = archive.LoadCount(sizeof(std::int32_t));
  for (int i = 1; i <= params; ++i) m_params.SetParam(i, Y_LStringW::FromUtf8(archive.LoadTextView()));
}

std::optional<Y_ErrorItem> Y_ErrorItem::CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  const std::string_view name = archive.LoadTextView();
  // Both names give the same type, because a filled m_key is all that tells the two apart. For an
  // unknown name the caller gets nullopt.
  if (name == "Y_ErrorItem" || name == "Y_ErrorItemKey") return Y_ErrorItem();
  return std::nullopt;
}

bool Y_ErrorItem::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* target = YItemClass(item);
  if (!target) return false;
  target->AddItem(L"level", m_level);
  if (m_key.IsEmpty()) return target->AddItem(L"text", m_text);
  target->AddItem(L"key", m_key);
  auto& params = target->AddNew<Y_ExchangeItemSequence>(L"params");
  for (int i = 1; i <= m_params.Anzahl(); ++i) params.AddItem(L"param", m_params.GetParam(i));
  return true;
}

bool Y_ErrorItem::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* source = YItemClass(item);
    if (!source) return false;
    *this = {};
    // Held to the range that the archive's byte can take: -3 becomes 0 and 300 becomes 255.
    if (const auto* level = source->GetItemValue(L"level")) m_level = std::clamp(level->GetInt32Value(), 0, 255);
    if (const auto* text = source->GetItemValue(L"text")) m_text = text->GetStringValue();
    if (const auto* key = source->GetItemValue(L"key")) m_key = key->GetStringValue();
    if (const auto* params = source->GetItemSequence(L"params")) {
      for (int i = 0; i < params->GetCount(); ++i) {
        // Positions in the sequence start at 0, parameters at 1, so the entry at position 2
        // becomes parameter 3. An entry that is no value is passed over without shifting the
        // numbers of those behind it.
        if (const auto* param = params->GetItemValueByIdx(i)) m_params.SetParam(i + 1, param->GetStringValue());
      }
    }
    return true;
  });
}

// ---- Y_Error

bool YFail(Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params) {
  error.AddTailErrKey(key, params);
  return false;
}

bool YFail(Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params, const Y_Error& details) {
  error.AddTailErrKey(key, params);
  error.AddTailDetailError(details);
  return false;
}

bool YFail(Y_Error& error, const Y_Error& reasons) {
  error.AddTailError(reasons);
  return false;
}

Y_Error& NoError() {
  static Y_Error& none = *new Y_Error;  // for ever: objects may report while the process ends
  return none;
}

bool Y_Error::Discards() const { return this == &NoError(); }

// The source comes by value, so assigning a collector to itself works on a copy. The collecting
// mode comes along with the items, unlike in CopyErrorDataFrom.
Y_Error& Y_Error::operator=(Y_Error other) {
  if (Discards()) return *this;
  m_items = std::move(other.m_items);
  m_collects = other.m_collects;
  return *this;
}

void Y_Error::Add(Y_ErrorItem item, int level) {
  if (Discards()) return;
  item.m_level = level;
  // Details at the very front have no message yet, so the first message goes before them: levels
  // 1, 1 become 0, 1, 1. Once a message leads the list, a new one goes last: 0, 1 become 0, 1, 0.
  const bool lacksMessage = level == 0 && !m_items.empty() && m_items.front().m_level > 0;
  m_items.insert(lacksMessage ? m_items.begin() : m_items.end(), std::move(item));
}

void Y_Error::AddHead(Y_ErrorItem item) {
  if (!Discards()) m_items.insert(m_items.begin(), std::move(item));
}

void Y_Error::AddTailErrKey(const Y_LStringW& key, const Y_StringParam_List& params) {
  Add(Y_ErrorItemKey(key, params), 0);
}
void Y_Error::AddHeadErrKey(const Y_LStringW& key, const Y_StringParam_List& params) {
  AddHead(Y_ErrorItemKey(key, params));
}
void Y_Error::AddTailDetailErrKey(const Y_LStringW& key, const Y_StringParam_List& params) {
  Add(Y_ErrorItemKey(key, params), 1);
}

void Y_Error::AddTailError(const Y_Error& other) { AddTailError(Y_Error(other)); }

void Y_Error::AddTailError(Y_Error&& other) {
  // Appending to the list while walking through it would invalidate the loop, and the clearing
  // below would then empty it.
  if (this == &other) return;
  for (Y_ErrorItem& item : other.m_items) {
    const int level = item.m_level;
    Add(std::move(item), level);
  }
  other.ClearErrors();
}

void Y_Error::AddTailDetailError(const Y_Error& other) {
  // Walks through a copy, so a collector can be added to itself. Levels 0, 1 of the other arrive
  // as 1, 2.
  for (const Y_ErrorItem& item : Y_Error(other).m_items) Add(item, item.m_level + 1);
}

void Y_Error::AddHeadDetailError(const Y_LStringW& text) {
  if (Discards()) return;
  Y_ErrorItem detail(text);
  detail.m_level = 1;
  // With levels 0, 0, 1 the new detail lands at the third place; without any detail it goes to the
  // end.
  m_items.insert(std::find_if(m_items.begin(), m_items.end(), [](const Y_ErrorItem& item) { return item.m_level > 0; }),
                 std::move(detail));
}

void Y_Error::CopyErrorDataFrom(const Y_Error& other) {
  if (!Discards()) m_items = other.m_items;
}

void Y_Error::ClearErrors() {
  if (!Discards()) m_items.clear();
}

// One message about many lines of a document stands once, above all of them.
Y_LStringW Y_Error::ToString() const {
  Y_LStringW text, heading;
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    const Y_ErrorItem& item = m_items[i];
    const Y_LStringW line = item.ErrorString();
    if (item.m_level == 0) {
      const bool hasDetails = i + 1 < m_items.size() && m_items[i + 1].m_level > 0;
      // A message is left out when it reads like the last heading, so its details join those
      // above. Two items "A" with details x and y give A, x, y. A message without details resets
      // the heading, and the next "A" is written again.
      if (hasDetails && line == heading) continue;
      heading = hasDetails ? line : Y_LStringW();
    }
    if (!text.IsEmpty()) text += L"\n";
    for (int level = 0; level < item.m_level; ++level) text += L"  ";
    text += line;
  }
  return text;
}

void Y_Error::SetSammelModus(bool on) {
  if (!Discards()) m_collects = on;
}

Y_Error& Y_Error::MitSammelModus() {
  SetSammelModus(true);
  return *this;
}

void Y_Error::HandleErrors() {
  if (m_collects || IsEmpty() || this == &Error()) return;  // the target of the handler has them already
  // The items are moved out before the handler runs, so this collector is already empty if the
  // handler leads back to it.
  const Y_Error messages = std::move(*this);
  YGetActiveErrorHandler().HandleErrors(messages);
}
