/*
 * Chooses the rounding rule once, at construction, and passes each amount through a price that
 * applies this rule.
 */
#include "platform/calc/YBetragsRunder.h"

#include "platform/trade/IRunder.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

Y_BetragsRunder::Y_BetragsRunder(const Y_Waehrung* waehrung)
    : m_runder(waehrung ? waehrung->GetRunder() : Y_RunderAufNkStellen::Get(2)) {}

Y_Currency Y_BetragsRunder::Runde(double betrag) const { return Y_Preis(betrag, nullptr, m_runder).GetValue(); }
