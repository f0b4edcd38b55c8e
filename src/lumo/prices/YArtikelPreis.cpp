/*
 * Keeps the price of an article in two chains and carries amounts between them. The chain of the
 * company leads: ConvertGp computes the partner's anew from its base price and percentages, then
 * puts an agreed price on top. While the price basis suppresses the sales price, the former prices
 * wait in m_sichtbar; GetGespeicherte puts typed ones back into what is stored, and HideGeladene
 * separates them again. Conversions and bases rely on the currencies of the chains, so these must
 * be set first.
 */
#include "lumo/prices/YArtikelPreis.h"

#include "lumo/prices/YBetrag.h"
#include "lumo/prices/YVereinbarung.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YWaehrung.h"

namespace {
// With a null on either side the pointers are compared, which is true only if both are null.
bool IsGleich(const Y_Waehrung* a, const Y_Waehrung* b) { return a && b ? a->IsEqualTo(*b) : a == b; }

// What was agreed, unrounded: it may be the price of one of a thousand screws. Where the percentages lead to an article
// price, the basic price between them stays too: going back from a rounded price may miss it.
void SetAngepassten(Y_PreisKette& kette, const Y_PreisWerte& vereinbart) {
  const double preis = vereinbart.KorrArtikelPreis;
  // An agreed basic price takes precedence. Otherwise, a price that rounds to the one the chain
  // already has is only noted: with two decimals, 12.346 on a chain at 12.35 leaves the amounts
  // alone. Any other price changes the chain.
  if (!vereinbart.KorrGrundPreis.IsNull()) kette.SetKorrGrundPreis(vereinbart.KorrGrundPreis.GetValue());
  else if (kette.AlsPreis(preis).GetValue() == kette.ArtikelPreis) kette.SetKorrArtikelPreis(preis);
  else kette.ChangeArtikelPreisTo(preis);
  // Comes last, so that the agreed percentage stands whatever the steps above made of it.
  kette.RabattProzentIntern = vereinbart.RabattProzentIntern;
}
}  // namespace

// Members are initialised in the order of their declaration. m_rabattGruppenId copies
// m_stocksvcRabGruppe, which must therefore stay declared before it.
Y_ArtikelPreis::Y_ArtikelPreis()
    : m_stocksvcRabGruppe(Y_KidFactory::GetKidKeinenEintrag()),
      m_rabattGruppenId(m_stocksvcRabGruppe),
      m_rabattBasis(Y_AtRabattBasis::KeineRabattierung()) {}
Y_ArtikelPreis::~Y_ArtikelPreis() = default;

Y_ArtikelPreis& Y_ArtikelPreis::operator=(const Y_ArtikelPreis& other) {
  // Without this, a self-assignment would clear m_gp below before copying it from itself.
  if (&other == this) return *this;
  const Y_Waehrung* const waehrung = m_mandant.Waehrung;
  m_preisBasis = other.m_preisBasis ? other.m_preisBasis->CreateCopy(waehrung) : nullptr;
  SetAuswerteBasis(other.m_auswerteBasis ? other.m_auswerteBasis->CreateCopy(waehrung) : nullptr);
  SetGetipptes(other.GetGetipptes());
  m_stocksvcRabGruppe = other.m_stocksvcRabGruppe;
  m_rabattGruppenId = other.m_rabattGruppenId;
  m_rabattGruppe = other.m_rabattGruppe;
  m_rabattBasis = other.m_rabattBasis;
  m_preisKonstanz = other.m_preisKonstanz;

  if (!YIsSameMoney(waehrung, other.m_mandant.Waehrung)) YReportError(L"ERR_LUMO_MANDANTENWAEHRUNGEN");
  // The cast copies the values alone; assigning the whole chain would also take over the other's
  // currency pointer.
  static_cast<Y_PreisWerte&>(m_mandant) = other.m_mandant;
  m_sichtbar = other.m_sichtbar ? std::make_unique<Sichtbar>(*other.m_sichtbar) : nullptr;
  // Cleared first, so that no former amounts remain if there is no rate. m_sichtbar must already
  // be copied here, because ConvertGp also converts the partner's part of it.
  static_cast<Y_PreisWerte&>(m_gp) = {};
  if (IsGleich(m_gp.Waehrung, other.m_gp.Waehrung)) static_cast<Y_PreisWerte&>(m_gp) = other.m_gp;
  else if (!ConvertGp()) m_sichtbar = {};  // each document has a rate of its own
  return *this;
}

