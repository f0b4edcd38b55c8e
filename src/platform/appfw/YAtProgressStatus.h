/*
 * Defines three stages; a default object has none of them, so IstOhne is false for it.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// How far follow-up work is
#define Y_AT_PROGRESSSTATUS(V) \
  V(Ohne, IstOhne, L"PROGRESSSTATUS_OHNE", 1) \
  V(Teilweise, IstTeilweise, L"PROGRESSSTATUS_TEILWEISE", 2) \
  V(Fertig, IstFertig, L"PROGRESSSTATUS_FERTIG", 3)
Y_ENUM(Y_AtProgressStatus, Y_AT_PROGRESSSTATUS)
