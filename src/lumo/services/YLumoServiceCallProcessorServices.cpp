// The services that the library asks for by name: what each is sent, and what is read of its answer. Names, keys and
// numbers are those of the modules, odd spellings too. A few pass the workspace on as it is, also null.
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegPlanung.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YZuordnung.h"
#include "platform/core/YItemParts.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using Call = Y_ServiceCall;
using Gateway = Y_LumoServiceCallProcessor;
using Answer = std::unique_ptr<Y_ExchangeItemClass>;
constexpr Y_LStringW RemoveObj = L"remove_obj_from_ws";  // the module need not keep what it loads for the call

// Also takes the null answer of a failed call. Callers dereference the answer right after a true,
// so a true has to mean that there is one.
bool Holds(const Answer& answer, const Y_String_Array& keys, Y_Error* error = nullptr) {
  return Call::Holds(answer.get(), keys, error);
}

template <class T>
T ValueOf(const Y_ExchangeItemClass& item, const Y_LStringW& key) {
  // Starts from an initialised value, so whatever YReadValue does not fill comes back as false, 0
  // or empty and not as garbage. Where that would hide a gap, the key must be checked with Holds
  // first.
  T value{};
  YReadValue(item, key, value);
  return value;
}

// True whenever the service ran; its answer need not have the value.
template <class T>
bool ReadOptional(const Answer& answer, const Y_LStringW& key, T& result) {
  const Y_ExchangeValue* const value = YItemValue(answer, key);
  // A missing or null value leaves result alone. If the caller comes with 5 and the answer has
  // null there, he keeps 5 and still gets true.
  if (value && !value->IsNull()) result = value->Get<T>();
  return answer != nullptr;
}

template <class T>
bool ReadWhole(const Answer& answer, T& result) {
  // For services whose whole answer is the record, without a key of its own around it.
  return answer && result.FromExchangeItem(answer.get());
}

template <class T>
bool ReadItem(const Answer& answer, const Y_LStringW& key, T& result) {
  // The key is checked before the access, since the answer may be null or lack it.
  return Holds(answer, {key}) && result.FromExchangeItem(answer->GetItem(key));
}

// What the host will be told to store must not follow from half an answer.
template <class Read>
bool ReadOrReject(const Answer& answer, Read read, Y_Error* error = nullptr) {
  Y_Error reasons;
  // What went wrong during the read is gathered in reasons and passed on in one go. Without a
  // collector of the caller, error is null.
  return YReadItem(answer.get(), reasons, read) || Call::Reject(reasons, error);
}

// If the answer has no presence, the default of Y_AtPresence decides. AskForGp checks for the key
// beforehand, ExistsBeleg does not.
bool IsAvailable(const Y_ExchangeItemClass& answer) { return ValueOf<Y_AtPresence>(answer, L"presence").IsAvailable(); }

bool AskForGp(IWorkSpace* workSpace, const Y_LStringW& key, const Y_LStringW& rolle, Y_ID& gp, bool mustBeAvailable) {
  if (!workSpace) return false;
  Call call(workSpace);
  call.With(L"key", key);
  // The role is itself the key of a flag: L"kunde" sends kunde = true. An empty role sends no
  // flag, which is how ExistsGp asks for a partner in whatever role.
  if (!rolle.IsEmpty()) call.With(rolle, true);
  const Answer answer = call.With(RemoveObj, true).Ask(Call::Partysvc, L"gp_exists");
  // That there is none is an answer, and needs no more.
  if (!Y_YtradeModulHelper::IsServiceResultOK(answer.get()) || !Holds(answer, {L"id", L"presence"})) return false;
  // Set before the presence is looked at, so that the id also reaches a caller who then gets
  // false. For an unavailable partner 12, gp becomes 12 either way; the result is false with
  // mustBeAvailable and true without.
  gp = ValueOf<Y_ID>(*answer, L"id");
  return !mustBeAvailable || IsAvailable(*answer);
}

