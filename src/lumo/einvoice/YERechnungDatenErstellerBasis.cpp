/*
 * Holds the state of a run and the helpers that do not depend on one country's format. Init keeps
 * pointers to the document's VAT settings and currency, so the document must outlive the run, and
 * sets up the price and date formats, which give empty text until then. Values go into the
 * exchange tree through AddValue. AddsUp and GetEinzelPreis keep the written quantity, price and
 * total in step, and the Require methods test the document and the finished lines, reporting what
 * fails to GetError().
 */
#include "lumo/einvoice/YERechnungDatenErstellerBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "platform/calc/YZuordnung.h"
#include "platform/core/YContains.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YWaehrung.h"

using Basis = Y_ERechnungDatenErstellerBasis;

namespace {
// A null id finds nothing, without a look into the list; both GetMerkmalWert then fall back to
// their default.
const Y_MerkmalZuordnung* FindMerkmal(const X_Id& merkmal, const Y_MerkmalZuordnungListe& merkmale) {
  return merkmal.IsNull() ? nullptr : merkmale.pFind(&Y_MerkmalZuordnung::GetMerkmalId, merkmal);
}
}  // namespace

// ---- The beginning of a run

bool Basis::LoadSettings(const X_Blob& archive, Y_Record& settings) {
  // Nothing stored is no error: the settings keep the values that the caller gave them.
  if (archive.IsNull()) return true;
  Y_Archive kopie(*archive.ToKArchiveSC());
  const Y_ErrorHandlerCookie cookie(GetError());
  settings.LoadFromArchive(kopie);
  // Damage is asked for after reading, so on false the settings may already be filled in part.
  return !kopie.IsDamaged() || YFail(GetError(), L"ERF_ERR_ERECHNUNG_SETTINGS");
}

// m_ansicht must be set before, since currency, region and language are asked for by it. A null
// document gives false without an error entry; a missing currency or region adds one.
bool Basis::Init(IBeleg* beleg) {
  if (!beleg) return false;
  m_mwstSettings = &beleg->GetMwstSettings();
  bool ok = InitWaehrung(&beleg->GetWaehrung(m_ansicht));
  // With &= this runs even when the currency has failed, so the date format does not depend on it.
  ok &= InitFormatServer(beleg->GetRegschema(m_ansicht), beleg->GetIsoSprachCode(m_ansicht));
  return ok || YFail(GetError(), L"ERF_ERR_ERECHNUNG_REGION");
}

bool Basis::InitWaehrung(const Y_Waehrung* waehrung) {
  if (!waehrung || waehrung->GetIsoCode().IsEmpty()) return false;
  m_waehrung = waehrung;
  m_preisFormat.emplace();
  return true;
}

bool Basis::InitFormatServer(const IRegionalschema* region, const Y_LStringW& isoSprache) {
  if (!region || isoSprache.IsEmpty()) return false;  // a document has both; how it writes dates does not count here
  m_datumsFormat.emplace(L"yyyy-MM-dd");
  return true;
}

// ---- Writing

bool Basis::AddAttributData(Sequence* element, const Y_LStringW& name, const Y_LStringW& wert) {
  if (!element) return false;
  // A second attribute of the same element goes into the list that the first one made, instead of
  // a second att_list beside it.
  const auto found = std::ranges::find(*element, GetAttributListTag(), &Y_ExchangeItem::GetName);
  Y_ExchangeNode* const liste =
      found == element->end() ? &element->AddNew<Sequence>(GetAttributListTag()) : (*found)->GetExchangeNode();
  return AddValue(liste, name.ToLower(), wert, true);
}

// An empty value that is not forced is left out and still counts as success, so false means no
// node or a failed AddItem.
bool Basis::AddValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_LStringW& wert, bool force) {
  return node && ((wert.IsEmpty() && !force) || node->AddItem(key, wert));
}

bool Basis::AddValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Currency& wert, bool) {
  return node && node->AddItem(key, wert);  // zero is not empty
}

bool Basis::AddValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Date& wert, bool force) {
  return node && ((!wert.IsValid() && !force) || node->AddItem(key, wert));
}

Y_LStringW Basis::GetValueFormattedAsDate(const Y_Date& datum) const {
  return m_datumsFormat ? m_datumsFormat->ToString(datum) : Y_LStringW();
}

