#pragma once
#include "lumo/transfer/YPosTabEinleserBasis.h"

// Reads the positions of an Orgadata file: articles and texts, calculated by that program, with nothing below them.
class Y_PosTabOrgadataDatenEinleser final : public Y_PosTabEinleserBasis {
  Y_CLASS(Y_PosTabOrgadataDatenEinleser)
  Y_PosTabOrgadataDatenEinleser(Y_ExchangeItemClass* quelle, int mode, IWorkerThread* thread)
      : Y_PosTabEinleserBasis(quelle, mode, thread) {}
  bool DoWork(Y_PosTab* posTab, const Y_TransferBelegImportSettings& settings);

 private:
  bool ErgaenzeImportDaten(Class& item, Y_ErrorLog& log) override;
  bool EmbedBild(Class& item);  // that the line names, from the host's sources of pictures
};
