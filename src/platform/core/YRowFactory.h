#pragma once
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YPtrArray.h"

// The rows of a table have different classes. The name of its class, whose case does not count, stands with each stored
// one: before its record in an archive, and as the name of its item. A table names its kinds of rows and is done:
//   constexpr Y_RowKind<ILvTabEntry, Y_LvTab> s_kinds[] = {Y_LVTABENTRY_ARTEN(Y_ROW_KIND)};
//   Y_ROW_OPERATIONS_BY(Y_LvTabEntryFactory, Position, s_kinds, L"unbekannter LvTabEntry-Typ: ")
enum class Y_RowStart { New, FromArchive, FromItem };  // with an id of its own, or empty for the caller to fill

template <class Row_, class Table_>
struct Y_RowKind {
  using Row = Row_;
  using Table = Table_;
  Y_LStringW name;
  std::unique_ptr<Row> (*create)(Table* table, Y_RowStart start);
};
#define Y_ROW_KIND(Kind) {L"Y_" #Kind, YCreateRow<Y_##Kind>},

template <class Kind, class Row, class Table>
std::unique_ptr<Row> YCreateRow(Table* table, Y_RowStart start) {
  return start == Y_RowStart::New ? std::make_unique<Kind>(Y_KidFactory::GetNewKid(), table)
                                  : std::make_unique<Kind>(table);
}

// Null: there is no class of that name, which is reported.
template <class Kind>
class Y_RowFactory {
 public:
  using Row = typename Kind::Row;
  using Table = typename Kind::Table;
  template <std::size_t N>
  constexpr Y_RowFactory(const Kind (&kinds)[N], const Y_LStringW& complaint)
      : Y_RowFactory(kinds, complaint, complaint) {}
  template <std::size_t N>
  constexpr Y_RowFactory(const Kind (&kinds)[N], const Y_LStringW& complaint, const Y_LStringW& complaintOfNew)
      : m_kinds(kinds), m_complaint(complaint), m_complaintOfNew(complaintOfNew) {}

  std::unique_ptr<Row> ByClassName(Table* table, const Y_LStringW& name, Y_RowStart start) const {
    for (const Kind& kind : m_kinds)
      if (kind.name.CompareNoCase(name) == 0) return kind.create(table, start);
    return Unknown(name, start);
  }
  std::nullptr_t Unknown(const Y_LStringW& name, Y_RowStart start = Y_RowStart::New) const {
    Y_Error error;
    error.AddTailError((start == Y_RowStart::New ? m_complaintOfNew : m_complaint) + YExcerpt(name));
    YGetActiveErrorHandler().HandleErrors(error);
    return nullptr;
  }
  // By the name that comes next. A record carries no length, so nothing behind that of an unknown class can be read.
  std::unique_ptr<Row> FromArchive(Table* table, Y_Archive& archive) const {
    Y_LStringW name;
    name.LoadFromArchive(archive);
    std::unique_ptr<Row> row = archive.IsStopped() ? nullptr : ByClassName(table, name, Y_RowStart::FromArchive);
    if (!row) archive.SetDamaged();
    return row;
  }
  std::unique_ptr<Row> FromItem(Table* table, const Y_ExchangeItem* item) const {
    return YItemClass(item) ? ByClassName(table, item->GetName(), Y_RowStart::FromItem) : nullptr;
  }

 private:
  std::span<const Kind> m_kinds;
  Y_LStringW m_complaint, m_complaintOfNew;
};

// The operations by which others make rows, as a factory class declares them. The last two leave it to the caller to
// let the row load or read itself.
#define Y_ROW_OPERATIONS(Name, Row, Table)                                                                        \
  static std::unique_ptr<Row> Create##Name##ByClassName(Table* table, const Y_LStringW& name); /* with a new id */ \
  static std::unique_ptr<Row> Create##Name##ByClassNameIntern(Table* table, const Y_LStringW& name); /* without */ \
  static std::unique_ptr<Row> Create##Name##FromArchive(Table* table, Y_Archive& archive,                         \
                                                        Y_ArchiveInfo* info = nullptr);                           \
  static std::unique_ptr<Row> Create##Name##FromExchangeContainer(Table* table, const Y_ExchangeItem* item,       \
                                                                  Y_ExchangeContainerInfo* info = nullptr);
