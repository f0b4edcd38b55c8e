/*
 * Fills the billing workbook of one process. DoWork declares the five tables, writes partners,
 * head data and free fields, and then visits the documents, which call back into the Visit method
 * for their kind. The main order has to come first, because VisitHauptAuftrag stores the id from
 * which CollectAbschlaege follows the chain of down payments for each order. Down payments are
 * reached only through the order they bill, and m_abschlaege remembers them so that the rest can
 * be reported at the end.
 */
#include "lumo/erp/YErpVorgangsAbrechnungSWDatenErsteller.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "platform/trade/YErpDatenExport.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// Source of a row among the documents. The Visit methods set summe, because the amount to show
// depends on the kind of document.
struct Rechnung {
  const IBeleg& beleg;
  Y_Currency summe;
};
// Being a Rechnung too, it can use the same getters for its columns. It refers to the caller's
// list of down payments, which must live until the row is written.
struct Auftrag : Rechnung {
  Y_LStringW notiz;
  const std::vector<IBeleg*>& abschlaege;
};
using R = const Rechnung&;

Y_LStringW GetNummer(R zeile) { return zeile.beleg.GetBelegNummer(); }
// The cell gets the numeric key and not a text; the int returned here also makes the column an
// Int32 one.
int GetDruckStatus(R zeile) { return zeile.beleg.GetDruckStatus().GetDBKey(); }
// Makes the getter for one of the columns az1 to az3. With two down payments, Abschlag(0) and
// Abschlag(1) give their numbers and Abschlag(2) gives an empty text.
auto Abschlag(std::size_t index) {
  return [=](const Auftrag& a) {
    return index < a.abschlaege.size() ? a.abschlaege[index]->GetBelegNummer() : Y_LStringW();
  };
}

// Built on the first call and then shared, so the declaration and the rows come from the same
// columns.
const Y_ErpTabelle<Rechnung>& GetBelege() {
  static const Y_ErpTabelle<Rechnung> tabelle(L"excel_table_belege", 1,
                                              {
                                                  {L"belegart", [](R r) { return r.beleg.GetBelegArt().GetDBKey(); }},
                                                  {L"belegnummer", 50, GetNummer},
                                                  {L"belegdatum", [](R r) { return r.beleg.GetBelegDatum(); }},
                                                  {L"druckstatus", GetDruckStatus},
                                                  {L"summebrutto", &Rechnung::summe},
                                              });
  return tabelle;
}

const Y_ErpTabelle<Auftrag>& GetAuftraege() {
  static const Y_ErpTabelle<Auftrag> tabelle(
      L"excel_table_auftraege", 1,
      {
          {L"belegnummer", 50, GetNummer},
          {L"bezeichnung", 255, [](R r) { return r.beleg.GetBezeichnung(IRTFStream::GetNewLineText()); }},
          {L"belegnotiz", 255, &Auftrag::notiz},
          {L"montagetermin",
           [](R r) { return r.beleg.GetPlanungsDaten(false).GetTermine().GetMontageTermin().GetStart(); }},
          {L"druckstatus", GetDruckStatus},
          {L"summebrutto", &Auftrag::summe},
          {L"az1", 50, Abschlag(0)},
          {L"az2", 50, Abschlag(1)},
          {L"az3", 50, Abschlag(2)},
      });
  return tabelle;
}
}  // namespace

