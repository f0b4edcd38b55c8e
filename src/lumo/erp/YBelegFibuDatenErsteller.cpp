/*
 * Writes what the books need of a sales document into an exchange item: its head, its sums by VAT
 * rate and by account, and its terms of payment. DoWork stores two switches and has the document
 * visit this object; VisitBeleg then writes the head and branches to AddRechnung or AddAbschlag.
 * The switches are read only in AddRechnung, and results go to GetZiel(), so one object serves one
 * document at a time. A step that returns false ends the chain, and the target may by then be
 * partly filled.
 */
#include "lumo/erp/YBelegFibuDatenErsteller.h"

#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YFibuSummenErsteller.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// The member pointer selects the relation type, so that representatives and architects share one
// loop and one layout.
bool AddPartner(const Y_VkVorgang* vorgang, Y_ExchangeItem* item, const Y_LStringW& name,
                bool (Y_GpToGpRelation::*gehoertDazu)() const) {
  if (!vorgang || !YItemClass(item)) return false;
  // Created before the loop, so a process with no matching partner still gets an empty list.
  auto& liste = YItemClass(item)->AddNew<Y_ExchangeItemSequence>(name);
  for (const Y_GpToGpRelation& relation : vorgang->GetGpRelationen()) {
    if (!(relation.*gehoertDazu)()) continue;
    auto& gp = liste.AddNew<Y_ExchangeItemClass>(L"gp");
    gp.AddItem(L"kid_gp", relation.GetGp());
    gp.AddItem(L"gp_nr", relation.GetGpIdentnummer());
  }
  return true;
}
}  // namespace

bool Y_BelegFibuDatenErsteller::DoWork(IBeleg* beleg, bool wieBerechnet, bool ohneAbzuege) {
  // Both switches must be stored before the visit, which has no parameters for them.
  m_wieBerechnet = wieBerechnet;
  m_ohneAbzuege = ohneAbzuege;
  // A null document gives false without an error text.
  return beleg && YExportMitSummen(*beleg, GetError(), [&] { return beleg->Visit(*this); });
}

bool Y_BelegFibuDatenErsteller::VisitBeleg(IBeleg& beleg) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  // Other kinds of document are not an error: they return true, and nothing is written for them.
  if (!(art.IstRechnung() || art.IstTeilRechnung() || art.IstSchlussRechnung() || art.IstBuergschaft() ||
        art.IstGutschrift() || art.IstAbZahlung()))
    return true;
  // The head comes first and also checks that the target can take items, on which the later steps
  // rely.
  return BelegAllgemeinDatenToExchangeItem(&beleg, GetZiel()) && AddUrBelege(beleg) &&
         (art.IstAbZahlung() ? AddAbschlag(beleg) : AddRechnung(beleg));
}

bool Y_BelegFibuDatenErsteller::AddRechnung(IBeleg& beleg) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  const bool ohneAbschlaege = art.IstBuergschaft() || art.IstGutschrift();  // neither deducts any
  Y_FibuSummenErsteller summen;
  // Called with both switches on, an ordinary invoice passes true and false, a final invoice true
  // and true, a credit note or guarantee false and false.
  if (!summen.DoWork(&beleg, m_wieBerechnet && !ohneAbschlaege, m_ohneAbzuege && art.IstSchlussRechnung()))
    return YFail(GetError(), summen.GetError());
  if (!BelegSummenDatenToExchangeItem(&beleg, summen, GetZiel())) return false;
  // A credit note gets no terms at all. For the other kinds missing payment data fail the export,
  // since the callee refuses null.
  if (!art.IstGutschrift() &&  // the books have the terms of all kinds in the words of an invoice
      !BelegZahlungsDatenToExchangeItem(beleg.GetZahlungsDaten(), GetZiel(), Y_AtVKBelegArt::Rechnung()))
    return false;
  // Reached only when sums and terms are complete; a down payment is logged even if its terms
  // failed.
  Log(beleg);
  return true;
}

