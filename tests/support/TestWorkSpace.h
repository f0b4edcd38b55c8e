#pragma once
#include "platform/store/IWorkSpace.h"

// A workspace on a new, empty database in memory. Its user has the id 4711.
class TestWorkSpace : public IWorkSpace {
 public:
  TestWorkSpace();
};