bool Y_ArtikelPreis::SetWaehrung(Y_LumoAnsicht ansicht, const Y_Waehrung* waehrung) {
  if (!waehrung) return false;
  Kette(ansicht).Waehrung = waehrung;
  BindBasen();
  return true;
}

void Y_ArtikelPreis::BindBasen() {
  // Compares addresses, not values: a basis with an equal currency object from elsewhere is bound
  // to the own one too.
  const auto bind = [&](auto* basis) {
    if (basis && m_mandant.Waehrung && basis->GetWaehrung() != m_mandant.Waehrung)
      basis->SetWaehrung(m_mandant.Waehrung);
  };
  bind(m_preisBasis.get());
  bind(m_auswerteBasis.get());
}

// Clears the values of both chains and what was typed or hidden. The currencies, m_auswerteBasis
// and the discount group stay.
bool Y_ArtikelPreis::SetToZeroValue() {
  static_cast<Y_PreisWerte&>(m_mandant) = {};
  static_cast<Y_PreisWerte&>(m_gp) = {};
  m_sichtbar = {};
  m_getippt = nullptr;
  if (m_preisBasis) m_preisBasis->SetToZeroValue();
  return true;
}

const Y_ArtikelPreis::Getipptes& Y_ArtikelPreis::GetGetipptes() const {
  static const Getipptes s_nichts;
  return m_getippt ? *m_getippt : s_nichts;
}
void Y_ArtikelPreis::SetGetipptes(const Getipptes& getippt) {
  // Empty input is kept as null, so a set pointer means that something was typed. The argument may
  // be *m_getippt itself, as the new object is made before the old one is released.
  m_getippt = getippt == Getipptes() ? nullptr : std::make_unique<Getipptes>(getippt);
}

// ---- What the bases say

bool Y_ArtikelPreis::AskPreisBasis(bool (IPreisBasis::*frage)() const, bool ohneBasis) const {
  // ohneBasis is the answer without a basis: such a price counts as shown and not as suppressed.
  if (m_preisBasis) return (m_preisBasis.get()->*frage)();
  YReportError(L"ERF_ERR_PREISBASIS_MISSING");
  return ohneBasis;
}

bool Y_ArtikelPreis::CanToggleMontagePart() const {
  return m_preisBasis && m_auswerteBasis && m_preisBasis->CanToggleMontagePart() &&
         m_auswerteBasis->CanToggleMontagePart();
}
// Without both bases the answer is no. With both, one that depends is enough, whereas
// CanToggleMontagePart needs the consent of both.
bool Y_ArtikelPreis::DependsEkOnMaterial() const {
  return m_preisBasis && m_auswerteBasis && (m_preisBasis->DependsOnMaterial() || m_auswerteBasis->DependsOnMaterial());
}
bool Y_ArtikelPreis::DependsEkOnZeiten() const {
  return m_preisBasis && m_auswerteBasis && (m_preisBasis->DependsOnZeiten() || m_auswerteBasis->DependsOnZeiten());
}
bool Y_ArtikelPreis::DependsOnVermassung() const {
  return m_preisBasis && m_auswerteBasis &&
         (m_preisBasis->DependsOnVermassung() || m_auswerteBasis->DependsOnVermassung());
}
bool Y_ArtikelPreis::DependsOnKalkSchema() const {
  return m_preisBasis && m_auswerteBasis && m_preisBasis->DependsOnKalkSchema() &&
         !m_auswerteBasis->IsFremdAuswertung();
}
// The sign of the correction does not matter, and the threshold itself does not count: at 0.05, a
// correction of -0.06 is an adjustment and one of 0.05 is not.
bool Y_ArtikelPreis::ContainsEkAnpassung(const Y_Currency& schwelle) const {
  return m_preisBasis && (m_preisBasis->IsHandeingabePreisBasis() || m_mandant.RabattBetragIntern.Abs() > schwelle ||
                          m_preisBasis->ContainsEkAnpassung(m_auswerteBasis.get()));
}

// ---- Between the currencies

