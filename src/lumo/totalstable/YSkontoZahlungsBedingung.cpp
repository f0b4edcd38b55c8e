/*
 * Holds the payment terms of a document and prints their text with discounts, sums and due dates
 * filled in. The text is chosen by the kind of document, completed for the partner's language and
 * read in that of the view; its marks are then filled field by field. The amounts are computed on
 * demand into m_skonto, also from const methods, and are those of the view asked for last.
 * InitSkontoZahlungsData therefore has to run for a view before its fields are read, which
 * FillFieldContainer sees to.
 */
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"

#include "lumo/documents/IBeleg.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreis.h"

namespace {
bool HasRechnungsText(const Y_AtVKBelegArt& art) {
  return art.IsValidRechnung() || art.IstBuergschaft() || art.IstVertrag();
}
// A kind of document in neither group has no text for the terms: GetTextFuer gives null, and
// reading or setting fails, except that empty terms are read as an empty text.
bool HasAuftragsText(const Y_AtVKBelegArt& art) {
  return art.IstLv() || art.IstAngebot() || art.IstAuftrag() || art.IstHauptAuftrag();
}
}  // namespace

std::unique_ptr<Y_Zahlung> Y_SkontoZahlungsBedingung::Clone() const {
  // Only the document is passed on. The terms follow with CopyFrom.
  return std::make_unique<Y_SkontoZahlungsBedingung>(GetBeleg());
}

bool Y_SkontoZahlungsBedingung::CopyFrom(const Y_Zahlung* other) {
  if (!Y_Zahlung::CopyFrom(other)) return false;
  // From another kind of payment only the base data are taken, and the terms here stay.
  if (const Y_SkontoZahlungsBedingung* bedingung = other->GetSkontoZahlungsBedingung()) m_skonto = bedingung->m_skonto;
  return true;
}

void Y_SkontoZahlungsBedingung::Fields(Y_Fields& f) {
  Y_Zahlung::Fields(f);
  f.Version(StaticClassName(), 1);
  f({}, m_skonto);
}

bool Y_SkontoZahlungsBedingung::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Y_Zahlung::ToExchangeItem(item, info) && m_skonto.ToExchangeItem(item, info);
}

bool Y_SkontoZahlungsBedingung::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Y_Zahlung::FromExchangeItem(item, info) && m_skonto.FromExchangeItem(item);
}

// ---- Terms

void Y_SkontoZahlungsBedingung::SetSkontoZahlung(const Y_SkontoZahlung& skonto) {
  m_skonto = skonto;
  // Drops texts in languages that neither side of the document reads.
  m_skonto.RemainLanguages(Y_String_Set(std::array{GetGpIsoSprachCode(), GetMandantenIsoSprachCode()}));
}

bool Y_SkontoZahlungsBedingung::SetZahlungsReferenzErmittlungsArt(const Y_AtZahlungsReferenzErmittlung& art) {
  m_skonto.SetZahlungsReferenzErmittlungsArt(art);
  return true;
}

bool Y_SkontoZahlungsBedingung::InitSkontoZahlungsData(Y_LumoAnsicht ansicht) const {
  if (!GetBeleg()) return YReportError(L"ERR_WAEHRUNG_EINSTELLUNG_ERMITTELN");
  const Y_Date datum = GetBeleg()->GetBelegDatum().GetValue();
  const Y_Currency betrag = GetEndBetrag(ansicht);
  // Discounts are taken from this part only: of 1190.00 with 1000.00 open to discount, 2 % are
  // 20.00, which leaves 1170.00 to pay for that entry.
  const Y_Currency skontoFaehig = GetSkontofaehigVon(betrag, GetSkontoFaehigeSumme(ansicht));
  m_skonto.SetSummeBrutto(betrag);
  m_skonto.SetSummeSkonto(skontoFaehig);
  m_skonto.SetNettoFaelligkeitsDatum(datum);
  // Each entry is computed from the full sums, not from what an earlier one left.
  for (Y_Skontoeintrag& eintrag : m_skonto.GetSkontoEintrage()) {
    eintrag.SetSkontoBetrag(
        Y_Preis(Y_Percent::CalcPercentage(eintrag.GetProzentSatz(), skontoFaehig), GetWaehrung(ansicht)));
    eintrag.SetSummeBrutto(betrag - eintrag.GetSkontoBetrag());
    eintrag.SetFaelligkeitsDatum(datum);
  }
  return true;
}

