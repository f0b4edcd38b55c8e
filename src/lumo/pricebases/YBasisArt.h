#pragma once
#include <memory>

#include "platform/trade/YWaehrung.h"

// In the formulas that a user types
inline wchar_t YGetDecSeparator(const Y_Waehrung* waehrung) {
  return waehrung ? waehrung->GetDecimalSeparator() : L'.';
}

// The copies of each kind of price basis (IBasis is IPreisBasis) and of evaluation (IAuswerteBasis) that can be
// created. They keep the currency that they are made for.
#define Y_BASIS_KOPIEN(IBasis, Art)                                                             \
  std::unique_ptr<IBasis> Clone(const Y_Waehrung* waehrung) const override {                    \
    return std::make_unique<Y_##Art>(waehrung);                                                 \
  }                                                                                             \
  std::unique_ptr<IBasis> CreateCopy(const Y_Waehrung* waehrung) const override {               \
    auto kopie = Clone(waehrung ? waehrung : m_waehrung);                                       \
    kopie->CopyFrom(this);                                                                      \
    return kopie;                                                                               \
  }                                                                                             \
  bool CopyFrom(const IBasis* other) override {                                                 \
    const Y_##Art* const quelle = other ? other->Get##Art() : nullptr;                          \
    if (!quelle) return false;                                                                  \
    const Y_Waehrung* const eigene = m_waehrung;                                                \
    *this = *quelle;                                                                            \
    SetWaehrung(eigene);                                                                        \
    return true;                                                                                \
  }
