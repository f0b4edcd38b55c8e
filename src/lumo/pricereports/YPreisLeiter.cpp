#include "lumo/pricereports/YPreisLeiter.h"

#include <numeric>

#include "lumo/positionprice/YPositionsPreis.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YKalkSchema.h"

namespace {
using enum Y_PreisKomponente;
using enum Y_PreisLeiter::AT_Zeichen;
using S = Y_Sprosse;

struct Sprosse {
  Y_LStringW key;
  Y_PreisLeiter::AT_Zeichen zeichen;
  Y_PreisStufe ganz = {}, montage = {};  // without the latter it follows from the others
};

// clang-format off
constexpr Sprosse s_sprossen[] = {  // by Y_Sprosse
    {L"MATSUMME_HOLZ",             Ohne,      HolzMaterialPreis,            HolzMontageMaterialPreis},
    {L"MATSUMME_PROFIL",           Ohne,      ProfilMaterialPreis,          ProfilMontageMaterialPreis},
    {L"MATSUMME_ANSTRICH",         Ohne,      AnstrichMaterialPreis,        AnstrichMontageMaterialPreis},
    {L"MATSUMME_GLAS",             Ohne,      GlasMaterialPreis,            GlasMontageMaterialPreis},
    {L"MATSUMME_FUELLUNG",         Ohne,      FuellungMaterialPreis,        FuellungMontageMaterialPreis},
    {L"MATSUMME_BESCHLAG",         Ohne,      BeschlagMaterialPreis,        BeschlagMontageMaterialPreis},
    {L"MATSUMME_BESCHICHTUNG",     Ohne,      BeschichtungMaterialPreis,    BeschichtungMontageMaterialPreis},
    {L"MATSUMME_ZUBEHOER",         Ohne,      ArtikelMaterialPreis,         ArtikelMontageMaterialPreis},
    {L"MATSUMME_ZUSATZTEILE",      Ohne,      ZusatzTeileMaterialPreis,     ZusatzTeileMontageMaterialPreis},
    {L"MATGMKSUMME_HOLZ",          Ohne,      HolzMaterialGMKosten,         HolzMontageMaterialGMKosten},
    {L"MATGMKSUMME_PROFIL",        Ohne,      ProfilMaterialGMKosten,       ProfilMontageMaterialGMKosten},
    {L"MATGMKSUMME_ANSTRICH",      Ohne,      AnstrichMaterialGMKosten,     AnstrichMontageMaterialGMKosten},
    {L"MATGMKSUMME_GLAS",          Ohne,      GlasMaterialGMKosten,         GlasMontageMaterialGMKosten},
    {L"MATGMKSUMME_FUELLUNG",      Ohne,      FuellungMaterialGMKosten,     FuellungMontageMaterialGMKosten},
    {L"MATGMKSUMME_BESCHLAG",      Ohne,      BeschlagMaterialGMKosten,     BeschlagMontageMaterialGMKosten},
    {L"MATGMKSUMME_BESCHICHTUNG",  Ohne,      BeschichtungMaterialGMKosten, BeschichtungMontageMaterialGMKosten},
    {L"MATGMKSUMME_ZUBEHOER",      Ohne,      ArtikelMaterialGMKosten,      ArtikelMontageMaterialGMKosten},
    {L"MATGMKSUMME_ZUSATZTEILE",   Ohne,      ZusatzTeileMaterialGMKosten,  ZusatzTeileMontageMaterialGMKosten},
    {L"STOCKSVC_LOHNKOSTEN",       Ohne,      LohnKosten,                   MontageLohnKosten},
    {L"STOCKSVC_FERTIKUNGSGMK",    Ohne,      FertigungsGMKosten,           MontageFertigungsGMKosten},
    {L"MATSUMME_GESAMT",           Plus},
    {L"MATGMKSUMME_GESAMT",        Plus},
    {L"STOCKSVC_FERTIGUNGSKOSTEN", Plus},
    {L"HANDKORREKTUR",             Plus},
    {L"STOCKSVC_HERSTELLKOSTEN",   IstGleich, HerstellKosten,               MontageHerstellKosten},
    {L"STOCKSVC_HERSTELLZUSCHAG",  Plus,      HerstellKostenZuschlag,       MontageHerstellKostenZuschlag},
    {L"STOCKSVC_SELBSTKOSTEN",     IstGleich, SelbstKosten,                 MontageSelbstKosten},
    {L"STOCKSVC_SELBSTZUSCHLAG",   Plus,      SelbstKostenZuschlag,         MontageSelbstKostenZuschlag},
    {L"VERKAUFSKOSTEN",            IstGleich, VerkaufsKosten,               MontageVerkaufsKosten},
    {L"STOCKSVC_VKZUSCHLAG",       Plus,      VerkaufsZuschlag,             MontageVerkaufsZuschlag},
    {L"STOCKSVC_VERKAUFSPREIS",    IstGleich, VerkaufsPreis,                MontageVerkaufsPreis},
    {L"FORMELKORREKTUR",           Plus,      FormelKorrektur,              MontageFormelKorrektur},
    {L"BASISPREIS",                IstGleich, BasisPreis,                   MontageBasisPreis},
    {L"KORREKTUR_INTERN",          Plus,      Korrektur,                    MontageKorrektur},
    {L"LUMO_ARTIKELGRUNDPREIS",    IstGleich, GrundPreis,                   MontageGrundPreis},
    {L"LUMO_RABATT_EXTERN",        Minus,     Rabatt,                       MontageRabatt},
    {L"LUMO_ARTIKELPREIS",         IstGleich, y_derPreis,                   Montage},
};
// clang-format on
static_assert(std::size(s_sprossen) == std::size_t(S::ArtikelPreis) + 1);

constexpr double (Y_KalkSchema::*s_gmkSaetze[])() const = {
    &Y_KalkSchema::GetMaterialGMKZuschlagHolz,         &Y_KalkSchema::GetMaterialGMKZuschlagProfile,
    &Y_KalkSchema::GetMaterialGMKZuschlagAnstrich,     &Y_KalkSchema::GetMaterialGMKZuschlagGlas,
    &Y_KalkSchema::GetMaterialGMKZuschlagFuellung,     &Y_KalkSchema::GetMaterialGMKZuschlagBeschlag,
    &Y_KalkSchema::GetMaterialGMKZuschlagBeschichtung, &Y_KalkSchema::GetMaterialGMKZuschlagArtikel,
    &Y_KalkSchema::GetMaterialGMKZuschlagZubHolz};
}  // namespace

