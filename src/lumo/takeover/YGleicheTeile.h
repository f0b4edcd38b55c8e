#pragma once
#include <algorithm>
#include <vector>

// For each source the target with its article number, null: none is left. What came from the target has its id still:
// of two equal handles, the first may have gone there. The others go by their order. Targets without a source are left.
template <class Source, class Target>
std::vector<Target*> YFindGleiche(const std::vector<Source*>& sources, std::vector<Target*>& targets) {
  std::vector<Target*> gleiche(sources.size());
  for (const bool nachId : {true, false})
    for (std::size_t i = 0; i < sources.size(); ++i) {
      const auto match = std::ranges::find_if(targets, [&](const Target* target) {
        return target->GetArtikelNr() == sources[i]->GetArtikelNr() &&
               (!nachId || target->GetKid() == sources[i]->GetKid());
      });
      if (gleiche[i] || match == targets.end()) continue;
      gleiche[i] = *match;
      targets.erase(match);
    }
  return gleiche;
}

// Each source that has one, with its target
template <class Source, class Target>
std::vector<std::pair<Source*, Target*>> YFindPaare(const std::vector<Source*>& sources, std::vector<Target*> targets) {
  const std::vector<Target*> gleiche = YFindGleiche(sources, targets);
  std::vector<std::pair<Source*, Target*>> paare;
  for (std::size_t i = 0; i < sources.size(); ++i)
    if (gleiche[i]) paare.emplace_back(sources[i], gleiche[i]);
  return paare;
}
