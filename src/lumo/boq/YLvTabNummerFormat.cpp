#include "lumo/boq/YLvTabNummerFormat.h"

#include "platform/appfw/YRequired.h"

void Y_LvTabFormatStufe::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"numeric", m_numeric);
  f(L"ralign", m_rechts);
  f(L"length", m_laenge);
  f(L"text", m_Bezeichnung);
}

void Y_LvTabNummerFormat::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"lotlevel", m_lot);
  f(L"mainlevel", m_main);
  f(L"itemlevel", m_item);
  f(L"indexlevel", m_index);
}

bool Y_LvTabNummerFormat::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  static constexpr Y_LStringW gruppen[] = {L"lotlevel", L"mainlevel", L"itemlevel", L"indexlevel"};
  return Y_Record::FromExchangeItem(item, info) &&
         std::ranges::all_of(gruppen, [&](const Y_LStringW& key) { return YRequiredSequence(*YItemClass(item), key); });
}
