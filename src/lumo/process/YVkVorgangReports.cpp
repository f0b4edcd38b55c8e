// What a process has others make of it.
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/reports/YVorgangOverviewReporter.h"
#include "lumo/reports/YVorgangSizeReporter.h"
#include "lumo/transfer/YImportValidationContext.h"
#include "lumo/transfer/YTransferBelegNrAgent.h"

namespace {
// Both creators share this path, told apart only by the member pointer. The agent lives just for
// this call, so its error goes to YFail before it is destroyed.
bool CreateNummer(bool (Y_TransferBelegNrAgent::*create)(Y_VkVorgang*, Y_LStringW&), Y_VkVorgang* vorgang,
                  Y_LStringW& nummer, Y_Error& error) {
  Y_TransferBelegNrAgent agent;
  if ((agent.*create)(vorgang, nummer)) return true;
  return YFail(error, L"ERF_ERR_TRANSFERBELEGNR_CREATION_KEY", {}, agent.GetError());
}
}  // namespace

// The reporter is a temporary that fills the caller's report within this one statement, and its
// success is the result.
bool Y_VkVorgang::GetShortReport(Y_Report& report) { return Y_VorgangOverviewReporter(this, &report).DoWork(); }
bool Y_VkVorgang::GetSizeReport(Y_Report& report) { return Y_VorgangSizeReporter(this, &report).DoWork(); }

bool Y_VkVorgang::GetBelegImportValidationContext(Y_BelegImportValidationContext& context) const {
  // Replaces whatever the context held. The inner list goes by position: both languages, then both
  // currencies, each time Mandant before Gp.
  context = {GetKundenNummer(),
             {GetMandantenIsoSprachCode(), GetGpIsoSprachCode(), GetMandantenWaehrung(), GetGpWaehrung()}};
  return true;
}

// On success the number is in nummer; on failure the reason is in error.
bool Y_VorgangManager::CreateInTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer, Y_Error& error) {
  return CreateNummer(&Y_TransferBelegNrAgent::CreateInTransferBelegNr, vorgang, nummer, error);
}

bool Y_VorgangManager::CreateOutTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer, Y_Error& error) {
  return CreateNummer(&Y_TransferBelegNrAgent::CreateOutTransferBelegNr, vorgang, nummer, error);
}
