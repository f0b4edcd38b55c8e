/*
 * Keeps a measure as a list of rows, with m_menge and the two flags of the measure as their
 * summary. Rows arrive through user actions, exchange data, the archive or a copy from another
 * such measure. Changed or copied rows, and the one from article data, are first fitted by
 * SnapZeile, which also reports misfits. After the list is edited, copied, imported or updated,
 * AktualisiereMenge has to run, since callers read the sum and not the rows.
 */
#include "lumo/measures/YAufmassListenMass.h"

#include "lumo/prices/YBetrag.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YRecord.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YQuendPrinting.h"

bool Y_AufmassListenMass::GetMassWerte(Y_Real_Array<double>& werte) const {
  werte.RemoveAll();
  werte.SetMemoryTo(m_eintraege.Anzahl());
  for (const Entry& zeile : m_eintraege) werte.AddTail(zeile.Wert);
  return true;
}
// Rebuilds the summary from nothing, so a removed row leaves no trace in it. Rows of 1.2 and 0.8,
// the second one adapted, give 2.0 and m_angepasst true; an empty list gives 0 and two false
// flags.
bool Y_AufmassListenMass::AktualisiereMenge() {
  double summe = 0.0;
  m_angepasst = m_outOfRange = false;
  for (const Entry& zeile : m_eintraege) {
    summe += zeile.Wert;
    m_angepasst |= zeile.MengeAngepasst;
    m_outOfRange |= zeile.MengeOutOfRange;
  }
  m_menge.SetValue(summe);
  return true;
}
void Y_AufmassListenMass::TakeEintraege(const Y_AufmassListenMass& von) {
  m_eintraege = von.m_eintraege;
  for (int nummer = 0; Entry & zeile : m_eintraege) {
    // Conversion comes before snapping, because SnapZeile takes Wert to be in this measure's own
    // unit: 150 cm must become 1.5 in a measure kept in metres before it is fitted.
    Y_EinheitenUmrechner::ConvertDoubleValue(zeile.Wert, von.GetEinheit(), GetEinheit(), NoError());
    SnapZeile(zeile, ++nummer);
  }
  AktualisiereMenge();
}

Y_LStringW Y_AufmassListenMass::GetWertText() const {
  if (m_eintraege.IsEmpty()) return {};
  // With one row the sum is that row's value. Several rows give the general text even if their
  // values are equal.
  return GetNbrOfValues() == 1 ? m_menge.ToString() : YTextOf(L"VARIIERT");
}

// ---- Editing

bool Y_AufmassListenMass::GetVermassungsDaten(Y_ViewContainer& row) const {
  row.SetViewContName(StaticClassName());
  row.Add(m_massText);
  row.Add(GetNbrOfValues());
  for (const Entry& zeile : m_eintraege) {
    row.Add(GetMassStatusBildKey(zeile.MengeAngepasst, zeile.MengeOutOfRange));
    row.Add(zeile.Wert);
  }
  return true;
}

// The type of the action decides what is read next: 1, 2 deletes the third row, while 3, true, 0,
// 1.25 sets the first row to 1.25. A change with the flag false succeeds without touching the rows
// or changed.
bool Y_AufmassListenMass::SetVermassungsDaten(Y_ViewContainer& row, bool& changed) {
  int aktion = 0;
  bool anwenden = false;
  row.Get(aktion);
  switch (aktion) {
    case ZeileLoeschen: {
      const Entry* zeile = ReadZeile(row);
      if (!zeile) return false;
      m_eintraege.erase(m_eintraege.begin() + (zeile - m_eintraege.data()));
      break;
    }
    case ZeileNeu: m_eintraege.AddTail({GetStartMenge().GetValue()}); break;
    case ZeileAendern:
      row.Get(anwenden);
      if (!anwenden) return true;
      if (!ChangeZeile(row)) return false;
      break;
    default: return false;
  }
  changed = true;
  return AktualisiereMenge();
}
Y_AufmassListenMass::Entry* Y_AufmassListenMass::ReadZeile(Y_ViewContainer& row) {
  int index;
  // The index counts from 0. It has no initial value, so Get must succeed before it is compared.
  // The pointer holds until the list next grows or shrinks.
  return row.Get(index) && index >= 0 && index < GetNbrOfValues() ? &m_eintraege[index] : nullptr;
}
bool Y_AufmassListenMass::ChangeZeile(Y_ViewContainer& row) {
  Entry* zeile = ReadZeile(row);
  // The new row is built apart, so an unreadable or refused value leaves the old row as it was,
  // and the old flags are not carried over.
  Entry neu;
  if (!zeile || !row.Get(neu.Wert) || !YIsBetrag(neu.Wert)) return false;
  SnapZeile(neu, int(zeile - m_eintraege.data()) + 1);
  *zeile = neu;
  return true;
}

