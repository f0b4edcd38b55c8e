#pragma once
#include "platform/core/YLStringW.h"

// The surcharge factors of one attachment among those that share an id. They share the factors of each article number
// in equal runs: of four, the first two belong to the first of two attachments.
template <class Entry>
class Y_AnbauAnteil {
 public:
  void AddAnbau(bool gesucht) {
    if (gesucht) m_platz = m_anbauten;
    ++m_anbauten;
  }
  void AddZuschlag(Entry* zuschlag) { m_nachNummer[zuschlag->GetArtikelNr()].push_back(zuschlag); }
  std::vector<Entry*> Get() const {  // without any attachment all of them
    std::vector<Entry*> eigene;
    for (const auto& [nummer, zuschlaege] : m_nachNummer)
      for (std::size_t i = 0; i < zuschlaege.size(); ++i)
        if (i * m_anbauten / std::max(zuschlaege.size(), m_anbauten) == m_platz) eigene.push_back(zuschlaege[i]);
    return eigene;
  }

 private:
  std::size_t m_anbauten = 0, m_platz = 0;
  std::map<Y_LStringW, std::vector<Entry*>> m_nachNummer;
};
