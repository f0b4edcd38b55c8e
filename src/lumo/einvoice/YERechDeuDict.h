#pragma once
#include "platform/core/YClass.h"
#include "platform/core/YMap.h"
#include "platform/core/YObject.h"

// The codes that a German e-invoice has for the company's units. The system's own units have theirs; the file
// "erechdeuunit.ini" in the system directory, read once, adds and overrides with lines such as "Rolle|XRO".
class Y_ERechDeuDict : public IObject {
  Y_CLASS(Y_ERechDeuDict)
  Y_ERechDeuDict();
  Y_LStringW GetCode(const Y_LStringW& kurzBez) const;  // unknown: the short name itself

 private:
  Y_StringKeyValueMap m_codes;
};

const Y_ERechDeuDict& YGetERechDeuDict();
