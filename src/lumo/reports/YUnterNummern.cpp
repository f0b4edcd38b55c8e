#include "lumo/reports/YUnterNummern.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"

Y_LStringW Y_UnterNummern::BuildPositionsNr(const IPosTabEntry& entry) {
  const auto nummer = [&](const Y_LStringW& key, auto... zaehler) {
    return YTextOf(key, {m_position, MakeString(zaehler)...});
  };
  if (entry.IsPosExtension()) return nummer(L"BESTELLDRUCK_POSNR_ZUSCHLAG", ++m_extensionCount);
  if (entry.IsFolgeZubehoer()) return nummer(L"BESTELLDRUCK_POSNR_FOLGEZUBEHOER", m_accessoryCount, ++m_followUpCount);
  m_followUpCount = 0;
  if (entry.IsZubehoer()) return nummer(L"BESTELLDRUCK_POSNR_ZUBEHOER", ++m_accessoryCount);
  m_extensionCount = m_accessoryCount = 0;
  return m_position = entry.GetPosNbr().ToString();
}
