/*
 * Fills one flat record with the booking of a single sales document. DoWork keeps the document's
 * id and sends the visitor to the process; VisitVkVorgang writes the process fields and then
 * visits the document or a shortened copy; VisitBeleg writes the document's head, has its totals
 * evaluated once and passes them to BookAuftrag, BookRechnung or BookGutschrift. They append to
 * the same target, GetZiel(), while m_belegId and m_ohneLetztenNachtrag carry the request from
 * DoWork to the visits.
 */
#include "lumo/erp/YBuchungsErsteller.h"

#include "lumo/documents/YKettenBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

// Both members must be set before Visit, because VisitVkVorgang and VisitBeleg read them during
// that call. A null process gives false without an error text from here.
bool Y_BuchungsErsteller::DoWork(Y_VkVorgang* vorgang, const Y_ID& belegId, bool ohneLetztenNachtrag) {
  m_belegId = belegId;
  m_ohneLetztenNachtrag = ohneLetztenNachtrag;
  return vorgang && vorgang->Visit(*this);
}

bool Y_BuchungsErsteller::VisitVkVorgang(Y_VkVorgang* vorgang) {
  IBeleg* const beleg = vorgang ? vorgang->GetIntactBeleg(m_belegId, GetError()) : nullptr;
  return beleg && YExportMitSummen(*beleg, GetError(), [&] {
           if (!VisitVorgangBasis(vorgang, GetZiel())) return false;
           if (!m_ohneLetztenNachtrag) return beleg->Visit(*this);
           // VisitBeleg compares ids, so the copy is booked only if it has the id of the original;
           // with another id the run would end true with nothing but the process fields.
           const auto kopie = Y_VorgangManager::CreateBelegOhneLetztenNachtrag(vorgang, beleg);
           return kopie && kopie->Visit(*this);
         });
}

// ---- The head

bool Y_BuchungsErsteller::VisitVorgangBasis(const Y_VkVorgang* vorgang, Y_ExchangeItemClass* satz) {
  if (!vorgang || !satz) return false;
  const IVertriebsGebiet* const gebiet = vorgang->GetVertriebsGebiet();
  satz->AddItem(L"vorgangid", vorgang->GetKid());
  satz->AddItem(L"vorgangnr", vorgang->GetVorgangsNummer());
  satz->AddItem(L"vorgang_kid_gp", vorgang->GetGpId());
  satz->AddItem(L"abrechnungsart", vorgang->GetAbrechnungsArt().Get());
  satz->AddItem(L"vertriebsgebiet_kid", YGetKid(gebiet));
  satz->AddItem(L"vertriebsgebiet_key", YGetKurzBez(gebiet).GetValue());
  YAddList(*satz, L"gpzuordnungen", vorgang->GetGpRelationen());
  return true;
}

bool Y_BuchungsErsteller::VisitBelegBasis(const IBeleg* beleg, Y_ExchangeItemClass* satz) {
  if (!beleg || !satz) return false;
  const IUser* const erfasser = beleg->GetBearbeiter();
  satz->AddItem(L"kid_gp", beleg->GetGpId());
  satz->AddItem(L"gp_identnr", beleg->GetGpNummer(true));
  satz->AddItem(L"buchungnr", beleg->GetBelegNummer());
  satz->AddItem(L"umsatzdatum", beleg->GetBelegDatum());
  satz->AddItem(L"erfasser_key", YGetKurzBez(erfasser).GetValue());
  satz->AddItem(L"kid_erfasser", YGetKid(erfasser));
  satz->AddItem(L"belegid", beleg->GetKid());
  satz->AddItem(L"belegnr", beleg->GetBelegNummer());
  satz->AddItem(L"belegart", beleg->GetBelegArt().Get());

  const Y_AtMWSTBerechnungsArt& berechnung = beleg->GetMwstSettings().GetMwstBerechnungsArt();
  // The country for the books follows the side by whose region the VAT is calculated: with
  // IsBerechnungViaMandant() it is that of GetMandantenRegschema(), otherwise that of
  // GetGpRegschema(). Without a region, land stays null.
  const IRegionalschema* const region =
      berechnung.IsBerechnungViaMandant() ? beleg->GetMandantenRegschema() : beleg->GetGpRegschema();
  const ILand* const land = region ? region->GetLand() : nullptr;
  satz->AddItem(L"berechnungsart", berechnung.Get());
  satz->AddItem(L"doppel", beleg->GetMwstSettings().IsDoppelBerechnungAktiv());
  satz->AddItem(L"kid_fibu_land", YGetKid(land));
  return YAddObject(*satz, L"beleganschrift", beleg->GetAnschrift());
}

// Writes the item refbeleg even when there is no reference; its number is then empty, so the
// structure stays the same.
void Y_BuchungsErsteller::AddReferenzBeleg(const IBeleg& beleg) {
  const auto referenz = beleg.GetShortReferenzBelegRef();
  Item& item = GetZiel()->AddNew<Item>(L"refbeleg");
  item.AddItem(L"belegid", YGetKid(referenz));
  item.AddItem(L"belegnr", referenz ? referenz->GetBelegNummer() : Y_LStringW());
}

