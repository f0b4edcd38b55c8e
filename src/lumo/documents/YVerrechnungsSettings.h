#pragma once
#include "platform/core/YRecord.h"

// How a discount or a difference is spread over the prices of the positions. At first it has no mode.
class Y_VerrechnungsSettings : public Y_Record {
  Y_RECORD(Y_VerrechnungsSettings)
  void Reset() { *this = {}; }
  bool UsePercentageMode() const { return m_mode == Mode::Percentage; }
  bool UseAbsolutMode() const { return m_mode == Mode::Absolut; }
  void SetPercentageMode() { m_mode = Mode::Percentage; }
  void SetAbsolutMode() { m_mode = Mode::Absolut; }
  bool WithAlternativen() const { return m_withAlternativen; }
  bool WithoutAlternativen() const { return !m_withAlternativen; }
  void SetWithAlternativen(bool with) { m_withAlternativen = with; }

 private:
  enum class Mode { None = 0, Percentage = 1, Absolut = 2 } m_mode = Mode::None;
  bool m_withAlternativen = false;
};
