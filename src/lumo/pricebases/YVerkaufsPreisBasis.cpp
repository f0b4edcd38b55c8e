/*
 * Works out the sales price from the purchase price and three rates whenever it is asked for, and
 * turns a given sales price into the profit rate that yields it. A change of the purchase price or
 * of a cost rate therefore moves the sales price by itself. Code that wants to keep it has to read
 * GetVk before the change and call SetVk after it. The refresh follows this order too: old
 * amounts, new rates, new purchase prices, and last the profit rate.
 */
#include "lumo/pricebases/YVerkaufsPreisBasis.h"

#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YMaterialGruppen.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "platform/appfw/YRequired.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YMultiState.h"
#include "platform/trade/YPreisDBSchema.h"

Y_VerkaufsPreisBasis::Y_VerkaufsPreisBasis(const Y_Waehrung* waehrung)
    : Y_PreisBasis(Art::Verkauf, Material::Liste, waehrung) {}
Y_VerkaufsPreisBasis::Y_VerkaufsPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                           const X_Currency& listenPreis, const Y_MaterialPreise& material,
                                           double varKostenSatz, double fixKostenSatz, double gewinnSatz)
    : Y_VerkaufsPreisBasis(waehrung) {
  m_preisDarst = darstellung;
  m_listenPreis = listenPreis;
  SetMaterial(material);
  m_varKostenSatz = varKostenSatz;
  m_fixKostenSatz = fixKostenSatz;
  m_gewinnSatz = gewinnSatz;
}
Y_VerkaufsPreisBasis::Y_VerkaufsPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                           const X_Currency& listenPreis, const Y_MaterialPreise& material,
                                           double varKostenSatz, double fixKostenSatz, const Y_Currency& vkPreis)
    : Y_VerkaufsPreisBasis(waehrung, darstellung, listenPreis, material, varKostenSatz, fixKostenSatz, 0.0) {
  // SetVk calculates from m_ek[0] and both cost rates, so it has to follow the delegated
  // constructor; the profit rate of 0.0 passed there is only provisional.
  SetVk(vkPreis);
}

// ---- Amounts

// Without purchase costs the profit rate can carry the sales price itself: none of that is for the installation.
Y_Currency Y_VerkaufsPreisBasis::GetVk(Y_KostenAnteil anteil) const {
  const Y_Currency ek = GetEk(anteil);
  if (anteil == Y_KostenAnteil::Montage && ek.IsZero()) return {};
  // One set of rates serves both shares, so a new profit rate moves the installation's sales price
  // as well.
  return Y_DBPreisBerechner(m_waehrung).GetVKPreis(ek, m_varKostenSatz, m_fixKostenSatz, m_gewinnSatz);
}

Y_Currency Y_VerkaufsPreisBasis::GetBerechnet(Y_Kosten kosten, Y_KostenAnteil anteil) const {
  const Y_Currency ek = GetEk(anteil);
  const Y_Currency selbstKosten = Y_DBPreisBerechner(m_waehrung).GetSelbstKosten(ek, m_varKostenSatz, m_fixKostenSatz);
  // With a purchase price of 100 and a cost price of 115, HerstellZuschlag gives 15; any other
  // value of kosten gives 115.
  return kosten == Y_Kosten::HerstellZuschlag ? selbstKosten - ek : selbstKosten;
}

Y_Currency Y_VerkaufsPreisBasis::GetGruppenKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const {
  const Y_GruppenKosten teil(kosten);
  Y_Currency summe;
  // The rates apply to the purchase price as a whole, so a single group has no overheads to
  // report.
  if (teil.gemeinKosten) return summe;
  YBesucheGruppe(m_material, teil.gruppe, [&](int i) {
    const Y_MaterialPreis& preis = m_material[std::size_t(i)];
    summe += anteil == Y_KostenAnteil::Artikel ? preis.Preis() : preis.MontagePreis();
    return true;
  });
  return summe;
}

