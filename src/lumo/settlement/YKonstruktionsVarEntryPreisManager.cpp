/*
 * Works out what a variant of a construction costs more than its reference.
 * SetAufpreisAuswerteBasis brings both into evaluations of one form and takes the difference; for
 * prices from a table or the module these already contain surcharges and attachments.
 * AddTeilePreise needs a price basis on that price, splits the amount into parts and window again,
 * weighs each with its own discount and writes the correction into the sales price formula. It
 * asks HasRabattVon whether to weigh, so the variant's discount has to be on the price before it
 * runs.
 */
#include "lumo/settlement/YKonstruktionsVarEntryPreisManager.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/prices/YVkPreisFormel.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"
#include "platform/trade/YWaehrung.h"

using Manager = Y_KonstruktionsVarEntryPreisManager;

namespace {
// Serves both getters through a pointer to member. A missing entry or a missing basis on either
// side counts as unlike, so two entries without a basis do not match either.
template <class Basis>
bool AreGleichartig(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b,
                    Basis* (Y_ArtikelPreis::*basis)() const) {
  if (!a || !b) return false;
  const Basis *const erste = (a->GetArtikelPreis().*basis)(), *const zweite = (b->GetArtikelPreis().*basis)();
  return erste && zweite && erste->ClassName() == zweite->ClassName();
}

// A price from a table or from the module can take in those of surcharges and attachments; costs cannot.
bool IsKalkuliert(const Y_KonstruktionsEntry& konstruktion) {
  const IAuswerteBasis* const basis = konstruktion.GetArtikelPreis().GetAuswerteBasis();  // a damaged record has none
  // A missing evaluation counts as calculated, so no parts are added to it or taken out of it. A
  // table price counts as calculated too once its price basis is a full calculation.
  return !basis || (!basis->IsXTechnikAuswertung() && !basis->IsPreisAusPreisTabellenAuswertung()) ||
         konstruktion.GetPreisBasis().IstArtikelKalkulation();
}

// What a surcharge or an attachment costs; null: a surcharge without an evaluation.
std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> CreateEinzelPreis(const IPosExtensionEntry& teil,
                                                                   const Y_Waehrung* waehrung) {
  const Y_ArtikelPreis& preis = teil.GetArtikelPreis();
  const IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
  // Null comes only for a surcharge; another part without an evaluation starts from an empty unit
  // price. CreateAufpreisAuswerteBasis gives up on null, while GetAufpreisOhneTeile falls back on
  // the visible sales price.
  if (!auswertung && teil.IsZuschlagFaktorEntry()) return nullptr;
  auto einzelPreis = auswertung ? auswertung->ChangePreisBasisToPreisAusEinzelPreis()
                                : std::make_unique<Y_PreisAusEinzelPreisAuswertung>(waehrung);
  // A shutter may be calculated, or have a price by hand.
  if (teil.IsAnbauEntry()) einzelPreis->SetVkPreis(preis.GetSichtbarenVkPreis());
  return einzelPreis;
}

// The rate that all parts have, else that of their sums
double GetSatz(const Y_DoubleAverager& saetze, Y_Currency betrag, Y_Currency basis) {
  // A common rate is kept exactly, without the rounding of the amounts. Otherwise the amounts
  // decide: 10 % of 100 and 20 % of 300 make 70 of 400, so 17.5 %. A basis of zero gives 0 instead
  // of a division by zero.
  if (saetze.AllValuesAreEqual()) return saetze.GetAverage();
  return basis.IsZero() ? 0 : Y_Percent::CalcPercent(betrag, basis).GetValue();
}

Y_Currency GetFormelKorrektur(const Y_KonstruktionsEntry& konstruktion) {
  const IPreisBasis* const basis = konstruktion.GetArtikelPreis().GetPreisBasis();
  return basis ? basis->GetVkPreisFormelKorrektur() : Y_Currency();
}

// Adds unit prices up to one, with the rates that lead from its purchase price to its sales price.
class EinzelPreisSumme {
 public:
  explicit EinzelPreisSumme(const Y_Waehrung* waehrung) : m_waehrung(waehrung) {}

