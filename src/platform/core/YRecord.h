#pragma once
#include <limits>
#include <ranges>

#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"
#include "platform/fwd.h"

// How the walk tells the kinds of fields apart.
template <class T>
concept Y_KeyedField =  // an enumeration
    requires(T field, Y_LStringW key) {
      key = field.Get();
      { field.Set(key) } -> std::same_as<bool>;
    };
template <class T>
concept Y_WalkedField =  // a value class that names its fields to everybody
    requires(T field, Y_Fields& f) { field.Fields(f); };
template <class T>
concept Y_ListField =  // an array, set or map of values
    std::ranges::range<T> && !std::is_pointer_v<std::ranges::range_value_t<T>>;
template <class T>
concept Y_ItemFormField =  // a class with an exchange form of its own, not a list's
    requires {
      { &T::ToExchangeItem } -> std::same_as<bool (T::*)(Y_ExchangeItem*, Y_ExchangeContainerInfo*) const>;
    } && !requires { requires std::same_as<T, Y_ObjArray<std::ranges::range_value_t<T>>>; } &&
    !requires { requires std::same_as<T, Y_ObjSet<std::ranges::range_value_t<T>>>; };
template <class T>
concept Y_PairField = requires(T field) {
  field.first;
  field.second;
};
template <class T>
concept Y_ValueField =  // in an item a value, which may be null
    std::is_enum_v<T> || std::is_arithmetic_v<T> || Y_DataTyp<T> || std::same_as<T, Y_LStringW> || Y_KeyedField<T>;
template <class T>
struct Y_Loaded {
  using type = T;
};  // an element of a list before it stands there
template <class K, class V>
struct Y_Loaded<std::pair<const K, V>> {
  using type = std::pair<K, V>;
};

// One walk over the fields of an object: it stores or loads each that it is shown.
class Y_Fields {
 public:
  static Y_Fields ToArchive(Y_Archive& archive) { return {&archive, false}; }
  static Y_Fields FromArchive(Y_Archive& archive) { return {&archive, true}; }
  static Y_Fields ToItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  static Y_Fields FromItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  // The whole item of an object. The walk names its values: a member function, or a function of the object and f.
  template <class T, class Walk>
  static bool Write(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info, const T& object, Walk walk) {
    Y_Fields f = ToItem(item, info);
    if (!f.m_failed) std::invoke(walk, const_cast<T&>(object), f);  // which changes nothing while it stores
    return !f.m_failed;
  }
  template <class T, class Walk>
  static bool Read(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info, T& object, Walk walk) {
    return YReadItem(item, [&] {
      Y_Fields f = FromItem(item, info);
      if (!f.m_failed) std::invoke(walk, object, f);
      return !f.m_failed;
    });
  }

  template <class T, class Walk>  // its reasons go there; false without one: there is no such item
  static bool Read(const Y_ExchangeItem* item, Y_Error& error, T& object, Walk walk) {
    return YItemClass(item) && YReadItem(item, error, [&] { return Read(item, nullptr, object, walk); });
  }

  // What an item has to know of a value or version beyond its name. An archive does without.
  enum Form : unsigned {
    Free = 0,
    Required = 1,     // one that is missing, or a null value, is reported and fails the walk
    IfSet = 2,        // a null value leaves the field as it is, also one that can be null; so does a key without a text
    IfKnown = 4,      // a key that the enumeration does not have leaves it as it is; else that fails the walk
    InClass = 8,      // an object or list by the form of its own, in a class item
    InSequence = 16,  // the same in a sequence
    Plain = 32        // the version is that of the item, and does not name the class
  };
  friend constexpr Form operator|(Form a, Form b) { return Form(unsigned(a) | unsigned(b)); }

