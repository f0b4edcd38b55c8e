#pragma once
#include <functional>
#include <random>
#include <string>
#include <vector>

// Damages each sample in count ways and hands every result to take: cut short, with pieces changed, doubled, moved or
// taken from another sample, with bits flipped and numbers that claim too much. The same ones in every run, so that a
// failure comes back.
inline void ForEachMutation(const std::vector<std::string>& samples, int count,
                            const std::function<void(const std::string&)>& take) {
  std::mt19937 random(4711);
  const auto below = [&](std::size_t limit) { return limit ? random() % limit : 0; };
  for (const std::string& sample : samples) {
    for (int i = 0; i < count; ++i) {
      std::string text = sample;
      for (std::size_t changes = 1 + below(4); changes > 0; --changes) {
        const std::size_t from = below(text.size()), length = below(std::min<std::size_t>(text.size() - from, 40));
        const std::string& other = samples[below(samples.size())];
        switch (below(8)) {
          case 0: text.resize(from); break;
          case 1:
            if (!text.empty()) text[from] = char(random());
            break;
          case 2: text.erase(from, length); break;
          case 3: text.insert(below(text.size()), text.substr(from, length)); break;
          case 4: text.insert(from, other.substr(below(other.size()), length)); break;
          case 5: text.insert(from, std::to_string(random())); break;
          case 6:
            if (!text.empty()) text[from] = char(text[from] ^ 1 << below(8));
            break;
          case 7: text.replace(from, 4, "\xFF\xFF\xFF\x7F"); break;
        }
      }
      take(text);
    }
  }
}
