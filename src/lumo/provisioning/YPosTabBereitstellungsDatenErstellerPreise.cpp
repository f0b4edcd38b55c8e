// The prices of an entry in the provisioning data.
#include "lumo/crm/YPosTabPisStatistikObjectErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/printdata/YDruckPreisMarkenErmittler.h"
#include "lumo/provisioning/YPosTabBereitstellungsDatenErsteller.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/YWaehrung.h"

using Ersteller = Y_PosTabBereitstellungsDatenErsteller;

namespace {
using K = Y_PreisKomponente;

// Beside the material values
constexpr std::pair<Y_LStringW, K> s_uebersicht[] = {
    {L"materialwert_holz", K::HolzMaterialPreis},
    {L"materialwert_profil", K::ProfilMaterialPreis},
    {L"materialwert_anstrich", K::AnstrichMaterialPreis},
    {L"materialwert_glas", K::GlasMaterialPreis},
    {L"materialwert_fuellung", K::FuellungMaterialPreis},
    {L"materialwert_beschlag", K::BeschlagMaterialPreis},
    {L"materialwert_beschichtung", K::BeschichtungMaterialPreis},
    {L"materialwert_zubehoer", K::ArtikelMaterialPreis},
    {L"materialwert_sonstiges", K::ZusatzTeileMaterialPreis},
    {L"materialpreis", K::MaterialPreis},
    {L"montagematerialpreis", K::MontageMaterialPreis},
    {L"materialgmkosten", K::MaterialGMKosten},
    {L"materialkosten", K::MaterialKosten},
    {L"lohnkosten", K::LohnKosten},
    {L"fertigungsgmkosten", K::FertigungsGMKosten},
    {L"fertigungskosten", K::FertigungsKosten},
    {L"herstellkosten", K::HerstellKosten},
    {L"herstellkostenzuschlag", K::HerstellKostenZuschlag},
    {L"selbstkosten", K::SelbstKosten},
    {L"selbstkostenzuschlag", K::SelbstKostenZuschlag},
    {L"vkzuschlag", K::VerkaufsZuschlag},
    {L"vkpreis", K::VerkaufsPreis},
    {L"formelkorrekturbetrag", K::FormelKorrektur},
    {L"korrekturbetrag", K::Korrektur},
    {L"grundpreis", K::GrundPreis},
    {L"rabattbetrag", K::Rabatt},
};
}  // namespace

// For one unit of the quantity. The surcharges are known for one piece, and are spread over its units.
void Ersteller::AddArtikelPreise(const IPosTabEntry& entry, const Y_PositionsPreis* mitZuschlaegen, Item& item) const {
  // A quantity of 0 cannot be divided by, so the surcharges are then left out and the bare amounts
  // are written.
  const double menge = entry.GetMenge().GetValue();
  // The component is a pack so that it can be left out: with one, GetEpAnteil is asked for the
  // surcharges within that component, without one only for the price area. A null mitZuschlaegen
  // writes each amount as it came in.
  const auto add = [&](const Y_LStringW& key, Y_Currency betrag, auto... komponente) {
    if (mitZuschlaegen && menge != 0) {
      const Y_Currency jeStueck = mitZuschlaegen->GetEpAnteil(komponente..., Y_PreisBereich::VerrechneteZuschlaege) +
                                  mitZuschlaegen->GetEpAnteil(komponente..., Y_PreisBereich::AuszuweisendeZuschlaege);
      // With surcharges of 6.00 on the piece and a quantity of 2.5, the amount grows by 6.00 / 2.5
      // = 2.40. The division runs in double, and only the quotient becomes a currency amount
      // again.
      betrag += Y_Currency::FromDouble(jeStueck.ToDouble() / menge);
    }
    item.AddItem(key, betrag);
  };
  const Y_ArtikelPreis& preis = entry.GetArtikelPreis();
  add(L"urekpreis", preis.GetUrEKPreis(m_ansicht), K::UrEinkaufsPreis);
  add(L"ekpreis", preis.GetEKPreis(m_ansicht), K::EinkaufsPreis);
  add(L"matpreis", preis.GetEKMaterialPreis(m_ansicht), K::MaterialPreis);
  // Key, getter and component belong together in each call. The key vkpreis goes with BasisPreis
  // here but with VerkaufsPreis in s_uebersicht, so the two figures under that key need not agree.
  add(L"vkpreisbasis", preis.GetVkPreisBasis(m_ansicht), K::VerkaufsPreis);
  add(L"vkpreis", preis.GetVkBasisPreis(m_ansicht), K::BasisPreis);
  add(L"grundpreis", preis.GetGrundPreis(m_ansicht), K::GrundPreis);
  // Without a component, the surcharges are taken whole and not as the share of one part of the
  // price.
  add(L"artikelpreis", preis.GetArtikelPreis(m_ansicht));
}

// The rate comes from the price basis if that is a calculated one, otherwise from the evaluation
// basis, and is 0.0 if there is neither. The key is thus written on each path, and a reader need
// not expect it to be absent.
void Ersteller::AddVerschnittSatz(const IPosTabEntry& entry, Item& item) {
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();
  const IAuswerteBasis* const auswertung = entry.GetArtikelPreis().GetAuswerteBasis();
  if (basis && basis->IsKalkPreisBasis()) item.AddItem(L"verschnittsatz", basis->GetVerschnittSatz());
  else item.AddItem(L"verschnittsatz", auswertung ? auswertung->GetVerschnittSatz() : 0.0);
}

