#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/transfer/YTransferDatenErstellerBasis.h"

// Writes an outgoing document as its receiver reads it: who sends it to whom, its dates, texts, settings and positions.
// Its totals do not travel. All steps run, also after one has failed.
class Y_BelegTransferDatenErsteller final : public Y_AnyBelegVisitor, public Y_TransferDatenErstellerBasis {
  Y_CLASS(Y_BelegTransferDatenErsteller)
  Y_BelegTransferDatenErsteller(Y_ExchangeItemClass* root, IWorkerThread* thread);
  bool DoWork(Y_OutTransferBeleg* beleg, const Y_TransferBelegExportSettings& settings);

 protected:
  using Beleg = Y_OutTransferBeleg;
  using Class = Y_ExchangeItemClass;
  bool BaseBelegDataToExchangeItem(const Beleg& beleg, Class& item);
  bool FileHeaderToExchangeItem(const Beleg& beleg, Class& item);
  bool MandantVorgangDataToExchangeItem(const Beleg& beleg, Class& item);
  bool AbsenderToExchangeItem(const Beleg& beleg, Class& item);
  static bool EmpfaengerToExchangeItem(const Beleg& beleg, Class& item);
  static bool LieferAdresseToExchangeItem(const Beleg& beleg, Class& item);
  static bool EmpfehlungenToExchangeItem(const Beleg& beleg, Class& item);
  bool TermineToExchangeItem(const Beleg& beleg, Class& item);
  bool NotizToExchangeItem(const Beleg& beleg, Class& item);
  bool EinstellungenToExchangeItem(const Y_BelegEinstellungen* einstellungen, Class& item);
  bool PosTabDataToExchangeItem(Y_PosTab* posTab, Class& item);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  const Y_VkVorgang* RequireVorgang(const Beleg& beleg);
  std::unique_ptr<Y_ShortBelegListEntry> GetUrBeleg(const Beleg& beleg) const;  // that the receiver is told of
  bool AddKunde(const Beleg& beleg, IRTFStream& notiz);
  bool AnbauToExchangeItem(const Y_BelegEinstellungAnbautenEntry& anbau, Class& item);
};
