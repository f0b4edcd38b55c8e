/*
 * Turns entries into a text file with a header line and one line for each entry, using the number
 * format, currency and price shares of the table that the first entry belongs to. DoWork checks
 * the list, lets Init take over those settings, opens the file and has Write go through the
 * entries. Header and entry lines are built by separate methods, so their columns must be kept in
 * the same order, the shares standing between the text and the unit price.
 */
#include "lumo/boq/YLvPreisCsvDatenErsteller.h"

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/process/YIntakt.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/screen/YResource.h"

// Must run before Write: m_splitInfo filled here decides how many share columns both the header
// and the entry lines get.
bool Y_LvPreisCsvDatenErsteller::Init(const Y_LvTab& table, const Y_CsvExportSettings& settings) {
  m_settings = settings;
  if (!InitFormatServer(table.GetRegschema(m_ansicht), table.GetIsoSprachCode(m_ansicht)))
    return YFail(GetError(),
                 m_ansicht.IsMandantActive() ? Y_LStringW(L"ERR_BELEG_REGSCHEMA_MANDANT") : L"ERR_BELEG_REGSCHEMA");
  return InitWaehrung(table.GetWaehrung(m_ansicht)) && table.GetEpSplitInfo(m_splitInfo);
}

bool Y_LvPreisCsvDatenErsteller::DoWork(const Y_LvTabEntryListe* entries, const Y_CsvExportSettings& settings) {
  // Returns the pointer as a truth value: null is a failure, an empty list a success.
  if (!entries || entries->IsEmpty()) return entries;
  const Y_LvTab* const table = entries->pFirst()->GetLvTab();
  if (!table || !table->GetOwner()) return false;
  Y_UnicodeTextFile datei;
  return YExport(*table->GetOwner(), GetError(),
                 [&] {
                   // The order matters: without usable settings, or after an abort, the target
                   // file is not even opened.
                   return Init(*table, settings) && !HasToAbort() &&
                          datei.Open(settings.GetFile(), Y_UnicodeTextFile::Write, GetError()) &&
                          Write(*entries, datei);
                 }) &&
         datei.Close();  // only now it takes the place of an older one; a failure is reported
}

bool Y_LvPreisCsvDatenErsteller::Write(const Y_LvTabEntryListe& entries, Y_UnicodeTextFile& datei) {
  if (!datei.WriteLine(ToZeile(GetKopfZeile(), GetSeparator()))) return false;
  for (int zaehler = 0; const ILvTabEntry* const entry : entries) {
    if (HasToAbort()) return false;
    Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), entry->GetLvNbr().ToString(), zaehler++,
                                              entries.Anzahl(), true);
    if (!YNamed(datei.WriteLine(ToZeile(GetPositionsDaten(*entry), GetSeparator())), GetError(), entry)) return false;
  }
  return true;
}

Y_String_Array Y_LvPreisCsvDatenErsteller::GetKopfZeile() const {
  Y_String_Array felder{YTextOf(L"LUMO_LVNR"), YTextOf(L"TEXT")};
  // The names follow the index order of m_splitInfo, by which GetPositionsDaten writes the
  // amounts.
  for (const Y_EpSplitEntry& teil : m_splitInfo) felder.AddTail(Defuse(teil.GetText()));
  felder.insert(felder.end(), {YTextOf(L"LUMO_EINZELPREIS"), YTextOf(L"MENGE"), YTextOf(L"YTRADE_GRUNDPREIS"),
                               YTextOf(L"RABATTSATZ"), YTextOf(L"RABATTBETRAG"), YTextOf(L"LUMO_GESAMTPREIS")});
  return felder;
}

Y_String_Array Y_LvPreisCsvDatenErsteller::GetPositionsDaten(const ILvTabEntry& entry) const {
  // The flag tells whether rounding to two places would change the amount: 12.50 gives false,
  // 12.345 gives true.
  const auto preis = [&](Y_Currency betrag) {  // a unit price may have a third place
    return GetValueFormattedAsPreis(betrag, betrag != betrag.Round(2));
  };
  std::wstring text(entry.GetKurzBez());
  // With a semicolon as separator, "Pipe; steel" becomes "Pipe_ steel".
  std::ranges::replace(text, GetSeparator(), L'_');  // so that it needs no quotes
  Y_String_Array felder{Defuse(entry.GetLvNbr().ToString()), Defuse(Y_LStringW(text))};
  for (int i = 0; i < m_splitInfo.Anzahl(); ++i)
    felder.AddTail(preis(entry.GetArtikelPreis().GetPreisAnteil(m_ansicht, i)));
  felder.insert(felder.end(), {preis(entry.GetEinzelPreis(m_ansicht)), GetValueFormattedAsUnit(entry.GetMenge(), 3),
                               preis(entry.GetGrundPreis(m_ansicht)),
                               GetValueFormattedAsProzent(entry.GetRabattProzent(m_ansicht), 2),
                               preis(entry.GetRabattBetrag(m_ansicht)), preis(entry.GetGesamtPreis(m_ansicht))});
  return felder;
}
