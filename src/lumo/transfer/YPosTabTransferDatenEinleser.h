#pragma once
#include "lumo/transfer/YPosTabEinleserBasis.h"

// Reads the positions of a transfer file of any version up to the own one.
class Y_PosTabTransferDatenEinleser final : public Y_PosTabEinleserBasis {
  Y_CLASS(Y_PosTabTransferDatenEinleser)
  Y_PosTabTransferDatenEinleser(Y_ExchangeItemClass* quelle, int mode, IWorkerThread* thread)
      : Y_PosTabEinleserBasis(quelle, mode, thread) {}
  bool DoWork(Y_PosTab* posTab, const Y_TransferBelegImportSettings& settings);

 private:
  bool ErgaenzeImportDaten(Class& item, Y_ErrorLog& log) override;  // brings a line of an older version up to date
  bool IsFromBeleg(const Y_ExchangeItem& termin) const;
  void CompleteAuswertArt(Class& item) const;  // from the name of the evaluation basis
};
