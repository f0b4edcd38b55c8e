/*
 * Turns neutral invoice lines into the nested items of a German invoice or credit note. Begin
 * stores view and settings, and Init notes whether the document is a credit note, which then
 * decides the key of the main sequence and of the elements in it. AddZeile needs that main
 * sequence to be in the target already. Amounts and quantities go through AddWithAttribut, which
 * puts the currency or unit code beside the text. The sign of a line sits in its quantity, while
 * its price is written as an absolute value.
 */
#include "lumo/einvoice/YERechnungDeuDatenErstellerBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/einvoice/YERechDeuDict.h"
#include "platform/core/YDouble.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YWaehrung.h"

using Basis = Y_ERechnungDeuDatenErstellerBasis;

namespace {

// Prices may not be negative, so the quantity carries the sign.
Y_Menge GetMengeMitVorzeichen(const Y_ERechnungZeile& zeile) {
  // A lump sum is written as a quantity of one.
  const Y_Menge menge = zeile.Menge.value_or(Y_Menge(1.0));
  // The sign comes from the net amount, whatever sign the quantity had: 2 at a net of -50.00
  // becomes -2, and -2 at a net of 50.00 becomes 2.
  const double wert = zeile.Netto < Y_Currency() ? -std::abs(menge.GetValue()) : std::abs(menge.GetValue());
  // AddUnitValue writes nothing without a unit, so a line that has none counts in pieces.
  return menge.GetEinheit() ? Y_Menge(wert, menge.GetEinheit()) : Y_Menge(wert, Y_EinheitId::Stueck);
}
}  // namespace

Basis::Y_ERechnungDeuDatenErstellerBasis(IWorkerThread* thread) : Y_ERechnungDatenErstellerBasis(thread) {
  CreateEigenesZiel(L"service_data").AddVersionEntry(1);
}

bool Basis::Begin(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_ERechnungDeExportSettings& settings) {
  // Must come before Init, which asks the document for currency and region by this view.
  m_ansicht = ansicht;
  m_settings = settings;
  return Init(beleg) && !HasToAbort();
}

bool Basis::Init(IBeleg* beleg) {
  m_gutschrift = beleg && beleg->IsGutschrift();
  return Y_ERechnungDatenErstellerBasis::Init(beleg);
}

Y_ExchangeItemSequence* Basis::GetMainSequence() { return GetZiel()->GetItemSequence(GetMainKey()); }

bool Basis::AddZeile(const Y_ERechnungZeile& zeile) {
  Sequence* const main = GetMainSequence();
  if (!main) return false;
  Y_Prozent satz;
  // A missing rate does not stop the line: it is written with the default rate, and the caller
  // learns of it from the result.
  const bool ok = GetMwstSatz(zeile.MwstKey, satz);

  Item& line = main->AddNew<Item>(m_gutschrift ? Y_LStringW(L"creditnote_line") : L"invoice_line");
  AddValue(&line, L"invoice_line_identifier", zeile.Kennung);
  line.AddItem(L"invoice_line_note", zeile.LangText);
  const Y_Menge menge = GetMengeMitVorzeichen(zeile);
  // Quantity and unit price share these decimals, since GetEinzelPreis works out the price from
  // the quantity as written here.
  const int stellen = GetStellen(menge, zeile);
  AddUnitValue(&line, m_gutschrift ? Y_LStringW(L"credited_quantity") : L"invoiced_quantity", menge, stellen);
  AddPriceValue(&line, L"invoice_line_net_amount", zeile.Netto);

  Item& item = line.AddNew<Item>(L"invoice_item");
  item.AddItem(L"item_description", GetErstenText({zeile.Beschreibung, zeile.KurzBez}));
  // Mandatory, so whatever text there is
  item.AddItem(L"item_name", GetErstenText({zeile.ArtikelNr, zeile.KurzBez, zeile.LangText, zeile.Kennung}));
  Item& mwst = item.AddNew<Item>(L"invoice_line_vat_information");
  AddValue(&mwst, L"vat_category_code", GetCodeForMwstBerechnung(satz));
  AddValue(&mwst, L"vat_category_rate", GetValueFormattedAsProzent(satz, 2));
  AddTaxScheme(mwst);

  AddWithAttribut(&line.AddNew<Item>(L"price_details"), L"price_amount",
                  GetEinzelPreis(menge.GetValue(), stellen, zeile.Preis.Abs(), zeile.Netto), L"currencyid",
                  GetCodeForWaehrung(), false);
  return ok;
}

