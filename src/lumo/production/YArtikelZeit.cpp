/*
 * Keeps the single times of an article together with two stored totals, one of all times and one
 * of the assembly times. The editing methods end in AktualisiereZeitDaten, which adds up anew and
 * tells the observer. Between StartMultipleOperations and EndMultipleOperations it does nothing,
 * so a run of edits costs one sum and at most one notice. GetAufwand does not use the totals: it
 * goes through the list with the factors of a calculation scheme.
 */
#include "lumo/production/YArtikelZeit.h"

#include "lumo/postab/IPosTabEntry.h"
#include "platform/appfw/YSubItem.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YKalkSchema.h"

// By assignment: when the other is amid several changes, the copy is not.
Y_ArtikelZeit::Y_ArtikelZeit(const Y_ArtikelZeit& other)
    : Y_Record(other), Y_ListNavigation(other), m_observer(other.m_observer) {
  *this = other;
}

// The totals come along with the list, so nothing is added up and no observer is told. Whether
// several changes are under way stays the target's own state.
Y_ArtikelZeit& Y_ArtikelZeit::operator=(const Y_ArtikelZeit& other) {
  m_gesamtZeit = other.m_gesamtZeit;
  m_montageZeit = other.m_montageZeit;
  m_einzelZeiten = other.m_einzelZeiten;
  m_ruestZeitMenge = other.m_ruestZeitMenge;
  m_useRuestZeiten = other.m_useRuestZeiten;
  return *this;
}

// ---- The single times

void Y_ArtikelZeit::AktualisiereZeitDaten(bool force) {
  if (m_multipleOperations) return;
  Y_ArbeitsZeit gesamt, montage;
  for (const Y_EinzelZeit& zeit : m_einzelZeiten) {
    gesamt += zeit.GetRuestZeitAbhVorgabeZeit();
    // An assembly time is in both totals: 10 minutes in the workshop and 5 at assembly give 15 and
    // 5.
    if (zeit.IsMontageZeit()) montage += zeit.GetRuestZeitAbhVorgabeZeit();
  }
  // Both totals must be compared: a time that becomes an assembly time with the same minutes
  // changes only the second.
  if (!force && gesamt == m_gesamtZeit && montage == m_montageZeit) return;
  m_gesamtZeit = gesamt;
  m_montageZeit = montage;
  if (m_observer) m_observer->SetDirty(IPosTabEntry::CauseZeiten);
}

void Y_ArtikelZeit::EndMultipleOperations() {
  // Cleared first, or the call below would return at once. If the totals come out as before, there
  // is no notice, not even for an UpdateAt in between.
  m_multipleOperations = false;
  AktualisiereZeitDaten(false);
}

bool Y_ArtikelZeit::AddTail(Y_EinzelZeit zeit) {
  m_einzelZeiten.AddTail(std::move(zeit));
  AktualisiereZeitDaten(false);
  return true;
}

void Y_ArtikelZeit::UpdateAt(Y_ListPos pos, Y_EinzelZeit zeit) {
  if (!IsValid(pos)) return;
  m_einzelZeiten[std::size_t(pos.GetIndex())] = std::move(zeit);
  // Forced, because a new hourly rate or cost centre changes what GetAufwand returns while the
  // minutes stay the same.
  AktualisiereZeitDaten(true);
}

std::optional<Y_EinzelZeit> Y_ArtikelZeit::ExtractAliveAt(Y_ListPos pos) {
  if (!IsValid(pos)) return {};
  const auto place = m_einzelZeiten.begin() + pos.GetIndex();
  // Moved out before erase ends the element. The times behind it then move up one place, so
  // positions kept for them no longer fit.
  std::optional<Y_EinzelZeit> zeit = std::move(*place);
  m_einzelZeiten.erase(place);
  AktualisiereZeitDaten(false);
  return zeit;
}

void Y_ArtikelZeit::RemoveAll() {
  m_einzelZeiten.RemoveAll();
  AktualisiereZeitDaten(false);
}

bool Y_ArtikelZeit::SetRuestZeitMenge(int menge, Y_Error& error) {
  // The same quantity changes nothing, even if SetUseRuestZeiten was called since.
  if (menge == m_ruestZeitMenge) return true;
  m_ruestZeitMenge = menge;
  bool alle = true;
  // With &= the loop goes on after a failure, so the remaining times are still renewed. The new
  // quantity is kept in either case.
  for (Y_EinzelZeit& zeit : m_einzelZeiten) alle &= zeit.AktualisiereRuestZeitDaten(m_useRuestZeiten, menge, error);
  AktualisiereZeitDaten(false);
  return alle;
}

