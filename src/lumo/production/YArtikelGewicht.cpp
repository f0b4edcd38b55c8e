/*
 * Holds the weight of an article as a quantity in kilograms. A change by the user goes through
 * ChangeGewichtTo, the one path that tells the observer, while the readers for master data,
 * technical data and exchange set the weight silently. Numbers from the user, from master data and
 * from technical data must pass IsGewicht before they are stored, and a refused one leaves the old
 * weight in place.
 */
#include "lumo/production/YArtikelGewicht.h"

#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/postab/IPosTabEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"

namespace {
constexpr Y_LStringW s_key = L"gewicht";

// All weights are added up: one that is no number would make every sum that holds it none.
bool IsGewicht(double wert, Y_Error& error) {
  return Y_Currency::IsAmount(wert) || YFail(error, L"YCORE_ERR_INPUT_NUMBER", {MakeString(wert, 2)});
}
}  // namespace

Y_ArtikelGewicht::Y_ArtikelGewicht() : m_gewicht(Y_EinheitId::Kilogramm) {}

Y_ArtikelGewicht& Y_ArtikelGewicht::operator=(const Y_ArtikelGewicht& other) {
  m_gewicht = other.m_gewicht;
  return *this;
}

const IEinheit* Y_ArtikelGewicht::GetGewichtsEinheit() {
  return YGetEinheitenServer().GetEntry(Y_EinheitId::Kilogramm);
}

Y_LStringW Y_ArtikelGewicht::GetGewichtsEinheitKurzBez() {
  const IEinheit* const einheit = GetGewichtsEinheit();
  // The fixed text gives a label its unit even when the master data lack the kilogram.
  return einheit ? einheit->GetKurzBez() : Y_LStringW(L"Kg");
}

bool Y_ArtikelGewicht::ChangeGewichtTo(double wert, bool& changed) {
  // A number that counts as equal ends here with success: the old one stays, and the observer
  // hears nothing.
  changed = !AreDoublesEqual(m_gewicht.GetValue(), wert);
  if (!changed) return true;
  if (Y_Error error; !IsGewicht(wert, error)) {
    changed = false;
    return YReportError(error);
  }
  // Sets number and unit anew, whereas the readers below set the number alone.
  m_gewicht = Y_Menge(wert, GetGewichtsEinheit());
  // Told after the weight is stored, so that an observer reading it back gets the new one.
  if (m_observer) m_observer->SetDirty(IPosTabEntry::CauseGewicht);
  return true;
}

bool Y_ArtikelGewicht::SetToZeroValue() {
  m_gewicht.SetValue(Y_Menge::m_kZeroValue);
  return true;
}

bool Y_ArtikelGewicht::InitByArtikelData(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  if (!daten) return false;
  const Y_ExchangeValue* const wert = daten->GetItemValue(s_key);
  // A missing key is an error here, while InitByTechnikData accepts it.
  if (!wert) return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {s_key});
  if (!IsGewicht(wert->GetDoubleValue(), error)) return false;
  m_gewicht.SetValue(wert->GetDoubleValue());
  return true;
}

bool Y_ArtikelGewicht::InitByTechnikData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const daten = YItemClass(item);
    if (!daten) return false;
    // Starts from the present weight, which is simply written back when the key is missing: with
    // 2.5 held and no key, 2.5 stays.
    double wert = m_gewicht.GetValue();
    YReadValue(*daten, s_key, wert);
    if (!IsGewicht(wert, error)) return false;
    m_gewicht.SetValue(wert);
    return true;
  });
}

bool Y_ArtikelGewicht::UpdateZuordnungsDaten(const Y_ExchangeItem* item, const Y_MultiState& zuordnungen,
                                             Y_Error& error) {
  if (!YItemClass(item)) return false;
  // Where the assignments keep the weight, the item is not read at all, so a missing key is no
  // error then.
  return Y_StammdatenLeser::KeepsGewicht(zuordnungen) || InitByArtikelData(item, error);
}

void Y_ArtikelGewicht::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  m_gewicht.StoreToArchive(archive, info);
}
void Y_ArtikelGewicht::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  // When the version is refused, the weight stays as it was.
  if (archive.LoadVersion(StaticClassName(), 1)) m_gewicht.LoadFromArchive(archive, info);
}

bool Y_ArtikelGewicht::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  return ziel && YAddObject(*ziel, s_key, m_gewicht, info);
}
bool Y_ArtikelGewicht::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const daten = YItemClass(item);
    // Read into a copy, so that a failed read leaves the member untouched.
    Y_Menge gewicht = m_gewicht;
    if (!daten || !gewicht.FromExchangeItem(daten->GetItem(s_key), info)) return false;
    m_gewicht.SetValue(gewicht);  // converted: all weights are added up by their numbers
    return true;
  });
}
