/*
 * Prints documents as columns of text on the standard output, with the prices that the customer
 * sees. PrintBeleg writes a title and a heading, then a line for each entry that the visitor hands
 * over, then the totals. Heading, entries and totals all pass through Line, which keeps their
 * columns aligned.
 */
#include "Print.h"

#include <iostream>

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YFormatServer.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YWaehrung.h"

namespace {
constexpr Y_LumoAnsicht s_kunde = Y_LumoAnsicht::Gp();

std::string Column(const Y_LStringW& text, int width) {  // negative: to the right
  // Blanks are counted by characters, not by UTF-8 bytes, so an umlaut does not shift the columns.
  // A width of -5 puts three blanks before "12"; a text that is too long is not cut.
  const std::string blanks(std::max(std::abs(width) - text.Length(), 0), ' ');
  return width < 0 ? blanks + text.ToUtf8() : text.ToUtf8() + blanks;
}

void Line(const Y_LStringW& nummer, const Y_LStringW& stueck, const Y_LStringW& text, const Y_LStringW& einzel,
          const Y_LStringW& gesamt) {
  std::cout << "  " << Column(nummer, 5) << Column(stueck, -5) << "  " << Column(text, 52) << Column(einzel, -12)
            << Column(gesamt, -14) << '\n';
}

void PrintEntry(const IPosTabEntry& entry, const Y_CurrencyFormat& geld) {
  // A position shows its price in any case, a subentry only when it is priced separately;
  // otherwise it reads "enthalten", even if it is an option.
  const bool mitPreis = entry.IsPosition() || entry.IsAusgewiesen();
  const Y_LStringW text =
      entry.IsPosition() ? entry.GetKurzBez() + L", " + entry.GetVermassungsDescription() : L"  " + entry.GetKurzBez();
  // What does not count towards the total shows "Option" here but keeps its unit price.
  const Y_LStringW gesamt =
      YZaehlt(entry) ? geld.ToString(entry.GetAuszuweisendenGesamtPreis(s_kunde)) : Y_LStringW(L"Option");
  const Y_LStringW stueck = entry.IsPosition() ? MakeString(entry.GetStueck()) : L"je " + MakeString(entry.GetStueck());
  Line(entry.IsPosition() ? entry.GetPosNbr().ToString() : Y_LStringW(), stueck, text,
       mitPreis ? geld.ToString(entry.GetAuszuweisendenEinzelPreis(s_kunde)) : Y_LStringW(),
       mitPreis ? gesamt : Y_LStringW(L"enthalten"));
}

void PrintSumme(const ISumTabEntry& zeile, const Y_CurrencyFormat& geld) {
  IRTFStream text;
  zeile.GetLangText(text, s_kunde);
  const bool mwst = zeile.IsMwstSummenEntry();  // names its rate itself
  // Sums show their end amount, other lines just the amount they add. A percentage appears only
  // for the latter, unless they are absolute or VAT: 5 percent gives "5 %" in the column of unit
  // prices.
  const bool summe = zeile.IsPositionsSummenEntry() || zeile.IsNettoSummenEntry() || zeile.IsBruttoSummenEntry() ||
                     zeile.IsZahlBarSummenEntry();
  Line({}, {}, text.GetText(L" ").IsEmpty() ? zeile.GetKurzBez() : text.GetText(L" "),
       summe || mwst || zeile.IsAbsolut() ? Y_LStringW() : MakeString(zeile.GetZuschlagPrz().GetValue(), 0) + L" %",
       geld.ToString(summe ? zeile.GetEndBetrag(s_kunde) : zeile.GetZuschlagBetrag(s_kunde)));
}
}  // namespace

void Title(const Y_LStringW& text) { std::cout << '\n' << text.ToUtf8() << '\n'; }

void Row(const Y_LStringW& first, const Y_LStringW& second) {
  std::cout << "  " << Column(first, 28) << second.ToUtf8() << '\n';
}

void PrintBeleg(const IBeleg& beleg) {
  const Y_PosTab& posTab = *beleg.GetPositionsDaten();
  const Y_CurrencyFormat geld = posTab.GetWaehrung(s_kunde)->CreateFormat();
  Title(beleg.GetBelegArt().GetT() + L" " + beleg.GetBelegNummer());
  Line(L"Pos.", L"Stück", L"Bezeichnung", L"Einzelpreis", L"Gesamtpreis");
  Y_LumoVisitorHelper::ForEachEntry(posTab, [&](IPosTabEntry& entry) {
    PrintEntry(entry, geld);
    // True lets the visitor go on to the next entry.
    return true;
  });
  if (!beleg.Supports(Y_BelegFeature::BelegSummen)) return;  // as an inquiry that has come in
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (!(zeile->IsMwstSummenEntry() && zeile->IsInAktiv()) && !zeile->IsZahlBarTeilSummenJeMwstEntry() &&
        !zeile->IsRabattSummenEntry() && !zeile->IsPositionsSummenUnrabattiertEntry() &&
        !zeile->IsVerrechnet())  // the prices above have it
      PrintSumme(*zeile, geld);
}
