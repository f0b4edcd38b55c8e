/*
 * Keeps a fixed sales price in m_vk and takes the profit as whatever it leaves over the calculated
 * cost price, so a profit rate is never stored but turned into an amount at once. Whatever sets
 * the price by a rate therefore needs the purchase prices, times and scheme in place first. A
 * refresh loads everything into locals, remembers the old profit, replaces the purchase prices of
 * an article and only then settles the sales price. The article and construction classes differ in
 * where their purchase prices come from and in how their records are laid out.
 */
#include "lumo/pricebases/YTeilKalkPreisBasis.h"

#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "platform/appfw/YMaterial.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YMultiState.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/trade/YProzent.h"

// ---- Sales price and profit

Y_Prozent Y_TeilKalkPreisBasis::GetGewinnSatz() const {
  // A sales price of zero over costs of 80 would be a profit of -80, thus -100 percent. With both
  // sides hidden the calculation below runs instead.
  if (IsVkUnterdrueckt() && !IsEkUnterdrueckt()) return -100.0;
  // The base is the cost price, not the sales price: sold at 100 with costs of 80, the profit of
  // 20 is 25 percent.
  return Y_Percent::CalcPercent(GetGewinn(), GetSelbstKosten());
}
void Y_TeilKalkPreisBasis::SetVkPreis(const Y_Currency& preis) {
  if (!IsVkUnterdrueckt()) m_vk.SetValue(preis);
}
// The rate is used once to set m_vk; GetGewinnSatz later works it back from the two amounts.
void Y_TeilKalkPreisBasis::SetGewinnSatz(const Y_Prozent& satz) {
  if (!IsVkUnterdrueckt()) SetVkNachGewinn(satz.GetValue());
}
// The calculator still knows the cost price when the basis hides it.
void Y_TeilKalkPreisBasis::SetVkNachGewinn(double satz) {
  // A rate of 25 on a cost price of 80 gives 100. Over a cost price of zero every rate gives zero,
  // so the costs must be there before this is called.
  m_vk.SetValue(Y_Percent::CalcPercentageNew(satz, GetRechner().GetSelbstKosten().ToDouble()));
}

// The profit is one surcharge, whatever the scheme has. Of a single one the rate is not used.
Y_Real_Array<> Y_TeilKalkPreisBasis::GetSaetze(Y_Kosten stufe) const {
  return stufe == Y_Kosten::SelbstKostenZuschlag ? Y_Real_Array<>{0.0} : Y_KalkulierendePreisBasis::GetSaetze(stufe);
}

// ---- Refresh

bool Y_TeilKalkPreisBasis::UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update,
                                                                 IAuswerteBasis* auswertung) {
  // The two final classes pass Material::EinPreis or Material::Liste to the constructor, and this
  // is how the shared refresh tells them apart.
  const bool konstruktion = m_materialArt == Material::Liste;
  // False means that the evaluation is not one for this basis, and nothing has been changed.
  if (!entry || !auswertung || auswertung->IsMaterialUndZeitenAuswertung()) return false;
  if (!konstruktion && auswertung->IsXTechnikAuswertung()) return false;

  // Results go to locals first, so after a failed load the prices are still the old ones. The
  // method returns true in that case too.
  Y_MaterialPreise material;
  Y_FremdSystemPreise fremdPreise;
  Y_PreisDBSchema schema;
  X_Currency vkPreis;
  double verschnittSatz = 0;
  if (!Load([&](Y_Error& error) {
        return auswertung->LoadVkTeilKalkPreisBasisData(entry, Y_MaterialListe(), material, fremdPreise, verschnittSatz,
                                                        schema, vkPreis, error);
      }))
    return true;

  const Y_MultiState grund(update);
  // Both must be read before SetEinkauf, which changes the costs. Otherwise the old sales price
  // would be set against the new costs, and the profit rate to be kept would be lost.
  const Y_Currency selbstKosten = GetRechner().GetSelbstKosten(), gewinn = m_vk.GetValue() - selbstKosten;
  if (!konstruktion) {  // a construction keeps its materials
    if (grund.IsStateSet(NeuePreisTabelle)) m_verschnittSatz = verschnittSatz;
    // Only the first material counts for an article; without one, the evaluation's own prices are
    // used. Special prices are determined before SetEinkauf, so that m_ek[0] already holds them
    // when the sales price is made from it below.
    Y_Currency preis = material.IsEmpty() ? auswertung->GetUrEkPreis() : material.front().Preis();
    Y_Currency montage = material.IsEmpty() ? auswertung->GetMontageUrEkPreis() : material.front().MontagePreis();
    DetermineSonderPreise(*entry, preis, montage);
    SetEinkauf(preis, montage);
  }
  // The first case that fits wins. Rates of the evaluation come first, then its sales price, which
  // is taken even under KeepVkPreis if the measures matter or an adaptation is dropped. Next the
  // old profit rate is applied to the new costs: 100 over 80 is 25 percent, so costs of 88 give
  // 110. A sales price that stood over no costs fits no later case and stays, as does any other
  // under KeepVkPreis.
  if (!grund.IsStateSet(KeepVkPreis) && schema != Y_PreisDBSchema())
    m_vk.SetValue(  // from the own purchase price, since that may be a special one
        Y_DBPreisBerechner(m_waehrung)
            .GetVKPreis(m_ek[0], schema.GetVarKostenSatz(), schema.GetFixKostenSatz(), schema.GetGewinnSatz()));
  else if ((auswertung->DependsOnVermassung() || grund.IsStateSet(DropEkAnpassung)) && HasWert(vkPreis))
    m_vk.SetValue(vkPreis.ToCurrency());
  else if (!grund.IsStateSet(KeepVkPreis) && !selbstKosten.IsZero())  // without rates the entry keeps its profit
    SetVkNachGewinn(Y_Percent::CalcPercent(gewinn, selbstKosten).GetValue());
  else if (!grund.IsStateSet(KeepVkPreis) && gewinn.IsZero())  // its first costs: it is not sold for nothing
    m_vk.SetValue(m_ek[0]);
  m_ekAnpassung = false;
  return true;
}