auto Y_ErpVorgangsAbrechnungSWDatenErsteller::GetPartnerTabelle() -> const Y_ErpTabelle<Partner>& {
  // The getter keeps its own copy of art, since the table is static and outlives the temporaries
  // passed in below.
  const auto kontakt = [](const Y_AtVerbindungsArt& art) {
    return [art](const Partner& gp) { return Y_YtradeModulHelper::GetKontakt(gp.kontakte, {art}); };
  };
  static const Y_ErpTabelle<Partner> tabelle(L"excel_table_gps", 1,
                                             {
                                                 {L"ytrade_reference_key", 30, &Partner::nummer},
                                                 {L"nummer_intern", 50, &Partner::nummerIntern},
                                                 {L"typ", 50, &Partner::typ},
                                                 {L"anschrift_name1", 50, AusAnschrift(&Y_AnschriftBase::GetVorname)},
                                                 {L"anschrift_name2", 50, AusAnschrift(&Y_AnschriftBase::GetName)},
                                                 {L"anschrift_zusatz", 50, AusAnschrift(&Y_AnschriftBase::GetZusatz)},
                                                 {L"anschrift_zusatz2", 50, AusAnschrift(&Y_AnschriftBase::GetZusatz2)},
                                                 {L"anschrift_strasse", 50, AusAnschrift(&Y_AnschriftBase::GetStrasse)},
                                                 {L"anschrift_plz", 20, AusAnschrift(&Y_AnschriftBase::GetPlzStrasse)},
                                                 {L"anschrift_ort", 50, AusAnschrift(&Y_AnschriftBase::GetOrt)},
                                                 {L"anschrift_telefon", 50, kontakt(Y_AtVerbindungsArt::Phone())},
                                                 {L"anschrift_mobil", 50, kontakt(Y_AtVerbindungsArt::Mobil())},
                                                 {L"anschrift_email", 50, kontakt(Y_AtVerbindungsArt::EMail())},
                                             });
  return tabelle;
}

// The declarations must come before partners, head data, free fields and documents, whose rows
// would otherwise find no table. m_vorgang is set first because the title and the visits read it.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::DoWork(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  m_vorgang = vorgang;
  const Y_AnswerScope antworten;
  bool ok = WriteTitleToExchangeItem();
  ok &= WriteFormatInfoToExchangeItem(vorgang, GetZiel());
  ok &= WriteTableDefsToExchangeItem();
  ok &= WriteGpsToExchangeItem(vorgang);
  ok &= WriteKopfDatenToExchangeItem(vorgang);
  ok &= WriteFreieFelderToExchangeItem(vorgang);
  ok &= VisitVorgang(vorgang);
  Y_YappfwModulHelper::LogXMLData(L"ErpVorgangsAbrechnungSWDaten", L"LOG_ERPVORGANGSABRECHNUNGSWDATEN", GetZiel());
  // AreComplete stands on the left so that it is also called when a step has failed.
  return antworten.AreComplete(GetError()) && ok;
}

// ---- The process

bool Y_ErpVorgangsAbrechnungSWDatenErsteller::WriteTitleToExchangeItem() {
  return m_vorgang && WriteTitel(L"ERP_TITLE_ABRECHNUNG_SW", {m_vorgang->GetVorgangsNummer(),
                                                              m_vorgang->GetBezeichnung(IRTFStream::GetNewLineText())});
}

// Every table that gets rows later has to be in this list, or NeueZeile returns null for it and
// the row fails.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::WriteTableDefsToExchangeItem() {
  Y_DataContainerDefList defs;
  Y_ErpDatenExportHelper::AddAllgemeinTableDef(defs);
  Y_ErpDatenExportHelper::AddFreieFeldTableDef(defs);
  defs.insert(defs.end(), {GetPartnerTabelle().GetDef(), GetBelege().GetDef(), GetAuftraege().GetDef()});
  return WriteTabellen(defs);
}

Y_LStringW Y_ErpVorgangsAbrechnungSWDatenErsteller::GetKlartext(const Y_SingleLanguageRTFText& notiz) {
  Y_LStringW text;
  notiz.GetText(text, GetError());  // a note that cannot be read leaves its cell empty
  return text;
}

// Head data are rows of key and value, not columns: the 13 entries here and the three contacts
// below make 16 rows. The upper-case names are therefore cell contents and keep their case. As in
// the partner table, NAME1 is the first name and NAME2 the name.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::WriteKopfDatenToExchangeItem(const Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  const Y_Anschrift& anschrift = vorgang->GetAnschrift();
  const IUser* const bearbeiter = vorgang->GetBearbeiter();
  Werte werte{{L"WAEHRUNGISOCODE", vorgang->GetMandantenWaehrung().GetIsoCode()},
              {L"VORGANGSNUMMER", vorgang->GetVorgangsNummer()},
              {L"VORGANGSBEZEICHNUNG", vorgang->GetBezeichnung(L" ")},
              {L"KS_VORGANGSNOTIZ", GetKlartext(vorgang->GetNotiz())},
              {L"LUMO_BEARBEITER", YGetKurzBez(bearbeiter).GetValue()},
              {L"KUNDENNUMMER", vorgang->GetKundenNummer()},
              {L"ANSCHRIFT_NAME1", anschrift.GetVorname()},
              {L"ANSCHRIFT_NAME2", anschrift.GetName()},
              {L"ANSCHRIFT_ZUSATZ", anschrift.GetZusatz()},
              {L"ANSCHRIFT_ZUSATZ2", anschrift.GetZusatz2()},
              {L"ANSCHRIFT_STRASSE", anschrift.GetStrasse()},
              {L"ANSCHRIFT_PLZ", anschrift.GetPlzStrasse()},
              {L"ANSCHRIFT_ORT", anschrift.GetOrt()}};
  // The text of the contact kind itself serves as the key of its row.
  for (const auto& art : {Y_AtVerbindungsArt::Phone(), Y_AtVerbindungsArt::Mobil(), Y_AtVerbindungsArt::EMail()})
    werte.emplace_back(art.Get(), Y_YtradeModulHelper::GetKontakt(vorgang->GetItKontakte(), {art}));
  return WriteWerte(s_allgemein, werte);
}

