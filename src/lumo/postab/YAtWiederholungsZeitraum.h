/*
 * Builds the enumeration of billing rhythms from one table and relates a value to periods of time.
 * The order of the rows counts: the months of a value are looked up by its row, so a row added or
 * moved here needs the same change in s_monate.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// How often a contract is billed.
#define Y_AT_WIEDERHOLUNGSZEITRAUM(V) \
  V(Monatlich,     IsMonatlich,     L"WIEDERHOLUNG_MONATLICH", 1) \
  V(JeQuartal,     IsJeQuartal,     L"WIEDERHOLUNG_JE_QUARTAL", 2) \
  V(Halbjaehrlich, IsHalbjaehrlich, L"WIEDERHOLUNG_HALBJAEHRLICH", 3) \
  V(Jaehrlich,     IsJaehrlich,     L"WIEDERHOLUNG_JAEHRLICH", 4)
class Y_AtWiederholungsZeitraum final : public IEnum {
  Y_ENUM_BODY(Y_AtWiederholungsZeitraum, Y_AT_WIEDERHOLUNGSZEITRAUM, true)
  // The same questions to a key.
  static bool IsMonatlich(const Y_LStringW& key) { return Self(key).IsMonatlich(); }
  static bool IsJeQuartal(const Y_LStringW& key) { return Self(key).IsJeQuartal(); }
  static bool IsHalbjaehrlich(const Y_LStringW& key) { return Self(key).IsHalbjaehrlich(); }
  static bool IsJaehrlich(const Y_LStringW& key) { return Self(key).IsJaehrlich(); }
  Y_ZeitraumDef GetAbrechnungsIntervall() const;  // 0 months without a value
  // Periods in years always pass; months must divide evenly, so JeQuartal accepts 6 but not 4 (4 %
  // 3 = 1).
  bool IsVielfaches(const Y_ZeitraumDef& zeitraum) const;
};
