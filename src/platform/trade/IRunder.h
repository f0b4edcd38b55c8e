#pragma once
#include "platform/core/YObject.h"
#include "platform/fwd.h"

// Rounds half away from zero, on the decimal number that a double stands for: 1.005 becomes 1.01.
class IRunder : public IObject {
  Y_CLASS(IRunder)
  virtual bool Runde(double& wert) const = 0;        // in place; false, value kept: not a finite number
  virtual bool Runde(Y_Currency& betrag) const = 0;  // in place, exact (whole ten-thousandths); true
};
class Y_RunderAufNkStellen final : public IRunder {
  Y_CLASS(Y_RunderAufNkStellen)
  explicit Y_RunderAufNkStellen(int nkStellen, int schritt = 1);  // (2, 5): multiples of 0.05
  static const IRunder* Get(int nkStellen);                       // a shared one, which lives as long as the process
  bool Runde(double& wert) const override;
  bool Runde(Y_Currency& betrag) const override;

 private:
  double m_zehnerPotenz;
  double m_schritt;
  std::int64_t m_raster;  // the step in ten-thousandths
};
