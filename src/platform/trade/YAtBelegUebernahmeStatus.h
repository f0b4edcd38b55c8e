/*
 * Tells how far a document has been taken over: recorded, partly taken over or settled. It is a
 * class of its own to hold the conversion from old statuses.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_BELEGUEBERNAHMESTATUS(V) \
  V(Erfasst, IsErfasst, L"UEBERNAHMESTATUS_ERFASST", 1) \
  V(TeilUebernommen, IsTeilUebernommen, L"UEBERNAHMESTATUS_TEILUEBERNOMMEN", 2) \
  V(Abgewickelt, IsAbgewickelt, L"UEBERNAHMESTATUS_ABGEWICKELT", 3)
class Y_AtBelegUebernahmeStatus final : public IEnum {
  Y_ENUM_BODY(Y_AtBelegUebernahmeStatus, Y_AT_BELEGUEBERNAHMESTATUS, true)
  static Y_AtBelegUebernahmeStatus ConvertFromBelegStatus(const Y_LStringW& text);
};
