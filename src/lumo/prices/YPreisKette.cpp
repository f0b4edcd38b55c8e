/*
 * Keeps the price chain of an article consistent, from the sales base price over the basic price
 * to the article price. A change at the front runs forward through SetGrundPreis with the stored
 * percentages; one at the back runs backward and ends in BerechneRabattIntern, which puts the
 * difference into the internal discount. Beside the rounded amounts there can be KorrGrundPreis,
 * an unrounded basic price that HoldArtikelPreis sets and SetGrundPreis drops.
 */
#include "lumo/prices/YPreisKette.h"

#include "platform/core/YDouble.h"
#include "platform/trade/YPreis.h"

namespace {
double GetAnteil(Y_Currency betrag, double prozent) { return betrag.ToDouble() * prozent / 100; }
// The second amount must not be zero; the callers below rule that out first.
double GetProzent(Y_Currency anteil, Y_Currency betrag) { return anteil.ToDouble() * 100 / betrag.ToDouble(); }
}  // namespace

Y_Preis Y_PreisKette::AlsPreis(Y_Currency betrag) const { return Y_Preis(betrag, Waehrung); }
Y_Preis Y_PreisKette::AlsPreis(double betrag) const { return Y_Preis(betrag, Waehrung); }

bool Y_PreisWerte::HasArtikelPreisAbweichung() const {
  return !AreDoublesEqual(KorrArtikelPreis, ArtikelPreis.ToDouble());
}
bool Y_PreisKette::CheckRechenKette() const {
  return GrundPreis == VkBasisPreis - RabattBetragIntern && ArtikelPreis == GrundPreis - RabattBetragExtern;
}
bool Y_PreisKette::HasRabatteVon(const Y_PreisWerte& werte) const {
  return AreDoublesEqual(RabattProzentIntern, werte.RabattProzentIntern) &&
         AreDoublesEqual(RabattProzentExtern, werte.RabattProzentExtern);
}

bool Y_PreisKette::FolgtAusProzenten() const {
  // A held basic price counts as a deviation in itself. Otherwise a copy is computed forward,
  // which leaves this chain untouched.
  if (!KorrGrundPreis.IsNull()) return false;
  Y_PreisKette berechnet = *this;
  berechnet.ComputeFrom(VkBasisPreis);
  return AreDoublesEqual(berechnet.KorrArtikelPreis, KorrArtikelPreis);
}

// 100 with 10 % internal and 5 % external discount: 10 off makes 90, 4.50 off makes 85.50.
void Y_PreisKette::ComputeFrom(Y_Currency vkBasisPreis) {
  VkBasisPreis = AlsPreis(vkBasisPreis);
  RabattBetragIntern = AlsPreis(GetAnteil(VkBasisPreis, RabattProzentIntern));
  SetGrundPreis(VkBasisPreis - RabattBetragIntern);
}

void Y_PreisKette::ChangeVerkaufsPreisTo(Y_Currency preis, bool preisKonstanz) {
  if (preis == VkBasisPreis) return;
  // A held basic price moves in proportion: when the base goes from 0.20 to 0.40, 0.125 becomes
  // 0.25. A zero on either side gives no usable ratio, so the chain is computed anew and the held
  // price dropped.
  const bool anteilig = !preisKonstanz && !KorrGrundPreis.IsNull() && !VkBasisPreis.IsZero() && !preis.IsZero();
  if (!preisKonstanz && !anteilig) return ComputeFrom(preis);
  const double faktor = preis.ToDouble() / VkBasisPreis.ToDouble();
  // The factor needs the old base and BerechneRabattIntern the new one, so this stands between
  // them.
  VkBasisPreis = AlsPreis(preis);
  if (anteilig) SetKorrGrundPreis(KorrGrundPreis.GetValue() * faktor);
  else BerechneRabattIntern();
}

void Y_PreisKette::ChangeRabattBetragInternTo(Y_Currency betrag) {
  if (VkBasisPreis.IsZero() || betrag == RabattBetragIntern) return;
  RabattBetragIntern = AlsPreis(betrag);
  RabattProzentIntern = GetProzent(RabattBetragIntern, VkBasisPreis);
  SetGrundPreis(VkBasisPreis - RabattBetragIntern);
}
void Y_PreisKette::ChangeRabattProzentInternTo(double prozent) {
  if (AreDoublesEqual(RabattProzentIntern, prozent)) return;
  RabattProzentIntern = prozent;
  ComputeFrom(VkBasisPreis);
}