Y_LStringW Basis::GetValueFormattedAsPreis(const Y_Currency& betrag) const {
  return m_preisFormat ? m_preisFormat->ToString(betrag) : Y_LStringW();
}

Y_LStringW Basis::GetValueFormattedAsPreis(double betrag) const {
  return GetValueFormattedAsPreis(Y_Currency::FromDouble(betrag, 2));
}

Y_LStringW Basis::GetValueFormattedAsProzent(const Y_Prozent& prozent, int stellen) {
  return MakeString(prozent.GetValue(), stellen);
}
Y_LStringW Basis::GetValueFormattedAsUnit(const Y_Menge& menge, int stellen) {
  return MakeString(menge.GetValue(), stellen);
}
Y_LStringW Basis::GetValueFormattedAsUnit(double menge, int stellen) { return MakeString(menge, stellen); }

// Compares in whole numbers, both sides scaled by 10^stellen and by 10000, so no rounding of
// doubles decides at the limit of a cent. For 1.8204 at 400.00 and a total of 728.16, two decimals
// give 182 * 4000000 - 100 * 7281600 = -160000, beyond the limit of 100 * 100. Four decimals give
// 0.
bool Basis::AddsUp(double menge, int stellen, Y_Currency preis, Y_Currency gesamt) {
  __extension__ using Wide = __int128;  // 64 bits are too few for eight decimals
  const double einheit = std::pow(10.0, stellen);
  const Wide rest = Wide(RoundToWhole(menge * einheit)) * preis.Round(2).ToTenThousandths() -
                    Wide(einheit) * gesamt.Round(2).ToTenThousandths();
  return (rest < 0 ? -rest : rest) <= Wide(einheit) * s_cent.ToTenThousandths();
}

// Divides by the quantity as it is written, not as it is stored, because a receiver knows no
// other. 7 at 0.14 is 0.98 and misses a total of 1.00 by two cents, so the price becomes 1.00 / 7
// = 0.14285714. A quantity that is written as zero keeps its price, as there is nothing to divide
// by.
Y_LStringW Basis::GetEinzelPreis(double menge, int stellen, Y_Currency preis, Y_Currency gesamt) const {
  const double einheit = std::pow(10.0, stellen), geschrieben = RoundToWhole(menge * einheit) / einheit;
  return AddsUp(menge, stellen, preis, gesamt) || geschrieben == 0 ? GetValueFormattedAsPreis(preis)
                                                                   : MakeString(gesamt.ToDouble() / geschrieben, 8);
}

// ---- What the invoice is made from

Y_LStringW Basis::GetMerkmalWert(const X_Id& merkmal, const Y_MerkmalZuordnungListe& merkmale,
                                 const Y_LStringW& vorgabe) {
  const Y_MerkmalZuordnung* const wert = FindMerkmal(merkmal, merkmale);
  // The text goes before the enum text, and a blank one is passed over. Without the attribute the
  // default is returned as it is.
  return wert ? GetErstenText({wert->GetText().GetValue(), wert->GetEnumText().GetValue(), vorgabe}) : vorgabe;
}

Y_LStringW Basis::GetMerkmalWert(const X_Id& merkmal, const Y_MerkmalZuordnungListe& merkmale, bool vorgabe) {
  const Y_MerkmalZuordnung* const wert = FindMerkmal(merkmal, merkmale);
  // An attribute that is there but has no value counts like a missing one.
  return (wert && !wert->GetBool().IsNull() ? wert->GetBool() : X_Bool(vorgabe)).ToString();
}

// Characters up to the blank do not count, so tabs and line breaks alone are passed over. The text
// found is returned untrimmed.
Y_LStringW Basis::GetErstenText(std::initializer_list<Y_LStringW> texte) {
  for (const Y_LStringW& text : texte)
    if (std::ranges::any_of(std::wstring_view(text), [](wchar_t zeichen) { return zeichen > L' '; })) return text;
  return {};
}

const Y_ItKontakt* Basis::FindTelefon(const Y_ItKontaktListe& kontakte) {
  const Y_ItKontakt* const telefon = kontakte.GetFirstItKontaktOfType(Y_AtVerbindungsArt::Phone());
  return telefon ? telefon : kontakte.GetFirstItKontaktOfType(Y_AtVerbindungsArt::Mobil());
}

