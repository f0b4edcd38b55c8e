#include "lumo/crm/YBelegLeistungserklaerungsDatenErsteller.h"

#include "lumo/crm/YPosTabLeistungserklaerungsDatenErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/IRTFStream.h"

using Ersteller = Y_BelegLeistungserklaerungsDatenErsteller;

bool Ersteller::DoWork(IBeleg* beleg, const Y_LeistungserklaerungsSettings& settings) {
  m_settings = settings;
  return beleg && GetZiel() && VisitAndLog(*beleg, *this, L"Leistungserklaerungsdata", L"LOG_LEISTUNGSERKLAERUNGSDATA");
}

bool Ersteller::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsTransferBeleg()) return Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (!art.IstAngebot() && !art.IstAuftrag() && !art.IstHauptAuftrag() && !art.IstLieferschein()) return true;
  if (!GetZiel()) return false;

  Item& item = *GetZiel();
  item.AddItem(L"zert_stelle", L"IFT Rosenheim");  // for every company
  HeaderDataToExchangeItem(item);
  FirmenDataToExchangeItem(item);
  const bool ok = BelegDataToExchangeItem(beleg, item);
  return PositionsDataToExchangeItem(beleg.GetPositionsDaten(), item) && ok;
}

void Ersteller::HeaderDataToExchangeItem(Item& item) const {
  Item& header = item.AddNew<Item>(L"header");
  header.AddVersionEntry(GetDataVersionNbr());
  header.AddItem(L"quend_version", YGetSettings().GetSystemSetting().GetProduktVersion());
  header.AddItem(L"isosprachcode", m_settings.GetSpracheIso());
}

void Ersteller::FirmenDataToExchangeItem(Item& item) const {
  Item& mandant = item.AddNew<Item>(L"mandant");
  mandant.AddItem(L"nr_quend", YGetSettings().GetSystemSetting().GetProfileValue(L"allgemein", L"KundenNr"));
  mandant.AddItem(L"nr", m_settings.GetIdentifikator());
  mandant.AddItem(L"firma", m_settings.GetFirma());
  mandant.AddItem(L"bevollmaechtigter", m_settings.GetBevollmaechtigter());
  AddAnschrift(mandant, m_settings.GetAnschrift());
}

bool Ersteller::BelegDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  if (!vorgang) return YFail(GetError(), L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  Item& projekt = item.AddNew<Item>(L"projekt");
  projekt.AddItem(L"beleg_art", beleg.GetBelegArt().GetT());
  projekt.AddItem(L"beleg_nr", beleg.GetBelegNummer());
  projekt.AddItem(L"vorgang_nr", vorgang->GetVorgangsNummer());
  if (m_settings.HasBelegBeschreibung())
    projekt.AddItem(L"beleg_bez", beleg.GetBezeichnung(IRTFStream::GetNewLineText()));
  else projekt.AddItem(L"vorgang_bez", vorgang->GetBezeichnung(IRTFStream::GetNewLineText()));
  return true;
}

bool Ersteller::PositionsDataToExchangeItem(Y_PosTab* posTab, Item& item) {
  Y_PosTabLeistungserklaerungsDatenErsteller positionen(m_workSpace, &item, GetWorkerThread());
  return positionen.DoWork(posTab, m_settings) || YFail(GetError(), positionen.GetError());
}
