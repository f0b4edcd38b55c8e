#include "lumo/boq/YLvPreisCsvDatenEinleser.h"

#include <set>

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryPreis.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/process/YIntakt.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YMenge.h"

using Einleser = Y_LvPreisCsvDatenEinleser;

namespace {
constexpr Y_LStringW s_spalteFehlt = L"ERR_CSV_IMP_COLPOS_MISSING";
constexpr int s_ersterPreis = 3;  // behind the number and the text

// Numbers are compared as the list writes them.
Y_LStringW AlsKey(const Y_LStringW& nummer) { return Y_CsvFormate::Defuse(YTrim(nummer)).ToLower(); }
Y_LStringW GetKey(const ILvTabEntry& entry) { return AlsKey(entry.GetLvNbr().ToString()); }

// The items that a price list is for, by their numbers; none: a heading, say. Other numbers are unknown.
using Ziele = std::map<Y_LStringW, std::deque<ILvTabEntry*>>;
Ziele FindZiele(const Y_LvTabEntryListe& entries) {
  Ziele ziele;
  ziele[{}];  // lines without a number are for nobody
  for (const ILvTabEntry* const entry : *entries.pFirst()->GetLvTab()) ziele[GetKey(*entry)];
  for (ILvTabEntry* const entry : entries)  // those with the same number: in their order
    if ((entry->IsItemEntry() || entry->IsSubItemEntry()) && !GetKey(*entry).IsEmpty())
      ziele[GetKey(*entry)].push_back(entry);
  return ziele;
}

// A list from before an item was divided knows none of its parts. Its price is that of the first one, as when an item
// with a price is divided; if the others have one too, it is nobody's.
void AddZerlegte(Ziele& ziele, const Y_LvTabEntryListe& entries, const auto& gelistete, Y_LumoAnsicht ansicht) {
  for (const ILvTabEntry* const entry : entries) {
    if (!entry->IsMainItemEntry() || GetKey(*entry).IsEmpty()) continue;
    const auto kopf = ziele.find(GetKey(*entry));
    std::vector<ILvTabEntry*> teile;
    for (const Y_ID& kid : entry->GetMainItemEntry()->GetSubItemIds())
      if (ILvTabEntry* const teil = entry->GetLvTab()->pFindKey(kid)) teile.push_back(teil);
    const auto istGelistet = [&](const ILvTabEntry* teil) { return gelistete.contains(GetKey(*teil)); };
    if (kopf == ziele.end() || teile.empty() || std::ranges::any_of(teile, istGelistet)) continue;
    const auto kostetNichts = [&](const ILvTabEntry* teil) { return teil->GetEinzelPreis(ansicht).IsZero(); };
    if (std::all_of(teile.begin() + 1, teile.end(), kostetNichts)) kopf->second.push_back(teile.front());
    else if (kopf->second.empty()) ziele.erase(kopf);
  }
}

// What a spreadsheet leaves of a text, whatever it does to blanks, quotes and separators
Y_LStringW AlsText(const Y_LStringW& text) {
  std::wstring zeichen(text);
  std::erase_if(zeichen, [](wchar_t c) { return c < 128 && !YIsLetter(c) && !YIsDigit(c); });
  return Y_LStringW(zeichen).ToLower();
}

// A client who inserts an entry may number those behind it anew, or ask for a window where he had three doors. The
// answers to his first tender then have the price of another entry for it.
class Texte {
 public:
  Texte(const Y_LvTab& table, const auto& gelistete, const auto& readMenge) {
    for (const ILvTabEntry* const entry : table) {
      const Y_LStringW text = AlsText(entry->GetKurzBez()), nummer = GetKey(*entry);
      m_nummern[text].insert(nummer);
      const auto zeilen = gelistete.find(nummer);
      const auto nenntMenge = [&](const auto* felder) { return readMenge(*felder) == GetMenge(*entry); };
      if (zeilen == gelistete.end() || std::ranges::none_of(zeilen->second, nenntMenge))
        m_neueMengen.insert({text, GetMenge(*entry)});
    }
  }
  // Its text stands at another number and not at its own, or its quantity does, where the list has another one. Or both
  // are new: a text alone may be worded anew, and a quantity alone be changed.
  bool IsVonAnderer(const Y_LStringW& nummer, const Y_LStringW& text, const std::optional<Y_Currency>& menge,
                    const ILvTabEntry& hier) const {
    const Y_LStringW key = AlsText(text);
    const bool mitAndererMenge = menge && *menge != GetMenge(hier);
    if (key.IsEmpty()) return false;
    const auto eintrag = m_nummern.find(key);
    return eintrag == m_nummern.end()
               ? mitAndererMenge
               : !eintrag->second.contains(AlsKey(nummer)) || (mitAndererMenge && m_neueMengen.contains({key, *menge}));
  }

