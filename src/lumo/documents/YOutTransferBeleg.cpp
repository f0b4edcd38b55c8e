/*
 * Prepares documents that ask another party for what a predecessor needs: it sets up the receiver,
 * takes over the positions, and stores, exchanges and copies the result. Taking all positions
 * turns the predecessor's wanted positions into requests, passes them to
 * UebernehmePositionenAusBeleg and then gives hints about lines that are no longer asked for.
 * Y_LieferantenBeleg runs through the same steps but narrows them to one Datengeber by overriding
 * IsWanted and IsNochGefragt. For an outgoing order made from a production order it asks the
 * orders behind that one instead. The receiver in m_empfaenger also supplies the language, schema
 * and currency of the document.
 */
#include "lumo/documents/YOutTransferBeleg.h"

#include <set>
#include <unordered_map>

#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/totalstable/YSatzName.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YFormatContext.h"

using namespace Y_PosUebAuftraege;

// What is asked for is to be delivered to us.
bool Y_OutTransferBeleg::DoAfterInsert() {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (mandant && HasVorgangRef()) {
    SetLieferAnschrift(mandant->GetAnschrift());
    SetLieferItKontakte(mandant->GetItKontakte());
  }
  // The base class does its part even without a mandant; that error is reported afterwards,
  // whatever the base class has answered.
  const bool alle = Y_Beleg::DoAfterInsert();
  return (mandant || YReportError(L"ERF_ERR_MANDANT_ACCESS")) && alle;
}

bool Y_OutTransferBeleg::AktualisiereStatusDaten() {
  // No pieces are counted here: the status is the same whatever the positions hold, and the update
  // cannot fail.
  m_uebernahmeStatus = Y_AtBelegUebernahmeStatus::Erfasst();
  return true;
}

std::unique_ptr<Y_ShortBelegListEntry> Y_OutTransferBeleg::GetShortUrReferenzBelegRef() const {
  return FindShortBeleg(m_UrReferenzBelegId);
}

// ---- The receiver

X_String Y_OutTransferBeleg::GetEmpfaengerNummer() const {
  // The number is looked up on first use and then kept. While the lookup yields nothing, each call
  // tries again.
  if (m_empfaenger.nummer.IsNull()) LoadEmpfaengerNummer();
  return m_empfaenger.nummer;
}

void Y_OutTransferBeleg::LoadEmpfaengerNummer() const {
  if (HasEmpfaenger()) m_empfaenger.nummer = Y_LumoHelper::GetGpKey(GetWorkSpaceIntern(), m_empfaenger.id.ToKid());
}

const IRegionalschema* Y_OutTransferBeleg::GetEmpfaengerRegschema() const {
  // Without a Vorgang the answer is null even if regschemaId is set; GetFormatContext passes that
  // null on.
  return HasVorgangRef() ? YGetRegionalschemaServer().GetEntry(m_empfaenger.regschemaId) : nullptr;
}
Y_LStringW Y_OutTransferBeleg::GetTextSprache(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenIsoSprachCode() : m_empfaenger.sprache;
}

Y_FormatContext Y_OutTransferBeleg::GetFormatContext(Y_LumoAnsicht ansicht) const {
  // Schema and language follow the same view, so numbers and texts are never formatted half for
  // the mandant and half for the receiver.
  return {ansicht.IsMandantActive() ? GetMandantenRegschema() : GetEmpfaengerRegschema(), GetTextSprache(ansicht)};
}

