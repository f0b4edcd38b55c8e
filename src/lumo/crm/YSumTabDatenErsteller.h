#pragma once
#include "lumo/evaluation/YBelegExportBasis.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

class Y_GebuchteZeile;

// The "summenliste" of CRM data and of evaluation data: an item for each line that counts. What earlier documents
// have billed stands there negative. The walk ends with the first line that fails.
class Y_SumTabDatenErsteller : public Y_BelegExportBasis, public Y_AnySumTabEntryVisitor {
 public:
  Y_CLASSNAME(Y_SumTabDatenErsteller)
  bool DoWork(Y_SumTab* sumTab, const Y_AtLangtextExportFormat& langText);
  bool VisitSumTab(Y_SumTab* sumTab) override;

 protected:
  Y_SumTabDatenErsteller(Item* ziel, IWorkerThread* thread) : Y_BelegExportBasis(ziel, thread) {}

  // Where the two differ
  virtual bool IsAusgelassen(const ISumTabEntry& zeile) const;
  virtual bool MwstZeileToExchangeItem(const Y_MwstSummenEntry& zeile, Item& item);
  virtual bool MwstNachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item) = 0;
  virtual bool VisitErhoehendenEinbehalt() = 0;  // a warranty retention that adds

  bool BaseDataToExchangeItem(const ISumTabEntry& zeile, Item& item);
  bool MwstKeysToExchangeItem(const Y_GebuchteZeile& zeile, bool mitKeys, Item& item);

 private:
  bool VisitLine(ISumTabEntry& zeile) override;
  bool ArtDatenToExchangeItem(const ISumTabEntry& zeile, Item& item);
  bool VorMwstToExchangeItem(const Y_ZuAbschlagVorMwstEntry& zeile, Item& item);
  bool NachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item);
  bool AbschlagToExchangeItem(const Y_AbschlagZahlungsEntry& zeile, Item& item);
  void AddTeilRechnung(const Y_TeilRechnungsEntry& zeile, Item& item) const;

  const Y_MwstSettings* m_mwst = nullptr;  // both while a table is walked
  Liste* m_zeilen = nullptr;
};
