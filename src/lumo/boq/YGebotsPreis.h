#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YCurrency.h"

// What the bid asks for an entry: less its share of what is taken off the sections above it, and for a part, of the
// item that was split. The shares add up to the bid. What does not count there costs what it says.
Y_Currency YGetGebotsPreis(const ILvTabEntry& entry, Y_LumoAnsicht ansicht);