Y_Date Y_SkontoZahlungsBedingung::GetNettoFaelligkeitsDatum() const {
  // Without a document the date set last is returned.
  if (GetBeleg()) m_skonto.SetNettoFaelligkeitsDatum(GetBeleg()->GetBelegDatum().GetValue());
  return m_skonto.GetNettoFaelligkeitsDatum();
}

Y_Prozent Y_SkontoZahlungsBedingung::GetMaximalenSkontoProzentSatz() const {
  // Without entries the default value is returned.
  Y_Prozent groesster;
  for (const Y_Skontoeintrag& eintrag : GetSkontoEintrage()) groesster = std::max(groesster, eintrag.GetProzentSatz());
  return groesster;
}

// ---- Texts

Y_MultiLanguageRTFText* Y_SkontoZahlungsBedingung::GetTextFuer(const Y_AtVKBelegArt& art) const {
  const_cast<Y_SkontoZahlungsBedingung*>(this)->CompleteDruckTexte();  // the partner may read another language by now
  // The invoice group is asked first, as in GetFieldContainerDefZahlBedingung, so that text and
  // marks belong together.
  if (HasRechnungsText(art)) return &m_skonto.GetText_Rechnung_KeyMarkenForChange();
  return HasAuftragsText(art) ? &m_skonto.GetText_Angebot_Auftrag_KeyMarkenForChange() : nullptr;
}

const Y_FieldContainerDef* Y_SkontoZahlungsBedingung::GetFieldContainerDefZahlBedingung(
    const Y_AtVKBelegArt& art) const {
  const bool rechnung = HasRechnungsText(art);
  if (!rechnung && !HasAuftragsText(art)) return nullptr;
  // The number of entries is part of the name, as each count has a definition of its own: terms
  // with two entries use one ending in _Rechnung_2 or _Auftrag_2. It is created at the first
  // request and then shared through the server.
  const Y_LStringW name = ClassName() + (rechnung ? Y_LStringW(L"_Rechnung_") : Y_LStringW(L"_Auftrag_")) +
                          MakeString(GetSkontoEintrage().Anzahl());
  Y_FieldContainerDefServer& server = Y_FieldContainerDefServer::GetInstance();
  if (!server.GetDef(name))
    server.RegisterDef(name, rechnung ? CreateFieldContainerDefZahlBedingungRechnung()
                                      : CreateFieldContainerDefZahlBedingungAuftrag());
  return server.GetDef(name);
}

bool Y_SkontoZahlungsBedingung::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                                   Y_FieldContainerInfo* info) const {
  auto* eigene = dynamic_cast<Y_LumoFieldContainerInfo*>(info);
  // With an info of the expected type the amounts are computed only while its reload flag is set,
  // and success clears it. A null or foreign info cannot remember that, so each of its fields
  // computes them anew, in the company's view.
  if (!eigene || eigene->HasServiceToMakeReload()) {
    if (!InitSkontoZahlungsData(eigene ? eigene->GetAnsicht() : Y_LumoAnsicht::Mandant())) return false;
    if (eigene) eigene->SetHasServiceToMakeReload(false);
  }
  return m_skonto.FillFieldContainer(key, item, info);
}

void Y_SkontoZahlungsBedingung::CompleteDruckTexte() {
  const Y_LStringW sprache = GetGpIsoSprachCode(), eigene = GetMandantenIsoSprachCode();
  const auto ergaenze = [&](Y_MultiLanguageRTFText& text, auto getText) {
    // A text already there in the partner's language stays as it is.
    if (text.IsLanguageAvailable(sprache)) return;
    const auto* const satz = YGetSkontoZahlungServer().GetEntry(GetZahlungsKey().GetValue());
    Y_LStringW bisher, vorgegeben;
    IRTFStream neu;
    // The text is supplied from the master data only while the one in the company's language is
    // still equal to theirs. Once that was typed over, a standard text for the partner would say
    // something else, so the language stays missing.
    if (satz && text.GetText(eigene, bisher, NoError()) &&
        (satz->GetWert().*getText)().GetText(eigene, vorgegeben, NoError()) && bisher == vorgegeben &&
        (satz->GetWert().*getText)().GetText(sprache, neu, NoError()))
      text.SetText(sprache, neu, NoError());
  };
  ergaenze(m_skonto.GetText_Rechnung_KeyMarkenForChange(), &Y_SkontoZahlung::GetText_Rechnung_KeyMarken);
  ergaenze(m_skonto.GetText_Angebot_Auftrag_KeyMarkenForChange(), &Y_SkontoZahlung::GetText_Angebot_Auftrag_KeyMarken);
}

