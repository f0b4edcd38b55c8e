#include "lumo/pricebases/YPreisBasis.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/settlement/YZielwertController.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YPercent.h"
#include "platform/core/YRowFactory.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YWaehrung.h"

std::unique_ptr<IPreisBasis> Y_PreisBasis::CreatePreisBasisByClassName(const Y_LStringW& className,
                                                                       const Y_Waehrung* waehrung) {
  if (auto basis = YCreateOneOf<IPreisBasis, Y_EinkaufsPreisBasis, Y_VerkaufsPreisBasis, Y_ArtikelKalkPreisBasis,
                                Y_ArtikelTeilKalkPreisBasis, Y_HandeingabePreisBasis, Y_KonstruktionsKalkPreisBasis,
                                Y_KonstruktionsTeilKalkPreisBasis>(className, waehrung))
    return basis;
  YReportError(L"ERF_ERR_PREISBASIS_UNKNOWN", {className});
  return nullptr;
}

Y_PreisBasis::Y_PreisBasis(Art art, Material material, const Y_Waehrung* waehrung)
    : m_materialArt(material), m_art(art), m_formel(Y_VkPreisFormel::GetParamName()) {
  SetWaehrung(waehrung);
}

void Y_PreisBasis::SetWaehrung(const Y_Waehrung* waehrung) {
  m_waehrung = waehrung;
  for (Y_Preis* preis : {&m_ek[0], &m_ek[1], &m_vk}) {
    preis->SetWaehrung(waehrung);
    preis->SetRunder(waehrung ? waehrung->GetRunder() : nullptr);
  }
}

// ---- What it tells

bool Y_PreisBasis::IsZeroValuePrice() const {
  return m_ek[0].IsZeroValue() && GetVk(Y_KostenAnteil::Artikel).IsZero() && !HasWert(m_listenPreis) &&
         m_formel.GetFormel() == Y_VkPreisFormel::GetParamName();
}

bool Y_PreisBasis::CanEditEkPreis() const {
  return !IsEkUnterdrueckt() && (m_materialArt == Material::EinPreis || m_material.Anzahl() == 1);
}
bool Y_PreisBasis::CanToggleMontagePart() const {
  return m_materialArt == Material::EinPreis || m_material.Anzahl() == 1;
}

Y_AtArtikelPreisBasis Y_PreisBasis::GetAtPreisBasis() const {
  switch (m_art) {
    case Art::Einkauf: return Y_AtArtikelPreisBasis::EKPreis();
    case Art::Handeingabe: return Y_AtArtikelPreisBasis::Handeingabe();
    case Art::Verkauf: return Y_AtArtikelPreisBasis::VKPreis();
    case Art::Kalkulation: return Y_AtArtikelPreisBasis::Kalkulation();
    case Art::TeilKalkulation: return Y_AtArtikelPreisBasis::VKPreisTeilKalk();
  }
  return {};
}

bool Y_PreisBasis::GetModifiedEkPreise(Y_MaterialPreise& preise) const {
  preise = m_material;
  if (m_materialArt == Material::EinPreis) preise.AddTail(Y_MaterialPreisArtikel(m_ek[0], m_ek[1]));
  return true;
}

bool Y_PreisBasis::IsEkAngepasst(const IAuswerteBasis& auswertung) const {
  const Y_Preis ausgewertet(auswertung.GetUrEkPreis(), m_waehrung);
  return (m_ek[0] - ausgewertet).Abs() > Y_Currency(0, 50);  // half a cent
}

// ---- Changes

void Y_PreisBasis::SetToZeroValue() {
  for (Y_Preis* preis : {&m_ek[0], &m_ek[1], &m_vk}) preis->SetZeroValue();
  m_listenPreis.SetNull();
  m_material.RemoveAll();
}

void Y_PreisBasis::SetError(const Y_Error& error) {
  m_error.RemoveAll();
  m_error.AddError(error);
}

bool Y_PreisBasis::SetVerkaufsPreisFormel(const Y_LStringW& text) {
  const Y_LStringW bisher = m_formel.GetFormel();
  if (!m_formel.SetFormelByTranslation(text, GetDecSeparator())) return false;
  m_formelNeu.wert |= m_formel.GetFormel() != bisher;
  return true;
}
std::unique_ptr<Y_Validator> Y_PreisBasis::CreateVkPreisFormelValidator() const {
  return m_formel.CreateValidator(GetDecSeparator());
}
bool Y_PreisBasis::SetPreisDarstTo(const Y_AtZubehoerPreisDarst& darstellung) {
  m_preisDarst = darstellung;
  return true;
}

bool Y_PreisBasis::SetVerschnittSatz(double) { return YForbiddenCall(); }
bool Y_PreisBasis::ApplyKalkSchema(const Y_ArtikelZeit&, const Y_KalkSchema&) { return YForbiddenCall(); }

bool Y_PreisBasis::ToggleMontagePart() {
  if (!CanToggleMontagePart()) return false;
  if (m_materialArt == Material::EinPreis) {
    m_ek[1].SetValue(m_ek[1].IsZeroValue() ? m_ek[0].GetValue() : Y_Currency());
  } else {
    m_material.front().ToggleMontagePart();
    SetMaterial(m_material);
  }
  return true;
}

