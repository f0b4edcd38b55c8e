/*
 * Audits a document by comparing what the creators for print, e-invoice, booking, accounts,
 * turnover, commission and statistics deliver with the document's own sums. Pruefe takes these
 * sums once into a Papier and hands it to one check after the other. A check returns early where
 * the document has nothing to give for it; wrong amounts fail the test without ending the check,
 * while a creator that fails throws. For a whole process, the documents are audited first and
 * PruefeAustausch follows, because it recalculates them.
 */
#include "support/Buchpruefung.h"

#include "../../examples/host/ERechnung.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YBelegUmsatzDatenErsteller.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/erp/YBuchungsErsteller.h"
#include "lumo/erp/YZuAbschlagVerrechner.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "platform/trade/YWaehrung.h"
#include "support/Print.h"
#include "support/TestBuecher.h"

namespace {
using Item = Y_ExchangeItemClass;
using JeMwstKey = std::map<Y_ID, Y_Currency>;
using namespace Buchpruefung;
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();
constexpr auto Summe = TestBuecher::Summe;

// For fields that are there; optional ones are tested with GetItem before.
Y_Currency Wert(const Item& item, const Y_LStringW& key) { return item.GetItemValue(key)->GetCurrencyValue(); }

// Throws instead of failing the test, since without the creator's data the rest of a check has
// nothing to compare. Pruefe turns the exception into a test failure.
void Verlange(bool gelungen, const Y_Visitor& ersteller, const std::string& was) {
  if (!gelungen) throw std::runtime_error("no " + was + ": " + TestBuecher::Gruende(ersteller));
}

// What is printed below the positions
struct Papier {
  // Takes all amounts in the view of the company. The sums come from the document itself, the rest
  // is gathered from the lines of its sum table.
  explicit Papier(const IBeleg& beleg)
      : netto(beleg.GetBelegNettoSumme(s_mandant)),
        brutto(beleg.GetBelegBruttoSumme(s_mandant)),
        zahlbar(beleg.GetBelegSumme(s_mandant)),
        mwst(beleg.GetMwstSettings()) {
    for (const ISumTabEntry* const zeile : *beleg.GetSummenDaten()) {
      // The sign is turned: a line of -300 counts as 300. Net sum plus teilRechnungen is thus the
      // amount before partial invoices were taken off.
      if (zeile->IsTeilRechnungsEntry()) teilRechnungen -= zeile->GetZuschlagBetrag(s_mandant);
      if (const Y_AbschlagZahlungsEntry* const abschlag = zeile->GetAbschlagZahlungsEntry()) {
        abschlaege += abschlag->GetRechnungsBetragBrutto(s_mandant);
        // Only the deduction that belongs to the direct predecessor counts here, and with the
        // amount originally asked for, not the one deducted.
        if (X_Id(abschlag->GetBelegId()) == beleg.GetVorgaengerBelegId())
          davorGefordert += abschlag->GetOriginalRechnungsBetragBrutto(s_mandant);
      }
      if (const auto* const nach = dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(zeile)) Lies(*nach);
      if (const Y_MwstSummenEntry* const steuer = zeile->GetMwstSummenEntry()) Lies(*steuer);
    }
  }

  Y_Currency netto, brutto, zahlbar, teilRechnungen, abschlaege;
  Y_Currency davorGefordert;       // by the down payment before it
  Y_Currency nachMwst, einbehalt;  // net; the one holds the other
  // Net amounts by VAT key, kept apart because turnover is compared with the first alone, while
  // the accounts get both.
  JeMwstKey versteuert, nachMwstVersteuert;
  // Refers into the document, which must outlive this object.
  const Y_MwstSettings& mwst;

