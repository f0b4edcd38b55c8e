/*
 * Answers the questions of a table's rows by passing them on to the owning document. No answer is
 * kept here, so a change of owner takes effect at the next call.
 */
#include "lumo/postab/YBelegTabelle.h"

#include "lumo/documents/IBeleg.h"
#include "platform/trade/YFormatContext.h"

const Y_Waehrung* Y_BelegTabelle::GetWaehrung(Y_LumoAnsicht ansicht) const {
  // The address is that of an object the document hands out by reference, so callers must not
  // delete it.
  return m_owner ? &m_owner->GetWaehrung(ansicht) : nullptr;
}

const IRegionalschema* Y_BelegTabelle::GetRegschema(Y_LumoAnsicht ansicht) const {
  return m_owner ? m_owner->GetRegschema(ansicht) : nullptr;
}

Y_LStringW Y_BelegTabelle::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return m_owner ? m_owner->GetIsoSprachCode(ansicht) : Y_LStringW();
}

Y_FormatContext Y_BelegTabelle::GetFormatContext(Y_LumoAnsicht ansicht) const {
  return {GetRegschema(ansicht), GetIsoSprachCode(ansicht)};
}

const Y_MwstSettings* Y_BelegTabelle::GetMwstSettings() const {
  return m_owner ? &m_owner->GetMwstSettings() : nullptr;
}

const Y_RabattEinstellungen* Y_BelegTabelle::GetRabattEinstellungen() const {
  return m_owner ? &m_owner->GetRabattEinstellungen() : nullptr;
}

Y_ExchangeItemClass* Y_BelegTabelle::BeginItem(Y_ExchangeItem* item) const {
  // Without a document the item is not even looked at, so it stays unchanged. Callers must test
  // for null before they add their rows.
  Y_ExchangeItemClass* const table = m_owner ? YItemClass(item) : nullptr;
  if (!table) return nullptr;
  auto& beleg = table->AddNew<Y_ExchangeItemClass>(L"parent_beleg");
  beleg.AddItem(L"belegid", m_owner->GetKid());
  beleg.AddItem(L"belegnr", m_owner->GetBelegNummer());
  return table;
}
