#pragma once
#include <functional>

#include "lumo/fwd.h"

// Runs work that throws its new entries away when it fails, and answers what it answers. The records that the technique
// module has duplicated or imported for them meanwhile are then deleted there, since nothing names them any more. Such
// work may be a step of another, which can still fail later.
bool YOhneVerwaisteSaetze(const std::function<bool()>& arbeit);
// The copy that takes the place of a line comes from another document, and names the records of that one: it gets its
// own, but for those that the line had already. False: there are none for it, which is reported.
bool YGiveEigeneSaetze(IPositionEntry& neue, IPositionEntry& bisherige);