// ---- By a calculation scheme

// Without a factor for the cost centre a time counts as it is, without a surcharge it has no overheads.
Y_ArtikelZeit::Aufwand Y_ArtikelZeit::GetAufwand(Y_KostenAnteil anteil, Y_ArtikelZeitBerechner& rechner,
                                                 const Y_KalkSchema& schema) const {
  Aufwand summe;
  rechner.ResetLohnBerechner();
  for (const Y_EinzelZeit& einzel : m_einzelZeiten) {
    // Any share other than Montage takes all times, those at assembly included. The Montage result
    // is therefore a part of the Artikel result and must not be added to it.
    if (anteil == Y_KostenAnteil::Montage && !einzel.IsMontageZeit()) continue;
    // Set anew for each time, so that a cost centre without an entry does not inherit the values
    // of the one before.
    double faktor = 1.0, zuschlag = 0.0;
    schema.GetFertFaktorByKid(einzel.GetKostenStelleId(), faktor);
    schema.GetFertZuschlagByKid(einzel.GetKostenStelleId(), zuschlag);
    const Y_ArbeitsZeit zeit = einzel.GetRuestZeitAbhVorgabeZeit();
    const double arbeiter = einzel.GetArbeiterAnzahl();
    const Y_Currency satz = einzel.GetStundenSatz();
    summe.zeit += rechner.BerechneVGZeit(zeit, arbeiter, faktor);
    summe.lohn += rechner.BerechneVGZeitKosten(zeit, satz, arbeiter, faktor);
    summe.gemeinKosten += rechner.BerechneFertigungsGMKosten(zeit, satz, arbeiter, faktor, zuschlag);
  }
  return summe;
}

// ---- Storage and exchange

void Y_ArtikelZeit::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 6);
  f({}, m_useRuestZeiten, 4);
  f({}, m_gesamtZeit);
  f({}, m_montageZeit, 5);
  f({}, m_ruestZeitMenge, 3);
  // Read and dropped, only to get to the list that follows it in such a record.
  if (Y_Currency kosten; version == 1) f({}, kosten);  // once stored, now computed
  f({}, m_einzelZeiten);
  if (version != 3 || !m_useRuestZeiten) return;  // the set-up factors of that version are looked up anew
  for (Y_EinzelZeit& zeit : m_einzelZeiten) {
    const IVorgabeZeiten* const arbeitsPlatz = zeit.GetArbeitsPlatz();
    zeit.SetRuestZeitFaktor(arbeitsPlatz ? arbeitsPlatz->GetRuestZeitFaktor(m_ruestZeitMenge) : X_Double());
  }
}

void Y_ArtikelZeit::ItemFields(Y_Fields& f) {
  // Sends a time as its number of minutes, by getter and setter, for reading and writing alike.
  const auto zeit = [&](const Y_LStringW& key, Y_ArbeitsZeit& wert) {
    f.Property(key, wert, &Y_ArbeitsZeit::GetArbeitsMinuten, &Y_ArbeitsZeit::SetArbeitsMinuten);
  };
  f(L"useruestzeiten", m_useRuestZeiten);
  zeit(L"gesamtarbeitszeitminuten", m_gesamtZeit);
  zeit(L"gesamtmontagezeitminuten", m_montageZeit);
  f(L"ruestzeitmenge", m_ruestZeitMenge);
}

bool Y_ArtikelZeit::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Y_Fields::Write(item, info, *this, &Y_ArtikelZeit::ItemFields) &&
         YAddList(*YItemClass(item), L"einzelzeiten", m_einzelZeiten, info);
}

bool Y_ArtikelZeit::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* const quelle = YItemClass(item);
  if (!quelle) return false;
  // The list is read first: if that fails, the totals and the set-up quantity have not been
  // touched.
  if (!m_einzelZeiten.FromExchangeItem(quelle->GetItem(L"einzelzeiten"), info))
    return YReportError(L"ERF_ERR_ARTIKELZEIT_IMPORT_FAILED");
  return Y_Fields::Read(item, info, *this, &Y_ArtikelZeit::ItemFields);
}
