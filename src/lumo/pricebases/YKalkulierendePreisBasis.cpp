/*
 * Runs the chain from purchase costs to sales price for two shares, the article and its
 * installation. Prices, labour and overheads are put into m_anteile, the rates are common to both,
 * and KalkuliereArtikelPreis feeds the calculator of each share, from which the getters read. They
 * answer for the old costs until it has run again, so Init and SetEinkauf end with a calculation.
 * With m_fremdKalkSchema the sales price is an input; otherwise it results from the surcharges.
 */
#include "lumo/pricebases/YKalkulierendePreisBasis.h"

#include <numeric>

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/YMaterialGruppen.h"
#include "lumo/production/YArtikelZeit.h"
#include "lumo/settlement/YZielwertController.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"

using K = Y_Kosten;

// ApplyKalkSchema also finds the error of an earlier scheme by this key, so adding and removing
// must use the same one.
constexpr Y_LStringW s_ohnePreis = L"ERF_ERR_KALKSCHEMA_OHNE_PREIS";

Y_KalkulierendePreisBasis::Y_KalkulierendePreisBasis(Art art, Material material, const Y_Waehrung* waehrung)
    : Y_PreisBasis(art, material, waehrung), m_anteile{Anteil(waehrung), Anteil(waehrung)} {}

// ---- Calculation

static double SumUp(const Y_Real_Array<>& saetze) { return std::accumulate(saetze.begin(), saetze.end(), 0.0); }

// Both shares are calculated even if the first fails, as &= evaluates its right side in any case.
// The result is true only if both succeed.
bool Y_KalkulierendePreisBasis::KalkuliereArtikelPreis() {
  bool kalkuliert = true;
  Y_Currency vkPreis = m_vk;
  for (Anteil& anteil : m_anteile) {
    const auto kalkuliereBis = [&](const auto& verkauf) {  // a sales price, or surcharges
      return anteil.rechner.KalkuliereArtikelPreis(
          anteil.gemeinKosten, m_kalkAufRohMaterial, m_verschnittSatz, anteil.lohn, anteil.fertigungsGMK,
          SumUp(m_herstellSaetze), SumUp(m_selbstKostenSaetze), verkauf, m_fixAnteilMGK, m_fixAnteilLohn,
          m_fixAnteilFGK, m_fixAnteilHSK, Y_ArbeitsZeit(anteil.minuten));
    };
    kalkuliert &= m_fremdKalkSchema ? kalkuliereBis(vkPreis) : kalkuliereBis(m_verkaufsSaetze);
    vkPreis = {};  // none of a given one is for the installation
  }
  return kalkuliert;
}

void Y_KalkulierendePreisBasis::Init(const Y_AtZubehoerPreisDarst& darstellung, double verschnittSatz,
                                     const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema) {
  m_preisDarst = darstellung;
  m_verschnittSatz = verschnittSatz;
  // Comes last because it calculates and needs the waste rate.
  ApplyKalkSchema(zeit, schema);
}
// Labour and production overheads arrive as amounts and go to the article share alone; the given
// sales price is kept in m_vk, from where the chain takes it.
void Y_KalkulierendePreisBasis::InitFremd(const Y_AtZubehoerPreisDarst& darstellung, double verschnittSatz,
                                          const Y_FremdSystemPreise& preise, Y_Currency vkPreis) {
  m_preisDarst = darstellung;
  m_verschnittSatz = verschnittSatz;
  m_fremdKalkSchema = true;
  m_vk.SetValue(vkPreis);
  m_anteile[0].lohn = preise.GetLohnKosten();
  m_anteile[0].fertigungsGMK = preise.GetFertigungsGMKosten();
  // Needed even at a rate of zero: these entries bring the purchase price into the chain.
  SetGemeinKosten(0.0);
  KalkuliereArtikelPreis();
}