  void Add(const Y_PreisAusEinzelPreisAuswertung& preis, double menge, int stueck) {
    // Rounds for the quantity first and multiplies by the pieces afterwards. With two decimals,
    // 9.99 for 1.25 units is 12.49, and three pieces are 37.47, not 37.46. GetAufpreisOhneTeile
    // must round the same way to take out exactly what went in here.
    const auto mal = [&](Y_Currency betrag) {
      return Y_Preis(betrag.ToDouble() * menge, m_waehrung).GetValue() * stueck;
    };
    const Y_PreisDBSchema& saetze = preis.GetPreisDbSchema();
    const Y_DBPreisBerechner rechner(m_waehrung);
    m_vk += mal(preis.GetVkPreis());
    m_ek += mal(preis.GetUrEkPreis());
    m_montage += mal(preis.GetMontageUrEkPreis());
    m_var += mal(rechner.GetVarKosten(preis.GetUrEkPreis(), saetze.GetVarKostenSatz()));
    m_fix += mal(rechner.GetFixKosten(preis.GetUrEkPreis(), saetze.GetFixKostenSatz()));
    // The rates are kept beside the amounts because GetSatz needs to know whether all parts share
    // one.
    m_varSaetze.AddValue(saetze.GetVarKostenSatz());
    m_fixSaetze.AddValue(saetze.GetFixKostenSatz());
    m_gewinnSaetze.AddValue(saetze.GetGewinnSatz());
  }

  void WriteInto(Y_PreisAusEinzelPreisAuswertung& preis) const {
    // Variable and fixed costs are percentages of the purchase price, the profit one of the full
    // own costs. Purchase 100, variable 10 and fixed 20 make 130; a sales price of 156 then holds
    // 26 of profit, which is 20 %.
    const Y_Currency selbstKosten = m_ek + m_var + m_fix;
    Y_PreisDBSchema saetze;
    saetze.SetVarKostenSatz(GetSatz(m_varSaetze, m_var, m_ek));
    saetze.SetFixKostenSatz(GetSatz(m_fixSaetze, m_fix, m_ek));
    saetze.SetGewinnSatz(GetSatz(m_gewinnSaetze, m_vk - selbstKosten, selbstKosten));
    preis.SetPreisDbSchema(saetze);
    preis.SetUrEkPreis(m_ek, m_montage);
    preis.SetVkPreis(m_vk);
  }

 private:
  const Y_Waehrung* const m_waehrung;
  // m_montage is handed on together with m_ek and is not added to the own costs.
  Y_Currency m_vk, m_ek, m_montage, m_var, m_fix;
  Y_DoubleAverager m_varSaetze, m_fixSaetze, m_gewinnSaetze;
};

bool KostetEtwas(const IPosExtensionEntry& teil) { return YZaehltInPosition(teil) && !teil.IsVkUnterdrueckt(); }

// The pieces of the variant, less those of the reference
void ForEachTeil(const Y_KonstruktionsEntry& referenz, const Y_KonstruktionsEntry& variante, const auto& besuche) {
  // Pieces of the reference come with a minus: 2 there and 3 in the variant arrive as -2 and 3,
  // one piece more if they cost the same. The sign is widened to 64 bits before it is multiplied,
  // since the smallest int has no positive counterpart in 32 bits.
  for (const auto& [konstruktion, vorzeichen] : {std::pair(&referenz, -1), std::pair(&variante, 1)})
    for (const IPosExtensionEntry* const teil : *konstruktion->GetPosExtensionListe())
      if (KostetEtwas(*teil))
        besuche(*teil, std::int64_t(vorzeichen) * teil->GetStueck());  // a damaged record may have any number
}

// Of the difference between two evaluations, what the windows alone make: without the parts that are in it.
Y_Currency GetAufpreisOhneTeile(Y_Currency aufpreis, const Y_KonstruktionsEntry& referenz,
                                const Y_KonstruktionsEntry& variante, const Y_Waehrung* waehrung) {
  // Stands before the return below, so it counts for calculated prices too: a correction of 5 in
  // the variant and of 2 in the reference raise the amount by 3.
  aufpreis += GetFormelKorrektur(variante) - GetFormelKorrektur(referenz);
  // A calculated evaluation was built without parts, so there is nothing to take out. The
  // reference speaks for both, as SetAufpreisAuswerteBasis refuses a pair of different kinds.
  if (IsKalkuliert(referenz)) return aufpreis;
  ForEachTeil(referenz, variante, [&](const IPosExtensionEntry& teil, std::int64_t stueck) {
    // Has to be the same unit price that CreateAufpreisAuswerteBasis put into the sum; any other
    // would leave a rest of the parts in the price of the window.
    const auto einzelPreis = CreateEinzelPreis(teil, waehrung);
    const Y_Currency vk = einzelPreis ? einzelPreis->GetVkPreis() : teil.GetArtikelPreis().GetSichtbarenVkPreis();
    aufpreis -= Y_Preis(vk.ToDouble() * teil.GetMenge().GetValue(), waehrung).GetValue() * stueck;
  });
  return aufpreis;
}

// Adds prices with different discounts up to one price, with one internal discount.
class RabattierteSumme {
 public:
  explicit RabattierteSumme(const Y_Waehrung* waehrung) : m_waehrung(waehrung) {}

