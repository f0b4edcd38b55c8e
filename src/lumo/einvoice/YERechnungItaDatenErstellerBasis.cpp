/*
 * Writes the lines of an Italian invoice and works out its sums for each VAT key and rate. Begin
 * makes the sequence that AddZeile appends to; texts are brought down to the characters of the
 * format on the way, and AddOptional drops optional values that do not fit. For the sums,
 * CollectSummen starts from the payable amounts and moves down payments to the rate they were
 * billed at, and GetImponibile then corrects the net. GetAbgezogenesNetto repeats that correction
 * for the last down payment of a key, so that lines and summary agree.
 */
#include "lumo/einvoice/YERechnungItaDatenErstellerBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/core/YCharacters.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YYtradeModulHelper.h"

using Basis = Y_ERechnungItaDatenErstellerBasis;

namespace {
bool IsAscii(std::wstring_view text) {
  return std::ranges::all_of(text, [](wchar_t zeichen) { return zeichen >= L' ' && zeichen <= L'~'; });
}
bool IsCode(std::wstring_view text) {
  return std::ranges::all_of(text, [](wchar_t c) { return YIsDigit(c) || (c >= L'A' && c <= L'Z'); });
}
// Looks at the first four characters without asking for the length, so it needs a text of at least
// four; the table below asks for 15. Check digits are not verified.
bool IsIban(std::wstring_view text) {
  return IsCode(text) && !YIsDigit(text[0]) && !YIsDigit(text[1]) && YIsDigit(text[2]) && YIsDigit(text[3]);
}
bool IsMail(std::wstring_view text) {  // "Anna <a@b.it>", too
  const std::size_t at = text.find(L'@', 1), punkt = text.rfind(L'.', text.size() - 2);
  return at != text.npos && punkt != text.npos && punkt > at + 1;
}
// Stricter than IsMail: a bare address with exactly one @, and no dot at the beginning or end of
// either part, nor two in a row.
bool IsPec(std::wstring_view text) {
  const auto istErlaubt = [](wchar_t c) {
    return c > L' ' && c <= L'~' && std::wstring_view(L"\"(),:;<>[\\]").find(c) == std::wstring_view::npos;
  };
  const auto istTeil = [](std::wstring_view teil) {
    return !teil.empty() && teil.front() != L'.' && teil.back() != L'.' && teil.find(L"..") == teil.npos;
  };
  const std::size_t at = std::min(text.find(L'@'), text.size() - 1);
  return std::ranges::all_of(text, istErlaubt) && std::ranges::count(text, L'@') == 1 && istTeil(text.substr(0, at)) &&
         istTeil(text.substr(at + 1));
}

// What the schema asks of the elements that an invoice need not have
struct Form {
  // Both limits are included.
  std::size_t kuerzeste, laengste;
  bool (*passt)(std::wstring_view) = IsAscii;
};
// A key that is passed to AddOptional must stand here, since the lookup with at() throws for an
// unknown one.
const std::map<std::wstring_view, Form> s_formen = {
    {L"telefono", {5, 12}},       {L"email", {7, 256, IsMail}}, {L"pecdestinatario", {3, 256, IsPec}},
    {L"codeori", {13, 17}},       {L"iban", {15, 34, IsIban}},  {L"codicefiscale", {11, 16, IsCode}},
    {L"codicepagamento", {1, 60}}};
}  // namespace

Basis::Y_ERechnungItaDatenErstellerBasis(IWorkerThread* thread) : Y_ERechnungDatenErstellerBasis(thread) {
  CreateEigenesZiel(L"fatturaelettronicabody");
}

bool Basis::Begin(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_ERechnungItExportSettings& settings) {
  m_ansicht = ansicht;
  m_settings = settings;
  if (!Init(beleg) || HasToAbort()) return false;
  // Has to be there before the first line, because AddZeile gives up without a sequence.
  GetZiel()->AddItemIfNew(std::make_unique<Sequence>(L"datibeniservizi"));
  return true;
}

