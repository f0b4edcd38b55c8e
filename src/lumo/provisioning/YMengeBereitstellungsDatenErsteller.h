#pragma once
#include "lumo/measures/IMassVisitor.h"
#include "lumo/provisioning/YBereitstellungsDatenErstellerBasis.h"

// The quantity of an entry and its measures in the provisioning data, in the unit of its article.
class Y_MengeBereitstellungsDatenErsteller : public Y_BereitstellungsDatenErstellerBasis, public IMassVisitor {
  Y_CLASS(Y_MengeBereitstellungsDatenErsteller)
  Y_MengeBereitstellungsDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread);  // into "positionsmasse"
  Y_MengeBereitstellungsDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass& ziel, IWorkerThread* thread);

  bool VisitArtikelMenge(Y_ArtikelMenge& menge) override;  // and its measures; by themselves they answer false
  bool VisitEinzelMass(Y_EinzelMass& mass) override;
  bool VisitFormelMass(Y_FormelMass& mass) override;
  bool VisitAufmassListenMass(Y_AufmassListenMass& mass) override;

 private:
  bool AddMass(const IMass& mass, const Y_Real_Array<>& werte);

  Liste* m_masse = nullptr;  // while a quantity is visited
};