void ReadFreiesFeld(const Y_ExchangeItemClass* feld, Y_FreieBoFelder& felder, Y_Error& error) {
  // Must stay first: it reports absent keys, and the lines below dereference feld without a
  // further test.
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"feld_datentyp", L"feld_typidx", L"feld_wert"}, feld, error)) return;
  // The text is kept beside the type made from it, so that the message about an unknown type can
  // name what was sent.
  const auto typKey = ValueOf<Y_LStringW>(*feld, L"feld_datentyp");
  const Y_AtFreiesFeldTyp typ(typKey);
  // The index goes to the setter of the field's own type, so a text field and a number field with
  // the same index do not collide.
  const int index = ValueOf<int>(*feld, L"feld_typidx");
  const Y_ExchangeValue* const wert = feld->GetItemValue(L"feld_wert");
  // A key can be present and yet give no value to read; that is reported like a missing one
  // instead of being dereferenced.
  if (!wert) error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {L"feld_wert"});
  else if (typ.IsText()) felder.SetFreiesTextFeld(index, wert->Get<X_String>());
  else if (typ.IsZahl()) felder.SetFreiesZahlFeld(index, wert->Get<X_Double>());
  else if (typ.IsBool()) felder.SetFreiesBoolFeld(index, wert->Get<X_Bool>());
  else if (typ.IsDatum()) felder.SetFreiesDatumFeld(index, wert->Get<X_Date>());
  else if (typ.IsAuswahl()) felder.SetFreiesAuswahlFeld(index, wert->Get<X_String>());
  else if (typ.IsWaehrung()) felder.SetFreiesWaehrungFeld(index, wert->Get<X_Currency>());
  else error.AddTailErrKey(L"STD_ERROR", {L"userfield - unknown datatype: " + typKey});
}

// A field that cannot be read is reported and left out: what is known of them is good to look at.
bool ReadFreieFelder(const Answer& answer, const Y_LStringW& key, Y_FreieBoFelder& felder, Y_Error& error) {
  // Nothing is reported here, because the call that produced the answer was already given the
  // collector.
  if (!answer) return false;
  Y_Error missing;
  const Y_ExchangeItemSequence* const liste = YRequiredSequence(*answer, key, &missing);
  // An answer without the list is a failure, unlike a list with bad entries, and the fields of the
  // caller are still untouched at this point.
  if (!liste) return Call::Reject(missing, &error);
  // Done only once the list is there. It also removes old values of fields that the answer does
  // not mention, which would otherwise pass for current ones.
  felder.SetEmpty();
  for (const auto& feld : *liste) ReadFreiesFeld(feld->GetExchangeItemClass(), felder, missing);
  // The result of Reject is ignored on purpose, since the readable fields are to be used. Of three
  // fields with the second lacking feld_wert, the first and third are set, error tells of the
  // second, and the result is true.
  if (!missing.IsEmpty()) Call::Reject(missing, &error);
  return true;
}

// The modules expect the name of the report under different keys, so nameKey comes from the
// caller; the rest of the request is the same for all three kinds of order.
bool AskForAuftragsReport(IWorkSpace* workSpace, const Y_LStringW& modul, const Y_LStringW& nameKey,
                          const Y_LStringW& name, const Y_ID& kid, const Y_LStringW& key, Y_Report& report) {
  return workSpace && Call(workSpace)
                          .With(RemoveObj, true)
                          .With(nameKey, name)
                          .With(L"key", key)
                          .With(L"id", kid)
                          .AskForReport(modul, report);
}
}  // namespace

// ---- Process administration

bool Gateway::ExistsBeleg(IWorkSpace* workSpace, const Y_ID& beleg) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace).With(L"id", beleg).With(RemoveObj, true).Ask(Call::Casesvc, L"$beleg_exists");
  // A document that is known but not available counts as not existing here; there is no switch for
  // it as there is for partners.
  return answer && IsAvailable(*answer);
}

bool Gateway::GetBelegPosTxtSchema(IWorkSpace* workSpace, const Y_AtVKBelegArt& art, X_Id& formular) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace).With(L"belegart", art.Get()).Ask(Call::Casesvc, L"$get_beleg_formular_id");
  // Both keys are required, even though the id is not read when no form is used.
  if (!Holds(answer, {L"use_beleg_formular", L"id_beleg_formular"})) return false;
  // Cleared first so that no form of an earlier call survives. Flag true with id 8 gives 8; flag
  // false with id 8 gives null; flag true with a null id gives null too. All three return true.
  formular.SetNull();
  return !ValueOf<bool>(*answer, L"use_beleg_formular") || ReadOptional(answer, L"id_beleg_formular", formular);
}

