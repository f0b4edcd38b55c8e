// What the host keeps about a document, and what it is told about one.
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YTransferBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "platform/trade/YAtBelegMeldeStatus.h"
#include "platform/trade/YAtBelegStatus.h"

namespace {
// Null: reported.
std::unique_ptr<Y_ExchangeItemClass> AskModule(IWorkSpace* workSpace, const Y_LStringW& service, const Y_ID& beleg) {
  // The request carries the document's id as belegid. The callers below ask anew at each call,
  // since no answer is kept here.
  return Y_ServiceCall(workSpace).With(L"belegid", beleg).Ask(Y_ServiceCall::Casesvc, service);
}

// A status that we do not know is reported and has no value: it is certainly not the one that documents begin with.
template <class Status>
Status ReadStatus(const std::unique_ptr<Y_ExchangeItemClass>& answer, const Y_LStringW& key, const Status& anfang) {
  // Three outcomes: no answer or no value gives anfang, a readable text gives its status, and an
  // unreadable one gives the default-constructed status plus a report. Without an answer the print
  // status is thus NichtGedruckt.
  Y_LStringW text;
  if (!Y_ServiceCall::Holds(answer.get(), {key}) || !YReadValue(*answer, key, text)) return anfang;
  Status status;
  if (Y_Error error; !status.Set(text, &error)) YReportError(error);
  return status;
}

// Those of a kind that have a day. A host may leave out the others, and name a kind more than once.
Y_BelegTerminListe GetGesetzte(const Y_BelegPlanung& planung, AT_BelegTermin art) {
  // Works on a copy, so the planning keeps its entries without a day. Two results compare equal
  // even if one side had such empty entries and the other had none.
  Y_BelegTerminListe termine = planung.GetTermine();
  std::erase_if(termine, [&](const Y_BelegTermin& termin) { return termin.GetKind() != art || !termin.IsSet(); });
  return termine;
}

// What has changed at the host is as it says, all else stays. Before it was first heard, what was entered here stays.
Y_BelegPlanung MergePlanung(Y_BelegPlanung beimHost, const std::vector<Y_BelegPlanung>& bekannte,
                            const Y_BelegPlanung& eigene) {
  // bekannte holds states that the host has had or was told. If its answer equals one of them in
  // some part, the host has not changed that part, and the own value may stay.
  const auto isBekannt = [&](const auto& get) {
    return std::ranges::any_of(bekannte, [&](const Y_BelegPlanung& eine) { return get(eine) == get(beimHost); });
  };
  // With no known state there is nothing to compare the answer with. Then the own value stays if
  // it differs from that of an empty planning, and otherwise the host's is taken.
  const auto bleibt = [&](const auto& get) {
    return bekannte.empty() ? get(eigene) != get(Y_BelegPlanung()) : isBekannt(get);
  };
  if (bleibt([](const Y_BelegPlanung& planung) { return planung.GetTourInfos(); }))
    beimHost.SetTourInfos(eigene.GetTourInfos());
  // Asks isBekannt and not bleibt: before the first answer the own list must not replace the
  // host's as a whole, or days of other kinds that only the host has would be lost.
  if (isBekannt([](const Y_BelegPlanung& planung) { return planung.GetTermine(); })) {
    beimHost.SetTermine(eigene.GetTermine());  // in their order, and with those that have no day yet
    return beimHost;
  }
  // Here the host has changed some date or is heard for the first time, so the decision is made
  // kind by kind. The loop relies on the kinds being numbered from 0 without gaps, and a new kind
  // after the last one needs the bound moved.
  for (int i = 0; i <= int(AT_BelegTermin::MoplaMontageTermin); ++i) {  // the last kind
    const auto gesetzte = [art = AT_BelegTermin(i)](const Y_BelegPlanung& planung) {
      return GetGesetzte(planung, art);
    };
    const Y_BelegTerminListe hiesige = gesetzte(eigene);
    // Say the host was known to have delivery on day 3 and the user has entered day 10. If the
    // answer still says 3, the 10 replaces it; if it says 12, the 12 stays. A day that was removed
    // here is removed from the answer as well, because an empty hiesige passes this test too.
    if (hiesige == gesetzte(beimHost) || !bleibt(gesetzte)) continue;
    beimHost.GetTermine().RemoveBelegTermin(AT_BelegTermin(i));
    for (const Y_BelegTermin& termin : hiesige) beimHost.GetTermine().AddTail(termin);
  }
  return beimHost;
}

// Takes the getter as a member pointer, so that one function serves several dates. The false means
// that the host is asked only if the planning is not there yet.
Y_Termin GetGeplant(const IBeleg& beleg, Y_Termin (Y_BelegTerminListe::*get)() const) {
  return (beleg.GetPlanungsDaten(false).GetTermine().*get)();
}
}  // namespace

