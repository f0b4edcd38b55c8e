#include "lumo/settlement/YKonstruktionsVarEntryPreisManager.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"

using Manager = Y_KonstruktionsVarEntryPreisManager;

namespace {
template <class Basis>
bool SindGleichartig(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b,
                     Basis* (Y_ArtikelPreis::*basis)() const) {
  if (!a || !b) return false;
  const Basis *const erste = (a->GetArtikelPreis().*basis)(), *const zweite = (b->GetArtikelPreis().*basis)();
  return erste && zweite && erste->ClassName() == zweite->ClassName();
}

// What is calculated stands in materials, which cannot take the prices of others.
bool HatPreisFuerAlles(const IAuswerteBasis& basis) {
  return basis.IsXTechnikAuswertung() || basis.IsPreisAusPreisTabellenAuswertung();
}

bool HatPreisFehler(const Y_KonstruktionsEntry& konstruktion) {
  const auto fehlt = [](const IPosTabEntry* teil) {
    const IPreisBasis* const basis = teil->GetArtikelPreis().GetPreisBasis();
    return basis && basis->HasError();
  };
  return fehlt(&konstruktion) || (HatPreisFuerAlles(*konstruktion.GetArtikelPreis().GetAuswerteBasis()) &&
                                  std::ranges::any_of(*konstruktion.GetPosExtensionListe(), fehlt));
}

// The rate that all parts have, else that of their sums
double GetSatz(const Y_DoubleAverager& saetze, Y_Currency betrag, Y_Currency basis) {
  return saetze.AllValuesAreEqual() ? saetze.GetAverage() : Y_Percent::CalcPercent(betrag, basis).GetValue();
}

// Adds unit prices up to one, with the rates that lead from its purchase price to its sales price.
class EinzelPreisSumme {
 public:
  explicit EinzelPreisSumme(const Y_Waehrung* waehrung) : m_waehrung(waehrung) {}

  void Add(const Y_PreisAusEinzelPreisAuswertung& preis, double menge) {
    const auto mal = [&](Y_Currency betrag) { return Y_Preis(betrag.ToDouble() * menge, m_waehrung).GetValue(); };
    const Y_PreisDBSchema& saetze = preis.GetPreisDbSchema();
    const Y_DBPreisBerechner rechner(m_waehrung);
    m_vk += mal(preis.GetVkPreis());
    m_ek += mal(preis.GetUrEkPreis());
    m_montage += mal(preis.GetMontageUrEkPreis());
    m_var += mal(rechner.GetVarKosten(preis.GetUrEkPreis(), saetze.GetVarKostenSatz()));
    m_fix += mal(rechner.GetFixKosten(preis.GetUrEkPreis(), saetze.GetFixKostenSatz()));
    m_varSaetze.AddValue(saetze.GetVarKostenSatz());
    m_fixSaetze.AddValue(saetze.GetFixKostenSatz());
    m_gewinnSaetze.AddValue(saetze.GetGewinnSatz());
  }

  void SchreibeIn(Y_PreisAusEinzelPreisAuswertung& preis) const {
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
  Y_Currency m_vk, m_ek, m_montage, m_var, m_fix;
  Y_DoubleAverager m_varSaetze, m_fixSaetze, m_gewinnSaetze;
};
}  // namespace

Manager::Y_KonstruktionsVarEntryPreisManager(IPosTabEntry* entry)
    : Y_KonstruktivPreisManager(dynamic_cast<Y_KonstruktionsVarEntry*>(entry)) {}
Y_KonstruktionsVarEntry* Manager::GetKonstruktionsVarEntry() const {
  return static_cast<Y_KonstruktionsVarEntry*>(m_entry);
}
const Y_MaterialListe& Manager::GetMaterialListe() const { return GetKonstruktionsVarEntry()->GetMaterialListe(); }

bool Manager::HasGleicheAuswerteBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b) {
  return SindGleichartig(a, b, &Y_ArtikelPreis::GetAuswerteBasis);
}
bool Manager::HasGleichePreisBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b) {
  return SindGleichartig(a, b, &Y_ArtikelPreis::GetPreisBasis);
}