bool Gateway::GetBelegCasesvcStati(IWorkSpace* workSpace, const Y_ID& beleg, Y_LStringW& druckStatus,
                                   Y_LStringW& meldeStatus, Y_LStringW& belegStatus, Y_Error& error) {
  const Answer answer = Call(workSpace, &error).With(L"belegid", beleg).Ask(Call::Casesvc, L"$get_belegstati");
  // All keys are checked before the first assignment, so a caller never gets a new print status
  // beside an old document status.
  if (!Holds(answer, {L"druckstatus", L"meldestatus", L"belegstatus"}, &error)) return false;
  druckStatus = ValueOf<Y_LStringW>(*answer, L"druckstatus");
  meldeStatus = ValueOf<Y_LStringW>(*answer, L"meldestatus");
  belegStatus = ValueOf<Y_LStringW>(*answer, L"belegstatus");
  return true;
}

bool Gateway::GetFreieFeldDatenZumBeleg(IWorkSpace* workSpace, const Y_ID& beleg, Y_FreieBoFelder& felder,
                                        Y_Error& error) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace, &error).With(L"belegid", beleg).Ask(Call::Casesvc, L"$get_belegfreiefelder");
  return ReadFreieFelder(answer, L"belegfreiefelder", felder, error);
}

bool Gateway::GetFreieFeldDatenZumVorgang(IWorkSpace* workSpace, const Y_ID& vorgang, Y_FreieBoFelder& felder,
                                          Y_Error& error) {
  if (!workSpace) return false;
  const Answer answer =
      Call(workSpace, &error).With(L"vorgangid", vorgang).Ask(Call::Casesvc, L"$get_vorgangfreiefelder");
  // From here on the same as for a document; only the key of the list differs.
  return ReadFreieFelder(answer, L"vorgangfreiefelder", felder, error);
}

bool Gateway::GetKundenBonitaet(IWorkSpace* workSpace, const X_Id& kunde, Y_KundenBonitaet& bonitaet) {
  // The service check comes first: without a workspace no request is built.
  return workSpace && ReadWhole(Call(workSpace).With(L"id", kunde).Ask(Call::Casesvc, L"$getgpbonitaet"), bonitaet);
}

bool Gateway::GetPlanungsDatenZumBeleg(IWorkSpace* workSpace, const Y_ID& beleg, Y_BelegPlanung& planung,
                                       Y_Error& error) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace, &error).With(L"belegid", beleg).Ask(Call::Casesvc, L"$get_belegtermine");
  const auto read = [&] {
    Y_BelegTerminListe termine;
    Y_AuslieferungTour tour;
    // The combination that applies when the answer has no qorv_config. That key is optional and
    // therefore missing from the check at the end.
    auto module = Y_AtQorvModulKombination::FertKapaMawi();
    // Both results are stored before they are combined. Written as one condition, a failure in the
    // dates would skip the tour, and its problems would go unreported.
    const bool termineRead = termine.FromExchangeItem(answer->GetItem(L"belegtermine"));
    const bool tourRead = tour.FromExchangeItem(answer->GetItem(L"tourinfo"));
    YReadValue(*answer, L"qorv_config", module);
    planung.SetTermine(termine);
    planung.SetTourInfos(tour);
    planung.SetQorvDirection(module);
    return termineRead && tourRead;
  };
  // Holds has to come first, because read dereferences the answer.
  return Holds(answer, {L"tourinfo", L"belegtermine"}, &error) && ReadOrReject(answer, read, &error);
}

bool Gateway::GetZahlungsEingaengeZumVorgang(IWorkSpace* workSpace, const Y_ID& vorgang,
                                             Y_ZahlungsEingangsListe& eingaenge) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace).With(L"vorgangid", vorgang).Ask(Call::Casesvc, L"$get_zahlungseingansdaten");
  if (!ReadItem(answer, L"zahlungseingaenge", eingaenge)) return false;
  // The raw answer is searched, as the typed list no longer shows whether an amount was sent or
  // left out. With one payment of 100 and one without betrag, the total would look like a correct
  // 100.
  for (const auto& eingang : *answer->GetItemSequence(L"zahlungseingaenge")) {  // else one would count as zero
    const Y_ExchangeItemClass* const daten = YItemClass(eingang.get());
    Y_ID beleg;
    Y_Currency betrag;
    Y_Error fehlt;
    // An entry that is no item class is passed over. Otherwise the first missing value ends the
    // check, so the report names one gap and not all of them.
    if (daten &&
        (!YReadRequired(*daten, L"belegid", beleg, &fehlt) || !YReadRequired(*daten, L"betrag", betrag, &fehlt)))
      return Call::Reject(fehlt);
  }
  return true;
}