  // The first call of each class; answers the stored version, 0 for one that is unknown. Items that were written by
  // hand or by a partner need none, unless it is required.
  int Version(const Y_LStringW& className, int current, Form form = Free, int lowest = 1);
  // Without a key it is archived only. A null value in an item leaves a field that cannot be null as it is.
  template <class T>
  void operator()(const Y_LStringW& key, T& field, int since = 1) {
    if (since <= m_version && (m_archive || !key.IsEmpty())) Field(key, field);
  }
  template <class T>
  void operator()(const Y_LStringW& key, T& field, Form form) {
    if (m_version == 0 || (!m_archive && key.IsEmpty())) return;
    if (form & (Required | IfSet) && IsReading() && !IsThere(key, Y_ValueField<T>, form & Required)) return;
    if (Y_KeyedField<T> && form & IfSet && IsReading() && GetText(key).IsEmpty()) return;
    if constexpr (requires { field.ToExchangeItem(m_target, m_info); }) {
      if (form & InClass && !m_archive) return ObjectInItem(key, field);
      if (form & InSequence && !m_archive) return ObjectInItem<Y_ExchangeItemSequence>(key, field);
    }
    Field(key, field, form);
  }
  template <class T>
  void WriteOnly(const Y_LStringW& key, const T& value) {  // for other readers of the item
    if (m_target) m_target->AddItem(key, value);
  }
  template <class Server>
  void WriteShortName(const Y_LStringW& key, const Server& server, const Y_ID& kid) {  // null: no record has that id
    if (m_target) m_target->AddItem(key, server.GetKurzBez(kid));
  }
  template <class T>
  void Inline(T& part) {  // its values stand in the same item
    if (m_target) m_failed |= !part.ToExchangeItem(m_target, m_info);
    else if (m_source) m_failed |= !part.FromExchangeItem(m_source, m_info);
  }
  template <class Object, class Get, class Set>
  void Property(const Y_LStringW& key, Object& object, Get get, Set set) {  // through the functions of its owner
    auto value = std::invoke(get, object);
    (*this)(key, value);
    if (m_loading) std::invoke(set, object, value);
  }
  // A record of the master data by its short name. Answers the name that this company does not know, else null; then
  // the id stays. What cannot be named is written as none.
  template <class Server>
  X_String ShortName(const Y_LStringW& key, const Server& server, Y_ID& kid, Form form = Free, X_String none = {});
  bool IsLoading() const { return m_loading; }
  bool Has(const Y_LStringW& key) const { return m_source && m_source->GetItem(key); }  // the item that is read
  Y_LStringW GetText(const Y_LStringW& key);                                            // in it; else empty
  void Fail();  // what was loaded cannot be; the fields that follow stay
  void Fail(const Y_LStringW& reason, const Y_StringParam_List& params);  // the same, and reports it
  // The archive is damaged; an item was missing or of the wrong kind or version.
  bool HasFailed() const { return m_failed || (m_archive && m_archive->IsStopped()); }

 private:
  Y_Fields(Y_Archive* archive, bool loading) : m_archive(archive), m_loading(loading) {}

  bool IsReading() const { return m_loading && !m_archive; }
  template <class T>
  void Field(const Y_LStringW& key, T& field, Form form = Free) {
    if constexpr (std::is_enum_v<T>)
      As<std::int32_t>(key, [&] { return std::int32_t(field); }, [&](std::int32_t value) { field = T(value); });
    else if constexpr (std::integral<T> && sizeof(T) > sizeof(std::int32_t))
      As<Y_ID>(key, [&] { return Y_ID(std::int64_t(field)); }, [&](Y_ID value) { field = T(value.ToInt64()); });
    else if constexpr (std::is_arithmetic_v<T>) Number(key, field);
    else if constexpr (Y_DataTyp<T> || std::same_as<T, Y_LStringW>) Value(key, field);
    else if constexpr (std::derived_from<T, Y_Record>) Object(key, field);
    else if constexpr (Y_KeyedField<T>)
      As<Y_LStringW>(
          key, [&] { return field.Get(); },
          [&](const Y_LStringW& text) {
            if (!field.Set(text) && !(form & IfKnown)) ReportKey(key, text);
          });
    else if constexpr (Y_WalkedField<T>) Group(key, [&](Y_Fields& inner) { field.Fields(inner); });
    else if constexpr (Y_PairField<T>)
      Group(key, [&](Y_Fields& inner) {
        inner(L"schluessel", const_cast<std::remove_const_t<decltype(field.first)>&>(field.first));
        inner(L"wert", field.second);
      });
    else if constexpr (requires { field = std::make_unique<typename T::element_type>(); }) Owned(key, field);
    else if constexpr (Y_ListField<T> && !Y_ItemFormField<T>) List(key, field);
    else Object(key, field);
  }
  // The field in the form of another type.
  template <class Stored, class Get, class Set>
  void As(const Y_LStringW& key, Get get, Set set) {
    Stored value = get();
    Field(key, value);
    if (m_loading) set(value);
  }
  template <class T>
  void Number(const Y_LStringW& key, T& field) {
    using Stored = std::conditional_t<std::same_as<T, bool>, std::uint8_t, T>;
    if (!m_archive) NumberInItem(key, field);
    else if (m_loading) field = T(m_archive->Take<Stored>());
    else m_archive->Put(Stored(field));
  }
  template <class T>
  void Value(const Y_LStringW& key, T& field) {
    if (!m_archive) ValueInItem(key, field);
    else if (m_loading) field.LoadFromArchive(*m_archive);
    else field.StoreToArchive(*m_archive);
  }
  template <class T>
  void NumberInItem(const Y_LStringW& key, T& field);
  template <class T>
  void ValueInItem(const Y_LStringW& key, T& field);
  template <class T>
  void Object(const Y_LStringW& key, T& field);
  template <class Item = Y_ExchangeItemClass, class T>
  void ObjectInItem(const Y_LStringW& key, T& field);
  template <class T>
  void Owned(const Y_LStringW& key, std::unique_ptr<T>& field);
  template <class T>
  void List(const Y_LStringW& key, T& list);
  template <class T>
  static Y_LStringW ElementName();
  template <class Visit>
  void Group(const Y_LStringW& key, Visit visit);

