#pragma once
#include "lumo/evaluation/YAuswertDatenErstellerBasis.h"
#include "lumo/measures/IMassVisitor.h"

// The quantity of an entry and its measures, as "menge" and "masse" of its evaluation data.
class Y_MengeAuswertDatenErsteller : public Y_AuswertDatenErstellerBasis, public IMassVisitor {
  Y_CLASS(Y_MengeAuswertDatenErsteller)
  Y_MengeAuswertDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool VisitArtikelMenge(Y_ArtikelMenge& menge) override;  // and its measures; by themselves they answer false
  bool VisitEinzelMass(Y_EinzelMass& mass) override;
  bool VisitFormelMass(Y_FormelMass& mass) override;
  bool VisitAufmassListenMass(Y_AufmassListenMass& mass) override;

 private:
  Item* AddMass(const IMass& mass, int anzahl);
  Item* AddMassMitWert(const IMass& mass);
  X_Double GetTechnikMass(const Y_LStringW& modus) const;  // from metres to millimetres

  const Y_ArtikelMenge* m_menge = nullptr;  // of m_masse
  Liste* m_masse = nullptr;                 // null: no quantity is being visited
};
