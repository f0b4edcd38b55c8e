#pragma once
#include "platform/core/YDate.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtTerminArt.h"

class Y_Termin : public Y_Record {  // "fixtermin", "startpunkt", "endpunkt", "terminart", "bezeichnung"
  Y_RECORD(Y_Termin)
  bool IsSet() const;  // it has a start
  const Y_Date& GetStart() const { return m_start; }
  const Y_Date& GetEnd() const { return m_ende; }
  Y_LStringW GetTerminArt() const;  // key of the precision
  // False: the end lies before the start, nothing changed.
  bool SetTermin(const Y_AtTerminArt& art, const Y_Date& start, const Y_Date& ende);
  void MoveStartTo(const Y_Date& start);  // the end moves along; an empty date becomes that one day
  void AddDays(int tage);                 // to start and end
  Y_FIELD(Y_LStringW, Bemerkung)
  Y_FLAG(Is, FixTermin)
  void SetEmpty() { *this = Y_Termin(); }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;

 private:
  Y_Date m_start, m_ende;
  Y_AtTerminArt m_art = Y_AtTerminArt::Datum();
};
using Y_DueDate = Y_Termin;
