/*
 * Walks through the positions of a document, then its totals lines, and writes what is wrong to
 * the log of the caller. DoWork keeps that log in a member for VisitEntry and VisitLine, so it has
 * to be set before the first visit. A finding lets the walk go on; an abort or a failed visit ends
 * it.
 */
#include "lumo/checkers/YBelegPruefer.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YEntlasse.h"
#include "platform/screen/YResource.h"

namespace {
// Not the sums of discounts, which can only be wrong by what was rounded, nor inactive discounts: they change no amount
bool IsChecked(const ISumTabEntry& line) {
  if (line.IsWarenGruppenRabattEntry() || line.IsKundenRabattEntry()) return !line.IsInAktiv();
  return line.IsMwstSummenEntry() || line.IsZuAbschlagEntry() || line.IsZuAbschlagNachMwstEntry() ||
         line.IsLieferartEntry() || line.IsTeilRechnungsEntry() || line.IsSicherheitsEinbEntry() ||
         line.IsGewaehrleistungsEinbEntry();
}
}  // namespace

bool Y_BelegPruefer::DoWork(const IBeleg* beleg, Y_ErrorLog& log) {
  if (!beleg) return false;
  const Y_PosTab& posTab = *beleg->GetPositionsDaten();
  const Y_SumTab& sumTab = *beleg->GetSummenDaten();
  m_log = &log;
  // Shared by both loops: 10 positions and 4 totals lines are steps 0 to 13 of 14.
  int current = 0;
  const auto next = [&](const Y_LStringW& textKey, const Y_LStringW& name) {
    if (HasToAbort()) return false;
    Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), YTextOf(textKey), name, current++,
                                              posTab.Anzahl() + sumTab.Anzahl(), true);
    return true;
  };

  const bool geprueft = Y_LumoVisitorHelper::ForEachZeile(posTab, [&](IPositionEntry& position) {
    return next(L"LUMO_CHECK_POS", position.GetPosNbr().ToString()) &&
           YNamed(position.Visit(*this), GetError(), &position);
  });
  // A document without totals ends here with success, a failed or aborted walk with false.
  if (!geprueft || !beleg->SupportsBelegSummen()) return geprueft;
  return std::ranges::all_of(YHoldZeilen(sumTab), [&](ISumTabEntry* line) {
    return next(L"LUMO_CHECK_SUM", line->GetKurzBez()) && VisitLine(*line);
  });
}

bool Y_BelegPruefer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Returns before the children are visited, so nothing below such an entry is listed either.
  if (kind & (WithoutGoods | AnyImported)) return true;
  if (!m_log) return false;
  // Anything below a warning is left out together with its heading, so that no name stands alone
  // in the log.
  if (const Y_PosTabEntryError& cause = entry.GetCauseInValid();
      cause.GetErrorLevel() >= Y_PosTabEntryError::LevelWarning) {
    m_log->AddHeading(Y_LumoHelper::GetPosTabEntryIdentification(&entry));
    cause.ToErrorLog(*m_log);
  }
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

bool Y_BelegPruefer::VisitLine(ISumTabEntry& line) {
  if (!m_log) return false;
  // True in both cases, since false would end the loop in DoWork and skip the remaining lines.
  if (!IsChecked(line) || !line.HasError()) return true;
  Y_Error cause;
  line.GetCauseInValid(cause);
  m_log->AddHeading(Y_LumoHelper::GetSumTabEntryIdentification(&line));
  m_log->AddError(cause);
  return true;
}