// ... and as its .cpp file defines them, from what a Y_RowFactory is made of
#define Y_ROW_OPERATIONS_BY(Factory, Name, ...) \
  namespace { namespace Name##Rows { \
    constexpr Y_RowFactory rows(__VA_ARGS__); \
    using Table = decltype(rows)::Table; \
    using Row = std::unique_ptr<decltype(rows)::Row>; \
  } } \
  Name##Rows::Row Factory::Create##Name##ByClassName(Name##Rows::Table* table, const Y_LStringW& name) { \
    return Name##Rows::rows.ByClassName(table, name, Y_RowStart::New); \
  } \
  Name##Rows::Row Factory::Create##Name##ByClassNameIntern(Name##Rows::Table* table, const Y_LStringW& name) { \
    return Name##Rows::rows.ByClassName(table, name, Y_RowStart::FromArchive); \
  } \
  Name##Rows::Row Factory::Create##Name##FromArchive(Name##Rows::Table* table, Y_Archive& archive, Y_ArchiveInfo*) { \
    return Name##Rows::rows.FromArchive(table, archive); \
  } \
  Name##Rows::Row Factory::Create##Name##FromExchangeContainer(Name##Rows::Table* table, const Y_ExchangeItem* item, \
                                                               Y_ExchangeContainerInfo*) { \
    return Name##Rows::rows.FromItem(table, item); \
  }

// ---- The list of rows

template <class Row>
void YStoreRows(const Y_PtrArray<Row>& rows, Y_Archive& archive) {
  archive.StoreInt32(rows.Anzahl());
  for (const Row* row : rows) {
    row->ClassName().StoreToArchive(archive);
    row->StoreToArchive(archive);
  }
}

// Appends. create is one of the operations above, and table what it makes rows for. Measures have a create of their
// own, which needs no table.
template <class Row, class Create, class... Table>
void YLoadRows(Y_PtrArray<Row>& rows, Y_Archive& archive, Create create, Table*... table) {
  for (int count = archive.LoadCount(); count > 0; --count) {
    std::unique_ptr<Row> row = create(table..., archive, nullptr);
    if (row) row->LoadFromArchive(archive);
    else archive.SetDamaged();
    if (archive.IsStopped()) return;
    rows.AddTail(std::move(row));
  }
}

// False: a row failed. A table ends there, a list outside of one writes the others all the same.
template <class Row>
bool YTableToItem(const Y_PtrArray<Row>& rows, Y_ExchangeItemSequence& sequence, Y_ExchangeContainerInfo* info) {
  for (const Row* row : rows) {
    auto item = std::make_unique<Y_ExchangeItemClass>(row->LowerClassName());
    if (!row->ToExchangeItem(item.get(), info)) return false;
    sequence.AddItem(std::move(item));
  }
  return true;
}
template <class Row>
bool YListToItem(const Y_PtrArray<Row>& rows, Y_ExchangeNode& sequence, Y_ExchangeContainerInfo* info) {
  bool written = true;
  for (const Row* row : rows)
    written &= row->ToExchangeItem(&sequence.AddNew<Y_ExchangeItemClass>(row->LowerClassName()), info);
  return written;
}

// Appends, up to the first row that fails.
template <class Row, class Create, class Table>
bool YRowsFromItem(Y_PtrArray<Row>& rows, const Y_ExchangeItemSequence& sequence, Y_ExchangeContainerInfo* info,
                   Create create, Table* table) {
  for (const auto& item : sequence) {
    std::unique_ptr<Row> row = create(table, item.get(), info);
    if (!row || !row->FromExchangeItem(item.get(), info)) return false;
    rows.AddTail(std::move(row));
  }
  return true;
}

// ---- Single objects, whose class is stored by its exact name

template <class Base, class... Kinds>
std::unique_ptr<Base> YCreateOneOf(const Y_LStringW& className, const auto&... arguments) {  // null: none of these
  std::unique_ptr<Base> object;
  (void)((className == Kinds::StaticClassName() && (object = std::make_unique<Kinds>(arguments...))) || ...);
  return object;
}