 private:
  void Lies(const Y_MwstSummenEntry& zeile) {
    // With two taxes, the line of the second has the same base, which would count twice. Of the
    // others, only lines that match the document's own setting are taken.
    if (zeile.IsUsedForDoppel() || zeile.IsUsedFor$13() != mwst.Is$13MwstBerechnungAktiv()) return;
    versteuert[zeile.GetIdMwstKey()] += zeile.GetAusgangsBetrag(s_mandant);
  }
  void Lies(const Y_ZuAbschlagNachMwstEntry& zeile) {
    const auto addiere = [&](const Y_ID& key, Y_Currency betrag) {
      // With this setting active, the amounts gather under its one key, whatever key the line
      // names.
      nachMwstVersteuert[mwst.Is$13MwstBerechnungAktiv() ? mwst.GetParagraph13MWSTKeyID() : key] += betrag;
    };
    nachMwst += zeile.GetZuschlagBetragNetto(s_mandant);
    const Y_GewaehrleistungsEinbEntry* const behalten = zeile.GetGewaehrleistungsEinbEntry();
    // An ordinary line has one VAT key. A retention is spread over several, so its net parts are
    // added one by one.
    if (!behalten) return addiere(zeile.GetMwstId(), zeile.GetZuschlagBetragNetto(s_mandant));
    for (const auto& summe : behalten->GetNettoSummen(s_mandant)) addiere(summe.IdMwst, summe.NettoSumme);
    einbehalt = zeile.GetZuschlagBetragNetto(s_mandant);
  }
};

// Works on its own copy of the expected amounts and takes off what the list has. With 100
// expected, rows of 60 and 40 under the same key leave 0. A key found only in the list goes below
// zero, one found only in the expectation keeps its amount, and both fail unless the rest is
// within the allowance.
void PruefeJeMwstKey(const Item& daten, const Y_LStringW& liste, const Y_LStringW& betrag, JeMwstKey soll,
                     Y_Currency spiel = {}) {
  for (const auto& zeile : *daten.GetItemSequence(liste)) {
    const Item& summe = *zeile->GetExchangeItemClass();
    soll[summe.GetItemValue(L"mwststeuerid")->Get<X_Id>().ToKid()] -= Wert(summe, betrag);
  }
  for (const auto& [key, rest] : soll)
    EXPECT_LE(rest.Abs(), spiel) << (liste + L"." + betrag + L" of VAT key " + key.ToString()).ToUtf8();
}

// The amounts of all printed lines but options and subtotals, or of the positions with all that is below them
Y_Currency GedruckteSumme(const Y_ExchangeItemSequence& liste, bool jePosition = false) {
  // Two ways to the same total: line by line, going down into the lists below each position, or by
  // the position totals, which include those lists already.
  const Y_LStringW betrag = jePosition ? Y_LStringW(L"druckpreise.posgesamtpreis") : L"druckpreise.gesamtpreis";
  Y_Currency summe;
  for (const auto& eintrag : liste) {
    const Item& zeile = *eintrag->GetExchangeItemClass();
    const auto gilt = [&](const Y_LStringW& key) {
      return zeile.GetItem(key) && zeile.GetItemValue(key)->GetBoolValue();
    };
    // Skips whatever hangs below such a line as well.
    if (!zeile.GetItem(L"druckpreise") || zeile.Equals(L"y_zwsumentry")) continue;
    const bool option = gilt(L"alternativinfo.alternativ") || gilt(L"bedarfinfo.bedarf");
    // Only the option's own amount is left out. The lines below it are still visited and judged by
    // their own marks.
    if (!option) summe += Wert(zeile, betrag);
    if (jePosition) continue;
    for (const Y_LStringW& key : Y_String_Array{L"posextensionliste", L"zubehoerliste", L"folgezubehoerliste"})
      if (const auto* const darunter = zeile.GetItemSequence(key)) summe += GedruckteSumme(*darunter);
  }
  return summe;
}

// Who adds up the paper comes to the amount that it asks for.
void PruefeDruck(IBeleg& beleg, const Papier&) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_BelegDruckDatenErsteller ersteller(beleg.GetVorgang()->GetWorkSpace(), nullptr);
    Verlange(
        ersteller.DoWork(&beleg, ansicht, {}, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer()),
        ersteller, "print");
    const Item& druck = ersteller.GetExchangeData();
    const auto* const positionen = druck.GetItemSequence(L"belegpositionen.positionsliste");
    const auto* const summen = druck.GetItemSequence(L"summen.summenliste");
    // Without a list of sums there is nothing to add up, and the other view is not tried either.
    if (!summen) return;
    Y_Currency summe;
    for (const auto& eintrag : *summen) {
      const Item& zeile = *eintrag->GetExchangeItemClass();
      const std::string art = zeile.GetName().ToUtf8();
      // Starts the sum afresh with the printed positions, so this line has to come before the
      // surcharges. The VAT line needs a condition of its own, because its name contains "summen"
      // and the search that keeps out sums and subtotals would drop it too.
      if (art == "y_positionssummenentry") summe = positionen ? GedruckteSumme(*positionen) : Wert(zeile, L"endbetrag");
      else if (art == "y_mwstsummenentry" || (art.find("summen") == art.npos && zeile.GetItem(L"zuschlagsbetrag")))
        summe += Wert(zeile, L"zuschlagsbetrag");
    }
    EXPECT_EQ(summe, beleg.GetBelegSumme(ansicht));
    if (positionen) {
      // The position totals must agree with the single lines that they stand for.
      EXPECT_EQ(GedruckteSumme(*positionen, true), GedruckteSumme(*positionen));
    }
  }
}