// Everything that can refuse the partner comes before m_empfaenger is assigned, so after a false
// the document still has its old receiver, address and contacts. Keep new checks above that
// assignment.
bool Y_OutTransferBeleg::SetEmpfaengerData(const Y_ExchangeItemClass& partner, Y_Error& error) {
  bool vollstaendig = true;
  // All missing keys are collected before the refusal: a partner with only id and key gets two
  // errors, one for id_regionalschema and one for mwstberechnungsart.
  for (const Y_LStringW& key : Y_String_Array{L"id", L"key", L"id_regionalschema", L"mwstberechnungsart"}) {
    if (partner.GetItemValue(key)) continue;
    error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {key});
    vollstaendig = false;
  }
  if (!vollstaendig) return false;
  Empfaenger neu{.id = partner.GetItemValue(L"id")->Get<X_Id>(),
                 .nummer = partner.GetItemValue(L"key")->Get<X_String>(),
                 .regschemaId = partner.GetItemValue(L"id_regionalschema")->Get<X_Id>().ToKid()};
  if (neu.id.IsNull()) return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {L"id"});  // or it could not be read
  const IRegionalschema* schema = YGetRegionalschemaServer().GetEntry(neu.regschemaId);
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  const IRegionalschema* eigenes = mandant ? mandant->GetRegionalschema() : nullptr;
  // Both schemas are needed for the VAT settings below. The message names the receiver's schema id
  // if that schema is missing, and the mandant's if only his is. Without a mandant there is no
  // other id to name than the receiver's.
  if (!schema || !eigenes)
    return YFail(error, L"ERF_ERR_REGSCHEMA_NOT_FOUND_KEY",
                 {(schema && mandant ? mandant->GetRegionalschemaId() : neu.regschemaId).ToString()});
  if (!schema->GetSprache()) return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {L"Empfaenger-Regionalschema->Sprache"});
  neu.sprache = schema->GetSprache()->GetIsoCode();
  // The scope has to be open before the currency is fetched. A schema without a standard currency
  // is not refused for that alone; only incomplete answers stop the change.
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  if (const Y_Waehrung* waehrung = schema->GetStdWaehrung()) neu.waehrung = *waehrung;
  if (!answers.AreComplete(error)) return false;  // he would be asked for prices in no currency
  Y_AtMWSTBerechnungsArt mwstArt;
  if (!Y_VorgangManager::ReadMwstBerechnungsArt(partner, mwstArt, error)) return false;
  // Has to be determined before the assignment below, after which both ids would be equal; the
  // reading of address and contacts depends on it.
  const bool anderer = neu.id != m_empfaenger.id;
  m_empfaenger = std::move(neu);

  // The result is worked out on a copy, so m_mwst itself is changed only by way of
  // ChangeMwstSettingsTo.
  Y_MwstSettings mwst = m_mwst;
  if (Y_VorgangManager::GetResultingMwstSettings(mwstArt, mwst, schema, eigenes)) ChangeMwstSettingsTo(mwst, nullptr);
  // A part that is sent replaces the present one as a whole. A part that is absent is emptied for
  // a different receiver but kept for the same one, so updating a receiver without sending his
  // contacts does not lose them.
  const auto lies = [&](const Y_LStringW& key, auto& teil) {
    const Y_ExchangeItem* const item = partner.GetItem(key);
    if (item || anderer) teil = {};  // what he leaves out, such as the country, is not that of the one before
    if (item) teil.FromExchangeItem(item);
  };
  lies(L"anschrift", m_anschrift);
  lies(L"itkontaktliste", m_itKontakte);
  return true;
}

// ---- From its predecessor

bool Y_OutTransferBeleg::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  // Of the dates only those for delivery and assembly are passed on, in a fresh list; any others
  // of the predecessor stay behind. All other parts of the head are left to the base class.
  if (teil != Y_BelegKopfTeil::Termine) return Y_Beleg::TakeKopfTeil(teil, vorgaenger);
  if (!FindTermine(vorgaenger)) return false;
  Y_BelegTerminListe termine;
  termine.SetLieferTermin(vorgaenger.GetLieferTermin());
  termine.SetMontageTermin(vorgaenger.GetMontageTermin());
  SetPlanungsDatenIntern(termine);
  return true;
}

// Derived documents narrow the takeover here. The answer counts for the requests and also for the
// report of omitted positions, so what is not wanted is not reported as omitted either.
bool Y_OutTransferBeleg::IsWanted(const IPositionEntry& position, const Y_MultiState& auswahl) const {
  return IsGewaehlt(position, auswahl);
}

