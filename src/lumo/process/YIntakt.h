#pragma once
#include <functional>

#include "lumo/fwd.h"
#include "platform/fwd.h"

// A document of which only a part could be read is there to be looked at. Nothing is made from it: no print, no export,
// no copy, no successor. Only single positions can be rescued from it, by copying them. A copy that has its id and its
// process counts as the document itself. A down payment by positions is whole only when its order is.
bool YIsIntakt(const IBeleg& beleg, Y_Error& error);
bool YIsIntakt(const IBeleg& beleg);  // tells the active error handler

// A process of which only a part could be read, or that a newer version has written, may lack its documents and its
// customer. Nobody is told that it has none.
bool YIsIntakt(const Y_VkVorgang& vorgang, Y_Error& error);
bool YIsIntakt(const Y_VkVorgang& vorgang);  // tells the active error handler

// Its reference and its predecessor. The document takes a damaged one for absent, so ask first where nobody would see.
bool YHatIntakteBezuege(const IBeleg& beleg, Y_Error& error);

// All data for other systems are made in here: from a whole document and whole answers of the other modules, or not at
// all. What somebody looks at, print and reports, asks only YIsIntakt.
bool YExport(const IBeleg& beleg, Y_Error& error, const std::function<bool()>& work);
bool YExportMitSummen(const IBeleg& beleg, Y_Error& error, const std::function<bool()>& work);  // what names its totals
