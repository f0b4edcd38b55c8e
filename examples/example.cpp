// A small host program: what a newcomer runs first. It starts the library with the master data of a small window maker,
// takes ten windows from the quote to the credit note, and writes what comes of them into a folder.
#include <iostream>

#include "Buero.h"
#include "Dateien.h"
#include "Host.h"
#include "Show.h"
#include "host/Partner.h"

static void Run(const std::filesystem::path& folder) {
  const std::filesystem::path database = folder / "lumo-example.db";
  std::filesystem::create_directories(folder);
  std::filesystem::remove(database);  // the story begins anew

  Host host;
  Y_Error error;
  Verlange(host.Start(Datei(database), error), "Starten", error);
  Buero buero(host.GetWorkSpace(), Partner::Hofmann, L"V-1", L"Wohnhaus Lindenstraße 4");
  ShowZehnFenster(buero);
  ShowDruckdaten(buero, folder);
  ShowBerichte(buero, folder);
  ShowBuecher(buero, folder);
  ShowTransfer(buero, folder);
  ShowFremdsysteme(buero, folder);
  ShowERechnungen(buero, folder);
  ShowAusschreibung(buero, folder);
  ShowAbschlaege(buero);
}

int main(int argc, char** argv) {
  try {
    const std::filesystem::path folder = argc > 1 ? argv[1] : std::filesystem::temp_directory_path() / "lumo-example";
    Run(folder);
    std::cout << "\nDie Datenbank und alle Dateien stehen in " << folder.string() << '\n';
  } catch (const std::exception& failure) {
    std::cerr << "Gescheitert: " << failure.what() << '\n';
    return 1;
  }
}
