// The print texts of the fixed lines.
#include "lumo/managers/YBelegManager.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"

namespace {
struct Zeile {
  Y_LStringW textKey;                        // in the catalogue of each language
  Y_LStringW nameKey;                        // how a message names the line
  // Three cases: without a value the text gets no parameters, with null it gets the words for a
  // missing entry, otherwise the two names of the record.
  std::optional<const Y_Stammsatz*> satz{};  // whose names stand in the text; null: no entry
};

// Two parameters in both cases, so that a text with two places for names finds both filled. The
// words for a missing entry come from the language of the text, not from that of the user.
Y_StringParam_List NamesOf(const Y_Stammsatz* satz, const ISprache& sprache) {
  if (satz) return {satz->GetKurzBez(), satz->GetLangBez()};
  return {sprache.GetText(L"KEINEINTRAG"), Y_LStringW()};
}

// Fills one language and leaves the others in text alone. An unknown code is reported and gives
// false.
bool AddText(Y_MultiLanguageRTFText& text, const Zeile& zeile, const Y_LStringW& isoCode) {
  const ISprache* const sprache = YGetSpracheServer().GetSpracheByIsoCode(isoCode);
  if (!sprache) return YReportError(L"BELEGDRUCKTEXT_NICHT_VERFUEGBAR", {YTextOf(zeile.nameKey), isoCode});
  const Y_StringParam_List namen = zeile.satz ? NamesOf(*zeile.satz, *sprache) : Y_StringParam_List();
  return text.SetText(isoCode, EvaluateString(sprache->GetText(zeile.textKey), namen), NoError());
}

// The company's language comes first, and if it fails the partner's is not tried. With equal codes
// the text is set once.
bool AddTexts(Y_MultiLanguageRTFText& text, const Zeile& zeile, const Y_LStringW& gp, const Y_LStringW& mandant) {
  return AddText(text, zeile, mandant) && (gp == mandant || AddText(text, zeile, gp));
}
}  // namespace

bool Y_BelegManager::GetBruttoSummenText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_BRUTTOSUMME", L"SUMME_BRUTTO"}, gp, mandant);
}

bool Y_BelegManager::GetNettoSummenText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_NETTOSUMME", L"SUMME_NETTO"}, gp, mandant);
}

bool Y_BelegManager::GetRundungsText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_RUNDUNG", L"DRUCKTEXT_RUNDUNG"}, gp, mandant);
}

bool Y_BelegManager::GetPositionsSummenText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_POSITIONSSUMME", L"STAB_POSITIONSSUMME"}, gp, mandant);
}

// Has its own text in the catalogue, but a message calls it by the same name as the line above.
bool Y_BelegManager::GetPositionsSummenUnrabattiertText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_POSITIONSSUMME_UNRABATTIERT", L"STAB_POSITIONSSUMME"}, gp, mandant);
}

bool Y_BelegManager::GetZuZahlenderBetragText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_ZU_ZAHLEN", L"ZU_ZAHLENDER_BETRAG"}, gp, mandant);
}

bool Y_BelegManager::GetZuErstattenderBetragText(Text text, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_ZU_ERSTATTEN", L"ZU_ERSTATTENDER_BETRAG"}, gp, mandant);
}

// A null group still counts as a value of satz, so the text then says that there is no entry.
bool Y_BelegManager::GetRabattSummeJeWgText(Text text, const IWarenGruppe* warenGruppe, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_RABATTSUMME_JE_WG", L"SUMMENETTO", warenGruppe}, gp, mandant);
}

// As with the group: a null key prints the words for a missing entry instead of leaving the places
// unfilled.
bool Y_BelegManager::GetZahlBetragJeMwstText(Text text, const IMWSTKey* mwstKey, IsoCode gp, IsoCode mandant) {
  return AddTexts(text, {L"DRUCKTEXT_ZAHLBETRAG_JE_MWST", L"SUMME_BRUTTO", mwstKey}, gp, mandant);
}

// The catalogues of the languages have none for it.
bool Y_BelegManager::GetSeitenUmbruchText(Text text, IsoCode gp, IsoCode mandant) {
  // One text for both languages, so AddTexts, which looks in each catalogue, is no use here.
  const Y_LStringW umbruch = YTextOf(L"LUMO_UMBRUCHENTRY_LANGTEXT");
  text.SetEmpty();  // a copied break comes with the languages of its old document
  // Equal codes do no harm: the second call sets the same text again.
  return text.SetText(mandant, umbruch, NoError()) && text.SetText(gp, umbruch, NoError());
}
