#include "lumo/deductions/YBelegTabelle.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabItem.h"

void Y_SumTab::ExchangeSummen(Y_SumTabItem& item) {
  for (const Y_LumoAnsicht ansicht : Y_SumTabItem::Ansichten) {
    PositionsSummen& summen = m_summen[ansicht];
    item(YKey(ansicht, L"eksumme"), summen.Ek);
    item(YKey(ansicht, L"basissumme"), summen.Basis);
    item.Child(YKey(ansicht, L"einzelsummen"), summen.Netto);
    item.Child(YKey(ansicht, L"dienstsummen"), summen.Dienstleistung);
    item.Child(YKey(ansicht, L"rabattsummen"), summen.Rabatt);
  }
}

bool Y_SumTab::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = Y_BelegTabelle::BeginItem(item, m_owner);
  if (!ziel) return false;
  const bool mitSummen = Y_SumTabItem::Write(
      ziel, info, [&](Y_SumTabItem& summen) { const_cast<Y_SumTab*>(this)->ExchangeSummen(summen); });

  return YTableToItem(m_zeilen, ziel->AddNew<Y_ExchangeItemSequence>(L"summenliste"), info) && mitSummen;
}

bool Y_SumTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* quelle = YItemClass(item);
    if (!quelle) return false;
    const bool mitSummen = Y_SumTabItem::Read(quelle, info, [&](Y_SumTabItem& summen) { ExchangeSummen(summen); });

    const Y_ExchangeItemSequence* liste = YRequiredSequence(*quelle, L"summenliste");
    return liste &&
           YRowsFromItem(m_zeilen, *liste, info, Y_SumTabEntryFactory::CreateEntryFromExchangeContainer, this) &&
           mitSummen;
  });
}
