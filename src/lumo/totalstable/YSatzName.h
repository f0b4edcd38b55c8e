#pragma once
#include "platform/core/YAnswerScope.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YStammdatenServer.h"

// The record that is meant by a short name and the id beside it: one of this name, of several that with the id. Where
// there is none, the one with the id has been renamed since. Null: neither is known here.
template <class Server>
X_Id YFindSatz(const Server& server, const Y_LStringW& kurzBez, const Y_ID& kid) {
  const auto* const genannter = server.GetEntry(kid);
  const auto* const gleichnamiger = server.GetEntryByKurzBez(kurzBez);
  return YGetKid(genannter && (!gleichnamiger || genannter->GetKurzBez() == kurzBez) ? genannter : gleichnamiger);
}

// A record of the master data by its short name, as Y_Fields::ShortName. Of several with one name, the id beside it
// tells which is meant, and so it does while they cannot be read.
template <class Server>
X_String YExchangeSatz(Y_Fields& f, const Y_LStringW& key, const Server& server, Y_ID& kid, const X_String& none = {}) {
  if (Y_ID genannter = kid; f.IsLoading() && f.Has(key)) {
    const Y_AnswerScope answers(Y_AnswerScope::Step);
    f(key + L"id", genannter);
    const X_String name = server.GetKurzBez(genannter);
    if (name.IsNull() ? !answers.AreComplete() : name.GetValue() == f.GetText(key)) {
      kid = genannter;
      return {};
    }
  }
  return f.ShortName(key, server, kid, f.Free, none);
}
