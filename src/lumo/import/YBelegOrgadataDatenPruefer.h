#pragma once
#include "lumo/transfer/YBelegPrueferBasis.h"

// Makes ordinary positions of those of an Orgadata file.
class Y_BelegOrgadataDatenPruefer final : public Y_BelegPrueferBasis {
  Y_CLASS(Y_BelegOrgadataDatenPruefer)
  Y_BelegOrgadataDatenPruefer(int mode, IWorkerThread* thread);

 private:
  bool Check(Y_InTransferBeleg& beleg) override;
};
