#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YObject.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

class Y_ExchangeItem : public IObject {  // a named node or value of a tree
  Y_CLASS(Y_ExchangeItem)
  const Y_LStringW& GetName() const;
  void SetName(const Y_LStringW& name);
  bool Equals(const Y_LStringW& name) const;           // without regard to case
  // This item seen as the kind asked for, else null.
  virtual Y_ExchangeNode*              GetExchangeNode();  // also const
  virtual const Y_ExchangeNode* GetExchangeNode() const;
  virtual Y_ExchangeItemClass*         GetExchangeItemClass();  // also const
  virtual const Y_ExchangeItemClass* GetExchangeItemClass() const;
  virtual Y_ExchangeItemSequence*      GetExchangeItemSequence();  // also const
  virtual const Y_ExchangeItemSequence* GetExchangeItemSequence() const;
  virtual Y_ExchangeStringKeySequence* GetExchangeStringKeySequence();  // also const
  virtual const Y_ExchangeStringKeySequence* GetExchangeStringKeySequence() const;
  virtual Y_ExchangeKIDKeySequence*    GetExchangeKIDKeySequence();  // also const
  virtual const Y_ExchangeKIDKeySequence* GetExchangeKIDKeySequence() const;
  virtual Y_ExchangeValue*             GetExchangeValue();  // also const
  virtual const Y_ExchangeValue* GetExchangeValue() const;

  bool AcceptForAllChildren(IExchangeItemVisitor& visitor, const Y_LStringW& name = {});
  std::unique_ptr<Y_ExchangeItem> CreateCopy() const;
  int  ArchiveSize(Y_ArchiveInfo* info = nullptr) const;
  int  GetArchiveSize() const;
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  static std::unique_ptr<Y_ExchangeItem> CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  bool ToXML(Y_XMLDOMNode& parent, Y_Error& error) const;  // appends one element
  static std::unique_ptr<Y_ExchangeItem> CreateFromXML(const Y_XMLDOMNode& element, Y_Error& error);
};

class Y_ExchangeValue final : public Y_ExchangeItem {
  Y_CLASS(Y_ExchangeValue)
  template <Y_DataTyp T> Y_ExchangeValue(const Y_LStringW& name, const T& value);
  Y_ExchangeValue(const Y_LStringW& name, const Y_LStringW& text);
  bool IsNull() const;
  AT_DataType GetType() const;
  Y_LStringW GetStringValue() const;
  bool       GetBoolValue() const;
  int        GetInt32Value() const;
  double     GetDoubleValue() const;
  Y_Currency GetCurrencyValue() const;
  Y_ID       GetKidValue() const;
  Y_Date     GetDateValue() const;
  X_Blob     GetBlobValue() const;
  template <class X> X Get() const;                    // keeps the null state: Get<X_Id>()
  void SetStringValue(const Y_LStringW& text);
};

class Y_ExchangeNode : public Y_ExchangeItem {  // its children in the order added
  Y_CLASS(Y_ExchangeNode)
  bool AddItem(std::unique_ptr<Y_ExchangeItem> item);  // appends; false only for null
  bool SetItem(std::unique_ptr<Y_ExchangeItem> item);  // in the place of the first child of that name, else appends
  bool AddItemIfNew(std::unique_ptr<Y_ExchangeItem> item);  // true when added
  // The same with a new Y_ExchangeValue(name, value).
  template <Y_DataTyp T> bool AddItem(const Y_LStringW& name, const T& value);
  template <Y_DataTyp T> bool SetItem(const Y_LStringW& name, const T& value);
  template <Y_DataTyp T> bool AddItemIfNew(const Y_LStringW& name, const T& value);
  bool AddItem(const Y_LStringW& name, const Y_LStringW& text);
  bool SetItem(const Y_LStringW& name, const Y_LStringW& text);
  template <class Item> Item& AddNew(const Y_LStringW& name);  // appends an empty class item or sequence

