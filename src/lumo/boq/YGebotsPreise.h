#pragma once
#include <unordered_map>

#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"

struct Y_GebotsPreis {
  Y_Currency Betrag;
  bool FuerEines = false;  // nobody has said how many: it is the price of one, and does not count in the bid
};

// What the bid asks for each entry, by its id: less its share of what is taken off the sections above it, and for a
// part, of the item that was split. The shares add up to the bid. An alternative, or what is on demand, does not count
// there. It costs what it says, less the percentages above it. So does one unit.
std::unordered_map<Y_ID, Y_GebotsPreis> YGetGebotsPreise(const Y_LvTab& table, Y_LumoAnsicht ansicht);
