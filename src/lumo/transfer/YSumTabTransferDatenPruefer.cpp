/*
 * Replaces imported lines by lines of this company's own kinds and appends them to a second totals
 * table. For each imported line, ProcessImportedZuAbschlagEntry first creates a line of the right
 * kind and then has ImportStammdaten look up the master data by short name. If either step fails,
 * a copy of the imported line goes into the target instead, with the error that both steps share.
 * The source is only read.
 */
#include "lumo/transfer/YSumTabTransferDatenPruefer.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YZuAbschlag.h"

using Self = Y_SumTabTransferDatenPruefer;

Self::Y_SumTabTransferDatenPruefer(int mode, IWorkerThread* thread)
    : Y_TransferDatenEinleserBasis(nullptr, mode, thread) {
  m_fortschrittsText = YTextOf(L"LUMO_CHECK_SUM");
}

bool Self::DoWork(Y_SumTab* source, Y_SumTab* target, const Y_TransferBelegImportSettings& settings) {
  if (!source || !target) return false;
  m_settings = settings;
  for (const ISumTabEntry* line : *source) {
    if (HasToAbort()) break;
    if (!line->IsImportedZuAbschlagEntry()) continue;
    ReportProgress({line->GetKurzBez()}, source->Anzahl());
    ProcessImportedZuAbschlagEntry(*target, *line->GetImportedZuAbschlagEntry());
  }
  // False means an abort, and nothing else: lines that found no master data do not change the
  // result. They are recognised in the target by still being imported lines.
  return !HasToAbort();
}

void Self::ProcessImportedZuAbschlagEntry(Y_SumTab& target, const Y_ImportedZuAbschlagEntry& imported) {
  Y_Error error;
  std::unique_ptr<Y_ZuAbschlagVorMwstEntry> line;
  {
    // The inner block ends the cookie's life before the hint further down is raised, so that hint
    // goes to the handler that is active outside.
    const Y_ErrorHandlerCookie cookie(error);  // an unknown kind: the line keeps the reason
    line = imported.CreateZuAbschlagVorMwstEntry(&target);
  }
  if (line && ImportStammdaten(*line, error)) {
    target.AppendEntry(std::move(line));
    return;
  }
  if (m_thread)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_VALIDATE_IMPORTED_SUMTABENTRY",
                                        {Y_LumoHelper::GetSumTabEntryIdentification(&imported)});
  // The imported line is const and stays with the source, so the error is set on a copy made for
  // the target.
  auto kopie = imported.CreateCopy(&target);
  kopie->GetImportedZuAbschlagEntry()->SetImportFehler(error);
  target.AppendEntry(std::move(kopie));
}

bool Self::ImportStammdaten(Y_ZuAbschlagVorMwstEntry& line, Y_Error& error) {
  // Looks for the short name in the given server. Assignments and VAT key are taken over only
  // after the record is found; a miss leaves the line as it was and puts the key and the short
  // name into the error.
  const auto uebernimm = [&](const auto& server, const Y_LStringW& fehlerKey) {
    const Y_ZuAbschlagBasis* const satz = server.GetEntryByKurzBez(line.GetKurzBez());
    if (!satz) return YFail(error, fehlerKey, {line.GetKurzBez()});
    line.TakeZuordnungen(*satz);
    line.SetMwst(satz->GetMwstId());
    return true;
  };
  if (line.IsKundenRabattEntry()) return uebernimm(YGetKundenRabattServer(), L"ERF_ERR_KUNDENRAB_NOT_FOUND_KEY");
  if (line.IsLieferartEntry()) return uebernimm(YGetLieferartServer(), L"ERF_ERR_LIEFERART_NOT_FOUND_KEY");
  if (line.IsZuAbschlagEntry()) return uebernimm(YGetZuAbschlagServer(), L"ERF_ERR_ZUASCHLAG_NOT_FOUND_KEY");
  // A kind that is none of the three above ends here, and the caller then keeps the imported line.
  return YFail(error, L"STD_ERROR", {Y_SumTabEntryFactory::DescribeUnknown(line.ClassName())});
}
