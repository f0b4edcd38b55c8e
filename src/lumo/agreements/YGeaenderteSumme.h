#pragma once
#include "lumo/fwd.h"
#include "platform/fwd.h"

// No invoice will ask for another sum once all of an order is billed. Who changes that in any way, its VAT as a whole,
// say, hears that it is billed already, unless he has heard something else about the change.
void YCheckGeaenderteSumme(const IBeleg& auftrag);
void YNoteBerechneteSumme(const IBeleg& beleg);  // with the last of its windows, or when it has been read
// All was billed when it was noted, and the order comes to the same: whatever has changed has cost nobody anything.
bool YHatNochBerechneteSumme(const IBeleg& auftrag);

// The one way to tell him something else about it
void YReportBerechnetes(const IBeleg& auftrag, const Y_LStringW& hinweis, const Y_StringParam_List& params);
Y_LStringW YGetNameAllerPositionen(const IBeleg& auftrag);  // who changes 800 windows at once does not read 800 names
