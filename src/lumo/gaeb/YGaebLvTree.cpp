/*
 * Holds the areas of a bill as a tree and finds them by dotted path. Adding a category or a
 * position first looks up the area it belongs to, so an area has to be added before what it holds.
 * An item owns its children.
 */
#include "lumo/gaeb/YGaebLvTree.h"

#include "lumo/gaeb/YGaebInfos.h"

Y_GaebLvTreeItem::Y_GaebLvTreeItem(const Y_LStringW& name) : m_name(name) {}
// Defined here, where Y_GaebPosInfo is complete: the header has only a forward declaration, and
// the vector needs the full type to destroy its elements.
Y_GaebLvTreeItem::~Y_GaebLvTreeItem() = default;

const Y_GaebLvTreeItem* Y_GaebLvTreeItem::Find(std::wstring_view path) const {
  if (path.find_first_not_of(L'.') == path.npos) return this;
  for (auto child = m_children.rbegin(); child != m_children.rend(); ++child) {  // the one being read is the last
    const std::wstring_view name = (*child)->m_name;
    if (path == name) return child->get();
    // For "01.2" the child "01" matches and searches on for "2"; the dot check keeps a child "0"
    // from matching. The index is in range, as an equal path has returned above.
    if (path.starts_with(name) && path[name.size()] == L'.') return (*child)->Find(path.substr(name.size() + 1));
  }
  return nullptr;
}
Y_GaebLvTreeItem* Y_GaebLvTreeItem::Find(std::wstring_view path) {
  return const_cast<Y_GaebLvTreeItem*>(std::as_const(*this).Find(path));
}

bool Y_GaebLvTree::AddCategory(const Y_LStringW& parentPath, const Y_LStringW& name) {
  Y_GaebLvTreeItem* const parent = m_root.Find(parentPath);
  if (parent) parent->m_children.push_back(std::make_unique<Y_GaebLvTreeItem>(name));
  return parent;
}

bool Y_GaebLvTree::AddPosition(const Y_LStringW& path, const Y_GaebPosInfo& position) {
  Y_GaebLvTreeItem* const area = m_root.Find(path);
  if (area) area->m_positions.push_back(position);
  return area;
}

const std::vector<Y_GaebPosInfo>* Y_GaebLvTree::GetPositions(const Y_LStringW& path) const {
  const Y_GaebLvTreeItem* const area = m_root.Find(path);
  return area ? &area->m_positions : nullptr;
}