std::unique_ptr<IAuswerteBasis> Manager::CreateAufpreisAuswerteBasis(const Y_KonstruktionsEntry* konstruktion) const {
  const IAuswerteBasis* const basis = konstruktion ? konstruktion->GetArtikelPreis().GetAuswerteBasis() : nullptr;
  if (!basis) return nullptr;
  if (!HatPreisFuerAlles(*basis)) return basis->CreateCopy(nullptr);

  EinzelPreisSumme summe(m_waehrung);
  for (const IPosExtensionEntry* const extension : *konstruktion->GetPosExtensionListe()) {
    const Y_ArtikelPreis& teil = extension->GetArtikelPreis();
    const IAuswerteBasis* const auswertung = teil.GetAuswerteBasis();
    if (!auswertung && extension->IsZuschlagFaktorEntry()) return nullptr;
    const auto preis = auswertung ? auswertung->ChangePreisBasisToPreisAusEinzelPreis()
                                  : std::make_unique<Y_PreisAusEinzelPreisAuswertung>(m_waehrung);
    if (extension->IsAnbauEntry()) preis->SetVkPreis(teil.GetSichtbarenVkPreis());
    summe.Add(*preis, extension->GetMenge().GetValue());
  }
  auto einzelPreis = basis->ChangePreisBasisToPreisAusEinzelPreis();
  summe.Add(*einzelPreis, 1);
  summe.SchreibeIn(*einzelPreis);
  return einzelPreis;
}

bool Manager::SetAufpreisAuswerteBasis(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                                       const Y_KonstruktionsEntry* variante) {
  if (!referenz || !variante) return false;
  if (!HasGleicheAuswerteBasis(referenz, variante)) return YFail(m_error, L"ERF_ERR_AUFPREIS_AUSWERTBASIS_MISMATCH");
  if (!HasGleichePreisBasis(referenz, variante)) return YFail(m_error, L"ERF_ERR_AUFPREIS_PREISBASIS_MISMATCH");
  // Nothing is dearer or cheaper than a price that could not be found.
  const bool vergleichbar = !HatPreisFehler(*referenz) && !HatPreisFehler(*variante);
  auto aufpreis = CreateAufpreisAuswerteBasis(referenz);
  const auto ziel = CreateAufpreisAuswerteBasis(vergleichbar ? variante : referenz);
  if (!aufpreis || !ziel) return false;
  const bool berechnet = aufpreis->SetAufpreisAuswerteBasisDaten(ziel.get(), m_error);
  preis.SetAuswerteBasis(std::move(aufpreis));
  return berechnet;
}

bool Manager::UebernehmeRabatt(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                               const Y_KonstruktionsEntry* quelle) {
  if (!referenz || !quelle) return false;
  const Y_LumoAnsicht ansicht = Y_LumoAnsicht::Mandant();
  Y_Currency rabatt, grundPreis;
  Y_DoubleAverager prozente;
  const auto addiere = [&](const Y_ArtikelPreis& teil, double menge) {
    rabatt += Y_Preis(teil.GetRabattBetragExtern(ansicht).ToDouble() * menge, m_waehrung);
    grundPreis += Y_Preis(teil.GetGrundPreis(ansicht).ToDouble() * menge, m_waehrung);
    prozente.AddValue(teil.GetRabattProzentExtern(ansicht));
  };
  addiere(quelle->GetArtikelPreis(), 1);
  for (const IPosExtensionEntry* const extension : *quelle->GetPosExtensionListe())
    if (extension->IsZuschlagFaktorEntry() && !extension->GetArtikelPreis().GetRabattBasis().IsOhneRabattierung())
      addiere(extension->GetArtikelPreis(), extension->GetMenge().GetValue());

  const double prozent = GetSatz(prozente, rabatt, grundPreis);
  bool changed = false;
  return AreDoublesEqual(prozent, preis.GetRabattProzentExtern(ansicht)) ||
         preis.ChangeRabattProzentExternTo(ansicht, prozent, changed);
}