bool Basis::AddZeile(const Y_ERechnungZeile& zeile) {
  Sequence* const lines = GetDatiBeniServizi();
  if (!lines) return false;
  // A rate that the line brings along wins, and the key is then not looked up. If the lookup
  // fails, the line is still written, with the default rate, and the result is false.
  Y_Prozent satz = zeile.Satz.value_or(Y_Prozent());
  const bool ok = zeile.Satz || GetMwstSatz(zeile.MwstKey, satz);

  constexpr int hoechsteNummer = 9999;  // the format limits the numbers, not the lines: they begin again
  // After 9998 lines the next one gets 9998 % 9999 + 1 = 9999, and the one after it gets 1 again.
  const int nummer = lines->GetCount() % hoechsteNummer + 1;
  Item& line = lines->AddNew<Item>(L"dettagliolinee");
  line.AddItem(L"numerolinea", MakeString(nummer));
  line.AddItem(L"descrizione",
               ToLatin1(GetErstenText({zeile.LangText, zeile.KurzBez, zeile.ArtikelNr, zeile.Kennung}), 1000));
  AddMengeUndPreis(line, zeile);
  line.AddItem(L"prezzototale", GetValueFormattedAsPreis(zeile.Netto));
  line.AddItem(L"aliquotaiva", GetValueFormattedAsProzent(satz, 2));
  // The reason for the missing VAT belongs to lines at 0 % and is left out for the others.
  if (satz.GetValue() != 0) return ok;
  Y_LStringW kurzBez;
  // After a failed lookup there may be no settings to ask, so the short name stays empty.
  if (ok) m_mwstSettings->GetMwstKurzBez(kurzBez, zeile.MwstKey);
  line.AddItem(L"natura", GetNatura(kurzBez));
  return ok;
}

// A value that does not fit is dropped without an error, as the invoice is valid without it. The
// length is tested first because the checks rely on it when they reach into the text.
void Basis::AddOptional(Item& item, const Y_LStringW& key, const Y_LStringW& wert) {
  const Form& form = s_formen.at(key);
  const std::wstring_view text = wert;
  if (text.size() >= form.kuerzeste && text.size() <= form.laengste && form.passt(text)) item.AddItem(key, wert);
}

// Quantities may not be negative, so the price carries the sign. Both get more decimals where the total needs them.
void Basis::AddMengeUndPreis(Item& line, const Y_ERechnungZeile& zeile) const {
  const Y_Menge menge = zeile.Menge.value_or(Y_Menge(1.0));
  const double wert = std::abs(menge.GetValue());
  // Turns the sign over instead of setting it: -2 at 25.00 becomes 2 at -25.00, and a price that
  // is negative beside a positive quantity stays so.
  const Y_Currency preis = menge.GetValue() < 0 ? -zeile.Preis : zeile.Preis;
  // 1.8204 at 400.00 with a total of 728.16 fails with three decimals, since 1.820 gives 728.00,
  // and is written with eight. Where eight do not help either, GetEinzelPreis changes the price.
  const int stellen = AddsUp(wert, 3, preis, zeile.Netto) ? 3 : 8;
  line.AddItem(L"quantita", GetValueFormattedAsUnit(wert, stellen));
  AddValue(&line, L"unitamisura", GetEinheitKurzBez(menge.GetEinheit()));
  line.AddItem(L"prezzounitario", GetEinzelPreis(wert, stellen, preis, zeile.Netto));
}

Y_LStringW Basis::GetEinheitKurzBez(const IEinheit* einheit) {
  static constexpr std::pair<std::wstring_view, std::wstring_view> umschrift[] = {
      {L"ä", L"ae"}, {L"ö", L"oe"}, {L"ü", L"ue"}, {L"Ä", L"Ae"}, {L"Ö", L"Oe"},
      {L"Ü", L"Ue"}, {L"²", L"2"},  {L"³", L"3"},  {L"ß", L"ss"}};
  Y_LStringW kurzBez = YGetKurzBez(einheit).GetValue();
  for (const auto& [zeichen, ersatz] : umschrift) kurzBez.Replace(zeichen, ersatz);
  std::wstring ascii(kurzBez);
  // Must follow the replacements, or "Stück" would become "Stck" instead of "Stueck". If nothing
  // is left, AddValue omits the unit.
  std::erase_if(ascii, [](wchar_t zeichen) { return zeichen > 0x7F; });
  return Y_LStringW(ascii.substr(0, 10));
}

