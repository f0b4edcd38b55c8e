// The process and its business partner.
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YGpDatenAktualisierer.h"
#include "lumo/process/YGuarded.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtGpKomponente.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YSatzWeg.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YStammdaten.h"

namespace {
template <class T>
T ValueOr(const Y_ExchangeItemClass& item, const Y_LStringW& key, T standard = {}) {
  // The default itself is the target of the read, so it is what remains when no value is written
  // over it.
  YReadValue(item, key, standard);
  return standard;
}

// Empty when it is missing. False: it is there, and cannot be read.
template <class T>
bool ReadOrEmpty(const Y_ExchangeItemClass& item, const Y_LStringW& key, T& value) {
  // Emptied before reading, because the target is often a copy of the former partner's data: what
  // the new item lacks must not survive from there.
  value = {};
  return YReadObject(item, key, value, nullptr, Y_IfMissing::Skip);
}

Y_QuendObjInfo ReadObjInfo(const Y_ExchangeItemClass& gp) {
  // A missing field becomes an empty value and not an error. SetGpData has already made sure that
  // the kid can be read.
  Y_QuendObjInfo info(ValueOr<Y_ID>(gp, L"id"));
  info.SetNr(ValueOr<Y_LStringW>(gp, L"key"));
  info.SetNrIntern(ValueOr<Y_LStringW>(gp, L"kdnr_intern"));
  info.SetOwnerKid(ValueOr<Y_ID>(gp, L"id_owner"));
  // A copy, since the item belongs to the caller. GetKundenUmstId later looks it up under the same
  // name.
  if (const Y_ExchangeItem* const umstId = gp.GetItem(L"umstid")) info.AddAdditionalData(umstId->CreateCopy());
  return info;
}
}  // namespace

const Y_QuendObjInfo& Y_VkVorgang::GetGpInfo(bool reload) const {
  Y_LumoServiceCallProcessor gateway(GetWorkSpace());
  return m_daten.gp.GetObjInfo(gateway.GetPartysvcModulname(), L"Y_Gp", gateway, reload);
}

Y_LStringW Y_VkVorgang::GetKundenNummer() const { return GetGpInfo(false).GetNr(); }
Y_LStringW Y_VkVorgang::GetKundenNummerIntern() const { return GetGpInfo(false).GetNrIntern(); }

Y_LStringW Y_VkVorgang::GetKundenUmstId() const {
  const Y_ExchangeItem* const item = GetGpInfo(false).GetAdditionalDataItem(L"umstid");
  // No entry and an entry without a value both give an empty text.
  return item && item->GetExchangeValue() ? item->GetExchangeValue()->GetStringValue() : Y_LStringW();
}

void Y_VkVorgang::SetAnschrift(const Y_Anschrift& anschrift) {
  m_daten.anschrift = anschrift;
  // The setters for address and relations, and each successful change of the partner's data, set
  // this mark. A new setter for such data has to do the same.
  m_stubDataAffected = true;
}

void Y_VkVorgang::SetGpRelationen(const Y_GpToGpRelationList& relationen) {
  m_daten.relationen = relationen;
  m_stubDataAffected = true;
}

bool Y_VkVorgang::HasVertreterZuordnung() const {
  return std::ranges::any_of(m_daten.relationen, &Y_GpToGpRelation::IsRelationTypeVertreter);
}

bool Y_VkVorgang::SetVertreter(const Y_GpToGpRelationList& relationen) {
  const auto istVertreter = std::mem_fn(&Y_GpToGpRelation::IsRelationTypeVertreter);
  // Exchanges only the representatives. If the process has representative A and other relation B,
  // and C (representative) and D (other) are passed in, B and C remain: A is erased, and D is not
  // copied.
  Y_GpToGpRelationList alle = m_daten.relationen;
  std::erase_if(alle, istVertreter);
  std::ranges::copy_if(relationen, std::back_inserter(alle), istVertreter);
  SetGpRelationen(alle);
  return true;
}

// ---- Taking the partner's data

