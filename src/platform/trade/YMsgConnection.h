#pragma once
#include "platform/appfw/YAtQuendIdentity.h"
#include "platform/appfw/YQuendIdentity.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtVerbindungsArt.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YVisitor.h"

// An address, and what it belongs to.
class Y_MsgConnection : public Y_Record {
  Y_RECORD(Y_MsgConnection)
  Y_FIELD(Y_AtQuendIdentity, Quelle)
  Y_FIELD(X_String, Text)  // stays null here: the address is that of the contact
  Y_FIELD(Y_LStringW, Bezeichnung)
  Y_FIELD(Y_ItKontakt, Kontakt)
};
class Y_MsgConnectionListe : public Y_ObjArray<Y_MsgConnection> {
 public:
  bool ContainsConnectionString(const Y_LStringW& wert) const;
};
class Y_MsgConnectionListErsteller : public Y_VisitorBasis {  // addresses to which a message can go
  Y_CLASS(Y_MsgConnectionListErsteller)
  using Y_VisitorBasis::Y_VisitorBasis;

 protected:
  // Contacts of the requested group whose value is not listed yet.
  void AddConnections(const Y_ItKontaktListe& kontakte, const Y_AtQuendIdentity& quelle, const Y_LStringW& bezeichnung);
  // Asks the partner module's service "$get_itkontakte" for "gp_nr", "anschrift" and "itkontakte" of the "id".
  bool AddGpConnections(const Y_ID& gp, Y_ServiceCallProcessor& gateway);
  bool AddRelatedGpConnections(const Y_GpToGpRelationList& relationen, const Y_AtQuendIdentity& quelle);  // true
  Y_AtVerbindungsArt m_art;
  Y_MsgConnectionListe m_connections;
};
class Y_MsgItemRefDatenErsteller : public Y_VisitorBasis {  // what a message is about
  Y_CLASS(Y_MsgItemRefDatenErsteller)
  using Y_VisitorBasis::Y_VisitorBasis;

 protected:
  bool AddGpIdentity(const Y_ID& gp, Y_ServiceCallProcessor& gateway);
  Y_QuendIdentityListe m_identities;
};
class Y_EmpfaengerTextMarken {  // ids of everyone a message may go to
 public:
  struct Ids {
    X_Id Kid, Gp, Bearbeiter, LastBearbeiter;
  };
  Y_FIELD(Ids, Beleg)
  Y_FIELD(Ids, Vorgang)
  Y_FIELD(Y_Kid_Array, IdsVertreter)
  Y_FIELD(Y_Kid_Array, IdsMitarbeiter)
  Y_FIELD(Y_Kid_Array, IdsServiceMitarbeiter)
  Y_FIELD(Y_Kid_Array, IdsArchitekt)
  Y_FIELD(Y_Kid_Array, IdsBauherr)
  Y_FIELD(Y_Kid_Array, IdsSonstige)
};
class Y_MsgRecipientErmittler : public Y_VisitorBasis {
  Y_CLASS(Y_MsgRecipientErmittler)
  using Y_VisitorBasis::Y_VisitorBasis;

 protected:
  Y_EmpfaengerTextMarken m_marken;
};
