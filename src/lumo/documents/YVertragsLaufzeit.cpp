/*
 * Computes the last days of a contract's term from its start date and its periods. The change
 * methods store a value and then reach ComputeEnden, so the two stored ends follow it. The end
 * with extensions depends on today, so it is worked out at each call and not stored.
 */
#include "lumo/documents/YVertragsLaufzeit.h"

void Y_VertragsLaufzeit::Init() {
  // The periods must be set before ChangeStart, which already computes the ends from them.
  m_Laufzeit = m_MindestLaufzeit = m_VerlaengerungsZeit = Y_ZeitraumDef(1, Y_AtZeitraum::Jahr());
  ChangeStart(Y_Date::GetCurrentDate());
}

// A month that lacks the day on which periods begin ends the period itself.
Y_Date Y_VertragsLaufzeit::GetLetzterTag(const Y_Date& folgeTag) const {
  // A start on the 15th leads to a following 15th, so the term ends on the 14th. A start on the
  // 31st can lead to 28 February, which is itself the last day.
  return folgeTag.GetDay() == GetSollTag() ? folgeTag.AddDays(-1) : folgeTag;
}

Y_Date Y_VertragsLaufzeit::ErmittleLaufzeitEndeGeplant() const {
  return GetLetzterTag(Y_DateHelper::AddZeitraum(m_StartDatum, m_Laufzeit, GetSollTag()));
}

X_Date Y_VertragsLaufzeit::ErmittleLaufzeitEndeMin() const {
  if (!m_hasMindestLaufzeit) return {};
  return GetLetzterTag(Y_DateHelper::AddZeitraum(m_StartDatum, m_MindestLaufzeit, GetSollTag()));
}

Y_Date Y_VertragsLaufzeit::ErmittleLaufzeitEndeInclVerlaengerung() const {
  // An extension of no months would never move the date past today, and the loop below would not
  // end.
  if (!m_autoVerlaengern || m_VerlaengerungsZeit.GetMonate() <= 0) return ErmittleLaufzeitEndeGeplant();
  const Y_Date heute = Y_Date::GetCurrentDate();
  Y_Date ende = Y_DateHelper::AddZeitraum(m_StartDatum, m_Laufzeit, GetSollTag());
  // One extension is always included, a further one as soon as it has begun.
  do ende = Y_DateHelper::AddZeitraum(ende, m_VerlaengerungsZeit, GetSollTag());
  while (ende.IsValid() && ende <= heute);
  // Until here the date is the first day after the term, hence "<=" above. Start 1 January 2020,
  // term and extension one year, today 1 January 2022: 2021, 2022, then 2023, which gives 31
  // December 2022.
  return GetLetzterTag(ende);
}

bool Y_VertragsLaufzeit::ComputeEnden() {
  m_mindestEnde = ErmittleLaufzeitEndeMin();
  m_ende = ErmittleLaufzeitEndeGeplant();
  return true;
}

bool Y_VertragsLaufzeit::ChangeStart(const Y_Date& start) {
  m_StartDatum = start;
  return ComputeEnden();
}

bool Y_VertragsLaufzeit::ChangeLaufzeit(const Y_ZeitraumDef& laufzeit) {
  m_Laufzeit = laufzeit;
  return ComputeEnden();
}

bool Y_VertragsLaufzeit::ChangeMindestLaufzeit(const Y_ZeitraumDef& laufzeit) {
  m_MindestLaufzeit = laufzeit;
  // The ends are compared, not the periods. A minimum of 24 months lifts a term of 12 to 24, but a
  // shorter one leaves the term alone.
  if (ErmittleLaufzeitEndeMin().GetValue() > ErmittleLaufzeitEndeGeplant()) m_Laufzeit = laufzeit;
  return ComputeEnden();
}

bool Y_VertragsLaufzeit::ToggleHasMindesLaufzeit(bool has) {
  m_hasMindestLaufzeit = has;
  // Switching on may lengthen the term, while switching off does not bring back the shorter one.
  return ChangeMindestLaufzeit(m_MindestLaufzeit);
}

void Y_VertragsLaufzeit::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"autoverlaengern", m_autoVerlaengern);
  f(L"hasminlaufzeit", m_hasMindestLaufzeit);
  f(L"startdatum", m_StartDatum);
  f(L"enddatumlaufzeit", m_ende);
  f(L"enddatumlaufzeitmin", m_mindestEnde);
  f(L"laufzeit", m_Laufzeit);
  f(L"laufzeitmin", m_MindestLaufzeit);
  f(L"laufzeitver", m_VerlaengerungsZeit);
}
