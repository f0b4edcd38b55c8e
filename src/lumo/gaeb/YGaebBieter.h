#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "platform/trade/YAnschrift.h"

// Who makes a bid: the company, and the clerk of the document. The bid and its preview show the same.
struct Y_GaebBieter {
  static std::optional<Y_GaebBieter> Of(const IBeleg& beleg, Y_Error& error);  // nothing: there is no company

  Y_Anschrift Anschrift;
  Y_LStringW Land, Ansprechpartner, Telefon, Fax, EMail, UmstId;
};