std::optional<double> Y_ArtikelPreis::BerechneConvertiertenPreis(Y_LumoAnsicht von, double betrag) const {
  return YUmgerechnet(betrag, GetWaehrung(von), GetWaehrung(von.Andere()));
}

std::optional<Y_Currency> Y_ArtikelPreis::BerechneConvertiertenPreis(Y_LumoAnsicht von, Y_Currency betrag,
                                                                     bool zielwert) const {
  const std::optional<double> wert = BerechneConvertiertenPreis(von, betrag.ToDouble());
  if (!wert) return std::nullopt;
  const Y_Currency umgerechnet = Kette(von.Andere()).AlsPreis(*wert);
  // The search runs in the target currency, while the amount to hit is still in that of von.
  return zielwert ? GetZielwert(von.Andere(), umgerechnet, betrag) : umgerechnet;
}

bool Y_ArtikelPreis::ConvertPreise(const Y_PreisWerte& mandant, Y_PreisKette& gp) const {
  const auto basis = BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), mandant.VkBasisPreis);
  if (!basis) return false;
  // The percentages must be in place before ComputeFrom, which is handed only the converted base
  // price.
  gp.RabattProzentExtern = mandant.RabattProzentExtern;
  gp.RabattProzentIntern = mandant.RabattProzentIntern;
  gp.ComputeFrom(*basis);
  return ConvertAngepassten(mandant, gp);
}

// The percentages are the company's.
bool Y_ArtikelPreis::ConvertAngepassten(const Y_PreisWerte& mandant, Y_PreisKette& gp) const {
  // Builds a chain just for this question, because mandant may also be the hidden prices and not
  // m_mandant.
  if (!Y_PreisKette{mandant, m_mandant.Waehrung}.IsAngepasst()) return true;
  const bool mitGrundPreis = !mandant.KorrGrundPreis.IsNull();
  Y_PreisWerte vereinbart = mandant;
  const auto preis = BerechneConvertiertenPreis(
      Y_LumoAnsicht::Mandant(), mitGrundPreis ? mandant.KorrGrundPreis.GetValue() : mandant.KorrArtikelPreis);
  if (!preis) return false;
  // Only one of the two is converted. Beside a basic price, KorrArtikelPreis keeps the company's
  // amount, which SetAngepassten then does not use.
  if (mitGrundPreis) vereinbart.KorrGrundPreis = *preis;
  else vereinbart.KorrArtikelPreis = *preis;
  SetAngepassten(gp, vereinbart);
  return true;
}

bool Y_ArtikelPreis::ConvertGp() {
  if (!ConvertPreise(m_mandant, m_gp)) return false;
  if (!m_sichtbar) return true;
  // Starts as a copy for the sake of the currency. Being local, it leaves the hidden prices
  // untouched if the conversion fails, though m_gp is new by then.
  Y_PreisKette sichtbar = m_gp;
  if (!ConvertPreise(m_sichtbar->Mandant, sichtbar)) return false;
  m_sichtbar->Gp = sichtbar;
  return true;
}

// Steps of a hundredth towards the target, until one converts back to it or passes it by.
Y_Currency Y_ArtikelPreis::GetZielwert(Y_LumoAnsicht ansicht, Y_Currency wert, Y_Currency ziel) const {
  constexpr int s_meisteSchritte = 1000;  // a coarse target currency does not see each of them
  const auto abstand = [&](Y_Currency kandidat) {
    return ziel - BerechneConvertiertenPreis(ansicht, kandidat).value_or(Y_Currency());
  };
  Y_Currency rest = abstand(wert), kleinster = rest.Abs(), kandidat = wert;
  const bool aufwaerts = rest > Y_Currency();
  // The direction is fixed by the first difference, and a change of sign ends the search. If
  // converting back doubles, 5.01 for a target of 10.01 gives 10.02 and a rest of -0.01; 5.00
  // gives 10.00 and a rest of 0.01. The target was passed, so 0.01 is reported and 5.01 returned.
  for (int i = 0; i < s_meisteSchritte && !rest.IsZero() && (rest > Y_Currency()) == aufwaerts; ++i) {
    kandidat += Y_Currency(0, aufwaerts ? 100 : -100);
    rest = abstand(kandidat);
    kleinster = std::min(kleinster, rest.Abs());
  }
  if (rest.IsZero()) return kandidat;
  YReportError(L"ERF_ERR_DIFF_VERRECH_KEY", {kleinster.ToString(GetDefaultDecimalSeparator())});
  return wert;
}

