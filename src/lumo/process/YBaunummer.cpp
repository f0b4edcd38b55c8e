/*
 * Reads and writes building numbers, singly and as a list. One list of fields serves both the
 * archive, which puts a version in front, and the exchange items.
 */
#include "lumo/process/YBaunummer.h"

#include "platform/appfw/YSubItem.h"

void Y_Baunummer::ArchiveFields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  Fields(f);
}

void Y_Baunummer::Fields(Y_Fields& f) {
  f(L"id", m_Kid);
  f(L"nr", m_Nr);
}
Y_ARCHIVE_OF_FIELDS(Y_Baunummer, ArchiveFields)
Y_EXCHANGE_OF_FIELDS(Y_Baunummer, Fields)

bool Y_BauNummernListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* const target = YItemSequence(item);
  if (!target) return false;
  for (const Y_Baunummer* nummer : *this) YAddObject(*target, L"baunummer", *nummer, info);
  return true;
}

bool Y_BauNummernListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* const source = YItemSequence(item);
    if (!source) return false;
    // Cleared once the source has proved to be a sequence, so another kind of item leaves the list
    // as it was. A child that fails ends the reading.
    RemoveAll();
    return std::ranges::all_of(*source, [&](const auto& child) {
      Y_Baunummer nummer;
      return nummer.FromExchangeItem(child.get(), info) && AddTail(nummer);
    });
  });
}
