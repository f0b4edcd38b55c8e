/*
 * Builds the enumeration of errors in totals lines from one table, with a row for the line that
 * has none. The keys follow no single pattern, some beginning with SUMTABENTRYERROR and others
 * with YS_, so take them from the table and never compose them from the name.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// What can be wrong with a line of the totals table.
#define Y_AT_SUMTABENTRYERROR(V) \
  V(OhneError,                 IsOhneError,                 L"OK", 1) \
  V(AbsoluterAbschlag,         IsAbsoluterAbschlag,         L"SUMTABENTRYERRORABSOLTUERABSCHLAG", 2) \
  V(RabattProzentDifferent,    IsRabattProzentDifferent,    L"SUMTABENTRYERRORRABATTPROZENTDIFFERENT", 3) \
  V(KdRabFaehigePosMissing,    IsKdRabFaehigePosMissing,    L"SUMTABENTRYERRORKDRABFAEHIGEPOSMISSING", 4) \
  V(KdRabKdRabArtMismatch,     IsKdRabKdRabArtMismatch,     L"YS_KDRAB_INCOMPATIBLE_TO_KDRABART", 5) \
  V(ZuAbschlagNMwstNoMwstCalc, IsZuAbschlagNMwstNoMwstCalc, L"YS_ZUABSCHLAGNMWST_INCOMPATIBLE_TO_NOMWSTCALC", 6) \
  V(TeilRechnungNoMwstCalc,    IsTeilRechnungNoMwstCalc,    L"YS_TEILRECHNUNG_INCOMPATIBLE_TO_NOMWSTCALC", 7)
class Y_AtSumTabEntryError final : public IEnum {
  Y_ENUM_BODY(Y_AtSumTabEntryError, Y_AT_SUMTABENTRYERROR, false)
};