bool Y_PreisBasis::ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, IAuswerteBasis* auswertung,
                                   bool nurMontage) {
  if (!IsEkAenderbar()) return YForbiddenCall();
  if (!CanEditEkPreis() || !auswertung) return false;
  const Y_Currency bisherEk = m_ek[0], bisherVk = GetVk(Y_KostenAnteil::Artikel);
  SetEkPreise(preis, nurMontage ? preis : Y_Currency());  // all of it is for the installation, or nothing
  m_ekAnpassung = IsEkAngepasst(*auswertung);
  FolgeEkPreis(bisherEk, bisherVk, keepVkPreis);
  return true;
}

bool Y_PreisBasis::ChangeEkRabattBetragTo(const Y_Currency& betrag, bool keepVkPreis, IAuswerteBasis* auswertung,
                                          bool nurMontage) {
  if (!IsEkAenderbar()) return YForbiddenCall();
  if (!CanChangeEkRabatt()) return true;  // without a list price there is no discount to change
  return ChangeEkPreisTo(m_listenPreis.ToCurrency() - betrag, keepVkPreis, auswertung, nurMontage);
}

bool Y_PreisBasis::ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, IAuswerteBasis* auswertung,
                                           bool nurMontage) {
  const Y_Currency betrag = Runde(Y_Percent::CalcPercentage(prozent, m_listenPreis.ToCurrency()));
  return ChangeEkRabattBetragTo(betrag, keepVkPreis, auswertung, nurMontage);
}

// ---- Purchase prices and the materials that they are the sum of

static void SetPreise(Y_MaterialPreis& material, Y_Currency preis, Y_Currency montage) {
  material.SetPreis(preis);  // changes the others
  material.SetPreisOhneVerschnitt(preis);
  material.SetMontagePreis(montage);
  material.SetMontagePreisOhneVerschnitt(montage);
}

// Computed prices of materials have up to four places, and keep them: only their sums are rounded.
void Y_PreisBasis::SetMaterial(const Y_MaterialPreise& material) {
  Y_Currency preis, montage;
  for (const Y_MaterialPreis& teil : material) {
    preis += teil.Preis();
    montage += teil.MontagePreis();
  }
  m_ek[0].SetValue(preis);
  m_ek[1].SetValue(montage);
  m_material = material;
}

// Parts of nothing are all nothing, also where some are credits.
static void Distribute(Y_ZielwertController& teile, Y_Currency summe) {
  if (summe.IsZero()) teile.VerteileBetrag(summe);
  else teile.VerrechneBetrag(summe - teile.GetSumme());
}

// Materials share the difference by their size, and add up to the new prices.
void Y_PreisBasis::SetEkPreise(Y_Currency preis, Y_Currency montage) {
  m_ek[0].SetValue(preis);
  m_ek[1].SetValue(montage);
  if (m_material.IsEmpty()) return;
  Y_ZielwertController preise(m_waehrung), montagePreise(m_waehrung);
  for (const Y_MaterialPreis& material : m_material) {
    preise.AddTail(material.Preis());
    montagePreise.AddTail(material.MontagePreis());
  }
  Distribute(preise, m_ek[0]);
  if (montagePreise.GetSummeAbsolut().IsZero()) montagePreise = preise;
  Distribute(montagePreise, m_ek[1]);
  for (std::size_t i = 0; i < m_material.size(); ++i) SetPreise(m_material[i], preise[i], montagePreise[i]);
}

// The prices of the evaluation, unless the own ones were agreed. behalteAnteil: they keep their part of the list price;
// behaltePreis: they stay where one of the list prices is missing.
void Y_PreisBasis::TakeEkPreise(const IPosTabEntry* entry, const IAuswerteBasis& auswertung,
                                const X_Currency& listenPreis, bool behalteAnteil, bool behaltePreis) {
  std::array<Y_Currency, 2> preise{auswertung.GetUrEkPreis(), auswertung.GetMontageUrEkPreis()};
  const bool mitListenPreisen = HasWert(m_listenPreis) && HasWert(listenPreis);
  if (mitListenPreisen ? behalteAnteil : behaltePreis) {
    const auto folge = [this](Y_Currency preis, const X_Currency& von, const X_Currency& nach) {
      return Runde(Y_Percent::CalcPercentage(Y_Percent::CalcPercent(preis, von.ToCurrency()), nach.ToCurrency()));
    };
    for (int i = 0; i < 2; ++i) {
      const bool neueListe = mitListenPreisen && m_listenPreis != listenPreis;
      // Nobody has agreed on it: what was rounded of the former one does not grow with the list price.
      if (neueListe && folge(preise[i], listenPreis, m_listenPreis) == m_ek[i]) continue;
      preise[i] = neueListe ? folge(m_ek[i], m_listenPreis, listenPreis) : m_ek[i].GetValue();
    }
  }
  m_listenPreis = listenPreis;
  if (m_material.IsEmpty()) {
    const bool konstruktion = entry && (entry->IsKonstruktionsEntry() || entry->IsAnbauEntry());
    using enum Y_MaterialPreis::Art;
    m_material.AddTail(Y_MaterialPreis(konstruktion ? Konstruktion : Artikel));
  }
  SetEkPreise(preise[0], preise[1]);
}
