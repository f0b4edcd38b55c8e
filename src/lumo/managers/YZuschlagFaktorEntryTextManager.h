#pragma once
#include "lumo/managers/YPosExtensionEntryTextManager.h"

// The long text of a surcharge factor: it begins as the print text of the surcharge.
class Y_ZuschlagFaktorEntryTextManager : public Y_PosExtensionEntryTextManager {
  Y_CLASS(Y_ZuschlagFaktorEntryTextManager)
  using Y_PosExtensionEntryTextManager::Y_PosExtensionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
  Y_LStringW GetHandeingabeKey() const override { return L"zuschlag_drucktextliste"; }
};
