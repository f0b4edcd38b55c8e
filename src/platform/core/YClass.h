/*
 * Generates the repetitive parts of a class by macro: class names, members with getter and setter,
 * and the declarations of its archive and exchange forms. The size functions come from the same
 * StoreToArchive that writes the data, so size and content cannot drift apart. The class itself
 * still has to define what Y_ARCHIVE_OPS and Y_EXCHANGE_OPS merely declare.
 */
#pragma once
#include <cstddef>

class Y_Archive;
class Y_ArchiveInfo;

// What the compiler can write for a class: its names, its plain members, the declarations of its stored forms.

template <std::size_t N>
struct Y_LowerCaseName {  // "Y_PosTab" as "y_postab", made while compiling
  // Public, since a class type used as a template parameter may have only public members. N
  // includes the terminating null.
  wchar_t text[N];
  consteval Y_LowerCaseName(const wchar_t (&name)[N]) : text{} {
    // Only A to Z are changed, by their fixed distance of 32; any other character stays as it is.
    for (std::size_t i = 0; i < N; ++i) text[i] = name[i] >= L'A' && name[i] <= L'Z' ? name[i] + 32 : name[i];
  }
};
// Refers to the template parameter object, which has static storage: the text lives as long as the
// program, and equal names share one.
template <Y_LowerCaseName Name>
inline constexpr const auto& y_lowerCaseName = Name.text;

int YCountStored(const void* object, void (*store)(const void* object, Y_Archive& archive, Y_ArchiveInfo* info),
                 Y_ArchiveInfo* info);
template <class T>
int YArchiveSize(const T& object, Y_ArchiveInfo* info = nullptr) {  // what StoreToArchive writes
  // The lambda captures nothing and so converts to a plain function pointer. That keeps the
  // counting itself out of the template, and Y_Archive needs no more than a declaration here.
  return YCountStored(
      &object,
      [](const void* stored, Y_Archive& archive, Y_ArchiveInfo* i) {
        static_cast<const T*>(stored)->StoreToArchive(archive, i);
      },
      info);
}

// The empty wide literal joins the stringized name, so Y_Date becomes L"Y_Date". Access is public
// after this macro.
#define Y_CLASSNAME(Name)   /* abstract classes, plain values */             \
 public:                                                                                                \
  static Y_LStringW StaticClassName() { return L"" #Name; }                                             \
  static Y_LStringW StaticClassString() { return L"" #Name; }                                           \
  static Y_LStringW StaticLowerClassName() { return y_lowerCaseName<L"" #Name>; }
// Needs a base class with virtual ClassName and LowerClassName, otherwise override does not
// compile. A derived class without this macro answers with the name of its base.
#define Y_CLASS(Name)       /* classes that can be created */                \
  Y_CLASSNAME(Name)                                                                                     \
  Y_LStringW ClassName() const override { return StaticClassName(); }                                   \
  Y_LStringW LowerClassName() const override { return StaticLowerClassName(); }
// A type with a comma in it, such as a map of two types, would count as two macro arguments and
// needs an alias. The getter returns a reference to the member, so a later Set shows through it.
#define Y_FIELD(Type, Name) /* a member with its two operations */           \
 private:                                                                                               \
  Type m_##Name{};                                                                                      \
 public:                                                                                                \
  const Type& Get##Name() const { return m_##Name; }                                                    \
  void Set##Name(const Type& value) { m_##Name = value; }
#define Y_FLAG(Ask, Name)   /* Y_FLAG(Is, Abschlag): IsAbschlag, SetAbschlag */ \
 private:                                                                                               \
  bool m_##Name = false;                                                                                \
 public:                                                                                                \
  bool Ask##Name() const { return m_##Name; }                                                           \
  void Set##Name(bool value) { m_##Name = value; }
// Leaves the access as it stands, so it belongs in a public part. Asking for the size runs through
// the whole of StoreToArchive each time.
#define Y_ARCHIVE_OPS                                                                                   \
  int  ArchiveSize(Y_ArchiveInfo* info = nullptr) const { return YArchiveSize(*this, info); }           \
  int  GetArchiveSize() const { return YArchiveSize(*this); }                                           \
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;                         \
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
// In a class template the type of *this depends on the parameters, so YStoreList and YLoadList are
// looked up only when a call instantiates these functions.
#define Y_LIST_ARCHIVE_OPS /* those of a container: who calls them includes YRecord.h */ \
  int  ArchiveSize(Y_ArchiveInfo* info = nullptr) const { return YArchiveSize(*this, info); }           \
  int  GetArchiveSize() const { return ArchiveSize(); }                                                 \
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const { YStoreList(archive, *this, info); } \
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) { YLoadList(archive, *this, info); }
// The exchange types are not declared in this header; they must be known before the macro is used.
#define Y_EXCHANGE_OPS                                                                                  \
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;             \
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
