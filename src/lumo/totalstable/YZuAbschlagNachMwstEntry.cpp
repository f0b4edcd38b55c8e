/*
 * Manages a surcharge or deduction that is entered gross, after VAT. The gross amount is the one
 * stored; net values are computed from it, or converted to it, with the line's VAT keys through
 * Y_MwstBerechner. A percentage can refer to the gross sum or to the line before, and
 * GetBezugsSumme finds that sum in the table. Entering an amount switches the reference to the
 * line before, while resetting one keeps it.
 */
#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"

#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YYappfwModulHelper.h"

Y_ZuAbschlagNachMwstEntry::Y_ZuAbschlagNachMwstEntry(const Y_ID& kid, Y_SumTab* table) : Y_GebuchteZeile(kid, table) {
  m_absolut = m_skontoFaehig = true;
  m_abschlag = false;
}

// Stops at the first step that fails; a line without a table is refused before keys and accounts
// are completed.
bool Y_ZuAbschlagNachMwstEntry::DoAfterInsert() { return GetSumTab() && CompleteMwstKeys() && CompleteKonten(); }

std::optional<Y_JeAnsicht<Y_Currency>> Y_ZuAbschlagNachMwstEntry::GetBezugsSumme() const {
  // Needs a table, since GetSumTab() is used unchecked. Any other kind of reference, or a line
  // that is not found in the table, gives no sum.
  if (m_bezug.IsBruttoSummenBezug()) return GetEndBetraege(GetSumTab()->FindBruttoSummenEntry());
  Y_ListPos pos;
  if (!m_bezug.IsVorgaengerSummenBezug() || !GetSumTab()->pFindKey(GetKid(), pos)) return std::nullopt;
  return GetEndBetraege(GetSumTab()->pPrev(pos));
}

bool Y_ZuAbschlagNachMwstEntry::SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  // The reference changes only once the amount has been accepted.
  return Y_SumTabEntry::SetZuschlagBetragTo(ansicht, betrag) &&
         SetSummenBezug(Y_AtZuAbschlagsSummenBezug::VorgaengerSummenBezug());
}

// Nobody has entered an amount yet, and a percentage may follow: it goes on referring to the same sum.
bool Y_ZuAbschlagNachMwstEntry::ResetZuschlagBetrag(Y_LumoAnsicht ansicht, bool isAbschlag) {
  const auto bezug = std::exchange(m_bezug, Y_AtZuAbschlagsSummenBezug::VorgaengerSummenBezug());
  const bool ok = Y_GebuchteZeile::ResetZuschlagBetrag(ansicht, isAbschlag);
  // Restored whether or not the reset succeeded, which also undoes a change of reference made
  // during the call.
  m_bezug = bezug;
  return ok;
}

// A line for all VAT keys has no net amount: to ask for it is an error, and to set it changes nothing.
Y_Currency Y_ZuAbschlagNachMwstEntry::GetZuschlagBetragNetto(Y_LumoAnsicht ansicht) const {
  Y_Currency netto;
  if (GiltFuerAlleMwstKeys()) YForbiddenCall(L"deprecated");
  else
    Y_MwstBerechner(GetWaehrungIntern(ansicht))
        .GetNettoBetrag(GetZuschlagBetrag(ansicht), GetMwstSettings(), m_mwst, m_mwst2, netto);
  return netto;
}

bool Y_ZuAbschlagNachMwstEntry::SetZuAbschlagsBetragNetto(Y_LumoAnsicht ansicht, const Y_Currency& netto) {
  if (GiltFuerAlleMwstKeys()) return true;
  // The rate combines both VAT keys; without one the call fails and the amount stays. At a
  // combined 19 %, a net 100.00 is stored as 119.00, and through SetZuschlagBetragTo the line then
  // refers to the one before.
  const auto satz = Y_MwstBerechner::GetGesamtSatz(GetMwstSettings(), m_mwst, m_mwst2);
  return satz &&
         SetZuschlagBetragTo(ansicht, Y_MwstBerechner(GetWaehrungIntern(ansicht)).GetBruttoBetrag(netto, *satz));
}

bool Y_ZuAbschlagNachMwstEntry::ResetZuAbschlagsBetragNetto(Y_LumoAnsicht ansicht, bool isAbschlag) {
  // A line for all VAT keys reports success without resetting its amount.
  return GiltFuerAlleMwstKeys() || ResetZuschlagBetrag(ansicht, isAbschlag);
}

void Y_ZuAbschlagNachMwstEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  const int version = f.Version(StaticClassName(), 7);
  f({}, m_skontoFaehig, 3);
  f({}, m_dienstleistung, 6);
  f({}, m_erloesKonto);
  f({}, m_kostenStelle, 2);
  // Older records carry one more id at this place. It is read and dropped, because otherwise the
  // fields after it would be read from the wrong position.
  if (Y_ID entfallen; version < 4) f({}, entfallen);
  f({}, m_warenGruppe);
  f({}, m_mwst);
  f({}, m_mwst2, 7);
  // Set before the read: a version 4 record has no reference stored, so the next line leaves this
  // value in place.
  if (version < 5) m_bezug = Y_AtZuAbschlagsSummenBezug::VorgaengerSummenBezug();  // a new retention has another
  f({}, m_bezug, 5);
}

void Y_ZuAbschlagNachMwstEntry::Exchange(Y_Fields& f) {
  Y_SumTabEntry::Exchange(f);
  f(L"skontofaehig", m_skontoFaehig);
  f(L"dienstleistung", m_dienstleistung);
  f(L"bezugssumme", m_bezug, f.IfSet);
  ExchangeIds(f, false);
  ExchangeKonten(f, {});
  ExchangeMwstKeys(f, {});
}