// ---- Article and construction

Y_ArtikelTeilKalkPreisBasis::Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung)
    : Y_TeilKalkPreisBasis(Material::EinPreis, waehrung) {}
// The sales price goes to InitFremd together with the prices of the other system, while the next
// constructor sets m_vk itself.
Y_ArtikelTeilKalkPreisBasis::Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung,
                                                         const Y_AtZubehoerPreisDarst& darstellung,
                                                         const Y_MaterialPreisArtikel& material,
                                                         const Y_FremdSystemPreise& preise, double verschnittSatz,
                                                         const Y_Currency& vkPreis)
    : Y_ArtikelTeilKalkPreisBasis(waehrung) {
  SetEkPreise(material.Preis(), material.MontagePreis());
  InitFremd(darstellung, verschnittSatz, preise, vkPreis);
}
Y_ArtikelTeilKalkPreisBasis::Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung,
                                                         const Y_AtZubehoerPreisDarst& darstellung,
                                                         const Y_MaterialPreisArtikel& material, double verschnittSatz,
                                                         const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema,
                                                         const Y_Currency& vkPreis)
    : Y_ArtikelTeilKalkPreisBasis(waehrung) {
  SetEkPreise(material.Preis(), material.MontagePreis());
  Init(darstellung, verschnittSatz, zeit, schema);
  m_vk.SetValue(vkPreis);
}
// The zero amount only fills the place until the costs are known; the body then replaces it by the
// price that the rate gives.
Y_ArtikelTeilKalkPreisBasis::Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung,
                                                         const Y_AtZubehoerPreisDarst& darstellung,
                                                         const Y_MaterialPreisArtikel& material, double verschnittSatz,
                                                         const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema,
                                                         double gewinnSatz)
    : Y_ArtikelTeilKalkPreisBasis(waehrung, darstellung, material, verschnittSatz, zeit, schema, Y_Currency()) {
  SetVkNachGewinn(gewinnSatz);
}

void Y_ArtikelTeilKalkPreisBasis::Fields(Y_PreisBasisFields& f) {
  const int version = f.Version(StaticClassName(), 2);
  f.Inner([this](Y_PreisBasisFields& inner) { Y_TeilKalkPreisBasis::Fields(inner); });
  // Records of version 1 are calculated anew, which has to wait until the fields of the base are
  // read.
  if (version == 1) KalkuliereArtikelPreis();
}

// With Material::Liste a refresh leaves the materials and their purchase prices alone.
Y_KonstruktionsTeilKalkPreisBasis::Y_KonstruktionsTeilKalkPreisBasis(const Y_Waehrung* waehrung)
    : Y_TeilKalkPreisBasis(Material::Liste, waehrung) {}
Y_KonstruktionsTeilKalkPreisBasis::Y_KonstruktionsTeilKalkPreisBasis(
    const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung, const Y_MaterialPreise& material,
    const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema, const Y_Currency& vkPreis)
    : Y_KonstruktionsTeilKalkPreisBasis(waehrung) {
  SetMaterial(material);
  // Init gets 0.0 where an article passes its verschnittSatz.
  Init(darstellung, 0.0, zeit, schema);
  m_vk.SetValue(vkPreis);
}
Y_KonstruktionsTeilKalkPreisBasis::Y_KonstruktionsTeilKalkPreisBasis(const Y_Waehrung* waehrung,
                                                                     const Y_AtZubehoerPreisDarst& darstellung,
                                                                     const Y_MaterialPreise& material,
                                                                     const Y_ArtikelZeit& zeit,
                                                                     const Y_KalkSchema& schema, double gewinnSatz)
    : Y_KonstruktionsTeilKalkPreisBasis(waehrung, darstellung, material, zeit, schema, Y_Currency()) {
  // The delegated constructor has set materials, times and scheme by now, so the cost price that
  // the rate needs can be calculated.
  SetVkNachGewinn(gewinnSatz);
}

// Unlike that of an article, its record begins with that of the base.
void Y_KonstruktionsTeilKalkPreisBasis::Fields(Y_PreisBasisFields& f) {
  f.Inner([this](Y_PreisBasisFields& inner) { Y_TeilKalkPreisBasis::Fields(inner); });
  const int version = f.Version(StaticClassName(), 2);
  f(L"materialpreise", m_material);
  // This comes after m_material, so that the calculation for version 1 finds the materials already
  // read.
  if (version == 1) KalkuliereArtikelPreis();
}
