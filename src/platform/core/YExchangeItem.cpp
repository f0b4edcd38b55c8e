/*
 * Holds a tree of named items, with values as leaves and nodes that own their children in order.
 * Each item has a kind, by which the GetExchange... methods cast it or answer null, and a hash of
 * its name, which searches compare before the name itself. Class items also resolve dotted paths
 * through nested classes. Key sequences keep a map from keys to children beside the list, so
 * whoever replaces or removes a child there has to drop its key as well. Copying rebuilds nodes
 * recursively and carries the keys over as text.
 */
#include "platform/core/YExchangeItem.h"

#include "platform/core/YErrorHandler.h"

std::uint32_t Y_ExchangeItem::HashOf(std::wstring_view name) {
  // Names that are equal without case must get equal hashes, or searches would miss them. "Ab" and
  // "aB" both give 97 * 31 + 98 = 3105. The reverse does not hold: "@" and "`" share a hash too,
  // so a match must still be confirmed with Equals. Overflow simply wraps around.
  std::uint32_t hash = 0;
  // Names ignore case: the 32 makes a letter small, and those beyond ASCII are all alike.
  for (const wchar_t c : name) hash = hash * 31 + (c < 128 ? c | 32 : 128);
  return hash;
}

void Y_ExchangeItem::SetName(const Y_LStringW& name) {
  m_name = name;
  // Name and hash must change together, because searches skip a child whose hash differs.
  m_hash = HashOf(name);
  // GetExchangeValue can hand out the inner value in place of the item, so it has to bear the same
  // name.
  if (m_kind == AT_Kind::Unmarked) static_cast<Y_ExchangeUnmarkedItem*>(this)->m_value.SetName(name);
}

bool Y_ExchangeItem::Equals(const Y_LStringW& name) const { return m_name == name || m_name.CompareNoCase(name) == 0; }

// ---- One item seen as another kind

Y_ExchangeNode* Y_ExchangeItem::GetExchangeNode() {
  // Each kind but Value is a node.
  return m_kind == AT_Kind::Value ? nullptr : static_cast<Y_ExchangeNode*>(this);
}
Y_ExchangeItemClass* Y_ExchangeItem::GetExchangeItemClass() {
  // An unmarked item passes as a class whether or not it has children yet.
  return m_kind == AT_Kind::Class || m_kind == AT_Kind::Unmarked ? static_cast<Y_ExchangeItemClass*>(this) : nullptr;
}
Y_ExchangeItemSequence* Y_ExchangeItem::GetExchangeItemSequence() {
  // Class and unmarked items pass as sequences too, so GetExchangeItemClass decides for the other
  // kinds; for values and key sequences it answers null.
  return m_kind == AT_Kind::Sequence ? static_cast<Y_ExchangeItemSequence*>(this) : GetExchangeItemClass();
}
Y_ExchangeStringKeySequence* Y_ExchangeItem::GetExchangeStringKeySequence() {
  return m_kind == AT_Kind::StringKeys ? static_cast<Y_ExchangeStringKeySequence*>(this) : nullptr;
}
Y_ExchangeKIDKeySequence* Y_ExchangeItem::GetExchangeKIDKeySequence() {
  return m_kind == AT_Kind::KIDKeys ? static_cast<Y_ExchangeKIDKeySequence*>(this) : nullptr;
}
Y_ExchangeValue* Y_ExchangeItem::GetExchangeValue() {
  if (m_kind == AT_Kind::Value) return static_cast<Y_ExchangeValue*>(this);
  if (m_kind != AT_Kind::Unmarked) return nullptr;
  auto* element = static_cast<Y_ExchangeUnmarkedItem*>(this);
  // An unmarked item counts as a value only while it has no children. After the first child is
  // added, the same call answers null.
  return element->GetCount() ? nullptr : &element->m_value;
}

const Y_ExchangeItemClass* Y_ExchangeItem::GetExchangeItemClass() const {
  // The const forms borrow the logic of the others; the cast does no harm, as those change nothing
  // in the item.
  return const_cast<Y_ExchangeItem*>(this)->GetExchangeItemClass();
}
const Y_ExchangeItemSequence* Y_ExchangeItem::GetExchangeItemSequence() const {
  return const_cast<Y_ExchangeItem*>(this)->GetExchangeItemSequence();
}
const Y_ExchangeStringKeySequence* Y_ExchangeItem::GetExchangeStringKeySequence() const {
  return const_cast<Y_ExchangeItem*>(this)->GetExchangeStringKeySequence();
}
const Y_ExchangeKIDKeySequence* Y_ExchangeItem::GetExchangeKIDKeySequence() const {
  return const_cast<Y_ExchangeItem*>(this)->GetExchangeKIDKeySequence();
}

