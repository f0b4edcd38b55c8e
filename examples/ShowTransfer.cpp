// An inquiry goes out as a transfer file. The example has only one company, so this one also plays the receiver.
#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "lumo/documents/YAusgehendeAnfrage.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/transfer/YTransferBelegExportManager.h"
#include "lumo/transfer/YTransferBelegImportManager.h"
#include "platform/calc/YTransferBelegSettings.h"

void ShowTransfer(Buero& buero, const std::filesystem::path& folder) {
  Title(L"Transfer: eine Anfrage an den Lieferanten, zu Einkaufspreisen");
  Y_VkVorgang& vorgang = buero.GetVorgang();
  IBeleg& angebot = buero.GetBeleg(Y_AtVKBelegArt::Angebot());
  // The quote is named as the document this inquiry follows from; its lines only arrive with
  // Uebernimm below.
  auto& anfrage = buero.Neu<Y_AusgehendeAnfrage>(L"V-1/A1", &angebot);
  buero.Uebernimm(anfrage, angebot);
  // Has to be set before the export, which writes the inquiry as it stands at that moment.
  anfrage.SetTransferNummer(Y_LStringW(L"K-200"));  // the sender's customer number at the receiver

  Y_TransferBelegExportSettings ausgang;
  ausgang.SetDestDirectory(Verzeichnis(folder));
  Y_TransferBelegExportManager sender(vorgang.GetWorkSpace(), nullptr);
  Verlange(sender.DoWork(&anfrage, ausgang), "Anfrage senden", sender.GetError());
  // Only the folder was set above. The full name is known after DoWork has filled it in, and the
  // import below reads the same file.
  Row(L"Gesendet", ausgang.GetDestFileName().GetName() + ausgang.GetDestFileName().GetExtenstion());

  Y_TransferBelegImportSettings eingang;
  eingang.SetDatei(ausgang.GetDestFileName());
  Y_TransferBelegImportManager empfaenger(&vorgang, vorgang.GetWorkSpace(), nullptr);
  // The importer hands the new document over to this function, which prints it and drops it at the
  // end. It is not inserted into vorgang here.
  std::unique_ptr<Y_InTransferBeleg> empfangen;
  Verlange(empfaenger.DoWork(empfangen, eingang), "Anfrage empfangen", empfaenger.GetError());
  PrintBeleg(*empfangen);
}