// That of the very first time, if all others have it too. A time without a rate in the scheme is left out.
static X_Double GetGemeinsamenSatz(const Y_EinzelZeiten& zeiten, const Y_KalkSchema& schema, Y_KostenAnteil anteil) {
  // Stays null when no single rate can be named: 120 and 120 give 120, but 120 and 150 give null.
  // GetFertigungsGMKSatz then works the rate out from the amounts.
  X_Double gemeinsam;
  for (const Y_EinzelZeit& zeit : zeiten) {
    double satz = 0;
    if (anteil == Y_KostenAnteil::Montage && !zeit.IsMontageZeit()) continue;
    if (!schema.GetFertZuschlagByKid(zeit.GetKostenStelleId(), satz)) continue;
    if (&zeit == &zeiten.front()) gemeinsam = satz;
    else if (!AreDoublesEqual(satz, gemeinsam.ToDouble())) return {};
  }
  return gemeinsam;
}

// Takes over a scheme completely: rates, labour, overhead entries, then the calculation and the
// error that depends on it. On false the new rates stay in place.
bool Y_KalkulierendePreisBasis::ApplyKalkSchema(const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema) {
  // Must be off before the calculation, or the chain would start from the stored sales price
  // instead of the surcharges.
  m_fremdKalkSchema = false;
  TakeZuschlaege(schema);
  m_fixAnteilMGK = schema.GetFixAnteilMGK();
  m_fixAnteilLohn = schema.GetFixAnteilLohn();
  m_fixAnteilFGK = schema.GetFixAnteilFGK();
  m_fixAnteilHSK = schema.GetFixAnteilHSK();
  m_kalkAufRohMaterial = schema.IsKalkAufRohMaterial();

  auto& [artikel, montage] = m_anteile;
  Y_ArtikelZeitBerechner rechner(m_waehrung);
  for (const auto anteil : {Y_KostenAnteil::Artikel, Y_KostenAnteil::Montage}) {
    // Opened anew for each share, so a missing answer for one does not keep the other from being
    // updated.
    const Y_AnswerScope answers(Y_AnswerScope::Step);
    const Y_ArtikelZeit::Aufwand aufwand = zeit.GetAufwand(anteil, rechner, schema);
    const X_Double satz = GetGemeinsamenSatz(zeit.GetEinzelZeiten(), schema, anteil);
    if (!answers.AreComplete()) continue;  // the cost centres tell which work is installation: it stays what it was
    // Needs Artikel to be 0 and Montage 1, the order of m_anteile and m_ek.
    Anteil& ziel = m_anteile[std::size_t(anteil)];
    ziel.lohn = aufwand.lohn;
    ziel.fertigungsGMK = aufwand.gemeinKosten;
    ziel.fertigungsGMKSatz = satz;
    ziel.minuten = aufwand.zeit.GetArbeitsMinuten();
  }

  if (m_materialArt == Material::EinPreis) SetGemeinKosten(schema.GetMaterialGMKZuschlagArtikel());
  else {
    // Both lists get one entry for each material, in the order of m_material. GetGruppenKosten
    // relies on that and finds the overhead of a material by its index.
    for (Anteil& anteil : m_anteile) anteil.gemeinKosten.RemoveAll();
    for (const Y_MaterialPreis& m : m_material) {
      const double satz = m.ErmittleMaterialGemeinKostenZuschlag(schema);
      // Price and waste are handed over apart, since m_kalkAufRohMaterial decides whether the
      // overhead is charged on the waste too.
      artikel.gemeinKosten.AddTail({m.PreisOhneVerschnitt(), m.GetVerschnittPreis(), satz});
      montage.gemeinKosten.AddTail({m.MontagePreisOhneVerschnitt(), m.GetMontageVerschnittPreis(), satz});
    }
  }
  Y_Error gruende;  // what another scheme was reproached with is over
  for (const Y_PosTabEntryErrorItem& item : GetError().GetItems())
    if (item.message.GetKey() != s_ohnePreis) gruende.AddTailError(item.message);
  const bool kalkuliert = KalkuliereArtikelPreis();
  if (!kalkuliert) gruende.AddTailErrKey(s_ohnePreis, {schema.GetKurzBez()});
  SetError(gruende);
  return kalkuliert;
}
void Y_KalkulierendePreisBasis::TakeZuschlaege(const Y_KalkSchema& schema) {
  Take(m_herstellSaetze, schema.GetHerstellZuschlagSaetze());
}

