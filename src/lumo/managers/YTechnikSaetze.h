#pragma once
#include <functional>

// Runs work that throws its new entries away when it fails, and answers what it answers. The records that the technique
// module has duplicated or imported for them meanwhile are then deleted there, since nothing names them any more. Such
// work may be a step of another, which can still fail later.
bool YOhneVerwaisteSaetze(const std::function<bool()>& arbeit);
