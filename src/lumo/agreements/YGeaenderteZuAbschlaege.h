#pragma once
#include "lumo/fwd.h"

// What the user hears who changes the discounts, surcharges and freight of an order after they were billed.

// Who takes one out hears which invoice has it already, since none gives it back. False: nobody has to hear.
bool YCheckBerechnetesEntfernt(const ISumTabEntry& zeile, const IBeleg& beleg);
// So does who changes one. Who gives a new one when all is billed hears that no invoice will have it.
void YCheckGeaenderteZuAbschlaege(const IBeleg& beleg);
// And who deletes an invoice or a contract that has given its goods back: the freight, say, is in none then.
void YCheckFestbetraegeGeloescht(const IBeleg& leerer);
