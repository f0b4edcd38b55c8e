#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_Nummernkreis : public Y_Record {  // a number together with the range that it comes from; a value
  Y_RECORD(Y_Nummernkreis)
  Y_FIELD(Y_ID, Kid)                                     // of the range
  Y_FIELD(Y_LStringW, CurNummer)                         // the number itself, as printed
  std::unique_ptr<Y_Validator> CreateValidator() const;  // not empty, at most 40 characters
};
struct Y_StdNummernkreis {
  static Y_ID GetNKreisKidRechnung() { return Y_ID(10210); }  // this and the next are fixed in every installation
};
struct Y_StdRomaKonfiguratorConfig {
  static Y_ID StaticDatengeberId() { return Y_ID(10220); }
};
