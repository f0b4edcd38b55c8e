/*
 * Fetches the receiver of a manual transfer document from the partner module and keeps his id,
 * number, transfer number and address. AssignEmpfaenger asks the service and passes the answer to
 * SetEmpfaengerData, which checks and stores it.
 */
#include "lumo/transfer/YTransferBelegCreationData.h"

#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YRequired.h"

bool Y_TransferBelegCreationData::AssignEmpfaenger(IWorkSpace* workSpace, const Y_ID& gp, Y_Error& error) {
  const auto partner = Y_ServiceCall(workSpace, &error).With(L"id", gp).Ask(Y_ServiceCall::Partysvc, L"$GpForLumo");
  return partner && SetEmpfaengerData(*partner, error);
}

bool Y_TransferBelegCreationData::SetEmpfaengerData(const Y_ExchangeItemClass& partner, Y_Error& error) {
  // Read into locals first: if one of the three required values is missing, the members still hold
  // the previous receiver.
  Y_ID kid;
  Y_LStringW nummer, transferNummer;
  if (!YReadRequired(partner, L"id", kid, &error) || !YReadRequired(partner, L"key", nummer, &error) ||
      !YReadRequired(partner, L"kdnr_transfer", transferNummer, &error))
    return false;
  m_empfaengerId = kid;
  m_empfaengerNummer = nummer;
  m_TransferNummer = transferNummer;
  // Emptied first, as the address is optional and that of an earlier receiver must not remain.
  m_empfaengerAnschrift = {};
  if (const Y_ExchangeItemClass* anschrift = partner.GetItemClass(L"anschrift"))
    m_empfaengerAnschrift.FromExchangeItem(anschrift);
  return true;
}
