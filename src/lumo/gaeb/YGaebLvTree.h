#pragma once
#include "lumo/fwd.h"
#include "platform/core/YLStringW.h"

// An area of a bill of quantities, with the items and markup items that it holds itself.
class Y_GaebLvTreeItem {
 public:
  explicit Y_GaebLvTreeItem(const Y_LStringW& name);
  Y_GaebLvTreeItem(const Y_GaebLvTreeItem&) = delete;
  ~Y_GaebLvTreeItem();
  const Y_LStringW& GetName() const { return m_name; }
  bool IsLeaf() const { return m_children.empty(); }
  bool IsNode() const { return !IsLeaf(); }
  // By the number below this one, "01.2"; empty levels at its end do not count. Of two with one name the later. Null:
  // there is none.
  const Y_GaebLvTreeItem* Find(std::wstring_view path) const;
  Y_GaebLvTreeItem* Find(std::wstring_view path);

 private:
  friend class Y_GaebLvTree;
  Y_LStringW m_name;
  std::vector<Y_GaebPosInfo> m_positions;
  std::vector<std::unique_ptr<Y_GaebLvTreeItem>> m_children;
};

// The categories that have been read so far. The empty path names the bill itself. False, null: no such area.
class Y_GaebLvTree {
 public:
  bool IsEmpty() const { return m_root.IsLeaf(); }
  bool AddCategory(const Y_LStringW& parentPath, const Y_LStringW& name);
  bool AddPosition(const Y_LStringW& path, const Y_GaebPosInfo& position);
  const std::vector<Y_GaebPosInfo>* GetPositions(const Y_LStringW& path) const;  // in the order of the file

 private:
  Y_GaebLvTreeItem m_root{L"root"};
};
