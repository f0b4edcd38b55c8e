/*
 * Keeps a quantity with its unit and, if it is split, its parts. The two kinds of change check
 * their input, report whether anything changed and end in SetMenge, which tells the observing
 * entry. Import, loading, zeroing and a new unit write the fields directly and tell nobody, so
 * their callers must see to what depends on the quantity. The number of parts and the parts
 * themselves have to be set together.
 */
#include "lumo/boq/YLvTabEntryMenge.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvSplit.h"
#include "lumo/prices/YBetrag.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"

Y_LvTabEntryMenge& Y_LvTabEntryMenge::operator=(const Y_LvTabEntryMenge& other) {
  m_frei = other.m_frei;
  m_menge = other.m_menge;
  m_anzSplit = other.m_anzSplit;
  m_anteile = other.m_anteile;
  return *this;
}

bool Y_LvTabEntryMenge::SetObserver(ILvTabEntry* entry) {
  // A null does not remove the observer; the old one stays.
  if (entry) m_entry = entry;
  return entry;
}

Y_Menge Y_LvTabEntryMenge::GetMengenAnteil(int index) const {
  return IsValidSplitIdx(index) ? m_anteile[std::size_t(index)] : Y_Menge(GetEinheit());
}
std::unique_ptr<Y_Validator> Y_LvTabEntryMenge::CreateValidator() const {
  return GetEinheit() ? GetEinheit()->CreateValidator() : nullptr;
}

// ---- Changes

void Y_LvTabEntryMenge::SetMenge(const Y_Menge& menge) {
  m_menge = menge;
  // The new value is in place before the entry hears of it, so whatever reads the quantity in
  // answer gets the new one.
  if (m_entry) m_entry->SetDirty(ILvTabEntry::CauseMenge);
}

bool Y_LvTabEntryMenge::ChangeArtikelMengeTo(const Y_Menge& menge, bool& changed) {
  changed = false;
  // A split quantity refuses a direct change, as it would no longer be the sum of its parts.
  if (!m_anzSplit.IsNull() || !YIsBetrag(menge.GetValue())) return false;
  changed = menge != m_menge;
  // The same value again is a success without a change, and the entry is not marked.
  if (changed) SetMenge(menge);
  return true;
}

bool Y_LvTabEntryMenge::ChangeMengenAnteilTo(const Y_Menge& menge, int index, bool& changed) {
  changed = false;
  if (!IsValidSplitIdx(index) || !YIsBetrag(menge.GetValue())) return false;
  changed = menge != GetMengenAnteil(index);
  if (!changed) return true;
  m_anteile[std::size_t(index)].SetValue(menge);
  Y_Menge summe(GetEinheit());
  // Added up anew and not by the difference, because after an import the parts are zero while the
  // total is the tender's. With a total of 10 and two parts, setting the first to 4 gives 4, not
  // 14.
  for (const Y_Menge& anteil : m_anteile) summe += anteil.GetValue();
  SetMenge(summe);
  return true;
}

bool Y_LvTabEntryMenge::SetEinheit(const IEinheit* einheit) {
  if (!einheit) return false;
  m_menge.SetEinheit(einheit, true);
  // The parts are converted like the total, so they still belong to it.
  for (Y_Menge& anteil : m_anteile) anteil.SetEinheit(einheit, true);
  return true;
}

void Y_LvTabEntryMenge::SetAnzMengenSplit(const X_Int32& anzahl) {
  m_anzSplit = anzahl;
  // The old parts are lost, even if the number is the same. A negative number gives none.
  m_anteile.assign(std::size_t(std::max(anzahl.GetValue(), 0)), Y_Menge(GetEinheit()));
}

bool Y_LvTabEntryMenge::SetToZeroValue() {
  m_menge.SetValue(Y_Menge::m_kZeroValue);
  SetAnzMengenSplit({});
  return true;
}

bool Y_LvTabEntryMenge::SetEntryData(const Y_ExchangeItemClass& daten, const Y_MultiState&, Y_Error& error) {
  Y_LStringW name;
  YReadValue(daten, L"einheit", name);
  const IEinheit* const einheit = name.IsEmpty() ? GetEinheit() : YGetEinheitenServer().GetEntryByKurzBez(name);
  // An unknown unit fails before any field is written, and so does a bad split below. The old
  // quantity is then still whole. An empty name keeps the present unit.
  if (!einheit && !name.IsEmpty()) return YFail(error, L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {name});
  X_Int32 anzahl;
  if (!YReadSplit(daten, L"menge", anzahl, error)) return false;

  double wert = 0;
  YReadValue(daten, L"menge", wert);
  // A lump sum on demand is one, whatever the tender says.
  m_menge = {m_entry && m_entry->IsPauschal() && m_entry->IsBedarfOhneGB() ? 1.0 : wert, einheit};
  SetAnzMengenSplit(anzahl);  // the parts are given later: until then this is the tender's sum
  m_frei = false;
  YReadValue(daten, L"freiemenge", m_frei);
  return true;
}

// ---- Storage and exchange

void Y_LvTabEntryMenge::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  const IEinheit* einheit = GetEinheit();
  double wert = m_menge.GetValue();
  f({}, m_frei);
  YEinheitFields(f, einheit);
  f({}, wert);
  f({}, m_anzSplit);
  // The quantity needs both value and unit, and the parts in the next line take their unit from
  // it.
  if (f.IsLoading() && !f.HasFailed()) m_menge = {wert, einheit};
  YAnteilFields(f, m_anzSplit, m_anteile, Y_Menge(GetEinheit()));
  if (f.IsLoading() && f.HasFailed()) SetAnzMengenSplit({});
}

bool Y_LvTabEntryMenge::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddItem(L"usesplit", m_anzSplit);
  ziel->AddItem(L"freiemenge", m_frei);
  const bool geschrieben = YAddObject(*ziel, L"menge", m_menge, info);
  auto& anteile = ziel->AddNew<Y_ExchangeItemSequence>(L"mengenanteile");
  // Only the bare value is written. On reading, the parts get the unit of the total.
  for (const Y_Menge& anteil : m_anteile) anteile.AddItem(L"anteil", anteil.GetValue());
  return geschrieben;
}

bool Y_LvTabEntryMenge::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    if (!quelle) return false;
    YReadValue(*quelle, L"freiemenge", m_frei);
    if (!m_menge.FromExchangeItem(quelle->GetItem(L"menge"), info)) return false;
    // Old parts must go first, since the new ones are appended below.
    SetAnzMengenSplit({});
    int anzahl = 0;
    std::vector<double> werte;
    if (!YReadValue(*quelle, L"usesplit", anzahl)) return true;
    // Read into a local list, so a bad one leaves the quantity unsplit and not half filled.
    if (!YReadAnteile(*quelle, L"mengenanteile", anzahl, werte)) return false;
    m_anzSplit = anzahl;
    for (const double wert : werte) m_anteile.AddTail({wert, GetEinheit()});
    return true;
  });
}