// "de 811.111.111" is DE811111111.
Y_LStringW Basis::GetNummer(const Y_LStringW& getippt) {
  std::wstring nummer(getippt.ToUpper());
  // Other characters stay, so the result need not be a valid number.
  constexpr std::wstring_view trenner = L" \t\u00A0.-/";
  std::erase_if(nummer, [&](wchar_t zeichen) { return trenner.find(zeichen) != trenner.npos; });
  return Y_LStringW(nummer);
}

Y_Anschrift Basis::GetAnschriftDesKaeufers(const IBeleg& beleg) {
  Y_Anschrift anschrift = beleg.GetAnschrift();
  if (!anschrift.GetLand()) anschrift.SetLand(beleg.GetGpRegschema());
  return anschrift;
}

// Adds one hint at most, however many of the values are blank.
void Basis::CheckPartei(const Y_LStringW& hinweis, bool steuerId, std::initializer_list<Y_LStringW> angaben) {
  if (!steuerId ||
      std::ranges::any_of(angaben, [](const Y_LStringW& angabe) { return GetErstenText({angabe}).IsEmpty(); }))
    GetHint().AddTailErrKey(hinweis);
}

const IMandant* Basis::GetMandant() {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  // Asked more than once in a run, it still leaves a single entry in the error list.
  if (!mandant && !YContains(GetError().ErrorItemListe(), L"ERF_ERR_ERECHNUNG_MANDANT", &Y_ErrorItem::GetKey))
    GetError().AddTailErrKey(L"ERF_ERR_ERECHNUNG_MANDANT");
  return mandant;
}

// Tests what Init has stored; without currency or settings there is nothing to object to. Two
// taxes do no harm while no VAT is calculated.
bool Basis::PasstInsFormat() {
  constexpr int meisteStellen = 2;
  if (m_waehrung && m_waehrung->GetNkStellen() > meisteStellen)
    return YFail(GetError(), L"ERF_ERR_ERECHNUNG_NKSTELLEN",
                 {m_waehrung->GetIsoCode(), MakeString(m_waehrung->GetNkStellen())});
  const bool zweiSteuern = m_mwstSettings && m_mwstSettings->IsDoppelBerechnungAktiv() && !IsOhneSteuer();
  return !zweiSteuern || YFail(GetError(), L"ERF_ERR_ERECHNUNG_ZWEI_STEUERN");
}

bool Basis::RequireDatum(const IBeleg& beleg) {
  return beleg.GetBelegDatum().GetValue().IsValid() || YFail(GetError(), L"ERF_ERR_ERECHNUNG_OHNE_DATUM");
}

// Checks the lines after they are written, by adding up what stands in the tree under the key
// betrag, which each line must therefore have. A difference equal to the tolerance still passes.
bool Basis::RequireZeilen(const Sequence* zeilen, const Y_LStringW& betrag, Y_Currency summe, Y_Currency toleranz) {
  if (!PasstInsFormat()) return false;
  if (!zeilen || zeilen->GetCount() == 0) return YFail(GetError(), L"ERF_ERR_ERECHNUNG_OHNE_ZEILEN");
  Y_Currency zeilenSumme;
  for (const auto& zeile : *zeilen) zeilenSumme += YItemClass(zeile.get())->GetItemValue(betrag)->GetCurrencyValue();
  return (zeilenSumme - summe).Abs() <= toleranz ||
         YFail(GetError(), L"ERF_ERR_ERECHNUNG_ZEILENSUMME",
               {GetValueFormattedAsPreis(zeilenSumme), GetValueFormattedAsPreis(summe)});
}

bool Basis::IsOhneSteuer() const { return m_mwstSettings && !m_mwstSettings->IsMwstBerechnungAktiv(); }

bool Basis::GetMwstSatz(const Y_ID& key, Y_Prozent& satz) {
  // Reset first, so after a failure the caller goes on with a default rate and not with that of an
  // earlier line.
  satz = {};
  if (m_mwstSettings && m_mwstSettings->GetBerechnetenMwstProzent(satz, key)) return true;
  return YFail(GetError(),
               m_mwstSettings ? Y_LStringW(L"ERF_ERR_CALCULATING_MWSTSATZ") : L"ERF_ERR_MWST_SYSTEM_MISSING");
}
