/*
 * Builds the grouped price report, in which a position gets one row of its own and one row each
 * for its surcharges, attachments and accessories. The visit creates the price and the time of a
 * position once, and the rows are all cut from these two by price area. Areas charged with the
 * position are added to its own row, and the others go to the group rows. An area must therefore
 * be counted on one side only, or its amount would appear twice or not at all.
 */
#include "lumo/pricereports/YPosTabPreisJePosGruppiertReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/screen/YResource.h"

namespace {
using Reporter = Y_PosTabPreisJePosGruppiertReporter;
using enum Y_PreisBereich;
// The areas that go into the row of the position, for the amounts and for the time alike.
constexpr Y_PreisBereich s_verrechnete[] = {VerrechnetesZubehoer, VerrechneteZuschlaege, VerrechneteAnbauten};

// True for an entry that is priced on its own and also counts. It decides whether a group has
// content.
bool IsEinzeln(const IPosTabEntry* entry) {
  return Y_PositionsPreis::IsEinzeln(*entry) && Y_PositionsPreis::Counts(*entry);
}

bool HasEinzelneExtension(const IPositionEntry* position, bool anbau) {
  return position && std::ranges::any_of(*position->GetPosExtensionListe(), [&](const IPosTabEntry* extension) {
           return extension->IsAnbauEntry() == anbau && IsEinzeln(extension);
         });
}
}  // namespace

// What sets one group row apart from another. Vorhanden tells whether the position has entries for
// it, whatever their amounts.
struct Reporter::Gruppe {
  Y_PreisBereich Bereich;
  Y_LStringW Key;  // of its name
  bool Vorhanden;
  Y_LStringW NummernCss = L"value";
};

bool Reporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // An entry without a price is passed over as success. One with a price that is no position
  // becomes null in the cast, which the next method answers with false.
  return !(kind & MitPreis) || PositionDataToExchangeItem(dynamic_cast<IPositionEntry*>(&entry), GetPositionsListe());
}

bool Reporter::PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem*) {
  // The time is created only if there is a price, so testing the time below covers both, and a
  // null position as well.
  const auto preis = position ? CreatePositionsPreis(*position, Y_PosTabEntryPreis::MaterialLevel()) : nullptr;
  const auto zeit = preis ? CreateZeit(*position) : nullptr;
  if (!zeit) return false;
  const Quellen quellen{*position, *preis, *zeit};
  Item& row = GetPositionsListe()->AddNew<Item>(L"prep_pos");
  const bool ok = PosRowToExchangeItem(quellen, row);
  // The sublists have to exist before the three calls below, which add their rows to them.
  AddUnterListen(row);
  ZuschlaegeRowToExchangeItem(quellen, row);
  AnbautenRowToExchangeItem(quellen, row);
  ZubehoerRowToExchangeItem(quellen, row);
  return ok;
}

bool Reporter::PosRowToExchangeItem(const Quellen& quellen, Item& row) {
  // Adds the charged areas to the share of the article. With 100 for the article, 20 for
  // accessories, 5 for surcharges and nothing for attachments, the row shows 125 per piece.
  const auto betrag = [&](Y_PreisStufe stufe) {
    Y_Currency summe = Y_PreisLeiter::GetAnteil(quellen.Preis, stufe);
    for (const Y_PreisBereich bereich : s_verrechnete) summe += Y_PreisLeiter::GetAnteil(quellen.Preis, bereich, stufe);
    return summe;
  };
  Y_ArbeitsZeit zeit = quellen.Zeit.GetEinzelZeitAnteilArtikel();
  for (const Y_PreisBereich bereich : s_verrechnete) zeit = zeit + quellen.Zeit.GetEinzelZeitAnteil(bereich);
  Y_PreisZeilenWerte werte = Y_PreisZeilenWerte::JeStueck(betrag, zeit, quellen.Position.GetStueck());
  // The list price is shown if the price has one, or if the charged areas bring one in although
  // the article has none.
  werte.EinzelnMitListenPreis = werte.GesamtMitListenPreis =
      quellen.Preis.HasListenPreis() || !betrag(Y_PreisKomponente::ListenPreis).IsZero();

  KennungToExchangeItem(quellen.Position, row);
  TexteToExchangeItem(quellen.Position, row);
  AngabeToExchangeItem(L"menge", quellen.Position.GetStueck(), row);
  ValuesToExchangeItem(werte, row);
  // The row is complete by now, so a failure can come only from the header.
  return !m_settings.WithPosHeader() || PosHeaderToExchangeItem(&quellen.Position, &quellen.Preis, &row);
}

