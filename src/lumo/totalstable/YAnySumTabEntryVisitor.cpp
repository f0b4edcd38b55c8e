/*
 * Defines the visit methods declared in the header by expanding Y_SUMTABENTRY_ARTEN once more, so
 * declarations and definitions follow the same list of kinds.
 */
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenUnrabattiertEntry.h"
#include "lumo/totalstable/YRabattSummenEntry.h"
#include "lumo/totalstable/YSicherheitsEinbEntry.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"
#include "lumo/totalstable/YZahlBarTeilSummenJeMwstEntry.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"

// The && stops before the dereference when line is null. Passing *line as an ISumTabEntry needs
// the complete class, which is why the headers of the kinds are included above; a kind added to
// the list needs its include here as well.
#define Y_VISIT(Kind) \
  bool Y_AnySumTabEntryVisitor::Visit##Kind(Y_##Kind* line) { return line && VisitLine(*line); }
Y_SUMTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT
