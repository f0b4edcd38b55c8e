// A shutter and a sill: ordered, measured anew at the site, and paid for in two steps.
#include "Buero.h"
#include "Print.h"
#include "Show.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YSchlussRechnung.h"

void ShowAbschlaege(Buero& buero) {
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-2002");
  IPositionEntry& rollladen = buero.AddRollladen(auftrag, 1000, 1000, 2);     // 100.00 a square metre
  IPositionEntry& bank = buero.AddArtikel(auftrag, Artikel::Fensterbank, 2);  // 24.00 a metre
  buero.Miss(rollladen, {.breite = 1500, .hoehe = 1200});
  buero.Miss(bank, {.breite = 1500});
  buero.Speichere();
  PrintBeleg(auftrag);

  auto& abschlag = buero.Neu<Y_AbschlagsZahlung>(L"AZ-7001", &auftrag);
  buero.SetzeFort(abschlag);
  Verlange(Belegkette::FordereProzent(abschlag, 30), "30 % fordern");
  buero.Speichere();

  auto& schlussrechnung = buero.Neu<Y_SchlussRechnung>(L"SR-7002", &auftrag);
  buero.Uebernimm(schlussrechnung, auftrag);
  buero.Speichere();
  PrintBeleg(schlussrechnung);
}