// The format knows no others: "Kovač" becomes "Kovac".
Y_LStringW Basis::ToLatin1(const Y_LStringW& text, std::size_t laenge) {
  // The first two strings belong together by position. The third has one letter for each character
  // from 0x100 to 0x17F, so a change must keep its length and order.
  static constexpr std::wstring_view s_zeichen = L"‐‑‒–—―−‘’‚‛‹›“”„‟•⌀∅ȘșȚț\u2002\u2003\u2009\u202F",
                                     s_ersatz = L"-------''''''\"\"\"\"·ØØSsTt    ",
                                     s_ab0x100 =
                                         L"AaAaAaCcCcCcCcDdDdEeEeEeEeEeGgGgGgGgHhHhIiIiIiIiIiIiJjKkkLlLlLlLlLlNnNnNnnNn"
                                         L"OoOoOoOoRrRrRrSsSsSsSsTtTtTtUuUuUuUuUuUuWwYyYZzZzZzs";
  static_assert(s_zeichen.size() == s_ersatz.size() && s_ab0x100.size() == 0x80);
  static const std::map<wchar_t, std::wstring_view> s_mehrere = {
      {L'€', L"EUR"}, {L'≤', L"<="}, {L'≥', L">="}, {L'…', L"..."}, {L'™', L"TM"}, {L'Œ', L"OE"}, {L'œ', L"oe"}};
  std::wstring latin;
  for (const wchar_t zeichen : std::wstring_view(text)) {
    if (zeichen < L'\t' || (zeichen > L'\r' && zeichen < L' ')) continue;  // XML has none such
    if (zeichen >= 0x300 && zeichen < 0x370) continue;                     // an accent that stands behind its letter
    const std::size_t einzeln = s_zeichen.find(zeichen);
    const auto mehrere = s_mehrere.find(zeichen);
    // The order matters: Latin-1 stays as it is, and the replacements of several letters come
    // before the table, which would give a single letter for 'Œ'. 'č' is 0x10D, so it takes the
    // letter at index 13, a 'c'. What no table knows becomes a question mark.
    if (zeichen <= 0xFF) latin += zeichen;
    else if (einzeln != s_zeichen.npos) latin += s_ersatz[einzeln];
    else if (mehrere != s_mehrere.end()) latin += mehrere->second;
    else latin += zeichen < 0x180 ? s_ab0x100[std::size_t(zeichen) - 0x100] : L'?';
  }
  // Cut after the replacements, because they can lengthen the text: one '€' becomes three
  // characters.
  return Y_LStringW(std::wstring_view(latin).substr(0, laenge));
}

// Each down payment taxes those before it once more, at its own rate: the last one decides for all.
Y_Prozent Basis::GetBerechnetenSatz(const Y_AbschlagZahlungsEntry& line) const {
  const Y_AbschlagZahlungsEntry* letzte = &line;
  for (const ISumTabEntry* const andere : *line.GetSumTab())
    if (const auto* const abschlag = andere->GetAbschlagZahlungsEntry()) letzte = abschlag;
  // The settings of that last down payment give the rate for this line's key. Today's settings
  // step in when VAT is off now or was off then, or when the key had no rate.
  const Y_MwstSettings& damals = letzte->GetBerechneteMwst(*m_mwstSettings);
  Y_Prozent satz;
  if (IsOhneSteuer() || !damals.IsMwstBerechnungAktiv() || !damals.GetMwstProzent(satz, line.GetIdMwstKey()))
    m_mwstSettings->GetBerechnetenMwstProzent(satz, line.GetEigenenMwstKey());
  return satz;
}

// An old record of the terms of payment has the amount alone.
Y_SummenJeMwstListe Basis::GetZahlbar(const IBeleg& beleg) const {
  // The stored list goes first. If it is empty, the sums are calculated anew from the totals
  // table, and if that fails too, the result is empty.
  const Y_SummenJeMwstListe& gespeichert = beleg.GetZahlungsDaten()->GetZuZahlendeBetraegeJeMwst(m_ansicht);
  Y_SumTabSummenErsteller summen;
  return gespeichert.IsEmpty() && summen.DoWork(beleg.GetSummenDaten()) ? summen.GetZuZahlendeBetraegeJeMwst(m_ansicht)
                                                                        : gespeichert;
}