bool Y_OutTransferBeleg::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                              const Y_MultiState& auswahl) {
  // Decides on whole positions; which of their pieces go is answered by
  // GetAnTransferBelegUebergebbareStk.
  const auto uebergebbar = [&](const IPositionEntry& position) {
    return position.IsAnTransferBelegUebergebbar() && IsWanted(position, auswahl);
  };
  if (!vorgaenger ||
      !UebernehmePositionenAusBeleg(
          vorgaenger, geaendert,
          Komplett(*vorgaenger, uebergebbar, &IPositionEntry::GetAnTransferBelegUebergebbareStk, auswahl)))
    return false;
  // Reported only once the takeover has succeeded: wanted positions that do not support a complete
  // takeover, except construction variants, which are passed over silently.
  for (const IPositionEntry* position : *vorgaenger->GetPositionsDaten())
    if (!position->SupportsKomplettUebernahme() && !position->IsKonstruktionsVarEntry() && IsWanted(*position, auswahl))
      ReportAusgelassen(*position);
  TellUngefragte(*vorgaenger, auswahl);
  return true;
}

using JeStueck = std::unordered_map<Y_ID, const IPositionEntry*>;  // the position of each

// Lines of older documents note no origin, but their pieces name those that they were made from. Has everybody lost
// them?
static bool IsVerwaist(const IPositionEntry& zeile, const JeStueck& dort, const Y_VkVorgang* vorgang) {
  // The ids of the pieces that this line's own pieces were made from, not those of its own pieces.
  std::set<Y_ID> quellen;
  if (zeile.GetPosState())
    for (const Y_StueckStatus& stueck : zeile.GetPosState()->GetConstIterator())
      if (!stueck.GetVorgKid().IsNull()) quellen.insert(stueck.GetVorgKid().ToKid());
  // In doubt the line does not count as orphaned: without a Vorgang nothing can be searched,
  // without named origins there is nothing to search for, and an origin in dort still has its
  // position.
  if (!vorgang || quellen.empty() || std::ranges::any_of(quellen, [&](const Y_ID& kid) { return dort.contains(kid); }))
    return false;
  const auto hatStueck = [&](const IPositionEntry* position) {
    return position->GetPosState() &&
           std::ranges::any_of(position->GetPosState()->GetConstIterator(),
                               [&](const Y_StueckStatus& stueck) { return quellen.contains(stueck.GetKid()); });
  };
  // A document that cannot be had might hold the pieces, so a null also answers false. For a line
  // made from piece A, true needs every document of the Vorgang to be there and none to contain A.
  for (const IBeleg* beleg : vorgang->GetBelegIterator())
    if (!beleg || std::ranges::any_of(*beleg->GetPositionsDaten(), hatStueck)) return false;
  return true;
}

// Only gives hints and changes no line. It looks at the lines this document has now, so it is
// called after the takeover, and with the document that the lines name as their origin.
void Y_OutTransferBeleg::TellUngefragte(const IBeleg& vorgaenger, const Y_MultiState& auswahl) const {
  // Leads from each piece to the position it stands in today, which need not be the one that the
  // line was made from.
  JeStueck dort;  // some may have been split off since
  for (const IPositionEntry* position : *vorgaenger.GetPositionsDaten())
    if (position->GetPosState())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator()) dort[stueck.GetKid()] = position;
  for (const IPositionEntry* zeile : *GetPositionsDaten()) {
    if (YIsOhneWare(*zeile)) continue;
    const Y_ID herkunft = zeile->GetVorgaengerBelegId();
    // Stays null if the origin is gone, and that leads to a hint: the position was deleted from
    // this predecessor, the document named as origin can no longer be found, or the line is
    // orphaned. A line whose origin is another document that still exists is skipped.
    const IPositionEntry* position = nullptr;
    if (herkunft == vorgaenger.GetKid())
      position = vorgaenger.GetPositionsDaten()->pFindPosition(zeile->GetVorgaengerPosId());
    else if (herkunft.IsValid() ? FindShortBeleg(X_Id(herkunft)) != nullptr
                                : !IsVerwaist(*zeile, dort, vorgaenger.GetVorgang()))
      continue;  // another document asks for it, or nobody did
    const auto isUngefragt = [&](const IPositionEntry& eine) {
      return !IsGewaehlt(eine, auswahl) || !IsNochGefragt(*zeile, eine);
    };
    // Pieces without an entry in dort prove nothing here and do not cause a hint.
    const auto stehtUngefragt = [&](const Y_StueckStatus& stueck) {
      const auto eine = dort.find(stueck.GetVorgKid().ToKid());
      return eine != dort.end() && isUngefragt(*eine->second);
    };
    // The null test has to come first, because isUngefragt needs a position. The pieces are
    // checked as well: if a line has three pieces from P and one of them now stands in Q, which is
    // not chosen, there is a hint although P is still asked for. A line gets one hint, however
    // many of its pieces are affected.
    if (!position || isUngefragt(*position) ||
        (zeile->GetPosState() && std::ranges::any_of(zeile->GetPosState()->GetConstIterator(), stehtUngefragt)))
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_POSITION_UNGEFRAGT",
                                          {Y_LumoHelper::GetPosTabEntryIdentification(zeile, true)});
  }
}

