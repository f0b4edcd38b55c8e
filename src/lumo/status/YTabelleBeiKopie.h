#pragma once
#include <memory>
#include <ranges>
#include <unordered_map>
#include <vector>

#include "platform/core/YID.h"

// What the copy of a whole table remembers, as Y_StatusBeiKopie does for a line. The copies of one editor share it.
template <class Status>
class Y_TabelleBeiKopie {
 public:
  void Remember(const Y_TabelleBeiKopie& quelle, const auto& tabelle) {
    m_vorher = quelle.m_vorher ? quelle.m_vorher : std::make_shared<const Staende>(GetStaende(tabelle));
  }

  // The copy becomes the original. A line that it does not have, as it is new or was removed, stays with the pieces
  // that were sold or taken over since: add answers its copy, or null. A line whose pieces are all gone is removed.
  template <class Tab>
  void PutBack(Tab& kopie, const Tab& bisher, const auto& add, const auto& remove) {
    const auto vorher = std::exchange(m_vorher, nullptr);
    const Staende original = GetStaende(bisher), kopiert = GetStaende(kopie);
    if (!vorher || original == *vorher) return;
    Staende alt = *vorher, jetzt = original, bearbeitet = kopiert;
    Status::PlaceStuecke(alt, jetzt, bearbeitet);
    const auto createStatus = [&](const Y_ID& kid) {
      return jetzt[kid].CreateStateAfterBearbeitung(alt[kid], bearbeitet[kid]);
    };
    const auto warLeer = [](const Staende& staende, const Y_ID& kid) {
      const auto stand = staende.find(kid);
      return stand != staende.end() && stand->second.IsLeer();
    };

    const auto zeilen = std::vector(kopie.begin(), kopie.end());
    for (const auto* zeile : bisher) {
      if (!zeile->GetPosState() || kopiert.contains(zeile->GetKid())) continue;
      auto status = createStatus(zeile->GetKid());
      if (status->IsLeer()) continue;
      if (auto* const neue = add(*zeile)) neue->SetState(std::move(status));
    }
    for (auto* zeile : zeilen | std::views::reverse) {  // removing from the end is quick
      const Y_ID kid = zeile->GetKid();
      if (!zeile->GetPosState()) continue;
      auto status = createStatus(kid);
      if (status->IsLeer() && !warLeer(kopiert, kid) && !warLeer(original, kid)) remove(kid);
      else if (!(*status == *zeile->GetPosState())) zeile->SetState(std::move(status));
    }
  }

 private:
  using Staende = std::unordered_map<Y_ID, Status>;
  static Staende GetStaende(const auto& tabelle) {
    Staende staende;
    for (const auto* zeile : tabelle)
      if (const Status* const status = zeile->GetPosState()) staende.try_emplace(zeile->GetKid(), *status);
    return staende;
  }

  std::shared_ptr<const Staende> m_vorher;
};
