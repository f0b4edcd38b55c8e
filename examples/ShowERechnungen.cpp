// The invoice of the story as the two countries want it. The host's share of the work is in host/ERechnung.cpp.
#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "host/ERechnung.h"
#include "platform/appfw/YAtVKBelegArt.h"

void ShowERechnungen(Buero& buero, const std::filesystem::path& folder) {
  Title(L"E-Rechnungen");
  IBeleg& rechnung = buero.GetBeleg(Y_AtVKBelegArt::Rechnung());
  const std::pair<Y_LStringW, Y_LStringW> formate[] = {{L"DEU", L"xrechnung.xml"}, {L"ITA", L"fatturapa.xml"}};
  for (const auto& [land, name] : formate) {
    Y_Error error;
    const auto root = ERechnung::Erstelle(rechnung, *buero.GetVorgang().GetWorkSpace(), {land}, error);
    Verlange(root && ERechnung::Schreibe(*root, Datei(folder / name.ToUtf8()), error), "E-Rechnung schreiben", error);
    Row(land, name);
  }
}
