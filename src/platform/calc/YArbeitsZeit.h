#pragma once
#include "platform/core/YClass.h"
#include "platform/fwd.h"

class Y_ArbeitsZeit {                                  // one double: minutes
 public:
  explicit Y_ArbeitsZeit(double minuten = 0);
  Y_FIELD(double, ArbeitsMinuten)
  double GetArbeitsStunden() const;
  Y_ArbeitsZeit& operator+=(Y_ArbeitsZeit zeit);
  Y_ArbeitsZeit operator+(Y_ArbeitsZeit zeit) const;
  Y_ArbeitsZeit operator*(int anzahl) const;
  bool operator==(const Y_ArbeitsZeit&) const = default;
  Y_ARCHIVE_OPS
};
