#pragma once
#include "lumo/measures/IMassVisitor.h"
#include "lumo/transfer/YTransferDatenErstellerBasis.h"

// Writes the quantity of an entry, with its measures, into the item of that entry.
class Y_MengeTransferDatenErsteller final : public Y_TransferDatenErstellerBasis, public IMassVisitor {
  Y_CLASS(Y_MengeTransferDatenErsteller)
  Y_MengeTransferDatenErsteller(Y_ExchangeItemClass* item, int mode, IWorkerThread* thread)
      : Y_TransferDatenErstellerBasis(item, thread), m_mode(mode) {}
  Y_MengeTransferDatenErsteller(int mode, IWorkerThread* thread)
      : Y_TransferDatenErstellerBasis(thread), m_mode(mode) {}
  bool MengeToExchangeItem(Y_PosTabEntryMenge* menge, const Y_TransferBelegExportSettings& settings);

  bool VisitArtikelMenge(Y_ArtikelMenge& menge) override;
  bool VisitEinzelMass(Y_EinzelMass& mass) override;
  bool VisitAufmassListenMass(Y_AufmassListenMass& mass) override;
  bool VisitFormelMass(Y_FormelMass& mass) override;

 private:
  Y_ExchangeItemClass* AddMass(const IMass& mass);  // null: no quantity is being written

  const int m_mode;
  Y_ExchangeItemSequence* m_masse = nullptr;
};
