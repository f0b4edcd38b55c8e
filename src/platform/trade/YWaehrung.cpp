/*
 * Keeps currencies as small values: each holds its own rate and the rate's direction, plus a
 * pointer into one process-wide list of shared data. Constructors and loading pass their data
 * through that list, so currencies with equal data hold the same pointer, and a copy takes over
 * only pointer and rate. A mutex guards search and insertion; entries are neither changed nor
 * removed, so the pointers can be read without it. The converter takes the rates of two currencies
 * and goes through the house currency in one step.
 */
#include "platform/trade/YWaehrung.h"

#include <forward_list>
#include <mutex>

#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/core/YError.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YRecord.h"
#include "platform/trade/IRunder.h"

namespace {
// The one stored copy of these data. There are a few dozen in a process, so a walk through them is fast enough.
const Y_WaehrungsDaten* GetGemeinsameDaten(Y_WaehrungsDaten daten) {
  static std::mutex& mutex = *new std::mutex;  // never destroyed: currencies outlive all static objects
  static auto& liste = *new std::forward_list<Y_WaehrungsDaten>;
  // Clamped before the search, so that data with 7 places finds the entry with 4 instead of adding
  // another one.
  daten.NkStellen = std::clamp(daten.NkStellen, 0, 4);  // an amount has no more
  // Held over search and insertion together; otherwise two threads could both miss the same data
  // and add it twice.
  const std::lock_guard lock(mutex);
  const auto gleiche = std::find(liste.begin(), liste.end(), daten);
  // The nodes of a forward_list stay where they are when others are added, so pointers handed out
  // earlier remain valid.
  return gleiche != liste.end() ? &*gleiche : &liste.emplace_front(daten);
}

const Y_WaehrungsDaten* GetLeereDaten() {
  // The list is searched once; later default currencies take the pointer without its lock.
  static const Y_WaehrungsDaten* const daten = GetGemeinsameDaten({});
  return daten;
}

bool IsGueltigerKurs(double wert) { return std::isfinite(wert) && wert > 0; }
}  // namespace

Y_Waehrung::Y_Waehrung() : m_Umrechnungswert(1), m_daten(GetLeereDaten()) {}

Y_Waehrung::Y_Waehrung(const Y_WaehrungsDaten& daten) : m_Umrechnungswert(1), m_daten(GetGemeinsameDaten(daten)) {}

const IRunder* Y_Waehrung::GetRunder() const { return Y_RunderAufNkStellen::Get(m_daten->NkStellen); }

const IRunder* Y_Waehrung::GetRunder(const Y_LStringW& rundungKey) const {
  // Never destroyed, as callers get its address and may hold it for as long as they like.
  static const auto& fuenfHundertstel = *new Y_RunderAufNkStellen(2, 5);
  Y_AtRundung rundung;
  rundung.Set(rundungKey);
  // Only the first kind follows the places of the currency. The others fix the step themselves: a
  // currency with 0 places is still rounded to tenths if the key says so.
  return rundung.IsNkStellen()          ? GetRunder()
         : rundung.IsFuenfHundertstel() ? &fuenfHundertstel
         : rundung.IsZehntel()          ? Y_RunderAufNkStellen::Get(1)
         : rundung.IsGanze()            ? Y_RunderAufNkStellen::Get(0)
                                        : nullptr;
}

Y_CurrencyFormat Y_Waehrung::CreateFormat() const {
  Y_CurrencyFormat format;
  format.SetNbrOfDecimals(m_daten->NkStellen);
  format.SetDecimalSeparator(m_daten->DezimalTrenner);
  format.SetThousandSeparator(m_daten->TausenderTrenner);
  format.SetSymbol(m_daten->Symbol);
  return format;
}

Y_Currency Y_Waehrung::GetKleinstenBetrag() const {
  // 2 places give 0.01, 0 places give 1; with the limit of 4 places the smallest result is 0.0001.
  return Y_Currency::FromDouble(std::pow(10.0, -m_daten->NkStellen));
}

