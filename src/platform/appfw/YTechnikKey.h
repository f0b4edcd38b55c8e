#pragma once
#include <mutex>

#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// Names a part of the technique module: a kind of construction, a form.
class Y_TechnikKey : public Y_Record {
  Y_RECORD(Y_TechnikKey)
  Y_FIELD(Y_LStringW, ModulName)
  Y_FIELD(Y_LStringW, Section)
  Y_FIELD(Y_LStringW, ModulClass)
  bool IsEmpty() const;
  Y_LStringW ToString() const;                       // "name|section|class"
  bool FromString(const Y_LStringW& text);           // two or three parts; anything else: false, unchanged
  bool operator==(const Y_TechnikKey& other) const;  // exact, all three parts
  // The module name stands under the mark of the section and the other way round, as the searches ask for them.
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
};
class Y_TechnikModulKey : public Y_TechnikKey {
  Y_CLASS(Y_TechnikModulKey)
  Y_TechnikModulKey() = default;
  explicit Y_TechnikModulKey(const Y_LStringW& modulName, const Y_LStringW& section = {},
                             const Y_LStringW& modulClass = {});
};
class Y_TechnikFormKey : public Y_TechnikKey {
  Y_CLASS(Y_TechnikFormKey)
  Y_TechnikFormKey() = default;
  explicit Y_TechnikFormKey(const Y_LStringW& modulName) { SetModulName(modulName); }
};
using Y_TechnikModulKeyList = Y_ObjArray<Y_TechnikModulKey>;
using Y_TechnikFormKeyList = Y_ObjArray<Y_TechnikFormKey>;

class Y_TechnikKeyTranslator {  // pairs are entered by the host
 public:
  void Add(const Y_TechnikModulKey& key, const Y_TechnikModulKey& previous);
  bool ToPrevious(const Y_TechnikModulKey& key, Y_TechnikModulKey& previous) const;  // false: the key is empty
 private:
  mutable std::mutex m_lock;
  std::map<Y_LStringW, Y_TechnikModulKey> m_previous;  // by ToString
};
Y_TechnikKeyTranslator& YGetTechnikKeyTranslator();
