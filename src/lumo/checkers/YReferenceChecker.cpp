/*
 * Searches a sales process for uses of one master-data record and reports hits to the host.
 * VisitVkVorgang looks at the settings of the process first, then at each document; VisitBeleg
 * looks at the document's settings, then at the table that fits its kind, then at its totals. Each
 * table has a finder of its own, whose result is copied back into m_found. The search ends at the
 * first hit, so later steps test m_found before they work. A false answer means that something
 * could not be read or the user stopped, not that nothing was found.
 */
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/checkers/YAbzTabReferenceChecker.h"
#include "lumo/checkers/YLvTabReferenceChecker.h"
#include "lumo/checkers/YPosTabReferenceChecker.h"
#include "lumo/checkers/YSumTabReferenceChecker.h"
#include "lumo/checkers/YVorgangReferenceChecker.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YHostCall.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IReferenceInfo.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"

// The query name tells which table the record belongs to. Visits ask this first, because an id
// only has meaning together with its table.
bool Y_ReferenceFinder::AsksFor(const Y_StammdatenServerBasis& server) const {
  return m_info.IsReferenceTable(server.GetQueryName());
}

bool Y_ReferenceFinder::IsAskedFor(const Y_Stammsatz* satz) const {
  return satz && satz->GetKid() == m_info.GetReferenceID();
}

bool Y_ReferenceFinder::HasToAbort() const {
  const Y_HostCall call;
  return m_info.HasToAbort();
}

// Without a document the hit still counts in m_found, but the host gets no entry for it.
void Y_ReferenceFinder::Report(const IBeleg* beleg) {
  m_found = true;
  const Y_HostCall call;
  if (beleg)
    m_info.AddBelegReference(beleg->ClassName(), beleg->GetKid(), beleg->GetBelegNummer(), beleg->GetBelegArt().GetT());
}

// ---- The tables

bool Y_PosTabReferenceChecker::VisitPosTab(Y_PosTab* posTab) { return Search(posTab, *this); }
bool Y_SumTabReferenceChecker::VisitSumTab(Y_SumTab* sumTab) { return Search(sumTab, *this); }
bool Y_AbzTabReferenceChecker::VisitAbzTab(Y_AbzTab* abzTab) { return Search(abzTab, *this); }

bool Y_PosTabReferenceChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Position lines are searched only for units. For a record of another table, or a line without
  // goods, there is nothing to find, which counts as a finished search.
  if (kind & WithoutGoods || !AsksFor(YGetEinheitenServer())) return true;
  Y_Kid_Set einheiten;
  // If the units of a line cannot be determined, the search is incomplete. Answering true here
  // would let the record pass as unused.
  if (const auto menge = entry.CreateMengenBearbeiter(true); !menge || !menge->GetEinheitenRefs(einheiten))
    return false;
  if (einheiten.Contains(m_info.GetReferenceID())) Report(entry.GetPosTab() ? entry.GetPosTab()->GetOwner() : nullptr);
  // The kind vouches for the static_cast. The construction of a variant has lines of its own that
  // may use the unit, so this same visitor walks them too and a hit there lands in the same
  // m_found.
  if (kind == KonstruktionsVarEntry) {
    const auto& variante = static_cast<const Y_KonstruktionsVarEntry&>(entry);
    const auto konstruktion = variante.LoadVarKonstruktion();  // if it cannot be read, it may use the unit
    if (konstruktion ? !konstruktion->Visit(*this) : variante.HasKonstruktionsDaten()) return false;
  }
  return VisitChildren(entry, NoError());  // it would only name the entry
}

bool Y_AbzTabReferenceChecker::VisitAbzPosEntry(Y_AbzPosEntry* zeile) {
  if (!AsksFor(YGetEinheitenServer())) return true;
  if (IsAskedFor(zeile->GetBvMenge().GetEinheit())) Report(zeile->GetBeleg());
  // Leaving on a hit also protects m_found, which is overwritten further down by the result of the
  // inner finder.
  if (m_found || !zeile->HasPositionRef()) return true;
  const auto position = zeile->GetPositionData();
  if (!position) return YReportError(L"ERF_ERR_BELEGDATA_CORRUPT", {zeile->GetBeleg()->GetBelegNummer()});
  // The position behind the deduction line is searched by a separate finder with the same host
  // query. Its result has to be copied back, or a hit inside the position would be lost.
  Y_PosTabReferenceChecker einheiten(m_info);
  const bool ok = position->Visit(einheiten);
  m_found = einheiten.ReferenceFound();
  return ok;
}

