#pragma once
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtZeitraum.h"

class Y_ZeitraumDef : public Y_Record {  // "3 months"
  Y_RECORD(Y_ZeitraumDef)
  Y_ZeitraumDef() = default;  // 0 months
  Y_ZeitraumDef(int anzahl, const Y_AtZeitraum& zeitraum) : m_anzahl(anzahl), m_zeitraum(zeitraum) {}
  int GetAnzahl() const { return m_anzahl; }
  bool IsJahr() const { return m_zeitraum.IsJahr(); }
  bool IsMonat() const { return !IsJahr(); }
  int GetMonate() const;
  auto operator<=>(const Y_ZeitraumDef& other) const { return GetMonate() <=> other.GetMonate(); }
  bool operator==(const Y_ZeitraumDef& other) const { return GetMonate() == other.GetMonate(); }

 private:
  int m_anzahl = 0;
  Y_AtZeitraum m_zeitraum = Y_AtZeitraum::Monat();
};
struct Y_DateHelper {
  // A month without the target day ends the period on its last day; the next step aims at the target day again.
  static Y_Date AddZeitraum(const Y_Date& datum, const Y_ZeitraumDef& zeitraum, int zielTag);
};