void Y_AufmassListenMass::SnapZeile(Entry& zeile, int nummer) const {
  Y_Menge menge(zeile.Wert, GetEinheit());
  // A misfit does not stop the caller: the row takes the value left in menge, and the reasons go
  // out as a hint with the row number, counted from 1.
  const Y_Error gruende = Snap(menge, zeile.MengeAngepasst, zeile.MengeOutOfRange);
  zeile.Wert = menge.GetValue();
  if (!gruende.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_ERR_AUFMASS_ROW_ERR", {MakeString(nummer)}, gruende);
}

void Y_AufmassListenMass::SetToZeroValue() {
  Y_Mass::SetToZeroValue();
  m_eintraege.RemoveAll();
}
void Y_AufmassListenMass::ResetMassZugriff() {
  Y_Mass::ResetMassZugriff();
  // Keeps the value; the two flags fall back to their default, false.
  for (Entry& zeile : m_eintraege) zeile = {zeile.Wert};
}
bool Y_AufmassListenMass::AddMenge(const IMass&, int, Y_Error& error) {
  error.AddTailError(L"Y_AufmassListenMass::AddMenge - geht noch nicht");
  error.HandleErrors();
  return false;
}

// ---- Data from outside

bool Y_AufmassListenMass::InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    if (!Y_Mass::InitByArtikelDimData(item, error)) return false;
    Entry zeile;
    // A missing value is no error: the measure then simply gains no row.
    if (!YReadValue(*item->GetExchangeItemClass(), L"mass", zeile.Wert)) return true;
    SnapZeile(zeile, 1);
    m_eintraege.AddTail(zeile);
    return AktualisiereMenge();
  });
}
bool Y_AufmassListenMass::InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    if (!Y_Mass::InitByImportedData(item, error)) return false;
    const Y_ExchangeItemClass& werte = *item->GetExchangeItemClass();
    if (!Y_YappfwModulHelper::CheckXKeyPresence({L"mass_count"}, &werte, error)) return false;
    int anzahl = 0;
    YReadValue(werte, L"mass_count", anzahl);
    Entry zeile;
    int gelesen = 0;
    // Reads mass0, mass1 and so on up to the first gap. With mass_count 3 but no mass2, two rows
    // are kept and summed, yet the result is false.
    for (; gelesen < anzahl && YReadValue(werte, L"mass" + MakeString(gelesen), zeile.Wert); ++gelesen)
      m_eintraege.AddTail(zeile);
    AktualisiereMenge();
    return gelesen >= anzahl;
  });
}
bool Y_AufmassListenMass::UpdateVermassungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* technik = YItemClass(item);
    const Y_ExchangeItemSequence* masse = technik ? YRequiredSequence(*technik, L"konstruktionsmasse") : nullptr;
    if (!masse) return false;
    // Cleared only once the sequence is found, so data without it leaves the old rows in place.
    // Elements that lack the key of this dimension add no row.
    m_eintraege.RemoveAll();
    for (const auto& element : *masse) {
      const Y_ExchangeItemClass* werte = element->GetExchangeItemClass();
      Entry zeile;
      if (werte && YReadValue(*werte, GetDimension().technikKey, zeile.Wert)) m_eintraege.AddTail(zeile);
    }
    return AktualisiereMenge();
  });
}

bool Y_AufmassListenMass::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Mass::ToExchangeItem(item, info)) return false;
  Y_Fields::ToItem(item, info)(L"eintraege", const_cast<Y_ObjArray<Entry>&>(m_eintraege));
  return true;
}
bool Y_AufmassListenMass::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    if (!Y_Mass::FromExchangeItem(item, info)) return false;
    auto fields = Y_Fields::FromItem(item, info);
    // The name must match the one in ToExchangeItem, or saved rows are not found again.
    fields(L"eintraege", m_eintraege);
    return !fields.HasFailed();
  });
}

// ---- Print and archive

bool Y_AufmassListenMass::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                             Y_FieldContainerInfo* info) const {
  if (Y_FieldContainerItem::IsKeyForSequence(key)) {
    item.GetValue().SetInt32Value(GetNbrOfValues());
    return true;
  }
  Y_LStringW zeile, mass, wert, rest, name;
  int nummer;
  if (!Y_FieldContainerItem::SplitKey(key, zeile, rest)) return Y_Mass::FillFieldContainer(key, item, info);
  const Y_LStringW& marke = GetDimension().marke;
  // The key is taken apart piece by piece, with rest shrinking at each step, so the order of these
  // tests matters. Row numbers in keys start at 1: number 2 reads m_eintraege[1].
  if (!Y_FieldContainerItem::SplitSequenceKey(zeile, name, nummer) || nummer > GetNbrOfValues() ||
      !Y_FieldContainerItem::SplitKey(rest, mass, rest) || !Y_FieldContainerItem::CompareKeys(mass, marke) ||
      !Y_FieldContainerItem::SplitKey(rest, wert, rest) || !Y_FieldContainerItem::CompareKeys(wert, marke + L"_WERT"))
    return false;
  Y_QuendPrinting::Y_UnitValue druckWert;
  druckWert.Set(Y_Menge(m_eintraege[nummer - 1].Wert, GetEinheit()));
  return druckWert.FillFieldContainer(rest, item, info);
}

void Y_AufmassListenMass::Entry::Fields(Y_Fields& f) {
  f.Version(L"Entry", 1);
  f(L"wert", Wert);
  f(L"menge_angepasst", MengeAngepasst);
  f(L"menge_outofrange", MengeOutOfRange);
}
void Y_AufmassListenMass::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 4);
  // The order of the calls is the archive layout and must stay. Version 1 lists the base fields
  // singly, version 2 uses the base method; both then hold plain numbers, which become rows with
  // clear flags. From version 3 on, whole entries are stored.
  if (version > 1) {
    Y_Mass::Fields(f);
  } else {
    f({}, m_kid);
    f({}, m_massText);
    MengeFields(f, m_menge);
  }
  if (version > 2) return f({}, m_eintraege);
  Y_Real_Array<double> werte;
  f({}, werte);
  m_eintraege.RemoveAll();
  for (const double wert : werte) m_eintraege.AddTail({wert});
}