// Gives each share a single entry without a waste amount; the waste enters the chain through
// m_verschnittSatz. The prices are copied, so a change of m_ek needs another call.
void Y_KalkulierendePreisBasis::SetGemeinKosten(double satz) {
  for (std::size_t i = 0; i < m_anteile.size(); ++i) {
    m_anteile[i].gemeinKosten.RemoveAll();
    m_anteile[i].gemeinKosten.AddTail({m_ek[i], {}, satz});
  }
}
// The installation gets as many entries as the article, with the same rates but no costs: rates of
// 10 and 15 become two zero entries with 10 and 15.
void Y_KalkulierendePreisBasis::MirrorGemeinKosten() {
  m_anteile[1].gemeinKosten.RemoveAll();
  for (const auto& eintrag : m_anteile[0].gemeinKosten)
    m_anteile[1].gemeinKosten.AddTail({{}, {}, eintrag.GetZuschlag()});
}

// ---- Changes

bool Y_KalkulierendePreisBasis::SetEinkauf(Y_Currency preis, Y_Currency montage) {
  // Read before SetGemeinKosten empties the list. The rate of the first entry then applies to the
  // whole price, and without an entry it is 0.
  const Y_KalkMaterialGemeinKosten* const erster = m_anteile[0].gemeinKosten.pFirst();
  const double satz = erster ? erster->GetZuschlag() : 0.0;
  m_ek[0].SetValue(preis);
  m_ek[1].SetValue(montage);
  // One entry with the totals replaces the list, to match the single overhead entry made below.
  if (m_materialArt == Material::Liste) {
    m_material.RemoveAll();
    m_material.AddTail(Y_MaterialPreisKonstruktion(m_ek[0], m_ek[1]));
  }
  SetGemeinKosten(satz);
  return KalkuliereArtikelPreis();
}

// Changes both prices in place by the settings of the object. An entry without such settings
// leaves them as they are and gives true. If the settings cannot be had, an error is added, the
// prices stay unadjusted, and the caller decides whether to go on.
bool Y_KalkulierendePreisBasis::DetermineSonderPreise(const IPosTabEntry& entry, Y_Currency& preis,
                                                      Y_Currency& montage) {
  if (!entry.HasObjektKalkulationSettings()) return true;
  Y_ObjektKalkulationSettings settings;
  if (!entry.GetObjektKalkulationSettings(settings)) {
    Y_Error error;
    error.AddTailErrKey(L"ERF_ERR_OBJKALKSETTINGS_MISSING");
    AddError(error);
    return false;
  }
  const Y_ObjKalkKey key = entry.GetObjKalkKey(settings.GetVersion());
  settings.AdjustPreis(key, preis);
  if (!montage.IsZero()) settings.AdjustPreis(key, montage);  // zero: it is not installed
  return true;
}

bool Y_KalkulierendePreisBasis::SetVerschnittSatz(double satz) {
  // In a list the waste belongs to the single materials, so a common rate is ignored, yet answered
  // with true. An unchanged rate needs no calculation.
  if (m_materialArt == Material::Liste || AreDoublesEqual(satz, m_verschnittSatz)) return true;
  m_verschnittSatz = satz;
  KalkuliereArtikelPreis();
  return true;
}

bool Y_KalkulierendePreisBasis::ToggleMontagePart() {
  if (!CanToggleMontagePart()) return YForbiddenCall();
  // Without an entry in the article share SetEinkauf would go on with a rate of 0.
  if (m_anteile[0].gemeinKosten.IsEmpty() || m_anteile[1].gemeinKosten.IsEmpty()) return false;
  // The installation costs either nothing or as much as the article: 80 and 0 become 80 and 80,
  // and the next call returns to 80 and 0. An installation price that differed is not restored.
  SetEinkauf(m_ek[0], m_ek[1].IsZeroValue() ? m_ek[0].GetValue() : Y_Currency());
  return true;
}

