// The data of a message about a document or a process.
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/services/YLumoMsgConnectionListErsteller.h"
#include "lumo/services/YLumoMsgItemRefDatenErsteller.h"
#include "lumo/services/YLumoMsgRecipientErmittler.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// The braces fill Ids by position: own id, partner, editor, last editor. A change in this order
// would put an id under the wrong mark without any complaint from the compiler if the types still
// fit.
template <class Object>
Y_EmpfaengerTextMarken::Ids IdsOf(const Object& object) {
  return {object.GetKid(), object.GetGpId(), YGetKid(object.GetBearbeiter()), YGetKid(object.GetLastBearbeiter())};
}
}  // namespace

// ---- Connections

bool Y_LumoMsgConnectionListErsteller::GetConnectionsForBeleg(const Y_AtVerbindungsArt& art, const IBeleg* beleg,
                                                              Y_ExchangeItemClass& item) {
  // The list is a member that the whole walk adds to. Without this a second call on the same
  // object would also deliver the connections of the first.
  m_connections.RemoveAll();
  // The Visit methods do not hand the kind on, so it must be set before the walk starts.
  m_art = art;
  // The list goes into the item only when the whole walk has succeeded; what was gathered up to a
  // failure stays in the member and is dropped at the next call.
  return VisitBeleg(beleg) && YAddList(item, L"objconnections", m_connections);
}

bool Y_LumoMsgConnectionListErsteller::GetConnectionsForVorgang(const Y_AtVerbindungsArt& art,
                                                                const Y_VkVorgang* vorgang, Y_ExchangeItemClass& item) {
  m_connections.RemoveAll();
  m_art = art;
  // A process asked for directly brings its own partner; one reached from a document gets the
  // partner of that document.
  return vorgang && VisitVorgang(vorgang, vorgang->GetGpId()) && YAddList(item, L"objconnections", m_connections);
}

bool Y_LumoMsgConnectionListErsteller::VisitBeleg(const IBeleg* beleg) {
  // A document without a process fails here, before any of its own contacts are added.
  if (!beleg || !beleg->GetVorgang()) return false;
  AddConnections(beleg->GetItKontakte(), Y_AtQuendIdentity::Beleg(),
                 Y_YtradeModulHelper::GetGpIdentification(beleg->GetGpNummer(false), beleg->GetAnschrift()));
  // The partner comes from the document, not from the process, since the two may name different
  // ones.
  return VisitVorgang(beleg->GetVorgang(), beleg->GetGpId());
}

bool Y_LumoMsgConnectionListErsteller::VisitVorgang(const Y_VkVorgang* vorgang, const X_Id& gp) {
  if (!vorgang) return false;
  AddConnections(vorgang->GetItKontakte(), Y_AtQuendIdentity::Vorgang(),
                 Y_YtradeModulHelper::GetGpIdentification(vorgang->GetKundenNummer(), vorgang->GetAnschrift()));
  // The partner himself is visited only when the related partners could be added; a failure at
  // either ends the walk.
  return AddRelatedGpConnections(vorgang->GetGpRelationen(), Y_AtQuendIdentity::Vorgang()) && VisitGp(gp);
}

bool Y_LumoMsgConnectionListErsteller::VisitGp(const X_Id& gp) {
  Y_LumoServiceCallProcessor gateway(GetWorkSpace());
  // A null partner id fails the whole walk, even though contacts of the document and the process
  // have been gathered by then.
  return !gp.IsNull() && AddGpConnections(gp.GetValue(), gateway);
}

// ---- What it is about

bool Y_LumoMsgItemRefDatenErsteller::GetReferenzDatenZumBeleg(const IBeleg* beleg, Y_QuendIdentityListe& identities) {
  m_identities.RemoveAll();
  if (!VisitBeleg(beleg)) return false;
  // Assigned only after the full walk, so the caller's list never shows the document without its
  // process and partner.
  identities = m_identities;
  return true;
}

bool Y_LumoMsgItemRefDatenErsteller::GetReferenzDatenZumVorgang(const Y_VkVorgang* vorgang,
                                                                Y_QuendIdentityListe& identities) {
  m_identities.RemoveAll();
  if (!vorgang || !VisitVorgang(vorgang, vorgang->GetGpId())) return false;
  identities = m_identities;
  return true;
}

