/*
 * Sets up the shared check of foreign data for web shop orders and chooses the data keys by the
 * kind of entry.
 */
#pragma once
#include "lumo/import/YPosTabFremdDatenPruefer.h"
#include "lumo/postab/IPosTabEntry.h"

// For the positions of an order from the web shop.
class Y_PosTabWebShopDatenPruefer final : public Y_PosTabFremdDatenPruefer {
  Y_CLASS(Y_PosTabWebShopDatenPruefer)
  explicit Y_PosTabWebShopDatenPruefer(IWorkerThread* thread) : Y_PosTabFremdDatenPruefer(ModeWebShop, 2, thread) {}

 private:
  Y_String_Array GetAufbauKeys(const IPosTabEntry& entry) const override {
    // Constructions and add-ons get the base's keys and "ekennung" behind them, others just this
    // one.
    if (!entry.IsKonstruktionsEntry() && !entry.IsAnbauEntry()) return {L"tecdaten"};
    Y_String_Array keys = Y_PosTabFremdDatenPruefer::GetAufbauKeys(entry);
    keys.AddTail(L"ekennung");
    return keys;
  }
};
