/*
 * Tells which dimensions a kind of measurement includes by searching its key for their short
 * forms.
 */
#include "platform/calc/YAtVermassungsArt.h"

namespace {
bool Holds(const Y_AtVermassungsArt& art, std::wstring_view mass) {  // the keys are made of the dimensions
  // Full words match too: ARTMASSE_BREITE holds BRE. The prefix ARTMASSE_ holds none of the four.
  return std::wstring_view(art.Get()).find(mass) != std::wstring_view::npos;
}
}  // namespace

bool Y_AtVermassungsArt::MitAnzahl() const { return Holds(*this, L"ANZ"); }
bool Y_AtVermassungsArt::MitBreite() const { return Holds(*this, L"BRE"); }
bool Y_AtVermassungsArt::MitHoehe() const { return Holds(*this, L"HOE"); }
bool Y_AtVermassungsArt::MitTiefe() const { return Holds(*this, L"TIE"); }
