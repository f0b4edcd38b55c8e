/*
 * Sends the operation of each dimension to that of its kind, as VisitFormelMassBreite to
 * VisitFormelMass.
 */
#include "lumo/measures/IMassVisitor.h"

#include "lumo/measures/YMassArten.h"

#define Y_VISIT(Kind, Dim) \
  bool IMassVisitor::Visit##Kind##Dim(Y_##Kind##Dim& mass) { return Visit##Kind(mass); }
Y_DIMENSIONEN(Y_VISIT, FormelMass)
Y_DIMENSIONEN(Y_VISIT, EinzelMass)
Y_DIMENSIONEN(Y_VISIT, AufmassListenMass)
