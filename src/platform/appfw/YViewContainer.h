#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/core/YValidator.h"
#include "platform/fwd.h"
#include "platform/screen/YPicture.h"

enum At_KindOfVcData { VcDataGp = 0, VcDataGpText = 1, VcDataMandant = 2 };
using Y_ViewValue =
    std::variant<bool, int, double, Y_LStringW, Y_ID, Y_Currency, Y_ArchiveRef, std::shared_ptr<const Y_Picture>>;
struct Y_ViewCell {
  Y_ViewValue value;
  int drawMode;  // 0: normal; else as the kind of row has agreed with its grid
  std::shared_ptr<const Y_Validator> validator;
};

// A row of a grid. Cells are read in the order in which they were added.
class Y_ViewContainer : public IObject {
  Y_CLASS(Y_ViewContainer)
  explicit Y_ViewContainer(const Y_LStringW& name = {}, At_KindOfVcData kind = VcDataGp, int sizeHint = 0);
  Y_FIELD(Y_LStringW, ViewContName)
  At_KindOfVcData GetDataKind() const { return m_kind; }
  void Add(Y_ViewValue value, int drawMode = 0, std::shared_ptr<const Y_Validator> validator = nullptr);
  int GetCount() const { return int(m_cells.size()); }
  const Y_ViewCell* GetAt(int index) const;  // 0 is the first cell; null outside; the cursor stays
  template <class T>
  T ValueAt(int index) const {  // the same; T() for a cell of another type
    const Y_ViewCell* cell = GetAt(index);
    const T* value = cell ? std::get_if<T>(&cell->value) : nullptr;
    return value ? *value : T();
  }
  void Reset() { m_next = 0; }  // cursor to the first cell
  void Skip(int count = 1);
  // Each takes one cell, also a cell of another type: that gives an empty value and false.
  bool Get(bool& value);
  bool Get(int& value);
  bool Get(double& value);
  Y_LStringW GetString();
  Y_ArchiveRef GetBlob();
  Y_Currency GetCurrency();

 private:
  template <class T>
  bool Take(T& value);

  std::vector<Y_ViewCell> m_cells;
  int m_next = 0;
  At_KindOfVcData m_kind;
};
class Y_ViewContainerSequenz : public Y_PtrArray<Y_ViewContainer, Y_ListSingleTyp> {
 public:
  explicit Y_ViewContainerSequenz(At_KindOfVcData kind = VcDataGp) : m_kind(kind) {}
  At_KindOfVcData GetDataKind() const { return m_kind; }
  Y_ViewContainer* pFind(const Y_LStringW& text, int column, Y_ListPos& pos) const;  // first match from the start
  Y_ViewContainer* pFind(const Y_ID& kid, int column, Y_ListPos& pos) const;

 private:
  template <class T>
  Y_ViewContainer* FindCell(const T& value, int column, Y_ListPos& pos) const;

  At_KindOfVcData m_kind;
};