// The e-invoice asks for what the paper does. That its lines add up is for its creator to see.
void PruefeERechnung(IBeleg& beleg, const Papier& papier) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (!(art.IsValidRechnung() || art.IstGutschrift()) || art.IstBuergschaft()) return;
  if (papier.mwst.IsDoppelBerechnungAktiv() && papier.mwst.IsMwstBerechnungAktiv()) return;  // no format has two taxes
  const Y_AbzTab* const anzahlung = Y_AbzTab::Of(beleg);
  // With a table of down payments, a net sum of zero or a double entry rules out the e-invoice.
  // Without one, the document needs at least one position.
  if (anzahlung ? papier.netto.IsZero() || std::ranges::any_of(*anzahlung, &IAbzTabEntry::IsDoppel)
                : beleg.GetPosStkZahl() == 0)
    return;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    // Leaves out only this view; the other may be in a currency with two decimals or fewer.
    if (beleg.GetWaehrung(ansicht).GetNkStellen() > 2) continue;
    Y_Error error;
    const auto baum = ERechnung::Erstelle(beleg, *beleg.GetVorgang()->GetWorkSpace(), {L"DEU", ansicht}, error);
    if (!baum) throw std::runtime_error("no e-invoice: " + error.ToString().ToUtf8());
    // The root of the tree depends on the kind of document, so the search has to start from the
    // right one.
    const auto* const rechnung = baum->GetItemSequence(beleg.IsGutschrift() ? Y_LStringW(L"creditnote") : L"invoice");
    const auto summen = std::ranges::find(*rechnung, L"document_totals", &Y_ExchangeItem::GetName);
    EXPECT_EQ(Wert(*YItemClass(summen->get()), L"amount_due_for_payment.att_value"), beleg.GetBelegSumme(ansicht));
  }
}

// Down payments and guarantees are no turnover: the final invoice has it.
void PruefeBuchung(IBeleg& beleg, const Papier& papier) {
  const Item buchung = Buchung(beleg);
  // Without this field no booking was made, and there is nothing to compare.
  if (!buchung.GetItem(L"buchungclass")) return;
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  EXPECT_EQ(Wert(buchung, L"beleg_netto"), papier.netto);
  EXPECT_EQ(Wert(buchung, L"beleg_brutto"), papier.brutto);
  EXPECT_EQ(Wert(buchung, L"umsatz"), art.IstAbZahlung() || art.IstBuergschaft() ? Y_Currency() : papier.netto);
  // Orders are booked with their gross sum, other documents with what is still to be paid after
  // deductions.
  EXPECT_EQ(Wert(buchung, L"buchwert"), art.IstAuftrag() || art.IstHauptAuftrag() ? papier.brutto : papier.zahlbar);
  if (buchung.GetItem(L"zuzahlenderbetrag")) {
    EXPECT_EQ(Wert(buchung, L"zuzahlenderbetrag"), papier.zahlbar);
  }
  if (!art.IstAbZahlung()) {
    // A missing list counts as zero, so it passes only if the paper deducts no down payments
    // either.
    EXPECT_EQ(
        buchung.GetItem(L"abschlagszahlungen") ? Summe(buchung, L"abschlagszahlungen", L"beleg_brutto") : Y_Currency(),
        papier.abschlaege);
  }
}

