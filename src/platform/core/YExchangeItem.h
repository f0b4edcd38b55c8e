#pragma once
#include <unordered_map>

#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YObject.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

// Data that leave or enter the system are a tree of named items: values, class items that find their children by name,
// sequences, and sequences with a key for each child. Every item can be written as XML or into an archive.
class Y_ExchangeItem : public IObject {
  Y_CLASSNAME(Y_ExchangeItem)
  const Y_LStringW& GetName() const { return m_name; }
  void SetName(const Y_LStringW& name);
  bool Equals(const Y_LStringW& name) const;  // without regard to case
  // This item seen as the kind asked for, else null.
  Y_ExchangeNode* GetExchangeNode();
  Y_ExchangeItemClass* GetExchangeItemClass();
  Y_ExchangeItemSequence* GetExchangeItemSequence();
  Y_ExchangeStringKeySequence* GetExchangeStringKeySequence();
  Y_ExchangeKIDKeySequence* GetExchangeKIDKeySequence();
  Y_ExchangeValue* GetExchangeValue();
  const Y_ExchangeNode* GetExchangeNode() const { return const_cast<Y_ExchangeItem*>(this)->GetExchangeNode(); }
  const Y_ExchangeItemClass* GetExchangeItemClass() const;
  const Y_ExchangeItemSequence* GetExchangeItemSequence() const;
  const Y_ExchangeStringKeySequence* GetExchangeStringKeySequence() const;
  const Y_ExchangeKIDKeySequence* GetExchangeKIDKeySequence() const;
  const Y_ExchangeValue* GetExchangeValue() const { return const_cast<Y_ExchangeItem*>(this)->GetExchangeValue(); }

  // Visits all items below this one, or below that of the given name or path; false: a visit answered false.
  bool AcceptForAllChildren(IExchangeItemVisitor& visitor, const Y_LStringW& name = {});
  std::unique_ptr<Y_ExchangeItem> CreateCopy() const;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const;
  int GetArchiveSize() const { return ArchiveSize(); }
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  static std::unique_ptr<Y_ExchangeItem> CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  bool ToXML(Y_XMLDOMNode& parent, Y_Error& error) const;      // appends one element
  bool SaveXML(const Y_FileName& file, Y_Error& error) const;  // a whole file; faster, as it needs no document
  bool SaveXMLBytes(std::string& bytes, Y_Error& error) const;
  static std::unique_ptr<Y_ExchangeItem> CreateFromXML(const Y_XMLDOMNode& element, Y_Error& error);

 protected:
  enum class AT_Kind : std::uint8_t { Value, Sequence, Class, Unmarked, StringKeys, KIDKeys };
  Y_ExchangeItem(const Y_LStringW& name, AT_Kind kind) : m_name(name), m_hash(HashOf(name)), m_kind(kind) {}
  static std::uint32_t HashOf(std::wstring_view name);  // the same for names that differ only in case

 private:
  friend class Y_ExchangeNode;
  friend class Y_ExchangeItemClass;
  friend class Y_ExchangeArchiveReader;
  friend class Y_ExchangeXmlReader;
  friend class Y_ExchangeXmlWriter;
  static constexpr int s_deepest = 100;  // levels of a tree from outside: no recursion exhausts the stack
  static std::unique_ptr<Y_ExchangeNode> CreateNode(const Y_LStringW& name, AT_Kind kind);

  Y_LStringW m_name;
  std::uint32_t m_hash;
  AT_Kind m_kind;
};

class Y_ExchangeValue final : public Y_ExchangeItem {
  Y_CLASS(Y_ExchangeValue)
  template <Y_DataTyp T>
  Y_ExchangeValue(const Y_LStringW& name, const T& value)
      : Y_ExchangeItem(name, AT_Kind::Value), m_value(ToDataValue(value)) {}
  Y_ExchangeValue(const Y_LStringW& name, const Y_LStringW& text) : Y_ExchangeValue(name, X_String(text)) {}
  Y_ExchangeValue(const Y_LStringW& name, AT_DataType type);  // null
  bool IsNull() const;
  AT_DataType GetType() const;
  const Y_DataValue& GetData() const { return m_value; }
  // A getter of another type converts through the text; null and what cannot be converted give the type's default.
  Y_LStringW GetStringValue() const;
  bool GetBoolValue() const;
  int GetInt32Value() const;
  double GetDoubleValue() const;
  Y_Currency GetCurrencyValue() const;
  Y_ID GetKidValue() const;
  Y_Date GetDateValue() const;
  X_Blob GetBlobValue() const;
  template <class X>
  X Get() const {  // keeps the null state: Get<X_Id>()
    return Convert<X>().value_or(X());
  }
  template <class X>
  std::optional<X> Convert() const;  // the same, but nothing for what cannot be converted
  void SetStringValue(const Y_LStringW& text) { m_value = X_String(text); }
  bool FromString(const Y_LStringW& text);  // keeps the type; false: malformed, the value becomes null

