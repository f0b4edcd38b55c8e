/*
 * Holds the lines of a price calculation as one constant table and hands out parts of it. The
 * order of the rows matters: the header cuts the first 20 by position into nine material prices,
 * nine overheads and two wage lines, and GetAb returns everything from a given row down. A row put
 * in among those 20 shifts the slices, so s_gruppen and the slices have to change with it. Rates
 * are not stored; a row only has a function that reads its rate from the schema it is given.
 */
#include "lumo/reports/YKalkStufen.h"

#include "platform/core/YContains.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YKalkSchema.h"

namespace {
using K = Y_PreisKomponente;
using S = Y_KalkStufe;

// The getter is a template argument, so each instance is a plain function that fits the pointer
// GetSatz. A pointer to a member function could not be stored there.
template <auto Getter>
double Gemeinkosten(const Y_KalkSchema& schema) {
  return (schema.*Getter)();
}
// Like Gemeinkosten, but the getter belongs to the list of surcharges that the schema hands out.
template <auto Getter>
double Zuschlaege(const Y_KalkSchema& schema) {
  return (schema.GetConstKalkZuschlagIterator().*Getter)();
}

// clang-format off
// The keys are spelled as the texts have them.
constexpr S s_stufen[] = {
  {L"MATSUMME_HOLZ",         K::HolzMaterialPreis},
  {L"MATSUMME_PROFIL",       K::ProfilMaterialPreis},
  {L"MATSUMME_ANSTRICH",     K::AnstrichMaterialPreis},
  {L"MATSUMME_GLAS",         K::GlasMaterialPreis},
  {L"MATSUMME_FUELLUNG",     K::FuellungMaterialPreis},
  {L"MATSUMME_BESCHLAG",     K::BeschlagMaterialPreis},
  {L"MATSUMME_BESCHICHTUNG", K::BeschichtungMaterialPreis},
  {L"MATSUMME_ZUBEHOER",     K::ArtikelMaterialPreis},
  {L"MATSUMME_ZUSATZTEILE",  K::ZusatzTeileMaterialPreis},

  {L"MATGMKSUMME_HOLZ",         K::HolzMaterialGMKosten,         S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagHolz>},
  {L"MATGMKSUMME_PROFIL",       K::ProfilMaterialGMKosten,       S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagProfile>},
  {L"MATGMKSUMME_ANSTRICH",     K::AnstrichMaterialGMKosten,     S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagAnstrich>},
  {L"MATGMKSUMME_GLAS",         K::GlasMaterialGMKosten,         S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagGlas>},
  {L"MATGMKSUMME_FUELLUNG",     K::FuellungMaterialGMKosten,     S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagFuellung>},
  {L"MATGMKSUMME_BESCHLAG",     K::BeschlagMaterialGMKosten,     S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagBeschlag>},
  {L"MATGMKSUMME_BESCHICHTUNG", K::BeschichtungMaterialGMKosten, S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagBeschichtung>},
  {L"MATGMKSUMME_ZUBEHOER",     K::ArtikelMaterialGMKosten,      S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagArtikel>},
  {L"MATGMKSUMME_ZUSATZTEILE",  K::ZusatzTeileMaterialGMKosten,  S::Ohne, 0, Gemeinkosten<&Y_KalkSchema::GetMaterialGMKZuschlagZubHolz>},

  {L"STOCKSVC_LOHNKOSTEN",       K::LohnKosten},
  {L"STOCKSVC_FERTIKUNGSGMK",    K::FertigungsGMKosten},
  {L"MATSUMME_GESAMT",           K::MaterialPreis,          S::Summe,  S::MitNull},
  {L"MATGMKSUMME_GESAMT",        K::MaterialGMKosten,       S::Summe,  S::MitNull},
  {L"STOCKSVC_FERTIGUNGSKOSTEN", K::FertigungsKosten,       S::Summe},
  {L"STOCKSVC_HERSTELLKOSTEN",   K::HerstellKosten,         S::Gleich, S::MitNull | S::Ergebnis},
  {L"HERSTELLZUSCHAG_P1",        K::HerstellKostenZuschlag, S::Plus,   0, Zuschlaege<&Y_KalkZuschlagListe::GetSummeHerstellKostenZuschlag>},
  {L"STOCKSVC_SELBSTKOSTEN",     K::SelbstKosten,           S::Gleich, S::MitNull},
  {L"SELBSTZUSCHLAG_P1",         K::SelbstKostenZuschlag,   S::Plus,   0, Zuschlaege<&Y_KalkZuschlagListe::GetSummeSelbstKostenZuschlag>},
  {L"VKZUSCHLAG_P1",             K::VerkaufsZuschlag,       S::Plus,   0, Zuschlaege<&Y_KalkZuschlagListe::GetSummeVerkaufsPreisZuschlag>},
  {L"STOCKSVC_VERKAUFSPREIS",    K::VerkaufsPreis,          S::Gleich, S::MitNull},
  {L"FORMELKORREKTUR",           K::FormelKorrektur,        S::Plus},
  {L"BASISPREIS",                K::BasisPreis,             S::Gleich},
  {L"KORREKTUR_INTERN",          K::Korrektur,              S::Plus},
  {L"LUMO_ARTIKELGRUNDPREIS",    K::GrundPreis,             S::Gleich, S::MitNull | S::Ergebnis},
  {L"LUMO_RABATT_EXTERN",        K::Rabatt,                 S::Minus},
  {L"LUMO_ARTIKELPREIS",         std::nullopt,              S::Gleich, S::MitNull | S::Ergebnis},
};
// clang-format on
}  // namespace

// The span points into a static table, so it stays valid and callers need no copy.
std::span<const Y_KalkStufe> Y_KalkStufe::GetAlle() { return s_stufen; }

// From GrundPreis on, this gives three rows: GrundPreis, Rabatt and the article price. An empty
// component finds the last row, the only one without a component. One that has no row, such as
// Montage, gives an empty span, so Get, which takes the front, may only be asked for components in
// the table.
std::span<const Y_KalkStufe> Y_KalkStufe::GetAb(Betrag komponente) {
  return {std::ranges::find(s_stufen, komponente, &S::Komponente), std::end(s_stufen)};
}

// Lists what may be shown, not what must be hidden: a component missing from s_offen counts as
// revealing, and so does a newly added one until it is entered here. HerstellKosten gives true,
// VerkaufsPreis false.
bool Y_KalkStufe::RevealsEinkauf(Betrag betrag) {
  static constexpr K s_offen[] = {
      K::LohnKosten, K::FertigungsGMKosten, K::FertigungsKosten, K::VerkaufsPreis, K::FormelKorrektur,
      K::BasisPreis, K::Korrektur,          K::GrundPreis,       K::Rabatt,        K::Montage};
  // No component means the article price itself, which reveals nothing. The test must come first,
  // as an empty optional may not be dereferenced.
  return betrag && !YContains(s_offen, *betrag);
}

Y_LStringW Y_KalkStufe::GetZeichenText() const {
  // The keys follow the order of AT_Zeichen from Plus on, so a new sign needs its key at the same
  // place.
  static constexpr Y_LStringW s_keys[] = {L"LUMO_REPORT_PIC_PLUS", L"LUMO_REPORT_PIC_MINUS", L"LUMO_REPORT_PIC_SUMME",
                                          L"LUMO_REPORT_PIC_ISTGLEICH"};
  // Gleich - Plus is 3 and picks the last key. Ohne would give -1, which is why it is answered
  // before the array is read.
  return Zeichen == Ohne ? Y_LStringW() : YTextOf(s_keys[Zeichen - Plus]);
}