bool Y_LumoMsgItemRefDatenErsteller::GetReferenzDatenZumBeleg(const IBeleg* beleg, Y_ExchangeItemClass& item) {
  Y_QuendIdentityListe identities;
  // The overload with a list does the walk; its success is the condition for writing to the item.
  return GetReferenzDatenZumBeleg(beleg, identities) && YAddList(item, L"objidentities", identities);
}

bool Y_LumoMsgItemRefDatenErsteller::GetReferenzDatenZumVorgang(const Y_VkVorgang* vorgang, Y_ExchangeItemClass& item) {
  Y_QuendIdentityListe identities;
  return GetReferenzDatenZumVorgang(vorgang, identities) && YAddList(item, L"objidentities", identities);
}

bool Y_LumoMsgItemRefDatenErsteller::Add(std::unique_ptr<Y_QuendIdentity> identity) {
  // The object itself is freed on return, so the list is given the value and not the pointer. A
  // null identity makes the result false and thereby stops the walk of the caller.
  if (identity) m_identities.AddTail(*identity);
  return identity != nullptr;
}

bool Y_LumoMsgItemRefDatenErsteller::VisitBeleg(const IBeleg* beleg) {
  // Evaluation from left to right gives the order in the list: document, process, partner.
  return beleg && beleg->GetVorgang() && Add(beleg->CreateQuendIdentity(0)) &&
         VisitVorgang(beleg->GetVorgang(), beleg->GetGpId());
}

bool Y_LumoMsgItemRefDatenErsteller::VisitVorgang(const Y_VkVorgang* vorgang, const X_Id& gp) {
  return vorgang && Add(vorgang->CreateQuendIdentity(0)) && VisitGp(gp);
}

bool Y_LumoMsgItemRefDatenErsteller::VisitGp(const X_Id& gp) {
  Y_LumoServiceCallProcessor gateway(GetWorkSpace());
  return !gp.IsNull() && AddGpIdentity(gp.GetValue(), gateway);
}

// ---- Recipients

bool Y_LumoMsgRecipientErmittler::GetRecipientsForBeleg(const IBeleg* beleg, Y_EmpfaengerTextMarken& marken) {
  m_marken = {};
  if (!VisitBeleg(beleg)) return false;
  marken = m_marken;
  return true;
}

bool Y_LumoMsgRecipientErmittler::GetRecipientsForVorgang(const Y_VkVorgang* vorgang, Y_EmpfaengerTextMarken& marken) {
  m_marken = {};
  if (!VisitVorgang(vorgang)) return false;
  marken = m_marken;
  return true;
}

bool Y_LumoMsgRecipientErmittler::VisitBeleg(const IBeleg* beleg) {
  if (!beleg) return false;
  m_marken.SetBeleg(IdsOf(*beleg));
  // The marks of the document are set by now, but without a process the result is false and
  // GetRecipientsForBeleg does not hand them out.
  return VisitVorgang(beleg->GetVorgang());
}

bool Y_LumoMsgRecipientErmittler::VisitVorgang(const Y_VkVorgang* vorgang) {
  if (!GetWorkSpace() || !vorgang) return false;  // as for connections and identities, which need one
  // Collects the partners of one relation type, which the member pointer selects. With a Vertreter
  // 7, a Vertreter whose id is null and an Architekt 9, the marks get {7} for Vertreter, {9} for
  // Architekt and empty lists for the rest. A partner listed twice under one type is also added
  // twice.
  const auto related = [&](bool (Y_GpToGpRelation::*isOfType)() const) {
    Y_Kid_Array kids;
    for (const Y_GpToGpRelation& relation : vorgang->GetGpRelationen())
      if ((relation.*isOfType)() && !relation.GetGp().IsNull()) kids.AddTail(relation.GetGp().GetValue());
    return kids;
  };
  m_marken.SetVorgang(IdsOf(*vorgang));
  m_marken.SetIdsVertreter(related(&Y_GpToGpRelation::IsRelationTypeVertreter));
  m_marken.SetIdsMitarbeiter(related(&Y_GpToGpRelation::IsRelationTypeMitarbeiter));
  m_marken.SetIdsServiceMitarbeiter(related(&Y_GpToGpRelation::IsRelationTypeServiceMitarbeiter));
  m_marken.SetIdsArchitekt(related(&Y_GpToGpRelation::IsRelationTypeArchitekt));
  m_marken.SetIdsBauherr(related(&Y_GpToGpRelation::IsRelationTypeBauherr));
  m_marken.SetIdsSonstige(related(&Y_GpToGpRelation::IsRelationTypeSonstiges));
  // No relation of any type is still a success; only a missing workspace or process is not.
  return true;
}
