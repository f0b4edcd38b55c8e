/*
 * Writes a document as evaluation data into a tree of exchange items. DoWork keeps the long text
 * format and starts the visit, which comes back in VisitBeleg; there the kind of document decides
 * what is written. The head goes first, then creators for positions and totals write into the same
 * target, and the payment data comes last. A failed step does not keep the following ones from
 * running, it only makes the result false. The format has to be stored before the visit, since
 * both the tables and the payment text use it.
 */
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"

#include "lumo/crm/YSumTabAuswertDatenErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/evaluation/YPosTabAuswertDatenErsteller.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_BelegAuswertDatenErsteller;

Ersteller::Y_BelegAuswertDatenErsteller(IWorkerThread* thread) : Y_AuswertDatenErstellerBasis(thread) {
  CreateEigenesZiel(L"auswertdaten");
  AddVersion(GetBelegDataVersionNbr());
}

Ersteller::Y_BelegAuswertDatenErsteller(Item* ziel, IWorkerThread* thread)
    : Y_AuswertDatenErstellerBasis(ziel, thread) {
  AddVersion(GetBelegDataVersionNbr());
}

// The picture format is accepted but has no effect. Without a document the result is false and no
// visit is started.
bool Ersteller::DoWork(IBeleg* beleg, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat&) {
  m_langTextFormat = langText;
  return beleg && VisitAndLog(*beleg, *this, L"Auswertungsdata", L"LOG_AUSWERTUNGSDATA ");  // the key has the blank
}

bool Ersteller::VisitBeleg(IBeleg& beleg) {
  // Transfer documents are turned away before their kind is even looked at.
  if (beleg.IsTransferBeleg()) return Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  const bool mitZahlung = art.IstAngebot() || art.IstAuftrag() || art.IstHauptAuftrag() || art.IstRechnung() ||
                          art.IstTeilRechnung() || art.IstSchlussRechnung();
  // Kinds outside the list succeed with nothing written, even where there is no target. A credit
  // note passes this line with mitZahlung false, so it gets head, positions and totals, but
  // neither payment reference nor payment block.
  if (!mitZahlung && !art.IstGutschrift() && !art.IstBuergschaft()) return true;
  if (!GetZiel()) return false;
  if (art.IstBuergschaft()) return true;  // like every invoice it needs a target, though it has no evaluation data

  Item& item = *GetZiel();
  bool ok = BaseBelegDataToExchangeItem(beleg, item);
  // The call stands on the right of &=, which does not short-circuit, so the tables are written
  // even if the head has failed.
  ok &= TabelleToExchangeItem<Y_PosTabAuswertDatenErsteller>(beleg.GetPositionsDaten(), item);
  ok &= TabelleToExchangeItem<Y_SumTabAuswertDatenErsteller>(beleg.GetSummenDaten(), item);
  if (!mitZahlung) return ok;
  ok &= ZahlungsReferenzToExchangeItem(beleg, item);
  // The call comes before ok, because && would otherwise skip the payment block after an earlier
  // failure.
  return ZahlungsDataToExchangeItem(beleg, item) && ok;
}

bool Ersteller::BaseBelegDataToExchangeItem(const IBeleg& beleg, Item& item) {
  if (HasToAbort()) return false;
  AddKennung(item, beleg);
  AddBearbeiter(item, beleg);
  AddBelegDaten(item, beleg);
  item.AddItem(L"belegregionalschemaisosprachcode", beleg.GetMandantenIsoSprachCode());
  AddRegionUndKonten(item, beleg);
  // Readers know the designation of the sales area under the second key.
  AddStammsatz(item, L"vertriebsgebietbezeichnung", L"provisionsgruppenbezeichnung", beleg.GetVertriebsGebiet());
  bool ok = YAddObject(item, L"belegwaehrung", beleg.GetMandantenWaehrung());
  // Without a referenced document the key "refbeleg" is missing altogether.
  if (beleg.HasReferenzBeleg()) {
    const auto referenz = beleg.GetShortReferenzBelegRef();
    item.AddNew<Item>(L"refbeleg").AddItem(L"refbelegnummer", YGetBelegNummer(referenz));
  }
  AddGpInfo(item, beleg.GetGpInfo(true));
  // The process gets a child item of its own, because it uses some keys of the head again, such as
  // "vertriebsgebietbezeichnung" and "itkontaktliste". The child is already in the tree when it is
  // filled, so it remains there if the process turns out to be missing.
  ok &= VorgangDataToExchangeItem(beleg, item.AddNew<Item>(L"parent_vorgang"));
  ok &= YAddObject(item, L"beleganschrift", beleg.GetAnschrift());
  ok &= YAddList(item, L"itkontaktliste", beleg.GetItKontakte());
  // A kind of document that knows no such address leaves the key out, and that does not count as a
  // failure.
  if (beleg.SupportsBelegLieferAnschrift()) ok &= YAddObject(item, L"lieferanschrift", beleg.GetLieferAnschrift());
  if (beleg.SupportsBelegRechnungsAnschrift())
    ok &= YAddObject(item, L"rechnungsanschrift", beleg.GetRechnungsAnschrift());
  return TermineToExchangeItem(beleg, item) && ok;
}

void Ersteller::AddGpInfo(Item& item, const Y_QuendObjInfo& gp) {
  AddGpNummern(item, gp.GetNr(), gp.GetNrIntern());
  // The tree receives a copy, so the item found stays with the partner info. Without a VAT id
  // nothing is added.
  if (const Y_ExchangeItem* const umstId = gp.GetAdditionalDataItem(L"umstid")) item.AddItem(umstId->CreateCopy());
}

bool Ersteller::VorgangDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  if (!vorgang) return YFail(GetError(), L"LUMO_ERR_REF_VORGANG_nullptr_KEY");  // the key is spelled so
  if (HasToAbort()) return false;
  AddKennung(item, *vorgang);
  item.AddItem(L"vertriebsgebietbezeichnung", YGetKurzBez(vorgang->GetVertriebsGebiet()));
  AddGpInfo(item, vorgang->GetGpInfo(true));
  bool ok = AddKunde(item, *vorgang);
  // The relations and the recipient of the invoice share one list, the recipient being added last.
  // He is written even if the relations fail.
  auto& zuordnungen = item.AddNew<Liste>(L"gpzuordnungen");
  ok &= vorgang->GetGpRelationen().ToExchangeItem(&zuordnungen);
  return vorgang->GetRechnungsEmpfaenger().ToExchangeItem(&zuordnungen) && ok;
}

bool Ersteller::TermineToExchangeItem(const IBeleg& beleg, Item& item) {
  return !HasToAbort() && Y_DruckItem::AddTermine(item, beleg, Y_DruckItem::Termine::MitDenenDerModule);
}

bool Ersteller::ZahlungsReferenzToExchangeItem(const IBeleg& beleg, Item& item) {
  Y_LStringW text;
  const bool ok =
      beleg.GetZahlungsDaten()->ErmittleZahlungsReferenzText(text, beleg.GetFormatContext(m_ansicht), GetError());
  // The text is added whatever the outcome, so the key is there after a failure too; only the
  // result tells the caller about it.
  item.AddItem(L"reftext", text);
  return ok;
}
