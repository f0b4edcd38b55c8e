// What goes to the books, and the calculation of the quote as a workbook.
#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YErpDatenExportManager.h"
#include "platform/screen/YExcelWrapper.h"

// Used for the invoice and the credit note alike; the kind of document only shows in the printed
// title.
static void Buche(IBeleg& beleg, const std::filesystem::path& folder) {
  Y_BelegFibuDatenErsteller fibu(nullptr);
  Verlange(fibu.DoWork(&beleg, false, false), "Buchungsdaten erstellen", fibu.GetError());
  // Document number RE-5001 gives fibu-RE-5001.xml. A number may also hold a character that a file
  // name cannot, such as the slash in V-1/A1.
  const Y_LStringW name = Y_FileName::MakeCorrectFileName(L"fibu-" + beleg.GetBelegNummer() + L".xml");
  SchreibeXml(beleg.GetBelegArt().GetT(), *fibu.GetExchangeData(), folder / name.ToUtf8());
}

static void ExportiereKalkulation(IBeleg& beleg, const std::filesystem::path& folder) {
  Y_ErpDatenExportSettings settings;
  settings.SetSrcFileName(Datei(folder / "Kalkulation.xlsx"));
  settings.SetDestDirectory(Verzeichnis(folder));
  Y_Error error;
  Y_ExcelWrapper vorlage;  // this host has none of its own: an empty one
  // Connecting and closing leaves a workbook on disk for the manager to open as its template. It
  // has to be closed before DoWork reads it.
  Verlange(vorlage.Connect(settings.GetSrcFileName().GetFileName(), error) && vorlage.Close(error), "Vorlage", error);

  Y_ErpDatenExportManager manager(beleg.GetVorgang()->GetWorkSpace(), nullptr);
  Verlange(manager.DoWork(&beleg, settings), "Kalkulation exportieren", manager.GetError());
  // Only the template goes. The exported workbook has a longer name, with the document number in
  // it, and stays in the folder.
  std::filesystem::remove(folder / "Kalkulation.xlsx");
  Row(L"Kalkulation", L"Kalkulation Angebot " + beleg.GetBelegNummer() + L".xlsx");
}

void ShowBuecher(Buero& buero, const std::filesystem::path& folder) {
  Title(L"Buchhaltung und Kalkulation");
  Buche(buero.GetBeleg(Y_AtVKBelegArt::Rechnung()), folder);
  Buche(buero.GetBeleg(Y_AtVKBelegArt::Gutschrift()), folder);
  ExportiereKalkulation(buero.GetBeleg(Y_AtVKBelegArt::Angebot()), folder);
}