 private:
  static Y_Currency GetMenge(const ILvTabEntry& entry) {  // as the list writes it
    return Y_Currency::FromDouble(entry.GetMenge().GetValue()).Round(3);
  }
  std::map<Y_LStringW, std::set<Y_LStringW>> m_nummern;
  std::set<std::pair<Y_LStringW, Y_Currency>> m_neueMengen;  // which the list does not have at their numbers
};

void ReportNummern(const Y_LStringW& hinweis, const Y_String_Array& nummern) {
  if (!nummern.IsEmpty()) YGetActiveErrorHandler().HandleHint(hinweis, {YExcerpt(TokenListToString(nummern, L", "))});
}
}  // namespace

Y_LStringW Einleser::GetPrimaryCsvColKey() { return YTextOf(L"LUMO_LVNR"); }
Y_LStringW Einleser::GetEinzelPreisCsvColKey() { return YTextOf(L"LUMO_EINZELPREIS"); }

Y_String_Array Einleser::GetPreisSpalten(const Y_LvTabEpSplitInfo& splitInfo) {
  Y_String_Array namen;
  for (const Y_EpSplitEntry& teil : splitInfo) namen.AddTail(teil.GetText());
  namen.AddTail(GetEinzelPreisCsvColKey());
  return namen;
}

bool Einleser::InitCsvColumnList(Y_CsvImportSettings& settings, const Y_LvTabEpSplitInfo& splitInfo) {
  Y_ColumnDef nummer(GetPrimaryCsvColKey(), AT_DataType::String, 50);
  nummer.SetIsPrimaryKey();
  settings.ResetColPosList();
  settings.AddColumn(nummer);
  for (int pos = s_ersterPreis; const Y_LStringW& name : GetPreisSpalten(splitInfo))
    settings.AddColumn({name, AT_DataType::Currency}, pos++);
  return true;
}

bool Einleser::DoWork(Y_LvTabEntryListe* entries, const Y_CsvImportSettings& settings) {
  if (!entries || entries->IsEmpty()) return entries;
  Y_LvTab* const table = entries->pFirst()->GetLvTab();
  m_settings = settings;
  Y_UnicodeTextFile datei;
  if (!table || !table->GetOwner() || !YIsIntakt(*table->GetOwner(), GetError())) return false;
  if (!table->GetEpSplitInfo(m_splitInfo) || !InitWaehrung(table->GetWaehrung(m_ansicht)) ||
      !InitColIdxList(settings) || HasToAbort() || !datei.Open(settings.GetFile(), Y_UnicodeTextFile::Read, GetError()))
    return false;
  Y_String_Array zeilen;
  for (Y_LStringW zeile; datei.ReadLine(zeile);) zeilen.AddTail(zeile);
  zeilen = ToZeilen(zeilen, GetSeparator());
  const bool gelesen = CheckKopfZeile(zeilen) && ReadPositionsDaten(zeilen, *entries);
  return table->AktualisiereAlles() && table->GetOwner()->AktualisiereAlles() && gelesen;  // it may be an editor's copy
}

// The heading is the last line that is skipped. A host may also skip none: its texts are no prices.
Y_String_Array Einleser::GetKopfZeile(const Y_String_Array& zeilen) const {
  const int kopf = std::max(m_settings.GetSkipLines() - 1, 0);
  return kopf < zeilen.Anzahl() ? ToFelder(zeilen[std::size_t(kopf)], GetSeparator()) : Y_String_Array();
}

// Another amount would be the price where somebody has removed a column, or the tender of the list had other shares.
// The user may have chosen the columns himself.
bool Einleser::CheckKopfZeile(const Y_String_Array& zeilen) {
  const int erwartet = s_ersterPreis + m_splitInfo.Anzahl();
  const auto& spalten = m_settings.GetColumns();
  if (spalten.empty() || spalten.back().first != erwartet) return true;
  const Y_String_Array felder = GetKopfZeile(zeilen);
  const auto einzelPreis = std::ranges::find(felder, GetEinzelPreisCsvColKey());
  const auto spalte = einzelPreis - felder.begin() + 1;
  return einzelPreis == felder.end() || spalte == erwartet ||
         YFail(GetError(), L"ERR_CSV_IMP_ANDERE_SPALTEN",
               {GetEinzelPreisCsvColKey(), MakeString(int(spalte)), MakeString(erwartet)});
}

