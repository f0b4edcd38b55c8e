#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFileName.h"

// The host's half of an electronic invoice: the library builds a tree, the host gives its keys their tags.
namespace ERechnung {
struct Auftrag {
  Y_LStringW land;  // L"DEU" or L"ITA"
  Y_LumoAnsicht ansicht = Y_LumoAnsicht::Gp();
  X_Blob settings = {};  // the country's export settings as an archive
};

std::unique_ptr<Y_ExchangeItemClass> Erstelle(IBeleg& beleg, IWorkSpace& workSpace, const Auftrag& auftrag,
                                              Y_Error& error);  // null: failed
bool Schreibe(const Y_ExchangeItemClass& root, const Y_FileName& datei, Y_Error& error);
}  // namespace ERechnung
