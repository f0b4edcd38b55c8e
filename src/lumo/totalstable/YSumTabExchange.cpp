#include "lumo/documents/IBeleg.h"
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
  Y_ExchangeItemClass* ziel = YItemClass(item);
  if (!ziel || !m_owner) return false;
  auto& beleg = ziel->AddNew<Y_ExchangeItemClass>(L"parent_beleg");
  beleg.AddItem(L"belegid", m_owner->GetKid());
  beleg.AddItem(L"belegnr", m_owner->GetBelegNummer());
  const bool mitSummen = Y_SumTabItem::Write(
      ziel, info, [&](Y_SumTabItem& summen) { const_cast<Y_SumTab*>(this)->ExchangeSummen(summen); });

  auto& liste = ziel->AddNew<Y_ExchangeItemSequence>(L"summenliste");
  for (const ISumTabEntry* zeile : m_zeilen) {
    auto kind = std::make_unique<Y_ExchangeItemClass>(zeile->LowerClassName());
    if (!zeile->ToExchangeItem(kind.get(), info)) return false;
    liste.AddItem(std::move(kind));
  }
  return mitSummen;
}

bool Y_SumTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* quelle = YItemClass(item);
    if (!quelle) return false;
    const bool mitSummen = Y_SumTabItem::Read(quelle, info, [&](Y_SumTabItem& summen) { ExchangeSummen(summen); });

    const Y_ExchangeItemSequence* liste = YRequiredSequence(*quelle, L"summenliste");
    if (!liste) return false;
    for (const auto& kind : *liste) {
      Zeile zeile = Y_SumTabEntryFactory::CreateEntryFromExchangeContainer(this, kind.get(), info);
      if (!zeile || !zeile->FromExchangeItem(kind.get(), info)) return false;
      m_zeilen.AddTail(std::move(zeile));
    }
    return mitSummen;
  });
}