bool Y_VkVorgang::SetGpData(const Y_ExchangeItemClass& gp, Y_Error& error) {
  // Presence is checked first, and the kid is then read on its own, because a key can be there
  // without a usable value.
  if (!Y_YappfwModulHelper::CheckXKeyPresence(
          {L"id", L"key", L"kdnr_intern", L"id_regionalschema", L"mwstberechnungsart"}, &gp, error))
    return false;
  if (Y_ID kid; !YReadValue(gp, L"id", kid))  // who could not be read has a null one: the process would be for nobody
    return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {L"id"});
  // Everything is read into a copy. The process takes it over only when region and data have both
  // succeeded, so a failure halfway leaves it as it was.
  Daten daten = m_daten;
  Y_Error gruende;
  // The region comes first, and if it fails the data is not read at all. Both collect their
  // reasons in the same place.
  const auto read = [&] { return ReadGpRegion(gp, daten, gruende) && ReadGpData(gp, daten, gruende); };
  const Y_ErrorItemKey failure(L"ERF_ERR_XDATA_TRANSFER_KEY", {YTextOf(L"PARTYSVC")});
  if (!YGuarded(gruende, failure, [&] { return YReadItem(&gp, gruende, read); })) return YFail(error, gruende);
  // Before the text lists are set up, so that these already see the data of the new partner.
  m_daten = std::move(daten);
  if (!ContainsBelege()) {  // else their positions name the texts that the process has
    InitNachtragsTextListe();
    InitAlternativTextListe();
  }
  m_stubDataAffected = true;
  YGetActiveErrorHandler().HandleHints(gruende);  // of what it goes on without
  return true;
}

bool Y_VkVorgang::ReadGpRegion(const Y_ExchangeItemClass& gp, Daten& daten, Y_Error& error) {
  // The schema of the own company is needed as well: the VAT settings below result from both
  // regions together.
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!mandant) return YFail(error, L"STD_ERROR", {L"mandant is nullptr"});
  const auto kid = ValueOr<Y_ID>(gp, L"id_regionalschema");
  const IRegionalschema* const schema = YGetRegionalschemaServer().GetEntry(kid);
  if (!schema || !mandant->GetRegionalschema())
    return YFail(error, L"ERF_ERR_REGSCHEMA_NOT_FOUND_KEY", {kid.ToString()});
  // Currency and language are checked here because both are dereferenced further down when the
  // region is put together.
  if (!schema->GetStdWaehrung()) return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {L"Gp-Regionalschema->Waehrung"});
  if (!schema->GetSprache()) return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {L"Gp-Regionalschema->Sprache"});
  Y_AtMWSTBerechnungsArt mwstArt;
  if (!Y_VorgangManager::ReadMwstBerechnungsArt(gp, mwstArt, error)) return false;
  Y_VorgangManager::GetResultingMwstSettings(mwstArt, daten.mwst, schema, mandant->GetRegionalschema());
  // In the order schema, language code, currency. Replaced as a whole, so nothing of the former
  // partner's region remains.
  daten.gpRegion = {kid, schema->GetSprache()->GetIsoCode(), *schema->GetStdWaehrung()};
  daten.erloesKonto = YKidOderKeine(YGetErloesKontenServer(), schema->GetErloesKontoId());
  daten.kostenStelle = YKidOderKeine(YGetFIBUKostenStelleServer(), schema->GetFIBUKostenStelleId());
  return true;
}

