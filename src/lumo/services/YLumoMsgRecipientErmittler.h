#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YMsgConnection.h"

// Who may get a message about a document or a process: partners, editors, and the partners related to the process.
class Y_LumoMsgRecipientErmittler : public Y_MsgRecipientErmittler {
  Y_CLASS(Y_LumoMsgRecipientErmittler)
  using Y_MsgRecipientErmittler::Y_MsgRecipientErmittler;
  bool GetRecipientsForBeleg(const IBeleg* beleg, Y_EmpfaengerTextMarken& marken);
  bool GetRecipientsForVorgang(const Y_VkVorgang* vorgang, Y_EmpfaengerTextMarken& marken);

 protected:
  bool VisitBeleg(const IBeleg* beleg);
  bool VisitVorgang(const Y_VkVorgang* vorgang);
};