// ---- The bookings

// Only the document of DoWork is booked, and only in its process.
bool Y_BuchungsErsteller::VisitBeleg(IBeleg& beleg) {
  // The kinds fall into three groups: orders get neither origin documents nor a reference, plain
  // invoices and credit notes get the origin documents, and the other four get one reference item.
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  const bool auftrag = art.IstAuftrag() || art.IstHauptAuftrag();
  const bool mitUrBelegen = art.IstRechnung() || art.IstGutschrift();
  const bool mitReferenz =
      art.IstAbZahlung() || art.IstTeilRechnung() || art.IstSchlussRechnung() || art.IstBuergschaft();
  // True means that there is nothing to book, so a visit of another document or kind is not
  // reported as a failure. The record then lacks the document fields.
  if (beleg.GetKid() != m_belegId || !(auftrag || mitUrBelegen || mitReferenz)) return true;
  if (!beleg.GetVorgang() || !VisitBelegBasis(&beleg, GetZiel())) return false;
  if (mitUrBelegen && !AddUrBelege(beleg)) return false;
  if (mitReferenz) AddReferenzBeleg(beleg);

  if (!beleg.GetSummenDaten()) return YFail(GetError(), L"LUMO_ERR_REF_SUMDATEN_NULL_KEY");
  Y_SumTabSummenErsteller summen;
  if (!summen.DoWork(&beleg)) return YFail(GetError(), summen.GetError());
  // Orders leave first, then credit notes; what remains, down payments and guarantees included, is
  // booked as an invoice.
  if (auftrag) return BookAuftrag(beleg, summen);
  return art.IstGutschrift() ? BookGutschrift(beleg, summen) : BookRechnung(beleg, summen);
}

bool Y_BuchungsErsteller::BookAuftrag(const IBeleg& auftrag, const Y_SumTabSummenErsteller& summen) {
  Item& satz = *GetZiel();
  if (auftrag.GetBelegArt().IstHauptAuftrag()) {
    satz.AddItem(L"buchungclass", Y_LStringW(L"hauptauftragsbuchung"));
  } else {
    satz.AddItem(L"buchungclass", Y_LStringW(L"auftragsbuchung"));
    // GetVorgang() needs no check, as VisitBeleg returns earlier for a document without a process.
    satz.AddItem(L"istteilauftrag", auftrag.GetVorgang()->ContainsHauptAuftrag());
  }
  AddBelegSummen(satz, summen.GetSummeNetto(s_ansicht), summen.GetSummeBrutto(s_ansicht));
  satz.AddItem(L"umsatz", summen.GetSummeNetto(s_ansicht));
  satz.AddItem(L"buchwert", summen.GetSummeBrutto(s_ansicht));
  satz.AddItem(L"forderung", X_Currency());
  return satz.AddItem(L"forderungsdatum", X_Date());
}

// Book value and claim are the same gross amount still to be paid; only the turnover depends on
// the kind, so the caller passes it. An invoice of 1000 net and 1190 gross with 595 left to pay
// gives umsatz 1000, buchwert 595 and forderung 595.
void Y_BuchungsErsteller::AddForderung(Y_Currency umsatz, const Y_SumTabSummenErsteller& summen) {
  GetZiel()->AddItem(L"umsatz", umsatz);
  GetZiel()->AddItem(L"buchwert", summen.GetZuZahlenderBetragBrutto(s_ansicht));
  GetZiel()->AddItem(L"forderung", summen.GetZuZahlenderBetragBrutto(s_ansicht));
}

// Down payments and guarantees are no turnover: the final invoice has it.
bool Y_BuchungsErsteller::BookRechnung(const IBeleg& rechnung, const Y_SumTabSummenErsteller& summen) {
  const Y_AtVKBelegArt art = rechnung.GetBelegArt();
  Item& satz = *GetZiel();
  satz.AddItem(L"buchungclass", Y_LStringW(L"rechnungsbuchung"));
  if (art.IstAbZahlung()) satz.AddItem(L"beleg_sich_einb", summen.GetSummeSicherheitsEinb(s_ansicht));
  if (art.IstSchlussRechnung() || art.IstBuergschaft())
    satz.AddItem(L"beleg_gew_einb", summen.GetSummeGewaehrleistungsEinb(s_ansicht));
  AddBelegSummen(satz, summen.GetSummeNetto(s_ansicht), summen.GetSummeBrutto(s_ansicht));
  satz.AddItem(L"beleg_abschlag", summen.GetSummeZuAbschlagNachMwstBrutto(s_ansicht));
  AddForderung(art.IstAbZahlung() || art.IstBuergschaft() ? Y_Currency() : summen.GetSummeNetto(s_ansicht), summen);

  // AddZahlung dereferences the payment data, so this check has to stay before it. The amounts
  // above are already in the record when it fails.
  if (!rechnung.GetZahlungsDaten()) return YFail(GetError(), L"LUMO_ERR_REF_ZAHLUNGDATEN_NULL_KEY");
  // The result is kept rather than returned at once, so that the down payments are still written
  // when the terms fail. Plain invoices and guarantees skip AddAbschlaege through the short
  // circuit below.
  const bool zahlung = AddZahlung(rechnung, summen);
  return (art.IstRechnung() || art.IstBuergschaft() || AddAbschlaege(rechnung)) && zahlung;
}

