/*
 * Stores the import switches and the number range in versioned fields, and exchanges just the base
 * part with an exchange item.
 */
#include "lumo/gaeb/YGaebX83ImportSettings.h"

void Y_GaebX83ImportSettings::Init() {
  m_lessCrLf = m_vortextFromLvBereich = false;
  m_withOutline = true;
}

void Y_GaebX83ImportSettings::Fields(Y_Fields& f) {
  Y_DataImportSettings::Fields(f);
  const int version = f.Version(StaticClassName(), 3);
  f({}, m_vortextFromLvBereich);
  f({}, m_withOutline, 2);
  f({}, m_lessCrLf, 2);
  f({}, m_BelegNummer, 3);
  // In a record of version 2 the number is a bare string, so it goes through a local into the
  // number range.
  if (Y_LStringW nummer; version == 2) {
    f({}, nummer);
    SetBelegNummer(nummer);
  }
}

// By a copy of the base: this object would exchange its own fields, too.
bool Y_GaebX83ImportSettings::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Y_DataImportSettings(*this).ToExchangeItem(item, info);
}
bool Y_GaebX83ImportSettings::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  Y_DataImportSettings basis(*this);
  // A failure leaves this object untouched.
  if (!basis.FromExchangeItem(item, info)) return false;
  Y_DataImportSettings::operator=(basis);
  return true;
}