void Y_KalkulierendePreisBasis::SetToZeroValue() {
  Y_PreisBasis::SetToZeroValue();
  // Built with the currency, as in the constructor; this also replaces the calculators and their
  // results.
  for (Anteil& anteil : m_anteile) anteil = Anteil(m_waehrung);
  for (Y_Real_Array<>* saetze : {&m_herstellSaetze, &m_selbstKostenSaetze, &m_verkaufsSaetze}) saetze->RemoveAll();
  m_fremdKalkSchema = m_kalkAufRohMaterial = false;
  m_verschnittSatz = m_fixAnteilMGK = m_fixAnteilLohn = m_fixAnteilFGK = m_fixAnteilHSK = 0;
}

// ---- Amounts and rates

Y_Currency Y_KalkulierendePreisBasis::GetBerechnet(Y_Kosten kosten, Y_KostenAnteil anteil) const {
  const Y_ArtikelKalkulierer& rechner = GetRechner(anteil);
// The getter is formed from the name of the stage, so both must be named alike: K::HerstellKosten
// is answered by GetHerstellKosten. A stage without a case gives zero.
#define Y_AUS_RECHNER(Name) case K::Name: return rechner.Get##Name();
  switch (kosten) {
    case K::LohnKosten: return m_anteile[std::size_t(anteil)].lohn;
    case K::SelbstKostenZuschlag:  // a hidden price leaves nothing of the cost price
      return IsVkUnterdrueckt() ? -rechner.GetSelbstKosten() : rechner.GetSelbstKostenZuschlag();
      Y_AUS_RECHNER(VerschnittKosten)
      Y_AUS_RECHNER(MaterialGMKosten)
      Y_AUS_RECHNER(MaterialKosten)
      Y_AUS_RECHNER(FertigungsGMKosten)
      Y_AUS_RECHNER(FertigungsKosten)
      Y_AUS_RECHNER(HerstellKosten)
      Y_AUS_RECHNER(HerstellZuschlag)
      Y_AUS_RECHNER(SelbstKosten)
      Y_AUS_RECHNER(VerkaufsKosten)
      Y_AUS_RECHNER(VerkaufsZuschlag)
    default: return {};
  }
#undef Y_AUS_RECHNER
}

Y_Currency Y_KalkulierendePreisBasis::GetGruppenKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const {
  // Splits the stage into a material group and the question whether its price or its overhead is
  // wanted.
  const Y_GruppenKosten teil(kosten);
  const Y_KalkMaterialGemeinKostenListe& gemeinKosten = m_anteile[std::size_t(anteil)].gemeinKosten;
  const auto getGemeinKosten = [&](const Y_KalkMaterialGemeinKosten& eintrag) {
    // The result stays an unrounded double, so that a group is summed first and rounded once.
    const Y_Currency basis = m_kalkAufRohMaterial ? eintrag.GetMaterialKosten() : eintrag.GetMaterialKostenGesamt();
    return basis.ToDouble() * eintrag.GetZuschlag() / 100;
  };
  if (m_materialArt == Material::EinPreis) {  // all of the group Artikel
    if (!teil.gemeinKosten) return Y_PreisBasis::GetGruppenKosten(kosten, anteil);
    if (teil.gruppe != 0 || gemeinKosten.IsEmpty()) return {};
    // The single entry holds no waste, so it is added by the rate: 5 percent on 200 are 10, and
    // with 10 percent waste 11. On raw material it stays 10.
    return Runde(getGemeinKosten(gemeinKosten.front()) * (m_kalkAufRohMaterial ? 1 : 1 + m_verschnittSatz / 100));
  }
  Y_Currency material;  // with its up to four places
  double gemeinKostenSumme = 0;
  // Entry i of the overheads must belong to material i; the check of the count prevents reading
  // past a shorter list.
  YBesucheGruppe(m_material, teil.gruppe, [&](int i) {
    const Y_MaterialPreis& preis = m_material[std::size_t(i)];
    // An article has one price and no list (see above).
    if (preis.IsMaterialPreisArtikel() || (teil.gemeinKosten && i >= gemeinKosten.Anzahl())) return false;
    if (teil.gemeinKosten) gemeinKostenSumme += getGemeinKosten(gemeinKosten[std::size_t(i)]);
    else material += anteil == Y_KostenAnteil::Artikel ? preis.Preis() : preis.MontagePreis();
    return true;
  });
  return teil.gemeinKosten ? Runde(gemeinKostenSumme) : material;
}