bool Y_Waehrung::SetByCodetUmrechnungsFaktor(double faktor) {
  // Checked before anything is set, so that 0, NaN or infinity leaves both members as they were. A
  // faktor of -1.25 is stored as 1.25 with m_istFaktor false.
  if (!IsGueltigerKurs(std::abs(faktor))) return false;
  m_istFaktor = faktor > 0;
  m_Umrechnungswert = std::abs(faktor);
  return true;
}

bool Y_Waehrung::IsEqualTo(const Y_Waehrung& other) const {
  // The same pointer settles the data at once. Different pointers can still be equal here, since
  // symbol, name, separators and the case of the code do not count.
  return m_istFaktor == other.m_istFaktor && AreDoublesEqual(m_Umrechnungswert, other.m_Umrechnungswert) &&
         (m_daten == other.m_daten ||
          (m_daten->IsoCode.CompareNoCase(other.m_daten->IsoCode) == 0 &&
           m_daten->NkStellen == other.m_daten->NkStellen && m_daten->Rundung == other.m_daten->Rundung));
}
bool Y_Waehrung::operator==(const Y_Waehrung& other) const { return IsEqualTo(other); }

bool YIsSameMoney(const Y_Waehrung* a, const Y_Waehrung* b) {
  return a && b ? a->GetIsoCode().CompareNoCase(b->GetIsoCode()) == 0 : a == b;
}

void Y_Waehrung::Fields(Y_Fields& f) {
  // The data are shared with other currencies, so the fields work on a copy. After loading, the
  // copy goes through the list and only the pointer of this currency moves.
  Y_WaehrungsDaten daten = *m_daten;
  int dezimalTrenner = daten.DezimalTrenner, tausenderTrenner = daten.TausenderTrenner;
  f.Version(L"Y_Waehrung", 1);
  f(L"isocode", daten.IsoCode);
  f(L"symbol", daten.Symbol);
  f(L"bezeichnung", daten.Bezeichnung);
  f(L"nachkommastellen", daten.NkStellen);
  f(L"rundung", daten.Rundung);
  f(L"umrechnungswert", m_Umrechnungswert);
  f(L"istfaktor", m_istFaktor);
  f(L"dezimaltrenner", dezimalTrenner);  // the clerk types amounts with them
  f(L"tausendertrenner", tausenderTrenner);
  if (!f.IsLoading()) return;
  daten.DezimalTrenner = wchar_t(dezimalTrenner);
  daten.TausenderTrenner = wchar_t(tausenderTrenner);
  m_daten = GetGemeinsameDaten(daten);
}

Y_ARCHIVE_OF_FIELDS(Y_Waehrung, Fields)
Y_EXCHANGE_OF_FIELDS(Y_Waehrung, Fields)

bool Y_WaehrungenUmrechner::Convert(double& betrag, const Y_Waehrung* von, const Y_Waehrung* nach, Y_Error& error) {
  if (!von || !nach) return YFail(error, L"YTRADE_ERR_KEINE_WAEHRUNG");
  // Fields loads a rate without checking it, so a 0 could otherwise reach the division below. Both
  // are checked before betrag is touched.
  for (const Y_Waehrung* waehrung : {von, nach}) {
    if (IsGueltigerKurs(waehrung->GetUmrechnungswert())) continue;
    return YFail(error, L"YTRADE_ERR_UMRECHNUNGSWERT", {waehrung->GetIsoCode()});
  }
  // Leaves the amount exact to the last bit. It comes after the check, so even a conversion into
  // the same currency fails with a bad rate.
  if (von->IsEqualTo(*nach)) return true;
  // One multiplication and one division at most where a rate of 1 is concerned: the result is as exact as can be.
  double zaehler = 1, nenner = 1;
  (nach->IsUmrechnungswertFaktor() ? zaehler : nenner) *= nach->GetUmrechnungswert();
  (von->IsUmrechnungswertFaktor() ? nenner : zaehler) *= von->GetUmrechnungswert();
  // From factor 2 to factor 3, 10 becomes 10 * 3 / 2 = 15. If the 2 is not a factor, it moves to
  // the numerator: 10 * 6 / 1 = 60.
  betrag = betrag * zaehler / nenner;
  return true;
}
