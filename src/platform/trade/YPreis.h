#pragma once
#include "platform/core/YCurrency.h"
#include "platform/fwd.h"

// An amount of money in a currency. Every computed number (an amount times a rate, a quantity, a factor) is a double
// until it goes into a price, and is rounded there, once. With a rounder a price lies on the grid of the currency,
// without one it keeps four places. What is no amount becomes zero and is reported to the active error handler.
class Y_Preis {
 public:
  Y_Preis();                                         // zero, no currency, no rounder
  Y_Preis(double wert, const Y_Waehrung* waehrung);  // with the currency's own rounder
  Y_Preis(Y_Currency wert, const Y_Waehrung* waehrung);
  Y_Preis(double wert, const Y_Waehrung* waehrung, const IRunder* runder);
  Y_Preis(Y_Currency wert, const Y_Waehrung* waehrung, const IRunder* runder);

  void SetWaehrung(const Y_Waehrung* waehrung);                 // amount and rounder stay
  void SetRunder(const IRunder* runder) { m_runder = runder; }  // the amount stays; rounds from the next SetValue on
  void SetValue(double wert);
  void SetValue(Y_Currency wert);
  void SetValue(const Y_Preis& preis) { SetValue(preis.m_wert); }  // the amount only
  void SetZeroValue() { m_wert = Y_Currency(); }

  Y_Currency GetValue() const { return m_wert; }
  operator Y_Currency() const;
  double ToDouble() const { return m_wert.ToDouble(); }
  bool IsZeroValue() const;
  Y_LStringW ToString() const;

  Y_Preis& operator+=(Y_Currency betrag);  // SetValue(GetValue() + betrag)
  Y_Preis operator*(int anzahl) const;     // exact; same currency and rounder
  Y_Preis operator/(int anzahl) const;     // rounded once; by 0: zero
  template <std::floating_point F>
  Y_Preis operator*(F) const = delete;  // would cut 1.5 to 1
  template <std::floating_point F>
  Y_Preis operator/(F) const = delete;
  Y_ARCHIVE_OPS  // the amount only, unrounded; currency and rounder stay

 private:
  Y_Currency m_wert;
  const Y_WaehrungsDaten* m_waehrung = nullptr;  // not the Y_Waehrung: that goes with its document
  const IRunder* m_runder = nullptr;
};
Y_Currency operator+(const Y_Preis& a, const Y_Preis& b);  // exact
Y_Currency operator-(const Y_Preis& a, const Y_Preis& b);  // exact
bool operator==(const Y_Preis& a, const Y_Preis& b);       // the amounts; callers compare within one view
std::strong_ordering operator<=>(const Y_Preis& a, const Y_Preis& b);