// An entry that is no position gets either all six keys or, on failure, none, since the return
// comes before the first of them. A position gets the keys in both cases, and the result still
// tells of the failure.
bool Ersteller::DruckPreiseToExchangeItem(IPosTabEntry& entry, Item& item) {
  Y_DruckPreisMarkenErmittler marken(m_ansicht, Y_DruckPreisMarkenErmittler::ExtLevel());
  // The finder is local and goes with this call, so its error has to be handed to GetError() here.
  const bool ok = marken.ErmittleDruckMarkenWerte(entry, Y_Prozent(0.0)) || YFail(GetError(), marken.GetError());
  if (!ok && !entry.IsPosition()) return false;  // a position is written whole all the same
  item.AddItem(L"druckmenge", marken.GetDruckMenge().GetValue());
  item.AddItem(L"druckeinheit", marken.GetDruckMengenEinheitKurzBez());
  item.AddItem(L"druckmaterialpreis", marken.GetEinzelPreisMaterial());
  item.AddItem(L"druckverkaufspreis", marken.GetEinzelPreisBasisVk());
  item.AddItem(L"druckeinzelpreisohnerabatt", marken.GetEinzelPreisOhneRabatt());
  item.AddItem(L"druckeinzelpreis", marken.GetEinzelPreis());
  return ok;
}

// Writes in stages that the mode can cut short: the article prices come first, then the print
// prices, then the overview. An order stops after the first stage, and the compact mode after the
// two material values of the overview.
bool Ersteller::PositionsPreiseToExchangeItem(IPositionEntry& position, Item& item) {
  const auto preis = Y_PositionsPreis::CreateOhneOptionen(
      position, m_ansicht, Y_PositionsPreis::MaterialLevel() | Y_PositionsPreis::OptionMatWerte());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", position);
  // Handing over the price makes AddArtikelPreise add the surcharges; preis keeps ownership and is
  // needed again below.
  AddArtikelPreise(position, preis.get(), item);
  if (HasMode(Mode_Bestellung)) return true;  // what lies behind its prices is the supplier's
  // A failure here is only remembered: the overview is still written, and the result is returned
  // at the end.
  const bool ok = DruckPreiseToExchangeItem(position, item);

  Item& uebersicht = item.AddNew<Item>(L"preisuebersicht_position");  // for one piece, with all below it
  uebersicht.AddItem(L"materialwert", preis->GetEpMaterialwert().GetValue());
  uebersicht.AddItem(L"montagematerialwert", preis->GetEpMontageMaterialwert().GetValue());
  if (HasMode(Mode_Kompakt)) return ok;
  // The rows are written in the order of the table. These amounts stay those of the piece and are
  // not divided by the quantity, unlike those of AddArtikelPreise.
  for (const auto& [key, komponente] : s_uebersicht) uebersicht.AddItem(key, Y_PreisLeiter::GetEp(*preis, komponente));
  uebersicht.AddItem(L"artikelpreis", preis->GetEinzelPreis().GetValue());
  return ok;
}

// The statistics are fetched only after DoWork has succeeded; otherwise its error is passed on and
// nothing is added to the item.
bool Ersteller::StatistikToExchangeItem(IPositionEntry& position, Item& item) {
  Y_PosTabPisStatistikObjectErsteller ersteller(GetWorkerThread());
  return ersteller.DoWork(&position) ? YAddObject(item, L"statistik", ersteller.GetStatistik())
                                     : YFail(GetError(), ersteller.GetError());
}

// Amounts are taken to be in the client's currency. In the client's own view they stay as they
// are; in the other they are converted in place to the business partner's currency, which needs
// m_beleg to be set.
bool Ersteller::InAnsicht(Y_Currency& betrag) {
  if (m_ansicht.IsMandantActive()) return true;
  double wert = betrag.ToDouble();
  // The conversion works on a local copy, so a failure leaves betrag unchanged.
  if (!Y_WaehrungenUmrechner::Convert(wert, &m_beleg->GetMandantenWaehrung(), &m_beleg->GetGpWaehrung(), GetError()))
    return false;
  betrag = Y_Currency::FromDouble(wert);
  return true;
}

// Stops at the first price that cannot be converted. Those before it have their new price by then,
// so after a false result the list holds mixed currencies and must neither be used nor converted
// again.
bool Ersteller::InAnsicht(Y_MaterialListe& liste) {
  for (Y_Material* material : liste) {
    Y_Currency preis = material->GetPreis();
    if (!InAnsicht(preis)) return false;
    material->SetPreis(preis);
    // The components of a profile have prices of their own. They go through this same overload,
    // which also reaches profiles nested in them, and are set back only when all of them are
    // converted.
    if (auto* const profil = dynamic_cast<Y_MaterialAluProfil*>(material)) {
      Y_MaterialListe komponenten = profil->GetKomponenten();
      if (!InAnsicht(komponenten)) return false;
      profil->SetKomponenten(komponenten);
    }
  }
  return true;
}
