/*
 * Turns the elements of an exchange sequence into entries of a bill of quantities. DoWork checks
 * the data version, the VAT settings and the sequence before it adds anything to the table, then
 * has ImportierePosition build and append an entry per element. Markup items are completed in a
 * second pass, when the other entries are there. An element that fails makes the result false
 * without ending the loop.
 */
#include "lumo/import/YPosTabLvDatenEinleser.h"

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryFactory.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YResource.h"

Y_PosTabLvDatenEinleser::Y_PosTabLvDatenEinleser(Y_ExchangeItemClass* quelle, IWorkerThread* thread)
    : Y_TransferDatenEinleserBasis(quelle, thread) {
  m_fortschrittsText = YTextOf(L"LUMO_IMPORT_POS");
}

bool Y_PosTabLvDatenEinleser::DoWork(Y_LvTab* table) {
  // The data of a tender have the version of those of the web shop.
  if (!table || !m_quelle || (m_datenVersion = m_quelle->CheckVersionRange(1, GetWebShopDataVersionNbr())) < 0)
    return false;
  if (!table->GetMwstSettings()) return YFail(m_error, L"ERF_ERR_MWST_SYSTEM_MISSING");
  const Y_ExchangeItemSequence* const liste = YRequiredSequence(*m_quelle, L"posliste", &m_error);
  if (!liste) return false;

  // Lives until the function returns, so it spans the loop, the second pass and an abort.
  const Y_LvTab::SummenSperre sperre(*table);
  std::vector<std::pair<Y_MarkupItemEntry*, const Y_ExchangeItemClass*>> zuschlaege;
  bool erfolg = true;
  for (const auto& element : *liste) {
    // Entries appended so far stay in the table, but the second pass is skipped.
    if (HasToAbort()) return false;
    Y_ExchangeItemClass* const item = element->GetExchangeItemClass();
    ILvTabEntry* const entry = ImportierePosition(*table, *item, liste->GetCount());
    // Once false it stays false: if the second of three elements fails, the first and third are
    // still appended and the result is false.
    erfolg &= entry != nullptr;
    if (entry && entry->IsMarkupItemEntry()) zuschlaege.emplace_back(entry->GetMarkupItemEntry(), item);
  }
  for (const auto& [zuschlag, item] : zuschlaege) zuschlag->AddRefsByEntryData(*item);  // also on what follows it
  return erfolg;
}

ILvTabEntry* Y_PosTabLvDatenEinleser::ImportierePosition(Y_LvTab& table, Y_ExchangeItemClass& item, int anzahl) {
  auto entry = Y_LvTabEntryFactory::CreatePositionByClassName(&table, item.GetName());
  if (!entry) return nullptr;
  if (Y_LStringW nr; YReadValue(item, L"nr", nr)) entry->SetKurzBez(nr);
  // The text counts from 1, the progress value from 0: the first of 20 shows 1 and reports 0. An
  // element for which no entry was created has returned above and is not counted.
  const Y_LStringW text = EvaluateString(m_fortschrittsText, {MakeString(m_fortschritt + 1), entry->GetKurzBez()});
  Y_YappfwModulHelper::ReportThreadProgress(m_thread, text, m_fortschritt++, anzahl, true);

  item.SetItem(L"stk", 1);  // a line of a bill of quantities has a quantity, and no pieces
  Y_ErrorLog log;
  const bool gelesen = entry->SetEntryData(item, {}, log);
  const Y_Error details = YAsError(log);
  Y_Error meldung;
  // Names the entry only if there is something to say about it; otherwise the message stays empty.
  if (!gelesen || !details.IsEmpty()) meldung.AddTailError(Y_LumoHelper::GetLvTabEntryIdentification(entry.get()));
  meldung.AddTailDetailError(details);
  if (!gelesen) {
    m_error.AddTailError(meldung);
    return nullptr;
  }
  YGetActiveErrorHandler().HandleHints(meldung);  // as of a VAT key that was replaced
  table.AddTail(std::move(entry));
  // The move has emptied entry, so the caller gets its pointer from the table, which now owns it.
  return table.pLast();
}
