#include "platform/calc/YMengenFormel.h"

#include "platform/trade/IEinheit.h"

namespace {
bool IsBerModus(const Y_LStringW& name) {
  const Y_BerModus modus(name);
  return modus.GetANummer() > 0 || modus.IsTechnikVar();
}
// The modes share the texts of the variables that they were made for.
bool IsModusOf(const Y_BerModus& modus, const Y_FormularValue& variable) {
  return modus.GetName().c_str() == variable.GetName().c_str();
}
}  // namespace

Y_Formel::NameTest Y_MengenFormel::GetVariablenTest() const { return &IsBerModus; }

Y_BerModiList& Y_MengenFormel::GetModi() {
  const Y_FormularValueVarList& variablen = GetVariablen();
  if (!std::ranges::equal(m_modi, variablen, &IsModusOf)) {
    m_modi.clear();
    for (const Y_FormularValue& variable : variablen) m_modi.AddTail(Y_BerModus(variable.GetName()));
  }
  return m_modi;
}

// False also for modes of an earlier formula, which say nothing about this one.
bool Y_MengenFormel::FillVariable(int index, double& value) const {
  if (index >= m_modi.Anzahl() || !IsModusOf(m_modi[index], GetVariablen()[index])) return false;
  const Y_Menge& menge = m_modi[index].GetMenge();
  const IEinheit* const einheit = menge.GetEinheit();
  value = einheit ? einheit->ToBasis(menge.GetValue()) : menge.GetValue();
  return true;
}

bool Y_MassFormelListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  const Y_ExchangeItemClass* const quelle = YItemClass(item);
  const Y_ExchangeItemSequence* const liste = quelle ? quelle->GetItemSequence(L"massformelliste") : nullptr;
  if (!liste) return false;
  m_formeln.clear();
  for (int i = 0; i < liste->GetCount(); ++i) {
    const Y_ExchangeItemClass* const mass = liste->GetItemClassByIdx(i);
    const Y_ExchangeValue* const formel = mass ? mass->GetItemValue(L"formel") : nullptr;
    if (formel && !formel->IsNull()) m_formeln.AddTail(Y_MassFormel(mass->GetName(), formel->GetStringValue()));
  }
  return true;
}

const Y_MassFormel* Y_MassFormelListe::pFindClassName(const Y_LStringW& className) const {
  for (const Y_MassFormel& formel : m_formeln)
    if (formel.GetClassName().CompareNoCase(className) == 0) return &formel;
  return nullptr;
}