// Measured against the purchase price, like the fixed costs below: 120 on 80 are 150 percent.
double Y_KalkulierendePreisBasis::GetVarKostenSatz() const {
  return Y_Percent::CalcPercent(GetVarKosten(), GetEkPreis()).GetValue();
}
double Y_KalkulierendePreisBasis::GetFixKostenSatz() const {
  return Y_Percent::CalcPercent(GetFixKosten(), GetEkPreis()).GetValue();
}
double Y_KalkulierendePreisBasis::GetHerstellKostenZuschlagSatz() const { return SumUp(m_herstellSaetze); }
double Y_KalkulierendePreisBasis::GetMaterialGMKSatz() const {
  // The effective rate over all materials: 8 on 80 are 10 percent. A purchase price of zero allows
  // no ratio, and the unweighted average of the rates stands in: 10 and 20 give 15.
  if (!m_ek[0].IsZeroValue()) return GetRechner().GetMaterialGMKosten().ToDouble() * 100 / m_ek[0].ToDouble();
  Y_DoubleAverager saetze;
  for (const auto& eintrag : m_anteile[0].gemeinKosten) saetze.AddValue(eintrag.GetZuschlag());
  return saetze.GetAverage();
}
double Y_KalkulierendePreisBasis::GetFertigungsGMKSatz() const {
  const Anteil& artikel = m_anteile[0];
  // Without labour the rate is 0, even if a common one is known. This also keeps the division
  // below from a zero divisor.
  if (artikel.lohn.IsZero()) return 0.0;
  if (!artikel.fertigungsGMKSatz.IsNull()) return artikel.fertigungsGMKSatz.ToDouble();
  return artikel.fertigungsGMK.ToDouble() * 100 / artikel.lohn.ToDouble();
}
bool Y_KalkulierendePreisBasis::ContainsEkAnpassung(const IAuswerteBasis* auswertung) const {
  return auswertung && IsEkAngepasst(*auswertung);
}

// ---- Single surcharges

Y_Real_Array<> Y_KalkulierendePreisBasis::GetSaetze(Y_Kosten stufe) const {
  // Stages without rates here give an empty list, for which AddEinzelZuschlaege adds nothing.
  return stufe == K::HerstellZuschlag ? m_herstellSaetze : Y_Real_Array<>();
}

// Each surcharge stands in the chain behind the costs that it is a part of; those on the sales costs are parts of the
// price that contains them, one upon the other.
bool Y_KalkulierendePreisBasis::AddEinzelZuschlaege(Y_Kosten stufe, Y_KostenAnteil anteil, Betraege& betraege) const {
  const Y_Real_Array<> saetze = GetSaetze(stufe);
  const Y_Currency zuschlag = GetKosten(stufe, anteil);
  if (saetze.Anzahl() < 2) {
    // Inserts as many copies as there are rates: none, or the whole surcharge once.
    betraege.insert(betraege.end(), saetze.size(), zuschlag);
    return true;
  }
  // The stage just before in Y_Kosten has to be the costs that this surcharge is put on, so the
  // order of the enumerators matters.
  Y_Currency basis = GetKosten(K(int(stufe) - 1), anteil);
  Y_ZielwertController teile;
  for (const double satz : saetze) {
    const bool imPreis = stufe == K::VerkaufsZuschlag;
    // On costs of 100, two sales rates of 20 give 25 and then, on 125, 31.25. In the other stages
    // the basis stays, and each gives 20.
    teile.AddTail(Runde(basis.ToDouble() * (imPreis ? Y_Percent(satz).GetValueInverted() : satz) / 100));
    if (imPreis) basis += teile.back();
  }
  // Parts rounded singly can miss the total: three times 1 percent on 10.30 make 0.30 at two
  // places, while 3 percent are 0.31. The difference is settled among the parts.
  teile.KorrigiereRundungsDifferenz(zuschlag);
  betraege.insert(betraege.end(), teile.begin(), teile.end());
  return true;
}