bool Gateway::GetVorgangsKontoReport(IWorkSpace* workSpace, const Y_VkVorgang* vorgang, Y_Report& report) {
  // The test for null must stand before the chain, whose arguments already read from the process.
  return workSpace && vorgang &&
         Call(workSpace)
             .With(RemoveObj, true)
             .With(L"classservice", L"report_vorgangskonto")
             .With(L"reportservice", L"report_vorgangskonto")
             .With(L"vorgangnr", vorgang->GetVorgangsNummer())
             .With(L"vorgangid", vorgang->GetKid())
             .WithItem(L"beleganschrift", vorgang->GetAnschrift())
             .AskForReport(L"casesvc", report);
}

// ---- Business partners

bool Gateway::ExistsGp(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable) {
  // The empty role leaves the kind of partner open.
  return AskForGp(workSpace, key, {}, gp, mustBeAvailable);
}
bool Gateway::ExistsKunde(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable) {
  return AskForGp(workSpace, key, L"kunde", gp, mustBeAvailable);
}
bool Gateway::ExistsLieferant(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable) {
  return AskForGp(workSpace, key, L"lieferant", gp, mustBeAvailable);
}
bool Gateway::ExistsVertreter(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable) {
  return AskForGp(workSpace, key, L"vertreter", gp, mustBeAvailable);
}

bool Gateway::GetGpObjInfo(IWorkSpace* workSpace, const Y_ID& gp, int options, Y_QuendObjInfo& info) {
  if (!workSpace) return false;
  Call call(workSpace);
  call.With(L"id", gp).With(L"options", options).With(L"class", L"Y_Gp");
  const Answer answer = call.Ask(Call::Partysvc, L"$trv_fill_objinfo");
  // The record is the answer itself and not a part of it; the number is demanded beforehand, so an
  // answer without one is refused before anything is read into info.
  return Holds(answer, {L"nr"}) && ReadOrReject(answer, [&] { return info.FromExchangeItem(answer.get()); });
}

bool Gateway::GetKundenBelegEinstellungen(IWorkSpace* workSpace, const X_Id& kunde, X_Blob& einstellungen) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace).With(L"id", kunde).Ask(Call::Partysvc, L"$GpBelegEinstellungForLumo");
  // Settings that were never stored are no failure, so only a missing answer gives false.
  return ReadOptional(answer, L"belegeinst", einstellungen);
}

// Sends the settings under the same key, belegeinst, from which GetKundenBelegEinstellungen reads
// them; the two have to change together.
bool Gateway::SaveKundenBelegEinstellungen(IWorkSpace* workSpace, const X_Id& kunde, const X_Blob& einstellungen) {
  return workSpace &&
         Call(workSpace).With(L"id", kunde).With(L"belegeinst", einstellungen).TellPartysvc(L"SaveGpBelegEinstellung");
}

bool Gateway::GetKundenMerkmale(IWorkSpace* workSpace, const X_Id& kunde, Y_MerkmalZuordnungListe& merkmale) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace).With(L"id", kunde).Ask(Call::Partysvc, L"$GpMerkmaleForLumo");
  const Y_ExchangeItem* const liste = answer ? answer->GetItem(L"merkmalzuordnungliste") : nullptr;
  // Three cases: without an answer false, with an answer but no list true and merkmale unchanged,
  // and with a list the result of reading it.
  return liste ? ReadOrReject(answer, [&] { return merkmale.FromExchangeItem(liste); }) : answer != nullptr;
}

bool Gateway::GetLieferantForDatengeber(IWorkSpace* workSpace, const Y_ID& datengeber, X_Id& lieferant,
                                        Y_Error& error) {
  if (!workSpace) return false;
  const Answer answer =
      Call(workSpace, &error).With(L"id", datengeber).Ask(Call::Partysvc, L"GetLieferantByDatengeber");
  // The key id has two meanings here: in the request it is that of the data provider, in the
  // answer that of the supplier.
  return ReadOptional(answer, L"id", lieferant);
}

