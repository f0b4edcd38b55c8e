#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YMap.h"
#include "platform/core/YObject.h"

// Translates the free texts that tenders have for units and countries. "gaebx83unit.ini" and "gaebx83country.ini" in
// the system directory add lines "text|translation"; they are read once and change no built-in pair.
class Y_GaebX83Dict : public IObject {
  Y_CLASS(Y_GaebX83Dict)
  Y_GaebX83Dict();
  // What the dictionary does not know stays as it is.
  X_String LookupUnit(const Y_LStringW& text) const;     // the short name in the master data
  X_String LookupCountry(const Y_LStringW& text) const;  // three letters

 private:
  Y_StringKeyValueMap m_units, m_countries;
};
const Y_GaebX83Dict& YGetGaebX83Dict();