void Y_BelegFibuDatenErsteller::Log(const IBeleg& beleg) const {
  Y_YappfwModulHelper::LogXMLData(L"Fibudata" + beleg.GetBelegArt().GetT() + beleg.GetBelegNummer(), L"LOG_FIBUDATA",
                                  GetZiel());
}

// ---- The head

bool Y_BelegFibuDatenErsteller::BelegAllgemeinDatenToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* ziel) {
  // Checked together with the target before anything is added, so a document without a process
  // leaves the target untouched.
  const Y_VkVorgang* const vorgang = beleg ? beleg->GetVorgang() : nullptr;
  if (!vorgang || !YItemClass(ziel)) return false;
  Item& item = *YItemClass(ziel);
  item.AddItem(L"vorgangnr", vorgang->GetVorgangsNummer());
  item.AddItem(L"vorgangsbez", vorgang->GetBezeichnung(IRTFStream::GetNewLineText()));
  item.AddItem(L"vorgang_kid_gp", vorgang->GetGpId());
  const Y_LStringW gpNummer = beleg->GetGpNummer(true);  // of the document's partner, under both keys
  item.AddItem(L"vorgang_gp_identnr", gpNummer);
  AddStammsatz(item, {L"vorgang_erloeskontoid", L"vorgang_erloeskontokey"}, vorgang->GetDefaultErloesKonto());
  AddStammsatz(item, {L"vorgang_kostenstelleid", L"vorgang_kostenstellekey"}, vorgang->GetDefaultFIBUKostenStelle());
  item.AddItem(L"kid_gp", beleg->GetGpId());
  item.AddItem(L"gp_identnr", gpNummer);
  // The lists and both regions can fail, and the rest of the head is then left out. The region is
  // written twice, once for each view.
  if (!VertreterListeToExchangeItem(vorgang, ziel) || !ArchitektenListeToExchangeItem(vorgang, ziel) ||
      !AddRegion(item, *beleg, Y_LumoAnsicht::Gp(), Land::Mit) || !AddRegion(item, *beleg, s_ansicht, Land::Mit))
    return false;
  YAddObject(item, L"belegmwstdaten", beleg->GetMwstSettings());
  YAddObject(item, L"beleganschrift", beleg->GetAnschrift());
  YAddList(item, L"itkontaktliste", beleg->GetItKontakte());
  AddBelegKennung(item, *beleg);
  item.AddItem(L"bearbeiter", YGetKurzBez(beleg->GetBearbeiter()));
  item.AddItem(L"lastbearbeiter", YGetKurzBez(beleg->GetLastBearbeiter()));
  item.AddItem(L"aenderungsdatum", beleg->GetAenderungsDatum());
  item.AddItem(L"belegdatum", beleg->GetBelegDatum());
  item.AddItem(L"erfassungsdatum", beleg->GetErfassungsDatum());
  return true;
}

bool Y_BelegFibuDatenErsteller::VertreterListeToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItem* item) {
  return AddPartner(vorgang, item, L"vertreterliste", &Y_GpToGpRelation::IsRelationTypeVertreter);
}

bool Y_BelegFibuDatenErsteller::ArchitektenListeToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItem* item) {
  return AddPartner(vorgang, item, L"architektenliste", &Y_GpToGpRelation::IsRelationTypeArchitekt);
}

bool Y_BelegFibuDatenErsteller::RefBelegToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item) {
  if (!beleg || !YItemClass(item)) return false;
  // Uses the same identification as the head, but one level down under refbeleg, so the two cannot
  // collide.
  AddBelegKennung(YItemClass(item)->AddNew<Item>(L"refbeleg"), *beleg);
  return true;
}

// ---- Sums

void Y_BelegFibuDatenErsteller::AddKontierung(Item& item, const Y_Stammsatz* konto, const Y_Stammsatz* kostenStelle) {
  AddStammsatz(item, {L"erloeskontoid", L"erloeskontoschluessel"}, konto);
  AddStammsatz(item, {L"fibukostenstelleid", L"fibukostenstelleschluessel"}, kostenStelle);
}

