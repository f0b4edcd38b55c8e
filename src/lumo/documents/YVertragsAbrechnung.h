#pragma once
#include "lumo/postab/YAtWiederholungsZeitraum.h"
#include "platform/core/YRecord.h"

// How often a contract is billed, and whether at the beginning or at the end of each period.
class Y_VertragsAbrechnung : public Y_Record {
  Y_RECORD(Y_VertragsAbrechnung)
  bool IsVorschuessig() const { return m_vorschuessig; }
  bool IsNachschuessig() const { return !m_vorschuessig; }
  void SetVorschuessig(bool vorschuessig) { m_vorschuessig = vorschuessig; }
  Y_FIELD(Y_AtWiederholungsZeitraum, AusfuehrungsArt)

  int GetAnzAusfuehrungen(const Y_Date& von, const Y_Date& bis) const;  // periods that begin in that time
  int GetAnzAusfuehrungen(const Y_ZeitraumDef& dauer) const;            // whole periods

 private:
  bool m_vorschuessig = true;
};
