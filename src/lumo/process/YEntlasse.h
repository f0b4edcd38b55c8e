#pragma once
#include <memory>

// While the host is called, it or the user may replace what the caller works on: a document that is reloaded, or its
// positions. The caller goes on with that afterwards, so it stays alive until a process is reloaded outside of any such
// call.
void YEntlasse(std::shared_ptr<void> ersetztes);
void YVergissEntlassene();  // nothing happens during such a call