// ---- Copies

std::unique_ptr<Y_ExchangeNode> Y_ExchangeItem::CreateNode(const Y_LStringW& name, AT_Kind kind) {
  switch (kind) {
    // A value has no children to fill in; CreateCopy deals with it before it comes here.
    case AT_Kind::Value: return nullptr;
    case AT_Kind::Sequence: return std::make_unique<Y_ExchangeItemSequence>(name);
    case AT_Kind::Class: return std::make_unique<Y_ExchangeItemClass>(name);
    case AT_Kind::Unmarked: return std::make_unique<Y_ExchangeUnmarkedItem>(name);
    case AT_Kind::StringKeys: return std::make_unique<Y_ExchangeStringKeySequence>(name);
    case AT_Kind::KIDKeys: return std::make_unique<Y_ExchangeKIDKeySequence>(name);
  }
  return nullptr;
}

std::unique_ptr<Y_ExchangeItem> Y_ExchangeItem::CreateCopy() const {
  const Y_ExchangeNode* node = GetExchangeNode();
  if (!node) return std::make_unique<Y_ExchangeValue>(static_cast<const Y_ExchangeValue&>(*this));
  auto copy = CreateNode(m_name, m_kind);
  // Keys travel as text because the key type is not known at this level; the copy reads them back
  // into its own. An empty list means a node without keys, whose children are then added with a
  // null key.
  const std::vector<X_String> keys = node->GetKeyTexts();
  copy->m_children.reserve(node->m_children.size());
  for (std::size_t i = 0; i < node->m_children.size(); ++i) {
    copy->AddItemWithKeyText(keys.empty() ? X_String() : keys[i], node->m_children[i]->CreateCopy());
  }
  if (m_kind == AT_Kind::Unmarked) {
    // The inner value is no child, so the loop above has not copied it.
    static_cast<Y_ExchangeUnmarkedItem&>(*copy).m_value = static_cast<const Y_ExchangeUnmarkedItem&>(*this).m_value;
  }
  return copy;
}

// ---- Nodes

bool Y_ExchangeNode::AddItem(std::unique_ptr<Y_ExchangeItem> item) {
  // Null is refused here because searches and copies dereference each child unchecked.
  if (!item) return false;
  m_children.push_back(std::move(item));
  return true;
}

// Replaces the first child of the same name at its place, so the order stays; without such a child
// the item goes last. Null is refused.
bool Y_ExchangeNode::SetItem(std::unique_ptr<Y_ExchangeItem> item) {
  if (!item) return false;
  for (auto& child : m_children) {
    if (child->m_hash != item->m_hash || !child->Equals(item->m_name)) continue;
    // The key map holds bare pointers to the children, so the old child's key must go before the
    // child is destroyed.
    ForgetKey(child.get());
    child = std::move(item);
    return true;
  }
  return AddItem(std::move(item));
}

bool Y_ExchangeNode::AddItemIfNew(std::unique_ptr<Y_ExchangeItem> item) {
  // If the name is taken, the answer is false and the new item is destroyed with the parameter.
  return item && !FindChild(item->m_name) && AddItem(std::move(item));
}

Y_ExchangeItem* Y_ExchangeNode::FindChild(const Y_LStringW& name) const {
  const std::uint32_t hash = HashOf(name);
  for (const auto& child : m_children) {
    if (child->m_hash == hash && child->Equals(name)) return child.get();
  }
  return nullptr;
}

