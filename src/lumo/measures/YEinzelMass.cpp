/*
 * Keeps a measure that consists of one number, and takes that number from the user, another
 * measure, master data, an import or technical data. Typed values and those from master data are
 * fitted to the raster by Snap of the base class, which may change the value and sets the two
 * flags; imported and technical values are stored as they come. Where an item is read for the
 * first time, the base class goes first, because the number is meant in the unit that it sets.
 */
#include "lumo/measures/YEinzelMass.h"

#include "lumo/prices/YBetrag.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YRecord.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitenUmrechner.h"

// The base class supplies caption and unit. A count then starts at 1, the other dimensions at 0.
void Y_EinzelMass::InitDefaults() {
  Y_Mass::InitDefaults();
  m_menge.SetValue(GetDimension().wert);
}

// ---- Editing

bool Y_EinzelMass::GetVermassungsDaten(Y_ViewContainer& row) const {
  row.SetViewContName(StaticClassName());
  row.Add(m_massText);
  row.Add(m_menge.GetValue());
  row.Add(m_angepasst);
  return true;
}
bool Y_EinzelMass::SetVermassungsDaten(Y_ViewContainer& row, bool& changed) {
  m_massText = row.GetString();
  double wert;
  // The row is read in the order of its entries. A value that cannot be read or fails YIsBetrag
  // leaves the old one in place.
  if (row.Get(wert) && YIsBetrag(wert)) m_menge.SetValue(wert);
  row.Get(changed);
  if (changed) SnapWert();
  return true;
}
// The row is the one that SetVermassungsDaten reads: text, value, whether it changed.
bool Y_EinzelMass::CompareVermassungsDaten(Y_ViewContainer& row) const {
  // True means that there is nothing to take over. An edited row with the same number still counts
  // as different while m_angepasst is set.
  return !row.ValueAt<bool>(2) || (!m_angepasst && AreDoublesEqual(row.ValueAt<double>(1), m_menge.GetValue()));
}

void Y_EinzelMass::SnapWert() { YGetActiveErrorHandler().HandleHints(Snap(m_menge, m_angepasst, m_outOfRange)); }
bool Y_EinzelMass::SetMassDaten(double wert, Y_Error& hints) {
  if (!YIsBetrag(wert)) return false;
  m_menge.SetValue(wert);
  hints.AddTailError(Snap(m_menge, m_angepasst, m_outOfRange));
  return true;
}

bool Y_EinzelMass::AddMenge(const IMass& other, int faktor, Y_Error& error) {
  const auto refuse = [&](const Y_LStringW& key, const Y_StringParam_List& params) {
    error.AddTailErrKey(key, params);
    error.HandleErrors();
    return false;
  };
  if (!GetEinheit() || !other.GetEinheit()) return refuse(L"LUMO_ERR_MASS_EINHEIT_MISSING", {});
  // The conversion overwrites its argument, hence the copy. With 5000 mm here, 2 m there and the
  // factor -1, wert becomes 2000 and 3000 mm remain.
  double wert = other.GetMenge().GetValue();
  if (!Y_EinheitenUmrechner::ConvertDoubleValue(wert, other.GetEinheit(), GetEinheit(), NoError()))
    return refuse(L"LUMO_ERR_ORIG_EINHEITEN_DIFFERENT", {GetEinheitKurzBez(), other.GetEinheitKurzBez()});
  m_menge += faktor * wert;
  return true;
}

// ---- Data from outside

bool Y_EinzelMass::InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    if (!Y_Mass::InitByArtikelDimData(item, error)) return false;
    // Needs the raster that the base class has just read: an item without a mass keeps the lowest
    // raster value.
    m_menge = GetStartMenge();
    double wert;
    if (!YReadValue(*item->GetExchangeItemClass(), L"mass", wert)) return true;
    m_menge.SetValue(wert);
    SnapWert();
    return true;
  });
}
bool Y_EinzelMass::InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    if (!Y_Mass::InitByImportedData(item, error)) return false;
    double wert;
    if (YReadValue(*item->GetExchangeItemClass(), L"mass", wert)) m_menge.SetValue(wert);  // it came without a raster
    return true;
  });
}
bool Y_EinzelMass::UpdateVermassungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* werte = YItemClass(item);
    double wert;
    // A missing value is no failure; only an item without a class is.
    if (werte && YReadValue(*werte, GetDimension().technikKey, wert)) m_menge.SetValue(wert);
    return werte != nullptr;
  });
}

// ---- Print and archive

bool Y_EinzelMass::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                      Y_FieldContainerInfo* info) const {
  if (!IsAnzahl() || !Y_FieldContainerItem::CompareKeys(key, L"DIM_ARTIKELMASS_ANZAHL_VORHANDEN"))
    return Y_Mass::FillFieldContainer(key, item, info);
  item.GetValue().SetBoolValue(true);
  return true;
}

void Y_EinzelMass::Fields(Y_Fields& f) {
  // Version 1 holds just id, caption and value, so raster and flags keep what they had.
  if (f.Version(StaticClassName(), 2) != 1) return Y_Mass::Fields(f);
  f({}, m_kid);
  f({}, m_massText);
  MengeFields(f, m_menge);
}