// Stops at the first partner whose row fails. Partners after it are then left out, while DoWork
// goes on with its next step.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::WriteGpsToExchangeItem(const Y_VkVorgang* vorgang) {
  return vorgang && std::ranges::all_of(GetPartner(*vorgang),
                                        [&](const Partner& gp) { return WriteZeile(GetPartnerTabelle(), gp); });
}

// The values are fetched by a service call first; if that fails, nothing is written to the table.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::WriteFreieFelderToExchangeItem(const Y_VkVorgang* vorgang) {
  Y_FreieBoFelder felder;
  return vorgang &&
         Y_LumoServiceCallProcessor::GetFreieFeldDatenZumVorgang(m_workSpace, vorgang->GetKid(), felder, GetError()) &&
         WriteFreieFelder(felder, YGetLumoFreieFelderManager().GetFreieFeldDefVorgangConstIterator());
}

// ---- Its documents

bool Y_ErpVorgangsAbrechnungSWDatenErsteller::VisitVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  // The chain of down payments would have no start without a main order. This counts as success,
  // so the workbook is still delivered with its other tables.
  if (!vorgang->ContainsHauptAuftrag()) {
    YGetActiveErrorHandler().HandleHint(L"REPORT_HINT_SW_HA_MISSING");
    return true;
  }
  // Counts on through all three passes so that progress does not start again with each kind. One
  // main order, two orders and a final invoice are reported as 1, 2, 3 and 4.
  int index = 0;
  // One pass for each kind puts the main order before the orders, whatever their sequence in the
  // process. Down payments are not among the kinds, as VisitAuftrag visits them. The first failure
  // ends the passes and skips the hint below, which would otherwise name down payments whose
  // orders were never reached.
  for (const auto& art : {Y_AtVKBelegArt::HauptAuftrag(), Y_AtVKBelegArt::Auftrag(), Y_AtVKBelegArt::SchlussRechnung()})
    for (const Y_Ref1To1Beleg* const ref : vorgang->GetStatusIterator())
      if (ref->GetBelegArt() == art && !VisitKid(ref->GetKid(), ++index)) return false;
  ReportFehlendeAbschlaege(*vorgang);
  return true;
}

// Relies on m_abschlaege being filled, so it must run after all orders have been visited. It only
// gives a hint and does not change the result.
void Y_ErpVorgangsAbrechnungSWDatenErsteller::ReportFehlendeAbschlaege(const Y_VkVorgang& vorgang) const {
  Y_String_Array nummern;
  for (const Y_Ref1To1Beleg* const ref : vorgang.GetStatusIterator())
    if (ref->GetBelegArt().IstAbZahlung() && !m_abschlaege.Contains(ref->GetKid()))
      nummern.AddTail(ref->GetBelegNummer());
  if (!nummern.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"REPORT_HINT_SW_AZ_MISSING", {TokenListToString(nummern, L", ")});
}

// Needs m_vorgang, which DoWork has set. The document picks the Visit method for its kind, and the
// result of that method comes back through here.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::VisitKid(const Y_ID& kid, int index) {
  IBeleg* const beleg = m_vorgang->GetIntactBeleg(kid, GetError());
  if (!beleg) return false;
  ReportFortschritt(beleg->GetBelegNummer(), index, m_vorgang->GetCountBelege());
  return YNamed(beleg->Visit(*this), GetError(), beleg);
}

