#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YMsgConnection.h"

// Where a message about a document or a process can go, as "objconnections": the contacts of the document, of the
// process, of its related partners and of the partner himself. After a failure the item is unchanged.
class Y_LumoMsgConnectionListErsteller : public Y_MsgConnectionListErsteller {
  Y_CLASS(Y_LumoMsgConnectionListErsteller)
  using Y_MsgConnectionListErsteller::Y_MsgConnectionListErsteller;
  bool GetConnectionsForBeleg(const Y_AtVerbindungsArt& art, const IBeleg* beleg, Y_ExchangeItemClass& item);
  bool GetConnectionsForVorgang(const Y_AtVerbindungsArt& art, const Y_VkVorgang* vorgang, Y_ExchangeItemClass& item);

 protected:
  bool VisitBeleg(const IBeleg* beleg);
  bool VisitVorgang(const Y_VkVorgang* vorgang, const X_Id& gp);
  bool VisitGp(const X_Id& gp);
};