  // The discount that the customer gets on the sum, below 100 %: where a price has another one, the sum makes up for
  // it. Without a call, prices are added as they are.
  void SetKundenRabatt(double prozent) { m_kundenRabatt = prozent; }
  void Add(double betrag, std::int64_t stueck, const Y_ArtikelPreis& wie, double intern) {
    const Y_Currency preis = Runde(betrag);
    // Without a customer discount both rates are 0, and the sums below become plain additions.
    const double kunde = m_kundenRabatt.value_or(0),
                 eigener = m_kundenRabatt ? wie.GetRabattProzentExtern(Y_LumoAnsicht::Mandant()) : 0;
    m_betrag += preis * stueck;
    // What the customer pays for the part after its own discount, rounded for one piece and then
    // multiplied.
    m_bezahlt += (preis - Runde(preis.ToDouble() * eigener / 100)) * stueck;
    // A part that costs nothing does not force a redistribution, whatever its discount.
    m_umgelegt |= !preis.IsZero() && !AreDoublesEqual(eigener, kunde);
    // The amount that leaves the same to pay under the common discount. A part of 100 with 20 %
    // costs 80; under a common 10 % it has to stand at 88.89. The divisor is why the common
    // discount must stay below 100 %.
    const double kostet = preis.ToDouble() * double(stueck) * (100 - eigener) / (100 - kunde);
    m_rabatte += Runde(kostet * intern / 100);
    // Parts without an amount are left out, or their rate would spoil an otherwise equal one.
    if (!AreDoublesEqual(kostet, 0)) m_saetze.AddValue(intern);
  }
  Y_Currency GetBetrag() const {  // rounded once: the customer pays for the sum what its parts would cost him
    // m_umgelegt can only be true after SetKundenRabatt, so the optional has a value here. 200
    // with 10 % and 100 with 20 % cost 260; under a common 10 % that gives 288.89.
    return m_umgelegt ? Runde(m_bezahlt.ToDouble() * 100 / (100 - *m_kundenRabatt)) : m_betrag;
  }
  double GetRabatt() const { return GetSatz(m_saetze, m_rabatte, GetBetrag()); }

 private:
  Y_Currency Runde(double betrag) const { return Y_Preis(betrag, m_waehrung).GetValue(); }

  const Y_Waehrung* const m_waehrung;
  std::optional<double> m_kundenRabatt;
  Y_Currency m_betrag, m_bezahlt, m_rabatte;
  bool m_umgelegt = false;
  Y_DoubleAverager m_saetze;
};
}  // namespace

// An entry of another type reaches the base class as null.
Manager::Y_KonstruktionsVarEntryPreisManager(IPosTabEntry* entry)
    : Y_KonstruktivPreisManager(dynamic_cast<Y_KonstruktionsVarEntry*>(entry)) {}
Y_KonstruktionsVarEntry* Manager::GetKonstruktionsVarEntry() const {
  // The cast holds because the constructor lets no other type of entry in.
  return static_cast<Y_KonstruktionsVarEntry*>(m_entry);
}
const Y_MaterialListe& Manager::GetMaterialListe() const { return GetKonstruktionsVarEntry()->GetMaterialListe(); }

bool Manager::HasGleicheAuswerteBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b) {
  return AreGleichartig(a, b, &Y_ArtikelPreis::GetAuswerteBasis);
}
bool Manager::HasGleichePreisBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b) {
  return AreGleichartig(a, b, &Y_ArtikelPreis::GetPreisBasis);
}

bool Manager::AreVergleichbar(const Y_KonstruktionsEntry& a, const Y_KonstruktionsEntry& b) {
  // Stricter than HasPreis for the window itself: an agreed price does not replace one that is
  // missing. HasPreis contributes the check of the parts here.
  return !YFehltPreis(a) && !YFehltPreis(b) && HasPreis(a) && HasPreis(b);
}

