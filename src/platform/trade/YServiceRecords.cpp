#include "platform/trade/YServiceRecords.h"

void Y_ZahlungsEingang::Fields(Y_Fields& f) {
  f.Version(L"Y_ZahlungsEingang", 1);
  f(L"betrag", m_Betrag);
  f(L"abzug", m_Abzug);
  f(L"belegid", m_Beleg);
  f(L"datum", m_Datum);
  f(L"wertstellungsdatum", m_WertstellungsDatum);
}

const Y_ExchangeItemClass* Y_ServiceRecord::GetItem() const { return YItemClass(m_item.Get()); }
bool Y_ServiceRecord::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return m_item.ToExchangeItem(item, info);
}
bool Y_ServiceRecord::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    if (!YItemClass(item)) return false;
    m_item = Y_ItemValue(item);
    return true;
  });
}