Y_ExchangeItem* Y_ExchangeNode::GetItemByIdx(int index) {
  return index >= 0 && index < GetCount() ? m_children[index].get() : nullptr;
}
Y_ExchangeItemClass* Y_ExchangeNode::GetItemClassByIdx(int index) { return YItemClass(GetItemByIdx(index)); }
Y_ExchangeValue* Y_ExchangeNode::GetItemValueByIdx(int index) {
  Y_ExchangeItem* item = GetItemByIdx(index);
  return item ? item->GetExchangeValue() : nullptr;
}
const Y_ExchangeItemClass* Y_ExchangeNode::GetItemClassByIdx(int index) const {
  return const_cast<Y_ExchangeNode*>(this)->GetItemClassByIdx(index);
}
const Y_ExchangeValue* Y_ExchangeNode::GetItemValueByIdx(int index) const {
  return const_cast<Y_ExchangeNode*>(this)->GetItemValueByIdx(index);
}

void Y_ExchangeNode::AdoptChildsFrom(Y_ExchangeNode& other) {
  // Adopting from itself would insert the list into itself and then clear it.
  if (&other == this) return;
  // The other node's keys go first, since its map would otherwise point to children that it no
  // longer owns. The children arrive here without keys.
  other.ForgetKey(nullptr);
  m_children.insert(m_children.end(), std::make_move_iterator(other.m_children.begin()),
                    std::make_move_iterator(other.m_children.end()));
  // The moved pointers are null now and must not stay in the list, where a search would
  // dereference them.
  other.m_children.clear();
}

int Y_ExchangeNode::RemoveItemsIf(const std::function<bool(const Y_ExchangeItem&)>& isObsolete) {
  return int(std::erase_if(m_children, [&](const auto& child) {
    if (!isObsolete(*child)) return false;
    // The key is dropped while the child still exists; erase_if destroys the child only
    // afterwards. The answer is the number of children removed.
    ForgetKey(child.get());
    return true;
  }));
}

template <class Key>
std::vector<X_String> Y_ExchangeKeySequence<Key>::GetKeyTexts() const {
  // The map leads from key to child, so it is turned round once here instead of being searched for
  // each child.
  std::unordered_map<const Y_ExchangeItem*, const Key*> keys;
  for (const auto& [key, item] : m_byKey) keys.emplace(item, &key);
  std::vector<X_String> texts;
  texts.reserve(GetCount());
  for (const auto& child : *this) {
    // For a child without a key the lookup yields null, which becomes a null text. Texts and
    // children thus stay in step: a first child with key 7 and a second without one give "7",
    // null.
    const Key* key = keys[child.get()];
    texts.push_back(key ? X_String(X_DataType<Key>(*key).ToString()) : X_String());
  }
  return texts;
}

template <class Key>
bool Y_ExchangeKeySequence<Key>::AddItemWithKeyText(const X_String& key, std::unique_ptr<Y_ExchangeItem> item) {
  // A null text marks a child that had no key, so it enters the list only, not the map.
  if (key.IsNull()) return Y_ExchangeNode::AddItem(std::move(item));
  if constexpr (std::same_as<Key, Y_LStringW>) {
    return AddItem(key.GetValue(), std::move(item));
  } else {
    Key value;
    // A text that cannot be read as a key adds nothing and answers false.
    return value.FromString(key.GetValue()) && AddItem(value, std::move(item));
  }
}

// The template's bodies stand in this source file, so each key type used elsewhere needs its
// instantiation here.
template class Y_ExchangeKeySequence<Y_LStringW>;
template class Y_ExchangeKeySequence<Y_ID>;

// ---- Class items

template <class T>
T* Y_ExchangeItemClass::Find(const Y_LStringW& name, T* (*as)(Y_ExchangeItem&)) {
  // The whole name is tried first, so a child really named "a.b" wins over the path. A child of
  // that name but of an unfit kind is passed over, as a later one may fit.
  const std::uint32_t hash = HashOf(name);
  for (const auto& child : m_children) {
    if (child->m_hash != hash || !child->Equals(name)) continue;
    if (T* found = as(*child)) return found;
  }
  const std::wstring_view path = name;
  const std::size_t point = path.find(L'.');
  if (point == path.npos) return nullptr;
  // "a.b.c" is split at the first point: the class "a" is found here and then searched for "b.c".
  // Only the first class named "a" is entered, even if another one holds the rest.
  Y_ExchangeItemClass* next = GetItemClass(Y_LStringW(path.substr(0, point)));
  return next ? next->Find(Y_LStringW(path.substr(point + 1)), as) : nullptr;
}