// ---- Hidden prices in storage

const Y_ArtikelPreis::Sichtbar& Y_ArtikelPreis::GetSichtbar() const {
  static const Sichtbar s_ohne;
  return m_sichtbar ? *m_sichtbar : s_ohne;
}

// Nobody may count the amounts of a hidden price, so they are stored as zero. Only what was typed stays, and is what
// the entry costs once it is shown again: the sales price in front of them, and the article price before rounding.
Y_PreisKette Y_ArtikelPreis::GetGespeicherte(Y_LumoAnsicht ansicht) const {
  Y_PreisKette kette = Kette(ansicht);
  const auto& [basis, mandant, gp] = GetSichtbar();
  if (!IstVerborgen()) return kette;
  Y_PreisKette umgerechnet = m_gp;
  // Converts the hidden company prices again. If the partner's differ from the result, they cannot
  // stem from the conversion.
  const bool fuerGp =  // typed in his currency
      !gp.VkBasisPreis.IsZero() && ConvertPreise(mandant, umgerechnet) && !YIsGleich(umgerechnet, gp);
  const bool genau = m_mandant.HasRabatteVon(mandant) &&  // else it is computed anew
                     (fuerGp || !Y_PreisKette{mandant, m_mandant.Waehrung}.FolgtAusProzenten() ||
                      !Y_PreisKette{gp, m_gp.Waehrung}.FolgtAusProzenten());
  // Even without an exact agreement, a sales price other than the one the basis yielded was typed.
  // If the basis yields something else by now, the hidden prices are out of date and the zeros are
  // stored.
  const bool getippt = genau || mandant.VkBasisPreis != basis;
  if (!getippt || basis != GetSichtbarenVkPreis()) return kette;
  const Y_PreisWerte& preis = ansicht.IsMandantActive() ? mandant : gp;
  kette.VkBasisPreis = preis.VkBasisPreis;
  if (genau) {
    kette.RabattProzentIntern = preis.RabattProzentIntern;
    kette.RabattProzentExtern = preis.RabattProzentExtern;
    kette.KorrArtikelPreis = preis.KorrArtikelPreis;
    kette.KorrGrundPreis = preis.KorrGrundPreis;
  } else if (mandant.VkBasisPreis.IsZero()) {  // for nothing: without a price there would be no agreement
    // With a basis of 80.00 and a typed price of zero, 80.00 less 100 percent is stored. A plain
    // zero would make HideGeladene return early, and the agreement would be lost.
    kette.VkBasisPreis = InAnsicht(ansicht, basis);
    kette.RabattProzentIntern = 100;
  }
  return kette;
}

void Y_ArtikelPreis::HideGeladene() {
  m_sichtbar = {};
  for (Y_PreisKette* const kette : {&m_mandant, &m_gp})  // others know no basic price before rounding
    if (!IstVerborgen() && kette->HasArtikelPreisAbweichung()) kette->HoldArtikelPreis();
  // A suppressed entry without a base price or an agreed one had nothing typed, so there is
  // nothing to set aside.
  if (!IstVerborgen() || (m_mandant.VkBasisPreis.IsZero() && m_mandant.KorrArtikelPreis == 0)) return;
  // Rebuilds the visible chain from the stored base price and percentages, puts an agreed price on
  // top, and then takes these amounts out of the chain that counts.
  const auto verberge = [](Y_PreisKette& kette) {
    Y_PreisKette sichtbar = kette;
    sichtbar.ComputeFrom(kette.VkBasisPreis);
    if (kette.KorrArtikelPreis != 0 || !kette.KorrGrundPreis.IsNull()) SetAngepassten(sichtbar, kette);
    kette.VkBasisPreis = {};
    kette.KorrArtikelPreis = 0;
    kette.KorrGrundPreis = {};
    return sichtbar;
  };
  const Y_PreisKette mandant = verberge(m_mandant), gp = verberge(m_gp);
  // Notes what the basis yields now, because GetGespeicherte compares with it to see whether the
  // hidden prices still apply.
  m_sichtbar = std::make_unique<Sichtbar>(GetSichtbarenVkPreis(), mandant, gp);
}
