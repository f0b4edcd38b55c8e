#pragma once
#include "lumo/import/YPosTabFremdDatenEinleser.h"

// Reads the positions of an order from the web shop. Its articles have no extensions, its accessories no parts lists.
class Y_PosTabWebShopDatenEinleser final : public Y_PosTabFremdDatenEinleser {
  Y_CLASS(Y_PosTabWebShopDatenEinleser)
  Y_PosTabWebShopDatenEinleser(Y_ExchangeItemClass* quelle, IWorkerThread* thread)
      : Y_PosTabFremdDatenEinleser(quelle, ModeNone, thread) {}
  bool DoWork(Y_PosTab* posTab) { return ReadBestellung(posTab, GetWebShopDataVersionNbr()); }

 private:
  Y_LStringW GetPreisModus() const override { return L"WEBSHOP"; }
  bool SetzeTechnikAuswertung(Class& item, Y_ErrorLog& log) override;
  bool CompleteArtikel(Class& item, Y_ErrorLog& log) override;
  bool CompleteZubehoer(Class& item, Y_ErrorLog& log) override;
  static void SetAuswertungUndMenge(Class& item);
};
