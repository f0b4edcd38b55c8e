#pragma once

// Modules that this small company does not have: production ("jobsvc"), its planning ("qorvsvc"), and letters and texts
// ("phrasesvc"). Each answers every question with "there is nothing", until the real one takes its place.
namespace Nebenmodule {
void Register();
}  // namespace Nebenmodule
