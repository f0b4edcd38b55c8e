/*
 * Imports the positions of a transfer file into an existing document. DoWork takes the options
 * from the file's header and picks one of two formats by the sender; both end in Process, with a
 * reader, a checker and an evaluation of their own. Reading, checking and evaluating work on a
 * copy of the position data and in that order, as the checker needs the ids the reader has
 * imported and the evaluation the positions that were checked. The document takes the copy last,
 * after the final test for an abort.
 */
#include "lumo/transfer/YTransferPositionsImportManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/import/YPosTabGutmannDatenEinleser.h"
#include "lumo/import/YPosTabGutmannDatenPruefer.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/totals/YBelegAuswertungsAktualisierer.h"
#include "lumo/transfer/YPosTabTransferDatenEinleser.h"
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"
#include "platform/calc/YTransferBelegHeader.h"

using Self = Y_TransferPositionsImportManager;
using Auswertung = Y_AuswertungsVisitorBasis;

bool Self::DoWork(const Y_TransferBelegImportSettings& vorgaben) {
  if (!m_beleg || !YIsIntakt(*m_beleg, m_error)) return false;
  AktualisiereStdData();  // reports what fails; the data then stay as they were
  ReportPhase(L"PROCESS_BELEG_IMPORTIERE_POSITIONEN");
  return Importiere(vorgaben.GetDatei(), Y_BelegTransferHelper::ReadTransferBelegDataShortFileHeader,
                    [&](Y_ExchangeItemClass& root, Y_TransferBelegHeader& header) {
                      // The caller's settings stay as they are: the options of the file go into a
                      // copy, and only the transfer format gets to see it.
                      Y_TransferBelegImportSettings settings = vorgaben;
                      settings.SetTransferOptions(header.GetOptionen());
                      return header.GetQuelle().IstGutmann() ? ProcessGutmannFormat(root)
                                                             : ProcessTransferBelegFormat(root, settings);
                    });
}

// Each reload runs whatever the earlier ones gave: &= does not short-circuit, and the last call
// stands left of && for the same reason.
bool Self::AktualisiereStdData() {
  bool ok = Y_LumoHelper::ReloadArbeitsplaetze();
  ok &= Y_LumoHelper::ReloadRuestZeiten();
  ok &= Y_LumoHelper::ReloadKostenstellen();
  return Y_LumoHelper::ReloadDbSchema() && ok;
}

template <class Einleser, class Pruefer, class... Settings>
bool Self::Process(Y_ExchangeItemClass& root, int auswertung, Einleser&& einleser, Pruefer&& pruefer,
                   const Settings&... settings) {
  const auto gescheitert = [&](const Y_Error& gruende) { return YFail(m_error, gruende); };
  Y_PositionsImportValidationContext context;
  if (!m_beleg->GetPositionsImportValidationContext(context)) return false;
  if (!einleser.ValidateTransferData(&root, context)) return gescheitert(einleser.GetError());
  einleser.GetError().ClearErrors();  // the user has agreed to what differs
  // A return before the take-over drops this copy, so the document keeps its old positions without
  // any undo.
  auto kopie = m_beleg->GetPositionsDaten()->CreateCopy(nullptr);
  if (!einleser.DoWork(kopie.get(), settings...)) return gescheitert(einleser.GetError());
  if (!pruefer.DoWork(kopie.get(), einleser.GetImportedPositionIds(), settings...))
    return gescheitert(pruefer.GetError());

  Y_Error meldungen;
  const auto werteAus = [&] {
    const Y_ErrorHandlerCookie cookie(meldungen);
    const Y_Kid_Set& neue = pruefer.GetCheckedPositions();  // none would mean all
    return neue.IsEmpty() || Y_BelegAuswertungsAktualisierer(auswertung, m_thread).Aktualisiere(kopie.get(), neue);
  };
  // An abort during the evaluation counts as a failure too, and meldungen may then be empty.
  if (!werteAus() || HasToAbort()) return gescheitert(meldungen);
  for (const Y_Error& ohne : {einleser.GetError(), pruefer.GetError(), meldungen})  // what the lines go on without
    YGetActiveErrorHandler().HandleHints(ohne);
  m_beleg->GetPositionsDaten()->TakeArbeitsKopie(std::move(kopie));  // also when it reports that its sums fail
  return true;
}

bool Self::ProcessGutmannFormat(Y_ExchangeItemClass& root) {
  return Process(root, Auswertung::FolgeBelegBestellung(), Y_PosTabGutmannDatenEinleser(&root, m_thread),
                 Y_PosTabGutmannDatenPruefer(m_thread));
}

bool Self::ProcessTransferBelegFormat(Y_ExchangeItemClass& root, const Y_TransferBelegImportSettings& settings) {
  // The name of the root element tells the kind of document, which sets both the evaluation and
  // the checker's mode; the reader gets the mode for positions in either case.
  const auto art = Y_TransferDatenBasis::GetModeForBeleg(root.GetName());
  const bool austausch = art == Y_TransferDatenBasis::ModeAustauschBeleg;
  return Process(root, austausch ? Auswertung::FolgeBelegAustausch(false) : Auswertung::FolgeBelegBestellung(),
                 Y_PosTabTransferDatenEinleser(&root, Y_TransferDatenEinleserBasis::ModePositionsImport, m_thread),
                 Y_PosTabTransferDatenPruefer(art, m_thread), settings);
}