Y_ExchangeItem* Y_ExchangeItemClass::GetItem(const Y_LStringW& name) {
  // T is named outright because it cannot be deduced from a lambda, which only then converts to
  // the function pointer.
  return Find<Y_ExchangeItem>(name, [](Y_ExchangeItem& item) { return &item; });
}
Y_ExchangeValue* Y_ExchangeItemClass::GetItemValue(const Y_LStringW& name) {
  return Find<Y_ExchangeValue>(name, [](Y_ExchangeItem& item) { return item.GetExchangeValue(); });
}
Y_ExchangeItemClass* Y_ExchangeItemClass::GetItemClass(const Y_LStringW& name) {
  return Find<Y_ExchangeItemClass>(name, [](Y_ExchangeItem& item) { return item.GetExchangeItemClass(); });
}
Y_ExchangeItemSequence* Y_ExchangeItemClass::GetItemSequence(const Y_LStringW& name) {
  return Find<Y_ExchangeItemSequence>(name, [](Y_ExchangeItem& item) { return item.GetExchangeItemSequence(); });
}
const Y_ExchangeItem* Y_ExchangeItemClass::GetItem(const Y_LStringW& name) const {
  return const_cast<Y_ExchangeItemClass*>(this)->GetItem(name);
}
const Y_ExchangeValue* Y_ExchangeItemClass::GetItemValue(const Y_LStringW& name) const {
  return const_cast<Y_ExchangeItemClass*>(this)->GetItemValue(name);
}
const Y_ExchangeItemClass* Y_ExchangeItemClass::GetItemClass(const Y_LStringW& name) const {
  return const_cast<Y_ExchangeItemClass*>(this)->GetItemClass(name);
}
const Y_ExchangeItemSequence* Y_ExchangeItemClass::GetItemSequence(const Y_LStringW& name) const {
  return const_cast<Y_ExchangeItemClass*>(this)->GetItemSequence(name);
}

std::unique_ptr<Y_ExchangeItem> Y_ExchangeItemClass::ExtractItemAlive(const Y_LStringW& name) {
  // Looks at direct children only: the first one of this name is taken, whatever its kind, and a
  // dotted path is not followed. If there is none, wanted is null, which equals no child, and the
  // answer is null.
  const Y_ExchangeItem* wanted = FindChild(name);
  const auto child = std::find_if(m_children.begin(), m_children.end(), [&](auto& c) { return c.get() == wanted; });
  if (child == m_children.end()) return nullptr;
  // Ownership is taken out before the erase, which would otherwise destroy the item.
  std::unique_ptr<Y_ExchangeItem> item = std::move(*child);
  m_children.erase(child);
  return item;
}

static Y_LStringW VersionKey(const Y_LStringW& name) {
  // Writing and checking share this rule. An empty name and "Version" both give "version", while
  // "Layout" gives "version_Layout".
  const bool isPlain = name.IsEmpty() || name.CompareNoCase(L"version") == 0;
  return isPlain ? Y_LStringW(L"version") : L"version_" + name;
}

void Y_ExchangeItemClass::AddVersionEntry(int version, const Y_LStringW& name) {
  SetItem(VersionKey(name), std::int32_t(version));
}

int Y_ExchangeItemClass::CheckVersionRange(const Y_LStringW& name, int lowest, int highest,
                                           Y_SourceLocation where) const {
  const Y_ExchangeValue* entry = GetItemValue(VersionKey(name));
  // A missing entry counts like a null value: it fails the check and shows as "-" in the message.
  const X_Int32 version = entry ? entry->Get<X_Int32>() : X_Int32();
  // Both bounds belong to the range: with 1 to 3, version 3 is returned, while 4 is reported and
  // gives -1. Callers can tell failure by the -1 only if lowest is above it.
  if (!version.IsNull() && version.GetValue() >= lowest && version.GetValue() <= highest) return version.GetValue();
  YReportError(L"YCORE_ERR_XITEM_VERSION",
               {name.IsEmpty() ? GetName() : name, version.IsNull() ? Y_LStringW(L"-") : version.ToString(),
                MakeString(lowest), MakeString(highest), Y_LStringW::FromUtf8(where.FileName())});
  return -1;
}
int Y_ExchangeItemClass::CheckVersionRange(int lowest, int highest, Y_SourceLocation where) const {
  // The empty name selects the plain "version" entry, and a message then names the item itself.
  return CheckVersionRange({}, lowest, highest, where);
}
