#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YQueryObject.h"

// Finds entries of a position table by their print marks.
class Y_PosTabQueryObj : public Y_QueryObject {
  Y_CLASS(Y_PosTabQueryObj)
};