bool Y_VkVorgang::ReadGpData(const Y_ExchangeItemClass& gp, Daten& daten, Y_Error& error) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);  // an address whose country cannot be read now would have none
  daten.gp.SetObjInfo(ReadObjInfo(gp));
  Y_Rabattschema rabatt;
  if (!ReadOrEmpty(gp, L"merged_schema", rabatt)) return false;  // the customer would pay the full price
  // The results of these reads are not looked at one by one. Whether an answer was lacking for the
  // moment is asked once for all of them further down.
  ReadOrEmpty(gp, L"anschrift", daten.anschrift);
  ReadOrEmpty(gp, L"rechnungsanschrift", daten.rechnungsAnschrift);
  ReadOrEmpty(gp, L"lieferanschrift", daten.lieferAnschrift);
  ReadOrEmpty(gp, L"itkontaktliste", daten.itKontakte);
  ReadOrEmpty(gp, L"gpzuordnugnen", daten.relationen);  // so the partner module spells it
  // A partner without a text schema of his own gets that of the system, here and in the next line.
  daten.posTextSchema = ValueOr(gp, L"id_postextschema", Y_UC_PosTextSchema::GetSystemPosTextSchemaID());
  daten.belegTextSchema = ValueOr(gp, L"id_belegtextschema", Y_UC_BelegTextSchema::GetSystemBelegTextSchemaID());
  Y_ID kid;
  // A partner without a sales area clears the one that the process had.
  daten.vertriebsGebiet = YReadValue(gp, L"id_vertriebsgebiet", kid) ? X_Id(kid) : X_Id();
  daten.rabatt.SetRabattSchema(rabatt);
  daten.rabatt.SetKdRabBerechnungsArt(
      ValueOr(gp, L"kdrabberechnungsart", Y_AtKdRabBerechnungsArt::QuendKundenRabatt()));
  // Emptied before the early return below, or a partner without a calculation schema would leave
  // the former one's in force.
  daten.kalkSchema = {};
  // Has to stand before the next line, which already returns success for a partner without a
  // calculation schema.
  if (!answers.AreComplete(error)) return false;
  if (!YReadValue(gp, L"id_kalkschema", kid)) return true;
  const auto* const kalkSchema = YGetKalkSchemaServer().GetEntry(kid);
  // No schema is allowed, but one that is named and not found is a failure.
  if (!kalkSchema) return YFail(error, L"ERF_ERR_KALKSCHEMA_NOT_FOUND_KEY", {kid.ToString()});
  daten.kalkSchema = kalkSchema->GetWert();
  return true;
}

bool Y_VkVorgang::UpdateGpAssignment(const Y_String_Array& komponenten, IWorkerThread* thread) {
  Y_GpDatenAktualisierer aktualisierer(thread);
  // The partner stays the same here, and there is no loop over the documents as in
  // ChangeGpAssignmentTo.
  if (!aktualisierer.DoWork(this, GetGpId().ToKid(), komponenten, false)) return YReportError(aktualisierer.GetError());
  m_stubDataAffected = true;
  return true;
}

// The former partner stays known as a relation.
bool Y_VkVorgang::ChangeGpAssignmentTo(Y_ID gp, const Y_String_Array& komponenten, IWorkerThread* thread) {
  // Relations, partner and discount are changed below before it is known whether the new data can
  // be had. This copy takes all of it back.
  const Daten before = m_daten;
  // Has to be read before SetKid: afterwards nobody could tell which documents are to move.
  const Y_ID former = GetGpId().ToKid();
  const Y_AnswerScope answers;  // a document that cannot be read now would stay with him for good
  // Fetches the documents of the former partner while nothing has been changed yet. The objects
  // themselves are not used here; what counts is whether the answers were complete.
  for (Y_Ref1To1Beleg* ref : GetStatusIterator())
    if (ref->GetGpId() == former) ref->GetObj(this);
  if (!answers.AreCompleteOrReport()) return false;
  const auto sonstiges = Y_AtGpToGpRelationType::Sonstiges();
  // Added once only: not if the partner stays the same, and not if the former one already has such
  // a relation.
  if (gp != former && !m_daten.relationen.FindRelation(former, sonstiges)) {
    Y_GpToGpRelation relation;
    relation.SetRelationType(sonstiges);
    relation.SetGp(former);
    m_daten.relationen.AddGpToGpRelation(relation);
  }
  m_daten.gp.SetKid(gp);
  const auto istKondition = [](const Y_LStringW& key) { return Y_AtGpKomponente(key).IstKondition(); };
  // Only when the conditions are to be taken over as well; otherwise the process keeps its
  // discount schema.
  if (gp != former && std::ranges::any_of(komponenten, istKondition))
    m_daten.rabatt.SetRabattSchema({});  // the new one may have none
  Y_GpDatenAktualisierer aktualisierer(thread);
  // DoWork runs only if the data could be fetched, and after the schema has been emptied, so what
  // it brings is not cleared again.
  bool success = aktualisierer.FetchGpDaten(gp) && aktualisierer.DoWork(this, gp, komponenten, true);
  if (!success) {
    m_daten = before;
  } else {
    m_stubDataAffected = true;
    aktualisierer.ReportAndereRegion(GetVorgangsNummer(), GetMwstSettings(), GetGpRegschema());
    // From here on the process stays with the new partner, even if one of the documents fails. The
    // result then only says that not all of them followed.
    success = MoveBelegeToGp(former, gp, komponenten, aktualisierer);  // no way back: some may be his
  }
  return success || YReportError(aktualisierer.GetError());
}

