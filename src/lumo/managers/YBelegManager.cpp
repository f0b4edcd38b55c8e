// What may be chosen and what holds in a document.
#include "lumo/managers/YBelegManager.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/calc/YAtArtikelArt.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YAtPositionStatus.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"

namespace {
// Serves both kinds of table. A missing table and a table without an owner both end as null, so
// callers have one pointer to test.
template <class Table>
const IBeleg* BelegOf(const Table* table) {
  return table ? table->GetOwner() : nullptr;
}

// Leaves anzahl and options untouched when it refuses, which lets a caller try a second entry
// class after the first. On success it appends to options without clearing them, so the places
// count from the start just for a caller that passes an empty array.
bool Offer(const Y_PosTab* posTab, const Y_LStringW& entryClass, int& anzahl, Y_String_Array& options,
           const Y_String_Array& offered) {
  if (!BelegOf(posTab) || !BelegOf(posTab)->Supports(entryClass)) return false;
  anzahl = 1;
  options.insert(options.end(), offered.begin(), offered.end());
  return true;
}

// A valid id can still be one of two special ids of Y_KidFactory. Those count as no choice, and
// the callers put the default in their place.
bool NamesARecord(const Y_ID& kid) {
  return kid.IsValid() && kid != Y_KidFactory::GetKidKeinenEintrag() && kid != Y_KidFactory::GetKidAlleEintraege();
}

// The key goes in as the own value and comes out as the one that holds. An absent key becomes a
// supported standard without a hint; a key that the settings do not support is replaced with one.
void ResolveMwstKey(const Y_MwstSettings& settings, Y_ID& key, const Y_ID& standard, const Y_LStringW& hintKey,
                    Y_Error& hints) {
  key = Y_BelegManager::GetResultingMwstKey(key, standard);
  if (settings.SupportsMwstKey(key)) return;
  const IMWSTKey* const record = YGetMWSTKeySystemServer().GetEntry(key);
  // The hint names the refused key, so it has to be written before the key is overwritten. A key
  // without a record appears as its plain id.
  hints.AddTailErrKey(hintKey, {record ? record->GetKurzBez() : key.ToString()});
  key = standard;
}

// The standard is stored first, so a null setting, or one whose getter gives a null string, leaves
// it standing. There is no failing path: the result is true even if nothing was preset.
template <class Enum>
bool Preset(const Y_BelegEinstellung* einstellung, const X_String& (Y_BelegEinstellung::*preset)() const,
            const Enum& standard, Enum& result) {
  result = standard;
  if (einstellung && !(einstellung->*preset)().IsNull()) result.Set((einstellung->*preset)().GetValue());
  return true;
}

// A true result also tells the callers that the document is not null; they rely on that when they
// call it behind the &&.
bool BelongsToHauptAuftrag(const IBeleg* beleg) {
  return beleg && beleg->GetVorgang() && beleg->GetVorgang()->ContainsHauptAuftrag();
}
}  // namespace

// The first kind of document that matches decides. An order asks for more than an offer, since its
// positions may have been delivered or passed on already. Delivery notes and partial invoices turn
// down what came from a preceding document.
bool Y_BelegManager::CanPosBeUsedForSummierteDarstellung(const IPositionEntry* position) {
  const IBeleg* const beleg = position ? BelegOf(position->GetPosTab()) : nullptr;
  if (!beleg || !position->SupportsSummierteZubehoerDarstellung()) return false;
  const bool erfasst = position->GetPositionsStatus().IsErfasst();
  if (beleg->IsAngebot()) return erfasst;
  if (beleg->IsAuftrag())
    return erfasst && position->GetLieferStatus().IsNichtGeliefert() &&
           position->GetBAStatus().IsNichtAnBaUebergeben() && position->GetBetriebsStatus().IstNichtAufbereitet();
  if (beleg->IsLieferschein()) return erfasst && !position->IsAusVorgBelegUebernommen();
  if (beleg->IsTeilRechnung()) return erfasst && !position->IsAusVorgBelegKopiert();
  // Two cases share this line. A final invoice refuses a position copied from a preceding
  // document; a kind of document not named above accepts whatever passed the first test. Neither
  // asks for IsErfasst.
  return !beleg->IsSchlussRechnung() || !position->IsAusVorgBelegKopiert();
}

// ---- Options of the article chooser: the kind of article, an unused place, then filters

bool Y_BelegManager::GetAnbautenChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  return Offer(posTab, L"Y_AnbauEntry", anzahl, options, {});
}

