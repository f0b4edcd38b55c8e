/*
 * Turns ids into decimal text and back.
 */
#include "platform/core/YID.h"

#include "platform/core/YMakeString.h"

Y_LStringW Y_ID::ToString() const { return MakeString(m_value); }

bool Y_ID::FromString(const Y_LStringW& text) {
  // ToInt64 leaves the value untouched when it fails.
  m_value = 0;
  return text.ToInt64(m_value);
}
