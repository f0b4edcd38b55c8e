/*
 * Fills the list of positions for the print of an order, with the entries below a position nested
 * in its item. VisitPosTab opens the list and starts the walk, which hands the entries to
 * VisitEntry; what can be ordered goes on to Print, and Print calls back EntryToExchangeItem to
 * fill the new item. An entry with children starts the same path again from within its own item. A
 * failure is carried along in the result while the filling goes on, so an item may be printed with
 * part of its data.
 */
#include "lumo/printdata/YPosTabBestellDruckDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YYtradeModulHelper.h"

using namespace Y_DruckItem;

static constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();

bool Y_PosTabBestellDruckDatenErsteller::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  // Print puts the positions into this list and answers false without one, so it has to be open
  // before the walk starts.
  BeginPositionen(*GetZiel());
  YGetActiveErrorHandler().HandleHints(Y_LumoVisitorHelper::GetUnzugeordnete(*posTab, s_ansicht));
  return VisitPositions(posTab, GetError(), GetWorkerThread());
}

bool Y_PosTabBestellDruckDatenErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  constexpr Kinds bestellbar = AnyGoods | ZuschlagFaktorEntry;
  // Leaving an entry out is no failure, hence true. Its children are not reached from here either,
  // since EntryToExchangeItem is what visits them.
  if (!(kind & bestellbar) || entry.IsAlternativ() || entry.IsBedarf()) return true;
  if (!entry.IsPosition()) return Print(entry, kind, AnyStueckListe);
  auto& position = static_cast<IPositionEntry&>(entry);
  if (const IBeleg* const beleg = position.GetBeleg(); beleg && beleg->IsAuftrag())
    YTellVerworfeneBestellt(position, position.GetVerworfeneStueckZahl());
  // Where CreateMitKosten gives nothing, the position itself is printed. Otherwise the result
  // stays in this variable until Print is done with it.
  const auto mitKosten = m_preise.CreateMitKosten(position);
  return Print(mitKosten ? *mitKosten : position, kind, AnyStueckListe);
}

bool Y_PosTabBestellDruckDatenErsteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds kind,
                                                             Y_ExchangeItemClass& item) {
  const auto* const position = entry.IsPosition() ? static_cast<const IPositionEntry*>(&entry) : nullptr;
  // The number is drawn before the data can fail: a failed entry uses up its number too, and the
  // ones after it keep theirs.
  const Y_LStringW nummer = position ? entry.GetPosNbr().ToString() : CountAndNumber(entry);
  bool ok = EntryDataToExchangeItem(entry, item);  // after a failure it is printed with the rest
  if (ok) {
    item.AddItem(L"stueck", YStueckImBeleg(&entry));
    item.AddItem(L"positionsnummer", nummer);
    if (position) item.AddItem(L"posnummerarchitekt", position->GetPosNbrArchitekt().ToString());
    item.AddItem(L"posnummerhaupt", GetHauptPosNummer(entry));
    if (position) AddBaunummern(item, *position);
  }
  // A surcharge belongs to what is ordered, and is no article of the supplier.
  if (kind != ZuschlagFaktorEntry) item.AddItem(L"vkartikelnummer", entry.GetArtikelNr());
  // The &= does not short-circuit, so the children are visited even after the data or the sketch
  // failed, and ok still remembers the failure.
  if (kind == KonstruktionsEntry) ok &= item.AddItem(GetBestellSkizze(static_cast<Y_KonstruktionsEntry&>(entry)));
  if (kind & Parents) ok &= KinderToExchangeItem(entry, item, GetError());
  return ok;
}

bool Y_PosTabBestellDruckDatenErsteller::EntryDataToExchangeItem(const IPosTabEntry& entry, Y_ExchangeItemClass& item) {
  // The checks that end this method early stand before the first AddItem, so an entry that fails
  // one gets none of the keys below.
  if (!m_schema) return YFail(GetError(), L"LUMO_ERR_BESTELLDRUCK_OHNE_TEXTSCHEMA");
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();
  if (!basis) return YFail(GetError(), L"ERF_ERR_PREISBASIS_MISSING");
  Y_ArchiveRef bestellText, langText;
  if (Y_Error grund; !entry.GetFormattedLangText(bestellText, s_ansicht, m_schema, grund))
    return YFail(GetError(), L"ERF_ERR_BESTELLTEXT_CREATION_FAILED",
                 {Y_LumoHelper::GetPosTabEntryIdentification(&entry)}, grund);
  const Y_Menge menge = entry.GetMenge();
  const IEinheit* const einheit = menge.GetEinheit();
  item.AddItem(L"kurzbezeichnung", entry.GetKurzBez());
  item.AddItem(L"originalmenge", menge.GetValue());
  item.AddItem(L"originalmengeneinheit", YGetKurzBez(einheit));
  item.AddItem(L"originalmengeneinheitid", YGetKid(einheit));
  item.AddItem(L"sortierkennzeichen", entry.GetSortKz());
  item.AddItem(L"warentarifnummer", entry.GetLieferInfo().GetWarenTarifNr());
  item.AddItem(L"skizzedrucken", entry.IsSkizzeDruckenAktiv());
  item.AddItem(L"notiz", entry.GetNotiz(IPosTabEntry::GetNotizNewLineText()));
  item.AddItem(L"ekpreis", basis->GetEkPreis());
  item.AddItem(L"content", X_Blob(bestellText));
  // A long text that can't be read does not end the method: its key and the picture are still
  // added, and false is answered after that.
  const bool gelesen = entry.GetLangText(langText, s_ansicht);
  item.AddItem(L"original_langbezeichnung", X_Blob(langText));
  return YAddObject(item, L"picture", entry.GetPicture()) && gelesen;
}

std::unique_ptr<Y_ExchangeItem> Y_PosTabBestellDruckDatenErsteller::GetBestellSkizze(
    const Y_KonstruktionsEntry& konstruktion) {
  // Two ways lead to null. Without an answer the method leaves at once, the call having been given
  // the error object; an answer that lacks the sketch gets its own error here.
  const auto antwort = Y_ServiceCall(m_workSpace, &GetError())
                           .With(L"technikdaten", X_Blob(konstruktion.GetTechnikdaten()))
                           .WithModulKey(konstruktion.GetTechnicKey())
                           .Ask(Y_ServiceCall::Inputsvc, L"$get_bestellskizze");
  if (!antwort) return nullptr;
  auto skizze = antwort->ExtractItemAlive(L"bestell_skizze");
  if (!skizze) GetError().AddTailErrKey(L"YAPPFW_ERR_MISSING_XITEM", {L"bestell_skizze"});
  return skizze;
}
