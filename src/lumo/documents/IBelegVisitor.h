#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObject.h"

// The concrete kinds of documents, in the order of the visitors' operations.
#define Y_BELEG_ARTEN(K)                                                                             \
  K(Angebot) K(Auftrag) K(LeistungsVerzeichnis) K(HauptAuftrag) K(BetriebsAuftrag) K(Lieferschein)    \
  K(LvAbrechnung) K(Rechnung) K(AbschlagsZahlung) K(Gutschrift) K(TeilRechnung) K(SchlussRechnung)    \
  K(BuergschaftsRechnung) K(Vertrag)
#define Y_TRANSFERBELEG_ARTEN(K)                                                                     \
  K(EingehendeAnfrage) K(EingehendeBestellung) K(EingehenderAustauschBeleg)                           \
  K(AusgehendeAnfrage) K(AusgehendeBestellung) K(AusgehenderAustauschBeleg)

// Double dispatch over the kinds of documents. Each operation answers true, so that a visitor shows only what it cares
// about.
#define Y_VISIT(Kind) virtual bool Visit##Kind(Y_##Kind*) { return true; }
class IBelegVisitor : public IObject {
 public:
  Y_BELEG_ARTEN(Y_VISIT)
};
class ITransferBelegVisitor : public IBelegVisitor {  // and those exchanged with partners
 public:
  Y_TRANSFERBELEG_ARTEN(Y_VISIT)
};
#undef Y_VISIT
