#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

namespace Y_QuendPrinting {
class Y_PrintValue {                                   // base of the four
 public:
  virtual ~Y_PrintValue() = default;
  virtual bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                  Y_FieldContainerInfo* info) const = 0;
};
class Y_RTFText : public Y_PrintValue {                // "TEXT": plain, anything else: rich
 public:
  bool Set(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoSprache, Y_Error& error);
  bool Set(const Y_SingleLanguageRTFText& text, Y_Error& error);
  static Y_String_Array GetSubFieldKeys();             // "RTF", "TEXT"
};
class Y_UnitValue : public Y_PrintValue {              // "WERT", "EINHEIT", "WERT_EINHEIT"
 public:
  void Set(const Y_Menge& menge);
};
class Y_DateValue : public Y_PrintValue {              // "DATUM", "KW"
 public:
  void Set(const X_Date& datum);
};
class Y_PercentValue : public Y_PrintValue {           // "WERT"
 public:
  void Set(const Y_Prozent& prozent);
};
}
