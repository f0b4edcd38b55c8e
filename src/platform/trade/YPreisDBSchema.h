#pragma once
#include "platform/core/YRecord.h"

class Y_PreisDBSchema : public Y_Record {  // rates in percent; all 0 at first
  Y_RECORD(Y_PreisDBSchema)
  Y_FIELD(double, VarKostenSatz)
  Y_FIELD(double, FixKostenSatz)
  Y_FIELD(double, GewinnSatz)
  void Reset();
};
