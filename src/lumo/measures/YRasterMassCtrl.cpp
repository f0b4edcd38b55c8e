/*
 * Fits a quantity to an ascending raster of permitted values. LookUpRaster checks the limits first
 * and then moves the value to a raster value as the access kind demands. A refused value stays
 * unchanged and the reason goes to m_hint, while m_error receives an access kind that cannot be
 * used.
 */
#include "lumo/measures/YRasterMassCtrl.h"

#include <cmath>

#include "platform/core/YDouble.h"
#include "platform/trade/YMenge.h"

namespace {
int Compare(double raster, double wert) {  // below 0: the raster value is smaller
  return AreDoublesEqual(raster, wert) ? 0 : raster < wert ? -1 : 1;
}
// Compared in whole thousandths; the middle goes up.
double GetNearest(double unten, double oben, double wert) {
  // A product that lies a rounding error below a whole number is lifted to it, since trunc alone
  // would lose a thousandth. Between 10 and 20, 15 goes to 20, but 14.9996 is cut to 14999
  // thousandths and goes to 10.
  const auto tausendstel = [](double zahl) {
    const double genau = zahl * 1000, ganz = std::round(genau);
    return AreDoublesEqual(genau, ganz) ? ganz : std::trunc(genau);
  };
  const double tief = tausendstel(unten);
  return tief + (tausendstel(oben) - tief) * 0.5 <= tausendstel(wert) ? oben : unten;
}
Y_LStringW ToText(const Y_Real_Array<double>& raster) {
  Y_String_Array texte;
  for (const double wert : raster) texte.AddTail(MakeString(wert, 2));
  return TokenListToString(texte, L" ");
}
}  // namespace

// "Last" needs a raster value below and "next" one above, so each switches on the matching limit.
// Afterwards a set limit flag implies a raster that is not empty, which CheckLimits relies on for
// front and back.
Y_RasterMassCtrl::Y_RasterMassCtrl(const Y_AtMassZugriff& zugriff, bool checkMinimum, bool checkMaximum,
                                   const Y_Real_Array<double>& raster)
    : m_zugriff(zugriff),
      m_checkMinimum(checkMinimum || zugriff.IstLastRaster()),
      m_checkMaximum(checkMaximum || zugriff.IstNextRaster()),
      m_raster(raster) {
  if (!raster.IsEmpty() || !(m_checkMinimum || m_checkMaximum || zugriff.IstExakt())) return;
  m_zugriff = Y_AtMassZugriff::None();  // nothing to keep a value to. "Nearest" stays: it needs one
  m_checkMinimum = m_checkMaximum = false;
}

// angepasst is written only on success; it is false for a value out of range, which was not moved.
bool Y_RasterMassCtrl::LookUpRaster(Y_Menge& menge, bool& angepasst, bool& outOfRange) {
  const double alt = menge.GetValue();
  if (!LookUpRaster(menge, outOfRange)) return false;
  angepasst = !AreDoublesEqual(menge.GetValue(), alt);
  return true;
}

// Out of range is a result, not a failure: the return value is still true, so callers must look at
// outOfRange as well.
bool Y_RasterMassCtrl::LookUpRaster(Y_Menge& menge, bool& outOfRange) {
  outOfRange = !CheckLimits(menge);
  if (outOfRange) return true;
  if (m_zugriff.IsEmpty()) {
    m_error.AddTailErrKey(L"ERR_INTERNAL");
    m_error.AddTailDetailError(L"Y_RasterMassCtrl::CreateLookUpCtrl - unbekannte MassZugriffsArt: " + m_zugriff.Get());
    return false;
  }
  outOfRange = !LookUp(menge);
  return true;
}

bool Y_RasterMassCtrl::LookUpRaster(Y_Menge& menge) {
  bool outOfRange = false;
  return LookUpRaster(menge, outOfRange);
}

bool Y_RasterMassCtrl::CheckLimits(const Y_Menge& menge) {
  const auto refuse = [&](const Y_LStringW& key, double grenze) {
    return YFail(m_hint, key, {menge.ToString(), Y_Menge(grenze, menge.GetEinheit()).ToString()});
  };
  if (m_checkMinimum && Compare(m_raster.front(), menge.GetValue()) > 0)
    return refuse(L"RASTERMASS_CTRL_ERR_OUTOF_LOWER_RANGE", m_raster.front());
  if (m_checkMaximum && Compare(m_raster.back(), menge.GetValue()) < 0)
    return refuse(L"RASTERMASS_CTRL_ERR_OUTOF_HIGHER_RANGE", m_raster.back());
  return true;
}

bool Y_RasterMassCtrl::LookUp(Y_Menge& menge) {
  if (m_zugriff.IstNone()) return true;
  const auto refuse = [&](const Y_LStringW& key, const Y_StringParam_List& params) {
    m_hint.AddTailErrKey(L"RASTERMASS_CTRL_ERR_VALUE_INVALID");
    m_hint.AddTailDetailErrKey(key, params);
    return false;
  };
  if (m_raster.IsEmpty()) return refuse(L"RASTERMASS_CTRL_ERR_KEYLIST_EMPTY", {});
  const double wert = menge.GetValue();
  // Finds the first raster value that is not smaller, which requires ascending order. With 10, 20,
  // 30 and the value 14 that is 20: "next" takes 20, "last" and "nearest" take 10, and "exact"
  // refuses. If no limit refused them, 5 becomes 10 and 35 becomes 30.
  const auto oben =
      std::partition_point(m_raster.begin(), m_raster.end(), [&](double raster) { return Compare(raster, wert) < 0; });
  const bool getroffen = oben != m_raster.end() && Compare(*oben, wert) == 0;
  if (m_zugriff.IstExakt() && !getroffen)
    return refuse(L"RASTERMASS_CTRL_ERR_RASTER_NOT_FOUND", {menge.ToString(), ToText(m_raster)});
  // "Next" has a raster value above the value and "last" one below: else the limits had refused it.
  if (oben == m_raster.end()) menge.SetValue(m_raster.back());
  else if (getroffen || oben == m_raster.begin() || m_zugriff.IstNextRaster()) menge.SetValue(*oben);
  else if (m_zugriff.IstLastRaster()) menge.SetValue(oben[-1]);
  else menge.SetValue(GetNearest(oben[-1], *oben, wert));
  return true;
}
