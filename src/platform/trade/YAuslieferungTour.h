/*
 * Keeps the id and short name of a tour as a record of its own.
 */
#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_AuslieferungTour : public Y_Record {  // snapshot of a tour
  Y_RECORD(Y_AuslieferungTour)
  void SetTour(const Y_Tour& tour);
  void SetEmpty() { *this = Y_AuslieferungTour(); }
  // The id alone decides: a short name without a valid id counts as empty.
  bool IsEmpty() const { return !m_kid.IsValid(); }
  const Y_ID& GetKid() const { return m_kid; }
  const Y_LStringW& GetKurzBez() const { return m_kurzBez; }

 private:
  Y_ID m_kid;
  Y_LStringW m_kurzBez;
};