Y_LStringW Y_PreisLeiter::GetZeichenText(AT_Zeichen zeichen) {
  static constexpr Y_LStringW keys[] = {
      {}, L"LUMO_REPORT_PIC_PLUS", L"LUMO_REPORT_PIC_MINUS", L"LUMO_REPORT_PIC_SUMME", L"LUMO_REPORT_PIC_ISTGLEICH"};
  return YGetResource()->GetText(keys[zeichen]);
}

std::vector<Y_Sprosse> Y_PreisLeiter::GetSprossen(S von, S bis) {
  std::vector<S> sprossen;
  for (int sprosse = int(von); sprosse <= int(bis); ++sprosse) sprossen.push_back(S(sprosse));
  return sprossen;
}

Y_LStringW Y_PreisLeiter::GetKey(S sprosse) { return s_sprossen[int(sprosse)].key; }
Y_PreisLeiter::AT_Zeichen Y_PreisLeiter::GetZeichen(S sprosse) { return s_sprossen[int(sprosse)].zeichen; }
bool Y_PreisLeiter::IsEinkauf(S sprosse) {
  return sprosse <= S::GmkZusatzTeile || sprosse == S::Material || sprosse == S::MaterialGmk;
}

std::optional<double> Y_PreisLeiter::GetGmkSatz(S sprosse, const Y_KalkSchema& schema) {
  if (sprosse < S::GmkHolz || sprosse > S::GmkZusatzTeile) return {};
  return (schema.*s_gmkSaetze[int(sprosse) - int(S::GmkHolz)])();
}

// ---- Amounts

Y_Currency Y_PreisLeiter::GetAnteil(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe) {
  return stufe ? preis.GetEpAnteilArtikel(*stufe) : preis.GetEpAnteilArtikel();
}

Y_Currency Y_PreisLeiter::GetAnteil(const Y_PositionsPreis& preis, Y_PreisBereich bereich, Y_PreisStufe stufe) {
  return stufe ? preis.GetEpAnteil(*stufe, bereich) : preis.GetEpAnteil(bereich);
}

template <class Quelle>
void Y_PreisLeiter::AddAlle(Quelle quelle, int stueck, Y_KostenAnteil anteil) {
  for (std::size_t i = 0; i < m_betraege.size(); ++i)
    if (const Sprosse& sprosse = s_sprossen[i]; sprosse.montage)
      m_betraege[i] += quelle(anteil == Y_KostenAnteil::Montage ? sprosse.montage : sprosse.ganz) * stueck;
}

void Y_PreisLeiter::AddArtikel(const Y_PosTabEntryPreis& preis, int stueck, Y_KostenAnteil anteil) {
  AddAlle([&](Y_PreisStufe stufe) { return GetAnteil(preis, stufe); }, stueck, anteil);
}

void Y_PreisLeiter::Add(const Y_PositionsPreis& preis, Y_PreisBereich bereich, int stueck, Y_KostenAnteil anteil) {
  AddAlle([&](Y_PreisStufe stufe) { return GetAnteil(preis, bereich, stufe); }, stueck, anteil);
}

Y_PreisLeiter& Y_PreisLeiter::operator+=(const Y_PreisLeiter& other) {
  for (std::size_t i = 0; i < m_betraege.size(); ++i) m_betraege[i] += other.m_betraege[i];
  return *this;
}

Y_Currency Y_PreisLeiter::GetSumme(S von, S bis) const {
  return std::accumulate(m_betraege.begin() + int(von), m_betraege.begin() + int(bis) + 1, Y_Currency());
}

Y_Currency Y_PreisLeiter::operator[](S sprosse) const {
  switch (sprosse) {
    case S::Material: return GetSumme(S::Holz, S::ZusatzTeile);
    case S::MaterialGmk: return GetSumme(S::GmkHolz, S::GmkZusatzTeile);
    case S::FertigungsKosten: return GetSumme(S::Lohn, S::FertigungsGmk);
    case S::HandKorrektur: return (*this)[S::HerstellKosten] - GetSumme(S::Holz, S::FertigungsGmk);
    default: return m_betraege[std::size_t(sprosse)];
  }
}