Y_Currency Y_VerkaufsPreisBasis::GetVarKosten() const {
  return Y_DBPreisBerechner(m_waehrung).GetVarKosten(GetEkPreis(), m_varKostenSatz);
}
Y_Currency Y_VerkaufsPreisBasis::GetFixKosten() const {
  return Y_DBPreisBerechner(m_waehrung).GetFixKosten(GetEkPreis(), m_fixKostenSatz);
}
double Y_VerkaufsPreisBasis::GetGewinnSatz() const {
  // The stored rate is untouched by hiding, and GetVk goes on calculating with it. If the purchase
  // side is hidden too, the stored rate is returned.
  return IsVkUnterdrueckt() && !IsEkUnterdrueckt() ? -100.0 : m_gewinnSatz;
}

// ---- Changes

void Y_VerkaufsPreisBasis::SetVk(Y_Currency preis) {
  // The inverse of GetVk for the article share. Hidden prices are not checked here, since the
  // refresh and the constructor must get through; the public setters check first.
  m_gewinnSatz = Y_DBPreisBerechner(m_waehrung).GetVKGewinnSatz(m_ek[0], m_varKostenSatz, m_fixKostenSatz, preis);
}
void Y_VerkaufsPreisBasis::SetVkPreis(const Y_Currency& preis) {
  if (!IsVkUnterdrueckt()) SetVk(preis);
}
void Y_VerkaufsPreisBasis::SetGewinnSatz(const double& satz) {
  if (!IsVkUnterdrueckt()) m_gewinnSatz = satz;
}
void Y_VerkaufsPreisBasis::SetSatz(double& satz, double neu, bool keepVkPreis) {
  if (IsEkUnterdrueckt()) return;
  // satz refers to one of the two cost rate members, so the old sales price must be read before it
  // is overwritten. If variable costs on a purchase price of 100 go from 10 to 15 percent and a
  // sales price of 130 is kept, the profit shrinks by 5. Without keepVkPreis the profit rate stays
  // and the sales price moves.
  const Y_Currency vkPreis = GetVk(Y_KostenAnteil::Artikel);
  satz = neu;
  if (keepVkPreis) SetVk(vkPreis);
}
// A sales price over no costs stays, and gets its profit rate from the first ones.
void Y_VerkaufsPreisBasis::FolgeEkPreis(Y_Currency bisherEk, Y_Currency bisherVk, bool keepVkPreis) {
  // Expects the amounts from before the change, with the new purchase price already in m_ek[0]. If
  // 50 was the sales price over no costs and the purchase price becomes 40, SetVk finds the rate
  // that still gives 50; the old rate had to carry the 50 alone and would not fit. In other cases
  // the rate stays unless keepVkPreis is set.
  if ((keepVkPreis || bisherEk.IsZero()) && !bisherVk.IsZero()) SetVk(bisherVk);
}

void Y_VerkaufsPreisBasis::SetToZeroValue() {
  Y_PreisBasis::SetToZeroValue();
  m_fixKostenSatz = m_varKostenSatz = m_gewinnSatz = 0;
}
bool Y_VerkaufsPreisBasis::ToggleMontagePart() {
  Y_PreisBasis::ToggleMontagePart();
  return true;
}

