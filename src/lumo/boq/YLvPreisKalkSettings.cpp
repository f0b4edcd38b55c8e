/*
 * Keeps formula texts by index and carries them through archives and exchange items. An index
 * outside the list is answered with false and changes nothing, so the list has to be sized by Init
 * or Enhance before SetAt can fill it.
 */
#include "lumo/boq/YLvPreisKalkSettings.h"

#include "platform/appfw/YRequired.h"

// Clears first, because Enhance keeps the formulas that are there.
void Y_LvPreisKalkSettings::Init(int anzahl) {
  m_formeln.RemoveAll();
  Enhance(anzahl);
}
// Never shrinks: with 5 formulas, 3 leaves all 5 and 7 adds two empty ones.
void Y_LvPreisKalkSettings::Enhance(int anzahl) { m_formeln.resize(std::size_t(std::max(anzahl, Anzahl()))); }

bool Y_LvPreisKalkSettings::GetAt(int index, Y_LStringW& formel) const {
  // On a bad index the caller's text stays as it was.
  if (IsValidIdx(index)) formel = m_formeln[std::size_t(index)];
  return IsValidIdx(index);
}
bool Y_LvPreisKalkSettings::SetAt(int index, const Y_LStringW& formel) {
  if (IsValidIdx(index)) m_formeln[std::size_t(index)] = formel;
  return IsValidIdx(index);
}

void Y_LvPreisKalkSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f({}, m_formeln);
}

bool Y_LvPreisKalkSettings::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddVersionEntry(1);
  auto& liste = ziel->AddNew<Y_ExchangeItemSequence>(L"formellist");
  for (const Y_LStringW& formel : m_formeln) liste.AddItem(L"formel", formel);
  return true;
}

bool Y_LvPreisKalkSettings::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    if (!quelle || quelle->CheckVersionRange(1, 1) < 1) return false;
    const Y_ExchangeItemSequence* const liste = YRequiredSequence(*quelle, L"formellist");
    if (!liste) return false;
    // Only now, with version and sequence accepted, do the old formulas go; an earlier failure
    // leaves them.
    m_formeln.RemoveAll();
    for (const auto& formel : *liste)
      if (formel->Equals(L"formel") && formel->GetExchangeValue())
        m_formeln.AddTail(formel->GetExchangeValue()->GetStringValue());
    return true;
  });
}
