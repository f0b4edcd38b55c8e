#pragma once
#include <memory>

// While a module is asked, it or the user may replace what the question is about: a document that is reloaded, or its
// positions. Who has asked goes on with that afterwards, so it stays alive until a process is reloaded while no module
// is asked.
void YEntlasse(std::shared_ptr<void> ersetztes);
void YVergissEntlassene();  // nothing happens while a module is asked
