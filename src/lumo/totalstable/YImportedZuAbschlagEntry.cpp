/*
 * Holds a surcharge or deduction taken from imported data until a line of its real kind is made
 * from it. InitByImportedData checks the data, notes the class name it came with and sets the
 * amounts in both views; CreateZuAbschlagVorMwstEntry later uses that name to create the real line
 * and copies this one into it. Errors of the import are stored with the line and come back through
 * GetCauseInValid.
 */
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"

#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"

bool Y_ImportedZuAbschlagEntry::InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* daten = YItemClass(item);
    // A whole line has all of them; its end amount is computed anew.
    const Y_String_Array keys{L"kurzbez", L"is_absolut", L"is_abschlag", L"zusch_betr", L"aus_betr", L"end_betr"};
    if (!daten || !Y_YappfwModulHelper::CheckXKeyPresence(keys, daten, error)) return false;
    m_klasse = daten->GetName();
    Y_Currency ausgang, zuschlag;
    YReadValue(*daten, L"kurzbez", m_kurzBez);
    YReadValue(*daten, L"is_absolut", m_absolut);
    YReadValue(*daten, L"is_abschlag", m_abschlag);
    if (m_absolut) YReadValue(*daten, L"aus_betr", ausgang);  // only a percentage needs to know what it is taken from
    else if (!YReadRequired(*daten, L"aus_betr", ausgang, &error)) return false;
    if (!YReadRequired(*daten, L"zusch_betr", zuschlag, &error)) return false;
    // The result is kept and joined only at the end, so that a text that cannot be read does not
    // stop the amounts from being set. The import still answers false then.
    const bool mitText =
        Y_TransferDatenBasis::ImportiereLangText(m_druckText, GetMandantenIsoSprachCode(), daten, error);
    // The imported amounts count as those of the Mandant view, and the other view is converted
    // from them. The surcharge is converted only if the start amount was, so testing gpZuschlag
    // below covers both and *gpAusgang can be read.
    const auto gpAusgang = BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), ausgang);
    const auto gpZuschlag = gpAusgang ? BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), zuschlag) : std::nullopt;
    return gpZuschlag && SetAusgangsBetragTo(*gpAusgang, ausgang) && SetZuschlagBetragTo(*gpZuschlag, zuschlag) &&
           mitText;
  });
}

std::unique_ptr<Y_ZuAbschlagVorMwstEntry> Y_ImportedZuAbschlagEntry::CreateZuAbschlagVorMwstEntry(
    Y_SumTab* table) const {
  auto zeile = Y_SumTabEntryFactory::CreateZuAbschlagVorMwstEntryByClassName(table ? table : GetSumTab(), m_klasse);
  // A null from the factory is passed on, so the caller has to check the result. The line is only
  // returned, not inserted into the table.
  if (zeile) zeile->CopyFromImportedSumTabEntry(this);
  return zeile;
}

// A surcharge gets its VAT keys when a line of its own kind takes its place.
bool Y_ImportedZuAbschlagEntry::DoAfterInsert() { return m_abschlag ? DetermineMwstKeys() : GetSumTab() != nullptr; }

void Y_ImportedZuAbschlagEntry::GetCauseInValid(Y_Error& error) const {
  // The general causes come first, then those of the import are added to the same error.
  Y_SumTabEntry::GetCauseInValid(error);
  m_importFehler.ToError(error);
}

void Y_ImportedZuAbschlagEntry::AddImportFehler(const Y_ErrorLog& log) { SetImportFehler(YAsError(log)); }

void Y_ImportedZuAbschlagEntry::SetImportFehler(const Y_Error& error) {
  // Emptied first, so the list holds what the last call brought and does not grow with each
  // attempt.
  m_importFehler.RemoveAll();
  m_importFehler.AddError(error);
}

void Y_ImportedZuAbschlagEntry::Fields(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Fields(f);
  f.Version(StaticClassName(), 2);
  f({}, m_klasse);
  f({}, m_importFehler, 2);
}

void Y_ImportedZuAbschlagEntry::Exchange(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Exchange(f);
  f.Version(StaticLowerClassName(), 1, f.Required);
  // Required, because the real line is later created by this name.
  f(L"objectname", m_klasse, f.Required);
  f(L"importfehlerliste", m_importFehler);
}

Y_SumTabEntry::Zellen Y_ImportedZuAbschlagEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.InfoOhneSymbol = Normal;
  return zellen;
}