bool Manager::HasPreis(const Y_KonstruktionsEntry& konstruktion) {
  // A part lacks a price only if none was found and its base price is zero as well.
  const auto fehlt = [](const IPosExtensionEntry* teil) {  // what is typed for a part without a price is its price
    return YFehltPreis(*teil) && teil->GetArtikelPreis().GetVkBasisPreis(Y_LumoAnsicht::Mandant()).GetValue().IsZero();
  };
  return (!YFehltPreis(konstruktion) || konstruktion.GetArtikelPreis().GetVereinbarung()) &&
         std::ranges::none_of(*konstruktion.GetPosExtensionListe(), fehlt);
}

std::unique_ptr<IAuswerteBasis> Manager::CreateAufpreisAuswerteBasis(const Y_KonstruktionsEntry* konstruktion) const {
  const IAuswerteBasis* const basis = konstruktion ? konstruktion->GetArtikelPreis().GetAuswerteBasis() : nullptr;
  if (!basis) return nullptr;
  // These two kinds are copied whole and take in no parts.
  if (basis->IsMaterialUndZeitenAuswertung() || basis->IsFremdAuswertung()) return basis->CreateCopy(nullptr);
  auto einzelPreis = basis->ChangePreisBasisToPreisAusEinzelPreis();
  // With a purchase price basis the two are compared by what they cost to buy, so that amount
  // takes the place of the sales price.
  if (konstruktion->GetPreisBasis().IstArtikelEKPreis()) einzelPreis->SetVkPreis(einzelPreis->GetUrEkPreis());
  if (IsKalkuliert(*konstruktion)) return einzelPreis;

  EinzelPreisSumme summe(m_waehrung);
  // The window itself is the first item of the sum, because WriteInto overwrites einzelPreis with
  // the total.
  summe.Add(*einzelPreis, 1, 1);
  for (const IPosExtensionEntry* const extension : *konstruktion->GetPosExtensionListe()) {
    if (!KostetEtwas(*extension)) continue;
    const auto preis = CreateEinzelPreis(*extension, m_waehrung);
    // One surcharge that cannot be evaluated makes the whole sum unusable, and
    // SetAufpreisAuswerteBasis then returns false.
    if (!preis) return nullptr;
    summe.Add(*preis, extension->GetMenge().GetValue(), extension->GetStueck());
  }
  summe.WriteInto(*einzelPreis);
  return einzelPreis;
}

bool Manager::SetAufpreisAuswerteBasis(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                                       const Y_KonstruktionsEntry* variante) {
  // A missing side is no error: false comes back without a message, unlike for the mismatches
  // below.
  if (!referenz || !variante) return false;
  if (!HasGleicheAuswerteBasis(referenz, variante)) return YFail(m_error, L"ERF_ERR_AUFPREIS_AUSWERTBASIS_MISMATCH");
  if (!HasGleichePreisBasis(referenz, variante)) return YFail(m_error, L"ERF_ERR_AUFPREIS_PREISBASIS_MISMATCH");
  auto aufpreis = CreateAufpreisAuswerteBasis(referenz);
  // The reference less itself: no surcharge, while one of the two lacks a price.
  const auto ziel = CreateAufpreisAuswerteBasis(AreVergleichbar(*referenz, *variante) ? variante : referenz);
  if (!aufpreis || !ziel) return false;
  // aufpreis starts as the reference and becomes the difference to ziel. It is installed even if
  // that fails; the result and m_error tell the caller.
  const bool berechnet = aufpreis->SetAufpreisAuswerteBasisDaten(ziel.get(), m_error);
  preis.SetAuswerteBasis(std::move(aufpreis));
  return berechnet;
}

