#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YAtMassZugriff.h"
#include "platform/core/YError.h"
#include "platform/core/YObjArray.h"

// Brings values onto the raster of an article, in the direction that the access mode names. A value within
// AreDoublesEqual of a raster value is that value.
class Y_RasterMassCtrl {
  Y_CLASSNAME(Y_RasterMassCtrl)
  Y_RasterMassCtrl(const Y_AtMassZugriff& zugriff, bool checkMinimum, bool checkMaximum,
                   const Y_Real_Array<double>& raster);  // ascending; refers to it
  // What does not fit stays as it is and is out of range; the hint then says why.
  // False, with the error: there is no access mode.
  bool LookUpRaster(Y_Menge& menge, bool& angepasst, bool& outOfRange);
  bool LookUpRaster(Y_Menge& menge, bool& outOfRange);
  bool LookUpRaster(Y_Menge& menge);
  const Y_Error& GetHint() const { return m_hint; }
  const Y_Error& GetError() const { return m_error; }

 private:
  bool CheckLimits(const Y_Menge& menge);
  bool LookUp(Y_Menge& menge);

  Y_AtMassZugriff m_zugriff;
  bool m_checkMinimum, m_checkMaximum;
  const Y_Real_Array<double>& m_raster;
  Y_Error m_hint, m_error;
};
