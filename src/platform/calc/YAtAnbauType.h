#pragma once
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

// The kind of an add-on, with the operations of an enumeration value. Any text is one: old records make it from the
// class of the technique module, whatever that is.
class Y_AtAnbauType {
 public:
  static Y_AtAnbauType Rollladen() { return Y_AtAnbauType(L"ROLLADEN"); }
  static Y_AtAnbauType FromModulClass(const Y_LStringW& klasse) {  // of an old record
    return klasse.IsEmpty() ? Rollladen() : Y_AtAnbauType(klasse);
  }
  explicit Y_AtAnbauType(const Y_LStringW& key = {}) : m_key(key) {}
  const Y_LStringW& Get() const { return m_key; }
  Y_LStringW GetT() const;
  bool Set(const Y_LStringW& key, Y_Error* error = nullptr);  // false only for an empty text
  bool IsEmpty() const { return m_key.IsEmpty(); }
  bool operator==(const Y_AtAnbauType&) const = default;
  Y_ARCHIVE_OPS  // as a text, like IEnum

 private:
  Y_LStringW m_key;
};
