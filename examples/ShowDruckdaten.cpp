// What the print templates of a host are given.
#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "platform/appfw/YAtVKBelegArt.h"

void ShowDruckdaten(Buero& buero, const std::filesystem::path& folder) {
  Title(L"Druckdaten");
  // GetBeleg gives one document for each kind, so of the two delivery notes in the story only one
  // is written.
  for (const auto& art : {Y_AtVKBelegArt::Angebot(), Y_AtVKBelegArt::Lieferschein(), Y_AtVKBelegArt::Rechnung()}) {
    IBeleg& beleg = buero.GetBeleg(art);
    // Made anew for each document, so that each file holds the data of that document alone.
    Y_BelegDruckDatenErsteller druck(buero.GetVorgang().GetWorkSpace(), nullptr);
    Verlange(druck.DoWork(&beleg, Y_LumoAnsicht::Gp(), {}, Y_AtLangtextExportFormat::String(),
                          Y_AtPictureExportFormat::Binaer()),
             "Druckdaten erstellen", druck.GetError());

    // The document number keeps the three files apart.
    const Y_LStringW name = Y_FileName::MakeCorrectFileName(L"druckdaten-" + beleg.GetBelegNummer() + L".xml");
    SchreibeXml(art.GetT(), druck.GetExchangeData(), folder / name.ToUtf8());
  }
}
