#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"

// A piece as it is named when it moves from one position to another.
class Y_PosStkUebData {
 public:
  Y_PosStkUebData() = default;
  explicit Y_PosStkUebData(const Y_ID& kid) : Kid(kid) {}
  Y_PosStkUebData(const Y_ID& kid, const Y_LStringW& baunummer) : Kid(kid), Baunummer(baunummer) {}
  const Y_ID& GetKid() const { return Kid; }
  bool operator==(const Y_PosStkUebData&) const = default;
  bool operator<(const Y_PosStkUebData& other) const { return Kid < other.Kid; }

  Y_ID Kid;            // in the position that it comes from
  X_String Baunummer;  // null: it has none
};

class Y_StkUebDataListe : public Y_ObjArray<Y_PosStkUebData> {
 public:
  using Y_ObjArray::Y_ObjArray;
  static int CompareElements(const Y_PosStkUebData& a, const Y_PosStkUebData& b) { return (b < a) - (a < b); }
  Y_StkUebDataListe First(int anzahl) const {  // all, when there are no more
    Y_StkUebDataListe first;
    first.assign(begin(), begin() + std::clamp(anzahl, 0, Anzahl()));
    return first;
  }
};