void Y_BelegFibuDatenErsteller::AddMwstKey(Item& item, const Y_ID& key, const Y_Prozent& satz) {
  // The rate is handed in and not taken from the key's entry, because down payments bring rates of
  // their own.
  AddStammsatz(item, {L"mwststeuerid", L"mwststeuerkey"}, YGetMWSTKeySystemServer().GetEntry(key));
  item.AddItem(L"mwststeuerprozent", satz.GetValue());
}

// Works on parallel lists: brutto[i], and saetze[i] if given, belong to summen[i]. Neither may be
// shorter than summen, as the loop does not check.
template <class Liste, class Beginne>
void Y_BelegFibuDatenErsteller::AddSummen(const IBeleg& beleg, const Namen& namen, const Liste& summen,
                                          const std::vector<Y_Currency>& brutto, Item& item, Beginne beginne,
                                          const std::vector<Y_Prozent>* saetze) {
  auto& liste = item.AddNew<Y_ExchangeItemSequence>(namen.liste);
  for (std::size_t i = 0; i < summen.size(); ++i) {
    const auto& summe = summen[i];
    Item& zeile = liste.AddNew<Item>(namen.summe);
    // The caller decides which account and cost centre open the row: the document's, those booked,
    // or none.
    beginne(zeile, summe);
    zeile.AddItem(L"summe_netto", summe.NettoSumme);
    // Without a list of rates, each rate comes from the document's VAT settings and the key of the
    // sum.
    AddMwstKey(zeile, summe.IdMwst, saetze ? (*saetze)[i] : BerechneMwstPrz(&beleg.GetMwstSettings(), summe.IdMwst));
    // VAT is the difference and not a product, so net and VAT always add up to the gross. For net
    // 10.03 and gross 11.94 it is 1.91; if the gross was evened out to 11.93, it is 1.90.
    zeile.AddItem(L"summe_mwst", brutto[i] - summe.NettoSumme);
    zeile.AddItem(L"summe_brutto", brutto[i]);
  }
}

// The whole order costs what its invoices do, each of which has rounded its own VAT.
void Y_BelegFibuDatenErsteller::AddTeilRechnungen(const IBeleg& beleg, Y_SummenJeMwstListe& betraege) {
  // Lines that are no partial invoice are skipped, and so is one whose gross cannot be determined.
  for (const ISumTabEntry* const zeile : *beleg.GetSummenDaten()) {
    const Y_TeilRechnungsEntry* const teil = zeile->GetTeilRechnungsEntry();
    Y_Currency brutto;
    if (teil && Y_MwstBerechner(&beleg.GetMandantenWaehrung())
                    .GetBruttoBetrag(teil->WithEigenenMwstKeys(teil->GetNettoSummen(s_ansicht)),
                                     &beleg.GetMwstSettings(), brutto))
      betraege.AddCondensed({.MwstId = teil->GetEigenenMwstKey(),
                             .NettoSumme = teil->GetRechnungsBetragNetto(s_ansicht),
                             .BruttoSumme = brutto});
  }
}

