#pragma once
#include <cmath>

#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YStueckzahl.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YMenge.h"

// One line of a document can hold several pieces in its quantity: summed handles, or a dozen that was typed there. 1:
// the quantity is of another unit, or no whole number.
inline int YStueckInMenge(const Y_Menge& menge) {
  const double anzahl = menge.GetValue();
  const bool zaehlt = menge.GetEinheit() && menge.GetEinheit()->GetKid() == Y_EinheitId::Stueck;
  return zaehlt && YIsStueckZahl(anzahl) && anzahl == std::floor(anzahl) ? int(anzahl) : 1;
}

// Who asks how much there is of a line needs its quantity: its pieces do not tell, unless it is measured piece by
// piece.
inline bool YZaehltNachMenge(const IPosTabEntry& entry) {
  const IEinheit* const einheit = entry.GetMenge().GetEinheit();
  const bool inStueck = !einheit || einheit->GetKid() == Y_EinheitId::Stueck;
  return entry.IsSumZubehoerEntry() || entry.IsSumPosTabEntry() || YStueckInMenge(entry.GetMenge()) != 1 ||
         !(inStueck || entry.GetDaten().m_artikelMenge.GetVermassungsArt().MitBreite());
}