// What the customer is to pay is what the accounts get, less what lay on the temporary account.
void PruefeKonten(IBeleg& beleg, const Papier& papier) {
  const Item fibu = Fibu(beleg);
  if (!fibu.GetItem(L"beleg_netto")) return;
  if (beleg.IsAbschlagsZahlung()) {
    // It asks again for what was not paid of those before it, which have their own entries in the books.
    const IBeleg* const davor = beleg.GetVorgaengerBeleg();
    // Say the first down payment asked for 1000 and 800 were paid. The second comes to 3000,
    // deducts 800 and asks for 2200. Then 2200 + 800 - 1000 = 2000 is new on the temporary
    // account. What the predecessor deducted in its turn was booked before it and is taken off as
    // well.
    const Y_Currency gebucht = papier.davorGefordert + (davor ? Papier(*davor).abschlaege : Y_Currency());
    EXPECT_EQ(Zwischenkonto(fibu).brutto, papier.zahlbar + papier.abschlaege - gebucht);
    return;
  }
  // In other documents the temporary account shows just the down payments that are deducted here.
  EXPECT_EQ(Zwischenkonto(fibu).brutto, papier.abschlaege);
  // The accounts make no difference between amounts before and after VAT, so both are put together
  // by key.
  JeMwstKey versteuert = papier.versteuert;
  for (const auto& [key, betrag] : papier.nachMwstVersteuert) versteuert[key] += betrag;
  // A retention is a gross amount, whose net parts are found to a cent or two, or yen.
  const Y_Currency spiel = beleg.GetMandantenWaehrung().GetKleinstenBetrag() * (papier.einbehalt.IsZero() ? 0 : 2);
  // The two lists divide the same amounts differently, so each must come to the same totals.
  for (const Y_LStringW& liste : Y_String_Array{L"belegsummen", L"teilbelegsummen"}) {
    EXPECT_EQ(Summe(fibu, liste, L"summe_netto"), papier.netto + papier.nachMwst);
    // The accounts list the whole gross amount: 3000 with a down payment of 1000 leaves 2000 to
    // pay.
    EXPECT_EQ(Summe(fibu, liste, L"summe_brutto") - papier.abschlaege, papier.zahlbar);
    PruefeJeMwstKey(fibu, liste, L"summe_netto", versteuert, spiel);
  }
  // The comparison of gross amounts by key needs exactly one tax: without VAT there are no shares,
  // and with two an amount has more than one key.
  if (!papier.mwst.IsMwstBerechnungAktiv() || papier.mwst.IsDoppelBerechnungAktiv()) return;
  // Each cent stands under its VAT key: what is still to be paid, and what was deducted of down payments.
  JeMwstKey brutto;
  for (const ISumTabEntry* const zeile : *beleg.GetSummenDaten()) {
    if (const auto* const teil = zeile->GetZahlBarTeilSummenJeMwstEntry())
      brutto[teil->GetIdMwstKey()] += teil->GetEndBetrag(s_mandant);
    if (const Y_AbschlagZahlungsEntry* const abschlag = zeile->GetAbschlagZahlungsEntry())
      brutto[abschlag->GetEigenenMwstKey()] += abschlag->GetRechnungsBetragBrutto(s_mandant);
  }
  for (const Y_LStringW& liste : Y_String_Array{L"belegsummen", L"teilbelegsummen"})
    PruefeJeMwstKey(fibu, liste, L"summe_brutto", brutto);
}

void PruefeUmsatz(IBeleg& beleg, const Papier& papier) {
  // The kinds of analysis are asked from the enumeration, so a new one is checked without a change
  // here.
  Y_String_Array arten;
  Y_AtUmsatzAnalyseArt().GetEnumValues(arten);
  for (const Y_LStringW& art : arten) {
    SCOPED_TRACE(art.ToUtf8());
    Y_BelegUmsatzDatenErsteller ersteller{Y_AtUmsatzAnalyseArt(art)};
    Verlange(beleg.Visit(ersteller), ersteller, "turnover");
    const Item& umsatz = *ersteller.GetExchangeData();
    // A document without these sums has no turnover to compare, and the remaining kinds are
    // skipped.
    if (!umsatz.GetItem(L"teilbelegsummen")) return;
    EXPECT_EQ(Summe(umsatz, L"teilbelegsummen", L"summe_netto"), papier.netto);
    EXPECT_EQ(Summe(umsatz, L"teilbelegsummen", L"summe_brutto"), papier.brutto);
    // Only the bases from the VAT lines: surcharges after VAT are no part of the net sum above and
    // have no place here.
    PruefeJeMwstKey(umsatz, L"teilbelegsummen", L"summe_netto", papier.versteuert);
  }
}