bool Y_BelegFibuDatenErsteller::BelegSummenDatenToExchangeItem(const IBeleg* beleg, const Y_FibuSummenErsteller& summen,
                                                               Y_ExchangeItem* ziel) {
  if (!beleg || !YItemClass(ziel)) return false;
  Item& item = *YItemClass(ziel);
  // The trailing pack swallows the sum. That way the same function serves the document itself,
  // called with the row alone, and AddSummen, which also passes the sum.
  const auto wieDerBeleg = [&](Item& zeile, const auto&...) {
    AddKontierung(zeile, beleg->GetDefaultErloesKonto(), beleg->GetDefaultFIBUKostenStelle());
  };
  // Here each sum brings its own account and cost centre, looked up by their ids.
  const auto wieGebucht = [](Item& zeile, const Y_FibuSummenListEntry& summe) {
    AddKontierung(zeile, YGetErloesKontenServer().GetEntry(summe.IdErloesKonto),
                  YGetFIBUKostenStelleServer().GetEntry(summe.IdKostenStelle));
  };
  wieDerBeleg(item);
  AddBelegSummen(item, summen.GetNettoSumme(), summen.GetBruttoSumme());

  // Leaves out the down payments; they get a list of their own at the end.
  Y_SumTabSummenErsteller gezeigte(Y_SumTabSummenErsteller::OhneAbschlaege);
  if (!gezeigte.DoWork(beleg->GetSummenDaten())) return YFail(GetError(), gezeigte.GetError());
  // Not const, because the partial invoices may be added to it below.
  Y_SummenJeMwstListe gezeigt = gezeigte.GetZuZahlendeBetraegeJeMwst(s_ansicht);
  // True if the accounts hold more or less than this document's own net. With 1000 on the accounts
  // and 400 on a final invoice, the partial invoices must supply the other 600 before the two can
  // be compared.
  const bool ganz = summen.GetKontenSummen().GetNettoSumme() != summen.GetNettoSumme();
  if (ganz) AddTeilRechnungen(*beleg, gezeigt);
  // Else the whole goes by the rates: VAT may have been switched on or off between two invoices.
  const bool gehtAuf = !ganz || std::ranges::all_of(summen.GetNettoSummenJeMwst(), [&](const auto& summe) {
    // Every rate must be found with the same net. With 400 and 600 under one key the 1000 are
    // matched; if the 600 were invoiced under another key, the test fails.
    const Y_SummeJeMwstEntry* const gleiche = gezeigt.Find(summe.IdMwst, false);
    return gleiche && gleiche->NettoSumme == summe.NettoSumme;
  });
  const auto ermittle = [&](const auto& netto, Y_ZielwertController& brutto) {
    // Null means that the gross amounts are determined without the shown ones as a guide.
    return DetermineBruttoSummen(*beleg, netto, gehtAuf ? &gezeigt : nullptr, brutto);
  };
  // jeKonto is copied while jeMwst is still unused, so both start out equal and the results by
  // rate do not leak into those by account.
  Y_ZielwertController jeMwst(&beleg->GetMandantenWaehrung()), jeKonto = jeMwst;
  if (!ermittle(summen.GetNettoSummenJeMwst(), jeMwst)) return false;
  // Sums by rate can span several accounts, so these rows carry the document's default account and
  // cost centre.
  AddSummen(*beleg, {L"belegsummen", L"belegsumme"}, summen.GetNettoSummenJeMwst(), jeMwst, item, wieDerBeleg);
  if (!ermittle(summen.GetKontenSummen(), jeKonto)) return false;
  // Same amounts split by account, so each row names the account it was booked to.
  AddSummen(*beleg, {L"teilbelegsummen", L"teilbelegsumme"}, summen.GetKontenSummen(), jeKonto, item, wieGebucht);
  // Down payments come with their own gross amounts and rates, which are written as they are and
  // not worked out from today's settings. The empty function leaves the account out of these rows.
  AddSummen(
      *beleg, {L"tempkontosummen", L"tempkontosumme"}, summen.GetAbschlagsNettoSummen(),
      summen.GetAbschlagsBruttoSummen(), item, [](Item&, const auto&) {}, &summen.GetAbschlagsSaetze());
  return true;
}

// ---- A down payment goes to the temporary account, whole

bool Y_BelegFibuDatenErsteller::AddAbschlag(IBeleg& abschlag) {
  // Must come before the sums are written, because AddAbschlagsSummen follows the reference to the
  // order.
  if (!YHatIntakteBezuege(abschlag, GetError())) return false;  // the cost centre is its order's
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::AbschlaegeWieBerechnet);
  if (!summen.DoWork(&abschlag)) return YFail(GetError(), summen.GetError());
  // The target can be dereferenced here, because VisitBeleg goes on to this step only after the
  // head has accepted it.
  AddAbschlagsSummen(abschlag, summen, *GetZiel());
  // The terms are made anew from the sums just computed, and not taken as they stand in the
  // document.
  const auto zahlung = CreateAktuelleZahlung(*abschlag.GetZahlungsDaten(), summen);
  // If no payment could be made, the null pointer is refused here and the result is false.
  const bool ok = BelegZahlungsDatenToExchangeItem(zahlung.get(), GetZiel(), Y_AtVKBelegArt::Rechnung());
  // Comes before the return, so the item is logged even if its terms failed.
  Log(abschlag);
  return ok;
}

