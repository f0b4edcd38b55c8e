#pragma once
// A record of the transfer format names its values once, in a function (Y_Fields& f, Record& r) that serves both
// directions. Unlike the record's own exchange form it has no version: other systems write it too.
#include "platform/core/YRecord.h"

#define Y_WERT(key, Name) YWert(f, key, r.Get##Name(), [&](const auto& wert) { r.Set##Name(wert); })
void YWert(Y_Fields& f, const Y_LStringW& key, auto wert, auto setze) {
  f(key, wert);
  if (f.IsLoading()) setze(wert);
}

template <class Record>
bool YWerteToItem(Y_ExchangeItem* item, const Record& record, void (*werte)(Y_Fields&, Record&)) {
  if (!YItemClass(item)) return false;
  Y_Fields f = Y_Fields::ToItem(item);
  werte(f, const_cast<Record&>(record));
  return !f.HasFailed();
}

template <class Record>
bool YWerteFromItem(const Y_ExchangeItem* item, Record& record, void (*werte)(Y_Fields&, Record&), Y_Error& error) {
  return YItemClass(item) && YReadItem(item, error, [&] {
           Y_Fields f = Y_Fields::FromItem(item);
           werte(f, record);
           return !f.HasFailed();
         });
}
