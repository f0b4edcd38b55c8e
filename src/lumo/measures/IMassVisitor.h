#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObject.h"

// The dimensions of a quantity, in their order.
#define Y_DIMENSIONEN(D, Kind) D(Kind, Anzahl) D(Kind, Breite) D(Kind, Hoehe) D(Kind, Tiefe)

// Walks a quantity and its measures. What cares about the kind of a measure overrides the operation of the kind, what
// cares about the dimension too those of the twelve classes.
class IMassVisitor : public IObject {
 public:
  virtual bool VisitArtikelMenge(Y_ArtikelMenge&) { return true; }
  virtual bool VisitEinzelMass(Y_EinzelMass&) { return true; }
  virtual bool VisitAufmassListenMass(Y_AufmassListenMass&) { return true; }
  virtual bool VisitFormelMass(Y_FormelMass&) { return true; }
#define Y_VISIT(Kind, Dim) virtual bool Visit##Kind##Dim(Y_##Kind##Dim& mass);  // Visit##Kind
  Y_DIMENSIONEN(Y_VISIT, FormelMass)
  Y_DIMENSIONEN(Y_VISIT, EinzelMass)
  Y_DIMENSIONEN(Y_VISIT, AufmassListenMass)
#undef Y_VISIT
};
