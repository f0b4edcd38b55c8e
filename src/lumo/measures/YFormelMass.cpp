/*
 * Lets a formula supply the value of a measure, and keeps its text, its decimal separator and the
 * short name of the base unit beside the common data. Editing and loading only store the formula;
 * AktualisiereFormelErgebnis computes it over the entries into m_menge and then fits the result to
 * the raster. After an import, TakePassendesRaster reconciles the value that was sent with the
 * raster of the article. Wherever the base unit is derived, the unit of m_menge must be set first.
 */
#include "lumo/measures/YFormelMass.h"

#include "platform/appfw/YRequired.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YException.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"

void Y_FormelMass::InitDefaults() {
  m_formel.SetDecimalSeparator(GetStdDecimalSeparator());
  Y_Mass::InitDefaults();
  Y_Error error;
  // InitDefaults has no way to return an error, so a unit without a base unit ends in an
  // exception.
  if (!SetBasisEinheit(error)) throw Y_InfoException(std::move(error));
}
bool Y_FormelMass::SetBasisEinheit(Y_Error& error) {
  const IEinheit* basis = FindeBasisEinheit(GetEinheit(), error);
  if (basis) m_basisEinheit = basis->GetKurzBez();
  return basis != nullptr;
}

bool Y_FormelMass::AktualisiereFormelErgebnis(const Y_PosTabEntryListe* entries, bool mitStueck, Y_Error& error) {
  if (!m_formel.Berechne(m_menge, entries, mitStueck, error)) return false;
  // Cleared here as well, because Snap is skipped when there is no raster and old flags would
  // stay.
  m_angepasst = m_outOfRange = false;
  if (HasRaster()) Snap(m_menge, m_angepasst, m_outOfRange);
  return true;
}
bool Y_FormelMass::ChangeDecSep(wchar_t separator) {
  m_formel.ChangeDecSep(separator);
  return true;
}
void Y_FormelMass::SetToZeroValue() {
  Y_Mass::SetToZeroValue();
  // An empty formula computes to zero, so the next calculation does not bring the old value back.
  m_formel.Set({});
}
bool Y_FormelMass::AddMenge(const IMass&, int, Y_Error& error) {
  // A sum would be lost at the next calculation, which overwrites m_menge.
  error.AddTailError(L"Y_FormelMass::AddMenge - geht nicht");
  error.HandleErrors();
  return false;
}

// ---- Editing

bool Y_FormelMass::GetVermassungsDaten(Y_ViewContainer& row) const {
  // A copy, so that m_menge keeps its own unit. With the metre as base unit, 1500 mm go into the
  // row as 1.5. If the base unit is not found, the row gets an empty text instead of a number.
  double wert = m_menge.GetValue();
  const IEinheit* basis = YGetEinheitenServer().GetEntryByKurzBez(m_basisEinheit);
  if (basis) Y_EinheitenUmrechner::ConvertDoubleValue(wert, GetEinheit(), basis, NoError());
  row.SetViewContName(StaticClassName());
  row.Add(m_massText);
  row.Add(m_basisEinheit);
  row.Add(GetFormel());
  row.Add(basis ? MakeString(wert, 6) : Y_LStringW());
  row.Add(m_angepasst);
  row.Add(m_outOfRange);
  return true;
}
bool Y_FormelMass::SetVermassungsDaten(Y_ViewContainer& row, bool& changed) {
  m_massText = row.GetString();
  // Only the text changes here; m_menge holds the old result until the formula is computed again.
  m_formel.Set(row.GetString());
  row.Get(changed);
  return true;
}
// The row is the one that SetVermassungsDaten reads: text, formula, whether it changed.
bool Y_FormelMass::CompareVermassungsDaten(Y_ViewContainer& row) const {
  return !row.ValueAt<bool>(2) || GetFormel().CompareNoCase(row.ValueAt<Y_LStringW>(1)) == 0;
}
std::unique_ptr<Y_Validator> Y_FormelMass::CreateValidator(wchar_t decSeparator) const {
  return Y_MengenFormel().CreateValidator(decSeparator);
}

// ---- Data from outside