Y_AtBelegStatus Y_Beleg::GetBelegStatus() const {
  return ReadStatus(AskModule(GetWorkSpaceIntern(), L"$get_belegstatus", m_kid), L"belegstatus",
                    Y_AtBelegStatus::Angelegt());
}

Y_AtBelegDruckStatus Y_Beleg::GetDruckStatus() const {
  return ReadStatus(AskModule(GetWorkSpaceIntern(), L"$get_belegdruckstatus", m_kid), L"druckstatus",
                    Y_AtBelegDruckStatus::NichtGedruckt());
}

Y_AtBelegMeldeStatus Y_Beleg::GetMeldeStatus() const {
  return ReadStatus(AskModule(GetWorkSpaceIntern(), L"$get_belegmeldestatus", m_kid), L"meldestatus",
                    Y_AtBelegMeldeStatus::MeldeOhne());
}

// ---- The partner

const Y_QuendObjInfo& Y_Beleg::GetGpInfo(bool reload) const {
  Y_LumoServiceCallProcessor gateway(GetWorkSpaceIntern());
  // m_gp keeps the partner's data, and reload is passed on to it. The gateway is needed just for
  // the duration of this call.
  return m_gp.GetObjInfo(Y_ServiceCallProcessor::GetPartysvcModulname(), L"Y_Gp", gateway, reload);
}

Y_LStringW Y_Beleg::GetGpNummer(bool reload) const { return GetGpInfo(reload).GetNr(); }
Y_LStringW Y_Beleg::GetGpNummerIntern(bool reload) const { return GetGpInfo(reload).GetNrIntern(); }

Y_LStringW Y_Beleg::GetGpUmstId(bool reload) const {
  // The number is among the additional data, which need not contain it. A missing entry or one
  // without a value gives an empty text.
  const Y_ExchangeItem* item = GetGpInfo(reload).GetAdditionalDataItem(L"umstid");
  const Y_ExchangeValue* value = item ? item->GetExchangeValue() : nullptr;
  return value ? value->GetStringValue() : Y_LStringW();
}

bool Y_Beleg::SetGpAssignment(const Y_ID& gp) {
  // Collected with |= and compared before the new id is set. Going from partner A to B and back to
  // A leaves the flag set, until ResetGpChanged clears it.
  m_gpChanged |= m_gp.GetKid() != X_Id(gp);  // since the host was told
  m_gp.SetKid(gp);
  return true;
}

// Belongs after the host has been told about the document. The present planning then counts as
// known to it, so a later answer with the same content is not taken for a change made there. Equal
// states are not stored twice.
void Y_Beleg::ResetGpChanged() {
  m_gpChanged = false;
  if (!YContains(m_planungBeimHost, m_planung)) m_planungBeimHost.push_back(m_planung);
}

// ---- Planning data

const Y_BelegPlanung& Y_Beleg::GetPlanungsDaten(bool reload) const {
  // Planning that was fetched or set is used without asking, and so are legacy dates. Only reload
  // gets past both.
  if (!reload && (m_hasPlanung || m_hasLegacyTermine)) return m_planung;
  Y_BelegPlanung antwort;
  // A failed request clears the flag even if planning had been there, but the data stay as they
  // were. NoError presumably aside, the caller sees the old planning and not an empty one.
  m_hasPlanung = Y_LumoServiceCallProcessor::GetPlanungsDatenZumBeleg(GetWorkSpaceIntern(), m_kid, antwort, NoError());
  if (!m_hasPlanung) return m_planung;  // it asks again next time
  // The merge needs the states known so far, so they are replaced after it. What is then stored is
  // the plain answer and not the merged result, as the host does not have the own changes yet.
  m_planung = MergePlanung(antwort, m_planungBeimHost, m_planung);
  m_planungBeimHost = {antwort};
  return m_planung;
}

Y_BelegPlanung& Y_Beleg::GetPlanungsDaten(bool reload) {
  // Fetches through the const overload, then hands out the member itself. Changes made through the
  // reference take effect at once, and a later reload merges into the same object.
  std::as_const(*this).GetPlanungsDaten(reload);
  return m_planung;
}

