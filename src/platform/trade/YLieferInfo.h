/*
 * Plain value record whose SetEmpty assigns a newly constructed one, so that a field added later
 * is reset as well.
 */
#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_LieferInfo : public Y_Record {  // how the supplier knows an article
  Y_RECORD(Y_LieferInfo)
  Y_FIELD(X_Id, IdLieferant)
  Y_FIELD(Y_LStringW, EANCode)
  Y_FIELD(Y_LStringW, BestellCode)
  Y_FIELD(Y_LStringW, WarenTarifNr)
  Y_FIELD(X_Int32, LieferTage)
  void SetEmpty() { *this = Y_LieferInfo(); }
};
