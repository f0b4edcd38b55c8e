#pragma once
#include "lumo/import/YPosTabFremdDatenEinleser.h"

// Reads the positions of a Gutmann order. Its constructions are calculated by materials and times.
class Y_PosTabGutmannDatenEinleser final : public Y_PosTabFremdDatenEinleser {
  Y_CLASS(Y_PosTabGutmannDatenEinleser)
  Y_PosTabGutmannDatenEinleser(Y_ExchangeItemClass* quelle, IWorkerThread* thread)
      : Y_PosTabFremdDatenEinleser(quelle, ModeGutmann, thread) {}
  bool DoWork(Y_PosTab* posTab) { return ReadBestellung(posTab, GetGutmannDataVersionNbr()); }

 private:
  Y_LStringW GetPreisModus() const override { return L"BESTELLUNG"; }
  bool SetzeTechnikAuswertung(Class& item, Y_ErrorLog& log) override;
  bool CompleteArtikel(Class& item, Y_ErrorLog& log) override;
  bool CompleteZubehoer(Class& item, Y_ErrorLog& log) override;
};