bool Y_BelegManager::GetKonstruktionsChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  return Offer(posTab, L"Y_KonstruktionsEntry", anzahl, options, {});
}

bool Y_BelegManager::GetArtikelChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  // Such an invoice limits the first place to templates; for other documents that place stays
  // empty but has to be there, so that the filter keeps its index 2.
  const bool nurVorlagen = BelegOf(posTab) && BelegOf(posTab)->IsBuergschaftsRechnung();
  const Y_String_Array offered{nurVorlagen ? Y_AtArtikelArt::ArtikelVorlage().Get() : Y_LStringW(), L"",
                               L"verwendbarkeit_als_pos"};
  // The second class is tried just where the first is refused. As a refusal adds nothing, the
  // options cannot end up in the list twice.
  return Offer(posTab, L"Y_ArtikelEntry", anzahl, options, offered) ||
         Offer(posTab, L"Y_FreeArtikelEntry", anzahl, options, offered);
}

// A document that takes one kind of sum takes both.
bool Y_BelegManager::GetBezogenePosChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  return Offer(posTab, L"Y_SumZubehoerEntry", anzahl, options,
               {Y_AtArtikelArt::Einzelpreis().Get(), L"", L"ohne_technik_items", L"ohne_artikelvorlagen",
                L"verwendbarkeit_als_pos"});
}

// Asks for the same entry class as the function above; the lists differ in the extra filter
// against measurement tables and in the last one, for the use as a sum instead of a position.
bool Y_BelegManager::GetSumZubehoerChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  return Offer(posTab, L"Y_SumZubehoerEntry", anzahl, options,
               {Y_AtArtikelArt::Einzelpreis().Get(), L"", L"ohne_technik_items", L"ohne_aufmasstabelle",
                L"ohne_artikelvorlagen", L"verwendbarkeit_als_sumzub"});
}

bool Y_BelegManager::GetZubehoerChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  return Offer(posTab, L"Y_ZubehoerEntry", anzahl, options, {L"", L"", L"verwendbarkeit_als_zub"});
}

bool Y_BelegManager::GetFolgeZubehoerChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options) {
  return Offer(posTab, L"Y_StueckListEntry", anzahl, options,
               {L"", L"", L"ohne_artikelvorlagen", L"verwendbarkeit_als_folgezub"});
}

// ---- VAT

Y_ID Y_BelegManager::GetResultingMwstKey(const Y_ID& key, const Y_ID& standard) {
  return NamesARecord(key) ? key : standard;
}

// Missing settings give false without a message, whereas a failed calculation is reported. prozent
// holds a usable rate just after true.
bool Y_BelegManager::GetResultingMwstProzent(const Y_MwstSettings* settings, const Y_ID& key, Y_Prozent& prozent) {
  if (!settings) return false;
  return settings->GetBerechnetenMwstProzent(prozent, key) || YReportError(L"ERF_ERR_CALCULATING_MWSTSATZ");
}

// Drops the result of the call: whoever must tell a failure from a real rate of 0 % needs the form
// above.
Y_Prozent Y_BelegManager::GetResultingMwstProzent(const Y_MwstSettings* settings, const Y_ID& key) {
  Y_Prozent satz;
  GetResultingMwstProzent(settings, key, satz);
  return satz;
}

bool Y_BelegManager::GetResultingMwstSettings(const Y_MwstSettings* settings, Y_ID& key, Y_Error& hints) {
  if (!settings) return false;
  ResolveMwstKey(*settings, key, settings->GetDefaultMWSTKeyID(), L"ERF_HINT_MWSTKEY_SET_TO_STANDARD", hints);
  return true;
}

// The first key is settled before the second. With two rates the second is checked against the
// settings and has its own standard and hint. With one rate it falls back to the first standard
// and is neither checked nor reported.
bool Y_BelegManager::GetResultingMwstSettings(const Y_MwstSettings* settings, Y_ID& key, Y_ID& key2, Y_Error& hints) {
  if (!GetResultingMwstSettings(settings, key, hints)) return false;
  if (settings->IsDoppelBerechnungAktiv())
    ResolveMwstKey(*settings, key2, settings->GetDefaultMWSTKey2ID(), L"ERF_HINT_MWSTKEY2_SET_TO_STANDARD", hints);
  else key2 = GetResultingMwstKey(key2, settings->GetDefaultMWSTKeyID());  // unused while there is one rate
  return true;
}

Y_ID Y_BelegManager::GetUngewaehltenMwstKey2(const Y_MwstSettings& settings) {
  return settings.IsDoppelBerechnungAktiv() ? Y_ID() : settings.GetDefaultMWSTKeyID();
}

