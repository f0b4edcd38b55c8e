/*
 * Builds a list with one entry for each name in the enumeration of calculation modes.
 */
#include "platform/calc/YAtABerModi.h"

Y_BerModiList YCreateABerModi() {
  Y_String_Array namen;
  Y_AtABerModi().GetEnumValues(namen);
  Y_BerModiList modi;
  for (const Y_LStringW& name : namen) modi.emplace_back(name);
  return modi;
}
