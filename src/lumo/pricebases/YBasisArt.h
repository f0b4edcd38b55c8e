#pragma once
#include <memory>

// What each kind of price basis (IBasis is IPreisBasis) and of evaluation (IAuswerteBasis) that can be created has:
// Y_BASIS_ART its kind test and casts, Y_BASIS_KOPIEN its copies. Those keep the currency that they are made for.
#define Y_BASIS_ART(Art)                                                                        \
  bool Is##Art() const override { return true; }                                                \
  const Y_##Art* Get##Art() const override { return this; }                                     \
  Y_##Art* Get##Art() override { return this; }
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
