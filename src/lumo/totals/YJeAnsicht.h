#pragma once
#include <array>

#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YLStringW.h"

// What is held twice, for the business partner and for the company. A step is written once and run for each view.
template <class T>
struct Y_JeAnsicht {
  T Gp{}, Mandant{};
  T& operator[](Y_LumoAnsicht ansicht) { return ansicht.IsMandantActive() ? Mandant : Gp; }
  const T& operator[](Y_LumoAnsicht ansicht) const { return ansicht.IsMandantActive() ? Mandant : Gp; }
  bool operator==(const Y_JeAnsicht&) const = default;
};
inline constexpr std::array<Y_LumoAnsicht, 2> y_beideAnsichten{Y_LumoAnsicht::Mandant(), Y_LumoAnsicht::Gp()};

// In exchange items the partner's values come first, and their keys begin with "gp".
inline constexpr std::array<Y_LumoAnsicht, 2> y_gpZuerst{Y_LumoAnsicht::Gp(), Y_LumoAnsicht::Mandant()};
inline Y_LStringW YKey(Y_LumoAnsicht ansicht, const Y_LStringW& key) {
  return ansicht.IsMandantActive() ? key : L"gp" + key;
}

template <class Frage>
auto YJeAnsicht(Frage frage) {  // what it answers for each view
  using Antwort = std::decay_t<std::invoke_result_t<Frage, Y_LumoAnsicht>>;
  return Y_JeAnsicht<Antwort>{frage(Y_LumoAnsicht::Gp()), frage(Y_LumoAnsicht::Mandant())};
}
