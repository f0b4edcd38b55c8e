#pragma once
#include "lumo/import/YPosTabFremdDatenPruefer.h"

// For the positions of a Gutmann order.
class Y_PosTabGutmannDatenPruefer final : public Y_PosTabFremdDatenPruefer {
  Y_CLASS(Y_PosTabGutmannDatenPruefer)
  explicit Y_PosTabGutmannDatenPruefer(IWorkerThread* thread) : Y_PosTabFremdDatenPruefer(ModeGutmann, 3, thread) {}
};