bool Einleser::ReadPositionsDaten(const Y_String_Array& zeilen, const Y_LvTabEntryListe& entries) {
  std::vector<Y_String_Array> tabelle;
  for (const Y_LStringW& zeile : zeilen) tabelle.push_back(ToFelder(zeile, GetSeparator()));
  const std::size_t kopfZeilen = std::size_t(std::max(m_settings.GetSkipLines(), 0));
  Gelistete gelistete;
  for (const Y_String_Array& felder : tabelle | std::views::drop(kopfZeilen))
    if (const Y_LStringW* const nummer = GetFeld(felder, 0)) gelistete[AlsKey(*nummer)].push_back(&felder);
  Ziele ziele = FindZiele(entries);
  AddZerlegte(ziele, entries, gelistete, m_ansicht);
  const Y_String_Array kopf = GetKopfZeile(zeilen);
  const auto readMenge = [&](const Y_String_Array& felder) { return ReadWert(kopf, felder, YTextOf(L"MENGE")); };
  const Texte texte(*entries.pFirst()->GetLvTab(), gelistete, readMenge);
  ReportAndereRabatte(kopf, std::move(gelistete), entries);

  std::set<const ILvTabEntry*> gelesene;
  Y_String_Array ohnePosition, vonAnderer;
  bool erfolg = true;
  for (std::size_t i = kopfZeilen; i < tabelle.size(); ++i) {
    if (HasToAbort()) return false;
    const Y_String_Array& felder = tabelle[i];
    if (felder.IsEmpty()) continue;
    const Y_LStringW* const nummer = GetFeld(felder, 0);
    if (!nummer) return YFail(GetError(), s_spalteFehlt, {GetPrimaryCsvColKey(), YExcerpt(zeilen[i])});
    const auto ziel = ziele.find(AlsKey(*nummer));
    if (ziel == ziele.end() && HatPreis(felder)) ohnePosition.AddTail(*nummer);
    if (ziel == ziele.end() || ziel->second.empty()) continue;
    Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), *nummer, int(i) + 1, zeilen.Anzahl(), true);
    std::deque<ILvTabEntry*>& gemeinte = ziel->second;
    if (!gelesene.insert(gemeinte.front()).second) ohnePosition.AddTail(*nummer);
    if (felder.Anzahl() > 1 && texte.IsVonAnderer(*nummer, felder[1], readMenge(felder), *gemeinte.front()))
      vonAnderer.AddTail(*nummer);
    erfolg &= UpdatePosition(*gemeinte.front(), felder);
    if (gemeinte.size() > 1) gemeinte.pop_front();  // the last one takes every further line
  }
  if (gelesene.empty() && ohnePosition.IsEmpty()) YGetActiveErrorHandler().HandleHint(L"ERF_HINT_CSV_LEER");
  // A spreadsheet makes a date of "1.1.20", and "1.1" of "1.10".
  ReportNummern(L"ERF_HINT_CSV_OHNE_POSITION", ohnePosition);
  ReportNummern(L"ERF_HINT_CSV_TEXT_VON_ANDERER", vonAnderer);
  ReportNummern(L"ERF_HINT_CSV_OHNE_PREIS", std::exchange(m_ohnePreis, {}));
  ReportNummern(L"ERF_HINT_CSV_OHNE_ANTEILE", std::exchange(m_ohneAnteile, {}));
  return erfolg;
}

// What stands below that name; none: the list has no such column, or no number there.
std::optional<Y_Currency> Einleser::ReadWert(const Y_String_Array& namen, const Y_String_Array& felder,
                                             const Y_LStringW& name) const {
  const auto spalte = std::size_t(std::ranges::find(namen, name) - namen.begin());
  if (spalte >= std::min(namen.size(), felder.size())) return {};
  Y_LStringW feld = felder[spalte];
  feld.Replace(L"%", L"");
  return ReadCurrencyValue(feld);
}

