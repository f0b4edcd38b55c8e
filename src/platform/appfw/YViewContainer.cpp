/*
 * Holds the typed cells of a grid row and finds rows by the content of a cell. Readers either move
 * a cursor through the row with the Get methods or look at a cell by index, which leaves the
 * cursor alone.
 */
#include "platform/appfw/YViewContainer.h"

#include "platform/core/YArchive.h"

Y_ViewContainer::Y_ViewContainer(const Y_LStringW& name, At_KindOfVcData kind, int sizeHint)
    : m_ViewContName(name), m_kind(kind) {
  // A negative hint has to become 0, as it would otherwise turn into a huge unsigned size.
  m_cells.reserve(std::clamp(sizeHint, 0, 1000));  // a wrong hint costs no memory
}

void Y_ViewContainer::Add(Y_ViewValue value, int drawMode, std::shared_ptr<const Y_Validator> validator) {
  m_cells.push_back({std::move(value), drawMode, std::move(validator)});
}
const Y_ViewCell* Y_ViewContainer::GetAt(int index) const {
  return index >= 0 && index < GetCount() ? &m_cells[index] : nullptr;
}
// A negative count goes back. The cursor may stand one past the last cell: with 3 cells, Skip(5)
// leaves it at 3, where reads give empty values.
void Y_ViewContainer::Skip(int count) { m_next = std::clamp(m_next + count, 0, GetCount()); }

// Types must match exactly: an int cell read as double gives 0 and false. The cursor moves on
// regardless, so the following reads stay in step with their columns.
template <class T>
bool Y_ViewContainer::Take(T& value) {
  const Y_ViewCell* cell = GetAt(m_next);
  const T* found = cell ? std::get_if<T>(&cell->value) : nullptr;
  value = found ? *found : T();
  Skip();
  return found;
}
bool Y_ViewContainer::Get(bool& value) { return Take(value); }
bool Y_ViewContainer::Get(int& value) { return Take(value); }
bool Y_ViewContainer::Get(double& value) { return Take(value); }
Y_LStringW Y_ViewContainer::GetString() {
  Y_LStringW value;
  Take(value);
  return value;
}
Y_ArchiveRef Y_ViewContainer::GetBlob() {
  Y_ArchiveRef value;
  Take(value);
  return value;
}
Y_Currency Y_ViewContainer::GetCurrency() {
  Y_Currency value;
  Take(value);
  return value;
}

// Rows that are too short or hold another type in that column are passed over. After a hit pos
// stands at the row found; after a miss it is reset.
template <class T>
Y_ViewContainer* Y_ViewContainerSequenz::FindCell(const T& value, int column, Y_ListPos& pos) const {
  Reset(pos);
  while (Y_ViewContainer* row = pNext(pos)) {
    const Y_ViewCell* cell = row->GetAt(column);
    const T* found = cell ? std::get_if<T>(&cell->value) : nullptr;
    if (found && *found == value) return row;
  }
  Reset(pos);
  return nullptr;
}
Y_ViewContainer* Y_ViewContainerSequenz::pFind(const Y_LStringW& text, int column, Y_ListPos& pos) const {
  return FindCell(text, column, pos);
}
Y_ViewContainer* Y_ViewContainerSequenz::pFind(const Y_ID& kid, int column, Y_ListPos& pos) const {
  return FindCell(kid, column, pos);
}