// Where a key has got a new rate, the down payments that were billed at the old one are taken off there.
std::vector<Y_SummeJeMwstEntry> Basis::CollectSummen(const IBeleg& beleg) const {
  std::vector<Y_SummeJeMwstEntry> summen;
  const auto addiere = [&](const Y_ID& key, const Y_Prozent& satz, Y_Currency netto, Y_Currency brutto) {
    // Key and rate together identify a sum, so a key whose rate has changed has two entries.
    auto summe = std::ranges::find_if(
        summen, [&](const Y_SummeJeMwstEntry& andere) { return andere.MwstId == key && andere.MwstPrz == satz; });
    if (summe == summen.end()) summe = summen.insert(summe, {.MwstId = key, .MwstPrz = satz});
    summe->NettoSumme += netto;
    summe->BruttoSumme += brutto;
  };
  for (const Y_SummeJeMwstEntry& summe : GetZahlbar(beleg))
    if (!summe.Doppel) addiere(summe.MwstId, summe.MwstPrz, summe.NettoSumme, summe.BruttoSumme);
  for (const ISumTabEntry* const line : *beleg.GetSummenDaten()) {
    const auto* const abschlag = line->GetAbschlagZahlungsEntry();
    if (!abschlag || abschlag->IsInAktiv()) continue;
    const Y_SummeJeMwstEntry summe = abschlag->GetSumme(m_ansicht, false);
    addiere(summe.MwstId, summe.MwstPrz, summe.NettoSumme, summe.BruttoSumme);
    // Takes the amount away at the calculated rate after the line above has added it at the billed
    // one. With equal rates the two cancel out. A sum of -100.00 billed at 19 % and calculated at
    // 16 % adds -100.00 to the entry for 19 % and 100.00 to the one for 16 %.
    addiere(summe.MwstId, GetBerechnetenSatz(*abschlag), -summe.NettoSumme, -summe.BruttoSumme);
  }
  // A sum of zero stays if the totals table has a line for it: a VAT line with the same key,
  // whatever its rate, or a down payment with the same key and rate.
  const auto hatZeile = [&](const Y_SummeJeMwstEntry& summe) {
    return std::ranges::any_of(*beleg.GetSummenDaten(), [&](const ISumTabEntry* line) {
      const Y_MwstSummenEntry* const mwst = line->GetMwstSummenEntry();
      const Y_AbschlagZahlungsEntry* const abschlag = line->GetAbschlagZahlungsEntry();
      return (mwst && mwst->GetIdMwstKey() == summe.MwstId) ||
             (abschlag && abschlag->GetEigenenMwstKey() == summe.MwstId &&
              GetBerechnetenSatz(*abschlag) == summe.MwstPrz);
    });
  };
  std::erase_if(summen, [&](const Y_SummeJeMwstEntry& summe) {  // a new rate at which nothing is billed
    return summe.NettoSumme.IsZero() && summe.BruttoSumme.IsZero() && !hatZeile(summe);
  });
  return summen;
}

Y_Currency Basis::GetImponibile(const Y_SummeJeMwstEntry& summe) const {
  if (IsOhneSteuer()) return summe.BruttoSumme;
  const Y_MwstBerechner rechner(m_waehrung);
  // Moving down payments between rates can leave a net and a VAT that do not belong together. With
  // a net of 100.00 and a VAT of 16.00 at 19 %, the rest is 16.00 - 19.00 = -3.00, so the net is
  // taken from the gross: 116.00 / 1.19 = 97.48. Up to a cent counts as rounding and leaves the
  // net alone.
  const Y_Currency rest = summe.GetMwstSumme() - rechner.GetMwstBetrag(summe.NettoSumme, summe.MwstPrz);
  return rest.Abs() > s_cent ? rechner.GetNettoBetrag(summe.BruttoSumme, summe.MwstPrz) : summe.NettoSumme;
}

std::vector<Y_SummeJeMwstEntry> Basis::GetSummenJeSatz(const IBeleg& beleg) const {
  std::vector<Y_SummeJeMwstEntry> summen = CollectSummen(beleg);
  // The gross amount stays untouched; the correction is made in the net alone.
  for (Y_SummeJeMwstEntry& summe : summen) summe.NettoSumme = GetImponibile(summe);
  return summen;
}

// Without VAT by now, all that was paid is taken off, also the VAT of then.
Y_Currency Basis::GetAbgezogenesNetto(const Y_AbschlagZahlungsEntry& line) const {
  if (IsOhneSteuer()) return line.GetRechnungsBetragBrutto(m_ansicht);
  Y_Currency netto = line.GetRechnungsBetragNetto(m_ansicht);
  const Y_AbschlagZahlungsEntry* letzte = &line;
  for (const ISumTabEntry* const andere : *line.GetSumTab())
    if (const auto* const abschlag = andere->GetAbschlagZahlungsEntry();
        abschlag && abschlag->GetEigenenMwstKey() == line.GetEigenenMwstKey())
      letzte = abschlag;
  // The correction is made once for each key, in its last down payment; the earlier ones keep
  // their net.
  if (letzte != &line) return netto;
  for (const Y_SummeJeMwstEntry& summe : CollectSummen(*line.GetSumTab()->GetOwner()))
    if (summe.MwstId == line.GetEigenenMwstKey() && summe.MwstPrz == GetBerechnetenSatz(line))
      netto -= GetImponibile(summe) - summe.NettoSumme;
  return netto;
}

Y_LStringW Basis::GetNatura(const Y_LStringW& mwstKurzBez) const {
  if (IsOhneSteuer()) return L"N1";  // as the summary has it for the whole invoice
  const std::wstring_view text = mwstKurzBez;
  // The short name must begin with the code. "N3.5" has a dot and a digit behind the first two
  // characters and is kept with four, while "N4 xyz" gives "N4".
  const bool mitUnterCode = text.size() > 3 && text[2] == L'.' && YIsDigit(text[3]);
  return Y_LStringW(text.substr(0, mitUnterCode ? 4 : 2));
}
