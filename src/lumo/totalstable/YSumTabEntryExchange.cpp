#include "lumo/totalstable/YSumTabEntry.h"
#include "lumo/totalstable/YSumTabItem.h"

bool Y_SumTabEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Y_SumTabItem::Write(item, info, [&](Y_SumTabItem& ziel) { const_cast<Y_SumTabEntry*>(this)->Exchange(ziel); });
}

bool Y_SumTabEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Y_SumTabItem::Read(item, info, [&](Y_SumTabItem& quelle) { Exchange(quelle); });
}

void Y_SumTabEntry::Exchange(Y_SumTabItem& item) {
  item.Version(StaticLowerClassName(), 2, 2);
  item.WriteOnly(L"sumtabentryerror", m_fehler.GetT());
  item(L"kurzbezeichnung", m_kurzBez);
  Y_ID kid = m_kid;
  item(L"summenid", kid);
  if (item.IsLoading() && !m_kid.IsValid()) m_kid = kid.IsValid() ? kid : Y_KidFactory::GetNewKid();
  item(L"verrechnet", m_verrechnet);
  item(L"isabsolut", m_absolut);
  item(L"isabschlag", m_abschlag);
  item(L"zuschlagprozent", m_prozent);
  for (const Y_LumoAnsicht ansicht : Y_SumTabItem::Ansichten) {
    Betraege& betraege = m_betraege[ansicht];
    for (const auto& [key, betrag] : {std::pair{Y_LStringW(L"ausgangsbetrag"), &betraege.Ausgang},
                                      {L"endbetrag", &betraege.Ende},
                                      {L"zuschlagsbetrag", &betraege.Zuschlag}})
      if (item(YKey(ansicht, key), *betrag)) *betrag = Runde(ansicht, *betrag);
  }
  item.OptionalChild(L"langbezeichnung", m_druckText);
  if (item.Has(L"langbezeichnung")) m_dirty.ResetState(DirtyText);
}
