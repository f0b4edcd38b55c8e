#pragma once
#include "lumo/fwd.h"
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"

// The article module of the example host: a small catalogue behind the service gateway.
namespace Artikel {
// Sales prices in euro. As an accessory an article brings the quantity formula named here.
inline constexpr Y_ID Griff{1001};           // "GRIFF": 12.50 a piece, 1; in Stammdaten::RabattGruppe
inline constexpr Y_ID Schlossgriff{1002};    // "GRIFF-S": 34.90 a piece, 1; parts list: 2 screws, 1 rose, both offset
inline constexpr Y_ID Schraube{1003};        // "SCHRAUBE": 0.15 a piece
inline constexpr Y_ID Rosette{1004};         // "ROSETTE": 2.40 a piece
inline constexpr Y_ID Fensterbank{1005};     // "BANK": 24.00 a metre, the width; as a position count by width
inline constexpr Y_ID Abdichtung{1006};      // "FUGE": 4.50 a metre, the perimeter; work at the site
inline constexpr Y_ID Insektenschutz{1007};  // "GITTER": by a table, 80 up to 1 x 1 m, 110, 120, 160 up to 2 x 2 m
inline constexpr Y_ID Sonderteil{1008};      // "SONDER": the template of free articles, 50.00 a piece
inline constexpr Y_ID Rollladen{1009};       // "ROLLO": a technical article, see Technik::CreateArtikelDaten

void Register();  // as the module "stocksvc"
std::unique_ptr<IForeignServiceProvider> CreateModul();

// The master data of an article, as every kind of entry is filled from them; null: no such article.
std::unique_ptr<Y_ExchangeItemClass> CreateDaten(const Y_ID& kid);

// Measures a line anew, as its screen does; null: stays. The table and the document are then updated. A construction
// and a technical article are drawn anew instead: see Y_PosTabAuswertungsAktualisierer. False: nothing has changed.
struct Masse {
  X_Double anzahl = {}, breite = {}, hoehe = {}, tiefe = {};
};
bool SetzeMasse(IPositionEntry& position, const Masse& masse);

// For the technique module, whose price tables are kept here
inline constexpr Y_LStringW FensterAusfuehrung = L"WEISS";
Y_PreisTabelle CreateFensterTabelle();
void AddMass(Y_ExchangeItemClass& daten, const Y_LStringW& klasse, const Y_LStringW& name, const Y_ID& einheit,
             const Y_LStringW& formel = {});
}  // namespace Artikel