bool Y_FormelMass::InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    if (!Y_Mass::InitByArtikelDimData(item, error) || !SetBasisEinheit(error)) return false;
    m_formel.ChangeDecSep(GetStdDecimalSeparator());  // the old one stays where the item has none
    Y_LStringW formel;
    if (YReadValue(*item->GetExchangeItemClass(), L"formel", formel))
      m_formel.Set(Y_Formel::GetTFormelString(formel, m_formel.GetDecimalSeparator()));
    return true;
  });
}
bool Y_FormelMass::InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    if (!Y_Mass::InitByImportedData(item, error) || !SetBasisEinheit(error)) return false;
    m_formel.ChangeDecSep(GetStdDecimalSeparator());
    const Y_ExchangeItemClass& werte = *item->GetExchangeItemClass();
    Y_LStringW formel;
    if (YReadValue(werte, L"mass_formel", formel)) m_formel.Set(formel);  // translated by the reader
    double wert;
    if (YReadValue(werte, L"mass", wert)) m_menge.SetValue(wert);
    // Read after the base class, which has cleared the flag. TakePassendesRaster takes it as the
    // sign that the sender fitted the value to a raster.
    YReadValue(werte, L"angepasst", m_angepasst);
    return true;
  });
}

// Suppose the formula yields 5300 mm, but 6000 mm came, marked as adjusted. If the article's
// raster accepts 6000 and leads 5300 to it, formula and raster stay. If the raster is dropped, the
// formula gives 5300 again, so 6000 is put back and the formula becomes the constant 6, with the
// metre as base unit.
void Y_FormelMass::TakePassendesRaster(const Y_ExchangeItem* artikel, const Y_PosTabEntryListe* entries,
                                       bool mitStueck) {
  const Y_ErrorHandlerCookie still(NoError());
  // Both are saved first, because ResetMassZugriff clears the flag and the calculation overwrites
  // the value.
  const bool inLaengen = m_angepasst;
  const Y_Menge gesendet = m_menge;
  if (UpdateZuordnungsDaten(artikel, NoError())) {
    // The raster is tried on a copy. One that would move the sent value or finds it out of range
    // is removed again.
    Y_Menge wert = m_menge;
    bool angepasst = false, outOfRange = false;
    Snap(wert, angepasst, outOfRange);
    if (angepasst || outOfRange) ResetMassZugriff();
  }
  if (!inLaengen || (AktualisiereFormelErgebnis(entries, mitStueck, NoError()) && m_menge == gesendet)) return;
  // Here nothing leads to the length that the sender sells. What was sent stays, as if it had been typed.
  m_menge = gesendet;
  const IEinheit* const basis = YGetEinheitenServer().GetEntryByKurzBez(m_basisEinheit);
  double laenge = m_menge.GetValue();
  if (basis && Y_EinheitenUmrechner::ConvertDoubleValue(laenge, GetEinheit(), basis, NoError()))
    m_formel.Set(Y_Formel::GetTFormelString(MakeString(laenge, 4), m_formel.GetDecimalSeparator()));
}

bool Y_FormelMass::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Mass::ToExchangeItem(item, info)) return false;
  m_formel.ToItem(*item->GetExchangeItemClass(), L"mengenformeldezsep");  // a quantity calls its own "…decsep"
  return true;
}
bool Y_FormelMass::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    if (!Y_Mass::FromExchangeItem(item, info)) return false;
    m_formel.FromItem(*item->GetExchangeItemClass(), L"mengenformeldezsep");
    return true;
  });
}

// ---- Archive

void Y_FormelMass::Fields(Y_Fields& f) {
  // Version 4 stores the common fields before the formula, older ones have id, caption, formula
  // and value. The separator is a byte in versions 1 and 2, and the base unit is stored from
  // version 2 on.
  const int version = f.Version(StaticClassName(), 4);
  if (version == 4) {
    Y_Mass::Fields(f);
    m_formel.TextFields(f);
  } else {
    f({}, m_kid);
    f({}, m_massText);
    m_formel.TextFields(f);
    MengeFields(f, m_menge);
  }
  m_formel.DecSepFields(f, version < 3);
  if (version != 1) f({}, m_basisEinheit);
  // Derived last, as it needs the unit that was loaded with m_menge.
  if (f.IsLoading() && m_basisEinheit.IsEmpty()) SetBasisEinheit(NoError());
}
