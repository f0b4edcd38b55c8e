// Ten windows from the quote to the credit note.
#include "Buero.h"
#include "Print.h"
#include "Show.h"
#include "host/Artikel.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"

// Relies on the window being the first line of the document. That holds because BieteAn adds the
// white window before anything else and the order takes its lines from that quote.
static IPositionEntry& Fenster(const IBeleg& beleg) { return *beleg.GetPositionsDaten()->pElement(0); }

// Offers ten white windows and, as an alternative, ten coloured ones with a lockable handle. The
// totals are updated once, after the last line and its accessories are in.
static Y_Angebot& BieteAn(Buero& buero) {
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1001");
  IPositionEntry& weiss = buero.AddFenster(angebot, {.breite = 1200, .hoehe = 1400}, 10);
  buero.AddZubehoer(weiss, Artikel::Griff);
  buero.AddZubehoer(weiss, Artikel::Fensterbank);
  IPositionEntry& farbig = buero.AddFenster(angebot, {.breite = 1200, .hoehe = 1400, .farbig = true}, 10);
  buero.AddZubehoer(farbig, Artikel::Schlossgriff);
  Verlange(farbig.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()), "Alternative anbieten");
  buero.Aktualisiere(angebot);
  return angebot;
}

void ShowZehnFenster(Buero& buero) {
  auto& angebot = BieteAn(buero);
  buero.Speichere();
  PrintBeleg(angebot);

  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-2001");
  // The order is filled before the quote is closed, while the lines of the quote are still open.
  buero.Uebernimm(auftrag, angebot);
  Verlange(angebot.SetStateAfterAbSchluss(), "Angebot abschließen");  // the alternative is discarded
  // The production order follows from the customer's order and takes all its lines.
  buero.Uebernimm(buero.Neu<Y_BetriebsAuftrag>(L"BA-3001", &auftrag), auftrag);
  buero.Speichere();
  Title(L"Der Kunde bestellt die weißen Fenster: Auftrag " + auftrag.GetBelegNummer());
  Row(L"Angebot", angebot.GetUebernahmeStatus().GetT());
  Row(L"Fertigung", auftrag.GetBAStatus().GetT());

  Title(L"Erst werden sechs geliefert, dann vier");
  auto& sechs = buero.Neu<Y_Lieferschein>(L"LS-4001", &auftrag);
  // Ten pieces can be delivered, and First(6) picks six of them, which leaves four open in the
  // order.
  buero.Uebernimm(sechs, Fenster(auftrag), Fenster(auftrag).GetLieferbareStk().First(6));
  Row(L"Auftrag nach " + sechs.GetBelegNummer(), auftrag.GetLieferStatus().GetT());
  auto& vier = buero.Neu<Y_Lieferschein>(L"LS-4002", &auftrag);
  // Takes over the whole order, yet only the four remaining windows arrive, since six are already
  // on the first delivery note.
  buero.Uebernimm(vier, auftrag);
  buero.Speichere();
  Row(L"Auftrag nach " + vier.GetBelegNummer(), auftrag.GetLieferStatus().GetT());

  auto& rechnung = buero.Neu<Y_Rechnung>(L"RE-5001");
  buero.Uebernimm(rechnung, sechs);
  // The invoice collects both delivery notes: 6 + 4 = 10 windows.
  buero.Uebernimm(rechnung, vier);
  buero.Speichere();
  PrintBeleg(rechnung);

  auto& gutschrift = buero.Neu<Y_Gutschrift>(L"GS-6001", &rechnung);
  // Credits one window of the ten invoiced, so the invoice ends up credited only in part.
  buero.Uebernimm(gutschrift, Fenster(rechnung), Fenster(rechnung).GetGutschreibbareStk().First(1));
  buero.Speichere();
  PrintBeleg(gutschrift);

  Title(L"Stand am Ende");
  Row(L"Auftrag", auftrag.GetUebernahmeStatus().GetT());
  Row(L"Rechnung", rechnung.GetGutschriftsStatus().GetT());
}