bool Y_VerkaufsPreisBasis::UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update,
                                                                 IAuswerteBasis* auswertung) {
  if (!auswertung) return false;
  const Y_MultiState grund(update);
  X_Currency listenPreis, vkPreis;
  Y_MaterialPreise material;
  Y_PreisDBSchema schema;
  // All results go to locals, so a failed load leaves prices and rates as they were, again with
  // true as the result.
  if (!Load([&](Y_Error& error) {
        return auswertung->LoadVkPreisBasisData(entry, listenPreis, material, schema, vkPreis, error);
      }))
    return true;

  // The old sales price exists only as a result of m_ek and the rates, so it must be calculated
  // before either changes.
  const Y_Currency bisherEk = m_ek[0], bisherVk = GetVk(Y_KostenAnteil::Artikel);
  // From such an evaluation only list price and materials are taken, and the update reasons play
  // no part. The profit rate stays, except when these are the first costs under an existing sales
  // price.
  if (auswertung->IsMaterialUndZeitenAuswertung()) {
    m_listenPreis = listenPreis;
    SetMaterial(material);
    m_ekAnpassung = false;
    FolgeEkPreis(bisherEk, bisherVk, false);
    return true;
  }

  const bool neueAuswertung = grund.IsStateSet(NeueAuswertung), abhaengig = auswertung->DependsOnVermassung();
  // A price of the evaluation is taken over. Where it has none, the rates make one from the new purchase price: those
  // of the evaluation, if a branch has sent a price without materials and rates.
  const Y_Currency ziel = neueAuswertung && !abhaengig ? bisherVk : vkPreis.ToCurrency();
  // After a new evaluation that does not depend on the measures, ziel is the previous sales price,
  // otherwise that of the evaluation. gesendet looks at the materials held so far, so it must be
  // determined before TakeEkPreise.
  const bool ohneSaetze = schema == Y_PreisDBSchema(), gesendet = m_material.IsEmpty() && ziel.IsZero();
  const bool neueSaetze =
      grund.IsStateSet(NeuePreisTabelle) || (gesendet && !ohneSaetze && !auswertung->GetUrEkPreis().IsZero());
  // A new price table without rates also replaces the old ones here; the last step then restores
  // the sales price from ziel, if there is one.
  if (neueSaetze) {
    m_fixKostenSatz = schema.GetFixKostenSatz();
    m_varKostenSatz = schema.GetVarKostenSatz();
    m_gewinnSatz = schema.GetGewinnSatz();
  }
  // A typed purchase price stays until it is dropped, or another evaluation has one for these measures.
  const bool behalten = m_ekAnpassung && !grund.IsStateSet(DropEkAnpassung) && !(neueAuswertung && abhaengig);
  // The new purchase prices must be in place before FolgeEkPreis and SetVk, which both work out
  // the profit rate from m_ek[0].
  TakeEkPreise(entry, *auswertung, listenPreis, behalten, behalten && !neueAuswertung && !abhaengig);
  m_ekAnpassung = IsEkAngepasst(*auswertung);
  // After new rates this is left out, as it could replace the profit rate just taken by that of
  // the old sales price. SetVk with ziel comes last, so that it has the final say on the profit
  // rate.
  if (!neueSaetze) FolgeEkPreis(bisherEk, bisherVk, false);
  // Without rates the entry would be sold at cost.
  if (!ziel.IsZero() &&
      ((neueSaetze && ohneSaetze) || grund.IsStateSet(KeepVkPreis) || grund.IsStateSet(DropEkAnpassung)))
    SetVk(ziel);
  return true;
}

// ---- Storage and exchange

void Y_VerkaufsPreisBasis::Fields(Y_PreisBasisFields& f) {
  const int version = f.Version(StaticClassName(), 5);
  // Records of version 1 have no part of the base class. A number after a field below is the
  // version that brought it in.
  if (version != 1) f.Inner([this](Y_PreisBasisFields& inner) { Y_PreisBasis::Fields(inner); });
  f(L"listenpreis", m_listenPreis, 5);
  f(L"einkaufspreis", m_ek[0]);
  f(L"montageeinkaufspreis", m_ek[1], 4);
  f(L"fixkostensatz", m_fixKostenSatz);
  f(L"varkostensatz", m_varKostenSatz);
  f(L"gewinnsatz", m_gewinnSatz);
  f(L"materialpreise", m_material, 3);
  // Versions 1 and 2 had no materials, so one is made from the purchase price. This needs m_ek[0]
  // and therefore follows the fields.
  if (version == 1 || version == 2) m_material.AddTail(Y_MaterialPreisArtikel(m_ek[0]));
}

bool Y_VerkaufsPreisBasis::SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const quelle = TakeImport(item, {L"varkst_satz", L"fixkst_satz", L"gewinn_satz"}, error);
    if (!quelle) return false;
    // No sales price is read, because it follows from the purchase price and these three rates.
    YReadValue(*quelle, L"fixkst_satz", m_fixKostenSatz);
    YReadValue(*quelle, L"varkst_satz", m_varKostenSatz);
    YReadValue(*quelle, L"gewinn_satz", m_gewinnSatz);
    return true;
  });
}
