/*
 * Handles fields that are addressed by key paths with a backslash between the parts. Y_FieldValue
 * turns a stored value into plain or rich text, and the static methods of Y_FieldContainerItem
 * take paths and sequence keys apart. A Y_FieldContainerDef lists allowed fields and whole
 * branches and prepares a container from them; the server keeps such definitions by name.
 */
#include "platform/appfw/YFieldContainer.h"

namespace {
constexpr wchar_t Separator = L'\\';
// Without a separator find gives npos, and the whole key is the head.
std::wstring_view Head(std::wstring_view key) { return key.substr(0, key.find(Separator)); }
}  // namespace

Y_LStringW Y_FieldValue::ToString() const {
  struct Writer {
    Y_LStringW operator()(std::monostate) const { return {}; }
    Y_LStringW operator()(const Y_LStringW& value) const { return value; }
    Y_LStringW operator()(int value) const { return X_Int32(value).ToString(); }
    Y_LStringW operator()(double value) const { return X_Double(value).ToString(); }
    Y_LStringW operator()(bool value) const { return X_Bool(value).ToString(); }
    Y_LStringW operator()(const X_Date& value) const { return value.GetValue().ToString(); }
    Y_LStringW operator()(const IRTFStream& value) const { return value.GetText(IRTFStream::GetNewLineText()); }
    Y_LStringW operator()(Y_Currency value) const { return value.ToString(); }
  };
  return std::visit(Writer(), m_value);
}

IRTFStream Y_FieldValue::ToRichText(const IFormatContext* context) const {
  // Rich text is returned with its formatting. Other values are formatted by the context, or by
  // ToString without one; an empty value gives an empty text and does not ask the context.
  if (const IRTFStream* text = std::get_if<IRTFStream>(&m_value)) return *text;
  IRTFStream text;
  if (!IsEmpty()) text.SetText(context ? context->GetValueFormatted(*this) : ToString());
  return text;
}

bool Y_FieldContainerItem::IsKeyForChild(const Y_LStringW& key) {
  const std::size_t head = Head(key).size();
  // Both sides of the separator need at least one character: "A\B" passes (2 < 3), "A\" does not
  // (2 < 2), and neither does "\B", whose head is empty.
  return head > 0 && int(head) + 1 < key.Length();
}
bool Y_FieldContainerItem::SplitKey(const Y_LStringW& key, Y_LStringW& head, Y_LStringW& rest) {
  if (!IsKeyForChild(key)) return false;
  const Y_LStringW whole = key;  // the key may be one of the two targets
  head = Y_LStringW(Head(whole));
  // Only the first separator splits: "A\B\C" gives "A" and "B\C".
  rest = Y_LStringW(std::wstring_view(whole).substr(head.Length() + 1));
  return true;
}
bool Y_FieldContainerItem::IsKeyForSequence(const Y_LStringW& key) {
  return key.Length() > 2 && std::wstring_view(key).ends_with(L"[]");
}
bool Y_FieldContainerItem::SplitSequenceKey(const Y_LStringW& key, Y_LStringW& name, int& index) {
  const std::wstring_view text = key;
  const std::size_t open = text.find(L'[');
  // An empty text leaves at the npos test, before back() is called on it. In "Pos[3]" the bracket
  // is at 3, so 6 - 3 - 2 = 1 digit is read.
  if (open == 0 || open == text.npos || text.back() != L']') return false;
  std::int64_t number = 0;
  const Y_LStringW digits(text.substr(open + 1, text.size() - open - 2));
  // Indexes count from 1. The targets are written only after this test, so a bad key leaves them
  // unchanged.
  if (!digits.ToInt64(number) || number < 1 || number > std::numeric_limits<int>::max()) return false;
  name = Y_LStringW(text.substr(0, open));
  index = int(number);
  return true;
}

Y_FieldContainerItem& Y_FieldContainer::AddField(const Y_LStringW& keyPath) {
  // A field that exists is returned with its value, not added twice. The cast is allowed because
  // the container itself is not const here.
  if (const Y_FieldContainerItem* item = GetField(keyPath)) return const_cast<Y_FieldContainerItem&>(*item);
  return emplace_back(keyPath);
}
const Y_FieldContainerItem* Y_FieldContainer::GetField(const Y_LStringW& keyPath) const {
  const auto found = std::ranges::find_if(*this, [&](const Y_FieldContainerItem& item) {
    return Y_FieldContainerItem::CompareKeys(item.GetKeyPath(), keyPath);
  });
  return found == end() ? nullptr : &*found;
}

void Y_FieldContainerDef::AddField(const Y_LStringW& keyPath) {
  if (!m_fields.pFindText(keyPath)) m_fields.push_back(keyPath);
}
bool Y_FieldContainerDef::ContainsField(const Y_LStringW& keyPath) const {
  return std::ranges::any_of(m_fields, [path = std::wstring_view(keyPath)](const Y_LStringW& field) {
    // A field that ends in a separator stands for all paths below it: "Kunde\" covers
    // "kunde\Name", but not "Kunde\" itself. For other fields the whole path is compared. Case
    // does not matter.
    const bool isBranch = std::wstring_view(field).ends_with(Separator);
    const std::size_t length = isBranch ? std::size_t(field.Length()) : path.size();
    return (!isBranch || path.size() > length) && field.CompareNoCase(Y_LStringW(path.substr(0, length))) == 0;
  });
}
bool Y_FieldContainerDef::InitFieldContainer(Y_FieldContainer& container) const {
  for (const Y_LStringW& field : m_fields)
    if (!std::wstring_view(field).ends_with(Separator)) container.AddField(field).EmptyValue();
  return true;
}

Y_FieldContainerDefServer& Y_FieldContainerDefServer::GetInstance() {
  static Y_FieldContainerDefServer server;
  return server;
}
const Y_FieldContainerDef* Y_FieldContainerDefServer::GetDef(const Y_LStringW& name) const {
  const std::lock_guard guard(m_lock);
  const auto found = m_defs.find(name);
  return found == m_defs.end() ? nullptr : found->second.get();
}
void Y_FieldContainerDefServer::RegisterDef(const Y_LStringW& name, std::unique_ptr<Y_FieldContainerDef> def) {
  const std::lock_guard guard(m_lock);
  // The first definition of a name stays and a later one is dropped, so a pointer from GetDef
  // survives a second registration.
  if (def) m_defs.try_emplace(name, std::move(def));
}
