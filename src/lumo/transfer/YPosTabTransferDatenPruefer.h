#pragma once
#include "lumo/transfer/YPosTabPrueferBasis.h"

// For the positions of a transfer file. The own technique module checks what the sender's has built.
class Y_PosTabTransferDatenPruefer : public Y_PosTabPrueferBasis {
  Y_CLASS(Y_PosTabTransferDatenPruefer)
  Y_PosTabTransferDatenPruefer(int mode, IWorkerThread* thread)
      : Y_PosTabPrueferBasis(mode, thread, L"LUMO_CHECK_POS") {}
  bool DoWork(Y_PosTab* source, Y_PosTab* target, const Y_TransferBelegImportSettings& settings);
  bool DoWork(Y_PosTab* table, const Y_Kid_Set& ids, const Y_TransferBelegImportSettings& settings);

 protected:
  void ExtendAnfrage(const IPosTabEntry& entry, Y_ServiceCall& anfrage) const override;
  bool Check(IPosTabEntry& entry, Kinds kind) override;
  bool PruefeTechnikDaten(Y_KonstruktionsEntry& konstruktion);
  bool PruefeTechnikDaten(Y_TechnikArtikelEntry& artikel);
  using Y_PosTabPrueferBasis::PruefeTechnikDaten;  // accessories do not show what the module finds

 private:
  template <class Manager, class Entry>
  bool TakeBefund(Entry& entry, const Class* antwort);  // its errors and its picture
};
