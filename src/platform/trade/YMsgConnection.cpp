/*
 * Collects the addresses a message can go to and the identities it refers to. Contacts come either
 * from the partner module by a service call or from relations that already carry them, and both
 * ways end in AddConnections, which filters and removes duplicates. The results gather in the
 * members of the visitor, so successive calls add to the same list.
 */
#include "platform/trade/YMsgConnection.h"

#include "platform/appfw/YSettings.h"
#include "platform/trade/YGpToGpRelation.h"
#include "platform/trade/YQuendObjInfoRef.h"
#include "platform/trade/YServiceCallProcessor.h"
#include "platform/trade/YYtradeModulHelper.h"

void Y_MsgConnection::Fields(Y_Fields& f) {
  f.Version(L"Y_MsgConnection", 1);
  f(L"quelle", m_Quelle);
  f(L"text", m_Text);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"kontakt", m_Kontakt);
}
bool Y_MsgConnectionListe::ContainsConnectionString(const Y_LStringW& wert) const {
  // Only the value counts, not the owner or the kind of connection.
  return std::any_of(begin(), end(), [&](const Y_MsgConnection& c) { return c.GetKontakt().GetWert() == wert; });
}

void Y_MsgConnectionListErsteller::AddConnections(const Y_ItKontaktListe& kontakte, const Y_AtQuendIdentity& quelle,
                                                  const Y_LStringW& bezeichnung) {
  for (const Y_ItKontakt& kontakt : kontakte) {
    const Y_AtVerbindungsArt art(kontakt.GetVerbindungsArt());
    // The requested kind has to be set before the first call. As the list grows inside the loop, a
    // value that occurs twice among the contacts is also taken once, and the first owner's
    // designation stays: a number shared by two partners appears under the one added first.
    if (!art.IsSameVerbindungsGruppe(m_art) || m_connections.ContainsConnectionString(kontakt.GetWert())) continue;
    Y_MsgConnection connection;
    connection.SetQuelle(quelle);
    connection.SetBezeichnung(bezeichnung);
    connection.SetKontakt(kontakt);
    m_connections.AddTail(connection);
  }
}
bool Y_MsgConnectionListErsteller::AddGpConnections(const Y_ID& gp, Y_ServiceCallProcessor& gateway) {
  if (!gp.IsValid()) return false;
  Y_ExchangeItemClass request(L"service_data");
  request.AddItem(L"id", gp);
  Y_ExchangeContainerInfo info;
  // The gateway's error is passed on to the own error object, so that the caller learns why the
  // call failed.
  if (!gateway.ProcessPartysvcServiceCall(L"$get_itkontakte", request, &info))
    return YFail(GetError(), gateway.GetError());
  const auto answer = gateway.ExtractAnswer();
  const Y_ExchangeValue* const nummer = answer->GetItemValue(L"gp_nr");
  Y_Anschrift anschrift;
  Y_ItKontaktListe kontakte;
  // The address only names the partner: a part that cannot be read does no harm.
  if (const Y_ExchangeItem* const item = answer->GetItem(L"anschrift")) anschrift.FromExchangeItem(item);
  // An answer without a contact list is accepted and adds nothing; a list that is there but cannot
  // be read is a failure.
  if (const Y_ExchangeItem* const liste = answer->GetItem(L"itkontakte"); liste && !kontakte.FromExchangeItem(liste))
    return false;
  const Y_LStringW gpNummer = nummer ? nummer->GetStringValue() : Y_LStringW();
  AddConnections(kontakte, {}, Y_YtradeModulHelper::GetGpIdentification(gpNummer, anschrift));
  return true;
}
bool Y_MsgConnectionListErsteller::AddRelatedGpConnections(const Y_GpToGpRelationList& relationen,
                                                           const Y_AtQuendIdentity& quelle) {
  // The relations bring contacts, number and address with them, so no service is called here.
  for (const Y_GpToGpRelation& relation : relationen)
    AddConnections(relation.GetGpItKontaktListe(), quelle,
                   Y_YtradeModulHelper::GetGpIdentification(relation.GetGpIdentnummer(), relation.GetGpAnschrift()));
  return true;
}

bool Y_MsgItemRefDatenErsteller::AddGpIdentity(const Y_ID& gp, Y_ServiceCallProcessor& gateway) {
  if (!gp.IsValid()) return false;
  Y_QuendObjInfoRef partner;
  partner.SetKid(gp);
  Y_QuendIdentity identity;
  constexpr bool reload = false;  // nothing is loaded yet
  identity.SetObjInfo(partner.GetObjInfo(Y_ServiceCallProcessor::GetPartysvcModulname(), L"Y_Gp", gateway, reload));
  // Without a valid id the partner could not be determined, and no identity is added.
  if (!identity.GetKid().IsValid()) return false;
  // Version and mandator are filled in before the duplicate check, so that it compares the
  // identity as it would be stored.
  identity.SetVersionIdent(YGetSettings().GetSystemSetting().GetVersionIdent());
  identity.SetMandatorIdent(YGetSettings().GetSystemSetting().GetMandatorIdent());
  if (!m_identities.ContainsIdentity(identity)) m_identities.AddTail(identity);
  // Also true when the identity was already listed.
  return true;
}
