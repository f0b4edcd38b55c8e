/*
 * Writes VAT, quantities and prices of one entry into its item. PreisDataToExchangeItem first
 * obtains the VAT rates, since the price marks are computed from their sum, then writes the
 * quantities, and last lets DruckPreiseToExchangeItem run through a fixed table of prices. That
 * table pairs each computed block with the keys under which it is printed. When printing without
 * prices, the same keys are written with null values.
 */
#include <limits>

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/measures/YStueckInMenge.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/printdata/YDruckDatenHelper.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/printdata/YDruckPreisMarkenErmittler.h"
#include "lumo/printdata/YPosTabDruckDatenErsteller.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

using namespace Y_DruckItem;

namespace {
using Block = Y_DruckPreisMarkenErmittler::Block;

struct Leiter {  // a price and the keys of its marks, which all begin with its own
  Block Quelle;
  Y_LStringW Preis;
  // True for prices that exist for a position alone; entries below one skip them, which leaves
  // them five of the eight rows.
  bool NurPosition = false;
  // These defaults are built from Preis, which must therefore be declared before them. A row names
  // just its source and its price: "einzelpreis" yields "einzelpreisrabattsatz", "einzelpreismwst"
  // and so on.
  Y_LStringW RabattSatz = Preis + L"rabattsatz", OhneRabatt = Preis + L"ohnerabatt", Rabatt = Preis + L"rabatt";
  Y_LStringW Miete = Preis + L"miete", MietSatz = Preis + L"mietsatz";
  Y_LStringW Mwst = Preis + L"mwst", InclMwst = Preis + L"inclmwst";
};

std::span<const Leiter> GetLeitern() {
  // Built at the first call and kept, so the returned span stays valid. The order of the rows is
  // the order in which the prices are written.
  static const Leiter leitern[] = {
      {Block::ArtikelPreis, L"artikelpreis"},
      {Block::EinzelPreis, L"originaleinzelpreis"},
      {Block::DruckEinzelPreis, L"einzelpreis"},
      {Block::GesamtPreis, L"gesamtpreis"},
      {Block::PosEinzelPreis, L"originalposeinzelpreis", true},
      {Block::DruckPosEinzelPreis, L"poseinzelpreis", true},
      {Block::PosGesamtPreis, L"posgesamtpreis", true},
      {Block::PreisJeStkPos, L"posstueckpreis"},
  };
  return leitern;
}
}  // namespace

bool Y_PosTabDruckDatenErsteller::PreisDataToExchangeItem(IPosTabEntry& entry, Item& item) {
  Y_Prozent mwst, mwst2;
  if (!Y_DruckDatenHelper(m_ansicht).MWSTDataToExchangeItem(&entry, m_mwstSettings, &item.AddNew<Item>(L"mwst"), mwst,
                                                            mwst2, GetError()))
    return false;
  Y_DruckPreisMarkenErmittler marken(
      m_ansicht, Y_DruckPreisMarkenErmittler::ExtLevel() | Y_DruckPreisMarkenErmittler::JedesStueck());
  // Both VAT rates enter as one: values of 5 and 7 are passed on as 12.
  if (!marken.ErmittleDruckMarkenWerte(entry, mwst.GetValue() + mwst2.GetValue()))
    return YFail(GetError(), marken.GetError());
  // Where no price stands beside it, none is a reason to say "1 piece" of four summed handles or of 50 m.
  const bool nachMenge = m_ohnePreise && (marken.HasDruckEpAnpassung() || YZaehltNachMenge(entry));
  // With prices, nachMenge is false and the quantity that fits the printed unit price is taken.
  // Otherwise it may equal "menge_mal_stueck" below.
  bool ok = YAddObject(item, L"druckmenge", nachMenge ? marken.GetMengeMalStk() : marken.GetDruckMenge());
  ok &= YAddObject(item, L"menge_mal_stueck", marken.GetMengeMalStk());
  ok &= YAddObject(item, L"originalmenge", marken.GetArtikelMenge());
  ok &= YAddObject(item, L"posstueckmenge", marken.GetMengeJeStkPos());
  // The price block is left out altogether if one of the quantities could not be added.
  if (ok) DruckPreiseToExchangeItem(marken, entry.IsPosition(), item.AddNew<Item>(L"druckpreise"));
  return ok;
}

void Y_PosTabDruckDatenErsteller::DruckPreiseToExchangeItem(const Y_DruckPreisMarkenErmittler& marken, bool position,
                                                            Item& item) const {
  // An amount that is not to be shown becomes a null value under its key, so the set of keys does
  // not depend on the settings.
  const auto betrag = [&](const Y_LStringW& key, Y_Currency wert, bool berechnet = true) {
    item.AddItem(key, m_ohnePreise || !berechnet ? X_Currency() : wert);
  };
  const auto satz = [&](const Y_LStringW& key, const Y_Prozent& prozent) {
    // An infinite percentage is written as the infinity of double, without asking for its value.
    const double wert = prozent.IsInfinite() ? std::numeric_limits<double>::infinity() : prozent.GetValue();
    item.AddItem(key, m_ohnePreise ? X_Double() : wert);
  };
  item.AddItem(L"druckepkorrektur", marken.HasDruckEpAnpassung());
  item.AddItem(L"has_mietpreis", marken.HasMietPreis());
  // The price for a piece of the position is a share of a total, whose rates are those of rounded amounts: it shows
  // the rates of the unit price.
  const Block saetzeJeStkPos = position ? Block::PosEinzelPreis : Block::DruckEinzelPreis;
  for (const Leiter& leiter : GetLeitern()) {
    if (leiter.NurPosition && !position) continue;
    const Y_DruckPreis& preis = marken.Get(leiter.Quelle);
    // Just the two rates are borrowed. "posstueckpreisrabattsatz" of an accessory comes from its
    // printed unit price, while "posstueckpreisrabatt" stays the price's own amount.
    const Y_DruckPreis& saetze = leiter.Quelle == Block::PreisJeStkPos ? marken.Get(saetzeJeStkPos) : preis;
    satz(leiter.RabattSatz, saetze.RabattSatz);
    betrag(leiter.OhneRabatt, preis.OhneRabatt);
    betrag(leiter.Rabatt, preis.Rabatt);
    betrag(leiter.Miete, preis.Miete);
    satz(leiter.MietSatz, saetze.MietSatz);
    betrag(leiter.Preis, preis.Preis);
  }
  // The VAT marks stand behind all others.
  const bool mitMwst = m_mwstSettings->IsMwstBerechnungAktiv();
  for (const Leiter& leiter : GetLeitern()) {
    if (leiter.NurPosition && !position) continue;
    // If VAT is not calculated, these keys get null values even when prices are printed.
    betrag(leiter.Mwst, marken.Get(leiter.Quelle).Mwst, mitMwst);
    betrag(leiter.InclMwst, marken.Get(leiter.Quelle).InclMwst, mitMwst);
  }
  // The discount group is withheld along with the prices, without a lookup.
  const Y_Stammsatz* const gruppe =
      m_ohnePreise ? nullptr : YGetRabattGruppenServer().GetEntry(marken.GetRabattGruppenId());
  item.AddItem(L"rabattgruppe", YGetKurzBez(gruppe));
}
