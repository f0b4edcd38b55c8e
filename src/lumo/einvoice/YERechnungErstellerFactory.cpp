/*
 * Picks the creator of an invoice by country code, in upper or lower case. An unknown country is
 * reported as an internal error with the code in its detail, and the caller gets null, which it
 * must test for before starting the work.
 */
#include "lumo/einvoice/YERechnungErstellerFactory.h"

#include "lumo/einvoice/YBelegERechnungDeuDatenErsteller.h"
#include "lumo/einvoice/YBelegERechnungItaDatenErsteller.h"
#include "platform/core/YErrorHandler.h"

std::unique_ptr<IBelegERechnungDatenErsteller> Y_ERechnungErstellerFactory::CreateERechnungDatenErsteller(
    const Y_LStringW& land, Y_ExchangeItemClass& root, IWorkSpace* workSpace, IWorkerThread* thread) {
  if (land.CompareNoCase(L"DEU") == 0)
    return std::make_unique<Y_BelegERechnungDeuDatenErsteller>(workSpace, root, thread);
  if (land.CompareNoCase(L"ITA") == 0)
    return std::make_unique<Y_BelegERechnungItaDatenErsteller>(workSpace, root, thread);
  Y_Error error;
  error.AddTailErrKey(L"ERR_INTERNAL");
  error.AddTailDetailError(L"Y_ERechnungErstellerFactory::CreateERechnungDatenErsteller - unbekanntes Land: " + land);
  YReportError(error);
  return nullptr;
}
