#pragma once
#include <functional>
#include <set>

#include "platform/core/YErrorHandler.h"

// Whether another program has sent each row once. One that comes again under its id would be charged again, and whoever
// looks for it finds only the first. What the user knows it by goes into the message.
template <class Rows, class Name>
bool YIsJedeEinmal(const Rows& rows, Name name) {
  std::set<Y_ID> kids;
  for (const auto* row : rows)
    if (!kids.insert(row->GetKid()).second) return YReportError(L"YSTORE_ERR_EXISTS", {std::invoke(name, *row)});
  return true;
}
