#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// Fills a new bill of quantities from the data of a tender; it leaves documents of other kinds as they are. False: see
// GetError; the parts that could be read are in it.
class Y_BelegLvDatenEinleser final : public IBelegVisitor, public Y_TransferDatenEinleserBasis {
  Y_CLASS(Y_BelegLvDatenEinleser)
  explicit Y_BelegLvDatenEinleser(IWorkerThread* thread = nullptr) : Y_TransferDatenEinleserBasis(nullptr, thread) {}
  bool DoWork(IBeleg* beleg, Y_ExchangeItem* daten);
  bool VisitLeistungsVerzeichnis(Y_LeistungsVerzeichnis* lv) override;

 private:
  void ReadKopf(Y_LeistungsVerzeichnis& lv) const;
  void ReadFormate(Y_LeistungsVerzeichnis& lv) const;
  bool ReadAbsender(IBeleg& beleg);
  bool ReadText(IBeleg& beleg, const Y_LStringW& key, bool (IBeleg::*setze)(const Y_MultiLanguageRTFText&));
  bool ReadTabelle(Y_LeistungsVerzeichnis& lv);
};
