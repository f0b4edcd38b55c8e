#include "platform/trade/YAtBelegUebernahmeStatus.h"

// Old documents had one status for everything: "BELEGSTATUS_ABGEWICKELT".
Y_AtBelegUebernahmeStatus Y_AtBelegUebernahmeStatus::ConvertFromBelegStatus(const Y_LStringW& text) {
  const std::wstring_view alt = text;
  Y_AtBelegUebernahmeStatus status = Erfasst();
  status.Set(L"UEBERNAHMESTATUS_" + Y_LStringW(alt.substr(alt.rfind(L'_') + 1)));
  return status;
}