// ---- Storage, exchange and copies

void Y_OutTransferBeleg::Fields(Y_Fields& f) {
  Y_TransferBeleg::Fields(f);
  f.Version(ClassName(), 3);
  f({}, m_referenzId);
  f({}, m_UrReferenzBelegId, 3);
  f({}, m_empfaenger.id);
  f({}, m_transferNummer, 2);
  f({}, m_empfaenger.waehrung);
  f({}, m_empfaenger.regschemaId);
  f({}, m_empfaenger.sprache);
  // The number is not stored with the receiver. Emptying it makes GetEmpfaengerNummer look it up
  // for the id just loaded, instead of answering with that of an earlier receiver.
  if (f.IsLoading()) m_empfaenger.nummer = {};
}

bool Y_OutTransferBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_TransferBeleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddVersionEntry(1, LowerClassName());
  WriteReferenz(item, L"uref", m_UrReferenzBelegId);
  item.AddItem(L"empfaengerid", m_empfaenger.id);
  // Goes through the getter, since the member may still be empty if nobody has asked for the
  // number yet.
  item.AddItem(L"empfaengernummer", GetEmpfaengerNummer());
  if (!YAddObject(item, L"empfaengerwaehrung", m_empfaenger.waehrung, info)) return false;
  WriteRegschema(item, L"empfaenger", GetEmpfaengerRegschema(), m_empfaenger.sprache);
  item.AddItem(L"transfernummer", m_transferNummer);
  return true;
}

bool Y_OutTransferBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_TransferBeleg::BaseDataFromExchangeItem(item, info) || item.CheckVersionRange(LowerClassName(), 1, 1) < 0)
    return false;
  // The original reference may only be a production order. The receiver is read last, and only if
  // that reference was accepted.
  return ReadReferenz(item, L"uref", {Y_AtVKBelegArt::BetriebsAuftrag()}, m_UrReferenzBelegId) &&
         ReadEmpfaenger(item, info);
}