// ---- Data entry and articles

bool Gateway::IsTechnikKeySupported(IWorkSpace* workSpace, const Y_TechnikModulKey& key) {
  if (!workSpace) return false;
  Call call(workSpace);
  // The module key writes its parts straight into the request, which is why the call needs a name
  // here instead of one chain.
  key.ToExchangeItem(&call.GetRequest());
  const Answer answer = call.Ask(Call::Inputsvc, L"supportsmodul");
  // False can mean that the module does not support the key, but also that the call failed; the
  // caller cannot tell the two apart.
  return answer && Y_YtradeModulHelper::IsServiceResultOK(answer.get());
}

bool Gateway::GetGrunddatenBemerkungen(IWorkSpace* workSpace, const Y_TechnikModulKey& key,
                                       const Y_ArchiveRef& grunddaten, Y_LStringW& bemerkung) {
  // The request has the form of the module's own record, with the remark still open.
  const Answer answer = Call(workSpace)
                            .WithModulKey(key)
                            .With(L"grunddaten_kurzbez", L"empty")
                            .With(L"grunddaten_bemerkung", X_String())
                            .With(L"grunddaten", X_Blob(grunddaten))
                            .Ask(Call::Inputsvc, L"$get_bem_beleggrunddaten");
  // An answer without a remark leaves the text of the caller as it is, and the result is true all
  // the same.
  if (answer) YReadValue(*answer, L"grunddaten_bemerkung", bemerkung);
  return answer != nullptr;
}

bool Gateway::GetPreisTabellenText(IWorkSpace* workSpace, const Y_LStringW& key, const Y_LStringW& formel,
                                   Y_MultiLanguageRTFText& text) {
  const Answer answer =
      Call(workSpace).With(L"key", key).With(L"preistabformel", formel).Ask(Call::Stocksvc, L"$preistab_text");
  // Here the text is required: an answer without it gives false, unlike the remark above.
  return ReadItem(answer, L"preistab_drucktext", text);
}

// ---- Production, letters and planning

bool Gateway::GetBetriebsAuftragsAufteilungsVorschrift(IWorkSpace* workSpace,
                                                       Y_BelegAufteilungsVorschrift& vorschrift) {
  // The rules have no key around them; the answer as a whole is read into vorschrift.
  return ReadWhole(Call(workSpace).Ask(Call::Jobsvc, L"$get_ba_split_ruleset"), vorschrift);
}

bool Gateway::GetFertigungsAuftraegeZumVorgang(IWorkSpace* workSpace, const Y_LStringW& vorgang,
                                               Y_QuendObjInfoListe& auftraege) {
  if (!workSpace) return false;
  const Answer answer = Call(workSpace).With(L"key", vorgang).Ask(Call::Jobsvc, L"servicename_get_fauftraege_vorgang");
  // Orders and letters both come as object infos under the same key, though from different
  // modules.
  return ReadItem(answer, L"objinfos", auftraege);
}

bool Gateway::GetBriefeZumVorgang(IWorkSpace* workSpace, const Y_ID& vorgang, Y_QuendObjInfoListe& briefe) {
  if (!workSpace) return false;
  const Answer answer =
      Call(workSpace).With(L"id", vorgang).With(L"options", 1).Ask(Call::Phrasesvc, L"DokAblageForLumo");
  return ReadItem(answer, L"objinfos", briefe);
}

bool Gateway::GetFertigungsAuftragsReport(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& key,
                                          Y_Report& report) {
  // For this module the report name goes under classservice; the two below use reportname.
  // Exchanging the keys would still compile, since both are plain text.
  return AskForAuftragsReport(workSpace, L"jobsvc", L"classservice", L"report_fauftrag", kid, key, report);
}
bool Gateway::GetKapaAuftragsReport(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& key, Y_Report& report) {
  return AskForAuftragsReport(workSpace, L"quendkapa", L"reportname", L"kapa_report_auftrag", kid, key, report);
}
bool Gateway::GetMawiAuftragsReport(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& key, Y_Report& report) {
  return AskForAuftragsReport(workSpace, L"quendmawi", L"reportname", L"mawi_report_auftrag", kid, key, report);
}
