#pragma once
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_AuslieferungTour : public Y_Record {  // snapshot of a tour
  Y_RECORD(Y_AuslieferungTour)
  void SetTour(const Y_Tour& tour);
  void SetEmpty();
  bool IsEmpty() const;
  const Y_ID& GetKid() const;
  const Y_LStringW& GetKurzBez() const;
};
