/*
 * Declares a record with the id, descriptive texts and owner id of an object plus a set of
 * additional items found by key, and the list type for such records.
 */
#pragma once
#include "platform/appfw/YItemValue.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_QuendObjInfo : public Y_Record {  // what one module tells another about an object
  Y_RECORD(Y_QuendObjInfo)
  Y_QuendObjInfo() = default;
  explicit Y_QuendObjInfo(const Y_ID& kid) : m_Kid(kid) {}
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, Typ)
  Y_FIELD(Y_LStringW, Nr)
  Y_FIELD(Y_LStringW, NrIntern)
  Y_FIELD(Y_LStringW, Bezeichnung)
  Y_FIELD(Y_LStringW, IdentText)
  Y_FIELD(Y_ID, OwnerKid)
  Y_ExchangeItemClass& GetAdditionalData();  // made on first use
  void AddAdditionalData(std::unique_ptr<Y_ExchangeItem> item);
  const Y_ExchangeItem* GetAdditionalDataItem(const Y_LStringW& key) const;  // null when missing
 private:
  // Has no setter of its own: callers add and read single items through the methods above.
  Y_ItemValue m_additionalData;
};
using Y_QuendObjInfoListe = Y_ObjArray<Y_QuendObjInfo>;
