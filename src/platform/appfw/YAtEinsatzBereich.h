/*
 * Defines four places of use, two for windows and two for outer doors, with the database numbers 1
 * to 4 and 0 for no value.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_EINSATZBEREICH(V) \
  V(FensterMittenbereich, IsFensterMittenbereich, L"EINSATZBEREICH_FENSTERMITTE", 1) \
  V(FensterRandbereich, IsFensterRandbereich, L"EINSATZBEREICH_FENSTERRAND", 2) \
  V(AussenTuerGeschuetzterBereich, IsAussenTuerGeschuetzterBereich, L"EINSATZBEREICH_TUERGESCHUETZT", 3) \
  V(AussenTuerUngeschuetzterBereich, IsAussenTuerUngeschuetzterBereich, L"EINSATZBEREICH_TUERUNGESCHUETZT", 4)
Y_ENUM(Y_AtEinsatzBereich, Y_AT_EINSATZBEREICH)
