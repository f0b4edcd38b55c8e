/*
 * Turns a tender file into a document in two stages: the file is read into an exchange item in
 * memory and checked, and then a new document is made and filled from that item. The process
 * supplies both the context for reading and the defaults of the document. The caller's pointer is
 * set only after the last check, so a failure at any stage drops the unfinished document.
 */
#include "lumo/boq/YLeistungsVerzeichnisImportManager.h"

#include "lumo/boq/YBelegLvDatenEinleser.h"
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/gaeb/YGaebX83BelegReader.h"
#include "lumo/gaeb/YGaebX83ImportSettings.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YSettings.h"
#include "platform/calc/YTransferBelegHeader.h"
#include "platform/core/YAnswerScope.h"

using Manager = Y_LeistungsVerzeichnisImportManager;

bool Manager::DoWork(std::unique_ptr<IBeleg>& beleg, const Y_GaebX83ImportSettings& settings) {
  Y_BelegImportValidationContext context;
  if (!m_vorgang || !m_vorgang->GetBelegImportValidationContext(context))
    return YFail(m_error, L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  ReportPhase(L"PROCESS_BELEG_TRANSFER_DATA_IMPORT");
  // Must stand before the reading, so that it spans both stages. It is asked for its result just
  // before the document is handed out.
  const Y_AnswerScope answers;  // its items would have no units for good
  Y_ExchangeItemClass daten(L"service_data");
  if (Y_Error details; !ReadXMLFile(context, settings, daten, details) || !CanProcessBeleg(daten, details))
    return YFail(m_error, L"ERF_ERR_BELEG_IMPORT_TRANSFER_DATEN_KEY", {}, details);

  ReportPhase(L"LUMO_CREATE_BELEG_FROM_XML");
  auto lv = CreateBeleg(settings.GetBelegNummer());
  if (!lv) return YFail(m_error, L"ERF_ERR_CREATE_BELEG_FROM_TRANSFERDATEN_KEY");  // the cause is reported
  if (Y_BelegLvDatenEinleser einleser(m_thread); !einleser.DoWork(lv.get(), &daten))
    return YFail(m_error, L"ERF_ERR_CREATE_BELEG_FROM_TRANSFERDATEN_KEY", {}, einleser.GetError());
  if (Y_Error details; !answers.AreComplete(details))
    return YFail(m_error, L"ERF_ERR_BELEG_IMPORT_TRANSFER_DATEN_KEY", {}, details);
  beleg = std::move(lv);
  return true;
}

bool Manager::ReadXMLFile(const Y_BelegImportValidationContext& context, const Y_GaebX83ImportSettings& settings,
                          Y_ExchangeItemClass& daten, Y_Error& error) const {
  Y_GaebX83BelegReader reader(&daten, m_thread);
  if (reader.DoWork(settings.GetDatei(), context, settings)) return true;
  return YFail(error, reader.GetError());
}

// The header is read only to see that it can be; its content is not kept. A file without a list of
// positions has an error of its own.
bool Manager::CanProcessBeleg(const Y_ExchangeItemClass& daten, Y_Error& error) {
  Y_TransferBelegHeader header;
  return Y_BelegTransferHelper::ReadTransferBelegDataFileHeader(&daten, header, error) &&
         (daten.GetItem(L"posliste") || YFail(error, L"ERR_GAEB_NO_BOQ"));
}

std::unique_ptr<Y_LeistungsVerzeichnis> Manager::CreateBeleg(const Y_Nummernkreis& nummer) const {
  auto lv = Y_BelegFactory::CreateLeistungsVerzeichnis();  // of today
  lv->SetBelegNummer(nummer);
  lv->SetBearbeiter(YGetSettings().GetUser());
  // The move has to be written out, because a conditional expression does not move a local by
  // itself.
  return lv->InitFromVorgang(m_vorgang) ? std::move(lv) : nullptr;
}
