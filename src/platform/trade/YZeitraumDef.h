#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ZeitraumDef : public Y_Record {  // "3 months"
  Y_RECORD(Y_ZeitraumDef)
  Y_ZeitraumDef() = default;                           // 0 months
  Y_ZeitraumDef(int anzahl, const Y_AtZeitraum& zeitraum);
  int  GetAnzahl() const;
  bool IsJahr() const;
  bool IsMonat() const;
  std::strong_ordering operator<=>(const Y_ZeitraumDef& other) const;  // by months
};
struct Y_DateHelper {
  static Y_Date AddZeitraum(const Y_Date& datum, const Y_ZeitraumDef& zeitraum, int zielTag);
};