void Y_BelegFibuDatenErsteller::AddAbschlagsSummen(const IBeleg& abschlag, const Y_SumTabSummenErsteller& summen,
                                                   Item& item) {
  AddBelegSummen(item, summen.GetSummeNetto(s_ansicht), summen.GetSummeBrutto(s_ansicht));
  item.AddItem(L"beleg_abschlag", summen.GetSummeZuAbschlagNachMwstBrutto(s_ansicht));
  item.AddItem(L"beleg_zahlbetrag", summen.GetZuZahlenderBetragBrutto(s_ansicht));
  // May be null; the cost centre is then null too, and only the constant for down payments is
  // passed on.
  const IBeleg* const auftrag = abschlag.GetReferenzBeleg();
  AddStammsatz(item, {L"fibukostenstelleid", L"fibukostenstelleschluessel"},
               auftrag ? auftrag->GetDefaultFIBUKostenStelle() : nullptr,
               Y_AbschlagsZahlung::KostenStelleFuerAnzahlungen);
  // No account of the document is looked at: null together with the constant sends the whole
  // amount to the account for down payments.
  AddStammsatz(item, {L"erloeskontoid", L"erloeskontoschluessel"}, nullptr, Y_AbschlagsZahlung::KontoFuerAnzahlungen);
  auto& liste = item.AddNew<Y_ExchangeItemSequence>(L"tempkontosummen");
  for (const Y_SummeJeMwstEntry& summe : summen.GetZuZahlendeBetraegeJeMwst(s_ansicht)) {
    Item& zeile = liste.AddNew<Item>(L"tempkontosumme");
    zeile.AddItem(L"mwstdoppel", summe.Doppel);
    // The rate comes from the sum itself, while the rows of an invoice by rate or account have it
    // computed from the settings.
    AddMwstKey(zeile, summe.MwstId, summe.MwstPrz);
    AddBetraege(zeile, summe.NettoSumme, summe.BruttoSumme);
  }
  // Both lists stay empty on purpose: the amounts are in tempkontosummen already, and the item
  // still has the same three lists as an invoice.
  item.AddNew<Y_ExchangeItemSequence>(L"belegsummen");
  item.AddNew<Y_ExchangeItemSequence>(L"teilbelegsummen");
}

// ---- Terms

bool Y_BelegFibuDatenErsteller::BelegZahlungsDatenToExchangeItem(const Y_Zahlung* zahlung, Y_ExchangeItem* ziel,
                                                                 const Y_AtVKBelegArt& art) {
  if (!zahlung || !YItemClass(ziel)) return false;
  // Built apart from the target and added only at the end, so leaving early below adds no
  // half-filled terms.
  auto item = std::make_unique<Item>(L"belegzahlung");
  item->AddItem(L"key", YGetKurzBez(Y_DruckItem::FindZahlungsBedingung(zahlung)));
  Y_SingleLanguageRTFText text;
  // From here on ok only collects. A text that fails does not stop the remaining parts from being
  // written.
  bool ok = zahlung->GetZahlungsDruckTextMitGefuelltenMarken(art, s_ansicht, text, GetError());
  ok &= YAddObject(*item, L"text", text);
  // Terms without a cash discount have no such object, and the zahlung part is then simply absent.
  if (const Y_SkontoZahlungsBedingung* const skonto = zahlung->GetSkontoZahlungsBedingung()) {
    // Has to run before GetSkontoZahlung is exported, as it prepares the data for this view. It is
    // the one failure that drops the whole part.
    if (!skonto->InitSkontoZahlungsData(s_ansicht)) return false;
    Y_SkontoZahlungsExchangeContainerInfo mitBetraegen(true);
    ok &= YAddObject(*item, L"zahlung", skonto->GetSkontoZahlung(), &mitBetraegen);
  }
  // AddItem stands on the left, so the part is added even if ok is false; in the reverse order a
  // failed text would lose it.
  return YItemClass(ziel)->AddItem(std::move(item)) && ok;
}