void Y_PreisKette::ChangeRabattBetragExternTo(Y_Currency betrag) {
  if (GrundPreis.IsZero() || betrag == RabattBetragExtern) return;
  const double grundPreis = GetKorrGrundPreis();
  RabattBetragExtern = AlsPreis(betrag);
  RabattProzentExtern = RabattBetragExtern.ToDouble() * 100 / grundPreis;
  SetArtikelPreis((GrundPreis - RabattBetragExtern).ToDouble());
  // Puts back what rounding the basic price had changed: with 0.126 held, 0.13 shown and 0.01 off,
  // ArtikelPreis is 0.12 and this becomes 0.116.
  KorrArtikelPreis += grundPreis - GrundPreis.ToDouble();
}
void Y_PreisKette::ChangeRabattProzentExternTo(double prozent) {
  if (AreDoublesEqual(RabattProzentExtern, prozent)) return;
  RabattProzentExtern = prozent;
  if (KorrGrundPreis.IsNull()) SetGrundPreis(GrundPreis);
  else SetKorrGrundPreis(KorrGrundPreis.GetValue());
}

void Y_PreisKette::ChangeGrundPreisTo(Y_Currency preis) {
  if (preis == GrundPreis) return;
  SetGrundPreis(preis);
  BerechneRabattIntern();
}

// At 10 % external discount, 90 leads back to 90 / 0.9 = 100. At 100 % that would divide by zero:
// a basic price of 50 then stays, and a new price of 40 makes the discount 10 and its rate 20 %.
void Y_PreisKette::ChangeArtikelPreisTo(double preis) {
  SetArtikelPreis(preis);
  if (!AreDoublesEqual(RabattProzentExtern, 100)) {
    const double grundPreis = ArtikelPreis.ToDouble() / (1 - RabattProzentExtern / 100);
    RabattBetragExtern = AlsPreis(grundPreis * RabattProzentExtern / 100);
    GrundPreis = ArtikelPreis + RabattBetragExtern;
  } else if (GrundPreis.IsZero()) {
    GrundPreis = ArtikelPreis;
    RabattBetragExtern = Y_Currency();
    RabattProzentExtern = 0;
  } else {
    RabattBetragExtern = GrundPreis - ArtikelPreis;
    RabattProzentExtern = GetProzent(RabattBetragExtern, GrundPreis);
  }
  SetKorrArtikelPreis(preis);
  TakeKorrGrundPreis();
}
void Y_PreisKette::SetKorrGrundPreis(double preis) {
  KorrGrundPreis = preis;
  SetArtikelPreis(preis * (1 - RabattProzentExtern / 100));
  TakeKorrGrundPreis();
}
void Y_PreisKette::SetKorrArtikelPreis(double preis) {
  KorrArtikelPreis = preis;
  KorrGrundPreis = {};
  // Tries on a copy whether the rounded basic price leads to this article price. If 0.126 was set
  // without a discount and 0.13 is shown, it does not, and the unrounded basic price is held.
  Y_PreisKette gerundet = *this;
  gerundet.SetGrundPreis(GrundPreis);
  if (!AreDoublesEqual(gerundet.KorrArtikelPreis, preis)) HoldArtikelPreis();
}
void Y_PreisKette::HoldArtikelPreis() {
  if (KorrGrundPreis.IsNull() && !AreDoublesEqual(RabattProzentExtern, 100))
    KorrGrundPreis = KorrArtikelPreis / (1 - RabattProzentExtern / 100);
}

void Y_PreisKette::SetArtikelPreis(double preis) {
  ArtikelPreis = AlsPreis(preis);
  KorrArtikelPreis = preis;
}
void Y_PreisKette::SetGrundPreis(Y_Currency preis) {
  GrundPreis = AlsPreis(preis);
  RabattBetragExtern = AlsPreis(GetAnteil(GrundPreis, RabattProzentExtern));
  SetArtikelPreis((GrundPreis - RabattBetragExtern).ToDouble());
  KorrGrundPreis = {};
}
void Y_PreisKette::TakeKorrGrundPreis() {
  if (!KorrGrundPreis.IsNull()) {
    GrundPreis = AlsPreis(KorrGrundPreis.GetValue());
    // Formed by subtraction, so the amounts still add up after both prices were rounded.
    // ArtikelPreis must therefore be set before this is called.
    RabattBetragExtern = GrundPreis - ArtikelPreis;
  }
  BerechneRabattIntern();
}
void Y_PreisKette::BerechneRabattIntern() {
  if (VkBasisPreis.IsZero()) VkBasisPreis = GrundPreis;
  // A basic price above the base makes this negative, a surcharge: base 100 and basic price 110
  // give -10 and -10 %.
  RabattBetragIntern = VkBasisPreis - GrundPreis;
  RabattProzentIntern = VkBasisPreis.IsZero() ? 0 : GetProzent(RabattBetragIntern, VkBasisPreis);
}
