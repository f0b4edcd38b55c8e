/*
 * Runs separate checkers over the settings, positions and totals of a received document and joins
 * their results. DoWork sets settings and mode before it calls the base class, because Check needs
 * both.
 */
#include "lumo/transfer/YBelegTransferDatenPruefer.h"

#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/transfer/YBelegEinstellungsTransferDatenPruefer.h"
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"
#include "lumo/transfer/YSumTabTransferDatenPruefer.h"

bool Y_BelegTransferDatenPruefer::DoWork(Y_InTransferBeleg* beleg, const Y_TransferBelegImportSettings& settings) {
  m_settings = settings;
  m_mode = GetModeForBeleg(beleg);
  return Y_BelegPrueferBasis::DoWork(beleg);
}

bool Y_BelegTransferDatenPruefer::Check(Y_InTransferBeleg& beleg) {
  // Each of the three parts is checked even if another fails, so that the user reads all reasons at once.
  const int mode = int(m_mode.GetStates());
  Y_BelegEinstellungsTransferDatenPruefer einstellungen(mode, m_thread);
  bool ok = TakeOver(einstellungen.DoWork(beleg.GetEinstellungsDaten(), m_settings), einstellungen);
  ok &= PruefePosTab(beleg, Y_PosTabTransferDatenPruefer(mode, m_thread));

  Y_SumTabTransferDatenPruefer summen(mode, m_thread);
  // The checker works on a copy, which replaces the document's totals only if it succeeds. ok
  // stands last, so failed settings or positions do not prevent the exchange.
  auto ziel = beleg.GetSummenDaten()->CreateCopyExeptPos(&beleg);
  return TakeOver(summen.DoWork(beleg.GetSummenDaten(), ziel.get(), m_settings), summen) &&
         beleg.SetSummen(std::move(ziel)) && ok;
}