// Until a document has its first day, its positions may have that of the one before: they are due with it from now on.
bool Y_Beleg::SetPlanungsDaten(const Y_BelegPlanung& planung) {
  // bisherige is a copy, because m_planung is overwritten next, while neue is just a reference to
  // the argument.
  const Y_BelegTerminListe bisherige = m_planung.GetTermine(), &neue = planung.GetTermine();
  m_planung = planung;
  m_hasPlanung = true;
  // Only the step from no day to a day counts. Moving an existing day leaves the positions alone.
  const bool lieferung = neue.GetLieferTermin().IsSet() && !bisherige.GetLieferTermin().IsSet();
  const bool montage = neue.GetMontageTermin().IsSet() && !bisherige.GetMontageTermin().IsSet();
  if (!m_posTab || !(lieferung || montage)) return true;
  const IBeleg* const vomPartner =  // what he has sent keeps no origin
      GetVorgang() && HasTransferBelegNote() ? GetVorgang()->GetTransferBelegByBelegNr(GetTransferBelegNote())
                                             : nullptr;
  // A position whose day equals that of its previous document loses it and so follows this
  // document. With day 3 there, a position on day 3 is cleared, while one on day 5 was set on
  // purpose and keeps it. A position without a previous document is compared with the partner's
  // document, if there is one.
  for (IPositionEntry* position : *m_posTab) {
    const IBeleg* voriger = Y_PositionsUebernahmeManager::GetVorgaengerBeleg(position);
    if (!voriger) voriger = vomPartner;
    if (!voriger) continue;
    if (lieferung && position->GetLieferTermin() == Y_Termin(voriger->GetLieferTermin())) position->SetLieferTermin({});
    if (montage && position->GetMontageTermin() == Y_Termin(voriger->GetMontageTermin()))
      position->SetMontageTermin({});
  }
  return true;
}

// Replaces the dates and leaves the tours. One empty planning as the known state differs from
// having no known state: if the host answers with nothing, these dates stay, but if it has dates
// of its own, they count as a change and win.
void Y_Beleg::SetPlanungsDatenIntern(const Y_BelegTerminListe& termine) {
  m_planung.SetTermine(termine);
  m_planungBeimHost = {Y_BelegPlanung()};  // it knows nothing of these yet
  m_hasPlanung = true;
}

void Y_Beleg::CompleteTermin(AT_BelegTermin art) {
  Y_BelegTerminListe& termine = GetPlanungsDaten(false).GetTermine();
  // Adds an entry without a day, so that the kind is present in the list. An existing entry is
  // left as it is, with or without a day.
  if (!termine.pFind(&Y_BelegTermin::GetKind, art)) termine.AddTail(Y_BelegTermin(art));
}

Y_BelegTerminListe* Y_Beleg::FindTermine(IBeleg& beleg) {
  // Has to be open before the dates are fetched, so that it covers the request. The pointer leads
  // into the planning of beleg and is valid no longer than that document.
  const Y_AnswerScope answers;
  Y_BelegTerminListe& termine = beleg.GetPlanungsDaten(false).GetTermine();
  return answers.AreCompleteOrReport() ? &termine : nullptr;
}

bool Y_Beleg::RemoveGeplanteTermine() {
  const Y_AnswerScope answers;
  // What can be removed is removed even if the answers were incomplete. The result then is false,
  // so the caller knows that the host may have further dates.
  std::erase_if(GetPlanungsDaten(false).GetTermine(),
                [](const Y_BelegTermin& termin) { return !termin.HasToKeepAtReset(); });
  return answers.AreCompleteOrReport();
}

bool Y_Beleg::ResetPlanungsDaten() {
  // Comes before the tours are cleared, since it may fetch the planning. The other way round, the
  // merge could bring the host's tours back.
  const bool entfernt = RemoveGeplanteTermine();
  m_planung.SetTourInfos(Y_AuslieferungTour());
  return entfernt;
}

bool Y_Beleg::ContainsEstablishedKapaTermine() const {
  const Y_BelegTerminListe& termine = GetPlanungsDaten(false).GetTermine();
  return termine.ContainsKapaLieferTermin() || termine.ContainsKapaFertigungsBeginn();
}

Y_BelegTermin Y_Beleg::GetLieferTermin() const {
  const Y_BelegTerminListe& termine = GetPlanungsDaten(false).GetTermine();
  // The day from capacity planning goes before the entered one, but only for kinds that have such
  // planning. Either is returned as a LieferTermin, so the caller cannot tell them apart by kind.
  const bool geplant = m_art.Has(Y_BelegEigenart::MitKapaPlanung) && termine.ContainsKapaLieferTermin();
  return Y_BelegTermin(AT_BelegTermin::LieferTermin,
                       geplant ? termine.GetKapaLieferTermin() : termine.GetLieferTermin());
}

Y_Termin Y_Beleg::GetFertigungsBeginn() const {  // only kinds with capacity planning offer it
  const Y_BelegTerminListe& termine = GetPlanungsDaten(false).GetTermine();
  return termine.ContainsKapaFertigungsBeginn() ? termine.GetKapaFertigungsBeginn() : termine.GetFertigungsBeginn();
}

Y_BelegTermin Y_Beleg::GetMontageTermin() const {
  return Y_BelegTermin(AT_BelegTermin::MontageTermin, GetGeplant(*this, &Y_BelegTerminListe::GetMontageTermin));
}