// Terms that have no text in the language still hold, and must not keep the document from being printed.
static bool ReadText(const Y_MultiLanguageRTFText* texte, const Y_LStringW& sprache, auto& text, Y_Error& error) {
  return texte && YReadText(*texte, sprache, text, error);
}

bool Y_SkontoZahlungsBedingung::GetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht,
                                                     Y_ArchiveRef& text, Y_Error& error) const {
  text = {};
  return m_skonto.IsEmpty() || ReadText(GetTextFuer(art), GetIsoSprachCode(ansicht), text, error);
}

bool Y_SkontoZahlungsBedingung::GetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht, IRTFStream& text,
                                                     Y_Error& error) const {
  text.Clear();
  return m_skonto.IsEmpty() || ReadText(GetTextFuer(art), GetIsoSprachCode(ansicht), text, error);
}

bool Y_SkontoZahlungsBedingung::SetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht,
                                                     const Y_ArchiveRef& text, Y_Error& error) {
  Y_MultiLanguageRTFText* const texte = GetTextFuer(art);
  return texte && texte->SetText(GetIsoSprachCode(ansicht), text, error);
}

bool Y_SkontoZahlungsBedingung::SetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht,
                                                     const IRTFStream& text, Y_Error& error) {
  Y_MultiLanguageRTFText* const texte = GetTextFuer(art);
  return texte && texte->SetText(GetIsoSprachCode(ansicht), text, error);
}

bool Y_SkontoZahlungsBedingung::GetZahlungsDruckTextMitGefuelltenMarken(const Y_AtVKBelegArt& art,
                                                                        Y_LumoAnsicht ansicht, IRTFStream& text,
                                                                        Y_Error& error) const {
  if (!GetZahlungsDruckText(art, ansicht, text, error)) return false;
  // An empty text is complete as it is and needs no field definition.
  if (text.IsEmpty()) return true;
  const Y_FieldContainerDef* marken = GetFieldContainerDefZahlBedingung(art);
  Y_FieldContainer felder;
  if (!marken || !marken->InitFieldContainer(felder)) {
    error.AddTailDetailError(marken ? Y_LStringW(L"InitFieldContainer failed")
                                    : Y_LStringW(L"CreateFieldContainerDefBedingung failed"));
    return false;
  }
  const Y_FormatContext context(ansicht.IsMandantActive() ? GetMandantenRegschema() : GetGpRegschema(),
                                GetIsoSprachCode(ansicht));
  Y_CurrencyFormat geld = context.CreateCurrencyFormat(GetWaehrung(ansicht));
  geld.SetSymbol({});  // the text around it names the currency
  // Carries the view to FillFieldContainer, which computes the amounts in it.
  Y_LumoFieldContainerInfo info(&context, ansicht);
  for (Y_FieldContainerItem& feld : felder) {
    // A field that cannot be filled is emptied, and the rest of the text is still printed.
    if (!FillFieldContainer(feld.GetKeyPath(), feld, &info)) feld.EmptyValue();
    // Amounts become strings here, so that they are inserted in the format of geld, without a
    // symbol.
    if (const auto* const betrag = std::get_if<Y_Currency>(&feld.GetValue().Get()))
      feld.GetValue().SetStringValue(geld.ToString(*betrag));
  }
  return Y_RTFTextHelper::InsertFieldsByKey(text, felder, &context, error);
}

bool Y_SkontoZahlungsBedingung::GetZahlungsDruckTextMitGefuelltenMarken(const Y_AtVKBelegArt& art,
                                                                        Y_LumoAnsicht ansicht,
                                                                        Y_SingleLanguageRTFText& text,
                                                                        Y_Error& error) const {
  IRTFStream stream;
  if (!GetZahlungsDruckTextMitGefuelltenMarken(art, ansicht, stream, error)) return false;
  // If filling fails, the caller's text stays as it was.
  text = Y_SingleLanguageRTFText(GetIsoSprachCode(ansicht));
  return text.SetText(stream, error);
}
