/*
 * Leads the typed visit of each listed kind of document to the one VisitBeleg, so that a visitor
 * which treats them alike has a single method to write.
 */
#include "lumo/documents/YAnyBelegVisitor.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvAbrechnung.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YAusgehendeAnfrage.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YEingehendeAnfrage.h"
#include "lumo/documents/YEingehendeBestellung.h"
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"

// Kind Angebot becomes VisitAngebot(Y_Angebot*). Null gives false without a call to VisitBeleg.
#define Y_VISIT(Kind) \
  bool Y_AnyBelegVisitor::Visit##Kind(Y_##Kind* beleg) { return beleg && VisitBeleg(*beleg); }
// A kind added to either list needs its header above, as the conversion to the base needs the full
// class.
Y_BELEG_ARTEN(Y_VISIT)
Y_TRANSFERBELEG_ARTEN(Y_VISIT)
#undef Y_VISIT
