#pragma once
#include "platform/core/YRecord.h"
#include "platform/trade/YZeitraumDef.h"

// The term of a contract. A setter stores its value alone; the changes also compute the two ends.
class Y_VertragsLaufzeit : public Y_Record {
  Y_RECORD(Y_VertragsLaufzeit)
  void Init();  // from today; term, minimum term and extension of one year

  Y_FIELD(Y_Date, StartDatum)
  Y_FIELD(Y_ZeitraumDef, Laufzeit)
  Y_FIELD(Y_ZeitraumDef, MindestLaufzeit)
  Y_FIELD(Y_ZeitraumDef, VerlaengerungsZeit)
  bool HasAutoVerlaengerung() const { return m_autoVerlaengern; }
  void SetAutoVerlaengern(bool verlaengern) { m_autoVerlaengern = verlaengern; }
  bool HasMindestLaufzeit() const { return m_hasMindestLaufzeit; }
  void SetHasMindestLaufzeit(bool has) { m_hasMindestLaufzeit = has; }
  int GetSollTag() const { return m_StartDatum.GetDay(); }  // the day of the month on which periods begin
  const Y_Date& GetEndDatumLaufzeitGeplant() const { return m_ende; }
  const X_Date& GetEndDatumLaufzeitMin() const { return m_mindestEnde; }

  Y_Date ErmittleLaufzeitEndeGeplant() const;
  X_Date ErmittleLaufzeitEndeMin() const;
  Y_Date ErmittleLaufzeitEndeInclVerlaengerung() const;

  bool ChangeStart(const Y_Date& start);
  bool ChangeLaufzeit(const Y_ZeitraumDef& laufzeit);
  bool ChangeMindestLaufzeit(const Y_ZeitraumDef& laufzeit);  // the term grows with it, while it applies
  bool ToggleHasMindesLaufzeit(bool has);                     // likewise

 private:
  Y_Date GetLetzterTag(const Y_Date& folgeTag) const;
  bool ComputeEnden();

  bool m_autoVerlaengern = false, m_hasMindestLaufzeit = false;
  Y_Date m_ende;
  X_Date m_mindestEnde;
};
