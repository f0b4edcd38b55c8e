/*
 * Follows a path down an exchange tree and puts the value at its end into a print field. The
 * leading parts step from item to item, and what remains names the value. A visitor then picks the
 * setter of the field by the type that the value holds.
 */
#include "platform/trade/YXFieldValueFiller.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YItemParts.h"

namespace {
struct Uebertrager {  // a value of the tree as the value of a field
  Y_FieldValue& ziel;
  bool operator()(const auto& wert) const {
    Put(wert);
    return true;
  }
  // Being no template, this overload wins over the general one for a blob. It is the only transfer
  // that can fail: a text that does not load gives false, and nothing is set.
  bool operator()(const X_Blob& wert) const {  // a rich text
    Y_Archive archive(*wert.ToKArchiveSC());
    IRTFStream text;
    if (!text.LoadFromArchive(archive, NoError())) return false;
    ziel.SetRTFTextValue(text);
    return true;
  }
  void Put(const X_String& wert) const { ziel.SetStringValue(wert.GetValue()); }
  void Put(const X_Int32& wert) const { ziel.SetInt32Value(wert.GetValue()); }
  void Put(const X_Double& wert) const { ziel.SetDoubleValue(wert.GetValue()); }
  void Put(const X_Bool& wert) const { ziel.SetBoolValue(wert.GetValue()); }
  void Put(const X_Id& wert) const { ziel.SetStringValue(wert.ToString()); }
  void Put(const X_Date& wert) const { ziel.SetDateValue(wert); }
  // Only the day arrives in the field; the time is dropped.
  void Put(const X_DateTime& wert) const { ziel.SetDateValue(wert.GetValue().GetDate()); }
  void Put(const X_Currency& wert) const { ziel.SetCurrencyValue(wert.GetValue()); }
};
}  // namespace

bool Y_XFieldValueFiller::FillItem(Y_FieldContainerItem& item, const Y_LStringW& key) const {
  const Y_ExchangeItemClass* ort = &m_tree;
  Y_LStringW kopf, rest = key;
  // A path may begin with "root", whatever the tree is called.
  for (bool erster = true; ort && Y_FieldContainerItem::SplitKey(rest, kopf, rest); erster = false)
    if (!erster || kopf.CompareNoCase(L"root") != 0) ort = ort->GetItemClass(kopf);
  const Y_ExchangeValue* const wert = YItemValue(ort, rest);
  if (!wert) return false;
  // Emptied only once the value is found, so a missing one leaves the item as it was. A null value
  // counts as found: the item stays empty and the result is true.
  item.EmptyValue();
  return wert->IsNull() || std::visit(Uebertrager{item.GetValue()}, wert->GetData());
}
