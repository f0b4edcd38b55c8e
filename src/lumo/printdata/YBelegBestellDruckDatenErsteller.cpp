/*
 * Collects the head data and the positions with which goods are ordered. The Visit methods all
 * lead to Print, which checks the document, writes the head data straight into the target, lets a
 * separate creator fill the positions below it and logs the result. The first step that fails ends
 * the work, and what was written until then stays in the target.
 */
#include "lumo/printdata/YBelegBestellDruckDatenErsteller.h"

#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/printdata/YPosTabBestellDruckDatenErsteller.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/IMandant.h"

using namespace Y_DruckItem;
using Item = Y_ExchangeItemClass;

bool Y_BelegBestellDruckDatenErsteller::VisitAngebot(Y_Angebot* beleg) { return Print(beleg); }
bool Y_BelegBestellDruckDatenErsteller::VisitAuftrag(Y_Auftrag* beleg) { return Print(beleg); }
bool Y_BelegBestellDruckDatenErsteller::VisitBetriebsAuftrag(Y_BetriebsAuftrag* beleg) { return Print(beleg); }

bool Y_BelegBestellDruckDatenErsteller::Print(const IBeleg* beleg) {
  // The order of the checks matters: null is ruled out before the document is used, and nothing is
  // written to the target until it has been found intact.
  if (!beleg || !YIsIntakt(*beleg, GetError()) || !BaseBelegDataToExchangeItem(*beleg, *GetZiel())) return false;
  Y_PosTabBestellDruckDatenErsteller positionen(m_workSpace, &GetZiel()->AddNew<Item>(L"belegpositionen"), m_schema,
                                                GetWorkerThread());
  // The positions have an error object of their own, so its content must be passed on for the
  // caller to see it.
  if (!positionen.VisitPosTab(beleg->GetPositionsDaten())) return YFail(GetError(), positionen.GetError());
  Y_YappfwModulHelper::LogXMLData(L"Bestelldruckdata", L"LOG_BESTELLDRUCKDATA", GetZiel());
  return true;
}

bool Y_BelegBestellDruckDatenErsteller::BaseBelegDataToExchangeItem(const IBeleg& beleg, Item& item) {
  if (HasToAbort()) return false;
  item.AddItem(L"belegart", beleg.GetBelegArt().Get());
  AddBelegNummer(item, beleg);
  AddBearbeiter(item, L"bearbeiter", beleg.GetBearbeiter());
  item.AddItem(L"aenderungsdatum", beleg.GetAenderungsDatum());
  item.AddItem(L"belegdatum", beleg.GetBelegDatum());

  // The argument is evaluated before the call, so a part is written first and the abort is asked
  // about afterwards. A cancelled run thus counts as failed even if the part itself succeeded.
  const auto weiter = [&](bool ok) { return ok && !HasToAbort(); };  // after the larger parts
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!mandant) return YFail(GetError(), L"ERF_ERR_MANDANT_ACCESS");
  if (!weiter(YAddObject(item, L"mandantenanschrift", mandant->GetAnschrift()))) return false;
  if (!beleg.GetVorgang()) return YFail(GetError(), L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  if (!weiter(VorgangDataToExchangeItem(*beleg.GetVorgang(), item.AddNew<Item>(L"parent_vorgang")))) return false;
  if (!weiter(YAddObject(item, L"beleganschrift", beleg.GetAnschrift()))) return false;
  if (!YAddObject(item, L"lieferanschrift", beleg.GetLieferAnschrift())) return false;
  if (!weiter(YAddList(item, L"itkontaktliste", beleg.GetItKontakte()))) return false;
  if (!AddTermine(item, beleg, Termine::NurLieferung)) return false;
  return YAddObject(item, L"belegnotiz", beleg.GetNotiz());
}

// Writes into the "parent_vorgang" item, so its "lieferanschrift" does not clash with the
// document's own, which has the same key one level higher.
bool Y_BelegBestellDruckDatenErsteller::VorgangDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  AddVorgangsNummer(item, vorgang);
  return YAddObject(item, L"lieferanschrift", vorgang.GetLieferAnschrift());
}
