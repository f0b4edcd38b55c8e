#pragma once
#include "platform/core/YID.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjSet.h"

// Sets of ids by a text. An assignment adds to the map: keys that only this one has stay.
class Y_StringKidSetMap : public Y_Map<Y_LStringW, Y_Kid_Set> {
 public:
  Y_StringKidSetMap() = default;
  Y_StringKidSetMap(const Y_StringKidSetMap&) = default;
  Y_StringKidSetMap& operator=(const Y_StringKidSetMap& other) {
    for (const auto& [key, kids] : other) SetValueAt(key, kids);
    return *this;
  }
};
