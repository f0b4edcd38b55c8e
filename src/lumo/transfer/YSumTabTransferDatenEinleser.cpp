/*
 * Turns the items of "sumliste" in the transfer data into imported lines and appends them to a
 * totals table. DoWork checks the version first, then takes item by item; one that fails leaves
 * its error in m_error and the loop goes on. It returns true only if the list was there and all
 * its items got in.
 */
#include "lumo/transfer/YSumTabTransferDatenEinleser.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YRequired.h"
#include "platform/screen/YResource.h"

using Self = Y_SumTabTransferDatenEinleser;

Self::Y_SumTabTransferDatenEinleser(Y_ExchangeItemClass* quelle, int mode, IWorkerThread* thread)
    : Y_TransferDatenEinleserBasis(quelle, mode, thread) {
  m_fortschrittsText = YTextOf(L"LUMO_IMPORT_SUM");
}

bool Self::DoWork(Y_SumTab* table, const Y_TransferBelegImportSettings& settings) {
  // The version is looked up under the writer's class name in lower case, so renaming that class
  // would break the match.
  if (!table || !CheckVersion(L"y_sumtabtransferdatenersteller", GetSumTabDataVersionNbr())) return false;
  m_settings = settings;
  const Y_ExchangeItemSequence* const liste = RequireZeilen(*m_quelle, L"sumliste");
  bool ok = liste;
  for (int i = 0; liste && i < liste->GetCount(); ++i) {
    // Lines appended before an abort stay in the table.
    if (HasToAbort()) return false;
    const Y_ExchangeItemClass* const item = liste->GetItemClassByIdx(i);
    auto line = Y_SumTabEntryFactory::CreateImportedZuAbschlagEntry(table);
    if (Y_LStringW kurzBez; YReadValue(*item, L"kurzbez", kurzBez)) line->SetKurzBez(kurzBez);
    ReportProgress({MakeString(i + 1), line->GetKurzBez()}, liste->GetCount());
    // Fetched now because the line is moved away below, and the error message still needs its
    // name.
    const Y_LStringW name = Y_LumoHelper::GetSumTabEntryIdentification(line.get());
    if (line->InitByImportedData(item, m_error) && table->AppendEntry(std::move(line))) continue;
    m_error.AddTailDetailError(name);
    ok = false;
  }
  return ok;
}
