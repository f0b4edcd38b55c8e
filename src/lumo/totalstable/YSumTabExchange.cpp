/*
 * Writes a totals table to an exchange item and reads it back, with ExchangeSummen naming the sum
 * fields once for both directions and the lines travelling beside them as a sequence.
 */
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YRecord.h"

void Y_SumTab::ExchangeSummen(Y_Fields& f) {
  f(L"herkunftsbelegid", m_herkunftsBelegId);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst) {
    PositionsSummen& summen = m_summen[ansicht];
    f(YKey(ansicht, L"eksumme"), summen.Ek);
    f(YKey(ansicht, L"basissumme"), summen.Basis);
    f(YKey(ansicht, L"einzelsummen"), summen.Netto, f.Required | f.InSequence);
    f(YKey(ansicht, L"dienstsummen"), summen.Dienstleistung, f.Required | f.InSequence);
    f(YKey(ansicht, L"rabattsummen"), summen.Rabatt, f.Required | f.InSequence);
  }
}

bool Y_SumTab::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = BeginItem(item);
  if (!ziel) return false;
  // The result is kept for the end, so the lines are written even if a sum has failed; either
  // failure makes the answer false.
  const bool geschrieben = Y_Fields::Write(ziel, info, *this, &Y_SumTab::ExchangeSummen);

  return YTableToItem(m_zeilen, ziel->AddNew<Y_ExchangeItemSequence>(L"summenliste"), info) && geschrieben;
}

bool Y_SumTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* quelle = YItemClass(item);
    if (!quelle) return false;
    const bool gelesen = Y_Fields::Read(quelle, info, *this, &Y_SumTab::ExchangeSummen);

    // Without the list no line is read. A failure among the sums does not stop the lines, because
    // gelesen is tested last.
    const Y_ExchangeItemSequence* liste = YRequiredSequence(*quelle, L"summenliste");
    return liste &&
           YRowsFromItem(m_zeilen, *liste, info, Y_SumTabEntryFactory::CreateEntryFromExchangeContainer, this) &&
           gelesen;
  });
}
