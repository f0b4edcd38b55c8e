/*
 * Turns a transfer file into a new incoming document. DoWork opens the file and passes its root to
 * ProcessDatei; the formats come back through Process to Walk, which validates, creates the
 * document, reads it and then checks it. Reader and checker keep their own errors, which Walk
 * turns into hints on success or into the cause of the failure.
 */
#include "lumo/transfer/YBelegImportBasis.h"

#include "lumo/documents/YBelegFactory.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/transfer/YTransferDatenEinleserBasis.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/calc/YTransferBelegHeader.h"

using Self = Y_BelegImportBasis;

bool Self::DoWork(Beleg& beleg, const Y_TransferBelegImportSettings& settings) {
  Y_BelegImportValidationContext context;
  if (!m_vorgang || !m_vorgang->GetBelegImportValidationContext(context)) return false;
  ReportPhase(L"PROCESS_BELEG_TRANSFER_DATA_IMPORT");
  return Importiere(settings.GetDatei(), Y_BelegTransferHelper::ReadTransferBelegDataFileHeader,
                    [&](Y_ExchangeItemClass& root, Y_TransferBelegHeader& header) {
                      Beleg neu = ProcessDatei({root, header, context, settings});
                      // The caller's pointer is replaced only by a finished document.
                      return neu && (beleg = std::move(neu));
                    });
}

Self::Beleg Self::Walk(const Datei& datei, Y_TransferDatenEinleserBasis& einleser, const Schritt& lies,
                       Y_TransferDatenBasis& pruefer, const Schritt& pruefe) {
  // Validation precedes CreateBeleg, so a rejected file requests no document number.
  if (!einleser.ValidateTransferData(&datei.Root, datei.Header, datei.Context)) {
    m_error.AddTailError(einleser.GetError());
    return nullptr;
  }
  Beleg beleg = CreateBeleg(datei.Root);
  if (!beleg) return nullptr;
  einleser.GetError().ClearErrors();  // the user has agreed to what differs
  const bool gelesen = lies(beleg.get());
  // The checker runs only on a document that was read completely; gelesen later tells whose errors
  // explain the failure.
  if (gelesen && pruefe(beleg.get())) {
    YGetActiveErrorHandler().HandleHints(einleser.GetError());  // what the document goes on without
    YGetActiveErrorHandler().HandleHints(pruefer.GetError());
    return beleg;
  }
  YFail(m_error, L"ERF_ERR_CREATE_BELEG_FROM_TRANSFERDATEN_KEY", {},
        gelesen ? pruefer.GetError() : einleser.GetError());
  return nullptr;
}

Self::Beleg Self::CreateBeleg(const Y_ExchangeItemClass& root) {
  Y_LStringW nummer;
  if (!Y_VorgangManager::CreateInTransferBelegNr(m_vorgang, nummer, m_error)) return nullptr;
  std::unique_ptr<IBeleg> neu = Y_BelegFactory::CreateBelegByClassName(root.GetName());
  if (!neu || !neu->IsInTransferBeleg()) {
    m_error.AddTailErrKey(L"ERF_ERR_TRANSFER_BELEGART", {YExcerpt(root.GetName())});
    return nullptr;
  }
  // Ownership moves from the general pointer to the typed one. The test above ensures that the
  // conversion yields a document.
  Beleg beleg(neu.release()->GetInTransferBeleg());
  beleg->SetBelegNummer(nummer);
  beleg->SetBearbeiter(YGetSettings().GetUser());
  beleg->SetBelegDatum(Y_Date::GetCurrentDate());
  if (bool converted = false; YReadValue(root, L"converted", converted)) beleg->SetWithConvertedPositionen(converted);
  return beleg->UebernehmeInVorgang(m_vorgang) ? std::move(beleg) : nullptr;
}