bool Y_ErpVorgangsAbrechnungSWDatenErsteller::VisitHauptAuftrag(Y_HauptAuftrag* auftrag) {
  if (!auftrag) return false;
  // Kept before the row is written, as VisitAuftrag starts its search from this id.
  m_hauptAuftrag = auftrag->GetKid();
  return WriteZeile(GetBelege(), {*auftrag, auftrag->GetBelegBruttoSumme(s_ansicht)});
}

// Invoices show what is to be paid.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::VisitAbschlagsZahlung(Y_AbschlagsZahlung* abschlag) {
  if (!abschlag) return false;
  // Noted even if the row then fails: the set tells which down payments an order has claimed.
  m_abschlaege.Add(abschlag->GetKid());
  return WriteZeile(GetBelege(), {*abschlag, abschlag->GetBelegSumme(s_ansicht)});
}
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::VisitSchlussRechnung(Y_SchlussRechnung* rechnung) {
  return rechnung && WriteZeile(GetBelege(), {*rechnung, rechnung->GetBelegSumme(s_ansicht)});
}

// A fourth down payment has no column here, but its row among the documents.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::VisitAuftrag(Y_Auftrag* auftrag) {
  // Owns the list that the row refers to, and so has to outlive WriteZeile. An order without down
  // payments leaves it empty, which still gives a row, with az1 to az3 empty.
  std::vector<IBeleg*> abschlaege;
  if (!auftrag || !m_vorgang || !CollectAbschlaege(auftrag->GetBelegNummer(), abschlaege)) return false;
  bool ok =
      WriteZeile(GetAuftraege(),
                 {{*auftrag, auftrag->GetBelegBruttoSumme(s_ansicht)}, GetKlartext(auftrag->GetNotiz()), abschlaege});
  // A failed down payment does not keep the later ones from being written, but makes the order
  // fail in the end.
  for (IBeleg* const abschlag : abschlaege) ok &= abschlag->Visit(*this);
  return ok;
}

// Each down payment has taken over from the one before, the first from the main order.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::CollectAbschlaege(const Y_LStringW& auftragsNummer,
                                                                std::vector<IBeleg*>& abschlaege) {
  Y_Kid_Set gesehen;  // damaged data may run in a circle
  // Each step asks which down payment took over from voriger and gets its id in kid. From main
  // order H with down payments A and B, the steps are H to A and A to B, and the loop ends when
  // nothing follows B. If B led back to A, Add would refuse the known id and the loop would end
  // with what was found.
  for (Y_ID voriger = m_hauptAuftrag, kid;
       Y_VorgangManager::IsBelegInAbschlagsZahlungUebergeben(m_vorgang, voriger, kid) && gesehen.Add(kid);
       voriger = kid) {
    IBeleg* const abschlag = m_vorgang->GetBeleg(kid);
    // A gap in the chain is an error, unlike a circle, because the down payments behind it could
    // not be reached.
    if (!abschlag) return YFail(GetError(), L"ERF_ERR_BELEG_NOT_FOUND_KEY", {kid.ToString()});
    if (!YIsIntakt(*abschlag, GetError())) return false;
    // One that bills another order is left out, but the chain still goes on through it. The list
    // keeps the order of the chain, which decides who gets az1.
    if (DoesAuftragMatch(auftragsNummer, abschlag->GetAbschlagsZahlung())) abschlaege.push_back(abschlag);
  }
  return true;
}

// The first row that the clerk has added to a down payment names the order that it bills.
bool Y_ErpVorgangsAbrechnungSWDatenErsteller::DoesAuftragMatch(const Y_LStringW& auftragsNummer,
                                                               const Y_AbschlagsZahlung* abschlag) {
  // A document that is no down payment, or one without a table or an added row, matches no order.
  // Such a down payment ends up in the hint about missing ones.
  const Y_AbzTab* const tabelle = abschlag ? abschlag->GetAbschlagsZahlungsDaten() : nullptr;
  Y_ListPos pos;
  const IAbzTabEntry* const zeile = tabelle ? tabelle->FindFirstNeueAbzTeilSummenEntry(pos) : nullptr;
  // Only this one row counts, and case does not matter. A down payment whose added rows name first
  // order 12 and then order 13 belongs to 12 alone.
  return zeile && zeile->GetKurzBez().CompareNoCase(auftragsNummer) == 0;
}
