#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/gaeb/YGaebX84DatenErstellerBasis.h"

// Collects the bid for a bill of quantities under the root "gaeb": project, bidder, breakdown, totals and body. Texts
// are cut to the lengths that the format allows. Any other document adds nothing.
class Y_BelegGaebX84DatenErsteller final : public IBelegVisitor, public Y_GaebX84DatenErstellerBasis {
  Y_CLASS(Y_BelegGaebX84DatenErsteller)
  Y_BelegGaebX84DatenErsteller(Item* gaeb, IWorkerThread* thread);
  explicit Y_BelegGaebX84DatenErsteller(IWorkerThread* thread);  // into an item of its own
  bool DoWork(IBeleg* beleg, const Y_GaebX84ExportSettings& settings);
  bool VisitLeistungsVerzeichnis(Y_LeistungsVerzeichnis* lv) override;

 private:
  using Lv = Y_LeistungsVerzeichnis;
  void GaebInfoToExchangeItem(Item& root) const;
  bool PrjInfoToExchangeItem(const Lv& lv, Item& root);
  bool AwardToExchangeItem(Lv& lv, Item& root);
  static void AwardInfoToExchangeItem(const Lv& lv, Item& award);
  bool CtrToExchangeItem(const Lv& lv, Item& award);
  bool BoQToExchangeItem(Lv& lv, Item& award);
  bool BoQInfoToExchangeItem(Lv& lv, Item& boq);
  static void BoQBkdnToExchangeItem(const Y_LvTabFormatStufe& stufe, Text type, Sequence& info);
  bool TotalsToExchangeItem(Lv& lv, Sequence& info);
  bool BoQBodyToExchangeItem(const Y_LvTab* table, Item& boq);
};
