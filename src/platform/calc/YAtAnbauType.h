#pragma once
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

class Y_AtAnbauType {  // kind of an add-on: a text with the operations of an enumeration value
 public:
  static Y_AtAnbauType Rollladen();                    // "ROLLADEN"
  explicit Y_AtAnbauType(const Y_LStringW& key = {});
  const Y_LStringW& Get() const;
  Y_LStringW GetT() const;
  bool Set(const Y_LStringW& key, Y_Error* error = nullptr);  // false only for an empty text
  bool IsEmpty() const;
  bool operator==(const Y_AtAnbauType&) const = default;
  Y_ARCHIVE_OPS                                        // as a text, like IEnum
};
