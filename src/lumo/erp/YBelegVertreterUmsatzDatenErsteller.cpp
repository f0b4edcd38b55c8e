/*
 * Writes the turnover, profit and margin figures of one document into an exchange tree, by
 * commission group. DoWork does not visit the given document but a copy from Y_VorgangManager, cut
 * down to one supplement or to what lies outside the supplements. VisitBeleg then writes the head,
 * the sums and the origin in this order, and logs the tree at the end. A failing step ends the
 * work and leaves in the target what was written before it.
 */
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
Y_LStringW GetProtokollName(const Y_AtVKBelegArt& art) {  // empty: the kind earns no commission
  if (art.IstAuftrag()) return L"Vertreterdata_Auftrag";
  if (art.IstHauptAuftrag()) return L"Vertreterdata_Hauptauftrag";
  if (art.IstRechnung()) return L"Vertreterdata_Rechnung";
  if (art.IstGutschrift()) return L"Vertreterdata_Gutschrift";
  if (art.IstTeilRechnung()) return L"Vertreterdata_Teilrechnung";
  if (art.IstSchlussRechnung()) return L"Vertreterdata_Schlußrechnung";
  return {};
}
}  // namespace

// YExportMitSummen gets the original document, while the figures are formed from the copy. A
// missing process, or a copy that cannot be made, returns false with no error text added here.
bool Y_BelegVertreterUmsatzDatenErsteller::DoWork(IBeleg* beleg, const X_Int32& nachtrag) {
  const Y_VkVorgang* const vorgang = beleg ? beleg->GetVorgang() : nullptr;
  return vorgang && YExportMitSummen(*beleg, GetError(), [&] {
           const auto kopie = nachtrag.IsNull()
                                  ? Y_VorgangManager::CreateBelegOhneNachtrag(vorgang, beleg)
                                  : Y_VorgangManager::CreateBelegForNachtrag(vorgang, beleg, nachtrag.GetValue());
           // kopie ends with this lambda, so VisitBeleg must not keep a reference to it.
           return kopie && kopie->Visit(*this);
         });
}

bool Y_BelegVertreterUmsatzDatenErsteller::VisitBeleg(IBeleg& beleg) {
  const Y_LStringW name = GetProtokollName(beleg.GetBelegArt());
  // A kind without a log name ends here with success, before anything is written to the target.
  if (name.IsEmpty()) return true;
  if (!BelegAllgemeinDatenToExchangeItem(&beleg, GetZiel())) return false;
  // The hints go to the active error handler and not to GetError(), so unassigned entries do not
  // make the visit fail.
  YGetActiveErrorHandler().HandleHints(
      Y_LumoVisitorHelper::GetUnzugeordnete(*beleg.GetPositionsDaten(), Y_LumoAnsicht::Mandant()));
  Y_VertreterSummenErsteller summen;
  if (!summen.DoWork(&beleg)) return YFail(GetError(), summen.GetError());
  if (!BelegSummenDatenToExchangeItem(&beleg, summen, GetZiel()) || !AddHerkunft(beleg)) return false;
  Y_YappfwModulHelper::LogXMLData(name, L"LOG_VERTRETERDATA", GetZiel());
  return true;
}

bool Y_BelegVertreterUmsatzDatenErsteller::BelegAllgemeinDatenToExchangeItem(const IBeleg* beleg,
                                                                             Y_ExchangeItem* ziel) {
  const Y_VkVorgang* const vorgang = beleg ? beleg->GetVorgang() : nullptr;
  Item* const item = YItemClass(ziel);
  // No regional schema is written here, so a missing document, process or target is the only
  // reason to fail.
  if (!vorgang || !item) return false;
  item->AddItem(L"is_objvorgang", vorgang->ContainsHauptAuftrag());
  item->AddItem(L"abrechnungsart", vorgang->GetAbrechnungsArt().Get());
  item->AddItem(L"vorgangnr", vorgang->GetVorgangsNummer());
  item->AddItem(L"vorgangsbez", vorgang->GetBezeichnung(IRTFStream::GetNewLineText()));
  item->AddItem(L"kid_gp", beleg->GetGpId());
  item->AddItem(L"gp_identnr", beleg->GetGpNummer(true));
  AddBelegKennung(*item, *beleg);
  return true;
}

bool Y_BelegVertreterUmsatzDatenErsteller::BelegSummenDatenToExchangeItem(const IBeleg* beleg,
                                                                          const Y_VertreterSummenErsteller& summen,
                                                                          Y_ExchangeItem* ziel) {
  if (!beleg || !YItemClass(ziel)) return false;
  // The sequence is created even if there are no sums, so a reader then finds an empty list
  // instead of none.
  auto& liste = YItemClass(ziel)->AddNew<Y_ExchangeItemSequence>(L"teilbelegsummen");
  for (const Y_VertreterSummenListEntry& summe : summen.GetSummenJeProvisionsGruppe()) {
    Item& item = liste.AddNew<Item>(L"teilbelegsumme");
    // A group without a record still gets its item and its amounts; the id is then the default of
    // AddStammsatz.
    AddStammsatz(item, {L"provisionsgruppenid", L"provisionsgruppenschluessel"},
                 YGetProvisionsGruppenServer().GetEntry(summe.IdUmsatzTraeger));
    // The three turnover figures are views of the same turnover, not parts of it, so they must not
    // be added up.
    item.AddItem(L"summe_umsatz_unrabattiert", summe.NettoSummeUnrabattiert);
    item.AddItem(L"summe_umsatz_ohneskonto", summe.NettoSummeSkontoBereinigt);
    item.AddItem(L"summe_umsatz", summe.NettoSumme);
    item.AddItem(L"summe_gewinn", summe.Gewinn);
    item.AddItem(L"summe_db", summe.DeckungsBeitrag);
  }
  return true;
}

// The origin depends on the kind. Invoices and credit notes have their original documents searched
// by the base class, partial and final invoices name just their reference document, and orders
// write nothing and succeed.
bool Y_BelegVertreterUmsatzDatenErsteller::AddHerkunft(IBeleg& beleg) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (art.IstRechnung() || art.IstGutschrift()) return AddUrBelege(beleg);
  if (!art.IstTeilRechnung() && !art.IstSchlussRechnung()) return true;
  const auto referenz = beleg.GetShortReferenzBelegRef();
  return GetZiel()->AddNew<Item>(L"refbeleg").AddItem(L"belegnr", YGetBelegNummer(referenz));
}
