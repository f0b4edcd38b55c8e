#pragma once
#include "platform/core/YRecord.h"

// A record of the master data by its short name, as Y_Fields::ShortName. Of several with one name, the id beside it
// tells which is meant.
template <class Server>
X_String YExchangeSatz(Y_Fields& f, const Y_LStringW& key, const Server& server, Y_ID& kid, const X_String& none = {}) {
  if (Y_ID genannter; f.IsLoading() && f.Has(key)) {
    f(key + L"id", genannter);
    if (const X_String name = server.GetKurzBez(genannter); !name.IsNull() && name.GetValue() == f.GetText(key)) {
      kid = genannter;
      return {};
    }
  }
  return f.ShortName(key, server, kid, f.Free, none);
}
