#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YMsgConnection.h"

// What a message is about, as a list or as "objidentities": the document, its process and the partner. After a failure
// the target is unchanged.
class Y_LumoMsgItemRefDatenErsteller : public Y_MsgItemRefDatenErsteller {
  Y_CLASS(Y_LumoMsgItemRefDatenErsteller)
  using Y_MsgItemRefDatenErsteller::Y_MsgItemRefDatenErsteller;
  bool GetReferenzDatenZumBeleg(const IBeleg* beleg, Y_ExchangeItemClass& item);
  bool GetReferenzDatenZumBeleg(const IBeleg* beleg, Y_QuendIdentityListe& identities);
  bool GetReferenzDatenZumVorgang(const Y_VkVorgang* vorgang, Y_ExchangeItemClass& item);
  bool GetReferenzDatenZumVorgang(const Y_VkVorgang* vorgang, Y_QuendIdentityListe& identities);

 protected:
  bool VisitBeleg(const IBeleg* beleg);
  bool VisitVorgang(const Y_VkVorgang* vorgang, const X_Id& gp);
  bool VisitGp(const X_Id& gp);

 private:
  bool Add(std::unique_ptr<Y_QuendIdentity> identity);
};