// One that has no receiver yet names neither a schema nor a language.
bool Y_OutTransferBeleg::ReadEmpfaenger(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"regschemaempfaengerkurzbez", L"isosprachcodeempfaenger"}, &item))
    return false;
  // Filled aside and moved over at the end, so an item refused halfway leaves the present receiver
  // untouched.
  Empfaenger neu;
  if (Y_ID kid; YReadValue(item, L"empfaengerid", kid)) neu.id = kid;
  if (Y_LStringW nummer; YReadValue(item, L"empfaengernummer", nummer)) neu.nummer = nummer;
  // The short name decides whether there is a schema: if it is empty, an id sent along is not even
  // read. Otherwise the id of the entry found replaces the one sent, and the language becomes
  // mandatory.
  if (Y_LStringW kurzBez; YReadValue(item, L"regschemaempfaengerkurzbez", kurzBez) && !kurzBez.IsEmpty()) {
    YReadValue(item, L"regschemaempfaengerid", neu.regschemaId);
    const X_Id schema = YFindSatz(YGetRegionalschemaServer(), kurzBez, neu.regschemaId);
    if (schema.IsNull()) return YReportError(L"ERF_ERR_EMPFAENGER_REGSCHEMA_MISSING_KEY", {YExcerpt(kurzBez)});
    neu.regschemaId = schema.ToKid();
    if (!YRequiredValue(item, L"isosprachcodeempfaenger")) return false;
  }
  YReadValue(item, L"isosprachcodeempfaenger", neu.sprache);
  // Required even if there is no receiver yet, unlike his id and number, which may be absent.
  const Y_ExchangeItemClass* waehrung = YRequiredClass(item, L"empfaengerwaehrung");
  if (!waehrung || !neu.waehrung.FromExchangeItem(waehrung, info)) return false;
  m_empfaenger = std::move(neu);
  return true;
}

void Y_OutTransferBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  // The other document has to be an outgoing transfer document, as the pointer is used unchecked.
  // The receiver is copied with his number if that was already looked up; the transfer number is
  // not copied here.
  const Y_OutTransferBeleg& vorlage = *other.GetOutTransferBeleg();
  Y_TransferBeleg::CopyBaseDataFrom(other);
  m_UrReferenzBelegId = vorlage.m_UrReferenzBelegId;
  m_empfaenger = vorlage.m_empfaenger;
}

// ---- Documents for suppliers

// The id of "no entry" names none either.
X_Id Y_LieferantenBeleg::GetEinzigenDatengeber(const IBeleg* beleg) {
  // Null comes back for a null document, for one that is not for a supplier, and for one without a
  // Datengeber. Callers take it to mean that there is no restriction.
  const auto* const anLieferant = dynamic_cast<const Y_LieferantenBeleg*>(beleg);
  const X_Id datengeber = anLieferant ? anLieferant->GetIdDatengeber() : X_Id();
  return datengeber == X_Id(Y_KidFactory::GetKidKeinenEintrag()) ? X_Id() : datengeber;
}

bool Y_LieferantenBeleg::SetEmpfaengerData(const Y_ExchangeItemClass& partner, Y_Error& error) {
  // The Datengeber changes only after the receiver was accepted. A partner that names none clears
  // it, so that one left from the previous partner does not go on filtering positions.
  if (!Y_OutTransferBeleg::SetEmpfaengerData(partner, error)) return false;
  Y_ID kid;
  m_datengeberId = YReadValue(partner, L"id_datengeber", kid) ? X_Id(kid) : X_Id();
  return true;
}

// Without a single Datengeber only the selection counts. IsVomDatengeber is asked last because its
// plain comparison with m_datengeberId makes sense only if one is set.
bool Y_LieferantenBeleg::IsWanted(const IPositionEntry& position, const Y_MultiState& auswahl) const {
  return Y_OutTransferBeleg::IsWanted(position, auswahl) &&
         (GetEinzigenDatengeber(this).IsNull() || IsVomDatengeber(position));
}

bool Y_LieferantenBeleg::IsVomDatengeber(const IPositionEntry& position) const {
  return position.GetIdDatengeber() == m_datengeberId;
}

// A line can also stem from an extension of a position that belongs to somebody else. If the
// position is from A and has an Anbau from B with article 4711, a line for 4711 in the document
// for B is still asked for; one with another article number is not.
bool Y_LieferantenBeleg::IsNochGefragt(const IPositionEntry& zeile, const IPositionEntry& position) const {
  const X_Id lieferant = GetEinzigenDatengeber(this);
  return lieferant.IsNull() || position.GetIdDatengeber() == lieferant ||
         std::ranges::any_of(*position.GetPosExtensionListe(), [&](const IPosExtensionEntry* anbau) {
           return anbau->IsAnbauEntry() && anbau->GetIdDatengeber() == lieferant &&
                  anbau->GetArtikelNr() == zeile.GetArtikelNr();
         });
}

