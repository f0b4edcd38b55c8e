#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Numbers the transfer documents within their process. After a failure the number is as it was.
class Y_TransferBelegNrAgent : public IObject {
  Y_CLASS(Y_TransferBelegNrAgent)
  bool CreateInTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer);
  bool CreateOutTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer);
  Y_Error& GetError() { return m_error; }

 private:
  Y_Error m_error;
};