  int GetCount() const;
  Y_ExchangeItem*      GetItemByIdx(int index);        // null past the end; also const
  const Y_ExchangeItem* GetItemByIdx(int index) const;
  Y_ExchangeItemClass* GetItemClassByIdx(int index);   // null for another kind; also const
  const Y_ExchangeItemClass* GetItemClassByIdx(int index) const;
  Y_ExchangeValue*     GetItemValueByIdx(int index);   // also const
  const Y_ExchangeValue* GetItemValueByIdx(int index) const;
  void AdoptChildsFrom(Y_ExchangeNode& other);         // moves all children of other behind the own ones
  const std::unique_ptr<Y_ExchangeItem>* begin() const;
  const std::unique_ptr<Y_ExchangeItem>* end() const;
};

class Y_ExchangeItemSequence : public Y_ExchangeNode {
  Y_CLASS(Y_ExchangeItemSequence)
  explicit Y_ExchangeItemSequence(const Y_LStringW& name);
};
class Y_ExchangeItemClass : public Y_ExchangeItemSequence {  // finds its children by name
  Y_CLASS(Y_ExchangeItemClass)
  explicit Y_ExchangeItemClass(const Y_LStringW& name);
  Y_ExchangeItem*         GetItem(const Y_LStringW& name);  // first child of that name, or null; also const
  const Y_ExchangeItem* GetItem(const Y_LStringW& name) const;
  Y_ExchangeValue*        GetItemValue(const Y_LStringW& name);  // first child of that name and kind; also const
  const Y_ExchangeValue* GetItemValue(const Y_LStringW& name) const;
  Y_ExchangeItemClass*    GetItemClass(const Y_LStringW& name);  // also const
  const Y_ExchangeItemClass* GetItemClass(const Y_LStringW& name) const;
  Y_ExchangeItemSequence* GetItemSequence(const Y_LStringW& name);  // also const
  const Y_ExchangeItemSequence* GetItemSequence(const Y_LStringW& name) const;
  std::unique_ptr<Y_ExchangeItem> ExtractItemAlive(const Y_LStringW& name);
  void AddVersionEntry(int version, const Y_LStringW& name = {});
  int  CheckVersionRange(const Y_LStringW& name, int lowest, int highest,
                         Y_SourceLocation where = Y_SourceLocation::Current()) const;
  int  CheckVersionRange(int lowest, int highest, Y_SourceLocation where = Y_SourceLocation::Current()) const;
};
template <class Key> class Y_ExchangeKeySequence : public Y_ExchangeNode {
  Y_CLASS(Y_ExchangeKeySequence)
  explicit Y_ExchangeKeySequence(const Y_LStringW& name);
  bool AddItem(const Key& key, std::unique_ptr<Y_ExchangeItem> item);  // false, nothing changed: the key is taken
  Y_ExchangeItem* GetItemByKey(const Key& key);        // null when unknown; also const
  const Y_ExchangeItem* GetItemByKey(const Key& key) const;
};
class Y_ExchangeStringKeySequence final : public Y_ExchangeKeySequence<Y_LStringW> {
  Y_CLASS(Y_ExchangeStringKeySequence)
  using Y_ExchangeKeySequence::Y_ExchangeKeySequence;
};
class Y_ExchangeKIDKeySequence final : public Y_ExchangeKeySequence<Y_ID> {
  Y_CLASS(Y_ExchangeKIDKeySequence)
  using Y_ExchangeKeySequence::Y_ExchangeKeySequence;
};

class Y_ExchangeContainerInfo {                        // context of one exchange; may be null everywhere
 public:
  virtual ~Y_ExchangeContainerInfo() = default;
  IWorkerThread* GetWorkerThread() const;
  void SetWorkerThread(IWorkerThread* thread);         // not owned, may be null
  Y_FIELD(Y_String_Set, RequiredLanguages)             // ISO codes
};
