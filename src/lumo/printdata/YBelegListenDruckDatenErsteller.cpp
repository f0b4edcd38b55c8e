/*
 * Writes what a printed list shows of a single document into the target tree. DoWork stores the
 * view and calls VisitBeleg, which sorts out kinds that are not listed, checks the document and
 * then writes the base data and, for kinds with payment, the discount terms. The view has to be
 * stored first because the payment step reads it.
 */
#include "lumo/printdata/YBelegListenDruckDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/printdata/YVorgangListenDruckDatenErsteller.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/appfw/YYappfwModulHelper.h"

using namespace Y_DruckItem;
using Item = Y_ExchangeItemClass;

// A null document or an abort gives false before anything is written.
bool Y_BelegListenDruckDatenErsteller::DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht) {
  m_ansicht = ansicht;
  return beleg && !HasToAbort() && VisitBeleg(*beleg);
}

bool Y_BelegListenDruckDatenErsteller::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsTransferBeleg()) return Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
  // These kinds count as done although nothing is written for them, so a list containing them does
  // not fail.
  if (beleg.IsLeistungsVerzeichnis() || beleg.IsLvAbrechnung()) return true;
  if (!YIsIntakt(beleg, GetError()) || !BaseBelegDataToExchangeItem(beleg, *GetZiel())) return false;
  // These kinds end without a "belegzahlung" item. For the others GetZahlungsDaten must not be
  // null, as the next line dereferences it.
  if (beleg.IsBetriebsAuftrag() || beleg.IsLieferschein() || beleg.IsGutschrift()) return true;
  return ZahlungsDataToExchangeItem(*beleg.GetZahlungsDaten(), GetZiel()->AddNew<Item>(L"belegzahlung"));
}

bool Y_BelegListenDruckDatenErsteller::BaseBelegDataToExchangeItem(const IBeleg& beleg, Item& item) {
  if (HasToAbort()) return false;
  const Y_Rabattschema& rabatte = beleg.GetRabattEinstellungen().GetRabattSchema();
  item.AddItem(L"belegbezeichnung", beleg.GetBezeichnung(L" "));
  item.AddItem(L"kalkschemakey", beleg.GetKalkulationsSchema().GetKurzBez());
  item.AddItem(L"kalkschemaname", beleg.GetKalkulationsSchema().GetLangBez());
  item.AddItem(L"rabattschemakey", rabatte.GetRabattSchemaName());
  item.AddItem(L"rabattschemaname", rabatte.GetRabattSchemaBezeich());
  item.AddItem(L"mwstberechnung", beleg.GetMwstSettings().GetMwstBerechnungsArt().GetT());
  AddKonten(item, beleg);
  // Without a payment condition the record is null; both keys are written all the same.
  AddStammsatz(item, {L"skontozahlungschluessel", L"skontozahlungbezeichnung"},
               beleg.SupportsBelegZahlungsBedingungen() ? FindZahlungsBedingung(beleg.GetZahlungsDaten()) : nullptr);
  if (!beleg.GetVorgang()) GetError().AddTailErrKey(L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  // Results are collected instead of returned at once: a failed process, or an abort here, still
  // lets the addresses and the note be written. For the same reason the note stands to the left of
  // "&& ok" below.
  bool ok = !HasToAbort() && Y_VorgangListenDruckDatenErsteller::VorgangDataToExchangeItem(beleg.GetVorgang(), item);
  ok &= AddAnschriften(item.AddNew<Item>(L"beleganschrift"), L"kundenanschrift", beleg);
  return YAddObject(item, L"belegnotiz", beleg.GetNotiz()) && ok;
}

// A payment without discount condition is a success and leaves the item empty.
bool Y_BelegListenDruckDatenErsteller::ZahlungsDataToExchangeItem(const Y_Zahlung& zahlung, Item& item) const {
  const Y_SkontoZahlungsBedingung* const skonto = zahlung.GetSkontoZahlungsBedingung();
  return !skonto || AddSkonto(item, *skonto, m_ansicht);
}
