#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"
#include "platform/trade/YEinheitId.h"

// The usual master data of a small window maker, for the example host and for tests.
namespace Stammdaten {
using namespace Y_EinheitId;                   // Stueck, Meter ...
inline constexpr Y_ID Euro{101}, Dollar{102};  // 1 EUR = 1.0837 USD
inline constexpr Y_ID Mwst19{201}, Mwst7{202};
inline constexpr Y_ID KalkSchema{301}, PreisDBSchema{302};
inline constexpr Y_ID RabattSchema{401}, RabattArtikel{402}, RabattGruppe{403};  // 15 % and 10 % discount
inline constexpr Y_ID KundenRabatt{411}, Montage{412}, Spedition{413};
inline constexpr Y_ID Zahlung{501};                              // 14 days 2 %, 30 days net
inline constexpr Y_ID Zuschnitt{601}, Montagetrupp{602};         // cost centres, in the works and at the site
inline constexpr Y_ID Fenster{611}, Tueren{612}, Zubehoer{613};  // goods groups
inline constexpr Y_ID ErloesInland{621}, Verwaltung{622};        // a revenue account, an accounting cost centre
inline constexpr Y_ID Sueden{631};                               // a sales area
inline constexpr Y_ID Deutschland{701}, Oesterreich{702}, Deutsch{711}, Englisch{712};
inline constexpr Y_ID Inland{721};   // a regional scheme: euro, German, 1.234,50
inline constexpr Y_ID Mandant{801};  // works Monday to Friday
inline constexpr Y_ID PosTexte{10201}, BelegTexte{10202}, Rechnungen{10210}, Datengeber{10220};  // fixed in the system
inline constexpr Y_ID Angebote{811};  // a number range, as Rechnungen

bool Save(Y_Error& error);        // into the database of the master-data servers
Y_MWSTSystem CreateMWSTSystem();  // 19 % as default, and 7 %
// A form of the text schema PosTexte, with a paragraph for each mark. Those of articles and accessories are there.
bool SavePosTextFormular(const Y_LStringW& key, const Y_String_Array& marken, Y_Error& error);
}  // namespace Stammdaten