bool Y_LvTabReferenceChecker::VisitLvTab(const Y_LvTab* lvTab) {
  if (!lvTab) return false;
  for (const ILvTabEntry* entry : YHoldZeilen(*lvTab)) {
    // The answer is true if the loop ends on a hit and false if the user stopped it before one.
    if (m_found || HasToAbort()) return m_found;
    if (AsksFor(YGetEinheitenServer()) && IsAskedFor(entry->GetArtikelMenge().GetEinheit())) Report(lvTab->GetOwner());
  }
  return true;
}

// ---- The process and its documents

bool Y_VorgangReferenceChecker::UsesMwstKey(const Y_MwstSettings& mwst) const {
  // VAT keys are looked for in the settings of a process or document, not line by line.
  return AsksFor(YGetMWSTKeySystemServer()) && mwst.DoesReferenceMWSTKey(m_info.GetReferenceID());
}

bool Y_VorgangReferenceChecker::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  const bool regional = AsksFor(YGetRegionalschemaServer());
  // Only regional schemes, VAT keys and units can be found here. For any other table the process
  // is done at once, without loading a document.
  if (!regional && !AsksFor(YGetMWSTKeySystemServer()) && !AsksFor(YGetEinheitenServer())) return true;
  // A hit in the process's own settings is reported as the process, and its documents are then not
  // opened.
  if (UsesMwstKey(vorgang->GetMwstSettings()) ||
      (regional && (IsAskedFor(vorgang->GetMandantenRegschema()) || IsAskedFor(vorgang->GetGpRegschema())))) {
    m_found = true;
    const Y_HostCall call;
    m_info.AddVorgangReference(vorgang, YTextOf(L"VORGANG"));
    return true;
  }
  // A document that cannot be read may use the record.
  for (Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator()) {
    if (HasToAbort()) return false;
    // The hit was reported while visiting the previous document; leaving the loop by break makes
    // the answer true, a search that got its result.
    if (m_found) break;
    IBeleg* const beleg = ref->GetObj(vorgang);
    if (!beleg || ref->IsDamaged() || !VisitBeleg(*beleg)) return false;
  }
  return true;
}

template <class Finder, class Visit, class Table>
bool Y_VorgangReferenceChecker::SearchTable(Visit visit, Table* table) {
  // A document without this table has nothing to search, whereas the finders answer false on a
  // null table. The test of m_found also keeps the assignment below from wiping out an earlier
  // hit.
  if (!table || m_found) return true;
  Finder finder(m_info);
  const bool ok = (finder.*visit)(table);
  m_found = finder.ReferenceFound();
  return ok;
}

bool Y_VorgangReferenceChecker::VisitBeleg(IBeleg& beleg) {
  if (HasToAbort()) return false;  // a host may search one document alone
  // Only outgoing transfer documents have a recipient's regional scheme to compare; for others the
  // pointer is null.
  const Y_OutTransferBeleg* const ausgehend = beleg.GetOutTransferBeleg();
  if (UsesMwstKey(beleg.GetMwstSettings()) ||
      (ausgehend && AsksFor(YGetRegionalschemaServer()) && IsAskedFor(ausgehend->GetEmpfaengerRegschema()))) {
    Report(&beleg);
    return true;
  }
  if (beleg.IsLvAbrechnung()) return true;  // the units are in the bill of quantities that it bills
  bool ok;
  if (Y_AbschlagsZahlung* const abschlag = beleg.GetAbschlagsZahlung())
    ok =
        SearchTable<Y_AbzTabReferenceChecker>(&IAbzTabEntryVisitor::VisitAbzTab, abschlag->GetAbschlagsZahlungsDaten());
  else if (Y_LeistungsVerzeichnis* const lv = beleg.GetLeistungsVerzeichnis())
    ok = SearchTable<Y_LvTabReferenceChecker>(&IConstLvTabEntryVisitor::VisitLvTab, lv->GetLeistungsVerzeichnisDaten());
  else ok = SearchTable<Y_PosTabReferenceChecker>(&IPosTabEntryVisitor::VisitPosTab, beleg.GetPositionsDaten());
  // The totals are skipped if the first table could not be searched to its end, so that failure
  // reaches the caller.
  return ok && SearchTable<Y_SumTabReferenceChecker>(&ISumTabEntryVisitor::VisitSumTab, beleg.GetSummenDaten());
}
