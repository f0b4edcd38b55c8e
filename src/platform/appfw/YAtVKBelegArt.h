#pragma once
#include "platform/appfw/IEnum.h"
#include "platform/appfw/YAtVKBelegArtWerte.h"

class Y_AtVKBelegArt final : public IEnum {
  Y_ENUM_BODY(Y_AtVKBelegArt, Y_AT_VKBELEGART, true)
  bool IsValidRechnung() const;          // Rechnung, AbZahlung, TeilRechnung, SchlussRechnung
  bool IsValidInTransferBeleg() const;   // the three Eingehende… kinds
  bool IsValidOutTransferBeleg() const;  // the three Ausgehende… kinds
  bool IsValidTransferBeleg() const { return IsValidInTransferBeleg() || IsValidOutTransferBeleg(); }
};
using Y_AtVKDokumentArt = Y_AtVKBelegArt;
