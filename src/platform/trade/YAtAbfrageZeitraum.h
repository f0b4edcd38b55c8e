/*
 * Declares the span of a query: a year or a month.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_ABFRAGEZEITRAUM(V) \
  V(Jahr, IsJahr, L"ABFRAGE_JAHR", 1) \
  V(Monat, IsMonat, L"ABFRAGE_MONAT", 2)
Y_ENUM(Y_AtAbfrageZeitraum, Y_AT_ABFRAGEZEITRAUM)
