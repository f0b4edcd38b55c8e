/*
 * Evaluates quantity formulas whose variables are calculation modes, and reads the dimension
 * formulas of accessories. Iterating over a formula creates its modes, the caller fills in their
 * quantities, and evaluation then fetches them by index.
 */
#include "platform/calc/YMengenFormel.h"

#include "platform/core/YItemParts.h"
#include "platform/trade/IEinheit.h"

namespace {
bool IsBerModus(const Y_LStringW& name) {
  const Y_BerModus modus(name);
  return modus.GetANummer() > 0 || modus.IsTechnikVar();
}
}  // namespace

Y_Formel::NameTest Y_MengenFormel::GetVariablenTest() const { return &IsBerModus; }

// Keeps the order of GetVariablen, because FillVariable uses a variable's index to find its mode.
void Y_MengenFormel::MakeModi() {
  for (const Y_FormularValue& variable : GetVariablen()) m_modi.AddTail(Y_BerModus(variable.GetName()));
}

bool Y_MengenFormel::FillVariable(int index, double& value) const {
  if (index >= m_modi.Anzahl()) return false;  // nobody has filled them
  const Y_Menge& menge = m_modi[index].GetMenge();
  const IEinheit* const einheit = menge.GetEinheit();
  // A quantity without a unit enters the formula as the bare number.
  value = einheit ? einheit->ToBasis(menge.GetValue()) : menge.GetValue();
  return true;
}

bool Y_MassFormelListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* const liste = YItemSequence(item, L"massformelliste");
    if (!liste) return false;
    // Cleared only once the sequence is found, so an item without one keeps the old formulas.
    // Elements with no formula or a null one are skipped.
    m_formeln.clear();
    for (const auto& mass : *liste) {
      const Y_ExchangeValue* const formel = YItemValue(mass, L"formel");
      if (formel && !formel->IsNull()) m_formeln.AddTail(Y_MassFormel(mass->GetName(), formel->GetStringValue()));
    }
    return true;
  });
}

// The first match wins. The pointer leads into the list and does not outlive the next successful
// reading.
const Y_MassFormel* Y_MassFormelListe::pFindClassName(const Y_LStringW& className) const {
  for (const Y_MassFormel& formel : m_formeln)
    if (formel.GetClassName().CompareNoCase(className) == 0) return &formel;
  return nullptr;
}