  const Y_ExchangeItem* Find(const Y_LStringW& key) const { return m_element ? m_element : m_source->GetItem(key); }
  bool IsThere(const Y_LStringW& key, bool asValue, bool required);  // one that is required is reported
  const Y_ExchangeValue* FindValue(const Y_LStringW& key);
  template <class X>
  std::optional<X> ReadValue(const Y_LStringW& key) {  // nothing: it is missing, or does not convert and the walk fails
    const Y_ExchangeValue* value = FindValue(key);
    std::optional<X> converted = value ? value->Convert<X>() : std::nullopt;
    m_failed |= value && !converted;
    return converted;
  }
  void ReportKind(const Y_ExchangeItem& item);                    // another one than the field has
  void ReportKey(const Y_LStringW& key, const Y_LStringW& text);  // one that the enumeration does not have

  Y_Archive* m_archive;  // else items:
  Y_ExchangeNode* m_target = nullptr;
  const Y_ExchangeItemClass* m_source = nullptr;
  const Y_ExchangeItem* m_element = nullptr;  // of a sequence: holds the next field, whatever its key
  Y_ExchangeContainerInfo* m_info = nullptr;
  int m_version = std::numeric_limits<int>::max();  // stored; 0: unknown, the fields of the class stay as they are
  bool m_loading;
  bool m_failed = false;
};

// A class that names its fields once gets both stored forms from it. All that its .cpp file holds for them:
//   void Y_LieferInfo::Fields(Y_Fields& f) {
//     f.Version(L"Y_LieferInfo", 2);
//     f(L"idlieferant", m_IdLieferant);
//     f(L"liefertage", m_LieferTage, 2);                 // stored since version 2
//   }
// A derived class calls its base's Fields first and then begins its own version. Storing calls Fields too: what
// converts old versions stands behind if (f.IsLoading()).
class Y_Record : public IObject {
 public:
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const;
  int GetArchiveSize() const { return ArchiveSize(); }
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  bool operator==(const Y_Record& other) const;  // the same class and the same archive bytes
 protected:
  virtual void Fields(Y_Fields& f);  // names the fields; default: none
};
#define Y_RECORD(Name) Y_CLASS(Name) protected: void Fields(Y_Fields& f) override; public:

// The same for a class that is no Y_Record: in its .cpp, for what Y_ARCHIVE_OPS and Y_EXCHANGE_OPS declare.
#define Y_ARCHIVE_OF_FIELDS(Class, Walk)                                                              \
  void Class::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {                              \
    Y_Fields f = Y_Fields::ToArchive(archive);                                                        \
    const_cast<Class*>(this)->Walk(f);                                                                \
  }                                                                                                   \
  void Class::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {                                   \
    Y_Fields f = Y_Fields::FromArchive(archive);                                                      \
    Walk(f);                                                                                          \
  }