// Like the statistics, it is of all that was sold: partial invoices are not taken off.
void PruefeProvision(IBeleg& beleg, const Papier& papier) {
  if (beleg.ContainsNachtragsPositionen()) return;   // each supplement is asked for by itself
  if (beleg.GetPositionsDaten()->IsEmpty()) return;  // a surcharge would find no commission group
  Item daten(L"vertreter");
  Y_BelegVertreterUmsatzDatenErsteller ersteller(&daten);
  Verlange(ersteller.DoWork(&beleg, {}), ersteller, "commission");
  if (!daten.GetItem(L"teilbelegsummen")) return;
  // Partial invoices have lowered the net sum and are added again, since the commission is of the
  // whole sale.
  EXPECT_EQ(Summe(daten, L"teilbelegsummen", L"summe_umsatz"), papier.netto + papier.teilRechnungen);
}

// Spreading over unit prices may leave a rest, but none beyond what the hint names.
void PruefeStatistik(IBeleg& beleg, const Papier& papier) {
  if (beleg.GetBelegArt().IstTeilRechnung() || beleg.IsAbschlagsZahlung()) return;
  Y_String_Array arten;
  Y_AtUmlageArt().GetEnumValues(arten);
  for (const Y_LStringW& name : arten) {
    const Y_AtUmlageArt art(name);
    Y_BelegStatistikObjectErsteller ersteller(0, art, nullptr);
    Verlange(ersteller.DoWork(&beleg, {}), ersteller, "statistics");
    const auto statistik = ersteller.GetStatistikObject();
    if (!statistik) return;
    // The same apportioning once more, directly: it tells which lines stay in the sum table and
    // how much could not be spread.
    Y_ZuAbschlagVerrechner umlage(0, s_mandant, beleg.GetPositionsDaten(), beleg.GetSummenDaten(), art, nullptr);
    Verlange(umlage.DoWork(), umlage, "apportioning");
    // Starts from everything sold, surcharges after VAT included. The lines that stay and the
    // positions are then taken off, and what is left was lost in spreading.
    Y_Currency rest = papier.netto + papier.teilRechnungen + papier.nachMwst;
    for (const ISumTabEntry* const zeile : *umlage.GetSumTab())  // a line after VAT that stays has no record
      if (const auto* const bleibt = dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(zeile))
        rest -= bleibt->IsGewaehrleistungsEinbEntry() ? papier.einbehalt : bleibt->GetZuschlagBetragNetto(s_mandant);
    for (const Y_PositionsStatistik& satz : statistik->Positionen)
      rest -= satz.ArtikelStueckPreis.GetValue() * satz.Stueck.GetValue();
    // Without a hint the rest has to be exactly zero. With one it may reach the amount that the
    // apportioning itself reports, in either direction.
    EXPECT_LE(rest.Abs(), ersteller.HasHint() ? umlage.GetNichtVerrechnetenBetrag() : Y_Currency()) << name.ToUtf8();
  }
}
}  // namespace

// A record without content is no error here; PruefeBuchung recognises it by the missing field.
Item Buchpruefung::Buchung(IBeleg& beleg) {
  Item satz(L"buchung");
  Y_BuchungsErsteller ersteller(&satz);
  Verlange(ersteller.DoWork(beleg.GetVorgang(), beleg.GetKid(), false), ersteller, "booking");
  return satz;
}

// As with the booking, the result may lack its sums, so a caller has to look for them before
// reading.
Item Buchpruefung::Fibu(IBeleg& beleg) {
  Item daten(L"fibu");
  Y_BelegFibuDatenErsteller ersteller(&daten, nullptr);
  Verlange(ersteller.DoWork(&beleg, false, false), ersteller, "accounts");
  return daten;
}

