#pragma once
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

// The technique module of the example host: it builds a few windows and doors, behind the service gateway.
namespace Technik {
// "DK": by the table FENSTER of the article module, in euro up to a height of 1 m, 1.5 m and 2 m:
// 300, 380, 460 up to a width of 1 m; 400, 500, 600 up to 1.5 m. Larger ones have no price.
inline constexpr Y_ID Fenster{2001};
// These two are calculated: frame 10.00 a metre, glass 50.00 a square metre or panel 200.00, fittings 150.00 for the
// door; 15 minutes a metre of frame at the saw, 60 for fitting it at the site.
inline constexpr Y_ID Festfeld{2002}, Haustuer{2003};  // "FEST", "TUER"
// An attachment with a record of its own in the module: 100.00 a square metre, shown on its own line.
inline constexpr Y_ID Rollladen{2101};            // "ROLL"
inline constexpr int Saege = 10, Baustelle = 90;  // workplaces, at 48.00 and 52.00 an hour

struct Entwurf {
  Y_ID typ = Fenster;
  double breite = 1000, hoehe = 1000;  // mm. All weigh 30 kg a square metre, the shutter 5.
  bool farbig = false;                 // the surcharge "FARBE", offset: 50.00, and 20.00 for the shutter
  bool mitRollladen = false;
};
struct Aenderung {  // null: stays
  X_Double breite = {}, hoehe = {};
  X_Bool farbig = {}, mitRollladen = {};
};

void Register();  // as the module "inputsvc"
std::unique_ptr<IForeignServiceProvider> CreateModul();
bool Save(Y_Error& error);  // its workplaces, its words and its text form, after Stammdaten::Save

// What a construction is filled from when the user has finished drawing it; null: no such type.
std::unique_ptr<Y_ExchangeItemClass> CreateDaten(const Entwurf& entwurf, int stueck = 1);

// A technical article: Artikel::Rollladen, a shutter without a window, 100.00 a square metre. The article module knows
// the article, this one its measures and its price; so the first asks the second when a line is renewed.
std::unique_ptr<Y_ExchangeItemClass> CreateArtikelDaten(double breite, double hoehe);
Y_ArchiveRef CreateArtikelTechnik(double breite, double hoehe);  // for Y_PosTabAuswertungsAktualisierer
bool ErgaenzeArtikel(Y_ExchangeItemClass& artikel, const Y_ExchangeItemClass& anfrage, Y_Error& error);

Y_ArchiveRef CreateSkript(const Aenderung& aenderung);  // for the editor of technical data, and for variants
}  // namespace Technik