bool Y_VkVorgang::MoveBelegeToGp(const Y_ID& von, const Y_ID& nach, const Y_String_Array& komponenten,
                                 Y_GpDatenAktualisierer& aktualisierer) {
  // Only the main order changes whole. Of the other documents only the sales area does.
  const Y_String_Array nurGebiet{Y_AtGpKomponente::Vertriebsgebiet().Get()};
  bool success = true;
  for (Y_Ref1To1Beleg* ref : GetStatusIterator()) {
    // Documents of a third partner stay with him; only those of the former one move.
    if (ref->GetGpId() != von) continue;
    IBeleg* const beleg = ref->GetObj(this);
    // One failure does not stop the loop. If the second of three cannot be fetched, the first and
    // third still move and the answer is false. With &= each call is made whatever came before,
    // which && would not do.
    success &= beleg != nullptr;
    if (!beleg) continue;
    success &= beleg->SetGpAssignment(nach);
    success &= aktualisierer.DoWork(beleg, nach, beleg->IsHauptAuftrag() ? komponenten : nurGebiet, true);
    // Marked even if a step above has failed, since the document may have been changed in part.
    success &= MarkUpdated(ref->GetKid(), beleg);
  }
  return success;
}

// ---- What new documents begin with

Y_String_Set Y_VkVorgang::GetSprachen() const {
  // A set, so a partner with the company's own language gives one entry and not two.
  return Y_String_Set(std::array{GetMandantenIsoSprachCode(), GetGpIsoSprachCode()});
}

bool Y_VkVorgang::GetBelegVorbelegungAusliefergebiet(Y_AuslieferungTour& tour) const {
  // This and the following questions go to a manager made for the one call, with the workspace of
  // the process. Some pass only the partner's kid, others the whole process.
  return Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungAusliefergebiet(tour, GetGpId().ToKid());
}
bool Y_VkVorgang::GetBelegVorbelegungQorvConfig(Y_AtQorvModulKombination& kombination) const {
  return Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungQorvConfig(kombination, this);
}
bool Y_VkVorgang::GetBelegVorbelegungPosTextSchema(Y_ID& schema, const Y_AtVKBelegArt& art) const {
  return Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungPosTextSchema(schema, this, art);
}
bool Y_VkVorgang::GetBelegVorbelegungVortext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art) const {
  return Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungVortext(text, art, GetGpId().ToKid(), GetSprachen());
}
bool Y_VkVorgang::GetBelegVorbelegungNachtext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art) const {
  return Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungNachtext(text, art, GetGpId().ToKid(), GetSprachen());
}
bool Y_VkVorgang::GetBelegVorbelegungZuAbschlaege(Y_PtrArray<Y_ZuAbschlagBasis>& zuAbschlaege) const {
  return Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungZuAbschlaege(zuAbschlaege, GetGpId().ToKid());
}
bool Y_VkVorgang::GetAktuellesKundenRabattSchema(Y_Rabattschema& schema) const {
  return Y_VorgangManager(GetWorkSpace()).GetAktuellesKundenRabattSchema(schema, GetGpId().ToKid());
}

std::unique_ptr<Y_Zahlung> Y_VkVorgang::CreateZahlungsBedingung(IBeleg* beleg) const {
  Y_SkontoZahlung skonto;
  X_Id kid;
  // Null means either that no document was given or that no terms are preset for the partner.
  // Without a document the manager is not asked.
  if (!beleg ||
      !Y_VorgangManager(GetWorkSpace()).GetBelegVorbelegungSkontoZahlungsBedingung(skonto, kid, GetGpId().ToKid()))
    return nullptr;
  // Made for this one document; the caller owns the result and has to hand it on.
  auto zahlung = std::make_unique<Y_SkontoZahlungsBedingung>(beleg);
  zahlung->SetZahlungsKey(kid);
  zahlung->SetSkontoZahlung(skonto);
  return zahlung;
}
