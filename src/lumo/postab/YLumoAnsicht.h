#pragma once

// Whose side of an amount or a text: the company's own, or the business partner's, in his currency and language.
class Y_LumoAnsicht {
 public:
  constexpr Y_LumoAnsicht() = default;  // the partner's
  constexpr explicit Y_LumoAnsicht(bool mandant) : m_mandant(mandant) {}
  static constexpr Y_LumoAnsicht Mandant() { return Y_LumoAnsicht(true); }
  static constexpr Y_LumoAnsicht Gp() { return Y_LumoAnsicht(false); }
  constexpr bool IsMandantActive() const { return m_mandant; }
  constexpr Y_LumoAnsicht Andere() const { return Y_LumoAnsicht(!m_mandant); }
  constexpr bool operator==(const Y_LumoAnsicht&) const = default;

 private:
  bool m_mandant = false;
};
