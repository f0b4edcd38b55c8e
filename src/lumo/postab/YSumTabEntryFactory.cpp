/*
 * Builds the lines of a totals table, either by kind through generated functions or by class name
 * through tables of row kinds. The macro list of kinds feeds both s_zeilen and the Create
 * functions, so a kind added there gets both, while s_vorMwst is a separate, shorter choice.
 */
#include "lumo/postab/YSumTabEntryFactory.h"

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

namespace {
constexpr Y_LStringW s_unbekannt = L"unbekannter SumTabEntry-Typ: ";
constexpr Y_RowKind<ISumTabEntry, Y_SumTab> s_zeilen[] = {Y_SUMTABENTRY_ARTEN(Y_ROW_KIND)};
// Kept by hand: a new kind of line before VAT has to be entered here as well, since the macro list
// above does not reach this table.
constexpr Y_RowKind<Y_ZuAbschlagVorMwstEntry, Y_SumTab> s_vorMwst[] = {
    Y_ROW_KIND(WarenGruppenRabattEntry) Y_ROW_KIND(KundenRabattEntry) Y_ROW_KIND(LieferartEntry)
        Y_ROW_KIND(ZuAbschlagEntry) Y_ROW_KIND(SicherheitsEinbEntry) Y_ROW_KIND(ImportedZuAbschlagEntry)};
}  // namespace
Y_ROW_OPERATIONS_BY(Y_SumTabEntryFactory, Entry, s_zeilen, s_unbekannt)

std::unique_ptr<Y_ZuAbschlagVorMwstEntry> Y_SumTabEntryFactory::CreateZuAbschlagVorMwstEntryByClassName(
    Y_SumTab* owner, const Y_LStringW& name) {
  // Looks only in s_vorMwst, so the name of a net total line is unknown here, although s_zeilen
  // has that kind.
  return Y_RowFactory(s_vorMwst, s_unbekannt).ByClassName(owner, name, Y_RowStart::New);
}

Y_LStringW Y_SumTabEntryFactory::DescribeUnknown(const Y_LStringW& className) {
  return s_unbekannt + YExcerpt(className);
}

// CreateNettoSummenEntry and the like
#define Y_CREATE(Kind) \
  std::unique_ptr<Y_##Kind> Y_SumTabEntryFactory::Create##Kind(Y_SumTab* owner) { \
    return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid(), owner); \
  }
// The header declares these functions from the same list with its own Y_CREATE, so a change of
// signature must be made in both macros.
Y_SUMTABENTRY_ARTEN(Y_CREATE)