#define Y_EXCHANGE_OF_FIELDS(Class, Walk)                                                             \
  bool Class::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {             \
    return Y_Fields::Write(item, info, *this, &Class::Walk);                                          \
  }                                                                                                   \
  bool Class::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {           \
    return Y_Fields::Read(item, info, *this, &Class::Walk);                                           \
  }

// ---- How each kind of field is stored

template <class T>
void Y_Fields::NumberInItem(const Y_LStringW& key, T& field) {
  using InItem =
      std::conditional_t<std::same_as<T, bool>, bool, std::conditional_t<std::floating_point<T>, double, std::int32_t>>;
  if (m_target) m_target->AddItem(key, InItem(field));
  else if (const auto value = ReadValue<X_DataType<InItem>>(key); value && !value->IsNull())
    field = T(value->GetValue());
}

template <class T>
void Y_Fields::ValueInItem(const Y_LStringW& key, T& field) {
  if (m_target) m_target->AddItem(key, field);
  else if constexpr (requires { field.IsNull(); }) field = ReadValue<T>(key).value_or(field);
  else if (const auto value = ReadValue<X_DataType<T>>(key); value && !value->IsNull()) field = value->GetValue();
}

template <class T>
void Y_Fields::Object(const Y_LStringW& key, T& field) {
  if (m_archive && m_loading) field.LoadFromArchive(*m_archive);
  else if (m_archive) field.StoreToArchive(*m_archive);
  else ObjectInItem(key, field);
}

template <class Item, class T>
void Y_Fields::ObjectInItem(const Y_LStringW& key, T& field) {
  if constexpr (requires { field.ToExchangeItem(m_target, m_info); }) {
    if (m_target) m_failed |= !field.ToExchangeItem(&m_target->AddNew<Item>(key), m_info);
    else if (const Y_ExchangeItem* item = Find(key)) m_failed |= !field.FromExchangeItem(item, m_info);
  } else if constexpr (std::derived_from<T, Y_Percent>) {
    As<X_Double>(
        key, [&] { return field.IsInfinite() ? X_Double() : X_Double(field.GetValue()); },
        [&](const X_Double& value) {
          if (value.IsNull()) field.SetState(T::Infinite);
          else field.SetValue(value.GetValue());
        });
  } else if constexpr (std::same_as<T, Y_FileName>) {
    As<Y_LStringW>(key, [&] { return field.GetFileName(); }, [&](const Y_LStringW& path) { field = T(path); });
  } else if constexpr (std::convertible_to<T, Y_Currency>) {  // a price: its currency and rounder stay
    As<Y_Currency>(key, [&] { return Y_Currency(field); }, [&](Y_Currency value) { field.SetValue(value); });
  } else {  // a value without an exchange form: its archive
    As<X_Blob>(
        key,
        [&] {
          auto archive = std::make_unique<Y_Archive>();
          field.StoreToArchive(*archive);
          return X_Blob(Y_ArchiveRef(std::move(archive)));
        },
        [&](const X_Blob& blob) {
          if (blob.IsNull()) return;
          Y_Archive archive(*blob.ToKArchiveSC());
          field.LoadFromArchive(archive);
          m_failed |= archive.IsDamaged();
        });
  }
}

template <class Server>
X_String Y_Fields::ShortName(const Y_LStringW& key, const Server& server, Y_ID& kid, Form form, X_String none) {
  X_String name = m_loading ? X_String() : server.GetKurzBez(kid);
  if (!m_loading && name.IsNull()) name = none;
  (*this)(key, name, form);
  if (!m_loading || name.IsNull()) return {};
  const auto* record = server.GetEntryByKurzBez(name.GetValue());
  if (record) kid = record->GetKid();
  return record ? X_String() : name;
}

template <class T>
void Y_Fields::Owned(const Y_LStringW& key, std::unique_ptr<T>& field) {
  bool there = field != nullptr;
  if (m_archive) Number(key, there);
  else if (m_loading && !(there = Find(key) != nullptr)) return;
  if (m_loading) field = there ? std::make_unique<T>() : nullptr;
  if (field) Field(key, *field);
}

template <class T>
Y_LStringW Y_Fields::ElementName() {
  if constexpr (requires { T::StaticLowerClassName(); }) return T::StaticLowerClassName();
  else if constexpr (std::same_as<T, Y_ID>) return L"kid";
  else if constexpr (Y_PairField<T>) return L"eintrag";
  else return L"wert";
}

// An archive holds a count and the elements, an item a sequence. Every element stores at least one byte.
template <class T>
void Y_Fields::List(const Y_LStringW& key, T& list) {
  using Stored = std::ranges::range_value_t<T>;
  using Element = typename Y_Loaded<Stored>::type;
  Y_Fields inner(*this);
  if (!m_loading) {
    if (m_archive) m_archive->StoreInt32(std::int32_t(std::ranges::distance(list)));
    else inner.m_target = &m_target->AddNew<Y_ExchangeItemSequence>(key);
    for (const Stored& element : list) inner.Field(ElementName<Element>(), const_cast<Stored&>(element));
    return;
  }
  std::vector<Element> elements;
  if (m_archive) {
    for (int count = m_archive->LoadCount(); count > 0; --count) {
      Element element{};
      inner.Field({}, element);
      if (m_archive->IsStopped()) break;
      elements.push_back(std::move(element));
    }
  } else {
    const Y_ExchangeItem* item = Find(key);
    const Y_ExchangeItemSequence* sequence = YItemSequence(item);
    if (item && !sequence) ReportKind(*item);
    if (!sequence) return;
    for (const auto& child : *sequence) {
      inner.m_element = child.get();
      inner.Field({}, elements.emplace_back());
    }
    m_failed |= inner.m_failed;
  }
  using Elements = std::vector<Element>;
  if constexpr (std::derived_from<T, Elements>) static_cast<Elements&>(list) = std::move(elements);
  else if constexpr (requires { T(std::span<const Element>(elements)); }) list = T(std::span<const Element>(elements));
  else {
    list.clear();
    for (Element& element : elements) list.insert(std::move(element));
  }
}

template <class Visit>
void Y_Fields::Group(const Y_LStringW& key, Visit visit) {
  Y_Fields inner(m_archive, m_loading);
  inner.m_info = m_info;
  if (m_target) inner.m_target = &m_target->AddNew<Y_ExchangeItemClass>(key);
  else if (!m_archive) {
    const Y_ExchangeItem* item = Find(key);
    inner.m_source = YItemClass(item);
    if (item && !inner.m_source) ReportKind(*item);
    if (!inner.m_source) return;
  }
  visit(inner);
  m_failed |= inner.m_failed;
}

// ---- The archive form of the containers: that of a field

template <class List>
void YStoreList(Y_Archive& archive, const List& list, Y_ArchiveInfo*) {
  Y_Fields::ToArchive(archive)({}, const_cast<List&>(list));
}
template <class List>
void YLoadList(Y_Archive& archive, List& list, Y_ArchiveInfo*) {
  Y_Fields::FromArchive(archive)({}, list);
}
template <class T>
void YStoreList(Y_Archive& archive, const Y_PtrArray<T, Y_ListSingleTyp>& list, Y_ArchiveInfo* info) {
  archive.StoreInt32(list.Anzahl());
  for (const T* element : list) element->StoreToArchive(archive, info);
}
template <class T>
void YLoadList(Y_Archive& archive, Y_PtrArray<T, Y_ListSingleTyp>& list, Y_ArchiveInfo* info) {
  Y_ObjArray<T> elements;
  YLoadList(archive, elements, info);
  list.RemoveAll();
  for (T& element : elements) list.AddTail(std::move(element));
}

// ---- The item of a list of objects: a sequence with a class item for each

template <class T>
bool YListToItem(Y_ExchangeItem* item, const Y_PtrArray<T, Y_ListSingleTyp>& list, Y_ExchangeContainerInfo* info) {
  Y_ExchangeItemSequence* node = YItemSequence(item);
  bool written = node != nullptr;
  for (auto element = list.begin(); node && element != list.end(); ++element)
    written &= (*element)->ToExchangeItem(&node->AddNew<Y_ExchangeItemClass>(T::StaticLowerClassName()), info);
  return written;
}
template <class T>
bool YListFromItem(const Y_ExchangeItem* item, Y_PtrArray<T, Y_ListSingleTyp>& list, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* node = YItemSequence(item);
    if (!node) return false;
    list.RemoveAll();
    bool read = true;  // one that could be read only in part is in the list too
    for (const auto& child : *node) read &= list.AddTail(std::make_unique<T>())->FromExchangeItem(child.get(), info);
    return read;
  });
}