// What a lot makes for the stock needs its parts, too.
static void TellNurGefertigte(const IBeleg& betriebsAuftrag, const Test& uebergebbar) {
  // Collects positions of which more pieces are made than came from orders: with 10 pieces and 6
  // of them taken over, 4 have no order to buy for, while 10 of 10 are not mentioned. All of them
  // go into a single hint.
  Y_String_Array andere;
  for (const IPositionEntry* position : *betriebsAuftrag.GetPositionsDaten())
    if (position->GetStueck() > position->GetAusVorgaengerUebernommeneStkZahl() && !YIsOhneWare(*position) &&
        uebergebbar(*position))
      andere.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(position, true));
  if (!andere.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_NUR_FUER_AUFTRAEGE_BESTELLT", {TokenListToString(andere, L", ")});
}

bool Y_LieferantenBeleg::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                              const Y_MultiState& auswahl) {
  if (!vorgaenger) return false;
  // Has to happen before any position is tested, since IsWanted reads this id. Without
  // NurDatengeber the restriction is dropped from the document itself, not just for this call.
  if (!auswahl.IsStateSet(NurDatengeber)) m_datengeberId = {};
  if (!IsAusgehendeBestellung() || !vorgaenger->IsBetriebsAuftrag())
    return Y_OutTransferBeleg::UebernehmeAllePositionenAusVorgBeleg(vorgaenger, geaendert, auswahl);

  // What is to be produced is bought for the orders behind it.
  if (vorgaenger->GetReferenzBelegId().IsNull()) return false;
  const Y_Kid_Set kids = vorgaenger->GetVorgaengerBelegIds();
  // The same test serves for the requests to the orders and for the closing hint, so that hint
  // leaves out what this document would not have wanted anyway.
  const auto uebergebbar = [&](const IPositionEntry& position) {
    return position.IsAnTransferBelegUebergebbar() && IsWanted(position, auswahl);
  };
  // Ends at the first order that cannot be found or taken over; the orders after it are then not
  // asked, and the closing hint is left out.
  const bool alle = std::ranges::all_of(kids, [&](const Y_ID& kid) {
    IBeleg* const auftrag = RequireBeleg([&] { return FindBeleg(kid); }, L"ERR_LUMO_VORGAENGERBELEG_GELOESCHT");
    if (!auftrag) return false;
    Y_PosUebDatenListe auftraege = Gefertigte(*auftrag, *vorgaenger, uebergebbar);
    for (Y_PosUebData* daten : auftraege) {
      TakeWahl(*daten, auswahl);
      daten->Komplett = true;
    }
    // The order is the source here, not the production order. Therefore TellUngefragte gets the
    // order as well: it compares the origin of the lines with the document it is given.
    if (!UebernehmePositionenAusBeleg(auftrag, geaendert, auftraege)) return false;
    TellUngefragte(*auftrag, auswahl);
    ReportAndersGefertigte(*auftrag, auftraege);
    return true;
  });
  if (alle) TellNurGefertigte(*vorgaenger, uebergebbar);
  return alle;
}

void Y_LieferantenBeleg::Fields(Y_Fields& f) {
  Y_OutTransferBeleg::Fields(f);
  f.Version(ClassName(), 2);
  f({}, m_datengeberId, 2);
}

bool Y_LieferantenBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_OutTransferBeleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddItem(L"datengeberid", m_datengeberId);
  return true;
}

bool Y_LieferantenBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  // The value is optional: an item without it is accepted and leaves m_datengeberId as it was.
  if (Y_ID kid; YReadValue(item, L"datengeberid", kid)) m_datengeberId = kid;
  return Y_OutTransferBeleg::BaseDataFromExchangeItem(item, info);
}

void Y_LieferantenBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_OutTransferBeleg::CopyBaseDataFrom(other);
  // The cast is unchecked, so the other document has to be one for a supplier; being an outgoing
  // transfer document, which is enough for the base class, does not suffice.
  m_datengeberId = static_cast<const Y_LieferantenBeleg&>(other).m_datengeberId;
}