bool Y_BuchungsErsteller::BookGutschrift(const IBeleg& gutschrift, const Y_SumTabSummenErsteller& summen) {
  Item& satz = *GetZiel();
  satz.AddItem(L"buchungclass", Y_LStringW(L"gutschriftsbuchung"));
  AddBelegSummen(satz, summen.GetSummeNetto(s_ansicht), summen.GetSummeBrutto(s_ansicht));
  AddForderung(summen.GetSummeNetto(s_ansicht), summen);
  auto& bezuege = satz.AddNew<Y_ExchangeItemSequence>(L"belegbezugliste");
  if (const auto referenz = gutschrift.GetShortReferenzBelegRef()) {
    Item& bezug = bezuege.AddNew<Item>(L"belegbezug");
    bezug.AddItem(L"belegid", referenz->GetKid());
    bezug.AddItem(L"buchungart", referenz->GetBelegArt().Get());
    bezug.AddItem(L"buchungnr", referenz->GetBelegNummer());
    // This is the credit note's own gross total, not that of the document it refers to.
    bezug.AddItem(L"betrag", summen.GetSummeBrutto(s_ansicht));
  }
  return true;
}

// ---- Terms and down payments

bool Y_BuchungsErsteller::AddZahlung(const IBeleg& rechnung, const Y_SumTabSummenErsteller& summen) {
  const Y_Zahlung& zahlung = *rechnung.GetZahlungsDaten();
  if (!zahlung.IsSkontoZahlungsBedingung()) return true;
  if (!rechnung.IsAbschlagsZahlung())
    return VisitSkontoZahlungsBedingung(zahlung.GetSkontoZahlungsBedingung(), GetZiel());
  // The copy from CreateAktuelleZahlung is a temporary that lives until the end of this full
  // expression. Fetching the terms into a variable first would leave a pointer whose owner is
  // gone.
  return VisitSkontoZahlungsBedingung(CreateAktuelleZahlung(zahlung, summen)->GetSkontoZahlungsBedingung(), GetZiel());
}

bool Y_BuchungsErsteller::VisitSkontoZahlungsBedingung(const Y_SkontoZahlungsBedingung* bedingung,
                                                       Y_ExchangeItem* satz) {
  Item* const item = YItemClass(satz);
  return bedingung && item && Y_DruckItem::AddSkonto(*item, *bedingung, s_ansicht);
}

// A down payment names only the one right before it.
bool Y_BuchungsErsteller::AddAbschlaege(const IBeleg& rechnung) {
  const IBeleg* const vorgaenger = rechnung.GetVorgaengerBeleg();
  if (!vorgaenger) return YFail(GetError(), L"LUMO_ERR_VORGAENGERBELEG_NULL_KEY");
  const X_Id filter = rechnung.IsAbschlagsZahlung() ? X_Id(vorgaenger->GetKid()) : X_Id();
  const auto* const glied = dynamic_cast<const Y_KettenBeleg*>(&rechnung);
  // A document that is not a Y_KettenBeleg, or that does not deduct, succeeds without the list
  // abschlagszahlungen.
  return !glied || !glied->DeductsAbschlaege() || VisitAbschlagZahlungen(rechnung.GetSummenDaten(), filter, GetZiel());
}

bool Y_BuchungsErsteller::VisitAbschlagZahlungen(const Y_SumTab* sumTab, const X_Id& filter,
                                                 Y_ExchangeItemClass* satz) {
  if (!sumTab || !satz) return false;
  std::vector<std::pair<Y_ID, Y_Currency>> abschlaege;
  for (const ISumTabEntry* const zeile : *sumTab) {
    const Y_AbschlagZahlungsEntry* const abschlag = zeile->GetAbschlagZahlungsEntry();
    if (!abschlag) continue;
    // Lines are joined only with the one before: A, A, B gives two items, A, B, A gives three.
    // Lines of other kinds in between do not split a run, since they are skipped above.
    if (abschlaege.empty() || abschlaege.back().first != abschlag->GetBelegId())
      abschlaege.emplace_back(abschlag->GetBelegId(), Y_Currency());
    // Subtracting turns the sign: lines of -1000 and -190 for one down payment give 1190.
    abschlaege.back().second -= abschlag->GetZuschlagBetrag(s_ansicht);
  }
  // The list is added even if there are no such lines or the filter matches none of them.
  auto& liste = satz->AddNew<Y_ExchangeItemSequence>(L"abschlagszahlungen");
  for (const auto& [beleg, brutto] : abschlaege) {
    if (!filter.IsNull() && filter.GetValue() != beleg) continue;
    Item& item = liste.AddNew<Item>(L"abschlagszahlung");
    item.AddItem(L"belegid", beleg);
    item.AddItem(L"beleg_brutto", brutto);
  }
  return true;
}
