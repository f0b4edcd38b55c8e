#pragma once
#include <algorithm>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/core/YID.h"

// What the copy of a whole table remembers, as Y_StatusBeiKopie does for a line. The copies of one editor share it.
template <class Status>
class Y_TabelleBeiKopie {
 public:
  void Remember(const Y_TabelleBeiKopie& quelle, const auto& tabelle) {
    m_vorher = quelle.m_vorher ? quelle.m_vorher : std::make_shared<Staende>(GetStaende(tabelle));
  }

  // The copy becomes the original. A line that it does not have, as it is new or was removed, stays with the pieces
  // that were sold or taken over since: add answers its copy, or null. A line whose pieces are all gone is removed.
  template <class Tab>
  void PutBack(Tab& kopie, const Tab& bisher, const auto& add, const auto& remove) {
    const auto vorher = std::exchange(m_vorher, nullptr);
    if (!vorher) return;
    const Status leer;
    const Staende jetzt = GetStaende(bisher);
    Staende bearbeitet = GetStaende(kopie);
    const auto zeilen = std::vector(kopie.begin(), kopie.end());

    std::vector<const Status*> hinzugekommene;
    for (const auto* zeile : bisher) {
      const auto stand = jetzt.find(zeile->GetKid());
      if (stand == jetzt.end() || bearbeitet.contains(stand->first)) continue;
      const auto alt = vorher->find(stand->first);
      auto rest = stand->second.CreateStateAfterBearbeitung(alt == vorher->end() ? leer : alt->second, leer);
      if (rest->IsLeer()) continue;
      auto* const neue = add(*zeile);
      if (neue && neue->SetState(std::move(rest))) hinzugekommene.push_back(neue->GetPosState());
    }
    const auto istAnderswo = [&](const auto& stueck) {
      return std::ranges::any_of(hinzugekommene, [&](const auto* status) { return status->FindStueck(stueck); });
    };
    for (auto* zeile : zeilen) {
      const auto alt = vorher->find(zeile->GetKid());
      const auto stand = jetzt.find(zeile->GetKid());
      const bool gegangen = stand == jetzt.end();
      if (alt == vorher->end() || !zeile->GetPosState() || (!gegangen && stand->second == alt->second)) continue;
      auto status = (gegangen ? leer : stand->second)
                        .CreateStateAfterBearbeitung(alt->second, *zeile->GetPosState(), istAnderswo);
      if (gegangen && status->IsLeer() && !zeile->GetPosState()->IsLeer()) remove(zeile->GetKid());
      else zeile->SetState(std::move(status));
    }
    vorher->merge(bearbeitet);  // the editor may put back another copy
  }

 private:
  using Staende = std::unordered_map<Y_ID, Status>;
  static Staende GetStaende(const auto& tabelle) {
    Staende staende;
    for (const auto* zeile : tabelle)
      if (const Status* const status = zeile->GetPosState()) staende.try_emplace(zeile->GetKid(), *status);
    return staende;
  }

  std::shared_ptr<Staende> m_vorher;
};
