#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Numbers the transfer documents within their process, each direction for itself: by the number of the process and the
// smallest running number that no document has. No counter is stored. After a failure the number is as it was.
class Y_TransferBelegNrAgent : public IObject {
  Y_CLASS(Y_TransferBelegNrAgent)
  bool CreateInTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer);
  bool CreateOutTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer);
  Y_Error& GetError() { return m_error; }

 protected:
  bool GetNewInLaufNr(Y_VkVorgang* vorgang, int& laufNr);
  bool GetNewOutLaufNr(Y_VkVorgang* vorgang, int& laufNr);

 private:
  bool FindFreeLaufNr(const Y_VkVorgang& vorgang, bool (Y_AtVKBelegArt::*richtung)() const,
                      const std::function<Y_LStringW(std::wstring_view nummer)>& laufNrVon, int& laufNr);

  Y_Error m_error;
};