Buchpruefung::Betraege Buchpruefung::Zwischenkonto(const Item& fibu) {
  Betraege summe;
  for (const auto& zeile : *fibu.GetItemSequence(L"tempkontosummen")) {
    const Item& konto = *zeile->GetExchangeItemClass();
    // The mark is optional, and a row without it counts as one of the first tax.
    const bool zweiteSteuer =
        konto.GetItem(L"mwstdoppel") && konto.GetItemValue(L"mwstdoppel")->Get<X_Bool>() == X_Bool(true);
    if (!zweiteSteuer) summe.netto += Wert(konto, L"summe_netto");  // else it is listed already
    // The row of a second tax adds only the tax. A first row of net 100 and gross 105 and a second
    // with a tax of 10 give net 100 and gross 115.
    summe.brutto += zweiteSteuer ? Wert(konto, L"summe_mwst") : Wert(konto, L"summe_brutto");
  }
  return summe;
}

void Buchpruefung::Pruefe(IBeleg& beleg) {
  // Imported lines that nobody has matched yet count in the totals and in no books.
  if (!beleg.SupportsBelegSummen() || beleg.IsTransferBeleg() || beleg.ContainsImportedPositionen()) return;
  SCOPED_TRACE("the books of " + (beleg.ClassName() + L" " + beleg.GetBelegNummer()).ToUtf8());
  // Taken once before the checks, so that all of them measure against the same amounts.
  const Papier papier(beleg);
  // The checks need the same signature to stand in one list, which is why PruefeDruck takes a
  // Papier that it does not use.
  for (const auto pruefe :
       {PruefeDruck, PruefeERechnung, PruefeBuchung, PruefeKonten, PruefeUmsatz, PruefeProvision, PruefeStatistik})
    try {
      pruefe(beleg, papier);
    } catch (const std::runtime_error& error) {
      // Ends only the check that threw; the ones after it still run.
      ADD_FAILURE() << error.what();
    }
}

void Buchpruefung::Pruefe(const Y_VkVorgang& vorgang) {
  for (IBeleg* const beleg : vorgang.GetBelegIterator()) Pruefe(*beleg);
  // Comes last, because it recalculates the documents, and the books should be checked as the
  // story left them.
  PruefeAustausch(vorgang);
}

void Buchpruefung::PruefeAustausch(const Y_VkVorgang& vorgang) {
  // Puts what must survive the exchange into one line of text, so that a failed comparison shows
  // both sides at once. Related documents appear by id, or as "-" if there is none.
  const auto steckbrief = [](const IBeleg& beleg) {
    std::ostringstream text;
    text << beleg.ClassName().ToUtf8() << " " << beleg.GetBelegNummer().ToUtf8();
    // The counts of positions are left out for down payments.
    if (!beleg.IsAbschlagsZahlung()) text << ", " << beleg.GetPosStkZahl() << ", " << beleg.GetUebergebbarePosStkZahl();
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      for (const Y_Currency& betrag : {beleg.GetBelegNettoSumme(ansicht), beleg.GetBelegSumme(ansicht)})
        text << ", " << betrag.ToString(L'.', 2).ToUtf8();
    if (beleg.IsActivityOutdated(1)) text << ", material to be optimised";
    for (const IBeleg* bezug : {beleg.GetReferenzBeleg(), beleg.GetVorgaengerBeleg()})
      text << ", " << (bezug ? bezug->GetKid().ToString().ToUtf8() : "-");
    return text.str();
  };
  // The originals are recalculated first. Otherwise a copy that is renewed below could differ just
  // because its original was out of date.
  for (IBeleg* const beleg : vorgang.GetBelegIterator()) EXPECT_TRUE(beleg->AktualisiereAlles());
  Item item(L"vorgang");
  Y_VkVorgang gelesen(vorgang.GetWorkSpace());
  ASSERT_TRUE(vorgang.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  // The loop below follows the originals only and would not notice a surplus document in the copy.
  ASSERT_EQ(gelesen.GetCountBelege(), vorgang.GetCountBelege());
  for (const IBeleg* const beleg : vorgang.GetBelegIterator()) {
    // Found by its id, so the ids have to survive the exchange too.
    IBeleg* const anderer = gelesen.GetBeleg(beleg->GetKid());
    ASSERT_TRUE(anderer);
    EXPECT_EQ(steckbrief(*anderer), steckbrief(*beleg));
    EXPECT_TRUE(anderer->AktualisiereAlles());
    // Compared a second time after recalculation: the first comparison shows that the sums were
    // read back, this one that the data they are calculated from came along.
    EXPECT_EQ(steckbrief(*anderer), steckbrief(*beleg)) << "renewed";
  }
}
