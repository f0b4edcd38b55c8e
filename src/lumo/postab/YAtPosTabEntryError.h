/*
 * Builds the enumeration of entry errors from one table, in which a row ties a name to its
 * question, its message key and its number. Being without error is a row of its own, so it is a
 * value like the others and has a key, too.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// What can be wrong with an entry. The keys are those of the messages.
#define Y_AT_POSTABENTRYERROR(V) \
  V(OhneError,           IsOhneError,           L"OK", 1) \
  V(PosNbrLength,        IsPosNbrLength,        L"ERF_ERR_POSNBRLENGTH", 2) \
  V(KalkSchemaMissing,   IsKalkSchemaMissing,   L"ERF_ERR_KALKSCHEMA_MISSING", 3) \
  V(MassOutOfRange,      IsMassOutOfRange,      L"ERF_ERR_MASS_OUT_OF_RANGE", 4) \
  V(SumPosTabEntryRef,   IsSumPosTabEntryRef,   L"ERF_ERR_SUMPOSTABENTRY_REF", 5) \
  V(SumZubehoerEntryRef, IsSumZubehoerEntryRef, L"ERF_ERR_SUMZUBEHOERENTRY_REF", 6) \
  V(AlternativenRef,     IsAlternativenRef,     L"ERF_ERR_ALTERNATIVEN_REF", 7)
class Y_AtPosTabEntryError final : public IEnum {
  Y_ENUM_BODY(Y_AtPosTabEntryError, Y_AT_POSTABENTRYERROR, false)
};