 private:
  friend class Y_ExchangeArchiveReader;
  template <class T>
  static Y_DataValue ToDataValue(const T& value) {
    if constexpr (requires { value.IsNull(); }) return Y_DataValue(std::in_place_type<T>, value);
    else return Y_DataValue(std::in_place_type<X_DataType<T>>, value);
  }
  Y_DataValue m_value;
};

class Y_ExchangeNode : public Y_ExchangeItem {  // its children in the order added
  Y_CLASSNAME(Y_ExchangeNode)
  bool AddItem(std::unique_ptr<Y_ExchangeItem> item);  // appends; false only for null
  bool SetItem(std::unique_ptr<Y_ExchangeItem> item);  // in the place of the first child of that name, else appends
  bool AddItemIfNew(std::unique_ptr<Y_ExchangeItem> item);  // true when added
  // The same with a new Y_ExchangeValue(name, value).
  template <Y_DataTyp T>
  bool AddItem(const Y_LStringW& name, const T& value) {
    return AddItem(std::make_unique<Y_ExchangeValue>(name, value));
  }
  template <Y_DataTyp T>
  bool SetItem(const Y_LStringW& name, const T& value) {
    return SetItem(std::make_unique<Y_ExchangeValue>(name, value));
  }
  template <Y_DataTyp T>
  bool AddItemIfNew(const Y_LStringW& name, const T& value) {
    return !FindChild(name) && AddItem(name, value);
  }
  bool AddItem(const Y_LStringW& name, const Y_LStringW& text) { return AddItem(name, X_String(text)); }
  bool SetItem(const Y_LStringW& name, const Y_LStringW& text) { return SetItem(name, X_String(text)); }
  bool AddItemIfNew(const Y_LStringW& name, const Y_LStringW& text) { return AddItemIfNew(name, X_String(text)); }
  template <class Item>
  Item& AddNew(const Y_LStringW& name) {  // appends an empty class item or sequence
    auto item = std::make_unique<Item>(name);
    Item& added = *item;
    AddItem(std::move(item));
    return added;
  }

  int GetCount() const { return int(m_children.size()); }
  Y_ExchangeItem* GetItemByIdx(int index);            // null past the end
  Y_ExchangeItemClass* GetItemClassByIdx(int index);  // null for another kind
  Y_ExchangeValue* GetItemValueByIdx(int index);
  const Y_ExchangeItem* GetItemByIdx(int index) const { return const_cast<Y_ExchangeNode*>(this)->GetItemByIdx(index); }
  const Y_ExchangeItemClass* GetItemClassByIdx(int index) const;
  const Y_ExchangeValue* GetItemValueByIdx(int index) const;
  void AdoptChildsFrom(Y_ExchangeNode& other);  // moves all children of other behind the own ones
  int RemoveItemsIf(const std::function<bool(const Y_ExchangeItem&)>& isObsolete);  // answers how many
  const std::unique_ptr<Y_ExchangeItem>* begin() const { return m_children.data(); }
  const std::unique_ptr<Y_ExchangeItem>* end() const { return m_children.data() + m_children.size(); }

 protected:
  using Y_ExchangeItem::Y_ExchangeItem;
  Y_ExchangeItem* FindChild(const Y_LStringW& name) const;
  virtual void ForgetKey(const Y_ExchangeItem*) {}  // of a child that leaves; null: of all

 private:
  friend class Y_ExchangeItem;
  friend class Y_ExchangeItemClass;
  friend class Y_ExchangeArchiveReader;
  friend class Y_ExchangeXmlReader;
  friend class Y_ExchangeXmlWriter;
  // The keys of all children as texts, for copies and stored forms; empty when children of this kind have none.
  virtual std::vector<X_String> GetKeyTexts() const { return {}; }
  virtual bool AddItemWithKeyText(const X_String&, std::unique_ptr<Y_ExchangeItem> item) {
    return AddItem(std::move(item));
  }

  std::vector<std::unique_ptr<Y_ExchangeItem>> m_children;
};

class Y_ExchangeItemSequence : public Y_ExchangeNode {
  Y_CLASS(Y_ExchangeItemSequence)
  explicit Y_ExchangeItemSequence(const Y_LStringW& name) : Y_ExchangeNode(name, AT_Kind::Sequence) {}

 protected:
  using Y_ExchangeNode::Y_ExchangeNode;
};

// Finds its children by name. A name that no child has is tried as a path: "summen.summenliste".
class Y_ExchangeItemClass : public Y_ExchangeItemSequence {
  Y_CLASS(Y_ExchangeItemClass)
  explicit Y_ExchangeItemClass(const Y_LStringW& name) : Y_ExchangeItemSequence(name, AT_Kind::Class) {}
  Y_ExchangeItem* GetItem(const Y_LStringW& name);        // first child of that name, or null
  Y_ExchangeValue* GetItemValue(const Y_LStringW& name);  // first child of that name and kind
  Y_ExchangeItemClass* GetItemClass(const Y_LStringW& name);
  Y_ExchangeItemSequence* GetItemSequence(const Y_LStringW& name);
  const Y_ExchangeItem* GetItem(const Y_LStringW& name) const;
  const Y_ExchangeValue* GetItemValue(const Y_LStringW& name) const;
  const Y_ExchangeItemClass* GetItemClass(const Y_LStringW& name) const;
  const Y_ExchangeItemSequence* GetItemSequence(const Y_LStringW& name) const;
  std::unique_ptr<Y_ExchangeItem> ExtractItemAlive(const Y_LStringW& name);
  void AddVersionEntry(int version, const Y_LStringW& name = {});
  int CheckVersionRange(const Y_LStringW& name, int lowest, int highest,  // the version, or -1 after a message
                        Y_SourceLocation where = Y_SourceLocation::Current()) const;
  int CheckVersionRange(int lowest, int highest, Y_SourceLocation where = Y_SourceLocation::Current()) const;

