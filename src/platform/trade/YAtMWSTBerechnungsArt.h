/*
 * Chooses how value-added tax is determined: ViaMandant, ViaGp, not at all or according to
 * paragraph 13.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_MWSTBERECHNUNGSART(V) \
  V(ViaMandant, IsBerechnungViaMandant, L"MWST_VIA_MANDANT", 1) \
  V(ViaGp, IsBerechnungViaGp, L"MWST_VIA_GP", 2) \
  V(OhneBerechnung, IsBerechnungOhneMwst, L"MWST_OHNE", 3) \
  V(NachParagraph13, IsBerechnungNachParagraph13, L"MWST_PARAGRAPH13", 4)
Y_ENUM(Y_AtMWSTBerechnungsArt, Y_AT_MWSTBERECHNUNGSART)
