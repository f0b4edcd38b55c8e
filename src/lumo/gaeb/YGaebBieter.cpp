/*
 * Collects the bidder's data for a bid from the company's master data and, for the contact person,
 * from the clerk of the document.
 */
#include "lumo/gaeb/YGaebBieter.h"

#include "lumo/documents/IBeleg.h"
#include "platform/appfw/YSettings.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YYtradeModulHelper.h"

// Without a company the error gets an entry and the result is empty; a missing country or clerk
// only leaves its text empty.
std::optional<Y_GaebBieter> Y_GaebBieter::Of(const IBeleg& beleg, Y_Error& error) {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!mandant) {
    error.AddTailErrKey(L"ERF_ERR_MANDANT_ACCESS");
    return {};
  }
  const Y_ItKontaktListe& kontakte = mandant->GetItKontakte();
  const ILand* const land = mandant->GetAnschrift().GetLand();
  const IUser* const bearbeiter = beleg.GetBearbeiter();
  // Designated initializers must keep the order in which the header declares the fields.
  return Y_GaebBieter{
      .Anschrift = mandant->GetAnschrift(),
      .Land = land ? land->GetLangBez() : Y_LStringW(),
      .Ansprechpartner = bearbeiter ? Y_YtradeModulHelper::GetModUserName(bearbeiter->GetKid()) : Y_LStringW(),
      .Telefon = Y_YtradeModulHelper::GetKontakt(kontakte, {Y_AtVerbindungsArt::Phone()}),
      .Fax = Y_YtradeModulHelper::GetKontakt(kontakte, {Y_AtVerbindungsArt::Fax()}),
      .EMail = Y_YtradeModulHelper::GetKontakt(kontakte, {Y_AtVerbindungsArt::EMail()}),
      .UmstId = mandant->GetUmstId()};
}
