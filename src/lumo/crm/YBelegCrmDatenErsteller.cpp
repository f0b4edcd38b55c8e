#include "lumo/crm/YBelegCrmDatenErsteller.h"

#include "lumo/crm/YPosTabCrmDatenErsteller.h"
#include "lumo/crm/YSumTabCrmDatenErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YBelegSummenErsteller.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"

using Ersteller = Y_BelegCrmDatenErsteller;

Ersteller::Y_BelegCrmDatenErsteller(IWorkerThread* thread) : Y_CrmDatenErstellerBasis(thread) {
  CreateEigenesZiel(L"crmdaten");
  AddVersion(GetBelegDataVersionNbr());
}

Ersteller::Y_BelegCrmDatenErsteller(Item* ziel, IWorkerThread* thread) : Y_CrmDatenErstellerBasis(ziel, thread) {
  AddVersion(GetBelegDataVersionNbr());
}

bool Ersteller::DoWork(IBeleg* beleg, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat&) {
  m_langTextFormat = langText;
  return beleg && YExport(*beleg, GetError(), [&] { return beleg->Visit(*this); });
}

bool Ersteller::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsTransferBeleg()) return Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  const bool mitZahlung =
      art.IstAngebot() || art.IstAuftrag() || art.IstRechnung() || art.IstTeilRechnung() || art.IstSchlussRechnung();
  if (!mitZahlung && !art.IstLieferschein() && !art.IstGutschrift()) return true;
  if (!GetZiel()) return false;

  Item& item = *GetZiel();
  bool ok = BaseBelegDataToExchangeItem(beleg, item);
  ok &= TabelleToExchangeItem<Y_PosTabCrmDatenErsteller>(beleg.GetPositionsDaten(), item);
  ok &= TabelleToExchangeItem<Y_SumTabCrmDatenErsteller>(beleg.GetSummenDaten(), item);
  if (mitZahlung) ok &= ZahlungsDataToExchangeItem(beleg, item);
  return ok;
}

bool Ersteller::BaseBelegDataToExchangeItem(IBeleg& beleg, Item& item) {
  if (HasToAbort()) return false;
  AddGpNummern(item, beleg.GetGpNummer(false), beleg.GetGpNummerIntern(false));
  AddKennung(item, beleg);
  item.AddItem(L"belegregionalschemaisosprachcode", beleg.GetMandantenIsoSprachCode());
  AddBelegDaten(item, beleg);
  AddBearbeiter(item, beleg);
  AddRegionUndKonten(item, beleg);
  bool ok = YAddObject(item, L"belegwaehrung", beleg.GetMandantenWaehrung());
  ok &= YAddObject(item, L"beleganschrift", beleg.GetAnschrift());
  ok &= YAddList(item, L"itkontaktliste", beleg.GetItKontakte());
  ok &= BelegsummenToExchangeItem(beleg, item.AddNew<Item>(L"summen"));
  return VorgangDataToExchangeItem(beleg, item.AddNew<Item>(L"parent_vorgang")) && ok;
}

bool Ersteller::BelegsummenToExchangeItem(IBeleg& beleg, Item& item) {
  Y_BelegSummenErsteller summen(&beleg);
  if (!summen.DoWork()) return YFail(GetError(), summen.GetError());
  item.AddItem(L"beleg_basis", summen.GetBasis());
  item.AddItem(L"beleg_pos", summen.GetPos());
  item.AddItem(L"beleg_kdrab", -summen.GetKdRab());  // what lowers the sum is negative here
  item.AddItem(L"beleg_sonstzuschlag", summen.GetSonstZuschlag());
  item.AddItem(L"beleg_sonstabschlag", -summen.GetSonstAbschlag());
  item.AddItem(L"beleg_netto", summen.GetNetto());
  item.AddItem(L"beleg_mwst", summen.GetMwst());
  item.AddItem(L"beleg_brutto", summen.GetBrutto());
  item.AddItem(L"beleg_zuabschlagnachmwst", summen.GetZuAbschlagNachMwst());
  item.AddItem(L"beleg_zahlbetrag", summen.GetZahlbetrag());
  return true;
}

bool Ersteller::VorgangDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  if (!vorgang) return YFail(GetError(), L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  AddKennung(item, *vorgang);
  AddGpNummern(item, vorgang->GetKundenNummer(), vorgang->GetKundenNummerIntern());
  const bool ok = AddKunde(item, *vorgang);
  AddGpListe(item, L"vertreterliste", *vorgang, &Y_GpToGpRelation::IsRelationTypeVertreter);
  return ok;
}
