#pragma once
#include "platform/appfw/YFieldContainer.h"
#include "platform/core/XDataType.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YProzent.h"

// Values with print fields of their own: an owner sets one and lets it answer the rest of the key. Without a rest the
// whole value is meant.
namespace Y_QuendPrinting {
class Y_PrintValue {  // what the values below have in common
 public:
  virtual ~Y_PrintValue() = default;
  virtual bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                  Y_FieldContainerInfo* info) const = 0;
};
class Y_RTFText : public Y_PrintValue {  // "TEXT": plain, anything else: rich
 public:
  bool Set(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoSprache, Y_Error& error);
  bool Set(const Y_SingleLanguageRTFText& text, Y_Error& error);
  static Y_String_Array GetSubFieldKeys() { return {L"RTF", L"TEXT"}; }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 private:
  IRTFStream m_text;
};
class Y_UnitValue : public Y_PrintValue {  // "WERT", "EINHEIT", "WERT_EINHEIT"
 public:
  void Set(const Y_Menge& menge) { m_menge = menge; }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 private:
  Y_Menge m_menge;
};
class Y_DateValue : public Y_PrintValue {  // "DATUM", "KW"
 public:
  void Set(const X_Date& datum) { m_datum = datum; }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 private:
  X_Date m_datum;
};
class Y_PercentValue : public Y_PrintValue {  // "WERT"
 public:
  void Set(const Y_Prozent& prozent) { m_prozent = prozent; }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 private:
  Y_Prozent m_prozent;
};
}  // namespace Y_QuendPrinting