bool Basis::AddPriceValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Currency& betrag, bool force) const {
  return m_waehrung &&
         AddWithAttribut(node, key, GetValueFormattedAsPreis(betrag), L"currencyid", GetCodeForWaehrung(), force);
}

bool Basis::AddUnitValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Menge& menge, int stellen) {
  const IEinheit* const einheit = menge.GetEinheit();
  return einheit && AddWithAttribut(node, key, GetValueFormattedAsUnit(menge, stellen), L"unitcode",
                                    GetCodeForEinheit(einheit), false);
}

// Those of the unit, or as many more as the amount needs: 1.82 m² at 400.00 are not the 728.16 of 1.8204.
int Basis::GetStellen(const Y_Menge& menge, const Y_ERechnungZeile& zeile) {
  // Tries the unit's own decimals first and takes the fewest that make the line add up. In the
  // example, two and three decimals both give 728.00, and four give 728.16.
  constexpr int meiste = 8;
  const int uebliche = menge.GetEinheit() ? menge.GetEinheit()->GetNkStellen() : 0;
  for (int stellen = uebliche; stellen <= meiste; ++stellen)
    if (AddsUp(menge.GetValue(), stellen, zeile.Preis.Abs(), zeile.Netto)) return stellen;
  const auto isGanz = [](double wert) { return AreDoublesEqual(wert, RoundToWhole(wert)); };
  // Here no decimals of the quantity help, as with 7 at 0.14 and a total of 1.00. The quantity
  // then gets the fewest that write it in full, at most 8 unless the unit itself has more, and
  // GetEinzelPreis adapts the price.
  int stellen = uebliche;  // it is the price that needs more
  while (stellen < meiste && !isGanz(menge.GetValue() * std::pow(10.0, stellen))) ++stellen;
  return stellen;
}

bool Basis::AddWithAttribut(Y_ExchangeNode* node, const Y_LStringW& key, const Y_LStringW& text,
                            const Y_LStringW& attribut, const Y_LStringW& wert, bool force) {
  if (!node) return false;
  // The element is made before its values, so an empty text that is not forced still leaves an
  // element with its attribute.
  Item& element = node->AddNew<Item>(key);
  return AddAttributData(&element, attribut, wert) && AddValue(&element, L"att_value", text, force);
}

void Basis::AddTaxScheme(Item& parent, const Y_LStringW& art) {
  parent.AddNew<Item>(L"taxscheme").AddItem(L"vat_type", art);
}

Y_LStringW Basis::GetCodeForEinheit(const IEinheit* einheit) {
  return einheit ? YGetERechDeuDict().GetCode(einheit->GetKurzBez()) : Y_LStringW();
}

Y_LStringW Basis::GetCodeForMwstBerechnung(const Y_Prozent& satz) const {
  if (!m_mwstSettings) return {};
  // Asked before the rate, because a rate of 0 would otherwise turn AE into Z.
  if (m_mwstSettings->Is$13MwstBerechnungAktiv()) return L"AE";
  return m_mwstSettings->IsOhneMwstBerechnung() || satz.GetValue() == 0 ? L"Z" : L"S";
}

Y_LStringW Basis::GetCodeForWaehrung() const { return m_waehrung ? m_waehrung->GetIsoCode() : Y_LStringW(); }