 protected:
  using Y_ExchangeItemSequence::Y_ExchangeItemSequence;

 private:
  template <class T>
  T* Find(const Y_LStringW& name, T* (*as)(Y_ExchangeItem&));
};

// The item as a class item, a sequence or any node; null: there is none, or it is of another kind.
inline Y_ExchangeItemClass* YItemClass(Y_ExchangeItem* item) { return item ? item->GetExchangeItemClass() : nullptr; }
inline const Y_ExchangeItemClass* YItemClass(const Y_ExchangeItem* item) {
  return item ? item->GetExchangeItemClass() : nullptr;
}
auto* YItemSequence(auto* item) { return item ? item->GetExchangeItemSequence() : nullptr; }
auto* YItemNode(auto* item) { return item ? item->GetExchangeNode() : nullptr; }

// An element of a file without type marks: a class item, a sequence and, while it has no children, a value.
class Y_ExchangeUnmarkedItem final : public Y_ExchangeItemClass {
  Y_CLASS(Y_ExchangeUnmarkedItem)
  explicit Y_ExchangeUnmarkedItem(const Y_LStringW& name)
      : Y_ExchangeItemClass(name, AT_Kind::Unmarked), m_value(name, X_String()) {}

 private:
  friend class Y_ExchangeItem;
  friend class Y_ExchangeArchiveReader;
  Y_ExchangeValue m_value;
};

// Each child has a key of its own. One that came through the operations of Y_ExchangeNode has none.
template <class Key>
class Y_ExchangeKeySequence : public Y_ExchangeNode {
  Y_CLASSNAME(Y_ExchangeKeySequence)
  bool AddItem(const Key& key, std::unique_ptr<Y_ExchangeItem> item) {  // false, nothing changed: the key is taken
    if (!item || !m_byKey.try_emplace(key, item.get()).second) return false;
    return Y_ExchangeNode::AddItem(std::move(item));
  }
  Y_ExchangeItem* GetItemByKey(const Key& key) {  // null when unknown
    const auto found = m_byKey.find(key);
    return found == m_byKey.end() ? nullptr : found->second;
  }
  const Y_ExchangeItem* GetItemByKey(const Key& key) const {
    return const_cast<Y_ExchangeKeySequence*>(this)->GetItemByKey(key);
  }

 protected:
  using Y_ExchangeNode::Y_ExchangeNode;
  void ForgetKey(const Y_ExchangeItem* item) override {
    std::erase_if(m_byKey, [&](const auto& entry) { return !item || entry.second == item; });
  }

 private:
  std::vector<X_String> GetKeyTexts() const override;
  bool AddItemWithKeyText(const X_String& key, std::unique_ptr<Y_ExchangeItem> item) override;

  std::unordered_map<Key, Y_ExchangeItem*> m_byKey;
};
class Y_ExchangeStringKeySequence final : public Y_ExchangeKeySequence<Y_LStringW> {
  Y_CLASS(Y_ExchangeStringKeySequence)
  explicit Y_ExchangeStringKeySequence(const Y_LStringW& name) : Y_ExchangeKeySequence(name, AT_Kind::StringKeys) {}
};
class Y_ExchangeKIDKeySequence final : public Y_ExchangeKeySequence<Y_ID> {
  Y_CLASS(Y_ExchangeKIDKeySequence)
  explicit Y_ExchangeKIDKeySequence(const Y_LStringW& name) : Y_ExchangeKeySequence(name, AT_Kind::KIDKeys) {}
};

class Y_ExchangeContainerInfo {  // context of one exchange; may be null everywhere
 public:
  virtual ~Y_ExchangeContainerInfo() = default;
  IWorkerThread* GetWorkerThread() const { return m_workerThread; }
  void SetWorkerThread(IWorkerThread* thread) { m_workerThread = thread; }  // not owned, may be null
  Y_FIELD(Y_String_Set, RequiredLanguages)                                  // ISO codes
 private:
  IWorkerThread* m_workerThread = nullptr;
};

// Judges the reading of an item, which read() does: it has failed too when a value on the way did not convert, and it
// never fails without a reason.
//   bool Y_Menge::FromExchangeItem(const Y_ExchangeItem* item, ...) { return YReadItem(item, [&] { ... }); }
bool YReadItem(const Y_ExchangeItem* item, const std::function<bool()>& read);
bool YReadItem(const Y_ExchangeItem* item, Y_Error& error, const std::function<bool()>& read);  // reasons go there

#include "platform/core/YListExchange.h"