bool Y_BelegManager::GetResultingMwstSettings(Y_MwstSettings* settings, const Y_Prozent& prozent, Y_ID& key,
                                              Y_Error& error) {
  // The cookie has a name so that it lasts until the call below has returned; a temporary would be
  // gone at the semicolon.
  const Y_ErrorHandlerCookie cookie(error);
  return settings && settings->CheckForMwstProzent(prozent, key, true);
}

// ---- Accounts

bool Y_BelegManager::GetResultingErloesKonto(const IBeleg* beleg, const Y_ID& kid, Y_ID& result) {
  // Without a document the result keeps its old value. The cast is reached just when the default
  // is needed, and it throws for a document that is not a Y_Beleg.
  if (beleg) result = NamesARecord(kid) ? kid : dynamic_cast<const Y_Beleg&>(*beleg).GetDefaultErloesKontoId();
  return beleg;
}

// A table without a document takes the same way as a missing one: false, with the result
// unchanged.
bool Y_BelegManager::GetResultingErloesKonto(const Y_PosTab* posTab, const Y_ID& kid, Y_ID& result) {
  return GetResultingErloesKonto(BelegOf(posTab), kid, result);
}

bool Y_BelegManager::GetResultingErloesKonto(const Y_SumTab* sumTab, const Y_ID& kid, Y_ID& result) {
  return GetResultingErloesKonto(BelegOf(sumTab), kid, result);
}

bool Y_BelegManager::GetResultingKostenStelle(const IBeleg* beleg, const Y_ID& kid, Y_ID& result) {
  // Works like the account above, with the default cost centre of the document.
  if (beleg) result = NamesARecord(kid) ? kid : dynamic_cast<const Y_Beleg&>(*beleg).GetDefaultFIBUKostenStelleId();
  return beleg;
}

bool Y_BelegManager::GetResultingKostenStelle(const Y_PosTab* posTab, const Y_ID& kid, Y_ID& result) {
  return GetResultingKostenStelle(BelegOf(posTab), kid, result);
}

bool Y_BelegManager::GetResultingKostenStelle(const Y_SumTab* sumTab, const Y_ID& kid, Y_ID& result) {
  return GetResultingKostenStelle(BelegOf(sumTab), kid, result);
}

// ---- Prices

bool Y_BelegManager::GetResultingPosPreisBasis(const Y_BelegEinstellung* einstellung,
                                               const Y_AtArtikelPreisBasis& standard, Y_AtArtikelPreisBasis& result) {
  return Preset(einstellung, &Y_BelegEinstellung::GetPosPreisBasis, standard, result);
}

bool Y_BelegManager::GetResultingZubPreisBasis(const Y_BelegEinstellung* einstellung,
                                               const Y_AtArtikelPreisBasis& standard, Y_AtArtikelPreisBasis& result) {
  return Preset(einstellung, &Y_BelegEinstellung::GetZubPreisBasis, standard, result);
}

bool Y_BelegManager::GetResultingZuschPreisDarst(const Y_BelegEinstellung* einstellung,
                                                 const Y_AtZubehoerPreisDarst& standard,
                                                 const Y_AtZubehoerPreisDarst& ersatz, Y_AtZubehoerPreisDarst& result) {
  // Three sources in falling order: the preset of the setting, then the standard, then the
  // substitute where the standard is empty.
  return Preset(einstellung, &Y_BelegEinstellung::GetZuschPreisDarst, standard.IsEmpty() ? ersatz : standard, result);
}

// ---- Retentions

bool Y_BelegManager::CanEnableGewaehrleistungsEinbehaltCreation(const Y_SumTab* sumTab) {
  const IBeleg* const beleg = BelegOf(sumTab);
  // sumTab may be used here because a null table would have given a null document and ended the
  // test earlier. One retention of this kind is the limit for a table.
  return BelongsToHauptAuftrag(beleg) && beleg->IsSchlussRechnung() && !sumTab->ContainsGewaehrleistungsEinbehalt();
}

bool Y_BelegManager::CanEnableSicherheitsEinbehaltCreation(const Y_SumTab* sumTab) {
  const IBeleg* const beleg = BelegOf(sumTab);
  // The counterpart for invoices before the final one; no document that passes here as a payment
  // on account or partial invoice needs the test of the final invoice above.
  return BelongsToHauptAuftrag(beleg) && (beleg->IsAbschlagsZahlung() || beleg->IsTeilRechnung()) &&
         !sumTab->ContainsSicherheitsEinbehalt();
}
