#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YAtMassZugriff.h"
#include "platform/core/YError.h"
#include "platform/core/YObjArray.h"

// Brings a value onto the raster of an article, in the direction that the access mode names. Values within
// AreDoublesEqual of a raster value are that value. It refers to the raster.
class Y_RasterMassCtrl {
  Y_CLASSNAME(Y_RasterMassCtrl)
  Y_RasterMassCtrl(const Y_AtMassZugriff& zugriff, bool checkMinimum, bool checkMaximum,
                   const Y_Real_Array<double>& raster);
  // False only for an access mode without a value, see the error. What does not fit stays as it is, is out of range,
  // and the hint says why.
  bool LookUpRaster(Y_Menge& menge, bool& angepasst, bool& outOfRange);
  bool LookUpRaster(Y_Menge& menge, bool& outOfRange);
  bool LookUpRaster(Y_Menge& menge);
  const Y_Error& GetError() const { return m_error; }
  const Y_Error& GetHint() const { return m_hint; }

 private:
  bool LookUp(Y_Menge& menge, Y_Error& error) const;
  bool Refuse(Y_Error& error, const Y_LStringW& key, const Y_Menge& menge, double grenze) const;

  Y_AtMassZugriff m_zugriff;
  bool m_checkMinimum, m_checkMaximum;
  const Y_Real_Array<double>& m_raster;                // ascending
  Y_Error m_hint, m_error;
};