Y_BelegTermin Y_Beleg::GetVerkaufsPreisTermin() const {
  return Y_BelegTermin(AT_BelegTermin::VerkaufsPreisTermin,
                       GetGeplant(*this, &Y_BelegTerminListe::GetVerkaufsPreisTermin));
}

// ---- Free fields

const Y_FreieBoFelder& Y_Beleg::GetFreieFeldDaten(bool reload) const {
  if (reload || !m_hasFreieFelder) {
    Y_FreieBoFelder antwort;
    // The answer is read into an object of its own, so a failure leaves fields and flag as they
    // were. Unlike with the planning, a failed reload does not make the next call ask again.
    if (Y_LumoServiceCallProcessor::GetFreieFeldDatenZumBeleg(GetWorkSpaceIntern(), m_kid, antwort, NoError()))
      YTakeFreieFelder(m_freieFelder, m_hasFreieFelder, std::move(antwort));
  }
  return m_freieFelder;
}

Y_FreieBoFelder& Y_Beleg::GetFreieFeldDaten(bool reload) {
  std::as_const(*this).GetFreieFeldDaten(reload);
  return m_freieFelder;
}

bool Y_Beleg::SetFreieFeldDaten(const Y_FreieBoFelder& felder) {
  m_freieFelder = felder;
  // Marks the fields as present, so that the next getter does not fetch over them. A call with
  // reload still asks the host.
  m_hasFreieFelder = true;
  return true;
}

bool Y_Beleg::FreieFelderToExchangeItem(const Y_LStringW& name, Y_ExchangeItemClass& item) const {
  // Takes the fields from the host and not from m_freieFelder, so fields that were set here and
  // not yet passed on are not in the item.
  const auto answer = AskModule(GetWorkSpaceIntern(), L"$get_belegfreiefelder", m_kid);
  if (!Y_ServiceCall::Holds(answer.get(), {L"belegfreiefelder"})) return false;
  // Takes the element out of the answer, which is destroyed at the end, and gives it the name that
  // the caller wants in its own item.
  std::unique_ptr<Y_ExchangeItem> felder = answer->ExtractItemAlive(L"belegfreiefelder");
  felder->SetName(name);
  return item.AddItem(std::move(felder));
}

// ---- What others are told

bool Y_Beleg::GetObjInfo(Y_QuendObjInfo& info, int flags) const {
  // Identity, number, designation and date are given in any case. The rest depends on the bits in
  // flags, which can be combined, and some of it may ask the host, so callers should set just what
  // they need.
  info.SetKid(m_kid);
  info.SetTyp(GetBelegArt().Get());
  info.SetNr(GetBelegNummer());
  info.SetBezeichnung(m_bezeichnung);
  info.SetIdentText(Y_LumoHelper::GetBelegIdentification(this));

  Y_ExchangeItemClass& data = info.GetAdditionalData();
  data.AddItem(L"date", m_belegDatum);
  if (flags & MitAnschrift) YAddObject(data, L"anschrift", m_anschrift);
  if (flags & MitKontakten) YAddList(data, L"itkontaktliste", m_itKontakte);
  if (flags & MitLieferAnschrift) YAddObject(data, L"lieferanschrift", GetLieferAnschrift());
  if (flags & MitTerminen) YAddList(data, L"belegtermine", GetPlanungsDaten(false).GetTermine());
  if (flags & MitSummen) {
    // Both sums are taken in the company's view, and the tax is their difference: 119 gross and
    // 100 net give 19. The three values therefore always agree with each other.
    const Y_Currency netto = GetBelegNettoSumme(Y_LumoAnsicht::Mandant());
    const Y_Currency brutto = GetBelegBruttoSumme(Y_LumoAnsicht::Mandant());
    data.AddItem(L"beleg_netto", netto);
    data.AddItem(L"beleg_mwst", brutto - netto);
    data.AddItem(L"beleg_brutto", brutto);
  }
  // The result is not checked: if the host does not deliver the free fields, the information is
  // still given, without them.
  if (flags & MitFreienFeldern) FreieFelderToExchangeItem(L"freie_felder", data);
  return true;
}

bool Y_Beleg::GetQuendIdentity(Y_QuendIdentity& identity, int flags) const {
  // The temporary information lives until the end of this statement, hence long enough for
  // SetOwnObject to read it.
  return identity.SetOwnObject(Y_AtQuendIdentity::Beleg(), *CreateObjInfo(flags));
}
std::unique_ptr<Y_QuendObjInfo> Y_Beleg::CreateObjInfo(int flags) const { return YCreateObjInfo(*this, flags); }
std::unique_ptr<Y_QuendIdentity> Y_Beleg::CreateQuendIdentity(int flags) const {
  return YCreateQuendIdentity(*this, flags);
}