// The list names them, but only its unit prices are read: who types a discount there, or reads the list into the next
// round of a tender, would bid another sum than it says.
void Einleser::ReportAndereRabatte(const Y_String_Array& namen, Gelistete gelistete,
                                   const Y_LvTabEntryListe& entries) const {
  Y_String_Array andere;
  for (const ILvTabEntry* const entry : entries) {
    const Y_LStringW nummer = GetKey(*entry);
    const auto zeile = gelistete.find(nummer);
    if (nummer.IsEmpty() || zeile == gelistete.end() || zeile->second.empty()) continue;
    const Y_String_Array& felder = *zeile->second.front();
    zeile->second.pop_front();
    const Y_LvTabEntryPreis& preis = entry->GetArtikelPreis();
    const bool ohne = !preis.HasGrundPreisAnpassung();
    if (!ohne && !preis.GetRabattBasis().IsArtikelRabatt()) continue;  // in money: its rate moves with the prices
    const auto satz = ReadWert(namen, felder, YTextOf(L"RABATTSATZ")),
               betrag = ReadWert(namen, felder, YTextOf(L"RABATTBETRAG"));
    if ((satz && *satz != Y_Currency::FromDouble(preis.GetRabattProzent(m_ansicht)).Round(2)) ||
        (ohne && betrag && !betrag->IsZero()))
      andere.AddTail(entry->GetLvNbr().ToString());
  }
  ReportNummern(L"ERF_HINT_CSV_ANDERER_RABATT", andere);
}

// A heading or a remark has none. A single field is a whole line, with another separator.
bool Einleser::HatPreis(const Y_String_Array& felder) const {
  const std::size_t spalten = GetPreisSpalten(m_splitInfo).size();
  for (std::size_t spalte = 1; spalte <= spalten; ++spalte)
    if (const Y_LStringW* const feld = GetFeld(felder, spalte); feld && ReadCurrencyValue(*feld)) return true;
  return felder.size() == 1;
}

bool Einleser::NenntEinheitsPreis(const Y_String_Array& felder) const {
  const Y_LStringW* const feld = GetFeld(felder, GetPreisSpalten(m_splitInfo).size());
  const auto betrag = feld ? ReadCurrencyValue(*feld) : std::nullopt;
  return betrag && !betrag->IsZero();
}

// An item has shares, or else a unit price. All are read before one is set.
bool Einleser::UpdatePosition(ILvTabEntry& entry, const Y_String_Array& felder) {
  Y_LvTabEntryPreis& preis = entry.GetArtikelPreis();
  const Y_String_Array spalten = GetPreisSpalten(m_splitInfo);
  std::vector<Y_Currency> betraege;
  for (std::size_t i = 0; i < spalten.size(); ++i) {
    const bool isAnteil = i + 1 < spalten.size();  // the last column is the unit price
    if (isAnteil != preis.IsSplit()) continue;
    const Y_LStringW* const feld = GetFeld(felder, i + 1);
    if (!feld) return YFail(GetError(), s_spalteFehlt, {spalten[i], entry.GetLvNbr().ToString()});
    const auto betrag = ReadCurrencyValue(*feld);
    if (!betrag)
      return YFail(GetError(), L"ERR_CSV_IMP_NO_PRICE", {entry.GetLvNbr().ToString(), spalten[i], YExcerpt(*feld)});
    betraege.push_back(*betrag);
  }

  // It may be free by now; or two colleagues have priced one half each, and this list takes the other half away.
  const auto bisher = [&](std::size_t i) {
    return preis.IsSplit() ? preis.GetPreisAnteil(m_ansicht, int(i)) : preis.GetArtikelPreis(m_ansicht);
  };
  bool entfaellt = false;
  for (std::size_t i = 0; i < betraege.size(); ++i) entfaellt |= betraege[i].IsZero() && !bisher(i).IsZero();
  if (entfaellt) m_ohnePreis.AddTail(entry.GetLvNbr().ToString());
  else if (std::ranges::all_of(betraege, &Y_Currency::IsZero) && NenntEinheitsPreis(felder))
    m_ohneAnteile.AddTail(entry.GetLvNbr().ToString());
  bool changed = false, erfolg = true;
  for (std::size_t i = 0; i < betraege.size(); ++i)
    erfolg &= preis.IsSplit() ? preis.ChangePreisAnteilTo(m_ansicht, betraege[i], int(i), changed)
                              : preis.ChangeArtikelPreisTo(m_ansicht, betraege[i], changed);
  return erfolg || YFail(GetError(), L"ERR_CSV_IMP_PRICE_REFUSED", {entry.GetLvNbr().ToString()});
}