// ---- The groups

void Reporter::ZuschlaegeRowToExchangeItem(const Quellen& quellen, Item& position) const {
  GruppeToExchangeItem(quellen,
                       {AuszuweisendeZuschlaege, L"LUMO_ZUSCHLAEGE", HasAuszuweisendeZuschlaege(&quellen.Position)},
                       GetPosExtensionListe(&position)->AddNew<Item>(L"prep_posext"));
}

void Reporter::AnbautenRowToExchangeItem(const Quellen& quellen, Item& position) const {
  GruppeToExchangeItem(quellen,
                       {AuszuweisendeAnbauten, L"LUMO_EINZELANBAUTEN", HasAuszuweisendeAnbauten(&quellen.Position)},
                       GetPosExtensionListe(&position)->AddNew<Item>(L"prep_anbau"));
}

void Reporter::ZubehoerRowToExchangeItem(const Quellen& quellen, Item& position) const {
  Gruppe gruppe{AuszuweisendesZubehoer, L"LUMO_MENU_ZUBEHOER", HasAuszuweisendesZubehoer(&quellen.Position)};
  // Changes the style of the number cells alone, and only in the layout with a header.
  if (m_settings.WithPosHeader()) gruppe.NummernCss = L"value_bb";  // the last row of its table
  Item& row = GetSubPositionsListe(&position)->AddNew<Item>(L"prep_subpos");
  GruppeToExchangeItem(quellen, gruppe, row);
  AddFolgeZubehoerListe(row);
}

void Reporter::GruppeToExchangeItem(const Quellen& quellen, const Gruppe& gruppe, Item& row) const {
  // A group has no number, quantity or goods group, yet the cells are set to empty text so that
  // its row has the same columns as that of a position. The name of the group takes the place of
  // the article number.
  for (Text key : Y_String_Array{L"pos", L"lumo_lvnr"}) AngabeToExchangeItem(key, Y_LStringW(), row, gruppe.NummernCss);
  for (Text key : Y_String_Array{L"menge", L"kurzbezeichnung", L"warengruppe"})
    AngabeToExchangeItem(key, Y_LStringW(), row);
  AngabeToExchangeItem(L"nummer", YTextOf(gruppe.Key), row);
  AngabeToExchangeItem(L"lumo_zubdartsintern", false, row);

  // Amounts and time are those of one area for one piece, and the number of pieces comes from the
  // position.
  Y_PreisZeilenWerte werte = Y_PreisZeilenWerte::JeStueck(
      [&](Y_PreisStufe stufe) { return Y_PreisLeiter::GetAnteil(quellen.Preis, gruppe.Bereich, stufe); },
      quellen.Zeit.GetEinzelZeitAnteil(gruppe.Bereich), quellen.Position.GetStueck());
  werte.EinzelnMitListenPreis = werte.GesamtMitListenPreis = !werte.Einzeln(Y_PreisKomponente::ListenPreis).IsZero();
  // Decided by the entries and not by the amounts: a group whose entries come to 0.00 is not
  // empty.
  werte.Leer = !gruppe.Vorhanden;
  ValuesToExchangeItem(werte, row);
}

bool Reporter::HasAuszuweisendeZuschlaege(const IPositionEntry* position) {
  // False selects the extensions that are no attachments.
  return HasEinzelneExtension(position, false);
}
bool Reporter::HasAuszuweisendeAnbauten(const IPositionEntry* position) { return HasEinzelneExtension(position, true); }

bool Reporter::HasAuszuweisendesZubehoer(const IPositionEntry* position) {
  // Accessories that are sums are skipped together with what follows from them. Otherwise one
  // follow-up accessory priced on its own is enough, even if the accessory it belongs to is
  // charged with the position.
  return position && std::ranges::any_of(*position->GetZubehoerListe(), [](const IZubehoerEntry* zubehoer) {
           return !zubehoer->IsSummiertesZubehoer() &&
                  (IsEinzeln(zubehoer) || std::ranges::any_of(*zubehoer->GetFolgeZubehoerListe(), IsEinzeln));
         });
}