bool Manager::AddTeilePreise(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry& referenz,
                             const Y_KonstruktionsEntry& variante, double& rabatt) const {
  // Nothing to add is a success, and rabatt stays as it came in.
  if (!AreVergleichbar(referenz, variante)) return true;
  // Without what was added the last time
  if (!preis.GetPreisBasis()->SetVerkaufsPreisFormel(Y_VkPreisFormel::GetParamName())) return false;
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  // Read after the formula was reset, so that a second call starts from the same amount instead of
  // adding the parts again.
  const Y_Currency enthalten = preis.GetSichtbarenVkPreis();
  RabattierteSumme summe(m_waehrung);
  // A discount that does not match the variant was typed. It then applies to the plain sum, and
  // the parts are not weighed against it.
  if (HasRabattVon(preis, variante)) summe.SetKundenRabatt(preis.GetRabattProzentExtern(mandant));
  ForEachTeil(referenz, variante, [&](const IPosExtensionEntry& teil, std::int64_t stueck) {
    const Y_ArtikelPreis& einer = teil.GetArtikelPreis();
    summe.Add(einer.GetVkBasisPreis(mandant).ToDouble() * teil.GetMenge().GetValue(), stueck, einer,
              einer.GetRabattProzentIntern(mandant));
  });
  // The amount so far may contain parts at undiscounted weight; what remains is the window alone,
  // which is added with the variant's discount and the internal one passed in.
  const Y_Currency fenster = GetAufpreisOhneTeile(enthalten, referenz, variante, m_waehrung);
  summe.Add(fenster.ToDouble(), 1, variante.GetArtikelPreis(), rabatt);
  rabatt = summe.GetRabatt();
  // Only the rest goes into the formula: with 150 contained and a sum of 170, it gets " + 20".
  return AddToVkPreis(preis, summe.GetBetrag() - enthalten);
}

bool Manager::AddToVkPreis(Y_ArtikelPreis& preis, Y_Currency betrag) {
  // The formula is changed on a copy, so a refused one leaves the price as it was. The number uses
  // the decimal separator of the basis, and its sign becomes the operator.
  auto basis = preis.GetPreisBasis()->CreateCopy(nullptr);
  const Y_LStringW zahl = betrag.Abs().ToString(basis->GetDecSeparator());
  const Y_LStringW zeichen = betrag > Y_Currency() ? L" + " : L" - ";
  return (betrag.IsZero() || basis->SetVerkaufsPreisFormel(basis->GetVkPreisFormel() + zeichen + zahl)) &&
         preis.ChangePreisBasisTo(std::move(basis));
}

double Manager::GetRabattProzent(const Y_KonstruktionsEntry& quelle) const {
  const Y_LumoAnsicht ansicht = Y_LumoAnsicht::Mandant();
  Y_Currency rabatt, vkPreis;
  Y_DoubleAverager prozente;
  // Of the prices before internal discounts: those change with every sum that is agreed, and this discount would look
  // like a typed one.
  const auto addiere = [&](const Y_ArtikelPreis& teil, double menge, int stueck) {
    const double prozent = teil.GetRabattProzentExtern(ansicht), preis = teil.GetVkBasisPreis(ansicht).ToDouble();
    // Weighs each discount by its amount: 1000 with 10 % and 200 with 5 % give 110 of 1200, about
    // 9.17 %.
    rabatt += Y_Preis(preis * menge * prozent / 100, m_waehrung).GetValue() * stueck;
    vkPreis += Y_Preis(preis * menge, m_waehrung).GetValue() * stueck;
    prozente.AddValue(prozent);
  };
  addiere(quelle.GetArtikelPreis(), 1, 1);
  for (const IPosExtensionEntry* const extension : *quelle.GetPosExtensionListe())
    if (extension->IsZuschlagFaktorEntry() && !extension->GetArtikelPreis().GetRabattBasis().IsOhneRabattierung())
      addiere(extension->GetArtikelPreis(), extension->GetMenge().GetValue(), extension->GetStueck());
  const double satz = GetSatz(prozente, rabatt, vkPreis);
  // A full discount becomes 0, which also keeps the divisor in RabattierteSumme away from zero.
  return AreDoublesEqual(satz, 100) ? 0 : satz;  // a shutter that is not given away has to cost something
}

bool Manager::HasRabattVon(const Y_ArtikelPreis& preis, const Y_KonstruktionsEntry& quelle) const {
  return AreDoublesEqual(GetRabattProzent(quelle), preis.GetRabattProzentExtern(Y_LumoAnsicht::Mandant()));
}

bool Manager::UebernehmeRabatt(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                               const Y_KonstruktionsEntry* quelle) {
  if (!referenz || !quelle) return false;
  bool changed = false;
  // A discount that already matches is not written again.
  return HasRabattVon(preis, *quelle) ||
         preis.ChangeRabattProzentExternTo(Y_LumoAnsicht::Mandant(), GetRabattProzent(*quelle), changed);
}
